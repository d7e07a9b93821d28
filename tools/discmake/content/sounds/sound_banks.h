// Banks of sounds made from recipes, and the files that bring them. A line a sound is all it takes:
//
//     {.id = 0x4007, .places = {{.file = 300700}}, .sounds = {{1, scream(1900, 1200, 170)}, {2, bite(900)}}}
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

/// Registers banks by a static object; they are made once, when the first disc is.
struct SoundBankContent {
    explicit SoundBankContent(std::vector<SoundBankRow> (*make)());
};

struct SoundBankFile {
    SoundBankRow bank;
    std::vector<u8> file; // for the engine's loader
};
const std::vector<SoundBankFile>& soundBankFiles();
