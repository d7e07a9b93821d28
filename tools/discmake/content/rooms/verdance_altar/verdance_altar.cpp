// The altar: a terrace behind the pyramid, in the lagoon. Four plates lie there, each with its number of
// strokes, and a block of stone that is more than a table.
#include "discmake/content/rooms/verdance_altar/verdance_altar.h"

#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"

namespace {

using namespace island_park;
using namespace altar_plan;

// A Field lists west, east, south, north. East is the greater x and north the greater z, so south
// is the smaller number of its pair.
constexpr Field TERRACE = {7900, 12900, -10900, -4400};
constexpr Field LAGOON = {-6000, 22000, -16500, 12000};
constexpr float LEVEL = 4230, MIDDLE = -7700;
// Walls count from 0 with the outline's corners: wall 3 runs from the last corner, in the
// south-east, back to the first in the south-west. Another order of corners in _altar would move
// the door to another side.
constexpr u32 WALL_OF_PYRAMID = 3;
constexpr PlanStates HAS_SWITCH = inStates(2, 3);
constexpr PlanPoint SWITCH = {10380, -7950};

constexpr Finish SANDSTONE = {
    .pattern = Pattern::BRICKS, .color = color(190, 164, 120), .other = color(130, 110, 82), .size = 1100};
constexpr Finish CARVED = {.color = color(206, 178, 128)};
constexpr Finish CUT = {.color = color(70, 56, 42)};
constexpr Finish BRONZE = {.color = color(134, 104, 58), .gloss = 0.35f};
constexpr Finish JADE = {.pattern = Pattern::MARBLE,
                         .color = color(84, 146, 122),
                         .other = color(44, 90, 78),
                         .size = 700,
                         .gloss = 0.3f};
constexpr Finish SHINING = {.pattern = Pattern::GLOW, .color = color(160, 244, 210)};

/// Behind the terrace, with the door in its lowest step.
void _raisePyramid(RoomPlan& room) {
    // The lowest step reaches from the lake's bed to height 2700, whatever BED is. Each of the
    // four above is 1500 high and drawn in by 1150 on every side, so the base is 16400 wide, the
    // top step 7200, and the summit lies at 2700 + 4 * 1500 = 8700.
    constexpr float FACE = TERRACE.south - 20, STEP = 1500, HALF = 8200;
    for (s32 step = 0; step != 5; step++) {
        const float in = 1150 * static_cast<float>(step),
                    above = step ? 2700 + STEP * static_cast<float>(step - 1) : BED;
        put(room, {10400 - HALF + in, 10400 + HALF - in, FACE - 2 * HALF + in, FACE - in}, above,
            step ? STEP : 2700 - BED, SANDSTONE);
    }
}

/// As many strokes as its number.
void _layPlates(RoomPlan& room) {
    // In the order of their numbers: south-west, north-west, south-east, north-east.
    constexpr PlanPoint PLATES[] = {{8990, -9490}, {8990, -5480}, {11770, -9520}, {11760, -5580}};
    constexpr float SIDE = 350;
    for (s32 number = 1; number <= 4; number++) {
        const PlanPoint at = PLATES[number - 1];
        // Rim, plate and strokes all start at 0 and end at 10, 22 and 27. Each layer must stay
        // higher than the one it lies on, or it would vanish inside it.
        put(room, {at.x - SIDE - 70, at.x + SIDE + 70, at.z - SIDE - 70, at.z + SIDE + 70}, 0, 10, CUT);
        put(room, {at.x - SIDE, at.x + SIDE, at.z - SIDE, at.z + SIDE}, 0, 22, JADE);
        for (s32 stroke = 0; stroke != number; stroke++) {
            // Centres the strokes on the plate, 130 apart: two lie at -65 and 65, three at -130, 0
            // and 130. Four reach 195 + 28 = 223 to each side, well within the 350 of the plate.
            const float x = at.x + 130 * (static_cast<float>(stroke) - static_cast<float>(number - 1) / 2);
            put(room, {x - 28, x + 28, at.z - 210, at.z + 210}, 0, 27, BRONZE);
        }
    }
}

void _addSwitch(RoomPlan& room) {
    constexpr float TOP = 850;
    // The block is 760 high and the slab on it 90, which together make TOP. The slab juts out by
    // 60 all round but doesn't block, so she is stopped by the block alone.
    room.props.push_back(block(SWITCH.x, SWITCH.z, 1300, 700, TOP - 90, CARVED));
    room.props.push_back(
        block(SWITCH.x, SWITCH.z, 1420, 820, 90, JADE, {.above = TOP - 90, .blocks = false}));
    // Lies on the table in states 2 and 3 only; in the first state the table looks plain.
    room.props.push_back(block(SWITCH.x, SWITCH.z - 60, 900, 170, 8, CUT,
                               {.above = TOP, .blocks = false, .states = HAS_SWITCH}));
    // The lever on its way, from the left to the right
    for (u8 picture = 1; picture <= 6; picture++) {
        // Six places 144 apart, from 360 left of the middle to 360 right of it. Each is a batch of
        // its own, so the lever can be shown in one place at a time.
        const float x = SWITCH.x - 360 + 144 * static_cast<float>(picture - 1);
        room.props.push_back(
            globe(x, SWITCH.z - 60, 105, BRONZE,
                  {.above = TOP + 95, .blocks = false, .coverIn = VIEW_LEVER, .batch = picture}));
    }
    // What shines as long as it is on
    for (const u8 view : {VIEW_SOUTH_2, VIEW_SOUTH_3}) {
        room.props.push_back(globe(SWITCH.x, SWITCH.z, 170, SHINING,
                                   {.above = TOP + 170, .blocks = false, .coverIn = view, .batch = 1}));
    }
}

/// The island of the submarine gallery, and the way to it, which lies under water.
void _addIsland(RoomPlan& room) {
    layDeck(room, {8600, 12200, 3400, 6200});
    room.props.push_back(pillar(10600, 5200, 760, 2500, IRON, {.blocks = false}));
    room.props.push_back(globe(10600, 5200, 730, COPPER, {.above = 2500, .blocks = false}));
    // Joins the two decks edge to edge, from x -1200 to 8600. The finish WAY is the mark by which
    // the altar's movies find this piece, so it should stay the only prop with that colour and
    // size.
    put(room, {-1200, 8600, 4100, 5300}, WAY_SUNK, WAY_HEIGHT, WAY);
    layDeck(room, {-3600, -1200, 3300, 6100});
    for (const float z : {3600.0f, 5800.0f}) {
        room.props.push_back(pillar(-1500, z, 190, 1700, MARBLE, {.blocks = false}));
    }
}

void _addViews(RoomPlan& room) {
    // Shared by all three southern views. With one camera for every state, only what changes on
    // the table differs between their pictures.
    constexpr PlanView SOUTH = {
        .number = VIEW_SOUTH, .from = {15200, -3500, -6900}, .at = {10100, -200, -9200}, .zoom = 300};
    // Takes the view by value, so SOUTH itself stays as it is while number and state are filled
    // in.
    const auto add = [&room](View number, PlanView view, u8 state) {
        view.number = number;
        view.state = state;
        room.views.push_back(view);
    };
    room.views = {
        SOUTH,
        {.number = VIEW_NORTH, .from = {6900, -3300, -10700}, .at = {10900, -300, -5800}, .zoom = 270}};
    add(VIEW_SOUTH_2, SOUTH, 2);
    add(VIEW_LEVER,
        {.from = {SWITCH.x, -2000, SWITCH.z - 1900}, .at = {SWITCH.x, -850, SWITCH.z}, .zoom = 300}, 2);
    add(VIEW_SOUTH_3, SOUTH, 3);
    add(VIEW_LAGOON, {.from = {7600, -2500, -5600}, .at = {5400, 300, 4600}, .zoom = 230}, 1);
    // Place n in a map, counted from 1, names the view that stands in for view n. The second map
    // exchanges views 2 and 4, the third 2 and 7; the rest stand for themselves. A new number in
    // View, or a changed one, has to be carried over here.
    room.viewMaps = {
        {}, {1, VIEW_SOUTH_2, 3, VIEW_SOUTH, 5, 6, 7, 8}, {1, VIEW_SOUTH_3, 3, 4, 5, 6, VIEW_SOUTH, 8}};
    // Left and right are meant as seen when going from the first point to the second: eastwards
    // here, so north is on the left.
    room.boundaries = {{.from = {TERRACE.west, MIDDLE},
                        .to = {TERRACE.east, MIDDLE},
                        .left = VIEW_NORTH,
                        .right = VIEW_SOUTH}};
}

void _addTexts(RoomPlan& room) {
    // Captions count from 1, so CAPTIONS is 6 and the list has a slot 0 that no text here fills.
    enum Caption : u8 {
        CAPTION_GATE = 1,
        CAPTION_SWITCH,
        CAPTION_STONE,
        CAPTION_PLATES,
        CAPTION_LAGOON,
        CAPTIONS
    };
    constexpr u8 ACTION_SWITCH = 1;
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_GATE,
        {kesraSays("The plates fall silent. And far off, behind the\nlake, something heavy moves."),
         kesraSays("The substation's door, behind the garden.")});
    say(room, CAPTION_SWITCH,
        "A lever, and a picture of a way through the\nwater.\n[21:To the right][11:To the left][12:Leave "
        "it]");
    say(room, CAPTION_STONE, "A table of stone. It sounds hollow, and there\nis no lid.");
    say(room, CAPTION_PLATES, "One stroke, two, three, four. They give way\nunder my feet, and they answer.");
    say(room, CAPTION_LAGOON, "An island with a tower. No way leads there, or\nnone that one can see.");
    // A strip along the table's southern side, for someone who faces north, towards the table.
    room.actions = {{.middle = {SWITCH.x, SWITCH.z - 800},
                     .width = 1400,
                     .depth = 800,
                     .control = DIRECTION_ACTION_ROOM,
                     .parameter0 = ACTION_SWITCH,
                     .facing = 0}};
    addLook(room, {10380, -9500}, 1100, 900, CAPTION_PLATES, 0);
    addLook(room, {10380, -4850}, 1500, 800, CAPTION_LAGOON, 0);
}

RoomPlan _altar() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdanceAltar};
    const auto [west, east, south, north] = TERRACE;
    // The corners' order numbers the walls, on which WALL_OF_PYRAMID depends.
    room.outline = {{west, south}, {west, north}, {east, north}, {east, south}};
    room.level = LEVEL;
    begin(room, "verdance_altar", "VerdanceAltar");
    pourLake(room, LAGOON, false);
    layDeck(room, TERRACE);
    _raisePyramid(room);
    _layPlates(room);
    _addSwitch(room);
    _addIsland(room);
    // Measured along the wall from its eastern corner, 2500 puts the door at x 12900 - 2500 =
    // 10400, the middle of the pyramid. The two sounds end in 0E and 0F, the rows 14 and 15 of the
    // altar's sound bank below.
    room.doors = {{.wall = WALL_OF_PYRAMID,
                   .at = 2500,
                   .entry = 1,
                   .toArea = area::VerdancePyramid,
                   .toEntry = 2,
                   .view = VIEW_SOUTH,
                   .departureSound = 0x5514000E,
                   .arrivalSound = 0x5514000F,
                   .leaf = BRONZE,
                   .frame = CARVED}};
    _addViews(room);
    _addTexts(room);
    return room;
}
const RoomContent _gAltar(_altar);

std::vector<SavedGame> _makeGames() {
    return {{.card = "altar",
             .name = "the altar",
             .location = placeIn(STAGE_VERDANCE, area::VerdanceAltar, {.view = VIEW_SOUTH}),
             .weapon = INVENTORY_ITEM_M4A1_RIFLE,
             .items = {INVENTORY_ITEM_RECOVERY_3},
             .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND},
                       GAME_FLAG_OBSERVATORY_LIGHT_SCENE_SEEN,
                       GAME_FLAG_POWER_PLANT_1_CLEARED,
                       {GAME_FLAG_PYRAMID_DISC_STEPS, 4}}}};
}
const SavedGameContent _gGames(_makeGames);

/// Four plates ring when a step is right, and knock when it is wrong; each order has its end; the lever, and
/// the pyramid's door.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    constexpr s8 KEYS[] = {0, 3, 7, 10}; // above the first plate's
    SoundRows rows = {{7, thud(44, 700) + chime(330, 1600) + later(400, growl(42, 1400))},
                      {12, chime(440, 1400) + later(240, chime(554, 1400)) + later(480, chime(659, 1400))},
                      {13, clack(240) + later(260, growl(66, 1100)) + later(900, thud(60, 320))},
                      {14, growl(110, 520)},
                      {15, thud(66, 420)}};
    // Plates ring with rows 1 to 4 and knock with rows 8 to 11, clear of row 7 and rows 12 to 15
    // above. Only the first plate has sounds of its own; the others refer to its rows 1 and 8 with
    // another key, so a change to the first is heard in all four.
    for (u8 plate = 0; plate != 4; plate++) {
        rows.push_back({static_cast<u8>(1 + plate), plate ? like(1, KEYS[plate]) : chime(440, 1100)});
        rows.push_back({static_cast<u8>(8 + plate), plate ? like(8, KEYS[plate]) : at(44, thud(110, 170))});
    }
    return roomSounds(STAGE_VERDANCE, area::VerdanceAltar, rows);
});

} // namespace
