// How a recipe becomes a sample of a bank.
#pragma once

#include "discmake/content/sounds/sound_recipe.h"
#include "discmake/sound_file.h"

/// For what is heard for minutes: a short round of wind would beat like a machine. Only what is steady gets
/// longer.
Sound inLongRounds(Sound sound);

/// Adds a sound's sample with a group of its own, and gives the note that plays it.
EffectNote addSoundSample(SoundBank& bank, const Sound& sound);
