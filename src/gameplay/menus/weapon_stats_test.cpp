/*
 * Draws parts of the item menu into a test panel and checks the primitives that come out. A test
 * opens a panel, sets the globals that its task or the menu reads, lets a frame pass with step()
 * and then searches `drawn`. Small task functions stand between panel and menu code; as they get
 * only their task, their input comes through file globals. Primitives are told apart by their GPU
 * code along with palette, colour or texture page.
 */
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/items/equipment.h"
#include "gameplay/menus/menu_fixture.h"
#include "main/disc/fs.h"
#include "main/text/panel_row.h"

#include <tuple>

namespace {

class Figures : public MenuTest {
protected:
    /// Sprites with this palette: texels and colour.
    using Sprite = std::tuple<s32, u32>;
    // Walks `drawn` backwards, which gives the sprites in the order of the panel's lines, the
    // first figure first.
    std::vector<Sprite> sprites(u16 clut) const {
        std::vector<Sprite> found;
        for (auto prim = drawn.rbegin(); prim != drawn.rend(); ++prim) {
            const SPRT& sprite = *reinterpret_cast<const SPRT*>(prim->prim);
            // 0x64 is a textured sprite of free size; the mask drops the two low bits, which hold
            // only the transparency and shading flags.
            if ((sprite.code & 0xFC) == 0x64 && sprite.clut == clut) {
                // Packed with red lowest, as the menu's own colour constants are.
                found.emplace_back(sprite.u0, sprite.r0 | sprite.g0 << 8 | sprite.b0 << 16);
            }
        }
        return found;
    }
};

s32 _gItemId;
void _stats(Task* task) {
    // Mode 1 asks for the comparison; with 0 there would be no arrows to find.
    itemMenuDrawEquipmentStats(panelBegin(task), _gItemId, 1);
}

TEST_F(Figures, AreComparedWithWhatIsEquipped) {
    constexpr u16 CLUT_ARROWS = 0x3C09;
    constexpr u32 BETTER = 0x01741F, WORSE = 0x0D287F, EQUAL = 0x606060;
    constexpr s32 UP = 48, DOWN = 160, SAME = 120;
    struct Case {
        s32 itemId, held, worn;
        std::vector<Sprite> arrows;
    };
    open(uiPanelRow(UI_STYLE_TITLED, {-60, -70, 144, 90}, 40, _stats));
    // In the first case 40 is below 50, 90 below 110 and 227 above 117: two arrows down and one
    // up, all worse because the weight goes up. The flare belongs to no class and gets no arrows.
    for (const Case& c : {
             // Range, rate and weight, of which less is better
             Case{INVENTORY_ITEM_M950, INVENTORY_ITEM_M93R, 0, {{DOWN, WORSE}, {DOWN, WORSE}, {UP, WORSE}}},
             Case{INVENTORY_ITEM_P229, INVENTORY_ITEM_M93R, 0, {{UP, BETTER}, {DOWN, WORSE}, {DOWN, BETTER}}},
             Case{INVENTORY_ITEM_M93R, INVENTORY_ITEM_M93R, 0, {{SAME, EQUAL}, {SAME, EQUAL}, {SAME, EQUAL}}},
             // An empty load has no power
             Case{INVENTORY_ITEM_9MM_PB, INVENTORY_ITEM_M93R, 0, {{UP, BETTER}}},
             Case{INVENTORY_ITEM_LEATHER_JACKET, 0, 0, {{UP, BETTER}, {SAME, EQUAL}, {UP, BETTER}}},
             Case{INVENTORY_ITEM_LEATHER_JACKET,
                  0,
                  INVENTORY_ITEM_TACTICAL_ARMOR,
                  {{DOWN, WORSE}, {DOWN, WORSE}, {DOWN, WORSE}}},
             Case{INVENTORY_ITEM_FLARE, 0, 0, {}},
         }) {
        SCOPED_TRACE(c.itemId);
        // The status counts from 1 within the class and keeps 0 for nothing, so the first weapon
        // is stored as 1.
        gPlayerStatus.weapon = static_cast<u8>(c.held ? c.held - ITEM_FIRST_WEAPON + 1 : 0);
        gPlayerStatus.armor = static_cast<u8>(c.worn ? c.worn - ITEM_FIRST_ARMOR + 1 : 0);
        _gItemId = c.itemId;
        step();
        EXPECT_EQ(sprites(CLUT_ARROWS), c.arrows);
    }
}

struct Meter {
    s32 value, maximum;
} _gMeter;
void _meter(Task* task) {
    // The colour's low byte, 0x56, is the red by which the test finds the filled part again.
    itemMenuDrawMeter(&panelBegin(task)->panel, -30, 42, 0, _gMeter.maximum, _gMeter.value, 0x123456);
}

TEST_F(Figures, AMeterIsNeverMoreThanFull) {
    open(uiPanelRow(UI_STYLE_TITLED, {-60, -70, 144, 90}, 40, _meter));
    const auto filled = [this](Meter meter) {
        _gMeter = meter;
        step();
        for (const DrawnPrim& prim : drawn) {
            const TILE& tile = *reinterpret_cast<const TILE*>(prim.prim);
            // 0x60 is a plain tile of free size.
            if ((tile.code & 0xFC) == 0x60 && tile.r0 == 0x56) {
                return s32{tile.w};
            }
        }
        // No tile in that colour counts as an empty meter, just like one of width 0.
        return 0;
    };
    EXPECT_EQ(filled({0, 50}), 0);
    // The full width is 70: 10 of 50 gives 70 * 10 / 50 = 14, and 90 of 50 stops at 70. A maximum
    // of 0 gives an empty meter.
    EXPECT_EQ(filled({10, 50}), 14);
    EXPECT_EQ(filled({90, 50}), 70);
    EXPECT_EQ(filled({5, 0}), 0);
}

void _picture(Task* task) {
    itemMenuDrawPreview(panelBegin(task), 2, 2, 0);
}

TEST_F(Figures, APictureIsNeverAnotherItems) {
    open(uiPanelRow(UI_STYLE_TITLED, {-60, -70, 144, 120}, 40, _picture));
    const auto isShown = [this] {
        step();
        return std::ranges::any_of(drawn, [](const DrawnPrim& prim) {
            // This texture page stands for the picture; the frame around it doesn't count.
            return reinterpret_cast<const POLY_FT4*>(prim.prim)->tpage == 0x87;
        });
    };
    itemMenuSetPreviewItem(INVENTORY_ITEM_GPS, 0);
    EXPECT_FALSE(isShown()) << "it is being loaded";
    EXPECT_TRUE(isShown());
    gFsReadFailed = true;
    EXPECT_FALSE(isShown()) << "the disc hasn't got it";
    itemMenuSetPreviewItem(INVENTORY_ITEM_FLARE, 2);
    EXPECT_TRUE(isShown()) << "only the other slot is without";
    // The flag is global and would otherwise reach the tests that run after this one.
    gFsReadFailed = false;
}

/// "LV", once for each power that is shown.
TEST_F(Figures, TheLastPowerOfAnElementIsASecret) {
    constexpr u16 CLUT_LEVEL = 0x3C02;
    open(ITEM_MENU_PANEL_POWER_SUMMARY);
    const auto shown = [this](std::initializer_list<u8> levels) {
        // Only the listed levels are copied, so those of the previous call have to be cleared.
        std::ranges::fill(gMcSaveData[0].state.attachLevels, 0);
        std::ranges::copy(levels, gMcSaveData[0].state.attachLevels);
        step();
        return sprites(CLUT_LEVEL).size();
    };
    EXPECT_EQ(shown({}), 8u);
    EXPECT_EQ(shown({3, 2, 0}), 8u);
    EXPECT_EQ(shown({3, 3, 0}), 9u);
    // Eight show with no levels at all. The third has a level of its own, and the fourth and fifth
    // at 3 bring out the sixth: 8 + 1 + 1.
    EXPECT_EQ(shown({0, 0, 1, 3, 3}), 10u);
}

} // namespace
