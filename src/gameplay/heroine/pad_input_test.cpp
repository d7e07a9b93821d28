// What the controller means to the heroine, and to the screen's directions.
#include "gameplay/heroine/pad_input.h"

#include "gameplay/areas/room_fixture.h"
#include "gameplay/heroine/field_controls.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_place.h"
#include "main/flow/room_hooks.h"
#include "main/frame/display.h"
#include "port/start/host_state.h"

#include <cmath>

namespace {

// Checks the way from the controller to the heroine's buttons, and the steering by the screen's
// directions, in a started room. The fixture writes the pad's state directly, runs the update and
// reads what the session then holds. Each reading costs one update, which matters where a test
// counts frames. The steering test instead fills the raw port, asks for a yaw, and projects a step
// in that direction through the camera to see where it goes on the screen.
class PadInput : public RoomTest {
protected:
    PadInput() {
        leaveDrawingOut();
        startRoom();
        step(2);
        gPadStates[0] = {.inputFormat = PAD_INPUT_FORMAT_ANALOG};
        // Eight updates run the menu delay down from its full value, so nine are enough even if
        // none has been counted yet.
        update(9); // the menus are free from here on
    }
    ~PadInput() override {
        // These globals outlive the fixture, so a pad state, a menu hold or the steering option
        // would otherwise carry over into the next test.
        gPadStates[0] = {};
        gPadRawPorts[0] = {};
        gDisplayState.holdState = 0;
        host::gState.screenRelative = 0;
    }

    static void update(s32 frames = 1) {
        for (; frames > 0; frames--) {
            padInputUpdate();
        }
    }
    static u16 held(s32 physical) {
        gPadStates[0].buttons = static_cast<u16>(physical);
        update();
        return gGameSession->padHeld;
    }
    static u16 heldWithStick(s16 x, s16 y) {
        // The axes keep these values for later calls, while the buttons are set to none, so what
        // comes back is due to the stick alone.
        gPadStates[0].stickAxes[2] = x;
        gPadStates[0].stickAxes[3] = y;
        return held(0);
    }
    static void useOptions(s8 layout, u8 movement) {
        gMcSaveData[0].state.buttonLayout = layout;
        gMcSaveData[0].state.moveMode = movement;
    }
};

} // namespace

TEST_F(PadInput, ButtonsMeanWhatTheLayoutSays) {
    // The last entry joins a direction with a button, to show that the direction passes unchanged
    // while the other is translated.
    const s32 physical[] = {PAD_R2, PAD_R1, PAD_TRIANGLE, PAD_CIRCLE, PAD_CROSS, PAD_SQUARE, PAD_UP | PAD_R1};
    const struct {
        s8 layout;
        u16 state;
        u16 logical[7];
    } cases[] = {
        {0, 0, {PAD_R2, PAD_R1, PAD_TRIANGLE, PAD_CROSS, PAD_CIRCLE, PAD_SQUARE, PAD_UP | PAD_R1}},
        {1, 0, {PAD_R2, PAD_R1, PAD_TRIANGLE, PAD_SQUARE, PAD_CIRCLE, PAD_CROSS, PAD_UP | PAD_R1}},
        {2,
         0,
         {PAD_TRIANGLE, PAD_SQUARE, PAD_SQUARE, PAD_CROSS, PAD_CIRCLE, PAD_SQUARE, PAD_UP | PAD_SQUARE}},
        {2, 2, {PAD_TRIANGLE, PAD_SQUARE, PAD_R2, PAD_CROSS, PAD_CIRCLE, PAD_R1, PAD_UP | PAD_SQUARE}},
        {3, 0, {}},
    };
    for (const auto& [layout, state, logical] : cases) {
        useOptions(layout, 0);
        actor().state = state;
        for (size_t i = 0; i < std::size(physical); i++) {
            EXPECT_EQ(held(physical[i]), logical[i]) << "layout " << s32{layout} << ", button " << i;
        }
    }
}

TEST_F(PadInput, TheStickWalksAndRunsUnderEitherOption) {
    for (const u8 option : {MEMORY_CARD_OPTION_MOVEMENT_WALK, MEMORY_CARD_OPTION_MOVEMENT_RUN}) {
        // The two are opposites: with running as the option PAD_CROSS slows her to a walk,
        // otherwise it makes her run.
        const u16 walks = option == MEMORY_CARD_OPTION_MOVEMENT_RUN ? PAD_CROSS : 0, runs = PAD_CROSS ^ walks;
        for (const s8 layout : {0, 1}) {
            useOptions(layout, option);
            EXPECT_EQ(heldWithStick(0, -3000), PAD_UP | walks);
            // The run threshold itself still counts as a weak push; one unit more is a strong one.
            EXPECT_EQ(heldWithStick(0, -3712), PAD_UP | walks);
            EXPECT_EQ(heldWithStick(0, -3713), PAD_UP | runs);
        }
    }
    // The running option is still set here, yet no PAD_CROSS appears, since only a push upwards
    // touches the run button.
    EXPECT_EQ(heldWithStick(-2100, 3000), PAD_DOWN | PAD_LEFT);
    EXPECT_EQ(heldWithStick(2100, 2048), PAD_RIGHT);
    // Both axes lie exactly on the direction threshold, which must be exceeded to count.
    EXPECT_EQ(heldWithStick(2048, -2048), 0);
}

TEST_F(PadInput, ScenesSwitchButtonsOff) {
    padInputChangeSuppression(PAD_INPUT_SUPPRESSION_SET, PAD_INPUT_SUPPRESS_GAMEPLAY);
    // PAD_INPUT_SUPPRESS_GAMEPLAY is 0xF9FF and leaves the bits of 0x600 alone, so they are not
    // pressed here.
    EXPECT_EQ(held(0xFFFF & ~0x600), 0);
    padInputChangeSuppression(PAD_INPUT_SUPPRESSION_CLEAR, PAD_UP | PAD_TRIANGLE);
    EXPECT_EQ(held(PAD_UP | PAD_DOWN | PAD_TRIANGLE), PAD_UP | PAD_TRIANGLE);
    EXPECT_EQ(cyFieldInputSuppression(), PAD_INPUT_SUPPRESS_GAMEPLAY & ~(PAD_UP | PAD_TRIANGLE));
    padInputResetSuppression();
    EXPECT_EQ(cyFieldInputSuppression(), 0);
}

TEST_F(PadInput, MenusOpenAgainAWhileAfterAScene) {
    EXPECT_EQ(held(PAD_START | PAD_TRIANGLE), PAD_START | PAD_TRIANGLE);
    EXPECT_GE(gDisplayState.holdState, 0);
    gGameSession->eventState = 1;
    // The lock starts and takes effect within the same update, so the buttons are gone at once.
    EXPECT_EQ(held(PAD_START | PAD_TRIANGLE), 0);
    EXPECT_LT(gDisplayState.holdState, 0);
    gGameSession->eventState = 0;
    for (s32 frame = 1; frame <= 7; frame++) {
        // The locked frame left the triangle's count at 3, so frames 1 to 3 use it up and the
        // fourth lets the button through. PAD_START waits for the longer delay, which still stands
        // at 1 in frame 7.
        EXPECT_EQ(held(PAD_START | PAD_TRIANGLE), frame < 4 ? 0 : PAD_TRIANGLE) << frame;
    }
    // This is the eighth free update: the delay reaches 0, and the display's hold is given back as
    // well.
    EXPECT_EQ(held(PAD_START), PAD_START);
    EXPECT_GE(gDisplayState.holdState, 0);
}

TEST_F(PadInput, TheScreensDirectionsLeadHerWhereTheyPoint) {
    // View 1 looks from the west.
    host::gState.screenRelative = 1;
    PadRawPort& port = gPadRawPorts[0];
    const auto lead = [&](u16 buttons, u8 x = 128, u8 y = 128) {
        // The raw port is active low, a 0 bit being a pressed button, hence the inverted bytes.
        // Its stick rests at 128, unlike the signed axes of the pad state.
        port = {.controllerId = PAD_INPUT_FORMAT_ANALOG,
                .buttonsHigh = static_cast<u8>(~buttons >> 8),
                .buttonsLow = static_cast<u8>(~buttons)};
        port.stickAxes[2] = x;
        port.stickAxes[3] = y;
        s16 yaw = -1;
        return cyFieldPrepareMovement(player(), &yaw) ? yaw : s16{-1};
    };
    // Where a step of hers shows on the screen.
    const auto shown = [](s32 yaw) {
        const MATRIX& view = gGfxViewCoord.workm;
        const auto project = [&view](s32 x, s32 z) {
            const auto at = [&](s32 row) {
                // The matrix is fixed point with 4096 as one. Height is left out, as both points
                // lie on the same level.
                return view.m[row][0] * x / 4096.0 + view.m[row][2] * z / 4096.0 + view.t[row];
            };
            // Dividing by depth gives the place on the screen, where x grows to the right and y
            // downwards.
            return std::pair{at(0) / at(2), at(1) / at(2)};
        };
        const s32* const from = gHostPlayerCoordMtx->t;
        const auto [x0, y0] = project(from[0], from[2]);
        // A yaw of 0 points along z and 2048 is half a turn, so the step of 200 units is split by
        // sine and cosine.
        const auto [x1, y1] = project(from[0] + static_cast<s32>(200 * std::sin(yaw * M_PI / 2048)),
                                      from[2] + static_cast<s32>(200 * std::cos(yaw * M_PI / 2048)));
        return std::pair{x1 - x0, y1 - y0};
    };
    placePlayer(ROOM_MIDDLE_X + 300, ROOM_MIDDLE_Z - 500);
    const auto [rightX, rightY] = shown(lead(PAD_RIGHT));
    EXPECT_GT(rightX, 0.01);
    EXPECT_NEAR(rightY, 0, 0.003);
    const auto [downX, downY] = shown(lead(PAD_DOWN));
    EXPECT_GT(downY, 0.005);
    EXPECT_NEAR(downX, 0, 0.003);
    // Whatever direction is asked for, she walks forward along the yaw, so the pad's down reaches
    // her as PAD_UP.
    EXPECT_EQ(actor().padHeld, PAD_UP);
    EXPECT_EQ(actor().movementSign, 1);

    const s16 left = lead(0, 0, 128);
    EXPECT_LT(shown(left).first, -0.01);
    EXPECT_TRUE(actor().runButtonHeld) << "a full push runs";
    EXPECT_EQ(lead(0, 90, 160), -1) << "the stick rests";
    EXPECT_EQ(actor().movementSign, 0);

    // As she walks down and out of the picture, the next one shows her from the other side.
    const s16 down = lead(PAD_DOWN), south = 2048;
    gGameSession->location.view++;
    // Negating the x and z columns turns the view half way round the vertical axis, as a camera on
    // the opposite side would.
    for (auto& row : gGfxViewRotCoord.coord.m) {
        row[0] = static_cast<s16>(-row[0]);
        row[2] = static_cast<s16>(-row[2]);
    }
    EXPECT_EQ(lead(PAD_DOWN), down) << "she goes on";
    // Letting go for one call ends the old direction; the next press is then read against the new
    // view.
    lead(0);
    // The mask wraps the difference into one turn, so that -2048 also counts as 2048. The
    // tolerance of 100 is about nine degrees.
    EXPECT_NEAR((lead(PAD_DOWN) - down) & 4095, south, 100) << "pressed anew it means what one sees";
    actor().state = PLAYER_ACTOR_NORMAL_AIM_STATE;
    EXPECT_EQ(lead(PAD_RIGHT), -1) << "she turns as usual when she aims";
}
