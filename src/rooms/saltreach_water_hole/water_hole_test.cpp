/*
 * Checks the rules of the water hole's two rooms by messages, without a player who walks. The
 * shared fixture stands her in the chosen stage and asks the door to the underpass for both, as
 * its states don't differ between day and night. The rest sets story flags and looks at what
 * follows: the state behind a door, the shut or open hatch, and the night's ground, which is
 * chosen anew each time the room's task starts.
 */
#include "gameplay/collision/collision.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"
#include "stages/shelter/shelter_areas.h"

namespace {

constexpr s32 HATCH = 2; // a command

class WaterHole : public RoomRulesTest {
protected:
    WaterHole(u8 stage, TaskFunc task) : RoomRulesTest(task) {
        // Variant 2 keeps the night's start simple: the stalker belongs to variant 1 and the
        // parting to variant 10.
        standAt({.view = 8, .area = area::SaltreachWaterHole, .stage = stage, .variant = 2});
    }

    void checkUnderpass() {
        // Once the event is seen the state is 1, plus 1 if the store's switch has changed, plus 2
        // if the light is off: changed and dark gives 4. Before the event it is 6 in the dark and
        // 5 with light.
        const struct {
            s32 event, changed, light, state;
        } rows[] = {{0, 0, 0, 6}, {0, 1, 1, 5}, {1, 0, 0, 3}, {1, 0, 1, 1}, {1, 1, 0, 4}, {1, 1, 1, 2}};
        for (const auto& row : rows) {
            gameFlagSetNibble(GAME_FLAG_UNDERPASS_EVENT_SEEN, row.event);
            gameFlagSetNibble(GAME_FLAG_GENERAL_STORE_SWITCH, row.changed);
            gameFlagSetNibble(GAME_FLAG_UNDERPASS_SWITCH_1, row.light);
            EXPECT_EQ(tryDoor(area::SaltreachUnderpass), (Passage{.roomState = row.state}));
        }
    }
};

class WaterHoleByDay : public WaterHole {
protected:
    WaterHoleByDay() : WaterHole(STAGE_SALTREACH, saltreachWaterHoleRoomTask) {}
};
class WaterHoleByNight : public WaterHole {
protected:
    WaterHoleByNight() : WaterHole(STAGE_SALTREACH_NIGHT, saltreachNightWaterHoleRoomTask) {}
};

TEST_F(WaterHoleByDay, TheStoryChoosesTheStatesBehindItsDoors) {
    checkUnderpass();
    // Progress 0 and 1 lead to state 1, and from 2 on it is state 2.
    for (const s32 progress : {0, 1, 2, 3}) {
        gameFlagSetNibble(GAME_FLAG_DRIVEWAY_PROGRESS, progress);
        EXPECT_EQ(tryDoor(area::SaltreachDriveway), (Passage{.roomState = progress < 2 ? 1 : 2}));
    }
}

TEST_F(WaterHoleByDay, TheHatchStaysShutAndIsMarked) {
    // The command next to the hatch's must leave the mark at 0, which shows that the number is
    // really looked at.
    tell(ROOM_MESSAGE_COMMAND, HATCH + 1);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MAP_MARK_WATER), 0);
    tell(ROOM_MESSAGE_COMMAND, HATCH);
    EXPECT_EQ(read(), "Caption 2");
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MAP_MARK_WATER), 2);
}

TEST_F(WaterHoleByNight, TheStoryChoosesTheStatesBehindItsDoors) {
    checkUnderpass();
    // By day this value would give state 2. The first round below expects 1, so the night must go
    // by its own flag.
    gameFlagSetNibble(GAME_FLAG_DRIVEWAY_PROGRESS, 2); // of the day
    for (const s32 scene : {0, 1}) {
        gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN, scene);
        EXPECT_EQ(tryDoor(area::SaltreachDriveway), (Passage{.roomState = scene + 1}));
    }
}

TEST_F(WaterHoleByNight, TheHatchLeadsToTheShelterOnceTheWaterIsGone) {
    tell(ROOM_MESSAGE_COMMAND, HATCH);
    EXPECT_EQ(read(), "Caption 2");
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MAP_MARK_WATER), 2);
    // Puts the caption away and gives it four steps to end, before the same command is sent again.
    press(PAD_CROSS);
    step(4);

    gameFlagSetNibble(GAME_FLAG_WATER_HOLE_SHELTER_ROUTE_OPEN, 1);
    tell(ROOM_MESSAGE_COMMAND, HATCH);
    // Takes the sounds of the departure. The one expected is the shelter's own and not that of the
    // shut hatch.
    std::vector<s32> heard;
    const GameLocationKey shelter = leave(&heard);
    EXPECT_EQ(shelter.stage, STAGE_SHELTER);
    EXPECT_EQ(shelter.area, area::ShelterB4WaterSupply);
    EXPECT_EQ(shelter.warp, 3);
    EXPECT_EQ(shelter.roomState, 1);
    EXPECT_EQ(heard, std::vector<s32>{0x53200007});
}

TEST_F(WaterHoleByNight, ItsGroundIsThatOfAPoolUntilThen) {
    WorldCollisionSurfaceProperties** const classes = gSaltreachNightWaterHoleSurfacePropertiesByClass;
    // Kept as the measure for both later starts: the dry ground must differ from it, and the last
    // one must be this very surface again.
    const WorldCollisionSurfaceProperties* const wet = classes[4];
    EXPECT_EQ(classes[1], wet);
    EXPECT_EQ(gGameSession->waterY, -420);
    gameFlagSetNibble(GAME_FLAG_WATER_HOLE_SHELTER_ROUTE_OPEN, 1);
    // The flag alone changes nothing in a running room; the ground is chosen when its task starts.
    spawn(saltreachNightWaterHoleRoomTask);
    step();
    EXPECT_NE(classes[4], wet);
    EXPECT_EQ(classes[1], classes[4]);
    // The surface table is global and still holds the dry ground here, so the start has to write
    // the wet one back.
    gameFlagSetNibble(GAME_FLAG_WATER_HOLE_SHELTER_ROUTE_OPEN, 0);
    spawn(saltreachNightWaterHoleRoomTask);
    step();
    EXPECT_EQ(classes[4], wet) << "in a new game";
}

} // namespace
