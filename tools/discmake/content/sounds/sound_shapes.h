// The usual sounds, each told by a pitch, a size or a length. They join: growl(90, 500) + later(200, bite()).
#pragma once

#include "discmake/content/sounds/sound_recipe.h"

namespace sounds {

// --- Joining and changing

Sound operator+(Sound first, Sound second);
Sound later(float ms, Sound sound);
/// Sets how loud it is, up to 127: 90 is usual, 127 a shot.
Sound at(u8 volume, Sound sound);
/// Again and again, every so many ms.
Sound repeated(u8 times, float every, Sound sound);
/// 2 is an octave higher and half as long.
Sound faster(float factor, Sound sound);
/// Another sound of the same bank, so many keys higher. It takes no sound memory.
Sound like(u8 number, s8 keys = 0, u8 volume = 0);

// --- Weapons and things. Sizes go from 0 to 1, and beyond

Sound shot(float size);
Sound blast(float size);
Sound click(float pitch);
/// A bolt, a latch, a magazine.
Sound clack(float pitch);
Sound thud(float pitch, float ms);
Sound whoosh(float from, float to, float ms);
Sound slash();
Sound clang(float pitch, float ms);
/// The shelter's.
Sound steelDoorOpens();
Sound steelDoorCloses();

// --- Throats and bodies: the pitch tells the animal's size. A rat squeals at 2000, a man groans at 120, a
// giant growls at 50

Sound growl(float pitch, float ms);
Sound scream(float from, float to, float ms);
Sound breath(float pitch, float ms);
Sound bite(float pitch);
/// Flesh, slime and blood.
Sound squelch(float pitch, float ms);
/// Wings, legs, scales: so many beats.
Sound flutter(float pitch, u8 beats, float every);

// --- Elements and machines

Sound flames(float ms);
Sound splash(float ms);
Sound zap(float from, float to, float ms);
Sound chime(float pitch, float ms);
Sound beeps(float pitch, u8 times, float every);
/// A bird's call, or somebody's.
Sound whistle(float from, float to, float ms);

// --- Those that go on until somebody stops them

/// `beat` is how often a second it swells.
Sound hum(float pitch, float beat);
Sound roar(float pitch, float breadth);

} // namespace sounds
