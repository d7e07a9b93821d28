// How much of some ammunition goes into the box, and how much she carries: a slider between both.
#include "gameplay/items/equipment.h"
#include "gameplay/menus/item_icons.h"
#include "gameplay/menus/item_notice.h"
#include "gameplay/menus/item_transfer.h"
#include "main/frame/display.h"
#include "main/pads/pad.h"

#include <algorithm>

namespace transfer {
namespace {

constexpr u8 HELP_TEXT[] = "Set ammo# with the directional\nbuttons. } button to confirm.";
constexpr u8 LOADED_TEXT[] = "Ammo loaded in a weapon\ncannot be moved.";
constexpr u8 FULL_TEXT[] = "Maximum capacity.";

constexpr s32 BAR_MARGIN = 40, BAR_TOP = 22, BAR_HEIGHT = 8;

// The figures of the slider while the panel is open. Both moves keep total() the same, and the
// inventory is left alone until _carryOut. The carried count includes the rounds in weapons, which
// are also counted apart because they can't go into the box.
struct AmmoSplit {
    s32 boxCount, boxCountAtStart;
    s32 carryCount;
    s32 inWeaponsCount;
    s32 stackCap;

    s32 total() const { return boxCount + carryCount; }
};
AmmoSplit _gAmmoSplit;

AmmoSplit _splitOf(s32 ammunition) {
    const s32 boxCount = inventoryGetConsumableStackQuantity(&rangeOf(CONTAINER), ammunition);
    // One stackCap serves both sides. The id must be that of a consumable, as it indexes the stack
    // table from ITEM_FIRST_CONSUMABLE.
    return {.boxCount = boxCount,
            .boxCountAtStart = boxCount,
            .carryCount = inventoryGetConsumableStackQuantity(&rangeOf(CARRIED), ammunition),
            .inWeaponsCount = equipmentGetLoadedConsumableQuantity(&rangeOf(CARRIED), ammunition),
            .stackCap = gInventoryConsumableStacks[ammunition - ITEM_FIRST_CONSUMABLE].maxHeld};
}

s32 _barWidth(const UiPanel* panel) {
    return panel->contentRight.s - panel->contentLeft.s - 2 * BAR_MARGIN;
}

// --- The buttons

/// Gives what there is to say about it, or null.
const u8* _moveToBox(AmmoSplit& split, s32 amount) {
    const s32 free = split.carryCount - split.inWeaponsCount, room = split.stackCap - split.boxCount;
    if (free <= 0) {
        return split.inWeaponsCount > 0 ? LOADED_TEXT : nullptr;
    }
    // Carrying 50 with 12 in weapons, a box of 90, a cap of 99 and an amount of 20: free is 38 and
    // room 9, so 9 move and FULL_TEXT comes back. A box above the cap gives a negative room, which
    // the clamp turns into 0.
    const s32 wanted = std::min(amount, free), moved = std::clamp(room, 0, wanted);
    split.boxCount += moved;
    split.carryCount -= moved;
    return moved < wanted ? FULL_TEXT : nullptr;
}

const u8* _moveToHer(AmmoSplit& split, s32 amount) {
    const s32 wanted = std::min(amount, split.boxCount);
    // Loaded rounds count toward the cap here, as they are part of carryCount. An empty box makes
    // wanted 0, and there is no message.
    const s32 moved = std::clamp(split.stackCap - split.carryCount, 0, wanted);
    split.carryCount += moved;
    split.boxCount -= moved;
    return moved < wanted ? FULL_TEXT : nullptr;
}

/// One at first; a direction that stays held crosses the bar in the same time, however much there is.
s32 _stepOf(const AmmoSplit& split, s32 barWidth) {
    constexpr s32 TICKS_OF_SINGLE_STEPS = 20;
    const bool isHeld = gPadStates[0].directionRepeatTicks >= TICKS_OF_SINGLE_STEPS;
    // 500 rounds on a bar of 160 move 3 at a time. Up to 160 rounds the step stays 1, since the
    // division could give 0.
    return isHeld && barWidth < split.total() ? split.total() / barWidth : 1;
}

const u8* _readDirections(AmmoSplit& split, s32 barWidth) {
    const u8* message = nullptr;
    // Each axis is read only while the other is free, so a diagonal does nothing. The shoulder
    // buttons fall under the second test and move all that can go, without a message.
    if (!padIsHeld(PAD_UP | PAD_DOWN)) {
        const s32 step = _stepOf(split, barWidth);
        if (padIsPressed(PAD_LEFT)) {
            message = _moveToBox(split, step);
        } else if (padIsPressed(PAD_RIGHT)) {
            message = _moveToHer(split, step);
        }
    }
    if (!padIsHeld(PAD_LEFT | PAD_RIGHT)) {
        if (padIsPressed(PAD_UP | PAD_L1 | PAD_L2)) {
            _moveToBox(split, split.carryCount);
        } else if (padIsPressed(PAD_DOWN | PAD_R1 | PAD_R2)) {
            _moveToHer(split, split.boxCount);
        }
    }
    return message;
}

void _carryOut(const AmmoSplit& split, s32 ammunition) {
    const s32 intoBox = split.boxCount - split.boxCountAtStart;
    const s32 receiver = intoBox > 0 ? CONTAINER : CARRIED;
    const s32 quantity = std::abs(intoBox);
    // The receiver is served first, and the other side pays only if that succeeds. Going from 30
    // to 45 in the box gives 15 to the container; from 30 to 20 gives 10 to her. An unchanged
    // split touches neither.
    if (quantity && inventoryGiveItem(&rangeOf(receiver), ammunition, quantity)) {
        inventoryConsumeFirstStack(&rangeOf(otherSide(receiver)), ammunition, quantity);
    }
}

void _readSplitButtons(UiObject* object, AmmoSplit& split, s32 ammunition) {
    // Confirm is tested first, so it wins if both buttons are pressed at once. Cancelling drops
    // the split before anything reaches the inventory.
    if (padIsPressed(gPadConfirmButtonMask)) {
        itemMenuPlay(ITEM_MENU_SOUND_CONFIRM);
        _carryOut(split, ammunition);
        object->result = ITEM_MENU_RESULT_COMMAND_DONE;
    } else if (padIsPressed(gPadMenuButtonMask)) {
        itemMenuPlay(ITEM_MENU_SOUND_CANCEL);
        object->panel.control = 0;
        object->result = UI_RESULT_CANCELLED;
    } else {
        panelAnswerButtons(object, ITEM_MENU_RESULT_COMMAND_DONE);
    }
}

// --- The picture

void _drawSplit(UiObject* object, const AmmoSplit& split, s32 ammunition) {
    constexpr u32 BAR_COLOR = 0x102010;
    const UiPanel* const panel = &object->panel;
    const s32 left = panel->contentLeft.s, top = panel->contentTop.s, width = _barWidth(panel);
    const s32 bar = left + BAR_MARGIN, barTop = top + BAR_TOP;
    // Kept at 1 or more because the bar divides by it. With 30 in the box, 90 carried and a width
    // of 160, the mark stands 1 + 30 * 158 / 120 = 40 from the bar's left end.
    const s32 total = std::max(split.total(), 1);
    const bool isAllLoaded = split.carryCount > 0 && split.carryCount == split.inWeaponsCount;

    itemMenuDrawItemRow(object, left + 2, top + 15, ammunition, TEXT_COLOR, 0);
    panelDrawNumber(panel, left + 32, top + 32, split.boxCount, TEXT_COLOR, 0, PANEL_TEXT_RIGHT);
    panelDrawNumber(panel, panel->contentRight.s - 6, top + 32, split.carryCount,
                    isAllLoaded ? ITEM_MENU_HIGHLIGHT_COLOR : TEXT_COLOR, 0, PANEL_TEXT_RIGHT);

    // What is added first is drawn last.
    const s32 divide = bar + 1 + split.boxCount * (width - 2) / total;
    uiDrawFlatCaret(panel, divide, barTop, TEXT_COLOR, 1);
    uiDrawFlatCaret(panel, divide, barTop + BAR_HEIGHT, TEXT_COLOR, 0);
    uiFillRectInterior(panel, divide - 1, barTop - 1, 2, BAR_HEIGHT + 2, TEXT_COLOR * 2);
    // Rounds in weapons are shown at the carried end of the bar, the part that can't be moved into
    // the box.
    if (split.inWeaponsCount > 0) {
        const s32 loaded = split.inWeaponsCount * (width - 2) / total + 2;
        uiFillRectInterior(panel, bar + width - loaded, barTop, loaded, BAR_HEIGHT,
                           ITEM_MENU_HIGHLIGHT_COLOR);
    }
    uiDrawRecessedRect(panel, bar, barTop, width, BAR_HEIGHT, BAR_COLOR);
}

/// Directions repeat three times as fast as in lists.
void _hurryRepeats() {
    u8& ticks = gPadStates[0].directionRepeatTicks;
    // A counter at 0 stays 0, so this doesn't start a repeat by itself. It runs before _stepOf
    // reads the counter, which therefore reaches its limit sooner.
    ticks = static_cast<u8>(ticks + (ticks ? 2 * gDisplayState.frameTicks : 0));
}

} // namespace

void _itemMenuAmmoSplitTask(Task* task) {
    UiObject* const object = panelBegin(task);
    AmmoSplit& split = _gAmmoSplit;
    const s32 ammunition = task->spawnArg1.value;
    if (panelIsNew(task)) {
        split = _splitOf(ammunition);
        uiSetPromptText(HELP_TEXT, 0, 0);
    }
    _hurryRepeats();
    if (panelHasFocus(&object->panel)) {
        if (const u8* const message = _readDirections(split, _barWidth(&object->panel))) {
            uiSetPromptText(message, 0, 0);
            noticeStart(task);
        }
        _readSplitButtons(object, split, ammunition);
    }
    // The countdown times the message: when it runs out, the help text comes back. At 0 it rests.
    if (task->killCountdown > 0 && --task->killCountdown == 0) {
        uiSetPromptText(HELP_TEXT, 0, 0);
    }
    uiDrawPanelLabel(&object->panel, "Bullet");
    _drawSplit(object, split, ammunition);
}

} // namespace transfer
