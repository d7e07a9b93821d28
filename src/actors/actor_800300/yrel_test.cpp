/*
 * Plays Yrel in a test room through her own task and checks how she follows, how she lies after a
 * blow, and how her fits speed up until she falls. The fixture joins her to the heroine before the
 * room starts, and each test then steps frames and looks at her actor, her clip and the saved
 * strength.
 */
#include "actors/actor_800300/yrel.h"

#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/damage.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "main/saves/savedata.h"
#include "main/tasks/message_ids.h"

#include <vector>

namespace {

class Yrel : public RoomTest, protected TestCompanion {
protected:
    Yrel() {
        TestCompanion::join(COMPANION_GIRL);
        startRoom();
        step(2);
        placePlayer(ROOM_EAST - 500, ROOM_MIDDLE_Z);
    }
    // The counter is global, so a test that raises it would frighten her in the next one.
    ~Yrel() override { gMapVerdanceCompanionDistressTicks = 0; }

    static Task* she() { return TestCompanion::task(); }
    static GameActor& her() { return TestCompanion::actor(); }
    static s32 distance() { return companionGetPlayerPlanarDistance(&playerActorRoot(she())); }
};

} // namespace

TEST_F(Yrel, KeepsClose) {
    gRoomEffectState->roomEffectMode = ROOM_EFFECT_VIEW_ENABLED; // her feet raise dust
    // Beyond 1409, from where she follows out of idling.
    EXPECT_GT(distance(), 1500);
    s32 dust = 0;
    EXPECT_GE(framesUntil(900,
                          [&dust] {
                              dust += effectsLiving(EFFECT_DUST_PUFF);
                              return distance() <= 768 + 64;
                          }),
              0);
    EXPECT_GT(dust, 0);
    EXPECT_NEAR(playerActorRoot(she()).coord.t[1], 0, 32);
    step(100);
    EXPECT_EQ(clip(), PLAYER_ANIMATION_IDLE);
}

TEST_F(Yrel, LiesWhereSheFellUntilASceneTakesHer) {
    constexpr DamageAttack BLOW = {.power = 12};
    const s16 hp = gMcSaveData[0].state.companionHp;
    strike(BLOW, GAME_ACTOR_BODY_ROOT);
    step(300);
    EXPECT_EQ(her().mode, GAME_ACTOR_MODE_DAMAGE);
    EXPECT_EQ(clip(), PLAYER_ANIMATION_HIT_LOW);
    // The blow puts her down without touching the saved strength.
    EXPECT_EQ(gMcSaveData[0].state.companionHp, hp);
    taskMessageDispatch(she(), GAME_ACTOR_MESSAGE_END_SCRIPTED, 0, 0);
    step();
    EXPECT_EQ(clip(), PLAYER_ANIMATION_IDLE);
}

TEST_F(Yrel, HasFitsThatComeEverFaster) {
    placePlayer(playerActorRoot(she()).coord.t[0] + 900,
                playerActorRoot(she()).coord.t[2]); // she needn't follow
    step(60);
    // One below the threshold: 400 frames are more than two intervals of 150, yet no fit may come.
    gMapVerdanceCompanionDistressTicks = 779;
    const s16 hp = gMcSaveData[0].state.companionHp;
    step(400);
    EXPECT_EQ(gMcSaveData[0].state.companionHp, hp);
    gMapVerdanceCompanionDistressTicks = 780;
    std::vector<s32> intervals;
    s32 since = 0;
    for (s32 frame = 0; frame < 6000 && her().mode == GAME_ACTOR_MODE_NORMAL; frame++) {
        const u8 before = her().companionWork->activity.distress.flinchCount;
        step();
        // 5 is her flinching state. Its frames are left out, as her own count of ticks leaves them
        // out.
        since += her().state != 5;
        if (her().companionWork->activity.distress.flinchCount != before) {
            intervals.push_back(since);
            since = 0;
        }
    }
    // Keeps the indices below in range.
    ASSERT_GE(intervals.size(), 4u);
    EXPECT_NEAR(intervals[0], 150, 4);
    EXPECT_NEAR(intervals[1], 143, 4);
    EXPECT_NEAR(intervals[2], 136, 4);
    EXPECT_LE(gMcSaveData[0].state.companionHp, 0);
    step(80);
    EXPECT_EQ(clip(), PLAYER_ANIMATION_DEATH);
    // With the floor at 0 this is the 192 that _letDown() adds.
    EXPECT_NEAR(playerActorRoot(she()).coord.t[1], 192, 2) << "the clip is for somebody taller";
    startRoom();
    EXPECT_GT(gMcSaveData[0].state.companionHp, 0) << "behind the next door she is up again";
}
