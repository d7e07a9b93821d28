// The page about one item: its picture, its figures and a description that scrolls.
#include "gameplay/menus/item_information.h"

#include "gameplay/combat/damage_tables.h"
#include "gameplay/heroine/pad_input.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_catalog.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/item_icons.h"
#include "gameplay/menus/item_preview.h"
#include "gameplay/menus/panel_text.h"
#include "main/disc/cdqueue.h"
#include "main/disc/fs.h"
#include "main/frame/frame_pacing.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/pads/pad.h"
#include "main/tasks/task.h"
#include "main/text/text_draw.h"
#include "main/text/ui_frame.h"

#include <algorithm>
#include <cstring>
#include <iterator>

const u8* itemMenuLoadedText() {
    // Ask again at each use and don't keep the pointer: the text counts as absent while the disc
    // has work and after a failed read. Callers must be ready for null.
    return cdCmdIsIdle() && !gFsReadFailed ? fsGetChunkPayload() : nullptr;
}

namespace {

// --- The text: five lines beside the picture, then the description

constexpr s32 HEADER_LINES = 5, LINE_BYTES = 128;

/// A line break, "\z" or the text's end.
const u8* _endOfLine(const u8* text) {
    // Stops on the ending itself, not past it. Looking at text[1] is within the text, because
    // text[0] is then a backslash and not the terminator.
    while (*text && *text != '\n' && !(text[0] == '\\' && (text[1] == 'z' || text[1] == 'Z'))) {
        text++;
    }
    return text;
}

/// Null past the last line.
const u8* _findLine(const u8* text, s32 number) {
    for (; text && number > 0; number--) {
        text = _endOfLine(text);
        text = *text == '\n' ? text + 1 : nullptr;
    }
    return text;
}

/// Draws one line of the text at the pen that panels use for theirs.
void _drawLoadedLine(const UiObject* object, s32 x, s32 y, const u8* text, s32 number) {
    if (const u8* const line = _findLine(text, number)) {
        // The line is copied because it has no terminator of its own within the text. The zeroed
        // buffer supplies one, and a line of more than 127 bytes is cut.
        u8 copy[LINE_BYTES] = {};
        std::memcpy(copy, line,
                    std::min<size_t>(static_cast<size_t>(_endOfLine(line) - line), LINE_BYTES - 1));
        textDrawUiLine(object, x, y, copy, TEXT_COLOR, 1, 0);
    }
}

s32 _countDescriptionLines(const u8* text) {
    s32 count = 0;
    // Counts the line breaks from the description's start: two lines that both end in a break give
    // 2, and without the last break 1. A missing text, or one that ends within the header, gives
    // 0.
    for (const u8* line = text ? _findLine(text, HEADER_LINES) : nullptr;
         line && (line = _findLine(line, 1));) {
        count++;
    }
    return count;
}

// --- The description

constexpr s32 CATALOG_LINES = 2, VISIBLE_LINES = 6;
/// Of the list's first row, from the middle of the content.
constexpr s32 DESCRIPTION_Y = 7;

void itemMenuDrawDescriptionRow(UiList* list, UiPanel* panel, s32 row) {
    const UiObject* const object = uiObjectOf(panel);
    // The low half is the item; the whole argument also carries the page's flags.
    const s32 itemId = object->owner->spawnArg1.halves.low;
    if (itemId < ITEM_FIRST_KEY_ITEM && row < CATALOG_LINES) {
        textDrawUiLine(object, list->rowTextX.s, list->rowTextY.s,
                       itemGetText(itemId, ITEM_TEXT_DESCRIPTION_FIRST + row, 1), TEXT_COLOR, 1, 0);
    } else {
        _drawLoadedLine(object, list->rowTextX.s, list->rowTextY.s, itemMenuLoadedText(), HEADER_LINES + row);
    }
}

UiListRowCallback _gDescriptionRow[] = {itemMenuDrawDescriptionRow};
UiList gItemMenuDescriptionList;

void _prepareDescription(const UiPanel* panel, s32 itemId) {
    const s32 lines = _countDescriptionLines(itemMenuLoadedText());
    // The catalogue's lines don't depend on the disc, so such an item has two rows even when no
    // text was loaded.
    const s32 rows = itemId < ITEM_FIRST_KEY_ITEM ? std::max(lines, CATALOG_LINES) : lines;
    // The view shrinks with a short description: 3 rows show 3, 10 rows show 6. The inset turns a
    // place counted from the content's middle into one from its top: a contentTop of -90 gives 97,
    // and one below -120 would no longer fit an s8.
    gItemMenuDescriptionList = {.rowCallbacks = _gDescriptionRow,
                                .itemCount = static_cast<u8>(std::min(rows, INT8_MAX)),
                                .visibleRowCount = {static_cast<u8>(std::min(rows, VISIBLE_LINES))},
                                .rowHeight = ui::LINE_HEIGHT,
                                .flags = UI_LIST_ONE_CALLBACK,
                                .topInset = static_cast<s8>(DESCRIPTION_Y - panel->contentTop.s)};
}

/// The list has no cursor: the buttons move its view.
void _scroll(UiList& list) {
    // The last view is the highest row that may come first: 10 rows with 6 visible give 4. The
    // caller lets in only lists longer than their view, so it is at least 1.
    const s32 page = list.visibleRowCount.u, lastView = list.itemCount - page;
    const s32 first = list.firstVisibleItemIndex.u;
    const auto glide = [&list](s8 direction) {
        list.scrollDirection = direction;
        list.scrollPixelsRemaining = list.rowHeight;
    };
    const auto show = [&list](s32 row) { list.firstVisibleItemIndex.u = static_cast<u8>(row); };
    // Until a glide has ended no button counts, so a second step can't start from a view that is
    // still moving.
    if (list.scrollPixelsRemaining) {
        return;
    }
    // Upwards the row that comes in must be the first one while the glide runs, so the view moves
    // before it.
    if (padIsPressed(PAD_UP) && first > 0) {
        show(first - 1);
        glide(-1);
    } else if (padIsPressed(PAD_DOWN) && first < lastView) {
        glide(1); // which moves the view at its end
    } else if (padIsPressed(PAD_L1)) {
        show(std::max(first - page, 0));
    } else if (padIsPressed(PAD_R1)) {
        show(std::min(first + page, lastView));
    }
    // A glide downwards hasn't moved the view yet and so counts as one row more: with a last view
    // of 4, row 3 on its way down is the end. The selection then goes to the last row, otherwise
    // to the first visible one.
    const bool isAtEnd = list.firstVisibleItemIndex.u + (list.scrollDirection > 0) == lastView;
    list.selectedItemIndex = isAtEnd ? list.itemCount - 1 : list.firstVisibleItemIndex.u;
}

void _updateDescription(UiPanel* panel) {
    UiList& list = gItemMenuDescriptionList;
    // Without control the list is drawn but leaves the buttons to _scroll(). The value is put back
    // before panelHasFocus() asks about the panel.
    const s32 control = panel->control;
    panel->control = 0;
    uiUpdateList(&list, panel);
    panel->control = control;
    if (panelHasFocus(panel) && list.itemCount > list.visibleRowCount.u) {
        _scroll(list);
    }
}

// --- What the program knows of an item. Figures stand right of the content's middle.

constexpr s32 COLUMN_X = 2, VALUE_X = 76;
constexpr s32 FIRST_FIGURE_Y = 28;
constexpr u32 BONUS_COLOR = 0x808008, SPECIAL_COLOR = 0x0D287F;

void _drawLabel(const UiPanel* panel, s32 x, s32 y, const char* text, u32 color = TEXT_COLOR) {
    // `y` counts from the content's top, while panelDrawText() counts from its middle.
    panelDrawText(panel, x, panel->contentTop.s + y, textBytes(text), color, FONT_SMALL);
}

/// Above the last lines of the description.
void _drawDescriptionHeading(const UiPanel* panel, const char* text) {
    constexpr s32 HEADING_Y = 64;
    // The other way round: the heading's place is known from the middle, but is wanted from the
    // top. A contentTop of -90 makes it 154.
    panelDrawHeading(panel, 2, HEADING_Y - panel->contentTop.s, text);
}

/// Has two ways to strike, though one load.
bool _hasSecondOperation(s32 weaponId) {
    constexpr s32 OTHERS[] = {INVENTORY_ITEM_M93R,        INVENTORY_ITEM_M4A1_RIFLE,
                              INVENTORY_ITEM_M4A1_PLUS_1, INVENTORY_ITEM_M4A1_PLUS_2,
                              INVENTORY_ITEM_GUNBLADE,    INVENTORY_ITEM_M4A1_BAYONET};
    const EquipmentWeaponLoad* const load = equipmentGetWeaponLoad(weaponId);
    // A second load is one way to a second operation; the weapons listed have theirs without it.
    return load->secondaryItemId != EQUIPMENT_WEAPON_SECONDARY_UNAVAILABLE ||
           std::ranges::find(OTHERS, weaponId) != std::end(OTHERS);
}

void _drawWeapon(UiObject* object, s32 weaponId) {
    // The small font has the buttons' pictures.
    struct Button {
        const char *name, *picture;
        u32 pictureColor;
        s32 y; // from the middle of the content
    };
    constexpr Button BUTTONS[] = {{"R1", "%", 0x503060, 79}, {"R2", "&", 0x506030, 94}};
    const UiPanel* const panel = &object->panel;
    const bool hasPictures = gMcSaveData[0].state.buttonLayout == MEMORY_CARD_OPTION_BUTTON_LAYOUT_C;
    // The answer serves as the last index: R1 is drawn for any weapon, R2 only when the function
    // gives 1.
    for (s32 i = 0; i <= _hasSecondOperation(weaponId); i++) {
        const Button& button = BUTTONS[i];
        panelDrawText(panel, panel->contentLeft.s + 2, button.y,
                      textBytes(hasPictures ? button.picture : button.name),
                      hasPictures ? button.pictureColor : TEXT_COLOR, 5);
    }
    _drawDescriptionHeading(panel, "OPERATION");
}

// The index is the bit's number in ArmorStats::features. The two empty texts keep the places of
// bits 10 and 11, so that the last one stays at bit 12.
constexpr const char* gItemMenuArmorFeatureTexts[] = {
    "MOTION DETECTOR",
    "RESIST \\CoPOISON",
    "MP GENERATION",
    "QUICK FIRE",
    "RESIST \\CoIMPACT",
    "RESIST \\CoSILENCE",
    "MEDICAL INSPECTION",
    "MP RECOVERY",
    "HP RECOVERY",
    "RESIST \\CoCONFUSION",
    "",
    "",
    "RESIST \\CoPARALYSIS",
};

void _drawArmor(UiObject* object, s32 armorId) {
    constexpr s32 BONUS_X = 122, NO_BONUS_X = 120;
    constexpr s32 FEATURES_Y = 83, FEATURE_HEIGHT = 11, FEATURES_SHOWN = 2;
    const UiPanel* const panel = &object->panel;
    const s32 top = panel->contentTop.s;
    const ArmorStats& armor = gEquipmentArmorStats[armorId - ITEM_FIRST_ARMOR];
    const auto drawBonus = [&](const char* label, s32 y, s32 bonus) {
        // Enough for a sign, ten digits and the terminator, the longest an s32 can need.
        u8 digits[12];
        _drawLabel(panel, COLUMN_X, y, label);
        // Without a bonus a dash in the plain text colour stands there, 2 pixels further left.
        panelDrawText(panel, bonus ? BONUS_X : NO_BONUS_X, top + y + 2,
                      bonus ? textItoaSignPrefixed(digits, bonus) : textBytes("-"),
                      bonus ? BONUS_COLOR : TEXT_COLOR, 0, PANEL_TEXT_RIGHT, 3);
    };
    drawBonus("ADD HP", FIRST_FIGURE_Y, armor.hpBonus);
    drawBonus("ADD MP", FIRST_FIGURE_Y + ui::LINE_HEIGHT, armor.mpBonus);
    _drawLabel(panel, COLUMN_X, FIRST_FIGURE_Y + 2 * ui::LINE_HEIGHT, "ATTACHMENTS");
    panelDrawNumber(panel, BONUS_X, top + FIRST_FIGURE_Y + 2 * ui::LINE_HEIGHT + 2,
                    equipmentGetArmorAttachmentSlotCount(armorId), BONUS_COLOR, 0, PANEL_TEXT_RIGHT);
    _drawLabel(panel, COLUMN_X, FIRST_FIGURE_Y + 3 * ui::LINE_HEIGHT, "SPECIAL FEATURES");
    s32 shown = 0;
    // The lowest bits come first and the rest is left out: features of 0x13 show the texts of bits
    // 0 and 1, but not that of bit 4.
    for (size_t bit = 0; bit != std::size(gItemMenuArmorFeatureTexts) && shown != FEATURES_SHOWN; bit++) {
        if (armor.features >> bit & 1) {
            _drawLabel(panel, 10, FEATURES_Y + FEATURE_HEIGHT * shown++, gItemMenuArmorFeatureTexts[bit]);
        }
    }
    _drawDescriptionHeading(panel, "SPECIAL FEATURES");
}

// Sixteen entries, because the index is four bits wide. Those without a text are null, which
// _drawAmmunition() tests before drawing.
constexpr const char* gItemMenuCaliberTexts[16] = {"",
                                                   "CALIBER \\B9\\Sm\\D2\\W0 9mm",
                                                   "CALIBER \\B9\\Sm\\D2\\W0 .40Mag.",
                                                   "CALIBER \\B9\\Sm\\D2\\W0 .44Mag.",
                                                   "CALIBER \\B9\\Sm\\D2\\W0 40mm",
                                                   "GAUGE \\B9\\Sm\\D2\\W0 12ga.",
                                                   "CALIBER \\B9\\Sm\\D2\\W0 5.56mm"};
/// By DamagePlayerReaction.
constexpr const char* gItemMenuAmmoSpecialAttributeTexts[] = {
    "", "", "", "POISON", "BURST", "PIERCING", "EXPLOSION", "INCENDIARY", "", "FLASH"};

void _drawAmmunition(UiObject* object, s32 consumableId) {
    const UiPanel* const panel = &object->panel;
    const s32 top = panel->contentTop.s;
    const s32 number = consumableId - ITEM_FIRST_CONSUMABLE;
    const WeaponAttackRow& attack = gWeaponAttackRows[attackOfConsumable(consumableId)];
    const char* const caliber = gItemMenuCaliberTexts[itemDescriptor(consumableId).classification & 0xF];
    s32 y = FIRST_FIGURE_Y;
    if (caliber) {
        _drawLabel(panel, COLUMN_X, y, caliber);
    }
    y += ui::LINE_HEIGHT;
    _drawLabel(panel, COLUMN_X, y, "POWER");
    panelDrawNumber(panel, VALUE_X, top + y + 2, attack.amount, TEXT_COLOR);
    y += ui::LINE_HEIGHT;
    // Holds two numbers of up to 11 characters, the slash and the terminator. textAppendString()
    // returns the text's end, where the second number is written: "45/200".
    u8 capacity[24];
    textItoaSigned(capacity, inventoryGetConsumableStackQuantity(inventoryCarriedRange(), consumableId));
    textItoaSigned(textAppendString(capacity, textBytes("/")), gInventoryConsumableStacks[number].maxHeld);
    _drawLabel(panel, COLUMN_X, y, "CAPACITY");
    panelDrawText(panel, VALUE_X, top + y + 2, capacity, TEXT_COLOR, 0, PANEL_TEXT_LEFT, 3);
    y += ui::LINE_HEIGHT;
    // 0 is no reaction, and one beyond the table has no text to show.
    if (attack.hitReaction && attack.hitReaction < std::size(gItemMenuAmmoSpecialAttributeTexts)) {
        _drawLabel(panel, COLUMN_X, y, "SPECIAL");
        panelDrawText(panel, VALUE_X, top + y + 2,
                      textBytes(gItemMenuAmmoSpecialAttributeTexts[attack.hitReaction]), SPECIAL_COLOR, 0);
    }
    _drawDescriptionHeading(panel, "APPLICABLE WEAPONS");
}

// --- The page

enum InfoState : s32 { INFO_OPEN = 0, INFO_LOADING = 2, INFO_SHOWN = 3 };

void itemMenuInfoTaskExit(Task* task) {
    // A page that has already been replaced must not clear the pointer to its successor.
    if (gItemMenuInfoPanel == uiObjectOf(task)) {
        gItemMenuInfoPanel = nullptr;
    }
    uiObjectTaskExit(task);
}

/// Who has seen the page knows the thing. Of key items only some have a name to learn.
void _identify(s32 itemId) {
    constexpr s32 KEY_ITEMS[] = {
        INVENTORY_COLLECTION_ID_VESSOP_JOURNAL,   INVENTORY_COLLECTION_ID_SALTREACH_MAP,
        INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY, INVENTORY_COLLECTION_ID_WIRE_ROPE,
        INVENTORY_COLLECTION_ID_BOTTLECAP_MAGNET, INVENTORY_COLLECTION_ID_OAK_BOARD,
        INVENTORY_COLLECTION_ID_TOBRIN_MEMO,      INVENTORY_COLLECTION_ID_LUMORA_MAGAZINE,
        INVENTORY_COLLECTION_ID_HESKET_LETTER,    INVENTORY_COLLECTION_ID_BREEDING_LOG,
    };
    if (itemId < ITEM_FIRST_KEY_ITEM || std::ranges::find(KEY_ITEMS, itemId) != std::end(KEY_ITEMS)) {
        itemSetIdentified(itemId, 1);
    }
    // Noted when the page opens, without waiting for the text to arrive.
    if (itemId == INVENTORY_COLLECTION_ID_TOBRIN_MEMO) {
        gameFlagSetNibble(GAME_FLAG_MEMO_READ, 1);
    }
}

void _open(Task* task, UiObject* object) {
    constexpr s16 FRAMES_AFTER_ANOTHER = 20;
    // One page at a time: the earlier one is ended while the pointer still names it, and then the
    // new one takes its place. The new one starts hidden, with 20 ticks more than an animation
    // has.
    if (gItemMenuInfoPanel && gItemMenuInfoPanel != object) {
        taskCallExit(gItemMenuInfoPanel->owner);
        object->panel.state = UI_PANEL_HIDDEN;
        object->panel.animationTicks = FRAMES_AFTER_ANOTHER + ui::ANIMATION_TICKS;
    }
    gItemMenuInfoPanel = object;
    // Set before the page can end, so that the global pointer doesn't outlive the object.
    task->exitCallback = itemMenuInfoTaskExit;
    _identify(task->spawnArg1.halves.low);
    task->state = INFO_LOADING;
}

void _drawText(UiObject* object, s32 itemId) {
    UiPanel* const panel = &object->panel;
    const u8* const text = itemMenuLoadedText();
    for (s32 line = 0; line != HEADER_LINES; line++) {
        // The item's name stands one line height below the top, so the header starts at two.
        _drawLoadedLine(object, COLUMN_X, panel->contentTop.s + (line + 2) * ui::LINE_HEIGHT, text, line);
    }
    // Ids from ITEM_TEXT_ENEMY_ID_FIRST on have the tall picture. Their description is drawn below
    // it in one piece and doesn't scroll.
    if (itemId < ITEM_TEXT_ENEMY_ID_FIRST) {
        _updateDescription(panel);
    } else if (const u8* const description = text ? _findLine(text, HEADER_LINES) : nullptr) {
        constexpr s32 BELOW_TALL_PICTURE = 52;
        textDrawUiLines(object, panel->contentLeft.s + 2, BELOW_TALL_PICTURE, description, TEXT_COLOR, 1, 0);
    }
    // These figures come from the program's own tables, so they appear even when the read failed
    // and there is no text.
    if (itemIsWeapon(itemId)) {
        _drawWeapon(object, itemId);
    } else if (itemIsArmor(itemId)) {
        _drawArmor(object, itemId);
    } else if (itemIsConsumable(itemId)) {
        _drawAmmunition(object, itemId);
    }
}

void _readButtons(UiObject* object, s32 argument) {
    // The page can't be left while the disc is at work.
    if (!cdCmdIsIdle()) {
        return;
    }
    // The menu button is tested first and cancels. The cancel button, like confirm and triangle,
    // merely closes the page and gives UI_RESULT_CONFIRMED.
    if (panelIsPressed(&object->panel, gPadMenuButtonMask)) {
        object->result = UI_RESULT_CANCELLED;
    } else if (panelIsPressed(&object->panel, gPadConfirmButtonMask | gPadCancelButtonMask | PAD_TRIANGLE)) {
        itemMenuPlay(argument & ITEM_MENU_INFO_NEXT_REPLAY ? ITEM_MENU_SOUND_NONE : ITEM_MENU_SOUND_CANCEL);
        object->result = UI_RESULT_CONFIRMED;
    }
}

} // namespace

void itemMenuInfoTask(Task* task) {
    constexpr s32 SEPARATOR_Y = 5, SEPARATOR_BELOW_TALL_PICTURE = 37; // from the middle of the content
    UiObject* const object = panelBegin(task);
    UiPanel* const panel = &object->panel;
    const s32 argument = task->spawnArg1.value, itemId = task->spawnArg1.halves.low;
    const bool isTall = itemId >= ITEM_TEXT_ENEMY_ID_FIRST;
    if (task->state == INFO_OPEN) {
        _open(task, object);
    }
    // An idle queue is taken for a finished load, and this may happen in the very frame of
    // opening. The page itself asks for nothing, so the load must be queued before this task first
    // runs.
    if (task->state == INFO_LOADING && cdCmdIsIdle()) {
        _prepareDescription(panel, itemId);
        task->state = INFO_SHOWN;
    }
    uiDrawTitle(panel, argument & ITEM_MENU_INFO_NEXT_REPLAY ? "NEXT REPLAY SUPPLY" : "Specifications");
    uiDrawHorizontalSeparator(panel, panel->contentLeft.s, panel->contentRight.s,
                              isTall ? SEPARATOR_BELOW_TALL_PICTURE : SEPARATOR_Y);
    itemMenuDrawItemRow(object, COLUMN_X, panel->contentTop.s + ui::LINE_HEIGHT, itemId, TEXT_COLOR, 0);
    // The queue is asked again although the state stays INFO_SHOWN: when another load begins, text
    // and picture give way until it is done.
    const bool isShown = task->state == INFO_SHOWN && cdCmdIsIdle();
    if (isShown) {
        _drawText(object, itemId);
    }
    // If both flags are set, ITEM_INFO_PREVIEW_2 wins; with neither, slot 0 is shown.
    const s32 slot = argument & ITEM_INFO_PREVIEW_2 ? 2 : argument & ITEM_INFO_PREVIEW_1 ? 1 : 0;
    itemMenuDrawPreview(object, 2, 2,
                        slot | (isTall ? ITEM_PREVIEW_TALL_PICTURE : 0) |
                            (isShown ? 0 : ITEM_PREVIEW_FRAME_ONLY));
    _readButtons(object, argument);
    // The room's timing starts once the page is fully open, and the menu's returns as soon as
    // there is a result. While it opens without one, the timing is left as it was.
    if (object->result || panel->state == UI_PANEL_OPEN) {
        displaySetFrameTiming(object->result ? FRAME_TIMING_MENU : FRAME_TIMING_ROOM);
    }
}
