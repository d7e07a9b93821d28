// The souvenir shop by day: shelves of postcards, and two shafts of light with dust in them.
#include "gameplay/areas/area.h"
#include "rooms/kit/effects.h"
#include "rooms/saltreach_souvenir_shop/souvenir_shop.h"
#include "stages/saltreach/rooms.h"

#define ROOM_NAME SaltreachSouvenirShop
#define ROOM_MODULE "saltreach_souvenir_shop"
#define ROOM_MESH "01F38"
#include "rooms/saltreach_souvenir_shop/shop_tables.h"

namespace {

constexpr RoomEffects _gEffects = {
    .update = [](Task* task) { souvenir_shop::drawWindowLight(task, PRISM_DAYLIGHT); }};

} // namespace

void saltreachSouvenirShopRoomTask(Task* task) {
    roomRun(task, souvenir_shop::ROOM);
}

ROOM_EFFECTS(saltreachSouvenirShopLightPrismsTask, _gEffects);

// --- What the stage's tables name

AreaVariant gSaltreachSouvenirShopAreaVariants[] = {{}, {}};
CY_LOCATION_TABLE(gSaltreachSouvenirShopAreaVariants);
/// Something behind the till
AreaObjectPlace gSaltreachSouvenirShopObjectPlaces[2];
ROOM_TABLE("saltreach_souvenir_shop", gSaltreachSouvenirShopObjectPlaces);
