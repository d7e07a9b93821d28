/*
 * Places bats in a fixture's room, runs frames and checks what bites, hits, deaths and the wave
 * counter do to the bats, the player and the shared scene combat state. Creatures are placed
 * before the room starts, whether a test calls startRoom() itself or goes through begin().
 * getBitten() builds on begin() and stops at the first bite, which is where the two hold tests
 * take over. The wave test drives the scene's counter by hand, as a scene would.
 */
#include "actors/actor_03700/actor_03700.h"

#include "actors/beasts.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/hits_fixture.h"
#include "shared/grips/hold_ends_fixture.h"

namespace {

using namespace actor_03700;

constexpr u16 HANGS_THERE = 1, CONDUCTS = 10, SECOND_WAVE = 11;

/// The first attack that drives creatures off without hurting them.
s32 _repellingKey() {
    for (s32 key = 0x28000; key < 0x28080; key++) {
        if (damageGetPlayerAttackReaction(key) == DAMAGE_PLAYER_REACTION_REPEL) {
            return key;
        }
    }
    return 0x28031;
}

class Bat : public HoldEndsTest {
protected:
    void begin() {
        startRoom();
        placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z + 1200, 2048);
        step(2);
        // Far more than the bites take, so she outlives the hold, and a round mark from which the
        // first loss shows.
        gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
    }
    static BatWork& bat(s32 number = 0) { return workOf<BatWork>(creature(number)); }
    static bool isHeld() { return actor().mode == GAME_ACTOR_MODE_SCRIPTED; }
    void getBitten() {
        begin();
        // Being held isn't enough: the hold must have cost hit points too, so that a first bite is
        // already counted when this returns.
        ASSERT_GE(framesUntil(1500, [] { return isHeld() && gPlayerStatus.hp < 999; }), 0);
    }
};

} // namespace

TEST_F(Bat, BitesSixTimesAndKeepsTheOthersOff) {
    placeCreature(&gActor03700BatTaskDesc, {.y = -1500});
    placeCreature(&gActor03700BatTaskDesc, {.x = 1500, .y = -1500});
    getBitten();
    s32 lowest = 999;
    const auto isDone = [&lowest] {
        // Sampled while the frames run, so the lowest value counts and not just the one left at
        // the end.
        lowest = std::min<s32>(lowest, gPlayerStatus.hp);
        return isFree();
    };
    EXPECT_GE(framesUntil(1500, isDone), 100);
    // Six bites of 3 leave 981, with the one that getBitten() waited for among them.
    EXPECT_EQ(lowest, 999 - 6 * 3);
    // Compared as a whole, not masked: a leftover BATS_KEEP_OFF would fail here.
    EXPECT_EQ(gSceneCombatState.actor03700Flags, BATS_ARE_ALERT);
    EXPECT_EQ(bat(0).action == BAT_BITES || bat(1).action == BAT_BITES, false);
}

TEST_F(Bat, HerHoldEndsHoweverItDoes) {
    placeCreature(&gActor03700BatTaskDesc, {.y = -1500});
    const auto killAsItLeaves = [](HoldEndsTest& test) {
        EXPECT_GE(test.framesUntil(900, [] { return bat().action == BAT_LEAVES_HER; }), 0);
        test.step(2);
        hitCreature(hits::GRAZE);
        test.step(4);
        EXPECT_GE(test.framesUntil(120, isFree), 0);
        EXPECT_FALSE(gSceneCombatState.actor03700Flags & BATS_KEEP_OFF) << "no other bat would come";
    };
    endInEachWay([this] { getBitten(); },
                 {{"it is killed", [](HoldEndsTest&) { hitCreature(hits::GRAZE); }, true},
                  {"it is killed as it leaves her", killAsItLeaves, true},
                  {"it is driven off", [](HoldEndsTest&) { hitCreature(_repellingKey()); }, false}});
}

TEST_F(Bat, OnItsPerchItMindsOnlyWhatHurts) {
    placeCreature(&gActor03700BatTaskDesc,
                  {.mode = HANGS_THERE, .x = ROOM_MIDDLE_X, .y = -2200, .z = ROOM_SOUTH + 300});
    startRoom();
    placePlayer(ROOM_EAST - 300, ROOM_NORTH - 300);
    step(20);
    EXPECT_FALSE(sceneIsBattleActive());
    hitCreature(_repellingKey());
    step();
    EXPECT_EQ(bat().action, BAT_HANGS);
    // The repelling hit took nothing, so the graze below is what kills it and brings the 5
    // experience.
    EXPECT_EQ(enemy()->hp, 1);
    hitCreature(hits::GRAZE);
    step(3);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    EXPECT_EQ(gSceneCombatState.expReward, 5);
}

/// One conducts the waves, even when it is dead.
TEST_F(Bat, WavesComeAsTheOthersDie) {
    placeCreature(&gActor03700BatTaskDesc, {.mode = CONDUCTS});
    placeCreature(&gActor03700BatTaskDesc, {.mode = SECOND_WAVE, .x = 1500});
    begin();
    step(60);
    EXPECT_TRUE(creature(0)->extra.tmd->flags & TMD_HIDDEN);
    EXPECT_FALSE(sceneIsBattleActive());
    // Mode 10 needs wave 1 and mode 11 wave 2. The conductor passes wave 1 at whatever number of
    // bats, so this one write brings both.
    gSceneCombatState.actor03700Wave = 1;
    // At least 5 frames go by before a bat shows, and 30 more while it hovers.
    EXPECT_GE(framesUntil(200, [] { return bat(0).action < BAT_DIES && bat(1).action < BAT_DIES; }), 36);
    hitCreature(hits::GRAZE, 0);
    step(150);
    EXPECT_TRUE(creature(0)) << "it waits for the last";
    hitCreature(hits::GRAZE, 1);
    EXPECT_GE(framesUntil(200, [] { return !creature(0) && !creature(1); }), 60);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
}
