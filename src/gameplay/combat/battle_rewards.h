// What a won battle may give: each stage has a list for its usual fights and one for the hard ones.
#pragma once

#include "gameplay/combat/combat.h"

extern InventoryBattleReward gMeridaneStageBattleRewards[], gMapSaltreachBattleRewards[],
    gMapSaltreachFullBattleRewards[], gMapShelterBattleRewards[], gMapVerdanceBattleRewards[];
extern InventoryBattleReward gMeridaneStageHardBattleRewards[], gMapSaltreachHardBattleRewards[],
    gMapSaltreachFullHardBattleRewards[], gMapShelterHardBattleRewards[], gMapVerdanceHardBattleRewards[];
