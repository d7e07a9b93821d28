// The landing pad on top of the tower: a ring of gratings round the pad, with red lights along the pad's
// edge.
#include "discmake/content/rooms/helicopter_landing_pad/helicopter_landing_pad_plan.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/ground/room_mesh.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/room_cameras.h"
#include "discmake/content/sounds/sound_banks.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/models/angles.h"
#include "stages/meridane/meridane_areas.h"

#include <algorithm>

namespace {

using namespace landing_pad_plan;

// Assembles the landing pad in one RoomPlan that passes from helper to helper: ground and
// barriers, props, lamps, views, then the tables for lights, figures and lift, and finally the
// actions. Order matters where a step reads what an earlier one left: _addSignals relies on the
// red lamps being first and asks about the views, and addFlight looks one view up. The ring lies
// at height 0 and the pad PAD_ABOVE over it; in game coordinates y grows downwards, so that height
// is written as -PAD_ABOVE.
constexpr s16 SURFACE_STAIRS = 2, SURFACE_FLOOR = 3, SURFACE_PAD = 5;
// The stairs' notch in the pad's south-west corner. Ground, lamps and view boundaries all follow
// from these two.
constexpr float STAIRS_EAST = -3400, STAIRS_NORTH = -4900;

constexpr Finish GRATING = {.pattern = Pattern::TILES,
                            .color = color(86, 90, 94),
                            .other = color(26, 28, 32),
                            .size = 400,
                            .gloss = 0.25f};
constexpr Finish CONCRETE = {
    .pattern = Pattern::TILES, .color = color(108, 108, 104), .other = color(60, 62, 64), .size = 1500};
constexpr Finish TARMAC = {
    .pattern = Pattern::TILES, .color = color(70, 72, 76), .other = color(48, 50, 54), .size = 2400};
constexpr Finish STEEL = {.color = color(92, 98, 102), .gloss = 0.3f};
constexpr Finish YELLOW = {.color = color(196, 158, 40), .gloss = 0.1f};
constexpr Finish WHITE = {.color = color(196, 196, 190)};

// --- Ground, and what stands on it

void _addGround(RoomPlan& room) {
    // South-west, north-west, north-east, south-east: all four walls are then listed as open, so
    // that the view over the city is free.
    room.outline = {{-OUTER, -OUTER}, {-OUTER, OUTER}, {OUTER, OUTER}, {OUTER, -OUTER}};
    room.height = 0;
    room.floor = GRATING;
    room.walls = CONCRETE;
    room.wainscotFinish = STEEL;
    room.openWalls = {0, 1, 2, 3};
    room.ambient = {0.05f, 0.06f, 0.1f};
    room.floorSurface = SURFACE_FLOOR;
    room.steps = STEPS_ON_METAL;
    // The pad is laid in two pieces round the stairs: everything east of STAIRS_EAST, and the
    // strip west of it that begins only at STAIRS_NORTH. The third piece fills the corner left
    // over and slopes from 0 down to -480. Both pad pieces have equal heights at their ends, so
    // they are level and meet without a step.
    room.banks = {{{STAIRS_EAST, -PAD}, {PAD, PAD}, PAD_ABOVE, PAD_ABOVE, TARMAC, SURFACE_PAD},
                  {{PAD_WEST, STAIRS_NORTH}, {STAIRS_EAST, PAD}, PAD_ABOVE, PAD_ABOVE, TARMAC, SURFACE_PAD},
                  {{PAD_WEST, -PAD}, {STAIRS_EAST, STAIRS_NORTH}, 0, -480, GRATING, SURFACE_STAIRS, true}};
}

/// Walls go with Ostrane, so that she can't slip past him on the ring; another one closes the lift's shaft as
/// long as he fights.
void _addWalls(RoomPlan& room) {
    // In a frame whose middle lies on the ring's inner edge, 640 ahead of him; z is ahead, x outwards. He
    // stands at (600, -640).
    constexpr float OUTWARDS = 1250, AHEAD = -260, BEHIND = -1040, HIGH = 2600, HALF_SHAFT = 650;
    // Each barrier is spread over three tables, and these are their keys; the order in which they
    // are given matters.
    const std::string key = "helicopter_landing_pad_ostrane_collision_";
    // Three sides of a box round him, open outwards. With him at z -640, the front at -260 is 380
    // ahead and the back at -1040 is 400 behind; the inner side at x 0 is 600 from him.
    addBarrier(room, {key + "35DA4", key + "35DBC", key + "35E1C"},
               {.line = {{OUTWARDS, AHEAD}, {0, AHEAD}, {0, BEHIND}, {OUTWARDS, BEHIND}}, .height = HIGH});
    // A single wall on the shaft's west side, 1300 long. Its counts for what lies behind it are
    // those of the barrier above: three sides make three normals, twelve vertices and three faces.
    // If that barrier gains or loses a side, these numbers have to follow.
    addBarrier(
        room, {key + "35E40", key + "35E48", key + "35E68"},
        {.line = {{LIFT.x - HALF_SHAFT, LIFT.z + HALF_SHAFT}, {LIFT.x - HALF_SHAFT, LIFT.z - HALF_SHAFT}},
         .height = HIGH,
         .behind = {.normals = 3, .vertices = 12, .faces = 3}});
}

/// Where the cables of the three transformers hang, by the game's code, and what they feed.
void _addTransformers(RoomPlan& room) {
    constexpr PropStyle HIGH = {.above = 2560, .blocks = false};
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    // Hung at 2560, over everybody's heads, so nothing here needs to block.
    add(block(6230, 535, 460, 520, 420, YELLOW, HIGH));
    add(block(-1336, 6300, 520, 560, 420, YELLOW, HIGH));
    // A beam from x -6441 to the pad's west edge: its middle is the mean of both ends and its
    // length their difference, which holds because PAD_WEST is negative.
    add(block((PAD_WEST - 6441) / 2, -100, 6441 + PAD_WEST, 120, 120, STEEL, HIGH));
    // Starts at 2660 while the beam's top is at 2680, so it sits on the beam's end without a gap.
    add(block(-6441, -100, 420, 420, 320, YELLOW, {.above = 2660, .blocks = false}));
    add(pillar(-6100, 380, 40, 1050, STEEL, {.blocks = false}));
    add(globe(-6100, 380, 110, YELLOW, {.above = 1110, .blocks = false}));
}

void _furnish(RoomPlan& room) {
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    // Paint, 6 thick on top of the pad, to be walked over.
    constexpr PropStyle PAINTED = {.above = PAD_ABOVE, .blocks = false};
    // An H in a circle's middle
    add(block(HELICOPTER.x - 900, HELICOPTER.z, 420, 3000, 6, WHITE, PAINTED));
    // The crossbar reaches 700 to either side and the uprights begin at 690, so they overlap by
    // 10. All three hang on HELICOPTER, the point over which the flight ends.
    add(block(HELICOPTER.x + 900, HELICOPTER.z, 420, 3000, 6, WHITE, PAINTED));
    add(block(HELICOPTER.x, HELICOPTER.z, 1400, 420, 6, WHITE, PAINTED));
    // The lift's rails
    for (const float z : {LIFT.z - 800, LIFT.z + 800}) {
        // Just outside the pad's edge and as high as the pad. At 800 from the lift's middle they
        // stand clear of the shaft, whose half is 650.
        add(pillar(PAD_WEST - 70, z, 45, PAD_ABOVE, STEEL, {.blocks = false}));
    }
    _addTransformers(room);
}

// Has to equal the number of red lamps that _addLamps puts first: two sides, three places along
// each and two lamps per place.
constexpr s32 SIGNALS = 12;

/// The red ones come first, in the order of the game's lights.
void _addLamps(RoomPlan& room) {
    // Red lamps sit 70 inside the pad's edges, and the west edge has a value of its own, as the
    // pad isn't symmetric there.
    constexpr float EDGE = PAD - 70, WEST_EDGE = PAD_WEST + 70, BETWEEN = 2400, FLOODED = 4300,
                    FLOOD_AT = 6100;
    constexpr u32 COLD_WHITE = color(206, 220, 255);
    constexpr PlanLamp SIGNAL = {.above = PAD_ABOVE + 130,
                                 .color = color(255, 40, 30),
                                 .power = 0.5f,
                                 .inner = 200,
                                 .outer = 1800,
                                 .radius = 55},
                       FLOOD = {.above = 3900,
                                .color = COLD_WHITE,
                                .power = 2.2f,
                                .inner = 1700,
                                .outer = 6400,
                                .radius = 0},
                       FROM_ABOVE = {.above = PAD_ABOVE + 4200,
                                     .color = COLD_WHITE,
                                     .power = 2.4f,
                                     .inner = 3000,
                                     .outer = 9000,
                                     .radius = 0};
    // Takes the lamp by value, so each call fills in a copy and the three patterns stay as they
    // are.
    const auto add = [&room](PlanLamp lamp, float x, float z) {
        lamp.x = x;
        lamp.z = z;
        room.lamps.push_back(lamp);
    };
    // Along the pad's edge: before those who fight below, they would outshine them.
    const auto signal = [&](float x, float z) {
        // A lamp that would hang over the stairs' notch moves east to -3330, onto the pad. Others
        // are only kept from lying beyond the west edge.
        const bool isOnStairs = x < STAIRS_EAST && z < STAIRS_NORTH;
        add(SIGNAL, isOnStairs ? STAIRS_EAST + 70 : std::max(x, WEST_EDGE), z);
    };
    // Corners come from side * EDGE. The minus in the second call gives each corner one lamp: side
    // -1 makes the south-west and north-west ones, side 1 the north-east and south-east ones.
    // Without it two corners would get two lamps and the others none.
    for (const float side : {-1.0f, 1.0f}) {
        for (const float along : {-BETWEEN, BETWEEN, side * EDGE}) {
            signal(along, side * EDGE);
            signal(side * EDGE, -along);
        }
    }
    // Eight floodlights, two along each side, then one over the pad. They must stay behind the red
    // ones, since _addSignals goes by position.
    for (const float side : {-1.0f, 1.0f}) {
        for (const float along : {-FLOODED, FLOODED}) {
            add(FLOOD, along, side * FLOOD_AT);
            add(FLOOD, side * FLOOD_AT, along);
        }
    }
    add(FROM_ABOVE, -1500, 500);
}

// --- How it is seen: from outside its corners, and along its sides

void _addViews(RoomPlan& room) {
    constexpr float FAR = 8400, HIGH = -4300, NEAR = 5600, EYES = -700;
    // x and z are only signs that choose the corner. The camera stands 8400 out and 4300 up and
    // looks at a point 5600 out on the same diagonal, so a single set of numbers serves all four.
    const auto corner = [&room](View number, float x, float z, s32 zoom = 185) {
        room.views.push_back({.number = number,
                              .from = {x * FAR, HIGH, z * FAR},
                              .at = {x * NEAR, EYES, z * NEAR},
                              .zoom = zoom});
    };
    corner(VIEW_SOUTH_WEST, -1, -1);
    room.views.push_back(
        {.number = VIEW_STAIRS, .from = {-7000, -3500, -7000}, .at = {-2700, -500, -6400}, .zoom = 230});
    corner(VIEW_SOUTH_EAST, 1, -1);
    room.views.push_back(
        {.number = VIEW_EAST, .from = {6900, -3400, -6300}, .at = {6500, -400, -500}, .zoom = 265});
    corner(VIEW_NORTH_EAST, 1, 1);
    room.views.push_back(
        {.number = VIEW_NORTH, .from = {6300, -3400, 6900}, .at = {500, -400, 6500}, .zoom = 265});
    corner(VIEW_NORTH_WEST, -1, 1);
    room.views.push_back(
        {.number = VIEW_WEST, .from = {-6700, -3600, 6700}, .at = {-5900, -500, 500}, .zoom = 270});
    // From here on come views that no boundary below leads to; walking round the ring doesn't
    // bring them up.
    room.views.push_back(
        {.number = VIEW_LIFT_FALLS, .from = {-6900, -2900, -7100}, .at = {-5700, -400, -2300}, .zoom = 200});
    // The two of the talk between ring and pad: this one looks up, from y -1900 to -3300, and the
    // next looks down, from -2700 to -1250.
    room.views.push_back({.number = VIEW_OSTRANE_ABOVE,
                          .from = {7150, -1900, -5000}, // over her head
                          .at = {5900, -3300, -2900},
                          .zoom = 190});
    room.views.push_back({.number = VIEW_KESRA_BELOW, // from where he stands
                          .from = {6250, -2700, -3200},
                          .at = {6600, -1250, -4300},
                          .zoom = 230});
    room.views.push_back(
        {.number = VIEW_PAD, .from = {-2600, -5000, -5600}, .at = {-3500, -3200, -700}, .zoom = 190});
    room.views.push_back(
        {.number = VIEW_FLIGHT, .from = {-3100, -3700, -2600}, .at = {1300, -4700, 1200}, .zoom = 180});

    // Across the ring, wherever she goes round
    const auto across = [&room](PlanPoint inner, PlanPoint outer, View left, View right) {
        room.boundaries.push_back({.from = inner, .to = outer, .left = left, .right = right});
    };
    constexpr float TURN = 2900;
    // Eight lines for eight views: each view is named by two neighbouring lines, so the ring
    // closes in both directions. The view of an entry must fit its section, as entry 3 at z 0 does
    // between -2900 and 2900 with VIEW_EAST.
    across({PAD_WEST - 90, STAIRS_NORTH}, {PAD_WEST - 90, -OUTER}, VIEW_STAIRS, VIEW_SOUTH_WEST);
    across({500, -PAD}, {500, -OUTER}, VIEW_SOUTH_EAST, VIEW_STAIRS);
    across({PAD, -TURN}, {OUTER, -TURN}, VIEW_EAST, VIEW_SOUTH_EAST);
    across({PAD, TURN}, {OUTER, TURN}, VIEW_NORTH_EAST, VIEW_EAST);
    across({TURN, PAD}, {TURN, OUTER}, VIEW_NORTH, VIEW_NORTH_EAST);
    across({-TURN, PAD}, {-TURN, OUTER}, VIEW_NORTH_WEST, VIEW_NORTH);
    across({PAD_WEST, TURN}, {-OUTER, TURN}, VIEW_WEST, VIEW_NORTH_WEST);
    across({PAD_WEST, -4300}, {-OUTER, -4300}, VIEW_SOUTH_WEST, VIEW_WEST);
}

void _addSignals(RoomPlan& room) {
    std::vector<SVECTOR> places;
    std::vector<u32> views = lampViews<u32>(room);
    // Drops the masks of the white lamps, which stand behind the red ones, so that both tables
    // have twelve rows.
    views.resize(SIGNALS);
    for (size_t i = 0; i != SIGNALS; i++) {
        // Row i here and mask i belong to the same lamp. Height becomes a negative y.
        places.push_back(roomVector({room.lamps[i].x, -room.lamps[i].above, room.lamps[i].z}));
    }
    const std::string tables = "room/meridane_helicopter_landing_pad/_gMeridaneHelicopterLandingPad";
    room.tables[tables + "PerimeterLightPositions"] = bytesOf(places);
    room.tables[tables + "PerimeterLightViewMasks"] = bytesOf(views);
}

// --- Who is here

void _addFigures(RoomPlan& room) {
    const std::string lists = "room/meridane_stage/gMeridaneStageHelicopterLandingPad",
                      kinds = "room/meridane_helicopter_landing_pad/_gMeridaneHelicopterLandingPad";
    // Puts a figure at the pad's height; it isn't meant for somebody on the ring.
    const auto onPad = [](u8 kind, PlanPoint at, s16 yaw) {
        return AreaPlacement{.entryId = kind,
                             .x = static_cast<s16>(at.x),
                             .y = static_cast<s16>(-PAD_ABOVE),
                             .z = static_cast<s16>(at.z),
                             .yaw = yaw};
    };
    // Placements and resources are joined by entryId, so each id placed needs its row in the same
    // variant's resources. Both lists end with AREA_ENTRY_END, which tells a reader without a
    // count where to stop.
    room.tables[lists + "Variant1Placements"] =
        discRecords<AreaPlacement>({onPad(1, OSTRANE_WAITS, FACING_EAST), {.entryId = AREA_ENTRY_END}});
    room.tables[kinds + "Variant1Resources"] =
        discRecords<AreaResource>({{.entryId = 1}, {.entryId = AREA_ENTRY_END}});
    // For the departure: Ostrane at another place, Orsk, and the helicopter over its painted H.
    room.tables[lists + "Variant2Placements"] =
        discRecords<AreaPlacement>({onPad(1, OSTRANE_LEAVES, FACING_WEST),
                                    onPad(2, ORSK, 2600),
                                    onPad(3, HELICOPTER, FACING_SOUTH),
                                    {.entryId = AREA_ENTRY_END}});
    room.tables[kinds + "Variant2Resources"] =
        discRecords<AreaResource>({{.entryId = 1},
                                   {.entryId = 2, .fileNumber = 110, .fileGroupIndex = 4}, // his revolver's
                                   {.entryId = 3},
                                   {.entryId = AREA_ENTRY_END}});
}

void _addLift(RoomPlan& room) {
    constexpr u8 NUMBER = 40;
    constexpr u16 KIND = 0xA00;                      // nothing that she could take
    constexpr s32 WITH_MODEL = 0x620001, SUNK = 129; // the lift rises by 3000
    const std::string stage = "room/meridane_stage/_gMeridaneStageHelicopterLandingPad",
                      tables = "room/meridane_helicopter_landing_pad/_gMeridaneHelicopterLandingPad";
    // Lower and upper stop differ in y alone, so the lift moves straight up. SUNK and PAD_ABOVE
    // together make the rise; whoever changes one has to look at the other.
    const VECTOR below = {static_cast<s32>(LIFT.x), SUNK, static_cast<s32>(LIFT.z), 0};
    const VECTOR above = {below.vx, static_cast<s32>(-PAD_ABOVE), below.vz, 0};
    // The object is placed at the upper stop. Its kind must match the spawn row's.
    room.tables[stage + "ObjectPlaces"] = discRecords<AreaObjectPlace>({{.flagIndex = NUMBER,
                                                                         .kind = KIND,
                                                                         .placeKeyHigh = 0xF1,
                                                                         .state = AREA_OBJECT_PRESENT,
                                                                         .x = static_cast<s16>(above.vx),
                                                                         .y = static_cast<s16>(above.vy),
                                                                         .z = static_cast<s16>(above.vz)}});
    room.tables[stage + "ObjectSpawns"] =
        discRecords<AreaObjectSpawn>({{.kind = KIND, .taskDesc = {.header = {.word = WITH_MODEL}}}});
    room.tables[tables + "LiftLowerStopPlacement"] = discRecords<ActorTransform>({{below, {}}});
    room.tables[tables + "LiftPadStopPlacement"] = discRecords<ActorTransform>({{above, {}}});
}

void _addActions(RoomPlan& room) {
    constexpr u8 ACTION_FIGHT = 0, ACTION_ENDING = 1;
    // The shift binds tighter than the bar, so this is the callback's control with a 1 in its
    // upper byte.
    constexpr u16 CALLBACK_STAIRS = DIRECTION_ACTION_CALLBACK | 1 << 8;
    // The stairs' area ends 650 south of STAIRS, while entry 1 stands 700 south, so one who
    // arrives isn't standing in it already. The fight's area is as broad as the ring, so that she
    // can't go round it.
    room.actions = {
        {.middle = {STAIRS.x, STAIRS.z - 300},
         .width = 1100,
         .depth = 700,
         .control = CALLBACK_STAIRS,
         .facing = FACING_NORTH},
        {.middle = LIFT,
         .width = 1300,
         .depth = 1300,
         .control = DIRECTION_ACTION_CAPTION,
         .parameter0 = CAPTION_LEAVE,
         .parameter1 = TO_ROOM,
         .number = 4},
        {.middle = OSTRANE_FALLS,
         .width = 2300,
         .depth = 1900,
         .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
         .parameter0 = ACTION_ENDING},
        {.middle = FIGHT_BEGINS,
         .width = OUTER - PAD,
         .depth = 500,
         .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
         .parameter0 = ACTION_FIGHT,
         .number = 8},
    };
    // Appended after the assignment, which would otherwise wipe it out. With a depth of 900 about
    // 450 inside the edge, it covers the strip along the south side from the edge inwards.
    addLook(room, {-1500, 450 - OUTER}, 2200, 900, CAPTION_CITY, FACING_SOUTH).number = 6;
}

RoomPlan _landingPad() {
    RoomPlan room = {.stage = STAGE_MERIDANE, .area = area::MeridaneHelicopterLandingPad};
    _addGround(room);
    _addWalls(room);
    room.entries = {
        {.number = 1, .at = {STAIRS.x, STAIRS.z - 700}, .yaw = FACING_SOUTH, .view = VIEW_STAIRS},
        {.number = 2, .at = {-6400, LIFT.z}, .yaw = FACING_EAST, .view = VIEW_WEST},
        {.number = 3, .at = {6600, 0}, .yaw = FACING_SOUTH, .view = VIEW_EAST},
    };
    _furnish(room);
    _addLamps(room);
    _addViews(room);
    // Needs the lamps in place, and the views too, for its masks.
    _addSignals(room);
    _addFigures(room);
    _addLift(room);
    _addActions(room);
    addScenes(room);
    // Comes after _addViews, as it takes its camera from VIEW_FLIGHT.
    addFlight(room);
    room.hints = {{OBJECTIVE_MERIDANE_OSTRANE_DEFEATED, "It is over. The helicopter takes you home."}};
    return room;
}
const RoomContent _gLandingPad(_landingPad);

/// Orsk's revolver comes with the figures that the room reads for the departure.
const SoundBankContent _gRevolver([] {
    return std::vector<SoundBankRow>{{0x313A, {{.file = 511000}}, {{3, sounds::shot(0.6f)}}}};
});

} // namespace
