// The square with the telephone, where the heroine leaves the tower for the first time.
#include "stages/meridane/rooms/square/square.h"

#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/sounds.h"
#include "stages/meridane/actors/tower_figures.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"

// --- Its tables

#define ROOM_NAME MeridaneSquare
#define ROOM_MODULE "meridane_square"
#define ROOM_MESH "07BDC"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 16
#define ROOM_ACTION_TRIGGERS 26
#define ROOM_STEPS(steps) steps(FootstepSounds)
#define ROOM_SURFACES(silent, heard)                                                                         \
    silent(DefaultSurfaceProperties) heard(Class4SurfaceProperties, FootstepSounds, 4)
#define ROOM_POINT_LIGHTS 16
#define ROOM_AMBIENT_TABLE _gMeridaneSquareAmbientTable
#define ROOM_VIEWS(view)                                                                                     \
    view(1) view(2) view(3, 73, 11) view(4, 41, 5) view(5, 31, 5) view(6, 91, 12) view(7, 94, 18)            \
        view(8, 53, 13) view(9) view(10) view(11) view(12) view(13) view(14) view(15)
// WAY_IN_ARRIVAL below is the seventh and last of these.
#define ROOM_WAYS_IN 7
#include "rooms/kit/room_tables.h"

namespace {

// Belongs to variant 1 below; the second entry stays zeroed.
AreaResource _gMeridaneSquareVariant1Resources[2] = {{.taskTable = &gSquareGrinningStrangerTaskDesc}};
ROOM_TABLE("meridane_square", _gMeridaneSquareVariant1Resources);

} // namespace

// Only variant 1 has anybody in it; 0 and 2 are empty.
AreaVariant gMeridaneSquareAreaVariants[3] = {
    {},
    {gMeridaneStageSquareVariant1Placements, _gMeridaneSquareVariant1Resources},
};
ROOM_TABLE("meridane_square", gMeridaneSquareAreaVariants);

/// Who lives where once she has called.
extern const AreaApplyRec gMeridaneSquarePostCutsceneAreaUpdates[] = {
    {STAGE_MERIDANE, area::MeridanePatio, 3}, {STAGE_MERIDANE, area::MeridaneFountain, 2}, {.stage = 255}};

namespace {

constexpr s32 AFTER_CAFETERIA = 2;
constexpr s32 FORKED_ROAD_HAS_CHANGED = 1;
constexpr u8 WAY_IN_ARRIVAL = 7, WAY_IN_USUAL = 1;

// --- Doors

s8 _patioState() {
    // The cafeteria counts first, whatever the patio's own progress says. With the cafeteria at 2
    // the state is 3 even if the patio is at 0; with the cafeteria at 1 and the patio at 2 it is
    // 2; with both at 1 it is 1.
    return gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS) >= AFTER_CAFETERIA ? 3
           : gameFlagGetNibble(GAME_FLAG_MERIDANE_PATIO_CUTSCENE_PROGRESS) > 1               ? 2
                                                                                             : 1;
}

// Answers for a door before she goes through it. A request with queryOnly set only asks, so it
// must leave the telephone alone.
s32 _resolveDoor(const RoomEventMsg& request, RoomEventMsg& reply) {
    constexpr s32 CAPTION_SHUT = 1;
    // The reply starts as a copy, so an area that the switch doesn't name goes through with the
    // state that was asked for.
    reply = request;
    const bool acts = !request.queryOnly;
    if (acts) { // by whatever door: nobody hears it from another room
        square::missCall();
    }
    switch (reply.areaId) {
    case area::MeridaneEastElevatorHall:
    case area::MeridaneWestElevatorHall:
        // Progress 0 and 1 let her through, 2 and more shut both halls. A mere query is refused
        // too.
        if (gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS) >= AFTER_CAFETERIA) {
            return refuseDoor(CAPTION_SHUT, reply);
        }
        break;
    case area::MeridaneForkedRoad:
        // This is the bit that the left lock in the security room sets. Panel keys of 1 or 3 lead
        // to state 2; with 0 or 2 the state in the request stands.
        if (gameFlagGetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS) & FORKED_ROAD_HAS_CHANGED) {
            reply.roomState = 2;
        }
        break;
    case area::MeridanePatio:
        // A query gets the patio's state back as it came; only a real passage works it out.
        if (acts) {
            reply.roomState = _patioState();
        }
        break;
    }
    return ROOM_VARIANT_TRANSITION_DIRECT;
}

// --- What happens at places on the floor

s32 _act(const DirectionActionRequest& action) {
    constexpr s32 CAPTION_ACTION = 5;
    if (action.actionId == 0) {
        capSpawnEventIfIdle(CAPTION_ACTION, 0);
    }
    return 0;
}

// The flag is what makes it once. Nothing in the room's task sets it back, so coming in again
// doesn't repeat the caption, unlike _gHasArrived, which starts anew each time.
void _sayOnce(GameFlag flag, s32 caption) {
    if (!gameFlagGetNibble(flag)) {
        gameFlagSetNibble(flag, 1);
        capSpawnEventIfIdle(caption, CAP_EVENT_PAUSE_ACTORS);
    }
}

s32 _obey(s32 command) {
    enum Command : s32 { COMMAND_TELEPHONE = 2, COMMAND_LOOK = 14, COMMAND_BUTTONS = 16 };
    McSaveState& game = gMcSaveData[0].state;
    switch (command) {
    case COMMAND_TELEPHONE:
        // Only the arrival's number is replaced; any other way in stays as it was.
        if (game.location.warp == WAY_IN_ARRIVAL) {
            game.location.warp = WAY_IN_USUAL; // else a game saved there begins with her arrival
        }
        square::answerTelephone();
        break;
    case COMMAND_LOOK:
        // The command's number is also the caption's, so 14 says caption 14. Renumbering one means
        // renumbering the other.
        _sayOnce(GAME_FLAG_MERIDANE_SQUARE_LOOKED, command);
        break;
    case COMMAND_BUTTONS: // the next caption names the buttons of the other layout
        // Layout 1 gives 16 + 1 = 17, any other 16. Both share one flag, so after one of them the
        // other isn't said, even if she changes the layout.
        _sayOnce(GAME_FLAG_MERIDANE_SQUARE_BUTTONS_EXPLAINED, command + (game.buttonLayout == 1));
        break;
    }
    return 0;
}

// Cues 2 to 4 have no entry. The last digit of each sound is its cue.
constexpr RoomSound _gSounds[] = {{.cue = 1, .sound = 0x51010001},
                                  {.cue = 5, .sound = 0x51010005},
                                  {.cue = 6, .sound = 0x51010006},
                                  {.cue = 7, .sound = 0x51010007},
                                  {.cue = 8, .sound = 0x51010008}};

// --- Its task

bool _gHasArrived;

// The variable outlives the task, so without this a second arrival in the same run would pass
// without its scene.
void _start(Task*) {
    _gHasArrived = false;
}

void _update(Task*) {
    constexpr s8 MUSIC_OF_ARRIVAL = 2;
    McSaveState& game = gMcSaveData[0].state;
    // The way in stays at 7 until the telephone command changes it, so this half holds for many
    // updates; _gHasArrived lets the scene begin in the first of them only.
    if (game.location.warp == WAY_IN_ARRIVAL && !_gHasArrived) {
        _gHasArrived = true;
        // Set before the scene starts, so playArrival already finds it in place.
        game.sceneEvent = MUSIC_OF_ARRIVAL;
        square::playArrival();
    }
}

// There is no key item handler here; doors, actions, commands and sounds each get their own
// function.
constexpr RoomLogic _gRoom = {.doors = onMessage<_resolveDoor>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .sound = onMessage<playCue<_gSounds>>,
                              .start = _start,
                              .update = _update};

} // namespace

ROOM_LOGIC(meridaneSquareRoomTask, _gRoom);
