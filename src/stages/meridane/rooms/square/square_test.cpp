/*
 * Counts what the telephone's light draws in a bare frame. The constructor puts the light before
 * the camera, spawns the square's room effect and steps once, so that its task is in its slot
 * before a message is sent there. Each draw() then changes the view, steps a frame and sorts the
 * primitives by code.
 */
#include "gameplay/effects/effect.h"
#include "main/frame/display.h"
#include "main/frame/frame_fixture.h"
#include "main/models/coord.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"
#include "vantic/libgte.h"

#include <map>

namespace {

class Square : public FrameTest {
protected:
    Square() {
        *gRoomEffectState = {};
        gfxResetView();
        SetGeomScreen(320);
        gGfxViewCoord.coord.t[2] = 9000; // the telephone lies before the camera
        gGfxViewCoord.composeStamp = 0;
        gGameSession->location = {
            .view = 1, .roomState = 1, .area = area::MeridaneSquare, .stage = STAGE_MERIDANE};
        effectSpawn(EffectRow::meridaneSquareRoomEffectTask, nullptr, 0, nullptr);
        step();
    }

    /// Of the telephone's light, by their code.
    std::map<s32, s32> draw(u8 view) {
        gGameSession->location.view = view;
        step();
        std::map<s32, s32> count;
        for (const DrawnPrim& entry : drawn) {
            // The code byte lies at the same offset in every primitive, so the cast serves for
            // lines and page settings too.
            count[reinterpret_cast<const POLY_G4*>(entry.prim)->code]++;
        }
        count.erase(0xE1); // what makes them add up
        return count;
    }
};

TEST_F(Square, ItsTelephoneFlashesWhereItIsSeen) {
    constexpr s32 QUAD = 0x3A, LINE = 0x5A;
    const std::map<s32, s32> nothing, diamond = {{QUAD, 2}}, withRays = {{QUAD, 2}, {LINE, 2}},
                                      disc = {{QUAD, 20}};
    EXPECT_EQ(draw(4), diamond);
    EXPECT_EQ(draw(14), withRays);
    EXPECT_EQ(draw(9), disc);
    // No glow row names view 5.
    EXPECT_EQ(draw(5), nothing);
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM_EFFECT),
                        MERIDANE_SQUARE_MESSAGE_SET_TELEPHONE_LIGHT_MODE, 1, 0);
    // The same view as the first, but the fast rows use the star there, which adds two lines to
    // the two quads.
    EXPECT_EQ(draw(4), withRays) << "it rings";
    EXPECT_EQ(gRoomEffectState->effectCount, 1) << "each light lives for one frame";
}

} // namespace
