// Orsk in the cafeteria, after his last shot: he takes the Mongoose down, and talks to Kesra, who stands to
// his left.
#include "discmake/content/figures/kit/person.h"

namespace {

constexpr PersonPose AIMS = {.waist = {0, -10, 0},
                             .chest = {0, -14, 0},
                             .head = {0, 20, 0},
                             .right = {.forward = 84, .out = 2, .bend = 8},
                             .left = {.forward = 72, .out = -16, .bend = 36},
                             .rightFoot = {{110, 0, -130}, 0, 24},
                             .leftFoot = {{-110, 0, 110}, 0, 4}};
constexpr PersonPose _looksAtHer(ArmPose left, float nod = 0) {
    return {.hipsTurn = {0, -12, 0},
            .waist = {0, -8, 0},
            .chest = {0, -12, 0},
            .head = {nod, -28, 0},
            .right = {.forward = 10, .out = 8, .bend = 20},
            .left = left};
}
constexpr PersonPose STANDS = _looksAtHer({.out = 8, .bend = 18}),
                     TELLS = _looksAtHer({.forward = 30, .out = 16, .bend = 74}, 3);

const ClipContent _gReload("_gMeridaneCafeteriaOrskReloadClip", [] {
    return withStillPart(personClip(
        {{0, AIMS}, {20, STANDS}, {30, STANDS}, {16, TELLS}, {30, TELLS}, {18, STANDS}}, CLIP_HOLDS));
});

} // namespace
