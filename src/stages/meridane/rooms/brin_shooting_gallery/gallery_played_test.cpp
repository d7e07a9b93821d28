// The gallery as a game begins there, watched and skipped: she is asked, trains or doesn't, and hears
// Tobrin's story in the hall.
#include "gameplay/areas/area.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/starter_inventory.h"
#include "gameplay/scenes/scene.h"
#include "main/disc/fs.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/tmd.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_fixture.h"
#include "stages/meridane/rooms/brin_shooting_gallery/gallery_host.h"

#include <algorithm>

namespace {

// Warp 7 is the one for which gallery_modes.cpp opens the choice of a mode.
constexpr GameLocationKey GALLERY = placeIn(STAGE_MERIDANE, area::BrinShootingGallery, {.warp = 7});

// Each test runs twice, once watching the scenes and once skipping them. The parameter has to be
// in place before the program starts.
class GalleryPlayed : public GalleryPlayer, public testing::WithParamInterface<bool> {
protected:
    GalleryPlayed() {
        skips = GetParam();
        startProgram();
    }
};

} // namespace

TEST_P(GalleryPlayed, WhoeverDeclinesHearsHisStory) {
    beginGame(placeIn(STAGE_MERIDANE, area::BrinShootingGallery, {.warp = 7}));
    // She begins in training clothes and keeps them until she goes to the hall, where her own are
    // expected further down.
    EXPECT_EQ(gPlayerStatus.resourceVariant, PLAYER_ACTOR_RESOURCE_TRAINING);
    ASSERT_TRUE(goOnUntil(isAsked<ASKS_WHETHER>));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_INTRO_SEEN), 1);
    // Answers count from 0: the first accepts, the second declines. So she stands in the range
    // without a course running.
    answer(1);
    ASSERT_TRUE(goOnUntil(isInRange));
    EXPECT_FALSE(gGameSession->hideHud);
    EXPECT_FALSE(brinShootingGalleryWork());

    // She may ask as often as she likes.
    for (s32 times = 0; times != 2; times++) {
        ASSERT_TRUE(goTo(-8500, 1300) && turnTo(FACING_WEST));
        press(PAD_CROSS);
        // Either wording of his offer will do, since it depends on whether a course was begun
        // before.
        ASSERT_TRUE(holdUntil(
            0, [] { return isAsked<ASKS_FIRST>() || isAsked<ASKS_AGAIN>(); }, 60));
        answer(1);
        ASSERT_TRUE(goOnUntil(isInRange));
    }

    // An ASSERT that fails inside a helper only leaves the helper. This wrapper makes the test
    // stop as well.
    ASSERT_NO_FATAL_FAILURE(goToHall());
    EXPECT_EQ(gPlayerStatus.resourceVariant, INVENTORY_STARTER_CHARACTER_VARIANT) << "her own clothes";
    EXPECT_TRUE(inventoryFindLastCarriedItemRow(INVENTORY_ITEM_TONFA_BATON)) << "and her own things";

    // Whether the walk arrives is not checked; what counts is that the scene's flag is set and she
    // is back in the hall.
    goTo(-13300, 2300);
    ASSERT_TRUE(goOnUntil([] {
        return gameFlagGetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_CONTROL_ROOM_SCENE_SEEN) && isInHall();
    }));
    // The progress stops at 2: the third talk is the repeated one and no longer raises it.
    for (const s32 talks : {1, 2, 2}) {
        openDoor(-10950, 1300, FACING_EAST);
        ASSERT_TRUE(holdUntil(0, evsIsScriptRunning, 60));
        ASSERT_TRUE(goOnUntil(isInHall));
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_BRIN_TOBRIN_TALK_PROGRESS), talks);
    }
}

TEST_P(GalleryPlayed, TheFilmLeavesNoPictureBehind) {
    // The flip mode serves as the sign that the film is on the screen; the test itself never asks
    // for the film by name.
    const auto isShown = [] { return gDisplayState.control.flags.flipMode == DISPLAY_FLIP_TASK_ONLY; };
    const auto isBlack = [] {
        return std::all_of(gFsImageWorkspacePtr, gFsImageWorkspacePtr + DISPLAY_PICTURE_BYTES,
                           [](u8 byte) { return byte == 0; });
    };
    beginGame(placeIn(STAGE_MERIDANE, area::BrinShootingGallery, {.warp = 7}));
    ASSERT_TRUE(holdUntil(0, isShown));
    hold(0, 60);
    // Shows that the film really wrote into the picture's memory. Without this the last check
    // could pass on memory that was black all along.
    EXPECT_FALSE(isBlack());
    // Only the skipping run presses Start. The other lets the film end by itself, so both ways out
    // must clear the picture.
    if (GetParam()) {
        press(PAD_START);
    }
    ASSERT_TRUE(holdUntil(0, [&] { return !isShown(); }));
    EXPECT_TRUE(isBlack());
}

TEST_P(GalleryPlayed, SheChoosesSongWeaponAndCourse) {
    beginGame(placeIn(STAGE_MERIDANE, area::BrinShootingGallery, {.warp = 7}));
    ASSERT_TRUE(goOnUntil(isAsked<ASKS_WHETHER>));
    answer(0);
    ASSERT_TRUE(goOnUntil(isInMenu));
    hold(0, 30);
    press(gPadCancelButtonMask);
    EXPECT_TRUE(isInMenu()) << "nobody trains in silence";
    ASSERT_NO_FATAL_FAILURE(chooseSong());
    ASSERT_NO_FATAL_FAILURE(chooseWeapon());
    EXPECT_EQ(heldWeapon(), INVENTORY_ITEM_M93R);
    EXPECT_EQ(inventoryGetItemQuantity(inventoryCarriedRange(), INVENTORY_ITEM_9MM_PB), 999);
    // Counted from 0, so this is the third course, the first in which she may walk. The door below
    // could not be reached in an earlier one.
    ASSERT_NO_FATAL_FAILURE(chooseCourse(2));
    EXPECT_EQ(inventoryGetItemQuantity(inventoryCarriedRange(), INVENTORY_ITEM_GPS), 1);

    // The door is no way round the question.
    hold(0, 60);
    // Being allowed to walk is not enough: the door is tried only once nothing holds her state and
    // no one else owns the display.
    ASSERT_TRUE(
        goOnUntil([] { return mayWalk() && !gPlayerActorStateTickHeld && !gDisplayState.displayOwner; }));
    openDoor(-9350, 3800, FACING_WEST);
    ASSERT_TRUE(holdUntil(0, isAsked<ASKS_TO_LEAVE>, 60));
    answer(1);
    ASSERT_TRUE(goOnUntil(mayWalk));
    EXPECT_TRUE(brinShootingGalleryWork()) << "she goes on";
    // The action key puts the same question as the door. Here she accepts, and the course has to
    // end.
    ASSERT_TRUE(pressUntil(PAD_CROSS, isAsked<ASKS_TO_LEAVE>));
    answer(0);
    ASSERT_TRUE(goOnUntil(isInHall));
    // Leaving in the middle must undo all that the course set up, including the swap lock that the
    // menu sets when he sends her off.
    EXPECT_FALSE(brinShootingGalleryWork());
    EXPECT_FALSE(shootingGalleryTobrinIsTraining());
    EXPECT_FALSE(sceneIsBattleActive());
    EXPECT_FALSE(gAttachmentState.flags & ATTACHMENT_FLAG_SWAP_LOCK);
    EXPECT_EQ(gPlayerStatus.resourceVariant, INVENTORY_STARTER_CHARACTER_VARIANT);
}

TEST_P(GalleryPlayed, HeComesInFromHisCarWhenSheAsks) {
    // He counts as seen only if his actor is there and its model is not hidden; an actor that
    // exists may still be invisible.
    const auto isSeen = [] {
        const Task* const tobrin = sceneFindPlacedActor(GALLERY_TOBRIN);
        return tobrin && !(tobrin->extra.tmd->flags & TMD_HIDDEN);
    };
    newGame();
    // These two flags put him outside, with his story already told, so the range is empty of him
    // when she enters.
    gameFlagSetNibble(GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT, 1);
    gameFlagSetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_CONTROL_ROOM_SCENE_SEEN, 1);
    enter(placeIn(STAGE_MERIDANE, area::BrinShootingGallery, {.view = 3}));
    ASSERT_TRUE(goOnUntil(isInHall));
    openDoor(-10950, 3800, FACING_EAST);
    ASSERT_TRUE(goOnUntil(isInRange));
    EXPECT_FALSE(isSeen());
    ASSERT_TRUE(goTo(-8500, 1300) && turnTo(FACING_WEST));
    press(PAD_CROSS);
    ASSERT_TRUE(holdUntil(0, isSeen, 60));
    answer(0);
    ASSERT_TRUE(goOnUntil(isInMenu));
    EXPECT_TRUE(isSeen()) << "he only speaks";
    ASSERT_NO_FATAL_FAILURE(chooseSong());
    ASSERT_NO_FATAL_FAILURE(chooseWeapon());
    EXPECT_TRUE(isSeen());
    // He stays visible through song and weapon, and must be gone a few frames after the course is
    // chosen.
    ASSERT_NO_FATAL_FAILURE(chooseCourse(0));
    hold(0, 5);
    EXPECT_FALSE(isSeen());
}

/// Whoever has finished the game chooses how the next one is to be, and keeps a part of what she had.
TEST_P(GalleryPlayed, AFinishedGameLeavesAPart) {
    newGame();
    McSaveState& game = gMcSaveData[0].state;
    game.clearCount = 1;
    // Rank 1 offers three modes, 2 + 1, and so the second one is there to be picked.
    game.replayRank = 1;
    // The two amounts try both branches of the sum: a twentieth of the first is 17283 with the
    // rest dropped, while a twentieth of the second, 4999999, goes over the ceiling of 999999.
    gPlayerStatus.exp = 345678;
    gPlayerStatus.bp = 99999999;
    areaSetPlacementVariant(&GALLERY, 1, 1);
    roomLeave(GALLERY);
    ASSERT_TRUE(holdUntil(0, isInMenu));
    hold(0, 40);
    press(PAD_DOWN);
    // The cursor alone writes the mode; one step down from row 0 is Bounty Mode.
    EXPECT_EQ(game.gameMode, 1) << "before she has confirmed it";
    press(PAD_CROSS);
    ASSERT_TRUE(goOnUntil(isAsked<ASKS_WHETHER>));
    EXPECT_EQ(gPlayerStatus.exp, 17283);
    EXPECT_EQ(gPlayerStatus.bp, 999999);
}

INSTANTIATE_TEST_SUITE_P(All, GalleryPlayed, testing::Bool(), [](const testing::TestParamInfo<bool>& skips) {
    return skips.param ? "Skipped" : "Watched";
});
