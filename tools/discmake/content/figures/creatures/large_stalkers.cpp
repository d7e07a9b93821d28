/*
 * Takes the figure from stalkerFigure() and replaces the solids of its trunk, neck, head and
 * limbs, while its joints stay where they were. Nearly every solid is stretched to where the next
 * part begins, so the parts of a chain must follow one another by number.
 */
#include "discmake/content/figures/creatures/large_stalkers.h"

namespace {

// These must match the numbers in stalkerFigure(). Part 2, between HIPS and CHEST, has no name
// here; each limb is three parts in a row, so the right arm is 6 to 8.
enum Part : u32 { HIPS = 1, CHEST = 3, NECK, HEAD, RIGHT_ARM, LEFT_ARM = 9, RIGHT_LEG = 12, LEFT_LEG = 15 };

Solid _claws(Point along, float length, const StalkerBuild& build) {
    const Point end = unit(along) * length;
    std::vector<Solid> claws = {limb({}, end * 0.5f, 34, 44, build.stripe, 5)};
    for (const float turn : {-32.0f, 0.0f, 32.0f}) {
        // Each claw starts at 0.4 of the length and is 0.6 long, so the middle one ends at the
        // full length: of 190, it takes 76 to 190.
        claws.push_back(moved(
            turned(limb({}, end * 0.6f + Point{0, 34, 0}, 24, 0, build.claw, 4), {0, turn, 0}), end * 0.4f));
    }
    return joined(claws);
}

/// Lean where it begins and ends, so that one sees the joints.
Solid _bone(Point to, float thick, u32 skin) {
    return tube({{{}, thick * 0.8f, thick * 0.8f},
                 {between({}, to, 0.3f), thick * 1.2f, thick * 1.2f},
                 {to, thick * 0.6f, thick * 0.6f}},
                skin, {.sides = 6, .isCapped = false});
}

Solid _trunk(Point to, float wide, float toWide, const StalkerBuild& build) {
    const float spine = wide + toWide;
    return joined({limb(between({}, to, 0.4f) - Point{0, wide * 0.7f, 0}, {0, -spine * 0.95f, to.z * 0.2f},
                        26, 0, build.claw, 4),
                   tube({{{0, 0, -20}, wide * 0.9f, wide * 0.75f},
                         {between({}, to, 0.5f), (wide + toWide) * 0.55f, (wide + toWide) * 0.5f},
                         {to, toWide, toWide * 0.85f}},
                        build.skin, {.sides = 8, .isCapped = false})});
}

Solid _head(const StalkerBuild& build) {
    return joined(
        {tube({{{0, -6, -40}, 70, 66}, {{0, -16, 70}, 104, 90}, {{0, 10, 260}, 42, 32}, {{0, 20, 290}, 0, 0}},
              build.skin, {.sides = 8, .isCapped = false}),
         tube({{{0, 62, 10}, 62, 18}, {{0, 92, 150}, 44, 16}, {{0, 96, 240}, 0, 0}}, build.stripe,
              {.sides = 6, .isCapped = false})});
}

} // namespace

Figure largeStalkerFigure(const StalkerBuild& build) {
    Figure figure = stalkerFigure(build);
    const float size = build.trunk;
    // WIDE goes by part number. Each piece ends as wide as the next begins, so CHEST, the last one
    // here, narrows from 136 to the 76 listed for NECK, times `size`.
    for (u32 part = HIPS; part != NECK; part++) {
        constexpr float WIDE[] = {0, 116, 86, 136, 76};
        figure[part].solid = _trunk(figure[part + 1].at, WIDE[part] * size, WIDE[part + 1] * size, build);
    }
    figure[NECK].solid = _bone(figure[HEAD].at, 70 * size, build.skin);
    figure[HEAD].solid = _head(build);
    for (const u32 limb : {RIGHT_ARM, LEFT_ARM, RIGHT_LEG, LEFT_LEG}) {
        const bool isArm = limb < RIGHT_LEG;
        figure[limb].solid = _bone(figure[limb + 1].at, isArm ? 62 : 70, build.skin);
        figure[limb + 1].solid = _bone(figure[limb + 2].at, isArm ? 52 : 50, build.skin);
        figure[limb + 2].solid =
            _claws(isArm ? figure[limb + 2].at : Point{0, 30, 130}, isArm ? 190.0f : 150.0f, build);
    }
    return figure;
}
