// Darro at the water tank by day: he stands, talks and walks as the room's script tells him.
#include "actors/town_scenes.h"
#include "shared/figures/figure.h"
#include "shared/figures/person_parts.h"

namespace {

// The body's model, the clip list and the Figure type in the task row all take this number, so
// they must agree on it.
constexpr s32 DARRO_PARTS = 20;
CY_MODEL("actor_120400", _gDarroBody, DARRO_PARTS);
CY_MODEL("actor_120400", _gDarroHandLeft2, 1);
CY_MODEL("actor_120400", _gDarroHandRight, 1);

/// The room's script names them by number.
CLIP_LIST(_gClips, "actor_120400", DARRO_PARTS, //
          _gTobrinRestClip, _gSaltreachWaterTankDarroCalderAnim02Clip,
          _gSaltreachWaterTankDarroIntroduceHimselfClip, _gDarroCalderAnim04Clip,
          _gSaltreachWaterTankDarroWellWellClip, // 5
          _gDarroLeaveDrivingToMeClip, _gTobrinAnim12Clip, _gDarroListenClip, _gDarroTalkStartClip,
          _gDarroTalkClip, // 10
          _gDarroTalkEndClip, _gDarroExplainVirusStartClip, _gDarroExplainVirusClip, _gDarroDarroIdleClip,
          _gTobrinAnim04Clip, // 15
          _gTobrinWalkClip, _gDarroMentionMonstersClip, _gSaltreachWaterTankDarroAfraidToHitYouClip,
          _gSaltreachWaterTankDarroMyApologiesClip,
          _gSaltreachWaterTankDarroSayHesAPiClip, // 20
          _gSaltreachWaterTankDarroAskIfBrinHunterClip, _gSaltreachWaterTankDarroMentionShelterClip,
          _gSaltreachWaterTankDarroYouNeverKnowClip, _gSaltreachWaterTankDarroProposePartnershipClip,
          _gSaltreachWaterTankDarroReactToQuestionClip, // 25
          _gSaltreachWaterTankDarroExplainClip, _gSaltreachWaterTankDarroCalderAnim27Clip,
          _gSaltreachWaterTankDarroAskAboutVornsClip);

// A row is counted within gActor120400DarroCalderTaskDescriptors, where row 0 is the body itself.
// Whoever moves a row there must change the number here.
constexpr AttachedPart _gHands[] = {{.row = 1, .joint = PERSON_RIGHT_HAND},
                                    {.row = 2, .joint = PERSON_LEFT_HAND}};
// Clips are numbered from 1 in the order of _gClips, so pace 16 is _gTobrinWalkClip. A clip
// inserted before it would shift that number and the ones in the room's script. The spec points to
// the task table below for the hands, and that table's first row points back to the spec.
constexpr FigureSpec _gDarro = {
    .clips = _gClips,
    .parts = _gHands,
    .partTasks = gActor120400DarroCalderTaskDescriptors,
    .paces = {{.clip = 16}},
    .shadowSize = 768,
};

} // namespace

// The hands are tasks of their own that follow the body's joints; .parts and .partTasks of the
// spec tie them to it.
TaskDesc gActor120400DarroCalderTaskDescriptors[] = {
    figureRow(figureTask<Figure<DARRO_PARTS>, _gDarro>, &_gDarroBody),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gDarroHandLeft2),
    taskRowWithModel(TASK_PRIORITY_PROP, attachedPartFollow, &_gDarroHandRight),
    TASK_ROW_END,
};
