// Orsk in the sanctuary, where Ostrane strikes him down: he lies, talks and blinks.
#include "actors/tower_scene_clips.h"
#include "actors/tower_scenes.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/scripts/script_rows.h"
#include "shared/figures/figure.h"
#include "shared/figures/figure_eyes.h"

namespace {

constexpr s32 PARTS = 20;
CY_MODEL("actor_210700", _gOrskBody, PARTS);
CLIP_LIST(_gActor210700AnimationSets, "actor_210700", PARTS, //
          _gMeridaneSanctuaryOrskAmbushedClip, _gMeridaneSanctuaryOrskArrival3Clip,
          _gMeridaneSanctuaryOrskHurtIdleClip, _gMeridaneSanctuaryOrskArrival11Clip,
          _gMeridaneSanctuaryOrskTalkClip, // 5
          _gMeridaneSanctuaryOrskTalkEndClip);
constexpr s32 IS_AMBUSHED = 1;
FIGURE_EYES("characters/orsk/eyes", _gEyes, 24, 16, 0, 40);

struct OrskWork : Figure<PARTS> {
    FigureBlink blink;
};

/// Whoever places him shows him, too.
s32 _place(Task* task, const ActorTransform& place) {
    task->extra.tmd->flags &= static_cast<u16>(~TMD_HIDDEN);
    return actorMsgPlaceEuler(task, place);
}

s32 _setEyes(Task* task, s32 mode) {
    return figureSetEyes(task, _gEyes, workOf<OrskWork>(task).blink, mode);
}

void _begin(Task* task) {
    _place(task, {});
    figurePlay(task, gScriptRequest<IS_AMBUSHED>);
}

void _update(Task* task) {
    figureUpdate(task);
    figureBlink(task, _gEyes, workOf<OrskWork>(task).blink);
}

constexpr auto _gActor210700Messages = messageTable(
    {{ACTOR_MESSAGE_PLACE, onMessage<_place>}, {ACTOR_MESSAGE_SET_TEXTURE_MODE, onMessage<_setEyes>}},
    FIGURE_ANSWERS);
constexpr FigureSpec _gOrsk = {
    .clips = _gActor210700AnimationSets,
    .messages = _gActor210700Messages,
    .blendFrames = 6,
    .shadowSize = 1024,
    .keepsClip = true,
    .keepsShadow = true,
};

} // namespace

CY_CLIP("actor_210700", gMeridaneSanctuaryPlayerSanctuaryArrival7Clip, KESRA_PARTS);
CY_CLIP("actor_210700", gMeridaneSanctuaryPlayerSanctuaryArrival11Clip, KESRA_PARTS);
CY_CLIP("actor_210700", gMeridaneSanctuaryPlayerSanctuaryTalkClip, KESRA_PARTS);
CY_CLIP("actor_210700", gMeridaneSanctuaryPlayerSanctuaryTalkEndClip, KESRA_PARTS);
CY_CLIP("actor_210700", gMeridaneSanctuaryPlayerSanctuaryReplyClip, KESRA_PARTS);
CY_CLIP("actor_210700", gMeridaneSanctuaryPlayerSanctuaryListenClip, KESRA_PARTS);
CY_CLIP("actor_210700", gMeridaneSanctuaryPlayerSanctuaryArrival26Clip, KESRA_PARTS);
CY_CLIP("actor_210700", gMeridaneSanctuaryPlayerSanctuaryArrival27Clip, KESRA_PARTS);

TaskDesc gActor210700OrskFenwrightTaskDesc =
    taskRowWithModel(TASK_PRIORITY_PROP, figureTask<OrskWork, _gOrsk, _update, _begin>, &_gOrskBody);
