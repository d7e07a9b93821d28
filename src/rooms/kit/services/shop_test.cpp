/*
 * Tests the shop at three depths: the bare stock lists, the screens driven by button presses, and
 * a whole game with the shop opened over a running room. The stock tests change fields of the save
 * and compare the rows that come back. The screen tests spawn the session task, press buttons and
 * then read BP, carried items and the text on show. They build on the same fixture, which gives
 * the items prices known beforehand and puts the global item table back afterwards.
 */
#include "gameplay/items/equipment.h"
#include "gameplay/menus/menu_fixture.h"
#include "rooms/kit/services/shop_stock.h"
#include "stages/meridane/meridane_areas.h"
#include "tour/player_fixture.h"

#include <algorithm>
#include <vector>

extern TaskDesc gBrinParkingShopSessionTaskDesc[];

namespace {

constexpr s32 SALTREACH = 0x20, ARMORY = 0x40, CAR_PARK = 0x10;

// Item id n costs 10 + n here, so no two items share a price and none is free. A purchase charged
// at another item's price therefore shows in the BP left over.
class Shop : public MenuTest {
protected:
    Shop() {
        // The table is global and outlives the fixture. Without this copy the made-up prices would
        // leak into tests that run later.
        std::ranges::copy(gItemDescriptors, mItems);
        for (s32 id = 0; id != ITEM_ROW_ID_LIMIT; id++) {
            gItemDescriptors[id].price = static_cast<u16>(10 + id);
        }
    }
    ~Shop() override { std::ranges::copy(mItems, gItemDescriptors); }

    static std::vector<u16> list(s32 shop, s32 category) {
        ShopRows rows;
        shopListRows(&rows, shopSelector(shop, category));
        return {rows.ids, rows.ids + rows.count};
    }

    McSaveState& game = gMcSaveData[0].state;

private:
    ItemDesc mItems[ITEM_ROW_ID_LIMIT];
};

// --- What there is

TEST_F(Shop, FinishedGamesAddToTheStock) {
    using Ids = std::vector<u16>;
    // Expected ids can be written in any order: they are sorted by the same key as the inventory,
    // so a comparison checks both which rows there are and how they are ordered.
    const auto sorted = [](Ids ids) {
        std::ranges::sort(ids, {}, inventoryGetItemSortKey);
        return ids;
    };
    EXPECT_EQ(list(SALTREACH, SHOP_WEAPONS), sorted({131, 140, 143, 10, 70, 138}));
    EXPECT_EQ(list(SALTREACH, SHOP_AMMUNITION).back(), SHOP_ROW_RECHARGE);
    // SHOP_CATEGORIES is one past the last real category, and must give an empty list rather than
    // stray rows.
    EXPECT_TRUE(list(SALTREACH, SHOP_CATEGORIES).empty());
    EXPECT_EQ(list(CAR_PARK, SHOP_ARMOR), sorted({103, 98}));

    // Sets the thirteen lowest bits. The six weapons from above stay and ten more join them.
    game.shopTiers = 0x1FFF;
    EXPECT_EQ(list(SALTREACH, SHOP_WEAPONS),
              sorted({131, 140, 143, 10, 70, 138, 69, 66, 67, 68, 142, 136, 144, 139, 149, 150}));
    // The lists must not repeat an item: a pouch added twice would give 2 here.
    EXPECT_EQ(std::ranges::count(list(SALTREACH, SHOP_ARMOR), INVENTORY_ITEM_BELT_POUCH), 1);

    game.shopTiers = 0;
    const size_t plain = list(SALTREACH, SHOP_ITEMS).size();
    // Each pair is a value for shopStock and the item it adds, 0 for none. The last one sets bits
    // 22 and 23 together and still adds a single row, item 50.
    for (const auto& [stock, added] : {std::pair{1u, 0}, {2u, 16}, {4u, 18}, {3u << 22, 50}}) {
        game.shopStock = stock;
        const Ids items = list(SALTREACH, SHOP_ITEMS);
        EXPECT_EQ(items.size(), plain + (added != 0));
        EXPECT_EQ(std::ranges::count(items, added), added != 0);
    }

    // The tiers are all set again, yet in mode 1 the weapons are back to six: the mode overrides
    // what finished games have added.
    game.shopTiers = 0x1FFF;
    game.gameMode = 1;
    EXPECT_EQ(list(SALTREACH, SHOP_WEAPONS).size(), 6u);
    game.gameMode = 2;
    EXPECT_EQ(list(ARMORY, SHOP_ARMOR), sorted({98, 13}));
    EXPECT_EQ(list(CAR_PARK, SHOP_WEAPONS), Ids{139});
}

// --- The screens

class ShopScreens : public Shop {
protected:
    ShopScreens() {
        // Five rows are the whole inventory, which the test for a full one relies on.
        game.carriedItems.rowCount = 5;
        game.cursorMode = 1; // begins at the first row
        game.location = {.area = area::BrinParking, .stage = STAGE_MERIDANE};
    }
    void enter(std::initializer_list<u16> buttons) {
        session = taskSpawnFromTable(gBrinParkingShopSessionTaskDesc, 0, SALTREACH, 0);
        step(2 * OPENING_FRAMES);
        choose(buttons);
    }
    static s32 carried(s32 itemId) { return inventoryGetItemQuantity(inventoryCarriedRange(), itemId); }
    // Needs a category with stock, as it reads the first row unchecked. The shop is the one that
    // enter() opens.
    s32 firstOf(ShopCategory category) { return list(SALTREACH, category)[0]; }

    Task* session = nullptr;
};

TEST_F(ShopScreens, SellsWhatShePaysFor) {
    // Trying one BP too few and then the exact price pins the limit: a balance equal to the price
    // is enough and leaves 0.
    const s32 itemId = firstOf(SHOP_WEAPONS), price = gItemDescriptors[itemId].price;
    gPlayerStatus.bp = price - 1;
    // The first Cross opens the weapons, the second picks the top row and the third tries to pay.
    enter({PAD_CROSS, PAD_CROSS, PAD_CROSS});
    EXPECT_TRUE(shows("Insufficient BP."));
    choose({PAD_CROSS});
    EXPECT_FALSE(shows("Purchase"));
    gPlayerStatus.bp = price;
    choose({PAD_CROSS, PAD_CROSS});
    EXPECT_EQ(gPlayerStatus.bp, 0);
    EXPECT_EQ(carried(itemId), 1);

    gPlayerStatus.bp = 9999;
    // Five single items take up the five rows, so BP is plentiful and the lack of room alone stops
    // the sale.
    carry({{1, 0, 1}, {1, 0, 1}, {1, 0, 1}, {1, 0, 1}, {1, 0, 1}});
    choose({PAD_CROSS, PAD_CROSS});
    EXPECT_TRUE(shows("Inventory full."));
    EXPECT_EQ(gPlayerStatus.bp, 9999);
    choose({PAD_START});
    EXPECT_EQ(gGameSession->uiOpen, 0) << "the menu button leaves the shop";
}

TEST_F(ShopScreens, AmmunitionComesInPacksThatSheCanPayAndCarry) {
    const s32 itemId = firstOf(SHOP_AMMUNITION);
    const InventoryConsumableStack& stack = gInventoryConsumableStacks[itemId - ITEM_FIRST_CONSUMABLE];
    struct Case {
        u16 price;
        s32 room, packs;
    };
    gPlayerStatus.bp = 100;
    enter({PAD_DOWN, PAD_CROSS});
    // With 100 BP, a price of 30 stops at three packs and leaves 10, though ten would fit. Room
    // for one round still sells one pack, and room for two packs and a round sells three: the last
    // pack may overfill. The free case also shows that a price of 0 does no harm.
    for (const Case& c :
         {Case{30, 10 * stack.packQty, 3}, Case{1, 1, 1}, Case{0, 2 * stack.packQty + 1, 3}}) {
        SCOPED_TRACE(c.price);
        gItemDescriptors[itemId].price = c.price;
        gPlayerStatus.bp = 100;
        const u16 held = static_cast<u16>(stack.maxHeld - c.room);
        carry({{static_cast<u8>(itemId), 0, held}});
        // The buttons are the same in all cases, so the differing numbers of packs come from price
        // and room alone.
        choose({PAD_CROSS, PAD_CROSS, PAD_UP, PAD_RIGHT, PAD_UP, PAD_UP, PAD_CROSS});
        EXPECT_EQ(gPlayerStatus.bp, 100 - c.packs * c.price);
        // What does not fit is paid for but lost: the stack stops at maxHeld.
        EXPECT_EQ(carried(itemId), std::min<s32>(held + c.packs * stack.packQty, stack.maxHeld));
    }
}

TEST_F(ShopScreens, ChargesOneWeaponAfterAnotherForNothing) {
    carry({{INVENTORY_ITEM_M4A1_PYKE, 0, 1}, {INVENTORY_ITEM_HYPERVELOCITY, 0, 1}});
    std::vector<u8*> loads;
    for (s32 i = 0; i != EQUIPMENT_WEAPON_SUPPLIES; i++) {
        const EquipmentWeaponSupply& supply = gEquipmentWeaponSupplies[i];
        // The loads are gathered in the order of the supply table, not of the inventory, and the
        // checks below expect charging to follow it.
        if (carried(supply.weaponItemId)) {
            EquipmentWeaponLoad* const load = equipmentGetWeaponLoad(supply.weaponItemId);
            loads.push_back(supply.supplyLoad ? &load->secondaryQty : &load->primaryQty);
            *loads.back() = 3;
        }
    }
    // The checks index both loads, so the test must stop here if either weapon is missing.
    ASSERT_EQ(loads.size(), 2u);
    enter({PAD_DOWN, PAD_CROSS});
    // One press fewer than there are rows leads from the first row to the last, which is the
    // recharge row.
    for (size_t row = list(SALTREACH, SHOP_AMMUNITION).size(); row > 1; row--) {
        choose({PAD_DOWN});
    }
    choose({PAD_CROSS});
    EXPECT_GT(*loads[0], 3);
    EXPECT_EQ(*loads[1], 3);
    choose({PAD_CROSS});
    EXPECT_GT(*loads[1], 3);
    choose({PAD_CIRCLE});
    EXPECT_EQ(gPlayerStatus.bp, 0);
    EXPECT_TRUE(shows("Batteries/Fuel"));
    choose({PAD_CIRCLE, PAD_CIRCLE});
    EXPECT_EQ(gGameSession->uiOpen, 0);
}

// --- In a room of our own disc

class ShopInTheGame : public PlayerTest {};

TEST_F(ShopInTheGame, GivesTheRoomBackAsItWas) {
    watch();
    startProgram();
    newGame(placeIn(STAGE_MERIDANE, area::MeridaneFountain));
    hold(0, 600); // until she stands as she does for good
    const std::vector<u16> room = shown();
    // A reference into the save, so that the area can be changed for the moment of opening.
    GameLocationKey& here = gMcSaveData[0].state.location;
    const u8 area = here.area;
    gPlayerStatus.bp = 5000;
    // The second visit would trip over anything the first had left behind.
    for (s32 time = 0; time != 2; time++) {
        holdUntil(0, [] { return gDisplayState.holdState >= 0; });
        // The shop is opened as if she stood in the parking, and the true area is put back at
        // once, so it runs over the fountain's room.
        here.area = area::BrinParking;
        ASSERT_EQ(shopOpenSession(SALTREACH), 1);
        here.area = area;
        ASSERT_TRUE(holdUntil(0, [] { return gGameSession->uiOpen != 0; }));
        for (const u16 button : {PAD_CROSS, PAD_TRIANGLE, PAD_CIRCLE, PAD_CROSS, PAD_CROSS}) {
            hold(0, 40);
            press(button);
        }
        hold(0, 40);
        press(PAD_START);
        ASSERT_TRUE(holdUntil(0, [] { return !gDisplayState.displayOwner; }));
        // Compares again and again until the picture matches, as a single look could catch her in
        // mid-breath.
        EXPECT_TRUE(holdUntil(0, [&room] { return shown() == room; })) << "she breathes; nothing else moves";
    }
    // Proves that something was bought, so that the visits did more than open and close.
    EXPECT_LT(gPlayerStatus.bp, 5000);
}

} // namespace
