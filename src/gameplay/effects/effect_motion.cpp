#include "gameplay/effects/effect_motion.h"

#include "gameplay/collision/collision.h"
#include "gameplay/light/lights.h"
#include "gameplay/models/coord_math.h"
#include "vantic/libgte.h"

namespace {

constexpr s16 ONE = 4096;

SVECTOR _placeInView(const GfxCoord* frame) {
    const s32* const place = frame->workm.t;
    return {static_cast<s16>(place[0]), static_cast<s16>(place[1]), static_cast<s16>(place[2]), 0};
}

} // namespace

EffectTurn effectTakeTurn(Task* task, s16 control) {
    if (control >= ROOM_EFFECT_CONTROL_CANCEL_MIN) {
        effectKillTask(effectWorkOf(task), task);
        return EFFECT_TURN_ENDED;
    }
    return control == ROOM_EFFECT_CONTROL_RUNNING  ? EFFECT_TURN_MOVES
           : control == ROOM_EFFECT_CONTROL_PAUSED ? EFFECT_TURN_HELD
                                                   : EFFECT_TURN_HIDDEN;
}

void effectRecompose(GfxCoord* frame) {
    frame->composeStamp = 0;
    actorRenderComposeCoord(frame);
}

void effectMoveBy(GfxCoord* frame, const SVECTOR& step) {
    frame->coord.t[0] += step.vx;
    frame->coord.t[1] += step.vy;
    frame->coord.t[2] += step.vz;
    effectRecompose(frame);
}

bool effectIsBlocked(const GfxCoord* frame, const SVECTOR& step, SVECTOR* normal) {
    SVECTOR inView;
    ApplyMatrixSV(&gGfxViewCoord.workm, &step, &inView);
    const SVECTOR start = _placeInView(frame);
    const SVECTOR target = {static_cast<s16>(start.vx + inView.vx), static_cast<s16>(start.vy + inView.vy),
                            static_cast<s16>(start.vz + inView.vz), 0};
    return worldCollisionProbeGridSegment(&target, &start, nullptr, normal) == 1;
}

void effectStayWithParent(Task* task, bool keepsRotation) {
    const EffectWork& work = *effectWorkOf(task);
    if (!work.parent) {
        return;
    }
    GfxCoord* const frame = effectCoordOf(task);
    if (!keepsRotation) {
        frame->coord = {.m = {{ONE, 0, 0}, {0, ONE, 0}, {0, 0, ONE}}, .t = {}};
    }
    frame->coord.t[0] = work.pos.vx;
    frame->coord.t[1] = work.pos.vy;
    frame->coord.t[2] = work.pos.vz;
    frame->parent = work.parent;
    effectRecompose(frame);
}

SVECTOR effectTurned(const GfxCoord* frame, const SVECTOR& vector) {
    SVECTOR turned;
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
    place.coord.t[0] = inRoom.vx;
    place.coord.t[1] = inRoom.vy;
    place.coord.t[2] = inRoom.vz;
    place.parent = &gGfxViewCoord;
    place.composeStamp = 0;
}
