// Models that fly off and fall: spent cases, shells, and pieces of a creature that burst.
#include "gameplay/effects/effect_motion.h"
#include "gameplay/light/lights.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/models/model_hidden.h"
#include "port/assets/asset_rows.h"

#include <cstdlib>

CY_MODEL("effects", gEffectBulletCasingModel, 1);
CY_MODEL("effects", gEffectP229CasingModel, 1);
CY_MODEL("effects", gEffectRifleCasingModel, 1);
CY_MODEL("effects", gEffectShotgunShellCasingModel, 1);
CY_MODEL("effects", gEffectThrownModel91, 1);

namespace {

struct Throw {
    s16 aside, up, jitter; // units a frame
    s16 gravity, spin;
    s16 frames;
    s16 size; // its middle stays that far above the floor
};
/// To the right of the weapon that ejects them.
constexpr Throw CASING = {26, 22, 16, 5, 480, 70, 8};
constexpr Throw BODY_PIECE = {0, 70, 60, 7, 300, 110, 60};
constexpr s16 REST_SPEED = 12;
constexpr s32 BLEEDING_INTERVAL = 4;

/// In flight: move the speed, pos the angles, angle the spin, state 2 once it lies still.
enum ThrownState : s32 { THROWN_NEW, THROWN_FLIES, THROWN_LIES };

void _begin(Task* task, const Throw& how) {
    EffectWork& work = *effectWorkOf(task);
    TmdObject& model = *task->extra.tmd;
    // Near the heroine, or where she looks: her light is theirs.
    model.lightMtx = &gWorldCoordPlayerLightMatrix;
    model.colorMtx = &gWorldCoordPlayerColorMatrix;
    if (!(work.move.vx | work.move.vy | work.move.vz)) {
        work.move = effectTurned(effectCoordOf(task), {how.aside, 0, 0, 0});
        work.move.vx += effectAnyWay(how.jitter);
        work.move.vz += effectAnyWay(how.jitter);
        work.move.vy = static_cast<s16>(-how.up - randomNext() % how.up);
    }
    work.pos = {randomAngle(), randomAngle(), 0, 0};
    work.angle = static_cast<s16>(how.spin / 2 + randomNext() % how.spin);
    task->state = THROWN_FLIES;
}

void _fall(Task* task, const Throw& how) {
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    work.move.vy += how.gravity;
    SVECTOR normal;
    // What is about to touch the floor is heard and seen there, and not in it.
    const SVECTOR reach = {work.move.vx, static_cast<s16>(work.move.vy + how.size), work.move.vz, 0};
    if (effectIsBlocked(frame, reach, &normal)) {
        const s32 into =
            (work.move.vx * normal.vx + work.move.vy * normal.vy + work.move.vz * normal.vz) >> 12;
        const SVECTOR back = effectScaled(normal, into + into / 2);
        work.move = shortVector((work.move.vx - back.vx) * 3 / 4, work.move.vy - back.vy,
                                (work.move.vz - back.vz) * 3 / 4);
        work.angle /= 2;
        if (std::abs(work.move.vy) < REST_SPEED && normal.vy < -2048) {
            task->state = THROWN_LIES;
            work.pos.vx = 0;
        }
    } else {
        effectMoveBy(frame, work.move);
        work.pos.vx += work.angle;
    }
    gfxRotMatrixYXZ(&frame->coord, &work.pos, 1);
}

/// False after its end.
bool _throw(Task* task, const Throw& how) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED) {
        return false;
    }
    TmdObject& model = *task->extra.tmd;
    modelSetHidden(model, turn == EFFECT_TURN_HIDDEN);
    if (turn != EFFECT_TURN_MOVES) {
        return true;
    }
    if (task->state == THROWN_NEW) {
        _begin(task, how);
    }
    if (task->state == THROWN_FLIES) {
        _fall(task, how);
    }
    effectRecompose(effectCoordOf(task));
    if (++effectWorkOf(task)->age >= how.frames) {
        effectKillTask(effectWorkOf(task), task);
        return false;
    }
    return true;
}

// --- Reloading

constexpr s32 REVOLVER_ROUNDS = 6, DRUM_ROUNDS = 6;
constexpr s16 DRUM_INTERVAL = 5;

} // namespace

void effectThrownModelTask(Task* task) {
    _throw(task, CASING);
}

void effectBurstModelPartTask(Task* task) {
    if (_throw(task, BODY_PIECE) && task->state == THROWN_FLIES &&
        gRoomEffectState->effectControl == ROOM_EFFECT_CONTROL_RUNNING &&
        effectWorkOf(task)->age % BLEEDING_INTERVAL == 0) {
        effectSpawn(EFFECT_HIT_PUFF, effectCoordOf(task), 0x12300, nullptr);
    }
}

/// All cases of a revolver at once.
void effectControlTask6D(Task* task) {
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    for (s32 i = 0; i < REVOLVER_ROUNDS; i++) {
        if (EffectWork* const casing = effectSpawn(EFFECT_BULLET_CASING, effectCoordOf(task), 0, nullptr)) {
            casing->move = {effectAnyWay(6), static_cast<s16>(4 + i), effectAnyWay(6), 0};
        }
    }
    effectKillTask(effectWorkOf(task), task);
}

/// One shell after the other out of a grenade launcher's drum, which may move meanwhile.
void effectControlTask6E(Task* task) {
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    effectStayWithParent(task, false);
    if (work.age++ % DRUM_INTERVAL == 0) {
        effectSpawn(EFFECT_SHOTGUN_SHELL_CASING, effectCoordOf(task), 0, nullptr);
    }
    if (work.age >= DRUM_ROUNDS * DRUM_INTERVAL) {
        effectKillTask(&work, task);
    }
}
