/*
 * Builds the motel's front out of blocks and globes appended to a room's props: windows, lamps and
 * a fire. Windows and the iron of the lamps go through AtWall, which turns offsets along and away
 * from a wall into plan coordinates, so one list of parts serves both an east and a south front.
 * The flames belong to no wall and push their globes directly.
 */
#include "discmake/content/rooms/saltreach_motel_rooms/motel_front.h"

#include <algorithm>
#include <cmath>

namespace {

/// Parts of something on a wall: `aside` along it, `out` away from it.
struct AtWall {
    RoomPlan& room;
    PlanPoint at;
    motel::FrontFaces faces;

    // An east front runs along z and looks towards +x, so width and depth change places; a south
    // front runs along x and looks towards -z. `out` is the middle of the depth: 10 with a depth
    // of 20 reaches from the wall to 20.
    void add(float aside, float out, float width, float depth, float above, float height,
             const Finish& finish) const {
        const PropStyle style = {.above = above, .blocks = false};
        room.props.push_back(faces == motel::FrontFaces::EAST
                                 ? block(at.x + out, at.z + aside, depth, width, height, finish, style)
                                 : block(at.x + aside, at.z - out, width, depth, height, finish, style));
    }
};

} // namespace

void motel::putUpFrontWindow(RoomPlan& room, const FrontWindow& window) {
    constexpr Finish WOOD = {.color = color(168, 146, 112)}, CURTAIN = {.color = color(118, 96, 74)};
    constexpr Finish SHUTTER = {
        .pattern = Pattern::PLANKS, .color = color(84, 112, 104), .other = color(44, 62, 58), .size = 90};
    constexpr Finish DARK = {.color = color(26, 32, 38), .gloss = 0.35f};
    constexpr Finish LIT = {.pattern = Pattern::GLOW, .color = color(206, 142, 70)};
    constexpr Finish LIT_CURTAIN = {.pattern = Pattern::GLOW, .color = color(138, 78, 38)};
    constexpr float WIDE = 900, HIGH = 1000, FRAME = 70, LEAF = 270;
    const AtWall wall = {room, window.at, window.faces};
    const float low = window.above;
    wall.add(0, 10, WIDE, 20, low, HIGH, window.isLit ? LIT : DARK);
    for (const float side : {-1.0f, 1.0f}) {
        // A curtain covers 190 to 450 from the middle, which leaves 380 of the pane bare. It
        // reaches 24 out, in front of the pane's 20 and behind the cross at 42.
        wall.add(side * (WIDE / 2 - 130), 14, 260, 20, low, HIGH, window.isLit ? LIT_CURTAIN : CURTAIN);
        wall.add(side * (WIDE + FRAME) / 2, 30, FRAME, 60, low - FRAME, HIGH + 2 * FRAME, WOOD);
        wall.add(side * (WIDE / 2 + FRAME + LEAF / 2), 22, LEAF, 44, low - 30, HIGH + 60, SHUTTER);
    }
    wall.add(0, 30, WIDE, 60, low + HIGH, FRAME, WOOD);
    wall.add(0, 60, WIDE + 2 * FRAME, 120, low - FRAME, FRAME, WOOD);
    wall.add(0, 26, 44, 32, low, HIGH, WOOD);
    wall.add(0, 26, WIDE, 32, low + HIGH * 0.55f, 44, WOOD);
}

void motel::putUpFrontLamp(RoomPlan& room, PlanPoint at, float above, FrontFaces faces, const Finish& glass) {
    constexpr Finish IRON = {.color = color(62, 56, 50), .gloss = 0.2f};
    constexpr float RADIUS = 75, REACH = 180; // as far as the lamps are from their walls
    // Here `at` is the globe's place and not the wall, so the parts behind it take a negative
    // `out`: the arm spans -180 to 0.
    const AtWall lamp = {room, at, faces};
    room.props.push_back(globe(at.x, at.z, RADIUS, glass, {.above = above, .blocks = false}));
    lamp.add(0, 0, 110, 110, above + RADIUS - 12, 36, IRON);
    lamp.add(0, -REACH / 2, 30, REACH, above + RADIUS + 20, 30, IRON);
    lamp.add(0, 15 - REACH, 90, 30, above - 40, 240, IRON);
}

void motel::putUpFlames(RoomPlan& room, PlanPoint at, float above, float size, PlanStates states) {
    constexpr struct {
        float aside, ahead, height, bend; // in shares of the size
    } TONGUES[] = {{0, 0, 1, 0.09f},
                   {-0.17f, 0.08f, 0.7f, -0.07f},
                   {0.16f, -0.1f, 0.78f, 0.08f},
                   {0.06f, 0.18f, 0.52f, 0.1f},
                   {-0.28f, -0.06f, 0.4f, -0.1f},
                   {0.29f, 0.04f, 0.44f, 0.05f}};
    constexpr s32 RINGS = 16;
    for (const auto& tongue : TONGUES) {
        for (s32 ring = 0; ring != RINGS; ring++) {
            // Yellow at its foot, red at its tip, which licks to and fro
            const float share = static_cast<float>(ring) / RINGS, left = 1 - share;
            const auto level = [](float value) { return static_cast<u8>(std::max(value, 0.0f)); };
            const u32 tint = color(level(255 - 120 * share * share * share), level(214 * left * left + 26),
                                   level(110 * left * left * left));
            // Widest near the third ring, then narrowing; the 6 added below keeps the tip from
            // vanishing. The sine changes sign at a share of about 0.68, so a tongue leans one way
            // and its tip curls back.
            const float wide = 0.13f * (0.65f + 0.9f * share) * left * (0.55f + 0.45f * tongue.height),
                        bend = tongue.bend * std::sin(4.6f * share) * share;
            room.props.push_back(
                globe(at.x + size * (tongue.aside + bend), at.z + size * tongue.ahead, size * wide + 6,
                      {.pattern = Pattern::GLOW, .color = tint},
                      {.above = above + size * tongue.height * share, .blocks = false, .states = states}));
        }
    }
}
