// The car of the underground parking that still goes: she gets in where the lift has brought it, and parks it
// at the charging post. A staff card wakes it, and it takes her up to the first floor.
#include "rooms/shelter_b1_underground_parking/underground_parking.h"

#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/key_items.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_state.h"
#include "shared/scene/room_child.h"
#include "stages/verdance/verdance_areas.h"
#include "vantic/libgpu.h"

using namespace underground_parking;

namespace {

// --- She drives it to its post

constexpr s16 YES = 11;
// Where she stands once the car is parked; a yaw of 1024 is a quarter turn.
constexpr ActorTransform _gBesideParkedCar = {{-2200, 0, -550, 0}, {0, 1024, 0, 0}};

// View and position change between the fade out and the fade back, so that her jump from the lift
// to the post isn't seen. The letting go comes last, when the picture is back.
EvsCommand _gParksScript[] = {
    scriptFadeOut(30),
    scriptSound(0x54140007),
    scriptWait(30),
    scriptView(3),
    scriptAt(PLAYER, &_gBesideParkedCar),
    scriptWait(60),
    scriptFadeBack(30),
    scriptWait(30),
    scriptLetGo(),
    scriptEnd(),
};

// Runs again and again until roomAsk returns true; what follows happens once, because the task
// then kills itself.
void _getInTask(Task* task) {
    constexpr RoomQuestion GET_IN = {.caption = CAPTION_GET_IN, .yes = YES};
    if (!roomAsk(task, GET_IN)) {
        return;
    }
    // The state changes before the script starts. From here on the lift no longer offers the car
    // and the panel only says that it is done.
    roomSetState(STATE_AT_POST);
    roomReleaseHeroine(); // and all others; the script has her from now on
    playerActorSetScriptedControl(0);
    evsStartScript(_gParksScript, EVENT_SCRIPT_HUD_KEEP);
    // The flag is 1 for a parked car; _wakeTask raises it to 2.
    gameFlagSetNibble(GAME_FLAG_UNDERGROUND_PARKING_STATE, 1);
    itemSetIdentified(INVENTORY_COLLECTION_ID_ELECTRIC_CAR_KEY, 1);
    taskKill(task);
}
TaskDesc _gGetInTaskDesc = taskRow(TASK_PRIORITY_PROP, _getInTask);

// --- A card wakes it, and the gate opens

EvsCommand _gWakesScript[] = {
    scriptCaptions(CAPTION_WAKES),
    scriptFadeOut(1),
    scriptWait(2),
    scriptHoldHer(0),
    scriptRun(SetDispMask, 1),
    scriptPlayerPlays(&gScriptRequest<PLAYER_ANIMATION_IDLE, 10>),
    scriptSound(0x54140003),
    scriptPause(),
    scriptSound(0x54140009),
    scriptRun(roomShowState, STATE_AWAKE),
    scriptPause(),
    scriptFadeBack(30),
    scriptWait(30),
    scriptLetGo(),
    scriptEnd(),
};
// Must leave the room as the full scene does: it also shows STATE_AWAKE and lets her go, but
// without the captions and sounds. A lasting change added to one script belongs in the other too.
EvsCommand _gWakesSkipScript[] = {
    scriptBlack(),   scriptWait(8),     scriptWait(1), scriptRun(roomShowState, STATE_AWAKE),
    scriptCleanUp(), scriptBlackBack(), scriptWait(8), scriptLetGo(),
    scriptEnd(),
};

/// Its first frame is the one in which the menu has closed: nobody sees her before the scene.
void _wakeTask(Task* task) {
    // The first run finds 0, starts the scene and leaves 1 behind; the second finds 1 and ends the
    // task.
    if (task->state++) {
        taskKill(task);
        return;
    }
    // The display goes off at once and _gWakesScript turns it on again, but only after its own
    // fade to black, so the room doesn't flash up in between.
    SetDispMask(0);
    scriptSetHerHeld(1);
    gGameSession->hideHud = 1;
    evsStartScriptWithSkip(_gWakesScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gWakesSkipScript);
    // Both flags are set when the scene starts, not by the script, so they hold even if she skips
    // it.
    gameFlagSetNibble(GAME_FLAG_UNDERGROUND_PARKING_STATE, 2);
    gameFlagSetNibble(GAME_FLAG_MAP_MARK_UNDERGROUND_PARKING_CAR, 0);
}
TaskDesc _gWakesTaskDesc = taskRow(TASK_PRIORITY_PROP, _wakeTask);

// --- She drives up

enum DriveText : s16 { DRIVE_ASLEEP, DRIVE_ASKS, DRIVE_NO_MORE };

// Settles the story's flags before the room is left. The companion moves up only if his schedule
// has him on this floor; any other value stays. The music override goes from 1 to 2 together with
// the scene event, so a drive that finds it at 2 leaves the event alone.
void _leaveForFirstFloor() {
    constexpr s8 EVENT_ON_FIRST_FLOOR = 27;
    if (gameFlagGetNibble(GAME_FLAG_COMPANION_2_SCHEDULE) == BRASK_SHELTER_B1) {
        gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_SHELTER_1F);
    }
    if (gameFlagGetNibble(GAME_FLAG_SCENE_MUSIC_OVERRIDE) == 1) {
        gameFlagSetNibble(GAME_FLAG_SCENE_MUSIC_OVERRIDE, 2);
        gMcSaveData[0].state.sceneEvent = EVENT_ON_FIRST_FLOOR;
    }
    playerActorSetScriptedControl(0);
    roomDepart({.stage = STAGE_VERDANCE,
                .area = area::Shelter1fParkingGarage,
                .warp = 1,
                .roomState = 1,
                .facing = WITHOUT_TURN,
                .sndEvent = 0x54140008});
}

// The countdown sits behind roomAsk, so it relies on roomAsk still returning true in the runs
// after her yes. The run with the yes starts the darkening and sets 30; the next one makes it 29,
// and thirty runs after the yes it reaches 0 and she departs.
void _driveTask(Task* task) {
    constexpr RoomQuestion DRIVE = {.caption = CAPTION_DRIVE, .text = DRIVE_ASKS, .yes = YES};
    constexpr s16 FRAMES = 30;
    if (!roomAsk(task, DRIVE)) {
        return;
    }
    if (task->state == 0) {
        roomDarken(FRAMES);
        task->killCountdown = FRAMES;
        task->state = 1;
    } else if (--task->killCountdown == 0) {
        _leaveForFirstFloor();
        taskKill(task);
    }
}
TaskDesc _gDriveTaskDesc = taskRow(TASK_PRIORITY_PROP, _driveTask);

} // namespace

void underground_parking::getIntoCar() {
    roomChildSpawn(_gGetInTaskDesc, 0, 0);
}

RoomKeyItemUse underground_parking::wakeCar() {
    return keyItemScene(_gWakesTaskDesc);
}

// The order of the tests matters: the car's state comes first, and only an awake car gets as far
// as the telephone and the chapter. While it rings she is told so; from CHAPTER_WAY_OUT on the car
// drives no more. In states without a car at the post nothing happens.
void underground_parking::useCar() {
    const auto say = [](DriveText text) {
        capStartSequenceSlot(CAPTION_DRIVE, CAP_PLAYBACK_DISPLAY_TRANSITION, text);
    };
    if (state() == STATE_AT_POST) {
        say(DRIVE_ASLEEP);
    } else if (state() == STATE_GONE) {
        say(DRIVE_NO_MORE);
    } else if (state() != STATE_AWAKE) {
        return;
    } else if (isRinging()) {
        capRunCommandWithTransition(CAPTION_IS_RINGING);
    } else if (gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER) >= CHAPTER_WAY_OUT) {
        say(DRIVE_NO_MORE);
    } else {
        roomChildSpawn(_gDriveTaskDesc, 0, 0);
    }
}
