// Ostrane's golem in the sanctuary: it strikes Orsk down, turns to Kesra, aims at her and flees.
#include "discmake/content/figures/kit/figure_kit.h"

namespace {

const FigureContent _gBody("_gGolemOstraneBodyMeridane", [] { return figureNamed("_gGolemPawnBody"); });

const ClipContent _gClips[] = {
    {"_gMeridaneSanctuaryOstraneAttackOrskClip",
     [] { return clipContent("gGolemPawnBeamSwordChargeSlashClip"); }},
    {"_gMeridaneSanctuaryOstraneArrival3Clip", [] { return clipContent("_gGolemTurnClip"); }},
    {"_gMeridaneSanctuaryOstraneArrival4Clip", [] { return clipContent("_gGolemFireClip"); }},
    {"_gMeridaneSanctuaryOstraneFleeClip", [] { return clipContent("gGolemPawnBeamSwordChargeRunClip"); }},
    {"_gMeridaneSanctuaryOstraneGolemAnim05Clip", [] { return clipContent("gGolemWalkClip"); }},
};

} // namespace
