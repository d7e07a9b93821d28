// Darro in the nursery, who has two bodies there, and the golems that come for him.
#include "actors/actor_450800/actor_450800.h"
#include "actors/park_scenes.h"
#include "gameplay/effects/effect.h"
#include "main/tasks/task_children.h"
#include "shared/figures/person_parts.h"
#include "shared/figures/walker.h"
#include "shared/scene/scene_figure.h"

namespace {

// --- Darro

constexpr s32 PARTS = 20;
CY_MODEL("actor_450800", CY_actors_actor_450800_actor_450800_gDarroBody, PARTS);
CY_MODEL("actor_450800", _gDarroAlternateBody, PARTS);
CY_MODEL("actor_450800", CY_actors_actor_450800_actor_450800_gDarroHandLeft, 1);
CY_MODEL("actor_450800", CY_actors_actor_450800_actor_450800_gDarroHandRight, 1);
CY_MODEL("actor_450800", CY_actors_actor_450800_actor_450800_gDarroP229, 1);
// The order matters: clips are counted from 1, and both _gDarro and the DarroClip numbers in
// nursery_scenes.cpp use that count. A clip put in the middle shifts all those after it. FIRES,
// for example, is 25 and means _gShelterB6NurseryDarroFireClip.
CLIP_LIST(_gDarroClips, "actor_450800", PARTS, //
          _gShelterB6NurseryDarroIdleClip, _gShelterB6NurseryDarroCalderAnim02Clip,
          _gShelterB6NurseryDarroTalkClip, _gShelterB6NurseryDarroHowCouldTheyClip,
          _gShelterB6NurseryDarroCuteGirlClip, // 5
          _gShelterB6NurseryDarroWaitIBetClip, _gShelterB6NurseryDarroMeridaneHelloClip,
          _gShelterB6NurseryDarroCalderAnim08Clip, _gShelterB6NurseryDarroPhoneShoutClip,
          _gShelterB6NurseryDarroPhoneShoutEndClip, // 10
          _gSoldierBStrideWalkAnimAnim09Clip, _gSoldierBStrideWalkAnimAnim10Clip, _gTobrinStory17Clip,
          _gShelterB6NurseryDarroSoYoungClip,
          _gShelterB6NurseryDarroTheyFailedClip, // 15
          _gShelterB6NurseryDarroPhoneRingClip, _gShelterB6NurseryDarroNotDangerousClip,
          _gShelterB6NurseryDarroBasicEmotionsClip, _gShelterB6NurseryDarroTooLoudClip,
          _gSoldierBStrideWalkAnimAnim08Clip, // 20
          _gShelterB6NurseryDarroThisWayClip, _gShelterB6NurseryDarroEscapeClip,
          _gShelterB6NurseryDarroSecondBody1Clip, _gShelterB6NurseryDarroSecondBody2Clip,
          _gShelterB6NurseryDarroFireClip, // 25
          _gShelterB6NurseryDarroAimClip, _gDarroCalderAnim27Clip, _gDarroCalderAnim28Clip,
          _gDarroCalderAnim29Clip, _gDarroCalderAnim30Clip);

// Each body runs its own task and has its own hasDrawn, so a command to one leaves the other's
// pistol as it was.
struct DarroWork : Walker<PARTS> {
    bool hasDrawn;
};

// Does nothing, but its address is how taskChild finds the pistol among a body's parts, so it has
// to stay a function of its own.
void _gunTask(Task*) {}

// A drawn pistol takes over the body's flags and so vanishes and reappears with him; otherwise it
// stays hidden whatever the body does. It has to run after a change of either the flags or
// hasDrawn, and does nothing while there is no pistol.
void _showGun(Task* darro) {
    if (const Task* const gun = taskChild(darro, _gunTask)) {
        constexpr u16 NOT_DRAWN = TMD_HIDDEN | TMD_NO_BUFFER;
        gun->extra.tmd->flags = workOf<DarroWork>(darro).hasDrawn ? darro->extra.tmd->flags : NOT_DRAWN;
    }
}

s32 _setDrawFlags(Task* task, u32 flags) {
    // The body comes first, because _showGun copies the flags that this call changes.
    walkerSetDrawFlags(task, flags);
    _showGun(task);
    return 0;
}

s32 _useGun(Task* task, const ActorCommand& command) {
    constexpr s32 FLASH_SIZE = 33;
    if (command.command == GUN_IS_DRAWN || command.command == GUN_IS_HIDDEN) {
        workOf<DarroWork>(task).hasDrawn = command.command == GUN_IS_DRAWN;
        _showGun(task);
    } else if (command.command == GUN_FIRES) {
        // The flash appears at the pistol's root. hasDrawn is not asked here, so a script has to
        // draw the pistol before it fires.
        if (const Task* const gun = taskChild(task, _gunTask)) {
            effectSpawn(EffectRow::effectControlTask2B, &rootOf(gun), FLASH_SIZE, nullptr);
        }
    }
    return 0;
}

/// His placement says whether he is seen at once.
void _beginDarro(Task* task) {
    // The upper half of the argument decides: 0x10000 shows him, while 0 leaves him undrawn until
    // a draw message arrives.
    _setDrawFlags(task, task->spawnArg1.value >> 16 == 1 ? u32{WALKER_DRAWN} : 0);
}

// row counts the entries of gActor450800NurseryActorTasks from 0: 4 is the pistol, while 0 and 3
// are the bodies and must not be attached.
constexpr AttachedPart _gParts[] = {
    {.row = 1, .joint = PERSON_RIGHT_HAND, .depth = 0},
    {.row = 2, .joint = PERSON_LEFT_HAND, .depth = 0},
    {.row = 4, .joint = PERSON_RIGHT_HAND, .depth = 0, .hasOwnTextures = true},
};
// The draw message has a handler of its own here, so that the pistol is updated along with the
// body.
constexpr auto _gDarroMessages = messageTable({{ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_setDrawFlags>},
                                               {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_useGun>}},
                                              WALKER_ANSWERS);
constexpr WalkerSpec _gDarro = {
    .clips = _gDarroClips,
    .parts = _gParts,
    .partTasks = gActor450800NurseryActorTasks,
    .messages = _gDarroMessages,
    .walkClips = {2, 14, 15},
    .steps = {60, -15, 25},
    .otherStep = 25,
    .arrivalClip = 13,
};

// Both bodies run the same task with the same spec and differ only in the model.
constexpr TaskDesc _darroRow(TmdSource* body) {
    return taskRowWithModel(TASK_PRIORITY_PROP, walkerTask<DarroWork, _gDarro, walkerUpdate, _beginDarro>,
                            body);
}

// --- The golems

constexpr s32 GOLEM_PARTS = 19;
CY_MODEL("actor_450800", _gGolemPawnBody, GOLEM_PARTS);
CY_MODEL("actor_450800", _gGolemBeamSword, 1);
CLIP_LIST(_gGolemClips, "actor_450800", GOLEM_PARTS, //
          CY_actors_actor_450800_actor_450800_gGolemIdleClip,
          CY_actors_actor_450800_actor_450800_gGolemOstraneBodyAnim02Clip,
          CY_actors_actor_450800_actor_450800_gGolemOstraneStanceEnterClip,
          CY_actors_actor_450800_actor_450800_gGolemWalkClip, _gShelterB6NurseryPawnGolemSecondEntryClip);
constexpr AttachedPart _gSword[] = {{.row = 1, .joint = 7, .depth = 0}};
// Clip 4 walks and clip 1 stands, counted from 1 in _gGolemClips.
constexpr WalkerSpec _gGolem = {
    .clips = _gGolemClips,
    .parts = _gSword,
    .partTasks = gActor450800PawnGolemTasks,
    .walkClips = {4},
    .steps = {12},
    .arrivalClip = 1,
};

/// The disc's table keeps what the shots have broken, for other games, too: each visit finds it whole.
void _beginGolem(Task* task) {
    sceneFigureWaits(task);
    // Runs for each golem that begins, with the same result each time.
    nurseryBreakWindow(false);
}

} // namespace

TaskDesc gActor450800NurseryActorTasks[] = {
    _darroRow(&CY_actors_actor_450800_actor_450800_gDarroBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartStay,
                     &CY_actors_actor_450800_actor_450800_gDarroHandLeft),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartStay,
                     &CY_actors_actor_450800_actor_450800_gDarroHandRight),
    _darroRow(&_gDarroAlternateBody),
    taskRowWithModel(TASK_PRIORITY_PROP, _gunTask, &CY_actors_actor_450800_actor_450800_gDarroP229),
    TASK_ROW_END,
};
// _gSword refers to the sword as row 1, so the order has to stay.
TaskDesc gActor450800PawnGolemTasks[] = {
    taskRowWithModel(TASK_PRIORITY_CREATURE,
                     walkerTask<Walker<GOLEM_PARTS>, _gGolem, walkerUpdate, _beginGolem>, &_gGolemPawnBody),
    taskRowWithModel(TASK_PRIORITY_CREATURE, attachedPartStay, &_gGolemBeamSword),
    TASK_ROW_END,
};
