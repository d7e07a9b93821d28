// The general store, by day and by night. A row of shelves parts it: behind it are the hatch to the underpass
// and a switch, before it the counter, the shutters and the door to the gas station.
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/rooms/kit/looks/shop_shelves.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

// These numbers go out as parameter0 of the two strips that _byDay lays behind the shelves. The
// night plan lays no such strips.
enum Action : u8 { ACTION_NOISE = 1, ACTION_AMBUSH };
// Each value is a position in room.captions, which _addCaptions sizes to CAPTIONS, here 26. The
// skipped numbers stay as default entries. The pinned values keep their places when a caption is
// added in a gap.
enum Caption : u8 {
    CAPTION_TINS = 1,
    CAPTION_TILL,
    CAPTION_ICEBOX,
    CAPTION_SWITCH = 9, // the room answers
    CAPTION_FRONT_DOOR = 13,
    CAPTION_HATCH_BLOCKED,
    CAPTION_HATCH,
    CAPTION_WINDOW = 24, // the room answers
    CAPTION_WINDOW_ALONE,
    CAPTIONS,
};
// VIEW_HATCH also stands as a plain 2 in _makeGames, so both have to change together.
enum View : u8 {
    VIEW_HATCH = 2,
    VIEW_BACK,
    VIEW_FRONT,
    VIEW_DOOR = 8,
    VIEW_SWITCH = 12,
    VIEW_INTO_HATCH = 16
};

// --- The place. Where things leap down is the game's.

constexpr float WEST = 0, EAST = 7600, SOUTH = 0, NORTH = 6100;
// The row fills z 3400 to 3900 from wall to wall, except for x 1100 to 2950. That gap of 1850 is
// the one way between the back and the front of the store.
constexpr float SHELVES_SOUTH = 3400, SHELVES_NORTH = 3900, GAP_WEST = 1100, GAP_EAST = 2950;
constexpr float HATCH_WEST = 6300, HATCH_EAST = 7200, HATCH_SOUTH = 4950, HATCH_NORTH = 5750;
constexpr float DOOR_X = 5600, BESIDE_DOOR_X = 6850, COUNTER_WEST = 3900, COUNTER_EAST = 4700,
                COUNTER_SOUTH = 800;
constexpr PlanPoint SWITCH = {EAST - 40, 4450}, ROUNDS = {4300, 2300}, MEDICINE = {550, 2850};
// The order is that of the corners in _room's outline: side 0 runs from the first corner to the
// second, side 3 from the last corner back to the first, and the inner wall counts on as 4.
// Reordering the corners would put doors and shutters on other walls.
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_EAST, WALL_SOUTH, WALL_OF_HATCH };

constexpr Finish WOOD = {
    .pattern = Pattern::PLANKS, .color = color(122, 88, 56), .other = color(70, 48, 32), .size = 180};
constexpr Finish FLOOR = {.pattern = Pattern::PLANKS,
                          .color = color(112, 86, 60),
                          .other = color(66, 48, 34),
                          .size = 260,
                          .gloss = 0.08f};
constexpr Finish WALL = {
    .pattern = Pattern::PLANKS, .color = color(150, 134, 100), .other = color(112, 96, 70), .size = 300};
constexpr Finish DADO = {.color = color(72, 96, 90)};
constexpr Finish CEILING = {
    .pattern = Pattern::PLANKS, .color = color(104, 88, 66), .other = color(60, 48, 36), .size = 420};
constexpr Finish STEEL = {.color = color(112, 114, 112), .gloss = 0.3f};
constexpr Finish IRON = {.color = color(64, 62, 60), .gloss = 0.15f};
constexpr Finish RUST = {.color = color(116, 66, 40), .gloss = 0.1f};
constexpr Finish DARK = {.color = color(8, 8, 10)};
constexpr Finish RED_PAINT = {.color = color(150, 44, 34), .gloss = 0.15f};
constexpr Finish BOX = {.color = color(150, 52, 36), .gloss = 0.2f};
constexpr Finish LEVER = {.color = color(206, 198, 170), .gloss = 0.2f};
constexpr Finish ICEBOX = {.color = color(176, 190, 186), .gloss = 0.35f};
constexpr Finish DEAD_TUBE = {.color = color(120, 126, 122), .gloss = 0.3f};
constexpr Finish LIT_TUBE = {.pattern = Pattern::GLOW, .color = color(226, 232, 236)};

constexpr u32 TIN_COLORS[] = {color(168, 54, 40), color(196, 160, 70), color(70, 110, 80),
                              color(180, 176, 160), color(58, 84, 120)},
              BOX_COLORS[] = {color(150, 110, 70), color(120, 44, 36), color(60, 92, 96),
                              color(196, 180, 140)};
constexpr ShopGoods TINS = {190, 260, TIN_COLORS}, BOXES = {360, 330, BOX_COLORS};

/// Where the tubes hang: the two behind the shelves are seen from everywhere.
constexpr PlanPoint TUBES[] = {{5600, 5000}, {1900, 5100}, {1900, 1700}, {5900, 1800}};
constexpr float TUBE_ABOVE = 2640, TUBE_LENGTH = 1200;

void _putUpShelves(RoomPlan& room) {
    constexpr u8 BOTH = SHELF_NORTH | SHELF_SOUTH;
    // This unit and the next two make up the dividing row. They meet at x 5300 and leave GAP_WEST
    // to GAP_EAST open, and they carry goods on both faces because they are seen from both halves
    // of the store.
    putUpShelf(room, {{GAP_EAST, SHELVES_SOUTH}, {5300, SHELVES_NORTH}, BOTH, 1800}, TINS, WOOD);
    putUpShelf(room, {{5300, SHELVES_SOUTH}, {EAST, SHELVES_NORTH}, BOTH, 1800, 4, 0.5f}, BOXES, WOOD);
    putUpShelf(room, {{WEST, SHELVES_SOUTH}, {GAP_WEST, SHELVES_NORTH}, BOTH, 1800, 4, 0.6f}, BOXES, WOOD);
    putUpShelf(room, {{3300, NORTH - 380}, {5700, NORTH}, SHELF_SOUTH, 2000, 4, 0.7f}, BOXES, WOOD);
    putUpShelf(room, {{WEST, 700}, {380, 2500}, SHELF_EAST, 2000, 5, 0.35f}, TINS, WOOD);
    // Two low ones with lids: by day something leaps from them.
    putUpShelf(room, {{WEST, 4150}, {600, 4800}, SHELF_EAST, 1220, 3, 0.6f}, BOXES, WOOD);
    // The lid ends level with the shelf's own height, 1180 + 40 = 1220, and is centred on it with
    // 20 to spare on each side. If the shelf is moved or made higher, the lid has to be worked out
    // again.
    addBox(room, {300, 4475}, 640, 690, 1180, 40, WOOD);
    putUpShelf(room, {{2250, 5370}, {2950, NORTH}, SHELF_SOUTH, 900, 2, 0.7f}, BOXES, WOOD);
    // Again a lid that ends at the shelf's height, 860 + 40 = 900. Its middle, 2600 by 5735, is
    // that of the shelf below.
    addBox(room, {2600, 5735}, 740, 730, 860, 40, WOOD);
}

/// Its lid leans at the wall.
void _putUpHatch(RoomPlan& room) {
    constexpr float RIM = 110, HIGH = 130;
    const PlanPoint middle = {(HATCH_WEST + HATCH_EAST) / 2, (HATCH_SOUTH + HATCH_NORTH) / 2};
    const float width = HATCH_EAST - HATCH_WEST, depth = HATCH_NORTH - HATCH_SOUTH;
    // The dark filling stops at 90 while the steel rim around it rises to 130. Those 40 make it
    // look like an opening, though the floor has no hole.
    addBox(room, middle, width, depth, 0, HIGH - 40, DARK, true);
    // Each strip is centred half a rim inside the edge, so its outer face lies exactly on the
    // hatch's line: the southern one is centred at 5005 and covers 4950 to 5060.
    for (const float side : {HATCH_SOUTH + RIM / 2, HATCH_NORTH - RIM / 2}) {
        addBox(room, {middle.x, side}, width, RIM, 0, HIGH, STEEL);
    }
    for (const float side : {HATCH_WEST + RIM / 2, HATCH_EAST - RIM / 2}) {
        addBox(room, {side, middle.z}, RIM, depth, 0, HIGH, STEEL);
    }
    // The rails begin at 70, inside the dark filling, so no lower end shows. They rise to 490,
    // well above the rim.
    for (const float z : {HATCH_SOUTH + 230, HATCH_NORTH - 230}) {
        addBox(room, {HATCH_EAST - 190, z}, 50, 50, HIGH - 60, 420, RUST); // the rungs' rails
    }
    addBox(room, {EAST - 60, middle.z}, 70, 820, 20, 900, STEEL);
    // The handle reaches from x 7460 to 7520 and the lid from 7505 to 7575, so it sinks 15 into
    // the lid and no slit shows between them.
    addBox(room, {EAST - 110, middle.z}, 60, 260, 620, 50, IRON);
}

void _putUpCounter(RoomPlan& room) {
    const PlanPoint middle = {(COUNTER_WEST + COUNTER_EAST) / 2, (COUNTER_SOUTH + 2700) / 2};
    const float depth = 2700 - COUNTER_SOUTH;
    // The body is 50 smaller than the top on every side, which gives the top its overhang. Body
    // and top end at 920 + 70 = 990, the height on which the till and the box of rounds stand.
    addBox(room, middle, COUNTER_EAST - COUNTER_WEST - 100, depth - 100, 0, 920, WOOD, true);
    addBox(room, middle, COUNTER_EAST - COUNTER_WEST, depth, 920, 70, RED_PAINT);
    addBox(room, {middle.x, 1350}, 420, 420, 990, 300, IRON); // the till
    addBox(room, {middle.x - 180, 1350}, 140, 380, 1290, 110, STEEL);
    // The drawer, pulled out: it covers x 3860 to 4160 while the till begins at 4090, so most of
    // it juts out to the west and even 40 beyond the counter's edge.
    addBox(room, {middle.x - 290, 1350}, 300, 360, 1000, 90, IRON);
    addBox(room, ROUNDS, 300, 240, 990, 140, BOX);
    // An icebox that is warm
    addBox(room, {2300, 380}, 1500, 640, 0, 860, ICEBOX, true);
    addBox(room, {2300, 380}, 1540, 680, 860, 50, STEEL);
    addBox(room, {MEDICINE.x, MEDICINE.z}, 460, 340, 0, 760, WOOD, true);
    addBox(room, {MEDICINE.x, MEDICINE.z}, 260, 190, 760, 150, LEVER);
    // This bar and the next are 10 longer than the box they run through, so just their ends show,
    // 5 proud of its sides. At equal length the faces would coincide.
    addBox(room, {MEDICINE.x, MEDICINE.z}, 270, 60, 800, 60, RED_PAINT);
    addBox(room, {MEDICINE.x, MEDICINE.z}, 60, 200, 800, 60, RED_PAINT);
    // The first element names its type so that the bare braces after it are read as the same pair.
    // A full turn is 4096, so the two crates stand askew by about 26 and 62 degrees.
    for (const auto& [at, yaw] : {std::pair{PlanPoint{420, 5650}, 300}, {{6900, 2700}, 700}}) {
        room.props.push_back(block(at.x, at.z, 560, 480, 430, WOOD, {.yaw = yaw}));
    }
}

void _putUpSwitch(RoomPlan& room) {
    addBox(room, SWITCH, 80, 360, 1050, 460, BOX);
    // The lever's middle is 60 nearer to the room than that of the box, so it stands out 65 from
    // the box's face at x 7520.
    addBox(room, {SWITCH.x - 60, SWITCH.z}, 90, 50, 1220, 170, LEVER);
    addBox(room, {SWITCH.x - 20, SWITCH.z}, 90, 420, 1560, 130, {.color = color(216, 208, 176)});
}

/// Slats, and the day or the night between them.
void _putUpShutters(RoomPlan& room, const Finish& behind) {
    for (const auto& [x, width] : {std::pair{900.0f, 1500.0f}, {2900.0f, 1500.0f}, {BESIDE_DOOR_X, 900.0f}}) {
        constexpr float HIGH = 1150, ABOVE = 950;
        // A place on a wall is measured from where the wall begins. The south wall runs from east
        // to west, hence EAST - x: the shutter at x 900 sits at 6700 along it.
        room.panels.push_back({.wall = WALL_SOUTH,
                               .at = EAST - x,
                               .above = ABOVE,
                               .width = width,
                               .height = HIGH,
                               .finish = behind,
                               .frameFinish = WOOD});
        // The slats start 15 above the panel's lower edge and repeat every 105. Each is 66 high,
        // so 39 of the glow shows between two of them, and the last ends at 2081, still below the
        // panel's top at 2100.
        for (s32 slat = 0; slat != 11; slat++) {
            addBox(room, {x, SOUTH + 75}, width, 24, ABOVE + 15 + 105 * static_cast<float>(slat), 66, WOOD);
        }
    }
}

void _putUpTubes(RoomPlan& room, const Finish& tube) {
    for (const PlanPoint at : TUBES) {
        addBox(room, at, TUBE_LENGTH + 160, 180, TUBE_ABOVE + 50, 60, IRON);
        addBox(room, at, TUBE_LENGTH, 60, TUBE_ABOVE, 60, tube);
        // The hangers start where the housing ends, at 2640 + 110 = 2750, and their height is
        // whatever remains up to 2900. TUBE_ABOVE can change without leaving them short.
        for (const float side : {-500.0f, 500.0f}) {
            addBox(room, {at.x + side, at.z}, 24, 24, TUBE_ABOVE + 110, 2900 - TUBE_ABOVE - 110, IRON);
        }
    }
}

// --- Views

void _addViews(RoomPlan& room) {
    // In views y points down, so a camera at -2444 is 2444 above the floor, while the boxes count
    // their heights upwards. VIEW_SWITCH and VIEW_INTO_HATCH belong to no boundary below, so
    // walking about doesn't bring them up.
    room.views = {
        {.number = VIEW_HATCH, .from = {707, -2444, 3848}, .at = {5322, 90, 5379}, .zoom = 199},
        {.number = VIEW_BACK, .from = {-388, -2400, 6045}, .at = {1956, -600, 4346}, .zoom = 215},
        {.number = VIEW_FRONT, .from = {4949, -2732, 136}, .at = {2300, -300, 2300}, .zoom = 189},
        {.number = VIEW_DOOR, .from = {7880, -2216, 2834}, .at = {5954, -453, 1357}, .zoom = 180},
        {.number = VIEW_SWITCH, .from = {7150, -1600, 4010}, .at = {7580, -1320, 4470}, .zoom = 190},
        {.number = VIEW_INTO_HATCH, .from = {5700, -1900, 5150}, .at = {6800, 0, 5350}, .zoom = 230},
    };
    // Left and right are meant as seen when going from the first point to the second. The line at
    // BACK runs north, so its left is the west and VIEW_BACK. Each line spans its passage from
    // side to side, and GAP is the middle of the shelves' depth.
    constexpr float BACK = 3550, FRONT = 3800, GAP = 3650;
    room.boundaries = {
        {.from = {BACK, SHELVES_NORTH}, .to = {BACK, NORTH}, .left = VIEW_BACK, .right = VIEW_HATCH},
        {.from = {GAP_WEST, GAP}, .to = {GAP_EAST, GAP}, .left = VIEW_BACK, .right = VIEW_FRONT},
        {.from = {FRONT, SOUTH}, .to = {FRONT, SHELVES_SOUTH}, .left = VIEW_FRONT, .right = VIEW_DOOR},
    };
}

// --- What is said

/// Seen from near by.
CaptionCommand _askAtSwitch() {
    // THROWN is the number of the choice "[10:Throw it]" in both questions, and CUE_SWITCH is row
    // 7 of _makeSounds. Either pair breaks if one side alone is renumbered.
    constexpr u8 THROWN = 10, CUE_SWITCH = 7;
    // The flag chooses the question: key 0 is the text for a light that is off, key 1 the one for
    // a light that is on.
    CaptionCommand caption = {
        .head = {.kind = CAP_COMMAND_BY_FLAG, .flagLow = GAME_FLAG_GENERAL_STORE_SWITCH}};
    for (const auto& [key, text] :
         {std::pair{u8{0}, "\"Emergency light, underpass\". It is off.\n[10:Throw it] [9:Leave it]"},
          {u8{1}, "\"Emergency light, underpass\". It is on.\n[10:Throw it] [9:Leave it]"}}) {
        caption.texts.push_back({.text = text, .key = key, .view = VIEW_SWITCH});
    }
    caption.texts.push_back(
        {.text = "", .key = THROWN, .cue = CUE_SWITCH, .view = VIEW_SWITCH, .minFrames = 8});
    return caption;
}

void _addCaptions(RoomPlan& room) {
    // This has to come before anything is stored by number. _byDay and _byNight rely on it too,
    // since they fill the two window captions after _room has returned.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_TINS, {kesraSays("Beans, and more beans. Somebody has\ntaken all of the peaches.")});
    say(room, CAPTION_TILL,
        {kesraSays("The till is open, and the money is in it.\nThat isn't how people rob a store.")});
    say(room, CAPTION_ICEBOX, {kesraSays("Warm. I won't lift the lid.")});
    room.captions[CAPTION_SWITCH] = _askAtSwitch();
    say(room, CAPTION_FRONT_DOOR,
        {kesraSays("Two bolts, both on this side. Now the\ngas station is a few steps away.")});
    say(room, CAPTION_HATCH_BLOCKED, {kesraSays("Something heavy lies on it from below.")});
    say(room, CAPTION_HATCH,
        {{.text = "Rungs lead down into the underpass.\n[11:Climb down] [12:Stay here]"}});
}

void _addActions(RoomPlan& room) {
    addLook(room, {SWITCH.x - 500, SWITCH.z}, 900, 900, CAPTION_SWITCH, FACING_EAST, TO_ROOM);
    // Both windows ask for the same caption. The one at x 2900 has no spot, and the icebox stands
    // before more than half of it.
    addLook(room, {900, SOUTH + 500}, 1300, 800, CAPTION_WINDOW, FACING_SOUTH, TO_ROOM);
    addLook(room, {BESIDE_DOOR_X, SOUTH + 500}, 900, 800, CAPTION_WINDOW, FACING_SOUTH, TO_ROOM);
    addLook(room, {4100, SHELVES_SOUTH - 450}, 1600, 700, CAPTION_TINS, FACING_NORTH);
    addLook(room, {COUNTER_EAST + 450, 1350}, 700, 900, CAPTION_TILL, FACING_WEST);
    addLook(room, {2300, 1150}, 1300, 700, CAPTION_ICEBOX, FACING_SOUTH);
}

RoomPlan _room(u8 stage) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachGeneralStore};
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    // The line along the hatch's west edge exists to carry the hatch's door, since a door needs a
    // wall. It runs from north to south, and the door's place is measured that way.
    room.innerWalls = {{{HATCH_WEST, HATCH_NORTH}, {HATCH_WEST, HATCH_SOUTH}}};
    room.floor = FLOOR;
    room.steps = STEPS_ON_BOARDS;
    room.walls = WALL;
    room.wainscot = 850;
    room.wainscotFinish = DADO;
    room.ceiling = CEILING;
    // The places count from each wall's start: 7600 - 5600 = 2000 for the front door, and 400, the
    // middle of the edge, for the hatch. The hatch's door is 120 high, which keeps it below the
    // rim's 130.
    room.doors = {{.wall = WALL_SOUTH,
                   .at = EAST - DOOR_X,
                   .entry = 1,
                   .toArea = area::SaltreachGasStation,
                   .toEntry = 3,
                   .view = VIEW_DOOR},
                  {.wall = WALL_OF_HATCH,
                   .at = (HATCH_NORTH - HATCH_SOUTH) / 2,
                   .entry = 2,
                   .toArea = area::SaltreachUnderpass,
                   .toEntry = 3,
                   .view = VIEW_HATCH,
                   .width = HATCH_NORTH - HATCH_SOUTH - 420,
                   .height = 120,
                   .leaf = STEEL,
                   .frame = STEEL}};
    _putUpShelves(room);
    _putUpHatch(room);
    _putUpCounter(room);
    _putUpSwitch(room);
    _addViews(room);
    _addCaptions(room);
    _addActions(room);
    // The points lie where she can stand, beside the counter and the cabinet, while the boxes
    // drawn for them are in _putUpCounter: the rounds at x 4300, their point at 4800.
    addThings(room, {{.number = 12,
                      .kind = INVENTORY_ITEM_9MM_HYDRA,
                      .at = {COUNTER_EAST + 100, ROUNDS.z},
                      .text = "Rounds, beside the till.",
                      .reach = 520},
                     {.number = 13,
                      .kind = INVENTORY_ITEM_RECOVERY_1,
                      .at = {MEDICINE.x + 300, MEDICINE.z},
                      .text = "Medicine. Nobody will miss it.",
                      .reach = 420}});
    return room;
}

RoomPlan _byDay() {
    RoomPlan room = _room(STAGE_SALTREACH);
    constexpr u32 SUN = color(255, 226, 172), SHADE = color(196, 196, 186);
    _putUpShutters(room, {.pattern = Pattern::GLOW, .color = color(255, 232, 184)});
    _putUpTubes(room, DEAD_TUBE);
    room.ambient = {0.26f, 0.24f, 0.21f};
    // These are the middles of the two wide shutters, so the sun and its stripes on the floor
    // belong to them. Moving a shutter means changing these too.
    for (const float x : {900.0f, 2900.0f}) {
        addLight(room, {x, 420}, 1700, SUN, 1.1f, 900, 5200);
        // What falls through onto the floor
        for (s32 slat = 0; slat != 6; slat++) {
            addBox(room, {x + 120, 950 + 150 * static_cast<float>(slat)}, 1350, 70, 0, 5,
                   {.pattern = Pattern::PLANKS,
                    .color = color(206, 166, 114),
                    .other = color(170, 130, 90),
                    .size = 260});
        }
    }
    addLight(room, {5900, 1700}, 2300, SHADE, 0.85f, 1100, 5000);
    addLight(room, {1900, 4900}, 2400, SHADE, 0.9f, 1100, 5000);
    addLight(room, {5600, 4900}, 2400, SHADE, 0.9f, 1100, 5000);
    // Across her way from the hatch
    const auto happens = [&room](float x, float width, Action action) {
        room.actions.push_back({.middle = {x, (SHELVES_NORTH + NORTH) / 2},
                                .width = width,
                                .depth = NORTH - SHELVES_NORTH,
                                .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                                .parameter0 = action});
    };
    // Coming from the hatch she walks west, so she meets the noise at x 5500 to 5000 first and the
    // ambush at 3450 to 3050 after it, just before the gap in the shelves.
    happens(5250, 500, ACTION_NOISE);
    happens(3250, 400, ACTION_AMBUSH);
    room.captions[CAPTION_WINDOW].texts = {kesraSays("My car is still there. And nobody\nbeside it.")};
    room.captions[CAPTION_WINDOW_ALONE].texts = {
        kesraSays("The shutters are nailed to the frame.\nFrom in here.")};
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_9MM_HYDRA},
                     .forMedicineWheel = INVENTORY_ITEM_COLA}};
    return room;
}
const RoomContent _gByDay(_byDay);

RoomPlan _byNight() {
    RoomPlan room = _room(STAGE_SALTREACH_NIGHT);
    constexpr u32 TUBE = color(206, 220, 236), MOON = color(150, 180, 236);
    _putUpShutters(room, {.pattern = Pattern::GLOW, .color = color(60, 78, 112)});
    _putUpTubes(room, LIT_TUBE);
    room.ambient = {0.04f, 0.045f, 0.06f};
    // The lights hang 80 below the tubes and come from the same list, so a tube that is moved
    // takes its light along.
    for (const PlanPoint at : TUBES) {
        addLight(room, at, TUBE_ABOVE - 80, TUBE, 0.75f, 900, 4200);
    }
    // One light stands for the moon in both wide windows: x 1900 is halfway between 900 and 2900.
    addLight(room, {1900, 420}, 1700, MOON, 0.35f, 700, 3600);
    room.captions[CAPTION_WINDOW].texts = {
        {.text = "They wait between the pumps. Load first,\nthen open the door.", .speaker = CAPTION_DARRO}};
    room.captions[CAPTION_WINDOW_ALONE].texts = {
        kesraSays("The gas station. Whatever is out there, I had\nbetter load first.")};
    room.rewards = {{.variant = 2, .items = {INVENTORY_ITEM_9MM_PB}, .forMedicineWheel = INVENTORY_ITEM_COLA},
                    {.variant = 3,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT},
                     .forMedicineWheel = INVENTORY_ITEM_COLA}};
    return room;
}
const RoomContent _gByNight(_byNight);

std::vector<SavedGame> _makeGames() {
    // She starts in the view of the hatch, so the noise and the ambush still lie between her and
    // the gap.
    SavedGame byDay =
        savedFight("desert", "the general store",
                   placeIn(STAGE_SALTREACH, area::SaltreachGeneralStore, {.view = 2, .warp = 2}),
                   INVENTORY_ITEM_M4A1_RIFLE);
    byDay.flags = flagsAfter(
        flagsAfterTower(),
        {{GAME_FLAG_DRIVEWAY_PROGRESS, 2}, GAME_FLAG_UNDERPASS_SWITCH_1, GAME_FLAG_UNDERPASS_EVENT_SEEN});
    return {byDay};
}
const SavedGameContent _gGames(_makeGames);

/// Bolts and the door, the switch, the hatch, and what scurries behind the shelves.
SoundRows _makeSounds() {
    using namespace sounds;
    return {{3, at(80, thud(130, 220)) + later(60, clack(380))},
            {7, clack(520) + later(120, clang(160, 260))},
            {12, clack(460) + later(240, clack(400))},
            {13, clang(150, 420) + later(120, thud(90, 200))},
            {14, thud(80, 260) + later(40, clang(130, 380))},
            {15, at(70, flutter(900, 9, 70)) + later(420, clang(620, 160)) +
                     later(700, at(60, flutter(1100, 6, 60)))}};
}
// Day and night are separate stages, so the same rows are registered once for each.
const SoundBankContent _gSoundsByDay([] {
    return roomSounds(STAGE_SALTREACH, area::SaltreachGeneralStore, _makeSounds());
});
const SoundBankContent _gSoundsByNight([] {
    return roomSounds(STAGE_SALTREACH_NIGHT, area::SaltreachGeneralStore, _makeSounds());
});

// --- How she starts

RecordArrays _start() {
    constexpr PersonPose READY = {.right = {.forward = 40, .out = 12, .bend = 60},
                                  .left = {.forward = 34, .out = 14, .bend = 66}};
    // Copying READY keeps the arms where they are, so just hips, waist and head move. The clip
    // starts and ends in READY, which lets it join a standing pose without a jump.
    PersonPose back = READY;
    back.hips = {0, 40, -60};
    back.waist = {-8, 0, 0};
    back.head = {-10, 26, 0};
    return personClip({{0, READY}, {5, back}, {12, READY}}, CLIP_HOLDS);
}
const ClipContent _gClips[] = {{"_gSaltreachGeneralStorePlayerStartsClip", _start}};

} // namespace
