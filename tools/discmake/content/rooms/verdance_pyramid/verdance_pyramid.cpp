// Within the pyramid: a way in, a chamber with a stone disc in its wall, and steps up to the altar.
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/view_changes.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/verdance/verdance_areas.h"

namespace {

// Describes the pyramid's chamber as a RoomPlan, together with a saved game that starts in it and
// its sounds. _pyramid sets the outline, finishes and doors and then hands the same plan to
// helpers, which add stonework, props, lights, cameras and texts. State 1 has the gap above the
// altar's door shut and state 2 has it open; lights, props and views have to agree on these
// numbers. Lengths share one set of constants, with x growing to the east and z to the north.
enum Wall : u32 { WALL_OF_ALTAR = 5, WALL_OF_PATH = 11 };
// The numbers are also the places in viewMaps, counted from 1. Number 8 there is the painted
// picture of the disc's socket, so a further view of the room must not take it.
enum View : u8 {
    VIEW_NORTH_WEST = 1,
    VIEW_ENTRANCE,
    VIEW_DISC,
    VIEW_STEPS,
    VIEW_SOUTH_WEST,
    VIEW_STEPS_OPEN,
    VIEW_NORTH_EAST
};
// Numbers start at 1, so CAPTIONS, one past the last, is also the length the list needs with its
// empty place 0.
enum Caption : u8 {
    CAPTION_TURN = 1,
    CAPTION_ORDER,
    CAPTION_ORDER_AGAIN,
    CAPTION_MODEL,
    CAPTION_BOWL,
    CAPTION_RELIEF,
    CAPTIONS
};
constexpr PlanStates IS_SHUT = inStates(1), IS_OPEN = inStates(2);
constexpr s16 SURFACE_STONE = 2;

// The way in, the chamber and the steps, from the south to the north
constexpr float WAY = 1500, SIDE = 3600, SOUTH = -6000, CHAMBER = -1800, STEPS = 4600, LANDING = 9000,
                NORTH = 10400, HEIGHT = 4700, RISE = 1800;
// The model stands in the middle of the chamber, as (-1800 + 4600) / 2 is 1400, and the cameras
// change along the same lines. The disc's x is that of the east wall.
constexpr PlanPoint MODEL = {0, 1400}, DISC = {SIDE, -200};

constexpr Finish FLOOR = {.pattern = Pattern::TILES,
                          .color = color(150, 128, 94),
                          .other = color(92, 78, 58),
                          .size = 1100,
                          .gloss = 0.12f};
constexpr Finish WALLS = {
    .pattern = Pattern::BRICKS, .color = color(168, 142, 102), .other = color(108, 90, 66), .size = 1200};
constexpr Finish CEILING = {.color = color(92, 78, 58)};
constexpr Finish CARVED = {.color = color(194, 162, 110)};
constexpr Finish DARK = {.color = color(58, 48, 38)};
constexpr Finish BRONZE = {.color = color(128, 98, 54), .gloss = 0.35f};
constexpr Finish JADE = {.pattern = Pattern::MARBLE,
                         .color = color(84, 142, 118),
                         .other = color(44, 88, 76),
                         .size = 700,
                         .gloss = 0.3f};
constexpr Finish FIRE = {.pattern = Pattern::GLOW, .color = color(255, 206, 130)};
constexpr Finish DAYLIGHT = {.pattern = Pattern::GLOW, .color = color(255, 248, 222)};
constexpr Finish RELIEF = {
    .pattern = Pattern::DAMASK, .color = color(126, 100, 66), .other = color(196, 168, 108), .size = 460};

/// Each course of stones reaches farther in than the one below it, as in the pyramid's own shape.
void _vault(RoomPlan& room) {
    constexpr float FIRST = 2900, COURSE = 450, IN = 420;
    const float middle = (CHAMBER + STEPS) / 2, length = STEPS - CHAMBER;
    // The courses reach 420, 840, 1260 and 1680 in from each side wall, with their feet at 2900,
    // 3350, 3800 and 4250. Every box goes on up to the ceiling, so no gap can open between two
    // courses; what shows of each is its foot and its inner edge.
    for (s32 course = 0; course != 4; course++) {
        const float reach = IN * static_cast<float>(course + 1),
                    above = FIRST + COURSE * static_cast<float>(course);
        for (const float side : {-1.0f, 1.0f}) {
            addBox(room, {side * (SIDE - reach / 2), middle}, reach, length, above, HEIGHT - above, WALLS);
        }
    }
    // Both ways are lower than the chamber.
    addBox(room, {0, (SOUTH + CHAMBER) / 2}, 2 * WAY + 200, CHAMBER - SOUTH, 2900, HEIGHT - 2900, WALLS);
}

/// The pyramid once more, as high as she is; on it lie the altar's four plates.
void _addModel(RoomPlan& room) {
    for (s32 step = 0; step != 5; step++) {
        // Widths go from 1560 down to 560, and five steps of 190 end at 950, the height at which
        // the plates lie.
        const float wide = 1560 - 250 * static_cast<float>(step);
        addBox(room, MODEL, wide, wide, 190 * static_cast<float>(step), 190, step % 2 ? JADE : CARVED,
               step == 0);
    }
    for (const float x : {-170.0f, 170.0f}) {
        for (const float z : {-170.0f, 170.0f}) {
            // A plate reaches from 95 to 245 off the middle, within the 280 that the top step has
            // to each side.
            addBox(room, {MODEL.x + x, MODEL.z + z}, 150, 150, 950, 26, BRONZE);
        }
    }
}

void _addDisc(RoomPlan& room) {
    // A ball in the wall: only so much of it stands out as makes a round shield.
    addBox(room, {DISC.x - 40, DISC.z}, 80, 1900, 500, 1900, CARVED);
    // The middle lies 620 behind the wall, so a radius of 980 brings the ball 360 into the room,
    // 280 beyond the face of its frame. Its height of 1450 is the middle of that frame, which goes
    // from 500 to 2400.
    room.props.push_back(globe(DISC.x + 620, DISC.z, 980, JADE, {.above = 1450, .blocks = false}));
    // The mark lies on the face of the frame, above the disc, as the painted socket has one above
    // it too.
    addBox(room, {DISC.x - 95, DISC.z}, 30, 90, 2080, 260, BRONZE);
    for (const float side : {-1.0f, 1.0f}) {
        // At 2900 the pillars end where the lowest course of the vault begins, so they seem to
        // carry it.
        room.props.push_back(pillar(DISC.x - 330, DISC.z + side * 1500, 210, 2900, CARVED));
    }
}

void _lightBowls(RoomPlan& room) {
    // Two stand along the way in, four near the corners of the chamber, and two beside the foot of
    // the steps.
    constexpr PlanPoint BOWLS[] = {{-1180, -3900}, {1180, -2300}, {-3200, -1400}, {-3200, 4200},
                                   {3200, -1400},  {3200, 4200},  {-1800, 4250},  {1800, 4250}};
    for (const PlanPoint at : BOWLS) {
        room.props.push_back(pillar(at.x, at.z, 150, 850, CARVED));
        // Bowl and flame do not block; the pillar below them already does. The bowl ends at 940,
        // and the flame around 1000 looks out of it.
        room.props.push_back(pillar(at.x, at.z, 230, 90, BRONZE, {.above = 850, .blocks = false}));
        room.props.push_back(globe(at.x, at.z, 130, FIRE, {.above = 1000, .blocks = false}));
        addLight(room, at, 1500, color(255, 204, 136), 0.56f, 700, 5200);
    }
    // These two have no bowl. In either state just one of them shines: a dim, warm one over the
    // steps, or a brighter and whiter one near the door when the gap lets daylight in.
    addLight(room, {0, 7000}, 3600, color(255, 214, 150), 0.5f, 900, 4600).states = IS_SHUT;
    addLight(room, {0, 9500}, 4300, color(255, 246, 220), 1.2f, 2200, 8000).states = IS_OPEN;
}

void _addSteps(RoomPlan& room) {
    // The slope climbs from 0 to RISE between STEPS and LANDING, and the level piece goes on at
    // that height. Both must meet in the same z and height, or the floor would jump at the
    // landing.
    room.banks = {{{-WAY, STEPS}, {WAY, LANDING}, 0, RISE, CARVED, SURFACE_STONE, true},
                  {{-WAY, LANDING}, {WAY, NORTH}, RISE, RISE, FLOOR, SURFACE_STONE}};
    // A gap above the door: shut with a slab, and open once the altar has changed
    for (const PlanStates states : {IS_SHUT, IS_OPEN}) {
        room.props.push_back(block(0, NORTH - 20, 1900, 60, 420, states == IS_SHUT ? DARK : DAYLIGHT,
                                   {.above = RISE + 2350, .blocks = false, .states = states}));
    }
    for (const float side : {-1.0f, 1.0f}) {
        // Walls 4 and 6 of the outline are the west and the east side of the steps. Heights count
        // from the chamber's floor, so whatever hangs up here adds RISE.
        room.panels.push_back({.wall = side < 0 ? 4u : 6u,
                               .at = 2500,
                               .above = RISE + 500,
                               .width = 2200,
                               .height = 1100,
                               .finish = RELIEF,
                               .frameFinish = CARVED});
    }
}

void _addViews(RoomPlan& room) {
    // Camera heights are negative upwards, unlike the heights of boxes and props. Both views of
    // the steps copy this one, so the picture keeps its angle when the gap opens.
    constexpr PlanView UP = {
        .number = VIEW_STEPS, .from = {600, -3100, 900}, .at = {-50, -1600, 7500}, .zoom = 285};
    // Each quarter of the chamber is seen from the opposite one.
    const auto addQuarter = [&room](View number, float x, float z, float toX, float toZ) {
        room.views.push_back({.number = number, .from = {x, -2800, z}, .at = {toX, -500, toZ}, .zoom = 290});
    };
    // This starts the list anew; a view added to the plan earlier would be lost.
    room.views = {
        {.number = VIEW_ENTRANCE, .from = {800, -2500, 500}, .at = {-100, -500, -4300}, .zoom = 260}};
    // The quarter with the disc is the south-east one, so VIEW_DISC looks there from the
    // north-west.
    addQuarter(VIEW_DISC, -2500, 4000, 1900, -300);
    addQuarter(VIEW_SOUTH_WEST, 2500, 4000, -1900, -300);
    addQuarter(VIEW_NORTH_EAST, -2500, -1200, 1900, 3100);
    addQuarter(VIEW_NORTH_WEST, 2500, -1200, -1900, 3100);
    room.views.push_back(UP);
    room.views.push_back(UP);
    // The last view is the second copy of UP; number and state have to be set before another view
    // is added.
    room.views.back().number = VIEW_STEPS_OPEN;
    room.views.back().state = 2;
    // The second map, for the open state, exchanges places 4 and 6: where VIEW_STEPS is asked for,
    // VIEW_STEPS_OPEN comes. The changes below can therefore name VIEW_STEPS alone.
    room.viewMaps = {{}, {1, 2, 3, VIEW_STEPS_OPEN, 5, VIEW_STEPS, 7, 8}};
    // The view to the north of the line comes first, then the one to the south; along x it is
    // west, then east. Somebody walking north at x = -500 gets VIEW_SOUTH_WEST at -1800,
    // VIEW_NORTH_WEST at 1400 and VIEW_STEPS at 4600. Each way is split at x = 0, as it borders on
    // two quarters.
    changeViewAtZ(room, CHAMBER, -WAY, 0, VIEW_SOUTH_WEST, VIEW_ENTRANCE);
    changeViewAtZ(room, CHAMBER, 0, WAY, VIEW_DISC, VIEW_ENTRANCE);
    changeViewAtX(room, 0, CHAMBER, MODEL.z, VIEW_SOUTH_WEST, VIEW_DISC);
    changeViewAtX(room, 0, MODEL.z, STEPS, VIEW_NORTH_WEST, VIEW_NORTH_EAST);
    changeViewAtZ(room, MODEL.z, -SIDE, 0, VIEW_NORTH_WEST, VIEW_SOUTH_WEST);
    changeViewAtZ(room, MODEL.z, 0, SIDE, VIEW_NORTH_EAST, VIEW_DISC);
    changeViewAtZ(room, STEPS, -WAY, 0, VIEW_STEPS, VIEW_NORTH_WEST);
    changeViewAtZ(room, STEPS, 0, WAY, VIEW_STEPS, VIEW_NORTH_EAST);
}

void _addTexts(RoomPlan& room) {
    constexpr u8 ACTION_DISC = 1;
    // The list gets its length before the captions are filled in by number.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_TURN, "A stone disc. It has been turned before.\n[11:Turn it][12:Leave it]");
    // The words repeat ORDER of the socket's picture, group by group. The closing question points
    // to the four plates on the model, whose caption gives their strokes.
    say(room, CAPTION_ORDER,
        {kesraSays("It is set. Between the disc and its rim there\nare strokes now, in twelve groups."),
         kesraSays("Three, four, one, two. One, two, three, four."), kesraSays("Two, one, four, three."),
         kesraSays("One to four strokes each. Where have I seen\nfour of something?")});
    say(room, CAPTION_ORDER_AGAIN,
        {kesraSays("Three, four, one, two. One, two, three, four."), kesraSays("Two, one, four, three.")});
    say(room, CAPTION_MODEL,
        "The pyramid, as a model. On its top lie four\nplates with strokes: one, two, three, four.");
    say(room, CAPTION_BOWL, "Gas. The fire looks a thousand years old, and\nits tap is from last century.");
    say(room, CAPTION_RELIEF, "Somebody steps from stone to stone, and the\nwater makes way.");
    // The place reaches from 300 to 1200 in front of the wall, between the two pillars, and asks
    // for a look to the east, where the disc is.
    room.actions = {{.middle = {DISC.x - 750, DISC.z},
                     .width = 900,
                     .depth = 1300,
                     .control = DIRECTION_ACTION_ROOM,
                     .parameter0 = ACTION_DISC,
                     .facing = FACING_EAST}};
    addLook(room, {MODEL.x, MODEL.z - 1200}, 1600, 700, CAPTION_MODEL, 0);
    addLook(room, {-2900, 3500}, 1100, 800, CAPTION_BOWL, 0);
    // The relief is read from the landing, so this place has to be raised to the floor there.
    addLook(room, {-850, 9600}, 1100, 1300, CAPTION_RELIEF, FACING_WEST).above = RISE;
}

RoomPlan _pyramid() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::VerdancePyramid};
    // Wall n runs from point n to the next one, counted from 0. That makes 5 the north end and 11,
    // which closes the outline, the south end; a point put in between would shift the numbers used
    // for doors and panels.
    room.outline = {{-WAY, SOUTH}, {-WAY, CHAMBER}, {-SIDE, CHAMBER}, {-SIDE, STEPS},
                    {-WAY, STEPS}, {-WAY, NORTH},   {WAY, NORTH},     {WAY, STEPS},
                    {SIDE, STEPS}, {SIDE, CHAMBER}, {WAY, CHAMBER},   {WAY, SOUTH}};
    room.height = HEIGHT;
    room.floorSurface = SURFACE_STONE;
    room.floor = FLOOR;
    room.walls = WALLS;
    room.ceiling = CEILING;
    room.wainscot = 420;
    room.wainscotFinish = {.color = color(116, 92, 60)};
    room.ambient = {0.09f, 0.076f, 0.06f};
    // Both end walls are twice WAY long, so a door at WAY sits in the middle. The entry numbers
    // have to fit those that the two neighboring areas use for their way back.
    room.doors = {{.wall = WALL_OF_PATH,
                   .at = WAY,
                   .entry = 1,
                   .toArea = area::VerdanceWoodlandPath,
                   .toEntry = 2,
                   .view = VIEW_ENTRANCE,
                   .departureSound = 0x55200001,
                   .arrivalSound = 0x55200002,
                   .leaf = BRONZE,
                   .frame = CARVED},
                  {.wall = WALL_OF_ALTAR,
                   .at = WAY,
                   .entry = 2,
                   .toArea = area::VerdanceAltar,
                   .toEntry = 1,
                   .view = VIEW_STEPS,
                   .departureSound = 0x55200001,
                   .arrivalSound = 0x55200002,
                   .leaf = BRONZE,
                   .frame = CARVED}};
    // _addSteps, _addViews and _addTexts assign whole lists of banks, views and actions, so
    // additions of one's own to these belong after the calls. Props are only appended.
    _vault(room);
    _addModel(room);
    _addDisc(room);
    _lightBowls(room);
    _addSteps(room);
    _addViews(room);
    _addTexts(room);
    // Variants 1 to 4 have rewards of their own; the saved game below starts in variant 5, which
    // has no entry here.
    room.rewards = {{.variant = 1, .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT}},
                    {.variant = 2, .items = {INVENTORY_ITEM_556_RIFLE_ROUND}},
                    {.variant = 3, .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND}},
                    {.variant = 4, .items = {INVENTORY_ITEM_RECOVERY_3}}};
    return room;
}
const RoomContent _gPyramid(_pyramid);

std::vector<SavedGame> _makeGames() {
    return {
        {.card = "pyramid",
         .name = "the pyramid",
         .location = placeIn(STAGE_VERDANCE, area::VerdancePyramid, {.view = VIEW_ENTRANCE, .variant = 5}),
         .weapon = INVENTORY_ITEM_M4A1_RIFLE,
         .items = {INVENTORY_ITEM_RECOVERY_3},
         .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND}, GAME_FLAG_OBSERVATORY_LIGHT_SCENE_SEEN}}};
}
const SavedGameContent _gGames(_makeGames);

/// Its doors; the disc grinds on, falls into place, and is set.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // Sounds 1 and 2 are those the doors name for leaving and arriving. Number 5 lays three parts
    // over each other: the thud at once, the growl from 260 on and the chime from 420 on. In
    // number 6 both parts start together.
    return roomSounds(
        STAGE_VERDANCE, area::VerdancePyramid,
        {{1, growl(110, 520)},
         {2, thud(66, 420)},
         {3, growl(72, 1350)},
         {4, thud(80, 260)},
         {5, thud(60, 420) + later(260, growl(48, 1500)) + later(420, at(62, chime(640, 1400)))},
         {6, thud(90, 260) + squelch(240, 300)}});
});

} // namespace
