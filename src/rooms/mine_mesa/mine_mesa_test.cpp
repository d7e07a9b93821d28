/*
 * Two fixtures try the room in two ways. MineMesa drives the room task through RoomRulesTest:
 * tests set flags, variant and combat state, send an action, a message or a try at a door, and
 * then look at the flags, the passage and whether a script runs. MesaWave lets the enemy wave run
 * frame by frame with real chasers, strikes them dead by hand and watches the counts. Both work on
 * global game state, so what a fixture sets up beforehand decides which rules apply.
 */
#include "rooms/mine_mesa/mine_mesa.h"

#include "actors/strangers.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "shared/creatures/desert_chaser/desert_chaser.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

#include <algorithm>

namespace {

using namespace mine_mesa;
using desert_chaser::ChaserWork;

constexpr u8 ACTION_BATTLE = 1, ACTION_TALK = 2;

// --- The rules

class MineMesa : public RoomRulesTest {
protected:
    MineMesa() : RoomRulesTest(mineMesaRoomTask) {
        gSceneCombatState = {};
        gameFlagSetNibble(GAME_FLAG_MINE_MESA_ARRIVAL_SEEN, 1);
        gGameSession->location = {.area = area::MineMesa, .stage = STAGE_SHELTER, .variant = 1};
    }
    // Combat, attachment and session state are global and would outlive the test, for example an
    // engaged battle phase or an open wheel.
    ~MineMesa() override {
        gSceneCombatState = {};
        gAttachmentState = {};
        gRoomEffectState->pendingCancelFlags = 0;
        *gGameSession = {};
    }
    /// Somebody stands in the companion's slot.
    void bringCompanion() {
        // The task does nothing. An occupied slot is enough for the scene after the first death to
        // start.
        gameSetTaskSlot(spawn([](Task*) {}), GAME_TASK_SLOT_COMPANION);
    }
};

TEST_F(MineMesa, TheTunnelShowsItselfOnce) {
    gSceneCombatState.signals.parts.battlePhase = SCENE_COMBAT_BATTLE_ENGAGED;
    EXPECT_EQ(tryDoor(area::MineTunnelEntrance), (Passage{ROOM_VARIANT_TRANSITION_REFUSED}));
    // The battle phase stays engaged, so only the variant makes the difference between refused and
    // handled.
    gGameSession->location.variant = 2;
    EXPECT_EQ(tryDoor(area::MineTunnelEntrance), (Passage{ROOM_VARIANT_TRANSITION_HANDLED}));
    std::vector<s32> heard;
    EXPECT_EQ(leave(&heard).area, area::MineTunnelEntrance);
    // The same number as the departureSound of the second entry in gMineMesaWarpEntries.
    EXPECT_EQ(heard, std::vector<s32>{0x54010001});
    EXPECT_EQ(tryDoor(area::MineTunnelEntrance), Passage{});
}

TEST_F(MineMesa, TheBattleBeginsOnce) {
    act(ACTION_BATTLE);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_MESA_BATTLE_STARTED), 1);
    EXPECT_EQ(objectiveNow(), OBJECTIVE_MINE_MESA_BATTLE_STARTED);
    act(ACTION_TALK);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_MESA_FIRST_TALK_SEEN), 0) << "it's too late for that";
}

/// Alone she changes what the story remembers, but sees no scene.
TEST_F(MineMesa, ScenesNeedTheCompanion) {
    struct Case {
        const char* name;
        void (*happens)();
        s32 flag;
        bool isRemembered; // without him
    };
    // The cases share one room and run in this order. The talk must come before the battle,
    // because once the battle has begun a talk no longer sets its flag.
    constexpr Case CASES[] = {
        {"talk", [] { act(ACTION_TALK); }, GAME_FLAG_MINE_MESA_FIRST_TALK_SEEN, true},
        {"a chaser dies",
         [] { taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_ACTOR_EVENT, 0, 0); },
         GAME_FLAG_MINE_MESA_FIRST_CHASER_DEAD, false},
        {"battle", [] { act(ACTION_BATTLE); }, GAME_FLAG_MINE_MESA_BATTLE_STARTED, true},
    };
    for (const Case& c : CASES) {
        c.happens();
        step(2);
        EXPECT_EQ(gameFlagGetNibble(c.flag), c.isRemembered) << c.name;
        EXPECT_FALSE(evsIsScriptRunning()) << c.name;
    }
}

TEST_F(MineMesa, TheFirstDeathBringsTheCompanionsScene) {
    bringCompanion();
    gGameSession->location.variant = 2;
    tell(ROOM_MESSAGE_ACTOR_EVENT, 0);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_MESA_FIRST_CHASER_DEAD), 0) << "in another variant";
    gGameSession->location.variant = 1;
    tell(ROOM_MESSAGE_ACTOR_EVENT, 0);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_MESA_FIRST_CHASER_DEAD), 1);
    // The flag is already set here, but the scene is held back while the wheel is open and starts
    // once it is idle again.
    gAttachmentState.mode = ATTACHMENT_MODE_WHEEL_OPEN;
    step(3);
    EXPECT_FALSE(evsIsScriptRunning()) << "the wheel is open";
    gAttachmentState.mode = ATTACHMENT_MODE_IDLE;
    step(2);
    EXPECT_TRUE(evsIsScriptRunning());
}

TEST_F(MineMesa, TheViewChangesWithTheStory) {
    tell(ROOM_MESSAGE_COMMAND, 13);
    EXPECT_EQ(read(), "Caption 12");
    leave();
    gameFlagSetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_PROGRESS, 2);
    tell(ROOM_MESSAGE_COMMAND, 13);
    EXPECT_EQ(read(), "Caption 13");
}

// --- The wave, with real chasers in the test room

class MesaWave : public RoomTest {
protected:
    // Location, flags and combat state are written after the room's first three frames, so nothing
    // those frames do can replace them.
    MesaWave() {
        leaveDrawingOut();
        useRoomTask(mineMesaRoomTask);
        startRoom();
        step(3);
        gGameSession->location = {
            .view = 2, .roomState = 1, .area = area::MineMesa, .stage = STAGE_SHELTER, .variant = 1};
        gameFlagSetNibble(GAME_FLAG_MINE_MESA_ARRIVAL_SEEN, 1);
        gameFlagSetNibble(GAME_FLAG_MINE_MESA_FIRST_CHASER_DEAD, 1);
        gSceneCombatState = {.signals = {.parts = {.battlePhase = SCENE_COMBAT_BATTLE_ENGAGED}},
                             .battleRefs = 1};
        // Any value but 0 will do: the end of the wave has to set it to 0.
        gMcSaveData[0].state.companionType = 3;
        startEnemyWave();
        startEnemyWave(); // there is one
    }
    // Chasers are known by their task callback. One with no hp left may still have a task, so hp
    // is checked too.
    static std::vector<Enemy*> living() {
        std::vector<Enemy*> found;
        for (Task* task = gTaskDefaultList.next; task; task = task->node.next) {
            if (task->callback == gActor00100DesertChaserTaskDesc.callback && enemyOf(task)->hp > 0) {
                found.push_back(enemyOf(task));
            }
        }
        return found;
    }
    // The wave task kills itself when it is done, so no task means no wave.
    static bool isOver() { return !enemyWave(); }
};

TEST_F(MesaWave, TenComeTwoAtATime) {
    s32 killed = 0;
    size_t most = 0;
    for (s32 frame = 1; frame < 4000 && !isOver(); frame++) {
        step();
        // Her hp is filled up every frame, so that the chasers can't end the fight by killing her.
        gPlayerStatus.hp = 100;
        const std::vector<Enemy*> chasers = living();
        most = std::max(most, chasers.size());
        ASSERT_LE(killed + static_cast<s32>(chasers.size()), 10);
        ASSERT_TRUE(killed < 9 || chasers.size() < 2) << "the last one is alone";
        if (frame % 150 == 0 && !chasers.empty()) {
            // With two alive, an even count strikes the first in the list and an odd count the
            // second, so both slots get emptied.
            Enemy& victim = *chasers[static_cast<size_t>(killed) % chasers.size()];
            victim.hp = 0;
            ChaserWork& chaser = workOf<ChaserWork>(victim.task);
            chaser.owesReward = true;
            chaser.become(desert_chaser::CHASER_BURSTS);
            killed++;
        }
    }
    EXPECT_TRUE(isOver());
    EXPECT_EQ(killed, 10);
    EXPECT_EQ(most, 2);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    EXPECT_EQ(gSceneCombatState.signals.parts.battlePhase, SCENE_COMBAT_BATTLE_FINISHED);
    EXPECT_EQ(gSceneCombatState.expReward, 10 * 75);
    EXPECT_EQ(gMcSaveData[0].state.companionType, 0);
}

/// A script may take them away. They come again and don't count.
TEST_F(MesaWave, GoesOnWithoutThoseWhoWereTakenAway) {
    // Enough even if an earlier wave left a pause of 80: one frame to begin, 80 of pause, the
    // first spawn, 79 more of pause, and the second comes on frame 162.
    step(200);
    ASSERT_EQ(living().size(), 2);
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_EXIT_PLACED_ACTORS, 0, 0);
    ASSERT_TRUE(living().empty());
    step(200);
    EXPECT_EQ(living().size(), 2);
}

} // namespace
