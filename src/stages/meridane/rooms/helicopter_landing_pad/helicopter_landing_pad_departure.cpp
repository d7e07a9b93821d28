// The way home: she agrees, the lift carries her up, Orsk and a helicopter come, and a movie takes her to the
// agency.
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/light/lights.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script.h"
#include "gameplay/views/wanted_view.h"
#include "main/disc/cdqueue.h"
#include "main/flow/view_pictures.h"
#include "main/frame/displaymode.h"
#include "main/memory/gameflags.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "main/saves/mcsave.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/room_movie.h"
#include "shared/kit/creature.h"
#include "shared/kit/creature_messages.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/rooms/helicopter_landing_pad/helicopter_landing_pad.h"

#include <cstdlib>

using namespace landing_pad;

// --- What the disc tells

#define LANDING_PAD(Record, name)                                                                            \
    ROOM_TABLE_OF("meridane_helicopter_landing_pad", Record, gMeridaneHelicopterLandingPad##name)

namespace {

/// On the lift, and as seen from there.
LANDING_PAD(ActorTransform, LiftPlayerPlacement);
// Not constant: _rideLift writes the animation and the weapon's bank into it before it is sent.
LANDING_PAD(AnimationPlayRequest, LiftPlayerAnimationRequest);
LANDING_PAD(AnimationPlayRequest, LiftRaiseRequest);

// The last ROOM_TABLE has no semicolon, since the line that uses the macro brings it.
#define RUMBLE(name, commands, segments)                                                                     \
    PadScriptCmd _gMeridaneHelicopterLandingPadDeparture##name##VibrationCommands[commands];                 \
    PadScriptVibrationSegment _gMeridaneHelicopterLandingPadDeparture##name##VibrationSegments[segments];    \
    ROOM_TABLE("meridane_helicopter_landing_pad",                                                            \
               _gMeridaneHelicopterLandingPadDeparture##name##VibrationCommands);                            \
    ROOM_TABLE("meridane_helicopter_landing_pad",                                                            \
               _gMeridaneHelicopterLandingPadDeparture##name##VibrationSegments)
// Fills two fields at once, in the order in which Jolt ends: commands, then segments.
#define RUMBLE_OF(name)                                                                                      \
    _gMeridaneHelicopterLandingPadDeparture##name##VibrationCommands,                                        \
        _gMeridaneHelicopterLandingPadDeparture##name##VibrationSegments
RUMBLE(First, 4, 2);
RUMBLE(Second, 4, 2);
RUMBLE(Third, 2, 2);

// --- The lift takes her up. Meanwhile the disc brings those who come for her.

enum DepartureStep : s32 {
    // The order is the course: _ride goes on by adding one, and _departureTask counts the ride's
    // frames in the steps after DEPARTURE_LIFTS. A step put in elsewhere changes both.
    DEPARTURE_BEGINS,
    DEPARTURE_VIEW, // is loaded
    DEPARTURE_EMPTIES_PAD,
    // Has no case in _ride, so it lasts one call, between emptying the pad and restoring the view.
    DEPARTURE_PAUSES,
    DEPARTURE_RESTORES_VIEW,
    DEPARTURE_LIFTS,
    DEPARTURE_LOADS,
    DEPARTURE_LOADING,
    DEPARTURE_PLACES,
    // The one step that _ride doesn't handle: _departureTask itself waits here for the count to
    // run out.
    DEPARTURE_RIDES,
};

// From this variant on, the saved location means that the figures are there already, and _ride
// neither empties the pad nor loads them.
constexpr u8 VARIANT_DEPARTURE = 2;

void _beginRide() {
    constexpr u8 VIEW_LIFT = 18;
    constexpr s32 ORSK = 1; // his placement
    constexpr SVECTOR EVENING = {1200, 1200, 1552, 0};
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING; // the question has stopped them
    playerActorSetScriptedControl(0);
    // Orsk is on the pad already in this case, so he has to be hidden for the ride.
    if (gMcSaveData[0].state.location.variant >= VARIANT_DEPARTURE) {
        sceneSetPlacedActorDrawMode(ORSK, ACTOR_DRAW_HIDE);
    }
    // This only asks for the view. DEPARTURE_VIEW waits until it is ready before anything on the
    // pad changes.
    wantedView() = VIEW_LIFT;
    worldCoordSetAmbientColorOverride(&EVENING);
}

// The scene writes the lift's task through the pointer. If it stays null, she still takes her pose
// and the HUD still goes, but nothing rises and she isn't attached.
void _rideLift() {
    constexpr s32 LIFT = 40, STANDS = 9;
    Task* lift = nullptr;
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_FIND_OTHER_CHILD, LIFT,
                        taskMessageWord(&lift));
    AnimationPlayRequest& stands = gMeridaneHelicopterLandingPadLiftPlayerAnimationRequest;
    stands.animationId = STANDS;
    // The bank depends on her weapon, so it is filled in just before the request is sent.
    playerActorWriteWeaponAnimationBankIndex(&stands.source.index);
    tellHeroine(ANIMATION_MESSAGE_PLAY, &stands);
    if (lift) {
        taskMessageDispatch(lift, ACTOR_MESSAGE_PLAY_ANIMATION,
                            taskMessageWord(&gMeridaneHelicopterLandingPadLiftRaiseRequest), 0);
        // First the lift's coordinates, then the placement, which is given as seen from the lift.
        tellHeroine(GAME_ACTOR_MESSAGE_ATTACH_TO_COORD, &rootOf(lift));
        tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &gMeridaneHelicopterLandingPadLiftPlayerPlacement);
    }
    capTell(CAP_CONTROL_MESSAGE_HIDE_HUD);
}

// Only queues the load; DEPARTURE_LOADING waits for the queue to be idle before the figures are
// placed.
void _loadFigures() {
    constexpr FsFileLoadKey KEY = {.fileGroup = 51};
    constexpr CdCmdFileLoadArgs ARGS = {.fileIdHundreds = 10, .imageXPageOffset = 3, .imageYOffset = 5};
    cdCmdEnqueue(CD_CMD_LOAD_FILE, &KEY, &ARGS);
}

void _placeFigures() {
    roomPlaceFigures(VARIANT_DEPARTURE);
    gPhase = IS_FETCHED;
}

/// Gives the next step, or the same one to wait. `framesLeft` are those of the ride.
s32 _ride(s32 here, s32& framesLeft) {
    constexpr s32 RIDE = 120;
    const s32 next = here + 1;
    const bool isFetched = gMcSaveData[0].state.location.variant >= VARIANT_DEPARTURE;
    switch (here) {
    case DEPARTURE_BEGINS:
        _beginRide();
        return next;
    case DEPARTURE_VIEW:
        return gGameSession->viewReady ? next : here;
    case DEPARTURE_EMPTIES_PAD:
        // With the figures fetched, the placed actors include those who are needed, so they must
        // stay.
        if (!isFetched) {
            taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_EXIT_PLACED_ACTORS, 0,
                                0);
        }
        return next;
    case DEPARTURE_RESTORES_VIEW:
        loadingRequestViewGraphicsRestore();
        return next;
    case DEPARTURE_LIFTS:
        _rideLift();
        // One more than the ride, because the next call counts down before it does anything else
        // and so sees 120. The sound at 90 comes 30 calls after that.
        framesLeft = RIDE + 1;
        return next;
    case DEPARTURE_LOADS:
        if (isFetched) {
            // Skips loading and placing; the ride keeps its length, as the count already runs.
            return DEPARTURE_RIDES;
        }
        _loadFigures();
        return next;
    case DEPARTURE_LOADING:
        if (!cdCmdIsIdle()) {
            return here;
        }
        loadingRequestViewGraphicsRestore();
        return next;
    case DEPARTURE_PLACES:
        _placeFigures();
        return next;
    default:
        return next;
    }
}

/// spawnArg1: the frames of the ride that are left.
void _departureTask(Task* task) {
    constexpr s32 SOUND_LIFT = 0x51100003, HEARD_AT = 90;
    s32& framesLeft = task->spawnArg1.value;
    // The step is tested first, so the count isn't touched before _rideLift has set it. It goes on
    // while the disc loads, which makes loading part of the ride's time.
    if (task->state > DEPARTURE_LIFTS && --framesLeft == HEARD_AT) {
        sndEvtRequestScriptStart(SOUND_LIFT);
    }
    if (task->state != DEPARTURE_RIDES) {
        task->state = _ride(task->state, framesLeft);
    } else if (framesLeft <= 0) {
        // Loading may outlast the ride and leave the count below zero, hence a test for zero or
        // less: the scene then starts on the first call in this step.
        playDeparture();
        taskKill(task);
    }
}
TaskDesc _gDepartureTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _departureTask);

// Nothing changes until roomAsk gives true; then the departure takes over and this task ends.
void _askTask(Task* task) {
    constexpr s32 CAPTION_LEAVE = 4, NO = 1;
    constexpr RoomQuestion QUESTION = {
        .caption = CAPTION_LEAVE, .no = NO, .isByPlace = true, .playback = CAP_PLAYBACK_DISPLAY_TRANSITION};
    if (roomAsk(task, QUESTION)) {
        // Held through the ride, the scene and the movie, until _arriveAtAgency releases it.
        displayAcquireMenuHold();
        // The room asks only in FIGHT_IS_OVER, so from here on the question can't come up a second
        // time.
        gPhase = LEAVES;
        roomChildSpawn(_gDepartureTaskDesc, 0, 0);
        taskKill(task);
    }
}
TaskDesc _gAskTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _askTask);

// --- The tower shakes

/// Strongest at its beginning and its end.
struct Jolt {
    s16 frame; // of the scene
    // A jolt lasts from frame to frame + 2 * halfFrames. The picture moves by a random share of
    // lines in the middle, and of twice that at both ends.
    s16 halfFrames, lines;
    const PadScriptCmd* commands; // the pad's, which follow
    const PadScriptVibrationSegment* segments;
};
// The jolts cover frames 0 to 30, 200 to 230, 410 to 454 and 520 to 580. They must not overlap,
// since all set the same shake and the later row would win.
constexpr Jolt _gJolts[] = {{0, 15, 2, RUMBLE_OF(First)},
                            {200, 15, 2, RUMBLE_OF(First)},
                            {410, 22, 3, RUMBLE_OF(Second)},
                            {520, 30, 4, RUMBLE_OF(Third)}};
// Must lie after 581, the frame in which the last jolt sets the picture straight.
constexpr s32 QUIET_AGAIN = 640;

/// spawnArg1: the frames since the first jolt.
void _shakeTask(Task* task) {
    const s32 now = task->spawnArg1.value++;
    if (now == QUIET_AGAIN) {
        taskKill(task);
        return;
    }
    for (const Jolt& jolt : _gJolts) {
        // For the jolt at 200 with 15 half frames this is -15 at frame 200, 0 at 215 and 15 at
        // 230.
        const s32 moment = now - jolt.frame - jolt.halfFrames; // 0 in its middle
        // The pad starts a quarter of the way in: 15 / 2 is 7, so at frame 207 for the second
        // jolt.
        if (now == jolt.frame + jolt.halfFrames / 2) {
            padScriptSpawn(jolt.commands, jolt.segments);
        }
        // True for a single frame, the one after the jolt; between jolts the shake isn't touched.
        if (moment == jolt.halfFrames + 1) {
            displaySetShakeY(0);
        } else if (std::abs(moment) <= jolt.halfFrames) {
            // The factor is twice halfFrames at the ends and once in the middle; dividing by
            // halfFrames below makes that 2 and 1.
            const s32 reach = (jolt.halfFrames + std::abs(moment)) * jolt.lines * randomNext();
            const s32 lines = reach / jolt.halfFrames >> 16;
            // Odd and even frames go opposite ways, so the picture jumps back and forth. The
            // lowest bit also tells them apart when moment is negative.
            displaySetShakeY(moment & 1 ? lines : -lines);
        }
    }
}
TaskDesc _gShakeTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _shakeTask);

// --- The stage is over

void _arriveAtAgency() {
    constexpr s8 EVENT_BRIEFING = 1;
    roomMovieClearPicture();
    gMcSaveData[0].state.sceneEvent = EVENT_BRIEFING;
    displayReleaseMenuHold();
    roomLeave({.roomState = 1, .area = area::BrinR18, .stage = STAGE_MERIDANE, .warp = 1});
}
constexpr RoomMovie _gFlight = {.view = 100, .keepsSprites = 0, .end = _arriveAtAgency};

} // namespace

// Returns at once; the answer comes later, in _askTask.
void landing_pad::askToLeave() {
    roomChildSpawn(_gAskTaskDesc, 0, 0);
}

void landing_pad::shakeForDeparture() {
    if (Task* const shake = roomChildSpawn(_gShakeTaskDesc, 0, 0)) {
        // Also covers a shake that is killed in the middle of a jolt, which would otherwise leave
        // the picture shifted.
        shake->release = [](Task*) { displaySetShakeY(0); };
    }
}

void landing_pad::returnToAgency() {
    constexpr s32 CALL_STILL_HERE = 7;
    constexpr s32 KEY = 257, OTHER_KEY = 258; // they count as not taken
    // The shake may have ended by itself, and then there is nothing to kill.
    if (Task* const shake = roomChild(_shakeTask)) {
        taskKill(shake); // the movie would be shown as the last jolt has left the picture
    }
    playerStateRestoreFullHpMp();
    inventoryClearCollectedBit(KEY);
    inventoryClearCollectedBit(OTHER_KEY);
    itemSetIdentified(OTHER_KEY, 1);
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, CALL_STILL_HERE);
    // Comes last, so that her health, the keys and the telephone's flags are set before the movie
    // begins. _arriveAtAgency does the rest at its end.
    roomMoviePlay(_gFlight);
}
