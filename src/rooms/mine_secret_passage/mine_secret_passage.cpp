// The mine's secret passage: from the cavern to a car that leads on into the shelter.
#include "actors/actor_405800/actor_405800.h"
#include "gameplay/areas/area.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/stagemusic.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/shelter/shelter_rooms.h"

// --- Its tables

#define ROOM_NAME MineSecretPassage
// The ROOM_ macros from here on are read by room_tables.h, so they have to stand before its
// include.
#define ROOM_MODULE "mine_secret_passage"
#define ROOM_MESH "01E44"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 14
#define ROOM_ACTION_TRIGGERS 10
#define ROOM_OCCLUDERS 2
#define ROOM_STEPS(steps) steps(MetalFootstepSounds) steps(StoneFootstepSounds)
// The numbers 0 to 7 occur once each: 2 sounds like metal, 3 like stone, the other six are silent.
// A heard surface needs its footstep set named in ROOM_STEPS too.
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(SolidSurface, 0, 4, 5, 6, 7) silent(OpenSurface, 1) heard(MetalSurface, MetalFootstepSounds, 2)   \
        heard(StoneSurface, StoneFootstepSounds, 3)
#define ROOM_POINT_LIGHTS 14
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) view(7, 160, 9)  \
        view(8)
#define ROOM_THINGS 3 // Rounds and medicine in the alcove
#include "rooms/kit/room_tables.h"

namespace {

constexpr s32 CAPTION_FIRST_VISIT = 3;
constexpr u8 MUSIC_ENTRY = 1;
// The same sound is the departureSound of the car's warp entry below. The rules test expects to
// hear it exactly once when she gets in, so a change here belongs there as well.
constexpr WayOut _gCar = {.caption = 2, .sound = 0x54080003, .pauseFrames = 3};
constexpr RoomSound _gSounds[] = {{.cue = 3, .sound = 22}};

// --- Who is here, by variant

auto _gIvoryStalkerPlacements = placements({{.entryId = 58, .x = 960, .z = 4500}});
// Both have entryId 6, so one set of files, gFilesOf<ZEBRA_STALKER>, serves the two of them, and
// also the three of variant 11.
auto _gTwoZebraStalkerPlacements =
    placements({{.entryId = 6, .x = 960, .z = 7600}, {.entryId = 6, .x = 2304, .z = 9400}});
auto _gStingerPlacements = placements({
    {.entryId = 3, .mode = 1, .x = 1500, .z = 10000, .yaw = 2048},
    {.entryId = 3, .mode = 1, .x = 10500, .z = 3500, .yaw = 3072},
});
// Two stand near the alcove, where the played test picks up its things at about x = 17000, z =
// 1500. The third is on the way in from the cavern's door, which lies at z = 14000.
auto _gThreeZebraStalkerPlacements = placements({
    {.entryId = 6, .x = 16500, .z = 4700, .yaw = 1500},
    {.entryId = 6, .x = 16800, .z = 2200, .yaw = 800},
    {.entryId = 6, .x = 1500, .z = 10500, .yaw = 1900},
});
// Written out by hand, where the other variants take a ready list from gFilesOf. The entryId 58
// has to agree with the one in _gIvoryStalkerPlacements, as it ties the placed enemy to its file
// and task table.
auto _gIvoryStalkerResources = resources(
    {{.entryId = 58, .fileNumber = 58, .fileGroupIndex = 3, .taskTable = &gActor405800IvoryStalkerTaskDesc}});

// --- The room's task

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // This has to come first, because the check below reads the destination from the reply and not
    // from the request. The way back to the cavern fails that check and goes on as an ordinary
    // door.
    resolveInShelter(request, reply);
    if (reply.areaId != area::ShelterB1ElevatorHall) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    // A query only wants to know how the door would behave, so it must not bring up the question.
    // It still gets the same answer as a real attempt.
    if (!reply.queryOnly) {
        wayOutAsk(_gCar, reply);
    }
    // Handled means that the caller doesn't move her itself. The question does so after a yes;
    // after a no she simply stays in the room.
    return ROOM_VARIANT_TRANSITION_HANDLED;
}

// Runs at each start of the room, so the flag is what keeps the caption to the first visit. It is
// set before the caption is said: leaving while the text is still up counts as having seen it.
void _start(Task*) {
    gStageCountdownMusicEntry = MUSIC_ENTRY;
    if (!gameFlagGetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_INTRO_SEEN)) {
        gameFlagSetNibble(GAME_FLAG_MINE_SECRET_PASSAGE_INTRO_SEEN, 1);
        captionSay(CAPTION_FIRST_VISIT, CAPTION_HOLDS_ACTORS);
    }
}

constexpr RoomLogic _gRoom = {
    .doors = onMessage<_resolveDoor>, .sound = onMessage<playCue<_gSounds>>, .start = _start};

// --- Lamps

/// Two points a tube.
constexpr SVECTOR _gGlowPoints[] = {
    {80, -3140, 13970, 0},   {80, -3140, 13310, 0},   // 0: over the cavern's door
    {670, -1780, 1870, 0},   {1010, -1780, 1870, 0},  // 2: in the bend
    {18710, -2390, 4270, 0}, {19170, -2390, 4270, 0}, // 4 and 6: before the car
    {20060, -2390, 4270, 0}, {20510, -2390, 4270, 0}, //
    {20240, -990, 4690, 0},  {20480, -990, 4690, 0},  // 8: over the car's panel
    {14920, -2570, 4090, 0}, {16670, -2570, 4090, 0}, // from 10 on: under the ceiling
    {14920, -2570, 2340, 0}, {16670, -2570, 2340, 0}, //
    {18550, 310, 1950, 0},   {20660, 310, 1950, 0},   // 14, 15: in the channel
    {-60, -2130, 8770, 0},   {3080, -2130, 8770, 0},  // from 16 on: on the walls
    {-60, -2130, 5300, 0},   {3080, -2130, 5300, 0},  //
    {3520, -2130, 4880, 0},  {7740, -2130, 4880, 0},  //
    {3520, -2130, 2010, 0},  {7740, -2130, 2010, 0},  //
};
// One point makes one disc, unlike the tubes, which take two. The discs light points 14 to 23, in
// the channel and on the walls.
constexpr GlowRow _disc(u8 point, ViewSet views) {
    return {.views = views, .shape = GLOW_DISC, .point = point, .scale = 512, .color = 0x421};
}
// Twice the scale of _disc, for the four points under the ceiling, 10 to 13.
constexpr GlowRow _bigDisc(u8 point, ViewSet views) {
    return {.views = views, .shape = GLOW_DISC, .point = point, .scale = 1024, .color = 0x444};
}
// The numbers are indices into _gGlowPoints. A capsule names only its first point and runs to the
// next one, so 0, 2, 4, 6 and 8 use up points 0 to 9. A point inserted in the middle would shift
// all rows after it. The row for point 8 is written out because it has its own scale and colour.
constexpr GlowRow _gLamps[] = {
    capsuleTube(viewSet(2), 0),
    capsuleTube(viewSet(3, 4, 7), 2),
    capsuleTube(viewSet(5, 6), 4),
    capsuleTube(viewSet(6), 6),
    {.views = viewSet(6, 8), .shape = GLOW_CAPSULE, .point = 8, .scale = 640, .color = 0x44},
    _bigDisc(10, viewSet(5)),
    _bigDisc(11, viewSet(5)),
    _bigDisc(12, viewSet(5)),
    _bigDisc(13, viewSet(5, 6)),
    _disc(14, viewSet(5, 6)),
    _disc(15, viewSet(6)),
    _disc(16, viewSet(2, 3)),
    _disc(17, viewSet(2, 3)),
    _disc(18, viewSet(3, 4, 7)),
    _disc(19, viewSet(3)),
    _disc(20, viewSet(4, 7)),
    _disc(21, viewSet(4)),
    _disc(22, viewSet(3, 4, 7)),
    _disc(23, viewSet(4)),
};
constexpr RoomEffects _gEffects = {.has = HALO_EFFECTS, .glows = _gLamps, .points = _gGlowPoints};

} // namespace

// This stands outside the unnamed namespace because the task is named elsewhere: the rules test,
// for one, spawns it directly.
ROOM_LOGIC(mineSecretPassageRoomTask, _gRoom);

ROOM_EFFECTS(mineSecretPassageDrawLightGlowsTask, _gEffects);

// --- What the stage's tables name

// From the cavern, and by the car
DirectionWarpEntry gMineSecretPassageWarpEntries[2] = {
    {.player = {.yaw = 2048, .x = 1400, .z = 14000},
     .companion = {.yaw = 2048, .x = 1400, .z = 14000},
     .arrivalSound = 0x54080002,
     .departureSound = 0x54080001,
     .initialView = 2,
     .mapFlagId = GAME_FLAG_MAP_MARK_MINE_CAVERN},
    {.player = {.yaw = 3072, .x = 20500, .z = 3900},
     .companion = {.yaw = 3072, .x = 20500, .z = 3900},
     .arrivalSound = 0x54080004,
     .departureSound = 0x54080003,
     .initialView = 6,
     .flags = 2},
};
CY_LOCATION_TABLE(gMineSecretPassageWarpEntries);
// The number in front is the variant that the location asks for, so the rows needn't be
// consecutive. A number without a row, such as the 20 of the played test, leaves the passage
// empty. Placements and files in a row belong together: whoever is placed needs their files
// loaded.
ROOM_VARIANTS(gMineSecretPassageAreaVariants, {1, _gIvoryStalkerPlacements, _gIvoryStalkerResources},
              {2, _gTwoZebraStalkerPlacements, gFilesOf<ZEBRA_STALKER>},
              {3, _gStingerPlacements, gFilesOf<STINGER>},
              {11, _gThreeZebraStalkerPlacements, gFilesOf<ZEBRA_STALKER>});
