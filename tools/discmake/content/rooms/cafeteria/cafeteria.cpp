// The cafeteria between the patio and the hallway: tables under a row of windows, a counter, and a grill that
// still smokes.
#include "discmake/content/content.h"
#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/cafeteria/cafeteria_plan.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/video_memory.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/objectives.h"
#include "main/models/angles.h"
#include "stages/meridane/actors/cafeteria_boss_stranger/cafeteria_boss_stranger.h"
#include "stages/meridane/meridane_areas.h"

#include <algorithm>
#include <array>

namespace {

using namespace cafeteria_plan;

// Builds the plan of the cafeteria and, apart from it, a page of smoke pictures for the disc.
// addGround gives the outline, surfaces, lamps and furniture, and _cafeteria calls it first, then
// adds doors, views, figures, things to find, actions and scenes. Who is present depends on the
// room's variant: _place writes a pair of tables for each. The measures are shared between the
// parts, so furniture can't be moved alone: the journal, the stim, an occluder and the actions are
// set to the same spots.
constexpr float WEST = -3800, EAST = 3800, SOUTH = -2900, NORTH = 2900;
// Behind the tables, open to the room
constexpr float GRILL_WEST = 500, GRILL_EAST = 3250, GRILL_NORTH = 3950;

/// Behind the woman, as long as she stands there.
constexpr PlanPoint STIM_AT = {1795, 3680};

constexpr Finish CLOTH = {.color = color(206, 198, 184)};
constexpr Finish LEATHER = {.color = color(96, 34, 30), .gloss = 0.12f};
constexpr Finish STEEL = {.color = color(122, 126, 130), .gloss = 0.3f};

// The cloth lies 700 up and is 40 thick, so things on the table are at 740. _addThings uses that
// height for the journal.
void _addTable(RoomPlan& room, float x, float z) {
    room.props.push_back(pillar(x, z, 330, 40, CLOTH, {.above = 700}));
    room.props.push_back(pillar(x, z, 60, 700, BRASS));
    room.props.push_back(globe(x, z, 60, LAMPLIGHT, {.above = 800}));
    // A seat on either side, and its back at the outer edge. The backs don't block, as they stand
    // almost wholly above the seats, which do.
    for (const float side : {-1.0f, 1.0f}) {
        room.props.push_back(block(x + side * 520, z, 360, 360, 420, LEATHER));
        room.props.push_back(block(x + side * 680, z, 60, 360, 860, LEATHER, {.blocks = false}));
    }
}

void _furnish(RoomPlan& room) {
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    // The table is placed from the journal, which _addThings lays 190 south of its center. Moving
    // JOURNAL_AT moves both.
    _addTable(room, JOURNAL_AT.x, JOURNAL_AT.z + 250);
    _addTable(room, -700, 2150);
    // The counter. East of it the floor is free: something lives under the tall cupboard.
    add(block(-2000, SOUTH + 900, 2600, 420, 1050, WALNUT));
    // Follows the counter's middle line: -2000 minus and plus half of 2600 gives -3300 and -700,
    // and the height is the counter's too. The three have to be changed together.
    room.occluders = {{.from = {-3300, SOUTH + 900}, .to = {-700, SOUTH + 900}, .height = 1050}};
    // The marble top juts out by 50 on each side. It needn't block, since the counter below does.
    add(block(-2000, SOUTH + 900, 2700, 520, 60, GREEN_MARBLE, {.above = 1050, .blocks = false}));
    // Reaches 300 from the wall, while the counter begins at 690, which leaves a passage of 390
    // behind it.
    add(block(-2000, SOUTH + 150, 2600, 300, 1900, DARK_WOOD));
    add(block(3200, -2150, 1200, 900, 1800, DARK_WOOD));
    for (const float x : {WEST + 260, EAST - 260}) {
        add(pillar(x, NORTH - 260, 180, 500, GREEN_MARBLE));
        add(globe(x, NORTH - 260, 300, FOLIAGE, {.above = 780}));
    }
    // The stove fills the alcove from side to side and is 900 high. The pans below and the stim in
    // _addThings rest on that height.
    add(block((GRILL_WEST + GRILL_EAST) / 2, GRILL_NORTH - 250, GRILL_EAST - GRILL_WEST, 500, 900, STEEL));
    // The hood hangs from 2000 on, over her head, and so doesn't block.
    add(block((GRILL_WEST + GRILL_EAST) / 2, GRILL_NORTH - 250, GRILL_EAST - GRILL_WEST, 560, 500, STEEL,
              {.above = 2000, .blocks = false}));
    // Pans on the grill, with a stim between them
    constexpr Finish IRON = {.color = color(44, 44, 46), .gloss = 0.2f};
    // The wide gap between 1400 and 2200 is for the stim, which lies at 1795.
    for (const float x : {950.0f, 1400.0f, 2200.0f, 2650.0f}) {
        add(pillar(x, GRILL_NORTH - 290, 160, 50, IRON, {.above = 900, .blocks = false}));
        add(block(x + 60, GRILL_NORTH - 500, 36, 240, 24, DARK_WOOD, {.above = 925, .blocks = false}));
    }
    // Measured along wall 1, which is 4300 long, from the west corner to the alcove. The panes
    // reach from 750 to 2250 and from 2550 to 4050, so a third one wouldn't fit.
    for (const float at : {1500.0f, 3300.0f}) {
        room.panels.push_back(
            {.wall = 1, .at = at, .above = 700, .width = 1500, .height = 1600, .finish = NIGHT_PANE});
    }
}

// --- Who is here

struct Kind {
    // A kind whose two numbers are zero stands for a figure without a file. It still needs its
    // row, as the rows are counted.
    s16 fileNumber;
    u8 fileGroupIndex;
};
/// In one variant, each kind by its file: the placements name them from 1 on.
void _place(RoomPlan& room, const char* variant, const char* resources, std::vector<AreaPlacement> placements,
            const std::vector<Kind>& kinds) {
    // Callers leave out the height: everybody stands on the floor.
    for (AreaPlacement& placement : placements) {
        placement.y = FLOOR;
    }
    // Both tables are closed by a row with AREA_ENTRY_END, which callers must not add themselves.
    placements.push_back({.entryId = AREA_ENTRY_END});
    std::vector<AreaResource> rows;
    // A kind's number is its place in the list plus one. In the battle, entry 3 is thus the third
    // kind. Several placements may name the same one: the five of Variant5 share a single row.
    for (const Kind& kind : kinds) {
        rows.push_back({.entryId = static_cast<u16>(rows.size() + 1),
                        .fileNumber = kind.fileNumber,
                        .fileGroupIndex = kind.fileGroupIndex});
    }
    rows.push_back({.entryId = AREA_ENTRY_END});
    room.tables[std::string("room/meridane_stage/gMeridaneStageCafeteria") + variant + "Placements"] =
        discRecords(placements);
    room.tables[std::string("room/meridane_cafeteria/_gMeridaneCafeteria") + resources + "Resources"] =
        discRecords(rows);
}

void _addFigures(RoomPlan& room) {
    // Figures have no files here: they bring neither pictures nor sounds.
    constexpr Kind BOSS = {29, 0}, FIGURE = {}, ODD = {18, 3}, SUCKLER = {12, 0}, GOLEM = {57, 1};
    // The first two variants use the same stranger and the same third figure, so these don't jump
    // when the scene turns into the fight. The woman is written out in each, because she has moved
    // by then.
    const AreaPlacement stranger = {.entryId = 1,
                                    .variant = cafeteria_boss::WAITS_HIDDEN,
                                    .x = static_cast<s16>(STRANGER_FIGHTS.x),
                                    .z = static_cast<s16>(STRANGER_FIGHTS.z),
                                    .yaw = 3072},
                        orsk = {.entryId = 3, .x = -3300, .z = 300, .yaw = FACING_EAST};
    _place(room, "Variant1", "OpeningScene",
           {stranger,
            {.entryId = 2,
             .x = static_cast<s16>(WOMAN_AT.x),
             .z = static_cast<s16>(WOMAN_AT.z),
             .yaw = FACING_SOUTH},
            orsk},
           {BOSS, FIGURE, FIGURE});
    _place(room, "Variant2", "BattleScene",
           {stranger, {.entryId = 2, .x = 2600, .z = 2300, .yaw = 2048}, orsk}, {BOSS, FIGURE, FIGURE});
    _place(room, "Variant3", "SingleOddStranger", {{.entryId = 1, .x = 1500, .z = 500, .yaw = 3072}}, {ODD});
    // Two placements of entry 1, and therefore only one kind.
    _place(
        room, "Variant4", "PairOddStranger",
        {{.entryId = 1, .x = 1500, .z = 500, .yaw = 3072}, {.entryId = 1, .x = 1900, .z = -900, .yaw = 2700}},
        {ODD});
    _place(room, "Variant5", "BoneSuckler",
           {{.entryId = 1, .x = -700, .z = 900, .yaw = 2100},
            {.entryId = 1, .x = 300, .z = 1300, .yaw = 600},
            {.entryId = 1, .x = 1300, .z = 500, .yaw = 3300},
            {.entryId = 1, .x = 2500, .z = -700, .yaw = 1500},
            {.entryId = 1, .x = -2300, .z = -1300, .yaw = 2900}},
           {SUCKLER});
    _place(room, "Variant7", "RookGolem", {{.entryId = 1, .x = 700, .z = 100, .yaw = 3072}}, {GOLEM});
}

// --- What she finds

void _addThings(RoomPlan& room) {
    constexpr u16 KIND_JOURNAL = 0x107;
    // The top of _addTable's cloth, 700 + 40. It has to follow when the table changes.
    constexpr float TABLE = 740;
    const std::string stage = "room/meridane_stage/_gMeridaneStageCafeteria";
    // Heights grow downward, so what lies above the floor gets the floor's height less its own:
    // the journal 740 up on the table, the stim 900 up on the stove.
    room.tables[stage + "ObjectPlaces"] =
        discRecords<AreaObjectPlace>({{.flagIndex = JOURNAL,
                                       .kind = KIND_JOURNAL,
                                       .placeKeyHigh = 0xF1,
                                       .state = AREA_OBJECT_PRESENT,
                                       .x = static_cast<s16>(JOURNAL_AT.x),
                                       .y = static_cast<s16>(-LEVEL - TABLE),
                                       .z = static_cast<s16>(JOURNAL_AT.z + 60),
                                       .yaw = 500},
                                      {.flagIndex = STIM,
                                       .kind = INVENTORY_ITEM_STIM,
                                       .placeKeyHigh = 0xF1,
                                       .state = AREA_OBJECT_PRESENT,
                                       .x = static_cast<s16>(STIM_AT.x),
                                       .y = static_cast<s16>(-LEVEL - 900),
                                       .z = static_cast<s16>(STIM_AT.z)}});
    constexpr s32 WITH_MODEL = 0x620001;
    // Each kind that is laid out above has a row here under the same number. A new kind of thing
    // needs both.
    room.tables[stage + "ObjectSpawns"] = discRecords<AreaObjectSpawn>(
        {{.kind = INVENTORY_ITEM_STIM, .taskDesc = {.header = {.word = WITH_MODEL}}},
         {.kind = KIND_JOURNAL, .taskDesc = {.header = {.word = WITH_MODEL}}}});
}

void _addActions(RoomPlan& room) {
    enum Action : u8 { ACTION_JOURNAL = 0, ACTION_LOOK = 2, ACTION_FIGHT = 3 };
    constexpr s32 ROW_OF_FIGHT = 9;
    // The fight's action belongs to state 1 and the other three to these. So she can neither read
    // nor take anything before the fight, nor start it again afterward.
    const PlanStates later = inStates(2, 3, 4);
    // The first action spans the whole depth of the room, 5800, from x = -2250 to -1550, and works
    // without a button. The others want a button and a direction to face; the journal, which can
    // be reached from several sides, asks for its middle instead. The stim's differs in kind: its
    // parameter is a caption, not one of the actions named above.
    room.actions = {
        // From wall to wall, so that she can't pass by
        {.middle = {-1900, (SOUTH + NORTH) / 2},
         .width = 700,
         .depth = NORTH - SOUTH,
         .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
         .parameter0 = ACTION_FIGHT,
         .number = ROW_OF_FIGHT,
         .states = inStates(1)},
        {.middle = JOURNAL_AT,
         .width = 1700,
         .depth = 1700,
         .control = DIRECTION_ACTION_ROOM,
         .parameter0 = ACTION_JOURNAL,
         .facing = FACING_THE_MIDDLE,
         .states = later},
        {.middle = {-2000, SOUTH + 1100},
         .width = 2400,
         .depth = 900,
         .control = DIRECTION_ACTION_ROOM,
         .parameter0 = ACTION_LOOK,
         .facing = FACING_SOUTH,
         .states = later},
        {.middle = {STIM_AT.x, 3300},
         .width = 1100,
         .depth = 1100,
         .control = DIRECTION_ACTION_CAPTION,
         .parameter0 = CAPTION_STIM,
         .parameter1 = TO_ROOM,
         .facing = FACING_NORTH,
         .states = later},
    };
}

// --- The pictures of its puffs, on the room's own page of effects

void _addPictures(DiscBuilder& discs) {
    constexpr DiscPlace FILE = {.archive = 1, .folder = 401, .file = 0};
    // Ten cells in two rows of five make a page of 240 by 96 texels. Four texels share a word, and
    // as 240 can be divided by 4, no word runs over into the next row.
    constexpr s32 SIDE = 48, CELLS = 10, COLUMNS = 5, PER_WORD = 4;
    constexpr s32 WIDTH = SIDE * COLUMNS, HEIGHT = SIDE * CELLS / COLUMNS;
    std::vector<u16> page(WIDTH * HEIGHT / PER_WORD);
    for (s32 i = 0; i != WIDTH * HEIGHT; i++) {
        // The cells are counted row by row: the texel at x = 100, y = 50 lies in cell 2 + 1 * 5 =
        // 7.
        const s32 x = i % WIDTH, y = i / WIDTH, cell = x / SIDE + y / SIDE * COLUMNS;
        // From the middle of a texel to -1 through 1 within its cell: texel 0 gives about -0.98
        // and texel 47 about 0.98.
        const auto place = [](s32 texel) { return (static_cast<float>(texel % SIDE) + 0.5f) * 2 / SIDE - 1; };
        // The third value runs from 0 in the first cell to 1 in the last, so the ten cells are
        // steps of one puff.
        const float density = artPuff({place(x), place(y), static_cast<float>(cell) / (CELLS - 1), cell});
        const s32 level = static_cast<s32>(15 * std::clamp(density, 0.0f, 1.0f));
        // The first texel of a word takes the lowest four bits. Texel 6 goes into word 1, shifted
        // by 8. The words start at zero, so the four can be joined with an or.
        page[static_cast<size_t>(i / PER_WORD)] |= static_cast<u16>(level << i % PER_WORD * 4);
    }
    std::array<u16, 16> colors = {};
    // Color 0 stays zero, without the TRANSLUCENT bit. The others go from dark to bright, a little
    // warmer than gray: level 15 has red 30, green 28 and blue 26, all within the five bits of a
    // channel.
    for (s32 level = 1; level != 16; level++) {
        colors[static_cast<size_t>(level)] =
            static_cast<u16>(TRANSLUCENT | level * 7 / 4 << 10 | level * 15 / 8 << 5 | level * 2);
    }
    // As palettes, so that it comes after the flares which lie there in other rooms
    for (s32 y = 0; y != HEIGHT; y += SIDE) {
        // A band of cells is 240 * 48 / 4 = 2880 words. The page is sent as two chunks, each 60
        // words wide and 48 rows high, starting at words 0 and 2880.
        constexpr size_t ROW = WIDTH * SIDE / PER_WORD;
        discs.addChunk(FILE, paletteChunk(704, static_cast<u16>(y), WIDTH / PER_WORD, SIDE,
                                          std::span(page).subspan(ROW * static_cast<size_t>(y / SIDE), ROW)));
    }
    discs.addChunk(FILE, paletteChunk(0, 270, 16, 1, colors));
    // The figure that the fight's beginning reads has no pictures of its own here.
    discs.needCommonFile(210600);
}
const DiscContent _gPictures(_addPictures);

RoomPlan _cafeteria() {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::MeridaneCafeteria};
    addGround(room);
    room.level = LEVEL;
    // The walls are numbered by the corner at which they begin in addGround's outline: 0 is the
    // west wall and 6 the east wall. Both are 5800 long, so 2900 is the middle.
    room.doors = {
        {.wall = 0, .at = 2900, .entry = 1, .toArea = area::MeridanePatio, .toEntry = 3, .view = VIEW_WEST},
        {.wall = 6, .at = 2900, .entry = 3, .toArea = area::MeridaneHallway, .toEntry = 4, .view = VIEW_EAST},
    };
    // Entries 1 and 3 belong to the doors. This one lies east of x = 0, hence the view.
    room.entries = {{.number = 2, .at = {600, 0}, .yaw = 2048, .view = VIEW_EAST}};
    // Each half is seen from the other one.
    room.views = {
        {.number = VIEW_WEST, .from = {2900, -2650, 2650}, .at = {-1500, -500, -500}, .zoom = 190},
        {.number = VIEW_EAST, .from = {-2900, -2650, 2650}, .at = {1500, -500, -500}, .zoom = 190},
        {.number = VIEW_FLIGHT, .from = {-900, -900, -400}, .at = {2200, -300, -1500}, .zoom = 220},
        {.number = VIEW_GRILL, .from = {1500, -2200, -600}, .at = {1900, -900, 3200}, .zoom = 230},
        {.number = VIEW_TALK, .from = {-435, -1550, -875}, .at = {-2425, -1050, 275}, .zoom = 270},
        {.number = VIEW_JOURNAL, .from = {-3650, -1650, 950}, .at = {-2200, -1000, 1270}, .zoom = 165},
    };
    // Left and right are seen along the line from its first point to its second. The second line
    // runs 100 before the alcove; who comes back out of it is always in the eastern half, so
    // VIEW_EAST is right there.
    room.boundaries = {
        {.from = {0, SOUTH}, .to = {0, NORTH}, .left = VIEW_WEST, .right = VIEW_EAST},
        {.from = {GRILL_WEST, NORTH - 100},
         .to = {GRILL_EAST, NORTH - 100},
         .left = VIEW_GRILL,
         .right = VIEW_EAST},
    };
    _addFigures(room);
    _addThings(room);
    _addActions(room);
    addScenes(room);
    // The row with stage 255 closes the list and has to stay last.
    room.tables["room/meridane_cafeteria/gMeridaneCafeteriaFollowUpAreaUpdates"] =
        discRecords<AreaApplyRec>({{.stage = STAGE_MERIDANE, .area = area::MeridanePatio, .variant = 2},
                                   {.stage = STAGE_MERIDANE, .area = area::MeridaneForkedRoad, .variant = 3},
                                   {.stage = 255}});
    // The number of a variant, the one that _addFigures fills with the battle. It isn't
    // ACTION_FIGHT, which is 3.
    constexpr u8 FIGHT = 2;
    room.rewards = {{.variant = FIGHT,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_MP_BOOST_1},
                     .forMedicineWheel = INVENTORY_ITEM_RINGERS_SOLUTION,
                     .isForHardGames = true}};
    room.hints = {
        {OBJECTIVE_MERIDANE_CAFETERIA_BATTLE_WON, "Look round where it has fallen."},
        {OBJECTIVE_MERIDANE_JOURNAL_READ, "Somebody must hear of this. The telephone\nis in the square."}};
    return room;
}
const RoomContent _gCafeteria(_cafeteria);

/// The fight's end copies a page there.
const PlaceOfCode _gStrangersLook({STAGE_MERIDANE, area::MeridaneCafeteria, {384, 256, 64, 256}});

} // namespace

// Sets the outline, surfaces and lamps anew but appends the props and panels, so it should run
// once for each plan. The corners' order matters: an added corner shifts the numbers of the walls
// after it, and with them the panes in _furnish and the doors.
void cafeteria_plan::addGround(RoomPlan& room) {
    room.outline = {{WEST, SOUTH},
                    {WEST, NORTH},
                    {GRILL_WEST, NORTH},
                    {GRILL_WEST, GRILL_NORTH},
                    {GRILL_EAST, GRILL_NORTH},
                    {GRILL_EAST, NORTH},
                    {EAST, NORTH},
                    {EAST, SOUTH}};
    room.floor = CHEQUERED;
    room.walls = CREAM;
    room.ceiling = CREAM;
    room.wainscot = 600;
    room.wainscotFinish = WALNUT;
    // Two equal lamps light the halves, a weaker one the south, and the last hangs in the alcove,
    // beyond NORTH.
    room.lamps = {{.x = -2200, .z = 600, .power = 1.3f, .inner = 700, .outer = 5600},
                  {.x = 2200, .z = 600, .power = 1.3f, .inner = 700, .outer = 5600},
                  {.x = 0, .z = -1300, .power = 1, .inner = 600, .outer = 4600},
                  {.x = 1900, .z = 3300, .power = 0.8f, .inner = 500, .outer = 2600, .radius = 0}};
    _furnish(room);
}
