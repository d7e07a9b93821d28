// Sets up the frame buffers, and runs display task frames: menus, movies and other modes that own the screen
// while the game's tasks stand still.
#include "main/frame/displaymode.h"

#include "main/disc/cdqueue.h"
#include "main/flow/stagemode.h"
#include "main/frame/display.h"
#include "main/frame/frame_pacing.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/mem.h"
#include "main/models/gfx.h"
#include "main/tasks/is_here.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "stages/meridane/meridane_areas.h"
#include "vantic/os.h"

#include <algorithm>
#include <cstdio>
#include <iterator>

void menuRootTask(Task* task);

namespace {

// Selectors from 5 to 15 end at the closing 0, as displayConfigureFramebuffers() cuts them off at
// the last entry.
constexpr u16 _gDisplayWidthPixelsBySelector[] = {256, 320, 384, 512, 640, 0};
constexpr u16 _gDisplayHeightLinesBySelector[] = {240, 480};
/// Lines between the two frame buffers.
constexpr s16 BUFFER_GAP_LINES = 32;

constexpr s32 SMALL_TABLE_LENGTH = 6;
constexpr s32 SMALL_TABLE_ENTRIES = 1 << SMALL_TABLE_LENGTH;
// One table for each buffer, back to back: buffer 1 begins at entry 64.
OT_TYPE _gDisplaySmallTaskOtTags[2 * SMALL_TABLE_ENTRIES];

/// A page of outlined text takes 64 bytes a letter: more than the room's own buffer has.
constexpr s32 MENU_ARENA_BYTES = 0x40000;
alignas(16) u8 _gDisplayMenuPrimitiveArena[MENU_ARENA_BYTES + PRIM_ARENA_SLACK_BYTES];

/// Its own: behind the console's buffer lie the water and a heap.
constexpr s32 ROOM_ARENA_BYTES = 0x28000;
alignas(16) u8 _gDisplayRoomPrimitiveArena[ROOM_ARENA_BYTES + 3 * PRIM_ARENA_SLACK_BYTES];

// The base also tells which arena is in force: displayRoomPrimitiveArena() compares it with the
// menus' arena.
u8* _gDisplayTaskPrimitiveArenaBase;
s32 _gDisplayTaskPrimitiveArenaBytes;
s32 _gReportedBytes;
s32 _gPeakBytes;

// pendingMode
constexpr u8 MODE_REQUEST_FIRST_MENU = 32;
constexpr u8 MODE_REQUEST_BATTLE_MENU = 66;
constexpr u8 MODE_REQUEST_SELECT_MENU = 67;
constexpr u8 MODE_REQUEST_DESCRIPTOR = 129;
constexpr u8 MODE_REQUEST_DISPLAY_TASK = 255;
constexpr u8 MODE_REQUEST_AT_ONCE = 0x80;

TaskDesc _gDisplayMenuTaskDesc[] = {taskRow(TASK_PRIORITY_CONTROLLER, menuRootTask)};

// Bit 7 is the sign of the s8, so a held state reads as negative while the other bits are kept.
constexpr u8 MENU_HOLD = 0x80; // of holdState

void _setEnvironment(s32 buffer, s16 width, s16 height, s16 drawLine, s16 showLine) {
    DRAWENV& draw = gDisplayState.drawEnv[buffer];
    draw.clip = {0, drawLine, width, height};
    draw.ofs[0] = width / 2;
    draw.ofs[1] = static_cast<s16>(drawLine + height / 2);
    draw.dtd = 1;
    gDisplayState.dispEnv[buffer].disp = {0, showLine, width, height};
    gDisplayState.dispEnv[buffer].isinter = gDisplayState.interlace;
}

/// `spawn` puts the first task on the list.
template <typename Spawn> Task* _startDisplayTask(Spawn spawn) {
    if (gDisplayState.displayOwner) {
        return nullptr;
    }
    displayInitTaskBuffers();
    // displayRunTaskFrame() flips this before drawing. With drawBuffer 0 it is 1 here, and the
    // first task frame goes to buffer 0, unless mdecActive stops the flip.
    gDisplayState.frameBuffer = gDisplayState.drawBuffer ^ 1;

    TaskNode* const active = taskGetActiveList();
    taskResetList(&gDisplayTaskList);
    Task* task = spawn();
    if (task) {
        gDisplayState.pendingMode = MODE_REQUEST_DISPLAY_TASK;
        gDisplayState.displayOwner = 2;
        gDisplayState.control.flags.flipMode = DISPLAY_FLIP_ROOM_AND_TASK;
    }
    taskSetActiveList(active);
    return task;
}

void _tracePeak(s32 usedBytes, s32 halfBytes) {
    if (usedBytes > _gPeakBytes && envGet("CY2_TRACE_ARENA")) {
        _gPeakBytes = usedBytes;
        std::fprintf(stderr, "[display] task frame primitive peak %d of %d\n", usedBytes, halfBytes);
    }
}

void _runDisplayTasks() {
    // A copy from before the tasks run. A task that changes the arena moves only the globals, so
    // the comparison below notices it and this half is no longer measured.
    const PrimArena arena = {_gDisplayTaskPrimitiveArenaBase, _gDisplayTaskPrimitiveArenaBytes,
                             &_gReportedBytes};
    const s32 buffer = gDisplayState.frameBuffer;
    gGpuPrimCursor = arena.half(buffer);
    taskExecList(&gDisplayTaskList);
    // A task may have changed the arena for the frames to come.
    if (arena.base != _gDisplayTaskPrimitiveArenaBase) {
        return;
    }
    _tracePeak(static_cast<s32>(gGpuPrimCursor - arena.half(buffer)), arena.bytes / 2);
    // When the arena didn't hold, both tables are started afresh, so that no entry leads into the
    // primitives of this frame.
    if (!primArenaHolds(arena, buffer, gGpuPrimCursor, "task frame")) {
        // A mode may have drawn the room with the same memory.
        gpuClearFrameOrderingTable(static_cast<s16>(gDisplayState.otBuffer));
        displayBeginTaskOrderingTable();
    }
}

// A demo scene is looked at first, so its fade holds for a battle menu too. Outside one, a battle
// menu leaves the fadeMax of 255 that displayQueueModeTask() has just stored.
void _configureMenuFade(s32 modeRequest) {
    struct Fade {
        u32 max;
        s32 step;
    } fade = {32, 8};
    if (gDisplayState.demoScene) {
        fade = {255, 16};
    } else if (modeRequest == MODE_REQUEST_BATTLE_MENU) {
        return;
    } else if (modeRequest == MODE_REQUEST_SELECT_MENU) {
        fade = {255, 32};
    }
    stageSetFadeMax(fade.max);
    stageConfigureFade(0, 0, fade.step, 1);
}

} // namespace

void displayConfigureFramebuffers(s32 setupBits) {
    // Only the low 16 bits count: without any of them the screen is 320 by 240, cleared to black,
    // with the view reset.
    if (!(setupBits & 0xFFFF)) {
        setupBits |= DISPLAY_SETUP_DEFAULT;
    }
    // 0x1130 gives selector 3 and so 512 pixels; its low digit 0 means 240 lines, and 0x100 turns
    // interlace on.
    const u32 widthSelector = setupBits >> 4 & 15;
    const s16 width = static_cast<s16>(_gDisplayWidthPixelsBySelector[std::min<size_t>(
        widthSelector, std::size(_gDisplayWidthPixelsBySelector) - 1)]);
    const s16 height = static_cast<s16>(_gDisplayHeightLinesBySelector[(setupBits & 15) != 0]);
    gDisplayState.width = static_cast<u16>(width);
    gDisplayState.height = height;
    gDisplayState.interlace = setupBits & 0xF00 || gMcSaveData[0].state.interlace;

    const bool isDouble = height == 240;
    const s16 secondLine = isDouble ? static_cast<s16>(height + BUFFER_GAP_LINES) : s16{0};
    // Each buffer's frame is drawn while the other one is shown.
    _setEnvironment(0, width, height, 0, secondLine);
    _setEnvironment(1, width, height, secondLine, 0);
    for (s32 buffer = 0; buffer < 2; buffer++) {
        gDisplayState.drawEnv[buffer].dfe = isDouble;
        gDisplayState.dispEnv[buffer].isrgb24 = (setupBits & DISPLAY_SETUP_24_BIT) != 0;
    }

    if (setupBits & DISPLAY_SETUP_KEEP_CLEAR_COLOR) {
        displaySetClearColor(-1, 0, 0);
    } else {
        displaySetClearColor(0, 0, 0);
    }
    if (!(setupBits & DISPLAY_SETUP_KEEP_VIEW)) {
        gfxResetView();
        gfxResetDefaultLights();
    }
}

// A negative red turns clearing off and leaves the stored colour as it was; green and blue are
// then ignored.
void displaySetClearColor(s32 red, u8 green, u8 blue) {
    for (DRAWENV& env : gDisplayState.drawEnv) {
        env.isbg = red >= 0;
        if (red >= 0) {
            env.r0 = static_cast<u8>(red);
            env.g0 = green;
            env.b0 = blue;
        }
    }
}

s32 displaySetShakeY(s32 offsetY) {
    gDisplayState.shakeY = std::clamp<s8>(static_cast<s8>(offsetY), -8, 8);
    return gDisplayState.shakeY;
}

void displaySetTaskDrawMode(s32 drawMode) {
    auto& control = gDisplayState.control.flags;
    switch (drawMode) {
    case DISPLAY_DRAW_ON_BLACK:
        control.flipMode = DISPLAY_FLIP_TASK_ONLY;
        control.imageSource = DISPLAY_IMAGE_NONE;
        displaySetClearColor(0, 0, 0);
        break;
    case DISPLAY_DRAW_OVER_ROOM:
    case DISPLAY_DRAW_OVER_STILL:
        control.flipMode = DISPLAY_FLIP_TASK_ONLY;
        control.imageSource =
            drawMode == DISPLAY_DRAW_OVER_ROOM ? DISPLAY_IMAGE_AREA_FRAME : DISPLAY_IMAGE_STILL;
        // Clearing stays off while a picture lies behind the task; DISPLAY_DRAW_ON_BLACK turns it
        // on again.
        displaySetClearColor(-1, 0, 0);
        break;
    case DISPLAY_DRAW_NOTHING:
        control.flipMode = DISPLAY_FLIP_HOLD;
        break;
    }
}

// Runs before the first task is spawned, so each display task begins with the static arena and
// asks for the menus' larger one itself.
void displayInitTaskBuffers() {
    for (s32 buffer = 0; buffer < 2; buffer++) {
        gGpuTaskOrderingTables[buffer].length = SMALL_TABLE_LENGTH;
        gGpuTaskOrderingTables[buffer].org = &_gDisplaySmallTaskOtTags[buffer * SMALL_TABLE_ENTRIES];
    }
    displayUseStaticTaskPrimitiveBuffer();
}

void displayUseHeapTaskPrimitiveBuffer() {
    _gDisplayTaskPrimitiveArenaBase = _gDisplayMenuPrimitiveArena;
    _gDisplayTaskPrimitiveArenaBytes = MENU_ARENA_BYTES;
}

PrimArena displayRoomPrimitiveArena(s32* reportedBytes) {
    return _gDisplayTaskPrimitiveArenaBase == _gDisplayMenuPrimitiveArena
               ? PrimArena{_gDisplayMenuPrimitiveArena, MENU_ARENA_BYTES, reportedBytes}
               : PrimArena{_gDisplayRoomPrimitiveArena, ROOM_ARENA_BYTES, reportedBytes};
}

void displayUseStaticTaskPrimitiveBuffer() {
    _gDisplayTaskPrimitiveArenaBase = gDisplayStaticPrimitiveArena;
    _gDisplayTaskPrimitiveArenaBytes = DISPLAY_STATIC_ARENA_BYTES;
}

Task* displaySpawnTask(s32 bank, u32 selector, s32 spawnArg1, void* spawnArg2) {
    return _startDisplayTask([=] { return taskSpawn(bank, selector, spawnArg1, spawnArg2); });
}

Task* displaySpawnTaskFromTable(TaskDesc* table, s32 index, s32 spawnArg1, void* spawnArg2) {
    return _startDisplayTask([=] { return taskSpawnFromTable(table, index, spawnArg1, spawnArg2); });
}

// Runs one frame of the display tasks on a small table of their own. The disc queue is still
// served, and the result is the line that frameFinish() gives for the next frame.
s32 displayRunTaskFrame(GsOT*, s32 frameStartLines) {
    if (!gDisplayState.mdecActive) {
        gDisplayState.frameBuffer ^= 1;
    }
    // During a hold frameBuffer goes on alternating, but drawBuffer keeps the value it had before.
    if (gDisplayState.control.flags.flipMode != DISPLAY_FLIP_HOLD) {
        gDisplayState.drawBuffer = static_cast<u8>(gDisplayState.frameBuffer);
    }
    // displayBeginTaskOrderingTable() turns gGpuCurrentOt to the small table. If this weren't put
    // back at the end, what the room draws later would land in there.
    OT_TYPE* const frameTable = gGpuCurrentOt;
    displayBeginTaskOrderingTable();
    _runDisplayTasks();
    cdCmdService();
    if (!gDisplayState.mdecActive) {
        DrawSync(0);
    }
    const s32 nextLine = frameFinish(FRAME_DISPLAY_TASK, gDisplayState.frameBuffer, frameStartLines);
    gGpuCurrentOt = frameTable;
    return nextLine;
}

// Gives the screen back: with both fields at 0 a new display task can start and
// displayQueueModeTask() takes requests again. The image memory is set up for the area the session
// names, so its location must be right by then.
void displayResumeGameLoop() {
    memConfigureImageMemory(gGameSession->location.stage, gGameSession->location.area);
    gDisplayState.displayOwner = 0;
    gDisplayState.pendingMode = 0;
}

void displayAcquireMenuHold() {
    if (gDisplayState.holdState & MENU_HOLD) {
        gDisplayState.holdCount++;
    } else {
        gDisplayState.holdState = static_cast<s8>(gDisplayState.holdState | MENU_HOLD);
        gDisplayState.holdCount = 1;
    }
}

void displayReleaseMenuHold() {
    if (!(gDisplayState.holdState & MENU_HOLD)) {
        // A release without a hold leaves 0 rather than -1.
        gDisplayState.holdCount = 0;
    } else if (--gDisplayState.holdCount == 0) {
        gDisplayState.holdState = static_cast<s8>(gDisplayState.holdState & ~MENU_HOLD);
    }
}

// A request that is already waiting wins and the new one is dropped. Null comes back in either
// case, so the result doesn't tell which it was.
Task* displayQueueModeTask(TaskDesc* descriptor, s32 spawnArg1, void* spawnArg2, s32 entryMode) {
    if (gDisplayState.pendingMode) {
        return nullptr;
    }
    const GameLocationKey& location = gGameSession->location;
    if (entryMode == STAGE_ENTRY_RELOAD && isAt(location, STAGE_MERIDANE, area::MeridanePlaza)) {
        entryMode = STAGE_ENTRY_KEEP_GRAPHICS;
    }
    _gStageTransitionStorage = {.taskDesc = descriptor,
                                .spawnArg1 = spawnArg1,
                                .spawnArg2 = spawnArg2,
                                .entryMode = static_cast<u32>(entryMode),
                                .fadeMax = 255};
    gDisplayState.pendingMode = MODE_REQUEST_DESCRIPTOR;
    return nullptr;
}

void displayDispatchModeRequest(s32 modeRequest) {
    if (modeRequest >= MODE_REQUEST_FIRST_MENU && modeRequest < MODE_REQUEST_AT_ONCE) {
        // displayQueueModeTask() refuses while a mode is pending, so the field is emptied first.
        // It then holds 129, which is replaced by the menu's own number.
        gDisplayState.pendingMode = 0;
        displayQueueModeTask(_gDisplayMenuTaskDesc, modeRequest, nullptr, STAGE_ENTRY_RELOAD);
        gDisplayState.pendingMode = static_cast<u8>(modeRequest);
        _configureMenuFade(modeRequest);
    }
    stageStartModeController();
}
