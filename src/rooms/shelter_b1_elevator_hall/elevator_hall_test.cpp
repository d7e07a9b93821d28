/*
 * Runs the hall's room task under the rules fixture and checks its doors, its two questions and
 * its first visit. A test sets a story flag or loads captions, tries a door, then calls leave() to
 * finish what the try began and learn where she goes; area 0 means that she stays. The same call
 * can gather the sounds heard on the way. Captions have to be loaded before the door is tried,
 * because the question comes from them.
 */
#include "gameplay/combat/combat.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

#include <algorithm>

namespace {

constexpr s32 SOUND_CAR = 0x54090007, SOUND_LIFT = 0x54090008;
constexpr Passage OPEN = {}, REFUSED = {ROOM_VARIANT_TRANSITION_REFUSED},
                  HANDLED = {ROOM_VARIANT_TRANSITION_HANDLED};

class ElevatorHall : public RoomRulesTest {
protected:
    ElevatorHall() : RoomRulesTest(shelterB1ElevatorHallRoomTask) {}

    /// What she answers to the lift and to the car.
    void offer(std::string_view answer, u8 key) {
        const CaptionCommand question = {
            .texts = {{.text = answer}, {.text = "There we go.", .key = key, .cue = 8}}};
        // Four empty entries push the question to the fifth and sixth place, so one text serves
        // lift and car alike.
        load({{}, {}, {}, {}, question, question});
    }
};

TEST_F(ElevatorHall, TwoDoorsWaitForTheStory) {
    struct Case {
        area::Area area;
        s32 flag;
        const char* caption;
        Passage later;
    };
    // The corridor's door opens once its flag is set, but the lift's still answers REFUSED with
    // power, as it asks for the floor first.
    for (const Case& c :
         {Case{area::ShelterB1MainCorridor, GAME_FLAG_B1_CORRIDOR_ELEVATOR_HALL_UNLOCKED, "Caption 2", OPEN},
          Case{area::ShelterB2Elevator, GAME_FLAG_SHELTER_ELEVATOR_ENABLED, "Caption 1", REFUSED}}) {
        SCOPED_TRACE(c.caption);
        EXPECT_EQ(tryDoor(c.area), REFUSED);
        EXPECT_EQ(read(), c.caption);
        EXPECT_EQ(leave().area, 0);
        gameFlagSetNibble(c.flag, 1);
        EXPECT_EQ(tryDoor(c.area), c.later);
        leave();
    }
    EXPECT_EQ(tryDoor(area::ShelterB1SouthMaintenanceWalkway), OPEN);
}

TEST_F(ElevatorHall, TheLiftGoesWhereSheSays) {
    gameFlagSetNibble(GAME_FLAG_SHELTER_ELEVATOR_ENABLED, 1);
    offer("Floor?\n[13:B3][14:Stay]", 13);
    EXPECT_EQ(tryDoor(area::ShelterB2Elevator), REFUSED);
    std::vector<s32> heard;
    const GameLocationKey place = leave(&heard);
    EXPECT_EQ(place.area, area::ShelterB3ElevatorHall);
    EXPECT_EQ(place.warp, 3);
    EXPECT_EQ(std::ranges::count(heard, SOUND_LIFT), 1);

    // The same two choices in the other order: now Stay stands first, so she keeps her place and
    // the actors must run again.
    offer("Floor?\n[14:Stay][13:B3]", 13);
    tryDoor(area::ShelterB2Elevator);
    EXPECT_EQ(leave().area, 0);
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING);
}

TEST_F(ElevatorHall, TheCarLeadsToTheMine) {
    offer("Back?\n[10:Yes][11:No]", 12);
    EXPECT_EQ(tryDoor(area::MineSecretPassage, 2), HANDLED);
    std::vector<s32> heard;
    const GameLocationKey place = leave(&heard);
    EXPECT_EQ(place.area, area::MineSecretPassage);
    EXPECT_EQ(place.warp, 2);
    EXPECT_EQ(std::ranges::count(heard, SOUND_CAR), 1);
}

TEST_F(ElevatorHall, HerFirstVisitChangesTheObjectiveOnce) {
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_B1_ELEVATOR_HALL_SEEN), 1);
    EXPECT_EQ(objectiveNow(), OBJECTIVE_B1_ELEVATOR_HALL_REACHED);
    // With a later objective set, a second start of the room must not put the earlier one back.
    objectiveSet(OBJECTIVE_B3_DUMPING_HOLE_REACHED);
    spawn(shelterB1ElevatorHallRoomTask);
    step();
    EXPECT_EQ(objectiveNow(), OBJECTIVE_B3_DUMPING_HOLE_REACHED);
}

} // namespace
