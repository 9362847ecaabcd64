/*
 * Lets a saved game be read after fields were added, removed or moved. WriteFieldOrder puts the
 * names from all tables into one text; ReadFieldOrder looks up each present field in it and leaves
 * its line number in SavedAt, which LoadRecord uses, so it must run before the records are read.
 */
#include "runtime/Text.h"
#include "save/Fields.h"
#include "save/Slot.h"
#include <map>

using namespace SaveSerializer;

static constexpr const char *OrderFile = "class_properties_order.txt"; // "FRIEND@StartFrame|TargetItem|...#SCENE@Mapped|...#"

// In the order of the file.
static void ForEachClass(auto what)
{
    what("ENGINE", EngineFields);
    what("INVENTARIO", InventarioFields);
    what("ITEM", ItemFields);
    what("SORT_RULE", SortRuleFields);
    what("FRIEND", FriendFields);
    what("SCENE", SceneFields);
    what("MOVIE_CHARACTER", MovieCharacterFields);
    what("VOICE", VoiceFields);
    what("DIALOG", DialogFields);
    what("GESTURE", GestureFields);
    what("TASK", TaskFields);
    what("MINI_GAME", MinigameFields);
    what("SCENE_GROUP", SceneGroupFields);
    what("BLOCK_ADMIN", BlockAdminFields);
    what("BLOCK", BlockFields);
}

Engine::SavedFile SaveSerializer::WriteFieldOrder()
{
    std::string text;
    ForEachClass([&](const char *name, const auto &fields) {
        std::vector<std::string> names;
        for (const auto &field : fields)
            names.emplace_back(field.Name);
        // Nothing is escaped, so no field name may contain "|" or "#".
        text += name + ("@" + Text::Join(names, "|")) + "#";
    });
    return {Engine::InSlot(OrderFile), text};
}

size_t SaveSerializer::ReadFieldOrder()
{
    std::map<std::string, std::vector<std::string>> saved;
    for (const std::string &line : Text::Split(Engine::LoadList(OrderFile), "#"))
        if (const size_t end = line.find('@'); end != line.npos)
            saved[line.substr(0, end)] = Text::Split(line.substr(end + 1), "|");
    ForEachClass([&](const char *name, const auto &fields) {
        // A class that the file lacks gets an empty list here, so its fields become -1 and
        // LoadRecord skips them.
        const auto &names = saved[name];
        for (const auto &field : fields) {
            const auto place = std::find(names.begin(), names.end(), field.Name);
            // With "Expression|ID|State" saved, State gets 2. Each read sets SavedAt anew, so
            // nothing stays from a game loaded before.
            field.SavedAt = place != names.end() ? int(place - names.begin()) : -1;
        }
    });
    return saved["ENGINE"].size();
}
