// The incinerator's scenes at its two ends: the glutton comes in, and the doors of the pit close over it.
#include "actors/shelter_scenes.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/scenes/room_quiet.h"
#include "main/disc/cdqueue.h"
#include "main/frame/display.h"
#include "main/sound/sound.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/scenes/timed_caption.h"
#include "rooms/shelter_b3_garbage_incinerator/garbage_incinerator.h"
#include "shared/scene/room_child.h"

using namespace garbage_incinerator;

namespace {

constexpr u8 FILE_OF_EXIT = 20, FILE_OF_FIGHT = 22; // 342000 and 342200
s32 _load(u8 file) {
    constexpr FsFileLoadKey KEY = {.fileGroup = 34};
    const CdCmdFileLoadArgs how = {.fileIdHundreds = file};
    return cdCmdEnqueue(CD_CMD_LOAD_FILE, &KEY, &how);
}

void _standStill() {
    constexpr s32 BLEND_FRAMES = 10;
    scenePlayerStands(gPlayerStatus.weapon == PLAYER_ACTOR_WEAPON_GUNBLADE ? 0 : BLEND_FRAMES);
}

// --- The switch south of the pit

constexpr s32 NOTICE_FRAMES = 60;
// Rests at NOTICE_FRAMES + 1. It starts at 0, so even the first caption has to wait until
// countSwitchFrames has counted 61 frames.
s32 _gFramesSinceNotice;

enum ExitStep : s32 { EXIT_BEGINS, SHE_PRESSES, FILE_LOADS, SCENE_PLAYS };

/// The argument: where its file waits in the disc's queue. `killCountdown`: frames.
void _exitTask(Task* task) {
    constexpr s16 PRESS_FRAMES = 31;
    switch (task->state) {
    case EXIT_BEGINS:
        // Tried again each turn: no sound, load or stance begins before the room is quiet.
        if (!roomIsQuiet()) {
            break;
        }
        sndEvtRequestScriptStart(SOUND_SWITCH);
        sndEvtRequestScriptStart(SOUND_DOORS_WAKE);
        // The load is queued as the sounds start, so the disc can work while she presses. The slot
        // is kept in spawnArg1, where FILE_LOADS looks for it.
        task->spawnArg1 = _load(FILE_OF_EXIT);
        task->state = gGameSession->skipEventIntro ? FILE_LOADS : SHE_PRESSES;
        if (task->state == SHE_PRESSES) {
            _standStill();
        }
        break;
    case SHE_PRESSES:
        // Counts up here, in spite of its name: the state changes on the turn it reaches 31.
        if (++task->killCountdown == PRESS_FRAMES) {
            task->state = FILE_LOADS;
        }
        break;
    case FILE_LOADS:
        // The scene's task rows belong to file 342000, so nothing is spawned from them until the
        // queue has let go of the slot.
        if (cdCmdIsSlotEmpty(task->spawnArg1.value)) {
            roomChildSpawn(gActor342000IncineratorEventTaskDescs[0], 0, 0);
            task->state = SCENE_PLAYS;
        }
        break;
    case SCENE_PLAYS:
        if (!roomChild(gActor342000IncineratorEventTaskDescs[0].callback)) {
            taskKill(task);
        }
        break;
    }
}
TaskDesc _gExitTaskDesc = taskRow(TASK_PRIORITY_PROP, _exitTask);

} // namespace

void garbage_incinerator::countSwitchFrames() {
    // The comparison adds 1 or 0: 60 becomes 61, and 61 stays, so the count can't overflow however
    // long she waits.
    _gFramesSinceNotice += _gFramesSinceNotice <= NOTICE_FRAMES;
}

void garbage_incinerator::useExitSwitch() {
    GameSession& session = *gGameSession;
    if (session.incineratorExitPhase != EXIT_IS_OPEN) {
        return;
    }
    if (session.incineratorDescentPhase == LIFT_IS_SUNK) {
        roomChildSpawn(_gExitTaskDesc, 0, 0);
        // Set at the press, not when the scene starts, so a second press returns at the check
        // above while the first task still waits.
        session.incineratorExitPhase = EXIT_SHUTS;
    } else if (_gFramesSinceNotice > NOTICE_FRAMES) {
        sndEvtRequestScriptStart(SOUND_SWITCH);
        enum Text : s32 { IT_HAS_TO_COME, IT_IS_DEAD };
        // The same 60 frames are the caption's time and the wait before the next one, so presses
        // meanwhile neither sound nor restart it.
        timedCaptionShow(CAPTION_LIFT_IS_UP, burns() ? IT_IS_DEAD : IT_HAS_TO_COME, NOTICE_FRAMES);
        _gFramesSinceNotice = 0;
    }
}

// --- The glutton comes in

enum EntranceStep : s32 { ENTRANCE_BEGINS, GLUTTON_ENTERS, GLUTTON_IS_IN };

void garbage_incinerator::entranceTask(Task* task) {
    switch (task->state) {
    case ENTRANCE_BEGINS:
        // A spawn that fails leaves the state as it is and is tried again next turn. She is made
        // to stand only once it has worked.
        if (roomChildSpawn(gActor341900GluttonEntranceTaskDescs[0], 0, 0)) { // the room is there
            scenePlayerStands(0);
            task->state = GLUTTON_ENTERS;
        }
        break;
    case GLUTTON_ENTERS:
        if (!roomChild(gActor341900GluttonEntranceTaskDescs[0].callback)) {
            task->state = GLUTTON_IS_IN;
        }
        break;
    case GLUTTON_IS_IN:
        // Asked for only after the entrance has ended. The slot isn't kept, since this task ends
        // without waiting for the file.
        _load(FILE_OF_FIGHT);
        taskKill(task);
        break;
    }
}
