// A player who dodges: she runs a few steps at a time, and looks again.
#pragma once

#include "gameplay/heroine/player_actor.h"
#include "tour/player_fixture.h"

#include <algorithm>
#include <cmath>

/// `Player` is a PlayerTest.
template <typename Player> class Runner : public Player {
protected:
    /// She may run, though in a battle she never lowers her weapon.
    static bool mayRun() {
        const GameActor& actor = Player::actor();
        return actor.mode == GAME_ACTOR_MODE_NORMAL && (actor.state == PLAYER_ACTOR_NORMAL_AIM_STATE ||
                                                        actor.state == PLAYER_ACTOR_NORMAL_LOCOMOTION_STATE);
    }
    void runTowards(s32 x, s32 z, double step = 500) {
        constexpr s32 NEAR = 300;
        const s32* const here = Player::place();
        const double east = x - here[0], north = z - here[2],
                     part = std::min(1.0, step / std::max(std::hypot(east, north), 1.0));
        Player::goTo(static_cast<s32>(here[0] + part * east), static_cast<s32>(here[2] + part * north),
                     PAD_CIRCLE, NEAR);
    }
};
