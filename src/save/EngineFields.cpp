/*
 * Ties the state of the whole game, which is kept in variables and not in one object, to two
 * tables of named fields: one for the engine and the screens, one for the inventory. NoObject only
 * fills the place of the object in the getters and setters, which reach the variables directly.
 * Saving reads the entries from top to bottom and loading sets them in the same order, so an entry
 * that needs another one loaded first must stand below it. The setters written out here deal with
 * lists and positions whose size can differ from that in the saved game.
 */
#include "interaction/Combination.h"
#include "interaction/Input.h"
#include "interaction/Walking.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/FrameRate.h"
#include "model/Friend.h"
#include "model/InputRules.h"
#include "model/Item.h"
#include "model/MovieCharacter.h"
#include "model/Music.h"
#include "model/PlayingClips.h"
#include "model/Records.h"
#include "model/Scene.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "save/Fields.h"
#include "save/SaveState.h"
#include "screens/Adverts.h"
#include "screens/Bar.h"
#include "screens/BarMenu.h"
#include "screens/Conversation.h"
#include "screens/FullScreen.h"
#include "screens/Hints.h"
#include "screens/SceneMenu.h"
#include "screens/SkipIntro.h"
#include "screens/SpeechPanel.h"
#include "tasks/Scheduler.h"
#include "text/Remarks.h"

using namespace Engine;

namespace SaveSerializer {
// A list tells its length itself.
template <class List> static auto Count(const List &list)
{
    // The lambda refers to the list itself and counts at the moment of saving, so the list must
    // live as long as the table. With no setter beside it, the number read from a saved game is
    // dropped, and nothing has to be kept in step with the list after a load.
    return [&](NoObject &) { return int(list.size()); };
}

// Written before the values, which join them.
static void SetVarNames(NoObject &, const Value &names)
{
    // The names decide how many variables there are: with 3 names DynamicVars gets 3 entries,
    // whatever it held before, and anything but a list empties it. Entries that were there already
    // keep their old Value until DynamicVarsValue is set. AssignEach stops at the shorter of both
    // lists, so without this resize the surplus names and values would be lost.
    DynamicVars.resize(names.Items() ? names.Items()->size() : 0);
    // FromOne has already taken off the empty first element, so the first name goes to entry 0.
    AssignEach(DynamicVars, &DynamicVar::Name, names);
}

// There may be fewer boxes than when the game was saved.
static void SetBoxDragged(NoObject &, const Value &value)
{
    // A value that is no number, or that an int cannot hold, counts as -1, which means that no box
    // is dragged.
    int box = FromValue<int>(value).value_or(-1);
    // With 10 boxes a saved 9 stays, and a saved 10 becomes -1. Of Boxes only the length is saved,
    // and that is dropped on load, so the list must have its present size before this setter runs.
    Inventario::BoxDragged = box >= 0 && box < int(Inventario::Boxes.size()) ? box : -1;
}

// The name is what stands in the saved game and need not match the variable: "DraggableItems" is
// EnabledInventoryItems of Rules, and "NotDraggableItems" is DisabledInventoryItems. FromOne
// writes a list of 2 as 3 elements, the first of them none, while nItemsEnabled still says 2; an
// empty list stays empty. It inserts into the very list that its getter returns, so that getter
// must give a new list each time, as ToValue and EachOf do. DynamicVars has to stay above
// DynamicVarsValue, since its setter makes the entries that the values go into.
const Fields<NoObject> EngineFields{
    {"ScreenHeight", Always({})},
    {"ScreenWidth", Always({})},
    {"TaskItemRestriction", &TaskItemRestriction},
    FromOne<NoObject>({"ItemsEnabled", &ItemsEnabled}),
    {"nItemsEnabled", Count(ItemsEnabled)},
    {"SceneMusicVolume", &SceneMusicVolume},
    {"InPrevAdIntroTimer", &Adverts::InPrevAdIntroTimer},
    {"InAdIntroTimer", &Adverts::InAdIntroTimer},
    {"InShowingAdTimeoutTimer", Always(false)},
    {"ShowAdTask", &ShowAdTask},
    FromOne<NoObject>({"WalkingMovieCharacters", &WalkingMovieCharacters}),
    {"GameFrameRate", &GameFrameRate},
    {"nRunningFlows", &nRunningFlows},
    {"IsHintButtonVisible", &HintPanels::IsHintButtonVisible},
    {"nActions", Count(Actions)},
    {"QuillmoorSmallMaskVisible", &QuillmoorSmallMaskVisible},
    {"QuillmoorLargeMaskVisible", &QuillmoorLargeMaskVisible},
    {"LastSceneGroupUsed", &LastSceneGroupUsed},
    {"MouseStateCharacterMode", &MouseStateCharacterMode},
    {"JustProcessMiniGames", &JustProcessMiniGames},
    {"DisabledMenuItems", &Rules.DisabledMenuItems},
    {"NotDraggableItems", &Rules.DisabledInventoryItems},
    {"SceneDragBlocked", &Rules.SceneDragBlocked},
    {"EnabledSceneDragItems", &Rules.EnabledSceneDragItems},
    {"DisabledSceneDragItems", &Rules.DisabledSceneDragItems},
    {"InventoryDragBlocked", &Rules.InventoryDragBlocked},
    {"EnabledInventoryDragItems", &Rules.EnabledInventoryDragItems},
    {"DisabledInventoryDragItems", &Rules.DisabledInventoryDragItems},
    {"PlayingSceneMusic", &PlayingSceneMusic},
    {"CanProcessExitFrame", Always(false)},
    {"CanProcessExitFrame3", Always(false)},
    {"ProcessingExitFrame", Always(false)},
    {"Puntaje", &Puntaje},
    {"NewVersion", &NewVersion},
    {"NewVersionSaved", &NewVersionSaved},
    {"NewVersion2", &NewVersion2},
    {"pais", &pais},
    {"AnyItemAdded", [](NoObject &) { return !Scenes.empty(); }},
    {"curSceneIndex", Always(0)},
    {"PrevAmbSound", &PrevAmbSound},
    {"swDrag", Always(false)},
    {"DialogsLocked", &DialogsLocked},
    {"VWalkCounter", Always(0)},
    {"HWalkCounter", Always(0)},
    {"SobreItem", Always(false)},
    {"DeltaX", Always({})},
    {"DeltaY", Always({})},
    {"i", Always(0)},
    {"j", Always(0)},
    {"swWalking", Always(false)},
    {"curWalking", Always(-1)},
    {"StartRow", Always(0)},
    {"StartCol", Always(0)},
    {"EndRow", Always(0)},
    {"EndCol", Always(0)},
    {"curWalkMode", Always("")},
    {"MouseX", Always(0)},
    {"MouseY", Always(0)},
    {"nDynamicVars", Count(DynamicVars)},
    {"TimerRunning", &TimerRunning},
    {"ReleaseXMouse", &ReleaseXMouse},
    {"ReleaseYMouse", &ReleaseYMouse},
    {"VisibilityDisabled", &VisibilityDisabled},
    {"curFramesDelay", &curFramesDelay},
    {"TotalFramesDelay", &TotalFramesDelay},
    {"nFreeFlows", Count(FreeFlows)},
    {"LastCheckEventDelayFrame", &LastCheckEventDelayFrame},
    {"curDelay", &SpeechPanel::Main.curDelay},
    {"curDelayTexto", &SpeechPanel::Main.curDelayTexto},
    {"curDelayFreeFlow", &SpeechPanel::Beside.curDelay},
    {"curDelayTextoFreeFlow", &SpeechPanel::Beside.curDelayTexto},
    {"ProcessScoreTimer", &ProcessScoreTimer},
    {"LastPopUpSource", &PopUp::Main.Source},
    {"LastPopUpSourceFreeFlow", &PopUp::Beside.Source},
    {"MouseBlocked", &MouseBlocked},
    {"MouseDisabled", &MouseDisabled},
    {"WalkBlocked", &Rules.WalkBlocked},
    {"MenuSceneBlocked", &Rules.MenuSceneBlocked},
    {"EnabledMenuItems", &Rules.EnabledMenuItems},
    {"InventoryBlocked", &Rules.InventoryBlocked},
    {"DraggableItems", &Rules.EnabledInventoryItems},
    {"CheckProximity", &CheckProximity},
    {"MultiCharacterMode", &MultiCharacterMode},
    {"CharacterAlwaysForward", &CharacterAlwaysForward},
    {"CharacterAlwaysBackward", &CharacterAlwaysBackward},
    {"CheckVisibilityEnterFrame", &CheckVisibilityEnterFrame},
    {"GameOver", Always(false)},
    {"curScene", &curScene},
    {"NewScene", &NewScene},
    {"PrevScene", &PrevScene},
    {"SoundTask", &SoundTask},
    {"DelayTask", Always({})},
    {"curFlowFriend", &curFlowFriend},
    {"FriendToLunch", &FriendToLunch},
    {"WalkTask", Always({})},
    {"DialogTask", &DialogTask},
    {"ScreenTask", &FullScreen::ScreenTask},
    {"MenuSceneTask", &SceneMenu::Opener},
    {"MenuInvTask", &BarMenu::Opener},
    {"SceneChangeTask", &SceneChangeTask},
    {"PanelTask", &SpeechPanel::Main.PanelTask},
    {"RequestAdTask", &RequestAdTask},
    {"ForceAutoSaveAd", &ForceAutoSaveAd},
    {"PanelTaskFreeFlow", &SpeechPanel::Beside.PanelTask},
    {"NoFriendHandle", [](NoObject &) { return Value(NoFriendHandle); }}, // as it is today
    {"ActivatedScene", &ActivatedScene},
    {"TimerTask", &TimerTask},
    {"curMovieScreen", &FullScreen::curMovieScreen},
    {"LastMovieScreen", &FullScreen::LastMovieScreen},
    {"CurWalkingMovie", &CurWalkingMovie},
    FromOne<NoObject>({"DynamicVars", [](NoObject &) { return EachOf(DynamicVars, &DynamicVar::Name); }, SetVarNames}),
    FromOne<NoObject>({"DynamicVarsValue", [](NoObject &) { return EachOf(DynamicVars, &DynamicVar::Value); },
                       [](NoObject &, const Value &values) { AssignEach(DynamicVars, &DynamicVar::Value, values); }}),
    FromOne<NoObject>({"FreeFlows", &FreeFlows}),
    {"Actions", &Actions},
    {"SkipIntroVisible", &SkipIntro::SkipIntroVisible},
    {"mcPopUp_visible", &PopUp::Main.Shown.visible},
    {"mcPopUp_x", &PopUp::Main.Shown.x},
    {"mcPopUp_y", &PopUp::Main.Shown.y},
    {"mcPopUp_height", &PopUp::Main.Shown.height},
    {"mcPopUp_width", &PopUp::Main.Shown.width},
    {"mcPopUp_fondo", &PopUp::Main.Shown.fondo},
    {"mcPopUp_rounded", &PopUp::Main.Shown.rounded},
    {"mcPopUp_texto", &PopUp::Main.Shown.texto},
    {"mcPopUp_font_size", &PopUp::Main.Shown.font_size},
    {"mcPopUp_shadow", &PopUp::Main.Shown.shadow},
    {"mcPopUp2_visible", &PopUp::Beside.Shown.visible},
    {"mcPopUp2_x", &PopUp::Beside.Shown.x},
    {"mcPopUp2_y", &PopUp::Beside.Shown.y},
    {"mcPopUp2_height", &PopUp::Beside.Shown.height},
    {"mcPopUp2_width", &PopUp::Beside.Shown.width},
    {"mcPopUp2_rounded", &PopUp::Beside.Shown.rounded},
    {"mcPopUp2_fondo", &PopUp::Beside.Shown.fondo},
    {"mcPopUp2_texto", &PopUp::Beside.Shown.texto},
    {"mcPopUp2_font_size", &PopUp::Beside.Shown.font_size},
    {"mcPopUp2_shadow", &PopUp::Beside.Shown.shadow},
    {"mcPopUp3_visible", &PopUp::Portal.Shown.visible},
    {"mcPopUp3_x", &PopUp::Portal.Shown.x},
    {"mcPopUp3_y", &PopUp::Portal.Shown.y},
    {"mcPopUp3_height", &PopUp::Portal.Shown.height},
    {"mcPopUp3_width", &PopUp::Portal.Shown.width},
    {"mcPopUp3_rounded", &PopUp::Portal.Shown.rounded},
    {"mcPopUp3_fondo", &PopUp::Portal.Shown.fondo},
    {"mcPopUp3_texto", &PopUp::Portal.Shown.texto},
    {"mcPopUp3_font_size", &PopUp::Portal.Shown.font_size},
    {"mcPopUp3_shadow", &PopUp::Portal.Shown.shadow},
    {"mcTimerBVisible", &mcTimerB.visible},
    {"mcTimerVisible", &mcTimer.visible},
    {"mcTimerVisible2", &mcTimer2.visible},
    {"mcTimerBAlpha", &mcTimerB.alpha},
    {"mcTimerAlpha", &mcTimer.alpha},
    {"mcTimerAlpha2", &mcTimer2.alpha},
    {"mcTimerText", &mcTimer.text},
    {"mcTimerBText", &mcTimerB.text},
    {"mcTimerText2", &mcTimer2.text},
    {"btnAlcanzarVisible", &btnAlcanzarVisible},
    {"btnPausarVisible", &btnPausarVisible},
    {"btnContinuarVisible", &btnContinuarVisible},
    {"TextoIngresoCodigo", &FullScreen::TextoIngresoCodigo},
    {"CodigoIngresado", &FullScreen::CodigoIngresado},
    {"LastActiveMovieChar", &LastActiveMovieChar},
    {"swCountFailedCombos", &swCountFailedCombos},
    {"swComboMessages", &swComboMessages},
    {"CollectedItems", &ItemFamily::Collected},
};

// Dragging is worked out from BoxDragged when saving and ignored when loading, so the two cannot
// disagree: if SetBoxDragged turns the box into -1, Dragging is false as well. Entries with Always
// write the same value each time, such as "N_%0" for FirstIndex, and change nothing on load. A
// number or flag also keeps what it has when the line holds another kind of value, such as a text.
// A pointer does not: for none, or for a thing that is gone, it becomes null.
const Fields<NoObject> InventarioFields{
    {"SlotsDown", &Inventario::SlotsDown},
    {"Refresh", &Inventario::Refresh},
    {"FromRelease", &Inventario::FromRelease},
    {"nBoxesVisible", Always(0)},
    {"ConMsgInvBorde", Always(0)},
    {"LabelFromDragHit", Always(false)},
    {"AnulaBoxOnPress", Always(false)},
    {"AnularDragBoxOnPress", Always(false)},
    {"LastBoxPressed", Always({})},
    {"AuxRelease", &Inventario::AuxRelease},
    {"Dragging", [](NoObject &) { return Inventario::BoxDragged >= 0; }},
    {"BoxDragged", [](NoObject &) { return Inventario::BoxDragged; }, SetBoxDragged},
    {"RealItemDragged", Always({})},
    {"RealTargetItem", &Inventario::RealTargetItem},
    {"ItemDragged", &Inventario::ItemDragged},
    {"LastItemDragged", &Inventario::LastItemDragged},
    {"LastItemTargeted", &Inventario::LastItemTargeted},
    {"FirstIndex", Always(0)},
    {"nItems", Count(Inventario::Items)},
    {"nBoxes", Count(Inventario::Boxes)},
    {"DisplayOwner", &Inventario::DisplayOwner},
    {"CurTargetItem", Always({})},
    {"CurFriend", Always({})},
    {"ItemRolled", Always({})},
    {"Visible", &Inventario::Visible},
    {"Items", &Inventario::Items},
    {"BoxRectLeft", &Inventario::BoxRectLeft},
};
}
