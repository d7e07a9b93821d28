// The factory, by day and by night: a hall in which soda was bottled. A wall parts it. South of it are the
// switch, the panel and the steel door to the garage, north of it the lift; a grille leads from one half to
// the other, and by night a second gap.
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/figures/kit/shapes.h"
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/objectives.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {

// Builds one hall as a room plan for two stages. _room lays down the outline and doors, then fills
// the plan in a fixed order: captions, the props of Hall, views and boundaries, places that react,
// and things to take. _byDay and _byNight each start from that plan and add their lamps. Two
// picture states run through it all: state 1 shows the grille shut, state 2 shows it gone and the
// mains on. The lift and its hatch are separate figures whose sizes must agree with the props
// around them, and sounds and a saved game follow at the end.
constexpr float WEST = 300, EAST = 6500, SOUTH = 0, YARD = 700, YARD_WEST = 3000, NORTH = 9750, HIGH = 3500;
constexpr float PARTITION_SOUTH = 3950, PARTITION_NORTH = 4350, GRILLE_WEST = 4464;
constexpr float NIGHT_GAP_WEST = 850, NIGHT_GAP_EAST = 1950;
constexpr PlanPoint LIFT = {3660, 6830}, PANEL = {WEST, 663}, SWITCH = {3900, PARTITION_SOUTH},
                    LEVER = {EAST, 2150}, DOOR_LAMP = {5910, 5649}, CRATE = {1000, 9350};
// Height of the panel's middle over the floor. Props count heights upwards, so they use it as it
// is; cameras and figures count downwards, so the views pass it negated.
constexpr float PANEL_ABOVE = 1444;

// A view gets state 1 unless told otherwise, and the copies made at the end of _addViews get state
// 2. Props marked SHUT therefore drop out of the copies, and props marked OPEN appear in the
// copies alone.
constexpr PlanStates SHUT = inStates(1), OPEN = inStates(2);
constexpr u8 BATCH_POWER = 1;
// The same number has to stand in the caption that offers a thing and in the entry given to
// addThings, as THING_IN_HATCH does in both.
constexpr u8 THING_IN_HATCH = 21, THING_IN_CRATE = 22;

// These numbers serve as positions too: _addViews keeps the picture for view n at index n - 1 of a
// table. VIEW_LIFT_MOVES_LATER gives that table its length of 19, so it must stay the highest; a
// view numbered above it would have no entry.
enum View : u8 {
    VIEW_DOOR_LAMP = 2,
    VIEW_PANEL,
    VIEW_BUTTONS = 5,
    VIEW_NORTH = 7,
    VIEW_STEEL_DOOR = 9,
    VIEW_GATE,
    VIEW_SWITCH,
    VIEW_BUTTONS_WITHOUT_POWER,
    VIEW_LIFT,
    VIEW_LIFT_AND_OPEN_GRILLE,
    VIEW_NORTH_AND_OPEN_GRILLE,
    VIEW_GATE_AND_OPEN_GRILLE,
    VIEW_STEEL_DOOR_AND_OPEN_GRILLE,
    VIEW_LIFT_MOVES,
    VIEW_LIFT_MOVES_LATER,
};
// The numbers are indices into room.captions. They start at 1, so CAPTIONS is 15 and leaves slot 0
// without a text. New entries belong before CAPTIONS, or the resize in _addTexts leaves no room
// for them.
enum Caption : u8 {
    CAPTION_GRILLE_BOLTED = 1, // what the room's code asks for
    CAPTION_GRILLE,
    CAPTION_LEVER,
    CAPTION_STEEL_DOOR,
    CAPTION_SWITCH,
    CAPTION_PANEL, // and on the panel its lamp
    CAPTION_LABEL,
    CAPTION_NOT_UP,
    CAPTION_NOT_DOWN,
    CAPTION_NO_TURN,
    CAPTION_HAMMERING,
    CAPTION_HATCH,
    CAPTION_GATE_LOCKED,
    CAPTION_BOLT,
    CAPTIONS,
};

constexpr Finish CONCRETE = {
    .pattern = Pattern::TILES, .color = color(140, 132, 118), .other = color(94, 86, 76), .size = 1300};
constexpr Finish BRICK = {
    .pattern = Pattern::BRICKS, .color = color(142, 102, 78), .other = color(92, 74, 62), .size = 380};
constexpr Finish ROOF = {
    .pattern = Pattern::PANELS, .color = color(86, 82, 76), .other = color(54, 50, 46), .size = 1400};
constexpr Finish STEEL = {.color = color(96, 100, 102), .gloss = 0.25f};
constexpr Finish IRON = {.color = color(58, 54, 52), .gloss = 0.2f};
constexpr Finish RUST = {.color = color(120, 70, 42), .gloss = 0.1f};
constexpr Finish BOX = {.pattern = Pattern::PANELS,
                        .color = color(112, 122, 110),
                        .other = color(66, 74, 68),
                        .size = 420,
                        .gloss = 0.2f};
constexpr Finish HAZARD = {.color = color(196, 154, 44), .gloss = 0.15f};
constexpr Finish RED_GRIP = {.color = color(182, 40, 30), .gloss = 0.3f};
constexpr Finish DARK_GLASS = {.color = color(28, 30, 30), .gloss = 0.5f};
constexpr Finish GREEN_LAMP = {.pattern = Pattern::GLOW, .color = color(96, 226, 120)},
                 LAMPS_MIDDLE = {.pattern = Pattern::GLOW, .color = color(222, 255, 226)},
                 LIT_BOX = {.pattern = Pattern::GLOW, .color = color(82, 126, 94)};
constexpr Finish WOOD = {
    .pattern = Pattern::PLANKS, .color = color(140, 106, 68), .other = color(82, 60, 40), .size = 200};

class Hall {
public:
    // Keeps a reference and writes straight into the caller's plan, so the plan must outlive the
    // Hall. _room uses a temporary Hall for a single build().
    Hall(RoomPlan& room, bool isNight) : mRoom(room), mIsNight(isNight) {}

    void build() {
        addPartition();
        addGrille();
        addPanel();
        addSwitch();
        addLever();
        addMachines();
    }

private:
    void addPartition() {
        // One stretch of the wall, from floor to ceiling, between two x values. By night two
        // stretches leave 850 to 1950 open up to the roof; by day one runs unbroken from 300 to
        // the grille at 4464.
        const auto wall = [this](float west, float east) {
            addBox(mRoom, {west, PARTITION_SOUTH}, {east, PARTITION_NORTH}, 0, HIGH, BRICK, {});
        };
        if (mIsNight) {
            wall(WEST, NIGHT_GAP_WEST);
            wall(NIGHT_GAP_EAST, GRILLE_WEST);
        } else {
            wall(WEST, GRILLE_WEST);
            // What will be the second gap
            addBox(mRoom, {NIGHT_GAP_WEST, PARTITION_SOUTH - 40}, {NIGHT_GAP_EAST, PARTITION_SOUTH}, 0, 2400,
                   WOOD);
        }
        // The wall goes on above the grille, from 2900 up to the ceiling, at any time of day.
        addBox(mRoom, {GRILLE_WEST, PARTITION_SOUTH}, {EAST, PARTITION_NORTH}, 2900, HIGH - 2900, BRICK);
    }

    /// Its wall is the code's.
    void addGrille() {
        constexpr float BAR = 34, MIDDLE = (PARTITION_SOUTH + PARTITION_NORTH) / 2;
        const PropStyle shut = {.blocks = false, .states = SHUT};
        // Ten bars, the first at 4564 and the last at 6454, which ends at 6488, just short of the
        // east wall. Their spacing matters to VIEW_DOOR_LAMP: its line of sight crosses the grille
        // near x 5925, between the bar that ends at 5858 and the next at 6034. By night the
        // condition is false from the start and no bar is made.
        for (float x = GRILLE_WEST + 100; x < EAST && !mIsNight; x += 210) {
            addBox(mRoom, {x, MIDDLE - BAR / 2}, {x + BAR, MIDDLE + BAR / 2}, 0, 2900, IRON, shut);
        }
        // The crossbars, each 70 high. The sight line to the door lamp passes at a height of about
        // 1406, clear of the one below at 180 to 250 and the one above at 1750 to 1820.
        for (const float above : {180.0f, 1750.0f, 2700.0f}) {
            if (!mIsNight) {
                addBox(mRoom, {GRILLE_WEST, MIDDLE - 30}, {EAST, MIDDLE + 30}, above, 70, IRON, shut);
            }
        }
        addBox(mRoom, {GRILLE_WEST, MIDDLE - 60}, {EAST, MIDDLE + 60}, 2900, 90, STEEL); // its rail
    }

    /// The lamp is where the game lets it shine.
    void addPanel() {
        // The box spans heights 1114 to 1794 around PANEL_ABOVE. The two plates after it reach 16
        // further out from the wall, so they show in front of its face instead of lying in the
        // same plane.
        addBox(mRoom, {WEST, PANEL.z - 430}, {WEST + 80, PANEL.z + 430}, PANEL_ABOVE - 330, 680, BOX);
        addBox(mRoom, {WEST, PANEL.z - 380}, {WEST + 96, PANEL.z + 60}, PANEL_ABOVE + 20, 200, STEEL);
        addBox(mRoom, {WEST, PANEL.z - 130}, {WEST + 96, PANEL.z + 110}, PANEL_ABOVE - 160, 150, HAZARD);
        addBox(mRoom, {WEST, PANEL.z - 40}, {WEST + 60, PANEL.z + 40}, 0, PANEL_ABOVE - 330, RUST);
        mRoom.props.push_back(pillar(372, 846, 50, 100, DARK_GLASS, {.above = 1580, .blocks = false}));
    }

    /// With power its lever is up and its lamp shines. The game shows both by itself.
    void addSwitch() {
        constexpr float LAMP_ASIDE = 170, LAMP_ABOVE = 1565;
        const float wall = SWITCH.z;
        // Places a piece by its middle relative to the switch and by how far it stands out from
        // the wall. Each piece reaches back to the wall, so of two that overlap, the one with the
        // greater depth is seen.
        const auto part = [&](float aside, float wide, float deep, float above, float high,
                              const Finish& finish, PropStyle style = {.blocks = false}) {
            addBox(mRoom, {SWITCH.x + aside - wide / 2, wall - deep}, {SWITCH.x + aside + wide / 2, wall},
                   above, high, finish, style);
        };
        part(0, 620, 130, 880, 900, BOX);
        part(-100, 140, 150, 980, 700, IRON);
        // The grip in its lower place, at 1040 to 1130. It is built in every case, also by night;
        // the lit switch doesn't remove it but covers it.
        part(-100, 70, 230, 1040, 90, RED_GRIP); // down
        // The style comes by value, so the height set here changes just this lamp and not the
        // style the caller goes on using.
        const auto lamp = [&](float radius, float deep, const Finish& finish, PropStyle style) {
            style.above = LAMP_ABOVE;
            mRoom.props.push_back(globe(SWITCH.x + LAMP_ASIDE, wall - deep, radius, finish, style));
        };
        // The dark lamp has a radius of 62. The green one at the same spot has 66 and so encloses
        // it, which lets the lit lamp be laid over the dark one without taking that away.
        lamp(62, 140, DARK_GLASS, {.blocks = false});
        part(0, 80, 60, 0, 880, RUST);
        part(0, 80, 60, 1780, HIGH - 1780, RUST);
        // Its light on the box, row by row a disc; the lamp, and its bright middle
        const auto shine = [&](const PropStyle& style) {
            constexpr float GLOW = 118, ROW = 12;
            // Twenty strips, each 12 high and as wide as the circle at its middle: about 74 at the
            // lowest, where up is -112, and 236 near the centre. The last has up at 116, so
            // staying below GLOW keeps the root's argument positive. At a depth of 133 the strips
            // lie 3 in front of the box, enough to be seen on it.
            for (float up = -GLOW + ROW / 2; up < GLOW; up += ROW) {
                part(LAMP_ASIDE, 2 * std::sqrt(GLOW * GLOW - up * up), 133, LAMP_ABOVE + up - ROW / 2, ROW,
                     LIT_BOX, style);
            }
            lamp(66, 140, GREEN_LAMP, style);
            // The bright middle is smaller but stands further out: 178 + 40 reaches 218 from the
            // wall, the green globe 140 + 66 only 206. With less depth it would vanish inside the
            // green one.
            lamp(40, 178, LAMPS_MIDDLE, style);
        };
        const auto lit = [&](PropStyle style) {
            // It is 236 deep against the lower grip's 230 and spans 980 to 1380, so it swallows
            // the grip at 1040 to 1130. The raised grip on the next line, 260 deep, stays clear of
            // it.
            part(-100, 140, 236, 980, 400, IRON, style); // hides the lever's place below
            part(-100, 70, 260, 1540, 90, RED_GRIP, style);
            shine(style);
        };
        // By night the lit switch is an ordinary part of every picture, with neither a batch nor a
        // state.
        if (mIsNight) {
            lit({.blocks = false});
            return;
        }
        // By day the power comes on while the room is in use, so the lit switch is a cover of the
        // power batch in its close view. The wider view after it needs no more than the lamp in
        // the same batch, and the pictures of state 2 have the whole lit switch painted in.
        lit({.blocks = false, .coverIn = VIEW_SWITCH, .batch = BATCH_POWER});
        lamp(66, 140, GREEN_LAMP, {.blocks = false, .coverIn = VIEW_STEEL_DOOR, .batch = BATCH_POWER});
        lit({.blocks = false, .states = OPEN});
    }

    void addLever() {
        addBox(mRoom, {EAST - 110, LEVER.z - 180}, {EAST, LEVER.z + 180}, 900, 560, HAZARD);
        addBox(mRoom, {EAST - 230, LEVER.z - 30}, {EAST - 110, LEVER.z + 30}, 1120, 60, STEEL);
        addBox(mRoom, {EAST - 250, LEVER.z - 45}, {EAST - 190, LEVER.z + 45}, 1100, 260, RED_GRIP);
        addBox(mRoom, {EAST - 50, LEVER.z + 20}, {EAST, LEVER.z + 60}, 1460, HIGH - 1460, RUST);
        // Its two lamps, one over the other, on a post that one sees through the grille
        mRoom.props.push_back(pillar(DOOR_LAMP.x, DOOR_LAMP.z + 110, 60, 1480, STEEL));
        // The lamps' box stands on the south side of the post, towards the grille. The globes are
        // centred 5 in front of its face and bulge 33 out of it, so they can be seen from the
        // south half.
        addBox(mRoom, {DOOR_LAMP.x - 80, DOOR_LAMP.z + 15}, {DOOR_LAMP.x + 80, DOOR_LAMP.z + 110}, 1210, 290,
               IRON);
        for (const float above : {1308.0f, 1404.0f}) {
            mRoom.props.push_back(
                globe(DOOR_LAMP.x, DOOR_LAMP.z + 20, 38, DARK_GLASS, {.above = above, .blocks = false}));
        }
    }

    void addMachines() {
        // What the lift rests on, and the winch to which it reaches when it is turned
        mRoom.props.push_back(pillar(LIFT.x, LIFT.z, 420, 560, IRON, {.blocks = false}));
        // The yellow disc is wider but 4 lower than the concrete one on it. What remains visible
        // is a yellow ring, 80 wide, around the lift's turning place.
        mRoom.props.push_back(pillar(LIFT.x, LIFT.z, 1100, 12, HAZARD, {.blocks = false}));
        mRoom.props.push_back(pillar(LIFT.x, LIFT.z, 1020, 16, CONCRETE, {.blocks = false}));
        // Sized to the low end of the figure in _lift. With that end to the south the lift reaches
        // z 4645, 30 short of this buffer's face at 4615; the buffer's half width of 740 and
        // height of 760 just exceed the lift's 735 and 750. Change them together.
        addBox(mRoom, {LIFT.x - 740, PARTITION_NORTH}, {LIFT.x + 740, PARTITION_NORTH + 265}, 0, 760, HAZARD,
               {}); // its buffer
        // Turned with its long end to the east, the lift ends at x 3660 + 1940 = 5600, which
        // leaves 150 before this base.
        addBox(mRoom, {5750, 6260}, {EAST, 7420}, 0, 620, STEEL, {});
        mRoom.props.push_back(pillar(6120, 6840, 330, 520, RUST, {.above = 620, .blocks = false}));
        mRoom.props.push_back(pillar(6120, 6840, 400, 60, STEEL, {.above = 1140, .blocks = false}));
        // Crates with empty bottles
        addBox(mRoom, {CRATE.x - 400, CRATE.z - 280}, {CRATE.x + 400, CRATE.z + 280}, 0, 520, WOOD, {});
        // A place at a wall is the wall's index in room.outline and the distance from that wall's
        // first corner. Wall 2 runs south from the north-east corner, so NORTH - 8750 means z
        // 8750. The doors in _room count the same way.
        putUp(mRoom, Furniture::CRATES, PlaceAtWall{2, NORTH - 8750},
              "Soda bottles, all empty. The caps are gone.");
        putUp(mRoom, Furniture::BARRELS, PlaceAtWall{0, 5200}, "Syrup. It has turned to tar.");
        putUp(mRoom, Furniture::MACHINE, PlaceAtWall{0, 2500},
              "A bottling machine, cleaned on the last\nevening. As if they had come back.");
        putUp(mRoom, Furniture::PIPES, PlaceAtWall{5, 1350});
    }

    RoomPlan& mRoom;
    bool mIsNight;
};

void _addViews(RoomPlan& room, bool isNight) {
    // In points of views the height is negative above the floor: -2600 is a camera 2600 up.
    const auto add = [&room](u8 number, Point from, Point at, s32 zoom, u8 state = 1) {
        room.views.push_back({.number = number, .from = from, .at = at, .zoom = zoom, .state = state});
    };
    if (isNight) { // she may come through the second gap
        // The night camera stands far to the east and looks west along the south half, so that the
        // way in through the second gap lies in its picture.
        add(VIEW_PANEL, {6300, -2600, 1500}, {1600, -900, 2400}, 230);
    } else {
        add(VIEW_PANEL, {3998, -1527, 3721}, {1859, -212, 2080}, 180);
    }
    // From behind the outer walls: whatever the lift does, she stands before it.
    add(VIEW_GATE, {-2300, -2950, 8300}, {2600, -1000, 7500}, 160);
    add(VIEW_NORTH, {4450, -2900, 12300}, {4450, -950, 8700}, 168);
    add(VIEW_LIFT, {9200, -2900, 6050}, {5200, -950, 6050}, 165);
    add(VIEW_STEEL_DOOR, {2250, -2600, 1100}, {4900, -500, 2400}, 195);
    add(VIEW_DOOR_LAMP, {5940, -1450, 2700}, {5910, -1360, 5649}, 700);
    // From so far that its lamp lies on the painted one
    constexpr float AWAY = 1450;
    // Both numbers share one camera, so nothing shifts on the screen when the panel's view changes
    // between having power and having none.
    for (const u8 number : {VIEW_BUTTONS, VIEW_BUTTONS_WITHOUT_POWER}) {
        add(number, {395 + AWAY, -PANEL_ABOVE, PANEL.z}, {395, -PANEL_ABOVE, PANEL.z}, 500);
    }
    add(VIEW_SWITCH, {SWITCH.x - 260, -1560, SWITCH.z - 1500}, {SWITCH.x, -1330, SWITCH.z}, 260);
    add(VIEW_LIFT_MOVES, {700, -2950, 4650}, {3700, -500, 6900}, 190);
    add(VIEW_LIFT_MOVES_LATER, {5900, -2950, 4650}, {3500, -500, 6900}, 190);
    constexpr float MIDDLE = 3300, GATE_EAST = 2880, NORTHERN = 7900,
                    PARTITION = (PARTITION_SOUTH + PARTITION_NORTH) / 2;
    // Left and right are meant as seen when going from the first point to the second. The first
    // line runs north at x 3300, so the panel's view is on its left, in the west. The partition
    // between x 2880 and 4464 has no line, since no gap opens there.
    room.boundaries = {
        {.from = {MIDDLE, SOUTH},
         .to = {MIDDLE, PARTITION_SOUTH},
         .left = VIEW_PANEL,
         .right = VIEW_STEEL_DOOR},
        {.from = {WEST, PARTITION}, .to = {GATE_EAST, PARTITION}, .left = VIEW_GATE, .right = VIEW_PANEL},
        {.from = {GRILLE_WEST, PARTITION},
         .to = {EAST, PARTITION},
         .left = VIEW_LIFT,
         .right = VIEW_STEEL_DOOR},
        {.from = {GATE_EAST, PARTITION_NORTH},
         .to = {GATE_EAST, NORTHERN},
         .left = VIEW_GATE,
         .right = VIEW_LIFT},
        {.from = {GATE_EAST, NORTHERN}, .to = {GATE_EAST, NORTH}, .left = VIEW_GATE, .right = VIEW_NORTH},
        {.from = {GATE_EAST, NORTHERN}, .to = {EAST, NORTHERN}, .left = VIEW_NORTH, .right = VIEW_LIFT},
    };
    // At first each view shows its own picture: index 0 holds 1, index 18 holds 19. Views without
    // a twin, such as the switch's, keep that entry.
    std::vector<u8> pictures(VIEW_LIFT_MOVES_LATER);
    std::iota(pictures.begin(), pictures.end(), u8{1});
    for (const auto& [number, withOpenGrille] : {std::pair{VIEW_STEEL_DOOR, VIEW_STEEL_DOOR_AND_OPEN_GRILLE},
                                                 {VIEW_LIFT, VIEW_LIFT_AND_OPEN_GRILLE},
                                                 {VIEW_NORTH, VIEW_NORTH_AND_OPEN_GRILLE},
                                                 {VIEW_GATE, VIEW_GATE_AND_OPEN_GRILLE}}) {
        // Takes a copy, because the push_back below may move the vector's contents. The result of
        // find isn't checked, so each view named in the list must have been added above.
        PlanView view = *std::ranges::find(room.views, u8{number}, &PlanView::number);
        view.number = withOpenGrille;
        view.state = 2;
        room.views.push_back(view);
        // For example the steel door's view is number 9 and its twin 17, so index 8 now holds 17.
        // Boundaries and doors can go on naming view 9 whichever way the grille stands.
        pictures[number - 1] = withOpenGrille;
    }
    // The first map is left empty and the second carries the swapped numbers.
    room.viewMaps = {{}, pictures};
}

// --- What is said

void _addTexts(RoomPlan& room) {
    // PULL and POWER_IS_BACK are keys of the answers shown after a choice. The cues have the
    // numbers of rows 7 and 21 in _makeSounds, so a change there has to be made here too.
    constexpr u8 PULL = 3, POWER_IS_BACK = 2, CUE_SWITCH = 7, CUE_DOOR_FREE = 21;
    // Must come before anything is appended. Captions added later take the next free index, from
    // 15 on, and would otherwise land on the fixed numbers above.
    room.captions.resize(CAPTIONS);
    const auto goesBy = [&room](Caption command, u8 flag) {
        room.captions[command].head = {.kind = CAP_COMMAND_BY_FLAG, .flagLow = flag};
    };
    say(room, CAPTION_GRILLE_BOLTED,
        {kesraSays("Bolted on the other side. There stands a\nlift, and a lamp.")});
    say(room, CAPTION_GRILLE, {kesraSays("It is bolted on this side.\n[1:Push it aside] [2:Leave it]")});
    goesBy(CAPTION_LEVER, GAME_FLAG_FACTORY_LAMP_PROGRESS);
    // The flag counts progress and picks the text by its key: 0 without power, 1 when the lamp is
    // red, 2 when it is green. The entry under PULL has no words; it plays the cue and holds the
    // lamp's view for at least 50 frames.
    say(room, CAPTION_LEVER,
        {kesraSays("The lever for the steel door. Its lamp\nbehind the grille is dark: no power.",
                   {.view = VIEW_DOOR_LAMP}),
         kesraSays(
             "The lever for the steel door. Its lamp\nbehind the grille is red.\n[3:Pull it] [4:Leave it]",
             {.key = 1, .view = VIEW_DOOR_LAMP}),
         kesraSays("Green. The steel door is free.", {.key = 2}),
         {.text = "", .key = PULL, .cue = CUE_DOOR_FREE, .view = VIEW_DOOR_LAMP, .minFrames = 50}});
    say(room, CAPTION_STEEL_DOOR, {kesraSays("Steel, with an electric lock. Somebody\nhammers behind it.")});
    goesBy(CAPTION_SWITCH, GAME_FLAG_FACTORY_POWER_ON);
    // Key 0 is for mains that are off, key 1 for mains that are on. The two entries under
    // POWER_IS_BACK follow one another: first the switch with its sound, then the lamp behind the
    // grille, which shows the player where the power went.
    say(room, CAPTION_SWITCH,
        {kesraSays("The mains. Somebody has switched them off.\n[3:Switch them on] [4:Leave it]",
                   {.view = VIEW_SWITCH}),
         kesraSays("The power is on.", {.key = 1}),
         {.text = "", .key = POWER_IS_BACK, .cue = CUE_SWITCH, .view = VIEW_SWITCH, .minFrames = 30},
         kesraSays("A lamp, behind the grille. Red.", {.key = POWER_IS_BACK, .view = VIEW_DOOR_LAMP})});
    say(room, CAPTION_PANEL,
        {kesraSays("This lamp is dark. No power."), kesraSays("It has power.", {.key = 1})});
    say(room, CAPTION_LABEL, {kesraSays("\"Turn it only when it is up.\"")});
    say(room, CAPTION_NOT_UP, {kesraSays("It doesn't rise.")});
    say(room, CAPTION_NOT_DOWN, {kesraSays("It doesn't sink.")});
    say(room, CAPTION_NO_TURN, {kesraSays("It doesn't turn.")});
    say(room, CAPTION_HAMMERING, {kesraSays("Somebody hammers. Behind that steel door!")});
    room.captions[CAPTION_HATCH].head = {
        .kind = CAP_COMMAND_BY_OBJECTS, .firstObject = THING_IN_HATCH, .objectCount = 1};
    // Goes by whether the thing is still to be had: the lunch with the thing's action under key 1,
    // mere oil under key 0.
    say(room, CAPTION_HATCH,
        {kesraSays("Nothing but oil."),
         {.text = "Somebody has hidden his lunch in here, and\nmore than that.",
          .key = 1,
          .speaker = CAPTION_KESRA,
          .actionId = THING_IN_HATCH}});
    say(room, CAPTION_GATE_LOCKED, {kesraSays("Locked from outside. Where is the key?")});
    say(room, CAPTION_BOLT, {kesraSays("Only a bolt. Now I can come back this way.")});
}

/// The room's code answers the command of that number.
void _addPlace(RoomPlan& room, PlanPoint middle, float wide, float deep, u8 command, s32 facing) {
    addLook(room, middle, wide, deep, command, facing, TO_ROOM).control |= DIRECTION_CONTROL_OUTSIDE_BATTLE;
}

void _addPlaces(RoomPlan& room) {
    constexpr u8 HEARS_HAMMERING = 1;
    constexpr float BEFORE_GRILLE = (GRILLE_WEST + EAST) / 2;
    // The same grille has a place on either side with its own command. From the south she learns
    // that it is bolted; only from the north is she offered to push it aside.
    _addPlace(room, {BEFORE_GRILLE, PARTITION_SOUTH - 400}, 1300, 900, CAPTION_GRILLE_BOLTED, FACING_NORTH);
    _addPlace(room, {BEFORE_GRILLE, PARTITION_NORTH + 400}, 1600, 900, CAPTION_GRILLE, FACING_SOUTH);
    _addPlace(room, {LEVER.x - 500, LEVER.z}, 900, 800, CAPTION_LEVER, FACING_EAST);
    _addPlace(room, {SWITCH.x - 100, SWITCH.z - 500}, 900, 900, CAPTION_SWITCH, FACING_NORTH);
    _addPlace(room, {PANEL.x + 500, PANEL.z}, 900, 900, CAPTION_PANEL, FACING_WEST);
    // Lies at the lift's west end. With the low end turned west, the hatch covers x 1475 to 2130,
    // and this place reaches from 1120 to 1620, so she stands at the edge and faces east.
    _addPlace(room, {1370, LIFT.z}, 500, 1300, CAPTION_HATCH, FACING_EAST);
    // Works by walking in, without a button. The strip is 3000 wide and lies across the way north
    // from the driveway door, at z 2050 to 2550.
    room.actions.push_back({.middle = {4700, 2300},
                            .width = 3000,
                            .depth = 500,
                            .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                            .parameter0 = HEARS_HAMMERING});
}

RoomPlan _room(u8 stage) {
    const bool isNight = stage == STAGE_SALTREACH_NIGHT;
    RoomPlan room = {.stage = stage, .area = area::SaltreachFactory};
    // The order of the corners numbers the walls: 0 is the west, 1 the north, 2 the east, 3 the
    // inner yard side at z 700, 5 the south. Doors and furniture refer to these numbers, so a new
    // corner in the middle shifts them.
    room.outline = {{WEST, SOUTH}, {WEST, NORTH},     {EAST, NORTH},
                    {EAST, YARD},  {YARD_WEST, YARD}, {YARD_WEST, SOUTH}};
    room.height = HIGH;
    room.floor = CONCRETE;
    room.walls = BRICK;
    room.ceiling = ROOF;
    room.patch = {.normals = 6, .vertices = 16, .faces = 6};
    room.doors = {{.wall = 3,
                   .at = EAST - 4530,
                   .entry = 2,
                   .toArea = area::SaltreachDriveway,
                   .toEntry = 3,
                   .view = VIEW_STEEL_DOOR,
                   .leaf = WOOD,
                   .frame = IRON},
                  {.wall = 2,
                   .at = NORTH - 3150,
                   .entry = 3,
                   .toArea = area::SaltreachGarage,
                   .toEntry = 1,
                   .view = VIEW_STEEL_DOOR,
                   .departureSound = SOUND_METAL_DOOR_OPENS,
                   .arrivalSound = SOUND_METAL_DOOR_CLOSES,
                   .leaf = STEEL,
                   .frame = HAZARD},
                  {.wall = 0,
                   .at = 7060 - SOUTH,
                   .entry = 1,
                   .toArea = area::SaltreachBreezeway,
                   .toEntry = 2,
                   .view = VIEW_GATE,
                   .departureSound = SOUND_METAL_DOOR_OPENS,
                   .arrivalSound = SOUND_METAL_DOOR_CLOSES,
                   .leaf = RUST,
                   .frame = IRON}};
    // Goes first, as it sizes the caption list that the furniture then extends.
    _addTexts(room); // those of the furniture follow
    Hall(room, isNight).build();
    _addViews(room, isNight);
    _addPlaces(room);
    // The hatch's thing lies at x 2130, which is 1530 west of the lift's middle: the inner end of
    // the well, at the hinge. It has no text here because the hatch's caption speaks for it.
    addThings(room, {{.number = THING_IN_HATCH, .kind = INVENTORY_ITEM_PROTEIN_CAPSULE, .at = {2130, LIFT.z}},
                     {.number = THING_IN_CRATE,
                      .kind = INVENTORY_ITEM_RECOVERY_2,
                      .at = CRATE,
                      .text = "Medicine, between the bottles."}});
    return room;
}

void _addLamps(RoomPlan& room, u32 tint, float power) {
    for (const PlanPoint at :
         {PlanPoint{1500, 2100}, {4700, 2500}, {1300, 5600}, {1400, 8600}, {5300, 8800}, {4900, 5300}}) {
        room.lamps.push_back({.x = at.x,
                              .z = at.z,
                              .above = 3270,
                              .color = tint,
                              .power = power,
                              .inner = 1100,
                              .outer = 5600,
                              .radius = 75});
    }
}

/// Who comes in by the gate finds the lift across the hall, and doesn't see at once how she gets by.
void _addLookAtLift(RoomPlan& room) {
    // The caption's number is read from the list's size before the push_back, so it is the index
    // the new caption is about to get. Swapping the two statements would point the place one too
    // far.
    addLook(room, {2200, 5900}, 1000, 2600, static_cast<u8>(room.captions.size()), FACING_EAST);
    room.captions.push_back(
        {.texts = {kesraSays("A lift for crates. There is room to pass it\nalong the wall.")}});
}

RoomPlan _byDay() {
    RoomPlan room = _room(STAGE_SALTREACH);
    _addLookAtLift(room);
    _addLamps(room, color(255, 232, 196), 0.8f);
    room.hints = {{OBJECTIVE_FACTORY_LOOKED_AT, "Somebody hammers behind the steel door.\nIt has no power."}};
    return room;
}
const RoomContent _gByDay(_byDay);

RoomPlan _byNight() {
    // By night there is no look at the lift and no hint; the lamps stand in the same places but
    // are weaker and more yellow.
    RoomPlan room = _room(STAGE_SALTREACH_NIGHT);
    _addLamps(room, color(255, 206, 140), 0.62f);
    return room;
}
const RoomContent _gByNight(_byNight);

// --- The lift and its hatch, as the game places them: their middle on the floor, and the hatch's hinge

Figure _lift() {
    constexpr u32 DECK = metal(112, 116, 112), EDGE = metal(196, 154, 44), BODY = metal(86, 96, 98),
                  WELL = metal(66, 68, 70);
    // The lift's extents around its turning point, with negative heights upwards. The body runs
    // from -1530 to 1940, and the buffer, the winch and the hatch's place in the room all depend
    // on these numbers.
    constexpr float HALF = 735, TOP = -1100, BEGINS = -1530, ENDS = 1940;
    constexpr s32 PIECES = 4; // short ones lie right before and behind her
    std::vector<Solid> solids;
    for (s32 i = 0; i != PIECES; i++) {
        // 3470 / 4 = 867.5 for each piece, with the first middle at -1096.25. The pieces meet end
        // to end and look like one body.
        constexpr float LONG = (ENDS - BEGINS) / PIECES;
        const float middle = BEGINS + LONG * (static_cast<float>(i) + 0.5f);
        solids.push_back(box({0, TOP + 4, middle}, {HALF - 90, 8, LONG / 2}, DECK));
        solids.push_back(box({0, TOP + 45, middle}, {HALF + 8, 37, LONG / 2}, EDGE));
        solids.push_back(box({0, (TOP + 90) / 2, middle}, {HALF, -(TOP + 90) / 2, LONG / 2}, BODY));
    }
    // The low end, from -2185 to -1530 and 750 high. The formula gives the middle and half the
    // length of that stretch.
    solids.push_back(box({0, -375, (BEGINS - 2185) / 2}, {HALF, 375, (BEGINS + 2185) / 2}, WELL));
    return {{0, {}, joined(solids)}};
}
Figure _hatch() {
    // The origin is the hinge, so the lid turns about its own edge. It stretches from -2 to -654,
    // which fits the 655 of the lift's well; its half width of 700 stays inside the lift's 735.
    constexpr u32 LID = metal(120, 126, 122), GRIP = metal(182, 40, 30);
    return {{0,
             {},
             joined({box({0, -45, -560}, {160, 18, 30}, GRIP), box({0, -12, -328}, {700, 14, 326}, LID)})}};
}
const FigureContent _gModels[] = {{"_gSaltreachFactoryModel06604", _lift},
                                  {"_gSaltreachFactoryModel093E4", _hatch}};

// --- Sounds: doors, the switch, the lift and its hatch, and somebody who hammers

SoundRows _makeSounds() {
    using namespace sounds;
    // Each row is a sound's number and its recipe; later() delays the second part, so that a latch
    // or an echo follows the first noise. Day and night use the same rows.
    return {{3, growl(120, 500) + later(420, clang(150, 300))},
            {7, clack(300) + later(120, chime(70, 500))},
            {8, hum(62, 7)},
            {9, click(700)},
            {10, repeated(4, 520, clang(420, 260))},
            {11, clang(190, 500)},
            {12, repeated(3, 300, growl(170, 280))},
            {13, growl(150, 500)},
            {14, thud(70, 250) + later(20, clang(220, 350))},
            {15, hum(84, 11)},
            {16, thud(60, 400) + later(30, clack(220))},
            {17, clack(260) + later(90, thud(74, 260))},
            {18, clang(110, 600) + later(40, thud(50, 500))},
            {19, clack(320) + later(200, clack(420))},
            {21, clack(500) + later(160, clang(260, 300))}};
}
const SoundBankContent _gSoundsByDay([] {
    return roomSounds(STAGE_SALTREACH, area::SaltreachFactory, _makeSounds());
});
const SoundBankContent _gSoundsByNight([] {
    return roomSounds(STAGE_SALTREACH_NIGHT, area::SaltreachFactory, _makeSounds());
});

// Starts at entry 2, the door from the driveway, with the view that this door names in _room. The
// two should be changed together.
const SavedGameContent _gGames([] {
    return std::vector<SavedGame>{
        {.card = "desert",
         .name = "the factory",
         .location = placeIn(STAGE_SALTREACH, area::SaltreachFactory, {.view = VIEW_STEEL_DOOR, .warp = 2}),
         .flags = flagsAfter(flagsAfterTower(), {GAME_FLAG_MAIN_STREET_SCENE_SEEN})}};
});

} // namespace
