// How creatures walk: each foot stands on the floor for half of the gait, then swings forwards.
#include "discmake/content/figures/kit/figure_kit.h"

#include <algorithm>

namespace {

constexpr float LIFT = 0.16f; // of a swinging foot, as a share of the leg

/// From the last piece's joint to its lowest point, with all that hangs below.
float _lengthBelow(const Figure& figure, u32 part) {
    float lowest = 0;
    for (const Face& face : figure[part].solid) {
        for (u32 i = 0; i < face.corners; i++) {
            lowest = std::max(lowest, face.at[i].y);
        }
    }
    for (u32 other = 0; other < figure.size(); other++) {
        if (other != part && figure[other].parent == part) {
            lowest = std::max(lowest, figure[other].at.y + _lengthBelow(figure, other));
        }
    }
    return lowest;
}

/// The foot's way about its place at rest.
Point _step(float phase, float length, float stride) {
    phase -= std::floor(phase);
    if (phase < 0.5f) {
        return {0, 0, stride * (0.5f - 2 * phase)};
    }
    const float share = 2 * phase - 1;
    const float eased = share * share * (3 - 2 * share);
    return {0, -LIFT * length * std::sin(share * std::numbers::pi_v<float>), stride * (eased - 0.5f)};
}

} // namespace

std::vector<Posture> legPostures(const Figure& figure, const std::vector<Leg>& legs, float speed,
                                 u32 frames) {
    std::vector<Posture> postures;
    for (u32 frame = 0; frame <= frames; frame++) {
        Posture posture = {std::vector<Turn>(figure.size()), figure[bodyPart(figure)].at, 0};
        for (const Leg& leg : legs) {
            const u32 upper = leg.parts.front(), last = leg.parts.back();
            const float below = _lengthBelow(figure, last);
            const float length = below + (upper != last ? figure[last].at.y : 0);
            // Legs swing by 40 degrees at most; whoever is faster slides a little.
            const float stride = std::min(speed * static_cast<float>(frames) / 2, 1.28f * length);
            // Low enough for the leg to reach both ends of its stride.
            const float height = std::sqrt(0.97f * length * length - stride * stride / 4);
            const float phase = static_cast<float>(frame) / static_cast<float>(frames) - leg.phase;
            const Point foot = Point{0, height, 0} + _step(phase, length, stride);
            if (upper == last) {
                posture.turns[upper] = turnAlong(foot, {0, 0, 1});
            } else {
                const Bend bend = bendTo({}, foot, length - below, below, {0, 0, leg.joint});
                posture.turns[upper] = turnAlong(bend.first, {0, 0, 1});
                posture.turns[last] = posture.turns[upper].inverse() * turnAlong(bend.second, {0, 0, 1});
            }
        }
        posture.body.y += clearance(figure, posture);
        postures.push_back(posture);
    }
    return postures;
}
