// The water tank by day, high above the town. Whoever wants the court below open for good has to get past a
// man with a rifle.
#include "actors/town_scenes.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/area_changes.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/panels/close_up.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_water_tank/water_tank.h"
#include "rooms/saltreach_water_tower/sliding_block.h"
#include "rooms/saltreach_water_tower/water_tower.h"
#include "shared/scene/room_child.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/saltreach/saltreach_rooms.h"

#include <iterator>

// --- Its tables

#define ROOM_NAME SaltreachWaterTank
#define ROOM_MODULE "saltreach_water_tank"
#define ROOM_MESH "02980"
#define ROOM_VIEW_BOUNDARY_TRIGGERS 12
#define ROOM_ACTION_TRIGGERS 16
#define ROOM_FLOOR_CLASS 4
#define ROOM_POINT_LIGHTS 5
#define ROOM_VIEWS(view)                                                                                     \
    view(1, 160, 9) view(2, 160, 9) view(3, 160, 9) view(4, 160, 9) view(5, 160, 9) view(6, 160, 9)          \
        view(7, 160, 9) view(8, 160, 9) view(9, 160, 9) view(10)
#define ROOM_WAYS_IN 1
#define ROOM_THINGS 6 // The saloon's key, and medicine; the others are for what Tobrin gives her by night
#include "rooms/kit/room_tables.h"

namespace {

using namespace water_tank;

enum Action : u8 { ACTION_SHOT = 1, ACTION_DARRO, ACTION_CLIMB_UP, ACTION_CLIMB_DOWN };

constexpr u8 DARRO = 101; // a figure of scenes
// `entryId` ties this placement to its resources below, so both must use the same number.
auto _gDarroPlacements = placements({{.entryId = DARRO, .x = 800, .y = -12000, .z = -2750, .yaw = 2048}});
auto _gDarroResources =
    resources({{.entryId = DARRO, .fileNumber = 204, .taskTable = gActor120400DarroCalderTaskDescriptors}});

// --- What hangs there

CY_MODEL("saltreach_water_tank", _gSaltreachWaterTankSaltreachNightWaterTankModel00FF8, 1);
TaskDesc _gSwayTaskDesc =
    taskRowWithModel(TASK_PRIORITY_PROP, sway, &_gSaltreachWaterTankSaltreachNightWaterTankModel00FF8);

// --- The court's block, far below: it slides out, and stays

constexpr u8 VIEW_ROOF = 3, VIEW_MECHANISM = 7, VIEW_COURT = 8;
constexpr s32 SOUND_BLOCK = 0x52150002, SOUND_MOTOR = 0x52150008;

CY_MODEL("saltreach_water_tank", _gSaltreachWaterTankModel020D4, 1);
// Shared by three: `openCourt` sets it back, the task runs it, and the scripts start and end its
// slide.
SlidingBlock _gBlock;
void _blockTask(Task* task) {
    // The mask holds each view except the court's.
    slidingBlockRun(task, _gBlock, ~viewSet(VIEW_COURT));
}
TaskDesc _gBlockTaskDesc = taskRowWithModel(TASK_PRIORITY_PROP, _blockTask, &_gSaltreachWaterTankModel020D4);

void _slideOut() {
    sndEvtRequestStageScriptStart(SOUND_BLOCK, 0, 0);
    sndEvtRequestStageScriptStart(SOUND_MOTOR, 0, 0);
    _gBlock.slide(SLIDES_OUT);
}
// Puts the block in its end position however far the slide has come. So it also serves the skip,
// even before the slide has begun.
void _endSlide() {
    constexpr s32 FADE_FRAMES = 10;
    sndEvtRequestStageScriptStop(SOUND_BLOCK, FADE_FRAMES);
    _gBlock.place(true);
}

// She is hidden for the view of the court and has to be shown again before control comes back. The
// waits make 10 + 152 + 3 = 165 frames.
EvsCommand _gBlockScript[] = {
    scriptHide(GAME_TASK_SLOT_PLAYER),
    scriptView(VIEW_COURT),
    scriptWait(10),
    scriptRun(_slideOut),
    scriptWait(152), // with the time in which it settles
    scriptRun(_endSlide),
    scriptShow(GAME_TASK_SLOT_PLAYER),
    scriptView(VIEW_ROOF),
    scriptWait(3),
    scriptLetGo(),
    scriptEnd(),
};
// Brings about, behind black, what the full script would have left: the block out, her visible,
// and the view of the roof. Whatever is added there with a lasting effect has to be repeated here.
EvsCommand _gBlockSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptRun(_endSlide),
    scriptShow(GAME_TASK_SLOT_PLAYER),
    scriptViewAnew(VIEW_ROOF),
    scriptCleanUp(),
    scriptBlackBack(),
    scriptWait(8),
    scriptLetGo(),
    scriptEnd(),
};

} // namespace

void water_tank::openCourt() {
    // The block outlives the room, so it is first put back in, before its task runs. No flag is
    // set in this function: that the court stays open is for the caller to save.
    _gBlock.place(false);
    roomChildSpawn(_gBlockTaskDesc, 0, 0);
    evsStartScriptWithSkip(_gBlockScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gBlockSkipScript);
}

namespace {

// --- Its mechanism. Two lamps tell whether it has been used: one beside it, one in the court.

bool _isStuck() {
    // Only this one value counts as used; any other state of the mechanism still lets her work it.
    return gameFlagGetNibble(GAME_FLAG_WATER_TOWER_MECHANISM_STATE) == water_tower::BLOCK_STAYS_OUT;
}
// The two lamps go opposite ways: the roof's sprite is hidden until the mechanism is used, the
// court's from then on. The flag must be written before this is called.
void _showLamps() {
    constexpr s32 BATCH_USED = 3, BATCH_SHUT = 1;
    sceneHideSprite(VIEW_ROOF, BATCH_USED, !_isStuck());
    sceneHideSprite(VIEW_COURT, BATCH_SHUT, _isStuck());
}

void _mechanismTask(Task* task) {
    // Refusing ends the close-up through `refused`. After a yes it has to be ended by hand,
    // further below.
    constexpr RoomQuestion USE = {
        .caption = COMMAND_MECHANISM, .text = TEXT_QUESTION, .yes = 10, .refused = closeUpEnd};
    constexpr s32 SOUND_ACCEPTED = 0x52150004;
    if (!roomAsk(task, USE)) {
        return;
    }
    // Saved before the lamps are shown, since they read it, and before the script starts, so that
    // a skip can't lose it.
    gameFlagSetNibble(GAME_FLAG_WATER_TOWER_MECHANISM_STATE, water_tower::BLOCK_STAYS_OUT);
    sndEvtRequestStageScriptStart(SOUND_ACCEPTED, 0, 0);
    // The close-up has to give its view back before `openCourt` starts a script that sets views of
    // its own.
    closeUpEnd();
    _showLamps();
    openCourt();
    taskKill(task);
}
TaskDesc _gMechanismTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _mechanismTask);

s32 _obey(s32 command) {
    if (command != COMMAND_MECHANISM) {
        return 0;
    }
    // Once used it gives a caption and no question, so the block can't be sent out a second time.
    if (_isStuck()) {
        capStartSequenceSlot(command, CAP_PLAYBACK_DISPLAY_TRANSITION, TEXT_STUCK);
    } else {
        closeUpBegin(VIEW_MECHANISM);
        roomChildSpawn(_gMechanismTaskDesc, 0, 0);
    }
    return 0;
}

// --- Whom she meets

/// True when it hadn't been so yet.
bool _isNew(s32 flag) {
    // Asking also sets the flag: a second call gives false. Call it only where the event really
    // follows.
    const bool isNew = !gameFlagGetNibble(flag);
    gameFlagSetNibble(flag, 1);
    return isNew;
}

void _meetDarro() {
    // He, the motel's guests and Dunmo are elsewhere from now on.
    constexpr auto MOVES = areaChanges(
        STAGE_SALTREACH,
        {{area::SaltreachMotelRoom1, 3}, {area::SaltreachGarage, 2}, {area::SaltreachWaterTank, 2}});
    // Objective, flags and changed areas are all in place before the scene starts, so none of them
    // depends on how it ends.
    objectiveSet(OBJECTIVE_WATER_TANK_REACHED);
    gameFlagSetNibble(GAME_FLAG_TELEPHONE_DIALOGUE_COUNTER, 0);
    gameFlagSetNibble(GAME_FLAG_STORY_DIALOGUE_INDEX, 3);
    areaApplySavedUpdates(MOVES);
    playDarro();
}

s32 _act(const DirectionActionRequest& action) {
    switch (action.actionId) {
    case ACTION_SHOT:
        if (_isNew(GAME_FLAG_WATER_TANK_MOVIE_SEEN)) {
            // Inside the test for the first time, so that stepping here again can't put a later
            // progress back to 1.
            gameFlagSetNibble(GAME_FLAG_BREEZEWAY_FACTORY_DOOR_PROGRESS, 1);
            playShot();
        }
        break;
    case ACTION_DARRO:
        if (_isNew(GAME_FLAG_WATER_TANK_SCENE_SEEN)) {
            _meetDarro();
        }
        break;
    case ACTION_CLIMB_UP:
    case ACTION_CLIMB_DOWN:
        climb(action.actionId == ACTION_CLIMB_UP);
        break;
    }
    // The same answer for each action, also when its scene has been seen and nothing happens.
    return 1;
}

// --- The wind: it is louder at the ladder, and where one looks down on the town

constexpr s32 SOUND_WIND = 0x52150009;
// A gust starts as its view comes and fades as it goes. From view 4 to view 10 the first fades
// over 45 frames while the second sets in.
constexpr struct {
    u8 view;
    s32 sound, fadeFrames;
} _gGusts[] = {{4, 0x52150011, 45}, {10, 0x52150012, 60}};
// Which gusts have been started. Without it they would be started anew in each frame.
bool _gAreHeard[std::size(_gGusts)];

void _hearGusts() {
    // While the view isn't ready the loop doesn't run and nothing is noted, so a gust plays on
    // until the next view stands.
    for (size_t i = 0; gGameSession->viewReady && i != std::size(_gGusts); i++) {
        const auto& gust = _gGusts[i];
        const bool isHere = wantedView() == gust.view;
        if (isHere && !_gAreHeard[i]) {
            sndEvtRequestStageScriptStart(gust.sound, 0, 0);
        } else if (!isHere && _gAreHeard[i]) {
            sndEvtRequestStageScriptStop(gust.sound, gust.fadeFrames);
        }
        // Noted after both tests, which compare with the frame before.
        _gAreHeard[i] = isHere;
    }
}

// --- The room's task

void _begin(Task*) {
    roomChildSpawn(_gSwayTaskDesc, 0, 0);
    // The steady wind, which plays under the gusts in all views.
    sndEvtRequestStageScriptStart(SOUND_WIND, 0, 0);
    // The array outlives the room. A true left from the last visit would keep a gust silent if she
    // came in at its view.
    for (bool& isHeard : _gAreHeard) {
        isHeard = false;
    }
    // The lamps are set from the saved flag at each start, so they are right after a return or a
    // loaded game too.
    _showLamps();
}

constexpr RoomLogic _gRoom = {.doors = onMessage<openDoors<resolveInSaltreach>>,
                              .action = onMessage<_act>,
                              .command = onMessage<_obey>,
                              .start = _begin,
                              .update = [](Task*) { _hearGusts(); }};

constexpr RoomEffects _gEffects = {.dustViews = viewSet(VIEW_COURT)};

} // namespace

ROOM_LOGIC(saltreachWaterTankRoomTask, _gRoom);

ROOM_EFFECTS(saltreachWaterTankUpdateViewEffectGateTask, _gEffects);

// Darro is placed in variant 1 and in no other.
ROOM_VARIANTS(gSaltreachWaterTankAreaVariants, {1, _gDarroPlacements, _gDarroResources});
