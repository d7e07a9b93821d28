// Opens the menus' panels without a room, presses buttons and reads the screen.
#pragma once

#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/item_preview.h"
#include "gameplay/menus/panel_kit.h"
#include "main/pads/pad.h"
#include "main/text/screen_text_fixture.h"
#include "main/text/text_draw.h"

class MenuTest : public FrameTest {
protected:
    MenuTest() { clear(); }
    ~MenuTest() override {
        clear();
        gMcSaveData[0] = {};
    }

    /// Waits until it is open.
    UiObject* open(const UiObjectDesc& descriptor, TaskSpawnArg argument = 0, UiObject* parent = nullptr) {
        UiObject* const object = uiSpawnObject(&descriptor, argument, 1, 1, parent);
        step(OPENING_FRAMES);
        return object;
    }
    UiObject* open(ItemMenuPanel row, TaskSpawnArg argument = 0, UiObject* parent = nullptr) {
        return open(gItemMenuPanelDescriptors[row], argument, parent);
    }
    /// For one frame. What it asked for is in FrameRequests.
    void press(u16 buttons) {
        gPadStates[0].buttons = gPadStates[0].pressedButtons = buttons;
        step();
        gPadStates[0].buttons = gPadStates[0].pressedButtons = 0;
    }
    /// One after the other, with time for what opens.
    void choose(std::initializer_list<u16> buttons) {
        for (const u16 button : buttons) {
            press(button);
            step(2 * OPENING_FRAMES);
        }
    }
    /// What stands on the screen once `frames` have passed, a line each.
    std::string read(s32 frames = 1) {
        step(frames);
        return screenText(drawn);
    }
    bool shows(const char* text) { return read().find(text) != std::string::npos; }
    /// Fills the carried rows from the first on.
    void carry(std::initializer_list<InventoryItemRow> rows) {
        s32 i = 0;
        for (const InventoryItemRow& row : rows) {
            itemSetIdentified(row.itemId, 1);
            *inventoryGetRow(inventoryCarriedRange(), i++) = row;
        }
    }

    static constexpr s32 OPENING_FRAMES = 12;

private:
    static void clear() {
        gMcSaveData[0] = {};
        gMcSaveData[0].state.carriedItems = {.firstRow = 3, .rowCount = 12};
        gPlayerStatus = {};
        gPadStates[0] = {.inputFormat = 0x41};
        gPadConfirmButtonMask = PAD_CROSS;
        gPadCancelButtonMask = PAD_CIRCLE;
        gPadMenuButtonMask = PAD_START;
        gUiPromptObject = nullptr;
        gItemMenuSelectedRow = nullptr;
        gItemMenuDestinationSelectionMode = 0;
        gItemMenuEquipmentDetailOpen = 0;
        gItemMenuInfoPanel = nullptr;
        itemMenuClearPreviewItems();
    }
};
