/*
 * Runs the drawing functions of the display in a task of their own and judges them by the
 * primitives that a frame leaves in `drawn`. The fixture gives the player, the shown vitals and
 * one enemy known values, and the task draws the status block, the radar and the target readout in
 * turn. A test changes some of these values, lets frames pass with step(), then compares places or
 * numbers of primitives. Much of the state is global, so the destructor clears what the fixture
 * and the tests have set.
 */
#include "gameplay/hud/hud_draw.h"

#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/scenes/enemy.h"
#include "main/frame/frame_fixture.h"
#include "main/saves/savedata.h"

namespace {

void _draw(Task* task) {
    HudState* const hud = static_cast<HudState*>(task->spawnArg2.pointer);
    hudDrawStatusBlock(hud);
    hudDrawRadar(hud);
    hudDrawLockedTargetHp(&hud->targetHpReadout);
}

class HudDraw : public FrameTest {
protected:
    HudDraw() {
        gPlayerStatus = {.hp = 50, .hpMax = 120, .mp = 30, .mpMax = 80};
        // One value starts above the player's own and the other below, so that both directions are
        // tested: 52 falls towards 50, 29 rises to 30.
        gHudDisplayedVitals = {52, 29};
        gGameDebugState->hideHud = 0;
        player.work = &actor;
        gPlayerActorTasks[0] = &player;
        enemy.hp = 70;
        enemy.hpMax = 90;
        spawn(_draw, 0, &hud);
    }
    ~HudDraw() override {
        gPlayerStatus = {};
        gHudDisplayedVitals = {};
        gPlayerActorTasks[0] = nullptr;
        gWorldTargetListHead = nullptr;
        gGameDebugState->hideHud = 0;
    }

    /// Where the shapes of this kind and colour begin.
    template <typename Prim> std::vector<s32> shapes(u8 code, u8 red, u8 green) const {
        std::vector<s32> found;
        for (const DrawnPrim& entry : drawn) {
            const P_TAG& prim = *entry.prim;
            // Entries with a length of 0 draw nothing and are passed over.
            if (prim.len && prim.code == code && prim.r0 == red && prim.g0 == green) {
                found.push_back(reinterpret_cast<const Prim&>(prim).x0);
            }
        }
        return found;
    }

    HudState hud = {};
    Task player = {};
    GameActor actor = {};
    Enemy enemy = {};
};

} // namespace

TEST_F(HudDraw, TheNumbersFollowThePlayerAlsoUnseen) {
    step();
    EXPECT_EQ(gHudDisplayedVitals.hp, 51);
    EXPECT_EQ(gHudDisplayedVitals.mp, 30);
    EXPECT_FALSE(drawn.empty());
    gGameDebugState->hideHud = 1;
    step(3);
    EXPECT_EQ(gHudDisplayedVitals.hp, 50);
    EXPECT_TRUE(drawn.empty());
}

TEST_F(HudDraw, ThePartThatAPowerWouldCostIsMarked) {
    constexpr u8 GOURAUD_QUAD = 0x38;
    gHudDisplayedVitals = {50, 30};
    const auto marked = [&] {
        gDisplayState.animFrame = 7; // the mark blinks
        step();
        return shapes<POLY_G4>(GOURAUD_QUAD, 0xFF, 0xFF);
    };
    EXPECT_TRUE(marked().empty());
    hud.previewCastCost = 10;
    const std::vector<s32> energy = marked();
    // Berserk, the power is paid twice over and from health: 50 - 2 * 10 leaves 30, where the
    // energy before was 30 - 10 = 20.
    gPlayerStatus.statusFlags = PLAYER_STATUS_BERSERKER;
    const std::vector<s32> health = marked();
    ASSERT_EQ(energy.size(), 1u);
    ASSERT_EQ(health.size(), 1u);
    // 20 of 80 points on 40 pixels, and 30 of 120 on 50.
    EXPECT_EQ(health[0] - energy[0], 3);
}

TEST_F(HudDraw, TheRadarShowsWhoIsNear) {
    constexpr u8 TILE_CODE = 0x60, MARKER_RED = 0xF0, MARKER_GREEN = 0x38;
    Enemy far = {};
    enemy.playerRelPos = {1000, 0, 2000};
    // So far off that it gets no marker; the sizes of 1 below depend on that.
    far.playerRelPos = {-9000, 0, 0};
    enemy.node.next = &far.node;
    gWorldTargetListHead = &enemy.node;
    step();
    const std::vector<s32> near = shapes<TILE>(TILE_CODE, MARKER_RED, MARKER_GREEN);
    enemy.playerRelPos.vx = 2000;
    step();
    const std::vector<s32> further = shapes<TILE>(TILE_CODE, MARKER_RED, MARKER_GREEN);
    ASSERT_EQ(near.size(), 1u);
    ASSERT_EQ(further.size(), 1u);
    EXPECT_EQ(further[0] - near[0], 4) << "right is right";
}

TEST_F(HudDraw, TheLockedCreaturesHealthGlidesToItsPlace) {
    HudTargetHpReadout& readout = hud.targetHpReadout;
    gHudDisplayedVitals = {50, 30};
    step();
    const size_t without = drawn.size();
    actor.targetNode = &enemy.node;
    step();
    EXPECT_EQ(readout.enemy, &enemy);
    EXPECT_GT(drawn.size(), without);
    const s16 place = readout.y;
    // One frame later 52 of the 60 are left, so it makes good 8 of them in that frame.
    readout.y -= 60;
    step();
    EXPECT_EQ(readout.y, place - 52);
    step(30);
    EXPECT_EQ(readout.y, place);
    // The target stays locked, yet the frame must be back to the count of primitives it had
    // without one.
    enemy.node.state.parts.flags = WORLD_TARGET_HIDE_HP;
    step();
    EXPECT_EQ(drawn.size(), without);
}
