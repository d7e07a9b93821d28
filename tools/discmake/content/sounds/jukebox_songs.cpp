// The songs of the shooting gallery's jukebox. They are for aiming: a beat that doesn't hurry, and a line
// that comes back.
#include "discmake/content/sounds/songs.h"

namespace {

// Holds the jukebox's tunes as plain data: number, tempo, chords, then the parts that play
// together, each with its pattern. A bar ends at |, and within it stand 1, 8 or 16 marks, a sharp
// counted with its letter. The bars of a pattern divide the number of chords in every tune here:
// in "Ambush!" the strings have 2 and the bell 4, against 8 chords. A new pattern should keep to
// that, and its number should differ from the others. Where a part ends without a pan, it takes
// the default of its type.
const Tune _gTunes[] = {
    // Crazy King
    {20,
     132,
     "Em Em G A Em Em C D",
     {{KICK, 0, 88, "X...X...X...X..."},
      {SNARE, 0, 61, "....x.......x..."},
      {HAT, 0, 43, "..x...x...x...x.", 84},
      {BASS, 2, 88, "1.1.3.1.1.1.3.2."},
      {LEAD, 4, 55, "e-.e-.g-|a-g-e---|b-.b-.a-|g-a-b---|e-.e-.g-|a-g-e---|c-d-e-g-|f#---d---", 76}}},
    // Ambush!
    {21,
     156,
     "Cm Cm Ab G Cm Cm Fm G",
     {{KICK, 0, 70, "X..x..X...x.X..."},
      {SNARE, 0, 53, "....X.......X.xx"},
      {BASS, 2, 71, "1.11.1.11.11.131"},
      {STRINGS, 4, 39, "*.*.....|....*.*."},
      {BELL, 5, 38, "g---d#---|c-------|g#---g-f-|g-------"}}},
    // Quadrumanous Leader
    {22,
     104,
     "Dm Gm Dm A7 Dm Gm BbM7 A7",
     {{TOM, 0, 74, "x..x..x.x..x..x.", 50},
      {HAT, 0, 40, "x.x.x.x.x.x.x.x.", 88},
      {BASS, 1, 92, "1--1--5-"},
      {LEAD, 4, 50, "d---f-d-|g-f-d---|a---g-f-|e-------"}}},
    // Eager For Blood
    {23,
     144,
     "Am F G Am Am F E7 E7",
     {{KICK, 0, 81, "X...X..xX...X..."},
      {SNARE, 0, 58, "....x.......x..x"},
      {BASS, 2, 81, "1.1.1.1.1.1.1.3."},
      {LEAD, 4, 51, "a-.a-.C-|C-b-a---|g-.g-.b-|a-------"}}},
    // Heaven-sent Killer
    {49,
     96,
     "FM7 Em Dm Am FM7 G Am Am",
     {{STRINGS, 4, 48, "*"},
      {BASS, 2, 76, "1---5---"},
      {HARP, 4, 52, "1.2.3.4.|4.3.2.3.", 82},
      {BELL, 5, 44, "e---C---|b-------"}}},
    // Pick Up The Gauntlet
    {60,
     124,
     "G D Em C G D C D",
     {{KICK, 0, 88, "X.......X.x....."},
      {SNARE, 0, 62, "....x.......x..."},
      {BASS, 2, 86, "1--1.13-"},
      {HARP, 4, 48, "1.3.2.3.1.3.2.3.", 50},
      {LEAD, 4, 54, "b---d-b-|a---f#---|g---b-a-|g-------", 78}}},
    // Crawling Waste Emperor
    {66,
     84,
     "Fm Fm Db C7 Fm Bbm C7 C7",
     {{GONG, 0, 56, "x|.|.|."},
      {TOM, 0, 70, "X.....x...X....."},
      {BASS, 1, 94, "1---1-3-"},
      {STRINGS, 3, 52, "*-..*-.."},
      {BELL, 5, 40, "....C---|....g#---"}}},
    // Yellow Rain
    {67,
     72,
     "Am7 Dm7 Am7 E7",
     {{HARP, 5, 55, "4.3.2.1.|3.2.1.2.", 90},
      {STRINGS, 4, 48, "*"},
      {BASS, 2, 75, "1-------"},
      {BELL, 5, 50, "e-----d-|C-------|b-----a-|g#-------"}}},
    // Hunter's Moon
    {74,
     88,
     "Em7 CM7 Am7 B7",
     {{TOM, 0, 80, "x.....x.x......."},
      {BASS, 2, 107, "1--5--1-"},
      {HARP, 4, 61, "1..3..2.", 46},
      {LEAD, 4, 61, "b---g---|e-------|C---a---|f#-------"}}},
    // Rebel Forces
    {82,
     140,
     "Bm G A Bm Bm G F# F#",
     {{SNARE, 0, 72, "x.xxx.x.x.xxx.x."},
      {KICK, 0, 88, "X.......X......."},
      {BASS, 2, 90, "1.1.1.1."},
      {LEAD, 4, 58, "f#-.f#-.f#-|b-----a-|C#-.C#-.b-|a-------"}}},
    // Genic Reactor
    {93,
     128,
     "Cm Eb Fm Ab",
     {{KICK, 0, 77, "X...X...X...X..."},
      {HAT, 0, 38, "..x...x...x...xx", 86},
      {BASS, 1, 78, "1.11.11.1.11.131"},
      {BELL, 5, 37, "1.3.2.3.4.3.2.3.", 74}}},
};

// Takes the whole array, so a new tune needs nothing but its entry above. It has to stand below
// _gTunes: objects of one file are set up in the order of their definitions, and the tunes must
// exist before they are handed over.
const SongContent _gSongs(_gTunes);

} // namespace
