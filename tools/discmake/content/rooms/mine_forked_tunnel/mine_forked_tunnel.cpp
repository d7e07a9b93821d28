// The mine's forked tunnel: a shaft that leads down to an older level. A machine stands in it until she
// throws the switch, and rolls down then. Behind it lies an oak board.
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/ground/room_mesh.h"
#include "discmake/content/rooms/kit/looks/mine_timbers.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_publish.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>
#include <cmath>

namespace {

// The room's floor is that of the lower level; heights count from there.
constexpr float LEVEL = -960, UPPER = 960;
// The ground climbs by 960 between these two z values and is level on either side. The ceiling is
// 2600 over the ground at each place, not over the lower floor.
constexpr float SLOPE_SOUTH = 2500, SLOPE_NORTH = 9000, CEILING = 2600; // over the ground
// Only the chamber in the south reaches out to WEST. North of CHAMBER_NORTH the shaft begins at
// SHAFT_WEST and is 2000 wide.
constexpr float WEST = 100, SHAFT_WEST = 1250, EAST = 3250;
constexpr float SOUTH = 200, CHAMBER_NORTH = 2650, NORTH = 10950;
// Side 3 of the outline, counted from 0, is the north wall at the upper end of the shaft.
enum Wall : u32 { WALL_OF_ENTRANCE = 3 };
constexpr s16 SURFACE_GROUND = 1;

constexpr u8 ACTION_SWITCH = 1;
enum Thing : u8 { THING_BOARD = 1, THING_PLUG, THING_MACHINE = 55 };
constexpr u16 KIND_MACHINE = 525;
// The names start at 1, and CAPTIONS, the last one, is the size that the caption list needs. New
// captions go before it.
enum Caption : u8 {
    CAPTION_SWITCH = 1,
    CAPTION_BOARD,
    CAPTION_BUFFERS,
    CAPTION_MACHINE,
    CAPTION_TOO_HEAVY,
    CAPTION_SHAFT,
    CAPTIONS,
};
enum View : u8 { VIEW_DOWN = 2, VIEW_TOP, VIEW_SLOPE, VIEW_BELOW, VIEW_ARM, VIEW_MACHINE };

constexpr PlanPoint LEVER = {1400, 9600}, BOARD = {1300, 310}, PLUG = {1330, 1500};
// Both places share one x, so the machine rolls straight south and only its z, height and tilt
// change.
constexpr PlanPoint PARKED = {2253, 1131}, STANDS = {2253, 7000};
constexpr Finish OAK = {
    .pattern = Pattern::PLANKS, .color = color(158, 118, 72), .other = color(84, 58, 34), .size = 260};
constexpr Finish RED = {.color = color(168, 52, 36)};
constexpr Finish COPPER = {.color = color(206, 138, 72), .gloss = 0.4f};

// Gives the ground's height over the lower floor: 0 up to z = 2500, 480 halfway at 5750, and 960
// from 9000 on. The ceiling, the timbers and the machine's way all rely on it, so it has to agree
// with the banks.
float _ground(float z) {
    return UPPER * std::clamp((z - SLOPE_SOUTH) / (SLOPE_NORTH - SLOPE_SOUTH), 0.0f, 1.0f);
}

void _furnish(RoomPlan& room) {
    const auto add = [&room](float x, float z, float width, float depth, float height, const Finish& finish,
                             PropStyle style) {
        room.props.push_back(block(x, z, width, depth, height, finish, style));
    };
    const auto seen = [](float above) { return PropStyle{.above = above, .blocks = false}; };
    // The ceiling follows the slope.
    constexpr float STEP = 1000;
    // Each step takes its height from its northern end, where the ground is higher, so nowhere
    // does it hang lower than 2600 over the ground. The step from 2200 to 3200 has ground of about
    // 103 at its end: it starts at 2703 and fills the 857 up to the room's height.
    for (float z = SOUTH; z < SLOPE_NORTH; z += STEP) {
        const float low = _ground(z + STEP) + CEILING;
        // At the top the two heights are equal and nothing is left to fill, so the last step adds
        // no block.
        if (low < room.height) {
            add((WEST + EAST) / 2, z + STEP / 2, EAST - WEST, STEP, room.height - low, mine::ROCK, seen(low));
        }
    }
    for (const float z : {10200.0f, 9120.0f, 7600.0f, 6010.0f, 4600.0f, 3200.0f}) {
        mine::putUpTimber(room, {SHAFT_WEST, z}, {EAST, z}, _ground(z),
                          std::min(_ground(z) + CEILING, room.height));
    }
    // The lever, on a post
    add(LEVER.x, LEVER.z, 150, 150, 1000, mine::IRON, {.above = UPPER});
    // The handle sits beside the post and starts 800 up, so it rises past the post's top. Heights
    // count from the lower floor, hence UPPER.
    add(LEVER.x + 110, LEVER.z, 60, 60, 420, RED, seen(UPPER + 800));
    // Buffers at the end of the way, and what has been left there
    add(2500, SOUTH + 60, 1300, 120, 620, mine::TIMBER, seen(0));
    // The board is a cover in the two views that look into the chamber, with a batch for each. The
    // plug below uses other batches, which keeps the two apart.
    for (const u8 view : {VIEW_SLOPE, VIEW_BELOW}) {
        add(BOARD.x, BOARD.z, 2100, 190, 70, OAK,
            {.above = 20,
             .blocks = false,
             .coverIn = view,
             .batch = static_cast<u8>(view == VIEW_SLOPE ? 5 : 3)});
    }
    for (const u8 view : {VIEW_SLOPE, VIEW_BELOW}) {
        // The parts of the plug share one batch in each view, so they belong together. The body is
        // 120 deep, and the prongs, set 110 back, reach 10 into it.
        const auto addToPlug = [&](float aside, float back, float width, float above, float height,
                                   const Finish& finish) {
            add(PLUG.x + aside, PLUG.z - back, width, 120, height, finish,
                {.above = above,
                 .blocks = false,
                 .coverIn = view,
                 .batch = static_cast<u8>(view == VIEW_SLOPE ? 6 : 4)});
        };
        addToPlug(0, 0, 200, 0, 70, RED);
        addToPlug(0, 110, 30, 20, 30, COPPER);
        addToPlug(60, 110, 30, 20, 30, COPPER);
    }
    // She can't walk through the machine, once it is there.
    add(PARKED.x, PARKED.z, 1200, 1500, 1000, mine::IRON, {.isSeen = false});
}

void _addViews(RoomPlan& room) {
    const auto add = [&room](u8 number, Point from, Point at, s32 zoom) {
        room.views.push_back({.number = number, .from = from, .at = at, .zoom = zoom});
    };
    // The views 1, VIEW_ARM and VIEW_MACHINE appear in no boundary, so walking through the shaft
    // doesn't bring them up.
    add(1, {2900, -3100, 10600}, {2200, -600, 6000}, 230);
    add(VIEW_DOWN, {1500, -3150, 10700}, {2300, -900, 6200}, 240);
    add(VIEW_TOP, {2700, -3150, 12900}, {2200, -1500, 9000}, 250);
    add(VIEW_SLOPE, {1500, -2660, 7000}, {2500, -1160, 3000}, 210);
    add(VIEW_BELOW, {-800, -2450, -700}, {1450, -650, 1800}, 225);
    add(VIEW_ARM, {1450, -2000, 9100}, {2450, -1050, 7700}, 230);
    add(VIEW_MACHINE, {1500, -1900, 3900}, {2250, -1000, 7000}, 230);
    const struct {
        float z;
        View north, south;
    } changes[] = {
        {8600, VIEW_TOP, VIEW_DOWN}, {4700, VIEW_DOWN, VIEW_SLOPE}, {CHAMBER_NORTH, VIEW_SLOPE, VIEW_BELOW}};
    // The lines run from west to east, so the north is on their left. From the entrance down she
    // passes the views TOP, DOWN, SLOPE and BELOW.
    for (const auto& [z, north, south] : changes) {
        room.boundaries.push_back({.from = {SHAFT_WEST, z}, .to = {EAST, z}, .left = north, .right = south});
    }
}

// --- The machine's way: it sets off slowly, and stops at the buffers

void _addWay(RoomPlan& room) {
    // The way has 240 rows, but the machine arrives at row 109. Later rows repeat the last place,
    // so it stays parked for as long as the table is read.
    constexpr s32 ROWS = 240, LAST = 109, ARM_ROWS = 54;
    constexpr float GATHERS = 1.8f;
    // Turns are in parts of 4096. A rise of 960 over 6500 is about 8.4 degrees, which makes 96,
    // and ARM_UP is about 76 degrees.
    constexpr s16 YAW = 2047, SLOPES = -96, ARM_UP = -860;
    std::vector<SVECTOR> places, turns, arm;
    for (s32 row = 0; row != ROWS; row++) {
        // The power above 1 makes the start slow: at row 54, almost half the time, the share is
        // only about 0.28 and the machine is near z = 5340.
        const float share = std::pow(static_cast<float>(std::min(row, LAST)) / LAST, GATHERS);
        const float z = STANDS.z + (PARKED.z - STANDS.z) * share;
        // Here y is counted downwards from the game's zero, not upwards from the lower floor. On
        // the lower ground it is 960 + 4 = 964, and at the start, with ground of about 665, it is
        // about 299. The origin is thus 4 below the ground.
        places.push_back(roomVector({PARKED.x, -LEVEL - _ground(z) + 4, z}));
        // The tilt eases out over 1400 around the foot of the slope, because the front wheels
        // reach level ground before the rear ones. It is full from z = 3200 up, half at 2500 and
        // gone at 1800.
        const float onSlope = std::clamp((z - SLOPE_SOUTH + 700) / 1400, 0.0f, 1.0f);
        turns.push_back({static_cast<s16>(std::lround(SLOPES * onSlope)), YAW, 0, 0});
    }
    // Counting from row + 1 makes the last row reach ARM_UP exactly. The square lets the arm
    // gather speed: halfway, at row 26, it has turned by 215 of 860.
    for (s32 row = 0; row != ARM_ROWS; row++) {
        const float share = static_cast<float>(row + 1) / ARM_ROWS;
        arm.push_back({static_cast<s16>(std::lround(ARM_UP * share * share)), 0, 0, 0});
    }
    // The tables are stored as raw bytes, so the order of rows and of the fields in SVECTOR is
    // part of their format.
    room.tables["mine_forked_tunnel_motion_03C84"] = bytesOf(places);
    room.tables["mine_forked_tunnel_motion_03504"] = bytesOf(turns);
    room.tables["mine_forked_tunnel_motion_04404"] = bytesOf(arm);
    // Its box is told as the game has it, and a little farther north than it stands there.
    addBarrier(room, "mine_forked_tunnel_collision_0469C",
               {.line = {{EAST, 6200}, {EAST, 8300}, {SHAFT_WEST, 8300}, {SHAFT_WEST, 6200}},
                .height = 1900,
                .above = -500});
}

void _addTexts(RoomPlan& room) {
    // This has to come before the shaft's caption, which is written to its index without growing
    // the list.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_SWITCH,
        {kesraSays("A lever, and a cable down to that machine.\n[1:Throw it]    [2:Leave it]")});
    say(room, CAPTION_BOARD,
        {kesraSays("Oak, as long as a car.\n[2:Take it]    [3:Leave it]"),
         kesraSays("I'll lay it from the edge.", {.key = 1, .actionId = THING_BOARD})});
    say(room, CAPTION_BUFFERS, "Buffers. It isn't the first one that has come\ndown here.");
    say(room, CAPTION_MACHINE, "A loader. All that kept it up there was its\narm.");
    say(room, CAPTION_TOO_HEAVY, "Heavy. First I'll see at the gorge's edge\nwhether I need it.");
    // The text depends on one object, the board. While it lies there key 1 applies and she
    // mentions it; otherwise she says that nothing is left.
    room.captions[CAPTION_SHAFT] = {
        .head = {.kind = CAP_COMMAND_BY_OBJECTS, .firstObject = THING_BOARD, .objectCount = 1},
        .texts = {kesraSays("An old shaft. Nothing is left down there."),
                  kesraSays("A board lies down there, at the very end.\nAnd a machine stands in the shaft.",
                            {.key = 1})}};
    // The assignment replaces the whole list, so it has to stay ahead of whatever adds further
    // places. The lever is on the upper level, so its place is raised by 960.
    room.actions = {{.middle = {2208, 9600},
                     .width = 1500,
                     .depth = 900,
                     .control = DIRECTION_ACTION_ROOM,
                     .parameter0 = ACTION_SWITCH,
                     .above = UPPER}};
    addLook(room, {700, 800}, 1100, 1000, CAPTION_BOARD, FACING_ANYWHERE, TO_ROOM);
    addLook(room, {1550, 620}, 500, 700, CAPTION_BUFFERS);
    addLook(room, {2304, 2230}, 1700, 700, CAPTION_MACHINE, 2048);
    // The place is returned by reference and raised afterwards, since this look down the shaft is
    // from the upper end.
    addLook(room, {2250, 8750}, 1900, 700, CAPTION_SHAFT, 2048).above = UPPER;
}

RoomPlan _forkedTunnel() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::MineForkedTunnel};
    // The corners go round from the south-west. The step at CHAMBER_NORTH is a side too, and so
    // the wall of the entrance is number 3.
    room.outline = {{WEST, SOUTH},       {WEST, CHAMBER_NORTH}, {SHAFT_WEST, CHAMBER_NORTH},
                    {SHAFT_WEST, NORTH}, {EAST, NORTH},         {EAST, SOUTH}};
    room.level = LEVEL;
    // The height covers the ceiling over the upper level: 960 + 2600 = 3560. It has to be set
    // before _furnish, which fills the space up to it.
    room.height = UPPER + CEILING;
    room.floorSurface = SURFACE_GROUND;
    room.footsteps = {{"FootstepSounds", {0x1000001D, 0x1000001F, 0x1000001D}}};
    mine::digTunnel(room);
    // The first bank is the level ground at the top. The second is the slope: as it runs
    // northwards, west stands for its southern end and east for its northern one. Both have to
    // match _ground.
    room.banks = {{{SHAFT_WEST, SLOPE_NORTH}, {EAST, NORTH}, UPPER, UPPER, mine::EARTH, SURFACE_GROUND},
                  {.from = {SHAFT_WEST, SLOPE_SOUTH},
                   .to = {EAST, SLOPE_NORTH},
                   .west = 0,
                   .east = UPPER,
                   .finish = mine::EARTH,
                   .surface = SURFACE_GROUND,
                   .isNorthward = true}};
    // The distance is measured from the wall's western corner, at SHAFT_WEST, and comes to 1100.
    room.doors = {{.wall = WALL_OF_ENTRANCE,
                   .at = 2350 - SHAFT_WEST,
                   .entry = 1,
                   .toArea = area::MineTunnelEntrance,
                   .toEntry = 2,
                   .view = VIEW_TOP,
                   .width = 1150,
                   .leaf = mine::TIMBER,
                   .frame = mine::TIMBER}};
    _furnish(room);
    // The three lanterns in the shaft share their z with timbers, so they hang beneath beams. If a
    // timber moves, its lantern has to go with it.
    mine::hangLantern(room, {2250, 9120}, 1870 + UPPER);
    mine::hangLantern(room, {2250, 6010}, 1260 + UPPER);
    mine::hangLantern(room, {2250, 3200}, 1060 + UPPER);
    mine::hangLantern(room, {430, 2530}, 950 + UPPER);
    mine::hangLantern(room, {2450, 300}, 700, 2800); // on the buffers
    _addViews(room);
    _addTexts(room);
    _addWay(room);
    // The board is picked up from a spot in the chamber, not from the middle of the drawn one at
    // BOARD. The machine starts at STANDS, the place in row 0 of its way, so it doesn't jump when
    // it sets off.
    addThings(room, {{.number = THING_BOARD,
                      .kind = INVENTORY_COLLECTION_ID_OAK_BOARD,
                      .at = {656, 976},
                      .state = AREA_OBJECT_PRESENT | AREA_OBJECT_PLACE_PROMPT},
                     {.number = THING_PLUG,
                      .kind = INVENTORY_COLLECTION_ID_JUMPER_PLUG_KEY_12C,
                      .at = PLUG,
                      .text = "A plug, and somebody has taped a key to it.",
                      .reach = 450},
                     {.number = THING_MACHINE, .kind = KIND_MACHINE, .at = STANDS}});
    room.rewards = {
        {.variant = 2, .items = {INVENTORY_ITEM_BUCKSHOT}, .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 3, .items = {INVENTORY_ITEM_RECOVERY_1}},
        {.variant = 4, .items = {INVENTORY_ITEM_RECOVERY_2}},
        {.variant = 11, .items = {INVENTORY_ITEM_556_RIFLE_ROUND}}};
    return room;
}
const RoomContent _gForkedTunnel(_forkedTunnel);

// --- The machine: a loader on four wheels, and the arm on which it leans

constexpr u32 YELLOW = metal(138, 98, 34), DARK = metal(46, 43, 42), STEEL = metal(84, 78, 72),
              RUBBER = metal(34, 32, 32), GLASS = metal(52, 68, 72);

Figure _loader() {
    Solid body =
        joined({box({0, -880, 330}, {330, 190, 250}, GLASS), box({0, -1090, 330}, {380, 30, 300}, YELLOW),
                box({0, -640, 60}, {470, 130, 600}, YELLOW), box({0, -420, 0}, {400, 110, 690}, DARK),
                box({0, -560, -560}, {420, 190, 130}, STEEL)});
    // A wheel's axle is 230 up and its radius 228, which leaves 2 under it. As the way puts the
    // origin 4 below the ground, the wheels sink in by 2 and don't seem to float.
    for (const float side : {-480.0f, 480.0f}) {
        for (const float z : {-400.0f, 420.0f}) {
            body = joined(
                {tube({{{side - 90, -230, z}, 228, 228}, {{side + 90, -230, z}, 228, 228}}, RUBBER), body});
        }
    }
    return {{0, {}, body}};
}
// The arm is a figure of its own, with its joint at the origin, so that turning it by the arm
// table swings it about that joint. As y grows downwards, it slopes down to the foot at its far
// end.
Figure _arm() {
    return {{0,
             {},
             joined({box({0, 190, -800}, {260, 40, 90}, STEEL),
                     limb({0, 0, 0}, {0, 170, -780}, 70, 50, YELLOW, 4), ball({}, {95, 95, 95}, DARK)})}};
}
const FigureContent _gLoader("mine_forked_tunnel_model_01B48", _loader),
    _gArm("mine_forked_tunnel_model_03340", _arm);

// --- What she does: she stands, throws the lever, and looks after the machine

RecordArrays _standsAtLever() {
    // Each number is the time since the pose before it, not since the start. She goes from the
    // plain pose to a slight lean in 30.
    return personClip({{0, {}}, {30, {.chest = {2, 0, 0}, .head = {10, 0, 0}}}}, CLIP_HOLDS);
}
RecordArrays _throwsLever() {
    PersonPose reaches = {.chest = {10, 12, 0}, .head = {12, 20, 0}};
    reaches.right = {.forward = 78, .out = 24, .bend = 12};
    // The pull starts as a copy of the reach, so the head and whatever isn't set below stay as
    // they were. Only the chest turns back and the right arm draws in.
    PersonPose pulls = reaches;
    pulls.chest = {14, -6, 0};
    pulls.right = {.forward = 34, .out = 16, .bend = 58};
    // Giving a pose twice holds it: she reaches for 14, pulls within 10 and stays so for 20, 44 in
    // all. The clip opens in the reach, without a way into it from standing.
    return personClip({{0, reaches}, {14, reaches}, {10, pulls}, {20, pulls}}, CLIP_HOLDS);
}
RecordArrays _looksAfterIt() {
    PersonPose bends = {.waist = {10, 0, 0}, .chest = {8, 0, 0}, .head = {14, 0, 0}};
    bends.left = {.forward = 20, .out = 22, .bend = 40};
    // She bends within 18 and stays bent for another 40.
    return personClip({{0, {}}, {18, bends}, {40, bends}}, CLIP_HOLDS);
}
const ClipContent _gClips[] = {{"mine_forked_tunnel_animation_049C4", _standsAtLever},
                               {"mine_forked_tunnel_animation_04C50", _throwsLever},
                               {"mine_forked_tunnel_animation_05B1C", _looksAfterIt}};

const SavedGameContent _gGames([] {
    // The game starts at the entrance with the look across the gorge already behind her, which is
    // what she wants to have done before she takes the heavy board.
    return std::vector<SavedGame>{
        {.card = "mine",
         .name = "the forked tunnel",
         .location = placeIn(STAGE_SHELTER, area::MineForkedTunnel, {.view = VIEW_TOP}),
         .items = {INVENTORY_ITEM_RECOVERY_2},
         .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER},
                   {GAME_FLAG_STORY_DIALOGUE_INDEX, 15},
                   GAME_FLAG_MINE_GORGE_LOOKED_ACROSS}}};
});

/// Steps; the lever, and the arm that comes out of the ground; wheels on earth until it stands; buffers.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // In entry 3 the clang comes 180 after the lever's clack and the growl 500 after it, so one
    // number covers both lever and arm. Number 4 has no entry here.
    return roomSounds(STAGE_SHELTER, area::MineForkedTunnel,
                      {{1, repeated(3, 260, thud(100, 70))},
                       {2, repeated(3, 240, thud(90, 70))},
                       {3, clack(420) + later(180, clang(240, 300)) + later(500, growl(90, 900))},
                       {5, roar(70, 0.9f)},
                       {6, at(110, clang(110, 900)) + thud(48, 700)}});
});

} // namespace
