// The two walkways round the first basement's storeroom: steel over a black drop, and lamps at the feet of
// the walls. One mirrors the other.
#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b1_walkways/first_basement.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

namespace {

using namespace first_basement;

// These are the numbers of the north walkway, where the long part runs from its closed end at z
// -5000 up to the arm; the south one gets them with z negated. Between the two drops the steel
// reaches from x 1110 to 2870, so its middle is at 1990, where its cold lights and the storeroom
// doors are.
constexpr float WEST = 720, EAST = 3260, END = 5000;            // the long part
constexpr float ARM_WEST = -2950, ARM_INNER = 2800, ARM = 5210; // the arm, by its distance from the middle
constexpr float DROP = 390;                                     // how far the walls are from the steel
constexpr float NORTH_DOOR_X = -1860, BRIDGE = 620;             // half as wide

/// `side` is 1 in the north walkway, -1 in the south one.
class Walkway {
public:
    // Has to be 1 or -1: `at` multiplies by it, so another number would stretch the room and not
    // just mirror it. The room is held by reference and has to outlive this object.
    Walkway(RoomPlan& room, float side) : mRoom(room), mSide(side) {}

    void build() {
        mRoom.floor = GRATING;
        mRoom.walls = CONCRETE;
        mRoom.ceiling = CEILING;
        mRoom.ambient = {0.05f, 0.055f, 0.065f};
        mRoom.surfaces = {{.name = "SilentSurface"}, {.name = "FloorSurface"}};
        mRoom.footsteps = {{"FootstepSounds", STEPS_ON_METAL}};
        mRoom.occluders = {{.from = {WEST, -END * mSide}, .to = {WEST, ARM_INNER * mSide}}};
        // Along the long part, the far wall, and the inner wall of the arm
        addDrop({WEST, -END}, {WEST + DROP, ARM_INNER + DROP});
        addDrop({EAST - DROP, -END}, {EAST, ARM - DROP});
        addDrop({ARM_WEST, ARM - DROP}, {EAST, ARM});
        if (mSide > 0) { // a door is there
            // Begins at the eastern edge of the bridge, x -1240; west of that the floor runs
            // unbroken to the wall with the door. It ends at x 720, where the drop of the long
            // part takes over, already led round the corner to z 3190.
            addDrop({NORTH_DOOR_X + BRIDGE, ARM_INNER}, {WEST, ARM_INNER + DROP});
            // Closes the open end of the drop, from the wall to the rail, so that nobody steps off
            // the side of the bridge. It can do without `at`, since this branch runs just for side
            // 1.
            addRail(mRoom, {NORTH_DOOR_X + BRIDGE, ARM_INNER}, {NORTH_DOOR_X + BRIDGE, ARM_INNER + DROP});
            rail({NORTH_DOOR_X + BRIDGE, ARM_INNER + DROP}, {WEST + DROP, ARM_INNER + DROP});
        } else {
            addDrop({ARM_WEST, ARM_INNER}, {WEST, ARM_INNER + DROP});
            rail({ARM_WEST, ARM_INNER + DROP}, {WEST + DROP, ARM_INNER + DROP});
        }
        rail({WEST + DROP, -END}, {WEST + DROP, ARM_INNER + DROP});
        rail({EAST - DROP, -END}, {EAST - DROP, ARM - DROP});
        rail({ARM_WEST, ARM - DROP}, {EAST - DROP, ARM - DROP});
        addTubes();
        addPipes();
        addLights();
    }

private:
    PlanPoint at(PlanPoint point) const { return {point.x, point.z * mSide}; }
    void rail(PlanPoint from, PlanPoint to) { addRail(mRoom, at(from), at(to)); }

    void addDrop(PlanPoint from, PlanPoint to) {
        constexpr float DEEP = -6000;
        // Negating z swaps the ends, so they are sorted again: in the south, z -5000 to 3190
        // becomes 5000 to -3190 and is stored as -3190 to 5000. x is not sorted, so callers have
        // to give the western corner first.
        const float south = std::min(from.z * mSide, to.z * mSide),
                    north = std::max(from.z * mSide, to.z * mSide);
        mRoom.shafts.push_back({.from = {from.x, south},
                                .to = {to.x, north},
                                .west = DEEP,
                                .east = DEEP,
                                .finish = BLACK,
                                .surface = 4});
    }

    void tube(PlanPoint from, PlanPoint to) { basement::addTube(mRoom, at(from), at(to), 196, WHITE_GLASS); }
    void addTubes() {
        for (const auto& [from, to] :
             {std::pair(-3102.0f, -2264.0f), {-396.0f, 385.0f}, {2034.0f, 2647.0f}}) {
            tube({894, from}, {894, to});
            tube({3106, from}, {3106, to});
        }
        tube({-31, 2896}, {652, 2896});
        tube({-44, 5113}, {598, 5113});
        tube({-2496, 5113}, {-1558, 5113});
        if (mSide < 0) {
            // In the north this tube would lie across the way to the door at x -1860.
            tube({-2496, 2896}, {-1558, 2896});
        }
        addBox(mRoom, at({WEST + 25, 2214}), 50, 170, 1200, 170, RED_GLASS);
    }

    void addPipes() {
        for (const float x : {WEST + 190, WEST + 400, EAST - 240}) {
            addBox(mRoom, at({x, 0}), 140, 2 * END - 100, 2650, 140, x < EAST - 300 ? PIPE : PALE_PIPE);
        }
        for (const float z : {ARM_INNER + 200, ARM - 240}) {
            addBox(mRoom, at({(ARM_WEST + WEST) / 2, z}), WEST - ARM_WEST, 140, 2650, 140, PIPE);
        }
        for (float z = -4200; z < 2800; z += 1750) {
            // One clamp round both western pipes: it spans x 805 to 1225 and 2610 to 2850 above
            // the floor, the pipes 840 to 1190 and 2650 to 2790.
            addBox(mRoom, at({WEST + 295, z}), 420, 90, 2610, 240, DARK_STEEL);
            // From 190 to 60 below the floor, so it stays under the steel and crosses the drops at
            // either side.
            addBox(mRoom, at({(WEST + EAST) / 2, z}), EAST - WEST, 130, -190, 130, DARK_STEEL);
        }
    }

    void addLights() {
        constexpr u32 COLD = color(198, 212, 222), RED = color(255, 104, 84);
        for (const float z : {-3300.0f, -300.0f, 2700.0f}) {
            addLight(mRoom, at({1990, z}), 1500, COLD, 0.85f, 700, 4100);
        }
        addLight(mRoom, at({-300, 4000}), 1500, COLD, 0.75f, 600, 3600);
        addLight(mRoom, at({-2200, 4100}), 1500, COLD, 0.75f, 600, 3300);
        addLight(mRoom, at({WEST + 500, 2214}), 1300, RED, 0.7f, 200, 2300);
    }

    RoomPlan& mRoom;
    const float mSide;
};

// --- The north

/// Its grating hangs down once something has come out of it.
void _addVent(RoomPlan& room) {
    // VIEW is VIEW_CORNER of _north, whose enum is local to that function: renumbering it there
    // calls for a change here.
    constexpr u8 VIEW = 3, TORN = 2;
    constexpr float Z = 4250, ABOVE = 1500;
    addBox(room, {EAST - 20, Z}, 40, 900, ABOVE - 60, 620, DARK_STEEL);
    for (float slat = 0; slat != 6; slat++) {
        addBox(room, {EAST - 50, Z}, 36, 780, ABOVE + 80 * slat, 44, STEEL);
    }
    const auto torn = [&room](PlanPoint at, float width, float depth, float above, float height,
                              const Finish& finish, s32 yaw = 0) {
        room.props.push_back(
            block(at.x, at.z, width, depth, height, finish,
                  {.above = above, .yaw = yaw, .blocks = false, .coverIn = VIEW, .batch = TORN}));
    };
    // Covers the slats like a black hole: it stands 1 in front of them and spans 1480 to 2000,
    // they 1500 to 1944. The three pieces after it are the torn grating.
    torn({EAST - 75, Z}, 12, 800, ABOVE - 20, 520, BLACK);
    torn({EAST - 120, Z - 300}, 30, 60, ABOVE - 500, 560, STEEL, 160);
    torn({EAST - 150, Z + 240}, 40, 420, ABOVE - 430, 460, STEEL, 300);
    torn({EAST - 130, Z + 60}, 26, 70, ABOVE + 180, 330, STEEL, 3900);
}

RoomPlan _north() {
    enum View : u8 { VIEW_ARM = 2, VIEW_CORNER, VIEW_MIDDLE, VIEW_SOUTH, VIEW_LOW };
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB1NorthMaintenanceWalkway};
    // Corner n begins wall n, counted from 0, and doors go by that: wall 5 leads from the last
    // corner back to the first. A new corner shifts the walls after it.
    room.outline = {{WEST, -END},    {WEST, ARM_INNER}, {ARM_WEST, ARM_INNER},
                    {ARM_WEST, ARM}, {EAST, ARM},       {EAST, -END}};
    Walkway(room, 1).build();
    _addVent(room);
    // `at` is measured from the first corner of the wall. On wall 1 that is x 720, so 2580 leads
    // to x -1860, the middle of the bridge. steelDoor reads room.area for the sounds, so the area
    // has to be set by then.
    room.doors = {
        steelDoor(room, {.wall = 5,
                         .at = EAST - 1990,
                         .entry = 1,
                         .toArea = area::ShelterB1Storeroom,
                         .toEntry = 2,
                         .view = VIEW_SOUTH}),
        steelDoor(room, {.wall = 1,
                         .at = WEST - NORTH_DOOR_X,
                         .entry = 2,
                         .toArea = area::ShelterB1SleepingQuarters,
                         .toEntry = 1,
                         .view = VIEW_ARM}),
    };
    // y counts downwards here: -2400 is a camera 2400 above the floor, while boxes give their
    // height as a positive number.
    room.views = {
        {.number = 1, .from = {2750, -2400, -4700}, .at = {1500, -500, -1500}, .zoom = 190},
        {.number = VIEW_ARM, .from = {2750, -2450, 4700}, .at = {-1500, -600, 3950}, .zoom = 235},
        {.number = VIEW_CORNER, .from = {-1400, -2400, 4680}, .at = {2300, -800, 3350}, .zoom = 220},
        {.number = VIEW_MIDDLE, .from = {2750, -2450, 4800}, .at = {1900, -500, -900}, .zoom = 240},
        {.number = VIEW_SOUTH, .from = {2700, -2400, -500}, .at = {1900, -600, -4500}, .zoom = 225},
        {.number = VIEW_LOW, .from = {2600, -1150, 4700}, .at = {1900, -1150, 0}, .zoom = 215},
    };
    // Left is meant as seen from `from` towards `to`: on a line going east it is the north side,
    // on one going north the west side. The second line slopes, so that it starts at the inner
    // corner of the arm.
    room.boundaries = {
        {.from = {WEST, -2300}, .to = {EAST, -2300}, .left = VIEW_MIDDLE, .right = VIEW_SOUTH},
        {.from = {WEST, ARM_INNER}, .to = {EAST, 2300}, .left = VIEW_CORNER, .right = VIEW_MIDDLE},
        {.from = {600, ARM_INNER}, .to = {600, ARM}, .left = VIEW_ARM, .right = VIEW_CORNER},
    };
    enum Caption : u8 { CAPTION_DEAD = 1, CAPTION_QUARTERS, CAPTION_STOREROOM, CAPTION_WAITS, CAPTION_DROP };
    say(room, CAPTION_DEAD, "Quiet again. That one came out of the wall.");
    say(room, CAPTION_QUARTERS, "A name on each side of the frame. People slept\nbehind this one.");
    say(room, CAPTION_STOREROOM, "The storeroom again.");
    say(room, CAPTION_WAITS, "Something hums here, and it isn't a lamp.");
    say(room, CAPTION_DROP, "I let a cartridge fall. I don't hear it land.");
    addLook(room, {2500, 700}, 500, 900, CAPTION_DROP, 1024);
    room.rewards = {
        {.variant = 1, .items = {INVENTORY_ITEM_PENICILLIN}, .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 2,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        {.variant = 3, .items = {INVENTORY_ITEM_RECOVERY_2}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        {.variant = 4, .items = {INVENTORY_ITEM_PENICILLIN}, .forMedicineWheel = INVENTORY_ITEM_COLA},
        richReward(11)};
    return room;
}
const RoomContent _gNorth(_north);

// --- The south

RoomPlan _south() {
    enum View : u8 { VIEW_NORTH = 2, VIEW_MIDDLE, VIEW_CORNER, VIEW_ARM };
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB1SouthMaintenanceWalkway};
    // Not the north's list with z negated, which would go round the other way: this one starts at
    // another corner, so that the walls again run clockwise with north up.
    room.outline = {{ARM_WEST, -ARM}, {ARM_WEST, -ARM_INNER}, {WEST, -ARM_INNER}, {WEST, END}, {EAST, END},
                    {EAST, -ARM}};
    Walkway(room, -1).build();
    room.doors = {
        steelDoor(room, {.wall = 0,
                         .at = ARM - 4000,
                         .entry = 1,
                         .toArea = area::ShelterB1ElevatorHall,
                         .toEntry = 4,
                         .view = VIEW_ARM}),
        steelDoor(room, {.wall = 3,
                         .at = 1990 - WEST,
                         .entry = 2,
                         .toArea = area::ShelterB1Storeroom,
                         .toEntry = 1,
                         .view = VIEW_NORTH}),
    };
    // The first three are views of the north with z negated; corner and arm are seen from places
    // of their own. Names follow the compass, so what is VIEW_SOUTH in the north is VIEW_NORTH
    // here.
    room.views = {
        {.number = 1, .from = {2750, -2400, 4700}, .at = {1500, -500, 1500}, .zoom = 190},
        {.number = VIEW_NORTH, .from = {2700, -2400, 500}, .at = {1900, -600, 4500}, .zoom = 225},
        {.number = VIEW_MIDDLE, .from = {2750, -2450, -4800}, .at = {1900, -500, 900}, .zoom = 240},
        {.number = VIEW_CORNER, .from = {2800, -2400, 900}, .at = {1500, -500, -4400}, .zoom = 235},
        {.number = VIEW_ARM, .from = {2800, -2450, -3200}, .at = {-1500, -600, -4050}, .zoom = 235},
    };
    // The lines still run east or north, so in the first two left and right have changed places
    // against the north walkway: left is now the side of the closed end.
    room.boundaries = {
        {.from = {WEST, 2300}, .to = {EAST, 2300}, .left = VIEW_NORTH, .right = VIEW_MIDDLE},
        {.from = {WEST, -1900}, .to = {EAST, -1900}, .left = VIEW_MIDDLE, .right = VIEW_CORNER},
        {.from = {600, -ARM}, .to = {600, -ARM_INNER}, .left = VIEW_ARM, .right = VIEW_CORNER},
    };
    enum Caption : u8 { CAPTION_LIFT = 1, CAPTION_STOREROOM, CAPTION_DROP };
    say(room, CAPTION_LIFT, "Back to the lift that doesn't run.");
    say(room, CAPTION_STOREROOM, "\"Storeroom\". With a little luck nobody has\ncleared it.");
    say(room, CAPTION_DROP, "No floor down there. Only warm air, and it smells\nof animals.");
    addLook(room, {2500, -700}, 500, 900, CAPTION_DROP, 1024);
    room.rewards = {
        {.variant = 1, .items = {INVENTORY_ITEM_9MM_HYDRA}, .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 2,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_PENICILLIN},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        {.variant = 3, .items = {INVENTORY_ITEM_RECOVERY_2}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        richReward(11)};
    return room;
}
const RoomContent _gSouth(_south);

// --- Saved games and sounds

constexpr GameLocationKey _inNorth(u8 variant) {
    // View 5 is VIEW_SOUTH of _north, written as a number because that enum is local there. The
    // storeroom door, entry 1, has the same view.
    return placeIn(STAGE_SHELTER, area::ShelterB1NorthMaintenanceWalkway, {.view = 5, .variant = variant});
}
constexpr GameLocationKey _inSouth(u8 variant) {
    // Here 5 is VIEW_ARM of _south, the view of entry 1 from the elevator hall.
    return placeIn(STAGE_SHELTER, area::ShelterB1SouthMaintenanceWalkway, {.view = 5, .variant = variant});
}
std::vector<SavedGame> _makeGames() {
    constexpr ItemId RIFLE = INVENTORY_ITEM_M4A1_RIFLE;
    return {{.card = "corridors",
             .name = "the first basement's south walkway",
             .location = _inSouth(1),
             .weapon = RIFLE,
             .items = {INVENTORY_ITEM_RECOVERY_2},
             .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER}, GAME_FLAG_B1_ELEVATOR_HALL_SEEN}},
            savedFight("corridors", "a stinger in the first basement's north walkway", _inNorth(2), RIFLE)};
}
const SavedGameContent _gGames(_makeGames);

SoundRows _doorsOnSteel() {
    using namespace sounds;
    // These numbers have to match DoorSound, which steelDoor puts in the plan. Row 3, for a locked
    // door, is made from row 1 and so changes with it.
    return {{1, steelDoorOpens()}, {2, steelDoorCloses()}, {3, like(1, -3)}};
}
// soundOf puts the area of the room in the sound number, so each walkway needs a bank of its own
// with the same three rows.
const SoundBankContent _gSoundsInSouth([] {
    return roomSounds(STAGE_SHELTER, area::ShelterB1SouthMaintenanceWalkway, _doorsOnSteel());
});
const SoundBankContent _gSoundsInNorth([] {
    return roomSounds(STAGE_SHELTER, area::ShelterB1NorthMaintenanceWalkway, _doorsOnSteel());
});

} // namespace
