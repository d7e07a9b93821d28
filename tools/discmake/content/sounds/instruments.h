// The instruments of our songs.
#pragma once

#include "discmake/sound_file.h"

enum Instrument : u8 { BELL, HARP, STRINGS, BASS, LEAD, KICK, SNARE, HAT, TOM, GONG, INSTRUMENTS };

/// The key at which a drum sounds as it should.
s32 instrumentDrumKey(Instrument instrument);
/// All of them, each as the group of its number.
void addInstruments(SoundBank& bank);
