// A soldier who guards, sells and talks: in the parking place, at the heliport and in the tent. Some carry a
// rifle, and their heads follow the heroine while they talk.
#include "actors/park_scenes.h"
#include "shared/figures/walker.h"

namespace {

// Builds a soldier on the common walker and adds two things: a rifle for some placements and a
// head that follows the heroine. _begin hands out the rifle once at the start. After that a
// message switches the looking on or off, and _update turns the head a step at a time. Two actors
// share the same rows.
constexpr s32 PARTS = 20;
CY_MODEL("actor_161500", _gSoldierBBody, PARTS);
CY_MODEL("actor_161500", _gSoldierBRifle, 1);
CLIP_LIST(_gStrideWalkAnimBank, "actor_161500", PARTS, //
          _gSoldierBRestClip, _gSoldierBArmedIdleClip, _gSoldierBTalkClip, _gSoldierBWalkClip,
          _gSoldierBAnim05Clip, // 5
          _gSoldierBAnim06Clip, _gSoldierBAnim07Clip, _gSoldierBAnim08Clip, _gSoldierBAnim09Clip,
          _gSoldierBAnim10Clip, // 10
          _gSoldierBReplyClip);
constexpr s16 ARMED_IDLE = 2;

// _turnHead writes the wish, and _update carries it out with headTurn as the running angle.
struct SoldierWork : Walker<PARTS> {
    bool looksAtHer;
    s16 headTurn;
};

// Command 1 makes him look at her, and any other number makes him stop.
s32 _turnHead(Task* task, const ActorCommand& command) {
    workOf<SoldierWork>(task).looksAtHer = command.command == 1;
    return 0;
}

/// His placement says whether he has a rifle.
void _begin(Task* task) {
    constexpr AttachedPart RIFLE = {
        .row = 1, .joint = 7, .depth = 0, .hasOwnTextures = true, .isShown = true};
    if (task->spawnArg1.value) {
        attachPart(task, gActor161500SoldierBTasks, RIFLE);
        // An armed soldier changes to the idle clip made for holding the rifle. The others keep
        // the walker's own start.
        workOf<SoldierWork>(task).rig.restart(ARMED_IDLE);
    }
}

void _update(Task* task) {
    constexpr s32 TURN_PER_FRAME = 512;
    SoldierWork& soldier = workOf<SoldierWork>(task);
    walkerUpdate(task);
    // A negative step takes the turn back, so he looks away gradually too. This follows
    // walkerUpdate, which moves the figure.
    walkerLookAtPlayer(task, soldier.headTurn, soldier.looksAtHer ? TURN_PER_FRAME : -TURN_PER_FRAME);
}

// His own answer is joined to the walker's, so he still obeys the usual walking messages.
constexpr auto _gMessages =
    messageTable({{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_turnHead>}}, WALKER_ANSWERS);
constexpr WalkerSpec _gSoldier = {
    .clips = _gStrideWalkAnimBank,
    .messages = _gMessages,
    .walkClips = {4},
    .steps = {30},
    .arrivalClip = 1,
    .shade = 192,
};

// _begin takes the rifle from gActor161500SoldierBTasks for both actors, so the rifle must stay in
// row 1 there.
#define SOLDIER_ROWS                                                                                         \
    {                                                                                                        \
        taskRowWithModel(TASK_PRIORITY_CREATURE, walkerTask<SoldierWork, _gSoldier, _update, _begin>,        \
                         &_gSoldierBBody),                                                                   \
            taskRowWithModel(TASK_PRIORITY_CREATURE, attachedPartStay, &_gSoldierBRifle), TASK_ROW_END       \
    }

} // namespace

TaskDesc gActor161500SoldierBTasks[] = SOLDIER_ROWS;
TaskDesc gActor460200SoldierBTasks[] = SOLDIER_ROWS;
