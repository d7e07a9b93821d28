/*
 * Checks the bookkeeping of battles without a room: the count of references that ends one, the
 * escape, the difficulty and the choice of a room's reward. Each test writes the global state by
 * hand, calls the scene or inventory functions and reads the state back. The fixture clears the
 * combat state and the first save block before and after each test. The attachment state, the
 * resource variant and the reward lists lie outside that, so the tests that change them put them
 * back themselves.
 */
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scenes/enemy.h"
#include "main/flow/room_hooks.h"
#include "main/frame/frame_fixture.h"
#include "stages/saltreach/saltreach_areas.h"

#include <cstring>

namespace {

class Battle : public FrameTest {
protected:
    Battle() {
        gSceneCombatState = {};
        gMcSaveData[0] = {};
    }
    ~Battle() override {
        gSceneCombatState = {};
        gMcSaveData[0] = {};
    }
};

TEST_F(Battle, EndsWithTheLastReference) {
    constexpr EnemyParams PARAMS = {.exp = 35, .bp = 12, .mp = 3};
    Enemy enemy = {.param = &PARAMS};
    Task* const task = spawn(taskNoopCallback, 0, &enemy);
    SceneCombatState& state = gSceneCombatState;
    sceneEngageBattle();
    // The latched signal has to outlive the first release and be gone after the last.
    sceneLatchActionSignal(2);
    for (s32 i = 0; i < 2; i++) {
        sceneAcquireBattleRef(0);
    }
    sceneReleaseBattleRefWithRewards(task, 0);
    EXPECT_TRUE(sceneIsBattleActive());
    EXPECT_EQ(state.signals.parts.actionFlags, 2);

    sceneReleaseBattleRefWithRewards(task, 0);
    sceneReleaseBattleRefWithRewards(task, 0); // one too many
    EXPECT_FALSE(sceneIsBattleActive());
    EXPECT_EQ(state.signals.parts.battlePhase, SCENE_COMBAT_BATTLE_FINISHED);
    EXPECT_EQ(state.signals.parts.endDelayFrames, 60);
    EXPECT_EQ(state.signals.parts.actionFlags, 0);
    EXPECT_EQ(state.battleRefs, 0);
    // Two releases are paid and the surplus one is not: 2 * 35 = 70 exp, 2 * 12 = 24 bp and 2 * 3
    // = 6 mp, packed as 700000 + 2400 + 6.
    EXPECT_EQ(state.expReward * 10000 + state.bpReward * 100 + state.mpReward, 702406);

    sceneAcquireBattleRef(0);
    sceneReleaseBattleRefAndClearRewards(task, 0);
    EXPECT_EQ(state.expReward + state.bpReward + state.mpReward, 0);
}

TEST_F(Battle, OnlyARunningOneIsEscapedFrom) {
    constexpr struct {
        u8 phase, isPending;
        bool isEscaped;
    } ROWS[] = {{0, 0, false}, {1, 0, true}, {2, 0, false}, {3, 0, true}, {1, 1, false}};
    for (const auto& row : ROWS) {
        gAttachmentState = {.mode = ATTACHMENT_MODE_CHARGING, .queuedIndex = 7};
        gSceneCombatState.signals.parts.battlePhase = row.phase;
        gGameSession->battleResetPending = row.isPending;
        sceneQueueBattleEscapeResult();
        EXPECT_EQ(gAttachmentState.effectPhase == ATTACHMENT_PHASE_CANCELLED, row.isEscaped);
        EXPECT_EQ(gAttachmentState.mode, row.isEscaped ? 0 : 3) << &row - ROWS;
    }
    gAttachmentState = {};
}

TEST_F(Battle, TheDifficultyIsThatOfTheSavedGame) {
    constexpr struct {
        s8 gameMode, clearCount;
        u8 area, difficulty;
    } ROWS[] = {{0, 0, 3, 0}, {0, 2, 3, 4}, {3, 2, 3, 3}, {3, 2, 20, 0}};
    for (const auto& row : ROWS) {
        gGameSession->location = {.area = row.area, .stage = STAGE_MERIDANE};
        gPlayerStatus.resourceVariant = 4;
        gMcSaveData[0].state.gameMode = row.gameMode;
        gMcSaveData[0].state.clearCount = row.clearCount;
        // Filled with a pattern so that a zero afterwards must come from the reset.
        std::memset(&gSceneCombatState, 0x55, sizeof(gSceneCombatState));
        sceneResetCombatState();
        EXPECT_EQ(gSceneCombatState.difficulty, row.difficulty);
        EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    }
    gPlayerStatus.resourceVariant = 0;
}

TEST_F(Battle, TheRoomsRewardDependsOnItsVariant) {
    // Stage 2, area 7 and the variant make up the key, as in 0x02070300 for variant 3. The row for
    // variant 1 matches but holds no items, and variant 2 has no row: both give 0.
    InventoryBattleReward rows[] = {
        {2 << 24 | 7 << 16 | 1 << 8, {}}, {2 << 24 | 7 << 16 | 3 << 8, {161, 0, 0, 42}}, {-1, {}}};
    InventoryBattleReward* const before[2] = {gInventoryBattleRewardLists[2],
                                              gInventoryHardBattleRewardLists[2]};
    gInventoryBattleRewardLists[2] = rows;
    gInventoryHardBattleRewardLists[2] = nullptr;
    constexpr struct {
        u8 variant;
        s8 gameMode;
        u8 result;
    } ROWS[] = {{1, 0, 0}, {3, 0, 1}, {3, 2, 1}, {3, 1, 0}, {2, 0, 0}};
    for (const auto& row : ROWS) {
        InventoryItemRange carried = {.firstRow = 0, .rowCount = 20};
        gGameSession->location = {
            .area = area::SaltreachWarehouse, .stage = STAGE_SALTREACH, .variant = row.variant};
        gMcSaveData[0].state.gameMode = row.gameMode;
        EXPECT_EQ(inventoryGrantBattleRewards(&carried), row.result) << &row - ROWS;
    }
    gInventoryBattleRewardLists[2] = before[0];
    gInventoryHardBattleRewardLists[2] = before[1];
}

} // namespace
