// The sixth basement's corridor: long, bare and dark. Three machines hum in its walls, and the door at its
// far end is the training room's.
#include "discmake/content/content.h"
#include "discmake/content/figures/kit/materials.h"
#include "discmake/content/rooms/kit/looks/yrel_machine.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/texts/told_texts.h"
#include "discmake/games/saved_games.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "stages/verdance/verdance_areas.h"

namespace {

// HALF is half the width: the corridor lies between z -1750 and 1750, with its middle at 0.
constexpr float LONG = 12000, HALF = 1750, HEIGHT = 3400;
// Positions in room.outline, which begins with the western wall. The southern one therefore runs
// from east to west.
constexpr u32 WEST = 0, NORTH = 1, EAST = 2, SOUTH = 3;

constexpr Finish FLOOR = {.pattern = Pattern::TILES,
                          .color = color(84, 88, 92),
                          .other = color(50, 54, 60),
                          .size = 880,
                          .gloss = 0.25f};
constexpr Finish WALLS = {.pattern = Pattern::PANELS,
                          .color = color(96, 104, 108),
                          .other = color(58, 64, 70),
                          .size = 1100,
                          .gloss = 0.12f};
// It has the walls' panel size, so the joints of the wainscot meet those above it.
constexpr Finish STRIPE = {.pattern = Pattern::PANELS,
                           .color = color(128, 104, 48),
                           .other = color(70, 58, 34),
                           .size = 1100,
                           .gloss = 0.1f};
constexpr Finish CEILING = {.color = color(50, 54, 58)};
constexpr Finish STEEL = {.color = color(138, 146, 148), .gloss = 0.3f};
constexpr Finish TUBE = {.pattern = Pattern::GLOW, .color = color(238, 232, 176)};

// Numbers of the two views, used for cameras, doors, the boundary and the machines' ruins alike.
constexpr u8 FROM_LIFT = 2, FROM_MIDDLE = 3;
constexpr PlanPoint WESTWARD = {-1, 0}, INTO_SOUTH = {0, -1}, INTO_NORTH = {0, 1};

// `broken` has an entry for each view in which the ruins are to be seen: the first machine from
// the lift only, the second from both views, the third from the middle only.
struct Machine {
    float x;
    u32 wall;
    std::vector<BrokenMachine> broken;
};

void _addMachines(RoomPlan& room) {
    const Machine machines[] = {
        {3000, NORTH, {{FROM_LIFT, 1, WESTWARD}}},
        {5000, SOUTH, {{FROM_LIFT, 2, WESTWARD}, {FROM_MIDDLE, 2, WESTWARD}}},
        {7000, NORTH, {{FROM_MIDDLE, 1, WESTWARD}}},
    };
    // Caption 1 is about the lift, so the machines take 2, 3 and 4 in the order of the array.
    // Reordering the machines gives them other texts.
    u8 command = 2;
    for (const Machine& machine : machines) {
        const PlanPoint at = {machine.x, machine.wall == NORTH ? HALF : -HALF};
        // A machine points away from its wall: one in the northern wall at z 1750 faces south.
        const PlanPoint inward = machine.wall == NORTH ? INTO_SOUTH : INTO_NORTH;
        addYrelMachine(room, at, inward, machine.broken);
        addYrelMachineText(room, command++, at, inward);
    }
}

void _addTubes(RoomPlan& room) {
    const auto add = [&room](u32 wall, float x) {
        // A panel's place counts from the start of its wall. The southern wall starts in the east,
        // so x 3400 becomes 8600 there, while the light below keeps the plain x.
        room.panels.push_back({.wall = wall,
                               .at = wall == NORTH ? x : LONG - x,
                               .above = 2410,
                               .width = 560,
                               .height = 80,
                               .finish = TUBE});
        addLight(room, {x, wall == NORTH ? HALF - 500 : 500 - HALF}, 2400, color(238, 232, 200), 0.42f, 900,
                 4600);
    };
    // The two rows differ in one place, 4600 here and 3400 in the south, so that a tube stays at
    // least 1600 away from any machine in its own wall.
    for (const float x : {1500.0f, 4600.0f, 8800.0f, 11200.0f}) {
        add(NORTH, x);
    }
    for (const float x : {1500.0f, 3400.0f, 8800.0f, 11200.0f}) {
        add(SOUTH, x);
    }
}

/// All look along the corridor, away from the lift. From there the first machine hides the third one, of
/// which only the other view shows the ruins.
void _addViews(RoomPlan& room) {
    // Both cameras are 2100 up and aim at a point 7000 further east, 1000 up, on the middle line.
    // Heights are negated because y grows downwards in views.
    constexpr float EYE = 2100, LOOKS_AT = 1000, FAR = 7000;
    constexpr s32 ZOOM = 335;
    const auto add = [&room](u8 number, float x, float z) {
        room.views.push_back(
            {.number = number, .from = {x, -EYE, z}, .at = {x + FAR, -LOOKS_AT, 0}, .zoom = ZOOM});
    };
    // This camera stands 3600 behind the western wall and to the north of the middle, so it looks
    // slightly across the corridor.
    add(FROM_LIFT, -3600, 1400);
    add(FROM_MIDDLE, 1900, 0);
    // Between the second machine at 5000 and the third at 7000, so she gets the nearer view before
    // she reaches the third.
    constexpr float CHANGES_AT = 5800;
    // The line runs from north to south, which puts east on its left.
    room.boundaries = {
        {.from = {CHANGES_AT, HALF}, .to = {CHANGES_AT, -HALF}, .left = FROM_MIDDLE, .right = FROM_LIFT}};
}

void _addTexts(RoomPlan& room) {
    const auto says = [](std::string_view text) {
        return CaptionCommand{.texts = {{.text = text, .speaker = CAPTION_KESRA}}};
    };
    // A caption's number is its position, the empty one being 0, so a text put in between
    // renumbers those after it. The assignment also drops whatever captions were there before.
    room.captions = {{},
                     says("The lift doesn't come back. Only one way\nis left."),
                     says("When it hums, something goes out of me."),
                     says("It only weakens me. It's the beast that fights\nfor her."),
                     says("My bullets don't reach her. They reach her\nbeast."),
                     says("Burnt out. It won't hum again."),
                     says("Nothing but soot and wires."),
                     says("The last one. She has felt it."),
                     says("A column of light. It doesn't hum any more."),
                     says("A column of light. It doesn't hum any more."),
                     says("A column of light. It doesn't hum any more."),
                     {.texts = told({spoken(CAPTION_KESRA, "Your beast is dead. Only you and me."),
                                     spoken(CAPTION_KESRA, "She is afraid. The lights are all she has.")})}};
    // The hint belongs to the objective of beating her.
    room.hints = {
        {OBJECTIVE_B6_CORRIDOR_YREL_BEATEN,
         "She is behind the door at the corridor's end.\nBreak the lights in the walls there first."}};
}

// Level and banks are left at their defaults, as the floor is flat. The helpers for views and
// texts assign whole lists, so anything added to those lists by hand belongs after them.
RoomPlan _corridor() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::ShelterB6Corridor};
    room.outline = {{0, -HALF}, {0, HALF}, {LONG, HALF}, {LONG, -HALF}};
    room.height = HEIGHT;
    room.floor = FLOOR;
    room.walls = WALLS;
    room.ceiling = CEILING;
    room.wainscot = 900;
    room.wainscotFinish = STRIPE;
    room.ambient = {0.09f, 0.09f, 0.1f};
    _addMachines(room);
    _addTubes(room);
    _addViews(room);
    _addTexts(room);
    // The end walls are 3500 long, so HALF puts both doors in the middle. Each view fits its side
    // of the boundary at 5800. Only the eastern door is shut while she fights.
    room.doors = {{.wall = WEST,
                   .at = HALF,
                   .entry = 1,
                   .toArea = area::VerdanceYrelElevator,
                   .toEntry = 1,
                   .view = FROM_LIFT,
                   .leaf = STEEL,
                   .frame = STEEL},
                  {.wall = EAST,
                   .at = HALF,
                   .entry = 2,
                   .toArea = area::ShelterB6TrainingRoom,
                   .toEntry = 1,
                   .view = FROM_MIDDLE,
                   .leaf = STEEL,
                   .frame = STEEL,
                   .isShutInBattle = true}};
    // Beside the lift
    addSupplies(room, {.number = 56,
                       .medicine = INVENTORY_ITEM_RECOVERY_3,
                       .medicineAt = {520, HALF - 420},
                       .roundsAt = {520, 420 - HALF},
                       .medicineText = "Medicine for those who train here."});
    room.rewards = {richReward(1)};
    return room;
}
const RoomContent _gCorridor(_corridor);

/// Of whoever is seen after the fight.
const DiscContent _gColors([](DiscBuilder& discs) {
    // This goes to the disc through the builder and is no part of the room's plan.
    discs.addChunk({.archive = 0, .file = 350500}, figurePalette());
});

std::vector<SavedGame> _makeGames() {
    // The entry is written out here with its own weapon and items. A kind listed twice stands for
    // two of it, and the start is by the lift, in that end's view.
    return {{.card = "deep",
             .name = "the sixth basement",
             .location = placeIn(STAGE_VERDANCE, area::ShelterB6Corridor, {.view = FROM_LIFT}),
             .weapon = INVENTORY_ITEM_M4A1_GRENADE,
             .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_2}}};
}
const SavedGameContent _gGames(_makeGames);

/// Somebody is thrown and falls.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The bank has a single sound, and its number is 2, not 1.
    return roomSounds(STAGE_VERDANCE, area::ShelterB6Corridor, {{2, thud(90, 260)}});
});

} // namespace
