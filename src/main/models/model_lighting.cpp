// Models with a second layer. A cloaked creature is the picture behind it, bent by its shape; its own body
// shows through as far as the materials say, and `shading` fades all of it.
#include "main/models/model_lighting.h"

#include "main/models/angles.h"
#include "main/models/model_layers.h"
#include "main/tasks/is_here.h"
#include "main/tasks/session.h"
#include "stages/saltreach/saltreach_areas.h"
#include "vantic/gte_registers.h"
#include "vantic/pgxp.h"

#include <algorithm>
#include <cstring>

namespace {

constexpr s32 NEUTRAL = 128; // the colour that leaves a texture as it is

/// A copy of the frame drawn so far, in direct colours.
constexpr s32 CAPTURE_X = 448, CAPTURE_Y = 256;
constexpr s32 CAPTURE_WIDTH = 320, CAPTURE_HEIGHT = 240;
constexpr s32 PAGE_STEP = 64, PAGE_WIDTH = 256;
constexpr u32 PAGE_DIRECT = 2 << 7 | CAPTURE_Y / 256 << 4;
constexpr u32 PAGE_BLEND_MASK = 3 << 5;
constexpr u32 PAGE_ADDITIVE = 1 << 5;

constexpr s32 BEND_MAX = 7; // pixels, at the model's edge

s32 _gLayerColor = 0, _gBaseColor = NEUTRAL;

/// The fields of a corner.
struct Corner {
    u8 *color, *point, *texture;
};

struct Polygon {
    u8* packet;
    PolygonPacket shape;

    Corner corner(u32 i) const {
        u8* const first = packet + 16 + i * shape.cornerBytes;
        return {first, first + 4, first + 8};
    }
    u8* behind() const { return packet + ((16 + shape.words * 4 + 7) & ~7u); }
};

s32 _opacity(const TmdStreamWorkspace* work) {
    return std::clamp(static_cast<s32>(work->obj->shading.word), 0, ONE);
}

void _copyPoint(const Corner& from, const Corner& to) {
    u32 word;
    std::memcpy(&word, from.point, sizeof(word));
    std::memcpy(to.point, &word, sizeof(word));
    if (pgxp_active) [[unlikely]] {
        Vantic_GteCopyPgxpSxy(from.point, to.point, word);
    }
}

/// 4096 leaves the colours as they are.
void _scaleColor(const Corner& from, const Corner& to, s32 weight) {
    for (u32 i = 0; i < 3; i++) {
        to.color[i] = static_cast<u8>(from.color[i] * weight >> 12);
    }
    to.color[3] = 0;
}

void _setPage(const Polygon& polygon, u32 page) {
    const u16 half = static_cast<u16>(page);
    std::memcpy(polygon.corner(1).texture + 2, &half, sizeof(half));
}

void _link(TmdStreamWorkspace* work, s32 depth, const Polygon& polygon, u32 code) {
    polygon.packet[19] = static_cast<u8>(code);
    tmdLinkPacket(work, depth, polygon.packet, polygon.shape.words);
}

/// How far a corner is moved, from four bits of its colour's last byte.
s32 _bend(u8 bits) {
    return static_cast<s32>(static_cast<u32>(bits) << 28) >> 28;
}

/// Textures the layer with what the capture has behind it.
void _showCapture(const Polygon& base, const Polygon& layer, s32 opacity) {
    s32 u[4], v[4];
    s32 right = 0;
    for (u32 i = 0; i < base.shape.corners; i++) {
        const Corner corner = base.corner(i);
        DVECTOR point;
        std::memcpy(&point, corner.point, sizeof(point));
        const s32 x = point.vx - gte.ofx + CAPTURE_WIDTH / 2 + _bend(corner.color[3]) * opacity / ONE;
        const s32 y = point.vy - gte.ofy + CAPTURE_HEIGHT / 2 + _bend(corner.color[3] >> 4) * opacity / ONE;
        u[i] = std::clamp(x, 0, CAPTURE_WIDTH - 1);
        v[i] = std::clamp(y, 0, CAPTURE_HEIGHT - 1);
        right = std::max(right, u[i]);
    }
    // One page is too narrow for the picture: the next begins 64 pixels further right.
    const s32 skipped = right < PAGE_WIDTH ? 0 : PAGE_STEP;
    for (u32 i = 0; i < base.shape.corners; i++) {
        u8* const texture = layer.corner(i).texture;
        texture[0] = static_cast<u8>(std::max(u[i] - skipped, 0));
        texture[1] = static_cast<u8>(v[i]);
    }
    _setPage(layer, PAGE_DIRECT | PAGE_ADDITIVE | static_cast<u32>((CAPTURE_X + skipped) / PAGE_STEP));
}

} // namespace

void modelLightingSetLayerMaterials(s32 layerIntensity) {
    const s32 intensity = std::clamp(layerIntensity, 0, 255);
    _gLayerColor = intensity;
    _gBaseColor = intensity ? NEUTRAL - 1 - intensity / 2 : NEUTRAL;
}

bool modelLightingUsesOffsetLayer() {
    return gGameSession && isHere(STAGE_SALTREACH, area::SaltreachToilet);
}

u8 modelLightingBend(const SVECTOR& normal) {
    const auto facing = [&normal](const s16* row) {
        const s32 along = (row[0] * normal.vx + row[1] * normal.vy + row[2] * normal.vz) >> 12;
        return static_cast<u32>(std::clamp(along * BEND_MAX / ONE, -BEND_MAX, BEND_MAX)) & 15;
    };
    return static_cast<u8>(facing(gte.m.m[0]) | facing(gte.m.m[1]) << 4);
}

void modelLightingDrawEnvironmentLayer(TmdStreamWorkspace* work, s32 depth, u8* packet, u32 code) {
    const s32 opacity = _opacity(work);
    if (opacity == 0) {
        return;
    }
    const Polygon base = {packet, polygonPacket(code)};
    // What the body leaves free is the picture as it is.
    const s32 captured = NEUTRAL - (NEUTRAL - (_gLayerColor + 1) / 2) * opacity / ONE;
    if (captured > 0) {
        const Polygon layer = {base.behind(), base.shape};
        _showCapture(base, layer, opacity);
        for (u32 i = 0; i < base.shape.corners; i++) {
            const Corner corner = layer.corner(i);
            std::memset(corner.color, captured, 3);
            corner.color[3] = 0;
            _copyPoint(base.corner(i), corner);
        }
        // Linked first, it is drawn over the base.
        _link(work, depth, layer, code | POLYGON_SEMI_TRANSPARENT);
    }
    for (u32 i = 0; i < base.shape.corners; i++) {
        _scaleColor(base.corner(i), base.corner(i), opacity * _gBaseColor / NEUTRAL);
    }
    _link(work, depth, base, code);
}

void modelLightingDrawOffsetLayer(TmdStreamWorkspace* work, s32 depth, u8* packet, u32 code) {
    const s32 opacity = _opacity(work);
    const Polygon base = {packet, polygonPacket(code)};
    const s32 rest = ONE - opacity;
    if (rest > ONE / 256) {
        const Polygon layer = {base.behind(), base.shape};
        for (u32 i = 0; i < base.shape.corners; i++) {
            _scaleColor(base.corner(i), layer.corner(i), rest);
            _copyPoint(base.corner(i), layer.corner(i));
        }
        u16 page;
        std::memcpy(&page, layer.corner(1).texture + 2, sizeof(page));
        _setPage(layer, (page & ~PAGE_BLEND_MASK) | PAGE_ADDITIVE);
        _link(work, depth, layer, code | POLYGON_SEMI_TRANSPARENT);
    }
    for (u32 i = 0; i < base.shape.corners; i++) {
        _scaleColor(base.corner(i), base.corner(i), opacity);
    }
    _link(work, depth, base, code);
}
