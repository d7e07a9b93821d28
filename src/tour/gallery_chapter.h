// The first chapter: from a new game in the shooting gallery by its first course, Tobrin's story and the car
// park to the tower's plaza.
#pragma once

#include "gameplay/areas/area.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/starter_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "kesra/ending/awards.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/mcsave.h"
#include "main/tasks/session.h"
#include "rooms/kit/services/shop_stock.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_fixture.h"
#include "tour/story_player.h"

#include <algorithm>
#include <bit>
#include <map>
#include <utility>

// Plays from the title to the plaza, with two members that vary the run. hasWon begins from the
// save that a finished game has left, and mode is the row she picks in the list of modes. Both
// change later steps too: only a winner in mode 0 goes shopping in the car park, and compare
// checks things and points only for a first game. The steps share the room they end in, so each
// has to follow the one listed before it.
class GalleryChapter : public GalleryPlayer {
public:
    void play() {
        playStory<GalleryChapter>(*this, {{"the title", &GalleryChapter::begin},
                                          {"the offer", &GalleryChapter::acceptTraining},
                                          {"the course", &GalleryChapter::playCourse},
                                          {"the hall", &GalleryChapter::hearStory},
                                          {"the way out", &GalleryChapter::goToCars},
                                          {"the car park", &GalleryChapter::fetchTobrin},
                                          {"the drive", &GalleryChapter::driveToTower},
                                          {"flags and things", &GalleryChapter::compare}});
    }

private: // its steps
    /// Begins with "New Game", or with what the last game has left her.
    void begin() {
        // The area alone isn't enough: the list of modes counts as open only when a window is open
        // and the display has an owner.
        const auto choosesMode = [] {
            return isAt(area::BrinShootingGallery) && gDisplayState.displayOwner && gGameSession->uiOpen;
        };
        // A first game is begun by the inherited beginGame; all that follows is for a won one.
        if (!hasWon) {
            beginGame();
            return;
        }
        if (!gMcSaveData[0].state.saveNumber) {
            press(PAD_DOWN); // "Continue"
        }
        ASSERT_TRUE(pressUntil(PAD_CROSS, choosesMode));
        EXPECT_EQ(gMcSaveData[0].state.clearCount, 1);
        // No story flag may survive from the game that was won.
        expectStoryFlags({});
        // The row and the stored mode share their numbers: with mode at 2 she presses down twice,
        // and gameMode has to be 2 afterwards. The pause between presses lets each count by
        // itself.
        for (s32 i = 0; i != mode; i++) {
            press(PAD_DOWN);
            hold(0, 10);
        }
        press(PAD_CROSS);
        ASSERT_TRUE(holdUntil(0, [] { return !gGameSession->uiOpen; }));
        EXPECT_EQ(gMcSaveData[0].state.gameMode, mode);
    }
    void acceptTraining() {
        EXPECT_EQ(gGameSession->location.area, area::BrinShootingGallery);
        ASSERT_TRUE(goOnUntil(isAsked<ASKS_WHETHER>));
        answer(0);
        ASSERT_NO_FATAL_FAILURE(chooseSong());
        ASSERT_NO_FATAL_FAILURE(chooseWeapon());
        ASSERT_NO_FATAL_FAILURE(chooseCourse(0));
    }
    /// She hits whatever rises, and reads what is explained, and her results.
    void playCourse() {
        constexpr s32 FRAMES_MAX = 12000, EVERY = 30;
        // Runs until the gallery's work is gone, with a limit so that a course that never ends
        // fails the test instead of hanging it.
        for (s32 frame = 0; brinShootingGalleryWork() && frame != FRAMES_MAX; frame++) {
            shootBoards();
            // The button is down in two passes of each thirty and up in the other 28, so the game
            // sees separate presses that can turn page after page.
            hold(static_cast<u16>(frame % EVERY < 2 ? PAD_CROSS : 0));
        }
        ASSERT_FALSE(brinShootingGalleryWork()) << "it has no end";
        ASSERT_TRUE(goOnUntil(isInRange));
    }
    void hearStory() {
        ASSERT_NO_FATAL_FAILURE(goToHall());
        goTo(-13300, 2300);
        // The flag alone would come too early, as she also has to be back in the hall before the
        // next step walks to the door.
        ASSERT_TRUE(goOnUntil([] {
            return gameFlagGetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_CONTROL_ROOM_SCENE_SEEN) && isInHall();
        }));
    }
    void goToCars() {
        openDoor(-15500, 2300, FACING_WEST);
        ASSERT_TRUE(goOnUntil([] { return isIn(area::BrinParking); }));
    }
    /// She goes through the shutter into the other half of the room.
    void changeHalf(s32 x, s32 yaw, u8 half) {
        ASSERT_TRUE(goTo(x, -4500) && turnTo(yaw)) << "from " << place()[0] << ", " << place()[2];
        ASSERT_TRUE(pressUntil(PAD_CROSS, [half] { return gGameSession->location.roomState == half; }));
        ASSERT_TRUE(goOnUntil(mayWalk));
    }
    /// She goes to Pell and back: meanwhile Tobrin has come.
    void fetchTobrin() {
        ASSERT_NO_FATAL_FAILURE(changeHalf(4700, FACING_EAST, 2));
        if (hasWon && mode == 0) {
            ASSERT_NO_FATAL_FAILURE(buyWhatIsNew());
        }
        ASSERT_NO_FATAL_FAILURE(changeHalf(7000, FACING_WEST, 1));
    }
    /// The category and the row that the car park's shop has it in.
    static std::pair<s32, s32> shelfOf(s32 item) {
        constexpr s32 CAR_PARK = 0x10;
        for (s32 category = 0; category != SHOP_CATEGORIES; category++) {
            ShopRows shelf;
            shopListRows(&shelf, shopSelector(CAR_PARK, category));
            for (s32 row = 0; row != shelf.count; row++) {
                if (shelf.ids[row] == item) {
                    return {category, row};
                }
            }
        }
        ADD_FAILURE() << "the shop has no thing " << item;
        return {};
    }
    /// Each game that was won adds something to all shops.
    void buyWhatIsNew() {
        // The number of the lowest set bit is the index into the ladder: 0b001 gives 0, 0b100
        // gives 2. At least one bit has to be set, since zero would give 32.
        const s32 tier = std::countr_zero(static_cast<u32>(gMcSaveData[0].state.shopTiers));
        // Picks the cheapest of the tier's items, and the first of them if prices are equal.
        const s32 item = *std::ranges::min_element(gEndingShopTierLadder[tier].items, {},
                                                   [](s32 id) { return itemDescriptor(id).price; });
        const auto [category, row] = shelfOf(item);
        ASSERT_TRUE(goTo(10000, -4700) && turnTo(FACING_EAST));
        ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return capIsBusy() != 0; }));
        ASSERT_TRUE(goOnUntil([] { return gGameSession->uiOpen != 0; }));
        // The menu asks for the category and then for the row. With {2, 3} she presses down twice
        // and confirms, then three times and confirms.
        for (const s32 rowsDown : {category, row}) {
            hold(0, 40);
            for (s32 i = 0; i != rowsDown; i++) {
                press(PAD_DOWN);
            }
            press(PAD_CROSS);
        }
        // The capture keeps her points from before the first press, so the pressing ends as soon
        // as something has been paid for.
        EXPECT_TRUE(pressUntil(
            PAD_CROSS, [bp = gPlayerStatus.bp] { return gPlayerStatus.bp < bp; }, 4))
            << "thing " << item << " costs " << itemDescriptor(item).price << ", she has "
            << gPlayerStatus.bp;
        EXPECT_GT(inventoryGetItemQuantity(inventoryCarriedRange(), item), 0);
        ASSERT_TRUE(pressUntil(gPadCancelButtonMask, [] { return !gGameSession->uiOpen; }));
        ASSERT_TRUE(goOnUntil(mayWalk));
    }
    void driveToTower() {
        constexpr s32 TO_TOWER = 1;
        ASSERT_TRUE(goTo(-900, 1400) && turnTo(FACING_EAST));
        ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return capIsBusy() != 0; }));
        // Answers are counted from 0, as with the offer in acceptTraining, so this is the second
        // one.
        answer(TO_TOWER);
        ASSERT_TRUE(goOnUntil([] { return isAt(area::MeridanePlaza); }));
    }
    void compare() {
        expectStoryFlags(STORY_ON_PLAZA);
        if (hasWon) {
            return; // she has what she has bought, and the points that the mode has left her
        }
        std::map<s32, s32> things;
        const InventoryItemRange* const carried = inventoryCarriedRange();
        for (s32 i = 0; i != carried->rowCount; i++) {
            const InventoryItemRow& row = *inventoryGetRow(carried, i);
            if (row.itemId) {
                // Amounts are added up by item, so neither the order of the rows nor a split
                // matters: rows of 60 and 40 cartridges count as 100. Rows with the id 0 are empty
                // and are skipped.
                things[row.itemId] += row.qty;
            }
        }
        EXPECT_EQ(things, (std::map<s32, s32>{{INVENTORY_ITEM_RECOVERY_2, 1},
                                              {INVENTORY_ITEM_GPS, 1},
                                              {INVENTORY_ITEM_LEATHER_JACKET, 1},
                                              {INVENTORY_ITEM_M93R, 1},
                                              {INVENTORY_ITEM_TONFA_BATON, 1},
                                              {INVENTORY_ITEM_9MM_PB, 100}}));
        EXPECT_EQ(heldWeapon(), INVENTORY_ITEM_M93R);
        EXPECT_EQ(gPlayerStatus.resourceVariant, PLAYER_ACTOR_RESOURCE_MERIDANE);
        EXPECT_EQ(gPlayerStatus.bp, 500);
    }
};
