// A player who presses anything at any time, and walks to whatever is there.
#pragma once

#include "gameplay/collision/collision.h"
#include "tour/luck_fixture.h"
#include "tour/player_fixture.h"

#include <iterator>
#include <random>
#include <vector>

/// `Player` is a PlayerTest.
template <typename Player> class Careless : public Player {
public:
    explicit Careless(u32 seed) : random(seed) {}

protected:
    // The frames are only counted between two actions, so the last walk or press may go beyond the
    // limit.
    void playCarelessly(s32 frames) {
        while (Player::framesPlayed < frames) {
            Player::mayWalk() && chance(3) == 0 ? goAnywhere() : pressAnything();
        }
    }

    // From 0 to count - 1. The count must not be 0, as it is the divisor.
    s32 chance(s32 count) { return static_cast<s32>(random() % static_cast<u32>(count)); }

    std::mt19937 random;

private:
    void pressAnything() {
        constexpr u16 BUTTONS[] = {PAD_CROSS,  PAD_CROSS, PAD_CIRCLE, PAD_TRIANGLE, PAD_SQUARE, PAD_START,
                                   PAD_SELECT, PAD_L1,    PAD_R1,     PAD_L2,       PAD_R2,     PAD_UP,
                                   PAD_UP,     PAD_DOWN,  PAD_LEFT,   PAD_RIGHT};
        const u16 first = BUTTONS[random() % std::size(BUTTONS)];
        // A second button joins in one case of three. Cross and up stand twice among the 16
        // entries, so each is drawn twice as often as the others.
        const u16 second = chance(3) ? u16{0} : BUTTONS[random() % std::size(BUTTONS)];
        // Three times in four a short press of 1 to 6 frames, otherwise 1 to 40.
        Player::hold(first | second, 1 + chance(chance(4) ? 6 : 40));
        Player::hold(0, 1 + chance(chance(3) ? 3 : 30));
    }

    /// To a door or a thing, or somewhere near it.
    void goAnywhere() {
        std::vector<SVECTOR> places;
        for (auto* trigger = gWorldCollisionActionTriggerListHead; trigger; trigger = trigger->next) {
            places.push_back(trigger->origin);
        }
        if (!places.empty()) {
            const SVECTOR place = places[random() % places.size()];
            // Either 0, and she goes to the very place, since chance(1) is 0, or 2500, and
            // chance(5001) - 2500 puts her up to 2500 to either side.
            const s32 aside = chance(2) * 2500;
            const s32 x = place.vx + chance(2 * aside + 1) - aside;
            const s32 z = place.vz + chance(2 * aside + 1) - aside;
            Player::goTo(x, z, PAD_CIRCLE, 300);
        }
        Player::press(PAD_CROSS);
    }
};
