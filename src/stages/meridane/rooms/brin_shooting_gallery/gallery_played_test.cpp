// The gallery as a game begins there, watched and skipped: she is asked, trains or doesn't, and hears
// Tobrin's story in the hall.
#include "gameplay/areas/area.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/starter_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/tour/player_fixture.h"
#include "gameplay/tour/reader_fixture.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_host.h"

namespace {

constexpr s32 EAST = 1024, WEST = 3072;
constexpr s32 FLAG_TALKS = 245, FLAG_STORY = 262, FLAG_INTRODUCED = 289;
constexpr GameLocationKey GALLERY = {
    .view = 1, .roomState = 1, .area = 20, .stage = 1, .warp = 7, .variant = 1};
enum Question : s32 { ASKS_WHETHER = 2, ASKS_LEVEL = 11, ASKS_TO_LEAVE = 20 };

class GalleryPlayed : public Reader<PlayerTest>, public testing::WithParamInterface<bool> {
protected:
    GalleryPlayed() {
        skips = GetParam();
        startProgram();
    }

    template <s32 COMMAND> static bool isAsked() {
        return capIsBusy() &&
               reinterpret_cast<CapCommandHead*>(gCapSelectedSequence) == capFindCommand(COMMAND);
    }
    static bool isInMenu() { return gGameSession->uiOpen; }
    static bool isInHall() { return mayWalk() && place()[0] < -10300; }
    static bool isInRange() { return mayWalk() && place()[0] > -10000; }

    /// The answer's number, from 0.
    void answer(s32 number) {
        constexpr s32 READING = 90;
        hold(0, READING);
        for (s32 i = 0; i != number; i++) {
            press(PAD_RIGHT);
        }
        press(PAD_CROSS);
    }
    void openDoor(s32 x, s32 z, s32 yaw) {
        ASSERT_TRUE(goTo(x, z)) << "from " << place()[0] << ", " << place()[2];
        ASSERT_TRUE(turnTo(yaw));
        press(PAD_CROSS);
    }
    void leaveMenu() {
        ASSERT_TRUE(goOnUntil(isInMenu));
        hold(0, 30);
        press(PAD_CROSS);
        hold(0, 60);
        press(gPadCancelButtonMask);
    }
};

} // namespace

TEST_P(GalleryPlayed, WhoeverDeclinesHearsHisStory) {
    beginGame("1,20,1,1,7,1");
    EXPECT_EQ(gPlayerStatus.resourceVariant, PLAYER_ACTOR_RESOURCE_TRAINING);
    ASSERT_TRUE(goOnUntil(isAsked<ASKS_WHETHER>));
    EXPECT_EQ(gameFlagGetNibble(FLAG_INTRODUCED), 1);
    answer(0);
    ASSERT_TRUE(goOnUntil(isInRange));
    EXPECT_FALSE(gGameSession->hideHud);
    EXPECT_FALSE(brinShootingGalleryWork());

    openDoor(-9350, 3800, WEST);
    ASSERT_TRUE(goOnUntil(isInHall));
    EXPECT_EQ(gPlayerStatus.resourceVariant, INVENTORY_STARTER_CHARACTER_VARIANT) << "her own clothes";
    EXPECT_TRUE(inventoryFindLastCarriedItemRow(INVENTORY_ITEM_TONFA_BATON)) << "and her own things";

    goTo(-13300, 2300);
    ASSERT_TRUE(goOnUntil([] { return gameFlagGetNibble(FLAG_STORY) && isInHall(); }));
    for (const s32 talks : {1, 2, 2}) {
        openDoor(-10950, 1300, EAST);
        ASSERT_TRUE(holdUntil(0, evsIsScriptRunning, 60));
        ASSERT_TRUE(goOnUntil(isInHall));
        EXPECT_EQ(gameFlagGetNibble(FLAG_TALKS), talks);
    }
}

TEST_P(GalleryPlayed, SheChoosesSongWeaponAndCourse) {
    beginGame("1,20,1,1,7,1");
    ASSERT_TRUE(goOnUntil(isAsked<ASKS_WHETHER>));
    answer(1);
    ASSERT_TRUE(goOnUntil(isInMenu));
    hold(0, 30);
    press(gPadCancelButtonMask);
    EXPECT_TRUE(isInMenu()) << "nobody trains in silence";
    leaveMenu();
    ASSERT_TRUE(holdUntil(0, [] { return !isInMenu(); }));
    ASSERT_TRUE(goOnUntil(isInMenu));
    hold(0, 30);
    press(PAD_CROSS);
    ASSERT_TRUE(goOnUntil(isAsked<ASKS_LEVEL>));
    EXPECT_EQ(itemOfHeldWeapon(gPlayerStatus.weapon), INVENTORY_ITEM_M93R);
    EXPECT_EQ(inventoryGetItemQuantity(inventoryCarriedRange(), INVENTORY_ITEM_9MM_PB), 999);
    answer(2);
    ASSERT_TRUE(goOnUntil([] { return brinShootingGalleryWork() != nullptr; }));
    EXPECT_EQ(brinShootingGalleryWork()->course, 2);
    EXPECT_EQ(inventoryGetItemQuantity(inventoryCarriedRange(), INVENTORY_ITEM_GPS), 1);

    // The door is no way round the question.
    hold(0, 60);
    ASSERT_TRUE(
        goOnUntil([] { return mayWalk() && !gPlayerActorStateTickHeld && !gDisplayState.displayOwner; }));
    openDoor(-9350, 3800, WEST);
    ASSERT_TRUE(holdUntil(0, isAsked<ASKS_TO_LEAVE>, 60));
    answer(1);
    ASSERT_TRUE(goOnUntil(mayWalk));
    EXPECT_TRUE(brinShootingGalleryWork()) << "she goes on";
    ASSERT_TRUE(pressUntil(PAD_CROSS, isAsked<ASKS_TO_LEAVE>));
    answer(0);
    ASSERT_TRUE(goOnUntil(isInHall));
    EXPECT_FALSE(brinShootingGalleryWork());
    EXPECT_FALSE(shootingGalleryTobrinIsTraining());
    EXPECT_FALSE(sceneIsBattleActive());
    EXPECT_FALSE(gAttachmentState.flags & ATTACHMENT_FLAG_SWAP_LOCK);
    EXPECT_EQ(gPlayerStatus.resourceVariant, INVENTORY_STARTER_CHARACTER_VARIANT);
}

/// Whoever has finished the game chooses how the next one is to be, and keeps a part of what she had.
TEST_P(GalleryPlayed, AFinishedGameLeavesAPart) {
    newGame();
    McSaveState& game = gMcSaveData[0].state;
    game.clearCount = 1;
    game.replayRank = 1;
    gPlayerStatus.exp = 345678;
    gPlayerStatus.bp = 99999999;
    areaSetPlacementVariant(&GALLERY, 1, 1);
    roomLeave(GALLERY);
    ASSERT_TRUE(holdUntil(0, isInMenu));
    hold(0, 40);
    press(PAD_DOWN);
    EXPECT_EQ(game.gameMode, 1) << "before she has confirmed it";
    press(PAD_CROSS);
    ASSERT_TRUE(goOnUntil(isAsked<ASKS_WHETHER>));
    EXPECT_EQ(gPlayerStatus.exp, 17283);
    EXPECT_EQ(gPlayerStatus.bp, 999999);
}

INSTANTIATE_TEST_SUITE_P(All, GalleryPlayed, testing::Bool(), [](const testing::TestParamInfo<bool>& skips) {
    return skips.param ? "Skipped" : "Watched";
});
