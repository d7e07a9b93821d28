#include "gameplay/heroine/companion_fixture.h"

#include "main/memory/gameflags.h"
#include "main/saves/savedata.h"
#include "main/tasks/task.h"

void TestCompanion::join() {
    constexpr s32 FLAG_SOLDIER = 76;
    gameFlagSetNibble(FLAG_SOLDIER, 1);
    gMcSaveData[0].state.companionVariant = 1;
}

Task* TestCompanion::task() {
    return gameGetTaskSlot(GAME_TASK_SLOT_COMPANION);
}
