/*
 * Checks the street's rules by sending messages to its day or night task and comparing what comes
 * back: the passage, the caption, the sounds, the flags and the items. A test sets the flags it
 * depends on, makes its try or command, and then leaves the caption, which is when sounds are
 * heard and a delayed passage takes place. The night fixture differs from the day's only in its
 * stage and task.
 */
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

#include <algorithm>

namespace {

// OPEN lets her through at once. HANDLED means that the room has dealt with the try itself, by a
// caption that may still lead through the door when it is left.
constexpr Passage OPEN = {}, HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};
constexpr s32 ICE_MACHINE = 1, THING_ICE = 27; // a command, and what it gives

class MainStreet : public RoomRulesTest {
protected:
    // The stage and the task have to belong together, so a derived fixture passes both.
    explicit MainStreet(u8 stage = STAGE_SALTREACH, TaskFunc task = saltreachMainStreetTask)
        : RoomRulesTest(task) {
        standAt({.view = 3, .area = area::SaltreachMainStreet, .stage = stage, .variant = 1});
    }
    // The inventory outlives a test, so keys or ice left in it would change the next one.
    ~MainStreet() override { inventoryClearCollectedBits(); }
    static void give(ItemId item) { inventorySetCollectedBit(item); }
    static bool has(ItemId item) { return inventoryHasCollectedBit(item); }
};

class MainStreetByNight : public MainStreet {
protected:
    MainStreetByNight() : MainStreet(STAGE_SALTREACH_NIGHT, saltreachNightMainStreetRoomTask) {}
};

TEST_F(MainStreet, ItsDoorsFollowTheStory) {
    // A row gives the flags to set, the door to try, the passage expected and, for a refusal, the
    // caption she reads.
    const struct {
        std::initializer_list<std::pair<s32, s32>> flags;
        area::Area door;
        Passage passage;
        const char* caption = "";
    } rows[] = {
        {{}, area::SaltreachGasStation, OPEN},
        {{{GAME_FLAG_NIGHT_GAS_STATION_PROGRESS, 1}}, area::SaltreachGasStation, {.roomState = 2}},
        {{}, area::SaltreachParkingLot, OPEN},
        {{}, area::SaltreachDriveway, OPEN},
        {{{GAME_FLAG_DRIVEWAY_PROGRESS, 2}}, area::SaltreachDriveway, {.roomState = 2}},
        {{{GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN, 1}}, area::SaltreachDriveway, HANDLED, "Caption 19"},
        {{}, area::SaltreachMotelRoom3, HANDLED, "Caption 5"},
        {{}, area::SaltreachMotelRoom4, HANDLED, "Caption 6"},
        {{{GAME_FLAG_MOTEL_ROOM_3_UNLOCKED, 1}}, area::SaltreachMotelRoom3, OPEN},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(&row - rows);
        // The flags start from zero for each row, so that no row passes or fails by what an
        // earlier one has set.
        gGameFlagNibbleBanks[0] = {};
        for (const auto& [flag, value] : row.flags) {
            gameFlagSetNibble(flag, value);
        }
        Passage passage = tryDoor(row.door);
        // A refused try may still carry the room state that the town's rules chose. It is set to
        // the default here, so that only the answer is compared.
        if (row.passage == HANDLED) {
            passage.roomState = 1; // nobody goes there
        }
        EXPECT_EQ(passage, row.passage);
        if (*row.caption) {
            EXPECT_EQ(read(), row.caption);
            // Area 0 means that leaving the caption took her nowhere: these are refusals, not
            // delayed passages.
            EXPECT_EQ(leave().area, 0);
        }
    }
}

TEST_F(MainStreet, TheFirstRoomsAreLookedAtOnce) {
    for (const area::Area room : {area::SaltreachMotelRoom1, area::SaltreachMotelRoom2}) {
        // The first try is held up by the caption, leaving it takes her in with one sound, and the
        // second try is open because the scene has been seen.
        EXPECT_EQ(tryDoor(room), HANDLED);
        std::vector<s32> heard;
        EXPECT_EQ(leave(&heard).area, room);
        EXPECT_EQ(heard, std::vector<s32>{0x52020005});
        EXPECT_EQ(tryDoor(room), OPEN);
    }
}

TEST_F(MainStreet, TheMasterKeyTakesThePlaceOfTheOthers) {
    give(INVENTORY_COLLECTION_ID_MOTEL_ROOM_6_KEY);
    give(INVENTORY_COLLECTION_ID_LOBBY_KEY);
    // Without the master key the other keys don't help, and the refusal must not take them from
    // her.
    tryDoor(area::SaltreachMotelRoom3);
    leave();
    EXPECT_TRUE(has(INVENTORY_COLLECTION_ID_LOBBY_KEY));

    give(INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY);
    // The key's sound comes before the door's. The last try finds the door open without a caption,
    // since using the key has set the unlocked flag.
    EXPECT_EQ(tryDoor(area::SaltreachMotelRoom3), HANDLED);
    std::vector<s32> heard;
    EXPECT_EQ(leave(&heard).area, area::SaltreachMotelRoom3);
    EXPECT_EQ(heard, (std::vector<s32>{0x5202000A, 0x52020005}));
    EXPECT_FALSE(has(INVENTORY_COLLECTION_ID_MOTEL_ROOM_6_KEY));
    EXPECT_FALSE(has(INVENTORY_COLLECTION_ID_LOBBY_KEY));
    EXPECT_EQ(tryDoor(area::SaltreachMotelRoom3), OPEN);
}

TEST_F(MainStreet, TheFirstVisitIsASceneThatPlaysOnce) {
    constexpr u8 FIRST_VISIT = 1, NOTHING = 2;
    // It starts above zero, so that the 0 expected below proves that the scene has reset it.
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 2);
    act(NOTHING);
    EXPECT_EQ(gGameSession->eventState, 0);
    act(FIRST_VISIT);
    EXPECT_EQ(gGameSession->eventState, 1);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX), 1)
        << "there is something to telephone about";
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER), 0);
    // The scene is ended by hand. Without this the last check would find the first scene's event
    // still set and couldn't tell whether a second one had started.
    gGameSession->eventState = 0;
    act(FIRST_VISIT);
    EXPECT_EQ(gGameSession->eventState, 0);
}

TEST_F(MainStreet, IceIsThereWhenSomebodyWantsIt) {
    // The ice question is caption 1, so an empty caption fills place 0. Its choices return 1 for
    // taking and 0 for leaving, the values that cue() compares.
    const CaptionCommand question = {.texts = {{.text = "Ice.\n[1:Take it] [0:Leave it]"}}};
    load({{}, question});
    // The flag is still 0, so caption 20 is asked for and not the question.
    tell(ROOM_MESSAGE_COMMAND, ICE_MACHINE);
    EXPECT_EQ(shownText(), "") << "her own remark";
    leave();

    gameFlagSetNibble(GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS, 2);
    // The ice is marked as taken first, so that finding it present shows that the command has put
    // it back.
    areaSetCurrentObjectState(THING_ICE, AREA_OBJECT_TAKEN);
    give(INVENTORY_COLLECTION_ID_BAG_OF_WATER);
    tell(ROOM_MESSAGE_COMMAND, ICE_MACHINE);
    step(2);
    EXPECT_EQ(areaGetCurrentObjectState(THING_ICE), AREA_OBJECT_PRESENT);
    give(INVENTORY_COLLECTION_ID_ICE_BAG); // as the caption does
    std::vector<s32> heard;
    leave(&heard);
    EXPECT_EQ(std::ranges::count(heard, 0x5202000D), 1);
    EXPECT_FALSE(has(INVENTORY_COLLECTION_ID_BAG_OF_WATER)) << "what has melted is poured away";

    // Leaving the caption restarted the bag's timer, so this second use must not melt it.
    tell(ROOM_MESSAGE_COMMAND, ICE_MACHINE);
    step(2);
    EXPECT_TRUE(has(INVENTORY_COLLECTION_ID_ICE_BAG)) << "it hasn't melted yet";
}

TEST_F(MainStreetByNight, TheFireShutsTheDrivewayAndChangesTheTown) {
    EXPECT_EQ(tryDoor(area::SaltreachDriveway), OPEN);
    gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN, 1);
    EXPECT_EQ(tryDoor(area::SaltreachDriveway).answer, ROOM_VARIANT_TRANSITION_HANDLED);
    EXPECT_EQ(read(), "Caption 19");
    leave();
    EXPECT_EQ(tryDoor(area::SaltreachParkingLot), (Passage{.roomState = 2}));
    // Progress 2 gives the gas station state 3. The chapter set next gives state 4 while the
    // progress is still 2, so the chapter outweighs it.
    gameFlagSetNibble(GAME_FLAG_NIGHT_GAS_STATION_PROGRESS, 2);
    EXPECT_EQ(tryDoor(area::SaltreachGasStation), (Passage{.roomState = 3}));
    gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER);
    EXPECT_EQ(tryDoor(area::SaltreachGasStation), (Passage{.roomState = 4}));
}

/// He waits there from the burner's fight until she leaves for the mine, and says it once.
TEST_F(MainStreetByNight, DunmoWaitsAsLongAsHeIsNeeded) {
    constexpr u8 WHERE_HE_IS = 2, SOMETIME = 1;
    // Each of the first four rows breaks one condition: the fire, the variant, the chapter, the
    // seen flag. The row that starts the scene has to be last, because nothing resets the event
    // state between rows.
    const struct {
        u8 variant;
        s32 fire, chapter, seen, starts;
    } rows[] = {{WHERE_HE_IS, 0, CHAPTER_NIGHT, 0, 0},
                {SOMETIME, 1, CHAPTER_NIGHT, 0, 0},
                {WHERE_HE_IS, 1, CHAPTER_SHELTER, 0, 0},
                {WHERE_HE_IS, 1, CHAPTER_NIGHT, 1, 0},
                {WHERE_HE_IS, 1, CHAPTER_NIGHT, 0, 1}};
    for (const auto& row : rows) {
        gGameSession->location.variant = row.variant;
        gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN, row.fire);
        gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, row.chapter);
        gameFlagSetNibble(GAME_FLAG_NIGHT_MAIN_STREET_CUTSCENE_SEEN, row.seen);
        step(2);
        EXPECT_EQ(gGameSession->eventState, row.starts) << &row - rows;
    }
}

} // namespace
