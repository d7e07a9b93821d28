// The mine's cavern: two corridors, joined at both ends, in which the blizzard chaser hunts. Scenes, wiring
// and the targets on its walls aren't built yet.
#include "actors/actors.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "port/assets/location_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/effects.h"
#include "rooms/kit/room_logic.h"
#include "stages/shelter/rooms.h"

// --- Its tables

#define ROOM_NAME MineCavern
#define ROOM_MODULE "mine_cavern"
#define ROOM_MESH "0C25C"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 20
#define ROOM_ACTION_TRIGGERS 13
#define ROOM_FLOOR_CLASS 1
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9) view(8)  \
        view(9) view(10) view(11) view(12) view(13) view(14) view(15) view(16) view(17) view(18) view(19)    \
            view(20) view(21) view(22) view(23, 160, 9) view(24) view(25)
#define ROOM_STATES(same) same, same, same
#include "rooms/kit/room_tables.h"

namespace {

AreaPlacement _gChaserPlacements[] = {
    {.entryId = 30, .x = 2000, .z = 3960, .yaw = 3072},
    {.entryId = AREA_ENTRY_END},
};
AreaResource _gChaserResources[] = {
    {.entryId = 30, .fileNumber = 30, .fileGroupIndex = 3, .taskTable = &gActor403000TaskDesc},
    {.entryId = AREA_ENTRY_END},
};

/// The chaser takes no part in the battle by itself: here the room decides when it begins and ends.
void _begin(Task*) {
    if (sceneFindPlacedActor(0)) {
        sceneAcquireBattleRef(0);
        sceneEngageBattle();
    }
}
s32 _endBattle() {
    if (Task* const chaser = sceneFindPlacedActor(0)) {
        sceneReleaseBattleRefWithRewards(chaser, 0);
    }
    return 0;
}

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInShelter(request, reply);
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

constexpr TaskMessageEntry _gMineCavernRoomMessages[] = {
    {ROOM_EVENT_MESSAGE_RESOLVE, onMessage<_resolveDoor>},
    {ROOM_MESSAGE_ACTOR_EVENT, onMessage<_endBattle>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};
constexpr RoomEffectIds _gEffectIds = {HALO_EFFECTS(mineCavern)};
constexpr RoomEffects _gEffects = {.ids = &_gEffectIds, .dustViews = ALL_VIEWS};

constexpr RoomLogic _gMineCavern = {.messages = _gMineCavernRoomMessages, .start = _begin};

} // namespace

void mineCavernRoomTask(Task* task) {
    roomRun(task, _gMineCavern);
}

ROOM_EFFECTS(mineCavernDrawRoomLightGlowsTask, _gEffects);

// --- What the stage's tables name

// From the gorge and the secret passage
DirectionWarpEntry gMineCavernWarpEntries[2] = {
    {.player = {.yaw = 3072, .x = 17700, .z = 2500},
     .companion = {.yaw = 3072, .x = 17700, .z = 2500},
     .arrivalSound = 0x54020002,
     .departureSound = 0x54020001,
     .initialView = 2,
     .mapFlagId = GAME_FLAG_MAP_MARK_MINE_GORGE_CAVERN},
    {.player = {.yaw = 0, .x = 2840, .z = 0},
     .companion = {.yaw = 0, .x = 2840, .z = 0},
     .arrivalSound = 0x54020004,
     .departureSound = 0x54020003,
     .blockedSound = 0x54020012,
     .initialView = 23,
     .mapFlagId = GAME_FLAG_MAP_MARK_MINE_CAVERN},
};
CY_LOCATION_TABLE(gMineCavernWarpEntries);
AreaVariant gMineCavernAreaVariants[] = {{}, {_gChaserPlacements, _gChaserResources}};
CY_LOCATION_TABLE(gMineCavernAreaVariants);
