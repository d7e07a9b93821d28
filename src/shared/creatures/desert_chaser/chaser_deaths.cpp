// What all deaths of desert chasers have in common: it drops out of the fight, sinks, or flies to pieces.
#include "gameplay/effects/effect.h"
#include "gameplay/light/lights.h"
#include "main/models/tmd.h"
#include "port/assets/asset_rows.h"
#include "shared/creatures/desert_chaser/desert_chaser.h"
#include "shared/hits/pieces.h"
#include "shared/kit/joints.h"

namespace desert_chaser {

namespace {

CY_MODEL("actor_400100", _gChaserDesertBurstLegRight, 1);
CY_MODEL("actor_400100", _gChaserDesertBurstLegLeft, 1);
CY_MODEL("actor_400100", _gChaserDesertBurstTorso, 1);
CY_MODEL("actor_400100", _gChaserDesertBurstHead, 1);
// The position of an entry is its piece number, which chaserThrowPieces uses for its frames as
// well, so both must keep the same order and the length of four.
constexpr BodyPiece _gPieces[] = {
    {.frame = 0, .model = &_gChaserDesertBurstLegRight, .joint = CHASER_LEFT_HAND, .at = {0, 0, 100, 0}},
    {.frame = 1, .model = &_gChaserDesertBurstLegLeft, .joint = 12, .at = {0, 0, 100, 0}},
    {.frame = 2, .model = &_gChaserDesertBurstTorso, .joint = CHASER_BACK},
    {.frame = 3, .model = &_gChaserDesertBurstHead, .joint = CHASER_NECK},
};

} // namespace

// The stamp is cleared after the push, as it is elsewhere when a root has been moved by hand.
void chaserStand(Task* task, const ChaserWork& chaser) {
    pushOffWalls(rootOf(task), chaser.feet);
    rootOf(task).composeStamp = 0;
}

void chaserDropOut(Enemy* enemy, Task* task, ChaserWork& chaser) {
    setLockable(enemy, false);
    setGridOn(chaser.feet.body, false);
    chaser.clips.look = chaser.clips.lookTarget = chaser.clips.waistTarget = 0;
    chaser.timer = 1;
    tmdAllocPrimitiveBuffer(task->extra.tmd);
}

// The flags are assigned, not added to, so whatever was set before, TMD_HIDDEN included, is gone
// afterwards.
void chaserBurnOut(Enemy* enemy, Task* task, ChaserWork& chaser) {
    chaserDropOut(enemy, task, chaser);
    for (const s32 color : {ACTOR_COLOR_PLAIN, ACTOR_COLOR_DYING, ACTOR_COLOR_BLACK}) {
        worldCoordSetActorColorMode(enemy, color);
    }
    task->extra.tmd->flags = TMD_SEMI_TRANSPARENT;
}

// Flattens the body by its vertical scale, where 4096 is full height. Frame 10 gives 5166 - 1070 =
// 4096 and frame 48 gives 30; frame 49 would give -77 and turn it upside down, so from there on it
// is 0. The scale is written after faceYaw has set the rotation.
void chaserSink(GfxCoord& root, s16 frame) {
    faceYaw(root, headingOf(root.coord));
    root.coord.m[1][1] = frame < 49 ? static_cast<s16>(5166 - 107 * frame) : s16{0};
}

// Compares for equality, so it has to be called for each frame: a skipped frame would lose its
// piece. Pieces with equal frames fly off together.
void chaserThrowPieces(const Task* task, const s16 (&frames)[4], s16 frame) {
    for (s32 piece = 0; piece < 4; piece++) {
        if (frames[piece] == frame) {
            throwPieces(task, _gPieces, EFFECT_BURST_BODY_PART_BANK10, piece);
        }
    }
}

} // namespace desert_chaser
