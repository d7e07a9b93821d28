// The first basement's storeroom: two aisles between rows of steel racks, which both ends join. Every third
// tube is dead. One of the lockers isn't empty.
#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b1_walkways/first_basement.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/shelter/shelter_areas.h"

namespace {

using namespace first_basement;

// The inner faces of the walls. The outline, the doors' distances, the racks along the walls and
// the pallet are all worked out from these four.
constexpr float WEST = -4000, EAST = 6500, SOUTH = -2650, NORTH = 2680;
constexpr float RACKS_WEST = -1500, RACKS_EAST = 4700, RACKS = 700; // half as deep as all in the middle
// Places along x, not distances along a wall; _storeroom converts them. Two doors share EAST_DOOR,
// one in the north wall and one in the south wall.
constexpr float WEST_DOOR = -3297, EAST_DOOR = 5773;
// In the order of the outline's sides in _storeroom: the first side runs from the south-west
// corner to the north-west one, and so on round. Turning the outline means turning these too.
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_EAST, WALL_SOUTH };
// View 1 has no name, since no boundary and no door leads to it. The named ones start at 2 and
// must match the numbers in _addViews.
enum View : u8 {
    VIEW_SOUTH_EAST = 2,
    VIEW_SOUTH_AISLE,
    VIEW_SOUTH_WEST,
    VIEW_NORTH_AISLE,
    VIEW_NORTH_EAST,
    VIEW_NORTH_WEST,
};
enum Thing : u8 { THING_MEDICINE = 48, THING_ROUNDS };
enum Caption : u8 {
    CAPTION_ARMORY = 1,
    CAPTION_TINS,
    CAPTION_LIST,
    CAPTION_LOCKER = 6,
    CAPTION_BLOCKED = 14,
};

// The pallet, the place to read its list and the hidden rounds all follow this one value.
constexpr float PALLET_Z = 640;
// The middle one of three lockers. Each is 460 deep, so 230 from the wall puts their backs right
// against it.
constexpr PlanPoint LOCKERS = {WEST + 230, 1000};

constexpr Finish FLOOR = {.pattern = Pattern::TILES,
                          .color = color(92, 94, 90),
                          .other = color(62, 64, 62),
                          .size = 1300,
                          .gloss = 0.2f};
constexpr Finish CARTON = {.color = color(142, 116, 82)};
constexpr Finish TINS = {
    .pattern = Pattern::CHEQUER, .color = color(150, 84, 54), .other = color(180, 168, 130), .size = 150};
constexpr Finish CANVAS = {.color = color(84, 92, 66)};
constexpr Finish DRUM = {.color = color(62, 84, 92), .gloss = 0.25f};
// For the tubes that no longer burn; _addTubes hangs them in the same way as the lit ones.
constexpr Finish DEAD_GLASS = {.color = color(96, 100, 98), .gloss = 0.3f};

/// With its front to the side of `front`: 1 is the north.
void _putUpRack(RoomPlan& room, float west, float east, float z, float front, u32 chance) {
    // The boards are 620 apart and 40 thick, which leaves 580 for the goods between them. The
    // tallest of the goods has 520.
    constexpr float DEEP = 520, HEIGHT = 2020, BAY = 1240, BOARDS[] = {140, 760, 1380};
    const float middle = (west + east) / 2;
    // One unseen block, as large as the whole rack, stands for its body. The boards, posts and
    // goods are added without the last argument that the lockers and the pallet pass as true.
    room.props.push_back(block(middle, z, east - west, DEEP, HEIGHT, {}, {.isSeen = false}));
    for (const float above : BOARDS) {
        addBox(room, {middle, z}, east - west, DEEP, above, 40, STEEL);
    }
    // A pair of posts for every bay, from -1500 to 4700 in five steps of 1240, so six pairs. The
    // extra 1 keeps the last pair from getting lost to rounding.
    for (float x = west; x <= east + 1; x += BAY) {
        // Posts are 40 deep, so 20 inwards brings them level with the edge of the boards.
        addBox(room, {x, z - DEEP / 2 + 20}, 60, 40, 0, HEIGHT, YELLOW);
        addBox(room, {x, z + DEEP / 2 - 20}, 60, 40, 0, HEIGHT, YELLOW);
    }
    // What lies there, a bay after the other. Some of it is gone.
    constexpr struct {
        // Null means an empty place. Two of the eleven entries have it, and the loop below must
        // test for it before it uses the finish.
        const Finish* finish;
        float width, height;
    } GOODS[] = {{&CARTON, 860, 460}, {&SUPPLY_CRATE, 700, 430}, {&TINS, 940, 300},  {&CARTON, 520, 360},
                 {&CANVAS, 900, 320}, {&SUPPLY_CRATE, 960, 520}, {nullptr, 0, 0},    {&DRUM, 640, 480},
                 {&TINS, 600, 300},   {nullptr, 0, 0},           {&CARTON, 980, 250}};
    for (const float above : BOARDS) {
        // Starts in the middle of the first bay: -880, 360, 1600, 2840 and 4080. With three
        // boards, that makes 15 places for each rack.
        for (float x = west + BAY / 2; x < east; x += BAY) {
            // A plain number generator that wraps round in 32 bits. It starts from the caller's
            // number, so a rack gets the same goods every time the room is made.
            chance = chance * 1103515245 + 12345;
            // The upper half picks, since the lowest bits of such a generator repeat quickly.
            // Starting from 7, the first number is 3429651764; divided by 65536 that gives 52332,
            // and the rest by 11 is 5: the crate 960 wide.
            const auto& goods = GOODS[chance / 65536 % std::size(GOODS)];
            if (goods.finish) {
                // Seven other bits shift the goods by -64 to 63, so they don't stand in line. For
                // the first place of the rack with 7 that is 21. Even the widest goods, 490 to
                // each side, stay clear of the posts at 590.
                const float aside = static_cast<float>(chance >> 8 & 127) - 64;
                // The goods are 390 deep on a board of 520. Moved 30 to the front, they end 35
                // before its edge.
                addBox(room, {x + aside, z + 30 * front}, goods.width, DEEP - 130, above + 40, goods.height,
                       *goods.finish);
            }
        }
    }
}

void _furnish(RoomPlan& room) {
    // This has to be the same depth as in _putUpRack, as the places of the racks and the filling
    // between them are worked out from it.
    constexpr float DEEP = 520, EACH = DEEP / 2;
    // The two racks in the middle stand with their backs to each other, the two along the walls
    // face them. So each aisle has fronts on both sides and is about 1450 wide. The last number
    // differs from rack to rack, so that no two get their goods from the same start.
    _putUpRack(room, RACKS_WEST, RACKS_EAST, RACKS - EACH, 1, 7);
    _putUpRack(room, RACKS_WEST, RACKS_EAST, EACH - RACKS, -1, 21);
    _putUpRack(room, RACKS_WEST, RACKS_EAST, NORTH - EACH, -1, 5);
    _putUpRack(room, RACKS_WEST, RACKS_EAST, SOUTH + EACH, 1, 40);
    // Between the two in the middle nobody fits.
    addBox(room, {(RACKS_WEST + RACKS_EAST) / 2, 0}, RACKS_EAST - RACKS_WEST, 2 * RACKS - 2 * DEEP, 0, 1900,
           DARK_STEEL, true);
    // Small whole numbers are exact in a float, so the loop does end at 3.
    for (float locker = 0; locker != 3; locker++) {
        // The lockers stand at 530, 1000 and 1470. Each is 450 wide, which leaves a gap of 20.
        const float z = LOCKERS.z + (locker - 1) * 470;
        addBox(room, {LOCKERS.x, z}, 460, 450, 0, 1850, {.color = color(82, 100, 92), .gloss = 0.25f}, true);
        // The front of a locker is 230 from its middle. The handle and the slits sit at 232, so
        // that they stick out and can be seen.
        addBox(room, {LOCKERS.x + 232, z + 150}, 16, 36, 900, 150, STEEL);
        for (const float above : {1500.0f, 1570.0f, 1640.0f}) {
            addBox(room, {LOCKERS.x + 232, z}, 10, 260, above, 24, RUBBER);
        }
    }
    // A pallet that nobody has unpacked, and drums
    addBox(room, {EAST - 480, PALLET_Z}, 760, 900, 0, 130, SUPPLY_CRATE, true);
    // It lies on the pallet, from 130 upwards, and is a little smaller. The pallet below already
    // passes the last argument, so this one needn't.
    addBox(room, {EAST - 480, PALLET_Z}, 700, 820, 130, 400, CANVAS);
    for (const PlanPoint drum : {PlanPoint{WEST + 330, -150}, {WEST + 320, -760}}) {
        room.props.push_back(pillar(drum.x, drum.z, 280, 860, DRUM));
    }
}

void _addTubes(RoomPlan& room) {
    constexpr float ABOVE = 2290;
    // Four groups along each aisle. The tubes run from west to east and are 735 long.
    for (const float x : {-1130.0f, 370.0f, 1880.0f, 3350.0f}) {
        for (const float z : {1920.0f, 1300.0f, -1310.0f, -1930.0f}) {
            addTube(room, {x, z}, {x + 735, z}, ABOVE, WHITE_GLASS, TubeOn::CEILING);
        }
        // The dead row hangs between the two lit ones of its aisle, as 1610 does between 1300 and
        // 1920. That makes 8 dead tubes to 16 lit ones.
        for (const float z : {1610.0f, -1620.0f}) {
            addTube(room, {x, z}, {x + 735, z}, ABOVE, DEAD_GLASS, TubeOn::CEILING);
        }
    }
    // Over the two ends of the room the tubes lie crosswise, from south to north, and all of them
    // are lit.
    for (const float x : {-3130.0f, -2520.0f, 5390.0f, 6010.0f}) {
        addTube(room, {x, -340}, {x, 390}, ABOVE, WHITE_GLASS, TubeOn::CEILING);
    }
    // Three bulbs in a row, going east from the given place. They are told not to block, as they
    // are props like the drums but hang at 2160.
    const auto addBulbs = [&room](float x, float z) {
        for (const float aside : {0.0f, 280.0f, 570.0f}) {
            room.props.push_back(globe(x + aside, z, 50, WHITE_GLASS, {.above = 2160, .blocks = false}));
        }
    };
    // A row for each door: these start at 5490 and 5770 is the middle one, right by EAST_DOOR. The
    // western row does the same for WEST_DOOR, so a door that moves should take its bulbs along.
    addBulbs(5490, 2600);
    addBulbs(-3580, -2570);
    addBulbs(5490, -2570);

    constexpr u32 COLD = color(222, 230, 214);
    // Two lights for each aisle, a little stronger than the four at the ends of the room that
    // follow.
    for (const float z : {1600.0f, -1600.0f}) {
        addLight(room, {-300, z}, 2200, COLD, 0.8f, 800, 4000);
        addLight(room, {3400, z}, 2200, COLD, 0.8f, 800, 4000);
    }
    addLight(room, {-2900, 900}, 2200, COLD, 0.7f, 700, 3600);
    addLight(room, {-2900, -1400}, 2200, COLD, 0.7f, 700, 3600);
    addLight(room, {5700, 1100}, 2200, COLD, 0.7f, 700, 3600);
    addLight(room, {5700, -1100}, 2200, COLD, 0.7f, 700, 3600);
}

void _addViews(RoomPlan& room) {
    // Heights are negative above the floor, so a camera at -2400 hangs just under the ceiling at
    // 2700. The order is free, the numbers aren't: doors, boundaries and the saved game name them.
    room.views = {
        {.number = 1, .from = {6250, -2400, 2450}, .at = {0, -400, -600}, .zoom = 180},
        {.number = VIEW_SOUTH_EAST, .from = {6520, -2240, 1960}, .at = {4210, -650, -1410}, .zoom = 192},
        {.number = VIEW_SOUTH_AISLE, .from = {-3800, -2350, -1500}, .at = {1500, -600, -1400}, .zoom = 260},
        {.number = VIEW_SOUTH_WEST, .from = {-2950, -2330, 1930}, .at = {-2090, -640, -80}, .zoom = 192},
        {.number = VIEW_NORTH_AISLE, .from = {6520, -2070, 1330}, .at = {1710, 270, 2390}, .zoom = 190},
        {.number = VIEW_NORTH_EAST, .from = {6980, -1470, -680}, .at = {4200, -680, 1320}, .zoom = 172},
        {.number = VIEW_NORTH_WEST, .from = {-3520, -2280, -2340}, .at = {-1720, -1260, 1380}, .zoom = 193},
    };
    // Left and right are meant as one walks from `from` to `to`: going east along z = 0, the north
    // is on the left. Two lines part the ends of the room into north and south, and four close off
    // the aisles. The racks in the middle fill the rest, so no line is needed there.
    room.boundaries = {
        {.from = {WEST, 0}, .to = {RACKS_WEST, 0}, .left = VIEW_NORTH_WEST, .right = VIEW_SOUTH_WEST},
        {.from = {RACKS_EAST, 0}, .to = {EAST, 0}, .left = VIEW_NORTH_EAST, .right = VIEW_SOUTH_EAST},
        {.from = {RACKS_WEST, SOUTH},
         .to = {RACKS_WEST, -RACKS},
         .left = VIEW_SOUTH_WEST,
         .right = VIEW_SOUTH_AISLE},
        {.from = {RACKS_EAST, SOUTH},
         .to = {RACKS_EAST, -RACKS},
         .left = VIEW_SOUTH_AISLE,
         .right = VIEW_SOUTH_EAST},
        {.from = {RACKS_WEST, RACKS},
         .to = {RACKS_WEST, NORTH},
         .left = VIEW_NORTH_WEST,
         .right = VIEW_NORTH_AISLE},
        {.from = {RACKS_EAST - 200, RACKS},
         .to = {RACKS_EAST - 200, NORTH},
         .left = VIEW_NORTH_AISLE,
         .right = VIEW_NORTH_EAST},
    };
    // A single line through the middle racks, nearly as high as they are, stands for both of them.
    room.occluders = {{.from = {RACKS_WEST, 0}, .to = {RACKS_EAST, 0}, .height = 2000}};
}

void _addTexts(RoomPlan& room) {
    // The same number as the rolling tin in _gSounds below. Change both together.
    constexpr u8 CUE_ROLLS = 8;
    say(room, CAPTION_ARMORY, "\"Armory\". Bolted, and the bolt is on the other\nside.");
    say(room, CAPTION_TINS,
        {kesraSays("Tins without a word on them. One rolls\naway.", {.cue = CUE_ROLLS}),
         kesraSays("I wasn't hungry anyway.")});
    say(room, CAPTION_LIST,
        {kesraSays(
             "A list of what came in. Blankets for two\nhundred, food for two hundred, cages for forty."),
         kesraSays("Below, in red: don't shoot the green ones,\nburn them.")});
    say(room, CAPTION_LOCKER, "Locked. There is nothing in it. I hope.");
    say(room, CAPTION_BLOCKED, "Blocked from the other side. The pods are left.");
    // The places are where she stands, not where the thing is: 700 in front of the lockers, facing
    // west to them. The same goes for the tins, read from the south aisle, and for the list, read
    // from north of the pallet.
    addLook(room, {LOCKERS.x + 700, LOCKERS.z}, 900, 1100, CAPTION_LOCKER, FACING_WEST);
    addLook(room, {2500, -1750}, 1100, 700, CAPTION_TINS, FACING_SOUTH);
    addLook(room, {EAST - 600, PALLET_Z + 780}, 800, 500, CAPTION_LIST, FACING_SOUTH);
}

RoomPlan _storeroom() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB1Storeroom};
    // Round from the south-west corner by way of the north-west. Wall numbers and the doors'
    // distances both rest on this order.
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = 2700;
    room.floor = FLOOR;
    room.walls = CONCRETE;
    room.ceiling = CEILING;
    room.ambient = {0.05f, 0.052f, 0.05f};
    // A door's distance is counted from the corner where its wall begins. The south wall begins in
    // the east, so the west door is at 6500 + 3297 = 9797 and the armory's at 6500 - 5773 = 727.
    // The north wall begins in the west: 5773 + 4000 = 9773.
    room.doors = {
        steelDoor(room, {.wall = WALL_SOUTH,
                         .at = EAST - WEST_DOOR,
                         .entry = 1,
                         .toArea = area::ShelterB1SouthMaintenanceWalkway,
                         .toEntry = 2,
                         .view = VIEW_SOUTH_WEST}),
        steelDoor(room, {.wall = WALL_NORTH,
                         .at = EAST_DOOR - WEST,
                         .entry = 2,
                         .toArea = area::ShelterB1NorthMaintenanceWalkway,
                         .toEntry = 1,
                         .view = VIEW_NORTH_EAST}),
        steelDoor(room, {.wall = WALL_SOUTH,
                         .at = EAST - EAST_DOOR,
                         .entry = 3,
                         .toArea = area::ShelterB1Armory,
                         .toEntry = 1,
                         .view = VIEW_SOUTH_EAST}),
    };
    _furnish(room);
    _addTubes(room);
    _addViews(room);
    _addTexts(room);
    // Both things lie where she can get at them. The bandages are 60 before the front of the
    // northern rack, and the rounds at x = 5550 are 90 before the pallet, which begins at 5640.
    addThings(room, {{.number = THING_MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_2,
                      .at = {600, 2100},
                      .text = "Bandages, behind the blankets.",
                      .reach = 560},
                     {.number = THING_ROUNDS,
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = {EAST - 950, PALLET_Z - 200},
                      .text = "Rounds under the canvas, well hidden. Not\nwell enough.",
                      .reach = 480}});
    room.rewards = {
        {.variant = 1, .items = {INVENTORY_ITEM_PENICILLIN}, .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 2, .items = {INVENTORY_ITEM_RECOVERY_2}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        {.variant = 3,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        richReward(11)};
    return room;
}
const RoomContent _gStoreroom(_storeroom);

std::vector<SavedGame> _makeGames() {
    // The game starts in the view of the west door's side, with the chapter given as a flag with a
    // value and the elevator hall's flag by its name alone.
    return {{.card = "corridors",
             .name = "the first basement's storeroom",
             .location = placeIn(STAGE_SHELTER, area::ShelterB1Storeroom, {.view = VIEW_SOUTH_WEST}),
             .weapon = INVENTORY_ITEM_M4A1_RIFLE,
             .items = {INVENTORY_ITEM_RECOVERY_2},
             .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER}, GAME_FLAG_B1_ELEVATOR_HALL_SEEN}}};
}
const SavedGameContent _gGames(_makeGames);

/// The doors; a tin rolls away; something knocks in the locker.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // Number 8 is a knock and then six short clangs, 130 apart, the first at 180 and the last at
    // 830. Number 9 waits until 500 for the first of its two knocks; the second follows at 760.
    return roomSounds(STAGE_SHELTER, area::ShelterB1Storeroom,
                      {{DOOR_OPENS, steelDoorOpens()},
                       {DOOR_SHUTS, steelDoorCloses()},
                       {DOOR_LOCKED, clang(130, 420)},
                       {8, clack(900) + later(180, repeated(6, 130, clang(620, 90)))},
                       {9, later(500, clang(210, 300)) + later(760, clang(190, 360))}});
});

} // namespace
