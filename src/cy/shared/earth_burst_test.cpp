// Antibody and energyshot from their cast to the aura that lasts.
#include "cy/shared/power_fixture.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_fixture.h"

namespace {

// Both powers run through the same steps, so one table serves them.
class EarthPowers : public PowerTest {};

} // namespace

TEST_F(EarthPowers, HandOverToOneAuraHoweverOftenTheyAreCast) {
    constexpr s32 BURST_FRAMES = 70;
    const struct {
        s32 power, effect;
        s16 aura;
        // A reference, so that each check reads the combo as it is after the cast, not as it was
        // when the table was built.
        const s8& combo;
    } rows[] = {
        {ATTACHMENT_INDEX_ANTIBODY, EffectRow::effectAntibodyAuraTask, ROOM_EFFECT_CY_ANTIBODY_AURA,
         gAttachmentState.antibodyCombo},
        {ATTACHMENT_INDEX_ENERGYSHOT, EffectRow::effectEnergyShotAuraTask, ROOM_EFFECT_CY_ENERGY_SHOT_AURA,
         gAttachmentState.energyShotCombo},
    };
    for (const auto& row : rows) {
        startBattle();
        // Both casts fall into one battle, so the second meets the aura of the first. That one
        // must be gone after 4 frames, and after 70 more a single new one stands, with the combo
        // raised from 0x21 to 0x22.
        for (const s32 combo : {0x21, 0x22}) {
            releasePower(row.power, 2);
            step(4);
            EXPECT_FALSE(gRoomEffectState->cyFxFlags & row.aura) << "that of the last cast ends";
            step(BURST_FRAMES);
            EXPECT_TRUE(gRoomEffectState->cyFxFlags & row.aura);
            EXPECT_EQ(row.combo, combo);
            EXPECT_EQ(effectsLiving(row.effect), 1);
        }
    }
}
