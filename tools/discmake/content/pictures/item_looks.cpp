/*
 * Draws pictures of items as reliefs and picks shape and colours by item id. Ids in the range of
 * the powers are worked out by arithmetic: element and level follow from the distance to the first
 * power id. Other ids go through a table whose rows pair an id with a drawing function and the
 * look handed to it. While compiling, each id in items.def is checked to be a power or to have a
 * row, and drawing relies on that when it uses the row it looked up. Two more pictures show the
 * reach of a power, read from the combat area table, and a controller.
 */
#include "discmake/content/pictures/item_looks.h"

#include "discmake/content/figures/kit/shapes.h"
#include "discmake/content/pictures/item_shapes.h"
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/items/item_ids.h"

#include <algorithm>
#include <iterator>

namespace {

// The ground behind the item pictures and the controller. The picture of a power's reach has a
// darker ground of its own.
constexpr u32 FELT = color(84, 98, 90);

// Colours shared by the rows of the table. The kit of the shapes has constants with some of the
// same names but not always the same values: BLACK is 48, 50, 54 here and 34, 36, 40 there. A
// change here therefore recolours what the rows pass in, not the fixed parts inside a shape.
constexpr u32 STEEL = color(150, 156, 164), GRAPHITE = color(84, 90, 98), BLACK = color(48, 50, 54),
              WOOD = color(142, 86, 46), OLIVE = color(96, 106, 64), SAND = color(184, 164, 118),
              LEATHER = color(128, 74, 44), NAVY = color(52, 66, 108), WHITE = color(228, 228, 220),
              PAPER = color(226, 218, 192), INK = color(90, 88, 96), RED = color(200, 48, 40),
              ORANGE = color(238, 132, 44), YELLOW = color(232, 196, 64), GREEN = color(84, 168, 84),
              CYAN = color(96, 200, 220), BLUE = color(60, 108, 214), VIOLET = color(146, 92, 204),
              PINK = color(224, 120, 150), BROWN = color(150, 104, 62), BRASS = color(206, 166, 84);
// One colour for each element. The order that counts is the one in ELEMENT_COLORS, which is
// indexed by blocks of nine power ids.
constexpr u32 FIRE = color(240, 110, 40), WIND = color(170, 124, 230), WATER = color(70, 160, 240),
              EARTH = color(140, 210, 70);

// Ties an item id to the way it is drawn. To give an item another picture it is enough to edit its
// row, as long as the shape makes use of the fields that are changed.
struct ItemPictureRow {
    // The search key. The search stops at the first match, so a second row with the same id would
    // have no effect.
    s32 itemId;
    // A pointer to a drawing function. Many rows share one and differ in their look alone, as the
    // three recovery items do with shapeMedicine.
    ItemShape* shape;
    // The rows fill this by position: color, other, size, count. What other and count mean is up
    // to the shape: count is rows of pockets for shapeVest, ampoules for shapeAmpoule and sheets
    // for shapePaper, and an other of 0 makes shapeKey leave out the tag.
    ItemLook look;
};

// clang-format off
constexpr ItemPictureRow _gItemPictures[] = {
    {INVENTORY_ITEM_RECOVERY_1, shapeMedicine, {GREEN, 0, 0.7f}},
    {INVENTORY_ITEM_RECOVERY_2, shapeMedicine, {ORANGE, 0, 0.9f}},
    {INVENTORY_ITEM_RECOVERY_3, shapeMedicine, {RED, 0, 1.1f}},
    {INVENTORY_ITEM_STIM, shapeAmpoule, {YELLOW, 0, 1, 1}},
    {INVENTORY_ITEM_COLA, shapeCan, {RED, WHITE}},
    {INVENTORY_ITEM_MP_BOOST_1, shapeAmpoule, {BLUE, 0, 1, 2}},
    {INVENTORY_ITEM_MP_BOOST_2, shapeAmpoule, {VIOLET, 0, 1, 4}},
    {INVENTORY_ITEM_PENICILLIN, shapeBottle, {BROWN, WHITE, 0.8f}},
    {INVENTORY_ITEM_SMG_CLIP_HOLDER, shapeClip, {STEEL}},
    {INVENTORY_ITEM_RIFLE_CLIP_HOLDER, shapeClip, {GREEN}},
    {INVENTORY_ITEM_LIPSTICK, shapeStick, {BRASS, RED}},
    {INVENTORY_ITEM_SNAIL_MAGAZINE, shapeDrum, {GRAPHITE}},
    {INVENTORY_ITEM_BELT_POUCH, shapePouch, {OLIVE}},
    {INVENTORY_ITEM_MD_PLAYER, shapeDevice, {STEEL, CYAN, 0.8f}},

    {INVENTORY_ITEM_SKULL_CRYSTAL, shapeCrystal, {color(170, 210, 224), color(60, 84, 100)}},
    {INVENTORY_ITEM_MEDICINE_WHEEL, shapeWheel, {BROWN, RED}},
    {INVENTORY_ITEM_HOLY_WATER, shapeBottle, {color(150, 196, 220), YELLOW, 0.9f}},
    {INVENTORY_ITEM_OFUDA, shapePaper, {PAPER, RED, 0.5f, 1}},
    {INVENTORY_ITEM_FLARE, shapeStick, {RED, YELLOW, 1.2f}},
    {INVENTORY_ITEM_PEPPER_SPRAY, shapeCan, {BLACK, ORANGE, 0.9f}},
    {INVENTORY_ITEM_PROTEIN_CAPSULE, shapeStick, {WHITE, ORANGE, 0.8f}},
    {INVENTORY_ITEM_RINGERS_SOLUTION, shapeBag, {color(190, 214, 222), BLUE}},
    {INVENTORY_ITEM_EAU_DE_TOILETTE, shapeBottle, {PINK, WHITE, 0.75f}},
    {INVENTORY_ITEM_HUNTER_GOGGLES, shapeGoggles, {BLACK, ORANGE}},
    {INVENTORY_ITEM_GPS, shapeDevice, {YELLOW, GREEN}},
    {INVENTORY_ITEM_COMBAT_LIGHT, shapeTube, {BLACK, WHITE}},
    {INVENTORY_ITEM_HAMMER, shapeTube, {BLUE, YELLOW}},
    {INVENTORY_ITEM_PYKE, shapeTube, {ORANGE, BLACK}},
    {INVENTORY_ITEM_JAVELIN, shapeTube, {STEEL, CYAN}},
    {INVENTORY_ITEM_M203, shapeTube, {OLIVE, BLACK}},
    {INVENTORY_ITEM_M9, shapeBlade, {STEEL, BLACK, 0.8f}},

    {INVENTORY_ITEM_LEATHER_JACKET, shapeJacket, {LEATHER, STEEL}},
    {INVENTORY_ITEM_TACTICAL_ARMOR, shapeVest, {BLACK, GRAPHITE, 1, 3}},
    {INVENTORY_ITEM_COMBAT_ARMOR, shapeVest, {OLIVE, BROWN, 1, 2}},
    {INVENTORY_ITEM_ASSAULT_SUIT, shapeSuit, {NAVY, STEEL}},
    {INVENTORY_ITEM_PASGT_VEST, shapeVest, {OLIVE, SAND, 1, 1}},
    {INVENTORY_ITEM_TACTICAL_VEST, shapeVest, {SAND, OLIVE, 1, 3}},
    {INVENTORY_ITEM_EOD_SUIT, shapeSuit, {OLIVE, CYAN}},
    {INVENTORY_ITEM_TURTLE_VEST, shapeVest, {GREEN, OLIVE, 1, 2}},
    {INVENTORY_ITEM_CHICKEN_PLATE, shapeVest, {STEEL, GRAPHITE, 1, 1}},
    {INVENTORY_ITEM_NBC_SUIT, shapeSuit, {YELLOW, BLACK}},
    {INVENTORY_ITEM_PSY_SUIT, shapeSuit, {VIOLET, CYAN}},
    {INVENTORY_ITEM_KESRA_SPECIAL, shapeJacket, {RED, BRASS}},
    {INVENTORY_ITEM_SHOULDER_HOLSTER, shapeHolster, {LEATHER}},
    {INVENTORY_ITEM_MONK_ROBE, shapeRobe, {BROWN, SAND}},

    {INVENTORY_ITEM_P08_SNAIL_MAGAZINE, shapePistol, {GRAPHITE, WOOD, 0.85f, 2}},
    {INVENTORY_ITEM_M93R, shapePistol, {GRAPHITE, 0}},
    {INVENTORY_ITEM_M950, shapePistol, {BLACK, 0, 1.15f}},
    {INVENTORY_ITEM_P08, shapePistol, {GRAPHITE, WOOD, 0.85f}},
    {INVENTORY_ITEM_P229, shapePistol, {STEEL, 0, 0.95f}},
    {INVENTORY_ITEM_MONGOOSE, shapeRevolver, {STEEL, WOOD}},
    {INVENTORY_ITEM_GRENADE_PISTOL, shapeLauncher, {OLIVE, 0, 0.9f}},
    {INVENTORY_ITEM_MM1, shapeLauncher, {GRAPHITE, 0, 1.1f, 2}},
    {INVENTORY_ITEM_PA3, shapeShotgun, {GRAPHITE, BLACK, 0.8f}},
    {INVENTORY_ITEM_SP12, shapeShotgun, {GRAPHITE, WOOD}},
    {INVENTORY_ITEM_AS12, shapeShotgun, {BLACK, GRAPHITE, 1, 2}},
    {INVENTORY_ITEM_M4A1_RIFLE, shapeRifle, {GRAPHITE}},
    {INVENTORY_ITEM_M249, shapeRifle, {OLIVE, OLIVE, 1.05f, 3}},
    {INVENTORY_ITEM_TONFA_BATON, shapeTonfa, {BLACK}},
    {INVENTORY_ITEM_M4A1_PLUS_1, shapeRifle, {GRAPHITE, 0, 1, 2}},
    {INVENTORY_ITEM_M4A1_PLUS_2, shapeRifle, {GRAPHITE, 0, 1, 3}},
    {INVENTORY_ITEM_HYPERVELOCITY, shapeCannon, {WHITE, CYAN}},
    {INVENTORY_ITEM_GUNBLADE, shapeBlade, {STEEL, WOOD}},
    {INVENTORY_ITEM_M4A1_HAMMER, shapeRifle, {GRAPHITE, BLUE}},
    {INVENTORY_ITEM_M4A1_BAYONET, shapeRifle, {GRAPHITE, WHITE}},
    {INVENTORY_ITEM_M4A1_GRENADE, shapeRifle, {GRAPHITE, OLIVE}},
    {INVENTORY_ITEM_M4A1_PYKE, shapeRifle, {GRAPHITE, ORANGE}},
    {INVENTORY_ITEM_M4A1_JAVELIN, shapeRifle, {GRAPHITE, CYAN}},
    {INVENTORY_ITEM_MP5A5, shapeRifle, {BLACK, 0, 0.8f}},
    {INVENTORY_ITEM_MP5A5_PLUS_1, shapeRifle, {BLACK, 0, 0.8f, 2}},
    {INVENTORY_ITEM_MP5A5_PLUS_2, shapeRifle, {BLACK, 0, 0.8f, 3}},

    {INVENTORY_ITEM_9MM_PB, shapeRounds, {color(190, 130, 84), 0, 0.8f, 7}},
    {INVENTORY_ITEM_9MM_HYDRA, shapeRounds, {BLUE, 0, 0.8f, 7}},
    {INVENTORY_ITEM_9MM_SPARTAN, shapeRounds, {BLACK, 0, 0.8f, 7}},
    {INVENTORY_ITEM_44_MAGNUM, shapeRounds, {STEEL, 0, 1.15f, 5}},
    {INVENTORY_ITEM_44_VARDO_SP, shapeRounds, {ORANGE, 0, 1.15f, 5}},
    {INVENTORY_ITEM_44_POISON, shapeRounds, {GREEN, 0, 1.15f, 5}},
    {INVENTORY_ITEM_GRENADE_ROUND, shapeGrenades, {BRASS, 0, 1, 3}},
    {INVENTORY_ITEM_AIRBURST, shapeGrenades, {CYAN, 0, 1, 3}},
    {INVENTORY_ITEM_RIOT, shapeGrenades, {GREEN, 0, 1, 3}},
    {INVENTORY_ITEM_BUCKSHOT, shapeShells, {RED, 0, 1, 5}},
    {INVENTORY_ITEM_FIREFLY, shapeShells, {ORANGE, 0, 1, 5}},
    {INVENTORY_ITEM_R_SLUG, shapeShells, {BLUE, 0, 1, 5}},
    {INVENTORY_ITEM_556_RIFLE_ROUND, shapeRounds, {color(190, 130, 84), 0, 1, 6}},
    {INVENTORY_ITEM_PARALIZER, shapeRounds, {VIOLET, 0, 1, 6}},
    {INVENTORY_ITEM_FLASHBOMB, shapeRounds, {YELLOW, 0, 1, 6}},
    {INVENTORY_ITEM_P229_MP5A5_BATTERY, shapeBattery, {BLUE, 0, 0.8f}},
    {INVENTORY_ITEM_HYPERVELOCITY_BATTERY, shapeBattery, {CYAN, 0, 1.15f}},
    {INVENTORY_ITEM_M4A1_HAMMER_BATTERY, shapeBattery, {YELLOW}},
    {INVENTORY_ITEM_M4A1_PYKE_FUEL, shapeTank, {ORANGE, BLACK}},
    {INVENTORY_ITEM_M4A1_JAVELIN_BATTERY, shapeBattery, {GREEN}},

    {INVENTORY_COLLECTION_ID_PARTHENON_KEY, shapeKey, {BRASS, WHITE}},
    {INVENTORY_COLLECTION_ID_MICRO_DEVICE, shapeDevice, {GRAPHITE, RED, 0.4f}},
    {INVENTORY_COLLECTION_ID_RED_KEY, shapeKey, {STEEL, RED}},
    {INVENTORY_COLLECTION_ID_BLUE_KEY, shapeKey, {BLUE, PAPER}},
    {INVENTORY_COLLECTION_ID_ARMORY_CARDKEY, shapeCard, {PAPER, RED}},
    {INVENTORY_COLLECTION_ID_BRIN_BADGE, shapeCard, {BLACK, BRASS, 0.9f}},
    {INVENTORY_COLLECTION_ID_VESSOP_JOURNAL, shapeBook, {LEATHER, SAND}},
    {INVENTORY_COLLECTION_ID_CLIPBOARD, shapePaper, {PAPER, INK, 1, 1}},
    {INVENTORY_COLLECTION_ID_BRIN_SEARCH_WARRANT, shapePaper, {WHITE, NAVY, 1, 2}},
    {INVENTORY_COLLECTION_ID_QUOR_PHOTO, shapeCard, {WHITE, GRAPHITE}},
    {INVENTORY_COLLECTION_ID_MANUAL, shapeBook, {NAVY, WHITE}},
    {INVENTORY_COLLECTION_ID_SALTREACH_MAP, shapePaper, {SAND, BROWN, 1.2f, 2}},
    {INVENTORY_COLLECTION_ID_MOTEL_ROOM_6_KEY, shapeKey, {BRASS, WOOD}},
    {INVENTORY_COLLECTION_ID_SALOON_KEY, shapeKey, {BROWN}},
    {INVENTORY_COLLECTION_ID_MONKEY_WRENCH, shapeWrench, {RED}},
    {INVENTORY_COLLECTION_ID_LOBBY_KEY, shapeKey, {STEEL, GREEN}},
    {INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY, shapeKey, {YELLOW, BLACK}},
    {INVENTORY_COLLECTION_ID_WIRE_ROPE, shapeRope, {STEEL}},
    {INVENTORY_COLLECTION_ID_FACTORY_KEY, shapeKey, {color(150, 90, 60)}},
    {INVENTORY_COLLECTION_ID_TRUCK_KEY, shapeKey, {STEEL, WHITE}},
    {INVENTORY_COLLECTION_ID_JERRY_CAN, shapeTank, {OLIVE, OLIVE}},
    {INVENTORY_COLLECTION_ID_GASOLINE, shapeTank, {OLIVE, RED}},
    {INVENTORY_COLLECTION_ID_ICE_BAG, shapeBag, {color(206, 232, 240), CYAN}},
    {INVENTORY_COLLECTION_ID_BAG_OF_WATER, shapeBag, {color(110, 164, 200), CYAN}},
    {INVENTORY_COLLECTION_ID_BOTTLECAP_MAGNET, shapeMagnet, {RED, PAPER}},
    {INVENTORY_COLLECTION_ID_SUV_KEY, shapeKey, {STEEL, BLACK}},
    {INVENTORY_COLLECTION_ID_OAK_BOARD, shapeBoard, {BROWN, WOOD}},
    {INVENTORY_COLLECTION_ID_JUMPER_PLUG, shapeStick, {BLACK, BRASS}},
    {INVENTORY_COLLECTION_ID_STILLERS_CARD, shapeCard, {CYAN, BLUE}},
    {INVENTORY_COLLECTION_ID_HASKELS_CARD, shapeCard, {ORANGE, RED}},
    {INVENTORY_COLLECTION_ID_ELECTRIC_CAR_KEY, shapeKey, {STEEL, CYAN}},
    {INVENTORY_COLLECTION_ID_TEDDY_BEAR, shapeBear, {BROWN, SAND}},
    {INVENTORY_COLLECTION_ID_TOBRIN_MEMO, shapePaper, {YELLOW, INK, 0.8f, 1}},
    {INVENTORY_COLLECTION_ID_LUMORA_MAGAZINE, shapeBook, {VIOLET, YELLOW}},
    {INVENTORY_COLLECTION_ID_HESKET_LETTER, shapePaper, {PAPER, NAVY, 0.9f, 1}},
    {INVENTORY_COLLECTION_ID_BREEDING_LOG, shapeBook, {OLIVE, RED}},
    {INVENTORY_COLLECTION_ID_JUMPER_PLUG_KEY_12C, shapeKey, {BRASS, BLACK}},
    {INVENTORY_COLLECTION_ID_MICRO_DEVICE_IDENTIFIED, shapeDevice, {GRAPHITE, GREEN, 0.4f}},
    {INVENTORY_COLLECTION_ID_TOBRIN_RESCUE_BONUS, shapePaper, {WHITE, BLUE, 1, 1}},
    {INVENTORY_COLLECTION_ID_SOLDIER_RESCUE_BONUS, shapePaper, {WHITE, OLIVE, 1, 1}},
};
// clang-format on

constexpr u32 ELEMENT_COLORS[] = {FIRE, WIND, WATER, EARTH};

// Tests both ends inclusively, so it holds only while the ids of the powers stay in one unbroken
// run. It is constexpr because the checks on items.def below call it while compiling.
constexpr bool _isPower(s32 itemId) {
    return itemId >= INVENTORY_ITEM_PYROKINESIS_1 && itemId <= INVENTORY_ITEM_ENERGYBALL_3;
}

// Walks the table from the top and gives a pointer into it, or null when no row has the id. The
// table is a constant, so the pointer stays valid for the whole run.
constexpr const ItemPictureRow* _find(s32 itemId) {
    // The last argument is a projection: each row is compared by its itemId and not as a whole.
    const ItemPictureRow* const row = std::ranges::find(_gItemPictures, itemId, &ItemPictureRow::itemId);
    // A failed search ends one past the last row. That address must not be read, so it is turned
    // into null, which the check below can also treat as false.
    return row != std::end(_gItemPictures) ? row : nullptr;
}

// Each ITEM line of items.def becomes a static_assert here, with the name of the item in its
// message. An item added there without a row or a place among the powers stops the build. The
// block has to stand after the table and both functions, because it evaluates them on the spot.
#define ITEM(id, constant, name) static_assert(_isPower(id) || _find(id), #name " has no picture");
#include "gameplay/items/items.def"
#undef ITEM

} // namespace

// The id must be a power or have a row in the table. The picture's width and height go to the
// Relief alone; the shape is told only the look, so an item is made larger or smaller by the size
// in its row.
Relief itemRelief(s32 itemId, s32 width, s32 height) {
    Relief picture(width, height, FELT);
    if (_isPower(itemId)) {
        // Powers run in blocks: nine ids for each element, and within them three levels for each
        // power. Counting from 0 lets plain division and remainder take the number apart.
        const s32 number = itemId - INVENTORY_ITEM_PYROKINESIS_1;
        // Number 22, for example, gives 22 / 9 = 2, the colour of WATER, and 22 % 3 + 1 = 2, so
        // two orbs for the second level. ELEMENT_COLORS has four entries, so the number has to
        // stay below 36.
        shapePower(picture, {.color = ELEMENT_COLORS[number / 9], .other = WHITE, .count = number % 3 + 1});
    } else {
        // Dereferenced without a test for null. The static_asserts vouch for the ids in items.def
        // and for no others, so callers must pass one of those.
        const ItemPictureRow& row = *_find(itemId);
        row.shape(picture, row.look);
    }
    return picture;
}

// Only for powers: the id is not tested here, and any other id would index outside the tables. The
// drawing keeps to a fixed patch of the picture, whatever width and height are.
Relief powerAreaRelief(s32 itemId, s32 width, s32 height) {
    // The patch that is drawn on, in pixels. The half sizes further down, such as 40 and 30 for
    // the grid lines, are taken from these numbers by hand and have to change along with them.
    constexpr s32 SHOWN_WIDTH = 80, SHOWN_HEIGHT = 60;
    // Units of the area table for one pixel: a radius of 32 there becomes 20 pixels here.
    constexpr float HUNDREDS_PER_PIXEL = 1.6f;
    const s32 number = itemId - INVENTORY_ITEM_PYROKINESIS_1;
    // The table has one row for each power and one column for each level. Number 22 reads row 7,
    // column 1.
    const AttachmentAreaParam& area = gAttachmentAreaTable[number / 3][number % 3].area;
    // Positions count from the middle of the picture, so this is the middle of the patch seen from
    // there. With a width of 128 it is (80 - 128) / 2 = -24, which is pixel 40 from the left edge.
    // Despite their names, left and top are this middle point and not a corner.
    const float left = static_cast<float>(SHOWN_WIDTH - width) / 2;
    const float top = static_cast<float>(SHOWN_HEIGHT - height) / 2;
    // She looks to the right.
    const float herX = left - 20;
    Relief picture(width, height, color(22, 34, 30));
    // A grid of seven lines each way, 12 pixels apart, running from -36 to 36 around the middle of
    // the patch. It is added before the area so that the area lies over it.
    for (s32 line = -3; line <= 3; line++) {
        const float at = 12 * static_cast<float>(line);
        // wide and high are half sizes, so a high of 30 gives a line that spans the 60 pixels of
        // the patch.
        picture.add({.x = left + at,
                     .y = top,
                     .wide = 0.5f,
                     .high = 30,
                     .color = color(40, 70, 58),
                     .thick = 0.1f,
                     .corner = 0,
                     .gloss = 0});
        picture.add({.x = left,
                     .y = top + at,
                     .wide = 40,
                     .high = 0.5f,
                     .color = color(40, 70, 58),
                     .thick = 0.1f,
                     .corner = 0,
                     .gloss = 0});
    }
    // The same blocks of nine as in itemRelief, so a power has one colour in both pictures.
    const u32 element = ELEMENT_COLORS[number / 9];
    // At least 4 pixels, or a very small area would vanish behind the dot of radius 3 that marks
    // her. The cast comes before the division so that fractions are kept.
    const float radius = std::max(static_cast<float>(area.radius) / HUNDREDS_PER_PIXEL, 4.0f);
    // How far in front of her the middle of the area lies. A value of 32 moves it 20 pixels to the
    // right, to the middle of the patch.
    const float ahead = static_cast<float>(area.ahead) / HUNDREDS_PER_PIXEL;
    // Radius and distance matter in the default case only. The other shapes have fixed sizes,
    // since they stand for a kind of reach and not for a measured one.
    switch (area.shape) {
    case ATTACHMENT_AREA_SELF:
        // A thin ring around her own spot, with a radius of 8 so that it clears the dot inside it.
        picture.add({.form = ReliefForm::RING,
                     .x = herX,
                     .y = top,
                     .wide = 8,
                     .high = 1.5f,
                     .color = element,
                     .thick = 1,
                     .shines = true});
        break;
    case ATTACHMENT_AREA_PROJECTILE:
        // A beam from left - 18 to left + 34. Its near end just touches the dot, which reaches to
        // left - 17.
        picture.add(
            {.x = left + 8, .y = top, .wide = 26, .high = 2, .color = element, .thick = 1, .shines = true});
        break;
    case ATTACHMENT_AREA_ALL_TARGETS:
        // Nearly the whole patch, with a margin of 2 pixels on each side. It is kept thin, as it
        // is a ground to stand on and not an object.
        picture.add(
            {.x = left, .y = top, .wide = 38, .high = 28, .color = element, .thick = 0.5f, .gloss = 0});
        break;
    // Any other shape is drawn as a circle ahead of her.
    default:
        // The cap of 28 keeps the circle inside the 30 pixels above and below the middle. A radius
        // of 80 in the table would be 50 pixels and is shown as 28.
        picture.add({.form = ReliefForm::OVAL,
                     .x = herX + ahead,
                     .y = top,
                     .wide = std::min(radius, 28.0f),
                     .high = std::min(radius, 28.0f),
                     .color = element,
                     .thick = 1,
                     .gloss = 0});
        break;
    }
    // Her own spot goes in last, so that no area can cover it.
    picture.add(
        {.form = ReliefForm::OVAL, .x = herX, .y = top, .wide = 3, .high = 3, .color = WHITE, .thick = 2});
    return picture;
}

Relief optionsRelief(s32 width, s32 height) {
    Relief picture(width, height, FELT);
    // shapePad reads nothing but the main colour, so the rest of the look is left to its defaults.
    shapePad(picture, {.color = GRAPHITE});
    return picture;
}
