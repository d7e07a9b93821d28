// The water tank by night: something has thrown Tobrin up here. Kesra drives off what came for him, and then
// brings him ice from the main street.
#include "actors/strangers.h"
#include "actors/town_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/after_battle.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_water_tank/water_tank.h"
#include "shared/scene/room_child.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables

#define ROOM_NAME SaltreachNightWaterTank
#define ROOM_MODULE "saltreach_night_water_tank"
#define ROOM_MESH "01EF0"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 16
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 5
#define ROOM_VIEWS(view)                                                                                     \
    view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9)          \
        view(7, 160, 9)
#define ROOM_WAYS_IN 1
#define ROOM_THINGS 4 // What Tobrin gives her: two gifts, and the key of a car
#include "rooms/kit/room_tables.h"

namespace {

using namespace water_tank;

/// The ladder's ends count the other way round than by day.
enum Action : u8 { ACTION_CLIMB_DOWN = 3, ACTION_CLIMB_UP, ACTION_TOBRIN };
constexpr s32 CAPTION_NOT_YET = 23;

// --- What hangs there

CY_MODEL("saltreach_night_water_tank", _gSaltreachNightWaterTankModel00FF8, 1);
TaskDesc _gSwayTaskDesc = taskRowWithModel(TASK_PRIORITY_PROP, sway, &_gSaltreachNightWaterTankModel00FF8);

// --- Who is there, by variant: Tobrin and two chasers, then he alone, then nobody

constexpr u8 VARIANT_BATTLE = 10, VARIANT_ICE = 11;
constexpr s32 HE_WANTS_ICE = 2; // GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS; it counts on from there

constexpr u8 TOBRIN = 104, CHASER = 1;
constexpr AreaPlacement HE_LIES_THERE = {.entryId = TOBRIN, .x = 950, .y = -12000, .z = -1750, .yaw = 2048};
auto _gBattlePlacements = placements({
    HE_LIES_THERE,
    {.entryId = CHASER, .x = 2300, .y = -12000, .z = 1500, .yaw = 3072},
    {.entryId = CHASER, .x = 2300, .y = -12000, .z = -2100, .yaw = 3072},
});
auto _gTobrinPlacements = placements({HE_LIES_THERE});
auto _gResources =
    resources({{.entryId = TOBRIN, .fileNumber = 463, .taskTable = gActor146300FigureTasks},
               {.entryId = CHASER, .fileNumber = 1, .taskTable = &gActor00100DesertChaserTaskDesc}});

u8 _variant() {
    return gMcSaveData[0].state.location.variant;
}
bool _isBattleAhead() {
    return _variant() == VARIANT_BATTLE &&
           gameFlagGetNibble(GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS) < HE_WANTS_ICE;
}

// --- Once they are beaten

void _findTobrin() {
    constexpr s32 NEXT_CALL = 14; // of the story's
    constexpr auto MOVES = areaChanges(STAGE_SALTREACH_NIGHT, {{area::SaltreachWaterTank, VARIANT_ICE}});
    areaApplySavedUpdates(MOVES);
    gameFlagSetNibble(GAME_FLAG_NIGHT_WATER_TANK_ICE_BAGS, HE_WANTS_ICE);
    gameFlagSetNibble(GAME_FLAG_NIGHT_WATER_TANK_TOBRIN_FOUND, 1);
    evsStartScriptWithSkip(gActor146300WaterTankEventScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           gActor146300WaterTankEventSkipScript);
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, NEXT_CALL);
}
constexpr AfterBattle _gAftermath = {.scene = _findTobrin, .flowFlags = GAME_SESSION_FLOW_REEQUIP_WEAPON};

// --- Its room

/// Round the place where he lies
WorldCollisionGrid _gBarrier;
CY_COLLISION("saltreach_night_water_tank_collision_00ACC", _gBarrier);

s32 _act(const DirectionActionRequest& action) {
    const bool isTobrinThere = _variant() == VARIANT_BATTLE || _variant() == VARIANT_ICE;
    if (action.actionId == ACTION_TOBRIN && isTobrinThere) {
        if (_isBattleAhead()) {
            capRunCommand(CAPTION_NOT_YET, 0);
        } else {
            playerActorSetScriptedControl(false);
            roomChildSpawn(gActor146300IceBagHandoverTaskDesc, 0, 0);
        }
    } else if ((action.actionId == ACTION_CLIMB_UP || action.actionId == ACTION_CLIMB_DOWN) &&
               !_isBattleAhead()) {
        climb(action.actionId == ACTION_CLIMB_UP);
    }
    return 0;
}

/// It only tells that it is stuck.
s32 _obey(s32 command) {
    if (command == COMMAND_MECHANISM) {
        capStartSequenceSlot(command, CAP_PLAYBACK_DISPLAY_TRANSITION, TEXT_STUCK);
    }
    return 0;
}

void _start(Task*) {
    constexpr s32 SOUND_WIND = 0x52150009;
    roomChildSpawn(_gSwayTaskDesc, 0, 0);
    sndEvtRequestStageScriptStart(SOUND_WIND, 0, 0);
    if (_variant() == VARIANT_BATTLE || _variant() == VARIANT_ICE) {
        gridPatchApplyBox(_gBarrier, {});
    }
    if (_variant() == VARIANT_BATTLE) {
        afterBattle(_gAftermath);
    } else if (_variant() == VARIANT_ICE) {
        actor146300RestoreHandoverPose();
    }
}

/// Up here it is cold enough for the ice.
void _update(Task*) {
    if (_variant() == VARIANT_ICE) {
        inventoryResetIceBagTimer();
    }
}

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInSaltreach>>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .start = _start,
                              .update = _update};

} // namespace

ROOM_LOGIC(saltreachNightWaterTankRoomTask, _gRoom);

/// There is neither dust nor light up here.
void saltreachNightWaterTankNoOpEffectTask(Task*) {}

ROOM_VARIANTS(gSaltreachNightWaterTankAreaVariants, {10, _gBattlePlacements, _gResources},
              {11, _gTobrinPlacements, _gResources});
