// Ostrane's golem, which has got up again: it faces them on the landing pad, leaps away and is gone.
#include "gameplay/effects/effect.h"
#include "gameplay/scripts/script.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task_rows.h"
#include "shared/clips/clip_list.h"
#include "shared/clips/clip_rig.h"
#include "shared/kit/attach.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/relight_at.h"
#include "stages/meridane/actors/ostrane_models.h"
#include "stages/meridane/actors/tower_figures.h"

namespace {

// Clips are numbered from 1 in this order, so moving one changes what a request plays.
CLIP_LIST(_gOstraneGolemAnimationSets, "helicopter_departure", OSTRANE_PARTS, //
          _gMeridaneHelicopterLandingPadOstraneStandoffClip, _gMeridaneHelicopterLandingPadOstraneTimesUpClip,
          _gMeridaneHelicopterLandingPadOstraneLeapAwayClip);
// Also the highest number that _play accepts.
constexpr s16 LEAPS_AWAY = 3;

// The rig is bound to the slots and poses beside it, so the three have to live equally long.
struct Work {
    ModelLight light;
    ClipRig rig;
    AnimationSlot slots[OSTRANE_PARTS];
    u8 poses[OSTRANE_PARTS][16];
    s16 clipFrame;
};

// Each row is an index into the task table at the end, where row 0 is the golem itself.
constexpr AttachedPart _gParts[] = {
    {.row = 1, .joint = OSTRANE_RIGHT_HAND, .depth = 0},
    {.row = 2, .joint = OSTRANE_CHEST, .depth = 0},
    {.row = 3, .joint = OSTRANE_LEFT_HAND, .depth = 0, .hasOwnTextures = true}};

// Takes 1 to 3; for 0 or 4 it answers -1 and the running clip goes on untouched.
s32 _play(Task* task, const AnimationPlayRequest& request) {
    if (request.animationId < 1 || request.animationId > LEAPS_AWAY) {
        return -1;
    }
    Work& ostrane = workOf<Work>(task);
    ostrane.rig.restart(static_cast<s16>(request.animationId));
    clipRigBegin(ostrane.rig);
    // The fading and the end of the leap are timed by this count, so it has to start with the
    // clip.
    ostrane.clipFrame = 0;
    return 0;
}

s32 _setDrawFlags(Task* task, u32 flags) {
    enum : u32 { IS_DRAWN = 1, WITHOUT_BUFFER = 2 };
    // Replaces the flags instead of adding to them: 3 leaves only TMD_NO_BUFFER, 0 only
    // TMD_HIDDEN. The attached parts are told only whether they are hidden.
    task->extra.tmd->flags =
        static_cast<u16>((flags & IS_DRAWN ? 0 : TMD_HIDDEN) | (flags & WITHOUT_BUFFER ? TMD_NO_BUFFER : 0));
    attachedPartsSetFlags(task, flags & IS_DRAWN ? 0 : TMD_HIDDEN);
    return 0;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<_play>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceRotMatrix>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_setDrawFlags>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _begin(Enemy*, Task* task, Work& ostrane) {
    task->extra.tmd->flags = TMD_HIDDEN;
    clipRigBind(ostrane.rig, _gOstraneGolemAnimationSets, task, ostrane.slots, ostrane.poses);
    for (const AttachedPart& part : _gParts) {
        attachPart(task, gHelicopterDepartureOstraneGolemTaskDescriptors, part);
    }
    task->msgTable = _gMessages;
    rootOf(task).composeStamp = 0;
}

/// Takes a sixteenth off each element.
void _darken(MATRIX& matrix) {
    for (auto& row : matrix.m) {
        for (s16& element : row) {
            // 4096 becomes 3840. The shift rounds down, so a small positive element ends at 0,
            // while -1 stays -1.
            element = static_cast<s16>(15 * element >> 4);
        }
    }
}

void _update(Enemy* enemy, Task* task) {
    constexpr s16 DARKENS_EACH = 3, IS_GONE_AFTER = 97, SHADOW = 1024;
    Work& ostrane = workOf<Work>(task);
    if (ostrane.rig.clip) {
        clipRigTick(ostrane.rig);
    }
    // While it leaps, nothing lights it anew, so that the darkening adds up from frame to frame.
    if (ostrane.rig.clip == LEAPS_AWAY) {
        // Happens at frames 0, 3 and so on to 96: 33 times, which leaves about an eighth of the
        // light.
        if (ostrane.clipFrame % DARKENS_EACH == 0) {
            _darken(ostrane.light.colors);
            _darken(ostrane.light.directions);
        }
        if (ostrane.clipFrame >= IS_GONE_AFTER) {
            // Picks enemyDestroy, the third entry of _gStates.
            task->state = 2;
        }
    } else {
        GfxCoord& hips = partOf(task, OSTRANE_HIPS);
        // Makes the hips' world place be worked out again before light and shadow are taken from
        // it.
        hips.composeStamp = 0;
        relightAt(enemy, hips);
        shadowBelow(hips, SHADOW, gRoomEffectState->groundShadowShade);
    }
    // Counted last, so the first update after _play sees frame 0.
    ostrane.clipFrame++;
    rootOf(task).composeStamp = 0;
}

// Indexed by the task's state; _update relies on the destroyer being at 2.
constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<Work, _begin>, _update, enemyDestroy};

} // namespace

// The order of rows 1 to 3 is tied to _gParts.
TaskDesc gHelicopterDepartureOstraneGolemTaskDescriptors[] = {
    creatureRow<_gStates>(&gOstraneBody),
    taskRowWithModel(TASK_PRIORITY_CREATURE, attachedPartStay, &gOstraneSword),
    taskRowWithModel(TASK_PRIORITY_CREATURE, attachedPartStay, &gOstraneChestPiece),
    taskRowWithModel(TASK_PRIORITY_CREATURE, attachedPartStay, &gOstraneProp),
    TASK_ROW_END,
};
