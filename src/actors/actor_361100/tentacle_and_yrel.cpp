// The tentacle that takes Yrel at the bottom of the pod shaft, and Yrel. Both do what the scene tells them.
#include "actors/actors.h"
#include "gameplay/light/lights.h"
#include "main/tasks/message_ids.h"
#include "port/assets/asset_rows.h"
#include "shared/actor/figure.h"
#include "shared/actor/on_message.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr s32 PARTS = 19;
CY_MODEL("actor_361100", _gOskvarTentacle, PARTS);
CY_CLIP("actor_361100", _gShelterB2PodBottomTentacleEmergeClip, PARTS);
CY_CLIP("actor_361100", _gShelterB2PodBottomTentacleReachForYrelClip, PARTS);
CY_CLIP("actor_361100", _gShelterB2PodBottomTentacleGrabYrelClip, PARTS);

CY_MODEL("actor_361100", _gYrelBody, PARTS);
CY_CLIP("actor_361100", _gShelterB2PodBottomYrelHeldByTentacleClip, PARTS);
CY_CLIP("actor_361100", _gShelterB2PodBottomYrelAppearClip, PARTS);
CY_CLIP("actor_361100", _gShelterB2PodBottomYrelAfterAppearClip, PARTS);
CY_CLIP("actor_361100", _gShelterB2PodBottomYrelCallKesraClip, PARTS);

AnimationSet* const _gTentacleClips[] = {
    nullptr,
    &_gShelterB2PodBottomTentacleEmergeClip,
    &_gShelterB2PodBottomTentacleReachForYrelClip,
    &_gShelterB2PodBottomTentacleGrabYrelClip,
};
AnimationSet* const _gYrelClips[] = {
    nullptr,
    &_gShelterB2PodBottomYrelHeldByTentacleClip,
    &_gShelterB2PodBottomYrelAppearClip,
    &_gShelterB2PodBottomYrelAfterAppearClip,
    &_gShelterB2PodBottomYrelCallKesraClip,
};

constexpr FigureSpec _gTentacle = {.clips = _gTentacleClips, .keepsClip = true};
constexpr FigureSpec _gYrel = {.clips = _gYrelClips, .shadowSize = 512, .isLitAlways = true};

/// They don't walk: a command moves them for a while.
struct Stroke {
    VECTOR velocity; // 16.16
    s16 frames;
};
constexpr Stroke _gTentacleStrokes[] = {
    {},
    {{-602931, -20892876, 760217, 0}, 26},
    {{-3402830, -11166326, 1865255, 0}, 27},
    {{6319542, 29678445, -19379931, 0}, 15},
};
constexpr Stroke _gYrelStrokes[] = {{}, {{0, 184320, 0, 0}, 160}};

struct MovedFigure : Figure<PARTS> {
    s16 strokeFrames;
};

/// Whoever hears of another command leaves.
template <const auto& STROKES> s32 _obey(Task* task, const ActorCommand& command) {
    if (command.command >= std::size(STROKES)) {
        task->exitCallback(task);
        return 0;
    }
    MovedFigure& figure = workOf<MovedFigure>(task);
    const Stroke& stroke = STROKES[command.command];
    figure.walk.velocity = stroke.velocity;
    figure.strokeFrames = stroke.frames;
    return 0;
}

void _move(Task* task) {
    MovedFigure& figure = workOf<MovedFigure>(task);
    figureMove(task);
    if (figure.strokeFrames > 0 && --figure.strokeFrames == 0) {
        figure.walk.velocity = {};
    }
}

// --- The tentacle

s32 _placeTentacle(Task* task, const ActorTransform& place) {
    FigureWalk& walk = workOf<MovedFigure>(task).walk;
    walk.velocity = {};
    std::ranges::fill(walk.carry, 0);
    return actorMsgPlaceEulerZyx(task, place);
}

constexpr TaskMessageEntry _gTentacleMessages[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<figurePlay>},
    {ACTOR_MESSAGE_PLACE, onMessage<_placeTentacle>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<figureSetDrawMode>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey<_gTentacleStrokes>>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _tentacleSpawn(Enemy* enemy, Task* task) {
    if (figureBegin<MovedFigure>(enemy, task, _gTentacle)) {
        enemy->field_4 = &rootOf(task).coord;
        task->msgTable = _gTentacleMessages;
        task->state = 1;
    }
}

void _tentacleUpdate(Enemy* enemy, Task* task) {
    _move(task);
    if (!(task->extra.tmd->flags & TMD_HIDDEN)) {
        relight(enemy, task);
    }
}

// --- Yrel

constexpr TaskMessageEntry _gYrelMessages[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<figurePlay>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceEuler>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<figureSetDrawMode>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey<_gYrelStrokes>>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _yrelSpawn(Enemy* enemy, Task* task) {
    if (figureBegin<MovedFigure>(enemy, task, _gYrel)) {
        task->msgTable = _gYrelMessages;
        task->state = 1;
    }
}

void _yrelUpdate(Enemy*, Task* task) {
    _move(task);
    figureShow(task);
}

constexpr EnemyTaskFunc _gTentacleStates[] = {_tentacleSpawn, _tentacleUpdate, enemyDestroy};
constexpr EnemyTaskFunc _gYrelStates[] = {_yrelSpawn, _yrelUpdate, enemyDestroy};

} // namespace

TaskDesc gActor361100TentacleTaskDesc = figureRow(storyTask<_gTentacleStates>, &_gOskvarTentacle);
TaskDesc gActor361100YrelTaskDesc = figureRow(storyTask<_gYrelStates>, &_gYrelBody);
