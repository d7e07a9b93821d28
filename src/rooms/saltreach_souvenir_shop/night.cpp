// The souvenir shop by night: only the moon shines in.
#include "gameplay/areas/area.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/saltreach_souvenir_shop/souvenir_shop.h"
#include "stages/saltreach/desert_residents.h"
#include "stages/saltreach/saltreach_rooms.h"

// The tables header reads these names, so they have to be defined before it is included.
#define ROOM_NAME SaltreachNightSouvenirShop
#define ROOM_MODULE "saltreach_night_souvenir_shop"
#define ROOM_MESH "01E90"
#define ROOM_THINGS 2 // As by day
#include "rooms/saltreach_souvenir_shop/shop_tables.h"

namespace {

// Yaw counts 4096 to a full turn: the first stands turned by 270 degrees, the second by none.
// Variants 1 and 3 share both placements.
auto _gSucklerPlacements = placements(
    {{.entryId = 40, .x = 2300, .z = -2300, .yaw = 3072}, {.entryId = 40, .x = 4700, .z = -3000, .yaw = 0}});

constexpr RoomEffects _gEffects = {
    .update = [](Task* task) { souvenir_shop::drawWindowLight(task, PRISM_MOONLIGHT); }};

} // namespace

// The same logic as by day; only the light and those who are there differ.
ROOM_LOGIC(saltreachNightSouvenirShopRoomTask, souvenir_shop::ROOM);

ROOM_EFFECTS(saltreachNightSouvenirShopPrismLightTask, _gEffects);

// --- What the stage's tables name

ROOM_VARIANTS(gSaltreachNightSouvenirShopAreaVariants, {1, _gSucklerPlacements, gFilesOf<BLOOD_SUCKLER>},
              {3, _gSucklerPlacements, gFilesOf<BLOOD_SUCKLER>});
