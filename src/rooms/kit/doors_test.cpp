// Doors with scenes, questions and the lift, in a room that has one of each.
#include "gameplay/collision/collision.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/key_items.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_rules_fixture.h"
#include "rooms/kit/scenes/lift.h"
#include "rooms/kit/sounds.h"
#include "stages/areas.h"

#include <algorithm>

namespace {

// Counted up from 20, so that a passage through the gate reads "21/..." in leaveFor().
enum Area : u16 {
    AREA_SHUT = 20,
    AREA_GATED,
    AREA_BARRED,
    AREA_STAGED,
    AREA_WAY_OUT,
    AREA_LIFT,
    AREA_FROM_CAR,
};
// These start well above 0, because a shutFlag or seenFlag of 0 means that the door has none.
enum Flag : s16 { FLAG_SHUT = 61, FLAG_GATED, FLAG_BARRED, FLAG_STAGED, FLAG_MAP_MARK };
constexpr u16 KEY = 290;
// The first two are questions whose texts offer() loads. 99 lies beyond the 32 commands of its
// table.
constexpr s32 CAPTION_FLOORS = 30, CAPTION_LEAVE = 31, CAPTION_MISSING = 99;

constexpr ShutDoor _gShutDoors[] = {{.area = AREA_SHUT, .openFlag = FLAG_SHUT, .caption = 2}};
constexpr GatedDoor _gGatedDoor = {.openFlag = FLAG_GATED,
                                   .item = KEY,
                                   .caption = 3,
                                   .lockedCaption = 4,
                                   .sounds = {0x54010003, 0x54010004}};
// No item, no sounds and no openFlag: the shutFlag alone decides, and the scene consists of its
// caption.
constexpr GatedDoor _gBarredDoor = {.shutFlag = FLAG_BARRED, .caption = 5};
constexpr StagedDoor _gStagedDoor = {
    .seenFlag = FLAG_STAGED, .fades = true, .caption = 6, .sound = 0x54010005};
constexpr WayOut _gWayOut = {.caption = CAPTION_LEAVE, .sound = 0x54010006, .pauseFrames = 3};
constexpr ShelterLift _gLift = {.caption = CAPTION_FLOORS, .sound = 0x54010007};
constexpr ShelterLift _gCar = {.caption = CAPTION_FLOORS, .isCar = true};
constexpr RoomSound _gSounds[] = {{.cue = 3, .sound = 0x52010009}, {.cue = 5, .sound = 22}};

// The room's own answer. resolveInShelter fills the reply first, since the doors read the passage
// from there. passDoor looks after queries itself, but the questions would open at once, so they
// are asked only on a real try. The lift answers with a refusal in either case: where she goes is
// decided later, by what she chooses.
s32 _resolve(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInShelter(request, reply);
    switch (request.areaId) {
    case AREA_GATED:
        return passDoor(_gGatedDoor, reply);
    case AREA_BARRED:
        return passDoor(_gBarredDoor, reply);
    case AREA_STAGED:
        return passDoor(_gStagedDoor, reply);
    case AREA_WAY_OUT:
        if (!request.queryOnly) {
            wayOutAsk(_gWayOut, reply);
        }
        return ROOM_VARIANT_TRANSITION_HANDLED;
    case AREA_LIFT:
        if (!request.queryOnly) {
            shelterLiftAsk(_gLift);
        }
        return ROOM_VARIANT_TRANSITION_REFUSED;
    case AREA_FROM_CAR:
        if (!request.queryOnly) {
            shelterLiftAsk(_gCar);
        }
        return ROOM_VARIANT_TRANSITION_REFUSED;
    default:
        return passDoors(_gShutDoors, reply);
    }
}
constexpr TaskMessageEntry _gMessages[] = {{ROOM_EVENT_MESSAGE_RESOLVE, onMessage<_resolve>},
                                           {ROOM_MESSAGE_SOUND, onMessage<playCue<_gSounds>>},
                                           {TASK_MESSAGE_TABLE_END, nullptr}};
constexpr RoomLogic _gRoom = {.messages = _gMessages};

class DoorKit : public RoomRulesTest {
protected:
    DoorKit() : RoomRulesTest([](Task* task) { roomRun(task, _gRoom); }) {
        // Stage and items are global. They are set here and put back in the destructor, so that no
        // test depends on the one before it.
        gGameSession->location.stage = STAGE_SHELTER;
        inventoryClearCollectedBits();
    }
    ~DoorKit() override {
        inventoryClearCollectedBits();
        gGameSession->location.stage = 0;
    }

    /// What she answers to any of the two questions.
    void offer(std::string_view answer) {
        // Entries 0 to 31, so that both questions have a place; the others get a text without a
        // choice. In a question the option that stands first is the one she takes, so the order
        // within `answer` decides.
        std::vector<CaptionCommand> captions(CAPTION_LEAVE + 1, CaptionCommand{.texts = {{.text = "Well."}}});
        captions[CAPTION_FLOORS] = captions[CAPTION_LEAVE] = {.texts = {{.text = answer}}};
        load(captions);
    }

    /// "area/warp", or what is wrong with those who stay.
    std::string leaveFor() {
        // Only the sounds of this departure are to be counted. An area of 0 means that she hasn't
        // left; then the actors' control tells whether she can move again or a scene still holds
        // her.
        heard.clear();
        const GameLocationKey place = leave(&heard);
        if (place.area) {
            return std::to_string(place.area) + '/' + std::to_string(place.warp);
        }
        return gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING ? "stays" : "is still held";
    }

    std::vector<s32> heard;
};

TEST_F(DoorKit, AShutDoorIsMarkedUntilItsFlagIsSet) {
    // Given to passDoors directly, so that the message can name a flag for the map's mark.
    RoomEventMsg door = {.areaId = AREA_SHUT, .flagId = FLAG_MAP_MARK};
    EXPECT_EQ(passDoors(_gShutDoors, door), ROOM_VARIANT_TRANSITION_REFUSED);
    EXPECT_EQ(gameFlagGetNibble(FLAG_MAP_MARK), MAP_MARK_SHUT);
    EXPECT_EQ(read(), "Caption 2");
    EXPECT_EQ(leaveFor(), "stays");
    gameFlagSetNibble(FLAG_SHUT, 1);
    // An empty Passage is what an open door gives: she goes through directly, with nothing said or
    // played.
    EXPECT_EQ(tryDoor(AREA_SHUT), Passage{});
    // Area 120 has no row in the table, and doors without a row are open.
    EXPECT_EQ(tryDoor(AREA_SHUT + 100), Passage{});
}

/// By day, then by night.
TEST_F(DoorKit, TheTownsRoomsAreAsTheStoryHasLeftThem) {
    using namespace area;
    // Each row sets up to two flags and names the state expected in both stages. Flags that a row
    // leaves out are pairs of zeros, which change nothing.
    constexpr struct {
        u16 room;
        std::pair<s32, s32> flags[2];
        s8 byDay, byNight;
    } CASES[] = {
        {SaltreachGasStation, {}, 1, 1},
        {SaltreachGasStation, {{GAME_FLAG_NIGHT_GAS_STATION_PROGRESS, 2}}, 2, 2},
        {SaltreachGasStation,
         {{GAME_FLAG_NIGHT_GAS_STATION_PROGRESS, 2}, {GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN, 1}},
         3,
         3},
        {SaltreachGasStation,
         {{GAME_FLAG_NIGHT_GAS_STATION_PROGRESS, 2}, {GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER}},
         4,
         4},
        {SaltreachWarehouse, {{GAME_FLAG_WAREHOUSE_EVENT_SEEN, 1}}, 2, 1},
        {SaltreachDriveway, {{GAME_FLAG_DRIVEWAY_PROGRESS, 2}}, 2, 1},
        {SaltreachDriveway, {{GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN, 1}}, 1, 2},
        {SaltreachJunkYard, {{GAME_FLAG_NIGHT_JUNK_YARD_EVENT_SEEN, 1}}, 2, 2},
        {SaltreachWaterHole, {{GAME_FLAG_UNDERPASS_SWITCH_1, 1}, {GAME_FLAG_GENERAL_STORE_SWITCH, 1}}, 3, 3},
        {SaltreachUnderpass, {}, 6, 6},
        {SaltreachUnderpass, {{GAME_FLAG_UNDERPASS_EVENT_SEEN, 1}}, 3, 3},
        {SaltreachBreezeway, {{GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN, 1}}, 1, 1},
    };
    for (const auto& [room, flags, byDay, byNight] : CASES) {
        SCOPED_TRACE(testing::Message() << "area " << room << ", row " << &flags - &CASES[0].flags);
        // Cleared for each row, so that the progress set by one doesn't reach the next.
        gGameFlagNibbleBanks[0] = {};
        for (const auto& [flag, value] : flags) {
            gameFlagSetNibbleIfPresent(flag, value);
        }
        for (const u8 stage : {STAGE_SALTREACH, STAGE_SALTREACH_NIGHT}) {
            gGameSession->location.stage = stage;
            RoomEventMsg door = {.areaId = room, .roomState = 1};
            // The same message serves as request and reply, so the state is chosen in place. It
            // goes in as 1, which means that an expected 1 also covers a state that was left
            // alone.
            resolveInSaltreach(door, door);
            EXPECT_EQ(door.roomState, stage == STAGE_SALTREACH ? byDay : byNight) << "stage " << s32{stage};
        }
    }
}

/// On both sides: the mark is the door's.
TEST_F(DoorKit, WhoOpensADoorClearsItsMark) {
    inventorySetCollectedBit(KEY);
    gameFlagSetNibble(FLAG_SHUT, 1);
    // With the key in hand, the gate plays its scene in the second round and is simply open in the
    // third.
    for (const u16 area : {AREA_SHUT, AREA_GATED, AREA_GATED}) { // the gate also when it is open already
        SCOPED_TRACE(area);
        gameFlagSetNibble(FLAG_MAP_MARK, MAP_MARK_SHUT);
        RoomEventMsg door = {.areaId = area, .queryOnly = 1, .flagId = FLAG_MAP_MARK};
        EXPECT_NE(_resolve(door, door), ROOM_VARIANT_TRANSITION_REFUSED);
        EXPECT_EQ(gameFlagGetNibble(FLAG_MAP_MARK), MAP_MARK_SHUT) << "she only asks";
        door.queryOnly = 0;
        _resolve(door, door);
        EXPECT_EQ(gameFlagGetNibble(FLAG_MAP_MARK), 0);
        // Lets the gate's scene run to its end, which would otherwise reach into the next round.
        leaveFor();
    }
}

TEST_F(DoorKit, AShutDoorMayWaitForAValueOrForTheFlagsEnd) {
    // The same flag read in two ways: the first door opens when it has reached 2, the second is
    // open only while it is 0.
    constexpr ShutDoor UNTIL_2 = {.openFlag = FLAG_SHUT, .caption = 2, .openFrom = 2},
                       WHILE_SET = {.shutFlag = FLAG_SHUT, .caption = 2};
    constexpr struct {
        s32 flag;
        bool isPastValue, isPastEnd;
    } CASES[] = {{0, false, true}, {1, false, false}, {2, true, false}};
    // As a query, so that neither captions nor marks pile up between the cases.
    const RoomEventMsg query = {.queryOnly = 1};
    for (const auto& [flag, isPastValue, isPastEnd] : CASES) {
        gameFlagSetNibble(FLAG_SHUT, flag);
        // The answers are compared as numbers: 1 for a direct passage and 0 for a refusal. With
        // the flag at 1 both doors refuse.
        EXPECT_EQ(passDoor(UNTIL_2, query), s32{isPastValue}) << flag;
        EXPECT_EQ(passDoor(WHILE_SET, query), s32{isPastEnd}) << flag;
    }
}

TEST_F(DoorKit, AGateTellsWhenItOpensAndMayRefuseByItsCaptionAlone) {
    // Static, because `opens` is a plain function pointer and its lambda can't capture a local. It
    // is set to 0 by hand for when the test is repeated in one run.
    static s32 opened;
    opened = 0;
    static constexpr GatedDoor DOOR = {.openFlag = FLAG_GATED,
                                       .item = KEY,
                                       .caption = 3,
                                       .lockedCaption = 4,
                                       .refusesByCaption = true,
                                       .opens = [] { opened++; }};
    RoomEventMsg door = {.areaId = AREA_GATED, .queryOnly = 1};
    // First without the key, then with it, then with it at a gate that is already open.
    for (const bool hasKey : {false, true, true}) {
        inventoryClearCollectedBits();
        if (hasKey) {
            inventorySetCollectedBit(KEY);
        }
        // The query comes first: had it opened the gate, the real try after it would find the flag
        // set and `opened` would be wrong.
        for (const u8 queryOnly : {1, 0}) {
            door.queryOnly = queryOnly;
            // Read before the call, which sets the flag itself when she has the key. The try that
            // opens the gate is therefore still expected to be handled.
            const bool isOpen = gameFlagGetNibble(FLAG_GATED);
            EXPECT_EQ(passDoor(DOOR, door),
                      isOpen ? ROOM_VARIANT_TRANSITION_DIRECT : ROOM_VARIANT_TRANSITION_HANDLED);
        }
        // 0, 1 and 1 over the three rounds: the open gate doesn't call it again.
        EXPECT_EQ(opened, hasKey);
        leaveFor();
    }
}

TEST_F(DoorKit, AGateOpensOnceWithItsKey) {
    // Without the key she is refused, and the warp of 7 is dropped. With it the same try has to
    // carry the 7 through the scene to the new place.
    EXPECT_EQ(tryDoor(AREA_GATED, 7), Passage{ROOM_VARIANT_TRANSITION_REFUSED});
    EXPECT_EQ(read(), "Caption 4");
    EXPECT_EQ(leaveFor(), "stays");

    inventorySetCollectedBit(KEY);
    EXPECT_EQ(tryDoor(AREA_GATED, 7), Passage{ROOM_VARIANT_TRANSITION_HANDLED});
    EXPECT_EQ(leaveFor(), std::to_string(AREA_GATED) + "/7");
    EXPECT_EQ(heard, (std::vector<s32>{0x54010003, 0x54010004}));
    // The flag is set by now, so there is no second scene.
    EXPECT_EQ(tryDoor(AREA_GATED, 7), Passage{});
}

TEST_F(DoorKit, AFlagBelowZeroBarsTheDoor) {
    // The flag is still 0, which for a shutFlag means open. Set to 1 it bars the door until she
    // goes through, and the passage itself puts it back to 0.
    EXPECT_EQ(tryDoor(AREA_BARRED), Passage{});
    gameFlagSetNibble(FLAG_BARRED, 1);
    EXPECT_EQ(tryDoor(AREA_BARRED), Passage{ROOM_VARIANT_TRANSITION_HANDLED});
    EXPECT_EQ(gameFlagGetNibble(FLAG_BARRED), 0);
    EXPECT_EQ(leaveFor(), std::to_string(AREA_BARRED) + "/1") << "without sounds, too";
}

TEST_F(DoorKit, NobodyMovesWhileAGateOpens) {
    inventorySetCollectedBit(KEY);
    tryDoor(AREA_GATED);
    // The try only spawns the task; its first step starts the caption.
    step();
    EXPECT_EQ(read(), "Caption 3");
    press(PAD_CROSS);
    // Waits for the caption alone. The actors have to be paused still when it has ended, because
    // the gate's sounds and the passage come after it.
    while (capIsBusy()) {
        step();
    }
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_PAUSED);
    EXPECT_EQ(leaveFor(), std::to_string(AREA_GATED) + "/1");
}

TEST_F(DoorKit, ScenesOutliveTheMenuThatBeginsThem) {
    offer("[10:Yes][11:No]");
    inventorySetCollectedBit(KEY);
    for (const u16 area : {AREA_GATED, AREA_STAGED, AREA_WAY_OUT}) {
        SCOPED_TRACE(area);
        // A list of its own stands for the menu and is active while the door answers. Resetting it
        // removes what was spawned there, so a scene gets to warp 4 only if it was put on the
        // default list. The game's list is made active again first.
        TaskNode menu;
        taskInitList(&menu);
        TaskNode* const game = taskGetActiveList();
        taskSetActiveList(&menu);
        RoomEventMsg door = {.areaId = area, .warp = 4, .roomState = 1};
        EXPECT_EQ(_resolve(door, door), ROOM_VARIANT_TRANSITION_HANDLED);
        taskSetActiveList(game);
        taskResetList(&menu);
        EXPECT_EQ(leaveFor(), std::to_string(area) + "/4");
    }
}

TEST_F(DoorKit, AStagedDoorPlaysWhenItIsFirstUsed) {
    EXPECT_EQ(tryDoor(AREA_STAGED, 2), Passage{ROOM_VARIANT_TRANSITION_HANDLED});
    step();
    EXPECT_EQ(read(), "Caption 6");
    // The caption has to be read to its end before the sound may start; leaveFor() then hears it.
    EXPECT_TRUE(soundsStarted.empty()) << "before the caption is read";
    EXPECT_EQ(leaveFor(), std::to_string(AREA_STAGED) + "/2");
    EXPECT_EQ(heard, std::vector<s32>{0x54010005});
    EXPECT_EQ(tryDoor(AREA_STAGED), Passage{});
}

TEST_F(DoorKit, AStagedDoorWithoutAFlagPlaysEachTime) {
    // A local is enough here: the scene that points to it is over when leaveFor() returns, before
    // the door goes out of scope.
    constexpr StagedDoor ALWAYS = {.caption = 6};
    const RoomEventMsg passage = {.areaId = AREA_STAGED, .warp = 2};
    // Flag 0 has to be neither read nor written. At 3 a door that read it would count as seen and
    // open directly; at 0 a door that wrote it would leave a 1 behind.
    for (const s32 story : {0, 3}) {
        gameFlagSetNibble(0, story);
        EXPECT_EQ(passDoor(ALWAYS, passage), ROOM_VARIANT_TRANSITION_HANDLED);
        EXPECT_EQ(leaveFor(), std::to_string(AREA_STAGED) + "/2");
        EXPECT_EQ(gameFlagGetNibble(0), story) << "the first flag is another's";
    }
}

TEST_F(DoorKit, QuestionsDecideWhereSheGoes) {
    struct Case {
        u16 area;
        const char* answer;
        std::string place;
    };
    // The first option in the text is taken, so the same two options in another order lead
    // elsewhere. The 3 given to tryDoor counts for the way out alone: the lift picks area and warp
    // by its floor, as in "27/2" for key 12.
    for (const Case& c : {
             Case{AREA_WAY_OUT, "Go?[10:Yes][11:No]", std::to_string(AREA_WAY_OUT) + "/3"},
             Case{AREA_WAY_OUT, "Go?[11:No][10:Yes]", "stays"}, Case{AREA_LIFT, "[11:B1][12:B2]", "9/3"},
             Case{AREA_LIFT, "[12:B2][13:B3]", "27/2"}, Case{AREA_LIFT, "[13:B3][11:B1]", "42/3"},
             Case{AREA_LIFT, "[14:Stay][11:B1]", "stays"}, Case{AREA_FROM_CAR, "[12:B2][11:B1]", "27/2"},
             Case{AREA_FROM_CAR, "Out of order.", "stays"},
             Case{AREA_FROM_CAR, "[14:Stay][11:B1]", "is still held"}, // it asks again
         }) {
        SCOPED_TRACE(c.answer);
        offer(c.answer);
        tryDoor(c.area, 3);
        EXPECT_EQ(leaveFor(), c.place);
        // The way out's sound is heard exactly once when she goes through it, and not at all if
        // she stays or takes the lift.
        EXPECT_EQ(std::ranges::count(heard, _gWayOut.sound), c.area == AREA_WAY_OUT && c.place != "stays");
    }
}

TEST_F(DoorKit, AQuestionWithoutATextIsRefused) {
    static constexpr WayOut SILENT = {.caption = CAPTION_MISSING, .sound = 0x54010006, .rearmUpdates = 10};
    // The old key has the value of a yes. As the missing caption can't set a new one, the question
    // must not take this for its answer.
    gCapVariantKey = 10; // somewhere else she said yes
    gDirectionInteractionRearmUpdates = 0;
    wayOutAsk(SILENT, {.areaId = AREA_WAY_OUT, .warp = 3});
    EXPECT_EQ(leaveFor(), "stays");
    // She stays where she is, and the question's 10 updates are set although nothing was asked.
    EXPECT_EQ(gDirectionInteractionRearmUpdates, 10);
}

std::vector<s32> _gTold;
s32 _gTurns;
// Stands in for the heroine and notes each angle that she is told to turn to.
s32 _turn(const ActorTransform& facing) {
    _gTold.push_back(facing.rot.vy);
    return 0;
}
s32 _isTurning() {
    // With _gTurns at 5 it says yes five times and no from then on, also once the counter is below
    // 0.
    return _gTurns-- > 0;
}
constexpr TaskMessageEntry _gHeroine[] = {
    {GAME_ACTOR_MESSAGE_TURN_TO_YAW, onMessage<_turn>},
    {GAME_ACTOR_MESSAGE_IS_SCRIPTED_MOTION_PENDING, onMessage<_isTurning>},
    {TASK_MESSAGE_TABLE_END, nullptr}};

TEST_F(DoorKit, ADepartureTurnsHerFirst) {
    answerIn(GAME_TASK_SLOT_PLAYER, _gHeroine);
    _gTold.clear();
    _gTurns = 5;
    roomDepart({.stage = STAGE_SALTREACH_NIGHT,
                .area = area::SaltreachWaterHole,
                .warp = 2,
                .roomState = 4,
                .facing = 3072,
                .sndEvent = 0x54010008});
    // Fewer steps than she needs for the turn: she has been told once to turn, and the departure
    // is still waiting for her.
    step(4);
    EXPECT_EQ(_gTold, std::vector<s32>{3072});
    const GameLocationKey place = leave(&heard);
    EXPECT_EQ(place.stage, 3);
    EXPECT_EQ(place.area, 32);
    EXPECT_EQ(place.roomState, 4);
    EXPECT_EQ(heard, std::vector<s32>{0x54010008});

    // No turn and no sound this time. She leaves all the same, and the list of turns keeps its one
    // entry from before.
    roomDepart({.stage = STAGE_SHELTER,
                .area = area::ShelterB4WaterSupply,
                .warp = 3,
                .roomState = 1,
                .facing = WITHOUT_TURN});
    EXPECT_EQ(leaveFor(), "46/3");
    EXPECT_EQ(_gTold.size(), 1u);
}

TEST_F(DoorKit, AKeyItemIsUsedWhereSheStands) {
    // Each of the three lacks one thing: the first has another parameter, the second another
    // control, and the third isn't hit. So none is found until the third one's `hit` is set.
    WorldCollisionTrigger spots[] = {{.control = DIRECTION_ACTION_ROOM, .parameter0 = 1, .hit = 1},
                                     {.control = DIRECTION_ACTION_CAPTION, .parameter0 = 255, .hit = 1},
                                     {.control = DIRECTION_ACTION_ROOM, .parameter0 = 255}};
    spots[0].next = &spots[1];
    spots[1].next = &spots[2];
    // The game's list is swapped for one of locals and has to be put back before they go out of
    // scope.
    WorldCollisionTrigger* const before = std::exchange(gWorldCollisionActionTriggerListHead, spots);
    EXPECT_EQ(keyItemSpot(), nullptr);
    spots[2].hit = 1;
    EXPECT_EQ(keyItemSpot(), &spots[2]);
    gWorldCollisionActionTriggerListHead = before;
}

TEST_F(DoorKit, CuesStartTheirSounds) {
    // Only cues 3 and 5 have a row. The other eight are answered with 0 as well and start nothing.
    for (s32 cue = 0; cue < 10; cue++) {
        EXPECT_EQ(tell(ROOM_MESSAGE_SOUND, cue), 0);
    }
    EXPECT_EQ(soundsStarted, (std::vector<s32>{0x52010009, 22}));
}

} // namespace
