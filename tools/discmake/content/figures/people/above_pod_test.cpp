// Darro above the pod: the scene's code turns a part of him, which must not be seen.
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/figures/kit/person.h"

#include <gtest/gtest.h>

namespace {

TEST(AbovePod, ThePartThatTheSceneTurnsIsEmpty) {
    constexpr u32 TURNED = 18, LEFT_FOOT = 19;
    const Figure usual = figureNamed("_gDarroBody"),
                 darro = figureNamed("CY_actors_actor_160900_actor_160900_gDarroBody");
    ASSERT_EQ(darro.size(), usual.size());
    EXPECT_TRUE(darro[TURNED].solid.empty());
    EXPECT_EQ(darro[LEFT_FOOT].parent, TURNED - 1) << "the foot hangs on the shin";

    // Nothing of him has moved by that.
    const auto feet = [](const Figure& figure) {
        const Posture atRest = {.turns = std::vector<Turn>(figure.size()), .body = figure[PERSON_HIPS].at};
        return partPlaces(figure, atRest)[LEFT_FOOT];
    };
    EXPECT_LT(length(feet(darro) - feet(usual)), 1);
}

} // namespace
