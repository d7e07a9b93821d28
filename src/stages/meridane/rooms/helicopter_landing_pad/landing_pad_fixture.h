// She plays the landing pad: for its tests, and for the story that leads through it.
#pragma once

#include "gameplay/combat/combat.h"
#include "gameplay/items/equipment.h"
#include "gameplay/scenes/scene.h"
#include "gameplay/scripts/cap_player.h"
#include "stages/meridane/rooms/helicopter_landing_pad/helicopter_landing_pad.h"
#include "tour/story_player.h"

#include <algorithm>

class LandingPadPlayer : public virtual StoryPlayer {
protected:
    /// As a restart leaves it.
    LandingPadPlayer() { landing_pad::gPhase = landing_pad::WAITS; }
    ~LandingPadPlayer() override { landing_pad::gPhase = landing_pad::WAITS; }

    /// From the stairs round the pad, until he fights.
    void meetOstrane() {
        ASSERT_TRUE(goTo(3000, -6600) && goTo(6600, -6500));
        goTo(6600, -3300);
        ASSERT_TRUE(goOnUntil([] {
            return landing_pad::gPhase == landing_pad::FIGHT_IS_ON && sceneIsBattleActive() &&
                   !evsIsScriptRunning();
        }));
    }
    /// She can't fall, has enough rounds, and each hit tells.
    void shootOstrane() {
        constexpr s16 WEAK = 5, ROUNDS = 20;
        for (s32 bursts = 0; bursts != 200 && landing_pad::gPhase == landing_pad::FIGHT_IS_ON; bursts++) {
            if (const Task* const ostrane = sceneFindPlacedActor(landing_pad::OSTRANE)) {
                enemyOf(ostrane)->hp = std::min(enemyOf(ostrane)->hp, WEAK);
            }
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            equipmentGetWeaponLoad(heldWeapon())->primaryQty = ROUNDS;
            hold(PAD_SQUARE, 8);
            hold(PAD_R1, 12);
        }
        ASSERT_EQ(landing_pad::gPhase, landing_pad::FIGHT_IS_OVER);
        ASSERT_TRUE(goOnUntil([] { return !evsIsScriptRunning() && mayWalk(); }));
    }
    void goToLift() {
        constexpr s32 X = -5250, Z = -1283;
        ASSERT_TRUE(goTo(-6500, -6500) && goTo(-6500, Z) && goTo(X, Z));
    }
    /// On the lift.
    void answer(bool isYes) {
        ASSERT_TRUE(pressUntil(PAD_CROSS, [] { return capIsBusy() != 0; }));
        hold(0, 40);
        if (!isYes) {
            press(PAD_RIGHT);
        }
        press(PAD_CROSS);
        hold(0, 20);
    }
};
