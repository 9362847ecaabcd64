/*
 * Copies the field names of each class from its table into the order lists of Engine, in the order
 * of the tables. The tables are built by static initialisation in other source files, so
 * SetSaveFieldLists must run after that, or a list could stay empty.
 */
#include "save/Fields.h"

// Name is a view, so each name is copied into a string of its own.
template <class T> static std::vector<std::string> NamesOf(const SaveSerializer::Fields<T> &fields)
{
    std::vector<std::string> names;
    for (const auto &field : fields)
        names.emplace_back(field.Name);
    return names;
}

void Main::SetSaveFieldLists()
{
    using namespace SaveSerializer;
    Engine::EnginePropertiesOrder = NamesOf(EngineFields);
    Engine::InventarioPropertiesOrder = NamesOf(InventarioFields);
    Engine::ItemPropertiesOrder = NamesOf(ItemFields);
    Engine::FriendPropertiesOrder = NamesOf(FriendFields);
    Engine::TaskPropertiesOrder = NamesOf(TaskFields);
    Engine::ScenePropertiesOrder = NamesOf(SceneFields);
    Engine::SortRulePropertiesOrder = NamesOf(SortRuleFields);
    Engine::MovieCharacterPropertiesOrder = NamesOf(MovieCharacterFields);
    Engine::SceneGroupPropertiesOrder = NamesOf(SceneGroupFields);
    Engine::MinigamePropertiesOrder = NamesOf(MinigameFields);
    Engine::VoicePropertiesOrder = NamesOf(VoiceFields);
    Engine::DialogPropertiesOrder = NamesOf(DialogFields);
    Engine::GesturePropertiesOrder = NamesOf(GestureFields);
    Engine::BlockAdminPropertiesOrder = NamesOf(BlockAdminFields);
    Engine::BlockPropertiesOrder = NamesOf(BlockFields);
}
