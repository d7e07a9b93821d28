// Reads songs written as text.
#include "discmake/content/sounds/tune.h"

#include "discmake/sound_file.h"

#include <algorithm>
#include <cassert>
#include <cmath>
#include <map>
#include <string>

namespace {

constexpr u32 TICKS_PER_QUARTER = 48, TICKS_PER_BAR = 4 * TICKS_PER_QUARTER;
constexpr s32 OCTAVE = 12;

enum Status : u8 { NOTE_OFF = 0x80, NOTE_ON = 0x90, CONTROL = 0xB0, PROGRAM = 0xC0 };
constexpr u8 CONTROL_PAN = 10;

/// The halftones above C of the letters from A on.
constexpr s32 _gLetters[] = {9, 11, 0, 2, 4, 5, 7};

struct Chord {
    s32 root;
    std::vector<s32> tones; // above the root
};

std::vector<std::string_view> _split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    while (!text.empty()) {
        const size_t end = std::min(text.find(separator), text.size());
        parts.push_back(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return parts;
}

Chord _chord(std::string_view name) {
    static const std::map<std::string_view, std::vector<s32>> kinds = {
        {"", {0, 4, 7}},       {"m", {0, 3, 7}},        {"7", {0, 4, 7, 10}},
        {"m7", {0, 3, 7, 10}}, {"M7", {0, 4, 7, 11}},   {"sus", {0, 5, 7}},
        {"dim", {0, 3, 6}},    {"add9", {0, 4, 7, 14}}, {"m9", {0, 3, 7, 14}},
    };
    s32 root = _gLetters[name.front() - 'A'];
    name.remove_prefix(1);
    if (name.starts_with('#') || name.starts_with('b')) {
        root += name.front() == '#' ? 1 : -1;
        name.remove_prefix(1);
    }
    return {(root + OCTAVE) % OCTAVE, kinds.at(name)};
}

/// One step of a bar.
struct Step {
    char sign;
    bool isSharp;
};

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
    const s32 base = (part.octave + 1) * OCTAVE;
    if (step.sign == 'x' || step.sign == 'X') {
        return {instrumentDrumKey(part.instrument)};
    }
    if (step.sign >= '1' && step.sign <= '9') {
        const size_t tone = static_cast<size_t>(step.sign - '1'), tones = chord.tones.size();
        return {base + chord.root + chord.tones[tone % tones] + static_cast<s32>(tone / tones) * OCTAVE};
    }
    if (step.sign == '*') { // close together, so that one chord leads into the next
        std::vector<s32> keys;
        for (const s32 tone : chord.tones) {
            keys.push_back(base + (chord.root + tone) % OCTAVE);
        }
        return keys;
    }
    const bool isHigh = step.sign < 'a';
    const s32 letter = step.sign - (isHigh ? 'A' : 'a');
    assert(letter >= 0 && letter < 7);
    return {base + _gLetters[letter] + (isHigh ? OCTAVE : 0) + step.isSharp};
}

/// The sequencer squares velocities.
u8 _velocity(s32 volume) {
    return static_cast<u8>(std::sqrt(std::min(volume, 127) * 127));
}

struct Event {
    u32 tick;
    std::vector<u8> bytes;
    bool isOn() const { return bytes[0] >> 4 == NOTE_ON >> 4; }
};

/// Adds a part's notes on a channel of its own.
void _addPart(const TunePart& part, u8 channel, const std::vector<Chord>& chords,
              std::vector<Event>& events) {
    const std::vector<std::string_view> bars = _split(part.bars, '|');
    std::vector<s32> sounding;
    const auto release = [&](u32 tick) {
        for (const s32 key : sounding) {
            events.push_back({tick, {static_cast<u8>(NOTE_OFF | channel), static_cast<u8>(key)}});
        }
        sounding.clear();
    };
    u32 tick = 0;
    for (size_t bar = 0; bar != chords.size(); ++bar) {
        const std::vector<Step> steps = _steps(bars[bar % bars.size()]);
        for (size_t i = 0; i != steps.size(); ++i) {
            tick = static_cast<u32>(bar * TICKS_PER_BAR + i * TICKS_PER_BAR / steps.size());
            if (steps[i].sign == '-') {
                continue;
            }
            release(tick);
            if (steps[i].sign == '.') {
                continue;
            }
            sounding = _keys(steps[i], chords[bar], part);
            const u8 velocity = _velocity(part.volume + (steps[i].sign == 'X' ? 30 : i == 0 ? 8 : 0));
            for (const s32 key : sounding) {
                events.push_back(
                    {tick, {static_cast<u8>(NOTE_ON | channel), static_cast<u8>(key), velocity}});
            }
        }
    }
    release(static_cast<u32>(chords.size()) * TICKS_PER_BAR);
}

std::vector<Chord> _chordsOf(const Tune& tune) {
    std::vector<Chord> chords;
    for (const std::string_view name : _split(tune.chords, ' ')) {
        chords.push_back(_chord(name));
    }
    return chords;
}

} // namespace

std::vector<TuneNote> tuneNotes(const Tune& tune) {
    const double secondsPerTick = 60.0 / tune.tempo / TICKS_PER_QUARTER;
    std::vector<TuneNote> notes;
    for (const TunePart& part : tune.parts) {
        std::vector<Event> events;
        _addPart(part, 0, _chordsOf(tune), events);
        std::map<s32, size_t> sounding; // by key
        for (const Event& event : events) {
            const double time = event.tick * secondsPerTick;
            const s32 key = event.bytes[1];
            if (event.isOn()) {
                sounding[key] = notes.size();
                notes.push_back({part.instrument, key, event.bytes[2], part.pan, time, 0});
            } else {
                TuneNote& note = notes[sounding.at(key)];
                note.length = time - note.start;
            }
        }
    }
    return notes;
}

std::vector<u8> writeTune(const Tune& tune) {
    constexpr u8 FOR_EVER = 127;
    const std::vector<Chord> chords = _chordsOf(tune);
    SongWriter song(TICKS_PER_QUARTER);
    song.tempo(tune.tempo);
    std::vector<Event> events;
    u8 channel = 0;
    for (const TunePart& part : tune.parts) {
        song.event({static_cast<u8>(PROGRAM | channel), part.instrument});
        song.event({static_cast<u8>(CONTROL | channel), CONTROL_PAN, part.pan});
        _addPart(part, channel++, chords, events);
    }
    // A note ends before it begins again.
    std::ranges::stable_sort(events, {}, [](const Event& event) { return event.tick * 2 + event.isOn(); });
    song.startLoop(FOR_EVER);
    u32 tick = 0;
    for (const Event& event : events) {
        song.wait(event.tick - tick);
        tick = event.tick;
        song.event(event.bytes);
    }
    song.endLoop();
    return song.finish();
}
