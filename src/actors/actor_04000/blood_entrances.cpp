// How the blood suckler comes in the scenes of the desert town: it waits unseen, flings itself about, or
// leaps down from a wall.
#include "actors/actor_04000/actor_04000.h"
#include "gameplay/views/view.h"
#include "main/models/gfx.h"
#include "shared/moves/contact.h"

namespace actor_04000 {

namespace {

using namespace suckler;

constexpr u8 VIEW_WITHOUT_IT = 5;
constexpr s32 SEATS = 6; // in the store; whoever has another placement stays unseen

/// Over its corner of the saloon, however it flies about.
void _fillCorner(SucklerWork& suckler) {
    // The body is placed relative to the view's frame and not to its root, so neither its steps
    // nor its spin move it.
    suckler.hit.body.coord = &gGfxViewCoord;
    suckler.hit.body.pos = {-940, -240, 5740, 0};
}

// Shared by both ways of dropping in. The choice is made once, in the first frame, and kept in its
// work for the frames that follow. It counts as airborne until sucklerDropsIn() reports the end;
// then it chases her.
void _dropsIn(Enemy* enemy, Task* task, SucklerDropIn (*choose)(const Enemy*)) {
    Work& suckler = workOf<Work>(task);
    if (suckler.isNew) {
        sucklerTakeUp(enemy, task, SUCKLER_WALK);
        suckler.isAirborne = true;
        suckler.dropIn = choose(enemy);
        return sucklerBeginDropIn(suckler, suckler.dropIn);
    }
    if (sucklerDropsIn(task, suckler, suckler.dropIn)) {
        suckler.isAirborne = false;
        suckler.rate = ANIMATION_RATE_ONE;
        suckler.become(SUCKLER_CHASES);
    }
}

} // namespace

void awaitsBattle(Enemy* enemy, Task* task) {
    Work& suckler = workOf<Work>(task);
    if (suckler.isNew) {
        sucklerSetBodies(suckler, false);
        sucklerPlay(suckler, SUCKLER_HANG);
    }
    // The top bits of the key are its number: 0x5000 gives 5, which is seen, and 0x6000 gives 6,
    // which isn't. In its first frame it stays hidden in any case.
    const bool isSeen = !suckler.isNew && enemy->placeKey >> 12 < SEATS;
    setLockable(enemy, isSeen);
    task->extra.tmd->flags = isSeen ? u16{0} : u16{TMD_HIDDEN};
    if (isSeen) {
        shadowBelow(rootOf(task), suckler.kind->shadow, gRoomEffectState->groundShadowShade);
    }
    if (gSceneCombatState.signals.parts.battlePhase == SCENE_COMBAT_BATTLE_ENGAGED) {
        suckler.become(SUCKLER_PATROLS);
    }
}

// Has no way out of its own: it goes on until something else, such as an order, changes its state.
void thrashes(Enemy* enemy, Task* task) {
    constexpr s32 ROUND = 32, TURN = 1100, PITCH = 400;
    // Entries that aren't listed are 0, so from frame 15 to 31 it only spins on the spot.
    constexpr s16 STEPS[ROUND] = {0, -120, -120, 0, -120, -120, 0, -120, -120, 0, 0, 200, 200, 0, 200};
    Work& suckler = workOf<Work>(task);
    GfxCoord& root = rootOf(task);
    if (suckler.isNew) {
        sucklerTakeUp(enemy, task, SUCKLER_RUN);
        suckler.isAirborne = true;
        suckler.timer = 0;
        _fillCorner(suckler);
        return;
    }
    sucklerAnimate(suckler);
    const s32 frame = suckler.timer++ % ROUND;
    switch (frame) {
    case 0:
        suckler.rate = 64;
        // Each round starts from the same point, so the steps of 32 frames can't add up and carry
        // it away.
        placeAt(root.coord, -940, -240, 5740);
        break;
    case 17:
        suckler.rate = 16;
        break;
    case 25:
        suckler.rate = 8;
        break;
    }
    if (STEPS[frame]) {
        stepForward(root, STEPS[frame]);
    }
    // A full turn is 4096, so this is about 97 degrees in each frame, and the step of the next
    // frame goes in quite another direction.
    gfxRotMatrixY(&root.coord, TURN, 0);
    gfxRotMatrixX(&root.coord, PITCH, 0);

    const bool isAimedAt = viewGetMappedIndex() != VIEW_WITHOUT_IT;
    setLockable(enemy, isAimedAt);
    if (!isAimedAt) {
        worldTargetDisableNodeLockOn(&enemy->node);
    }
}

void fallsIn(Enemy* enemy, Task* task) {
    _dropsIn(enemy, task, [](const Enemy*) {
        return SucklerDropIn{.leap = CLIP_LEAP_IN, .land = CLIP_LAND, .place = SUCKLER_ABOVE_FLOOR};
    });
}

void leapsIn(Enemy* enemy, Task* task) {
    _dropsIn(enemy, task, [](const Enemy* placed) {
        // Only number 1, with a key such as 0x1000, comes from the left wall; the others come from
        // the right.
        const bool isFirst = placed->placeKey >> 12 == 1;
        return SucklerDropIn{.leap = CLIP_LEAP_IN,
                             .land = CLIP_LAND,
                             .place = isFirst ? SUCKLER_ON_LEFT_WALL : SUCKLER_ON_RIGHT_WALL};
    });
}

} // namespace actor_04000
