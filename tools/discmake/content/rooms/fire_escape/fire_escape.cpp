// The fire escape: a gallery of steel high on the tower's wall. From the bridge's door, beside which a
// telephone hangs, stairs lead down to the landing pad's.
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/telephone_calls.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "gameplay/scripts/cap_player.h"
#include "stages/meridane/meridane_areas.h"

namespace {

// Builds one room as a RoomPlan: two level galleries joined by a stair that falls from west to
// east, with doors, views, props, captions and a stranger in the way. _fireEscape lays out the
// plan and has _furnish add the props. The maker in _gFireEscape then adds the stranger's tables,
// the captions, the telephone's calls, a reward and the telephone's object row. These steps share
// the positions declared at the top, so a prop, its look and its table row move together. Looks
// name captions by number, so both sides use the Caption enum.
constexpr u8 THING_TELEPHONE = 30;
constexpr u16 KIND_TELEPHONE = 0x802;

// In the plan x grows to the east and z to the north, so the gallery is 8600 long and 2100 deep.
constexpr float WEST = -4300, EAST = 4300, SOUTH = 300, NORTH = 2400;
// The stairs fall 1600 over a run of 3200, which is 1 down for every 2 along. The banks, the
// railing posts and BOMB_ABOVE all rest on this slope.
constexpr float STAIRS_WEST = -2300, STAIRS_EAST = 900, UPPER = 1600; // heights are above the lower gallery
// The room's code has the lights of these.
constexpr PlanPoint TELEPHONE = {-3103, 2272}, BEACON = {1167, 1670}, LAMP = {2904, -229};
// Heights of the three lights, each belonging to the point above with the same name. _furnish puts
// a globe at exactly that point and height, so change them in pairs or the glow parts from its
// globe.
constexpr float TELEPHONE_LIGHT = 3344, BEACON_LIGHT = 913, LAMP_LIGHT = 2082;
constexpr PlanPoint GATE = {1900, NORTH}, STRANGER = {2900, 1350}, BOMB = {-500, 2100};
// The height of the stairs at BOMB.x: 1600 * (900 + 500) / 3200 = 700. Moving the bomb along x, or
// changing the stairs, means working this out again.
constexpr float BOMB_ABOVE = 700;

// VIEW_CALL belongs to no stretch of floor: the splits below leave it out, and it is handed to the
// telephone's calls instead.
enum View : u8 { VIEW_STAIRS = 3, VIEW_UPPER_STAIRS = 5, VIEW_UPPER = 6, VIEW_LOWER = 8, VIEW_CALL = 9 };
// The values index room.captions. Names without a number count on from the one before, so
// CAPTION_TELEPHONE is 4, CAPTION_STRANGER is 5 and CAPTIONS, the size of the list, is 12.
enum Caption : u8 {
    CAPTION_GATE = 1,
    CAPTION_BOMB = 3,
    CAPTION_TELEPHONE, // its place on the floor
    CAPTION_STRANGER,
    CAPTION_GATE_IS_BARRED = 9,
    CAPTION_LINE_IS_ALIVE = 11,
    CAPTIONS,
};

constexpr Finish GRATING = {.pattern = Pattern::TILES,
                            .color = color(74, 78, 82),
                            .other = color(20, 22, 26),
                            .size = 160,
                            .gloss = 0.2f};
constexpr Finish CONCRETE = {
    .pattern = Pattern::TILES, .color = color(112, 112, 110), .other = color(66, 68, 70), .size = 1500};
constexpr Finish STEEL = {.color = color(92, 98, 102), .gloss = 0.25f}, RED = {.color = color(150, 34, 26)};
constexpr Finish STEEL_DOOR = {
    .pattern = Pattern::PANELS, .color = color(84, 92, 96), .other = color(40, 44, 48), .size = 525};

void _addRailing(RoomPlan& room) {
    for (float x = WEST + 150; x < EAST; x += 860) {
        // Each post stands on the floor beneath it: the upper gallery, the lower one, or the slope
        // between them. The post at x = -710 gets 1600 * 1610 / 3200 = 805. This has to follow the
        // banks in _fireEscape, or posts would float or sink.
        const float ground = x < STAIRS_WEST   ? UPPER
                             : x > STAIRS_EAST ? 0
                                               : UPPER * (STAIRS_EAST - x) / (STAIRS_EAST - STAIRS_WEST);
        room.props.push_back(pillar(x, SOUTH + 40, 28, 950, STEEL, {.above = ground}));
    }
    // The bars run along the two level stretches and stop at the stairs, since a block lies flat
    // and can't follow the slope.
    for (const float above : {500.0f, 920.0f}) {
        room.props.push_back(block((WEST + STAIRS_WEST) / 2, SOUTH + 40, STAIRS_WEST - WEST, 40, 40, STEEL,
                                   {.above = UPPER + above, .blocks = false}));
        room.props.push_back(block((EAST + STAIRS_EAST) / 2, SOUTH + 40, EAST - STAIRS_EAST, 40, 40, STEEL,
                                   {.above = above, .blocks = false}));
    }
}

void _furnish(RoomPlan& room) {
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    _addRailing(room);
    // The lamp that flickers, on a post outside
    add(pillar(LAMP.x, LAMP.z, 30, LAMP_LIGHT - 60, STEEL));
    // The post ends at 2082 - 60 = 2022, one globe radius below the light, so the globe rests on
    // it with the light at its middle. LAMP.z is -229, which is beyond the south edge at 300.
    add(globe(LAMP.x, LAMP.z, 60, {.color = color(150, 150, 140)}, {.above = LAMP_LIGHT}));
    // The telephone, under a lamp of its own, with its light on top
    constexpr Finish BOX = {.color = color(118, 40, 34), .gloss = 0.25f},
                     BLACK = {.color = color(26, 28, 32), .gloss = 0.3f},
                     KEYS = {.color = color(206, 192, 160)};
    // Places a piece by its distance from the telephone along the wall and by how far its middle
    // stands out from the wall. A piece 140 deep with its middle 70 ahead therefore touches the
    // wall. Heights count from the upper gallery's floor.
    const auto onWall = [&](float aside, float ahead, float wide, float deep, float above, float high,
                            const Finish& finish) {
        add(block(TELEPHONE.x + aside, NORTH - ahead, wide, deep, high, finish,
                  {.above = UPPER + above, .blocks = false}));
    };
    onWall(0, 70, 420, 140, 1000, 620, BOX);
    // Its back lies at 165 - 30 = 135, just inside the box's front at 140, so no gap shows between
    // them.
    onWall(120, 165, 90, 60, 1150, 330, BLACK);
    onWall(-80, 150, 170, 20, 1230, 190, KEYS);
    onWall(0, 150, 560, 300, 2050, 40, STEEL);
    // The light hangs at 1990 above the gallery, 60 below the steel hood's underside at 2050, so
    // that the hood doesn't cover it.
    addLight(room, {TELEPHONE.x, NORTH - 420}, UPPER + 1990, color(255, 226, 176), 0.9f, 300, 1700);
    add(globe(TELEPHONE.x, TELEPHONE.z, 40, STEEL, {.above = TELEPHONE_LIGHT}));
    // The beacon at the foot of the stairs
    add(pillar(BEACON.x, BEACON.z, 60, BEACON_LIGHT - 40, STEEL));
    add(globe(BEACON.x, BEACON.z, 44, RED, {.above = BEACON_LIGHT}));
    // What somebody has left on the stairs
    add(block(BOMB.x, BOMB.z + 120, 420, 220, 170, {.color = color(164, 150, 96)}, {.above = BOMB_ABOVE}));
    // The glowing face spans z 2085 to 2115 and the bundle behind it begins at 2110, so it sticks
    // out of the front by 25.
    add(block(BOMB.x + 60, BOMB.z, 110, 30, 60, {.pattern = Pattern::GLOW, .color = color(220, 40, 30)},
              {.above = BOMB_ABOVE + 60, .blocks = false}));
    // A gate that stays shut
    add(block(
        GATE.x, GATE.z - 30, 1000, 60, 2100,
        {.pattern = Pattern::PANELS, .color = color(70, 74, 78), .other = color(34, 36, 40), .size = 250}));
    // Pipes along the wall
    for (const float above : {2500.0f, 2700.0f}) {
        // The pipes reach from x = -2450 to 4250 and so end east of the telephone's hood, whose
        // edge is at -2823.
        add(block(900, NORTH - 60, 6700, 90, 90, STEEL, {.above = above, .blocks = false}));
    }
}

RoomPlan _fireEscape() {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::MeridaneFireEscape};
    // Edge n runs from corner n to the next one: 0 is the west wall, 1 the north, 2 the east and 3
    // the south, which closes the outline. Doors and unseenWalls use these numbers.
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = 0;
    room.floor = GRATING;
    room.walls = CONCRETE;
    // The south side is the one the views look in from, so its wall must not be drawn across the
    // picture.
    room.unseenWalls = {3};
    room.ambient = {0.05f, 0.06f, 0.1f};
    // The first bank is level at 1600 and the second falls from 1600 to 0. East of STAIRS_EAST no
    // bank is needed, as the lower gallery is the plan's height 0.
    room.banks = {{{WEST, SOUTH}, {STAIRS_WEST, NORTH}, UPPER, UPPER, GRATING, 4},
                  {{STAIRS_WEST, SOUTH}, {STAIRS_EAST, NORTH}, UPPER, 0, GRATING, 4}};
    // The stranger bars the way along the lower gallery.
    addBarrier(room,
               {"lesser_stranger_collision_074DC", "lesser_stranger_collision_074E4",
                "lesser_stranger_collision_07504"},
               {.line = {{2400, 2400}, {2400, 300}}, .height = 2000, .surface = 2});
    // A door's place is measured from the start of its wall. The west wall starts in the south,
    // 300 + 1000, and the east wall in the north, 2400 - 1100, so both doors are at z = 1300.
    room.doors = {
        {.wall = 0,
         .at = 1000,
         .entry = 1,
         .toArea = area::MeridaneBridge,
         .toEntry = 2,
         .view = VIEW_UPPER,
         .leaf = STEEL_DOOR,
         .frame = STEEL},
        {.wall = 2,
         .at = 1100,
         .entry = 2,
         .toArea = area::MeridaneHelicopterLandingPad,
         .toEntry = 1,
         .view = VIEW_LOWER,
         .leaf = STEEL_DOOR,
         .frame = STEEL},
    };
    // Down the landing pad's stairs
    room.entries = {{.number = 3, .at = {EAST - 750, NORTH - 1100}, .yaw = 3072, .view = VIEW_LOWER}};
    room.lamps = {
        {.x = LAMP.x,
         .z = LAMP.z,
         .above = LAMP_LIGHT,
         .power = 1.3f,
         .inner = 900,
         .outer = 5200,
         .radius = 0},
        {.x = -4200, .z = 2300, .above = UPPER + 2300, .color = color(190, 210, 255), .outer = 4600},
        {.x = -1300, .z = 2330, .above = 3300, .color = color(190, 210, 255), .outer = 4200},
    };
    _furnish(room);
    // Shots pass through what bars the way.
    room.surfaces = {{.name = "DefaultSurfaceProperties"},
                     {.name = "SurfaceClass1Properties"},
                     {.name = "SurfaceClass2Properties", .letsProbesPass = true, .takesShots = false},
                     {.name = "SurfaceClass3Properties"},
                     {.name = "SurfaceClass6Properties"}};
    // Camera points have y growing downwards, so -4100 is 4100 up. The two upper views aim higher
    // than the lower ones because the floor there is higher.
    room.views = {
        {.number = VIEW_UPPER, .from = {-3300, -4100, -2100}, .at = {-3300, -2300, 1500}, .zoom = 200},
        {.number = VIEW_UPPER_STAIRS, .from = {-1400, -3500, -3000}, .at = {-900, -1300, 1500}, .zoom = 200},
        {.number = VIEW_STAIRS, .from = {500, -2500, -2400}, .at = {1500, -600, 1500}, .zoom = 180},
        {.number = VIEW_LOWER, .from = {1250, -2500, -2300}, .at = {3100, -600, 1500}, .zoom = 180},
        {.number = VIEW_CALL, .from = {-3500, -3000, 1100}, .at = {-3080, -2960, 2300}, .zoom = 240},
    };
    // The line is drawn from south to north, which puts the west on its left. Swapping the ends
    // would swap the two views.
    const auto split = [&room](float x, View west, View east) {
        room.boundaries.push_back({.from = {x, SOUTH}, .to = {x, NORTH}, .left = west, .right = east});
    };
    split(STAIRS_WEST, VIEW_UPPER, VIEW_UPPER_STAIRS);
    split(0, VIEW_UPPER_STAIRS, VIEW_STAIRS);
    split(2300, VIEW_STAIRS, VIEW_LOWER);

    // addLook returns the action it has added, and its height is set at once. The telephone and
    // the bomb need one, as they are above the lower gallery's level.
    const auto look = [&room](PlanPoint at, Caption command, s32 facing, float above = 0) {
        addLook(room, at, 900, 900, command, facing, TO_ROOM).above = above;
    };
    look({GATE.x, NORTH - 450}, CAPTION_GATE, 0);
    look({TELEPHONE.x, NORTH - 500}, CAPTION_TELEPHONE, 0, UPPER);
    look(BOMB, CAPTION_BOMB, FACING_ANYWHERE, BOMB_ABOVE);
    // The area spans x 1950 to 2550, across the barrier at 2400, so the stranger can be looked at
    // from the near side. Facing 1024 is east, towards it; the stranger's own yaw of 3072 is west.
    room.actions.push_back({.middle = {STRANGER.x - 650, STRANGER.z},
                            .width = 600,
                            .depth = 1500,
                            .control = DIRECTION_ACTION_CAPTION,
                            .parameter0 = CAPTION_STRANGER,
                            .parameter1 = CAP_EVENT_PAUSE_ACTORS,
                            .facing = 1024,
                            .number = 5});
    return room;
}

// --- Who is here, and what is said

void _addStranger(RoomPlan& room) {
    constexpr u8 LESSER = 10;
    // The entryId ties this row, which says where the stranger stands, to the resource row below,
    // which names its file. Both lists need the AREA_ENTRY_END row to close them.
    room.tables["room/meridane_stage/gMeridaneStageFireEscapePlacements"] =
        discRecords<AreaPlacement>({{.entryId = LESSER,
                                     .x = static_cast<s16>(STRANGER.x),
                                     .z = static_cast<s16>(STRANGER.z),
                                     .yaw = 3072},
                                    {.entryId = AREA_ENTRY_END}});
    room.tables["room/meridane_fire_escape/_gMeridaneFireEscapeActorResources"] = discRecords<AreaResource>(
        {{.entryId = LESSER, .fileNumber = 10, .fileGroupIndex = 3}, {.entryId = AREA_ENTRY_END}});
}

void _addCaptions(RoomPlan& room) {
    const auto kesra = [](std::string_view text) {
        return CaptionCommand{.texts = {{.text = text, .speaker = CAPTION_KESRA}}};
    };
    // The list gets its full size first, because the lines below write by index. Slots that get no
    // text here, CAPTION_TELEPHONE among them, stay as default commands.
    room.captions.resize(CAPTIONS);
    room.captions[CAPTION_GATE] = kesra("It's bolted from the other side.");
    room.captions[CAPTION_BOMB] = kesra("Explosives, and a clock that runs. They\nwant to bring the "
                                        "tower down.");
    room.captions[CAPTION_STRANGER] = kesra("It sways, and doesn't let me by.");
    room.captions[CAPTION_GATE_IS_BARRED] = kesra("Not with that thing behind me.");
    room.captions[CAPTION_LINE_IS_ALIVE] = kesra("An emergency telephone. The line is alive.");
}

const RoomContent _gFireEscape([] {
    RoomPlan room = _fireEscape();
    _addStranger(room);
    _addCaptions(room);
    // The thing named here is the flagIndex of the object row below; the two must stay the same
    // for the calls to belong to that telephone.
    room.captionFiles = {{.captions = telephoneCalls(
                              CallsOf::TOWER, {.view = VIEW_CALL, .saves = 3, .thing = THING_TELEPHONE})}};
    // Ostrane waits behind the next door.
    room.rewards = {{.variant = 1, .items = {INVENTORY_ITEM_RECOVERY_2}, .isForHardGames = true}};
    // The telephone stands on the upper gallery. Heights in this row grow downwards, so its y is
    // -1600.
    room.tables["room/meridane_stage/_gMeridaneStageFireEscapeObjectPlaces"] =
        discRecords<AreaObjectPlace>({{.flagIndex = THING_TELEPHONE,
                                       .kind = KIND_TELEPHONE,
                                       .state = AREA_OBJECT_PRESENT,
                                       .x = static_cast<s16>(TELEPHONE.x),
                                       .y = static_cast<s16>(-UPPER),
                                       .z = static_cast<s16>(TELEPHONE.z)}});
    return room;
});

} // namespace
