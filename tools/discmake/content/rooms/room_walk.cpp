/*
 * Floods a room's ground from its doors and entries, on a grid of STEP, and notes which view shows
 * at each place reached. What waits is a place together with its view; a step over a boundary may
 * change the view, so one place can turn up under several views. The plan is first brought into
 * the wanted state, since props and fences are taken from it.
 */
#include "discmake/content/rooms/room_walk.h"

#include "discmake/content/rooms/room_fences.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <tuple>

namespace {

constexpr float BODY = 290;
constexpr float STEP = 200;

// The foot of the perpendicular, held between both ends: from (0, 0) to (1000, 0), a point at
// (1300, 400) has share 1.3, cut to 1, and distance 500. The ends must differ, as the squared
// length divides.
float _distanceTo(PlanPoint from, PlanPoint to, PlanPoint at) {
    const float x = to.x - from.x, z = to.z - from.z;
    const float share = std::clamp(((at.x - from.x) * x + (at.z - from.z) * z) / (x * x + z * z), 0.0f, 1.0f);
    return std::hypot(from.x + x * share - at.x, from.z + z * share - at.z);
}

/// Above 0 to the right of whoever looks from one to the other.
float _rightOf(PlanPoint from, PlanPoint to, PlanPoint at) {
    return (to.z - from.z) * (at.x - from.x) - (to.x - from.x) * (at.z - from.z);
}

class Walk {
public:
    explicit Walk(const RoomPlan& room) : mRoom(room), mFences(roomFences(room, standingProps(room))) {}

    std::map<u8, std::vector<GroundPlace>> places() {
        for (const PlanDoor& door : mRoom.doors) {
            beginAt(planWall(mRoom, door.wall).at(door.at, 750), door.below, door.view);
        }
        for (const PlanEntry& entry : mRoom.entries) {
            beginAt(entry.at, entry.below, entry.view);
        }
        // Ground counts in bands of STEP, so that places above one another are both walked: 0 and
        // 150 are the same, 450 is another.
        std::set<std::tuple<float, float, s32, u8>> seen; // x, z, ground, view
        std::map<u8, std::vector<GroundPlace>> all;
        while (!mWaiting.empty()) {
            // A copy, because the entry is removed before its neighbours are added.
            const auto [here, view] = mWaiting.back();
            const auto [x, z] = here.at;
            mWaiting.pop_back();
            // Noted before it is tested, so that a blocked place isn't tested again.
            if (!seen.insert({x, z, static_cast<s32>(here.ground / STEP), view}).second || !isFree(here)) {
                continue;
            }
            // Keeps multiples of 400 in both directions. The exact comparison holds because
            // beginAt() puts every start on whole steps: 750 becomes 800.
            if (std::fmod(x, 2 * STEP) == 0 && std::fmod(z, 2 * STEP) == 0) {
                all[view].push_back(here);
            }
            for (const PlanPoint next :
                 {PlanPoint{x, z + STEP}, {x + STEP, z}, {x, z - STEP}, {x - STEP, z}}) {
                if (const std::optional<GroundPlace> there = groundStep(mRoom, here, next)) {
                    mWaiting.push_back({*there, viewAfter(here, next, view)});
                }
            }
        }
        return all;
    }

private:
    void beginAt(PlanPoint at, float below, u8 view) {
        const auto onStep = [](float way) { return std::round(way / STEP) * STEP; };
        const PlanPoint near = {onStep(at.x), onStep(at.z)};
        mWaiting.push_back({{near, planGround(mRoom, near, below)}, view});
    }

    bool isFree(const GroundPlace& here) const {
        const PlanPoint at = here.at;
        if (!isOnFloor(mRoom, at)) {
            return false;
        }
        // Open walls stop her too: the whole outline counts.
        for (u32 number = 0; number != mRoom.outline.size(); number++) {
            const PlanWall wall = planWall(mRoom, number);
            if (_distanceTo(wall.from, wall.at(wall.length), at) < BODY) {
                return false;
            }
        }
        const bool isAbove = here.ground > planGround(mRoom, at, -ANY_STOREY); // where no furniture stands
        return isAbove || std::ranges::none_of(mFences, [at](const PlanFence& fence) {
                   return _distanceTo(fence.from, fence.to, at) < BODY;
               });
    }

    // The line must be crossed between its ends, and `view` must be the one on the side she
    // leaves. A place on the line counts as left: with x = 4800 between views 2 and 3, the step
    // from 4600 to 4800 keeps 2, that from 4800 to 5000 gives 3, and the way back gives 2 at 4800.
    u8 viewAfter(const GroundPlace& here, PlanPoint to, u8 view) const {
        const PlanPoint from = here.at;
        for (const PlanBoundary& line : mRoom.boundaries) {
            const float before = _rightOf(line.from, line.to, from), after = _rightOf(line.from, line.to, to);
            const bool isBetween = _rightOf(from, to, line.from) * _rightOf(from, to, line.to) < 0;
            if (isBetween && here.ground <= line.below && before * after <= 0 && before != after &&
                view == (after > 0 ? line.left : line.right)) {
                return after > 0 ? line.right : line.left;
            }
        }
        return view;
    }

    std::vector<std::pair<GroundPlace, u8>> mWaiting; // with the view that shows there
    const RoomPlan& mRoom;
    const std::vector<PlanFence> mFences;
};

} // namespace

std::map<u8, std::vector<GroundPlace>> walkedPlaces(const RoomPlan& room, u8 state) {
    // Walk keeps a reference to this plan, so it has to outlive the walk.
    const RoomPlan shown = planInState(room, state);
    return Walk(shown).places();
}
