// Darro in the training room, with his pistol.
#include "actors/park_scenes.h"
#include "shared/figures/figure.h"
#include "shared/figures/person_parts.h"

namespace {

constexpr s32 PARTS = 20;
CY_MODEL("actor_350700", CY_actors_actor_350700_actor_350700_gDarroBody, PARTS);
CY_MODEL("actor_350700", CY_actors_actor_350700_actor_350700_gDarroHandLeft, 1);
CY_MODEL("actor_350700", CY_actors_actor_350700_actor_350700_gDarroHandRight, 1);
CY_MODEL("actor_350700", CY_actors_actor_350700_actor_350700_gDarroP229, 1);
CLIP_LIST(_gClips, "actor_350700", PARTS, //
          _gTobrinRestClip, _gSoldierBStrideWalkAnimAnim08Clip, _gShelterB6TrainingRoomDarroPilotLineClip,
          _gShelterB6TrainingRoomDarroMissionLineClip, _gShelterB6TrainingRoomDarroMissionLineEndClip);

// `.row` counts in the task table below, where row 0 is the body, so row 3 is the pistol. It
// shares its joint with the hand of row 1, and both follow that joint.
constexpr AttachedPart _gParts[] = {
    {.row = 1, .joint = PERSON_RIGHT_HAND, .depth = 0},
    {.row = 2, .joint = PERSON_LEFT_HAND, .depth = 0},
    {.row = 3, .joint = PERSON_RIGHT_HAND, .depth = 0, .hasOwnTextures = true},
};
// The spec and the table need each other: this names the table for the parts, and the table's
// first row names this spec. Only the table's address is needed here, so its declaration in a
// header is enough.
constexpr FigureSpec _gDarro = {
    .clips = _gClips,
    .parts = _gParts,
    .partTasks = gActor350700DarroCalderTaskDescriptors,
    .shadowSize = 768,
    .isLitAlways = true,
};

} // namespace

// The places in this table are what `_gParts` refers to. A row put in between would shift the
// parts after it, so their `.row` must change too.
TaskDesc gActor350700DarroCalderTaskDescriptors[] = {
    figureRow(figureTask<Figure<PARTS>, _gDarro>, &CY_actors_actor_350700_actor_350700_gDarroBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow,
                     &CY_actors_actor_350700_actor_350700_gDarroHandLeft),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow,
                     &CY_actors_actor_350700_actor_350700_gDarroHandRight),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &CY_actors_actor_350700_actor_350700_gDarroP229),
    TASK_ROW_END,
};
