// The numbers that rise over hit targets, and the cursor on the locked one.
#include "gameplay/combat/target_overlay.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/targets.h"
#include "gameplay/scenes/enemy.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/prim_fields.h"
#include "main/tasks/session.h"
#include "main/text/text_draw.h"
#include "main/text/ui.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

// The target that the cursor followed on its last update. _updateCursor() compares it with the
// current one to notice a change.
WorldTargetNode* gWorldTargetCursorNode;

namespace {

// RotTransPers() writes both coordinates through one pointer to this struct, so x and y must stay
// adjacent and in this order.
struct WorldTargetScreenPos {
    s16 x, y;
};

struct WorldTargetReadout {
    const WorldTargetNode* binding; // null is free
    s16 amount;                     // a healing is negative
    s16 framesLeft;
    bool isPlaced; // `screen` is known
    WorldTargetScreenPos screen;
};

constexpr s16 READOUT_FRAMES = 20;
constexpr s32 READOUT_ENTRY = -10;
constexpr s32 AMOUNT_MAX = 9999;
constexpr u32 COLOR_DAMAGE = 0x037A78, COLOR_HEALING = 0x808008;

/// TextDrawReq: the small font, right-aligned; a glyph's body and its outline.
constexpr s8 SMALL_FONT = 5, ALIGN_RIGHT = 2, DRAW_FILL = 0, DRAW_OUTLINE = 4;

// One slot holds one sign of one target, so a creature that is hurt and healed takes two of them.
WorldTargetReadout _gWorldTargetReadouts[32];
/// In place of a target that has gone.
constexpr WorldTargetNode _gDetached = {};

// The cursor glides to a new target for some passes, then sticks to it.
constexpr s32 PASS_NO_CURSOR = -1; // the first lock needs no glide
constexpr s32 PASS_GLIDE = 0;
constexpr s32 PASS_GLIDE_LAST = 4;
constexpr s32 PASS_ARRIVED = 255;
// Beyond CURSOR_LIMIT, so a cursor that has no place yet is not drawn.
constexpr s32 CURSOR_FAR = -4096;
constexpr s32 CURSOR_LIMIT = 1000; // far off the screen; from 1024 on the quad's corners would wrap round
constexpr u32 CURSOR_CELL = 32;
constexpr u16 CURSOR_PAGE = 0x3E; // the panels' texture page, additive

// Doubles as state and counter: -1 without a cursor, 0 to 4 while gliding, anything above 4 when
// it sticks to its target.
s32 gWorldTargetCursorEasingPass = PASS_NO_CURSOR;
s32 gWorldTargetCursorXFixed8 = CURSOR_FAR * 256, gWorldTargetCursorYFixed8 = CURSOR_FAR * 256;

// Gives the aim point on the screen, or 0, 0 when the creature has no frame. worldTargetFrame()
// composes the matrix first if that is still due.
WorldTargetScreenPos _project(const WorldTargetNode* node) {
    const VECTOR3& body = enemyOfTargetNode(node)->bodyPos;
    WorldTargetScreenPos place = {};
    if (const GfxCoord* const frame = worldTargetFrame(node)) {
        const SVECTOR point = shortVector(body.vx, body.vy, body.vz);
        s32 depth, flag;
        SetRotMatrix(&frame->workm);
        SetTransMatrix(&frame->workm);
        RotTransPers(&point, &place, &depth, &flag);
    }
    return place;
}

void _drawReadout(const WorldTargetReadout& readout) {
    const bool isHealing = readout.amount < 0;
    const s32 amount = std::min<s32>(std::abs(readout.amount), AMOUNT_MAX);
    // Healing goes up and to the left, damage down and to the right, so both can be read over one
    // target. The clamps keep the number in view when the target is near or past the edge.
    const s32 x = std::clamp(readout.screen.x + (isHealing ? -20 : 10), -143, 143);
    const s32 y = std::clamp(readout.screen.y + (isHealing ? -20 : 4), -100, 84);

    u8 digits[8];
    textItoaSigned(digits, amount);
    for (const s8 drawMode : {DRAW_FILL, DRAW_OUTLINE}) {
        TextDrawReq request = {.x = static_cast<s16>(x + 14),
                               .y = static_cast<s16>(y),
                               .otIndex = READOUT_ENTRY,
                               .colorRgb = isHealing ? COLOR_HEALING : COLOR_DAMAGE,
                               .glyphTable = SMALL_FONT,
                               .alignment = ALIGN_RIGHT,
                               .drawMode = drawMode};
        textDrawString(&request, digits);
    }
    // The box grows to the left while its right edge stays at x + 16, in step with the
    // right-aligned digits. For 150 at x = 50 it is 32 wide and spans 34 to 66.
    const s32 width = amount > 999 ? 40 : amount > 99 ? 32 : 24;
    RECT frame = {static_cast<s16>(x + 16 - width), static_cast<s16>(y - 8), static_cast<s16>(width), 12};
    uiDrawRectFrame(&frame, READOUT_ENTRY, UI_STYLE_TITLED, nullptr);
}

void _updateReadouts() {
    for (WorldTargetReadout& readout : _gWorldTargetReadouts) {
        if (!readout.binding) {
            continue;
        }
        if (readout.binding != &_gDetached) {
            readout.screen = _project(readout.binding);
            readout.isPlaced = true;
        }
        _drawReadout(readout);
        // Counted after drawing, so 20 frames left means 20 passes on the screen. The slot is free
        // again right after the last one.
        if (--readout.framesLeft <= 0) {
            readout = {};
        }
    }
}

// --- The cursor

WorldTargetNode* _findTargeted() {
    // The first match in list order wins. Marks are read from the nodes, not from the actors, so
    // clearing them hides the cursor even while an actor keeps its target.
    WorldTargetNode* node = gWorldTargetListHead;
    while (node && !(node->state.parts.targeted && !(node->state.parts.flags & WORLD_TARGET_NOT_LOCKABLE))) {
        node = node->next;
    }
    return node;
}

/// Moves the cursor; gives half its size.
s32 _moveCursor(WorldTargetScreenPos target) {
    // 24.8 fixed point keeps the fractions that the halving below produces.
    const s32 x = target.x * 256, y = target.y * 256;
    if (gWorldTargetCursorEasingPass > PASS_GLIDE_LAST) {
        gWorldTargetCursorXFixed8 = x;
        gWorldTargetCursorYFixed8 = y;
        return 16;
    }
    // Each pass covers half of what is left: from 0 to 100 the cursor goes to 50, 75, 87.5 and so
    // on. After five passes only 1/32 remains, and the next one jumps onto the target. Since the
    // target is projected anew each time, the glide also follows one that moves.
    gWorldTargetCursorXFixed8 += (x - gWorldTargetCursorXFixed8) / 2;
    gWorldTargetCursorYFixed8 += (y - gWorldTargetCursorYFixed8) / 2;
    const bool hasArrived =
        gWorldTargetCursorXFixed8 >> 8 == target.x && gWorldTargetCursorYFixed8 >> 8 == target.y;
    // An early arrival ends the glide at once; otherwise the counter runs from 0 to 5, which is
    // past PASS_GLIDE_LAST.
    gWorldTargetCursorEasingPass = hasArrived ? PASS_ARRIVED : gWorldTargetCursorEasingPass + 1;
    return 8;
}

void _drawCursor(s32 halfSize) {
    const s32 x = gWorldTargetCursorXFixed8 >> 8;
    const s32 y = (gWorldTargetCursorYFixed8 >> 8) - gDisplayState.vramYOffset;
    if (std::abs(x) > CURSOR_LIMIT || std::abs(y) > CURSOR_LIMIT) {
        return;
    }
    const u32 frame = gDisplayState.animFrame % 24;
    // Eight cells in two rows of four, three frames each. Frame 7 shows the third cell of the
    // upper row (u 128, v 0), frame 14 the first of the lower one (u 64, v 32).
    const u32 u = 64 + CURSOR_CELL * (frame / 3 % 4), v = CURSOR_CELL * (frame / 12);

    POLY_FT4* const quad = allocPrim<POLY_FT4>();
    SetPolyFT4(quad);
    SetSemiTrans(quad, 1);
    // Turns shading off, so the quad needs no colour of its own.
    SetShadeTex(quad, 1);
    setPrimCorners(quad, x - halfSize, y - halfSize, x + halfSize, y + halfSize);
    setPrimTexels(quad, u, v, u + CURSOR_CELL, v + CURSOR_CELL);
    quad->tpage = CURSOR_PAGE;
    quad->clut = GetClut(16, 242);
    addPrim(otEntry(0), quad);
}

void _updateCursor() {
    const GameSession& session = *gGameSession;
    const bool isCasting = gAttachmentState.mode >= ATTACHMENT_MODE_WHEEL_OPEN &&
                           gAttachmentState.mode <= ATTACHMENT_MODE_CHARGING;
    // Leaves the node and the pass untouched, so a glide goes on from where it stopped once the
    // cursor may show again.
    if (session.sceneUpdatesPaused == 1 || isCasting || session.eventState || session.hideHud) {
        return;
    }
    WorldTargetNode* const node = _findTargeted();
    if (!node) {
        // With no target left the next lock snaps into place instead of gliding over from an old
        // one.
        gWorldTargetCursorEasingPass = PASS_NO_CURSOR;
    } else if (node != gWorldTargetCursorNode) {
        // A change in the middle of a glide starts the count again, from wherever the cursor is by
        // then.
        gWorldTargetCursorEasingPass =
            gWorldTargetCursorEasingPass == PASS_NO_CURSOR ? PASS_ARRIVED : PASS_GLIDE;
    }
    gWorldTargetCursorNode = node;
    if (node) {
        _drawCursor(_moveCursor(_project(node)));
    }
}

} // namespace

// Amounts of the same sign add up in one number per target, and each addition restarts its time.
// An amount of 0 counts as damage.
void worldTargetAddReadoutAmount(WorldTargetNode* node, s32 amount, s32) {
    const auto find = [](auto isWanted) { return std::ranges::find_if(_gWorldTargetReadouts, isWanted); };
    WorldTargetReadout* readout = find([node, amount](const WorldTargetReadout& other) {
        return other.binding == node && (other.amount < 0) == (amount < 0);
    });
    if (readout == std::end(_gWorldTargetReadouts)) {
        readout = find([](const WorldTargetReadout& other) { return !other.binding; });
        // With all 32 slots taken the amount is not shown; no older number is pushed out.
        if (readout == std::end(_gWorldTargetReadouts)) {
            return;
        }
        *readout = {.binding = node};
        if (!node->state.parts.onList) {
            // Nobody would tell when it is freed.
            *readout = {.binding = &_gDetached, .isPlaced = true, .screen = _project(node)};
        }
    }
    readout->framesLeft = READOUT_FRAMES;
    // Clamped as s32 before it is narrowed: 9990 + 30 stays at 9999, and long sums cannot wrap
    // round in the s16.
    readout->amount = static_cast<s16>(std::clamp<s32>(readout->amount + amount, -AMOUNT_MAX, AMOUNT_MAX));
}

void worldTargetDrawOverlay() {
    if (gGameDebugState->hideHud) {
        return;
    }
    _updateReadouts();
    _updateCursor();
}

// Has to run while the node and its creature can still be read, because a number that was never
// drawn is projected here for the first time.
void worldTargetDetachOverlay(const WorldTargetNode* node) {
    for (WorldTargetReadout& readout : _gWorldTargetReadouts) {
        if (readout.binding == node) {
            if (!readout.isPlaced) {
                readout.screen = _project(node);
            }
            // Lets go of the address, so a new creature in the same memory does not inherit the
            // number.
            readout.binding = &_gDetached;
        }
    }
    if (gWorldTargetCursorNode == node) {
        gWorldTargetCursorNode = nullptr; // the next target is still glided to
    }
}

void worldTargetResetOverlay() {
    std::ranges::fill(_gWorldTargetReadouts, WorldTargetReadout{});
    gWorldTargetCursorNode = nullptr;
    gWorldTargetCursorEasingPass = PASS_NO_CURSOR;
    gWorldTargetCursorXFixed8 = gWorldTargetCursorYFixed8 = CURSOR_FAR * 256;
}
