// The tunnel as it is played: scavengers come out of its walls, and wait for her when she turns back.
#include "gameplay/combat/combat.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/player_fixture.h"

#include <algorithm>

namespace {

// The z half way between the tunnel's two long walls.
constexpr s32 MIDDLE = 2000;
constexpr GameLocationKey TUNNEL = placeIn(STAGE_SHELTER, area::MineTunnel, {.view = 2});

class TunnelPlayed : public PlayerTest {
protected:
    // Whoever is still in the rock exists as an enemy already; only the model's flag keeps them
    // from being drawn.
    static bool isHidden(const Enemy* enemy) { return enemy->task->extra.tmd->flags & TMD_HIDDEN; }
    static auto hidden() {
        const std::vector<Enemy*> all = enemies();
        return std::ranges::count_if(all, isHidden);
    }
    static bool areAllHere() { return hidden() == 0; }
};

TEST_F(TunnelPlayed, TheyComeOutAllAroundHer) {
    ASSERT_TRUE(continueGame("the mine's tunnel"));
    // One for each row of _gAmbushPlacements. Without this count, areAllHere would also hold for
    // an empty tunnel.
    EXPECT_EQ(enemies().size(), 5u);
    EXPECT_EQ(hidden(), 5) << "in the walls";
    EXPECT_FALSE(sceneIsBattleActive());
    // The result isn't checked, because the ambush takes control from her on the way.
    goTo(12900, MIDDLE);
    EXPECT_TRUE(gameFlagGetNibble(GAME_FLAG_MINE_TUNNEL_EVENT_SEEN));
    ASSERT_TRUE(pressUntil(PAD_CROSS, isInBattle));
    ASSERT_TRUE(holdUntil(0, areAllHere));
    for (const Enemy* const scavenger : enemies()) {
        const MATRIX& at = scavenger->task->extra.tmd->coords[0].coord;
        // t[2] is z. Two of them start at 3600 and 400 and at y = -900, so they have to come down
        // into the open as well.
        EXPECT_TRUE(at.t[2] > 150 && at.t[2] < 3850)
            << "it stays in the rock, at " << at.t[0] << ", " << at.t[2];
    }
    // The fight may have cost her health, and she has to live through a second visit.
    gPlayerStatus.hp = gPlayerStatus.hpMax;
    enter(TUNNEL);
    ASSERT_TRUE(holdUntil(0, areAllHere)) << "they don't hide a second time";
}

} // namespace
