// The heroine's hit points, energy and ailments.
#include "gameplay/heroine/player_state.h"

#include "main/saves/savedata.h"

void playerStateRestoreFullHpMp() {
    gPlayerStatus.hp = gPlayerStatus.hpMax;
    gPlayerStatus.mp = gPlayerStatus.mpMax;
}

void companionRestoreFullHp() {
    gMcSaveData[0].state.companionHp = gMcSaveData[0].state.companionHpMax;
}
