// The promenade along the water, between the observatory, the sanctuary and the bridge. A ride brings her
// from the observatory, and after the fight with the mossback a scene goes on.
#include "actors/beasts.h"
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/ride.h"
#include "rooms/kit/sounds.h"
#include "rooms/kit/views.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/riverside.h"
#include "stages/meridane/scene_records.h"

#define DISC_MODULE "meridane_promenade"
#define DISC_ROOM "MeridanePromenade"

namespace {

constexpr u8 WARP_STAIRS = 1;      // of the observatory
constexpr u8 WARP_FIRST_VISIT = 3; // of the sanctuary
constexpr u8 WARP_RIDE = 4;        // by which a ride arrives here

// _resolveDoor moves the route from 4 to 5 as she leaves for the observatory, which is what uses
// the ride up.
constexpr s32 ROUTE_RIDE_IS_DUE = 4, ROUTE_RIDE_TAKEN = 5;
// The nibble also takes values between these two. They count as neither, so the way over the
// bridge is open then, but not yet in its raised state.
constexpr s32 BRIDGE_CLOSED = 0, BRIDGE_RAISED = 3;

enum SceneEvent : s8 { SCENE_EVENT_SANCTUARY = 4, SCENE_EVENT_PROMENADE = 5, SCENE_EVENT_BRIDGE = 6 };

constexpr s32 COMMAND_LOOK = 5;
constexpr s32 THING_LOOKED_AT = 21;
constexpr s32 CAPTION_BRIDGE_CLOSED = 2, CAPTION_LOOK = 5, CAPTION_LOOK_AGAIN = 9;

constexpr RoomSound _gSounds[] = {
    {.cue = 10, .sound = 0x510B0009}, {.cue = 103, .sound = 0x510B000A}, // caption event 3 is over
};

// --- Who stands here, by variant. The last row of each is the end.

AreaResource _gVariant1Resources[2] = {{.taskTable = gActor301100Tasks}};
AreaResource _gVariant2Resources[3] = {{.taskTable = &gActor200700RatTaskDesc},
                                       {.taskTable = &gActor00700MothTaskDesc}};
AreaResource _gVariant3Resources[3] = {{.taskTable = gActor105500MaggotCaterpillarTasks},
                                       {.taskTable = &gActor00700MothTaskDesc}};
AreaResource _gVariant7Resources[2] = {{.taskTable = &gActor402200GolemTaskDesc}};
AreaResource _gVariant8Resources[3] = {{.taskTable = &gActor02600MaggotCaterpillarBodyTask},
                                       {.taskTable = &gActor00700MothTaskDesc}};
DISC_TABLE(Variant1Resources);
DISC_TABLE(Variant2Resources);
DISC_TABLE(Variant3Resources);
DISC_TABLE(Variant7Resources);
DISC_TABLE(Variant8Resources);

// --- The ride from the observatory

SVECTOR _gArrivalMoviePlayerPositions[300];
PadScriptCmd _gArrivalMovieVibrationCommands[6];
PadScriptVibrationSegment _gArrivalMovieVibrationSegments[2];
CY_ARRAY("rooms/meridane/promenade/arrival_player_path", _gArrivalMoviePlayerPositions);
DISC_TABLE(ArrivalMovieVibrationCommands);
DISC_TABLE(ArrivalMovieVibrationSegments);

// The step of -1 reads the path backwards from point 69. After 64 frames that is point 5, so the
// index stays above zero; a later last frame needs a later first point. The yaw of 3072, at 4096
// to a full turn, is three quarters of a turn.
constexpr RoomRide _gArrival = {
    .path = _gArrivalMoviePlayerPositions,
    .firstPoint = 69,
    .pointsAFrame = -1,
    .zOffset = -200,
    .lastFrame = 64,
    .end = {642, 41, 0, 0},
    .endYaw = 3072,
    .endView = 2,
    .shakes = _gArrivalMovieVibrationCommands,
    .shakeSegments = _gArrivalMovieVibrationSegments,
};
/// Stays set until the game begins anew.
bool _gHasArrived;

// --- The battle of variant 1, and what follows it

constexpr u8 VARIANT_BATTLE = 1;
// These two bits come to 10, which is what the test of the battle expects.
constexpr u8 FLOW_OF_BATTLE = GAME_SESSION_FLOW_KEEP_AREA_MUSIC | 8;
constexpr s32 MUSIC_FADE = 60;

AnimationPlayRequest _gBattleFollowupAnimationRequest;
DISC_SCRIPT(BattleFollowupScript, 15, {1, &_gBattleFollowupAnimationRequest});
DISC_SCRIPT(BattleFollowupSkipScript, 9);
DISC_TABLE(BattleFollowupAnimationRequest);

// The states go round in this order and back to the first. A battle has to be seen running before
// it can be over, so a phase that merely isn't engaged on her arrival starts nothing.
enum Battle : s32 { BATTLE_AWAITED, BATTLE_RUNS, BATTLE_IS_OVER };
Battle _gBattle;

// Called each frame in variant 1. It compares the combat's phase with the state kept from the
// frame before, to find the moment at which the battle ends.
void _followBattle() {
    Battle& battle = _gBattle;
    // Written anew each frame, so other bits set in these flags do not last while this variant is
    // played.
    gGameSession->flowFlags = FLOW_OF_BATTLE;
    if (gSceneCombatState.signals.parts.battlePhase == SCENE_COMBAT_BATTLE_ENGAGED) {
        battle = BATTLE_RUNS;
    } else if (battle == BATTLE_RUNS) {
        // Leaving BATTLE_RUNS here makes this branch run for a single frame, so the music is asked
        // to fade once and not again in each frame that follows.
        battle = BATTLE_IS_OVER;
        sndEvtRequestMidiStop(0, MUSIC_FADE);
    }
    // Not an else: if the reset is already pending in the frame in which the battle ends, the
    // scene starts in that same frame. Otherwise the state waits here for as long as the result is
    // shown.
    if (battle == BATTLE_IS_OVER && gGameSession->battleResetPending) {
        // Set back before the script starts. The pending flag may stay up for further frames, and
        // they would start the scene again.
        battle = BATTLE_AWAITED;
        evsStartScriptWithSkip(_gBattleFollowupScript, 0, _gBattleFollowupSkipScript);
    }
}

// --- The water

constexpr RoomScenery _gWater = riverSurface(viewSet(5));

// --- Messages

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    // The answer begins as a copy of the request, so the branches below change just the warp or
    // the room state, and a door without a rule of its own passes as it was asked.
    reply = request;
    const s32 bridge = gameFlagGetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS);
    // Tested ahead of the general answer to queries, so that a mere query also learns that the
    // bridge is closed.
    if (request.areaId == area::MeridaneBridge && bridge == BRIDGE_CLOSED) {
        // A query must leave no trace: the caption and the door's flag belong to a real try.
        if (!request.queryOnly) {
            capSpawnEventIfIdle(CAPTION_BRIDGE_CLOSED, CAP_EVENT_PAUSE_ACTORS);
            gameFlagSetNibbleIfPresent(request.flagId, 2);
        }
        return ROOM_VARIANT_TRANSITION_REFUSED;
    }
    // From here on story flags and the scene event are written, so queries have to leave first.
    if (request.queryOnly) {
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
    if (request.areaId == area::MeridaneObservatory) {
        const bool isRideDue =
            gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS) == ROUTE_RIDE_IS_DUE;
        // The route moves on before anybody asks whether the ride can be shown. With route 4 and
        // no film she takes the stairs, the route still becomes 5, and the ride does not come
        // later.
        if (isRideDue) {
            gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, ROUTE_RIDE_TAKEN);
        }
        // The warp that was asked for stays when the ride is due and possible. In the other cases
        // she comes out at the stairs: route 3 gives warp 1, and so does route 4 without a film.
        if (!isRideDue || !roomRideIsPossible()) {
            reply.warp = WARP_STAIRS;
        }
    } else if (request.areaId == area::MeridaneSanctuary && bridge == BRIDGE_CLOSED) {
        // While the bridge is closed, the sanctuary is entered by warp 3 with scene event 4. With
        // the bridge at 1 or more, the request passes unchanged.
        reply.warp = WARP_FIRST_VISIT;
        gMcSaveData[0].state.sceneEvent = SCENE_EVENT_SANCTUARY;
    } else if (request.areaId == area::MeridaneBridge) {
        // Zero was refused above, so here 1 and 2 give room state 1, and 3 gives state 2.
        reply.roomState = bridge == BRIDGE_RAISED ? 2 : 1;
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

// Command 5 is the one it knows; others do nothing and get 0 as well. The object's state is read
// at each look, so the caption changes as soon as the thing is taken.
s32 _obey(s32 command) {
    if (command == COMMAND_LOOK) {
        if (areaGetCurrentObjectState(THING_LOOKED_AT) == AREA_OBJECT_TAKEN) {
            capRunCommandWithTransition(CAPTION_LOOK_AGAIN);
        } else {
            capStartSequenceSlot(CAPTION_LOOK, CAP_PLAYBACK_DISPLAY_TRANSITION, 0);
        }
    }
    return 0;
}

void _start(Task*) {
    riverBegin(_gWater);
    gCapRoomCompletionSoundsEnabled = 1;
    _gBattle = BATTLE_AWAITED; // she may have fled from the last one
    // _gHasArrived outlasts the room. When she comes by warp 4 again, _update starts no ride, so
    // the view in which the ride would have ended is set by hand.
    if (_gHasArrived && gGameSession->location.warp == WARP_RIDE) {
        wantedView() = _gArrival.endView; // there is no second ride to leave its view
    }
}

// The ride begins here and not in _start, which has to see _gHasArrived as the last visit left it.
void _update(Task*) {
    if (!_gHasArrived && gGameSession->location.warp == WARP_RIDE) {
        // The warp stays 4 for the whole visit, so without this the ride would start over in the
        // next frame.
        _gHasArrived = true;
        roomRideStart(_gArrival);
    }
    s8& event = gMcSaveData[0].state.sceneEvent;
    // The event is turned from 6 to 5 whenever it is found, also if it is set while she is already
    // here.
    if (event == SCENE_EVENT_BRIDGE) {
        event = SCENE_EVENT_PROMENADE;
    }
    if (gGameSession->location.variant == VARIANT_BATTLE) {
        _followBattle();
    }
}

constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = _start,
                              .update = _update};

} // namespace

// --- What the stage's tables name

AreaVariant gMeridanePromenadeAreaVariants[17] = {
    {},
    {gMeridaneStagePromenadeVariant1Placements, _gVariant1Resources},
    {gMeridaneStagePromenadeVariant2Placements, _gVariant2Resources},
    {gMeridaneStagePromenadeVariant3Placements, _gVariant3Resources},
    {},
    {},
    {},
    {gMeridaneStagePromenadeVariant7Placements, _gVariant7Resources},
    {gMeridaneStagePromenadeVariant8Placements, _gVariant8Resources},
};
// The index is the variant's number, so the empty rows 4 to 6 keep 7 and 8 in their places. Rows 9
// to 16 are left empty by the language.
ROOM_TABLE("meridane_promenade", gMeridanePromenadeAreaVariants);

ROOM_LOGIC(meridanePromenadeRoomTask, _gRoom);
