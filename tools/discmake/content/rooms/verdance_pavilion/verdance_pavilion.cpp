// The pavilion: a stone platform in the lake, from which three arms lead out. The northern one ends at the
// stairs to the submarine tunnel, the southern one at the bridge. At the eastern one the altar's sign stands
// before open water, until a causeway rises there.
#include "discmake/content/rooms/kit/looks/island_park.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>
#include <cmath>

namespace {

using namespace island_park;

constexpr PlanPoint MIDDLE = {0, 8500};
constexpr float HALF = 2200; // of the platform
// A field is west, east, south, north, and z grows northward: the platform reaches from -2200 to
// 2200 in x and from 6300 to 10700 in z. The arms take their inner edges from it, so that deck
// meets deck without a gap.
constexpr Field PLATFORM = {-HALF, HALF, MIDDLE.z - HALF, MIDDLE.z + HALF};
constexpr Field NORTH_ARM = {-HALF, 580, PLATFORM.north, 13300},
                SOUTH_ARM = {-HALF, 740, 3870, PLATFORM.south}, EAST_ARM = {HALF, 4630, PLATFORM.south, 9240};
// The bed touches the platform's west edge. So there is no way round it on that side, and whoever
// goes from the north arm to the south one passes through the strip between x = 600 and 2200. The
// boundaries of the views rely on this.
constexpr Field BED_OF_FLOWERS = {-HALF, 600, MIDDLE.z - 900, MIDDLE.z + 900};
constexpr Field LAKE = {-16200, 16200, -7700, 18940};
// The causeway's two states. Stones, the way's sign, the eastern door and the view with the
// causeway must agree on them; the view and the saved game write the 2 as a plain number.
constexpr PlanStates SUNKEN = inStates(1), RISEN = inStates(2);

// Each number is the place of the wall's first corner in the outline, counted from 0. A corner
// added or removed before it shifts the number.
enum Wall : u32 { WALL_NORTH = 1, WALL_EAST = 6, WALL_SOUTH = 9 };
enum View : u8 {
    VIEW_EAST_WITH_CAUSEWAY = 1,
    VIEW_NORTH,
    VIEW_EAST,
    VIEW_SOUTH = 5,
    VIEW_LAKE,
    VIEW_SHORE,
};
// CAPTIONS must stay last, as it sizes the list: with five captions counted from 1 it is 6, and
// slot 0 stays empty.
enum Caption : u8 {
    CAPTION_LAKE = 1,
    CAPTION_SIGN,
    CAPTION_BASIN,
    CAPTION_STAIRS,
    CAPTION_LAKE_LATER,
    CAPTIONS
};

constexpr Finish DOOR = {
    .pattern = Pattern::PANELS, .color = color(82, 140, 122), .other = color(52, 92, 84), .size = 750};
constexpr Finish SIGN = {.pattern = Pattern::GLOW, .color = color(150, 226, 200)};

/// A house of marble behind the end of an arm, which hides what lies beyond.
void _addHouse(RoomPlan& room, const Field& at, bool hasDome) {
    constexpr float HIGH = 2750;
    // The height is measured from the bed, so the walls end at 2750 however deep the lake is.
    put(room, at, BED, HIGH - BED, MARBLE);
    put(room, {at.west - 160, at.east + 160, at.south - 160, at.north + 160}, HIGH, 210, MARBLE);
    const PlanPoint middle = {(at.west + at.east) / 2, (at.south + at.north) / 2};
    if (hasDome) {
        // The drum begins 10 inside the roof slab, whose top is at 2750 + 210 = 2960, and ends at
        // 2950 + 420 = 3370. That is the height given to the globe, and the globe is 30 narrower
        // in radius, so what shows is a half dome rising from the drum.
        room.props.push_back(
            pillar(middle.x, middle.z, 900, 420, MARBLE, {.above = HIGH + 200, .blocks = false}));
        room.props.push_back(globe(middle.x, middle.z, 870, COPPER, {.above = HIGH + 620, .blocks = false}));
        room.props.push_back(
            pillar(middle.x, middle.z, 40, 700, COPPER, {.above = HIGH + 1400, .blocks = false}));
    }
}

/// On an islet, for whoever looks over the lake
void _addTemple(RoomPlan& room, PlanPoint at) {
    constexpr float HIGH = 2300, RADIUS = 1250;
    constexpr s32 COLUMNS = 8;
    // The rock ends 420 above the water and the marble step 600 above it, wherever the bed lies:
    // the part below the water is added to the height and taken away again by where it begins.
    room.props.push_back(pillar(at.x, at.z, 2100, 420 - BED + WATER, ROCK, {.above = BED, .blocks = false}));
    room.props.push_back(
        pillar(at.x, at.z, 1600, 600 - BED + WATER, MARBLE, {.above = BED, .blocks = false}));
    for (s32 column = 0; column != COLUMNS; column++) {
        // Eight columns stand 45 degrees apart. Column 2, at 90 degrees, has sine 1 and cosine 0
        // and so stands 1250 east of the middle.
        const float angle = radians(360.0f / COLUMNS * static_cast<float>(column));
        room.props.push_back(pillar(at.x + RADIUS * std::sin(angle), at.z + RADIUS * std::cos(angle), 120,
                                    HIGH, MARBLE, {.blocks = false}));
    }
    room.props.push_back(pillar(at.x, at.z, RADIUS + 220, 260, MARBLE, {.above = HIGH, .blocks = false}));
    room.props.push_back(globe(at.x, at.z, RADIUS, COPPER, {.above = HIGH + 200, .blocks = false}));
    for (const View view : {VIEW_LAKE, VIEW_SHORE}) {
        // The box goes 100 beyond the rock's radius of 2100 on each side and begins at the water's
        // surface, so the bending leaves the temple alone while the water before it still moves.
        keepStill(room, view, {at.x - 2200, at.x + 2200, at.z - 2200, at.z + 2200}, WATER, 6000);
    }
}

/// Whoever swims below isn't seen through the stones: strips across the view's way cover him. Each counts as
/// farther away than whoever stands on it.
void _hideSwimmers(RoomPlan& room, View view, const Field& stones) {
    // A strip reaches from 1800 below the deck to 150 above it, which takes in the kerbs.
    constexpr float LONG = 400, LOW = 1800, KERBS = 150;
    const bool isEastward = view == VIEW_EAST || view == VIEW_EAST_WITH_CAUSEWAY;
    // Strips are short along the view and half as wide as the stones across it. The north arm seen
    // northward is 2780 wide and 2600 long: two strips of 1390 side by side, in seven rows, the
    // last of them 200 deep. Any view but the two eastward ones is taken as looking along z.
    const float alongX = isEastward ? LONG : (stones.east - stones.west) / 2,
                alongZ = isEastward ? (stones.north - stones.south) / 2 : LONG;
    for (float x = stones.west; x < stones.east; x += alongX) {
        for (float z = stones.south; z < stones.north; z += alongZ) {
            // The last strip is cut off at the stones' edge. Without that it would cover open
            // water, and a swimmer there would vanish too.
            keepStill(room, view,
                      {x, std::min(x + alongX, stones.east), z, std::min(z + alongZ, stones.north)}, -LOW,
                      LOW + KERBS);
        }
    }
}

/// Bent water shows what lies up to 16 rows lower in the picture. So it would show each kerb once more that
/// lies across the view's way: behind them it stays as it is.
void _calmWater(RoomPlan& room) {
    constexpr float NEAR = 1900, FAR = 3800, ASIDE = 200;
    const auto& [west, east, south, north] = PLATFORM;
    // The height -BED brings the box from the bed up to the deck's level at 0.
    const auto calm = [&room](View view, const Field& at) { keepStill(room, view, at, BED, -BED); };
    calm(VIEW_NORTH, {NORTH_ARM.east, east + ASIDE, north, north + NEAR});
    for (const View view : {VIEW_EAST, VIEW_EAST_WITH_CAUSEWAY}) {
        // Looking east, two kerbs have open water behind them: the platform's own edge north of
        // the east arm, and the south arm's edge south of the platform. Each gets a box 1900 deep.
        calm(view, {east, east + NEAR, EAST_ARM.north, north + ASIDE});
        calm(view, {SOUTH_ARM.east, SOUTH_ARM.east + NEAR, south - NEAR, south});
    }
    // The end of the east arm is calmed in the plain view alone. In the other one the risen stones
    // begin 120 behind that edge, and the causeway has a cover of its own.
    calm(VIEW_EAST, {EAST_ARM.east, EAST_ARM.east + FAR, EAST_ARM.south, EAST_ARM.north});
    calm(VIEW_SOUTH, {SOUTH_ARM.east, east + ASIDE, south - NEAR, south});
}

void _addStones(RoomPlan& room) {
    layDeck(room, PLATFORM);
    for (const Field& arm : {NORTH_ARM, SOUTH_ARM, EAST_ARM}) {
        layDeck(room, arm);
    }
    // Flowers round a basin
    const auto addBed = [&room](float in, float height, const Finish& finish, bool blocks) {
        const Field& bed = BED_OF_FLOWERS;
        // The inset counts on both sides: 110 makes the bed of 2800 by 1800 one of 2580 by 1580.
        // MIDDLE.z serves as its middle because the bed reaches 900 to either side of it.
        room.props.push_back(block((bed.west + bed.east) / 2, MIDDLE.z, bed.east - bed.west - 2 * in,
                                   bed.north - bed.south - 2 * in, height, finish, {.blocks = blocks}));
    };
    // Four blocks stand inside each other, and each is higher than the one around it; a lower one
    // would disappear inside its neighbor. What shows of them are rings: a rim of 110, flowers 310
    // wide, a basin's rim of 80, then water. The outermost stops her, so the inner ones needn't.
    addBed(0, 260, MARBLE, true);
    addBed(110, 310, BLOSSOM, false);
    addBed(420, 335, MARBLE, false);
    addBed(500, 341,
           {.pattern = Pattern::WATER,
            .color = color(70, 150, 160),
            .other = color(130, 190, 190),
            .gloss = 0.5f},
           false);
    _addHouse(room, {-2050, 430, NORTH_ARM.north + 40, 15700}, true);
    // The roof juts out 160 from the house, so its south edge is at 13340 - 160 = 13180, just
    // where this box begins. A house that is moved or widened needs its box changed as well.
    keepStill(room, VIEW_NORTH, {-2300, 680, NORTH_ARM.north - 120, 15900}, BED, 8000);
    _addHouse(room, {-1970, 510, 1600, SOUTH_ARM.south - 40}, false);
    keepStill(room, VIEW_SOUTH, {-2250, 800, 1400, SOUTH_ARM.south + 120}, BED, 8000);
    const auto& [west, east, south, north] = PLATFORM;
    _hideSwimmers(room, VIEW_NORTH, {west, east, BED_OF_FLOWERS.north, north});
    _hideSwimmers(room, VIEW_NORTH, NORTH_ARM);
    for (const View view : {VIEW_EAST, VIEW_EAST_WITH_CAUSEWAY}) {
        // Two fields make an L round the flowers: the strip east of x = 900 over the platform's
        // whole length, and the piece south of the bed. They meet at x = 900 and don't overlap.
        _hideSwimmers(room, view, {BED_OF_FLOWERS.east + 300, east, south, north});
        _hideSwimmers(room, view, {west, BED_OF_FLOWERS.east + 300, south, BED_OF_FLOWERS.south});
        _hideSwimmers(room, view, SOUTH_ARM);
        _hideSwimmers(room, view, EAST_ARM);
    }
    _hideSwimmers(room, VIEW_SOUTH, {west, east, south, BED_OF_FLOWERS.south});
    _hideSwimmers(room, VIEW_SOUTH, SOUTH_ARM);
    _calmWater(room);
    _addTemple(room, {-12600, 11300});
    // The sign, on a post beside the arm's end
    const Field post = {EAST_ARM.east - 130, EAST_ARM.east, 6420, 6550};
    put(room, post, 0, 1500, MARBLE);
    room.props.push_back(globe(post.east - 65, 6485, 150, SIGN, {.above = 1640, .blocks = false}));
    for (const View view : {VIEW_EAST, VIEW_EAST_WITH_CAUSEWAY}) {
        // The globe is wider than its post by 85 on each side and reaches up to 1640 + 150 = 1790.
        // The box leaves 90 and ends at 1800, so the whole sign fits in.
        keepStill(room, view, {post.west - 90, post.east + 90, 6330, 6640}, 0, 1800);
    }
    // The causeway: its stones lie on the bed at first.
    for (s32 stone = 0; stone != 9; stone++) {
        // Stones of 1040 follow each other every 1200, which leaves gaps of 160. The first begins
        // at 4750, the last ends at 15390, still inside the lake. Odd ones are shifted 120 north
        // and even ones 90 south, so the row isn't quite straight.
        const float x = EAST_ARM.east + 120 + 1200 * static_cast<float>(stone);
        const float aside = stone % 2 ? 120.0f : -90.0f;
        room.props.push_back(block(x + 520, 7770 + aside, 1040, 2700, 300, PAVING,
                                   {.above = BED, .blocks = false, .states = SUNKEN}));
        // Sunken, a stone is a slab of 300 on the bed; risen, it fills the whole depth and its top
        // is level with the deck. Both stand in the plan, and the state picks one.
        room.props.push_back(block(x + 520, 7770 + aside, 1040, 2700, -BED, PAVING,
                                   {.above = BED, .blocks = false, .states = RISEN}));
    }
    // One unseen block covers for all nine stones. It reaches from 4700 to 15700 in x and from
    // 6220 to 9320 in z, while the stones, with their shifts, stay within 4750 to 15390 and 6330
    // to 9240.
    room.props.push_back(block(10200, 7770, 11000, 3100, 2600, {},
                               {.above = BED,
                                .blocks = false,
                                .isSeen = false,
                                .coverIn = VIEW_EAST_WITH_CAUSEWAY,
                                .states = RISEN}));
    sinkRuin(room, {-2300, 15200}, 3600);
    sinkRuin(room, {7600, 11600}, 1200);
    sinkBoat(room, {-4200, 4700}, 500);
    sinkBoat(room, {-7600, 7000}, 2700);
    // The lilies need open water: all four patches lie beside the arms, outside the outline.
    // Whoever widens an arm must move them.
    growLilies(room, {-3600, -2500, 11500, 13000}, 12);
    growLilies(room, {900, 2300, 11200, 13000}, 14);
    growLilies(room, {1300, 2500, 2700, 4200}, 12);
    growLilies(room, {2900, 4300, 4900, 6000}, 10);
}

void _addViews(RoomPlan& room) {
    // Each begins with the water where the game begins to bend it.
    constexpr Point EAST_FROM = {-2250, -2496, 7700}, EAST_AT = {5282, 395, 8227};
    // The two eastward views share camera and zoom, so they differ by the causeway alone, and one
    // can stand in for the other. The lake and the shore have no boundary that leads to them; the
    // caption of the stairs asks for them by number.
    room.views = {
        {.number = VIEW_EAST_WITH_CAUSEWAY, .from = EAST_FROM, .at = EAST_AT, .zoom = 220, .state = 2},
        {.number = VIEW_NORTH, .from = {-717, -3880, 5486}, .at = {-717, -441, 12709}, .zoom = 298},
        {.number = VIEW_EAST, .from = EAST_FROM, .at = EAST_AT, .zoom = 220},
        {.number = VIEW_SOUTH, .from = {-1088, -2496, 10147}, .at = {-1088, 147, 2597}, .zoom = 259},
        {.number = VIEW_LAKE, .from = {-5600, -1500, 8500}, .at = {-13286, 719, 8500}, .zoom = 230},
        {.number = VIEW_SHORE, .from = {-5600, -1807, 8500}, .at = {-11828, 2173, 11558}, .zoom = 160},
    };
    // The place in the list, counted from 1, is the view asked for, and the value is the view
    // shown. Place 3, VIEW_EAST, gives 1, the view with the causeway; the others give themselves.
    // The first map is empty and changes nothing.
    room.viewMaps = {{}, {1, 2, VIEW_EAST_WITH_CAUSEWAY, 4, 5, 6, 7}};
    // Left and right are meant as seen from the first point toward the second. Each line runs from
    // the flower bed to the platform's edge and so closes the strip beside the bed: nobody gets
    // from one view's ground to another's without crossing it.
    room.boundaries = {
        {.from = {BED_OF_FLOWERS.east, MIDDLE.z + 440},
         .to = {PLATFORM.east, MIDDLE.z + 1345},
         .left = VIEW_NORTH,
         .right = VIEW_EAST},
        {.from = {BED_OF_FLOWERS.east, BED_OF_FLOWERS.south},
         .to = {SOUTH_ARM.east + 20, PLATFORM.south},
         .left = VIEW_EAST,
         .right = VIEW_SOUTH},
    };
}

void _addTexts(RoomPlan& room) {
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_LAKE, "It's quiet here. Only the water moves.\nThe water... and what is in it.");
    say(room, CAPTION_SIGN, "The altar's sign, and a way that ends.\nIts stones lie on the bottom.");
    say(room, CAPTION_BASIN, "Somebody still waters the flowers.");
    say(room, CAPTION_STAIRS,
        {kesraSays("They came from down there. Where there are\ntwo, there are more.", {.view = VIEW_LAKE}),
         kesraSays("And below there is only glass between us.", {.view = VIEW_SHORE})});
    say(room, CAPTION_LAKE_LATER, "Even the birds have gone.");
    // A full turn is 4096 with 0 in the north, so 3072 looks west over the lake, 1024 east and
    // 2048 south. The place is the middle of the field: 900 wide round -1750, it begins at the
    // deck's west edge, -2200.
    addLook(room, {-1750, 12000}, 900, 1500, CAPTION_LAKE, 3072, TO_ROOM);
    addLook(room, {4000, 7000}, 1000, 1300, CAPTION_SIGN, 1024).states = SUNKEN;
    addLook(room, {-900, BED_OF_FLOWERS.north + 350}, 1600, 700, CAPTION_BASIN, 2048);
}

RoomPlan _pavilion() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdancePavilion};
    // The corners run clockwise from the southwest, and the walls count along with them. The west
    // side is one straight wall, as both arms share the platform's edge there; the southern edges
    // of platform and east arm are one wall too.
    room.outline = {{SOUTH_ARM.west, SOUTH_ARM.south}, {NORTH_ARM.west, NORTH_ARM.north},
                    {NORTH_ARM.east, NORTH_ARM.north}, {NORTH_ARM.east, PLATFORM.north},
                    {PLATFORM.east, PLATFORM.north},   {PLATFORM.east, EAST_ARM.north},
                    {EAST_ARM.east, EAST_ARM.north},   {EAST_ARM.east, EAST_ARM.south},
                    {SOUTH_ARM.east, PLATFORM.south},  {SOUTH_ARM.east, SOUTH_ARM.south}};
    begin(room, "verdance_pavilion", "VerdancePavilion");
    pourLake(room, LAKE);
    _addStones(room);
    const auto addDoor = [&room](Wall wall, float at, u8 entry, u8 toArea, u8 toEntry, View view,
                                 const Finish& leaf, PlanStates states = 0) {
        room.doors.push_back({.wall = wall,
                              .at = at,
                              .entry = entry,
                              .toArea = toArea,
                              .toEntry = toEntry,
                              .view = view,
                              .width = 1400,
                              .leaf = leaf,
                              .frame = MARBLE,
                              .states = states});
    };
    // The distance counts from the wall's first corner, and each of the three doors stands in the
    // middle: 1390 is half the north arm's 2780, 1470 half the 2940 of the other two.
    addDoor(WALL_NORTH, 1390, 1, area::VerdanceSubmarineTunnel, 2, VIEW_NORTH, DOOR);
    addDoor(WALL_SOUTH, 1470, 2, area::VerdanceBridge, 1, VIEW_SOUTH, GATE);
    // The way to the island exists in the risen state alone. It stands at z = 9240 - 1470 = 7770,
    // the line along which the stones are laid.
    addDoor(WALL_EAST, 1470, 3, area::VerdanceIsland, 1, VIEW_EAST, GATE, RISEN);
    layKerbs(room);
    _addViews(room);
    _addTexts(room);
    room.rewards = {{.variant = 1, .items = {INVENTORY_ITEM_RECOVERY_2}},
                    {.variant = 3,
                     .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_556_RIFLE_ROUND},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1}};
    return room;
}
const RoomContent _gPavilion(_pavilion);

std::vector<SavedGame> _makeGames() {
    const SavedGame first = savedIslandFight(
        "lake", "the pavilion", placeIn(STAGE_VERDANCE, area::VerdancePavilion, {.view = VIEW_NORTH}),
        INVENTORY_ITEM_M4A1_RIFLE);
    // The second game is the first one with another state. Its variant has to be one that the
    // rewards know, and its room state of 2 is what raises the stones and opens the eastern door.
    // The flags are replaced as a whole, not added to.
    SavedGame causeway = first;
    causeway.name = "the pavilion: the causeway";
    causeway.location.variant = 3;
    causeway.location.roomState = 2;
    causeway.flags = {GAME_FLAG_ALTAR_FIRST_ORDER_SOLVED, GAME_FLAG_ALTAR_SWITCH_ON,
                      GAME_FLAG_PAVILION_TO_SUBMARINE_TUNNEL_SCENE};
    return {first, causeway};
}
const SavedGameContent _gGames(_makeGames);

/// Waves against the steps, and birds.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The change of speed goes over both splashes, so it stretches the pause of 1400 between them
    // as well.
    Sound waves = at(36, faster(0.8f, splash(900) + later(1400, splash(640))));
    waves.loops = true;
    // Calls begin at 0, 240, 1700 and 2700: a quick pair, then two single ones, before the loop
    // starts over.
    Sound birds = at(34, whistle(1900, 2300, 160) + later(240, whistle(2600, 2300, 200)) +
                             later(1700, whistle(2500, 2900, 90)) + later(2700, whistle(1700, 1800, 220)));
    birds.loops = true;
    return roomSounds(STAGE_VERDANCE, area::VerdancePavilion, {{5, waves}, {6, birds}});
});

} // namespace
