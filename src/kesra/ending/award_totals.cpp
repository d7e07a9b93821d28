// The sums behind the awards, and the record with which the next game begins.
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/power_menu.h"
#include "kesra/ending/awards.h"
#include "main/saves/savedata.h"

#include <algorithm>
#include <iterator>

// endingCountTotals fills this, and the panels, the choice of the next panel and
// endingPrepareClearedSave read it. It keeps its values when the record is reset.
EndingTotals gEndingTotals;

// The ceilings must rise from row to row, since _shopTier takes the first that is not below the
// experience: 14500 still gives row 0, and 14501 gives row 1. The last ceiling is the largest s32,
// so the search always finds a row.
const ShopTier gEndingShopTierLadder[ENDING_SHOP_TIERS] = {
    {14500, {INVENTORY_ITEM_MONK_ROBE, INVENTORY_ITEM_MEDICINE_WHEEL, INVENTORY_ITEM_RECOVERY_2}},
    {16000, {INVENTORY_ITEM_M9, INVENTORY_ITEM_RIFLE_CLIP_HOLDER, INVENTORY_ITEM_FLARE}},
    {44000, {INVENTORY_ITEM_M203, INVENTORY_ITEM_PROTEIN_CAPSULE, INVENTORY_ITEM_9MM_HYDRA}},
    {51000, {INVENTORY_ITEM_HAMMER, INVENTORY_ITEM_BELT_POUCH, INVENTORY_ITEM_MP_BOOST_1}},
    {57000, {INVENTORY_ITEM_PYKE, INVENTORY_ITEM_LIPSTICK, INVENTORY_ITEM_TACTICAL_ARMOR}},
    {62000, {INVENTORY_ITEM_JAVELIN, INVENTORY_ITEM_MD_PLAYER, INVENTORY_ITEM_HOLY_WATER}},
    {66000, {INVENTORY_ITEM_KESRA_SPECIAL, INVENTORY_ITEM_9MM_SPARTAN, INVENTORY_ITEM_OFUDA}},
    {69000, {INVENTORY_ITEM_AS12, INVENTORY_ITEM_R_SLUG, INVENTORY_ITEM_FIREFLY}},
    {72000, {INVENTORY_ITEM_MONGOOSE, INVENTORY_ITEM_44_MAGNUM, INVENTORY_ITEM_SKULL_CRYSTAL}},
    {75000, {INVENTORY_ITEM_M249, INVENTORY_ITEM_44_VARDO_SP, INVENTORY_ITEM_COLA}},
    {200000, {INVENTORY_ITEM_MM1, INVENTORY_ITEM_AIRBURST, INVENTORY_ITEM_RECOVERY_3}},
    {400000, {INVENTORY_ITEM_HYPERVELOCITY, INVENTORY_ITEM_HUNTER_GOGGLES, INVENTORY_ITEM_MP_BOOST_2}},
    {INT32_MAX, {INVENTORY_ITEM_GUNBLADE, INVENTORY_ITEM_RINGERS_SOLUTION, INVENTORY_ITEM_EAU_DE_TOILETTE}},
};

namespace {

// One bit for each tier, 13 in all, which makes 0x1FFF.
constexpr s32 ALL_SHOP_TIERS = (1 << ENDING_SHOP_TIERS) - 1;
// Two bits hold a level from 0 to 3.
constexpr s32 SHOP_STOCK_BITS = 2; // of each power

// clang-format off
constexpr u16 gEndingItemWhitelist[] = {
    INVENTORY_ITEM_MP5A5, INVENTORY_ITEM_M93R, INVENTORY_ITEM_TONFA_BATON, INVENTORY_ITEM_M4A1_BAYONET,
    INVENTORY_ITEM_M4A1_GRENADE, INVENTORY_ITEM_SP12, INVENTORY_ITEM_M4A1_JAVELIN, INVENTORY_ITEM_M4A1_PYKE,
    INVENTORY_ITEM_P08, INVENTORY_ITEM_M950, INVENTORY_ITEM_GRENADE_PISTOL,
    INVENTORY_COLLECTION_ID_LUMORA_MAGAZINE, INVENTORY_ITEM_MONGOOSE, INVENTORY_ITEM_P229, INVENTORY_ITEM_MM1,
    INVENTORY_ITEM_PA3, INVENTORY_ITEM_AS12, INVENTORY_ITEM_M4A1_RIFLE, INVENTORY_ITEM_M249,
    INVENTORY_ITEM_GUNBLADE, INVENTORY_COLLECTION_ID_VESSOP_JOURNAL, INVENTORY_ITEM_M4A1_HAMMER,
    INVENTORY_ITEM_HYPERVELOCITY, INVENTORY_ITEM_P08_SNAIL_MAGAZINE, INVENTORY_ITEM_MP5A5_PLUS_1,
    INVENTORY_ITEM_MP5A5_PLUS_2, INVENTORY_ITEM_M4A1_PLUS_1, INVENTORY_ITEM_M4A1_PLUS_2,
    INVENTORY_ITEM_TACTICAL_ARMOR, INVENTORY_ITEM_COMBAT_ARMOR, INVENTORY_ITEM_NBC_SUIT,
    INVENTORY_ITEM_PASGT_VEST, INVENTORY_ITEM_ASSAULT_SUIT, INVENTORY_ITEM_KESRA_SPECIAL,
    INVENTORY_ITEM_CHICKEN_PLATE, INVENTORY_ITEM_PSY_SUIT, INVENTORY_ITEM_TURTLE_VEST,
    INVENTORY_ITEM_TACTICAL_VEST, INVENTORY_ITEM_LEATHER_JACKET, INVENTORY_ITEM_EOD_SUIT,
    INVENTORY_ITEM_MONK_ROBE, INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_RECOVERY_3,
    INVENTORY_ITEM_MP_BOOST_1, INVENTORY_ITEM_COLA, INVENTORY_ITEM_MP_BOOST_2, INVENTORY_ITEM_STIM,
    INVENTORY_ITEM_PENICILLIN, INVENTORY_ITEM_BELT_POUCH, INVENTORY_ITEM_SNAIL_MAGAZINE,
    INVENTORY_ITEM_SMG_CLIP_HOLDER, INVENTORY_ITEM_RIFLE_CLIP_HOLDER, INVENTORY_ITEM_FLARE,
    INVENTORY_ITEM_PEPPER_SPRAY, INVENTORY_ITEM_SKULL_CRYSTAL, INVENTORY_ITEM_MEDICINE_WHEEL,
    INVENTORY_ITEM_HOLY_WATER, INVENTORY_ITEM_OFUDA, INVENTORY_ITEM_PROTEIN_CAPSULE,
    INVENTORY_ITEM_RINGERS_SOLUTION, INVENTORY_ITEM_EAU_DE_TOILETTE, INVENTORY_ITEM_HUNTER_GOGGLES,
    INVENTORY_ITEM_LIPSTICK, INVENTORY_ITEM_MD_PLAYER, INVENTORY_ITEM_GPS, INVENTORY_ITEM_COMBAT_LIGHT,
    INVENTORY_ITEM_HAMMER, INVENTORY_ITEM_PYKE, INVENTORY_ITEM_JAVELIN, INVENTORY_ITEM_M203,
    INVENTORY_ITEM_M9, INVENTORY_COLLECTION_ID_ARMORY_CARDKEY, INVENTORY_COLLECTION_ID_STILLERS_CARD,
    INVENTORY_COLLECTION_ID_HASKELS_CARD, INVENTORY_COLLECTION_ID_TEDDY_BEAR,
    INVENTORY_COLLECTION_ID_TOBRIN_RESCUE_BONUS, INVENTORY_COLLECTION_ID_SOLDIER_RESCUE_BONUS,
};
// clang-format on
constexpr s32 ENDING_ITEM_WHITELIST_COUNT = 78;
// The count is written out separately, so adding or removing an item means changing both.
static_assert(std::size(gEndingItemWhitelist) == ENDING_ITEM_WHITELIST_COUNT);

// This is a reference to the record itself, so what it returns changes when mcResetSaveData runs.
McSaveState& _game() {
    return gMcSaveData[0].state;
}

bool _counts(s32 itemId) {
    return std::ranges::find(gEndingItemWhitelist, itemId) != std::end(gEndingItemWhitelist);
}

/// The tier that this game unlocks: the first that is still locked, from that of its experience on.
s32 _shopTier(s32 totalExp) {
    const s32 unlocked = _game().shopTiers;
    // Leaving here when no tier is locked also means that the loop below is sure to meet a clear
    // bit.
    if (unlocked == ALL_SHOP_TIERS) {
        return ENDING_NO_SHOP_TIER;
    }
    const ShopTier* const earned = std::ranges::find_if(gEndingShopTierLadder, [=](const ShopTier& tier) {
        // The ceiling is unsigned and the experience signed. Comparing them in 64 bits keeps a
        // negative value from turning into a huge one.
        return static_cast<s64>(tier.expCeiling) >= totalExp;
    });
    // A harder or later game mode moves the start up by its number: 14000 experience in mode 2
    // starts at 0 + 2 = 2. The next line holds the result at 12, so mode 3 with 1000000 experience
    // does not run past the table.
    s32 tier = static_cast<s32>(earned - gEndingShopTierLadder) + _game().gameMode;
    tier = std::min(tier, ENDING_SHOP_TIERS - 1);
    // The search wraps round. If tier 12 is earned but already unlocked, it goes on at 0, and a
    // lower tier left out earlier can still be had.
    for (s32 i = 0; i != ENDING_SHOP_TIERS && unlocked >> tier & 1; i++) {
        tier = (tier + 1) % ENDING_SHOP_TIERS;
    }
    return tier;
}

/// What all tiers together cost.
s32 _extraBonus() {
    constexpr s32 STEP = 100000;
    s32 sum = 0;
    for (const ShopTier& tier : gEndingShopTierLadder) {
        for (const s16 itemId : tier.items) {
            sum += itemDescriptor(itemId).price;
        }
    }
    // Rounds up to a full 100000. A sum of 11700 gives 111699 / 100000 = 1 step, so 100000, while
    // an exact multiple stays as it is.
    return (sum + STEP - 1) / STEP * STEP;
}

} // namespace

s32 endingGetTotalExp() {
    s32 total = gPlayerStatus.exp;
    for (s32 power = 0; power != ATTACHMENT_POWERS; power++) {
        // The level is held to the table's range, and the costs of levels 1 up to it are added.
        // What was spent on powers thus counts like unspent experience, and learning them does not
        // lower the tier.
        const s32 learned = std::min<s32>(_game().attachLevels[power], ATTACHMENT_LEVELS);
        for (s32 level = 1; level <= learned; level++) {
            total +=
                attachmentGetPackedLevelValue(attachmentAbilityId(power, level), ATTACHMENT_COLUMN_EXP_COST);
        }
    }
    return total;
}

s32 _endingShopItem(s32 itemColumn) {
    // The tier is worked out afresh from the record. It agrees with gEndingTotals.shopTier until
    // endingPrepareClearedSave marks that tier as unlocked, so the item panels have to come first.
    const s32 tier = _shopTier(endingGetTotalExp());
    if (tier == ENDING_NO_SHOP_TIER) {
        return INVENTORY_ITEM_NONE;
    }
    return gEndingShopTierLadder[tier].items[itemColumn];
}

s32 endingCollectItems(u16* itemIds, s32 capacity) {
    s32 count = 0;
    const auto add = [&](s32 itemId) {
        // Items beyond the capacity are dropped without notice, and the count stops there.
        if (count != capacity) {
            itemIds[count++] = static_cast<u16>(itemId);
        }
    };
    for (const InventoryItemRow& row : _game().itemRows) {
        // An id of 0 is an empty row. Consumables are left out even if the whitelist names them,
        // and an item held in two rows is listed twice.
        if (row.itemId && !itemIsConsumable(row.itemId) && _counts(row.itemId)) {
            add(row.itemId);
        }
    }
    // Key items are kept as bits rather than rows, so their ids are tried one by one. The first id
    // of the range is passed over.
    for (s32 itemId = ITEM_FIRST_KEY_ITEM + 1; itemId != ITEM_FIRST_KEY_ITEM + ITEM_KEY_ITEMS; itemId++) {
        if (_counts(itemId) && inventoryHasCollectedBit(itemId)) {
            add(itemId);
        }
    }
    return count;
}

s32 endingItemBounty(s32 itemId) {
    // Integer division drops the remainder, so a price of 301 brings 150.
    return itemDescriptor(itemId).price / 2;
}

void endingCountTotals(const u16* itemIds, s32 count) {
    constexpr s32 NEXT_FACTORS[] = {1, 3, 5, 10}; // by game mode
    // The clamp keeps a mode outside 0 to 3 from reading past the four factors.
    const s32 factor = NEXT_FACTORS[std::clamp<s32>(_game().gameMode, 0, 3)];
    s32 bp = gPlayerStatus.bp;
    for (s32 i = 0; i != count; i++) {
        bp += endingItemBounty(itemIds[i]);
    }
    EndingTotals& totals = gEndingTotals;
    totals.totalBp = std::min(bp, ENDING_BP_MAX);
    totals.totalExp = endingGetTotalExp();
    // totalBp is already capped at 99999999, so even ten times that fits an s32 before the lower
    // cap applies.
    totals.nextBp = std::min(totals.totalBp * factor, ENDING_NEXT_MAX);
    // This multiplies her unspent experience, not totalExp, so what the powers cost is not carried
    // over.
    totals.nextExp = std::min(gPlayerStatus.exp * factor, ENDING_NEXT_MAX);
    totals.shopTier = _shopTier(totals.totalExp);
    // The points stand in for a tier: they are 0 as long as one could be unlocked.
    totals.extraBonusBp = totals.shopTier == ENDING_NO_SHOP_TIER ? _extraBonus() : 0;
}

namespace {

/// What she has learned stays on sale.
u32 _stockWith(u32 stock, const u8* learnedLevels) {
    constexpr u32 FIELD = (1 << SHOP_STOCK_BITS) - 1;
    for (s32 power = 0; power != ATTACHMENT_POWERS; power++) {
        const s32 shift = SHOP_STOCK_BITS * power;
        // The higher of the two levels wins, so stock never falls: 1 in stock and 2 learned give
        // 2, and 3 in stock with none learned stays 3. Capping the learned level at 3 keeps it
        // from spilling into the next power's bits.
        const u32 level = std::max(stock >> shift & FIELD, std::min<u32>(learnedLevels[power], FIELD));
        stock = (stock & ~(FIELD << shift)) | level << shift;
    }
    return stock;
}

s8 _replayRank(const McSaveState& finished) {
    constexpr s32 EXP_OF_A_GOOD_GAME = 69001;
    // A finished mode above 1 gives rank 2 whatever the experience. Below that, a game without a
    // rank gets 1 from 69001 experience on, and a rank already earned is kept.
    if (finished.gameMode > 1) {
        return 2;
    }
    return finished.replayRank <= 0 && gEndingTotals.totalExp >= EXP_OF_A_GOOD_GAME ? 1 : finished.replayRank;
}

} // namespace

void endingPrepareClearedSave() {
    constexpr u8 SAVE_POINT_CLEARED = 15, SAVE_COUNT_CLEARED = 255;
    constexpr s32 CLEAR_COUNT_MAX = 99;
    static McSaveState finished;
    // The copy must be taken before the reset, because _game() refers to the very record that is
    // cleared. Being static, it takes no room on the stack.
    finished = _game();
    mcResetSaveData();

    McSaveState& next = _game();
    // What is not copied from here on keeps its reset value. That is how the game mode and the
    // learned powers start over, while settings, seen items and use counts live on.
    next.vibration = finished.vibration;
    next.demoScene = finished.demoScene;
    next.moveMode = finished.moveMode;
    next.buttonLayout = finished.buttonLayout;
    next.soundMode = finished.soundMode;
    next.musicVolume = finished.musicVolume;
    next.cursorMode = finished.cursorMode;
    std::ranges::copy(finished.itemSeenBits, next.itemSeenBits);
    std::copy_n(finished.attachUseCounts, ATTACHMENTS, next.attachUseCounts);
    std::ranges::copy(finished.weaponUseCounts, next.weaponUseCounts);

    const EndingTotals& totals = gEndingTotals;
    next.saveCount = SAVE_COUNT_CLEARED;
    next.savePoint = SAVE_POINT_CLEARED;
    next.clearCount = static_cast<s8>(std::min(finished.clearCount + 1, CLEAR_COUNT_MAX));
    next.replayRank = _replayRank(finished);
    next.maxExp = std::max(finished.maxExp, totals.totalExp);
    next.maxBp = std::max(finished.maxBp, totals.totalBp);
    // Both the record and the live status are written, so they agree whether the game is saved or
    // not. The extra bonus is added before the cap.
    next.playerBp = gPlayerStatus.bp = std::min(totals.extraBonusBp + totals.nextBp, ENDING_NEXT_MAX);
    next.playerExp = gPlayerStatus.exp = totals.nextExp;
    // The learned levels themselves are reset, so this is where they survive, as goods in the
    // shop.
    next.shopStock = _stockWith(finished.shopStock, finished.attachLevels);
    next.shopTiers = finished.shopTiers;
    // Without this check the marker for no tier, -1, would be used as a shift count, which is
    // undefined.
    if (totals.shopTier != ENDING_NO_SHOP_TIER) {
        next.shopTiers |= 1 << totals.shopTier;
    }
}
