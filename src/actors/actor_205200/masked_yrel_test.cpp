// The masked Yrel: what makes her flinch, when she heals, and that whoever touches her gets up again.
#include "actors/bosses.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/damage.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/scripts/script.h"
#include "main/tasks/session.h"
#include "shared/grips/hold_ends_fixture.h"
#include "shared/moves/steering.h"

namespace {

constexpr u16 IN_TRAINING_ROOM = 1;

/// Of hers, by what it does to a creature.
s32 _attackWith(s32 reaction) {
    for (s32 key = 0x20101; key != 0x20180; key++) {
        if (damageGetPlayerAttackReaction(key) == reaction) {
            return key;
        }
    }
    return 0;
}

class YrelWhoHeals : public HoldEndsTest {
protected:
    YrelWhoHeals() {
        placeCreature(&gActor205200BodyTaskDesc, {.mode = IN_TRAINING_ROOM, .z = ROOM_SOUTH + 800});
        begin();
    }
    // Starts the room afresh, with Kesra far from her. The signals are cleared after the first two
    // frames, so a test sees only what it has caused itself.
    void begin() {
        startRoom();
        placePlayer(ROOM_MIDDLE_X, ROOM_NORTH - 300, 2048);
        step(2);
        signals() = 0;
    }
    static u8& signals() { return gSceneCombatState.pairedEnemySignals; }
    /// Whether she answers within so many frames. She is asked until then: she may fidget first.
    bool heals(s32 frames) {
        return framesUntil(frames, [] {
                   signals() |= SCENE_COMBAT_PAIRED_HEAL_REQUEST;
                   return (signals() & SCENE_COMBAT_PAIRED_HEAL_READY) != 0;
               }) >= 0;
    }
};

TEST_F(YrelWhoHeals, FlinchesAtHeavyBlowsAndBrokenMachines) {
    const s32 light = _attackWith(DAMAGE_PLAYER_REACTION_NONE),
              heavy = _attackWith(DAMAGE_PLAYER_REACTION_STAGGER);
    ASSERT_TRUE(light && heavy);
    // Every round begins anew, so no cooldown is left from the blow before. The comparison is
    // exact: any other signal beside the flinch would fail it.
    const auto flinchesAt = [this](std::initializer_list<s32> attacks) {
        begin();
        for (const s32 attack : attacks) {
            hitCreature(attack);
        }
        step();
        return signals() == SCENE_COMBAT_PAIRED_RESET_REQUEST;
    };
    EXPECT_FALSE(flinchesAt({light}));
    EXPECT_TRUE(flinchesAt({heavy}));
    EXPECT_TRUE(flinchesAt({heavy, light}));
    EXPECT_FALSE(flinchesAt({light, heavy})) << "the first one counts";

    begin();
    signals() = SCENE_COMBAT_PAIRED_CHARGE_REQUEST;
    step();
    // One signal has been used up and the other given, in a single frame.
    EXPECT_EQ(signals(), SCENE_COMBAT_PAIRED_RESET_REQUEST);
}

TEST_F(YrelWhoHeals, HealsWhenAskedButNotAgainAtOnce) {
    ASSERT_TRUE(heals(300));
    signals() = 0;
    // After her signal come the last 24 frames of the clip, 600 of rest and 60 until the next
    // signal: 684 at the least, and more when she fidgets. So 600 are too few, and 300 more are
    // expected to do.
    EXPECT_FALSE(heals(600));
    EXPECT_TRUE(heals(300));
}

TEST_F(YrelWhoHeals, ABrokenMachineInterruptsHer) {
    signals() = SCENE_COMBAT_PAIRED_HEAL_REQUEST;
    // No signal left means that she has heard the request. Thirty frames later the healing hasn't
    // reached its frame 60, so the machine comes in time, and after 100 more there is still no
    // sign of a healing.
    ASSERT_GE(framesUntil(100, [] { return signals() == 0; }), 0);
    step(30);
    signals() = SCENE_COMBAT_PAIRED_CHARGE_REQUEST;
    step(100);
    EXPECT_EQ(signals(), SCENE_COMBAT_PAIRED_RESET_REQUEST);
}

/// She is removed while Kesra flies, too.
TEST_F(YrelWhoHeals, WhoeverTouchesHerIsFreeHoweverItEnds) {
    const s16 hp = gPlayerStatus.hp;
    endInEachWay(
        [this] {
            begin();
            sceneEngageBattle();
            // She stands at 800 from the south wall and Kesra at 1300, well within reach of the
            // touch. Flying away has to take her past 1600.
            placePlayer(ROOM_MIDDLE_X, ROOM_SOUTH + 1300, 2048);
            ASSERT_GE(framesUntil(20, [] { return actor().mode == GAME_ACTOR_MODE_SCRIPTED; }), 0);
            step(5);
            EXPECT_GT(playerActorPlace().vz, ROOM_SOUTH + 1600) << "she flies away";
        },
        {});
    // Being thrown costs no health, whichever way it ends.
    EXPECT_EQ(gPlayerStatus.hp, hp);
}

TEST_F(YrelWhoHeals, LeavesWhenTheRoomSaysSo) {
    static constexpr ActorCommand LEAVE = {.command = 1};
    gGameSession->eventState = 1;
    // The message is accepted during the event, but acted on only after it.
    taskMessageDispatch(creature(), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&LEAVE), 0);
    step(10);
    EXPECT_TRUE(creature()) << "a scene still runs";
    gGameSession->eventState = 0;
    step(3);
    EXPECT_FALSE(creature());
}

} // namespace
