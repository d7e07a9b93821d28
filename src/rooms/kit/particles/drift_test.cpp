// Sparks and clouds that drift: where a creature's own ones fly to.
#include "rooms/kit/particles/drift.h"

#include "gameplay/areas/room_fixture.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_fixture.h"

namespace {

class SpriteDrift : public RoomTest {
protected:
    SpriteDrift() {
        leaveDrawingOut();
        startRoom();
        step();
    }
};

TEST_F(SpriteDrift, FliesAheadOfItsCreatureWhenAimed) {
    constexpr s32 SPRITE = EffectRow::shelterB1PodServiceGantrySpriteDriftTask;
    constexpr s32 SPEED = 100;
    constexpr s32 ARGUMENT = DRIFT_SINKS << 24 | SPEED << 16 | 2 << 12 | 300;
    GfxCoord creature = {.coord = {.m = {{0, 0, 4096}, {0, 4096, 0}, {-4096, 0, 0}}},
                         .parent = &gGfxViewCoord};
    for (const bool isAimed : {false, true}) {
        SCOPED_TRACE(isAimed);
        for (s32 i = 0; i != 8; i++) {
            EffectWork* const sprite = effectSpawn(SPRITE, &creature, ARGUMENT, nullptr);
            ASSERT_TRUE(sprite);
            if (isAimed) {
                sprite->task->callback = spriteDriftRunAimed;
            }
            step();
            // It looks along the x axis. By chance one may hardly leave ahead at all.
            EXPECT_LE(std::abs(sprite->move.vz), SPEED);
            EXPECT_EQ(sprite->move.vx > 0, isAimed);
            const s16 before = sprite->move.vy;
            step(11);
            EXPECT_GT(sprite->move.vy, before) << "it sinks";
        }
        step(40);
        EXPECT_EQ(effectsLiving(SPRITE), 0);
    }
}

} // namespace
