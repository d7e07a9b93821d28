/*
 * Spawns a puppet glutton and door halves under a scene's task, and places, shows and animates
 * them for it. The scene keeps the returned Task pointers, and the calls that change a thing do
 * nothing on null. The glutton's clip and width are left in its Puppet work, which its own task
 * turns into matrix and pose when it next runs; places and door matrices are written at once.
 * Apart from that, the real glutton is spoken to, and the flags in Ending make the battle's end
 * and the alarm happen once.
 */
#include "actors/actor_341900/incinerator_stage.h"

#include "actors/bosses.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/light/lights.h"
#include "gameplay/scenes/scene.h"
#include "main/models/gfx.h"
#include "main/models/tmd.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/things/scenery.h"
#include "shared/clips/cues.h"
#include "shared/creatures/glutton/glutton_parts.h"
#include "shared/scene/scene_task.h"

using namespace glutton;

namespace incinerator_stage {

namespace {

// --- The glutton

struct Puppet {
    ModelLight light;
    ClipRig rigs[3]; // body, right leg, left leg
    AnimationSlot bodySlots[BODY_PARTS], legSlots[2][LEG_PARTS];
    u8 bodyPoses[BODY_PARTS][16], legPoses[2][LEG_PARTS][16];
    s16 yaw, width;
    s32 cue;
};

/// Only its x axis has another length.
void _turnAndSqueeze(GfxCoord& root, s32 yaw, s32 width) {
    // Column 0 is the model's own x axis, so the squeeze follows the turn. ONE is 4096: a width of
    // 2048 halves the model along x and leaves y and z alone.
    gfxRotMatrixY(&root.coord, yaw, 1);
    for (auto& row : root.coord.m) {
        row[0] = static_cast<s16>(row[0] * width / ONE);
    }
    root.composeStamp = 0;
}

// Shakes once for a footfall: poses 18 and 24 of the walk count when they arrive, not for as long
// as they are held, hence the remembered cue. It runs before the rigs tick, so it sees the pose of
// the tick before.
void _step(Puppet& puppet) {
    const s32 cue = clipPose(puppet.rigs[0].context, BELLY);
    if (puppet.rigs[0].clip == CLIP_WALKS && cue != puppet.cue && (cue == 18 || cue == 24)) {
        stageShake();
    }
    puppet.cue = cue;
}

void _gluttonTask(Task* task) {
    Puppet& puppet = workOf<Puppet>(task);
    _turnAndSqueeze(rootOf(task), puppet.yaw, puppet.width);
    _step(puppet);
    for (ClipRig& rig : puppet.rigs) {
        clipRigBegin(rig);
        clipRigTick(rig);
    }
    lightModelAt(task->extra.tmd, partOf(task, TRUNK));
}
TaskDesc _gGlutton = taskRowWithModel(TASK_PRIORITY_PROP, _gluttonTask, &gGluttonBody);

} // namespace

Task* stageGlutton(Task* scene, s16 yaw) {
    constexpr u8 ENTRY = 32; // the room's placement with its textures
    Task* const task = taskSpawnFromTable(&_gGlutton, 0, 0, 0);
    Puppet* const puppet = task ? enemyAllocWork<Puppet>(nullptr, task) : nullptr;
    if (!puppet) {
        return nullptr;
    }
    taskReparent(scene, task);
    rootOf(task).parent = &gGfxViewCoord;
    sceneShiftTextures(task, ENTRY);
    puppet->yaw = yaw;
    puppet->width = ONE;
    clipRigBind(puppet->rigs[0], gGluttonClips[0], task, puppet->bodySlots, puppet->bodyPoses);
    for (const Side side : {RIGHT, LEFT}) {
        // Side serves as an index: rigs[0] is the body, so RIGHT has to be 0 and LEFT 1 to reach
        // their own rigs and slots.
        ClipRig& rig = puppet->rigs[1 + side];
        if (Task* const leg = attachPart(task, gGluttonPartTaskDescs,
                                         gGluttonParts[side == RIGHT ? PART_RIGHT_LEG : PART_LEFT_LEG])) {
            rig.drivesRoot = true;
            clipRigBind(rig, gGluttonClips[1 + side], leg, puppet->legSlots[side], puppet->legPoses[side]);
        }
    }
    for (const Part part : {PART_LIPS, PART_HOOD, PART_BELLY}) {
        attachPart(task, gGluttonPartTaskDescs, gGluttonParts[part]);
    }
    stagePlay(task, CLIP_STANDS);
    stageShow(task, false);
    return task;
}

void stagePlay(Task* glutton, Clip clip, s32 blendFrames) {
    if (!glutton) {
        return;
    }
    // The three rigs have clip sets of their own but share the clip numbers, so body and legs
    // change together.
    for (ClipRig& rig : workOf<Puppet>(glutton).rigs) {
        if (blendFrames) {
            rig.blendTo(clip, blendFrames);
        } else {
            rig.restart(clip);
        }
    }
}

void stageSqueeze(Task* glutton, s16 width) {
    if (glutton) {
        workOf<Puppet>(glutton).width = width;
    }
}

// --- Doors

namespace {

constexpr RoomScenery DOOR = {.place = {}, .isLit = true};

} // namespace

/// The argument: whether it is shown.
void stageDoorTask(Task* task) {
    sceneryRun(task, DOOR);
    task->extra.tmd->flags = task->spawnArg1.value ? u16{0} : TMD_HIDDEN;
}

Task* stageDoor(Task* scene, TaskDesc& half, s8 depth) {
    Task* const task = taskSpawnFromTable(&half, 0, 0, 0);
    if (task) {
        taskReparent(scene, task);
        // Run once by hand, so that the door is lit and hidden from the start and not just from
        // its first turn in the task list.
        stageDoorTask(task);
        task->extra.tmd->otOffset = depth;
    }
    return task;
}

void stageSlide(Task* door, s16 yaw, s32 reach, s32 whole) {
    if (door) {
        // The model shrinks towards its origin, which the caller puts at the wall: a reach of 700
        // out of 2800 gives 1024, a quarter of its length. `whole` must not be 0.
        _turnAndSqueeze(rootOf(door), yaw, reach * ONE / whole);
    }
}

// --- Both

void stageEnd(Task*& thing) {
    if (thing) {
        taskKill(thing);
        thing = nullptr;
    }
}

void stageShow(Task* thing, bool isShown) {
    if (thing) {
        // A door's task rewrites its flags from spawnArg1 whenever it runs, so a change to the
        // flags alone would be lost. Writing both makes it count at once, too.
        thing->spawnArg1 = isShown;
        thing->extra.tmd->flags = isShown ? u16{0} : TMD_HIDDEN;
    }
}

void stagePlace(Task* thing, const VECTOR3& place) {
    if (thing) {
        placeAt(rootOf(thing), place);
    }
}

// --- The real one

void stageShake() {
    const Task* const host = sceneFindPlacedActor(0);
    // The callback is compared first, because another actor in that place would not have a Work
    // behind its work pointer.
    if (host && host->callback == gActor444000GluttonHostTaskDesc.callback && host->work) {
        stamp(workOf<Work>(host));
    }
}

void stageTellGlutton(s32 command) {
    const GameLocationKey& here = gGameSession->location;
    sceneCommandActors({.context = {.bytes = {here.stage, here.area}}, .command = static_cast<u16>(command)});
}

// --- The end

namespace {

CY_CLIP_FLAT("actor_342000_animation_029A0", _gActor342000Animation029A0, KESRA_PARTS);
CY_CLIP_FLAT("actor_444000_animation_2E548", gActor444000Animation2E548, KESRA_PARTS);
CY_CLIP_FLAT("actor_444000_animation_2EA80", gActor444000Animation2EA80, KESRA_PARTS);
CY_CLIP_FLAT("actor_444000_animation_2EE14", gActor444000Animation2EE14, KESRA_PARTS);
// Indexed by HerEndingClip, which starts at 1; the null fills row 0.
AnimationSet* const _gEndingClips[] = {nullptr, &_gActor342000Animation029A0, &gActor444000Animation2E548,
                                       &gActor444000Animation2EA80, &gActor444000Animation2EE14};

} // namespace

SceneClips gHerEndingClips(_gEndingClips);

void stageEndBattle(Ending& ending) {
    constexpr u32 ENDS_SOON = 0xF00;
    constexpr s32 EVENT = 13;
    if (!ending.isBattleOver) {
        ending.isBattleOver = true;
        gSceneCombatState.battleRefs = 0;
        gSceneCombatState.signals.word = ENDS_SOON;
        gGameSession->flowFlags |= GAME_SESSION_FLOW_REEQUIP_WEAPON;
        scriptSetSceneEvent(EVENT);
    }
}

void stageSoundAlarm(Ending& ending) {
    constexpr s32 ALARM = 0x54280005;
    if (!ending.isAlarmHeard) {
        ending.isAlarmHeard = true;
        sndEvtRequestScriptStart(ALARM);
    }
}

} // namespace incinerator_stage
