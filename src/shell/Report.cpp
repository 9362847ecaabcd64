/*
 * Writes the state of the game as text and turns such a text back into words. GameDataReport puts
 * the log, flags, variables, rules and flows between markers and ends with a checksum.
 * DecodeReport first evens out the line ends, then has IsUnchanged compare the checksum, then
 * walks through the markers with Take, in the order in which they were written. Both directions
 * share the marker names, their order and the short codes, so a change to one side must be made on
 * the other.
 */
#include "shell/Report.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Friend.h"
#include "model/InputRules.h"
#include "model/Item.h"
#include "model/Main.h"
#include "model/MovieCharacter.h"
#include "model/Scene.h"
#include "model/Task.h"
#include "runtime/Md5.h"
#include "runtime/Text.h"
#include "shell/Links.h"
#include "shell/Log.h"
#include "tasks/Scheduler.h"
#include <optional>

using namespace Engine;

static const std::string lineEnd = "\r\n";

static std::string Block(const std::string &name, const std::string &lines)
{
    // The name stands at both ends, and DecodeReport finds a block by taking the name twice.
    return name + lineEnd + lines + name + lineEnd;
}

// Blanks and line ends may change on the way; any other change shows.
static std::string Checksum(std::string text)
{
    for (const char *blank : {"\n", "\r", "\t", " ", "\u00A0"})
        text = Text::ReplaceAll(text, blank, "");
    // The digits are stored back to front. GameDataReport and IsUnchanged both go through here, so
    // a change makes reports already sent read as changed.
    const std::string digits = Md5(text);
    return {digits.rbegin(), digits.rend()};
}

std::string Engine::ActionsReport()
{
    std::string lines;
    for (const Word flag : Actions)
        if (!flag.IsOneOf({"LOCAL_MODE", "ENGINE_SHOW_FACEBOOK_SHARE"}))
            lines += flag.Text() + lineEnd;
    return Block("---ACTIONS", lines);
}

std::string Engine::VarsReport()
{
    std::string lines;
    for (const DynamicVar &var : DynamicVars)
        lines += var.Name.Text() + ";" + var.Value + lineEnd;
    return Block("---VARS", lines);
}

// --- what the player may do. Reports of other releases are read too, so the words stay, slips included.

namespace {
// One set of words for RuleLines: forAll for the common rules, forOne for those of a single
// character. The sets differ in spelling, so neither can stand in for the other.
struct RuleWords
{
    const char *walk, *menu, *bar, *barEnabled, *barDisabled, *sceneDisabled, *barDrag, *barDragDisabled;
};
constexpr RuleWords forAll{
    "WALK BLOCKED",         "MENU_SCENE_BLOCKED",         "MENU_INVENTORY_BLOCKED",      "DRAGGABLE_ITEMS;",
    "NOT_DRAGGABLE_ITEMS;", "DISABLED_SCENE_DRAG_ITEMS;", "MENU_INVENTORY_DRAG_BLOCKED", "DISABELD_INVENTORY_DRAG_ITEMS;"};
constexpr RuleWords forOne{"WALK_BLOCKED",
                           "MENU_SCENE_BLOCKED",
                           "INVENTORY_BLOCKED",
                           "ENABLED_INVENTORY_ITEMS;",
                           "DISABLED_INVENTORY_ITEMS;",
                           "DISABELD_SCENE_DRAG_ITEMS;",
                           "INVENTORY_DRAG_BLOCKED",
                           "DISABLED_INVENTORY_DRAG_ITEMS;"};
}

// One kind of rule as lines, closed by "-", or nothing when no rule of the kind is set. Blocked
// with LAMP enabled gives the word of the block, then the enabled line with LAMP, then "-".
static std::string RuleGroup(bool blocked, const char *word, const char *enabledWord, Word enabled, const char *disabledWord,
                             Word disabled)
{
    std::string lines;
    if (blocked)
        lines += word + lineEnd;
    if (!enabled.empty())
        lines += enabledWord + enabled.Text() + lineEnd;
    if (!disabled.empty())
        lines += disabledWord + disabled.Text() + lineEnd;
    return lines.empty() ? lines : lines + "-" + lineEnd;
}

static std::string RuleLines(const InputRules &rules, const RuleWords &words)
{
    return RuleGroup(rules.WalkBlocked, words.walk, "", "", "", "") +
           RuleGroup(rules.MenuSceneBlocked, words.menu, "ENABLED_MENU_ITEMS;", rules.EnabledMenuItems, "DISABLED_MENU_ITEMS;",
                     rules.DisabledMenuItems) +
           RuleGroup(rules.InventoryBlocked, words.bar, words.barEnabled, rules.EnabledInventoryItems, words.barDisabled,
                     rules.DisabledInventoryItems) +
           RuleGroup(rules.SceneDragBlocked, "SCENE_DRAG_BLOCKED", "ENABLED_SCENE_DRAG_ITEMS;", rules.EnabledSceneDragItems,
                     words.sceneDisabled, rules.DisabledSceneDragItems) +
           RuleGroup(rules.InventoryDragBlocked, words.barDrag, "ENABLED_INVENTORY_DRAG_ITEMS;", rules.EnabledInventoryDragItems,
                     words.barDragDisabled, rules.DisabledInventoryDragItems);
}

std::string Engine::MouseStateReport()
{
    // Without the character mode the common Rules are written; with it, the rules of each
    // character, and one who has none is left out whole.
    if (!MouseStateCharacterMode)
        return Block("---MOUSE", "-" + lineEnd + "STANDARD" + lineEnd + "-" + lineEnd + RuleLines(Rules, forAll));
    std::string lines = "---" + lineEnd + "MOUSE_BY_CHARACTER" + lineEnd + "---" + lineEnd;
    for (const MovieCharacter *character : MovieCharacters)
        if (const std::string rules = RuleLines(*character, forOne); !rules.empty())
            lines += character->MovieName.Text() + lineEnd + "-" + rules + "-" + lineEnd;
    return Block("---MOUSE", lines);
}

// --- what goes on

static std::string FlowReport(const Friend &flow)
{
    // Flow 12 aimed at item 5 gives FL;12;5, the short form that ExpandLogCode reads.
    std::string lines = "FL;" + std::to_string(flow.Index);
    if (flow.TargetItem)
        lines += ";" + std::to_string(flow.TargetItem->Index);
    lines += lineEnd + (flow.FreeFlow ? "FREE" + lineEnd : "") + "-" + lineEnd;
    // Tasks not under way are skipped. Task 40 in state 2, begun at frame 310, gives TK;40;2;310.
    for (const Task *task : flow.Tasks)
        if (task->IsUnderWay())
            lines += "TK;" + std::to_string(task->Index) + ";" + std::to_string(task->State) + ";" +
                     std::to_string(task->StartFrame) + lineEnd;
    return lines + "-" + lineEnd;
}

static std::string DumpRunningFlows()
{
    std::string lines;
    if (curFlowFriend)
        lines += FlowReport(*curFlowFriend);
    for (const Friend *flow : FreeFlows)
        lines += FlowReport(*flow);
    // The comparison counts as 1 while curFlowFriend is set: with two free flows the line is then
    // NUM;3.
    const size_t count = FreeFlows.size() + (curFlowFriend != nullptr);
    return Block("---FLOWS", "NUM;" + std::to_string(count) + lineEnd + "-" + lineEnd + lines);
}

static const std::string reportStart = "GAME_DATA_START", reportEnd = "GAME_DATA_END", logStart = "START_LOG_BUFFER",
                         logEnd = "END_LOG_BUFFER";

std::string Engine::GameDataReport()
{
    const std::string inside = "CURRENT_RELEASE;" + Main::ReleaseText + lineEnd + logStart + lineEnd + ApplicationId + lineEnd +
                               LogText() + lineEnd + logEnd + lineEnd + ActionsReport() + VarsReport() + MouseStateReport() +
                               DumpRunningFlows() + "-----" + lineEnd + "TIMER_RUNNING=" + (TimerRunning ? "true" : "false") +
                               lineEnd;
    // The checksum covers neither marker. The text here ends with a line end that IsUnchanged
    // leaves off; this makes no difference, as Checksum drops line ends.
    return reportStart + lineEnd + inside + Checksum(inside) + lineEnd + reportEnd + lineEnd;
}

// --- reading it

template <class T> static const T *Numbered(const std::vector<T *> &all, const std::vector<std::string> &fields, size_t field)
{
    const auto number = field < fields.size() ? Text::ToNumber(fields[field]) : std::nullopt;
    // Numbers begin at 1, so 3 takes the element at index 2. The range is tested on the double
    // before the cast: a huge, negative or NaN value gives null, and 3.5 counts as 3.
    return number && *number >= 1 && *number < double(all.size()) + 1 ? all[size_t(*number) - 1] : nullptr;
}

// Short lines name things by their numbers. What this game doesn't know stays as it is.
static std::string ExpandLogCode(const std::string &line)
{
    static const std::string start(26, '%'), free(26, '=');
    static const std::pair<const char *, std::string> flows[] = {{"SF", start + " Empezamos el flujo (friend): "},
                                                                 {"FF", start + " TERMINO EL FLUJO: "},
                                                                 {"SX", free + " Empezamos el FREE Flow (Friend): "},
                                                                 {"FX", free + " TERMINO EL FREE FLOW: "},
                                                                 {"FL", "FLOW="}};
    static const std::pair<const char *, const char *> tasks[] = {{"ST", "---Empezamos la tarea:  "},
                                                                  {"FT", "---Terminó la tarea: "},
                                                                  {"SY", "(FF) ###### Empezamos la tarea:  "},
                                                                  {"FY", "(FF)###### Terminó la tarea: "},
                                                                  {"TK", "TASK="}};
    const auto fields = Text::Split(line, ";");
    const std::string &code = fields[0];
    for (const auto &[name, words] : flows)
        if (const Friend *flow = Numbered(Friends, fields, 1); flow && code == name) {
            const ::Item *item = Numbered(Items, fields, 2);
            // SF;12;5 becomes the opening words, the name of flow 12, an arrow and the ID of item
            // 5. If the third field names no known item, the line stays as it is.
            return fields.size() > 2 && !item ? line : words + flow->Name.Text() + (item ? "-->" + item->ID.Text() : "");
        }
    for (const auto &[name, words] : tasks)
        if (const Task *task = Numbered(Tasks, fields, 1); task && code == name) {
            const std::string named = words + task->ID.Text();
            if (code[0] == 'S')
                return named + " Type: " + task->TaskType.Text() + " ... Subtype: " + task->SubType.Text();
            return code == "TK" && fields.size() > 3 ? named + " State: " + fields[2] + " Startframe: " + fields[3] : named;
        }
    if (const Scene *room = Numbered(Scenes, fields, 1); room && code == "SD")
        return "SCENE-DOWN: " + room->Name.Text();
    return line;
}

static std::string Expand(std::string_view block)
{
    std::string lines;
    for (const std::string &line : Text::Split(block, lineEnd))
        if (!line.empty())
            lines += ExpandLogCode(line) + lineEnd;
    return lines;
}

// What stands before a marker; the text goes on behind it.
static std::optional<std::string_view> Take(std::string_view &text, const std::string &marker)
{
    // The marker counts only with a line end behind it. When it is missing, text stays where it
    // was.
    const size_t at = text.find(marker + lineEnd);
    if (at == text.npos)
        return std::nullopt;
    const std::string_view before = text.substr(0, at);
    text.remove_prefix(at + marker.size() + lineEnd.size());
    return before;
}

static bool IsUnchanged(std::string_view report)
{
    // The view is this function's own copy, so moving it forward leaves the caller's text alone.
    // Whatever precedes the start marker is ignored.
    if (!Take(report, reportStart))
        return false;
    // The part ends at the end marker or at a second start marker, whichever comes first. With
    // neither, both searches give npos and the part is the whole rest, which the size test below
    // rejects.
    const std::string_view inside =
        report.substr(0, std::min(report.find(reportStart + lineEnd), report.find(lineEnd + reportEnd)));
    const size_t last = inside.rfind(lineEnd);
    return inside.size() < report.size() && last != inside.npos &&
           inside.substr(last + lineEnd.size()) == Checksum(std::string(inside.substr(0, last)));
}

std::string Engine::DecodeReport(std::string_view text)
{
    const std::string error = "ERROR";
    std::string lines(text);
    // Both forms become a lone "\r" first, and these a full line end next; replacing "\r" directly
    // would turn "\r\n" into "\r\n\n".
    for (const char *end : {"\r\n", "<$%%>"})
        lines = Text::ReplaceAll(lines, end, "\r");
    lines = Text::ReplaceAll(lines, "\r", lineEnd);
    if (!IsUnchanged(lines))
        return error;

    // rest and what Take returns are views into lines, so lines must not change from here on.
    std::string_view rest = lines;
    const auto head = Take(rest, logStart), log = Take(rest, logEnd);
    if (!head || !log)
        return error;
    std::string words = std::string(*head) + logStart + lineEnd + Expand(*log) + logEnd + lineEnd;
    for (const std::string name : {"---ACTIONS", "---VARS", "---MOUSE", "---FLOWS"}) {
        // The first Take reaches the opening name, the second the closing one. What lies between
        // two blocks is left out of the result.
        const auto before = Take(rest, name), block = Take(rest, name);
        if (!before || !block)
            return error;
        words += name + lineEnd;
        // Of the four blocks only the flows hold short codes, and their closing name is not
        // written again.
        if (name == "---FLOWS")
            words += Expand(*block);
        else if (name == "---MOUSE")
            words += std::string(*block) + lineEnd + name + lineEnd + lineEnd;
        else
            words += std::string(*block) + name + lineEnd;
    }
    // What remains holds the timer line, the old checksum and the end marker. The checksum no
    // longer fits the words, so the result cannot be decoded again.
    return words + std::string(rest);
}
