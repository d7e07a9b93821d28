// The incinerator's glutton as she meets it: from the gate to the lift, and all ways in which that ends.
#include "gameplay/combat/combat.h"
#include "gameplay/combat/hits_fixture.h"
#include "main/memory/place_in.h"
#include "main/tasks/session.h"
#include "rooms/shelter_b3_garbage_incinerator/garbage_incinerator.h"
#include "shared/creatures/glutton/glutton.h"
#include "shared/creatures/glutton/glutton_fighter_fixture.h"
#include "shared/kit/creature.h"
#include "shared/kit/joints.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/player_fixture.h"

using namespace glutton;
using namespace garbage_incinerator;

namespace {

// Plays whole fights in the running game and checks how the room, the battle and the rewards stand
// afterwards. The fixture starts a new game in the room, while beginAnew clears the room's
// progress and comes back by way of another room, so that one test can go through several endings.
// The first two tests cover the sinking lift and death in either place; the others put the heroine
// at measured distances to check swallowing and pinning. Some write straight into hp, state or
// contacts, to reach a case without playing up to it.
constexpr GameLocationKey FIGHT = placeIn(STAGE_SHELTER, area::ShelterB3GarbageIncinerator,
                                          {.view = 2, .warp = 3, .variant = VARIANT_GLUTTON_ALONE});

class IncineratorGlutton : public GluttonFighter {
protected:
    IncineratorGlutton() {
        startProgramWithBothDiscs();
        newGame(
            placeIn(STAGE_SHELTER, area::ShelterB3GarbageIncinerator, {.view = 2, .warp = 3, .variant = 10}));
    }

    // Points into the live coordinates, so each call and each read shows where it is now.
    static const s32* itsPlace() { return rootOf(it()).coord.t; }
    /// A new run of the room, as after a visit elsewhere.
    void beginAnew() {
        // The room's progress lives in the session and outlasts leaving it, so it is cleared by
        // hand before she goes in again.
        for (u8* const phase : {&gGameSession->incineratorDescentPhase, &gGameSession->incineratorExitPhase,
                                &gGameSession->incineratorRoomGroup, &gGameSession->skipEventIntro}) {
            *phase = 0;
        }
        gGameSession->enemyCullZone = 0;
        // The detour makes the game unload the room. Entering FIGHT then builds it and the glutton
        // afresh.
        enter(placeIn(STAGE_SHELTER, area::ShelterB1ElevatorHall, {.view = 7, .warp = 4}));
        enter(FIGHT);
    }

    /// Past whatever is said.
    bool watchUntilItBurns() {
        // Burning alone isn't enough: the scene may still hold her. The test waits until she can
        // walk as well, pressing the button to get past the text.
        return pressUntil(
            PAD_CROSS, [] { return burns() && gGameSession->sceneClock > 0 && mayWalk(); }, 100);
    }
};

TEST_F(IncineratorGlutton, DrivesHerToThePitAndSinks) {
    // The second round shows that nothing of the first ending is left after beginAnew.
    for (const s32 time : {1, 2}) {
        SCOPED_TRACE(time);
        ASSERT_TRUE(bringItDown());
        EXPECT_EQ(itsPlace()[1], 2000);
        // On the lift she is held at z = -21200 or lower, beyond the pit, so she doesn't sink with
        // it.
        EXPECT_LE(place()[2], -21000) << "it has left her above";
        // It has sunk alive, so the battle is still on until the switch is used.
        EXPECT_TRUE(sceneIsBattleActive());

        goTo(17200, -22300); // the exit switch
        EXPECT_TRUE(watchUntilItBurns());
        EXPECT_EQ(gGameSession->location.roomState, STATE_PIT_IS_SHUT);
        EXPECT_EQ(gGameSession->incineratorExitPhase, EXIT_IS_SHUT);
        EXPECT_TRUE(holdUntil(0, [] { return !sceneIsBattleActive(); }));
        EXPECT_TRUE(goTo(14000, -24500)) << "she can walk";
        EXPECT_TRUE(goTo(14000, -13000)) << "over the doors";
        beginAnew();
    }
}

TEST_F(IncineratorGlutton, MeltsWhereItDies) {
    // Either ending comes after the other once, so leftovers of one would show in the next.
    for (const bool isOnLift : {false, true, false}) {
        SCOPED_TRACE(isOnLift ? "on the lift" : "on its way");
        // Read after the glutton has appeared and been paid for. Its death must add nothing to
        // this.
        const s32 exp = gSceneCombatState.expReward;
        ASSERT_TRUE(isOnLift ? bringItDown() : stayNear(14000, -8500, hasCome(1)));
        EXPECT_EQ(gSceneCombatState.expReward, exp) << "it has paid when it appeared";
        // The next _judge sees this and starts the dying, with no need for a hit.
        enemy().hp = 0;
        EXPECT_TRUE(watchUntilItBurns());
        EXPECT_EQ(gGameSession->location.roomState, isOnLift ? 6 : 4);
        EXPECT_TRUE(holdUntil(0, [] { return !sceneIsBattleActive(); }));
        EXPECT_EQ(gSceneCombatState.battleRefs, 0);
        EXPECT_TRUE(goTo(14000, isOnLift ? -24500 : -10500)) << "she can walk";
        if (isOnLift) {
            constexpr s32 DOORS_CLOSE_FOR = 700;
            goTo(17200, -22300);
            // After a death on the lift the exit has to shut within 700 frames of using the
            // switch.
            EXPECT_TRUE(holdUntil(
                0, [] { return gGameSession->incineratorExitPhase == EXIT_IS_SHUT; }, DOORS_CLOSE_FOR));
            EXPECT_TRUE(goTo(14000, -13000)) << "over the doors";
        }
        beginAnew();
    }
}

/// At 1199 units from its mouth she is lost, at 1200 not yet.
TEST_F(IncineratorGlutton, SwallowsOnlyWhoIsNear) {
    const auto breathesIn = [] { return work().state == BREATHES && work().cues[1] == 11; };
    // The nearer distance comes last because it ends with her being swallowed and killed. Both
    // keep some room around 1200, since two frames pass before the check.
    for (const s32 distance : {1260, 1100}) {
        SCOPED_TRACE(distance);
        ASSERT_TRUE(stayNear(14000, -4400, breathesIn));
        const VECTOR3 mouth = jointPlace(partOf(it(), MOUTH));
        s32* const her = rootOf(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)).coord.t;
        her[0] = mouth.vx + distance;
        // With the same z as the mouth, the distance along the floor is just the one added to x.
        her[2] = mouth.vz;
        hold(0, 2);
        EXPECT_EQ(work().state == HOLDS_HER, distance < 1200);
    }
    EXPECT_TRUE(holdUntil(0, [] { return gPlayerStatus.hp <= 0; }));
    // She has lost, so it must still be alive.
    EXPECT_GT(enemy().hp, 0);
}

/// What its limb pins gets free, whatever it does meanwhile.
TEST_F(IncineratorGlutton, PinsHerOnlyForAWhile) {
    ASSERT_TRUE(stayNear(14000, -4400, [] { return work().phase == 1 && work().state == CHOOSES; }));
    s32* const her = rootOf(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)).coord.t;
    // In CHOOSES the wall stands 3400 ahead of it, so at 4600 she isn't pushed away.
    her[0] = itsPlace()[0] + 4600;
    her[2] = itsPlace()[2];
    // Fewer than the 40 frames it waits in CHOOSES, so it hasn't picked an attack of its own yet.
    hold(0, 20); // it looks at her
    becomeAnew(work(), SWIPES);
    ASSERT_TRUE(holdUntil(
        0, [] { return work().hold.isOn; }, 100));
    EXPECT_LT(gPlayerStatus.hp, gPlayerStatus.hpMax);
    // Taken out of SWIPES while it holds her: the hold must run out without that state's step.
    become(work(), STANDS);
    EXPECT_TRUE(holdUntil(0, [] { return !work().hold.isOn; }));
    hold(0, 300);
    press(PAD_CIRCLE); // she lowers her weapon
    EXPECT_TRUE(goTo(14000, -2500)) << "she is free";
    const s16 before = enemy().hp;
    // Writes a shot into the right leg's contacts instead of aiming one. The hp must fall, so it
    // can still be hurt after the hold.
    WorldCollisionContact& contact = work().hits[HIT_RIGHT_LEG].contacts[0];
    contact.flags |= WORLD_COLLISION_CONTACT_USED;
    contact.key = hits::SHOT;
    hold(0);
    EXPECT_LT(enemy().hp, before);
}

} // namespace
