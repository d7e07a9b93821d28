// The dumping hole's encounter: when its time has run out and Kesra still lives, she burns.
#include "actors/shelter_scenes.h"
#include "gameplay/collision/collision.h"
#include "gameplay/scenes/room_quiet.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/script_rows.h"
#include "gameplay/views/wanted_view.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "shared/clips/clip_list.h"
#include "shared/kit/creature.h"
#include "shared/scene/blaze.h"
#include "stages/shelter/shelter_rooms.h"

namespace {

CLIP_LIST(_gActor342100BlazeAnimationSets, "actor_342100", 19, //
          CY_actors_actor_342100_actor_342100_gKesraStandClip, gGolemOstranePlayerEvent59Clip,
          gGolemOstranePlayerEvent58Clip);
constexpr AnimationBankCopyRequest _gHers = scriptClipBank(_gActor342100BlazeAnimationSets, 47);

enum ControllerState : s32 { BEGINS, WAITS_FOR_HER, COUNTS_DOWN };

// --- The room's fires, by view

struct Fire {
    // Fires that are seen from several views have a row for each of them, as those of view 35 also
    // stand under 31.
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
        // Goes by the view that is wanted, so the fires suit the picture asked for: 29 lights two,
        // 31 six, and a view without rows none.
        if (fire.view == wantedView()) {
            blazeBurnAt(fire.place);
        }
    }
}

// --- The scene

/// The fight's own task hears of it, too.
void _stopFight() {
    constexpr ActorCommand IT_BURNS = {.context = {.key = 0x2C00}, .command = 4};
    const TaskDesc* const fight = gShelterB3DumpingHoleEncounterTaskDescriptors;
    Task* task = gTaskDefaultList.next;
    // Finds the fight by its callback, as nobody keeps a pointer to it. It may not be running at
    // all; then the loop ends on null and just the actors hear the command.
    while (task && task->callback != fight->callback) {
        task = task->node.next;
    }
    if (task) {
        taskMessageDispatch(task, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&IT_BURNS), 0);
    }
    sceneCommandActors(IT_BURNS);
}
constexpr Blaze _gBlaze = {
    .clips = &_gHers, .sound = 0x54270005, .catches = _stopFight, .spreads = _burnRoom};

// --- The controller

void _startFight(s32 isEnteredAgain) {
    taskSpawnFromTable(gShelterB3DumpingHoleEncounterTaskDescriptors, 0, isEnteredAgain, 0);
}

void _begin(Task* task) {
    constexpr s32 SOUND_ROOM = 0x54270007, CAPTION = 208;
    // Leaves the state at BEGINS, so the next run tries again until the room is quiet and there is
    // memory. Nothing has been spawned or sounded by then, so a retry repeats nothing.
    if (!roomIsQuiet() || !enemyAllocWork<BlazeWork>(nullptr, task)) {
        return;
    }
    taskSpawnFromTable(gShelterB3DumpingHoleEncounterCaptionTaskDescriptors, 0, CAPTION, 0);
    sndEvtRequestScriptStart(SOUND_ROOM);
    gameFlagSetNibble(GAME_FLAG_DUMPING_HOLE_CREATURES_COME, 1);
    const s16 phase = gGameSession->spawnPhase[0];
    // Phase 0 waits for her to come near. Phase 1 means that the fight has to be spawned again,
    // marked as entered anew, and any other phase counts down without spawning it.
    if (phase == 1) {
        _startFight(1);
    }
    task->state = phase ? COUNTS_DOWN : WAITS_FOR_HER;
}

bool _hasComeNear() {
    constexpr s32 CONTROL = 5;
    s16 control = 0;
    u8 which = 0, unused = 0;
    // The flag is asked first, so the collision is not read before the creatures are due. The mask
    // drops the top bit of the control word: 0x8005 counts as 5 just like 0x0005.
    return gameFlagGetNibble(GAME_FLAG_DUMPING_HOLE_CREATURES_COME) &&
           worldCollisionReadActionHit(&control, &which, &unused) && (control & 0x7FFF) == CONTROL &&
           which == 1;
}

void _controllerTask(Task* task) {
    if (blazeIsHeld()) {
        return;
    }
    if (task->state == BEGINS) {
        _begin(task);
        // The countdown starts with the next run, when the work is sure to be there.
        return;
    }
    if (task->state == WAITS_FOR_HER && _hasComeNear()) {
        _startFight(0);
        // The state is tested again right below, so the blaze gets its first run in the same frame
        // in which the fight starts.
        task->state = COUNTS_DOWN;
    }
    if (task->state == COUNTS_DOWN) {
        blazeRun(task, workOf<BlazeWork>(task), _gBlaze);
    }
}

} // namespace

TaskDesc gActor342100EncounterBlazeTaskDescriptors[] = {taskRow(TASK_PRIORITY_PROP, _controllerTask),
                                                        taskRow(TASK_PRIORITY_PROP, taskKill), TASK_ROW_END};
