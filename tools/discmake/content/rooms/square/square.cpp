// The square before the tower, high above the streets: a telephone, what the guards have left, and panes in
// which she sees herself.
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_script.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/telephone_calls.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/objectives.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/meridane/meridane_areas.h"

namespace {

// Builds the square as one RoomPlan: _square sets outline, doors and entry, and its helpers add
// props, lamps, views, scripts, actions and captions to the same plan. The points and numbers
// declared first are shared between them, so a prop, the action before it and the thing it holds
// stay in one place. Positions are in the room's plan, with x to the east and z to the north.
// Heights of props count upwards from the floor, while cameras and placements take up as negative.
constexpr u16 KIND_TELEPHONE = 0x801, KIND_BOX = 0x701;
constexpr u8 THING_TELEPHONE = 1;

// The panes stand out from the walls, as far as the room's code has its mirrors.
constexpr float WEST = -3600, EAST = 6955, SOUTH = -4600, NORTH = 5355;
/// The light above the telephone hangs so high over the streets.
constexpr float LEVEL = 2390, LIGHT = 3990 - LEVEL;
// The pillar, the action before it and the thing that rings all take this point; the cameras of
// VIEW_CALL and VIEW_RINGS are aimed at it by plain numbers and must be moved by hand.
constexpr PlanPoint TELEPHONE = {6570, 2270};
// Each serves twice, for the container's props and for the thing to be taken from it, so the two
// cannot drift apart.
constexpr PlanPoint BOX = {-3300, 600}, CRATE = {-3300, -900}, LOCKER = {6650, -3600}, CASE = {-1100, 5050};
constexpr PlanPoint TOWER_BED = {-2900, 4950}, GUARDS_BED = {-3200, -4200};

// Written out because the numbers have gaps: 4 and 11 are not used. Scripts, doors, boundaries and
// calls all refer to views by these.
enum View : u8 {
    VIEW_SOUTH_WEST = 3,
    VIEW_SOUTH_EAST = 5,
    VIEW_TELEPHONE = 6,
    VIEW_PANES = 7,
    VIEW_NORTH_WEST = 8,
    VIEW_CALL = 9,
    VIEW_RINGS = 10,
    VIEW_STRANGER = 12,
    VIEW_ARRIVAL = 13,
};
// These are places in room.captions as well as commands of the actions. CAPTIONS comes to 18, one
// more than the last, and gives the list its size, so new captions belong before it.
enum Caption : u8 {
    CAPTION_SHUT = 1,
    CAPTION_TELEPHONE, // its place on the floor; what is said stands in the file of the calls
    CAPTION_TRACKS = 5,
    CAPTION_TOWER = 14,
    CAPTION_GUARD = 16,
    CAPTION_GUARD_TYPE_B,
    CAPTIONS,
};

// The room's walls and the body of the tower share this finish, and a change shows on both.
constexpr Finish FACADE = {
    .pattern = Pattern::TILES, .color = color(132, 124, 116), .other = color(62, 58, 56), .size = 900};
constexpr Finish COBBLES = {.pattern = Pattern::BRICKS,
                            .color = color(104, 98, 96),
                            .other = color(44, 42, 44),
                            .size = 420,
                            .gloss = 0.22f};
constexpr Finish RED_PAINT = {.color = color(138, 28, 26), .gloss = 0.15f};
/// Of shops that are shut: the square is mirrored in it.
constexpr Finish DARK_GLASS = {.pattern = Pattern::MIRROR, .color = color(18, 22, 28), .gloss = 0.4f};
constexpr Finish IRON = {.color = color(60, 62, 68), .gloss = 0.3f};
constexpr Finish STEEL = {.color = color(84, 98, 112), .gloss = 0.35f};

// --- How it looks

/// A pillar with the telephone on its west side, and the light on top.
void _addTelephone(RoomPlan& room) {
    const auto [x, z] = TELEPHONE;
    // Reaches from x - 150 to x + 270, which leaves 115 to the east wall. The parts on its west
    // side are placed against that face at x - 150.
    addBox(room, {x + 60, z}, 420, 620, 0, LIGHT - 60, RED_PAINT, true);
    addBox(room, {x + 60, z}, 520, 720, LIGHT - 110, 70, IRON);
    // Its back lies 20 inside the pillar, so no gap can open between them. The receiver and the
    // plate below stand out from its front at x - 250 in the same way.
    addBox(room, {x - 190, z}, 120, 400, 760, 560, IRON);
    addBox(room, {x - 265, z - 120}, 60, 90, 930, 330, {.color = color(20, 20, 22), .gloss = 0.3f});
    addBox(room, {x - 255, z + 70}, 20, 160, 1010, 190, {.color = color(170, 170, 160)});
    addBox(room, {x - 170, z}, 380, 700, 700, 40, STEEL);
    room.props.push_back(globe(x, z, 55, {.pattern = Pattern::GLOW, .color = color(70, 150, 150)},
                               {.above = LIGHT - 10, .blocks = false}));
}

/// A strongbox, a crate of rounds, a locker and a case.
void _addContainers(RoomPlan& room) {
    constexpr Finish OLIVE = {.color = color(74, 82, 48), .gloss = 0.1f};
    constexpr Finish YELLOW = {.color = color(190, 150, 40), .gloss = 0.2f};
    const auto add = [&room](PlanPoint at, float width, float depth, float height, Finish finish,
                             PropStyle style = {}) {
        room.props.push_back(block(at.x, at.z, width, depth, height, finish, style));
    };
    // Fittings don't block; the body of each container alone stands in her way.
    const PropStyle detail = {.blocks = false};
    add(BOX, 520, 900, 480, STEEL);
    // The lid stands out 20 on every side, and the brass lock reaches 10 further than that on the
    // east, towards the middle of the square.
    add(BOX, 560, 940, 90, STEEL, {.above = 480, .blocks = false});
    add({BOX.x + 270, BOX.z}, 40, 160, 150, BRASS, {.above = 380, .blocks = false});
    add(CRATE, 500, 760, 400, OLIVE);
    // Larger than the crate by 5 on each side and 10 on top; with equal faces the two colours
    // would lie in one plane.
    add(CRATE, 510, 90, 410, YELLOW, detail);
    add(LOCKER, 460, 900, 1750, OLIVE);
    add({LOCKER.x - 235, LOCKER.z}, 20, 20, 1600, STEEL, {.above = 70, .blocks = false});
    add({LOCKER.x - 245, LOCKER.z + 90}, 40, 40, 180, BRASS, {.above = 850, .blocks = false});
    add(CASE, 900, 420, 300, {.color = color(30, 32, 36), .gloss = 0.3f});
    add({CASE.x, CASE.z - 215}, 240, 30, 60, STEEL, {.above = 170, .blocks = false});
}

/// Along the walls, where nobody passes behind it: beds with trees, and lamps on posts.
void _addGarden(RoomPlan& room) {
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    for (const PlanPoint at : {TOWER_BED, GUARDS_BED, PlanPoint{3250, 4950}}) {
        add(block(at.x, at.z, 700, 700, 430, WHITE_MARBLE));
        add(block(at.x, at.z, 600, 600, 90, FOLIAGE, {.above = 420, .blocks = false}));
        add(pillar(at.x, at.z, 60, 1100, DARK_WOOD, {.above = 430, .blocks = false}));
        // The crown's middle is at 1850, so it reaches down to 1430 and swallows the top of the
        // trunk, which ends at 1530.
        add(globe(at.x, at.z, 420, FOLIAGE, {.above = 1850, .blocks = false}));
    }
    for (const PlanPoint at :
         {PlanPoint{-3350, 3700}, {-3350, -1550}, {750, 5100}, {6750, -2700}, {6750, 4400}}) {
        // With a radius of 120 the lamp begins at 2380, and the post of 2420 ends inside it.
        // Change one height and the other has to follow.
        room.lamps.push_back(
            {.x = at.x, .z = at.z, .above = 2500, .power = 1.5f, .inner = 700, .outer = 4800, .radius = 120});
        add(pillar(at.x, at.z, 60, 2420, IRON));
        add(pillar(at.x, at.z, 130, 160, GREEN_MARBLE));
    }
    for (const PlanPoint at : {PlanPoint{-1300, -1500}, {3700, -1500}}) {
        // Light alone, for the middle of the square: no post is put under these two, and their
        // radius is 0.
        room.lamps.push_back(
            {.x = at.x, .z = at.z, .above = 3900, .power = 1.1f, .inner = 1500, .outer = 6500, .radius = 0});
    }
}

void _addPanes(RoomPlan& room) {
    // The place is measured along the wall from its first corner: x = 2700 on the north wall is
    // 2700 + 3600 = 6300. The east wall runs from north to south, so there z = -900 becomes NORTH
    // + 900.
    const auto pane = [&room](u32 wall, float at, float width) {
        room.panels.push_back(
            {.wall = wall, .at = at, .above = 150, .width = width, .height = 2300, .finish = DARK_GLASS});
    };
    pane(1, 2700 - WEST, 900);
    pane(1, 3900 - WEST, 1300);
    pane(1, -1900 - WEST, 2400);
    pane(1, 150 - WEST, 900);
    pane(2, NORTH + 900, 4000);
}

/// The tower itself, with a window lit here and there.
void _addTower(RoomPlan& room) {
    constexpr Finish LIT = {.pattern = Pattern::GLOW, .color = color(126, 88, 44)};
    constexpr Finish DARK = {.color = color(26, 30, 42), .gloss = 0.4f};
    // Its front is at NORTH + 100, behind the north wall. The windows reach from NORTH + 60 to
    // NORTH + 120 and so stand 40 before it.
    room.props.push_back(block(1700, NORTH + 250, 11000, 300, 9000, FACADE, {.blocks = false}));
    s32 number = 0;
    // Four rows, at 3300, 4800, 6300 and 7800; the last ends at 8700, under the tower's 9000.
    for (float above = 3300; above < 8000; above += 1500) {
        for (float x = -3200; x < 7000; x += 1000) {
            // Every fifth window is lit, since 7 * number divides by 5 only when number does. With
            // eleven to a row, the lit ones move one column west with each row: the fifth and
            // tenth, then the fourth and ninth.
            const Finish& pane = ++number * 7 % 5 == 0 ? LIT : DARK;
            room.props.push_back(block(x, NORTH + 90, 460, 60, 900, pane, {.above = above, .blocks = false}));
        }
    }
}

/// The telephone is heard in 5, 6, 7 and 9 alone.
void _addViews(RoomPlan& room) {
    // Heights count from the square's own floor, up being negative: VIEW_CALL looks at -1250,
    // where the telephone hangs. VIEW_CALL, VIEW_RINGS and VIEW_STRANGER have no boundary below,
    // so walking never leads to them; the entry, the calls and the scripts choose them.
    room.views = {
        {.number = VIEW_SOUTH_WEST, .from = {-1350, -4300, -11300}, .at = {-1350, -500, -2900}, .zoom = 300},
        {.number = VIEW_SOUTH_EAST, .from = {3900, -4300, -11300}, .at = {3900, -500, -2900}, .zoom = 285},
        {.number = VIEW_TELEPHONE, .from = {-2900, -2700, 1000}, .at = {6900, -700, 1000}, .zoom = 230},
        {.number = VIEW_PANES, .from = {3900, -3300, -3700}, .at = {3900, -700, 4300}, .zoom = 240},
        {.number = VIEW_NORTH_WEST, .from = {-1350, -3300, -3700}, .at = {-1350, -700, 4300}, .zoom = 250},
        {.number = VIEW_CALL, .from = {5350, -1450, 1500}, .at = {6500, -1250, 2270}, .zoom = 240},
        {.number = VIEW_RINGS, .from = {4300, -1700, 500}, .at = {6570, -1200, 2270}, .zoom = 240},
        {.number = VIEW_STRANGER, .from = {3300, -1500, -3100}, .at = {4700, -850, -500}, .zoom = 230},
        {.number = VIEW_ARRIVAL, .from = {4100, -3000, 650}, .at = {-3600, -650, 650}, .zoom = 225},
    };
    // Three rows of two
    constexpr float MIDDLE = 900, FIRST = -1600, SECOND = 2900;
    // Left and right are as seen when going from the first point to the second: northwards, left
    // is west; eastwards, left is north. Swapping the points without the views would show the
    // wrong side.
    const auto split = [&room](PlanPoint from, PlanPoint to, View left, View right) {
        room.boundaries.push_back({.from = from, .to = to, .left = left, .right = right});
    };
    // Seven lines part six fields. They meet at x = 900 and end at the walls, so she can't slip
    // from one field into another without crossing a line.
    split({MIDDLE, SOUTH}, {MIDDLE, FIRST}, VIEW_SOUTH_WEST, VIEW_SOUTH_EAST);
    split({MIDDLE, FIRST}, {MIDDLE, SECOND}, VIEW_ARRIVAL, VIEW_TELEPHONE);
    split({MIDDLE, SECOND}, {MIDDLE, NORTH}, VIEW_NORTH_WEST, VIEW_PANES);
    split({WEST, FIRST}, {MIDDLE, FIRST}, VIEW_ARRIVAL, VIEW_SOUTH_WEST);
    split({MIDDLE, FIRST}, {EAST, FIRST}, VIEW_TELEPHONE, VIEW_SOUTH_EAST);
    split({WEST, SECOND}, {MIDDLE, SECOND}, VIEW_NORTH_WEST, VIEW_ARRIVAL);
    split({MIDDLE, SECOND}, {EAST, SECOND}, VIEW_PANES, VIEW_TELEPHONE);
}

// --- What happens

void _addStranger(RoomPlan& room) {
    constexpr u8 STRANGER = 19;
    // The placement and the resource below belong together by entryId, and each list has to close
    // with AREA_ENTRY_END. Unlike the views, the height here includes the level of the square,
    // hence -2390.
    room.tables["room/meridane_stage/gMeridaneStageSquareVariant1Placements"] = discRecords<AreaPlacement>(
        {{.entryId = STRANGER, .x = 4800, .y = -static_cast<s16>(LEVEL), .z = -500, .yaw = FACING_SOUTH},
         {.entryId = AREA_ENTRY_END}});
    room.tables["room/meridane_square/_gMeridaneSquareVariant1Resources"] =
        discRecords<AreaResource>({{.entryId = STRANGER, .fileNumber = 19}, {.entryId = AREA_ENTRY_END}});
}

void _addScenes(RoomPlan& room) {
    constexpr s32 STANDS = 1, PANORAMA_BEGINS = 0, PANORAMA_ENDS = 1, PANORAMA_FRAMES = 400;
    constexpr s32 UNTIL_IT_HAS_GONE = 170;
    const std::string square = "room/meridane_square/_gMeridaneSquare";
    // Shared by a scene and its skip script, so that both leave the same state behind.
    const EvsCommand sheIsFree = scriptLetGo(), cleanUp = scriptCleanUp(),
                     lightFlashes = scriptTell(GAME_TASK_SLOT_ROOM_EFFECT,
                                               MERIDANE_SQUARE_MESSAGE_SET_TELEPHONE_LIGHT_MODE, 1);
    tellScript(
        room, square + "ArrivalEventScript",
        {kesraPlays(STANDS, 0), calls(PANORAMA_BEGINS), scriptWait(PANORAMA_FRAMES), sheIsFree, scriptEnd()});
    // Skipping may cut the scene off during its wait, before she is let go. So this script cleans
    // up, ends the panorama, sets the view and lets her go itself.
    tellScript(room, square + "ArrivalSkipScript",
               {cleanUp, calls(PANORAMA_ENDS), scriptView(VIEW_ARRIVAL), sheIsFree, scriptEnd()});
    // The stranger is shown for 170, the ringing telephone for 70, then the view returns to where
    // she stands. The light is told to flash first, and the skip script tells it again.
    tellScript(room, square + "TelephoneSceneScript",
               {lightFlashes, scriptView(VIEW_STRANGER), scriptWait(UNTIL_IT_HAS_GONE),
                scriptView(VIEW_RINGS), scriptWait(70), scriptViewBack(), scriptEnd()});
    tellScript(room, square + "TelephoneSceneSkipScript",
               {cleanUp, lightFlashes, scriptViewBack(), scriptEnd()});
}

void _addActions(RoomPlan& room) {
    // The reach goes to each side of the point, so 1500 makes a field of 3000 by 3000.
    const auto look = [&room](PlanPoint at, float reach, Caption command) {
        addLook(room, at, 2 * reach, 2 * reach, command, FACING_THE_MIDDLE, TO_ROOM);
    };
    look(TELEPHONE, 1500, CAPTION_TELEPHONE);
    look(TOWER_BED, 1000, CAPTION_TOWER);
    look(GUARDS_BED, 1000, CAPTION_GUARD);
    room.actions.push_back({.middle = {3700, -3700},
                            .width = 1200,
                            .depth = 1200,
                            .control = DIRECTION_ACTION_ROOM,
                            .parameter0 = 0});
}

void _addCaptions(RoomPlan& room) {
    const auto kesra = [](std::string_view text) {
        return CaptionCommand{.texts = {{.text = text, .speaker = CAPTION_KESRA}}};
    };
    // Has to come before the lines below, which write by index. Numbers that get no text, such as
    // 2 for the telephone, stay empty.
    room.captions.resize(CAPTIONS);
    room.captions[CAPTION_SHUT] = kesra("The lifts are still. Nobody gets up\nor down any more.");
    room.captions[CAPTION_TRACKS] = kesra("Bare feet, and claws. They lead away\nfrom here.");
    room.captions[CAPTION_TOWER] = kesra("Ninety floors, and hardly a light.");
    room.captions[CAPTION_GUARD] = kesra("A guard's cap. I should aim first and\nask later.");
    // A copy, so it must follow the line above; both numbers say the same.
    room.captions[CAPTION_GUARD_TYPE_B] = room.captions[CAPTION_GUARD];
}

RoomPlan _square() {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::MeridaneSquare};
    // The order gives the walls their numbers: 0 is west, 1 north, 2 east, 3 south. Doors, panes
    // and unseenWalls rely on it, and another first corner would move them all.
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.level = LEVEL;
    room.height = 0;
    room.floor = COBBLES;
    room.walls = FACADE;
    // The southern cameras stand at z = -11300, far outside this wall at -4600, and look north
    // across it.
    room.unseenWalls = {3};
    room.wainscotFinish = WHITE_MARBLE;
    room.ambient = {0.06f, 0.075f, 0.14f};
    // Each door names the view of the field it opens into. The west door at z = 2500 lies between
    // -1600 and 2900, so its view is VIEW_ARRIVAL; if the boundaries move, check these too.
    room.doors = {
        {.wall = 1,
         .at = 1700 - WEST,
         .entry = 1,
         .toArea = area::MeridanePatio,
         .toEntry = 1,
         .view = VIEW_PANES,
         .width = 1500},
        {.wall = 1,
         .at = 5600 - WEST,
         .entry = 2,
         .toArea = area::MeridaneEastElevatorHall,
         .toEntry = 1,
         .view = VIEW_PANES,
         .width = 1300},
        {.wall = 0,
         .at = -2500 - SOUTH,
         .entry = 3,
         .toArea = area::MeridaneForkedRoad,
         .toEntry = 3,
         .view = VIEW_SOUTH_WEST,
         .width = 1500},
        {.wall = 0,
         .at = 2500 - SOUTH,
         .entry = 4,
         .toArea = area::MeridaneWestElevatorHall,
         .toEntry = 2,
         .view = VIEW_ARRIVAL,
         .width = 1300},
    };
    // The panorama lies where mirrors copy the picture; in this view there are none.
    room.entries = {{.number = 7, .at = {-2700, 2500}, .yaw = FACING_EAST, .view = VIEW_CALL}};
    _addTelephone(room);
    _addContainers(room);
    _addGarden(room);
    _addPanes(room);
    _addTower(room);
    _addViews(room);
    room.surfaces = {{.name = "DefaultSurfaceProperties"}, {.name = "Class4SurfaceProperties"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_STONE}};
    _addStranger(room);
    _addScenes(room);
    _addActions(room);
    _addCaptions(room);
    // The calls find their telephone by THING_TELEPHONE, the same number that its thing bears
    // below.
    room.captionFiles = {{.captions = telephoneCalls(
                              CallsOf::TOWER, {.view = VIEW_CALL, .saves = 2, .thing = THING_TELEPHONE})}};
    addThings(room, {{THING_TELEPHONE, KIND_TELEPHONE, TELEPHONE},
                     {2, KIND_BOX, BOX, "A strongbox. My key fits."},
                     {11, INVENTORY_ITEM_9MM_PB, CRATE, "Rounds, more than I can carry.", AREA_OBJECT_SUPPLY},
                     {5, INVENTORY_ITEM_MP5A5, LOCKER, "A weapons locker. It isn't locked."},
                     {6, INVENTORY_ITEM_BELT_POUCH, CASE, "A guard's case. He won't need it."}});
    room.hints = {{OBJECTIVE_MERIDANE_CALL_MADE,
                   "They come from the fountain. The security room\nbehind it opens the shutters."}};
    return room;
}
const RoomContent _gSquare(_square);

} // namespace
