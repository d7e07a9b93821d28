/*
 * Plays a companion through real frames of a test room: how he comes and goes, obeys scripts,
 * takes blows, falls, aims and probes for walls. The fixture lets the soldier join, starts the
 * room and gives him a known health; each test then sends messages to his task, steps the frames
 * and reads his actor and the save. Save, flags and animation banks are global, so some tests put
 * back what they have changed. A blow is written into his contacts and takes effect in the next
 * step.
 */
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/damage.h"
#include "gameplay/heroine/carrying_clip_fixture.h"
#include "gameplay/heroine/companion.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_hits.h"
#include "gameplay/heroine/player_weapon.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"

namespace {

class Companion : public RoomTest {
protected:
    Companion() {
        // Has to come before startRoom, because the companion is chosen when a room begins.
        TestCompanion::join();
        startRoom();
        step(2);
        // Written after the start, so that these values replace whatever the entry has given him.
        // Being below the maximum, 60 shows both loss and gain.
        state().companionHp = 60;
        state().companionHpMax = 80;
    }
    static McSaveState& state() { return gMcSaveData[0].state; }
    static Task* he() { return TestCompanion::task(); }
    static GameActor& his() { return TestCompanion::actor(); }
    static const s32* place() { return playerActorRoot(he()).coord.t; }
    static s32 clip() { return TestCompanion::clip(); }
    // Sends a message to him as a room script would; the records are passed by address and must
    // live until the call returns.
    static s32 tell(s32 messageId, const void* first = nullptr, const void* second = nullptr) {
        return taskMessageDispatch(he(), messageId, taskMessageWord(first), taskMessageWord(second));
    }
    void strike(const DamageAttack& attack) {
        TestCompanion::strike(attack);
        step();
    }
};

// Against a health of 60 the first blow must leave him standing and the second must not.
constexpr DamageAttack BLOW = {.power = 12, .reaction = GAME_ACTOR_REACTION_ORDINARY},
                       DEADLY_BLOW = {.power = 900, .reaction = GAME_ACTOR_REACTION_ORDINARY};

} // namespace

TEST_F(Companion, ComesWithHerAsLongAsTheStoryWantsHim) {
    ASSERT_NE(he(), nullptr);
    EXPECT_EQ(gPlayerActorTasks[1], he());
    // Together with the yaw of 1024 this pins his starting place, from which the aiming and
    // probing tests work too.
    EXPECT_EQ(place()[2], ROOM_MIDDLE_Z - 600) << "his own place beside the warp";
    EXPECT_EQ(his().rotation.vy, 1024);
    EXPECT_EQ(clip(), PLAYER_ANIMATION_IDLE);
    companionRemoveEquipment(he());
    EXPECT_FALSE(his().equipmentTasks[1]);
    EXPECT_TRUE(companionRestoreEquipment());
    EXPECT_EQ(his().companionWork->activity.combat.attacksRemaining, companionRounds());

    leaveBy();
    step(2);
    ASSERT_NE(he(), nullptr);
    // The flag alone doesn't send him away; he is gone after the next change of rooms.
    gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, 0);
    leaveBy();
    step(2);
    EXPECT_EQ(he(), nullptr);
    EXPECT_EQ(gPlayerActorTasks[1], nullptr);
    EXPECT_EQ(state().companionType, COMPANION_NONE);
}

TEST_F(Companion, StandsBesideHerInALoadedGame) {
    gPlayerStatus.pos = {ROOM_MIDDLE_X, 0, ROOM_MIDDLE_Z, 300};
    // Makes the room take her position from gPlayerStatus, as after loading. It is taken back
    // after the start so that later rooms don't do the same.
    gDisplayState.control.flags.pendingPlayerPos = 1;
    startRoom();
    gDisplayState.control.flags.pendingPlayerPos = 0;
    step(2);
    // More than 300 units apart: he must not be put on the very spot where she stands.
    EXPECT_GT(companionGetPlayerPlanarDistance(&playerActorRoot(he())), 300);
}

TEST_F(Companion, ObeysScriptsAndGoesBackToHisOwnClips) {
    const ActorTransform goal = {.pos = {ROOM_MIDDLE_X + 400, 0, ROOM_MIDDLE_Z - 500}};
    const ActorTransform start = {.pos = {ROOM_WEST + 400, 0, ROOM_MIDDLE_Z}};
    tell(GAME_ACTOR_MESSAGE_PLACE, &start);
    gPlayerStatus.interactionPressed = 1;
    tell(GAME_ACTOR_MESSAGE_MOVE_TO, &goal);
    EXPECT_EQ(gPlayerStatus.interactionPressed, 1) << "what she pressed is hers";
    // The message answers other than 0 while he is on his way; the bound of 300 frames ends the
    // loop if he never arrives.
    for (s32 frames = 0; tell(GAME_ACTOR_MESSAGE_IS_SCRIPTED_MOTION_PENDING) && frames < 300; frames++) {
        step();
    }
    // He stops near the goal, not exactly on it, so each axis may be off by 104.
    EXPECT_NEAR(place()[0], goal.pos.vx, 104);
    EXPECT_NEAR(place()[2], goal.pos.vz, 104);

    const AnimationPlayRequest aim = {
        .source = {.index = 2}, .animationId = PLAYER_ANIMATION_AIM_IDLE, .blendFrames = 0};
    tell(ANIMATION_MESSAGE_PLAY, &aim);
    step(3);
    EXPECT_EQ(clip(), PLAYER_ANIMATION_AIM_IDLE);
    EXPECT_EQ(his().mode, GAME_ACTOR_MODE_SCRIPTED);
    tell(GAME_ACTOR_MESSAGE_END_SCRIPTED);
    EXPECT_EQ(his().mode, GAME_ACTOR_MODE_NORMAL);
    EXPECT_EQ(clip(), PLAYER_ANIMATION_IDLE);
}

TEST_F(Companion, StaysWhereTheLastClipHasCarriedHim) {
    CarryingClip carrying;
    // A single clip, which the copy puts in slot 47 of his bank, the first one behind his own;
    // hence the animationId below.
    const AnimationSet* sets[] = {carrying.sets()[CarryingClip::NUMBER]};
    const AnimationBankCopyRequest ofTheScene = {.sets = sets, .count = 1};
    tell(ANIMATION_MESSAGE_COPY_BANK_EXTENSION, &ofTheScene);
    const AnimationPlayRequest request = {.source = {.index = his().animationBankIndex}, .animationId = 47};
    tell(ANIMATION_MESSAGE_PLAY, &request);
    step(5);
    // The body is compared, not the root, because the clip moves the body away from the root until
    // the script ends.
    const CarryingClip::Place there = CarryingClip::bodyOf(he());
    // Longer than the 12 frames watched below, so that he doesn't decide to walk off by himself
    // meanwhile.
    his().companionWork->decisionTimer = 90;
    tell(GAME_ACTOR_MESSAGE_END_SCRIPTED);
    for (s32 frame = 0; frame < 12; frame++) {
        step();
        EXPECT_NEAR(CarryingClip::bodyOf(he()).x, there.x, 60) << frame;
        EXPECT_NEAR(CarryingClip::bodyOf(he()).z, there.z, 60) << frame;
    }
    // The bank is global and the clip is local to this test, so the pointer must not outlive it.
    his().animationSets[47] = nullptr;
}

TEST_F(Companion, IsHurtAndRecovers) {
    strike(BLOW);
    const s16 hp = state().companionHp;
    EXPECT_LT(hp, 60);
    EXPECT_GT(hp, 0);
    EXPECT_EQ(his().mode, GAME_ACTOR_MODE_DAMAGE);
    EXPECT_EQ(clip(), PLAYER_ANIMATION_HIT_HIGH);
    // Ends as soon as he has recovered; the bound keeps a companion stuck in the damage mode from
    // hanging the test.
    for (s32 frame = 0; frame < 60 && his().mode == GAME_ACTOR_MODE_DAMAGE; frame++) {
        step();
    }
    EXPECT_EQ(his().mode, GAME_ACTOR_MODE_NORMAL);
    // While these ticks last, the second blow must cost him nothing.
    EXPECT_GT(his().recoveryTicks, 0);
    strike(BLOW);
    EXPECT_EQ(state().companionHp, hp) << "not again at once";
}

TEST_F(Companion, SurvivesASceneButNotABattle) {
    // The scene comes first, since he is left fallen after the battle.
    for (const bool isScene : {true, false}) {
        SCOPED_TRACE(isScene);
        state().companionHp = 60;
        // Ticks left from the first round would keep the second blow from reaching him.
        his().recoveryTicks = 0;
        gGameSession->eventState = isScene;
        strike(DEADLY_BLOW);
        // Compared with isScene, so it checks both rounds: exactly 1 in the scene, another value
        // in the battle.
        EXPECT_EQ(state().companionHp == 1, isScene);
        step(80);
        EXPECT_EQ(his().mode, isScene ? GAME_ACTOR_MODE_NORMAL : GAME_ACTOR_MODE_DAMAGE);
    }
}

TEST_F(Companion, IsHurtOnceWhenASceneEndsMeanwhile) {
    strike(BLOW);
    const s16 hp = state().companionHp;
    // Ends the damage state early, while the blow's contact is still fresh; the three steps show
    // that it isn't counted a second time.
    tell(GAME_ACTOR_MESSAGE_END_SCRIPTED);
    step(3);
    EXPECT_EQ(state().companionHp, hp);

    strike(BLOW);
    // Asserted because the reload below proves something only if it meets him in the damage mode.
    ASSERT_EQ(his().mode, GAME_ACTOR_MODE_DAMAGE);
    const s16 rest = state().companionHp;
    actor800100EnterReload(he(), 0); // the heroine has won
    step(3);
    EXPECT_EQ(his().mode, GAME_ACTOR_MODE_DAMAGE);
    EXPECT_EQ(state().companionHp, rest);
}

/// Scenes, calls and the heroine's reload don't ask how he is.
TEST_F(Companion, StaysWhereHeFell) {
    // All three must hold: the damage mode, the death clip, and that this clip has played to its
    // end.
    const auto lies = [] {
        return his().mode == GAME_ACTOR_MODE_DAMAGE && clip() == PLAYER_ANIMATION_DEATH &&
               !tell(ANIMATION_MESSAGE_IS_PLAYING);
    };
    strike(DEADLY_BLOW);
    EXPECT_FALSE(lies()) << "he falls first";
    step(80);
    ASSERT_TRUE(lies());
    const ActorTransform goal = {.pos = {ROOM_MIDDLE_X, 0, ROOM_MIDDLE_Z}};
    tell(GAME_ACTOR_MESSAGE_MOVE_TO, &goal);
    step();
    EXPECT_TRUE(lies());
    // A pending motion would leave a script waiting for a companion who can't move.
    EXPECT_EQ(tell(GAME_ACTOR_MESSAGE_IS_SCRIPTED_MOTION_PENDING), 0) << "nobody waits for him";
    tell(GAME_ACTOR_MESSAGE_END_SCRIPTED);
    step();
    EXPECT_TRUE(lies());
    actor800100EnterReload(he(), 0);
    step();
    EXPECT_TRUE(lies());
}

/// Dog and girl take no harm of blows, but of what holds them.
TEST_F(Companion, OnlyTheSoldierPaysForBlows) {
    // Changes only the type in the save, not his actor: who pays for a blow is decided by
    // companionType.
    state().companionType = COMPANION_GIRL;
    strike(BLOW);
    EXPECT_EQ(state().companionHp, 60);
    const s32 key = damagePackAttackKey(&DEADLY_BLOW, 0);
    // With the cheat on the damage message is refused with 0; without it the same key is accepted
    // with 1 and takes his health.
    state().cheatMode = 1;
    EXPECT_EQ(taskMessageDispatch(he(), GAME_ACTOR_MESSAGE_APPLY_DAMAGE, key, 0), 0);
    state().cheatMode = 0;
    EXPECT_EQ(taskMessageDispatch(he(), GAME_ACTOR_MESSAGE_APPLY_DAMAGE, key, 0), 1);
    EXPECT_LE(state().companionHp, 0);
}

TEST_F(Companion, ASceneAddsItsClipsBehindHisOwn) {
    AnimationSet sets[33] = {};
    const AnimationSet* pointers[33];
    for (s32 i = 0; i < 33; i++) {
        pointers[i] = &sets[i];
    }
    AnimationSet** const bank = gCompanionAnimationBanks[2];
    // One clip more than the 32 that fit: the request is refused as a whole, so not even slot 47
    // is filled.
    AnimationBankCopyRequest request = {.sets = pointers, .count = 33};
    EXPECT_EQ(tell(ANIMATION_MESSAGE_COPY_BANK_EXTENSION, &request), 1);
    EXPECT_EQ(bank[47], nullptr);
    request.count = 32;
    EXPECT_EQ(tell(ANIMATION_MESSAGE_COPY_BANK_EXTENSION, &request), 0);
    EXPECT_EQ(bank[47], &sets[0]);
    // The last of 32 clips lands in slot 47 + 31 = 78.
    EXPECT_EQ(bank[78], &sets[31]);
    // The bank would otherwise keep pointers into the local sets after the test.
    std::fill_n(bank + 47, 32, nullptr);
}

TEST_F(Companion, TurnsHisHeadOnlySoFar) {
    // He looks along +x, so this is behind him; the 40 units in z put it off the exact half turn
    // and give the shortest turn a definite side.
    const VECTOR3 behind = {place()[0] - 1000, 0, place()[2] + 40};
    for (s32 frame = 0; frame < 30; frame++) {
        playerActorTurnAimTowardPoint(he(), &behind);
    }
    // The aim stops less than one step of 32 before the limit of 415, because a step that would
    // pass it isn't taken.
    EXPECT_GT(std::abs(his().aimYaw), 415 - 32);
    EXPECT_LE(std::abs(his().aimYaw), 415);
    playerActorTurnBodyTowardPoint(he(), &behind);
    EXPECT_EQ(std::abs(his().rotation.vy - 1024), 64);

    const VECTOR3 ahead = {place()[0] + 1000, 0, place()[2]};
    // Enough frames to undo both: the body needs one step of 64, the aim twelve of 32.
    for (s32 frame = 0; frame < 30; frame++) {
        playerActorTurnBodyTowardPoint(he(), &ahead);
        playerActorTurnAimTowardPoint(he(), &ahead);
    }
    EXPECT_EQ(his().rotation.vy, 1024);
    // The aim is measured from the head, which needn't stand exactly over the root, so a small
    // angle may remain.
    EXPECT_NEAR(his().aimYaw, 0, 2);
}

TEST_F(Companion, HisProbeFindsTheWallAhead) {
    worldCollisionUpdateTask(nullptr); // he looks east, and forgets at the end of his frame
    // A reference, so after the second update it shows the new contact; the wall's point is copied
    // below to be compared with it.
    const WorldCollisionContact& contact = his().companionWork->probe.contact;
    EXPECT_EQ(contact.parts.kind, WORLD_COLLISION_KIND_GRID);
    const SVECTOR wall = contact.point;
    // The next step must turn the probe straight ahead again, or it would meet the wall elsewhere.
    his().companionWork->scanAngle = 1024; // he was looking for a way round when something hit him
    step();
    worldCollisionUpdateTask(nullptr);
    EXPECT_NEAR(contact.point.vx, wall.vx, 64);
    EXPECT_NEAR(contact.point.vz, wall.vz, 64);
    leaveBy();
    step(2); // nothing of him is left behind
}

TEST(CompanionHealth, HasThreeBands) {
    McSaveState& state = gMcSaveData[0].state;
    state.companionHpMax = 100;
    // The values lie on both sides of each edge: above half of the maximum is band 0, above a
    // quarter band 1, the rest band 2.
    for (const auto& [hp, band] : {std::pair{51, 0}, {50, 1}, {26, 1}, {25, 2}, {0, 2}}) {
        state.companionHp = static_cast<s16>(hp);
        EXPECT_EQ(companionGetHealthBand(), band) << hp;
    }
    // The save is global, and these values must not reach the next test.
    gMcSaveData[0] = {};
}
