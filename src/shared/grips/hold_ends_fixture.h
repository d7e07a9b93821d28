// Each way in which a creature's hold on the heroine may end. Whichever it is, she is free then, and moves as
// before:
//
//     class Bat : public HoldEndsTest { ... };
//
//     TEST_F(Bat, HerHoldEndsHoweverItDoes) {
//         endInEachWay([this] { getBitten(); },
//                      {{"it is killed", [](auto&) { hitCreature(hits::GRAZE); }, true}});
//     }
#pragma once

#include "gameplay/areas/room_fixture.h"
#include "gameplay/heroine/game_actor.h"

#include <functional>
#include <vector>

class HoldEndsTest : public RoomTest {
public:
    using RoomTest::framesUntil, RoomTest::step;

    struct End {
        const char* name;
        std::function<void(HoldEndsTest&)> happens;
        bool isGone; // the creature, soon
    };

protected:
    /// In her own clips, and the pad moves her.
    static bool isFree() { return actor().mode == GAME_ACTOR_MODE_NORMAL; }
    /// Those of a creature's own, and those that all have: buttons, scripts, the way out. `seize` begins the
    /// room anew, and ends when she is held by the first creature.
    void endInEachWay(const std::function<void()>& seize, std::vector<End> ends);

    s32 pressesToGetFree = 12; // or fewer
};
