// The panels of the awards. Each answers UI_RESULT_CONFIRMED when it is done.
#pragma once

#include "main/text/ui.h"

extern const UiObjectDesc _gEndingCompleteBonusPanelDescriptor;
/// Their argument is an EndingBalance. The first opens the second.
extern const UiObjectDesc _gEndingBalancePanelDescriptor;
extern const UiObjectDesc gEndingNextEndingPanelDescriptor;
enum EndingBalance : s32 { ENDING_BALANCE_NOW, ENDING_BALANCE_NEXT };
/// Their argument is the item's column.
extern const UiObjectDesc _gEndingFirstAndThirdShopItemPanelDescriptor;
extern const UiObjectDesc _gEndingSecondShopItemPanelDescriptor;
extern const UiObjectDesc _gEndingExtraBpPanelDescriptor;
/// Leaves an ItemMenuAnswer in `resultValue`.
extern const UiObjectDesc _gEndingQuitWarningPanelDescriptor;
