/*
 * Starts and stops library sounds and the title music, and keeps the list of music that is always
 * on. Title music is begun once per run, guarded by Main::TitleMusicStarted.
 */
#include "engine/Music.h"
#include "engine/Engine.h"
#include "engine/Main.h"
#include "runtime/Sound.h"
#include "tasks/Resolver.h"
#include "tasks/Task.h"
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
    // Without an output nothing is played, unless the call is forced or the sound is
    // "detect_audio".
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
    // Set even when ambient music is switched off and no channel was opened. It has to follow
    // StopAllSounds, which clears it.
    PlayingTitleMusic = true;
}
