// The observatory between the forked road and the promenade. The first time from each side a ride brings her
// here, and in the room's second state bats wait under the roof.
#include "gameplay/areas/room.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scenes/room_quiet.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/ride.h"
#include "rooms/kit/scenes/script_scene.h"
#include "shared/clips/clip_list.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"
#include "shared/scene/scene_task.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

#include <algorithm>

namespace {

// --- The rides that bring her

constexpr u8 WARP_FROM_PROMENADE = 3, WARP_FROM_FORKED_ROAD = 4;

SVECTOR _gForkedRoadArrivalPlayerPath[300], _gPromenadeArrivalPlayerPath[300];
PadScriptCmd gMeridaneObservatoryForkedRoadArrivalVibrationCommands[6],
    gMeridaneObservatoryPromenadeArrivalVibrationCommands[6];
PadScriptVibrationSegment gMeridaneObservatoryForkedRoadArrivalVibrationSegments[2],
    gMeridaneObservatoryPromenadeArrivalVibrationSegments[2];
CY_ARRAY("rooms/meridane/observatory/forked_road_arrival_player_path", _gForkedRoadArrivalPlayerPath);
CY_ARRAY("rooms/meridane/observatory/promenade_arrival_player_path", _gPromenadeArrivalPlayerPath);
ROOM_TABLE("meridane_observatory", gMeridaneObservatoryForkedRoadArrivalVibrationCommands);
ROOM_TABLE("meridane_observatory", gMeridaneObservatoryPromenadeArrivalVibrationCommands);
ROOM_TABLE("meridane_observatory", gMeridaneObservatoryForkedRoadArrivalVibrationSegments);
ROOM_TABLE("meridane_observatory", gMeridaneObservatoryPromenadeArrivalVibrationSegments);

// At one point a frame from 168 on, frame 62 falls on point 230, well inside the path's 300. Keep
// that sum below the path's length when changing either number.
constexpr RoomRide _gFromForkedRoad = {
    .path = _gForkedRoadArrivalPlayerPath,
    .firstPoint = 168,
    .pointsAFrame = 1,
    .lastFrame = 62,
    .end = {-2408, -2989, -1748, 0},
    .endYaw = 1024,
    .endView = 2,
    .shakes = gMeridaneObservatoryForkedRoadArrivalVibrationCommands,
    .shakeSegments = gMeridaneObservatoryForkedRoadArrivalVibrationSegments,
};
constexpr RoomRide _gFromPromenade = {
    .path = _gPromenadeArrivalPlayerPath,
    .firstPoint = 168,
    .pointsAFrame = 1,
    .zOffset = 200,
    .lastFrame = 62,
    .end = {-2296, -2989, -10550, 0},
    .endYaw = 1024,
    .endView = 4,
    .shakes = gMeridaneObservatoryPromenadeArrivalVibrationCommands,
    .shakeSegments = gMeridaneObservatoryPromenadeArrivalVibrationSegments,
};
// It outlives the room's task, so _start has to clear it; left set, it would keep the next visit
// from having its ride.
bool _gHasArrived;

// Called on each update, but it acts only on the first. The mark is set before the warp is looked
// at, so coming in by another way uses up the chance too. Whether a ride was seen before isn't
// asked here; the warp alone decides.
void _arrive(Task*) {
    if (_gHasArrived) {
        return;
    }
    _gHasArrived = true;
    const u8 warp = gGameSession->location.warp;
    if (warp == WARP_FROM_PROMENADE) {
        roomRideStart(_gFromPromenade);
    } else if (warp == WARP_FROM_FORKED_ROAD) {
        roomRideStart(_gFromForkedRoad);
    }
}

// --- The bats

constexpr u8 ROOM_WITH_BATS = 2, ROOM_AFTER_BATS = 1;
// Shared through actor03700Wave. This source writes BATS_WAIT and BATS_COME but only reads
// BATS_ARE_HERE, which has to be written elsewhere.
enum Wave : u8 { BATS_COME, BATS_WAIT, BATS_ARE_HERE };

CLIP_LIST(_gPlayerClips, "meridane_observatory", KESRA_PARTS, gSaltreachTrailerCoachPlayerEvent58Clip);
constinit SceneClips _gPlayerAnimationSets(_gPlayerClips);
constexpr s32 CLIP_LOOKS_UP = 1;

bool _areBatsAhead() {
    return gGameSession->location.roomState == ROOM_WITH_BATS &&
           !gameFlagGetNibble(GAME_FLAG_MERIDANE_OBSERVATORY_BAT_AMBUSH_SEEN);
}

// The order counts: _ambush moves on by adding 1.
enum AmbushStep : s32 { AMBUSH_BEGINS, AMBUSH_AWAITS_BATS, AMBUSH_IS_ON, AMBUSH_IS_OVER };

/// Gives the next step, or the same one to wait.
s32 _ambush(Task* task) {
    constexpr s32 FRAMES = 300; // without a bat that has a part in the scene
    u8& wave = gSceneCombatState.actor03700Wave;
    const s32 here = task->state, next = here + 1;
    switch (here) {
    case AMBUSH_BEGINS:
        if (!roomIsQuiet()) {
            return here;
        }
        scenePlayerPlays(_gPlayerAnimationSets, CLIP_LOOKS_UP);
        // Ends the BATS_WAIT that _start wrote, once the room is quiet and she looks up.
        wave = BATS_COME;
        return next;
    case AMBUSH_AWAITS_BATS:
        // Waits while the bats are still on their way and something counts in battleRefs. With
        // battleRefs at 0 it goes on at once, without counting. Otherwise killCountdown counts up,
        // whatever its name says: from 0, calls 1 to 299 wait and the 300th goes on, so bats that
        // never report can't hold her for good.
        if (wave != BATS_ARE_HERE && gSceneCombatState.battleRefs && ++task->killCountdown < FRAMES) {
            return here;
        }
        // Without anyone to fight the battle is left out, but the step still moves on, or she
        // would never be freed.
        if (gSceneCombatState.battleRefs) {
            sceneEngageBattle();
        }
        return next;
    // Reached with AMBUSH_IS_ON; AMBUSH_IS_OVER is caught by _scriptedBattleTask and never gets
    // here.
    default:
        scenePlayerStands(0);
        roomSetState(ROOM_AFTER_BATS, true);
        return AMBUSH_IS_OVER;
    }
}

// The state that _ambush gives is kept for the next call, so returning the same step means
// waiting. The end is handled one call after the last step, and this is the one place in the
// ambush that tells her the scripted part is over; killing the task sooner would skip that.
void _scriptedBattleTask(Task* task) {
    if (task->state == AMBUSH_IS_OVER) {
        tellHeroine(GAME_ACTOR_MESSAGE_END_SCRIPTED);
        taskKill(task);
    } else {
        task->state = _ambush(task);
    }
}
TaskDesc _gAmbushTaskDesc = taskRow(TASK_PRIORITY_PROP, _scriptedBattleTask);

// --- Messages

/// Each ride is taken once; then there are the stairs.
void _leaveForForkedRoad(RoomEventMsg& reply) {
    constexpr u8 STAIRS = 5, ESCALATOR_RUNS = 2;
    constexpr s32 LEFT_LOCK = 1;
    // With the ride unseen and possible, the warp the door asked for stays; otherwise she takes
    // the stairs, warp 5.
    if (!roomRideIsPossible() || gameFlagGetNibble(GAME_FLAG_MERIDANE_OBSERVATORY_FORKED_ROAD_RIDE_SEEN)) {
        reply.warp = STAIRS;
    }
    // Set even if no ride was possible, so a first passage by the stairs uses the ride up.
    gameFlagSetNibble(GAME_FLAG_MERIDANE_OBSERVATORY_FORKED_ROAD_RIDE_SEEN, 1);
    // Tests only the lowest bit: keys 1 or 3 give room state 2, while keys 2 leave the state that
    // was asked for.
    if (gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS) & LEFT_LOCK) {
        reply.roomState = ESCALATOR_RUNS;
    }
}

void _leaveForPromenade(RoomEventMsg& reply) {
    constexpr u8 STAIRS = 1;
    constexpr s32 ROUTE_OBSERVATORY = 3, ROUTE_PROMENADE = 4;
    // Has to be read before the progress moves from 3 to 4 below, or the first time would never be
    // recognised.
    const bool isFirstTime =
        gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS) == ROUTE_OBSERVATORY;
    if (isFirstTime) {
        gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, ROUTE_PROMENADE);
    }
    if (!isFirstTime || !roomRideIsPossible()) {
        reply.warp = STAIRS;
    }
    // Unlike the way to the forked road, this always replaces the room state that was asked for.
    reply.roomState = gameFlagGetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS) ? 2 : 1;
}

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    reply = request;
    // Both helpers write story flags, so a mere query must not reach them; it gets its own request
    // back.
    if (!request.queryOnly && request.areaId == area::MeridaneForkedRoad) {
        _leaveForForkedRoad(reply);
    } else if (!request.queryOnly && request.areaId == area::MeridanePromenade) {
        _leaveForPromenade(reply);
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

s32 _act(const DirectionActionRequest& action) {
    constexpr u8 ACTION_AMBUSH = 1;
    if (action.actionId == ACTION_AMBUSH && _areBatsAhead()) {
        // Set before the ambush starts: the room state stays 2 until its last step, so without the
        // flag a second touch of the trigger would spawn a second ambush.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_OBSERVATORY_BAT_AMBUSH_SEEN, 1);
        roomChildSpawn(_gAmbushTaskDesc, 0, 0);
    }
    return 0;
}

void _start(Task*) {
    _gHasArrived = false;
    if (_areBatsAhead()) {
        gSceneCombatState.actor03700Wave = BATS_WAIT;
    }
}

// The four share their state through the globals above: start resets the arrival and holds the
// bats, update starts the ride, and action sets off the ambush.
constexpr RoomLogic _gRoom = {
    .doors = onMessage<_resolveDoor>, .action = onMessage<_act>, .start = _start, .update = _arrive};

// --- Its lamps, which the disc places

constexpr s32 LAMPS = 8;
// Anchor and mask of a lamp share an index, so the two tables have to stay in the same order.
SVECTOR _gMeridaneObservatoryLensFlareAnchors[LAMPS];
u16 _gMeridaneObservatoryLensFlareViewMasks[LAMPS]; // the lowest bit is view 0
ROOM_TABLE("meridane_observatory", _gMeridaneObservatoryLensFlareAnchors);
ROOM_TABLE("meridane_observatory", _gMeridaneObservatoryLensFlareViewMasks);

constexpr EffectStrip FLARE = {704, 0, 160, 32, 32, 1, 1};
constexpr EffectCell _gFlares[] = {effectCell(FLARE, 0, 0x43CE, BLEND_ADD),
                                   effectCell(FLARE, 0, 0x43CF, BLEND_ADD)}; // they take turns

void _drawFlare(const SVECTOR& anchor) {
    constexpr s32 HALF_SIDE = 23808, NEARER = 64, NEAREST = 80;
    EffectPoint centre;
    if (effectProject(gGfxViewCoord.workm, &anchor, &centre)) {
        // The clamp comes before the subtraction, so the depth is at least 80 - 64 = 16 and the
        // division below can't meet zero. At that distance the half side is 23808 / 16 = 1488; a
        // lamp at depth 1000 gets 23808 / 936 = 25.
        centre.depth = std::max(centre.depth, NEAREST) - NEARER;
        effectAddUprightSprite(centre, HALF_SIDE / centre.depth, _gFlares[gDisplayState.animFrame & 1],
                               nullptr);
    }
}

void _drawFlares(Task*) {
    if (gRoomEffectState->effectControl >= ROOM_EFFECT_CONTROL_CANCEL_MIN) {
        return;
    }
    // Once for all lamps, and before the loop, since _drawFlare projects through the matrix in
    // this coord.
    actorRenderComposeCoord(&gGfxViewCoord);
    for (s32 i = 0; i != LAMPS; i++) {
        // The shift binds before the &. Mask 6 is binary 110: index 1 leaves 3, whose lowest bit
        // is set, so the lamp is drawn; index 0 leaves 6 and it isn't.
        if (_gMeridaneObservatoryLensFlareViewMasks[i] >> viewGetMappedIndex() & 1) {
            _drawFlare(_gMeridaneObservatoryLensFlareAnchors[i]);
        }
    }
}
constexpr RoomEffects _gEffects = {.update = _drawFlares};

} // namespace

ROOM_LOGIC(meridaneObservatoryRoomTask, _gRoom);

ROOM_EFFECTS(meridaneObservatoryLensFlareEmitterTask, _gEffects);
