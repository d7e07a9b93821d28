// The lights of both elevator halls.
#include "gameplay/effects/effect.h"
#include "main/frame/display.h"
#include "main/frame/frame_fixture.h"
#include "main/memory/stages.h"
#include "main/models/coord.h"
#include "main/tasks/messages.h"
#include "stages/meridane/meridane_rooms.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

class HallLights : public FrameTest {
protected:
    // Clears the effects and the view first, so that the counts hold nothing from an earlier test.
    // The step at the end lets the room effect start before a view is counted.
    void enter(s32 roomEffects, u8 area) {
        *gRoomEffectState = {};
        gfxResetView();
        SetGeomScreen(320);
        gGfxViewCoord.coord.t[2] = 12000; // both ends of the hall lie before the camera
        gGfxViewCoord.composeStamp = 0;
        gGameSession->location = {.view = 1, .roomState = 1, .area = area, .stage = STAGE_MERIDANE};
        effectSpawn(roomEffects, nullptr, 0, nullptr);
        step();
    }
    // Counts quads, not lights: a signal is drawn as two of them, which is why the tests expect
    // twice the number of lights.
    s32 quadsIn(u8 view) {
        constexpr u8 ADDED_QUAD = 0x3A;
        gGameSession->location.view = view;
        step();
        return static_cast<s32>(std::ranges::count_if(drawn, [](const DrawnPrim& entry) {
            return reinterpret_cast<const POLY_G4*>(entry.prim)->code == ADDED_QUAD;
        }));
    }
};

TEST_F(HallLights, SixSignalsInTheEast) {
    enter(EffectRow::meridaneEastElevatorHallReflectionsAndBeaconsTask, 2);
    EXPECT_EQ(quadsIn(2), 2 * 6);
    // View 4 shows none of them, so the lights must depend on the view and not merely lie outside
    // the picture.
    EXPECT_EQ(quadsIn(4), 0);
}

TEST_F(HallLights, ThreeInTheWest) {
    enter(EffectRow::meridaneWestElevatorHallViewEffectsTask, 17);
    EXPECT_EQ(quadsIn(2), 2 * 3);
    EXPECT_EQ(quadsIn(3), 0);
}

/// A message that comes elsewhere lights it for no more than a frame.
TEST_F(HallLights, TheLiftsLampIsOnWhileItIsSeen) {
    constexpr s32 MESSAGE_LIGHT_BAY = 3100;
    constexpr u8 LIFT = 5, ELSEWHERE = 2;
    enter(EffectRow::meridaneWestElevatorHallViewEffectsTask, 17);
    const auto lampsAfter = [this](u8 view) {
        gGameSession->location.view = view;
        // Two frames, because a lamp lit in a view that doesn't show it may last for one. After
        // the second it has to be gone.
        step(2);
        return gRoomEffectState->effectCount - 1; // the room's own
    };
    const auto light = [] {
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM_EFFECT), MESSAGE_LIGHT_BAY, 0, 0);
    };
    light();
    EXPECT_EQ(lampsAfter(LIFT), 1);
    // No new message has come in between: one is enough to keep the lamp on while the view stays.
    EXPECT_EQ(lampsAfter(LIFT), 1);
    EXPECT_EQ(lampsAfter(ELSEWHERE), 0);
    // Sent while the view is already elsewhere, unlike the first, and it must leave nothing
    // behind.
    light();
    EXPECT_EQ(lampsAfter(ELSEWHERE), 0);
}

} // namespace
