// The small panels that all item screens use: notices, which close by themselves, and questions.
#pragma once

#include "gameplay/menus/panel_kit.h"

enum ItemMenuNotice : s32 {
    ITEM_MENU_NOTICE_WRONG_AMMO,
    ITEM_MENU_NOTICE_KEPT,
    ITEM_MENU_NOTICE_EQUIPPED,
    ITEM_MENU_NOTICE_LOADED,
    ITEM_MENU_NOTICE_NO_WEAPON_FOR_IT,
    ITEM_MENU_NOTICE_NOT_HERE,
    ITEM_MENU_NOTICE_DESTINATION_FULL,
    ITEM_MENU_NOTICE_MOVES_EQUIPPED,
    ITEM_MENU_NOTICE_SWITCHES_WITH_AMMO,
    ITEM_MENU_NOTICE_SWITCHES_EQUIPPED,
    ITEM_MENU_NOTICE_SWITCHES_WITH_EQUIPPED,
    ITEM_MENU_NOTICE_MOVES_LOADED,
    ITEM_MENU_NOTICE_NO_EXP,
    ITEM_MENU_NOTICE_MAX_LEVEL,
    ITEM_MENU_NOTICE_NO_MP,
    ITEM_MENU_NOTICE_SAVE_CANCELLED,
    ITEM_MENU_NOTICE_ASK_DISCARD,
    ITEM_MENU_NOTICE_SAVED,
    ITEM_MENU_NOTICE_NO_USE,
    ITEM_MENU_NOTICE_UNKNOWN_USE,
    ITEM_MENU_NOTICE_NO_OTHER_WEAPON,
    ITEM_MENU_NOTICE_NO_OTHER_ARMOR,
    ITEM_MENU_NOTICE_NEEDS_MP5A5,
    ITEM_MENU_NOTICE_NEEDS_M4A1,
    ITEM_MENU_NOTICE_NEEDS_AS12,
    ITEM_MENU_NOTICE_NEEDS_P08,
    ITEM_MENU_NOTICE_FULLY_MODIFIED,
    ITEM_MENU_NOTICE_NEEDS_SLOT,
    ITEM_MENU_NOTICE_MORE_HP,
    ITEM_MENU_NOTICE_MORE_MP,
    ITEM_MENU_NOTICE_CANNOT_MOVE,
    ITEM_MENU_NOTICE_CANNOT_SWITCH,
    ITEM_MENU_NOTICE_CANNOT_SWITCH_WITH,
    ITEM_MENU_NOTICES,
};
extern const char* const gItemMenuNoticeTexts[ITEM_MENU_NOTICES];

/// With `returnConfirmation` it ends alone; else the command that raised it ends with it. `parent`, which may
/// be null, gives up the focus.
UiObject* itemMenuSpawnNotice(UiObject* parent, s32 noticeId, s32 unused, s32 returnConfirmation);
/// For panels that may turn into a notice: argument and step are those of their task.
void itemMenuNoticeTask(Task* task);
/// As itemMenuNoticeTask(), for a panel with an argument of its own. Call it every frame, from the one on in
/// which the panel's `state` is 0.
void itemMenuRunNotice(Task* task, ItemMenuNotice noticeId, s16 answer = ITEM_MENU_RESULT_COMMAND_DONE);

// The parent gives up the focus.
UiObject* itemMenuSpawnYesNoMenu(UiObject* parent);
UiObject* itemMenuSpawnYesNoMenuDefaultNo(UiObject* parent);
UiObject* itemMenuSpawnOkMenu(UiObject* parent);
void itemMenuDialogTask(Task* task);

/// panelTakeAnswers() by the name that screens outside the menu know.
void itemMenuApplyChildDialogResults(UiObject* object, Task* ownerTask);

// --- A notice of another module's own

/// What its time is measured in.
enum NoticeClock : u8 {
    NOTICE_CLOCK_FRAMES,
    NOTICE_CLOCK_TICKS,        // vertical blanks
    NOTICE_CLOCK_FOCUS_FRAMES, // those with the focus
};
constexpr s16 ITEM_MENU_NOTICE_TIMEOUT_TICKS = 188;

struct Notice {
    const char* label;                          // null for a panel that draws its own
    s16 answer = ITEM_MENU_RESULT_COMMAND_DONE; // when it is over
    NoticeClock clock = NOTICE_CLOCK_FRAMES;
    bool endsWithButtons = true; // confirm and cancel, and the menu buttons close the menu
};
/// In the panel's first frame, in which it also acts and finds its size.
void noticeStart(Task* task, s16 time = ITEM_MENU_NOTICE_TIMEOUT_TICKS);
/// Every frame, also in the first. Gives whether it is over; its answer is then there.
bool noticeUpdate(Task* task, const Notice& notice);

/// Two lines: "Obtained" or another word, and below it the item's name.
void itemMenuSizeWordAndItem(UiPanel* panel, const char* word, s32 itemId);
void itemMenuDrawWordAndItem(UiObject* object, const char* word, s32 itemId);
inline void itemMenuSizeEquippedNotice(UiPanel* panel, s32 itemId) {
    itemMenuSizeWordAndItem(panel, "Equipped", itemId);
}
inline void itemMenuDrawEquippedNotice(UiObject* object, s32 itemId) {
    itemMenuDrawWordAndItem(object, "Equipped", itemId);
}
/// At the left edge of the panel's content. `y` counts from its top.
void itemMenuDrawLine(const UiObject* object, s32 y, const char* text);
