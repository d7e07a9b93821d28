// Modes that take the screen from the room (menus, view changes) and give it back.
#pragma once

#include "main/tasks/task_types.h"

/// What becomes of the room's picture and graphics while a mode is open.
enum StageEntryMode : u32 {
    STAGE_ENTRY_RELOAD = 0, // the picture is captured, and the room's graphics are loaded again afterwards
    STAGE_ENTRY_KEEP_GRAPHICS = 1,
    STAGE_ENTRY_KEEP_PICTURE = 3, // keeps the graphics too, and nothing changes on the screen
    STAGE_ENTRY_KEEP_DRAWING = 4,
    STAGE_ENTRY_GRAY_CAPTURE = 256,
};

/// What is drawn again of the room when its view changes.
enum StageTransitionKind : u8 {
    STAGE_REDRAW_NOTHING = 0,
    STAGE_REDRAW_FLAGGED_MODELS = 1,
    STAGE_REDRAW_MODELS = 2,
    STAGE_REDRAW_ALL = 3,
    STAGE_REDRAW_AND_EXIT = 7,
    STAGE_REDRAW_ALL_ALTERNATE = 32,
};

struct StageCtx {
    TaskDesc* taskDesc;
    s32 spawnArg1;
    TaskSpawnArg spawnArg2;
    u32 entryMode; // StageEntryMode
    u8 transitionKind;
    u8 loadBuffersCleared;
    u8 fullOtReady;
    u8 largePrimBuf;
    u8 otFlipArmed; // nothing reads it here
    u8 fadeLevel;
    s8 fadeStep;
    u8 fadeFlags;
    u8 fadeMax;
    u32 requestFlags;
    s32 pendingView;
    s32 heldFrameBuffer;
    u32 transitionStep;
    u8 loadFileKey[8];
    u8 loadFileArgs[4];
};
extern StageCtx _gStageTransitionStorage;
constexpr u8 STAGE_FADE_SKIP_FRAME = 0x80; // of fadeFlags

/// requestFlags
constexpr u32 STAGE_REQUEST_EXIT = 1u << 31;
constexpr u32 STAGE_REQUEST_VIEW = 1u << 30;
constexpr u32 STAGE_REQUEST_CAPTURE = 1u << 29;
/// With a view: restores the models' buffers instead of loading.
constexpr u32 STAGE_REQUEST_KEEP_HEAP = 1u << 28;
/// The picture of loadFileKey takes the place of the room's. Nothing here asks for it.
constexpr u32 STAGE_REQUEST_STILL_IMAGE = 1u << 27;

void stageStartModeController();
void stageRequestModeTaskExit();
s32 stageRequestViewTransition(s32 view, u8 transitionKind);
s32 stageRequestViewTransitionAndModeExit(s32 view);
void stageRequestFrameCapture();
s32 stageIsTransitionPending();
void stageConfigureFade(s32 decreasing, s32 additiveBlend, s32 stepPerTick, s32 frontOfOt);
void stageSetFadeMax(u32 maxLevel);
void stageResetFadeLevel();
s32 stageGetFadeStatus();
void stageEnsureTaskOrderingTables();
void stageEnsureHeapTaskPrimitiveBuffer();
void stageReleaseTaskPrimitiveBuffer();
s32 stageGetLoadBuffersCleared();
void taskExitCallback(Task* task);
