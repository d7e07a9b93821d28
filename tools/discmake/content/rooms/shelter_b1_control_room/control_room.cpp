// The control room over the freezers: a hall with a gallery of tubes at the lift, a long desk under a dark
// pane, and a cabinet whose trays slide out by themselves.
#include "discmake/content/rooms/kit/looks/shelter_lift.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b1_walkways/first_basement.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/turn.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>
#include <cmath>

namespace {

using namespace first_basement;

// Builds one room as data and hands it over through constants at namespace scope: the plan, two
// saved games, the door sounds and the sound of its scene. _controlRoom fills a single RoomPlan,
// shell and doors first, then furniture, views and texts, with each helper writing into the plan
// it is given. Views, doors, boundaries and captions refer to each other by number, so these have
// to change together. Here x grows to the east and z to the north; boxes count height upwards from
// the floor, while a view's y is negative above it.
constexpr float WEST = -620, EAST = 11050, SOUTH = -6200, NORTH = -2450, HEIGHT = 3750;
constexpr float DESK_WEST = 700, DESK_EAST = 5700, PANE_Z = -2750;
constexpr float TUNNEL_DOOR_Z = -3040, ACCESS_DOOR_X = 6500, LIFT_X = 9600;
constexpr PlanPoint CABINET = {380, -4290};
// The order is that of the edges in room.outline: the west wall runs from its first corner to the
// second, and the others follow. Another corner in the outline would shift these numbers.
enum Wall : u32 { WALL_WEST, WALL_NORTH, WALL_EAST, WALL_SOUTH };
enum View : u8 { VIEW_ALL = 1, VIEW_LIFT, VIEW_MIDDLE, VIEW_PANE, VIEW_CABINET, VIEW_DESK };

constexpr Finish FLOOR = {.pattern = Pattern::TILES,
                          .color = color(70, 76, 84),
                          .other = color(40, 44, 52),
                          .size = 900,
                          .gloss = 0.35f};
constexpr Finish WALLS = {.pattern = Pattern::PANELS,
                          .color = color(104, 114, 116),
                          .other = color(66, 74, 80),
                          .size = 1500,
                          .gloss = 0.1f};
constexpr Finish PANE = {.pattern = Pattern::MIRROR, .color = color(58, 72, 82), .gloss = 0.8f};
constexpr Finish DARK_SCREEN = {.color = color(10, 16, 22), .gloss = 0.3f};
constexpr Finish DESK = {.color = color(116, 126, 126), .gloss = 0.25f};
constexpr Finish GREEN_TUBE = {.pattern = Pattern::GLOW, .color = color(170, 226, 196)};
constexpr Finish SCREEN = {.pattern = Pattern::GLOW, .color = color(40, 92, 110)};
constexpr Finish BLUE_LAMP = {.pattern = Pattern::GLOW, .color = color(90, 150, 236)};
constexpr Finish AMBER = {.pattern = Pattern::GLOW, .color = color(250, 180, 100)};

/// The desk, and over it the pane, behind which the freezer lies.
void _addPane(RoomPlan& room) {
    constexpr float ABOVE = 1000, HIGH = 1850, DEPTH = 300;
    const float middle = (DESK_WEST + DESK_EAST) / 2, length = DESK_EAST - DESK_WEST;
    const float behind = (PANE_Z + NORTH) / 2;
    addBox(room, {middle, behind}, length, NORTH - PANE_Z, ABOVE, HIGH, PANE);
    // Five posts, as the step is 5000 / 4 = 1250 and the end counts: 700, 1950, 3200, 4450 and
    // 5700. These are exact in a float; with a length that isn't, rounding could cost the last
    // post.
    for (float x = DESK_WEST; x <= DESK_EAST; x += length / 4) {
        // 28 deeper than the glass but moved 14 to the south, so its back stays on the north wall
        // and its front stands 28 out of the pane. The rails below do the same with 40 and 20.
        addBox(room, {x, behind - 14}, 60, NORTH - PANE_Z + 28, ABOVE, HIGH, DARK_STEEL);
    }
    addBox(room, {middle, behind - 20}, length + 80, NORTH - PANE_Z + 40, ABOVE - 50, 50, DARK_STEEL);
    addBox(room, {middle, behind - 20}, length + 80, NORTH - PANE_Z + 40, ABOVE + HIGH, 110, DARK_STEEL);
    // The desk reaches under it.
    const float front = PANE_Z - DEPTH;
    // The front is at -3050, so the body is 600 deep, and the pane, which starts 1000 above the
    // floor, hangs over the rear half.
    addBox(room, {middle, (front + NORTH) / 2}, length, NORTH - front, 0, 720, DESK, true);
    // The top lies on the body at 720 and is 50 thick, which is why the keys and the screen
    // housings start at 770.
    addBox(room, {middle, (front + NORTH) / 2 - 30}, length + 60, NORTH - front + 40, 720, 50, STEEL);
    for (float x = DESK_WEST + 480; x < DESK_EAST; x += 1000) {
        addBox(room, {x, -2530}, 120, 80, 810, 80, BLUE_LAMP);
        addBox(room, {x + 380, front + 130}, 480, 170, 770, 24, DARK_STEEL);
        // 794 is 770 + 24, the top of the housing. The screen is smaller than that on all sides,
        // so a dark rim remains.
        addBox(room, {x + 380, front + 140}, 420, 130, 794, 8, SCREEN);
        for (float key = 0; key != 4; key++) {
            addBox(room, {x - 60 + 70 * key, front + 130}, 36, 36, 770, 22, key == 2 ? RED_GLASS : ENAMEL);
        }
    }
}

void _addCabinet(RoomPlan& room) {
    // FRONT is 380 + 320 = 700, the face towards the room. What is fixed to it is centred half its
    // own depth further out: a plate 12 deep goes to FRONT + 6, or it would sink into the steel.
    constexpr float WIDE = 1300, DEEP = 640, FRONT = CABINET.x + DEEP / 2;
    addBox(room, CABINET, DEEP, WIDE, 0, 2250, DARK_STEEL, true);
    // The slots are 320 wide and 340 apart, which leaves 20 between them. They reach from 1220 to
    // 1510, and the cabinet view aims between those heights with its y of -1330.
    for (const float z : {-4460.0f, -4120.0f}) {
        addBox(room, {FRONT + 6, z}, 12, 320, 1220, 290, BLACK);
    }
    addBox(room, {FRONT + 6, CABINET.z}, 12, 1050, 1700, 300, SCREEN);
    addBox(room, {FRONT + 6, CABINET.z}, 12, 1050, 500, 560, DESK);
    for (float lamp = 0; lamp != 5; lamp++) {
        addBox(room, {FRONT + 10, CABINET.z - 400 + 200 * lamp}, 16, 60, 1120, 40,
               lamp == 3 ? RED_GLASS : GREEN_GLASS);
    }
}

void _furnish(RoomPlan& room) {
    _addPane(room);
    _addCabinet(room);
    // Above the lift's end
    for (const float z : {-2490.0f, -6090.0f}) {
        for (const float x : {8480.0f, 9280.0f, 10085.0f}) {
            addTube(room, {x, z}, {x + 597, z}, 3330, GREEN_TUBE);
        }
    }
    room.props.push_back(globe(EAST - 75, TUNNEL_DOOR_Z, 60, AMBER, {.above = 3000, .blocks = false}));
    // Screens on the southern wall, and who watched them sat here.
    for (s32 screen = 0; screen != 8; screen++) {
        // One count gives column and row: screens 0 to 3 hang at 1250, 4 to 7 at 1800. Screen 5,
        // the dark one, is therefore the second from the west in the upper row, at x 2140.
        const float x = 1500 + 640.0f * static_cast<float>(screen % 4),
                    above = screen < 4 ? 1250.0f : 1800.0f;
        addBox(room, {x, SOUTH + 90}, 580, 180, above, 480, DARK_STEEL);
        addBox(room, {x, SOUTH + 186}, 510, 12, above + 40, 400, screen == 5 ? DARK_SCREEN : SCREEN);
    }
    addBox(room, {2460, SOUTH + 330}, 2500, 460, 0, 740, DESK, true);
    // Whole, it covers feet and shadow of who stands behind its far end.
    room.props.push_back(block(2460, SOUTH + 330, 2520, 480, 740, {},
                               {.above = 10, .blocks = false, .isSeen = false, .coverIn = VIEW_DESK}));
    addBox(room, {2150, SOUTH + 900}, 460, 460, 0, 430, RUBBER, true);
    addBox(room, {2150, SOUTH + 1100}, 440, 80, 430, 520, RUBBER);
    for (const float x : {-300.0f, 2900.0f, 6300.0f, 7900.0f}) {
        // Beams across the whole depth of the room. They end at the ceiling, as 3550 + 200 is
        // HEIGHT.
        addBox(room, {x, (SOUTH + NORTH) / 2}, 180, NORTH - SOUTH, HEIGHT - 200, 200, DARK_STEEL);
    }
    // What the desk switches
    for (float rack = 0; rack != 4; rack++) {
        // Half of the depth of 520 is 260, so the racks stand with their backs on the north wall.
        // Steps of 560 leave 30 between them.
        const PlanPoint at = {7900 + 560 * rack, NORTH - 260};
        addBox(room, at, 530, 520, 0, 2050, DARK_STEEL, true);
        for (float lamp = 0; lamp != 6; lamp++) {
            // The rack's number shifts both patterns, so no two racks look alike. The column
            // starts again after four lamps: on rack 0, lamp 4 is back where lamp 0 was. Red are
            // lamps 0 and 5 on rack 0, lamp 3 on rack 1 (9 + 1 = 10), lamp 1 on rack 2 and lamp 4
            // on rack 3. Comparing with 0 works because whole numbers this small are exact in a
            // float.
            addBox(room, {at.x - 160 + 110 * std::fmod(lamp + rack, 4.0f), at.z - 266}, 50, 12,
                   900 + 150 * lamp, 36, std::fmod(lamp * 3 + rack, 5.0f) == 0 ? RED_GLASS : GREEN_GLASS);
        }
    }
    constexpr u32 GREENISH = color(198, 232, 210), BLUE = color(150, 186, 240), WARM = color(255, 200, 140);
    // Greenish light fills the hall and is strongest before the lift. The blue one sits low, at
    // 1300, in front of the pane, and the warm one belongs to the amber globe at the tunnel door.
    addLight(room, {9600, -4300}, 3100, GREENISH, 0.95f, 1200, 5200);
    addLight(room, {6300, -4300}, 3100, GREENISH, 0.6f, 1000, 4600);
    addLight(room, {3200, -4700}, 3000, GREENISH, 0.62f, 1000, 4800);
    addLight(room, {2700, -3300}, 1300, BLUE, 0.7f, 500, 3000);
    addLight(room, {900, -4700}, 2900, GREENISH, 0.5f, 800, 4000);
    addLight(room, {EAST - 500, TUNNEL_DOOR_Z}, 2800, WARM, 0.6f, 300, 2600);
}

void _addViews(RoomPlan& room) {
    room.views = {
        {.number = VIEW_ALL, .from = {4900, -1700, -5000}, .at = {3500, -1550, -2750}, .zoom = 175},
        {.number = VIEW_LIFT, .from = {4500, -3200, -4300}, .at = {7980, -1300, -4400}, .zoom = 322},
        {.number = VIEW_MIDDLE, .from = {2650, -2500, -2780}, .at = {4580, -600, -4260}, .zoom = 180},
        {.number = VIEW_PANE, .from = {2600, -1600, -4800}, .at = {2550, -1550, -2750}, .zoom = 165},
        {.number = VIEW_CABINET, .from = {2450, -1750, -4290}, .at = {700, -1330, -4290}, .zoom = 230},
        {.number = VIEW_DESK, .from = {5900, -2900, -5950}, .at = {1400, -600, -4000}, .zoom = 235},
    };
    // Both lines run from south to north, so left is west: the desk view holds up to x 3000, the
    // middle one to 7300, the lift's beyond. A door has to name the view of the stretch it opens
    // into, as the access door at 6500 names the middle. The views of pane and cabinet have no
    // stretch of their own; the scene's caption calls them up.
    room.boundaries = {
        {.from = {3000, SOUTH}, .to = {3000, NORTH}, .left = VIEW_DESK, .right = VIEW_MIDDLE},
        {.from = {7300, SOUTH}, .to = {7300, NORTH}, .left = VIEW_MIDDLE, .right = VIEW_LIFT},
    };
}

void _addTexts(RoomPlan& room) {
    // The LATER texts follow the first three in the same order, each three numbers on: desk 3 and
    // 6, pane 4 and 7, cabinet 5 and 8.
    enum Caption : u8 {
        CAPTION_BARRED = 1,
        CAPTION_SCENE,
        CAPTION_DESK,
        CAPTION_PANE,
        CAPTION_CABINET,
        CAPTION_DESK_LATER,
        CAPTION_PANE_LATER,
        CAPTION_CABINET_LATER,
        CAPTION_SCREENS,
    };
    say(room, CAPTION_BARRED, "Bolted, from out there.");
    // Each cue lets the scene go on: he walks past, and then the trays slide out.
    say(room, CAPTION_SCENE,
        {{.text = "", .view = VIEW_PANE, .minFrames = 20},
         goesOn(10),
         goesOn(40),
         {.text = "In the pane ...", .speaker = CAPTION_KESRA, .cue = 1, .minFrames = 150},
         {.text = "There is nobody in the room.", .speaker = CAPTION_KESRA, .cue = 1, .minFrames = 130},
         goesOn(40, VIEW_CABINET),
         goesOn(110),
         goesOn(10)});
    say(room, CAPTION_DESK, "Switches for doors and for the cold. All of them\nlabelled with numbers.");
    say(room, CAPTION_PANE, "Black glass. I can see myself, and what stands\nbehind me.");
    say(room, CAPTION_CABINET, "Two trays, shut. Something in there keeps\ncounting.");
    say(room, CAPTION_DESK_LATER, "One switch has been thrown: \"Freezer 1\".");
    say(room, CAPTION_PANE_LATER, "This time I'm alone in the glass.");
    say(room, CAPTION_CABINET_LATER, "Both trays are out. They have counted to the end.");
    say(room, CAPTION_SCREENS, "The corridors are empty on all screens but one.\nThat one shows snow.");
    // This spot and the pane's lie in one strip before the desk. They are 2300 apart and 1300
    // wide, so they don't overlap and no place answers with both texts.
    addLook(room, {4300, PANE_Z - 700}, 1300, 700, CAPTION_DESK, FACING_NORTH, TO_ROOM);
    addLook(room, {2000, PANE_Z - 700}, 1300, 700, CAPTION_PANE, FACING_NORTH, TO_ROOM);
    addLook(room, {CABINET.x + 720, CABINET.z}, 700, 1100, CAPTION_CABINET, FACING_WEST, TO_ROOM);
    // Placed to the east of the chair, which takes up x 1920 to 2380.
    addLook(room, {3300, SOUTH + 850}, 900, 700, CAPTION_SCREENS, FACING_SOUTH, TO_ROOM);
}

RoomPlan _controlRoom() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB1ControlRoom};
    room.outline = {{WEST, SOUTH}, {WEST, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = HEIGHT;
    room.floor = FLOOR;
    room.walls = WALLS;
    room.ceiling = CEILING;
    room.ambient = {0.05f, 0.06f, 0.065f};
    // A door's place is measured along its wall in the direction of the outline. The east wall
    // runs south from NORTH and the south wall runs west from EAST, hence the subtractions: the
    // access door comes 11050 - 6500 = 4550 along.
    room.doors = {
        steelDoor(room, {.wall = WALL_EAST,
                         .at = NORTH - TUNNEL_DOOR_Z + 60,
                         .entry = 1,
                         .toArea = area::ShelterB1ControlRoomAccessTunnel,
                         .toEntry = 2,
                         .view = VIEW_LIFT}),
        steelDoor(room, {.wall = WALL_SOUTH,
                         .at = EAST - ACCESS_DOOR_X,
                         .entry = 2,
                         .toArea = area::ShelterB1AccessTunnel,
                         .toEntry = 4,
                         .view = VIEW_MIDDLE}),
        // She comes by the lift once, and it doesn't come back.
        {.wall = WALL_SOUTH,
         .at = EAST - LIFT_X,
         .entry = 0,
         .view = VIEW_LIFT,
         .width = 1400,
         .leaf = LIFT_LEAVES,
         .frame = DARK_STEEL},
    };
    // The first saved game asks for this arrival with its warp of 3. It lies 700 inside the lift's
    // doors, at the same x, and faces north into the hall.
    room.entries = {{.number = 3, .at = {LIFT_X, SOUTH + 700}, .yaw = 0, .view = VIEW_LIFT}};
    _furnish(room);
    _addViews(room);
    _addTexts(room);
    // Rewards go by variant. Variant 11, in which the first saved game starts, has none here.
    room.rewards = {
        {.variant = 1,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_PENICILLIN},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1},
        {.variant = 2, .items = {INVENTORY_ITEM_PENICILLIN}, .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 3, .items = {INVENTORY_ITEM_PENICILLIN}, .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 13,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_556_RIFLE_ROUND},
         .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1,
         .isForHardGames = true}};
    return room;
}
const RoomContent _gControlRoom(_controlRoom);

/// With the golem in the pane, and as she finds it on foot
std::vector<SavedGame> _makeGames() {
    const auto saved = [](const char* name, const GameLocationKey& location, SavedFlags flags) {
        return SavedGame{.card = "corridors",
                         .name = name,
                         .location = location,
                         .weapon = INVENTORY_ITEM_M4A1_RIFLE,
                         .items = {INVENTORY_ITEM_RECOVERY_2},
                         .flags = std::move(flags)};
    };
    return {saved("the control room: a golem in the pane",
                  placeIn(STAGE_SHELTER, area::ShelterB1ControlRoom,
                          {.view = VIEW_LIFT, .warp = 3, .variant = 11}),
                  {{GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND}, GAME_FLAG_CONTROL_ROOM_RETURN_TAKEN}),
            saved("the control room", placeIn(STAGE_SHELTER, area::ShelterB1ControlRoom, {.view = VIEW_LIFT}),
                  {{GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND}})};
}
const SavedGameContent _gGames(_makeGames);

const SoundBankContent _gSounds([] {
    using namespace sounds;
    return roomSounds(
        STAGE_SHELTER, area::ShelterB1ControlRoom,
        {{DOOR_OPENS, steelDoorOpens()}, {DOOR_SHUTS, steelDoorCloses()}, {DOOR_LOCKED, clang(130, 420)}});
});

/// Heavy steps on steel come and go, while the machines hum. At last the trays roll out.
double _listen(double seconds, bool isRight) {
    constexpr double FIRST = 2, LAST = 12, TRAYS = 13.6;
    // The waves and the noise run 5 milliseconds ahead on the right, which gives the sound width.
    // Loudness goes by plain seconds, so a step begins on both sides at once.
    const double time = seconds + (isRight ? 0.005 : 0.0);
    // 100.4 is a little off twice 50, so the two hums drift against each other and their sum
    // repeats only every 2.5 seconds.
    double sound =
        0.05 * std::sin(TURN * 50 * time) + 0.03 * std::sin(TURN * 100.4 * time) + 0.02 * noiseAt(time, 120);
    // Up to fourteen steps, the last at 2 + 13 * 0.74 = 11.62. The test against seconds leaves out
    // those still to come, whose age would be negative.
    for (double step = FIRST; step < LAST && step <= seconds; step += 0.74) {
        // Nearness is 1 in the middle, at 7 seconds, and 0.5 at the first step: 1 - 5 / 10. The
        // steps come closer and go away without fading out entirely.
        const double nearness = 1 - std::abs(step - (FIRST + LAST) / 2) / (LAST - FIRST);
        sound += 0.42 * nearness * loudnessSince(seconds, step, 0.07) *
                 (std::sin(TURN * 62 * (seconds - step)) + 0.4 * noiseAt(time, 300));
    }
    // A gate for the rolling noise: it opens within a quarter of a second after 13.6, stays full
    // until 15.2 and is shut again at 16.2.
    const double rolls =
        std::clamp((seconds - TRAYS) * 4, 0.0, 1.0) * std::clamp(TRAYS + 2.6 - seconds, 0.0, 1.0);
    return sound + 0.16 * rolls * noiseAt(time, 700) +
           0.3 * loudnessSince(seconds, TRAYS, 0.05) * noiseAt(time, 1500);
}
const SceneSoundContent _gScene({STAGE_SHELTER, area::ShelterB1ControlRoom, 5, 4, 18, _listen});

} // namespace
