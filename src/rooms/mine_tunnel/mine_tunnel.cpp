// The tunnel between the mine's entrance and its gorge. Half way scavengers come out of the rock all around
// her.
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "port/assets/assets.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/mine_lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/desert_waves.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/shelter/shelter_rooms.h"

#include <iterator>

// --- Its tables

#define ROOM_NAME MineTunnel
// The ROOM_ macros down to the views are the input of room_tables.h and must be defined before it
// is included.
#define ROOM_MODULE "mine_tunnel"
#define ROOM_MESH "012AC"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 8
#define ROOM_FLOOR_CLASS 1
#define ROOM_POINT_LIGHTS 6
#define ROOM_VIEWS(view) view(1) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9)
#include "rooms/kit/room_tables.h"

namespace {

// The ambush belongs to variant 1 alone, the one whose scavengers are placed in their burrows.
constexpr u8 VARIANT_AMBUSH = 1, ACTION_AMBUSH = 1;

// --- Who is here, by variant

/// In their burrows: two lie where nobody could stand.
auto _gAmbushPlacements =
    placements({{.entryId = 16, .variant = 1, .mode = 1, .x = 11500, .y = -900, .z = 3600, .yaw = 2300},
                {.entryId = 16, .variant = 1, .mode = 1, .x = 10600, .y = -900, .z = 400, .yaw = 300},
                {.entryId = 16, .mode = 2, .x = 14700, .z = 3400, .yaw = 2300},
                {.entryId = 16, .mode = 2, .x = 13700, .z = 600, .yaw = 300},
                {.entryId = 16, .mode = 2, .x = 9500, .z = 3400, .yaw = 1500}});
// One every 2500 units, from x = 12600 down to 2600, on alternating sides of the tunnel. They have
// the yaw with which she herself arrives from the gorge at x = 500.
auto _gScavengerPlacements = placements({
    {.entryId = 16, .x = 12600, .z = 2700, .yaw = 1024},
    {.entryId = 16, .x = 10100, .z = 1200, .yaw = 1024},
    {.entryId = 16, .x = 7600, .z = 2800, .yaw = 1024},
    {.entryId = 16, .x = 5100, .z = 1300, .yaw = 1024},
    {.entryId = 16, .x = 2600, .z = 2400, .yaw = 1024},
});
// Three scorpions shared by variants 3, 4 and 11. It is a macro because the rows have to appear
// inside the braces of each placements list, next to the others. Whoever moves one moves it in all
// three variants.
#define SCORPIONS                                                                                            \
    {.entryId = 25, .x = 11900, .z = 2600, .yaw = 1024}, {.entryId = 25, .x = 7700, .z = 1200, .yaw = 1024}, \
    {                                                                                                        \
        .entryId = 25, .x = 3400, .z = 2700, .yaw = 1024                                                     \
    }
// Negative y is up, so the bats hang at 1800 and 1900 above the floor, alternately, and near one
// side and then the other.
auto _gScorpionAndBatPlacements =
    placements({SCORPIONS,
                {.entryId = 37, .x = 13100, .y = -1900, .z = 1500, .yaw = 1024},
                {.entryId = 37, .x = 11200, .y = -1800, .z = 3000, .yaw = 1024},
                {.entryId = 37, .x = 9700, .y = -1900, .z = 1100, .yaw = 1024},
                {.entryId = 37, .x = 8100, .y = -1800, .z = 2700, .yaw = 1024},
                {.entryId = 37, .x = 6300, .y = -1900, .z = 1700, .yaw = 1024},
                {.entryId = 37, .x = 4600, .y = -1800, .z = 2900, .yaw = 1024},
                {.entryId = 37, .x = 2500, .y = -1900, .z = 1400, .yaw = 1024}});
// Fewer bats for variant 11, which otherwise needs the same files as variant 3.
auto _gScorpionAndThreeBatPlacements =
    placements({SCORPIONS,
                {.entryId = 37, .x = 12300, .y = -1900, .z = 1300, .yaw = 1024},
                {.entryId = 37, .x = 7900, .y = -1800, .z = 2600, .yaw = 1024},
                {.entryId = 37, .x = 4100, .y = -1900, .z = 1600, .yaw = 1024}});
// Those at z = 3600 and those at z = 400 are on opposite sides of the tunnel, hence the opposite
// yaws 0 and 2048.
auto _gScorpionAndSucklerPlacements =
    placements({SCORPIONS,
                {.entryId = 15, .x = 13900, .y = -1600, .z = 3600, .yaw = 0},
                {.entryId = 15, .x = 10300, .y = -1500, .z = 400, .yaw = 2048},
                {.entryId = 15, .x = 6100, .y = -1600, .z = 3600, .yaw = 0},
                {.entryId = 15, .x = 2900, .y = -1500, .z = 400, .yaw = 2048}});
#undef SCORPIONS

// --- The ambush

CY_CLIP_FLAT("mine_tunnel_animation_009DC", _gLooksRoundClip, KESRA_PARTS);
const AnimationSet* _gEncounterClips[] = {&_gLooksRoundClip, nullptr};
// std::size counts the null entry as well, so the request covers two entries though only the first
// has a clip.
constexpr AnimationBankCopyRequest _gEncounterClipBank = {_gEncounterClips, std::size(_gEncounterClips)};
// The number by which the script plays _gLooksRoundClip. It holds only once scriptAddClips has
// added the bank to the player.
constexpr s32 CLIP_LOOKS_ROUND = 47; // the first of them
constexpr s32 LET_GO_FIGHTING = 2;

// The order matters. Her clips are added before scriptPlayerPlays names one, and the scavengers
// are sent before she looks round. The battle is engaged while she is still held, and a step later
// scriptLetGo gives back the control that _act took from her.
EvsCommand _gEncounterScript[] = {
    scriptCaptions(1),
    scriptAddClips(GAME_TASK_SLOT_PLAYER, &_gEncounterClipBank),
    scriptRun(sendScavengers, SCAVENGERS_COME),
    scriptPause(),
    scriptPlayerPlays(&gScriptRequest<CLIP_LOOKS_ROUND, 0, true>),
    scriptPause(),
    scriptRun(sceneEngageBattle),
    scriptWait(1),
    scriptLetGo(GAME_TASK_SLOT_PLAYER, LET_GO_FIGHTING),
    scriptWait(3),
    scriptEnd(),
};

// Starts the ambush if three things hold: the trigger is the right one, the variant is the one
// with the burrows, and the flag is still 0. A flag of 1 or 2 stops it equally. The result is 0 in
// either case.
s32 _act(const DirectionActionRequest& request) {
    if (request.actionId == ACTION_AMBUSH && gGameSession->location.variant == VARIANT_AMBUSH &&
        !gameFlagGetNibble(GAME_FLAG_MINE_TUNNEL_EVENT_SEEN)) {
        // Set before the script starts, so that a second request from the same trigger finds the
        // ambush already spent.
        gameFlagSetNibble(GAME_FLAG_MINE_TUNNEL_EVENT_SEEN, 1);
        // She mustn't walk on while the script runs; its scriptLetGo row is what ends this.
        playerActorSetScriptedControl(0);
        evsStartScript(_gEncounterScript, EVENT_SCRIPT_HUD_KEEP);
    }
    return 0;
}

// --- The room's task

constexpr RoomCaption _gCaptions[] = {
    {.command = 2, .caption = 3, .flag = GAME_FLAG_MINE_SECRET_PASSAGE_PROGRESS, .flagFrom = 2},
    {.command = 2},
};

void _start(Task*) {
    // After the ambush this variant still places its scavengers in the burrows, so on a later
    // visit they have to be put straight into the tunnel. Here the flag must be exactly 1, while
    // _act accepts only 0: with 2, neither of them sends anybody.
    if (gGameSession->location.variant == VARIANT_AMBUSH &&
        gameFlagGetNibble(GAME_FLAG_MINE_TUNNEL_EVENT_SEEN) == 1) {
        sendScavengers(SCAVENGERS_ARE_HERE);
    }
    gStageCountdownMusicEntry = 1;
}

// The rows of _gCaptions are tried in order. With a progress of 2, command 2 says caption 3; with
// 0 or 1 the first row doesn't apply, and the second, which names no caption, says the one with
// the command's own number, 2.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInShelter>>,
                              .action = onMessage<_act>,
                              .command = onMessage<sayCaption<_gCaptions>>,
                              .start = _start};

// --- Lanterns

constexpr SVECTOR _gFlarePoints[] = {
    {11650, -1730, 3690, 0}, {4690, -1700, 3570, 0}, {15320, -1740, 300, 0},
    {7870, -1660, 190, 0},   {1170, -1820, 400, 0},
};
// The first number is the index of the lantern's point above. View 3 shows all five, view 2 only
// the one at x = 15320, beside the entrance.
constexpr GlowRow _gFlares[] = {
    mineLamp(0, viewSet(3)),    mineLamp(1, viewSet(3, 5)), mineLamp(2, viewSet(2, 3, 4)),
    mineLamp(3, viewSet(3, 4)), mineLamp(4, viewSet(3, 5)),
};
constexpr RoomEffects _gEffects = {.dustViews = ALL_VIEWS, .glows = _gFlares, .points = _gFlarePoints};

} // namespace

// The task and the one below are named outside this file, so they can't go into the unnamed
// namespace.
ROOM_LOGIC(mineTunnelRoomTask, _gRoom);

ROOM_EFFECTS(mineTunnelDrawViewFlaresTask, _gEffects);

// --- What the stage's tables name

// From the entrance and the gorge
DirectionWarpEntry gMineTunnelWarpEntries[2] = {
    {.player = {.yaw = 3072, .x = 15600, .z = 1200},
     .companion = {.yaw = 3072, .x = 15600, .z = 1200},
     .arrivalSound = 0x54040002,
     .departureSound = 0x54040001,
     .initialView = 2},
    {.player = {.yaw = 1024, .x = 500, .z = 1630},
     .companion = {.yaw = 1024, .x = 500, .z = 1630},
     .arrivalSound = 0x54040004,
     .departureSound = 0x54040003,
     .initialView = 5},
};
CY_LOCATION_TABLE(gMineTunnelWarpEntries);
// Each row's files must cover everybody it places: entryId 16 is a scavenger, 25 a scorpion, 37 a
// bat and 15 a mind suckler. Row 1 has to remain the one with the burrows, as VARIANT_AMBUSH
// refers to it by number.
ROOM_VARIANTS(gMineTunnelAreaVariants, {1, _gAmbushPlacements, gFilesOf<SCAVENGER>},
              {2, _gScavengerPlacements, gFilesOf<SCAVENGER>},
              {3, _gScorpionAndBatPlacements, gFilesOf<SCORPION, BAT>},
              {4, _gScorpionAndSucklerPlacements, gFilesOf<SCORPION, MIND_SUCKLER>},
              {11, _gScorpionAndThreeBatPlacements, gFilesOf<SCORPION, BAT>});
