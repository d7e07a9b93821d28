/*
 * Runs the cafeteria boss in a simulated room and checks it from outside and from within. The
 * fixture places the creature and the player and steps the room. Tests then send messages or
 * orders, land hits, or force a state with restart(), and let frames pass before they look at the
 * creature's work, its hp or the globals for player, display and battle. Since a change shows only
 * after a step, most checks follow step() or framesUntil(), whose frame counts also bound how
 * early something may happen.
 */
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/effects/effect_fixture.h"
#include "main/memory/random.h"
#include "main/tasks/messages.h"
#include "shared/kit/joints.h"
#include "stages/meridane/actors/cafeteria_boss_stranger/boss.h"

#include <cmath>
#include <cstdlib>

namespace {

using namespace cafeteria_boss;

/// It stands in the south and looks at her.
class CafeteriaStranger : public RoomTest {
protected:
    // The placement has to be registered before come() starts the room. Whatever `how` says of x
    // and z is overwritten; its other fields, such as mode, are kept.
    explicit CafeteriaStranger(AreaPlacement how = {}) {
        how.x = ROOM_MIDDLE_X;
        how.z = ROOM_SOUTH + 500;
        placeCreature(&gCafeteriaBossStrangerTaskDesc, how);
        come();
    }
    // Passes through another room first, so that a second call enters this one anew and the
    // creature is made again from what the game remembers. The player turns by 2048, half of a
    // full 4096 turn, to look at it.
    void come() {
        startRoom(ROOM_SECOND);
        startRoom();
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 400, 2048);
        step(3);
    }

    static Work& boss() { return workOf<Work>(creature()); }
    static s32* place() { return rootOf(creature()).coord.t; }
    static s32 tell(s32 message, TaskMessageWord what = 0) {
        return taskMessageDispatch(creature(), message, what, 0);
    }
    // The message carries only the address of this local command, so it is good no longer than the
    // dispatch lasts.
    static s32 obey(Order number) {
        const ActorCommand command = order(number);
        return tell(ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&command));
    }
    s32 framesUntilIt(State state, s32 most = 300) {
        return framesUntil(most, [state] { return boss().state == state; });
    }
    /// From so far ahead of it; below 0 from behind. Gives what it cost.
    s32 hitFrom(s32 ahead, s32 attack = hits::GRAZE) {
        // Without this a hit soon after another would be ignored, and the cost would come out as
        // 0.
        boss().hitCooldown = 0;
        const s32 before = enemy()->hp;
        hitCreature(attack);
        const MATRIX& root = rootOf(creature()).workm;
        // The third column of the world matrix is the way it faces, with 4096 for one: facing
        // along +z, 500 ahead adds 4096 * 500 >> 12 = 500 to z. The point must be set after
        // hitCreature() and before the step that takes the damage.
        enemy()->recs->point = {static_cast<s16>(root.t[0] + (root.m[0][2] * ahead >> 12)), 0,
                                static_cast<s16>(root.t[2] + (root.m[2][2] * ahead >> 12)), 0};
        step();
        return before - enemy()->hp;
    }
};

/// It sees 6000 ahead and 2000 around, and walks 4000.
struct CafeteriaStrangerOnPatrol : CafeteriaStranger {
    CafeteriaStrangerOnPatrol() : CafeteriaStranger({.mode = 0x2200}) {}
};

} // namespace

TEST_F(CafeteriaStrangerOnPatrol, NoticesHerAheadOrNear) {
    const RoutePoint &from = boss().patrol[0], &to = boss().patrol[1];
    EXPECT_NEAR(std::hypot(to.x - from.x, to.z - from.z), 4000, 3);
    EXPECT_EQ(boss().state, NOTICES) << "she stands ahead";
    // The near range excludes its limit: at 2000 it goes on patrolling, at 1999 it notices.
    for (const auto& [distance, state] : {std::pair{2000, PATROLS}, {1999, NOTICES}}) {
        // Place, heading and stride are set back, as the round before has moved it. It faces +z
        // from 1500, so she stands behind it at z -500, then -499.
        boss().walkStep = 0;
        place()[0] = ROOM_MIDDLE_X;
        place()[2] = 1500;
        faceScaled(rootOf(creature()), 0, 4096);
        placePlayer(ROOM_MIDDLE_X, 1500 - distance);
        boss().restart(PATROLS);
        step();
        EXPECT_EQ(boss().state, state) << distance << " behind it";
    }
}

TEST_F(CafeteriaStranger, WalksToHerSoThatTheFloorShakesAndStrikes) {
    gPlayerStatus.hp = 100;
    tell(MESSAGE_FIGHT);
    EXPECT_EQ(gSceneCombatState.battleRefs, 1);
    ASSERT_GE(framesUntilIt(CHASES), 20);
    const s32 z = place()[2];
    EXPECT_GE(framesUntil(120, [] { return gDisplayState.shakeY != 0; }), 10);
    // It starts in the south and she is in the north, so coming nearer means a growing z.
    EXPECT_GT(place()[2], z + 200);
    ASSERT_GE(framesUntilIt(ATTACKS), 20);
    EXPECT_GE(std::abs(place()[2] - playerActorPlace().vz), 800) << "it doesn't walk into her";
    EXPECT_EQ(gDisplayState.shakeY, 0);
    ASSERT_GE(framesUntil(60, [] { return gPlayerStatus.hp < 100; }), 10);
    // Read after the first loss, so that a blow which touched her in several frames would show as
    // a further loss.
    const s16 hp = gPlayerStatus.hp;
    step(20);
    EXPECT_EQ(gPlayerStatus.hp, hp) << "once with each blow";
}

TEST_F(CafeteriaStranger, ADeadOneHitsNobody) {
    for (const s16 hp : {0, 350}) {
        placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 1400, 2048);
        gPlayerStatus.hp = 100;
        enemy()->hp = 350;
        boss().restart(CHASES);
        step();
        boss().restart(ATTACKS);
        // Ten frames into the blow, before it lands, its hp is changed: the death falls between
        // the swing and the hit.
        step(10);
        enemy()->hp = hp;
        step(35);
        // Two arguments: whether she was hurt, and whether it was alive. The round with 350 proves
        // that this blow does reach her, without which the round with 0 would prove nothing.
        EXPECT_EQ(gPlayerStatus.hp<100, hp> 0);
    }
}

TEST_F(CafeteriaStranger, RagesAtHalfItsStrength) {
    boss().restart(IDLES);
    step();
    // Damage has a random share. The same seed before each compared hit makes the costs comparable
    // exactly.
    gRandomLcgState = 1;
    const s32 ahead = hitFrom(500);
    EXPECT_EQ(boss().state, NOTICES);
    gRandomLcgState = 1;
    EXPECT_EQ(hitFrom(-500), 2 * ahead) << "from behind";
    boss().state = CHASES;
    step();
    hitFrom(500);
    EXPECT_EQ(boss().state, CHASES) << "it knows of her already";

    // One above half of 350, so that even the weakest hit crosses the threshold.
    enemy()->hp = 176;
    hitFrom(500);
    EXPECT_EQ(boss().state, RAGES);
    EXPECT_GE(framesUntilIt(CHASES, 200), 60);
    EXPECT_EQ(boss().redness, 53 * 39);
    EXPECT_EQ(boss().pace, 56);
    gRandomLcgState = 1;
    // Once it has raged, the same hit costs half, rounded down.
    EXPECT_EQ(hitFrom(500), ahead / 2);
    EXPECT_EQ(boss().state, CHASES) << "once";
    // Hits directly, because hitFrom() would clear the cooldown that is tested here.
    boss().hitCooldown = 3;
    const s16 hp = enemy()->hp;
    hitCreature(hits::GRAZE);
    step();
    EXPECT_EQ(enemy()->hp, hp) << "not so soon";
}

TEST_F(CafeteriaStranger, IsStunnedAndGoesOn) {
    tell(MESSAGE_FIGHT);
    hitFrom(500, hits::STUN);
    EXPECT_EQ(boss().state, IS_STUNNED);
    EXPECT_GE(framesUntilIt(CHASES, 900), 30);
}

/// Scenes tell its end: it answers that it is gone, and lies as they want it.
TEST_F(CafeteriaStranger, EndsAsItsScenesTell) {
    tell(MESSAGE_FIGHT);
    step(3);
    EXPECT_EQ(tell(ACTOR_MESSAGE_IS_PRESENT), 1);
    enemy()->hp = 1;
    // Leaves a shake pending, which its death has to cancel.
    boss().floorShakes = 1;
    hitFrom(500);
    EXPECT_EQ(gDisplayState.shakeY, 0) << "its scenes stand still";
    EXPECT_EQ(tell(ACTOR_MESSAGE_IS_PRESENT), 0);
    EXPECT_EQ(boss().redness, 0);
    EXPECT_EQ(gSceneCombatState.battleRefs, 1) << "its room pays for it";

    obey(ORDER_FALL_SHOT);
    const s32 before = effectsLiving(EFFECT_CORPSE_BURN);
    EXPECT_GE(framesUntil(90, [] { return boss().clips.main.clip == CLIP_LIES; }), 10);
    // A number outside the enum is answered with 0 like any other.
    EXPECT_EQ(obey(static_cast<Order>(77)), 0);
    obey(ORDER_BURN);
    step(202);
    EXPECT_EQ(effectsLiving(EFFECT_CORPSE_BURN), before + 1);
    EXPECT_LT(rootOf(creature()).coord.m[1][1], 4400);
    step(400);
    EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN);
}

TEST_F(CafeteriaStranger, ShowsByNumberWhatAnOrderHasPutThere) {
    // What a number plays depends on the last order: 1 is the collapse after ORDER_COLLAPSE, but
    // the shot fall after ORDER_FLINCH_SHOT.
    const auto play = [this](s32 number) {
        const AnimationPlayRequest request = {.animationId = number};
        tell(ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(&request));
        step();
        return boss().clips.main.clip;
    };
    obey(ORDER_COLLAPSE);
    EXPECT_EQ(play(1), CLIP_COLLAPSES);
    obey(ORDER_FLINCH_SHOT);
    EXPECT_EQ(play(1), CLIP_FALLS_SHOT);
    EXPECT_EQ(play(17), CLIP_FALLS_SHOT) << "no such clip";

    play(0); // for good
    step(60);
    // A copy, not a reference: come() replaces the creature whose joint this is.
    const GfxCoord lying = partOf(creature(), CHEST);
    // Has to come before the room is entered again, for the new creature chooses LIES_AS_SAVED by
    // it.
    areaRememberVictory(gGameSession->location);
    come();
    EXPECT_EQ(boss().state, LIES_AS_SAVED);
    EXPECT_NEAR(partOf(creature(), CHEST).coord.m[1][1], lying.coord.m[1][1], 60);
    EXPECT_FALSE(boss().body.body.flags & WORLD_COLLISION_BODY_PAIR_ENABLED);
    EXPECT_TRUE(enemy()->node.state.parts.flags & WORLD_TARGET_NOT_LOCKABLE);
}

TEST_F(CafeteriaStranger, LeapsUpOnThePatio) {
    // This order alone leads to the chase; MESSAGE_FIGHT isn't needed.
    tell(ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&ORDER_LURK));
    EXPECT_GE(framesUntilIt(CHASES), 20);
}
