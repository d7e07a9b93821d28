/*
 * Plays the watcher in a fixture room and checks from frame to frame how it finds her, aims,
 * fires, patrols and breaks. place sets the placement; begin leaves the room and comes back, so
 * that the creature spawns afresh from it, with her hit points at 100 and her at a given distance.
 * A test can therefore alter the placement and call begin again. The waiting helper steps frames
 * until a mode is reached, and its count is compared with the times in the weapon table.
 */
#include "actors/actor_02100/actor_02100.h"
#include "actors/beasts.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/hits_fixture.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"

#include <algorithm>

namespace {

using namespace actor_02100;

// An attack of hers, on the farthest-reaching row of distances.
constexpr s32 POWER = 0x2930A;

class Watcher : public RoomTest {
protected:
    /// On the south wall, looking to the north.
    void place(u8 variant, u8 row = 7) {
        // Row 7 gives the longest range, 8000, so the distances used below lie within it unless a
        // test passes another row.
        placeCreature(
            &gActor02100WatcherTaskDesc,
            {.variant = variant, .x = ROOM_MIDDLE_X, .y = -900, .z = ROOM_SOUTH + 100, .rowIndex = row});
    }
    void begin(s32 distance) {
        startRoom(ROOM_SECOND);
        startRoom();
        gPlayerStatus.hp = 100;
        placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 100 + distance, 2048);
        step(2);
    }
    static Work& watcher() { return workOf<Work>(creature()); }
    bool isHeard(s32 sound) const { return std::ranges::count(soundsStarted, sound) != 0; }
    s32 framesUntilIt(Mode mode, s32 most = 250) {
        return framesUntil(most, [mode] { return watcher().mode == mode; });
    }
};

} // namespace

/// Beams hurt her once, the gun hurts her again and again.
TEST_F(Watcher, FindsHerAndFires) {
    place(0);
    begin(2500);
    for (const auto& [weapon, aimsFor] : {std::pair{0, 30}, {1, 90}, {2, 30}, {3, 30}, {4, 30}}) {
        SCOPED_TRACE(weapon);
        enemy()->place->variant = static_cast<u8>(weapon);
        begin(2500);
        EXPECT_GE(framesUntilIt(FIRES), aimsFor);
        EXPECT_TRUE(sceneIsBattleActive());
        EXPECT_EQ(gPlayerStatus.hp, 100);
        EXPECT_GE(framesUntil(8, [] { return gPlayerStatus.hp < 100; }), 1);
        // The first shot has sounded during the wait above, so the count starts at 1. Beams have
        // another sound and stay at 1; the gun adds nine.
        s32 shots = 1;
        EXPECT_GE(framesUntil(60,
                              [&] {
                                  shots += isHeard(SOUND_SHOT);
                                  return watcher().mode == RECOVERS;
                              }),
                  0);
        EXPECT_EQ(shots, weapon == WEAPON_GUN ? 10 : 1);
        EXPECT_EQ(watcher().loop, 0);
        EXPECT_GE(framesUntilIt(AIMS), 90) << "again";
    }
}

// Row 0 has a range of 3000: 2500 is within it, 3200 is not. A hit does away with the range, but
// not with the need to be ahead.
TEST_F(Watcher, SeesAheadAndWithinItsRange) {
    place(0, 0);
    begin(2500);
    EXPECT_GE(framesUntilIt(AIMS, 10), 0);
    begin(3200);
    step(20);
    EXPECT_EQ(watcher().mode, WATCHES) << "too far away";
    hitCreature(hits::SHOT);
    step();
    EXPECT_EQ(watcher().mode, AIMS) << "but whoever hits it is found";
    enemy()->place->yaw = 2048;
    begin(2500);
    hitCreature(hits::SHOT);
    step(20);
    EXPECT_EQ(watcher().mode, WATCHES) << "unless he is behind it";
}

TEST_F(Watcher, DoesNotFindHerBehindACorner) {
    static WorldCollisionOccluder corner;
    corner = {.origin = {ROOM_MIDDLE_X, 0, ROOM_SOUTH + 900, 0},
              .vertices = {{-900, -2500, 0, 0}, {900, -2500, 0, 0}, {-900, 100, 0, 0}, {900, 100, 0, 0}},
              .normal = {0, 0, -4096, 0},
              .radius = 3000};
    place(0);
    begin(2500);
    ASSERT_EQ(watcher().mode, AIMS);
    begin(2500);
    worldCollisionLinkRoomOccluder(&corner);
    // It has seen her in begin already, before the wall was there, so it is put back to watching.
    actor_02100::enter(watcher(), WATCHES);
    step(5);
    hitCreature(hits::SHOT);
    step(5);
    // The lost points prove that the shot landed, so it is the wall that keeps her hidden.
    EXPECT_LT(enemy()->hp, 70);
    EXPECT_EQ(watcher().mode, WATCHES);
    worldCollisionClearOccluderList();
    EXPECT_GE(framesUntilIt(AIMS, 10), 0);
}

/// The nearer one first.
TEST_F(Watcher, FiresAtOtherCreatures) {
    // The other creature stands 1500 away and she 3400, so it is the nearer target. She is 1900
    // from it, too far to wake it.
    place(0);
    placeCreature(gActor02400Tasks, {.x = ROOM_MIDDLE_X, .z = ROOM_SOUTH + 1600});
    begin(3400);
    EXPECT_GE(framesUntil(100, [] { return enemy(1)->hp < 80; }), 30);
    EXPECT_EQ(gPlayerStatus.hp, 100);
    EXPECT_EQ(enemy(0)->hp, 70) << "its own beam does it no harm";

    begin(3400);
    // Ten frames in, it is still aiming, so the next _aim finds the target gone.
    step(10);
    enemyDestroy(enemy(1), creature(1));
    step(3);
    EXPECT_EQ(watcher().mode, RECOVERS) << "its target has gone";
    EXPECT_FALSE(watcher().atHer.flags & WORLD_COLLISION_BODY_PAIR_ENABLED);
}

TEST_F(Watcher, GoesToAndFro) {
    place(14);
    // Blinded, it keeps to its patrol: variant 14 goes 40 frames at 25, which is 1000 units, waits
    // 60 frames and returns.
    gameFlagSetNibble(GAME_FLAG_SHELTER_WATCHERS_DISABLED, 1);
    begin(2500);
    const s32 x = rootOf(creature()).coord.t[0];
    EXPECT_GE(framesUntil(60, [x] { return std::abs(rootOf(creature()).coord.t[0] - x) > 900; }), 30);
    EXPECT_GE(framesUntil(200, [x] { return std::abs(rootOf(creature()).coord.t[0] - x) < 30; }), 90);
    EXPECT_EQ(watcher().mode, WATCHES);
    gameFlagSetNibble(GAME_FLAG_SHELTER_WATCHERS_DISABLED, 0);
    EXPECT_GE(framesUntilIt(AIMS, 10), 0);
}

TEST_F(Watcher, BreaksAndPays) {
    place(0);
    begin(2500);
    hitCreature(POWER);
    step();
    EXPECT_EQ(enemy()->hp, 70) << "powers do nothing to it";
    for (s32 shots = 0; shots < 60 && !isHeard(SOUND_DIES); shots++) {
        hitCreature(hits::SHOT);
        step();
    }
    EXPECT_TRUE(isHeard(SOUND_DIES));
    step(3);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    EXPECT_EQ(gSceneCombatState.expReward, 15);
    // Longer than the 60 frames for which it lingers unseen.
    step(70);
    EXPECT_EQ(creature(), nullptr);

    begin(2500);
    gSceneCombatState.generatorDeathStarted = 1;
    step(70);
    EXPECT_EQ(creature(), nullptr) << "without its generator";
    EXPECT_EQ(gWorldCollisionEnemyAttackListHead, nullptr);
}

TEST_F(Watcher, IsNotThereWithAWrongWeapon) {
    place(49);
    begin(2500);
    EXPECT_EQ(creature(), nullptr);
}
