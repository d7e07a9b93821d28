/*
 * Plays the mad chaser in a test room frame by frame and checks its action, its task's state, her
 * hit points and the scene's combat counters. A test first places its creatures and then calls
 * begin(), which enters the room and sets her down. Placements outlast begin(), so a test may call
 * it again for a fresh start. Creatures are numbered in the order they were placed. The later
 * tests send commands as the room would, through the message that carries an ActorCommand.
 */
#include "shared/creatures/mad_chaser/mad_chaser.h"

#include "actors/beasts.h"
#include "actors/strangers.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/scripts/script.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "shared/creatures/waves/encounter_spots.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>
#include <iterator>

namespace {

using namespace mad_chaser;

class MadChaser : public RoomTest {
protected:
    static constexpr s32 Z = ROOM_SOUTH + 500;

    // A coordinate of 0 counts as not given and becomes the default, so a test cannot ask for 0
    // itself.
    void place(AreaPlacement how = {}, u8 row = 0) {
        how.x = how.x ? how.x : s16{ROOM_MIDDLE_X};
        how.z = how.z ? how.z : s16{Z};
        placeCreature(gActor04400MadChaserTaskDescs, how, row);
    }
    // Going through another room makes the test room start anew, whatever the last run left there.
    // Her distance is counted from Z, the default place of the chaser.
    void begin(s32 distance = 2700) {
        startRoom(ROOM_SECOND);
        startRoom();
        gPlayerStatus.hp = 100;
        placePlayer(ROOM_MIDDLE_X, Z + distance, 2048);
        step(2);
    }
    static Work& chaser(s32 number = 0) { return workOf<Work>(creature(number)); }
    static const MATRIX& root(s32 number = 0) { return rootOf(creature(number)).coord; }
    // The tests take a result below 0 as never reached, so a lower bound catches both an action
    // that fails to come and one that comes too early.
    s32 framesUntilIt(Action action, s32 most = 400, s32 number = 0) {
        return framesUntil(most, [=] { return chaser(number).action == action; });
    }
    // The order lives only as long as this call, so its receiver has to read it before the
    // dispatch returns.
    static void command(u16 what, u16 key = 0x2C00, s32 number = 0) {
        const ActorCommand order = {.context = {.key = key}, .command = what};
        taskMessageDispatch(creature(number), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&order), 0);
    }
    // The cooldown is cleared before each shot so that none is swallowed by the one before. Sixty
    // shots are the limit, lest a creature that takes no harm keep the loop going.
    void shootUntilDead(s32 attack) {
        for (s32 shots = 0; shots < 60 && enemy()->hp > 0; shots++) {
            chaser().hits.cooldown = 0;
            hitCreature(attack);
            step();
        }
    }
};

} // namespace

TEST_F(MadChaser, NoticesHerRunsUpAndLeaps) {
    place();
    begin();
    ASSERT_GE(framesUntilIt(NOTICES, 5), 0);
    ASSERT_GE(framesUntilIt(WALKS), 40);
    EXPECT_TRUE(sceneIsBattleActive());
    ASSERT_GE(framesUntilIt(LEAPS), 5);
    EXPECT_EQ(gPlayerStatus.hp, 100);
    EXPECT_GE(framesUntil(900, [] { return gPlayerStatus.hp < 100; }), 40);
    EXPECT_GE(framesUntilIt(WALKS), 10) << "it rebounds";
    EXPECT_EQ(root().t[1], -60);
}

TEST_F(MadChaser, SeesHerWithinThirtyFiveHundredUnits) {
    place({.x = ROOM_WEST + 400});
    begin();
    // Ten units to either side of 3500. Each case starts the room again, so the second does not
    // inherit what the first has done.
    for (const auto& [distance, action] : {std::pair{3510, IDLES}, {3490, NOTICES}}) {
        begin();
        // begin() sets her down 2700 away, near enough to be noticed, so it is put back to idling
        // before she is moved.
        chaser().enter(IDLES);
        placePlayer(root().t[0] + distance, root().t[2]);
        step(10);
        EXPECT_EQ(chaser().action, action) << distance;
    }
}

/// A text may open in the very frame of its blow.
TEST_F(MadChaser, HurtsHerOnceHoweverLongSheReads) {
    place();
    begin();
    // Stops in the last moment before the blow: the leaping body can already hit and she is within
    // 500 units, yet her 100 points are whole.
    const auto isAtHer = [] {
        constexpr s32 TOUCHES = 500;
        return chaser().leap.body.flags & WORLD_COLLISION_BODY_PAIR_ENABLED &&
               groundDistanceTo(rootOf(creature()), playerActorPlace()) < TOUCHES;
    };
    ASSERT_GE(framesUntil(900, isAtHer), 40);
    EXPECT_EQ(gPlayerStatus.hp, 100);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED;
    step(200);
    // The blow of 22 lands although the actors are paused, and it lands once in 200 frames. The 60
    // frames after the pause must not add another.
    EXPECT_EQ(gPlayerStatus.hp, 78);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    step(60);
    EXPECT_EQ(gPlayerStatus.hp, 78);
}

/// Whoever lurks comes when one cries.
TEST_F(MadChaser, CallsTheOthers) {
    place({.x = ROOM_WEST + 400});
    place({.x = ROOM_WEST + 400, .z = ROOM_NORTH - 400});
    begin();
    // In the far corner she is out of sight, so the second one still lurks and only the cry can
    // bring it.
    placePlayer(ROOM_EAST - 200, ROOM_MIDDLE_Z);
    step(5);
    ASSERT_EQ(creature(1)->state, LURKS);
    hitCreature(hits::SHOT);
    step(4);
    EXPECT_EQ(chaser(0).action, CRIES);
    EXPECT_GE(framesUntilIt(CRIES, 60, 1), 0);
    EXPECT_GE(framesUntilIt(WALKS, 400, 1), 80);
    EXPECT_FALSE(isAlarmed());
}

TEST_F(MadChaser, HangsUntilItIsHit) {
    place({.mode = 1, .y = -2500});
    begin(800);
    const s32 y = root().t[1];
    step(200);
    EXPECT_NEAR(root().t[1], y, 900) << "it sways";
    EXPECT_EQ(creature()->state, DANGLES);
    hitCreature(hits::SHOT);
    ASSERT_GE(framesUntil(100, [] { return root().t[1] == 0; }), 10);
    EXPECT_GE(framesUntilIt(WALKS, 60), 5);

    // A second run, as the first chaser has come down. This one must die where it hangs, still
    // more than 1000 units up.
    begin(800);
    shootUntilDead(hits::GRENADE);
    EXPECT_EQ(creature()->state, DIES) << "a blast kills it there";
    EXPECT_LT(root().t[1], -1000);
    step(6);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
}

TEST_F(MadChaser, AnswersHitsAndDies) {
    place();
    begin();
    ASSERT_GE(framesUntilIt(WALKS), 0);
    hitCreature(hits::FELL);
    step(2);
    EXPECT_EQ(chaser().action, IS_FELLED);
    EXPECT_GE(framesUntilIt(WALKS), 40);
    shootUntilDead(hits::SHOT);
    EXPECT_GE(framesUntil(200, [] { return gSceneCombatState.battleRefs == 0; }), 1);
    EXPECT_EQ(gSceneCombatState.bpReward, 40);
    // Its death takes at least 24 + 33 + 35 = 92 frames. The battle lets go of it and pays before
    // the body is gone.
    EXPECT_GE(framesUntil(300, [] { return !creature(); }), 24 + 33 + 35);
    EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
}

// --- What its room tells it

/// At each spot of both rooms, in each of three ways.
TEST_F(MadChaser, ComesOutWhereItsRoomSays) {
    place({.y = -2000}, 1);
    for (const u8 area : {area::ShelterB3DumpingHole, area::ShelterB3GarbageIncinerator}) {
        const s32 spots = area == area::ShelterB3DumpingHole
                              ? std::size(gShelterB3DumpingHoleEncounterSpots)
                              : std::size(gShelterB3GarbageIncineratorEncounterSpots);
        // One counter for both choices: 7 is encounter spot 2 in way 1, sent as 0x0210 with
        // COMMAND_EMERGE.
        for (s32 spot = 0; spot < spots * 3; spot++) {
            SCOPED_TRACE(testing::Message() << s32{area} << ", " << spot / 3 << ", " << spot % 3);
            begin();
            ASSERT_EQ(creature()->extra.tmd->flags, TMD_HIDDEN | TMD_NO_BUFFER);
            ASSERT_EQ(enemy()->node.state.parts.flags, WORLD_TARGET_NOT_LOCKABLE);
            command(static_cast<u16>(spot / 3 << 8 | spot % 3 << 4 | COMMAND_EMERGE));
            Task* const task = creature();
            // The task is stepped once by hand while the session names the other area, so that it
            // looks up that area's spots. The real location returns before any whole frame runs.
            const GameLocationKey here = gGameSession->location;
            gGameSession->location.stage = STAGE_SHELTER;
            gGameSession->location.area = area;
            task->callback(task);
            gGameSession->location = here;
            const EncounterSpot& from = area == area::ShelterB3DumpingHole
                                            ? gShelterB3DumpingHoleEncounterSpots[spot / 3]
                                            : gShelterB3GarbageIncineratorEncounterSpots[spot / 3];
            ASSERT_EQ(root().t[0], from.x);
            ASSERT_EQ(root().t[2], from.z);
            ASSERT_EQ(creature()->extra.tmd->flags, 0);
            ASSERT_TRUE(creature()->extra.tmd->buffer);

            ASSERT_GE(framesUntil(300, [] { return creature()->state == FIGHTS; }), 30);
            EXPECT_EQ(root().t[1], -60);
            // Yaw 0 faces along +z and 2048 along -z. Spots that face sideways are left out of
            // this check.
            const s32 ahead = (root().t[2] - from.z) * (from.yaw == 0 ? 1 : -1);
            if (from.yaw % 2048 == 0) {
                EXPECT_GT(ahead, 1500) << "into the room";
            }
            // Odd counts die and even ones leave. As there are three ways to a spot, each way
            // meets both: way 1 dies at count 1 and leaves at count 4.
            const bool stays = spot & 1;
            command(stays ? COMMAND_DIE : COMMAND_LEAVE);
            ASSERT_GE(framesUntil(300, [] { return creature()->state == DIES; }), 0);
            step(250);
            EXPECT_EQ(creature() != nullptr, stays);
            EXPECT_EQ(gSceneCombatState.battleRefs, stays) << "it was left behind";
            EXPECT_EQ(gSceneCombatState.bpReward, 0);
        }
    }
}

TEST_F(MadChaser, ObeysItsOwnCommandsAlone) {
    place();
    begin();
    // The right command under another key has to be ignored.
    command(COMMAND_VANISH, 0x2A00);
    command(0x0104); // only a plain 4 kills
    step(5);
    EXPECT_NE(creature()->state, VANISHES);
    EXPECT_NE(creature()->state, DIES);
    // Vanishing, unlike dying, is obeyed with something in the high byte.
    command(0x0103);
    step(2);
    EXPECT_EQ(creature()->state, VANISHES);
    step(40);
    EXPECT_EQ(creature(), nullptr);
    EXPECT_EQ(gSceneCombatState.battleRefs, 1) << "its room ends the battle";
}

TEST_F(MadChaser, IsPulledIntoTheRoomsRuler) {
    placeCreature(gActor02400Tasks, {.x = ROOM_WEST + 300, .z = ROOM_NORTH - 300});
    place({.x = ROOM_EAST - 800});
    begin();
    ASSERT_GE(framesUntilIt(WALKS, 400, 1), 0);
    command(COMMAND_PULL, 0x2C00, 1);
    step(2);
    ASSERT_EQ(chaser(1).action, IS_PULLED);
    EXPECT_GE(framesUntil(400, [] { return creature(1)->state == LEAVES; }), 30);
    EXPECT_EQ(gSceneCombatState.battleRefs, 1) << "the amoeba's";
    EXPECT_EQ(gSceneCombatState.bpReward, 40);
    step(40);
    EXPECT_EQ(creature(1), nullptr);

    begin();
    ASSERT_GE(framesUntilIt(WALKS, 400, 1), 0);
    command(COMMAND_PULL, 0x2C00, 1);
    step(10);
    // One point is left, so the next shot kills it in the middle of the pull, which must still run
    // to its end.
    enemy(1)->hp = 1;
    hitCreature(hits::SHOT, 1);
    step();
    EXPECT_EQ(enemy(1)->hp, 0);
    EXPECT_GE(framesUntil(400, [] { return creature(1)->state == LEAVES; }), 20) << "the dead, too";

    begin();
    enemyDestroy(enemy(0), creature(0));
    step(2);
    command(COMMAND_PULL, 0x2C00, 1);
    step(2);
    EXPECT_NE(chaser(1).action, IS_PULLED) << "there is nobody to pull it";
}

// Whatever it was doing, it must leave behind neither a collision body nor an alarm. In the run of
// 3 frames it has just been shot, which makes it cry.
TEST_F(MadChaser, CanBeRemovedAtAnyMoment) {
    place();
    for (const s32 frames : {0, 3, 60, 110, 160}) {
        begin(2000);
        if (frames == 3) {
            hitCreature(hits::SHOT);
        }
        step(frames);
        enemyDestroy(enemy(), creature());
        step(2);
        EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
        EXPECT_FALSE(isAlarmed());
    }
}
