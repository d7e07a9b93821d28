// What battles bring from the desert town on.
#include "gameplay/combat/battle_rewards.h"

#include "gameplay/areas/room_records.h"

// With their end rows
InventoryBattleReward gMapSaltreachBattleRewards[46], gMapSaltreachHardBattleRewards[16];
// The lengths include the end rows, so a table of 46 holds at most 45 rewards.
InventoryBattleReward gMapSaltreachFullBattleRewards[46], gMapSaltreachFullHardBattleRewards[16];
InventoryBattleReward gMapShelterBattleRewards[128], gMapShelterHardBattleRewards[64];
InventoryBattleReward gMapVerdanceBattleRewards[46], gMapVerdanceHardBattleRewards[16];
// Day and night have tables of equal length but share no storage: a reward that should come in
// both must be entered in both.
ROOM_TABLE("map_saltreach", gMapSaltreachBattleRewards);
ROOM_TABLE("map_saltreach", gMapSaltreachHardBattleRewards);
ROOM_TABLE("map_saltreach_full", gMapSaltreachFullBattleRewards);
ROOM_TABLE("map_saltreach_full", gMapSaltreachFullHardBattleRewards);
ROOM_TABLE("map_shelter", gMapShelterBattleRewards);
ROOM_TABLE("map_shelter", gMapShelterHardBattleRewards);
ROOM_TABLE("map_verdance", gMapVerdanceBattleRewards);
ROOM_TABLE("map_verdance", gMapVerdanceHardBattleRewards);
