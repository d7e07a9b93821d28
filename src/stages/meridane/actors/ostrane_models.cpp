/*
 * Defines four keyed models through one macro that gives them a common key prefix: a body of
 * OSTRANE_PARTS parts and three single-part pieces.
 */
#include "stages/meridane/actors/ostrane_models.h"

#include "port/assets/asset_rows.h"

#define OSTRANE(name, symbol, parts)                                                                         \
    CY_MODEL_KEYED("model/helicopter_landing_pad_ostrane/_gGolemOstrane" name, symbol, parts)

OSTRANE("BodyMeridane", gOstraneBody, OSTRANE_PARTS);
OSTRANE("MeridaneSword", gOstraneSword, 1);
OSTRANE("MeridaneChestPiece", gOstraneChestPiece, 1);
OSTRANE("MeridaneProp", gOstraneProp, 1);
