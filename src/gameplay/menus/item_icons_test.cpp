/*
 * Checks which texels and palette an icon gets, and which preview loads stay queued when the item
 * of a slot changes quickly. Both tests build on FrameTest, which steps the tasks and offers what
 * was drawn and what the disc has to do. The fixture clears the preview items first, so one test's
 * requests don't count in the next.
 */
#include "gameplay/menus/item_icons.h"

#include "gameplay/items/item_catalog.h"
#include "gameplay/menus/item_preview.h"
#include "main/disc/cdqueue.h"
#include "main/frame/frame_fixture.h"

#include <tuple>

namespace {

class ItemPictures : public FrameTest {
protected:
    ItemPictures() { itemMenuClearPreviewItems(); }

    using Look = std::tuple<s32, s32, s32>; // texels and colours
    Look iconOf(s32 itemId, s32 flags = 0) {
        // The drawing lambda has no captures, so the flags reach it through a static and the item
        // through the spawn argument.
        static s32 wantedFlags;
        wantedFlags = flags;
        Task* const task = spawn(
            [](Task* drawing) {
                UiObject panel = {};
                panel.panel.otIndex.s = 40;
                itemMenuDrawItemIcon(&panel, 0, 0, drawing->spawnArg1.value, wantedFlags);
            },
            itemId);
        step();
        taskKill(task);
        // Without ITEM_ICON_MARKED the quad is the one primitive an icon makes.
        const POLY_FT4& quad = *reinterpret_cast<const POLY_FT4*>(drawn.back().prim);
        return {quad.u0, quad.v0, quad.clut};
    }
};

TEST_F(ItemPictures, TellKindsAndCalibresApart) {
    constexpr s32 KNOWN = ITEM_ICON_IDENTIFIED;
    u8& rounds = gItemDescriptors[INVENTORY_ITEM_9MM_PB].classification;
    const u8 before = rounds;
    // Class 1, and so palette 3, for the rounds and for the weapon that loads them. The table
    // outlives the test, so the old value is put back at the end.
    rounds = 0x21;
    itemSetIdentified(INVENTORY_ITEM_GPS, 0);
    // Unidentified: u is 256 - 48 = 208, whatever the item is. Once known, it is 256 - 112 = 144.
    EXPECT_EQ(iconOf(INVENTORY_ITEM_GPS), Look(208, 240, 15502));
    EXPECT_EQ(iconOf(INVENTORY_ITEM_GPS, KNOWN), Look(144, 240, 15491));
    EXPECT_EQ(iconOf(INVENTORY_ITEM_9MM_PB, KNOWN), Look(224, 240, 15501));
    EXPECT_EQ(iconOf(INVENTORY_ITEM_M93R, KNOWN), Look(240, 240, 15501)) << "as what it loads";
    EXPECT_EQ(iconOf(INVENTORY_ITEM_TONFA_BATON, KNOWN), Look(240, 240, 15502)) << "loads nothing";
    EXPECT_EQ(iconOf(INVENTORY_ITEM_LEATHER_JACKET, KNOWN), Look(192, 240, 15491));
    EXPECT_EQ(iconOf(INVENTORY_COLLECTION_ID_BLUE_KEY, KNOWN), Look(128, 240, 15503));
    // The fifth power is the second of the second element.
    EXPECT_EQ(iconOf(INVENTORY_ITEM_PLASMA_3, KNOWN), Look(193, 145, 15365));
    EXPECT_EQ(iconOf(ITEM_TEXT_PACKED_ID_FIRST + 0x16), Look(193, 145, 15365));
    rounds = before;
}

/// The first request is under way, and goes on.
TEST_F(ItemPictures, OnlyTheLastOneOfASlotIsLoaded) {
    cdCmdEnqueue(CD_CMD_WAIT_HEADER, nullptr, nullptr);
    itemMenuSetPreviewItem(INVENTORY_COLLECTION_ID_BLUE_KEY, 0);
    itemMenuEnqueuePreviewLoad(INVENTORY_ITEM_M93R, 2);
    cdCmdEnqueue(CD_CMD_MOUNT_STAGE, nullptr, nullptr);
    itemMenuSetPreviewItem(INVENTORY_ITEM_9MM_PB, 0);
    itemMenuSetPreviewItem(INVENTORY_ITEM_9MM_PB, 0);
    step();
    std::vector<std::pair<s32, s32>> loads;
    for (const CdCmdEntry& entry : discWork) {
        if (entry.fileGroup == 2) {
            loads.emplace_back(entry.args.file.fileIdHundreds, entry.fileIndex);
        }
    }
    // The two commands and two loads: the key's load gave way to the later one for slot 0, asking
    // twice for the same item added nothing, and slot 2 kept its own.
    EXPECT_EQ(discWork.size(), 4u);
    EXPECT_EQ(loads, (std::vector<std::pair<s32, s32>>{{1, INVENTORY_ITEM_M93R - 127},
                                                       {4, (INVENTORY_ITEM_9MM_PB + 97) & 0xFF}}));
}

} // namespace
