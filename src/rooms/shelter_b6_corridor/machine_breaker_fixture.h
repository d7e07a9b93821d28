// A fighter who breaks Yrel's machines before she turns to the creature that they help.
#pragma once

#include "main/memory/gameflags.h"
#include "tour/fighter_fixture.h"

class MachineBreaker : public Fighter {
protected:
    /// `firstFlag` tells of the first one. The creature can't kill her meanwhile.
    bool breakMachines(s32 firstFlag, s32 count) {
        constexpr s32 TRIES = 200;
        const auto areBroken = [=] {
            for (s32 machine = 0; machine != count; machine++) {
                if (!gameFlagGetNibble(firstFlag + machine)) {
                    return false;
                }
            }
            return true;
        };
        const Enemy* const creature = nearestEnemy();
        for (s32 tries = 0; tries != TRIES && !areBroken(); tries++) {
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            const WorldTargetNode* const target = actor().targetNode;
            const bool isAtMachine = target && actor().state == PLAYER_ACTOR_NORMAL_AIM_STATE &&
                                     enemyOfTargetNode(target) != creature;
            hold(isAtMachine ? PAD_R1 : PAD_SQUARE, isAtMachine ? 6 : 2);
            hold(0, 3);
        }
        return areBroken();
    }
};
