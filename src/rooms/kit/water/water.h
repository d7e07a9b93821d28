// Water that rooms stand in: its rolling surface, and what is thrown up where somebody wades. A room draws
// its surface in each frame; the task of its effects watches the heroine's feet:
//
//     constexpr WaterSurface _gPool[] = {
//         {.x = 4000, .z = -2000, .width = 8000, .depth = 2000, .strips = 64, .bands = 2}};
//     constexpr WaterLook _gPoolLook = {.bands = {{{128, 0, 0}, {32, 32, 32}}, {{32, 32, 32}, {128, 0, 0}}},
//                                       .swing = 64};
//
//     waterDraw(_gPool, _gPoolLook, -420, gDisplayState.animFrame);
//
// Effects for creatures: what a room with WATER_EFFECTS has.
#pragma once

#include "gameplay/effects/effect_cells.h"
#include "main/tasks/task_types.h"
#include "rooms/kit/particles/drift.h"

// --- The surface

enum WaterAxis : u8 { WATER_ALONG_X, WATER_ALONG_Z };

/// On the screen, where the wider picture shows an end of the water that the console's has not: it lies on
/// the side where `right` * x + `down` * y, counted from the middle, is below `limit`.
struct WaterEdge {
    u8 view;
    s16 right, down, limit;
};

/// A rectangle, cut into strips that follow each other along an axis. So does the wave.
struct WaterSurface {
    s16 x, z;         // the corner with the smallest of both
    s16 width, depth; // along x and z
    s16 strips;
    WaterAxis axis;
    u8 bands; // side by side: 2 with the crest of the wave between them, or 1 with the crest at its far side
    const WaterEdge* edge = nullptr; // of the first band
};

/// What the water takes away of the colours behind it, at the near and the far side of a band.
struct WaterBand {
    u8 near[3], far[3];
};

struct WaterLook {
    WaterBand bands[2];
    s16 swing;   // of the crest, up and down; 0 for still water
    s16 setBack; // how far behind its place it is drawn, in depths of the ordering table
};

/// Before the first picture: the water takes one of the actors' buffers for itself.
void waterBegin();
/// Once a frame. The waves move with `frame`: a room whose water stands still in a pause counts by itself.
void waterDraw(const WaterSurface* surfaces, s32 count, const WaterLook& look, s16 height, s32 frame);
template <s32 COUNT>
void waterDraw(const WaterSurface (&surfaces)[COUNT], const WaterLook& look, s16 height, s32 frame) {
    waterDraw(surfaces, COUNT, look, height, frame);
}

/// The batch of a view's sprites that lies over whoever wades: a room that loses its water hides it.
constexpr s32 WATER_SPRITES = 7;

// --- Who wades

/// Remembers where the heroine's feet are.
void waterWatchFeet();
/// In each frame: ripples and drops where they cut through the surface (GameSession::waterY), the more the
/// faster they move.
void waterWade();

// --- What flies and spreads

struct WaterPicture {
    EffectStrip cells;
    u16 palette;
};
struct WaterPictures {
    WaterPicture drop;  // spins
    WaterPicture spray; // stands upright
};
constexpr WaterPicture WATER_RIPPLE_PICTURE = {{704, 0, 56, 56, 56, 1, 1}, 0x43D1};
constexpr WaterPictures WATER_PICTURES = {.drop = {{704, 0, 224, 32, 32, 8, 8}, 0x43D3},
                                          .spray = {{704, 0, 112, 56, 56, 8, 4}, 0x43D2}};
/// Of rooms in which clouds lie where others have these.
constexpr WaterPictures WATER_PICTURES_ASIDE = {.drop = {{768, 0, 224, 32, 32, 8, 8}, 0x43D3},
                                                .spray = {{704, 0, 0, 56, 56, 8, 4}, 0x4393}};

/// An effect's argument.
enum WaterLaunch : u32 {
    WATER_LAUNCH_NONE = DRIFT_STAYS << 24,
    WATER_LAUNCH_SPRAY = DRIFT_UP_AND_ASIDE << 24,
    WATER_LAUNCH_ANY_WAY = DRIFT_ANY_WAY << 24,
    WATER_LAUNCH_JET = DRIFT_UPRIGHT << 24,
    WATER_LAUNCH_FALL = DRIFT_FROM_REST << 24,
    WATER_LAUNCH_OUTWARD = DRIFT_AS_SPAWNED << 24,
};
constexpr u32 WATER_IS_UPRIGHT = 1 << 28;
/// `speed` 0 is 64. Whoever spawns it may give it a speed of its own instead: EffectWork::move.
constexpr s32 waterSpray(s32 size, s32 framesPerPicture, s32 speed, u32 launch) {
    return static_cast<s32>(launch) | speed << 16 | framesPerPicture << 12 | size;
}
/// What a foot in the water raises.
constexpr s32 WATER_RIPPLE_OF_FOOT = 64, WATER_SPRAY_OF_FOOT = waterSpray(0x180, 2, 32, WATER_LAUNCH_SPRAY);

/// One picture of a spray, for what flies by itself.
void waterDrawSpray(const GfxCoord* frame, const WaterPicture& spray, s32 picture, s32 size);

/// The task of a room whose pictures lie elsewhere calls this one.
void waterDriftRun(Task* task, const WaterPictures& pictures);
