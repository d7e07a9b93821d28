/*
 * Writes the combat globals directly, so that a test can have a power without playing up to it.
 * startPowerBattle() clears gAttachmentState, so releasePower() has to come after it. The display
 * task keeps a pointer to the caller's HudState, which must live as long as that task.
 */
#include "cy/shared/power_fixture.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/combat/combat.h"
#include "gameplay/hud/hud_draw.h"
#include "main/flow/room_hooks.h"
#include "main/saves/savedata.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"

void startPowerBattle(HudState& hud) {
    static TaskDesc display = taskRow(TASK_PRIORITY_PROP, [](Task* task) {
        hudUpdateAndDraw(static_cast<HudState*>(task->spawnArg2.pointer));
    });
    sceneEngageBattle();
    gSceneCombatState.battleRefs = 1;
    gAttachmentState = {};
    hud = {.inBattle = 1, .battleStep = HUD_BATTLE_STEP_FIGHT};
    gHudDisplayedVitals = {gPlayerStatus.hp, gPlayerStatus.mp};
    taskSpawnFromTableOnDefaultList(&display, 0, 0, &hud);
}

void releasePower(s32 index, s32 level) {
    gMcSaveData[0].state.attachLevels[index] = static_cast<u8>(level);
    AttachmentState& state = gAttachmentState;
    state.activeIndex = static_cast<s8>(index);
    state.attachId = attachmentIdOf(index);
    state.mode = ATTACHMENT_MODE_ARMED;
    state.flags |= ATTACHMENT_FLAG_POSE_TAKEN;
    state.duration = 1;
}

// The attachment state is global: a cast still running would otherwise reach into the next test.
PowerTest::~PowerTest() {
    gAttachmentState = {};
}

void PowerTest::startBattle(s32 x, s32 z, s32 yaw) {
    startRoom();
    step();
    player()->extra.tmd->flags = 0;
    placePlayer(x, z, yaw);
    startPowerBattle(mHud);
    // Lets the display task run before a test releases a power.
    step(2);
}
