// The frame around a chaser's states: light and shadows, its clips and steps, its bodies, its end.
#include "shared/creatures/desert_chaser/desert_chaser.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script.h"
#include "main/frame/display.h"
#include "main/models/gfx.h"
#include "shared/actor/joints.h"

#include <algorithm>

namespace desert_chaser {

namespace {

constexpr s32 BODY_KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 1;

constexpr BodySpec _gFront = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .frame = CHASER_CHEST,
    .radius = 412,
    .key = BODY_KEY,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
constexpr BodySpec _gRear = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .frame = CHASER_WAIST,
    .pos = {0, 0, -256, 0},
    .radius = 256,
    .key = BODY_KEY,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
constexpr BodySpec _gFeet = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .pos = {0, -284, 0, 0},
    .radius = 300,
    .key = BODY_KEY,
    .flags = WORLD_COLLISION_BODY_GRID_ENABLED,
};
constexpr CapsuleSpec _gProbe = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .ends = {{0, -384, 0, 0}, {0, -384, 700, 0}},
    .radii = {300, 300},
    .key = BODY_KEY,
    .flags = WORLD_COLLISION_BODY_GRID_ENABLED,
};

constexpr LimbShadow _gShadows[] = {
    {CHASER_BACK, CHASER_NECK, 300}, {CHASER_NECK, CHASER_HEAD, 200}, {CHASER_BACK, CHASER_HIPS, 250}};
constexpr u8 SHADOW_SHADE = 255;

constexpr s32 ROAMING_HEAD_PITCH = 640;

/// She can walk again, however it ends.
void _release(Task* task) {
    workOf<ChaserWork>(task).hold.end();
    creatureRelease<ChaserWork>(task);
}

void _drawShadows(const Task* task) {
    drawLimbShadows(task, _gShadows, rootOf(task).coord.t[1], SHADOW_SHADE);
}

/// False when it does nothing in this frame.
bool _isRunning(Task* task, const ChaserWork& chaser) {
    u16& flags = task->extra.tmd->flags;
    const u8 control = gSceneCombatState.actorControl;
    if (control == SCENE_COMBAT_ACTORS_HIDDEN) {
        flags = TMD_HIDDEN;
        return false;
    }
    if (control <= SCENE_COMBAT_ACTORS_PAUSED && !chaser.isOutOfPlay()) {
        flags = 0;
        _drawShadows(task);
    }
    return control != SCENE_COMBAT_ACTORS_PAUSED;
}

void _endFrame(Enemy* enemy, Task* task, ChaserWork& chaser) {
    for (CreatureBody<5>* const body : {&chaser.front, &chaser.rear}) {
        setBodyOn(body->body, !chaser.isOutOfPlay() && chaser.state != CHASER_LEAPS_IN);
    }
    for (WorldCollisionContact* const contacts :
         {chaser.front.contacts, chaser.rear.contacts, chaser.feet.contacts, chaser.probe.contacts}) {
        worldCollisionClearContacts(contacts);
    }
    if (chaser.owesReward && !chaser.hold.isOn) {
        chaser.owesReward = false;
        sceneReleaseBattleRefWithRewards(task, 1);
    }
    chaser.holdOff = std::max<s16>(chaser.holdOff - 1, 0);
    enemy->bodyPos = jointPlace(partOf(task, CHASER_CHEST));
    enemy->coord = &gGfxViewCoord;
}

} // namespace

bool chaserBegin(Enemy* enemy, Task* task, const ChaserBuild& build) {
    ChaserWork* const chaser = enemyAllocWork<ChaserWork>(enemy, task);
    if (!chaser) {
        return false;
    }
    task->release = _release;
    enemyBegin(
        enemy, task, *build.params,
        {.frame = CHASER_CHEST, .contacts = chaser->front.contacts, .lockState = WORLD_TARGET_NOT_LOCKABLE});
    task->extra.tmd->flags = TMD_HIDDEN; // until its state shows it
    chaser->build = &build;
    chaser->clips.start(build.clips, task, CHASER_WALK);
    chaser->pace = enemy->placeKey & 0x1000 ? 15 : 17;
    chaser->clips.rate = chaser->pace;
    chaserAnimate(enemy, task, *chaser);
    linkBody(task, chaser->front, _gFront);
    linkBody(task, chaser->rear, _gRear);
    linkBody(task, chaser->feet, _gFeet);
    linkCapsule(task, chaser->probe, _gProbe);
    rootOf(task).parent = &gGfxViewCoord;
    relight(enemy, task);
    chaser->hitEffect = {.coord = &partOf(task, CHASER_BACK), .spawnArgLo = 0x100, .spawnArgHi = 2};
    chaser->previousState = -1;
    return true;
}

void chaserUpdate(Enemy* enemy, Task* task) {
    ChaserWork& chaser = workOf<ChaserWork>(task);
    rootOf(task).composeStamp = 0;
    relight(enemy, task);
    rootOf(task).composeStamp = 0;
    if (!_isRunning(task, chaser)) {
        return;
    }
    chaserTakeHits(enemy, task, chaser);
    chaser.isNew = chaser.state != chaser.previousState;
    chaser.previousState = chaser.state;
    chaserDriveHold(enemy, task, chaser);
    if (const ChaserStateFunc run = chaser.build->states[chaser.state]) {
        run(enemy, task, chaser);
    }
    _endFrame(enemy, task, chaser);
}

void chaserLeave(Enemy*, Task* task) {
    if (ChaserWork& chaser = workOf<ChaserWork>(task); chaser.owesReward) {
        chaser.owesReward = false;
        sceneReleaseBattleRefWithRewards(task, 1);
    }
    task->state++;
}

bool chaserMayLeave(const ChaserWork& chaser) {
    return !chaser.hold.isOn && gAttachmentState.mode != ATTACHMENT_MODE_WHEEL_OPEN &&
           gDisplayState.pendingMode == 0;
}

void chaserAnimate(Enemy* enemy, Task* task, ChaserWork& chaser) {
    if (clipMixerStep(chaser.clips, chaser.build->clips)) {
        chaser.cues = {};
    }
    const s16 clip = chaser.clips.main.playing;
    if (clip == CHASER_WALK && chaser.state == CHASER_ROAMS) {
        GfxCoord& head = partOf(task, CHASER_HEAD);
        gfxRotMatrixX(&head.coord, ROAMING_HEAD_PITCH, 0);
        head.composeStamp = 0;
    }
    playCues(enemy, task, chaser.build->cues, clip, chaser.clips.main.context, chaser.cues);
}

void chaserTakeUp(Enemy* enemy, Task* task, ChaserWork& chaser, ChaserClip clip) {
    setLockable(enemy, true);
    task->extra.tmd->flags = 0;
    tmdAllocPrimitiveBuffer(task->extra.tmd);
    setGridOn(chaser.feet.body, true);
    chaser.clips.blendTo(clip);
    chaser.clips.rate = chaser.pace;
    chaser.clips.waistTarget = 0;
}

void chaserProbe(ChaserWork& chaser, s16 reach) {
    chaser.probe.shape.ends[1].vz = reach;
}

bool chaserProbeTouches(const ChaserWork& chaser) {
    for (const WorldCollisionContact& contact : chaser.probe.contacts) {
        if (!contact.key) {
            return false;
        }
        if (contact.parts.kind == WORLD_COLLISION_KIND_GRID) {
            return true;
        }
    }
    return false;
}

void chaserTellAll(u16 command) {
    sceneCommandActors({.context = {.key = CHASER_COMMANDS}, .command = command});
}

void chaserFace(GfxCoord& root, s32 yaw) {
    gfxRotMatrixY(&root.coord, yaw, 1);
    root.composeStamp = 0;
}

} // namespace desert_chaser
