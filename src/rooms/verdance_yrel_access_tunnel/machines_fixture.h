// For tests that break the machines before Yrel's lift: each costs her energy until then.
#pragma once

#include "shared/kit/creature.h"
#include "tour/story_player.h"

class TunnelMachineBreaker : public virtual StoryPlayer {
protected:
    /// From the platform on.
    void breakMachines() {
        ASSERT_TRUE(goTo(-3000, 1040));
        EXPECT_TRUE(breaks(GAME_FLAG_YREL_ACCESS_TUNNEL_PART_0_DOWN, {-4550, -1100, 1030}));
        ASSERT_TRUE(goTo(-1250, 1040));
        ASSERT_TRUE(goTo(-1250, 5600));
        EXPECT_TRUE(breaks(GAME_FLAG_YREL_ACCESS_TUNNEL_PART_1_DOWN, {-1260, -1100, 7420}));
        ASSERT_TRUE(beFree());
    }

private:
    /// Each press aims at another one.
    bool breaks(s32 isDown, const VECTOR3& at) {
        const auto isBroken = [isDown] { return flag(isDown) != 0; };
        for (s32 tries = 0; tries != 60 && !isBroken(); tries++) {
            const WorldTargetNode* const target = actor().targetNode;
            const bool isAimedAt = target && distanceTo(rootOf(enemyOfTargetNode(target)->task), at) < 500;
            hold(isAimedAt ? PAD_R1 : PAD_SQUARE, isAimedAt ? 12 : 2);
            hold(0, 4);
        }
        hold(0, 30);
        press(PAD_CIRCLE); // she lowers her weapon
        return isBroken();
    }
};
