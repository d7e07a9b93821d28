// A fight at arm's length: with an empty magazine and a foe before her, the heroine gets to reload.
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/equipment.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/cafeteria/cafeteria.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

#include <algorithm>

namespace {

class CloseFight : public Reader {
protected:
    /// She stands there, and presses fire a third of a second after each blow. Nobody falls. Gives the frames
    /// of her longest wait for a round.
    s32 longestWait() {
        constexpr s32 FRAMES = 900, REACTION = 10;
        constexpr s16 WEAK = 60;
        u8& rounds = equipmentGetWeaponLoad(heldWeapon())->primaryQty;
        s32 longest = 0, wait = 0, free = 0;
        for (s32 frame = 0; frame != FRAMES; frame++) {
            nearestEnemy()->hp = std::max(nearestEnemy()->hp, WEAK);
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            const bool isAiming =
                actor().mode == GAME_ACTOR_MODE_NORMAL && actor().state == PLAYER_ACTOR_NORMAL_AIM_STATE;
            free = isAiming ? free + 1 : 0;
            hold(free % REACTION == REACTION - 1 ? PAD_R1 : PadButton{});
            wait = rounds ? 0 : wait + 1;
            rounds = 0;
            longest = std::max(longest, wait);
        }
        return longest;
    }
};

} // namespace

TEST_F(CloseFight, TheRagingStrangerLeavesHerTimeToReload) {
    constexpr s32 KEY_GIVEN = 1, FIVE_SECONDS = 150;
    constexpr s16 RAGES_BELOW = 175;
    startProgram();
    newGame(placeIn(STAGE_MERIDANE, area::MeridaneHallway));
    gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, KEY_GIVEN);
    enter(placeIn(STAGE_MERIDANE, area::MeridaneCafeteria, {.view = 2}));
    ASSERT_TRUE(holdUntil(0, mayWalk));
    goTo(-1900, 0);
    ASSERT_TRUE(holdUntil(0, [] { return cafeteria::gProgress == cafeteria::FIGHT_RUNS; }));
    ASSERT_TRUE(goOnUntil([] { return sceneIsBattleActive() && !evsIsScriptRunning(); }));
    gPlayerStatus.hp = gPlayerStatus.hpMax = 900;
    nearestEnemy()->hp = RAGES_BELOW;
    approach();
    press(PAD_SQUARE);
    ASSERT_TRUE(pressUntil(PAD_R1, [] { return nearestEnemy()->hp < RAGES_BELOW; }));
    EXPECT_LT(longestWait(), FIVE_SECONDS);
}
