// What only the gray stalker does: it goes its own way over the ceiling, picks her up from there, and plays a
// scene.
#include "actors/actor_400500/actor_400500.h"
#include "actors/actor_400500/gray_stalker_fixture.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "shared/grips/hold_ends_fixture.h"

namespace {

using namespace actor_400500;

constexpr s16 LINE_X = ROOM_EAST - 1300, LINE_Z = ROOM_SOUTH + 700, CEILING = -3000;

// One way to die: where it is, what it is doing, what hits it, and the clip its body must end in.
struct Death {
    const char* name;
    bool isOnCeiling;
    State state;
    s32 attack;
    s16 lastClip; // 0 when it bursts
};

// Tests put it into a state with enter, run frames, and bound the frame counts from both sides, so
// that a phase which is skipped fails as surely as one which never ends.
class GrayStalker : public HoldEndsTest {
protected:
    GrayStalker() { placeCreature(&gTestRoomGrayStalker); }

    static Work& gray() { return workOf<Work>(creature()); }
    static VECTOR3 place() { return placeOf(rootOf(creature()).coord); }
    // Reads the first sphere of that blade only, and takes its body pair flag as the sign that the
    // blade can hurt.
    static bool hurts(Side side) {
        return gray().blades[side].spheres[0].flags & WORLD_COLLISION_BODY_PAIR_ENABLED;
    }

    /// It hangs in the corner and looks north. She is too far for it.
    void begin() {
        startRoom(ROOM_SECOND);
        startRoom();
        gPlayerStatus.hp = gPlayerStatus.hpMax = 500;
        step(2);
        placePlayer(LINE_X + 700, ROOM_NORTH - 100, 2048);
        // The room has set it down in the middle of the southern arm. Moving x onto the other line
        // puts it in the corner, and yaw 0 is north. The step after that runs one frame from the
        // new place before a test changes anything.
        rootOf(creature()).coord.t[0] = LINE_X;
        gray().angles.vy = 0;
        step();
    }
    // Height, flag and roll have to change together: on the ceiling it hangs with half a turn of
    // roll, which would leave it upside down on the floor.
    void beginOnFloor() {
        begin();
        rootOf(creature()).coord.t[1] = 0;
        gray().isOnCeiling = false;
        gray().angles.vz = 0;
    }
    // Clears the cooldown first, so that a hit counts even right after another one, then runs the
    // frame that deals with it.
    void hit(s32 key) {
        gray().hits.cooldown = 0;
        hitCreature(key);
        step();
    }
    // Enters the grab directly instead of waiting for it to choose one. She stands 1000 ahead on
    // its line, and has to lose control within 10 frames but not before the 6th.
    void pickHerUp() {
        begin();
        placePlayer(LINE_X, LINE_Z + 1000, 2048);
        gray().enter(GRABS);
        ASSERT_GE(framesUntil(10, [] { return !isFree(); }), 6);
    }
    // Speaks to it as a room does, by message. The message carries the address of a command that
    // lives only for this call.
    static void tell(u16 number) {
        const ActorCommand command = {.command = number};
        taskMessageDispatch(creature(), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&command), 0);
    }
};

} // namespace

TEST_F(GrayStalker, GoesRoundTheCornerUnderTheCeiling) {
    startRoom(); // in the southern arm
    step(2);
    placePlayer(LINE_X + 700, ROOM_NORTH - 100);
    gray().enter(CRAWLS);
    // The 60 frames rule out a jump: it has to crawl east along the arm, turn at the corner and go
    // on north.
    ASSERT_GE(framesUntil(600, [] { return gray().zone == ZONE_ALONG_Z; }), 60);
    EXPECT_EQ(place().vy, CEILING);
    // Exactly equal, because each frame in which it crawls pins the coordinate across its way to
    // the line.
    EXPECT_EQ(place().vx, LINE_X);
    EXPECT_EQ(gray().angles.vy, 0);
}

// No attack is tried while her zone is the niche, so its state has to stay the same in each of the
// 400 frames.
TEST_F(GrayStalker, LeavesHerAloneInTheNiche) {
    begin();
    placePlayer(ROOM_WEST + 600, ROOM_NORTH - 600);
    gray().enter(CRAWLS);
    for (s32 frame = 0; frame != 400; frame++) {
        step();
        ASSERT_EQ(gray().state, CRAWLS) << frame;
    }
}

TEST_F(GrayStalker, LetsHerGoHoweverItEnds) {
    endInEachWay([this] { pickHerUp(); },
                 {{"it has squeezed her",
                   [this](auto&) {
                       const s16 hp = gPlayerStatus.hp;
                       // The hold must last at least 30 frames and cost her more than 10 hit
                       // points: from 500, fewer than 490 may be left.
                       EXPECT_GE(framesUntil(200, [] { return gray().holdPhase == SHE_GETS_UP; }), 30);
                       EXPECT_LT(gPlayerStatus.hp, hp - 10);
                   },
                   false},
                  {"it is killed", [this](auto&) { hit(hits::DEADLY); }, false}});
}

TEST_F(GrayStalker, PicksUpNobodyDead) {
    begin();
    placePlayer(LINE_X, LINE_Z + 1000);
    gray().enter(GRABS);
    // She dies after the grab has begun but before it closes. A living player is held by the 10th
    // frame, so 12 frames are enough to show that nobody was picked up.
    gPlayerStatus.hp = 0;
    step(12);
    EXPECT_EQ(gray().holdPhase, HOLDS_NOBODY);
}

TEST_F(GrayStalker, KillsHerInItsArms) {
    pickHerUp();
    // One hit point is left, so the next squeeze kills her. It may not come in the first 20
    // frames, and control must still be gone 60 frames after the hold has turned to her death.
    gPlayerStatus.hp = 1;
    EXPECT_GE(framesUntil(60, [] { return gPlayerStatus.hp <= 0; }), 20);
    EXPECT_GE(framesUntil(60, [] { return gray().holdPhase == SHE_DIES; }), 0);
    step(60);
    EXPECT_FALSE(isFree());
}

TEST_F(GrayStalker, DiesOnceWhereverItIs) {
    // What counts is where it is after 12 frames in the state. A drop begun on the ceiling ends in
    // the floor's clip, and a leap begun on the floor ends in the clip that follows a fall.
    constexpr Death DEATHS[] = {
        {"on the floor", false, CRAWLS, hits::DEADLY, CLIP_KNOCKDOWN},
        {"on the ceiling", true, CRAWLS, hits::DEADLY, CLIP_DIE_AFTER_FALL},
        {"as it strikes", true, STRIKES_FROM_CEILING, hits::DEADLY, CLIP_DIE_AFTER_FALL},
        {"as it waits", true, WAITS, hits::DEADLY, CLIP_DIE_AFTER_FALL},
        {"as it drops", true, DROPS, hits::DEADLY, CLIP_KNOCKDOWN},
        {"as it leaps up", false, LEAPS_UP, hits::DEADLY, CLIP_DIE_AFTER_FALL},
        {"by a blast", false, CRAWLS, hits::GRENADE, 0},
        {"by a blast on the ceiling", true, CRAWLS, hits::GRENADE, 0},
    };
    for (const Death& death : DEATHS) {
        SCOPED_TRACE(death.name);
        // Each death sets this flag to 1. Without clearing it, the check at the end would pass on
        // what the case before left behind.
        gameFlagSetNibble(GAME_FLAG_GRAY_STALKER_DEFEATED, 0);
        if (death.isOnCeiling) {
            begin();
        } else {
            beginOnFloor();
        }
        gray().enter(death.state);
        step(12);
        // Starts from 0, so that the 500 below belongs to this death alone.
        gSceneCombatState.expReward = 0;
        enemy()->hp = 1;
        hit(death.attack);
        if (death.lastClip) {
            ASSERT_GE(framesUntil(200, [] { return creature()->state == TASK_DIES; }), 0);
            step();
            EXPECT_EQ(gray().clips.clip, death.lastClip);
            EXPECT_EQ(place().vy, 0);
        } else {
            // A blast leaves no body to play a clip. Three chunks must be flying within 6 frames
            // instead.
            EXPECT_GE(framesUntil(6, [] { return effectsLiving(EFFECT_BODY_CHUNK) == 3; }), 0);
        }
        // Burst or whole, the task stays for at least 290 frames before it is gone, and by then
        // the battle may hold no reference any more.
        EXPECT_GE(framesUntil(600, [] { return !creature(); }), 290);
        EXPECT_EQ(gSceneCombatState.expReward, 500);
        EXPECT_EQ(gSceneCombatState.battleRefs, 0);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_GRAY_STALKER_DEFEATED), 1);
    }
}

// A strike can run out or be broken off by a recoil. Both ways out have to switch off the blade's
// body and hide its model.
TEST_F(GrayStalker, PutsItsBladeAwayHoweverAStrikeEnds) {
    for (const bool isHit : {false, true}) {
        SCOPED_TRACE(isHit);
        beginOnFloor();
        gray().enter(STRIKES);
        ASSERT_EQ(framesUntil(30, [] { return hurts(LEFT); }), 18);
        if (isHit) {
            // Sets the outcome of a heavy hit by hand, so that the recoil is tested without
            // depending on damage or cooldown.
            gray().isHit = true;
            gray().reaction = REACTION_HEAVY;
        }
        ASSERT_GE(framesUntil(150, [] { return gray().state != STRIKES; }), 25);
        // The state has only just changed; the blade is checked after one full frame in the new
        // one.
        step();
        EXPECT_FALSE(hurts(LEFT));
        EXPECT_TRUE(blade(creature(), LEFT)->extra.tmd->flags & TMD_HIDDEN);
    }
}

TEST_F(GrayStalker, StaysOnTheFloorWhenItIsFelledAsItLands) {
    begin();
    gray().enter(DROPS);
    ASSERT_GE(framesUntil(60, [] { return !gray().isOnCeiling; }), 15);
    // Felled in the very frame in which it stops belonging to the ceiling. It must get up on the
    // floor and not be treated as if it were falling from above.
    gray().isKnockedDown = true;
    ASSERT_GE(framesUntil(200, [] { return gray().state == CRAWLS; }), 45);
    EXPECT_EQ(place().vy, 0);
    // 4096 is 1.0 in the matrix, so more than 4000 means a tilt of less than about 12 degrees.
    // Hanging upside down would give a value near -4096.
    EXPECT_GT(rootOf(creature()).coord.m[1][1], 4000); // upright
}

TEST_F(GrayStalker, FallsOntoItsBackAndRightsItself) {
    begin();
    gray().isKnockedDown = true;
    ASSERT_GE(framesUntil(400, [] { return gray().state == CRAWLS_ON_BACK; }), 100);
    EXPECT_EQ(place().vy, 0);
    // 1200 is within the 1600 at which it could strike, and on its back that makes it right itself
    // first.
    placePlayer(LINE_X, place().vz + 1200);
    ASSERT_GE(framesUntil(100, [] { return gray().state == RIGHTS_ITSELF; }), 0);
    EXPECT_GE(framesUntil(100, [] { return gray().state != RIGHTS_ITSELF; }), 30);
    EXPECT_FALSE(gray().isOnBack);
}

TEST_F(GrayStalker, IsFelledEvenWhileAnotherHitProtectsIt) {
    begin();
    gray().hits.cooldown = 20;
    s32 felling = 0x28000; // a power
    // Tries one power after another until one of them fells it, and gives up after 0x80 values so
    // that the search can't run forever.
    while (damageGetPlayerAttackReaction(felling) != DAMAGE_PLAYER_REACTION_REPEL) {
        ASSERT_LT(++felling, 0x28080);
    }
    // Not through hit, which would clear the cooldown this test is about.
    hitCreature(felling);
    step(2);
    EXPECT_EQ(gray().state, IS_FELLED);
    EXPECT_EQ(enemy()->hp, 450);
}

/// Frames between the room's commands.
TEST_F(GrayStalker, CanBeHitAfterItsScene) {
    // With 0 the three commands arrive with no frame between them; with 900 the scene has to wait
    // a long time for each. Both must end on the ceiling, out of the scene and open to a hit.
    for (const s32 wait : {0, 1, 40, 900}) {
        SCOPED_TRACE(wait);
        begin();
        tell(1);
        step(3);
        EXPECT_EQ(gray().state, PLAYS_SCENE);
        for (const u16 command : {2, 3, 4}) {
            step(wait);
            tell(command);
        }
        EXPECT_GE(framesUntil(20, [] { return gray().state != PLAYS_SCENE; }), 0);
        EXPECT_EQ(place().vy, CEILING);
        enemy()->hp = 1;
        hit(hits::DEADLY);
        EXPECT_GE(framesUntil(200, [] { return creature()->state == TASK_DIES; }), 0);
    }
}
