// The hall of the shelter's first basement: painted concrete, lamps along the walls, and a recess beside the
// lift. The car to the mine is behind the gate at its west end.
#include "discmake/content/rooms/kit/looks/shelter_lift.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/shelter_b2_laboratory/basement_fittings.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

namespace {

// Describes the hall as one RoomPlan in the shape of an L: a long hall from west to east, and a
// recess to the north at its east end. _hall sets the outline first, since doors name its edges by
// index and measure their place along them. It then adds lamps, furniture, views with the lines
// between them, and texts. Constants at the end of each part hand over the plan, one saved game
// that starts at the lift, and two sounds.
constexpr Finish FLOOR = {.pattern = Pattern::TILES,
                          .color = color(96, 100, 96),
                          .other = color(62, 66, 64),
                          .size = 1200,
                          .gloss = 0.25f};
constexpr Finish WALL = {
    .pattern = Pattern::TILES, .color = color(128, 132, 122), .other = color(98, 102, 94), .size = 1450};
constexpr Finish GREEN_PAINT = {.color = color(62, 86, 78), .gloss = 0.15f};
constexpr Finish CEILING = {.color = color(66, 70, 70)};
constexpr Finish DUCT = {.color = color(104, 108, 112), .gloss = 0.3f};
constexpr Finish TUBE = {.pattern = Pattern::GLOW, .color = color(206, 212, 214)};
constexpr Finish ORANGE_TUBE = {.pattern = Pattern::GLOW, .color = color(240, 160, 80)};
constexpr Finish CYAN_TUBE = {.pattern = Pattern::GLOW, .color = color(90, 200, 210)};
constexpr Finish FRAME = {.color = color(58, 62, 68), .gloss = 0.2f};

constexpr float WEST = -11100, EAST = 10790, SOUTH = -1800, NORTH = 1800;
constexpr float RECESS_WEST = 4690, RECESS_NORTH = 5000;
constexpr float CORRIDOR_DOOR_X = -3939, LIFT_Z = -493, WALKWAY_DOOR_Z = 4071;

void _addLamps(RoomPlan& room) {
    for (const float x : {-8500.0f, -4497.0f, -497.0f, 2499.0f, 6499.0f, 9499.0f}) {
        addBox(room, {x, SOUTH + 35}, 680, 50, 595, 50, TUBE);
    }
    // Only two here, as the north wall ends at RECESS_WEST, where the recess opens. The recess has
    // its own pair on its west and east walls.
    for (const float x : {-497.0f, 2499.0f}) {
        addBox(room, {x, NORTH - 35}, 680, 50, 595, 50, TUBE);
    }
    addBox(room, {RECESS_WEST + 35, 2963}, 50, 620, 595, 50, TUBE);
    addBox(room, {EAST - 35, 2870}, 50, 620, 595, 50, TUBE);
    // The orange tubes mark three doors, to the corridor, the lift and the walkway. Each uses its
    // door's own constant, so it moves along with the door.
    addBox(room, {CORRIDOR_DOOR_X, NORTH - 75}, 380, 150, 2374, 50, ORANGE_TUBE);
    addBox(room, {EAST - 125, LIFT_Z}, 250, 490, 2351, 50, ORANGE_TUBE);
    addBox(room, {EAST - 108, WALKWAY_DOOR_Z}, 215, 470, 2501, 50, ORANGE_TUBE);

    // The light itself is set apart from the tubes, along the middle of the hall. The lamps are at
    // most 3800 apart and reach 4400, so their circles overlap and no dark gap is left between
    // them. The one after the loop lights the recess.
    for (const float x : {-9300.0f, -5900.0f, -2400.0f, 1100.0f, 4600.0f, 8400.0f}) {
        room.lamps.push_back({.x = x, .z = 0, .power = 0.75f, .inner = 600, .outer = 4400, .radius = 0});
    }
    room.lamps.push_back({.x = 7800, .z = 3600, .power = 0.75f, .inner = 600, .outer = 4400, .radius = 0});
}

RoomPlan _hall() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB1ElevatorHall};
    // The corners go round from the south-west, so edge 0 is the west wall, 1 the hall's north
    // wall, 2 and 3 the recess's west and north walls, 4 the whole east wall and 5 the south wall.
    // A corner put in between would renumber the walls the doors name.
    room.outline = {{WEST, SOUTH},        {WEST, NORTH}, {RECESS_WEST, NORTH}, {RECESS_WEST, RECESS_NORTH},
                    {EAST, RECESS_NORTH}, {EAST, SOUTH}};
    room.floor = FLOOR;
    room.walls = WALL;
    room.wainscot = 480;
    room.wainscotFinish = GREEN_PAINT;
    room.ceiling = CEILING;
    room.isClimbed = true; // by zebra stalkers
    // Places count from the edge's first corner. The west door is 1800 along, at z 0, the middle
    // of its wall. The east wall starts at RECESS_NORTH and runs south, so the lift is at 5000 +
    // 493 = 5493 and the walkway's door at 5000 - 4071 = 929.
    room.doors = {
        {.wall = 0,
         .at = -SOUTH,
         .entry = 1,
         .toArea = area::MineSecretPassage,
         .toEntry = 2,
         .view = 9,
         .width = 1500,
         .leaf = HALL_DOOR},
        {.wall = 1,
         .at = CORRIDOR_DOOR_X - WEST,
         .entry = 2,
         .toArea = area::ShelterB1MainCorridor,
         .toEntry = 1,
         .view = 3,
         .leaf = HALL_DOOR},
        // Nothing may sound locked while the lift asks for the floor.
        {.wall = 4,
         .at = RECESS_NORTH - LIFT_Z,
         .entry = 3,
         .toArea = area::ShelterB2Elevator,
         .toEntry = 1,
         .view = 8,
         .mapFlagId = GAME_FLAG_MAP_MARK_SHELTER_1BB,
         .blockedSound = 0,
         .width = 1400,
         .leaf = LIFT_LEAVES},
        {.wall = 4,
         .at = RECESS_NORTH - WALKWAY_DOOR_Z,
         .entry = 4,
         .toArea = area::ShelterB1SouthMaintenanceWalkway,
         .toEntry = 1,
         .view = 7,
         .leaf = HALL_DOOR},
    };
    // Has to come after the list above, which sets no frames; a door added later than this loop
    // would miss out.
    for (PlanDoor& door : room.doors) {
        door.frame = FRAME;
    }
    _addLamps(room);
    // The desk where the car is called
    room.props.push_back(block(-10829, 1400, 420, 440, 1050, FRAME));
    // Fixed to the desk's south face just below its top: it ends at 973 + 50 = 1023, the desk at
    // 1050.
    room.props.push_back(block(-10829, 1170, 270, 30, 50, CYAN_TUBE, {.above = 973, .blocks = false}));
    for (const float z : {-1250.0f, 1250.0f}) {
        room.props.push_back(block(-200, z, 21600, 320, 240, DUCT, {.above = 2640, .blocks = false}));
    }
    room.surfaces = {{.name = "SilentSurface"}, {.name = "FloorSurface"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_STONE}};
    // The recess's west wall, the inner side of the L, which stands between the western hall and
    // the recess.
    room.occluders = {{.from = {RECESS_WEST, NORTH}, .to = {RECESS_WEST, RECESS_NORTH}}};

    room.views = {
        {.number = 1, .from = {10300, -2500, 1500}, .at = {3000, -500, -300}, .zoom = 200},
        {.number = 2, .from = {-5000, -2400, 1200}, .at = {-9200, -600, -300}, .zoom = 220},
        {.number = 3, .from = {-1300, -2400, -1300}, .at = {-5000, -700, 300}, .zoom = 210},
        {.number = 4, .from = {3200, -2400, 300}, .at = {-1400, -600, 0}, .zoom = 220},
        {.number = 5, .from = {-1900, -2400, -1100}, .at = {3400, -600, 200}, .zoom = 220},
        {.number = 6, .from = {5500, -2500, -1400}, .at = {6000, -700, 3900}, .zoom = 220},
        {.number = 7, .from = {5300, -2400, 2300}, .at = {9600, -800, 3700}, .zoom = 210},
        {.number = 8, .from = {2100, -2400, 300}, .at = {8600, -700, -200}, .zoom = 200},
        // With whoever waits before the passage's door
        {.number = 9, .from = {-4900, -2400, 1300}, .at = {-10300, -650, -200}, .zoom = 235},
    };
    constexpr float RECESS_MIDDLE = 7200;
    // Lines from south to north have west on their left, and lines from west to east have north
    // there. So view 8 keeps the hall's east end, while 6 and 7 share the recess on either side of
    // RECESS_MIDDLE. Each door's view above fits this: the walkway's door is in the eastern part
    // and names 7. A line that moves past a door needs that door's view changed too.
    room.boundaries = {
        {.from = {-9700, SOUTH}, .to = {-9700, NORTH}, .left = 9, .right = 2},
        {.from = {-6950, SOUTH}, .to = {-6950, NORTH}, .left = 2, .right = 3},
        {.from = {-3100, SOUTH}, .to = {-3100, NORTH}, .left = 3, .right = 4},
        {.from = {1200, SOUTH}, .to = {1200, NORTH}, .left = 4, .right = 5},
        {.from = {RECESS_WEST, SOUTH}, .to = {RECESS_WEST, NORTH}, .left = 5, .right = 8},
        {.from = {RECESS_WEST, NORTH}, .to = {RECESS_MIDDLE, NORTH}, .left = 6, .right = 8},
        {.from = {RECESS_MIDDLE, NORTH}, .to = {EAST, NORTH}, .left = 7, .right = 8},
        {.from = {RECESS_MIDDLE, NORTH}, .to = {RECESS_MIDDLE, RECESS_NORTH}, .left = 6, .right = 7},
    };
    // Texts are told apart by their place in this list. The empty entries hold places 0 and 3, so
    // that the others stand at 1, 2, 4 and 5; without them, all that follow would move up.
    room.captions = {
        {},
        {.texts = {{.text = "The lift has no power.", .speaker = CAPTION_KESRA, .cue = 6},
                   {.text = "A note on it: \"Take the pods, behind the\nsterilization room.\"",
                    .speaker = CAPTION_KESRA}}},
        {.texts = {{.text = "Barred from the other side. The south walkway\nleads round it.",
                    .speaker = CAPTION_KESRA}}},
        {},
        {.texts = liftFloors(8)},
        {.texts = {{.text = "Take the car back to the mine?\n[10:Yes][11:No]"}}},
    };
    // Gives the same way round as the note on the lift, so the two texts should change together.
    room.hints = {
        {OBJECTIVE_B1_ELEVATOR_HALL_REACHED,
         "The lift has no power. The south walkway leads\nround to pods, behind the sterilization room."}};
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_PENICILLIN},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_2,
                     .isForHardGames = true},
                    richReward(2)};
    return room;
}
const RoomContent _gHall(_hall);

std::vector<SavedGame> _makeGames() {
    // Warp 3 is the lift door's entry, and view 8 is the one that door names.
    return {{.card = "story",
             .name = "elevator hall",
             .location = placeIn(STAGE_SHELTER, area::ShelterB1ElevatorHall, {.view = 8, .warp = 3}),
             .flags = {GAME_FLAG_SHELTER_ELEVATOR_ENABLED}}};
}
const SavedGameContent _gGames(_makeGames);

/// The mine's car comes and rolls away, and the lift goes.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The clang is heard alone at first, as the run of thuds is put off by 400.
    return roomSounds(STAGE_SHELTER, area::ShelterB1ElevatorHall,
                      {{7, clang(170, 500) + later(400, repeated(7, 190, thud(70, 150)))}, {8, liftGoes()}});
});

} // namespace
