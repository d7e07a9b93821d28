#include "shared/creatures/stranger/stranger.h"

#include "actors/actors.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/object_fields.h"
#include "main/memory/random.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task_fixture.h"
#include "shared/actor/joints.h"

#include <algorithm>

namespace {

using namespace stranger;

// Attacks of hers, on the farthest-reaching row of distances.
constexpr s32 STAGGERING = 0x21325, STUNNING = 0x21311, GRAZING = 0x21301, BURSTING = 0x2130A;

class GrinningStranger : public RoomTest {
protected:
    /// In the south, with its back to her.
    explicit GrinningStranger(u8 variant = 0) {
        placeCreature(&gActor301900GrinningStrangerTaskDesc,
                      {.variant = variant, .x = ROOM_MIDDLE_X, .z = ROOM_SOUTH + 600, .yaw = 2048});
        startRoom();
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 300, 2048);
        step(5);
    }
    static StrangerWork& stranger() { return workOf<StrangerWork>(creature()); }
    static MATRIX& root() { return modelObjectFrameOf(creature())->coord; }
    s32 heard(s32 sound) const { return static_cast<s32>(std::ranges::count(soundsStarted, sound)); }
    static s32 exp() { return gSceneCombatState.expReward; }

    void becomes(StrangerState state) {
        stranger().restart(state);
        step();
    }
    s32 framesUntilIt(StrangerState state, s32 most = 300) {
        return framesUntil(most, [state] { return stranger().state == state; });
    }
    void tell(s32 message, const void* what) {
        taskMessageDispatch(creature(), message, taskMessageWord(what), 0);
    }
};

} // namespace

TEST_F(GrinningStranger, ComesAndStrikesOnce) {
    EXPECT_EQ(stranger().state, STRANGER_PATROLS);
    ASSERT_GE(framesUntilIt(STRANGER_NOTICES), 0);
    step();
    EXPECT_TRUE(sceneIsBattleActive());
    ASSERT_GE(framesUntilIt(STRANGER_CHASES), 10);
    ASSERT_GE(framesUntilIt(STRANGER_ATTACKS), 0);
    EXPECT_NEAR(root().t[1], 0, 2) << "it stands on the floor";
    const s16 hp = gPlayerStatus.hp;
    EXPECT_GE(framesUntil(60, [hp] { return gPlayerStatus.hp < hp; }), 20);
    EXPECT_EQ(gPlayerStatus.hp, hp - 16);
    EXPECT_GE(framesUntil(60, [] { return stranger().state != STRANGER_ATTACKS; }), 5);
    EXPECT_EQ(gPlayerStatus.hp, hp - 16);
}

TEST_F(GrinningStranger, FallsAndRises) {
    becomes(STRANGER_STARES);
    hitCreature(STAGGERING);
    step();
    EXPECT_EQ(stranger().state, STRANGER_FALLS);
    EXPECT_EQ(heard(STRANGER_SOUND_HURT), 1);
    EXPECT_GE(framesUntilIt(STRANGER_LIES), 20);
    EXPECT_GE(framesUntilIt(STRANGER_RISES), 0);
    stranger().hitCooldown = 0;
    hitCreature(STAGGERING);
    step();
    EXPECT_EQ(stranger().state, STRANGER_FALLS_AGAIN);
    EXPECT_GE(framesUntilIt(STRANGER_CHASES), 40);

    enemy()->hp = 1000;
    stranger().hitCooldown = 0;
    hitCreature(STUNNING);
    EXPECT_GE(framesUntilIt(STRANGER_IS_STUNNED), 10);
    for (const s32 rate : {32, 16, 8, 4, 2, -16, -8, -4, -2, 16, 8}) {
        step();
        EXPECT_EQ(stranger().clips.rate, rate) << "it twitches";
    }
    EXPECT_GE(framesUntilIt(STRANGER_LIES, 3000), 100);
}

TEST_F(GrinningStranger, IsWeakFromBehind) {
    const auto damageFrom = [this](s32 ahead) {
        becomes(STRANGER_STARES);
        enemy()->hp = 1000;
        stranger().hitCooldown = 0;
        hitCreature(GRAZING);
        const MATRIX& place = modelObjectFrameOf(creature())->workm;
        enemy()->recs->point = {static_cast<s16>(place.t[0] + (place.m[0][2] * ahead >> 12)), 0,
                                static_cast<s16>(place.t[2] + (place.m[2][2] * ahead >> 12)), 0};
        gRandomLcgState = 1;
        step();
        return 1000 - enemy()->hp;
    };
    const s32 fromAhead = damageFrom(500);
    EXPECT_GT(fromAhead, 0);
    EXPECT_EQ(damageFrom(-500), 2 * fromAhead);
}

/// The same clip, four times as fast at a run.
TEST_F(GrinningStranger, IsHeardAtEachStep) {
    const auto steps = [this](StrangerState state, s32 frames) {
        becomes(state);
        s32 count = 0;
        for (s32 frame = 0; frame < frames; frame++) {
            step();
            count += heard(STRANGER_SOUND_STEP_1) + heard(STRANGER_SOUND_STEP_2);
        }
        return count;
    };
    EXPECT_NEAR(steps(STRANGER_PLAYS_WALK, 5 * 80), 10, 1);
    placePlayer(ROOM_EAST - 300, ROOM_NORTH - 300, 0);
    stranger().tuning.dodgeDelay = 1000;
    EXPECT_NEAR(steps(STRANGER_CHASES, 39), 4, 1);
}

/// However it dies, the battle ends and pays once, and nothing brings it back.
TEST_F(GrinningStranger, Dies) {
    const struct {
        const char* by;
        StrangerState when;
        s32 attack; // 0 for poison
        StrangerState then;
    } DEATHS[] = {
        {"a shot", STRANGER_CHASES, STAGGERING, STRANGER_BURNS},
        {"a shot while it lies", STRANGER_LIES, GRAZING, STRANGER_BURNS},
        {"a shot while it twitches", STRANGER_IS_STUNNED, GRAZING, STRANGER_FALLS_AGAIN},
        {"poison", STRANGER_CHASES, 0, STRANGER_BURNS},
        {"poison while it watches", STRANGER_WATCHES, 0, STRANGER_BURNS},
        {"a blast", STRANGER_STARES, BURSTING, STRANGER_BURSTS},
        {"a blast while it walks", STRANGER_PATROLS, BURSTING, STRANGER_LEGS_WALK_ON},
    };
    for (const auto& [by, when, attack, then] : DEATHS) {
        SCOPED_TRACE(by);
        startRoom(ROOM_SECOND);
        startRoom();
        gSceneCombatState.expReward = 0;
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 300, 2048);
        step(5);
        becomes(when);
        enemy()->hp = 1;
        if (attack) {
            hitCreature(attack);
        } else {
            enemy()->reactionFlags |= ENEMY_REACTION_DAMAGE_OVER_TIME;
        }
        EXPECT_GE(framesUntilIt(then, 400), 0) << stranger().state;
        EXPECT_GE(framesUntil(400, [] { return exp() != 0; }), 0);
        EXPECT_EQ(gSceneCombatState.battleRefs, 0);
        step(200);
        EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN);

        taskMessageDispatch(creature(), ACTOR_MESSAGE_SET_MODEL_DRAW, 1, 0);
        taskMessageDispatch(creature(), ACTOR_MESSAGE_PLAY_ANIMATION, 0, 0);
        const ActorCommand sleep = {.context = {.key = 0x301}, .command = 1};
        tell(ACTOR_COMMAND_MESSAGE_APPLY, &sleep);
        step(200);
        EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN);
        EXPECT_EQ(exp(), 42);
    }
}

/// One that a script hides as it dies pays, too; poison doesn't kill what is hidden.
TEST_F(GrinningStranger, IsHidden) {
    const auto show = [](s32 mode) {
        taskMessageDispatch(creature(), ACTOR_MESSAGE_SET_MODEL_DRAW, mode, 0);
    };
    show(0);
    enemy()->hp = 1;
    enemy()->reactionFlags |= ENEMY_REACTION_DAMAGE_OVER_TIME;
    step(200);
    EXPECT_EQ(enemy()->hp, 1);
    enemy()->reactionFlags = 0;
    show(1);
    step(2);
    EXPECT_EQ(stranger().state, STRANGER_PATROLS);
    EXPECT_FALSE(creature()->extra.tmd->flags & TMD_HIDDEN);

    hitCreature(STAGGERING);
    step(5);
    EXPECT_EQ(stranger().state, STRANGER_FALLS);
    show(0);
    step(2);
    EXPECT_EQ(exp(), 42);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
}

TEST_F(GrinningStranger, DodgesInTurnToEachSide) {
    stranger().dodgeSide = 1;
    const auto leapsTo = [this] {
        root().t[0] = ROOM_MIDDLE_X;
        root().t[2] = ROOM_SOUTH + 600;
        becomes(STRANGER_DODGES);
        EXPECT_GE(framesUntilIt(STRANGER_CHASES), 28);
        return root().t[0] - ROOM_MIDDLE_X;
    };
    const s32 first = leapsTo(), second = leapsTo(), third = leapsTo();
    EXPECT_GT(first, 1500);
    EXPECT_LT(second, -700);
    EXPECT_GT(third, 700);
    EXPECT_LT(third, first) << "only the first one goes so far aside";
}

TEST_F(GrinningStranger, ObeysScripts) {
    const auto command = [this](u16 key, u16 number) {
        const ActorCommand order = {.context = {.key = key}, .command = number};
        return taskMessageDispatch(creature(), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&order), 0);
    };
    EXPECT_EQ(command(0x1002, 2), 1);
    step(60);
    EXPECT_EQ(stranger().state, STRANGER_WATCHES);
    EXPECT_EQ(root().t[0], -1429);
    EXPECT_EQ(headingOf(root()), -1024);
    hitCreature(STAGGERING);
    EXPECT_EQ(command(0x301, 5), 0);
    EXPECT_EQ(command(0x301, 1), 1);
    EXPECT_EQ(stranger().state, STRANGER_SLEEPS);
}

/// Other strangers do what this one never does.
TEST_F(GrinningStranger, HasStatesThatNothingEnters) {
    for (const StrangerState state : {STRANGER_PLAYS_WALK, STRANGER_PLAYS_RUN, STRANGER_PLAYS_DOWN}) {
        becomes(state);
        step(200);
        EXPECT_EQ(stranger().state, state);
    }
    becomes(STRANGER_BACKS_OFF);
    EXPECT_GE(framesUntilIt(STRANGER_CHASES), 18);
    becomes(STRANGER_CIRCLES);
    EXPECT_GE(framesUntilIt(STRANGER_SLIDES, 1000), 5);
    EXPECT_GE(framesUntilIt(STRANGER_TURNS_AROUND), 1);
    EXPECT_GE(framesUntilIt(STRANGER_CIRCLES), 2);
    becomes(STRANGER_APPROACHES);
    EXPECT_GE(framesUntil(200, [] { return strangerIsNear(*modelObjectFrameOf(creature()), 900); }), 10);
}
