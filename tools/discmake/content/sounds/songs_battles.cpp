// The songs of fights: one for whoever is met on the way, one for what a scene brings, and one for each of
// those who are remembered.
#include "discmake/content/sounds/songs.h"

namespace {

// A bar stands between two strokes, and a melody in letters has exactly one bar for each chord of
// its section: 16 chords and 16 bars in the opening of SONG_BATTLE, 8 and 8 in its last section.
// Change both together. A sharp takes two characters but one step, so "e---f#-g-" has 8 steps like
// "b-------". Shorter patterns have a number of bars that divides the number of chords. Where a
// long melody is split into several strings, the compiler joins them with nothing between, even in
// the middle of a bar, so a stroke at the seam must be written out.
const Tune _gTunes[] = {
    // Battle: a bass that doesn't stop, and chords that won't settle.
    {SONG_BATTLE,
     150,
     "Em Em C C Am Am B7 B7 Em G F F Am C B7 B7",
     {{KICK, 0, 92, "X...x...X..xx..."},
      {SNARE, 0, 72, "....x.......x..x|....x.......x..."},
      {HAT, 0, 62, "x.x.x.xxx.x.x.x.", 80},
      {TOM, 0, 80, "................|................|................|..........xxX.Xx", 44},
      {BASS, 2, 83, "1.11.11.1.11.131"},
      {STRINGS, 4, 78, "*--.*--.*-.*-.*.", 44},
      {LEAD, 4, 120,
       "e---f#-g-|b-------|b---a-g-|e------.|a---b-C-|E-----D-|D#------.|b---a-f#-|"
       "g---f#-e-|b---g---|a---f-a-|C------.|C---b-a-|g---e-g-|f#---a---|b-D#-F#-A-",
       76}},
     {{"Em Em D D C C B7 B7 Am C Em G F F B7 B7",
       {{KICK, 0, 94, "X.....x...x....."},
        {SNARE, 0, 80, "........X......."},
        {HAT, 0, 58, "x.x.x.x.x.x.x.x.", 80},
        {BASS, 2, 79, "1.1.1.1.1.1.3.1."},
        {STRINGS, 4, 40, "*", 44},
        {BRASS, 3, 103,
         "e-------|b---g---|a-------|f#---d---|g-------|e---C---|b-------|a---f#---|"
         "a---C---|C---g---|b-------|b---D---|C-------|a---f---|f#-a-b---|D#------.",
         70}}},
      {"Em Em F F Em Em F B7",
       {{KICK, 0, 92, "X..x..X...x....."},
        {TOM, 0, 82, "..x..x..x.x.xx.x|x.x..x..x.x.X.X.", 44},
        {BASS, 2, 83, "1.11.11.1.11.131"},
        {LEAD, 4, 122, "e.e.g.e.|a.g.e...|f.f.a.f.|C.a.f...|e.e.g.e.|a.g.e...|f.f.a.C.|b.a.f#...", 76}}}}},

    // The same in the desert: hooves, strings and a mouth organ.
    {SONG_DESERT_BATTLE,
     150,
     "Am Am G G F F E E Am C G D F C E E7",
     {{KICK, 0, 90, "X..xX...X..xX..."},
      {SNARE, 0, 66, "....x.......x..x"},
      {BLOCK, 0, 52, "x.xxx.xxx.xxx.xx", 30},
      {BASS, 2, 86, "1---1-1-1---3---"},
      {GUITAR, 3, 84, "1.11.1111.11.131", 86},
      {LEAD, 4, 120,
       "a---C-b-|a---e---|b---D---|b---g---|C---a---|f---a-C-|b-------|g#---e---|"
       "E---C---|g---C---|b---D---|a---f#---|a---C---|g---E---|b---g#---|D---b---",
       50}},
     {{"Dm Dm Am Am Dm Dm E E F G Am C Dm F E E7",
       {{KICK, 0, 92, "X...X...X...X..."},
        {SNARE, 0, 74, "....X..x....X.xx|....X..x....X..."},
        {BASS, 2, 84, "1.1.1.1.1.1.3.1."},
        {GUITAR, 3, 74, "1.3.4.3.2.3.4.3.", 86},
        {STRINGS, 4, 38, "*", 50},
        {BRASS, 4, 78,
         "f---a---|D-------|C---a---|e------.|f---a---|D---F---|E-------|b---g#---|"
         "a---C---|b---D---|C---E---|E---C---|D---a---|C---a---|b-------|g#---b---",
         56}}},
      {"Am Am F F Am Am E E7",
       {{DRUM, 0, 90, "X..x..x.X..x...."},
        {SHAKER, 0, 60, "x.xxx.xx", 40},
        {BASS, 2, 84, "1-----1-"},
        {GUITAR, 3, 88, "1.11.1111.11.131", 86}}}}},

    // And below the ground: a limp, and iron.
    {SONG_SHELTER_BATTLE,
     150,
     "Bm Bm G G Em Em F# F# Bm D A Em G Em F# F#",
     {{KICK, 0, 94, "X..X..X..X.x"},
      {SNARE, 0, 72, "...X.....X..|...X.....X.x"},
      {ANVIL, 0, 46, "..x.....x...", 26},
      {HAT, 0, 54, "x.xx.xx.xx.x", 84},
      {GROWL, 2, 90, "1.11.11.11.3"},
      {STRINGS, 4, 43, "*-----*--*--", 50},
      {LEAD, 4, 120,
       "b-----f#-----|D-----C#--b--|b-----g-----|D----------.|E-----b-----|g-----b-----|a#-----C#-----|"
       "f#----------.|F#-----D-----|a-----D-----|C#-----E-----|b-----g-----|D-----b-----|g-----E-----|"
       "C#-----a#-----|f#-----a#-----",
       70}},
     {{"Em Em Bm Bm C C Bm Bm Em G D A C Em F# F#7",
       {{KICK, 0, 94, "X.....X....."},
        {SNARE, 0, 78, "......X....x"},
        {TOM, 0, 74, "..x..x....x.", 44},
        {GROWL, 2, 88, "1..1.11..1.1"},
        {STRINGS, 4, 36, "*", 50},
        {BRASS, 3, 98,
         "e-----g-----|b----------.|b-----f#-----|d----------.|e-----g-----|C-----g-----|b-----D-----|"
         "f#----------.|g-----b-----|D-----b-----|a-----D-----|C#-----a-----|C-----E-----|b-----g-----|"
         "a#-----C#-----|E-----C#-----",
         64}}},
      {"Bm Bm C C Bm Bm C F#7",
       {{KICK, 0, 92, "X..X..X..X.x"},
        {ANVIL, 0, 52, "..x..x..x..x", 26},
        {MALLET, 4, 107, "1.31.21.31.2", 84},
        {GROWL, 2, 90, "1.11.11.11.3"}}}}},

    // Whom a scene brings: heavy steps, and horns.
    {SONG_AMBUSH,
     100,
     "Gm Gm Eb Eb Cm Cm D7 D7 Gm Bb Ab Ab Cm Eb D7 D7",
     {{KICK, 0, 98, "X..x..X...x.X..."},
      {SNARE, 0, 78, "....X.......X..x"},
      {SHAKER, 0, 60, "x.xxx.xx", 86},
      {GROWL, 2, 82, "1.11..1.1.11..3."},
      {BRASS, 3, 62, "*..*....*..*....|*..*............", 44},
      {LEAD, 4, 122,
       "D---a#-a-|g-------|a#---g-f-|d#------.|C---D#-D-|C-----g-|f#---a---|C---a-f#-|"
       "D---a#-a-|f---a#---|C-------|D#---C---|D#---C-g-|a#-------|a---C---|D---F#---",
       76}},
     {{"Cm Cm Gm Gm Ab Ab D7 D7 Cm Gm Eb Gm Ab Cm D7 D7",
       {{DRUM, 0, 92, "X.....x.X......."},
        {SNARE, 0, 60, "....x..x....x.xx|....x..x....X..."},
        {GROWL, 2, 80, "1...1.1.1...1.3."},
        {STRINGS, 4, 53, "*-.*-.*-", 50},
        {BRASS, 3, 108,
         "C-------|g---d#---|d-------|a#---g---|C-------|g#---D#---|D-------|a---f#---|"
         "g---C---|a#---D---|a#-------|g---D---|C---D#---|D#---C---|D-------|f#---a---",
         66}}}}},

    // Those who hunt by themselves: skins, wood and a call in the dark.
    {SONG_HUNTERS,
     120,
     "Dm Dm Eb Dm Dm Dm Cm Dm Gm Gm Dm Dm Eb Eb A7 A7",
     {{DRUM, 0, 92, "X.....x..x.."},
      {TOM, 0, 78, "...x.x...x.x|...x.x..xxXx", 44},
      {SHAKER, 0, 58, "x.xx.xx.xx.x", 86},
      {BASS, 2, 79, "1..1.1..1.3."},
      {MALLET, 4, 122, "1.31.21.31.2", 84},
      {FLUTE, 4, 122,
       "............|a-----a#--a--|g-----a#-----|a----------.|............|D-----C--a--|g-----D#-----|"
       "D----------.|a#-----a--g--|D-----a#-----|a-----f-----|d----------.|d#-----g-----|a#-----g-----|"
       "a-----c#-----|e-----g--e--",
       56}},
     {{"Dm Dm F F Eb Eb Dm Dm Gm Gm Bb Bb Eb Eb A7 A7",
       {{DRUM, 0, 94, "X..x..X....."},
        {SNARE, 0, 64, "......x..x.x"},
        {SHAKER, 0, 58, "x.xx.xx.xx.x", 86},
        {BASS, 2, 79, "1.11.11.11.3"},
        {STRINGS, 4, 41, "*-----*--*--", 50},
        {BRASS, 3, 103,
         "d-----a-----|a-----f-----|C-----a-----|f----------.|d#-----a#-----|g-----D#-----|D-----a-----|"
         "f----------.|g-----a#-----|D-----a#-----|D-----F-----|D----------.|D#-----a#-----|g-----a#-----|"
         "a-----C#-----|e-----a-----",
         66}}}}},

    // Out, before it's too late.
    {SONG_ESCAPE,
     180,
     "Am Am Am Am F F F F Dm Dm Dm Dm E E E7 E7",
     {{KICK, 0, 92, "X...X...X...X..."},
      {SNARE, 0, 62, "....x.......x..."},
      {HAT, 0, 73, "..x...x...x...x.", 84},
      {BASS, 2, 79, "1.1.1.1.|1.1.1.3."},
      {KEYS, 5, 59, "1.2.1.2.|1.3.1.3.", 90},
      {STRINGS, 4, 53, "*|-|*|-", 44}},
     {{"Am Am F F C C G G Dm Dm Am Am E E E7 E7 Am Am F F Dm Dm G G C C F F Dm Dm E E",
       {{KICK, 0, 92, "X...X...X...X..."},
        {SNARE, 0, 66, "....x.......x..."},
        {HAT, 0, 73, "..x...x...x...x.", 84},
        {BASS, 2, 79, "1.1.1.1.|1.1.1.3."},
        {STRINGS, 4, 38, "*|-", 44},
        {LEAD, 4, 122,
         "e-------|--a---C-|C-------|a---f---|g-------|--C---E-|D-------|b---g---|a-------|--f---a-|C-------|"
         "a---e---|g#-------|--b---g#-|b-------|D---b---|C-------|--a---C-|a-------|f---a---|D-------|--C---"
         "a-|"
         "b-------|g---b---|C-------|--E---G-|F-------|C---a---|D-------|a---f---|e-------|g#---b---",
         76}}}}},

    // The burner: two on a balcony, and a fire between them.
    {SONG_BURNER,
     150,
     "E F E E",
     {{GUITAR, 3, 97, "1---3-4-|1---2---|1---3-4-|5-4-3-2-", 86}, {BASS, 2, 52, "1-------"}},
     {{"E E F F E E F E Am Am G F E E F E",
       {{KICK, 0, 94, "X.....X.X......."},
        {BLOCK, 0, 60, "..x..x..x.x..x.x", 30},
        {DRUM, 0, 84, "X...............|........x.x....."},
        {BASS, 2, 79, "1.1..1.1..1.1.3."},
        {GUITAR, 3, 85, "1.11.3.1.2.1.3.1", 86},
        {BRASS, 4, 85,
         "e-------|g#---b---|C-------|a---f---|b---g#---|e------.|f---a---|g#------.|"
         "a---C---|E---C---|D---b---|C---a---|b-------|g#-a-b---|C---b-a-|g#------.",
         50}}},
      {"Am Am F F C C E E Am G F E F F E E",
       {{KICK, 0, 94, "X...x...X...x..."},
        {SNARE, 0, 74, "....X..x....X.xx"},
        {BASS, 2, 81, "1.11.11.1.11.131"},
        {GUITAR, 3, 76, "1.3.4.3.2.3.4.3.", 86},
        {STRINGS, 4, 37, "*", 44},
        {BRASS, 4, 85,
         "E-------|C---a---|a-------|C---f---|g-------|E---C---|b-------|g#---e---|"
         "a---C---|b---D---|C---a---|b---g#---|a-------|C---a---|b-------|--------",
         56}}},
      {"E E F F E E F F",
       {{DRUM, 0, 92, "X.....x...x.x..."},
        {BLOCK, 0, 60, "..x..x..x.x..x.x", 30},
        {GUITAR, 3, 90, "1.11.3.1.2.1.3.1", 86},
        {CHOIR, 3, 66, "*|-", 56}}}}},

    // The glutton: it comes slowly, since nothing gets away.
    {SONG_GLUTTON,
     75,
     "Cm Cm Gb Cm Ab Ab F#dim G7 Cm Db Cm G7",
     {{DRUM, 0, 100, "X.......x...X..."},
      {ANVIL, 0, 52, "....x.......x...", 26},
      {GONG, 0, 52, "x|.|.|.", 80},
      {GROWL, 2, 89, "1..1..1.1.1...3."},
      {CHOIR, 3, 57, "*---*-*-", 50},
      {BRASS, 3, 117,
       "c---d#---|g------.|f#---a#---|g------.|g#---C---|D#---C---|C---a---|b---g---|"
       "c---d#---|f---g#---|g---d#---|d---b---",
       64}},
     {{"Fm Fm Cm Cm Db Db Gb Gb Fm Ab G7 G7",
       {{DRUM, 0, 100, "X..x..X...x.X..."},
        {ANVIL, 0, 54, "....x.......x..x", 26},
        {TOM, 0, 76, "..x...x..x....xx", 90},
        {GROWL, 2, 89, "1.11..1.1.11..3."},
        {CHOIR, 4, 37, "*", 56},
        {BRASS, 3, 115,
         "C-------|g#---f---|g-------|d#---c---|c#---f---|g#---f---|f#---a#---|C#---a#---|"
         "C---g#---|D#---C---|D---b---|g---f---",
         64}}}}},

    // The chamber: what was made here wakes, and the heroine's call stands against a choir.
    {SONG_CHAMBER,
     120,
     "Dm Am Bb Bb Gm Gm A7 A7 Dm F C Gm Bb Gm A7 A7",
     {{DRUM, 0, 96, "X..x..X..x.."},
      {SNARE, 0, 66, "......x....x|......x..xxx"},
      {BASS, 2, 81, "1.11.11.11.3"},
      {CHOIR, 4, 39, "*", 56},
      {BELL, 5, 56, "1.3.2.1.3.2.", 92},
      {BRASS, 4, 82,
       "a-----g--f--|e-----d-----|d-----f--a--|a#----------.|a#-----a--g--|d-----g-----|a-----e-----|c#------"
       "----.|"
       "a-----g--f--|C-----a-----|g-----e--g--|a#-----g-----|f-----a#-----|D-----a#-----|a-----C#-----|E-----"
       "C#-----",
       56}},
     {{"Dm Dm Fm Fm Abm Abm Bm Bm Dm Dm Bb Bb Gm Gm A7 A7",
       {{DRUM, 0, 98, "X.....X....."},
        {TOM, 0, 80, "..x..x..x.xx", 44},
        {GROWL, 2, 86, "1.11.11.11.1"},
        {CHOIR, 4, 54, "*", 56},
        {CHOIR, 3, 67, "*", 70},
        {BELL, 5, 62, "3.2.1.3.2.1.", 92}}},
      {"Dm C Bb A7 Dm C Bb A7",
       {{DRUM, 0, 96, "X..x..X..x.."},
        {SNARE, 0, 74, "...x.....x.x"},
        {BASS, 2, 83, "1.11.11.11.3"},
        {CHOIR, 4, 39, "*", 56},
        {LEAD, 4, 122,
         "a-----g--f--|e-----g-----|f-----d-----|e-----c#-----|D-----C--a--|C-----g-----|a#-----f-----|a-----"
         "C#-----",
         70}}}}},

    // The last flight: the same call, and in the end it finds home.
    {SONG_LAST_FLIGHT,
     150,
     "Dm Dm C C Bb Bb A7 A7 Dm Dm F F Gm Gm A7 A7",
     {{KICK, 0, 96, "X..xX...X..xX..."},
      {SNARE, 0, 78, "....X.......X..x|....X.......X.xx"},
      {HAT, 0, 60, "x.x.x.x.x.x.x.x.", 80},
      {BASS, 2, 83, "1.11.11.1.11.131"},
      {CHOIR, 4, 37, "*|-", 56},
      {BRASS, 4, 88,
       "a-----g-|f---e-d-|e-------|g---C---|d-------|f---a#---|a-------|g---e---|"
       "a-----g-|f---a-D-|C-------|a---f---|a#-----a-|g---D---|C#-------|a---C#---",
       56}},
     {{"Bb C Dm Dm Bb C F F Gm Am Bb Gm C C A7 A7",
       {{KICK, 0, 96, "X...X...X...X..."},
        {SNARE, 0, 78, "....X.......X..."},
        {HAT, 0, 79, "..x...x...x...x.", 80},
        {BASS, 2, 81, "1.1.1.1.1.1.1.3."},
        {STRINGS, 4, 39, "*", 44},
        {LEAD, 4, 122,
         "D-----a#-|C---E---|F-------|D---a---|D-----a#-|E---C---|C-------|a---F---|"
         "D---a#---|C---E---|D---F---|D---a#---|C-------|G---E---|E-------|C#---a---",
         72}}},
      {"D D A A Bm Bm G G D A Bm G Em G A7 A7",
       {{KICK, 0, 96, "X..xX...X..xX..."},
        {SNARE, 0, 80, "....X.......X..x"},
        {CYMBAL, 0, 60, "X...............|.|.|.|.|.|.|.", 84},
        {BASS, 2, 83, "1.11.11.1.11.131"},
        {STRINGS, 4, 38, "*", 44},
        {BRASS, 4, 84,
         "a-----g-|f#---e-d-|e-------|a---C#---|D-----C#-|b---f#---|g-------|b---D---|"
         "F#-----E-|E---C#---|D-----C#-|b---D---|g---b---|D---b---|a-------|C#---E---",
         56}}}}},
};
// Registers the whole array, so a tune added above needs no further step here, only a number in
// Song that no other tune has. That number is also what the tables of rooms and fights ask for.
// Only the place and length of the array are kept: it must stay static, and its tunes may be read
// only once all static objects are built, since the tunes hold vectors that are filled at the
// program's start.
const SongContent _gSongs(_gTunes);

} // namespace
