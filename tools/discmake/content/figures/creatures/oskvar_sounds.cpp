// What Oskvar's body sounds like: flesh that tears, light that gathers.
#include "discmake/content/sounds/sound_banks.h"

namespace {

using namespace sounds;

/// It gathers for so long, and trembles the more.
Sound _gathers(float from, float to, float ms) {
    return {
        .layers = {
            {.of = {Timbre::REED, from, to, ms}, .attack = ms / 3, .held = 1, .rough = 0.3f, .tremble = 9},
            {.of = {Timbre::HISS, to, 3 * to, ms}, .level = 0.4f, .attack = ms / 2, .held = 1}}};
}
/// Until somebody stops it.
Sound _goesOn(Sound sound) {
    sound.loops = true;
    return sound;
}

const SoundBankContent _gSounds([] {
    // What is long is an octave and more below something short: three creatures' sounds lie in memory at
    // once.
    return creatureSounds(0x23, {503500},
                          {{1, squelch(70, 500) + later(120, growl(60, 500))},
                           {2, like(1, -4)},
                           {3, like(1, -9)},
                           {4, like(1, 2)},                                // a part comes off
                           {5, whoosh(700, 240, 400) + squelch(300, 160)}, // a shot
                           {6, like(5, -7)},
                           {7, hum(180, 5)}, // an orb, as long as it is there
                           {8, like(7, -8)},
                           {9, like(5, -14)},             // an arm
                           {10, _gathers(200, 620, 900)}, // pink
                           {11, zap(900, 200, 700)},
                           {12, like(10, -12)}, // yellow
                           {13, at(112, chime(520, 400) + blast(0.5f))},
                           {14, like(10, -19)}, // orange
                           {15, like(13, -5)},
                           {16, _goesOn(growl(52, 700) + squelch(120, 500))}, // something dies
                           {17, like(11, -9)},
                           {18, _goesOn(squelch(160, 300) + later(180, squelch(110, 260)))}, // it sprays
                           {19, like(10, -22)},
                           {20, like(13, 7)}});
});

} // namespace
