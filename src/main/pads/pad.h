// The game's view of the controllers.
#pragma once

#include "vantic/types.h"

enum PadButton : u16 {
    PAD_L2 = 0x0001,
    PAD_R2 = 0x0002,
    PAD_L1 = 0x0004,
    PAD_R1 = 0x0008,
    PAD_TRIANGLE = 0x0010,
    PAD_CIRCLE = 0x0020,
    PAD_CROSS = 0x0040,
    PAD_SQUARE = 0x0080,
    PAD_SELECT = 0x0100,
    PAD_START = 0x0800,
    PAD_UP = 0x1000,
    PAD_RIGHT = 0x2000,
    PAD_DOWN = 0x4000,
    PAD_LEFT = 0x8000,
};

struct PadVibrationRequest {
    u8 active;
    u8 intensity;
    s16 pollsRemaining;
};

struct PadState {
    s16 inputFormat; // 0xFF no pad or not yet known, 0x41 digital, 0x73 analog
    u8 nextVibrationSlot;
    u8 modeSetupPending;
    u16 buttons;
    u16 pressedButtons; // with direction repeats
    u16 releasedButtons;
    volatile u8 inputBlockPolls;
    u8 directionRepeatTicks;
    u8 stickCenters[4];
    PadVibrationRequest vibrationRequests[2][8]; // bank 0 the small motor, bank 1 the large one
    s16 stickAxes[4];                            // -4096 to 4096: right x, right y, left x, left y
    u8 actuatorAlignmentReady;
    u8 actuatorCommand[2];
};

struct PadRawPort {
    u8 status;
    u8 controllerId;
    u8 buttonsHigh; // active low
    u8 buttonsLow;
    u8 stickAxes[4];
    u8 rest[28];
};
static_assert(sizeof(PadRawPort) == 36);

extern PadState gPadStates[2];
extern PadRawPort gPadRawPorts[2];
extern u16 gPadCancelButtonMask;
extern u16 gPadMenuButtonMask;
extern u16 gPadConfirmButtonMask;

void padInit();
void padPollPort0();
void padUpdatePort0();
enum PadCheck : s32 {
    PAD_CHECK_HELD = 0,
    PAD_CHECK_PRESSED = 1,
    PAD_CHECK_ALL_HELD = 2,
    PAD_CHECK_RELEASED = 3,
};
/// `mode` is a PadCheck. One of the buttons is enough, but for PAD_CHECK_ALL_HELD.
s32 padCheckButtons(s32 port, s32 mode, s32 mask);
inline bool padIsPressed(s32 buttons) {
    return padCheckButtons(0, PAD_CHECK_PRESSED, buttons) != 0;
}
inline bool padIsHeld(s32 buttons) {
    return padCheckButtons(0, PAD_CHECK_HELD, buttons) != 0;
}
s32 padIsStartPressed();
s32 padReadRawButtons(s32 port);
void padStartInputBlock(s32 port);
void padClearInputBlock(s32 port);
void padPostVibrationRequest(s32 port, s32 motorBank, s32 intensity, s32 durationUnits);
void padClearVibrationRequests(s32 port);
s32 padCheckSoftResetCombo();
