// The forked road's scene: she stops, turns about, and caterpillars leap at her. The disc tells what happens
// when.
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/heroine_clips.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/scenes/disc_script.h"
#include "stages/meridane/rooms/forked_road/forked_road.h"

namespace {

CY_CLIP("meridane_forked_road", _gKesraStandClip, KESRA_PARTS);
CY_CLIP("meridane_forked_road", _gShelterB2NorthMaintenanceWalkwayPlayerTurnToStingerClip, KESRA_PARTS);

/// They follow those that she has anyway: from 47 on.
const AnimationSet* _gAmbushPlayerAnimationSets[ANIMATION_BANK_EXTENSION_CAPACITY] = {
    nullptr, &_gKesraStandClip, &_gShelterB2NorthMaintenanceWalkwayPlayerTurnToStingerClip};
AnimationBankCopyRequest _gMeridaneForkedRoadAmbushPlayerBankCopyRequest = {_gAmbushPlayerAnimationSets};
AnimationPlayRequest _gMeridaneForkedRoadAmbushPlayerStandRequest;
ROOM_TABLE("meridane_forked_road", _gMeridaneForkedRoadAmbushPlayerBankCopyRequest);
ROOM_TABLE("meridane_forked_road", _gMeridaneForkedRoadAmbushPlayerStandRequest);

void _releaseCaterpillars() {
    gSceneCombatState.maggotCaterpillarEntranceReady = 1;
}

ROOM_SCRIPT("meridane_forked_road", gMeridaneForkedRoadAmbushScript, 8, //
            {0, &_gMeridaneForkedRoadAmbushPlayerBankCopyRequest},
            {1, &_gMeridaneForkedRoadAmbushPlayerStandRequest}, {2, _releaseCaterpillars},
            {4, sceneEngageBattle});

} // namespace

void forked_road::playAmbush() {
    evsStartScript(gMeridaneForkedRoadAmbushScript, EVENT_SCRIPT_HUD_KEEP);
}
