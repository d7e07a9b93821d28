// What the car park's talks have in common: their texts, a barrier around Tobrin, and how he drives off
// with her.
#include "gameplay/collision/grid_patch.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/items/starter_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script_rows.h"
#include "main/flow/loadscreen.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/scenes/grey_picture.h"
#include "rooms/kit/scenes/room_movie.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/brin_parking/brin_parking.h"
#include "stages/saltreach/saltreach_areas.h"

#include <iterator>

namespace {

// --- The barrier. It begins the room's mesh.

WorldCollisionGrid _gTobrinCollisionPatch;
// The name in quotes is that of the mesh; the grid is the patch that
// brinParkingSetTobrinCollisionPatchLowered moves, apart from the ground in the room's tables.
CY_COLLISION("brin_parking_collision_126F8", _gTobrinCollisionPatch);

// --- Where to. spawnArg1: the answer; spawnArg2: the menu.

enum MenuStep : s32 { MENU_ASKS, MENU_WAITS, MENU_IS_ANSWERED, MENU_ANSWERS, MENU_ENDS };

// The key is counted from firstAnswer: with firstAnswer 1, a key of 2 gives answer 1, the second
// reply. An answer outside the replies plays nothing, but is kept in spawnArg1 for the last step
// all the same.
void _answer(Task* task, const car_park::DepartureMenu& menu) {
    const s32 answer = capGetVariantKey() - menu.firstAnswer;
    task->spawnArg1 = answer;
    if (answer >= 0 && answer < std::ssize(menu.replies)) {
        car_park::play(menu.replies[answer]);
    }
}

// Takes at most one step each run: ask, wait, read the answer, wait for its scene, end. A step
// that breaks out of the switch moves the state on; a wait returns before that and so stays.
void _departureMenuTask(Task* task) {
    const auto& menu = *static_cast<const car_park::DepartureMenu*>(task->spawnArg2.pointer);
    constexpr s32 STAYS = 0;
    switch (task->state) {
    case MENU_ASKS:
        car_park::selectTexts(menu.texts);
        car_park::play(menu.question);
        break;
    case MENU_WAITS:
    case MENU_ANSWERS:
        if (gGameSession->eventState) {
            return;
        }
        break;
    case MENU_IS_ANSWERED:
        _answer(task, menu);
        break;
    case MENU_ENDS:
        // Answer 0 has to be the reply by which she stays: only then does she get back the control
        // that askWhereTo took.
        if (task->spawnArg1.value == STAYS) {
            playerActorSetScriptedControl(true);
        }
        capReset();
        taskKill(task);
        return;
    }
    task->state++;
}
TaskDesc _gDepartureMenuTaskDesc = taskRow(TASK_PRIORITY_PROP, _departureMenuTask);

// --- The ways out

void _stopMusic() {
    constexpr s32 FADE_FRAMES = 10;
    stageMusicRequestAreaStop(FADE_FRAMES);
}
constexpr RoomMovie _gDepartures[] = {
    {.view = 100, .keepsSprites = 0, .start = _stopMusic, .end = roomMovieClearPicture},
    {.view = 101, .keepsSprites = 0, .start = _stopMusic, .end = roomMovieClearPicture},
};

// Arrives in room state 1 by warp 1, whatever the area. The load screen is begun before the room
// is left and gets the same key.
void _leave(u8 stage, s32 area, bool isDeparture, s32 alternateCaption = 0) {
    const GameLocationKey to = {.roomState = 1, .area = static_cast<u8>(area), .stage = stage, .warp = 1};
    if (isDeparture) {
        gameFlowBeginLoadScreen(&to, alternateCaption);
    }
    roomLeave(to);
}

} // namespace

void brinParkingSetTobrinCollisionPatchLowered(s32 isLowered) {
    constexpr s16 DEPTH = 2000;
    gridPatchApplyBox(_gTobrinCollisionPatch, {0, isLowered ? DEPTH : s16{0}, 0, 0});
}

// --- What the scripts of both variants call

void car_park::selectTexts(s32 file) {
    capReset(); // also what she still reads of another file
    // A number that is neither of these leaves the captions reset, with no file chosen.
    if (file == TEXTS_BEFORE_TOWER) {
        scriptUseCaptionFile(scriptFileAndLetters(1, 320, 256));
    } else if (file == TEXTS_PRIZES) {
        scriptUseCaptionFile(scriptFileAndLetters(2, 704, 0));
    }
}

// Script and captions have to be over both; a line may still be busy when no event runs.
bool car_park::isTold() {
    return !gGameSession->eventState && !capIsBusy();
}

void car_park::play(EvsCommand* script) {
    evsStartScript(script, EVENT_SCRIPT_HUD_KEEP);
}
void car_park::say(s32 caption) {
    capRunCommand(caption, CAP_PLAYBACK_IN_PLACE);
}

void car_park::setHeadAim(s32 mode) {
    headAimSet(headAimToTobrin({}), mode);
}

// Only the address of the menu goes to the task, which reads it again in each run. The menu has to
// outlive this call, so pass one with static storage.
void car_park::askWhereTo(const DepartureMenu& menu) {
    playerActorSetScriptedControl(false);
    roomChildSpawn(_gDepartureMenuTaskDesc, 0, &menu);
}

void car_park::standStill(s32 frames) {
    if (frames) { // else there would still be one
        roomShowGrey(frames);
    }
}

void car_park::playDepartureMovie(s32 which) {
    // Whatever is not 0 picks the second movie, so no argument of a script can reach past the two
    // rows.
    roomMoviePlay(_gDepartures[which != 0]);
    // Not cleared here: in the drive to the tower the script leaves the room next.
    gGameSession->freezeRoomObjs = 1;
}

void car_park::leaveForArea(s32 area) {
    // Only the plaza gets a load screen; any other area is entered without one.
    _leave(STAGE_MERIDANE, area, area == area::MeridanePlaza);
}
void car_park::leaveForTower() {
    playerActorPrepareMeridaneLoadout();
    _leave(STAGE_MERIDANE, area::MeridanePlaza, true);
}
void car_park::leaveForDesert() {
    constexpr s32 ALTERNATE = 1;
    // Her loadout is prepared before the room is left, as on the way to the tower.
    playerActorPrepareSaltreachLoadout();
    _leave(STAGE_SALTREACH, area::SaltreachGasStation, true, ALTERNATE);
}
