// The woman stands in her stall until the scene begins, turns round, and gives way to the stranger into whom
// she grows.
#include "actors/actor_323300/actor_323300.h"

#include "actors/town_scenes.h"
#include "gameplay/effects/effect.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task_children.h"
#include "shared/figures/figure.h"

using namespace actor_323300;

namespace {

constexpr s32 PARTS = 19;
CY_MODEL("actor_323300", _gZelkWoman1Body, PARTS);
CY_MODEL("actor_323300", _gStrangerLesserBody, PARTS);
CLIP_LIST(_gClips, "actor_323300", PARTS, //
          _gSaltreachToiletWomanIdleInStallClip, _gSaltreachToiletWomanTurnClip,
          CY_actors_actor_323300_actor_323300_gKesraStandClip);
enum WomanClip : s16 { STANDS_IN_STALL = 1, TURNS, STANDS };

// A full turn is 4096, so she starts a quarter turn off yaw 0.
constexpr ActorTransform _gStall = {{-1664, 0, -1222, 0}, {0, -1024, 0, 0}};
constexpr s8 TURNING_RATE = 8, STANDING_RATE = 22;

constexpr BodySpec _gBody = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .frame = 1,
    .radius = 256,
    .key = WORLD_COLLISION_KIND_ENEMY << 16,
    .flags = WORLD_COLLISION_BODY_SPHERE,
};

struct WomanWork : Figure<PARTS> {
    CreatureBody<1> body;
    bool isHeard;
};

// --- The sound from her stall

constexpr s32 SOUND_STALL = 0x52100006;
constexpr u8 VIEW_FROM_OUTSIDE = 2;

s32 _attenuation() {
    constexpr s32 MUFFLED = 40;
    return gGameSession->location.view == VIEW_FROM_OUTSIDE ? MUFFLED : 0;
}

// The sound starts again whenever her first slot has followed a jump in its clip, which ties it to
// the clip's loop. In other frames it is only mixed anew, and only while the view is ready, so
// that the loudness follows the view: 40 of attenuation in view 2, none elsewhere.
void _sound(const WomanWork& woman) {
    if (woman.slots[1].status.fields.flags & ANIMATION_SLOT_FOLLOWED_JUMP) {
        sndEvtRequestScriptStart(SOUND_STALL, 0, _attenuation());
    } else if (gGameSession->viewReady) {
        sndEvtRequestScriptMix(SOUND_STALL, 0, _attenuation());
    }
}

// --- What the scene tells her

void _showBody(Task* task) {
    // Her collision body follows the model's hidden flag, so that nothing bumps into a woman who
    // isn't shown.
    setBodyOn(workOf<WomanWork>(task).body.body, !(task->extra.tmd->flags & TMD_HIDDEN));
}

s32 _setDrawMode(Task* task, u32 mode) {
    // This has to come first: the body is set from the flag as it stands after the change.
    const s32 answer = figureSetDrawMode(task, mode);
    _showBody(task);
    return answer;
}

// Her own sound ends here, even if the spawn fails. The stranger becomes her child, which is how
// _endStranger finds it again, and takes over her root's parent and matrix, so that it stands
// exactly where she does.
void _growStranger(Task* task) {
    workOf<WomanWork>(task).isHeard = false;
    Task* const stranger = taskSpawnFromTable(gActor323300WomanStrangerTaskDescriptors, ROW_STRANGER, 0, 0);
    if (stranger) {
        taskReparent(task, stranger);
        rootOf(stranger).parent = rootOf(task).parent;
        rootOf(stranger).coord = rootOf(task).coord;
    }
}

// Can be called twice or without a stranger: then there is no child to kill and only the sound is
// stopped. Killing the stranger runs its release, which puts the shared model's shape back.
void _endStranger(Task* task) {
    workOf<WomanWork>(task).isHeard = false;
    if (Task* const stranger = taskChild(task, strangerTask)) {
        taskKill(stranger);
    }
    sndEvtRequestScriptStop(SOUND_STALL, 1);
}

s32 _obey(Task* task, const ActorCommand& command, const ActorTransform* place) {
    constexpr SVECTOR HEAD = {0, 60, 200, 0};
    switch (command.command) {
    case 0:
        _setDrawMode(task, ACTOR_DRAW_SHOW);
        break;
    case 10:
        _growStranger(task);
        break;
    case 11:
        _endStranger(task);
        break;
    case 12:
        // Without a place she turns to yaw 0. Only the angle is used, not the position.
        figureTurnTo(task, place ? place->rot.vy : 0, TURNS, STANDS);
        workOf<WomanWork>(task).clipRate = TURNING_RATE;
        break;
    case 13:
        effectSpawn(EffectRow::saltreachToiletSprayEmitterTask, &partOf(task, 6), 10, &HEAD);
        break;
    default:
        break;
    }
    return 0;
}

// --- Her task

void _begin(Task* task) {
    // Once the ambush was seen she goes before a body is linked or a sound started.
    if (gameFlagGetNibble(GAME_FLAG_TOILET_AMBUSH_SEEN)) {
        taskKill(task);
        return;
    }
    linkBody(task, workOf<WomanWork>(task).body, _gBody);
    _showBody(task);
    actorMsgPlaceEuler(task, _gStall);
    figurePlay(task, *scriptPose(STANDS_IN_STALL));
    workOf<WomanWork>(task).isHeard = true;
    // Starts muffled whatever the view is; _sound corrects that from _update.
    sndEvtRequestScriptStart(SOUND_STALL, 0, 40);
}

void _update(Task* task) {
    WomanWork& woman = workOf<WomanWork>(task);
    // The step is read before and after figureUpdate to catch the one frame in which it falls back
    // to 0. Only then does the rate go from 8, set for the turn, to 22 for standing.
    const bool hasTurned = woman.walk.step != 0;
    figureUpdate(task);
    if (hasTurned && woman.walk.step == 0) {
        woman.clipRate = STANDING_RATE;
    }
    if (woman.isHeard) {
        _sound(woman);
    }
    worldCollisionClearContacts(woman.body.contacts);
}

constexpr auto _gMessages = messageTable(
    {
        {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_setDrawMode>},
        {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey>},
    },
    FIGURE_ANSWERS);
constexpr FigureSpec _gWoman = {
    .clips = _gClips,
    .messages = _gMessages,
    .turn = {.blendFrames = 10},
    .shadowSize = 512,
    .startsHidden = true,
    .keepsClip = true,
    .isLitAlways = true,
};

} // namespace

// The order counts: ROW_STRANGER is 1, the second row here, and _growStranger spawns by that
// number.
TaskDesc gActor323300WomanStrangerTaskDescriptors[] = {
    figureRow(figureTask<WomanWork, _gWoman, _update, _begin>, &_gZelkWoman1Body),
    taskRowWithModel(TASK_PRIORITY_PROP, strangerTask, &_gStrangerLesserBody),
    TASK_ROW_END,
};
