// The soldiers' tent beside the heliport: a lantern over a map, a radio, a telephone, and cots that nobody
// has slept in.
#include "discmake/content/rooms/shelter_1f_tent/tent.h"
#include "discmake/content/rooms/kit/looks/first_floor.h"
#include "discmake/content/rooms/kit/looks/street_things.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/telephone_calls.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/texts/told_texts.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"

namespace {

using namespace first_floor;
using namespace tent;

constexpr float WEST = -5000, EAST = 150, SOUTH = 1700, NORTH = 9400, HIGH = 3750;
constexpr float STORES_WEST = -3400, STORES_NORTH = 4000, DOOR_Z = 4300, DESK = 930;
enum Wall : u32 { WALL_EAST = 4 };
enum Thing : u8 { THING_TELEPHONE = 9, THING_MEDICINE };
constexpr u16 KIND_TELEPHONE = 0x810;
constexpr PlanPoint TELEPHONE = {-3180, 8800};
constexpr u8 SAVES = 12;

constexpr Finish GROUND = {
    .pattern = Pattern::SAND, .color = color(176, 146, 104), .other = color(132, 104, 74)};
constexpr Finish TENT = {.color = color(170, 158, 120)};
constexpr Finish MAP = {
    .pattern = Pattern::PAINTING, .color = color(186, 168, 122), .other = color(206, 196, 160)};
constexpr Finish LANTERN = {.pattern = Pattern::GLOW, .color = color(255, 214, 140)};
constexpr Finish GREEN_LAMP = {.pattern = Pattern::GLOW, .color = color(90, 230, 90)};
constexpr Finish CYAN_LAMP = {.pattern = Pattern::GLOW, .color = color(90, 220, 220)};

void _addTable(RoomPlan& room, PlanPoint from, PlanPoint to, float high) {
    addBox(room, from, to, high - 60, 60, CRATE, SOLID);
    for (const float x : {from.x + 60, to.x - 60}) {
        for (const float z : {from.z + 60, to.z - 60}) {
            addBox(room, {x - 35, z - 35}, {x + 35, z + 35}, 0, high - 60, DARK_STEEL);
        }
    }
}

void _furnish(RoomPlan& room) {
    // Poles, and the ropes' seams
    for (const PlanPoint at : {PlanPoint{-450, 6950}, {-4650, 4250}}) {
        room.props.push_back(pillar(at.x, at.z, 55, HIGH, STEEL));
    }
    for (const float z : {2900.0f, 5300.0f, 7700.0f}) {
        addBox(room, {WEST, z - 35}, {EAST, z + 35}, HIGH - 120, 90, STEEL);
    }
    // The map with its lantern
    _addTable(room, {-3500, 5350}, {-2550, 6250}, 880);
    addBox(room, {-3420, 5430}, {-2700, 6170}, 880, 8, MAP);
    room.props.push_back(pillar(-2830, 5685, 55, 120, LANTERN, {.above = 888, .blocks = false}));
    room.props.push_back(pillar(-2830, 5685, 70, 24, DARK_STEEL, {.above = 1008, .blocks = false}));
    // The radio and the telephone, along the north
    _addTable(room, {-4900, 8560}, {-2800, 9250}, DESK);
    addBox(room, {-4800, 8760}, {-3850, 9200}, DESK, 420, OLIVE);
    addBox(room, {-4500, 8750}, {-4450, 8760}, 1030, 50, GREEN_LAMP);
    addBox(room, {-4060, 8750}, {-3970, 8760}, 1010, 90, WHITE_TUBE);
    for (const float x : {-4700.0f, -4300.0f, -4160.0f}) {
        addBox(room, {x - 60, 8748}, {x + 60, 8760}, 1140, 120, DARK_STEEL);
    }
    // Stores in the south: a cold box with two lamps
    _addTable(room, {STORES_WEST, 2050}, {-2600, 3350}, 860);
    addBox(room, {-3350, 2700}, {-2950, 3250}, 860, 380, WHITE_PAINT);
    addBox(room, {-3160, 2920}, {-3090, 2980}, 1240, 20, WHITE_TUBE);
    addBox(room, {-2960, 2300}, {-2720, 2640}, 860, 90, OLIVE);
    addBox(room, {-2860, 2460}, {-2820, 2510}, 950, 14, CYAN_LAMP);
    // Cots and lockers along the west
    for (const float z : {4850.0f, 6900.0f}) {
        addBox(room, {WEST + 60, z - 620}, {WEST + 800, z + 620}, 330, 90, CANVAS, SOLID);
        addBox(room, {WEST + 100, z + 260}, {WEST + 760, z + 580}, 420, 90, WHITE_PAINT);
        addBox(room, {WEST + 90, z - 600}, {WEST + 770, z - 160}, 420, 60, OLIVE);
    }
    addBox(room, {-1900, 8750}, {-900, NORTH - 80}, 0, 720, CRATE, SOLID);
    addBox(room, {-1750, 8900}, {-1150, NORTH - 80}, 720, 520, OLIVE);
    addBox(room, {-2900, 6945}, {-2280, 7015}, 3450, 60, WHITE_TUBE);
    addLight(room, {-2590, 6980}, 3350, COLD, 0.75f, 900, 5200);
    addLight(room, {-2700, 5500}, 1500, color(255, 206, 130), 1.0f, 500, 3900);
    addLight(room, {-300, DOOR_Z}, 1500, color(255, 240, 206), 0.9f, 600, 4200); // the morning comes in
}

// --- Her arrival: the script pauses thirty times.

void _addArrival(std::vector<CaptionCommand>& file) {
    const auto she = [](std::string_view text, u8 view = VIEW_NEAR_HER) {
        return spoken(CAPTION_KESRA, text, view);
    };
    const auto he = [](std::string_view text, u8 view = VIEW_OF_SERGEANT) {
        return spoken(CAPTION_NOBODY, text, view);
    };
    // It gets dark, and the view comes back as a negative: another view would bring its own picture.
    CaptionText lastPicture = he("This is the last picture that they sent.", VIEW_OF_PICTURE);
    lastPicture.minFrames = 170;
    file.resize(2);
    file[1].texts =
        told({quiet(1, VIEW_SOUTH),
              quiet(40, VIEW_SOUTH),
              he("Hands where I can see them. Who are you?"),
              she("Kesra. From the agency, in the city."),
              he("Anybody can say that."),
              she("My badge.", VIEW_OF_HER),
              he("It's real. Lower your weapons."),
              he("Our orders are to let nobody out of there."),
              he("Then your friends came, and talked."),
              she("My friends?"),
              he("One waits outside, at the heliport.", VIEW_OF_GUARD),
              she("And how many are you?", VIEW_OF_HER),
              he("Enough to keep a door shut.", VIEW_OF_GUARD),
              he("Don't mind him. You look as if you had\nwalked here.", VIEW_OF_OPERATOR),
              she("In a way I have."),
              he("Come here. This is what we know.", VIEW_OF_MAP),
              he("Seven floors. Two squads went in."),
              he("They got as far as the first."),
              she("Golems."),
              lastPicture,
              he("Then there was only noise.", VIEW_OF_PICTURE),
              she("I have been farther down.", VIEW_SOUTH),
              she("Ostrane has a girl. If nobody came out here,\nthey are still in there.", VIEW_OF_HER),
              quiet(20, VIEW_OF_SERGEANT),
              he("This place will be closed today. For good."),
              he("Whoever goes in again goes in alone."),
              she("That's how I came."),
              he("Then use the car: we have cut off the lifts."),
              she("I need a telephone first.", VIEW_OF_HER),
              she("Thank you.", VIEW_SOUTH)});
}

void _addTexts(RoomPlan& room) {
    enum Caption : u8 {
        TELEPHONE_COMMAND = 1,
        MAP_TABLE,
        SERGEANT_TALKS = 7,
        OPERATOR_TALKS = 11,
        COT = 15,
        RADIO,
        STORES,
        FIRST_LOOK = 24,
    };
    const auto talk = [&room](size_t command, std::string_view first, std::string_view second,
                              bool sheBegins) {
        const CaptionSpeaker kesra = CAPTION_KESRA, soldier = CAPTION_NOBODY;
        say(room, command,
            told({spoken(sheBegins ? kesra : soldier, first), spoken(sheBegins ? soldier : kesra, second)}));
    };
    talk(SERGEANT_TALKS, "Who waits for me?", "Go out and look. By the boxes, on the left.", true);
    talk(SERGEANT_TALKS + 1, "How long have I got?", "Until noon. I never said that.", true);
    talk(SERGEANT_TALKS + 2, "Would you come with me?", "I'd like to. That's why I don't.", true);
    talk(SERGEANT_TALKS + 3, "Sergeant.", "Still here? Your friend waits outside.", true);
    talk(OPERATOR_TALKS, "The telephone is yours. It even works.", "Whom do you call?", false);
    talk(OPERATOR_TALKS + 1, "My mother. She thinks that I'm in the navy.", "I won't tell her.", false);
    talk(OPERATOR_TALKS + 2, "A dog ran through our wire this morning.", "Brown, and in a hurry?", false);
    talk(OPERATOR_TALKS + 3, "He sits on the H, as if he had ordered a taxi.", "That's him.", false);
    say(room, MAP_TABLE,
        "The shelter, floor by floor. Below the third they\nhave only drawn a question mark.");
    say(room, COT, "Made as if with a ruler. Nobody has slept here.");
    say(room, RADIO, "It listens to seven floors. None of them\nanswers.");
    say(room, STORES, "A box that hums. Blood, and lemonade.");
    say(room, FIRST_LOOK, "A field telephone. The line goes all the way to\nthe city: Pell would like that.");
    addLook(room, {-2130, 5900}, 800, 900, MAP_TABLE, 3072);
    addLook(room, {WEST + 1150, 4850}, 640, 900, COT, 3072);
    addLook(room, {WEST + 1150, 6900}, 640, 900, COT, 3072);
    addLook(room, {-4500, 8200}, 700, 600, RADIO, 0);
    addLook(room, {-2250, 2700}, 700, 1100, STORES, 3072);
    putUpTelephone(room, {.at = TELEPHONE, .yaw = 2048, .on = TelephoneOn::DESK, .above = DESK},
                   TELEPHONE_COMMAND);

    std::vector<CaptionCommand> arrival;
    _addArrival(arrival);
    room.captionFiles = {
        {.captions =
             telephoneCalls(CallsOf::SHELTER, {.view = VIEW_CALL, .saves = SAVES, .thing = THING_TELEPHONE})},
        {.captions = std::move(arrival), .lettersAt = {832, 0}}};
}

void _addActions(RoomPlan& room) {
    enum Action : u8 { SERGEANT = 1, OPERATOR };
    const auto add = [&room](PlanPoint middle, float width, float depth, u8 action) {
        room.actions.push_back({.middle = middle,
                                .width = width,
                                .depth = depth,
                                .control = DIRECTION_ACTION_ROOM,
                                .parameter0 = action,
                                .facing = FACING_THE_MIDDLE});
    };
    add({-2000, 4500}, 1500, 1500, SERGEANT);
    add({-3900, 7950}, 1100, 900, OPERATOR);
}

void _addViews(RoomPlan& room) {
    const auto add = [&room](View number, Point from, Point at, s32 zoom) {
        room.views.push_back({.number = number, .from = from, .at = at, .zoom = zoom});
    };
    add(VIEW_OF_PICTURE, {-2000, -1000, NORTH - 60}, {-2000, -1000, NORTH + 3000}, 220); // and of nobody here
    add(VIEW_SOUTH, {-900, -2600, -600}, {-2000, -750, 4700}, 225);
    add(VIEW_NORTH, {-1500, -2800, 2700}, {-2300, -650, 7900}, 215);
    add(VIEW_OF_HER, {-2700, -1750, 5600}, {-2000, -1150, 3700}, 240);
    add(VIEW_CALL, {-2500, -1700, 7700}, {TELEPHONE.x, -1000, TELEPHONE.z}, 260);
    add(VIEW_NEAR_HER, {-1330, -1500, 4620}, {-1960, -1270, 3700}, 250);
    add(VIEW_OF_SERGEANT, {-1250, -1480, 3900}, {-2050, -1230, 4750}, 235);
    add(VIEW_OF_MAP, {-3000, -1850, 3300}, {-2450, -950, 5300}, 215);
    add(VIEW_OF_GUARD, {-1750, -1500, 4000}, {-950, -1200, 5350}, 290);
    add(VIEW_OF_OPERATOR, {-2700, -1600, 6600}, {-4100, -1150, 8050}, 270);
    constexpr float MIDDLE = 6300;
    room.boundaries = {
        {.from = {WEST, MIDDLE}, .to = {EAST, MIDDLE}, .left = VIEW_NORTH, .right = VIEW_SOUTH}};
}

RoomPlan _tent() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::Shelter1fTent};
    room.outline = {{STORES_WEST, SOUTH}, {STORES_WEST, STORES_NORTH},
                    {WEST, STORES_NORTH}, {WEST, NORTH},
                    {EAST, NORTH},        {EAST, SOUTH}};
    room.height = HIGH;
    room.floor = GROUND;
    room.floorSurface = 1;
    room.footsteps = {{"FootstepSounds", STEPS_ON_SAND}};
    room.walls = room.ceiling = TENT;
    room.ambient = {0.17f, 0.155f, 0.12f};
    room.doors = {{.wall = WALL_EAST,
                   .at = NORTH - DOOR_Z,
                   .entry = 1,
                   .toArea = area::Shelter1fHeliport,
                   .toEntry = 2,
                   .view = VIEW_SOUTH,
                   .leaf = DAYLIGHT,
                   .frame = CANVAS}};
    _furnish(room);
    _addTexts(room);
    _addActions(room);
    _addViews(room);
    addThings(room, {{THING_TELEPHONE, KIND_TELEPHONE, TELEPHONE},
                     {.number = THING_MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = {-1400, 8400},
                      .text = "\"For whoever comes out.\" That's me.",
                      .reach = 560}});
    room.hints = {
        {OBJECTIVE_TENT_REACHED,
         "A friend waits outside the tent. Yrel is still\nbelow, and the car is the quickest way."}};
    return room;
}
const RoomContent _gTent(_tent);

/// She comes out of the gate; and at the telephone.
std::vector<SavedGame> _makeGames() {
    const auto make = [](const char* name, SavedFlags more) {
        return SavedGame{.card = "surface",
                         .name = name,
                         .location = placeIn(STAGE_VERDANCE, area::Shelter1fTent, {.view = VIEW_SOUTH}),
                         .weapon = INVENTORY_ITEM_M4A1_RIFLE,
                         .items = {INVENTORY_COLLECTION_ID_TEDDY_BEAR, INVENTORY_ITEM_RECOVERY_3},
                         .flags = flagsAfter({{GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT},
                                              {GAME_FLAG_UNDERGROUND_PARKING_STATE, 2},
                                              GAME_FLAG_BULWARK_HELIPORT_UNBLOCKED,
                                              GAME_FLAG_SHELTER_1F_BULWARK_UNLOCKED,
                                              GAME_FLAG_BURNER_DEFEATED},
                                             more)};
    };
    return {make("the tent", {}), make("the tent's telephone", {GAME_FLAG_SHELTER_1F_TENT_ARRIVED,
                                                                GAME_FLAG_TENT_FIRST_SCENE,
                                                                {GAME_FLAG_STORY_DIALOGUE_INDEX, 10}})};
}
const SavedGameContent _gGames(_makeGames);

/// The telephone; the tent's canvas and the wind, as she arrives and later; and what the last picture sounds
/// like.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    const Sound ring = at(80, repeated(14, 55, clang(1750, 70)));
    const Sound wind = at(42, roar(290, 1.6f));
    return roomSounds(STAGE_VERDANCE, area::Shelter1fTent,
                      {{3, click(1300)},
                       {4, ring},
                       {5, click(1300) + later(120, clack(700))},
                       {6, clack(650)},
                       {7, at(60, flutter(180, 5, 170))},
                       {8, at(60, whoosh(240, 420, 1500))},
                       {9, at(40, hum(100, 2))},
                       {10, wind}});
});

} // namespace
