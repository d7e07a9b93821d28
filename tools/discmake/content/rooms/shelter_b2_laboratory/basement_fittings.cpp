/*
 * Puts up the fittings of the basement's rooms, each from a few plain boxes and pillars that are
 * added to the plan's props. What hangs gets a rod up to the ceiling, so room.height has to be set
 * before tubes for the ceiling or lamps are added. The lamps and hatcheries don't block the way;
 * whoever wants them to must add something that does.
 */
#include "discmake/content/rooms/shelter_b2_laboratory/basement_fittings.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace basement {

namespace {

constexpr float ROD = 24;

void _addRod(RoomPlan& room, PlanPoint at, float above) {
    // The rod fills what is left up to the ceiling: from 2863 in a room of 3400 it is 537 long.
    // Should less than 24 be left, or nothing, it is still 24 long, so the height never gets to
    // zero or below.
    addBox(room, at, ROD, ROD, above, std::max(room.height - above, ROD), DARK_STEEL);
}

} // namespace

void addTube(RoomPlan& room, PlanPoint from, PlanPoint to, float above, const Finish& glass, TubeOn on) {
    constexpr float THICK = 56, CAP = 120;
    const PlanPoint middle = {(from.x + to.x) / 2, (from.z + to.z) / 2};
    const float alongX = std::abs(to.x - from.x), alongZ = std::abs(to.z - from.z);
    const auto add = [&](float longer, float thick, float lower, const Finish& finish) {
        // The direction in which the ends differ gets the length, the other one the thickness. It
        // asks for exactly zero, so the ends must agree to the last digit in one of them.
        addBox(room, middle, alongX > 0 ? alongX + longer : thick, alongZ > 0 ? alongZ + longer : thick,
               lower, thick, finish);
    };
    add(0, THICK, above - THICK / 2, glass);
    // The cap sits on the glass and sticks out by 60 at both ends.
    add(CAP, THICK + 30, above + THICK / 2, DARK_STEEL);
    if (on == TubeOn::CEILING) {
        _addRod(room, from, above + THICK);
        _addRod(room, to, above + THICK);
    }
}

void hangLamp(RoomPlan& room, PlanPoint at, float above, const Finish& glass) {
    constexpr float RADIUS = 130;
    const PropStyle style = {.above = above - 40, .blocks = false};
    room.props.push_back(pillar(at.x, at.z, RADIUS, 60, glass, style));
    room.props.push_back(
        pillar(at.x, at.z, RADIUS + 40, 50, DARK_STEEL, {.above = above + 20, .blocks = false}));
    // Glass, cap and rod follow without a gap: up to above + 20, to above + 70, and on to the
    // ceiling.
    _addRod(room, at, above + 70);
}

void putUpHatchery(RoomPlan& room, PlanPoint at, float foot, bool isWhole) {
    constexpr float RADIUS = 300, HEIGHT = 1250;
    const auto add = [&](float radius, float above, float height, const Finish& finish) {
        room.props.push_back(pillar(at.x, at.z, radius, height, finish, {.above = above, .blocks = false}));
    };
    add(RADIUS + 40, foot, 110, STEEL);
    if (isWhole) {
        add(RADIUS, foot + 110, HEIGHT, BROTH);
        add(RADIUS + 20, foot + 110 + HEIGHT * 0.6f, 36, DARK_STEEL);
        add(RADIUS + 40, foot + 110 + HEIGHT, 150, STEEL);
        return;
    }
    // What is left of the glass stands round it in points, each of which slants to one side.
    constexpr float POINTS[] = {560, 180, 760, 330, 90};
    constexpr s32 BLADES = 12, AROUND = BLADES * static_cast<s32>(std::size(POINTS));
    constexpr Finish GLASS = {.color = color(150, 182, 176), .gloss = 0.6f},
                     DREGS = {.color = color(40, 84, 50), .gloss = 0.5f};
    // Sixty narrow panes, 6 degrees apart, and 12 of them to a point.
    for (s32 blade = 0; blade != AROUND; blade++) {
        const float turn = static_cast<float>(blade) * radians(360) / AROUND;
        const float along =
            static_cast<float>(blade % BLADES + 1) / BLADES; // up to the point, and down steeply
        // In the first point the panes rise from 58 to 525 at the ninth, then fall to 280 at the
        // twelfth, where the next point begins.
        const float high = POINTS[blade / BLADES] * (along < 0.8f ? along / 0.8f : (1.2f - along) / 0.4f);
        // A pane is as wide as its share of the circle, 31.4, and 2 more, so that no slit stays
        // open. A whole turn of yaw is 4096.
        room.props.push_back(block(
            at.x + RADIUS * std::sin(turn), at.z + RADIUS * std::cos(turn),
            2 * RADIUS * radians(180) / AROUND + 2, 14, 60 + high, GLASS,
            {.above = foot + 110, .yaw = static_cast<s32>(turn / radians(360) * 4096), .blocks = false}));
    }
    add(RADIUS - 8, foot + 110, 24, DREGS);
}

} // namespace basement
