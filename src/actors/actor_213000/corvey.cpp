// Aldo Corvey at the briefing: he talks, and holds what a command puts into his hand.
#include "actors/tower_scenes.h"
#include "main/models/model_hidden.h"
#include "shared/figures/figure.h"
#include "shared/figures/person_parts.h"

#include <iterator>

namespace {

constexpr s32 PARTS = 20, SLEEVE = 9, SLEEVE_ROOTS = 3;
CY_MODEL("actor_213000", _gAldoCorveyBody, PARTS);
CY_MODEL("actor_213000", _gBrinR18BriefingFile, 1);
CY_MODEL("actor_213000", _gBrinR18Laptop, 1);
CY_MODEL("actor_213000", _gAldoCorveySleeve, SLEEVE_ROOTS);
CY_MODEL("actor_213000", _gAldoCorveyHandRight, 1);
CLIP_LIST(_gClips, "actor_213000", PARTS, //
          _gBrinR18AldoRestClip, _gBrinR18AldoTalkStartClip, _gBrinR18AldoTalkClip, _gBrinR18AldoShowFileClip,
          _gBrinR18AldoExplainClip, // 5
          _gBrinR18AldoGiveFileClip, _gBrinR18AldoAskClip, _gBrinR18AldoListenClip, _gBrinR18AldoNodClip,
          _gBrinR18AldoSayMapClip); // 10

// Each row is an index into gActor213000AldoCorveyTaskDescriptors, where row 0 is Corvey himself.
// Moving a row there means changing the numbers here and in _gParts.
constexpr AttachedPart _gHeldModels[] = {
    {.row = 1, .joint = PERSON_RIGHT_HAND, .depth = 0, .hasOwnTextures = true},
    {.row = 2, .joint = PERSON_RIGHT_HAND, .depth = 0, .hasOwnTextures = true}};
// The sleeve has three roots, which hang from successive joints starting at SLEEVE: 9, 10 and 11.
constexpr AttachedPart _gParts[] = {{.row = 3, .joint = SLEEVE, .roots = SLEEVE_ROOTS, .depth = -4},
                                    {.row = 4, .joint = PERSON_LEFT_HAND}};

/// The held models live as long as he does.
struct CorveyWork : Figure<PARTS> {
    // In the order of _gHeldModels, which is also the order in which commands number them.
    Task* heldModels[std::size(_gHeldModels)];
};

// Both models are attached once, at the start, and their tasks are kept. From then on _hold only
// shows or hides them, so nothing is spawned when a command comes.
void _begin(Task* task) {
    CorveyWork& corvey = workOf<CorveyWork>(task);
    for (size_t i = 0; i != std::size(_gHeldModels); i++) {
        corvey.heldModels[i] = attachPart(task, gActor213000AldoCorveyTaskDescriptors, _gHeldModels[i]);
    }
}

/// Two for each: the first shows it, the second hides it.
s32 _hold(Task* task, const ActorCommand& command) {
    // Half the command picks the model and the lowest bit hides it: 2 shows the laptop, 3 hides
    // it. Command 7 would pick model 3, which is past the end, so it does nothing.
    const u32 which = command.command / 2u;
    Task* const held = which < std::size(_gHeldModels) ? workOf<CorveyWork>(task).heldModels[which] : nullptr;
    if (held) {
        modelSetHidden(*held->extra.tmd, command.command & 1);
    }
    return 0;
}

constexpr auto _gMessages = messageTable({{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_hold>}}, FIGURE_ANSWERS);
constexpr FigureSpec _gCorvey = {
    .clips = _gClips,
    .parts = _gParts,
    .partTasks = gActor213000AldoCorveyTaskDescriptors,
    .messages = _gMessages,
    .blendFrames = 6,
    .startsHidden = true,
};

} // namespace

// The row order is what the .row numbers above count on. The sleeve and hand become visible with
// him, while the file and laptop wait for a command.
TaskDesc gActor213000AldoCorveyTaskDescriptors[] = {
    taskRowWithModel(TASK_PRIORITY_PROP, figureTask<CorveyWork, _gCorvey, figureUpdate, _begin>,
                     &_gAldoCorveyBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartStay, &_gBrinR18BriefingFile),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartStay, &_gBrinR18Laptop),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gAldoCorveySleeve),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gAldoCorveyHandRight),
    TASK_ROW_END,
};
