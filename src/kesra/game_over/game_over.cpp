// The game is lost: its picture comes out of the dark, stays for a while, and goes again.
#include "main/disc/fs.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/prim_fields.h"
#include "main/frame/screen_overlay.h"
#include "main/memory/mem.h"
#include "main/pads/pad.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "vantic/libgpu.h"

#include <algorithm>
#include <cstring>

namespace {

// The values index _gGameOverPhases, so both must keep the same order. Cleared work begins at
// ENTER.
enum GameOverPhase : s16 {
    GAME_OVER_PHASE_ENTER = 0,
    GAME_OVER_PHASE_DARKEN_SCENE = 1,
    GAME_OVER_PHASE_REVEAL_START = 2,
    GAME_OVER_PHASE_REVEAL = 3,
    GAME_OVER_PHASE_HOLD = 4,
    GAME_OVER_PHASE_DARKEN_OUT = 5,
};

// _hold counts before it compares, so the phase lasts 781 calls.
constexpr s16 GAME_OVER_HOLD_FRAMES = 781;
constexpr s16 GAME_OVER_DARKNESS_BLACK = 255;
// From black, steps of 4 need 64 frames to reach 0; from 0, steps of 8 need 32 to reach black.
constexpr s16 DARKEN_STEP = 8, REVEAL_STEP = 4;
constexpr s32 GAME_OVER_SONG = 98;

struct GameOverWork {
    s16 phase; // GameOverPhase
    s16 holdFrames;
    s16 darkness;
};

// --- What is seen

constexpr s32 DEPTH = 16;
constexpr s16 LOGO_WIDTH = 120, LOGO_HEIGHT = 24;

/// Takes as much light from the picture as `darkness` says.
void _drawDarkness(const GameOverWork& work) {
    // The phases bring the darkness back into 0 to 255 before this, so the cast loses nothing. The
    // 32nd step of 8 would give 256, for example, but it is set to 255.
    const u8 level = static_cast<u8>(work.darkness);
    screenOverlayDraw(DEPTH, BLEND_SUBTRACT, level, level, level);
}

/// Linked after the darkness, the logo lies behind it.
void _drawLogo() {
    constexpr u8 RAW_TEXTURE = 0x2D;
    POLY_FT4* const logo = allocPrim<POLY_FT4>();
    SetPolyFT4(logo);
    // Has to follow SetPolyFT4, which writes a code of its own.
    logo->code = RAW_TEXTURE;
    setPrimCorners(logo, -LOGO_WIDTH / 2, -LOGO_HEIGHT / 2, LOGO_WIDTH / 2, LOGO_HEIGHT / 2);
    setPrimTexels(logo, 0, 0, LOGO_WIDTH, LOGO_HEIGHT);
    logo->tpage = 960 / 64;
    logo->clut = 255 << 6;
    addPrim(otEntry(DEPTH), logo);
}

/// Behind the logo there is nothing any more.
void _leaveScene(GameOverWork& work) {
    if (gFsImageWorkspacePtr) {
        std::memset(gFsImageWorkspacePtr, 0, DISPLAY_PICTURE_BYTES);
    }
    gDisplayState.control.flags.imageSource = DISPLAY_IMAGE_BACKGROUND;
    work.darkness = GAME_OVER_DARKNESS_BLACK;
    work.phase = GAME_OVER_PHASE_REVEAL_START;
}

// --- The phases; each gives whether the logo is drawn

bool _enter(GameOverWork& work) {
    // Only a preserved display has a scene to darken. Otherwise the logo is drawn at once, still
    // under full darkness.
    if (gGameSession->restartMode == GAME_SESSION_RESTART_PRESERVE_DISPLAY) {
        work.darkness = 0;
        work.phase = GAME_OVER_PHASE_DARKEN_SCENE;
        return false;
    }
    _leaveScene(work);
    return true;
}

bool _darkenScene(GameOverWork& work) {
    work.darkness += DARKEN_STEP;
    if (work.darkness >= GAME_OVER_DARKNESS_BLACK) {
        _leaveScene(work);
    }
    return false;
}

// Serves two phases, as the first step differs in nothing. The 64th step takes 255 to -1, which is
// put right to 0, and the hold counter starts from 0 too.
bool _reveal(GameOverWork& work) {
    SetDispMask(1);
    work.phase = GAME_OVER_PHASE_REVEAL;
    work.darkness -= REVEAL_STEP;
    if (work.darkness <= 0) {
        work.darkness = work.holdFrames = 0;
        work.phase = GAME_OVER_PHASE_HOLD;
    }
    return true;
}

bool _hold(GameOverWork& work) {
    work.holdFrames++;
    if (work.holdFrames >= GAME_OVER_HOLD_FRAMES) {
        work.phase = GAME_OVER_PHASE_DARKEN_OUT;
    } else if (padIsStartPressed()) {
        // Only Start stops the song here; after the full time no stop is requested.
        sndEvtRequestMidiStop(GAME_OVER_SONG, 1);
        work.phase = GAME_OVER_PHASE_DARKEN_OUT;
    }
    return true;
}

bool _darkenOut(GameOverWork& work) {
    work.darkness = std::min<s16>(work.darkness + DARKEN_STEP, GAME_OVER_DARKNESS_BLACK);
    return true;
}

constexpr bool (*_gGameOverPhases[])(GameOverWork&) = {_enter,  _darkenScene, _reveal,
                                                       _reveal, _hold,        _darkenOut};

void _gameOverTask(Task* task) {
    // The first call gets cleared memory, which is the ENTER phase with no darkness. Without
    // memory the task ends and nothing is shown.
    if (!task->work) {
        task->work = memCalloc(sizeof(GameOverWork), false);
        if (!task->work) {
            taskKill(task);
            return;
        }
    }
    GameOverWork& work = *static_cast<GameOverWork*>(task->work);
    const bool isLeaving = work.phase == GAME_OVER_PHASE_DARKEN_OUT;
    const bool showsLogo = _gGameOverPhases[work.phase](work);
    // The darkness is also 255 when the reveal begins, so the phase has to be asked as well. This
    // last frame draws nothing, which leaves 31 visible frames of darkening.
    if (isLeaving && work.darkness == GAME_OVER_DARKNESS_BLACK) {
        gDisplayState.control.flags.imageSource = DISPLAY_IMAGE_NONE;
        taskRequestKill(task, 0);
        return;
    }
    _drawDarkness(work);
    if (showsLogo) {
        _drawLogo();
    }
}

} // namespace

TaskDesc gGameOverTaskDescriptors[] = {taskRow(TASK_PRIORITY_PROP, _gameOverTask)};
