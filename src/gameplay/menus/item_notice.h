// The small panels that all item screens use: notices, which close by themselves, and questions.
#pragma once

#include "main/text/ui.h"

// What a panel answers in `result`, beside UI_RESULT_CONFIRMED (it is done: close it) and
// UI_RESULT_CANCELLED (the whole menu closes).
constexpr s16 ITEM_MENU_RESULT_COMMAND_DONE = 9; // so is the command that opened it

/// What a question leaves in `resultValue`.
enum ItemMenuAnswer : s16 {
    ITEM_MENU_ANSWER_YES = 51,
    ITEM_MENU_ANSWER_NO = 52,
    ITEM_MENU_ANSWER_CANCEL = 53,
    ITEM_MENU_ANSWER_OK = 54,
};

constexpr u32 ITEM_MENU_TEXT_COLOR = 0x606060;
constexpr u32 ITEM_MENU_HIGHLIGHT_COLOR = 0x037A78;

enum ItemMenuSound : s32 {
    ITEM_MENU_SOUND_CURSOR = 2,
    ITEM_MENU_SOUND_CONFIRM = 3,
    ITEM_MENU_SOUND_CANCEL = 4,
};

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

/// With `returnConfirmation` it ends alone; else the command that raised it ends with it.
UiObject* itemMenuSpawnNotice(UiObject* parent, s32 noticeId, s32 unused, s32 returnConfirmation);
/// For panels that may turn into a notice: argument and step are those of their task.
void itemMenuNoticeTask(Task* task);

// The parent gives up the focus.
UiObject* itemMenuSpawnYesNoMenu(UiObject* parent);
UiObject* itemMenuSpawnYesNoMenuDefaultNo(UiObject* parent);
UiObject* itemMenuSpawnOkMenu(UiObject* parent);
void itemMenuDialogTask(Task* task);

/// Passes on what the panels below have answered. One that is done closes, and gives the focus back.
void itemMenuApplyChildDialogResults(UiObject* object, Task* ownerTask);
/// The first panel below with an answer, or null.
UiObject* itemMenuAnsweringChild(const Task* task);

// --- What notices share

/// Of a panel whose task begins. While it is open, call itemMenuNoticeIsOver() once a frame.
void itemMenuStartNotice(Task* task);
/// Its time is over, or the player has read it. Without the focus it stays.
bool itemMenuNoticeIsOver(Task* task, bool buttonsEndIt = true);

/// Two lines: "Obtained", and below it the item's name.
void itemMenuSizeWordAndItem(UiPanel* panel, const char* word, s32 itemId);
void itemMenuDrawWordAndItem(UiObject* object, const char* word, s32 itemId);
/// From the top left corner of the panel's content.
void itemMenuDrawLine(const UiObject* object, s32 x, s32 y, const char* text);
