// The Ostrane golem in the test room: how it is woken, fights, guards, and holds her.
#include "actors/actor_521100/actor_521100.h"

#include "actors/bosses.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/models/tmd.h"
#include "shared/figures/walker.h"
#include "shared/grips/hold_ends_fixture.h"
#include "shared/kit/attach.h"

namespace {

using namespace actor_521100;

// A power of hers. It guards itself against that, too.
constexpr s32 POWER = 0x29301;
// She stands to its east in these tests, at X plus the distance, so the golem is put 900 from the
// west wall to leave room for both.
constexpr s32 X = ROOM_WEST + 900, Z = ROOM_MIDDLE_Z;

// The constructor already leaves an awake golem with her 3000 away; a test that needs another
// start calls begin or startRoom again.
class OstraneGolem : public HoldEndsTest {
protected:
    OstraneGolem() {
        placeCreature(gActor521100OstraneGolemTaskDescs, {.x = X, .z = Z, .yaw = 1024});
        pressesToGetFree = 25;
        begin(3000);
    }
    static Work& golem() { return workOf<Work>(creature()); }
    static s32 tell(s32 message, TaskMessageWord argument = 0) {
        return taskMessageDispatch(creature(), message, argument, 0);
    }
    /// It is awake, and faces her from so far away; `herYaw` 3072 faces it.
    void begin(s32 distance, s32 herYaw = 3072) {
        startRoom();
        // The steps must come before the message: the golem gets its message table only in _begin,
        // which its first state runs.
        step(2);
        tell(ACTOR_MESSAGE_ACTIVATE);
        placePlayer(X + distance, Z, herYaw);
    }
    // At 1100 she stands within the 1250 of trySeize. The hold comes at least 40 frames after the
    // seizure, as _seize goes over to it at frame 43 of its clip.
    void getSeized(s32 herYaw = 3072) {
        begin(1100, herYaw);
        EXPECT_GE(framesUntil(60, [] { return golem().behavior == HAS_HER; }), 0);
        EXPECT_GE(framesUntil(60, [] { return golem().rig.clip == CLIP_HOLD; }), 40);
    }
    /// Gives what the hit cost.
    s32 hit(s32 key) {
        const s16 hp = enemy()->hp;
        // The cooldown from an earlier hit could otherwise swallow this one.
        golem().hits.cooldown = 0;
        hitCreature(key);
        step();
        return hp - enemy()->hp;
    }
    s32 framesUntilItApproaches() {
        return framesUntil(400, [] { return golem().behavior == APPROACHES; });
    }
};

} // namespace

TEST_F(OstraneGolem, RestsUntilItIsWoken) {
    // The fixture has already woken a golem, so the room is started anew, this time without the
    // message.
    startRoom();
    step(60);
    EXPECT_EQ(enemy()->node.state.parts.flags, WORLD_TARGET_NOT_LOCKABLE);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    EXPECT_EQ(golem().rig.clip, CLIP_SPAWN);
    EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN);
    tell(ACTOR_MESSAGE_ACTIVATE);
    tell(ACTOR_MESSAGE_ACTIVATE);
    step(30);
    EXPECT_EQ(enemy()->node.state.parts.flags, WORLD_TARGET_HIDE_HP);
    EXPECT_EQ(gSceneCombatState.battleRefs, 1) << "once";
    EXPECT_NE(golem().rig.clip, CLIP_SPAWN);
}

TEST_F(OstraneGolem, ComesAndStrikes) {
    const s16 hp = gPlayerStatus.hp;
    ASSERT_GE(framesUntil(900, [hp] { return gPlayerStatus.hp < hp; }), 20);
    // The blade is disarmed in the frame in which it touches her, while the swing itself goes on;
    // so one blow can't hurt her twice.
    EXPECT_TRUE(golem().isSwinging);
    EXPECT_FALSE(golem().blade.body.flags & WORLD_COLLISION_BODY_PAIR_ENABLED) << "once a blow";
    EXPECT_GE(framesUntilItApproaches(), 20);
}

/// Its blade doesn't reach so far. It leaps to where she stands, and she sees it come.
TEST_F(OstraneGolem, LeapsAtWhoStaysWhereSheIs) {
    constexpr s32 DISTANCE = 2900, ASIDE = 1200, IN_AIR = 24;
    for (const bool runsAside : {false, true}) {
        begin(DISTANCE);
        const s16 hp = gPlayerStatus.hp;
        golem().attack = ATTACK_STANCE;
        golem().become(ATTACKS, ATTACK_HOLDS_STANCE);
        ASSERT_GE(
            framesUntil(60, [] { return golem().step == ATTACK_SWINGS && golem().rig.frame == IN_AIR; }), 20);
        // By frame 24 of the swing the golem is on its way to where she stood. Moved 1200 aside
        // she must escape it; put in the same place she must be hit.
        placePlayer(X + DISTANCE, Z + (runsAside ? ASIDE : 0), 3072);
        ASSERT_GE(framesUntil(60, [] { return golem().step == ATTACK_RECOVERS; }), 10);
        EXPECT_EQ(gPlayerStatus.hp < hp, !runsAside);
    }
}

/// The first attack is chosen by the distance, the third never is the same again.
TEST_F(OstraneGolem, ChangesItsAttacks) {
    for (const Attack repeated : {ATTACK_SLASH, ATTACK_LONG_SLASH, ATTACK_STANCE}) {
        for (const s32 distance : {1500, 3000}) {
            begin(distance);
            // Both fields hold the same attack, as after two in a row, so choosing it once more
            // would make three.
            golem().attack = golem().previousAttack = repeated;
            golem().become(ATTACKS);
            step();
            EXPECT_NE(golem().attack, repeated) << distance;
            EXPECT_EQ(golem().previousAttack, repeated);
        }
    }
    gAttachmentState.mode = ATTACHMENT_MODE_CHARGING;
    begin(1500);
    golem().become(ATTACKS);
    step();
    gAttachmentState.mode = ATTACHMENT_MODE_IDLE;
    EXPECT_EQ(golem().attack, ATTACK_STANCE) << "against a power";
}

TEST_F(OstraneGolem, GuardsItsFront) {
    // Each row is one hit. Eight eighths are the whole damage, so a power during a swing, with 16,
    // costs it double. At yaw 1024 the golem faces her, at 3072 it has its back to her.
    const struct {
        const char* name;
        s32 attack;
        s32 yaw; // of the golem; she stands to its east
        bool isSwinging;
        Behavior behavior;
        s32 share; // of the damage, in eighths
    } HITS[] = {
        {"a graze", hits::SHOT, 1024, false, FLINCHES, 4},
        {"a graze as it swings", hits::SHOT, 1024, true, ATTACKS, 4},
        {"a hit on its blade", hits::GRENADE, 1024, false, GUARDS, 1},
        {"the same from behind", hits::GRENADE, 3072, false, STAGGERS, 4},
        {"the same as it swings", hits::GRENADE, 1024, true, STAGGERS, 4},
        {"a power", POWER, 1024, false, GUARDS, 2},
        {"a power as it swings", POWER, 1024, true, STAGGERS, 16},
    };
    for (const auto& [name, attack, yaw, isSwinging, behavior, share] : HITS) {
        SCOPED_TRACE(name);
        begin(2000);
        step(2);
        // Turning the matrix is enough, since _fight reads the yaw from it in each frame.
        gfxRotMatrixY(&rootOf(creature()).coord, yaw, 1);
        golem().timer = 100;
        golem().become(APPROACHES);
        if (isSwinging) {
            golem().become(ATTACKS, ATTACK_SLASHES);
        }
        golem().rig.clip = CLIP_REST;
        golem().isSwinging = isSwinging;
        // The damage depends on the random state, so it is set to 1 both before the sum here and
        // before the hit; otherwise the two could differ.
        gRandomLcgState = 1;
        const s32 whole = static_cast<s32>(damageComputePlayerAttack(static_cast<u32>(attack), 2000, 0, 0));
        gRandomLcgState = 1;
        // Under 8 an eighth would be 0, and a guarded hit couldn't be told from none. A whole of
        // 80 costs 10 for a hit on the blade and 160 for a power during a swing.
        ASSERT_GE(whole, 8);
        EXPECT_EQ(hit(attack), whole * share / 8);
        EXPECT_EQ(golem().behavior, behavior);
        EXPECT_FALSE(golem().isSwinging && behavior != ATTACKS);
        EXPECT_GE(framesUntilItApproaches(), 35);
    }
}

// --- It has her

TEST_F(OstraneGolem, LetsHerGoHoweverItEnds) {
    endInEachWay([this] { getSeized(); },
                 {{"it throws her", [](HoldEndsTest& test) { test.step(100); }, false}});
}

/// After five squeezes, three turns of her own behind where she stood.
TEST_F(OstraneGolem, ThrowsHerInTheEnd) {
    // At 3072 she faces it and is held from ahead, at 1024 she has her back to it; each way has
    // its own clips and its own flight.
    for (const s32 yaw : {3072, 1024}) {
        SCOPED_TRACE(yaw);
        gPlayerStatus.hp = 100;
        getSeized(yaw);
        EXPECT_EQ(golem().holdsFromAhead, yaw == 3072);
        EXPECT_NEAR(groundDistanceTo(rootOf(creature()), playerActorPlace()), 1250, 8);
        s32 squeezes = 0;
        s16 hp = gPlayerStatus.hp;
        // The hold lasts 151 frames. The first squeeze comes on its first frame and then one every
        // 32, so on 1, 33, 65, 97 and 129; a sixth, on 161, would be too late.
        EXPECT_NEAR(framesUntil(200,
                                [&] {
                                    squeezes += gPlayerStatus.hp < hp;
                                    hp = gPlayerStatus.hp;
                                    return golem().rig.clip == CLIP_THROW;
                                }),
                    151, 2);
        EXPECT_EQ(squeezes, 5);
        const VECTOR3 from = playerActorPlace();
        // She can't be free before frame 111 of the throw, when _letGo first may end the hold.
        ASSERT_GE(framesUntil(200, isFree), 110);
        EXPECT_GT(distanceBetween(from, playerActorPlace()), 500);
        EXPECT_GE(framesUntilItApproaches(), 0);
    }
}

TEST_F(OstraneGolem, KillsHerWhenSheIsWeak) {
    // The limit comes from golemFatalHp and depends on the difficulty: at 0 she dies with 6 left
    // and lives with 7, at 2 she dies with 16, and at 4 she lives even with 5.
    const struct {
        u8 difficulty;
        s16 hp;
        bool dies;
    } ROWS[] = {{0, 6, true}, {0, 7, false}, {2, 16, true}, {4, 5, false}};
    for (const auto& [difficulty, hp, dies] : ROWS) {
        SCOPED_TRACE(testing::Message() << int{difficulty} << ", " << hp);
        getSeized();
        gSceneCombatState.difficulty = difficulty;
        // With 0 the next step is due to squeeze, and only then is it decided whether she dies.
        golem().timer = 0;
        gPlayerStatus.hp = hp;
        step();
        EXPECT_EQ(golem().rig.clip == CLIP_KILL, dies);
        if (dies) {
            EXPECT_GT(gPlayerStatus.hp, 0);
            EXPECT_NEAR(framesUntil(60, [] { return gPlayerStatus.hp <= 0; }), 26, 2);
            step(60);
            EXPECT_FALSE(golem().isBeaten);
            EXPECT_EQ(golem().rig.clip, CLIP_KILL) << "it stays with her";
        }
        // trySeize refuses her without hp, so the next row could not begin.
        gPlayerStatus.hp = 100;
    }
}

/// She fires into its face when both are nearly dead, and she sees it.
TEST_F(OstraneGolem, DiesOfFire) {
    // Only the first row meets the conditions of _hold. Each of the others breaks one: 367 is more
    // than 1100 / 3 = 366, 61 is more than 60, and at yaw 1024 she is held from behind.
    const struct {
        s16 golemsHp, herHp;
        s32 herYaw;
        bool burns;
    } ROWS[] = {
        {366, 60, 3072, true}, {367, 60, 3072, false}, {366, 61, 3072, false}, {366, 60, 1024, false}};
    for (const auto& [golemsHp, herHp, herYaw, burns] : ROWS) {
        SCOPED_TRACE(testing::Message() << golemsHp << ", " << herHp << ", " << herYaw);
        getSeized(herYaw);
        enemy()->hp = golemsHp;
        // A squeeze would change herHp before the buttons are pressed often enough.
        golem().timer = 300; // it doesn't squeeze
        gPlayerStatus.hp = herHp;
        struggle(25);
        gPlayerStatus.hp = 100;
        EXPECT_EQ(framesUntil(60, [] { return effectsLiving(EFFECT_DILAPIDATED_HOUSE_FIRE_BLAST) == 1; }) >=
                      0,
                  burns);
        EXPECT_EQ(framesUntil(150, isFree) >= 0, !burns) << "else the room's script takes her over";
        EXPECT_EQ(!tell(ACTOR_MESSAGE_IS_PRESENT), burns);
        ASSERT_TRUE(creature()) << "it stays until the room takes it away";
        EXPECT_EQ(gSceneCombatState.battleRefs, 1);
    }
}

TEST_F(OstraneGolem, IsBeatenOnlyWhileSheLives) {
    // _fight puts the hp back to 1 when she is already dead, so a deadly hit counts only once she
    // lives again.
    gPlayerStatus.hp = 0;
    hit(hits::DEADLY);
    EXPECT_EQ(enemy()->hp, 1);
    EXPECT_TRUE(tell(ACTOR_MESSAGE_IS_PRESENT));
    gPlayerStatus.hp = 50;
    hit(hits::DEADLY);
    EXPECT_FALSE(tell(ACTOR_MESSAGE_IS_PRESENT));
}

// --- What scripts tell it

TEST_F(OstraneGolem, PlaysInScenes) {
    const Task* const blade = attachedPartOn(creature(), GUNBLADE_HAND);
    const auto isSeen = [](const Task* task) { return !(task->extra.tmd->flags & TMD_HIDDEN); };
    const auto play = [](s32 clip, s32 source) {
        const AnimationPlayRequest request = {.source = {.index = source}, .animationId = clip};
        tell(ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(&request));
        return golem().rig.clip;
    };
    ASSERT_TRUE(blade);
    step(2);
    EXPECT_TRUE(isSeen(blade));
    gGameSession->eventState = 1;
    EXPECT_EQ(play(2, 0), 22);
    EXPECT_EQ(play(2, 1), 31);
    EXPECT_EQ(play(7, 1), 31) << "there is none";
    for (const u32 shown : {0u, 1u}) {
        tell(ACTOR_MESSAGE_SET_MODEL_DRAW, shown);
        // The golem's own flags change with the message, but those of the blade only when its task
        // next runs in a scene.
        step(2);
        EXPECT_EQ(isSeen(creature()), shown);
        EXPECT_EQ(isSeen(blade), shown);
    }
    tell(ACTOR_COMMAND_MESSAGE_APPLY,
         taskMessageWord(&gScriptCommand<2, 9, ACTOR_521100_COMMAND_HIDE_WEAPON>));
    tell(ACTOR_MESSAGE_SET_MODEL_DRAW, WALKER_DRAWN | WALKER_WITHOUT_BUFFER);
    step(2);
    EXPECT_EQ(blade->extra.tmd->flags, TMD_HIDDEN) << "whatever its owner is told";

    tell(ACTOR_COMMAND_MESSAGE_APPLY,
         taskMessageWord(&gScriptCommand<2, 9, ACTOR_521100_COMMAND_START_FIRE>));
    EXPECT_EQ(framesUntil(30, [] { return effectsLiving(EFFECT_HIT_BLAST) != 0; }), 7);
    // The whole fire lasts 420 frames, of which 7 went by until the first blast.
    EXPECT_EQ(framesUntil(500, [] { return golem().fire.stage == 0; }), 420 - 7);
    // hidesWeapon is still set, but out of a scene the blade doesn't look at it.
    gGameSession->eventState = 0;
    step(2);
    EXPECT_TRUE(isSeen(blade)) << "it fights on";
}
