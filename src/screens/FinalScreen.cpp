/*
 * Sets up the closing screen and answers its buttons. Begin hides what a page cannot use, silences
 * the game and may start the end music; Press handles taps while the root timeline is in Scene 2.
 */
#include "screens/FinalScreen.h"
#include "interaction/Buttons.h"
#include "model/Main.h"
#include "model/Music.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "shell/Links.h"

using namespace Engine;

// There is nothing to leave or to rate in a page.
static void SuitPage()
{
    const Clip &root = Stage::Root();
    root.ShowChildren({"mcExit", "mcRate"}, false);
    const Clip &picture = *root.Child("mcQuillmoorFinalScreen");
    picture.ShowChildren({"mcCalificanosVisualContent", "mcSalirVisualContent"}, false);
    picture.Child("mcMarcoVisualContent")->GoToAndStop(2);
}

void FinalScreen::Begin()
{
    if (!Main::IsAppBuild)
        SuitPage();
    HideDeadLinks(Stage::Root());
    // The silence has to come first, or it would cut off the end music as well.
    StopAllSounds();
    if (swEndMusic)
        PlayLibrarySound(Main::EndMusicName, {.loops = 99999, .isEffect = true});
}

bool FinalScreen::Press()
{
    // Outside Scene 2 the tap is handed back with false; in it a tap counts as taken even if it
    // hits no button.
    if (Stage::Root().TimelineScene() != "Scene 2")
        return false;
    PressButton(Stage::Root(), {{"mcExit", [] { System::Quit(0); }},
                                {"mcRate", OpenStoreAppPage},
                                {"mcFacebook", OpenFacebookPage},
                                {"mcInstagram", OpenInstagramPage},
                                {"mcQuillmoor", OpenPublisherSite},
                                {"mcMoreGames", OpenMoreGamesPage},
                                {"btnAudio", ToggleAudio}});
    return true;
}
