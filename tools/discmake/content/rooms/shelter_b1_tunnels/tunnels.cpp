// The two tunnels out of the first basement's main corridor: lamps at the feet of the walls, cables under the
// ceiling, and a red light where one can't see the end.
#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b1_walkways/first_basement.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

namespace {

using namespace first_basement;

// The cross-section that both tunnels share. MIDDLE is the line of the doors, rails and lamps'
// light, not half the way between the walls: that would be 45.
constexpr float SOUTH = -1190, NORTH = 1280, HEIGHT = 2650, MIDDLE = 80;
// In the order of the outline's sides in _tunnel, beginning with the west wall from south to
// north.
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_EAST, WALL_SOUTH };
constexpr u8 THING_ROUNDS = 53;

constexpr Finish FLOOR = {.pattern = Pattern::PANELS,
                          .color = color(84, 88, 90),
                          .other = color(52, 56, 60),
                          .size = 1180,
                          .gloss = 0.25f};
constexpr Finish CABLE = {.color = color(34, 36, 40), .gloss = 0.15f};

// All that differs between the shells of the two tunnels: the ends in x, and the red lamp's place
// in x and its height above the floor.
struct Tunnel {
    u8 area;
    float west, east, redLamp, redLampAbove;
};

// Makes the shell with its lamps, pipes and lights. Doors, views, texts and rewards are left to
// the two callers, which add them to the plan they get back.
RoomPlan _tunnel(const Tunnel& tunnel) {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = tunnel.area};
    // These names go by the order of the fields, not by their spelling. Four of them are floats,
    // so swapping two fields in Tunnel would still compile and mix them up here.
    const auto& [area, west, east, redLamp, redLampAbove] = tunnel;
    const float length = east - west, middle = (west + east) / 2;
    room.outline = {{west, SOUTH}, {west, NORTH}, {east, NORTH}, {east, SOUTH}};
    room.height = HEIGHT;
    room.floor = FLOOR;
    room.walls = CONCRETE;
    room.ceiling = CEILING;
    room.ambient = {0.045f, 0.048f, 0.055f};
    room.steps = STEPS_ON_METAL;
    // Both tunnels have their tubes at the same places in x, whatever their length. A shorter
    // tunnel must still reach beyond 5017.
    for (const float x : {1527.0f, 4172.0f}) {
        const float to = x < 2000 ? 2313 : 5017;
        // At 196 the tubes are just above the kerbs, which end at 110, and both rows lie within
        // the kerbs' width.
        addTube(room, {x, 1184}, {to, 1184}, 196, WHITE_GLASS);
        addTube(room, {x, -1028}, {to, -1028}, 196, WHITE_GLASS);
    }
    // Glass and frame are both centred on the lamp's height: for 1206 the glass goes from 1121 to
    // 1291 and the frame from 1086 to 1326. The glass is 50 deep and the frame 30, so it stands
    // out by 20 and isn't covered.
    addBox(room, {redLamp, SOUTH + 25}, 190, 50, redLampAbove - 85, 170, RED_GLASS);
    addBox(room, {redLamp, SOUTH + 15}, 260, 30, redLampAbove - 120, 240, DARK_STEEL);
    // Kerbs, a rail in the floor, cables and ducts
    addBox(room, {middle, SOUTH + 90}, length, 180, 0, 110, CONCRETE, true);
    // The kerbs pass true at the end, unlike the rails and pipes. Between them, from -1010 to
    // 1100, is the way to walk.
    addBox(room, {middle, NORTH - 90}, length, 180, 0, 110, CONCRETE, true);
    // The rails lie at -180 and 340, to both sides of the doors' line, and are only 6 high.
    for (const float z : {MIDDLE - 260, MIDDLE + 260}) {
        addBox(room, {middle, z}, length, 70, 0, 6, STEEL);
    }
    // The tray for the cables. It ends at 2300, where the cables begin.
    addBox(room, {middle, NORTH - 170}, length, 340, 2240, 60, STEEL);
    // Four cables, each 46 wide and 68 from the next, so 22 stay open between them. The last is
    // 274 from the wall and still on the tray, which is 340 wide.
    for (float cable = 0; cable != 4; cable++) {
        addBox(room, {middle, NORTH - 70 - 68 * cable}, length, 46, 2300, 46, CABLE);
    }
    addBox(room, {middle, SOUTH + 260}, length, 420, 2180, 330, PALE_PIPE);
    // A rib every 1400, the first 700 from the west end and none in the last 200 before the east.
    // The transfer tunnel gets five, from 1150 to 6750, the control room's four, from 970 to 5170.
    for (float x = west + 700; x < east - 200; x += 1400) {
        addBox(room, {x, (SOUTH + NORTH) / 2}, 130, NORTH - SOUTH, HEIGHT - 130, 130, DARK_STEEL);
        addBox(room, {x, SOUTH + 40}, 170, 80, 0, HEIGHT, DARK_STEEL);
        addBox(room, {x, NORTH - 40}, 170, 80, 0, HEIGHT, DARK_STEEL);
        // The strap round the duct is 20 larger on every side: the duct goes from 2180 to 2510,
        // the strap from 2160 to 2530.
        addBox(room, {x, SOUTH + 260}, 60, 460, 2160, 370, DARK_STEEL);
    }
    constexpr u32 COLD = color(196, 210, 224), RED = color(255, 96, 76);
    // One light for each pair of tubes, halfway along them: 1920 is the middle of 1527 and 2313.
    // It hangs between the walls, so that it serves both sides. Moving the tubes means moving
    // these.
    addLight(room, {1920, MIDDLE}, 900, COLD, 0.95f, 700, 3500);
    addLight(room, {4600, MIDDLE}, 900, COLD, 0.95f, 700, 3500);
    // The light stands 420 off the wall, in front of the lamp and at its height, so it follows the
    // values in Tunnel.
    addLight(room, {redLamp, SOUTH + 420}, redLampAbove, RED, 0.9f, 250, 2500);
    return room;
}

RoomPlan _transferTunnel() {
    // Counts from 2, since view 1 has no name here. The saved game below writes VIEW_EAST as a
    // plain 2, as it can't see this enum.
    enum View : u8 { VIEW_EAST = 2, VIEW_MIDDLE, VIEW_WEST };
    constexpr Tunnel TUNNEL = {.area = area::ShelterB1TransferTunnel,
                               .west = 450,
                               .east = 7300,
                               .redLamp = 6559,
                               .redLampAbove = 1206};
    RoomPlan room = _tunnel(TUNNEL);
    // Both doors are on the line of MIDDLE, but the walls run opposite ways: the east wall begins
    // in the north, so its door is at 1280 - 80 = 1200, and the west wall in the south, which
    // gives 80 + 1190 = 1270.
    room.doors = {
        steelDoor(room, {.wall = WALL_EAST,
                         .at = NORTH - MIDDLE,
                         .entry = 1,
                         .toArea = area::ShelterB1MainCorridor,
                         .toEntry = 4,
                         .view = VIEW_EAST,
                         .mapFlagId = GAME_FLAG_MAP_MARK_B1_TRANSFER_TUNNEL}),
        steelDoor(room, {.wall = WALL_WEST,
                         .at = MIDDLE - SOUTH,
                         .entry = 2,
                         .toArea = area::ShelterB1AccessTunnel,
                         .toEntry = 1,
                         .view = VIEW_WEST}),
    };
    // Each named camera looks along its stretch from outside it: the one for the east stands at
    // 2900, though its stretch only begins at 5300.
    room.views = {
        {.number = 1, .from = {7100, -2050, 500}, .at = {2500, -600, -100}, .zoom = 200},
        {.number = VIEW_EAST, .from = {2900, -2100, -850}, .at = {6700, -700, 250}, .zoom = 235},
        {.number = VIEW_MIDDLE, .from = {7050, -2050, 700}, .at = {3200, -700, -100}, .zoom = 235},
        {.number = VIEW_WEST, .from = {5300, -2100, 950}, .at = {1300, -700, -100}, .zoom = 235},
    };
    // Both lines go north, so left is the west. Coming from there she passes VIEW_WEST up to 2900,
    // VIEW_MIDDLE up to 5300 and then VIEW_EAST.
    room.boundaries = {
        {.from = {2900, SOUTH}, .to = {2900, NORTH}, .left = VIEW_WEST, .right = VIEW_MIDDLE},
        {.from = {5300, SOUTH}, .to = {5300, NORTH}, .left = VIEW_MIDDLE, .right = VIEW_EAST},
    };
    enum Caption : u8 { CAPTION_RAILS = 1 };
    say(room, CAPTION_RAILS,
        "Rails, as wide as a coffin. They lead from the\nfreezers to the corridor, and not back.");
    addLook(room, {4700, MIDDLE}, 900, 700, CAPTION_RAILS, FACING_ANYWHERE);
    // A box of rounds on the kerb
    constexpr PlanPoint BOX = {3250, NORTH - 150};
    // It begins at 110, the top of the kerb. The rounds below take the same place, so that box and
    // find move together, and their reach must carry from the floor across the kerb.
    addBox(room, BOX, 420, 250, 110, 230, SUPPLY_CRATE);
    addThings(room, {{.number = THING_ROUNDS,
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = BOX,
                      .text = "A box of rounds. It fell off the rails.",
                      .reach = 620}});
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_PENICILLIN},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
                    richReward(11)};
    return room;
}
const RoomContent _gTransferTunnel(_transferTunnel);

// The shorter tunnel. It takes the same shell and does with two stretches instead of three.
RoomPlan _controlRoomTunnel() {
    enum View : u8 { VIEW_EAST = 2, VIEW_WEST };
    constexpr Tunnel TUNNEL = {.area = area::ShelterB1ControlRoomAccessTunnel,
                               .west = 270,
                               .east = 5950,
                               .redLamp = 4266,
                               .redLampAbove = 1272};
    RoomPlan room = _tunnel(TUNNEL);
    // The same distances as in the transfer tunnel, as both have the same walls and the same line
    // for the doors.
    room.doors = {
        steelDoor(room, {.wall = WALL_EAST,
                         .at = NORTH - MIDDLE,
                         .entry = 1,
                         .toArea = area::ShelterB1MainCorridor,
                         .toEntry = 2,
                         .view = VIEW_EAST}),
        steelDoor(room, {.wall = WALL_WEST,
                         .at = MIDDLE - SOUTH,
                         .entry = 2,
                         .toArea = area::ShelterB1ControlRoom,
                         .toEntry = 1,
                         .view = VIEW_WEST}),
    };
    room.views = {
        {.number = 1, .from = {5750, -2050, 500}, .at = {1500, -600, -100}, .zoom = 200},
        {.number = VIEW_EAST, .from = {900, -2100, 950}, .at = {5000, -700, -50}, .zoom = 235},
        {.number = VIEW_WEST, .from = {5300, -2100, 950}, .at = {1100, -700, -50}, .zoom = 235},
    };
    // One line splits the tunnel near its middle. It goes north, so the left side is the west.
    // Each camera hangs in the other's half and looks across the line.
    room.boundaries = {{.from = {3150, SOUTH}, .to = {3150, NORTH}, .left = VIEW_WEST, .right = VIEW_EAST}};
    enum Caption : u8 { CAPTION_CABLES = 1 };
    say(room, CAPTION_CABLES, "Forty cables lead to one room. Whoever sits there\nsees everything.");
    // The place lies towards the north wall, where _tunnel puts the cables.
    addLook(room, {3200, 700}, 900, 500, CAPTION_CABLES, 0);
    room.rewards = {
        {.variant = 1, .items = {INVENTORY_ITEM_PENICILLIN}, .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 2,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_PENICILLIN},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        {.variant = 3, .items = {INVENTORY_ITEM_RECOVERY_2}, .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        richReward(11)};
    return room;
}
const RoomContent _gControlRoomTunnel(_controlRoomTunnel);

std::vector<SavedGame> _makeGames() {
    constexpr ItemId RIFLE = INVENTORY_ITEM_M4A1_RIFLE;
    // Both games start in view 2, which is VIEW_EAST in either tunnel, so by the door to the main
    // corridor. If those enums change, these numbers have to follow.
    return {
        {.card = "corridors",
         .name = "the transfer tunnel",
         .location = placeIn(STAGE_SHELTER, area::ShelterB1TransferTunnel, {.view = 2}),
         .weapon = RIFLE,
         .items = {INVENTORY_ITEM_RECOVERY_2},
         .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND}, GAME_FLAG_B1_TRANSFER_TUNNEL_DOOR_UNLOCKED}},
        {.card = "corridors",
         .name = "the control room's tunnel",
         .location = placeIn(STAGE_SHELTER, area::ShelterB1ControlRoomAccessTunnel, {.view = 2}),
         .weapon = RIFLE,
         .items = {INVENTORY_ITEM_RECOVERY_2},
         .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND}}}};
}
const SavedGameContent _gGames(_makeGames);

// Both tunnels have the same steel doors, so they share these rows. A sound for only one of them
// belongs in its own bank below.
SoundRows _doors() {
    using namespace sounds;
    return {{DOOR_OPENS, steelDoorOpens()}, {DOOR_SHUTS, steelDoorCloses()}, {DOOR_LOCKED, clang(130, 420)}};
}
// A bank belongs to one area, so the shared rows are handed over twice, once for each tunnel.
const SoundBankContent _gTransferSounds([] {
    return roomSounds(STAGE_SHELTER, area::ShelterB1TransferTunnel, _doors());
});
const SoundBankContent _gControlSounds([] {
    return roomSounds(STAGE_SHELTER, area::ShelterB1ControlRoomAccessTunnel, _doors());
});

} // namespace
