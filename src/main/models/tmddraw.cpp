// Fills and draws the packets of a model's polygons. One template holds the rules for all kinds of record;
// the bits of a kind choose among them as it compiles.
#include "main/models/tmd_stream.h"

#include "main/models/model_layers.h"
#include "main/models/tmd_points.h"
#include "vantic/gte_commands.h"
#include "vantic/gte_moves.h"
#include "vantic/pgxp.h"

#include <algorithm>
#include <array>
#include <span>

namespace {

// The console multiplies a texture by the packet's colour over 0x80, so this value leaves a
// texture as it is. It stands in where an element carries no colour.
constexpr u32 NEUTRAL_COLOR = 0x808080;
constexpr u32 COLOR_MASK = 0xFFFFFF;

template <u32 KIND> constexpr TmdElement SHAPE = tmdElement(KIND);
template <u32 KIND> constexpr PolygonPacket PACKET = polygonPacket(tmdPolygonCode(KIND));
// Distance from one element's packets to the next. _drawPolygons and _buildPolygons both step by
// it, which is how they agree on where an element's packets lie.
template <u32 KIND> constexpr u32 PACKET_STEP = tmdPacketsPerElement(KIND) * tmdPacketBytes(KIND).host;

// The colour of corner 0 starts at byte 16, after the packet's header, with its point and texture
// word behind it. With 12 bytes a corner, corner 2 has its colour at 40, its point at 44 and its
// texture word at 48.
template <u32 KIND> u8* _color(u8* packet, u32 corner) {
    return packet + 16 + corner * PACKET<KIND>.cornerBytes;
}
template <u32 KIND> u8* _point(u8* packet, u32 corner) {
    return packet + 20 + corner * PACKET<KIND>.cornerBytes;
}
template <u32 KIND> u8* _texture(u8* packet, u32 corner) {
    return packet + 24 + corner * PACKET<KIND>.cornerBytes;
}
// Pre-transformed polygons and all others fill separate regions, each with its own cursor.
// Returning a reference lets a handler store the advanced cursor for the next record.
template <u32 KIND> u8*& _writePosition(TmdStreamWorkspace* work) {
    return KIND & TMD_KIND_PRE_TRANSFORMED ? work->preXformWrite : work->primWrite;
}

void _setWord(u8* at, u32 word) {
    std::memcpy(at, &word, sizeof(word));
}

/// A vertex as the unit projected it for one record: its polygons share most of their corners.
struct ProjectedVertex {
    // The value of _gRecord when the vertex was projected; an entry with another value is stale.
    // The counter is raised before a record's first lookup, so the zeroes the table starts with
    // don't pass for a result of the first record.
    u32 record;
    bool hasFailed;
    u16 depth;
    DVECTOR point;
};
// One entry for each vector a u16 byte offset can reach: 0x10000 / 8 = 8192.
ProjectedVertex _gProjectedVertices[0x10000 / sizeof(SVECTOR)];
/// Counts the records drawn, since each may have a matrix of its own.
u32 _gRecord;

/// Makes the vertex the newest of the unit's points and depths. False when it can't be projected.
bool _pushVertex(const SVECTOR* vertices, u16 byteOffset) {
    const SVECTOR& vertex = tmdVector(vertices, byteOffset);
    // Here the unit projects every corner anew and shifts its own queues; the table is neither
    // read nor filled.
    if (pgxp_active) [[unlikely]] {
        Vantic_GteLdv0(&vertex);
        Vantic_GteRtps();
        return !(gte.flag & GTE_FLAG_ERROR);
    }
    ProjectedVertex& projected = _gProjectedVertices[byteOffset / sizeof(SVECTOR)];
    // The offset alone can serve as the key because one record uses one vertex array and one
    // matrix. The first use in a record projects; later uses take the stored result, a failure
    // included.
    if (projected.record != _gRecord) {
        u32 flag = 0;
        const libgte::Projection p = libgte::project(libgte::FRACTION, vertex, flag);
        projected = {_gRecord, (flag & GTE_FLAG_ERRORS) != 0, p.z, p.sxy};
    }
    // Does by hand the shift that the unit's projection command does, so a reused vertex leaves
    // the same queues as a fresh one. The averaging commands read the last three or four depths
    // from here, and _project takes its points from SXY0 to SXY2. A failed vertex is shifted in as
    // well.
    gte.sz[0] = gte.sz[1];
    gte.sz[1] = gte.sz[2];
    gte.sz[2] = gte.sz[3];
    gte.sz[3] = projected.depth;
    gte.sxy[0] = gte.sxy[1];
    gte.sxy[1] = gte.sxy[2];
    gte.sxy[2] = gte.sxyp = projected.point;
    return !projected.hasFailed;
}

// Both give false for a polygon that can't be seen. `front` is the sign of a front face's area. A quad shows
// when either of its triangles does, of which the second runs the other way round.

template <u32 KIND>
bool _project(const TmdStreamWorkspace& work, const u16* vertices, u8* packet, s32 front) {
    // The first corner that fails ends the polygon before its packet is touched. After three
    // pushes, SXY0 to SXY2 hold corners 0 to 2 in order.
    if (!_pushVertex(work.verts, vertices[0]) || !_pushVertex(work.verts, vertices[1]) ||
        !_pushVertex(work.verts, vertices[2])) {
        return false;
    }
    u8* const points[] = {_point<KIND>(packet, 0), _point<KIND>(packet, 1), _point<KIND>(packet, 2)};
    // The points go into the packet before the facing is known, since tmdArea reads them there. A
    // polygon that turns out hidden keeps these new points, but its packet isn't linked.
    for (u32 corner = 0; corner < 3; corner++) {
        tmdStorePoint(SXY0 + corner, points[corner]);
    }
    const bool isFront = tmdArea(points[0], points[1], points[2]) * front > 0;
    // A triangle with no area counts as hidden. A quad goes on, because its second triangle may
    // still show.
    if (!(KIND & TMD_KIND_QUAD) && !isFront) {
        return false;
    }
    if constexpr (!(KIND & TMD_KIND_QUAD)) {
        Vantic_GteAvsz3();
    } else {
        // The fourth push moves corner 3 into SXY2 and drops corner 0 from the points, while the
        // depth queue now holds all four corners for Vantic_GteAvsz4.
        if (!_pushVertex(work.verts, vertices[3])) {
            return false;
        }
        u8* const last = _point<KIND>(packet, 3);
        tmdStorePoint(SXY2, last);
        // With corners (0,0), (10,0), (0,10) and (10,10), going round 0, 1, 2 turns one way and 1,
        // 2, 3 the other. So a front face gives a product below zero here, and zero or more means
        // hidden.
        if (!isFront && tmdArea(points[1], points[2], last) * front >= 0) {
            return false;
        }
        Vantic_GteAvsz4();
    }
    return true;
}

// Counterpart of _project for polygons whose corners a vertex block has already projected. Their
// points stand in the packet and their depths in szTable, so _transformVertices must have run for
// these vertices first, under the matrix wanted.
template <u32 KIND> bool _gather(const TmdStreamWorkspace& work, const u16* vertices, u8* packet, s32 front) {
    const auto depth = [&](u32 corner) { return work.szTable[vertices[corner] / sizeof(SVECTOR)]; };
    const auto load = [packet](u32 corner, u32 entry) {
        std::memcpy(&gte.sxy[entry], _point<KIND>(packet, corner), sizeof(DVECTOR));
    };
    load(0, 0);
    load(1, 1);
    load(2, 2);
    const auto point = [packet](u32 corner) { return _point<KIND>(packet, corner); };
    const bool isFront = tmdArea(point(0), point(1), point(2)) * front > 0;
    if constexpr (!(KIND & TMD_KIND_QUAD)) {
        // A failed projection is kept as the sign bit of its depth, so the OR of the depths is
        // negative as soon as one corner failed.
        if (!isFront || (depth(0) | depth(1) | depth(2)) < 0) {
            return false;
        }
        Vantic_GteLdSz3(depth(0), depth(1), depth(2));
        Vantic_GteAvsz3();
    } else {
        load(3, 0);
        // 3, 1, 2 runs round as 1, 2, 3 does.
        if ((!isFront && tmdArea(point(3), point(1), point(2)) * front >= 0) ||
            (depth(0) | depth(1) | depth(2) | depth(3)) < 0) {
            return false;
        }
        // The averaging command reads the unit's depth queue, which for these polygons still holds
        // whatever was projected last; the table's depths have to be loaded first.
        Vantic_GteLdSz4(depth(0), depth(1), depth(2), depth(3));
        Vantic_GteAvsz4();
    }
    return true;
}

// The unit copies the top byte of its input colour into every lit result, so a stored result
// brings the polygon code with it. A colour of 0x12345678 with code 0x34 is loaded as 0x34345678.
void _setColor(u32 color, u32 code) {
    const u32 word = (color & COLOR_MASK) | code << 24;
    Vantic_GteLdRgb(&word);
}

// Sets the colours and the code of one packet. In the element the normal references follow the
// vertex references directly, so with three corners the first normal is halfword 3.
template <u32 KIND> void _light(const TmdStreamWorkspace& work, const u32* element, u8* packet, u32 code) {
    constexpr TmdElement E = SHAPE<KIND>;
    const u16* const normals = reinterpret_cast<const u16*>(element) + E.corners;
    const auto normal = [&](u32 corner) { return &tmdVector(work.normals, normals[corner]); };
    const auto lightOne = [&](u32 corner) {
        Vantic_GteLdv0(normal(corner));
        Vantic_GteNccs();
        Vantic_GteStRgb(_color<KIND>(packet, corner));
    };
    // Without normals the colours are already in the packet, from _buildPolygons or a vertex
    // block. The code is still written on each draw, into the top byte of the first colour word,
    // because it depends on the object's flags.
    if constexpr (E.normals == 0) {
        packet[19] = static_cast<u8>(code);
    } else if constexpr (E.colors > 1) {
        // Each corner has its own colour, which must be in the unit before that corner's normal is
        // lit.
        for (u32 corner = 0; corner < E.corners; corner++) {
            _setColor(element[E.colorWord + corner], code);
            lightOne(corner);
        }
    } else {
        _setColor(E.colors ? element[E.colorWord] : NEUTRAL_COLOR, code);
        if constexpr (E.normals == 1) {
            // One normal is lit once; the further stores repeat that result, which stays the
            // unit's newest colour.
            lightOne(0);
            for (u32 corner = 1; corner < E.corners; corner++) {
                Vantic_GteStRgb(_color<KIND>(packet, corner));
            }
        } else {
            // Three normals are lit by one command. A fourth corner is lit alone, with the colour
            // that is still loaded.
            Vantic_GteLdv3(normal(0), normal(1), normal(2));
            Vantic_GteNcct();
            Vantic_GteStRgb3(_color<KIND>(packet, 0), _color<KIND>(packet, 1), _color<KIND>(packet, 2));
            if constexpr (E.corners == 4) {
                lightOne(3);
            }
        }
    }
}

// Must follow _light, whose stores fill whole colour words and would wipe these bytes out. For
// corner 0 the byte is the one that held the polygon code, which LAYER gets as an argument of its
// own.
template <u32 KIND> void _setBends(const TmdStreamWorkspace& work, const u32* element, u8* packet) {
    const u16* const normals = reinterpret_cast<const u16*>(element) + SHAPE<KIND>.corners;
    for (u32 corner = 0; corner < SHAPE<KIND>.normals; corner++) {
        _color<KIND>(packet, corner)[3] = modelLightingBend(tmdVector(work.normals, normals[corner]));
    }
}

// Returns the address just past the last element. An elemCount of zero or less draws nothing and
// returns the element unchanged.
template <u32 KIND, ModelLayer LAYER = modelLightingDrawEnvironmentLayer>
u32* _drawPolygons(TmdStreamWorkspace* work, s32 objectFlags, u32* element) {
    const bool turnsSemiTransparent = KIND & TMD_KIND_TEXTURED && objectFlags & TMD_SEMI_TRANSPARENT;
    const u32 code = tmdPolygonCode(KIND) | (turnsSemiTransparent ? POLYGON_SEMI_TRANSPARENT : 0);
    const s32 front = objectFlags & TMD_REVERSED ? -1 : 1;
    // A new number makes all stored projections stale at once, without clearing the table.
    _gRecord++;
    u8* packet = _writePosition<KIND>(work);
    for (s32 left = work->elemCount; left > 0; left--) {
        const u16* const vertices = reinterpret_cast<const u16*>(element);
        const bool isSeen = KIND & TMD_KIND_PRE_TRANSFORMED ? _gather<KIND>(*work, vertices, packet, front)
                                                            : _project<KIND>(*work, vertices, packet, front);
        if (isSeen) {
            const s32 depth = gte.otz;
            if constexpr (!(KIND & TMD_KIND_LAYERED)) {
                _light<KIND>(*work, element, packet, code);
                tmdLinkPacket(work, depth, packet, PACKET<KIND>.words);
            } else {
                // A layered record without normals gets neither colours nor bends here; a layered
                // vertex block writes both straight into the packets.
                if constexpr (SHAPE<KIND>.normals > 0) {
                    _light<KIND>(*work, element, packet, code);
                    _setBends<KIND>(*work, element, packet);
                }
                LAYER(work, depth, packet, code);
            }
        }
        // Hidden polygons take up their packets too. Otherwise later elements would be drawn with
        // texture places that _buildPolygons wrote for others.
        packet += PACKET_STEP<KIND>;
        element += work->elemStride;
    }
    _writePosition<KIND>(work) = packet;
    return element;
}

// The offsets are added to the upper halves of the first two words, which leaves the texture
// coordinates in the lower halves alone: 0x78402010 with a clutOffset of 64 gives 0x78802010. A
// negative offset works too, as the sum wraps at 32 bits.
template <u32 KIND> void _setTexture(const u32* texture, u8* packet, s32 pageOffset, s32 clutOffset) {
    _setWord(_texture<KIND>(packet, 0), texture[0] + (static_cast<u32>(clutOffset) << 16));
    _setWord(_texture<KIND>(packet, 1), texture[1] + (static_cast<u32>(pageOffset) << 16));
    std::memcpy(_texture<KIND>(packet, 2), texture + 2, sizeof(u16));
    if constexpr (SHAPE<KIND>.corners == 4) {
        // The third word holds two corners, corner 2 in its lower half and corner 3 in its upper
        // half.
        std::memcpy(_texture<KIND>(packet, 3), reinterpret_cast<const u16*>(texture + 2) + 1, sizeof(u16));
    }
}

/// Fills in what no frame changes: texture places, and the colours of unlit polygons.
template <u32 KIND> u32* _buildPolygons(TmdStreamWorkspace* work, s32, u32* element) {
    constexpr TmdElement E = SHAPE<KIND>;
    // Takes the same steps as _drawPolygons, so the two must start at the same cursors and see the
    // same records in the same order.
    u8* packet = _writePosition<KIND>(work);
    for (s32 left = work->elemCount; left > 0; left--) {
        if constexpr (KIND & TMD_KIND_UNLIT) {
            constexpr u32 COLORS = tmdPolygonCode(KIND) & POLYGON_GOURAUD ? E.corners : 1;
            // If a smooth polygon has fewer colours than corners, the last one is repeated: with
            // one colour and four corners, each corner takes index 0.
            for (u32 i = 0; i < COLORS; i++) {
                _setWord(_color<KIND>(packet, i),
                         E.colors ? element[E.colorWord + std::min(i, E.colors - 1)] : NEUTRAL_COLOR);
            }
        }
        if constexpr (KIND & TMD_KIND_TEXTURED) {
            const u32* const texture = element + E.placeWord;
            _setTexture<KIND>(texture, packet, work->texturePageOffset, work->encodedClutOffset);
            // The second layer's packet follows the first directly and shows the same coordinates
            // with another page and palette. A palette id counts rows from bit 6 up, hence the 64
            // for each row.
            if constexpr (KIND & TMD_KIND_LAYERED) {
                _setTexture<KIND>(texture, packet + tmdPacketBytes(KIND).host,
                                  work->obj->layerTexturePageOffset, work->obj->layerClutRowOffset * 64);
            }
        }
        packet += PACKET_STEP<KIND>;
        element += work->elemStride;
    }
    _writePosition<KIND>(work) = packet;
    return element;
}

/// Puts vertices into the packets of the pre-transformed polygons that follow. Those of one vertex stand one
/// after the other.
template <u32 KIND> u32* _transformVertices(TmdStreamWorkspace* work, s32, u32* element) {
    constexpr TmdElement E = SHAPE<KIND>;
    // One more than a u16 can hold, so the first element is projected whatever vertex it names.
    constexpr u32 NONE = 0x10000;
    u32 projected = NONE;
    for (s32 left = work->elemCount; left > 0; left--) {
        const u16* const references = reinterpret_cast<const u16*>(element);
        const u16* const places = reinterpret_cast<const u16*>(element + E.placeWord);
        // Neighbouring elements with the same vertex share one projection. This relies on the
        // lighting further down leaving SXY2 alone.
        if (references[0] != projected) {
            projected = references[0];
            Vantic_GteLdv0(&tmdVector(work->verts, references[0]));
            Vantic_GteRtps();
            // A depth has 16 bits, which leaves the sign bit free to mark a failure: 0x400 becomes
            // 0x80000400, which _gather sees as negative.
            work->szTable[projected / sizeof(SVECTOR)] =
                static_cast<s32>(gte.sz[3] | (gte.flag & GTE_FLAG_ERROR));
        }
        // An unlit block keeps its point's position in the second halfword. A lit one has the
        // point in the first and the colour in the second. Both are byte offsets from
        // work->preXform.
        if constexpr (E.normals == 0) {
            tmdStorePoint(SXY2, work->preXform + places[1]);
        } else {
            tmdStorePoint(SXY2, work->preXform + places[0]);
            // Code 0 clears the packet's code byte, so the polygon must be drawn after this block
            // to get its code.
            _setColor(E.colors ? element[E.colorWord] : NEUTRAL_COLOR, 0);
            Vantic_GteLdv0(&tmdVector(work->normals, references[1]));
            Vantic_GteNccs();
            Vantic_GteStRgb(work->preXform + places[1]);
            if constexpr (KIND & TMD_KIND_LAYERED) {
                // Goes into the top byte of the colour word, so it has to come after the colour is
                // stored.
                work->preXform[places[1] + 3] = modelLightingBend(tmdVector(work->normals, references[1]));
            }
        }
        element += work->elemStride;
    }
    return element;
}

struct KindRow {
    u32 kind;
    TmdStreamHandlers handlers;
};

template <u32 KIND> constexpr KindRow _rowOf() {
    if constexpr (tmdIsVertexBlock(KIND)) {
        // A vertex block owns no packets, so its build step just passes over the record.
        return {KIND, {_transformVertices<KIND>, tmdSkipStreamRecord}};
    } else {
        static_assert(tmdPacketBytes(KIND).host);
        return {KIND, {_drawPolygons<KIND>, _buildPolygons<KIND>}};
    }
}
template <u32... KINDS> constexpr std::array<KindRow, sizeof...(KINDS)> _rowsOf() {
    return {_rowOf<KINDS>()...};
}

// Only kinds listed here get compiled handlers; tmdStreamHandlers gives a kind with no row the
// skipping pair.
constexpr auto _gKinds = _rowsOf<
    // Triangles: plain, then textured.
    0x00, 0x04, 0x05, 0x20, 0x21, 0x22, 0x120, 0x121, 0x122, //
    0x18, 0x1A, 0x1C, 0x1E, 0x30, 0x31, 0x38, 0x39, 0x3A, 0x3B, 0x130, 0x131,
    // Quads.
    0x40, 0x44, 0x45, 0x60, 0x61, 0x62, 0x160, 0x161, 0x162, //
    0x58, 0x5A, 0x5C, 0x5E, 0x70, 0x71, 0x78, 0x79, 0x7A, 0x7B, 0x156, 0x170, 0x171,
    // Layered polygons.
    0x4038, 0x4039, 0x4078, 0x4079,
    // Vertices.
    0xC0, 0xC4, 0xC8, 0x40C8>();

struct VariantRow {
    u32 kind;
    TmdStreamHandler draw;
};
// These replace only the drawing. Building is left to the row of the plain kind.
const VariantRow _gVariants[] = {
    {0x8038, actor403600DrawStreamGt3BottomFade},   {0x8039, actor403600DrawStreamGt3PreXformBottomFade},
    {0x8078, actor403600DrawStreamGt4BottomFade},   {0x8079, actor403600DrawStreamGt4PreXformBottomFade},
    {0x10038, actor403600DrawStreamGt3TopDisplace}, {0x1003A, actor403600DrawStreamGt3TopDisplaceSemiTrans},
    {0x10078, actor403600DrawStreamGt4TopDisplace}, {0x20038, actor403600DrawStreamGt3PlaneClamp},
    {0x20078, actor403600DrawStreamGt4PlaneClamp},  {0x200C8, actor403600XformStreamVertsPlaneClamp},
};

// The same layered kinds as in _gKinds, drawn through the other layer function. A kind without a
// row here keeps its handler from _gKinds.
const VariantRow _gOffsetLayers[] = {
    {0x4038, _drawPolygons<0x4038, modelLightingDrawOffsetLayer>},
    {0x4039, _drawPolygons<0x4039, modelLightingDrawOffsetLayer>},
    {0x4078, _drawPolygons<0x4078, modelLightingDrawOffsetLayer>},
    {0x4079, _drawPolygons<0x4079, modelLightingDrawOffsetLayer>},
};

TmdStreamHandler _findDraw(std::span<const VariantRow> rows, u32 kind) {
    const auto row =
        std::find_if(rows.begin(), rows.end(), [kind](const VariantRow& r) { return r.kind == kind; });
    return row != rows.end() ? row->draw : nullptr;
}

} // namespace

TmdStreamHandlers tmdStreamHandlers(u32 kind) {
    const bool isVariant = std::any_of(std::begin(_gVariants), std::end(_gVariants),
                                       [kind](const VariantRow& r) { return r.kind == kind; });
    // Only listed variants lose their variant bits: if 0x8000 is one of those, 0x8038 is looked up
    // as 0x38. An unlisted combination keeps its bits, finds no row and is skipped instead of
    // being drawn as the plain kind.
    const u32 plain = isVariant ? kind & ~TMD_KIND_VARIANTS : kind;
    const auto row =
        std::find_if(_gKinds.begin(), _gKinds.end(), [plain](const KindRow& r) { return r.kind == plain; });
    if (row == _gKinds.end()) {
        return {tmdSkipStreamRecord, tmdSkipStreamRecord};
    }
    // The layer is chosen at this lookup, not at each draw, so handlers already handed out keep
    // the earlier choice.
    const TmdStreamHandler own = isVariant                        ? _findDraw(_gVariants, kind)
                                 : modelLightingUsesOffsetLayer() ? _findDraw(_gOffsetLayers, kind)
                                                                  : nullptr;
    return {own ? own : row->handlers.draw, row->handlers.build};
}

// Draws as a record of its own: it makes earlier projections stale and moves the workspace's
// cursor on.
u32* tmdDrawStreamGt3(TmdStreamWorkspace* workspace, s32 objectFlags, u32* elements) {
    return _drawPolygons<0x38>(workspace, objectFlags, elements);
}
u32* tmdDrawStreamGt4(TmdStreamWorkspace* workspace, s32 objectFlags, u32* elements) {
    return _drawPolygons<0x78>(workspace, objectFlags, elements);
}
u32* tmdXformStreamVerts(TmdStreamWorkspace* workspace, s32 objectFlags, u32* elements) {
    return _transformVertices<0xC8>(workspace, objectFlags, elements);
}
