#include "runtime/Speakers.h"
#include "runtime/Storage.h"
#include "runtime/Text.h"
#include <emscripten.h>

// Sounds are composed on the player's machine, each when it is first asked for: sounds.js. Until the first tap or key the
// browser keeps the page silent; what plays by then goes on where it would be.
EM_JS(void, OpenSpeakers, (), {
    const context = new AudioContext({sampleRate : 32000}); // as the sounds are composed
    const all = context.createGain();
    const composer = new Worker("sounds.js");
    const composed = new Map(); // by the names of sounds: [promise of the recording, what keeps it]
    const voices = new Map();
    const fade = 0.005;
    all.connect(context.destination);
    composer.onmessage = ({data}) => composed.get(data.name).keep(context.decodeAudioData(data.file));

    const compose = name => {
        if (!composed.has(name)) {
            const sound = {};
            sound.recording = new Promise(keep => sound.keep = keep);
            composed.set(name, sound);
            composer.postMessage(name);
        }
        return composed.get(name).recording;
    };
    const begin = async (voice, number) => {
        const recording = await compose(voice.name);
        if (voices.get(number) != voice || voice.source || context.state != "running")
            return;
        const length = recording.duration;
        const passed = voice.start + (performance.now() - voice.began) / 1000;
        const loops = voice.loops - Math.floor(passed / length);
        if (loops <= 0) {
            voices.delete(number);
            return;
        }
        const source = voice.source = context.createBufferSource();
        source.buffer = recording;
        source.loop = loops > 1;
        source.connect(voice.gain);
        source.onended = () => {
            voice.gain.disconnect();
            if (voices.get(number) == voice)
                voices.delete(number);
        };
        source.start(0, passed % length);
        const rest = loops * length - passed % length, ages = 1e6; // seconds: some browsers refuse an end that far ahead
        if (source.loop && rest < ages)
            source.stop(context.currentTime + rest);
    };
    const setGain = (gain, volume) => gain.gain.setTargetAtTime(volume, context.currentTime, fade);

    const wake = () => context.state != "running" && context.resume();
    for (const kind of ["pointerdown", "pointerup", "keydown"])
        addEventListener(kind, wake, true);
    context.onstatechange = () => voices.forEach(begin);

    Module.speakers = {
        compose,
        play : (number, name, start, loops, volume) => {
            const voice = {name, start, loops, began : performance.now(), gain : context.createGain()};
            voice.gain.gain.value = volume;
            voice.gain.connect(all);
            voices.set(number, voice);
            begin(voice, number);
        },
        setVolume : (number, volume) => voices.has(number) && setGain(voices.get(number).gain, volume),
        setVolumeOfAll : volume => setGain(all, volume),
        stop : number => {
            const voice = voices.get(number);
            voices.delete(number);
            if (voice && voice.source) {
                setGain(voice.gain, 0);
                voice.source.stop(context.currentTime + 6 * fade);
            }
        }
    };
});
EM_JS(void, ComposeSound, (const char *name), { Module.speakers.compose(UTF8ToString(name)); });
EM_JS(void, PlaySound, (int number, const char *name, double start, int loops, double volume),
      { Module.speakers.play(number, UTF8ToString(name), start, loops, volume); });
EM_JS(void, SetSoundVolume, (int number, double volume), { Module.speakers.setVolume(number, volume); });
EM_JS(void, SetWholeVolume, (double volume), { Module.speakers.setVolumeOfAll(volume); });
EM_JS(void, StopSound, (int number), { Module.speakers.stop(number); });

std::string Speakers::ReadLengths(const std::string &folder, Lengths &lengths)
{
    const std::string file = folder + "/lengths.tsv"; // from the composer
    for (const std::string &line : Text::Split(Storage::Read(file).value_or(""), "\n")) {
        const size_t tab = line.find('\t');
        if (const auto length = Text::ToNumber(line.substr(tab + 1)); tab != line.npos && length && *length > 0)
            lengths.emplace(line.substr(0, tab), *length);
    }
    return lengths.empty() ? "There are no sounds in " + file : "";
}

void Speakers::Open()
{
    OpenSpeakers();
}

void Speakers::Close() {}

void Speakers::Prepare(const std::string &sound)
{
    ComposeSound(sound.c_str());
}

void Speakers::Play(int number, const std::string &sound, double startMs, int loops, double volume)
{
    PlaySound(number, sound.c_str(), startMs / 1000, loops, volume);
}

void Speakers::SetVolume(int number, double volume)
{
    SetSoundVolume(number, volume);
}

void Speakers::SetVolume(double volume)
{
    SetWholeVolume(volume);
}

void Speakers::Stop(int number)
{
    StopSound(number);
}
