// Whom a power reaches: the creatures inside a shape that stands on the heroine's place, which a wire frame
// shows while she chooses.
#include "gameplay/combat/attachments.h"
#include "gameplay/combat/targets.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_shapes.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/scenes/enemy.h"
#include "main/frame/blend_mode.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/models/angles.h"
#include "main/models/model_object.h"
#include "vantic/libgte.h"

namespace {

// The wire frame is drawn without it, so a creature that stands just outside the lines is still
// reached.
constexpr s32 MARGIN = 100; // around every shape

/// Some creatures are marked because a power would reach them, and others aren't although they are locked.
bool _gMarksArePreview;

// Takes the lock's own mark away as well, which is why attachmentEndPreview has to set that one
// again.
void _clearMarks() {
    for (WorldTargetNode* node = gWorldTargetListHead; node; node = node->next) {
        node->state.parts.targeted = 0;
    }
}

/// `isInside` gets a place in the heroine's frame: z is ahead, y down.
template <typename Shape> void _reach(s32 release, Shape isInside) {
    // Preview and release go through the same test, so a creature marked at some place is also the
    // one hit there.
    for (WorldTargetNode* node = gWorldTargetListHead; node; node = node->next) {
        Enemy* const enemy = enemyOfTargetNode(node);
        if (node->state.parts.flags & WORLD_TARGET_NOT_LOCKABLE || !isInside(enemy->playerRelPos)) {
            continue;
        }
        if (release == ATTACHMENT_TARGET_PREVIEW) {
            node->state.parts.targeted = 1;
        } else {
            // The key is worked out from gAttachmentState.attachId, which must therefore hold the
            // cast's identifier before a release.
            attachmentAddTargetContact(enemy, attachmentAttackKey());
        }
    }
}

// In 64 bits because the ellipsoid multiplies two squares: 4200 and 5200 give 17,640,000 x
// 27,040,000, far beyond 32 bits.
s64 _squared(s64 length) {
    return length * length;
}

// --- The wire frame

constexpr s32 CIRCLE_LINES = 24;
constexpr u8 WIRE_COLOR[3] = {24, 96, 128};

/// An ellipse around `middle`, from the two half axes.
struct Ellipse {
    VECTOR3 middle, a, b;
};

void _drawWire(const EffectPoint& from, const EffectPoint& to) {
    LINE_F2* const line = allocPrim<LINE_F2>();
    SetLineF2(line);
    line->r0 = WIRE_COLOR[0];
    line->g0 = WIRE_COLOR[1];
    line->b0 = WIRE_COLOR[2];
    line->x0 = from.x;
    line->y0 = from.y;
    line->x1 = to.x;
    line->y1 = to.y;
    // One depth, halfway between both ends, serves for the ordering table and for the blend mode,
    // so the two agree.
    const s32 depth = (from.depth + to.depth) / 2;
    addPrim(otEntryAtDepth(depth), line);
    gpuSetPrimitiveBlendMode(line, BLEND_ADD, depth);
}

void _drawEllipse(const Ellipse& ellipse) {
    const GfxCoord* const frame = gPlayerActorTasks[0] ? modelObjectFrameOf(gPlayerActorTasks[0]) : nullptr;
    if (!frame) {
        return;
    }
    EffectPoint last = {};
    // There is no point before the first one, and this keeps a line from being drawn out of the
    // zeroed `last`.
    bool lastIsShown = false;
    // Runs to CIRCLE_LINES inclusive: the 25th point falls on the first and closes the ring.
    for (s32 i = 0; i <= CIRCLE_LINES; i++) {
        const s32 sine = rsin(i * FULL_TURN / CIRCLE_LINES), cosine = rcos(i * FULL_TURN / CIRCLE_LINES);
        const auto at = [=](s32 middle, s32 a, s32 b) {
            // Sine and cosine have 12 fraction bits, which the shift removes. At i = 0 the point
            // is middle + b, at i = 6, a quarter turn, middle + a.
            return static_cast<s16>(middle + ((a * sine + b * cosine) >> 12));
        };
        const SVECTOR point = {at(ellipse.middle.vx, ellipse.a.vx, ellipse.b.vx),
                               at(ellipse.middle.vy, ellipse.a.vy, ellipse.b.vy),
                               at(ellipse.middle.vz, ellipse.a.vz, ellipse.b.vz), 0};
        EffectPoint place;
        const bool isShown = effectProject(frame->workm, &point, &place);
        // A line needs both its ends projected. Where one fails the ring has a gap and goes on
        // with the next pair.
        if (isShown && lastIsShown) {
            _drawWire(last, place);
        }
        last = place;
        lastIsShown = isShown;
    }
}

s32 _middle(s32 radius, s32 ahead) {
    // The margin is included so that the edge of the widened shape passes through her place:
    // radius 1700 puts the middle at 1800, and the reach goes from 0 to 3600 ahead.
    return ahead ? radius + MARGIN : 0;
}

} // namespace

void attachmentTargetEllipsoid(s32 release, s32 radius, s32 extent, s32 ahead) {
    const s32 middle = _middle(radius, ahead);
    const s64 width = _squared(radius + MARGIN), height = _squared(extent + MARGIN);
    _reach(release, [=](const VECTOR3& place) {
        // This is aside / width + y² / height <= 1, multiplied out to do without division. With
        // radius and extent 2400 both squares are 6,250,000; a creature at (1500, -700, -1600) has
        // 4,810,000 + 490,000 and is inside. The two comparisons in front keep each product below
        // width * height.
        const s64 aside = _squared(place.vx) + _squared(place.vz - middle);
        return aside <= width && _squared(place.vy) <= height &&
               aside * height + _squared(place.vy) * width <= width * height;
    });
    // Three ellipses through the middle: one level, and two upright ones at right angles to each
    // other.
    if (release == ATTACHMENT_TARGET_PREVIEW) {
        _drawEllipse({{0, 0, middle}, {radius, 0, 0}, {0, 0, radius}});
        _drawEllipse({{0, 0, middle}, {radius, 0, 0}, {0, extent, 0}});
        _drawEllipse({{0, 0, middle}, {0, 0, radius}, {0, extent, 0}});
    }
}

void attachmentTargetCylinder(s32 release, s32 radius, s32 extent, s32 ahead) {
    const s32 middle = _middle(radius, ahead);
    _reach(release, [=](const VECTOR3& place) {
        // Since y points down, the negative bound is the top. The cylinder stands on her place and
        // reaches below it by the margin only.
        return _squared(place.vx) + _squared(place.vz - middle) <= _squared(radius + MARGIN) &&
               place.vy <= MARGIN && place.vy >= -(extent + MARGIN);
    });
    if (release == ATTACHMENT_TARGET_PREVIEW) {
        constexpr s32 RINGS = 4;
        for (s32 ring = 0; ring < RINGS; ring++) {
            // The rings lie at 0, 1/4, 1/2 and 3/4 of the height: for an extent of 5000 at 0,
            // -1250, -2500 and -3750.
            _drawEllipse({{0, -extent * ring / RINGS, middle}, {radius, 0, 0}, {0, 0, radius}});
        }
    }
}

// Creatures that can't be locked are left out even here, because _reach checks that before the
// shape. No wire frame is drawn.
void attachmentTargetAll(s32 release) {
    _reach(release, [](const VECTOR3&) { return true; });
}

void attachmentPreviewProjectile(s32 release, s32 radius, s32 extent) {
    if (release != ATTACHMENT_TARGET_PREVIEW) {
        return;
    }
    constexpr s32 HAND_HEIGHT = 1100, RINGS = 6;
    for (s32 ring = 1; ring <= RINGS; ring++) {
        // Upright rings across the line of flight, the first at a sixth of the range and the last
        // at its end. No creature is marked.
        _drawEllipse({{0, -HAND_HEIGHT, extent * ring / RINGS}, {radius, 0, 0}, {0, radius, 0}});
    }
}

void attachmentBeginPreview() {
    // May be called again for each preview: the marks of the power shown before go, and the flag
    // stays set until attachmentEndPreview.
    _gMarksArePreview = true;
    _clearMarks();
}

void attachmentEndPreview() {
    // Without a preview the marks belong to the lock and must stay.
    if (!_gMarksArePreview) {
        return;
    }
    _gMarksArePreview = false;
    _clearMarks();
    for (const Task* const actor : gPlayerActorTasks) {
        // The lock itself was kept in the actors' targetNode all along; only its mark had been
        // cleared.
        if (actor && gameActorOf(actor)->targetNode) {
            gameActorOf(actor)->targetNode->state.parts.targeted = 1;
        }
    }
}
