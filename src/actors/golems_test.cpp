// What every golem does, whatever it carries: it hears the heroine, comes and hurts her, is felled, dies once
// and lies there when she comes again.
#include "shared/creatures/golem/golem.h"

#include "actors/golems.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/attachments.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/heroine/player_status.h"
#include "main/models/gfx.h"
#include "main/tasks/task_fixture.h"

#include <algorithm>

namespace {

using namespace golem;

// A row stands for one kind of golem. Its name ends the name of each test that runs with it, so it
// must be unique and hold nothing but letters and digits; exp is what the whole death must pay.
struct Row {
    const char* name;
    TaskDesc* tasks;
    s32 exp;
    bool isRook, hasLauncher;
};
// What it carries doesn't change the reward: both pawns pay 125 and both rooks 250.
constexpr Row PAWN_WITH_SWORD = {"PawnWithSword", gActor02000PawnGolemTasks, 125, false, false},
              ROOK_WITH_SWORD = {"RookWithSword", gActor02300RookGolemTasks, 250, true, false},
              PAWN_WITH_LAUNCHER = {"PawnWithLauncher", gActor05600PawnGolemTasks, 125, false, true},
              ROOK_WITH_LAUNCHER = {"RookWithLauncher", gActor05700RookGolemTasks, 250, true, true};

class GolemRoom : public RoomTest {
protected:
    // 700 in from the west and south walls, while begin() puts her 500 in from the two opposite
    // ones, so they start far apart across the room.
    static constexpr s32 X = ROOM_WEST + 700, Z = ROOM_SOUTH + 700;

    /// In a corner, with its back to her; `mode` 1 walks.
    void place(const Row& row, u8 mode = 0, u8 variant = 0) {
        // Yaw 1024 looks east and 3072 west, so it stares into the near wall. The creature must be
        // placed before begin(), which starts the room with what has been placed so far.
        placeCreature(row.tasks, {.variant = variant, .mode = mode, .x = X, .z = Z, .yaw = 3072});
        begin();
    }
    // Tests call this again for every new case: the room starts afresh with the same placement, so
    // nothing a golem did in the last case carries over in its work. Anything a test writes into
    // the golem has to come after it.
    void begin() {
        startRoom();
        placePlayer(ROOM_EAST - 500, ROOM_NORTH - 500, 2048);
        step(3);
    }
    // Looks the work up on every call, so no test holds a reference to a golem from before a
    // restart.
    static GolemWork& golem(s32 number = 0) { return workOf<GolemWork>(creature(number)); }
    /// It faces her from so far away, and has just noticed her.
    void meets(s32 distance) {
        GfxCoord& root = rootOf(creature());
        gfxRotMatrixY(&root.coord, 1024, 1);
        root.composeStamp = 0;
        // She goes straight east of it, at its own z, and looks west, back at it.
        placePlayer(root.coord.t[0] + distance, root.coord.t[2], 3072);
        // The gait keeps a yaw of its own beside the matrix, so both are set to 1024; otherwise it
        // would look one way and walk another.
        golem().gait.yaw = 1024;
        // Skips the noticing and puts it where it chooses its next attack, so frame counts don't
        // depend on how it came to hear her.
        golem().enter(GOLEM_PURSUES, GOLEM_CLIP_WALK, GOLEM_CHOOSES);
    }
    void hits(s32 key) {
        // Without this, a hit soon after another could be lost to the cooldown that the first one
        // left.
        golem().hits.cooldown = 0;
        hitCreature(key);
        step();
    }
    // Gives the frames it took. A test that asks for at least 0 only wants it to happen within the
    // limit; a higher number also asks that it doesn't come too early.
    s32 framesUntilIt(GolemBehavior behavior, s32 most = 400) {
        return framesUntil(most, [behavior] { return golem().behavior == behavior; });
    }
    /// Steps until something is so, and counts a sound of its bank meanwhile.
    template <typename Test> s32 heardUntil(s32 number, Test isTrue) {
        // The number counts within the golem's own bank, so its traits turn it into a sound id.
        // That is done once, before the golem can change or go.
        const s32 id = golemSoundId(*golem().traits, number);
        s32 count = 0;
        // The condition is looked at before each step: if it holds already, no frame passes and
        // the count is 0. After 600 frames it gives up and returns what it has heard, so a caller
        // must check the end itself if the count can't show it.
        for (s32 frame = 0; frame < 600 && !isTrue(); frame++) {
            step();
            count += static_cast<s32>(std::ranges::count(soundsStarted, id));
        }
        return count;
    }
};

class Golems : public GolemRoom, public testing::WithParamInterface<Row> {};

} // namespace

TEST_P(Golems, HurtHer) {
    place(GetParam());
    EXPECT_EQ(golem().behavior, GOLEM_GUARDS);
    // Kept from before the first round, since the first blow lowers it and the second distance
    // must start from the same health.
    const s16 hp = gPlayerStatus.hp;
    for (const s32 distance : {1500, 2800}) {
        SCOPED_TRACE(distance);
        begin();
        golem().screams = 12; // so it hardly wants to scream
        meets(distance);
        gPlayerStatus.hp = hp;
        // Fewer than 20 frames would mean that she is hurt before it has had time to swing or
        // fire.
        EXPECT_GE(framesUntil(900, [hp] { return gPlayerStatus.hp < hp; }), 20) << golem().behavior;
        EXPECT_GE(framesUntil(600, [] { return golem().behavior == GOLEM_PURSUES; }), 0);
    }
}

/// It dies once, however it is hit, and lies there when she comes again.
TEST_P(Golems, FallDieAndStay) {
    // The side she hits it from decides how it falls: struck in the face it drops forwards, struck
    // in the back it drops backwards. The golem is turned, not she, since begin() always puts her
    // in the same place.
    const struct {
        const char* by;
        bool liesAlready;
        s32 yaw; // of the golem; she stands to its east
        GolemPose pose;
    } DEATHS[] = {{"from ahead", false, 1024, GOLEM_ON_FACE},
                  {"from behind", false, 3072, GOLEM_ON_BACK},
                  {"while it lies", true, 3072, GOLEM_ON_BACK}};
    place(GetParam());
    for (const auto& [by, liesAlready, yaw, pose] : DEATHS) {
        SCOPED_TRACE(by);
        // Clears what the room remembers of the last round's golem, then has her leave and return,
        // so that a living one stands there again.
        areaRequestSavedPoseReset(&gGameSession->location);
        startRoom(ROOM_SECOND);
        begin();
        // The loop takes any reward other than 0 for the sign of death, so the last round's must
        // be gone.
        gSceneCombatState.expReward = 0;
        EXPECT_EQ(gSceneCombatState.battleRefs, 1);
        gfxRotMatrixY(&rootOf(creature()).coord, yaw, 1);
        if (liesAlready) {
            // Just above a quarter of its full health, such as 139 of 400: one shot must fell it
            // and still leave it alive.
            enemy()->hp = static_cast<s16>(enemy()->hpMax / 4 + 39);
            hits(hits::SHOT);
            EXPECT_EQ(golem().behavior, GOLEM_IS_FELLED);
            // Long enough for the fall to be over, and for it to get up if it could.
            step(300);
            EXPECT_NE(golem().lyingStep, GOLEM_FALLS);
            EXPECT_EQ(enemy()->hp > 0, true) << "it never gets up, but lives";
        }
        hits(hits::DEADLY);
        EXPECT_EQ(gSceneCombatState.expReward, 0) << "it still falls";
        // The reward comes when the fall is over, not with the hit. One that lies already has no
        // fall left, so 10 frames do instead of 45.
        ASSERT_GE(framesUntil(100, [] { return gSceneCombatState.expReward != 0; }), liesAlready ? 10 : 45);
        EXPECT_EQ(golem().pose, pose);
        // Time for a second death to show: a pawn that died twice would have paid 250 here and not
        // 125.
        step(60);
        EXPECT_EQ(gSceneCombatState.expReward, GetParam().exp);
        // A dead golem must give back its share of the battle and take its bodies off both lists,
        // or the battle would never end and she would bump into nothing.
        EXPECT_EQ(gSceneCombatState.battleRefs, 0);
        EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
        EXPECT_EQ(gWorldCollisionEnemyAttackListHead, nullptr);
    }

    // The last round left it on its back, which is also the pose the corpse is checked for below.
    const VECTOR3 lies = placeOf(rootOf(creature()).coord);
    // Marks the room as won before she leaves, so that on her return the golem starts as a corpse
    // and not as a guard.
    areaRememberVictory(gGameSession->location);
    startRoom(ROOM_SECOND);
    step(2);
    begin();
    // Stops the test here if the room has no creature, since the next lines reach through the
    // pointer.
    ASSERT_TRUE(creature());
    EXPECT_EQ(creature()->state, GOLEM_TASK_CORPSE);
    EXPECT_EQ(golem().pose, GOLEM_ON_BACK);
    EXPECT_EQ(placeOf(rootOf(creature()).coord).vx, lies.vx);
    EXPECT_FALSE(creature()->extra.tmd->flags & TMD_HIDDEN);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
}

// Both tests run for each of the four kinds, under names such as
// Kinds/Golems.HurtHer/PawnWithSword.
INSTANTIATE_TEST_SUITE_P(Kinds, Golems,
                         testing::Values(PAWN_WITH_SWORD, ROOK_WITH_SWORD, PAWN_WITH_LAUNCHER,
                                         ROOK_WITH_LAUNCHER),
                         [](const auto& kind) { return kind.param.name; });

// --- On guard

class GolemGuard : public GolemRoom {};

// Within 1500 both sounds bring it. Farther off a shot only makes it listen, and so does a
// footstep up to 3000; beyond that it doesn't hear steps at all. It turns first when it comes, as
// it has its back to her.
TEST_F(GolemGuard, HearsByDistance) {
    constexpr s32 SHOT = SCENE_COMBAT_ACTION_SIGNAL_NOISE, STEP = SCENE_COMBAT_ACTION_SIGNAL_FOOTSTEP;
    // Static, because the task's function can capture nothing; each round writes the sound here
    // before it spawns the task.
    static s32 action;
    static TaskDesc doer = taskRow(TASK_PRIORITY_PLAYER, [](Task*) { sceneLatchActionSignal(action); });
    const struct {
        s32 limit;
        bool isWithin;
        s32 action;
        GolemBehavior behavior;
        GolemClip clip;
    } SOUNDS[] = {
        {1500, true, SHOT, GOLEM_PURSUES, GOLEM_CLIP_TURN},
        {1500, true, STEP, GOLEM_PURSUES, GOLEM_CLIP_TURN},
        {1500, false, SHOT, GOLEM_GUARDS, GOLEM_CLIP_LISTEN},
        {3000, true, STEP, GOLEM_GUARDS, GOLEM_CLIP_LISTEN},
        {3000, false, STEP, GOLEM_GUARDS, GOLEM_CLIP_REST},
        {3000, false, SHOT, GOLEM_GUARDS, GOLEM_CLIP_LISTEN},
    };
    place(PAWN_WITH_SWORD);
    for (const auto& [limit, isWithin, sound, behavior, clip] : SOUNDS) {
        SCOPED_TRACE(testing::Message() << limit << ", " << isWithin << ", " << sound);
        begin();
        s32 x = X + limit;
        placePlayer(x, Z, 1024);
        // Moves her out one unit at a time until the measured distance reaches the limit. If that
        // happens at X + 1502, then X + 1501 is the last place within 1500, and subtracting
        // isWithin picks one or the other.
        while (groundDistanceToHer(rootOf(creature())) < limit) { // the console's roots are a little short
            placePlayer(++x, Z, 1024);
        }
        placePlayer(x - isWithin, Z, 1024);
        ASSERT_EQ(golem().behavior, GOLEM_GUARDS);
        action = sound;
        taskSpawnFromTable(&doer, 0, 0, nullptr);
        step(2);
        EXPECT_EQ(golem().behavior, behavior);
        EXPECT_EQ(golem().rig.clip, clip);
    }
}

TEST_F(GolemGuard, WalksItsLine) {
    place(PAWN_WITH_SWORD, 1, 1);
    EXPECT_EQ(golem().behavior, GOLEM_PATROLS);
    // Turned to yaw 0 it walks along z alone, so one coordinate tells how far it has come.
    gfxRotMatrixY(&rootOf(creature()).coord, 0, 1);
    golemLook(golem(), false);
    const s32 from = rootOf(creature()).coord.t[2];
    EXPECT_GE(framesUntil(120, [] { return golem().rig.clip == GOLEM_CLIP_LISTEN; }), 50);
    EXPECT_NEAR(rootOf(creature()).coord.t[2] - from, 1000, 80);
    // The step is 0 again once it has listened and sets off anew, at least 131 frames later.
    EXPECT_GE(framesUntil(250, [] { return golem().step == 0; }), 96 + 35);
    step(60);
    EXPECT_NEAR(rootOf(creature()).coord.t[2] - from, 0, 120) << "and back";
}

// Creature 0 is killed and creature 1 watched. The death calls it, not the hit: it still guards
// right after the blow and comes only when the other has fallen.
TEST_F(GolemGuard, ComesWhenAnotherOneDies) {
    placeCreature(gActor05600PawnGolemTasks, {.x = ROOM_EAST - 600, .z = Z});
    place(PAWN_WITH_SWORD);
    hits(hits::DEADLY);
    EXPECT_EQ(golem(1).behavior, GOLEM_GUARDS);
    EXPECT_GE(framesUntil(100, [] { return golem(1).behavior == GOLEM_PURSUES; }), 40);
    EXPECT_EQ(gSceneCombatState.battleRefs, 1) << "one is left";
}

// --- Hits

class GolemHits : public GolemRoom {};

TEST_F(GolemHits, ByReaction) {
    const struct {
        s32 attack;
        GolemBehavior behavior;
    } HITS[] = {{hits::SHOT, GOLEM_PURSUES}, {hits::POISON, GOLEM_STAGGERS}, {hits::HEAVY, GOLEM_RECOILS}};
    place(PAWN_WITH_SWORD);
    for (const auto& [attack, behavior] : HITS) {
        begin();
        hits(attack);
        EXPECT_EQ(golem().behavior, behavior) << attack;
        // A light hit only twists its body while it keeps coming; the heavier ones interrupt it
        // and leave the twist off.
        EXPECT_EQ(golem().twist.isOn(), behavior == GOLEM_PURSUES);
        EXPECT_GE(framesUntil(100, [] { return golem().behavior == GOLEM_PURSUES; }),
                  attack == hits::SHOT ? 0 : 50);
    }
    begin();
    hits(hits::STUN);
    step(2);
    EXPECT_EQ(golem().behavior, GOLEM_IS_STUNNED);
    // This would make it recoil at any other time, as in the table above, but a stun isn't cut
    // short by it.
    hits(hits::HEAVY);
    EXPECT_EQ(golem().behavior, GOLEM_IS_STUNNED);
    EXPECT_GE(framesUntil(900, [] { return golem().behavior == GOLEM_PURSUES; }), 60);
}

/// From behind, and for a few attacks, the shield is as if it weren't there.
TEST_F(GolemHits, AShieldHoldsForAWhile) {
    constexpr s32 PIERCES = 0x2132D, POWER_STOPPED = 0x29301, POWER_PIERCES = 0x29319;
    constexpr s32 HITS[][3] = {// the attack, the golem's yaw, whether it hurts
                               {hits::SHOT, 1024, false},
                               {hits::SHOT, 3072, true},
                               {PIERCES, 1024, true},
                               {POWER_STOPPED, 1024, false},
                               {POWER_PIERCES, 1024, true}};
    place(ROOK_WITH_SWORD);
    for (const auto& [attack, yaw, hurts] : HITS) {
        SCOPED_TRACE(testing::Message() << std::hex << attack << ", " << yaw);
        begin();
        meets(2500);
        gfxRotMatrixY(&rootOf(creature()).coord, yaw, 1);
        // Raised by hand, so that the result rests on the attack and the side alone and not on
        // when the golem chooses to guard.
        golem().isShieldUp = true;
        gSceneCombatState.cyTargetCount = 1; // of a power that drains
        const s16 hp = enemy()->hp;
        hits(attack);
        EXPECT_EQ(enemy()->hp < hp, hurts);
        // A blow goes to one or the other: if it hurts the golem the shield keeps its full 250,
        // and if it doesn't the shield pays.
        EXPECT_EQ(golem().shieldHp == 250, hurts);
    }

    const auto shields = [] { return tasksRunning(golemShieldTask); };
    begin();
    meets(2500);
    golem().isShieldUp = true;
    // So little is left that a single shot bursts it. The rest of that shot is lost: the golem
    // recoils but keeps full health.
    golem().shieldHp = 20;
    EXPECT_EQ(shields(), 1);
    // Not through hits(), which steps a frame by itself: a burst sounding in that frame would be
    // missed by the count.
    hitCreature(hits::SHOT);
    EXPECT_EQ(heardUntil(GOLEM_SOUND_SHIELD_BURSTS, [&] { return shields() == 0; }), 1);
    EXPECT_EQ(golem().behavior, GOLEM_RECOILS);
    EXPECT_EQ(enemy()->hp, enemy()->hpMax);
}

// --- Its scream

class GolemScream : public GolemRoom {
protected:
    // Each of these tests starts with the golem gathering its scream, with two tries, so that one
    // can be broken and another is left.
    GolemScream() {
        place(ROOK_WITH_LAUNCHER);
        gRoomEffectFlashId = EffectRow::roomVisualEffectsFlashTask;
        meets(2800);
        golem().enter(GOLEM_SCREAMS, GOLEM_CLIP_GATHER_SCREAM);
        golem().timer = 0;
        golem().screamsLeft = 2;
    }
    // The id is global, so it is put back for the tests that follow.
    ~GolemScream() override { gRoomEffectFlashId = 0; }
    static s32 flashes() { return effectsLiving(gRoomEffectFlashId); }
};

TEST_F(GolemScream, SilencesHer) {
    step(100);
    EXPECT_EQ(flashes(), 1);
    EXPECT_FALSE(gPlayerStatus.statusFlags & PLAYER_STATUS_SILENCE);
    // 40 is the most it bears while it screams; the next test breaks it with 41.
    golem().attackDamage = 40;
    EXPECT_GE(framesUntil(100, [] { return gPlayerStatus.statusFlags & PLAYER_STATUS_SILENCE; }), 50);
    EXPECT_EQ(golem().behavior, GOLEM_PURSUES);
}

TEST_F(GolemScream, IsBrokenByDamage) {
    step(100);
    golem().attackDamage = 41;
    step(3);
    EXPECT_EQ(flashes(), 0);
    EXPECT_EQ(golem().behavior, GOLEM_SCREAMS) << "it may scream once more";
    EXPECT_GE(framesUntilIt(GOLEM_PURSUES, 100), 70);

    // One try is left now. No new damage is dealt, yet two frames later it recoils with none left.
    golem().enter(GOLEM_SCREAMS, GOLEM_CLIP_GATHER_SCREAM);
    golem().timer = 0;
    step(2);
    EXPECT_EQ(golem().behavior, GOLEM_RECOILS) << "for good";
    EXPECT_EQ(golem().screamsLeft, 0);
    EXPECT_FALSE(gPlayerStatus.statusFlags & PLAYER_STATUS_SILENCE);
}

// The flash is an effect apart from the golem, so it must be seen that it goes when its golem
// does, along with the attack.
TEST_F(GolemScream, EndsWithTheGolem) {
    step(50);
    ASSERT_EQ(flashes(), 1);
    enemyDestroy(enemy(), creature());
    step(2);
    EXPECT_EQ(flashes(), 0);
    EXPECT_EQ(gWorldCollisionEnemyAttackListHead, nullptr);
}

// --- Its grenades

class GolemLauncher : public GolemRoom {
protected:
    GolemLauncher() {
        place(PAWN_WITH_LAUNCHER);
        meets(2700);
    }
    static s32 grenades() { return tasksRunning(golemGrenadeTask); }
};

TEST_F(GolemLauncher, FiresSixAndReloads) {
    const auto isReloading = [] { return golem().rig.clip == GOLEM_CLIP_RELOAD; };
    // Six shots are heard before it reloads; the reload ends with the count of shots back at 0.
    EXPECT_EQ(heardUntil(GOLEM_SOUND_WEAPON, isReloading), 6);
    EXPECT_GE(framesUntilIt(GOLEM_PURSUES), 135);
    EXPECT_EQ(golem().shots, 0);
}

TEST_F(GolemLauncher, IsStoppedByDamage) {
    // The same limit as for the scream: at 40 it goes on firing, at 41 it staggers.
    for (const s16 damage : {s16{40}, s16{41}}) {
        ASSERT_GE(framesUntil(400, [] { return golem().rig.clip == GOLEM_CLIP_FIRE; }), 0);
        golem().attackDamage = damage;
        step();
        EXPECT_EQ(golem().behavior, damage == 40 ? GOLEM_FIRES : GOLEM_STAGGERS);
    }
}

TEST_F(GolemLauncher, GrenadesOutliveIt) {
    // Remembered so that the end can show that the grenades leave nothing on her list either.
    const WorldCollisionBody* const hers = gWorldCollisionPlayerAttackListHead;
    ASSERT_GE(framesUntil(200, [] { return grenades() == 1; }), 20 + 30);
    // Taken with the grenade already in the air, so that what she loses afterwards comes from it
    // and not from the golem, which is gone.
    const s16 hp = gPlayerStatus.hp;
    enemyDestroy(enemy(), creature());
    EXPECT_GE(framesUntil(200, [] { return grenades() == 0; }), 60);
    EXPECT_LT(gPlayerStatus.hp, hp);
    EXPECT_EQ(gWorldCollisionEnemyAttackListHead, nullptr);
    EXPECT_EQ(gWorldCollisionPlayerAttackListHead, hers);
}
