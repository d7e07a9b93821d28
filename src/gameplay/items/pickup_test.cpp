/*
 * Plays the pickup screens through a small test room and checks what the player reads, what she
 * then has and what becomes of the thing. The fixture swaps its own places, models and key text
 * into the global tables, seeds the states and starts the room; its destructor puts the tables
 * back. A test spawns the prompt with examine(), answers with press(), lets frames pass with
 * read(), and waits in finish() for the request to be done.
 */
#include "gameplay/areas/room_fixture.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/item_publish.h"
#include "gameplay/items/pickup_dispatch.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/menus/item_preview.h"
#include "gameplay/scripts/cap_player.h"
#include "main/flow/stagemode.h"
#include "main/pads/pad.h"
#include "main/saves/memcard_fixture.h"
#include "main/tasks/task_banks.h"
#include "main/text/screen_text_fixture.h"
#include "stages/meridane/meridane_rooms.h"

#include <algorithm>

namespace {

// Closes a list of places; without it a walk through the places would run on past the array.
constexpr AreaObjectPlace END = {.flagIndex = AREA_OBJECT_END};
constexpr u16 BLUE_KEY = INVENTORY_COLLECTION_ID_BLUE_KEY;
constexpr u8 TICKS_IN_MENU = 1, TICKS_IN_ROOM = 2;

/// The things of the test room's first area, by number.
enum Thing : u16 { KEY = 4, AMMUNITION = 17, CRATE, BATON, LETTER, TELEPHONE, NOTHING };

// The members' initialisers run before the constructor's body, so mRoomsBefore and mTextBefore
// hold the old pointers before the body replaces them.
class Pickup : public RoomTest {
protected:
    Pickup() {
        gAreaObjectStages[ROOM_STAGE].rooms = mRooms;
        mRooms[ROOM_FIRST] = {{mPlaces}, mModels};
        // The room after the second one only ends the list for isListEnd(). The second room itself
        // has no things, which makes it a place to go to and come back from.
        mRooms[ROOM_SECOND + 1].places.endMark = -1;
        gMcSaveData[0].state.carriedItems = {.firstRow = 3, .rowCount = 4};
        gPadStates[0] = {.inputFormat = 0x41};
        itemMenuClearPreviewItems();
        keyItem().textFields = textBytes("Blue key\n\n\n\n\n\n");
        itemSetIdentified(BLUE_KEY, 1);
        // Seeding walks the room lists, so it comes after they are in place, and before the room
        // starts and its things ask for their states.
        areaSeedStageObjectStates(ROOM_STAGE);
        startRoom();
    }
    // The global tables would otherwise point into this object after it is gone.
    ~Pickup() override {
        gAreaObjectStages[ROOM_STAGE].rooms = mRoomsBefore;
        keyItem().textFields = mTextBefore;
        gPadStates[0] = {.inputFormat = 0x41};
    }

    // The buttons count as held and as newly pressed for a single step, then both are released, so
    // one call is one press.
    void press(u16 buttons) {
        gPadStates[0].buttons = gPadStates[0].pressedButtons = buttons;
        step();
        gPadStates[0].buttons = gPadStates[0].pressedButtons = 0;
    }
    /// As a caption asks. Gives what she reads once all panels are open.
    std::string examine(Thing thing) {
        // The request is a member since the task keeps its address and writes to it long after
        // this function has returned.
        request = {.actionId = thing};
        taskSpawn(TASK_BANK_OBJECT, OBJECT_TASK_PICKUP_PROMPT, 0, &request);
        return read(35);
    }
    // Also notes the last file that the disc was asked for, packed in one number: group 2,
    // hundreds 2 and index 4 give 2 * 10000 + 2 * 100 + 4 = 20204. Gives the text of the last
    // frame only.
    std::string read(s32 frames) {
        while (frames-- > 0) {
            step();
            for (const CdCmdEntry& load : discWork) {
                loaded = load.fileGroup * 10000 + load.args.file.fileIdHundreds * 100 + load.fileIndex;
            }
        }
        return screenText(drawn);
    }
    void finish() {
        // Gives up after 60 frames, so that a prompt which never ends fails the test and does not
        // hang it.
        for (s32 frame = 0; frame < 60 && !request.done; frame++) {
            step();
        }
        EXPECT_TRUE(request.done);
        EXPECT_EQ(gDisplayState.frameTicks, TICKS_IN_ROOM);
        EXPECT_EQ(gDisplayState.gameMode, 0);
    }
    bool showsPicture() const {
        return std::ranges::any_of(drawn, [](const DrawnPrim& drawnPrim) {
            const POLY_FT4& quad = *reinterpret_cast<const POLY_FT4*>(drawnPrim.prim);
            return quad.code == 0x2D && quad.tpage == 0x87 && quad.x1 - quad.x0 == 80;
        });
    }
    /// Whether the key's model lies in the room.
    static bool liesThere() { return sceneFindEnemyByPlaceKey(0xF1 << 8 | KEY); }

    CapActionRequest request = {};
    s32 loaded = 0;

private:
    static ItemDesc& keyItem() { return gItemKeyDescriptors[BLUE_KEY - ITEM_FIRST_KEY_ITEM]; }

    // Only the low two bits of a state reach the saved game: the letter's 0x201 is stored as 1,
    // and the bits above stay with the place. The crate's 3 fills both bits.
    AreaObjectPlace mPlaces[7] = {
        {.flagIndex = KEY,
         .kind = BLUE_KEY,
         .placeKeyHigh = 0xF1,
         .state = 1,
         .x = 700,
         .z = 300,
         .yaw = 512},
        {.flagIndex = AMMUNITION, .kind = INVENTORY_ITEM_9MM_PB, .state = 1},
        {.flagIndex = CRATE, .kind = INVENTORY_ITEM_9MM_PB, .state = 3},
        {.flagIndex = BATON, .kind = INVENTORY_ITEM_TONFA_BATON, .state = 1},
        {.flagIndex = LETTER, .kind = INVENTORY_COLLECTION_ID_MANUAL, .state = 0x201},
        {.flagIndex = TELEPHONE, .kind = 0x804, .state = 1},
        END};
    // Of all the places only the key finds its kind here, so it alone gets a model in the room.
    AreaObjectSpawn mModels[2] = {
        {.kind = BLUE_KEY,
         .taskDesc = taskRowWithModel(0x62, areaObjectModelTask, &gMeridaneHallwayBlueKeyPickupModel)},
        {.kind = AREA_OBJECT_END}};
    // Two more than ROOM_SECOND, so that the second room and the end mark after it both fit.
    AreaObjectRoom mRooms[ROOM_SECOND + 2] = {};
    AreaObjectRoom* const mRoomsBefore = gAreaObjectStages[ROOM_STAGE].rooms;
    const u8* const mTextBefore = keyItem().textFields;
};

// The first cross answers yes, the second dismisses the notice. Only then does the request end.
TEST_F(Pickup, SheTakesTheKeyAndItStaysAway) {
    step(2);
    ASSERT_TRUE(liesThere());
    EXPECT_EQ(examine(KEY), "Yes\nNo\nMESSAGE\nPick up this item?\nKEY ITEM\nBlue key\n");
    EXPECT_EQ(loaded, 20204);
    EXPECT_TRUE(showsPicture());
    EXPECT_EQ(gDisplayState.frameTicks, TICKS_IN_MENU);
    press(PAD_CROSS);
    EXPECT_EQ(soundsStarted, std::vector<s32>{3});
    const std::string notice = read(20);
    EXPECT_NE(notice.find("NOTICE\nObtained\nBlue key.\n"), std::string::npos) << notice;
    press(PAD_CROSS);
    finish();
    EXPECT_EQ(request.accepted, 1);
    EXPECT_TRUE(inventoryHasCollectedBit(BLUE_KEY));
    EXPECT_FALSE(liesThere());
    // Entering the room spawns the model again, as areaSpawnRoomObjects() does not ask whether the
    // thing was taken. The model's task finds that out in a later frame, hence the steps before
    // the check.
    startRoom(ROOM_SECOND);
    startRoom(ROOM_FIRST);
    step(3);
    EXPECT_FALSE(liesThere());
}

/// Also when she stands right before the camera.
TEST_F(Pickup, NothingOfTheRoomCoversTheQuestion) {
    examine(KEY);
    // The highest entry among all primitives with text speaks for the rest: if that one is below
    // 0, so are the others.
    s32 window = INT32_MIN;
    for (const DrawnPrim& prim : drawn) {
        if (screenText({prim}) != "") {
            window = std::max(window, prim.entry);
        }
    }
    EXPECT_LT(window, 0) << "figures begin at 0";
}

// The first circle only moves the choice to "No"; the second one gives the answer. Neither the bit
// nor the model may change.
TEST_F(Pickup, ARefusedThingStays) {
    examine(KEY);
    press(PAD_CIRCLE); // to "No"
    step(2);
    press(PAD_CIRCLE);
    finish();
    EXPECT_EQ(request.accepted, 0);
    EXPECT_FALSE(inventoryHasCollectedBit(BLUE_KEY));
    EXPECT_TRUE(liesThere());
}

TEST_F(Pickup, ASupplyFillsHerPouchAgainAndAgain) {
    // Goes through the question and the notice, and gives how much she carries afterwards.
    const auto take = [this](Thing thing) {
        examine(thing);
        press(PAD_CROSS);
        read(20);
        press(PAD_CROSS);
        finish();
        return inventoryGetItemQuantity(inventoryCarriedRange(), INVENTORY_ITEM_9MM_PB);
    };
    const InventoryConsumableStack& stack =
        gInventoryConsumableStacks[INVENTORY_ITEM_9MM_PB - ITEM_FIRST_CONSUMABLE];
    // The first find gives one pack and is used up. The crate then fills her to the most she can
    // hold and keeps its state, so a third try meets the warning and is not accepted.
    EXPECT_EQ(take(AMMUNITION), stack.packQty);
    EXPECT_EQ(areaGetCurrentObjectState(AMMUNITION), AREA_OBJECT_TAKEN);
    EXPECT_EQ(take(CRATE), stack.maxHeld);
    EXPECT_EQ(areaGetCurrentObjectState(CRATE), AREA_OBJECT_SUPPLY);
    EXPECT_NE(examine(CRATE).find("OK\nWARNING\nInventory full.\n"), std::string::npos);
    press(PAD_CROSS);
    finish();
    EXPECT_EQ(request.accepted, 0);
}

TEST_F(Pickup, SomeThingsAreHersWithoutAQuestion) {
    // The letter is hers without a yes, so the text already says that she obtained it. The prompt
    // is not done one press later; it gets time to end.
    const std::string text = examine(LETTER);
    EXPECT_NE(text.find("Obtained\n"), std::string::npos) << text;
    press(PAD_CROSS);
    EXPECT_FALSE(request.done);
    step(160);
    finish();
    EXPECT_TRUE(inventoryHasCollectedBit(INVENTORY_COLLECTION_ID_MANUAL));
    EXPECT_EQ(areaGetCurrentObjectState(LETTER), AREA_OBJECT_TAKEN);
}

// The baton is published as itself only while she has none. Once she carries one, the same place
// offers Ringer's solution.
TEST_F(Pickup, WhatIsThereOnceIsReplaced) {
    EXPECT_EQ(itemPickupPublishPlacedObject(BATON), 1);
    EXPECT_EQ(gItemPickupPublishedKind, INVENTORY_ITEM_TONFA_BATON);
    inventoryGiveItem(inventoryCarriedRange(), INVENTORY_ITEM_TONFA_BATON, 1);
    itemPickupPublishPlacedObject(BATON);
    EXPECT_EQ(gItemPickupPublishedKind, INVENTORY_ITEM_RINGERS_SOLUTION);
}

TEST_F(Pickup, AQuestionAboutNothingIsOverAtOnce) {
    // The key is published first to leave a known number behind. No place has the number 22 of
    // NOTHING, and the failed publish must not overwrite the key's.
    itemPickupPublishPlacedObject(KEY);
    examine(NOTHING);
    finish();
    EXPECT_EQ(gItemPickupPublishedFlagIndex, KEY);
}

/// As a box does, whose lid is open.
TEST_F(Pickup, AThingThatOpensByItselfIsEmptyAfterwards) {
    // The thing stands outside the room's lists; only the low byte of its place key, 17, ties it
    // to a place. The transition record is emptied first, so that the exit request seen at the end
    // comes from this screen.
    Enemy thing = {.placeKey = 0xF2 << 8 | AMMUNITION, .workType = INVENTORY_ITEM_9MM_PB};
    _gStageTransitionStorage = {};
    spawn(itemPickupTask, 0, &thing);
    read(35);
    EXPECT_EQ(gGameSession->uiOpen, 1);
    press(PAD_CROSS);
    read(20);
    press(PAD_CROSS);
    // Waits for the mode to ask for its exit, at most 40 frames.
    for (s32 frame = 0; frame < 40 && _gStageTransitionStorage.requestFlags != STAGE_REQUEST_EXIT; frame++) {
        step();
    }
    EXPECT_EQ(gGameSession->uiOpen, 0);
    EXPECT_EQ(thing.workType, 0);
    EXPECT_EQ(areaGetCurrentObjectState(AMMUNITION), AREA_OBJECT_TAKEN);
    EXPECT_EQ(_gStageTransitionStorage.requestFlags, STAGE_REQUEST_EXIT);
    EXPECT_EQ(gDisplayState.frameTicks, TICKS_IN_ROOM);
}

TEST_F(Pickup, SheSavesAtTheTelephone) {
    const CardFolder cards;
    GameLocationKey& saved = gMcSaveData[0].state.location;
    saved.area = 1; // where the telephones of this stage are
    gPlayerStatus.exp = 321;
    // The player must stand there before the telephone is examined, because
    // playerCaptureSaveState() reads her position as the screen opens.
    placePlayer(700, 300, 1024);
    // Lets the card's work go on with each frame until the question appears, at most 200 frames,
    // then waits 12 more before the buttons are pressed.
    const auto answer = [this](const char* question, std::initializer_list<u16> buttons) {
        for (s32 frame = 0; frame < 200 && screenText(drawn).find(question) == std::string::npos; frame++) {
            step();
            cyMemoryCardAdvanceIo();
        }
        EXPECT_NE(screenText(drawn).find(question), std::string::npos) << screenText(drawn);
        step(12);
        for (const u16 button : buttons) {
            press(button);
            step(2);
        }
    };
    examine(TELEPHONE);
    EXPECT_EQ(gGameSession->uiOpen, 1);
    answer("Save game data?", {PAD_CROSS});
    answer("New Block", {PAD_CROSS});
    answer("Create save data?", {PAD_CROSS});
    answer("Save complete.", {PAD_CROSS});
    finish();
    EXPECT_EQ(gGameSession->uiOpen, 0);
    // The low byte of the telephone's kind, 0x804. The telephone itself stays present, since only
    // items are marked as taken.
    EXPECT_EQ(gMcSaveData[0].state.savePoint, 4);
    EXPECT_EQ(gMcSaveData[0].state.playerExp, 321);
    EXPECT_EQ(gPlayerStatus.pos.x, 700);
    EXPECT_EQ(areaGetCurrentObjectState(TELEPHONE), AREA_OBJECT_PRESENT);
    EXPECT_FALSE(std::filesystem::is_empty(cards.path("")));
    saved.area = ROOM_FIRST;
}

} // namespace
