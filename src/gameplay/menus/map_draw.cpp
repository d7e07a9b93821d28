// Draws a page of the map. Places count from its middle; a page's file brings its picture, the marks above it
// and their colours.
#include "gameplay/areas/disc_list.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_place.h"
#include "gameplay/menus/map_menu.h"
#include "gameplay/menus/map_stages.h"
#include "main/frame/display.h"
#include "main/frame/gamemain.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/prim_fields.h"
#include "main/memory/gameflags.h"
#include "main/memory/objectives.h"
#include "main/models/tmd_stream.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "port/assets/assets.h"
#include "stages/verdance/verdance_areas.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

// Depths, counted from the panel's own: lower ones lie in front.
constexpr s32 DEPTH_PICTURE = 2, DEPTH_FILL = 1, DEPTH_PATTERN = 0, DEPTH_LEGEND = -25, DEPTH_MARKS = -27,
              DEPTH_FRONT = -28;

// The low bits count the strip's place in steps of 64 pixels, 896 / 64 = 14, and bit 7 upward
// holds the colour mode: 0 reads 4 bits a texel, 1 reads 8. That gives 14 for the marks and 142
// for the picture.
constexpr u16 _page(u16 colorMode) {
    return static_cast<u16>(colorMode << 7 | MENU_MAP_TEXTURE_STRIP_X_PIXELS / 64);
}
// Both name the same place in video memory and differ in how its bits are read, so marks and
// picture can share one strip.
constexpr u16 PAGE_MARKS = _page(0), PAGE_PICTURE = _page(1);

constexpr u16 CLUT_PICTURE = clutAt(0, 256);

// The GPU multiplies texels by the colour and takes 0x80 as one, so this leaves them as they are.
constexpr u32 NEUTRAL = 0x808080;

/// Swells from black to twice the picture's own light. While a menu is open, no other counter goes on.
u32 _pulse(s32 speed) {
    // rsin gives -4096 to 4096, which becomes 0 to 256. The clamp matters at the peak: 256 would
    // carry into the next colour byte when it is spread over all three.
    const s32 level = rsin(gDisplayState.vsyncCount * speed) / 32 + 128;
    return static_cast<u32>(std::clamp(level, 0, 255)) * 0x010101;
}
// A whole turn is 4096 units, so the slow pulse takes 128 vertical blanks and the fast one 64.
constexpr s32 PULSE_SLOW = 32, PULSE_FAST = 64;

// --- Marks

constexpr s16 MARK_SIZE = 16;
// A mark's corner in the texture page, its colour table and its size in texels.
struct Mark {
    u8 u, v;
    // Counted in video memory pixels; a table for 4-bit texels has 16 entries, so the tables lie
    // 16 apart.
    u16 clutX; // in line 257
    s16 width = MARK_SIZE, height = MARK_SIZE;
};
constexpr Mark MARK_CURSOR = {64, 16, 0}, MARK_MARKER = {96, 0, 48}, MARK_OTHER_MARKER = {144, 0, 96},
               MARK_LEGEND = {192, 0, 112, 32, 24}, MARK_RIGHT = {128, 0, 80, 8, 16},
               MARK_LEFT = {136, 0, 80, 8, 16};
// The index is the icon's kind, so the order must follow the enumeration. _menuMapDrawAreaIcons
// turns away larger kinds before it reads here.
constexpr Mark _gIconMarks[] = {{80, 0, 32}, {64, 0, 16}, {112, 0, 64}}; // by MenuMapIconKind

/// `x` and `y` are its corner.
void _drawMark(const UiObject* object, s32 depth, s32 x, s32 y, const Mark& mark, u32 color = NEUTRAL) {
    // Depths are added to the panel's own entry, so the map moves forward and back together with
    // its panel.
    const s32 entry = object->panel.otIndex.s + depth;
    SPRT* const sprite = allocPrim<SPRT>();
    SetSprt(sprite);
    setPrimColor(sprite, color);
    sprite->x0 = static_cast<s16>(object->panel.contentOriginX.s + x);
    sprite->y0 = static_cast<s16>(object->panel.contentOriginY.s + y);
    sprite->u0 = mark.u;
    sprite->v0 = mark.v;
    sprite->w = mark.width;
    sprite->h = mark.height;
    sprite->clut = clutAt(mark.clutX, 257);
    addPrim(otEntry(entry), sprite);
    // A sprite carries no texture page of its own. addPrim puts the newest primitive at the front
    // of its entry, so the page is added after the sprite in order to take effect before it.
    DR_TPAGE* const page = allocPrim<DR_TPAGE>();
    SetDrawTPage(page, 0, 1, PAGE_MARKS);
    addPrim(otEntry(entry), page);
}

// The shift is half of MARK_SIZE and not of the mark's own size, so this suits the 16 by 16 marks.
// The legend and the arrows go to _drawMark with their corner.
void _drawCentred(const UiObject* object, s32 depth, s32 x, s32 y, const Mark& mark, u32 color = NEUTRAL) {
    _drawMark(object, depth, x - MARK_SIZE / 2, y - MARK_SIZE / 2, mark, color);
}

void _menuMapDrawPlayerCursor(const UiObject* object) {
    const MenuMapArea* const here = menuMapHere();
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    const MATRIX* const place = playerStatusCoordMtx();
    // She may stand on another page or on none, and there may be no player at the moment. The
    // scales are divisors below, so a row with a zero scale draws no cursor.
    if (!here || here->page != gMenuMapSelectedPage || !player || !place || !here->scaleX || !here->scaleZ) {
        return;
    }
    // The scales are world units per pixel. With origin 294, scale 300 and map x 4, standing at
    // 1794 gives 4 - (294 - 1794) / 300 = 9. Along z the sign is turned: a smaller z lies further
    // down the page.
    const s32 x = here->mapX - (here->originX - place->t[0]) / here->scaleX;
    const s32 y = here->mapY + (here->originZ - place->t[2]) / here->scaleZ;
    // One picture for each eighth of a turn
    const s32 eighth = (gameActorOf(player)->rotation.vy + 256) >> 9 & 7;
    Mark cursor = MARK_CURSOR;
    // The eight pictures lie side by side, 16 texels apart. Adding 256 rounds the heading to the
    // nearest eighth of 512 units: 300 becomes 556 >> 9 = 1 and so u 80. The mask brings headings
    // just short of a full turn back to the first picture.
    cursor.u = static_cast<u8>(cursor.u + MARK_SIZE * eighth);
    _drawCentred(object, DEPTH_FRONT, x, y, cursor, _pulse(PULSE_FAST));
}

void _menuMapDrawFlagMarkers(const UiObject* object) {
    s32 index = 0;
    for (const MenuMapMarker& marker :
         discList(menuMapOfStage(gMenuMapMarkerTables, gGameSession->location.stage))) {
        // States are looked up by the marker's place in the list, so the index must advance for
        // markers that are not drawn too.
        const s32 state = menuMapGetMarkerState(index++);
        // The area field also holds two special values, which are tested before it is used as an
        // area number.
        const bool isEligible = marker.area == MENU_MAP_MARKER_ALWAYS ||
                                (marker.area != MENU_MAP_MARKER_NEVER && menuMapIsVisited(marker.area));
        // The bit for the other picture is masked out first; what remains must be exactly the
        // visible state.
        if (isEligible && marker.page == gMenuMapSelectedPage &&
            (state & ~MENU_MAP_MARKER_ALTERNATE_PICTURE) == MENU_MAP_MARKER_STATE_VISIBLE) {
            const bool isOther = state & MENU_MAP_MARKER_ALTERNATE_PICTURE;
            _drawCentred(object, DEPTH_MARKS, marker.x, marker.y, isOther ? MARK_OTHER_MARKER : MARK_MARKER);
        }
    }
}

/// Gives whether one of them marks what is to be done. Of an area that nobody has seen only that one shows.
bool _menuMapDrawAreaIcons(const UiObject* object, s32 area, bool isVisited) {
    bool hasObjective = false;
    for (const MenuMapIcon& icon :
         discList(menuMapOfStage(gMenuMapIconTables, gGameSession->location.stage))) {
        // Kinds past the objective have no entry in _gIconMarks, so they are passed over before
        // the lookup.
        if (icon.page != gMenuMapSelectedPage || icon.area != area || icon.kind > MENU_MAP_ICON_OBJECTIVE) {
            continue;
        }
        // The condition means two things. For an objective it is the number that must equal the
        // current one; for the other kinds it is a game flag that must not be zero, and 0 stands
        // for no condition.
        if (icon.kind == MENU_MAP_ICON_OBJECTIVE) {
            if (objectiveNow() == icon.condition) {
                _drawCentred(object, DEPTH_FRONT, icon.x, icon.y, _gIconMarks[icon.kind], _pulse(PULSE_SLOW));
                hasObjective = true;
            }
        } else if (isVisited && (!icon.condition || gameFlagGetNibble(icon.condition))) {
            // Boxes lie one step further back, so the cursor and the other icons cover them where
            // they meet.
            _drawCentred(object, icon.kind == MENU_MAP_ICON_BOX ? DEPTH_MARKS : DEPTH_FRONT, icon.x, icon.y,
                         _gIconMarks[icon.kind]);
        }
    }
    return hasObjective;
}

// --- The page and the areas' outlines

struct MapPoint {
    // Pixels from the page's middle with y downward, or a place in the texture.
    s32 x, y;
};

/// `texels` is where the page's middle lies in the texture.
void _addQuad(const UiObject* object, s32 depth, const MapPoint (&corners)[4], MapPoint texels, u32 color) {
    POLY_FT4* const quad = allocPrim<POLY_FT4>();
    SetPolyFT4(quad);
    // The depth also picks the look. The picture is drawn semi-transparent; the pattern is drawn
    // with raw texels, so its colour has no effect; the fills are tinted by theirs.
    SetSemiTrans(quad, depth == DEPTH_PICTURE);
    SetShadeTex(quad, depth == DEPTH_PATTERN);
    setPrimColor(quad, color);
    const MapPoint origin = {object->panel.contentOriginX.s, object->panel.contentOriginY.s};
    // Texture and screen run at one texel a pixel: the same corner offset is added to the panel's
    // origin and to the texture's middle.
    const auto place = [&](s32 corner, s16& x, s16& y, u8& u, u8& v) {
        const MapPoint& at = corners[corner];
        x = static_cast<s16>(origin.x + at.x);
        y = static_cast<s16>(origin.y + at.y);
        // A byte would wrap past 255 and stretch the texture backwards over the polygon, so places
        // outside the page stick to its edge.
        u = static_cast<u8>(std::clamp(texels.x + at.x, 0, 255));
        v = static_cast<u8>(std::clamp(texels.y + at.y, 0, 255));
    };
    // The corners come in the order the GPU wants for four points: the two of one side, then the
    // two opposite in the same direction, not around the outline.
    place(0, quad->x0, quad->y0, quad->u0, quad->v0);
    place(1, quad->x1, quad->y1, quad->u1, quad->v1);
    place(2, quad->x2, quad->y2, quad->u2, quad->v2);
    place(3, quad->x3, quad->y3, quad->u3, quad->v3);
    quad->clut = CLUT_PICTURE;
    quad->tpage = PAGE_PICTURE;
    addPrim(otEntry(object->panel.otIndex.s + depth), quad);
}

// The fills use the same middle as the picture, so they show the very texels that lie beneath
// them, only tinted.
constexpr MapPoint PICTURE_TEXELS = {128, 136};

void _menuMapDrawPicture(const UiObject* object) {
    // With the middle at (128, 136) the corners read u 1 to 255 and v 32 to 240, so no coordinate
    // of the picture is clamped.
    constexpr s32 HALF_WIDTH = 127, HALF_HEIGHT = 104;
    constexpr MapPoint CORNERS[4] = {{-HALF_WIDTH, -HALF_HEIGHT},
                                     {HALF_WIDTH, -HALF_HEIGHT},
                                     {-HALF_WIDTH, HALF_HEIGHT},
                                     {HALF_WIDTH, HALF_HEIGHT}};
    _addQuad(object, DEPTH_PICTURE, CORNERS, PICTURE_TEXELS, NEUTRAL);
    _drawMark(object, DEPTH_LEGEND, 126, -100, MARK_LEGEND);
}

// The values index _gFillColors, except that the pattern takes a way of its own.
enum MenuMapAreaFill : s32 {
    MENU_MAP_AREA_FILL_PATTERN, // hides it
    MENU_MAP_AREA_FILL_DIM,
    MENU_MAP_AREA_FILL_BLUE,
    MENU_MAP_AREA_FILL_RED,
};
// Blue is the high byte and red the low one. Parts below 0x80 darken and parts above brighten:
// 0x20 leaves a quarter of the light, 0xFF nearly doubles it.
constexpr u32 _gFillColors[] = {NEUTRAL, 0x202020, 0xFF4040, 0x4040FF};

// Must stay a power of two, because _addPatternQuad masks with one less.
constexpr s32 PATTERN_SIZE = 32; // texels, from the page's first on

/// The pattern goes on from one polygon to the next.
void _addPatternQuad(const UiObject* object, const MapPoint (&corners)[4]) {
    const auto offset = [&corners](s32 MapPoint::*axis) {
        const s32 least = std::ranges::min(corners, {}, axis).*axis;
        // Gives a multiple of 32 that brings the least coordinate into 0 to 31. For -50 the mask
        // gives 14 and the offset is 64, so -50 reads texel 14. Shifting by whole pattern widths
        // keeps neighbours in step and the coordinates from falling below zero.
        return (least & (PATTERN_SIZE - 1)) - least;
    };
    _addQuad(object, DEPTH_PATTERN, corners, {offset(&MapPoint::x), offset(&MapPoint::y)}, NEUTRAL);
}

// Texture coordinates repeat inside the given rectangle until the next window is set. An empty one
// ends the repeating.
void _addTextureWindow(const UiObject* object, const RECT& texels) {
    DR_TWIN* const window = allocPrim<DR_TWIN>();
    SetTexWindow(window, &texels);
    addPrim(otEntry(object->panel.otIndex.s + DEPTH_PATTERN), window);
}

/// Its polygons are the only kinds that outlines have.
void _menuMapDrawAreaShape(const UiObject* object, const TmdSource& model, MenuMapAreaFill fill, s32 scale) {
    constexpr u32 KIND_QUADS = 68, KIND_TRIANGLES = 4;
    // An offset of 16 bits and the vertex it points to end below this limit, which stands in when
    // the size of the vertex data is not known.
    constexpr u64 UNKNOWN_BYTES = 0x10000 + sizeof(SVECTOR);
    if (!model.stream || !model.verts) {
        return;
    }
    const u64 knownBytes = cyAssetBindingBytes(model.verts);
    // Offsets count bytes, not vertices. The scale is in 4096ths and 2048 rounds to the nearest:
    // 100 units at 2107 give 212748 >> 12 = 51. The model's y points up and the screen's down,
    // hence the sign.
    const auto project = [&model, scale](u16 offset) {
        const SVECTOR& vertex = model.verts[offset / sizeof(SVECTOR)];
        const auto pixels = [scale](s32 units) { return (units * scale + 2048) >> 12; };
        return MapPoint{pixels(vertex.vx), -pixels(vertex.vy)};
    };
    // What is added last is drawn first.
    if (fill == MENU_MAP_AREA_FILL_PATTERN) {
        // This reset takes effect after the polygons. Without it the primitives behind the
        // pattern's would go on repeating its small square.
        _addTextureWindow(object, {});
    }
    tmdVisitRecords(model.stream, [&](const u32* record) {
        // A record of another kind, or with references outside the vertex data, is passed over
        // whole before a vertex is read.
        if ((*record != KIND_QUADS && *record != KIND_TRIANGLES) ||
            !tmdReferencesFit(record, knownBytes ? knownBytes : UNKNOWN_BYTES, 0)) {
            return true;
        }
        const u32* element = record + TMD_RECORD_HEADER_WORDS;
        for (u32 left = tmdRecordCount(record); left > 0; left--, element += tmdRecordStride(record)) {
            const u16* const vertices = reinterpret_cast<const u16*>(element);
            // A triangle repeats its third corner, so it can be drawn as a quad whose second half
            // has no area.
            const MapPoint corners[4] = {project(vertices[0]), project(vertices[1]), project(vertices[2]),
                                         project(vertices[*record == KIND_QUADS ? 3 : 2])};
            if (fill == MENU_MAP_AREA_FILL_PATTERN) {
                _addPatternQuad(object, corners);
            } else {
                _addQuad(object, DEPTH_FILL, corners, PICTURE_TEXELS, _gFillColors[fill]);
            }
        }
        return true;
    });
    if (fill == MENU_MAP_AREA_FILL_PATTERN) {
        // Added after the polygons so that it holds while they are drawn.
        _addTextureWindow(object, {0, 0, PATTERN_SIZE, PATTERN_SIZE});
    }
}

/// The altar's opening has changed two areas.
s32 _shapeOf(s32 area) {
    constexpr s32 SHAPE_BRIDGE = 35, SHAPE_ISLAND = 34;
    // Asks for the offset chosen when the page was loaded and not for the story flag, so the
    // outlines always fit the picture beneath them.
    const bool isChanged = gMenuMapPictureOffset == MENU_MAP_VERDANCE_ALTAR_PICTURE_OFFSET;
    return isChanged && area == area::VerdanceBridge   ? SHAPE_BRIDGE
           : isChanged && area == area::VerdanceIsland ? SHAPE_ISLAND
                                                       : area;
}

void _menuMapDrawArea(const UiObject* object, s32 area, const MenuMapAreaShape& shape,
                      const TmdSource& outline) {
    // Pixels per model unit in 4096ths, about 0.51 for Meridane and 0.36 elsewhere.
    const s32 scale = gGameSession->location.stage == STAGE_MERIDANE ? 2107 : 1495;
    // Two areas can share their fate on the map: having been in either one uncovers this outline.
    // The pair is compared with MENU_MAP_NO_PAIR first, as that value is not an area to ask about.
    const bool isVisited = menuMapIsVisited(area) ||
                           (shape.pairedArea != MENU_MAP_NO_PAIR && menuMapIsVisited(shape.pairedArea));
    if (!isVisited) {
        // The icons come first because their answer chooses the fill. An objective here, or a page
        // she knows, turns the hiding pattern into a dimmed picture.
        const bool isObjective = _menuMapDrawAreaIcons(object, area, false);
        const bool isSeen = isObjective || menuMapIsPageKnown(gMenuMapSelectedPage);
        _menuMapDrawAreaShape(object, outline, isSeen ? MENU_MAP_AREA_FILL_DIM : MENU_MAP_AREA_FILL_PATTERN,
                              scale);
        return;
    }
    // Red shows only once the area has been visited. Without a mark no polygon is added and the
    // picture keeps its own colours.
    if (menuMapIsMarked(area)) {
        _menuMapDrawAreaShape(object, outline, MENU_MAP_AREA_FILL_RED, scale);
    }
    _menuMapDrawAreaIcons(object, area, true);
}

void _menuMapDrawAreas(const UiObject* object) {
    const MenuMapAreaShape* const shapes =
        menuMapOfStage(gMenuMapAreaShapeTables, gGameSession->location.stage);
    for (s32 area = 0; area != menuMapShapeCount(); area++) {
        // The area's own row decides the page and the pair; the second row only lends its outline.
        // Either may lie outside the table, which skips the area.
        const MenuMapAreaShape* const shape = discElement(shapes, static_cast<u32>(area));
        const MenuMapAreaShape* const shown = discElement(shapes, static_cast<u32>(_shapeOf(area)));
        if (!shape || !shown || shape->page != gMenuMapSelectedPage) {
            continue;
        }
        if (shape->model && shown->model) {
            _menuMapDrawArea(object, area, *shape, *shown->model);
        } else {
            // Without an outline nothing can be covered, so the icons show as if she had been
            // there.
            _menuMapDrawAreaIcons(object, area, true);
        }
    }
}

/// Only pages with a flag point to one another: an arrow would tell of what nobody knows yet.
bool _hasPageBeside(s32 direction) {
    for (s32 page = gMenuMapSelectedPage + direction; page >= 1 && page <= menuMapLastPage();
         page += direction) {
        const u8 flag = menuMapPageFlag(page);
        // Ends the search even if a page further on can be reached. _nextPage in map_menu.cpp has
        // no such stop, so a page can be turned to although no arrow points there.
        if (flag == MENU_MAP_PAGE_BY_VISIT || flag == MENU_MAP_PAGE_NONE) {
            return false;
        }
        if (menuMapIsPageReachable(page)) {
            return true;
        }
    }
    return false;
}

} // namespace

// Depths settle most of the order, not the calls. Within one depth the earlier call ends up in
// front, so the cursor lies over an objective icon at the same place.
void menuMapDrawPage(UiObject* object) {
    _menuMapDrawPlayerCursor(object);
    _menuMapDrawFlagMarkers(object);
    _menuMapDrawPicture(object);
    _menuMapDrawAreas(object);
}

void menuMapDrawPageHints(UiObject* object) {
    // From such a page _nextPage leads nowhere either, so arrows would promise a turn that does
    // not happen.
    if (menuMapPageFlag(gMenuMapSelectedPage) == MENU_MAP_PAGE_NONE) {
        return;
    }
    if (_hasPageBeside(-1)) {
        _drawMark(object, DEPTH_FRONT, -137, -7, MARK_LEFT, _pulse(PULSE_SLOW));
    }
    if (_hasPageBeside(1)) {
        _drawMark(object, DEPTH_FRONT, 130, -7, MARK_RIGHT, _pulse(PULSE_SLOW));
    }
}
