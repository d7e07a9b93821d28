// The mine's entrance: a long gallery behind the mesa's door, through which the car's headlights still shine
// in. In the west the way goes on into the tunnel, in the south to the forked one.
#include "discmake/content/rooms/kit/looks/mine_timbers.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "stages/shelter/shelter_areas.h"

namespace {

// Builds the plan of a long gallery with a short spur to the south, and the sounds that go with
// it. _entrance gives the outline and height, then passes one RoomPlan through the shared mine
// helpers, which also add the three ways out, and through _furnish and _addViews; light, texts,
// looks and rewards complete it. The spur's x range serves the outline, a timber, a view boundary
// and a way out alike. Doors count along their walls, so the order of the outline's corners
// decides where they end up.
constexpr float WEST = -40, EAST = 18000, SOUTH = 400, NORTH = 3900;
constexpr float FORK_WEST = 2150, FORK_EAST = 3600, FORK_END = -1000;
// The spur's corners follow the south-east one in the outline, so its end wall, from {FORK_EAST,
// FORK_END} to {FORK_WEST, FORK_END}, is number 5. The walls of the gallery before it keep 0 to 3.
enum Wall : u32 { WALL_OF_TUNNEL, WALL_OF_MESA = 2, WALL_OF_FORK = 5 };
constexpr s16 SURFACE_GROUND = 2;
enum Caption : u8 { CAPTION_TAGS = 1, CAPTION_CART, CAPTION_DOOR, CAPTIONS };

constexpr Finish DUSK = {
    .pattern = Pattern::PAINTING, .color = color(58, 38, 32), .other = color(120, 78, 66)};
constexpr Finish TAG = {.color = color(176, 140, 72), .gloss = 0.4f};
constexpr PlanPoint TAGS = {6496, NORTH}, CART = {10300, 3250};

void _furnish(RoomPlan& room) {
    for (const float x : {1400.0f, 4600.0f, 6970.0f, 9500.0f, 12330.0f, 15330.0f, 17300.0f}) {
        mine::putUpTimber(room, {x, SOUTH}, {x, NORTH});
    }
    mine::putUpTimber(room, {FORK_WEST, SOUTH - 100}, {FORK_EAST, SOUTH - 100});
    mine::layRails(room, {WEST + 60, 2350}, {EAST - 100, 2350});
    // A board with the miners' tags: who is below has taken his
    addBox(room, {TAGS.x, TAGS.z - 40}, 1500, 60, 850, 900, mine::TIMBER);
    for (s32 tag = 0; tag != 15; tag++) {
        // Leaves out tags 1, 5, 9 and 13, the four that the caption calls missing, so eleven of
        // fifteen hang. The test and the caption have to change together.
        if (tag % 4 != 1) {
            // Five columns in three rows: tag 14 is in column 4 and row 2, so it hangs 560 right
            // of the middle at height 1500 - 520 = 980. The division by 5 is done in whole numbers
            // before the cast, which keeps a row level.
            addBox(room, {TAGS.x - 560 + 280 * static_cast<float>(tag % 5), TAGS.z - 80}, 90, 20,
                   1500 - 260 * static_cast<float>(tag / 5), 120, TAG);
        }
    }
    // A cart beside the rails
    addBox(room, {CART.x, CART.z}, 1300, 760, 160, 620, mine::IRON, true);
    // Lies on top of the body, at 160 + 620 = 780, and leaves a rim of 60 on all sides, so the
    // thin plate passes for the cart's open inside.
    addBox(room, {CART.x, CART.z}, 1180, 640, 780, 12, mine::HOLE);
    for (const float side : {-420.0f, 420.0f}) {
        addBox(room, {CART.x + side, CART.z - 380}, 260, 50, 20, 260, mine::IRON);
    }
}

void _addViews(RoomPlan& room) {
    room.views = {
        {.number = 1, .from = {17500, -2300, 3600}, .at = {9000, -400, 1700}, .zoom = 230},
        {.number = 2, .from = {10800, -2250, 1200}, .at = {17200, -500, 2400}, .zoom = 232},
        {.number = 3, .from = {15600, -2250, 3550}, .at = {9500, -500, 1700}, .zoom = 240},
        {.number = 4, .from = {7600, -2250, 650}, .at = {1500, -500, 2100}, .zoom = 230},
        {.number = 5, .from = {10400, -2200, 650}, .at = {5400, -250, 2450}, .zoom = 220},
        {.number = 6, .from = {2900, -2250, 3500}, .at = {2870, -500, -700}, .zoom = 230},
    };
    const struct {
        float x;
        u8 west, east;
    } changes[] = {{13300, 3, 2}, {8300, 5, 3}, {4600, 4, 5}};
    // The numbers don't follow the way: going west she passes views 2, 3, 5 and 4, with changes at
    // x 13300, 8300 and 4600.
    for (const auto& [x, west, east] : changes) {
        room.boundaries.push_back({.from = {x, SOUTH}, .to = {x, NORTH}, .left = west, .right = east});
    }
    // This line runs east, so its left is the gallery, where view 4 holds at that x, and its right
    // is the spur. It lies 100 inside the gallery, so view 6 takes over just before she turns the
    // corner.
    room.boundaries.push_back(
        {.from = {FORK_WEST, SOUTH + 100}, .to = {FORK_EAST, SOUTH + 100}, .left = 4, .right = 6});
}

RoomPlan _entrance() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::MineTunnelEntrance};
    room.outline = {{WEST, SOUTH},      {WEST, NORTH},         {EAST, NORTH},         {EAST, SOUTH},
                    {FORK_EAST, SOUTH}, {FORK_EAST, FORK_END}, {FORK_WEST, FORK_END}, {FORK_WEST, SOUTH}};
    room.height = 2600;
    room.isClimbed = true; // zebra stalkers come here later
    room.floorSurface = SURFACE_GROUND;
    room.footsteps = {{"FootstepSounds", {0x1000001D, 0x1000001F, 0x1000001D}}};
    mine::digTunnel(room);
    mine::leadOut(room,
                  {.wall = WALL_OF_MESA,
                   .at = NORTH - 1750,
                   .entry = 1,
                   .toArea = area::MineMesa,
                   .toEntry = 2,
                   .view = 2,
                   .width = 2300,
                   .height = 2250},
                  DUSK);
    // The end wall runs west from FORK_EAST, so 3600 - 2873 = 727 puts the way at x 2873. Its
    // width of 1150 has to fit into the spur, which is 1450 wide.
    mine::leadOut(room, {.wall = WALL_OF_FORK,
                         .at = FORK_EAST - 2873,
                         .entry = 2,
                         .toArea = area::MineForkedTunnel,
                         .toEntry = 1,
                         .view = 6,
                         .width = 1150,
                         .height = 2250});
    mine::leadOut(room, {.wall = WALL_OF_TUNNEL,
                         .at = 1571 - SOUTH,
                         .entry = 3,
                         .toArea = area::MineTunnel,
                         .toEntry = 1,
                         .view = 4});
    _furnish(room);
    mine::hangLantern(room, {15330, 3770}, 1920);
    mine::hangLantern(room, {6970, 3440}, 1770);
    mine::hangLantern(room, {200, 2090}, 1960);
    mine::hangLantern(room, {12330, 530}, 1830);
    mine::hangLantern(room, {2250, -840}, 1500, 3600);
    // The car's headlights, from outside
    addLight(room, {17300, 2000}, 900, color(255, 240, 214), 0.9f, 900, 5200);
    _addViews(room);
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_TAGS, "Brass tags, one for each miner. Four are\nmissing. They never came up.");
    say(room, CAPTION_CART, "Its wheels have been greased. Not for ore,\nit smells of soap.");
    say(room, CAPTION_DOOR, "Darro's headlights reach as far as this.\nFrom here on it is lanterns.");
    addLook(room, {TAGS.x, 3500}, 1700, 800, CAPTION_TAGS, 0);
    // The field reaches to z 3100, past the cart's front at 2870, so it still holds when she
    // stands right against the cart.
    addLook(room, {CART.x, 2650}, 1700, 900, CAPTION_CART, 0);
    addLook(room, {16700, 3300}, 1500, 1000, CAPTION_DOOR);
    room.rewards = {
        {.variant = 1,
         .items = {INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_9MM_PB},
         .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 2, .items = {INVENTORY_ITEM_BUCKSHOT}, .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 3,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        {.variant = 4, .items = {INVENTORY_ITEM_RECOVERY_1}},
        {.variant = 11, .items = {INVENTORY_ITEM_556_RIFLE_ROUND}}};
    return room;
}
const RoomContent _gEntrance(_entrance);

/// The old door; steps on gravel, to the shaft and back; the draught of the tunnel.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    return roomSounds(STAGE_SHELTER, area::MineTunnelEntrance,
                      {{1, growl(190, 420) + later(250, clack(380))},
                       {2, thud(95, 260) + later(120, clack(300))},
                       {3, repeated(3, 260, thud(90, 70))},
                       {4, repeated(3, 240, thud(100, 70))},
                       {5, repeated(3, 260, thud(80, 80)) + whoosh(220, 140, 700)},
                       {6, repeated(3, 240, thud(80, 80))}});
});

} // namespace
