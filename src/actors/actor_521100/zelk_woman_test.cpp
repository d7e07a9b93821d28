/*
 * Drives the woman by messages and checks what can be seen of her: where her root stands, how high
 * its matrix is, and which effects are alive. The fixture places her and lets two frames pass
 * before each test. The expected frame counts follow from her constants, so a change of her
 * walking step or of the pressing has to be made here too.
 */
#include "actors/actor_521100/actor_521100.h"
#include "actors/bosses.h"
#include "gameplay/effects/effect_fixture.h"
#include "shared/figures/figure_fixture.h"

namespace {

class ZelkWoman : public FigureTest {
protected:
    ZelkWoman() {
        placeCreature(gActor521100ZelkWomanTaskDescs, {.x = X, .z = Z});
        startRoom();
        step(2);
    }
    static constexpr s32 X = ROOM_MIDDLE_X, Z = ROOM_SOUTH + 500;
    static const MATRIX& place() { return rootOf(creature()).coord; }
    static void walkTo(s32 z) {
        const ActorTransform there = {{X, 0, z, 0}, {}};
        tell(ACTOR_MESSAGE_WALK_TO, taskMessageWord(&there));
    }
    // Gives the most sprays alive at one time, not how many were spawned; 0 means that none was
    // seen after any of the frames.
    s32 splashesIn(s32 frames) {
        s32 most = 0;
        for (; frames > 0; frames--) {
            step();
            most = std::max(most, effectsLiving(EFFECT_HIT_SPLATTER_SPRAY));
        }
        return most;
    }
};

} // namespace

TEST_F(ZelkWoman, WalksInHerFirstClipAlone) {
    EXPECT_EQ(play(9), 0);
    EXPECT_EQ(play(10), -1) << "she has ten";
    // Clip 10 still plays, so the target alone doesn't move her. play(0), her clip 1, does, and 20
    // frames of 20 units give the 400.
    walkTo(Z + 1000);
    step(20);
    EXPECT_EQ(place().t[2], Z);
    play(0);
    step(20);
    EXPECT_NEAR(place().t[2], Z + 400, 20);
    step(100);
    EXPECT_NEAR(place().t[2], Z + 1000, 20);
}

TEST_F(ZelkWoman, IsPressedFlatAndBurns) {
    command(ACTOR_521100_ZELK_WOMAN_COMMAND_FLATTEN);
    EXPECT_EQ(framesUntil(40, [] { return effectsLiving(EFFECT_CORPSE_BURN) != 0; }), 16);
    EXPECT_TRUE(creature()->extra.tmd->flags & TMD_SEMI_TRANSPARENT);
    step(240);
    EXPECT_EQ(place().m[1][1], 256);
    command(ACTOR_521100_ZELK_WOMAN_COMMAND_UPDATE);
    step(2);
    EXPECT_EQ(place().m[1][1], 256) << "she stays flat";
    walkTo(Z + 500);
    EXPECT_EQ(place().m[1][1], 4096);
}

TEST_F(ZelkWoman, BleedsForTwoSeconds) {
    for (const u16 who :
         {ACTOR_521100_ZELK_WOMAN_COMMAND_EFFECT_WOMAN, ACTOR_521100_ZELK_WOMAN_COMMAND_EFFECT_PLAYER}) {
        command(who);
        EXPECT_GT(splashesIn(130), 0);
        step(60);
        EXPECT_EQ(splashesIn(30), 0);
        // Two bleedings at once, so the stop has to end both.
        command(who);
        command(who);
        step(2);
        command(ACTOR_521100_ZELK_WOMAN_COMMAND_STOP_EFFECTS);
        step(60);
        EXPECT_EQ(splashesIn(30), 0);
    }
    command(ACTOR_521100_ZELK_WOMAN_COMMAND_EFFECT_WOMAN);
    step(2);
    enemyDestroy(enemy(), creature());
    step(60);
    EXPECT_EQ(splashesIn(30), 0);
}
