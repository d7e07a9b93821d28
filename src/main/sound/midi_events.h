// The events of a song's file.
#pragma once

#include "main/sound/midi.h"

namespace midi {

/// Carries out the event at the track's cursor and gives the place behind it; null when the song can't go on.
/// The file may be followed by up to EVENT_BYTES_MAX bytes that are read, but not used.
const u8* runEvent(MidiSong& song, MidiTrack& track);
constexpr s32 EVENT_BYTES_MAX = 8;

/// A number in 7 bits a byte, the most significant first; moves the cursor behind it.
s32 readNumber(const u8*& cursor);
/// Whether an event can begin there.
bool isInFile(const MidiSong& song, const u8* cursor);

void resetNoteSlot(MidiNoteSlot& slot);

} // namespace midi
