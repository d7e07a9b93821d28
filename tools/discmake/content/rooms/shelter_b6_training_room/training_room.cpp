// The training room: a long bare hall of steel. Two machines hum in its side walls, and a board of gauges
// hangs behind whoever is trained here. Its two doors have no handle.
#include "discmake/content/content.h"
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/figures/kit/materials.h"
#include "discmake/content/figures/kit/person_gestures.h"
#include "discmake/content/rooms/kit/looks/yrel_machine.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/texts/told_texts.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"

#include <utility>

namespace {

// Describes a hall as one RoomPlan and hands it over together with a saved game, a palette, clips
// and sounds. _trainingRoom sets the outline and the finishes, lets the helpers push lights,
// panels and texts onto the same plan, and adds views, supplies and the entry itself. Places run
// in x from the west wall at 0 to WIDE, and in z from the south end at 0 to LONG. Several
// constants are shared between the helpers, so that a machine and its text, or the corridor's door
// and its tube, move together.
constexpr float WIDE = 5000, LONG = 10300, HEIGHT = 4600;
// The numbers of the outline's sides, in the order of its corners in _trainingRoom: north from {0,
// 0}, then east, then back south. Another order there would put the doors and the board on other
// walls. A panel's place is measured along its side from the corner where that side begins, so on
// the east wall it counts from the north end.
constexpr u32 WEST = 0, NORTH = 1, EAST = 2;

constexpr Finish FLOOR = {.pattern = Pattern::GRATING,
                          .color = color(96, 100, 104),
                          .other = color(58, 62, 68),
                          .size = 900,
                          .gloss = 0.22f};
constexpr Finish WALLS = {.pattern = Pattern::PANELS,
                          .color = color(104, 110, 112),
                          .other = color(64, 70, 76),
                          .size = 1280,
                          .gloss = 0.12f};
constexpr Finish PADDING = {
    .pattern = Pattern::PANELS, .color = color(122, 92, 58), .other = color(72, 52, 34), .size = 640};
constexpr Finish CEILING = {.color = color(58, 62, 66)};
constexpr Finish STEEL = {.color = color(138, 146, 148), .gloss = 0.3f};
constexpr Finish BOARD = {.color = color(44, 52, 54), .gloss = 0.2f};
constexpr Finish LAMP = {.pattern = Pattern::GLOW, .color = color(232, 236, 228)};
constexpr Finish TUBE = {.pattern = Pattern::GLOW, .color = color(244, 190, 120)};
constexpr Finish GREEN_LIGHT = {.pattern = Pattern::GLOW, .color = color(60, 190, 180)};
constexpr Finish RED_LIGHT = {.pattern = Pattern::GLOW, .color = color(220, 50, 36)};

/// Those of the scene after the fight look at Darro, at Kesra and Yrel, from the door by which Yrel goes, at
/// Kesra and Darro, and at Kesra.
enum View : u8 { OF_DARRO = 2, FROM_SOUTH, OF_YREL, FROM_EXIT, OF_BOTH, FROM_NORTH, OF_KESRA };
/// Only in pictures: Yrel's door is open.
constexpr u8 STATE_OPEN = 2;
constexpr float DOOR_OF_CORRIDOR_Z = 1500, DOOR_OF_YREL_Z = 9700;

// Used for the machines and for their texts, in different functions, so that she finds the text
// where the machine stands.
constexpr float MACHINES_Z = 4000;

// --- Lights

void _addLights(RoomPlan& room) {
    // Twelve globes, six along each side wall and 350 away from it. They hang at 4400, under the
    // ceiling of 4600, and don't stand in anybody's way.
    for (const float x : {350.0f, WIDE - 350}) {
        for (const float z : {750.0f, 2750.0f, 4250.0f, 6250.0f, 7750.0f, 9750.0f}) {
            room.props.push_back(globe(x, z, 120, LAMP, {.above = 4400, .blocks = false}));
        }
    }
    // The light is added apart from the globes, from four places on the middle line at 3900. None
    // of them has a globe's z, and moving a globe doesn't move them.
    for (const float z : {900.0f, 3400.0f, 5900.0f, 8600.0f}) {
        addLight(room, {WIDE / 2, z}, 3900, color(236, 232, 214), 0.62f, 2200, 8200);
    }
    // A door is 2100 high and its frame 90 wide, which comes to 2190; a tube at 2210 just clears
    // it. A higher door needs a higher tube.
    const auto addTube = [&room](u32 wall, float at) {
        room.panels.push_back(
            {.wall = wall, .at = at, .above = 2210, .width = 560, .height = 80, .finish = TUBE});
    };
    addTube(WEST, DOOR_OF_CORRIDOR_Z);
    addTube(EAST, LONG - 9500);
}

void _addDoors(RoomPlan& room) {
    constexpr Finish LEAF = {.pattern = Pattern::PANELS,
                             .color = color(116, 124, 126),
                             .other = color(62, 70, 76),
                             .size = 525,
                             .gloss = 0.25f};
    constexpr Finish DARK = {.color = color(8, 10, 12)};
    // The doors share their size and frame. What differs is the wall, the place, the leaf and the
    // states in which the panel is seen.
    const auto add = [&room](u32 wall, float at, const Finish& leaf, PlanStates states) {
        room.panels.push_back({.wall = wall,
                               .at = at,
                               .above = 0,
                               .width = 1050,
                               .height = 2100,
                               .finish = leaf,
                               .frame = 90,
                               .frameFinish = STEEL,
                               .states = states});
    };
    add(WEST, DOOR_OF_CORRIDOR_Z, LEAF, 0);
    // Two panels in the same place, told apart by their states: the leaf in state 1, the dark
    // doorway in STATE_OPEN. Without the states they would lie in each other. Counted from the
    // north end, the place is 10300 - 9700 = 600, and half the width of 1050 leaves 75 to the
    // corner.
    add(EAST, LONG - DOOR_OF_YREL_Z, LEAF, inStates(1));
    add(EAST, LONG - DOOR_OF_YREL_Z, DARK, inStates(STATE_OPEN));
}

void _addBoard(RoomPlan& room) {
    room.panels.push_back({.wall = NORTH,
                           .at = 1160,
                           .above = 1000,
                           .width = 2200,
                           .height = 700,
                           .finish = BOARD,
                           .frame = 50,
                           .frameFinish = STEEL});
    // Here above is the middle of a light, while a panel wants its lower edge. The first one, 110
    // large at 1440, thus reaches from 1385 to 1495. All eight lie within the board, which spans
    // 60 to 2260 along the wall and 1000 to 1700 above the floor.
    constexpr struct {
        float x, above, size;
        bool isRed;
    } LIGHTS[] = {{260, 1440, 110, false}, {565, 1405, 150, false}, {910, 1470, 70, false},
                  {910, 1240, 70, false},  {1180, 1470, 70, false}, {1180, 1240, 70, false},
                  {1765, 1440, 110, true}, {2065, 1410, 150, false}};
    for (const auto& light : LIGHTS) {
        // The north side runs from west to east, so x serves as the place along the wall as it is,
        // unlike on the east side.
        room.panels.push_back({.wall = NORTH,
                               .at = light.x,
                               .above = light.above - light.size / 2,
                               .width = light.size,
                               .height = light.size,
                               .finish = light.isRed ? RED_LIGHT : GREEN_LIGHT,
                               .frame = 0,
                               .depth = 80});
    }
}

// --- What she can do

void _addTexts(RoomPlan& room) {
    constexpr u8 BOARD_COMMAND = 4, WEST_MACHINE = 5, EAST_MACHINE = 6, WEST_IS_BROKEN = 7,
                 EAST_IS_BROKEN = 8, BOARD_AFTERWARDS = 10, DOOR = 11;
    // Has the same middle as the board, 1160, and the same width, 2200. If the board moves, this
    // must follow by hand.
    addLook(room, {1160, 9750}, 2200, 900, BOARD_COMMAND, 0, TO_ROOM);
    // Place and facing must be those given to addYrelMachine for the same machine in
    // _trainingRoom.
    addYrelMachineText(room, WEST_MACHINE, {0, MACHINES_Z}, {1, 0});
    addYrelMachineText(room, EAST_MACHINE, {WIDE, MACHINES_Z}, {-1, 0});
    addLook(room, {450, DOOR_OF_CORRIDOR_Z}, 800, 1100, DOOR, 3072);
    say(room, WEST_MACHINE, "She heals it and shields it. A blow that makes\nothers stagger would stop her.");
    say(room, EAST_MACHINE, "This keeps her going. Once it breaks, she\nreels, and so does that beast.");
    say(room, WEST_IS_BROKEN, "Nothing moves in there any more.");
    say(room, EAST_IS_BROKEN, "This one is as dead as the other.");
    say(room, BOARD_AFTERWARDS, "Gauges. All their needles rest at zero.");
    say(room, DOOR, "It has no handle on this side. Whoever is\ntrained here doesn't leave by himself.");

    // The scene after the fight has the board's number, too. She reads the board under the key 1.
    std::vector<CaptionText> texts = told({
        spoken(CAPTION_KESRA, "It's dead. Nobody has to fight for you\nany more.", OF_YREL),
        spoken(CAPTION_KESRA, "Wait! I won't hurt you!", FROM_EXIT),
        spoken(CAPTION_DARRO, "Kesra! I heard it fall. Who was that?", OF_DARRO),
        spoken(CAPTION_KESRA, "Whoever steered those beasts. She threw me\nabout without a touch.", OF_KESRA),
        spoken(CAPTION_DARRO, "Like a pilot, then. And who steers her?", OF_BOTH),
        spoken(CAPTION_KESRA, "She could have killed me here. She ran away.", OF_KESRA),
        spoken(CAPTION_DARRO, "Then we don't hunt her any longer. We fetch\nher.", OF_BOTH),
    });
    // Added after told has gone over the scene, so that this line stays out of it. Its key of 1
    // sets it apart from the scene's lines, which are given none.
    texts.push_back(
        {.text = "The needles jump when she heals it. They fall\nwhen it charges: then nothing shields it.",
         .key = 1,
         .speaker = CAPTION_KESRA});
    say(room, BOARD_COMMAND, std::move(texts));
    // say has filled the entry by now, and only then is its head set. The head names a flag,
    // because the scene and the reading of the board lie under one number and one of them has to
    // be chosen.
    room.captions[BOARD_COMMAND].head = {.kind = CAP_COMMAND_BY_FLAG,
                                         .flagLow = GAME_FLAG_COMPANION_3_SCHEDULE};
}

RoomPlan _trainingRoom() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::ShelterB6TrainingRoom};
    room.outline = {{0, 0}, {0, LONG}, {WIDE, LONG}, {WIDE, 0}};
    room.height = HEIGHT;
    room.steps = STEPS_ON_METAL;
    room.floor = FLOOR;
    room.walls = WALLS;
    room.ceiling = CEILING;
    // The padding goes up to 1000, which is where the board on the north wall begins.
    room.wainscot = 1000;
    room.wainscotFinish = PADDING;
    room.ambient = {0.1f, 0.1f, 0.11f};
    constexpr PlanPoint SOUTHWARD = {0, -1}, NORTHWARD = {0, 1};
    // In either view one machine has 1 and the other 2, and the numbers change places with the
    // view, as left and right do for somebody at the other end of the hall.
    addYrelMachine(room, {0, MACHINES_Z}, {1, 0}, {{FROM_SOUTH, 2, SOUTHWARD}, {FROM_NORTH, 1, NORTHWARD}});
    addYrelMachine(room, {WIDE, MACHINES_Z}, {-1, 0},
                   {{FROM_SOUTH, 1, SOUTHWARD}, {FROM_NORTH, 2, NORTHWARD}});
    _addLights(room);
    _addBoard(room);
    _addDoors(room);
    _addTexts(room);

    // From behind either end: the hall is seen with all that is in it.
    constexpr float BEHIND_SOUTH = 4000, BEHIND_NORTH = 4600, EYE = 2000, LOOKS_AT = 1500, FAR = 6800;
    constexpr s32 ZOOM = 335;
    // Heights in a view are negative, as y points down: the eye is 2000 above the floor and looks
    // at a point 1500 above it. From the south it stands at -4000, outside the outline, and looks
    // at 2800; from the north it stands at 14900 and looks at 8100.
    const auto addView = [&room](View number, float z, float way) {
        room.views.push_back({.number = number,
                              .from = {WIDE / 2, -EYE, z},
                              .at = {WIDE / 2, -LOOKS_AT, z + way},
                              .zoom = ZOOM});
    };
    addView(FROM_SOUTH, -BEHIND_SOUTH, FAR);
    addView(FROM_NORTH, LONG + BEHIND_NORTH, -FAR);
    // The state defaults to 1, in which Yrel's door is shut. FROM_EXIT is the one shot that asks
    // for the open door.
    const auto addShot = [&room](View number, Point from, Point at, u8 state = 1) {
        room.views.push_back({.number = number, .from = from, .at = at, .zoom = 250, .state = state});
    };
    addShot(OF_DARRO, {4150, -1500, 8330}, {2800, -1150, 8130}); // no machine behind him
    addShot(OF_YREL, {4300, -1750, 6900}, {2850, -850, 9250});
    addShot(FROM_EXIT, {4700, -1650, 8700}, {2900, -950, 9250}, STATE_OPEN);
    addShot(OF_BOTH, {300, -1550, 8100}, {2650, -1000, 8600});
    addShot(OF_KESRA, {1500, -1500, 7350}, {2330, -1150, 9000});
    constexpr float BESIDE_STINGER = 7300;
    // The line goes from west to east, so its left is the north. Up to 7300 the hall is seen from
    // the south, beyond it from the north.
    room.boundaries = {
        {.from = {0, BESIDE_STINGER}, .to = {WIDE, BESIDE_STINGER}, .left = FROM_NORTH, .right = FROM_SOUTH}};

    // She comes in at z 1500, on the south side of the boundary, so the first view has to be
    // FROM_SOUTH.
    room.entries = {{.number = 1, .at = {700, DOOR_OF_CORRIDOR_Z}, .yaw = 1024, .view = FROM_SOUTH}};
    addSupplies(room, {.number = 60,
                       .medicine = INVENTORY_ITEM_RECOVERY_3,
                       .medicineAt = {480, 420},
                       .roundsAt = {WIDE - 480, 420},
                       .medicineText = "Medicine. It must have been used a lot."});
    // The box between the two others
    constexpr PlanPoint GRENADES = {WIDE / 2, 420};
    // The box and what lies there share one place, so that neither moves without the other. It is
    // in a row at z 420 with the medicine at x 480 and the rounds at 4520.
    room.props.push_back(block(GRENADES.x, GRENADES.z, 700, 500, 420, STEEL));
    addThings(room, {{.number = 40,
                      .kind = INVENTORY_ITEM_GRENADE_ROUND,
                      .at = GRENADES,
                      .text = "Grenades. They would throw even that beast\noff its feet.",
                      .state = AREA_OBJECT_SUPPLY}});
    room.rewards = {richReward(1)};
    return room;
}
// Gets the function, not a finished plan. Nothing else here names the object, but it must stay:
// through it the room is handed over.
const RoomContent _gTrainingRoom(_trainingRoom);

std::vector<SavedGame> _makeGames() {
    // Begins under the same view as the room's entry.
    return {{.card = "deep",
             .name = "the training room",
             .location = placeIn(STAGE_VERDANCE, area::ShelterB6TrainingRoom, {.view = FROM_SOUTH}),
             .weapon = INVENTORY_ITEM_M4A1_GRENADE,
             .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3,
                       INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_PENICILLIN}}};
}
const SavedGameContent _gGames(_makeGames);

/// Of whoever comes after the fight.
const DiscContent _gColors([](DiscBuilder& discs) {
    discs.addChunk({.archive = 0, .file = 350700}, figurePalette());
});

/// In the scene after the fight: she gets her breath back, looks after Yrel, sees Darro, and tells him.
const ClipContent _gHerClips[] = {
    {"shelter_b6_training_room_animation_05844", gestures::listen},
    {"shelter_b6_training_room_animation_05F74", gestures::stand},
    {"shelter_b6_training_room_animation_061B8", gestures::nod},
    {"shelter_b6_training_room_animation_063C0", gestures::talk},
};

/// A door opens for Yrel; a pistol is made safe; somebody is thrown and falls; the other door, and steps.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // Sound 4 is made from sound 1, so it changes with it and needs it to keep that number. The
    // steps are one thud three times, 330 apart.
    return roomSounds(STAGE_VERDANCE, area::ShelterB6TrainingRoom,
                      {{1, steelDoorOpens()},
                       {2, clack(900)},
                       {3, thud(90, 260)},
                       {4, like(1, -2)},
                       {5, repeated(3, 330, thud(140, 70))}});
});

} // namespace
