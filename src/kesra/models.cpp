// Kesra in her four costumes, body and hands: for the tower, the desert, the agency and the shooting gallery.
// With them the pistol that she carries from the start. The player's task bank lists them.
#include "port/assets/asset_rows.h"

#define COSTUME(number)                                                                                      \
    CY_MODEL("kesra", gKesraBody##number, 19);                                                               \
    CY_MODEL("kesra", gKesra##number##OpenLeftHand, 1);                                                      \
    CY_MODEL("kesra", gKesra##number##OpenRightHand, 1);                                                     \
    CY_MODEL("kesra", gKesra##number##GripLeftHand, 1);                                                      \
    CY_MODEL("kesra", gKesra##number##GripRightHand, 1)

COSTUME(1);
COSTUME(2);
COSTUME(3);
COSTUME(4);
CY_MODEL("m93r", gM93rWeaponModel, 1);
