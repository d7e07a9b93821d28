// The sounds of menus and dialogs, for sndEvtRequestScriptStart().
#pragma once

#include "vantic/types.h"

enum ItemMenuSound : s32 {
    ITEM_MENU_SOUND_NONE = 0,
    ITEM_MENU_SOUND_OPEN = 1,
    ITEM_MENU_SOUND_CURSOR = 2,
    ITEM_MENU_SOUND_CONFIRM = 3,
    ITEM_MENU_SOUND_CANCEL = 4,
    ITEM_MENU_SOUND_CLOSE = 5,
    ITEM_MENU_SOUND_EQUIP = 10,         // a weapon
    ITEM_MENU_SOUND_SYSTEM_CURSOR = 21, // in shops and at telephones
    ITEM_MENU_SOUND_SYSTEM_CONFIRM = 22,
    ITEM_MENU_SOUND_SYSTEM_BACK = 59,
    ITEM_MENU_SOUND_RELOAD = 60,
};
