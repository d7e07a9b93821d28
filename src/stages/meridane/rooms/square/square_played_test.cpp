// The first way through the tower as it is played: out of the lift, over the square to a ringing telephone,
// and to the soldier who gives her the key.
#include "gameplay/items/item_inventory.h"
#include "gameplay/views/frame_capture.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/east_elevator_hall/east_elevator_hall.h"
#include "tour/player_fixture.h"
#include "vantic/libgpu.h"

#include <array>

namespace {

// Has to equal the id that square_telephone.cpp plays, or _isRinging() would look for a sound that
// the telephone doesn't make.
constexpr s32 SOUND_RINGS = 0x51010009;

const GameLocationKey& _here() {
    return gGameSession->location;
}
bool _isRinging() {
    return sndScriptHasActiveId(SOUND_RINGS);
}

class SquarePlayed : public PlayerTest {
protected:
    SquarePlayed() { startProgram(); }

    /// Until the scene that begins here is over.
    void watch() {
        // First waits for her to lose control. Without this, the second wait could succeed at
        // once, before the scene has begun.
        EXPECT_TRUE(holdUntil(0, [] { return !mayWalk(); }));
        EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk, 80));
    }
    // She has to stand at the door and face it before the button is pressed. The last wait ends
    // when the session's area is the one behind the door, so a refused door fails here.
    void goThroughDoor(s32 x, s32 z, s32 yaw, u8 behind) {
        EXPECT_TRUE(goTo(x, z));
        EXPECT_TRUE(turnTo(yaw));
        press(PAD_CROSS);
        EXPECT_TRUE(holdUntil(0, [behind] { return _here().area == behind; }));
    }
    // Either trace is enough: the collected bit, or at least one key among the carried items.
    static bool hasCafeteriaKey() {
        constexpr s32 KEY = 0x101;
        return inventoryHasCollectedBit(KEY) ||
               inventoryGetItemQuantity(&gMcSaveData[0].state.carriedItems, KEY) > 0;
    }
    // Starts in the square itself, so the west hall never sets the dialogue index to 1. It is
    // still 0 at the end, and a later 2 can only come from the missed call.
    void arriveAndHearTelephone() {
        newGame(placeIn(STAGE_MERIDANE, area::MeridaneSquare));
        EXPECT_TRUE(goTo(1700, 3600));
        // The flag is set as the scene starts, not as it ends, hence the further wait until she
        // may walk.
        EXPECT_TRUE(holdUntil(
            0, [] { return gameFlagGetNibble(GAME_FLAG_MERIDANE_SQUARE_TELEPHONE_SCENE_SEEN) != 0; }));
        EXPECT_TRUE(holdUntil(0, mayWalk)) << "a stranger runs off";
        EXPECT_TRUE(enemies().empty());
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX), 0);
    }
};

} // namespace

TEST_F(SquarePlayed, FromTheLiftToTheKey) {
    newGame(placeIn(STAGE_MERIDANE, area::MeridaneWestElevatorHall));
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk, 80));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER), CHAPTER_TOWER);
    hold(0, 10);
    EXPECT_EQ(_here().view, 2);
    // Written by the west hall on her arrival by the lift, together with the chapter.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX), 1);
    EXPECT_TRUE(goTo(3900, 900));
    goThroughDoor(3900, 1700, FACING_NORTH, area::MeridaneSquare);
    // Warp 7 and progress 1 come from the west hall's door, which sends her to the arrival scene
    // the first time.
    EXPECT_EQ(_here().warp, 7);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS), 1);
    watch();
    // The view that the panorama's task asks for when it has run to its end.
    EXPECT_EQ(_here().view, 13);

    EXPECT_TRUE(goTo(1200, 2500));
    // She walks on upwards until the scene takes over, so the test needn't know where exactly it
    // is triggered.
    EXPECT_TRUE(holdUntil(
        PAD_UP, [] { return gameFlagGetNibble(GAME_FLAG_MERIDANE_SQUARE_TELEPHONE_SCENE_SEEN) != 0; }));
    EXPECT_TRUE(holdUntil(0, mayWalk));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SQUARE_TELEPHONE_SCENE_SEEN), 1);
    EXPECT_TRUE(goTo(5600, 2270));
    EXPECT_TRUE(turnTo(FACING_EAST));
    press(PAD_CROSS);
    // View 9 is the one the call is set in.
    EXPECT_TRUE(holdUntil(0, [] { return _here().view == 9; })) << "she answers";
    EXPECT_TRUE(pressUntil(
        PAD_CROSS, [] { return gMcSaveData[0].state.saveCount == 1; }, 80));
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER), 1);
    // A missed call would have left 2 here. Answering clears the pending ring first, so the index
    // stays at 1.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX), 1) << "it isn't missed";
    EXPECT_EQ(gMcSaveData[0].state.location.warp, 1);

    EXPECT_TRUE(goTo(5600, 3700));
    goThroughDoor(5600, 4550, FACING_NORTH, area::MeridaneEastElevatorHall);
    EXPECT_TRUE(holdUntil(0, mayWalk));
    EXPECT_TRUE(goTo(-4000, 400));
    // The result is left unchecked, unlike that of the other walks: the scene that watch() waits
    // for can stop her before she gets there.
    goTo(-1700, 400);
    watch();
    // Progress 1 and door state 2 are the pair that the rules test also takes as the sign that the
    // key was given.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS), 1);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CAFETERIA_DOOR_STATE), 2);
    EXPECT_TRUE(hasCafeteriaKey());
    EXPECT_TRUE(goTo(850, -480, 0));
    press(PAD_CROSS); // he urges her on
    watch();
}

TEST_F(SquarePlayed, WhoSkipsTheSoldierGetsHisKeyAllTheSame) {
    newGame(placeIn(STAGE_MERIDANE, area::MeridaneEastElevatorHall, {.view = 4}));
    east_elevator_hall::playOpening();
    // Lets the opening run for 60 frames before it is skipped, so the key has to come from the
    // skipped way through.
    hold(0, 60);
    press(PAD_START);
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    EXPECT_TRUE(hasCafeteriaKey());
}

TEST_F(SquarePlayed, SheMissesTheCallWhenSheWalksOff) {
    arriveAndHearTelephone();
    // Longer than the pause between two rings, which is 121 frames, so the sound that follows has
    // to be a repeated one.
    hold(0, 200);
    EXPECT_TRUE(holdUntil(0, _isRinging)) << "it goes on as long as she hears it";
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX), 0);
    // Takes her out of the views in which the telephone is heard. The ring task then writes 2,
    // asks for the sound to stop and ends, for which 10 frames are allowed.
    EXPECT_TRUE(goTo(0, 3600));
    hold(0, 10);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX), 2);
    EXPECT_FALSE(_isRinging());
}

TEST_F(SquarePlayed, SheMissesTheCallWhenSheLeaves) {
    arriveAndHearTelephone();
    EXPECT_TRUE(goTo(1700, 4500));
    goThroughDoor(1700, 4550, FACING_NORTH, area::MeridanePatio);
    // Leaving by the door counts as missing the call just as walking out of earshot does.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX), 2);
}

/// After items' pictures the room's files come back, and the panorama lies where the panes keep what they mix
/// with her.
TEST_F(SquarePlayed, ThePanesShowTheRoomAfterAMenu) {
    // The fixture's own watch() hides the base's, which has to be named in full to be called.
    PlayerTest::watch();
    newGame(placeIn(STAGE_MERIDANE, area::MeridaneSquare, {.view = 7, .warp = 2, .variant = 2}));
    hold(0, 60);
    const auto kept = [] {
        // A patch of 16 by 16 pixels inside the frame capture's area in video memory, enough to
        // notice if something else was loaded over it.
        constexpr RECT WALL = {FRAME_CAPTURE_X + 200, FRAME_CAPTURE_Y + 60, 16, 16};
        std::array<u16, 16 * 16> pixels;
        StoreImage(&WALL, pixels.data());
        // StoreImage only queues the transfer. Without this wait the array could be returned
        // before it is filled.
        DrawSync(0);
        return pixels;
    };
    const auto before = kept();
    // Each screen gets 60 frames to come up before the next button, so that the pictures are
    // really loaded over the room's.
    for (const u16 button : {PAD_START, PAD_CROSS, PAD_CROSS}) { // to the weapons' pictures
        press(button);
        hold(0, 60);
    }
    EXPECT_TRUE(pressUntil(PAD_CIRCLE, mayWalk));
    hold(0, 10);
    EXPECT_EQ(kept(), before);
}
