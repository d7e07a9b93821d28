// The guards' room beside the hallway: screens along the north wall with a desk before them, and the power
// supply on the east wall.
#include "discmake/content/rooms/security_room/security_room_plan.h"

#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/room_mesh.h"
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "gameplay/scripts/cap_player.h"
#include "stages/meridane/meridane_areas.h"

#include <array>

namespace {

// Describes the guards' room as a plan: its shell and furniture, the views and what she can act
// on, the captions, and the tables that the room's code reads. _securityRoom fills one RoomPlan,
// handing it to the helpers in turn, and the object at the end registers that function. The same
// constants place the props and the tables that belong to them, so a lamp and its glow move
// together. Heights of props count upwards from the floor, while y in views and vectors grows
// downwards, hence the negative numbers there.
constexpr float WEST = -2600, EAST = 1900, SOUTH = -1300, NORTH = 2540;
constexpr float FLOOR = 420; // above that of the rooms which the cameras see
constexpr u8 VIEW_POWER_SUPPLY = 3, VIEW_MONITORS = 4;

// --- The screen on which the room's code shows a line, and others around it. Heights are above the floor.

constexpr float SCREEN_X = -780, SCREEN_WIDTH = 567, SCREEN_LOWER = 1683, SCREEN_HEIGHT = 406;
constexpr Finish GLASS = {.pattern = Pattern::GLOW, .color = color(52, 68, 72)};
constexpr Finish HOUSING = {.color = color(44, 48, 52), .gloss = 0.15f};

// Housing and glass do not block the way, as they hang above the desk. The place given is the
// middle in x and the lower edge of the glass; the housing reaches RIM beyond it on each side.
void _addScreen(RoomPlan& room, float x, float lower) {
    constexpr float RIM = 40;
    room.props.push_back(block(x, NORTH - 30, SCREEN_WIDTH + 2 * RIM, 60, SCREEN_HEIGHT + 2 * RIM, HOUSING,
                               {.above = lower - RIM, .blocks = false}));
    // The glass is 8 deep around NORTH - 58, so its front lies at NORTH - 62, 2 before the
    // housing's at NORTH - 60. Without that step the two faces would share a plane.
    room.props.push_back(
        block(x, NORTH - 58, SCREEN_WIDTH, 8, SCREEN_HEIGHT, GLASS, {.above = lower, .blocks = false}));
}

void _addMonitors(RoomPlan& room) {
    // With its rim a screen is 647 wide and 486 high. Steps of 680 across and 520 down therefore
    // leave gaps of 33 and 34 between the housings.
    for (const float x : {SCREEN_X - 680, SCREEN_X, SCREEN_X + 680}) {
        _addScreen(room, x, SCREEN_LOWER);
        _addScreen(room, x, SCREEN_LOWER - 520);
    }
    // The top is 60 thick and starts at 760, the height of the base below it, so the console that
    // follows stands on it at 820.
    room.props.push_back(block(SCREEN_X, NORTH - 380, 2100, 620, 60, WALNUT, {.above = 760}));
    room.props.push_back(block(SCREEN_X, NORTH - 130, 2000, 200, 760, HOUSING));
    room.props.push_back(
        block(SCREEN_X, NORTH - 330, 1100, 300, 50, HOUSING, {.above = 820, .blocks = false}));
    room.props.push_back(pillar(SCREEN_X + 500, NORTH - 1150, 230, 430, DARK_WOOD));
}

// --- The power supply: a lamp for each lock that is shut, and one for each that is released

constexpr float SUPPLY_Z = 700, SUPPLY_DEPTH = 260, LAMPS_ABOVE = 1500;
// Used for the globes and again for the table of glow offsets; the order here is the order of that
// table. With SUPPLY_Z at 700 the lamps stand at z 1060, 850, 550 and 340.
constexpr std::array LAMPS_AT = {360.0f, 150.0f, -150.0f, -360.0f}; // to the north, from its middle

void _addPowerSupply(RoomPlan& room) {
    constexpr Finish STEEL = {.color = color(96, 100, 96), .gloss = 0.2f},
                     COPPER = {.color = color(150, 92, 56), .gloss = 0.3f};
    // Blocks are placed by their middle, so half the depth brings the back against the east wall
    // and the front to x 1640.
    const float x = EAST - SUPPLY_DEPTH / 2;
    room.props.push_back(block(x, SUPPLY_Z, SUPPLY_DEPTH, 1200, 1900, STEEL));
    for (const float side : {-1.0f, 1.0f}) {
        room.props.push_back(pillar(EAST - 90, SUPPLY_Z + side * 420, 50, 950, COPPER, {.above = 1900}));
        // Each lock sits on the cabinet's front, from x 1620 to 1640. Its 255 from the middle is
        // halfway between the lamps at 150 and 360, so a lock has one lamp on either side.
        room.props.push_back(block(EAST - SUPPLY_DEPTH - 10, SUPPLY_Z + side * 255, 20, 120, 160, HOUSING,
                                   {.above = 1120, .blocks = false}));
    }
    for (const float at : LAMPS_AT) {
        room.props.push_back(globe(EAST - SUPPLY_DEPTH, SUPPLY_Z + at, 34, HOUSING, {.above = LAMPS_ABOVE}));
    }
}

// --- Who walks before the cameras

PlanView _cameraView(u8 number) {
    // Views count from FIRST_SECURITY_VIEW, so 10 picks the third camera, the hallway's. It takes
    // only numbers whose entry has a view of its own, which here are 10 and 11. The view is a
    // copy, and the shared table stays as it was.
    PlanView view = SECURITY_CAMERAS[number - FIRST_SECURITY_VIEW].view;
    // This floor lies 420 higher than the one the camera belongs to. As y grows downwards, adding
    // FLOOR lowers the camera again: the hallway's -1750 becomes -1330.
    view.from.y += FLOOR;
    view.at.y += FLOOR;
    return view;
}

void _addFigures(RoomPlan& room) {
    constexpr u8 ORSK = 1, SOLDIER = 2;
    // These places are in the rooms that the cameras show, not in this one: the soldier's z of
    // -5000 is far outside the outline. Both stand near their camera's line of sight, Orsk 3200
    // from the hallway's camera and the soldier 4100 from the fountain's.
    room.tables["room/meridane_stage/gMeridaneStageSecurityRoomVariant1Placements"] =
        discRecords<AreaPlacement>({{.entryId = ORSK, .x = -1900, .z = 30, .yaw = FACING_WEST},
                                    {.entryId = SOLDIER, .x = 2600, .z = -5000, .yaw = 300},
                                    {.entryId = AREA_ENTRY_END}});
    // Lists the same entry ids as the placements; a new figure needs a row in both, before the end
    // row.
    room.tables["room/meridane_security_room/_gMeridaneSecurityRoomActorResources"] =
        discRecords<AreaResource>({{.entryId = ORSK}, {.entryId = SOLDIER}, {.entryId = AREA_ENTRY_END}});
}

/// What the locks change elsewhere.
void _addUpdates(RoomPlan& room) {
    const std::string tables = "room/meridane_security_room/_gMeridaneSecurityRoom";
    const auto row = [](u8 area, u8 variant) {
        return AreaApplyRec{.stage = STAGE_MERIDANE, .area = area, .variant = variant, .policy = 0};
    };
    room.tables[tables + "LeftUnlockAreaUpdates"] =
        discRecords<AreaApplyRec>({row(area::MeridaneHallway, 2)});
    // The one list here with several areas, and the one that ends in a row of stage 255. New areas
    // go before that row.
    room.tables[tables + "RightUnlockAreaUpdates"] =
        discRecords<AreaApplyRec>({row(area::MeridaneForkedRoad, 4),
                                   row(area::MeridanePatio, 4),
                                   row(area::MeridaneFountain, 7),
                                   row(area::MeridaneHallway, 4),
                                   row(area::MeridaneObservatory, 3),
                                   row(area::MeridanePromenade, 8),
                                   {.stage = 255, .area = 0, .variant = 0, .policy = 0}});
    // The cafeteria is kept out of the list above because its variant depends on the story: 3
    // early, 4 late.
    room.tables[tables + "RightUnlockEarlyStoryAreaUpdates"] =
        discRecords<AreaApplyRec>({row(area::MeridaneCafeteria, 3)});
    room.tables[tables + "RightUnlockLateStoryAreaUpdates"] =
        discRecords<AreaApplyRec>({row(area::MeridaneCafeteria, 4)});
}

// --- What is said

CaptionCommand _lock(std::string_view locked, std::string_view released) {
    // The key tells the four lines of one lock apart: 0 while it is locked, 1 when it is released,
    // 2 for a key that doesn't fit and 3 when it is open already.
    const auto text = [](std::string_view line, u8 key) {
        return CaptionText{.text = line, .key = key, .speaker = CAPTION_KESRA};
    };
    return {.texts = {text(locked, 0), text(released, 1), text("It doesn't fit.", 2),
                      text("That lock is open already.", 3)}};
}

void _addCaptions(RoomPlan& room) {
    const auto kesra = [](std::string_view line) {
        return CaptionCommand{.texts = {{.text = line, .speaker = CAPTION_KESRA}}};
    };
    // A caption's number is its place in this list, so the empty entries have to stay. The
    // sandwiches are 1 and the power supply 2, as the actions below name them; the locks are 3 and
    // 4, and the remarks on the monitors 12 to 14.
    room.captions = {
        {},
        kesra("The guards' sandwiches. Nobody came\nback for them."),
        {}, // the power supply
        _lock("A lock with a blue tag: \"Forked road\".", "The forked road's shutter is up."),
        _lock("A lock with a red tag: \"Fountain\".", "The fountain's shutter is up."),
        {},
        {},
        {},
        {},
        {},
        {},
        {},
        kesra("Somebody walks up there. He isn't\none of them."),
        kesra("A soldier. He stands there as if\nnothing had happened."),
        kesra("Nothing but noise. They have cut the\ncables."),
    };
    // For a caption action, parameter0 is the caption's number. The power supply's area is centred
    // at x 1290 and 700 wide, so it ends at 1640, right at the cabinet's front. Facings are in
    // parts of 4096 to a turn: 0 is north to the monitors, 1024 east, 3072 west.
    room.actions = {
        {.middle = {SCREEN_X, NORTH - 900},
         .width = 1500,
         .depth = 500,
         .control = DIRECTION_ACTION_ROOM,
         .parameter0 = 0,
         .facing = 0},
        {.middle = {EAST - SUPPLY_DEPTH - 350, SUPPLY_Z},
         .width = 700,
         .depth = 1200,
         .control = DIRECTION_ACTION_CAPTION,
         .parameter0 = 2,
         .parameter1 = CAP_EVENT_PAUSE_ACTORS,
         .facing = 1024},
        {.middle = {WEST + 700, -500},
         .width = 700,
         .depth = 1000,
         .control = DIRECTION_ACTION_CAPTION,
         .parameter0 = 1,
         .parameter1 = CAP_EVENT_PAUSE_ACTORS,
         .facing = 3072},
    };
}

RoomPlan _securityRoom() {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::MeridaneSecurityRoom};
    // The door and the lockers name their walls by number, so check them if corners are added or
    // put in another order.
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.level = FLOOR;
    room.floor = {.pattern = Pattern::TILES,
                  .color = color(92, 96, 98),
                  .other = color(50, 54, 58),
                  .size = 600,
                  .gloss = 0.25f};
    room.walls = {
        .pattern = Pattern::PANELS, .color = color(104, 110, 112), .other = color(62, 66, 70), .size = 900};
    room.ceiling = {.color = color(120, 122, 120)};
    room.doors = {{.wall = 3,
                   .at = 1000,
                   .entry = 1,
                   .toArea = area::MeridaneHallway,
                   .toEntry = 3,
                   .view = VIEW_POWER_SUPPLY}};
    room.lamps = {{.x = -900, .z = 800, .above = 2600, .power = 1.1f},
                  {.x = 1000, .z = 200, .above = 2600, .color = color(255, 214, 160)}};
    _addMonitors(room);
    _addPowerSupply(room);
    putUp(room, Furniture::LOCKERS, {.wall = 0, .at = 2900});
    putUp(room, Furniture::TABLE, {{WEST + 420, -500}, 1024});
    // Views 10 and 11 are listed although their pictures are painted elsewhere: figures stand in
    // them, and these need the camera the picture was taken with.
    room.views = {
        {.number = VIEW_POWER_SUPPLY, .from = {-1900, -2300, -1100}, .at = {900, -750, 900}, .zoom = 190},
        {.number = VIEW_MONITORS, .from = {1500, -2300, -1000}, .at = {-900, -750, 1150}, .zoom = 180},
        _cameraView(10),
        _cameraView(11),
        {.number = 15, .from = {1500, -900, -900}, .at = {-300, -450, 900}, .zoom = 230},
    };
    // The line runs north along x 0. West of it the monitors' view holds, east of it the power
    // supply's.
    room.boundaries = {
        {.from = {0, SOUTH}, .to = {0, NORTH}, .left = VIEW_MONITORS, .right = VIEW_POWER_SUPPLY}};
    // Each point lies 40 before the cabinet's front, just clear of a globe of 34, at x 1600.
    // Unlike the heights of the views, y includes the floor: -420 - 1500 = -1920.
    room.tables["room/meridane_security_room/_gMeridaneSecurityRoomLockIndicatorGlowOffsets"] = [] {
        std::vector<SVECTOR> lamps;
        for (const float at : LAMPS_AT) {
            lamps.push_back(roomVector({EAST - SUPPLY_DEPTH - 40, -FLOOR - LAMPS_ABOVE, SUPPLY_Z + at}));
        }
        return discRecords(lamps);
    }();
    _addFigures(room);
    _addUpdates(room);
    _addCaptions(room);
    return room;
}
const RoomContent _gSecurityRoom(_securityRoom);

} // namespace
