// Whoever fights in the tower comes to her, also behind furniture, and at an escalator's foot.
#include "gameplay/combat/combat.h"
#include "shared/scene/heroine.h"
#include "tour/player_fixture.h"

namespace {

// A spot where she might hide: the room and variant to start in, and where on its floor to put
// her.
struct Refuge {
    const char* name;
    GameLocationKey start;
    s32 x, z;
};

class TowerFights : public PlayerTest, public testing::WithParamInterface<Refuge> {};

TEST_P(TowerFights, LeaveHerNoRefuge) {
    constexpr s32 SOON = 1800;
    const auto& [name, start, x, z] = GetParam();
    startProgramWithBothDiscs();
    newGame(start);
    mayBeUnseen = true; // the view is that of the door
    // She keeps the height at which she entered, so a spot must lie on the same level as the
    // start.
    const ActorTransform there = {.pos = {x, place()[1], z, 0}};
    tellHeroine(GAME_ACTOR_MESSAGE_PLACE, &there);
    tellHeroine(GAME_ACTOR_MESSAGE_END_SCRIPTED);
    hold(0);
    // Her health is noted when the lambda is made, after she was moved, so only later harm counts.
    const auto isHurt = [unharmed = gPlayerStatus.hp] { return gPlayerStatus.hp < unharmed; };
    EXPECT_TRUE(holdUntil(0, isHurt, SOON));
}

// The name becomes part of the test's name, so it must be unique and hold only letters, digits or
// underscores.
INSTANTIATE_TEST_SUITE_P(
    Places, TowerFights,
    testing::Values(
        Refuge{"ByThePatiosBed", placeIn(STAGE_MERIDANE, area::MeridanePatio, {.variant = 5}), -1850, -1800},
        Refuge{"ByThePatiosWall", placeIn(STAGE_MERIDANE, area::MeridanePatio, {.variant = 5}), -3900, -3300},
        Refuge{"AtTheEscalatorsFoot",
               placeIn(STAGE_MERIDANE, area::MeridaneObservatory, {.view = 4, .variant = 3}), -6200, -10500}),
    [](const auto& refuge) { return refuge.param.name; });

} // namespace
