// The training room: a hall whose doors open only from outside, where the last stinger is fought.
#include "rooms/shelter_b6_training_room/training_room.h"

#include "actors/bosses.h"
#include "actors/park_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/who_is_there.h"
#include "shared/kit/creature_messages.h"
#include "shared/scene/picture_mask.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"

using namespace training_room;

// --- Its tables

#define ROOM_NAME ShelterB6TrainingRoom
// These macros describe the room to room_tables.h, so they must be defined before it is included.
#define ROOM_MODULE "shelter_b6_training_room"
#define ROOM_MESH "1"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 3
#define ROOM_ACTION_TRIGGERS 9
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 8
#define ROOM_VIEWS(view) view(1) view(2) view(3, 200, 12) view(4) view(5) view(6) view(7, 200, 12) view(8)
#define ROOM_WAYS_IN 1
#define ROOM_THINGS 4 // Medicine and rounds
#include "rooms/kit/room_tables.h"

namespace {

// --- Who is here

auto _gPlacements = placements({
    {.entryId = 50, .x = 3250, .z = 9500, .yaw = 3072},
    {.entryId = 104, .x = 2850, .z = 8050, .yaw = 3868},
    {.entryId = 51, .x = 2500, .z = 7750, .yaw = 2048},
    {.entryId = 52, .mode = 3},
    {.entryId = 60, .mode = 1, .x = 4100, .z = 9000, .yaw = 2250},
});
// The five entries match the placements by entryId. Entries 50 and 104 share file 507, and 52 and
// 60 share file 52; they differ in their task tables. Whoever is added to one list needs an entry
// in the other.
auto _gVariant1Resources = resources(
    {{.entryId = 50,
      .fileNumber = 507,
      .fileGroupIndex = 2,
      .taskTable = &gActor350700MaskedYrelReverseWalkTaskDesc},
     {.entryId = 51, .fileNumber = 51, .taskTable = gActor105100TaskDescriptors},
     {.entryId = 52, .fileNumber = 52, .fileGroupIndex = 1, .taskTable = gActor205200ControllerPartTasks},
     {.entryId = 60, .fileNumber = 52, .fileGroupIndex = 1, .taskTable = &gActor205200BodyTaskDesc},
     {.entryId = 104,
      .fileNumber = 507,
      .fileGroupIndex = 2,
      .taskTable = gActor350700DarroCalderTaskDescriptors}});

// --- Messages

/// The board of gauges, and the two machines.
constexpr RoomCaption _gInBattle[] = {
    {.command = 4, .caption = 7, .flag = GAME_FLAG_B6_CORRIDOR_YREL_PART_2_DOWN}, {.command = 4},
    {.command = 5, .caption = 7, .flag = GAME_FLAG_TRAINING_ROOM_PART_0_DOWN},    {.command = 5},
    {.command = 6, .caption = 8, .flag = GAME_FLAG_TRAINING_ROOM_PART_1_DOWN},    {.command = 6},
};
// In both tables a command's row with a flag stands before its row without one; keep that order
// when adding rows. At rest the two machines have no flag, so their captions no longer depend on
// which of them was broken.
constexpr RoomCaption _gAtRest[] = {
    {.command = 4, .caption = 7, .flag = GAME_FLAG_B6_CORRIDOR_YREL_PART_2_DOWN},
    {.command = 4, .caption = 10},
    {.command = 5, .caption = 7},
    {.command = 6, .caption = 8},
};

// The phases run one way during a visit: _endFight sets the second, _update the third, and _start
// goes back to the first.
enum DefeatDeparturePhase : s32 { NOTHING_PLAYED, DEFEAT_PLAYED, DEPARTURE_PLAYED };
DefeatDeparturePhase _gDefeatDeparturePhase;

/// The stinger is dead. Machines that still stand would keep the battle on.
s32 _endFight() {
    // Static, because the message carries its address, which then stays valid after this function
    // returns.
    static constexpr ActorCommand STOP = {.context = {.bytes = {STAGE_VERDANCE, area::ShelterB6Corridor}},
                                          .command = 1};
    playDefeat();
    taskMessageDispatch(sceneFindPlacedActor(MACHINES), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&STOP),
                        0);
    // The departure isn't played here, since the defeat scene has only just been started; this
    // phase leaves it to _update.
    _gDefeatDeparturePhase = DEFEAT_PLAYED;
    return 0;
}

void _start(Task*) {
    constexpr u8 BATTLE_MUSIC = 10;
    gStageCountdownMusicEntry = BATTLE_MUSIC;
    pictureMaskStart();                                   // the machines bend the picture
    gameFlagSetNibble(GAME_FLAG_COMPANION_3_SCHEDULE, 1); // Yrel comes along from the nursery on
    // These two have their places from the start but are hidden, so that they aren't seen during
    // the fight.
    for (const s32 who : {YREL_WHO_LEAVES, DARRO}) {
        sceneSetPlacedActorDrawMode(who, ACTOR_DRAW_HIDE);
    }
    // The phase is a global and outlives a visit, so it has to be reset on entering; otherwise a
    // later visit would start with an old phase.
    _gDefeatDeparturePhase = NOTHING_PLAYED;
}

void _update(Task*) {
    constexpr u8 VARIANT_FIGHT = 1;
    pictureMaskKeep();
    // The departure waits until no event is running, so it follows the defeat scene instead of
    // cutting into it. It belongs to the fight's variant alone, and the phase set below makes it
    // play once.
    if (_gDefeatDeparturePhase == DEFEAT_PLAYED && !gGameSession->eventState &&
        gGameSession->location.variant == VARIANT_FIGHT) {
        playDeparture();
        _gDefeatDeparturePhase = DEPARTURE_PLAYED;
    }
}

// _endFight takes no arguments, so an actor event that gets here ends the fight whoever sent it.
// Captions get both tables, one for battle and one for rest.
constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInVerdance>>,
                              .command = onMessage<sayCaption<_gInBattle, _gAtRest>>,
                              .actorEvent = onMessage<_endFight>,
                              .start = _start,
                              .update = _update};

// --- Lamps under the ceiling, a tube on either wall, and the lights of the board

constexpr SVECTOR _gEffectPositions[] = {
    {260, -1440, 10300, 0},  {565, -1405, 10300, 0},  {910, -1470, 10300, 0},  {910, -1240, 10300, 0},
    {1180, -1470, 10300, 0}, {1180, -1240, 10300, 0}, {1765, -1440, 10300, 0}, {2065, -1410, 10300, 0},
    {4950, -2250, 9750, 0},  {4950, -2250, 9250, 0},  {50, -2250, 1750, 0},    {50, -2250, 1250, 0},
    {350, -4400, 9750, 0},   {350, -4400, 7750, 0},   {350, -4400, 6250, 0},   {350, -4400, 4250, 0},
    {350, -4400, 2750, 0},   {350, -4400, 750, 0},    {4650, -4400, 9750, 0},  {4650, -4400, 7750, 0},
    {4650, -4400, 6250, 0},  {4650, -4400, 4250, 0},  {4650, -4400, 2750, 0},  {4650, -4400, 750, 0},
};
// A tube's row names the first of two neighbouring points that lie 500 apart in z: 8 stands for 8
// and 9, 10 for 10 and 11. Keep such a pair together in the list of positions.
constexpr GlowRow _tube(u8 point, ViewSet views) {
    return {.views = views, .shape = GLOW_CAPSULE, .point = point, .scale = 384, .color = 0x210};
}
constexpr GlowRow _lamp(u8 point, ViewSet views) {
    return {.views = views, .shape = GLOW_DISC, .point = point, .scale = 640, .color = 0x444};
}
// The views come before the colour, so a light with its own colour must spell out the default
// views too, as point 6 does.
constexpr GlowRow _light(u8 point, s16 scale, ViewSet views = viewSet(3, 4, 5, 6, 8), u16 color = 0x044) {
    return {.views = views, .shape = GLOW_DISC, .point = point, .scale = scale, .color = color};
}
// Rows refer to positions by index: 0 to 7 are on the board, 8 to 11 on the walls, 12 to 23 under
// the ceiling. Inserting a position in the middle shifts all later numbers used here.
constexpr GlowRow _gGlows[] = {
    _tube(10, viewSet(2, 3, 7)),
    _tube(8, viewSet(3, 4, 5)),
    _lamp(12, viewSet(3, 4)),
    _lamp(13, viewSet(3, 4)),
    _lamp(14, viewSet(3, 4)),
    _lamp(15, viewSet(3)),
    _lamp(16, viewSet(3)),
    _lamp(17, viewSet(7)),
    _lamp(18, viewSet(3, 4)),
    _lamp(19, viewSet(3, 4)),
    _lamp(20, viewSet(3, 4)),
    _lamp(21, viewSet(3)),
    _lamp(22, viewSet(3)),
    _lamp(23, viewSet(7)),
    _light(0, 384, viewSet(3, 4, 5, 6)),
    _light(1, 512, viewSet(3, 4, 5, 6)),
    _light(2, 256),
    _light(3, 256),
    _light(4, 256),
    _light(5, 256),
    _light(6, 384, viewSet(3, 4, 5, 6, 8), 0x600),
    _light(7, 512),
};

// Every segment of every band gets its own phase from 0 to 255, so the fire doesn't look alike all
// the way round. They are drawn when the effects start and stay the same for later bursts.
void _drawPhases(Task*) {
    for (auto& band : gRingTexturePhases) {
        for (s16& phase : band) {
            phase = static_cast<s16>(randomNext() & 255);
        }
    }
}
// _drawPhases is hooked in as the start, so that the phases are there before a charge can burst.
constexpr RoomEffects _gEffects = {.glows = _gGlows, .points = _gEffectPositions, .start = _drawPhases};

} // namespace

// Defined outside the unnamed namespace because the ring bands read it from another source file.
// It is all zeros until _drawPhases has run.
s16 training_room::gRingTexturePhases[RING_BANDS][BAND_SEGMENTS];

// Logic and glows are two separate tasks; the phases are filled by the one for the glows, not by
// this one.
ROOM_LOGIC(shelterB6TrainingRoomRoomTask, _gRoom);

ROOM_EFFECTS(shelterB6TrainingRoomGlowTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gShelterB6TrainingRoomAreaVariants, {1, _gPlacements, _gVariant1Resources});
