// Brask and Dunmo as they are met: the dog runs ahead, his master tells what he knows, and lends her a rope.
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// Both tests take the same walk from a new game to the rope's hook and differ only in whether the
// scenes are skipped.
class DunmosPlace : public Reader {
protected:
    // Flag and value are captured by copy, so the condition can be asked long after this call. It
    // also wants her free to walk, because a flag may change while its scene still plays.
    static auto isAt(s32 flag, s32 value) {
        return [flag, value] { return gameFlagGetNibble(flag) == value && mayWalk(); };
    }
    // A failed ASSERT leaves this helper only, and the walk that called it goes on to its next
    // check.
    void use(s32 x, s32 z, s32 yaw) {
        ASSERT_TRUE(goTo(x, z)) << x << ", " << z << " from " << place()[0] << ", " << place()[2];
        ASSERT_TRUE(turnTo(yaw));
        press(PAD_CROSS);
        hold(0, 10);
    }

    void playFromYardToRope() {
        startProgramWithBothDiscs();
        newGame();
        gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_DESERT);
        gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_JUNK_YARD);
        enter(placeIn(STAGE_SALTREACH, area::SaltreachJunkYard, {.view = 5}));
        goTo(7300, 2500);
        ASSERT_TRUE(goOnUntil(isAt(GAME_FLAG_JUNK_YARD_PROGRESS, 1)));
        // At the latest it is the door that has the dog go in before her.
        goTo(14000, 3700);
        goTo(19500, 3900);
        ASSERT_TRUE(goOnUntil(mayWalk));
        // One press may not be enough: at progress 1 the door only lets the dog in and moves
        // progress to 2, and the press after that takes her inside. She is inside after two
        // presses then, and the third is spare.
        for (s32 tries = 0; tries != 3 && !isIn(area::SaltreachTrailerCoach); tries++) {
            use(21640, 3100, FACING_SOUTH);
            ASSERT_TRUE(goOnUntil(mayWalk));
        }
        ASSERT_TRUE(isIn(area::SaltreachTrailerCoach));
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX), 4);

        use(4050, -1350, 1250);
        ASSERT_TRUE(goOnUntil(isAt(GAME_FLAG_DRIVEWAY_PROGRESS, 1)));
        ASSERT_TRUE(goTo(1600, -1300));
        use(1579, -800, FACING_NORTH);
        ASSERT_TRUE(goOnUntil([] { return isIn(area::SaltreachJunkYard); }));
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_JUNK_YARD_RETURN_SCENE_SEEN), 1);

        ASSERT_TRUE(goTo(19000, 3900) && goTo(12000, 3700) && goTo(5000, 2600));
        use(1600, 1250, FACING_WEST);
        ASSERT_TRUE(goOnUntil([] { return inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_WIRE_ROPE); }));
        ASSERT_TRUE(pressUntil(PAD_CROSS, mayWalk));
        ASSERT_TRUE(goTo(5100, 1500));
        use(5100, 800, FACING_SOUTH);
    }
};

TEST_F(DunmosPlace, SheListensToItAll) {
    playFromYardToRope();
}
TEST_F(DunmosPlace, SheSkipsItAll) {
    // This must be set before the walk begins, since the first scene comes early in it.
    skips = true;
    playFromYardToRope();
}

} // namespace
