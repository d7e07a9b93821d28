// Mixes a reflection with the picture: the floor or glass keeps what was painted on it.
#pragma once

#include "main/models/tmd.h"
#include "rooms/kit/reflections/reflection_places.h"

/// Copies the picture as it is before anybody is drawn on it, to a column of video memory. Once a view will
/// do.
void reflectionCopyPicture(s16 pictureX);

struct ReflectionBlend {
    ReflectionMix mix;
    ReflectionWindow window = WHOLE_SCREEN;
    bool isWide;   // as FloorPlace::wideIn
    bool isAtHead; // as MirrorPlace::isMixedAtHead
};
/// Lays the copy over the reflection. False when that is outside its window.
bool reflectionBlend(s16 pictureX, TmdObject& model, const ReflectionBlend& blend);
