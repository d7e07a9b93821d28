// Banks of sounds made from recipes, and the files that bring them. A line a sound is all it takes. They
// stand in the file of the figure or the plan to which they belong:
//
//     const SoundBankContent _gSounds([] {
//         using namespace sounds;
//         return creatureSounds(7, {300700}, {{1, scream(1900, 1200, 170)}, {2, bite(900)}});
//     });
#pragma once

#include "discmake/content/sounds/sound_shapes.h"
#include "discmake/disc_builder.h"

#include <vector>

struct SoundRow {
    u8 number; // the last two digits of a sound's id
    Sound sound;
};
using SoundRows = std::vector<SoundRow>;

struct SoundBankRow {
    u16 id; // the first four digits of its sounds' ids
    std::vector<DiscPlace> places;
    SoundRows sounds;
};

/// The bank that a creature's code names, 7 for 0x4007, in all files that bring it. Creatures of several
/// modules may share one.
std::vector<SoundBankRow> creatureSounds(u8 bank, const std::vector<s32>& files, const SoundRows& sounds);
/// The room's bank, by the numbers that its code uses.
std::vector<SoundBankRow> roomSounds(u8 stage, u8 area, const SoundRows& sounds);

/// Registers banks by a static object; they are made once, when the first disc is.
struct SoundBankContent {
    explicit SoundBankContent(std::vector<SoundBankRow> (*make)());
};

struct SoundBankFile {
    SoundBankRow bank;
    std::vector<u8> file; // for the engine's loader
};
const std::vector<SoundBankFile>& soundBankFiles();
