/*
 * Holds what the coach's rooms share: the box's model, Dunmo's placement and resource, the depth
 * sorting and Kesra's clips. Entry 7 appears in both of his tables and links his place to his file
 * and tasks, so the two must change together.
 */
#include "rooms/saltreach_trailer_coach/trailer_coach.h"

#include "actors/town_scenes.h"
#include "gameplay/heroine/heroine_clips.h"
#include "main/frame/display.h"
#include "rooms/kit/who_is_there.h"
#include "shared/clips/clip_list.h"

CY_MODEL("saltreach_trailer_coach", gSaltreachTrailerCoachItemBoxModel, 3);

AreaPlacement trailer_coach::gDunmoPlacements[2] = {
    {.entryId = 7, .x = 5350, .z = -2150, .yaw = 3250},
    LAST_PLACEMENT,
};
AreaResource trailer_coach::gDunmoResources[2] = {
    {.entryId = 7,
     .fileNumber = 207,
     .fileGroupIndex = 3,
     .taskTable = gActor420700DunmoHesketTaskDescriptors},
    LAST_RESOURCE,
};

void trailer_coach::sortFinely(bool isFine) {
    constexpr u8 FINE = 3;
    gDisplayState.otDepthShift = isFine ? FINE : 0;
}

namespace {

// The order is that of KesraClip: the bank starts at SHE_STANDS, 47, so the eighth clip is
// SHE_THINKS, 54.
CLIP_LIST(_gClips, "actor_420700", KESRA_PARTS, //
          gSaltreachTrailerCoachPlayerEvent47Clip, gSaltreachTrailerCoachPlayerEvent48Clip,
          gSaltreachTrailerCoachPlayerEvent49Clip, gSaltreachTrailerCoachPlayerEvent50Clip,
          gSaltreachTrailerCoachPlayerConversationClip, gSaltreachTrailerCoachPlayerEvent52Clip,
          gSaltreachTrailerCoachPlayerEvent53Clip, gSaltreachTrailerCoachPlayerEvent54Clip);

} // namespace

constexpr AnimationBankCopyRequest trailer_coach::gHerClips = scriptClipBank(_gClips, SHE_STANDS);
