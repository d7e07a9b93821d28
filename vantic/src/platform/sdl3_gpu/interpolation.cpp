// Draws the picture between two frames: each primitive of a registered pair goes halfway between its last
// place and its new one, in a second copy of video memory.
#include "vantic/interpolation.h"

#include "drawing.h"
#include "vantic/fnv.h"
#include "vantic/libgpu/draw_ops.h"
#include "vantic/libgpu/queue.h"
#include "vantic/log.h"
#include "vantic/pgxp.h"
#include "vantic/video.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <utility>

// Remembers where the primitive of each packet pair was last drawn and moves a mirrored copy of
// the new one back by half a step. Within a frame the order matters:
// Vantic_GpuBeginInterpolationFrame advances the frame number, the camera is set, MirrorPrimitive
// shifts vertices, and Vantic_GpuPrepareInterpolatedPresent judges whether the picture is worth
// showing. BeginInBetweenPresent then picks the present that shows it. Two link tables lead to the
// pairs, one from registered addresses and one from copies in the command queue, and serial
// numbers make outdated links lead nowhere.
bool interpolation_enabled;

namespace {

/// A primitive or the camera that moves further has jumped.
constexpr s32 FURTHEST_STEP = 32;
constexpr u32 VERTICES_MAX = 6;
constexpr float NO_DEPTH = -1;

struct Place {
    float x, y, w;
};

/// How a pair's primitive was drawn last.
struct PairRecord {
    u32 serial; // never 0 once registered
    u32 frame;  // 0 before it was drawn
    u32 vertices;
    bool isBackground;
    u64 hash; // of its texture
    Place places[VERTICES_MAX];
};
constexpr u32 PAIRS = 16384;

/// Leads from a packet's address to its pair.
struct Link {
    // Null marks a free place.
    const void* address;
    u32 pair;
    u32 serial; // 0, or another than the pair's: out of date
};

class LinkTable {
public:
    // Looks at each of the four places without stopping at a free one. A null address matches a
    // free place, whose serial of 0 then makes _followLink return null.
    Link* find(const void* address) {
        for (u32 probe = 0; probe < PROBES; probe++) {
            if (Link& link = _at(address, probe); link.address == address) {
                return &link;
            }
        }
        return nullptr;
    }
    /// When others have taken all of its places, it replaces the first of them.
    void insert(const Link& link) {
        // An address that is already in the table keeps its place, so it doesn't appear twice.
        Link* place = find(link.address);
        for (u32 probe = 0; !place && probe < PROBES; probe++) {
            if (Link& free = _at(link.address, probe); !free.address) {
                place = &free;
            }
        }
        (place ? *place : _at(link.address, 0)) = link;
    }
    void clear() { std::ranges::fill(mLinks, Link{}); }

private:
    static constexpr u32 LINKS = 65536, PROBES = 4;

    Link& _at(const void* address, u32 probe) {
        const u64 number = reinterpret_cast<u64>(address);
        // The shift by 2 drops bits that aligned addresses have in common. Address 0x10000 gives 0
        // ^ 1 ^ 16384 = 16385, and its probes cover places 16385 to 16388.
        return mLinks[((number >> 30 ^ number >> 16 ^ number >> 2) + probe) % LINKS];
    }

    Link mLinks[LINKS];
};

PairRecord interp_pairs[PAIRS];
LinkTable interp_addresses;
LinkTable interp_queue; // of the packets' copies in the command queue
// Runs parallel to the batch: a mirrored primitive starts at the index that gGpu.n_vertices has
// when MirrorPrimitive is called.
BatchVertex interpolated_vertices[BATCH_VERTICES];

u32 interp_serial;
u32 interp_frame;
u32 interp_matches; // in this frame
bool interp_pair_ready;
s32 interp_phase; // presents since the last preparation
u64 interpolated_present_count;

struct Camera {
    s32 x, y;
    u32 frame; // 0 while unknown
    bool isMoving;
    float halfX, halfY; // of its last step
} _gCamera;

// --- Pairs

PairRecord* _followLink(const Link* link) {
    if (!link || link->serial == 0) {
        return nullptr;
    }
    PairRecord& pair = interp_pairs[link->pair];
    // Records are reused in a ring. Serials 5 and 16389 share record 5, so once the later pair is
    // registered, links with serial 5 find nothing.
    return pair.serial == link->serial ? &pair : nullptr;
}

PairRecord* _findPair(const void* address) {
    return _followLink(interp_addresses.find(address));
}

/// Null when an address is missing.
PairRecord* _registerPair(const void* first, const void* second) {
    if (!first || !second) {
        return nullptr;
    }
    // Skips 0 when the counter wraps, since 0 means an outdated link.
    interp_serial = std::max(interp_serial + 1, 1u);
    const u32 index = interp_serial % PAIRS;
    // A new record has frame 0, so the pair must be drawn once before its next drawing can be
    // matched.
    interp_pairs[index] = {.serial = interp_serial};
    interp_addresses.insert({first, index, interp_serial});
    interp_addresses.insert({second, index, interp_serial});
    return &interp_pairs[index];
}

// --- Primitives

Place _place(const BatchVertex& vertex) {
    // Without a depth the whole-number position counts, with a w of 1. Either way w is above 0,
    // which _halfway needs for its divisions.
    if (vertex.depth > 0) {
        return {vertex.preciseX, vertex.preciseY, vertex.depth};
    }
    return {static_cast<float>(vertex.x), static_cast<float>(vertex.y), 1};
}

void _moveTo(BatchVertex& vertex, const Place& place) {
    vertex.preciseX = place.x;
    vertex.preciseY = place.y;
    vertex.depth = place.w;
}

bool _isNear(const Place& one, const Place& other) {
    return std::abs(one.x - other.x) <= FURTHEST_STEP && std::abs(one.y - other.y) <= FURTHEST_STEP;
}

Place _halfway(const Place& one, const Place& other) {
    // With perspective it is 1 / w that changes evenly across the screen, so w takes the harmonic
    // mean: 2 and 6 give 2 / (1/2 + 1/6) = 3, not 4.
    return {(one.x + other.x) / 2, (one.y + other.y) / 2, 2 / (1 / one.w + 1 / other.w)};
}

u64 _hashTexture(const BatchVertex* vertices, u32 count) {
    // Covers u, v, clut and page, 8 bytes. Position and colour stay out, so a primitive that moves
    // or changes its shade still matches.
    constexpr size_t BYTES = offsetof(BatchVertex, r) - offsetof(BatchVertex, u);
    u64 hash = FNV_START;
    for (u32 i = 0; i < count; i++) {
        hash = fnvHash(&vertices[i].u, BYTES, hash);
    }
    return hash;
}

/// Moves the mirrored vertices back by half a step, if it is known, and notes where they are now.
void _interpolate(PairRecord& pair, BatchVertex* vertices, u32 count) {
    if (pair.frame == interp_frame) {
        return; // only the first of a packet's primitives has a counterpart in the last frame
    }
    // Room for VERTICES_MAX vertices, which count must not exceed.
    Place places[VERTICES_MAX];
    std::transform(vertices, vertices + count, places, _place);
    const u64 hash = _hashTexture(vertices, count);
    // The test for 0 matters in frame 1, where interp_frame - 1 is 0 as well and an undrawn pair
    // would pass as drawn in the last frame.
    const bool isSame = pair.frame != 0 && pair.frame == interp_frame - 1 && pair.vertices == count &&
                        pair.hash == hash && std::equal(places, places + count, pair.places, _isNear);
    // A background primitive without a match follows the camera instead. If the camera went 8 to
    // the right, a tile now at x 100 was at 108, and adding halfX = 4 puts it at 104.
    if (isSame || (pair.isBackground && _gCamera.isMoving)) {
        for (u32 i = 0; i < count; i++) {
            const Place& now = places[i];
            _moveTo(vertices[i], isSame ? _halfway(pair.places[i], now)
                                        : Place{now.x + _gCamera.halfX, now.y + _gCamera.halfY, now.w});
        }
        interp_matches++;
    }
    // Notes the true places, not the halfway ones, so that the next step is measured from what the
    // real frame showed.
    pair.frame = interp_frame;
    pair.vertices = count;
    pair.hash = hash;
    std::copy_n(places, count, pair.places);
}

bool _hasPicture() {
    // A picture made for another internal resolution doesn't count;
    // Vantic_GpuBeginInterpolationFrame replaces it.
    return interpolation_enabled && gGpu.interpolated_vram && gGpu.interpolated_scale == gGpu.internal_res;
}

/// Begins with what the game's own video memory shows.
void _makePicture() {
    const u32 scale = gGpu.internal_res, width = VRAM_WIDTH * scale, height = VRAM_HEIGHT * scale;
    gGpu.interpolated_vram =
        CreateRgbaTexture(width, height, SDL_GPU_TEXTUREUSAGE_SAMPLER | SDL_GPU_TEXTUREUSAGE_COLOR_TARGET);
    SDL_GPUCommandBuffer* const commands = gGpu.interpolated_vram ? AcquireCmd() : nullptr;
    if (!commands) {
        LOG_AS("Vantic_GpuBeginInterpolationFrame", VANTIC_WARN, "60 Hz interpolation: %s", SDL_GetError());
        // Reached when either the texture or the command buffer is missing. With no texture left,
        // the next frame tries again.
        ReleaseTexture(gGpu.interpolated_vram);
        return;
    }
    gGpu.interpolated_scale = scale;
    SDL_GPUCopyPass* const pass = SDL_BeginGPUCopyPass(commands);
    CopyPixels(pass, gGpu.scaled_vram_render ? gGpu.scaled_vram_render : gGpu.vram_render, 0, 0,
               gGpu.interpolated_vram, 0, 0, static_cast<s32>(width), static_cast<s32>(height));
    SDL_EndGPUCopyPass(pass);
}

void _releasePicture() {
    ReleaseTexture(gGpu.interpolated_vram);
    gGpu.interpolated_scale = 0;
}

} // namespace

// --- For the back end

void ResetInterpolation() {
    // Pairs and their addresses stay registered; only their history goes, so movement resumes
    // after they have been drawn in two consecutive frames.
    for (PairRecord& pair : interp_pairs) {
        pair.frame = 0;
    }
    interp_queue.clear();
    interp_pair_ready = gGpu.interp_present_mid = false;
    gGpu.interp_next_y = -1;
    interp_phase = 0;
    interp_matches = 0;
    _gCamera.frame = 0;
    _gCamera.isMoving = false;
}

void MirrorPrimitive(const BatchVertex* vertices, u32 count) {
    BatchVertex* const mirror = interpolated_vertices + gGpu.n_vertices;
    std::copy_n(vertices, count, mirror);
    const bool isCorrected =
        gGpu.internal_res > 1 && (gGpu.geometry_correction || gGpu.effect_geometry_correction);
    for (u32 i = 0; i < count; i++) {
        // In this picture a depth makes any vertex precise.
        if (!isCorrected || !(mirror[i].page & PAGE_POLYGON) || mirror[i].depth <= 0) {
            // Makes _place use the whole-number position. If the primitive is then moved, _moveTo
            // replaces this with a depth above 0.
            mirror[i].depth = NO_DEPTH;
        }
    }
    const void* const packet = interpolation_packet_current;
    // A packet drawn from the command queue is known by the address of its copy; one that isn't
    // found there is looked up by its registered address.
    PairRecord* pair = _followLink(interp_queue.find(packet));
    if (!pair) {
        pair = _findPair(packet);
    }
    if (pair) {
        _interpolate(*pair, mirror, count);
    }
}

void DrawMirroredBatch() {
    if (_hasPicture()) {
        DrawBatchBetweenFrames(interpolated_vertices);
    }
}

bool BeginInBetweenPresent() {
    gGpu.interp_present_mid = false;
    // The whole display must fit into video memory from this line down. Presents that fail one of
    // these conditions aren't counted in interp_phase.
    if (interp_pair_ready && _hasPicture() && gGpu.interp_next_y <= VRAM_HEIGHT - gGpu.display_size[1] &&
        !gGpu.display_rgb24 && !gGpu.debug_show_vram && Vantic_VideoGetSpeed() == 1) {
        // After a preparation the phase is 0, so the first present shows the real picture, the
        // second the one in between, and later ones the real picture again.
        gGpu.interp_present_mid = interp_phase++ == 1;
        interpolated_present_count += gGpu.interp_present_mid;
    }
    return gGpu.interp_present_mid;
}

void Vantic_GpuCopyInterpolationPacket(const void* source, const void* entry) {
    if (!interpolation_enabled) {
        return;
    }
    if (const PairRecord* const pair = _findPair(source)) {
        interp_queue.insert({entry, static_cast<u32>(pair - interp_pairs), pair->serial});
    } else if (Link* const old = interp_queue.find(entry)) {
        // Queue memory is used again. Without this, an unregistered packet would inherit the pair
        // of the one that lay here before.
        old->serial = 0;
    }
}

// --- For the game

void Vantic_GpuRegisterInterpolationPair(const void* first, const void* second) {
    _registerPair(first, second);
}

void Vantic_GpuRegisterInterpolationBackgroundPair(const void* first, const void* second) {
    PairRecord* const pair = _registerPair(first, second);
    // When its places are full, the link for the second address can displace the one for the
    // first; the pair then isn't marked.
    if (pair && _findPair(first) == pair) {
        pair->isBackground = true;
    }
}

void Vantic_GpuEnsureInterpolationPair(const void* first, const void* second) {
    // Registering again would wipe the pair's history, and calling that each frame would keep it
    // from ever matching. It happens only when the two addresses don't lead to the same pair.
    const PairRecord* const pair = _findPair(first);
    if (!pair || _findPair(second) != pair) {
        _registerPair(first, second);
    }
}

void Vantic_GpuResetInterpolation() {
    ResetInterpolation();
}

void Vantic_GpuClearInterpolationPackets() {
    ResetInterpolation();
    // Goes further than ResetInterpolation: the registrations vanish too, and pairs have to be
    // registered anew.
    interp_addresses.clear();
    std::ranges::fill(interp_pairs, PairRecord{});
}

s32 Vantic_GpuSetFrameInterpolation(s32 on) {
    if (interpolation_enabled == (on != 0)) {
        return 0;
    }
    // Comes before the flag changes, because _hasPicture reads the flag when a batch is drawn.
    Draw_FlushBuffer();
    interpolation_enabled = on != 0;
    ResetInterpolation();
    if (!interpolation_enabled && gGpu.device) {
        _releasePicture();
    }
    ApplyPreciseVertices();
    return 0;
}

s32 Vantic_GpuGetFrameInterpolation() {
    return interpolation_enabled;
}

u64 Vantic_GpuGetInterpolatedPresentCount() {
    return interpolated_present_count;
}

void Vantic_GpuBeginInterpolationFrame() {
    interp_matches = 0;
    // Frame 0 means "not drawn", so a wrapped counter goes on from 1, after a reset that clears
    // the old frame numbers.
    if (++interp_frame == 0) {
        ResetInterpolation();
        interp_frame = 1;
    }
    if (!interpolation_enabled || !gGpu.device || _hasPicture()) {
        return;
    }
    // Still here although _hasPicture failed: its scale is out of date.
    if (gGpu.interpolated_vram) {
        _releasePicture();
        ResetInterpolation();
    }
    _makePicture();
}

void Vantic_GpuSetInterpolationCamera(s32 x, s32 y) {
    const s32 stepX = x - _gCamera.x, stepY = y - _gCamera.y;
    // A step is known only if the camera was also set in the frame before. The frame number must
    // already have advanced, or the comparison fails.
    bool isMoving = _gCamera.frame != 0 && _gCamera.frame == interp_frame - 1;
    if (isMoving && (std::abs(stepX) > FURTHEST_STEP || std::abs(stepY) > FURTHEST_STEP)) {
        // After a jump the primitives lose their history too, so none is drawn halfway between two
        // unrelated views.
        ResetInterpolation();
        isMoving = false;
    }
    // Stored even after a jump, so that the next frame can measure its step from here.
    _gCamera = {.x = x, .y = y, .frame = interp_frame, .isMoving = isMoving, .halfX = 0, .halfY = 0};
    if (isMoving) {
        _gCamera.halfX = static_cast<float>(stepX) / 2;
        _gCamera.halfY = static_cast<float>(stepY) / 2;
    }
}

s32 Vantic_GpuPrepareInterpolatedPresent(s32 line) {
    const bool isDrawn = interpolation_enabled && gGpu.interpolated_vram;
    gGpu.interp_next_y = line;
    interp_phase = 0;
    // Needs at least one moved primitive, as the picture would otherwise have no movement to show.
    interp_pair_ready = isDrawn && interp_matches > 0 && line >= 0 && line < VRAM_HEIGHT;
    // Tells whether a picture exists, which can be true while the pair isn't ready.
    return isDrawn;
}
