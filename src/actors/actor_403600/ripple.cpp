/*
 * Keeps a history of waves and draws it as a disc of textured quads that show the picture behind
 * them displaced. Each tick stores one sample of phase and strength, and drawing reads older
 * samples the farther out a ring lies, which makes the waves run outwards. The corners of all
 * rings are worked out first and then joined into quads, which come from a pool shared by all
 * ripples of a frame.
 */
#include "actors/actor_403600/ripple.h"

#include "actors/actor_403600/picture_pieces.h"
#include "main/frame/ordering_tables.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "vantic/libgte.h"

GfxCoord* gActor403600RipplePlaneCoord;

void actor403600TickRipple(Actor403600Ripple& ripple) {
    constexpr s32 RISE = 512, FALL = 128;
    constexpr s32 PHASE_STEP = 384, SHALLOW_PHASE_STEP = 256;
    // The head runs backwards, so the sample n places after it is n ticks old. Adding
    // RIPPLE_SAMPLES keeps the remainder from going below 0.
    ripple.head = (ripple.head + RIPPLE_SAMPLES - 1) % RIPPLE_SAMPLES;
    ripple.phase[ripple.head] = ripple.strength[ripple.head] = 0;
    if (ripple.emitting) {
        // Waves that start anew begin at phase 0, even if the last ones are still fading.
        ripple.sourcePhase = ripple.wasEmitting ? ripple.sourcePhase : 0;
        ripple.sourceStrength = std::min(ripple.sourceStrength + RISE, ONE);
    } else {
        ripple.sourceStrength = std::max(ripple.sourceStrength - FALL, 0);
    }
    ripple.wasEmitting = ripple.emitting;
    if (ripple.sourceStrength) {
        // The phase grows without end, but cutting it to 16 bits drops whole turns of 4096 and
        // leaves the sine as it was.
        ripple.phase[ripple.head] = static_cast<s16>(ripple.sourcePhase);
        ripple.strength[ripple.head] = static_cast<s16>(ripple.sourceStrength);
        ripple.sourcePhase += ripple.shallow ? SHALLOW_PHASE_STEP : PHASE_STEP;
    }
}

namespace {

constexpr s32 SECTORS = 12, RINGS = 16, PIECES = SECTORS * (RINGS - 1);
constexpr s32 RIPPLES_MAX = 6;
PicturePieces<RIPPLES_MAX * PIECES> _gPieces;

/// What a wave does to its ring.
struct Ring {
    s32 radius, lift, turn, shift; // `shift` is how far its corners look aside
};

s32 _depthEntry(s32 depth) {
    return static_cast<s32>(otEntryAtDepth(depth) - gGpuCurrentOt);
}

/// Whether it is seen from below: then it bends the picture the other way.
bool _isSeenFromBelow(const MATRIX& disc) {
    constexpr SVECTOR POINTS[] = {{}, {0, 0, 4096, 0}, {4096, 0, 0, 0}};
    SetRotMatrix(&disc);
    SetTransMatrix(&disc);
    s32 places[3], depthCue, flag;
    RotTransPers3(&POINTS[0], &POINTS[1], &POINTS[2], &places[0], &places[1], &places[2], &depthCue, &flag);
    return NormalClip(places[0], places[1], places[2]) > 0;
}

/// The middle has the newest waves in full, and the rim old and faint ones.
Ring _ringOf(const Actor403600Ripple& ripple, s32 number, bool isSeenFromBelow) {
    constexpr s32 INNER = 20, WIDTH = 155, LIFT_SHIFT = 3, SHALLOW_LIFT_SHIFT = 8;
    // Two samples a ring: the rim, ring 15, reads one that is 30 ticks old, which still fits into
    // the 32 kept.
    const s32 sample = (ripple.head + 2 * number) % RIPPLE_SAMPLES;
    const s32 phase = ripple.phase[sample], strength = ripple.strength[sample];
    // At full strength ring 0 looks 60 aside, ring 14 looks 4 and the rim 0, so the disc meets the
    // picture around it without a step.
    const s32 wave = rsin(phase) * strength >> 12, shift = (RINGS - 1 - number) * strength >> 10;
    return {.radius = INNER + WIDTH * number,
            .lift = (RINGS - number) * wave / RINGS >> (ripple.shallow ? SHALLOW_LIFT_SHIFT : LIFT_SHIFT),
            .turn = -rcos(phase) >> 3,
            .shift = isSeenFromBelow ? -shift : shift};
}

struct Corner {
    PictureCorner at;
    s32 entry; // of the ordering table
    bool isShown;
};

Corner _cornerOf(const Ring& ring, const MATRIX& sector) {
    // `way` is a direction and is only rotated, while `point` is also moved and projected.
    const SVECTOR way = {static_cast<s16>(rsin(ring.turn)), static_cast<s16>(rcos(ring.turn)), 0, 0};
    const SVECTOR point = {static_cast<s16>(ring.radius), static_cast<s16>(ring.lift), 0, 0};
    VECTOR aside;
    ApplyMatrix(&sector, &way, &aside);
    SetRotMatrix(&sector);
    SetTransMatrix(&sector);
    DVECTOR place;
    s32 depthCue, flag;
    const s32 depth = RotTransPers(&point, &place, &depthCue, &flag);
    // The highest bit of the flag reports an error of the projection, which makes it negative.
    // Quads that touch such a corner are left out.
    return {pictureCorner(place.vx, place.vy, aside.vx * ring.shift >> 12, aside.vy * ring.shift >> 12),
            _depthEntry(depth), flag >= 0};
}

} // namespace

void actor403600DrawRipple(const Actor403600Ripple& ripple, GfxCoord& disc) {
    POLY_FT4* piece = _gPieces.take(PIECES);
    if (!piece) {
        return;
    }
    // Has to come before `workm` is used, here and for the sectors.
    actorRenderComposeCoord(&disc);
    const bool isSeenFromBelow = _isSeenFromBelow(disc.workm);
    Ring rings[RINGS];
    for (s32 ring = 0; ring != RINGS; ring++) {
        rings[ring] = _ringOf(ripple, ring, isSeenFromBelow);
    }
    Corner corners[SECTORS][RINGS];
    for (s32 sector = 0; sector != SECTORS; sector++) {
        // Each sector turns a fresh copy, so angles don't add up: sector 3 is turned by 1024, a
        // quarter.
        MATRIX turned = disc.workm;
        gfxRotMatrixY(&turned, sector * 4096 / SECTORS, 0);
        for (s32 ring = 0; ring != RINGS; ring++) {
            corners[sector][ring] = _cornerOf(rings[ring], turned);
        }
    }
    s32 farthest = 0;
    for (s32 sector = 0; sector != SECTORS; sector++) {
        const Corner* const here = corners[sector];
        const Corner* const next = corners[(sector + 1) % SECTORS];
        for (s32 ring = 0; ring + 1 != RINGS; ring++, piece++) {
            const bool isShown =
                here[ring].isShown && here[ring + 1].isShown && next[ring].isShown && next[ring + 1].isShown;
            // A quad with no shift at either ring would only repeat the picture, so it isn't
            // drawn.
            if (isShown && (rings[ring].shift || rings[ring + 1].shift)) {
                picturePieceSet(*piece, here[ring].at, here[ring + 1].at, next[ring].at, next[ring + 1].at);
                addPrim(otEntry(here[ring].entry), piece);
                farthest = std::max(farthest, here[ring].entry);
            }
        }
    }
    // One entry beyond the farthest quad, so the picture is copied before any of them shows it.
    frameCaptureQueue(farthest + 1);
}
