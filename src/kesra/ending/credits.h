// The credits: a roll of lines over pictures that fade into each other.
#pragma once

#include "kesra/ending/credits_file.h"
#include "main/tasks/task_types.h"

extern TaskDesc gEndingCreditsTaskDescriptors[];

// --- What its tasks share

namespace credits {

enum Row : s32 { ROW_ROLL, ROW_FADE_IN, ROW_FADE_OUT, ROW_START_PICTURE };

constexpr s16 SCREEN_WIDTH = 640, SCREEN_HEIGHT = 480;
constexpr s32 ENDING_CREDITS_MAX_BRIGHTNESS = 127;

// --- Pictures: two places in video memory, one of which is shown

constexpr s16 ENDING_PICTURE_WIDTH = 240, ENDING_PICTURE_HEIGHT = 176;
constexpr s16 ENDING_PICTURE_VRAM_X = 640;
constexpr s16 PICTURE_PAGE_LINES = 256;
constexpr s32 ENDING_PICTURE_CROSS_FADE_FRAMES = 120;

enum EndingPicturePhase : s32 {
    ENDING_PICTURE_IDLE = 0,
    ENDING_PICTURE_DECODING = 1,
    ENDING_PICTURE_CROSS_FADING = 2,
};

/// Which picture goes where.
struct EndingPictureDecode {
    u16 resourceIndex;
    u16 vramX, vramY, width, height;
};

} // namespace credits

extern credits::EndingPicturePhase _gEndingCreditsPicturePhase;
extern s32 _gEndingCreditsPicturePageIndex;
extern s32 _gEndingCreditsCrossFadeFrames;
void _endingStartCreditsPictureTask(Task* task);

extern EndingStfFile _gEndingCreditsFile;
/// The roll's line at the top of the screen.
extern s32 _gEndingCreditsScrollY;
/// Up to ENDING_CREDITS_MAX_BRIGHTNESS.
extern s32 _gEndingCreditsBrightness;

/// False without memory for the glyphs.
[[nodiscard]] bool endingAllocateCreditsGlyphs();
void endingFreeCreditsGlyphs();
void _endingDrawCreditsFrame();
