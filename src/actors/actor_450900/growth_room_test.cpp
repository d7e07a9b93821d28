/*
 * Steps the growth room through its clock and checks which clip or mode the two women are in at
 * the moments that matter. The fixture starts the tasks for both kinds of fit, so each test begins
 * near tick 0 and the step counts can be read as ticks. Questions are answered by writing the
 * caption key directly, and the story flags show whether a scene or a departure took place.
 */
#include "actors/actor_800300/yrel.h"
#include "actors/park_scenes.h"
#include "actors/scenes_fixture.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "shared/kit/creature.h"
#include "stages/shelter/shelter_areas.h"

namespace {

class GrowthRoom : public RoomTest {
protected:
    void SetUp() override {
        useRoomTask([](Task* task) { gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM); });
        scenePrepare({.companion = COMPANION_GIRL});
        startRoom();
        step(2);
        // Row 1 advances the clock and row 2 only reads it, so both are needed for Kesra's fits.
        for (const s32 row : {1, 2}) {
            taskSpawnFromTable(gActor450900Tasks, row, 0, 0);
        }
    }
    static s32 yrelsClip() {
        return gameActorOf(gameGetTaskSlot(GAME_TASK_SLOT_COMPANION))
            ->animationSlots[1]
            .currentPose.indices.setIndex;
    }
};

// Yrel's scene clips count from 47, so these are the second and the third of her list.
constexpr s32 STAGGERS = 48, RECOVERS = 49;

TEST_F(GrowthRoom, MakesYrelIllAgainAndAgain) {
    // The checks fall at about ticks 775, 790, 850 and 1000, around the start at 780, the recovery
    // at 840 and the second fit at 990.
    step(775);
    EXPECT_NE(yrelsClip(), STAGGERS);
    step(15);
    EXPECT_EQ(yrelsClip(), STAGGERS);
    step(60);
    EXPECT_EQ(yrelsClip(), RECOVERS);
    step(150);
    EXPECT_EQ(yrelsClip(), STAGGERS);
}

TEST_F(GrowthRoom, LeavesHerAloneOnceTheyHaveTalked) {
    // The distress task clears the memory of the talk on its first run, so that run has to be over
    // before the conversation starts.
    step(2);
    gameFlagSetNibble(GAME_FLAG_GROWTH_ROOM_YREL_TALK_SEEN, 1);
    actor450900StartCompanionConversation();
    step(400);
    EXPECT_FALSE(evsIsScriptRunning());
    // About tick 800 now, where she would be staggering if the fit of 780 had begun.
    step(400);
    EXPECT_NE(yrelsClip(), STAGGERS);
}

/// The room's time counts for the fits that she has by herself, too.
TEST_F(GrowthRoom, DoesYrelNoGoodAsLongAsTheyStay) {
    step(2);
    gameFlagSetNibble(GAME_FLAG_GROWTH_ROOM_YREL_TALK_SEEN, 1);
    actor450900StartCompanionConversation();
    const GameActor& yrel = *gameActorOf(gameGetTaskSlot(GAME_TASK_SLOT_COMPANION));
    step(760);
    EXPECT_EQ(yrel.companionWork->activity.distress.flinchCount, 0);
    // The talk stops the scene's fits but not the clock, and her own fits go by the same clock.
    placePlayer(rootOf(gameGetTaskSlot(GAME_TASK_SLOT_COMPANION)).coord.t[0] + 900, ROOM_MIDDLE_Z);
    EXPECT_GE(framesUntil(900, [&] { return yrel.companionWork->activity.distress.flinchCount == 1; }), 0);
    leaveBy();
    step(2);
    EXPECT_EQ(gMapVerdanceCompanionDistressTicks, 0) << "elsewhere she is well";
}

TEST_F(GrowthRoom, MakesKesraIllLater) {
    step(1100);
    EXPECT_NE(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
    step(20);
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
    gCapControlFlags = 0;
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED; // she reads something when it is over
    // Tick 1200 is past the end of Kesra's fit at 1180, but the pause holds her in it until the
    // actors run again.
    step(80);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    step(2);
    EXPECT_NE(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
}

TEST_F(GrowthRoom, TalksWhenSheWantsTo) {
    constexpr s32 QUESTION = 3, YES = 11;
    // The no has to come first, because the flag set by a yes stays set for the rest of the test.
    for (const s32 answer : {1, YES}) {
        taskSpawnFromTable(gActor450900Tasks, QUESTION, 0, 0);
        step();
        EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_PAUSED);
        gCapVariantKey = answer;
        step(2);
        EXPECT_EQ(evsIsScriptRunning(), answer == YES);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_GROWTH_ROOM_YREL_TALK_SEEN), answer == YES);
        step(400);
        EXPECT_FALSE(evsIsScriptRunning());
        EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING);
        EXPECT_NE(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
    }
}

/// Only with Yrel at the door, and when she says yes.
TEST_F(GrowthRoom, IsLeftTogether) {
    constexpr s32 YES = 11;
    s32& yrel = rootOf(gameGetTaskSlot(GAME_TASK_SLOT_COMPANION)).coord.t[2];
    const auto leaves = [this, &yrel](s32 z, s32 answer) {
        yrel = z;
        actor450900HandleDepartureTrigger();
        step();
        gCapVariantKey = answer;
        step(80);
        return gameFlagGetNibble(GAME_FLAG_SHELTER_PODS_OUT_OF_ORDER) == 1;
    };
    // Out of reach no question is asked, so the prepared yes has no effect. The successful
    // departure comes last, since its flag isn't taken back.
    EXPECT_FALSE(leaves(-1800, YES)) << "she is too far away";
    EXPECT_FALSE(leaves(-2000, 1));
    EXPECT_TRUE(leaves(-2000, YES));
    EXPECT_EQ(gMcSaveData[0].state.location.area, area::ShelterB1MainCorridor);
    EXPECT_EQ(gMcSaveData[0].state.location.warp, 3);
}

TEST_F(GrowthRoom, IsLeftWithYrelWhereverSheHasFallen) {
    constexpr s32 YES = 11;
    // Yrel isn't moved to the door here: without hit points her position no longer counts.
    gMcSaveData[0].state.companionHp = 0;
    step(90);
    actor450900HandleDepartureTrigger();
    step();
    gCapVariantKey = YES;
    step(80);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_SHELTER_PODS_OUT_OF_ORDER), 1);
}

} // namespace
