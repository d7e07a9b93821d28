// How scripts place an actor, show it and ask for it. These are handlers for a module's message table:
//
//     {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceEuler>},
//     {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<actorMsgSetVisibility<ChaserWork, CHASER_PATROLS>>},
#pragma once

#include "gameplay/areas/area.h"
#include "main/tasks/messages.h"
#include "shared/kit/creature.h"

/// A table with what a module answers by itself, before what all of its kind do: the first row counts.
template <size_t ROWS> struct MessageTable {
    TaskMessageEntry rows[ROWS + 1];

    constexpr operator const TaskMessageEntry*() const { return rows; }
};
template <size_t OWN, size_t COMMON>
consteval MessageTable<OWN + COMMON> messageTable(const TaskMessageEntry (&own)[OWN],
                                                  const TaskMessageEntry (&common)[COMMON]) {
    MessageTable<OWN + COMMON> table = {};
    for (size_t i = 0; i != OWN + COMMON; i++) {
        table.rows[i] = i < OWN ? own[i] : common[i - OWN];
    }
    table.rows[OWN + COMMON] = {TASK_MESSAGE_TABLE_END, nullptr};
    return table;
}
template <size_t COMMON>
consteval MessageTable<COMMON> messageTable(const TaskMessageEntry (&common)[COMMON]) {
    MessageTable<COMMON> table = {};
    for (size_t i = 0; i != COMMON; i++) {
        table.rows[i] = common[i];
    }
    table.rows[COMMON] = {TASK_MESSAGE_TABLE_END, nullptr};
    return table;
}

// --- ACTOR_MESSAGE_PLACE. They differ in the order of the turns, and in what the actor remembers.

/// Turns it as RotMatrix() does. The angles stay in the root's `param`.
s32 actorMsgPlaceEuler(Task* actor, const ActorTransform& place);
/// As actorMsgPlaceEuler(). Whoever places the actor shows it, too.
s32 actorMsgPlaceShown(Task* actor, const ActorTransform& place);
/// Turns it as RotMatrixZYX() does. The angles stay in the root's `param`.
s32 actorMsgPlaceEulerZyx(Task* actor, const ActorTransform& place);
/// Turns it as RotMatrix() does. The angles stay nowhere.
s32 actorMsgPlaceRotMatrix(Task* actor, const ActorTransform& place);
/// Turns it about y, then x, then z.
s32 actorMsgPlaceYawPitchRoll(Task* actor, const ActorTransform& place);
/// Turns it about x, then y, then z.
s32 actorMsgPlacePitchYawRoll(Task* actor, const ActorTransform& place);
/// As actorMsgPlaceYawPitchRoll(), but relative to the camera: it moves along.
s32 actorMsgPlaceInView(Task* actor, const ActorTransform& place);

/// Turns it about x, y, z, or about y first. Gives the way it faces then.
s16 actorPlaceRecorded(Task* actor, const ActorTransform& place, bool isYawFirst);
/// For creatures: their work remembers the way they face as `placedYaw`.
template <typename Work> s32 actorMsgPlaceRecordYaw(Task* actor, const ActorTransform& place) {
    workOf<Work>(actor).placedYaw = actorPlaceRecorded(actor, place, false);
    return 1;
}
template <typename Work> s32 actorMsgPlaceYawFirst(Task* actor, const ActorTransform& place) {
    workOf<Work>(actor).placedYaw = actorPlaceRecorded(actor, place, true);
    return 1;
}

// --- ACTOR_MESSAGE_SET_MODEL_DRAW. Figures of scenes have two more: figureSetDrawMode, walkerSetDrawFlags.

enum ActorDrawMode : u32 {
    ACTOR_DRAW_HIDE = 0,
    ACTOR_DRAW_SHOW = 1,
    ACTOR_DRAW_RELEASE = 2,       // and its buffer isn't restored
    ACTOR_DRAW_SHOW_AS_IT_IS = 3, // no buffer is made
};
/// Shows or hides a prop. Other modes than the first three change nothing.
s32 actorMsgSetDrawMode(Task* actor, u32 mode);
/// Shows an actor that always has its buffer, or hides it.
s32 actorMsgShow(Task* actor, u32 isShown);
/// Shows or hides an actor. False when there is no such mode.
bool actorSetVisibility(Task* actor, u32 mode);
/// For creatures: one that is shown begins with `SHOWN` as its work's `state`, others wait in state 0.
template <typename Work, s16 SHOWN> s32 actorMsgSetVisibility(Task* actor, u32 mode) {
    if (actorSetVisibility(actor, mode)) {
        workOf<Work>(actor).state = mode == ACTOR_DRAW_SHOW ? SHOWN : 0;
    }
    return 0;
}

// --- ACTOR_MESSAGE_IS_PRESENT, ACTOR_MESSAGE_RELEASE_HOLD

/// Gives 0 once the creature is dead and its body has gone.
s32 actorMsgIsPresent(Task* actor);
/// As actorMsgIsPresent(), but a body that fades is still there.
s32 actorMsgIsPresentUntilHidden(Task* actor);

enum HoldState : s16 { HOLD_STATE_HOLDS = 13, HOLD_STATE_LETS_GO = 14, HOLD_STATE_SHE_DIED = 22 };
/// The state after one in which the player was held.
s16 actorStateAfterHold(s16 state);
/// For creatures that seize her: something else frees her.
template <typename Work> s32 actorMsgReleaseHold(Task* actor) {
    Work& work = workOf<Work>(actor);
    work.state = actorStateAfterHold(work.state);
    return 1;
}
