// The shrine south of the savanna. Its board opens the way to the first power plant, lifts a slab, or lets
// beetles out.
#include "actors/beasts.h"
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/panels/panel.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/verdance_shrine/shrine.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

// --- Its tables, by state: the slab is down, up, or a weight lies in the way. Then the same with a fallen
// statue

#define ROOM_NAME VerdanceShrine
// Read by room_tables.h further down, so all of these macros have to be defined before its
// include. OWN picks a table or mesh from the lists below by its short name.
#define ROOM_MODULE "verdance_shrine"
#define ROOM_MESHES(mesh)                                                                                    \
    mesh(BaseCollisionGrid, "0576C") mesh(ActiveCollisionGrid, "05C18")                                      \
        mesh(EnemyReleaseCollisionGrid, "060D8")
#define ROOM_VIEW_BOUNDARY_TRIGGERS 20
// Three sets of ten action triggers serve the six states. A view map has 18 entries, as many as
// the room has views.
#define ROOM_TABLES(table)                                                                                   \
    table(WorldCollisionTrigger, BaseActionTriggers, 10)                                                     \
        table(WorldCollisionTrigger, ActiveActionTriggers, 10)                                               \
            table(WorldCollisionTrigger, EnemyReleaseActionTriggers, 10) table(u8, Room2ViewMap, 18)         \
                table(u8, Room4And6ViewMap, 18) table(u8, Room5ViewMap, 18)
#define ROOM_FLOOR_CLASS 2
#define ROOM_POINT_LIGHTS 20
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8, 160, 9) view(9, 160, 9) view(10, 160, 9) view(11) view(12) view(13, 160, 9) view(14, 160, 9) \
            view(15) view(16, 160, 9) view(17, 160, 9) view(18, 160, 9)
// The order is the number that the board's _setLayout gives, 1 to 6. A state and the one three
// further on share their mesh and triggers and differ in the view map alone, so a change to the
// triggers of one belongs in both.
#define ROOM_STATES(same)                                                                                    \
    STATE(.actions = OWN(BaseActionTriggers)),                                                               \
        STATE(.mesh = &OWN(ActiveCollisionGrid), .actions = OWN(ActiveActionTriggers),                       \
              .views = OWN(Room2ViewMap)),                                                                   \
        STATE(.mesh = &OWN(EnemyReleaseCollisionGrid), .actions = OWN(EnemyReleaseActionTriggers)),          \
        STATE(.actions = OWN(BaseActionTriggers), .views = OWN(Room4And6ViewMap)),                           \
        STATE(.mesh = &OWN(ActiveCollisionGrid), .actions = OWN(ActiveActionTriggers),                       \
              .views = OWN(Room5ViewMap)),                                                                   \
        STATE(.mesh = &OWN(EnemyReleaseCollisionGrid), .actions = OWN(EnemyReleaseActionTriggers),           \
              .views = OWN(Room4And6ViewMap))
#define ROOM_WAYS_IN 2
#define ROOM_THINGS 2 // Under the slab
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here, by variant

constexpr AreaPlacement _beetle(s16 x, s16 z, s16 yaw) {
    // Beetles get this mode and scorpions keep the default: the beetles wait for the board to let
    // them out, while the scorpions are simply there.
    constexpr u16 UNTIL_CALLED = 30;
    return {.entryId = 38, .mode = UNTIL_CALLED, .x = x, .z = z, .yaw = yaw};
}
constexpr AreaPlacement _scorpion(s16 x, s16 z, s16 yaw) {
    return {.entryId = 25, .x = x, .z = z, .yaw = yaw};
}
constexpr AreaResource BEETLE = {
    .entryId = 38, .fileNumber = 38, .taskTable = &gActor03800BlackBeetleTaskDesc};
constexpr AreaResource SCORPION = {.entryId = 25, .fileNumber = 25, .taskTable = gActor02500Tasks};

auto _gBeetlePlacements =
    placements({_beetle(8300, -3500, 3072), _beetle(7500, -2400, 2300), _beetle(5500, -2700, 1024)});
// One row is enough for all three beetles, since they have the same entryId.
auto _gBeetleResources = resources({BEETLE});
// Variants 2 and 3 share these, so they can't be changed for one alone.
auto _gScorpionPlacements = placements({_scorpion(4700, 5000, 3072), _scorpion(7000, -2300, 0)});
auto _gScorpionResources = resources({SCORPION});
// The first and third beetles of variant 1 and the first scorpion of variants 2 and 3, at the same
// places as there.
auto _gBothPlacements =
    placements({_beetle(8300, -3500, 3072), _beetle(5500, -2700, 1024), _scorpion(4700, 5000, 3072)});
auto _gBothResources = resources({BEETLE, SCORPION});
auto _gPawnPlacements = placements({{.entryId = 20, .x = 7000, .z = 4700, .yaw = 2048}});
auto _gPawnResources =
    resources({{.entryId = 20, .fileNumber = 20, .taskTable = gActor102000PawnGolemTasks}});
auto _gKnightPlacements = placements({{.entryId = 22, .x = 7000, .z = 5000, .yaw = 2048}});
// The knight and the bishop take their files from group 3; the pawn names no group.
auto _gKnightResources = resources(
    {{.entryId = 22, .fileNumber = 22, .fileGroupIndex = 3, .taskTable = &gActor402200GolemTaskDesc}});
auto _gBishopPlacements = placements({{.entryId = 39, .x = 7000, .z = 5000, .yaw = 2048}});
auto _gBishopResources = resources(
    {{.entryId = 39, .fileNumber = 39, .fileGroupIndex = 3, .taskTable = &gActor403900GolemTaskDesc}});

// --- Messages

constexpr ShutDoor _gShutDoors[] = {
    {.area = area::VerdancePowerPlant1, .openFlag = GAME_FLAG_SHRINE_POWER_PLANT_1_UNLOCKED, .caption = 4}};

s32 _act(const DirectionActionRequest& action) {
    constexpr u8 BOARD = 1;
    constexpr s32 CAPTION_DEAD = 9;
    if (action.actionId != BOARD) {
        return 0;
    }
    // Once the second power plant is cleared, only a caption answers and the panel isn't opened,
    // so the tiles can't be moved from then on.
    if (gameFlagGetNibble(GAME_FLAG_POWER_PLANT_2_CLEARED)) {
        capRunCommandWithTransition(CAPTION_DEAD);
    } else {
        panelOpen(shrine::gBoardTaskDesc);
    }
    return 0;
}

/// What is written under the slab. Something lies on it at first.
u8 _gHasSeenThing;
void _lookUnderSlab() {
    constexpr s32 CAPTION = 7, THING = 7, TEXT_FIRST = 2;
    s32 text = 0;
    // While the thing lies there, the first look gives text 2 - 0 = 2 and later looks give 2 - 1 =
    // 1. Once it is gone, the text is 0.
    if (areaGetCurrentObjectState(THING) == AREA_OBJECT_PRESENT) {
        text = TEXT_FIRST - _gHasSeenThing;
        _gHasSeenThing = 1;
    }
    capStartSequenceSlot(CAPTION, CAP_PLAYBACK_DISPLAY_TRANSITION, text);
}

// Both rows answer command 5. The one with the flag stands first, since the plain row has no
// condition and would fit at any time.
constexpr RoomCaption _gCaptions[] = {
    {.command = 5, .caption = 12, .flag = GAME_FLAG_POWER_PLANT_1_CLEARED},
    {.command = 5},
};
s32 _answer(s32 command) {
    constexpr s32 SLAB = 7;
    // Taken out before the captions because its text depends on the state of an object and on
    // earlier looks, which a caption row has no place for.
    if (command == SLAB) {
        _lookUnderSlab();
        return 0;
    }
    return sayCaption<_gCaptions>(command);
}

// The tiles go back to their first order when the room starts, but the far door's flag isn't
// touched, so a door once opened needs no second solving.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInVerdance, _gShutDoors>>,
                              .action = onMessage<_act>,
                              .command = onMessage<_answer>,
                              .start = [](Task*) { shrine::resetBoard(); }};

// --- Its lamps

constexpr SVECTOR _gFlarePositions[] = {
    {3560, -1200, 6310, 0},  {4990, -1200, 6280, 0}, {3560, -1200, 3690, 0},  {4920, -1200, 3690, 0},
    {5770, -1200, 2980, 0},  {5790, -1200, 1740, 0}, {5780, -1200, 440, 0},   {8320, -1200, 5070, 0},
    {8340, -1200, 3610, 0},  {9060, -1200, 2750, 0}, {10430, -1200, 2880, 0}, {11710, -1200, 2750, 0},
    {9060, -1200, 260, 0},   {10410, -1200, 260, 0}, {11710, -1200, 260, 0},  {6300, -1870, -4490, 0},
    {7760, -1880, -4490, 0},
};
// The point is an index into _gFlarePositions, so moving or removing a position there shifts the
// lamps that follow it.
constexpr GlowRow _lamp(u8 point, ViewSet views, u8 texture = 1) {
    return {.views = views, .shape = GLOW_FLARE, .point = point, .texture = texture, .scale = 768};
}
// Each lamp lists the views it is seen in: view 7 has lamps 0 and 2, and views such as 8 and 11
// have none. The last two belong to the views before the board, 10 and 17, and are the only ones
// with texture 0.
constexpr GlowRow _gFlares[] = {
    _lamp(0, viewSet(7)),
    _lamp(1, viewSet(12)),
    _lamp(2, viewSet(6, 7)),
    _lamp(3, viewSet(6)),
    _lamp(4, viewSet(3, 4, 5, 12, 16, 18)),
    _lamp(5, viewSet(3)),
    _lamp(6, viewSet(3)),
    _lamp(7, viewSet(4, 5, 6, 12, 14, 16, 18)),
    _lamp(8, viewSet(4, 5, 6, 14, 16, 18)),
    _lamp(9, viewSet(2, 3, 4, 14, 16)),
    _lamp(10, viewSet(2, 3)),
    _lamp(11, viewSet(2)),
    _lamp(12, viewSet(2, 3)),
    _lamp(13, viewSet(2, 3)),
    _lamp(14, viewSet(2, 3)),
    _lamp(15, viewSet(10, 17), 0),
    _lamp(16, viewSet(10, 17), 0),
};
// Golems come only in variants 5, 7 and 11, but their effects, like the lamps, are set for the
// room in all variants.
constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS, .glows = _gFlares, .points = _gFlarePositions};

} // namespace

ROOM_LOGIC(verdanceShrineRoomTask, _gRoom);

// The name speaks of flares, but the task is given the golem effects as well.
ROOM_EFFECTS(verdanceShrineFlareTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gVerdanceShrineAreaVariants, {1, _gBeetlePlacements, _gBeetleResources},
              {2, _gScorpionPlacements, _gScorpionResources}, {3, _gScorpionPlacements, _gScorpionResources},
              {4, _gBothPlacements, _gBothResources}, {5, _gPawnPlacements, _gPawnResources},
              {7, _gKnightPlacements, _gKnightResources}, {11, _gBishopPlacements, _gBishopResources});
