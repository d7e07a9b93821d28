// The music of the credits, which the drive plays: rendered here, since no sequencer runs beside it.
#include "discmake/audio_encode.h"
#include "discmake/content/all_cores.h"
#include "discmake/content/content.h"
#include "discmake/content/kept.h"
#include "discmake/content/sounds/tune.h"
#include "sound_code.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace {

/// The way home, with the night behind her. It is as long as the roll.
const Tune _gWayHome = {
    .number = 0,
    .tempo = 78,
    .chords = "Dadd9 Dadd9 Bm7 Bm7 GM7 GM7 Asus A D Asus Bm7 GM7 D Asus GM7 A7",
    .parts = {{STRINGS, 4, 40, "*", 64},
              {BASS, 2, 62, "1-------|1-----3-", 64},
              {HARP, 4, 48, "1.2.3.2.|4.3.2.3.|1.2.3.4.|5.4.3.2.", 92},
              {BELL, 5, 56,
               "........|f#---e-d-|........|d---e-f#-|a-------|g---f#-e-|d------.|e------.|"
               "f#---a---|e---c#-e-|d---f#-a-|b---a-g-|f#---d---|e---a---|g---f#-d-|e------.",
               40}},
    .then = {
        {"Bm Gadd9 D A7 G Asus Dadd9 Dadd9",
         {{STRINGS, 4, 46, "*", 64},
          {BASS, 2, 66, "1-----3-|1-------", 64},
          {HARP, 4, 44, "1.2.3.4.|5.4.3.2.", 92},
          {BELL, 5, 60, "d---f#---|g---a-b-|a---g-f#-|e---c#---|b---a-g-|e---d-e-|d-------|--------", 40}}}}};

struct Timbre {
    std::array<double, 7> harmonics;
    double attack;   // seconds until it sounds in full
    double halfLife; // after which it sounds half as loud
    double release;  // seconds, when the note ends
    double level;
};
// STRINGS get the default: a slow attack, and a half-life of 30 seconds, so that a held chord
// hardly fades. An instrument without a case of its own would sound the same.
Timbre _timbreOf(Instrument instrument) {
    switch (instrument) {
    case BELL:
        return {{1, 0.12, 0.3, 0, 0.1, 0, 0.05}, 0.004, 0.7, 0.5, 0.9};
    case HARP:
        return {{1, 0.5, 0.3, 0.18, 0.1, 0.06}, 0.003, 0.35, 0.4, 0.8};
    case BASS:
        return {{1, 0.5, 0.2, 0.08}, 0.02, 1.5, 0.2, 1};
    default:
        return {{1, 0.5, 0.35, 0.2, 0.12, 0.08}, 0.35, 30, 0.7, 0.5};
    }
}

using Wave = std::array<float, 2048>; // one period
// The sum isn't scaled to 1, as _render sets the loudness once all is mixed. Only whole multiples
// go in, so the end of the table leads back into its start.
Wave _waveOf(const Timbre& timbre) {
    Wave wave = {};
    for (size_t i = 0; i != wave.size(); i++) {
        double multiple = 1;
        for (const double strength : timbre.harmonics) {
            const double phase = static_cast<double>(i) / static_cast<double>(wave.size());
            wave[i] += static_cast<float>(strength * std::sin(2 * std::numbers::pi * phase * multiple++));
        }
    }
    return wave;
}

/// Left and right in turn.
using Stereo = std::vector<float>;

// Adds the note to what is there already, so notes may overlap. It has to start within the music:
// the end is worked out in unsigned numbers, and a later start would wrap around.
void _play(const TuneNote& note, const Timbre& timbre, const Wave& wave, Stereo& music) {
    constexpr double RATE = XA_FRAMES_PER_SECOND;
    const double frequency = 440 * std::exp2((note.key - 69) / 12.0);
    // Places in the table per frame. Key 69 is 440 Hz; key 81, at 880 Hz, takes steps twice as
    // long through the same wave.
    const float step = static_cast<float>(frequency / RATE * static_cast<double>(wave.size()));
    const float fade = static_cast<float>(std::exp2(-1 / (timbre.halfLife * RATE)));
    // The sequencer squares it, too.
    const double volume = note.volume * note.volume / 16129.0 * timbre.level;
    const float right = static_cast<float>(note.pan) / 127;
    const auto first = static_cast<size_t>(note.start * RATE);
    const auto held = static_cast<size_t>(note.length * RATE);
    const auto attack = static_cast<size_t>(timbre.attack * RATE);
    const auto release = static_cast<size_t>(timbre.release * RATE);
    // In frames, and there are half as many of them as floats. The sound outlasts the note by its
    // release, but is cut where the music ends.
    const size_t end = std::min(held + release, music.size() / 2 - first);
    float level = static_cast<float>(volume), phase = 0;
    for (size_t i = 0; i < end; i++) {
        const float in = i < attack ? static_cast<float>(i) / static_cast<float>(attack) : 1;
        // Both ramps may apply at once: a string note held for 0.2 seconds is still in its attack
        // of 0.35 when the release begins.
        const float out = i > held ? 1 - static_cast<float>(i - held) / static_cast<float>(release) : 1;
        const float sample = wave[static_cast<size_t>(phase) % wave.size()] * level * in * out;
        music[2 * (first + i)] += sample * (1 - right);
        music[2 * (first + i) + 1] += sample * right;
        level *= fade;
        // Wrapped at each step, as a float that kept growing would lose the fraction that keeps
        // the pitch true.
        phase = std::fmod(phase + step, static_cast<float>(wave.size()));
    }
}

/// A hall: each side hears what the other one played a moment ago.
void _addEcho(Stereo& music) {
    // Twice the frames, so even: i - delay lies on the same side as i, and ^ 1 then takes the
    // other.
    constexpr size_t DELAYS[] = {2 * 4783, 2 * 7919};
    for (const size_t delay : DELAYS) {
        for (size_t i = delay; i != music.size(); i++) {
            // Works in place, so what is read has its own echo already, and echoes go on, each
            // 0.28 times as loud. The second delay also repeats what the first one added.
            music[i] += 0.28f * music[(i - delay) ^ 1];
        }
    }
}

std::vector<s16> _render() {
    constexpr double FADE = 4; // seconds, while the picture fades
    const std::vector<TuneNote> notes = tuneNotes(_gWayHome);
    Stereo music(2 * static_cast<size_t>((tuneLength(_gWayHome) + 1) * XA_FRAMES_PER_SECOND));
    // Goes by instrument, so that a wave is made once for all of its notes. An instrument listed
    // twice in parts would be played twice, and one named only under then not at all.
    for (const TunePart& part : _gWayHome.parts) {
        const Timbre timbre = _timbreOf(part.instrument);
        const Wave wave = _waveOf(timbre);
        for (const TuneNote& note : notes) {
            if (note.instrument == part.instrument) {
                _play(note, timbre, wave, music);
            }
        }
    }
    // Comes before the fade, or echoes would still sound at the very end. The peak is measured
    // last, as both steps change it.
    _addEcho(music);
    constexpr size_t FADING = 2 * static_cast<size_t>(FADE * XA_FRAMES_PER_SECOND);
    for (size_t i = 0; i != FADING; i++) {
        music[music.size() - 1 - i] *= static_cast<float>(i) / FADING;
    }
    const auto [low, high] = std::ranges::minmax(music);
    constexpr float PEAK = 13000; // hardly louder than the songs before it
    // With a low of -2.6 and a high of 2 the gain is 5000, and the samples reach from -13000 to
    // 10000, which s16 holds without clipping.
    const float gain = PEAK / std::max(-low, high);
    std::vector<s16> samples(music.size());
    std::ranges::transform(music, samples.begin(),
                           [gain](float level) { return static_cast<s16>(level * gain); });
    return samples;
}

/// Nothing but sound, sector after sector. Each core encodes a part of it, from one sector before its own on:
/// what follows builds on what was heard.
SectorRun _encode(std::span<const s16> samples) {
    constexpr size_t SECTOR_SAMPLES = 2 * XA_SECTOR_FRAMES, PART_SECTORS = 60;
    constexpr size_t SILENT_SECTORS = 64; // as far as the drive looks for more
    const size_t sectors = (samples.size() + SECTOR_SAMPLES - 1) / SECTOR_SAMPLES;
    std::vector<SectorRun> parts((sectors + PART_SECTORS - 1) / PART_SECTORS);
    // Each call has its own encoder and writes to its own element of parts, so no lock is needed.
    // The loop below joins them by index, whichever was done first.
    onAllCores(parts.size(), [&](size_t part) {
        XaEncoder encoder;
        const size_t first = part * PART_SECTORS, end = std::min(first + PART_SECTORS, sectors);
        // Part 1 begins at sector 59, not 60, to bring its encoder into step, and drops the bytes
        // of 59, which part 0 adds.
        for (size_t sector = first - (part != 0); sector != end; sector++) {
            const auto from = samples.subspan(sector * SECTOR_SAMPLES);
            const std::vector<u8> bytes = encoder.sector(from.first(std::min(SECTOR_SAMPLES, from.size())));
            if (sector >= first) {
                parts[part].addAudio(bytes);
            }
        }
    });
    SectorRun music;
    for (const SectorRun& part : parts) {
        music.add(part);
    }
    music.addEmpty(SILENT_SECTORS);
    return music;
}

void _addMusic(DiscBuilder& discs) {
    const SectorRun music = SectorRun::ofRaw(
        std::move(kept("credits_music", SOUND_CODE, [] { return KeptParts{_encode(_render()).raw()}; })[0]));
    discs.addCommonStream({.kind = 2, .group = 0, .id = 1, .subId = 11}, music);
}
const DiscContent _gMusic(_addMusic);

} // namespace
