// The tower's two elevator halls: long rooms high above the city, with panes on three sides. In the western
// one she comes up; in the eastern one a soldier waits.
#include "discmake/content/content.h"
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_script.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_publish.h"
#include "main/memory/objectives.h"
#include "main/models/angles.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/west_elevator_hall/west_elevator_hall.h"

#include <algorithm>
#include <array>
#include <span>

namespace {

// Builds two rooms from one common hall: outline, finishes, lamps and pillars are shared, and each
// namespace adds its own panes, doors, views, captions and scripts. The western hall replaces the
// outline to make room for an open lift, and brings the door leaves, a lamp picture and its lit
// palette. The eastern one has a shut lift and a soldier whose captions, key, placement and
// obstacle all go by one position. Parts are fixed to walls by number and by distance along the
// wall, so the order of the outline's points governs where they end up. The objects at the end of
// each namespace hand the builders over as functions.
constexpr float SOUTH = -1655, NORTH = 2475, HEIGHT = 4200;
constexpr float PANE = 55; // so far it stands out from its wall

constexpr Finish PANELS = {.pattern = Pattern::PANELS,
                           .color = color(150, 138, 116),
                           .other = color(96, 84, 66),
                           .size = 1100,
                           .gloss = 0.1f};
/// So dark that one sees who is mirrored in it
constexpr Finish POLISHED = {.pattern = Pattern::CHEQUER,
                             .color = color(58, 54, 50),
                             .other = color(28, 28, 32),
                             .size = 900,
                             .gloss = 0.35f};
constexpr Finish STEEL = {.color = color(118, 124, 132), .gloss = 0.35f};
constexpr Finish CAR = {.color = color(96, 92, 84), .gloss = 0.2f};

const EvsCommand SHE_IS_FREE = scriptLetGo(), CLEAN_UP = scriptCleanUp();

/// Between the two walls at its ends.
RoomPlan _hall(u8 area, float west, float east) {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area};
    // Wall n runs from point n to the next one: 0 is the west, 1 the north, 2 the east and 3 the
    // south, which runs from east to west. Panes and doors count on this order.
    room.outline = {{west, SOUTH}, {west, NORTH}, {east, NORTH}, {east, SOUTH}};
    room.height = HEIGHT;
    room.floor = POLISHED;
    room.walls = PANELS;
    room.ceiling = CREAM;
    room.wainscot = 150;
    room.wainscotFinish = GREEN_MARBLE;
    room.ambient = {0.06f, 0.065f, 0.09f};
    for (const float x : {-3900.0f, -1000.0f, 1900.0f, 4500.0f}) {
        room.lamps.push_back(
            {.x = x, .z = 500, .above = 3900, .power = 1.3f, .inner = 1200, .outer = 5600, .radius = 150});
    }
    for (const float x : {-2600.0f, 3100.0f}) {
        room.props.push_back(pillar(x, SOUTH + 330, 210, 520, GREEN_MARBLE));
        room.props.push_back(globe(x, SOUTH + 330, 330, FOLIAGE, {.above = 820}));
    }
    return room;
}

// at is the distance from the wall's first point to the middle of the pane. On an end wall of 4130
// a pane of 3700 at 2065 leaves 215 free on either side.
void _addPane(RoomPlan& room, u32 wall, float at, float width) {
    room.panels.push_back(
        {.wall = wall, .at = at, .above = 120, .width = width, .height = 3000, .finish = NIGHT_PANE});
}

/// On the northern wall.
void _addLiftPart(RoomPlan& room, float x, float width, float above, float height, float out, Finish finish) {
    // The middle lies out before the wall and the depth is twice that, so the part touches the
    // wall at its back and stands 2 * out into the hall. It doesn't stop anyone who walks there.
    room.props.push_back(
        block(x, NORTH - out, width, 2 * out, height, finish, {.above = above, .blocks = false}));
}
void _addLiftFrame(RoomPlan& room, float x) {
    // The posts reach from 730 to 820 on either side of x, flush with the ends of the lintel,
    // which is 1640 wide. That leaves the 720 of a leaf free between them.
    _addLiftPart(room, x, 1640, 2300, 110, 35, BRASS);
    _addLiftPart(room, x - 775, 90, 0, 2300, 35, BRASS);
    _addLiftPart(room, x + 775, 90, 0, 2300, 35, BRASS);
}
/// Doors of a lift that stays shut.
void _addShutLift(RoomPlan& room, float x) {
    // Each leaf reaches from 4 to 716 beside the middle, which leaves a gap of 8 between the two.
    // They stand out 40 and the frame 70, so the frame lies before them; their tops at 2300 meet
    // the lintel.
    _addLiftPart(room, x - 360, 712, 20, 2280, 20, STEEL);
    _addLiftPart(room, x + 360, 712, 20, 2280, 20, STEEL);
    _addLiftFrame(room, x);
}

// --- The western one

namespace west {

// The walls are moved outwards by the depth of a pane, so the faces of the panes lie at -5400 and
// 5700.
constexpr float WEST = -5400 - PANE, EAST = 5700 + PANE;
constexpr float LIFT_X = -1000, LIFT_HALF = 720, LIFT_END = 4000, DOOR_HEIGHT = 2300;
constexpr s32 STANDS = 1;
enum View : u8 { VIEW_WEST = 2, VIEW_PANES = 3, VIEW_EAST = 4, VIEW_LIFT = 5 };
constexpr PlanPoint IN_CAR = {LIFT_X, 3300}, BEFORE_LIFT = {LIFT_X, 1100};

/// A car stands open behind the doors, which the room's code has. Nobody walks into it.
void _addLift(RoomPlan& room) {
    // Four more points cut a bay from x -1720 to -280 into the northern wall, as deep as z 4000.
    // That renumbers the walls: 5 is now the north wall east of the lift, 6 the east and 7 the
    // south. Doors and panes in _plan use these numbers.
    room.outline = {{WEST, SOUTH},
                    {WEST, NORTH},
                    {LIFT_X - LIFT_HALF, NORTH},
                    {LIFT_X - LIFT_HALF, LIFT_END},
                    {LIFT_X + LIFT_HALF, LIFT_END},
                    {LIFT_X + LIFT_HALF, NORTH},
                    {EAST, NORTH},
                    {EAST, SOUTH}};
    const float middle = (NORTH + LIFT_END) / 2, depth = LIFT_END - NORTH;
    // Not drawn, but solid up to the height of the doors: this is what keeps the player out of the
    // open car.
    room.props.push_back(block(LIFT_X, middle, 2 * LIFT_HALF, depth, DOOR_HEIGHT, CAR, {.isSeen = false}));
    // The bay is open to the ceiling in the outline, so this fills it from 2300 up to 4200. Its
    // front lies 60 behind the face of the wall.
    room.props.push_back(block(LIFT_X, middle + 60, 2 * LIFT_HALF, depth, HEIGHT - DOOR_HEIGHT, PANELS,
                               {.above = DOOR_HEIGHT, .blocks = false}));
    room.props.push_back(
        block(LIFT_X, LIFT_END - 40, 2 * LIFT_HALF - 200, 40, 60, BRASS, {.above = 950, .blocks = false}));
    _addLiftFrame(room, LIFT_X);
    for (const float x : {-2088.0f, 159.0f}) { // the doors slide behind the wall
        // Neither seen nor solid, these count as cover in VIEW_LIFT alone. They reach 110 higher
        // than the doorway, so no strip of a leaf shows above them.
        room.props.push_back(block(x, NORTH - 190, 880, 420, DOOR_HEIGHT + 110, {},
                                   {.blocks = false, .isSeen = false, .coverIn = VIEW_LIFT}));
    }
    // Hangs at 2150, below the block that closes the bay at 2300, and so lights the car.
    room.lamps.push_back(
        {.x = LIFT_X, .z = middle, .above = 2150, .power = 1.0f, .inner = 500, .outer = 2300, .radius = 60});
    // The arrival script and its skip script end at this same place, heading and view. Change them
    // together.
    room.entries = {{.number = 1, .at = BEFORE_LIFT, .yaw = FACING_SOUTH, .view = VIEW_WEST}};
}

void _addArrival(RoomPlan& room) {
    using namespace west_elevator_hall;
    // The script only sends the room a message to move the doors, so it has to wait this long
    // itself after opening and after closing.
    constexpr s32 DOOR_FRAMES = 36;
    const std::string hall = "room/meridane_west_elevator_hall/_gMeridaneWestElevatorHall";
    const EvsCommand open = scriptTell(GAME_TASK_SLOT_ROOM, MESSAGE_OPEN_DOORS),
                     close = scriptTell(GAME_TASK_SLOT_ROOM, MESSAGE_CLOSE_DOORS);
    // She is put into the car before the doors open, and they are told to close only after the
    // wait for her walk; otherwise they would shut while she is still between them. The last row
    // sets her exactly on the spot where the walk ends.
    tellScript(room, hall + "ArrivalScript",
               {scriptView(VIEW_LIFT),
                scriptWait(2),
                kesraPlays(STANDS, 0),
                leftOut(),
                kesraStandsAt(IN_CAR, FACING_SOUTH),
                scriptWait(40),
                scriptTell(GAME_TASK_SLOT_ROOM_EFFECT, MESSAGE_LIGHT_BAY),
                open,
                scriptWait(DOOR_FRAMES),
                kesraWalksTo(BEFORE_LIFT),
                leftOut(),
                scriptWaitFor(GAME_TASK_SLOT_PLAYER),
                close,
                scriptWait(DOOR_FRAMES),
                scriptView(VIEW_PANES),
                scriptWait(90),
                scriptView(VIEW_WEST),
                SHE_IS_FREE,
                kesraStandsAt(BEFORE_LIFT, FACING_SOUTH),
                scriptEnd()});
    // The scene may be cut with the doors open, so they are told to close here as well.
    tellScript(room, hall + "ArrivalSkipScript",
               {CLEAN_UP, close, kesraStandsAt(BEFORE_LIFT, FACING_SOUTH), kesraPlays(STANDS, 0),
                scriptView(VIEW_WEST), SHE_IS_FREE, scriptEnd()});
}

RoomPlan _plan() {
    RoomPlan room = _hall(17, WEST, EAST);
    // This has to set the new outline before the room is used, since the wall numbers below are
    // those of its eight walls.
    _addLift(room);
    _addPane(room, 0, NORTH - SOUTH - 2065, 3700);
    // The southern wall runs from east to west, so the distance is counted back from EAST: x =
    // 4400 becomes 5755 - 4400 = 1355.
    for (const float x : {-3900.0f, -1000.0f, 1700.0f, 4400.0f}) {
        _addPane(room, 7, EAST - x, 2300);
    }
    _addPane(room, 6, 2065, 1400);
    // Wall 5 begins at the lift's eastern edge, x = -280. The distance is 3900 + 1000 - 720 =
    // 4180, which puts the middle of the door at x = 3900.
    room.doors = {{.wall = 5,
                   .at = 3900 - LIFT_X - LIFT_HALF,
                   .entry = 2,
                   .toArea = area::MeridaneSquare,
                   .toEntry = 4,
                   .view = VIEW_EAST,
                   .width = 1300}};
    // Three of these cameras stand south of the hall and below its floor, since y grows downwards,
    // and look in from there. VIEW_LIFT stands inside, just before the southern wall.
    room.views = {
        {.number = VIEW_WEST, .from = {3500, -3300, 410}, .at = {-5400, -500, 410}, .zoom = 225},
        {.number = VIEW_PANES, .from = {0, -3900, 2330}, .at = {0, -650, -800}, .zoom = 160},
        {.number = VIEW_EAST, .from = {-3500, -3300, 410}, .at = {5700, -500, 410}, .zoom = 225},
        {.number = VIEW_LIFT, .from = {-300, -1500, -1450}, .at = {-1000, -1150, 2400}, .zoom = 230},
    };
    // The line runs north through x = 0, so its left is the western half. The entry at x = -1000
    // lies there, which is why it names VIEW_WEST.
    room.boundaries = {
        {.from = {0, SOUTH}, .to = {0, NORTH}, .left = VIEW_WEST, .right = VIEW_EAST},
    };
    constexpr u8 CAPTION_LIFT = 1;
    say(room, CAPTION_LIFT, "Down again? Not before I know what\nhappened here.");
    // The area is 900 deep and its middle is 450 before the wall, so it reaches right up to the
    // doors.
    addLook(room, {LIFT_X, NORTH - 450}, 1500, 900, CAPTION_LIFT, FACING_NORTH);
    _addArrival(room);
    const std::string hall = "room/meridane_west_elevator_hall/_gMeridaneWestElevatorHall";
    room.tables[hall + "FirstBeaconPosition"] = discRecords<SVECTOR>({{-6144, -2350, 900, 0}});
    // Over the middle of the lift, 260 above the doorway and 75 before the wall.
    room.tables[hall + "BayLightPosition"] = discRecords<SVECTOR>({{-1000, -2560, 2400, 0}});
    room.hints = {{OBJECTIVE_MERIDANE_TOWER_ENTERED,
                   "Look for the soldiers who went in first: on\nthe patio, and in the east hall."}};
    return room;
}
const RoomContent _gHall(_plan);

// The lift's doors: two leaves, from the middle of the doorway outwards. What lies behind a panel is as large
// as it, and far enough behind, or it would be sorted before it.

template <s32 SIDE> Figure _leaf() {
    constexpr u32 METAL = color(126, 132, 140), EDGE = color(70, 74, 80);
    const float middle = SIDE * LIFT_HALF / 2;
    // Each box has a middle and half its size. The two backs reach from the floor to 880 and from
    // there to 2280, and from the middle of the doorway to 720 aside. Each metal panel lies 40
    // before its own back and within its outline, so a back has to be split wherever the panels
    // are.
    return {{0,
             {},
             joined({box({SIDE * 12.0f, -1140, -18}, {8, 1120, 6}, EDGE),
                     box({middle, -1500, -40}, {250, 560, 5}, METAL),
                     box({middle, -500, -40}, {250, 340, 5}, METAL),
                     box({middle, -1580, 0}, {LIFT_HALF / 2, 700, 14}, EDGE),
                     box({middle, -440, 0}, {LIFT_HALF / 2, 440, 14}, EDGE)})}};
}
const FigureContent _gLeaves[] = {{"_gMeridaneWestElevatorHallDoorLeafLeftModel", _leaf<-1>},
                                  {"_gMeridaneWestElevatorHallDoorLeafRightModel", _leaf<1>}};

constexpr u16 COLORS = 256;

/// The lamp over it: a picture of 8 bits. Its palette comes with the room's tables.
void _addLight(DiscBuilder& discs) {
    constexpr DiscPlace HALL_FILE = {.archive = 1, .folder = 1701, .file = 0};
    constexpr s32 SIDE = 104, WIDTH = 64, HEIGHT = 128, PER_WORD = 2;
    // The picture is 64 words wide, and a word holds two texels, so there is room for 128 across.
    // What lies beyond the 104 used keeps index 0.
    std::vector<u16> page(WIDTH * HEIGHT);
    for (s32 y = 0; y != SIDE; y++) {
        for (s32 x = 0; x != SIDE; x++) {
            // Takes the middle of a texel to between -1 and 1: 0 gives about -0.99 and 103 about
            // 0.99, so the glow is even on both sides.
            const auto place = [](s32 texel) { return (static_cast<float>(texel) + 0.5f) * 2 / SIDE - 1; };
            const float light = 255 * artGlow({place(x), place(y), 0, 0});
            // Must stay within 8 bits, or it would spill into the neighbouring texel of the same
            // word.
            const s32 level = static_cast<s32>(std::clamp(light, 0.0f, 255.0f));
            // Even texels go into the low byte and odd ones into the high byte: x = 5, y = 1 lands
            // in word 66, shifted by 8. The bits are joined with an or because the other half may
            // already be filled.
            page[static_cast<size_t>(y * WIDTH + x / PER_WORD)] |=
                static_cast<u16>(level << x % PER_WORD * 8);
        }
    }
    discs.addChunk(HALL_FILE, imageChunk(704, 0, WIDTH, HEIGHT, page));
    constexpr std::array<u16, COLORS> DARK = {}; // until a script lights it
    discs.addChunk(HALL_FILE, paletteChunk(0, 270, COLORS, 1, DARK));
}
const DiscContent _gLight(_addLight);

std::vector<u8> _palette() {
    std::array<u16, COLORS> colors = {};
    // The index is the brightness that _addLight wrote. Entry 0 stays 0, which the PlayStation
    // doesn't draw, so the empty rim of the picture stays clear.
    for (u32 i = 1; i != colors.size(); i++) {
        const u32 level = i / 8;
        // The arithmetic goes before the shifts, and the shifts before the ors. Blue gets 5/8 of
        // the level and green 7/8, which makes the light warm: the last entry has red 31, green 27
        // and blue 19. Entries 1 to 7 have level 0 and keep just the TRANSLUCENT bit.
        colors[i] = static_cast<u16>(TRANSLUCENT | level * 5 / 8 << 10 | level * 7 / 8 << 5 | level);
    }
    return bytesOf(std::span<const u16>(colors));
}
const ArrayContent _gPalette("rooms/meridane/west_elevator_hall/bay_lit_palette", _palette);

} // namespace west

// --- The eastern one

namespace east {

constexpr float WEST = -5700 - PANE, EAST = 5900 + PANE, SHUT_LIFT_X = 1900;
// East and west have changed numbers against the other hall: here VIEW_EAST is 2 and VIEW_WEST is
// 4.
enum View : u8 { VIEW_EAST = 2, VIEW_PANES = 3, VIEW_WEST = 4, VIEW_SOLDIER = 5, VIEW_AIMS = 6 };
enum Caption : u8 {
    CAPTION_OPENING = 1,
    CAPTION_SOLDIER,
    CAPTION_URGES,
    CAPTION_LIFT,
    CAPTION_KEY = 16,
    CAPTIONS
};

constexpr s32 SOLDIER = 0; // his placement
// STOPS_AT is where her walk ends in the opening, and TALKS_AT is where she stands from the next
// view on. The soldier is 1200 east of the latter, so she faces east and he west.
constexpr PlanPoint SOLDIER_AT = {1500, -500}, DOOR = {-4000, NORTH}, STOPS_AT = {-300, -400},
                    TALKS_AT = {300, -450};
constexpr s32 STANDS = 1;
enum SoldierClip : s32 { TAKES_AIM = 1, TALKS, WARNS, RESTS, URGES };

/// Out of the clips that she has here alone.
ToldCommand _herOwnClip() {
    return bringing(scriptTellPlayer(ANIMATION_MESSAGE_INSTALL_AND_PLAY), scriptRequest(1, 0, false));
}

void _addScenes(RoomPlan& room) {
    const std::string hall = "room/meridane_east_elevator_hall/_gMeridaneEastElevatorHall";
    // She is moved 600 on, from STOPS_AT to TALKS_AT, right after the view changes, so the cut
    // hides the jump. Before she is let go, he is at rest and she stands in her usual clip, in the
    // view of the half she is in.
    tellScript(room, hall + "OpeningScript",
               {scriptCaptions(CAPTION_OPENING),
                scriptView(VIEW_AIMS),
                leftOut(),
                leftOut(),
                actorPlays(SOLDIER, TAKES_AIM),
                kesraWalksTo(STOPS_AT),
                scriptWaitFor(GAME_TASK_SLOT_PLAYER),
                kesraPlays(STANDS),
                scriptPause(),
                scriptPause(),
                scriptView(VIEW_SOLDIER),
                kesraStandsAt(TALKS_AT, FACING_EAST),
                _herOwnClip(),
                scriptPause(),
                scriptPause(),
                leftOut(),
                _herOwnClip(),
                actorPlays(SOLDIER, TALKS),
                scriptPause(),
                scriptPause(),
                scriptPause(),
                scriptView(VIEW_PANES),
                _herOwnClip(),
                actorPlays(SOLDIER, WARNS),
                scriptPause(),
                actorPlays(SOLDIER, RESTS),
                kesraPlays(STANDS),
                kesraStandsAt(TALKS_AT, FACING_EAST),
                scriptView(VIEW_EAST),
                SHE_IS_FREE,
                scriptEnd()});
    // Brings both to the clips, the place and the view with which the whole scene ends.
    tellScript(room, hall + "OpeningSkipScript",
               {CLEAN_UP, kesraStandsAt(TALKS_AT, FACING_EAST), kesraPlays(STANDS),
                actorPlays(SOLDIER, RESTS), scriptView(VIEW_EAST), SHE_IS_FREE, calls(), scriptEnd()});
    tellScript(room, hall + "UrgeHurryScript",
               {scriptCaptions(CAPTION_URGES), kesraPlays(STANDS), actorPlays(SOLDIER, URGES), scriptPause(),
                scriptPause(), actorPlays(SOLDIER, RESTS), SHE_IS_FREE, scriptEnd()});
}

/// The key is his to give: there is no place where it lies.
void _addKey(RoomPlan& room, u8 number) {
    constexpr u16 CAFETERIA_KEY = 0x101;
    // The key is given the soldier's own coordinates. Its flagIndex is the number that his
    // captions carry as their action, so text and object mean the same thing.
    room.tables["room/meridane_stage/_gMeridaneStageEastElevatorHallObjectPlaces"] =
        discRecords<AreaObjectPlace>({{.flagIndex = number,
                                       .kind = CAFETERIA_KEY,
                                       .state = AREA_OBJECT_PRESENT | AREA_OBJECT_PLACE_PROMPT,
                                       .x = static_cast<s16>(SOLDIER_AT.x),
                                       .z = static_cast<s16>(SOLDIER_AT.z)}});
}

void _addCaptions(RoomPlan& room) {
    constexpr u8 KEY = 10; // among the stage's things
    const auto kesra = [](std::string_view text, u8 cue) {
        return CaptionText{.text = text, .speaker = CAPTION_KESRA, .cue = cue};
    };
    // Without a thing the line is just spoken. KEY is passed where he offers the key, in the
    // opening and again in CAPTION_KEY.
    const auto soldier = [](std::string_view text, u8 cue, u8 thing = 0) {
        return CaptionText{.text = text, .cue = cue, .actionId = thing};
    };
    const auto over = [](u8 cue) { return CaptionText{.text = "", .cue = cue}; };
    // Has to come before the lines are set by index, since indexing doesn't make new entries.
    // There are 17, and CAPTION_SOLDIER stays without text: the action that names it passes
    // TO_ROOM.
    room.captions.resize(CAPTIONS);
    room.captions[CAPTION_OPENING].texts = {
        soldier("Stop! Not one step!", 1),
        kesra("Easy. I'm from headquarters.", 2),
        soldier("You don't grin. That's good.", 3),
        kesra("Where are the people?", 4),
        soldier("In the cafeteria. They have locked\nthemselves in.", 5),
        soldier("Here, take the key.", 6, KEY),
        soldier("And watch your back.", 7),
        over(8),
    };
    room.captions[CAPTION_URGES].texts = {soldier("What are you waiting for? They need you\ndown there!", 1),
                                          over(2)};
    room.captions[CAPTION_KEY].texts = {soldier("Take the key, and watch your back.", 0, KEY)};
    say(room, CAPTION_LIFT, "The lift doesn't come. Somebody is holding it\non another floor.");
    _addKey(room, KEY);
}

void _addActions(RoomPlan& room) {
    // The first area is a strip from x -2150 to -1250 over the whole depth of the hall, and it
    // needs no button, so nobody gets from the door to the soldier without crossing it. The second
    // is a square that reaches 850 from the soldier on each side, well beyond the block of 420
    // that he stands in, so she can get into it.
    room.actions = {{.middle = {-1700, (SOUTH + NORTH) / 2},
                     .width = 900,
                     .depth = NORTH - SOUTH,
                     .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                     .parameter0 = 0},
                    {.middle = SOLDIER_AT,
                     .width = 1700,
                     .depth = 1700,
                     .control = DIRECTION_ACTION_CAPTION,
                     .parameter0 = CAPTION_SOLDIER,
                     .parameter1 = TO_ROOM,
                     .facing = FACING_THE_MIDDLE}};
    addLook(room, {SHUT_LIFT_X, NORTH - 450}, 1500, 900, CAPTION_LIFT, FACING_NORTH);
}

/// Signals hang on posts before the eastern pane.
void _addSignals(RoomPlan& room) {
    constexpr float X = 5700;
    for (const float z : {85.0f, -437.0f, -1577.0f}) {
        // The posts don't block, so she can walk through the row of them.
        room.props.push_back(block(X, z, 90, 70, 2790, STEEL, {.blocks = false}));
    }
    // The z of 85 is that of the first post above; move the two together.
    room.tables["room/meridane_east_elevator_hall/_gMeridaneEastElevatorHallFirstBeaconOffset"] =
        discRecords<SVECTOR>({{5632, -1120, 85, 0}});
}

RoomPlan _plan() {
    RoomPlan room = _hall(2, WEST, EAST);
    _addPane(room, 0, NORTH - SOUTH - 2065, 3700);
    for (const float x : {-3900.0f, -1000.0f, 1700.0f, 4400.0f}) {
        _addPane(room, 3, EAST - x, 2300);
    }
    _addPane(room, 2, 2065, 3700);
    _addShutLift(room, SHUT_LIFT_X);
    _addSignals(room);
    // This hall keeps the plain outline, so the door is on wall 1, which begins at WEST: -4000 +
    // 5755 = 1755 along it.
    room.doors = {{.wall = 1,
                   .at = DOOR.x - WEST,
                   .entry = 1,
                   .toArea = area::MeridaneSquare,
                   .toEntry = 2,
                   .view = VIEW_WEST,
                   .width = 1300}};
    // He stands where she can't pass him by.
    room.props.push_back(block(SOLDIER_AT.x, SOLDIER_AT.z, 420, 420, 1700, STEEL, {.isSeen = false}));
    room.views = {
        {.number = VIEW_EAST, .from = {-3500, -3300, 410}, .at = {5900, -500, 410}, .zoom = 225},
        {.number = VIEW_PANES, .from = {200, -3900, 2330}, .at = {200, -650, -800}, .zoom = 160},
        {.number = VIEW_WEST, .from = {3100, -3300, 410}, .at = {-5700, -500, 410}, .zoom = 225},
        {.number = VIEW_SOLDIER, .from = {900, -1450, 2100}, .at = {900, -980, -475}, .zoom = 275},
        {.number = VIEW_AIMS, .from = {500, -1500, 2250}, .at = {600, -950, -450}, .zoom = 200},
    };
    room.boundaries = {
        {.from = {0, SOUTH}, .to = {0, NORTH}, .left = VIEW_WEST, .right = VIEW_EAST},
    };
    _addActions(room);
    _addCaptions(room);
    _addScenes(room);
    // The placements and the resources have to name the same entry, or he would be placed without
    // what he is made of.
    constexpr u8 SWAT = 1;
    // He comes first in the list, which makes him placement 0, the SOLDIER of the scripts. Both
    // this list and the resources close with AREA_ENTRY_END, so new entries go before it.
    room.tables["room/meridane_stage/gMeridaneStageEastElevatorHallVariant1Placements"] =
        discRecords<AreaPlacement>({{.entryId = SWAT,
                                     .x = static_cast<s16>(SOLDIER_AT.x),
                                     .z = static_cast<s16>(SOLDIER_AT.z),
                                     .yaw = FACING_WEST},
                                    {.entryId = AREA_ENTRY_END}});
    room.tables["room/meridane_east_elevator_hall/_gMeridaneEastElevatorHallAreaResources"] =
        discRecords<AreaResource>({{.entryId = SWAT}, {.entryId = AREA_ENTRY_END}});
    room.hints = {{OBJECTIVE_MERIDANE_CAFETERIA_KEY_RECEIVED, "The cafeteria's door is on the patio."}};
    return room;
}
const RoomContent _gHall(_plan);

} // namespace east

} // namespace
