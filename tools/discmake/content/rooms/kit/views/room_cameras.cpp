/*
 * Finds cameras for a room whose plan has none, and judges cameras that it has. ViewSearch starts
 * with the whole floor as one part and halves parts as long as that brings enough; for each part
 * it tries many ways to look and takes the cheapest. Cost is the common measure: small figures,
 * walls, lamps and furniture in the way and hidden places all add to it. The parts then become the
 * plan's views, its boundaries and the views of its doors. The functions at the end work on
 * finished plans, with the same scene of the room for their lines of sight.
 */
#include "discmake/content/rooms/kit/views/room_cameras.h"

#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/ground/room_fences.h"
#include "discmake/content/rooms/kit/ground/room_ground.h"
#include "discmake/content/rooms/kit/ground/room_walk.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <set>

namespace {

constexpr float KNEES = 400, HEAD = 1600; // what is seen of her
constexpr float FROM_WALLS = 100;         // closer than she comes, since she stands between the places, too
constexpr float STEP = 200;               // between the places where she is looked for
constexpr size_t VIEWS_MAX = 8;
constexpr float SHORTEST = 1500; // a part of the floor
constexpr float PARAPET = 800;

/// Part of the floor, for one view.
struct Part {
    float west, east, south, north;
    // Neighbors share the places along their border, so both views show her while she crosses it.
    std::vector<GroundPlace> places; // where she can stand, and a step beyond
    PlanView view = {};
    float cost = 0;

    // Borders belong to both neighbors; whoever searches the parts in order gets the first one.
    bool contains(PlanPoint at, float beyond = 0) const {
        return at.x >= west - beyond && at.x <= east + beyond && at.z >= south - beyond &&
               at.z <= north + beyond;
    }
};

/// Where she comes in.
struct Arrival {
    PlanPoint at;
    u8 view; // 0 for any
};

// Works on one room. run() changes the plan; propose() needs no run() before it and leaves the
// plan as it is.
class ViewSearch {
public:
    ViewSearch(RoomPlan& room, const RoomModule& module)
        : mRoom(room), mModule(module), mScene(roomScene(room)) {
        const std::span<WorldCollisionRoomResources> states = module.states;
        // Two triggers make one boundary. The first state's table sets how many the search may
        // use; without states there are none, and parts that touch on the floor can't be split.
        mMostBoundaries = states.empty() ? 0 : tableRows(states[0].viewBoundaryTriggers).size() / 2;
        mMostViews = std::min(VIEWS_MAX, module.cameras.size());
        for (const PlanDoor& door : room.doors) {
            if (door.entry) {
                // The place is 750 off the wall, the same that run() asks for when it gives the
                // door its view.
                mArrivals.push_back(
                    {planWall(room, door.wall).at(door.at, 750), module.hasPlaces ? door.view : u8{0}});
            }
        }
        for (const PlanEntry& entry : room.entries) {
            mArrivals.push_back({entry.at, entry.view});
        }
        for (const u32 number : room.openWalls) {
            const PlanWall wall = planWall(room, number);
            // Open walls become a row of points 400 apart, which fit() can test like other things
            // that are near.
            for (float at = 0; at <= wall.length; at += 2 * STEP) {
                mParapets.push_back(wall.at(at));
            }
        }
    }

    void run() {
        mParts = {wholeFloor()};
        const PlanView overview = mParts[0].view;
        // Each round adds one part, so this ends at mMostViews at the latest.
        while (const std::optional<std::vector<Part>> better = partAgain()) {
            mParts = *better;
        }
        // Has to come before the views are copied and before boundaries() and viewAt(), which all
        // read the numbers.
        number();
        for (const Part& part : mParts) {
            mRoom.views.push_back(part.view);
        }
        addSceneViews(overview);
        std::ranges::sort(mRoom.views, {}, &PlanView::number);
        mRoom.boundaries = boundaries(mParts);
        for (PlanDoor& door : mRoom.doors) {
            door.view = viewAt(planWall(mRoom, door.wall).at(door.at, 750));
        }
    }

    /// Each looks from another side.
    std::vector<PlanView> propose(const std::vector<GroundPlace>& places, size_t count) const {
        // About 41 degrees. As waysToLook() turns in steps of 15, chosen views are at least 45
        // degrees apart, and there can be no more than eight of them, even if `count` is larger.
        constexpr float ASIDE = 0.75f; // the cosine of the way from one to the next
        std::vector<Look> looks = waysToLook(places);
        // All looks get their full price here, as several are wanted; look() can stop early
        // because it needs one.
        for (Look& look : looks) {
            look.cost += hidden(places, look.view) + blocked(look.view);
        }
        std::ranges::sort(looks, {}, &Look::cost);
        const auto aheadOf = [](const PlanView& view) {
            return unit({view.at.x - view.from.x, 0, view.at.z - view.from.z});
        };
        std::vector<PlanView> best;
        for (const Look& look : looks) {
            const bool isKnown = std::ranges::any_of(
                best, [&](const PlanView& other) { return dot(aheadOf(other), aheadOf(look.view)) > ASIDE; });
            if (!isKnown && best.size() != count) {
                best.push_back(look.view);
            }
        }
        return best;
    }

private:
    /// Scenes choose them by number. Whatever they show there, one sees it from where all of the floor is
    /// seen.
    void addSceneViews(PlanView overview) {
        for (size_t number = 1; number <= mModule.cameras.size(); number++) {
            overview.number = static_cast<u8>(number);
            // Numbers that a part already has keep that part's view; the free ones up to the count
            // of cameras get the overview.
            if (!std::ranges::count(mRoom.views, overview.number, &PlanView::number)) {
                mRoom.views.push_back(overview);
            }
        }
    }

    u8 viewAt(PlanPoint at) const {
        const auto part = std::ranges::find_if(mParts, [at](const Part& each) { return each.contains(at); });
        // Places outside all parts get the first part's view.
        return part == mParts.end() ? mParts.front().view.number : part->view.number;
    }

    bool canStand(PlanPoint at) const {
        constexpr float OFF = FROM_WALLS;
        // Asks for four points 100 around the place, so that she keeps off the walls.
        for (const auto& [x, z] : {PlanPoint{-OFF, 0}, {OFF, 0}, {0, -OFF}, {0, OFF}}) {
            if (!isOnFloor(mRoom, {at.x + x, at.z + z})) {
                return false;
            }
        }
        return true;
    }

    Part wholeFloor() const {
        // Starts inside out, so that the first corner sets all four sides.
        Part whole = {1e9f, -1e9f, 1e9f, -1e9f, {}};
        for (const PlanPoint corner : mRoom.outline) {
            whole.west = std::min(whole.west, corner.x);
            whole.east = std::max(whole.east, corner.x);
            whole.south = std::min(whole.south, corner.z);
            whole.north = std::max(whole.north, corner.z);
        }
        // Rows run along z, one x after the other. look() finds the ends of a row by this order,
        // and cut() keeps it. From -1000 to 1000 the places are at -900, -700 and so on to 900.
        for (float x = whole.west + FROM_WALLS; x < whole.east; x += STEP) {
            for (float z = whole.south + FROM_WALLS; z < whole.north; z += STEP) {
                if (canStand({x, z})) {
                    whole.places.push_back({{x, z}, planGround(mRoom, {x, z})});
                }
            }
        }
        look(whole);
        return whole;
    }

    /// Empty when nobody stands there or a part gets too narrow.
    std::vector<Part> cut(const Part& part, bool isAcross, float at) const {
        Part low = part, high = part;
        (isAcross ? low.north : low.east) = at;
        (isAcross ? high.south : high.west) = at;
        std::vector<Part> halves = {low, high};
        for (Part& half : halves) {
            // Also refuses cuts outside the part, where one half has a negative width. So cuts()
            // may offer every corner of the room.
            if (half.east - half.west < SHORTEST || half.north - half.south < SHORTEST) {
                return {};
            }
            // Places up to one step past the cut stay in both halves.
            std::erase_if(half.places,
                          [&half](const GroundPlace& place) { return !half.contains(place.at, STEP); });
            if (half.places.empty()) {
                return {};
            }
        }
        return halves;
    }

    /// How many views she could come in by beyond the one that a part has.
    size_t misplaced(const std::vector<Part>& parts) const {
        std::set<std::pair<size_t, u8>> places; // part, view
        std::set<u8> views;
        for (const Arrival& arrival : mArrivals) {
            for (size_t i = 0; i != parts.size(); i++) {
                if (arrival.view && parts[i].contains(arrival.at)) {
                    places.insert({i, arrival.view});
                    views.insert(arrival.view);
                    break;
                }
            }
        }
        std::set<size_t> used;
        for (const auto& [part, view] : places) {
            used.insert(part);
        }
        // Counts both mistakes: a part with several views, and a view in several parts. Views 1
        // and 2 arriving in one part give 2 * 2 - 2 - 1 = 1; view 1 arriving in two parts gives 2
        // * 2 - 1 - 2 = 1. Zero means that they match one to one.
        return 2 * places.size() - views.size() - used.size();
    }

    /// By where she can be.
    static float meanCost(const Part& a, const Part& b) {
        // Weighted by places: 30 places at cost 1 and 10 at cost 2 give 50 / 40 = 1.25.
        const float first = static_cast<float>(a.places.size()), second = static_cast<float>(b.places.size());
        return (a.cost * first + b.cost * second) / (first + second);
    }

    /// One part becomes two where that helps most.
    std::optional<std::vector<Part>> partAgain() const {
        if (mParts.size() >= mMostViews) {
            return {};
        }
        constexpr float WORTH = 0.2f; // what a further view has to bring
        const size_t wrong = misplaced(mParts);
        std::optional<std::vector<Part>> best;
        // While arrivals are misplaced, a split may even make the pictures worse. Otherwise it has
        // to save more than WORTH: from 1.5 to a mean of 1.25 is enough, to 1.35 is not.
        float bestGain = wrong ? -100 : WORTH;
        for (size_t number = 0; number != mParts.size(); number++) {
            const Part& part = mParts[number];
            for (const auto& [isAcross, at] : cuts(part)) {
                std::vector<Part> halves = cut(part, isAcross, at);
                if (halves.empty()) {
                    continue;
                }
                std::vector<Part> parts = mParts;
                parts[number] = halves[0];
                parts.push_back(halves[1]);
                const size_t wrongNow = misplaced(parts);
                // Misplaced arrivals must never grow in number, and as long as there are some,
                // each split has to lower it. These tests come before look(), which casts many
                // rays for each half.
                if (wrongNow > wrong || (wrong && wrongNow == wrong) ||
                    boundaries(parts).size() > mMostBoundaries) {
                    continue;
                }
                look(parts[number]);
                look(parts.back());
                const float gain = part.cost - meanCost(parts[number], parts.back());
                if (gain > bestGain) {
                    bestGain = gain;
                    best = parts;
                }
            }
        }
        return best;
    }

    /// At the room's corners, between those who come in, and in the middle.
    std::vector<std::pair<bool, float>> cuts(const Part& part) const {
        std::vector<std::pair<bool, float>> all = {{false, (part.west + part.east) / 2},
                                                   {true, (part.south + part.north) / 2}};
        // The flag tells the direction: false cuts at an x, into west and east, true cuts at a z,
        // into south and north.
        for (const PlanPoint corner : mRoom.outline) {
            all.insert(all.end(), {{false, corner.x}, {true, corner.z}});
        }
        for (const Arrival& a : mArrivals) {
            for (const Arrival& b : mArrivals) {
                // Takes each pair once, and only where the two need different views.
                if (&a < &b && a.view != b.view) {
                    all.insert(all.end(), {{false, (a.at.x + b.at.x) / 2}, {true, (a.at.z + b.at.z) / 2}});
                }
            }
        }
        // Equal cuts have to lie side by side for unique(), and each one less saves two calls of
        // look().
        std::ranges::sort(all);
        all.erase(std::ranges::unique(all).begin(), all.end());
        return all;
    }

    /// Where two parts touch on the floor.
    std::vector<PlanBoundary> boundaries(const std::vector<Part>& parts) const {
        std::vector<PlanBoundary> all;
        // `left` is the part on the left hand of someone who walks from `from` to `to`, with north
        // ahead of south and east to the right of west.
        const auto add = [&](const Part& left, const Part& right, PlanPoint from, PlanPoint to) {
            const float length = std::hypot(to.x - from.x, to.z - from.z);
            const auto at = [&](float way) {
                return PlanPoint{from.x + (to.x - from.x) * way / length,
                                 from.z + (to.z - from.z) * way / length};
            };
            // Feels along the common side every 100 for floor and spans from the first hit to the
            // last, gaps included. One step is added at both ends, within the side: floor from 500
            // to 2000 of 3000 gives a boundary from 300 to 2200. Fewer than two hits give none.
            float first = length, last = 0;
            for (float way = 0; way <= length; way += STEP / 2) {
                if (isOnFloor(mRoom, at(way))) {
                    first = std::min(first, way);
                    last = std::max(last, way);
                }
            }
            if (last > first) {
                all.push_back({at(std::max(first - STEP, 0.0f)), at(std::min(last + STEP, length)),
                               left.view.number, right.view.number});
            }
        };
        for (const Part& a : parts) {
            for (const Part& b : parts) {
                const float west = std::max(a.west, b.west), east = std::min(a.east, b.east);
                const float south = std::max(a.south, b.south), north = std::min(a.north, b.north);
                // Exact comparison works because cut() gave both halves the same number. The loops
                // meet each pair in both orders, but the test holds in one of them.
                if (a.east == b.west && south < north) {
                    add(a, b, {a.east, south}, {a.east, north});
                }
                if (a.north == b.south && west < east) {
                    add(b, a, {west, a.north}, {east, a.north});
                }
            }
        }
        return all;
    }

    /// Parts in which she comes in have the number that the code says.
    void number() {
        std::set<u8> taken;
        for (const Arrival& arrival : mArrivals) {
            for (Part& part : mParts) {
                // The first arrival in a part decides, and a number is given once. Later arrivals
                // with other views change nothing.
                if (arrival.view && !part.view.number && part.contains(arrival.at) &&
                    !taken.contains(arrival.view)) {
                    part.view.number = arrival.view;
                    taken.insert(arrival.view);
                }
            }
        }
        u8 next = 1;
        for (Part& part : mParts) {
            // The others get the lowest free numbers: if one of three parts has 2, the rest become
            // 1 and 3.
            while (!part.view.number && taken.contains(next)) {
                next++;
            }
            part.view.number = part.view.number ? part.view.number : next;
            taken.insert(part.view.number);
        }
    }

    // --- One view

    struct Look {
        PlanView view;
        // Lower is better. fit() gives the first share; hidden() and blocked() add theirs later.
        float cost;
    };

    /// The best of many ways to look at a part.
    void look(Part& part) const {
        std::vector<GroundPlace> edge; // the outermost places of each row, on all storeys
        for (size_t i = 0; i != part.places.size(); i++) {
            const PlanPoint at = part.places[i].at;
            // A place between the ends of its row, at the same height, also lies between them in
            // the picture. So the ends are enough to frame the part, and fit() has less to do.
            const bool isFirst = i == 0 || part.places[i - 1].at.x != at.x;
            const bool isLast = i + 1 == part.places.size() || part.places[i + 1].at.x != at.x;
            if (isFirst || isLast) {
                for (const float ground : groundLevels(mRoom, at)) {
                    edge.push_back({at, ground});
                }
            }
        }
        std::vector<Look> looks = waysToLook(edge);
        Look* best = nullptr;
        for (Look& look : looks) {
            // The looks are sorted by what fit() asks, and the later shares are never negative.
            // Once that alone is more than the best total, no further look can win.
            if (best && look.cost > best->cost) {
                break; // what hides her only adds to it
            }
            look.cost += hidden(part.places, look.view) + blocked(look.view);
            best = !best || look.cost < best->cost ? &look : best;
        }
        part.view = {part.view.number, best->view.from, best->view.at, best->view.zoom};
        part.cost = best->cost;
    }

    /// The best first, as long as nothing stands there.
    std::vector<Look> waysToLook(const std::vector<GroundPlace>& places) const {
        constexpr s32 YAWS = 24;
        std::vector<Look> looks;
        for (s32 yaw = 0; yaw != YAWS; yaw++) {
            for (const float pitch : {10.0f, 18.0f, 26.0f, 36.0f}) {
                for (const s32 zoom : {180, 230}) {
                    // The half step keeps the 24 directions off the axes: 7.5 degrees, 22.5 and so
                    // on. With four pitches and two zooms this makes 192 looks.
                    const float turn = (static_cast<float>(yaw) + 0.5f) * radians(360) / YAWS;
                    looks.push_back(fit(places, turn, radians(pitch), zoom));
                }
            }
        }
        std::ranges::sort(looks, {}, &Look::cost);
        return looks;
    }

    /// As near as it can be and still show her from knees to head at all places.
    Look fit(const std::vector<GroundPlace>& places, float turn, float pitch, s32 zoom) const {
        constexpr float EDGE = 8; // pixels
        // y grows downwards, so a positive pitch looks down on the floor.
        const Point ahead = {std::sin(turn) * std::cos(pitch), std::sin(pitch),
                             std::cos(turn) * std::cos(pitch)};
        const Point right = unit(cross({0, 1, 0}, ahead)), down = cross(ahead, right);
        // How far one sees to the side per unit of depth, less the margin: 152 / 180 = 0.84 for a
        // picture 320 wide at zoom 180.
        const float wide = (SCENERY_WIDTH / 2 - EDGE) / static_cast<float>(zoom);
        const float high = (SCENERY_HEIGHT / 2 - EDGE) / static_cast<float>(zoom);
        float left = 1e9f, rightmost = -1e9f, top = 1e9f, bottom = -1e9f, farthest = -1e9f;
        for (const auto& [place, ground] : places) {
            for (const float height : {KNEES, HEAD}) {
                const Point at = {place.x, -ground - height, place.z};
                const float x = dot(at, right), y = dot(at, down), z = dot(at, ahead);
                // Each point bounds where the camera may be: its sight has to reach the point on
                // both sides. Only the tightest bounds are kept, in the camera's own axes.
                left = std::min(left, x + wide * z);
                rightmost = std::max(rightmost, x - wide * z);
                top = std::min(top, y + high * z);
                bottom = std::max(bottom, y - high * z);
                farthest = std::max(farthest, z);
            }
        }
        // The farthest forward that both pairs of bounds allow. Points at x -1000 and 1000, 3000
        // deep, with `wide` 0.8 give bounds of 1400 and -1400 and so z = 2800 / 1.6 = 1750; from
        // there, 1250 away, one sees 1000 to each side.
        const float z = std::min((left - rightmost) / (2 * wide), (top - bottom) / (2 * high));
        const Point from = right * ((left + rightmost) / 2) + down * ((top + bottom) / 2) + ahead * z;
        constexpr float SMALL = 60; // pixels from head to feet, where she is farthest
        // At zoom 180 and 4950 away she is 180 * 1650 / 4950 = 60 pixels tall, which costs 1. Half
        // the size costs 2.
        const float size = static_cast<float>(zoom) * (HEAD + 50) / (farthest - z);
        const float height = -from.y - mRoom.floorAt;
        float cost = SMALL / size + pitch * 0.4f;
        const float toWall = distanceToWall({from.x, from.z});
        if (isOnFloor(mRoom, {from.x, from.z})) {
            cost += toWall < 300 ? 0.5f : 0;
        } else { // through a wall; from farther away one sees that the room ends
            cost += (mRoom.height > 0 ? 0.3f : 0.0f) + toWall / 1500;
        }
        // Grows from 200 below the ceiling on: 300 above it costs 1. Rooms with no height have no
        // such limit.
        if (mRoom.height > 0) {
            cost += std::max(0.0f, height - mRoom.height + 200) / 500;
        }
        // Low cameras pay too: 600 above the floor costs 300 / 300 = 1.
        cost += std::max(0.0f, 900 - height) / 300;
        const auto isNear = [&](Point at, float reach) {
            const Point way = at - from;
            // `reach` stands for the size of the thing: a large one counts from farther away and
            // even when its middle is a little behind the camera.
            return length(way) < 1000 + reach && dot(way, ahead) > -reach;
        };
        for (const PlanLamp& lamp : mRoom.lamps) {
            const float y = mRoom.height > 0 ? -lamp.above : from.y; // a post is near at any height
            cost += lamp.radius > 0 && isNear({lamp.x, y, lamp.z}, 0) ? 0.6f : 0;
        }
        for (const PlanProp& prop : mRoom.props) {
            const float price = finishShines(prop.solid.finish) ? 0.6f : 0.3f;
            cost += prop.isSeen && isNear(prop.solid.middle, length(prop.solid.half) / 2) ? price : 0;
        }
        for (const Point& figure : mModule.figures) {
            cost += isNear({figure.x, figure.y - HEAD / 2, figure.z}, HEAD / 2) ? 0.4f : 0;
        }
        // Paid once, however many points of the parapets are near.
        for (const PlanPoint at : mParapets) {
            if (isNear({at.x, -mRoom.floorAt - PARAPET, at.z}, 0)) {
                cost += 0.3f; // a bar across the picture
                break;
            }
        }
        // Any point ahead would do for the direction. The number stays 0 until look() or
        // proposeViews() puts in the right one.
        return {{0, from, from + ahead * 3000, zoom}, cost};
    }

    float distanceToWall(PlanPoint at) const {
        float nearest = 1e9f;
        for (u32 number = 0; number != mRoom.outline.size(); number++) {
            const PlanWall wall = planWall(mRoom, number);
            const float along = (at.x - wall.from.x) * wall.along.x + (at.z - wall.from.z) * wall.along.z;
            // The clamp keeps to the wall's own length, so corners count for places beyond its
            // ends. The distance has no sign: it's the same inside and outside.
            const PlanPoint there = wall.at(std::clamp(along, 0.0f, wall.length));
            nearest = std::min(nearest, std::hypot(there.x - at.x, there.z - at.z));
        }
        return nearest;
    }

    /// Whatever stands right before the lens.
    float blocked(const PlanView& view) const {
        constexpr float NEAR = 700, PRICE = 0.25f;
        const ViewCamera camera = roomCamera(view);
        float cost = 0;
        // In a picture of 320 by 240 these are 7 by 5 rays. Each one that ends within 700 of the
        // camera costs a quarter, so a full block costs 8.75.
        for (s32 x = 10; x < SCENERY_WIDTH; x += 50) {
            for (s32 y = 10; y < SCENERY_HEIGHT; y += 55) {
                const Point seen = mScene.placeAt({camera.transform, view.zoom}, x, y);
                cost += length(seen - view.from) < NEAR ? PRICE : 0;
            }
        }
        return cost;
    }

    /// What walls and furniture take away of her.
    float hidden(const std::vector<GroundPlace>& places, const PlanView& view) const {
        constexpr size_t LOOKS = 60;
        constexpr float PRICE = 40;
        // Takes every place up to 119 and then skips some, so the rays per look stay limited.
        // `places` must not be empty, since the count is divided by.
        const size_t step = std::max<size_t>(places.size() / LOOKS, 1);
        float count = 0, all = 0;
        for (size_t i = 0; i < places.size(); i += step) {
            const auto& [place, ground] = places[i];
            for (const float height : {KNEES, HEAD}) {
                count += !mScene.isOpen(view.from, {place.x, -ground - height, place.z});
                all++;
            }
        }
        // Outweighs most else: with a twentieth of the looks hidden, it costs 2.
        return count / all * PRICE;
    }

    RoomPlan& mRoom;
    const RoomModule& mModule;
    // Built once from the plan as it was at the start; later changes to the room's solids wouldn't
    // show here.
    const Scene mScene;
    size_t mMostViews, mMostBoundaries;
    std::vector<Arrival> mArrivals;
    std::vector<PlanPoint> mParapets;
    std::vector<Part> mParts;
};

} // namespace

void addViews(RoomPlan& room, const RoomModule& module) {
    // Views that the plan brings itself are left alone, with their boundaries and doors.
    if (room.views.empty()) {
        ViewSearch(room, module).run();
    }
}

std::vector<PlanView> proposeViews(const RoomPlan& room, const PlanView& view, size_t count) {
    // A copy in the view's state, since furniture may differ there. The places are those where she
    // walks under this view, so without them there is nothing to propose.
    RoomPlan shown = planInState(room, view.state);
    const std::vector<GroundPlace> places = walkedPlaces(room, view.state)[view.number];
    std::vector<PlanView> proposals;
    if (!places.empty()) {
        proposals = ViewSearch(shown, *roomModule(room.stage, room.area)).propose(places, count);
    }
    // propose() knows neither number nor state, so both are taken over from the view that is to be
    // replaced.
    for (PlanView& proposal : proposals) {
        proposal.number = view.number;
        proposal.state = view.state;
    }
    return proposals;
}

SeenPlaces seenPlaces(const RoomPlan& room, const PlanView& view) {
    const Scene scene = roomScene(planInState(room, view.state));
    const Point ahead = unit(view.at - view.from), right = unit(cross({0, 1, 0}, ahead)),
                down = cross(ahead, right);
    const auto isSeen = [&](const Point& at) {
        const Point way = at - view.from;
        const float depth = dot(way, ahead), zoom = static_cast<float>(view.zoom);
        // The picture's edges, without a division: at zoom 180 and depth 1800 a point may be up to
        // 1600 to the side in a picture 320 wide. Only then is the ray cast.
        return depth > 0 && std::abs(dot(way, right)) * zoom < SCENERY_WIDTH / 2 * depth &&
               std::abs(dot(way, down)) * zoom < SCENERY_HEIGHT / 2 * depth && scene.isOpen(view.from, at);
    };
    SeenPlaces places;
    for (const auto& [place, ground] : walkedPlaces(room, view.state)[view.number]) {
        places.all++;
        // A place counts as unseen as soon as either knees or head are out of the picture or
        // hidden.
        places.unseen +=
            !isSeen({place.x, -ground - KNEES, place.z}) || !isSeen({place.x, -ground - HEAD, place.z});
    }
    return places;
}

template <typename Mask> std::vector<Mask> lampViews(const RoomPlan& room) {
    constexpr float BEFORE_GLOBE = 30;
    const Scene scene = roomScene(room);
    std::vector<Mask> masks;
    for (const PlanLamp& lamp : room.lamps) {
        const Point middle = {lamp.x, -lamp.above, lamp.z};
        Mask mask = 0;
        for (const PlanView& view : room.views) {
            const Point ahead = unit(view.at - view.from), right = unit(cross({0, 1, 0}, ahead));
            const Point way = middle - view.from;
            const float depth = dot(ahead, way), zoom = static_cast<float>(view.zoom);
            const bool isSeen = depth > 200 && std::abs(dot(right, way)) * zoom < 160 * depth &&
                                std::abs(dot(cross(ahead, right), way)) * zoom < 120 * depth &&
                                scene.isOpen(view.from, middle - unit(way) * (lamp.radius + BEFORE_GLOBE));
            // View 1 is bit 0, so view 3 sets 4. Numbers have to start at 1 and fit the mask: up
            // to 16 for u16, up to 32 for u32.
            mask = static_cast<Mask>(mask | Mask{isSeen} << (view.number - 1));
        }
        masks.push_back(mask);
    }
    return masks;
}
// The template's body is in this file, so each type of mask that others use needs its line here.
template std::vector<u16> lampViews(const RoomPlan& room);
template std::vector<u32> lampViews(const RoomPlan& room);
