// A creature's joints in the room: where they are, turned about the upright, with shadows under its limbs.
// Angles have 4096 to the turn.
#pragma once

#include "main/models/coord.h"

#include <span>

struct Task;

/// Gives a joint another turn. It stays where it is.
void setTurn(GfxCoord& joint, const MATRIX& turn);
/// Turns a joint about the room's upright, whatever the joints above it do. The next tick of its clip undoes
/// it.
void turnJointInRoom(GfxCoord& joint, s32 yaw);
/// As turnJointInRoom(), about the room's x axis.
void pitchJointInRoom(GfxCoord& joint, s32 pitch);
/// Where a joint is in the room, or a point in its frame.
VECTOR3 jointPlace(const GfxCoord& joint, const SVECTOR& point = {});

/// Turns a root by angles, about z, then x, then y, and keeps them within a turn.
void turnRoot(GfxCoord& root, SVECTOR& angles);

/// The ways in which a joint keeps its place.
enum PinnedWays : u8 {
    PINNED_X = 1,
    PINNED_Y = 2,
    PINNED_Z = 4,
    PINNED_ON_FLOOR = PINNED_X | PINNED_Z,
    PINNED_ON_WALL = PINNED_X | PINNED_Y, // one that faces along z
    PINNED = PINNED_ON_FLOOR | PINNED_Y,
};
/// A planted hand or foot stays where it is, and the root follows. Once a frame, after the clip's tick.
void pinJoint(GfxCoord& root, const GfxCoord& joint, const VECTOR3& place, PinnedWays ways = PINNED);

/// The way that a frame faces.
s32 headingOf(const MATRIX& frame);
/// The turn from where a creature faces to a place, the short way: positive to its right.
s32 turnTo(const GfxCoord& root, const VECTOR3& place);
/// The turn to the heroine.
s32 turnToHer(const GfxCoord& root);
/// The turn from where the heroine faces to the creature. Half a turn when she isn't there.
s32 playerTurnTo(const GfxCoord& root);

/// A shadow under the bone between two joints.
struct LimbShadow {
    u8 from, to;
    s16 halfWidth;
};
/// Draws them flat on the ground at this height of the room, which loses so much of each colour.
void drawLimbShadows(const Task* task, std::span<const LimbShadow> shadows, s32 floorY, const u8 (&rgb)[3]);
/// A shade of 255 is the darkest.
inline void drawLimbShadows(const Task* task, std::span<const LimbShadow> shadows, s32 floorY, u8 shade) {
    const u8 rgb[3] = {shade, shade, shade};
    drawLimbShadows(task, shadows, floorY, rgb);
}
