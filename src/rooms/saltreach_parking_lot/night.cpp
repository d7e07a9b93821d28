// The car park by night. Something rustles behind the fence, and then scavengers climb in from all sides.
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/desert_waves.h"
#include "rooms/saltreach_parking_lot/parking_lot.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachNightParkingLot
#define ROOM_MODULE "saltreach_night_parking_lot"
#define ROOM_MESH "04128"
// The header leaves the states to whoever includes it. By night there are two, which share the
// same tables.
#define ROOM_STATES(same) same, same
#define ROOM_THINGS 2 // As by day
#include "rooms/saltreach_parking_lot/lot_tables.h"

namespace {

// The variant has to match the row of _gScavengerPlacements at the end. Both _act and _start ask
// for it before they send any scavengers.
constexpr u8 VARIANT_SCAVENGERS = 3, ACTION_SCAVENGERS = 1;

// --- Who is here, by variant

auto _gMothPlacements = placements({
    {.entryId = 8, .x = 5600, .y = -1700, .z = 2700},
    {.entryId = 8, .x = 2200, .y = -1500, .z = 1800},
    {.entryId = 8, .x = -900, .y = -1800, .z = 2600},
});
/// On the fence, the saloon's roof, a bin and a van
auto _gScavengerPlacements =
    placements({{.entryId = 16, .variant = 1, .mode = 1, .x = 8900, .y = -900, .z = 2300, .yaw = 3072},
                {.entryId = 16, .variant = 1, .mode = 2, .x = 6300, .y = -900, .z = -200, .yaw = 3500},
                {.entryId = 16, .variant = 1, .mode = 2, .x = 300, .y = -1000, .z = 100, .yaw = 3800},
                {.entryId = 16, .variant = 1, .mode = 2, .x = -2600, .y = -1400, .z = 3200, .yaw = 1600}});
// No height is given, so it is 0: these two start on the ground, unlike the moths and the
// scavengers, which have a negative y.
auto _gChaserPlacements = placements(
    {{.entryId = 1, .x = 5200, .z = 2400, .yaw = 3072}, {.entryId = 1, .x = 1200, .z = 900, .yaw = 3072}});
// Stands at the same place and yaw as the knight does by day.
auto _gBishopPlacements = placements({{.entryId = 39, .x = 7000, .z = 3000, .yaw = 3072}});

// --- The scavengers

constexpr s32 CAPTIONS_SCAVENGERS = 5;
// The scavengers are sent before the battle is engaged, and she is let go only after that, so she
// can't walk off before the fight has begun.
EvsCommand _gScavengerEntranceScript[] = {
    scriptCaptions(CAPTIONS_SCAVENGERS),
    scriptPlayerPlays(&gScriptRequest<PLAYER_ANIMATION_IDLE, 10>),
    scriptPause(),
    scriptPause(), // until she has read it: they don't wait
    scriptRun(sendScavengers, SCAVENGERS_COME),
    scriptRun(sceneEngageBattle),
    scriptWait(3),
    scriptLetGo(),
    scriptEnd(),
};

s32 _act(const DirectionActionRequest& action) {
    // All three must hold: the right action, the variant that has scavengers placed, and an
    // entrance not yet seen. Without the variant the script would send actors that aren't here.
    if (action.actionId == ACTION_SCAVENGERS && gGameSession->location.variant == VARIANT_SCAVENGERS &&
        !gameFlagGetNibble(GAME_FLAG_NIGHT_PARKING_LOT_SCAVENGERS_SEEN)) {
        // Set as the entrance starts, so that the same action can't start it twice. From then on
        // _start takes over whenever the room is entered.
        gameFlagSetNibble(GAME_FLAG_NIGHT_PARKING_LOT_SCAVENGERS_SEEN, 1);
        // Comes before the script starts; the script's scriptLetGo() is the counterpart that frees
        // her again.
        playerActorSetScriptedControl(0);
        evsStartScript(_gScavengerEntranceScript, EVENT_SCRIPT_HUD_KEEP);
    }
    return 0;
}

// --- The room's task

void _start(Task*) {
    // For coming back after the entrance: the scavengers are sent as already here, without
    // captions or script. While the flag is still 0 nothing is sent, and they wait for the action.
    if (gGameSession->location.variant == VARIANT_SCAVENGERS &&
        gameFlagGetNibble(GAME_FLAG_NIGHT_PARKING_LOT_SCAVENGERS_SEEN)) {
        sendScavengers(SCAVENGERS_ARE_HERE);
    }
}

constexpr RoomCaption _gCaptions[] = {{.command = 4}};
// Doors and sounds are answered by the same functions as by day; action, command and start are
// there only by night.
constexpr RoomLogic _gRoom = {.doors = onMessage<parking_lot::resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<sayCaption<_gCaptions>>,
                              .sound = onMessage<parking_lot::cue>,
                              .start = _start};

// --- Its lamps: bulbs under the balcony, a tube over the toilet's door, lanterns

constexpr SVECTOR _gGlowPoints[] = {
    {-3300, -2620, 3640, 0}, {-200, -2620, 3640, 0}, {4450, -2620, 3640, 0},
    {8500, -2300, 3420, 0},  {4900, -2480, 4340, 0}, {6300, -2480, 4340, 0},
    {300, -3510, 2150, 0},   {6820, -2500, 3440, 0}, {9150, -2300, 900, 0},
};
// A bulb has the scale 768 unless a row says otherwise.
constexpr GlowRow _bulb(u8 point, ViewSet views, s16 scale = 768) {
    return {.views = views, .shape = GLOW_CLIPPED_FLARE, .point = point, .scale = scale};
}
// The numbers are positions in _gGlowPoints. A lamp may have two rows if it should look different:
// point 2 has the scale 816 in view 2 but 768 in view 5. View 2 has five lamps in all: the bulbs
// 0, 1 and 2 and the lanterns at 6 and 7.
constexpr GlowRow _gLamps[] = {
    _bulb(0, viewSet(2)),
    _bulb(1, viewSet(2)),
    _bulb(2, viewSet(2), 816),
    _bulb(2, viewSet(5)),
    _bulb(3, viewSet(5, 6)),
    {.view = 4, .shape = GLOW_GREY_CAPSULE, .point = 4, .scale = 384},
    houseLantern(viewSet(2, 3, 4), 6),
    houseLantern(viewSet(2, 4, 5), 7),
    houseLantern(viewSet(5), 8),
};
// The dust is in the same views as by day; the glows are added to it.
constexpr RoomEffects _gEffects = {.dustViews = parking_lot::DUST_VIEWS,
                                   .glows = _gLamps,
                                   .points = _gGlowPoints,
                                   .glowViews = GLOWS_BY_VIEW_NUMBER};

} // namespace

ROOM_LOGIC(saltreachNightParkingLotRoomTask, _gRoom);

// Registered apart from the room's logic, so the lamps can be changed without touching doors,
// action or start.
ROOM_EFFECTS(saltreachNightParkingLotDrawGlowsTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachNightParkingLotAreaVariants, {2, _gMothPlacements, gFilesOf<TOWN_MOTH>},
              {3, _gScavengerPlacements, gFilesOf<SCAVENGER>},
              {4, _gChaserPlacements, gFilesOf<DESERT_CHASER>}, {7, _gBishopPlacements, gFilesOf<BISHOP>});
