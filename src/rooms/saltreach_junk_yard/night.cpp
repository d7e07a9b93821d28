// The junk yard by night. Something drops onto the containers, and something else from above; the coach's
// window is lit.
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/services/room_ambience.h"
#include "rooms/saltreach_junk_yard/junk_yard.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

// --- Its tables. The second state is that after the encounter.

#define ROOM_NAME SaltreachNightJunkYard
#define ROOM_MODULE "saltreach_night_junk_yard"
#define ROOM_MESH "05210"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 16
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 10
// clang-format off
#define ROOM_VIEWS(view) \
    view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9) \
    view(7, 160, 9) view(8, 160, 9) view(9) view(10)
// clang-format on
#define ROOM_STATES(same) same, same
#define ROOM_WAYS_IN 2
#define ROOM_THINGS 2 // What is left in a wreck
#include "rooms/kit/room_tables.h"

namespace {

// This is the number under which the two falling stalkers are listed in the variants at the end,
// so the two must change together.
constexpr u8 VARIANT_ENCOUNTER = 1;
constexpr u8 WARP_OF_FIRST_VISIT = 2, WARP_AFTER_BURNER = 3; // of the coach

// --- The encounter

enum StalkerCommand : u16 { DROPS_ONTO_LEDGE, DROPS_FROM_ABOVE, WAITS_ON_FLOOR };
// Stage and area are the same for each of them, and the enumerator's value is the number that
// tells them apart. Reordering the enumerators therefore changes what the actors are told.
template <StalkerCommand COMMAND>
constexpr const ActorCommand& _gStalkers =
    gScriptCommand<STAGE_SALTREACH_NIGHT, area::SaltreachJunkYard, COMMAND>;

constexpr s32 CAPTIONS_ENCOUNTER = 13, VIEW_AFTERWARDS = 4;
// The first stalker is told to drop while the scene still holds her, and then the battle begins
// and room state 2 is set as the next one. The second is told only after scriptLetGo, so it comes
// when she can already move. The flag that keeps this from playing twice is not set here but in
// _act.
EvsCommand _gEncounterScript[] = {
    scriptCaptions(CAPTIONS_ENCOUNTER),
    sheGoesIdle(),
    {EVENT_SCRIPT_OPCODE_SET_CAP_DIRECT_VIEW_IDS, 1},
    scriptPause(),
    sceneTellActors(&_gStalkers<DROPS_ONTO_LEDGE>),
    scriptWait(0),
    scriptMusicStop(1),
    scriptPause(),
    scriptRun(sceneEngageBattle),
    scriptRun(roomSetNextState, 2),
    scriptWait(0),
    scriptView(VIEW_AFTERWARDS),
    scriptLetGo(),
    sceneTellActors(&_gStalkers<DROPS_FROM_ABOVE>),
    scriptPause(),
    scriptWait(3),
    scriptEnd(),
};

constexpr s32 SOUND_WIND = 0x531A000B;
// Kept from one update to the next and handed to ambienceHear each time; _begin clears it, so that
// a new stay does not start from the level of the last.
AmbienceLevel _gWindHeard;

/// Between the containers it is weaker.
void _hearWind(Task*) {
    constexpr s32 IN_LANE = 25, IN_OPEN = 45;
    // Views 4 and 8 look into the lane and get 25 percent, the other views 45. The choice is made
    // anew at each update, so a change of view is enough to change the wind.
    const bool isInLane = hasView(viewSet(4, 8), gGameSession->location.view);
    ambienceHear(SOUND_WIND, _gWindHeard, ambiencePercent(isInLane ? IN_LANE : IN_OPEN));
}

// Once the encounter has been seen its script does not run again, so in that variant the stalkers
// are told to wait on the floor instead. The sprites on the ledge are set both ways, hidden for 1
// and shown for 0, rather than left as they were.
void _begin(Task*) {
    _gWindHeard = {};
    const bool isSeen = gameFlagGetNibble(GAME_FLAG_NIGHT_JUNK_YARD_EVENT_SEEN);
    if (isSeen && gGameSession->location.variant == VARIANT_ENCOUNTER) {
        sceneCommandActors(_gStalkers<WAITS_ON_FLOOR>);
    }
    saltreachNightJunkYardSetEventSpriteBatchHidden(isSeen);
}

// The trigger counts only in the encounter's variant and while the flag is 0; in the other
// variants it does nothing and leaves the flag alone.
s32 _act(const DirectionActionRequest& action) {
    constexpr u8 ACTION_ENCOUNTER = 3;
    if (action.actionId == ACTION_ENCOUNTER && gGameSession->location.variant == VARIANT_ENCOUNTER &&
        !gameFlagGetNibble(GAME_FLAG_NIGHT_JUNK_YARD_EVENT_SEEN)) {
        // Set before the script starts, so that touching the trigger again cannot start it a
        // second time.
        gameFlagSetNibble(GAME_FLAG_NIGHT_JUNK_YARD_EVENT_SEEN, 1);
        evsStartScript(_gEncounterScript, EVENT_SCRIPT_HUD_HIDE_RESTORE);
    }
    return 0;
}

// --- Doors

/// Her first visit begins with a talk, and so does the first one after the burner's fall.
void _chooseArrival(RoomEventMsg& reply) {
    if (!gameFlagGetNibble(GAME_FLAG_NIGHT_TRAILER_COACH_FIRST_ENTRY)) {
        reply.warp = WARP_OF_FIRST_VISIT;
        gameFlagSetNibble(GAME_FLAG_NIGHT_TRAILER_COACH_FIRST_ENTRY, 1);
    }
    // Not an else: if she has never been in the coach and the burner has already fallen, the warp
    // is first 2 and then becomes 3, and both flags are used up. The talk of the first visit is
    // then not made up for later. If neither case holds, the warp stays as the door resolved it.
    if (gameFlagGetNibble(GAME_FLAG_BURNER_DEFEATED) == 1 &&
        gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_SCENE_SEEN) == 1 &&
        !gameFlagGetNibble(GAME_FLAG_TRAILER_COACH_NIGHT_EVENT_ENTRY) &&
        gameFlagGetNibble(GAME_FLAG_STORY_CHAPTER) == CHAPTER_NIGHT) {
        reply.warp = WARP_AFTER_BURNER;
        gameFlagSetNibble(GAME_FLAG_TRAILER_COACH_NIGHT_EVENT_ENTRY, 1);
    }
}

// The common resolver must run first, because it fills the reply whose warp _chooseArrival may
// replace. Doors other than the coach's need nothing more and go straight through.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    constexpr s32 CAPTION_COACH_SHUT = 4;
    resolveInSaltreach(request, reply);
    if (request.areaId != area::SaltreachTrailerCoach) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    if (gameFlagGetNibble(GAME_FLAG_NIGHT_TRAILER_COACH_SHUT) == 1) {
        return refuseDoor(CAPTION_COACH_SHUT, reply);
    }
    // A mere query must not choose the arrival, since choosing also sets the flags: the talk would
    // be spent before she had gone in.
    if (!request.queryOnly) {
        _chooseArrival(reply);
    }
    return openDoor(reply);
}

// Commands go to the same function as by day, while doors, action, start and update are the
// night's own.
constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<junk_yard::command>,
                              .start = _begin,
                              .update = _hearWind};

// --- Lamps: a tube beside the garage's door, and flares on posts, the crane and the coach

constexpr SVECTOR _gLampPoints[] = {
    {4021, -2596, 348, 0},   {4021, -2396, 71, 0},    {-46, -2914, 4605, 0},  {10122, -2914, 4897, 0},
    {22683, -2917, 4106, 0}, {18200, -4530, 1335, 0}, {21108, -2451, 968, 0},
};
// Its place is fixed at point 0, and the flares name points 2 to 6. Rows refer to points by index,
// so a point put in before the end of the list would shift the lamps after it.
constexpr GlowRow _tube(ViewSet views, s16 angle) {
    return {.views = views, .shape = GLOW_GREY_CAPSULE, .point = 0, .scale = 384, .angle = angle};
}
constexpr GlowRow _flare(u8 point, ViewSet views, u8 texture, s16 scale) {
    return {.views = views, .shape = GLOW_CLIPPED_FLARE, .point = point, .texture = texture, .scale = scale};
}
// The tube has two rows because its angle depends on the view. Their view sets do not overlap, so
// no view draws it twice. Views 1, 3 and 6 are in no row and show no lamps.
constexpr GlowRow _gLamps[] = {
    _tube(viewSet(2, 8), 1024),
    _tube(viewSet(5, 7, 10), 0),
    _flare(2, viewSet(5, 7, 10), 0, 768),
    _flare(3, viewSet(2, 4, 5, 7, 8, 9, 10), 0, 768),
    _flare(4, viewSet(2, 4, 8, 9), 0, 768),
    _flare(5, viewSet(2, 8), 2, 768),
    _flare(6, viewSet(2, 4, 5, 8, 9, 10), 1, 512),
};
constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS,
                                   .dustViews = ALL_VIEWS,
                                   .glows = _gLamps,
                                   .points = _gLampPoints,
                                   .glowViews = GLOWS_BY_VIEW_NUMBER};

// --- Who is here, by variant

constexpr u16 STAYS_DOWN = 1, ON_WALL = 2, COMES_BY_LEDGE = 0x31, COMES_FROM_ABOVE = 0x41; // modes

auto _gFallingStalkerPlacements =
    placements({{.entryId = 6, .mode = COMES_BY_LEDGE, .x = 4226, .z = -4480},
                {.entryId = 6, .mode = COMES_FROM_ABOVE, .x = 7277, .z = -3553, .yaw = 512}});
// Those on the wall at z 0 are turned by 2048 and those at z 4850 keep yaw 0, so that they face
// each other across the yard; the same holds for the list with four of them.
auto _gSucklerAndChaserPlacements =
    placements({{.entryId = 15, .mode = ON_WALL, .x = 8000, .y = -2500, .z = 0, .yaw = 2048},
                {.entryId = 15, .mode = ON_WALL, .x = 8000, .y = -1800, .z = 4850},
                {.entryId = 1, .mode = STAYS_DOWN, .x = 14000, .y = -1, .z = 3700, .yaw = 1024},
                {.entryId = 1, .mode = STAYS_DOWN, .x = 11000, .y = -1, .z = 600, .yaw = 3800}});
auto _gThreeStalkerPlacements =
    placements({{.entryId = 6, .mode = STAYS_DOWN, .x = 13500, .z = 1400, .yaw = 3800},
                {.entryId = 6, .mode = STAYS_DOWN, .x = 6900, .z = 2800, .yaw = 1200},
                {.entryId = 6, .mode = STAYS_DOWN, .x = 2200, .z = 2400, .yaw = 1200}});
auto _gGolemPlacements =
    placements({{.entryId = 56, .variant = 4, .mode = 1, .x = 7000, .z = 2000, .yaw = 1024},
                {.entryId = 23, .x = 13000, .z = 3800, .yaw = 3072}});
auto _gSucklerAndStalkerPlacements =
    placements({{.entryId = 15, .mode = ON_WALL, .x = 12800, .y = -1900, .z = 4850},
                {.entryId = 15, .mode = ON_WALL, .x = 11200, .y = -1600, .z = 4850},
                {.entryId = 15, .mode = ON_WALL, .x = 8000, .y = -2400, .z = 0, .yaw = 2048},
                {.entryId = 15, .mode = ON_WALL, .x = 11000, .y = -2200, .z = 0, .yaw = 2048},
                {.entryId = 6, .mode = STAYS_DOWN, .x = 21300, .z = 3700, .yaw = 3072}});
// The variants share this one list. Their placements use entry ids 1, 6, 15, 23 and 56, and an
// actor with a new id needs a row here as well as its placement.
auto _gResources = resources(
    {DESERT_CHASER,
     ZEBRA_STALKER,
     MIND_SUCKLER,
     {.entryId = 23, .fileNumber = 23, .fileGroupIndex = 1, .taskTable = gActor202300RookGolemTasks},
     {.entryId = 56, .fileNumber = 56, .taskTable = gActor105600PawnGolemTasks}});
constexpr AreaVariant _variant(AreaPlacement* placements) {
    return {placements, _gResources};
}

} // namespace

// Touches one batch in view 7 alone, and the value is passed on as it is: 1 hides, 0 shows.
void saltreachNightJunkYardSetEventSpriteBatchHidden(u8 isHidden) {
    constexpr s32 VIEW_BACK = 7, BATCH = 5;
    sceneHideSprite(VIEW_BACK, BATCH, isHidden);
}

ROOM_LOGIC(saltreachNightJunkYardRoomTask, _gRoom);

ROOM_EFFECTS(saltreachNightJunkYardDrawGlowsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachNightJunkYardAreaVariants, {1, _variant(_gFallingStalkerPlacements)},
              {2, _variant(_gSucklerAndChaserPlacements)}, {4, _variant(_gThreeStalkerPlacements)},
              {7, _variant(_gGolemPlacements)}, {21, _variant(_gSucklerAndStalkerPlacements)});
