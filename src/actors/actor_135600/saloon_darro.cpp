// Darro in the saloon by night, with a cigarette whose tip leaves a streak when he moves it.
#include "actors/town_scenes.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/scripts/script_rows.h"
#include "main/frame/ordering_tables.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "shared/figures/figure.h"
#include "shared/figures/person_parts.h"
#include "shared/kit/joints.h"
#include "vantic/libgpu.h"
#include "vantic/libgte.h"

namespace {

// The same count sizes the body, the clip list and the `Figure<PARTS>` in _task, and they must
// agree.
constexpr s32 PARTS = 20;
CY_MODEL("actor_135600", CY_actors_actor_135600_actor_135600_gDarroBody, PARTS);
CY_MODEL("actor_135600", CY_actors_actor_135600_actor_135600_gDarroHandLeft, 1);
CY_MODEL("actor_135600", CY_actors_actor_135600_actor_135600_gDarroHandRight, 1);
CY_MODEL_FLAT("actor_135600_model_06AC4", _gActor135600Model06AC4, 1);
CLIP_LIST(_gClips, "actor_135600", PARTS, //
          _gTobrinRestClip, _gSaltreachNightSaloonDarroSitSmokingClip, _gSaltreachNightSaloonDarroLookUpClip,
          _gSaltreachNightSaloonDarroTalkStartClip, _gSaltreachNightSaloonDarroTalkClip, // 5
          _gSaltreachNightSaloonDarroTalkEndClip, _gSaltreachNightSaloonDarroListenClip,
          _gSaltreachNightSaloonDarroExplainClip, _gSaltreachNightSaloonDarroShakeHeadClip,
          _gSaltreachNightSaloonDarroNodClip, // 10
          _gSaltreachNightSaloonDarroPointClip, _gSaltreachNightSaloonDarroStandUpClip, _gTobrinWalkClip,
          _gSaltreachNightSaloonDarroTurnClip, _gSaltreachNightSaloonDarroAnswerClip);
// The second clip of the list above, which is counted from 1.
constexpr s32 SITS_SMOKING = 2;
constexpr ActorTransform _gHisTable = {{2670, 0, 1520, 0}, {0, 1024, 0, 0}};

// --- The cigarette

/// Half as long for good, once the arm has swung far enough.
void _drawStreak(Task* task) {
    constexpr s32 NEAR_END = 10, LENGTH = 70, FAR_SWING = 500;
    constexpr s32 NEAR_HALF_WIDTH = 4, FAR_HALF_WIDTH = 3;
    // The task's countdown field holds the streak's length as a fraction of ONE, which is 4096. At
    // ONE the tip lies at 10 + 70 = 80; at half it lies at 10 + 35 = 45.
    s16& length = task->killCountdown;
    const SVECTOR tip = {0, 0, static_cast<s16>(NEAR_END + (length * LENGTH >> 12)), 0},
                  start = {0, 0, NEAR_END, 0};
    GfxCoord& root = rootOf(task);
    // The hand has just moved the root, so the stamp is cleared to have `workm` worked out anew;
    // otherwise the streak could start where the cigarette was before.
    root.composeStamp = 0;
    actorRenderComposeCoord(&root);
    EffectPoint from, to;
    // If either end cannot be projected, nothing is drawn and the length stays as it was.
    if (!effectProject(root.workm, &start, &from) || !effectProject(root.workm, &tip, &to)) {
        return;
    }
    // The arguments are set so that 0 means a tip straight above the start on the screen, and
    // positive angles lean to the right. The cosine and sine then give the direction across the
    // streak: at 0 they are 4096 and 0, so the near corners lie 4 pixels to the left and right of
    // the start.
    const s32 angle = ratan2(to.x - from.x, from.y - to.y);
    const s32 x = rcos(angle), y = rsin(angle);
    POLY_F4* const streak = allocPrim<POLY_F4>();
    SetPolyF4(streak);
    streak->r0 = 255;
    streak->g0 = 64;
    streak->b0 = 0;
    // Corners go in the order POLY_F4 wants, left and right at one end and then left and right at
    // the other; going round the outline would cross the shape.
    streak->x0 = static_cast<s16>(from.x - (NEAR_HALF_WIDTH * x >> 12));
    streak->y0 = static_cast<s16>(from.y - (NEAR_HALF_WIDTH * y >> 12));
    streak->x1 = static_cast<s16>(from.x + (NEAR_HALF_WIDTH * x >> 12));
    streak->y1 = static_cast<s16>(from.y + (NEAR_HALF_WIDTH * y >> 12));
    streak->x2 = static_cast<s16>(to.x - (FAR_HALF_WIDTH * x >> 12));
    streak->y2 = static_cast<s16>(to.y - (FAR_HALF_WIDTH * y >> 12));
    streak->x3 = static_cast<s16>(to.x + (FAR_HALF_WIDTH * x >> 12));
    streak->y3 = static_cast<s16>(to.y + (FAR_HALF_WIDTH * y >> 12));
    // The far end's depth serves for both the sorting and the blending.
    addPrim(otEntryAtDepth(to.depth), streak);
    gpuSetPrimitiveBlendMode(streak, BLEND_ADD_QUARTER, to.depth);
    // 500 is about 44 degrees to the right of upright. Swings to the left are negative and do not
    // count. The test comes after the drawing, so the shorter length shows from the next streak
    // on.
    if (angle > FAR_SWING) {
        length = ONE / 2;
    }
}

// The first call turns the model a quarter about its upright axis and sets the full length, then
// goes straight on to follow the hand. Nothing sets the length back to ONE later.
void _cigaretteTask(Task* task) {
    if (task->state == 0) {
        gfxRotMatrixY(&rootOf(task).coord, 1024, 0);
        task->killCountdown = ONE;
        task->state = 1;
    }
    // This has to come before the streak, which is drawn from the root that it moves. The streak
    // appears only while an event is running.
    attachedPartFollow(task);
    if (gGameSession->eventState) {
        _drawStreak(task);
    }
}

// --- He himself

void _begin(Task* task) {
    actorMsgPlaceEuler(task, _gHisTable);
    figurePlay(task, *scriptPose(SITS_SMOKING));
    figureSetDrawMode(task, ACTOR_DRAW_SHOW);
}

// `row` counts into the task table at the end. The cigarette shares its joint with row 1 and is
// held off from it by its offset.
constexpr AttachedPart _gParts[] = {
    {.row = 1, .joint = PERSON_RIGHT_HAND, .depth = 0},
    {.row = 2, .joint = PERSON_LEFT_HAND, .depth = 0},
    {.row = 3, .joint = PERSON_RIGHT_HAND, .depth = 0, .hasOwnTextures = true, .offset = {-150, 80, 0, 0}},
};
constexpr FigureSpec _gDarro = {.clips = _gClips,
                                .parts = _gParts,
                                .partTasks = gActor135600DarroCalderTaskDescriptors,
                                .shadowSize = 768};

// Goes round figureTask to add one call on frames when the actors are not running. State 0 is left
// out, since _begin has not yet placed him then; figureTask itself is called in either case.
void _task(Task* task) {
    // His shadow stays while the scene stops him.
    if (task->state != 0 && gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_RUNNING) {
        figureShow(task);
    }
    figureTask<Figure<PARTS>, _gDarro, figureUpdate, _begin>(task);
}

} // namespace

// Rows 1 to 3 must keep the order that _gParts counts on.
TaskDesc gActor135600DarroCalderTaskDescriptors[] = {
    figureRow(_task, &CY_actors_actor_135600_actor_135600_gDarroBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow,
                     &CY_actors_actor_135600_actor_135600_gDarroHandLeft),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow,
                     &CY_actors_actor_135600_actor_135600_gDarroHandRight),
    taskRowWithModel(TASK_PRIORITY_PROP, _cigaretteTask, &_gActor135600Model06AC4),
    TASK_ROW_END,
};
