// The foot of the water tower: a court about a court, with two chasers. Mechanism, tank and scenes aren't
// built yet.
#include "actors/actor_421600/tower_chasers.h"
#include "actors/actors.h"
#include "gameplay/areas/area.h"
#include "gameplay/scenes/scene.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "port/assets/location_rows.h"
#include "rooms/kit/effects.h"
#include "rooms/kit/room_logic.h"
#include "stages/saltreach/rooms.h"

// --- Its tables

#define ROOM_NAME SaltreachWaterTower
#define ROOM_MODULE "saltreach_water_tower"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 20
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 4
#define ROOM_VIEWS(view)                                                                                     \
    view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9)          \
        view(7, 160, 9) view(8, 160, 9) view(9)
#define ROOM_WAYS_IN 4
#include "rooms/kit/room_tables.h"

u16 gSaltreachWaterTowerRunElapsedFrames, gSaltreachWaterTowerRunTimeLimitFrames;

namespace {

constexpr u8 VARIANT_CHASERS = 1;

AreaPlacement _gChaserPlacements[] = {
    {.entryId = 16, .variant = 1, .x = -4465, .z = 0, .yaw = 1024},
    {.entryId = 16, .variant = 1, .x = 4200, .z = 3900, .yaw = 2048},
    {.entryId = AREA_ENTRY_END},
};
AreaResource _gChaserResources[] = {
    {.entryId = 16, .fileNumber = 216, .fileGroupIndex = 3, .taskTable = &gActor421600DesertChaserTaskDesc},
    {.entryId = AREA_ENTRY_END},
};

/// One hunts her. The other one looks on until that is dead, or she comes near.
void _begin(Task*) {
    constexpr s32 CLIP_LOOKS_ON = 13;
    static constexpr AnimationPlayRequest LOOKS_ON = {.animationId = CLIP_LOOKS_ON};
    if (gGameSession->location.variant != VARIANT_CHASERS) {
        return;
    }
    if (Task* const second = sceneFindPlacedActor(1)) {
        taskMessageDispatch(second, ACTOR_MESSAGE_PLAY_ANIMATION, taskMessageWord(&LOOKS_ON), 0);
    }
    sceneCommandActors(waterTowerCommand(SALTREACH_WATER_TOWER_CHASER_COMMAND_START_BATTLE));
}

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    reply = request;
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

constexpr TaskMessageEntry _gSaltreachWaterTowerRoomMessages[] = {
    {ROOM_EVENT_MESSAGE_RESOLVE, onMessage<_resolveDoor>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};
constexpr RoomLogic _gSaltreachWaterTower = {.messages = _gSaltreachWaterTowerRoomMessages, .start = _begin};

constexpr RoomEffects _gEffects = {.dustViews = viewSet(2, 3, 4, 5, 6, 7, 8)};

} // namespace

void saltreachWaterTowerRoomTask(Task* task) {
    roomRun(task, _gSaltreachWaterTower);
}

ROOM_EFFECTS(saltreachWaterTowerUpdateViewEffectGateTask, _gEffects);

AreaVariant gSaltreachWaterTowerAreaVariants[] = {{}, {_gChaserPlacements, _gChaserResources}};
CY_LOCATION_TABLE(gSaltreachWaterTowerAreaVariants);
