// The road that forks between the fountain and the observatory. Each way opens with the story; the first time
// to the observatory and back an escalator carries her, and on her way back something waits for her.
#include "stages/meridane/rooms/forked_road/forked_road.h"

#include "gameplay/areas/area.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_captions.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/ride.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

// Compared with the cafeteria route's progress, while the Route values below belong to the
// sanctuary route's. The two stories move separately.
constexpr s32 STORY_FOUNTAIN_OPENS = 3;
enum Route : s32 { ROUTE_SHUT = 1, ROUTE_RIDE_IS_DUE = 2, ROUTE_RIDE_TAKEN = 3 };
// A bit and not a count: panel values 2 and 3 have it, 1 does not.
constexpr s32 RIGHT_LOCK = 2;

// --- Its doors

constexpr s32 CAPTION_FOUNTAIN = 1, CAPTION_OBSERVATORY_SHUT = 2;
// Both texts belong to caption 1, and these values choose between them.
enum FountainText : s32 { TEXT_FOUNTAIN_SHUT = 0, TEXT_FOUNTAIN_OPENS = 3 };

bool _isRightLockOpen() {
    return gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS) & RIGHT_LOCK;
}

void _tellOfFountain(FountainText text) {
    capStartSequenceSlot(CAPTION_FOUNTAIN, CAP_PLAYBACK_DISPLAY_TRANSITION, text);
}

s32 _passToFountain(const RoomEventMsg& request, RoomEventMsg& reply) {
    const bool isOpen =
        gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS) >= STORY_FOUNTAIN_OPENS;
    // A query is answered before anything is marked, said or stored, so asking leaves no trace.
    if (request.queryOnly) {
        return isOpen ? ROOM_VARIANT_TRANSITION_DIRECT : ROOM_VARIANT_TRANSITION_REFUSED;
    }
    if (!isOpen) {
        // Marks the door as shut on the map, for a real try only.
        gameFlagSetNibbleIfPresent(request.flagId, MAP_MARK_SHUT);
        _tellOfFountain(TEXT_FOUNTAIN_SHUT);
        return ROOM_VARIANT_TRANSITION_REFUSED;
    }
    if (_isRightLockOpen()) {
        reply.roomState = 2;
    }
    // The opening text comes at the first passage. The flag is set right after it, so later
    // passages are silent.
    if (!gameFlagGetNibble(GAME_FLAG_MERIDANE_FOUNTAIN_ROAD_PASSED)) {
        _tellOfFountain(TEXT_FOUNTAIN_OPENS);
        gameFlagSetNibble(GAME_FLAG_MERIDANE_FOUNTAIN_ROAD_PASSED, 1);
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

s32 _passToObservatory(const RoomEventMsg& request, RoomEventMsg& reply) {
    constexpr u8 STAIRS = 2;
    // Progress 0 and 1 are both shut, 2 has the ride due, and from 3 on it is a plain door.
    const s32 route = gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS);
    if (route <= ROUTE_SHUT) {
        return refuseDoor(CAPTION_OBSERVATORY_SHUT, request);
    }
    // If the ride is due but not possible, she passes by the door below. The route then stays at
    // 2, so the ride is still owed to her the next time.
    if (route == ROUTE_RIDE_IS_DUE && roomRideIsPossible()) {
        // A query gets the same refusal as a real try, but must neither start the ride nor use it
        // up.
        if (!request.queryOnly) {
            forked_road::rideToObservatory();
            gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ROUTE_PROGRESS, ROUTE_RIDE_TAKEN);
        }
        return ROOM_VARIANT_TRANSITION_REFUSED; // it is no door that she goes through
    }
    if (!request.queryOnly) {
        reply.warp = STAIRS;
        // The observatory is entered in state 2 while the right lock is open and its ambush has
        // not been seen. Otherwise the state asked for stays.
        if (_isRightLockOpen() && !gameFlagGetNibble(GAME_FLAG_MERIDANE_OBSERVATORY_BAT_AMBUSH_SEEN)) {
            reply.roomState = 2;
        }
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

// --- Messages

s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    const RoomEventMsg asked = request; // may be the same record
    // The rules below get the copy, so what they write into the reply can't change the request
    // they still read.
    reply = asked;
    switch (asked.areaId) {
    case area::MeridaneFountain:
        return _passToFountain(asked, reply);
    case area::MeridaneObservatory:
        return _passToObservatory(asked, reply);
    default:
        return ROOM_VARIANT_TRANSITION_DIRECT;
    }
}

constexpr s32 THING_LOOKED_AT = 24;
// Three rows for one command. The first two give caption 4 if thing 24 is in the taken or the
// supply state; the last names neither thing nor caption.
constexpr RoomCaption _gCaptions[] = {
    {.command = 3, .caption = 4, .thing = THING_LOOKED_AT, .thingState = AREA_OBJECT_TAKEN},
    {.command = 3, .caption = 4, .thing = THING_LOOKED_AT, .thingState = AREA_OBJECT_SUPPLY},
    {.command = 3},
};

// The ambush needs action 1, variant 4 or 8, the right lock open and its flag still unset. The
// answer is 1 whether or not it plays.
s32 _act(const DirectionActionRequest& action) {
    constexpr u8 ACTION_AMBUSH = 1, VARIANT_LEAPING = 8, VARIANT_DROPPING = 4;
    const u8 variant = gGameSession->location.variant;
    // The other variants have no caterpillars for the scene, so it must not start in them.
    const bool hasCaterpillars = variant == VARIANT_LEAPING || variant == VARIANT_DROPPING;
    if (action.actionId == ACTION_AMBUSH && hasCaterpillars && _isRightLockOpen() &&
        !gameFlagGetNibble(GAME_FLAG_MERIDANE_FORKED_ROAD_AMBUSH_SEEN)) {
        forked_road::playAmbush();
        // Set along with the start of the scene, so that stepping on the trigger again does not
        // repeat it.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_FORKED_ROAD_AMBUSH_SEEN, 1);
    }
    return 1;
}

// The start shows the ride by which she came, which completes what _passToObservatory began for
// the way there.
constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<sayCaption<_gCaptions>>,
                              .start = [](Task*) { forked_road::arriveByRide(); }};

} // namespace

ROOM_LOGIC(meridaneForkedRoadRoomTask, _gRoom);
