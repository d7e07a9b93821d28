/*
 * Turns the head of the player or the companion towards somebody else, a little more in each
 * frame. headAimStart() spawns a task for the head as a child of the room, with a pointer to the
 * aim, and headAimSet() finds that task by its callback to change its mode or end it. The task
 * keeps the mode and the turn so far in its own fields, and ends when either figure is missing.
 */
#include "rooms/kit/scenes/talking_heads.h"

#include "gameplay/animation/head_aim.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script.h"
#include "gameplay/views/view.h"
#include "main/tasks/task_rows.h"
#include "shared/scene/room_child.h"

#include <algorithm>

namespace {

// All the way takes 4096 / 256 = 16 frames.
constexpr s16 HEAD_TURNED = 4096, TURN_PER_FRAME = 256;

Task* _partnerOf(const HeadAim& aim) {
    return aim.whom == GAME_TASK_SLOT_SCENE ? sceneFindPlacedActor(aim.placement) : gameGetTaskSlot(aim.whom);
}

bool _looksInThisClip(const HeadAim& aim, const Task* subject) {
    constexpr s32 SETS_OF_SCENE = 47;
    // Set 49 becomes 2 here, so ownClips[2] decides. Sets below 47 or past the end of the list say
    // no, and so does an empty list.
    const s32 clip = gameActorOf(subject)->animationSlots[1].nextPose.indices.setIndex - SETS_OF_SCENE;
    return clip >= 0 && clip < std::ssize(aim.ownClips) && aim.ownClips[static_cast<size_t>(clip)];
}

/// spawnArg1: the mode; killCountdown: how far the head has turned.
void _turnHead(Task* task) {
    if (gEvsPlaybackPaused) {
        return;
    }
    const HeadAim& aim = *static_cast<const HeadAim*>(task->spawnArg2.pointer);
    Task* const subject = gameGetTaskSlot(aim.who);
    Task* const partner = _partnerOf(aim);
    if (!subject || !partner) {
        taskKill(task);
        return;
    }
    const bool isWanted = task->spawnArg1.value == HEAD_AIM_TOWARDS || _looksInThisClip(aim, subject);
    const s32 turn = isWanted ? TURN_PER_FRAME : -TURN_PER_FRAME;
    // Turning back uses the same count, so a change of mode half way goes on from where the head
    // is and doesn't jump.
    task->killCountdown = static_cast<s16>(std::clamp<s32>(task->killCountdown + turn, 0, HEAD_TURNED));
    animationAimHeadAtTask(subject, partner, aim.yawLimit, aim.pitchLimit, task->killCountdown);
}

// Each head has a function of its own, by which its aim is found.
void _playerHeadAimTask(Task* task) {
    _turnHead(task);
}
void _companionHeadAimTask(Task* task) {
    _turnHead(task);
}

/// After the clips, which set the head anew in each frame, and before it is drawn.
constexpr u16 HEAD_AIM_PRIORITY = VIEW_DRAW_PRIORITY - 1;
TaskDesc _gPlayerHeadAimTaskDesc = taskRow(HEAD_AIM_PRIORITY, _playerHeadAimTask);
TaskDesc _gCompanionHeadAimTaskDesc = taskRow(HEAD_AIM_PRIORITY, _companionHeadAimTask);

TaskDesc& _rowOf(const HeadAim& aim) {
    return aim.who == GAME_TASK_SLOT_COMPANION ? _gCompanionHeadAimTaskDesc : _gPlayerHeadAimTaskDesc;
}

} // namespace

void headAimStart(const HeadAim& aim) {
    // A head's task is found by its callback, so the last one has to go before its successor
    // comes.
    headAimSet(aim, HEAD_AIM_END);
    roomChildSpawn(_rowOf(aim), HEAD_AIM_AWAY, &aim);
}

void headAimSet(const HeadAim& aim, s32 mode) {
    Task* const task = roomChild(_rowOf(aim).callback);
    if (!task) {
        return;
    }
    if (mode == HEAD_AIM_AWAY || mode == HEAD_AIM_TOWARDS) {
        task->spawnArg1 = mode;
    } else {
        taskKill(task);
    }
}
