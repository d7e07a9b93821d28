// Where a room reflects somebody, and how that is mixed with its picture. The rows stand beside the room:
//
//     constexpr MirrorPlace _gPanes[] = {
//         {.views = viewSet(2), .normal = {-4096, 0, 0, 0}, .point = {-5400, 0, 0, 0}}};
//     constexpr RoomReflections _gReflections = {.mirrors = _gPanes, .floor = {.hiddenIn = viewSet(5)}};
//     ROOM_REFLECTIONS(STAGE_MERIDANE, area::MeridaneWestElevatorHall, _gReflections);
#pragma once

#include "gameplay/views/frame_capture.h"
#include "main/saves/savedata.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/constant_rows.h"
#include "rooms/kit/views.h"
#include "vantic/gte_types.h"

struct Task;

/// On the screen, counted from its middle.
struct ReflectionWindow {
    s16 left, right, top, bottom;
};
constexpr ReflectionWindow WHOLE_SCREEN = {-160, 160, -120, 120};

/// What is seen where somebody is reflected.
enum ReflectionMix : s8 {
    REFLECTION_ALONE = -1,  // as in a good mirror
    REFLECTION_FAINT = 0,   // the brighter of both, half as strong as what is painted there
    REFLECTION_BRIGHTER = 1 // of both: what is painted on dark glass stays
};

/// Views are counted by their own numbers.
struct MirrorPlace {
    ViewSet views;
    SVECTOR normal; // of any length
    SVECTOR point;
    ReflectionWindow window = WHOLE_SCREEN; // nothing is reflected outside
    ReflectionMix mix = REFLECTION_BRIGHTER;
    bool isMixedAtHead = false; // so deep in the picture as the head, not as the feet
};

struct FloorPlace {
    ViewSet hiddenIn = 0;
    ViewSet wideIn = 0; // mixed as widely as possible: the figure lies across the picture
    u8 roomState = 0;   // seen in no other; 0 for all
    s16 drop = 0;       // of the reflection, in the view
    /// The floor lies at height 0, and is true for cameras that look down on it. Else the figure is only
    /// turned over on the screen, which suits those that hardly do.
    bool isTrue = false;
    ReflectionMix mix = REFLECTION_BRIGHTER;
};

struct RoomReflections {
    ConstantRows<MirrorPlace> mirrors;
    FloorPlace floor;
    /// Without the picture behind it nothing can be mixed: it is kept beside the display's, from this column
    /// on, once for each view but these.
    s16 pictureX = FRAME_CAPTURE_X;
    ViewSet withoutPicture = 0;
    /// Who is reflected, with nothing in the hands; null for the heroine, with all that she holds.
    Task* (*subject)() = nullptr;
    bool hasMirrorsOnly = false; // no floor's reflection is there, which else keeps the picture
};

struct RoomReflectionsRow {
    u8 stage, area;
    const RoomReflections* reflections;
};
#define ROOM_REFLECTIONS(stage, area, reflections)                                                           \
    CY_ROW("cy_room_reflections", RoomReflectionsRow) = {stage, area, &(reflections)}

/// Null for a room without any.
const RoomReflections* reflectionsIn(const GameLocationKey& location);
/// Null where no mirror is seen.
const MirrorPlace* mirrorAt(const GameLocationKey& location);
