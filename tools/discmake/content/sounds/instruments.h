// The instruments of our songs.
#pragma once

#include "discmake/sound_file.h"

enum Instrument : u8 {
    BELL,
    HARP,
    STRINGS,
    BASS,
    LEAD,   // a reed, close to the ear
    KEYS,   // struck tines: an electric piano
    GUITAR, // steel strings
    FLUTE,
    CHOIR,
    BRASS,
    MALLET, // wood on wood
    GROWL,  // a low bass that snarls as it begins
    KICK,
    SNARE,
    HAT,
    TOM,
    GONG,
    SHAKER,
    BLOCK,
    CYMBAL,
    ANVIL,
    DRUM, // large, of skin
    INSTRUMENTS,
};

/// Drums are heard to their end, however short their note.
constexpr bool isDrum(Instrument instrument) {
    return instrument >= KICK;
}
/// The key at which a drum sounds as it should.
s32 instrumentDrumKey(Instrument instrument);
/// Those of a song (bit n: instrument n), each as the group of its number.
void addInstruments(SoundBank& bank, u32 used);
