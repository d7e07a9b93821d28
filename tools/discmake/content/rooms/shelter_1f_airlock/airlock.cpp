// The airlock: a low passage behind the garage and the gate, where signs tell how long to wait. Nobody does.
#include "discmake/content/rooms/kit/looks/first_floor.h"
#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "stages/verdance/verdance_areas.h"

namespace {

using namespace first_floor;

// Lengths run east in x and north in z. The outline built from them is a passage between CORRIDOR
// and NORTH with an arm reaching down to SOUTH at either end, so a change here moves walls,
// furniture, doors, views and boundaries together.
constexpr float WEST = -5800, EAST = 2900, SOUTH = 2350, CORRIDOR = 4120, NORTH = 5600, HIGH = 2500;
constexpr float WEST_PART = -4250, EAST_PART = 1300; // where the parts before the doors end
constexpr float GARAGE_DOOR_X = 2060, GATE_DOOR_X = -5040;
// These are positions in the outline: wall n runs from point n to the next one, and the last wall
// closes the ring. Wall 5 goes from {EAST_PART, CORRIDOR} to {WEST_PART, CORRIDOR}, and wall 7
// from {WEST_PART, SOUTH} back to point 0. Adding or reordering outline points means renumbering
// here.
enum Wall : u32 { WALL_NORTH = 1, WALL_EAST, WALL_OF_GARAGE, WALL_OF_SIGNS = 5, WALL_OF_GATE = 7 };
enum View : u8 { VIEW_ALL = 1, VIEW_GARAGE_DOOR, VIEW_EAST, VIEW_WEST, VIEW_GATE_DOOR };

constexpr Finish TILES = {.pattern = Pattern::TILES,
                          .color = color(126, 140, 136),
                          .other = color(88, 100, 98),
                          .size = 480,
                          .gloss = 0.25f};
constexpr Finish GRATING = {.pattern = Pattern::GRATING,
                            .color = color(84, 90, 92),
                            .other = color(30, 34, 36),
                            .size = 380,
                            .gloss = 0.2f};
constexpr Finish SIGN = {.pattern = Pattern::GLOW, .color = color(40, 92, 92)};

void _furnish(RoomPlan& room) {
    // Signs over three windows that somebody has painted over
    for (const float x : {0.0f, -1430.0f, -3000.0f}) {
        // The last two lengths of a box are its height above the floor and its own tallness. The
        // casing covers 1740 to 2030 and the lit face 1780 to 1990, which leaves a rim of 40 above
        // and below. The face stands 10 proud of the casing so that it isn't buried in it.
        addBox(room, {x - 240, CORRIDOR}, {x + 240, CORRIDOR + 150}, 1740, 290, DARK_STEEL);
        addBox(room, {x - 200, CORRIDOR + 150}, {x + 200, CORRIDOR + 160}, 1780, 210, SIGN);
        addBox(room, {x - 420, CORRIDOR}, {x + 420, CORRIDOR + 40}, 700, 900, DARK_STEEL);
        addBox(room, {x - 370, CORRIDOR + 40}, {x + 370, CORRIDOR + 46}, 750, 800, OLIVE);
    }
    // Showers along the other wall, and gratings under them
    for (const float x : {-4700.0f, -1350.0f, -50.0f, 2600.0f}) {
        // The pipe, the arm and the head don't block, so people walk through the showers. The head
        // spans 2200 to 2250 and its top meets the underside of the arm.
        room.props.push_back(pillar(x, NORTH - 70, 40, HIGH, STEEL, {.blocks = false}));
        addBox(room, {x - 40, NORTH - 420}, {x + 40, NORTH}, 2250, 70, STEEL);
        room.props.push_back(pillar(x, NORTH - 400, 75, 50, STEEL, {.above = 2200, .blocks = false}));
        addBox(room, {x - 450, NORTH - 850}, {x + 450, NORTH}, 0, 4, GRATING);
    }
    addBox(room, {WEST, 3200}, {WEST + 70, 3330}, 1250, 190, DARK_STEEL);
    addBox(room, {WEST + 70, 3235}, {WEST + 80, 3290}, 1315, 60, RED_LAMP);
    // The glowing tube is just a prop, and the light that goes with it is added separately, 100
    // below the tube's underside.
    const auto lamp = [&room](float x, float z) {
        room.props.push_back(pillar(x, z, 130, 40, WHITE_TUBE, {.above = 2250, .blocks = false}));
        addLight(room, {x, z}, 2150, COLD, 0.72f, 500, 3300);
    };
    lamp(-3000, 5030);
    lamp(0, 5030);
    lamp(2000, 4100);
    addLight(room, {-5000, 4900}, 2100, COLD, 0.5f, 400, 2600);
    // The red glow for the reader on the west wall: it has the same z as the reader's lower edge
    // and hangs 420 in front of the lamp's face.
    addLight(room, {-5300, 3200}, 1700, RED, 0.7f, 300, 2200);
}

RoomPlan _room() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::Shelter1fAirlock};
    // The order of these points fixes the numbers in Wall and the end from which a door's place is
    // measured.
    room.outline = {{WEST, SOUTH},      {WEST, NORTH},         {EAST, NORTH},         {EAST, SOUTH},
                    {EAST_PART, SOUTH}, {EAST_PART, CORRIDOR}, {WEST_PART, CORRIDOR}, {WEST_PART, SOUTH}};
    room.height = HIGH;
    room.floor = CONCRETE_FLOOR;
    room.floorSurface = 1;
    room.walls = TILES;
    room.wainscot = 220;
    room.wainscotFinish = WARNING;
    room.ceiling = CEILING;
    room.ambient = {0.075f, 0.085f, 0.085f};
    // A door's place counts from the first point of its wall. The garage wall starts at EAST, so
    // the door lies 2900 - 2060 = 840 along it. The gate wall starts at WEST_PART, which gives
    // -4250 + 5040 = 790.
    room.doors = {{.wall = WALL_OF_GARAGE,
                   .at = EAST - GARAGE_DOOR_X,
                   .entry = 1,
                   .toArea = area::Shelter1fParkingGarage,
                   .toEntry = 2,
                   .view = VIEW_GARAGE_DOOR,
                   .leaf = GATE,
                   .frame = WARNING},
                  {.wall = WALL_OF_GATE,
                   .at = WEST_PART - GATE_DOOR_X,
                   .entry = 2,
                   .toArea = area::Shelter1fVehicularAirlock,
                   .toEntry = 1,
                   .view = VIEW_GATE_DOOR,
                   .leaf = GATE,
                   .frame = WARNING}};
    _furnish(room);
    // The number ties a text to the spot that shows it: say files the text under it and addLook
    // names it again.
    enum Caption : u8 { SIGNS = 1, READER, SHOWERS };
    say(room, SIGNS, "\"Wait until your number is called.\" Nobody\nis left to call it.");
    say(room, READER, "A reader with a red lamp. The door beside it\nhas given up asking.");
    say(room, SHOWERS, "Showers, for people in suits. Whatever they\nfeared, they feared it from outside.");
    // The last number is the way one must face, with 4096 to a full turn: 0 is north, 1024 east,
    // 2048 south and 3072 west. The signs hang on the south side of the passage, hence 2048.
    addLook(room, {-1430, CORRIDOR + 420}, 3800, 640, SIGNS, 2048);
    addLook(room, {WEST + 420, 3260}, 700, 700, READER, 3072);
    addLook(room, {-700, NORTH - 480}, 3900, 700, SHOWERS, 0);
    // In these points y grows downwards, so -1850 is an eye 1850 above the floor, which must stay
    // under HIGH to be below the ceiling.
    room.views = {
        {.number = VIEW_ALL, .from = {2700, -1850, 5400}, .at = {-3000, -250, 4700}, .zoom = 200},
        {.number = VIEW_GARAGE_DOOR, .from = {1500, -2200, 5350}, .at = {2100, -650, 3000}, .zoom = 200},
        {.number = VIEW_EAST, .from = {-2750, -2200, 5350}, .at = {1800, -600, 4700}, .zoom = 215},
        {.number = VIEW_WEST, .from = {1950, -2200, 5350}, .at = {-3400, -600, 4750}, .zoom = 240},
        {.number = VIEW_GATE_DOOR, .from = {-4350, -2200, 5350}, .at = {-5060, -650, 3000}, .zoom = 200},
    };
    // Left and right are meant as seen when going from the first point to the second. The first
    // line runs north, so west of x = -400 belongs to VIEW_WEST. The other two run east, so the
    // passage lies on their left and the arm with the door on their right. Swapping the ends of a
    // line would swap its views.
    room.boundaries = {
        {.from = {-400, CORRIDOR}, .to = {-400, NORTH}, .left = VIEW_WEST, .right = VIEW_EAST},
        {.from = {EAST_PART, CORRIDOR}, .to = {EAST, CORRIDOR}, .left = VIEW_EAST, .right = VIEW_GARAGE_DOOR},
        {.from = {WEST, CORRIDOR}, .to = {WEST_PART, CORRIDOR}, .left = VIEW_WEST, .right = VIEW_GATE_DOOR},
    };
    room.rewards = {richReward(7), richReward(11)};
    return room;
}
const RoomContent _gRoom(_room);

const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The hiss comes first and the door starts 250 after it, while both belong to sound 1.
    return roomSounds(STAGE_VERDANCE, area::Shelter1fAirlock,
                      {{1, whoosh(900, 300, 500) + later(250, steelDoorOpens())}, {2, steelDoorCloses()}});
});

} // namespace
