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
CLIP_LIST(_gClips, "actor_210700", PARTS, //
          _gMeridaneSanctuaryOrskAmbushedClip, _gMeridaneSanctuaryOrskArrival3Clip,
          _gMeridaneSanctuaryOrskHurtIdleClip, _gMeridaneSanctuaryOrskArrival11Clip,
          _gMeridaneSanctuaryOrskTalkClip, // 5
          _gMeridaneSanctuaryOrskTalkEndClip);
// Clips are counted from 1 in the order of _gClips, so reordering that list changes what he plays.
constexpr s32 IS_AMBUSHED = 1;
FIGURE_EYES("characters/orsk/eyes", _gEyes, 24, 16, 0, 40);

// The empty placement puts him at the origin and shows him at once, whatever position he was
// spawned with. A script has to place him if he is to lie elsewhere.
void _begin(Task* task) {
    actorMsgPlaceShown(task, {});
    figurePlay(task, gScriptRequest<IS_AMBUSHED>);
}

// The same handler that _begin calls, so a later placing also shows him if he was hidden.
constexpr auto _gMessages =
    messageTable({{ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceShown>}}, FIGURE_ANSWERS);
constexpr FigureSpec _gOrsk = {
    .clips = _gClips,
    .eyes = &_gEyes,
    .messages = _gMessages,
    .blendFrames = 6,
    .shadowSize = 1024,
    .keepsClip = true,
    .keepsShadow = true,
};

} // namespace

// These clips are made for a figure of KESRA_PARTS parts and are not in his list. They stand
// outside the anonymous namespace so that other files can refer to them.
CY_CLIP("actor_210700", gMeridaneSanctuaryPlayerSanctuaryArrival7Clip, KESRA_PARTS);
CY_CLIP("actor_210700", gMeridaneSanctuaryPlayerSanctuaryArrival11Clip, KESRA_PARTS);
CY_CLIP("actor_210700", gMeridaneSanctuaryPlayerSanctuaryTalkClip, KESRA_PARTS);
CY_CLIP("actor_210700", gMeridaneSanctuaryPlayerSanctuaryTalkEndClip, KESRA_PARTS);
CY_CLIP("actor_210700", gMeridaneSanctuaryPlayerSanctuaryReplyClip, KESRA_PARTS);
CY_CLIP("actor_210700", gMeridaneSanctuaryPlayerSanctuaryListenClip, KESRA_PARTS);
CY_CLIP("actor_210700", gMeridaneSanctuaryPlayerSanctuaryArrival26Clip, KESRA_PARTS);
CY_CLIP("actor_210700", gMeridaneSanctuaryPlayerSanctuaryArrival27Clip, KESRA_PARTS);

TaskDesc gActor210700OrskFenwrightTaskDesc = taskRowWithModel(
    TASK_PRIORITY_PROP, figureTask<Figure<PARTS>, _gOrsk, figureUpdate, _begin>, &_gOrskBody);
