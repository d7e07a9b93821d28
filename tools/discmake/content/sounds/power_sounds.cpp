// The sounds of powers and of the things that are used in their way. Each has a file of its own.
#include "discmake/content/sounds/sound_banks.h"
#include "gameplay/combat/attachment_state.h"

namespace {

using namespace sounds;

/// By element, three to each; from sound 1 on. Higher levels are lower and longer.
const std::vector<Sound> _gPowers[] = {
    {flames(300), whoosh(500, 1800, 260) + flames(450), like(2, 2), like(2, 4)},    // pyrokinesis: its shots
    {flames(350), blast(0.2f) + flames(700)},                                       // combustion
    {blast(0.7f) + flames(900)},                                                    // inferno
    {whoosh(2600, 300, 700) + squelch(500, 500)},                                   // necrosis
    {zap(300, 1500, 350) + whoosh(900, 2600, 400)},                                 // plasma
    {scream(900, 350, 600) + whoosh(3000, 900, 800)},                               // apobiosis
    {chime(659, 500) + later(120, chime(988, 600)) + splash(300)},                  // metabolism
    {chime(523, 500) + later(110, chime(784, 500)) + later(220, chime(1047, 700))}, // healing
    {whoosh(1500, 300, 500),
     whoosh(300, 1500, 500) + later(300, chime(784, 500))}, // life drain: without and with
    {clang(196, 700) + chime(392, 600)},                    // antibody
    {zap(180, 720, 350) + thud(80, 350)},                   // energy shot
    {blast(0.35f) + zap(1400, 200, 350), hum(123, 6)},      // energy ball: it strikes, it flies
};
const Sound _gThings[] = {
    whoosh(700, 3000, 500) + flames(700),          // flare
    at(80, whoosh(5200, 4300, 700)),               // pepper spray
    click(2100) + later(40, zap(2600, 3200, 200)), // combat light
};

constexpr s32 POWER_FILES = 50000;
constexpr s32 LEVELS = 3, PER_ELEMENT = 3;

/// `index` counts on the wheel, from 0; the level from 1.
SoundBankRow _bank(s32 index, s32 level) {
    const s32 attachId = 100 * (index / PER_ELEMENT + 1) + 10 * (index % PER_ELEMENT + 1) + level;
    return {attachmentSoundBank(static_cast<u32>(attachId)),
            {{.file = POWER_FILES + index * LEVELS + level}},
            {}};
}

std::vector<SoundBankRow> _makePowerBanks() {
    constexpr float DEEPER[LEVELS] = {1.15f, 1, 0.87f};
    std::vector<SoundBankRow> banks;
    s32 index = 0;
    for (const std::vector<Sound>& power : _gPowers) {
        for (s32 level = 1; level <= LEVELS; level++) {
            SoundBankRow& bank = banks.emplace_back(_bank(index, level));
            u8 number = 1;
            for (const Sound& sound : power) {
                bank.sounds.push_back({number++, faster(DEEPER[level - 1], sound)});
            }
        }
        index++;
    }
    constexpr s32 FIRST_THING = 15;
    index = FIRST_THING;
    for (const Sound& thing : _gThings) {
        banks.emplace_back(_bank(index++, 1)).sounds = {{1, thing}};
    }
    return banks;
}
const SoundBankContent _gPowerBanks(_makePowerBanks);

} // namespace
