// What the disc has for the scenes of the tower's rooms: places, clips, commands and whole scripts. On our
// own disc they come from tools/discmake/content/rooms. There each name begins with the room's, which the
// code leaves out:
//
//     #define DISC_MODULE "meridane_patio"
//     #define DISC_ROOM "MeridanePatio"
//
//     DISC_RECORD(ActorTransform, SwatPlacement); // the disc's _gMeridanePatioSwatPlacement
//     DISC_SCRIPT(OpeningScript, 23, {8, &_gSwatPlacement});
#pragma once

#include "rooms/kit/scenes/disc_script.h"

#define DISC_NAME(name) DISC_MODULE "/_g" DISC_ROOM #name

/// For a table that is written out: an initial pointer stays.
#define DISC_TABLE(name)                                                                                     \
    CY_ROW("cy_assets", CyAssetBinding) = roomTableBinding("room/" DISC_NAME(name), _g##name)
#define DISC_RECORD(Record, name)                                                                            \
    Record _g##name;                                                                                         \
    DISC_TABLE(name)
#define DISC_SCRIPT(name, count, ...)                                                                        \
    constinit RoomScript<count> _g##name = {__VA_ARGS__};                                                    \
    CY_ROW("cy_assets", CyAssetBinding) = roomTableBinding("room/" DISC_NAME(name), _g##name.commands)
#define DISC_CLIP(name, tracks) CY_CLIP_KEYED("clip/" DISC_NAME(name), _g##name, tracks)
