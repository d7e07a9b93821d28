// The court of the great fountain, between the hallway and the square. Its rim can be climbed.
#include "discmake/content/content.h"
#include "discmake/content/rooms/meridane_finishes.h"
#include "discmake/content/rooms/room_plan.h"
#include "discmake/content/rooms/room_records.h"
#include "discmake/content/rooms/room_things.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_ids.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

constexpr u8 AREA_PATIO = 3, AREA_HALLWAY = 7;
constexpr float RIM_X = 2599, RIM_Z = -6100; // where the climb ends
// The middle of the bowls. The spray's offset at the end of _fountain repeats this z, and RIM_X,
// as plain numbers, so it has to be moved by hand along with them.
constexpr float BOWL_Z = -7350;
constexpr s32 RIM_ACTION = 5;
// COMMAND_RIM is also the index of the rim's text in room.captions.
constexpr u8 COMMAND_RIM = 4, TO_ROOM = 255;

constexpr Finish SANDSTONE = {
    .pattern = Pattern::TILES, .color = color(168, 148, 116), .other = color(96, 82, 62), .size = 620};
constexpr Finish POOL = {
    .pattern = Pattern::WATER, .color = color(30, 78, 84), .other = color(16, 44, 56), .gloss = 0.85f};

// The rim, the water and the side walls fit edge to edge: the rim covers z from -6400 to -5800,
// the water begins at -6400, and the side walls run from the room's south wall at -8400 to the
// rim's front.
void _addBasin(RoomPlan& room) {
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    add(block(RIM_X, RIM_Z, 3400, 600, 200, WHITE_MARBLE, {.surface = 5}));
    // Water doesn't block by itself. The unseen block below does that for the whole pool, and it
    // also encloses the bowls, which is why their parts don't block either.
    add(block(RIM_X, -7250, 3400, 1700, 120, POOL, {.blocks = false}));
    // Nobody wades.
    add(block(RIM_X, -7350, 3400, 1800, 2600, POOL, {.isSeen = false}));
    for (const float side : {-1.0f, 1.0f}) {
        // 1820 less half the width of 240 is 1700, half the width of the rim and the water, so the
        // walls start just where those end.
        add(block(RIM_X + side * 1820, -7100, 240, 2600, 420, GREEN_MARBLE));
        add(pillar(RIM_X + side * 1820, -5950, 190, 760, WHITE_MARBLE));
        add(globe(RIM_X + side * 1820, -5950, 150, LAMPLIGHT, {.above = 900}));
    }
    // The parts up to the ball are stacked with small overlaps, so that no gap shows. The column
    // ends at 800, inside the lower bowl, which goes from 760 to 870.
    add(pillar(RIM_X, BOWL_Z, 190, 800, WHITE_MARBLE, {.blocks = false}));
    add(pillar(RIM_X, BOWL_Z, 820, 110, WHITE_MARBLE, {.above = 760, .blocks = false}));
    // Reaches from 862 to 876, so the water stands 6 above the edge of its bowl. Any lower than
    // 870 at the top and the bowl would hide it.
    add(pillar(RIM_X, BOWL_Z, 740, 14, POOL, {.above = 862, .blocks = false}));
    // Starts on the lower bowl's top at 870 and ends at 1490, inside the upper bowl, which begins
    // at 1450.
    add(pillar(RIM_X, BOWL_Z, 110, 620, WHITE_MARBLE, {.above = 870, .blocks = false}));
    add(pillar(RIM_X, BOWL_Z, 430, 90, WHITE_MARBLE, {.above = 1450, .blocks = false}));
    add(globe(RIM_X, BOWL_Z, 130, BRASS, {.above = 1640}));
}

/// Banners along the north wall, each above a bench.
void _addBanners(RoomPlan& room) {
    constexpr Finish CLOTH = {
        .pattern = Pattern::CARPET, .color = color(104, 24, 30), .other = color(196, 160, 90), .size = 620};
    // Distances from the north wall's west end at x = -1400. They leave the door free, which takes
    // up 1350 to 2650.
    for (const float at : {400.0f, 3700.0f, 5200.0f, 6700.0f}) {
        room.panels.push_back(
            {.wall = 1, .at = at, .above = 1500, .width = 760, .height = 2300, .finish = CLOTH, .frame = 0});
        // The rod starts where the cloth ends, 1500 + 2300 = 3800, and is 70 longer at both ends.
        room.panels.push_back(
            {.wall = 1, .at = at, .above = 3800, .width = 900, .height = 60, .finish = BRASS, .frame = 0});
        // The banner at 400 has no bench under it; the other three have one.
        if (at > 3000) {
            // From a distance along the wall to a place in the room: 3700 gives 2300, 5200 gives
            // 3800 and 6700 gives 5300. The three things left behind lie at these same x.
            const float x = at - 1400;
            room.props.push_back(block(x, -840, 1150, 400, 90, WHITE_MARBLE, {.above = 360}));
            room.props.push_back(block(x, -800, 900, 260, 360, GREEN_MARBLE));
        }
    }
}

// These must stay on the benches of _addBanners, whose x comes from the banners. _fountain passes
// the same points to addThings, so what is seen and what can be taken are in one place.
constexpr PlanPoint RUCKSACK = {2300, -840}, TOOLBAG = {3800, -840}, COAT = {5300, -840};

// The top of a bench: its slab starts at 360 and is 90 thick.
constexpr float SEAT = 450;

/// On the benches lies what the guests have left.
void _addLuggage(RoomPlan& room) {
    constexpr Finish CANVAS = {.color = color(92, 84, 54)}, BLUE = {.color = color(38, 52, 96)},
                     WOOL = {.color = color(60, 44, 40)};
    // Everything lies on the seat unless told otherwise, and none of it blocks; the bench
    // underneath already does.
    const auto add = [&room](PlanPoint at, float width, float depth, float height, Finish finish,
                             float above = SEAT) {
        room.props.push_back(
            block(at.x, at.z, width, depth, height, finish, {.above = above, .blocks = false}));
    };
    add(RUCKSACK, 330, 230, 400, CANVAS);
    // A pocket on the side away from the wall. The rucksack's face is 115 in front of its middle
    // and the pocket spans 100 to 160, so 45 of it stands out.
    add({RUCKSACK.x, RUCKSACK.z - 130}, 230, 60, 190, CANVAS, SEAT + 40);
    add(TOOLBAG, 480, 220, 210, BLUE);
    add(TOOLBAG, 200, 40, 70, BLUE, SEAT + 210);
    add(COAT, 620, 340, 70, WOOL);
    // The part that hangs over the bench's front edge at z = -1040. It goes from 190 up to 520,
    // level with the top of the folded coat at 450 + 70.
    add({COAT.x + 60, COAT.z - 200}, 380, 50, 330, WOOL, SEAT - 260);
}

/// Hangs over the way to the basin, between the guests and whoever looks down from the north wall. It is too
/// high to hide anybody from the other two views.
void _addLantern(RoomPlan& room) {
    // All three parts carry this number in coverIn. If the view is renumbered in _fountain, it has
    // to change here as well.
    constexpr u8 VIEW = 7;
    constexpr float X = 2240, Z = -2300;
    constexpr Finish SHADE = {.pattern = Pattern::PANELS,
                              .color = color(186, 150, 92),
                              .other = color(92, 58, 36),
                              .size = 170,
                              .gloss = 0.3f};
    // From 2600 up to the ceiling at 4700. The shade below ends at 2610, so the two overlap by 10.
    room.props.push_back(
        pillar(X, Z, 70, 2100, WHITE_MARBLE, {.above = 2600, .blocks = false, .coverIn = VIEW}));
    room.props.push_back(
        block(X, Z, 250, 250, 250, SHADE, {.above = 2360, .blocks = false, .coverIn = VIEW}));
    room.props.push_back(globe(X, Z, 112, LAMPLIGHT, {.above = 2190, .coverIn = VIEW}));
}

/// Beds with trees on both sides of the basin, and half columns along the walls.
void _addGarden(RoomPlan& room) {
    for (const float x : {-400.0f, 5600.0f}) {
        // The beds fill the corners: one runs from the west wall at -1400 to 600, the other from
        // 4600 to the east wall at 6600. About 60 remains between each and the side wall of the
        // basin.
        room.props.push_back(block(x, -7100, 2000, 2600, 480, GREEN_MARBLE));
        // Begins 10 below the top of the stone and is 100 narrower on every side, which leaves a
        // stone border around the green.
        room.props.push_back(block(x, -7100, 1800, 2400, 240, FOLIAGE, {.above = 470, .blocks = false}));
        for (const float z : {-6500.0f, -7700.0f}) {
            room.props.push_back(pillar(x, z, 80, 1600, DARK_WOOD, {.above = 480, .blocks = false}));
            room.props.push_back(globe(x, z, 560, FOLIAGE, {.above = 2400}));
            room.props.push_back(globe(x + 330, z + 200, 400, FOLIAGE, {.above = 2050}));
            room.props.push_back(globe(x - 300, z - 160, 420, FOLIAGE, {.above = 2850}));
        }
    }
    for (const float z : {-1500.0f, -3700.0f, -5600.0f}) {
        // Only 70 inside the walls at -1400 and 6600, with a radius of 300, so the greater part of
        // each column disappears in the wall.
        for (const float x : {-1330.0f, 6530.0f}) {
            room.props.push_back(pillar(x, z, 300, 4700, WHITE_MARBLE));
            room.props.push_back(block(x, z, 760, 760, 260, GREEN_MARBLE));
            room.props.push_back(block(x, z, 760, 760, 200, SANDSTONE, {.above = 4350, .blocks = false}));
        }
    }
}

/// Two mossbacks between the doors.
void _addCreatures(RoomPlan& room) {
    // Ties both placements to the one resource below, so a single file serves the pair. The file's
    // number happens to be equal but is written out separately.
    constexpr u8 MOSSBACK = 11;
    room.tables["room/meridane_stage/gMeridaneStageFountainVariant2Placements"] =
        discRecords<AreaPlacement>({{.entryId = MOSSBACK, .x = 1300, .z = -2500, .yaw = 1100},
                                    {.entryId = MOSSBACK, .x = 2700, .z = -4300, .yaw = 500},
                                    {.entryId = AREA_ENTRY_END}});
    room.tables["room/meridane_fountain/_gMeridaneFountainVariant2Resources"] = discRecords<AreaResource>(
        {{.entryId = MOSSBACK, .fileNumber = 11, .fileGroupIndex = 2}, {.entryId = AREA_ENTRY_END}});
}

// Assignments come before the helpers that add to the same list. Each boundary, door and entry
// must agree with the three views on who sees which part of the floor.
RoomPlan _fountain() {
    RoomPlan room = {.stage = 1, .area = 8};
    room.outline = {{-1400, -8400}, {-1400, -600}, {6600, -600}, {6600, -8400}};
    room.height = 4700;
    room.floor = {.pattern = Pattern::CHEQUER,
                  .color = color(176, 158, 128),
                  .other = color(116, 72, 54),
                  .size = 800,
                  .gloss = 0.3f};
    room.walls = SANDSTONE;
    room.ceiling = CREAM;
    room.wainscot = 900;
    room.wainscotFinish = GREEN_MARBLE;
    // The east wall is followed from north to south, so 2000 puts the first door at z = -2600. The
    // second is at x = 600. Each view is the one that shows the floor before the door.
    room.doors = {
        {.wall = 2, .at = 2000, .entry = 1, .toArea = AREA_HALLWAY, .toEntry = 1, .view = 1, .width = 1300},
        {.wall = 1, .at = 2000, .entry = 2, .toArea = AREA_PATIO, .toEntry = 2, .view = 9, .width = 1300},
    };
    // The south wall runs from east to west: 4000 is x = 2600, behind the bowls, and 1000 and 7000
    // are x = 5600 and -400, behind the two beds.
    room.panels = {
        {.wall = 3, .at = 4000, .above = 1900, .width = 2600, .height = 2200, .finish = NIGHT_PANE},
        {.wall = 3, .at = 1000, .above = 1900, .width = 1300, .height = 2200, .finish = NIGHT_PANE},
        {.wall = 3, .at = 7000, .above = 1900, .width = 1300, .height = 2200, .finish = NIGHT_PANE},
        {.wall = 0, .at = 3700, .above = 1200, .width = 1300, .height = 2600, .finish = NIGHT_PANE},
        {.wall = 0, .at = 5700, .above = 1200, .width = 1300, .height = 2600, .finish = NIGHT_PANE},
        {.wall = 2, .at = 4000, .above = 1200, .width = 1300, .height = 2600, .finish = NIGHT_PANE},
    };
    room.lamps = {
        {.x = 700, .z = -2600, .above = 3300, .power = 1.6f, .inner = 900, .outer = 5000, .radius = 200},
        {.x = 4500, .z = -2600, .above = 3300, .power = 1.6f, .inner = 900, .outer = 5000, .radius = 200},
        {.x = RIM_X, .z = -5600, .above = 3500, .power = 1.5f, .inner = 900, .outer = 4800, .radius = 200},
        {.x = RIM_X,
         .z = -8100,
         .above = 700,
         .color = color(120, 220, 230),
         .power = 1.1f,
         .inner = 300,
         .outer = 2600,
         .radius = 0},
    };
    _addBasin(room);
    _addGarden(room);
    // Has to follow the assignment of room.panels above, which would otherwise throw the banners
    // away.
    _addBanners(room);
    _addLuggage(room);
    _addLantern(room);
    _addCreatures(room);
    // Views 1 and 9 mirror each other about x = 2600, both looking from the basin towards the
    // doors. View 7 looks the other way, at the basin.
    room.views = {
        {.number = 1, .from = {1300, -3000, -6500}, .at = {4500, -700, -2400}, .zoom = 175},
        {.number = 7, .from = {2600, -3100, -900}, .at = {2600, -700, -6000}, .zoom = 165},
        {.number = 9, .from = {3900, -3000, -6500}, .at = {700, -700, -2400}, .zoom = 175},
    };
    // Three lines that meet at (2400, -4700) cut the floor into north-west, north-east and south.
    // Left and right hold for going from the first point to the second: eastwards, the north is on
    // the left.
    room.boundaries = {
        {.from = {2400, -4700}, .to = {2400, -600}, .left = 9, .right = 1},
        {.from = {-1400, -4700}, .to = {2400, -4700}, .left = 9, .right = 7},
        {.from = {2400, -4700}, .to = {6600, -4700}, .left = 1, .right = 7},
    };
    room.entries = {{.number = 5, .at = {850, -5200}, .yaw = 1024, .view = 7}}; // behind the lantern
    // The area ends at z = -5800, the front edge of the rim, and she has to face south, towards
    // the water.
    const PlanAction rim = {.middle = {RIM_X, -5350},
                            .width = 2600,
                            .depth = 900,
                            .control = DIRECTION_ACTION_CAPTION,
                            .parameter0 = COMMAND_RIM,
                            .parameter1 = TO_ROOM,
                            .facing = 2048,
                            .number = RIM_ACTION};
    room.actions = {rim};
    room.surfaces = {{.name = "DefaultSurfaceProperties"},
                     {.name = "Class2SurfaceProperties", .letsProbesPass = true},
                     {.name = "Class4SurfaceProperties"},
                     {.name = "Class5SurfaceProperties"}};
    room.footsteps = {{"Class4FootstepSounds", STEPS_ON_STONE}, {"Class5FootstepSounds", STEPS_ON_STONE}};
    // The order matters: the rim's text is at index 4, which its action asks for. The empty
    // captions keep the later ones at their indices, so don't remove them.
    room.captions = {
        {},
        {.texts = {{.text = "Something moved out there. I have\nto see what it was.",
                    .speaker = CAPTION_KESRA}}},
        {},
        {.texts = {{.text = "The road forks behind this door.", .speaker = CAPTION_KESRA}}},
        {.texts = {{.text = "The rim is low enough to climb.", .speaker = CAPTION_KESRA, .view = 7}}},
        {},
        {.texts = {{.text = "I have been there already.", .speaker = CAPTION_KESRA}}},
    };
    // Comes after the plain assignments to actions and captions, so nothing that it may add to
    // them is overwritten.
    addThings(room, {{7, INVENTORY_ITEM_FLARE, RUCKSACK, "A rucksack. Something rolls in it."},
                     {8, INVENTORY_ITEM_RIFLE_CLIP_HOLDER, TOOLBAG, "A guard's bag, with a part of a rifle."},
                     {9, INVENTORY_ITEM_SKULL_CRYSTAL, COAT, "A coat. There is something in its\npocket."}});

    // The same area, facing and number as the caption's action; only the control differs. Copying
    // keeps the two together when the area is moved.
    PlanAction climb = rim;
    climb.control = DIRECTION_ACTION_CALLBACK;
    const std::string tables = "room/meridane_fountain/";
    room.tables[tables + "_gMeridaneFountainClimbTrigger"] = discRecords(std::vector{roomTrigger(climb)});
    // x and z are those of the bowls. A y of -1900 is 1900 above the floor, over the brass ball at
    // the top.
    room.tables[tables + "_gMeridaneFountainSprayOffset"] = discRecords<SVECTOR>({{2599, -1900, -7350, 0}});
    return room;
}
const RoomContent _gFountain(_fountain);

// --- The spray over the bowls

constexpr s32 SPRAY_U = 80, SPRAY_SIDE = 40; // texels

/// Rises in the middle and falls to both sides; from 0 to 1.
float _spray(float x, float y) {
    // Takes x and y from -1 to 1, with -1 at the first row. Three lights are added up: a narrow
    // jet, two falling arcs and a faint mist.
    const float aside = std::abs(x);
    // Very thin: at x = 0.1 about a fifth of the brightness is left. It is brighter towards small
    // y.
    const float jet = std::exp(-160 * x * x) * (0.7f - 0.3f * y);
    const float arc = y + 0.85f - 2.1f * aside * aside; // 0 on the way that the water takes
    // Brightest where arc is 0: the water turns at x = 0, y = -0.85 and is down at y = 0.85 when x
    // is about 0.9. The second factor dims it on its way out.
    const float fall = std::exp(-9 * arc * arc) * (1 - 0.75f * aside);
    const float mist = 0.3f * std::max(0.0f, 1 - std::hypot(x, y));
    // The last factor is 0 from a distance of 1 on, so the square's corners stay empty and no edge
    // shows. The sum can pass 1: at x = 0, y = -0.85 it is about 1.25, hence the clamp.
    return std::clamp((jet + fall + mist) * std::max(0.0f, 1 - std::pow(std::hypot(x, y), 6.0f)), 0.0f, 1.0f);
}

// Draws the spray into 4-bit texels, makes the palette for them, and adds both to the same file.
void _addSpray(DiscBuilder& discs) {
    constexpr DiscPlace FOUNTAIN_FILE = {.archive = 1, .folder = 801, .file = 0};
    // Its own cell alone: the lamps' flares lie beside it. Four texels to a pixel.
    std::array<u16, SPRAY_SIDE* SPRAY_SIDE / 4> pixels = {};
    for (s32 v = 0; v != SPRAY_SIDE; v++) {
        for (s32 u = 0; u != SPRAY_SIDE; u++) {
            const auto place = [](s32 texel) {
                // The middle of a texel, so the picture is symmetric: texel 0 gives -0.975 and
                // texel 39 gives 0.975.
                return (static_cast<float>(texel) + 0.5f) * 2 / SPRAY_SIDE - 1;
            };
            // Cut down to a whole number from 0 to 15, which is just what four bits hold.
            const s32 level = static_cast<s32>(15 * _spray(place(u), place(v)));
            // The leftmost texel of four goes into the lowest bits: u = 5 in the first row lands
            // in word 1, shifted by 4. Rows can follow each other without padding because
            // SPRAY_SIDE is a multiple of 4. The words must start at zero, as the bits are only
            // ever added.
            pixels[static_cast<size_t>((v * SPRAY_SIDE + u) / 4)] |= static_cast<u16>(level << u % 4 * 4);
        }
    }
    // Color 0 stays 0, which the PlayStation doesn't draw at all, so the loop begins at 1.
    std::array<u16, 16> colors = {};
    for (s32 level = 1; level != 16; level++) {
        constexpr u16 TRANSLUCENT = 0x8000;
        // Five bits each for blue, green and red, from the top down. Level 15 gives 30, 26 and 22,
        // all below 32, so no part spills into the next; larger factors could.
        colors[static_cast<size_t>(level)] =
            static_cast<u16>(TRANSLUCENT | level * 2 << 10 | level * 7 / 4 << 5 | level * 3 / 2);
    }
    // Video memory is counted in 16-bit words, hence the divisions by 4 in x and width: the
    // picture is 10 words wide and begins at 724. Its height stays in rows.
    discs.addChunk(FOUNTAIN_FILE, paletteChunk(704 + SPRAY_U / 4, 0, SPRAY_SIDE / 4, SPRAY_SIDE, pixels));
    discs.addChunk(FOUNTAIN_FILE, paletteChunk(32, 270, 16, 1, colors));
}
const DiscContent _gSpray(_addSpray);

} // namespace
