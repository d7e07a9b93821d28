// Yrel with a mask, in the deepest corridor and in the training room: she backs off until she is told to go
// ahead.
#include "actors/actors.h"
#include "shared/actor/figure.h"

namespace {

constexpr s32 PARTS = 19;
CY_MODEL("actor_350700", CY_actors_actor_350700_actor_350700_gYrelMaskedBody, PARTS);
CLIP_LIST(_gActor350700BodyAnimSets, "actor_350700", PARTS, //
          _gYrelIdleClip, _gYrelYrelWalkClip, _gYrelWalkBackwardClip, _gYrelTurnClip);

constexpr auto _gReverseWalkMessages =
    messageTable({{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<figureChoosePace>}}, FIGURE_ANSWERS);
constexpr FigureSpec _gYrel = {
    .clips = _gActor350700BodyAnimSets,
    .messages = _gReverseWalkMessages,
    .paces = {{.speed = -FIGURE_STEP * 64 / 5, .clip = 3}, {.speed = 32 * FIGURE_STEP, .clip = 2}},
    .turn = {.rate = 96, .clip = 1, .blendFrames = 4},
    .shadowSize = 512,
    .keepsClip = true,
    .isLitAlways = true,
};

} // namespace

TaskDesc gActor350500MaskedYrelReverseWalkTaskDesc =
    figureRow(figureTask<Figure<PARTS>, _gYrel>, &CY_actors_actor_350700_actor_350700_gYrelMaskedBody);
TaskDesc gActor350700MaskedYrelReverseWalkTaskDesc =
    figureRow(figureTask<Figure<PARTS>, _gYrel>, &CY_actors_actor_350700_actor_350700_gYrelMaskedBody);
