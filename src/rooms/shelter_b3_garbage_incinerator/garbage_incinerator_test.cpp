/*
 * Checks the room's rules one at a time: what its doors answer, what its exit switch says, and how
 * its lift stands once she has left. A test sets the session or the story flags, tries a door or a
 * thing through the fixture, and reads back the caption, the passage or the flags. The far door is
 * also sent its message directly, which lets a test choose between asking and going through.
 */
#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "rooms/shelter_b3_garbage_incinerator/garbage_incinerator.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

namespace {

constexpr u8 SWITCH_OF_EXIT = 2;

class Incinerator : public RoomRulesTest {
protected:
    Incinerator() : RoomRulesTest(shelterB3GarbageIncineratorRoomTask) {}
    // The session is global, so a phase or room state set by one test would otherwise reach the
    // next.
    ~Incinerator() override { *gGameSession = {}; }

    s32 passFarDoor(bool isAsked) {
        RoomEventMsg door = {.areaId = area::ShelterB3IncineratorControlRoom,
                             .warp = 1,
                             .roomState = 1,
                             .field_4 = 1,
                             .queryOnly = isAsked};
        // One message serves as both arguments; queryOnly in it tells a question from a real
        // attempt.
        return taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_EVENT_MESSAGE_RESOLVE,
                                   taskMessageWord(&door), taskMessageWord(&door));
    }
};

TEST_F(Incinerator, OnlyTheDumpingHoleIsOpenUntilItBurns) {
    constexpr Passage REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED};
    EXPECT_EQ(tryDoor(area::ShelterB3IncineratorControlRoom), REFUSED);
    EXPECT_EQ(read(), "Caption 3");
    // Area 0 means that she hasn't left.
    EXPECT_EQ(leave().area, 0);
    EXPECT_EQ(tryDoor(area::ShelterB3DumpingHole), Passage{});
    gGameSession->incineratorRoomGroup = 1;
    EXPECT_EQ(tryDoor(area::ShelterB3DumpingHole), (Passage{.roomState = 2}));
}

TEST_F(Incinerator, TheWayOutIsAskedForOnceItBurns) {
    // With the lift waiting, the burning state is 1 + 0 + 3 = 4.
    gGameSession->location.roomState = 4;
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 3);
    EXPECT_EQ(passFarDoor(true), ROOM_VARIANT_TRANSITION_REFUSED);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_COMPANION_1_SCHEDULE), 0) << "nobody has gone yet";

    // Nineteen captions, because the one that asks has number 18. The answers change places in the
    // second half, and the outcome with them: with no in front she stays, with yes in front she
    // goes.
    load(std::vector<CaptionCommand>(19, {.texts = {{.text = "Go on?\n[0:No][1:Yes]"}}}));
    EXPECT_EQ(passFarDoor(false), ROOM_VARIANT_TRANSITION_HANDLED);
    EXPECT_EQ(leave().area, 0) << "she stays";
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING);
    // The flags move on although she stays.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_COMPANION_1_SCHEDULE), DARRO_LIFT_AND_SEWERS);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER), 0);

    gameFlagSetNibble(GAME_FLAG_BURNER_DEFEATED, 1);
    load(std::vector<CaptionCommand>(19, {.texts = {{.text = "Go on?\n[1:Yes][0:No]"}}}));
    passFarDoor(false);
    const GameLocationKey place = leave();
    EXPECT_EQ(place.area, area::ShelterB3IncineratorControlRoom);
    EXPECT_EQ(place.warp, 4);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_COMPANION_1_SCHEDULE), DARRO_LIFT_AND_SEWERS_AFTER_BURNER);
}

TEST_F(Incinerator, TheExitSwitchSaysWhyItDoesNothing) {
    // The caption has to be gone after this many steps, and a second pull has to bring it back.
    constexpr s32 PAUSE = 61;
    step(PAUSE);
    act(SWITCH_OF_EXIT);
    step();
    EXPECT_EQ(shownText(), "Caption 22");
    EXPECT_FALSE(capIsBusy()) << "she walks on";
    step(PAUSE);
    EXPECT_EQ(shownText(), "");
    act(SWITCH_OF_EXIT);
    step();
    EXPECT_EQ(shownText(), "Caption 22");
    EXPECT_EQ(gGameSession->incineratorExitPhase, garbage_incinerator::EXIT_IS_OPEN);
}

TEST_F(Incinerator, WhoLeavesWhileTheLiftRisesFindsItAbove) {
    gGameSession->incineratorDescentPhase = garbage_incinerator::LIFT_RISES;
    // A rising lift that burns is state 1 + 1 + 3 = 5. Leaving makes it 1 + 2 + 3 = 6, kept as 5
    // because the index counts from zero.
    gGameSession->location.roomState = 5;
    tryDoor(area::ShelterB3DumpingHole);
    EXPECT_EQ(gGameSession->incineratorDescentPhase, garbage_incinerator::LIFT_IS_UP);
    EXPECT_EQ(gGameSession->eventRoomIndex, 5) << "the sixth state";
}

} // namespace
