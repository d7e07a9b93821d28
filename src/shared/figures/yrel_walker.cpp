/*
 * Adds to the common walker a flag, set by a command, that has her steps sounded after each
 * update.
 */
#include "shared/figures/yrel_walker.h"

namespace {

constexpr u16 COMMAND_HEAR_STEPS = 1;

} // namespace

s32 yrelWalkerObey(Task* task, const ActorCommand& command) {
    // With |= a later command of another kind leaves the flag set.
    workOf<YrelWalker>(task).isHeard |= command.command == COMMAND_HEAR_STEPS;
    return walkerTurn(task, command);
}

void yrelWalkerUpdate(Task* task) {
    walkerUpdate(task);
    if (workOf<YrelWalker>(task).isHeard) {
        walkerSoundSteps(task);
    }
}
