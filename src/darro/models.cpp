// Darro as he goes with the heroine: a body, hands and a weapon for each variant of his. The player's task
// bank lists them.
#include "port/assets/asset_rows.h"

#define DARRO(variant)                                                                                       \
    CY_MODEL("darro_80010" #variant, gDarro80010##variant##Body, 20);                                        \
    CY_MODEL("darro_80010" #variant, gDarro##variant##OpenLeftHand, 1);                                      \
    CY_MODEL("darro_80010" #variant, gDarro##variant##OpenRightHand, 1);                                     \
    CY_MODEL("darro_80010" #variant, gDarro##variant##GripLeftHand, 1);                                      \
    CY_MODEL("darro_80010" #variant, gDarro##variant##GripRightHand, 1);                                     \
    CY_MODEL("darro_80010" #variant, gDarroWeaponModel##variant, 1)

DARRO(1); // P229
DARRO(2); // MM1
DARRO(3); // M950
DARRO(4); // M4A1 with its flamethrower
