// The access tunnel: a long way under blue tubes from the car park, and a branch to the corridor and the
// control room. Behind one of its doors it is colder.
#include "rooms/shelter_b1_access_tunnel/shelter_access_tunnel.h"
#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b1_walkways/first_basement.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>
#include <cstdlib>

namespace {

using namespace first_basement;

// An L seen from above: the tunnel runs from west to east between SOUTH and NORTH, and the branch
// leaves its eastern end towards the south, between BRANCH_WEST and EAST. _accessTunnel sets
// outline and doors from these numbers, then _addTubes, _furnish and _addViews add to the same
// plan. The tubes come from points in the room's header instead, and the lights and cameras have
// numbers of their own, so they don't follow a change here.
constexpr float WEST = 700, EAST = 10800, SOUTH = 7000, NORTH = 9000, BRANCH_WEST = 9200, BRANCH_SOUTH = 4500;
constexpr float MIDDLE = 8000, FREEZER_X = 5200, TRANSFER_Z = 6240, CONTROL_X = 10000, HEIGHT = 2750;
// These are positions in the outline's order: wall 0 goes from its first corner to the second, and
// so on. A corner inserted in _accessTunnel shifts the numbers after it, and the doors with them.
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_EAST, WALL_OF_BRANCH_SOUTH };
enum View : u8 { VIEW_WEST = 2, VIEW_MIDDLE, VIEW_TURN, VIEW_BRANCH };

constexpr Finish FLOOR = {.pattern = Pattern::TILES,
                          .color = color(82, 90, 96),
                          .other = color(50, 56, 62),
                          .size = 1000,
                          .gloss = 0.3f};
constexpr Finish BLUE_TUBE = {.pattern = Pattern::GLOW, .color = color(188, 200, 236)};
constexpr Finish GREEN_TUBE = {.pattern = Pattern::GLOW, .color = color(186, 230, 190)};
constexpr Finish FROST = {.color = color(206, 222, 232), .gloss = 0.25f};
constexpr Finish FLOOR_FROST = {.color = color(122, 138, 150), .gloss = 0.3f};
constexpr Finish STRIPE = {.color = color(52, 84, 112), .gloss = 0.15f};

// Each tube is a pair of neighbouring points, 2 * tube and 2 * tube + 1, and becomes one box
// around them. That suits tubes parallel to an axis; a slanting one would turn into a block as
// wide and as deep as its whole run.
void _addTubes(RoomPlan& room) {
    using namespace b1_access_tunnel;
    static constexpr float THICK = 60;
    for (size_t tube = 0; tube != TUBES; tube++) {
        const SVECTOR &from = POINTS[2 * tube], &to = POINTS[2 * tube + 1];
        // Along the tube this gives its length, across it the difference is 0 and the thickness
        // takes over. Points 1200 apart in x and equal in z make a box of 1200 by 60.
        const auto along = [](s16 a, s16 b) {
            return std::max(float{THICK}, static_cast<float>(std::abs(a - b)));
        };
        const PlanPoint middle = {static_cast<float>(from.vx + to.vx) / 2,
                                  static_cast<float>(from.vz + to.vz) / 2};
        // The points have y growing downwards, while boxes count height upwards, so the lower end
        // is the larger y with its sign changed. A level tube at y = -2300 starts at 2300 - 30 =
        // 2270 and ends at 2330, with the point in its middle.
        addBox(room, middle, along(from.vx, to.vx), along(from.vz, to.vz),
               static_cast<float>(-std::max(from.vy, to.vy)) - THICK / 2, along(from.vy, to.vy),
               tube == TUBE_AT_TURN ? GREEN_TUBE : BLUE_TUBE);
    }
    // The light itself is set apart from the tubes, which merely glow. These positions are written
    // by hand, and the green one belongs to the green tube at the turn; a change to the points has
    // to be repeated here.
    constexpr u32 BLUE = color(196, 208, 240), GREEN = color(196, 236, 200);
    for (const float x : {1500.0f, 3600.0f, 5700.0f, 7800.0f}) {
        addLight(room, {x, MIDDLE}, 2150, BLUE, 0.75f, 700, 3600);
    }
    addLight(room, {10000, 8000}, 2250, GREEN, 0.8f, 700, 3400);
    addLight(room, {10000, 5900}, 2150, BLUE, 0.8f, 700, 3300);
}

void _furnish(RoomPlan& room) {
    const float length = EAST - WEST, middle = (EAST + WEST) / 2;
    // A stripe along the wall shows the way; pipes lead to the freezer.
    addBox(room, {middle, NORTH - 8}, length, 16, 1150, 130, STRIPE);
    // Two pipes side by side: this one takes z from NORTH - 240 to NORTH - 60, the other from
    // NORTH - 455 to NORTH - 325. The brackets below are 500 deep from the wall and reach from
    // 2340 to 2600, so they hold both.
    addBox(room, {middle, NORTH - 150}, length, 180, 2380, 180, PALE_PIPE);
    addBox(room, {middle, NORTH - 390}, length, 130, 2450, 130, PIPE);
    // Seven times, from x = 1600 to 10600. The beam under the ceiling spans SOUTH to NORTH, so the
    // branch gets none.
    for (float x = WEST + 900; x < EAST; x += 1500) {
        addBox(room, {x, NORTH - 250}, 90, 500, 2340, 260, DARK_STEEL);
        addBox(room, {x, (SOUTH + NORTH) / 2}, 140, NORTH - SOUTH, HEIGHT - 90, 90, DARK_STEEL);
    }
    // Frost round the freezer's door, and on the floor before it
    for (const float aside : {-760.0f, 760.0f}) {
        // The strips lie from 620 to 900 on each side of the door's middle. The lintel of 1800
        // below ends at the same 900.
        addBox(room, {FREEZER_X + aside, NORTH - 12}, 280, 24, 0, 2300, FROST);
        // Frost under the first pipe: it ends at 2390, and the pipe's underside is at 2380, so no
        // gap shows between them.
        addBox(room, {FREEZER_X + aside, NORTH - 150}, 190, 160, 2300, 90, FROST);
    }
    addBox(room, {FREEZER_X, NORTH - 12}, 1800, 24, 2260, 150, FROST);
    struct Patch {
        float x, z, radius;
    };
    // Offsets from the middle of the freezer's door; z is negative because the room lies south of
    // that wall. Naming the first Patch gives the list its type, so the others can be plain
    // braces. The discs are 3 high and don't block, so one walks over them.
    for (const Patch& patch : {Patch{-560, -90, 240},
                               {-250, -160, 310},
                               {130, -130, 380},
                               {480, -70, 230},
                               {-60, -440, 190},
                               {300, -470, 110},
                               {-420, -470, 90}}) {
        room.props.push_back(
            pillar(FREEZER_X + patch.x, NORTH + patch.z, patch.radius, 3, FLOOR_FROST, {.blocks = false}));
    }
    // What stands about
    addBox(room, {3050, SOUTH + 280}, 900, 500, 0, 640, SUPPLY_CRATE, true);
    addBox(room, {3250, SOUTH + 270}, 460, 420, 640, 380, SUPPLY_CRATE);
    room.props.push_back(pillar(8650, SOUTH + 330, 270, 860, STRIPE));
}

void _addViews(RoomPlan& room) {
    room.views = {
        {.number = 1, .from = {10500, -2250, 7400}, .at = {4500, -400, 7800}, .zoom = 200},
        {.number = VIEW_WEST, .from = {5660, -1850, 8200}, .at = {-980, 130, 7520}, .zoom = 209},
        {.number = VIEW_MIDDLE, .from = {2690, -2600, 7400}, .at = {5095, -700, 8300}, .zoom = 200},
        {.number = VIEW_TURN, .from = {5900, -2200, 8500}, .at = {10000, -700, 7750}, .zoom = 230},
        {.number = VIEW_BRANCH, .from = {10360, -2180, 8890}, .at = {8430, -280, 5760}, .zoom = 173},
    };
    // Left and right are meant as one goes from `from` to `to`. The first two lines run north,
    // with the west on their left. The third runs east across the mouth of the branch, so the
    // tunnel is on its left and the branch on its right.
    room.boundaries = {
        {.from = {3600, SOUTH}, .to = {3600, NORTH}, .left = VIEW_WEST, .right = VIEW_MIDDLE},
        {.from = {8000, SOUTH}, .to = {8000, NORTH}, .left = VIEW_MIDDLE, .right = VIEW_TURN},
        {.from = {BRANCH_WEST, SOUTH}, .to = {EAST, SOUTH}, .left = VIEW_TURN, .right = VIEW_BRANCH},
    };
    // The branch's western wall, the inner side of the L. It stands between the tunnel and the
    // branch, so neither is seen from the other through the corner.
    room.occluders = {{.from = {BRANCH_WEST, BRANCH_SOUTH}, .to = {BRANCH_WEST, SOUTH}}};
}

RoomPlan _accessTunnel() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB1AccessTunnel};
    // Clockwise from above, starting in the south-west, so the room is on the right of every wall.
    // The last corner joins the first and closes the long southern wall.
    room.outline = {
        {WEST, SOUTH},       {WEST, NORTH}, {EAST, NORTH}, {EAST, BRANCH_SOUTH}, {BRANCH_WEST, BRANCH_SOUTH},
        {BRANCH_WEST, SOUTH}};
    room.height = HEIGHT;
    room.floor = FLOOR;
    room.walls = CONCRETE;
    room.ceiling = CEILING;
    room.ambient = {0.05f, 0.055f, 0.07f};
    // Distances count from the start of each wall: the eastern one starts in the north, so the
    // transfer tunnel's door is at 9000 - 6240 = 2760, and the branch's southern one starts in the
    // east, so the control room's is at 10800 - 10000 = 800, its middle. The views agree with the
    // boundaries in _addViews.
    room.doors = {
        steelDoor(room, {.wall = WALL_EAST,
                         .at = NORTH - TRANSFER_Z,
                         .entry = 1,
                         .toArea = area::ShelterB1TransferTunnel,
                         .toEntry = 2,
                         .view = VIEW_BRANCH}),
        steelDoor(room, {.wall = WALL_WEST,
                         .at = MIDDLE - SOUTH,
                         .entry = 2,
                         .toArea = area::ShelterB1UndergroundParking,
                         .toEntry = 1,
                         .view = VIEW_WEST}),
        steelDoor(room, {.wall = WALL_NORTH,
                         .at = FREEZER_X - WEST,
                         .entry = 3,
                         .toArea = area::ShelterB1GolemFreezer1,
                         .toEntry = 1,
                         .view = VIEW_MIDDLE}),
        steelDoor(room, {.wall = WALL_OF_BRANCH_SOUTH,
                         .at = EAST - CONTROL_X,
                         .entry = 4,
                         .toArea = area::ShelterB1ControlRoom,
                         .toEntry = 2,
                         .view = VIEW_BRANCH}),
    };
    _addTubes(room);
    _furnish(room);
    _addViews(room);
    enum Caption : u8 { CAPTION_FREEZER = 1, CAPTION_FROST, CAPTION_CONTROL_ROOM, CAPTION_PARKING };
    say(room, CAPTION_FREEZER, "\"Golem freezer 1\". Sealed, from the control\nroom.");
    say(room, CAPTION_FROST, "Frost, on this side of the door.");
    say(room, CAPTION_CONTROL_ROOM, "A bolt, and on my side. Somebody was to stay\nin there.");
    say(room, CAPTION_PARKING, "Oil and rubber. There are cars behind it.");
    // Beside the door and not before it: the area covers x from 5750 to 6450, while the door's
    // middle is at 5200. One has to face north, to the frosted wall.
    addLook(room, {FREEZER_X + 900, NORTH - 350}, 700, 600, CAPTION_FROST, 0);
    room.rewards = {richReward(11), richReward(21)};
    return room;
}
const RoomContent _gAccessTunnel(_accessTunnel);

std::vector<SavedGame> _makeGames() {
    // Starts in the branch, where the doors to the transfer tunnel and the control room are.
    return {{.card = "corridors",
             .name = "the access tunnel",
             .location = placeIn(STAGE_SHELTER, area::ShelterB1AccessTunnel, {.view = VIEW_BRANCH}),
             .weapon = INVENTORY_ITEM_M4A1_RIFLE,
             .items = {INVENTORY_ITEM_RECOVERY_2},
             .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND},
                       GAME_FLAG_B1_TRANSFER_TUNNEL_DOOR_UNLOCKED,
                       GAME_FLAG_CONTROL_ROOM_GOLEM_SCENE_SEEN}}};
}
const SavedGameContent _gGames(_makeGames);

/// The doors, the heavier one of the car park, and the control room's bolt
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The first three use the shared names for doors. The other two numbers, 5 and 9, are this
    // room's own: the growl that ends in a thud, and the clack with a clang after it.
    return roomSounds(STAGE_SHELTER, area::ShelterB1AccessTunnel,
                      {{DOOR_OPENS, steelDoorOpens()},
                       {DOOR_SHUTS, steelDoorCloses()},
                       {DOOR_LOCKED, clang(130, 420)},
                       {5, growl(70, 900) + later(700, thud(60, 260))},
                       {9, clack(340) + later(160, clang(240, 240))}});
});

} // namespace
