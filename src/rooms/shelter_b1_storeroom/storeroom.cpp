// The storeroom between both walkways: two aisles along rows of shelves. The armory's door opens from its
// other side alone, and in the last chapter nobody gets out to the walkways.
#include "actors/beasts.h"
#include "actors/strangers.h"
#include "gameplay/areas/area.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/shelter_b1_walkways/walkway_residents.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME ShelterB1Storeroom
// These names and counts are what room_tables.h works with, so they have to be defined before it
// is included. The rest of the room hangs on two records, _gRoom for doors and sounds and
// _gEffects for the lamps, and on the residents listed by variant at the end.
#define ROOM_MODULE "shelter_b1_storeroom"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 10
#define ROOM_OCCLUDERS 4
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
// The lamp rows further down name views 2 to 7 only. Whoever adds a view here has to add it to the
// lamps that are seen in it as well.
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)
#define ROOM_WAYS_IN 3
#define ROOM_THINGS 3
#include "rooms/kit/room_tables.h"

namespace {

using namespace b1_residents;

// Said at both walkway doors in the last chapter, whatever their usual answer.
constexpr s32 CAPTION_BLOCKED = 14;
// The flag is only read in this room, and the caption is given for as long as it isn't set.
constexpr ShutDoor _gShutDoors[] = {
    {.area = area::ShelterB1Armory, .openFlag = GAME_FLAG_B1_ARMORY_STOREROOM_DOOR_UNLOCKED, .caption = 1}};

/// Something answers from a locker, once she has read what she says to it.
constexpr s16 LOCKER_IS_READ = 100 + 6;
// playCue finds the sound by its cue. The second cue is 100 + 6 = 106, for caption 6, and relies
// on the completion sounds that _gRoom switches on at the start.
constexpr RoomSound _gSounds[] = {{.cue = 8, .sound = 0x540B0008},
                                  {.cue = LOCKER_IS_READ, .sound = 0x540B0009}};

// --- Who lives here, by variant

auto _gStrangerPlacements =
    placements({{.entryId = 18, .variant = 16, .mode = 1, .x = 3000, .z = 1350, .yaw = 1024},
                {.entryId = 18, .variant = 16, .mode = 1, .x = -500, .z = -1550, .yaw = 3072},
                {.entryId = 7, .x = 6200, .z = -600, .yaw = 700},
                {.entryId = 7, .x = 6200, .z = -100, .yaw = 900},
                {.entryId = 7, .x = 6250, .yaw = 1700}});
// Each entryId among the placements needs its row here, one for all that share it: two rows serve
// the five placements above.
auto _gStrangerResources = resources(
    {{.entryId = 18, .fileNumber = 18, .fileGroupIndex = 3, .taskTable = &gActor401800OddStrangerTaskDesc},
     {.entryId = 7, .fileNumber = 7, .fileGroupIndex = 2, .taskTable = &gActor300700RatTaskDesc}});
// Fields left out keep their default, so the sixth of them stands at z 0 and only the first has
// mode 1.
auto _gAmoebaPlacements = placements({
    {.entryId = 24, .mode = 1, .x = -3750, .z = 2050, .yaw = 1900},
    {.entryId = 24, .x = 6200, .z = -300, .yaw = 1200},
    {.entryId = 24, .x = 6100, .z = -200, .yaw = 1024},
    {.entryId = 24, .x = 6300, .z = -100, .yaw = 1400},
    {.entryId = 24, .x = 3300, .z = 1000, .yaw = 900},
    {.entryId = 24, .x = -1850, .yaw = 1024},
    {.entryId = 24, .x = -500, .z = -1550, .yaw = 800},
});
auto _gAmoebaResources = resources({AMOEBA});
auto _gStingerPlacements = placements({
    {.entryId = 3, .x = 4000, .z = 1300, .yaw = 3072},
    {.entryId = 3, .mode = 1, .x = -1000, .z = -1300, .yaw = 1024},
});
auto _gStingerResources = resources({STINGER});
// The two have different entryIds, so they need two resources. The variant in a placement belongs
// to that resident and isn't the room's variant, which is 11 for this set.
auto _gGolemPlacements =
    placements({{.entryId = 20, .variant = 8, .mode = 1, .x = -3000, .z = 1400, .yaw = 1024},
                {.entryId = 56, .variant = 6, .mode = 1, .x = 3000, .z = -1400, .yaw = 3072}});
auto _gGolemResources = resources({PAWN, OTHER_GUNNER});

// --- Messages

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // This has to come first: it fills the reply, and passDoors below has nothing but the reply to
    // tell which door is meant.
    resolveInShelter(request, reply);
    const bool leadsToWalkway = request.areaId == area::ShelterB1NorthMaintenanceWalkway ||
                                request.areaId == area::ShelterB1SouthMaintenanceWalkway;
    // The comparison also holds for any chapter after that one. The refusal returns at once, while
    // the armory's door goes on to its own check in every chapter.
    if (leadsToWalkway && gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER) >= CHAPTER_WAY_OUT) {
        return sayWhyNot(CAPTION_BLOCKED, reply, ROOM_VARIANT_TRANSITION_REFUSED);
    }
    return passDoors(_gShutDoors, reply);
}

// Requests for doors and sounds come in as messages. The start function sets a global switch,
// without which the locker wouldn't answer.
constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = [](Task*) { gCapRoomCompletionSoundsEnabled = 1; }};

// --- Lamps: tubes in pairs along the aisles and across both ends, three bulbs over each door

#define ALONG(from, to, z)                                                                                   \
    {from, -2290, z, 0}, {                                                                                   \
        to, -2290, z, 0                                                                                      \
    }
// One tube, given by its two ends, like ALONG but running across the aisles.
#define ACROSS(x)                                                                                            \
    {x, -2290, 390, 0}, {                                                                                    \
        x, -2290, -340, 0                                                                                    \
    }
// Three points, one for each bulb, at x, x + 280 and x + 570.
#define BULBS(x, z)                                                                                          \
    {x, -2160, z, 0}, {x + 280, -2160, z, 0}, {                                                              \
        x + 570, -2160, z, 0                                                                                 \
    }
// Four tubes in a line, which makes eight points.
#define AISLE(z) ALONG(-1130, -400, z), ALONG(370, 1110, z), ALONG(1880, 2620, z), ALONG(3350, 4090, z)
// A tube takes two points and a bulb one. The 20 tubes fill points 0 to 39, so the bulbs begin at
// 40, 43 and 46.
constexpr u8 TUBES = 20, BULBS_NORTH_EAST = 2 * TUBES, BULBS_SOUTH_WEST = 2 * TUBES + 3,
             BULBS_SOUTH_EAST = 2 * TUBES + 6;
// The order is fixed by the numbers used below: four aisles give tubes 0 to 15, the four across
// give 16 to 19, and the bulbs follow as north-east, south-west, south-east. Tube 10 is the third
// of the third aisle, from x 1880 to 2620 at z -1310. Anything put in between shifts all numbers
// after it.
constexpr SVECTOR _gGlowPoints[] = {
    AISLE(1920),  AISLE(1300),  AISLE(-1310),      AISLE(-1930),        ACROSS(-3130),      ACROSS(-2520),
    ACROSS(5390), ACROSS(6010), BULBS(5490, 2600), BULBS(-3580, -2570), BULBS(5490, -2570),
};
#undef ALONG
#undef ACROSS
#undef BULBS
#undef AISLE

// Takes the number of a tube, not of a point, and can serve several views with one row.
constexpr GlowRow _tube(u8 number, ViewSet views, u16 color) {
    return litTube(views, number, 256, color);
}
// Takes the index of a point, unlike _tube, and a single view.
constexpr GlowRow _bulb(u8 view, s32 point) {
    return discLamp(viewSet(view), point, 256, 0x222);
}
// The same grey in three strengths, weaker the farther the lamp is from the view.
constexpr u16 NEAR = 0x444, NOT_FAR = 0x333, FAR = 0x222;
// A row has one colour for all its views, so a lamp seen from near and from far needs two: tube 18
// is NEAR in views 2 and 6, and FAR in view 3.
constexpr GlowRow _gLamps[] = {
    // In the south-east
    _tube(10, viewSet(2), FAR),
    _tube(11, viewSet(2), FAR),
    _tube(14, viewSet(2), FAR),
    _tube(15, viewSet(2), FAR),
    _tube(18, viewSet(2, 6), NEAR),
    _tube(19, viewSet(2, 6), NEAR),
    _bulb(2, BULBS_SOUTH_EAST),
    _bulb(2, BULBS_SOUTH_EAST + 1),
    _bulb(2, BULBS_SOUTH_EAST + 2),
    // The southern aisle, with its west end
    _tube(8, viewSet(3, 4), NEAR),
    _tube(9, viewSet(3), NEAR),
    _tube(10, viewSet(3), NEAR),
    _tube(11, viewSet(3), NEAR),
    _tube(12, viewSet(3, 4), NEAR),
    _tube(13, viewSet(3), NEAR),
    _tube(14, viewSet(3), NEAR),
    _tube(15, viewSet(3), NEAR),
    _tube(18, viewSet(3), FAR),
    _tube(19, viewSet(3), FAR),
    // In the west
    _tube(16, viewSet(4, 7), NOT_FAR),
    _tube(17, viewSet(4, 7), NOT_FAR),
    _bulb(4, BULBS_SOUTH_WEST),
    _bulb(4, BULBS_SOUTH_WEST + 1),
    _bulb(4, BULBS_SOUTH_WEST + 2),
    // The northern aisle
    _tube(0, viewSet(5), NEAR),
    _tube(1, viewSet(5), NEAR),
    _tube(2, viewSet(5), NEAR),
    _tube(3, viewSet(5), NEAR),
    _tube(4, viewSet(5), NEAR),
    _tube(5, viewSet(5), NEAR),
    _tube(6, viewSet(5), NEAR),
    _tube(16, viewSet(5), FAR),
    _tube(17, viewSet(5), FAR),
    // In the north-east
    _bulb(6, BULBS_NORTH_EAST),
    _bulb(6, BULBS_NORTH_EAST + 1),
    _bulb(6, BULBS_NORTH_EAST + 2),
};

// The lamp rows hold only numbers that count within the points, so the two tables belong together
// and must be changed together.
constexpr RoomEffects _gEffects = {
    .has = GOLEM_EFFECTS | FIREBALL_EFFECTS | HALO_EFFECTS, .glows = _gLamps, .points = _gGlowPoints};

} // namespace

// This and the next stand outside the unnamed namespace, because the stage refers to them by name.
ROOM_LOGIC(shelterB1StoreroomTask, _gRoom);

ROOM_EFFECTS(shelterB1StoreroomDrawGlowsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB1StoreroomAreaVariants, {1, _gStrangerPlacements, _gStrangerResources},
              {2, _gAmoebaPlacements, _gAmoebaResources}, {3, _gStingerPlacements, _gStingerResources},
              {11, _gGolemPlacements, _gGolemResources});
