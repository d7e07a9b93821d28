#include "discmake/content/rooms/room_covers.h"

#include "discmake/content/rooms/room_fences.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <tuple>

namespace {

constexpr float BODY = 290;
constexpr s32 STEP = 200;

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

    std::map<u8, std::vector<PlanPoint>> places() {
        using Place = std::tuple<s32, s32, u8>; // x, z, view
        std::vector<Place> waiting;
        const auto beginAt = [&waiting](PlanPoint at, u8 view) {
            const auto whole = [](float way) { return static_cast<s32>(std::lround(way / STEP)) * STEP; };
            waiting.push_back({whole(at.x), whole(at.z), view});
        };
        for (const PlanDoor& door : mRoom.doors) {
            beginAt(planWall(mRoom, door.wall).at(door.at, 750), door.view);
        }
        for (const PlanEntry& entry : mRoom.entries) {
            beginAt(entry.at, entry.view);
        }
        std::set<Place> seen;
        std::map<u8, std::vector<PlanPoint>> all;
        while (!waiting.empty()) {
            const auto [x, z, view] = waiting.back();
            waiting.pop_back();
            const PlanPoint at = {static_cast<float>(x), static_cast<float>(z)};
            if (!seen.insert({x, z, view}).second || !isFree(at)) {
                continue;
            }
            if (x % (2 * STEP) == 0 && z % (2 * STEP) == 0) {
                all[view].push_back(at);
            }
            for (const auto& [east, north] : {std::pair{0, STEP}, {STEP, 0}, {0, -STEP}, {-STEP, 0}}) {
                const PlanPoint next = {static_cast<float>(x + east), static_cast<float>(z + north)};
                waiting.push_back({x + east, z + north, viewAfter(at, next, view)});
            }
        }
        return all;
    }

private:
    bool isFree(PlanPoint at) const {
        if (!isOnFloor(mRoom, at)) {
            return false;
        }
        for (u32 number = 0; number != mRoom.outline.size(); number++) {
            const PlanWall wall = planWall(mRoom, number);
            if (_distanceTo(wall.from, wall.at(wall.length), at) < BODY) {
                return false;
            }
        }
        return std::ranges::none_of(
            mFences, [at](const PlanFence& fence) { return _distanceTo(fence.from, fence.to, at) < BODY; });
    }

    u8 viewAfter(PlanPoint from, PlanPoint to, u8 view) const {
        for (const PlanBoundary& line : mRoom.boundaries) {
            const float before = _rightOf(line.from, line.to, from), after = _rightOf(line.from, line.to, to);
            const bool isBetween = _rightOf(from, to, line.from) * _rightOf(from, to, line.to) < 0;
            if (isBetween && before * after <= 0 && before != after &&
                view == (after > 0 ? line.left : line.right)) {
                return after > 0 ? line.right : line.left;
            }
        }
        return view;
    }

    const RoomPlan& mRoom;
    const std::vector<PlanFence> mFences;
};

/// What a view's camera sees of her at all places, and of a thing.
class Covering {
public:
    Covering(const RoomPlan& room, const PlanView& view, const std::vector<PlanPoint>& places)
        : mView(view), mAhead(unit(view.at - view.from)) {
        for (const PlanPoint place : places) {
            for (const float height : {100.0f, 600.0f, 1100.0f, 1600.0f}) {
                mBody.push_back({place.x, -planGround(room, place) - height, place.z});
            }
        }
    }

    /// How often she is drawn over it though it stands before her, or the other way round, if it is drawn
    /// once more at its middle's depth. Without that, she is always drawn over it.
    s32 faults(const SceneSolid& solid, bool isCover) const {
        const float depth = dot(mAhead, solid.middle - mView.from);
        s32 count = 0;
        for (const Point& at : mBody) {
            const float way = meeting(solid, at);
            if (way > 0) {
                const bool isBehind = way < length(at - mView.from);
                count += isBehind != (isCover && depth < dot(mAhead, at - mView.from));
            }
        }
        return count;
    }

    /// The part of its height that hides her.
    std::pair<float, float> heights(const SceneSolid& solid) const {
        float low = 1e9f, high = -1e9f;
        for (const Point& at : mBody) {
            const float way = meeting(solid, at), distance = length(at - mView.from);
            if (way > 0 && way < distance) {
                const float height = -(mView.from.y + (at.y - mView.from.y) * way / distance);
                low = std::min(low, height);
                high = std::max(high, height);
            }
        }
        return {low, high};
    }

private:
    float meeting(const SceneSolid& solid, Point at) const {
        const float sine = std::sin(solid.yaw), cosine = std::cos(solid.yaw);
        const auto turned = [&](Point p) {
            return Point{p.x * cosine - p.z * sine, p.y, p.z * cosine + p.x * sine};
        };
        return solidMeet(solid, turned(mView.from - solid.middle), turned(unit(at - mView.from))).distance;
    }

    const PlanView& mView;
    const Point mAhead;
    std::vector<Point> mBody;
};

/// Cut along its longer side.
std::vector<SceneSolid> _pieces(const SceneSolid& solid, s32 count) {
    std::vector<SceneSolid> pieces;
    const bool isAlongX = solid.half.x > solid.half.z;
    for (s32 i = 0; i != count; i++) {
        SceneSolid piece = solid;
        const float share = (2 * static_cast<float>(i) + 1) / static_cast<float>(count) - 1;
        const float x = isAlongX ? solid.half.x * share : 0, z = isAlongX ? 0 : solid.half.z * share;
        const float sine = std::sin(solid.yaw), cosine = std::cos(solid.yaw);
        piece.middle = solid.middle + Point{x * cosine + z * sine, 0, z * cosine - x * sine};
        (isAlongX ? piece.half.x : piece.half.z) /= static_cast<float>(count);
        pieces.push_back(piece);
    }
    return pieces;
}

/// The fewest pieces that are nearly always right; none when nothing is gained.
std::vector<SceneSolid> _cover(const Covering& seen, const SceneSolid& solid) {
    constexpr float AROUND = 60;
    s32 fewest = seen.faults(solid, false);
    std::vector<SceneSolid> best;
    if (fewest == 0) {
        return best;
    }
    SceneSolid part = solid;
    if (solid.form != SceneForm::BALL) {
        const auto [low, high] = seen.heights(solid);
        const float top = std::max(-high - AROUND, solid.middle.y - solid.half.y);
        const float bottom = std::min(-low + AROUND, solid.middle.y + solid.half.y);
        part.middle.y = (top + bottom) / 2;
        part.half.y = (bottom - top) / 2;
    }
    for (const s32 count : {1, 2, 3}) {
        s32 faults = 0;
        const std::vector<SceneSolid> pieces =
            solid.form == SceneForm::BOX ? _pieces(part, count) : std::vector{part};
        for (const SceneSolid& piece : pieces) {
            faults += seen.faults(piece, true);
        }
        if (faults < fewest) {
            fewest = faults;
            best = pieces;
        }
    }
    return best;
}

/// Furniture, posts and what shines on them.
std::vector<SceneSolid> _standing(const RoomPlan& room) {
    constexpr float POST = 46;
    std::vector<SceneSolid> solids;
    for (const PlanProp& prop : room.props) {
        if (prop.isSeen) {
            solids.push_back(prop.solid);
        }
    }
    for (const PlanLamp& lamp : room.lamps) {
        if (lamp.radius > 0) {
            solids.push_back(globe(lamp.x, lamp.z, lamp.radius, {}, {.above = lamp.above}).solid);
            if (room.height == 0) {
                solids.push_back(pillar(lamp.x, lamp.z, POST, lamp.above, {}).solid);
            }
        }
    }
    return solids;
}

} // namespace

std::map<u8, std::vector<PlanPoint>> walkedPlaces(const RoomPlan& room) {
    return Walk(room).places();
}

void addCovers(RoomPlan& room, const RoomModule& module) {
    std::map<u8, std::vector<PlanPoint>> places;
    const std::vector<SceneSolid> solids = _standing(room);
    for (const PlanView& view : room.views) {
        const size_t most = tableRows(module.sprites[view.number - 1].sources).size();
        const auto isItsCover = [&view](const PlanProp& prop) { return prop.coverIn == view.number; };
        if (most == 0 || std::ranges::any_of(room.props, isItsCover)) {
            continue;
        }
        if (places.empty()) {
            places = walkedPlaces(room);
        }
        const Covering seen(room, view, places[view.number]);
        size_t count = 0;
        for (const SceneSolid& solid : solids) {
            for (const SceneSolid& piece : _cover(seen, solid)) {
                if (++count <= most) {
                    room.props.push_back(
                        {.solid = piece, .blocks = false, .isSeen = false, .coverIn = view.number});
                }
            }
        }
    }
}
