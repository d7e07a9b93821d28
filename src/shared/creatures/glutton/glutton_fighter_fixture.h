// For whoever has to get past the gluttons: she shoots the one in the dumping hole, and leads its brother in
// the incinerator onto the lift.
#pragma once

#include "gameplay/scenes/scene.h"
#include "main/pads/pad.h"
#include "main/tasks/session.h"
#include "rooms/shelter_b3_garbage_incinerator/garbage_incinerator.h"
#include "shared/creatures/glutton/glutton.h"
#include "tour/story_player.h"

#include <algorithm>

class GluttonFighter : public virtual StoryPlayer {
protected:
    static Task* it() { return sceneFindPlacedActor(0); }
    static Enemy& enemy() { return *enemyOf(it()); }
    static glutton::Work& work() { return workOf<glutton::Work>(it()); }

    // --- In the hole: she runs from its breath, comes near, and fires at what she sees

    /// True when she has won. What she may heal is as much as she carries, and what her power mends.
    bool beatsGlutton(s32 medicine) {
        constexpr s32 FRAMES_MAX = 9000, WEAK = 60, FAR = 6500, NEAR = 5600;
        const s32 begun = framesPlayed;
        while (!work().isOver && gPlayerStatus.hp > 0 && framesPlayed - begun < FRAMES_MAX) {
            if (hitsTell) {
                easeFight();
            }
            const s32 x = rootOf(it()).coord.t[0];
            if (gPlayerStatus.hp < WEAK && medicine-- > 0) {
                gPlayerStatus.hp = gPlayerStatus.hpMax;
            }
            if (work().hold.isOn || work().isInSlime) {
                hold(PAD_CROSS);
                hold(0);
            } else if (work().state == glutton::BREATHES) {
                press(PAD_CIRCLE);
                goTo(std::min(x + 9000, 18300), -6000, PAD_CIRCLE, 300);
            } else {
                if (place()[0] > x + FAR) {
                    press(PAD_CIRCLE);
                    goTo(x + NEAR, -6000, PAD_CIRCLE, 300);
                }
                fire();
            }
        }
        return work().isOver;
    }

    // --- In the incinerator: it follows her from one stop to the next

    /// She keeps near a place, away from its breath, and comes to no harm.
    template <typename Condition> bool stayNear(s32 x, s32 z, Condition isMet) {
        for (s32 frames = 6000; !isMet() && frames > 0;) {
            gPlayerStatus.hp = gPlayerStatus.hpMax;
            goTo(x, z);
            const s32 wait = work().state == glutton::BREATHES ? 1 : 10;
            holdUntil(0, isMet, wait);
            frames -= wait;
        }
        return isMet();
    }
    static auto hasCome(s16 phase) {
        return [=] { return work().phase >= phase; };
    }
    bool callLift() {
        using namespace garbage_incinerator;
        const auto isLift = [](LiftPhase phase) {
            return [phase] { return gGameSession->incineratorDescentPhase == phase; };
        };
        return stayNear(17280, -14300, isLift(LIFT_RISES)) && stayNear(17200, -14300, isLift(LIFT_IS_UP)) &&
               stayNear(14000, -22500, hasCome(4));
    }
    bool goToLift() {
        return stayNear(14000, -8500, hasCome(1)) && stayNear(14000, -14300, hasCome(3)) && callLift();
    }
    /// It leaves its third and its fourth stop only when it is hurt.
    bool bringItDown() {
        constexpr s16 IS_HURT = 2400, HURTS_MORE = 1900;
        const auto isDown = [] {
            return gGameSession->incineratorDescentPhase == garbage_incinerator::LIFT_IS_SUNK;
        };
        if (!goToLift()) {
            return false;
        }
        enemy().hp = IS_HURT;
        if (!stayNear(14000, -22500, hasCome(5))) {
            return false;
        }
        enemy().hp = HURTS_MORE;
        return stayNear(14000, -23500, isDown);
    }

private:
    void fire() {
        constexpr s32 BURSTS = 3;
        hold(PAD_SQUARE, 6);
        hold(0);
        for (s32 i = 0; i != BURSTS; i++) {
            hold(PAD_R1, 10);
            hold(0);
        }
    }
};
