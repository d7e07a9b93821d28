// The kitchen behind the saloon, by day and by night: a way past stoves to the water tower. The game has its
// lamps.
#include "rooms/saltreach_kitchen/kitchen.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>

namespace {

// Plan positions count x eastward and z northward. Heights given to boxes, panels and lights grow
// upward from the floor, while the y of a view or a lamp's point grows downward, so a camera at y
// -2700 hangs 200 below CEILING.
constexpr float WEST = -1560, EAST = 1900, SOUTH = -2300, NORTH = 3060, CEILING = 2900;
constexpr float TOWER_Z = 2220;
// The order follows the corners of room.outline in _room: wall 0 runs from the first corner to the
// second, and so on. Changing the order of the corners moves the doors and panels to other walls.
enum Wall : u32 { WALL_OF_TOWER, WALL_NORTH, WALL_EAST, WALL_OF_SALOON };
enum Caption : u8 { CAPTION_STOVE = 1, CAPTION_FRIDGE, CAPTION_BOLT, CAPTION_BOARD, CAPTIONS };

constexpr Finish TILES = {.pattern = Pattern::TILES,
                          .color = color(196, 190, 170),
                          .other = color(120, 110, 92),
                          .size = 240,
                          .gloss = 0.2f};
constexpr Finish CHEQUER = {.pattern = Pattern::CHEQUER,
                            .color = color(176, 162, 136),
                            .other = color(96, 52, 42),
                            .size = 420,
                            .gloss = 0.18f};
constexpr Finish PLASTER = {.color = color(170, 152, 120)};
constexpr Finish CREAM = {.color = color(188, 176, 148)};
constexpr Finish STEEL = {.color = color(150, 154, 154), .gloss = 0.4f};
constexpr Finish IRON = {.color = color(44, 42, 42), .gloss = 0.2f};
constexpr Finish COPPER = {.color = color(170, 92, 52), .gloss = 0.4f};
constexpr Finish WOOD = {
    .pattern = Pattern::PLANKS, .color = color(146, 106, 68), .other = color(92, 62, 40), .size = 160};
constexpr Finish WHITE_PAINT = {.color = color(206, 206, 194), .gloss = 0.25f};
constexpr Finish RED_PAINT = {.color = color(150, 46, 34), .gloss = 0.15f};
constexpr Finish GREEN_PAINT = {.color = color(94, 120, 62)};
constexpr Finish LAMP = {.pattern = Pattern::GLOW, .color = color(236, 232, 206)};
constexpr Finish CHALK = {
    .pattern = Pattern::PLANKS, .color = color(176, 178, 168), .other = color(40, 52, 48), .size = 90};
constexpr Finish BOLTED = {.pattern = Pattern::PANELS,
                           .color = color(110, 112, 108),
                           .other = color(70, 70, 68),
                           .size = 525,
                           .gloss = 0.2f};

class Kitchen {
public:
    explicit Kitchen(RoomPlan& room) : mRoom(room) {}

    void build() {
        addLamps();
        addStoves();
        addTable();
        addFridge();
        addHatch();
    }

private:
    // The height above is that of the pot's underside, so it has to equal the top of whatever
    // carries it: 910 on the stoves, 880 on the table, 960 on the counter. Pots never block her.
    void addPot(PlanPoint at, float radius, float above, float height, const Finish& finish) {
        mRoom.props.push_back(pillar(at.x, at.z, radius, height, finish, {.above = above, .blocks = false}));
    }

    void addLamps() {
        constexpr float THICK = 56;
        // Two neighbouring points are the ends of one tube, so the table must hold an even number
        // of them; with an odd one the last step would read past its end.
        for (size_t i = 0; i != std::size(kitchen::LAMPS); i += 2) {
            const SVECTOR &from = kitchen::LAMPS[i], &to = kitchen::LAMPS[i + 1];
            const PlanPoint at = {static_cast<float>(from.vx + to.vx) / 2,
                                  static_cast<float>(from.vz + to.vz) / 2};
            // A tube lies along one axis, where the ends differ; across it the difference is 0 and
            // THICK alone remains. Ends 1200 apart in z give a box 56 wide and 1256 deep.
            const float width = static_cast<float>(std::abs(from.vx - to.vx)) + THICK,
                        depth = static_cast<float>(std::abs(from.vz - to.vz)) + THICK;
            // The sign turns the downward y into a height, and half of THICK centres the box on
            // it: y -2650 gives a tube from 2622 to 2678.
            addBox(mRoom, at, width, depth, static_cast<float>(-from.vy) - THICK / 2, THICK, LAMP);
        }
        // 2825 and 75 make 2900, so this housing closes flush with CEILING.
        addBox(mRoom, {0, 0}, 340, 900, 2825, 75, STEEL);
    }

    /// Along the east, below a hood, with what nobody has finished.
    void addStoves() {
        // The middle of the stoves, at x 1520. With a width of 700 they reach from 1170 to 1870,
        // which leaves 30 to the east wall; the other parts are placed relative to it.
        constexpr float X = EAST - 380;
        addBox(mRoom, {X, -600}, 700, 2300, 0, 860, STEEL, true);
        // The plate overhangs the stoves by 10 on each side and ends at 910, the height at which
        // the three pots below stand.
        addBox(mRoom, {X, -600}, 720, 2320, 860, 50, IRON);
        addBox(mRoom, {X + 60, -600}, 620, 2300, 2000, 380, STEEL);
        // The flue begins where the hood ends, at 2380, and its 520 take it to CEILING.
        addBox(mRoom, {X + 150, -600}, 380, 1300, 2380, 520, STEEL);
        addPot({X - 40, -1300}, 190, 910, 250, COPPER);
        addPot({X + 60, -700}, 230, 910, 320, STEEL);
        addPot({X - 60, -100}, 170, 910, 60, IRON);
        // Pots on hooks, along a rail below the hood
        constexpr float RAIL = 1930;
        addBox(mRoom, {X - 180, -650}, 22, 2100, RAIL, 22, STEEL);
        // The two hangers rise from 1930 to 2010, 10 into the hood, so that no gap shows between
        // rail and hood.
        for (const float z : {-1660.0f, 360.0f}) {
            addBox(mRoom, {X - 180, z}, 22, 22, RAIL, 80, STEEL);
        }
        // The pots hang 420 apart, from z -1500 to 180. The widest has a radius of 128, so
        // neighbours keep clear of each other.
        for (s32 i = 0; i != 5; i++) {
            const PlanPoint at = {X - 180, -1500 + 420 * static_cast<float>(i)};
            // Their rims share one height, 1800, and the depth varies below it. For i = 2 the pot
            // is 160 high, has a radius of 128 and starts at 1640.
            const float high = 110 + 25 * static_cast<float>(i % 3), lid = RAIL - 130;
            addPot(at, 100 + 14 * static_cast<float>(i % 3), lid - high, high, i % 2 ? COPPER : IRON);
            addBox(mRoom, at, 14, 150, lid + 40, 14, STEEL); // its handle, a bow
            for (const float side : {-68.0f, 68.0f}) {
                addBox(mRoom, {at.x, at.z + side}, 14, 14, lid, 50, STEEL);
            }
            // The hook fills what is left between bow and rail: from 1850 it rises 1930 - 1800 -
            // 40 = 90 and ends at 1940, 10 inside the rail.
            addBox(mRoom, at, 10, 10, lid + 50, RAIL - lid - 40, STEEL);
        }
        // Oven doors. Their middle lies at x 1168 and the front of the stoves at 1170, so they
        // stand out by 9 instead of sharing a plane with it.
        for (const float z : {-1250.0f, 0.0f}) {
            addBox(mRoom, {X - 352, z}, 14, 760, 180, 480, IRON);
        }
    }

    /// In the middle one walks round it.
    void addTable() {
        // The legs, the lower board and what lies on the table are offsets from this point, so the
        // table can be moved here as a whole. The look areas don't follow it.
        constexpr PlanPoint AT = {-860, -650};
        addBox(mRoom, AT, 760, 1600, 800, 80, WOOD);
        for (const float x : {-320.0f, 320.0f}) {
            for (const float z : {-720.0f, 720.0f}) {
                // With offsets of 320 and 720 and a thickness of 80, the legs stay 20 and 40
                // inside the edges of the top, and end at its underside, 800.
                addBox(mRoom, {AT.x + x, AT.z + z}, 80, 80, 0, 800, WOOD);
            }
        }
        addBox(mRoom, AT, 760, 1600, 0, 60, WOOD, true);
        // The board lies on the top at 880 and is 30 thick. The knife and the small green pot
        // therefore start at 910, the other two pots at 880.
        addBox(mRoom, {AT.x, AT.z - 350}, 420, 320, 880, 30, WHITE_PAINT);
        addBox(mRoom, {AT.x + 40, AT.z - 330}, 150, 40, 910, 16, STEEL);
        addPot({AT.x - 80, AT.z - 420}, 55, 910, 50, GREEN_PAINT);
        addPot({AT.x + 100, AT.z + 260}, 120, 880, 150, RED_PAINT);
        addPot({AT.x - 170, AT.z + 480}, 60, 880, 260, GREEN_PAINT);
    }

    void addFridge() {
        addBox(mRoom, {EAST - 400, 1500}, 760, 1000, 0, 2000, WHITE_PAINT, true);
        // The seam between the two doors, at 1350. It stands out a little from the front at x
        // 1120; one handle begins above it, at 1420, and the other ends below it, at 1260.
        addBox(mRoom, {EAST - 784, 1500}, 12, 940, 1350, 10, IRON);
        addBox(mRoom, {EAST - 800, 1150}, 40, 50, 1420, 380, STEEL);
        addBox(mRoom, {EAST - 800, 1150}, 40, 50, 800, 460, STEEL);
    }

    /// What is served goes through a hatch, and what there is stands beside it.
    void addHatch() {
        // A place on a wall is the distance from the wall's first corner, here the western one: x
        // 0 becomes 1560. That puts the hatch over the middle of the counter, whose top at 960
        // stays below the hatch's 1000.
        mRoom.panels.push_back({.wall = WALL_NORTH,
                                .at = 0 - WEST,
                                .above = 1000,
                                .width = 1300,
                                .height = 760,
                                .finish = WOOD,
                                .frameFinish = STEEL});
        mRoom.panels.push_back({.wall = WALL_NORTH,
                                .at = 1250 - WEST,
                                .above = 1150,
                                .width = 700,
                                .height = 900,
                                .finish = CHALK,
                                .frameFinish = WOOD});
        addBox(mRoom, {0, NORTH - 190}, 1500, 360, 900, 60, STEEL);
        addBox(mRoom, {0, NORTH - 190}, 1400, 320, 0, 900, TILES, true);
        for (const float x : {-420.0f, -380.0f, 380.0f}) {
            addPot({x, NORTH - 200}, 110, 960, 40, WHITE_PAINT);
        }
    }

    RoomPlan& mRoom;
};

void _addTexts(RoomPlan& room) {
    // Captions count from 1, so five slots hold the four texts and slot 0 stays without one.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_STOVE, "Chili. Somebody has turned the gas off,\nand left the spoon in it.");
    say(room, CAPTION_FRIDGE, "Steaks, by the dozen. The one in front has\nteeth marks.");
    say(room, CAPTION_BOLT, "The bolt sticks. A push, and the tower's\ncourt lies before me.");
    say(room, CAPTION_BOARD, "\"Today: chili.\" It says so on every line.");
    // The spot ends at x 1150, just before the stoves' front at 1170. The last number goes with
    // the side on which the thing stands: 1024 for the east, 0 for the board in the north.
    addLook(room, {EAST - 1050, -600}, 600, 1800, CAPTION_STOVE, 1024);
    addLook(room, {EAST - 1100, 1500}, 600, 900, CAPTION_FRIDGE, 1024);
    addLook(room, {1250, NORTH - 600}, 700, 600, CAPTION_BOARD, 0);
}

// Day and night share the whole plan; the callers add the ambient light and the lamps' tint and
// power.
RoomPlan _room(u8 stage) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachGRKitchen};
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = CEILING;
    room.floor = CHEQUER;
    room.walls = PLASTER;
    room.wainscot = 1500;
    room.wainscotFinish = TILES;
    room.ceiling = CREAM;
    // The south wall runs from east to west, so its distances count from EAST: at 1700 the door
    // stands at x 200. Each door's view must be the one for its side of the boundary below, 3 in
    // the south and 2 in the north.
    room.doors = {{.wall = WALL_OF_SALOON,
                   .at = EAST - 200,
                   .entry = 1,
                   .toArea = area::SaltreachSaloonGR,
                   .toEntry = 2,
                   .view = 3,
                   .leaf = WOOD},
                  {.wall = WALL_OF_TOWER,
                   .at = TOWER_Z - SOUTH,
                   .entry = 2,
                   .toArea = area::SaltreachWaterTower,
                   .toEntry = 2,
                   .view = 2,
                   .leaf = BOLTED}};
    room.views = {
        {.number = 2, .from = {1020, -2700, -100}, .at = {-500, -500, 2150}, .zoom = 165},
        {.number = 3, .from = {-1350, -2700, 1450}, .at = {200, -300, -900}, .zoom = 160},
    };
    // Seen from west to east, the north lies on the left. There view 2 looks north; south of z 600
    // view 3 looks back south.
    room.boundaries = {{.from = {WEST, 600}, .to = {EAST, 600}, .left = 2, .right = 3}};
    Kitchen(room).build();
    _addTexts(room);
    return room;
}

/// So much as its tubes give.
void _addLight(RoomPlan& room, u32 tint, float power) {
    // Only the first entry names its type. The list takes its element type from that one, and the
    // plain braces after it are converted.
    for (const auto& [x, z, above] :
         {std::tuple{0.0f, 0.0f, 2650.0f}, {-1300.0f, 2220.0f, 2180.0f}, {0.0f, 2800.0f, 2160.0f}}) {
        addLight(room, {x, z}, above, tint, power, 900, 4600);
    }
}

RoomPlan _byDay() {
    RoomPlan room = _room(STAGE_SALTREACH);
    room.ambient = {0.12f, 0.115f, 0.1f};
    _addLight(room, color(255, 240, 206), 0.8f);
    return room;
}
const RoomContent _gByDay(_byDay);

RoomPlan _byNight() {
    RoomPlan room = _room(STAGE_SALTREACH_NIGHT);
    room.ambient = {0.045f, 0.048f, 0.06f};
    _addLight(room, color(255, 222, 170), 0.72f);
    return room;
}
const RoomContent _gByNight(_byNight);

SoundRows _makeSounds() {
    using namespace sounds;
    // The same two rows serve day and night. In both, the second part sets in after the first has
    // begun, by the number given to later.
    return {{1, click(800) + later(160, clack(420))}, {4, growl(180, 420) + later(260, clack(360))}};
}
const SoundBankContent _gSoundsByDay([] {
    return roomSounds(STAGE_SALTREACH, area::SaltreachGRKitchen, _makeSounds());
});
const SoundBankContent _gSoundsByNight([] {
    return roomSounds(STAGE_SALTREACH_NIGHT, area::SaltreachGRKitchen, _makeSounds());
});

std::vector<SavedGame> _makeGames() {
    return {{.card = "desert",
             .name = "the kitchen, from the water tower",
             .location = placeIn(STAGE_SALTREACH, area::SaltreachGRKitchen, {.view = 2, .warp = 2}),
             .items = {INVENTORY_COLLECTION_ID_SALOON_KEY},
             .flags = flagsAfter(flagsAfterTower(), {GAME_FLAG_MAIN_STREET_SCENE_SEEN,
                                                     GAME_FLAG_MOTEL_ROOM_6_UNLOCKED,
                                                     GAME_FLAG_DRIVEWAY_FACTORY_DOOR_LOCKED,
                                                     GAME_FLAG_KITCHEN_WATER_TOWER_DOOR_UNLOCKED,
                                                     {GAME_FLAG_WATER_TOWER_PROGRESS, 2},
                                                     {GAME_FLAG_WATER_TOWER_MECHANISM_STATE, 3}})}};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
