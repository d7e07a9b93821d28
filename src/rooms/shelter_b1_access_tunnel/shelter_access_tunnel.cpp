// The access tunnel, which joins car park, freezer and control room with the rest of the first basement.
// Whoever has talked to Tobrin in the freezer and goes on from here doesn't find him there again.
#include "rooms/shelter_b1_access_tunnel/shelter_access_tunnel.h"
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b1_walkways/walkway_residents.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB1AccessTunnel
// These macros are the input of room_tables.h, so they have to stand before its include.
#define ROOM_MODULE "shelter_b1_access_tunnel"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_ACTION_TRIGGERS 6
#define ROOM_OCCLUDERS 2
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 7
#define ROOM_VIEWS(view) view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9)
#define ROOM_WAYS_IN 4
#include "rooms/kit/room_tables.h"

namespace {

using namespace b1_residents;

constexpr ShutDoor _gShutDoors[] = {{.area = area::ShelterB1GolemFreezer1,
                                     .openFlag = GAME_FLAG_CONTROL_ROOM_GOLEM_SCENE_SEEN,
                                     .caption = 1}};
// The control room lists the same flag for its own door to this tunnel, but as a ShutDoor with a
// caption and no sounds. Change the flag here and the two sides no longer agree.
constexpr GatedDoor _gGatedDoors[] = {{.area = area::ShelterB1ControlRoom,
                                       .openFlag = GAME_FLAG_B1_CONTROL_ROOM_TUNNEL_DOOR_UNLOCKED,
                                       .caption = 3,
                                       .sounds = {0x54130009, 0x54130001}}};
constexpr StagedDoor _gStagedDoors[] = {{.area = area::ShelterB1UndergroundParking,
                                         .seenFlag = GAME_FLAG_B1_ACCESS_TUNNEL_TO_PARKING_SCENE,
                                         .caption = 4,
                                         .sound = 0x54130005}};

// --- Messages

constexpr auto _gMeetingFinishedAreaUpdates =
    areaChanges(STAGE_SHELTER, {{area::ShelterB1GolemFreezer1, 22}});

// Moves the progress to 4 once it is between 1 and 3. At 0 he hasn't talked yet and nothing
// happens; at 4 the change has been made, so going through again doesn't apply it twice.
void _leaveTobrin() {
    enum TobrinProgress : s32 { HE_HAS_TALKED = 1, HE_REPEATS = 3, SHE_HAS_LEFT_HIM };
    const s32 progress = gameFlagGetNibble(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS);
    if (progress >= HE_HAS_TALKED && progress <= HE_REPEATS) {
        areaApplySavedUpdates(_gMeetingFinishedAreaUpdates);
        gameFlagSetNibble(GAME_FLAG_GOLEM_FREEZER_TOBRIN_PROGRESS, SHE_HAS_LEFT_HIM);
    }
}

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // Only these two ways count as going on. Through the car park or the freezer door his progress
    // stays as it is.
    const bool leadsAway =
        request.areaId == area::ShelterB1TransferTunnel || request.areaId == area::ShelterB1ControlRoom;
    // A query only asks what the door would answer and must not change the saved story. The step
    // runs before openDoors, so it doesn't depend on that door's answer.
    if (leadsAway && !request.queryOnly) {
        _leaveTobrin();
    }
    return openDoors<resolveInShelter, _gShutDoors, _gGatedDoors, _gStagedDoors>(request, reply);
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>};

// --- Who is here, by variant

auto _gKnightPlacements = placements({{.entryId = 22, .x = 7500, .z = 8000, .yaw = 1024}});
// The knight and the bishop stand at the same spot with the same yaw. Only one of them is placed,
// since they belong to different variants, 11 and 21.
auto _gKnightResources = resources({KNIGHT});
auto _gBishopPlacements = placements({{.entryId = 39, .x = 7500, .z = 8000, .yaw = 1024}});
// The entryId here has to match the one in the placements, 39 in both.
auto _gBishopResources = resources(
    {{.entryId = 39, .fileNumber = 39, .fileGroupIndex = 3, .taskTable = &gActor403900GolemTaskDesc}});

// --- Lamps

using namespace b1_access_tunnel;

constexpr s16 LARGE = 512, SMALL = 384;
// litTube takes the number of a tube, not of a point: tube n runs from POINTS[2n] to POINTS[2n +
// 1], so TUBE_AT_TURN, 9, uses points 18 and 19. A tube has one row for each brightness it needs.
// The westernmost along the wall is 0x444 in view 2 but 0x111 in view 3, where the tubes grow
// brighter toward the east, up to 0x444 for the fourth.
constexpr GlowRow _gLamps[] = {
    litTube(viewSet(2, 3), TUBE_CAR_PARK_SOUTH, LARGE, 0x334),
    litTube(viewSet(2, 3), TUBE_CAR_PARK_NORTH, LARGE, 0x334),
    litTube(viewSet(2), TUBES_ALONG, SMALL, 0x444),
    litTube(viewSet(3), TUBES_ALONG, SMALL, 0x111),
    litTube(viewSet(3), TUBES_ALONG + 1, SMALL, 0x222),
    litTube(viewSet(3), TUBES_ALONG + 2, SMALL, 0x333),
    litTube(viewSet(3, 4), TUBES_ALONG + 3, SMALL, 0x444),
    litTube(viewSet(4), TUBE_AT_TURN, LARGE, 0x343),
    litTube(viewSet(4), TUBES_ALONG + 4, SMALL, 0x333),
    litTube(viewSet(5), TUBE_BRANCH_NORTH, LARGE, 0x344),
    litTube(viewSet(5), TUBE_BRANCH_SOUTH, LARGE, 0x344),
};
constexpr RoomEffects _gEffects = {.glows = _gLamps, .points = b1_access_tunnel::POINTS};

} // namespace

ROOM_LOGIC(shelterB1AccessTunnelRoomTask, _gRoom);

ROOM_EFFECTS(shelterB1AccessTunnelDrawGlowsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB1AccessTunnelAreaVariants, {1, gNobody, gNoFiles},
              {11, _gKnightPlacements, _gKnightResources}, {21, _gBishopPlacements, _gBishopResources});
