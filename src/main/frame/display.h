// The record of the display and the frame loop, and the size of the picture.
#pragma once

#include "vantic/libgpu.h"
#include "vantic/types.h"

constexpr s32 DISPLAY_WIDTH = 320;
constexpr s32 DISPLAY_HEIGHT = 240;
/// One picture of 16-bit pixels.
constexpr s32 DISPLAY_PICTURE_BYTES = DISPLAY_WIDTH * DISPLAY_HEIGHT * 2;

struct DisplayState {
    s32 frameCount;
    s32 gameTick; // play clock
    u32 animFrame;
    s32 vsyncCount;
    s32 loopTicks;
    s32 loopCount;
    u16 width;
    s16 height;
    u8 interlace;
    s8 holdState;    // negative while the menus can't open
    s8 displayOwner; // non-zero while a display task frame owns the screen
    u8 drawBuffer;   // 0 or 1
    DISPENV dispEnv[2];
    DRAWENV drawEnv[2]; // buffer 0 at line 0, buffer 1 at line 272
    union {
        u32 word;
        struct {
            u8 imageSource; // non-zero: upload the still background at present
            u8 pendingPlayerPos;
            u8 field_2;
            s8 flipMode;
        } flags;
    } control;
    u16 skipDraw;
    u16 mdecActive;
    volatile u8 vsyncFlag; // 0 default frames, 1 display task frames
    s8 vramYOffset;        // screen shake in force, in lines
    u8 frameTicks;
    u8 stopTaskWalk; // TASK_WALK_STOP_REQUESTED ends the running walk after the current callback
    u8 pendingMode;
    u16 spriteVariant;
    u16 screenDistance;
    s16 debugMode;
    s32 otBuffer;
    s32 frameBuffer;
    s32 holdCount;
    u8 gameMode;   // 1: re-initialise now
    s32 field_120; // nothing reads it here
    u8 keepGraphics;
    s8 immediateTaskFree;
    u8 region;
    s8 shakeY; // asked for the next frame
    u8 otDepthShift;
    u8 videoMode;
    u16 demoScene;
    u8 gameRunning;
    u8 suppressDisconnectPause;
    u8 cdBusy;
};
constexpr u8 TASK_WALK_STOP_REQUESTED = 1;

/// control.flags.imageSource
enum DisplayImageSource : u8 {
    DISPLAY_IMAGE_NONE = 0,
    DISPLAY_IMAGE_BACKGROUND = 1,
    DISPLAY_IMAGE_STILL = 2, // the same picture, under a display task
    DISPLAY_IMAGE_AREA_FRAME = 3,
};

/// control.flags.flipMode: what a display task frame shows.
enum DisplayFlipMode : s8 {
    DISPLAY_FLIP_ROOM_AND_TASK = 0,
    DISPLAY_FLIP_TASK_ONLY = 1,
    DISPLAY_FLIP_HOLD = 2,       // the last picture stays
    DISPLAY_FLIP_ROOM_ONLY = 16, // a flag
};

/// gameMode
constexpr u8 DISPLAY_GAME_RESTART = 1;
constexpr u8 DISPLAY_GAME_MODAL = 255;

extern DisplayState gDisplayState;
/// How gFsImageWorkspacePtr holds its picture; with any other value it isn't shown.
enum DisplayImageLayout : s32 {
    DISPLAY_IMAGE_ROWS = 0,
    DISPLAY_IMAGE_STRIPS = 1, // twenty strips, 16 columns wide
};
extern s32 gDisplayImageLayout;

/// Starts with the disc number; survives soft resets.
struct GameMainPersistentState {
    u8 discNumber;
    u8 skipTitleIntro;
    u8 rest[30];
};
static_assert(sizeof(GameMainPersistentState) == 32);
extern GameMainPersistentState gGameMainPersistentState;

/// Puts the camera back where it stands without a room.
void gfxResetView();
