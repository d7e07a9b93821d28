// The savanna: a trodden way through high yellow grass, past a dead tree, with the shrine's gate at its end.
#include "discmake/content/rooms/kit/looks/island_woods.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"

#include <cmath>

namespace {

using namespace island_woods;
using island_park::put;

// Lays out an outdoor area as three overlapping fields that step eastward on the way south, and
// fills the land around them. _savanna turns the fields into the outline, the trodden ground, the
// cameras and the lines where one camera gives way to the next, so moving an edge here moves all
// of these. Land then places the gates and plants grass and trees through the two planting
// functions, and the remaining helpers add what stands at fixed points. The saved game and the
// sounds are registered for the same area.
constexpr Field NORTH = {-2100, 2100, -4400, 0}, MIDDLE = {-600, 4200, -8600, -4400},
                SOUTH = {1600, 5800, -13000, -8600};
// A wall is numbered by the outline point it starts from. Wall 5 runs from the sixth point, the
// north-west corner, to the north-east one; wall 11 runs from the last point back to the first.
// Reordering the outline in _savanna means renumbering these.
enum Wall : u32 { WALL_OF_PROMENADE = 5, WALL_OF_SHRINE = 11 };
enum View : u8 { VIEW_NORTH = 2, VIEW_MIDDLE, VIEW_SOUTH };
// Numbers start at 1; CAPTIONS comes last and is the size to which _addTexts sets the list, so new
// captions go before it.
enum Caption : u8 { CAPTION_TREE = 1, CAPTION_TO_SHRINE, CAPTION_TO_PROMENADE, CAPTIONS };
constexpr s16 SURFACE_GRASS = 2;

// One in each field: the tree in the middle, the medicine in the north and the rounds in the
// south.
constexpr PlanPoint TREE = {350, -8050}, MEDICINE = {-1650, -3950}, ROUNDS = {5300, -9100};

constexpr Finish EARTH = {
    .pattern = Pattern::SAND, .color = color(204, 170, 112), .other = color(164, 128, 84)};
constexpr Finish DRY_LAND = {
    .pattern = Pattern::LEAVES, .color = color(198, 170, 88), .other = color(140, 116, 58), .size = 900};
// Earth apart, the land, the grass and the crowns share one pattern, and its size tells them
// apart: 900 for the ground, 160 for blades, 380 for leaves on a tree.
constexpr Finish HIGH_GRASS = {
    .pattern = Pattern::LEAVES, .color = color(214, 188, 100), .other = color(136, 112, 50), .size = 160};
constexpr Finish ACACIA = {
    .pattern = Pattern::LEAVES, .color = color(122, 136, 66), .other = color(62, 74, 34), .size = 380};
constexpr Finish DEAD_WOOD = {.color = color(126, 112, 98)};

void _plantGrass(RoomPlan& room, PlanPoint at, float chance) {
    // The height of 900 has to agree with .top in the two calls of grow. The chance becomes a
    // whole number, so 0.5 is passed on as 4999.
    island_woods::plantGrass(room, at, 900, HIGH_GRASS, static_cast<s32>(chance * 9999));
}

/// A flat crown on a thin trunk.
void _plantAcacia(RoomPlan& room, PlanPoint at, float chance) {
    // The chance sets the height, and the crown hangs on it: 0.5 gives a trunk of 3050 with the
    // ring at 3110 and the middle at 3180.
    const float high = 2600 + 900 * chance;
    room.props.push_back(pillar(at.x, at.z, 95, high, island_park::BARK, {.blocks = false}));
    // Seven globes of radius 420 stand 800 from the trunk. Neighbours are about 694 apart, less
    // than two radii, so the ring closes. The crown reaches 1220 outward, which fits the radius of
    // 1300 given to grow.
    for (s32 i = 0; i != 7; i++) {
        const float turn = radians(360) * static_cast<float>(i) / 7;
        room.props.push_back(globe(at.x + 800 * std::sin(turn), at.z + 800 * std::cos(turn), 420, ACACIA,
                                   {.above = high + 60, .blocks = false}));
    }
    room.props.push_back(globe(at.x, at.z, 560, ACACIA, {.above = high + 130, .blocks = false}));
}

/// No leaf on it. Its branches rise step by step.
void _addDeadTree(RoomPlan& room) {
    constexpr s32 STEPS = 9;
    // The short thick foot is what one bumps into; the tall trunk inside it needs no blocking of
    // its own.
    room.props.push_back(pillar(TREE.x, TREE.z, 170, 620, DEAD_WOOD));
    room.props.push_back(pillar(TREE.x, TREE.z, 120, 2100, DEAD_WOOD, {.blocks = false}));
    // Turn is in degrees round the trunk, from is the height at which the branch starts, and rise
    // is what it gains with each step.
    const struct {
        float turn, from, rise;
    } BRANCHES[] = {{40, 1300, 90}, {130, 1700, 130}, {215, 1450, 110}, {300, 1900, 150}, {350, 2050, 190}};
    for (const auto& [turn, from, rise] : BRANCHES) {
        for (s32 step = 0; step != STEPS; step++) {
            // A branch is a row of nine upright pieces going outward. The first branch starts 60
            // out at 1300 with a thickness of 62 and ends 860 out at 2020 with 22.
            const float way = 60 + 100 * static_cast<float>(step),
                        up = from + rise * static_cast<float>(step);
            const float x = TREE.x + way * std::sin(radians(turn)),
                        z = TREE.z + way * std::cos(radians(turn));
            const float thick = 62 - 5 * static_cast<float>(step);
            // Being 60 higher than the rise, a piece reaches past the foot of the next one, so no
            // gap opens in height. More than 13 steps would bring the thickness below zero.
            room.props.push_back(pillar(x, z, thick, rise + 60, DEAD_WOOD, {.above = up, .blocks = false}));
        }
    }
}

/// The shrine's roof and its lamps, far behind the gate; the observatory's dome on the other side.
void _addHorizon(RoomPlan& room) {
    // The same pattern and colours as the walls inside the shrine, so that what is seen from afar
    // matches the hall behind the gate.
    constexpr Finish OLD_STONE = {
        .pattern = Pattern::BRICKS, .color = color(176, 150, 110), .other = color(120, 100, 74), .size = 900};
    // Three tiers, each set on the one below: 0 to 3000, to 3900, to 4700. All share the middle at
    // x 4000.
    put(room, {600, 7400, -21000, -15500}, 0, 3000, OLD_STONE);
    put(room, {1600, 6400, -20000, -16300}, 3000, 900, OLD_STONE);
    put(room, {2600, 5400, -19000, -17000}, 3900, 800, OLD_STONE);
    // The globe's centre is at 2600 and its radius 3900, so its lower part goes underground; the
    // marble block, 2700 high, hides that and leaves the dome.
    room.props.push_back(globe(0, 17000, 3900, island_park::COPPER, {.above = 2600, .blocks = false}));
    put(room, {-4600, 4600, 13200, 21000}, 0, 2700, island_park::MARBLE);
}

void _addTexts(RoomPlan& room) {
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_TREE, "Dead for years. Something sharpens its\nclaws on it.");
    say(room, CAPTION_TO_SHRINE, "Old stones behind the grass, and lamps\nburning. Who lights them?");
    say(room, CAPTION_TO_PROMENADE, "The grass moves behind me. There is no\nwind.");
    // The spot lies east of the tree, from x 700 to 1600, clear of the foot that blocks up to 520.
    addLook(room, {TREE.x + 800, TREE.z + 100}, 900, 1000, CAPTION_TREE, 3072);
    for (const PlanPoint at : {MEDICINE, ROUNDS}) {
        // The wooden box blocks; the iron band round it sticks out 20 on three sides and therefore
        // must not.
        room.props.push_back(block(at.x, at.z, 640, 460, 420, island_park::WOOD));
        room.props.push_back(block(at.x, at.z, 90, 500, 440, island_park::IRON, {.blocks = false}));
    }
    // The things lie at the same two points as the boxes, so box and contents move together.
    addThings(room, {{.number = 30,
                      .kind = INVENTORY_ITEM_RECOVERY_2,
                      .at = MEDICINE,
                      .text = "The keepers' box. Bandages, still sealed."},
                     {.number = 31,
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = ROUNDS,
                      .text = "Rounds. The keepers didn't trust their\nanimals either."}});
}

RoomPlan _savanna() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdanceSavannaZone};
    // Starts at the south-west corner, goes up the west side, across the north and down the east
    // side. The order gives the walls their numbers.
    room.outline = {{SOUTH.west, SOUTH.south},   {SOUTH.west, SOUTH.north}, {MIDDLE.west, MIDDLE.south},
                    {MIDDLE.west, MIDDLE.north}, {NORTH.west, NORTH.south}, {NORTH.west, NORTH.north},
                    {NORTH.east, NORTH.north},   {NORTH.east, NORTH.south}, {MIDDLE.east, MIDDLE.north},
                    {MIDDLE.east, MIDDLE.south}, {SOUTH.east, SOUTH.north}, {SOUTH.east, SOUTH.south}};
    begin(room, "room/verdance_savanna_zone/_gVerdanceSavannaZone");
    addAmbientLight(room, "room/verdance_savanna_zone/_gVerdanceSavannaZoneAmbientTable", 4, 1300, 1200,
                    1000);
    room.floorSurface = SURFACE_GRASS;
    room.footsteps = {{"GrassFootstepSounds", STEPS_ON_SAND}, {"PathFootstepSounds", STEPS_ON_SAND}};
    // The land's top is at 0 and the earth of the way lies 3 thick on it; at one height the two
    // surfaces would fight in the picture.
    put(room, {-26000, 30000, -40000, 26000}, -300, 300, DRY_LAND);
    for (const Field& part : {NORTH, MIDDLE, SOUTH}) {
        put(room, part, 0, 3, EARTH);
    }
    // Pairs each camera with the field it shows.
    Land land(room,
              {{{.number = VIEW_NORTH, .from = {-1553, -2000, -7996}, .at = {-27, -607, -3442}, .zoom = 320},
                {NORTH}},
               {{.number = VIEW_MIDDLE, .from = {7885, -2000, -4819}, .at = {3336, -636, -6384}, .zoom = 320},
                {MIDDLE}},
               {{.number = VIEW_SOUTH, .from = {5253, -2000, -4954}, .at = {3716, -592, -9499}, .zoom = 319},
                {SOUTH}}});
    // Each line spans the part of the edge that both fields share: x -600 to 2100 at z -4400, and
    // 1600 to 4200 at z -8600. Going from the first point to the second, the north is on the left.
    room.boundaries = {{.from = {MIDDLE.west, MIDDLE.north},
                        .to = {NORTH.east, MIDDLE.north},
                        .left = VIEW_NORTH,
                        .right = VIEW_MIDDLE},
                       {.from = {SOUTH.west, SOUTH.north},
                        .to = {MIDDLE.east, SOUTH.north},
                        .left = VIEW_MIDDLE,
                        .right = VIEW_SOUTH}};
    // The wall is 4200 long, so 2100 is its middle. The same holds for the shrine's gate, whose
    // entry 2 is the one named by the shrine's own door.
    land.putGate({.wall = WALL_OF_PROMENADE,
                  .at = 2100,
                  .entry = 1,
                  .toArea = area::VerdanceSouthPromenade,
                  .toEntry = 2,
                  .view = VIEW_NORTH});
    land.putGate({.wall = WALL_OF_SHRINE,
                  .at = 2100,
                  .entry = 2,
                  .toArea = area::VerdanceShrine,
                  .toEntry = 1,
                  .view = VIEW_SOUTH});
    // Dense grass beside the way, then wider spacing from 900 on, exactly where the first band
    // stops, and trees further out. The far land thus costs fewer props.
    land.grow({.apart = 330, .from = 260, .to = 900, .radius = 260, .top = 900, .plant = _plantGrass});
    land.grow({.apart = 520, .from = 900, .to = 3200, .radius = 260, .top = 900, .plant = _plantGrass});
    land.grow({.apart = 3300,
               .from = 2500,
               .to = 7000,
               .radius = 1300,
               .top = 3600,
               .crown = 1500,
               .plant = _plantAcacia});
    land.softenEdges(DRY_LAND);
    _addDeadTree(room);
    _addHorizon(room);
    _addTexts(room);
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
                    {.variant = 2, .items = {INVENTORY_ITEM_RECOVERY_2}},
                    {.variant = 3, .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND}}};
    return room;
}
const RoomContent _gSavanna(_savanna);

std::vector<SavedGame> _makeGames() {
    return {savedIslandFight("woods", "the savanna",
                             placeIn(STAGE_VERDANCE, area::VerdanceSavannaZone, {.view = VIEW_NORTH}),
                             INVENTORY_ITEM_MP5A5)};
}
const SavedGameContent _gGames(_makeGames);

/// The shrine's gate; the grass, and the promenade's gate.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The second part of a gate's sound comes late: the clang follows 320 after the growl, or 700
    // after the rush of grass.
    return roomSounds(STAGE_VERDANCE, area::VerdanceSavannaZone,
                      {{1, growl(190, 420) + later(320, clang(300, 500))},
                       {3, whoosh(2400, 900, 600) + later(700, clang(420, 400))}});
});

} // namespace
