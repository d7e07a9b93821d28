// Where a figure's parts are in a posture.
#include "discmake/content/figures/kit/figure_kit.h"

#include <algorithm>

// The search starts at 1 because the root is its own parent. A figure with nothing hanging from
// the root gives 0, the root itself.
u32 bodyPart(const Figure& figure) {
    for (u32 part = 1; part < figure.size(); part++) {
        if (figure[part].parent == 0) {
            return part;
        }
    }
    return 0;
}

namespace {

struct Placed {
    Turn turn;
    Point at;
};

// Climbs to the root and puts the turns together on the way back, so the parents' order in the
// figure doesn't matter. The chain must end at a part that is its own parent.
Placed _placed(const Figure& figure, const Posture& posture, u32 part) {
    const FigurePart& own = figure[part];
    const Point at = part == bodyPart(figure) ? posture.body : own.at;
    if (own.parent == part) {
        return {posture.turns[part], at};
    }
    const Placed parent = _placed(figure, posture, own.parent);
    return {parent.turn * posture.turns[part], parent.at + parent.turn * at};
}

} // namespace

std::vector<Point> partPlaces(const Figure& figure, const Posture& posture) {
    std::vector<Point> places;
    for (u32 part = 0; part < figure.size(); part++) {
        places.push_back(_placed(figure, posture, part).at);
    }
    return places;
}

// Y grows downwards from the floor at 0, so the lowest corner has the largest y: -170 gives a
// clearance of 170.
float clearance(const Figure& figure, const Posture& posture) {
    float lowest = -1e9f;
    for (u32 part = 0; part < figure.size(); part++) {
        const Placed placed = _placed(figure, posture, part);
        for (const Face& face : figure[part].solid) {
            for (u32 i = 0; i < face.corners; i++) {
                lowest = std::max(lowest, (placed.at + placed.turn * face.at[i]).y);
            }
        }
    }
    return -lowest;
}
