// The submarine tunnel: glass between ribs of steel, on the lake's ground. One sees her from out there, over
// coral, wrecks and what is left of an older garden.
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/rooms/kit/looks/island_woods.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/sounds/tones.h"
#include "discmake/content/turn.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

using island_park::BED, island_park::MARBLE, island_park::put;
using island_woods::chanceOf;

// The room takes this as its level, and nothing here adds it to a height: heights in these
// functions count from the top of the deck, which is 0.
constexpr float LEVEL = -3001;
// The tunnel runs 17600 from west to east along z = 0, and the glass stands 1100 to either side of
// that line. East and north are the positive directions.
constexpr float WEST = -10600, EAST = 7000, HALF = 1100; // of its width
// ROOF is the top of the steel above the deck. RIBS counts the bays between the ribs, so there is
// one rib more than that.
constexpr float ROOF = 2250, RIBS = 14, LOCK = 420;      // the locks' depth
// Where the picture changes, from east to west. _addViews gives change number i the views
// VIEW_EAST + i and VIEW_EAST + i + 1, so this order and the order of View have to agree.
constexpr std::array<float, 3> CHANGES = {2600, -1800, -6200};
// The x of each door's middle. Both lie 630 from their end of the tunnel: 7000 - 6370 and -9970 +
// 10600.
constexpr float DOOR_TO_FOREST = 6370, DOOR_TO_PAVILION = -9970;

// A wall bears the index of the outline corner it starts from. Corner 1 is the north-west one, so
// wall 1 runs east along z = HALF; corner 3 is the south-east one, so wall 3 runs west along z =
// -HALF. Whoever reorders the outline has to renumber these.
enum Wall : u32 { WALL_NORTH = 1, WALL_SOUTH = 3 };
// The first four follow one another from east to west, as _addViews counts on. The last three have
// no boundary on the floor; the captions call them up.
enum View : u8 { VIEW_EAST = 2, VIEW_RUIN, VIEW_WHALE, VIEW_WEST, VIEW_INSIDE, VIEW_DIVER = 8, VIEW_YREL };
// CAPTIONS is one more than the last number and sizes the list. Number 0 stays empty.
enum Caption : u8 {
    CAPTION_DIVER = 1,
    CAPTION_YREL_SOUGHT,
    CAPTION_YREL_LOST,
    CAPTION_OUTSIDE,
    CAPTION_FOLLOWS,
    CAPTION_RUIN,
    CAPTION_WRECK,
    CAPTIONS
};

constexpr Finish DECK = {.pattern = Pattern::TILES,
                         .color = color(120, 140, 144),
                         .other = color(62, 82, 92),
                         .size = 550,
                         .gloss = 0.2f};
constexpr Finish STEEL = {.color = color(150, 168, 170), .gloss = 0.3f};
constexpr Finish HULL = {.pattern = Pattern::PANELS,
                         .color = color(112, 134, 138),
                         .other = color(70, 90, 98),
                         .size = 700,
                         .gloss = 0.2f};
constexpr Finish LIGHT = {.pattern = Pattern::GLOW, .color = color(206, 244, 246)};
constexpr Finish GROUND = {
    .pattern = Pattern::SAND, .color = color(176, 180, 140), .other = color(110, 128, 104)};
constexpr Finish CORAL = {
    .pattern = Pattern::LEAVES, .color = color(232, 116, 96), .other = color(128, 54, 70), .size = 160};
constexpr Finish PALE_CORAL = {
    .pattern = Pattern::LEAVES, .color = color(236, 206, 150), .other = color(150, 104, 96), .size = 190};
constexpr Finish WEED = {
    .pattern = Pattern::LEAVES, .color = color(96, 150, 72), .other = color(36, 80, 50), .size = 120};
constexpr Finish BONE = {.color = color(226, 222, 200)};
constexpr Finish RUST = {
    .pattern = Pattern::PLANKS, .color = color(142, 92, 62), .other = color(74, 54, 46), .size = 260};

// --- The lake above, beside and below: the farther away, the less of its ground is seen

void _pourWater(RoomPlan& room) {
    // The water's top at -70 lies 10 beneath the underside of the deck at -60, so the two never
    // share a plane.
    constexpr float FAR = 45000, BELOW_DECK = -70, THIN = 4;
    // Each belt reaches from the end of the one before it to its own distance from the middle
    // line, and the clearness falls with every belt. The last one ends at FAR, where the walls of
    // distance stand.
    constexpr struct {
        float to, clear;
    } BELTS[] = {{4500, 3600}, {7000, 2700}, {10000, 2000}, {14000, 1400}, {20000, 900}, {FAR, 400}};
    // 300 thick and laid from BED - 300, so that its top is BED exactly, the height on which the
    // reef and the wrecks are set.
    put(room, {-FAR, FAR, -FAR, FAR}, BED - 300, 300, GROUND);
    float from = 0;
    for (const auto& [to, clear] : BELTS) {
        const Finish water = {.pattern = PATTERN_LAKE,
                              .color = color(34, 104, 122),
                              .other = color(48, 124, 134),
                              .size = clear};
        // One sheet on the north side and its mirror on the south, over the whole length. The
        // belts change with z alone because the pictures from outside look straight across the
        // tunnel.
        put(room, {-FAR, FAR, from, to}, BELOW_DECK - THIN, THIN, water);
        put(room, {-FAR, FAR, -to, -from}, BELOW_DECK - THIN, THIN, water);
        from = to;
    }
    // Four walls, 400 thick, close the lake at its edges. They are near the water's own color, so
    // that a look past the last belt ends in more water and not in nothing.
    constexpr Finish DISTANCE = {.color = color(38, 110, 126)};
    put(room, {-FAR, FAR, FAR - 400, FAR}, BED, 30000, DISTANCE);
    put(room, {-FAR, FAR, -FAR, 400 - FAR}, BED, 30000, DISTANCE);
    put(room, {FAR - 400, FAR, -FAR, FAR}, BED, 30000, DISTANCE);
    put(room, {-FAR, 400 - FAR, -FAR, FAR}, BED, 30000, DISTANCE);
}

// Strews the ground on both sides with stones, weed and coral. Every measure comes from chanceOf
// on a number made from the stone's index, so no state is carried from one stone to the next. All
// of it starts well outside the outline, which is why none of it needs to block.
void _growReef(RoomPlan& room) {
    constexpr s32 STONES = 150;
    // The nearest stones lie 2300 from the middle line. That clears the glass at 1180 and the
    // locks, whose outer faces stand at 1520, even after the parts of one growth have been spread
    // about its middle.
    constexpr float FROM = 2300, DEPTH = 11000;
    const PropStyle onGround = {.above = BED, .blocks = false};
    for (s32 stone = 0; stone != STONES; stone++) {
        // The first five numbers from here settle the place, the size and the kind; blades and
        // arms draw from the fifth number on.
        const s32 seed = 9 * stone;
        // The product of two chances crowds the reef toward the tunnel, where it is seen best. Two
        // middling draws of 0.5 give 0.25, and so 2300 + 2750 = 5050 where a single draw would
        // give 7800.
        const float away = FROM + DEPTH * chanceOf(seed) * chanceOf(seed + 1);
        // Odd stones go north and even ones south, which shares them out evenly. They reach 4000
        // past either end, so the reef doesn't stop where the tunnel does.
        const PlanPoint at = {std::lerp(WEST - 4000, EAST + 4000, chanceOf(seed + 2)),
                              stone & 1 ? away : -away};
        const float size = 260 + 620 * chanceOf(seed + 3);
        // One draw picks the growth: below 0.35 a rock, below 0.7 weed, below 0.86 red coral, and
        // pale coral from there on.
        const float kind = chanceOf(seed + 4);
        if (kind < 0.35f) {
            room.props.push_back(
                globe(at.x, at.z, size, island_park::ROCK, {.above = BED + size * 0.2f, .blocks = false}));
        } else if (kind < 0.7f) { // weed that stands upright
            // Five blades within 210 of the middle to each side, each with its own height between
            // 700 and 1900.
            for (s32 blade = 0; blade != 5; blade++) {
                const float x = 420 * (chanceOf(seed + blade + 5) - 0.5f),
                            z = 420 * (chanceOf(seed + blade + 6) - 0.5f);
                room.props.push_back(
                    pillar(at.x + x, at.z + z, 45, 700 + 1200 * chanceOf(seed + blade + 7), WEED, onGround));
            }
        } else {
            const Finish& coral = kind < 0.86f ? CORAL : PALE_CORAL;
            // Four arms, each with a ball at its tip. The ball is set at BED + high, the height at
            // which its pillar ends, so the two have to keep the same high.
            for (s32 arm = 0; arm != 4; arm++) {
                const float x = size * (chanceOf(seed + arm + 5) - 0.5f),
                            z = size * (chanceOf(seed + arm + 6) - 0.5f);
                const float high = size * (0.5f + chanceOf(seed + arm + 7));
                room.props.push_back(pillar(at.x + x, at.z + z, size * 0.11f, high, coral, onGround));
                room.props.push_back(
                    globe(at.x + x, at.z + z, size * 0.3f, coral, {.above = BED + high, .blocks = false}));
            }
        }
    }
}

// Each find lies on the side away from the camera that shows it, so that it appears behind the
// tunnel: the ruin and the boat south, for views taken from the north, the bones and the broken
// ship north, for views taken from the south.
void _sinkThings(RoomPlan& room) {
    island_park::sinkRuin(room, {600, -3300}, 2348);
    island_park::sinkBoat(room, {4900, -4100}, 600);
    // What a whale has left
    for (s32 rib = 0; rib != 9; rib++) {
        // Nine pairs of ribs, 430 apart, from x = -6100 to -2660.
        const float x = -6100 + 430 * static_cast<float>(rib);
        // Widest between the fourth and the fifth pair and narrower to both ends: pairs 3 and 4
        // stand 920 from the spine, pair 0 stands 740 and pair 8 only 680.
        const float wide = 950 - 60 * std::abs(static_cast<float>(rib) - 3.5f);
        for (const float side : {-1.0f, 1.0f}) {
            room.props.push_back(
                block(x, 3900 + side * wide, 90, 120, 1150, BONE, {.above = BED, .blocks = false}));
            // The upper part of the rib, leaning in toward the spine. It spans 0.375 to 1.025 of
            // wide, so it covers the top of the upright, and it starts 30 below that top, so no
            // gap opens between them.
            room.props.push_back(block(x, 3900 + side * wide * 0.7f, 90, wide * 0.65f, 100, BONE,
                                       {.above = BED + 1120, .blocks = false}));
        }
    }
    // The spine, from x = -6550 to -2250, reaches past the first and the last pair of ribs. The
    // skull lies beyond its western end.
    room.props.push_back(block(-4400, 3900, 4300, 190, 170, BONE, {.above = BED + 1130, .blocks = false}));
    room.props.push_back(globe(-7000, 3900, 620, BONE, {.above = BED + 420, .blocks = false}));
    // A ship that has broken in two
    room.props.push_back(
        block(-8900, 4600, 3000, 1300, 900, RUST, {.above = BED, .yaw = 120, .blocks = false}));
    // This block and the pillar below begin at BED + 900, which is the height of the hull under
    // them. Change one and the others have to follow; the block has to keep the hull's yaw too.
    room.props.push_back(
        block(-9500, 4700, 900, 900, 700, RUST, {.above = BED + 900, .yaw = 120, .blocks = false}));
    room.props.push_back(
        block(-11600, 5300, 1900, 1250, 800, RUST, {.above = BED, .yaw = 500, .blocks = false}));
    room.props.push_back(pillar(-8300, 4550, 70, 1000, RUST, {.above = BED + 900, .blocks = false}));
}

// --- The tunnel

void _addTunnel(RoomPlan& room) {
    // OUT is the outer face of the steel at 1180, HALF its inner face.
    constexpr float THICK = 80, SILL = 230, OUT = HALF + THICK;
    // The deck's top is 0. It goes on 100 past both ends to carry the walls that close the tunnel
    // there.
    put(room, {WEST - 100, EAST + 100, -OUT, OUT}, -60, 60, DECK);
    // The foot under the deck: it fills the height from the ground up to the deck's underside at
    // -60, and at 0.6 of the half width it stays back from the edges.
    put(room, {WEST, EAST, -HALF * 0.6f, HALF * 0.6f}, BED, -60 - BED, HULL);
    for (const float side : {-1.0f, 1.0f}) {
        // A rail along the whole side. On the south side far is less than near, so they are sorted
        // first: a field is given as west, east, south, north, the lesser value before the
        // greater.
        const auto along = [&](float above, float height) {
            const float near = side * HALF, far = side * OUT;
            put(room, {WEST, EAST, std::min(near, far), std::max(near, far)}, above, height, STEEL);
        };
        const float door = side < 0 ? DOOR_TO_FOREST : DOOR_TO_PAVILION;
        const float in = side * HALF, out = side * OUT;
        // The sill leaves 620 free to either side of the door's middle, since the door is 950 wide
        // and nothing may stand across it. For the forest door the sill stops at 5750 and goes on
        // at 6990.
        put(room, {WEST, door - 620, std::min(in, out), std::max(in, out)}, 0, SILL, STEEL);
        put(room, {door + 620, EAST, std::min(in, out), std::max(in, out)}, 0, SILL, STEEL);
        along(ROOF - THICK, THICK);
        // The lock
        const float behind = side * (HALF + LOCK), before = side * (HALF + 40);
        // The lock begins 40 outside the outline, within the thickness of the wall, and ends at
        // 1520. It starts with the deck's underside and is 60 higher than ROOF, which brings its
        // top level with the roof.
        put(room, {door - 640, door + 640, std::min(before, behind), std::max(before, behind)}, -60,
            ROOF + 60, HULL);
    }
    // 17600 / 14, about 1257.
    constexpr float APART = (EAST - WEST) / RIBS;
    // The step is no whole number and its rounding adds up, so the last x may come out a little
    // past EAST. The 1 to spare keeps that rib, the fifteenth.
    for (float x = WEST; x <= EAST + 1; x += APART) {
        for (const float z : {-HALF - THICK / 2, HALF + THICK / 2}) {
            room.props.push_back(block(x, z, THICK, THICK, ROOF, STEEL, {.blocks = false}));
        }
        room.props.push_back(
            block(x, 0, THICK, 2 * OUT, THICK, STEEL, {.above = ROOF - THICK, .blocks = false}));
        for (const float z : {-HALF + 130, HALF - 130}) {
            // A lamp sits half a bay east of its rib. The last rib must have none, or its lamp
            // would lie beyond the end of the tunnel; the 1 to spare allows for the same rounding
            // as above. The westernmost bay stays dark.
            if (x > WEST && x < EAST - 1) {
                room.props.push_back(pillar(x + APART / 2, z, 60, 10, LIGHT, {.blocks = false}));
            }
        }
    }
    // The end walls stand from 20 to 100 outside the outline, on the part of the deck that goes
    // beyond it.
    for (const float x : {WEST - 100, EAST + 20}) {
        put(room, {x, x + 80, -OUT, OUT}, 0, ROOF, HULL);
    }
}

/// From out there, straight across. The roof's far edge lies in the row where the game ceases to bend the
/// water.
PlanView _across(View number, float x, float side, float eye, float away, s32 zoom, float row,
                 float behind = 0) {
    // Rows by which the roof's edge is set lower than the row asked for, so that it stays clear of
    // the waves.
    constexpr float BELOW_WAVES = 3;
    // The angle below the horizon at which the camera sees the far edge of the roof. That edge
    // lies HALF + 80 beyond the middle line, or further by behind where a lock stands out on the
    // far side.
    const float roof = std::atan2(eye - ROOF, away + HALF + 80 + behind);
    // Turns the camera further down until the edge sits above the middle row, 120. For VIEW_RUIN
    // the edge lies atan(2550 / 6880), about 20.3 degrees, down; row 73 adds atan(44 / 330), about
    // 7.6 degrees. The edge then shows in row 76.
    const float down = roof + std::atan((120 - BELOW_WAVES - row) / static_cast<float>(zoom));
    // Up is negative in a view, hence -eye. The target is the point where the line of sight
    // crosses the plane z = 0: for VIEW_RUIN some 3022 below the eye, about 1778 above the deck.
    return {.number = number,
            .from = {x, -eye, side * away},
            .at = {x, std::tan(down) * away - eye, 0},
            .zoom = zoom};
}

// NORTH and SOUTH name the side on which the camera stands. The two end views add LOCK - 80,
// because the lock opposite them reaches out to 1520 and its roof is then the farthest edge.
void _addViews(RoomPlan& room) {
    constexpr float SOUTH = -1, NORTH = 1;
    room.views = {
        _across(VIEW_EAST, 4800, NORTH, 5000, 5900, 330, 63, LOCK - 80),
        _across(VIEW_RUIN, 400, NORTH, 4800, 5700, 330, 73),
        _across(VIEW_WHALE, -4000, SOUTH, 4800, 5700, 330, 73),
        _across(VIEW_WEST, -8400, SOUTH, 5000, 5900, 330, 63, LOCK - 80),
        {.number = VIEW_INSIDE, .from = {-1500, -1450, 850}, .at = {700, -950, -150}, .zoom = 210},
        _across(VIEW_DIVER, 4200, NORTH, 4200, 6000, 260, 114),
        _across(VIEW_YREL, -300, NORTH, 3600, 4300, 300, 69),
    };
    // Every line is drawn from south to north, so its left is the west. Change 0, at x = 2600, has
    // VIEW_EAST to its right and VIEW_RUIN to its left.
    for (u8 change = 0; change != CHANGES.size(); change++) {
        const u8 east = VIEW_EAST + change;
        room.boundaries.push_back({.from = {CHANGES[change], -HALF},
                                   .to = {CHANGES[change], HALF},
                                   .left = static_cast<u8>(east + 1),
                                   .right = east});
    }
}

void _addTexts(RoomPlan& room) {
    // Makes room for all the numbers at once, so that each caption can be put in its own place.
    room.captions.resize(CAPTIONS);
    // She listens; it comes; it is over her; it is gone.
    say(room, CAPTION_DIVER,
        {kesraSays("The glass hums. No... Something out\nthere does.",
                   {.cue = 1, .view = VIEW_EAST, .minFrames = 70}),
         silence(2, 36, VIEW_DIVER), silence(3, 44, VIEW_DIVER), silence(4, 60, VIEW_DIVER)});
    say(room, CAPTION_YREL_SOUGHT,
        {kesraSays("Yrel? The floor is wet. She came this way.", {.cue = 1, .minFrames = 60})});
    // Yrel calls; she does; the golem points; they are gone; it is over.
    say(room, CAPTION_YREL_LOST,
        {{.text = "Kesra! Stay where you are!",
          .speaker = CAPTION_YREL,
          .cue = 1,
          .view = VIEW_INSIDE,
          .minFrames = 60},
         kesraSays("Let her go!", {.cue = 1, .view = VIEW_YREL, .minFrames = 50}),
         {.text = "The car is waiting. Follow us, and she won't\nlike it.",
          .speaker = CAPTION_OSTRANE,
          .cue = 1,
          .view = VIEW_INSIDE,
          .minFrames = 90},
         goesOn(80, VIEW_YREL),
         kesraSays("A car... The car park in the first basement.\nThe soldiers must know the way up.",
                   {.view = VIEW_YREL, .minFrames = 90}),
         goesOn(1, VIEW_YREL)});
    say(room, CAPTION_OUTSIDE, "It swims round and round. It can't get in.\nI hope.");
    say(room, CAPTION_FOLLOWS, "It comes back whenever I stand still.");
    say(room, CAPTION_RUIN, "Steps and statues. There was a garden here\nbefore the lake.");
    say(room, CAPTION_WRECK, "A ship, in a lake without a harbor.");
    // The looks reach from the glass to 300 short of the middle line, so a lane 600 wide stays
    // free between those of the north and the south. The ones at the south glass are given 2048 as
    // their direction, the ones at the north glass 0.
    addLook(room, {3300, 400 - HALF}, 1100, 800, CAPTION_OUTSIDE, 2048, TO_ROOM);
    addLook(room, {-4000, HALF - 400}, 1700, 800, CAPTION_FOLLOWS, 0, TO_ROOM);
    addLook(room, {600, 400 - HALF}, 1900, 800, CAPTION_RUIN, 2048);
    addLook(room, {-7700, HALF - 400}, 1500, 800, CAPTION_WRECK, 0);
}

// Fields that set off an event of the room as soon as she stands in them, with no button pressed.
// They are as deep as the tunnel is wide, so she can't walk round one.
void _addEvents(RoomPlan& room) {
    const auto add = [&room](u8 number, float west, float east) {
        room.actions.push_back({.middle = {(west + east) / 2, 0},
                                .width = east - west,
                                .depth = 2 * HALF,
                                .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                                .parameter0 = number});
    };
    // From x = -1650 to -1050. It ends 150 east of the change at -1800, so whoever comes from the
    // forest sets it off while VIEW_RUIN still shows.
    add(1, CHANGES[1] + 150, CHANGES[1] + 750);
    // A step from either door
    add(2, 4700, 5600);
    // Both fields at the doors start 295 from the door's edge, the door being 950 wide: -9970 +
    // 475 is -9495. She therefore doesn't stand in one when she has just come through.
    add(3, -9200, -8300);
}

RoomPlan _tunnel() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdanceSubmarineTunnel};
    // Starts in the south-west and goes north first. Wall and the places of the doors depend on
    // this order.
    room.outline = {{WEST, -HALF}, {WEST, HALF}, {EAST, HALF}, {EAST, -HALF}};
    room.level = LEVEL;
    room.isWild = true;
    room.height = 0;
    room.sky = Sky::NONE;
    room.floor = DECK;
    room.walls = room.ceiling = STEEL; // there are none
    room.ambient = {0.42f, 0.5f, 0.52f};
    room.footsteps = {{"SteelFootstepSounds", STEPS_ON_METAL}};
    _pourWater(room);
    _growReef(room);
    _sinkThings(room);
    _addTunnel(room);
    constexpr u32 TINT = color(196, 236, 240);
    addLight(room, {-1800, 2500}, 9000, TINT, 0.55f, 14000, 30000);
    // One light at the middle of each of the four views along the tunnel; these are the x values
    // from which _across looks.
    for (const float x : {4800.0f, 400.0f, -4000.0f, -8400.0f}) {
        addLight(room, {x, 0}, 2000, TINT, 0.5f, 1500, 4500);
    }
    // What both doors have in common. The place at is measured along the wall from the corner
    // where the wall begins, not from the west.
    const auto addDoor = [&room](Wall wall, float at, u8 entry, u8 toArea, u8 toEntry, View view) {
        room.doors.push_back({.wall = wall,
                              .at = at,
                              .entry = entry,
                              .toArea = toArea,
                              .toEntry = toEntry,
                              .view = view,
                              .departureSound = SOUND_METAL_DOOR_OPENS,
                              .arrivalSound = SOUND_METAL_DOOR_CLOSES,
                              .width = 950,
                              .leaf = HULL,
                              .frame = STEEL});
    };
    // The south wall begins in the east, so the distance is EAST minus the door; the north wall
    // begins in the west, so there it is the door minus WEST. Both come to 630. The view given has
    // to be the one in whose stretch the door lies.
    addDoor(WALL_SOUTH, EAST - DOOR_TO_FOREST, 1, area::VerdanceForestZone, 3, VIEW_EAST);
    addDoor(WALL_NORTH, DOOR_TO_PAVILION - WEST, 2, area::VerdancePavilion, 1, VIEW_WEST);
    _addViews(room);
    _addTexts(room);
    _addEvents(room);
    room.hints = {
        {OBJECTIVE_YREL_LOST,
         "They take Yrel to the car park in the first\nbasement. The sleeping quarters have a note."}};
    room.rewards = {
        {.variant = 2, .items = {INVENTORY_ITEM_RECOVERY_2}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1}};
    return room;
}
const RoomContent _gTunnel(_tunnel);

// --- What she does when the diver comes

constexpr PersonPose LOOKS_UP = {.waist = {6, 0, 0}, .chest = {8, 22, 0}, .head = {34, 30, 0}};

RecordArrays _looksUp() {
    // Only the head differs: first it turns to the other side, as one does to listen.
    PersonPose listens = LOOKS_UP;
    listens.head = {10, -24, 0};
    // By frame 14 she listens, by 20 she looks up, and she stays so until 40. The last pose is the
    // one with which _ducks begins, so that clip can follow without a jump.
    return personClip({{0, {}}, {14, listens}, {20, LOOKS_UP}, {40, LOOKS_UP}}, CLIP_HOLDS);
}
RecordArrays _ducks() {
    PersonPose ducks = {
        .hips = {0, 190, -60}, .waist = {-20, 0, 0}, .chest = {-22, 0, 0}, .head = {26, 10, 0}};
    ducks.right = {.forward = 128, .out = 30, .bend = 96};
    ducks.left = {.forward = 60, .out = 34, .bend = 50};
    return personClip({{0, LOOKS_UP}, {7, ducks}, {26, ducks}}, CLIP_HOLDS);
}
const ClipContent _gClips[] = {{"verdance_submarine_tunnel_animation_03EE0", _looksUp},
                               {"verdance_submarine_tunnel_animation_0444C", _ducks}};

// Two places to start from: at the eastern end before anything has happened here, and in the west
// at entry 2, the pavilion's door, with the first event already seen.
std::vector<SavedGame> _makeGames() {
    const auto make = [](const char* name, const PlaceInRoom& there, SavedFlags flags) {
        return savedIslandFight("deep", name, placeIn(STAGE_VERDANCE, area::VerdanceSubmarineTunnel, there),
                                INVENTORY_ITEM_MP5A5, std::move(flags));
    };
    return {make("the submarine tunnel", {.view = VIEW_EAST}, {GAME_FLAG_FOREST_AMBUSH_SEEN}),
            make("the submarine tunnel: Yrel", {.view = VIEW_WEST, .warp = 2, .variant = 3},
                 {GAME_FLAG_FOREST_AMBUSH_SEEN, GAME_FLAG_SUBMARINE_TUNNEL_EVENT_SEEN,
                  GAME_FLAG_PAVILION_TO_SUBMARINE_TUNNEL_SCENE})};
}
const SavedGameContent _gGames(_makeGames);

/// The lake presses on the glass.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // Kept in a variable because loops has to be set on the finished sound, hum and rush together,
    // before the bank gets it.
    Sound lake = at(30, hum(52, 0.4f) + later(700, whoosh(180, 90, 1200)));
    lake.loops = true;
    return roomSounds(STAGE_VERDANCE, area::VerdanceSubmarineTunnel, {{3, lake}});
});

/// It sings before one sees it, and the glass rings after it.
double _listen(double seconds, bool isRight) {
    constexpr double OVER_HER = 2.2;
    // The right ear hears everything 4 ms ahead, which spreads the sound between the sides.
    const double time = seconds + (isRight ? 0.004 : 0.0);
    // Loudness by distance in time: 1 at 2.2 seconds, a quarter one second before and after, about
    // 0.06 at the start. It takes seconds and not time, so both ears swell alike.
    const double near = 1 / (1 + 3 * (seconds - OVER_HER) * (seconds - OVER_HER));
    const double song = std::sin(glidingPhase(time, 74, 38, 4) + 2 * std::sin(TURN * 1.3 * time));
    // The ring of the glass is not scaled by near, so it can outlast the passing. The three
    // weights add up to 0.86, which keeps the sum below 1 as long as the noise and the ring's
    // loudness do not exceed 1 themselves.
    return 0.4 * near * song + 0.3 * near * noiseAt(time, 110) +
           0.16 * std::sin(TURN * 610 * time) * loudnessSince(seconds, OVER_HER, 0.4);
}
const SceneSoundContent _gPasses({STAGE_VERDANCE, area::VerdanceSubmarineTunnel, 5, 60, 6, _listen});

} // namespace
