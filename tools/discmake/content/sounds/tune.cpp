// Reads songs written as text.
#include "discmake/content/sounds/tune.h"

#include "discmake/sound_file.h"

#include <algorithm>
#include <cassert>
#include <cmath>
#include <map>
#include <string>

namespace {

// Turns a tune written as text into either a looping song for the sequencer or a list of notes
// timed in seconds. Both ways go through _scoreOf, which spells out the chords of each section,
// gives its parts their channels and lets _addPart append their notes in ticks. Sections follow
// one another along the score's running tick count. The notes and channels point at the parts of
// the caller's Tune instead of copying them, so it must outlive the score.
constexpr u32 TICKS_PER_QUARTER = 48, TICKS_PER_BAR = 4 * TICKS_PER_QUARTER;
constexpr s32 OCTAVE = 12;

enum Status : u8 { NOTE_ON = 0x90, CONTROL = 0xB0, PROGRAM = 0xC0 };
constexpr u8 CONTROL_PAN = 10;

/// The halftones above C of the letters from A on.
constexpr s32 _gLetters[] = {9, 11, 0, 2, 4, 5, 7};

struct Chord {
    // Halftones above C, from 0 to 11.
    s32 root;
    std::vector<s32> tones; // above the root
};

// The parts are views into `text`. An empty text has none and a separator at the very end adds
// none, but two in a row leave an empty part between them: "a||b" gives "a", "" and "b".
std::vector<std::string_view> _split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    while (!text.empty()) {
        const size_t end = std::min(text.find(separator), text.size());
        parts.push_back(text.substr(0, end));
        // Behind the last part there is no separator to skip, and remove_prefix must not go past
        // the end.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return parts;
}

// Reads a letter from A to G, then # or b, and looks up the rest as the kind of chord. An unknown
// kind makes at() throw. The name must not be empty, so names are parted by single spaces.
Chord _chord(std::string_view name) {
    static const std::map<std::string_view, std::vector<s32>> kinds = {
        {"", {0, 4, 7}},       {"m", {0, 3, 7}},        {"7", {0, 4, 7, 10}}, {"m7", {0, 3, 7, 10}},
        {"M7", {0, 4, 7, 11}}, {"sus", {0, 5, 7}},      {"dim", {0, 3, 6}},   {"add9", {0, 4, 7, 14}},
        {"m9", {0, 3, 7, 14}}, {"5", {0, 7}},           {"sus2", {0, 2, 7}},  {"6", {0, 4, 7, 9}},
        {"m6", {0, 3, 7, 9}},  {"m7b5", {0, 3, 6, 10}}, {"aug", {0, 4, 8}},
    };
    s32 root = _gLetters[name.front() - 'A'];
    name.remove_prefix(1);
    if (name.starts_with('#') || name.starts_with('b')) {
        root += name.front() == '#' ? 1 : -1;
        name.remove_prefix(1);
    }
    // The added octave keeps the remainder from being negative: Cb is 0 - 1 + 12 = 11, and B# is
    // 12 + 12, which wraps to 0.
    return {(root + OCTAVE) % OCTAVE, kinds.at(name)};
}

/// One step of a bar.
struct Step {
    char sign;
    bool isSharp;
};

// A # belongs to the sign before it and takes no time of its own, so "c#-D" has three steps. A bar
// can't begin with one.
std::vector<Step> _steps(std::string_view bar) {
    std::vector<Step> steps;
    for (const char sign : bar) {
        if (sign == '#') {
            steps.back().isSharp = true;
        } else {
            steps.push_back({sign, false});
        }
    }
    return steps;
}

std::vector<s32> _keys(const Step& step, const Chord& chord, const TunePart& part) {
    // Octave 4 gives 60, which is middle C.
    const s32 base = (part.octave + 1) * OCTAVE;
    if (step.sign == 'x' || step.sign == 'X') {
        return {instrumentDrumKey(part.instrument)};
    }
    if (step.sign >= '1' && step.sign <= '9') {
        const size_t tone = static_cast<size_t>(step.sign - '1'), tones = chord.tones.size();
        // Digits beyond the chord's tones go round again an octave higher. In a chord of three, 4
        // is tone 3: the root once more, plus 12.
        return {base + chord.root + chord.tones[tone % tones] + static_cast<s32>(tone / tones) * OCTAVE};
    }
    if (step.sign == '*') { // close together, so that one chord leads into the next
        std::vector<s32> keys;
        for (const s32 tone : chord.tones) {
            // Wrapping each tone into the octave above `base` turns the chord over. Bb7 is 10, 2,
            // 5 and 8 instead of climbing to 20.
            keys.push_back(base + (chord.root + tone) % OCTAVE);
        }
        if (keys.size() > 3) { // the bass has its root, which would rub against a seventh
            // Each kind lists its root first, so this is the root wherever wrapping has put it.
            keys.erase(keys.begin());
        }
        return keys;
    }
    // In ASCII the capitals come before the small letters. Digits do too, but they have been dealt
    // with above.
    const bool isHigh = step.sign < 'a';
    const s32 letter = step.sign - (isHigh ? 'A' : 'a');
    assert(letter >= 0 && letter < 7);
    return {base + _gLetters[letter] + (isHigh ? OCTAVE : 0) + step.isSharp};
}

/// The sequencer squares velocities.
u8 _velocity(s32 volume) {
    // Volume 80 becomes the root of 80 * 127, about 100; squared and divided by 127 that is about
    // 79 again. The limit also catches accents that go beyond 127.
    return static_cast<u8>(std::sqrt(std::min(volume, 127) * 127));
}

/// Times in ticks.
struct Note {
    const TunePart* part;
    u8 channel;
    u8 key, velocity;
    u32 start, end;
};

/// From `start` on, bar by bar.
void _addPart(const TunePart& part, u8 channel, const std::vector<Chord>& chords, u32 start,
              std::vector<Note>& notes) {
    const std::vector<std::string_view> bars = _split(part.bars, '|');
    // An index, because push_back may move the notes. Those before it have their ends already or
    // belong to other parts.
    size_t sounding = notes.size(); // and all behind it
    const auto release = [&](u32 tick) {
        for (; sounding != notes.size(); ++sounding) {
            notes[sounding].end = tick;
        }
    };
    for (size_t bar = 0; bar != chords.size(); ++bar) {
        // A part with fewer bars than there are chords starts over, but each time with the chord
        // of the current bar. It needs at least one bar, or this divides by zero.
        const std::vector<Step> steps = _steps(bars[bar % bars.size()]);
        for (size_t i = 0; i != steps.size(); ++i) {
            // Multiplying before dividing keeps rounding from adding up: in a bar of seven steps
            // the fourth begins at 576 / 7 = 82, not at 3 * 27 = 81.
            const u32 tick = start + static_cast<u32>(bar * TICKS_PER_BAR + i * TICKS_PER_BAR / steps.size());
            // Nothing is released, so a note can also hold on across the bar line.
            if (steps[i].sign == '-') {
                continue;
            }
            release(tick);
            if (steps[i].sign == '.') {
                continue;
            }
            // The first step of a bar is a little louder. A hard drum gets its 30 instead of that,
            // not on top of it.
            const u8 velocity = _velocity(part.volume + (steps[i].sign == 'X' ? 30 : i == 0 ? 8 : 0));
            for (const s32 key : _keys(steps[i], chords[bar], part)) {
                // The end is only a placeholder until a later release sets it.
                notes.push_back({&part, channel, static_cast<u8>(key), velocity, tick, tick});
            }
        }
    }
    // Whatever still sounds stops with the section, so no note reaches into the next one.
    release(start + static_cast<u32>(chords.size()) * TICKS_PER_BAR);
}

std::vector<Chord> _chordsOf(std::string_view names) {
    std::vector<Chord> chords;
    for (const std::string_view name : _split(names, ' ')) {
        chords.push_back(_chord(name));
    }
    return chords;
}

struct Score {
    std::vector<Note> notes;
    std::vector<const TunePart*> channels; // who is the first on each
    u32 ticks;
};

/// Parts of one instrument and place share a channel, unless they play together.
Score _scoreOf(const Tune& tune) {
    Score score = {};
    const auto add = [&score](std::string_view names, const std::vector<TunePart>& parts) {
        const std::vector<Chord> chords = _chordsOf(names);
        // One bit for each channel that this section already uses. All its parts sound together,
        // so even two of the same instrument and place need separate channels, while a later
        // section may take these up again.
        u32 taken = 0;
        for (const TunePart& part : parts) {
            size_t channel = 0;
            while (channel != score.channels.size() &&
                   (taken >> channel & 1 || score.channels[channel]->instrument != part.instrument ||
                    score.channels[channel]->pan != part.pan)) {
                ++channel;
            }
            if (channel == score.channels.size()) {
                score.channels.push_back(&part);
            }
            taken |= 1u << channel;
            _addPart(part, static_cast<u8>(channel), chords, score.ticks, score.notes);
        }
        // Only now, as all parts of a section begin at the same tick.
        score.ticks += static_cast<u32>(chords.size()) * TICKS_PER_BAR;
    };
    add(tune.chords, tune.parts);
    for (const TuneSection& section : tune.then) {
        add(section.chords, section.parts);
    }
    // The channel has just the low four bits of a status byte.
    assert(score.channels.size() <= 16);
    return score;
}

double _secondsPerTick(const Tune& tune) {
    return 60.0 / tune.tempo / TICKS_PER_QUARTER;
}

} // namespace

double tuneLength(const Tune& tune) {
    return _scoreOf(tune).ticks * _secondsPerTick(tune);
}

// The notes come part by part within each section, not in order of time. Drums have a length here
// as well, up to the next sign that isn't a hold.
std::vector<TuneNote> tuneNotes(const Tune& tune) {
    const double seconds = _secondsPerTick(tune);
    std::vector<TuneNote> notes;
    for (const Note& note : _scoreOf(tune).notes) {
        notes.push_back({note.part->instrument, note.key, note.velocity, note.part->pan, note.start * seconds,
                         (note.end - note.start) * seconds});
    }
    return notes;
}

std::vector<u8> writeTune(const Tune& tune) {
    constexpr u8 FOR_EVER = 127;
    const Score score = _scoreOf(tune);
    SongWriter song(TICKS_PER_QUARTER);
    song.tempo(tune.tempo);
    u8 channel = 0;
    // Instruments and places are set before the loop starts, so they aren't sent again each round.
    for (const TunePart* const part : score.channels) {
        song.event({static_cast<u8>(PROGRAM | channel), part->instrument});
        song.event({static_cast<u8>(CONTROL | channel++), CONTROL_PAN, part->pan});
    }

    struct Event {
        u32 tick;
        bool isOn; // a note ends before it begins again
        const Note* note;
    };
    std::vector<Event> events;
    for (const Note& note : score.notes) {
        events.push_back({note.start, true, &note});
        // Drums get no event for their end.
        if (!isDrum(note.part->instrument)) {
            events.push_back({note.end, false, &note});
        }
    }
    // Doubling the tick leaves room for the order within it: at tick 48 an end sorts as 96 and a
    // start as 97. Otherwise a repeated key would be cut off by the end of its predecessor.
    std::ranges::stable_sort(events, {}, [](const Event& event) { return event.tick * 2 + event.isOn; });
    song.startLoop(FOR_EVER);
    u32 tick = 0;
    u8 last = 0; // the loop's own events are the first channel's
    for (const auto& [at, isOn, note] : events) {
        song.wait(at - tick);
        tick = at;
        // Without a status byte it is another note of the same channel; one without velocity ends.
        std::vector<u8> bytes = {note->key, isOn ? note->velocity : u8{0}};
        if (note->channel != last) {
            last = note->channel;
            bytes.insert(bytes.begin(), static_cast<u8>(NOTE_ON | last));
        }
        song.event(bytes);
    }
    // Silence or held notes at the end count too, so that each round has its full length.
    song.wait(score.ticks - tick);
    song.endLoop();
    return song.finish();
}
