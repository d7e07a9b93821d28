// The sleeping quarters of those who worked in the shelter: bunks, photographs, a game of cards that nobody
// will finish, and a note that tells which car still goes.
#include "actors/beasts.h"
#include "actors/golems.h"
#include "actors/strangers.h"
#include "gameplay/areas/area.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/scripts/script_rows.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/things/placed_thing.h"
#include "rooms/kit/who_is_there.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB1SleepingQuarters
#define ROOM_MODULE "shelter_b1_sleeping_quarters"
// This string and the counts below are taken up by room_tables.h, so they have to stand before its
// include.
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 16
#define ROOM_OCCLUDERS 4
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 9
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8) view(9) view(10)
#define ROOM_WAYS_IN 2
#define ROOM_THINGS 4 // The magazine, medicine, rounds
#include "rooms/kit/room_tables.h"

namespace {

// --- The magazine, until she takes it

CY_MODEL_FLAT("shelter_b1_sleeping_quarters_model", _gShelterB1SleepingQuartersAreaObjectModel, 1);
// The same value goes into the magazine's task row in the object spawns at the end.
constexpr u8 PRIORITY_OF_THINGS = 0x62;

// The task asks on each run whether the magazine is taken and shows or hides it accordingly.
// Nothing has to tell it that she has picked the magazine up, and it stays away when she comes
// back.
void _magazineTask(Task* thing) {
    showThing(thing, !isThingTaken(thing));
}

// --- Messages

enum Caption : s32 { CAPTION_CARDS = 3, CAPTION_NOTE = 8, CAPTION_WAY_BLOCKED = 14, CAPTION_CARDS_AGAIN };

// The kit's rule fills the reply first, and this room then decides whether the door may be used.
// Every door but the one to the north walkway is let through, in any chapter.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    resolveInShelter(request, reply);
    // The chapter is compared with "less than", so the walkway stays shut in CHAPTER_WAY_OUT and
    // in whatever chapter has a higher number. Before that it opens like the others.
    if (request.areaId != area::ShelterB1NorthMaintenanceWalkway ||
        gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER) < CHAPTER_WAY_OUT) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    // The reply is already filled here. What refuses the passage is the returned REFUSED, together
    // with caption 14, which tells her why.
    return sayWhyNot(CAPTION_WAY_BLOCKED, reply, ROOM_VARIANT_TRANSITION_REFUSED);
}

// The note is the one command with a text from another caption file. Every other command goes to
// the rows of CARDS, and the answer is 0 whatever happened.
s32 _obey(s32 command) {
    constexpr RoomCaption CARDS[] = {
        {.command = CAPTION_CARDS,
         .caption = CAPTION_CARDS_AGAIN,
         .way = CAPTION_STOPS_NOBODY,
         .flag = GAME_FLAG_SLEEPING_QUARTERS_TEXT_3_SEEN},
        {.command = CAPTION_CARDS, .way = CAPTION_STOPS_NOBODY},
    };
    // The note's number 8 counts within this file, so it must be said with captionSayFrom and not
    // through the rows above.
    constexpr s32 OTHER_TEXTS = scriptFileAndLetters(1, 704, 0);
    if (command == CAPTION_NOTE) {
        captionSayFrom(OTHER_TEXTS, CAPTION_NOTE);
    } else {
        // The 2 is the number of rows in CARDS and has to grow with them. Both rows belong to
        // command 3: the first has a flag and caption 15, the second has neither.
        captionAnswer(CARDS, 2, command);
    }
    return 0;
}

// There is no start and no update, for the room keeps nothing between two messages. What has to
// last is in the game flags.
constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>, .command = onMessage<_obey>};

// --- Who is here, by variant

constexpr AreaResource SLOUCH = {.entryId = 70, .fileNumber = 70, .taskTable = gActor07000SlouchTaskDescs};
// Variants 2 and 3 share this row, so a change to it reaches both.
constexpr AreaResource CREEPING_STRANGER = {
    .entryId = 72, .fileNumber = 72, .fileGroupIndex = 1, .taskTable = &gActor207200CreepingStrangerTaskDesc};

// Placements and resources of a variant belong together by entryId. Here entry 7 stands three
// times and entry 70 once, while the resources name each of the two once. A placement whose
// entryId has no row there would have no task table. A full turn is 4096, so a yaw of 3072 is
// three quarters of one.
auto _gRatPlacements = placements({
    {.entryId = 7, .x = 1700, .z = 4600, .yaw = 1800},
    {.entryId = 7, .x = 5900, .z = 2300, .yaw = 3072},
    {.entryId = 7, .x = 8950, .z = 2100, .yaw = 100},
    {.entryId = 70, .x = 10900, .z = 4000, .yaw = 3300},
});
auto _gRatResources = resources(
    {{.entryId = 7, .fileNumber = 7, .fileGroupIndex = 2, .taskTable = &gActor300700RatTaskDesc}, SLOUCH});
// The first and the last place are those of the variant before, with other creatures on them.
auto _gMixedPlacements = placements({
    {.entryId = 70, .x = 1700, .z = 4600, .yaw = 1800},
    {.entryId = 72, .x = 5500, .z = 2500, .yaw = 3072},
    {.entryId = 72, .x = 10900, .z = 4000, .yaw = 3300},
});
auto _gMixedResources = resources({SLOUCH, CREEPING_STRANGER});
auto _gVariant3Placements = placements({{.entryId = 72, .x = 1700, .z = 4600, .yaw = 1800},
                                        {.entryId = 72, .x = 5500, .z = 2500, .yaw = 3072},
                                        {.entryId = 72, .x = 8950, .z = 2100, .yaw = 100},
                                        {.entryId = 72, .x = 10900, .z = 4000, .yaw = 3300}});
auto _gVariant3Resources = resources({CREEPING_STRANGER});
// In this variant and the next a single creature stands at the same spot, near the east end of the
// room. They differ in the entry and its task table.
auto _gKnightPlacements = placements({{.entryId = 22, .x = 10900, .z = 4200, .yaw = 3072}});
auto _gKnightResources = resources(
    {{.entryId = 22, .fileNumber = 22, .fileGroupIndex = 3, .taskTable = &gActor402200GolemTaskDesc}});
auto _gBishopPlacements = placements({{.entryId = 39, .x = 10900, .z = 4200, .yaw = 3072}});
auto _gBishopResources = resources(
    {{.entryId = 39, .fileNumber = 39, .fileGroupIndex = 3, .taskTable = &gActor403900GolemTaskDesc}});

// --- Lamps: tubes between two points, and a red light that somebody has left on

enum GlowPoint : u8 {
    // These are indices into _gGlowPoints, each the first point of a block. Sixteen white points
    // make eight tubes, so the green one begins at 16, those of view 6 at 18 and those of view 10
    // at 22.
    POINT_WHITE_TUBES,
    POINT_GREEN_TUBE = POINT_WHITE_TUBES + 16,
    POINT_TUBES_OF_VIEW_6 = POINT_GREEN_TUBE + 2,
    POINT_TUBES_OF_VIEW_10 = POINT_TUBES_OF_VIEW_6 + 4,
};
// Two neighbours are the ends of one tube, so points are added or removed in pairs. A pair put in
// the middle shifts all that follow, and the enum above has to shift with it. Heights are
// negative, as y grows downwards.
constexpr SVECTOR _gGlowPoints[] = {
    {4400, -2550, 3300, 0},  {4400, -2550, 4300, 0},  // 0: across the hall, from west to east
    {6400, -2550, 3300, 0},  {6400, -2550, 4300, 0},  //
    {1700, -2550, -900, 0},  {2700, -2550, -900, 0},  // in the way from the corridor
    {2700, -2550, 2300, 0},  {1700, -2550, 2300, 0},  // before the table
    {8400, -2550, 3300, 0},  {8400, -2550, 4300, 0},  //
    {6320, -2350, 1040, 0},  {5720, -2350, 1040, 0},  // over the radio
    {12460, -2350, 4900, 0}, {12460, -2350, 4500, 0}, // beside the walkway's door
    {12460, -2350, 3300, 0}, {12460, -2350, 3700, 0}, //
    {1800, -2300, -2960, 0}, {2600, -2300, -2960, 0}, // over the corridor's door
    {3900, -2100, 5160, 0},  {3900, -1500, 5160, 0},  // beside the photographs
    {6100, -2100, 5160, 0},  {6100, -1500, 5160, 0},  //
    {8800, -1925, 1040, 0},  {8400, -1925, 1040, 0},  // round the mirrors
    {9500, -1925, 1040, 0},  {9100, -1925, 1040, 0},  //
    {8800, -1205, 1040, 0},  {8400, -1205, 1040, 0},  //
    {9500, -1205, 1040, 0},  {9100, -1205, 1040, 0},  //
};
constexpr SVECTOR _gRedDiscPosition = {6070, -782, 1262, 0};

// The pair counts from the start of its block. _tube(6, 1, 1024, POINT_TUBES_OF_VIEW_6) gives 18 +
// 2 * 1 = 20, which is the tube at x 6100 beside the photographs. The colour has four bits each
// for red, green and blue, so 0x111 is a dim white.
constexpr GlowRow _tube(u8 view, u8 pair, s16 angle, u8 first = POINT_WHITE_TUBES, u16 color = 0x111) {
    return beamTube(viewSet(view), first + 2 * pair, angle, color);
}
constexpr u16 GREEN = 0x010;
// A tube has a row for each view that shows it, because the angle depends on the view: pair 3 has
// -1024 in view 4 and 2048 in view 5. Views without a row, such as 9, get no tube.
constexpr GlowRow _gLamps[] = {
    _tube(2, 0, 0, POINT_GREEN_TUBE, GREEN), //
    _tube(3, 2, 0),
    _tube(3, 0, 0, POINT_GREEN_TUBE, GREEN), //
    _tube(4, 0, 2048),
    _tube(4, 1, 2048),
    _tube(4, 3, -1024), //
    _tube(5, 3, 2048),
    _tube(5, 6, 2048),
    _tube(5, 7, 0), //
    _tube(6, 0, 1024, POINT_TUBES_OF_VIEW_6),
    _tube(6, 1, 1024, POINT_TUBES_OF_VIEW_6), //
    _tube(7, 0, -1024),
    _tube(7, 1, 0),
    _tube(7, 4, 2048),
    _tube(7, 6, 2048),
    _tube(7, 7, 0),    //
    _tube(8, 5, 2048), //
    _tube(10, 0, 2048, POINT_TUBES_OF_VIEW_10),
    _tube(10, 1, 2048, POINT_TUBES_OF_VIEW_10),
    _tube(10, 2, 2048, POINT_TUBES_OF_VIEW_10),
    _tube(10, 3, 2048, POINT_TUBES_OF_VIEW_10),
};

// The red light is drawn by hand since its brightness changes from frame to frame, which the fixed
// rows above do not do.
void _drawRedLight(Task*) {
    constexpr s32 SIZE = 0xC000, LEVEL = 32, FLICKER = 8;
    if (isViewIn(viewSet(8, 9))) {
        // Red is 32 on even frames and 40 on odd ones, while green and blue stay 0. Both values
        // fit a byte, and a larger LEVEL must leave room for FLICKER below 256.
        const u8 rgb[] = {static_cast<u8>(LEVEL + (gDisplayState.animFrame & 1 ? FLICKER : 0)), 0, 0};
        glowDrawDisc(_gRedDiscPosition, SIZE, rgb);
    }
}

// The tubes come from the two tables, and the red light is added by the update function.
constexpr RoomEffects _gEffects = {
    .has = FIREBALL_EFFECTS, .glows = _gLamps, .points = _gGlowPoints, .update = _drawRedLight};

} // namespace

ROOM_LOGIC(shelterB1SleepingQuartersRoomTask, _gRoom);

// The lights have a task of their own beside the room's logic, and the two share no variable in
// this room.
ROOM_EFFECTS(shelterB1SleepingQuartersDrawViewLightsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB1SleepingQuartersAreaVariants, {1, _gRatPlacements, _gRatResources},
              {2, _gMixedPlacements, _gMixedResources}, {3, _gVariant3Placements, _gVariant3Resources},
              {11, _gKnightPlacements, _gKnightResources}, {21, _gBishopPlacements, _gBishopResources});
// The kind is the item's id in the inventory, and it ties the model and its task to what she can
// take. The last row ends the list, so new things go before it.
AreaObjectSpawn gShelterB1SleepingQuartersObjectSpawns[] = {
    {.kind = INVENTORY_COLLECTION_ID_LUMORA_MAGAZINE,
     .taskDesc =
         taskRowWithModel(PRIORITY_OF_THINGS, _magazineTask, &_gShelterB1SleepingQuartersAreaObjectModel)},
    {.kind = AREA_OBJECT_END},
};
CY_LOCATION_TABLE(gShelterB1SleepingQuartersObjectSpawns);
