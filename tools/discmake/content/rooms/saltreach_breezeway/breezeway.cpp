// The breezeway, by day and by night: a lane between high walls, from the water tower to the factory's gate.
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/figures/kit/shapes.h"
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/looks/sunlight.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_publish.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

// Builds one lane as two rooms, one for the day stage and one for the night stage, along with the
// figure of the key, the day's sounds and a saved game. _room makes what both share: outline,
// doors, the props that Lane adds, five views and their boundaries. _byDay then adds sunlight,
// captions, the places that call them, the key and the ambush; _byNight adds lamps, moonlight and
// one caption. Walls, views, captions and the key refer to one another by plain numbers, so a
// number and its uses have to change together.
constexpr float WEST = 3900, EAST = 18100, SOUTH = 1050, NORTH = 3350, YARD_WEST = 15300, YARD_NORTH = 4750;
constexpr float WALL = 3050;
// The lamp's housing and the looks of both day and night take their place from GATE_LAMP. The red
// light in _byNight repeats its 2825 as a plain number and has to be moved by hand.
constexpr PlanPoint GATE = {EAST, 1950}, GRATING = {EAST, 3750}, GATE_LAMP = {17990, 2825};
// Ties the thing in _byDay to the actionId of CAPTION_KEY; with different numbers the line about
// taking it would mean another thing.
constexpr u8 THING_KEY = 6;
// In the order of room.outline: each wall runs from the corner of its own index to the next, and
// the last one back to the first. WALL_CORNER is 2, from {YARD_WEST, NORTH} to {YARD_WEST,
// YARD_NORTH}. A new corner shifts the numbers after it.
enum Wall : u32 { WALL_OF_TOWER, WALL_NORTH, WALL_CORNER, WALL_YARD, WALL_OF_FACTORY, WALL_SOUTH };
// VIEW_GRATING is added by day alone and belongs to no boundary, so walking does not lead to it.
// Its 6 has to match the number that the painted view of the grating is registered with.
enum View : u8 { VIEW_TOWER = 1, VIEW_LANE, VIEW_BEFORE_GATE, VIEW_GATE, VIEW_YARD, VIEW_GRATING };
// Indices into room.captions. They begin at 1 because 0 is taken by the barrels' text, and
// CAPTIONS stays last, since it is the size that _addTexts gives the list.
enum Caption : u8 {
    CAPTION_GATE = 1,
    CAPTION_LOCKED,
    CAPTION_KEY,
    CAPTION_OPENS,
    CAPTION_NOT_NOW,
    CAPTION_AMBUSH,
    CAPTION_TOO_DEEP,
    CAPTIONS,
};

constexpr Finish BRICK = {
    .pattern = Pattern::BRICKS, .color = color(150, 108, 80), .other = color(104, 84, 70), .size = 400};
constexpr Finish PLASTER = {.color = color(182, 158, 126)};
constexpr Finish IRON = {.color = color(62, 56, 52), .gloss = 0.2f};
constexpr Finish RUST = {.color = color(122, 70, 42), .gloss = 0.1f};
constexpr Finish BLACK = {.color = color(14, 12, 12)}, CRACK = {.color = color(66, 46, 36)};
constexpr Finish RUBBLE = {
    .pattern = Pattern::ROCK, .color = color(150, 118, 92), .other = color(104, 78, 60), .size = 260};

// Adds the props to a plan that somebody else owns. It keeps nothing but the reference, so it can
// be made for one call of build() and dropped.
class Lane {
public:
    explicit Lane(RoomPlan& room) : mRoom(room) {}

    // Runs inside _room, before the captions of day or night are written, and so the barrels' text
    // gets in first.
    void build() {
        addCracks();
        addRubble();
        addGrating();
        addLamps();
        // In the yard: the lane stays free for whoever comes running there.
        putUp(mRoom, Furniture::BARRELS, PlaceAtWall{WALL_YARD, 500}, "Rain water. When did it last rain?");
        putUp(mRoom, Furniture::CRATES, PlaceAtWall{WALL_YARD, 1500});
    }

private:
    /// Where the plaster has come down, and thin lines that wander down the wall
    void addCracks() {
        // Six legs of nine pieces, each 44 high, make 2376: a crack that starts at 3050 ends at
        // 674 above the ground.
        constexpr s32 LEGS = 6, PIECES = 9;
        constexpr float DOWN = 44;
        // A fixed start instead of real chance, so that each build draws the same cracks. It
        // stands outside the loop and runs on from crack to crack, which keeps them from looking
        // alike.
        u32 lot = 3;
        for (const float x : {6100.0f, 9700.0f, 12100.0f, 13300.0f, 14600.0f}) {
            float at = x, lower = WALL;
            for (s32 leg = 0; leg != LEGS; leg++) {
                // Unsigned, so the product may wrap around; that is what mixes the bits.
                lot = lot * 1103515245 + 12345;
                // The top byte gives -15 to just under 15, and the 5 pushes even legs one way and
                // odd legs the other. The first lot is 3310558080, its top byte 197, so aside is
                // 69 / 128 * 15 - 5, about 3.1 for each piece.
                const float aside = (static_cast<float>(lot >> 24) - 128) / 128 * 15 + (leg % 2 ? 5 : -5);
                // From 20 at the top to 7 in the last leg: the crack thins out on its way down.
                const float wide = 20 - 2.6f * static_cast<float>(leg);
                for (s32 piece = 0; piece != PIECES; piece++) {
                    lower -= DOWN;
                    // Half of the sideways step is added to the width, so that slanting pieces
                    // still touch although each box is upright.
                    addBox(mRoom, {at, NORTH - 8}, {at + wide + std::abs(aside) / 2, NORTH}, lower, DOWN,
                           CRACK);
                    at += aside;
                }
            }
        }
        for (const float x : {5200.0f, 7900.0f, 10800.0f}) {
            addBox(mRoom, {x, NORTH - 26}, {x + 1300, NORTH}, 500, 1500, PLASTER);
            if (x < 10000) { // farther on one looks over this wall
                addBox(mRoom, {x + 300, SOUTH}, {x + 1900, SOUTH + 26}, 400, 1700, PLASTER);
            }
        }
    }

    void addRubble() {
        for (const auto& [x, z, size] :
             {std::array{12000.0f, 3220.0f, 120.0f}, {13900.0f, 3200.0f, 140.0f}}) {
            // These do not block: the stones lie in the lane where she runs and fights.
            mRoom.props.push_back(globe(x, z, size, RUBBLE, {.above = size * 0.25f, .blocks = false}));
            mRoom.props.push_back(
                globe(x + size, z + 60, size * 0.5f, RUBBLE, {.above = size * 0.2f, .blocks = false}));
        }
    }

    /// Beside the gate, as high as her knees
    void addGrating() {
        // The black back is 20 thick and the bars 50, so they stand out before it and the shaft
        // looks deep. It reaches from 250 to 1150, and its middle, 700, is the height at which the
        // day's grating view looks.
        addBox(mRoom, {EAST - 20, GRATING.z - 420}, {EAST, GRATING.z + 420}, 250, 900, BLACK);
        // From 3330 to 4170 in steps of 140. These are whole numbers that a float holds exactly,
        // so the comparison with the end is reliable and the last bar is not lost.
        for (float z = GRATING.z - 420; z <= GRATING.z + 420; z += 140) {
            if (z < GRATING.z + 100 || z > GRATING.z + 300) { // one bar is missing
                addBox(mRoom, {EAST - 50, z - 14}, {EAST, z + 14}, 250, 900, IRON);
            }
        }
        // The two rails cover the ends of the bars and stick out 20 farther than they do.
        for (const float above : {220.0f, 1130.0f}) {
            addBox(mRoom, {EAST - 70, GRATING.z - 470}, {EAST, GRATING.z + 470}, above, 50, IRON);
        }
    }

    /// Where the game lets them shine: the gate's, one over the tower's door, and tubes on arms
    void addLamps() {
        constexpr s32 PIECES = 14;
        // The housing reaches from 1250 to 1480; the red light at night hangs at 1365, its middle.
        addBox(mRoom, {GATE_LAMP.x - 10, GATE_LAMP.z - 70}, {EAST, GATE_LAMP.z + 70}, 1250, 230, IRON);
        addBox(mRoom, {WEST, 1790}, {4250, 1830}, 3060, 40, IRON);
        mRoom.props.push_back(globe(4290, 1810, 70, PLASTER, {.above = 3080, .blocks = false}));
        for (const float x : {10000.0f, 14000.0f}) {
            for (s32 piece = 0; piece != PIECES; piece++) {
                // The boxes cannot be tilted, so a slanting tube is a stair of 14 short ones. They
                // are 30 deep and about 26 apart, which makes them overlap; with fewer pieces gaps
                // would open. The half puts each piece in the middle of its share.
                const float share = (static_cast<float>(piece) + 0.5f) / PIECES, z = 1140 + 360 * share;
                addBox(mRoom, {x - 28, z - 15}, {x + 28, z + 15}, 2580 + 250 * share, 50, PLASTER);
            }
            addBox(mRoom, {x - 15, SOUTH}, {x + 15, 1160}, 2560, 40, IRON);
        }
        for (s32 piece = 0; piece != PIECES; piece++) {
            // The third tube runs along x and sinks towards the gate, from about 2821 to 2589,
            // where its arm at 2570 takes it up.
            const float share = (static_cast<float>(piece) + 0.5f) / PIECES, x = 17500 + 370 * share;
            addBox(mRoom, {x - 16, 2652}, {x + 16, 2708}, 2830 - 250 * share, 50, PLASTER);
        }
        addBox(mRoom, {17870, 2665}, {EAST, 2695}, 2570, 40, IRON);
    }

    // Not owned: the plan has to outlive this object.
    RoomPlan& mRoom;
};

void _addViews(RoomPlan& room) {
    const auto add = [&room](u8 number, Point from, Point at, s32 zoom) {
        room.views.push_back({.number = number, .from = from, .at = at, .zoom = zoom});
    };
    add(VIEW_TOWER, {3500, -1831, 1100}, {5775, -68, 2840}, 180);
    add(VIEW_LANE, {13279, -2685, 1989}, {10872, -922, 2306}, 230);
    add(VIEW_BEFORE_GATE, {15278, -3121, -1015}, {14961, -1358, 1392}, 180);
    add(VIEW_GATE, {14265, -1476, 1960}, {17544, -760, 2390}, 180);
    add(VIEW_YARD, {18319, -2465, 1159}, {16394, -702, 2636}, 180);
    constexpr float FIRST = 6900, SECOND = 12100, THIRD = 15500,
                    YARD = 3200; // at their corner the walls leave no room for her
    // Seen along the way from .from to .to, .left is the side towards the tower or the yard's far
    // wall. Turning a line round swaps its views. The last three meet at {15500, 3200} and part
    // the yard, the gate and the lane before them; a gap there would let her cross without a
    // change of picture.
    room.boundaries = {
        {.from = {FIRST, SOUTH}, .to = {FIRST, NORTH}, .left = VIEW_TOWER, .right = VIEW_LANE},
        {.from = {SECOND, SOUTH}, .to = {SECOND, NORTH}, .left = VIEW_LANE, .right = VIEW_BEFORE_GATE},
        {.from = {THIRD, SOUTH}, .to = {THIRD, YARD}, .left = VIEW_BEFORE_GATE, .right = VIEW_GATE},
        {.from = {THIRD, YARD}, .to = {THIRD, YARD_NORTH}, .left = VIEW_BEFORE_GATE, .right = VIEW_YARD},
        {.from = {THIRD, YARD}, .to = {EAST, YARD}, .left = VIEW_YARD, .right = VIEW_GATE},
    };
}

RoomPlan _room(u8 stage) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachBreezeway};
    room.outline = {{WEST, SOUTH},           {WEST, NORTH},      {YARD_WEST, NORTH},
                    {YARD_WEST, YARD_NORTH}, {EAST, YARD_NORTH}, {EAST, SOUTH}};
    // Open to the sky, which both builders set.
    room.height = 0;
    room.walls = BRICK;
    // .at is measured along the wall from its first corner. The factory's wall begins at
    // YARD_NORTH and runs south, hence 4750 - 1950 = 2800, while the tower's begins at SOUTH,
    // hence 1900 - 1050 = 850.
    room.doors = {{.wall = WALL_OF_TOWER,
                   .at = 1900 - SOUTH,
                   .entry = 1,
                   .toArea = area::SaltreachWaterTower,
                   .toEntry = 4,
                   .view = VIEW_TOWER},
                  {.wall = WALL_OF_FACTORY,
                   .at = YARD_NORTH - GATE.z,
                   .entry = 2,
                   .toArea = area::SaltreachFactory,
                   .toEntry = 1,
                   .view = VIEW_GATE,
                   .departureSound = SOUND_METAL_DOOR_OPENS,
                   .arrivalSound = SOUND_METAL_DOOR_CLOSES,
                   .leaf = RUST,
                   .frame = IRON}};
    Lane(room).build();
    _addViews(room);
    return room;
}

// --- By day

/// By what she knows of the key: the code's KeyProgress.
void _addTexts(RoomPlan& room) {
    // The same 11 as in the choice within GLITTERS: choosing it leads to the text with this key.
    // The other keys, 0 to 6, are values of the progress flag, so a new stage of progress must
    // stay clear of 11.
    constexpr u8 LOOKS_CLOSER = 11;
    constexpr std::string_view GLITTERS = "The gate's lock is new. Something glitters\nbehind the grating "
                                          "beside it.\n[11:Look closer] [12:Leave it]";
    // Growing the list keeps entry 0, which is already filled.
    room.captions.resize(CAPTIONS);
    room.captions[CAPTION_GATE] = {
        .head = {.kind = CAP_COMMAND_BY_FLAG, .flagLow = GAME_FLAG_BREEZEWAY_FACTORY_DOOR_PROGRESS},
        .texts = {kesraSays(GLITTERS), kesraSays(GLITTERS, {.key = 1}),
                  kesraSays("The key hangs behind the grating.", {.key = 2}),
                  kesraSays("This key should fit.", {.key = 3}), kesraSays("The gate is open.", {.key = 4}),
                  kesraSays("The key hangs too deep in there. I need a\nmagnet on a line.", {.key = 5}),
                  kesraSays("A magnet... Somebody in this town collects\nbottle caps with one.", {.key = 6}),
                  kesraSays("A key, on a cord.", {.key = LOOKS_CLOSER})}};
    room.captions[CAPTION_LOCKED].texts = {kesraSays("Locked. Something glitters behind the\ngrating.")};
    room.captions[CAPTION_KEY].texts = {
        {.text = "I have it!", .speaker = CAPTION_KESRA, .actionId = THING_KEY}};
    room.captions[CAPTION_OPENS].texts = {kesraSays("It turns.")};
    room.captions[CAPTION_NOT_NOW].texts = {kesraSays("Not now!")};
    room.captions[CAPTION_AMBUSH].texts = {silence(0, 25), silence(1, 25), silence(2, 30), silence(3, 1)};
    room.captions[CAPTION_TOO_DEEP].texts = {
        kesraSays("Too deep for my hand. A magnet would hold it,\nand I could lead it slowly to the gap.")};
}

void _addPlaces(RoomPlan& room) {
    constexpr u8 ACTION_AMBUSH = 1;
    const auto add = [&room](float z, float deep, u8 command) {
        addLook(room, {EAST - 550, z}, 1000, deep, command, FACING_EAST, TO_ROOM);
    };
    add(GATE_LAMP.z, 500, CAPTION_GATE);
    add(GRATING.z, 1100, CAPTION_KEY);
    // A strip from 15650 to 16150 over the whole depth of the yard, 1050 to 4750. Nobody reaches
    // the gate or the grating without crossing it, and it needs no button.
    room.actions.push_back({.middle = {15900, (SOUTH + YARD_NORTH) / 2},
                            .width = 500,
                            .depth = YARD_NORTH - SOUTH,
                            .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                            .parameter0 = ACTION_AMBUSH});
}

RoomPlan _byDay() {
    RoomPlan room = _room(STAGE_SALTREACH);
    room.sky = Sky::DESERT_DAY;
    // Before the painted view: the key hangs there.
    room.views.push_back({.number = VIEW_GRATING,
                          .from = {EAST - 1300, -700, GRATING.z},
                          .at = {EAST, -700, GRATING.z},
                          .zoom = 240});
    addSunlight(room, "room/saltreach_breezeway/_gSaltreachBreezeway", {-3000, -3200, -350});
    _addTexts(room);
    _addPlaces(room);
    // Lies at the same point as the grating, which the day's sixth view looks at.
    addThings(room, {{.number = THING_KEY,
                      .kind = INVENTORY_COLLECTION_ID_FACTORY_KEY,
                      .at = GRATING,
                      .state = AREA_OBJECT_PRESENT | AREA_OBJECT_PLACE_PROMPT}});
    room.hints = {{OBJECTIVE_BREEZEWAY_FACTORY_DOOR_OPENED,
                   "The factory is open. Behind the garage lies\nthe junk yard."}};
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1}};
    return room;
}
const RoomContent _gByDay(_byDay);

// --- By night

RoomPlan _byNight() {
    RoomPlan room = _room(STAGE_SALTREACH_NIGHT);
    room.sky = Sky::DESERT_NIGHT;
    constexpr u32 MOON = color(150, 178, 232), TUBE = color(224, 230, 232), LAMP = color(255, 214, 150),
                  RED = color(255, 70, 50);
    // The lamps shine from where addLamps has drawn them: the globe at {4290, 1810}, the tubes at
    // x 10000, 14000 and 17500. Whoever moves one has to move the other.
    addLight(room, {4290, 1810}, 2950, LAMP, 0.95f, 900, 5200);
    addLight(room, {10000, 1600}, 2650, TUBE, 0.85f, 900, 4800);
    addLight(room, {14000, 1600}, 2650, TUBE, 0.85f, 900, 4800);
    addLight(room, {17500, 2600}, 2600, TUBE, 0.7f, 900, 3800);
    addLight(room, {17800, 2825}, 1365, RED, 0.5f, 900, 1500);
    // No prop belongs to these two. At 6500 they hang more than twice as high as the walls, so
    // their light falls into the lane from above.
    addLight(room, {7200, 2200}, 6500, MOON, 0.5f, 900, 9500);
    addLight(room, {16200, 3600}, 6500, MOON, 0.45f, 900, 9000);
    constexpr u8 CAPTION = 1; // 0 is about the barrels
    room.captions.resize(CAPTION + 1);
    room.captions[CAPTION].texts = {kesraSays("The gate's lamp still flickers. Somebody\nhas power.")};
    // The same spot as the day's look at the gate, but this caption follows no flag.
    addLook(room, {EAST - 550, GATE_LAMP.z}, 1000, 500, CAPTION, 1024, TO_ROOM);
    return room;
}
const RoomContent _gByNight(_byNight);

// --- The key, as large as it hangs before the camera

Figure _key() {
    constexpr u32 IRON_KEY = metal(176, 148, 92);
    constexpr float THIN = 7;
    // Takes half sizes, so a bar of 54 is 108 long.
    const auto bar = [](Point middle, Point half) { return box(middle, half, IRON_KEY); };
    // The origin is at the ring and y grows downwards, so the key hangs from the point where it is
    // placed. Four bars make the ring, one the shaft from 66 to 174, and two of unequal length the
    // bit. They overlap where they meet, as ring and shaft do between 66 and 69.
    return {{0,
             {},
             joined({bar({0, 8, 0}, {34, THIN, THIN}), bar({0, 62, 0}, {34, THIN, THIN}),
                     bar({-28, 35, 0}, {THIN, 27, THIN}), bar({28, 35, 0}, {THIN, 27, THIN}),
                     bar({0, 120, 0}, {THIN, 54, THIN}), bar({17, 150, 0}, {16, THIN, THIN}),
                     bar({13, 168, 0}, {12, THIN, THIN})})}};
}
const FigureContent _gKey("_gSaltreachBreezewayModel04E8C", _key);

// Each row begins with the number by which its sound is called; the numbers have gaps and their
// order carries no meaning here.
SoundRows _makeSounds() {
    using namespace sounds;
    return {{3, growl(120, 500) + later(420, clang(150, 300))},
            {6, clack(300) + later(150, clack(420))},
            {7, clang(300, 300)},
            {9, growl(90, 700)},
            {10, roar(120, 1.6f)},
            {11, blast(0.5f) + later(200, growl(60, 1200))},
            {13, clack(760)}};
}
const SoundBankContent _gSoundsByDay([] {
    return roomSounds(STAGE_SALTREACH, area::SaltreachBreezeway, _makeSounds());
});

// Starts at the tower's end, so the strip that sets off the ambush is still ahead.
const SavedGameContent _gGames([] {
    SavedGame ambush = savedFight("desert", "the breezeway: the walls crumble",
                                  placeIn(STAGE_SALTREACH, area::SaltreachBreezeway, {.view = VIEW_TOWER}),
                                  INVENTORY_ITEM_M4A1_RIFLE);
    // Flags without a number are simply set; those in braces get the value beside them.
    ambush.flags = flagsAfter(flagsAfterTower(), {GAME_FLAG_MAIN_STREET_SCENE_SEEN,
                                                  GAME_FLAG_FACTORY_HINT_GIVEN,
                                                  GAME_FLAG_FACTORY_POWER_ON,
                                                  {GAME_FLAG_FACTORY_LAMP_PROGRESS, 2},
                                                  {GAME_FLAG_WATER_TOWER_PROGRESS, 2}});
    // Replaces the whole list, including anything that savedFight may have put there.
    ambush.items = {INVENTORY_COLLECTION_ID_BOTTLECAP_MAGNET};
    return std::vector{ambush};
});

} // namespace
