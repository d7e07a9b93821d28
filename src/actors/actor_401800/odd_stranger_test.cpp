/*
 * Puts the odd stranger through its grab, dodges, falls, script commands and ways of noticing her,
 * one frame at a time. Tests about the hold begin with seizesHer(), which forces a chase and stops
 * in the frame in which the pull has begun; from there they let the hold run, struggle, or break
 * it off. The remaining tests force a state or send a command and look at where that leads. Two
 * further fixtures spawn variants that stalk her or lie in wait.
 */
#include "shared/creatures/stranger/stranger_fixture.h"

#include "actors/strangers.h"
#include "gameplay/effects/effect.h"

#include <functional>

namespace {

using namespace stranger;

// What she has when a test begins.
constexpr s32 HP = 100;

class OddStranger : public StrangerTest {
protected:
    explicit OddStranger(u8 variant = 0) : StrangerTest(gActor401800OddStrangerTaskDesc, variant) {}
    // False when it hasn't caught her within 400 frames; then there is no hold, and the rest of a
    // test would mean nothing.
    bool seizesHer() {
        becomes(STRANGER_CHASES);
        return framesUntilIt(STRANGER_PULLS_HER_IN, 400) >= 0;
    }
};

struct Stalking : OddStranger {
    Stalking() : OddStranger(16) {}
};
// Variant 4 lurks from the start and keeps out of the battle until it notices her.
struct Lurking : OddStranger {
    Lurking() : OddStranger(4) {}
};

} // namespace

TEST_F(OddStranger, SeizesHerStrikesAndLetsGo) {
    ASSERT_TRUE(seizesHer());
    // Where it stood when it grabbed. It has to be back on this spot when it lets her go.
    const VECTOR3 from = stranger().grabsFrom;
    step();
    EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
    EXPECT_NEAR(groundDistanceToHer(root()), 1000, 3);
    EXPECT_NEAR(playerTurnTo(root()), 0, 4) << "she faces it";
    // Being pulled in costs her nothing; the damage comes with the first frame of the strike.
    EXPECT_EQ(gPlayerStatus.hp, HP);
    ASSERT_GE(framesUntilIt(STRANGER_STRIKES_HER), 20);
    step();
    EXPECT_EQ(gPlayerStatus.hp, HP - 26);
    ASSERT_GE(framesUntilIt(STRANGER_LETS_HER_GO), 30);
    step();
    EXPECT_EQ(root().coord.t[0], from.vx);
    EXPECT_EQ(root().coord.t[2], from.vz);
    ASSERT_GE(framesUntil(60, [] { return actor().mode == GAME_ACTOR_MODE_NORMAL; }), 10);
    EXPECT_GE(framesUntilIt(STRANGER_NOTICES), 0);
    EXPECT_EQ(gPlayerStatus.hp, HP - 26) << "once";
}

TEST_F(OddStranger, LetsGoSoonerWhenShePressesButtons) {
    ASSERT_TRUE(seizesHer());
    ASSERT_GE(framesUntilIt(STRANGER_STRIKES_HER), 0);
    // It takes eight presses: after seven it still holds her, the eighth ends it. Even then she
    // needs at least ten frames to be herself again.
    struggle(7);
    EXPECT_EQ(stranger().state, STRANGER_STRIKES_HER);
    struggle(1);
    EXPECT_EQ(stranger().state, STRANGER_LETS_HER_GO);
    EXPECT_GE(framesUntil(60, [] { return actor().mode == GAME_ACTOR_MODE_NORMAL; }), 10);
}

/// She is free at once, and can be seized again later.
TEST_F(OddStranger, LetsGoWhateverHappensToIt) {
    const struct {
        const char* what;
        std::function<void()> happens;
    } ROWS[] = {
        {"a graze",
         [this] {
             hitFrom(500, hits::GRAZE);
             EXPECT_EQ(stranger().state, STRANGER_FALLS);
         }},
        {"it dies of poison",
         [this] {
             enemy()->hp = 1;
             enemy()->reactionFlags |= ENEMY_REACTION_DAMAGE_OVER_TIME;
             // The next tick of the poison is due in the step below, and with one hit point left
             // it kills.
             enemy()->damageOverTimeDelay = 1;
             step();
             EXPECT_EQ(stranger().state, STRANGER_FALLS_ON_FACE);
         }},
        {"a script hides it", [] { tell(ACTOR_MESSAGE_SET_MODEL_DRAW, 0); }},
        {"a script lays it down", [] { tell(ACTOR_MESSAGE_PLAY_ANIMATION, 0); }},
        {"a command", [] { command(STRANGER_ON_PATIO, 1); }},
        {"it is removed",
         [] {
             taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_EXIT_PLACED_ACTORS, 0,
                                 0);
         }},
    };
    for (const auto& [what, happens] : ROWS) {
        SCOPED_TRACE(what);
        // 0 breaks the hold off in the frame in which the pull begins, 10 in the middle of it.
        for (const s32 heldFor : {0, 10}) {
            SCOPED_TRACE(heldFor);
            // The row before may have killed, hidden or removed the creature, so each try gets a
            // new one.
            begin();
            ASSERT_TRUE(seizesHer());
            step(heldFor);
            ASSERT_EQ(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
            happens();
            step();
            EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_NORMAL);
            // After its removal there is no creature to ask, so that is looked at first.
            EXPECT_TRUE(!creature() || !stranger().isHoldingHer());
        }
    }
}

TEST_F(OddStranger, ForgetsHerWhenSheDies) {
    ASSERT_TRUE(seizesHer());
    // The strike of 26 kills her, and the hold must end although she never gets up.
    gPlayerStatus.hp = 1;
    ASSERT_GE(framesUntilIt(STRANGER_LURKS), 20);
    step(30);
    EXPECT_FALSE(stranger().hold.isOn);
}

TEST_F(OddStranger, DodgesHerAimFromAfar) {
    // A dodge moves the creature, so each call builds the scene anew: it looks north, she stands
    // far off at the north wall.
    const auto dodgesAfter = [this](s32 herYaw) {
        root().coord.t[2] = ROOM_SOUTH + 600;
        strangerFace(creature(), stranger(), 0);
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 300, herYaw);
        becomes(STRANGER_CHASES);
        // Gives up after 13 frames, and -1 then means that it hasn't dodged.
        return framesUntilIt(STRANGER_DODGES, 13);
    };
    EXPECT_EQ(dodgesAfter(2048), 10);
    // 90 units are about 8 degrees beside it.
    EXPECT_EQ(dodgesAfter(2048 - 90), -1) << "she aims beside it";
}

TEST_F(OddStranger, FallsToTheOtherSide) {
    for (const bool isFromBehind : {false, true}) {
        SCOPED_TRACE(isFromBehind);
        becomes(STRANGER_STARES);
        // Far above its usual 180, so that no hit of this pass kills it.
        enemy()->hp = 1000;
        hitFrom(isFromBehind ? -500 : 500, hits::FELL);
        EXPECT_EQ(stranger().state, isFromBehind ? STRANGER_FALLS_ON_FACE : STRANGER_FALLS);
        ASSERT_GE(framesUntilIt(STRANGER_LIES), 15);
        const s16 rises = isFromBehind ? STRANGER_RISES_FROM_FACE : STRANGER_RISES;
        const s32 lay = framesUntil(60, [rises] { return stranger().state == rises; });
        // It lies for 20 frames and up to 7 more, with one to spare at either end.
        EXPECT_GE(lay, 19);
        EXPECT_LE(lay, 28);
        // Deep into the rising. From its back the hit still counts as falling again; from its face
        // it is a new fall, on its back as this hit comes from in front.
        step(35);
        hitFrom(500, hits::FELL);
        EXPECT_EQ(stranger().state, isFromBehind ? STRANGER_FALLS : STRANGER_FALLS_AGAIN)
            << "only from its back it falls again however late";
        ASSERT_GE(framesUntilIt(STRANGER_CHASES), 40);
    }
}

TEST_F(OddStranger, TwitchesAsItLies) {
    becomes(STRANGER_STARES);
    enemy()->hp = 1000;
    // From behind, so it lies on its face, and the clip and the rising below have to match that.
    hitFrom(-500, hits::STUN);
    ASSERT_GE(framesUntilIt(STRANGER_IS_STUNNED), 10);
    step();
    EXPECT_EQ(stranger().clips.main.clip, STRANGER_TWITCH_ON_FACE);
    ASSERT_GE(framesUntilIt(STRANGER_LIES, 3000), 100);
    EXPECT_GE(framesUntilIt(STRANGER_RISES_FROM_FACE), 0);
}

TEST_F(OddStranger, ObeysScripts) {
    EXPECT_EQ(tell(ACTOR_MESSAGE_PLAY_ANIMATION, 0), 0);
    step(300);
    EXPECT_EQ(stranger().state, STRANGER_LIES) << "until somebody wants something else";
    EXPECT_EQ(command(STRANGER_ON_PATIO, 0), 0) << "this one isn't hidden there";

    // In its corner nothing hits it. It grabs as soon as its head has found her.
    EXPECT_EQ(command(STRANGER_IN_TOILET, 2), 1);
    step();
    EXPECT_EQ(stranger().state, STRANGER_WATCHES);
    EXPECT_EQ(root().coord.t[0], -1429);
    EXPECT_EQ(root().coord.t[2], -1457);
    EXPECT_FALSE(stranger().body.body.flags & WORLD_COLLISION_BODY_PAIR_ENABLED);
    EXPECT_GE(framesUntilIt(STRANGER_ATTACKS, 60), 10);
    EXPECT_EQ(command(STRANGER_IN_TOILET, 0), 1);
    EXPECT_EQ(stranger().state, STRANGER_IS_HIDDEN);
}

/// Nothing enters its run around her, which ends with a grab when she hasn't seen it.
TEST_F(OddStranger, GrabsFromBehind) {
    for (const bool isSeen : {false, true}) {
        SCOPED_TRACE(isSeen);
        becomes(STRANGER_CIRCLES);
        const s32 frames = framesUntil(200, [isSeen] {
            stranger().counter = 0; // no wall ends it
            // Done twice on purpose: with her yaw at 0, the turn she needs is also the yaw that
            // faces it. Half a turn more, and she looks away. The condition runs in each frame, so
            // she keeps facing or ignoring it while it circles.
            placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 0);
            const s32 yaw = playerTurnTo(root()) + (isSeen ? 0 : 2048);
            placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, yaw);
            return stranger().state != STRANGER_CIRCLES;
        });
        EXPECT_GE(frames, 5);
        EXPECT_EQ(stranger().state, isSeen ? STRANGER_SLIDES : STRANGER_ATTACKS);
    }
}

TEST_F(Stalking, FollowsHerAtAWalk) {
    becomes(STRANGER_CHASES);
    step();
    EXPECT_EQ(stranger().state, STRANGER_STALKS);
    // Due north, so that its whole way shows in z.
    strangerFace(creature(), stranger(), 0);
    const s32 z = root().coord.t[2];
    step(50);
    EXPECT_NEAR(root().coord.t[2] - z, 50 * 21, 50);
    // With her in sight for so long it stops and stares.
    placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 300, 2048);
    // Keeps it from grabbing her before it has had her in sight long enough.
    stranger().grabPause = 255;
    EXPECT_GE(framesUntilIt(STRANGER_STARES), 35);
    EXPECT_GE(framesUntilIt(STRANGER_STALKS), 20);
}

TEST_F(Lurking, WakesWhenSheIsNearOrLoud) {
    // She begins the test farther away than this, and comes within it only when she is placed
    // nearer below.
    stranger().tuning.noticesWithin = 900;
    step(100);
    EXPECT_EQ(stranger().state, STRANGER_LURKS);
    EXPECT_FALSE(sceneIsBattleActive());
    const s32 z = playerActorPlace().vz;
    placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 1400);
    EXPECT_GE(framesUntilIt(STRANGER_NOTICES, 5), 0);

    // Back out of its reach, so that only the noise can wake it now.
    placePlayer(ROOM_MIDDLE_X, z);
    becomes(STRANGER_LURKS);
    TaskDesc noise = taskRow(TASK_PRIORITY_PLAYER, [](Task*) { sceneLatchActionSignal(1); });
    taskSpawnFromTable(&noise, 0, 0, nullptr);
    EXPECT_GE(framesUntilIt(STRANGER_NOTICES, 3), 0);
}
