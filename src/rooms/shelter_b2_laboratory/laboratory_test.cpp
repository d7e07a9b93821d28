// The laboratory: its doors, and how she learns what was bred there, from the keyboard to the way out.
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "rooms/kit/panels/panel_pad_fixture.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"
#include "vantic/libgpu.h"

namespace {

// These must equal the numbers in the room's _act and _obey, which ignore any other.
constexpr s32 ACTION_TERMINAL = 1, COMMAND_CONSOLE = 4;

s32 _progress() {
    return gameFlagGetNibble(GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS);
}

// --- Its rules

class LaboratoryRules : public RoomRulesTest {
protected:
    LaboratoryRules() : RoomRulesTest(shelterB2LaboratoryTask) {}
};

TEST_F(LaboratoryRules, ShutsHerInUntilSheHasBeenAtTheConsole) {
    constexpr Passage OPEN = {}, HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};
    EXPECT_EQ(tryDoor(area::ShelterB2OperatingRoom), OPEN);
    EXPECT_EQ(tryDoor(area::ShelterB2MainCorridor), HANDLED);
    std::vector<s32> heard;
    EXPECT_EQ(leave(&heard).area, area::ShelterB2MainCorridor);
    // Both sounds come from the gated door's row. The second is also the departure sound of the
    // corridor's warp entry.
    EXPECT_EQ(heard, (std::vector<s32>{0x541F0014, 0x541F0003}));
    EXPECT_EQ(tryDoor(area::ShelterB2MainCorridor), OPEN);

    // Progress 2 is shut in. The operating room's door, open a moment ago, must now refuse as
    // well, because the progress is asked before the table of doors.
    gameFlagSetNibble(GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS, 2);
    for (const area::Area area : {area::ShelterB2OperatingRoom, area::ShelterB2MainCorridor}) {
        EXPECT_EQ(tryDoor(area), HANDLED);
        EXPECT_EQ(read(), "Caption 5");
        EXPECT_EQ(leave().area, 0);
    }
}

TEST_F(LaboratoryRules, ItsConsoleLetsHerOutOnce) {
    for (const bool isTobrinFound : {false, true}) {
        gameFlagSetNibble(GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND, isTobrinFound);
        gameFlagSetNibble(GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS, 2);
        // The tunnel's flag and the objective are put back in each round; otherwise the results of
        // the first round would satisfy the checks of the second.
        gameFlagSetNibble(GAME_FLAG_B1_POD_TUNNEL_R47_DOOR_UNLOCKED, 0);
        objectiveSet(0);
        tell(ROOM_MESSAGE_COMMAND, COMMAND_CONSOLE);
        EXPECT_EQ(_progress(), 3);
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_B1_POD_TUNNEL_R47_DOOR_UNLOCKED), 1);
        EXPECT_EQ(objectiveNow(), isTobrinFound ? OBJECTIVE_B2_LABORATORY_DONE_WITH_TOBRIN
                                                : OBJECTIVE_B2_LABORATORY_DONE_WITH_DARRO);
        // Lets the scene's captions run out before the next round begins.
        leave();
    }
    // With the code merely known, the console takes the branch of the plain call, which changes no
    // progress.
    gameFlagSetNibble(GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS, 1);
    tell(ROOM_MESSAGE_COMMAND, COMMAND_CONSOLE);
    EXPECT_EQ(_progress(), 1) << "she only calls";
}

// Progress 2 is past the keypad, yet the first look still wins and gives caption 30. Leaving that
// caption finds the first-use flag set, so the second look gives caption 6.
TEST_F(LaboratoryRules, TheTerminalIsOnlyLookedAtBeforeAndAfterwards) {
    gameFlagSetNibble(GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS, 2);
    act(ACTION_TERMINAL);
    EXPECT_EQ(read(), "Caption 30");
    leave();
    act(ACTION_TERMINAL);
    EXPECT_EQ(read(), "Caption 6");
}

// --- Played

class Laboratory : public PanelPad<Guide> {
protected:
    static u8 view() { return gMcSaveData[0].state.location.view; }
    static bool isKeypadOpen() { return view() == 11; }
    static bool isHumming() { return sndScriptHasActiveId(0x541F000E); }

    /// Letters and the keypad's signs share their place; the usual letters lie above it.
    static bool areLettersThere() {
        // Copies a square of 64 by 64 texels out of video memory at x 384. Equal squares at y 256
        // and y 0 mean that the letters are back in the shared place.
        const auto page = [](s16 y) {
            const RECT place = {384, y, 64, 64};
            std::vector<u16> texels(64 * 64);
            StoreImage(&place, texels.data());
            return texels;
        };
        return page(256) == page(0);
    }

    // Waits for the keypad's view, then holds no button for 60 frames and looks again, so a keypad
    // that closes at once counts as a failure.
    bool openKeypad() {
        return useAction(ACTION_TERMINAL) && holdUntil(0, isKeypadOpen) && (hold(0, 60), isKeypadOpen());
    }
};

// Plays the whole way through: she leaves the keypad once, opens it again, enters the code,
// answers the questions, is shut in and is let out by the console.
TEST_F(Laboratory, SheLearnsWhatWasBredAndGetsOut) {
    constexpr s32 ANSWER_QUIZ = 10, ANSWER_RIGHT = 11;
    ASSERT_TRUE(continueGame("the laboratory: the code is known"));
    ASSERT_TRUE(beFree());
    ASSERT_TRUE(openKeypad());
    EXPECT_FALSE(areLettersThere());
    ASSERT_TRUE(pressUntil(PAD_CIRCLE, mayWalk)) << "she may leave it";
    ASSERT_TRUE(openKeypad());
    ASSERT_TRUE(choose(-120, 40) && readOn());
    hold(0, 10 * 16);
    ASSERT_TRUE(choose(108, 72));
    hold(0, 400);
    ASSERT_TRUE(answer(ANSWER_QUIZ));
    ASSERT_TRUE(readOn());
    for (s32 question = 0; question != 3; question++) {
        ASSERT_TRUE(answer(ANSWER_RIGHT)) << question;
    }
    ASSERT_TRUE(readOn());
    // The accepted code has queued the area's images, which put the letters back over the keypad's
    // signs.
    EXPECT_TRUE(areLettersThere());
    ASSERT_TRUE(beFree());
    EXPECT_EQ(_progress(), 2);

    EXPECT_TRUE(isHumming());
    EXPECT_TRUE(isShut(area::ShelterB2MainCorridor));
    EXPECT_TRUE(isShut(area::ShelterB2OperatingRoom));
    ASSERT_TRUE(useCaption(COMMAND_CONSOLE));
    ASSERT_TRUE(beFree());
    EXPECT_FALSE(isHumming());
    EXPECT_EQ(_progress(), 3);
    // This door was shut a moment ago, so passing it shows that progress 3 has freed her.
    EXPECT_TRUE(goThroughDoor(area::ShelterB2OperatingRoom));
}

TEST_F(Laboratory, SheCallsAndSavesAtTheConsole) {
    ASSERT_TRUE(continueGame("the laboratory"));
    ASSERT_TRUE(beFree());
    // The second round shows that a call leaves the console ready for another one.
    for (s32 calls = 0; calls != 2; calls++) {
        ASSERT_TRUE(useCaption(COMMAND_CONSOLE));
        // View 13 is the one named in the room's call record; after the call she is back in view
        // 15.
        EXPECT_TRUE(holdUntil(0, [] { return view() == 13; })) << "it rings";
        ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return gGameSession->uiOpen != 0; }));
        ASSERT_TRUE(pressUntil(PAD_CIRCLE, mayWalk));
        EXPECT_EQ(view(), 15);
    }
}

} // namespace
