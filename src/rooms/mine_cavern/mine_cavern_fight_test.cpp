// Both fights against the cavern's beast, by somebody with what she has by then: five medicines, two of them
// from the refuge, and no powers. She keeps moving while it is above her, and uses the fuel.
#include "gameplay/combat/combat.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/gameflags.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "rooms/mine_cavern/mine_cavern.h"
#include "tour/fighter_fixture.h"

#include <array>
#include <cmath>
#include <optional>

namespace {

// Plays both fights from a saved game with an automatic fighter, once for each of two random
// seeds. The base class moves her along these posts, a loop of five along z 2100 and five back
// along z 6700. The overrides tell it when to move, what to shoot and when to wait. They share
// isReady: holdsFire marks a drum as ready while she aims at it, and isWorthShooting later turns
// her back to it when the beast comes close.
constexpr Post ROUND_RIDGE[] = {{17300, 2100}, {13250, 2100}, {8900, 2100}, {5100, 2100},  {1500, 2100},
                                {1500, 6700},  {5100, 6700},  {8900, 6700}, {13250, 6700}, {17300, 6700}};

class CavernFight : public Fighter, public testing::WithParamInterface<u32> {
protected:
    static bool isFighting() { return sceneIsBattleActive() && !evsIsScriptRunning() && nearestEnemy(); }
    static s32 beaten() { return gameFlagGetNibble(GAME_FLAG_MINE_CAVERN_EVENT_PROGRESS); }

private:
    static constexpr s32 DRUMS = 4, NEARLY_BURST = 6;
    static constexpr VECTOR3 DRUM_AT[DRUMS] = {
        {4550, 0, 310}, {13670, 0, 330}, {4340, 0, 8710}, {13650, 0, 8710}};

    static std::optional<s32> drumOf(const WorldTargetNode* target) {
        constexpr s32 SAME = 100;
        for (s32 drum = 0; target && drum != DRUMS; drum++) {
            // A target has no drum number here, so it is known by its place: within 100 of a
            // drum's spot it is that drum. A null target ends the loop at once and gives an empty
            // result.
            if (groundDistanceTo(rootOf(enemyOfTargetNode(target)->task), DRUM_AT[drum]) < SAME) {
                return drum;
            }
        }
        return {};
    }
    static bool isBesideBeast(s32 drum) {
        constexpr s32 REACH = 2800;
        const Enemy* const beast = nearestEnemy();
        return beast && groundDistanceTo(rootOf(beast->task), DRUM_AT[drum]) < REACH;
    }

    bool mustMove() const override {
        // Heights are negative upwards, so less than -1000 means that the beast is overhead.
        constexpr s32 ABOVE = -1000;
        const Enemy* const beast = nearestEnemy();
        return beast && rootOf(beast->task).coord.t[1] < ABOVE;
    }
    /// A drum that has almost burst, as soon as the beast is beside it.
    bool isWorthShooting(const WorldTargetNode* target) const override {
        constexpr s32 SEES = 6000;
        for (s32 drum = 0; drum != DRUMS; drum++) {
            const bool isNear =
                std::hypot(DRUM_AT[drum].vx - place()[0], DRUM_AT[drum].vz - place()[2]) < SEES;
            // The first drum that passes all four checks becomes the one target worth shooting,
            // and even the beast is refused. From a post at z 2100 the drums at z 8710 are at
            // least 6610 away, beyond the 6000 she sees, so there she can use just the two on her
            // side.
            if (isReady[drum] && isNear && !mine_cavern::isDrumBurst(drum) && isBesideBeast(drum)) {
                return drumOf(target) == drum;
            }
        }
        return Fighter::isWorthShooting(target);
    }
    /// While the beast is out of sight she readies one, and waits.
    bool holdsFire() override {
        const std::optional<s32> drum = drumOf(actor().targetNode);
        if (!drum) {
            return false;
        }
        // The mark stays when she turns to another target, since it is written anew just while a
        // drum is aimed at. At 7 hp she goes on shooting, at 6 she stops until the beast is within
        // 2800.
        isReady[*drum] = enemyOfTargetNode(actor().targetNode)->hp <= NEARLY_BURST;
        return isReady[*drum] && !isBesideBeast(*drum);
    }
    std::array<bool, DRUMS> isReady = {};
};

TEST_P(CavernFight, IsWonTwice) {
    constexpr s16 HEALTH = 140;
    skips = true;
    posts = ROUND_RIDGE;
    keepsAway = 1000;
    goesNearerFrom = 8000;
    medicines = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_RECOVERY_2,
                 INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3};
    ASSERT_TRUE(continueGame("mine cavern"));
    gPlayerStatus.hp = gPlayerStatus.hpMax = HEALTH;
    for (const s32 fight : {1, 2}) {
        ASSERT_TRUE(goOnUntil(isFighting));
        // Seeded after the scene has ended, so each fight starts from the same random state
        // however long the way there took.
        gRandomLcgState = GetParam();
        const bool isSoonWon = winsFight();
        // A first call that fails gets one more try before the test does.
        EXPECT_TRUE(isSoonWon || winsFight()) << situation();
        ASSERT_EQ(beaten(), fight);
    }
    EXPECT_TRUE(goOnUntil(mayWalk));
}
INSTANTIATE_TEST_SUITE_P(All, CavernFight, testing::Values(1, 2));

} // namespace
