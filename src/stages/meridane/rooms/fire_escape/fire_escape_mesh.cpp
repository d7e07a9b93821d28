/*
 * Holds the fire escape's collision grid as one changeable object, and ties it by name to the
 * room's collision asset and to its table.
 */
#include "stages/meridane/rooms/fire_escape/fire_escape_mesh.h"

#include "gameplay/areas/room_tables.h"

WorldCollisionGrid gMeridaneFireEscapeCollisionGrid;
CY_COLLISION("meridane_fire_escape_collision_04CE8", gMeridaneFireEscapeCollisionGrid);
CY_ROW("cy_assets",
       CyAssetBinding) = roomTableBinding("room/meridane_fire_escape/_gMeridaneFireEscapeCollisionGrid",
                                          gMeridaneFireEscapeCollisionGrid);
