/*
 * Leads the room through its story as a machine of steps, held in _gRun. beginRun rebuilds that
 * state from two saved flags and must come before the rest; updateRun then takes at most one step
 * a frame. startRun, hearLastChaser and the touch of the goal only raise marks, which updateRun
 * answers later. A run goes from opening through the clock to its ending, then back to ready if
 * she failed, or on to the last fight and the fall of the cap. Collision, block, chasers and
 * places are switched along with the steps, so that they agree.
 */
#include "rooms/saltreach_water_tower/run.h"

#include "actors/actor_421600/tower_chasers.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room_records.h"
#include "gameplay/collision/grid_patch.h"
#include "gameplay/combat/combat.h"
#include "gameplay/hud/hud_state.h"
#include "gameplay/scenes/room_quiet.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/pad_script.h"
#include "gameplay/views/wanted_view.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/room_state.h"
#include "rooms/kit/scenes/script_scene.h"
#include "rooms/saltreach_water_tower/sliding_block.h"
#include "rooms/saltreach_water_tower/water_tower.h"
#include "shared/moves/steering.h"
#include "shared/scene/room_child.h"
#include "stages/saltreach/saltreach_rooms.h"

#include <cstdlib>

using namespace water_tower;

// Both count frames, 30 to the second. _openForHer sets the limit, _startClock clears the elapsed
// time, and _watchHer counts it up.
u16 gSaltreachWaterTowerRunElapsedFrames, gSaltreachWaterTowerRunTimeLimitFrames;

namespace {

// --- The block in the court's only gap

CY_MODEL("saltreach_water_tower", _gSaltreachWaterTowerSaltreachWaterTankModel020D4, 1);

SVECTOR _gSaltreachWaterTowerCollision045F8[2], _gSaltreachWaterTowerCollision04608[8],
    _gSaltreachWaterTowerCollision04648[8];
// One set of faces serves both sets of vertices, so the two must list their corners in the same
// order.
WorldCollisionGridFace _gSaltreachWaterTowerCollision04688[2];
ROOM_TABLE("saltreach_water_tower", _gSaltreachWaterTowerCollision045F8);
ROOM_TABLE("saltreach_water_tower", _gSaltreachWaterTowerCollision04608);
ROOM_TABLE("saltreach_water_tower", _gSaltreachWaterTowerCollision04648);
ROOM_TABLE("saltreach_water_tower", _gSaltreachWaterTowerCollision04688);

// The wall is never taken away: the same two faces get other corners, 04608 with the block out and
// 04648 with it in the gap. This is apart from the block's model, so whoever moves one has to see
// to the other.
void _setWall(bool isOut) {
    gridPatchApply(
        {.normals = _gSaltreachWaterTowerCollision045F8,
         .vertices = isOut ? _gSaltreachWaterTowerCollision04608 : _gSaltreachWaterTowerCollision04648,
         .faces = _gSaltreachWaterTowerCollision04688,
         .normalCount = 2,
         .vertexCount = 8,
         .faceCount = 2},
        {});
}

SlidingBlock _gBlock;
void _blockTask(Task* task) {
    // z is 0 only while the block fills the gap. Its first step, to 20, already hides it in views
    // 6 and 8, and on the way back it shows there again only at 0.
    const ViewSet fromOutside = viewSet(6, 8); // it is behind the wall as soon as it leaves the gap
    slidingBlockRun(task, _gBlock, BEHIND_WALLS | viewSet(20) | (_gBlock.z ? fromOutside : 0));
}
TaskDesc _gBlockTaskDesc =
    taskRowWithModel(TASK_PRIORITY_PROP, _blockTask, &_gSaltreachWaterTowerSaltreachWaterTankModel020D4);

// --- Where it stands

enum Step : u8 {
    STEP_NOBODY_MET,
    STEP_ENTRANCE,
    STEP_READY, // for the mechanism
    STEP_OPENING,
    STEP_RUN,
    STEP_ENDING,
    STEP_LAST_FIGHT,
    // The fight is won, but the closing waits here until _isPeaceful lets it begin.
    STEP_CLOSING_AWAITED,
    STEP_CLOSING,
    STEP_DONE,
};

struct Run {
    Step step;
    bool isRequested, hasTouchedGoal, isMade, areChasersBeaten, wasMadeBefore;
    // Counted since she entered the room, as beginRun clears it. Each failure up to the third
    // gives her more time.
    u8 failures;
    u8 viewBefore; // of the failed one's ending
};
Run _gRun;

constexpr u32 PLACE_GOAL = 6, PLACE_MECHANISM = 9, PLACE_FIRST_STEP = 20;
constexpr u8 VIEW_AT_MECHANISM = 7, VIEW_WITHIN = 9, VIEW_GAP = 14;

void _tellChasers(SaltreachWaterTowerChaserCommand command) {
    sceneCommandActors(waterTowerCommand(command));
}
bool _isChaserHere() {
    return sceneFindPlacedActor(0) || sceneFindPlacedActor(1);
}

// --- What is heard and felt

constexpr s32 SOUND_OPENS = 0x52140006, SOUND_ENDS = 0x52140007, SOUND_RUNS = 0x5214000C,
              SOUND_CAP = 0x5214000B;

// Makes two arrays, one of commands and one of segments. The two slides differ only in rest and
// length: 29 and 58 out, 31 and 65 back.
#define RUMBLE(name, rest, length)                                                                           \
    PadScriptCmd name##Commands[] = {{{PAD_SCRIPT_PLAY, 0}, {PAD_SCRIPT_PLAY, 1}},                           \
                                     {{PAD_SCRIPT_WAIT, 1}, {PAD_SCRIPT_PLAY, 2}},                           \
                                     {{PAD_SCRIPT_LOOP, rest}, {PAD_SCRIPT_PLAY, 3}},                        \
                                     {{PAD_SCRIPT_JUMP, 0}, {PAD_SCRIPT_END, 0}},                            \
                                     {}};                                                                    \
    PadScriptVibrationSegment name##Segments[] = {                                                           \
        {0, 0, 1, 0}, {90, 120, 20, 1}, {120, 120, length, 1}, {90, 190, 15, 1}}
RUMBLE(_gSlideOut, 29, 58);
RUMBLE(_gSlideBack, 31, 65);
#undef RUMBLE
PadScriptCmd _gDropCommands[] = {{{}, {PAD_SCRIPT_PLAY, 0}}, {{}, {PAD_SCRIPT_END, 5}}};
PadScriptVibrationSegment _gDropSegments[] = {{90, 180, 60, 1}};

/// The mechanism is farther away in some views.
void _mixRunningSound() {
    constexpr struct {
        u8 view;
        s32 percent;
    } LEVELS[] = {{3, 60}, {4, 75}, {5, 50}, {6, 50}, {7, 75}, {8, 90}, {19, 75}, {20, 100}};
    constexpr s32 LOUDEST = 127;
    // A view without a row, such as 14, keeps the full 100.
    s32 percent = 100;
    for (const auto& row : LEVELS) {
        percent = row.view == gGameSession->location.view ? row.percent : percent;
    }
    // The mix counts downwards from the loudest: 100 percent gives 0, and 50 percent gives 127 -
    // 63 = 64.
    sndEvtRequestScriptMix(sndScriptResolveStageId(SOUND_RUNS), 0, LOUDEST - percent * LOUDEST / 100);
}

// The attenuation touches the opening sound alone. The running sound starts at full, is mixed by
// view during the run, and goes on until _slideBack fades it.
void _startMotor(s32 attenuation) {
    sndEvtRequestStageScriptStart(SOUND_OPENS, 0, attenuation);
    sndEvtRequestStageScriptStart(SOUND_RUNS, 0, 0);
}

// --- Its scenes

constexpr ActorTransform _gBehindBlock = {{1900, 0, -270, 0}, {0, 3072, 0, 0}},
                         _gLooksBack = {{2500, 0, -270, 0}, {0, 3072, 0, 0}};

void _slideOut() {
    padScriptSpawn(_gSlideOutCommands, _gSlideOutSegments);
    _startMotor(0);
    _gBlock.slide(SLIDES_OUT);
}
void _slideBack() {
    constexpr s32 FADE_FRAMES = 10;
    padScriptSpawn(_gSlideBackCommands, _gSlideBackSegments);
    sndEvtRequestStageScriptStart(SOUND_ENDS, 0, 0);
    sndEvtRequestStageScriptStop(SOUND_RUNS, FADE_FRAMES);
    _gBlock.slide(SLIDES_BACK);
}
// For the skip scripts: it works whether the slide has begun, is under way or is over, since
// place() drops any motion and sets the block at its end.
void _endSlide(s32 isOut) {
    padScriptHalt();
    _gBlock.place(isOut);
}
void _dropCap() {
    padScriptSpawn(_gDropCommands, _gDropSegments);
    sndEvtRequestStageScriptStart(SOUND_CAP, 0, 0);
    gCap = CAP_DROPS;
}
void _showWhereSheWas() {
    wantedView() = _gRun.viewBefore;
}

// The block needs 1800 / 20 = 90 frames for its way and 60 to settle, 150 in all, which leaves two
// to spare. If its speed, way or settling changes, this has to follow, or the scripts go on while
// it still moves.
constexpr s32 SLIDE_FRAMES = 152; // with the time in which it settles

// She is held, though nobody sees her: else she would run into the court meanwhile.
EvsCommand _gOpeningScript[] = {
    scriptHide(GAME_TASK_SLOT_PLAYER),
    sheGoesIdle(),
    scriptView(VIEW_GAP),
    scriptWait(10),
    scriptRun(_slideOut),
    scriptWait(SLIDE_FRAMES),
    scriptShow(GAME_TASK_SLOT_PLAYER),
    scriptView(VIEW_AT_MECHANISM),
    scriptWait(3),
    scriptLetGo(),
    scriptEnd(),
};
EvsCommand _gOpeningSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptRun(_endSlide, true),
    scriptShow(GAME_TASK_SLOT_PLAYER),
    scriptViewAnew(VIEW_AT_MECHANISM),
    scriptCleanUp(),
    scriptBlackBack(),
    scriptWait(8),
    scriptLetGo(),
    scriptEnd(),
};

/// She is in time, and sees it shut behind her.
EvsCommand _gMadeScript[] = {
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gBehindBlock),
    sheGoesIdle(),
    scriptView(VIEW_WITHIN),
    scriptWalkTo(GAME_TASK_SLOT_PLAYER, &_gLooksBack),
    scriptWaitFor(GAME_TASK_SLOT_PLAYER),
    scriptRun(_slideBack),
    scriptWait(SLIDE_FRAMES),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gBehindBlock),
    scriptWait(3),
    scriptLetGo(),
    scriptEnd(),
};
// It ends like the full script: block in the gap, her behind it, view 9. The block is set while
// the picture is black, so its jump isn't seen.
EvsCommand _gMadeSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptRun(_endSlide, false),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gBehindBlock),
    scriptViewAnew(VIEW_WITHIN),
    scriptCleanUp(),
    scriptBlackBack(),
    scriptWait(8),
    scriptLetGo(),
    scriptEnd(),
};

EvsCommand _gFailedScript[] = {
    scriptHide(GAME_TASK_SLOT_PLAYER),
    sheGoesIdle(),
    scriptView(VIEW_GAP),
    scriptWait(5),
    scriptRun(_slideBack),
    scriptWait(SLIDE_FRAMES),
    scriptShow(GAME_TASK_SLOT_PLAYER),
    scriptRun(_showWhereSheWas),
    scriptWait(3),
    scriptLetGo(),
    scriptEnd(),
};
EvsCommand _gFailedSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptRun(_endSlide, false),
    scriptShow(GAME_TASK_SLOT_PLAYER),
    scriptRun(_showWhereSheWas),
    scriptCleanUp(),
    scriptBlackBack(),
    scriptWait(8),
    scriptLetGo(),
    scriptEnd(),
};

constexpr s32 CAPTIONS_CAP = 2;
EvsCommand _gClosingScript[] = {
    {EVENT_SCRIPT_OPCODE_SET_CAP_DIRECT_VIEW_IDS, 1},
    scriptCaptions(CAPTIONS_CAP),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gBehindBlock),
    scriptPause(),
    scriptRun([](s32) { gCap = CAP_FALLS; }),
    scriptPause(),
    scriptRun(_dropCap),
    scriptPause(),
    scriptView(VIEW_WITHIN),
    scriptWait(3),
    scriptLetGo(),
    scriptEnd(),
};
// The fall is passed over: gCap goes straight to CAP_LIES, the same place beginRun gives it once
// the run is made. The rumble is halted, as _dropCap may have started it already.
EvsCommand _gClosingSkipScript[] = {
    scriptBlack(),
    scriptWait(8),
    scriptRun(padScriptHalt),
    scriptRun([](s32) { gCap = CAP_LIES; }),
    scriptAt(GAME_TASK_SLOT_PLAYER, &_gBehindBlock),
    scriptViewAnew(VIEW_WITHIN),
    scriptCleanUp(),
    scriptBlackBack(),
    scriptWait(8),
    scriptLetGo(),
    scriptEnd(),
};

// --- Step by step

void _openForHer() {
    constexpr s32 FRAMES = 30, SECONDS[] = {25, 30, 35, 40};
    // No failure gives 25 seconds, or 750 frames; one gives 900, two 1050, and three or more stay
    // at 1200. The cap on the row keeps it inside the table.
    const s32 row = _gRun.failures < 3 ? _gRun.failures : 3;
    gSaltreachWaterTowerRunTimeLimitFrames = static_cast<u16>(SECONDS[row] * FRAMES);
    // A request left standing would open the block again as soon as the step is back at
    // STEP_READY, and an old touch of the goal would win the next run in its first frame.
    _gRun.isRequested = _gRun.hasTouchedGoal = false;
    roomSetPlaceOn(PLACE_FIRST_STEP, false);
    _setWall(true);
    // Despite its name it tells that a run was begun, not won: _startClock sets it, and beginRun
    // does if the mechanism was ever used. Then no scene plays, the block stands out at once, and
    // the clock can start at the next update.
    if (_gRun.wasMadeBefore) {
        constexpr s32 BEHIND_WALL = 32;
        _gBlock.place(true); // she knows it
        _startMotor(BEHIND_WALL);
    } else {
        _tellChasers(SALTREACH_WATER_TOWER_CHASER_COMMAND_HIDE);
        evsPlayScene(_gOpeningScript, _gOpeningSkipScript);
    }
    _gRun.step = STEP_OPENING;
}

void _startClock() {
    _gRun.wasMadeBefore = true;
    _tellChasers(SALTREACH_WATER_TOWER_CHASER_COMMAND_START_RUN);
    gSaltreachWaterTowerRunElapsedFrames = 0;
    gameFlagSetNibble(GAME_FLAG_WATER_TOWER_MECHANISM_STATE, BLOCK_IS_OUT);
    _gRun.step = STEP_RUN;
}

} // namespace

// Called from _watchHer alone, so only during STEP_RUN. It starts the scene and leaves the wall
// open; _shut does the rest when the scene is over.
void water_tower::endRun(bool isMade) {
    _gRun.isMade = isMade;
    // Taken before the scene is started, since that changes the view; _showWhereSheWas gives it
    // back after a failure.
    _gRun.viewBefore = wantedView();
    // Whoever holds her lets go, and nobody moves until she has seen it shut. She feels it all the same.
    _tellChasers(SALTREACH_WATER_TOWER_CHASER_COMMAND_END_RUN);
    // This and the pad flag below hold until _shut undoes both. A new way out of STEP_ENDING would
    // have to undo them too.
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED;
    gGameSession->padScriptFlags |= PAD_SCRIPT_WHILE_PAUSED;
    if (isMade) {
        roomSetPlaceOn(PLACE_GOAL, false);
        evsPlayScene(_gMadeScript, _gMadeSkipScript);
    } else {
        _gRun.failures++;
        evsPlayScene(_gFailedScript, _gFailedSkipScript);
    }
    _gRun.step = STEP_ENDING;
}

void water_tower::playClosing() {
    evsPlayScene(_gClosingScript, _gClosingSkipScript);
    _gRun.step = STEP_CLOSING;
}

namespace {

/// The block would shut her in for good, or stand where she does.
bool _isWithin() {
    constexpr s32 COURT = 3150, COURT_EAST = 2850, GAP = 900, GAP_EAST = 3700;
    const VECTOR3 her = playerActorPlace();
    // The court reaches east to 2850, but within 1100 of the gap's middle to 3700, past the block
    // at 3100. So x 3300 counts as inside at z 0, and as outside at z 1500.
    return her.vx > -COURT && std::abs(her.vz) < COURT &&
           her.vx < (std::abs(her.vz) < GAP + 200 ? GAP_EAST : COURT_EAST);
}

void _watchHer() {
    _mixRunningSound();
    // The goal is asked before the clock, so a touch in the very frame in which time runs out
    // still wins.
    if (_gRun.hasTouchedGoal) { // in a fight, too: who rushes at her begins one, and she has run past them
        endRun(true);
    } else if (++gSaltreachWaterTowerRunElapsedFrames > gSaltreachWaterTowerRunTimeLimitFrames &&
               !gGameSession->dirActionBusy) {
        // With a limit of 750 this comes in frame 751 at the earliest. While dirActionBusy is set
        // it waits, though the clock runs on. She needn't have touched the goal: being inside is
        // enough.
        endRun(_isWithin());
    }
}

void _shut() {
    // Shut only now that the scene has ended. After a made run she has been set down behind the
    // block by then, clear of the wall.
    _setWall(false);
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING;
    gGameSession->padScriptFlags &= static_cast<u8>(~PAD_SCRIPT_WHILE_PAUSED);
    roomSetPlaceOn(PLACE_FIRST_STEP, true);
    gameFlagSetNibble(GAME_FLAG_WATER_TOWER_MECHANISM_STATE, BLOCK_IS_BACK);
    if (!_gRun.isMade) {
        _gRun.step = STEP_READY;
        return;
    }
    // With no chaser left nobody would report the last one's end, and STEP_LAST_FIGHT would wait
    // forever; so the mark is set here.
    _gRun.areChasersBeaten = !_isChaserHere(); // in an earlier visit
    _tellChasers(SALTREACH_WATER_TOWER_CHASER_COMMAND_START_FINAL_BATTLE);
    _gRun.step = STEP_LAST_FIGHT;
}

/// What the last fight has brought is read first.
bool _isPeaceful() {
    return !sceneIsBattleActive() && !hudHasVictoryToTell() && !gGameSession->eventState && roomIsQuiet();
}

void _finish() {
    // Saved only after the closing scene. If she leaves during the last fight, the next visit
    // finds the cap still up and the goal on, and she has to run again.
    gameFlagSetNibble(GAME_FLAG_WATER_TOWER_PROGRESS, RUN_MADE);
    _gRun.step = STEP_READY; // the block can be opened again until the tank's mechanism keeps it out
}

} // namespace

void water_tower::beginRun() {
    const s32 progress = gameFlagGetNibble(GAME_FLAG_WATER_TOWER_PROGRESS),
              mechanism = gameFlagGetNibble(GAME_FLAG_WATER_TOWER_MECHANISM_STATE);
    const bool staysOut = mechanism == BLOCK_STAYS_OUT;
    // Whatever isn't named here becomes zero, failures and requests among them. NOBODY_MET is
    // asked first, so it goes before a block that stays out.
    _gRun = {.step = progress == NOBODY_MET ? STEP_NOBODY_MET
                     : staysOut             ? STEP_DONE
                                            : STEP_READY,
             .wasMadeBefore = mechanism != NEVER_USED};
    // Block and wall get the same value, before the block's task is spawned, so picture and
    // collision agree from the first frame.
    _gBlock.place(staysOut);
    _setWall(staysOut);
    gCap = progress == RUN_MADE ? CAP_LIES : CAP_IS_UP;
    roomChildSpawn(_gBlockTaskDesc, 0, 0);
    spawnCap();
    roomSetPlaceOn(PLACE_GOAL, progress != RUN_MADE);
    roomSetPlaceOn(PLACE_FIRST_STEP, progress != RUN_MADE);
    roomSetPlaceOn(PLACE_MECHANISM, !staysOut);
}

void water_tower::startRun() {
    _gRun.isRequested = true;
}

void water_tower::act(u8 action) {
    if (action == ACTION_FIRST_STEP && _gRun.step == STEP_NOBODY_MET) {
        // Saved before the scene plays, so a later visit begins at STEP_READY and the entrance
        // isn't shown twice.
        gameFlagSetNibble(GAME_FLAG_WATER_TOWER_PROGRESS, CHASERS_MET);
        if (_isChaserHere()) {
            playEntrance();
        }
        _gRun.step = STEP_ENTRANCE;
    } else if (action == ACTION_GOAL && _gRun.step == STEP_RUN) {
        _gRun.hasTouchedGoal = true;
    }
}

void water_tower::hearLastChaser() {
    _gRun.areChasersBeaten = true;
}

void water_tower::updateRun() {
    // The clock stands still here as well, since _watchHer is reached only through the switch
    // below.
    if (gGameSession->sceneUpdatesPaused) {
        return;
    }
    switch (_gRun.step) {
    case STEP_ENTRANCE:
        _gRun.step = isEntranceOver() ? STEP_READY : STEP_ENTRANCE;
        break;
    // The mechanism works even if she has set off no entrance, so both steps answer a request
    // alike.
    case STEP_NOBODY_MET:
    case STEP_READY:
        if (_gRun.isRequested) {
            _openForHer();
        }
        break;
    case STEP_OPENING:
        // eventState is clear once the opening scene is over, so the scene costs her no time.
        if (!gGameSession->eventState) {
            _startClock();
        }
        break;
    case STEP_RUN:
        _watchHer();
        break;
    case STEP_ENDING:
        if (!gGameSession->eventState) {
            _shut();
        }
        break;
    case STEP_LAST_FIGHT:
        _gRun.step = _gRun.areChasersBeaten ? STEP_CLOSING_AWAITED : STEP_LAST_FIGHT;
        break;
    case STEP_CLOSING_AWAITED:
        if (_isPeaceful()) {
            playClosing();
        }
        break;
    case STEP_CLOSING:
        if (!gGameSession->eventState) {
            _finish();
        }
        break;
    case STEP_DONE:
        break;
    }
}
