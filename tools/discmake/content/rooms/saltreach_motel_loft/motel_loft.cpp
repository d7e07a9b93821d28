// The motel's loft: what guests have left, a telescope, and a skylight with the desert's stars in it. Dunmo's
// can stands in the far corner.
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/saltreach_motel_rooms/motel_look.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/saltreach/saltreach_areas.h"

#include <numeric>

namespace {

using namespace motel;

// Units are the room's own: x grows to the east and z to the north, so the loft is 12000 long and
// 4000 deep. Heights of props count upward from the floor, while the cameras' y is negative above
// it: a view from y -2705 stands 2705 high, still under the roof at 3450.
constexpr float WEST = -5600, EAST = 6400, SOUTH = -1900, NORTH = 2100, ROOF = 3450;
// The numbers follow the corners of the outline in _loft: wall n runs from corner n to the next. A
// place on a wall is the distance from the corner where it starts, hence x - WEST on the north
// wall but EAST - x on the south wall, and z - SOUTH in the west but NORTH - z in the east.
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_EAST, WALL_SOUTH };
// BROKEN is 9 and starts a run: 9 to 12 are the same cameras as EAST_END, MIDDLE, LANDING and
// SKYLIGHT, for the time after the glass has gone. _addEncounter makes them, so no other view may
// take 10, 11 or 12.
enum View : u8 { EAST_END = 2, MIDDLE, CORNER, NORTH_WEST = 6, LANDING, SKYLIGHT, BROKEN };
// State 1 has the skylight whole, state 2 has it broken. A prop whose states are 0, such as the
// roof's slabs, is bound to neither.
constexpr PlanStates WHOLE = inStates(1), IN_PIECES = inStates(2);

constexpr Finish SHINGLES = {
    .pattern = Pattern::PLANKS, .color = color(104, 78, 54), .other = color(60, 42, 30), .size = 340};
constexpr Finish BEAM = {.color = color(80, 56, 38)};

// --- The roof, with the hole through which the stalkers drop

constexpr float HOLE_WEST = 2900, HOLE_EAST = 4124, HOLE = 1124; // half as wide along z

// The roof is laid as four slabs around the hole: one west and one east of it over the full depth,
// and two short ones that fill the strip between x 2900 and 4124 to the south and the north. If
// the hole moves, the slabs, its frame and its bars follow the constants, but the list of beams
// does not.
void _addRoof(RoomPlan& room) {
    constexpr float BEYOND = 1300, THICK = 160, BAR = 36;
    // Takes edges rather than a middle and sizes, so that neighbouring pieces can share a constant
    // and meet without a gap. Nothing up here blocks the way.
    const auto add = [&room](float west, float east, float south, float north, float above, float thick,
                             const Finish& finish, PlanStates states = 0) {
        room.props.push_back(block((west + east) / 2, (south + north) / 2, east - west, north - south, thick,
                                   finish, {.above = above, .blocks = false, .states = states}));
    };
    add(WEST - BEYOND, HOLE_WEST, SOUTH - BEYOND, NORTH + BEYOND, ROOF, THICK, SHINGLES);
    add(HOLE_EAST, EAST + BEYOND, SOUTH - BEYOND, NORTH + BEYOND, ROOF, THICK, SHINGLES);
    add(HOLE_WEST, HOLE_EAST, SOUTH - BEYOND, -HOLE, ROOF, THICK, SHINGLES);
    add(HOLE_WEST, HOLE_EAST, HOLE, NORTH + BEYOND, ROOF, THICK, SHINGLES);
    // The beams are 1500 apart up to 1800. The next would be at 3300, in the middle of the hole,
    // so the row goes on beyond it at 5300.
    for (const float x : {-4200.0f, -2700.0f, -1200.0f, 300.0f, 1800.0f, 5300.0f}) {
        add(x - 80, x + 80, SOUTH, NORTH, ROOF - 230, 230, BEAM);
    }
    for (const float z : {-HOLE, HOLE}) {
        add(HOLE_WEST, HOLE_EAST, z - 50, z + 50, ROOF - 120, 120, OAK);
    }
    // The panes' bars: two are left.
    for (s32 i = 1; i != 4; i++) {
        // Quarters of the hole: the three bars are at x 3206, 3512 and 3818.
        const float x = HOLE_WEST + (HOLE_EAST - HOLE_WEST) * static_cast<float>(i) / 4;
        // The part that can outlast the break. Bar 1 runs the whole length in both states, bar 2
        // has states WHOLE and goes, and bar 3 leaves a stub from z -1124 to about -375. These are
        // the two that are left.
        add(x - BAR / 2, x + BAR / 2, -HOLE, i == 1 ? HOLE : -HOLE / 3, ROOF, BAR, STEEL,
            i == 2 ? WHOLE : PlanStates{0});
        // The rest of the bar, up to the north edge, which is there until the glass breaks.
        add(x - BAR / 2, x + BAR / 2, -HOLE / 3, HOLE, ROOF, BAR, STEEL, WHOLE);
    }
    for (const float z : {-HOLE / 3, HOLE / 3}) {
        add(HOLE_WEST, HOLE_EAST, z - BAR / 2, z + BAR / 2, ROOF, BAR, STEEL, WHOLE);
    }
}

/// What falls through it lies on the floor, with the bars' shadows.
void _addMoonlight(RoomPlan& room) {
    // The patch lies 260 west of the hole's middle, at x 3252 instead of 3512, as light that falls
    // at a slant would. This MIDDLE hides the view of the same name inside the function.
    constexpr float MIDDLE = (HOLE_WEST + HOLE_EAST) / 2 - 260, WIDTH = HOLE_EAST - HOLE_WEST, SHADOW = 44;
    Finish lit = BOARDS;
    lit.color = color(132, 116, 118);
    lit.other = color(84, 74, 80);
    const auto add = [&](float x, float z, float width, float depth, float height, const Finish& finish,
                         PlanStates states) {
        room.props.push_back(block(x, z, width, depth, height, finish, {.blocks = false, .states = states}));
    };
    // The patch is 3 high and the shadows on it 4, so that the shadows come out on top and the
    // surfaces do not coincide. The patch stays in both states.
    add(MIDDLE, 0, WIDTH, 2 * HOLE, 3, lit, 0);
    // The shadows keep the spacing of the bars above, a quarter of the width or 306, and go with
    // the whole skylight. Whoever changes the bars in _addRoof has to change these, too.
    for (const float aside : {-WIDTH / 4, 0.0f, WIDTH / 4}) {
        add(MIDDLE + aside, 0, SHADOW, 2 * HOLE, 4, BEAM, WHOLE);
    }
    for (const float z : {-HOLE / 3, HOLE / 3}) {
        add(MIDDLE, z, WIDTH, SHADOW, 4, BEAM, WHOLE);
    }
}

/// What has come down with them.
void _strewGlass(RoomPlan& room) {
    constexpr Finish SHARD = {.color = color(150, 170, 180), .gloss = 0.7f};
    // The multipliers and remainders scatter the shards without a random number, so the room comes
    // out the same each time it is made. Shard 1 lies at x 2600 + 677 = 3277 and z -1224 + 431 =
    // -793 and is 87 long; shard 3 wraps, 2031 % 1800 = 231, and lies at x 2831.
    for (s32 i = 0; i != 26; i++) {
        const float x = HOLE_WEST - 300 + static_cast<float>(i * 677 % 1800),
                    z = -HOLE - 100 + static_cast<float>(i * 431 % 2400),
                    size = 50 + static_cast<float>(i * 37 % 70);
        // 4096 is a full turn. The shards belong to state 2, so none lies there while the skylight
        // is whole, and none gets in her way.
        room.props.push_back(block(x, z, size, size / 2, 8, SHARD,
                                   {.yaw = i * 997 % 4096, .blocks = false, .states = IN_PIECES}));
    }
}

// --- What stands here

constexpr PlanPoint CAN = {-5330, -1640}, TELESCOPE = {-1100, 1500};
constexpr float DOOR = 4500;

/// They hide the corner with the can from the door. North of them stalkers pass.
void _stackCrates(RoomPlan& room) {
    constexpr Finish CRATE = {
        .pattern = Pattern::PLANKS, .color = color(132, 98, 62), .other = color(76, 54, 34), .size = 180};
    // The first three stand on the floor, the last two on top of the first and the second; the
    // loop relies on this order. From z -1850 to 440 they close the loft but for slits of some 40,
    // which leaves the north side as the way round. A yaw of 4000 is a slight turn back, 96 short
    // of the full 4096.
    constexpr struct {
        float x, z, side, height;
        s32 yaw;
    } CRATES[] = {{-2650, -1450, 800, 760, 0},
                  {-2600, -620, 780, 800, 60},
                  {-2660, 120, 640, 620, 4000},
                  {-2640, -1400, 640, 600, 90},
                  {-2560, -600, 560, 520, 4010}};
    for (s32 i = 0; const auto& [x, z, side, height, yaw] : CRATES) {
        // True for the fourth and fifth crate. The count has moved on by the time it is used
        // below, so the fourth reads CRATES[4 - 4] and stands at 760, the fifth reads CRATES[1]
        // and stands at 800. Upper crates need not block, as those beneath them do.
        const bool isUpper = i++ > 2;
        room.props.push_back(
            block(x, z, side, side, height, CRATE,
                  {.above = isUpper ? CRATES[i - 4].height : 0, .yaw = yaw, .blocks = !isUpper}));
    }
}

// The middle post alone blocks. The two splayed legs are steps of shorter blocks, 0.55 and 0.3 of
// the height, each further out and further back, which look like slanting legs from the cameras.
void _putUpTelescope(RoomPlan& room) {
    constexpr Finish BRASS = {.color = color(184, 142, 70), .gloss = 0.45f};
    constexpr float HEIGHT = 1250;
    room.props.push_back(pillar(TELESCOPE.x, TELESCOPE.z, 45, HEIGHT, OAK));
    for (const float side : {-170.0f, 170.0f}) {
        room.props.push_back(
            block(TELESCOPE.x + side / 2, TELESCOPE.z - 60, 40, 40, HEIGHT * 0.55f, OAK, {.blocks = false}));
        room.props.push_back(
            block(TELESCOPE.x + side, TELESCOPE.z - 120, 40, 40, HEIGHT * 0.3f, OAK, {.blocks = false}));
    }
    // The tube reaches from z 1190 to 1970, 130 short of the north wall, and points at the window
    // put up below at the same x. The steel ring at its end is 40 thicker, so it starts 20 lower
    // to stay centred.
    room.props.push_back(
        block(TELESCOPE.x, TELESCOPE.z + 80, 130, 780, 130, BRASS, {.above = HEIGHT, .blocks = false}));
    room.props.push_back(
        block(TELESCOPE.x, TELESCOPE.z + 420, 170, 130, 170, STEEL, {.above = HEIGHT - 20, .blocks = false}));
    putUpWindow(room, WALL_NORTH, TELESCOPE.x - WEST);
}

// What day and night have in common. The stage decides about sky and light by way of isNight;
// _byDay and _byNight then add what belongs to one of them.
RoomPlan _loft(u8 stage) {
    RoomPlan room = motel::room(stage, area::SaltreachMotelLoft, 0);
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.walls = SHINGLES;
    room.wainscot = 0;
    // The south wall runs from east to west, so the door at x 4500 is 6400 - 4500 = 1900 along it.
    room.doors = {{.wall = WALL_SOUTH,
                   .at = EAST - DOOR,
                   .entry = 1,
                   .toArea = area::SaltreachMotelBalcony,
                   .toEntry = 3,
                   .view = EAST_END}};
    room.height = ROOF; // for the lamps' cords
    constexpr Lamp LAMPS[] = {
        {{5200, -2110, -1240}, LampOn::CEILING},  {{-10, -2110, -1240}, LampOn::CEILING},
        {{-4600, -2110, -1240}, LampOn::CEILING}, {{-4600, -2110, 1500}, LampOn::CEILING},
        {{-10, -2110, 1500}, LampOn::CEILING},    {{5200, -2110, 1500}, LampOn::CEILING}};
    putUpLamps(room, LAMPS);
    // This has to come after putUpLamps and before addLight: it halves whatever lamps the room has
    // by then, and the light under the skylight must keep the power it is given.
    for (PlanLamp& lamp : room.lamps) {
        lamp.power *= 0.5f; // the sky's light counts here
    }
    // The roof is built from props with a hole in it, so the height was needed for the lamps alone
    // and is taken back here.
    room.height = 0;
    room.sky = isNight(room) ? Sky::DESERT_NIGHT : Sky::DESERT_DAY;
    _addRoof(room);
    _addMoonlight(room);
    _stackCrates(room);
    _putUpTelescope(room);
    putUp(room, Furniture::CABINET, {.wall = WALL_NORTH, .at = 1200 - WEST});
    putUp(room, Furniture::CRATES, {.wall = WALL_EAST, .at = NORTH - 1300});
    putUp(room, Furniture::BARRELS, {.wall = WALL_WEST, .at = 1300 - SOUTH});
    const PlanPoint below = {(HOLE_WEST + HOLE_EAST) / 2, 0};
    addLight(room, below, ROOF - 150, isNight(room) ? color(126, 156, 226) : color(255, 240, 210), 1.8f, 1900,
             isNight(room) ? 5200.0f : 9000.0f);
    // _addEncounter copies the first two of these by their index, for the broken skylight.
    // EAST_END has to stay first and MIDDLE second.
    room.views = {
        {.number = EAST_END, .from = {-819, -2705, 314}, .at = {3225, -239, 336}, .zoom = 220},
        {.number = MIDDLE, .from = {6157, -2736, -106}, .at = {764, -581, -147}, .zoom = 295},
        {.number = CORNER, .from = {-5650, -2750, 1200}, .at = {-3500, -300, -1500}, .zoom = 170},
        {.number = NORTH_WEST, .from = {-4059, -2450, -1682}, .at = {-3547, -802, 1745}, .zoom = 165},
    };
    // CRATES is the east face of the first crate, -2650 + 400. South of z 100 no boundary runs
    // along it, since the crates stand across the way there.
    constexpr float CRATES = -2250, TO_EAST = 2200, TO_NORTH = 100;
    // Left and right are as one goes from the first point to the second: northward along x 2200,
    // the west is on the left and gets MIDDLE, the east gets EAST_END.
    room.boundaries = {
        {.from = {TO_EAST, SOUTH}, .to = {TO_EAST, NORTH}, .left = MIDDLE, .right = EAST_END},
        {.from = {CRATES, TO_NORTH}, .to = {CRATES, NORTH}, .left = NORTH_WEST, .right = MIDDLE},
        {.from = {WEST, TO_NORTH}, .to = {CRATES, TO_NORTH}, .left = NORTH_WEST, .right = CORNER},
    };
    return room;
}

RoomPlan _byDay() {
    RoomPlan room = _loft(STAGE_SALTREACH);
    look(room, {TELESCOPE.x, TELESCOPE.z - 550}, 450, "A telescope. By day there is only sand.",
         FACING_NORTH);
    return room;
}
const RoomContent _gByDay(_byDay);

// --- The night

enum Caption : u8 { CAPTION_TELESCOPE = 3, CAPTION_ENCOUNTER = 5, CAPTION_KNOWN = 18 };

/// It is seen in one view, which shows and hides it.
void _putUpCan(RoomPlan& room) {
    constexpr u8 THING = 10;
    constexpr Finish OLIVE = {.color = color(92, 104, 58), .gloss = 0.15f};
    const auto add = [&room](PlanPoint at, float width, float depth, float above, float height) {
        room.props.push_back(block(at.x, at.z, width, depth, height, OLIVE,
                                   {.above = above, .blocks = false, .coverIn = CORNER, .batch = 1}));
    };
    // The body, the handle along its top and the cap beside the handle, both starting at the
    // body's height of 400.
    add(CAN, 300, 190, 0, 400);
    add(CAN, 220, 40, 400, 60);
    add({CAN.x + 110, CAN.z}, 70, 70, 400, 50);
    addThings(room, {{.number = THING,
                      .kind = INVENTORY_COLLECTION_ID_JERRY_CAN,
                      .at = CAN,
                      .text = "A jerry can, as Dunmo said.",
                      .reach = 950}});
    // This takes the last action to be the can's, so nothing that adds an action may come between
    // addThings and this line.
    room.actions.back().number = 0;
    const std::string keys =
        "room/saltreach_night_motel_loft/_gSaltreachNightMotelLoftJerryCanBarrierTemplate";
    // The can's blocks do not stop her, so a line is drawn across the corner, from (-4850, -1900)
    // to (-5600, -1150). The can is behind it: its distances from the two walls, 270 and 260, add
    // up to 530, less than 750. The reach of 950 lets her take it from this side.
    addBarrier(room, {keys + "Normals", keys + "Verts", keys + "Faces"},
               {.line = {{WEST + 750, SOUTH}, {WEST, SOUTH + 750}}});
}

/// The glass breaks, something falls, and then she sees what it is.
void _addEncounter(RoomPlan& room) {
    const auto silence = [](u8 cue, u8 view, u8 frames) {
        return CaptionText{.text = "", .cue = cue, .view = view, .minFrames = frames};
    };
    // The cues count up from 1 to 6, one for each step. The steps made by silence hold a view for
    // a number of frames: the whole skylight for 6, the same camera with the broken one for 28,
    // then the middle of the loft for 34 and the landing place for 50, before the view returns to
    // the corner.
    room.captions[CAPTION_ENCOUNTER].texts = {
        {.text = "Empty. To the pump, then.", .speaker = CAPTION_KESRA, .cue = 1},
        silence(2, SKYLIGHT, 6),
        silence(3, BROKEN + 3, 28),
        silence(4, BROKEN + 1, 34),
        silence(5, BROKEN + 2, 50),
        silence(6, CORNER, 1),
    };
    const auto add = [&room](u8 number, Point from, Point at, s32 zoom, u8 state = 1) {
        room.views.push_back({.number = number, .from = from, .at = at, .zoom = zoom, .state = state});
    };
    const Point below = {1700, -900, -500}, stars = {3500, -3300, 0};
    add(SKYLIGHT, below, stars, 190);
    // Copies, not references: each add below appends to room.views, which may move its elements.
    const PlanView east = room.views[0], middle = room.views[1];
    const Point low = {-1900, -1300, -1300}, floor = {2500, -800, 1500};
    add(LANDING, low, floor, 280);
    add(BROKEN, east.from, east.at, east.zoom, 2);
    add(BROKEN + 1, middle.from, middle.at, middle.zoom, 2);
    add(BROKEN + 2, low, floor, 280, 2);
    add(BROKEN + 3, below, stars, 190, 2);
    // Entry n - 1 holds the view to use in place of view n. It starts as 1 to 12, each view
    // standing for itself; then 2 becomes 9, 3 becomes 10, 7 becomes 11 and 8 becomes 12. CORNER
    // and NORTH_WEST keep their own numbers.
    std::vector<u8> broken(BROKEN + 3);
    std::iota(broken.begin(), broken.end(), u8{1});
    broken[EAST_END - 1] = BROKEN;
    broken[MIDDLE - 1] = BROKEN + 1;
    broken[LANDING - 1] = BROKEN + 2;
    broken[SKYLIGHT - 1] = BROKEN + 3;
    // One map for each state: the first is empty, as state 1 uses the views as they are, and the
    // second serves state 2.
    room.viewMaps = {{}, broken};
}

RoomPlan _byNight() {
    RoomPlan room = _loft(STAGE_SALTREACH_NIGHT);
    // The list must have its full size of 19 before _addEncounter and the lines below write into
    // it by index, which does not make it grow.
    room.captions.resize(CAPTION_KNOWN + 1);
    _strewGlass(room);
    _putUpCan(room);
    _addEncounter(room);
    addLook(room, {TELESCOPE.x, TELESCOPE.z - 550}, 900, 900, CAPTION_TELESCOPE, FACING_NORTH, TO_ROOM);
    // The numbers in the brackets are the keys of the two texts that follow: 31 leads to the look
    // through it, 32 to leaving it.
    room.captions[CAPTION_TELESCOPE].texts = {
        {.text = "A telescope. It doesn't look at the stars,\nbut at the factory.\n[31:Look] [32:Leave it]",
         .speaker = CAPTION_KESRA},
        {.text = "Something walks there, and it burns.", .key = 31, .speaker = CAPTION_KESRA},
        {.text = "Somebody was curious. I'm not.", .key = 32, .speaker = CAPTION_KESRA}};
    room.captions[CAPTION_KNOWN].texts = {
        {.text = "I have seen enough. It comes this way.", .speaker = CAPTION_KESRA}};
    room.hints = {
        {OBJECTIVE_NIGHT_FUEL_CAN_TAKEN, "The can is empty. The pump at the gas\nstation is full."}};
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
                    {.variant = 3, .items = {INVENTORY_ITEM_RECOVERY_1}}};
    return room;
}
const RoomContent _gByNight(_byNight);

std::vector<SavedGame> _makeGames() {
    // She starts in EAST_END, the view which the door from the balcony gives her, too.
    SavedGame stalkers =
        savedFight("night", "the loft, before the can is taken",
                   placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachMotelLoft, {.view = EAST_END}),
                   INVENTORY_ITEM_M4A1_RIFLE);
    stalkers.items.push_back(INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY);
    // This replaces the flags as a whole. The objective is the one of the master key, so the story
    // stands before the can is taken and the stalkers are still to come.
    stalkers.flags =
        flagsAfter(flagsAfterTower(), {{GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT},
                                       GAME_FLAG_MOTEL_LOBBY_DOOR_UNLOCKED,
                                       GAME_FLAG_NIGHT_MOTEL_LOBBY_REGISTER_OPENED,
                                       GAME_FLAG_MOTEL_LOFT_UNLOCKED,
                                       {GAME_FLAG_CURRENT_OBJECTIVE, OBJECTIVE_NIGHT_MASTER_KEY_TAKEN}});
    return {stalkers};
}
const SavedGameContent _gGames(_makeGames);

/// A board creaks, and the skylight breaks.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // Sound 6 is laid in layers: the blast, seven clangs 60 apart with it, and from 180 on five
    // lighter chimes 90 apart, so the glass goes on falling after the break. The bank is for the
    // night's stage alone.
    return roomSounds(STAGE_SALTREACH_NIGHT, area::SaltreachMotelLoft,
                      {{5, growl(210, 260)},
                       {6, blast(0.25f) + repeated(7, 60, clang(3400, 120)) +
                               later(180, repeated(5, 90, chime(4200, 160)))}});
});

} // namespace
