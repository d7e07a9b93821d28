// What lies in the sanctuary and in the roof garden, and what Kesra does there.
#include "discmake/content/figures/figure_kit.h"
#include "discmake/content/figures/person_gestures.h"

namespace {

/// As the blue one, twice as large as life.
Figure _redKey() {
    constexpr u32 RED = color(216, 48, 40), TAG = color(235, 225, 180);
    return {{0,
             {},
             joined({box({0, -12, 20}, {9, 8, 78}, RED), box({22, -12, 84}, {16, 8, 9}, RED),
                     box({20, -12, 56}, {13, 8, 7}, RED), ball({0, -12, -96}, {40, 9, 40}, RED),
                     box({-56, -5, -106}, {34, 3, 20}, TAG)})}};
}
Figure _card() {
    // The stripe and the chip reach y = -13, above the card's face at -10, so they show on it.
    return {{0,
             {},
             joined({box({0, -6, 0}, {96, 4, 60}, color(206, 214, 220)),
                     box({0, -11, -26}, {96, 2, 14}, color(34, 36, 42)),
                     box({56, -11, 22}, {22, 2, 18}, color(222, 176, 70))})}};
}
/// Its second part is the lid.
Figure _box() {
    // The lid's origin is the box's upper edge at z = 170, so turning that part swings it as on a
    // hinge. Its solid therefore lies at negative z: -170 with half a depth of 180 covers the box
    // from -180 to 180, 10 over at either end.
    constexpr u32 GREEN = color(70, 84, 58), METAL = metal(150, 152, 156);
    return {{0, {}},
            {0, {}, box({0, -110, 0}, {260, 110, 170}, GREEN)},
            {1,
             {0, -220, 170},
             joined({box({0, -20, -170}, {270, 22, 180}, GREEN), box({0, -8, -352}, {40, 26, 8}, METAL)})}};
}
const FigureContent _gThings[] = {{"_gMeridaneSanctuaryRedKeyPickupModel", _redKey},
                                  {"gMeridaneRoofGardenArmoryCardkeyPickupModel", _card},
                                  {"_gItemBoxModel", _box}};

using namespace gestures;

// The gestures are used as they come, without a still part. The folder before
// _gMeridaneCafeteriaOrskArriveClip tells it from the clip of that name in tower_people.cpp, which
// gets another gesture.
const ClipContent _gClips[] = {
    {"gMeridaneSanctuaryPlayerSanctuaryArrival7Clip", raiseHands},
    {"gMeridaneSanctuaryPlayerSanctuaryArrival11Clip", crouch},
    {"gMeridaneSanctuaryPlayerSanctuaryArrival26Clip", nod},
    {"gMeridaneSanctuaryPlayerSanctuaryArrival27Clip", standUp},
    {"meridane_sanctuary/_gMeridaneCafeteriaOrskArriveClip", lookRound},
    {"_gMeridaneSanctuaryCutscenePlayerAnim00Clip", listen},
    {"_gMeridaneRoofGardenArrivalPlayerAnim00Clip", standUp},
    {"_gMeridaneRoofGardenArrivalPlayerAnim01Clip", talk},
    {"_gMeridaneRoofGardenArrivalPlayerAnim02Clip", lookRound},
};

} // namespace
