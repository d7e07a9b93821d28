// Tests of figures: what scripts tell them.
//
//     class Pell : public FigureTest {};
//
//     placeCreature(gPellTasks); startRoom(); step(2);
//     play(3); command(1); show(ACTOR_DRAW_HIDE);
#pragma once

#include "gameplay/areas/room_fixture.h"
#include "gameplay/scripts/script_rows.h"
#include "main/tasks/messages.h"
#include "shared/kit/attach.h"
#include "shared/kit/creature.h"
#include "shared/kit/creature_messages.h"

// Sends creatures the messages that scripts would send, and hands back what their handlers answer.
// `number` picks the creature, 0 unless a test places several.
class FigureTest : public RoomTest {
protected:
    static s32 tell(s32 message, TaskMessageWord first, TaskMessageWord second = 0, s32 number = 0) {
        return taskMessageDispatch(creature(number), message, first, second);
    }
    static s32 play(s32 clip, s32 number = 0) {
        return tell(ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(scriptPose(clip)), 0, number);
    }
    static s32 show(u32 drawMode, s32 number = 0) {
        return tell(ACTOR_MESSAGE_SET_MODEL_DRAW, drawMode, 0, number);
    }
    static s32 command(u16 what, s32 number = 0) {
        // The message carries only the address of this local, which is gone when command()
        // returns, so a handler must copy what it wants to keep.
        const ActorCommand order = {.context = {}, .command = what};
        return tell(ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&order), 0, number);
    }
    static void place(const ActorTransform& where, s32 number = 0) {
        tell(ACTOR_MESSAGE_PLACE, taskMessageWord(&where), 0, number);
    }
    // Asks for the hidden flag alone: a model that has no buffer yet counts as seen.
    static bool isSeen(const Task* task) { return !(task->extra.tmd->flags & TMD_HIDDEN); }
    // Something must hang on that joint, since the part found is read without a check.
    static bool isPartSeen(s32 joint, s32 number = 0) {
        return isSeen(attachedPartOn(creature(number), joint));
    }
};
