// Moves walkers, and answers the scripts that lead them.
#include "shared/figures/walker.h"

#include "gameplay/animation/head_aim.h"
#include "gameplay/areas/area.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "shared/moves/contact.h"
#include "vantic/libgte.h"
#include "vantic/os.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

namespace {

constexpr s32 ARRIVAL_BLEND_FRAMES = 10;
// 20 frames of 51 make 1020, four short of a true quarter, which is 1024 of 4096.
constexpr s32 QUARTER_TURN_FRAMES = 20, TURN_PER_FRAME = 51;
constexpr s32 SHADOW_SIZE = 512;

constexpr s32 SOUND_STEP_LEFT = 0x10000073, SOUND_STEP_RIGHT = 0x10000074;

constexpr u8 _gSmokingParts[] = {1, 3, 5, 6, 9, 14, 15, 16, 17, 18, 19};
constexpr u32 SMOKE_RANDOM_BITS = 0x400010FF, SMOKE_LOOK = 0x800231C0;

constexpr s32 LOOK_YAW = 512, LOOK_PITCH = 256;

// Keeps walker.yaw and the root's rotation in step; _move() adds to the stored yaw, so a turn made
// elsewhere would be lost at its next step.
void _face(WalkerWork& walker, GfxCoord& root, s32 yaw) {
    walker.yaw = static_cast<s16>(yaw);
    faceYaw(root, walker.yaw);
}

// False for a mode out of range and for one whose step is 0; walkerWalkTo() then falls back on
// otherStep.
bool _hasMode(const WalkerWork& walker) {
    return walker.mode >= 0 && walker.mode < WALKER_MODES && walker.traits->steps[walker.mode];
}

// Unused places in walkClips are 0, so without the test of rig.clip a rig with clip 0 would match
// them and count as walking.
bool _isWalking(const WalkerWork& walker) {
    return walker.travel && walker.rig.clip && std::ranges::count(walker.traits->walkClips, walker.rig.clip);
}

// Forgets the last step heard, so that a clip which starts again on the same record sounds it
// again.
bool _beginClip(WalkerWork& walker) {
    if (!clipRigBegin(walker.rig)) {
        return false;
    }
    walker.heardStep = nullptr;
    return true;
}

void _move(WalkerWork& walker, GfxCoord& root) {
    const WalkerSpec& traits = *walker.traits;
    // The frame in which a clip begins neither walks, turns nor ticks; travel and turnFrames keep
    // their count.
    if (_beginClip(walker)) {
        return;
    }
    if (_isWalking(walker)) {
        // Without a valid mode it stays on its spot, but travel still runs down and the arrival
        // clip follows.
        if (_hasMode(walker)) {
            stepForward(root, traits.steps[walker.mode]);
        }
        if (--walker.travel == 0) {
            walker.rig.blendTo(traits.arrivalClip, ARRIVAL_BLEND_FRAMES);
        }
    }
    // The turn advances only while the turning clip runs. Another clip leaves the remaining frames
    // for the next time.
    if (traits.turnClip && walker.rig.clip == traits.turnClip && walker.turnFrames) {
        _face(walker, root, walker.yaw + TURN_PER_FRAME);
        walker.turnFrames--;
    }
    clipRigTick(walker.rig, walker.clipRate);
}

void _light(const Task* task) {
    GfxCoord& root = rootOf(task);
    actorRenderComposeCoord(&root);
    // Up is negative y. The offset is turned into view space without the view's translation,
    // because the root's composed place, to which it is added, already contains that.
    const VECTOR up = {0, -workOf<WalkerWork>(task).traits->litAbove, 0, 0};
    VECTOR raised;
    ApplyMatrixLV(&gGfxViewCoord.workm, &up, &raised);
    const VECTOR place = {root.workm.t[0] + raised.vx, root.workm.t[1] + raised.vy,
                          root.workm.t[2] + raised.vz, 0};
    worldCoordSetModelLighting(task->extra.tmd, &place, 0, 3);
}

} // namespace

// Needs walker.traits set beforehand, as walkerTask() does. The rig is bound before a clip is
// asked for, and the first clip begins here rather than in the first update.
void walkerBegin(Task* task, WalkerWork& walker, AnimationSlot* slots, u8 (*poses)[16]) {
    const WalkerSpec& traits = *walker.traits;
    Enemy* const enemy = enemyOf(task);
    GfxCoord& root = rootOf(task);
    root.parent = &gGfxViewCoord;
    root.composeStamp = 0;
    enemy->field_4 = &root.coord;
    enemy->node.state.parts.flags = WORLD_TARGET_NOT_LOCKABLE;
    task->extra.tmd->otOffset = traits.depth;
    task->extra.tmd->flags = 0;
    _light(task);
    clipRigBind(walker.rig, traits.clips.data(), task, slots, poses);
    walker.rig.restart(traits.firstClip);
    walker.clipRate = ANIMATION_RATE_ONE;
    _beginClip(walker);
    for (const AttachedPart& part : traits.parts) {
        attachPart(task, traits.partTasks, part);
    }
    task->msgTable = traits.messages;
    // From now on walkerTask() runs the update. While state is 0 it would allocate the work again,
    // which is also how a failed allocation gets another try.
    task->state = 1;
}

bool walkerIsDrawn(const Task* task) {
    return !(task->extra.tmd->flags & TMD_HIDDEN) && task->extra.tmd->buffer;
}

void walkerUpdate(Task* task) {
    WalkerWork& walker = workOf<WalkerWork>(task);
    GfxCoord& root = rootOf(task);
    // Lit before it moves, so the light is that of the place where the last frame left it.
    _light(task);
    _move(walker, root);
    if (walkerIsDrawn(task) && walker.traits->shade != WALKER_WITHOUT_SHADOW) {
        actorRenderComposeCoord(&root); // else the shadow stays a step behind
        const VECTOR3 place = placeOf(root.workm);
        const s16 shade = walker.traits->shade;
        // A shade of 192 is passed as it is; -1 takes the room's at this moment, so it follows
        // changes there.
        effectDrawGroundShadow(&place, SHADOW_SIZE,
                               shade == WALKER_ROOM_SHADE ? gRoomEffectState->groundShadowShade : shade);
    }
}

// Leaves travel alone: a walk broken off by another clip goes on with the frames it had left once
// a walking clip plays again.
s32 walkerPlay(Task* task, const AnimationPlayRequest& request) {
    WalkerWork& walker = workOf<WalkerWork>(task);
    if (request.animationId < 0 || request.animationId >= std::ssize(walker.traits->clips)) {
        return -1;
    }
    const s16 clip = static_cast<s16>(request.animationId);
    if (request.blend) {
        walker.rig.blendTo(clip, request.blendFrames);
    } else {
        walker.rig.restart(clip);
    }
    _beginClip(walker);
    return 0;
}

s32 walkerPlaySuddenly(Task* task, const AnimationPlayRequest& request) {
    AnimationPlayRequest sudden = request;
    sudden.blend = ANIMATION_BLEND_RESET;
    return walkerPlay(task, sudden);
}

// Takes only the yaw of the rotation. A walk under way isn't cancelled: its remaining frames go on
// from here, in the new direction.
s32 walkerPlace(Task* task, const ActorTransform& place) {
    GfxCoord& root = rootOf(task);
    placeAt(root.coord, place.pos);
    _face(workOf<WalkerWork>(task), root, place.rot.vy);
    return 0;
}

s32 walkerSetDrawFlags(Task* task, u32 flags) {
    // Replaces all the model's flags: 1 gives none, 0 gives TMD_HIDDEN, 3 gives TMD_NO_BUFFER
    // alone.
    const u16 shown = static_cast<u16>((flags & WALKER_DRAWN ? 0 : TMD_HIDDEN) |
                                       (flags & WALKER_WITHOUT_BUFFER ? TMD_NO_BUFFER : 0));
    task->extra.tmd->flags = shown;
    attachedPartsSetFlags(task, shown);
    return 0;
}

s32 walkerWalkTo(Task* task, const VECTOR& target, s32 mode) {
    WalkerWork& walker = workOf<WalkerWork>(task);
    GfxCoord& root = rootOf(task);
    // Modes out of range stay so but fit the field: 7 becomes 3 and -5 becomes -1, and _hasMode()
    // refuses both.
    walker.mode = static_cast<s16>(std::clamp(mode, -1, WALKER_MODES));
    const s32 step = _hasMode(walker) ? walker.traits->steps[walker.mode] : walker.traits->otherStep;
    const s32 yaw = ratan2(target.vx - root.coord.t[0], target.vz - root.coord.t[2]);
    // One that goes backwards turns its back to the target, so that its negative step brings it
    // nearer.
    _face(walker, root, yaw + (step < 0 ? HALF_TURN : 0));
    const s32 distance = groundDistanceTo(root, {target.vx, target.vy, target.vz});
    // Rounded down, so it never oversteps: 1000 units at 12 a frame are 83 frames, or 996 units.
    // At 0 frames it has only turned, and no arrival clip follows.
    walker.travel = static_cast<s16>(step ? distance / std::abs(step) : 0);
    return 0;
}

// Only sets the count; _move() does the turning. A second command starts the 20 frames over
// instead of adding to them.
s32 walkerTurn(Task* task, const ActorCommand& command) {
    if (command.command == 0) {
        workOf<WalkerWork>(task).turnFrames = QUARTER_TURN_FRAMES;
    }
    return 0;
}

void walkerSoundSteps(Task* task) {
    WalkerWork& walker = workOf<WalkerWork>(task);
    const AnimationContext& clips = walker.rig.context;
    const AnimationRecord* const record = animationGetCurrentRecord(&clips, &clips.slots[1]);
    // A record can last several frames; remembering it lets its mark sound once.
    if (!record || record == walker.heardStep) {
        return;
    }
    walker.heardStep = record;
    const s32 mark = record->flags & ANIMATION_RECORD_CUE_MASK;
    if (mark == ANIMATION_RECORD_CUE_1 || mark == ANIMATION_RECORD_CUE_2) {
        const GfxCoord& hips = partOf(task, 1);
        worldCoordPlaySound(&hips, mark == ANIMATION_RECORD_CUE_2 ? SOUND_STEP_LEFT : SOUND_STEP_RIGHT);
    }
}

s32 smokingPart() {
    const s32 random = Vantic_Rand() & 0x7FFF;
    // Scales 15 random bits to the table's 11 entries: 0 gives the first, 32767 * 11 >> 15 gives
    // 10, the last.
    return _gSmokingParts[random * std::ssize(_gSmokingParts) >> 15];
}

void walkerSmoke(Task* task, WalkerSmoke& smoke) {
    // Drawn before the test, so that the random sequence moves on by this number whether or not it
    // smokes.
    const s32 part = smokingPart();
    if (!smoke.isOn || !walkerIsDrawn(task)) {
        return;
    }
    if (smoke.frames & 1) {
        const u32 low = static_cast<u32>(randomNext());
        // Called for its effect on gRandomLcgState, which the next line reads for the upper bits.
        randomNext();
        // The sum carries where bits meet, so it can't be replaced by an OR: 0xFF on the low byte
        // 0xC0 gives 0x1BF.
        const u32 look = ((gRandomLcgState << 14 | low) & SMOKE_RANDOM_BITS) + SMOKE_LOOK;
        effectSpawn(EFFECT_SMOKE_PUFF, &partOf(task, part), look, nullptr);
    }
    smoke.frames++;
}

void walkerLookAtPlayer(Task* task, s16& weight, s32 step) {
    // The limits keep a turn either way from running past its end: with a step of ONE / 16 it
    // takes 16 frames, and further calls hold it there.
    weight = static_cast<s16>(std::clamp(weight + step, 0, ONE));
    animationAimHeadAtTask(task, gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), LOOK_YAW, LOOK_PITCH, weight);
}
