// The songs. tune.h tells how they are written.
#include "discmake/content/sounds/songs.h"

#include "discmake/content/content.h"
#include "discmake/content/kept.h"
#include "sound_code.h"

namespace {

const Tune _gTunes[] = {
    // The city at night: slow, and never quite at home.
    {SONG_CITY,
     76,
     "Dm Dm BbM7 BbM7 Gm7 Gm7 Asus A7 Dm F C Gm BbM7 Gm7 Asus A7",
     {{STRINGS, 4, 50, "*", 50},
      {BASS, 2, 74, "1-----3-|1-------"},
      {HARP, 4, 42, "1.2.3.2.|4.3.2.3.", 84},
      {BELL, 5, 62,
       "a---g-f-|e---d---|d---f-a-|a------.|a#---a-g-|f---d---|e------.|......c#-|"
       "d---a---|C---a---|g---e-g-|a#-a-g-d-|f------.|g---a#---|a------.|a---g-e-"}}},
    // Battle: a bass that doesn't stop, and chords that won't settle.
    {SONG_BATTLE,
     148,
     "Em Em C C Am Am B7 B7 Em G F F Am C B7 B7",
     {{KICK, 0, 95, "X...x...X..xx..."},
      {SNARE, 0, 75, "....x.......x..x|....x.......x..."},
      {HAT, 0, 55, "x.xxx.xxx.xxx.x.", 80},
      {TOM, 0, 85, "................|................|................|..........xxX.Xx", 44},
      {BASS, 2, 96, "1.11.11.1.11.131"},
      {STRINGS, 4, 62, "*--.*--.*-.*-.*.", 44},
      {LEAD, 4, 66,
       "e---f#-g-|b-------|b---a-g-|e------.|a---b-C-|E-----D-|D#------.|b---a-f#-|"
       "g---f#-e-|b---g---|a---f-a-|C------.|C---b-a-|g---e-g-|f#---a---|b-D#-F#-A-",
       76}}},
    // The desert: a wide land, a few notes in it.
    {SONG_DESERT,
     58,
     "Am7 D Am7 D FM7 G Am7 Esus",
     {{STRINGS, 4, 36, "*"},
      {BASS, 2, 52, "1-------"},
      {HARP, 4, 44, "1...3...|..2...4.", 88},
      {BELL, 5, 48, "....e---|....f#-e-|a-------|........|C---b-a-|g---b---|e------.|........", 40}}},
    // The shelter: machines, somewhere below.
    {SONG_SHELTER,
     92,
     "Cm Cm Ab Ab Fm Fm Gsus G Cm Eb Ab Db Fm Cm Gsus G",
     {{TOM, 0, 58, "x.....x.........|x.....x...x.....", 50},
      {HAT, 0, 30, "..x...x...x...x.", 90},
      {BASS, 1, 84, "1--1--3-"},
      {STRINGS, 4, 44, "*"},
      {BELL, 5, 44, "1..2..3.", 84},
      {LEAD, 4, 40, "........|........|g-------|----C---|a#-G#-------|........|d---f---|d------."}}},
    // A lost game.
    {SONG_GAME_OVER,
     56,
     "Dm Bb Gm A7 Dm Dm",
     {{GONG, 0, 70, "x|.|.|.|x|."},
      {STRINGS, 3, 56, "*"},
      {BASS, 2, 70, "1-------"},
      {BELL, 5, 66, "a---g-f-|d-------|a#---a-g-|e---c#---|d-------|........"}}},
};

void _addSongs(DiscBuilder& discs) {
    for (const Tune& tune : _gTunes) {
        addSong(discs, tune);
    }
}
const DiscContent _gSongs(_addSongs);

} // namespace

void addSong(DiscBuilder& discs, const Tune& tune) {
    constexpr s32 SONG_FILES = 40100;
    // All tunes stand in this folder, whose code the key tells.
    const KeptParts song = kept("song_" + std::to_string(tune.number), SOUND_CODE, [&tune] {
        static const SoundBank instruments = [] {
            SoundBank all;
            addInstruments(all);
            return all;
        }();
        SoundBank bank = instruments;
        bank.id = static_cast<u16>(0xF000 + tune.number);
        bank.image = writeTune(tune);
        return KeptParts{soundFile(bank)};
    });
    discs.addFile({.archive = 0, .file = SONG_FILES + tune.number}, SectorRun(song[0]));
}
