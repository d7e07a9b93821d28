// Soldiers who stand where their room has placed them and play its clips, with something in their right hand:
// the one in the east elevator hall, and the one in the roof garden.
#pragma once

#include "shared/figures/person_parts.h"
#include "shared/figures/walker.h"

namespace swat_member {

constexpr s32 PARTS = 20;

constexpr TaskMessageEntry MESSAGES[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<walkerPlaySuddenly>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<walkerSetDrawFlags>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};
/// The second row of the module's tasks.
constexpr AttachedPart IN_HAND[] = {{.row = 1, .joint = PERSON_RIGHT_HAND, .depth = 0, .isShown = true}};

constexpr WalkerSpec traits(std::span<AnimationSet* const> clips, TaskDesc* tasks) {
    return {.clips = clips,
            .parts = IN_HAND,
            .partTasks = tasks,
            .messages = MESSAGES,
            .shade = WALKER_WITHOUT_SHADOW,
            .depth = 0,
            .litAbove = 0};
}

} // namespace swat_member
