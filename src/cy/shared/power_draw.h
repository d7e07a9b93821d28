// What powers and weapons draw, besides the discs, glowing bands and billboards of effect_draw.h: there the
// halo around a point is effectDrawOuterGlowBand(), the flat ring effectDrawInnerGlowBand(), the funnel
// effectDrawRaisedGlowBand(). Frames must be composed. The pictures are named in effect_cells.h.
#pragma once

#include "gameplay/effects/effect_shapes.h"

struct Task;

/// Draws a picture at the frame's origin that faces the camera; with angle 0 a corner points up. A null `rgb`
/// leaves its own colours. `nearer` brings it before what is drawn at the same place.
void drawSpriteQuad(const GfxCoord* frame, s32 size, s32 angle, const EffectCell& cell,
                    const u8* rgb = nullptr, s32 nearer = 0);
/// Draws a picture on the floor below the frame, where the room shows such glows.
void drawPictureBelow(GfxCoord* frame, s32 halfSize, const EffectCell& cell, const u8* rgb);
void drawGlowBelow(GfxCoord* frame, s32 halfSize, const u8* rgb);

// --- Rays

constexpr s32 POWER_RAYS = 16; // the most that a power has

/// Angle k becomes k x `step` and up to `chance` - 1 more; `chance` is a power of two.
void spreadRays(s16* angles, s32 count, s32 step, s32 chance);
/// Draws thin rays around the frame's origin, bright in the middle.
void drawGlowRays(const GfxCoord* frame, s32 radius, const s16* angles, s32 count, const u8* rgb);

// --- Bands

/// Draws a halo like that of effectDrawOuterGlowBand(), but in front of what it surrounds.
void drawHaloInFront(const GfxCoord* frame, s32 innerRadius, s32 width, const u8* rgb);

/// A circle around an axis of the frame, `along` from its origin.
struct RingEdge {
    s32 radius, along;
};
enum RingAxis : u8 {
    RING_AXIS_Y, // stands like a wall; up is below 0
    RING_AXIS_Z, // lies like a tunnel
};
constexpr s32 RING_SEGMENTS = 16; // the most that a band has
/// A wall of flames or light between two circles. Each segment shows the pictures from a phase of its own on.
struct RingBand {
    RingEdge bright, faint;
    RingAxis axis = RING_AXIS_Y;
    s32 segments = RING_SEGMENTS;
};
/// For bands that are given a colour. Those of fire have EFFECT_PALETTE_JET.
constexpr u16 RING_PALETTE_PALE = 0x42C1;
/// `phases` has a number from 0 on for each segment; the pictures change with `clock`.
void drawRingBand(const GfxCoord* frame, const RingBand& band, const s16* phases, s32 clock, u16 palette,
                  const u8* rgb);

// --- Bolts

/// Draws a bolt between two points of the screen; its width is taken at the first one.
void drawBoltStrip(const EffectPoint& from, const EffectPoint& to, s32 width, s32 picture, u16 palette);
/// Draws a bolt from the frame's origin to a point of it.
void drawBoltStrip(const GfxCoord* frame, const SVECTOR& end, s32 width, s32 picture, u16 palette);

// --- Sparks

/// Many small things change their picture in every second frame and are seen in the frames between. Gives the
/// picture for an age from 1 on, or -1.
constexpr s32 flickeringPicture(s32 age) {
    return age & 1 ? age / 2 : -1;
}
/// The task of a spark that drifts off an aura. The argument is its size.
void driftAsSpark(Task* task);
