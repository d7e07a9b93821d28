// The water is let out: a gate sinks, water bursts out of a wall, the basin runs dry in five seconds, and in
// the sewer it rises. The diver is left on the ground.
#include "actors/actor_00400/diver_room.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/combat.h"
#include "gameplay/doors/direction.h"
#include "gameplay/effects/effect.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/views/wanted_view.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/coord.h"
#include "main/models/tmd.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/doors.h"
#include "rooms/kit/panels/close_up.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/kit/things/scenery.h"
#include "rooms/shelter_b4_reservoir/reservoir.h"
#include "shared/kit/creature_messages.h"
#include "shared/scene/room_child.h"
#include "shared/scene/screen_wave.h"
#include "stages/saltreach/saltreach_areas.h"
#include "stages/shelter/shelter_areas.h"

using namespace reservoir;

namespace {

// The number is an index into the placements of the room's variant. The scripts and the task below
// all reach the diver by it, so the diver has to remain the first entry of _gEventPlacements.
constexpr s32 DIVER = 0; // its placement

// --- The gate

enum GateState : s32 { GATE_RESTS = 1, GATE_SINKS };

// The mask takes every view and removes VIEW_OF_GATE, so the gate shows in that one view.
constexpr RoomScenery _gGate = {.place = {-1000, -1000, -5000},
                                .hiddenIn = ALL_VIEWS & ~viewSet(VIEW_OF_GATE)};

/// extraState: how far it has sunk.
void _gateTask(Task* task) {
    constexpr s32 SPEED = 4;
    s32& sunk = task->extraState.value;
    sceneryRun(task, _gGate);
    // While the state is GATE_SINKS, each run adds 4: after 30 runs the gate stands 120 lower. In
    // another state the distance falls back to 0, so GATE_RESTS also puts a sunken gate back in
    // its place.
    sunk = task->state == GATE_SINKS ? sunk + SPEED : 0;
    // The height is worked out from the fixed place, not added to the last height, so nothing
    // accumulates apart from sunk. Y grows downwards, which is why adding lowers the gate.
    task->extra.tmd->coords[0].coord.t[1] = _gGate.place.vy + sunk;
}
CY_MODEL_FLAT("shelter_b4_reservoir_model_07220", _gShelterB4ReservoirModel07220, 1);
TaskDesc _gGateTaskDesc = taskRowWithModel(TASK_PRIORITY_PROP, _gateTask, &_gShelterB4ReservoirModel07220);

// Finds the gate by its task function among the room's children. With no gate there, the script
// step does nothing.
void _moveGate(s32 state) {
    if (Task* const gate = roomChild(_gateTask)) {
        gate->state = state;
    }
}

// --- The water moves

constexpr s32 MOVES_FOR = 150; // frames

/// killCountdown: the frames since it began.
template <s16& HEIGHT, s16 FROM, s16 TO> void _rampTask(Task* task) {
    // A straight line from FROM to TO. For the basin, frame 75 gives 75 * 1500 / 150 - 2000 =
    // -1250; for the sewer it gives -900. Multiplying before dividing keeps the steps even in
    // whole numbers.
    HEIGHT = static_cast<s16>(task->killCountdown * (TO - FROM) / MOVES_FOR + FROM);
    // The test follows the write, so the run with count 150 still sets exactly TO before the task
    // kills itself. That makes 151 writes, counts 0 to 150.
    if (++task->killCountdown > MOVES_FOR) {
        taskKill(task);
    }
}
// Each set of template arguments makes a function of its own, and that is how roomChild can tell
// one ramp from the other.
constexpr TaskFunc _drainTask = _rampTask<gShelterB4ReservoirMainWaterY, BASIN_FULL, BASIN_DRAINED>;
constexpr TaskFunc _floodTask = _rampTask<gSewerWaterY, SEWER_DRY, SEWER_FLOODED>;
TaskDesc _gDrainTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _drainTask),
         _gFloodTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _floodTask);

// Kills a ramp that still runs. Otherwise its next run would overwrite the height that the caller
// is about to set. A ramp that has reached its end is gone already and is passed over.
void _standStill() {
    constexpr TaskFunc RAMPS[] = {_drainTask, _floodTask};
    for (const TaskFunc moves : RAMPS) {
        if (Task* const ramp = roomChild(moves)) {
            taskKill(ramp);
        }
    }
}

void _drain() {
    roomChildSpawn(_gDrainTaskDesc, 0, 0);
}
// Shared by the scene and its skip. Whether the skip comes before, during or after the drain, the
// ramp is stopped first and the height ends at -500, with the basin open to walk in.
void _finishDraining() {
    _standStill();
    gShelterB4ReservoirMainWaterY = BASIN_DRAINED;
    openBasin(true);
}
void _floodSewer() {
    roomChildSpawn(_gFloodTaskDesc, 0, 0);
}
// The ramp has to die before the height is reset, or it would lift the water again on its next
// run.
void _forgetSewer() {
    _standStill();
    gSewerWaterY = SEWER_DRY;
}

// --- The picture ripples

ScreenWave _gRipple = {.state = SCREEN_WAVE_ENDS};

// Assigning the whole struct also replaces the SCREEN_WAVE_ENDS that the initialiser or an earlier
// _endRipple left in its state.
void _beginRipple() {
    _gRipple = {.span = 1, .scale = 96, .isTinted = 1, .r = 64, .g = 128, .b = 128};
    screenWaveStart(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), _gRipple, SCREEN_WAVE_FINE);
}
// Ends the wave through the struct that it was started with. The skip may call this before the
// ripple has begun; the state is SCREEN_WAVE_ENDS then anyway, so nothing changes.
void _endRipple() {
    _gRipple.state = SCREEN_WAVE_ENDS;
}

// --- The scene

enum Sound : s32 { SOUND_BURSTS = 0x542D0005, SOUND_RUNS_OUT, SOUND_RISES };
constexpr const ActorCommand* STRAND = &gScriptCommand<STAGE_SHELTER, area::ShelterB4Reservoir, 6>;

#define BURSTS(percent) scriptRun(setBurstChance, percent)

// Three stages: the gate sinks while the burst chance climbs from 2 to 18 percent in steps of 4,
// then the basin drains, then the sewer fills. _finishDraining must come before _floodSewer, since
// it kills both ramps and would stop a flood already begun. In the last stage the chance goes to 0
// before the effects are cancelled, so that no new burst follows the cancelling. Whatever lasts
// beyond the scene has to be set in the skip script as well.
EvsCommand _gWaterEventScript[] = {
    scriptCaptions(CAPTION_WATER_GOES),
    scriptPause(),
    scriptHideActor(DIVER),
    scriptRun(roomEffectRequestCancelAll),
    scriptRun(_moveGate, GATE_RESTS),
    scriptPause(),
    scriptRun(_beginRipple),
    scriptRun(_moveGate, GATE_SINKS),
    scriptSound(SOUND_BURSTS),
    scriptPause(),
    BURSTS(2),
    scriptPause(),
    BURSTS(6),
    scriptPause(),
    BURSTS(10),
    scriptPause(),
    BURSTS(14),
    scriptPause(),
    BURSTS(18),
    scriptPause(),

    // The basin
    scriptRun(roomEffectRequestCancelAll),
    BURSTS(2),
    scriptRun(_endRipple),
    scriptRun(_drain),
    scriptWait(0),
    scriptSoundStop(SOUND_BURSTS, 1),
    scriptSound(SOUND_RUNS_OUT),
    scriptPause(),

    // The sewer
    BURSTS(0),
    scriptRun(roomEffectRequestCancelAll),
    scriptRun(_finishDraining),
    scriptRun(_floodSewer),
    scriptWait(0),
    {EVENT_SCRIPT_OPCODE_FADE_SOUND_ATTENUATION, SOUND_RUNS_OUT, 20},
    scriptSound(SOUND_RISES),
    scriptPause(),

    scriptRun(_forgetSewer),
    scriptView(VIEW_OF_CONTROLS),
    scriptShowActor(DIVER),
    scriptCommand(DIVER, STRAND),
    scriptShow(GAME_TASK_SLOT_COMPANION),
    scriptShow(GAME_TASK_SLOT_PLAYER),
    scriptWait(1),
    scriptSoundStop(SOUND_RUNS_OUT, 1),
    scriptWait(3),
    scriptLetGo(GAME_TASK_SLOT_COMPANION),
    scriptLetGo(),
    scriptEnd(),
};
// Reaches the same end from wherever the scene was left: ripple over, basin drained and open, no
// bursts, the diver shown and given the STRAND command. The changes stand between scriptBlack and
// scriptBlackBack, so the jump from one picture to the other is covered. It never starts the
// flood, as that serves the picture of the sewer alone.
EvsCommand _gWaterEventSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptWait(1),
    scriptCleanUp(),
    scriptView(VIEW_OF_CONTROLS),
    scriptRun(_endRipple),
    scriptRun(_finishDraining),
    BURSTS(0),
    scriptShowActor(DIVER),
    scriptCommand(DIVER, STRAND),
    scriptRun(roomEffectRequestCancelAll),
    scriptShow(GAME_TASK_SLOT_COMPANION),
    scriptShow(GAME_TASK_SLOT_PLAYER),
    scriptBlackBack(),
    scriptWait(8),
    scriptLetGo(),
    scriptLetGo(GAME_TASK_SLOT_COMPANION),
    scriptEnd(),
};
#undef BURSTS

// --- What comes of it

/// Creatures of the desert town, too: its water hole is dry.
constexpr AreaApplyRec _gWaterEventAreaUpdates[] = {
    {STAGE_SHELTER, area::ShelterB3ElevatorHall, 3},
    {STAGE_SHELTER, area::ShelterB4LowerSewer, 2, WITH_USUAL_CREATURES | MARKS_MAP},
    {STAGE_SHELTER, area::ShelterB4LowerSewer, 8, WITH_OTHER_CREATURES | MARKS_MAP},
    {STAGE_SHELTER, area::ShelterB4UpperSewer, 2, WITH_USUAL_CREATURES | MARKS_MAP},
    {STAGE_SHELTER, area::ShelterB4UpperSewer, 8, WITH_OTHER_CREATURES | MARKS_MAP},
    {STAGE_SALTREACH_NIGHT, area::SaltreachGasStation, 11, MARKS_MAP},
    {STAGE_SALTREACH_NIGHT, area::SaltreachMainStreet, 1, MARKS_MAP},
    {STAGE_SALTREACH_NIGHT, area::SaltreachSouvenirShop, 11, MARKS_MAP},
    {STAGE_SALTREACH_NIGHT, area::SaltreachWarehouse, 11, MARKS_MAP},
    {STAGE_SALTREACH_NIGHT, area::SaltreachMotelRoom3, 1, MARKS_MAP},
    {STAGE_SALTREACH_NIGHT, area::SaltreachToilet, 11, MARKS_MAP},
    {STAGE_SALTREACH_NIGHT, area::SaltreachGRKitchen, 11, MARKS_MAP},
    {STAGE_SALTREACH_NIGHT, area::SaltreachWaterTower, 11, MARKS_MAP},
    {STAGE_SALTREACH_NIGHT, area::SaltreachBreezeway, 11},
    {STAGE_SALTREACH_NIGHT, area::SaltreachGarage, 4, MARKS_MAP},
    {STAGE_SALTREACH_NIGHT, area::SaltreachDriveway, 10},
    {STAGE_SALTREACH_NIGHT, area::SaltreachMotelRoom5, 1, MARKS_MAP},
    {STAGE_SALTREACH_NIGHT, area::SaltreachMotelBalcony, 11, MARKS_MAP},
    {STAGE_SALTREACH_NIGHT, area::SaltreachMotelLoft, 11, MARKS_MAP},
    {STAGE_SALTREACH_NIGHT, area::SaltreachWaterHole, 10},
    {STAGE_SALTREACH_NIGHT, area::SaltreachCellar, 11, MARKS_MAP},
    {STAGE_SALTREACH_NIGHT, area::SaltreachUnderpass, 11, WITH_USUAL_CREATURES | MARKS_MAP},
    {STAGE_SALTREACH_NIGHT, area::SaltreachUnderpass, 1, WITH_OTHER_CREATURES | MARKS_MAP},
    {.stage = 255}};

// Writes down that the water is gone. It runs after the scene whether that was played or skipped,
// so neither script has to touch the story flags.
void _remember() {
    // Room states count from 1: 1 is the full basin, 2 the drained one, which has its own action
    // triggers.
    constexpr u8 DRAINED = 2;
    roomSetState(DRAINED);
    gameFlagSetNibble(GAME_FLAG_B4_RESERVOIR_EVENT_DONE, 1);
    gameFlagSetNibble(GAME_FLAG_INCINERATOR_CONTROL_ROOM_STATE, 1);
    gameFlagSetNibble(GAME_FLAG_MAP_MARK_RESERVOIR_1BF, MAP_MARK_SHUT);
    gameFlagSetNibble(GAME_FLAG_MAP_MARK_RESERVOIR_1BE, MAP_MARK_SHUT);
    // The table closes with an entry whose stage is 255. An area can have two rows, told apart by
    // the creatures flag: the lower sewer takes 2 with the usual ones and 8 with the others.
    areaApplySavedUpdates(_gWaterEventAreaUpdates);
}

/// She is back at the controls, whatever the view was before.
void _leaveControls() {
    closeUpEnd();
    // Set after closeUpEnd, so that this choice of view is the last one made.
    wantedView() = VIEW_OF_CONTROLS;
}

// The first two are ways in: askAtControls starts at EVENT_ASKED, letWaterOut at EVENT_BEGINS
// without a question. EVENT_RUNS is reached from inside the task.
enum EventStep : s32 { EVENT_ASKED, EVENT_BEGINS, EVENT_RUNS };

void _waterEventTask(Task* task) {
    constexpr RoomQuestion LET_OUT = {.caption = CAPTION_CONTROLS,
                                      .no = 12,
                                      .isSideBySide = true,
                                      .rearmUpdates = REARM_UPDATES,
                                      .refused = _leaveControls};
    switch (task->state) {
    case EVENT_ASKED:
        // Until roomAsk returns true, the task keeps its state and calls it again on the next run.
        // After a yes it falls through, and the scene starts in the same run.
        if (!roomAsk(task, LET_OUT)) {
            return;
        }
        [[fallthrough]];
    case EVENT_BEGINS:
        gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
        // The script hides the diver too, but not before its first pause. Hiding it here covers
        // the time until then.
        sceneSetPlacedActorDrawMode(DIVER, ACTOR_DRAW_HIDE);
        evsStartScriptWithSkip(_gWaterEventScript, EVENT_SCRIPT_HUD_HIDE_RESTORE, _gWaterEventSkipScript);
        task->state = EVENT_RUNS;
        return;
    case EVENT_RUNS:
        // A cleared eventState means that the script has ended, by its own end or by the skip. The
        // story is recorded at this point and not at the start, so the flags follow a finished
        // scene.
        if (!gGameSession->eventState) {
            _remember();
            gDirectionInteractionRearmUpdates = REARM_UPDATES;
            taskKill(task);
        }
    }
}
TaskDesc _gWaterEventTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _waterEventTask);

// The state is set right after the spawn, so the task's first run already takes the chosen way in.
// If no task could be spawned, the close-up is not begun either, because _leaveControls, which
// ends it after a no, is reached through that task.
void _goToControls(EventStep step) {
    if (Task* const event = roomChildSpawn(_gWaterEventTaskDesc, 0, 0)) {
        event->state = step;
        closeUpBegin(VIEW_AT_CONTROLS);
    }
}

} // namespace

void reservoir::hangGate() {
    roomChildSpawn(_gGateTaskDesc, 0, 0);
}

void reservoir::askAtControls() {
    _goToControls(EVENT_ASKED);
}

void reservoir::letWaterOut() {
    _goToControls(EVENT_BEGINS);
}
