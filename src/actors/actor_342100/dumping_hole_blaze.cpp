// The dumping hole's encounter: when its time has run out and Kesra still lives, she burns.
#include "actors/actors.h"
#include "gameplay/areas/room.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/awaited.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/scene.h"
#include "shared/actor/clip_list.h"
#include "shared/actor/creature.h"
#include "shared/scene/blaze.h"
#include "shared/scene/scene_task.h"
#include "shared/scene/screen_wave.h"
#include "stages/shelter/rooms.h"

// The room may be missing. They run its fight, and count the time.
AWAITED(gShelterB3DumpingHoleEncounterTaskDescriptors);
AWAITED(gShelterB3DumpingHoleEncounterCaptionTaskDescriptors);

namespace {

constexpr GameTaskSlot PLAYER = GAME_TASK_SLOT_PLAYER;

CLIP_LIST(_gActor342100BlazeAnimationSets, "actor_342100", 19, //
          CY_actors_actor_342100_actor_342100_gKesraStandClip, gGolemOstranePlayerEvent59Clip,
          gGolemOstranePlayerEvent58Clip);
constexpr AnimationBankCopyRequest _gHers = scriptClipBank(_gActor342100BlazeAnimationSets, 47);
enum PlayerClip : s32 { SHE_STANDS = 47, SHE_WRITHES, SHE_FALLS };

enum ControllerState : s32 { BEGINS, WAITS_FOR_HER, COUNTS_DOWN, BURNS, IS_OVER };
struct BlazeWork {
    ScreenWave haze;
};
Task* _gBlaze; // while the script runs

// --- The room's fires, by view

struct Fire {
    s32 view;
    VECTOR3 place;
};
constexpr Fire _gFires[] = {
    {29, {17000, -600, -1500}}, {29, {17000, -100, -10000}}, {30, {18000, -100, -2500}},
    {30, {18000, -700, -8700}}, {31, {9000, -100, -2500}},   {31, {5000, -100, -2500}},
    {31, {10000, 0, -10000}},   {31, {10000, -200, -9000}},  {31, {10000, -200, -2000}},
    {31, {6000, -200, -3000}},  {35, {10000, -200, -9000}},  {35, {10000, -200, -2000}},
    {35, {6000, -200, -3000}},  {36, {3000, -200, -5000}},   {36, {5000, -200, -7500}},
    {36, {3000, -200, -8000}},
};

void _burnRoom() {
    for (const Fire& fire : _gFires) {
        if (fire.view == gMcSaveData[0].state.location.view) {
            blazeBurnAt(fire.place);
        }
    }
}

// --- The script

constexpr ActorCommand _gItBurns = {.context = {.key = 0x2C00}, .command = 4};

/// The fight's own task hears of it, too.
void _stopFight() {
    constexpr s32 SOUND_FIRE = 0x54270005;
    sndEvtRequestScriptStart(SOUND_FIRE, 0, 0);
    scriptEndEffects();
    const TaskDesc* const fight = gShelterB3DumpingHoleEncounterTaskDescriptors;
    for (Task* task = fight ? gTaskDefaultList.next : nullptr; task; task = task->node.next) {
        if (task->callback == fight->callback) {
            taskMessageDispatch(task, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&_gItBurns), 0);
            return;
        }
    }
}
void _startHaze() {
    ScreenWave& haze = workOf<BlazeWork>(_gBlaze).haze;
    haze = {.span = 600, .scale = 256};
    screenWaveStart(_gBlaze, haze, SCREEN_WAVE_COARSE);
}
void _endHaze() {
    workOf<BlazeWork>(_gBlaze).haze.state = SCREEN_WAVE_ENDS;
}

template <PlayerClip CLIP> constexpr EvsCommand _she = scriptPlayerPlays(&gScriptRequest<CLIP, 15>);

// clang-format off
EvsCommand _gActor342100BlazeScript[] = {
    scriptAddClips(PLAYER, &_gHers), _she<SHE_STANDS>, scriptWait(30),
    scriptRun(_stopFight), sceneTellActors(&_gItBurns), scriptRun(blazeBurnPlayer, 0),
    scriptRun(blazeFade, BLAZE_GLOWS), scriptWait(15), _she<SHE_WRITHES>, scriptRun(_burnRoom),
    scriptWait(60), scriptRun(_startHaze), _she<SHE_FALLS>, scriptRun(blazeBurnPlayer, 1), scriptWait(75),
    scriptRun(blazeFade, BLAZE_REDDENS), scriptWait(120), scriptRun(blazeFade, BLAZE_WHITENS), scriptWait(30),
    scriptRun(_endHaze), scriptRun(blazeKillPlayer), scriptEnd(),
};
// clang-format on

// --- The controller

void _startFight(s32 isEnteredAgain) {
    if (gShelterB3DumpingHoleEncounterTaskDescriptors) {
        taskSpawnFromTable(gShelterB3DumpingHoleEncounterTaskDescriptors, 0, isEnteredAgain, 0);
    }
}

void _begin(Task* task) {
    constexpr s32 SOUND_ROOM = 0x54270007, CAPTION = 208;
    if (!roomIsQuiet() || !enemyAllocWork<BlazeWork>(nullptr, task)) {
        return;
    }
    if (gShelterB3DumpingHoleEncounterCaptionTaskDescriptors) {
        taskSpawnFromTable(gShelterB3DumpingHoleEncounterCaptionTaskDescriptors, 0, CAPTION, 0);
    }
    sndEvtRequestScriptStart(SOUND_ROOM, 0, 0);
    gameFlagSetNibble(GAME_FLAG_DUMPING_HOLE_CREATURES_COME, 1);
    const s16 phase = gGameSession->spawnPhase[0];
    if (phase == 1) {
        _startFight(1);
    }
    task->state = phase ? COUNTS_DOWN : WAITS_FOR_HER;
}

bool _hasComeNear() {
    constexpr s32 CONTROL = 5;
    s16 control = 0;
    u8 which = 0, unused = 0;
    return gameFlagGetNibble(GAME_FLAG_DUMPING_HOLE_CREATURES_COME) &&
           worldCollisionReadActionHit(&control, &which, &unused) && (control & 0x7FFF) == CONTROL &&
           which == 1;
}

void _burnHer(Task* task) {
    _gBlaze = task;
    playerActorSetScriptedControl(false);
    gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
    evsStartScript(_gActor342100BlazeScript, EVENT_SCRIPT_HUD_KEEP);
    taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_CAP_CONTROL), CAP_CONTROL_MESSAGE_HIDE_HUD, 0, 0);
    task->state = BURNS;
}

void _controllerTask(Task* task) {
    if (gGameSession->sceneUpdatesPaused || gAttachmentState.menuOpen || gSceneCombatState.actorControl ||
        gDirectionActionActive) {
        return;
    }
    if (task->state == BEGINS) {
        _begin(task);
        return;
    }
    if (task->state == WAITS_FOR_HER && _hasComeNear()) {
        _startFight(0);
        task->state = COUNTS_DOWN;
    }
    if (task->state == COUNTS_DOWN && gGameSession->sceneClock <= 0 && gPlayerStatus.hp > 0) {
        _burnHer(task);
    } else if (task->state == BURNS && !gGameSession->eventState) {
        task->state = IS_OVER;
    }
}

} // namespace

TaskDesc gActor342100EncounterBlazeTaskDescriptors[] = {taskRow(TASK_PRIORITY_PROP, _controllerTask),
                                                        taskRow(TASK_PRIORITY_PROP, taskKill), TASK_ROW_END};
