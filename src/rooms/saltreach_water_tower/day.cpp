// The foot of the water tower by day: a court about a court, two chasers, and a mechanism that opens the
// inner one for a while.
#include "gameplay/areas/area.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/task.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/panels/close_up.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/saltreach_water_tower/run.h"
#include "rooms/saltreach_water_tower/water_tower.h"
#include "shared/scene/room_child.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables

#define ROOM_NAME SaltreachWaterTower
#define ROOM_MODULE "saltreach_water_tower"
#define ROOM_MESH "04754"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 28
#define ROOM_ACTION_TRIGGERS 24
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 5
// clang-format off
#define ROOM_VIEWS(view) \
    view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) \
    view(7, 160, 9) view(8, 160, 9) view(9, 160, 9) view(10, 160, 9) view(11) view(12) view(13) \
    view(14, 160, 9) view(15) view(16) view(17) view(18, 160, 9) view(19, 160, 9) view(20)
// clang-format on
#define ROOM_WAYS_IN 4
#define ROOM_THINGS 3 // Rounds that never run out, and medicine
#include "rooms/kit/room_tables.h"

namespace {

using namespace water_tower;

// The order of these rows counts: run.cpp looks for placements 0 and 1, and entrance.cpp calls
// them FIRST and SECOND. The first already stands where the entrance shows it, at -4465, 0; the
// second is brought to its side from 4200, 3900.
auto _gChaserPlacements = placements({
    {.entryId = 16, .variant = 1, .x = -4465, .z = 0, .yaw = 1024},
    {.entryId = 16, .variant = 1, .x = 4200, .z = 3900, .yaw = 2048},
});
auto _gChaserResources = resources({{.entryId = 16,
                                     .fileNumber = 216,
                                     .fileGroupIndex = 3,
                                     .taskTable = &gActor421600DesertChaserTaskDesc}});
/// After the run, and after Dunmo's story: these know nothing of the court.
auto _gLaterPlacements = placements(
    {{.entryId = 1, .x = -4300, .z = -800, .yaw = 2048}, {.entryId = 1, .x = 4500, .z = 3600, .yaw = 2048}});

// --- The mechanism. Its lamp shines as long as somebody can use it.

constexpr u8 VIEW_MECHANISM = 19;
constexpr s32 BATCH_LAMP = 1;

// Callers test this with >= BLOCK_IS_OUT, so the order of the states counts: that one and whatever
// ranks above it leave nothing for her to set going.
s32 _mechanism() {
    return gameFlagGetNibble(GAME_FLAG_WATER_TOWER_MECHANISM_STATE);
}
void _showMechanismLamp() {
    sceneHideSprite(VIEW_MECHANISM, BATCH_LAMP, _mechanism() >= BLOCK_IS_OUT);
}

// Spawned by _obey behind the close-up. Nothing below the question runs until roomAsk gives true;
// a refusal is left to closeUpEnd, handed over in USE.
void _mechanismTask(Task* task) {
    constexpr RoomQuestion USE = {.caption = COMMAND_MECHANISM, .yes = 10, .refused = closeUpEnd};
    constexpr s32 SOUND_ACCEPTED = 0x52140009;
    if (!roomAsk(task, USE)) {
        return;
    }
    // Set before the block has moved at all, so that _obey, if it is called again meanwhile, takes
    // its first branch and puts no second question.
    gameFlagSetNibble(GAME_FLAG_WATER_TOWER_MECHANISM_STATE, BLOCK_IS_OUT);
    sndEvtRequestStageScriptStart(SOUND_ACCEPTED, 0, 0);
    closeUpEnd();
    // This only raises a flag. updateRun opens the way at its next turn, or, if the entrance still
    // plays, once that is over.
    startRun();
    taskKill(task);
}
TaskDesc _gMechanismTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _mechanismTask);

s32 _obey(s32 command) {
    if (command != COMMAND_MECHANISM) {
        return 0;
    }
    if (_mechanism() >= BLOCK_IS_OUT) {
        capRunCommandWithTransition(command);
    } else {
        _showMechanismLamp();
        closeUpBegin(VIEW_MECHANISM);
        roomChildSpawn(_gMechanismTaskDesc, 0, 0);
    }
    return 0;
}

// --- The room's task

s32 _act(const DirectionActionRequest& action) {
    act(action.actionId);
    return 0;
}
// It takes no arguments, so whichever actor event reaches the room counts as the end of the last
// chaser.
s32 _hearChasers() {
    hearLastChaser();
    return 0;
}

// beginRun has to come first: it fills the run's state from the saved flags, and updateRun goes by
// that state from then on.
constexpr RoomLogic _gRoom = {.doors = onMessage<resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<cue>,
                              .actorEvent = onMessage<_hearChasers>,
                              .start = [](Task*) { beginRun(); },
                              .update = [](Task*) { updateRun(); }};

// Of the twenty views, 1, 9, 16, 17 and 18 are left out and get no dust.
constexpr RoomEffects _gEffects = {.dustViews = viewSet(2, 3, 4, 5, 6, 7, 8, 10, 11, 12, 13, 14, 15, 19, 20)};

} // namespace

ROOM_LOGIC(saltreachWaterTowerRoomTask, _gRoom);

ROOM_EFFECTS(saltreachWaterTowerUpdateViewEffectGateTask, _gEffects);

ROOM_VARIANTS(gSaltreachWaterTowerAreaVariants, {1, _gChaserPlacements, _gChaserResources},
              {2, _gLaterPlacements, gFilesOf<DESERT_CHASER>});
