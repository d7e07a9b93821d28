// The bone sucklers that are seen coming in the motel's scene. Those that fight afterwards are actor_01200.
#include "actors/beasts.h"
#include "gameplay/scripts/script.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/clip_list.h"
#include "shared/creatures/suckler/scene_walker.h"
#include "shared/kit/creature_messages.h"
#include "shared/moves/contact.h"
#include "stages/saltreach/saltreach_areas.h"

using namespace suckler;

namespace {

// The body is the model of actor_101200, while the clips are this actor's own; both are made for
// the same PARTS.
CY_MODEL("actor_101200", _gSucklerBoneBody, PARTS);
CLIP_LIST(_gClips, "actor_123200", PARTS, //
          _gSucklerBoneHangClip, _gSucklerBoneWalkClip, _gSucklerBoneRunClip, _gSucklerBoneSettleClip,
          _gSucklerBoneSleepClip, _gSucklerBoneRouseClip, _gSucklerBoneAnim07Clip, _gSucklerBoneAnim08Clip,
          _gSucklerBoneAnim09Clip, _gSucklerBoneBurstClip);

// Starts where the walker's own states end, so the two can't collide. walkerUpdate gets _walk for
// it.
enum State : s16 { WALKS_FIRST = WALKER_OWN_STATES };

// isNew marks the frame in which the state is entered, where the walking clip is started. After
// that it moves 5 units forward a frame.
void _walk(Task* task, bool isNew) {
    constexpr s32 STEP = 5;
    if (isNew) {
        walkerSetOut(task, SUCKLER_WALK);
    }
    stepForward(rootOf(task), STEP);
    walkerTick(task, workOf<SceneWalker>(task).rate);
}

// --- What the scene tells it

s32 _setVisibility(Task* task, u32 mode) {
    constexpr u32 AS_IT_IS_TOO = 4;
    // The scene's mode 4 is translated into the walker's own value; other modes pass through as
    // they are.
    return walkerSetVisibility(task, mode == AS_IT_IS_TOO ? ACTOR_DRAW_SHOW_AS_IT_IS : mode);
}

s32 _obey(Task* task, const ActorCommand& command) {
    constexpr ActorCommand ROOM = {.context = {.bytes = {STAGE_SALTREACH, area::SaltreachMotelRoom1}},
                                   .command = 0};
    constexpr s16 IN_THE_DARK = 1024;
    enum : u16 { COMES_FIRST = 1, COMES_ON = 2, GIVES_WAY = 3 };
    // Only the key of stage and area is compared, so commands meant for another room change
    // nothing. The answer is 0 either way.
    if (command.context.key != ROOM.context.key) {
        return 0;
    }
    SceneWalker& walker = workOf<SceneWalker>(task);
    // The bits of placeKey from 12 up tell the walkers apart: 0x1003 would be the second.
    const bool isSecond = enemyOf(task)->placeKey >> 12 == 1;
    switch (command.command) {
    case COMES_FIRST:
        // On the first command the second one comes in bright and the other in the dark. COMES_ON
        // makes either of them bright and hands it to the walker's common walking state.
        walker.brightness = isSecond ? WALKER_BRIGHT : IN_THE_DARK;
        walker.state = WALKS_FIRST;
        break;
    case COMES_ON:
        walker.brightness = WALKER_BRIGHT;
        walker.state = WALKER_WALKS;
        break;
    case GIVES_WAY:
        walker.state = WALKER_IS_HIDDEN;
        break;
    default:
        break;
    }
    return 0;
}
constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_setVisibility>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlacePitchYawRoll>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- Its task

void _begin(Enemy* enemy, Task* task, SceneWalker& walker) {
    // Sets up the walker with the clips and messages above; the shadow and the zero hit points are
    // set after it.
    walkerBegin(enemy, task, walker, _gClips, _gMessages);
    walker.hasShadow = true;
    enemy->hp = 0; // nothing is to be won by it
    enemy->hpMax = 0;
}
void _update(Enemy* enemy, Task* task) {
    walkerUpdate(enemy, task, _walk);
}

// In order: set up, run, destroy. creatureSpawn allocates the SceneWalker that _walk and _obey
// rely on.
constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<SceneWalker, _begin>, _update, enemyDestroy};

} // namespace

TaskDesc gActor123200BoneSucklerTaskDesc = creatureRow<_gStates>(&_gSucklerBoneBody);
