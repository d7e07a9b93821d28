// The souvenir shop by night: only the moon shines in.
#include "actors/actors.h"
#include "gameplay/areas/area.h"
#include "rooms/kit/effects.h"
#include "rooms/saltreach_souvenir_shop/souvenir_shop.h"
#include "stages/saltreach/rooms.h"

#define ROOM_NAME SaltreachNightSouvenirShop
#define ROOM_MODULE "saltreach_night_souvenir_shop"
#define ROOM_MESH "01E90"
#include "rooms/saltreach_souvenir_shop/shop_tables.h"

namespace {

AreaPlacement _gSucklerPlacements[] = {{.entryId = 40, .x = 2300, .z = -2300, .yaw = 3072},
                                       {.entryId = 40, .x = 4700, .z = -3000, .yaw = 0},
                                       {.entryId = AREA_ENTRY_END}};
AreaResource _gSucklerResources[] = {
    {.entryId = 40, .fileNumber = 40, .taskTable = &gActor04000BloodSucklerTaskDesc},
    {.entryId = AREA_ENTRY_END},
};

constexpr RoomEffects _gEffects = {
    .update = [](Task* task) { souvenir_shop::drawWindowLight(task, PRISM_MOONLIGHT); }};

} // namespace

void saltreachNightSouvenirShopRoomTask(Task* task) {
    roomRun(task, souvenir_shop::ROOM);
}

ROOM_EFFECTS(saltreachNightSouvenirShopPrismLightTask, _gEffects);

// --- What the stage's tables name

AreaVariant gSaltreachNightSouvenirShopAreaVariants[] = {
    {}, {_gSucklerPlacements, _gSucklerResources}, {}, {_gSucklerPlacements, _gSucklerResources}};
CY_LOCATION_TABLE(gSaltreachNightSouvenirShopAreaVariants);
/// As by day
AreaObjectPlace gSaltreachNightSouvenirShopObjectPlaces[2];
ROOM_TABLE("saltreach_night_souvenir_shop", gSaltreachNightSouvenirShopObjectPlaces);
