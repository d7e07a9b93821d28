// The hall of the shelter's first basement. The lift asks for the floor, and at the other end a car leads
// back to the mine. A stinger walks up and down between them.
#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/lift.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB1ElevatorHall
// These have to be defined before room_tables.h is included, which builds the room's tables from
// them.
#define ROOM_MODULE "shelter_b1_elevator_hall"
#define ROOM_MESH "06A10"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 16
#define ROOM_ACTION_TRIGGERS 4
#define ROOM_OCCLUDERS 2
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 7
#define ROOM_VIEWS(view) view(1) view(2) view(3) view(4) view(5) view(6) view(7) view(8) view(9)
#include "rooms/kit/room_tables.h"

namespace {

// Used twice, by the lift's question and by cue 8, so that both play the same sound.
constexpr s32 SOUND_LIFT = 0x54090008;

// The lift's row keeps the question about the floor back: until its flag is set she gets caption 1
// instead.
constexpr ShutDoor _gShutDoors[] = {
    {.area = area::ShelterB1MainCorridor,
     .openFlag = GAME_FLAG_B1_CORRIDOR_ELEVATOR_HALL_UNLOCKED,
     .caption = 2},
    {.area = area::ShelterB2Elevator, .openFlag = GAME_FLAG_SHELTER_ELEVATOR_ENABLED, .caption = 1},
};
constexpr ShelterLift _gLift = {.caption = 4, .sound = SOUND_LIFT};
constexpr WayOut _gMineCar = {.caption = 5, .sound = 0x54090007, .pauseFrames = 3};
constexpr RoomSound _gSounds[] = {{.cue = 6, .sound = 22}, {.cue = 8, .sound = SOUND_LIFT}};

// --- Who stands here, by variant

auto _gStingerPlacements = placements({{.entryId = 3, .x = -5000, .z = 0, .yaw = 3072}});
auto _gStingerResources = resources({{.entryId = 3, .fileNumber = 3, .taskTable = gActor00300Tasks}});
auto _gStalkerPlacements = placements(
    {{.entryId = 6, .x = -500, .z = -400, .yaw = 3072}, {.entryId = 6, .x = 4200, .z = 300, .yaw = 1024}});
// One resource serves both stalkers, as the two placements share entryId 6.
auto _gStalkerResources = resources(
    {{.entryId = 6, .fileNumber = 6, .fileGroupIndex = 3, .taskTable = &gActor400600ZebraStalkerTaskDesc}});

// --- Messages

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // Fills in the reply, and has to come first because passDoors and the switch below work on the
    // reply and not on the request. Its own answer isn't used; the one that counts comes from
    // passDoors.
    resolveInShelter(request, reply);
    const s32 answer = passDoors(_gShutDoors, reply);
    // A shut door ends here. With the lift not yet enabled the switch is never reached, and so no
    // floor is asked for.
    if (answer == ROOM_VARIANT_TRANSITION_REFUSED) {
        return answer;
    }
    switch (reply.areaId) {
    case area::MineSecretPassage:
        // The question is asked only when she really tries the door. A mere query gets the same
        // answer without anything appearing on the screen, and the lift below does likewise.
        if (!reply.queryOnly) {
            wayOutAsk(_gMineCar, reply);
        }
        return ROOM_VARIANT_TRANSITION_HANDLED;
    case area::ShelterB2Elevator: // its door never opens: she is where she wants to be
        if (!reply.queryOnly) {
            shelterLiftAsk(_gLift);
        }
        return ROOM_VARIANT_TRANSITION_REFUSED;
    default:
        // Doors without a question of their own, such as the main corridor's, keep the answer of
        // passDoors.
        return answer;
    }
}

void _start(Task*) {
    // The flag makes this happen on the first visit only; on later ones the objective isn't set
    // again.
    if (!gameFlagGetNibble(GAME_FLAG_B1_ELEVATOR_HALL_SEEN)) {
        gameFlagSetNibble(GAME_FLAG_B1_ELEVATOR_HALL_SEEN, 1);
        objectiveSet(OBJECTIVE_B1_ELEVATOR_HALL_REACHED);
    }
}

constexpr RoomLogic _gRoom = {
    .doors = onMessage<_resolveDoor>, .sound = onMessage<playCue<_gSounds>>, .start = _start};

// --- Lamps

/// Two points a tube.
constexpr SVECTOR _gGlowEndpointPairs[] = {
    {-8833, -620, -1755, 0}, {-8166, -620, -1755, 0}, // 0: along the south wall
    {-4828, -620, -1755, 0}, {-4165, -620, -1755, 0}, //
    {-828, -620, -1755, 0},  {-165, -620, -1755, 0},  //
    {2165, -620, -1755, 0},  {2833, -620, -1755, 0},  //
    {6165, -620, -1755, 0},  {6833, -620, -1755, 0},  //
    {9165, -620, -1755, 0},  {9833, -620, -1755, 0},  //
    {-828, -620, 1759, 0},   {-165, -620, 1759, 0},   // 6: along the north wall
    {2165, -620, 1759, 0},   {2833, -620, 1759, 0},   //
    {4726, -620, 2658, 0},   {4726, -620, 3269, 0},   // 8: in the recess
    {10749, -620, 2564, 0},  {10749, -620, 3176, 0},  //
    {-4125, -2399, 1652, 0}, {-3753, -2399, 1652, 0}, // 10: over the corridor's door
    {10537, -2376, -252, 0}, {10537, -2376, -734, 0}, // over the lift
    {10575, -2526, 3841, 0}, {10575, -2526, 4301, 0}, // over the walkway's door
    {-10963, -998, 1157, 0}, {-10695, -998, 1157, 0}, // 13: where the car is called
};

// Takes the number of a pair, not of a point: litTube finds the two ends itself, so pair 6 means
// points 12 and 13.
constexpr GlowRow _tube(u8 view, u8 pair) {
    return litTube(viewSet(view), pair, 384, 0x444);
}
// Wider than the wall tubes, 512 against 384, and tinted toward red: 0x421 has 4 for red, 2 for
// green and 1 for blue.
constexpr GlowRow _doorLamp(u8 view, u8 pair) {
    return litTube(viewSet(view), pair, 512, 0x421);
}
constexpr GlowRow _carLamp(u8 view) {
    // This row is written out without litTube, so it needs the index of the point: pair 13 starts
    // at 2 * 13 = 26. That is the last pair in the table.
    return {.view = view, .shape = GLOW_CAPSULE, .point = 2 * 13, .scale = 384, .color = 0x044};
}
// One line for each view that has lamps; views 1 and 6 have none. The arguments are the view and
// then the pair, and a tube seen from several views is listed again for each, as pair 6 is for
// views 4 and 5.
constexpr GlowRow _gLamps[] = {
    _tube(2, 0), _carLamp(2),                                                       //
    _tube(3, 1), _doorLamp(3, 10),                                                  //
    _tube(4, 2), _tube(4, 6),      _doorLamp(4, 10),                                //
    _tube(5, 3), _tube(5, 6),      _tube(5, 7),      _tube(5, 9), _doorLamp(5, 11), //
    _tube(7, 9), _doorLamp(7, 12),                                                  //
    _tube(8, 4), _tube(8, 5),      _doorLamp(8, 11),                                //
    _carLamp(9),
};

constexpr RoomEffects _gEffects = {
    .has = GOLEM_EFFECTS | HALO_EFFECTS, .glows = _gLamps, .points = _gGlowEndpointPairs};

} // namespace

ROOM_LOGIC(shelterB1ElevatorHallRoomTask, _gRoom);

ROOM_EFFECTS(shelterB1ElevatorHallDrawGlowsTask, _gEffects);

// --- What the stage's tables name

// From the mine, the main corridor, the lift and the south walkway
DirectionWarpEntry gShelterB1ElevatorHallWarpEntries[4];
// The string is the same as ROOM_MODULE at the top; if the room's module is renamed, both have to
// follow.
ROOM_TABLE("shelter_b1_elevator_hall", gShelterB1ElevatorHallWarpEntries);
// Variant 1 has the single stinger, variant 2 the two stalkers. Placements and resources in a row
// belong together, since their entry ids must match.
ROOM_VARIANTS(gShelterB1ElevatorHallAreaVariants, {1, _gStingerPlacements, _gStingerResources},
              {2, _gStalkerPlacements, _gStalkerResources});
