// What the telephone tells about a finished game.
#pragma once

#include "main/text/ui.h"

extern const UiObjectDesc _gTelephonePlayDataPanelDescriptor;
/// Its argument is a TelephoneUsage.
extern const UiObjectDesc _gTelephoneUsagePanelDescriptor;
enum TelephoneUsage : s32 { TELEPHONE_USAGE_WEAPONS, TELEPHONE_USAGE_POWERS };
