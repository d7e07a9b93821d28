// The souvenir shop by day: shelves of postcards, and two shafts of light with dust in them.
#include "gameplay/areas/area.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/who_is_there.h"
#include "rooms/saltreach_souvenir_shop/souvenir_shop.h"
#include "stages/saltreach/saltreach_rooms.h"

#define ROOM_NAME SaltreachSouvenirShop
#define ROOM_MODULE "saltreach_souvenir_shop"
#define ROOM_MESH "01F38"
#define ROOM_THINGS 2 // Something behind the till
#include "rooms/saltreach_souvenir_shop/shop_tables.h"

namespace {

constexpr RoomEffects _gEffects = {
    .update = [](Task* task) { souvenir_shop::drawWindowLight(task, PRISM_DAYLIGHT); }};

} // namespace

ROOM_LOGIC(saltreachSouvenirShopRoomTask, souvenir_shop::ROOM);

ROOM_EFFECTS(saltreachSouvenirShopLightPrismsTask, _gEffects);

// --- What the stage's tables name

EMPTY_ROOM(gSaltreachSouvenirShopAreaVariants);
