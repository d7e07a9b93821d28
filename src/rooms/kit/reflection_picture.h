// Mixes a reflection with the picture: the floor or glass keeps what was painted on it.
#pragma once

#include "main/models/tmd.h"
#include "rooms/kit/reflection_places.h"

/// Copies the picture as it is before anybody is drawn on it. Once a view will do.
void reflectionCopyPicture(const GameLocationKey& location);

struct ReflectionBlend {
    PlanarReflectionMode mode;
    s32 first; // of the blend modes 0 to 2; all from there on are laid over each other
    ReflectionWindow window;
};
/// Lays the copy over the reflection. False when that is outside its window.
bool reflectionBlend(const GameLocationKey& location, TmdObject& model, const ReflectionBlend& blend);
