/*
 * Checks where the guest rooms' doors lead and when the breakfast starts its scene. One
 * parameterised test runs for each row of _gRooms: the fixture puts the session into that room,
 * the test sets the story flags, and the door is then tried. A second fixture is for room 1 by
 * day. Both work on the global session and game flags, so each test sets what it relies on before
 * it acts.
 */
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

namespace {

struct GuestRoom {
    const char* name;
    TaskFunc task;
    // The outside is the area behind the room's only door.
    u8 stage, area, outside;
};
// GoogleTest finds this by its name and prints the room's name with a failure, where it would
// otherwise print the bytes of the struct.
void PrintTo(const GuestRoom& room, std::ostream* out) {
    *out << room.name;
}

// By day only rooms 1 and 2 are here, as the others can't be entered yet. Room 5 by night is the
// only one that leads to the balcony.
constexpr GuestRoom _gRooms[] = {
    {"Room1", saltreachMotelRoom1Task, STAGE_SALTREACH, area::SaltreachMotelRoom1, area::SaltreachMainStreet},
    {"Room2", saltreachMotelRoom2Task, STAGE_SALTREACH, area::SaltreachMotelRoom2, area::SaltreachMainStreet},
    {"Room1ByNight", saltreachNightMotelRoom1RoomTask, STAGE_SALTREACH_NIGHT, area::SaltreachMotelRoom1,
     area::SaltreachMainStreet},
    {"Room2ByNight", saltreachNightMotelRoom2RoomTask, STAGE_SALTREACH_NIGHT, area::SaltreachMotelRoom2,
     area::SaltreachMainStreet},
    {"Room3ByNight", saltreachNightMotelRoom3RoomTask, STAGE_SALTREACH_NIGHT, area::SaltreachMotelRoom3,
     area::SaltreachMainStreet},
    {"Room4ByNight", saltreachNightMotelRoom4RoomTask, STAGE_SALTREACH_NIGHT, area::SaltreachMotelRoom4,
     area::SaltreachMainStreet},
    {"Room5ByNight", saltreachNightMotelRoom5RoomTask, STAGE_SALTREACH_NIGHT, area::SaltreachMotelRoom5,
     area::SaltreachMotelBalcony},
};

class MotelRoom : public RoomRulesTest, public testing::WithParamInterface<GuestRoom> {
protected:
    // GetParam() may be used this early because GoogleTest sets the parameter before it builds the
    // fixture.
    MotelRoom() : RoomRulesTest(GetParam().task) {
        gGameSession->location = {
            .view = 2, .roomState = 1, .area = GetParam().area, .stage = GetParam().stage, .variant = 1};
    }
};

/// What has burned is burned.
TEST_P(MotelRoom, LeadsOutIntoTheTownAsItIsNow) {
    const bool isUpstairs = GetParam().outside == area::SaltreachMotelBalcony;
    // Each row gives the roomState expected outside. After the fire, room 1 leads to the street in
    // state 2 and room 5 to the balcony in state 3; in the shelter chapter without a fire it is 3
    // and 1.
    const struct {
        s32 chapter, hasBurned, street, balcony;
    } rows[] = {{CHAPTER_NIGHT, 0, 1, 1}, {CHAPTER_NIGHT, 1, 2, 3}, {CHAPTER_SHELTER, 0, 3, 1}};
    for (const auto& row : rows) {
        gameFlagSetNibble(GAME_FLAG_STORY_CHAPTER, row.chapter);
        gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN, row.hasBurned);
        EXPECT_EQ(tryDoor(GetParam().outside), (Passage{.roomState = isUpstairs ? row.balcony : row.street}));
    }
}
// The names become part of the test names, so they must be unique and without spaces.
INSTANTIATE_TEST_SUITE_P(All, MotelRoom, testing::ValuesIn(_gRooms),
                         [](const auto& room) { return std::string(room.param.name); });

class MotelRoom1 : public RoomRulesTest {
protected:
    MotelRoom1() : RoomRulesTest(saltreachMotelRoom1Task) {}
};

TEST_F(MotelRoom1, TheBreakfastIsQuietUntilTheTankAndAfterwards) {
    constexpr u8 BREAKFAST = 1, OTHER = 2;
    const auto seen = [] { return gameFlagGetNibble(GAME_FLAG_MOTEL_ROOM_1_AMBUSH_SEEN); };
    // Variant 1 has no ambush, so the first look must leave the flag alone.
    gGameSession->location = {
        .view = 5, .area = area::SaltreachMotelRoom1, .stage = STAGE_SALTREACH, .variant = 1};
    act(BREAKFAST);
    EXPECT_EQ(seen(), 0);
    gGameSession->location.variant = 3;
    act(OTHER);
    EXPECT_EQ(seen(), 0);
    act(BREAKFAST);
    // The flag is set by the look itself, but the scene runs in a task of its own, which needs
    // some frames before eventState shows it.
    step(3);
    EXPECT_EQ(seen(), 1);
    EXPECT_EQ(gGameSession->eventState, 1);
    gGameSession->eventState = 0;
    // The variant is still 3, but the flag is now 1, so this look is no longer due and eventState
    // stays 0.
    act(BREAKFAST);
    EXPECT_EQ(gGameSession->eventState, 0);
}

} // namespace
