// Darro at the water tank by day: he stands, talks and walks as the room's script tells him.
#include "actors/actors.h"
#include "main/tasks/message_ids.h"
#include "port/assets/asset_rows.h"
#include "shared/actor/attach.h"
#include "shared/actor/figure.h"
#include "shared/actor/on_message.h"

namespace {

constexpr s32 DARRO_PARTS = 20;
CY_MODEL("actor_120400", _gDarroBody, DARRO_PARTS);
CY_MODEL("actor_120400", _gDarroHandLeft2, 1);
CY_MODEL("actor_120400", _gDarroHandRight, 1);

CY_CLIP("actor_120400", _gTobrinRestClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gSaltreachWaterTankDarroCalderAnim02Clip, DARRO_PARTS);
CY_CLIP("actor_120400", _gSaltreachWaterTankDarroIntroduceHimselfClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gDarroCalderAnim04Clip, DARRO_PARTS);
CY_CLIP("actor_120400", _gSaltreachWaterTankDarroWellWellClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gDarroLeaveDrivingToMeClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gTobrinAnim12Clip, DARRO_PARTS);
CY_CLIP("actor_120400", _gDarroListenClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gDarroTalkStartClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gDarroTalkClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gDarroTalkEndClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gDarroExplainVirusStartClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gDarroExplainVirusClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gDarroDarroIdleClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gTobrinAnim04Clip, DARRO_PARTS);
CY_CLIP("actor_120400", _gTobrinWalkClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gDarroMentionMonstersClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gSaltreachWaterTankDarroAfraidToHitYouClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gSaltreachWaterTankDarroMyApologiesClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gSaltreachWaterTankDarroSayHesAPiClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gSaltreachWaterTankDarroAskIfBrinHunterClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gSaltreachWaterTankDarroMentionShelterClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gSaltreachWaterTankDarroYouNeverKnowClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gSaltreachWaterTankDarroProposePartnershipClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gSaltreachWaterTankDarroReactToQuestionClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gSaltreachWaterTankDarroExplainClip, DARRO_PARTS);
CY_CLIP("actor_120400", _gSaltreachWaterTankDarroCalderAnim27Clip, DARRO_PARTS);
CY_CLIP("actor_120400", _gSaltreachWaterTankDarroAskAboutVornsClip, DARRO_PARTS);

/// The room's script names them by number.
AnimationSet* const _gDarroClips[] = {
    nullptr,
    &_gTobrinRestClip,
    &_gSaltreachWaterTankDarroCalderAnim02Clip,
    &_gSaltreachWaterTankDarroIntroduceHimselfClip,
    &_gDarroCalderAnim04Clip,
    &_gSaltreachWaterTankDarroWellWellClip, // 5
    &_gDarroLeaveDrivingToMeClip,
    &_gTobrinAnim12Clip,
    &_gDarroListenClip,
    &_gDarroTalkStartClip,
    &_gDarroTalkClip, // 10
    &_gDarroTalkEndClip,
    &_gDarroExplainVirusStartClip,
    &_gDarroExplainVirusClip,
    &_gDarroDarroIdleClip,
    &_gTobrinAnim04Clip, // 15
    &_gTobrinWalkClip,
    &_gDarroMentionMonstersClip,
    &_gSaltreachWaterTankDarroAfraidToHitYouClip,
    &_gSaltreachWaterTankDarroMyApologiesClip,
    &_gSaltreachWaterTankDarroSayHesAPiClip, // 20
    &_gSaltreachWaterTankDarroAskIfBrinHunterClip,
    &_gSaltreachWaterTankDarroMentionShelterClip,
    &_gSaltreachWaterTankDarroYouNeverKnowClip,
    &_gSaltreachWaterTankDarroProposePartnershipClip,
    &_gSaltreachWaterTankDarroReactToQuestionClip, // 25
    &_gSaltreachWaterTankDarroExplainClip,
    &_gSaltreachWaterTankDarroCalderAnim27Clip,
    &_gSaltreachWaterTankDarroAskAboutVornsClip,
};

constexpr FigureSpec _gDarro = {.clips = _gDarroClips, .walkSpeed = 32, .walkClip = 16, .shadowSize = 768};
constexpr AttachedPart _gDarroHands[] = {{.row = 1, .joint = 8}, {.row = 2, .joint = 12}};

s32 _darroIgnoreCommand() {
    return 0;
}

constexpr TaskMessageEntry _gDarroMessages[] = {
    {ACTOR_MESSAGE_PLAY_ANIMATION, onMessage<figurePlay>},
    {ACTOR_MESSAGE_PLACE, onMessage<actorMsgPlaceEuler>},
    {ACTOR_MESSAGE_SET_MODEL_DRAW, onMessage<figureSetDrawMode>},
    {ACTOR_MESSAGE_WALK_TO, onMessage<figureWalkTo>},
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_darroIgnoreCommand>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _darroSpawn(Enemy* enemy, Task* task) {
    if (!figureBegin<Figure<DARRO_PARTS>>(enemy, task, _gDarro)) {
        return;
    }
    for (const AttachedPart& hand : _gDarroHands) {
        attachPart(task, gActor120400DarroCalderTaskDescriptors, hand);
    }
    task->msgTable = _gDarroMessages;
    task->state = 1;
}

void _darroUpdate(Enemy*, Task* task) {
    figureUpdate(task);
}

constexpr EnemyTaskFunc _gDarroStates[] = {_darroSpawn, _darroUpdate, enemyDestroy};

} // namespace

TaskDesc gActor120400DarroCalderTaskDescriptors[] = {
    figureRow(storyTask<_gDarroStates>, &_gDarroBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gDarroHandLeft2),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gDarroHandRight),
    TASK_ROW_END,
};
