// Makes the banks' files: one sample a sound, which a script of one note plays.
#include "discmake/content/sounds/sound_banks.h"

#include "discmake/content/all_cores.h"
#include "discmake/content/content.h"
#include "discmake/content/kept.h"
#include "discmake/content/sounds/sound_samples.h"
#include "discmake/content/tables/array_content.h"
#include "discmake/sound_file.h"
#include "sound_code.h"

#include <algorithm>
#include <functional>
#include <map>
#include <sstream>
#include <stdexcept>

namespace {

constexpr u8 ROOT_KEY = 60, KEYS_PER_OCTAVE = 12;

/// At once at its full level, and there it stays.
constexpr u16 ADSR1_AT_ONCE = 0x00FF, ADSR1_SWELLING = 0x2CFF;
constexpr u16 ADSR2_SHORT_RELEASE = 0xDFE9, ADSR2_LONG_RELEASE = 0xDFED;

// A static inside a function is made at the first call, so the list is there even for static
// objects of other files that register before this file's own are made.
std::vector<std::vector<SoundBankRow> (*)()>& _sources() {
    static std::vector<std::vector<SoundBankRow> (*)()> sources;
    return sources;
}

std::vector<u8> _makeFile(const SoundBankRow& row) {
    SoundBank bank = {.id = row.id};
    std::map<u8, std::vector<EffectNote>> effects;
    // Sounds with layers come first, so that one without may stand before the sound it is like.
    for (const auto& [number, sound] : row.sounds) {
        if (!sound.layers.empty()) {
            effects[number] = {addSoundSample(bank, sound)};
        }
    }
    for (const auto& [number, sound] : row.sounds) {
        if (!sound.layers.empty()) {
            continue;
        }
        // A sound made by this second loop counts too, if it stands earlier in the row. A wrong
        // number ends the making of the disc with a message.
        if (!effects.contains(sound.like)) {
            throw std::runtime_error("sound " + std::to_string(number) + " of bank " +
                                     std::to_string(row.id) + " is like " + std::to_string(sound.like) +
                                     ", which isn't there");
        }
        EffectNote note = effects[sound.like].front();
        // The copy plays the same sample at another pitch: key 60 and 5 keys give 65. A volume of
        // 0 keeps that of the sound it is like.
        note.key = static_cast<u8>(note.key + sound.keys);
        note.volume = sound.volume ? sound.volume : note.volume;
        effects[number] = {note};
    }
    bank.image = effectImage(row.id, effects);
    return soundFile(bank);
}

/// Tells all that a bank's file comes from.
std::string _keyOf(const SoundBankRow& row) {
    // Hexadecimal floats are exact, so two recipes that differ in the last bit of a number don't
    // get the same key. The places are left out, as they don't change the file's bytes.
    std::ostringstream key;
    key << std::hexfloat << SOUND_CODE << ' ' << row.id;
    for (const auto& [number, sound] : row.sounds) {
        // This names all members of Sound, so a new one stops the build here until it is taken
        // into the key.
        const auto& [layers, volume, drive, loops, like, keys] = sound;
        const std::vector<u8> bytes = bytesOf(layers);
        key << ' ' << +number << ' ' << +volume << ' ' << drive << ' ' << loops << ' ' << +like << ' '
            << +keys << ' '
            << std::hash<std::string_view>()({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    }
    return key.str();
}

void _addBanks(DiscBuilder& discs) {
    for (const SoundBankFile& made : soundBankFiles()) {
        for (const DiscPlace& place : made.bank.places) {
            discs.addChunk(place, {ChunkType::MUSIC, made.file});
        }
    }
}
const DiscContent _gBanks(_addBanks);

} // namespace

// Adds one group with one layer to the bank, and returns the note that plays it. A sample rendered
// one octave down gets key 48 instead of 60, which plays it at half the speed. The group's number
// is a byte, so a bank has room for 256.
EffectNote addSoundSample(SoundBank& bank, const Sound& sound) {
    const SoundSamples rendered = renderSound(sound);
    // The group's number is the count before the new one is added, so this has to come before the
    // push. In the same way waveAddr is the size of the waves before this one is appended.
    const EffectNote note = {.group = static_cast<u8>(bank.groups.size()),
                             .key = static_cast<u8>(ROOT_KEY - KEYS_PER_OCTAVE * rendered.octavesDown),
                             .volume = sound.volume};
    bank.groups.push_back({.layerCount = 1, .volume = 127, .pan = 64});
    bank.layers.push_back({.reverb = 1,
                           .pan = 64,
                           .volume = sound.volume,
                           .rootKey = ROOT_KEY,
                           .priority = 0x40,
                           .keyMax = 127,
                           .adsr1 = sound.loops ? ADSR1_SWELLING : ADSR1_AT_ONCE,
                           .adsr2 = sound.loops ? ADSR2_LONG_RELEASE : ADSR2_SHORT_RELEASE,
                           .waveAddr = static_cast<u32>(bank.waves.size())});
    const std::vector<u8> wave = encodeSamples(rendered.samples, sound.loops);
    bank.waves.insert(bank.waves.end(), wave.begin(), wave.end());
    return note;
}

// Lengthens a steady loop so that its repeating is less plain. One layer that is delayed, repeated
// or changes its pitch leaves the whole sound as it was, since nothing is altered until all layers
// have passed.
Sound inLongRounds(Sound sound) {
    constexpr float WIND = 3600, WATER = 2400, MACHINE = 1200, DEEP = 1000; // ms, and Hz
    float longest = 0, round = MACHINE;
    for (const SoundLayer& layer : sound.layers) {
        if (!sound.loops || layer.delay != 0 || layer.times != 1 || layer.of.from != layer.of.to) {
            return sound;
        }
        longest = std::max(longest, layer.of.ms);
        if (layer.of.timbre == Timbre::HISS) {
            // Where several layers hiss, the last one decides.
            round = layer.of.from < DEEP ? WIND : WATER;
        }
    }
    for (SoundLayer& layer : sound.layers) {
        // One factor for all layers keeps their proportions. For a hiss from 400 Hz whose longest
        // layer has 1200 ms it is 3, so a layer of 600 ms gets 1800. Sounds that are longer
        // already keep their length.
        layer.of.ms *= std::max(1.0f, round / longest);
    }
    return sound;
}

std::vector<SoundBankRow> creatureSounds(u8 bank, const std::vector<s32>& files, const SoundRows& sounds) {
    SoundBankRow row = {.id = static_cast<u16>(0x4000 + bank), .places = {}, .sounds = sounds};
    for (const s32 file : files) {
        row.places.push_back({.file = file});
    }
    return {row};
}

std::vector<SoundBankRow> roomSounds(u8 stage, u8 area, const SoundRows& sounds) {
    // Stage 2 and area 5 give bank 0x5205 and folder 501. A stage above 15 would spill into the
    // digit that tells the bank's kind.
    SoundBankRow row = {.id = static_cast<u16>(0x5000 | stage << 8 | area),
                        .places = {{.archive = stage, .folder = area * 100 + 1, .file = 0}},
                        .sounds = {}};
    for (const auto& [number, sound] : sounds) {
        row.sounds.push_back({number, inLongRounds(sound)});
    }
    return {row};
}

SoundBankContent::SoundBankContent(std::vector<SoundBankRow> (*make)()) {
    // Only the function is stored, since this runs while static objects are still being made. What
    // registers after the first call of soundBankFiles is left out.
    _sources().push_back(make);
}

const std::vector<SoundBankFile>& soundBankFiles() {
    static const std::vector<SoundBankFile> files = [] {
        std::vector<SoundBankFile> all;
        for (const auto source : _sources()) {
            for (SoundBankRow& bank : source()) {
                all.push_back({std::move(bank), {}});
            }
        }
        // Static objects of different files register in no fixed order; sorting by id makes the
        // list independent of it.
        std::ranges::stable_sort(all, {}, [](const SoundBankFile& each) { return each.bank.id; });
        // The list has its final size and order by now, and a task writes only to its own element,
        // so the tasks need no lock.
        onAllCores(all.size(), [&all](size_t i) {
            const SoundBankRow& bank = all[i].bank;
            all[i].file = kept("sounds_" + std::to_string(bank.id), _keyOf(bank),
                               [&bank] { return KeptParts{_makeFile(bank)}; })[0];
        });
        return all;
    }();
    return files;
}
