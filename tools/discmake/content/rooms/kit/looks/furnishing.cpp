// What stands in a room that has no furniture of its own, what lies on its floor and what is seen beyond it.
#include "discmake/content/rooms/kit/ground/room_fences.h"
#include "discmake/content/rooms/kit/ground/room_mesh.h"
#include "discmake/content/rooms/kit/ground/room_walk.h"
#include "discmake/content/rooms/kit/looks/room_looks.h"
#include "discmake/content/rooms/kit/looks/stage_looks.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <random>
#include <stdexcept>

namespace {

/// Looks for places where a thing stands in nobody's way, and behind which one still sees her.
class Furnisher {
public:
    // Collects the circles that must stay free and counts the lines that still fit. The generator
    // is seeded from the plan, so the same plan draws the same numbers. The walked places are
    // taken here, before any furniture stands, and are not renewed later.
    Furnisher(RoomPlan& room, const RoomModule& module)
        : mRoom(room), mLook(lookOf(room)), mRandom(planSeed(room)), mPlaces(walkedPlaces(room)) {
        for (const PlanDoor& door : room.doors) {
            // The circle's middle lies 400 inside the room, since positive distances from a wall
            // lead inwards.
            mTaken.push_back({planWall(room, door.wall).at(door.at, 400), 1100});
        }
        for (const PlanEntry& entry : room.entries) {
            mTaken.push_back({entry.at, 1100});
        }
        for (const PlanAction& action : room.actions) {
            mTaken.push_back({action.middle, 700});
        }
        for (const Point& figure : module.figures) {
            mTaken.push_back({{figure.x, figure.z}, 800});
        }
        for (const PlanLamp& lamp : room.lamps) {
            if (room.height == 0 && lamp.radius > 0) {
                mTaken.push_back({{lamp.x, lamp.z}, 500});
            }
        }
        // The state with the fewest rows of action triggers sets the limit, as a line has to fit
        // in whichever state the room is in. A module without states gets no lines.
        size_t places = module.states.empty() ? 0 : SIZE_MAX;
        for (const WorldCollisionRoomResources& state : module.states) {
            places = std::min(places, tableRows(state.actionTriggers).size());
        }
        // Doors that lead to an area take the first rows. An action with a number takes that row,
        // one without takes the next after the highest so far. With 6 rows, two such doors, an
        // unnumbered action and one numbered 4, `used` goes 2, 3, 5 and one line is left.
        const auto leadsOut = [](const PlanDoor& door) { return door.toArea != 0; };
        size_t used = static_cast<size_t>(std::ranges::count_if(room.doors, leadsOut));
        for (const PlanAction& action : room.actions) {
            const size_t row = action.number >= 0 ? static_cast<size_t>(action.number) : used;
            used = std::max(used, row + 1);
        }
        // The inner min keeps the unsigned difference from wrapping when more rows are used than
        // there are.
        mLines = std::min(places - std::min(used, places), LINES_MAX);
    }

    // The steps share one generator, so a change in one shifts the draws of those after it. Things
    // in the middle go before those at the walls and so have first choice of free ground and of
    // the few lines.
    void run() {
        coverFloor();
        lookBeyond();
        furnishMiddle();
        furnishWalls();
    }

private:
    /// Where nothing may stand.
    struct Taken {
        // The middle of a circle with radius `space`; hasRoom adds the new thing's own radius to
        // it.
        PlanPoint at;
        float space;
    };
    static constexpr size_t LINES_MAX = 3;
    // PASSAGE comes to 800, the gap that is kept between things and around them.
    static constexpr float BODY = 300, PASSAGE = 2 * BODY + 200;

    // Steps along each wall and tries the next thing of the look's list. `mNext` moves on only
    // when a thing has been put, so one that does not fit is tried again further along, or at the
    // next wall.
    void furnishWalls() {
        constexpr float STEP = 200, APART = 2500;
        for (u32 wall = 0; wall != mRoom.outline.size() && !mLook.atWalls.empty(); wall++) {
            const float length = planWall(mRoom, wall).length;
            // One thing for each full 2500 of wall and one more: 3 on a wall of 6000, 1 on a wall
            // of 2400.
            const s32 most = static_cast<s32>(length / APART) + 1;
            s32 count = 0;
            for (float at = 200 + 100 * static_cast<float>(mRandom() % 6); at < length && count != most;
                 at += STEP) {
                const Furniture thing = mLook.atWalls[mNext % mLook.atWalls.size()];
                const FurnitureSize size = furnitureSize(thing);
                const PlaceAnywhere place = furniturePlace(mRoom, thing, {wall, at});
                // The thing must end more than 80 before either corner: a width of 1400 needs `at`
                // above 780. `put` comes last because it changes the room.
                if (at > size.width / 2 + 80 && at < length - size.width / 2 - 80 &&
                    !hidesPanel(wall, at, size) && put(thing, place, false)) {
                    // With the loop's own step the next try is the thing's width plus 825 further
                    // on.
                    at += size.width + APART / 4;
                    count++;
                    mNext++;
                }
            }
        }
    }

    /// Rugs, puddles, marks: as large as there is floor.
    void coverFloor() {
        constexpr float STEP = 400, MARGIN = 350, FLAT = 6;
        constexpr size_t MOST = 3;
        if (mLook.onFloor.empty()) {
            return;
        }
        std::vector<PlanPoint> taken;
        for (const PlanPoint at : floorPlaces(STEP)) {
            // Counted by what has been laid, so the next cover has its turn only after this one
            // found a place.
            const FloorCover& cover = mLook.onFloor[taken.size() % mLook.onFloor.size()];
            const bool isAlongX = mRandom() % 2;
            const float width = isAlongX ? cover.width : cover.depth,
                        depth = isAlongX ? cover.depth : cover.width;
            const bool isFree = std::ranges::none_of(
                taken, [&](PlanPoint other) { return isWithin(other, at, cover.width + 600); });
            // Covers neither block nor enter mTaken, so furniture may stand on them; just their
            // distance from each other is kept.
            if (isFree && isGroundAround(at, width / 2 + MARGIN, depth / 2 + MARGIN)) {
                if (cover.finish.pattern == Pattern::WATER) {
                    // A puddle is two round shapes. With width 1600 and depth 1000 the large one
                    // has radius 500 and the small one 330, set 470 along the width so that it
                    // ends at 800, half the width.
                    const float small = cover.depth * 0.33f, aside = cover.width / 2 - small;
                    mRoom.props.push_back(
                        pillar(at.x, at.z, cover.depth / 2, FLAT, cover.finish, {.blocks = false}));
                    mRoom.props.push_back(pillar(at.x + (isAlongX ? aside : small),
                                                 at.z + (isAlongX ? small : aside), small, FLAT, cover.finish,
                                                 {.blocks = false}));
                } else {
                    mRoom.props.push_back(
                        block(at.x, at.z, width, depth, FLAT, cover.finish, {.blocks = false}));
                }
                taken.push_back(at);
            }
            if (taken.size() == MOST) {
                return;
            }
        }
    }

    // Ground at another height than the room's floor, such as a step, does not count.
    bool isGround(PlanPoint at) const {
        return isOnFloor(mRoom, at) && planGround(mRoom, at) == mRoom.floorAt;
    }
    // Tests the middle, the four corners and the middles of the four sides.
    bool isGroundAround(PlanPoint at, float aside, float ahead) const {
        for (const float x : {-aside, 0.0f, aside}) {
            for (const float z : {-ahead, 0.0f, ahead}) {
                if (!isGround({at.x + x, at.z + z})) {
                    return false;
                }
            }
        }
        return true;
    }
    static bool isWithin(PlanPoint at, PlanPoint other, float space) {
        return std::hypot(at.x - other.x, at.z - other.z) < space;
    }

    /// In any order.
    std::vector<PlanPoint> floorPlaces(float step) {
        // A grid over the outline's bounding box, starting one step inside it: 0 to 2000 with a
        // step of 500 gives 500, 1000 and 1500. In a room that is no rectangle some points fall
        // outside, so callers test the ground themselves.
        Box around;
        for (const PlanPoint corner : mRoom.outline) {
            around.add({{corner.x, 0, corner.z}, {corner.x, 0, corner.z}});
        }
        std::vector<PlanPoint> places;
        for (float x = around.low.x + step; x < around.high.x; x += step) {
            for (float z = around.low.z + step; z < around.high.z; z += step) {
                places.push_back({x, z});
            }
        }
        std::ranges::shuffle(places, mRandom);
        return places;
    }

    /// Over the parapets.
    void lookBeyond() {
        constexpr float APART = 2300, OUT = 800;
        // The outside of one wall can be the inside of another part of the room, hence the test
        // against the floor. These things are out of reach: they get no blocking box and are not
        // added to mTaken.
        for (const u32 number : mRoom.openWalls) {
            const PlanWall wall = planWall(mRoom, number);
            for (float at = 500 + 100 * static_cast<float>(mRandom() % 8);
                 at < wall.length && !mLook.beyond.empty(); at += APART) {
                const PlanPoint middle = wall.at(at, -OUT);
                const size_t before = mRoom.props.size();
                if (!isOnFloor(mRoom, middle) && !isBeforeLens(middle, 1800)) {
                    putUp(mRoom, mLook.beyond[mRandom() % mLook.beyond.size()],
                          {middle, static_cast<s32>(mRandom() % 4096), false});
                    keepIfOpen(before, middle);
                }
            }
        }
    }

    // Measured on the ground; the height of the camera does not matter.
    bool isBeforeLens(PlanPoint at, float space) const {
        return std::ranges::any_of(mRoom.views, [&](const PlanView& view) {
            return isWithin({view.from.x, view.from.z}, at, space);
        });
    }

    /// Something to walk round, and behind which she comes by.
    void furnishMiddle() {
        constexpr float STEP = 500;
        constexpr size_t MOST = 3;
        size_t count = 0;
        for (const PlanPoint at : floorPlaces(STEP)) {
            if (count == MOST || mLook.inMiddle.empty()) {
                return;
            }
            // The kind changes only once a thing has been put. The plan's seed decides which comes
            // first.
            const Furniture thing = mLook.inMiddle[(count + planSeed(mRoom)) % mLook.inMiddle.size()];
            // Quarter turns, 1024 of 4096, keep its sides along the axes.
            const s32 yaw = static_cast<s32>(mRandom() % 4) * 1024;
            count += put(thing, {at, yaw}, true);
        }
    }

    // A panel that begins at or above the thing's top does not matter. Otherwise the two must not
    // overlap along the wall, frame included: a panel of 800 with a frame of 50 and a thing of
    // 1200 need 1050 between their middles.
    bool hidesPanel(u32 wall, float at, const FurnitureSize& size) const {
        return std::ranges::any_of(mRoom.panels, [&](const PlanPanel& panel) {
            return panel.wall == wall && panel.above < size.height &&
                   std::abs(panel.at - at) < (panel.width + size.width) / 2 + panel.frame;
        });
    }

    // Puts the thing up first and tests it in place, as the tests need its real props. What fails
    // is taken away again, and nothing else has been recorded by then.
    bool put(Furniture thing, const PlaceAnywhere& place, bool isFree) {
        const FurnitureSize size = furnitureSize(thing);
        if (!hasRoom(size, place, isFree)) {
            return false;
        }
        const size_t before = mRoom.props.size();
        // One line for each kind of thing, as long as there are rows for them.
        const bool hasLine = mLines > 0 && !std::ranges::count(mTold, thing);
        // Without a text here: taking the props away would leave its action and caption behind.
        putUp(mRoom, thing, place);
        // Half the diagonal covers the thing however it is turned. When keepIfOpen has already
        // removed the props, the mesh is not tried.
        if (!keepIfOpen(before, place.middle, std::hypot(size.width, size.depth) / 2) ||
            !keepIfMeshFits(before)) {
            return false;
        }
        // With radii of 650 and 600 the middles end up at least 650 + 800 + 600 = 2050 apart.
        mTaken.push_back({place.middle, std::max(size.width, size.depth) / 2 + PASSAGE});
        if (hasLine) {
            mTold.push_back(thing);
            mLines--;
            addFurnitureLine(mRoom, thing, place, furnitureLine(thing, mRandom()));
        }
        return true;
    }

    /// Around it, and before it for whoever looks at it.
    bool hasRoom(const FurnitureSize& size, const PlaceAnywhere& place, bool isFree) const {
        const float radius = std::max(size.width, size.depth) / 2, lens = isFree ? 1500 : 1100;
        const float turn = static_cast<float>(place.yaw) * radians(360) / 4096;
        const float sine = std::sin(turn), cosine = std::cos(turn);
        // In the thing's own directions, front first. At a wall the last row of points lies 10
        // before its back, still inside the room: a depth of 450 gives 1025 ahead and -215 behind.
        // A free thing needs the passage on all sides.
        const float before = size.depth / 2 + PASSAGE, behind = isFree ? -before : 10 - size.depth / 2;
        const float aside = size.width / 2 + (isFree ? PASSAGE : 40);
        for (const float x : {-aside, 0.0f, aside}) {
            for (const float z : {before, 0.0f, behind}) {
                if (!isGround(
                        {place.middle.x + x * cosine + z * sine, place.middle.z + z * cosine - x * sine})) {
                    return false;
                }
            }
        }
        return !isBeforeLens(place.middle, lens + radius) &&
               std::ranges::none_of(mTaken, [&](const Taken& taken) {
                   return isWithin(taken.at, place.middle, taken.space + radius);
               });
    }

    /// Takes the last props away again when nothing is left of her behind them.
    bool keepIfOpen(size_t firstProp, PlanPoint middle, float radius = 0) {
        const bool isOpen = std::ranges::none_of(
            mRoom.views, [&](const PlanView& view) { return hidesHer(firstProp, view, middle, radius); });
        if (!isOpen) {
            removeFrom(firstProp);
        }
        return isOpen;
    }

    /// A large room with many corners has few faces left for fences.
    bool keepIfMeshFits(size_t firstProp) {
        // Builds the mesh only to see whether it can be built; other exceptions pass through.
        try {
            roomMesh(mRoom);
            return true;
        } catch (const std::length_error&) {
            removeFrom(firstProp);
            return false;
        }
    }

    // Relies on new props being appended. Callers remember an index, since an iterator would not
    // survive the vector's growth.
    void removeFrom(size_t firstProp) {
        mRoom.props.erase(mRoom.props.begin() + static_cast<std::ptrdiff_t>(firstProp), mRoom.props.end());
    }

    /// From head to knees, and more than now and then. Nobody walks where the thing itself stands.
    bool hidesHer(size_t firstProp, const PlanView& view, PlanPoint middle, float radius) const {
        constexpr s64 SELDOM = 30;
        // A view in which she walks nowhere has nothing to lose.
        const auto places = mPlaces.find(view.number);
        if (places == mPlaces.end()) {
            return false;
        }
        const std::span things = std::span(mRoom.props).subspan(firstProp);
        // She counts as gone when all three heights are covered, be it by different props. Unseen
        // props, such as the blocking box, cover nothing.
        const auto isGone = [&](const GroundPlace& place) {
            return !isWithin(place.at, middle, radius + BODY / 2) &&
                   std::ranges::all_of(std::array{400.0f, 900.0f, 1500.0f}, [&](float height) {
                       // Up is negative y.
                       const Point part = {place.at.x, -place.ground - height, place.at.z};
                       return std::ranges::any_of(things, [&](const PlanProp& prop) {
                           return prop.isSeen && hides(prop.solid, view.from, part);
                       });
                   });
        };
        // More than one place in 30: of 90 places 3 may be hidden, a fourth is too many.
        return std::ranges::count_if(places->second, isGone) * SELDOM > std::ssize(places->second);
    }

    /// Whether it lies between the camera and her.
    static bool hides(const SceneSolid& solid, Point from, Point to) {
        const float distance = length(to - from), sine = std::sin(solid.yaw), cosine = std::cos(solid.yaw);
        // Turns the ray into the solid's own directions, the reverse of the turn in putUp. A
        // solid's yaw is in radians, unlike that of a place.
        const auto turned = [&](Point p) {
            return Point{p.x * cosine - p.z * sine, p.y, p.z * cosine + p.x * sine};
        };
        // The direction is brought to length 1 so that the meeting's distance compares with
        // `distance`; `from` and `to` must differ. A meeting behind the camera or beyond her does
        // not count.
        const SolidMeeting meeting =
            solidMeet(solid, turned(from - solid.middle), turned((to - from) * (1 / distance)));
        return meeting.distance > 0 && meeting.distance < distance;
    }

    RoomPlan& mRoom;
    const Look& mLook;
    std::mt19937 mRandom;
    std::map<u8, std::vector<GroundPlace>> mPlaces;
    std::vector<Taken> mTaken;
    std::vector<Furniture> mTold;
    // Drawn from mRandom, so it has to be declared after it.
    size_t mLines = 0, mNext = mRandom();
};

} // namespace

void addFurniture(RoomPlan& room, const RoomModule& module) {
    constexpr size_t CODE_CAPTIONS = 64; // what the room's code says by number lies below
    // Grows the list but never shortens it, so the furniture's lines get numbers from 64 on.
    room.captions.resize(std::max(room.captions.size(), CODE_CAPTIONS));
    Furnisher(room, module).run();
}
