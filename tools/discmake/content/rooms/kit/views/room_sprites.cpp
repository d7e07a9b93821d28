/*
 * Finds the pixels where each covering prop shows in a view, and packs them as sprites on one
 * texture page per view. roomSprites() goes through the views: it tests the scene's surface points
 * against each prop's solid, cuts out the shape, sorts by batch and lets SpritePage find a place
 * for the texels. The results go through keptPictures() under a key made of what they come from.
 * The colours come later, when RoomScenes::spritePage() copies them from a picture into the places
 * found here. RoomScenes keeps the scenes, so that the key, the shapes and the photographs all use
 * the same ones.
 */
#include "discmake/content/rooms/kit/views/room_sprites.h"

#include "cover_code.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/looks/street_things.h"
#include "discmake/content/rooms/kit/views/kept_views.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <functional>
#include <iterator>
#include <sstream>
#include <stdexcept>

namespace {

SceneCamera _camera(const PlanView& view) {
    const ViewCamera camera = roomCamera(view);
    return {camera.transform, static_cast<s32>(camera.screenDistance)};
}

constexpr s32 SIZE_STEP = 8;
/// Packs replace sprites in widescreen only when their right edge lies on such a column.
constexpr s32 EDGE_STEP = 4;

// Division drops the remainder, so adding step - 1 first takes 13 with step 8 to 20 / 8 * 8 = 16,
// while 16 stays 16. The value mustn't be negative.
s32 _roundedUp(s32 value, s32 step) {
    return (value + step - 1) / step * step;
}

/// Whether a place that the camera sees lies on the solid or within it.
bool _isIn(const SceneSolid& solid, Point place) {
    const float sine = std::sin(solid.yaw), cosine = std::cos(solid.yaw);
    // One unit more on each side, because the places tested lie on the surface itself, and
    // rounding could put them just outside.
    const Point way = place - solid.middle, reach = solid.half + Point{1, 1, 1};
    // Turns the place back by the solid's yaw, so that the solid's sides lie along the axes and
    // plain comparisons do.
    const Point at = {way.x * cosine - way.z * sine, way.y, way.z * cosine + way.x * sine};
    switch (solid.form) {
    case SceneForm::BOX:
        return std::abs(at.x) < reach.x && std::abs(at.y) < reach.y && std::abs(at.z) < reach.z;
    case SceneForm::CYLINDER:
        // The radius is half.x alone; half.z has no say for a cylinder, nor half.y and half.z for
        // a ball.
        return std::hypot(at.x, at.z) < reach.x && std::abs(at.y) < reach.y;
    case SceneForm::BALL:
        return length(at) < reach.x;
    }
    return false;
}

/// As the ordering table counts it: a quarter of the distance from the camera's plane.
u16 _depth(const PlanView& view, Point at) {
    // A point 1200 units ahead gets 300. Only the distance along the line of sight counts, so a
    // point far to the side is no deeper than one in the middle.
    return static_cast<u16>(dot(unit(view.at - view.from), at - view.from) / 4);
}

struct PixelArea {
    s32 left = SCENERY_WIDTH, top = SCENERY_HEIGHT, right = 0, bottom = 0;
};

/// The pixels that can show the solid: the whole picture when it reaches behind the camera.
PixelArea _areaOf(const SceneSolid& solid, const PlanView& view) {
    const Point ahead = unit(view.at - view.from), aside = unit(cross({0, 1, 0}, ahead));
    const Point down = cross(ahead, aside);
    PixelArea area;
    const Box box = boxAround(solid);
    for (s32 corner = 0; corner != 8; corner++) {
        const Point at = Point{corner & 1 ? box.low.x : box.high.x, corner & 2 ? box.low.y : box.high.y,
                               corner & 4 ? box.low.z : box.high.z} -
                         view.from;
        // Pixels per unit at this corner's distance. It is negative behind the camera and above 1
        // nearer than the screen's distance; such corners give no useful outline, so the whole
        // picture is searched.
        const float scale = static_cast<float>(view.zoom) / dot(at, ahead);
        if (scale <= 0 || scale > 1) {
            return {0, 0, SCENERY_WIDTH, SCENERY_HEIGHT};
        }
        const s32 x = static_cast<s32>(dot(at, aside) * scale) + SCENERY_WIDTH / 2;
        const s32 y = static_cast<s32>(dot(at, down) * scale) + SCENERY_HEIGHT / 2;
        // Starting from an empty area, each corner can only widen it, and it stays within the
        // picture. The margin makes up for the cut-off fractions and for the extra unit in
        // _isIn(). A solid wholly beside the picture leaves an empty area, so that the loops in
        // _sprite() don't run.
        area.left = std::clamp(x - 2, 0, area.left);
        area.top = std::clamp(y - 2, 0, area.top);
        area.right = std::clamp(x + 3, area.right, SCENERY_WIDTH);
        area.bottom = std::clamp(y + 3, area.bottom, SCENERY_HEIGHT);
    }
    return area;
}

/// The prop as the view's camera sees it, still without a place for its texels. Empty when something else
/// hides it.
RoomSprite _sprite(const RoomPlan& room, const PlanProp& prop, const PlanView& view, const Scene& scene) {
    std::vector<bool> shown(SCENERY_WIDTH * SCENERY_HEIGHT);
    const SceneCamera camera = _camera(view);
    const PixelArea area = _areaOf(prop.solid, view);
    s32 left = SCENERY_WIDTH, top = SCENERY_HEIGHT, right = 0, bottom = 0;
    for (s32 y = area.top; y < area.bottom; y++) {
        for (s32 x = area.left; x < area.right; x++) {
            // placeAt() gives what the camera sees at the pixel. If something stands before the
            // prop, that place lies outside its solid and the pixel stays unmarked.
            if (_isIn(prop.solid, scene.placeAt(camera, x, y))) {
                shown[static_cast<size_t>(y * SCENERY_WIDTH + x)] = true;
                left = std::min(left, x);
                top = std::min(top, y);
                right = std::max(right, x + 1);
                bottom = std::max(bottom, y + 1);
            }
        }
    }
    // One marked pixel would have made this at least 1, so 0 means that nothing of the prop shows.
    if (right == 0) {
        return {};
    }
    // The right edge is settled first and the width then grows to the left. With pixels from 37 up
    // to 101, right becomes 104, the width 67 becomes 72 and left becomes 32. Near the left border
    // the width is cut to right instead, so left is 0 and the width may be a multiple of 4 only.
    right = _roundedUp(right, EDGE_STEP);
    const s32 width = std::min(_roundedUp(right - left, SIZE_STEP), right);
    const s32 height = _roundedUp(bottom - top, SIZE_STEP);
    left = right - width;
    // Moves the sprite up when its rounded height would reach below the picture. The rows gained
    // that way are unmarked, so they stay transparent.
    top = std::min(top, SCENERY_HEIGHT - height);
    RoomSprite sprite = {
        .view = view.number, .batch = prop.batch, .source = {}, .x = left, .y = top, .shape = {}};
    for (s32 y = top; y != top + height; y++) {
        const auto line = shown.begin() + y * SCENERY_WIDTH + left;
        sprite.shape.insert(sprite.shape.end(), line, line + width);
    }
    const RECT pixels = {static_cast<s16>(left), static_cast<s16>(top), static_cast<s16>(width),
                         static_cast<s16>(height)};
    // The whole sprite gets one depth, that of the solid's middle.
    sprite.source = spriteSource(room, pixels, _depth(view, prop.solid.middle));
    return sprite;
}

/// The largest first.
void _placeTexels(std::span<RoomSprite> ofView, const RoomPlan& room) {
    // Pointers are sorted instead of the sprites, whose own order must stay by batch. Large ones
    // go first because they need unbroken space, and small ones still fit into the gaps.
    std::vector<SpriteSource*> sources;
    for (RoomSprite& sprite : ofView) {
        sources.push_back(&sprite.source);
    }
    std::ranges::stable_sort(sources, std::ranges::greater(),
                             [](const SpriteSource* source) { return source->w * source->h; });
    SpritePage page(room.spritesWidth);
    for (SpriteSource* const source : sources) {
        if (!page.place(*source)) {
            throw std::length_error(room.module + ": the things that its code hides don't fit on one page");
        }
    }
}

/// Of one view, without their numbers: by batch, then by the props' order.
std::vector<RoomSprite> _spritesOf(const RoomPlan& room, const PlanView& view,
                                   std::span<const PlanProp> props, RoomScenes& scenes) {
    std::vector<RoomSprite> sprites;
    for (const PlanProp& prop : props) {
        sprites.push_back(_sprite(room, prop, view, scenes.of(view, prop.batch)));
    }
    // Hidden props must go before texels are placed: they have no size and nothing to draw.
    std::erase_if(sprites, [](const RoomSprite& sprite) { return sprite.shape.empty(); });
    // spriteBatches() needs each batch in one unbroken run. The stable sort keeps the props' order
    // within it.
    std::ranges::stable_sort(sprites, {}, &RoomSprite::batch);
    _placeTexels(sprites, room);
    return sprites;
}

// --- As they are kept: all but the shape, then a byte for each of its pixels

struct KeptSprite {
    SpriteSource source;
    s32 x, y, batch;
};

// Whatever changes a sprite has to be part of this key, or an old one would be used again. The
// page's place and width count too, since they decide the texture page and the packing. A scene
// with only the prop's solid lends its fingerprint to the solid.
std::string _keyOf(const RoomPlan& room, const PlanView& view, std::span<const PlanProp> props,
                   RoomScenes& scenes) {
    std::ostringstream key;
    key << COVER_CODE << ' ' << room.spritesAt.x << ' ' << room.spritesAt.y << ' ' << room.spritesWidth << ' '
        << cameraKey(view);
    for (const PlanProp& prop : props) {
        key << ' ' << int{prop.batch} << ' ' << Scene({prop.solid}, {}, {}).fingerprint() << ' '
            << scenes.of(view, prop.batch).fingerprint();
    }
    return key.str();
}

// The struct's bytes are copied as they lie in memory, so _unpacked() must use the same layout.
// The view isn't among them: it is part of the name they are kept under.
PictureBytes _packed(std::span<const RoomSprite> sprites) {
    PictureBytes all;
    for (const RoomSprite& sprite : sprites) {
        const KeptSprite kept = {
            .source = sprite.source, .x = sprite.x, .y = sprite.y, .batch = sprite.batch};
        std::vector<u8>& bytes = all.emplace_back(sizeof kept);
        std::memcpy(bytes.data(), &kept, sizeof kept);
        bytes.insert(bytes.end(), sprite.shape.begin(), sprite.shape.end());
    }
    return all;
}

RoomSprite _unpacked(const std::vector<u8>& bytes, u8 view) {
    KeptSprite kept;
    std::memcpy(&kept, bytes.data(), sizeof kept);
    return {.view = view,
            .batch = static_cast<u8>(kept.batch),
            .source = kept.source,
            .x = kept.x,
            .y = kept.y,
            .shape = std::vector<bool>(bytes.begin() + sizeof kept, bytes.end())};
}

} // namespace

SpritePage::SpritePage(s32 width)
    : mColumns(width / SIZE_STEP), mUsed(static_cast<size_t>(mColumns * SPRITE_PAGE_HEIGHT / SIZE_STEP)) {}

SpritePage::Cells SpritePage::cellsOf(const SpriteSource& source) {
    const auto cells = [](s32 texels) { return (texels + SIZE_STEP - 1) / SIZE_STEP; };
    return {source.u0 / SIZE_STEP, source.v0 / SIZE_STEP, cells(source.w), cells(source.h)};
}

// Goes down each column before the next: with 2 by 3 cells, i = 4 is column 1, row 1. It stops at
// the first cell for which isMet is true.
template <typename IsMet> bool SpritePage::anyOf(const Cells& cells, IsMet isMet) {
    for (s32 i = 0; i != cells.wide * cells.high; i++) {
        const s32 column = cells.column + i / cells.high, row = cells.row + i % cells.high;
        if (isMet(mUsed[static_cast<size_t>(column * SPRITE_PAGE_HEIGHT / SIZE_STEP + row)])) {
            return true;
        }
    }
    return false;
}

void SpritePage::take(const SpriteSource& source) {
    // The cell is a std::vector<bool> reference, so setting the copy still changes mUsed.
    // Returning false keeps the walk going over all cells. The sprite must lie wholly on the page.
    anyOf(cellsOf(source), [](auto cell) {
        cell = true;
        return false;
    });
}

bool SpritePage::place(SpriteSource& source) {
    Cells cells = cellsOf(source);
    // Sizes that exceed the page fail the loops' conditions at once, so the answer is false and
    // the source stays unchanged.
    for (cells.column = 0; cells.column + cells.wide <= mColumns; cells.column++) {
        for (cells.row = 0; (cells.row + cells.high) * SIZE_STEP <= SPRITE_PAGE_HEIGHT; cells.row++) {
            if (!anyOf(cells, [](bool isUsed) { return isUsed; })) {
                source.u0 = static_cast<u8>(cells.column * SIZE_STEP);
                source.v0 = static_cast<u8>(cells.row * SIZE_STEP);
                take(source);
                return true;
            }
        }
    }
    return false;
}

SpriteSource spriteSource(const RoomPlan& room, const RECT& pixels, u16 depth) {
    constexpr u16 DIRECT_COLORS = 0x100;
    constexpr u8 PLAIN = 0x80, UNSHADED = 1;
    // Shifts and divisions bind before the bars: a page at (640, 256) gives 0x100 | 1 << 4 | 10 =
    // 0x11A. Direct colours need no palette, so clut is 0.
    return {.tpage = static_cast<u16>(DIRECT_COLORS | room.spritesAt.y / 256 << 4 | room.spritesAt.x / 64),
            .clut = 0,
            .w = pixels.w,
            .h = pixels.h,
            .x0 = static_cast<s16>(pixels.x - SCENERY_WIDTH / 2),
            .y0 = static_cast<s16>(pixels.y - SCENERY_HEIGHT / 2),
            .depth = depth,
            .r0 = PLAIN,
            .g0 = PLAIN,
            .b0 = PLAIN,
            .codeFlags = UNSHADED};
}

void RoomSprite::copyTexels(std::span<const u16> picture, std::span<u16> page) const {
    // Both row lengths differ from the sprite's: the picture has SCENERY_WIDTH pixels to a row,
    // the page SPRITE_PAGE_WIDTH texels, even when the room uses fewer columns of it.
    for (size_t i = 0; i != shape.size(); i++) {
        const size_t right = i % static_cast<size_t>(source.w), down = i / static_cast<size_t>(source.w);
        const u16 pixel =
            picture[(static_cast<size_t>(y) + down) * SCENERY_WIDTH + static_cast<size_t>(x) + right];
        // 0 is no colour: nothing would show there.
        page[(source.v0 + down) * SPRITE_PAGE_WIDTH + source.u0 + right] =
            shape[i] ? std::max<u16>(pixel, 1) : u16{0};
    }
}

std::string cameraKey(const PlanView& view) {
    std::ostringstream key;
    // Hexadecimal floats keep every bit. The usual six digits could give two cameras close
    // together the same key.
    key << std::hexfloat << view.zoom;
    for (const Point& place : {view.from, view.at}) {
        key << ' ' << place.x << ' ' << place.y << ' ' << place.z;
    }
    return key.str();
}

const Scene& RoomScenes::of(const PlanView& view, u8 batch) {
    const bool isCall = isCallView(mRoom, view.number);
    // Without a batch or a call, the view's number is left at 0, so that all views in one state
    // share a scene. With batch 2, views 3 and 5 get scenes of their own.
    const Shown key = {view.state, batch || isCall ? view.number : u8{0}, batch};
    // Held while the scene is made, so that a second thread waits for it instead of making it
    // again. The returned reference stays good afterwards, because a std::map doesn't move its
    // entries.
    const std::lock_guard lock(mMutex);
    const auto found = mScenes.find(key);
    if (found != mScenes.end()) {
        return found->second;
    }
    RoomPlan shown = planInState(mRoom, view.state);
    if (isCall) {
        liftReceiver(shown, view);
    }
    for (PlanProp& prop : shown.props) {
        // Batch 0 is what is always there, so this makes the wanted batch's props part of the
        // scene. Only the copied plan changes.
        if (batch && prop.coverIn == view.number && prop.batch == batch) {
            prop.batch = 0;
        }
    }
    return mScenes.emplace(key, roomScene(shown)).first->second;
}

std::vector<u16> RoomScenes::photograph(const PlanView& view, u8 batch) {
    return of(view, batch).photograph(_camera(view));
}

std::vector<u16> RoomScenes::spritePage(const PlanView& view, std::span<const u16> picture,
                                        std::span<const RoomSprite> ofView) {
    std::vector<u16> page(SPRITE_PAGE_WIDTH * SPRITE_PAGE_HEIGHT);
    std::map<u8, std::vector<u16>> taken; // by batch
    for (const RoomSprite& sprite : ofView) {
        const bool isInPicture = sprite.batch == 0 || sprite.batch == PICTURE_COVER;
        // One photograph serves all sprites of a batch. Batch 0 and PICTURE_COVER are already in
        // the view's picture and need none.
        if (!isInPicture && taken[sprite.batch].empty()) {
            taken[sprite.batch] = photograph(view, sprite.batch);
        }
        sprite.copyTexels(isInPicture ? picture : std::span<const u16>(taken[sprite.batch]), page);
    }
    return page;
}

std::vector<RoomSprite> roomSprites(const RoomPlan& room) {
    RoomScenes scenes(room);
    std::vector<RoomSprite> sprites;
    for (const PlanView& view : room.views) {
        std::vector<PlanProp> props;
        std::ranges::copy_if(room.props, std::back_inserter(props), [&view](const PlanProp& prop) {
            return prop.coverIn == view.number && isInState(prop.states, view.state);
        });
        if (!props.empty()) {
            const std::string name = room.module + "_things_" + std::to_string(view.number);
            std::ranges::transform(
                keptPictures(name, _keyOf(room, view, props, scenes),
                             [&] { return _packed(_spritesOf(room, view, props, scenes)); }),
                std::back_inserter(sprites),
                [&view](const std::vector<u8>& bytes) { return _unpacked(bytes, view.number); });
        }
    }
    return sprites;
}

std::vector<SpriteBatch> spriteBatches(std::span<const RoomSprite> ofView) {
    // Relies on the order by batch: the last sprite has the highest number. For batches 0, 0, 2
    // the counts are 2, 0, 1 and the first sprites 0, 2, 2, so an unused batch keeps an empty
    // entry.
    std::vector<SpriteBatch> batches(ofView.empty() ? 0 : ofView.back().batch + size_t{1});
    for (const RoomSprite& sprite : ofView) {
        batches[sprite.batch].spriteCount++;
    }
    for (size_t batch = 1; batch < batches.size(); batch++) {
        batches[batch].firstSprite =
            static_cast<u16>(batches[batch - 1].firstSprite + batches[batch - 1].spriteCount);
    }
    return batches;
}
