/*
 * Explores a room on a lattice of 200 to learn where she can stand and how she gets about. Both
 * searches of Walk take steps with groundStep and keep the places that isFree accepts, clear of
 * walls, furniture and other bodies. places() spreads from doors and entries and carries the
 * current view along; way() searches in rings from one place and straightens what it finds into a
 * few corners. Every search works on the plan as planInState gives it for one state.
 */
#include "discmake/content/rooms/kit/ground/room_walk.h"

#include "discmake/content/rooms/kit/ground/room_fences.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <set>
#include <tuple>

namespace {

// The least distance from her middle to walls, fences and other bodies.
constexpr float BODY = 290;
constexpr float STEP = 200;

float _distanceTo(PlanPoint from, PlanPoint to, PlanPoint at) {
    const float x = to.x - from.x, z = to.z - from.z;
    // The clamp keeps the nearest point between the ends: from (0, 0) to (1000, 0), a place at
    // (1300, 400) gets share 1 instead of 1.3 and distance 500. The ends must differ, or this
    // divides by 0.
    const float share = std::clamp(((at.x - from.x) * x + (at.z - from.z) * z) / (x * x + z * z), 0.0f, 1.0f);
    return std::hypot(from.x + x * share - at.x, from.z + z * share - at.z);
}

/// Above 0 to the right of whoever looks from one to the other.
float _rightOf(PlanPoint from, PlanPoint to, PlanPoint at) {
    return (to.z - from.z) * (at.x - from.x) - (to.x - from.x) * (at.z - from.z);
}

// Holds the plan by reference and `others` as a span, so both must outlive it.
class Walk {
public:
    explicit Walk(const RoomPlan& room, std::span<const PlanPoint> others = {})
        : mRoom(room), mFences(roomFences(room, standingProps(room))), mOthers(others) {}

    std::map<u8, std::vector<GroundPlace>> places() {
        for (const PlanDoor& door : mRoom.doors) {
            // Starts 750 in from the wall, well clear of BODY.
            beginAt(planWall(mRoom, door.wall).at(door.at, 750), door.below, door.view);
        }
        for (const PlanEntry& entry : mRoom.entries) {
            beginAt(entry.at, entry.below, entry.view);
        }
        std::set<std::tuple<float, float, s32, u8>> seen; // x, z, ground, view
        std::map<u8, std::vector<GroundPlace>> all;
        while (!mWaiting.empty()) {
            const auto [here, view] = mWaiting.back();
            const auto [x, z] = here.at;
            mWaiting.pop_back();
            // The view is part of the key, so a place is visited once for each view that can show
            // there, and once for each level of 200 in height. Places that are not free are marked
            // too and not tried again from there.
            if (!seen.insert({x, z, static_cast<s32>(here.ground / STEP), view}).second || !isFree(here)) {
                continue;
            }
            // Both coordinates must be multiples of 400, which leaves one place in four.
            if (std::fmod(x, 2 * STEP) == 0 && std::fmod(z, 2 * STEP) == 0) {
                all[view].push_back(here);
            }
            for (const PlanPoint next :
                 {PlanPoint{x, z + STEP}, {x + STEP, z}, {x, z - STEP}, {x - STEP, z}}) {
                if (const std::optional<GroundPlace> there = groundStep(mRoom, here, next)) {
                    mWaiting.push_back({*there, viewAfter(mRoom, here, next, view)});
                }
            }
        }
        return all;
    }

    /// `isThere` tells of a place whether she may stop in it.
    template <typename Condition>
    std::vector<PlanPoint> way(const GroundPlace& from, Condition isThere) const {
        // The list is both the queue and the tree of ways: steps are only added at its end, so the
        // first match is one with the fewest steps, a diagonal counting as one.
        struct Step {
            GroundPlace here;
            size_t before; // its own number where she sets out
        };
        std::vector<Step> steps;
        std::set<std::tuple<float, float, s32>> seen; // x, z, ground
        const auto addAround = [&](const GroundPlace& here, size_t before) {
            for (const PlanPoint next : _around(here.at)) {
                const std::optional<GroundPlace> there = groundStep(mRoom, here, next);
                if (there && isFree(*there) &&
                    seen.insert({next.x, next.z, static_cast<s32>(there->ground / STEP)}).second) {
                    // The first ring comes with SIZE_MAX, which the minimum turns into the step's
                    // own number. That marks where the way back ends.
                    steps.push_back({*there, std::min(before, steps.size())});
                }
            }
        };
        addAround(from, SIZE_MAX);
        for (size_t i = 0; i != steps.size(); i++) {
            if (isThere(steps[i].here.at)) {
                std::vector<GroundPlace> places = {steps[i].here};
                for (; steps[i].before != i; i = steps[i].before) {
                    places.push_back(steps[steps[i].before].here);
                }
                std::ranges::reverse(places);
                return corners(from, places);
            }
            // Copied, because adding to `steps` may move its elements while addAround still reads
            // the place.
            addAround(GroundPlace(steps[i].here), i);
        }
        return {};
    }

private:
    // Both searches compare places exactly as floats, which works because all lie on multiples of
    // 200: 1130 becomes 1200.
    static float _onStep(float way) { return std::round(way / STEP) * STEP; }
    static std::vector<PlanPoint> _around(PlanPoint at) {
        constexpr PlanPoint WAYS[] = {{0, STEP},    {STEP, 0},     {0, -STEP},     {-STEP, 0},
                                      {STEP, STEP}, {STEP, -STEP}, {-STEP, -STEP}, {-STEP, STEP}};
        std::vector<PlanPoint> places;
        for (const auto& [east, north] : WAYS) {
            places.push_back({_onStep(at.x) + east, _onStep(at.z) + north});
        }
        return places;
    }

    // Walks the straight line in paces of 100 and carries the ground along, so that each pace is
    // judged from the height reached before. The end itself is not tested; corners() passes only
    // places already found free.
    bool isOpen(const GroundPlace& from, PlanPoint to) const {
        constexpr float PACE = 100;
        const float x = to.x - from.at.x, z = to.z - from.at.z, all = std::hypot(x, z);
        GroundPlace here = from;
        for (float way = PACE; way < all; way += PACE) {
            const std::optional<GroundPlace> next =
                groundStep(mRoom, here, {from.at.x + x * way / all, from.at.z + z * way / all});
            if (!next || !isFree(*next)) {
                return false;
            }
            here = *next;
        }
        return true;
    }

    /// The places at which she turns: each sees the next.
    std::vector<PlanPoint> corners(GroundPlace here, const std::vector<GroundPlace>& places) const {
        std::vector<PlanPoint> turns;
        // Goes on as long as the next place can be reached straight from the last turn; where it
        // cannot, the place before becomes a turn. `places` must not be empty, or the count wraps.
        for (size_t i = 0; i + 1 != places.size(); i++) {
            if (!isOpen(here, places[i + 1].at)) {
                here = places[i];
                turns.push_back(here.at);
            }
        }
        turns.push_back(places.back().at);
        return turns;
    }

    void beginAt(PlanPoint at, float below, u8 view) {
        // The ground is taken at the rounded place, not at the one asked for. Whether she can
        // stand there shows only when places() takes it up.
        const PlanPoint near = {_onStep(at.x), _onStep(at.z)};
        mWaiting.push_back({{near, planGround(mRoom, near, below)}, view});
    }

    bool isFree(const GroundPlace& here) const {
        const PlanPoint at = here.at;
        const auto isInWay = [at](PlanPoint other) {
            return std::hypot(other.x - at.x, other.z - at.z) < BODY;
        };
        if (!isOnFloor(mRoom, at) || std::ranges::any_of(mOthers, isInWay)) {
            return false;
        }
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

    std::vector<std::pair<GroundPlace, u8>> mWaiting; // with the view that shows there
    const RoomPlan& mRoom;
    const std::vector<PlanFence> mFences;
    const std::span<const PlanPoint> mOthers;
};

} // namespace

u8 viewAfter(const RoomPlan& room, const GroundPlace& here, PlanPoint to, u8 view) {
    const PlanPoint from = here.at;
    for (const PlanBoundary& line : room.boundaries) {
        const float before = _rightOf(line.from, line.to, from), after = _rightOf(line.from, line.to, to);
        const bool isBetween = _rightOf(from, to, line.from) * _rightOf(from, to, line.to) < 0;
        // The step has to cross between the ends of the line, and the view must be that of the
        // side she leaves. A place right on the line counts as left. With a line from (0, 0) to
        // (0, 1000), going from (-100, 500) to (100, 500) turns -100000 into 100000, so the left
        // view gives way to the right one. The first line that fits decides.
        if (isBetween && here.ground <= line.below && before * after <= 0 && before != after &&
            view == (after > 0 ? line.left : line.right)) {
            return after > 0 ? line.right : line.left;
        }
    }
    return view;
}

std::map<u8, std::vector<GroundPlace>> walkedPlaces(const RoomPlan& room, u8 state) {
    // Kept in a variable, since Walk only refers to it.
    const RoomPlan shown = planInState(room, state);
    return Walk(shown).places();
}

std::vector<PlanPoint> wayInto(const PlanAction& goal, const RoomPlan& room, u8 state,
                               const GroundPlace& from, std::span<const PlanPoint> others) {
    const RoomPlan shown = planInState(room, state);
    return Walk(shown, others).way(from, [&](PlanPoint at) {
        // The edges belong to the goal: with its middle at x 1000 and a width of 400, 800 and 1200
        // are still inside.
        return std::abs(at.x - goal.middle.x) <= goal.width / 2 &&
               std::abs(at.z - goal.middle.z) <= goal.depth / 2;
    });
}
