/*
 * Arranges the rooms of each map page so that rooms joined by doors lie close together and neither
 * walls nor names overlap. mapRooms collects a page's rooms as pieces, _findDoors links them, and
 * mapLayOut tries scales and starting rooms with Page, then improves the best drafts. Pages are
 * worked on at the same time, each changing only its own pieces. The finished rooms are kept for
 * good, and the marks and outlines turn plan coordinates into pixels through them.
 */
#include "discmake/content/rooms/kit/map_plan.h"

#include "discmake/content/all_cores.h"
#include "discmake/content/pictures/letters.h"
#include "discmake/content/rooms/kit/map_marks.h"

#include "main/memory/stages.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdio>
#include <iterator>
#include <map>
#include <numeric>
#include <optional>
#include <ranges>

namespace {

// --- Pages

/// A bit an area.
constexpr u64 _areas(auto... numbers) {
    // Areas 1 and 3 give 2 | 8 = 10. An area has to be below 64 to have a bit.
    return (0 | ... | (u64{1} << numbers));
}
constexpr u64 ALL_OTHERS = ~u64{0};

/// The first row that has the area.
struct PageAreas {
    MapPage page;
    u64 areas;
};
constexpr u64 MOTEL = _areas(11, 12, 13, 14, 15, 16, 17, 22, 28, 29, 30, 31),
              ROUND_SALTREACH = _areas(20, 21, 25, 26, 27, 32, 34, 38);
// Order matters: a stage's row with ALL_OTHERS must come after its other rows, or they would never
// be reached. It is also the order in which mapPages and mapRooms list things.
constexpr PageAreas _gPages[] = {
    {{1, 2, "The agency"}, _areas(5, 18, 19, 20)},
    {{1, 1, "The tower"}, ALL_OTHERS},
    {{2, 1, "The motel"}, MOTEL},
    {{2, 3, "Around Saltreach"}, ROUND_SALTREACH},
    {{2, 2, "Saltreach"}, ALL_OTHERS},
    {{3, 1, "The motel"}, MOTEL},
    {{3, 3, "Around Saltreach"}, ROUND_SALTREACH},
    {{3, 2, "Saltreach"}, ALL_OTHERS},
    {{4, 1, "The mesa"}, _areas(1, 3, 7)},
    {{4, 2, "The gorge"}, _areas(4, 5, 6)},
    {{4, 3, "The cavern"}, _areas(2, 8)},
    {{4, 5, "Shelter B2"}, _areas(22, 26, 27, 28, 29, 30, 31, 32, 33, 34, 35, 48)},
    {{4, 6, "Shelter B3 and B4"}, _areas(39, 40, 41, 42, 43, 44, 45, 46)},
    {{4, 4, "Shelter B1"}, ALL_OTHERS},
    {{5, 2, "Shelter B6"}, _areas(8, 9, 22, 23, 24, 25)},
    {{5, 3, "Shelter 1F"}, _areas(1, 2, 3, 4, 5, 6, 28)},
    {{5, 1, "Verdance"}, ALL_OTHERS},
};

u8 _pageOf(u8 stage, u8 area) {
    // The row is used without a test for the end, so each stage here needs its row with
    // ALL_OTHERS.
    return std::ranges::find_if(
               _gPages,
               [=](const PageAreas& row) { return row.page.stage == stage && row.areas >> area & 1; })
        ->page.number;
}

// --- Names

float _width(std::string_view text) {
    // Measures by drawing with a callback that paints nothing.
    return static_cast<float>(drawLetters(FONT_ART_SMALL, text, [](s32, s32) {}) - 1);
}

/// In capitals, without the floor that the page's title tells.
std::vector<std::string> _lines(std::string_view name) {
    constexpr float WIDEST = 46;
    // "B2 Corridor" becomes CORRIDOR: the letter, the digit and the character after them go.
    if (name.size() > 3 && name[0] == 'B' && std::isdigit(static_cast<u8>(name[1]))) {
        name.remove_prefix(3);
    }
    std::vector<std::string> lines = {""};
    std::string word;
    // Runs one step past the text, so that the end finishes the last word as a space would.
    for (size_t i = 0; i <= name.size(); i++) {
        if (i != name.size() && name[i] != ' ') {
            word += static_cast<char>(std::toupper(static_cast<u8>(name[i])));
            continue;
        }
        std::string& last = lines.back();
        // The first word goes in however wide it is, and so does one that starts a new line; words
        // are never broken. There is always at least one line, which mapLayOut relies on when it
        // looks for the widest.
        if (last.empty()) {
            last = word;
        } else if (_width(last + ' ' + word) <= WIDEST) {
            last += ' ' + word;
        } else {
            // This may move the strings, so `last` mustn't be used after it.
            lines.push_back(word);
        }
        word.clear();
    }
    return lines;
}

// --- Places

constexpr float STEP = 3; // pixels

float _length(const MapPiece& piece) {
    return std::max(piece.size.x, piece.size.z);
}

float _square(MapPixel a, MapPixel b) {
    return (a.x - b.x) * (a.x - b.x) + (a.y - b.y) * (a.y - b.y);
}

// Works on the caller's pieces themselves: scales and places are written straight into them.
// Whoever wants to keep a result must copy it before the next try.
class Page {
public:
    /// They have their places.
    explicit Page(std::span<MapPiece> rooms) : mRooms(rooms), mPlaced(rooms.size()) {
        // mTaken stays empty here, since putAnew fills it anew each time.
        std::iota(mPlaced.begin(), mPlaced.end(), 0);
    }

    /// No room is smaller than `smallest` pixels.
    Page(std::span<MapPiece> rooms, float unitsPerPixel, float smallest, size_t first)
        : mRooms(rooms), mFirst(first) {
        for (MapPiece& piece : rooms) {
            // Small rooms are drawn larger than the page's scale. With 200 units a pixel a room of
            // 1700 would be 8.5 pixels long; if 17 are asked for, its scale becomes 1700 / 17 =
            // 100. A room with many marks may ask for more by its own `smallest`.
            piece.room.scale = static_cast<s16>(
                std::min(unitsPerPixel, std::ceil(_length(piece) / std::max(smallest, piece.smallest))));
        }
    }

    /// False when they don't all fit.
    bool place() {
        // Rooms are never moved again once placed, so one bad start can fail where another fits.
        // After a failure some pieces have new places and others don't.
        while (mPlaced.size() != mRooms.size()) {
            const size_t next = nextRoom();
            const std::optional<MapPixel> at = freePlace(mRooms[next]);
            if (!at) {
                return false;
            }
            mRooms[next].room.at = *at;
            mPlaced.push_back(next);
            take(mRooms[next]);
        }
        return true;
    }

    /// Takes two out and puts them back where they are nearer to their neighbours, as long as that helps.
    void improve() {
        float least = distances();
        for (bool isBetter = true; isBetter;) {
            isBetter = false;
            for (size_t one = 0; one != mRooms.size(); one++) {
                // Each pair comes up in both orders, because the room that is put back first has
                // the wider choice.
                for (size_t other = 0; other != mRooms.size(); other++) {
                    const MapPixel before[] = {mRooms[one].room.at, mRooms[other].room.at};
                    // Each change must gain more than 1. The sum can't fall below 0, so the loop
                    // is sure to end, and rounding can't keep it going.
                    if (one != other && putAnew(one, other) && distances() < least - 1) {
                        least = distances();
                        isBetter = true;
                    } else {
                        // putAnew may have moved one or both before it failed or proved no better.
                        // Its lists needn't be restored, as the next call makes them anew.
                        mRooms[one].room.at = before[0];
                        mRooms[other].room.at = before[1];
                    }
                }
            }
        }
    }

    /// From door to door, squared.
    float distances() const {
        float sum = 0;
        for (const MapPiece& piece : mRooms) {
            for (const MapDoor& door : piece.doors) {
                // Joined rooms list each other, so most links count twice. That does no harm, as
                // the sums are only compared.
                sum += _square(piece.room.pixel(door.at), mRooms[door.to].room.pixel(door.there));
            }
        }
        return sum;
    }
    void centre() {
        // Starts inside out, so that the first box replaces all four sides.
        MapBox all = {{1e9f, 1e9f}, {-1e9f, -1e9f}};
        for (const MapPiece& piece : mRooms) {
            for (const MapBox& box : mapBoxes(piece.room, piece.size)) {
                all = {{std::min(all.low.x, box.low.x), std::min(all.low.y, box.low.y)},
                       {std::max(all.high.x, box.high.x), std::max(all.high.y, box.high.y)}};
            }
        }
        for (MapPiece& piece : mRooms) {
            // The page's middle less that of all the boxes, names included. If the page's corners
            // add up to 0 and the boxes go from -40 to 60, everything moves by -10. Rounding keeps
            // the places on whole pixels.
            piece.room.at.x += std::round((MAP_CORNER.x + MAP_OTHER_CORNER.x - all.low.x - all.high.x) / 2);
            piece.room.at.y += std::round((MAP_CORNER.y + MAP_OTHER_CORNER.y - all.low.y - all.high.y) / 2);
        }
    }

private:
    bool isPlaced(size_t room) const { return std::ranges::count(mPlaced, room); }

    /// That with the most doors to those that have their places; of these the one with the most doors.
    size_t nextRoom() const {
        // The start is the caller's choice, as mapLayOut tries every room in turn.
        if (mPlaced.empty() && mFirst < mRooms.size()) {
            return mFirst;
        }
        size_t best = 0;
        s32 most = -1;
        for (size_t i = 0; i != mRooms.size(); i++) {
            const auto& doors = mRooms[i].doors;
            const auto toPlaced =
                std::ranges::count_if(doors, [this](const MapDoor& door) { return isPlaced(door.to); });
            // Two doors to placed rooms and three in all are worth 203, one and nine only 109: the
            // total decides only between equals. On a tie the earlier room wins.
            const s32 worth = static_cast<s32>(toPlaced * 100 + static_cast<s32>(doors.size()));
            if (!isPlaced(i) && worth > most) {
                best = i;
                most = worth;
            }
        }
        return best;
    }

    bool putAnew(size_t one, size_t other) {
        // Both rooms must be out before either is put back, or they would block each other's new
        // places.
        mTaken.clear();
        mPlaced.clear();
        for (size_t i = 0; i != mRooms.size(); i++) {
            if (i != one && i != other) {
                mPlaced.push_back(i);
                take(mRooms[i]);
            }
        }
        for (const size_t room : {one, other}) {
            const std::optional<MapPixel> at = freePlace(mRooms[room]);
            if (!at) {
                // `one` may already have moved by now; improve puts it back.
                return false;
            }
            mRooms[room].room.at = *at;
            mPlaced.push_back(room);
            take(mRooms[room]);
        }
        return true;
    }

    void take(const MapPiece& piece) {
        std::ranges::copy(mapBoxes(piece.room, piece.size), std::back_inserter(mTaken));
    }

    /// The free one next to where its doors are nearest to those behind them.
    std::optional<MapPixel> freePlace(const MapPiece& piece) const {
        const MapPixel wanted = wantedPlace(piece);
        std::optional<MapPixel> best;
        float least = INFINITY;
        // A copy, since its place changes with every try while the piece stays as it is.
        MapRoom room = piece.room;
        for (room.at.y = MAP_CORNER.y; room.at.y < MAP_OTHER_CORNER.y; room.at.y += STEP) {
            for (room.at.x = MAP_CORNER.x; room.at.x < MAP_OTHER_CORNER.x; room.at.x += STEP) {
                const float far = _square(room.at, wanted);
                // The distance is compared first because it is cheap, and isFree goes through all
                // boxes taken so far.
                if (far < least && isFree(room, piece.size)) {
                    least = far;
                    best = room.at;
                }
            }
        }
        return best;
    }

    /// The middle of the places that its doors ask for; without any, that of the page.
    MapPixel wantedPlace(const MapPiece& piece) const {
        MapPixel sum = {};
        float doors = 0;
        for (const MapDoor& door : piece.doors) {
            if (isPlaced(door.to)) {
                const MapPixel here = piece.room.pixel(door.at),
                               there = mRooms[door.to].room.pixel(door.there);
                // Where the room would have to be for both doors to meet. With the room at 100,
                // its door at 110 and the other at 90, it asks for 80. Doors to rooms without a
                // place have no say yet.
                sum.x += piece.room.at.x + there.x - here.x;
                sum.y += piece.room.at.y + there.y - here.y;
                doors++;
            }
        }
        return doors ? MapPixel{sum.x / doors, sum.y / doors} : MapPixel{};
    }

    // Both the walls and the name have to lie on the page and clear of all taken boxes. The room's
    // own boxes must not be among those, or it would block itself.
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
    size_t mFirst = 0;
    std::vector<size_t> mPlaced;
    std::vector<MapBox> mTaken;
};

/// For one mark of each kind, side by side.
float _lengthOfMarks(const RoomPlan& plan) {
    const std::vector<RoomMark> marks = roomMarks(plan);
    float length = 0;
    for (u8 kind = 0; kind <= MAP_MARK_OF_DOOR; kind++) {
        // Several marks of one kind count once. A room with boxes, a telephone and a door that may
        // be shut needs 12 + 12 + 8 = 32 pixels.
        length += std::ranges::count(marks, kind, &RoomMark::kind) ? 2 * mapMarkReach(kind) : 0;
    }
    return length;
}

MapPiece _pieceOf(const RoomPlan& plan) {
    float smallest = _lengthOfMarks(plan);
    if (plan.stage == STAGE_SALTREACH || plan.stage == STAGE_SALTREACH_NIGHT) {
        // Both maps are alike.
        const u8 other = plan.stage == STAGE_SALTREACH ? STAGE_SALTREACH_NIGHT : STAGE_SALTREACH;
        // Taking the larger need of day and night keeps a room from being drawn at different sizes
        // on the two maps only because its marks differ.
        smallest = std::max(smallest, _lengthOfMarks(roomPlanOf(other, plan.area)));
    }
    // Doors, scale, place and width of the name are still missing: _findDoors, Page and mapLayOut
    // fill them in.
    return {.room = {.stage = plan.stage,
                     .area = plan.area,
                     .page = _pageOf(plan.stage, plan.area),
                     .middle = planMiddle(plan),
                     .name = _lines(mapAreaName(plan.stage, plan.area))},
            .size = planSize(plan),
            .smallest = smallest};
}

/// Between the rooms of a page. Both know of each, also where only one has it in its plan.
void _findDoors(std::span<MapPiece> pieces) {
    for (MapPiece& piece : pieces) {
        const RoomPlan& plan = mapPlan(piece.room);
        for (const PlanDoor& door : plan.doors) {
            const auto other = std::ranges::find_if(
                pieces, [&door](const MapPiece& each) { return each.room.area == door.toArea; });
            // Doors to other pages, or back into the same room, don't pull on the layout.
            if (other == pieces.end() || &*other == &piece) {
                continue;
            }
            const RoomPlan& behind = mapPlan(other->room);
            // Without a door back, the middle of the room behind stands in for it.
            const auto back = std::ranges::find(behind.doors, door.toEntry, &PlanDoor::entry);
            const PlanPoint here = planWall(plan, door.wall).at(door.at),
                            there = back == behind.doors.end() ? other->room.middle
                                                               : planWall(behind, back->wall).at(back->at);
            const size_t number = static_cast<size_t>(&piece - pieces.data());
            // The room behind may have entered this link already when its turn came. A door is
            // known by its point, so it isn't listed twice.
            if (!std::ranges::count(piece.doors, here, &MapDoor::at)) {
                // Rooms are named by their index, so the pieces mustn't be reordered or removed
                // after this.
                piece.doors.push_back({here, static_cast<size_t>(other - pieces.begin()), there});
            }
            if (!std::ranges::count(other->doors, there, &MapDoor::at)) {
                other->doors.push_back({there, number, here});
            }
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
    constexpr float WALL = 2, BESIDE_NAME = 4;
    // Half the room in pixels, with a margin for the wall: 2000 units at a scale of 50 give 20 + 2
    // to each side. The scale must be set, as it divides.
    const float wide = size.x / 2 / room.scale + WALL, high = size.z / 2 / room.scale + WALL;
    // The lower edge of the walls, where the name's box begins. Its width needs nameWidth, which
    // mapLayOut sets before it makes any Page.
    const float top = room.at.y + high;
    return {{{{room.at.x - wide, room.at.y - high}, {room.at.x + wide, top}},
             {{room.at.x - room.nameWidth / 2 - BESIDE_NAME, top},
              {room.at.x + room.nameWidth / 2 + BESIDE_NAME,
               top + MAP_NAME_BELOW + MAP_NAME_LINE * static_cast<float>(room.name.size())}}}};
}

bool mapLayOut(std::span<MapPiece> rooms) {
    constexpr float LARGEST = 110, LEAST = 2000, LESS = 1.07f; // pixels, and units a pixel
    float scaleOfLargest = 1;
    for (MapPiece& piece : rooms) {
        piece.room.nameWidth = std::ranges::max(piece.room.name | std::views::transform(_width));
        // No room may be longer than LARGEST: one of 11000 units calls for at least 100 a pixel.
        scaleOfLargest = std::max(scaleOfLargest, _length(piece) / LARGEST);
    }
    // The lower limit is used only if nothing fits with the higher one.
    for (const float smallest : {17.0f, 8.0f}) {
        struct Draft {
            float scale;
            std::vector<MapPiece> rooms;
        };
        // By their distances in units: a smaller picture isn't a better one.
        std::multimap<float, Draft> drafts;
        float firstScale = 0;
        // Goes on for a while after the first scale that fits, since a little more space can bring
        // rooms nearer to their neighbours. 1.07 to the sixth is just over 1.5, so that makes six
        // scales at most.
        for (float scale = scaleOfLargest; scale < LEAST && (!firstScale || scale < 1.5f * firstScale);
             scale *= LESS) {
            for (size_t first = 0; first != rooms.size(); first++) {
                if (Page page(rooms, scale, smallest, first); page.place()) {
                    firstScale = firstScale ? firstScale : scale;
                    // The draft needs its own copy, because the next try writes over the same
                    // pieces.
                    drafts.emplace(page.distances() * scale, Draft{scale, {rooms.begin(), rooms.end()}});
                }
            }
        }
        constexpr size_t WORTH_WORK = 6;
        float least = INFINITY;
        // Sorted by distance, so these are the most promising. Only they are improved, as that
        // goes through all pairs of rooms again and again.
        for (auto& [distances, draft] : drafts | std::views::take(WORTH_WORK)) {
            Page page(draft.rooms);
            page.improve();
            // Compared again after improving, since a draft that began worse may end up better.
            if (const float now = page.distances() * draft.scale; now < least) {
                least = now;
                // Moves all rooms alike, so the distances just compared still hold.
                page.centre();
                std::ranges::copy(draft.rooms, rooms.begin());
            }
        }
        if (!drafts.empty()) {
            return true;
        }
    }
    return false;
}

const std::vector<MapRoom>& mapRooms() {
    static const std::vector<MapRoom> rooms = [] {
        const std::span<const MapPage> pages = mapPages();
        std::vector<std::vector<MapPiece>> piecesOf(pages.size());
        // Has the plans made here, before the workers start and all ask for them.
        roomPlans();
        onAllCores(pages.size(), [&](size_t number) {
            const MapPage& page = pages[number];
            std::vector<MapPiece>& pieces = piecesOf[number];
            for (const RoomPlan& plan : roomPlans()) {
                // Areas without a name are left off the map.
                if (plan.stage == page.stage && _pageOf(plan.stage, plan.area) == page.number &&
                    *mapAreaName(plan.stage, plan.area)) {
                    pieces.push_back(_pieceOf(plan));
                }
            }
            _findDoors(pieces);
            if (!mapLayOut(pieces)) {
                std::fprintf(stderr,
                             "[discmake] page %d of stage %d's map has too many rooms and stays empty: give "
                             "some of them to another page, in map_plan.cpp\n",
                             page.number, page.stage);
                // The page's rooms are dropped rather than drawn over each other; other pages
                // aren't affected.
                pieces.clear();
            }
        });
        std::vector<MapRoom> all;
        // Joined in the order of the pages, whichever was finished first.
        for (const MapPiece& piece : piecesOf | std::views::join) {
            all.push_back(piece.room);
        }
        return all;
    }();
    return rooms;
}

const RoomPlan& mapPlan(const MapRoom& room) {
    // There is no test for the end: the room's stage and area must be those of a plan.
    return *std::ranges::find_if(roomPlans(), [&room](const RoomPlan& plan) {
        return plan.stage == room.stage && plan.area == room.area;
    });
}

std::vector<MapPixel> mapOutline(const MapRoom& room) {
    std::vector<MapPixel> outline;
    std::ranges::transform(mapPlan(room).outline, std::back_inserter(outline),
                           [&room](PlanPoint corner) { return room.pixel(corner); });
    return outline;
}

float mapDistance(std::span<const MapPixel> outline, MapPixel at) {
    float least = 1e9f;
    bool isInside = false;
    for (size_t i = 0; i != outline.size(); i++) {
        // The last corner is joined to the first again, so the outline needn't repeat it.
        const MapPixel a = outline[i], b = outline[(i + 1) % outline.size()];
        const float x = b.x - a.x, y = b.y - a.y;
        // The nearest point of the wall, as a share of its length. From 0, 0 to 10, 0 the point 3,
        // -4 has the share 0.3 and the distance 4. Neighbouring corners must differ, or this
        // divides by 0.
        const float share = std::clamp(((at.x - a.x) * x + (at.y - a.y) * y) / (x * x + y * y), 0.0f, 1.0f);
        least = std::min(least, std::hypot(at.x - a.x - share * x, at.y - a.y - share * y));
        // Counts the walls that a line to the east crosses; an odd number means inside. Comparing
        // with > on both ends counts a corner between two walls once, and leaves out level walls,
        // for which y would be 0.
        if ((a.y > at.y) != (b.y > at.y) && at.x < a.x + (at.y - a.y) / y * x) {
            isInside = !isInside;
        }
    }
    return isInside ? -least : least;
}

PlanPoint planMiddle(const RoomPlan& room) {
    const auto [west, east] = std::ranges::minmax(room.outline, {}, &PlanPoint::x);
    const auto [south, north] = std::ranges::minmax(room.outline, {}, &PlanPoint::z);
    // The middle of the surrounding rectangle, which in an L-shaped room may lie outside the
    // walls. The outline must have corners.
    return {(west.x + east.x) / 2, (south.z + north.z) / 2};
}

PlanPoint planSize(const RoomPlan& room) {
    const auto [west, east] = std::ranges::minmax(room.outline, {}, &PlanPoint::x);
    const auto [south, north] = std::ranges::minmax(room.outline, {}, &PlanPoint::z);
    // Measures the same rectangle as planMiddle, so that half of it to each side covers the room.
    return {east.x - west.x, north.z - south.z};
}
