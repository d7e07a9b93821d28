// What plans are made of, and the scene that stands for one.
#include "discmake/content/rooms/room_plan.h"

#include "discmake/content/all_cores.h"
#include "discmake/content/rooms/room_cameras.h"
#include "discmake/content/rooms/room_covers.h"
#include "discmake/content/rooms/room_looks.h"
#include "discmake/content/rooms/room_outline.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <mutex>
#include <numbers>

namespace {

// As a local static the list is made on first use, so a RoomContent constructed during static
// initialisation can add to it, whichever file's statics come first.
std::vector<RoomPlan (*)()>& _makers() {
    static std::vector<RoomPlan (*)()> makers;
    return makers;
}

// A full turn in the game's angles: 1024 is a quarter, for which _radians gives pi / 2.
constexpr float TURN = 4096;
constexpr float THICK = 300; // of walls, floors and ceilings

float _radians(s32 yaw) {
    return static_cast<float>(yaw) * 2 * std::numbers::pi_v<float> / TURN;
}

PlanProp _prop(SceneForm form, Point middle, Point half, const Finish& finish, const PropStyle& style) {
    return {{form, middle, half, _radians(style.yaw), finish},
            style.blocks,
            style.surface,
            style.isSeen,
            style.coverIn};
}

/// Counted along the outline, positive when it goes round clockwise.
float _doubleArea(const std::vector<PlanPoint>& outline) {
    float sum = 0;
    for (size_t i = 0; i != outline.size(); i++) {
        // The remainder leads from the last corner back to the first. The corners (0, 0), (0, 1),
        // (1, 1), (1, 0) add 0 + 1 + 1 + 0 = 2, twice the area of that square.
        const PlanPoint a = outline[i], b = outline[(i + 1) % outline.size()];
        sum += b.x * a.z - a.x * b.z;
    }
    return sum;
}

// Collects the solids of one plan and gives them away in make(), so an instance serves for one
// scene. It refers to the plan without copying it, so the plan has to outlive it. Plans count
// heights upward, but y points down: what is above the ground at 0 has a negative y.
class SceneMaker {
public:
    explicit SceneMaker(const RoomPlan& room) : mRoom(room) {}

    Scene make() {
        if (!mRoom.isWild) {
            addGround();
        }
        // A wall in both lists counts as unseen. A wild room gets neither ground nor walls from
        // here, only what its other lists hold.
        for (u32 wall = 0; wall != mRoom.outline.size() && !mRoom.isWild; wall++) {
            if (std::ranges::count(mRoom.unseenWalls, wall)) {
                addGroundBeyond(planWall(mRoom, wall));
                if (mRoom.height > 0) {
                    addWall(lengthened(wall)); // mirrors show it
                }
            } else if (std::ranges::count(mRoom.openWalls, wall)) {
                addParapet(planWall(mRoom, wall));
            } else {
                addWall(lengthened(wall));
            }
        }
        for (const PlanBank& bank : mRoom.banks) {
            addBank(bank);
        }
        for (const PlanDoor& door : mRoom.doors) {
            addDoor(door);
        }
        for (const PlanPanel& panel : mRoom.panels) {
            addPanel(panel);
        }
        for (const PlanProp& prop : mRoom.props) {
            if (prop.isSeen) {
                mSolids.push_back(prop.solid);
            }
        }
        std::vector<SceneLamp> lamps;
        for (const PlanLamp& lamp : mRoom.lamps) {
            const Point at = {lamp.x, -lamp.above, lamp.z};
            // An inner of 6000 gives 200. One of 1500 would give 50, so 90 is taken, unless the
            // lamp's own radius is larger.
            const float radius = std::max({lamp.radius, 90.0f, lamp.inner / 30}); // the sun's is large
            lamps.push_back({at, lightOf(lamp.color) * lamp.power, lamp.inner, lamp.outer, radius});
            // A lamp without a radius gives light but has neither ball nor stem.
            if (lamp.radius > 0) {
                mSolids.push_back({SceneForm::BALL,
                                   at,
                                   {lamp.radius, lamp.radius, lamp.radius},
                                   0,
                                   {.pattern = Pattern::GLOW, .color = lamp.color}});
                addStem(at, lamp.radius);
            }
        }
        return {std::move(mSolids), std::move(lamps), mRoom.ambient,
                mRoom.height == 0 ? mRoom.sky : Sky::NONE};
    }

private:
    // One box under the bounding rectangle of the outline, whatever the outline's shape, with its
    // top at y = 0. It reaches BEYOND farther on all four sides, as the lengthened walls do.
    void addGround() {
        Point low = {1e9f, 0, 1e9f}, high = {-1e9f, 0, -1e9f};
        for (const PlanPoint corner : mRoom.outline) {
            low = {std::min(low.x, corner.x), 0, std::min(low.z, corner.z)};
            high = {std::max(high.x, corner.x), 0, std::max(high.z, corner.z)};
        }
        const Point middle = between(low, high, 0.5f);
        const Point half = {(high.x - low.x) / 2 + BEYOND, THICK / 2, (high.z - low.z) / 2 + BEYOND};
        mSolids.push_back({SceneForm::BOX, middle + Point{0, THICK / 2, 0}, half, 0, mRoom.floor});
        if (mRoom.height > 0) {
            mSolids.push_back({SceneForm::BOX, middle - Point{0, mRoom.height + THICK / 2, 0}, half, 0,
                               mRoom.ceiling, SceneCutaway::FROM_ABOVE});
        }
    }

    /// A box on the wall, `depth` in front of it and some way into it.
    void addOnWall(const PlanWall& wall, float at, float above, float width, float height, float depth,
                   const Finish& finish) {
        constexpr float INTO = 40;
        // With a depth of 48 the middle is 4 before the wall's face and half the size is 44, so
        // the box goes from -40 to 48. Being sunk into the wall, it leaves no gap there.
        const PlanPoint middle = wall.at(at, (depth - INTO) / 2);
        mSolids.push_back({SceneForm::BOX,
                           {middle.x, -above - height / 2, middle.z},
                           {width / 2, height / 2, (depth + INTO) / 2},
                           _radians(wall.yaw()),
                           finish,
                           SceneCutaway::FROM_BEHIND});
    }

    /// Goes on beyond the corners where the room ends: a camera behind one wall sees the others' ends.
    PlanWall lengthened(u32 number) const {
        const u32 count = static_cast<u32>(mRoom.outline.size());
        PlanWall wall = planWall(mRoom, number);
        // A neighbour that runs off to the inward side closes the room at that corner. Where it
        // turns the other way, the corner juts into the room and a longer wall would stand in the
        // room itself, so there the wall keeps its end. The previous wall runs towards this one,
        // hence the opposite sign for it.
        const auto endsRoom = [&wall](const PlanWall& next, float side) {
            return (next.along.x * wall.inward.x + next.along.z * wall.inward.z) * side > 0;
        };
        if (endsRoom(planWall(mRoom, (number + 1) % count), 1)) {
            wall.length += BEYOND;
        }
        // Adding count before taking 1 away keeps wall 0 from going below zero. The start moves
        // back here, so the length has to grow by as much for the far end to stay.
        if (endsRoom(planWall(mRoom, (number + count - 1) % count), -1)) {
            wall.from = wall.at(-BEYOND);
            wall.length += BEYOND;
        }
        return wall;
    }

    void addWall(const PlanWall& wall) {
        const float height = mRoom.height > 0 ? mRoom.height : OUTDOOR_WALL;
        // Half a THICK behind the outline, so that the inner face lies exactly on it. What
        // addOnWall places is measured from that face.
        const PlanPoint middle = wall.at(wall.length / 2, -THICK / 2);
        mSolids.push_back({SceneForm::BOX,
                           {middle.x, -height / 2, middle.z},
                           {wall.length / 2, height / 2, THICK / 2},
                           _radians(wall.yaw()),
                           mRoom.walls,
                           SceneCutaway::FROM_BEHIND});
        if (mRoom.wainscot > 0) {
            const Finish& finish = mRoom.wainscotFinish;
            Finish rail = finish;
            rail.pattern = Pattern::PLAIN;
            // The panelling stands out 22. The rail on top of it, 45 deep, and the strip at the
            // foot, 40 deep, stand out farther and so stay visible before it.
            addOnWall(wall, wall.length / 2, 0, wall.length, mRoom.wainscot, 22, finish);
            addOnWall(wall, wall.length / 2, mRoom.wainscot, wall.length, 50, 45, rail);
            addOnWall(wall, wall.length / 2, 0, wall.length, 130, 40, rail);
        }
        if (mRoom.height > 0) {
            addOnWall(wall, wall.length / 2, mRoom.height - 170, wall.length, 170, 90, mRoom.ceiling);
        }
    }

    void addGroundBeyond(const PlanWall& wall) {
        constexpr float WIDE = 3000;
        const PlanPoint middle = wall.at(wall.length / 2, -WIDE / 2);
        // The top is at y = 1, just below the room's floor at 0. Both boxes cover the same ground
        // near the wall, and with equal heights neither would clearly be the upper one.
        mSolids.push_back({SceneForm::BOX,
                           {middle.x, THICK / 2 + 1, middle.z},
                           {wall.length / 2 + WIDE, THICK / 2, WIDE / 2},
                           _radians(wall.yaw()),
                           mRoom.floor});
    }

    void addParapet(const PlanWall& wall) {
        addOnWall(wall, wall.length / 2, 0, wall.length, 760, 60, mRoom.walls);
        addOnWall(wall, wall.length / 2, 760, wall.length, 110, 110, mRoom.wainscotFinish);
    }

    /// What a lamp hangs from, or stands on.
    void addStem(Point lamp, float radius) {
        constexpr Finish METAL = {.color = color(120, 92, 50), .gloss = 0.3f};
        // Under a ceiling the stem goes from there down to the lamp, in the open from the lamp
        // down to y = 0. With a height of 3000 and a lamp of radius 100 at 2400 it goes from -3000
        // to -2490: its middle is -2745, half its length 255. The factor 0.9 lets it end inside
        // the ball.
        const float from = mRoom.height > 0 ? -mRoom.height : lamp.y + radius * 0.9f;
        const float to = mRoom.height > 0 ? lamp.y - radius * 0.9f : 0;
        mSolids.push_back({SceneForm::CYLINDER,
                           {lamp.x, (from + to) / 2, lamp.z},
                           {mRoom.height > 0 ? 12.0f : 45.0f, (to - from) / 2, 0},
                           0,
                           METAL});
    }

    void addBank(const PlanBank& bank) {
        constexpr float STEP = 60;
        // Shows the slope of planGround as steps about 60 high, each as high as the slope at the
        // step's middle. A rise from 0 to 300 gives 5 steps of 30, 90, 150, 210 and 270. A level
        // bank still needs one step, or the divisions below would be by zero.
        const s32 steps = std::max(1, static_cast<s32>(std::abs(bank.east - bank.west) / STEP));
        const float length = (bank.to.x - bank.from.x) / static_cast<float>(steps);
        for (s32 step = 0; step != steps; step++) {
            const float middle = static_cast<float>(step) + 0.5f;
            const float height = bank.west + (bank.east - bank.west) * middle / static_cast<float>(steps);
            mSolids.push_back({SceneForm::BOX,
                               {bank.from.x + middle * length, -height / 2, (bank.from.z + bank.to.z) / 2},
                               {length / 2, height / 2, (bank.to.z - bank.from.z) / 2},
                               0,
                               bank.finish});
        }
    }

    void addFrame(const PlanWall& wall, float at, float above, float width, float height, float frame,
                  float depth, const Finish& finish) {
        // The posts stand outside the opening: with a width of 1000 and a frame of 120 their
        // middles are 560 from its middle. The lintel, 1240 long, lies across both.
        for (const float side : {-1.0f, 1.0f}) {
            addOnWall(wall, at + side * (width + frame) / 2, above, frame, height, depth, finish);
        }
        addOnWall(wall, at, above + height, width + 2 * frame, frame, depth + 6, finish);
    }

    void addDoor(const PlanDoor& door) {
        constexpr float LEAF = 48, FRAME = 120, RAIL = 0.36f; // the share of the lower panel
        const PlanWall wall = planWall(mRoom, door.wall);
        // Asks 1 before the wall, on the room's side, so that a door at a bank starts at the
        // bank's height and not at 0.
        const float ground = planGround(mRoom, wall.at(door.at, 1)), rail = door.height * RAIL;
        addOnWall(wall, door.at, ground, door.width, rail, LEAF, door.leaf);
        addOnWall(wall, door.at, ground + rail, door.width, door.height - rail, LEAF, door.leaf);
        addFrame(wall, door.at, ground, door.width, door.height, FRAME, 105, door.frame);
        addOnWall(wall, door.at + door.width * 0.06f, ground + door.height * 0.45f, 50, 80, LEAF + 60,
                  {.color = color(214, 176, 96), .gloss = 0.5f});
    }

    void addPanel(const PlanPanel& panel) {
        const PlanWall wall = planWall(mRoom, panel.wall);
        addOnWall(wall, panel.at, panel.above, panel.width, panel.height, panel.depth, panel.finish);
        if (panel.frame > 0) {
            addFrame(wall, panel.at, panel.above, panel.width, panel.height, panel.frame, panel.depth + 40,
                     panel.frameFinish);
            // addFrame leaves the lower side open, as a door needs it, so a panel gets its sill
            // here.
            addOnWall(wall, panel.at, panel.above - panel.frame, panel.width + 2 * panel.frame, panel.frame,
                      panel.depth + 60, panel.frameFinish);
        }
    }

    static constexpr float OUTDOOR_WALL = 3600;
    static constexpr float BEYOND = 1200;

    const RoomPlan& mRoom;
    std::vector<SceneSolid> mSolids;
};

} // namespace

// Only the function is kept. It runs when _begunPlans is first called, so a RoomContent
// constructed after that adds nothing to the plans.
RoomContent::RoomContent(RoomPlan (*make)()) {
    _makers().push_back(make);
}

namespace {

/// As their makers give them, and an empty one for each other room of the code.
const std::vector<RoomPlan>& _begunPlans() {
    // Plans with a maker come first, in the order they were added, then the rooms that only the
    // modules know. roomNames and roomPlan count by this order. A module's name replaces the one
    // that a maker gave.
    static const std::vector<RoomPlan> plans = [] {
        std::vector<RoomPlan> begun;
        for (const auto make : _makers()) {
            begun.push_back(make());
        }
        for (const RoomModule& module : roomModules()) {
            const auto plan = std::ranges::find_if(begun, [&module](const RoomPlan& candidate) {
                return candidate.stage == module.stage && candidate.area == module.area;
            });
            (plan == begun.end() ? begun.emplace_back(module.stage, module.area) : *plan).module =
                module.name;
        }
        return begun;
    }();
    return plans;
}

/// To the way in that has the same mark on the map, or from where another plan leads here. Nobody knows it of
/// all others: they lead on to the next way into the same room.
void _findOtherSide(PlanDoor& door, const RoomPlan& room) {
    door.toArea = room.area;
    // Entries count from 1: of three ways in, 1 leads to 2, 2 to 3 and 3 back to 1. A single one
    // leads to itself.
    door.toEntry = static_cast<u8>(door.entry % roomModule(room.stage, room.area)->waysIn.size() + 1);
    // Reads the plans as begun, since asking roomPlan from here could wait for the very room that
    // is being completed. A match doesn't end the search: the last one counts, and within one
    // other room a door that leads back here beats an equal mark.
    for (const RoomPlan& other : _begunPlans()) {
        if (other.stage != room.stage || other.area == room.area) {
            continue;
        }
        const auto leadTo = [&](size_t entry) {
            door.toArea = other.area;
            door.toEntry = static_cast<u8>(entry);
        };
        const std::span<const DirectionWarpEntry> waysIn = roomModule(other.stage, other.area)->waysIn;
        for (size_t i = 0; i != waysIn.size(); i++) {
            if (door.mapFlagId && waysIn[i].mapFlagId == door.mapFlagId) {
                leadTo(i + 1);
            }
        }
        for (const PlanDoor& back : other.doors) {
            if (back.toArea == room.area && back.toEntry == door.entry) {
                leadTo(back.entry);
            }
        }
    }
}

/// So that one sees what a room would say.
std::vector<CaptionCommand> _numberedCaptions() {
    static const std::vector<std::string> texts = [] {
        std::vector<std::string> made;
        for (s32 number = 0; number != 40; number++) {
            made.push_back("(caption " + std::to_string(number) + ")");
        }
        return made;
    }();
    std::vector<CaptionCommand> captions;
    for (const std::string& text : texts) {
        captions.push_back({.texts = {{.text = text}}});
    }
    return captions;
}

// Fills in what the maker left out, on a copy: the begun plans have to stay as they are, because
// other rooms look for their doors in them, perhaps at the same time.
RoomPlan _completed(RoomPlan room) {
    const RoomModule& module = *roomModule(room.stage, room.area);
    // Asked before the steps below get to change the room, so that only the maker's own props
    // count.
    const bool isFurnished = !room.props.empty();
    // Has to come before addOutline, because afterwards an empty outline no longer tells which
    // rooms came without one.
    if (room.outline.empty() && room.captions.empty()) {
        room.captions = _numberedCaptions();
    }
    addOutline(room, module);
    for (PlanDoor& door : room.doors) {
        // A destination that is known already is kept, and an entry of 0 is no way in to search
        // by.
        if (door.entry && !door.toArea) {
            _findOtherSide(door, room);
        }
    }
    addFinishes(room);
    addLamps(room, module);
    addViews(room, module);
    if (!isFurnished) {
        addFurniture(room, module);
    }
    addCovers(room, module);
    return room;
}

} // namespace

std::vector<std::string> roomNames() {
    std::vector<std::string> names;
    std::ranges::transform(_begunPlans(), std::back_inserter(names), &RoomPlan::module);
    return names;
}

const RoomPlan& roomPlan(size_t number) {
    // Each room has its own flag, so threads can complete different rooms at once, while a second
    // one that wants the same room waits. Flags can't be moved, so the list gets its full size at
    // the start. The number isn't checked: it must be below roomNames().size().
    struct Slot {
        std::once_flag isMade;
        RoomPlan plan;
    };
    static std::vector<Slot> slots(_begunPlans().size());
    Slot& slot = slots[number];
    std::call_once(slot.isMade, [&] { slot.plan = _completed(_begunPlans()[number]); });
    return slot.plan;
}

// Passes over the maker's plan and begins with stage and area alone, anew on each call. The room
// must be among the modules, as the result of roomModule is used unchecked.
RoomPlan planByItself(u8 stage, u8 area) {
    return _completed({.stage = stage, .area = area, .module = roomModule(stage, area)->name});
}

const std::vector<RoomPlan>& roomPlans() {
    static const std::vector<RoomPlan> plans = [] {
        // Full size from the start, so that each call writes an element of its own and needs no
        // lock.
        std::vector<RoomPlan> all(_begunPlans().size());
        onAllCores(all.size(), [&all](size_t i) { all[i] = roomPlan(i); });
        return all;
    }();
    return plans;
}

// Stage 3 and area 7 give 307. Rooms get different numbers as long as areas stay below 100.
u32 planSeed(const RoomPlan& room) {
    return room.stage * 100u + room.area;
}

// The style's height is that of the lower side: with 200 there and a height of 300 the block
// reaches from y = -200 to -500, its middle at -350.
PlanProp block(float x, float z, float width, float depth, float height, Finish finish, PropStyle style) {
    return _prop(SceneForm::BOX, {x, -style.above - height / 2, z}, {width / 2, height / 2, depth / 2},
                 finish, style);
}

PlanProp pillar(float x, float z, float radius, float height, Finish finish, PropStyle style) {
    return _prop(SceneForm::CYLINDER, {x, -style.above - height / 2, z}, {radius, height / 2, radius}, finish,
                 style);
}

// Here the style's height is that of the middle. A globe blocks nobody, whatever the style says.
PlanProp globe(float x, float z, float radius, Finish finish, PropStyle style) {
    style.blocks = false;
    return _prop(SceneForm::BALL, {x, -style.above, z}, {radius, radius, radius}, finish, style);
}

// Neighbouring corners must differ, or the division is by a length of 0. A quarter turn of the
// direction gives the inward side, and the sign of the area corrects it, so an outline may go
// round either way. Clockwise, the wall from (0, 0) to (0, 1) has its inside towards (1, 0).
PlanWall planWall(const RoomPlan& room, u32 wall) {
    const PlanPoint from = room.outline[wall], to = room.outline[(wall + 1) % room.outline.size()];
    const float length = std::hypot(to.x - from.x, to.z - from.z);
    const PlanPoint along = {(to.x - from.x) / length, (to.z - from.z) / length};
    const float side = _doubleArea(room.outline) > 0 ? 1.0f : -1.0f;
    return {from, along, {along.z * side, -along.x * side}, length};
}

// Counts upward, unlike y. A bank's edges belong to it, and where banks overlap the first in the
// list counts. With west 0, east 300 and x from 1000 to 2000, the ground at x = 1500 is 150.
float planGround(const RoomPlan& room, PlanPoint at) {
    for (const PlanBank& bank : room.banks) {
        if (at.x >= bank.from.x && at.x <= bank.to.x && at.z >= bank.from.z && at.z <= bank.to.z) {
            return bank.west + (bank.east - bank.west) * (at.x - bank.from.x) / (bank.to.x - bank.from.x);
        }
    }
    return 0;
}

s32 PlanWall::yaw() const {
    // 0 faces +z and 1024 faces +x. The mask brings negative turns into 0 to 4095: an inside
    // towards -x gives -1024 and so 3072.
    const float turn = std::atan2(inward.x, inward.z) / (2 * std::numbers::pi_v<float>)*TURN;
    return static_cast<s32>(std::lround(turn)) & 4095;
}

ViewCamera roomCamera(const PlanView& view) {
    // With y pointing down, the rows are right, down and ahead. A view straight up or down has no
    // right side, because the cross product of parallel vectors is zero.
    const Point ahead = unit(view.at - view.from), right = unit(cross({0, 1, 0}, ahead));
    const Point rows[] = {right, cross(ahead, right), ahead};
    ViewCamera camera = {.transform = {}, .screenDistance = static_cast<u32>(view.zoom)};
    const auto whole = [](float value) { return static_cast<s32>(std::lround(value)); };
    for (s32 row = 0; row != 3; row++) {
        camera.transform.m[row][0] = static_cast<s16>(whole(rows[row].x * 4096));
        camera.transform.m[row][1] = static_cast<s16>(whole(rows[row].y * 4096));
        camera.transform.m[row][2] = static_cast<s16>(whole(rows[row].z * 4096));
    }
    // The camera's place negated but not rotated, so it has to be added to a point before the
    // matrix is applied.
    camera.transform.t[0] = -whole(view.from.x);
    camera.transform.t[1] = -whole(view.from.y);
    camera.transform.t[2] = -whole(view.from.z);
    return camera;
}

Scene roomScene(const RoomPlan& room) {
    return SceneMaker(room).make();
}
