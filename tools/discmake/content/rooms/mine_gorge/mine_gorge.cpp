// The mine's gorge: it is open to the night's sky, and its ground breaks off in the middle. Once she has laid
// the board, it lies there.
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/rooms/kit/looks/mine_timbers.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

namespace {

// Builds the plan of a room that a gap cuts in two, with the clip, the saved games and the sounds
// that belong to it. _gorge passes a single RoomPlan through its helpers, and the content objects
// at namespace level hand the builder functions on. The room has two states, 1 without the board
// and 2 with it; views, banks and actions are bound to them by OPEN, BRIDGED or a view's own
// state. What the board changes therefore has to be looked after in both states.
constexpr PlanStates OPEN = inStates(1), BRIDGED = inStates(2);
constexpr u8 ACTION_AMBUSH = 1;
// The values are indices into room.captions, and CAPTIONS, which comes to 10, is its size. Slots 0
// and 5 get no text here; closing the gap at 5 would renumber what follows it.
enum Caption : u8 {
    CAPTION_GORGE = 1,
    CAPTION_BOARD,
    CAPTION_NO_POWER,
    CAPTION_AMBUSH,
    CAPTION_SHRINE = 6,
    CAPTION_CART,
    CAPTION_POWER_LOST,
    CAPTION_GORGE_AGAIN,
    CAPTIONS,
};
constexpr u8 THING_BOARD = 1; // in the forked tunnel

constexpr float NORTH = 4200, EAST = 18100;
// The gap is 1700 wide. Heights of the ground grow upwards, so DEEP is negative, while the y of a
// view grows downwards: the cameras stand at negative y.
constexpr float WEST_EDGE = 9100, EAST_EDGE = 10800, DEEP = -2600;
// At 11200 the first ambush begins and the strip along the edge ends, so the two meet without
// overlapping.
constexpr float AMBUSH_WEST = EAST_EDGE + 400;
constexpr float BOARD_SOUTH = 1150, BOARD_NORTH = 1950;
constexpr u8 VIEW_DOWN = 10, VIEW_BOARD = 11; // of the scenes
constexpr s16 SURFACE_GROUND = 2, SURFACE_BOARD = 3;

// A wall has the number of the corner in room.outline at which it begins: 0 runs north along x =
// 0, 1 runs east along NORTH, 2 runs south along EAST. Reordering the corners would move the
// doors.
enum Wall : u32 { WALL_OF_CAVERN, WALL_OF_REFUGE, WALL_OF_TUNNEL };

constexpr Finish STEEL = {.pattern = Pattern::PANELS,
                          .color = color(86, 98, 104),
                          .other = color(190, 150, 50),
                          .size = 1050,
                          .gloss = 0.25f};
constexpr Finish DARK_ROCK = {
    .pattern = Pattern::ROCK, .color = color(52, 34, 26), .other = color(22, 15, 13), .size = 900};
constexpr Finish OAK = {
    .pattern = Pattern::PLANKS, .color = color(158, 118, 72), .other = color(84, 58, 34), .size = 260};

// Unlike _ambush it waits for the button. With states left at 0 a place is bound to neither state,
// which suits the shrine: it stays the same with and without the board.
PlanAction _look(PlanPoint at, Caption caption, PlanStates states = 0) {
    return {.middle = at,
            .width = 1400,
            .depth = 1400,
            .control = DIRECTION_ACTION_CAPTION,
            .parameter0 = caption,
            .parameter1 = CAP_EVENT_ACTION_CAPTURE,
            .facing = FACING_THE_MIDDLE,
            .states = states};
}
// It spans the whole depth from 0 to NORTH, so she can't walk round it. Both strips send the same
// ACTION_AMBUSH, and their states decide which of them counts.
PlanAction _ambush(float x, PlanStates states) {
    return {.middle = {x, NORTH / 2},
            .width = 600,
            .depth = NORTH,
            .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
            .parameter0 = ACTION_AMBUSH,
            .states = states};
}

/// The three that see the gorge show it once more with the board.
void _addViews(RoomPlan& room) {
    // Kept in the order of their numbers, because the loop below looks for view n at index n - 1.
    room.views = {
        {.number = 1, .from = {17800, -2650, 3900}, .at = {9000, -300, 1900}, .zoom = 200},
        {.number = 2, .from = {11000, -2600, 350}, .at = {17100, -500, 2450}, .zoom = 185},
        {.number = 3, .from = {16800, -2600, 3850}, .at = {11700, -350, 1600}, .zoom = 185},
        {.number = 4, .from = {14700, -2650, 350}, .at = {9100, 0, 2300}, .zoom = 185},
        {.number = 5, .from = {1500, -2600, 350}, .at = {7700, -350, 2200}, .zoom = 185},
        {.number = 6, .from = {6600, -1750, 2465}, .at = {3495, -880, 2100}, .zoom = 200},
    };
    for (const u8 number : {3, 4, 5}) {
        // A copy and not a reference, since push_back may move the vector's contents. Views 3, 4
        // and 5 return as 7, 8 and 9.
        PlanView bridged = room.views[number - 1u];
        bridged.number = static_cast<u8>(number + 4);
        bridged.state = 2;
        room.views.push_back(bridged);
    }
    room.views.push_back(
        {.number = VIEW_DOWN, .from = {12300, -1900, 1500}, .at = {9900, 1500, 2300}, .zoom = 200});
    room.views.push_back({.number = VIEW_BOARD,
                          .from = {12700, -1500, 2900},
                          .at = {9700, 100, 1500},
                          .zoom = 200,
                          .state = 2});
    // One map for each state; the empty one changes nothing. In the second, the position is the
    // view asked for and the entry the one shown: 3, 4 and 5 become 7, 8 and 9, and the other way
    // round, so each number still occurs once. That lets the boundaries below keep the numbers of
    // state 1.
    room.viewMaps = {{}, {1, 2, 7, 8, 9, 6, 3, 4, 5, 10, 11}};
    const struct {
        float x;
        u8 west, east;
    } changes[] = {{13600, 3, 2}, {11700, 4, 3}, {8100, 5, 4}, {4300, 6, 5}};
    // Each line runs north, so its left is the west. Neighbouring rows have to agree on the view
    // between them: x = 12000 lies between 11700 and 13600, and both rows give it view 3, which
    // the map turns into 7 once the board is there.
    for (const auto& [x, west, east] : changes) {
        room.boundaries.push_back({.from = {x, 0}, .to = {x, NORTH}, .left = west, .right = east});
    }
}

void _addDoors(RoomPlan& room) {
    // The distance counts from the wall's first corner. This wall starts at NORTH and runs south,
    // so 4200 - 1600 = 2600 along it puts the way out at z = 1600.
    mine::leadOut(room, {.wall = WALL_OF_TUNNEL,
                         .at = NORTH - 1600,
                         .entry = 1,
                         .toArea = area::MineTunnel,
                         .toEntry = 2,
                         .view = 2});
    room.doors.push_back({.wall = WALL_OF_REFUGE,
                          .at = 1731,
                          .entry = 2,
                          .toArea = area::MineRefuge,
                          .toEntry = 1,
                          .view = 6,
                          .leaf = mine::TIMBER,
                          .frame = mine::TIMBER});
    room.doors.push_back({.wall = WALL_OF_CAVERN,
                          .at = 1500,
                          .entry = 3,
                          .toArea = area::MineCavern,
                          .toEntry = 1,
                          .view = 6,
                          .leaf = STEEL,
                          .frame = mine::IRON});
}

/// Rails that end at the gap, a cart, a shrine, and the cable from the refuge to the cavern's door.
void _furnish(RoomPlan& room) {
    constexpr PlanPoint CART = {17000, 3780}, SHRINE = {2750, NORTH - 150};
    constexpr Finish CANDLE = {.pattern = Pattern::GLOW, .color = color(255, 190, 110)};
    mine::layRails(room, {EAST_EDGE + 80, 2700}, {EAST - 100, 2700});
    mine::layRails(room, {WEST_EDGE - 80, 2700}, {100, 2700});
    for (const float edge : {WEST_EDGE - 70, EAST_EDGE + 70}) { // it tells where the ground ends
        addBox(room, {edge, NORTH / 2}, 150, NORTH, 0, 30, OAK);
    }
    addBox(room, CART, 1300, 640, 160, 620, mine::IRON, true);
    // A dark lid on the cart's top, at 160 + 620 = 780, makes it look hollow. It is 120 smaller in
    // both directions, which leaves a rim of 60 all round.
    addBox(room, CART, 1180, 520, 780, 12, mine::HOLE);
    addBox(room, SHRINE, 900, 300, 0, 620, mine::TIMBER, true);
    // The candles differ in height by 90 + aside / 8, from 52.5 at -300 to 125 at 280.
    for (const float aside : {-300.0f, -90.0f, 60.0f, 280.0f}) {
        room.props.push_back(pillar(SHRINE.x + aside, SHRINE.z, 26, 90 + aside / 8,
                                    {.color = color(200, 190, 160)}, {.above = 620, .blocks = false}));
    }
    // The flame belongs to the candle at 60, whose tip is at 620 + 97.5 = 717.5. If that candle
    // moves or grows, this has to follow.
    room.props.push_back(globe(SHRINE.x + 60, SHRINE.z, 20, CANDLE, {.above = 740, .blocks = false}));
    // The cable's two lengths meet in the north-west corner: the first takes x from 1800 to 0,
    // past the refuge's door at 1731, the second z from 4200 down to 1500, where the cavern's door
    // is. Moving a door means changing these too.
    addBox(room, {900, NORTH - 20}, 1800, 40, 2350, 60, mine::HOLE);
    addBox(room, {20, (1500 + NORTH) / 2}, 40, NORTH - 1500, 2350, 60, mine::HOLE);
    for (const float x : {14200.0f, 6300.0f}) {
        addBox(room, {x, 90}, 260, 200, 0, 3300, mine::TIMBER);
        addBox(room, {x, NORTH - 90}, 260, 200, 0, 3300, mine::TIMBER);
        // The beam begins at 3100 and the posts end at 3300, so they reach into each other and
        // leave no slit.
        addBox(room, {x, NORTH / 2}, 240, NORTH, 3100, 220, mine::TIMBER);
    }
}

void _addLamps(RoomPlan& room) {
    mine::hangLantern(room, {980, 3720}, 2030);
    mine::hangLantern(room, {2950, 260}, 2150);
    // One on each side of the gap, at z 930 and 2080, and so clear of the board, which takes 1150
    // to 1950. The lanterns below repeat these coordinates, at heights above the posts' 330.
    for (const PlanPoint at : {PlanPoint{8960, 930}, {10970, 2080}}) { // on posts
        room.props.push_back(pillar(at.x, at.z, 35, 330, mine::TIMBER, {.blocks = false}));
    }
    mine::hangLantern(room, {8960, 930}, 420, 3800);
    mine::hangLantern(room, {10970, 2080}, 460, 3800);
    mine::hangLantern(room, {15170, 450}, 1970);
    mine::hangLantern(room, {17960, 3650}, 1670);
}

RoomPlan _gorge() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::MineGorge};
    room.outline = {{0, 0}, {0, NORTH}, {EAST, NORTH}, {EAST, 0}};
    room.floorSurface = SURFACE_GROUND;
    mine::digTunnel(room);
    // Set after digTunnel, so that these values stand whatever it has written: a sky takes the
    // place of a ceiling.
    room.height = 0;
    room.sky = Sky::DESERT_DUSK;
    room.ambient = {0.085f, 0.09f, 0.125f};
    _addDoors(room);
    _furnish(room);
    _addLamps(room);
    // The gap is there in both states. The board is a second bank at floor height, present in
    // BRIDGED alone; at 8900 to 11000 it is 200 longer than the gap at either end and so rests on
    // both edges.
    room.banks = {
        {{WEST_EDGE, 0}, {EAST_EDGE, NORTH}, DEEP, DEEP, DARK_ROCK, SURFACE_GROUND},
        {.from = {WEST_EDGE - 200, BOARD_SOUTH},
         .to = {EAST_EDGE + 200, BOARD_NORTH},
         .west = 0,
         .east = 0,
         .finish = OAK,
         .surface = SURFACE_BOARD,
         .thick = 260,
         .states = BRIDGED},
    };
    _addViews(room);
    // Coming from the tunnel she meets the ambush at x 11200 to 11800 before the strip at the
    // edge; with the board, the other one waits at 8100 to 8700, past the board's west end. The
    // spot for the key item, x 10900 to 13300, overlaps the edge's strip, which wins by its place
    // in the list. That strip has a fixed facing, because its middle can lie along the edge from
    // her and not across the gap.
    room.actions = {
        // All along the edge. The first place that she touches counts, so it comes before the others.
        {.middle = {(EAST_EDGE + AMBUSH_WEST) / 2, NORTH / 2},
         .width = AMBUSH_WEST - EAST_EDGE,
         .depth = NORTH,
         .control = DIRECTION_ACTION_CAPTION,
         .parameter0 = CAPTION_GORGE,
         .parameter1 = CAP_EVENT_ACTION_CAPTURE,
         .facing = 3072,
         .states = OPEN},
        _look({17100, 3400}, CAPTION_CART, OPEN),
        _look({2750, 3700}, CAPTION_SHRINE),
        _ambush(EAST_EDGE + 700, OPEN),
        _ambush(WEST_EDGE - 700, BRIDGED),
        {.middle = {EAST_EDGE + 1300, (BOARD_SOUTH + BOARD_NORTH) / 2},
         .width = 2400,
         .depth = 2400,
         .control = DIRECTION_ACTION_ROOM,
         .parameter0 = KEY_ITEM_SPOT,
         .parameter1 = KEY_ITEM_SPOT,
         .states = OPEN},
    };
    // Comes before the captions are stored, since the ones below are assigned by index and need
    // their slots to exist.
    room.captions.resize(CAPTIONS);
    // The head has only bytes for the flag's number, so it goes in as two halves: 0x0123 would
    // become 0x23 and 0x01. Once the first look is counted in that flag, the head leads on to
    // CAPTION_GORGE_AGAIN.
    room.captions[CAPTION_GORGE] = {
        .head = {.kind = CAP_COMMAND_COUNTED,
                 .flags = CAP_COMMAND_COUNTS_IN_FLAG | CAP_COMMAND_GOES_ON,
                 .flagLow = static_cast<u8>(GAME_FLAG_MINE_GORGE_LOOKED_ACROSS & 0xFF),
                 .flagHigh = static_cast<u8>(GAME_FLAG_MINE_GORGE_LOOKED_ACROSS >> 8),
                 .nextCommand = CAPTION_GORGE_AGAIN},
        .texts = {kesraSays("Four steps too wide to jump. A long\nboard would do.")}};
    // THING_BOARD chooses between the two texts: the one without a key speaks of a board in her
    // bag, the one with key 1 of a board still to be found.
    room.captions[CAPTION_GORGE_AGAIN] = {
        .head = {.kind = CAP_COMMAND_BY_OBJECTS, .firstObject = THING_BOARD, .objectCount = 1},
        .texts = {kesraSays("The board is long enough. Out of the bag\nwith it."),
                  kesraSays("A long board, from here to over there.", {.key = 1})}};
    // The first number of a silence is a cue, in one series with the .cue = 4 of the spoken line;
    // the second is its length. The cues have to stay in rising order.
    say(room, CAPTION_BOARD,
        {silence(1, 10), silence(2, 90, VIEW_BOARD), silence(3, 30),
         kesraSays("It bends, but it holds.", {.cue = 4})});
    say(room, CAPTION_NO_POWER, {kesraSays("No power. The cable comes from the refuge.")});
    say(room, CAPTION_AMBUSH,
        {kesraSays("Something moves down there.", {.cue = 1}), silence(2, 30), silence(3, 40)});
    say(room, CAPTION_SHRINE, {kesraSays("Candle stumps, and a name scratched\ninto the rock.")});
    say(room, CAPTION_CART, {kesraSays("The rails end here. The carts don't\nseem to have known.")});
    say(room, CAPTION_POWER_LOST, {kesraSays("This door is dead, too. Back to the circuit.")});
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_BUCKSHOT, INVENTORY_ITEM_COLA, INVENTORY_ITEM_RECOVERY_2},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1}};
    return room;
}
const RoomContent _gGorge(_gorge);

/// She starts back from the edge.
RecordArrays _startsBack() {
    PersonPose leans = {.waist = {8, 0, 0}, .chest = {10, 0, 0}, .head = {22, 0, 0}};
    PersonPose starts = {.hips = {0, 30, -90}, .waist = {-8, 0, 0}, .chest = {-10, 0, 0}, .head = {-4, 0, 0}};
    starts.right = {.forward = 56, .out = 22, .bend = 60};
    starts.left = {.forward = 48, .out = 26, .bend = 64};
    // The numbers don't rise, so each is the length of its own step and not a time since the
    // start. Giving a pose twice holds it: she leans for 12, changes over in 6 and stays back for
    // 20.
    return personClip({{0, leans}, {12, leans}, {6, starts}, {20, starts}}, CLIP_HOLDS);
}
const ClipContent _gClip("mine_gorge_animation_00C98", _startsBack);

/// Before the bats, and with the board.
std::vector<SavedGame> _makeGames() {
    const SavedFlags first = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER},
                              {GAME_FLAG_STORY_DIALOGUE_INDEX, 15},
                              GAME_FLAG_MINE_TUNNEL_EVENT_SEEN};
    SavedGame bats = savedFight("mine", "the gorge", placeIn(STAGE_SHELTER, area::MineGorge, {.view = 2}),
                                INVENTORY_ITEM_SP12);
    bats.flags = first;
    // The copy keeps the weapon and items of the fight and adds the board to them. With
    // GAME_FLAG_MINE_GORGE_LOOKED_ACROSS set, the edge goes straight to CAPTION_GORGE_AGAIN.
    SavedGame board = bats;
    board.name = "the gorge: the board";
    board.items.push_back(INVENTORY_COLLECTION_ID_OAK_BOARD);
    board.flags = flagsAfter(first, {GAME_FLAG_MINE_GORGE_CUTSCENE_SEEN, GAME_FLAG_MINE_GORGE_LOOKED_ACROSS,
                                     GAME_FLAG_MINE_FORKED_TUNNEL_SWITCH_USED});
    return {bats, board};
}
const SavedGameContent _gGames(_makeGames);

/// Steps; the refuge's door; the cavern's, which slides, and which only clicks without power; wings; the
/// board, and how it bends.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The number in front identifies a sound, so a row can change its tones but not its number.
    // The note above departs from their order in one place: the clicks without power are 8, after
    // the wings at 7.
    return roomSounds(STAGE_SHELTER, area::MineGorge,
                      {{1, repeated(3, 260, thud(80, 80))},
                       {2, repeated(3, 240, thud(85, 80))},
                       {3, growl(210, 320) + later(230, clack(420))},
                       {4, thud(110, 220) + later(110, clack(340))},
                       {5, steelDoorOpens()},
                       {6, steelDoorCloses()},
                       {7, flutter(900, 14, 70) + later(200, scream(2600, 3400, 300))},
                       {8, repeated(2, 130, clack(520))},
                       {9, thud(70, 500) + later(260, clack(240))},
                       {10, growl(260, 520)}});
});

} // namespace
