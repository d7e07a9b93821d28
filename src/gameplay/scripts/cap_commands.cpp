// The commands of a room's caption file: which text a command shows this time, and the events around it.
#include "gameplay/combat/combat.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scripts/cap_player.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"

u8 gCapRoomCompletionSoundsEnabled;

namespace {

constexpr s32 COMMANDS_MAX = 256; // as many as a command can name

/// A command that the room is answering. Many rooms answer one by running it.
struct Answer {
    s32 command;
    const Answer* outer;
};
const Answer* _gAnswers;

bool _isAnswering(s32 command) {
    const Answer* answer = _gAnswers;
    while (answer && answer->command != command) {
        answer = answer->outer;
    }
    return answer;
}

s32 _askRoom(s32 command, s32 mode) {
    if (_isAnswering(command)) {
        return 0;
    }
    const Answer answer = {command, _gAnswers};
    _gAnswers = &answer;
    const s32 result =
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_COMMAND, command, mode);
    _gAnswers = answer.outer;
    return result;
}

// --- Which text

s32 _flagOf(const CapCommandHead& head) {
    return head.flagLow | head.flagHigh << 8;
}

s32 _countOf(const CapCommandHead& head) {
    return head.flags & CAP_COMMAND_COUNTS_IN_FLAG ? gameFlagGetNibble(_flagOf(head)) : head.counter;
}

void _advanceCount(CapCommandHead& head, s32 count) {
    if (count < head.maximum || head.flags & CAP_COMMAND_GOES_ON) {
        count++;
    } else if (head.flags & CAP_COMMAND_STARTS_OVER) {
        count = 0;
    }
    if (head.flags & CAP_COMMAND_COUNTS_IN_FLAG) {
        gameFlagSetNibble(_flagOf(head), count);
    } else {
        head.counter = static_cast<u8>(count);
    }
}

s32 _thingsLeft(const CapCommandHead& head) {
    s32 count = 0;
    for (s32 i = 0; i != head.objectCount; i++) {
        count += areaGetCurrentObjectState(head.firstObject + i) != AREA_OBJECT_TAKEN;
    }
    return count;
}

/// True when the command has nothing more to say, and leaves it to the next one.
bool _passesOn(const CapCommandHead& head) {
    if (!(head.flags & CAP_COMMAND_GOES_ON)) {
        return false;
    }
    return (head.kind == CAP_COMMAND_COUNTED && _countOf(head) > head.maximum) ||
           (head.kind == CAP_COMMAND_BY_OBJECTS && _thingsLeft(head) == 0);
}

s32 _runCounted(CapCommandHead& head, s32 command, s32 mode) {
    const s32 count = _countOf(head);
    const s32 result = capStartSequenceSlot(command, mode, count);
    // While another caption plays this one isn't shown, and keeps its turn.
    if (result) {
        _advanceCount(head, count);
    }
    return result;
}

} // namespace

CapCommandHead* capFindCommand(s32 commandIndex) {
    if (!gCapFile) {
        // The files were loaded anew, or a room left the choice to us.
        capSelectLoadedFile(0);
    }
    if (!gCapFile || commandIndex < 0 || commandIndex >= gCapFile->commands->count) {
        return nullptr;
    }
    return reinterpret_cast<CapCommandHead*>(gCapCommandEntries[commandIndex]);
}

s32 capRunCommand(s32 commandIndex, s32 playbackMode) {
    CapCommandHead* head = capFindCommand(commandIndex);
    // Two commands may name each other.
    for (s32 i = 0; head && _passesOn(*head); i++) {
        if (i == COMMANDS_MAX) {
            return 0;
        }
        commandIndex = head->nextCommand;
        head = capFindCommand(commandIndex);
    }
    if (!head) {
        return _askRoom(commandIndex, playbackMode);
    }
    switch (head->kind) {
    case CAP_COMMAND_PLAIN:
        return capStartSequenceSlot(commandIndex, playbackMode, 0);
    case CAP_COMMAND_COUNTED:
        return _runCounted(*head, commandIndex, playbackMode);
    case CAP_COMMAND_BY_FLAG:
        return capStartSequenceSlot(commandIndex, playbackMode, gameFlagGetNibble(_flagOf(*head)));
    case CAP_COMMAND_ROOM:
        return _askRoom(commandIndex, playbackMode);
    case CAP_COMMAND_BY_OBJECTS:
        return capStartSequenceSlot(commandIndex, playbackMode, _thingsLeft(*head));
    default:
        return head->kind;
    }
}

s32 capRunCommandWithTransition(s32 commandIndex) {
    return capRunCommand(commandIndex, CAP_PLAYBACK_DISPLAY_TRANSITION);
}

// --- Events: a caption with what happens to the actors meanwhile

namespace {

constexpr s32 EVENT_CUE_BASE = 100; // the room tells them from the cues of the texts

s32 _eventMode(s32 flags) {
    return flags & CAP_EVENT_ACTION_CAPTURE ? CAP_PLAYBACK_ACTION_CAPTURE
           : flags & CAP_EVENT_PAUSE_ACTORS ? CAP_PLAYBACK_IN_PLACE
                                            : CAP_PLAYBACK_CLEAR_IF_UNSTARTED;
}

void _beginEvent(s32 flags) {
    if (flags & CAP_EVENT_PAUSE_ACTORS) {
        playerActorSetScriptedControl(0);
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED;
    }
    if (flags & CAP_EVENT_HIDE_PLAYER) {
        playerActorSetDrawMode(0);
    }
}

void _endEvent(s32 flags) {
    if (flags & CAP_EVENT_PAUSE_ACTORS) {
        playerActorSetScriptedControl(1);
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    }
    if (flags & CAP_EVENT_HIDE_PLAYER) {
        playerActorSetDrawMode(1);
    }
}

/// `run` takes the command and the playback mode.
void _stepEvent(Task* task, s32 (*run)(s32, s32)) {
    const s32 flags = task->spawnArg1.value, command = task->spawnArg2.value;
    if (task->state == 0) {
        if (gDisplayState.pendingMode) {
            return; // a menu comes first: it can't close over a caption, whose text the disc would take away
        }
        _beginEvent(flags);
        run(command, _eventMode(flags));
        task->state = 1;
        return;
    }
    if (capIsBusy()) {
        return;
    }
    _endEvent(flags);
    if (gCapRoomCompletionSoundsEnabled) {
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_SOUND,
                            command + EVENT_CUE_BASE, 0);
    }
    taskKill(task);
}

void capEventTask(Task* task) {
    _stepEvent(task, capRunCommand);
}
void _capWeaponEventTask(Task* task) {
    _stepEvent(task, _askRoom);
}

enum EventRow : s32 { EVENT_PLAIN, EVENT_WEAPON };
TaskDesc _gCapEventTaskDescriptors[] = {
    taskRow(TASK_PRIORITY_CONTROLLER, capEventTask),
    taskRow(TASK_PRIORITY_CONTROLLER, _capWeaponEventTask),
};

Task* _spawnEvent(EventRow row, s32 command, s32 flags) {
    return capIsBusy() ? nullptr
                       : taskSpawnFromTableOnDefaultList(_gCapEventTaskDescriptors, row, flags, command);
}

} // namespace

Task* capSpawnEventIfIdle(s32 commandIndex, s32 eventFlags) {
    return _spawnEvent(EVENT_PLAIN, commandIndex, eventFlags);
}

Task* capSpawnWeaponEventIfIdle(s32 commandIndex, s32 eventFlags) {
    return _spawnEvent(EVENT_WEAPON, commandIndex, eventFlags);
}
