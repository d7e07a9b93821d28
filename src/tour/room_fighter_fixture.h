// A fighter who needs no posts: she knows the room's plan, and runs to where nobody is.
#pragma once

#include "discmake/content/rooms/kit/ground/room_walk.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "main/models/angles.h"
#include "main/tasks/session.h"
#include "tour/fighter_fixture.h"

#include <cmath>
#include <numbers>
#include <vector>

// Fights in a room by its plan. Where there are posts, flight and search are left to Fighter.
// Otherwise both get a list of corners from wayTo, from where she stands to a square round the
// goal, and run takes her along it. For flight safetyOf scores the ways first; for an approach
// only the first two corners are run, so the next call plans afresh.
class RoomFighter : public Fighter {
protected:
    void runAway() override {
        if (!posts.empty()) {
            Fighter::runAway();
            return;
        }
        constexpr double NEAR = 1500, FAR = 3000;
        std::vector<PlanPoint> best;
        double most = -INFINITY;
        for (s32 yaw = 0; yaw != FULL_TURN; yaw += EIGHTH_TURN) {
            for (const double steps : {NEAR, FAR}) {
                // 4096 units make a whole turn, so a yaw of 1024 becomes pi / 2: the sine is 1,
                // the cosine 0, and the goal lies straight along x.
                const double angle = yaw * std::numbers::pi / 2048;
                std::vector<PlanPoint> way =
                    wayTo(place()[0] + steps * std::sin(angle), place()[2] + steps * std::cos(angle), REACH);
                // An empty way scores 0 and would beat a real one whose score is negative, so it
                // is ruled out separately. Starting from minus infinity lets even a poor way win
                // when there is no better.
                if (const double safety = safetyOf(way); !way.empty() && safety > most) {
                    most = safety;
                    best = std::move(way);
                }
            }
        }
        run(best);
    }
    /// On foot round whatever stands there, until something begins.
    void walkTo(const Post& there) {
        constexpr s32 NEAR = 300;
        std::vector<PlanPoint> way = wayTo(there.x, there.z, NEAR);
        // The way ends somewhere in the square round the post, so the post itself comes last. It
        // is also the only corner when no way was found.
        way.push_back({static_cast<float>(there.x), static_cast<float>(there.z)});
        for (size_t i = 0; i != way.size() && mayWalk(); i++) {
            goTo(static_cast<s32>(way[i].x), static_cast<s32>(way[i].z));
        }
    }
    void findThem() override {
        if (!posts.empty()) {
            Fighter::findThem();
        } else if (const Enemy* const foe = nearestEnemy()) {
            goNearer(foe, REACH);
        }
    }
    void goNearer(const Enemy* foe, s32 near) override {
        constexpr s32 FARTHEST = 9000;
        const s32* const there = rootOf(foe->task).coord.t;
        std::vector<PlanPoint> way = wayTo(there[0], there[2], near);
        // From 800 the reach grows to 1200, 1800, 2700, 4050, 6075 and 9112, the last one tried.
        // It must start at 2 or more, for half of 1 is 0 and it wouldn't grow.
        while (way.empty() && near < FARTHEST) { // it may be where she can't go
            near += near / 2;
            way = wayTo(there[0], there[2], near);
        }
        way.resize(std::min<size_t>(way.size(), 2)); // then she looks again
        run(way);
    }

private:
    static constexpr s32 REACH = 800;

    static std::vector<PlanPoint> wayTo(double x, double z, s32 near) {
        const GameLocationKey& here = gGameSession->location;
        const PlanAction goal = {.middle = {static_cast<float>(x), static_cast<float>(z)},
                                 .width = 2.0f * static_cast<float>(near),
                                 .depth = 2.0f * static_cast<float>(near)};
        return wayInto(goal, roomPlanOf(here.stage, here.area), here.roomState,
                       {{static_cast<float>(place()[0]), static_cast<float>(place()[2])},
                        static_cast<float>(-place()[1])});
    }
    /// Nobody is near where it begins, nor where it ends, and it isn't long.
    static double safetyOf(const std::vector<PlanPoint>& way) {
        constexpr double STEP = 800, LENGTH_COUNTS = 0.3;
        double length = 0;
        PlanPoint last = {static_cast<float>(place()[0]), static_cast<float>(place()[2])};
        if (way.empty()) {
            return 0;
        }
        const double first = std::max(std::hypot(way[0].x - last.x, way[0].z - last.z), 1.0f);
        // A first leg of 2000 gives 0.4, a point 800 along it; a leg of 500 gives 1, the corner
        // itself and nothing beyond it.
        const double part = std::min(STEP / first, 1.0);
        const s32 atFirst = roomAt(static_cast<s32>(last.x + part * (way[0].x - last.x)),
                                   static_cast<s32>(last.z + part * (way[0].z - last.z)));
        for (const PlanPoint& corner : way) {
            length += std::hypot(corner.x - last.x, corner.z - last.z);
            last = corner;
        }
        const s32 atEnd = roomAt(static_cast<s32>(last.x), static_cast<s32>(last.z));
        // With 1000 at the first step, 2500 at the end and a length of 2000 this is min(2000,
        // 2500) - 600 = 1400.
        return std::min(2 * atFirst, atEnd) - LENGTH_COUNTS * length;
    }
    void run(const std::vector<PlanPoint>& way) {
        constexpr s32 NEAR = 300;
        press(PAD_CIRCLE); // she lowers her weapon
        for (const PlanPoint& corner : way) {
            if (!goTo(static_cast<s32>(corner.x), static_cast<s32>(corner.z), PAD_CIRCLE, NEAR)) {
                return;
            }
        }
    }
};
