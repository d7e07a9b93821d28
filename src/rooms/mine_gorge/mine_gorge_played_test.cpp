// The gorge as it is played: the oak board out of her bag leads across it.
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "tour/key_item_player_fixture.h"

namespace {

constexpr s32 OAK_BOARD = 287;
// The last three are x positions along z = BOARD_Z. The gap lies between 7700 and 12100; 16500 is
// farther east, on the side she can reach without the board.
constexpr s32 BOARD_Z = 1550, FAR_FROM_IT = 16500, EAST_SIDE = 12100, WEST_SIDE = 7700;

class GorgePlayed : public KeyItemUser<PlayerTest> {};

TEST_F(GorgePlayed, TheBoardLeadsAcross) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_SHELTER, area::MineGorge, {.view = 2, .variant = 5})); // nobody is there
    inventorySetCollectedBit(OAK_BOARD);
    EXPECT_FALSE(goTo(WEST_SIDE, BOARD_Z)) << "it is too wide";
    EXPECT_TRUE(goTo(FAR_FROM_IT, BOARD_Z));
    useKeyItem();
    // Out of place the board does nothing. From 12100 the same use sets the flag to 1, so only her
    // position decides.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_GORGE_BOARD_LAID), 0);

    EXPECT_TRUE(goTo(EAST_SIDE, BOARD_Z));
    useKeyItem();
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MINE_GORGE_BOARD_LAID), 1);
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    EXPECT_FALSE(inventoryHasCollectedBit(OAK_BOARD));
    EXPECT_TRUE(goTo(WEST_SIDE, BOARD_Z));
    // Within 40 of height 0, so she has not dropped into the gap on the way.
    EXPECT_NEAR(place()[1], 0, 40);
}

} // namespace
