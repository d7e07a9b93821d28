// The sterilization room: white tiles, and a green lamp over each inner door that opens from this side. One
// goes round it: from the hall in the south to the narrow room in the west, the hall in the north, the
// chamber with the nozzles, and back. In its second state the chamber sprays; in the third one the ceiling
// has come down.
#include "discmake/content/content.h"
#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/pictures/texel_page.h"
#include "discmake/content/rooms/kit/disc_records.h"
#include "discmake/content/rooms/kit/looks/street_things.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/drift_pictures.h"
#include "discmake/content/rooms/kit/views/video_memory.h"
#include "discmake/content/rooms/shelter_b1_sterilization_room/sterilization_room_plan.h"
#include "discmake/content/rooms/shelter_b2_laboratory/basement_fittings.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "gameplay/effects/effect_cells.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/shelter/shelter_areas.h"

namespace {

using namespace basement;
using namespace sterilization_room;

// x grows to the east and z to the north. Heights of props and lights count upwards from the
// floor, but the views count them downwards: a camera at y -2600 hangs 350 below this ceiling.
constexpr float WEST = 860, EAST = 6760, SOUTH = 420, NORTH = 14000, CEILING = 2950;
/// The walls within, as thick as the doors in them need.
constexpr float HALL_NORTH = 5976, CHAMBER_SOUTH = 6240, CHAMBER_NORTH = 10960, NORTH_HALL = 11180;
// The wall between the western room and the chamber is 200 thick and gets no door, so the way from
// one to the other leads through a hall.
constexpr float WEST_ROOM_EAST = 3790, CHAMBER_WEST = 3990;
/// Doors, by their middle
constexpr float WEST_DOOR = 2030, CHAMBER_DOOR = 4940;
// Props, lights and places to act share these points, so moving one here moves what is seen
// together with what answers there. The hatch's blocks are the exception in part: they sit 40
// south of HATCH.
constexpr PlanPoint HATCH = {5876, 10450}, TELEPHONE = {1130, 12490}, BOX = {1200, 13350},
                    CABLES = {1500, 3000}, OTHER_CABLES = {5500, 2000}, SOLDIER = {6080, 4000};

// IN_TRAP and QUIET share no state and together cover 1 to 4. That lets two versions of a thing
// stand on the same spot, one for each set, without ever showing both.
constexpr PlanStates BEFORE = inStates(1), IN_TRAP = inStates(2, 4), QUIET = inStates(1, 3),
                     LATER = inStates(3);

constexpr Finish TILES = {.pattern = Pattern::TILES,
                          .color = color(196, 206, 204),
                          .other = color(136, 150, 150),
                          .size = 420,
                          .gloss = 0.12f};
constexpr Finish FLOOR = {.pattern = Pattern::TILES,
                          .color = color(150, 162, 162),
                          .other = color(104, 116, 118),
                          .size = 420,
                          .gloss = 0.3f};
constexpr Finish PLASTER = {.color = color(150, 158, 156)};
constexpr Finish LEAF = {.pattern = Pattern::PANELS,
                         .color = color(168, 180, 180),
                         .other = color(92, 112, 114),
                         .size = 1050,
                         .gloss = 0.3f};
constexpr Finish HAZARD = {
    .pattern = Pattern::PLANKS, .color = color(206, 166, 52), .other = color(36, 36, 38), .size = 150};
constexpr Finish SCORCHED = {.color = color(58, 54, 52)};
constexpr Finish YELLOW_GLASS = {.pattern = Pattern::GLOW, .color = color(255, 206, 84)};
// A lamp that is out: unlike YELLOW_GLASS it lacks the GLOW pattern.
constexpr Finish DARK_GLASS = {.color = color(40, 62, 44), .gloss = 0.4f};

// --- Walls and doors within

void _addWall(RoomPlan& room, PlanPoint from, PlanPoint to) {
    // The first corner must be the south-western one, as the sizes are plain differences and would
    // turn negative otherwise. The hall's wall, from (860, 5976) to (6760, 6240), becomes a block
    // of 5900 by 264 around (3810, 6108).
    room.props.push_back(
        block((from.x + to.x) / 2, (from.z + to.z) / 2, to.x - from.x, to.z - from.z, CEILING, TILES));
}

/// A leaf on each side of the wall. Over that by which one may go through the lamp is green.
void _addInnerDoor(RoomPlan& room, float x, float south, float north, bool leadsNorth, u8 southView,
                   u8 northView) {
    // Half the length of the wall piece made for each leaf. The piece is 1400 long and centred on
    // x, so the same number also puts the leaf in its middle.
    constexpr float HALF = 700;
    const auto add = [&room](PlanPoint from, PlanPoint to, u8 view) {
        // The piece of wall has to go in before the door, whose index counts the outline's walls
        // first and the inner ones after. With four outer walls the first inner leaf gets 4 + 1 -
        // 1 = 4. The outline must therefore be complete by now, or these indices would point at
        // other walls.
        room.innerWalls.push_back({from, to});
        room.doors.push_back({.wall = static_cast<u32>(room.outline.size() + room.innerWalls.size() - 1),
                              .at = HALF,
                              .entry = 0,
                              .view = view,
                              .leaf = LEAF,
                              .frame = DARK_STEEL});
    };
    // The direction tells which side a piece faces. The outline's north wall runs from west to
    // east with the room to its south, and the southern leaf does the same; the northern leaf runs
    // back from east to west and so faces north.
    add({x - HALF, south}, {x + HALF, south}, southView);
    add({x + HALF, north}, {x - HALF, north}, northView);
    // The lamp is 110 deep and its middle lies 55 off the wall, so its back just touches the
    // wall's face.
    const auto addLamp = [&](float z, const Finish& glass, PlanStates states) {
        room.props.push_back(
            block(x, z, 420, 110, 90, glass, {.above = 2290, .blocks = false, .states = states}));
    };
    // Only the side from which the door may be used gets the green glass. With leadsNorth that is
    // the south side, and the north side stays dark.
    const Finish &inSouth = leadsNorth ? GREEN_GLASS : DARK_GLASS,
                 &inNorth = leadsNorth ? DARK_GLASS : GREEN_GLASS;
    // Each side gets two lamps on one spot: green or dark in the quiet states, and red on both
    // sides during the trap, whichever way the door leads.
    addLamp(south - 55, inSouth, QUIET);
    addLamp(north + 55, inNorth, QUIET);
    addLamp(south - 55, RED_GLASS, IN_TRAP);
    addLamp(north + 55, RED_GLASS, IN_TRAP);
}

void _addWalls(RoomPlan& room) {
    _addWall(room, {WEST, HALL_NORTH}, {EAST, CHAMBER_SOUTH});
    _addWall(room, {WEST, CHAMBER_NORTH}, {EAST, NORTH_HALL});
    _addWall(room, {WEST_ROOM_EAST, CHAMBER_SOUTH}, {CHAMBER_WEST, CHAMBER_NORTH});
    // The two western doors lead north and the two chamber doors lead south, which closes the
    // circuit; turning a single flag would break it. Each leaf names a view that looks towards it
    // from its own side, as VIEW_WEST_SOUTH looks from z 10600 down to the door at 6240.
    _addInnerDoor(room, WEST_DOOR, HALL_NORTH, CHAMBER_SOUTH, true, VIEW_HALL_NORTH, VIEW_WEST_SOUTH);
    _addInnerDoor(room, WEST_DOOR, CHAMBER_NORTH, NORTH_HALL, true, VIEW_WEST_NORTH, VIEW_TELEPHONE);
    _addInnerDoor(room, CHAMBER_DOOR, CHAMBER_NORTH, NORTH_HALL, false, VIEW_CHAMBER_NORTH, VIEW_TO_TUNNEL);
    _addInnerDoor(room, CHAMBER_DOOR, HALL_NORTH, CHAMBER_SOUTH, false, VIEW_HALL_NORTH, VIEW_CHAMBER_SOUTH);
    // One line stands for each wall within: the hall's face, the northern hall's face and the
    // western room's face. They use the same constants as the blocks above, so a wall that is
    // added or taken away there needs the same change here.
    room.occluders = {
        {.from = {WEST, HALL_NORTH}, .to = {EAST, HALL_NORTH}},
        {.from = {WEST, NORTH_HALL}, .to = {EAST, NORTH_HALL}},
        {.from = {WEST_ROOM_EAST, CHAMBER_SOUTH}, .to = {WEST_ROOM_EAST, CHAMBER_NORTH}},
    };
}

// --- The chamber

/// Two pipes under the ceiling and two over the floor. They widen where four nozzles sit.
void _addNozzles(RoomPlan& room) {
    // The pipes run the chamber's whole length, 4720 around z 8600. In LINES, above is the height
    // of a pipe's axis, and side points from the wall into the chamber.
    constexpr float LENGTH = CHAMBER_NORTH - CHAMBER_SOUTH, MIDDLE = (CHAMBER_NORTH + CHAMBER_SOUTH) / 2;
    constexpr struct {
        float x, above, side;
    } LINES[] = {{CHAMBER_WEST + 25, 2640, 1}, {EAST - 25, 2640, -1}, {4045, 150, 1}, {6705, 150, -1}};
    for (const auto& [x, above, side] : LINES) {
        // Every part is centred on the axis by starting half its height lower: 23 for the pipe, 40
        // for the wide piece, 22 for a nozzle.
        addBox(room, {x, MIDDLE}, 46, LENGTH, above - 23, 46, STEEL);
        for (const float first : {6625.0f, 7725.0f, 8775.0f, 9875.0f}) {
            // The wide piece reaches from 60 before the first nozzle to 60 past the last one. For
            // the group at 6625 that is 6565 to 7185, with nozzles from 6625 to 7125.
            addBox(room, {x, first + 250}, 70, 620, above - 40, 80, DARK_STEEL);
            for (const float along : {0.0f, 150.0f, 350.0f, 500.0f}) {
                // Side moves the nozzle 45 towards the middle of the chamber. The upper western
                // pipe at 4015 has its nozzles at 4060, the upper eastern one at 6735 has them at
                // 6690.
                addBox(room, {x + side * 45, first + along}, 36, 36, above - 22, 44, ENAMEL);
            }
        }
    }
}

void _addHatch(RoomPlan& room) {
    constexpr float WIDE = 760;
    // Each layer is a square on the same middle, so only width and height above the floor tell the
    // layers apart. None of them blocks the way, as one has to be able to stand at the hatch.
    const auto add = [&room](float width, float above, float height, const Finish& finish,
                             PlanStates states) {
        room.props.push_back(block(HATCH.x, HATCH.z - 40, width, width, height, finish,
                                   {.above = above, .blocks = false, .states = states}));
    };
    // The layers rest on each other: border 0 to 8, rim 8 to 14, lid 14 to 26, handle from 26.
    // They narrow from 910 to 760 to 670, which leaves 75 of the border and 45 of the rim in sight
    // on each side. A new height in one layer shifts all those above it.
    add(WIDE + 150, 0, 8, HAZARD, 0);
    add(WIDE, 8, 6, YELLOW_GLASS, IN_TRAP); // light from below, round its lid
    add(WIDE, 8, 6, RUBBER, QUIET);
    // The lid is shut in states 1 to 3 and gives way to a flat black plate in state 4. The floor
    // is not cut open. The rim still glows then, because IN_TRAP holds state 4 too.
    constexpr PlanStates SHUT = inStates(1, 2, 3), OPEN = inStates(4);
    add(WIDE - 90, 14, 12, STEEL, SHUT);
    add(WIDE - 90, 14, 2, {.color = color(6, 6, 6)}, OPEN);
    room.props.push_back(block(HATCH.x + 180, HATCH.z - 40, 60, 260, 34, DARK_STEEL,
                               {.above = 26, .blocks = false, .states = SHUT}));
}

void _furnishChamber(RoomPlan& room) {
    _addNozzles(room);
    _addHatch(room);
    // The northern door lies deep in the wall, and its lamp hangs before it.
    addBox(room, {(CHAMBER_WEST + EAST) / 2, 10810}, EAST - CHAMBER_WEST, 300, 2440, CEILING - 2440, TILES);
    // An intercom beside the other one
    addBox(room, {6250, CHAMBER_SOUTH + 40}, 260, 80, 1380, 460, DARK_STEEL);
    // The casing ends 80 off the wall and this plate spans 79 to 89. Sunk in by 1, it shares no
    // face with the casing but still stands out from it.
    addBox(room, {6250, CHAMBER_SOUTH + 84}, 180, 10, 1420, 160, STEEL);
    // The green and the red lamp fill the same place and change over with the state, as the lamps
    // at the doors do.
    room.props.push_back(block(6250, CHAMBER_SOUTH + 88, 70, 20, 70, GREEN_GLASS,
                               {.above = 1640, .blocks = false, .states = QUIET}));
    room.props.push_back(block(6250, CHAMBER_SOUTH + 88, 70, 20, 70, RED_GLASS,
                               {.above = 1640, .blocks = false, .states = IN_TRAP}));
    // Grilles take up what drips.
    constexpr Finish GRILLE = {
        .pattern = Pattern::GRATING, .color = color(112, 120, 122), .other = color(26, 30, 32), .size = 140};
    // A plate only 5 high on top of the floor, from z 6750 to 9850; it runs along the chamber's
    // middle line.
    addBox(room, {5375, 8300}, 300, 3100, 0, 5, GRILLE);
}

// --- The other parts

void _addLocker(RoomPlan& room, PlanPoint at, s32 count) {
    // The given point is the middle of the first locker, and the row grows northwards. Steps of
    // 520 for lockers 500 deep leave gaps of 20; six from 7300 put the last at 9900.
    for (s32 i = 0; i != count; i++) {
        const float z = at.z + 520 * static_cast<float>(i);
        addBox(room, {at.x, z}, 460, 500, 0, 1950, ENAMEL, true);
        // Door and handle are fixed to the eastern face, 230 from the middle, so this row only
        // suits a western wall.
        addBox(room, {at.x + 234, z}, 8, 440, 90, 1780, STEEL);
        addBox(room, {at.x + 242, z - 130}, 14, 30, 980, 160, DARK_STEEL);
    }
}

void _addCables(RoomPlan& room, PlanPoint at) {
    // Only the lower end is given, and the length is worked out to reach the ceiling: an end at
    // 240 makes a cable of 2710. A change of CEILING therefore leaves no cable hanging in the air.
    const auto hang = [&room](PlanPoint where, float above, float width) {
        room.props.push_back(pillar(where.x, where.z, width, CEILING - above, RUBBER,
                                    {.above = above, .blocks = false, .states = LATER}));
    };
    hang({at.x - 150, at.z + 90}, 620, 16);
    hang({at.x + 60, at.z - 110}, 240, 20);
    hang({at.x + 210, at.z + 140}, 1150, 14);
    // Offsets count from the heap's middle, so both heaps are alike wherever they are put. Like
    // the cables they exist only in state 3 and do not block.
    const auto drop = [&](float x, float z, float width, float depth, float above, float height, s32 yaw) {
        room.props.push_back(block(at.x + x, at.z + z, width, depth, height, SCORCHED,
                                   {.above = above, .yaw = yaw, .blocks = false, .states = LATER}));
    };
    drop(-330, -260, 620, 480, 0, 40, 300);
    drop(260, 330, 420, 560, 0, 46, 3700);
    // The ceiling itself stays whole. A dark plate 12 thick lies flush under it, from 2938 to
    // 2950, and passes for the hole.
    drop(0, 0, 900, 760, CEILING - 12, 12, 0); // what is above the ceiling
}

void _furnishHalls(RoomPlan& room) {
    // The hall: benches in the middle, basins in the east
    addBox(room, {3700, 3300}, 520, 1500, 0, 430, ENAMEL, true);
    // The seat juts out 20 on every side of its base and lies right on top of it, at 430.
    addBox(room, {3700, 3300}, 560, 1540, 430, 50, STEEL);
    for (const float z : {1250.0f, 2050.0f}) {
        // Half of the basin's width of 420 is its distance from the wall, so it touches the wall;
        // the mirror is placed by the same rule.
        addBox(room, {EAST - 210, z}, 420, 620, 620, 210, ENAMEL, true);
        addBox(room, {EAST - 60, z}, 120, 520, 1180, 640, {.pattern = Pattern::MIRROR, .gloss = 0.5f});
        addBox(room, {EAST - 130, z}, 40, 40, 830, 160, STEEL);
    }
    _addCables(room, CABLES);
    _addCables(room, OTHER_CABLES);
    // The notice beside the western door
    addBox(room, {WEST + 12, 5250}, 24, 840, 1060, 980, DARK_STEEL);
    // Each layer of the notice reaches further into the room than the one behind it: the board to
    // 24, the paper to 30, the red line to 35. At equal depths their faces would fall together.
    addBox(room, {WEST + 18, 5250}, 24, 760, 1100, 900, PAPER);
    addBox(room, {WEST + 32, 5250}, 6, 620, 1750, 120, RED_GLASS);
    // The changing room
    _addLocker(room, {WEST + 230, 7300}, 6);
    addBox(room, {WEST_ROOM_EAST - 230, 8700}, 420, 1900, 0, 430, ENAMEL, true);
    for (const float z : {7950.0f, 8700.0f, 9450.0f}) { // coats
        // The coat's top at 1740 ends just below its hook at 1750.
        addBox(room, {WEST_ROOM_EAST - 70, z}, 120, 380, 620, 1120, {.color = color(206, 210, 196)});
        addBox(room, {WEST_ROOM_EAST - 40, z}, 80, 60, 1750, 50, DARK_STEEL);
    }
    // Where one waits: the telephone's pillar, a screen, medicine
    addBox(room, {(WEST + TELEPHONE.x) / 2, TELEPHONE.z}, TELEPHONE.x - WEST, 900, 0, CEILING, TILES, true);
    // The pillar before this line fills the 270 between the western wall and TELEPHONE.x, so its
    // eastern face is the wall that the telephone hangs on. Both take their place from TELEPHONE
    // and move together.
    putUpTelephone(room, {.at = TELEPHONE, .yaw = FACING_EAST, .on = TelephoneOn::WALL}, COMMAND_TELEPHONE);
    addBox(room, {6150, NORTH_HALL + 50}, 760, 100, 1150, 560, DARK_STEEL);
    // The glass starts 1 inside the case and ends 9 in front of it, so it is not hidden by the
    // case.
    addBox(room, {6150, NORTH_HALL + 104}, 660, 10, 1200, 460,
           {.pattern = Pattern::GLOW, .color = color(70, 110, 108)});
    addBox(room, {3450, NORTH - 230}, 900, 460, 0, 900, ENAMEL, true);
    addBox(room, {3300, NORTH - 230}, 260, 200, 900, 160, {.color = color(210, 214, 206)});
    // The mark stands 5 out from the southern face of the box, the side one sees from the room.
    addBox(room, {3300, NORTH - 332}, 90, 6, 935, 90, RED_GLASS);
}

// --- Light. Tubes on the hall's western wall, panels on the ceilings

void _addLights(RoomPlan& room) {
    constexpr u32 COLD = color(214, 240, 236), RED = color(255, 52, 36), YELLOW = color(255, 196, 90);
    // This faint light is the same in all states. What tells the states apart is which of the
    // lights below they switch on.
    room.ambient = {0.05f, 0.06f, 0.06f};
    for (const float z : {1495.0f, 2500.0f, 3500.0f, 4495.0f}) {
        // These tubes are boxes only: no light is added at them, and they take no states.
        addBox(room, {WEST + 40, z}, 60, 450, 2120, 60, WHITE_GLASS);
    }
    // Light and glowing panel get the same states in one call, so no panel can glow while its
    // light is off. The light hangs at 2500, well under the panel at 2930.
    const auto hang = [&room](PlanPoint at, float power, PlanStates states) {
        addLight(room, at, 2500, COLD, power, 900, 4300).states = states;
        const Finish glass = {.pattern = Pattern::GLOW, .color = COLD};
        room.props.push_back(block(at.x, at.z, 900, 240, 20, glass,
                                   {.above = CEILING - 20, .blocks = false, .states = states}));
    };
    // The hall's three lamps burn in state 1 alone, while those of the other rooms come back in
    // state 3. In the trap all of them are out.
    hang({2500, 2200}, 0.72f, BEFORE);
    hang({5300, 3900}, 0.72f, BEFORE);
    hang({2300, 4800}, 0.6f, BEFORE);
    hang({2350, 8400}, 0.8f, QUIET);
    hang({2600, 12600}, 0.74f, QUIET);
    hang({5400, 12700}, 0.74f, QUIET);
    hang({5375, 7700}, 0.66f, QUIET);
    hang({5375, 9700}, 0.66f, QUIET);
    // It sprays: red lamps over the doors, and the hatch
    for (const float z : {CHAMBER_SOUTH + 250, 8500.0f, 10600.0f}) {
        addLight(room, {4940, z}, 2250, RED, 0.62f, 700, 3600).states = IN_TRAP;
    }
    // A weak remainder of the cold light, 0.22 where two lamps of 0.66 hung, keeps the chamber
    // from being lit by red alone.
    addLight(room, {5375, 8600}, 2500, COLD, 0.22f, 900, 4300).states = IN_TRAP;
    // At a height of only 250 the light seems to rise from the hatch's rim, which glows in the
    // same states.
    addLight(room, HATCH, 250, YELLOW, 0.95f, 420, 1900).states = IN_TRAP;
    // Most of the hall's lamps have gone.
    addLight(room, {1400, 3000}, 2100, COLD, 0.5f, 700, 3900).states = LATER;
    addLight(room, {5900, 4700}, 1300, YELLOW, 0.55f, 500, 3400).states = LATER;
    addLight(room, {5000, 1500}, 2200, COLD, 0.34f, 500, 3200).states = LATER;
}

// --- Views

void _addViews(RoomPlan& room) {
    // These five have names because later entries use them again for other states. The rest are
    // written straight into the list.
    const PlanView overview = {.number = VIEW_HALL,
                               .from = {6500, -2600, 700},
                               .at = {2300, -300, 4300},
                               .zoom = 190},
                   south = {.number = VIEW_HALL_SOUTH,
                            .from = {3115, -1554, 5844},
                            .at = {3500, -1033, 2915},
                            .zoom = 180},
                   north = {.number = VIEW_HALL_NORTH,
                            .from = {5612, -2117, 798},
                            .at = {4580, -802, 3289},
                            .zoom = 180},
                   chamberSouth = {.number = VIEW_CHAMBER_SOUTH,
                                   .from = {4250, -2500, 10700},
                                   .at = {5500, -500, 6700},
                                   .zoom = 220},
                   chamberNorth = {.number = VIEW_CHAMBER_NORTH,
                                   .from = {4250, -2450, 6500},
                                   .at = {5500, -500, 10300},
                                   .zoom = 220};
    // The view comes in as a copy, so the original keeps its number and state. Only these two are
    // changed, which makes the camera stand exactly where it stood: VIEW_RED_SOUTH shows what
    // VIEW_CHAMBER_SOUTH shows, but in state 2.
    const auto in = [](u8 state, PlanView view, u8 number) {
        view.state = state;
        view.number = number;
        return view;
    };
    room.views = {
        overview,
        south,
        north,
        chamberSouth,
        chamberNorth,
        {.number = VIEW_WEST_SOUTH, .from = {3550, -2500, 10600}, .at = {2000, -400, 6800}, .zoom = 210},
        {.number = VIEW_WEST_NORTH, .from = {3550, -2500, 6500}, .at = {2000, -400, 10300}, .zoom = 210},
        {.number = VIEW_TELEPHONE, .from = {4600, -2450, 13700}, .at = {1700, -500, 12000}, .zoom = 200},
        {.number = VIEW_TO_TUNNEL, .from = {2500, -2450, 13750}, .at = {5400, -500, 12100}, .zoom = 190},
        in(2, chamberSouth, VIEW_RED_SOUTH),
        in(2, chamberNorth, VIEW_RED_NORTH),
        // The trap: what comes out of the wall, more of it, she in the middle; the hatch, and down
        {.number = 14, .from = {4900, -2150, 9300}, .at = {4000, -2600, 9500}, .zoom = 220, .state = 2},
        {.number = 15, .from = {6300, -1500, 10500}, .at = {4200, -2100, 8600}, .zoom = 220, .state = 2},
        {.number = 16, .from = {5900, -1300, 6700}, .at = {5500, -1050, 8700}, .zoom = 230, .state = 2},
        {.number = 17, .from = {4500, -1700, 9300}, .at = {5950, -350, 10450}, .zoom = 230, .state = 2},
        {.number = VIEW_HATCH,
         .from = {6350, -2500, 9750},
         .at = {5850, -100, 10450},
         .zoom = 230,
         .state = 4},
        {.number = 19, .from = {2000, -1500, 12250}, .at = {1150, -1330, 12490}, .zoom = 230},
        in(3, overview, 20),
        // The soldier, and she before him
        {.number = VIEW_SOLDIER,
         .from = {4500, -1500, 3050},
         .at = {6080, -1150, 4000},
         .zoom = 290,
         .state = 3},
        {.number = VIEW_BEFORE_SOLDIER,
         .from = {3900, -1500, 3250},
         .at = {2300, -1150, 2600},
         .zoom = 290,
         .state = 3},
        in(3, south, 23),
        in(3, north, 24),
    };
    // One map for each of the states 1 to 3. The place in a map is the usual view's number,
    // counted from 1, and the value is the view that takes over: in state 3 view 1 becomes 20, 2
    // becomes 23 and 3 becomes 24, and in state 2 views 4 and 5 become the red ones. Doors and
    // boundaries can therefore go on naming the usual views. An empty map changes nothing; a
    // filled one must keep all its places in order, or every later view shifts.
    room.viewMaps = {
        {},
        {1,
         2,
         3,
         VIEW_RED_SOUTH,
         VIEW_RED_NORTH,
         6,
         7,
         8,
         9,
         10,
         11,
         12,
         13,
         14,
         15,
         16,
         17,
         18,
         19,
         20,
         21,
         22,
         23,
         24},
        {20, 23, 24, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24}};
    // Left and right are meant as one looks from the start of the line to its end. Going from west
    // to east, the north lies on the left, so the view of the northern half comes first.
    const auto across = [&room](float west, float east, float z, u8 left, u8 right) {
        room.boundaries.push_back({.from = {west, z}, .to = {east, z}, .left = left, .right = right});
    };
    // Each line ends at the walls of its own room, so crossing it changes the view only there. The
    // western room and the chamber lie side by side and need a line each, at 8600 and 8250.
    across(WEST, EAST, 2900, VIEW_HALL_NORTH, VIEW_HALL_SOUTH);
    across(WEST, WEST_ROOM_EAST, 8600, VIEW_WEST_NORTH, VIEW_WEST_SOUTH);
    across(CHAMBER_WEST, EAST, 8250, VIEW_CHAMBER_NORTH, VIEW_CHAMBER_SOUTH);
    // This line runs from south to north, so its left is the west, where the telephone is.
    room.boundaries.push_back(
        {.from = {3500, NORTH_HALL}, .to = {3500, NORTH}, .left = VIEW_TELEPHONE, .right = VIEW_TO_TUNNEL});
}

// --- Places

void _addPlaces(RoomPlan& room) {
    // The action's number travels as parameter0, and DIRECTION_ACTION_ROOM is set for each of
    // them; how can only add further bits.
    const auto act = [&room](u8 action, PlanPoint at, float width, float depth, s32 facing, u16 how = 0) {
        room.actions.push_back({.middle = at,
                                .width = width,
                                .depth = depth,
                                .control = static_cast<u16>(DIRECTION_ACTION_ROOM | how),
                                .parameter0 = action,
                                .facing = facing});
    };
    // The doors' places are 900 deep with their middle half of that from the wall, so they begin
    // right at its face. Each inner door has two, one on each side, with facings that point at the
    // door: 3 and 4, 5 and 6, 7 and 8, 9 and 10.
    constexpr float WIDE = 1050, DEEP = 900;
    // From wall to wall: nobody walks past it.
    act(1, {(CHAMBER_WEST + EAST) / 2, 8950}, EAST - CHAMBER_WEST, 700, FACING_ANYWHERE,
        DIRECTION_CONTROL_WITHOUT_BUTTON);
    act(2, HATCH, 1100, 1000, FACING_ANYWHERE);
    // The place lies 250 west of the door to keep clear of the hatch's. It spans x 4165 to 5215,
    // and the hatch's begins at 5326; centred on the door it would reach 5465 and overlap.
    act(3, {CHAMBER_DOOR - 250, CHAMBER_NORTH - DEEP / 2}, WIDE, DEEP, FACING_NORTH);
    act(4, {CHAMBER_DOOR, NORTH_HALL + DEEP / 2}, WIDE, DEEP, FACING_SOUTH);
    act(5, {WEST_DOOR, CHAMBER_NORTH - DEEP / 2}, WIDE, DEEP, FACING_NORTH);
    act(6, {WEST_DOOR, NORTH_HALL + DEEP / 2}, WIDE, DEEP, FACING_SOUTH);
    act(7, {CHAMBER_DOOR, HALL_NORTH - DEEP / 2}, WIDE, DEEP, FACING_NORTH);
    act(8, {CHAMBER_DOOR, CHAMBER_SOUTH + DEEP / 2}, WIDE, DEEP, FACING_SOUTH);
    act(9, {WEST_DOOR, HALL_NORTH - DEEP / 2}, WIDE, DEEP, FACING_NORTH);
    act(10, {WEST_DOOR, CHAMBER_SOUTH + DEEP / 2}, WIDE, DEEP, FACING_SOUTH);
    addLook(room, {6150, NORTH_HALL + 500}, 900, 900, COMMAND_SCREEN, FACING_SOUTH, TO_ROOM);
    addLook(room, CABLES, 1000, 1000, COMMAND_CABLES, FACING_ANYWHERE, TO_ROOM);
    // The place is 100 west of the heap's middle and covers x 4900 to 5900.
    addLook(room, {OTHER_CABLES.x - 100, OTHER_CABLES.z}, 1000, 1000, COMMAND_OTHER_CABLES, FACING_ANYWHERE,
            TO_ROOM);
    addLook(room, {6250, CHAMBER_SOUTH + 500}, 900, 900, COMMAND_INTERCOM, FACING_SOUTH, TO_ROOM);
    addLook(room, {WEST + 500, 5150}, 950, 1000, COMMAND_NOTICE, FACING_WEST, TO_ROOM);
    // The medicine's place is 290 in front of the cabinet, whose face is at NORTH - 460, since the
    // cabinet itself takes up the floor beneath the box. The telephone gets no text here; its look
    // is put up in _furnishHalls.
    addThings(room, {{.number = THING_TELEPHONE, .kind = 0x809, .at = TELEPHONE},
                     {.number = THING_BOX,
                      .kind = 0x707,
                      .at = BOX,
                      .text = "A strongbox. My key fits.",
                      .yaw = FACING_EAST},
                     {.number = THING_MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = {3300, NORTH - 750},
                      .text = "First aid. Somebody expected burns.",
                      .reach = 440}});
    constexpr s32 ROW_SOLDIER = 22;
    PlanAction& soldier = addLook(room, SOLDIER, 1500, 1500, COMMAND_SOLDIER, FACING_THE_MIDDLE, TO_ROOM);
    // This row alone has its number set by hand. Do it before adding more rows, because the
    // reference points at a row in the plan and may not outlive another addition.
    soldier.number = ROW_SOLDIER;
}

RoomPlan _room() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB1SterilizationRoom};
    // The corners go round from the south-west by way of the north, which numbers the walls 0
    // west, 1 north, 2 east, 3 south. The doors refer to these numbers and measure along these
    // directions, so another order would misplace both.
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = CEILING;
    room.floor = FLOOR;
    room.walls = TILES;
    room.ceiling = PLASTER;
    room.steps = STEPS_ON_STONE;
    room.patch = {.normals = 4, .vertices = 8, .faces = 4};
    room.spritesAt = {512, 256}; // what is kept of a picture lies before them, letters behind
    room.spritesWidth = 192;
    // The distance at counts from the corner where the wall starts. Wall 3 starts in the east, so
    // EAST - 2300 = 4460 puts the door at x 2300; wall 1 starts in the west, so 5400 - WEST = 4540
    // puts it at x 5400.
    room.doors = {{.wall = 3,
                   .at = EAST - 2300,
                   .entry = 1,
                   .toArea = area::ShelterB1MainCorridor,
                   .toEntry = 6,
                   .view = VIEW_HALL_SOUTH,
                   .leaf = LEAF,
                   .frame = DARK_STEEL},
                  {.wall = 1,
                   .at = 5400 - WEST,
                   .entry = 2,
                   .toArea = area::ShelterB1PodAccessTunnel,
                   .toEntry = 1,
                   .view = VIEW_TO_TUNNEL,
                   .leaf = LEAF,
                   .frame = DARK_STEEL}};
    // This has to follow the outline, whose size the inner doors' wall indices are built on. It
    // also appends to room.doors, so the outer doors, assigned as a whole above, must be there
    // first or they would wipe out the inner ones.
    _addWalls(room);
    _furnishChamber(room);
    _furnishHalls(room);
    _addLights(room);
    _addViews(room);
    addTexts(room);
    _addPlaces(room);
    // This table is kept with the room, but its record concerns another area, the underground
    // parking, and gives it variant 21.
    room.tables["room/shelter_b1_sterilization_room/gShelterB1SterilizationRoomActorEventAreaUpdates"] =
        discRecords<AreaApplyRec>(
            {{.stage = STAGE_SHELTER, .area = area::ShelterB1UndergroundParking, .variant = 21},
             {.stage = 255}});
    return room;
}
// Nothing else refers to this object; constructing it is what hands the room over. The same holds
// for the other constants of this kind below, so none of them is idle.
const RoomContent _gRoom(_room);

// --- The pictures of a puff, and what the code keeps of a view that melts into the next

void _addPage(DiscBuilder& discs) {
    // The same strip guides both the painting of the cells and the choice of the page written out,
    // so the two cannot drift apart.
    constexpr EffectStrip PUFF = {704, 0, 128, 48, 48, 10, 5};
    constexpr DiscPlace FILE = {.archive = 4, .folder = 1601, .file = 0};
    TexelPage page;
    paintCells(page, PUFF, artPuff);
    // The picture and its colours go into the same file as two chunks, the picture first.
    discs.addChunk(FILE, page.chunk(PUFF.page, 0));
    discs.addChunk(FILE, clutChunk(0x43D0, tintedShades({2, 2, 2})));
}
const DiscContent _gPage(_addPage);
// The kept picture takes up 384 to 511, and the room's sprites begin at 512. Making it wider would
// run into them.
const PlaceOfCode _gKeptPicture({STAGE_SHELTER, area::ShelterB1SterilizationRoom, {384, 256, 128, 256}});

// --- Saved games: on the way down, before the trap, and with the soldier

std::vector<SavedGame> _makeGames() {
    constexpr ItemId RIFLE = INVENTORY_ITEM_M4A1_RIFLE;
    // The three sets follow the story. The second builds on the first and has neither of the
    // trap's flags, so the trap is still ahead; the last starts from flagsAfterTower and has the
    // trap both triggered and escaped.
    const SavedFlags down = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER}, {GAME_FLAG_STORY_DIALOGUE_INDEX, 0}};
    const SavedFlags back = flagsAfter(down, {GAME_FLAG_STERILIZATION_COMMAND_19_SEEN,
                                              {GAME_FLAG_STERILIZATION_NOTES_SEEN, 2},
                                              GAME_FLAG_STERILIZATION_ACTION_9_TEXT_SEEN,
                                              GAME_FLAG_B1_POD_TUNNEL_ENTRY_SCENE_SEEN,
                                              GAME_FLAG_B1_POD_TUNNEL_RIDE_EXPLAINED,
                                              GAME_FLAG_B1_POD_TUNNEL_TO_STERILIZATION_SCENE,
                                              GAME_FLAG_B2_NORTH_WALKWAY_SCENE_SEEN});
    const SavedFlags last = flagsAfter(flagsAfterTower(), {{GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT},
                                                           {GAME_FLAG_STORY_DIALOGUE_INDEX, 10},
                                                           GAME_FLAG_B2_NORTH_WALKWAY_SCENE_SEEN,
                                                           GAME_FLAG_STERILIZATION_TRAP_TRIGGERED,
                                                           GAME_FLAG_STERILIZATION_TRAP_ESCAPED,
                                                           GAME_FLAG_STERILIZATION_COMMAND_19_SEEN});
    // Place and flags come in as copies. Moving the flags on empties only the copy, so last can
    // serve for two games.
    const auto saved = [](const char* name, GameLocationKey at, SavedFlags flags) {
        at.area = area::ShelterB1SterilizationRoom;
        at.stage = STAGE_SHELTER;
        return SavedGame{.card = "sterile",
                         .name = name,
                         .location = at,
                         .weapon = RIFLE,
                         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_RECOVERY_2},
                         .flags = std::move(flags)};
    };
    // View and warp fit the doors in _room: the corridor's door shows VIEW_HALL_SOUTH, and the
    // tunnel's door is entry 2 with VIEW_TO_TUNNEL. If those doors change, these places must
    // follow.
    constexpr GameLocationKey FROM_CORRIDOR = placeIn(STAGE_SHELTER, area::ShelterB1SterilizationRoom,
                                                      {.view = VIEW_HALL_SOUTH}),
                              FROM_PODS = placeIn(STAGE_SHELTER, area::ShelterB1SterilizationRoom,
                                                  {.view = VIEW_TO_TUNNEL, .warp = 2}),
                              WITH_SOLDIER = placeIn(STAGE_SHELTER, area::ShelterB1SterilizationRoom,
                                                     {.view = VIEW_HALL_SOUTH, .roomState = 3, .variant = 5});
    // The last two games share place and flags except for one: the companion's schedule, which
    // brings in Brask.
    return {saved("the sterilization room", FROM_CORRIDOR, down),
            saved("the sterilization room: the trap", FROM_PODS, back),
            saved("the sterilization room: a soldier", WITH_SOLDIER, last),
            saved("the sterilization room: a soldier and Brask", WITH_SOLDIER,
                  flagsAfter(last, {{GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_SHELTER_B1}}))};
}
const SavedGameContent _gGames(_makeGames);

/// The outer doors; the trap's bolts, its spray and its alarm; the hatch, and the fall; the inner doors; the
/// telephone; she cries out, and it burns; the box; the intercom; torn cables; the soldier's sprayer.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // A sound made with like is taken from the one whose number it names, so a change to 5 also
    // changes 8, and one to 6 also changes 23. Each such base stands earlier in the list and is
    // itself made without like. The plus sign lays sounds over each other, and later delays its
    // part, so the second clang of 5 comes in at 140 while the first still rings.
    return roomSounds(STAGE_SHELTER, area::ShelterB1SterilizationRoom,
                      {{1, steelDoorOpens()},
                       {2, steelDoorCloses()},
                       {5, clang(120, 420) + later(140, clang(96, 420))},
                       {6, roar(2000, 1.4f)},
                       {7, hum(350, 2)},
                       {8, like(5, 3)},
                       {9, whoosh(900, 160, 700) + later(640, thud(60, 260))},
                       {10, whoosh(420, 900, 320) + later(260, clack(420))},
                       {11, like(10, -3)},
                       {12, growl(210, 320) + later(230, clack(420))},
                       {13, at(80, repeated(14, 55, chime(1400, 80)))},
                       {14, click(1300)},
                       {15, like(12, -2)},
                       {16, scream(760, 520, 420)},
                       {17, at(80, whoosh(2800, 1800, 520)) + scream(440, 360, 220)},
                       {18, clack(520) + later(160, growl(240, 260))},
                       {19, like(18, -3)},
                       {20, beeps(880, 1, 100)},
                       {21, like(20, -5)},
                       {22, zap(1400, 300, 260)},
                       {23, like(6, 3)}});
});

} // namespace
