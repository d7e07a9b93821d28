// The hallway between the fountain and the cafeteria: a gallery with a carpet, and at its far end a lounge
// high above the city.
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/room_placements.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_ids.h"
#include "stages/meridane/meridane_areas.h"

namespace {

// Fills one RoomPlan with all that the hallway consists of and hands it over through a RoomContent
// object. The builder sets the outline, doors, views, actions and captions itself, while its
// helpers append props, creatures and the key's tables to the same plan. Props and panels are
// placed by plain coordinates that fit the outline, so a moved wall leaves them behind. Actions
// find their captions by position in the list. Three of the five views follow her along the
// gallery, and the other two belong to captions.
constexpr PlanPoint KEY_AT = {4250, 450};
// Used as the object's flag, as the caption's first object and as its action, so that all three
// mean the same key.
constexpr u8 KEY_NUMBER = 12; // among the stage's things
constexpr u16 KEY_ITEM = 260;

// Positions in room.captions, whose entry 0 stays empty: 2 finds the key's text and 3 the
// window's. A caption put in between shifts those after it, so both lists change together.
enum Command : u8 { COMMAND_LOCKED = 1, COMMAND_KEY, COMMAND_WINDOW };

constexpr Finish PAINTING = {
    .pattern = Pattern::PAINTING, .color = color(40, 62, 44), .other = color(150, 136, 120)};
constexpr Finish RED_CARPET = {
    .pattern = Pattern::CARPET, .color = color(112, 26, 30), .other = color(190, 150, 80), .size = 900};
constexpr Finish LEATHER = {.color = color(74, 38, 28), .gloss = 0.12f};

/// Pilasters with lamps and a beam between them, all along the gallery.
void _addPilasters(RoomPlan& room) {
    // Spaced so that doors and paintings fall between the pairs: the painting at x -3250 hangs
    // between -4100 and -2300, the doors at 500 lie between -500 and 1500.
    for (const float x : {-4100.0f, -2300.0f, -500.0f, 1500.0f}) {
        for (const float side : {-1.0f, 1.0f}) {
            // Half its depth of 140 beyond 1030 is 1100, so its back meets the gallery's wall.
            room.props.push_back(block(x, side * 1030, 300, 140, 2900, GREEN_MARBLE));
            // Rests on the brass below it, which spans 1700 to 1750. Neither needs to block, as
            // the pilaster behind them does.
            room.props.push_back(
                block(x, side * 925, 90, 60, 330, LAMPLIGHT, {.above = 1750, .blocks = false}));
            room.props.push_back(block(x, side * 925, 130, 80, 50, BRASS, {.above = 1700, .blocks = false}));
        }
        // Starts at 2640 and is 260 high, so it ends at 2900 with the pilasters; 2200 is the
        // gallery's full breadth.
        room.props.push_back(block(x, 0, 300, 2200, 260, CREAM, {.above = 2640, .blocks = false}));
    }
}

/// Looks to the yaw.
void _addArmchair(RoomPlan& room, float x, float z, s32 yaw) {
    // Only yaws 0 and 2048 fit: the back is shifted along z alone and the arms along x alone, so a
    // chair turned sideways would come apart.
    const float ahead = yaw == 2048 ? -1.0f : 1.0f;
    room.props.push_back(block(x, z, 800, 780, 420, LEATHER, {.yaw = yaw}));
    // Behind the sitter: with yaw 2048 at z 2200 it comes to 2510, which leaves it just short of
    // the lounge's wall at 2700.
    room.props.push_back(block(x, z - ahead * 310, 800, 170, 950, LEATHER, {.yaw = yaw}));
    for (const float side : {-1.0f, 1.0f}) {
        // The seat already blocks nearly all of their width, 400 to either side against their 405.
        room.props.push_back(block(x + side * 340, z, 130, 780, 620, LEATHER, {.blocks = false}));
    }
}

void _furnish(RoomPlan& room) {
    // Six high and not blocking, so that it is walked over. It ends at x 2650, before the lounge's
    // own carpet begins at 3200.
    room.props.push_back(block(-1200, 0, 7700, 1080, 6, RED_CARPET, {.blocks = false}));
    room.props.push_back(block(4150, 1000, 1900, 1900, 6, RED_CARPET, {.blocks = false}));
    _addPilasters(room);
    for (const float side : {-1.0f, 1.0f}) {
        // A pair beside the fountain's door, whose opening reaches 650 to either side of the
        // middle; at 930 they keep out of its way.
        room.props.push_back(pillar(-5020, side * 930, 120, 800, GREEN_MARBLE));
        room.props.push_back(globe(-5020, side * 930, 190, FOLIAGE, {.above = 950}));
    }
    room.props.push_back(pillar(5050, 2350, 230, 500, GREEN_MARBLE));
    room.props.push_back(globe(5050, 2350, 330, FOLIAGE, {.above = 800}));
    room.props.push_back(globe(5000, 2300, 250, FOLIAGE, {.above = 1200}));
    _addArmchair(room, 3400, 2200, 2048);
}

void _addCreatures(RoomPlan& room) {
    constexpr AreaResource RATS = {.fileNumber = 7, .fileGroupIndex = 2},
                           ODD = {.fileNumber = 18, .fileGroupIndex = 3};
    constexpr u8 LURKS = 4, STALKS = 16;
    // Each call describes one variant of the room in full, so creatures in one variant say nothing
    // about another. Kinds are listed with all of their places.
    const auto place = [&room](s32 variant, const std::vector<PlacedKind>& kinds) {
        placeInCity(room, "meridane_hallway", "Hallway", variant, kinds);
    };
    // Three rats on the far half of the carpet; the third one always bites again.
    place(1, {{RATS,
               {{.x = 2100, .z = 450, .yaw = 900},
                {.x = 3200, .z = -350, .yaw = 2700, .rowIndex = 3},
                {.x = 4400, .z = 500, .yaw = 3300, .rowIndex = 7}}}});
    // One odd stranger in the lounge, first asleep, then at her heels
    place(2, {{ODD, {{.variant = LURKS, .mode = 2, .x = 4700, .z = 1900, .yaw = 2600}}}});
    place(3, {{ODD, {{.variant = STALKS, .x = 4100, .z = 1200, .yaw = 2048}}}});
    // One on its round, with rats about it
    place(4, {{ODD, {{.mode = 1, .x = 1300, .z = -350, .yaw = 1024}}},
              {RATS,
               {{.x = 3000, .z = -600, .yaw = 900},
                {.x = 3700, .z = 300, .yaw = 2100},
                {.x = 4500, .z = -300, .yaw = 2700, .rowIndex = 3},
                {.x = 4600, .z = 1500, .yaw = 3300, .rowIndex = 7}}}});
}

void _addThings(RoomPlan& room) {
    const std::string stage = "room/meridane_stage/";
    // Place and spawn rows name the same kind, KEY_ITEM; one without the other would leave the key
    // either without a place or without its task.
    room.tables[stage + "_gMeridaneStageHallwayObjectPlaces"] =
        discRecords<AreaObjectPlace>({{.flagIndex = KEY_NUMBER,
                                       .kind = KEY_ITEM,
                                       .placeKeyHigh = 0xF1,
                                       .state = AREA_OBJECT_PRESENT,
                                       .x = static_cast<s16>(KEY_AT.x),
                                       .z = static_cast<s16>(KEY_AT.z),
                                       .yaw = 700}});
    room.tables[stage + "_gMeridaneStageHallwayObjectSpawns"] =
        discRecords<AreaObjectSpawn>({{.kind = KEY_ITEM, .taskDesc = {.header = {.word = 0x620001}}}});
    // What the rats have dragged there
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_9MM_PB, INVENTORY_ITEM_COLA},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1}};
}

RoomPlan _hallway() {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::MeridaneHallway};
    // An L: a gallery 2200 broad, then a lounge from x 2800 on that goes back to z 2700. Wall n
    // runs from point n to the next, and doors and panels count their distance from its first
    // point, so inserting a point renumbers the walls after it.
    room.outline = {{-5200, -1100}, {-5200, 1100}, {2800, 1100}, {2800, 2700}, {5400, 2700}, {5400, -1100}};
    room.floor = CHEQUERED;
    room.walls = {
        .pattern = Pattern::DAMASK, .color = color(146, 128, 92), .other = color(176, 156, 112), .size = 520};
    room.ceiling = CREAM;
    room.wainscot = 1000;
    room.wainscotFinish = WALNUT;
    // On wall 1, 5700 from x -5200 gives x 500; on wall 5, which runs backwards from 5400, 4900
    // gives 500 too, so these two doors face each other.
    room.doors = {
        {.wall = 0,
         .at = 1100,
         .entry = 1,
         .toArea = area::MeridaneFountain,
         .toEntry = 1,
         .view = 1,
         .width = 1300},
        {.wall = 1, .at = 5700, .entry = 2, .toArea = area::MeridaneCafeteria, .toEntry = 3, .view = 2},
        {.wall = 5, .at = 4900, .entry = 3, .toArea = area::MeridaneSecurityRoom, .toEntry = 1, .view = 2},
    };
    // Stands 400 before the cafeteria's door at x 500, with her back to it.
    room.entries = {{.number = 4, .at = {500, 700}, .yaw = 2048, .view = 2}}; // from the cafeteria
    room.panels = {
        {.wall = 1, .at = 1950, .above = 1250, .width = 1000, .height = 800, .finish = PAINTING},
        {.wall = 1, .at = 3800, .above = 1250, .width = 1000, .height = 800, .finish = PAINTING},
        {.wall = 5, .at = 8600, .above = 1250, .width = 1000, .height = 800, .finish = PAINTING},
        {.wall = 3, .at = 1300, .above = 500, .width = 2000, .height = 1900, .finish = NIGHT_PANE},
        {.wall = 4, .at = 1500, .above = 500, .width = 2200, .height = 1900, .finish = NIGHT_PANE},
    };
    // Their reaches overlap, so no dark gap is left: the first, at -3900, still touches x 1300,
    // past the middle of the second.
    room.lamps = {
        {.x = -3900, .z = 0, .power = 1.5f, .inner = 600, .outer = 5200},
        {.x = 500, .z = 0, .power = 1.5f, .inner = 600, .outer = 5200},
        {.x = 4100, .z = 900, .power = 1.5f, .inner = 600, .outer = 5000},
    };
    _furnish(room);
    // Views 3 and 4 are for captions: 3 looks at the cafeteria's door, 4 at the lounge's window.
    // No boundary leads to them.
    room.views = {
        {.number = 1, .from = {-500, -2350, -560}, .at = {-4000, -500, 100}, .zoom = 200},
        {.number = 2, .from = {-3400, -2350, -150}, .at = {200, -500, 30}, .zoom = 200},
        {.number = 3, .from = {-100, -1500, -900}, .at = {500, -1100, 1100}, .zoom = 190},
        {.number = 4, .from = {3900, -1550, 500}, .at = {4150, -1450, 2700}, .zoom = 200},
        {.number = 5, .from = {3550, -2500, -2500}, .at = {3800, -950, 900}, .zoom = 160},
    };
    // View 1 holds up to x -1900, view 2 up to 2400 and view 5 beyond. The views given with doors
    // and entries must agree with this: those at x 500 name view 2.
    room.boundaries = {
        {.from = {-1900, -1100}, .to = {-1900, 1100}, .left = 1, .right = 2},
        {.from = {2400, -1100}, .to = {2400, 1100}, .left = 2, .right = 5},
    };
    // The key can be reached from all sides, so she has to face its middle; at the window she has
    // to look along z, towards the pane.
    room.actions = {
        {.middle = KEY_AT,
         .width = 1400,
         .depth = 1400,
         .control = DIRECTION_ACTION_CAPTION,
         .parameter0 = COMMAND_KEY,
         .parameter1 = CAP_EVENT_ACTION_CAPTURE,
         .facing = FACING_THE_MIDDLE},
        {.middle = {4100, 2200},
         .width = 1900,
         .depth = 900,
         .control = DIRECTION_ACTION_CAPTION,
         .parameter0 = COMMAND_WINDOW,
         .parameter1 = CAP_EVENT_PAUSE_ACTORS,
         .facing = 0},
    };
    room.surfaces = {{.name = "SilentBlockingSurface"},
                     {.name = "WalkablePassThroughSurface", .letsProbesPass = true},
                     {.name = "WalkableBlockingSurface"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_STONE}};
    room.captions = {
        {},
        {.texts = {{.text = "It's locked. Somebody has barred\nit from the other side.",
                    .speaker = CAPTION_KESRA,
                    .view = 3}}},
        {.head = {.kind = CAP_COMMAND_BY_OBJECTS, .firstObject = KEY_NUMBER, .objectCount = 1},
         .texts = {{.text = "A key with a blue tag.", .key = 1, .actionId = KEY_NUMBER}}},
        {.texts = {{.text = "So many lights. And nobody down\nthere knows.",
                    .speaker = CAPTION_KESRA,
                    .view = 4}}},
    };
    // At the armchair's own place and yaw, which must move together with it. It comes after the
    // assignments above, since each of those replaces a whole list.
    addFurnitureLine(room, Furniture::SOFA, {{3400, 2200}, 2048}, "Something has slept here, and it shed.");
    _addCreatures(room);
    room.hints = {
        {0, "There are rats in the hallway. Behind them\nlies something that glitters."},
    };
    _addThings(room);
    return room;
}
// Nothing else here refers to the builder; without this object the room would not be made.
const RoomContent _gHallway(_hallway);

} // namespace
