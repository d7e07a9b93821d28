// Kesra as she goes to Meridane: her body, her hands, and the pistol that she carries from the start. The
// player's task bank lists them.
#include "port/assets/asset_rows.h"

CY_MODEL("kesra", gKesraBody1, 19);
CY_MODEL("kesra", gKesra1OpenLeftHand, 1);
CY_MODEL("kesra", gKesra1OpenRightHand, 1);
CY_MODEL("kesra", gKesra1GripLeftHand, 1);
CY_MODEL("kesra", gKesra1GripRightHand, 1);
CY_MODEL("m93r", gM93rWeaponModel, 1);
