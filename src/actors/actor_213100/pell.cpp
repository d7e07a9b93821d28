// Pell in the headquarters' car park, with her laptop. She is there whenever the camera looks her way.
#include "actors/tower_scenes.h"
#include "gameplay/scripts/script_rows.h"
#include "main/models/model_hidden.h"
#include "main/tasks/session.h"
#include "shared/figures/figure.h"
#include "shared/figures/person_parts.h"

namespace {

constexpr s32 PARTS = 19;
CY_MODEL("actor_213100", _gPellBody, PARTS);
CY_MODEL("actor_213000", _gBrinR18Laptop, 1);
CLIP_LIST(_gClips, "actor_213100", PARTS, //
          gPellKesraStandClip, gPellKesraTalkStartClip, gPellKesraTalkClip, gPellKesraTalkEndClip,
          _gBrinParkingPellRestClip, // 5
          _gBrinParkingBodyAnim06Clip, _gKesraAnim06Clip, gPellKesraAnim07Clip, _gKesraAnim08Clip);
// The fifth clip of _gClips, counted from 1.
constexpr s32 RESTS = 5;

void _begin(Task* task) {
    figurePlay(task, gScriptRequest<RESTS>);
}

// Sets her visibility anew in each frame with a ready view: seen in view 4, hidden in the others.
// A draw mode set by message therefore lasts only until the next such frame. While the view is not
// ready, she stays as she was.
void _update(Task* task) {
    constexpr u8 SEEN_IN_VIEW = 4;
    figureUpdate(task);
    if (!gGameSession->viewReady) {
        return;
    }
    const bool isHidden = gGameSession->location.view != SEEN_IN_VIEW;
    modelSetHidden(*task->extra.tmd, isHidden);
    // The laptop has a model and flags of its own, so hiding her alone would leave it hanging in
    // the air.
    if (const Task* const laptop = attachedPartOn(task, PERSON_RIGHT_HAND)) {
        modelSetHidden(*laptop->extra.tmd, isHidden);
    }
}

s32 _setDrawMode(Task* task, u32 mode) {
    const s32 answer = figureSetDrawMode(task, mode);
    // Comes after figureSetDrawMode, since it hands her resulting flags on to what is attached to
    // her.
    attachedPartsSetFlags(task, task->extra.tmd->flags);
    return answer;
}

constexpr auto _gMessages =
    messageTable({{ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<_setDrawMode>}}, FIGURE_ANSWERS);
constexpr AttachedPart _gLaptop[] = {
    {.row = 1, .joint = PERSON_RIGHT_HAND, .depth = 0, .hasOwnTextures = true}};
constexpr FigureSpec _gPell = {
    .clips = _gClips,
    .parts = _gLaptop,
    .partTasks = gActor213100PellHeldModelTaskDescriptors,
    .messages = _gMessages,
    .shadowSize = 768,
    .startsHidden = true,
    .keepsClip = true,
};

} // namespace

// Row 0 is Pell and row 1 the laptop, which _gLaptop refers to by that number.
TaskDesc gActor213100PellHeldModelTaskDescriptors[] = {
    taskRowWithModel(TASK_PRIORITY_PROP, figureTask<Figure<PARTS>, _gPell, _update, _begin>, &_gPellBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartStay, &_gBrinR18Laptop),
    TASK_ROW_END,
};
