/*
 * Drives a walking figure for fixed numbers of frames and checks what it shows afterwards. The
 * fixture places two creatures and lets the room run for two frames before each test. The tests
 * then change him by visibility, commands, messages or a conversation, step on, and read his clip,
 * his position or the parts that hang from him.
 */
#include "actors/actor_450800/actor_450800.h"
#include "actors/park_scenes.h"
#include "actors/scenes_fixture.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "shared/figures/figure_fixture.h"
#include "shared/figures/person_parts.h"
#include "shared/figures/walker.h"

namespace {

class NurseryDarro : public FigureTest {
protected:
    static constexpr s32 BODY = 0, GOLEM = 1;

    void SetUp() override {
        // The order of these two calls has to match the indices BODY and GOLEM.
        placeCreature(gActor450800NurseryActorTasks);
        placeCreature(gActor450800PawnGolemTasks);
        startRoom();
        step(2);
    }
    ~NurseryDarro() override { mcResetSaveData(); }

    /// The last model that hangs from him.
    static bool isGunSeen() {
        bool isShown = false;
        // The children form a ring, so the walk ends when it is back at the first one. If several
        // parts hang from the right hand, the last of them decides.
        const Task* part = creature(BODY)->firstChild;
        do {
            isShown = part->spawnArg1.value == PERSON_RIGHT_HAND ? isSeen(part) : isShown;
            part = part->nextSibling;
        } while (part != creature(BODY)->firstChild);
        return isShown;
    }
};

TEST_F(NurseryDarro, ShowsHisPistolWhenItIsDrawn) {
    EXPECT_FALSE(isSeen(creature(BODY))) << "his scene shows him";
    show(WALKER_DRAWN);
    EXPECT_TRUE(isSeen(creature(BODY)));
    EXPECT_FALSE(isGunSeen());
    command(GUN_IS_DRAWN);
    EXPECT_TRUE(isGunSeen());
    // Hiding him hides the pistol as well, but the drawn state is kept: showing him again brings
    // it back without a second command.
    show(0);
    EXPECT_FALSE(isGunSeen());
    show(WALKER_DRAWN);
    EXPECT_TRUE(isGunSeen());
    command(GUN_IS_HIDDEN);
    EXPECT_FALSE(isGunSeen());
}

TEST_F(NurseryDarro, WalksInThreeWays) {
    // He stops at the last whole step before 620: 10 steps of 60 make 600, 41 of 15 make 615, 24
    // of 25 make 600.
    constexpr struct { s32 mode, frames, moved; } WAYS[] = {{0, 10, 600}, {1, 41, 615}, {2, 24, 600}};
    for (const auto& [mode, frames, moved] : WAYS) {
        constexpr VECTOR TARGET = {0, 0, 620, 0};
        constexpr s32 WALKS = 2, ARRIVES = 13;
        place({});
        tell(ACTOR_MESSAGE_WALK_TO, taskMessageWord(&TARGET), static_cast<TaskMessageWord>(mode));
        play(WALKS);
        step(frames - 1);
        EXPECT_EQ(sceneClipOf(creature()), WALKS) << mode;
        step(2);
        EXPECT_EQ(sceneClipOf(creature()), ARRIVES) << mode;
        EXPECT_NEAR(rootOf(creature()).coord.t[2], moved, 2) << mode;
    }
    EXPECT_EQ(play(31), -1);
    EXPECT_EQ(sceneClipOf(creature()), 13);
}

/// While the telephone rings he has two answers, and then one that stays.
TEST_F(NurseryDarro, HasLittleToSayWhileTheTelephoneRings) {
    constexpr s32 SAYS = 9, IS_LOUD = 19;
    gameFlagSetNibble(GAME_FLAG_B6_NURSERY_PROGRESS, 1);
    const auto talk = [this] {
        // Clip 1 is the baseline: if it is still there five frames after the talk began, he gave
        // no answer.
        play(1);
        actor450800StartNurseryInteraction();
        step(5);
        const s32 clip = sceneClipOf(creature());
        step(200);
        EXPECT_FALSE(evsIsScriptRunning());
        return clip;
    };
    gMcSaveData[0].state.location.view = 3;
    EXPECT_EQ(talk(), 1) << "she doesn't stand beside him";
    gMcSaveData[0].state.location.view = 4;
    for (const s32 clip : {SAYS, SAYS, IS_LOUD, IS_LOUD}) {
        EXPECT_EQ(talk(), clip);
    }
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_B6_NURSERY_TALK_COUNT), 0);
}

} // namespace
