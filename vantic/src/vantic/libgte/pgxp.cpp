// Precise vertices: recorded as points are projected, carried from address to address, looked up by the
// renderer.
#include "vantic/pgxp.h"

#include "vantic/gte.h"

#include <algorithm>
#include <cmath>
#include <cstring>

u8 pgxp_active = 0;
u8 pgxp_effect_mode = 0;
// Slots 0 to 2 go with the screen points in data registers 12 to 14, and slot 2 is the newest.
PgxpVertex pgxp_fifo[3];

namespace {

// A precise point this far off belongs to a projection that went out of its bounds.
constexpr double MAX_DISTANCE = 16;
// A doubled area this close to zero has no sign to rely on, so the unit's own result stands.
constexpr double FLAT_AREA = 0.0001;

// The record of the screen word at an address. It counts in the frame that made it and, once queued, until it
// is pushed out.
struct Entry {
    const void* address;
    PgxpVertex vertex;
    u32 queued;
};

// The newest entry of a set stands first.
constexpr s32 SET_ENTRIES = 8;
Entry pgxp_addr_cache[8192][SET_ENTRIES];

bool pgxp_culling = true;
bool pgxp_effect_enabled = false;
// Starts at 1 because generation 0 marks an empty or forgotten entry.
u32 pgxp_frame_gen = 1;

struct Point {
    double x, y, z;
};

// While valid, it stands in for the unit's rotation and translation.
bool pgxp_matrix_valid = false;
// Here 1.0 stands for 1, while the unit's own elements are scaled by 4096.
double pgxp_rot[3][3];
double pgxp_trans[3];

// Picks one of 8192 sets. The lowest two bits, the same for all aligned words, are dropped, and
// higher bits are folded in. Address 0x1000 gives set 0x400.
Entry (&_set(const void* address))[SET_ENTRIES] {
    const u64 a = reinterpret_cast<u64>(address);
    return pgxp_addr_cache[((a >> 24) ^ (a >> 14) ^ (a >> 2)) & 0x1FFF];
}

Point _toCamera(const Point& v) {
    const auto row = [&](const auto* m) { return m[0] * v.x + m[1] * v.y + m[2] * v.z; };
    if (pgxp_matrix_valid) {
        return {row(pgxp_rot[0]) + pgxp_trans[0], row(pgxp_rot[1]) + pgxp_trans[1],
                row(pgxp_rot[2]) + pgxp_trans[2]};
    }
    return {row(gte.m.m[0]) / 4096 + gte.m.t[0], row(gte.m.m[1]) / 4096 + gte.m.t[1],
            row(gte.m.m[2]) / 4096 + gte.m.t[2]};
}

// Repeats the unit's perspective step in double precision, with its limits but without its
// rounding. The screen point x, y that the unit found serves as the check and the fallback.
PgxpVertex _project(const Point& v, u32 sf, u32 lm, s32 x, s32 y) {
    const Point camera = _toCamera(v);
    // Without the shift by 12 the components reach their limit 4096 times larger.
    const double unit = sf ? 1 : 4096;
    const double lower = lm ? 0 : -32768;
    const double z = std::clamp(camera.z, 0.0, 65535.0);
    // The quotient is capped just below 2, as the unit does it. With h = 1000, a depth of 500 or
    // less takes the cap, and 3000 gives a third. Testing z for 0 first avoids the division.
    const double scale = z == 0 || gte.h >= 2 * z ? 131071.0 / 65536 : gte.h / z;
    const auto toScreen = [&](double component, s32 offset) {
        return std::clamp(scale * std::clamp(component * unit, lower, 32767.0) + offset, -1024.0, 1023.0);
    };
    double preciseX = toScreen(camera.x, gte.ofx);
    double preciseY = toScreen(camera.y, gte.ofy);

    // A point at the limit of the screen range was probably cut off there, so its precise position
    // would not match. Both coordinates then fall back to the pixel's centre, since mixing one of
    // each would move the point.
    const bool onEdge = x >= 1023 || x <= -1024 || y >= 1023 || y <= -1024;
    if (onEdge || std::abs(preciseX - (x + 0.5)) > MAX_DISTANCE ||
        std::abs(preciseY - (y + 0.5)) > MAX_DISTANCE) {
        preciseX = x + 0.5;
        preciseY = y + 0.5;
    }
    // The word has y in its high half and x in its low half. The depth is raised to at least 1, so
    // it is not zero.
    return {u32(y) << 16 | u16(x), pgxp_frame_gen,  pgxp_effect_mode,
            float(preciseX),       float(preciseY), float(std::max(z, 1.0))};
}

// The signed area of three screen points, doubled.
double _area(const Point& a, const Point& b, const Point& c) {
    return a.x * (b.y - c.y) + b.x * (c.y - a.y) + c.x * (a.y - b.y);
}

/// The unit's result, with the sign that two precise areas give it: one in front is enough.
s32 _withSign(s32 result, double one, double other) {
    // The front is tested first, so it wins when the two areas disagree. A result that already has
    // the right sign keeps its size: 40 stays 40, while 0 becomes 1.
    if (one > FLAT_AREA || other > FLAT_AREA) {
        return std::max(result, 1);
    }
    return one < -FLAT_AREA || other < -FLAT_AREA ? std::min(result, -1) : result;
}

bool _decidesCulling() {
    // An effect that is being shown decides by precise area even with culling switched off.
    return pgxp_active && (pgxp_culling || (pgxp_effect_mode && pgxp_effect_enabled));
}

bool _find(const void* address, u32 word, Point* point) {
    float x, y, z;
    if (!Vantic_PgxpLookupVertex(address, word, &x, &y, &z)) {
        return false;
    }
    *point = {x, y, z};
    return true;
}

} // namespace

// While switched off, it still writes an empty vertex, so that no older point stays in the
// caller's slot.
void PgxpRecordVertex(PgxpVertex* out, u32 sf, u32 lm, s32 vx, s32 vy, s32 vz, s32 x, s32 y) {
    *out = pgxp_active ? _project({double(vx), double(vy), double(vz)}, sf, lm, x, y) : PgxpVertex{};
}

void PgxpStoreAddr(const void* address, const PgxpVertex& vertex) {
    if (!address || !pgxp_active || vertex.generation != pgxp_frame_gen) {
        return;
    }
    auto& set = _set(address);
    s32 free = SET_ENTRIES - 1;
    s32 place = 0;
    // Looks for the address itself and, on the way, for the foremost entry that no longer counts.
    // If neither turns up, the last entry gives way, even a queued one.
    while (place < SET_ENTRIES && set[place].address != address) {
        const bool live = set[place].vertex.generation == pgxp_frame_gen || set[place].queued;
        if (!live && place < free) {
            free = place;
        }
        ++place;
    }
    if (place == SET_ENTRIES) {
        place = free;
    }
    // Moves the entries before the chosen place back by one, over that place. For place 3, entries
    // 0 to 2 go to 1 to 3. The ranges overlap, hence the copy from the end.
    std::copy_backward(set, set + place, set + place + 1);
    // A new record starts unqueued, so Vantic_GteCopyQueuedPgxpSxy has to mark it after storing.
    set[0] = {address, vertex, 0};
}

s32 Vantic_PgxpSetActive(s32 on) {
    // Forgetting happens only on the change from on to off. The culling and effect switches keep
    // their values.
    if (pgxp_active && !on) {
        std::memset(pgxp_addr_cache, 0, sizeof(pgxp_addr_cache));
        std::memset(pgxp_fifo, 0, sizeof(pgxp_fifo));
    }
    pgxp_active = on != 0;
    if (!pgxp_active) {
        pgxp_matrix_valid = false;
        pgxp_effect_mode = 0;
    }
    return pgxp_active;
}

void Vantic_PgxpSetCulling(s32 on) {
    pgxp_culling = on != 0;
}

void Vantic_PgxpSetEffectEnabled(s32 on) {
    pgxp_effect_enabled = on != 0;
}

s32 Vantic_GteSetPgxpEffectMode(s32 on) {
    pgxp_effect_mode = on != 0;
    return pgxp_effect_mode;
}

void Vantic_PgxpNextFrame() {
    // When the counter wraps, old records could seem current again, so all are dropped, queued
    // ones too, and 0 is skipped.
    if (++pgxp_frame_gen == 0) {
        std::memset(pgxp_addr_cache, 0, sizeof(pgxp_addr_cache));
        pgxp_frame_gen = 1;
    }
    // The precise matrix and the effect mode last for one frame and must be set again in the next.
    pgxp_matrix_valid = false;
    pgxp_effect_mode = 0;
}

void Vantic_GteSetPgxpMatrix(const double rotation[9], const double translation[3]) {
    if (pgxp_active) {
        std::memcpy(pgxp_rot, rotation, sizeof(pgxp_rot));
        std::memcpy(pgxp_trans, translation, sizeof(pgxp_trans));
        pgxp_matrix_valid = true;
    }
}

void Vantic_GteClearPgxpMatrix() {
    pgxp_matrix_valid = false;
}

void Vantic_GteStoreSxyTo(u32 reg, void* destination) {
    const u32 word = u32(Vantic_GteDataRead(reg));
    // The word is stored in any case; only the precise point depends on the checks below.
    std::memcpy(destination, &word, sizeof(word));
    if (!pgxp_active || reg < 12 || reg > 15) {
        return;
    }
    // Registers 14 and 15 both use the newest slot.
    const PgxpVertex& vertex = pgxp_fifo[std::min(reg - 12, 2u)];
    // A register written directly no longer agrees with its slot, and the precise point is then
    // not passed on.
    if (vertex.word == word) {
        PgxpStoreAddr(destination, vertex);
    }
}

void Vantic_GteCopyPgxpSxy(const void* source, void* destination, u32 word) {
    if (!destination || !pgxp_active) {
        return;
    }
    float x, y, z;
    if (const s32 kind = Vantic_PgxpLookupVertex(source, word, &x, &y, &z)) {
        // The copy gets the current generation, so a queued point from an earlier frame counts in
        // this frame again. Kind 2 keeps the mark of an effect.
        PgxpStoreAddr(destination, {word, pgxp_frame_gen, kind == 2, x, y, z});
        return;
    }
    // The word there is another one now.
    for (Entry& entry : _set(destination)) {
        if (entry.address == destination) {
            // Both fields must be cleared, since the lookup accepts an entry for either of them.
            entry.vertex.generation = 0;
            entry.queued = 0;
        }
    }
}

void Vantic_GteCopyQueuedPgxpSxy(const void* source, void* destination, u32 word) {
    Vantic_GteCopyPgxpSxy(source, destination, word);
    if (!destination || !pgxp_active) {
        return;
    }
    for (Entry& entry : _set(destination)) {
        // The generation tells whether the copy succeeded, because a failed one has just set it to
        // 0.
        if (entry.address == destination && entry.vertex.generation == pgxp_frame_gen) {
            entry.queued = 1;
            return;
        }
    }
}

void Vantic_GteStorePgxpVertex(void* destination, u32 word, float x, float y, float z) {
    PgxpStoreAddr(destination, {word, pgxp_frame_gen, pgxp_effect_mode, x, y, z});
}

void Vantic_GteProjectFloatVertex(double x, double y, double z, void* destination, u32 word) {
    if (destination && pgxp_active) {
        // The word's halves, read as signed, are the whole-pixel point that the precise one must
        // stay close to.
        PgxpVertex vertex = _project({x, y, z}, 1, 0, s16(word), s16(word >> 16));
        PgxpStoreAddr(destination, vertex);
    }
}

s32 Vantic_GteGetLastPgxpVertex(float* x, float* y, float* z) {
    const PgxpVertex& last = pgxp_fifo[2];
    if (!pgxp_active || last.generation != pgxp_frame_gen) {
        return 0;
    }
    *x = last.x;
    *y = last.y;
    *z = last.z;
    return 1;
}

// Returns 0 for no match, 1 for a plain vertex and 2 for one of an effect. On 0 the outputs are
// left untouched.
s32 Vantic_PgxpLookupVertex(const void* address, u32 word, float* x, float* y, float* z) {
    if (!address || !pgxp_active) {
        return 0;
    }
    for (const Entry& entry : _set(address)) {
        const PgxpVertex& vertex = entry.vertex;
        // The word must match too: memory may have been given another point since the record was
        // made.
        if (entry.address != address || vertex.word != word ||
            (vertex.generation != pgxp_frame_gen && !entry.queued)) {
            continue;
        }
        if (vertex.mode && !pgxp_effect_enabled) {
            return 0;
        }
        *x = vertex.x;
        *y = vertex.y;
        *z = vertex.z;
        return vertex.mode ? 2 : 1;
    }
    return 0;
}

s32 Vantic_GtePgxpNclip3(const void* a0, u32 w0, const void* a1, u32 w1, const void* a2, u32 w2, s32 result) {
    Point p[3];
    // One unknown point is enough to leave the unit's result as it is.
    if (!_decidesCulling() || !_find(a0, w0, &p[0]) || !_find(a1, w1, &p[1]) || !_find(a2, w2, &p[2])) {
        return result;
    }
    const double area = _area(p[0], p[1], p[2]);
    return _withSign(result, area, area);
}

s32 Vantic_GtePgxpNclip4(const void* a0, u32 w0, const void* a1, u32 w1, const void* a2, u32 w2,
                         const void* a3, u32 w3, s32 result) {
    Point p[4];
    if (!_decidesCulling() || !_find(a0, w0, &p[0]) || !_find(a1, w1, &p[1]) || !_find(a2, w2, &p[2]) ||
        !_find(a3, w3, &p[3])) {
        return result;
    }
    const double first = _area(p[0], p[1], p[2]);
    // The triangles 0, 1, 2 and 1, 3, 2 run the same way round, so their sum is the area of the
    // whole quad. It decides when the first triangle is flat.
    return _withSign(result, first, first + _area(p[1], p[3], p[2]));
}
