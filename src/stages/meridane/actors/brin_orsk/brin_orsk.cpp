// Orsk at the agency's briefing: he has been patched up, sits through it, talks and blinks.
#include "shared/figures/figure.h"
#include "shared/figures/figure_eyes.h"
#include "stages/meridane/actors/tower_figures.h"

namespace {

constexpr s32 PARTS = 20;
CY_MODEL("brin_orsk", _gOrskHurtBody, PARTS);
CLIP_LIST(_gAnimationSets, "brin_orsk", PARTS, //
          _gBrinR18OrskRestClip, _gBrinR18OrskBriefing1Clip, _gBrinR18OrskBriefing2Clip,
          _gBrinR18OrskCutTheCrapClip,
          _gBrinR18OrskAskAboutMeridaneClip, // 5
          _gBrinR18OrskYesSirClip, _gBrinR18OrskDismissedClip, _gBrinR18OrskReminderClip);
FIGURE_EYES("characters/orsk/hurt_eyes", _gEyes, 32, 16, 0, 40);

constexpr FigureSpec _gOrsk = {
    .clips = _gAnimationSets,
    .eyes = &_gEyes,
    .blendFrames = 6,
    .shadowSize = 768,
    .startsHidden = true,
};

} // namespace

TaskDesc gBrinOrskTaskDesc = figureRow(figureTask<Figure<PARTS>, _gOrsk>, &_gOrskHurtBody);
