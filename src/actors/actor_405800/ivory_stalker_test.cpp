// What only the ivory stalker does: it is like glass, knows one place, bites her from behind, and leaves her
// alone at that place's end.
#include "actors/actor_405800/actor_405800.h"
#include "actors/actor_405800/ivory_stalker_fixture.h"
#include "actors/beasts.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/effects/effect_fixture.h"
#include "main/models/angles.h"
#include "shared/grips/hold_ends_fixture.h"

namespace {

using namespace actor_405800;

// A hit and the answer expected of it, with values on both sides of each limit.
struct Wound {
    s32 damage;
    s32 reaction;
    HitAnswer answer;
};

struct Death {
    const char* name;
    bool isOnCeiling;
    s32 attack;
    s16 lastClip; // 0 when it bursts
};

// Its helpers build on one another: begin lets it spawn and wait, climb goes on from there by the
// natural way, and beginToHunt skips the waking. seizeHer starts from beginToHunt and forces the
// grip.
class IvoryStalker : public HoldEndsTest {
protected:
    IvoryStalker() {
        placeCreature(&gTestRoomIvoryStalker);
        // Must equal the presses of its bite in _gKind.
        pressesToGetFree = 24;
    }

    static Work& ivory() { return workOf<Work>(creature()); }
    static VECTOR3 place() { return placeOf(rootOf(creature()).coord); }

    /// It waits in the south and faces north, where she is.
    void begin(s32 herYaw = FACING_SOUTH) {
        // Going out and in again spawns it afresh, so that a test may call this several times in a
        // loop.
        startRoom(ROOM_SECOND);
        startRoom();
        gPlayerStatus.hp = gPlayerStatus.hpMax = 500;
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 500, herYaw);
        step(2);
    }
    /// It walks on the floor, and doesn't attack yet.
    void beginToHunt(s32 herYaw = FACING_SOUTH) {
        begin(herYaw);
        ivory().enter(WALKS);
        // Skipping the waking also skips its start of the battle, which therefore follows here:
        // with an idle battle _findTarget would never send it back. The pause keeps the first step
        // free of attacks.
        ivory().pause = 2;
        sceneEngageBattle();
        step();
    }
    void climb() {
        begin();
        // The lower limit does double work: the climb must happen, and must take at least 17
        // frames.
        ASSERT_GE(framesUntil(100, [] { return ivory().isOnCeiling; }), 17);
    }
    void seizeHer() {
        beginToHunt(FACING_NORTH);
        // She faces north like the stalker, with her back to it, and 600 is well inside its reach.
        // Entering SEIZES by hand spares the test the random draw.
        placePlayer(place().vx, place().vz + 600, FACING_NORTH);
        ivory().enter(SEIZES);
        ASSERT_GE(framesUntil(10, [] { return !isFree(); }), 1);
    }
    void hit(s32 key) {
        // Without this a second hit soon after another could be lost to the cooldown.
        ivory().hits.cooldown = 0;
        hitCreature(key);
        step();
    }
};

} // namespace

TEST_F(IvoryStalker, KnowsOnePlace) {
    startRoom(ROOM_SECOND);
    // The constructor has placed the row made for this room. This one is the game's own, whose
    // ground is elsewhere, so it must destroy itself: slot 0 is filled and slot 1 empty.
    placeCreature(&gActor405800IvoryStalkerTaskDesc);
    startRoom();
    step(2);
    EXPECT_TRUE(creature(0));
    EXPECT_FALSE(creature(1));

    const VECTOR3 first = place();
    startRoom(ROOM_SECOND);
    // By warp 2 it takes the second arrival.
    startRoom(ROOM_FIRST, 2);
    step(2);
    EXPECT_GT(distanceBetween(place(), first), 1000) << "away from the way that she has come in by";
}

TEST_F(IvoryStalker, TakesShapeAndClimbs) {
    begin();
    EXPECT_TRUE(enemy()->node.state.parts.flags & WORLD_TARGET_NOT_LOCKABLE);
    EXPECT_EQ(ivory().cloak.solid, 0);
    ASSERT_GE(framesUntil(100, [] { return ivory().cloak.solid == 4096; }), 10);
    EXPECT_FALSE(enemy()->node.state.parts.flags & WORLD_TARGET_NOT_LOCKABLE);
    EXPECT_TRUE(sceneIsBattleActive());
    ASSERT_GE(framesUntil(100, [] { return ivory().behavior == WALKS; }), 0);
    EXPECT_EQ(place().vy, -2500);
    // Longer than the 200 frames waited for, so that no attack shows it again while it turns to
    // glass.
    ivory().pause = 400;
    EXPECT_GE(framesUntil(200, [] { return ivory().cloak.solid == 0; }), 17);
    EXPECT_TRUE(enemy()->node.state.parts.flags & WORLD_TARGET_NOT_LOCKABLE);
}

TEST_F(IvoryStalker, SeizesHerFromBehindOnly) {
    for (const s32 herYaw : {FACING_NORTH, FACING_SOUTH, FACING_EAST}) {
        beginToHunt(herYaw);
        bool hasSeized = false;
        // Six of 16 draws try to seize, so 150 frames without one mean that her direction forbids
        // it.
        for (s32 frame = 0; frame != 150; frame++) {
            // 1700 lies between the 1600 of its blades and the 2000 of its grip. She is placed
            // anew each frame because it walks on.
            placePlayer(place().vx, place().vz + 1700, herYaw); // too far for its blades
            ivory().angles.vy = 0;
            // Never lets the pause run out, so that it can't leap to the ceiling instead.
            ivory().climbPause = 2;
            step();
            hasSeized |= ivory().behavior == SEIZES;
            if (hasSeized) {
                break;
            }
        }
        EXPECT_EQ(hasSeized, herYaw == FACING_NORTH) << herYaw;
    }
}

TEST_F(IvoryStalker, LetsHerGoHoweverItEnds) {
    endInEachWay([this] { seizeHer(); },
                 {{"it has bitten often enough",
                   [this](auto&) {
                       const s16 hp = gPlayerStatus.hp;
                       // Four rounds of at least 85 frames each, 340 in all, and more than 72 hit
                       // points lost meanwhile.
                       EXPECT_GE(framesUntil(500, [] { return ivory().rounds == 4; }), 4 * 85);
                       EXPECT_LT(gPlayerStatus.hp, hp - 72);
                   },
                   false},
                  {"it is killed",
                   [this](auto&) {
                       hit(hits::DEADLY);
                       EXPECT_GE(framesUntil(100, isFree), 30);
                       EXPECT_LT(place().vz, playerActorPlace().vz) << "it has hopped off her back";
                       EXPECT_GE(framesUntil(600, [] { return !creature(); }), 300);
                   },
                   true}});
}

TEST_F(IvoryStalker, KillsHerInItsGrip) {
    seizeHer();
    // The next bite is sure to kill her. Sixty frames later she must still be held: her death
    // doesn't open the grip.
    gPlayerStatus.hp = 1;
    EXPECT_GE(framesUntil(60, [] { return gPlayerStatus.hp <= 0; }), 0);
    step(60);
    EXPECT_FALSE(isFree());
}

TEST_F(IvoryStalker, LeavesHerAloneAtTheFarEnd) {
    beginToHunt();
    // 100 beyond farEnd, and with the battle on. It must neither attack nor climb for 300 frames,
    // and ends west of the middle, where it started, on its way back.
    placePlayer(ROOM_EAST - 300, ROOM_MIDDLE_Z, 3072);
    for (s32 frame = 0; frame != 300; frame++) {
        step();
        ASSERT_EQ(ivory().behavior, WALKS) << frame;
    }
    EXPECT_LT(place().vx, ROOM_MIDDLE_X);
}

TEST_F(IvoryStalker, StaysOnTheFloorWhereTheCeilingEnds) {
    climb();
    // 50 past ceilingEnds while it hangs there, so that the next walking frame must drop it.
    rootOf(creature()).coord.t[0] = ROOM_EAST - 1250;
    ASSERT_GE(framesUntil(200, [] { return ivory().behavior == DROPS; }), 0);
    ASSERT_GE(framesUntil(200, [] { return ivory().behavior == WALKS; }), 45);
    EXPECT_EQ(place().vy, 0);
}

TEST_F(IvoryStalker, FeelsOnlyHeavyHits) {
    constexpr Wound WOUNDS[] = {{119, 0, ANSWER_NONE},   {120, 0, ANSWER_FLINCH}, {179, 0, ANSWER_FLINCH},
                                {180, 0, ANSWER_RECOIL}, {1, 5, ANSWER_RECOIL},   {1, 6, ANSWER_BLAST},
                                {1, 8, ANSWER_STUN}};
    begin();
    for (const Wound& wound : WOUNDS) {
        const CreatureHit hit = {.damage = wound.damage, .reaction = wound.reaction};
        EXPECT_EQ(ivory().rules->answerTo(enemy(), ivory(), hit), wound.answer)
            << wound.damage << ", " << wound.reaction;
    }
    // The stunning row stands last in WOUNDS and has left a short stun behind; the frames below
    // measure that one. A row moved behind it wouldn't change this, but dropping it would.
    ivory().answer = ANSWER_STUN;
    ivory().enter(IS_STUNNED);
    step(21);
    EXPECT_EQ(ivory().clips.clip, CLIP_STUN);
    step(2);
    EXPECT_EQ(ivory().clips.clip, CLIP_RECOVER) << "only for a moment";
}

TEST_F(IvoryStalker, DiesOnceWhereverItIs) {
    constexpr Death DEATHS[] = {{"on the floor", false, hits::DEADLY, CLIP_KNOCKDOWN},
                                {"on the ceiling", true, hits::DEADLY, CLIP_DIE_AFTER_FALL},
                                {"by a blast", false, hits::GRENADE, 0},
                                {"by a blast on the ceiling", true, hits::GRENADE, 0}};
    for (const Death& death : DEATHS) {
        SCOPED_TRACE(death.name);
        if (death.isOnCeiling) {
            climb();
        } else {
            beginToHunt();
        }
        // Cleared for each death, so that 600 afterwards proves that the reward was given once and
        // not twice.
        gSceneCombatState.expReward = 0;
        // One point left makes either attack deadly, and only the kind of attack decides between
        // falling and bursting.
        enemy()->hp = 1;
        hit(death.attack);
        if (death.lastClip) {
            ASSERT_GE(framesUntil(150, [&] { return ivory().clips.clip == death.lastClip; }), 0);
            EXPECT_EQ(place().vy, 0);
            ASSERT_GE(framesUntil(150, [] { return ivory().cloak.glass == 0; }), 24) << "one sees it";
            ASSERT_GE(framesUntil(150, [] { return ivory().cloak.glass > 200; }), 20) << "it turns to glass";
        } else {
            // As many as _gPieces has entries.
            EXPECT_GE(framesUntil(5, [] { return effectsLiving(EFFECT_BODY_CHUNK) == 4; }), 0);
        }
        EXPECT_GE(framesUntil(600, [] { return !creature(); }), 300);
        EXPECT_EQ(gSceneCombatState.expReward, 600);
        // A reference left over would keep the battle going after its death.
        EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    }
}
