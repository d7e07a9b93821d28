/*
 * Decides whether an effect moves in a frame, then moves it, tests its path against the room, ties
 * it to a parent or lets it light its surroundings. An effect takes its turn first and must leave
 * its record alone once that says it has ended. Moves change `coord` and recompose at once,
 * because the collision test reads the composed matrix.
 */
#include "gameplay/effects/effect_motion.h"

#include "gameplay/collision/collision.h"
#include "gameplay/light/lights.h"
#include "main/models/angles.h"
#include "main/models/coord_math.h"
#include "vantic/libgte.h"

namespace {

SVECTOR _placeInView(const GfxCoord* frame) {
    const s32* const place = frame->workm.t;
    return shortVector(place[0], place[1], place[2]);
}

} // namespace

EffectTurn effectTakeTurn(Task* task, s16 control) {
    if (control >= ROOM_EFFECT_CONTROL_CANCEL_MIN) {
        effectKillTask(effectWorkOf(task), task);
        return EFFECT_TURN_ENDED;
    }
    // Any other value below the cancel range hides the effect without ending it.
    return control == ROOM_EFFECT_CONTROL_RUNNING  ? EFFECT_TURN_MOVES
           : control == ROOM_EFFECT_CONTROL_PAUSED ? EFFECT_TURN_HELD
                                                   : EFFECT_TURN_HIDDEN;
}

void effectRecompose(GfxCoord* frame) {
    // The cleared stamp marks the composed matrix as out of date, so that it is worked out anew
    // from `coord`.
    frame->composeStamp = 0;
    actorRenderComposeCoord(frame);
}

void effectMoveBy(GfxCoord* frame, const SVECTOR& step) {
    moveBy(frame->coord, step);
    effectRecompose(frame);
}

bool effectIsBlocked(const GfxCoord* frame, const SVECTOR& step, SVECTOR* normal) {
    SVECTOR inView;
    // The step runs along the room's axes and the frame's place is in view space, so the step is
    // turned to match before they are added.
    ApplyMatrixSV(&gGfxViewCoord.workm, &step, &inView);
    const SVECTOR start = _placeInView(frame);
    const SVECTOR target = shortVector(start.vx + inView.vx, start.vy + inView.vy, start.vz + inView.vz);
    return worldCollisionProbeGridSegment(&target, &start, nullptr, normal) == 1;
}

void effectStayWithParent(Task* task, bool keepsRotation) {
    const EffectWork& work = *effectWorkOf(task);
    if (!work.parent) {
        return;
    }
    GfxCoord* const frame = effectCoordOf(task);
    if (!keepsRotation) {
        // This overwrites the translation too, so it has to come before placeAt().
        frame->coord = IDENTITY;
    }
    placeAt(frame->coord, work.pos);
    frame->parent = work.parent;
    effectRecompose(frame);
}

SVECTOR effectTurned(const GfxCoord* frame, const SVECTOR& vector) {
    SVECTOR turned;
    // Uses `coord` and not the composed matrix, so the result is relative to the frame's parent.
    ApplyMatrixSV(&frame->coord, &vector, &turned);
    return turned;
}

void effectLightRoom(s32 slot, const GfxCoord* frame, s32 frames, const EffectLight& light) {
    WorldCoordTransientPointLight& transient = gWorldCoordTransientPointLights[slot];
    transient.framesLeft = frames;
    transient.light.inner = light.inner;
    transient.light.outer = light.outer;
    transient.light.head.color = {light.red, light.green, light.blue, 0};
    GfxCoord& place = transient.light.head.transform;
    SVECTOR inRoom;
    MATRIX rotation;
    gfxComposeNodeWorldTransform(frame, &rotation, &inRoom);
    placeAt(place.coord, inRoom);
    place.parent = &gGfxViewCoord;
    place.composeStamp = 0;
}
