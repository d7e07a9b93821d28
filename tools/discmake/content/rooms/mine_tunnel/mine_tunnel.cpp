// The mine's tunnel. Something has dug burrows into its walls, and not with a pick.
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/rooms/kit/looks/mine_timbers.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

namespace {

// Builds the plan of a straight tunnel with an ambush in it, and with it a clip for the figure, a
// saved fight and the sounds. _tunnel sets the outline, lets the shared mine helpers work on the
// room and add the ways out, then adds props, lanterns, views, the field that sets off the ambush,
// looks, texts and rewards. The east way and the west way of the entrance gallery name each other
// by area and entry: entry 1 here leads to entry 3 there and back, so these numbers change in
// pairs.
constexpr float WEST = 0, EAST = 16100, SOUTH = 150, NORTH = 3850;
enum Wall : u32 { WALL_OF_GORGE, WALL_NORTH, WALL_OF_ENTRANCE, WALL_SOUTH };
constexpr s16 SURFACE_GROUND = 1;
constexpr u8 ACTION_AMBUSH = 1;
enum Caption : u8 { CAPTION_AMBUSH = 1, CAPTION_BURROWS, CAPTION_BURROWS_LATER, CAPTION_SHOVEL, CAPTIONS };

/// Where the code lets them come out: high, then level with the floor. Others are empty.
constexpr mine::Burrow IN_NORTH[] = {{{11500, NORTH}, 450, 900, 850},
                                     {{14700, NORTH}, 0, 1000, 800},
                                     {{9500, NORTH}, 0, 1050, 850},
                                     {{6100, NORTH}, 300, 800, 700},
                                     {{3300, NORTH}, 0, 1100, 900}};
constexpr mine::Burrow IN_SOUTH[] = {{{10600, SOUTH}, 450, 900, 850},
                                     {{13700, SOUTH}, 0, 1000, 800},
                                     {{5200, SOUTH}, 0, 900, 700},
                                     {{2500, SOUTH}, 500, 750, 650}};
constexpr PlanPoint SHOVEL = {7000, 3500};

void _furnish(RoomPlan& room) {
    for (const float x : {1170.0f, 4690.0f, 7870.0f, 12600.0f, 15320.0f}) {
        mine::putUpTimber(room, {x, SOUTH}, {x, NORTH});
    }
    mine::layRails(room, {WEST + 100, 2000}, {EAST - 100, 2000});
    for (const mine::Burrow& burrow : IN_NORTH) {
        mine::digBurrow(room, burrow, 2048);
    }
    // The last argument differs from that of the north wall, so a burrow has to stand in the list
    // of the wall that its z names.
    for (const mine::Burrow& burrow : IN_SOUTH) {
        mine::digBurrow(room, burrow, 0);
    }
    // Somebody has dropped his shovel, and his lamp.
    room.props.push_back(
        block(SHOVEL.x, SHOVEL.z, 1000, 45, 40, mine::TIMBER, {.above = 10, .yaw = 300, .blocks = false}));
    // The blade shares the handle's yaw, but its offset is set by hand. {-560, 240} is about 609
    // from the handle's middle, less than the two half lengths of 500 + 130, so the parts join.
    // Another yaw needs another offset.
    room.props.push_back(block(SHOVEL.x - 560, SHOVEL.z + 240, 260, 210, 30, mine::IRON,
                               {.above = 10, .yaw = 300, .blocks = false}));
    room.props.push_back(globe(SHOVEL.x + 700, SHOVEL.z + 100, 90, mine::IRON, {.above = 90}));
}

void _addViews(RoomPlan& room) {
    room.views = {
        {.number = 1, .from = {15700, -2300, 500}, .at = {8000, -300, 2300}, .zoom = 230},
        {.number = 2, .from = {10500, -2250, 3550}, .at = {15200, -500, 1500}, .zoom = 230},
        {.number = 3, .from = {15700, -2250, 500}, .at = {10000, -500, 2100}, .zoom = 250},
        {.number = 4, .from = {2400, -2250, 3450}, .at = {7000, -300, 1600}, .zoom = 235},
        {.number = 5, .from = {7400, -2250, 500}, .at = {1800, -500, 2200}, .zoom = 240},
    };
    const struct {
        float x;
        u8 west, east;
    } changes[] = {{12700, 3, 2}, {8700, 4, 3}, {4600, 5, 4}};
    // The lines run from south to north, so left is the west side. Coming from the entrance she
    // passes views 2, 3, 4 and 5, with changes at x 12700, 8700 and 4600. The west view of one
    // line is the east view of the next.
    for (const auto& [x, west, east] : changes) {
        room.boundaries.push_back({.from = {x, SOUTH}, .to = {x, NORTH}, .left = west, .right = east});
    }
}

RoomPlan _tunnel() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::MineTunnel};
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = 2600;
    room.floorSurface = SURFACE_GROUND;
    room.footsteps = {{"FootstepSounds", {0x10000049, 0x1000004B, 0x10000049}}};
    mine::digTunnel(room);
    // The east wall runs south from NORTH, so NORTH - 1200 puts this way at z 1200. The west wall
    // runs north from SOUTH, and there 1630 - SOUTH puts the other at z 1630.
    mine::leadOut(room, {.wall = WALL_OF_ENTRANCE,
                         .at = NORTH - 1200,
                         .entry = 1,
                         .toArea = area::MineTunnelEntrance,
                         .toEntry = 3,
                         .view = 2});
    mine::leadOut(room, {.wall = WALL_OF_GORGE,
                         .at = 1630 - SOUTH,
                         .entry = 2,
                         .toArea = area::MineGorge,
                         .toEntry = 1,
                         .view = 5});
    _furnish(room);
    mine::hangLantern(room, {11650, 3690}, 1730);
    mine::hangLantern(room, {4690, 3570}, 1700);
    mine::hangLantern(room, {15320, 300}, 1740);
    mine::hangLantern(room, {7870, 190}, 1660);
    mine::hangLantern(room, {1170, 400}, 1820);
    _addViews(room);
    // The field spans the whole 3700 between the walls, so she can't walk round it, and x 12568 to
    // 13768. It needs no button. Coming from the entrance she has by then passed the burrow at x
    // 14700, while those at 11500 and 10600 are still ahead. The list is assigned, so entries
    // added earlier would be lost.
    room.actions = {{.middle = {13168, (SOUTH + NORTH) / 2},
                     .width = 1200,
                     .depth = NORTH - SOUTH,
                     .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                     .parameter0 = ACTION_AMBUSH}};
    addLook(room, {3900, 3336}, 2500, 1000, CAPTION_BURROWS, 0, TO_ROOM);
    addLook(room, SHOVEL, 1600, 900, CAPTION_SHOVEL);
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_AMBUSH, {silence(1, 38), silence(2, 1)}); // they don't wait until she has read
    say(room, CAPTION_BURROWS, "Too small for a miner, and too smooth.\nSomething has slept in here.");
    say(room, CAPTION_BURROWS_LATER, "The burrows are empty. Whatever lived here\nhas found the shelter.");
    say(room, CAPTION_SHOVEL, "A shovel, and its handle is bitten through.");
    room.rewards = {
        {.variant = 1,
         .items = {INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_9MM_PB},
         .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 2, .items = {INVENTORY_ITEM_BUCKSHOT}, .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 3, .items = {INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_BUCKSHOT}},
        {.variant = 4, .items = {INVENTORY_ITEM_RECOVERY_2}},
        {.variant = 11, .items = {INVENTORY_ITEM_556_RIFLE_ROUND}}};
    return room;
}
const RoomContent _gTunnel(_tunnel);

/// She spins round, to one side and to the other.
RecordArrays _spinsRound() {
    constexpr PersonPose READY = {.right = {.forward = 40, .out = 12, .bend = 60},
                                  .left = {.forward = 30, .out = 14, .bend = 55}};
    PersonPose left = READY;
    left.hips = {0, 45, -10};
    left.waist = {4, -22, 0};
    left.head = {-6, -40, 0};
    // Copied from left, so hips and arms are the same in both poses. Waist and head alone turn,
    // from -22 and -40 to 24 and 42.
    PersonPose right = left;
    right.waist = {4, 24, 0};
    right.head = {-6, 42, 0};
    // The first number is the time a pose takes after the one before, not a point in time: 0, 7,
    // 9, 10, 8 and 8 come to 42. Two equal poses in a row hold her on each side, and the clip ends
    // as it begins, in READY.
    return personClip({{0, READY}, {7, left}, {9, left}, {10, right}, {8, right}, {8, READY}}, CLIP_HOLDS);
}
const ClipContent _gClip("mine_tunnel_animation_009DC", _spinsRound);

const SavedGameContent _gGames([] {
    SavedGame ambush =
        savedFight("mine", "the mine's tunnel", placeIn(STAGE_SHELTER, area::MineTunnel, {.view = 2}),
                   INVENTORY_ITEM_M4A1_RIFLE);
    ambush.flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER}, {GAME_FLAG_STORY_DIALOGUE_INDEX, 15}};
    return std::vector<SavedGame>{ambush};
});

/// Steps to both sides.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    return roomSounds(STAGE_SHELTER, area::MineTunnel,
                      {{1, repeated(3, 260, thud(85, 80))},
                       {2, repeated(3, 240, thud(85, 80))},
                       {3, repeated(3, 260, thud(75, 90)) + whoosh(180, 320, 900)},
                       {4, repeated(3, 240, thud(80, 80))}});
});

} // namespace
