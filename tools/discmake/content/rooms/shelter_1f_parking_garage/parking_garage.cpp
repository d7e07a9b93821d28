// The first floor's garage: a hall as long as a lorry can turn, the car from below, and the lift that brought
// it.
#include "discmake/content/rooms/kit/looks/first_floor.h"
#include "discmake/content/rooms/kit/looks/street_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"
#include "stages/verdance/verdance_areas.h"

namespace {

using namespace first_floor;

constexpr float WEST = -500, EAST = 10900, SOUTH = -2250, NORTH = 2250, HIGH = 3400;
constexpr float DOOR_X = 2000;
constexpr PlanPoint CAR = {8500, 60};
enum Wall : u32 { WALL_NORTH = 1 };
enum View : u8 { VIEW_ALL = 1, VIEW_CAR, VIEW_SHAFT, VIEW_DOOR };
constexpr u8 ACTION_CAR = 10;

void _furnish(RoomPlan& room) {
    addTracks(room, 300, 6400, 0);
    // The lift's gate, behind which it is dark
    addBox(room, {EAST - 60, -1700}, {EAST, 1700}, 0, 2900, GATE);
    for (const float z : {-1800.0f, 1800.0f}) {
        addBox(room, {EAST - 160, z - 110}, {EAST, z + 110}, 0, 3000, WARNING);
    }
    addBox(room, {EAST - 260, -1700}, {EAST, 1700}, 0, 5, WARNING);
    // A wall that was to be a gate: bricks where the trucks drove out
    addBox(
        room, {WEST, -1500}, {WEST + 50, 1500}, 0, 2700,
        {.pattern = Pattern::BRICKS, .color = color(132, 100, 78), .other = color(88, 80, 72), .size = 420});
    for (const float z : {-1600.0f, 1600.0f}) {
        addBox(room, {WEST, z - 100}, {WEST + 130, z + 100}, 0, 2800, STEEL);
    }
    // Bays, painted on the floor, and columns along the walls
    for (const float x : {3400.0f, 6300.0f}) {
        addBox(room, {x - 40, SOUTH}, {x + 40, SOUTH + 900}, 0, 4, WHITE_PAINT);
        addBox(room, {x - 40, NORTH - 900}, {x + 40, NORTH}, 0, 4, WHITE_PAINT);
    }
    for (const float x : {-150.0f, 3100.0f, 6900.0f, 10500.0f}) {
        for (const auto& [from, to] : {std::pair{SOUTH, SOUTH + 220}, {NORTH - 220, NORTH}}) {
            addBox(room, {x - 150, from}, {x + 150, to}, 0, HIGH, CONCRETE, SOLID);
            addBox(room, {x - 155, from - 5}, {x + 155, to + 5}, 300, 420, WARNING);
        }
    }
    // A bench with tools, barrels, tyres
    addBox(room, {3750, SOUTH}, {6050, SOUTH + 760}, 0, 860, ORANGE_PAINT, SOLID);
    addBox(room, {3700, SOUTH}, {6100, SOUTH + 800}, 860, 60, DARK_STEEL);
    addBox(room, {4100, SOUTH + 200}, {4700, SOUTH + 520}, 920, 260, STEEL);
    addBox(room, {5300, SOUTH + 150}, {5500, SOUTH + 650}, 920, 120, RUBBER);
    for (const auto& [x, z] : {std::pair{4700.0f, 1900.0f}, {5300.0f, 1860.0f}, {5010.0f, 1450.0f}}) {
        room.props.push_back(pillar(x, z, 260, 820, ORANGE_PAINT));
    }
    for (const float above : {0.0f, 190.0f, 380.0f}) {
        room.props.push_back(pillar(600, -1850, 330, 180, RUBBER, {.above = above}));
    }
    putUpCar(room, {.at = CAR, .yaw = 3072, .paint = color(56, 116, 132)});
    for (const float z : {1790.0f, -1790.0f}) {
        for (const float x : {400.0f, 4400.0f, 8400.0f}) {
            addTube(room, x, x + 1200, z, 3060);
        }
    }
    for (const float x : {1000.0f, 5000.0f, 9000.0f}) {
        addLight(room, {x, 0}, 3000, AMBER, 1.0f, 1300, 6000);
    }
    addBox(room, {DOOR_X - 130, NORTH - 60}, {DOOR_X + 130, NORTH}, 2230, 90, RED_LAMP);
    addLight(room, {DOOR_X, NORTH - 350}, 2150, RED, 0.6f, 200, 1900);
}

void _addTexts(RoomPlan& room) {
    enum Caption : u8 { SHUT_GATE = 1, DRIVE, AIRLOCK, LIFT, ARRIVAL };
    say(room, SHUT_GATE, "The trucks drove out here, once. Somebody\nhas bricked it up from the inside.");
    room.captions[DRIVE] = {
        .head = {.kind = CAP_COMMAND_BY_FLAG, .flagLow = GAME_FLAG_STORY_CHAPTER},
        .texts = {
            {.text = "Drive back down to the first basement?\n[11:Yes]    [12:No]", .key = CHAPTER_ISLAND},
            kesraSays("The charge is enough for one more ride. The\nshop stays up here, and Brask, unless he "
                      "is in\nthe car.",
                      {.key = CHAPTER_WAY_OUT}),
            {.text = "Drive down for good?\n[11:Yes]    [12:Not yet]", .key = CHAPTER_WAY_OUT}}};
    say(room, AIRLOCK, "It breathes out as it opens. An airlock: so\nthere is air worth keeping out.");
    say(room, LIFT, "The lift has gone down without the car. It\nwill come for it.");
    say(room, ARRIVAL, "The first floor. I can nearly smell the sand.");
    addLook(room, {WEST + 450, 0}, 800, 2600, SHUT_GATE, 3072);
    addLook(room, {EAST - 330, 0}, 560, 2600, LIFT, 1024);
}

RoomPlan _garage() {
    RoomPlan room = hallForCars(area::Shelter1fParkingGarage, {WEST, SOUTH}, {EAST, NORTH}, HIGH);
    room.captions.resize(6);
    room.doors = {{.wall = WALL_NORTH,
                   .at = DOOR_X - WEST,
                   .entry = 2,
                   .toArea = area::Shelter1fAirlock,
                   .toEntry = 1,
                   .view = VIEW_DOOR,
                   .leaf = GATE,
                   .frame = WARNING}};
    room.entries = {{.number = 1, .at = {8564, -1341}, .yaw = 3072, .view = VIEW_CAR}};
    _furnish(room);
    _addTexts(room);
    for (const float z : {-1270.0f, 1390.0f}) {
        room.actions.push_back({.middle = {CAR.x, z},
                                .width = 2400,
                                .depth = 800,
                                .control = DIRECTION_ACTION_ROOM,
                                .parameter0 = ACTION_CAR,
                                .parameter1 = area::ShelterB1UndergroundParking,
                                .facing = z < 0 ? 0 : 2048});
    }
    room.views = {
        {.number = VIEW_ALL, .from = {500, -2700, -1250}, .at = {8000, -300, 400}, .zoom = 200},
        {.number = VIEW_CAR, .from = {2892, -1850, 145}, .at = {6549, -1046, 138}, .zoom = 245},
        {.number = VIEW_SHAFT, .from = {6900, -2500, 1900}, .at = {10900, -900, -300}, .zoom = 200},
        {.number = VIEW_DOOR, .from = {7065, -1908, 183}, .at = {1081, -682, 118}, .zoom = 244},
    };
    room.boundaries = {{.from = {4950, SOUTH}, .to = {4950, NORTH}, .left = VIEW_DOOR, .right = VIEW_CAR}};
    return room;
}
const RoomContent _gGarage(_garage);

/// She has just come up, for the first time.
std::vector<SavedGame> _makeGames() {
    return {savedOnArrival("the garage above",
                           placeIn(STAGE_VERDANCE, area::Shelter1fParkingGarage, {.view = VIEW_CAR}),
                           INVENTORY_ITEM_RECOVERY_2)};
}
const SavedGameContent _gGames(_makeGames);

/// The airlock's door; the car comes, and goes.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    return roomSounds(STAGE_VERDANCE, area::Shelter1fParkingGarage,
                      {{1, whoosh(900, 300, 500) + later(250, steelDoorOpens())},
                       {2, steelDoorCloses()},
                       {3, growl(62, 900) + later(800, thud(55, 400))},
                       {4, growl(58, 1100) + later(500, whoosh(120, 260, 900))}});
});

} // namespace
