#include "discmake/content/rooms/kit/views/cover_maker.h"

#include "cover_code.h"
#include "discmake/content/pictures/lake.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/ground/room_fences.h"
#include "discmake/content/rooms/kit/ground/room_ground.h"
#include "discmake/content/rooms/kit/room_module.h"
#include "gameplay/areas/area.h"
#include "rooms/kit/reflections/reflection_places.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>
#include <functional>
#include <iterator>
#include <sstream>

namespace {

constexpr size_t PIXELS = SCENERY_WIDTH * SCENERY_HEIGHT;
constexpr float FAR = 1e9f;

// --- Who stands where

bool _isNearWall(const RoomPlan& room, PlanPoint at) {
    constexpr float BODY = 280;
    for (u32 number = 0; number != room.outline.size(); number++) {
        const PlanWall wall = planWall(room, number);
        const float along = (at.x - wall.from.x) * wall.along.x + (at.z - wall.from.z) * wall.along.z;
        const PlanPoint there = wall.at(std::clamp(along, 0.0f, wall.length));
        if (std::hypot(there.x - at.x, there.z - at.z) < BODY) {
            return true;
        }
    }
    return false;
}

/// Whether the thing stands where somebody would, from feet to head.
bool _isTaken(const SceneSolid& thing, Point feet, float tall) {
    constexpr float AROUND = 120, STEP = 100;
    const float sine = std::sin(thing.yaw), cosine = std::cos(thing.yaw);
    const float x = feet.x - thing.middle.x, z = feet.z - thing.middle.z;
    const float deep = thing.form == SceneForm::BOX ? thing.half.z : thing.half.x;
    return std::abs(x * cosine - z * sine) < thing.half.x + AROUND &&
           std::abs(z * cosine + x * sine) < deep + AROUND && thing.middle.y + thing.half.y > feet.y - tall &&
           thing.middle.y - thing.half.y < feet.y - STEP;
}

/// Who is there from the beginning, by the plan and by the room's code. Each counts as much as some places
/// where somebody may come: he will surely be seen.
void _addFigures(const RoomPlan& room, std::vector<Point>& feet) {
    constexpr size_t TIMES = 8;
    const auto add = [&feet](const AreaPlacement& placement) {
        if (standsUpright(placement)) {
            feet.insert(feet.end(), TIMES,
                        Point{static_cast<float>(placement.x), static_cast<float>(placement.y),
                              static_cast<float>(placement.z)});
        }
    };
    std::ranges::for_each(placementsInCode(room.stage, room.area), add);
    for (const auto& [key, bytes] : room.tables) {
        for (size_t at = 0; key.ends_with("Placements") && at + sizeof(AreaPlacement) <= bytes.size();
             at += sizeof(AreaPlacement)) {
            AreaPlacement placement;
            std::memcpy(&placement, &bytes[at], sizeof placement);
            if (placement.entryId == AREA_ENTRY_END) {
                break;
            }
            add(placement);
        }
    }
}

constexpr float TALL = 1750;

/// What is drawn of somebody, as an upright piece through his middle.
struct BodyPart {
    float from, to; // heights above his feet
    float left, right;
};
constexpr float HALF_TRUNK = 260, SHADOW = 510; // from their middle

// --- What a view's pixels show, and who is seen there

using Pixels = std::vector<u8>; // not 0 for those that are meant

struct PictureRow {
    s32 y, left, right;
    float depth;       // of the body there
    float thick = 130; // its nearest part is so much nearer
};

class DepthPicture {
public:
    DepthPicture(const PlanView& view, const Scene& scene)
        : mView(view), mScene(scene), mAhead(unit(view.at - view.from)),
          mRight(unit(cross({0, 1, 0}, mAhead))), mDown(cross(mAhead, mRight)) {
        const ViewCamera camera = roomCamera(view);
        mSights.reserve(PIXELS);
        for (s32 y = 0; y != SCENERY_HEIGHT; y++) {
            for (s32 x = 0; x != SCENERY_WIDTH; x++) {
                mSights.push_back(scene.sightAt({camera.transform, view.zoom}, x, y));
                depths.push_back(dot(mSights.back().at - view.from, mAhead));
            }
        }
    }

    /// Calls `visit` for each row of pixels that shows somebody upright, who may stand on his head.
    template <typename Visit> void forBody(Point feet, bool isUpsideDown, Visit visit) const {
        forPart(feet, isUpsideDown ? 1.0f : -1.0f, {0, TALL, HALF_TRUNK, HALF_TRUNK}, visit);
    }

    /// As forBody(), for his arms, which reach `length` to each side, but not into a wall.
    template <typename Visit> void forArms(Point feet, bool isUpsideDown, float length, Visit visit) const {
        constexpr float FROM = 700, TO = 1500, STEP = 100; // whoever goes on all fours is as high
        const float up = isUpsideDown ? 1.0f : -1.0f;
        const Point chest = feet + Point{0, (FROM + TO) / 2 * up, 0};
        const auto reach = [&](float side) {
            float far = length;
            while (far > HALF_TRUNK && !mScene.isOpen(chest, chest + mRight * (side * far))) {
                far -= STEP;
            }
            return far;
        };
        forPart(feet, up, {FROM, TO, reach(-1), reach(1)}, visit);
    }

    /// As forBody(), for a part of somebody who isn't upright.
    template <typename Visit> void forBall(const BodyBall& ball, Visit visit) const {
        const Point way = ball.middle - mView.from;
        const float depth = dot(way, mAhead);
        if (depth < NEAREST + ball.radius) {
            return;
        }
        const float scale = static_cast<float>(mView.zoom) / depth, reach = ball.radius * scale;
        const float across = dot(way, mRight) * scale, down = dot(way, mDown) * scale;
        for (s32 y = row(down - reach); y < row(down + reach); y++) {
            const float high = static_cast<float>(y - SCENERY_HEIGHT / 2) + 0.5f - down;
            const float wide = std::sqrt(std::max(reach * reach - high * high, 0.0f));
            visit(PictureRow{y, column(across - wide), column(across + wide), depth, ball.radius});
        }
    }

    /// As forBody(), for the shadow round his feet, which is flat and lies at their depth: where something
    /// hides the ground, or where there is none.
    template <typename Visit> void forShadow(Point feet, Visit visit) const {
        constexpr float RISE = 60; // what lies on the ground is darkened as the ground is
        const Point way = feet - mView.from;
        const float depth = dot(way, mAhead);
        if (depth < NEAREST + 2 * SHADOW) {
            return;
        }
        s32 left = SCENERY_WIDTH, top = SCENERY_HEIGHT, right = 0, bottom = 0;
        for (const Point corner : {Point{-SHADOW, 0, -SHADOW}, Point{-SHADOW, 0, SHADOW},
                                   Point{SHADOW, 0, -SHADOW}, Point{SHADOW, 0, SHADOW}}) {
            const Point at = way + corner;
            const float scale = static_cast<float>(mView.zoom) / dot(at, mAhead);
            left = std::min(left, column(dot(at, mRight) * scale));
            right = std::max(right, column(dot(at, mRight) * scale));
            top = std::min(top, row(dot(at, mDown) * scale));
            bottom = std::max(bottom, row(dot(at, mDown) * scale));
        }
        for (s32 y = top; y < bottom; y++) {
            for (s32 x = left; x < right; x++) {
                const SceneSight& seen = mSights[static_cast<size_t>(y * SCENERY_WIDTH + x)];
                const Point sight = seen.at - mView.from;
                const float share = way.y / sight.y; // of the way to what is seen, where the ground would be
                const bool isGround = std::abs(way.y - sight.y) < RISE && std::abs(seen.normal.y) > 0.5f;
                if (!isGround && std::hypot(sight.x * share - way.x, sight.z * share - way.z) < SHADOW) {
                    visit(PictureRow{y, x, x + 1, depth});
                }
            }
        }
    }

    template <typename IsMet> Pixels where(IsMet isMet) const {
        Pixels pixels;
        std::ranges::transform(mSights, std::back_inserter(pixels), isMet);
        return pixels;
    }

    std::vector<float> depths;

private:
    static constexpr float NEAREST = 300;

    static s32 column(float right) {
        return std::clamp(static_cast<s32>(std::lround(right)) + SCENERY_WIDTH / 2, 0, SCENERY_WIDTH);
    }

    static s32 row(float down) {
        return std::clamp(static_cast<s32>(std::lround(down)) + SCENERY_HEIGHT / 2, 0, SCENERY_HEIGHT);
    }

    /// `up` is 1 or -1: down is positive.
    template <typename Visit> void forPart(Point feet, float up, const BodyPart& part, Visit visit) const {
        const Point tall = {0, (part.to - part.from) * up, 0};
        const Point low = feet + Point{0, part.from * up, 0} - mView.from, high = low + tall;
        if (dot(low, mAhead) < NEAREST || dot(high, mAhead) < NEAREST) {
            return;
        }
        const float zoom = static_cast<float>(mView.zoom);
        const float ends[] = {dot(low, mDown) / dot(low, mAhead) * zoom,
                              dot(high, mDown) / dot(high, mAhead) * zoom};
        for (s32 y = row(std::min(ends[0], ends[1])); y < row(std::max(ends[0], ends[1])); y++) {
            const float slope = (static_cast<float>(y - SCENERY_HEIGHT / 2) + 0.5f) / zoom;
            const float share =
                (slope * dot(low, mAhead) - dot(low, mDown)) / (dot(tall, mDown) - slope * dot(tall, mAhead));
            const float depth = dot(low + tall * std::clamp(share, 0.0f, 1.0f), mAhead);
            const auto at = [&](float right) { return column((dot(low, mRight) + right) / depth * zoom); };
            visit(PictureRow{y, at(-part.left), at(part.right), depth});
        }
    }

    const PlanView& mView;
    const Scene& mScene;
    const Point mAhead, mRight, mDown;
    std::vector<SceneSight> mSights;
};

/// Of a pixel's cover: behind what it shows, or things that lie there would be covered, too, and before all
/// whom it hides.
struct Ranges {
    float slice; // floors that lead away from the camera need a cover for each
    const std::vector<float>& low;
    bool areFar = false; // as far away as they may be, in place of as near
    std::vector<float> high = std::vector<float>(PIXELS, FAR);
    std::vector<s32> hidden = std::vector<s32>(PIXELS); // how many

    /// But for the pixels that don't hide anybody.
    void add(const PictureRow& row, const Pixels& open) {
        constexpr float BEFORE_IT = 20;
        for (s32 x = row.left; x < row.right; x++) {
            const size_t i = static_cast<size_t>(row.y * SCENERY_WIDTH + x);
            const bool isHidden = low[i] < row.depth - row.thick - BEFORE_IT && !open[i];
            const float most = std::max(row.depth - row.thick, low[i] + slice);
            high[i] = isHidden ? std::min(high[i], most) : high[i];
            hidden[i] += isHidden;
        }
    }

    /// Of a shadow, which has no thickness.
    void addFlat(const PictureRow& row) {
        constexpr float NEARER = 70; // an entry of the ordering table
        for (s32 x = row.left; x < row.right; x++) {
            const size_t i = static_cast<size_t>(row.y * SCENERY_WIDTH + x);
            const bool isHidden = low[i] < row.depth - NEARER;
            high[i] = isHidden ? std::min(high[i], row.depth - NEARER) : high[i];
            hidden[i] += isHidden;
        }
    }

    /// What other covers hide, which lie there.
    void leaveOut(const std::vector<float>& covers) {
        for (size_t i = 0; i != PIXELS; i++) {
            hidden[i] = covers[i] <= high[i] ? 0 : hidden[i];
        }
    }
};

// --- From pixels to rectangles

constexpr s32 CELL = 8, WIDEST = 128;

/// Pixels that are drawn once more at one depth.
struct Piece {
    u16 depth; // as the ordering table counts it
    s32 x, y, width, height;
    std::vector<bool> shape = {};
    s32 worth = 0; // how often it hides something

    s32 area() const { return width * height; }
};

/// Runs of used cells, joined to those above them where no more than so many cells are wasted.
template <typename IsIn> std::vector<Piece> _cut(u16 depth, s32 mostWaste, IsIn isIn) {
    std::vector<Piece> pieces;
    const auto isUsed = [&isIn](s32 x, s32 y) {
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
            while (end < SCENERY_WIDTH && end - x < WIDEST && isUsed(end, y)) {
                end += CELL;
            }
            if (end == x) {
                continue;
            }
            Piece* best = nullptr;
            s32 least = mostWaste * CELL * CELL + 1;
            for (Piece& above : pieces) {
                const s32 left = std::min(x, above.x), right = std::max(end, above.x + above.width);
                const s32 waste = (right - left) * (above.height + CELL) - above.area() - (end - x) * CELL;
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
            x = end - CELL;
        }
    }
    return pieces;
}

/// As few depths as will do: each takes all pixels that allow it, and lies as near as they allow.
std::vector<Piece> _piecesOf(const Ranges& ranges, s32 mostWaste) {
    constexpr float ENTRY = 64; // of the ordering table
    std::vector<size_t> waiting;
    for (size_t i = 0; i != PIXELS; i++) {
        if (ranges.hidden[i] > 0) {
            waiting.push_back(i);
        }
    }
    std::ranges::sort(waiting, {}, [&ranges](size_t i) { return ranges.high[i]; });
    std::vector<u16> groups(PIXELS);
    std::vector<Piece> all;
    for (u16 group = 1; !waiting.empty(); group++) {
        const float most = ranges.high[waiting.front()];
        float depth = 0;
        std::erase_if(waiting, [&](size_t i) {
            const bool isIts = ranges.low[i] <= most;
            groups[i] = isIts ? group : groups[i];
            depth = isIts ? std::max(depth, ranges.low[i]) : depth;
            return isIts;
        });
        depth = ranges.areFar ? most : std::min(depth + 2 * ENTRY, most);
        const auto at = [](s32 x, s32 y) { return static_cast<size_t>(y * SCENERY_WIDTH + x); };
        const auto isIn = [&](s32 x, s32 y) { return groups[at(x, y)] == group; };
        for (Piece& piece : _cut(static_cast<u16>(std::clamp(depth / 4, 0.0f, 65535.0f)), mostWaste, isIn)) {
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

/// A view's page, with all that has found its place there.
class CoverPage {
public:
    CoverPage(const RoomPlan& room, u8 view, std::span<const RoomSprite> own)
        : mRoom(&room), mView(view), mPage(room.spritesWidth) {
        for (const RoomSprite& sprite : own) {
            mPage.take(sprite.source);
            if (sprite.batch == 0) {
                hide(sprite);
            }
        }
    }

    /// All of it, or nothing; if it is the last try, as much as there is room for. False for nothing.
    bool add(const Ranges& ranges, bool isLastTry) {
        std::vector<Piece> pieces;
        for (const s32 mostWaste : {4, 1, 0}) { // more pieces take less room
            pieces = _piecesOf(ranges, mostWaste);
            CoverPage page = *this;
            if (page.place(pieces, &Piece::area)) { // the large ones first leave the fewest gaps
                *this = std::move(page);
                return true;
            }
        }
        if (isLastTry) {
            place(pieces, [](const Piece& piece) { return piece.worth / piece.area(); });
        }
        return isLastTry;
    }

    std::vector<RoomSprite> covers;
    std::vector<float> depths = std::vector<float>(PIXELS, FAR); // of each pixel's cover

private:
    static constexpr size_t MOST = 352; // beside the room's own sprites, which have numbers, too

    /// Those that find no place are left out. True when there are none.
    template <typename Rank> bool place(std::vector<Piece> pieces, Rank rank) {
        std::ranges::stable_sort(pieces, std::ranges::greater(), rank);
        bool isWhole = true;
        for (Piece& piece : pieces) {
            const RECT pixels = {static_cast<s16>(piece.x), static_cast<s16>(piece.y),
                                 static_cast<s16>(piece.width), static_cast<s16>(piece.height)};
            SpriteSource source = spriteSource(*mRoom, pixels, piece.depth);
            if (covers.size() < MOST && mPage.place(source)) {
                covers.push_back({.view = mView,
                                  .batch = PICTURE_COVER,
                                  .source = source,
                                  .x = piece.x,
                                  .y = piece.y,
                                  .shape = std::move(piece.shape)});
                hide(covers.back());
            } else {
                isWhole = false;
            }
        }
        return isWhole;
    }

    void hide(const RoomSprite& cover) {
        for (size_t i = 0; i != cover.shape.size(); i++) {
            const s32 at = static_cast<s32>(i), x = cover.x + at % cover.source.w,
                      y = cover.y + at / cover.source.w;
            float& depth = depths[static_cast<size_t>(y * SCENERY_WIDTH + x)];
            depth = cover.shape[i] ? std::min(depth, static_cast<float>(cover.source.depth) * 4) : depth;
        }
    }

    const RoomPlan* mRoom;
    u8 mView;
    SpritePage mPage;
};

} // namespace

// --- Who is reflected is nowhere to be seen but in the glass and on the floor

/// Mirrors stand upright.
struct CoverSearch::Reflections {
    const MirrorPlace* mirror = nullptr; // or none
    bool hasFloor = false;

    Point normal() const {
        return unit({static_cast<float>(mirror->normal.vx), 0, static_cast<float>(mirror->normal.vz)});
    }
    /// Above 0 before the mirror.
    float distance(Point at) const {
        return dot(at - Point{static_cast<float>(mirror->point.vx), 0, static_cast<float>(mirror->point.vz)},
                   normal());
    }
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
    const bool isOtherState = floor.roomState && floor.roomState != view.state;
    return {mirrorAt(location),
            !room->hasMirrorsOnly && !isOtherState && !hasView(floor.hiddenIn, view.number)};
}

const std::vector<Point>& CoverSearch::standing(u8 state) {
    constexpr float STEP = 300;
    const std::lock_guard lock(mMutex);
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
            for (const float ground : groundLevels(room, {x, z})) {
                const Point at = {x, -ground, z};
                if (std::ranges::none_of(
                        things, [at](const PlanProp& thing) { return _isTaken(thing.solid, at, TALL); })) {
                    feet.push_back(at);
                }
            }
        }
    }
    _addFigures(room, feet);
    return feet;
}

std::vector<RoomSprite> CoverSearch::sprites(const PlanView& view) {
    std::vector<RoomSprite> sprites;
    std::ranges::copy_if(mOwn, std::back_inserter(sprites),
                         [&view](const RoomSprite& sprite) { return sprite.view == view.number; });
    if (mRoom.isFilmed) {
        return sprites;
    }
    const DepthPicture picture(view, mScenes.of(view));
    const Reflections reflections = reflectionsIn(view);
    const Pixels none(PIXELS), glass = picture.where([&](const SceneSight&sight) {
        return reflections.mirror && reflections.isGlass(sight);
    });
    const Pixels floor = picture.where([this](const SceneSight& sight) {
        constexpr float FLAT = 20;
        return std::abs(sight.at.y + mRoom.floorAt) < FLAT;
    });
    const auto forAll = [&](auto visit) {
        for (const Point feet : standing(view.state)) {
            visit(feet, false, none);
            if (reflections.mirror) {
                visit(reflections.behind(feet), false, glass);
            }
            if (reflections.hasFloor) {
                visit(feet, true, floor);
            }
        }
    };
    // One sees into water, and through panes that show it.
    const Pixels water = picture.where([this](const SceneSight& sight) {
        return sight.pattern == Pattern::WATER || sight.pattern == PATTERN_LAKE ||
               (mRoom.water.height != 0 && sight.at.y > 1 - mRoom.water.height - mRoom.floorAt);
    });
    // Where the page has no room for all, steps in depth are coarser, and arms are shorter.
    constexpr float FINEST = 190, COARSEST = 800, SHORTEST = 560;
    CoverPage page(mRoom, view.number, sprites);
    Ranges others = {.slice = FINEST, .low = picture.depths, .areFar = true};
    for (const BodyBall& body : mOthers) {
        picture.forBall(body, [&](const PictureRow& row) { others.add(row, water); });
    }
    others.leaveOut(page.depths);
    page.add(others, true);
    for (const float slice : {FINEST, 400.0f, COARSEST}) {
        Ranges bodies = {.slice = slice, .low = picture.depths};
        forAll([&](Point feet, bool isUpsideDown, const Pixels& open) {
            picture.forBody(feet, isUpsideDown, [&](const PictureRow& row) { bodies.add(row, open); });
        });
        bodies.leaveOut(page.depths);
        if (page.add(bodies, slice == COARSEST)) {
            break;
        }
    }
    for (const float length : {850.0f, SHORTEST}) {
        Ranges edges = {.slice = FINEST, .low = picture.depths, .areFar = true};
        forAll([&](Point feet, bool isUpsideDown, const Pixels& open) {
            picture.forArms(feet, isUpsideDown, length, [&](const PictureRow& row) { edges.add(row, open); });
        });
        for (const Point feet : standing(view.state)) {
            picture.forShadow(feet, [&](const PictureRow& row) { edges.addFlat(row); });
        }
        edges.leaveOut(page.depths);
        if (page.add(edges, length == SHORTEST)) {
            break;
        }
    }
    std::ranges::move(page.covers, std::back_inserter(sprites));
    return sprites;
}

std::string CoverSearch::key(const PlanView& view) {
    std::ostringstream key;
    key << COVER_CODE << ' ' << cameraKey(view) << ' ' << mScenes.of(view).fingerprint() << ' '
        << mRoom.spritesAt.x << ' ' << mRoom.spritesAt.y << ' ' << mRoom.spritesWidth << ' ' << mRoom.floorAt;
    for (const RoomSprite& sprite : mOwn) {
        if (sprite.view == view.number) {
            key << ' ' << mScenes.of(view, sprite.batch).fingerprint();
            key << ' ' << sprite.x << ' ' << sprite.y << ' ' << sprite.source.w << ' ' << sprite.source.h
                << ' ' << std::hash<std::vector<bool>>()(sprite.shape);
        }
    }
    u64 hash = mRoom.isFilmed;
    for (const Point feet : standing(view.state)) {
        for (const float place : {feet.x, feet.y, feet.z}) {
            hash = (hash ^ std::bit_cast<u32>(place)) * 0x100000001B3;
        }
    }
    for (const BodyBall& body : mOthers) {
        for (const float value : {body.middle.x, body.middle.y, body.middle.z, body.radius}) {
            hash = (hash ^ std::bit_cast<u32>(value)) * 0x100000001B3;
        }
    }
    key << ' ' << hash;
    const Reflections reflections = reflectionsIn(view);
    key << ' ' << reflections.hasFloor;
    if (reflections.mirror) {
        for (const SVECTOR& part : {reflections.mirror->normal, reflections.mirror->point}) {
            key << ' ' << part.vx << ' ' << part.vz;
        }
    }
    return key.str();
}
