/*
 * Checks the button edges, input block, direction repeat, soft reset and vibration of port 0. The
 * fixture restarts the pads before and after each test and clears the first save entry, so
 * vibration starts switched on. Its poll() writes active-low buttons straight into the raw port,
 * then runs the poll and the update in that order, since the update uses the format and sticks the
 * poll has read. The tests then look at gPadStates or ask the check functions.
 */
#include "main/pads/pad.h"

#include "main/frame/display.h"
#include "main/frame/frame_fixture.h"
#include "main/saves/savedata.h"
#include "vantic/pads.h"

namespace {

class Pad : public FrameTest {
protected:
    Pad() {
        padInit();
        gMcSaveData[0] = {};
    }
    ~Pad() override { padInit(); }

    void poll(u16 held, s32 polls = 1) {
        PadRawPort& raw = gPadRawPorts[0];
        while (polls-- > 0) {
            raw.buttonsHigh = static_cast<u8>(~held >> 8);
            raw.buttonsLow = static_cast<u8>(~held);
            padPollPort0();
            padUpdatePort0();
        }
    }
};

TEST_F(Pad, ButtonsArePressedHeldAndReleased) {
    constexpr u16 BOTH = PAD_CROSS | PAD_LEFT;
    const auto check = [](s32 held, s32 pressed, s32 allHeld, s32 released) {
        EXPECT_EQ(padCheckButtons(0, 0, BOTH), held);
        EXPECT_EQ(padCheckButtons(0, 1, BOTH), pressed);
        EXPECT_EQ(padCheckButtons(0, 2, BOTH), allHeld);
        EXPECT_EQ(padCheckButtons(0, 3, BOTH), released);
    };
    poll(PAD_CROSS);
    check(1, 1, 0, 0);
    poll(PAD_CROSS);
    check(1, 0, 0, 0);
    poll(BOTH);
    check(1, 1, 1, 0);
    poll(PAD_LEFT);
    check(1, 0, 0, 1);
}

TEST_F(Pad, AMissingPadHoldsNothing) {
    poll(PAD_CROSS);
    EXPECT_EQ(gPadStates[0].inputFormat, PAD_KIND_DIGITAL);
    // poll() still writes Cross into the port, so the release must come from the format check.
    gPadRawPorts[0].status = 0xFF;
    poll(PAD_CROSS);
    EXPECT_EQ(gPadStates[0].inputFormat, PAD_KIND_NONE);
    EXPECT_EQ(gPadStates[0].buttons, 0);
}

TEST_F(Pad, WhatIsHeldThroughABlockWasNotPressed) {
    padStartInputBlock(0);
    // 60 updates report nothing, the 61st takes Cross over without a press, and the 62nd sees no
    // change.
    for (s32 i = 0; i < 62; i++) {
        poll(PAD_CROSS);
        ASSERT_EQ(gPadStates[0].pressedButtons, 0) << i;
    }
    EXPECT_EQ(gPadStates[0].buttons, PAD_CROSS);
}

TEST_F(Pad, HeldDirectionsRepeatInMenusOnly) {
    gDisplayState.frameTicks = 1;
    const auto pressedAt = [this] {
        std::vector<s32> polls;
        // Releases everything first, so the second run also starts with a fresh press.
        poll(0);
        for (s32 i = 0; i < 48; i++) {
            poll(PAD_DOWN | PAD_CROSS);
            if (padCheckButtons(0, 1, PAD_DOWN)) {
                polls.push_back(i);
            }
            EXPECT_EQ(padCheckButtons(0, 1, PAD_CROSS), i == 0);
        }
        return polls;
    };
    EXPECT_EQ(pressedAt(), std::vector{0});
    gGameSession->uiOpen = 1;
    EXPECT_EQ(pressedAt(), (std::vector{0, 30, 38, 46}));
}

TEST_F(Pad, ASoftResetTakesExactlyItsButtonsTwice) {
    constexpr u16 ALL = PAD_L1 | PAD_L2 | PAD_R1 | PAD_R2 | PAD_SELECT | PAD_START;
    const auto resets = [this](u16 held) {
        poll(held);
        return padCheckSoftResetCombo() != 0;
    };
    EXPECT_FALSE(resets(ALL));
    EXPECT_TRUE(resets(ALL));
    EXPECT_FALSE(resets(ALL | PAD_CROSS));
    // The call before saw an extra Cross, so this is only the first match.
    EXPECT_FALSE(resets(ALL));
    padStartInputBlock(0);
    EXPECT_FALSE(resets(ALL));
}

TEST_F(Pad, MotorsFollowTheStrongestRequest) {
    const u8(&motors)[2] = gPadStates[0].actuatorCommand;
    padPostVibrationRequest(0, 0, 9, 1);
    padPostVibrationRequest(0, 1, 100, 2);
    padPostVibrationRequest(0, 1, 200, 1);
    // One unit is two polls: 200 wins for the first two, then 100 shows for the rest of its four.
    const u8 expected[][2] = {{1, 200}, {1, 200}, {0, 100}, {0, 100}, {0, 0}};
    for (const auto& [small, large] : expected) {
        poll(0);
        EXPECT_EQ(motors[0], small);
        EXPECT_EQ(motors[1], large);
    }

    // A ninth request takes the place of the eighth.
    for (s32 i = 0; i < 9; i++) {
        // The strengths are 0 to 6, 255 and 8, so 8 is the strongest once 255 is overwritten.
        padPostVibrationRequest(0, 1, i == 7 ? 255 : i, 1);
    }
    poll(0);
    EXPECT_EQ(motors[1], 8);
    // The requests have one poll left, so only the switch can silence the motor.
    gMcSaveData[0].state.vibration = 1;
    poll(0);
    EXPECT_EQ(motors[1], 0) << "switched off";
}

} // namespace
