// Runs event scripts: commands until one of them waits, and the jump to another script when the player skips.
#include "gameplay/areas/disc_list.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/evs_interpreter.h"
#include "gameplay/views/wanted_view.h"
#include "main/disc/cdqueue.h"
#include "main/disc/stream.h"
#include "main/frame/blend_mode.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/screen_overlay.h"
#include "main/memory/mem.h"
#include "main/pads/pad.h"
#include "main/sound/sound.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_banks.h"
#include "main/text/text_draw.h"

#include <limits>

using namespace evs;

// While this isn't 0 _execute does nothing at all: wait frames don't count down, and START doesn't
// skip.
u8 gEvsPlaybackPaused;
const EvsSceneKey* gEvsSelectedSceneKey;
Session evs::gSession;

namespace {

// For so many frames of a script _skips doesn't look at START. Paused frames don't count.
constexpr u8 SKIP_DELAY_UPDATES = 5;
constexpr s32 SOUND_SELECTOR_BATTLE = 0xFF0D, SOUND_SELECTOR_ALL = static_cast<s32>(0x80000000);
constexpr s32 SKIP_SOUND_FADE_TICKS = 16;
/// A script that jumps to itself without a wait goes on in the next frame.
constexpr s32 COMMANDS_PER_FRAME = 1000;
constexpr s8 DEMO_SCENE_WITH_LABELS = 9;

enum InterpreterState : s32 { INTERPRETER_BEGIN, INTERPRETER_EXECUTE, INTERPRETER_END };

// Asked at both ends of a script. The answer may change in between, since _cleanUpScene rewrites
// the argument after showing the HUD itself.
bool _hidesHud(const Task* task) {
    return task->spawnArg1.value == EVENT_SCRIPT_HUD_HIDE_RESTORE;
}

/// Whether its first frame makes the picture black.
bool _beginsInDark(const EvsCommand* command) {
    // Only reads ahead and carries nothing out. It stops at the first secondary fade or at the
    // first command that waits or leaves the row. The loop needs no bound of its own, because
    // firstCommand closes a list of known length with a command that stops it.
    for (;; command++) {
        switch (command->opcode) {
        case EVENT_SCRIPT_OPCODE_START_SECONDARY_FADE:
            return command->operand0.value == SCREEN_FADE_SUBTRACT && command->operand1.value == 1;
        case EVENT_SCRIPT_OPCODE_WAIT_FRAMES:
        case EVENT_SCRIPT_OPCODE_WAIT_ANIMATION:
        case EVENT_SCRIPT_OPCODE_WAIT_ACTOR_ACTION:
        case EVENT_SCRIPT_OPCODE_WAIT_CAP_CUE:
        case EVENT_SCRIPT_OPCODE_WAIT_MUSIC_LOAD:
        case EVENT_SCRIPT_OPCODE_JUMP:
        case EVENT_SCRIPT_OPCODE_CALL_SCRIPT:
        case EVENT_SCRIPT_OPCODE_RETURN:
        case EVENT_SCRIPT_OPCODE_END:
            return false;
        }
    }
}

void _begin(Task* task) {
    // Nothing below sets waitFrames, returnDepth or the two task pointers; they rely on this
    // memory being zeroed.
    Interpreter* const work = static_cast<Interpreter*>(memCalloc(sizeof(Interpreter), false));
    if (!work) {
        // Doors, actions and menus wait for the event's end.
        gGameSession->eventState = 0;
        taskKill(task);
        return;
    }
    task->work = work;
    work->command = firstCommand(static_cast<EvsCommand*>(task->spawnArg2.pointer));
    gEvsPlaybackPaused = 0;
    gEvsSelectedSceneKey = nullptr;
    gCapControlFlags = 0;
    gCapUseDirectViewIndex = 0;
    // Cleared only now, in the new script's first frame. Until then a script that started this one
    // may still need them for its own end.
    gSession.areaMusicStarted = gSession.sceneWasSelected = 0;
    // Paired with the release in _end. The way out above, without memory, comes before it and so
    // has nothing to release.
    displayAcquireMenuHold();
    if (_hidesHud(task)) {
        capTell(CAP_CONTROL_MESSAGE_HIDE_HUD);
    }
    if (_beginsInDark(work->command)) {
        // The commands run from the next frame on; this one would still show who is about to be moved.
        fadeDrawOverlay(255, 255, 255, BLEND_SUBTRACT);
    }
    task->state = INTERPRETER_EXECUTE;
}

void _end(Task* task) {
    endFramebufferBlend();
    gEvsSelectedSceneKey = nullptr;
    gGameSession->eventState = 0;
    if (_hidesHud(task)) {
        capTell(CAP_CONTROL_MESSAGE_SHOW_HUD);
    }
    // The task stays for one more frame, in which _gStates kills it. evsIsScriptRunning already
    // counts it as ended.
    task->state = INTERPRETER_END;
    displayReleaseMenuHold();
    if (gSession.sceneWasSelected) {
        streamFinishScene();
    }
    gCapUseDirectViewIndex = 0;
}

/// True when the player has just left the rest of the script.
bool _skips(Interpreter& work) {
    if (gSession.skipDelayUpdates) {
        gSession.skipDelayUpdates--;
        return false;
    }
    if (!gSession.skipTarget || !padIsStartPressed() || gDisplayState.pendingMode) {
        return false;
    }
    // Without a selected scene there is nothing to cancel.
    if (gEvsSelectedSceneKey) {
        cdCmdCancelScene();
    }
    // Both reasons to wait have to go, the cue's flag and the frames, or _waits would hold up the
    // script that is jumped to.
    gCapControlFlags = 0;
    work.waitFrames = 0;
    work.command = firstCommand(gSession.skipTarget);
    // Allows one skip only: the script that follows can't be skipped unless it names a target
    // itself.
    gSession.skipTarget = nullptr;
    gCapSuppressViewChanges = 1;
    gGameSession->evtSkipped = 1;
    if (!gSession.skipKeepsSound) {
        sndEvtRequestScriptStop(SOUND_SELECTOR_ALL, SKIP_SOUND_FADE_TICKS);
    }
    // Ends this frame for the script; the first command of the new one runs in the next.
    return true;
}

void _drawWaitLabel(const char* label) {
    if (gMcSaveData[0].state.demoScene == DEMO_SCENE_WITH_LABELS) {
        TextDrawReq request = {.x = -140, .y = 5, .otIndex = 4, .colorRgb = 0x808008};
        textDrawString(&request, textBytes(label));
    }
}

bool _waits(Interpreter& work) {
    // Counts one frame on each call, so it may be called only once a frame.
    if (work.waitFrames) {
        work.waitFrames--;
        _drawWaitLabel("Demo Wait");
        return true;
    }
    if (gCapControlFlags & CAP_CONTROL_WAIT_FOR_CUE) {
        _drawWaitLabel("Demo Pause");
        return true;
    }
    return false;
}

void _runCommands(Task* task, Interpreter& work) {
    for (s32 i = 0; i != COMMANDS_PER_FRAME; i++) {
        const EvsCommand* const command = work.command;
        // The end is caught here because runCommand has no row for it and would just go on.
        const Flow flow =
            command->opcode == EVENT_SCRIPT_OPCODE_END ? FLOW_END : runCommand(task, work, *command);
        if (flow == FLOW_END) {
            _end(task);
            return;
        }
        // After FLOW_JUMPED the command is already the right one, and after FLOW_AGAIN it has to
        // stay.
        if (flow == FLOW_ON || flow == FLOW_PAUSE) {
            work.command++;
        }
        if (flow == FLOW_PAUSE || flow == FLOW_AGAIN) {
            return;
        }
    }
}

void _execute(Task* task) {
    if (gEvsPlaybackPaused) {
        return;
    }
    // In a demo START also asks for a restart, whether or not the script has a skip target.
    if (gDisplayState.demoScene && padIsStartPressed() && !gDisplayState.pendingMode) {
        gDisplayState.gameMode = DISPLAY_GAME_RESTART;
    }
    Interpreter& work = *static_cast<Interpreter*>(task->work);
    // The skip comes first, so that a waiting script can be left as well. In the frame of a skip
    // neither waits nor commands are looked at.
    if (!_skips(work) && !_waits(work)) {
        _runCommands(task, work);
    }
}

/// No command follows it.
bool _isLast(const EvsCommand& command) {
    return command.opcode == EVENT_SCRIPT_OPCODE_END || command.opcode == EVENT_SCRIPT_OPCODE_JUMP ||
           command.opcode == EVENT_SCRIPT_OPCODE_RETURN;
}

// Indexed by InterpreterState, so the order must match that enum.
constexpr TaskFunc _gStates[] = {_begin, _execute, taskKill};

} // namespace

EvsCommand* evs::firstCommand(EvsCommand* script) {
    // Static, since the interpreter keeps the pointer. All scripts without data share it.
    static EvsCommand end = {EVENT_SCRIPT_OPCODE_END};
    const u32 count = discArrayCount(script, sizeof *script);
    if (count == 0) {
        return &end;
    }
    // The largest count means that the length isn't known, and the script is left as it is.
    // Otherwise the last command is overwritten in place: if the last of 12 is a wait, script[11]
    // becomes the end.
    if (count != std::numeric_limits<u32>::max() && !_isLast(script[count - 1])) {
        script[count - 1].opcode = EVENT_SCRIPT_OPCODE_END; // behind it lies something else
    }
    return script;
}

void evsInterpreterTask(Task* task) {
    _gStates[task->state](task);
}

bool evsIsScriptRunning() {
    for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
        // Covers scripts that were started but haven't had their first frame yet.
        if (task->callback == evsInterpreterTask && task->state != INTERPRETER_END) {
            return true;
        }
    }
    return false;
}

Task* evsStartScriptWithSkip(EvsCommand* script, s32 hudMode, EvsCommand* skipScript) {
    gGameSession->eventState = 1;
    gGameSession->evtSkipped = 0;
    gCapSuppressViewChanges = 0;
    // Members that aren't named become 0, among them the flags for hidden weapons and requested
    // scene music. The two values taken over are read before the old session is replaced.
    gSession = {.skipTarget = skipScript,
                .skipDelayUpdates = SKIP_DELAY_UPDATES,
                .savedView = wantedView(),
                .savedPlayerWeapon = gPlayerStatus.weapon,
                // A script that starts this one has yet to end.
                .areaMusicStarted = gSession.areaMusicStarted,
                .sceneWasSelected = gSession.sceneWasSelected};
    sndEvtRequestScriptStop(SOUND_SELECTOR_BATTLE, 1);
    // Key items start scripts, too, out of a menu whose own tasks end with it.
    Task* const task = taskSpawnOnDefaultList(TASK_BANK_SCRIPT, SCRIPT_TASK_INTERPRETER, hudMode, script);
    if (!task) {
        // No interpreter will come to its end and do this, so the state set above is taken back
        // here.
        gGameSession->eventState = 0;
    }
    return task;
}

Task* evsStartScript(EvsCommand* script, s32 hudMode) {
    // Without a skip script START does nothing to the script until a command sets a target.
    return evsStartScriptWithSkip(script, hudMode, nullptr);
}
