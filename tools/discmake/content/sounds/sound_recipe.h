// Recipes of sounds: a few layers of noise, tone, throat and metal, each dying away by itself.
// sound_shapes.h has the usual ones ready.
#pragma once

#include "vantic/types.h"

#include <vector>

enum class Timbre : u8 {
    TONE,   // pure
    REED,   // rich and steady: engines, buzzers
    THROAT, // rich, through a mouth
    HISS,   // noise around a pitch
    METAL,  // a struck bar
};

struct SoundSource {
    Timbre timbre;
    float from, to; // Hz, at its start and at its end
    float ms;
};

struct SoundLayer {
    SoundSource of;
    float level = 1;
    float delay = 0, attack = 1; // ms
    float held = 0;              // the part of its length that passes before it dies away
    float breadth = 1;           // of HISS, in octaves
    float rough = 0;             // up to 1: how much loudness and pitch tremble
    float tremble = 40;          // how often a second
    u8 times = 1;                // it is heard, every so many ms
    float every = 0;
};

struct Sound {
    std::vector<SoundLayer> layers = {};
    u8 volume = 90;  // up to 127
    float drive = 1; // from 2 on the loud parts are pressed together
    // Over and over, until somebody stops it. What begins with it and lasts longer than half of it goes on
    // all the time; anything else is heard once in each round.
    bool loops = false;

    // Without layers it is another sound of the same bank, so many keys higher.
    u8 like = 0;
    s8 keys = 0;
};

struct SoundSamples {
    std::vector<s16> samples;
    u8 octavesDown; // below the sound unit's own 44,100 Hz
};
SoundSamples renderSound(const Sound& sound);
