// The songs of the saloon's jukebox: four for a first game, and four for each way to play another one. They
// are for an evening at the bar.
#include "discmake/content/sounds/songs.h"

namespace {

const Tune _gTunes[] = {
    // Tower Rendezvous
    {9,
     108,
     "Dm7 G7 CM7 Am7 Dm7 G7 Em7 A7",
     {{KICK, 0, 74, "x.......x......."},
      {HAT, 0, 42, "x...x..xx...x..x", 86},
      {BASS, 2, 82, "1-2-3-2-|1-3-4-3-"},
      {HARP, 4, 46, "..*...*.", 48},
      {LEAD, 4, 54, "a---f-a-|b-C-b---|g-------|....e-g-|f---a-C-|b---g---|b-a-g-b-|C#-------", 74}}},
    // Out Of Phase 2
    {17,
     126,
     "Am Am F G Am Am Dm E7",
     {{KICK, 0, 86, "X...X...X...X..."},
      {SNARE, 0, 54, "....x.......x..."},
      {HAT, 0, 40, "..x...x...x...x.", 90},
      {BASS, 2, 86, "..1...1...1...3."},
      // The same bell three times in four, so that it never meets the beat twice.
      {BELL, 5, 46, "1..2..3..1..|2..3..1..2..", 40},
      {STRINGS, 4, 34, "*", 84}}},
    // Lazing Away the Morning
    {37,
     66,
     "GM7 CM7 GM7 CM7 Am7 D7 GM7 D7",
     {{HARP, 4, 85, "1.2.3.4.|1.3.4.3.", 54},
      {BASS, 2, 85, "1---5---|1-------"},
      {STRINGS, 4, 41, "*", 80},
      {BELL, 5, 70, "....d-b-|g-------|....b-D-|C-b-g---|e---C---|a---f#---|g-------|........", 72}}},
    // The Vagrants
    {43,
     116,
     "Em G D A Em G C B7",
     {{KICK, 0, 80, "X.....x.X......."},
      {SNARE, 0, 56, "....x.......x.x."},
      {BASS, 2, 84, "1---3---|1---3-2-"},
      {HARP, 4, 52, "..*.*.*.|..*.**.*", 46},
      {LEAD, 4, 56, "e-g-b---|b-a-g-d-|f#---a-f#-|e-------|g-a-b-D-|D-b-g---|e-g-C-b-|b---a-f#-", 78}}},

    // --- For who has played it once

    // Ghost Town
    {41,
     62,
     "Am Em F C Am Em F E7",
     {{BASS, 2, 125, "1-------"},
      {HARP, 4, 99, "1...3.2.|....3.2.", 84},
      {BELL, 5, 91, "e-------|....d-b-|C-------|........", 46}}},
    // Rock And Fire
    {45,
     152,
     "E E A A B A E B7",
     {{KICK, 0, 86, "X.X.....X.X....."},
      {SNARE, 0, 69, "....X.......X..."},
      {HAT, 0, 45, "x.x.x.x.", 84},
      {BASS, 2, 86, "1.3.5.4.|1.3.5.3."},
      {LEAD, 4, 56, "b-.b-.g#-|b-------|C#-.C#-.a-|C#-------"}}},
    // Requiem
    {58,
     54,
     "Cm Fm G7 Cm Ab Fm Dm G7",
     {{STRINGS, 3, 61, "*"},
      {BASS, 2, 70, "1-------"},
      {BELL, 5, 52, "g-------|g#---g---|f---d---|d#-------"},
      {GONG, 0, 50, "x|.|.|."}}},
    // Dark Voice Of The Heart
    {61,
     76,
     "Fm Db Ab Eb Fm Db Bbm C7",
     {{TOM, 0, 56, "x.....x.", 52},
      {BASS, 1, 82, "1--3----"},
      {STRINGS, 4, 44, "*"},
      {LEAD, 4, 44, "C-------|a#---g#---|g#---f---|g-------", 80}}},

    // --- For bounty hunters

    // L.A. Maze
    {35,
     118,
     "Dm7 Dm7 Gm7 Gm7 BbM7 A7 Dm7 A7",
     {{KICK, 0, 84, "X..x....X..x...."},
      {SNARE, 0, 60, "....x..x....x..."},
      {HAT, 0, 42, "x.xxx.xx", 88},
      {BASS, 2, 90, "1..1.34.|1..4.3.1"},
      {BELL, 5, 42, "4.3.2...|..3.4.2.", 46}}},
    // Lightning Operation
    {36,
     160,
     "Cm Cm Bb Ab Cm Cm Fm G7",
     {{KICK, 0, 61, "X...X..xX...X..."},
      {SNARE, 0, 45, "..x...x...x..xxx"},
      {BASS, 2, 61, "1111313111113431"},
      {LEAD, 4, 37, "C-.g-.C-|D#-D-C---|d-.f-.a#-|g#-------"}}},
    // Wild Hunt
    {42,
     138,
     "Gm Gm F F Eb Eb D7 D7",
     {{TOM, 0, 82, "X..x..X..x..", 46},
      {SNARE, 0, 50, "...x.....x.x", 82},
      {BASS, 2, 88, "1..1..3..1.2"},
      {STRINGS, 4, 48, "*-.*-.*-.*-."},
      {LEAD, 4, 54, "g--a#--D-----|C--a#--a-----"}}},
    // Snooper
    {44,
     96,
     "Em7 Em7 Am7 Am7 F#dim B7 Em7 B7",
     {{HAT, 0, 54, "..x...xx", 86},
      {KICK, 0, 89, "x.......x..x...."},
      {BASS, 2, 116, "1-.2-.3-|.4-3.2-."},
      {HARP, 4, 59, "......*.|...*....", 44},
      {BELL, 5, 49, "........|..b-a#-b-"}}},

    // --- For scavengers

    // Curse Your Fate!
    {31,
     146,
     "Bm Bm G F# Bm D Em F#",
     {{KICK, 0, 77, "X..X..X.X..X...."},
      {SNARE, 0, 61, "....X.......X..x"},
      {BASS, 1, 79, "1.1.11.3"},
      {STRINGS, 4, 42, "*.......*...*..."},
      {LEAD, 4, 47, "b---C#-D-|F#-------|E-D-C#-D-|C#-------"}}},
    // Wishwash
    {59,
     88,
     "CM7 Am7 FM7 G7",
     {{HARP, 4, 83, "1.3.2.4.", 82},
      {HAT, 0, 50, "x..x..x.", 44},
      {BASS, 2, 110, "1---1-2-"},
      {BELL, 5, 70, "e-d-e---|g-e-d---|C-b-a---|b-------"}}},
    // Mental Agony
    {89,
     72,
     "Cdim Cm Cdim Ab Fm Cdim G7 G7",
     {{GONG, 0, 50, "x|.|.|.|"},
      {STRINGS, 3, 52, "*"},
      {BASS, 1, 84, "1-.1-.1-"},
      {BELL, 5, 38, "f#-f-f#---|........|d#-d-d#---|........", 78}}},

    // --- For nightmares

    // Man Made Nature
    {76,
     100,
     "Am7 FM7 Dm7 Em7",
     {{TOM, 0, 62, "x..x...x..x.x...", 50},
      {BASS, 2, 80, "1-.1-.5-"},
      {HARP, 5, 40, "1.2.4.3.4.2.", 86},
      {STRINGS, 4, 38, "*"}}},
    // Gazing into The Void
    {77,
     50,
     "Dm9 BbM7 Dm9 Gm7",
     {{STRINGS, 3, 65, "*"},
      {BASS, 1, 99, "1-------"},
      {BELL, 5, 57, "........|a-------|....e---|d-------", 84}}},
    // Fool's Paradise
    {78,
     112,
     "F C Dm Bb F C Bb C7",
     {{KICK, 0, 88, "x.......x......."},
      {SNARE, 0, 54, "....x.......x..."},
      {BASS, 2, 92, "1---3---"},
      {HARP, 4, 61, "1.3.2.3.", 48},
      {BELL, 5, 61, "a-C-a-f-|g-------|f-a-f-d-|d---f---", 80}}},
    // Killing Field
    {83,
     132,
     "Em F Em F Am Bb Am B7",
     {{SNARE, 0, 59, "x.xxx.xxx.xxx.x."},
      {KICK, 0, 76, "X.......X.X....."},
      {BASS, 1, 81, "1.1.1.1.1.1.1.11"},
      {STRINGS, 4, 42, "*--.*--."},
      {LEAD, 4, 42, "b-------|C-------|b---g---|a-------"}}},
};

const SongContent _gSongs(_gTunes);

} // namespace
