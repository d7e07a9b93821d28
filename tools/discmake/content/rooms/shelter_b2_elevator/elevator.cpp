// The car of the shelter's lift: worn steel, one lamp, and two leaves, behind which the shaft goes by. Nobody
// walks about in it.
#include "rooms/shelter_b2_elevator/elevator.h"
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/figures/kit/side_talk.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/shelter/shelter_areas.h"

namespace {

using namespace b2_elevator;

// SHAFT_WALL is the room's western edge, not the car's. The car one sees begins at DOORS and is
// 1350 deep and 1500 wide, and the 340 west of it belong to the shaft. The doorway takes 1000 of
// the width, from -1000 to 0, which leaves 250 on either side.
constexpr float SHAFT_WALL = 10560, DOORS = 10900, EAST = 12250, SOUTH = -1250, NORTH = 250;
constexpr float DOOR_SOUTH = -1000, DOOR_NORTH = 0, MIDDLE = -500, DOOR_HEIGHT = 2120, CEILING = 2500;
// In the order of the outline's edges in _car: the edge from its first corner to its second is
// wall 0, and the one that closes the ring is wall 3. Whoever turns or reorders the outline must
// reorder these too.
enum Wall : u32 { WALL_OF_SHAFT, WALL_NORTH, WALL_EAST, WALL_SOUTH };

constexpr Finish STEEL = {.pattern = Pattern::PANELS,
                          .color = color(124, 130, 134),
                          .other = color(78, 84, 90),
                          .size = 700,
                          .gloss = 0.3f};
constexpr Finish DARK_STEEL = {.color = color(70, 76, 82), .gloss = 0.25f};
constexpr Finish RUBBER = {.pattern = Pattern::CHEQUER,
                           .color = color(54, 58, 60),
                           .other = color(40, 44, 46),
                           .size = 180,
                           .gloss = 0.1f};
constexpr Finish CONCRETE = {
    .pattern = Pattern::TILES, .color = color(92, 94, 90), .other = color(62, 64, 62), .size = 1450};
constexpr Finish CABLE = {.color = color(24, 24, 26)};
constexpr Finish YELLOW = {.color = color(190, 150, 50)};
constexpr Finish TUBE = {.pattern = Pattern::GLOW, .color = color(206, 212, 214)};
constexpr Finish AMBER = {.pattern = Pattern::GLOW, .color = color(240, 170, 80)};

void _furnish(RoomPlan& room) {
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    const auto seen = [](float above) { return PropStyle{.above = above, .blocks = false}; };
    // To both sides of the doors, and over them
    for (const auto& [from, to] : {std::pair{SOUTH, DOOR_SOUTH}, {DOOR_NORTH, NORTH}}) {
        // With the numbers: a piece at -1125 and one at 125, both 250 wide and as high as the car.
        // They lack the style that turns blocking off, unlike the rest of what is put up here.
        add(block(DOORS, (from + to) / 2, 110, to - from, CEILING, STEEL));
    }
    // The lintel fills what the doorway leaves open: it starts at 2120 and is 380 high, so that it
    // ends at the ceiling.
    add(block(DOORS, MIDDLE, 110, DOOR_NORTH - DOOR_SOUTH, CEILING - DOOR_HEIGHT, STEEL, seen(DOOR_HEIGHT)));
    // Behind them a gap, the shaft with its guide rails, and the mark of a floor that lies too high
    add(block((SHAFT_WALL + DOORS - 55) / 2, MIDDLE, DOORS - 55 - SHAFT_WALL, NORTH - SOUTH, 4, CABLE,
              seen(0)));
    // The concrete reaches from 10560 to 10680. The rails begin just there, and the yellow mark,
    // from 10675 to 10695, is sunk by 5 and stands out by 15, so that no two faces share a plane.
    add(block(SHAFT_WALL + 60, MIDDLE, 120, NORTH - SOUTH, CEILING, CONCRETE, seen(0)));
    for (const float z : {-860.0f, -140.0f}) {
        add(block(SHAFT_WALL + 160, z, 80, 60, CEILING, DARK_STEEL, seen(0)));
    }
    add(block(SHAFT_WALL + 125, MIDDLE, 20, NORTH - SOUTH, 130, YELLOW, seen(1650)));
    // A rail round the walls, the buttons, and the lamp
    for (const float z : {SOUTH + 40, NORTH - 40}) {
        // 1050 long, from 11150 to 12200. Shifted by 100 to the east, it leaves 250 free behind
        // the doors, and it keeps 20 off the walls.
        add(block((DOORS + EAST) / 2 + 100, z, EAST - DOORS - 300, 40, 60, DARK_STEEL, seen(900)));
    }
    add(block(11900, NORTH - 25, 250, 50, 520, DARK_STEEL, seen(1080)));
    for (const float above : {1180.0f, 1300.0f, 1420.0f}) {
        // The panel's face is at z 200. A button goes from 185 to 205, so it stands out by 15 and
        // has its back within the panel.
        add(block(11900, NORTH - 55, 70, 20, 60, AMBER, seen(above)));
    }
    add(block(11550, MIDDLE, 620, 300, 40, TUBE, seen(CEILING - 60)));
}

// --- What is said

/// Each cue lets the scene go on, which pauses sixteen times.
void _addTalk(RoomPlan& room) {
    // All of her lines carry cue 1. A line that names no view is seen with VIEW_OF_DOORS, so the
    // picture goes back there by itself after a line with a view of its own.
    const auto she = [](std::string_view text, u8 view = VIEW_OF_DOORS) {
        return kesraSays(text, {.cue = 1, .view = view});
    };
    const auto he = [](std::string_view text, u8 view = VIEW_OF_DOORS) {
        return CaptionText{.text = text, .speaker = CAPTION_DARRO, .cue = 1, .view = view};
    };
    // Eleven spoken lines and five goesOn make up the sixteen cues. A line put in or taken out
    // shifts what follows against the scene's pauses, so the scene has to change with it; where a
    // line falls away, a goesOn can keep the count.
    say(room, 1,
        {goesOn(10), she("It has stopped. Between two floors."), goesOn(10),
         he("It will make up its mind. They built this\nto last."),
         she("You know your way about down here?", VIEW_OF_HER),
         he("I know its doors. Nothing opens down here\nwithout a card.", VIEW_OF_PANEL),
         he("And whoever had one has dropped it, and\nrun.", VIEW_OF_PANEL), goesOn(10),
         she("Or hasn't run fast enough.", VIEW_OF_HER), he("I try not to think of that."),
         she("Then we look for one."), he("You take this floor. I'll see where the\nsewers lead."),
         goesOn(30), she("There. It moves."), he("The second basement. After you."), goesOn(30)});
    say(room, 2, {{.text = "", .minFrames = 1}});
}

// Builds the whole plan of the car: outline and finishes first, then door, props, light, views and
// texts. The numbers given here for walls, surfaces, views and captions refer to one another, and
// they have to be changed together.
RoomPlan _car() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB2Elevator};
    room.outline = {{SHAFT_WALL, SOUTH}, {SHAFT_WALL, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    // VIEW_OF_DOORS looks west from x 13350, which is 1100 beyond this wall. Were the wall drawn,
    // it would stand between that view and the car.
    room.unseenWalls = {WALL_EAST};
    room.height = CEILING;
    // An index into room.surfaces below, counted from zero: 1 is "FloorSurface", 0 is
    // "SilentSurface".
    room.floorSurface = 1;
    room.floor = RUBBER;
    room.walls = STEEL;
    room.ceiling = DARK_STEEL;
    room.ambient = {0.1f, 0.105f, 0.11f};
    room.surfaces = {{.name = "SilentSurface"}, {.name = "FloorSurface"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_METAL}};
    // The distance .at runs along the wall from the corner where its edge begins, here SOUTH: -500
    // + 1250 = 750. The door lies in the shaft's wall, behind the leaves, and wears the shaft's
    // concrete. Its toEntry 2 is the hall's lift door, which leads back to entry 1 here.
    room.doors = {{.wall = WALL_OF_SHAFT,
                   .at = MIDDLE - SOUTH,
                   .entry = 1,
                   .toArea = area::ShelterB2ElevatorHall,
                   .toEntry = 2,
                   .view = VIEW_OF_DOORS,
                   .width = 940,
                   .leaf = CONCRETE,
                   .frame = CONCRETE}};
    _furnish(room);
    addLight(room, {11600, MIDDLE}, 2250, color(228, 236, 240), 1.0f, 700, 3400);
    // Heights are negative in a view, for y grows downward: -1620 is 1620 above the floor. In the
    // plan's props, .above counts upward.
    room.views = {
        {.number = VIEW_OF_PANEL, .from = {11800, -1620, -1190}, .at = {11660, -1330, 0}, .zoom = 300},
        {.number = VIEW_OF_DOORS, .from = {13350, -1500, MIDDLE}, .at = {DOORS, -1020, MIDDLE}, .zoom = 235},
        {.number = VIEW_OF_HER, .from = {11800, -1600, 190}, .at = {11530, -1380, -800}, .zoom = 345},
    };
    // Left and right are meant as one goes from .from to .to. This line runs north, so left is the
    // west, toward the doors, and right is the narrow strip by the east wall.
    room.boundaries = {
        {.from = {12100, SOUTH}, .to = {12100, NORTH}, .left = VIEW_OF_DOORS, .right = VIEW_OF_PANEL}};
    _addTalk(room);
    // The numbers in the question's brackets are the keys of the answers after it: whoever picks
    // [12:Basement 2] gets the line with key 12. Both have to be changed together.
    say(room, 3,
        {{.text = "To which floor?\n[11:Basement 1][12:Basement 2]\n[13:Basement 3]", .view = VIEW_OF_PANEL},
         {.text = "First basement.", .key = 11, .cue = 1},
         {.text = "Second basement.", .key = 12, .cue = 1},
         {.text = "Third basement.", .key = 13, .cue = 1}});
    room.hints = {
        {OBJECTIVE_ELEVATOR_DARRO_PARTED,
         "Nothing opens down here without a card. First\nsearch the lift hall, then the operating room."}};
    return room;
}
const RoomContent _gCar(_car);

// --- They stand too near to each other to stretch an arm out ahead

template <SideGesture GESTURE> RecordArrays _she() {
    // The gesture is a template argument, not a parameter, so that each instance is a function
    // without parameters, as the table of clips below takes it.
    return nearTalk(GESTURE);
}
template <SideGesture GESTURE> RecordArrays _he() {
    return withStillPart(nearTalk(GESTURE));
}
// From standing at 0 to the open arm at 16, and the same pose again at 40, so that the arm rests
// there for 24 before the clip ends and holds. The right arm goes out to the side, from 8 to 46,
// and only 12 forward.
RecordArrays _afterYou() {
    constexpr PersonPose STANDS = {.right = {.out = 8, .bend = 18}, .left = {.out = 8, .bend = 18}},
                         TO_DOORS = {.chest = {0, -8, 0},
                                     .head = {-4, -4, 0},
                                     .right = {.forward = 12, .out = 46, .bend = 34},
                                     .left = {.out = 8, .bend = 22}};
    return withStillPart(personClip({{0, STANDS}, {16, TO_DOORS}, {40, TO_DOORS}}, CLIP_HOLDS));
}

// Several names share one movement: her talk and ask clips are both TALKS, and so are his talk and
// answer clips. To set one of them apart it is enough to give its row another function.
const ClipContent _gTalk[] = {
    {"_gElevatorPlayerTalkStartClip", _she<SideGesture::EXPLAINS>},
    {"_gElevatorPlayerTalkClip", _she<SideGesture::TALKS>},
    {"_gElevatorPlayerAskClip", _she<SideGesture::TALKS>},
    {"_gElevatorDarroTalkStartClip", _he<SideGesture::EXPLAINS>},
    {"_gElevatorDarroTalkClip", _he<SideGesture::TALKS>},
    {"_gElevatorDarroExplainClip", _he<SideGesture::EXPLAINS>},
    {"_gElevatorDarroAnswerClip", _he<SideGesture::TALKS>},
    {"_gElevatorDarroPointClip", _afterYou},
};

// --- The doors' leaves: from the middle of the doorway to its sides

template <s32 SIDE> Figure _leaf() {
    constexpr u32 METAL = color(138, 144, 148), EDGE = color(84, 90, 96);
    constexpr float HALF_WIDTH = 250, HALF_HEIGHT = DOOR_HEIGHT / 2;
    // SIDE is -1 or 1 and mirrors the leaf across the middle of the doorway: one covers -500 to 0,
    // the other 0 to 500, together the doorway's 1000.
    const float middle = SIDE * HALF_WIDTH;
    // A box is given by its middle and half its size. The core goes from 0 up to -2120, and two
    // plates lie on its face, from -140 to -940 and from -1040 to -2000. The first box is the
    // strip along the edge where both leaves meet; it stands out farthest, to x 28.
    return {{0,
             {},
             joined({box({22, -HALF_HEIGHT, SIDE * 10.0f}, {6, HALF_HEIGHT - 10, 8}, EDGE),
                     box({20, -1520, middle}, {5, 480, 180}, METAL),
                     box({20, -540, middle}, {5, 400, 180}, METAL),
                     box({0, -HALF_HEIGHT, middle}, {16, HALF_HEIGHT, HALF_WIDTH}, EDGE)})}};
}
const FigureContent _gLeaves[] = {{"shelter_b2_elevator_model_00688", _leaf<-1>},
                                  {"shelter_b2_elevator_model_00884", _leaf<1>}};

// --- Saved games, and what is heard: the car arrives, its doors, and how it runs

std::vector<SavedGame> _makeGames() {
    const GameLocationKey inCar = placeIn(STAGE_SHELTER, area::ShelterB2Elevator, {.view = VIEW_OF_DOORS});
    // A flag in braces brings its value along, as chapter and companion do; the lift's flag stands
    // by its name alone.
    return {{.card = "mine",
             .name = "the lift: Darro",
             .location = inCar,
             .weapon = INVENTORY_ITEM_M4A1_RIFLE,
             .items = {INVENTORY_ITEM_RECOVERY_2},
             .flags = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_SHELTER},
                       {GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_LIFT_AND_SEWERS},
                       GAME_FLAG_SHELTER_ELEVATOR_ENABLED}}};
}
const SavedGameContent _gGames(_makeGames);

const SoundBankContent _gSounds([] {
    using namespace sounds;
    // Kept in a variable since it has to be marked as looping before it goes into the bank.
    Sound runs = growl(70, 1500);
    runs.loops = true; // the scene stops it
    // In sound 1 the doors start 300 after the chime does, so both are one sound and can't drift
    // apart.
    return roomSounds(
        STAGE_SHELTER, area::ShelterB2Elevator,
        {{1, chime(880, 300) + later(300, steelDoorOpens())}, {2, steelDoorCloses()}, {3, runs}});
});

} // namespace
