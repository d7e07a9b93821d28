// Darro in the test room while nobody fights.
#include "actors/actor_800100/actor_800100.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/heroine/player_weapon.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "shared/moves/steering.h"
#include "stages/shelter/shelter_areas.h"

#include <cstdlib>

namespace {

using namespace actor_800100;

// Lets him live in the test room in peace and looks at what he chooses and where he ends up.
// start() comes first: he joins and gets his variant before the room starts, and two frames later
// his task must be there. Some tests then wait for his own decisions, which hang on chance and
// need long limits. Others put him into a state or set his timers by hand to reach a certain
// moment quickly. What they change in the session's location or the ripple effect they put back.
class DarroWalks : public RoomTest, protected TestCompanion {
protected:
    void start(s8 variant = 1) {
        TestCompanion::join();
        gMcSaveData[0].state.companionVariant = variant;
        startRoom();
        step(2);
        ASSERT_TRUE(he());
    }
    static Task* he() { return TestCompanion::task(); }
    static GameActor& his() { return TestCompanion::actor(); }
    static s32 distance() { return companionGetPlayerPlanarDistance(&playerActorRoot(he())); }
    // A result of 0 is a success as well: the condition held at once.
    template <typename Condition> bool stepUntil(Condition isMet, s32 framesMax = 3000) {
        return framesUntil(framesMax, isMet) >= 0;
    }
};

} // namespace

TEST_F(DarroWalks, ComesWithTheWeaponOfHisVariant) {
    constexpr struct {
        s32 weapon;
        u8 rounds;
    } WEAPONS[] = {{PLAYER_ACTOR_WEAPON_NONE, 0},
                   {PLAYER_ACTOR_WEAPON_P229, 12},
                   {PLAYER_ACTOR_WEAPON_MM1, 12},
                   {PLAYER_ACTOR_WEAPON_M950, 100},
                   {PLAYER_ACTOR_WEAPON_PYKE, 40}};
    // Variant 0 is left out; its row only keeps the index equal to the variant.
    for (s8 variant = 1; variant < COMPANION_SOLDIER_VARIANTS; variant++) {
        SCOPED_TRACE(s32{variant});
        start(variant);
        ASSERT_TRUE(his().attachmentTasks[0] && his().equipmentTasks[1]);
        const WorldCollisionBody& line = his().collisionBodies[GAME_ACTOR_BODY_WEAPON];
        // The second lowest byte of the key names the weapon: 0x20583 would give 0x05.
        EXPECT_EQ(line.key >> 8 & 0xFF, WEAPONS[variant].weapon);
        EXPECT_EQ(his().companionWork->activity.combat.attacksRemaining, WEAPONS[variant].rounds);
        EXPECT_EQ(his().weaponEffectTask != nullptr, WEAPONS[variant].weapon == PLAYER_ACTOR_WEAPON_PYKE);
        // Making his hands borrows this field for a moment, so it has to be back by now.
        EXPECT_EQ(gPlayerStatus.resourceVariant, 1) << "her costume";
    }
    // This time without start(), which would make him join again. Neither his task nor his slot
    // may be left over from the last room.
    gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, 0);
    startRoom();
    step(2);
    EXPECT_FALSE(he());
    EXPECT_FALSE(gPlayerActorTasks[1]);
}

TEST_F(DarroWalks, GoesAfterHerAndTurnsToHer) {
    start();
    placePlayer(ROOM_EAST - 500, ROOM_MIDDLE_Z + 600);
    standAt(ROOM_WEST + 500, ROOM_MIDDLE_Z, 1024);
    // Beyond 1536 he sets out with only 15 chances in 256 at each decision, hence the long limit.
    EXPECT_TRUE(stepUntil([] { return his().state == DARRO_FOLLOW; }, 20000));
    EXPECT_TRUE(stepUntil([] { return his().state == DARRO_IDLE && distance() <= 768 + 64; }));
    // The division drops the remainder, so heights from -63 to 63 pass.
    EXPECT_EQ(place().vy / 64, 0) << "on the floor";

    // Half a turn, kept within 0 to 4095: 3000 + 2048 = 5048 becomes 952.
    his().rotation.vy = static_cast<s16>((his().rotation.vy + 2048) & 4095);
    // _decide() considers turning to her only during his first few decisions, so their count
    // starts over.
    his().idleTicks = 0;
    EXPECT_TRUE(stepUntil([] { return his().state == DARRO_TURN; }));
    EXPECT_TRUE(stepUntil([] { return his().state == DARRO_IDLE; }));
    const VECTOR3 she = playerActorPlace();
    // 192 of 4096 is about 17 degrees.
    EXPECT_LE(std::abs(playerActorGetTurnToPoint(he(), &she)), 128 + 64);
}

TEST_F(DarroWalks, WalksOnWhenTheWayTakesLong) {
    start();
    placePlayer(ROOM_EAST - 500, ROOM_MIDDLE_Z);
    // The value that _decide() hands over when he sets out by himself.
    companionEnterState(he(), DARRO_FOLLOW).actionValue = 60;
    step();
    EXPECT_EQ(his().statePhase, 1);
    // One short of the 180 frames in followFrames, so the next step uses them up without a long
    // wait.
    his().stateTimer = 179;
    step();
    EXPECT_EQ(his().statePhase, 3);
    EXPECT_TRUE(stepUntil([] { return his().state != DARRO_FOLLOW || his().statePhase != 3; }));
    EXPECT_LE(distance(), 768 + 64) << "only there it ends";
}

/// In the deepest elevator hall he keeps close to her.
TEST_F(DarroWalks, KeepsCloserInTheElevatorHall) {
    for (const bool isHall : {false, true}) {
        start();
        standAt(ROOM_MIDDLE_X, ROOM_MIDDLE_Z, 0);
        // 1200 lies between the two limits of _isLeftBehind(), 1024 and 1536: too far in the hall,
        // near enough elsewhere, and no chance is involved.
        placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z + 1200);
        GameLocationKey& here = gGameSession->location;
        // A copy, while the reference above reaches into the session itself.
        const GameLocationKey before = here;
        if (isHall) {
            here.stage = STAGE_SHELTER;
            here.area = area::ShelterB3ElevatorHall;
        }
        // With the delay over, the single call of idle() below has to decide. It is called
        // directly, so that the borrowed location lasts for no more than that call.
        his().companionWork->decisionTimer = 0;
        idle(he());
        here = before;
        EXPECT_EQ(his().state == DARRO_FOLLOW, isHall);
    }
}

TEST_F(DarroWalks, FindsAWayOutOfACorner) {
    start();
    placePlayer(ROOM_EAST - 400, ROOM_SOUTH + 400);
    standAt(ROOM_WEST + 500, ROOM_NORTH - 500, 3072); // he looks at the west wall
    // Gives the probe time to meet the wall from his new place; follow() turns to the scan only
    // when something is ahead.
    step(2);
    companionEnterState(he(), DARRO_FOLLOW);
    step();
    ASSERT_EQ(his().state, DARRO_SCAN);
    // Two frames more than the directions need.
    step(34);
    EXPECT_GT(his().statePhase, 0) << "32 directions, one a frame";
    EXPECT_TRUE(stepUntil([] { return his().state == DARRO_IDLE; }));
    EXPECT_GT(groundDistanceTo(playerActorRoot(he()), {ROOM_WEST + 500, 0, ROOM_NORTH - 500}), 400);
}

TEST_F(DarroWalks, IsPutBackWhenHeFallsTooFar) {
    start();
    const VECTOR3 before = place();
    GfxCoord& root = playerActorRoot(he());
    root.coord.t[0] += 300;
    // Y grows downward, so this lifts him 600 above the floor and, with the line before, 300
    // aside. That X is exactly the old one afterwards shows that he was put back and didn't just
    // drop.
    root.coord.t[1] -= 600;
    step();
    EXPECT_EQ(place().vx, before.vx);
    EXPECT_NEAR(place().vy, before.vy, 16);
}

TEST_F(DarroWalks, DoesNotHangInTheAirOnAWayDown) {
    start();
    // Half the height of the test before: from here he has to be down within four frames.
    playerActorRoot(he()).coord.t[1] -= 300;
    step(4);
    EXPECT_NEAR(place().vy, 0, 16);
}

/// Four seconds long, a ring every ten frames; each lives for 32.
TEST_F(DarroWalks, DripsAfterAStepIntoWater) {
    start();
    const WorldCollisionFootstepSounds water = {.walk = 0x10000025};
    for (s32 i = 0; i < 8; i++) {
        surfaces()[i].footstepSounds = &water;
    }
    gRoomEffectWaterRippleId = EffectRow::waterRippleTask;
    placePlayer(ROOM_EAST - 500, ROOM_MIDDLE_Z);
    companionEnterState(he(), DARRO_FOLLOW).actionValue = 60;
    EXPECT_TRUE(stepUntil([] { return his().effectTimer.waterDripTicks > 0; }, 60));
    // He has to stand still from now on, since another step would start the dripping anew. The
    // long delay keeps him from a decision during the 155 frames that follow.
    companionEnterIdle(he(), 0);
    his().companionWork->decisionTimer = 300;
    step(110);
    // With a ring every 10 frames and 32 frames of life, three or four are there at once.
    EXPECT_NEAR(effectsLiving(gRoomEffectWaterRippleId), 3, 1);
    // The last ring rises 110 frames after the step and is gone by 142; 155 have passed now.
    step(45);
    EXPECT_EQ(effectsLiving(gRoomEffectWaterRippleId), 0);
    gRoomEffectWaterRippleId = 0;
}

TEST_F(DarroWalks, MovesEyesAndMouthApart) {
    start();
    constexpr s32 BLINK = 3, MOUTH_OPENS = 4;
    for (const s32 sequence : {BLINK, MOUTH_OPENS}) {
        // Both are sent before a frame passes, so the two have to run side by side, each with its
        // own counter.
        taskMessageDispatch(he(), GAME_ACTOR_MESSAGE_SET_TEXTURE_SEQUENCE, sequence, 0);
    }
    s32 eyes = 0, mouth = 0;
    for (s32 frame = 0; frame < 60; frame++) {
        step();
        eyes += his().textureSequenceA != 0;
        mouth += his().textureSequenceB != 0;
    }
    // Five pictures of 4 frames each for the eyes, one of 8 for the mouth, as _gFace times them.
    EXPECT_EQ(eyes, 5 * 4);
    EXPECT_EQ(mouth, 8);
}

/// Scripts send him what they send the heroine. What he can't do changes nothing, and nobody waits for it.
TEST_F(DarroWalks, AnswersEveryRequest) {
    start();
    const VECTOR3 goal = {ROOM_MIDDLE_X + 300, 0, ROOM_MIDDLE_Z + 500};
    // Running comes last, so that he stands at the goal when the loop ends. It is also the only
    // request here that takes a place, passed as a word, and that changes his mode.
    for (const s32 message : {GAME_ACTOR_MESSAGE_CLIMB_STAIRS, GAME_ACTOR_MESSAGE_WALK_STEPS,
                              PLAYER_ACTOR_MESSAGE_ENTER_SCRIPTED_PRESENTATION,
                              GAME_ACTOR_MESSAGE_SET_RUN_MOVEMENT, GAME_ACTOR_MESSAGE_RUN_TO}) {
        SCOPED_TRACE(message);
        const bool runs = message == GAME_ACTOR_MESSAGE_RUN_TO;
        EXPECT_EQ(taskMessageDispatch(he(), message, runs ? taskMessageWord(&goal) : 1, 0), 0);
        EXPECT_EQ(his().mode == GAME_ACTOR_MODE_SCRIPTED, runs);
        // For the requests without effect the answer has to be no as well, or a script would wait
        // forever.
        EXPECT_TRUE(stepUntil(
            [] { return !taskMessageDispatch(he(), GAME_ACTOR_MESSAGE_IS_SCRIPTED_MOTION_PENDING, 0, 0); },
            200));
    }
    EXPECT_LT(groundDistanceTo(playerActorRoot(he()), goal), 150);
}

/// A script waits until he has arrived.
TEST_F(DarroWalks, TellsWhetherHeIsStillOnHisWay) {
    start();
    const ActorTransform goal = {.pos = {ROOM_MIDDLE_X, 0, ROOM_MIDDLE_Z - 500}};
    taskMessageDispatch(he(), GAME_ACTOR_MESSAGE_MOVE_TO, taskMessageWord(&goal), 0);
    const auto isOnHisWay = [] {
        return taskMessageDispatch(he(), GAME_ACTOR_MESSAGE_IS_SCRIPTED_MOTION_PENDING, 0, 0) != 0;
    };
    // Asked before a frame has passed: a script may do so right after its request and must not go
    // on too early.
    EXPECT_TRUE(isOnHisWay());
    EXPECT_TRUE(stepUntil([isOnHisWay] { return !isOnHisWay(); }, 300));
    EXPECT_LT(groundDistanceTo(playerActorRoot(he()), {goal.pos.vx, 0, goal.pos.vz}), 150);
}
