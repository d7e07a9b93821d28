// What plans are made of, and what comes by itself where they tell nothing.
#include "discmake/content/rooms/kit/room_plan.h"

#include "discmake/content/all_cores.h"
#include "discmake/content/in_order.h"
#include "discmake/content/rooms/kit/ground/room_outline.h"
#include "discmake/content/rooms/kit/ground/room_water.h"
#include "discmake/content/rooms/kit/looks/room_looks.h"
#include "discmake/content/rooms/kit/room_neighbours.h"
#include "discmake/content/rooms/kit/views/room_cameras.h"
#include "discmake/content/rooms/kit/views/video_memory.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <mutex>
#include <stdexcept>

namespace {

// One written plan, still to be made. Makers run only when _begun is first needed, not while the
// program starts.
struct Maker {
    std::string_view path; // by which they are sorted: the map and the credits take rooms as they come
    RoomPlan (*make)();
};

// Inside a function, so that the list exists as soon as the first RoomContent registers, whichever
// source file is initialized first.
std::vector<Maker>& _makers() {
    static std::vector<Maker> makers;
    return makers;
}

PlanProp _prop(SceneForm form, Point middle, Point half, const Finish& finish, const PropStyle& style) {
    return {{form, middle, half, yawRadians(style.yaw), finish},
            style.blocks,
            style.surface,
            style.isSeen,
            style.coverIn,
            style.batch,
            style.states};
}

/// Counted along the outline, positive when it goes round clockwise.
float _doubleArea(const std::vector<PlanPoint>& outline) {
    float sum = 0;
    for (size_t i = 0; i != outline.size(); i++) {
        const PlanPoint a = outline[i], b = outline[(i + 1) % outline.size()];
        // Sums to twice the area: the corners (0, 0), (0, 2), (2, 2), (2, 0) give 8 for a square
        // of 4. Only the sign matters to planWall.
        sum += b.x * a.z - a.x * b.z;
    }
    return sum;
}

template <typename Part> void _keep(std::vector<Part>& parts, u8 state) {
    std::erase_if(parts, [state](const Part& part) { return !isInState(part.states, state); });
}

} // namespace

// Works on a copy, so the plan with all states stays as it was. Outline, views and entries are
// kept whole whatever the state.
RoomPlan planInState(const RoomPlan& room, u8 state) {
    RoomPlan shown = room;
    _keep(shown.doors, state);
    _keep(shown.panels, state);
    _keep(shown.lamps, state);
    _keep(shown.props, state);
    _keep(shown.banks, state);
    _keep(shown.shafts, state);
    _keep(shown.boundaries, state);
    _keep(shown.occluders, state);
    _keep(shown.actions, state);
    return shown;
}

RoomContent::RoomContent(RoomPlan (*make)(), const std::source_location& from) {
    insertInOrder(_makers(), {from.file_name(), make}, &Maker::path);
}

namespace {

struct BegunPlans {
    std::vector<RoomPlan> all;
    // Plans numbered below this come from makers, those from it on are the empty ones.
    size_t written = 0; // the first ones
};

/// As their makers give them, and an empty one for each other room of the code.
const BegunPlans& _begun() {
    // A maker must not ask for planBehind or any finished plan: both need this list, which is
    // still being made while the maker runs.
    static const BegunPlans begun = [] {
        BegunPlans made;
        for (const Maker& maker : _makers()) {
            RoomPlan room = maker.make();
            if (const RoomModule* const module = roomModule(room.stage, room.area)) {
                // The code's name replaces whatever the plan had, since the search for rooms
                // without a plan compares by it.
                room.module = module->name;
                made.all.push_back(std::move(room));
            } else {
                std::fprintf(stderr,
                             "[discmake] stage %d, area %d has a plan, but no code yet: it is left out\n",
                             room.stage, room.area);
            }
        }
        made.written = made.all.size();
        for (const RoomModule& module : roomModules()) {
            const auto isIts = [&module](const RoomPlan& room) { return room.module == module.name; };
            if (std::ranges::none_of(made.all, isIts)) {
                made.all.push_back({.stage = module.stage, .area = module.area, .module = module.name});
            }
        }
        return made;
    }();
    return begun;
}

/// The way into a room from one of its neighbours, by the room's plan or by the list.
u8 _entryFrom(u8 stage, u8 area, u8 neighbour, s32 before) {
    // Doors told by plans come first. The argument before says how many matching doors to skip,
    // and what is left of it goes on counting in the list below. With 0 the first match is taken.
    for (const RoomPlan& other : _begun().all) {
        for (const PlanDoor& door : other.doors) {
            if (other.stage == stage && other.area == area && door.toArea == neighbour && before-- == 0) {
                return door.entry;
            }
        }
    }
    const std::span<const Neighbour> behind = roomNeighbours(stage, area);
    for (size_t i = 0; i != behind.size(); i++) {
        if (behind[i].area == neighbour && before-- <= 0) {
            return static_cast<u8>(i + 1);
        }
    }
    return 1;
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

/// Where most of the code's ways in stand.
float _levelOf(const RoomModule& module) {
    // The height that occurs most often wins, with its sign turned because the game's y points
    // down: -300, -300 and 0 give 300. The map is sorted, so in a tie the smallest y, the highest
    // place, is taken.
    std::map<s32, s32> counts;
    for (const DirectionWarpEntry& way : module.waysIn) {
        if (module.hasPlaces) {
            counts[way.player.y]++;
        }
    }
    const auto most = std::ranges::max_element(counts, {}, [](const auto& row) { return row.second; });
    return most == counts.end() ? 0 : static_cast<float>(-most->first);
}

/// The code's heights as a plan has them.
RoomModule _aboveFloor(RoomModule module, float level) {
    // Brings y to the floor as zero: with a level of 300, a lamp at -2500 comes to -2200. The
    // module is a copy, so the shared one keeps the game's heights.
    for (Point& figure : module.figures) {
        figure.y += level;
    }
    for (ModuleGlow& glow : module.glows) {
        glow.from.y += level;
        glow.to.y += level;
    }
    return module;
}

/// The plan's heights as the game has them.
void _lift(RoomPlan& room, float level) {
    // The way back from _aboveFloor. Points have y pointing down and lose the level, while single
    // heights gain it: at level 300 a prop's middle goes from -100 to -400 and a lamp's height
    // from 2200 to 2500. It must run exactly once per plan.
    for (PlanProp& prop : room.props) {
        prop.solid.middle.y -= level;
    }
    for (PlanLamp& lamp : room.lamps) {
        lamp.above += level;
    }
    for (PlanView& view : room.views) {
        view.from.y -= level;
        view.at.y -= level;
    }
    for (std::vector<PlanBank>* const banks : {&room.banks, &room.shafts}) {
        for (PlanBank& bank : *banks) {
            bank.west += level;
            bank.east += level;
        }
    }
    for (PlanAction& action : room.actions) {
        action.above += level;
    }
    for (PlanFace& face : room.movedFaces) {
        for (Point& corner : face.corners) {
            corner.y -= level;
        }
    }
    for (PlanDoor& door : room.doors) {
        door.below += level;
    }
    for (PlanEntry& entry : room.entries) {
        entry.below += level;
    }
    for (PlanBoundary& boundary : room.boundaries) {
        boundary.below += level;
    }
    room.floorAt = level;
}

/// High enough for its lamps and for whoever hangs from its ceiling.
void _fitHeight(RoomPlan& room, const RoomModule& module) {
    constexpr float ABOVE = 250, MOST = 9000, CLIMBERS = 1200;
    float top = 0;
    for (const Point& figure : module.figures) {
        top = std::max(top, -figure.y);
        room.isClimbed |= -figure.y > CLIMBERS;
    }
    for (const ModuleGlow& glow : module.glows) {
        top = std::max({top, -glow.from.y, -glow.to.y});
    }
    // A lamp 2200 above the floor asks for 2450. A plan that already has 3000 keeps it, as its own
    // height is the lower bound, which must not exceed MOST.
    room.height = std::clamp(top + ABOVE, room.height, MOST);
}

/// The code has places for its doors alone: what is a way in and no more stays shut.
void _shutSpareDoors(RoomPlan& room, const RoomModule& module) {
    const size_t places = module.states.empty() ? 0 : tableRows(module.states[0].actionTriggers).size();
    size_t count = 0;
    for (size_t state = 1; state <= module.states.size(); state++) {
        const auto actions = std::ranges::count_if(room.actions, [state](const PlanAction& action) {
            return isInState(action.states, static_cast<u8>(state));
        });
        // Actions need places as well, so the state with the most of them counts. With 5 places
        // and 3 actions, the first two doors that lead somewhere stay open and the third is shut.
        count = std::max(count, static_cast<size_t>(actions));
    }
    for (PlanDoor& door : room.doors) {
        if (door.toArea && ++count > places) {
            door.toArea = 0;
        }
    }
}

/// Only a plan without any view gets its views by themselves.
void _checkViews(const RoomPlan& room) {
    const auto check = [&room](u8 view, const std::string& whoever) {
        // A plan with its own view maps is not checked here.
        if (room.viewMaps.empty() && !std::ranges::count(room.views, view, &PlanView::number)) {
            throw std::invalid_argument(room.module + ": " + whoever + " leads to view " +
                                        std::to_string(view) +
                                        ", which its plan doesn't tell. Who tells one view tells all");
        }
    };
    for (const PlanDoor& door : room.doors) {
        if (door.entry) {
            check(door.view, "the door of entry " + std::to_string(door.entry));
        }
    }
    for (const PlanEntry& entry : room.entries) {
        check(entry.view, "entry " + std::to_string(entry.number));
    }
    for (const PlanBoundary& boundary : room.boundaries) {
        check(boundary.left, "a boundary");
        check(boundary.right, "a boundary");
    }
}

// Fills in what a plan leaves out, and the order matters. Everything up to placeCovers works with
// heights above the room's floor; _lift then turns them into the game's, and addWater comes after
// it. The room must have a module, which _begun sees to for the plans it keeps.
RoomPlan _completed(RoomPlan room) {
    const RoomModule& told = *roomModule(room.stage, room.area);
    const float level = room.level != 0 ? room.level : _levelOf(told);
    const RoomModule module = _aboveFloor(told, level);
    // Noted before the steps below can fill these lists, since only what the plan itself tells
    // counts.
    const bool isFurnished = !room.props.empty(), hasDoors = !room.doors.empty();
    if (room.outline.empty()) {
        _fitHeight(room, module);
        if (room.captions.empty()) {
            room.captions = _numberedCaptions();
        }
    }
    addOutline(room, module);
    for (PlanDoor& door : room.doors) {
        // A door without a target asks planBehind, so 0 in a plan doesn't yet mean shut. This
        // comes before _shutSpareDoors, which counts only doors that lead somewhere.
        if (door.entry && !door.toArea) {
            const PlanBehind behind = planBehind(room.stage, room.area, door.entry);
            door.toArea = behind.area;
            door.toEntry = behind.entry;
        }
    }
    if (!hasDoors) {
        _shutSpareDoors(room, module);
    }
    addFinishes(room);
    addLamps(room, module);
    addViews(room, module);
    _checkViews(room);
    if (!isFurnished) {
        addFurniture(room, module);
    }
    placeCovers(room);
    _lift(room, level);
    addWater(room);
    return room;
}

} // namespace

// Asks in order: a way written out in the list, a plan's door that leads back to this very entry,
// then the listed neighbour with the way found by _entryFrom. It reads only begun plans. Asking
// for finished ones would come back here while they are still being made. Entries count from 1.
PlanBehind planBehind(u8 stage, u8 area, u8 entry) {
    const std::span<const Neighbour> neighbours = roomNeighbours(stage, area);
    const Neighbour behind = entry <= neighbours.size() ? neighbours[entry - 1u] : Neighbour();
    if (behind.entry) {
        return {behind.area, behind.entry};
    }
    for (const RoomPlan& other : _begun().all) {
        for (const PlanDoor& back : other.doors) {
            if (other.stage == stage && back.toArea == area && back.toEntry == entry) {
                return {other.area, back.entry};
            }
        }
    }
    if (behind.area) {
        // Counts earlier ways into the same room, so that the second one here is paired with the
        // second one there.
        const auto before = std::ranges::count(neighbours.first(entry - 1u), behind.area, &Neighbour::area);
        return {behind.area, _entryFrom(stage, behind.area, area, static_cast<s32>(before))};
    }
    if (!neighbours.empty()) {
        return {}; // only scenes bring her there
    }
    const RoomModule* const module = roomModule(stage, area);
    const size_t waysIn = module ? module->waysIn.size() : 0;
    // An unlisted room leads to its own next way in, round and round: with three ways, 1 goes to
    // 2, 2 to 3 and 3 to 1.
    return {area, static_cast<u8>(waysIn ? entry % waysIn + 1 : 1)};
}

size_t writtenPlans() {
    return _begun().written;
}

const RoomPlan& roomPlan(size_t number) {
    struct Slot {
        std::once_flag isMade;
        RoomPlan plan;
    };
    // Sized once and never grown, because a once_flag can't be moved and callers hold references
    // into it.
    static std::vector<Slot> slots(_begun().all.size());
    Slot& slot = slots[number];
    // Several cores may ask for the same plan; one makes it and the others wait. If _completed
    // throws, the slot stays open and the next call tries again.
    std::call_once(slot.isMade, [&] { slot.plan = _completed(_begun().all[number]); });
    return slot.plan;
}

const RoomPlan& roomPlanOf(u8 stage, u8 area) {
    const auto isIts = [=](const RoomPlan& room) { return room.stage == stage && room.area == area; };
    const std::vector<RoomPlan>& begun = _begun().all;
    // The room must be one that the code has; otherwise the number would lie past the last slot.
    return roomPlan(static_cast<size_t>(std::ranges::find_if(begun, isIts) - begun.begin()));
}

// Leaves out a written plan for this room and builds a new one at each call, though written plans
// of other rooms still tell where its doors lead.
RoomPlan planByItself(u8 stage, u8 area) {
    return _completed({.stage = stage, .area = area, .module = roomModule(stage, area)->name});
}

const std::vector<RoomPlan>& roomPlans() {
    static const std::vector<RoomPlan> plans = [] {
        std::vector<RoomPlan> all(_begun().all.size());
        // The vector has its full size beforehand, so each core writes only its own element.
        // Numbers are the same as in roomPlan.
        onAllCores(all.size(), [&all](size_t i) { all[i] = roomPlan(i); });
        return all;
    }();
    return plans;
}

u32 planSeed(const RoomPlan& room) {
    return room.stage * 100u + room.area;
}

PlanProp block(float x, float z, float width, float depth, float height, Finish finish, PropStyle style) {
    // The height in style is that of the underside: 100 with a block 400 high puts the middle at y
    // -300, reaching from -100 to -500.
    return _prop(SceneForm::BOX, {x, -style.above - height / 2, z}, {width / 2, height / 2, depth / 2},
                 finish, style);
}

PlanProp pillar(float x, float z, float radius, float height, Finish finish, PropStyle style) {
    return _prop(SceneForm::CYLINDER, {x, -style.above - height / 2, z}, {radius, height / 2, radius}, finish,
                 style);
}

PlanProp globe(float x, float z, float radius, Finish finish, PropStyle style) {
    // A globe never blocks, whatever the style says, and its height is that of the centre, not of
    // the underside.
    style.blocks = false;
    return _prop(SceneForm::BALL, {x, -style.above, z}, {radius, radius, radius}, finish, style);
}

PlanWall planWall(const RoomPlan& room, u32 wall) {
    const size_t corners = room.outline.size();
    const bool isInner = wall >= corners;
    const auto [from, to] = isInner ? room.innerWalls.at(wall - corners)
                                    : std::pair(room.outline[wall], room.outline[(wall + 1) % corners]);
    // The two ends must differ, as the direction is divided by this length.
    const float length = std::hypot(to.x - from.x, to.z - from.z);
    const PlanPoint along = {(to.x - from.x) / length, (to.z - from.z) / length};
    // Outlines may go round either way and still get normals that point inside. For an inner wall
    // the order of its two ends decides: swapping them turns it to face the other side.
    const float side = isInner || _doubleArea(room.outline) > 0 ? 1.0f : -1.0f;
    return {from, along, {along.z * side, -along.x * side}, length};
}

s32 PlanWall::yaw() const {
    const float turn = std::atan2(inward.x, inward.z) / radians(360) * 4096;
    // A full turn is 4096, and the mask brings negative turns into 0 to 4095: a wall facing +x
    // gives 1024, one facing -x gives -1024 and so 3072.
    return static_cast<s32>(std::lround(turn)) & 4095;
}
