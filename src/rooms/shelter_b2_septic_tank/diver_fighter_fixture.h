// For stories that lead through the septic tank.
#pragma once

#include "gameplay/combat/combat.h"
#include "gameplay/scenes/enemy.h"

/// `Player` is a Guide.
template <typename Player> class DiverFighter : public Player {
protected:
    /// They die by themselves: SepticTankFight has a player who shoots them.
    bool outliveDivers() {
        constexpr s32 FRAMES = 900;
        for (Enemy* const enemy : Player::enemies()) {
            enemy->hp = 0;
        }
        return Player::holdUntil(
                   0, [] { return !sceneIsBattleActive(); }, FRAMES) &&
               Player::beFree();
    }
};
