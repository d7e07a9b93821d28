// Sounds of our own: the menus' effects, and a song for the rooms.
#include "discmake/content/content.h"
#include "discmake/content/tables/array_content.h"
#include "discmake/sound_file.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

/// The silence that idle voices repeat.
std::vector<u8> _makeSilence() {
    // The second argument makes the sample loop.
    return encodeSamples(std::vector<s16>(84), true);
}
const ArrayContent _gSilence("spu_voice_block", _makeSilence);

// --- Instruments: one period each, repeated for as long as a note sounds

constexpr s32 PERIOD = 112;
// 44,100 / 112 Hz lie 0.08 semitones above key 67.
constexpr u8 ROOT_KEY = 68, FINE_TUNE = 118;

// Sums sine waves, the first strength for the base tone, the second for twice its frequency and so
// on; a 0 leaves that one out. All make whole turns within the period, so its end meets its
// beginning. At least one strength has to differ from 0, as the sum is divided by its peak.
std::vector<s16> _period(std::initializer_list<double> harmonics) {
    std::vector<double> sum(PERIOD);
    for (s32 i = 0; i != PERIOD; ++i) {
        double multiple = 1;
        for (const double strength : harmonics) {
            sum[i] += strength * std::sin(2 * std::numbers::pi * multiple * i / PERIOD);
            ++multiple;
        }
    }
    const double peak = std::max(*std::ranges::max_element(sum), -*std::ranges::min_element(sum));
    std::vector<s16> samples(PERIOD);
    // Brings every instrument to the same peak: with a peak of 1.5, a level of 0.75 becomes 14000.
    // The limit of 28000 stays clear of the largest sample, 32767.
    std::ranges::transform(sum, samples.begin(),
                           [peak](double level) { return std::lround(level / peak * 28000); });
    return samples;
}

// Rates count from 0, at once, to 31; each one more takes twice as long, 11 about a tenth of a second.
constexpr u16 _attack(u32 rate) {
    // A rate of 2 gives 0x08FF. The rate has five bits here, and one above 31 would set the top
    // bit.
    return static_cast<u16>(rate << 10 | 0xFF);
}
// Fade 13 and release 12 give 0xCD2C. Both have to stay within 31, or they would run into the
// fixed bits.
constexpr u16 _fadeAndRelease(u32 fade, u32 release) {
    return static_cast<u16>(0xC020 | fade << 8 | release);
}
// The slowest fade, for notes that should keep their level while they are held.
constexpr u32 HELD = 31;

// A value serves as the row in the table, the group in the bank, and both channel and program in
// the song, so the order here and in the table has to be the same.
enum Instrument : u8 { BELL, STRINGS, BASS, BUZZ, INSTRUMENTS };

struct InstrumentRow {
    // The list doesn't own its numbers. They last as long as the table because the rows are
    // written directly in it; a list kept from a temporary would point to nothing.
    std::initializer_list<double> harmonics;
    u16 adsr1, adsr2;
    u8 pan;
    u8 volume;
};
const InstrumentRow _gInstruments[INSTRUMENTS] = {
    {{1, 0.1, 0.35, 0, 0.12, 0, 0.06}, _attack(2), _fadeAndRelease(13, 12), 76, 100},
    {{1, 0.5, 0.33, 0.2, 0.12, 0.08}, _attack(13), _fadeAndRelease(HELD, 13), 52, 70},
    {{1, 0.6, 0.1}, _attack(6), _fadeAndRelease(14, 11), 64, 127},
    {{1, 0, 0.7, 0, 0.5, 0, 0.4, 0, 0.3}, _attack(4), _fadeAndRelease(12, 9), 64, 80},
};

// The bank has to be empty before this, since notes and programs name a group by its Instrument
// value, which is only right if BELL becomes group 0.
void _addInstruments(SoundBank& bank) {
    for (const InstrumentRow& row : _gInstruments) {
        bank.groups.push_back({.layerCount = 1, .volume = 127, .pan = 64});
        bank.layers.push_back({.reverb = 1,
                               .pan = row.pan,
                               .volume = row.volume,
                               .rootKey = ROOT_KEY,
                               .fineTune = FINE_TUNE,
                               .priority = 0x40,
                               .keyMin = 0,
                               .keyMax = 127,
                               .bendDown = 2,
                               .bendUp = 2,
                               .adsr1 = row.adsr1,
                               .adsr2 = row.adsr2,
                               .waveAddr = static_cast<u32>(bank.waves.size())});
        // The layer above has already noted the size of the waves as this one's address, so the
        // wave is appended after it.
        const std::vector<u8> wave = encodeSamples(_period(row.harmonics), true);
        bank.waves.insert(bank.waves.end(), wave.begin(), wave.end());
    }
}

// --- The menus' effects

void _addMenuSounds(DiscBuilder& discs) {
    SoundBank bank;
    _addInstruments(bank);
    bank.image =
        effectImage(0, {
                           {2, {{BELL, 81, 0, 3, 60}}},                              // the cursor moves
                           {3, {{BELL, 76, 0, 4, 90}, {BELL, 83, 4, 12, 90}}},       // confirmed
                           {4, {{BELL, 76, 0, 4, 80}, {BELL, 69, 4, 10, 80}}},       // back
                           {5, {{BUZZ, 45, 0, 6, 90}, {BUZZ, 45, 9, 8, 90}}},        // refused
                           {21, {{BELL, 69, 0, 4, 80}, {BELL, 76, 3, 16, 80}}},      // a menu opens
                           {22, {{BELL, 81, 0, 4, 90}, {BELL, 88, 4, 16, 90}}},      // something is equipped
                           {59, {{STRINGS, 57, 0, 30, 100}, {BELL, 81, 8, 20, 90}}}, // bought
                           {60, {{BELL, 88, 0, 6, 70}, {BELL, 81, 5, 6, 60}}},       // a page turns
                       });
    discs.addChunk(TITLE_FILE, {ChunkType::MUSIC, soundFile(bank)});
}
const DiscContent _gMenuSounds(_addMenuSounds);

// --- The song

constexpr u16 TICKS_PER_QUARTER = 48;

/// Four bars: a bass note, a chord and a broken chord over each.
constexpr struct {
    u8 bass;
    u8 chord[3];
} _gBars[] = {
    {38, {57, 62, 65}}, // D minor
    {34, {58, 62, 65}}, // B flat
    {31, {55, 58, 62}}, // G minor
    {33, {57, 61, 64}}, // A
};

std::vector<u8> _makeSong() {
    constexpr u8 PROGRAM = 0xC0, NOTE_ON = 0x90, NOTE_OFF = 0x80;
    SongWriter song(TICKS_PER_QUARTER);
    song.tempo(72);
    // The channel has the number of its instrument, so 0xC1 followed by 1 gives the strings to
    // channel 1. This stands before the loop's start, as it needs to be told only once. BUZZ has
    // no part in the song.
    for (u8 instrument = BELL; instrument <= BASS; ++instrument) {
        song.event({static_cast<u8>(PROGRAM | instrument), instrument});
    }
    song.startLoop(127);
    for (const auto& [bass, chord] : _gBars) {
        song.event({NOTE_ON | BASS, bass, 100});
        for (const u8 key : chord) {
            song.event({NOTE_ON | STRINGS, key, 80});
        }
        for (s32 eighth = 0; eighth != 8; ++eighth) {
            // Goes up through the chord again and again, an octave above it for the first five
            // notes and two for the last three. Over D minor that is 69, 74, 77, 69, 74, 89, 81,
            // 86.
            const u8 key = static_cast<u8>(chord[eighth % 3] + (eighth > 4 ? 24 : 12));
            song.event({NOTE_ON | BELL, key, static_cast<u8>(eighth % 4 == 0 ? 90 : 60)});
            // Only this moves the time on. Eight waits of 24 ticks make a bar of 192, for which
            // the bass and the chord are held.
            song.wait(TICKS_PER_QUARTER / 2);
            song.event({NOTE_OFF | BELL, key});
        }
        // Neighbouring chords share keys, such as 62 and 65 in the first two bars. They are
        // released before the next bar starts them at the same tick, or the release would end the
        // new note.
        for (const u8 key : chord) {
            song.event({NOTE_OFF | STRINGS, key});
        }
        song.event({NOTE_OFF | BASS, bass});
    }
    song.endLoop();
    return song.finish();
}

void _addSongs(DiscBuilder& discs) {
    constexpr s32 FIRST_SONG_FILE = 40100;
    // The rooms' song, and that of a lost game.
    for (const s32 sequence : {1, 98}) {
        // Sequence 1 becomes bank 0xF001 in file 40101, and 98 becomes 0xF062 in file 40198. Both
        // hold the same song, and each file brings its own copy of the instruments.
        SoundBank bank = {.id = static_cast<u16>(0xF000 + sequence)};
        _addInstruments(bank);
        bank.image = _makeSong();
        SectorRun file;
        file.addData(soundFile(bank));
        discs.addFile({.archive = 0, .file = FIRST_SONG_FILE + sequence}, file);
    }
}
const DiscContent _gSongs(_addSongs);

} // namespace
