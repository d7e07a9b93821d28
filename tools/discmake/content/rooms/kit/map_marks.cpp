/*
 * Gathers what is to be marked in each room and finds a pixel for every mark on the room's page.
 * roomMarks works in the plan's coordinates; Placer turns these into pixels, going through
 * mapRooms in order, so that marks of later rooms keep clear of those already set. mapMarks does
 * this once and keeps the result. roomMarks must not ask for mapRooms or mapMarks, because
 * map_plan.cpp calls it while the rooms are still being laid out, to learn how large they have to
 * be.
 */
#include "discmake/content/rooms/kit/map_marks.h"

#include "discmake/content/rooms/kit/room_module.h"
#include "gameplay/items/placed_objects.h"
#include "main/memory/stages.h"
#include "main/memory/story_flags.h"
#include "stages/areas.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <functional>
#include <numeric>
#include <optional>

namespace {

// --- What a room has

/// What the room's code marks by itself, at one of the room's ways in.
struct WayMark {
    u16 flag;
    u8 stage, area, entry;
};
// These come on top of the flags from the module or the plan. One flag may stand in several rows,
// as that for water does, and then marks a room in two stages.
constexpr WayMark _gWayMarks[] = {
    {GAME_FLAG_MAP_MARK_POD, STAGE_SHELTER, area::ShelterB1PodAccessTunnel, 3},
    {GAME_FLAG_MAP_MARK_UNDERGROUND_PARKING_CAR, STAGE_SHELTER, area::ShelterB1UndergroundParking, 2},
    {GAME_FLAG_MAP_MARK_B2_CORRIDOR_TUNNEL_PLATFORM, STAGE_VERDANCE, area::VerdanceYrelAccessTunnel, 1},
    {GAME_FLAG_MAP_MARK_WATER, STAGE_SALTREACH_NIGHT, area::SaltreachWaterHole, 3},
    {GAME_FLAG_MAP_MARK_WATER, STAGE_SHELTER, area::ShelterB4WaterSupply, 3},
};

void _addThings(std::vector<RoomMark>& marks, const RoomPlan& room) {
    // Only the high byte tells the sort of thing: 0x0703 & 0xFF00 is 0x700, a box whatever its low
    // byte.
    constexpr u16 KIND = 0xFF00, BOX = 0x700, TELEPHONE = 0x800;
    const AreaObjectRoom* const rooms = gAreaObjectStages[room.stage].rooms;
    // A stage may have no list of rooms, so the pointer is tested before the area indexes it.
    const auto table = room.tables.find(rooms ? tableKey(rooms[room.area].places.list) : std::string_view());
    if (table == room.tables.end()) {
        return;
    }
    std::vector<AreaObjectPlace> places(table->second.size() / sizeof(AreaObjectPlace));
    // Copied instead of cast, since the table is plain bytes and needn't be aligned for the
    // struct. Bytes short of a whole place at the end are left out by the division above.
    std::memcpy(places.data(), table->second.data(), places.size() * sizeof(AreaObjectPlace));
    for (const AreaObjectPlace& place : places) {
        if ((place.kind & KIND) == BOX || (place.kind & KIND) == TELEPHONE) {
            const u8 kind = (place.kind & KIND) == BOX ? MENU_MAP_ICON_BOX : MENU_MAP_ICON_TELEPHONE;
            marks.push_back({kind, 0, {static_cast<float>(place.x), static_cast<float>(place.z)}});
        }
    }
}

/// At the door, or where somebody stands who comes in without one.
std::optional<PlanPoint> _placeOf(const RoomPlan& room, u8 entry, const RoomModule& module) {
    // The plan's doors come first, then its entries without a door, and the spawn point in the
    // code last. Without any of them there is no place, and _addWays leaves the mark out.
    if (const auto door = std::ranges::find(room.doors, entry, &PlanDoor::entry); door != room.doors.end()) {
        return planWall(room, door->wall).at(door->at);
    }
    if (const auto way = std::ranges::find(room.entries, entry, &PlanEntry::number);
        way != room.entries.end()) {
        return way->at;
    }
    // Entries count from 1, so entry 3 is waysIn[2]. Entry 0 must not get here: _addWays starts at
    // 1 for such modules.
    if (module.hasPlaces && entry <= module.waysIn.size()) {
        const ActorSpawnTransform& player = module.waysIn[entry - 1u].player;
        return PlanPoint{static_cast<float>(player.x), static_cast<float>(player.z)};
    }
    return {};
}

void _addWays(std::vector<RoomMark>& marks, const RoomPlan& room) {
    // Without a module the room gets no door marks at all, not even those of _gWayMarks.
    const RoomModule* const module = roomModule(room.stage, room.area);
    if (!module) {
        return;
    }
    const auto add = [&](u8 entry, u16 flag) {
        // A flag of 0 means that the way in is never marked.
        if (const std::optional<PlanPoint> at = _placeOf(room, entry, *module); at && flag) {
            marks.push_back({MAP_MARK_OF_DOOR, flag, *at});
        }
    };
    // Ways in that the code holds by itself have its flags, all others the plan's.
    if (module->hasPlaces) {
        for (u8 entry = 1; entry <= module->waysIn.size(); entry++) {
            add(entry, module->waysIn[entry - 1u].mapFlagId);
        }
    } else {
        for (const PlanDoor& door : room.doors) {
            add(door.entry, door.mapFlagId);
        }
    }
    for (const WayMark& way : _gWayMarks) {
        if (way.stage == room.stage && way.area == room.area) {
            add(way.entry, way.flag);
        }
    }
}

// --- Where there is room for them

struct PlacedRoom {
    // Refers into the vector that mapRooms keeps for good, so it stays valid as long as the
    // program runs.
    const MapRoom& room;
    std::vector<MapPixel> outline;
    MapBox name;

    explicit PlacedRoom(const MapRoom& itsRoom) : room(itsRoom), outline(mapOutline(itsRoom)) {
        name = mapBoxes(room, planSize(mapPlan(room)))[1];
        // The name's box starts at the wall, and y grows downwards. Moving its upper edge down
        // frees all but one pixel of the gap above the letters for marks.
        name.low.y += MAP_NAME_BELOW - 1;
    }
    bool isOnPageOf(const PageMark& mark) const { return room.stage == mark.stage && room.page == mark.page; }
};

class Placer {
    // The cost of a mark that found no place. One such mark lifts the sum for its room to this or
    // more, by which placeMarksOf knows of it.
    static constexpr float NOWHERE = 1e6f;

public:
    // All rooms have to be there before the first mark is set, since isFree looks at the walls and
    // names of rooms whose own turn comes later.
    Placer() : mRooms(mapRooms().begin(), mapRooms().end()) {
        for (const PlacedRoom& room : mRooms) {
            placeMarksOf(room);
        }
    }
    std::vector<PageMark> take() { return std::move(mMarks); }

private:
    /// In whatever order they find the best places.
    void placeMarksOf(const PlacedRoom& placed) {
        std::vector<RoomMark> marks = roomMarks(mapPlan(placed.room));
        const auto isGoal = [](const RoomMark& mark) { return mark.kind == MENU_MAP_ICON_OBJECTIVE; };
        // Goals go to the end, and are copied before the list is cut. Two doors and three goals
        // leave 5 - 3 + 1 = 3 marks to place; without goals nothing is cut.
        const auto goals = std::ranges::stable_partition(marks, std::not_fn(isGoal));
        const std::vector<RoomMark> others(goals.begin(), goals.end());
        marks.resize(marks.size() - others.size() + !others.empty()); // the first stands for all
        std::vector<size_t> order(marks.size());
        // next_permutation goes through every order only when it starts from the sorted one. The
        // tries grow as a factorial: 6 for three marks, 720 for six.
        std::iota(order.begin(), order.end(), 0);
        const size_t before = mMarks.size();
        std::vector<PageMark> best;
        float least = INFINITY;
        do {
            float cost = 0;
            for (const size_t number : order) {
                // Each call adds its mark to mMarks, so the next one in this order keeps clear of
                // it.
                cost += place(marks[number], placed);
            }
            if (best.empty() || cost < least) {
                least = cost;
                best.assign(mMarks.begin() + static_cast<std::ptrdiff_t>(before), mMarks.end());
            }
            // Takes this try's marks away again but keeps those of earlier rooms. The best try has
            // been copied out by then.
            mMarks.resize(before);
        } while (std::ranges::next_permutation(order).found);
        // Only a warning: a mark without a free place still goes into the map, at the pixel it
        // wanted.
        if (least >= NOWHERE) {
            std::fprintf(stderr, "[discmake] the map has no room for the marks in \"%s\", stage %d\n",
                         mapAreaName(placed.room.stage, placed.room.area), placed.room.stage);
        }
        for (const PageMark& mark : best) {
            mMarks.push_back(mark);
            // Starts at 1 because others[0] is the goal that was placed. The rest take over its
            // page and pixel and differ only in the mark.
            for (size_t i = 1; isGoal(mark.mark) && i < others.size(); i++) {
                mMarks.push_back(mark);
                mMarks.back().mark = others[i];
            }
        }
    }

    /// At the best place where its middle lies in the room and it covers neither a mark nor a name. Gives how
    /// bad that is.
    float place(const RoomMark& mark, const PlacedRoom& placed) {
        constexpr float BEYOND = 3; // a pixel over the wall is worse than one away from its place
        const auto [west, east] = std::ranges::minmax(placed.outline, {}, &MapPixel::x);
        const auto [north, south] = std::ranges::minmax(placed.outline, {}, &MapPixel::y);
        const MapRoom& room = placed.room;
        const MapPixel wanted = room.pixel(mark.at);
        PageMark there = {room.stage, room.area, room.page, mark, wanted}, best = there;
        float least = NOWHERE;
        for (there.at.y = std::ceil(north.y); there.at.y <= south.y; there.at.y++) {
            for (there.at.x = std::ceil(west.x); there.at.x <= east.x; there.at.x++) {
                const float away = std::hypot(there.at.x - wanted.x, there.at.y - wanted.y);
                // What is added for crossing a wall is never negative, so the way alone can rule a
                // pixel out before the dearer tests.
                if (away >= least) {
                    continue;
                }
                const float distance = mapDistance(placed.outline, there.at);
                // Distances are negative inside the room. A door's mark, reaching 4, with its
                // middle 1 pixel from the wall sticks out by -1 + 4 = 3 and costs 9 more.
                const float cost = away + BEYOND * std::max(distance + mapMarkReach(mark.kind), 0.0f);
                if (distance < 0 && cost < least && isFree(there, placed)) {
                    least = cost;
                    best = there;
                }
            }
        }
        mMarks.push_back(best);
        return least;
    }

    bool isFree(const PageMark& mark, const PlacedRoom& placed) const {
        const MapBox box = mark.box();
        const bool coversMark = std::ranges::any_of(mMarks, [&](const PageMark& other) {
            return other.stage == mark.stage && other.page == mark.page && box.meets(other.box());
        });
        // Names count for every room of the page, the mark's own included, but walls only for the
        // others. The own room is told by its address, so `placed` must be an element of mRooms.
        return !coversMark && std::ranges::none_of(mRooms, [&](const PlacedRoom& other) {
            return other.isOnPageOf(mark) &&
                   (box.meets(other.name) || (&other != &placed && mapDistance(other.outline, mark.at) <
                                                                       mapMarkReach(mark.mark.kind)));
        });
    }

    std::vector<PlacedRoom> mRooms;
    std::vector<PageMark> mMarks;
};

} // namespace

std::vector<RoomMark> roomMarks(const RoomPlan& room) {
    std::vector<RoomMark> marks;
    _addWays(marks, room);
    _addThings(marks, room);
    for (const MapGoal& goal : mapGoals()) {
        if (goal.stage == room.stage && goal.area == room.area) {
            // All goals of a room get the same point, which is why Placer can let one stand for
            // them.
            marks.push_back({MENU_MAP_ICON_OBJECTIVE, goal.objective, planMiddle(room)});
        }
    }
    return marks;
}

float mapMarkReach(u8 kind) {
    return kind == MAP_MARK_OF_DOOR ? 4 : 6;
}

const std::vector<PageMark>& mapMarks() {
    static const std::vector<PageMark> marks = Placer().take();
    return marks;
}
