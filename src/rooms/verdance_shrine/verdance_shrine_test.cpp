// The shrine: what it says, and its board, worked with the pad alone.
#include "gameplay/combat/combat.h"
#include "gameplay/items/placed_objects.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "rooms/kit/panels/panel_fixture.h"
#include "rooms/kit/room_rules_fixture.h"
#include "rooms/verdance_shrine/board_fixture.h"
#include "rooms/verdance_shrine/shrine.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

namespace {

// The number of the action place that stands before the board, which act passes on to the room.
constexpr u8 ACTION_BOARD = 1;

struct ShrineRules : RoomRulesTest {
    ShrineRules() : RoomRulesTest(verdanceShrineRoomTask) {}

    // The caption is read before the cross is pressed, because the press is there to dismiss it.
    // The four steps afterwards give it time to go, so that a second call in the same test starts
    // without an old text in the way.
    std::string says(s32 command) {
        tell(ROOM_MESSAGE_COMMAND, command);
        const std::string text = read();
        press(PAD_CROSS);
        step(4);
        return text;
    }
};

TEST_F(ShrineRules, TheEastWingStaysShutUntilTheBoardOpensIt) {
    EXPECT_EQ(tryDoor(area::VerdancePowerPlant1), (Passage{ROOM_VARIANT_TRANSITION_REFUSED}));
    EXPECT_EQ(read(), "Caption 4");
    // This flag alone decides the answer for the power plant door. The savanna door is tried while
    // it is set, and has to give the same plain passage.
    gameFlagSetNibble(GAME_FLAG_SHRINE_POWER_PLANT_1_UNLOCKED, 1);
    EXPECT_EQ(tryDoor(area::VerdancePowerPlant1), Passage{});
    EXPECT_EQ(tryDoor(area::VerdanceSavannaZone), Passage{});
}

TEST_F(ShrineRules, ItsStonesSayWhatIsLeftToDo) {
    constexpr s32 STONE = 5, SLAB = 7, THING = 7;
    EXPECT_EQ(says(STONE), "Caption 5");
    gameFlagSetNibble(GAME_FLAG_POWER_PLANT_1_CLEARED, 1);
    EXPECT_EQ(says(STONE), "Caption 12");

    std::vector<CaptionCommand> texts(10);
    // One command with three texts, told apart by key. While the object is present the first look
    // gives key 2 and the next one key 1. Once it is taken, key 0 is given.
    texts[SLAB].texts = {
        {.text = "Signs", .key = 0}, {.text = "Again", .key = 1}, {.text = "First", .key = 2}};
    load(texts);
    // Session and save state are given the same stage before the object state is written, so that
    // both name one place.
    gGameSession->location.stage = gMcSaveData[0].state.location.stage = STAGE_VERDANCE;
    areaSetCurrentObjectState(THING, AREA_OBJECT_PRESENT);
    EXPECT_EQ(says(SLAB), "First");
    EXPECT_EQ(says(SLAB), "Again");
    areaSetCurrentObjectState(THING, AREA_OBJECT_TAKEN);
    EXPECT_EQ(says(SLAB), "Signs");
}

TEST_F(ShrineRules, TheBoardIsDeadAfterTheSecondPlant) {
    gameFlagSetNibble(GAME_FLAG_POWER_PLANT_2_CLEARED, 1);
    act(ACTION_BOARD);
    EXPECT_EQ(read(), "Caption 9");
}

class ShrineBoard : public PanelTest {};

TEST_F(ShrineBoard, GivesTheRoomBackAsItWas) {
    // Opening and leaving are repeated, so that anything one visit leaves behind would show in the
    // next.
    repeat([&] {
        open(shrine::gBoardTaskDesc);
        EXPECT_TRUE(isOpen() && !mayWalk());
        EXPECT_TRUE(leave());
    });
}

class Shrine : public TileSlider {
protected:
    Shrine() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_VERDANCE, area::VerdanceShrine, {.view = 8}));
    }
    static u8 state() { return gGameSession->location.roomState; }
};

TEST_F(Shrine, ALineThatRisesOpensTheEastWing) {
    const auto isOpen = [] { return gameFlagGetNibble(GAME_FLAG_SHRINE_POWER_PLANT_1_UNLOCKED) != 0; };
    // The mark starts at 2, so that the 0 expected further down can only come from the board.
    gameFlagSetNibble(GAME_FLAG_MAP_MARK_SHRINE_POWER_PLANT_1, 2);
    ASSERT_TRUE(openBoard());
    slide({0}); // it has no gap beside it
    slideBeforeRisingLine();
    // One slide before the end the door must still be shut, which proves that the move of 15
    // completes the line.
    EXPECT_FALSE(isOpen());
    slide({15});
    hold(0, 4);
    EXPECT_TRUE(isOpen());
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MAP_MARK_SHRINE_POWER_PLANT_1), 0);
    EXPECT_TRUE(readOn());
    EXPECT_EQ(view(), VIEW_BOARD) << "it stays open";
    EXPECT_TRUE(closeBoard());
    EXPECT_EQ(view(), VIEW_BEFORE_BOARD);
}

TEST_F(Shrine, TheTopRowLiftsTheSlabUntilTheNextTile) {
    ASSERT_TRUE(openBoard());
    // The numbers are cells of a four by four board, counted row by row. Each one neighbours the
    // one before it, as in 14, 10, 11, 7, because the tile that moves leaves the gap in its own
    // cell. The list ends at 11, next to 15, which makes the following move possible.
    slide({14, 10, 11, 7, 6, 10, 9, 5, 4, 8, 9, 5, 1, 2, 6, 10, 14, 15,
           11, 7,  3,  2, 6, 10, 9, 5, 1, 0, 4, 5, 1, 2, 6, 7,  11});
    EXPECT_EQ(state(), 1);
    slide({15});
    hold(0, 60);
    EXPECT_EQ(state(), 2);
    slide({14});
    hold(0, 60);
    EXPECT_EQ(state(), 1);
    EXPECT_TRUE(closeBoard());
}

TEST_F(Shrine, TheLeftColumnLetsBeetlesOut) {
    // Each view shown on the way back is collected, so an unexpected one fails the test just as a
    // missing one does.
    std::set<u8> views;
    ASSERT_TRUE(openBoard());
    slide({14, 13, 12, 8, 4, 5, 6, 7, 3, 2, 1, 5, 6, 10, 14, 13, 12, 8, 4, 5, 1, 0, 4, 5, 6, 7, 11, 15});
    EXPECT_TRUE(holdUntil(0, [&views] {
        views.insert(view());
        return view() == VIEW_BEFORE_BOARD;
    }));
    EXPECT_EQ(views, (std::set<u8>{VIEW_BEFORE_BOARD, VIEW_BOARD, 13, 14}));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_SHRINE_SECOND_THING_FALLEN), 1);
    hold(0, 30);
    EXPECT_EQ(state(), 6);
    EXPECT_TRUE(sceneIsBattleActive());
    EXPECT_EQ(enemies().size(), 3u);
    EXPECT_TRUE(beAlone());
    ASSERT_TRUE(openBoard()) << "the weight lies in nobody's way";
    // After the last move the gap is at 15, so the tile at 14 can slide into it and break the line
    // again.
    slide({14});
    hold(0, 4);
    EXPECT_EQ(state(), 4) << "it has sunk back";
    EXPECT_TRUE(closeBoard());
    EXPECT_TRUE(goThroughDoor(area::VerdanceSavannaZone));
}

} // namespace
