// The nursery: a child's room that somebody has painted from memory. There is a sun, a garden, and a pane
// with a wall behind it. A passage leads to its door, which is seen only when it has burst.
#include "discmake/content/rooms/shelter_b6_nursery/nursery_plan.h"

#include "discmake/content/content.h"
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/figures/kit/materials.h"
#include "discmake/content/rooms/kit/looks/street_things.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"

#include <cmath>

namespace {

using namespace nursery_plan;

constexpr float WEST = 4600, EAST = 7250, SOUTH = -1600, NORTH = 3000, HEIGHT = 2900;
constexpr float PASSAGE_WEST = -2000, PASSAGE_HALF = 1100, DOOR_HALF = 525;
constexpr PlanPoint TELEPHONE = {6170, -880};
constexpr PlanPoint WINDOW = {EAST, 2000};

enum Wall : u32 { WALL_WEST = 2, WALL_NORTH, WALL_EAST, WALL_SOUTH, WALL_OF_DOOR = 8 };
/// All but the first are only in pictures: door and window are broken, the door opens before them, or it is
/// still whole when the alarm's light is already on.
constexpr u8 BROKEN = 2, ARRIVAL = 3, ALARM = 4;
// Both groupings take in states 1 to 4 without overlap: whole, broken and opening for the walls,
// red and white for the light. A new state has to go into one of each, or it has no door wall and
// no lamps.
constexpr PlanStates IS_WHOLE = inStates(1, ALARM), IS_BROKEN = inStates(BROKEN), OPENS = inStates(ARRIVAL),
                     IS_RED = inStates(BROKEN, ALARM), IS_WHITE = inStates(1, ARRIVAL);

constexpr Finish FLOOR = {.pattern = Pattern::CHEQUER,
                          .color = color(176, 164, 132),
                          .other = color(128, 146, 140),
                          .size = 440,
                          .gloss = 0.12f};
constexpr Finish WALLS = {.color = color(166, 186, 186)};
constexpr Finish MEADOW = {
    .pattern = Pattern::PLANKS, .color = color(96, 140, 76), .other = color(74, 112, 62), .size = 260};
constexpr Finish CEILING = {.color = color(150, 176, 196)};
constexpr Finish GARDEN = {
    .pattern = Pattern::PAINTING, .color = color(104, 152, 70), .other = color(150, 196, 226)};
constexpr Finish SUN = {.color = color(244, 200, 70)};
constexpr Finish TRUNK = {.color = color(126, 90, 60)};
constexpr Finish CROWN = {.color = color(86, 138, 66)};
constexpr Finish BLOSSOM = {.color = color(206, 92, 110)};
constexpr Finish WOOD = {.color = color(202, 176, 130), .gloss = 0.1f};
constexpr Finish BLANKET = {.color = color(160, 88, 84)};
constexpr Finish LINEN = {.color = color(222, 218, 204)};
constexpr Finish GLASS = {.pattern = Pattern::PAINTING,
                          .color = color(126, 164, 120),
                          .other = color(196, 218, 226),
                          .gloss = 0.3f};
constexpr Finish HOLE = {.color = color(14, 16, 18)};
constexpr Finish STEEL = {.pattern = Pattern::PANELS,
                          .color = color(112, 118, 120),
                          .other = color(70, 76, 82),
                          .size = 900,
                          .gloss = 0.2f};
constexpr Finish LAMP = {.pattern = Pattern::GLOW, .color = color(250, 240, 212)};

// The style is a copy, as above is written into it; an .above set by the caller is overwritten.
// Without a style the thing is passed through. A caller that gives one without .blocks, even an
// empty one, gets PropStyle's own default instead.
void _put(RoomPlan& room, PlanPoint at, float width, float depth, float above, float height,
          const Finish& finish, PropStyle style = {.blocks = false}) {
    style.above = above;
    room.props.push_back(block(at.x, at.z, width, depth, height, finish, style));
}

// --- What somebody has painted: flat, on the walls

void _paintWalls(RoomPlan& room) {
    // In the middle of a wall 2650 long, which leaves 150 free at either side. Its lower edge at
    // 500 clears the wainscot of 420.
    room.panels.push_back({.wall = WALL_NORTH,
                           .at = (EAST - WEST) / 2,
                           .above = 500,
                           .width = 2350,
                           .height = 1500,
                           .finish = GARDEN,
                           .frame = 0,
                           .depth = 12});
    // The sun with its rays, over the garden
    const PlanPoint sun = {6700, NORTH - 20};
    // A flat disc made from a large globe: the centre is 755 behind the wall and the radius 800,
    // so only a cap of 45 comes into the room. On the wall it has a radius of about 265, the root
    // of 800 * 800 - 755 * 755. Nearer to the wall it would swell into a ball.
    room.props.push_back(globe(sun.x, NORTH + 755, 800, SUN, {.above = 2330, .blocks = false}));
    for (const float side : {-1.0f, 1.0f}) {
        _put(room, {sun.x + side * 430, sun.z}, 190, 24, 2310, 40, SUN);
        _put(room, {sun.x + side * 230, sun.z}, 60, 24, 1960, 130, SUN);
    }
    // Trees along the east wall, a flower between them
    for (const float z : {-900.0f, 300.0f}) {
        _put(room, {EAST - 12, z}, 24, 130, 420, 760, TRUNK);
        // The same way as the sun: a radius of 900 with its centre 830 behind the wall leaves a
        // crown 70 thick and about 350 in radius.
        room.props.push_back(globe(EAST + 830, z, 900, CROWN, {.above = 1560, .blocks = false}));
    }
    _put(room, {EAST - 12, -300}, 24, 30, 420, 330, CROWN);
    room.props.push_back(globe(EAST + 30, -300, 110, BLOSSOM, {.above = 810, .blocks = false}));
}

void _addWindow(RoomPlan& room) {
    constexpr float WIDE = 1500, ABOVE = 980, HIGH = 1450;
    // Two panels share one place, and their states let just one of them show: glass in 1, 3 and 4,
    // the hole in 2. The east wall runs from north to south, so .at is 3000 - 2000 = 1000.
    for (const PlanStates states : {PlanStates{IS_WHOLE | OPENS}, IS_BROKEN}) {
        room.panels.push_back({.wall = WALL_EAST,
                               .at = NORTH - WINDOW.z,
                               .above = ABOVE,
                               .width = WIDE,
                               .height = HIGH,
                               .finish = states == IS_BROKEN ? HOLE : GLASS,
                               .frame = 90,
                               .frameFinish = WOOD,
                               .states = states});
    }
    // In the scene the code takes it out.
    _put(room, {EAST - 66, WINDOW.z}, 16, WIDE, ABOVE, HIGH, GLASS,
         {.blocks = false, .coverIn = VIEW_WINDOW, .batch = 1, .states = IS_BROKEN});
}

// --- The door's wall, and what is left of it

void _addDoorWall(RoomPlan& room) {
    // AT lies half a thickness west of WEST, so the wall stands wholly in the passage and its east
    // face is even with the room's west wall.
    constexpr float THICK = 120, AT = WEST - THICK / 2, DOOR = 2100;
    _put(room, {AT, 0}, THICK, 2 * PASSAGE_HALF, 0, HEIGHT, WALLS, {.states = IS_WHOLE});
    // Once there is an opening, the single slab gives way to three pieces around it. SIDE is 1100
    // - 525 = 575, so the side pieces go from 525 to 1100 off the middle, and the lintel fills
    // 2100 to 2900 above it.
    constexpr float SIDE = PASSAGE_HALF - DOOR_HALF;
    for (const float side : {-1.0f, 1.0f}) {
        _put(room, {AT, side * (DOOR_HALF + SIDE / 2)}, THICK, SIDE, 0, HEIGHT, WALLS,
             {.blocks = false, .states = IS_BROKEN | OPENS});
    }
    _put(room, {AT, 0}, THICK, 2 * DOOR_HALF, DOOR, HEIGHT - DOOR, WALLS,
         {.blocks = false, .states = IS_BROKEN | OPENS});
    _put(room, {AT, 0}, THICK / 2, 2 * DOOR_HALF, 0, DOOR, LEAF, {.blocks = false, .states = OPENS});
    _put(room, {WEST + 420, 260}, 900, 520, 0, 50, STEEL, {.yaw = 300, .blocks = false, .states = IS_BROKEN});
    _put(room, {WEST + 200, -420}, 420, 300, 0, 90, STEEL,
         {.yaw = 3500, .blocks = false, .states = IS_BROKEN});
    // The line is 1250 long, the door's 1050 with 100 more at either end. The door's .at of 525 +
    // 100 = 625 is half of that and sets it at z = 0, the middle of the passage. Both sums have to
    // change together.
    room.innerWalls = {{{WEST, -DOOR_HALF - 100}, {WEST, DOOR_HALF + 100}}};
    room.doors = {{.wall = WALL_OF_DOOR,
                   .at = DOOR_HALF + 100,
                   .entry = 1,
                   .toArea = area::ShelterB6GrowthRoom,
                   .toEntry = 1,
                   .view = VIEW_TELEPHONE,
                   .leaf = STEEL,
                   .frame = STEEL,
                   .states = IS_WHOLE}};
    // The passage
    for (const float x : {-1400.0f, 800.0f, 3000.0f}) {
        // Two posts and the beam after them make a rib around the passage. The ribs are 2200
        // apart, and the passage lights in _light, at -900 and 2300, fall between them.
        for (const float side : {-1.0f, 1.0f}) {
            _put(room, {x, side * (PASSAGE_HALF - 60)}, 220, 120, 0, HEIGHT, STEEL);
        }
        _put(room, {x, 0}, 220, 2 * PASSAGE_HALF, HEIGHT - 160, 160, STEEL);
    }
}

/// On the floor before the door.
void _dropMask(RoomPlan& room) {
    constexpr Finish SHELL = {.color = color(176, 178, 184), .gloss = 0.3f};
    constexpr Finish EYES = {.color = color(30, 60, 74), .gloss = 0.4f};
    constexpr PlanPoint MASK = {3950, 560};
    // The centre is 70 above the floor with a radius of 95, so the shell sinks in by 25 and does
    // not look like a ball. The eyes are on its west side, toward those who come up the passage.
    room.props.push_back(globe(MASK.x, MASK.z, 95, SHELL, {.above = 70, .blocks = false, .states = OPENS}));
    for (const float side : {-34.0f, 34.0f}) {
        room.props.push_back(
            globe(MASK.x - 78, MASK.z + side, 24, EYES, {.above = 100, .blocks = false, .states = OPENS}));
    }
}

void _furnish(RoomPlan& room) {
    // A bed along the south wall
    _put(room, {5300, -1340}, 1250, 480, 0, 260, WOOD, {});
    // The bed is stacked: wood to 260, linen to 370, then blanket and pillow side by side on that.
    // The upper parts are passed through, as the wood below has its own style.
    _put(room, {5300, -1340}, 1210, 440, 260, 110, LINEN);
    _put(room, {5430, -1340}, 950, 470, 370, 50, BLANKET);
    _put(room, {4850, -1340}, 260, 360, 370, 80, LINEN);
    // The telephone stands on the floor.
    _put(room, {TELEPHONE.x, TELEPHONE.z}, 300, 300, 0, 100, WOOD, {.isSeen = false});
    // A desk telephone with .above = 0 rests on the floor. The unseen box before it gives it a
    // body of its own.
    putUpTelephone(room, {.at = TELEPHONE, .yaw = 0, .on = TelephoneOn::DESK, .above = 0}, 10);
    // A table, and a chair on which nobody larger fits
    _put(room, {4900, 2680}, 560, 560, 420, 40, WOOD, {});
    _put(room, {4900, 2680}, 440, 440, 0, 420, WOOD);
    _put(room, {4900, 2680}, 260, 180, 460, 8, LINEN);
    // Blocks: two posts and a lintel
    constexpr Finish PAINTS[] = {BLANKET, SUN, CROWN, {.color = color(84, 122, 170)}};
    for (const float side : {-1.0f, 1.0f}) {
        for (s32 i = 0; i != 3; i++) {
            // One post takes paints 0, 1, 2 from the floor up, the other 3, 2, 1, so the two
            // differ at the bottom and top and share the middle one. Three blocks of 110 reach
            // 330, where the lintel lies.
            _put(room, {4740, 1800 + side * 150}, 110, 110, 110.0f * static_cast<float>(i), 110,
                 PAINTS[side > 0 ? i : 3 - i]);
        }
    }
    _put(room, {4740, 1800}, 110, 420, 330, 80, PAINTS[3]);
    // One unseen box around both posts stands in for the small blocks, which are all passed
    // through.
    _put(room, {4740, 1800}, 200, 460, 0, 200, WOOD, {.isSeen = false});
    for (const PlanPoint at : {PlanPoint{5010, 1420}, {5150, 1330}}) {
        _put(room, at, 110, 110, 0, 110, PAINTS[at.z > 1400 ? 1 : 3]);
    }
}

void _light(RoomPlan& room) {
    constexpr u32 WARM = color(255, 236, 204), COLD = color(196, 216, 226), RED = color(255, 92, 64);
    constexpr Finish RED_LAMP = {.pattern = Pattern::GLOW, .color = color(250, 70, 44)};
    // Everything is made twice in the same places, once for white and once for red, and the states
    // leave one set lit. Lights that were given no states would shine in both.
    for (const PlanStates states : {IS_WHITE, IS_RED}) {
        const bool isAlarm = states == IS_RED;
        for (const float z : {-500.0f, 1700.0f}) {
            room.props.push_back(globe(5950, z, 170, isAlarm ? RED_LAMP : LAMP,
                                       {.above = HEIGHT - 190, .blocks = false, .states = states}));
            // addLight hands back the light it has put into the room, so its states can still be
            // set here.
            addLight(room, {5950, z}, HEIGHT - 420, isAlarm ? RED : WARM, 0.72f, 1000, 5200).states = states;
        }
        for (const float x : {-900.0f, 2300.0f}) {
            addLight(room, {x, 0}, HEIGHT - 420, isAlarm ? RED : COLD, 0.5f, 600, 3600).states = states;
        }
    }
}

void _addViews(RoomPlan& room) {
    const auto add = [&room](View number, Point from, Point at, s32 zoom, u8 state = 1) {
        room.views.push_back({.number = number, .from = from, .at = at, .zoom = zoom, .state = state});
    };
    add(VIEW_WIDE, {7080, -1950, -250}, {5900, -850, 1750}, 200);
    // The same camera as VIEW_WIDE in another state: cutting from one to the other changes the
    // light and nothing else. Whoever moves one has to move both.
    add(VIEW_ALARM, {7080, -1950, -250}, {5900, -850, 1750}, 200, ALARM);
    add(VIEW_TELEPHONE, {5650, -2650, 2500}, {5950, -450, -450}, 200); // from above Darro, unseen
    add(VIEW_DARRO, {6800, -2500, -1400}, {5850, -550, 2200}, 210);
    add(VIEW_NEAR_DARRO, {4850, -1600, 1150}, {5700, -1150, 2250}, 240);
    add(VIEW_CALL, {7000, -1250, 250}, {5750, -230, -1050}, 250);
    add(VIEW_TALK, {4700, -1600, 1850}, {5800, -1290, 2030}, 230);
    add(VIEW_BOTH, {6820, -1650, 2650}, {6330, -960, 600}, 260);
    add(VIEW_YREL, {5750, -1450, -150}, {6770, -1150, 900}, 250);
    add(VIEW_IT_RINGS, {5650, -650, -250}, {TELEPHONE.x, -90, TELEPHONE.z}, 250);
    add(VIEW_AIMS, {7050, -1500, 2500}, {6250, -1100, 960}, 240, BROKEN);
    add(VIEW_DOOR_BURSTS, {7050, -1700, 1500}, {4500, -900, -50}, 235, BROKEN);
    // Far from where dust rises: a cloud before the camera would cover the whole picture.
    add(VIEW_WINDOW, {4660, -1650, 1150}, {7200, -1250, 1450}, 235, BROKEN);
    add(VIEW_THEY_COME, {6900, -1750, 2900}, {5600, -850, 100}, 235, BROKEN);
    add(VIEW_PASSAGE, {3500, -1700, 750}, {-900, -900, -100}, 320, BROKEN);
    // The one view in state ARRIVAL, from inside the passage toward the door: the leaf is still in
    // its opening, and the mask lies in front of it.
    add(VIEW_ARRIVAL, {1500, -1350, -420}, {5600, -780, 260}, 235, ARRIVAL);
    add(VIEW_DARRO_STAYS, {3900, -1500, 330}, {5400, -1020, -130}, 235, BROKEN);
    add(VIEW_PASSAGE_END, {3300, -1500, -800}, {200, -850, 350}, 260, BROKEN);
    // Walking about switches between two views here. The line goes from west to east, so its left
    // is the side with the greater z: beyond 1250, where Darro is, VIEW_DARRO is shown, and south
    // of it VIEW_TELEPHONE.
    constexpr float MIDDLE = 1250;
    room.boundaries = {
        {.from = {WEST, MIDDLE}, .to = {EAST, MIDDLE}, .left = VIEW_DARRO, .right = VIEW_TELEPHONE}};
}

void _addActions(RoomPlan& room) {
    enum Action : u8 { DARRO = 1, YREL, SHUT_DOOR };
    const auto add = [&room](PlanPoint middle, float width, float depth, u8 action, u16 more, s32 facing) {
        room.actions.push_back({.middle = middle,
                                .width = width,
                                .depth = depth,
                                .control = static_cast<u16>(DIRECTION_ACTION_ROOM | more),
                                .parameter0 = action,
                                .facing = facing});
    };
    add({5650, 2200}, 1300, 1400, DARRO, 0, FACING_THE_MIDDLE);
    add({6650, 401}, 1100, 1100, YREL, 0, FACING_THE_MIDDLE);
    // It takes neither a button nor a direction: stepping onto the strip before the door, from x =
    // 4700 to 5160, is enough.
    add({WEST + 330, 0}, 460, 1100, SHUT_DOOR, DIRECTION_CONTROL_WITHOUT_BUTTON, FACING_ANYWHERE);
}

RoomPlan _nursery() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::ShelterB6Nursery};
    room.outline = {{PASSAGE_WEST, -PASSAGE_HALF},
                    {PASSAGE_WEST, PASSAGE_HALF},
                    {WEST, PASSAGE_HALF},
                    {WEST, NORTH},
                    {EAST, NORTH},
                    {EAST, SOUTH},
                    {WEST, SOUTH},
                    {WEST, -PASSAGE_HALF}};
    room.height = HEIGHT;
    room.floor = FLOOR;
    room.walls = WALLS;
    room.ceiling = CEILING;
    // The trunks and the flower's stalk in _paintWalls start at 420 too, so they grow out of the
    // meadow. A change here has to be made there.
    room.wainscot = 420;
    room.wainscotFinish = MEADOW;
    room.ambient = {0.12f, 0.12f, 0.12f};
    _addDoorWall(room);
    _dropMask(room);
    _paintWalls(room);
    _addWindow(room);
    _furnish(room);
    _light(room);
    _addViews(room);
    _addActions(room);
    addTexts(room);
    addThings(room, {{.number = THING_TELEPHONE, .kind = 0x80E, .at = TELEPHONE}});
    return room;
}
const RoomContent _gNursery(_nursery);

/// Of the door.
const FigureContent _gPiece("gShelterB6NurseryModel07BAC", [] {
    // One part without a parent's shape to lean on: a plate and a smaller bit set off on it, in
    // the two colours of STEEL, which the door's leaf has as well.
    return Figure{{0,
                   {},
                   joined({box({}, {190, 120, 24}, metal(112, 118, 120)),
                           box({60, 90, 10}, {90, 60, 30}, metal(70, 76, 82))})}};
});

const DiscContent _gDust([](DiscBuilder& discs) {
    addDust(discs, area::ShelterB6Nursery, {3, 2, 2});
    discs.addChunk({.archive = 0, .file = 450800}, figurePalette());
    discs.needCommonFile(800300); // Yrel's own
});

std::vector<SavedGame> _makeGames() {
    // No nursery progress and no talk count, so the scene is still to come.
    return {{.card = "nursery",
             .name = "the nursery",
             .location = placeIn(STAGE_VERDANCE, area::ShelterB6Nursery, {.view = VIEW_TELEPHONE}),
             .weapon = INVENTORY_ITEM_M4A1_RIFLE,
             .items = {INVENTORY_ITEM_RECOVERY_3},
             .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND}, GAME_FLAG_COMPANION_3_SCHEDULE}}};
}
const SavedGameContent _gGames(_makeGames);

/// It rings until somebody answers; the receiver, a ring, an answer, she hangs up; a ring; shots outside.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    const Sound ring = at(80, repeated(9, 55, clang(1750, 70)));
    // Nine strokes 55 apart are over after about 500. The faint click at 950 stretches the sound,
    // so the loop has a pause in it; without the click the next ring would follow at once.
    Sound rings = ring + later(950, at(1, click(900)));
    rings.loops = true;
    return roomSounds(STAGE_VERDANCE, area::ShelterB6Nursery,
                      {{1, rings},
                       {2, click(1300)},
                       {3, ring},
                       {4, click(1300) + later(120, clack(700))},
                       {5, clack(650)},
                       {6, like(3)},
                       {7, repeated(2, 160, shot(0.5f))}});
});

/// Steel is beaten in, glass breaks, and somebody fires until it is over.
double _listen(double seconds, bool isRight) {
    // The two ears get slightly different tones, 247 and 251 in radians per second, or about 39
    // and 40 Hz. They drift against each other, which makes the rumble wide.
    const double rumble = 0.25 * std::sin(seconds * (isRight ? 251 : 247) + 2 * std::sin(seconds * 3));
    const double door = loudnessSince(seconds, 5, 0.5), glass = loudnessSince(seconds, 11, 0.3);
    // The remainder starts again from 0 every 2.3 seconds, so shots fall at 0.4, 2.7, 5.0 and so
    // on. With a fade of 0.05 nothing is left of a shot when the next turn cuts it off.
    const double shots = loudnessSince(std::fmod(seconds, 2.3), 0.4, 0.05);
    // The door bursts at 5.0 together with a shot, the loudest moment: 0.25 + 0.5 + 0.25 = 1. By
    // 11, when the glass goes, the door has died away. Moving the two close together could take
    // the sum to 1.5.
    return rumble + 0.5 * door * noiseAt(seconds, 110) + 0.5 * glass * noiseAt(seconds, 3900) +
           0.25 * shots * noiseAt(seconds, 700);
}
const SceneSoundContent _gFlight({STAGE_VERDANCE, area::ShelterB6Nursery, 5, 9, 48, _listen});

} // namespace
