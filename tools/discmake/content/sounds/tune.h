// Songs as text: a line of chords, one a bar, and under it a line for each instrument.
//
//     .chords = "Dm BbM7 Gm7 A7",
//     .parts = {{BASS, 2, 80, "1---3---"}, {BELL, 5, 60, "a---g-f-|e---d---"}, {SNARE, 0, 70, "..x...x."}}
//
// A part's bars are parted by |, each is divided evenly, and all of them begin anew when they are through.
//   1 to 9   a note of the bar's chord, from its root up     *   the chord; of four notes the upper three
//   c to b   that note; capitals are an octave higher        #   raises it
//   x X      a drum, softly or hard                          -   holds on     .   is silent
//
// What follows in `then` has chords and parts of its own, and the song begins anew behind the last of them.
#pragma once

#include "discmake/content/sounds/instruments.h"

#include <string_view>
#include <vector>

struct TunePart {
    Instrument instrument;
    u8 octave; // 4 begins with middle C
    u8 volume; // up to 127
    std::string_view bars;
    u8 pan = 64;
};

struct TuneSection {
    std::string_view chords;
    std::vector<TunePart> parts;
};

struct Tune {
    u8 number;
    u8 tempo; // quarters a minute; four are a bar. The sequencer keeps 75, 90, 100 and 150 most evenly
    std::string_view chords;
    std::vector<TunePart> parts;
    std::vector<TuneSection> then = {};
};

/// How long one round takes, in seconds.
double tuneLength(const Tune& tune);

/// The song for the engine's sequencer; it goes on for ever.
std::vector<u8> writeTune(const Tune& tune);

/// What it plays, once through, for those who have no sequencer. Times are in seconds.
struct TuneNote {
    Instrument instrument;
    s32 key;
    s32 volume, pan; // up to 127
    double start, length;
};
std::vector<TuneNote> tuneNotes(const Tune& tune);
