// Yrel's access tunnel, under the park island: a platform down to the shelter, and a way to her lift with a
// machine at either end. Neither platform nor lift moves yet, nor are its other variants there.
#include "rooms/verdance_yrel_access_tunnel/access_tunnel.h"

#include "actors/actors.h"
#include "gameplay/combat/combat.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "port/assets/location_rows.h"
#include "rooms/kit/captions.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/effects.h"
#include "rooms/kit/picture_mask.h"
#include "rooms/kit/room_logic.h"
#include "rooms/shelter_b6_corridor/machine_pictures.h"
#include "stages/verdance/rooms.h"

// --- Its tables

#define ROOM_NAME VerdanceYrelAccessTunnel
#define ROOM_MODULE "verdance_yrel_access_tunnel"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 6
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9)
#define ROOM_WAYS_IN 2
#include "rooms/kit/room_tables.h"

namespace {

// Also the last index of the variants table at the end, which takes its size from it.
constexpr u8 VARIANT_WITH_MACHINES = 11;

// The row with AREA_ENTRY_END closes the list and has to stay last; the same holds for the
// resources below, which belong to this actor through entryId 52.
AreaPlacement _gPlacements[] = {{.entryId = 52, .mode = 1}, {.entryId = AREA_ENTRY_END}};
AreaResource _gVerdanceYrelAccessTunnelEncounterActorResources[] = {
    {.entryId = 52, .fileNumber = 52, .fileGroupIndex = 1, .taskTable = gActor205200ControllerPartTasks},
    {.entryId = AREA_ENTRY_END},
};

// --- Messages

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // The reply is filled in for every door first. For the lift, refuseDoor then has the last word
    // on it and names the caption, so the two calls can't change places.
    constexpr s32 CAPTION_LIFT = 1;
    resolveInVerdance(request, reply);
    return request.areaId == area::VerdanceYrelElevator ? refuseDoor(CAPTION_LIFT, reply)
                                                        : s32{ROOM_VARIANT_TRANSITION_DIRECT};
}

// For each command the row with the flag stands before the bare one: a broken machine gets its
// caption, and one that still stands gets a row without any.
constexpr RoomCaption _gInBattle[] = {
    {.command = 6, .caption = 8, .flag = GAME_FLAG_YREL_ACCESS_TUNNEL_PART_0_DOWN},
    {.command = 6},
    {.command = 7, .caption = 9, .flag = GAME_FLAG_YREL_ACCESS_TUNNEL_PART_1_DOWN},
    {.command = 7},
};
// The bare rows are missing here: out of battle, a machine that still stands has no row at all.
constexpr RoomCaption _gAtRest[] = {
    {.command = 6, .caption = 8, .flag = GAME_FLAG_YREL_ACCESS_TUNNEL_PART_0_DOWN},
    {.command = 7, .caption = 9, .flag = GAME_FLAG_YREL_ACCESS_TUNNEL_PART_1_DOWN},
};
// The flags may stay set after the fight, so the variant is asked first: where the machines aren't
// placed, nothing is said about them. Which table is used is decided anew at each look.
s32 _lookAt(s32 command) {
    if (gGameSession->location.variant != VARIANT_WITH_MACHINES) {
        return 0;
    }
    return sceneIsBattleActive() ? sayCaption<_gInBattle>(command) : sayCaption<_gAtRest>(command);
}

// The last row ends the search, so new messages go above it.
constexpr TaskMessageEntry _gVerdanceYrelAccessTunnelMessages[] = {
    {ROOM_EVENT_MESSAGE_RESOLVE, onMessage<_resolveDoor>},
    {ROOM_MESSAGE_COMMAND, onMessage<_lookAt>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// Reads the flag of machine 1 as PART_0_DOWN + 1, so the two flags must keep neighbouring numbers.
// It goes through both machines in every variant, which also sets the whole pictures where the
// machines aren't there or aren't broken.
void _showMachines() {
    for (const u8 machine : {0, 1}) {
        const bool isBroken = gGameSession->location.variant == VARIANT_WITH_MACHINES &&
                              gameFlagGetNibble(GAME_FLAG_YREL_ACCESS_TUNNEL_PART_0_DOWN + machine) != 0;
        verdanceYrelAccessTunnelSetPartDestroyedSprites(machine, isBroken);
    }
}

// The pictures are set in every variant, the rest only with the machines. The assignment replaces
// the flow flags as a whole and doesn't add to them.
void _start(Task*) {
    _showMachines();
    if (gGameSession->location.variant == VARIANT_WITH_MACHINES) {
        gGameSession->flowFlags = GAME_SESSION_FLOW_SKIP_ENDING_MUSIC;
        pictureMaskStart(); // the machines bend the picture
    }
}

// Must ask for the same variant as _start, so that the mask is kept only where it was begun.
void _update(Task*) {
    if (gGameSession->location.variant == VARIANT_WITH_MACHINES) {
        pictureMaskKeep();
    }
}

constexpr RoomLogic _gRoom = {
    .messages = _gVerdanceYrelAccessTunnelMessages, .start = _start, .update = _update};

// --- Lights in the floor round the platform, and under the ceilings of both ways

constexpr SVECTOR _gGlowPoints[] = {
    {-1874, -39, 1161, 0},   {-1874, -39, 667, 0},    {-267, -39, 1161, 0},    {-267, -39, 667, 0},
    {-835, -39, 1836, 0},    {-1335, -39, 1836, 0},   {-3797, -2535, 1155, 0}, {-2796, -2535, 1155, 0},
    {-3797, -2535, 928, 0},  {-2796, -2535, 928, 0},  {-1355, -2535, 2897, 0}, {-1355, -2535, 3897, 0},
    {-1123, -2535, 2897, 0}, {-1123, -2535, 3897, 0}, {-1355, -2535, 5762, 0}, {-1355, -2535, 6762, 0},
    {-1123, -2535, 5762, 0}, {-1123, -2535, 6762, 0},
};
// Tube n reaches from point 2n to the one after it: tube 8 uses points 16 and 17, the last of the
// 18. The cast is needed because the product is an int, which braces don't let shrink to u8.
constexpr GlowRow _tube(u8 number, ViewSet views) {
    return {.views = views,
            .shape = GLOW_CAPSULE,
            .point = static_cast<u8>(2 * number),
            .scale = 384,
            .color = 0x444};
}
// Tubes 0 to 2 are those in the floor, at y -39; 3 to 8 hang at y -2535. A tube is drawn only in
// the views listed with it, and view 1 has none.
constexpr GlowRow _gGlows[] = {
    _tube(0, viewSet(2, 6)), _tube(1, viewSet(2, 6)), _tube(2, viewSet(2)),
    _tube(3, viewSet(3)),    _tube(4, viewSet(3)),    _tube(5, viewSet(4)),
    _tube(6, viewSet(4)),    _tube(7, viewSet(4, 5)), _tube(8, viewSet(4, 5)),
};
constexpr RoomEffects _gEffects = {.glows = _gGlows, .points = _gGlowPoints};

} // namespace

void verdanceYrelAccessTunnelRoomTask(Task* task) {
    roomRun(task, _gRoom);
}

ROOM_EFFECTS(verdanceYrelAccessTunnelDrawViewGlowsTask, _gEffects);

// Stands outside the unnamed namespace so that code elsewhere can call it, while _showMachines
// uses it for the state at the start of a visit.
void verdanceYrelAccessTunnelSetPartDestroyedSprites(u8 machine, u8 isBroken) {
    static constexpr BrokenMachinePicture PICTURES[] = {{0, 3, 4}, {1, 4, 3}, {1, 5, 2}};
    showMachine(PICTURES, machine, isBroken);
}

// --- What the stage's tables name

/// Medicine and rounds
AreaObjectPlace gVerdanceYrelAccessTunnelObjectPlaces[3];
ROOM_TABLE("verdance_yrel_access_tunnel", gVerdanceYrelAccessTunnelObjectPlaces);
// Indexed by the variant's number: eleven empty entries, 0 to 10, come before the one with the
// machines. Removing one would move the machines to variant 10.
AreaVariant gVerdanceYrelAccessTunnelAreaVariants[VARIANT_WITH_MACHINES + 1] = {
    {}, {}, {}, {}, {}, {},
    {}, {}, {}, {}, {}, {_gPlacements, _gVerdanceYrelAccessTunnelEncounterActorResources}};
CY_LOCATION_TABLE(gVerdanceYrelAccessTunnelAreaVariants);
