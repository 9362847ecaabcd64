#include "screens/FinalScreen.h"
#include "engine/Main.h"
#include "engine/Music.h"
#include "interaction/Buttons.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "shell/Links.h"

using namespace Engine;

void FinalScreen::Begin()
{
    HideDeadLinks(Stage::Root());
    StopAllSounds();
    if (swEndMusic)
        PlayLibrarySound(Main::EndMusicName, {.loops = 99999, .isEffect = true});
}

bool FinalScreen::Press()
{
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
