// The observatory's rules: Darro, the lift, and light from the dome.
#include "gameplay/areas/area.h"
#include "gameplay/areas/saved_slots.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/coord.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"
#include "vantic/libgte.h"

#include <algorithm>

TaskRoutine verdanceObservatoryGlowTask;

namespace {

constexpr s32 DARRO = GAME_FLAG_SHELTER_DARRO_PROGRESS, SCHEDULE = GAME_FLAG_COMPANION_1_SCHEDULE;

class VerdanceObservatory : public RoomRulesTest {
protected:
    VerdanceObservatory() : RoomRulesTest(verdanceObservatoryRoomTask) {}
    // The saved slot is not part of the fixture and outlives it. Emptying it keeps a variant
    // written by one test from reaching the next.
    ~VerdanceObservatory() override { *here() = {}; }

    static AreaSavedState* here() { return areaSavedSlot(STAGE_VERDANCE, area::VerdanceObservatory); }
    // The request names the B2 corridor whatever the flags are; the room decides where the lift
    // really goes, and leave() reports it. The request is a local, and it stays alive until
    // leave() has returned.
    GameLocationKey takeLift() {
        const DirectionActionRequest request = {.actionId = 10, .argument = area::ShelterB2MainCorridor};
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), DIRECTION_MESSAGE_ROOM_ACTION,
                            taskMessageWord(&request), 0);
        return leave();
    }
};

TEST_F(VerdanceObservatory, DarroIsGoneOnceSheHasLeftHim) {
    // He goes only if his progress is 3 and his schedule still has him here. The first two rows
    // each miss one of these conditions and must leave schedule and variant as they were. The last
    // two meet both, one for each promenade, and end with schedule 0 and variant 2.
    const struct {
        s32 progress, schedule;
        area::Area area;
        s32 scheduleAfterwards, variant;
    } ROWS[] = {
        {2, DARRO_OBSERVATORY, area::VerdanceSouthPromenade, DARRO_OBSERVATORY, 0},
        {3, DARRO_MESA, area::VerdanceSouthPromenade, DARRO_MESA, 0},
        {3, DARRO_OBSERVATORY, area::VerdanceSouthPromenade, 0, 2},
        {3, DARRO_OBSERVATORY, area::VerdanceNorthPromenade, 0, 2},
    };
    for (const auto& row : ROWS) {
        SCOPED_TRACE(testing::Message() << row.progress << ", " << row.schedule << ", " << row.area);
        *here() = {};
        gameFlagSetNibble(DARRO, row.progress);
        gameFlagSetNibble(SCHEDULE, row.schedule);
        // With queryOnly set the room is asked about the door but nobody goes through it, so the
        // saved variant must still be 0 afterwards. The same message is passed as request and as
        // reply.
        const auto askOnly = [&] {
            RoomEventMsg door = {.areaId = static_cast<u16>(row.area), .warp = 1, .queryOnly = 1};
            taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_EVENT_MESSAGE_RESOLVE,
                                taskMessageWord(&door), taskMessageWord(&door));
        };
        askOnly();
        EXPECT_EQ(here()->variant, 0);
        EXPECT_EQ(tryDoor(row.area), Passage{});
        EXPECT_EQ(gameFlagGetNibble(SCHEDULE), row.scheduleAfterwards);
        EXPECT_EQ(here()->variant, row.variant);
    }
}

// The order of the three rides matters. The last two run under the same flags, yet only the first
// of them ends in the control room: the room remembers that ride and then leads to the corridor
// again.
TEST_F(VerdanceObservatory, TheLiftGoesElsewhereOnceBothPlantsRun) {
    const auto leadsTo = [this](area::Area area, u8 warp) {
        const GameLocationKey there = takeLift();
        EXPECT_EQ(there.stage, STAGE_SHELTER);
        EXPECT_EQ(there.area, area);
        EXPECT_EQ(there.warp, warp);
        EXPECT_EQ(there.roomState, 1);
    };
    gameFlagSetNibble(DARRO, 2);
    leadsTo(area::ShelterB2MainCorridor, 4);
    EXPECT_EQ(gameFlagGetNibble(SCHEDULE), DARRO_TERMINAL_ROOM_TO_CORRIDOR);
    gameFlagSetNibble(GAME_FLAG_POWER_PLANT_2_CLEARED, 1);
    leadsTo(area::ShelterB1ControlRoom, 3);
    leadsTo(area::ShelterB2MainCorridor, 4);
}

/// Whichever task begins first.
TEST_F(VerdanceObservatory, BeamsOfLightStayWithTheDaylight) {
    // The expected brightness is 160 with a tolerance of 4, so 156 to 164 passes for the lit room
    // and at most 4 for the dark one.
    constexpr s32 BEAMS = 160, FLICKER = 4;
    gGameSession->location = {
        .view = 10, .roomState = 1, .area = area::VerdanceObservatory, .stage = STAGE_VERDANCE};
    gfxResetView();
    SetGeomScreen(320);
    gGfxViewCoord.workm.t[2] = 9000;
    // Starts both tasks in the wanted order, lets them run for three steps and returns the highest
    // red value among the quads drawn. The old room task is ended first and given two steps to go,
    // so its drawing is not measured.
    const auto brightest = [this](bool lampsFirst) {
        taskKill(gameGetTaskSlot(GAME_TASK_SLOT_ROOM));
        step(2);
        const TaskFunc tasks[] = {verdanceObservatoryGlowTask, verdanceObservatoryRoomTask};
        // The names fit only when lampsFirst is true. When it is false, index 1 is taken first, so
        // `lamps` holds the room task and `room` the glow task. The kill below allows for this and
        // ends the glow task in both cases.
        Task* const lamps = spawn(tasks[!lampsFirst]);
        Task* const room = spawn(tasks[lampsFirst]);
        step(3);
        s32 light = 0;
        for (const DrawnPrim& prim : drawn) {
            const auto& quad = *reinterpret_cast<const POLY_G4*>(prim.prim);
            // The mask drops the two lowest bits of the primitive code, which tell of blending and
            // texture shading. So a gouraud quad counts whether it is drawn opaque (0x38) or
            // semi-transparent (0x3A).
            if ((quad.code & 0xFC) == 0x38) {
                light = std::max<s32>(light, quad.r0);
            }
        }
        taskKill(lampsFirst ? lamps : room);
        step();
        return light;
    };
    for (const bool lampsFirst : {false, true}) {
        gameFlagSetNibble(GAME_FLAG_OBSERVATORY_LIGHT_SCENE_SEEN, 0);
        EXPECT_NEAR(brightest(lampsFirst), 0, FLICKER);
        gameFlagSetNibble(GAME_FLAG_OBSERVATORY_LIGHT_SCENE_SEEN, 1);
        EXPECT_NEAR(brightest(lampsFirst), BEAMS, FLICKER);
    }
}

} // namespace
