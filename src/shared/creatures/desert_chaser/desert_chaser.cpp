// The frame around a chaser's states: light and shadows, its clips and steps, its bodies, its end.
#include "shared/creatures/desert_chaser/desert_chaser.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script.h"
#include "gameplay/views/view.h"
#include "main/frame/display.h"
#include "main/models/gfx.h"
#include "shared/kit/joints.h"

#include <iterator>

namespace desert_chaser {

namespace {

// Indexed by ChaserAttack, where a throw and a catch each take two rows, front and behind: rows 0
// and 1 have 30, rows 2 and 3 have 18, and row 4 is the fall.
constexpr DamageAttack _gAttacks[] = {
    {.power = 30}, {.power = 30}, {.power = 18}, {.power = 18}, {.power = 65535}};
constexpr EnemyParams _gParams = {
    .attacks = _gAttacks,
    .hpMax = 200,
    .exp = 75,
    .bp = 50,
    .mp = 4,
    .critChance = 100,
    .buildupSteps = 10,
    .damageOverTimeChance = 100,
};

/// By the mode of its placement; others have the first row.
constexpr ChaserTuning _gTunings[] = {
    {.liesFor = 40, .windsUpFor = 26, .roamsFor = 10, .holdsOffFor = 120},
    {.liesFor = 20, .windsUpFor = 18, .roamsFor = 10, .holdsOffFor = 120},
    {.liesFor = 60, .windsUpFor = 36, .roamsFor = 10, .holdsOffFor = 150},
};

// The kind fills the upper half and 1 the lower. All four bodies share this key, so it doesn't
// tell which of them was met.
constexpr s32 BODY_KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 1;

// Front and rear meet other bodies, while feet and probe meet the grid. That lets _endFrame()
// switch off touching without letting the chaser through walls.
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
// The 700 is only the reach it starts with; chaserProbe() overwrites it.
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

void _drawShadows(const Task* task) {
    // All limbs cast their shadows at the height of the root, however high the joints are.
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
    // A paused chaser comes through here too, so it stays drawn with its shadows although it
    // doesn't run. In an unseen state the flags are left as that state set them.
    if (control <= SCENE_COMBAT_ACTORS_PAUSED && !chaser.isIn(chaser.build->unseen)) {
        flags = viewGetMappedIndex() == chaser.build->unseenIn ? TMD_HIDDEN : 0;
        _drawShadows(task);
    }
    return control != SCENE_COMBAT_ACTORS_PAUSED;
}

void _clearContacts(ChaserWork& chaser) {
    for (WorldCollisionContact* const contacts :
         {chaser.front.contacts, chaser.rear.contacts, chaser.feet.contacts, chaser.probe.contacts}) {
        worldCollisionClearContacts(contacts);
    }
}

void _endFrame(Enemy* enemy, Task* task, ChaserWork& chaser) {
    // Decided after the state has run, so a change of state in this frame already counts.
    const bool isTouchable = !chaser.isIn(chaser.build->untouched);
    setBodyOn(chaser.front.body, isTouchable);
    setBodyOn(chaser.rear.body, isTouchable);
    // Has to come after hits, state and endFrame, which may still read this frame's contacts.
    _clearContacts(chaser);
    // The reward waits until she is free. Clearing the flag first keeps chaserLeave() from paying
    // it again.
    if (chaser.owesReward && !chaser.hold.isOn) {
        chaser.owesReward = false;
        sceneReleaseBattleRefWithRewards(task, 1);
    }
    enemy->bodyPos = jointPlace(partOf(task, CHASER_CHEST));
    enemy->coord = &gGfxViewCoord;
}

void _linkBodies(const Task* task, ChaserWork& chaser) {
    // Must not exceed the size of the contact arrays in ChaserWork.
    const s32 contacts = chaser.build->contacts;
    creatureLinkBody(task, chaser.front.body, chaser.front.contacts, contacts, _gFront);
    creatureLinkBody(task, chaser.rear.body, chaser.rear.contacts, contacts, _gRear);
    creatureLinkBody(task, chaser.feet.body, chaser.feet.contacts, contacts, _gFeet);
    creatureLinkCapsule(task, chaser.probe.body, chaser.probe.shape, chaser.probe.contacts, contacts,
                        _gProbe);
}

} // namespace

void chaserBegin(Enemy* enemy, Task* task, ChaserWork& chaser, const ChaserBuild& build) {
    enemyBegin(
        enemy, task, _gParams,
        {.frame = CHASER_CHEST, .contacts = chaser.front.contacts, .lockState = WORLD_TARGET_NOT_LOCKABLE});
    task->extra.tmd->flags = TMD_HIDDEN; // until its state shows it
    chaser.build = &build;
    // Only the low four bits count. An argument of 0x12 gives mode 2 and the third row; modes 3 to
    // 15 fall back to the first.
    const u32 mode = task->spawnArg1.unsignedValue & 15;
    chaser.tuning = _gTunings[mode < std::size(_gTunings) ? mode : 0];
    chaser.clips.start(build.clips, task, CHASER_WALK);
    // A pace set by the build wins. Otherwise one bit of the placement's key chooses 15 or 17, so
    // that chasers of one build can differ.
    chaser.pace = build.pace ? build.pace : enemy->placeKey & 0x1000 ? s8{15} : s8{17};
    chaser.clips.rate = chaser.pace;
    chaserAnimate(enemy, task, chaser);
    _linkBodies(task, chaser);
    rootOf(task).parent = &gGfxViewCoord;
    relight(enemy, task);
    chaser.hitEffect = {.coord = &partOf(task, CHASER_BACK), .spawnArgLo = 0x100, .spawnArgHi = 2};
    // No state has this number, so the first update sees a new state whichever the build chooses.
    chaser.previousState = -1;

    // It patrols from where it stands to a place 5000 units ahead.
    const MATRIX& root = rootOf(task).coord;
    chaser.waypoints[0] = {static_cast<s16>(root.t[0]), 0, static_cast<s16>(root.t[2]), 0};
    // The third column of the matrix is the way it faces, with 4096 as one. Facing straight along
    // z, m[2][2] is 4096 and 4096 * 5000 >> 12 adds 5000 to z, while x stays.
    chaser.waypoints[1] = {static_cast<s16>(root.t[0] + (root.m[0][2] * 5000 >> 12)), 0,
                           static_cast<s16>(root.t[2] + (root.m[2][2] * 5000 >> 12)), 0};
}

void chaserUpdate(Enemy* enemy, Task* task) {
    ChaserWork& chaser = workOf<ChaserWork>(task);
    rootOf(task).composeStamp = 0;
    relight(enemy, task);
    rootOf(task).composeStamp = 0;
    if (!_isRunning(task, chaser)) {
        // Otherwise contacts from before or during the pause are still there when chaserTakeHits()
        // next runs.
        if (chaser.build->forgetsInPause) {
            _clearContacts(chaser);
        }
        return;
    }
    chaserTakeHits(enemy, task, chaser);
    if (chaser.build->beginFrame) {
        chaser.build->beginFrame(enemy, task, chaser);
    }
    // Compared only after hits and beginFrame, so a state they choose has its first frame at once.
    // One chosen while a state runs is new in the next frame. restart() sets previousState to -1
    // to get here even with the same state.
    chaser.isNew = chaser.state != chaser.previousState;
    chaser.previousState = chaser.state;
    chaserDriveHold(enemy, task, chaser);
    // A state without a function is allowed: the rest of the frame still runs.
    if (ChaserStateFunc* const run = chaser.build->states[chaser.state]) {
        run(enemy, task, chaser);
    }
    if (chaser.build->endFrame) {
        chaser.build->endFrame(enemy, task, chaser);
    }
    _endFrame(enemy, task, chaser);
}

void chaserLeave(Enemy*, Task* task) {
    // Pays what _endFrame() hasn't paid yet, so the reward isn't lost with the task.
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
    // A fresh latch lets the cues go off again for what plays from here on.
    if (clipMixerStep(chaser.clips, chaser.build->clips)) {
        chaser.cues = {};
    }
    const s16 clip = chaser.clips.main.playing;
    // Comes after the mixer's step, which would otherwise overwrite this pitch with the clip's own
    // pose.
    if (clip == CHASER_WALK && chaser.state == CHASER_ROAMS) {
        GfxCoord& head = partOf(task, CHASER_HEAD);
        gfxRotMatrixX(&head.coord, ROAMING_HEAD_PITCH, 0);
        head.composeStamp = 0;
    }
    playCues(enemy, task, chaser.build->cues, clip, chaser.clips.main.context, chaser.cues,
             chaser.build->cueRules);
}

void chaserTakeUp(Enemy* enemy, Task* task, ChaserWork& chaser, ChaserClip clip) {
    setLockable(enemy, true);
    task->extra.tmd->flags = 0;
    tmdAllocPrimitiveBuffer(task->extra.tmd);
    setGridOn(chaser.feet.body, true);
    chaser.clips.blendTo(clip);
    // Undoes a rate that an earlier state may have left.
    chaser.clips.rate = chaser.pace;
    chaser.clips.waistTarget = 0;
}

bool chaserPlays(Enemy* enemy, Task* task, ChaserWork& chaser, ChaserClip clip) {
    if (chaser.isNew) {
        chaserTakeUp(enemy, task, chaser, clip);
        // Ends the mixing in of a flinch, which chaserTakeUp() alone leaves running.
        chaser.clips.isMixing = false;
    }
    chaserAnimate(enemy, task, chaser);
    return chaser.clips.hasEnded();
}

void chaserProbe(ChaserWork& chaser, s16 reach) {
    // Only the far end moves; the near one stays at the chaser. The reach holds until the next
    // call, whatever the state.
    chaser.probe.shape.ends[1].vz = reach;
}

bool chaserProbeTouches(const ChaserWork& chaser) {
    for (const WorldCollisionContact& contact : chaser.probe.contacts) {
        // Contacts are filled from the front, so the first without a key ends the list. Bodies
        // among them are passed over: only the grid counts as a wall.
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

} // namespace desert_chaser
