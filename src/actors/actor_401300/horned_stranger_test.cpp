#include "actors/actor_401300/actor_401300.h"

#include "actors/actors.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/effects/effect.h"
#include "main/tasks/messages.h"
#include "main/tasks/task_fixture.h"
#include "shared/actor/joints.h"

namespace {

using namespace actor_401300;

// Attacks of hers, on the farthest-reaching row of distances.
constexpr s32 STAGGERING = 0x21325, STUNNING = 0x21311, GRAZING = 0x21301, BURSTING = 0x2130A;
constexpr u16 IN_FOREST = AREA_FOREST << 8 | STAGE_PARK;

class Horned : public RoomTest {
protected:
    /// In the south, with its back to her.
    explicit Horned(u8 variant = 0) {
        placeCreature(&gActor401300HornedStrangerTaskDesc,
                      {.variant = variant, .x = ROOM_MIDDLE_X, .z = ROOM_SOUTH + 700, .yaw = 2048});
        startRoom();
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 300, 2048);
        step(5);
    }
    static Work& horned() { return workOf<Work>(creature()); }
    static GfxCoord& root() { return *modelObjectFrameOf(creature()); }

    void becomes(s16 state) {
        horned().restart(state);
        step();
    }
    /// Towards her, whatever it has just done.
    void facesHer() {
        strangerFace(creature(), horned(), headingOf(root().coord) + turnTo(root(), playerActorPlace()));
    }
    s32 framesUntilIt(s16 state, s32 most = 300) {
        return framesUntil(most, [state] { return horned().state == state; });
    }
    static s32 command(u16 number) {
        const ActorCommand order = {.context = {.key = IN_FOREST}, .command = number};
        return taskMessageDispatch(creature(), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&order), 0);
    }
    void hitFrom(s32 ahead, s32 attack) {
        horned().hitCooldown = 0;
        hitCreature(attack);
        const MATRIX& place = root().workm;
        enemy()->recs->point = {static_cast<s16>(place.t[0] + (place.m[0][2] * ahead >> 12)), 0,
                                static_cast<s16>(place.t[2] + (place.m[2][2] * ahead >> 12)), 0};
        step();
    }
    static s32 herZ() { return playerActorPlace().vz; }
};

struct HornedCalled : Horned {
    HornedCalled() : Horned(2) {}
};
struct HornedStalking : Horned {
    HornedStalking() : Horned(16) {}
};
struct HornedWounded : Horned {
    HornedWounded() : Horned(32) {}
};

} // namespace

/// From in front she is thrown on her back, from behind on her face: always away from it.
TEST_F(Horned, RamsHer) {
    for (const s32 herYaw : {2048, 0}) {
        SCOPED_TRACE(herYaw);
        root().coord.t[2] = ROOM_SOUTH + 700;
        gPlayerStatus.hp = 100;
        placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, herYaw);
        facesHer();
        becomes(STATE_CHARGES);
        ASSERT_GE(framesUntil(100, [] { return horned().hold.isOn; }), 10);
        EXPECT_EQ(gPlayerStatus.hp, 60);
        EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
        EXPECT_NEAR(std::abs(playerTurnTo(root())), herYaw ? 0 : 2048, 40);
        step(12);
        EXPECT_GT(herZ(), ROOM_MIDDLE_Z + 300);
        ASSERT_GE(framesUntil(200, [] { return actor().mode == GAME_ACTOR_MODE_NORMAL; }), 20);
        EXPECT_EQ(gPlayerStatus.hp, 60) << "once";
        ASSERT_GE(framesUntilIt(STRANGER_NOTICES), 0);
    }
}

TEST_F(Horned, StaggersBackFromAWall) {
    placePlayer(ROOM_EAST - 300, ROOM_NORTH - 300); // to its left: it can't turn so fast
    strangerFace(creature(), horned(), 1024);
    root().coord.t[0] = ROOM_EAST - 900;
    becomes(STATE_CHARGES);
    EXPECT_EQ(framesUntil(100, [] { return horned().clips.main.clip == CLIP_RECOIL; }), 27)
        << "seven frames against the wall, the first twenty don't count";
    const s32 x = root().coord.t[0];
    step(14);
    EXPECT_LT(root().coord.t[0], x - 700);
    EXPECT_GE(framesUntilIt(STRANGER_NOTICES), 0);
}

TEST_F(Horned, LeapsAtHer) {
    placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 1300, 2048);
    facesHer();
    becomes(STATE_LEAPS);
    ASSERT_GE(framesUntil(60, [] { printf("%d clip %d t %d z %d her %d touch %x\n", horned().state, horned().clips.main.clip, horned().timer, root().coord.t[2], herZ(), horned().body.contacts[0].key); return horned().hold.isOn; }), 15);
    EXPECT_EQ(gPlayerStatus.hp, 50);
    EXPECT_EQ(horned().leapStep, 166) << "beyond her";
    ASSERT_GE(framesUntilIt(STRANGER_NOTICES), 20);
    EXPECT_GE(framesUntil(200, [] { return actor().mode == GAME_ACTOR_MODE_NORMAL; }), 0);
}

TEST_F(Horned, ChoosesByDistance) {
    const struct {
        s32 distance;
        std::initializer_list<s16> attacks;
    } ROWS[] = {
        {900, {STRANGER_ATTACKS, STATE_STRIKES_OTHERWISE}},
        {1500, {STRANGER_CHASES}},
        {2600, {STATE_CHARGES, STATE_LEAPS}},
    };
    for (const auto& [distance, attacks] : ROWS) {
        SCOPED_TRACE(distance);
        becomes(STRANGER_CHASES);
        step(38);
        EXPECT_EQ(horned().state, STRANGER_CHASES) << "never at once";
        root().coord.t[2] = ROOM_SOUTH + 700;
        root().coord.t[0] = ROOM_MIDDLE_X;
        placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 700 + distance);
        facesHer();
        step(2);
        EXPECT_NE(std::ranges::find(attacks, horned().state), attacks.end()) << horned().state;
    }
}

/// Whatever takes the creature away, she is free.
TEST_F(Horned, LetsHerGoWhenItDies) {
    placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 2048);
    facesHer();
    becomes(STATE_CHARGES);
    ASSERT_GE(framesUntil(100, [] { return horned().hold.isOn; }), 0);
    enemy()->hp = 1;
    hitFrom(500, BURSTING);
    step();
    EXPECT_TRUE(horned().hold.isOn) << "she falls first";
    EXPECT_EQ(gSceneCombatState.expReward, 0);
    ASSERT_GE(framesUntil(200, [] { return actor().mode == GAME_ACTOR_MODE_NORMAL; }), 20);
    step();
    EXPECT_EQ(gSceneCombatState.expReward, 115);
}

TEST_F(Horned, FallsAgainOnlyEarlyAsItRises) {
    for (const s32 frames : {11, 12}) {
        SCOPED_TRACE(frames);
        becomes(STRANGER_RISES);
        step(frames - 1);
        enemy()->hp = 400;
        hitFrom(-500, STAGGERING);
        EXPECT_EQ(horned().state, frames < 12 ? STRANGER_FALLS_AGAIN : STRANGER_FALLS_ON_FACE);
    }
}

/// A room keeps a few of them, and calls them when it needs one.
TEST_F(HornedCalled, ComesAgainAndAgain) {
    constexpr s16 AVAILABLE = -999;
    EXPECT_EQ(enemy()->hp, AVAILABLE);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    EXPECT_EQ(command(11), 1);
    step(5);
    EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN) << "it has no hit points yet";
    for (s32 visit = 1; visit <= 2; visit++) {
        SCOPED_TRACE(visit);
        enemy()->hp = 300;
        sceneAcquireBattleRef(0);
        EXPECT_EQ(command(11), 1);
        step(2);
        EXPECT_EQ(horned().state, STATE_LEAPS_IN);
        EXPECT_FALSE(creature()->extra.tmd->flags & TMD_HIDDEN);
        ASSERT_GE(framesUntilIt(STRANGER_CHASES), 30);
        gSceneCombatState.expReward = 0;
        enemy()->hp = 1;
        hitFrom(500, STAGGERING);
        EXPECT_EQ(gSceneCombatState.expReward, 115) << "at once";
        EXPECT_EQ(gSceneCombatState.battleRefs, 0);
        ASSERT_GE(framesUntil(300, [] { return enemy()->hp == AVAILABLE; }), 60);
        EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN);
    }
    EXPECT_EQ(command(12), 1);
    EXPECT_EQ(enemy()->hp, 420);
    EXPECT_EQ(gSceneCombatState.battleRefs, 1);
    step();
    EXPECT_EQ(horned().state, STRANGER_NOTICES);
}

TEST_F(HornedStalking, FollowsHerAtAWalkAndStrikes) {
    becomes(STRANGER_CHASES);
    step();
    EXPECT_EQ(horned().state, STRANGER_STALKS);
    ASSERT_GE(framesUntil(400, [] { return gPlayerStatus.hp < 100; }), 60);
    EXPECT_EQ(gPlayerStatus.hp, 70);
}

TEST_F(HornedWounded, LiesUntilItDies) {
    EXPECT_EQ(enemy()->hp, 80);
    hitFrom(500, STUNNING);
    EXPECT_EQ(horned().state, STRANGER_IS_STUNNED);
    ASSERT_GE(framesUntilIt(STRANGER_IS_WOUNDED, 3000), 100);
    step(600);
    EXPECT_EQ(horned().state, STRANGER_IS_WOUNDED);
    enemy()->hp = 1;
    hitFrom(500, GRAZING);
    EXPECT_GE(framesUntilIt(STRANGER_BURNS, 5), 0);
}
