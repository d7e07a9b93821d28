// Yrel with a mask, in the training room.
#include "actors/actor_350700/masked_yrel.h"
#include "actors/park_scenes.h"

namespace {

CY_MODEL("actor_350700", CY_actors_actor_350700_actor_350700_gYrelMaskedBody, MASKED_YREL_PARTS);
// The clips are numbered from 1 in this order, and `maskedYrel` picks them by number: 2 to go
// ahead, 3 to back off. So the order must stay as it is.
CLIP_LIST(_gClips, "actor_350700", MASKED_YREL_PARTS, //
          _gYrelIdleClip, _gYrelYrelWalkClip, _gYrelWalkBackwardClip, _gYrelTurnClip);
constexpr FigureSpec _gYrel = maskedYrel(_gClips);

} // namespace

TaskDesc gActor350700MaskedYrelReverseWalkTaskDesc = figureRow(
    figureTask<Figure<MASKED_YREL_PARTS>, _gYrel>, &CY_actors_actor_350700_actor_350700_gYrelMaskedBody);
