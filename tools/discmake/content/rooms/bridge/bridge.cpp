// The bridge: a deck that lies on the river's ground until a keypad lifts it. In the north steps lead into
// the water and out of it, to the keypad's ledge; in the west is the last door.
#include "stages/meridane/rooms/bridge/bridge.h"
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/rooms/bridge/bridge_plan.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/room_mesh.h"
#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/room_rides.h"
#include "discmake/content/rooms/kit/room_script.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/room_cameras.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "main/models/angles.h"
#include "stages/meridane/meridane_areas.h"

#include <iterator>

using namespace bridge_plan;

namespace {

// Builds the plan of the bridge room, from its ground to its scripts and captions, and hands it
// over through _gBridge. _bridge fills one RoomPlan and passes it to the helpers in turn, and some
// need what earlier ones have put there: the glows ask in which views the lamps are seen, so
// lights and views come before them. The plan has two states: in state 1 the deck is a flat prop
// on the riverbed, in state 2 it is a row of banks to walk on. The deck's shape comes from
// bridge_plan::deck(), which the rising movie uses too, so both agree on where it ends up.
constexpr PlanStates SUNK = inStates(1), RAISED = inStates(2);
// Start of the names of the tables that this room fills. As a string made at run time it has to
// stay above _gBridge, since objects of one file are constructed from the top down.
const std::string BRIDGE = "room/meridane_bridge/_gMeridaneBridge";

// The numbers return in the names in _bridge: surface 2 has Surface2Properties and
// Surface2FootstepSounds, surface 4 its own pair. Change a number here and those names must
// follow.
constexpr s16 IN_WATER = 2, ON_METAL = 4;

constexpr float FAR_EAST = -1700, SIDE_NORTH = 1700;      // of the eastern quay, of the steps
constexpr float DOOR_WALL = -15960, DOOR_Z = -2015;       // the game's code bursts it there
constexpr float LEDGE_EAST = -13600, LEDGE_FOOT = -10670; // of the steps up to it
constexpr float QUAY_FOOT = -6900, PARAPET = QUAY + 300;
// These two lines do several jobs at once: the views change there, and the posts, the piers and
// two of the lamps stand on them. Move a line and the piers still hide the change, because
// everything is derived from it.
constexpr float EAST_LINE = -6600, WEST_LINE = -10900, POSTS = SOUTH - 260; // between two views
// Both spots serve twice, for the panel on the north wall and for the place where the player can
// use or read it, so the two can't drift apart.
constexpr PlanPoint KEYPAD_AT = {-14150, 1250}, PLATE_AT = {-2900, 1250};

constexpr Finish RIVERBED = {
    .pattern = Pattern::WATER, .color = color(52, 84, 88), .other = color(16, 34, 44), .gloss = 0.3f};
constexpr Finish STONE = {
    .pattern = Pattern::BRICKS, .color = color(108, 102, 96), .other = color(54, 54, 58), .size = 620};
constexpr Finish PAVING = {.pattern = Pattern::TILES,
                           .color = color(122, 116, 110),
                           .other = color(54, 56, 60),
                           .size = 700,
                           .gloss = 0.3f};
constexpr Finish STEEL = {.pattern = Pattern::PANELS,
                          .color = color(84, 88, 94),
                          .other = color(48, 52, 58),
                          .size = 480,
                          .gloss = 0.25f};
constexpr Finish SCORCHED = {
    .pattern = Pattern::ROCK, .color = color(46, 40, 38), .other = color(16, 14, 14)};
// Both colors are the same, so the opening is one even darkness.
constexpr Finish SCORCHED_OPENING = {.color = color(8, 9, 12), .other = color(8, 9, 12), .gloss = 0.2f};
constexpr float LAST_DOOR_WIDTH = 1210, LAST_DOOR_HEIGHT = 1536;

// --- Its ground

void _addGround(RoomPlan& room) {
    // Wall n runs from point n to point n + 1, and the last one back to point 0. The extra points
    // at -4000 and -3000 lie on one straight line: they cut the west side into walls 0, 1 and 2,
    // so that 0 and 1 can be left open while 2 carries the door. A new point shifts the wall
    // numbers used for doors, panels, openWalls and unseenWalls.
    room.outline = {{DOOR_WALL, SOUTH}, {DOOR_WALL, -4000}, {DOOR_WALL, -3000},     {DOOR_WALL, -1000},
                    {WEST, -1000},      {WEST, SIDE_NORTH}, {FAR_EAST, SIDE_NORTH}, {FAR_EAST, SOUTH}};
    // The two heights are those of the west and the east edge, so unequal ones make a slope: the
    // second bank climbs from 0 at QUAY_FOOT to QUAY at EAST, the third falls from QUAY at
    // LEDGE_EAST to 0 at LEDGE_FOOT.
    room.banks = {
        {{EAST, SOUTH}, {FAR_EAST, SIDE_NORTH}, QUAY, QUAY, PAVING, ON_METAL},
        {{QUAY_FOOT, NORTH}, {EAST, SIDE_NORTH}, 0, QUAY, STONE, ON_METAL},
        {{LEDGE_EAST, NORTH}, {LEDGE_FOOT, SIDE_NORTH}, QUAY, 0, STONE, ON_METAL},
        {{WEST, NORTH}, {LEDGE_EAST, SIDE_NORTH}, QUAY, QUAY, PAVING, ON_METAL},
        {{DOOR_WALL, -3000}, {WEST, -1000}, QUAY, QUAY, PAVING, ON_METAL},
        // Before the last door, and so low that she is seen behind it
        {{DOOR_WALL, SOUTH}, {WEST, -3000}, PARAPET, PARAPET, STONE, ON_METAL},
    };
    // Posts before the river's parapet: the view changes up to their height, also for whoever is on the deck.
    for (const float x : {EAST_LINE, WEST_LINE}) {
        // The boundaries in _addViews begin at the middle of these posts, so post and boundary
        // have to keep the same x and z.
        room.banks.push_back({{x - 110, POSTS - 110}, {x + 110, POSTS + 110}, DECK, DECK, STONE, ON_METAL});
    }
    // A copy of the part is changed, not a reference: deck() itself says nothing of states,
    // because the movie needs its parts without them.
    for (PlanBank part : deck()) {
        part.states = RAISED;
        room.banks.push_back(part);
    }
}

// A door's place is measured along its wall from the wall's first point. Wall 2 begins at z -3000,
// so DOOR_Z + 3000 = 985 puts the opening at -2015. Wall 6 runs south from SIDE_NORTH, so
// SIDE_NORTH + 2000 = 3700 ends at z -2000. The views named here are the wading ones; viewMaps
// turns them into the raised ones.
void _addDoors(RoomPlan& room) {
    room.doors = {
        {.wall = 6,
         .at = SIDE_NORTH + 2000,
         .entry = 1,
         .toArea = area::MeridanePromenade,
         .toEntry = 3,
         .view = WADES_EAST,
         .width = 1300},
        {.wall = 2,
         .at = DOOR_Z + 3000,
         .entry = 2,
         .toArea = area::MeridaneFireEscape,
         .toEntry = 1,
         .view = WADES_WEST,
         .width = LAST_DOOR_WIDTH,
         .height = LAST_DOOR_HEIGHT,
         .leaf = SCORCHED_OPENING, // once it has burst
         .frame = STEEL},
    };
}

// --- What stands there, and what hangs at the last door until it has burst

enum DoorBatch : u8 { DOOR_WHOLE = 1, DOOR_BENT, DOOR_GONE, BARS_IN_WEST = 16 };

// While the deck is raised, the door is made of covers laid over a view's picture, in batches that
// can be shown one by one; that lets the scene swap the whole door for the bent one and then for
// none. No batch here belongs to DOOR_GONE: it stands for the bare opening.
void _addLastDoor(RoomPlan& room) {
    constexpr float X = DOOR_WALL + 130;
    const auto add = [&room](float z, float width, float above, float height, const Finish& finish, u8 view,
                             u8 batch) {
        room.props.push_back(
            block(X, z, 90, width, height, finish,
                  {.above = QUAY + above, .blocks = false, .coverIn = view, .batch = batch}));
    };
    constexpr float WIDTH = LAST_DOOR_WIDTH, HEIGHT = LAST_DOOR_HEIGHT;
    add(DOOR_Z, WIDTH, 0, HEIGHT, STEEL, LAST_DOOR, DOOR_WHOLE);
    add(DOOR_Z - 120, WIDTH - 240, 0, HEIGHT - 110, SCORCHED, LAST_DOOR, DOOR_BENT);
    // The same door again, for the view from across the river. It shares its batch with the two
    // brass bars below, so they come and go together.
    add(DOOR_Z, WIDTH, 0, HEIGHT, STEEL, RAISED_WEST, BARS_IN_WEST);
    // In the sunk state the door is an ordinary prop without view or batch, since the scene that
    // bursts it plays in a view of state 2.
    room.props.push_back(
        block(X, DOOR_Z, 90, WIDTH, HEIGHT, STEEL, {.above = QUAY, .blocks = false, .states = SUNK}));
    for (const float above : {420.0f, 1000.0f}) {
        add(DOOR_Z, LAST_DOOR_WIDTH + 250, above, 130, BRASS, RAISED_WEST, BARS_IN_WEST);
    }
}

void _furnish(RoomPlan& room) {
    // Piers of the deck, where each view hides behind them what the next one shows
    for (const float x : {WEST_LINE, EAST_LINE}) {
        // One pier south and one north of the deck, 180 beyond its edge, so that they leave the
        // way over it free.
        for (const float z : {DECK_SOUTH - 180, DECK_NORTH + 180}) {
            room.props.push_back(block(x, z, 420, 260, 2900, STONE));
            room.props.push_back(block(x, z, 520, 340, 160, WHITE_MARBLE, {.above = 2900, .blocks = false}));
        }
    }
    // Slabs lead through the water from one flight of steps to the other.
    for (float x = LEDGE_FOOT + 200; x < QUAY_FOOT; x += 330) {
        // The first slab lies at -10470 and the step is 330, which gives eleven slabs, the last at
        // -7170. They are 25 high and block nobody, so whoever wades there goes over them.
        room.props.push_back(block(x, 1200, 260, 700, 25, WHITE_MARBLE, {.blocks = false}));
    }
    // The deck on the river's ground
    room.props.push_back(block((WEST + EAST) / 2 + 400, (DECK_SOUTH + DECK_NORTH) / 2, 7400,
                               DECK_NORTH - DECK_SOUTH, 30, BOARDS, {.blocks = false, .states = SUNK}));
    // Wall 5 begins at WEST, so a panel's place along it is its x less WEST.
    room.panels = {{.wall = 5,
                    .at = KEYPAD_AT.x - WEST,
                    .above = QUAY + 900,
                    .width = 460,
                    .height = 560,
                    .finish = STEEL,
                    .frameFinish = BRASS},
                   {.wall = 5,
                    .at = PLATE_AT.x - WEST,
                    .above = QUAY + 1000,
                    .width = 620,
                    .height = 420,
                    .finish = BRASS,
                    .frameFinish = SHUTTER_FRAME}};
    _addLastDoor(room);
}

// --- Its lights. The code knows three kinds of lamps, and seven stars over patches of light.

constexpr float WALL = SIDE_NORTH - 60; // nobody who wades there runs into these posts

// The number is the lamp's place in the tables of the game's code, not its place in _gLamps:
// number 11 stands sixth in the list.
struct Lamp {
    s32 number; // of the code's lamps
    float x, z, above;
};
constexpr Lamp _gLamps[] = {
    {0, -13800, WALL, QUAY + 1700},
    {1, -10500, WALL, 2500},
    {2, -7000, WALL, 2500}, // dim
    {3, FAR_EAST - 260, -600, 3300},
    {4, EAST + 300, -4700, 3200},
    {11, DOOR_WALL + 260, -4300, 3200}, // bright
    {5, WEST_LINE, DECK_NORTH + 180, 3250},
    {6, EAST_LINE, DECK_NORTH + 180, 3250}, // faint
};

void _addLights(RoomPlan& room) {
    // The lamps go into the plan in the order of _gLamps, and _addGlows counts on that when it
    // pairs them with the views they are seen in.
    for (const Lamp& lamp : _gLamps) {
        // Comparing floats for equality works here because both sides come from the same constant
        // WALL. A lamp at the wall gets a post and a globe as props and therefore no radius of its
        // own; the others have a radius of 110 and no props.
        const bool isAtWall = lamp.z == WALL;
        const u32 shade = lamp.number == 5 || lamp.number == 6 ? color(160, 190, 240) : color(255, 206, 140);
        room.lamps.push_back({.x = lamp.x,
                              .z = lamp.z,
                              .above = lamp.above,
                              .color = shade,
                              .power = 1.5f,
                              .inner = 900,
                              .outer = 5600,
                              .radius = isAtWall ? 0.0f : 110.0f});
        if (isAtWall) {
            room.props.push_back(pillar(lamp.x, lamp.z, 45, lamp.above - 90, BRASS, {.blocks = false}));
            room.props.push_back(globe(lamp.x, lamp.z, 110, {.pattern = Pattern::GLOW, .color = shade},
                                       {.above = lamp.above}));
        }
    }
    // It comes after the lamps of _gLamps, so that their indices stay the same in the result of
    // lampViews. It has no number and gets no glow.
    room.lamps.push_back({.x = -9000,
                          .z = -9000,
                          .above = 9000,
                          .color = color(130, 150, 200),
                          .power = 0.5f,
                          .inner = 12000,
                          .outer = 22000,
                          .radius = 0}); // the moon
}

// The y axis points down, so a height above the river's ground turns negative, with the room's
// level added first.
SVECTOR _place(float x, float above, float z) {
    return roomVector({x, -(above + GROUND), z});
}

void _addGlows(RoomPlan& room) {
    // Must run after _addLights and _addViews, as it works out from the plan's lamps and views who
    // sees what.
    const std::vector<u16> seenIn = lampViews(room);
    // Twelve places, because the highest lamp number is 11. The numbers 7 to 10 have no lamp here:
    // their mask stays 0, so they belong to no view.
    std::vector<SVECTOR> lamps(12);
    std::vector<u16> views(12);
    for (size_t i = 0; i != std::size(_gLamps); i++) {
        const Lamp& lamp = _gLamps[i];
        lamps[static_cast<size_t>(lamp.number)] = _place(lamp.x, lamp.above, lamp.z);
        views[static_cast<size_t>(lamp.number)] = seenIn[i];
    }
    room.tables[BRIDGE + "LampGlowOffsets"] = discRecords(lamps);
    room.tables[BRIDGE + "LampGlowViewMasks"] = discRecords(views);

    // They float over the deck's railing, once it is raised.
    constexpr u16 SEEN =
        1 << (RAISED_EAST - 1) | 1 << (RAISED_MIDDLE - 1) | 1 << (RAISED_WEST - 1) | 1 << (RISING - 1);
    std::vector<SVECTOR> stars, patches;
    for (s32 i = 0; i != 7; i++) {
        // The seven stars stand 1150 apart, from -12300 to -5400. Each has its patch of light at
        // the same x, 6 above the deck so that it doesn't sink into the boards.
        const float x = -12300 + 1150 * static_cast<float>(i);
        stars.push_back(_place(x, DECK + 950, DECK_NORTH - 60));
        patches.push_back(_place(x, DECK + 6, DECK_NORTH - 500));
    }
    room.tables[BRIDGE + "StarGlowOffsets"] = discRecords(stars);
    room.tables[BRIDGE + "GroundGlowOffsets"] = discRecords(patches);
    room.tables[BRIDGE + "StarGlowViewMasks"] = discRecords(std::vector<u16>(7, SEEN));
    room.tables[BRIDGE + "CoolDiscWorldPosition"] = discRecords<SVECTOR>({_place(WEST + 30, 3000, -3600)});
    room.tables[BRIDGE + "WarmDiscWorldPosition"] = discRecords<SVECTOR>({_place(-8900, 3300, 1690)});
}

// --- How it is seen: from the south, over the river's parapet

void _addViews(RoomPlan& room) {
    // Puts in one camera twice, under one number for the sunk deck and under another for state 2.
    // Since place and zoom are the same, the picture doesn't jump between the states; only the
    // deck in it differs.
    const auto across = [&room](u8 sunk, u8 raised, float x) {
        const PlanView view = {
            .number = sunk, .from = {x, -7300, -12600}, .at = {x, -1300, -1300}, .zoom = 510};
        room.views.push_back(view);
        room.views.push_back(view);
        room.views.back().number = raised;
        room.views.back().state = 2;
    };
    across(WADES_EAST, RAISED_EAST, -4600);
    across(WADES_MIDDLE, RAISED_MIDDLE, -8800);
    across(WADES_WEST, RAISED_WEST, -13000);
    // The movie of the rising deck is filmed from this view as well, so moving the camera changes
    // both.
    room.views.push_back(
        {.number = RISING, .from = {-3300, -5200, -5600}, .at = {-9800, -900, -1500}, .zoom = 300});
    room.views.push_back({.number = LAST_DOOR,
                          .from = {WEST + 2600, -QUAY - 1500, DOOR_Z - 700},
                          .at = {DOOR_WALL, -QUAY - 800, DOOR_Z},
                          .zoom = 330,
                          .state = 2});
    // The first list, for the sunk deck, changes nothing. The second has the raised views at the
    // places of the wading ones, which is why doors and boundaries need to name the wading views
    // alone.
    room.viewMaps = {{}, {1, RAISED_MIDDLE, 3, 4, 5, RAISED_WEST, RAISED_EAST, KEYPAD, RISING, LAST_DOOR}};
    // Left and right are meant for someone looking from the first point to the second. Both lines
    // run north, so left is the western view.
    room.boundaries = {{.from = {EAST_LINE, POSTS},
                        .to = {EAST_LINE, SIDE_NORTH},
                        .left = WADES_MIDDLE,
                        .right = WADES_EAST},
                       {.from = {WEST_LINE, POSTS},
                        .to = {WEST_LINE, SIDE_NORTH},
                        .left = WADES_WEST,
                        .right = WADES_MIDDLE}};
}

// --- Who is here: six that swim beneath the surface

void _addSwimmers(RoomPlan& room) {
    constexpr u8 SWIMMER = 1;
    // With y pointing down, adding 60 puts them 60 beneath the water's surface.
    constexpr s16 Y = static_cast<s16>(-GROUND - WATER) + 60; // their backs look out when they come up
    const auto at = [](s16 x, s16 z) { return AreaPlacement{.entryId = SWIMMER, .x = x, .y = Y, .z = z}; };
    // Two swimmers for each of the three stretches that EAST_LINE and WEST_LINE divide. The entry
    // with AREA_ENTRY_END closes the list and has to stay last.
    room.tables["room/meridane_stage/gMeridaneStageBridgeDefaultPlacements"] =
        discRecords<AreaPlacement>({at(-12120, -2700),
                                    at(-11620, -1100),
                                    at(-8975, -900),
                                    at(-8475, -2900),
                                    at(-6091, -2700),
                                    at(-5591, -1100),
                                    {.entryId = AREA_ENTRY_END}});
    // The entry id ties the placements to the file that holds the figure, so both tables have to
    // use SWIMMER.
    room.tables[BRIDGE + "DefaultAreaResources"] =
        discRecords<AreaResource>({{.entryId = SWIMMER, .fileNumber = 41}, {.entryId = AREA_ENTRY_END}});
}

// --- What happens

void _addScene(RoomPlan& room) {
    constexpr s32 CAPTION_DOOR = 10, STANDS = 1;
    constexpr s32 HAS_BURST = 1, NO_PICTURE = 3;
    const EvsCommand end = scriptTellPlayer(GAME_ACTOR_MESSAGE_END_SCRIPTED);
    // The script and caption 10 run in step: at each scriptPause the scene waits for a text
    // without words. The first lets the door burst, the second gives the view back. Batches count
    // from 1 and calls from 0, hence the - 1: the door is bent for a wait of 10, then gone.
    tellScript(room, BRIDGE + "ArrivalScript",
               {
                   calls(),
                   calls(DOOR_WHOLE - 1),
                   scriptCaptions(CAPTION_DOOR),
                   kesraPlays(STANDS),
                   scriptView(LAST_DOOR),
                   leftOut(),
                   scriptPause(),
                   scriptWait(12),
                   scriptSound(0x510E000A),
                   shakesPad({{{}, {PAD_SCRIPT_PLAY, 0}},
                              {{}, {PAD_SCRIPT_PLAY, 1}},
                              {{}, {PAD_SCRIPT_PLAY, 2}},
                              {},
                              {},
                              {}},
                             {{255, 255, 10, 0}, {255, 90, 20, 0}, {90, 0, 40, 0}, {}, {}}),
                   scriptTell(GAME_TASK_SLOT_ROOM_EFFECT, bridge::MESSAGE_DUST),
                   calls(DOOR_BENT - 1),
                   scriptWait(10),
                   calls(DOOR_GONE - 1),
                   scriptWait(40),
                   scriptPause(),
                   scriptViewBack(),
                   calls(HAS_BURST),
                   end,
                   scriptEnd(),
               });
    // Whoever skips the scene must find the room as if it had been played, so this repeats its
    // outcome: the door has burst, the view is given back and the player is told that the scene is
    // over.
    tellScript(room, BRIDGE + "ArrivalSkipScript",
               {scriptCleanUp(), calls(NO_PICTURE), calls(HAS_BURST), scriptViewBack(), end, scriptEnd()});
}

/// The code, as those who typed it have left it on the keys.
std::string_view _hint() {
    // A caption's text is a view of characters kept elsewhere, so the string is static and
    // outlives the call.
    static const std::string text = [] {
        std::string digits;
        // The code holds one digit in each four bits, the first one highest: 0x271 would give
        // "271". The digits must be 0 to 9, as a 10 would come out as a colon.
        for (s32 shift = 8; shift >= 0; shift -= 4) {
            digits += static_cast<char>('0' + (bridge::CODE >> shift & 15));
        }
        return "Three keys are worn: " + digits.substr(0, 1) + " the most,\nthen " + digits.substr(1, 1) +
               ", and " + digits.substr(2, 1) + " the least.";
    }();
    return text;
}

// The index of a caption is the number by which scripts and actions ask for it: the scene plays
// 10, the action at the keypad names 7. The resize has to come first, and has to grow with the
// highest number.
void _addCaptions(RoomPlan& room) {
    const auto kesra = [](std::string_view text, u8 key = 0) {
        return CaptionText{.text = text, .key = key, .speaker = CAPTION_KESRA};
    };
    room.captions.resize(11);
    room.captions[7].texts = {kesra("A keypad. \"Bridge\", it says.", 1),
                              kesra("The bridge is up. It has nothing more\nto say.", 2)};
    room.captions[9].texts = {kesra(_hint())};
    constexpr s32 CAPTION_PLATE = 1;
    say(room, CAPTION_PLATE, "\"Built after the flood.\" They meant to stay\nabove the next one.");
    // The door bursts between the two texts; the scene hears of each that has no words.
    room.captions[10].texts = {kesra("Something ticks behind it."),
                               {.text = "", .cue = 1, .minFrames = 100},
                               kesra("Well. That door is open."),
                               {.text = "", .cue = 2}};
    room.actions = {{.middle = KEYPAD_AT,
                     .width = 900,
                     .depth = 700,
                     .control = DIRECTION_ACTION_CAPTION,
                     .parameter0 = 7,
                     .parameter1 = 255,
                     .facing = 0,
                     .above = QUAY}};
    // addLook gives back the action it has made, so its height can still be set: the plate is read
    // from the quay, not from the water.
    addLook(room, PLATE_AT, 1100, 800, CAPTION_PLATE, FACING_NORTH).above = QUAY;
}

RoomPlan _bridge() {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::MeridaneBridge};
    room.level = GROUND;
    room.height = 0;
    room.floor = RIVERBED;
    room.walls = STONE;
    room.openWalls = {0, 1}; // whoever is at the last door is seen over them
    room.unseenWalls = {7};
    room.floorSurface = IN_WATER;
    room.surfaces = {{.name = "Surface2Properties"}, {.name = "Surface4Properties"}};
    room.footsteps = {{"Surface2FootstepSounds", STEPS_IN_WATER}, {"Surface4FootstepSounds", STEPS_ON_METAL}};
    _addGround(room);
    _addDoors(room);
    _furnish(room);
    _addLights(room);
    _addViews(room);
    _addGlows(room);
    _addSwimmers(room);
    _addScene(room);
    _addCaptions(room);
    addKeypadSprites(room);
    addSwimmersHeights(room);
    addRideShakes(room, BRIDGE + "KeypadMovieVibration");
    room.water = {.height = WATER, .light = 0.6f, .views = {WADES_WEST, WADES_MIDDLE, WADES_EAST}};
    return room;
}
const RoomContent _gBridge(_bridge);

/// The river is in the pictures.
const FigureContent _gSurface("_gMeridaneBridgeWaterSurfaceModel", [] { return Figure{{0, {}, {}}}; });

} // namespace

/// It hangs between both quays, and meets the ledge before the last door. Whoever wades behind it or below it
/// is seen between its bars.
std::vector<PlanBank> bridge_plan::deck() {
    // The four parts follow each other from east to west: a slope of 1150 from the quay, the level
    // deck, a slope to the ledge, and a piece at the quay's height along it. Neighbors share an
    // edge and its height; change one alone and there is a step or a gap. The last part reaches to
    // NORTH instead of DECK_NORTH, to meet the ledge.
    constexpr float THICK = 170, RAMP = 1150;
    const auto part = [](PlanPoint from, PlanPoint to, float west, float east) {
        return PlanBank{.from = from,
                        .to = to,
                        .west = west,
                        .east = east,
                        .finish = BOARDS,
                        .surface = ON_METAL,
                        .thick = THICK,
                        .hasBars = true};
    };
    return {part({EAST - RAMP, DECK_SOUTH}, {EAST, DECK_NORTH}, DECK, QUAY),
            part({LEDGE_EAST + RAMP, DECK_SOUTH}, {EAST - RAMP, DECK_NORTH}, DECK, DECK),
            part({LEDGE_EAST, DECK_SOUTH}, {LEDGE_EAST + RAMP, DECK_NORTH}, QUAY, DECK),
            part({WEST, DECK_SOUTH}, {LEDGE_EAST, NORTH}, QUAY, QUAY)};
}
