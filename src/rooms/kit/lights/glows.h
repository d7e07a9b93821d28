// The light of lamps, tubes, signals and windows, drawn over a room's pictures. A room has a row for each
// glow, with one view or several:
//
//     constexpr GlowRow _gLamps[] = {
//         {.view = 3, .shape = GLOW_RED_DISC, .point = 18, .scale = 512},
//         {.views = viewSet(3, 5, 8), .shape = GLOW_DIM_CAPSULE, .point = 6, .scale = 512, .angle = 1024},
//     };
//
// The task of the room's effects draws them: see room_effects.h. It also knows lamps whose views the disc
// tells.
#pragma once

#include "gameplay/effects/effect_shapes.h"
#include "rooms/kit/views.h"

enum GlowShape : u8 {
    // Pictures of the room's page of effects: `texture` 0 to 2, or a `cell` of the room's own
    GLOW_FLARE,
    GLOW_CLIPPED_FLARE, // also while it is far outside the screen
    // Tubes from a point to the next one
    GLOW_SHAFT,         // white
    GLOW_CLIPPED_SHAFT, // also while an end is far outside the screen
    GLOW_CAPSULE,       // `color` 0xRGB in steps of 16
    GLOW_GREY_CAPSULE,  // with `angle`, as the next two
    GLOW_DIM_CAPSULE,
    GLOW_BEAM, // `color` 0xRGB in steps of 32, 0 to 3 each
    // Discs
    GLOW_DISC,        // `color` as for a capsule
    GLOW_FACTOR_DISC, // `color` as for a beam
    GLOW_RED_DISC,
    // Discs with rays
    GLOW_TINTED_DISC,  // `color` as for a capsule
    GLOW_PULSING_DISC, // cyan, with `pulse`
    // Diamonds with two thin rays, with `pulse`
    GLOW_DIAMOND, // cyan
    GLOW_STAR,    // red
    GLOW_CLIPPED_STAR,
    // Red signals, with `pulse`
    GLOW_BEACON,      // a diamond, half as bright as the next ones
    GLOW_SIGNAL,      // a diamond
    GLOW_SIGNAL_STAR, // with two thin rays
    GLOW_SIGNAL_DISC, // a disc with rays; `angle` turns them
    GLOW_SHAPES,
};

struct GlowRow {
    u8 view;       // or several:
    ViewSet views; // without either the disc tells, see RoomEffects::pointViews
    GlowShape shape;
    u8 point; // in the room's list; a tube also takes the one behind it
    u8 texture;
    s16 scale;
    s16 angle;  // of one side on the screen, as effectAround() counts; its first end faces a quarter turn on
    s16 pulse;  // how fast it swells and fades: 4096 in a frame is once, for signals 256
    u16 color;  // 0 for the shape's own
    u8 level;   // how bright a flare is; 0 for the usual 32
    u8 flicker; // what each other frame adds; 0 for the shape's own
    s16 nearer; // how far before its point it is drawn, in depths, as large as it is there
    const EffectCell* cell;
};

void glowDraw(const GlowRow& glow, const SVECTOR* points);

/// A disc of any colour and size, for lamps that a room lights by itself. At depth 1 its radius is `size`
/// pixels. `corners` as in glowAddDisc().
void glowDrawDisc(const SVECTOR& point, s32 size, const u8* rgb, s32 corners = 8);

enum GlowPrism : u8 {
    PRISM_MOONLIGHT,      // blue
    PRISM_DAYLIGHT,       // grey
    PRISM_FAINT_DAYLIGHT, // a little darker
};
/// The light that falls through a window: four corners of the window in the frame, then those of the patch on
/// the floor.
void glowDrawPrism(const GfxCoord* frame, const SVECTOR* corners, GlowPrism light = PRISM_MOONLIGHT);

// --- What the shapes are made of, for effects that move. `rgb` is that of the middle.

/// `corners` is how round it is: 8, or 16 for large ones.
void glowAddDisc(const EffectPoint& centre, s32 radius, const u8* rgb, s32 corners = 8);
/// A disc with four rays, two of them long. `turn` 0 has the long ones lead to the upper right and lower
/// left.
void glowAddRays(const EffectPoint& centre, s32 scale, const u8* rgb, s32 turn = 0);
void glowAddDiamond(const EffectPoint& centre, s32 radius, const u8* rgb, bool hasRays);
