// The bottom of the pod shaft: black water, and a walkway of steel over it. Yrel is taken from her here, and
// the flying boss comes up. In another variant it fights at once.
#include "rooms/shelter_b2_pod_bottom/pod_bottom.h"

#include "actors/bosses.h"
#include "actors/shelter_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB2PodBottom
#define ROOM_MODULE "shelter_b2_pod_bottom"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 24
#define ROOM_ACTION_TRIGGERS 4
#define ROOM_POINT_LIGHTS 8
#define ROOM_STEPS(steps) steps(MetalSteps) steps(WaterSteps)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentSurface) heard(WaterSurface, WaterSteps, 3) heard(FloorSurface, MetalSteps, 4)
#define ROOM_VIEWS(view)                                                                                     \
    view(1, 200, 12) view(2, 200, 12) view(3, 200, 12) view(4, 200, 12) view(5, 200, 12) view(6, 200, 12)    \
        view(7, 200, 12) view(8, 200, 12) view(9, 200, 12) view(10, 200, 12) view(11) view(12) view(13)      \
            view(14) view(15) view(16)
#define ROOM_WAYS_IN 1
#define ROOM_THINGS 4 // Rounds that never end, and a medicine
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here

enum Placement : s32 { BOSS, TENTACLE, YREL };
constexpr u8 WITH_SCENE = 1;

auto _gEntryScenePlacements = placements(
    {{.entryId = 36, .x = 8000, .y = -3000, .z = 6400, .yaw = -1024}, {.entryId = 45}, {.entryId = 132}});
auto _gEntrySceneResources = resources(
    {{.entryId = 36, .fileNumber = 36, .fileGroupIndex = 3, .taskTable = gActor403600TaskTable},
     {.entryId = 45, .fileNumber = 611, .fileGroupIndex = 2, .taskTable = &gActor361100TentacleTaskDesc},
     {.entryId = 132, .fileNumber = 611, .fileGroupIndex = 2, .taskTable = &gActor361100YrelTaskDesc}});

// --- The scene, or the fight at once

void _begin(Task*) {
    constexpr ActorCommand FIGHT = {.context = {}, .command = 7};
    if (gGameSession->location.variant == WITH_SCENE) {
        evsStartScriptWithSkip(gActor361100PodSceneScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                               gActor361100PodSceneSkipScript);
    } else if (Task* const boss = sceneFindPlacedActor(BOSS)) {
        taskMessageDispatch(boss, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&FIGHT), 0);
        sceneEngageBattle();
    }
}

constexpr RoomLogic _gPodBottom = {.doors = onMessage<openDoors<resolveInShelter>>, .start = _begin};

} // namespace

ROOM_LOGIC(shelterB2PodBottomRoomTask, _gPodBottom);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB2PodBottomAreaVariants, {1, _gEntryScenePlacements, _gEntrySceneResources},
              {2, _gEntryScenePlacements, _gEntrySceneResources});
