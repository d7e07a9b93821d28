/*
 * Puts one rat into a test room, steps the room until a display mode is asked for, then runs that
 * mode by itself and checks what it did to the player's status, the session, the HUD and the
 * inventory. The request lies in _gStageTransitionStorage: stepping in awaitMode(), or queueing a
 * mode directly, fills it, and runMode() spawns what it finds there, so a request has to come
 * before runMode(). The room's display and the modes work on the same HudState, which is how the
 * battle's step passes between them.
 */
#include "gameplay/combat/battle_result.h"

#include "actors/beasts.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/areas/saved_slots.h"
#include "gameplay/combat/combat.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/hud/hud_state.h"
#include "gameplay/items/item_inventory.h"
#include "main/flow/room_hooks.h"
#include "main/flow/stagemode.h"
#include "main/frame/displaymode.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/mem.h"
#include "main/pads/pad.h"
#include "main/sound/stagemusic.h"
#include "port/assets/captions.h"

#include <utility>

namespace {

/// The test room with a rat, and with the display over it. Modes that it asks for run as the stage's
/// controller runs them: the room stands still, and the list is left as soon as they ask for it.
class BattleRun : public RoomTest {
protected:
    BattleRun() {
        // The start mode does not leave until this reads 255, its mark of a loaded song.
        gStageMusicLoadState = 255;
        placeCreature(&gActor300700RatTaskDesc, {.rowIndex = 7});
        enterRoom();
    }
    ~BattleRun() override { gPadStates[0] = {}; }

    void enterRoom(u8 area = ROOM_FIRST) {
        startRoom(area);
        hud = {};
        spawn([](Task* task) { hudUpdateAndDraw(static_cast<HudState*>(task->spawnArg2.pointer)); }, 0, &hud);
        placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z + 700);
    }

    /// Steps until somebody asks for a mode; gives its descriptor, or null.
    TaskDesc* awaitMode(s32 most = 200) {
        // A request from before must not end the wait at once.
        gDisplayState.pendingMode = 0;
        while (most-- > 0 && !gDisplayState.pendingMode) {
            step();
        }
        // Without a new request the storage may still hold an earlier mode's descriptor, hence
        // null.
        return gDisplayState.pendingMode ? _gStageTransitionStorage.taskDesc : nullptr;
    }
    /// Gives the frames until the mode leaves. Confirm is pressed in frame `confirmFrame` and, for what the
    /// beaten have left, in `takeFrame`.
    s32 runMode(s32 confirmFrame = -1, s32 takeFrame = -1) {
        StageCtx& mode = _gStageTransitionStorage;
        taskResetList(&gDisplayTaskList);
        // Spawning goes to the active list, so the display list is made active for the spawn alone
        // and the room's list is put back after it.
        TaskNode* const room = taskGetActiveList();
        taskSetActiveList(&gDisplayTaskList);
        taskSpawnFromTable(mode.taskDesc, 0, mode.spawnArg1, mode.spawnArg2);
        taskSetActiveList(room);
        s32 frame = 0;
        // The result is the number of frames run: a mode that asks to leave in its 30th frame does
        // so with frame at 29, and the increment makes it 30. One that does not leave gives 400.
        for (; frame < 400 && !(mode.requestFlags & STAGE_REQUEST_EXIT); frame++) {
            // Each pass draws from the start of the buffer again, or the primitives of up to 400
            // frames would pile up in it.
            gGpuPrimCursor = gGpuPrimitiveBufferBase;
            gpuClearFrameOrderingTable(0);
            gGpuCurrentOt = gGpuFrameOtTags[0] + GPU_OT_FRONT_ENTRIES;
            // The default of -1 matches no frame, so nothing is pressed; otherwise the button
            // counts as pressed for that single frame.
            const bool confirms = frame == confirmFrame || frame == takeFrame;
            gPadStates[0].pressedButtons = confirms ? gPadConfirmButtonMask : u16{0};
            taskExecList(&gDisplayTaskList);
        }
        taskResetList(&gDisplayTaskList);
        gDisplayState.pendingMode = 0;
        return frame;
    }

    HudState hud;
};

} // namespace

TEST_F(BattleRun, TheRoomRemembersAVictory) {
    ASSERT_EQ(awaitMode(), gSceneBattleStartTransitionTaskDesc) << "the rat has seen her";
    EXPECT_EQ(_gStageTransitionStorage.entryMode, u32{STAGE_ENTRY_GRAY_CAPTURE});
    // Set by hand so that the start mode can be seen to clear it.
    gGameSession->battleResetPending = 1;
    EXPECT_EQ(runMode(), 30);
    EXPECT_EQ(hud.battleStep, HUD_BATTLE_STEP_FIGHT);
    EXPECT_EQ(gGameSession->battleResetPending, 0);

    gPlayerStatus.exp = 7;
    gPlayerStatus.bp = 1000;
    gPlayerStatus.mp = 10;
    hitCreature(hits::DEADLY);
    ASSERT_EQ(awaitMode(), gSceneBattleResultTaskDesc);
    EXPECT_EQ(hud.inBattle, 1);
    EXPECT_GT(runMode(40), 40) << "the panel waits for her";
    // The rat is worth 4 exp, 22 bp and 1 mp: 7 becomes 11, 1000 becomes 1022 and 10 becomes 11.
    EXPECT_EQ(gPlayerStatus.exp, 11);
    EXPECT_EQ(gPlayerStatus.bp, 1022);
    EXPECT_EQ(gPlayerStatus.mp, 11);
    EXPECT_EQ(hud.inBattle + hud.battleStep, 0);
    EXPECT_EQ(gGameSession->battleResetPending, 1);
    EXPECT_EQ(awaitMode(100), nullptr) << "counted once";

    // The creature is looked for after leaving and coming back, since the room is set up anew on
    // entry.
    enterRoom(ROOM_SECOND);
    enterRoom();
    EXPECT_EQ(creature(), nullptr);
}

/// A last creature's death may begin one: it has the picture to itself as soon as somebody speaks.
TEST_F(BattleRun, ItsResultWaitsForAScenesEnd) {
    ASSERT_EQ(awaitMode(), gSceneBattleStartTransitionTaskDesc);
    runMode();
    hitCreature(hits::DEADLY);
    gGameSession->eventState = 1;
    // The selected sequence makes the scene count as speaking. Ten frames are enough for
    // battleFollowScene() to notice it; after that the running event alone holds the result back,
    // for all of the 600 frames.
    CapSequenceRecord words = {};
    gCapSelectedSequence = &words;
    step(10);
    gCapSelectedSequence = nullptr;
    EXPECT_EQ(awaitMode(600), nullptr);
    gGameSession->eventState = 0;
    EXPECT_EQ(awaitMode(2), gSceneBattleResultTaskDesc);
}

/// A last creature's death may have changed the area already: who stands there from now on.
TEST_F(BattleRun, AVictoryKeepsWhatTheStoryMadeOfTheRoom) {
    // The third number is the variant, which has to be found again after the panel has saved the
    // room.
    constexpr AreaApplyRec STORY[] = {{ROOM_STAGE, ROOM_FIRST, 4, 0}, {255, 0, 0, 0}};
    areaApplySavedUpdates(STORY);
    displayQueueModeTask(gSceneBattleResultTaskDesc, SCENE_BATTLE_WON, &hud, STAGE_ENTRY_RELOAD);
    runMode(12);
    const AreaSavedState& saved = *areaSavedSlot(ROOM_STAGE, ROOM_FIRST);
    EXPECT_EQ(saved.variant, 4);
    EXPECT_FALSE(saved.spawnFlags & AREA_SPAWN_SAVED_POSES) << "all of them come";
}

TEST_F(BattleRun, WhatTheBeatenHaveLeftIsHers) {
    // The key packs stage, area and variant into its upper three bytes, and -1 closes the list.
    // The array is local, so the old list has to be back in place before the test ends.
    InventoryBattleReward rewards[] = {
        {.areaLayoutKey = ROOM_STAGE << 24 | ROOM_FIRST << 16 | gGameSession->location.variant << 8,
         .items = {INVENTORY_ITEM_FLARE, INVENTORY_ITEM_9MM_PB}},
        {.areaLayoutKey = -1}};
    InventoryBattleReward*& list = gInventoryBattleRewardLists[ROOM_STAGE];
    InventoryBattleReward* const before = std::exchange(list, rewards);
    gMcSaveData[0].state.carriedItems = {.firstRow = 3, .rowCount = 4};
    gMcSaveData[0].state.battlesWon = gMcSaveData[0].state.battlesEscaped = 5;
    const auto count = [](s32 itemId) { return inventoryGetItemQuantity(inventoryCarriedRange(), itemId); };

    displayQueueModeTask(gSceneBattleResultTaskDesc, SCENE_BATTLE_ESCAPED, &hud, STAGE_ENTRY_RELOAD);
    // The panel is gone before frame 60, so the press meant for frame 80 does not come.
    EXPECT_LT(runMode(12, 80), 60) << "who runs finds nothing";
    EXPECT_EQ(count(INVENTORY_ITEM_FLARE), 0);
    EXPECT_EQ(gMcSaveData[0].state.battlesEscaped, 6);

    displayQueueModeTask(gSceneBattleResultTaskDesc, SCENE_BATTLE_WON, &hud, STAGE_ENTRY_RELOAD);
    // Here the mode outlasts frame 80, because the items wait to be taken. The row names no
    // amounts: the flare comes as 1, the cartridges as 50.
    EXPECT_GT(runMode(12, 80), 80);
    EXPECT_EQ(count(INVENTORY_ITEM_FLARE), 1);
    EXPECT_EQ(count(INVENTORY_ITEM_9MM_PB), 50);
    EXPECT_EQ(gGameSession->uiOpen, 0);
    sceneAcquireBattleRef(0);
    sceneReleaseBattleRefWithRewards(creature(), 0);
    // Read after the panel and after a reference taken and released: together they count one
    // victory, from 5 to 6.
    EXPECT_EQ(gMcSaveData[0].state.battlesWon, 6);
    list = before;
}

TEST_F(BattleRun, AfterAnEscapeItBeginsAfresh) {
    ASSERT_EQ(awaitMode(), gSceneBattleStartTransitionTaskDesc);
    runMode();
    step(3);
    gPlayerStatus.bp = 5;
    gPlayerStatus.mp = 10;
    sceneQueueBattleEscapeResult();
    // The call has queued the mode itself, and awaitMode() would clear that request, so the
    // storage is read directly.
    ASSERT_EQ(_gStageTransitionStorage.taskDesc, gSceneBattleResultTaskDesc);
    runMode(12);
    // The 5 bp are gone and the balance stops at 0, while the mp still grow by 1.
    EXPECT_EQ(gPlayerStatus.bp, 0);
    EXPECT_EQ(gPlayerStatus.mp, 11);

    enterRoom(ROOM_SECOND);
    enterRoom();
    EXPECT_NE(creature(), nullptr);
}

TEST_F(BattleRun, ArmourTurnsEnergyIntoRecovery) {
    // HP_RECOVERS adds the mp reward to the hp as well: 60 + 12 = 72, and 60 + 90 stops at hpMax,
    // 110. MP_RECOVERS adds a bonus to the mp: a reward of 4 gives 10 + 4 + 1 = 15, one of 5 gives
    // 10 + 5 + 2 = 17, and for 400 and 500 the bonus is 99 both times.
    constexpr u8 JACKET = 1, HP_RECOVERS = 5, MP_RECOVERS = 8;
    constexpr struct {
        u8 armor;
        s32 mpReward;
        s16 hp, mp;
    } ROWS[] = {
        {JACKET, 12, 60, 22},     {HP_RECOVERS, 12, 72, 22},   {HP_RECOVERS, 90, 110, 100},
        {MP_RECOVERS, 0, 60, 10}, {MP_RECOVERS, 1, 60, 12},    {MP_RECOVERS, 4, 60, 15},
        {MP_RECOVERS, 5, 60, 17}, {MP_RECOVERS, 400, 60, 509}, {MP_RECOVERS, 500, 60, 609},
    };
    for (const auto& row : ROWS) {
        SCOPED_TRACE(&row - ROWS);
        gPlayerStatus = {.exp = 999990, .bp = 999990, .hp = 60, .hpMax = 110, .mp = 10, .mpMax = 900};
        gPlayerStatus.armor = row.armor;
        gSceneCombatState.expReward = 20;
        gSceneCombatState.bpReward = 30;
        gSceneCombatState.mpReward = row.mpReward;
        displayQueueModeTask(gSceneBattleResultTaskDesc, SCENE_BATTLE_WON, &hud, STAGE_ENTRY_RELOAD);
        runMode(12);
        EXPECT_EQ(gPlayerStatus.hp, row.hp);
        EXPECT_EQ(gPlayerStatus.mp, row.mp);
        // 999990 + 20 and 999990 + 30 would both pass the limit of 999999.
        EXPECT_EQ(gPlayerStatus.exp, 999999);
        EXPECT_EQ(gPlayerStatus.bp, 999999);
    }
}
