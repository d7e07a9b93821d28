// Modes that take the screen from the room (menus, view changes) and give it back.
#pragma once

#include "main/task_types.h"

struct StageCtx {
    TaskDesc* taskDesc;
    s32 spawnArg1;
    TaskSpawnArg spawnArg2;
    u32 entryMode; // 1 and 3 keep the room's graphics, 4 keeps it drawing, 256 a grey capture, others a capture
    u8 transitionKind;
    u8 loadBuffersCleared;
    u8 fullOtReady;
    u8 largePrimBuf;
    u8 otFlipArmed;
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
