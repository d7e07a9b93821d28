// Yrel in scenes: she walks ahead, backwards or slowly, and turns by a quarter. Her steps are heard once a
// command has switched them on.
//
//     constexpr WalkerSpec _gYrel = yrelWalker(_gClips);
//     TaskDesc gYrelTask = yrelWalkerRow<_gYrel>(&_gYrelBody);
#pragma once

#include "shared/figures/walker.h"

constexpr s32 YREL_PARTS = 19;

struct YrelWalker : Walker<YREL_PARTS> {
    bool isHeard; // her steps
};

s32 yrelWalkerObey(Task* task, const ActorCommand& command);
inline constexpr auto gYrelWalkerMessages =
    messageTable({{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<yrelWalkerObey>}}, WALKER_ANSWERS);

/// The clips by which she moves have the same numbers in all scenes. The script's mode is 0 for ahead, 1 for
/// backwards and 2 for slowly.
constexpr WalkerSpec yrelWalker(std::span<AnimationSet* const> clips) {
    return {.clips = clips,
            .messages = gYrelWalkerMessages,
            .walkClips = {2, 14, 15},
            .turnClip = 3,
            .steps = {60, -15, 25},
            .otherStep = 60,
            .arrivalClip = 13};
}

/// Runs each frame, as walkerUpdate().
void yrelWalkerUpdate(Task* task);
template <const WalkerSpec& TRAITS> constexpr TaskDesc yrelWalkerRow(TmdSource* body) {
    return taskRowWithModel(TASK_PRIORITY_PROP, walkerTask<YrelWalker, TRAITS, yrelWalkerUpdate>, body);
}
