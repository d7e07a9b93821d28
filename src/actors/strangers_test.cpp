// What every stranger does: it patrols, notices the heroine, comes and hurts her, falls and rises, and
// however it dies, the battle ends and pays once.
#include "actors/strangers.h"
#include "shared/creatures/stranger/stranger_fixture.h"

namespace {

using namespace stranger;

// One kind of stranger to put through all the tests: the name ends up in the test's name, the
// tasks create it, and exp is the full reward that its death must leave, neither less nor more.
struct Row {
    const char* name;
    TaskDesc* tasks;
    s32 exp;
};

class Strangers : public StrangerTest, public testing::WithParamInterface<Row> {
protected:
    // GetParam() can be used this early because GoogleTest sets the parameter before it constructs
    // the fixture.
    Strangers() : StrangerTest(*GetParam().tasks) {}
};

} // namespace

TEST_P(Strangers, ComeFallAndRise) {
    EXPECT_EQ(stranger().state, STRANGER_PATROLS);
    ASSERT_GE(framesUntilIt(STRANGER_NOTICES), 0);
    // The battle is given two frames to begin after the state has changed.
    step(2);
    EXPECT_TRUE(sceneIsBattleActive());
    const s16 hp = gPlayerStatus.hp;
    // The lower bound matters as much as the limit: a hit in fewer than 20 frames would mean that
    // it hurts her without coming up to her first.
    ASSERT_GE(framesUntil(900, [hp] { return gPlayerStatus.hp < hp; }), 20);

    // It has to notice her again, so that the blow meets it in a known state and not in the middle
    // of its attack.
    ASSERT_GE(framesUntilIt(STRANGER_NOTICES, 900), 0);
    hitCreature(hits::FELL);
    step();
    ASSERT_TRUE(stranger().isIn(STRANGER_FALLS, STRANGER_FALLS_ON_FACE));
    EXPECT_GE(framesUntilIt(STRANGER_LIES), 15);
    EXPECT_GE(framesUntilIt(STRANGER_CHASES), 20);
    EXPECT_NEAR(modelObjectFrameOf(creature())->coord.t[1], 0, 2) << "it stands on the floor";
}

TEST_P(Strangers, DieAndPayOnce) {
    const struct {
        const char* by;
        StrangerState when;
        s32 attack; // 0 for poison
        StrangerState then;
    } DEATHS[] = {
        {"a shot", STRANGER_CHASES, hits::FELL, STRANGER_BURNS},
        {"a shot while it lies", STRANGER_LIES, hits::GRAZE, STRANGER_BURNS},
        {"a shot while it twitches", STRANGER_IS_STUNNED, hits::GRAZE, STRANGER_BURNS},
        {"poison", STRANGER_CHASES, 0, STRANGER_BURNS},
        {"poison while it watches", STRANGER_WATCHES, 0, STRANGER_BURNS},
        {"a blast", STRANGER_STARES, hits::GRENADE, STRANGER_BURSTS},
        {"a blast while it walks", STRANGER_PATROLS, hits::GRENADE, STRANGER_LEGS_WALK_ON},
    };
    for (const auto& [by, when, attack, then] : DEATHS) {
        SCOPED_TRACE(by);
        begin();
        // The reward outlives a round, so without this the wait below would end at once on the pay
        // of the death before.
        gSceneCombatState.expReward = 0;
        becomes(when);
        // With one hit point left even hits::GRAZE kills, so each row tests the way of dying and
        // not the strength of the blow.
        enemy()->hp = 1;
        if (attack) {
            hitCreature(attack);
        } else {
            enemy()->reactionFlags |= ENEMY_REACTION_DAMAGE_OVER_TIME;
        }
        EXPECT_GE(framesUntilIt(then, 400), 0) << stranger().state;
        EXPECT_GE(framesUntil(400, [] { return gSceneCombatState.expReward != 0; }), 0);
        EXPECT_EQ(gSceneCombatState.battleRefs, 0);
        step(200);
        EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN);

        // Nothing brings it back.
        tell(ACTOR_MESSAGE_SET_MODEL_DRAW, 1);
        tell(ACTOR_MESSAGE_PLAY_ANIMATION, 0);
        command(STRANGER_ON_PATIO, 1);
        step(200);
        EXPECT_TRUE(creature()->extra.tmd->flags & TMD_HIDDEN);
        // Compared only after the wait and the three attempts to bring it back, so a second
        // payment would show: Grinning must still stand at 42.
        EXPECT_EQ(gSceneCombatState.expReward, GetParam().exp);
    }
}

/// One that a script hides as it dies pays, too; poison doesn't kill what is hidden.
TEST_P(Strangers, AreHidden) {
    tell(ACTOR_MESSAGE_SET_MODEL_DRAW, 0);
    enemy()->hp = 1;
    enemy()->reactionFlags |= ENEMY_REACTION_DAMAGE_OVER_TIME;
    step(200);
    EXPECT_EQ(enemy()->hp, 1);
    // The poison has to go before the model is shown again, or it would take the last hit point.
    enemy()->reactionFlags = 0;
    tell(ACTOR_MESSAGE_SET_MODEL_DRAW, 1);
    step(2);
    EXPECT_EQ(stranger().state, STRANGER_PATROLS);
    EXPECT_FALSE(creature()->extra.tmd->flags & TMD_HIDDEN);

    hitCreature(hits::FELL);
    step(5);
    ASSERT_TRUE(stranger().isIn(STRANGER_FALLS, STRANGER_FALLS_ON_FACE));
    // Hidden in the middle of its fall, it can't play its death to the end, yet two frames later
    // the reward is there and the battle over.
    tell(ACTOR_MESSAGE_SET_MODEL_DRAW, 0);
    step(2);
    EXPECT_EQ(gSceneCombatState.expReward, GetParam().exp);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
}

// Four kinds and three tests make twelve cases. GoogleTest takes only letters, digits and
// underscores in these names and wants each to be unique, hence SecondOdd.
INSTANTIATE_TEST_SUITE_P(Kinds, Strangers,
                         testing::Values(Row{"Grinning", &gActor301900GrinningStrangerTaskDesc, 42},
                                         Row{"Odd", &gActor401800OddStrangerTaskDesc, 34},
                                         Row{"SecondOdd", &gActor401000StrangerTaskDesc, 42},
                                         Row{"Horned", &gActor401300HornedStrangerTaskDesc, 115}),
                         [](const auto& kind) { return kind.param.name; });
