// How the flying boss and its double are drawn. The double sinks away: below a line of the screen it gets
// dark and folds up. Another kind stretches upwards above a line. The boss itself ends where the floor is
// while it dives through.
#include "actors/actor_403600/ripple.h"
#include "main/models/tmd_points.h"
#include "main/models/tmd_stream.h"
#include "vantic/gte_commands.h"
#include "vantic/gte_moves.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

constexpr u32 KIND_TRIANGLE = 0x38, KIND_QUAD = KIND_TRIANGLE | TMD_KIND_QUAD; // textured, lit at each corner
constexpr s32 SCREEN = 360; // a model's fade counts from here, upwards
constexpr s32 FULL_LIGHT = 128;

// These follow from the kind at compile time, so the templates below serve triangles and quads
// with one body each.
template <u32 KIND> constexpr u32 CORNERS = tmdElement(KIND).corners;
template <u32 KIND> constexpr u32 PACKET_STEP = tmdPacketBytes(KIND).host;
template <u32 KIND> constexpr u32 CODE = tmdPolygonCode(KIND);

// All these packets have three words a corner.
u8* _color(u8* packet, u32 corner) {
    // Colours stand at bytes 16, 28, 40 and points four bytes after them, at 20, 32, 44. Byte 19,
    // the fourth of the first colour, holds the polygon's code, which `_link` writes.
    return packet + 16 + corner * 12;
}
u8* _point(u8* packet, u32 corner) {
    return packet + 20 + corner * 12;
}
// Copied out with `memcpy`, since the packet is a plain run of bytes. The height counts downwards
// on the screen.
s16 _heightOf(u8* packet, u32 corner) {
    DVECTOR place;
    std::memcpy(&place, _point(packet, corner), sizeof place);
    return place.vy;
}
// Shifts the corners by the same number of lines, so the polygon keeps its shape; negative `lines`
// move it up. Only the second half of each point, its y, is written back.
template <u32 KIND> void _moveDown(u8* packet, s32 lines) {
    for (u32 corner = 0; corner != CORNERS<KIND>; corner++) {
        const s16 y = static_cast<s16>(_heightOf(packet, corner) + lines);
        std::memcpy(_point(packet, corner) + 2, &y, sizeof y);
    }
}
template <u32 KIND> void _blacken(u8* packet) {
    for (u32 corner = 0; corner != CORNERS<KIND>; corner++) {
        std::fill_n(_color(packet, corner), 3, u8{0});
    }
}

/// Whether the last three screen points run round as those of a front face do.
bool _isFront() {
    // A polygon seen edge-on gives 0 and so counts neither as front nor as back.
    Vantic_GteNclip();
    return gte.mac[0] > 0;
}
bool _isBack() {
    Vantic_GteNclip();
    return gte.mac[0] < 0;
}

/// False for a polygon that can't be seen. `place` gives a vertex of the model as it is to be projected.
template <u32 KIND, typename Place> bool _project(const u16* vertices, u8* packet, Place place) {
    const auto push = [&](u32 corner) {
        const SVECTOR vertex = place(vertices[corner]);
        Vantic_GteLdv0(&vertex);
        Vantic_GteRtps();
        // The flag tells of the last command alone, so it is asked after each vertex. One corner
        // that can't be projected drops the whole polygon.
        return !(gte.flag & GTE_FLAG_ERROR);
    };
    if (!push(0) || !push(1) || !push(2)) {
        return false;
    }
    const bool isFront = _isFront();
    for (u32 corner = 0; corner != 3; corner++) {
        tmdStorePoint(SXY0 + corner, _point(packet, corner));
    }
    if constexpr (CORNERS<KIND> == 3) {
        Vantic_GteAvsz3();
        return isFront;
    } else {
        // The push comes first, for `_isBack` then judges corners 1, 2, 3. In a quad these run
        // round the other way than 0, 1, 2, so that "back" here means that the second triangle
        // faces the viewer.
        if (!push(3) || (!isFront && !_isBack())) {
            return false;
        }
        tmdStorePoint(SXY2, _point(packet, 3));
        Vantic_GteAvsz4();
        return true;
    }
}

// The element lists its vertices first and its normals after them, as halfwords: a triangle's
// normals begin at the fourth, a quad's at the fifth. `level` must lie between 0 and 255, as it is
// cut to a byte; 128 leaves the light as it is.
template <u32 KIND> void _light(const TmdStreamWorkspace& work, const u32* element, u8* packet, s32 level) {
    const u16* const normals = reinterpret_cast<const u16*>(element) + CORNERS<KIND>;
    const u8 color[4] = {static_cast<u8>(level), static_cast<u8>(level), static_cast<u8>(level), 0};
    Vantic_GteLdRgb(color);
    for (u32 corner = 0; corner != CORNERS<KIND>; corner++) {
        Vantic_GteLdv0(&tmdVector(work.normals, normals[corner]));
        Vantic_GteNccs();
        Vantic_GteStRgb(_color(packet, corner));
    }
}

// Comes last for a packet: the code shares a word with the first corner's colour. It sorts by
// `gte.otz`, so no other averaging may come between the depth test and this call. Lighting leaves
// that register alone.
template <u32 KIND> void _link(TmdStreamWorkspace* work, u8* packet, bool isTranslucent) {
    packet[19] = static_cast<u8>(CODE<KIND> | (isTranslucent ? POLYGON_SEMI_TRANSPARENT : 0));
    tmdLinkPacket(work, gte.otz, packet, polygonPacket(CODE<KIND>).words);
}

/// Calls `draw` with each element and its packet.
template <u32 KIND, typename Draw> u32* _each(TmdStreamWorkspace* work, u32* element, u8*& write, Draw draw) {
    for (s32 left = work->elemCount; left > 0; left--) {
        draw(element, write);
        write += PACKET_STEP<KIND>;
        element += work->elemStride;
    }
    return element;
}

// --- What sinks away, and what stretches

/// How far a polygon lies below the line at which the fade begins. A fade of 0 is none.
s32 _linesBelow(s32 fade, s32 height) {
    // The line lies at 360 - `fade`, so it climbs as the fade grows. With a fade of 100 it is at
    // 260, and a height of 280 gives 20. A fade of 0 needs its own case, or whatever lies below
    // 360 would count.
    return fade ? std::max(fade + height - SCREEN, 0) : 0;
}

// The first corner decides for the whole polygon, so its height is read before `bend` moves
// anything. `bend` gets the packet with its points and colours in place, and tells whether it is
// to be translucent.
template <u32 KIND, typename Bend> u32* _drawFading(TmdStreamWorkspace* work, u32* elements, Bend bend) {
    constexpr s32 DARK_FROM = 64;
    const s32 fade = static_cast<s32>(work->obj->shading.word);
    const auto place = [work](u16 vertex) { return tmdVector(work->verts, vertex); };
    return _each<KIND>(work, elements, work->primWrite, [&](const u32* element, u8* packet) {
        if (!_project<KIND>(reinterpret_cast<const u16*>(element), packet, place)) {
            return;
        }
        const s32 height = _heightOf(packet, 0), below = _linesBelow(fade, height);
        // Light falls by 2 a line: 20 lines below leave 88, and 64 leave 0. Beyond that the level
        // would be negative and wrap to a bright byte, so these are blackened without lighting.
        if (below > DARK_FROM) {
            _blacken<KIND>(packet);
        } else {
            _light<KIND>(*work, element, packet, FULL_LIGHT - 2 * below);
        }
        _link<KIND>(work, packet, bend(packet, fade, height));
    });
}

// Twice the distance upwards mirrors the first corner at the line: with the line at 260, a polygon
// at 280 goes up by 40 to 240. The others of its corners go along by the same 40.
template <u32 KIND> u32* _drawSinking(TmdStreamWorkspace* work, u32* elements) {
    return _drawFading<KIND>(work, elements, [](u8* packet, s32 fade, s32 height) {
        _moveDown<KIND>(packet, -2 * _linesBelow(fade, height));
        return true;
    });
}
// The line for stretching lies at `fade` - 360, near the top. With a fade of 200 it is at -160,
// and a polygon at -180 goes up by another 40 to -220, thrice as far from the line. A fade of 0
// doesn't switch this off: the line is then at -360. What is moved becomes translucent in either
// variant.
template <u32 KIND, bool IS_TRANSLUCENT> u32* _drawStretching(TmdStreamWorkspace* work, u32* elements) {
    return _drawFading<KIND>(work, elements, [](u8* packet, s32 fade, s32 height) {
        const s32 above = std::min(height - fade + SCREEN, 0);
        _moveDown<KIND>(packet, 2 * above);
        return IS_TRANSLUCENT || above < 0;
    });
}

/// For polygons that vertex blocks have placed and lit already.
template <u32 KIND> bool _gather(const TmdStreamWorkspace& work, const u16* vertices, u8* packet) {
    const auto depth = [&](u32 corner) { return work.szTable[vertices[corner] / sizeof(SVECTOR)]; };
    const auto load = [packet](u32 corner, u32 entry) {
        std::memcpy(&gte.sxy[entry], _point(packet, corner), sizeof(DVECTOR));
    };
    load(0, 0);
    load(1, 1);
    load(2, 2);
    const bool isFront = _isFront();
    if constexpr (CORNERS<KIND> == 3) {
        if (!isFront || (depth(0) | depth(1) | depth(2)) < 0) {
            return false;
        }
        Vantic_GteLdSz3(depth(0), depth(1), depth(2));
        Vantic_GteAvsz3();
    } else {
        load(3, 0); // 3, 1, 2 runs round as 1, 2, 3 does
        if ((!isFront && !_isBack()) || (depth(0) | depth(1) | depth(2) | depth(3)) < 0) {
            return false;
        }
        Vantic_GteLdSz4(depth(0), depth(1), depth(2), depth(3));
        Vantic_GteAvsz4();
    }
    return true;
}

// The packets lie where the vertex blocks have filled them, hence the other write pointer. Their
// colours are finished, so they are scaled instead of lit anew: 20 lines below the line, a channel
// of 200 becomes 200 * 88 / 128 = 137. From 64 lines on the light is held at 0, which needs no
// separate blackening.
template <u32 KIND> u32* _drawPlacedSinking(TmdStreamWorkspace* work, u32* elements) {
    const s32 fade = static_cast<s32>(work->obj->shading.word);
    return _each<KIND>(work, elements, work->preXformWrite, [&](const u32* element, u8* packet) {
        if (!_gather<KIND>(*work, reinterpret_cast<const u16*>(element), packet)) {
            return;
        }
        const s32 fold = 2 * _linesBelow(fade, _heightOf(packet, 0)), light = std::max(FULL_LIGHT - fold, 0);
        for (u32 corner = 0; corner != CORNERS<KIND>; corner++) {
            std::for_each_n(_color(packet, corner), 3, [light](u8& channel) {
                channel = static_cast<u8>(channel * light / FULL_LIGHT);
            });
        }
        _moveDown<KIND>(packet, -fold);
        _link<KIND>(work, packet, true);
    });
}

// --- What ends at the floor

/// While it lives, the geometry unit projects from the floor's frame.
class FloorClamp {
public:
    // Gives the way from the part to the floor: the floor's turn undone, applied to the part's
    // turn and to the distance between the two. The transpose undoes it only if the floor's matrix
    // is a pure rotation. Each distance is cut to 16 bits, so the two must lie close enough for
    // that. `gte.m` is changed last, after its old value has been kept and used.
    explicit FloorClamp(const MATRIX& floor) : mPart(gte.m) {
        MATRIX back;
        TransposeMatrix(&floor, &back);
        MulMatrix0(&back, &mPart, &mToFloor);
        const VECTOR away = {static_cast<s16>(mPart.t[0] - floor.t[0]),
                             static_cast<s16>(mPart.t[1] - floor.t[1]),
                             static_cast<s16>(mPart.t[2] - floor.t[2]), 0};
        VECTOR there;
        ApplyMatrixLV(&back, &away, &there);
        placeAt(mToFloor, there);
        gte.m = floor;
    }
    // Gives the part's own matrix back for what is drawn next. A copy would do so a second time,
    // at some other moment, which is why copying is barred.
    ~FloorClamp() { gte.m = mPart; }
    FloorClamp(const FloorClamp&) = delete;
    FloorClamp& operator=(const FloorClamp&) = delete;

    /// A vertex of the part in the floor's frame, and not below it.
    SVECTOR operator()(const SVECTOR& vertex) const {
        // Matrix entries count 4096 as 1, hence the shift before the offset is added.
        const auto along = [&](s32 axis) {
            const s16(&row)[3] = mToFloor.m[axis];
            return static_cast<s16>(((row[0] * vertex.vx + row[1] * vertex.vy + row[2] * vertex.vz) >> 12) +
                                    mToFloor.t[axis]);
        };
        // Heights grow downwards, so what is above 0 lies under the floor: 300 becomes 0, while
        // -300 stays. The other two axes are kept, which presses the sunken part flat onto the
        // floor.
        return {along(0), std::min<s16>(along(1), 0), along(2), 0};
    }

private:
    const MATRIX mPart;
    MATRIX mToFloor;
};

// The floor's frame must be there; the callers below ask for it first. The normals are the model's
// own, since lighting works with the light matrix and not with `gte.m`.
template <u32 KIND> u32* _drawDiving(TmdStreamWorkspace* work, u32* elements) {
    const FloorClamp clamp(gActor403600RipplePlaneCoord->workm);
    const auto place = [&](u16 vertex) { return clamp(tmdVector(work->verts, vertex)); };
    return _each<KIND>(work, elements, work->primWrite, [&](const u32* element, u8* packet) {
        if (_project<KIND>(reinterpret_cast<const u16*>(element), packet, place)) {
            _light<KIND>(*work, element, packet, FULL_LIGHT);
            _link<KIND>(work, packet, false);
        }
    });
}

// Each element names a vertex and a normal, then where in the packets their point and colour go.
// Depths go into the table that `_gather` reads, with the error flag in the sign bit, which a
// 16-bit depth leaves free.
u32* _placeDiving(TmdStreamWorkspace* work, u32* element) {
    constexpr TmdElement E = tmdElement(0xC8);
    // No halfword can have this value, so the first element is sure to be projected.
    constexpr u32 NONE = 0x10000;
    constexpr u8 NEUTRAL[4] = {FULL_LIGHT, FULL_LIGHT, FULL_LIGHT, 0};
    const FloorClamp clamp(gActor403600RipplePlaneCoord->workm);
    u32 projected = NONE;
    for (s32 left = work->elemCount; left > 0; left--) {
        const u16* const references = reinterpret_cast<const u16*>(element);
        const u16* const places = reinterpret_cast<const u16*>(element + E.placeWord);
        if (references[0] != projected) { // those of one vertex stand one after the other
            projected = references[0];
            const SVECTOR vertex = clamp(tmdVector(work->verts, references[0]));
            Vantic_GteLdv0(&vertex);
            Vantic_GteRtps();
            work->szTable[projected / sizeof(SVECTOR)] =
                static_cast<s32>(gte.sz[3] | (gte.flag & GTE_FLAG_ERROR));
        }
        // The point is still in the queue if the vertex was that of the element before, as
        // lighting does not disturb it.
        tmdStorePoint(SXY2, work->preXform + places[0]);
        Vantic_GteLdRgb(NEUTRAL);
        Vantic_GteLdv0(&tmdVector(work->normals, references[1]));
        Vantic_GteNccs();
        Vantic_GteStRgb(work->preXform + places[1]);
        element += work->elemStride;
    }
    return element;
}

} // namespace

u32* actor403600DrawStreamGt3BottomFade(TmdStreamWorkspace* workspace, s32, u32* elements) {
    return _drawSinking<KIND_TRIANGLE>(workspace, elements);
}
u32* actor403600DrawStreamGt4BottomFade(TmdStreamWorkspace* workspace, s32, u32* elements) {
    return _drawSinking<KIND_QUAD>(workspace, elements);
}
// The blocks that place and light the vertices must have run before, or the packets hold nothing
// to gather.
u32* actor403600DrawStreamGt3PreXformBottomFade(TmdStreamWorkspace* workspace, s32, u32* elements) {
    return _drawPlacedSinking<KIND_TRIANGLE>(workspace, elements);
}
u32* actor403600DrawStreamGt4PreXformBottomFade(TmdStreamWorkspace* workspace, s32, u32* elements) {
    return _drawPlacedSinking<KIND_QUAD>(workspace, elements);
}
u32* actor403600DrawStreamGt3TopDisplace(TmdStreamWorkspace* workspace, s32, u32* elements) {
    return _drawStretching<KIND_TRIANGLE, false>(workspace, elements);
}
u32* actor403600DrawStreamGt3TopDisplaceSemiTrans(TmdStreamWorkspace* workspace, s32, u32* elements) {
    return _drawStretching<KIND_TRIANGLE, true>(workspace, elements);
}
u32* actor403600DrawStreamGt4TopDisplace(TmdStreamWorkspace* workspace, s32, u32* elements) {
    return _drawStretching<KIND_QUAD, false>(workspace, elements);
}

// While no floor is set, the common drawing does the work. The three functions from here on ask
// the same question, so that clamped vertices and polygons go together.
u32* actor403600DrawStreamGt3PlaneClamp(TmdStreamWorkspace* workspace, s32 objectFlags, u32* elements) {
    return gActor403600RipplePlaneCoord ? _drawDiving<KIND_TRIANGLE>(workspace, elements)
                                        : tmdDrawStreamGt3(workspace, objectFlags, elements);
}
u32* actor403600DrawStreamGt4PlaneClamp(TmdStreamWorkspace* workspace, s32 objectFlags, u32* elements) {
    return gActor403600RipplePlaneCoord ? _drawDiving<KIND_QUAD>(workspace, elements)
                                        : tmdDrawStreamGt4(workspace, objectFlags, elements);
}
u32* actor403600XformStreamVertsPlaneClamp(TmdStreamWorkspace* workspace, s32 objectFlags, u32* elements) {
    return gActor403600RipplePlaneCoord ? _placeDiving(workspace, elements)
                                        : tmdXformStreamVerts(workspace, objectFlags, elements);
}
