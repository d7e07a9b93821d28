// Draws health, energy, the radar and the locked creature's health, from shapes of our own.
//
// They stand at the left edge, from the bottom up: status, radar, creature. The menus' own things are on the
// right.
#include "gameplay/hud/hud_draw.h"

#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/items/equipment.h"
#include "gameplay/scenes/enemy.h"
#include "main/frame/ordering_tables.h"
#include "main/frame/prim_fields.h"
#include "main/frame/screen_overlay.h"
#include "main/models/angles.h"
#include "main/tasks/session.h"
#include "main/text/text_draw.h"
#include "main/text/ui.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>

// Turns the vitals, the list of targets and the locked creature into primitives, anew for each
// frame. The hudDraw functions are called by the display's update and link into the ordering
// table; within one entry, what is linked last is drawn first, so whatever has to lie on top is
// added first. The numbers shown are kept apart from the player's own and move towards them a
// little with each call, so these functions carry state as well as draw. Heights on the screen are
// taken less gDisplayState.vramYOffset.
HudHpMp gHudDisplayedVitals;
// While this is above zero the menu buttons are ignored. The display's update counts it down, and
// only in frames in which nothing is suppressed and no caption or event is in the way.
s32 gHudInputDelayUpdates;

namespace {

constexpr s16 LEFT = -152;

// Red is the lowest byte: 0x186030 is red 0x30, green 0x60, blue 0x18.
struct Colors {
    u32 top, bottom;
};
constexpr Colors HP_COLORS = {0x70F0A0, 0x186030};
constexpr Colors MP_COLORS = {0xF8C868, 0x803818};
constexpr Colors LOST_COLORS = {0x3048F0, 0x102070};    // the display still has it, the player doesn't
constexpr Colors PENDING_COLORS = {0xFFFFFF, 0xA0A0A0}; // what the chosen power would cost
constexpr Colors CREATURE_COLORS = {0x50A0FF, 0x104090};

// --- Rows of a number and its bar

constexpr s32 BAR_HEIGHT = 5;

// The right edge is where the next part begins. A part without width draws nothing, so callers may
// pass empty ones.
void _drawBar(s32 left, s32 top, s32 right, const Colors& colors) {
    if (left >= right) {
        return;
    }
    POLY_G4* const bar = allocPrim<POLY_G4>();
    SetPolyG4(bar);
    setPrimCorners(bar, left, top, right, top + BAR_HEIGHT);
    setPrimColor(bar, colors.top);
    // Corners 0 and 1 are the upper ones, 2 and 3 the lower, so the colour runs from top to
    // bottom.
    bar->r1 = bar->r0, bar->g1 = bar->g0, bar->b1 = bar->b0;
    bar->r2 = bar->r3 = static_cast<u8>(colors.bottom);
    bar->g2 = bar->g3 = static_cast<u8>(colors.bottom >> 8);
    bar->b2 = bar->b3 = static_cast<u8>(colors.bottom >> 16);
    addPrim(otEntry(HUD_CONTENT_ENTRY), bar);
}

void _drawNumber(s32 right, s32 baseline, s32 number) {
    constexpr s8 ALIGN_RIGHT = 2;
    // Room for the longest s32: a sign, ten digits and the end of the string.
    u8 digits[12];
    textItoaSigned(digits, number);
    hudDrawText(right, baseline, digits, ALIGN_RIGHT);
}

/// `length` pixels stand for `max`. The parts are numbers of points, each drawn from the last one's end on.
struct BarPart {
    s32 points;
    // Only a reference is kept, so the colours have to outlive the call, as the constants above
    // do.
    const Colors& colors;
};
template <size_t PARTS>
void _drawBarBox(s32 left, s32 top, s32 length, s32 max, const BarPart (&parts)[PARTS]) {
    s32 from = 0, points = 0;
    for (const BarPart& part : parts) {
        // Parts below zero count as none, and the sum stops at `max`. The inner std::max keeps the
        // upper bound from falling below the lower one, for which std::clamp is undefined.
        points = std::clamp(points + std::max(part.points, 0), 0, std::max(max, 0));
        // The last point is still to be seen.
        const s32 to = max > 0 ? (points * length + max - 1) / max : 0;
        // Ends come from the running sum and not from each part's own width, so rounding opens no
        // gaps. With 45 pixels for 100 points, parts of 30 and 20 end at 14 and 23, both rounded
        // up. A single point still gets one pixel.
        _drawBar(left + 1 + from, top + 1, left + 1 + to, part.colors);
        from = to;
    }
    UiPanel panel = {};
    panel.otIndex.s = HUD_CONTENT_ENTRY - 1;
    uiDrawRecessedRect(&panel, left, top, length + 1, BAR_HEIGHT + 1, HUD_BOX_COLOR);
}

// --- Health and energy

constexpr s32 STATUS_TOP = 76;
constexpr s32 ROW_HEIGHT = 10;
constexpr s32 NUMBER_RIGHT = 32, BAR_LEFT = 36;

/// A larger maximum has a longer bar.
s32 _barLength(s32 max) {
    // A maximum of 100 gives 45 pixels. The status frame is measured with the same function, so it
    // fits the longer of the two bars.
    return 20 + max / 4;
}

struct Vital {
    const char* label;
    // `shown` is what the display has reached and `own` what the player really has; `cost` is in
    // the same points.
    s32 shown, own, max, cost;
    const Colors& colors;
};

void _drawVital(const Vital& vital, s32 row) {
    const s32 top = STATUS_TOP - gDisplayState.vramYOffset + 4 + row * ROW_HEIGHT;
    // What both the display and the player have. After a loss the rest of `shown` becomes the lost
    // part; after a gain there is no such part, and the bar simply grows.
    const s32 safe = std::min(vital.shown, vital.own);
    // Never more than `safe`, so the cost can't reach into the lost part. With 50 shown, 30 owned
    // and a cost of 10, the parts are 20, 10 and 20; in the other half of the blinking they are
    // 30, 0 and 20.
    const s32 cost = gDisplayState.animFrame & 8 ? std::min(vital.cost, safe) : 0; // it blinks
    hudDrawText(LEFT + 4, top + 6, textBytes(vital.label));
    _drawNumber(LEFT + NUMBER_RIGHT, top + 6, vital.shown);
    _drawBarBox(LEFT + BAR_LEFT, top, _barLength(vital.max), vital.max,
                {{safe - cost, vital.colors}, {cost, PENDING_COLORS}, {vital.shown - safe, LOST_COLORS}});
}

s32 _follow(s32 shown, s32 own) {
    // One point per call towards the real value, and none when they are equal: a loss of 20 takes
    // 20 calls to run down.
    return shown + (own > shown) - (own < shown);
}

// --- The radar

constexpr s32 RADAR_RADIUS = 24;
// At this scale the rim stands for 24 * 250 = 6000 units of the room.
constexpr s32 RADAR_X = LEFT + RADAR_RADIUS, RADAR_Y = 46;
constexpr s32 RADAR_SCALE = 250; // units of the room in a pixel
constexpr s32 ARC_STEP = FULL_TURN / 32;

constexpr u32 SCOPE_COLOR = 0x102010, RING_COLOR = 0x60A060, GRID_COLOR = 0x284828;
constexpr u32 RANGE_COLOR = 0x30B0F0;
constexpr u32 MARKER_COLOR = 0x2838F0, TARGETED_COLOR = 0x60F0FF, PLAYER_COLOR = 0xC0F0C0;

struct Point {
    s16 x, y;
};
/// On a circle that lies `ahead` of the middle. Angle 0 is ahead; it grows to the right.
Point _onRadar(s32 radius, s32 angle, s32 ahead = 0) {
    const s32 middle = RADAR_Y - gDisplayState.vramYOffset;
    // The sine has 12 fractional bits, and half a pixel is added before the shift so that it
    // rounds. For radius 24 and a quarter turn, (98304 + 2048) >> 12 is 24 pixels to the right. In
    // y the values are subtracted, since the screen counts downwards.
    return {static_cast<s16>(RADAR_X + ((radius * rsin(angle) + FULL_TURN / 2) >> 12)),
            static_cast<s16>(middle - ahead - ((radius * rcos(angle) + FULL_TURN / 2) >> 12))};
}

void _drawRadarLine(Point from, Point to, u32 color) {
    LINE_F2* const line = allocPrim<LINE_F2>();
    SetLineF2(line);
    setPrimColor(line, color);
    line->x0 = from.x, line->y0 = from.y;
    line->x1 = to.x, line->y1 = to.y;
    addPrim(otEntry(HUD_CONTENT_ENTRY), line);
}

void _drawCircle(s32 radius, u32 color, s32 ahead = 0) {
    // The end of the last line is a full turn, which is angle 0 again, so the 32 lines close.
    for (s32 angle = 0; angle < FULL_TURN; angle += ARC_STEP) {
        _drawRadarLine(_onRadar(radius, angle, ahead), _onRadar(radius, angle + ARC_STEP, ahead), color);
    }
}

void _drawMarker(s32 x, s32 y, u32 color) {
    TILE* const marker = allocPrim<TILE>();
    SetTile(marker);
    setPrimColor(marker, color);
    // Three pixels wide and high, so one pixel back puts the point in the middle.
    marker->x0 = static_cast<s16>(x - 1);
    marker->y0 = static_cast<s16>(y - 1);
    marker->w = marker->h = 3;
    addPrim(otEntry(HUD_CONTENT_ENTRY), marker);
}

void _drawCreature(const Enemy& enemy, const WorldTargetNode& node) {
    // The positions have to be brought up to date in the same frame, which the display's update
    // does before it draws. Division rounds towards zero, so creatures closer than 250 units on
    // both axes fall on her own marker.
    const s32 x = enemy.playerRelPos.vx / RADAR_SCALE, z = enemy.playerRelPos.vz / RADAR_SCALE;
    // Squares are compared to spare the root. Creatures at the rim or beyond are left out, not
    // moved to the edge: 5999 units straight ahead is pixel 23 and is shown, 6000 is 24 and isn't.
    if (x * x + z * z < RADAR_RADIUS * RADAR_RADIUS) {
        const Point middle = _onRadar(0, 0);
        _drawMarker(middle.x + x, middle.y - z, node.state.parts.targeted ? TARGETED_COLOR : MARKER_COLOR);
    }
}

void _drawRange(s32 icon, s32 range) {
    // A range of 3000 reaches 12 pixels. The lower limit of 2 below keeps a short one visible.
    const s32 reach = range / RADAR_SCALE;
    if (icon == HUD_RADAR_RANGE_AROUND) {
        _drawCircle(std::clamp(reach, 2, RADAR_RADIUS), RANGE_COLOR);
    } else if (icon == HUD_RADAR_RANGE_AHEAD) {
        // The circle lies ahead by its own radius, so it reaches twice that far from her. Half the
        // radar's radius is therefore the most that stays inside the rim.
        const s32 radius = std::clamp(reach, 2, RADAR_RADIUS / 2); // she stands on its edge
        _drawCircle(radius, RANGE_COLOR, radius);
    } else {
        const Point from = _onRadar(0, 0), to = _onRadar(std::clamp(reach, 2, RADAR_RADIUS), 0);
        // A line primitive is one pixel thick, so three side by side make the beam.
        for (const s16 side : {-1, 0, 1}) {
            _drawRadarLine({static_cast<s16>(from.x + side), from.y}, {static_cast<s16>(to.x + side), to.y},
                           RANGE_COLOR);
        }
    }
}

/// The room shows through.
void _drawScope() {
    for (s32 angle = 0; angle < FULL_TURN; angle += 2 * ARC_STEP) {
        // The hardware draws a quad as triangles 0-1-2 and 1-2-3. With the middle as corner 2,
        // they are two neighbouring slices that share the edge from corner 1 to the middle, so 16
        // quads fill the 32 steps of the circle.
        const Point corners[] = {_onRadar(RADAR_RADIUS, angle), _onRadar(RADAR_RADIUS, angle + ARC_STEP),
                                 _onRadar(0, 0), _onRadar(RADAR_RADIUS, angle + 2 * ARC_STEP)};
        POLY_F4* const wedge = allocPrim<POLY_F4>();
        SetPolyF4(wedge);
        SetSemiTrans(wedge, 1);
        setPrimColor(wedge, SCOPE_COLOR);
        wedge->x0 = corners[0].x, wedge->y0 = corners[0].y;
        wedge->x1 = corners[1].x, wedge->y1 = corners[1].y;
        wedge->x2 = corners[2].x, wedge->y2 = corners[2].y;
        wedge->x3 = corners[3].x, wedge->y3 = corners[3].y;
        addPrim(otEntry(HUD_CONTENT_ENTRY), wedge);
    }
    // Flat polygons carry no blend mode and use the one set last. Linked after the wedges, this is
    // drawn before them and sets it in time.
    uiQueueTexturePage(HUD_CONTENT_ENTRY, BLEND_AVERAGE);
}

// --- The locked creature

constexpr s16 READOUT_Y = 58, READOUT_OVER_RADAR_Y = 4;
constexpr s32 READOUT_WIDTH = 72, READOUT_HEIGHT = 14;

Enemy* _lockedCreature() {
    const Task* const player = gPlayerActorTasks[0];
    const WorldTargetNode* const node = player ? gameActorOf(player)->targetNode : nullptr;
    // Null when there is no player, no target, or a target that hides its health.
    return node && !(node->state.parts.flags & WORLD_TARGET_HIDE_HP) ? enemyOfTargetNode(node) : nullptr;
}

/// Gets there within some frames, also when an eighth of the way is less than a pixel.
s16 _ease(s16 from, s16 to) {
    const s32 way = to - from;
    // Rounds the eighth away from zero, so the last pixels are covered too and the goal is never
    // overshot. From 58 to 4 the way is -54 and the first step -61 / 8 = -7; a way of 1 gives a
    // step of 1.
    return static_cast<s16>(from + (way + (way > 0 ? 7 : way < 0 ? -7 : 0)) / 8);
}

} // namespace

void hudDrawText(s32 x, s32 baseline, const u8* text, s8 alignment, u32 color, s8 drawMode) {
    TextDrawReq request = {.x = static_cast<s16>(x),
                           .y = static_cast<s16>(baseline),
                           .otIndex = HUD_CONTENT_ENTRY,
                           .colorRgb = color,
                           .glyphTable = FONT_SMALL,
                           .alignment = alignment,
                           .drawMode = drawMode};
    textDrawString(&request, text);
}

void hudShowVitalsAtOnce() {
    // Without this the numbers would count from the old values to the new ones, and a loss would
    // appear as if it had just happened.
    gHudDisplayedVitals = {gPlayerStatus.hp, gPlayerStatus.mp};
}

void hudDrawStatusBlock(HudState* hud) {
    HudHpMp& shown = gHudDisplayedVitals;
    const PlayerStatus& own = gPlayerStatus;
    // Done before the check for the hidden display, so the numbers keep following and are right
    // when it comes back.
    shown.hp = _follow(shown.hp, std::max<s32>(own.hp, 0)); // the last hit may take more than she has
    shown.mp = _follow(shown.mp, own.mp);
    if (gGameDebugState->hideHud) {
        return;
    }
    // When berserk she pays with health, at twice the cost: a power of 10 blinks as 20 on the HP
    // bar and nothing on the MP bar.
    const bool paysWithHealth = playerIsBerserk();
    const s32 cost = hud->previewCastCost;
    _drawVital({"HP", shown.hp, own.hp, own.hpMax, paysWithHealth ? 2 * cost : 0, HP_COLORS}, 0);
    _drawVital({"MP", shown.mp, own.mp, own.mpMax, paysWithHealth ? 0 : cost, MP_COLORS}, 1);

    // A quarter or less. Multiplying avoids the rounding of a division: with a maximum of 30, 7
    // points are in danger and 8 aren't.
    const bool isInDanger = own.hp * 4 <= own.hpMax;
    RECT frame = {LEFT, static_cast<s16>(STATUS_TOP - gDisplayState.vramYOffset),
                  static_cast<s16>(BAR_LEFT + 5 + _barLength(std::max(own.hpMax, own.mpMax))), 24};
    uiDrawRectFrame(&frame, HUD_FRAME_ENTRY, isInDanger ? UI_STYLE_PULSING : UI_STYLE_TITLED, nullptr);
}

// What is linked later is drawn earlier.
void hudDrawRadar(HudState* hud) {
    if (gGameDebugState->hideHud) {
        return;
    }
    const Point middle = _onRadar(0, 0);
    // Linked first, so her marker stays on top of creatures, range and grid.
    _drawMarker(middle.x, middle.y, PLAYER_COLOR);
    for (const WorldTargetNode* node = gWorldTargetListHead; node; node = node->next) {
        _drawCreature(*enemyOfTargetNode(node), *node);
    }
    // The range belongs to a chosen power, so it is shown only while there is a cost to preview
    // and the icon is one with a range.
    if (hud->previewCastCost && hud->radarRangeIcon >= HUD_RADAR_RANGE_AROUND) {
        _drawRange(hud->radarRangeIcon, hud->radarRange);
    }
    _drawCircle(RADAR_RADIUS, RING_COLOR);
    _drawCircle(RADAR_RADIUS / 2, GRID_COLOR);
    for (const s32 angle : {0, FULL_TURN / 4}) {
        _drawRadarLine(_onRadar(RADAR_RADIUS, angle), _onRadar(RADAR_RADIUS, angle + FULL_TURN / 2),
                       GRID_COLOR);
    }
    // Has to come last: the disc then lies beneath the lines and markers, and blends with the room
    // instead of dimming them.
    _drawScope();
}

void hudDrawLockedTargetHp(HudTargetHpReadout* readout) {
    Enemy* const enemy = _lockedCreature();
    const s16 y = equipmentHasEffect(EQUIPMENT_EFFECT_MOTION_DETECTOR) ? READOUT_OVER_RADAR_Y : READOUT_Y;
    // A newly locked creature has its readout in place at once. It glides only if the motion
    // detector's effect comes or goes while the same one stays locked. Losing the lock stores
    // null, so locking the creature again starts afresh.
    if (readout->enemy != enemy) {
        *readout = {enemy, LEFT, y};
    }
    if (!enemy || gGameDebugState->hideHud) {
        return;
    }
    readout->x = _ease(readout->x, LEFT);
    readout->y = _ease(readout->y, y);

    const s32 top = readout->y - gDisplayState.vramYOffset;
    const s32 hp = std::max<s32>(enemy->hp, 0);
    _drawNumber(readout->x + 27, top + 10, hp);
    // The bar is 36 pixels long for every creature, whatever its maximum, unlike the player's
    // bars.
    _drawBarBox(readout->x + 31, top + 4, READOUT_WIDTH - 36, enemy->hpMax, {{hp, CREATURE_COLORS}});
    RECT frame = {readout->x, static_cast<s16>(top), READOUT_WIDTH, READOUT_HEIGHT};
    uiDrawRectFrame(&frame, HUD_FRAME_ENTRY, UI_STYLE_TITLED, nullptr);
}

void hudDelayInputAfterMenu() {
    constexpr s32 FRAMES = 5;
    // Set, not added: another call starts the five frames again.
    gHudInputDelayUpdates = FRAMES;
}
