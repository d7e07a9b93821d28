/*
 * Looks a medicine up in a table of doses, and either tells whether it would do her good now or
 * applies it to gPlayerStatus. medicineHelps() changes nothing and medicineTake() doesn't ask it,
 * so a caller that wants to refuse a useless medicine must ask first. The protein capsule and the
 * scent have no row in the table and are handled apart from it.
 */
#include "gameplay/menus/medicine.h"

#include "gameplay/combat/attachment_state.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/items/equipment.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr s16 ALL = PLAYER_STATUS_STAT_MAX;

struct Dose {
    s16 hp, mp;
};
struct Medicine {
    s32 itemId;
    Dose doses[2]; // by MedicinePlace
    // These two work in battles only: they end ailments, and keep them away for as long as the ward lasts.
    u8 cures = 0;
    s8 AttachmentState::*ward = nullptr;
};
constexpr Medicine _gMedicines[] = {
    {INVENTORY_ITEM_RECOVERY_1, {{50, 0}, {45, 0}}},
    {INVENTORY_ITEM_RECOVERY_2, {{100, 0}, {90, 0}}},
    {INVENTORY_ITEM_RECOVERY_3, {{ALL, 0}, {150, 0}}},
    {INVENTORY_ITEM_COLA, {{20, 80}, {20, 80}}},
    {INVENTORY_ITEM_MP_BOOST_1, {{0, 30}, {0, 25}}},
    {INVENTORY_ITEM_MP_BOOST_2, {{0, ALL}, {0, 100}}},
    {INVENTORY_ITEM_RINGERS_SOLUTION, {{ALL, ALL}, {ALL, ALL}}},
    {INVENTORY_ITEM_STIM,
     {},
     PLAYER_STATUS_SILENCE | PLAYER_STATUS_CONFUSION | PLAYER_STATUS_BERSERKER,
     &AttachmentState::mindWard},
    {INVENTORY_ITEM_PENICILLIN,
     {},
     PLAYER_STATUS_DARKNESS | PLAYER_STATUS_PARALYSIS | PLAYER_STATUS_POISON,
     &AttachmentState::bodyWard},
};

const Medicine* _find(s32 itemId) {
    const auto found = std::ranges::find(_gMedicines, itemId, &Medicine::itemId);
    return found != std::end(_gMedicines) ? &*found : nullptr;
}

// With 70 of 100 and a dose of 50, the sum of 120 is cut to 100. A value above its maximum comes
// down to it even when the amount is 0.
void _add(s16& value, s16 maximum, s32 amount) {
    value = static_cast<s16>(std::min<s32>(value + amount, maximum));
}

} // namespace

bool medicineHelps(s32 itemId, MedicinePlace place) {
    const PlayerStatus& player = gPlayerStatus;
    if (place == MEDICINE_IN_BATTLE && itemId == INVENTORY_ITEM_PROTEIN_CAPSULE) {
        return true;
    }
    if (place == MEDICINE_IN_BATTLE && itemId == INVENTORY_ITEM_EAU_DE_TOILETTE) {
        return !equipmentHasEffect(EQUIPMENT_EFFECT_RESIST_BERSERKER);
    }
    const Medicine* const medicine = _find(itemId);
    if (!medicine) {
        return false;
    }
    const Dose& dose = medicine->doses[place];
    // A dose counts only where something is lacking. A ward counts as long as it isn't running,
    // whether or not she has an ailment, so a second one during the first is refused.
    return (dose.hp && player.hp < player.hpMax) || (dose.mp && player.mp < player.mpMax) ||
           (place == MEDICINE_IN_BATTLE && medicine->ward && !(gAttachmentState.*medicine->ward));
}

void medicineTake(s32 itemId, MedicinePlace place) {
    if (itemId == INVENTORY_ITEM_PROTEIN_CAPSULE) {
        // The capsule has no row, so the lookup below ends the call after this.
        medicineRaiseMaxHp();
    }
    const Medicine* const medicine = _find(itemId);
    if (!medicine) {
        return; // the scent acts when the menu has closed
    }
    PlayerStatus& player = gPlayerStatus;
    _add(player.hp, player.hpMax, medicine->doses[place].hp);
    _add(player.mp, player.mpMax, medicine->doses[place].mp);
    // The place isn't tested here; it is medicineHelps() that says no to these outside battles.
    if (medicine->ward) {
        playerStateSetStatusEffects(1, medicine->cures);
        gAttachmentState.*medicine->ward = 1;
    }
}

void medicineRaiseMaxHp() {
    constexpr s32 STEP = 5;
    u8& bonus = gMcSaveData[0].state.hpBonus;
    bonus = static_cast<u8>(bonus < PLAYER_STATUS_STAT_MAX ? bonus + STEP : bonus);
    // The maximum has to be worked out before the next line fills up to it.
    equipmentRecalculateMaxHp();
    gPlayerStatus.hp = gPlayerStatus.hpMax;
}

void medicineRaiseMaxMp() {
    u8& bonus = gMcSaveData[0].state.mpBonus;
    bonus = static_cast<u8>(bonus < PLAYER_STATUS_STAT_MAX ? bonus + 1 : bonus);
    equipmentRecalculateMaxMp();
    gPlayerStatus.mp = gPlayerStatus.mpMax;
}
