#include "discmake/content/rooms/kit/map_plan.h"

#include "discmake/content/pictures/letters.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdio>
#include <iterator>
#include <optional>
#include <ranges>

namespace {

// --- Pages

/// A bit an area.
constexpr u64 _areas(auto... numbers) {
    return (0 | ... | (u64{1} << numbers));
}
constexpr u64 ALL_OTHERS = ~u64{0};

/// The first row that has the area.
struct PageAreas {
    MapPage page;
    u64 areas;
};
constexpr PageAreas _gPages[] = {
    {{1, 2, "Meridane"}, _areas(1, 5, 9, 10, 13, 14, 15, 16, 19)},
    {{1, 1, "Meridane"}, ALL_OTHERS},
    {{2, 1, "The motel"}, _areas(11, 12, 13, 14, 15, 16, 17, 22, 28, 29, 30, 31)},
    {{2, 3, "Around Saltreach"}, _areas(20, 21, 25, 26, 27, 32, 34, 38)},
    {{2, 2, "Saltreach"}, ALL_OTHERS},
    {{3, 1, "The motel"}, _areas(11, 12, 13, 14, 15, 16, 17, 22, 28, 29, 30, 31)},
    {{3, 3, "Around Saltreach"}, _areas(20, 21, 25, 26, 27, 32, 34, 38)},
    {{3, 2, "Saltreach"}, ALL_OTHERS},
    {{4, 1, "Mine"}, _areas(1, 3, 4, 7)},
    {{4, 2, "Gorge and cavern"}, _areas(2, 5, 6, 8)},
    {{4, 4, "Shelter B1"}, _areas(9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 24, 25)},
    {{4, 5, "Shelter B2"}, _areas(22, 26, 27, 28, 29, 30, 31, 32, 33, 34, 35)},
    {{4, 6, "Shelter B3 and B4"}, _areas(39, 40, 41, 42, 43, 44, 45, 46)},
    {{4, 3, "Above the shelter"}, ALL_OTHERS},
    {{5, 1, "Verdance"}, _areas(7, 10, 11, 13, 14, 15, 18, 19, 27, 29, 32)},
    {{5, 2, "The altar"}, _areas(12, 16, 17, 20, 21, 30, 33)},
    {{5, 3, "Shelter 1F and B6"}, ALL_OTHERS},
};

u8 _pageOf(u8 stage, u8 area) {
    return std::ranges::find_if(
               _gPages,
               [=](const PageAreas& row) { return row.page.stage == stage && row.areas >> area & 1; })
        ->page.number;
}

// --- Names

float _width(std::string_view text) {
    return static_cast<float>(drawLetters(FONT_ART_SMALL, text, [](s32, s32) {}) - 1);
}

/// In capitals, without the floor that the page's title tells.
std::vector<std::string> _lines(std::string_view name) {
    constexpr float WIDEST = 46;
    if (name.size() > 3 && name[0] == 'B' && std::isdigit(static_cast<u8>(name[1]))) {
        name.remove_prefix(3);
    }
    std::vector<std::string> lines = {""};
    std::string word;
    for (size_t i = 0; i <= name.size(); i++) {
        if (i != name.size() && name[i] != ' ') {
            word += static_cast<char>(std::toupper(static_cast<u8>(name[i])));
            continue;
        }
        std::string& last = lines.back();
        if (last.empty()) {
            last = word;
        } else if (_width(last + ' ' + word) <= WIDEST) {
            last += ' ' + word;
        } else {
            lines.push_back(word);
        }
        word.clear();
    }
    return lines;
}

// --- Places

constexpr float STEP = 3; // pixels

class Page {
public:
    /// No room is smaller than `smallest` pixels, or fills the page.
    Page(std::span<MapPiece> rooms, float unitsPerPixel, float smallest, size_t first)
        : mRooms(rooms), mFirst(first) {
        for (MapPiece& piece : rooms) {
            constexpr float LARGEST = 110;
            const float size = std::max(piece.size.x, piece.size.z);
            piece.room.scale = static_cast<s16>(
                std::clamp(unitsPerPixel, std::ceil(size / LARGEST), std::ceil(size / smallest)));
        }
    }

    /// False when they don't all fit.
    bool place() {
        while (mPlaced.size() != mRooms.size()) {
            const size_t next = nextRoom();
            const std::optional<MapPixel> at = freePlace(mRooms[next]);
            if (!at) {
                return false;
            }
            mRooms[next].room.at = *at;
            mPlaced.push_back(next);
            std::ranges::copy(mapBoxes(mRooms[next].room, mRooms[next].size), std::back_inserter(mTaken));
        }
        return true;
    }

    float worst() const {
        float worst = 0;
        for (const MapPiece& piece : mRooms) {
            for (const MapDoor& door : piece.doors) {
                const MapPixel here = piece.room.pixel(door.at),
                               there = mRooms[door.to].room.pixel(door.there);
                const float far = std::hypot(here.x - there.x, here.y - there.y);
                worst += far * far;
            }
        }
        return worst;
    }
    void centre() {
        MapBox all = {{1e9f, 1e9f}, {-1e9f, -1e9f}};
        for (const MapPiece& piece : mRooms) {
            for (const MapBox& box : mapBoxes(piece.room, piece.size)) {
                all = {{std::min(all.low.x, box.low.x), std::min(all.low.y, box.low.y)},
                       {std::max(all.high.x, box.high.x), std::max(all.high.y, box.high.y)}};
            }
        }
        for (MapPiece& piece : mRooms) {
            piece.room.at.x += std::round((MAP_CORNER.x + MAP_OTHER_CORNER.x - all.low.x - all.high.x) / 2);
            piece.room.at.y += std::round((MAP_CORNER.y + MAP_OTHER_CORNER.y - all.low.y - all.high.y) / 2);
        }
    }

private:
    bool isPlaced(size_t room) const { return std::ranges::count(mPlaced, room); }

    /// That with the most doors to those that have their places; of these the one with the most doors.
    size_t nextRoom() const {
        if (mPlaced.empty() && mFirst < mRooms.size()) {
            return mFirst;
        }
        size_t best = 0;
        s32 most = -1;
        for (size_t i = 0; i != mRooms.size(); i++) {
            const auto& doors = mRooms[i].doors;
            const auto toPlaced =
                std::ranges::count_if(doors, [this](const MapDoor& door) { return isPlaced(door.to); });
            const s32 worth = static_cast<s32>(toPlaced * 100 + static_cast<s32>(doors.size()));
            if (!isPlaced(i) && worth > most) {
                best = i;
                most = worth;
            }
        }
        return best;
    }

    std::optional<MapPixel> freePlace(const MapPiece& piece) const {
        std::optional<MapPixel> best;
        float least = 1e9f;
        MapRoom room = piece.room;
        for (room.at.y = MAP_CORNER.y; room.at.y < MAP_OTHER_CORNER.y; room.at.y += STEP) {
            for (room.at.x = MAP_CORNER.x; room.at.x < MAP_OTHER_CORNER.x; room.at.x += STEP) {
                const float far = distance(room, piece.doors);
                if (far < least && isFree(room, piece.size)) {
                    least = far;
                    best = room.at;
                }
            }
        }
        return best;
    }

    /// From its doors to those behind them; without any, to the page's middle.
    float distance(const MapRoom& room, std::span<const MapDoor> doors) const {
        float sum = 0.01f * std::hypot(room.at.x, room.at.y);
        for (const MapDoor& door : doors) {
            if (isPlaced(door.to)) {
                const MapPixel here = room.pixel(door.at), there = mRooms[door.to].room.pixel(door.there);
                sum += std::hypot(here.x - there.x, here.y - there.y);
            }
        }
        return sum;
    }

    bool isFree(const MapRoom& room, PlanPoint size) const {
        for (const MapBox& box : mapBoxes(room, size)) {
            if (box.low.x < MAP_CORNER.x || box.low.y < MAP_CORNER.y || box.high.x > MAP_OTHER_CORNER.x ||
                box.high.y > MAP_OTHER_CORNER.y) {
                return false;
            }
            if (std::ranges::any_of(mTaken, [&box](const MapBox& taken) { return box.meets(taken); })) {
                return false;
            }
        }
        return true;
    }

    std::span<MapPiece> mRooms;
    size_t mFirst;
    std::vector<size_t> mPlaced;
    std::vector<MapBox> mTaken;
};

MapPiece _pieceOf(const RoomPlan& plan) {
    PlanPoint low = {1e9f, 1e9f}, high = {-1e9f, -1e9f};
    for (const PlanPoint corner : plan.outline) {
        low = {std::min(low.x, corner.x), std::min(low.z, corner.z)};
        high = {std::max(high.x, corner.x), std::max(high.z, corner.z)};
    }
    return {.room = {.stage = plan.stage,
                     .area = plan.area,
                     .page = _pageOf(plan.stage, plan.area),
                     .middle = {(low.x + high.x) / 2, (low.z + high.z) / 2},
                     .name = _lines(mapAreaName(plan.stage, plan.area))},
            .size = {high.x - low.x, high.z - low.z}};
}

/// Both sides of each door between two rooms of a page.
void _findDoors(std::span<MapPiece> pieces) {
    for (MapPiece& piece : pieces) {
        const RoomPlan& plan = mapPlan(piece.room);
        for (const PlanDoor& door : plan.doors) {
            const auto other = std::ranges::find_if(
                pieces, [&door](const MapPiece& each) { return each.room.area == door.toArea; });
            if (other == pieces.end() || &*other == &piece) {
                continue;
            }
            const RoomPlan& behind = mapPlan(other->room);
            const auto back = std::ranges::find(behind.doors, door.toEntry, &PlanDoor::entry);
            piece.doors.push_back({planWall(plan, door.wall).at(door.at),
                                   static_cast<size_t>(other - pieces.begin()),
                                   back == behind.doors.end() ? other->room.middle
                                                              : planWall(behind, back->wall).at(back->at)});
        }
    }
}

} // namespace

std::span<const MapPage> mapPages() {
    static const std::vector<MapPage> pages = [] {
        std::vector<MapPage> all;
        for (const PageAreas& row : _gPages) {
            all.push_back(row.page);
        }
        return all;
    }();
    return pages;
}

std::array<MapBox, 2> mapBoxes(const MapRoom& room, PlanPoint size) {
    constexpr float WALL = 2;
    const float wide = size.x / 2 / room.scale + WALL, high = size.z / 2 / room.scale + WALL;
    const float top = room.at.y + high;
    return {{{{room.at.x - wide, room.at.y - high}, {room.at.x + wide, top}},
             {{room.at.x - room.nameWidth / 2 - 2, top},
              {room.at.x + room.nameWidth / 2 + 2,
               top + MAP_NAME_BELOW + MAP_NAME_LINE * static_cast<float>(room.name.size())}}}};
}

bool mapLayOut(std::span<MapPiece> rooms) {
    constexpr float LARGEST = 30, LEAST = 2000, LESS = 1.07f;
    for (MapPiece& piece : rooms) {
        piece.room.nameWidth = std::ranges::max(piece.room.name | std::views::transform(_width));
    }
    for (const float smallest : {17.0f, 8.0f}) {
        std::vector<MapPiece> best;
        float least = 1e30f, firstScale = 0;
        for (float scale = LARGEST; scale < LEAST && (!firstScale || scale < 1.5f * firstScale);
             scale *= LESS) {
            for (size_t first = 0; first != rooms.size(); first++) {
                if (Page page(rooms, scale, smallest, first); page.place()) {
                    firstScale = firstScale ? firstScale : scale;
                    if (const float worst = page.worst(); worst < least) {
                        page.centre();
                        least = worst;
                        best.assign(rooms.begin(), rooms.end());
                    }
                }
            }
        }
        if (!best.empty()) {
            std::ranges::copy(best, rooms.begin());
            return true;
        }
    }
    return false;
}

const std::vector<MapRoom>& mapRooms() {
    static const std::vector<MapRoom> rooms = [] {
        std::vector<MapRoom> all;
        for (const MapPage& page : mapPages()) {
            std::vector<MapPiece> pieces;
            for (const RoomPlan& plan : roomPlans()) {
                if (plan.stage == page.stage && _pageOf(plan.stage, plan.area) == page.number &&
                    *mapAreaName(plan.stage, plan.area)) {
                    pieces.push_back(_pieceOf(plan));
                }
            }
            _findDoors(pieces);
            if (mapLayOut(pieces)) {
                std::ranges::transform(pieces, std::back_inserter(all), &MapPiece::room);
            } else {
                std::fprintf(stderr,
                             "[discmake] page %d of stage %d's map has too many rooms and stays empty: give "
                             "some of them to another page, in map_plan.cpp\n",
                             page.number, page.stage);
            }
        }
        return all;
    }();
    return rooms;
}

const RoomPlan& mapPlan(const MapRoom& room) {
    return *std::ranges::find_if(roomPlans(), [&room](const RoomPlan& plan) {
        return plan.stage == room.stage && plan.area == room.area;
    });
}
