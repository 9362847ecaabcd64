/*
 * Plays the music of the title and of the rooms, with one channel and one flag for each of the
 * two. The flag says that the music is wanted, the channel that it sounds, so a pause drops only
 * the channel and ResumeMusic can start it again from the flag. The sounds started here go through
 * PlayLibrarySound, which decides whether they play at all and whether they are heard.
 */
#include "model/Music.h"
#include "model/Engine.h"
#include "model/Main.h"
#include "model/Resolver.h"
#include "model/Scene.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Sound.h"
#include "runtime/Stage.h"
#include "save/Settings.h"
#include "tasks/TaskSounds.h"
#include <algorithm>

void Engine::AddAlwaysOnMusic(Word name)
{
    AlwaysOnMusic.push_back(name);
}

bool Engine::IsAlwaysOnMusic(Word name)
{
    return std::find(AlwaysOnMusic.begin(), AlwaysOnMusic.end(), name) != AlwaysOnMusic.end();
}

SoundChannel *Engine::PlayLibrarySound(std::string_view name, const SoundOptions &options)
{
    // Without an output only forced sounds go on from here, and "detect_audio", which is let
    // through by name.
    if (name.empty() || (!options.forced && !Sound::HasOutput() && name != "detect_audio"))
        return nullptr;
    // Silent, it still takes its time: tasks wait for its end.
    bool silent = options.isEffect && !swSoundEffects && !(options.task && options.task->swAlwaysAudible);
    return Sound::Play(ResolveTaskArgument(name, options.task).Joined(), options.startMs, options.loops, silent ? 0 : 1);
}

void Engine::StopAllSounds()
{
    Sound::StopAll();
    StopTaskSounds();
    PlayingSceneMusic = PlayingTitleMusic = false;
}

void Engine::PlayMenuMusic()
{
    if (Main::TitleMusicStarted)
        return;
    Main::TitleMusicStarted = true;
    StopAllSounds();
    if (swAmbientMusic)
        TitleMusicChannel = PlayLibrarySound(Main::TitleMusic, {.loops = 9999999, .forced = true});
    // Set even with the ambient music switched off, so that ResumeMusic can start it once it is
    // switched on.
    PlayingTitleMusic = true;
}

// --- a room's own

static void Stop(SoundChannel *&channel)
{
    if (channel)
        channel->Stop();
    // ResumeMusic starts music only where the channel is null, so a stopped one must be cleared
    // here.
    channel = nullptr;
}

static void AdjustSceneVolume()
{
    using namespace Engine;
    if (SceneMusicChannel && SceneMusicChannel->Volume() != curScene->AmbientalVolume)
        SceneMusicChannel->SetVolume(curScene->AmbientalVolume);
}

void Scene::PlaySceneMusic(Word sound, bool keep, bool force)
{
    using namespace Engine;
    if (sound.empty())
        sound = AmbientalSound;
    if (sound.empty())
        return;
    // With KeepSceneMusic, running room music goes on whatever is asked for; otherwise only a
    // request for the same sound lets it go on.
    const bool goesOn = Main::KeepSceneMusic ? PlayingSceneMusic : sound == PrevAmbSound;
    if (!goesOn || force) {
        if (PrevAmbSound.empty()) // the title music still plays
            StopAllSounds();
        Stop(SceneMusicChannel);
        if (swAmbientMusic || IsAlwaysOnMusic(sound))
            SceneMusicChannel = PlayLibrarySound(sound, {.loops = 9999});
        PlayingSceneMusic = true;
        // Noted even when nothing was started, because ResumeMusic takes the name from here.
        PrevAmbSound = sound;
        if (keep)
            AmbientalSound = sound;
    }
    // Also needed when the music went on, as the new room may want another volume.
    AdjustSceneVolume();
}

void Scene::StopSceneMusic()
{
    if (this != Engine::curScene || !Engine::PlayingSceneMusic)
        return;
    Stop(Engine::SceneMusicChannel);
    Engine::PlayingSceneMusic = false;
}

// --- pauses

// Which music belongs to what the player sees now.
static bool IsTitleMusicDue()
{
    const Clip *loader = Stage::Root().Child("mcGameLoader");
    return Engine::GameState == Engine::GAME_STATE_INTRO || (loader && loader->Visible());
}

void Engine::PauseMusic()
{
    Stop(IsTitleMusicDue() ? TitleMusicChannel : SceneMusicChannel);
}

void Engine::ResumeMusic()
{
    if (IsTitleMusicDue()) {
        if (PlayingTitleMusic && swAmbientMusic && !TitleMusicChannel)
            TitleMusicChannel = PlayLibrarySound(Main::TitleMusic, {.loops = 9999999, .forced = true});
        return;
    }
    if (PlayingSceneMusic && (swAmbientMusic || IsAlwaysOnMusic(PrevAmbSound)) && !SceneMusicChannel)
        SceneMusicChannel = PlayLibrarySound(PrevAmbSound, {.loops = 9999});
    AdjustSceneVolume();
}

void Engine::ShowAudioButton()
{
    // Frame 1 stands for full volume alone; at 0.5 the button shows frame 2, as it does at 0.
    if (Clip *button = Stage::Root().Child("btnAudio"))
        button->GoToAndStop(Sound::Volume() == 1 ? 1 : 2);
}

void Engine::SetMasterVolume(double volume)
{
    Sound::SetVolume(volume);
    ShowAudioButton();
    // After the end of the game the volume still changes, but it is not saved and no music is
    // stopped or started.
    if (GameOver)
        return;
    SaveSettings();
    volume == 0 ? PauseMusic() : ResumeMusic();
}

void Engine::ToggleAudio()
{
    // The comparison becomes the new volume: from 1 it goes to 0, and from anything else, such as
    // 0.5, to 1.
    SetMasterVolume(Sound::Volume() != 1);
}
