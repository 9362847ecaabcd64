#include "runtime/Speakers.h"
#include "runtime/Storage.h"
#include "runtime/Text.h"
#include <cmath>
#include <emscripten.h>

// Sounds are composed on the player's machine, each when it is first asked for, and are heard while the rest of them is still on
// its way. Until the first tap or key the browser keeps the page silent; what plays by then goes on where it would be.
// The compiler drops "const {length} = voice": it takes such names for unused.
EM_JS(bool, OpenSpeakers, (), {
    const rate = 32000; // as the sounds are composed
    let context;
    try {
        context = new AudioContext({sampleRate : rate});
    } catch (error) { // the player forbids it
        console.error("The game plays without sound:", error);
        return false;
    }
    const all = context.createGain();
    const sounds = Module.sounds;
    const voices = new Map();
    const fade = 0.005;
    const delay = 0.03; // until all that belongs together can begin together
    all.connect(context.destination);

    // Loaded once, by the page: later there may be no network.
    const composer = Promise.all([
        unpack("composer.js")
            .then(file => file.text())
            .then(text => URL.createObjectURL(new Blob([text], {type : "text/javascript"}))), // some browsers ask for the type
        unpack("composer.wasm").then(file => file.arrayBuffer()).then(WebAssembly.compile)
    ]);
    composer.catch(console.error); // the game goes on without sounds
    // Each sound has a composer of its own, and waits for no other.
    const compose = name => {
        const sound = sounds.get(name);
        if (!sound.stretches) {
            const isMusic = each => each.length > 30 * rate;
            if (isMusic(sound)) // of all music only the last: it takes more memory than the rest of the game
                sounds.forEach(each => isMusic(each) && delete each.stretches);
            const stretches = sound.stretches = [];
            composer
                .then(([ script, program ]) => {
                    const worker = new Worker(script);
                    worker.onmessage = ({data}) => {
                        stretches.push(data);
                        voices.forEach(play);
                    };
                    worker.postMessage([ program, name, String(sound.factor) ]);
                })
                .catch(() => {});
        }
        return sound.stretches;
    };
    const record = samples => {
        const recording = context.createBuffer(2, samples.length / 2, rate);
        for (const side of [0, 1]) {
            const channel = recording.getChannelData(side);
            for (let i = 0; i < channel.length; i++)
                channel[i] = samples[2 * i + side] / 32768;
        }
        return recording;
    };
    // Sees to it that the next seconds of a voice are ready. A voice counts the samples that it has got, over all its turns.
    const play = (voice, number) => {
        const length = voice.length;
        const stretches = voice.stretches;
        if (voices.get(number) != voice || context.state != "running")
            return;
        if (voice.at < voice.end && !(voice.until > context.currentTime)) {
            // It begins, or went on faster than its composer. Who waited for a moment only misses nothing.
            const waited = (performance.now() - voice.asked) / 1000;
            voice.at = Math.max(voice.at, Math.round((voice.start + (waited > 1 ? waited : 0)) * rate));
            voice.until = context.currentTime;
        }
        while (voice.at < voice.end && voice.until < context.currentTime + 10) {
            const place = voice.at % length;
            const size = stretches.length && stretches[0].length / 2; // of all but the last
            const samples = stretches[Math.floor(place / size)];
            if (!samples)
                return;
            const source = context.createBufferSource();
            source.buffer = record(samples);
            source.connect(voice.gain);
            source.onended = () => play(voice, number);
            source.start(voice.until + delay, place % size / rate);
            const count = samples.length / 2 - place % size;
            voice.at += count;
            voice.until += count / rate;
        }
        if (voice.until <= context.currentTime)
            voices.delete(number);
    };
    const setGain = (gain, volume) => gain.gain.setTargetAtTime(volume, context.currentTime, fade);

    const wake = () => context.state != "running" && context.resume();
    for (const kind of ["pointerdown", "pointerup", "keydown"])
        addEventListener(kind, wake, true);
    context.onstatechange = () => voices.forEach(play);

    Module.speakers = {
        compose,
        play : (number, name, start, loops, volume) => {
            const length = sounds.get(name).length;
            const voice = {start, length, end : loops * length, at : 0, asked : performance.now(), gain : context.createGain()};
            voice.stretches = compose(name);
            voice.gain.gain.value = volume;
            voice.gain.connect(all);
            voices.set(number, voice);
            play(voice, number);
        },
        setVolume : (number, volume) => voices.has(number) && setGain(voices.get(number).gain, volume),
        setVolumeOfAll : volume => setGain(all, volume),
        stop : number => {
            const voice = voices.get(number);
            voices.delete(number);
            if (voice) {
                setGain(voice.gain, 0);
                setTimeout(() => voice.gain.disconnect(), 12000 * fade);
            }
        }
    };
    return true;
});
EM_JS(void, AddSound, (const char *name, double length, double factor),
      { (Module.sounds = Module.sounds || new Map()).set(UTF8ToString(name), {length, factor}); });
EM_JS(void, ComposeSound, (const char *name), { Module.speakers.compose(UTF8ToString(name)); });
EM_JS(void, PlaySound, (int number, const char *name, double start, int loops, double volume),
      { Module.speakers.play(number, UTF8ToString(name), start, loops, volume); });
EM_JS(void, SetSoundVolume, (int number, double volume), { Module.speakers.setVolume(number, volume); });
EM_JS(void, SetWholeVolume, (double volume), { Module.speakers.setVolumeOfAll(volume); });
EM_JS(void, StopSound, (int number), { Module.speakers.stop(number); });

std::string Speakers::ReadLengths(const std::string &folder, Lengths &lengths)
{
    const std::string file = folder + "/list.tsv"; // from the composer: name, milliseconds, the factor for its level
    for (const std::string &line : Text::Split(Storage::Read(file).value_or(""), "\n"))
        if (const auto parts = Text::Split(line, "\t"); parts.size() == 3) {
            const double length = Text::ToNumber(parts[1]).value_or(0);
            lengths.emplace(parts[0], length);
            AddSound(parts[0].c_str(), std::round(length * 32), Text::ToNumber(parts[2]).value_or(0));
        }
    return lengths.empty() ? "There are no sounds in " + file : "";
}

bool Speakers::Open()
{
    return OpenSpeakers();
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
