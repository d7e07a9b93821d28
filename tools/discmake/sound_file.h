// Sounds as the engine loads them: samples, effects, songs, and the file of a bank.
#pragma once

#include "main/sound/sound_bank.h"

#include <initializer_list>
#include <map>
#include <span>
#include <vector>

/// Samples as the sound unit plays them, 28 to a block of 16 bytes. The end leads back to the start, or ends
/// the sound.
std::vector<u8> encodeSamples(std::span<const s16> samples, bool loops);

/// One note of an effect; times in 60ths of a second.
struct EffectNote {
    u8 group;
    u8 key;
    u16 delay; // after the note before
    u16 gate;  // how long it is held
    u8 volume; // up to 127
};
/// The effects of a bank by their numbers.
std::vector<u8> effectImage(u16 bankId, const std::map<u8, std::vector<EffectNote>>& effects);

/// A song of one track, written in the order in which it plays.
class SongWriter {
public:
    explicit SongWriter(u16 ticksPerQuarter) : mTicksPerQuarter(ticksPerQuarter) {}
    void wait(u32 ticks) { mPause += ticks; }
    /// An event with its status byte, in the sequencer's own lengths.
    void event(std::span<const u8> bytes);
    void event(std::initializer_list<u8> bytes) { event(std::span(bytes.begin(), bytes.size())); }
    void tempo(u32 quartersPerMinute);
    /// What lies between the two is played `times` more, from 127 on for ever.
    void startLoop(u8 times);
    void endLoop();
    std::vector<u8> finish();

private:
    u16 mTicksPerQuarter;
    u32 mPause = 0;
    std::vector<u8> mTrack;
};

struct SoundBank {
    u16 id = 0; // the top four bits are its kind; 0xF000 + n goes with song n
    std::vector<SndBankGroup> groups;
    std::vector<SndBankLayer> layers; // waveAddr counts from the first of the waves
    std::vector<u8> image;            // effects or a song
    std::vector<u8> waves;
};
std::vector<u8> soundFile(const SoundBank& bank);
