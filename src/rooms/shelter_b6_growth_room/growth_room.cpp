// The growth room of the sixth basement: glass cylinders in two rows, and fog that makes Yrel ill. Kesra
// leads her through it to the far end, and out.
#include "actors/park_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/models/model_object.h"
#include "main/tasks/task.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB6GrowthRoom
#define ROOM_MODULE "shelter_b6_growth_room"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 8
#define ROOM_ACTION_TRIGGERS 12
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 13
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6) view(7)
#define ROOM_WAYS_IN 1
#include "rooms/kit/room_tables.h"

namespace {

constexpr auto _gEntryAreaUpdates =
    areaChanges(STAGE_VERDANCE, {{area::VerdanceGarden, 2}, {area::VerdanceSubmarineTunnel, 3}});

s32 _act(const DirectionActionRequest& action) {
    enum Action : u8 { ACTION_YREL = 1, ACTION_EXIT };
    if (action.actionId == ACTION_YREL && gameGetTaskSlot(GAME_TASK_SLOT_COMPANION)) {
        actor450900StartCompanionConversation();
    } else if (action.actionId == ACTION_EXIT) {
        actor450900HandleDepartureTrigger();
    }
    return 0;
}

/// The last glass, where they may talk, and all the others.
s32 _obey(s32 command) {
    constexpr s32 COMMAND_LAST_GLASS = 1, COMMAND_GLASS = 16, CAPTION_GLASS_LATER = 17, TASK_TALK = 3;
    const bool haveTalked = gameFlagGetNibble(GAME_FLAG_GROWTH_ROOM_YREL_TALK_SEEN) != 0;
    if (command == COMMAND_GLASS) {
        capSpawnEventIfIdle(haveTalked ? CAPTION_GLASS_LATER : COMMAND_GLASS, 0);
    } else if (command == COMMAND_LAST_GLASS && haveTalked) {
        capRunCommandWithTransition(COMMAND_LAST_GLASS);
    } else if (command == COMMAND_LAST_GLASS) {
        playerActorSetScriptedControl(false);
        taskSpawnFromTable(gActor450900Tasks, TASK_TALK, 0, 0);
    }
    return 0;
}

void _start(Task*) {
    constexpr s32 TASK_YRELS_FITS = 1, TASK_HER_FITS = 2;
    companionRestoreFullHp();
    areaApplySavedUpdates(_gEntryAreaUpdates);
    evsStartScriptWithSkip(gActor450900EntryScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                           gActor450900EntrySkipScript);
    taskSpawnFromTable(gActor450900Tasks, TASK_YRELS_FITS, 0, 0);
    taskSpawnFromTable(gActor450900Tasks, TASK_HER_FITS, 0, 0);
    objectiveSet(OBJECTIVE_B6_GROWTH_ROOM_REACHED);
}

/// The first place on the floor is wherever Yrel stands.
void _followYrel(Task*) {
    if (const Task* const yrel = gameGetTaskSlot(GAME_TASK_SLOT_COMPANION)) {
        const s32* const at = modelObjectFrameOf(yrel)->coord.t;
        SVECTOR& place = _gShelterB6GrowthRoomActionTriggers[0].origin;
        place.vx = static_cast<s16>(at[0]);
        place.vz = static_cast<s16>(at[2]);
    }
}

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInVerdance>>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .start = _start,
                              .update = _followYrel};

// --- Nobody is here but those who come along; the scenes' file is loaded with the room.

auto _gResources = resources(
    {{.entryId = AREA_ENTRY_SCENES, .fileNumber = 509, .fileGroupIndex = 3, .taskTable = gActor450900Tasks}});

} // namespace

ROOM_LOGIC(shelterB6GrowthRoomRoomTask, _gRoom);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB6GrowthRoomAreaVariants, {1, gNobody, _gResources});
