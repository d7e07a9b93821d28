// What the usual sounds are made of.
#include "discmake/content/sounds/sound_shapes.h"

#include <algorithm>

using enum Timbre;

namespace sounds {

// Both are brought to the louder volume: at(100) + at(80) leaves the first as it is and multiplies
// the second's levels by 0.8 * 0.8 = 0.64. The higher drive then presses both, and `loops` comes
// from the first alone.
Sound operator+(Sound first, Sound second) {
    const u8 volume = std::max(first.volume, second.volume);
    for (Sound* const sound : {&first, &second}) {
        const float volumes = static_cast<float>(sound->volume) / static_cast<float>(volume);
        for (SoundLayer& layer : sound->layers) {
            layer.level *= volumes * volumes; // as the sound unit's levels
        }
    }
    first.layers.insert(first.layers.end(), second.layers.begin(), second.layers.end());
    first.volume = volume;
    first.drive = std::max(first.drive, second.drive);
    return first;
}

// In a loop, a delayed layer no longer goes on all the time but is rendered as something heard in
// passing.
Sound later(float ms, Sound sound) {
    for (SoundLayer& layer : sound.layers) {
        layer.delay += ms;
    }
    return sound;
}

// Replaces the volume. Inside a sum this sets the balance, as + weighs by volume; around a sum it
// changes the whole and leaves the balance alone.
Sound at(u8 volume, Sound sound) {
    sound.volume = volume;
    return sound;
}

// `every` runs from start to start, so a layer longer than that overlaps itself. Whatever
// repetition a layer had is lost, such as the three drops of splash().
Sound repeated(u8 times, float every, Sound sound) {
    for (SoundLayer& layer : sound.layers) {
        layer.times = times;
        layer.every = every;
    }
    return sound;
}

// 400 Hz for 300 ms becomes 800 Hz for 150. Attack and tremble stay as they are, while `held` is a
// part of the length and shrinks with it. The factor must be above 0.
Sound faster(float factor, Sound sound) {
    for (SoundLayer& layer : sound.layers) {
        layer.of.from *= factor;
        layer.of.to *= factor;
        layer.of.ms /= factor;
        layer.delay /= factor;
        layer.every /= factor;
    }
    return sound;
}

Sound like(u8 number, s8 keys, u8 volume) {
    return {.volume = volume, .like = number, .keys = keys};
}

// --- Weapons and things

Sound shot(float size) {
    // A crack, a body, a thump, and a tail that starts after 25 ms. The body falls from 1900 to
    // 420 Hz in 150 ms at size 0, and from 1000 in 280 ms at size 1. Size must stay below about
    // 2.1, where the body's first pitch would reach 0 and leave no glide to compute.
    return {.layers = {{.of = {HISS, 5200, 2200, 45}, .attack = 0, .breadth = 4},
                       {.of = {HISS, 1900 - 900 * size, 420, 150 + 130 * size},
                        .level = 0.9f,
                        .attack = 0,
                        .breadth = 2.5f},
                       {.of = {TONE, 240 - 110 * size, 45, 90 + 90 * size},
                        .level = 0.5f + 0.5f * size,
                        .attack = 0},
                       {.of = {HISS, 900 - 350 * size, 260, 420 + 420 * size},
                        .level = 0.22f,
                        .delay = 25,
                        .breadth = 2}},
            .volume = 110,
            .drive = 3};
}

Sound blast(float size) {
    // The rumble sets in after 40 ms, beneath the burst. Both volumes are u8 because the choice
    // falls at run time, and an int would not narrow inside the braces.
    return {.layers = {{.of = {HISS, 3000, 300, 260 + 200 * size}, .attack = 0, .breadth = 3.5f},
                       {.of = {TONE, 130 - 40 * size, 28, 420 + 300 * size}, .attack = 0},
                       {.of = {HISS, 420, 90, 800 + 700 * size},
                        .level = 0.6f,
                        .delay = 40,
                        .attack = 20,
                        .breadth = 2.5f,
                        .rough = 0.5f,
                        .tremble = 25}},
            .volume = size < 1 ? u8{105} : u8{112},
            .drive = 3};
}

Sound click(float pitch) {
    return {.layers = {{.of = {METAL, pitch, pitch, 28}, .attack = 0},
                       {.of = {HISS, pitch * 2, pitch, 14}, .level = 0.8f, .attack = 0, .breadth = 2}},
            .volume = 88};
}

Sound clack(float pitch) {
    return {.layers = {{.of = {METAL, pitch, pitch, 75}, .level = 0.6f, .attack = 0},
                       {.of = {HISS, pitch * 1.8f, pitch * 0.7f, 40}, .attack = 0, .breadth = 2},
                       {.of = {TONE, pitch / 4, pitch / 6, 45}, .level = 0.7f, .attack = 0}},
            .volume = 85,
            .drive = 1.5f};
}

Sound thud(float pitch, float ms) {
    // thud(85, 220) sinks from 85 to 38 Hz, more than an octave, while its noise marks the blow
    // and is gone after 132 ms.
    return {
        .layers = {{.of = {TONE, pitch, pitch * 0.45f, ms}, .attack = 2},
                   {.of = {HISS, pitch * 5, pitch * 2, ms * 0.6f}, .level = 0.6f, .attack = 0, .breadth = 2}},
        .drive = 1.5f};
}

Sound whoosh(float from, float to, float ms) {
    // Attack and `held` both take 35 % of the length, so it begins to fall the moment it is
    // loudest: after 70 ms of 200.
    return {.layers = {{.of = {HISS, from, to, ms}, .attack = ms * 0.35f, .held = 0.35f, .breadth = 1}}};
}

Sound slash() {
    return at(100, whoosh(900, 3800, 170) + later(60, whoosh(4500, 1800, 130)));
}

Sound clang(float pitch, float ms) {
    return {.layers = {{.of = {METAL, pitch, pitch, ms}, .attack = 0},
                       {.of = {METAL, pitch * 1.48f, pitch * 1.48f, ms * 0.7f}, .level = 0.5f, .attack = 0},
                       {.of = {HISS, pitch * 4, pitch * 2, 30}, .level = 0.7f, .attack = 0, .breadth = 2}}};
}

Sound steelDoorOpens() {
    // The clack has volume 85 and the whoosh 90, so + lowers the clack to 0.89 of its levels, and
    // the clack's drive of 1.5 presses both.
    return clack(520) + later(90, whoosh(260, 620, 600));
}

Sound steelDoorCloses() {
    // The thud begins 20 ms before the whoosh is over, so no gap opens between them.
    return whoosh(620, 260, 450) + later(430, thud(85, 220));
}

// --- Throats and bodies

Sound growl(float pitch, float ms) {
    // The second throat starts an octave deeper and trembles at 17 instead of 28, so that the two
    // don't swell together.
    return {.layers = {{.of = {THROAT, pitch, pitch * 0.75f, ms},
                        .attack = ms * 0.15f,
                        .held = 0.5f,
                        .rough = 0.7f,
                        .tremble = 28},
                       {.of = {THROAT, pitch * 0.5f, pitch * 0.45f, ms},
                        .level = 0.5f,
                        .attack = ms * 0.2f,
                        .held = 0.4f,
                        .rough = 0.9f,
                        .tremble = 17}},
            .volume = 100,
            .drive = 2};
}

Sound scream(float from, float to, float ms) {
    return {.layers = {{.of = {THROAT, from, to, ms},
                        .attack = ms * 0.08f,
                        .held = 0.55f,
                        .rough = 0.25f,
                        .tremble = 45},
                       {.of = {THROAT, from * 1.5f, to * 1.45f, ms * 0.8f},
                        .level = 0.35f,
                        .attack = ms * 0.1f,
                        .held = 0.4f,
                        .rough = 0.5f}},
            .volume = 92,
            .drive = 2};
}

Sound breath(float pitch, float ms) {
    return {.layers = {{.of = {HISS, pitch, pitch * 0.6f, ms},
                        .attack = ms * 0.3f,
                        .held = 0.4f,
                        .rough = 0.4f,
                        .tremble = 20}},
            .volume = 65};
}

Sound bite(float pitch) {
    return {.layers = {{.of = {HISS, pitch * 2.5f, pitch, 35}, .attack = 0, .breadth = 1.5f},
                       {.of = {HISS, pitch * 1.6f, pitch * 0.5f, 90},
                        .level = 0.8f,
                        .delay = 45,
                        .attack = 0,
                        .breadth = 1.5f,
                        .rough = 0.6f,
                        .tremble = 80}},
            .drive = 2};
}

Sound squelch(float pitch, float ms) {
    // The second layer starts after a fifth of the length, so the whole lasts 1.2 times `ms`:
    // squelch(300, 200) takes 240.
    return {.layers = {{.of = {HISS, pitch, pitch * 2.6f, ms * 0.5f},
                        .level = 0.8f,
                        .attack = ms * 0.1f,
                        .breadth = 0.5f,
                        .rough = 0.9f,
                        .tremble = 55},
                       {.of = {HISS, pitch * 2.2f, pitch * 0.6f, ms},
                        .delay = ms * 0.2f,
                        .breadth = 0.7f,
                        .rough = 0.9f,
                        .tremble = 35},
                       {.of = {TONE, pitch * 0.35f, pitch * 0.15f, ms * 0.5f}, .level = 0.7f}},
            .drive = 1.5f};
}

Sound flutter(float pitch, u8 beats, float every) {
    // A beat is a tenth longer than the distance to the next, so they run into each other: four
    // beats every 50 ms take 3 * 50 + 55 = 205 ms.
    return at(65, repeated(beats, every, whoosh(pitch, pitch * 0.5f, every * 1.1f)));
}

// --- Elements and machines

Sound flames(float ms) {
    return {.layers = {{.of = {HISS, 380, 700, ms},
                        .attack = ms * 0.15f,
                        .held = 0.5f,
                        .breadth = 2.5f,
                        .rough = 0.7f,
                        .tremble = 14},
                       {.of = {HISS, 3200, 2600, ms * 0.9f},
                        .level = 0.4f,
                        .attack = 10,
                        .held = 0.5f,
                        .breadth = 1,
                        .rough = 1,
                        .tremble = 60}},
            .drive = 1.5f};
}

Sound splash(float ms) {
    // The drops start at a quarter of `ms` and the last ends 200 ms later, so below some 267 ms
    // they outlast the noise.
    return {
        .layers = {{.of = {HISS, 1100, 2600, ms}, .attack = 4, .breadth = 2, .rough = 0.5f, .tremble = 50},
                   {.of = {TONE, 420, 900, 60},
                    .level = 0.35f,
                    .delay = ms * 0.25f,
                    .attack = 8,
                    .times = 3,
                    .every = 70}}};
}

Sound zap(float from, float to, float ms) {
    return {.layers = {{.of = {REED, from, to, ms}, .attack = 2, .held = 0.5f, .rough = 0.8f, .tremble = 90},
                       {.of = {HISS, 4800, 3600, ms},
                        .level = 0.6f,
                        .attack = 0,
                        .held = 0.3f,
                        .breadth = 2,
                        .rough = 1,
                        .tremble = 120}},
            .volume = 100,
            .drive = 2};
}

Sound chime(float pitch, float ms) {
    // The upper tones lie slightly off 2 and 3 times the pitch, so they drift against it instead
    // of forming one fixed wave.
    return {.layers = {{.of = {TONE, pitch, pitch, ms}, .attack = 2},
                       {.of = {TONE, pitch * 2.005f, pitch * 2.005f, ms * 0.6f}, .level = 0.3f, .attack = 1},
                       {.of = {TONE, pitch * 3.01f, pitch * 3.01f, ms * 0.3f}, .level = 0.15f, .attack = 1}},
            .volume = 75};
}

Sound beeps(float pitch, u8 times, float every) {
    // beeps(800, 3, 200) sounds for 120 ms and then rests for 80; held = 0.9 keeps a beep level
    // almost to its end.
    return {
        .layers = {{.of = {REED, pitch, pitch, every * 0.6f}, .held = 0.9f, .times = times, .every = every}},
        .volume = 60};
}

Sound whistle(float from, float to, float ms) {
    return {.layers = {{.of = {TONE, from, to, ms}, .attack = ms * 0.2f, .held = 0.6f}}, .volume = 60};
}

// --- Those that go on. Their pitch doesn't glide, so that a round may be of any length

Sound hum(float pitch, float beat) {
    // One round is one beat, so `beat` must not be 0. hum(50, 2) lasts 500 ms: its tones at 100
    // and 102 Hz make 50 and 51 turns, and so swell once in a round. The layers share one length,
    // which lets _goesOn() accept them all.
    const float ms = 1000 / beat;
    return {.layers =
                {{.of = {REED, pitch, pitch, ms}, .level = 0.7f, .rough = 0.1f, .tremble = beat * 3},
                 {.of = {TONE, pitch * 2, pitch * 2, ms}, .level = 0.5f},
                 {.of = {TONE, pitch * 2 + beat, pitch * 2 + beat, ms}, .level = 0.4f},
                 {.of = {TONE, pitch * 3, pitch * 3, ms}, .level = 0.4f, .rough = 0.3f, .tremble = beat * 4}},
            .volume = 70,
            .loops = true};
}

Sound roar(float pitch, float breadth) {
    // A pitch of 500 gives 2 gusts a second, 100 is held at 0.8 and 4000 at 8. The other layer
    // trembles less deeply, so it fills the lulls between gusts.
    const float gusts = std::clamp(pitch / 250, 0.8f, 8.0f); // a second: deep wind is slow, water is quick
    return {.layers = {{.of = {HISS, pitch, pitch, 600},
                        .level = 0.7f,
                        .breadth = breadth,
                        .rough = 0.4f,
                        .tremble = 12},
                       {.of = {HISS, pitch * 1.15f, pitch * 1.15f, 600},
                        .breadth = breadth,
                        .rough = 0.9f,
                        .tremble = gusts}},
            .volume = 80,
            .loops = true};
}

} // namespace sounds
