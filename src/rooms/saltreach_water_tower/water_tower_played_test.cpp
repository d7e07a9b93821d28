// The foot of the water tower as it is played: two chasers, a run that fails, one that succeeds, and the last
// fight in the court within.
#include "actors/actor_421600/actor_421600.h"
#include "gameplay/items/equipment.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/saltreach_water_tower/water_tower.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"
#include "tour/player_fixture.h"

namespace {

using namespace water_tower;

// Plays the room through the pad and reads the outcome from the story flags. The helpers keep her
// alive and armed, so a test fails over the room's rules and not over a lost fight.
class TowerPlayed : public PlayerTest {
protected:
    static s32 progress() { return gameFlagGetNibble(GAME_FLAG_WATER_TOWER_PROGRESS); }
    static s32 mechanism() { return gameFlagGetNibble(GAME_FLAG_WATER_TOWER_MECHANISM_STATE); }
    static bool isOver() { return !sceneIsBattleActive(); }
    static bool isEvent() { return gGameSession->eventState != 0; }

    /// One shot fells each of them, and she has as many as she needs. Where something is between them, she
    /// goes on to the next post now and then.
    template <typename Condition>
    bool fightUntil(Condition isMet, const std::vector<std::pair<s32, s32>>& posts = {}) {
        // A burst is one aim and one shot. The limit of 400 bursts ends a fight that can't be won,
        // so that the test fails instead of hanging.
        constexpr s32 STAYS = 25;
        for (s32 bursts = 0; bursts != 400 && !isMet(); bursts++) {
            if (!posts.empty() && bursts % STAYS == STAYS - 1) {
                // Burst 24 goes to post 0, burst 49 to post 1, and after the last post it starts
                // over. The check for an empty list also keeps the modulo from dividing by zero.
                const auto& [x, z] = posts[static_cast<size_t>(bursts / STAYS) % posts.size()];
                press(PAD_CIRCLE);
                goTo(x, z);
            }
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            equipmentGetWeaponLoad(heldWeapon())->primaryQty = 20;
            for (s32 i = 0; i != 2; i++) {
                // A slot may hold no actor. The minimum can lower health but not raise it, so a
                // chaser at 0 stays there.
                if (Task* const chaser = sceneFindPlacedActor(i)) {
                    enemyOf(chaser)->hp = std::min<s16>(enemyOf(chaser)->hp, 1);
                }
            }
            hold(PAD_SQUARE, 8);
            hold(PAD_R1, 12);
        }
        // Asked once more, since the loop also ends when the bursts run out.
        return isMet();
    }
    void placeHer(s32 x, s32 z) {
        mayBeUnseen = true;
        // The message carries the address of this local, so it has to live until the dispatch is
        // done.
        const ActorTransform place = {{x, 0, z, 0}, {}};
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), GAME_ACTOR_MESSAGE_PLACE,
                            taskMessageWord(&place), 0);
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), GAME_ACTOR_MESSAGE_END_SCRIPTED, 0, 0);
    }
    void throwLever() {
        placeHer(-3750, 2000);
        hold(0, 30);
        // A failed ASSERT returns from throwLever alone; the test that called it goes on.
        ASSERT_TRUE(turnTo(FACING_EAST));
        press(PAD_CROSS);
        EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return mechanism() == BLOCK_IS_OUT; }));
        EXPECT_TRUE(holdUntil(0, mayWalk));
    }
    /// As long as her time runs, nobody kills her.
    template <typename Condition> bool waitUntil(Condition isMet) {
        // The refill sits inside the condition, so it happens whenever the condition is tested.
        // The limit of 2000 leaves room for the longer of the two runs, 900 frames.
        return holdUntil(
            0,
            [&] {
                gPlayerStatus.hp = gPlayerStatus.hpMax;
                return isMet();
            },
            2000);
    }
};

// One long game, whose steps build on each other: the first fight brings the progress to
// CHASERS_MET, the failed run brings the block back and another fight, and the second run ends
// inside with RUN_MADE. The order can't be changed without losing the flags that the next step
// needs.
TEST_F(TowerPlayed, SheGetsInBehindTheBlock) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH, area::SaltreachWaterTower, {.view = 4}));
    EXPECT_TRUE(holdUntil(PAD_UP, isEvent)) << "right before the door";
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return sceneIsBattleActive() && !isEvent(); }));
    EXPECT_EQ(progress(), CHASERS_MET);
    EXPECT_TRUE(fightUntil(isOver));
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "she reads what it brought";

    throwLever();
    // The first run gets 750 frames. After the failure the same lever gives 900, which the second
    // check below relies on.
    EXPECT_EQ(gSaltreachWaterTowerRunTimeLimitFrames, 750);
    placeHer(-4300, 4000); // and dawdles
    EXPECT_TRUE(waitUntil([] { return mechanism() == BLOCK_IS_BACK; }));
    EXPECT_TRUE(fightUntil(isOver));
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));

    throwLever();
    EXPECT_EQ(gSaltreachWaterTowerRunTimeLimitFrames, 900);
    placeHer(4300, 0);
    hold(0, 2);
    EXPECT_TRUE(holdUntil(0, mayWalk));
    goTo(3000, 0);
    EXPECT_TRUE(waitUntil([] { return mechanism() == BLOCK_IS_BACK; }));
    EXPECT_LT(place()[0], 2900) << "it has shut behind her";
    // fightUntil takes these in turn, 25 bursts at each. The first post comes back as the third,
    // so that she returns the way she came.
    const std::vector<std::pair<s32, s32>> roundPipe = {
        {2200, -2000}, {-1000, -2000}, {2200, -2000}, {2200, 2200}};
    EXPECT_TRUE(fightUntil(isEvent, roundPipe)) << "the last of them lies there, and the cap comes down";
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    EXPECT_EQ(progress(), RUN_MADE);
    // Here goTo has to fail: x 4300 is where she was put for the second run, and the block now
    // lies between.
    EXPECT_FALSE(goTo(4300, 0)) << "the block";
}

// Walks the ground in variant 3 first, then enters variant 2 and counts the enemies there.
TEST_F(TowerPlayed, StalkersKnowTheWayByNight) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterTower,
                    {.view = 4, .variant = 3})); // nobody is there
    // Each walk starts where the last one ended, so the order is the route. The first pair names
    // the type for the whole list; the bare braces after it couldn't.
    for (const auto& [x, z] : {std::pair{4400, -4500}, {4400, 0}, {2400, 0}, {1000, -1500}, {-1700, 800}}) {
        EXPECT_TRUE(goTo(x, z)) << x << ", " << z;
    }
    enter(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachWaterTower, {.view = 3, .variant = 2}));
    EXPECT_EQ(enemies().size(), 3u);
}

} // namespace
