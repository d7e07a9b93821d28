/*
 * Spawns six effects one after another at one point in mid-air, with the room's own drawing left
 * out. For each it takes the draw count beforehand, then runs frames until the shared effect count
 * is back at its starting value. The effect must outlast one frame, end within its own limit and
 * have raised the draw count.
 */
#include "gameplay/areas/room_fixture.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/room_effect_ids.h"

#include <algorithm>

namespace {

class PodBottomEffects : public RoomTest {};

} // namespace

TEST_F(PodBottomEffects, AreSeenAndEnd) {
    constexpr SVECTOR IN_AIR = {ROOM_MIDDLE_X, -600, ROOM_MIDDLE_Z, 0};
    constexpr struct {
        s32 effect, argument, framesMax;
    } EFFECTS[] = {{EFFECT_SHELTER_B2_POD_BOTTOM_SHOCK_RING, 0, 60},
                   {EFFECT_SHELTER_B2_POD_BOTTOM_ARC_FLASH, 0, 60},
                   {EFFECT_YREL_ENERGY_RING, 0, 60},
                   {EFFECT_SHELTER_B2_POD_BOTTOM_CHARGE_BURST, 30, 120},
                   {EFFECT_SHELTER_B2_POD_BOTTOM_RISING_SPRITE, 3072, 60},
                   {EFFECT_YREL_LIGHT_BEAM, 768, 60}};
    leaveDrawingOut(); // what is drawn comes from effects
    startRoom();
    step(2);
    const s32 before = gRoomEffectState->effectCount;
    for (const auto& [effect, argument, framesMax] : EFFECTS) {
        SCOPED_TRACE(effect);
        const size_t drawnBefore = drawn.size();
        size_t most = 0;
        ASSERT_TRUE(effectSpawn(effect, nullptr, argument, &IN_AIR));
        // The condition also measures: each time it is asked, it keeps the highest draw count so
        // far.
        const auto isOver = [&] {
            most = std::max(most, drawn.size());
            return gRoomEffectState->effectCount == before;
        };
        EXPECT_GT(framesUntil(framesMax, isOver), 1);
        EXPECT_GT(most, drawnBefore);
        step(2);
    }
}
