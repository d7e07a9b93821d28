// Healing is paid for when it begins: nothing may take it away then.
#include "cy/shared/power_fixture.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/effects/effect.h"

namespace {

class Healing : public PowerTest {};

} // namespace

TEST_F(Healing, WorksEvenIfItIsCutOffAtOnce) {
    startBattle();
    gPlayerStatus.hp = 10;
    gPlayerStatus.hpMax = 300;
    gAttachmentState.activeIndex = ATTACHMENT_INDEX_HEALING;
    gAttachmentState.attachId = 322;
    effectSpawn(EffectRow::healingAuraTask, &player()->extra.tmd->coords[1], 0, nullptr);
    roomEffectRequestCancelCy();
    step(2);
    EXPECT_GE(gPlayerStatus.hp, 50);
    EXPECT_LE(gPlayerStatus.hp, 80);
}
