/*
 * Finds out which furniture and lamps can hide the player in each camera view, and adds pieces of
 * them to the plan to be drawn once more over her. A walk over the floor gathers the places she
 * can reach and the view that shows at each. For every view, sample points of her body at these
 * places are held against each solid, and the pieces that mend the most wrong overlaps get the
 * sprites available. addCovers goes through the views twice: first to take away spare things that
 * can't be covered, then to collect the pieces for what is left.
 */
#include "discmake/content/rooms/room_covers.h"

#include "discmake/content/rooms/room_fences.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <set>
#include <tuple>

namespace {

// How far her middle stays from walls and fences.
constexpr float BODY = 290;
// The walk's grid. Places are kept at every second step only, 400 apart.
constexpr float STEP = 200;

float _distanceTo(PlanPoint from, PlanPoint to, PlanPoint at) {
    const float x = to.x - from.x, z = to.z - from.z;
    // Held between 0 and 1, so beyond an end the distance is to that end: from (0, 0) to (400, 0),
    // a point at (600, 0) gives 1.5, is held at 1 and lies 200 away. The two ends must differ, as
    // their squared distance is the divisor.
    const float share = std::clamp(((at.x - from.x) * x + (at.z - from.z) * z) / (x * x + z * z), 0.0f, 1.0f);
    return std::hypot(from.x + x * share - at.x, from.z + z * share - at.z);
}

/// Above 0 to the right of whoever looks from one to the other.
float _rightOf(PlanPoint from, PlanPoint to, PlanPoint at) {
    // From (0, 0) to (0, 1), the point (1, 0) gives 1 and is on the right; 0 means on the line.
    // The size grows with the distances, so callers go by the sign.
    return (to.z - from.z) * (at.x - from.x) - (to.x - from.x) * (at.z - from.z);
}

class Walk {
public:
    // Keeps a reference to the plan, which has to outlive the walk.
    explicit Walk(const RoomPlan& room) : mRoom(room), mFences(roomFences(room, standingProps(room))) {}

    std::map<u8, std::vector<GroundPlace>> places() {
        for (const PlanDoor& door : mRoom.doors) {
            // Starts 750 away from the door's wall, well clear of BODY; nearer than that the first
            // step would count as blocked and nothing would be reached from it.
            beginAt(planWall(mRoom, door.wall).at(door.at, 750), door.below, door.view);
        }
        for (const PlanEntry& entry : mRoom.entries) {
            beginAt(entry.at, entry.below, entry.view);
        }
        // The view is part of the key, since one spot can be reached under two views and then
        // counts for both. Ground is cut to whole steps, so 0 and 150 are the same level.
        std::set<std::tuple<float, float, s32, u8>> seen; // x, z, ground, view
        std::map<u8, std::vector<GroundPlace>> all;
        while (!mWaiting.empty()) {
            // Copied, not referred to, because pop_back destroys the entry.
            const auto [here, view] = mWaiting.back();
            const auto [x, z] = here.at;
            mWaiting.pop_back();
            // Noted as seen before it is tested, so a blocked spot is tested only once for each
            // view.
            if (!seen.insert({x, z, static_cast<s32>(here.ground / STEP), view}).second || !isFree(here)) {
                continue;
            }
            // The comparison with 0 is exact and works because beginAt puts every start on the
            // grid. 800 is kept, 600 leaves 200 and is only walked through.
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
        // Halves go away from 0: -7500 is -37.5 steps and becomes -7600.
        const auto onStep = [](float way) { return std::round(way / STEP) * STEP; };
        const PlanPoint near = {onStep(at.x), onStep(at.z)};
        mWaiting.push_back({{near, planGround(mRoom, near, below)}, view});
    }

    bool isFree(const GroundPlace& here) const {
        const PlanPoint at = here.at;
        if (!isOnFloor(mRoom, at)) {
            return false;
        }
        for (u32 number = 0; number != mRoom.outline.size(); number++) {
            const PlanWall wall = planWall(mRoom, number);
            if (_distanceTo(wall.from, wall.at(wall.length), at) < BODY) {
                return false;
            }
        }
        // Fences stop her only on the lowest ground of a spot. Higher up she passes over them,
        // though the walls above still count.
        const bool isAbove = here.ground > planGround(mRoom, at, -ANY_STOREY); // where no furniture stands
        return isAbove || std::ranges::none_of(mFences, [at](const PlanFence& fence) {
                   return _distanceTo(fence.from, fence.to, at) < BODY;
               });
    }

    u8 viewAfter(const GroundPlace& here, PlanPoint to, u8 view) const {
        const PlanPoint from = here.at;
        for (const PlanBoundary& line : mRoom.boundaries) {
            const float before = _rightOf(line.from, line.to, from), after = _rightOf(line.from, line.to, to);
            // The ends of the line must lie on different sides of her step, or she would change
            // the view by crossing the line's extension.
            const bool isBetween = _rightOf(from, to, line.from) * _rightOf(from, to, line.to) < 0;
            // The line works only if the view on the side she leaves is showing. A step that ends
            // right on the line changes at most from right to left, and the step off it settles
            // the rest, so no crossing counts twice.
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

/// What a view's camera sees of her at all places, and of a thing.
class Covering {
public:
    Covering(const PlanView& view, const std::vector<GroundPlace>& places)
        : mView(view), mAhead(unit(view.at - view.from)) {
        for (const auto& [at, ground] : places) {
            // Four points from her feet to her head at each place, with up negative. Without
            // places there are no points, and then nothing counts as a fault.
            for (const float height : {100.0f, 600.0f, 1100.0f, 1600.0f}) {
                mBody.push_back({at.x, -ground - height, at.z});
            }
        }
    }

    /// How often she is drawn over it though it stands before her, or the other way round, if it is drawn
    /// once more at its middle's depth. Without that, she is always drawn over it.
    s32 faults(const SceneSolid& solid, bool isCover) const {
        // A cover has one depth for its whole picture, that of its middle. If she is nearer than
        // the surface yet deeper than this middle, it is wrongly drawn over her, which happens
        // with long things seen at a slant.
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
        // Stays at these extremes if nothing hides her. _cover asks only after finding at least
        // one fault without a cover, which means at least one hidden point.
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

    /// For what is more than a thin edge.
    bool isOften(s32 count) const { return static_cast<size_t>(count) * 300 > mBody.size(); }

private:
    float meeting(const SceneSolid& solid, Point at) const {
        // Turns the ray into the solid's own axes, the reverse of the turn in _pieces. The
        // direction has length 1, so the result compares directly with distances from the camera.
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
        // Middles as shares of the half length: for three pieces -2/3, 0 and 2/3. A half length of
        // 600 gives middles at -400, 0 and 400, each piece reaching 200 to both sides.
        const float share = (2 * static_cast<float>(i) + 1) / static_cast<float>(count) - 1;
        const float x = isAlongX ? solid.half.x * share : 0, z = isAlongX ? 0 : solid.half.z * share;
        const float sine = std::sin(solid.yaw), cosine = std::cos(solid.yaw);
        piece.middle = solid.middle + Point{x * cosine + z * sine, 0, z * cosine - x * sine};
        (isAlongX ? piece.half.x : piece.half.z) /= static_cast<float>(count);
        pieces.push_back(piece);
    }
    return pieces;
}

struct Cover {
    std::vector<SceneSolid> pieces;
    s32 gain = 0; // how many faults less
};

/// The fewest pieces that are nearly always right; none when nothing is gained.
Cover _cover(const Covering& seen, const SceneSolid& solid) {
    constexpr float AROUND = 60;
    // Counts how often she is behind the thing. With none, it needs no sprite in this view.
    const s32 without = seen.faults(solid, false);
    Cover best;
    if (without == 0) {
        return best;
    }
    SceneSolid part = solid;
    if (solid.form != SceneForm::BALL) {
        const auto [low, high] = seen.heights(solid);
        // Only the part that hides her is drawn again, with a margin of 60, but never beyond the
        // solid. A block 420 high that hides her from 100 to 300 is cut to the part from 40 to
        // 360. Balls stay whole.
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
        // More pieces have to be strictly better, so on a tie the fewer stay. Anything but a box
        // gives the same single piece each time, and the later rounds change nothing.
        if (without - faults > best.gain) {
            best = {pieces, without - faults};
        }
    }
    return best;
}

/// Furniture, posts and what shines on them.
struct Standing {
    SceneSolid solid;
    size_t prop, lamp; // one of them; the other is NONE
};
constexpr size_t NONE = SIZE_MAX;

std::vector<Standing> _standing(const RoomPlan& room, u8 state) {
    constexpr float POST = 46;
    std::vector<Standing> all;
    for (size_t i = 0; i != room.props.size(); i++) {
        const PlanProp& prop = room.props[i];
        if (prop.isSeen && prop.batch == 0 && isInState(prop.states, state)) {
            all.push_back({prop.solid, i, NONE});
        }
    }
    for (size_t i = 0; i != room.lamps.size(); i++) {
        const PlanLamp& lamp = room.lamps[i];
        if (lamp.radius > 0 && isInState(lamp.states, state)) {
            all.push_back({globe(lamp.x, lamp.z, lamp.radius, {}, {.above = lamp.above}).solid, NONE, i});
            // A room of height 0 has no ceiling to hang a lamp from, so its post counts too. Both
            // carry the lamp's number, and a radius of 0 takes both out.
            if (room.height == 0) {
                all.push_back({pillar(lamp.x, lamp.z, POST, lamp.above, {}).solid, NONE, i});
            }
        }
    }
    return all;
}

/// Of one view: the pieces that are drawn once more, and what the code has no sprites for.
struct Choice {
    std::vector<SceneSolid> pieces;
    // Points into the list given to _choose and holds only as long as that list does.
    std::vector<const Standing*> uncovered;
};

/// Where the code has too few sprites, those that count most.
Choice _choose(const Covering& seen, const std::vector<Standing>& standing, size_t most) {
    std::vector<std::pair<Cover, const Standing*>> covers;
    for (const Standing& thing : standing) {
        if (Cover cover = _cover(seen, thing.solid); cover.gain > 0) {
            covers.push_back({std::move(cover), &thing});
        }
    }
    // Stable, so things with equal gain keep the room's order and the result doesn't change from
    // run to run.
    std::ranges::stable_sort(covers, std::ranges::greater(), [](const auto& row) { return row.first.gain; });
    Choice choice;
    for (const auto& [cover, thing] : covers) {
        // One that doesn't fit is passed over and smaller ones may still follow: with room for 4,
        // pieces of 3, 2 and 1 leave out the 2. What is left out is reported only if it would show
        // often enough.
        if (choice.pieces.size() + cover.pieces.size() <= most) {
            choice.pieces.insert(choice.pieces.end(), cover.pieces.begin(), cover.pieces.end());
        } else if (seen.isOften(cover.gain)) {
            choice.uncovered.push_back(thing);
        }
    }
    return choice;
}

} // namespace

size_t coversOf(const RoomModule& module, u8 view) {
    if (!module.sprites) {
        return 0;
    }
    const SpriteSource* const sources = module.sprites[view - 1].sources;
    const auto isSame = [sources](const SpriteView& other) { return other.sources == sources; };
    // Views can share one table of sprites. The first of them gets all its rows and the later ones
    // 0, so no sprite is given away twice. Views count from 1.
    return std::any_of(module.sprites, module.sprites + view - 1, isSame) ? 0 : tableRows(sources).size();
}

std::map<u8, std::vector<GroundPlace>> walkedPlaces(const RoomPlan& room) {
    // Held in a variable because the walk keeps a reference to it.
    const RoomPlan first = planInState(room, 1);
    return Walk(first).places();
}

void addCovers(RoomPlan& room, const RoomModule& module, const SpareThings& spare) {
    // Walked once, before anything is taken away, so both rounds judge by the same places.
    std::map<u8, std::vector<GroundPlace>> places = walkedPlaces(room);
    const auto forViews = [&](auto visit) {
        for (const PlanView& view : room.views) {
            const std::vector<Standing> standing = _standing(room, view.state);
            // A view for which the room brings covers of its own is left alone.
            if (!std::ranges::count(room.props, view.number, &PlanProp::coverIn)) {
                visit(view.number,
                      _choose(Covering(view, places[view.number]), standing, coversOf(module, view.number)));
            }
        }
    };
    // Highest first, so that erasing one prop doesn't shift the numbers still to come. A prop that
    // several views report is in here once.
    std::set<size_t, std::greater<>> away;
    forViews([&](u8, const Choice& choice) {
        for (const Standing* const thing : choice.uncovered) {
            if (thing->prop != NONE && thing->prop >= spare.firstProp) {
                away.insert(thing->prop);
            } else if (thing->lamp != NONE && spare.hasLamps) {
                // Takes effect at once: the views still to come in this round no longer count this
                // lamp or its post.
                room.lamps[thing->lamp].radius = 0; // its light stays
            }
        }
    });
    for (const size_t prop : away) {
        room.props.erase(room.props.begin() + static_cast<std::ptrdiff_t>(prop));
    }
    std::vector<PlanProp> covers;
    forViews([&covers](u8 view, const Choice& choice) {
        for (const SceneSolid& piece : choice.pieces) {
            covers.push_back({.solid = piece, .blocks = false, .isSeen = false, .coverIn = view});
        }
    });
    // Added only after the round, since a cover among the props would make its view look as if the
    // room had brought its own.
    room.props.insert(room.props.end(), covers.begin(), covers.end());
}
