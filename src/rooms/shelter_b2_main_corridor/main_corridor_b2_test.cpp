// The main corridor's doors, and the platforms that leave from it.
#include "rooms/shelter_b2_main_corridor/main_corridor_b2.h"

#include "gameplay/areas/room.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"
#include "stages/verdance/verdance_areas.h"

#include <map>

namespace {

using namespace b2_main_corridor;

constexpr Passage OPEN = {}, REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED},
                  HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};
constexpr s32 HALL_OPEN = GAME_FLAG_B2_CORRIDOR_ELEVATOR_HALL_UNLOCKED,
              LABORATORY_OPEN = GAME_FLAG_B2_LABORATORY_DOOR_UNLOCKED,
              DARRO = GAME_FLAG_SHELTER_DARRO_PROGRESS, SCHEDULE = GAME_FLAG_COMPANION_1_SCHEDULE;
using Flags = std::map<s32, s32>;

// Flags that aren't named keep their values. The tables below rely on it: each row starts from
// what the rows before it have left.
void _set(const Flags& flags) {
    for (const auto& [flag, value] : flags) {
        gameFlagSetNibble(flag, value);
    }
}

class B2MainCorridor : public RoomRulesTest {
protected:
    B2MainCorridor() : RoomRulesTest(shelterB2MainCorridorRoomTask) {}

    // Sends the message that the room's task hands to _act, so the whole way from trigger to
    // departure is tested.
    static void use(Platform platform) {
        const DirectionActionRequest request = {.actionId = ACTION_PLATFORM, .argument = platform};
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), DIRECTION_MESSAGE_ROOM_ACTION,
                            taskMessageWord(&request), 0);
    }
};

TEST_F(B2MainCorridor, ItsDoorsOpenAsTheStoryGoesAndShowSomethingOnce) {
    // The order of the rows counts. Darro is at 2 from the third row on, so the shut laboratory
    // after it shows that a locked door is checked before him. The next row sets him back to 0 to
    // reach the scene. The last row has him at 2 again, and the septic tank still lets her
    // through.
    const struct {
        area::Area area;
        Flags flags;
        Passage answer;
        const char* caption;
    } ROWS[] = {
        {area::ShelterB2ElevatorHall, {}, REFUSED, "Caption 1"},
        {area::ShelterB2ElevatorHall, {{HALL_OPEN, 1}}, HANDLED, "Caption 11"},
        {area::ShelterB2ElevatorHall, {{DARRO, 2}}, HANDLED, "Caption 4"},
        {area::ShelterB2Laboratory, {}, REFUSED, "Caption 2"},
        {area::ShelterB2Laboratory, {{LABORATORY_OPEN, 1}, {DARRO, 0}}, HANDLED, "Caption 12"},
        {area::ShelterB2BreedingRoom, {}, HANDLED, "Caption 9"},
        {area::ShelterB2BreedingRoom, {{DARRO, 2}}, HANDLED, "Caption 4"},
        {area::ShelterB2SepticTank, {}, HANDLED, "Caption 10"},
    };
    for (const auto& row : ROWS) {
        SCOPED_TRACE(testing::Message() << row.area << ", " << row.caption);
        _set(row.flags);
        EXPECT_EQ(tryDoor(row.area), row.answer);
        step(2);
        EXPECT_EQ(read(), row.caption);
        // HANDLED alone doesn't say whether she leaves: a door's scene ends in a departure, but
        // Caption 4 turns her back with the same answer.
        const bool isLeft = row.answer == HANDLED && std::string(row.caption) != "Caption 4";
        // Area 0 means that no departure was asked for.
        EXPECT_EQ(leave().area, isLeft ? row.area : 0);
    }
    // Each of the four scenes has run once above, so without Darro the doors now answer plainly.
    gameFlagSetNibble(DARRO, 0);
    for (const area::Area area : {area::ShelterB2ElevatorHall, area::ShelterB2Laboratory,
                                  area::ShelterB2BreedingRoom, area::ShelterB2SepticTank}) {
        EXPECT_EQ(tryDoor(area), OPEN) << area;
    }
}

TEST_F(B2MainCorridor, DarroStaysBehindWhenSheGoesOnWithoutHim) {
    // At 1 he is neither with her nor broken down, so the door must leave his schedule alone.
    _set({{SCHEDULE, DARRO_OBSERVATORY}, {DARRO, 1}});
    tryDoor(area::ShelterB2SepticTank);
    EXPECT_EQ(gameFlagGetNibble(SCHEDULE), DARRO_OBSERVATORY) << "he is still well";
    gameFlagSetNibble(DARRO, 3);
    // Clears away the departure of the first attempt before the door is tried again.
    leave();
    EXPECT_EQ(tryDoor(area::ShelterB2SepticTank), OPEN); // also where she has seen what it shows
    EXPECT_EQ(gameFlagGetNibble(SCHEDULE), 0);
}

TEST_F(B2MainCorridor, PlatformsLeadOutAndTheStoryGoesOn) {
    // The second row goes to the observatory only because the first has set
    // GAME_FLAG_B2_CORRIDOR_PLATFORM_USED. It also moves Darro on to 3; at 2 the tunnel rows after
    // it would be refused.
    const struct {
        const char* when;
        Flags flags;
        Platform platform;
        GameLocationKey to;
        Flags after;
    } ROWS[] = {
        {"the first time",
         {{GAME_FLAG_B2_CORRIDOR_OBSERVATORY_ACCESS, 1}, {DARRO, 2}},
         PLATFORM_TO_OBSERVATORY,
         {.roomState = 1, .area = area::ShelterR49, .stage = STAGE_SHELTER, .warp = 1},
         {{GAME_FLAG_B2_CORRIDOR_PLATFORM_USED, 1},
          {GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND},
          {SCHEDULE, DARRO_OBSERVATORY}}},
        {"later",
         {{GAME_FLAG_OBSERVATORY_LIGHT_SCENE_SEEN, 1}, {DARRO, 3}, {SCHEDULE, 0}},
         PLATFORM_TO_OBSERVATORY,
         {.roomState = 2, .area = area::VerdanceObservatory, .stage = STAGE_VERDANCE, .warp = 1},
         {{SCHEDULE, 0}}},
        {"down",
         {},
         PLATFORM_TO_TUNNEL,
         {.roomState = 1, .area = area::VerdanceYrelAccessTunnel, .stage = STAGE_VERDANCE, .warp = 1},
         {{GAME_FLAG_B2_CORRIDOR_TUNNEL_PLATFORM_CLOSED, 0}}},
        {"down for good",
         {{GAME_FLAG_POWER_PLANT_2_CLEARED, 1}},
         PLATFORM_TO_TUNNEL,
         {.roomState = 1, .area = area::VerdanceYrelAccessTunnel, .stage = STAGE_VERDANCE, .warp = 1},
         {{GAME_FLAG_B2_CORRIDOR_TUNNEL_PLATFORM_CLOSED, 1}}},
    };
    for (const auto& row : ROWS) {
        SCOPED_TRACE(row.when);
        _set(row.flags);
        use(row.platform);
        const GameLocationKey there = leave();
        EXPECT_EQ(there.stage, row.to.stage);
        EXPECT_EQ(there.area, row.to.area);
        EXPECT_EQ(there.warp, row.to.warp);
        EXPECT_EQ(there.roomState, row.to.roomState);
        // Only the flags a row names are checked, among them the closed flag at 0 after an
        // ordinary ride down.
        for (const auto& [flag, value] : row.after) {
            EXPECT_EQ(gameFlagGetNibble(flag), value) << flag;
        }
    }
}

TEST_F(B2MainCorridor, SheMayStayAndDeadPlatformsAreOnTheMap) {
    use(PLATFORM_TO_OBSERVATORY);
    EXPECT_EQ(read(), "Caption 3");
    EXPECT_EQ(leave().area, 0);
    // 2 is the mark that sayWithoutPower leaves on the map for a platform without power.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MAP_MARK_B2_MAIN_CORRIDOR), 2);

    gameFlagSetNibble(GAME_FLAG_B2_CORRIDOR_TUNNEL_PLATFORM_CLOSED, 1);
    use(PLATFORM_TO_TUNNEL);
    EXPECT_EQ(read(), "Caption 8");
    EXPECT_EQ(leave().area, 0);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MAP_MARK_B2_CORRIDOR_TUNNEL_PLATFORM), 2);

    gameFlagSetNibble(GAME_FLAG_B2_CORRIDOR_OBSERVATORY_ACCESS, 1);
    // Seven entries, so that index 6 exists: it is CAPTION_TO_OBSERVATORY, the question asked
    // here. Its No carries 12, the number the corridor's questions expect.
    std::vector<CaptionCommand> texts(7);
    texts[6] = {.texts = {{.text = "Ride?\n[12:No][11:Yes]"}}};
    load(texts);
    use(PLATFORM_TO_OBSERVATORY);
    EXPECT_EQ(leave().area, 0);
    // A ride she declines must not count as the first one, or she would miss ShelterR49.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_B2_CORRIDOR_PLATFORM_USED), 0);
    // The question has to let the others in the room move again when it closes without a
    // departure.
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING);
}

TEST_F(B2MainCorridor, ThePlatformGetsPowerOnceTobrinIsAtTheConsole) {
    // Takes the access away before each approach, so the value returned shows whether this very
    // approach gave power and not an earlier one.
    const auto comesNear = [] {
        gameFlagSetNibble(GAME_FLAG_B2_CORRIDOR_OBSERVATORY_ACCESS, 0);
        act(ACTION_BEFORE_PLATFORM);
        return gameFlagGetNibble(GAME_FLAG_B2_CORRIDOR_OBSERVATORY_ACCESS);
    };
    // As if she had already tried the dead platform, so that the mark has something to lose.
    gameFlagSetNibble(GAME_FLAG_MAP_MARK_B2_MAIN_CORRIDOR, 2);
    gameFlagSetNibble(GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS, 1);
    EXPECT_EQ(comesNear(), 0);
    gameFlagSetNibble(GAME_FLAG_TERMINAL_ROOM_TOUR_PROGRESS, 2);
    EXPECT_EQ(comesNear(), 1);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MAP_MARK_B2_MAIN_CORRIDOR), 0);
    // The seen flag stops the third approach, and the access stays at the 0 that comesNear has
    // just set.
    EXPECT_EQ(comesNear(), 0) << "once is enough";
}

} // namespace
