// What effects share that fly: whether they move in this frame, and how they meet walls and floors.
#pragma once

#include "gameplay/effects/effect.h"
#include "main/memory/random.h"

enum EffectTurn : u8 {
    EFFECT_TURN_ENDED, // its record is gone
    EFFECT_TURN_HIDDEN,
    EFFECT_TURN_HELD, // drawn where it is
    EFFECT_TURN_MOVES,
};

/// What the effect does in this frame, by the control word of the effects or of the powers. Ends it when it
/// is cancelled.
EffectTurn effectTakeTurn(Task* task, s16 control = gRoomEffectState->effectControl);

/// Whether the room's effects move in this frame.
inline bool effectsMove() {
    return gRoomEffectState->effectControl == ROOM_EFFECT_CONTROL_RUNNING;
}

// Both take one random number. Braces take several from left to right.

/// From `start` down to `start` - `mask`, which must be 2^n - 1.
inline s16 effectUpTo(s32 start, s32 mask) {
    return static_cast<s16>(start - (randomNext() & mask));
}
/// From -`reach` to `reach`.
inline s16 effectAnyWay(s32 reach) {
    return static_cast<s16>(reach - randomNext() % (2 * reach));
}

/// Brings a frame up to date whose `coord` was written, or whose parent has moved.
void effectRecompose(GfxCoord* frame);
void effectMoveBy(GfxCoord* frame, const SVECTOR& step);
/// True when something of the room lies between the frame and where the step leads. `normal` may be null.
bool effectIsBlocked(const GfxCoord* frame, const SVECTOR& step, SVECTOR* normal);

/// Hangs the effect from the frame it was spawned on, at the point where it appeared.
void effectStayWithParent(Task* task, bool keepsRotation);

/// The vector times `factor` / 4096.
constexpr SVECTOR effectScaled(const SVECTOR& vector, s32 factor) {
    return shortVector(vector.vx * factor / 4096, vector.vy * factor / 4096, vector.vz * factor / 4096);
}
/// The direction, whose length is 4096, turned as the frame is.
SVECTOR effectTurned(const GfxCoord* frame, const SVECTOR& vector);

/// The light of a flash or a fire, where the frame is. `slot` 0 to 3 belong to effects, 4 and up to powers.
struct EffectLight {
    s16 red, green, blue; // 4096 is 1.0
    s32 inner, outer;
};
void effectLightRoom(s32 slot, const GfxCoord* frame, s32 frames, const EffectLight& light);
