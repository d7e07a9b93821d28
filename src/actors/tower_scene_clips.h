// What Kesra does in the tower's scenes. Her clips come with the figures that she meets there; the rooms play
// them.
#pragma once

#include "gameplay/animation/animation_types.h"

// The cafeteria
extern AnimationSet gMeridaneCafeteriaPlayerOpeningClip, gMeridaneCafeteriaPlayerFollowUpStartClip;

// The sanctuary
extern AnimationSet gMeridaneSanctuaryPlayerSanctuaryArrival7Clip,
    gMeridaneSanctuaryPlayerSanctuaryArrival11Clip, gMeridaneSanctuaryPlayerSanctuaryTalkClip,
    gMeridaneSanctuaryPlayerSanctuaryTalkEndClip, gMeridaneSanctuaryPlayerSanctuaryReplyClip,
    gMeridaneSanctuaryPlayerSanctuaryListenClip, gMeridaneSanctuaryPlayerSanctuaryArrival26Clip,
    gMeridaneSanctuaryPlayerSanctuaryArrival27Clip;
