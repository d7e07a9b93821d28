// Paints smoke, fire, sparks and liquids by rules.
#include "discmake/content/pictures/effect_art.h"

#include "discmake/content/pictures/texel_page.h"
#include "gameplay/effects/effect_cells.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr float PI = std::numbers::pi_v<float>;

/// Looks random, from 0 to 1, but is always equal for the three numbers.
float _random(s32 x, s32 y, s32 z) {
    // Unsigned arithmetic wraps, so negative coordinates and overflow are well defined and give
    // the same hash each time.
    u32 hash = static_cast<u32>(x) * 0x9E3779B1u ^ static_cast<u32>(y) * 0x85EBCA77u ^
               static_cast<u32>(z) * 0xC2B2AE3Du;
    hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
    hash = (hash ^ hash >> 12) * 0x297A2D39u;
    return static_cast<float>((hash ^ hash >> 15) & 0xFFFF) / 65535;
}

// An S-shaped step from 0 to 1 with level ends. With `from` above `to` it falls instead: _ease(1,
// 0.88, radius) is 1 up to 0.88 and 0 from 1 on. The two must differ, or it divides by zero.
float _ease(float from, float to, float value) {
    const float share = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}

float _mix(float a, float b, float share) {
    return a + (b - a) * share;
}

// Blends the random values at the eight corners of the unit cube around the point. The steps are
// eased, so no creases show where cubes meet. Floor, unlike a plain cast, keeps the shares between
// 0 and 1 for negative coordinates too.
float _smoothNoise(float x, float y, float z) {
    const float left = std::floor(x), top = std::floor(y), front = std::floor(z);
    const auto corner = [&](s32 i) {
        // The bits of i choose the corner: 1 is right, 2 is down, 4 is deep. So face(0) is the
        // front and face(4) the back.
        return _random(static_cast<s32>(left) + (i & 1), static_cast<s32>(top) + (i >> 1 & 1),
                       static_cast<s32>(front) + (i >> 2));
    };
    const float across = _ease(0, 1, x - left), down = _ease(0, 1, y - top), deep = _ease(0, 1, z - front);
    const auto face = [&](s32 i) {
        return _mix(_mix(corner(i), corner(i + 1), across), _mix(corner(i + 2), corner(i + 3), across), down);
    };
    return _mix(face(0), face(4), deep);
}

/// Lumps with finer lumps on them, from 0 to 1.
float _billow(float x, float y, float z) {
    // The weights add up to 1, which keeps the sum in range. The offsets stop the three layers
    // from lining up at the origin.
    return 0.57f * _smoothNoise(x, y, z) + 0.28f * _smoothNoise(2 * x + 9, 2 * y, 2 * z) +
           0.15f * _smoothNoise(4 * x, 4 * y + 5, 3 * z);
}

/// Comes back to its start after the last cell.
float _loopingBillow(float x, float y, const ArtPoint& at, float cells) {
    // Walks a circle through the noise, so cell number `cells` would look like cell 0. `cells`
    // must therefore match the length of the loop that is shown.
    const float angle = 2 * PI * static_cast<float>(at.cell) / cells;
    return _billow(x + 0.6f * std::cos(angle), y, 4 + 0.6f * std::sin(angle));
}

float _radius(const ArtPoint& at) {
    return std::hypot(at.x, at.y);
}

// Is 1 at distance 0 and about 0.37 at `size`, and never quite ends. Many pictures subtract a
// little at the end to cut off this faint rim. The sign of the distance doesn't matter, but `size`
// may not be 0.
float _dot(float distance, float size) {
    return std::exp(-distance * distance / (size * size));
}

float _distanceToLine(float x, float y, float x0, float y0, float x1, float y1) {
    const float dx = x1 - x0, dy = y1 - y0;
    // Clamping the share makes this a piece with ends, not an endless line. The two ends must
    // differ, or it divides by zero.
    const float share = std::clamp(((x - x0) * dx + (y - y0) * dy) / (dx * dx + dy * dy), 0.0f, 1.0f);
    return std::hypot(x - x0 - share * dx, y - y0 - share * dy);
}

/// Thin rays of different lengths and widths.
float _star(const ArtPoint& at, s32 rays, s32 kind) {
    const float radius = _radius(at);
    float light = 0;
    for (s32 ray = 0; ray != rays; ray++) {
        // Each ray strays by at most 0.8 of its slot, so it can't overtake the next one. `kind`
        // picks another set of rays.
        const float angle =
            2 * PI * (static_cast<float>(ray) + 0.8f * _random(ray, kind, 7)) / static_cast<float>(rays);
        const float along = at.x * std::cos(angle) + at.y * std::sin(angle);
        const float aside = std::abs(at.y * std::cos(angle) - at.x * std::sin(angle));
        const float reach = 0.5f + 0.48f * _random(ray, kind, 8);
        // The first test keeps the ray from shining out backwards as well; the second keeps the
        // taper below positive.
        if (along > 0 && radius < reach) {
            const float width = (0.05f + 0.09f * _random(ray, kind, 9)) * (1 - radius / reach) + 0.012f;
            light = std::max(light, _dot(aside, width) * (1 - 0.7f * radius / reach));
        }
    }
    return light;
}

/// Tongues of fire above a bright root.
float _flame(const ArtPoint& at, float cells) {
    const float height = (1 - at.y) / 2; // 0 at the root
    // Depends on the height alone, so a whole row shifts together, and not at all at the root.
    const float sway = (_loopingBillow(1.3f, 2 * height, at, cells) - 0.5f) * 1.3f * height;
    const float lick = _loopingBillow(2.2f * at.x + 3, 1.8f * at.y + 7, at, cells);
    // Narrow at the root and at the tip; the last term keeps the division below from meeting a
    // zero.
    const float width = 0.62f * std::pow(1 - height, 0.7f) * std::sqrt(_ease(0, 0.3f, height)) + 0.03f;
    const float inside = 1 - std::abs(at.x + sway) / width;
    // Where `lick` is below 0.75 it eats into the flame, more so higher up, which splits the top
    // into tongues. Negative results are fine: paintCells clamps them.
    return inside * 1.5f * (1.15f - height) - (0.75f - lick) * 1.2f * height - 0.05f;
}

} // namespace

// Asks `art` for the density at each texel's centre and stores it as a level from 0 to 15, rounded
// down, so anything below 1/15 vanishes. The pictures may thus leave the range from 0 to 1 freely.
void paintCells(TexelPage& page, const EffectStrip& cells, EffectArt art) {
    for (s32 cell = 0; cell != cells.count; cell++) {
        // Reaches 1 at the last cell. The maximum spares a strip of one cell the division by zero;
        // its time is 0.
        const float time = static_cast<float>(cell) / static_cast<float>(std::max(cells.count - 1, 1));
        for (s32 texel = 0; texel != cells.width * cells.height; texel++) {
            const s32 x = texel % cells.width, y = texel / cells.width;
            const float density = art({.x = (static_cast<float>(x) + 0.5f) * 2 / cells.width - 1,
                                       .y = (static_cast<float>(y) + 0.5f) * 2 / cells.height - 1,
                                       .time = time,
                                       .cell = cell});
            // Cells fill row after row: with four columns, cell 5 lies in column 1 of row 1.
            page.set(cells.u + cell % cells.columns * cells.width + x,
                     cells.v + cell / cells.columns * cells.height + y,
                     static_cast<u8>(std::clamp(15 * density, 0.0f, 15.0f)));
        }
    }
}

float artSplash(const ArtPoint& at) {
    // A spray of fine drops around some larger ones, each with its tail towards the middle.
    constexpr s32 DROPS = 34;
    // The root makes drops start fast and slow down. The 0.03 gives them some way at time 0
    // already, without which their tails would have no length.
    const float flight = std::sqrt(at.time + 0.03f);
    // The middle turns negative after time 0.45; from then on the drops alone count, through the
    // maximum.
    float density =
        1.1f * _dot(_radius(at), 0.34f) * (1 - 2.2f * at.time) * (0.6f + _billow(4 * at.x, 4 * at.y, 2));
    for (s32 drop = 0; drop != DROPS; drop++) {
        const bool isLarge = drop % 5 == 0;
        const float angle = 2 * PI * _random(drop, 1, 1);
        const float flown = (0.15f + (isLarge ? 0.5f : 0.8f) * _random(drop, 2, 1)) * flight;
        const float x = std::cos(angle) * flown, y = std::sin(angle) * flown;
        const float size = (isLarge ? 0.13f : 0.055f) * (1.15f - 0.6f * at.time);
        const float tail = _distanceToLine(at.x, at.y, x, y, x * 0.8f, y * 0.8f);
        density = std::max(density, 1.2f * _dot(tail, size));
    }
    return density * (1 - 0.5f * at.time) - 0.14f;
}

float artSmoke(const ArtPoint& at) {
    const float size = 0.5f + 0.42f * std::sqrt(at.time);
    // Dividing by the size makes the lumps grow with the cloud instead of sliding through it.
    const float lumps = _billow(2.1f * at.x / size + 5, 2.1f * at.y / size + 5, 1.2f * at.time);
    const float body = 1 - _radius(at) / size;
    const float holes = 0.25f + 0.85f * at.time;
    // Thin places open into holes as time goes on, and the whole fades to 0.28. The last factor is
    // 0 from radius 1 on, so that the cell's square border doesn't show.
    return (_ease(0, 0.75f, body + 0.55f * (lumps - 0.5f)) * (0.55f + 0.75f * lumps) -
            holes * (1 - lumps) * 0.5f) *
           (1 - 0.72f * at.time) * _ease(0, 0.2f, 1 - _radius(at));
}

float artExplosion(const ArtPoint& at) {
    // Grows from 0.42 to 0.97, most of it in the first cells.
    const float size = 0.42f + 0.55f * std::pow(at.time, 0.45f);
    const float lumps = _billow(2.6f * at.x / size + 3, 2.6f * at.y / size + 8, 1.6f * at.time);
    const float body = 1 - _radius(at) / size;
    // Starts at 1.55, so the early middle is clamped to full brightness, and cools down to 0.4.
    const float heat = 1.55f - 1.15f * at.time;
    return (_ease(0, 0.55f, body + 0.6f * (lumps - 0.45f)) * heat * (0.35f + lumps) -
            at.time * at.time * 0.75f * (1 - lumps)) *
           _ease(0, 0.12f, 1 - _radius(at));
}

// At most 0.35, which is level 5 of 15. Cells other than the first end a little sooner, at radius
// 0.94.
float artGroundGlow(const ArtPoint& at) {
    // Shadows take its levels away as they are: it may not leave the greys.
    return 0.35f * _ease(at.cell ? 0.94f : 1.0f, 0.05f, _radius(at));
}

float artSpark(const ArtPoint& at) {
    const float size = 1 - 0.8f * at.time;
    // The product is 0 along both axes and grows quickly between them, which leaves a cross with
    // four arms. All shrinks to a fifth by the end.
    const float arms = std::exp(-std::abs(at.x) * std::abs(at.y) * 90 / size - 2.2f * _radius(at) / size);
    return 1.5f * arms + 1.1f * _dot(_radius(at), 0.22f * size + 0.05f) - 0.08f;
}

float artEmber(const ArtPoint& at) {
    const float x = 0.3f * std::sin(5 * at.time), size = 0.34f - 0.2f * at.time;
    // The head sits slightly above the middle and sways with time; the tail hangs below it, since
    // y grows downwards.
    const float tail = _distanceToLine(at.x, at.y, x, -0.15f, x * 0.4f, 0.6f);
    return 1.3f * _dot(std::hypot(at.x - x, at.y + 0.15f), size) + 0.5f * _dot(tail, 0.6f * size) - 0.06f;
}

float artBlot(const ArtPoint& at) {
    const float lumps = _billow(2.2f * at.x, 2.2f * at.y, 11);
    return 0.95f * _ease(0, 0.5f, 0.97f - _radius(at) - 0.3f * lumps);
}

float artChip(const ArtPoint& at) {
    // A torn lump that turns: narrow when seen from its edge.
    const float turn = PI * static_cast<float>(at.cell) / 8,
                thickness = 0.5f + 0.5f * std::abs(std::cos(turn));
    const float x = at.x / thickness;
    const float lumps = _billow(2.6f * x + 4, 2.6f * at.y, 3);
    const float inside = 0.72f - std::hypot(x * 1.15f, at.y + 0.2f * x) + 0.5f * (lumps - 0.4f);
    // Past cell 4 the cosine is negative, so the bright side changes over as the chip turns.
    const float light = 0.45f + 0.3f * lumps - 0.35f * x * std::cos(turn) - 0.2f * at.y;
    return _ease(0, 0.16f, inside) * light;
}

float artBolt(const ArtPoint& at) {
    // The cell is five times as wide as it is high.
    constexpr s32 KINKS = 12;
    const auto kink = [&](s32 i) {
        // Both ends lie at middle height, so that bolts set end to end join up.
        return i <= 0 || i >= KINKS ? 0.0f : 1.3f * (_random(i, at.cell, 21) - 0.5f);
    };
    const float place = (at.x + 1) / 2 * KINKS;
    const s32 i = static_cast<s32>(place);
    const auto x = [](s32 number) { return (static_cast<float>(number) / KINKS * 2 - 1) * 5.3f; };
    float distance = 9;
    // The nearest piece may be a neighbour of the one above or below the texel, so three are
    // tried. Numbers beyond the ends are harmless, as their kinks are 0.
    for (s32 near = i - 1; near <= i + 1; near++) {
        // x is stretched to the cell's proportions before measuring, or the bolt would be thicker
        // lengthwise than across.
        distance = std::min(
            distance, _distanceToLine(at.x * 5.3f, at.y, x(near), kink(near), x(near + 1), kink(near + 1)));
    }
    return 1.2f * _dot(distance, 0.13f) + 0.42f * _dot(distance, 0.42f) - 0.05f;
}

float artFlameBall(const ArtPoint& at) {
    const float radius = _radius(at), angle = std::atan2(at.y, at.x);
    // The noise is read at the angle's cosine and sine, not at the angle itself, which would leave
    // a seam where atan2 jumps.
    const float lick = _loopingBillow(2.4f * std::cos(angle) + 2.5f * radius, 2.4f * std::sin(angle), at, 12);
    const float lumps = _loopingBillow(3 * at.x, 3 * at.y + 4, at, 12);
    const float body = 1 - radius / (0.62f + 0.42f * lick);
    return _ease(0, 0.6f, body) * (0.55f + 0.75f * lumps) * _ease(0, 0.1f, 1 - radius);
}

float artMote(const ArtPoint& at) {
    const float radius = _radius(at), turn = 2 * PI * static_cast<float>(at.cell) / 6;
    // The swirl has two arms, so one period over six cells is half a turn, after which it looks
    // the same again.
    const float swirl = 0.5f + 0.5f * std::cos(2 * std::atan2(at.y, at.x) + 7 * radius - turn);
    const float lumps = _loopingBillow(2.5f * at.x, 2.5f * at.y, at, 6);
    return _ease(0.96f, 0.1f, radius) * (0.3f + 0.5f * swirl + 0.45f * lumps) + 0.5f * _dot(radius, 0.2f) -
           0.06f;
}

float artFlame(const ArtPoint& at) {
    return _flame(at, 6);
}

float artStain(const ArtPoint& at) {
    const float lumps = _billow(2.5f * at.x, 2.5f * at.y, 17 + at.time);
    return _ease(0, 0.4f, 0.95f - _radius(at) - 0.35f * lumps) * (1 - 0.8f * at.time) * (0.6f + 0.5f * lumps);
}

float artGlow(const ArtPoint& at) {
    const float radius = _radius(at);
    // The corners lie beyond radius 1, and pow of a negative number with such an exponent is no
    // number; hence the maximum.
    return 0.75f * std::pow(std::max(0.0f, 1 - radius), 1.6f) + 0.35f * _dot(radius, 0.25f) +
           0.3f * _star(at, 11, 3);
}

float artFlare(const ArtPoint& at) {
    const float radius = _radius(at);
    const float angle = std::atan2(at.y, at.x);
    // Roughens the outline by angle; each cell reads the noise at another depth and so gets its
    // own shape.
    const float edge = 0.9f + 0.55f * (_billow(2.2f * std::cos(angle) + 3, 2.2f * std::sin(angle),
                                               50.0f + 9 * static_cast<float>(at.cell)) -
                                       0.45f);
    return 1.15f * _dot(radius / edge, 0.3f) + 0.8f * _star(at, at.cell ? 13 : 11, at.cell) +
           0.3f * std::pow(std::max(0.0f, 1 - radius), 2.2f) - 0.04f;
}

float artWater(const ArtPoint& at) {
    // A flattened ring around y = 0.45, 0.75 to each side but only 0.34 up and down. The drops
    // over it are the splash held at time 0.55, so all cells look alike.
    const float crown = std::abs(std::hypot(at.x, 2.2f * (at.y - 0.45f)) - 0.75f);
    return std::max(0.9f * _dot(crown, 0.14f), artSplash({at.x, at.y - 0.1f, 0.55f, 3}) * 0.8f);
}

float artRipple(const ArtPoint& at) {
    const float radius = _radius(at) * (0.93f + 0.12f * _billow(2 * at.x + 4, 2 * at.y + 4, 3));
    // Three rings, weaker towards the middle; the noise in `radius` makes them waver.
    const float rings = _dot(radius - 0.82f, 0.07f) + 0.6f * _dot(radius - 0.56f, 0.06f) +
                        0.35f * _dot(radius - 0.33f, 0.05f);
    return rings * (0.45f + 0.9f * _billow(5 * at.x + 9, 5 * at.y + 9, 1));
}

float artSpray(const ArtPoint& at) {
    constexpr s32 DROPS = 36;
    const float time = 0.12f + 0.88f * at.time;
    const float ring = std::hypot(at.x, 3 * (at.y - 0.5f)) - 0.2f - 0.6f * time;
    float density = 0.7f * _dot(ring, 0.09f) * (1 - 0.8f * time);
    for (s32 drop = 0; drop != DROPS; drop++) {
        const float aside = 2.2f * (_random(drop, 1, 31) - 0.5f), up = 1.2f + 3.4f * _random(drop, 2, 31);
        // A throw with gravity, y growing downwards: with `up` = 3 a drop is at -0.1 at time 0.5
        // and at 1.1 at time 1.
        const float x = aside * (0.2f + 0.8f * time), y = 0.5f - up * time + 3.6f * time * time;
        const float size = 0.03f + 0.05f * _random(drop, 3, 31);
        // Drops that have fallen below the ground are left out.
        if (y < 0.55f) {
            const float tail = _distanceToLine(at.x, at.y, x, y, x * 0.86f, y + 0.12f * (1 - time));
            density = std::max(density, _dot(tail, size * (1.2f - 0.6f * time)));
        }
    }
    return density * (1 - 0.45f * at.time) - 0.08f;
}

float artSparkle(const ArtPoint& at) {
    // Swells and shrinks within four cells: about 0.78, 0.99, 0.93 and 0.66.
    const float pulse = 0.55f + 0.45f * std::sin(PI * (static_cast<float>(at.cell % 4) + 0.7f) / 4);
    const float radius = _radius(at) / pulse;
    // One strip holds two kinds: crosses in the first four cells, round glints in those after
    // them.
    if (at.cell < 4) {
        const float arms = std::exp(-std::abs(at.x) * std::abs(at.y) * 70 - 2.4f * radius);
        return 1.3f * arms + 0.7f * _dot(radius, 0.2f) - 0.06f;
    }
    return 0.95f * _dot(radius, 0.24f) + 0.55f * std::pow(std::max(0.0f, 1 - radius), 1.8f);
}

float artPuff(const ArtPoint& at) {
    constexpr s32 GLINTS = 12;
    const float left = 1 - at.time;
    // This mist ends at radius 2/3 and is gone at time 1, when only the glints remain.
    float density = 0.9f * left * left * std::pow(std::max(0.0f, 1 - 1.5f * _radius(at)), 1.5f);
    for (s32 glint = 0; glint != GLINTS; glint++) {
        const float angle = 2 * PI * (static_cast<float>(glint) + _random(glint, 1, 71)) / GLINTS;
        const float away = (0.15f + 0.7f * at.time) * (0.35f + 0.65f * _random(glint, 2, 71));
        const float x = at.x - away * std::cos(angle), y = at.y - away * std::sin(angle);
        // Depends on the cell, so glints flicker while their paths stay steady.
        const float twinkle = _random(glint, at.cell, 72);
        const float arms = std::exp(-std::abs(x) * std::abs(y) * 220 - 7 * std::hypot(x, y));
        density = std::max(density, 1.3f * arms * (0.45f + 0.55f * left) * (0.4f + 0.8f * twinkle));
    }
    return density - 0.05f;
}

float artCloud(const ArtPoint& at) {
    const float radius = _radius(at);
    const float lumps = _loopingBillow(2.6f * at.x, 2.6f * at.y, at, 6);
    const float cloud = 0.66f * _ease(0, 0.6f, 0.95f - radius + 0.7f * (lumps - 0.5f)) *
                        (0.4f + 0.7f * lumps) * _ease(1, 0.88f, radius);
    float distance = 9;
    for (s32 bolt = 0; bolt != 5; bolt++) {
        // The start depends on the cell, so the bolts jump from one to the next while the cloud
        // behind them drifts in a loop. Four steps of 0.23 keep them within 0.92 of the middle.
        float x = 0, y = 0, angle = 2 * PI * (static_cast<float>(bolt) + _random(bolt, at.cell, 31)) / 5;
        for (s32 part = 0; part != 4; part++) {
            const float nextX = x + 0.23f * std::cos(angle), nextY = y + 0.23f * std::sin(angle);
            distance = std::min(distance, _distanceToLine(at.x, at.y, x, y, nextX, nextY));
            x = nextX;
            y = nextY;
            angle += 2.2f * (_random(bolt, at.cell, 32 + part) - 0.5f);
        }
    }
    return std::max(cloud, 1.1f * _dot(distance, 0.05f) * (1.15f - 0.6f * radius)) +
           0.4f * _dot(radius, 0.16f);
}

float artJet(const ArtPoint& at) {
    // Neighbours show different cells, so all have the same sides.
    const float height = (1 - at.y) / 2, side = _ease(0.75f, 1, std::abs(at.x));
    const float tongues = _loopingBillow(3 * at.x, 1.1f * at.y, at, 6);
    // Towards both sides the noise gives way to a fixed 0.5, which is the same in each cell.
    const float lick = _mix(tongues, 0.5f, side);
    return _ease(0.05f, 0.75f, 1.05f - height - 0.75f * (1 - lick)) * (0.45f + 0.7f * lick) *
           _ease(1, 0.8f, height) * _ease(0, 0.12f, height);
}

float artPool(const ArtPoint& at) {
    const float kind = static_cast<float>(at.cell) * 5;
    // Each cell reads the noise elsewhere and gets an outline of its own.
    const float edge = 0.72f + 0.5f * (_billow(1.7f * at.x + kind, 1.7f * at.y, kind) - 0.5f);
    float depth = _ease(0, 0.16f, edge - _radius(at));
    for (s32 drop = 0; drop != 6; drop++) {
        const float angle = 2 * PI * _random(drop, at.cell, 41),
                    away = 0.7f + 0.22f * _random(drop, at.cell, 42);
        const float size = 0.05f + 0.07f * _random(drop, at.cell, 43);
        const float distance = std::hypot(at.x - away * std::cos(angle), at.y - away * std::sin(angle));
        // The maximum lets a drop that touches the pool melt into it without a brighter overlap.
        depth = std::max(depth, _ease(0, 0.08f, size - distance));
    }
    return depth * (0.72f + 0.3f * _billow(3 * at.x, 3 * at.y, kind + 2));
}
