// The lift's hall of the second basement. It mirrors the one above, but nobody has cleaned it since: damp
// concrete, lamps along the walls, and by the lift a recess where somebody kept watch.
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/looks/shelter_lift.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b2_laboratory/basement_fittings.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

namespace {

// The hall is a long strip, some 20090 by 3600, and the recess adds a room of 5605 by 3200 to the
// north of its eastern end. EAST is the outer wall of both, so the lift and the walkway's door lie
// in one and the same wall.
constexpr float WEST = -9796, EAST = 10295, SOUTH = -1800, NORTH = 1800;
constexpr float RECESS_WEST = 4690, RECESS_NORTH = 5000;
constexpr float CORRIDOR_DOOR_X = -5435, LIFT_Z = -500, WALKWAY_DOOR_Z = 4034, READER_Z = 3234;
// In the order of the outline's edges in _hall, beginning at its south-western corner. The doors
// and the desk name their wall by these numbers, so a corner more or less in the outline shifts
// them.
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_RECESS_WEST, WALL_RECESS_NORTH, WALL_EAST, WALL_SOUTH };
// Indices into room.surfaces, where 0 is the silent one. Hence the count from 1, and hence the
// order there must stay as it is.
enum Surface : s16 { SURFACE_CONCRETE = 1, SURFACE_METAL };
// Named because they are needed outside the list of views: one for the cover before the recess,
// the other for a caption.
enum View : u8 { VIEW_ALONG_RECESS = 4, VIEW_OF_LIFT = 7 };
enum Thing : u8 { THING_CARD = 9, THING_MEDICINE, THING_ROUNDS };

constexpr Finish FLOOR = {.pattern = Pattern::TILES,
                          .color = color(84, 92, 92),
                          .other = color(52, 58, 60),
                          .size = 1200,
                          .gloss = 0.35f};
constexpr Finish WALL = {
    .pattern = Pattern::TILES, .color = color(110, 118, 114), .other = color(78, 86, 84), .size = 1450};
constexpr Finish BLUE_PAINT = {.color = color(50, 70, 92), .gloss = 0.15f};
constexpr Finish CEILING = {.color = color(56, 60, 62)};
constexpr Finish DUCT = {.color = color(96, 98, 100), .gloss = 0.3f};
constexpr Finish GRATING = {.pattern = Pattern::GRATING,
                            .color = color(78, 82, 86),
                            .other = color(34, 36, 40),
                            .size = 420,
                            .gloss = 0.2f};
constexpr Finish TUBE = {.pattern = Pattern::GLOW, .color = color(176, 190, 196)};
constexpr Finish RED_TUBE = {.pattern = Pattern::GLOW, .color = color(236, 110, 120)};
constexpr Finish FRAME = {.color = color(58, 62, 68), .gloss = 0.2f};
constexpr Finish PUDDLE = {.color = color(40, 50, 54), .gloss = 0.6f};
constexpr Finish PAPER = {.color = color(190, 190, 172)};
constexpr Finish ORANGE_CARD = {.color = color(226, 120, 50)};
constexpr Finish MEDICINE_RED = {.color = color(190, 56, 50)};

// Used twice each, by _furnish for what one sees and by _hall for what one finds there, so that
// both move together. CABINET is a point on the recess's northern wall, BOXES the middle of the
// first crate.
constexpr PlanPoint CABINET = {7600, RECESS_NORTH}, BOXES = {-1900, NORTH - 330};

// Tubes and light are separate things here: the boxes merely glow, and what lights the hall is
// added after them. A lamp that is moved needs both changed.
void _addLamps(RoomPlan& room) {
    for (const float x : {-7959.0f, -4999.0f, -997.0f, 1998.0f, 6000.0f, 9004.0f}) {
        addBox(room, {x, SOUTH + 35}, 680, 50, 595, 50, TUBE);
    }
    // The northern wall gets just these two: farther west is the corridor's door, and east of 4690
    // the wall gives way to the recess.
    for (const float x : {-997.0f, 1998.0f}) {
        addBox(room, {x, NORTH - 35}, 680, 50, 595, 50, TUBE);
    }
    addBox(room, {WEST + 35, 66}, 50, 620, 595, 50, TUBE);
    addBox(room, {EAST - 35, 2867}, 50, 620, 595, 50, TUBE);
    // The red lamps hang over the three doors, at heights above 2300. Their depth is twice their
    // distance from the wall, or nearly so, which lets them end at it: 150 deep at 75 from NORTH.
    addBox(room, {CORRIDOR_DOOR_X, NORTH - 75}, 380, 150, 2374, 50, RED_TUBE);
    addBox(room, {EAST - 125, LIFT_Z}, 250, 490, 2317, 50, RED_TUBE);
    addBox(room, {EAST - 115, WALKWAY_DOOR_Z}, 230, 490, 2317, 50, RED_TUBE);

    // The cold lights hang at 2300, far above the tubes at 595, and spaced so that their ranges
    // overlap: 3000 to 4000 apart with 4100 of reach. The red ones reach 1900 and so colour little
    // more than the ground before their doors.
    constexpr u32 COLD = color(206, 226, 236), RED = color(255, 120, 110);
    for (const float x : {-8000.0f, -5000.0f, -1000.0f, 2000.0f, 6000.0f, 8800.0f}) {
        addLight(room, {x, 0}, 2300, COLD, 0.62f, 600, 4100);
    }
    addLight(room, {6300, 3500}, 2300, COLD, 0.55f, 600, 3800);
    addLight(room, {9000, 3500}, 2300, COLD, 0.55f, 600, 3800);
    addLight(room, {CORRIDOR_DOOR_X, NORTH - 300}, 2200, RED, 0.7f, 200, 1900);
    addLight(room, {EAST - 400, LIFT_Z}, 2200, RED, 0.7f, 200, 1900);
    addLight(room, {EAST - 400, WALKWAY_DOOR_Z}, 2200, RED, 0.7f, 200, 1900);
}

void _furnish(RoomPlan& room) {
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    const auto seen = [](float above) { return PropStyle{.above = above, .blocks = false}; };
    // Two ducts along the whole hall, above head height from 2640 to 2880. Their middle is that of
    // WEST and EAST, 249.5, for the hall isn't centred on zero.
    for (const float z : {-1250.0f, 1250.0f}) {
        add(block((WEST + EAST) / 2, z, EAST - WEST, 320, 240, DUCT, seen(2640)));
    }
    // The wall before the recess, so that nobody in there shines through it
    const auto addWall = [&](float above, float height, Finish finish) {
        // It is 2780 long around 3300, so it runs from 1910 to 4690, which is RECESS_WEST, and
        // lies 16 thick against the hall's side of the northern wall. VIEW_ALONG_RECESS looks past
        // this stretch toward the recess, and for that view it is marked as cover.
        add(block(3300, NORTH - 8, 2780, 16, height, finish,
                  {.above = above, .blocks = false, .coverIn = VIEW_ALONG_RECESS}));
    };
    // Two pieces, for the wall changes its finish at 480: the paint below, as high as
    // room.wainscot, and the tiles from there up to 2900. If the wainscot changes, these have to
    // follow, or the patch shows.
    addWall(0, 480, BLUE_PAINT);
    addWall(480, 2420, WALL);
    // What reads a card for the walkway's door
    add(block(EAST - 175, READER_Z, 350, 150, 1330, FRAME));
    // The corridor's water comes in under its door.
    add(pillar(CORRIDOR_DOOR_X - 300, NORTH - 500, 620, 3, PUDDLE, seen(0)));
    // With a radius of 430 at 260 from the wall it reaches 170 past it, so that the edge one would
    // see is hidden and the water seems to come from under the door.
    add(pillar(CORRIDOR_DOOR_X + 380, NORTH - 260, 430, 3, PUDDLE, seen(0)));
    // Where the lift's leaves meet; beside it its buttons, and the floor's plan
    add(block(EAST - 57, LIFT_Z, 114, 260, 2100, FRAME, seen(0)));
    add(block(EAST - 25, LIFT_Z + 1000, 50, 180, 320, FRAME, seen(1050)));
    // At the same z, LIFT_Z - 1000, as the place in _addTexts where one reads it.
    add(block(EAST - 15, LIFT_Z - 1000, 30, 620, 460, PAPER, seen(1150)));
    // First aid on the wall, and what is left of a guard's supplies
    add(block(CABINET.x, CABINET.z - 100, 520, 200, 560, MEDICINE_RED, seen(980)));
    // The rounds are found at this crate's own middle, which is why they have a reach of 700: it
    // stretches well beyond the crate, half of which is 310.
    add(block(BOXES.x, BOXES.z, 620, 560, 440, basement::SUPPLY_CRATE));
    add(block(BOXES.x + 700, BOXES.z + 40, 560, 480, 620, basement::SUPPLY_CRATE));
}

// --- Views

void _addViews(RoomPlan& room) {
    // Views 2 to 6 follow one another as she walks from the west to the recess. Neither 1 nor 7 is
    // on a boundary below, so walking doesn't bring them up; 7 comes with the caption about the
    // dead lift.
    room.views = {
        {.number = 1, .from = {9800, -2500, 1500}, .at = {2500, -500, -300}, .zoom = 200},
        {.number = 2, .from = {-900, -2400, 0}, .at = {-6400, -560, 0}, .zoom = 260},
        {.number = 3, .from = {4900, -2400, 0}, .at = {-600, -560, 0}, .zoom = 262},
        {.number = VIEW_ALONG_RECESS, .from = {-1900, -2400, -1250}, .at = {3800, -600, 50}, .zoom = 250},
        {.number = 5, .from = {2300, -2450, -1600}, .at = {8200, -650, 700}, .zoom = 245},
        {.number = 6, .from = {5700, -2500, -1450}, .at = {7900, -700, 3300}, .zoom = 224},
        {.number = VIEW_OF_LIFT, .from = {7500, -1650, 500}, .at = {10295, -1200, -500}, .zoom = 230},
    };
    // Left and right are as seen from .from toward .to. The first three lines go north, so left is
    // west. The third slants from 6400 in the south to the recess's corner, where the fourth
    // begins and goes east along the opening: left of it is the recess with view 6. A door's view
    // must be the one of its side, as 5 for the lift and 6 for the walkway.
    room.boundaries = {
        {.from = {-4100, SOUTH}, .to = {-4100, NORTH}, .left = 2, .right = 3},
        {.from = {1500, SOUTH}, .to = {1500, NORTH}, .left = 3, .right = 4},
        {.from = {6400, SOUTH}, .to = {RECESS_WEST, NORTH}, .left = 4, .right = 5},
        {.from = {RECESS_WEST, NORTH}, .to = {EAST, NORTH}, .left = 6, .right = 5},
    };
}

// --- What is said

enum Caption : u8 {
    // The numbers by which say() files the texts. They count on from 1, so a new one belongs at
    // the end, or those after it move.
    CAPTION_CORRIDOR_OPENS = 1,
    CAPTION_WANTS_CARD,
    CAPTION_CARD_FITS,
    CAPTION_LIFT_IS_DEAD,
    CAPTION_FLOORS,
    CAPTION_PLAN,
};

void _addTexts(RoomPlan& room) {
    say(room, CAPTION_CORRIDOR_OPENS, "It groans, and gives way. I hear water.");
    say(room, CAPTION_WANTS_CARD, "Locked. The reader beside it says\n\"Stiller\".");
    say(room, CAPTION_CARD_FITS, "Stiller's card. The lamp turns blue.");
    // A line with a view of its own: the picture turns to the lift while she speaks.
    say(room, CAPTION_LIFT_IS_DEAD, {kesraSays("The lift stays where it is.", {.view = VIEW_OF_LIFT})});
    say(room, CAPTION_FLOORS, liftFloors(1));
    say(room, CAPTION_PLAN,
        "Second basement: breeding room, operating\nroom, laboratory. The main corridor joins them.");
    // The place is 700 by 560 in front of the plan on the eastern wall. 1024 is a quarter of the
    // circle's 4096 and stands for east: she has to face the wall.
    addLook(room, {EAST - 450, LIFT_Z - 1000}, 700, 560, CAPTION_PLAN, 1024);
}

// Puts the hall together. The order matters near the end: what lies on the desk has to be there
// before the desk brings its own text.
RoomPlan _hall() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB2ElevatorHall};
    // Six corners, round by west, north and east. The third and fourth make the step into the
    // recess; without them the hall would be a plain strip.
    room.outline = {{WEST, SOUTH},        {WEST, NORTH}, {RECESS_WEST, NORTH}, {RECESS_WEST, RECESS_NORTH},
                    {EAST, RECESS_NORTH}, {EAST, SOUTH}};
    room.floor = FLOOR;
    room.floorSurface = SURFACE_CONCRETE;
    room.walls = WALL;
    room.wainscot = 480;
    room.wainscotFinish = BLUE_PAINT;
    room.ceiling = CEILING;
    room.isClimbed = true; // watchers hang on its walls
    room.surfaces = {{.name = "SilentSurface"}, {.name = "FloorSurface"}, {.name = "MetalSurface"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_STONE}, {"MetalFootstepSounds", STEPS_ON_METAL}};
    // Gratings before the lift and the walkway's door
    room.banks = {{{8700, LIFT_Z - 700}, {EAST, LIFT_Z + 700}, 8, 8, GRATING, SURFACE_METAL},
                  {{8700, WALKWAY_DOOR_Z - 600}, {EAST, WALKWAY_DOOR_Z + 600}, 8, 8, GRATING, SURFACE_METAL}};
    // The distance .at is measured from the corner where the wall's edge begins. The northern wall
    // begins at WEST: -5435 + 9796 = 4361. The eastern one begins in the north, at RECESS_NORTH,
    // so the lift is at 5000 + 500 = 5500 and the walkway's door at 5000 - 4034 = 966.
    room.doors = {
        {.wall = WALL_NORTH,
         .at = CORRIDOR_DOOR_X - WEST,
         .entry = 1,
         .toArea = area::ShelterB2MainCorridor,
         .toEntry = 1,
         .view = 2,
         .leaf = HALL_DOOR},
        {.wall = WALL_EAST,
         .at = RECESS_NORTH - LIFT_Z,
         .entry = 2,
         .toArea = area::ShelterB2Elevator,
         .toEntry = 1,
         .view = 5,
         .width = 1400,
         .leaf = LIFT_LEAVES},
        {.wall = WALL_EAST,
         .at = RECESS_NORTH - WALKWAY_DOOR_Z,
         .entry = 3,
         .toArea = area::ShelterB2SouthMaintenanceWalkway,
         .toEntry = 1,
         .view = 6,
         .leaf = HALL_DOOR},
    };
    // One frame for the whole list, set afterwards, so that a door added above gets it too.
    for (PlanDoor& door : room.doors) {
        door.frame = FRAME;
    }
    // The recess's western wall, from the hall's corner to its northern end.
    room.occluders = {{.from = {RECESS_WEST, NORTH}, .to = {RECESS_WEST, RECESS_NORTH}}};
    _addLamps(room);
    _furnish(room);
    _addViews(room);
    _addTexts(room);
    // Before the desk's own text, which would hide the card
    const PlanPoint desk = {RECESS_WEST + 1100, RECESS_NORTH - 560};
    // It leans against a screen, for from the door one that lay there could hardly be seen.
    room.props.push_back(
        block(desk.x + 480, desk.z, 210, 16, 140, ORANGE_CARD, {.above = 780, .blocks = false}));
    // The card is found within 20 of where its prop stands. The medicine is taken from 300 before
    // the wall, since the cabinet itself takes up the first 200.
    addThings(room, {{.number = THING_CARD,
                      .kind = INVENTORY_COLLECTION_ID_HASKELS_CARD,
                      .at = {desk.x + 500, desk.z},
                      .text = "A card, and a note with it: \"Haskel.\nOperating room, north door.\"",
                      .reach = 560},
                     {.number = THING_MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = {CABINET.x, CABINET.z - 300},
                      .text = "First aid. The seal is whole.",
                      .reach = 600},
                     {.number = THING_ROUNDS,
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = BOXES,
                      .text = "Rounds, under a guard's jacket.",
                      .reach = 700}});
    // The 1100 along this wall, which begins at RECESS_WEST, is the same as in `desk` above. If
    // one of them changes, the card no longer stands on the desk.
    putUp(room, Furniture::CONSOLE, PlaceAtWall{WALL_RECESS_NORTH, 1100},
          "The guard's desk. His coffee has dried to\na ring.");
    // One row for each variant of the hall's fight. The numbers are those a saved game names in
    // its location: below, 1 for the first game and 11 for the second.
    room.rewards = {
        {.variant = 1, .items = {INVENTORY_ITEM_PENICILLIN}, .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 2,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_PENICILLIN},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1,
         .isForHardGames = true},
        {.variant = 3,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        richReward(11),
        richReward(21)};
    return room;
}
const RoomContent _gHall(_hall);

/// She has just come up without Darro, and late guards stand there.
std::vector<SavedGame> _makeGames() {
    // Warp 2 is the lift's entry, and 5 is the view this door has in _hall. They belong together:
    // another warp needs the view of its own door.
    const auto atLift = [](u8 variant) {
        return placeIn(STAGE_SHELTER, area::ShelterB2ElevatorHall,
                       {.view = 5, .warp = 2, .variant = variant});
    };
    constexpr ItemId RIFLE = INVENTORY_ITEM_M4A1_RIFLE;
    // Two games at one place with different variants. The first carries the flags of the story,
    // Darro's parting among them; the second is just a fight, and savedFight gets no flags here.
    return {{.card = "mine",
             .name = "the second basement's hall",
             .location = atLift(1),
             .weapon = RIFLE,
             .items = {INVENTORY_ITEM_RECOVERY_2},
             .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER},
                       GAME_FLAG_SHELTER_ELEVATOR_ENABLED,
                       GAME_FLAG_SHELTER_DARRO_PARTED}},
            savedFight("mine", "a rook golem by the lift", atLift(11), RIFLE)};
}
const SavedGameContent _gGames(_makeGames);

/// The lift goes, and its doors; those of the corridor, whose lock gives way; the reader, and a locked door.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // like(n) takes up sound n of this same list, so both other pairs of doors sound as the lift's
    // do. A change to 2 or 3 is heard at them as well, and neither number may be dropped while
    // others refer to it.
    return roomSounds(STAGE_SHELTER, area::ShelterB2ElevatorHall,
                      {{1, liftGoes()},
                       {2, steelDoorCloses()},
                       {3, steelDoorOpens()},
                       {4, like(2)},
                       {5, like(3)},
                       {6, like(2)},
                       {7, clang(140, 700) + later(300, growl(80, 700))},
                       {8, beeps(220, 2, 160)},
                       {9, beeps(1500, 2, 130) + later(300, clack(420))}});
});

} // namespace
