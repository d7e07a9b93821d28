// The hallway between fountain and cafeteria: the cafeteria's door stays locked early in the story, and the
// blue key lies at the far end until it is taken.
#include "actors/beasts.h"
#include "actors/strangers.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/things/placed_thing.h"
#include "rooms/kit/views.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

// --- Its tables

#define ROOM_NAME MeridaneHallway
#define ROOM_MODULE "meridane_hallway"
#define ROOM_MESH "01010"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 4
#define ROOM_ACTION_TRIGGERS 9
#define ROOM_STEPS(steps) steps(FootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SilentBlockingSurface) heard(WalkablePassThroughSurface, FootstepSounds, 1)                       \
        heard(WalkableBlockingSurface, FootstepSounds, 4)
#define ROOM_POINT_LIGHTS 3
#define ROOM_VIEWS(view) view(1) view(2) view(3) view(4) view(5)
#define ROOM_WAYS_IN 4
#include "rooms/kit/room_tables.h"

namespace {

constexpr u8 LOCKED_WARP = 3; // of the cafeteria

constexpr s32 STORY_CAFETERIA_UNLOCKED = 3;
constexpr s32 FOUNTAIN_HAS_CHANGED = 2;

constexpr s32 CAPTION_LOCKED = 1;
constexpr u32 BLUE_KEY_VIEWS = viewSet(5);

constexpr RoomSound _gSounds[] = {{.cue = 6, .sound = 0x51070006}, {.cue = 7, .sound = 0x51070007}};

// --- Who stands here

// What makes those who are placed here, by variant. The last row of each is the end.
AreaResource _gMeridaneHallwayVariant1Resources[2] = {{.taskTable = &gActor300700RatTaskDesc}};
AreaResource _gMeridaneHallwayVariant2Resources[2] = {{.taskTable = &gActor401800OddStrangerTaskDesc}};
AreaResource _gMeridaneHallwayVariant3Resources[2] = {{.taskTable = &gActor401800OddStrangerTaskDesc}};
AreaResource _gMeridaneHallwayVariant4Resources[3] = {{.taskTable = &gActor401800OddStrangerTaskDesc},
                                                      {.taskTable = &gActor300700RatTaskDesc}};
ROOM_TABLE("meridane_hallway", _gMeridaneHallwayVariant1Resources);
ROOM_TABLE("meridane_hallway", _gMeridaneHallwayVariant2Resources);
ROOM_TABLE("meridane_hallway", _gMeridaneHallwayVariant3Resources);
ROOM_TABLE("meridane_hallway", _gMeridaneHallwayVariant4Resources);

// --- Messages

// A door asks first, then acts: a query changes nothing. Request and reply may be the same record.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    reply = request;
    const s32 story = gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS);
    if (request.areaId == area::MeridaneCafeteria && request.warp == LOCKED_WARP &&
        story < STORY_CAFETERIA_UNLOCKED) {
        if (!request.queryOnly) {
            capRunCommandWithTransition(CAPTION_LOCKED);
        }
        return ROOM_VARIANT_TRANSITION_REFUSED;
    }
    if (!request.queryOnly) {
        if (request.areaId == area::MeridaneFountain &&
            (gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS) & FOUNTAIN_HAS_CHANGED)) {
            reply.roomState = 2;
        } else if (request.areaId == area::MeridaneCafeteria && story >= 2) {
            reply.roomState = story == 2 ? 3 : 4;
        }
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

// A message without a row is answered 0: no key item is of use here.
constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>, .sound = onMessage<playCue<_gSounds>>};

} // namespace

// --- What the stage's tables name

AreaVariant gMeridaneHallwayAreaVariants[13] = {
    {},
    {gMeridaneStageHallwayVariant1Placements, _gMeridaneHallwayVariant1Resources},
    {gMeridaneStageHallwayVariant2Placements, _gMeridaneHallwayVariant2Resources},
    {gMeridaneStageHallwayVariant3Placements, _gMeridaneHallwayVariant3Resources},
    {gMeridaneStageHallwayVariant4Placements, _gMeridaneHallwayVariant4Resources},
};
ROOM_TABLE("meridane_hallway", gMeridaneHallwayAreaVariants);

ROOM_LOGIC(meridaneHallwayRoomTask, _gRoom);

/// The hallway shows nothing but its pictures.
void meridaneHallwayRoomEffectTask(Task*) {}

// --- The blue key

CY_MODEL_KEYED("model/meridane_hallway/_gMeridaneHallwayBlueKeyPickupModel",
               gMeridaneHallwayBlueKeyPickupModel, 1);

void meridaneHallwayBlueKeyPickupTask(Task* task) {
    showThing(task, isViewIn(BLUE_KEY_VIEWS) && !isThingTaken(task));
}
