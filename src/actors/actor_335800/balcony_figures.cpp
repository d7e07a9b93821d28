// Dunmo with his shotgun, and his dog Brask, below the motel's balcony by night.
#include "actors/town_scenes.h"
#include "gameplay/effects/effect.h"
#include "main/tasks/session.h"
#include "shared/figures/figure.h"
#include "shared/figures/person_parts.h"

namespace {

// --- Dunmo

constexpr s32 DUNMO_PARTS = 20;
CY_MODEL("actor_335800", _gDunmoBody, DUNMO_PARTS);
CY_MODEL("actor_335800", _gDunmoHeadHat, 1);
CY_MODEL("actor_335800", _gDunmoShotgun, 1);
CLIP_LIST(_gDunmoClips, "actor_335800", DUNMO_PARTS, //
          _gTobrinRestClip, _gSaltreachNightMotelBalconyDunmoFireShotgunClip,
          _gSaltreachNightMotelBalconyDunmoBurnerEntry2Clip,
          _gSaltreachNightMotelBalconyDunmoBurnerEntry3Clip);

// The rows index gActor335800DunmoHesketTasks, where row 0 is Dunmo himself; hat and shotgun have
// to stay at 1 and 2 there.
constexpr AttachedPart _gDunmoParts[] = {{.row = 1, .joint = PERSON_HEAD, .depth = 0},
                                         {.row = 2, .joint = PERSON_RIGHT_HAND, .depth = 0}};

struct DunmoWork : Figure<DUNMO_PARTS> {
    // Whether the cue was set in the last frame that _fire looked at, so that its end can be told.
    s32 lastCue;
    bool isDim; // until the view changes
};

// The shift keeps the sign: 4096 becomes 2048 and -3 becomes -2. Since _dim halves both directions
// and colours, a product of the two falls to about a quarter.
void _halve(MATRIX& matrix) {
    for (s16(&row)[3] : matrix.m) {
        for (s16& value : row) {
            value = static_cast<s16>(value >> 1);
        }
    }
}

/// Command 0: the burner's shadow falls on him.
s32 _dim(Task* task, const ActorCommand& command) {
    DunmoWork& dunmo = workOf<DunmoWork>(task);
    // A second command while he is dim changes nothing; otherwise each one would halve the light
    // again.
    if (command.command == 0 && !dunmo.isDim) {
        dunmo.isDim = true;
        _halve(dunmo.light.directions);
        _halve(dunmo.light.colors);
    }
    return 0;
}

/// When a cue of his clip ends.
void _fire(Task* task, DunmoWork& dunmo) {
    constexpr s32 LOOK = 13;
    const AnimationRecord* const record = animationGetCurrentRecord(&dunmo.rig.context, &dunmo.slots[1]);
    // A missing record counts as no cue, so losing the record during a cue fires the shot too.
    const s32 cue = record ? record->flags & ANIMATION_RECORD_CUE_2 : 0;
    // Only the change from set to clear counts: with the cue on, on, off, off over four frames
    // there is one effect, in the third.
    if (dunmo.lastCue && !cue) {
        effectSpawn(EffectRow::effectControlTaskA1, &partOf(task, PERSON_RIGHT_HAND), LOOK, nullptr);
    }
    dunmo.lastCue = cue;
}

void _updateDunmo(Task* task) {
    DunmoWork& dunmo = workOf<DunmoWork>(task);
    figureMove(task);
    // While he is hidden no cue is read and lastCue keeps its value.
    if (!(task->extra.tmd->flags & TMD_HIDDEN)) {
        _fire(task, dunmo);
    }
    // While he is dim figureShow is held back and the halved light is left alone. The first frame
    // with a ready view clears isDim, and from then on he is shown in every frame again.
    if (!dunmo.isDim || gGameSession->viewReady) {
        dunmo.isDim = false;
        figureShow(task);
    }
}

constexpr auto _gDunmoMessages =
    messageTable({{ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_dim>}}, FIGURE_ANSWERS);
constexpr FigureSpec _gDunmo = {
    .clips = _gDunmoClips,
    .parts = _gDunmoParts,
    .partTasks = gActor335800DunmoHesketTasks,
    .messages = _gDunmoMessages,
    .shadowSize = 768,
    .middle = 0,
};

// --- Brask

constexpr s32 BRASK_PARTS = 19;
CY_MODEL("actor_335800", CY_actors_actor_335800_actor_335800_gBraskBody, BRASK_PARTS);
CLIP_LIST(_gBraskClips, "actor_335800", BRASK_PARTS, _gBraskBarkAtTargetClip);
// Brask needs no work, messages or update of his own: the scripts only place, show and play him.
constexpr FigureSpec _gBrask = {.clips = _gBraskClips, .shadowSize = 512, .middle = 0, .isLitAlways = true};

} // namespace

TaskDesc gActor335800DunmoHesketTasks[] = {
    figureRow(figureTask<DunmoWork, _gDunmo, _updateDunmo>, &_gDunmoBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gDunmoHeadHat),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gDunmoShotgun),
    TASK_ROW_END,
};
TaskDesc gActor335800BraskTaskDesc =
    figureRow(figureTask<Figure<BRASK_PARTS>, _gBrask>, &CY_actors_actor_335800_actor_335800_gBraskBody);
