// What happens in the cafeteria, by tasks that lead from one scene to the next: the fight with its movie, the
// journal, Orsk, and the stranger that he shoots.
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scenes/room_quiet.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "main/disc/cdqueue.h"
#include "main/flow/view_pictures.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/frame/screen_overlay.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/models/model_object.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/room_movie.h"
#include "shared/scene/heroine.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/rooms/cafeteria/cafeteria.h"

#include <algorithm>
#include <cstdlib>

// --- Bound by the disc: which rooms the story changes when Orsk has gone

AreaApplyRec gMeridaneCafeteriaFollowUpAreaUpdates[3];
// Has no contents of its own here; _leave hands it to areaApplySavedUpdates.
ROOM_TABLE("meridane_cafeteria", gMeridaneCafeteriaFollowUpAreaUpdates);

namespace {

using namespace cafeteria;

// --- The movie: the woman is no woman any more.

bool _isMovieOver;
// The end callback only sets the flag that FIGHT_MOVIE polls; the cue starts the area's music at
// frame 1090, while the movie still runs.
constexpr RoomMovie _gMovie = {.view = 100,
                               .end = [] { _isMovieOver = true; },
                               .cue = [] { stageMusicRequestAreaStart(0); },
                               .cueFrame = 1090};

// --- The fight

enum FightState : s32 {
    // _fight goes on by adding one, so the order here is the order of events. Whatever is put
    // between FIGHT_CHANGES_ROOM and FIGHT_MOVIE is black as well, because _battleSceneTask tests
    // the range.
    FIGHT_OPENS,
    FIGHT_OPENING,
    FIGHT_CHANGES_ROOM, // the picture is black from here to the movie's end
    FIGHT_EMPTIES_ROOM,
    // Has no case in _fight: the default passes it on, so it lasts a single frame.
    FIGHT_PAUSES,
    FIGHT_RESTORES_VIEW,
    FIGHT_LOADS_FIGURE,
    FIGHT_PLACES_FIGURES,
    FIGHT_STARTS_MOVIE,
    FIGHT_MOVIE,
    FIGHT_BEGINS,
    FIGHT_BEGINNING,
    FIGHT_IS_ON,
    FIGHT_IS_WON,
    FIGHT_ENDING,
    FIGHT_PAYS,
    FIGHT_LINGERS,
    FIGHT_IS_OVER,
};

/// One who shows itself when Orsk has gone.
void _loadFigure() {
    constexpr FsFileLoadKey KEY = {.fileGroup = 21};
    constexpr CdCmdFileLoadArgs ARGS = {.fileIdHundreds = 6, .imageXPageOffset = 4, .imageYOffset = 6};
    // Only queues the load. FIGHT_PLACES_FIGURES waits for the queue to be idle before it places
    // anybody.
    cdCmdEnqueue(CD_CMD_LOAD_FILE, &KEY, &ARGS);
}

/// A stranger that isn't there is beaten, too.
bool _isWon() {
    return !taskMessageDispatch(sceneFindPlacedActor(STRANGER), ACTOR_MESSAGE_IS_PRESENT, 0, 0) &&
           roomIsQuiet();
}

void _pay() {
    constexpr u8 SOON = 3; // frames until the battle's end is told
    if (Task* const stranger = sceneFindPlacedActor(STRANGER)) {
        sceneReleaseBattleRefWithRewards(stranger, 0);
    }
    gGameSession->flowFlags |= GAME_SESSION_FLOW_REEQUIP_WEAPON;
    u8& frames = gSceneCombatState.signals.parts.endDelayFrames;
    // Shortens a longer wait but never lengthens a short one: 30 becomes 3, 1 stays 1.
    frames = std::min(frames, SOON);
    // From here on the journal can be taken, as the room's rules ask for this value.
    gProgress = FIGHT_WON;
}

/// Gives the next state, or the same one to wait.
s32 _fight(Task* task) {
    // Called once a frame, and each call handles one state; the caller stores what comes back.
    constexpr s16 LINGERS_FOR = 5;
    constexpr u8 ROOM_OF_FIGHT = 2, VARIANT_OF_FIGHT = 2;
    const s32 here = task->state, next = here + 1;
    const bool isScriptOver = !gGameSession->eventState;
    switch (here) {
    case FIGHT_OPENS:
        // A plain assignment, so flow flags set earlier are dropped; _pay later adds its own to
        // these.
        gGameSession->flowFlags = GAME_SESSION_FLOW_SKIP_ENDING_MUSIC | GAME_SESSION_FLOW_KEEP_AREA_MUSIC;
        playOpening();
        return next;
    case FIGHT_OPENING:
        // Anything but 1 is enough here, while later states wait for 0. The opening may still be
        // held at its cue, which FIGHT_PLACES_FIGURES releases; waiting for 0 here would never
        // end.
        return gGameSession->eventState != 1 ? next : here;
    case FIGHT_CHANGES_ROOM:
        roomSetState(ROOM_OF_FIGHT);
        return next;
    case FIGHT_EMPTIES_ROOM:
        // The old figures go before roomPlaceFigures sets up those of the fight.
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_SCENE), SCENE_MESSAGE_EXIT_PLACED_ACTORS, 0, 0);
        return next;
    case FIGHT_RESTORES_VIEW:
        loadingRequestViewGraphicsRestore();
        return next;
    case FIGHT_LOADS_FIGURE:
        _loadFigure();
        return next;
    case FIGHT_PLACES_FIGURES:
        if (!cdCmdIsIdle()) {
            return here;
        }
        roomPlaceFigures(VARIANT_OF_FIGHT);
        gCapControlFlags &= static_cast<u8>(~CAP_CONTROL_WAIT_FOR_CUE); // the opening has waited for it
        return next;
    case FIGHT_STARTS_MOVIE:
        // Has to be set before the movie starts, as the flag is static. In that debug mode it
        // counts as over at once and isn't played.
        _isMovieOver = gDisplayState.debugMode == -1;
        if (!_isMovieOver) {
            roomMoviePlay(_gMovie);
        }
        return next;
    case FIGHT_MOVIE:
        // The script released from its cue must have ended too, or playFightBegins would start
        // while it still runs.
        return _isMovieOver && isScriptOver ? next : here;
    case FIGHT_BEGINS:
        playFightBegins();
        return next;
    case FIGHT_BEGINNING:
    case FIGHT_ENDING:
        return isScriptOver ? next : here;
    case FIGHT_IS_ON:
        if (!_isWon()) {
            return here;
        }
        // The counterpart, with 1, follows in _battleSceneTask when everything is over.
        playerActorSetScriptedControl(0);
        return next;
    case FIGHT_IS_WON:
        displaySetShakeY(0);
        playFightIsOver();
        return next;
    case FIGHT_PAYS:
        _pay();
        task->killCountdown = LINGERS_FOR;
        return next;
    case FIGHT_LINGERS:
        // Set to 5, it waits for four frames (4, 3, 2, 1) and goes on at the fifth, when it
        // reaches 0.
        return --task->killCountdown > 0 ? here : next;
    default:
        return next;
    }
}

void _battleSceneTask(Task* task) {
    // Held until her animation has ended, so that control doesn't come back in the middle of a
    // movement.
    if (task->state == FIGHT_IS_OVER) {
        if (!tellHeroine(ANIMATION_MESSAGE_IS_PLAYING)) {
            objectiveSet(OBJECTIVE_MERIDANE_CAFETERIA_BATTLE_WON);
            playerActorSetScriptedControl(1);
            taskKill(task);
        }
        return;
    }
    // Taken before the state moves on, so the frame in which the movie's state ends is still drawn
    // black.
    const bool isBlack = task->state >= FIGHT_CHANGES_ROOM && task->state <= FIGHT_MOVIE;
    task->state = _fight(task);
    if (isBlack) {
        constexpr s32 DEPTH = 20;
        screenBlackDraw(DEPTH);
    }
}

// --- The journal, and Orsk

constexpr s32 JOURNAL = 3; // among the stage's things

// Two ways lead on from FOLLOW_UP_SHE_IS_ASKED: if she leaves the journal she rises and the task
// ends; if she takes it, the scene plays and she leaves the room.
enum FollowUpState : s32 {
    FOLLOW_UP_BEGINS,
    FOLLOW_UP_SHE_BENDS,
    FOLLOW_UP_SHE_IS_ASKED,
    FOLLOW_UP_SHE_RISES,
    FOLLOW_UP_SCENE,
    FOLLOW_UP_LEAVES,
};
enum Bending : s32 { BENDS_DOWN, RISES };

// Asked twice: at the start, so that a journal already taken begins nothing, and after the
// caption, where it is the only sign of what she chose.
bool _liesThere() {
    return areaGetCurrentObjectState(JOURNAL) == AREA_OBJECT_PRESENT;
}

void _leave() {
    constexpr s32 AFTER_CAFETERIA = 2, CALL_ABOUT_ORSK = 4;
    constexpr s8 MUSIC_AFTERWARDS = 4;
    // gProgress isn't saved, so this flag is what tells the room's rules from now on that the
    // fight is over.
    gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, AFTER_CAFETERIA);
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, CALL_ABOUT_ORSK);
    gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_CALL_STATE, 1);
    areaApplySavedUpdates(gMeridaneCafeteriaFollowUpAreaUpdates);
    gMcSaveData[0].state.sceneEvent = MUSIC_AFTERWARDS;
    objectiveSet(OBJECTIVE_MERIDANE_JOURNAL_READ);
    // The same room state, 3, that the patio door gives once this flag is set.
    roomLeave({.roomState = 3, .area = area::MeridanePatio, .stage = STAGE_MERIDANE, .warp = 3});
}

void _followUpSceneTask(Task* task) {
    constexpr s32 CAPTION_JOURNAL = 3;
    const bool isStill = !tellHeroine(ANIMATION_MESSAGE_IS_PLAYING);
    switch (task->state) {
    case FOLLOW_UP_BEGINS:
        if (!_liesThere()) {
            taskKill(task);
            return;
        }
        tellHeroine(PLAYER_ACTOR_MESSAGE_ENTER_SCRIPTED_PRESENTATION, s32{BENDS_DOWN});
        task->state = FOLLOW_UP_SHE_BENDS;
        break;
    case FOLLOW_UP_SHE_BENDS:
        if (isStill) {
            capRunCommandWithTransition(CAPTION_JOURNAL);
            task->state = FOLLOW_UP_SHE_IS_ASKED;
        }
        break;
    case FOLLOW_UP_SHE_IS_ASKED:
        if (capIsBusy()) {
            return;
        }
        if (_liesThere()) {
            tellHeroine(PLAYER_ACTOR_MESSAGE_ENTER_SCRIPTED_PRESENTATION, s32{RISES});
            task->state = FOLLOW_UP_SHE_RISES;
        } else {
            playFollowUp();
            task->state = FOLLOW_UP_SCENE;
        }
        break;
    case FOLLOW_UP_SHE_RISES:
        if (isStill) {
            // Only this way gives control back here; after the scene _leave takes her out of the
            // room instead.
            playerActorSetScriptedControl(1);
            taskKill(task);
        }
        break;
    case FOLLOW_UP_SCENE:
        // Leaves a frame later, through a state of its own.
        if (gGameSession->eventState != 1) {
            task->state = FOLLOW_UP_LEAVES;
        }
        break;
    case FOLLOW_UP_LEAVES:
        _leave();
        taskKill(task);
        break;
    }
}

// --- The stranger after Orsk's last shot: it is thrown back, and lies.

/// spawnArg1: how far it moves down in this frame; spawnArg2: how far back, to the south.
void _settleStrangerTask(Task* task) {
    constexpr s32 FLOOR = -300, THROWN = -20, FALLS_FASTER = 5, FALLS_MOST = 20;
    Task* const stranger = sceneFindPlacedActor(STRANGER);
    GfxCoord* const frame = stranger ? modelObjectFrameOf(stranger) : nullptr;
    if (!frame) {
        taskKill(task);
        return;
    }
    s32 &down = task->spawnArg1.value, &north = task->spawnArg2.value;
    if (task->state == 0) {
        layDownStranger(stranger);
        // Larger y is lower, so -20 first lifts it. From the floor at -300 it goes -320, -335,
        // -345, -350, -350, -345, -335, -320 and lands at -300 on the ninth move, while z loses 20
        // + 10 + 5 + 2 + 1 = 38.
        down = north = THROWN;
        task->state = 1;
        return;
    }
    // Worked out before the move with this frame's steps, but acted on after it, so the last move
    // is still made. Both conditions are needed: it must have stopped sliding and reached the
    // floor.
    const bool isOver = std::abs(north) <= 1 && frame->coord.t[1] + down >= FLOOR;
    // The smaller y is the higher one, so this keeps it from sinking through the floor.
    frame->coord.t[1] = std::min(frame->coord.t[1] + down, FLOOR);
    frame->coord.t[2] += north;
    frame->composeStamp = 0;
    north /= 2;
    down = std::min(down + FALLS_FASTER, FALLS_MOST);
    if (isOver) {
        taskKill(task);
    }
}

// Indexes into the table below, so the order of both must agree.
enum SceneTask : s32 { TASK_FIGHT, TASK_FOLLOW_UP };

} // namespace

TaskDesc gMeridaneCafeteriaSceneTasks[] = {taskRow(TASK_PRIORITY_CONTROLLER, _battleSceneTask),
                                           taskRow(TASK_PRIORITY_CONTROLLER, _followUpSceneTask),
                                           taskRow(TASK_PRIORITY_CONTROLLER, _settleStrangerTask),
                                           TASK_ROW_END};

void cafeteria::startFight() {
    roomChildSpawn(gMeridaneCafeteriaSceneTasks[TASK_FIGHT], 0, 0);
}
void cafeteria::startFollowUp() {
    roomChildSpawn(gMeridaneCafeteriaSceneTasks[TASK_FOLLOW_UP], 0, 0);
}

void meridaneCafeteriaBlackoutTask(Task* task) {
    constexpr s16 STEP = 4, END = 256;
    // Subtracting full white leaves black, whatever was drawn before.
    fadeDrawOverlay(255, 255, 255, BLEND_SUBTRACT);
    // Used as a counter upwards: from 0 it takes 64 calls to reach 256.
    task->killCountdown += STEP;
    if (task->killCountdown >= END) {
        taskKill(task);
    }
}
