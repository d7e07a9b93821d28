// The tentacle that takes Yrel at the bottom of the pod shaft, and Yrel. Both do what the scene tells them.
#include "actors/shelter_scenes.h"
#include "shared/figures/figure.h"
#include "shared/figures/figure_place.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr s32 PARTS = 19;
CY_MODEL("actor_361100", _gOskvarTentacle, PARTS);
CLIP_LIST(_gTentacleClips, "actor_361100", PARTS, //
          _gShelterB2PodBottomTentacleEmergeClip, _gShelterB2PodBottomTentacleReachForYrelClip,
          _gShelterB2PodBottomTentacleGrabYrelClip);
CY_MODEL("actor_361100", _gYrelBody, PARTS);
CLIP_LIST(_gYrelClips, "actor_361100", PARTS, //
          _gShelterB2PodBottomYrelHeldByTentacleClip, _gShelterB2PodBottomYrelAppearClip,
          _gShelterB2PodBottomYrelAfterAppearClip, _gShelterB2PodBottomYrelCallKesraClip);

/// They don't walk: a command moves them for a while.
struct Stroke {
    VECTOR velocity; // 16.16
    s16 frames;
};
// The command's number is the index. Entry 0 is all zero, so command 0 halts a stroke. In stroke
// 1, -20892876 / 65536 is -318.8 a frame, and 26 frames of it make 8289 upwards.
constexpr Stroke _gTentacleStrokes[] = {
    {},
    {{-602931, -20892876, 760217, 0}, 26},
    {{-3402830, -11166326, 1865255, 0}, 27},
    {{6319542, 29678445, -19379931, 0}, 15},
};
// 184320 / 65536 is 2.8125 a frame, which makes 450 downwards in 160 frames.
constexpr Stroke _gYrelStrokes[] = {{}, {{0, 184320, 0, 0}, 160}};

struct MovedFigure : Figure<PARTS> {
    s16 strokeFrames;
};

/// Whoever hears of another command leaves.
template <const auto& STROKES> s32 _obey(Task* task, const ActorCommand& command) {
    // It returns at once, without touching the work of a task that has been told to exit.
    if (command.command >= std::size(STROKES)) {
        task->exitCallback(task);
        return 0;
    }
    MovedFigure& figure = workOf<MovedFigure>(task);
    const Stroke& stroke = STROKES[command.command];
    // A new stroke takes the place of one still running; their frames don't add up.
    figure.walk.velocity = stroke.velocity;
    figure.strokeFrames = stroke.frames;
    return 0;
}

void _move(Task* task) {
    MovedFigure& figure = workOf<MovedFigure>(task);
    figureMove(task);
    // The count goes down after the move, so a stroke of 26 frames moves the figure 26 times.
    // Counting first would clear the velocity before the last of them.
    if (figure.strokeFrames > 0 && --figure.strokeFrames == 0) {
        figure.walk.velocity = {};
    }
}

// --- The tentacle

s32 _placeTentacle(Task* task, const ActorTransform& place) {
    // What the last stroke left in velocity and carry is cleared, so that the tentacle starts
    // exactly from its new place. A stroke must therefore be sent after the placement.
    FigureWalk& walk = workOf<MovedFigure>(task).walk;
    walk.velocity = {};
    std::ranges::fill(walk.carry, 0);
    return actorMsgPlaceEulerZyx(task, place);
}

void _updateTentacle(Task* task) {
    _move(task);
    // It moves even while hidden, but is lit only when it can be seen.
    if (!(task->extra.tmd->flags & TMD_HIDDEN)) {
        relight(enemyOf(task), task);
    }
}

constexpr auto _gTentacleMessages =
    messageTable({{ACTOR_MESSAGE_PLACE, onMessage<_placeTentacle>},
                  {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey<_gTentacleStrokes>>}},
                 FIGURE_ANSWERS);
constexpr FigureSpec _gTentacle = {
    .clips = _gTentacleClips, .messages = _gTentacleMessages, .keepsClip = true};

// --- Yrel

void _updateYrel(Task* task) {
    _move(task);
    figureShow(task);
}

constexpr auto _gYrelMessages =
    messageTable({{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obey<_gYrelStrokes>>}}, FIGURE_ANSWERS);
constexpr FigureSpec _gYrel = {
    .clips = _gYrelClips, .messages = _gYrelMessages, .shadowSize = 512, .isLitAlways = true};

} // namespace

TaskDesc gActor361100TentacleTaskDesc =
    figureRow(figureTask<MovedFigure, _gTentacle, _updateTentacle, figureTellPlace>, &_gOskvarTentacle);
TaskDesc gActor361100YrelTaskDesc = figureRow(figureTask<MovedFigure, _gYrel, _updateYrel>, &_gYrelBody);
