// Where reflections are seen, and how each of them is mixed with the picture.
#pragma once

#include "main/saves/savedata.h"
#include "rooms/kit/reflection.h"
#include "vantic/gte_types.h"

/// On the screen, counted from its middle.
struct ReflectionWindow {
    s16 left, right, top, bottom;
};
constexpr ReflectionWindow WHOLE_SCREEN = {-160, 160, -120, 120};

struct MirrorPlace {
    u8 stage, area;
    u8 views[2];    // 0 for none
    SVECTOR normal; // of any length
    SVECTOR point;
    ReflectionWindow window = WHOLE_SCREEN; // nothing is reflected outside
};
/// Null where no mirror is seen.
const MirrorPlace* mirrorAt(const GameLocationKey& location);

enum FloorVisibility : u8 {
    FLOOR_AS_BEFORE,
    FLOOR_HIDDEN,
    FLOOR_SHOWN,
};
struct FloorPlace {
    FloorVisibility visibility;
    bool needsNoPicture; // the one behind the reflection isn't copied
    s16 drop;            // of the reflection, in the view
    s8 firstBlend;       // below 0 as before
};
FloorPlace floorAt(const GameLocationKey& location);
