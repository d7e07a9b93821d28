// The display and loop record, the ordering table being filled and the primitives that go into it.
#pragma once

#include "vantic/libgpu.h"
#include "vantic/types.h"

constexpr s32 GPU_OT_ENTRIES = 1088;
/// Entries that lie in front of the one tasks count from.
constexpr s32 GPU_OT_FRONT_ENTRIES = 32;
constexpr s32 DISPLAY_STATIC_ARENA_BYTES = 49152;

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
    s8 holdState;    // menu hold; a negative value lets a pending display mode start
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
    u8 gameMode; // 1: re-initialise now
    s32 field_120;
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

extern DisplayState gDisplayState;
/// Starts with the disc number; survives soft resets.
struct GameMainPersistentState {
    u8 discNumber;
    u8 skipTitleIntro;
    u8 rest[30];
};
static_assert(sizeof(GameMainPersistentState) == 32);
extern GameMainPersistentState gGameMainPersistentState;

extern OT_TYPE gGpuFrameOtTags[2][GPU_OT_ENTRIES];
extern GsOT gGpuFrameOrderingTables[2];
/// Entry 32 of the table being filled.
extern OT_TYPE* gGpuCurrentOt;
/// Where the next primitive goes; reset every frame.
extern u8* gGpuPrimCursor;
extern u8* gGpuSystemPrimCursor;
extern u8 gDisplayStaticPrimitiveArena[];

inline OT_TYPE* otEntry(s32 depth) { return gGpuCurrentOt + depth; }

/// Takes the next primitive of this frame; link it with addPrim(otEntry(depth), prim).
template <typename Prim> inline Prim* allocPrim() {
    Prim* prim = reinterpret_cast<Prim*>(gGpuPrimCursor);
    gGpuPrimCursor += (sizeof(Prim) + 7) & ~7u;
    return prim;
}
