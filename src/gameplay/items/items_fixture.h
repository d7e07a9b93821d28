// An empty saved game for the tests of items.
#pragma once

#include "gameplay/combat/attachment_state.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "main/saves/savedata.h"

#include <gtest/gtest.h>
#include <vector>

class ItemsTest : public testing::Test {
protected:
    void SetUp() override {
        // The range starts at row 4 so that an index into the range can't pass for one into the
        // table. Everything not named is reset.
        game = {.carriedItems = {.firstRow = 4, .rowCount = 6}};
        gPlayerStatus = {};
        gAttachmentState = {};
    }
    void TearDown() override {
        // Tests share the global save, so it is emptied again, the carried range included.
        SetUp();
        game.carriedItems = {};
    }

    InventoryItemRow& row(s32 index) { return *inventoryGetRow(carried, index); }
    s32 idAt(s32 index) { return row(index).itemId; }
    std::vector<s32> ids() {
        std::vector<s32> result;
        for (s32 i = 0; i != carried->rowCount; i++) {
            result.push_back(idAt(i));
        }
        return result;
    }
    void setIds(std::initializer_list<u8> itemIds) {
        s32 i = 0;
        for (const u8 id : itemIds) {
            // Items get quantity 1 and empty rows 0. Rows after the list keep their content.
            row(i++) = {.itemId = id, .qty = static_cast<u16>(id != 0)};
        }
    }

    // Refers to the global itself, so resets by assignment leave it and the pointer below valid.
    McSaveState& game = gMcSaveData[0].state;
    InventoryItemRange* const carried = inventoryCarriedRange();
};
