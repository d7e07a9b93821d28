// The story's beginning: from a new game in the shooting gallery by its first course, Tobrin's story and the
// car park to the tower's plaza, once with all scenes watched, once with all skipped. Both times she comes to
// the same flags, with the same things.
#include "gameplay/areas/area.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/starter_inventory.h"
#include "gameplay/tour/story_fixture.h"
#include "main/memory/gameflags.h"
#include "main/memory/places.h"
#include "main/memory/story_flags.h"
#include "main/saves/mcsave.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_fixture.h"

#include <map>

namespace {

// Plays the opening from a new game, with no flags told beforehand: whatever compare() finds has
// come from the game itself. Each step uses the gallery's helpers or walks to a fixed spot, then
// waits until a flag, an area or a room state shows that the scene is over. The next step starts
// from there, so their order can't be changed. The last one stops on arrival at the plaza, and
// flags, things and the player's status are checked at once.
class GalleryStory : public GalleryPlayer, public testing::WithParamInterface<bool> {
protected:
    GalleryStory() {
        skips = GetParam();
        startProgram();
        beginGame("");
    }
    // The area is a template argument, so that isIn<area::BrinParking> can be handed to
    // goOnUntil() as it is, without a lambda.
    template <u8 AREA> static bool isIn() { return gGameSession->location.area == AREA && mayWalk(); }

public: // its steps
    void acceptTraining() {
        EXPECT_EQ(gGameSession->location.area, area::BrinShootingGallery);
        ASSERT_TRUE(goOnUntil(isAsked<ASKS_WHETHER>));
        answer(1);
        ASSERT_NO_FATAL_FAILURE(chooseSong());
        ASSERT_NO_FATAL_FAILURE(chooseWeapon());
        ASSERT_NO_FATAL_FAILURE(chooseCourse(0));
    }
    /// She hits whatever rises, and reads what is explained, and her results.
    void playCourse() {
        constexpr s32 FRAMES_MAX = 12000, EVERY = 30;
        for (s32 frame = 0; brinShootingGalleryWork() && frame != FRAMES_MAX; frame++) {
            shootBoards();
            // Cross is down in passes 0 and 1, 30 and 31, and so on, and up in the 28 between.
            // Held all the time it would count as one press, and the next text would stay open.
            hold(static_cast<u16>(frame % EVERY < 2 ? PAD_CROSS : 0));
        }
        // The loop ends with the course or at FRAMES_MAX; if the work is still there, it was the
        // limit.
        ASSERT_FALSE(brinShootingGalleryWork()) << "it has no end";
        ASSERT_TRUE(goOnUntil(isInRange));
    }
    void hearStory() {
        ASSERT_NO_FATAL_FAILURE(goToHall());
        goTo(-13300, 2300);
        // The flag alone isn't enough: goToCars() walks on from here, so she has to be back in the
        // hall as well.
        ASSERT_TRUE(goOnUntil([] {
            return gameFlagGetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_CONTROL_ROOM_SCENE_SEEN) && isInHall();
        }));
    }
    void goToCars() {
        openDoor(-15500, 2300, WEST);
        ASSERT_TRUE(goOnUntil(isIn<area::BrinParking>));
    }
    /// Through the shutter to Pell, and back: meanwhile Tobrin has come.
    void fetchTobrin() {
        // The shutter lies between x 4700 and 7000. First she faces it from the west and waits for
        // room state 2, then from the east, looking back, for state 1.
        for (const auto& [x, yaw, half] : {std::tuple{4700, EAST, 2}, {7000, WEST, 1}}) {
            ASSERT_TRUE(goTo(x, -4500) && turnTo(yaw)) << "from " << place()[0] << ", " << place()[2];
            ASSERT_TRUE(
                pressUntil(PAD_CROSS, [half = half] { return gGameSession->location.roomState == half; }));
            // The room's state changes before she is free again, and the next round begins with a
            // walk.
            ASSERT_TRUE(goOnUntil(mayWalk));
        }
    }
    void driveToTower() {
        constexpr s32 TO_TOWER = 1;
        ASSERT_TRUE(goTo(-900, 1400) && turnTo(EAST));
        ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return capIsBusy() != 0; }));
        answer(TO_TOWER);
        ASSERT_TRUE(goOnUntil([] { return gGameSession->location.area == area::MeridanePlaza; }));
    }

    void compare() {
        std::map<s32, s32> things;
        const InventoryItemRange* const carried = inventoryCarriedRange();
        for (s32 i = 0; i != carried->rowCount; i++) {
            const InventoryItemRow& row = *inventoryGetRow(carried, i);
            // Rows without an item are left out, or they would add an entry 0 to the map. Rows of
            // the same item are summed: 60 and 40 rounds in two rows count as 100.
            if (row.itemId) {
                things[row.itemId] += row.qty;
            }
        }
        EXPECT_EQ(storyFlags(), STORY_ON_PLAZA);
        EXPECT_EQ(things, (std::map<s32, s32>{{INVENTORY_ITEM_RECOVERY_2, 1},
                                              {INVENTORY_ITEM_GPS, 1},
                                              {INVENTORY_ITEM_LEATHER_JACKET, 1},
                                              {INVENTORY_ITEM_M93R, 1},
                                              {INVENTORY_ITEM_TONFA_BATON, 1},
                                              {INVENTORY_ITEM_9MM_PB, 100}}));
        // Carrying the weapon isn't the same as holding it, so the held one is checked on its own.
        EXPECT_EQ(itemOfHeldWeapon(gPlayerStatus.weapon), INVENTORY_ITEM_M93R);
        EXPECT_EQ(gPlayerStatus.resourceVariant, PLAYER_ACTOR_RESOURCE_MERIDANE);
        EXPECT_EQ(gPlayerStatus.bp, 500);
    }
};

} // namespace

TEST_P(GalleryStory, LeadsFromANewGameToThePlaza) {
    playStory<GalleryStory>(*this, {{"the offer", &GalleryStory::acceptTraining},
                                    {"the course", &GalleryStory::playCourse},
                                    {"the hall", &GalleryStory::hearStory},
                                    {"the way out", &GalleryStory::goToCars},
                                    {"the car park", &GalleryStory::fetchTobrin},
                                    {"the drive", &GalleryStory::driveToTower},
                                    {"flags and things", &GalleryStory::compare}});
}
INSTANTIATE_TEST_SUITE_P(All, GalleryStory, testing::Bool(), [](const testing::TestParamInfo<bool>& skips) {
    return skips.param ? "Skipped" : "Watched";
});
