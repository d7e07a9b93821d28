/*
 * Finds the sprites that draw parts of a room's picture once more, in front of figures who stand
 * behind them. The scene gives the depth that a view shows at each pixel, standing() gives places
 * for bodies, and both together give a pixel a range of depths where its cover may lie. Pixels
 * whose ranges meet form groups, which are cut into rectangles and put on the sprite page beside
 * the room's own sprites. If some don't fit, the search starts again with coarser depths. key()
 * puts the view, its scene, sprites, bodies and reflections into a text.
 */
#include "discmake/content/rooms/picture_covers.h"

#include "discmake/content/pictures/scenery.h"
#include "discmake/content/rooms/room_fences.h"
#include "discmake/content/rooms/room_ground.h"
#include "discmake/content/rooms/room_module.h"
#include "gameplay/areas/area.h"
#include "rooms/kit/reflection_places.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>
#include <functional>
#include <iterator>
#include <sstream>

namespace {

constexpr size_t PIXELS = SCENERY_WIDTH * SCENERY_HEIGHT;
// No limit yet. It has to exceed the depths in a scene, or std::min in Ranges::add would keep it.
constexpr float FAR = 1e9f;

// --- Who stands where

bool _isNearWall(const RoomPlan& room, PlanPoint at) {
    constexpr float BODY = 280;
    for (u32 number = 0; number != room.outline.size(); number++) {
        const PlanWall wall = planWall(room, number);
        const float along = (at.x - wall.from.x) * wall.along.x + (at.z - wall.from.z) * wall.along.z;
        // The foot of the perpendicular is held to the wall's ends, so a corner counts like a
        // round post: a place 100 past the end and 200 aside is 224 away, which is too near.
        const PlanPoint there = wall.at(std::clamp(along, 0.0f, wall.length));
        if (std::hypot(there.x - at.x, there.z - at.z) < BODY) {
            return true;
        }
    }
    return false;
}

/// Whether the thing stands where somebody would, from feet to head.
bool _isTaken(const SceneSolid& thing, Point feet, float tall) {
    // The offset is turned into the thing's own frame, so a turned box is tested along its own
    // sides, widened by AROUND. As y grows downwards, a thing is in the way if its bottom is below
    // the head and its top more than STEP above the feet; one that is 90 high on the same floor
    // doesn't count.
    constexpr float AROUND = 120, STEP = 100;
    const float sine = std::sin(thing.yaw), cosine = std::cos(thing.yaw);
    const float x = feet.x - thing.middle.x, z = feet.z - thing.middle.z;
    // Other forms use half.x both ways and are tested as a square around their middle.
    const float deep = thing.form == SceneForm::BOX ? thing.half.z : thing.half.x;
    return std::abs(x * cosine - z * sine) < thing.half.x + AROUND &&
           std::abs(z * cosine + x * sine) < deep + AROUND && thing.middle.y + thing.half.y > feet.y - tall &&
           thing.middle.y - thing.half.y < feet.y - STEP;
}

/// Who is there from the beginning, by the plan and by the room's code.
void _addFigures(const RoomPlan& room, std::vector<Point>& feet) {
    const std::vector<Point>& figures = roomModule(room.stage, room.area)->figures;
    feet.insert(feet.end(), figures.begin(), figures.end());
    for (const auto& [key, bytes] : room.tables) {
        // The condition skips tables with other keys. Reading stops at the end mark, or when too
        // few bytes are left for a whole record.
        for (size_t at = 0; key.ends_with("Placements") && at + sizeof(AreaPlacement) <= bytes.size();
             at += sizeof(AreaPlacement)) {
            AreaPlacement placement;
            // Copied, as the bytes of a table needn't be aligned for the struct.
            std::memcpy(&placement, &bytes[at], sizeof placement);
            if (placement.entryId == AREA_ENTRY_END) {
                break;
            }
            feet.push_back({static_cast<float>(placement.x), static_cast<float>(placement.y),
                            static_cast<float>(placement.z)});
        }
    }
}

constexpr float TALL = 1750, HALF_BODY = 260;

// --- What a view's pixels show, and who is seen there

using Pixels = std::vector<u8>; // not 0 for those that are meant

struct PictureRow {
    s32 y, left, right;
    float depth; // of the body there
};

class DepthPicture {
public:
    // The axes are computed from one another, so mAhead, mRight and mDown have to stay declared in
    // this order. y grows downwards, which makes the second cross product point down. A view
    // straight up or down would leave no mRight.
    DepthPicture(const PlanView& view, const Scene& scene)
        : mView(view), mAhead(unit(view.at - view.from)), mRight(unit(cross({0, 1, 0}, mAhead))),
          mDown(cross(mAhead, mRight)) {
        const ViewCamera camera = roomCamera(view);
        mSights.reserve(PIXELS);
        // Row by row, so pixel x, y has the index y * SCENERY_WIDTH + x in both vectors;
        // Ranges::add and _piecesOf count on that.
        for (s32 y = 0; y != SCENERY_HEIGHT; y++) {
            for (s32 x = 0; x != SCENERY_WIDTH; x++) {
                mSights.push_back(scene.sightAt({camera.transform, view.zoom}, x, y));
                depths.push_back(dot(mSights.back().at - view.from, mAhead));
            }
        }
    }

    /// Calls `visit` for each row of pixels that shows somebody upright, who may stand on his head.
    template <typename Visit> void forBody(Point feet, bool isUpsideDown, Visit visit) const {
        // A body that is partly nearer than this, or behind the camera, is left out as a whole.
        // The divisions by depth below need this.
        constexpr float NEAREST = 300;
        // Upside down the head is as far below the feet as it would be above them, which is how a
        // floor reflects it.
        const Point up = {0, isUpsideDown ? TALL : -TALL, 0};
        const Point low = feet - mView.from, high = low + up;
        if (dot(low, mAhead) < NEAREST || dot(high, mAhead) < NEAREST) {
            return;
        }
        const float zoom = static_cast<float>(mView.zoom);
        // Rows from the picture's middle to feet and head: 500 below the axis at a depth of 2000
        // is 50 rows down with a zoom of 200.
        const float ends[] = {dot(low, mDown) / dot(low, mAhead) * zoom,
                              dot(high, mDown) / dot(high, mAhead) * zoom};
        const auto row = [](float down) {
            return std::clamp(static_cast<s32>(std::lround(down)) + SCENERY_HEIGHT / 2, 0, SCENERY_HEIGHT);
        };
        // The last row is excluded and both ends are held to the picture, so a body above or below
        // it gets no rows.
        for (s32 y = row(std::min(ends[0], ends[1])); y < row(std::max(ends[0], ends[1])); y++) {
            const float slope = (static_cast<float>(y - SCENERY_HEIGHT / 2) + 0.5f) / zoom;
            // The point between feet and head that the ray through the middle of this row meets,
            // as a share of `up`. It is held to 0 and 1, since the rounded ends may lie slightly
            // beyond the body.
            const float share =
                (slope * dot(low, mAhead) - dot(low, mDown)) / (dot(up, mDown) - slope * dot(up, mAhead));
            const float depth = dot(low + up * std::clamp(share, 0.0f, 1.0f), mAhead);
            // `up` has no part along mRight, so the sideways offset of the feet holds for the
            // whole body. At a depth of 2600 and a zoom of 200 the half width is 20 pixels.
            const float middle = dot(low, mRight) / depth * zoom, half = HALF_BODY / depth * zoom;
            const auto column = [](float right) {
                return std::clamp(static_cast<s32>(std::lround(right)) + SCENERY_WIDTH / 2, 0, SCENERY_WIDTH);
            };
            visit(PictureRow{y, column(middle - half), column(middle + half), depth});
        }
    }

    template <typename IsMet> Pixels where(IsMet isMet) const {
        Pixels pixels;
        std::ranges::transform(mSights, std::back_inserter(pixels), isMet);
        return pixels;
    }

    // Measured along the view's direction, not as the distance from the camera, so that they
    // compare with PictureRow::depth.
    std::vector<float> depths;

private:
    // Only a reference: the view has to outlive the picture.
    const PlanView& mView;
    const Point mAhead, mRight, mDown;
    std::vector<SceneSight> mSights;
};

/// Of a pixel's cover: behind what it shows, or things that lie there would be covered, too, and before all
/// whom it hides.
struct Ranges {
    float slice; // floors that lead away from the camera need a cover for each
    const std::vector<float>& low;
    std::vector<float> high = std::vector<float>(PIXELS, FAR);
    std::vector<s32> hidden = std::vector<s32>(PIXELS); // how many

    /// But for the pixels that don't hide anybody.
    void add(const PictureRow& row, const Pixels& open) {
        constexpr float THICK = 130, HIDDEN = 150;
        for (s32 x = row.left; x < row.right; x++) {
            const size_t i = static_cast<size_t>(row.y * SCENERY_WIDTH + x);
            // What the pixel shows must be more than HIDDEN nearer than the body: 3000 hides one
            // at 3200, but not one at 3100.
            const bool isHidden = low[i] < row.depth - HIDDEN && !open[i];
            // The cover goes THICK before the body, but may always lie up to a slice behind what
            // is shown. With 3000 shown and a body at 3400 that allows 3270 for a slice of 190,
            // and 3800 for one of 800. It also keeps `high` above `low`, without which _piecesOf
            // wouldn't end.
            const float most = std::max(row.depth - THICK, low[i] + slice);
            // The strictest of the hidden bodies decides.
            high[i] = isHidden ? std::min(high[i], most) : high[i];
            hidden[i] += isHidden;
        }
    }
};

// --- From pixels to rectangles

constexpr s32 CELL = 8, WIDEST = 128;

/// Pixels that are drawn once more at one depth.
struct Piece {
    u16 depth; // as the ordering table counts it
    s32 x, y, width, height;
    // Row by row, the pixels that belong to the piece; _piecesOf fills it in after the cut.
    std::vector<bool> shape = {};
    s32 worth = 0; // how often it hides something

    s32 area() const { return width * height; }
};

/// Runs of used cells, joined to those above them where little is wasted.
template <typename IsIn> std::vector<Piece> _cut(u16 depth, IsIn isIn) {
    // Joining may add up to this many pixels, the area of four cells, to the rectangles.
    constexpr s32 WASTE = 4 * CELL * CELL;
    std::vector<Piece> pieces;
    const auto isUsed = [&isIn](s32 x, s32 y) {
        // Reads the whole cell, so the picture's sides have to be multiples of CELL.
        for (s32 i = 0; i != CELL * CELL; i++) {
            if (isIn(x + i % CELL, y + i / CELL)) {
                return true;
            }
        }
        return false;
    };
    for (s32 y = 0; y < SCENERY_HEIGHT; y += CELL) {
        for (s32 x = 0; x < SCENERY_WIDTH; x += CELL) {
            s32 end = x;
            // A run that reaches WIDEST is cut there and the rest starts another: 200 used pixels
            // become 128 and 72.
            while (end < SCENERY_WIDTH && end - x < WIDEST && isUsed(end, y)) {
                end += CELL;
            }
            if (end == x) {
                continue;
            }
            Piece* best = nullptr;
            s32 least = WASTE + 1;
            for (Piece& above : pieces) {
                const s32 left = std::min(x, above.x), right = std::max(end, above.x + above.width);
                // With 16 by 8 above and a run of 24 from the same x, the joint rectangle has 384
                // pixels and wastes 384 - 128 - 192 = 64.
                const s32 waste = (right - left) * (above.height + CELL) - above.area() - (end - x) * CELL;
                // Only pieces that end right above this row are open. One that has taken a run
                // reaches a row lower, so it can't take a second from the same row.
                if (above.y + above.height == y && right - left <= WIDEST && waste < least) {
                    best = &above;
                    least = waste;
                }
            }
            if (best) {
                const s32 right = std::max(end, best->x + best->width);
                best->x = std::min(x, best->x);
                best->width = right - best->x;
                best->height += CELL;
            } else {
                pieces.push_back({.depth = depth, .x = x, .y = y, .width = end - x, .height = CELL});
            }
            // The loop's own step then goes on at `end`.
            x = end - CELL;
        }
    }
    return pieces;
}

/// As few depths as will do: each takes all pixels that allow it, and lies as near as they allow.
std::vector<Piece> _piecesOf(const Ranges& ranges) {
    constexpr float ENTRY = 64; // of the ordering table
    std::vector<size_t> waiting;
    for (size_t i = 0; i != PIXELS; i++) {
        if (ranges.hidden[i] > 0) {
            waiting.push_back(i);
        }
    }
    // With the smallest limit in front, the rest of those waiting allow at least as much, so one
    // depth up to that limit suits each whose `low` it reaches.
    std::ranges::sort(waiting, {}, [&ranges](size_t i) { return ranges.high[i]; });
    std::vector<u16> groups(PIXELS);
    std::vector<Piece> all;
    // Groups count from 1, as 0 marks pixels without one. The front pixel always joins, since its
    // `low` is under its `high`, so each round shortens the list.
    for (u16 group = 1; !waiting.empty(); group++) {
        const float most = ranges.high[waiting.front()];
        float depth = 0;
        std::erase_if(waiting, [&](size_t i) {
            const bool isIts = ranges.low[i] <= most;
            groups[i] = isIts ? group : groups[i];
            depth = isIts ? std::max(depth, ranges.low[i]) : depth;
            return isIts;
        });
        // Two entries behind the farthest thing shown, if the limit allows. Ranges of 1000 to 1300
        // and 1200 to 1500 share a group: 1200 + 128 is held to 1300, which is stored as 325.
        depth = std::min(depth + 2 * ENTRY, most);
        const auto at = [](s32 x, s32 y) { return static_cast<size_t>(y * SCENERY_WIDTH + x); };
        const auto isIn = [&](s32 x, s32 y) { return groups[at(x, y)] == group; };
        for (Piece& piece : _cut(static_cast<u16>(std::clamp(depth / 4, 0.0f, 65535.0f)), isIn)) {
            for (s32 y = piece.y; y != piece.y + piece.height; y++) {
                for (s32 x = piece.x; x != piece.x + piece.width; x++) {
                    piece.shape.push_back(isIn(x, y));
                    piece.worth += isIn(x, y) ? ranges.hidden[at(x, y)] : 0;
                }
            }
            all.push_back(std::move(piece));
        }
    }
    return all;
}

/// On the page beside what lies there already. Those that find no place are left out.
template <typename Rank>
std::vector<RoomSprite> _place(const RoomPlan& room, const PlanView& view, std::vector<Piece> pieces,
                               std::span<const RoomSprite> own, Rank rank) {
    // The room's own sprites take their places first, so that no cover gets them.
    SpritePage page(room.spritesWidth);
    for (const RoomSprite& sprite : own) {
        page.take(sprite.source);
    }
    // Pieces of equal rank keep the order in which they were found.
    std::ranges::stable_sort(pieces, std::ranges::greater(), rank);
    std::vector<RoomSprite> covers;
    for (Piece& piece : pieces) {
        const RECT pixels = {static_cast<s16>(piece.x), static_cast<s16>(piece.y),
                             static_cast<s16>(piece.width), static_cast<s16>(piece.height)};
        SpriteSource source = spriteSource(room, pixels, piece.depth);
        if (page.place(source)) {
            covers.push_back({.view = view.number,
                              .batch = PICTURE_COVER,
                              .source = source,
                              .x = piece.x,
                              .y = piece.y,
                              .shape = std::move(piece.shape)});
        }
    }
    return covers;
}

} // namespace

// --- Who is reflected is nowhere to be seen but in the glass and on the floor

/// Mirrors stand upright.
struct CoverSearch::Reflections {
    const MirrorPlace* mirror = nullptr; // or none
    bool hasFloor = false;

    // Needs a mirror, as do the methods below that call it. The height is dropped, so the plane is
    // upright.
    Point normal() const {
        return unit({static_cast<float>(mirror->normal.vx), 0, static_cast<float>(mirror->normal.vz)});
    }
    /// Above 0 before the mirror.
    float distance(Point at) const {
        return dot(at - Point{static_cast<float>(mirror->point.vx), 0, static_cast<float>(mirror->point.vz)},
                   normal());
    }
    // Somebody 500 before the plane appears 500 behind it, at the same height.
    Point behind(Point at) const { return at - normal() * (2 * distance(at)); }
    /// The code's plane may lie at a slight angle to the wall.
    bool isGlass(const SceneSight& sight) const {
        constexpr float NEAR = 900, SAME_WAY = 0.95f;
        return std::abs(distance(sight.at)) < NEAR && std::abs(dot(sight.normal, normal())) > SAME_WAY &&
               (sight.pattern == Pattern::CITY || sight.pattern == Pattern::MIRROR);
    }
};

CoverSearch::Reflections CoverSearch::reflectionsIn(const PlanView& view) const {
    const GameLocationKey location = {
        .view = view.number, .roomState = view.state, .area = mRoom.area, .stage = mRoom.stage};
    const RoomReflections* const room = ::reflectionsIn(location);
    if (!room) {
        return {};
    }
    const FloorPlace& floor = room->floor;
    // A roomState of 0 sets no condition; another one has to be that of the view.
    const bool isOtherState = floor.roomState && floor.roomState != view.state;
    return {mirrorAt(location),
            !room->hasMirrorsOnly && !isOtherState && !hasView(floor.hiddenIn, view.number)};
}

const std::vector<Point>& CoverSearch::standing(u8 state) {
    constexpr float STEP = 300;
    // Worked out once for each state; later calls for it, from sprites() or key(), return the same
    // list.
    const auto [found, isNew] = mStanding.try_emplace(state);
    std::vector<Point>& feet = found->second;
    if (!isNew) {
        return feet;
    }
    const RoomPlan room = planInState(mRoom, state);
    const std::vector<PlanProp> things = standingProps(room);
    const auto [west, east] = std::ranges::minmax(room.outline, {}, &PlanPoint::x);
    const auto [south, north] = std::ranges::minmax(room.outline, {}, &PlanPoint::z);
    for (float x = west.x + STEP; x < east.x; x += STEP) {
        for (float z = south.z + STEP; z < north.z; z += STEP) {
            if (!isOnFloor(room, {x, z}) || _isNearWall(room, {x, z})) {
                continue;
            }
            // A place may have several floors above one another, and each is tried. Ground heights
            // count upwards and y downwards, hence the sign.
            for (const float ground : groundLevels(room, {x, z})) {
                const Point at = {x, -ground, z};
                if (std::ranges::none_of(
                        things, [at](const PlanProp& thing) { return _isTaken(thing.solid, at, TALL); })) {
                    feet.push_back(at);
                }
            }
        }
    }
    // Added without the tests for walls and things, since these figures do stand there.
    _addFigures(room, feet);
    return feet;
}

std::vector<RoomSprite> CoverSearch::sprites(const PlanView& view) {
    std::vector<RoomSprite> sprites;
    std::ranges::copy_if(mOwn, std::back_inserter(sprites),
                         [&view](const RoomSprite& sprite) { return sprite.view == view.number; });
    // A filmed room gets no covers, only its own sprites.
    if (mRoom.isFilmed) {
        return sprites;
    }
    const DepthPicture picture(view, mScenes.of(view));
    const Reflections reflections = reflectionsIn(view);
    // Pixels where a reflection is meant to be seen count as open, so they don't cover it. For the
    // bodies themselves none are open.
    const Pixels none(PIXELS), glass = picture.where([&](const SceneSight& sight) {
        return reflections.mirror && reflections.isGlass(sight);
    });
    const Pixels floor = picture.where([this](const SceneSight& sight) {
        constexpr float FLAT = 20;
        return std::abs(sight.at.y + mRoom.floorAt) < FLAT;
    });
    std::vector<RoomSprite> covers;
    for (const float slice : {190.0f, 400.0f, 800.0f}) {
        // Made anew for each slice, so limits and counts of the last attempt don't remain.
        Ranges ranges = {.slice = slice, .low = picture.depths};
        for (const Point feet : standing(view.state)) {
            picture.forBody(feet, false, [&](const PictureRow& row) { ranges.add(row, none); });
            if (reflections.mirror) {
                picture.forBody(reflections.behind(feet), false,
                                [&](const PictureRow& row) { ranges.add(row, glass); });
            }
            if (reflections.hasFloor) {
                picture.forBody(feet, true, [&](const PictureRow& row) { ranges.add(row, floor); });
            }
        }
        const std::vector<Piece> pieces = _piecesOf(ranges);
        covers =
            _place(mRoom, view, pieces, sprites, &Piece::area); // the large ones first leave the fewest gaps
        // Only if some are left out is a coarser slice tried, which tends to give fewer depths and
        // so fewer pieces.
        if (covers.size() == pieces.size()) {
            break;
        }
        // Those that hide the most per pixel go first, in whole numbers: 640 hits on 64 pixels
        // rank as 10. After the last slice this choice stays, though some pieces are missing.
        covers = _place(mRoom, view, pieces, sprites,
                        [](const Piece& piece) { return piece.worth / piece.area(); });
    }
    std::ranges::move(covers, std::back_inserter(sprites));
    return sprites;
}

std::string CoverSearch::key(const PlanView& view) {
    std::ostringstream key;
    // Hexadecimal digits keep each float exact, so even a tiny move changes the key.
    key << std::hexfloat << ' ' << view.zoom << ' ' << mScenes.of(view).fingerprint();
    for (const Point& place : {view.from, view.at}) {
        key << ' ' << place.x << ' ' << place.y << ' ' << place.z;
    }
    for (const RoomSprite& sprite : mOwn) {
        if (sprite.view == view.number) {
            key << ' ' << mScenes.of(view, sprite.batch).fingerprint();
            key << ' ' << sprite.x << ' ' << sprite.y << ' ' << sprite.source.w << ' ' << sprite.source.h;
        }
    }
    u64 hash = mRoom.isFilmed;
    for (const Point feet : standing(view.state)) {
        for (const float place : {feet.x, feet.y, feet.z}) {
            // Works on the bits of the floats, and the order of the places counts, too.
            hash = (hash ^ std::bit_cast<u32>(place)) * 0x100000001B3;
        }
    }
    key << ' ' << hash;
    const Reflections reflections = reflectionsIn(view);
    key << ' ' << reflections.hasFloor;
    if (reflections.mirror) {
        // Only vx and vz, as Reflections doesn't use the heights.
        for (const SVECTOR& part : {reflections.mirror->normal, reflections.mirror->point}) {
            key << ' ' << part.vx << ' ' << part.vz;
        }
    }
    return key.str();
}
