// The underground parking: a low hall, a lift for cars whose shaft has sixteen bays, a post to charge at, and
// a gate to the ramp. Whatever the lift brings stands in its cage.
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/looks/street_things.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/telephone_calls.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/shelter_b1_underground_parking/parking.h"
#include "discmake/content/rooms/shelter_b2_laboratory/basement_fittings.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/texts/told_texts.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "stages/shelter/shelter_areas.h"

namespace {

// --- Its shape. Gate and ramp lie in the west, the lift in the north, the way in comes from the south.

constexpr float WEST = -5150, EAST = 4300, NORTH = 2800, SOUTH = -4200, WEST_SOUTH = -2500, RAMP_END = -9600,
                RAMP_HALF = 2000;
constexpr float LIFT_WEST = 900, LIFT_EAST = 3500, LIFT_NORTH = 7200;
constexpr float WAY_WEST = 900, WAY_EAST = 3100, WAY_SOUTH = -7600, MIDDLE_WEST = -900;
// Whatever hangs or reaches up takes its height as CEILING minus its lower edge, so it follows a
// change here. The cameras don't: the highest stands at 2910, just under the beams, whose
// undersides lie at 3300 - 320 = 2980.
constexpr float CEILING = 3300;
// A wall has the index, from 0, of the corner in room.outline where it starts. Corner 8 is {EAST,
// NORTH}, so wall 8 runs south from there; 11 is the far end of the way in, and 15 runs west from
// {MIDDLE_WEST, WEST_SOUTH}. Whoever adds or removes a corner before one of these has to renumber
// them.
enum Wall : u32 { WALL_EAST = 8, WALL_OF_TUNNEL = 11, WALL_WEST_SOUTH = 15 };

// Props, lights, views and action spots refer to these points, so most of what belongs to a thing
// moves with it. The views in _addViews have plain numbers and have to be moved by hand.
constexpr PlanPoint CAR = {-2850, 950}, POST = {-1300, -160}, PANEL = {EAST, 1500}, TELEPHONE = {EAST, -600},
                    IN_LIFT = {(LIFT_WEST + LIFT_EAST) / 2, 5150}, SOLDIER = {3500, -3300};

/// The room's states, as its code has them.
constexpr PlanStates FIRST = inStates(1), WRECK = inStates(2), WITHOUT_WHEELS = inStates(4),
                     RIGHT_CAR = inStates(5), PARKED = inStates(6, 7), ASLEEP = inStates(6),
                     CALLED = inStates(2, 3, 4, 5, 6, 7, 8), GATE_SHUT = inStates(1, 2, 3, 4, 5, 6),
                     GATE_OPEN = inStates(7, 8);

// Views and pictures share one row of numbers, which is why this one has gaps: 6, 10 to 13, 15,
// 17, 19 and 22 to 24 are pictures of the next enum, and 21 is the painted panel. A new view needs
// a number that none of them has.
enum View : u8 {
    VIEW_ALL = 1,
    VIEW_PANEL_SIDE,
    VIEW_POST_SIDE,
    VIEW_SOUTH,
    VIEW_GATE,
    VIEW_WAY_IN = 7,
    VIEW_AT_POST,
    VIEW_AT_LIFT,
    VIEW_AT_PANEL = 16,
    VIEW_CALL = 20,
};
/// Pictures of the same views in other states. Texts name the picture, not the view.
enum Picture : u8 {
    // Numbers here must differ from those in View, and none may exceed 24, the length of the lists
    // that _addViews builds for the states.
    PICTURE_GATE_BESIDE_CAR = 6,
    PICTURE_WRECK_FAR = 10,
    PICTURE_WITHOUT_WHEELS_FAR,
    PICTURE_RIGHT_CAR_FAR,
    PICTURE_CAR_AT_POST,
    PICTURE_WRECK = 15,
    PICTURE_POST_SIDE_WITH_CAR = 17,
    PICTURE_OPEN_GATE = 19,
    PICTURE_WITHOUT_WHEELS = 22,
    PICTURE_OPEN_GATE_ALONE,
    PICTURE_RIGHT_CAR,
};
enum Thing : u8 { THING_TELEPHONE = 12, THING_MEDICINE, THING_ROUNDS };
constexpr u16 KIND_TELEPHONE = 0x80A;

constexpr Finish CONCRETE = {
    .pattern = Pattern::TILES, .color = color(108, 110, 106), .other = color(78, 80, 78), .size = 1650};
constexpr Finish ASPHALT = {.pattern = Pattern::TILES,
                            .color = color(62, 64, 66),
                            .other = color(52, 54, 56),
                            .size = 1100,
                            .gloss = 0.2f};
constexpr Finish CEILING_GREY = {.color = color(58, 60, 62)};
constexpr Finish STEEL = {.color = color(88, 92, 96), .gloss = 0.3f};
constexpr Finish DARK_STEEL = {.color = color(46, 50, 54), .gloss = 0.25f};
constexpr Finish GRATING = {.pattern = Pattern::GRATING,
                            .color = color(84, 88, 90),
                            .other = color(30, 32, 34),
                            .size = 260,
                            .gloss = 0.2f};
constexpr Finish WARNING = {
    .pattern = Pattern::PLANKS, .color = color(204, 160, 44), .other = color(30, 30, 32), .size = 220};
constexpr Finish PAINT = {.color = color(190, 186, 168)};
constexpr Finish YELLOW_PAINT = {.color = color(188, 148, 40)};
constexpr Finish SHUTTER = {.pattern = Pattern::PLANKS,
                            .color = color(122, 116, 100),
                            .other = color(84, 80, 72),
                            .size = 230,
                            .gloss = 0.2f};
constexpr Finish TUBE = {.pattern = Pattern::GLOW, .color = color(210, 220, 216)};
constexpr Finish ORANGE_TUBE = {.pattern = Pattern::GLOW, .color = color(250, 150, 50)};
constexpr Finish CYAN_LAMP = {.pattern = Pattern::GLOW, .color = color(90, 220, 220)};
constexpr Finish SCREEN = {.pattern = Pattern::GLOW, .color = color(60, 120, 96)};
constexpr Finish RUST = {
    .pattern = Pattern::CHEQUER, .color = color(104, 58, 36), .other = color(70, 42, 30), .size = 310};
constexpr Finish SOOT = {.color = color(26, 24, 24)};
constexpr Finish RUBBER = {.color = color(28, 28, 30)};
constexpr Finish PAPER = {.color = color(196, 190, 166)};
constexpr Finish RED = {.color = color(170, 44, 34), .gloss = 0.2f};
constexpr Finish OIL = {.color = color(30, 30, 34), .gloss = 0.6f};
constexpr Finish CABLE = {.color = color(24, 24, 26)};

// Fills room.props and keeps nothing but a reference to the plan, so it must not outlive it.
// _parking uses it as a temporary for a single statement.
class Garage {
public:
    explicit Garage(RoomPlan& room) : mRoom(room) {}

    // The parts don't read each other's props, so their order decides nothing but the order in
    // room.props.
    void build() {
        buildGate();
        buildLift();
        buildPost();
        buildPanel();
        buildHall();
        addTubes();
    }

private:
    // The point is the middle of the footprint, with width along x and depth along z; "above" is
    // the height of the underside and "height" the thickness. A style's own "above" is overwritten
    // here, so it has to come as the argument. Without a style a block stops nobody.
    void add(PlanPoint at, float width, float depth, float above, float height, const Finish& finish,
             PropStyle style = {.blocks = false}) {
        style.above = above;
        mRoom.props.push_back(block(at.x, at.z, width, depth, height, finish, style));
    }
    // What comes and goes with the states never blocks. Where she must be stopped, an unseen or
    // permanent block does it, as at the gate and in the charging bay.
    static PropStyle only(PlanStates states) { return {.blocks = false, .states = states}; }

    /// Nobody walks up the ramp, so it is shut to her in all states. A shutter hides it in the first ones.
    void buildGate() {
        constexpr float HIGH = 2700;
        // This unseen block does the stopping, in all states. The shutter below is made with
        // only(), so it blocks nobody, and the way stays shut after it has vanished in states 7
        // and 8.
        add({WEST - 60, 0}, 120, 2 * RAMP_HALF, 0, HIGH, SHUTTER, {.blocks = true, .isSeen = false});
        add({WEST - 60, 0}, 110, 2 * RAMP_HALF, 0, HIGH, SHUTTER, only(GATE_SHUT));
        // It reaches from WEST - 4 to WEST + 16, while the shutter's face lies at WEST - 5, so the
        // stripe stands just in front of it and isn't swallowed.
        add({WEST + 6, 0}, 20, 2 * RAMP_HALF, 0, 260, WARNING, only(GATE_SHUT));
        add({WEST - 80, 0}, 200, 2 * RAMP_HALF, HIGH, CEILING - HIGH, CONCRETE);
        add({WEST + 30, 0}, 60, 2 * RAMP_HALF + 400, HIGH - 60, 160, WARNING);
        // The posts cover 2010 to 2210 on either side of the middle, so they leave the whole
        // opening of 2 * RAMP_HALF free.
        for (const float side : {-1.0f, 1.0f}) {
            add({WEST + 60, side * (RAMP_HALF + 110)}, 160, 200, 0, HIGH, WARNING, {.blocks = true});
        }
        // The ramp: what is farther lies higher
        constexpr s32 STEPS = 36;
        // Each step is a full block from the ground up, so no gaps show between them. The first
        // has its middle at x = -5900 and its top at 20; the last, step 35, lies at x = -9400 with
        // its top at 20 + 35 * 32 = 1140, short of RAMP_END.
        for (s32 step = 0; step != STEPS; step++) {
            const float x = WEST - 750 - static_cast<float>(step) * 100,
                        above = static_cast<float>(step) * 32;
            add({x, 0}, 100, 2 * RAMP_HALF, 0, 20 + above, ASPHALT);
            // Five steps with paint and four without make dashes of 500 with gaps of 400. The
            // paint starts at 21 + above, one unit over the step's top, so that the two faces
            // don't coincide.
            if (step % 9 < 5) {
                add({x, 0}, 100, 120, 21 + above, 3, PAINT);
            }
        }
    }

    /// A cage of bars, and in it whatever has come.
    void buildLift() {
        // Height of the upper bar's top edge: it fills 960 to 1050, and the lower bar starts at
        // half of it, 525.
        constexpr float RAIL = 1050;
        const float middle = (LIFT_WEST + LIFT_EAST) / 2, wide = LIFT_EAST - LIFT_WEST;
        // This bar alone keeps her out of the cage. It spans the opening between the two posts and
        // blocks in all states, so the things in the cage need no blocking of their own.
        add({middle, NORTH + 60}, wide, 60, RAIL - 90, 90, WARNING, {.blocks = true});
        add({middle, NORTH + 60}, wide, 50, RAIL / 2, 60, YELLOW_PAINT);
        add({middle, NORTH + 40}, wide, 160, 2700, CEILING - 2700, WARNING);
        for (const float x : {LIFT_WEST - 60, LIFT_EAST + 60}) {
            add({x, NORTH - 60}, 120, 160, 0, CEILING, WARNING, {.blocks = true});
        }
        // The floor's top lies at 70. The wreck's loose parts and the bricks under the car without
        // wheels start at that height; a thicker floor would swallow their lower edges.
        add({middle, (NORTH + LIFT_NORTH) / 2 + 100}, wide - 120, LIFT_NORTH - NORTH - 300, 0, 70, GRATING);
        for (const float x : {LIFT_WEST + 70, LIFT_EAST - 70}) { // the rails on which it goes
            for (const float z : {3500.0f, 5150.0f, 6800.0f}) {
                add({x, z}, 120, 160, 0, CEILING, STEEL);
            }
        }
        add({middle, LIFT_NORTH - 40}, 1500, 60, 900, 700, DARK_STEEL);
        // The three have different states, 2, 4 and 5, so no two of them stand in the cage at
        // once. In states 1, 3, 6, 7 and 8 it is empty.
        addWreck();
        addCarWithoutWheels();
        // The paint is the same here and in the next line, because it is one car: in the cage in
        // state 5, at the post in 6 and 7. Change both colors together.
        putUpCar(mRoom, {.at = IN_LIFT, .yaw = 2048, .paint = color(56, 116, 132), .states = RIGHT_CAR});
        putUpCar(mRoom, {.at = CAR, .yaw = 3072, .paint = color(56, 116, 132), .states = PARKED});
    }
    // Positions are offsets from IN_LIFT, so the heap moves as one.
    void addWreck() {
        const auto part = [this](float x, float z, float width, float depth, float above, float height,
                                 const Finish& finish) {
            add({IN_LIFT.x + x, IN_LIFT.z + z}, width, depth, above, height, finish, only(WRECK));
        };
        // The body ends at 170 + 420 = 590, and the burnt parts and the stumps of the roof's posts
        // start there. If it gets another height, they have to follow.
        part(0, 0, 1600, 3500, 170, 420, RUST);
        part(-60, 350, 1350, 1500, 590, 240, SOOT);
        part(300, -1250, 1000, 900, 590, 90, SOOT);
        part(-620, -300, 80, 90, 590, 430, RUST);
        part(600, 900, 80, 90, 590, 260, RUST);
        // The body's side lies at -800 and this piece covers -950 to -690, so it sticks out by 150
        // and can be seen beside the body.
        part(-820, -1200, 260, 640, 70, 300, RUBBER);
        part(900, 1500, 420, 380, 70, 120, SOOT);
    }
    // Built in layers whose edges meet: bricks from 70 to 300, body to 860, glass to 1340, roof to
    // 1410. A change to one layer moves those above it.
    void addCarWithoutWheels() {
        constexpr Finish CREAM = {.color = color(178, 166, 132), .gloss = 0.25f};
        constexpr Finish GLASS = {.color = color(44, 58, 66), .gloss = 0.5f};
        const auto part = [this](float x, float z, float width, float depth, float above, float height,
                                 const Finish& finish) {
            add({IN_LIFT.x + x, IN_LIFT.z + z}, width, depth, above, height, finish, only(WITHOUT_WHEELS));
        };
        for (const float x : {-500.0f, 500.0f}) {
            for (const float z : {-1100.0f, 1100.0f}) {
                part(x, z, 260, 200, 70, 230, CONCRETE); // it stands on bricks
            }
        }
        part(0, 0, 1650, 3700, 300, 560, CREAM);
        part(0, 200, 1480, 1850, 860, 480, GLASS);
        part(0, 200, 1500, 1700, 1340, 70, CREAM);
        for (const float z : {-1150.0f, 1150.0f}) {
            // It is 1670 wide against the body's 1650, so 10 units show on either side. They look
            // like dark, empty wheel arches; at equal width the faces would coincide.
            part(0, z, 1670, 620, 300, 300, SOOT);
        }
    }

    void buildPost() {
        // The post blocks by itself, since it stands south of the bay, outside the unseen block
        // that guards it.
        add(POST, 420, 260, 0, 1280, STEEL, {.blocks = true});
        // The post's face lies at POST.z - 130 and the screen covers -141 to -129, so it sits in
        // the face and stands out by 11.
        add({POST.x, POST.z - 135}, 260, 12, 900, 220, SCREEN);
        add({POST.x, POST.z}, 400, 80, 1290, 70, ORANGE_TUBE);
        add({POST.x - 30, POST.z - 140}, 110, 14, 700, 130, DARK_STEEL);
        // Its bay, and the cable that waits for a car, or hangs in one. A curb keeps whoever walks out of it.
        constexpr float BAY_EAST = -620, BAY_SOUTH = 0;
        // Unseen, it covers x from -5130 to -640 and z from 120 to 2800, the inside of the bay
        // with the place of the car and the machines at the wall. It has no states, so the bay is
        // closed to her even while it is empty. The curbs and the car therefore needn't block.
        add({(WEST + BAY_EAST) / 2, (BAY_SOUTH + NORTH) / 2 + 60}, BAY_EAST - WEST - 40,
            NORTH - BAY_SOUTH - 120, 0, 1200, WARNING, {.blocks = true, .isSeen = false});
        add({(WEST + BAY_EAST) / 2 + 200, BAY_SOUTH + 60}, BAY_EAST - WEST - 400, 120, 0, 150, WARNING);
        add({BAY_EAST - 60, (BAY_SOUTH + NORTH) / 2}, 120, NORTH - BAY_SOUTH, 0, 150, WARNING);
        add({CAR.x, CAR.z + 980}, 4100, 90, 0, 4, YELLOW_PAINT);
        // Three pillars at the wall, of which the one at -4300 alone passes the test x < -4000 and
        // becomes red.
        for (const float x : {-4300.0f, -3600.0f, -1500.0f}) {
            mRoom.props.push_back(
                pillar(x, NORTH - 420, 260, 820, x < -4000 ? RED : DARK_STEEL, {.blocks = false}));
        }
        add({-2500, NORTH - 330}, 1100, 560, 0, 900, CONCRETE);
        add({-2500, NORTH - 330}, 900, 460, 900, 300, DARK_STEEL);
        add({POST.x + 60, POST.z + 170}, 260, 60, 420, 60, CABLE);
        // The second cable is there in states 6 and 7, like the car it leads to. The short one
        // above it stays in all states.
        add({POST.x - 300, POST.z + 300}, 700, 50, 620, 40, CABLE, only(PARKED));
        // The stain shows in the states that PARKED leaves out, so it isn't drawn beneath the car.
        // The list is written out by hand and has to change along with PARKED.
        add({CAR.x + 300, CAR.z}, 900, 700, 4, 2, OIL, only(inStates(1, 2, 3, 4, 5, 8)));
    }

    /// What it shows stands in panel_picture.cpp.
    void buildPanel() {
        add({EAST - 60, PANEL.z}, 120, 900, 820, 900, STEEL);
        // The housing's face lies at EAST - 120 and the screen reaches out to EAST - 129.
        // VIEW_AT_PANEL looks at a height of 1300, between its edges at 1060 and 1580.
        add({EAST - 124, PANEL.z + 40}, 10, 620, 1060, 520, SCREEN);
        // Four keys, 130 apart, as many as the painted panel has in color. "Enter" exists in the
        // picture alone.
        for (const float z : {-240.0f, -110.0f, 20.0f, 150.0f}) {
            add({EAST - 130, PANEL.z + z}, 20, 80, 900, 70, PAINT);
        }
        add({EAST - 130, PANEL.z}, 24, 60, 1760, 60, CYAN_LAMP);
        add({EAST - 30, PANEL.z + 380}, 40, 60, 1720, CEILING - 1720, CABLE);
    }

    // The hall has two halves that meet at MIDDLE_WEST: in the eastern one the beams run from west
    // to east, in the western one from south to north.
    void buildHall() {
        // Beams below the ceiling, pillars, lines on the ground
        for (const float z : {-2900.0f, -700.0f, 1300.0f}) {
            add({(MIDDLE_WEST + EAST) / 2, z}, EAST - MIDDLE_WEST, 300, CEILING - 320, 320, CONCRETE);
        }
        for (const float x : {-4000.0f, -2400.0f}) {
            add({x, (WEST_SOUTH + NORTH) / 2}, 300, NORTH - WEST_SOUTH, CEILING - 320, 320, CONCRETE);
        }
        for (const float z : {-2000.0f, 400.0f}) {
            add({1500, z}, 2600, 130, 0, 4, PAINT);
        }
        // It runs from z = -2050 to 450 and so ends within the two cross lines at -2000 and 400,
        // which it joins.
        add({1500, -800}, 130, 2500, 0, 4, PAINT);
        // Naming the type at the first point is enough to give the list its type; without it the
        // braces alone could not be looped over.
        for (const PlanPoint at : {PlanPoint{-650, -3950}, {-300, -3950}, {-480, -3650}}) {
            mRoom.props.push_back(pillar(at.x, at.z, 230, 520, RUBBER));
        }
        // Where the way in begins, a curb on both sides
        for (const float x : {WAY_WEST + 90, WAY_EAST - 90}) {
            // The curbs lie against the tunnel's walls and block, which leaves 1080 to 2920 to
            // walk on. Things put there, like the medicine at x = 1350, have to lie between them.
            add({x, (WAY_SOUTH + SOUTH) / 2}, 180, SOUTH - WAY_SOUTH - 200, 0, 160, WARNING,
                {.blocks = true});
        }
        add({(WAY_WEST + WAY_EAST) / 2, SOUTH - 80}, WAY_EAST - WAY_WEST, 200, 2650, CEILING - 2650,
            CONCRETE);
        add({WEST + 700, WEST_SOUTH + 40}, 640, 80, 1050, 560, PAPER); // rules
        add({WEST + 700, WEST_SOUTH + 60}, 700, 60, 1000, 660, DARK_STEEL);
    }

    /// Where the code draws their light.
    void addTubes() {
        // The game's code draws the glow at fixed places, so a tube moved here alone would part
        // from its light.
        constexpr float THICK = 60;
        // "above" is the height of the tube's middle, unlike in add(), hence the half thickness
        // taken off.
        const auto lying = [this](float from, float to, float z, float above) {
            add({(from + to) / 2, z}, to - from, THICK, above - THICK / 2, THICK, TUBE);
        };
        const auto standing = [this](float x, float z) { add({x, z}, THICK, THICK, 1300, 1000, TUBE); };
        standing(700, SOUTH + 45);
        standing(3300, SOUTH + 45);
        lying(3600, 4200, SOUTH + 45, 2500);
        lying(-200, 400, SOUTH + 45, 2500);
        lying(1700, 2300, SOUTH + 45, 2600);
        standing(850, NORTH - 160);
        standing(3550, NORTH - 160);
        // This one lies along z, above the panel, so "lying" can't make it. Its top, 2470 + 60 =
        // 2530, is where the holder in the next line starts.
        add({EAST - 45, 1500}, THICK, 1200, 2470, THICK, TUBE);
        add({EAST - 60, 1500}, 110, 1300, 2530, 60, DARK_STEEL);
    }

    RoomPlan& mRoom;
};

// A light's place is a point on the plan with a height above the ground, positive as with the
// props, whereas the views count upwards as negative.
void _addLights(RoomPlan& room) {
    constexpr u32 COLD = color(214, 228, 224), WARM = color(255, 190, 110);
    addLight(room, {2200, 600}, 2900, COLD, 1.15f, 1400, 6600);
    addLight(room, {1800, -2600}, 2900, COLD, 1.1f, 1400, 6400);
    addLight(room, {-2200, -900}, 2900, COLD, 1.05f, 1300, 6000);
    addLight(room, {2000, -6000}, 2500, COLD, 0.8f, 900, 4600);
    addLight(room, {2200, 4300}, 3000, WARM, 0.95f, 900, 5200);
    addLight(room, {POST.x, POST.z - 300}, 1500, WARM, 0.7f, 300, 2600);
    // addLight hands back the light it has added, so its states can be set at once. The two on the
    // ramp burn in states 7 and 8, when the shutter no longer hides it.
    addLight(room, {WEST - 1600, 0}, 2500, color(150, 180, 220), 0.8f, 900, 5600).states = GATE_OPEN;
    addLight(room, {WEST - 3600, 0}, 2900, color(150, 180, 220), 0.9f, 900, 5600).states = GATE_OPEN;
}

// --- Views. What is in the lift and what stands at the post is seen in few of them, with a picture for each.

void _addViews(RoomPlan& room) {
    // Adds the picture of a view in another state: the same camera under a new number. The entry
    // is copied before push_back, which may move the list. A view that isn't in room.views would
    // give an empty camera without any warning, so the views must be listed first.
    const auto in = [&room](u8 state, u8 picture, u8 view) {
        PlanView other = {};
        for (const PlanView& candidate : room.views) {
            if (candidate.number == view) {
                other = candidate;
            }
        }
        other.number = picture;
        other.state = state;
        room.views.push_back(other);
    };
    // This replaces the whole list, so the calls of in() have to come after it. Heights are
    // negative upwards: -2900 is a camera 2900 above the ground.
    room.views = {
        {.number = VIEW_ALL, .from = {4000, -2700, -3900}, .at = {-400, 100, 600}, .zoom = 170},
        {.number = VIEW_PANEL_SIDE, .from = {-1261, -1822, -3436}, .at = {2300, -610, 835}, .zoom = 245},
        {.number = VIEW_POST_SIDE, .from = {-4630, -2910, -1550}, .at = {-2040, -220, -670}, .zoom = 179},
        {.number = VIEW_SOUTH, .from = {-703, -2898, 780}, .at = {2242, -441, -3395}, .zoom = 209},
        {.number = VIEW_GATE, .from = {-900, -2900, -2100}, .at = {-4400, -800, -800}, .zoom = 230},
        {.number = VIEW_WAY_IN, .from = {2000, -2900, -2300}, .at = {2000, -700, -6300}, .zoom = 165},
        {.number = VIEW_AT_POST, .from = {-400, -1700, -1800}, .at = {-1900, -850, 400}, .zoom = 230},
        {.number = VIEW_AT_LIFT, .from = {2200, -1900, 700}, .at = {2200, -700, 4700}, .zoom = 230},
        {.number = VIEW_AT_PANEL, .from = {2900, -1500, 1100}, .at = {4300, -1300, 1500}, .zoom = 230},
        {.number = VIEW_CALL, .from = {3100, -1450, -900}, .at = {4200, -1200, -600}, .zoom = 230},
    };
    in(2, PICTURE_WRECK_FAR, VIEW_PANEL_SIDE);
    in(4, PICTURE_WITHOUT_WHEELS_FAR, VIEW_PANEL_SIDE);
    in(5, PICTURE_RIGHT_CAR_FAR, VIEW_PANEL_SIDE);
    in(2, PICTURE_WRECK, VIEW_AT_LIFT);
    in(4, PICTURE_WITHOUT_WHEELS, VIEW_AT_LIFT);
    in(5, PICTURE_RIGHT_CAR, VIEW_AT_LIFT);
    // Taken in state 6 and used for 7 as well, since the car stands at the post in both. The gate
    // needs a picture for each, as it is shut in 6 and open in 7.
    in(6, PICTURE_POST_SIDE_WITH_CAR, VIEW_POST_SIDE);
    in(6, PICTURE_CAR_AT_POST, VIEW_AT_POST);
    in(6, PICTURE_GATE_BESIDE_CAR, VIEW_GATE);
    in(7, PICTURE_OPEN_GATE, VIEW_GATE);
    in(8, PICTURE_OPEN_GATE_ALONE, VIEW_GATE);

    struct Change {
        u8 view, picture;
    };
    // Builds a state's list, in which place view - 1 holds the picture to show. It starts with
    // each number standing for itself, then puts in the changes: {VIEW_PANEL_SIDE,
    // PICTURE_WRECK_FAR} sets views[1] to 10. A view must lie between 1 and 24; 0 would wrap
    // around to an index far outside the list.
    const auto map = [](std::initializer_list<Change> changes) {
        std::vector<u8> views;
        for (u8 view = 1; view <= 24; view++) {
            views.push_back(view);
        }
        for (const Change& change : changes) {
            views[change.view - 1u] = change.picture;
        }
        return views;
    };
    // One entry for each state, in order, so state 1 is the first. States 1 and 3 are empty
    // because their cage is empty and nothing stands at the post: the plain views hold. A new
    // state needs an entry at its own place, or the later ones shift.
    room.viewMaps = {
        {},
        map({{VIEW_PANEL_SIDE, PICTURE_WRECK_FAR}, {VIEW_AT_LIFT, PICTURE_WRECK}}),
        {},
        map({{VIEW_PANEL_SIDE, PICTURE_WITHOUT_WHEELS_FAR}, {VIEW_AT_LIFT, PICTURE_WITHOUT_WHEELS}}),
        map({{VIEW_PANEL_SIDE, PICTURE_RIGHT_CAR_FAR}, {VIEW_AT_LIFT, PICTURE_RIGHT_CAR}}),
        map({{VIEW_POST_SIDE, PICTURE_POST_SIDE_WITH_CAR},
             {VIEW_AT_POST, PICTURE_CAR_AT_POST},
             {VIEW_GATE, PICTURE_GATE_BESIDE_CAR}}),
        map({{VIEW_POST_SIDE, PICTURE_POST_SIDE_WITH_CAR},
             {VIEW_AT_POST, PICTURE_CAR_AT_POST},
             {VIEW_GATE, PICTURE_OPEN_GATE}}),
        map({{VIEW_GATE, PICTURE_OPEN_GATE_ALONE}})};
    // The hall's eastern half changes its view at HALF_WAY, the western one at GATE_FROM.
    constexpr float HALF_WAY = -1300, GATE_FROM = -2900;
    // Left and right are meant as seen when going from "from" to "to", with north ahead when z
    // grows. The first line runs north, so its left is the west, the post's side. Swapping the
    // ends swaps the views. The plain views are named here; the pictures for the states come from
    // room.viewMaps.
    room.boundaries = {
        {.from = {MIDDLE_WEST, WEST_SOUTH},
         .to = {MIDDLE_WEST, HALF_WAY},
         .left = VIEW_POST_SIDE,
         .right = VIEW_SOUTH},
        {.from = {MIDDLE_WEST, HALF_WAY},
         .to = {MIDDLE_WEST, NORTH},
         .left = VIEW_POST_SIDE,
         .right = VIEW_PANEL_SIDE},
        {.from = {MIDDLE_WEST, HALF_WAY},
         .to = {EAST, HALF_WAY},
         .left = VIEW_PANEL_SIDE,
         .right = VIEW_SOUTH},
        {.from = {WAY_WEST, SOUTH}, .to = {WAY_EAST, SOUTH}, .left = VIEW_SOUTH, .right = VIEW_WAY_IN},
        {.from = {GATE_FROM, WEST_SOUTH},
         .to = {GATE_FROM, NORTH},
         .left = VIEW_GATE,
         .right = VIEW_POST_SIDE},
    };
}

// --- What is said

std::vector<CaptionCommand> _otherTexts() {
    // The empty first entry takes number 0, so the texts count from 1.
    return {{},
            {.texts = {kesraSays("A telephone, between a lift and a ramp. They\nthought of everything.")}},
            {.texts = {kesraSays("Tires. They have lain here so long that they\nare flat on one side.")}},
            {.texts = {kesraSays("A bench with everything that a car needs.\nBut for a key.")}},
            {.texts = {kesraSays(
                 "A locker, and a driver's coat. There's a\nsandwich in it, older than the coat.")}},
            {.texts = {kesraSays("A way up, for cars and for whoever can hold\nhis breath.")}}};
}

void _addTexts(RoomPlan& room) {
    // Says one page of hers while a given picture is shown. It doesn't go through room.viewMaps,
    // so the caller picks the picture that fits the state in which the text is said.
    const auto seenIn = [&room](size_t caption, u8 picture, std::string_view text) {
        say(room, caption, {kesraSays(text, {.view = picture})});
    };
    seenIn(1, VIEW_AT_PANEL, "Four keys, and a chart without light. It\nhas no power yet.");
    seenIn(2, VIEW_AT_PANEL,
           "Sixteen bays, and no list. Somebody in the\nsleeping quarters must have had one.");
    // The note's words come from parking.h, where the pattern stands beside them, so that the
    // riddle and its answer are changed in one place.
    say(room, 3, parking_plan::NOTE);
    seenIn(4, VIEW_AT_POST, "A post to charge cars. Now it only needs a\ncar.");
    seenIn(5, PICTURE_CAR_AT_POST, "The charging post wants a staff card.");
    seenIn(6, PICTURE_CAR_AT_POST, "\"Full.\" That was quick.");
    seenIn(7, VIEW_AT_LIFT,
           "A lift for cars. The cage is empty, the shaft\nisn't. Something stands in there.");
    seenIn(8, PICTURE_WRECK, "Somebody has tried to drive home. And\nsomething didn't want him to.");
    seenIn(9, PICTURE_WITHOUT_WHEELS, "A nice one. But for its wheels.");
    say(room, 10,
        {kesraSays("The ramp to the first floor. The gate opens\nfor cars alone."),
         kesraSays("A mile of ramp, without a railing. I'd rather\ndrive.", {.key = 1})});
    say(room, 11,
        {kesraSays("It has parked itself like a lady. But it\nsleeps: it wants to be charged."),
         kesraSays("Up to the first floor?\n[11:Drive]    [12:Not yet]", {.key = 1}),
         kesraSays("By car I won't get out of here any more.", {.key = 2})});
    say(room, 12,
        {kesraSays("This one has wheels, and a key in it. Get in?\n[11:Yes]    [12:No]",
                   {.view = PICTURE_RIGHT_CAR})});
    say(room, 13, {kesraSays("I had better write down what I know.", {.actionId = THING_TELEPHONE})});
    // Texts 14 and 15 speak of an empty cage, so they use the plain view of the lift and not one
    // of its pictures with a car.
    seenIn(14, VIEW_AT_LIFT, "Empty. I have got what I wanted from it.");
    seenIn(15, VIEW_AT_LIFT, "Nothing. That bay was empty.");
    say(room, 16, "It has done its part.");
    say(room, 17, {kesraSays("There you are. Good morning.", {.cue = 1}), goesOn(40)});
    // The number in brackets before a choice is the key of the page that answers it: 11 leads to
    // the page about the four keys. Renumber both together.
    say(room, 22,
        {kesraSays("\"Rules of this car park.\" All of them?\n[11:The lift] [12:The post] [13:The gate] "
                   "[15:Enough]"),
         {.text = "\"Four keys choose one of sixteen bays. The\nguard on duty has the list.\"", .key = 11},
         {.text = "\"Staff charge free of charge. Have your card\nready.\"", .key = 12},
         {.text = "\"It opens for a car that is awake, and for\nnobody on foot.\"", .key = 13},
         kesraSays("I've read worse.", {.key = 15})});
    // The soldier who sells: his greeting, what has happened meanwhile, and his good-bye
    say(room, 24, told({{.text = "Army prices. I take what you have."}}));
    say(room, 25, told({{.text = "They sprayed both of you? The dog, too?"}, kesraSays("He liked it.")}));
    say(room, 26, told({{.text = "So you've had your shower."}, kesraSays("I'd have liked it warmer.")}));
    say(room, 27, told({{.text = "You still smell of it."}, kesraSays("Sell me something.")}));
    say(room, 28,
        told({{.text = "That man in the freezer has gone. He took my\ncoat."},
              kesraSays("Then he'll come back.")}));
    say(room, 29, told({{.text = "Come back alive. I have more."}}));
    say(room, 30, "That may be for me.");
    say(room, 31,
        {{.text = "Kesra! At last. They're opening all gates,\nfrom above.", .speaker = CAPTION_PELL},
         kesraSays("I'm looking for Yrel. Ostrane has her."),
         {.text = "Somebody has just called a pod, behind the\nsterilization room. Hurry.",
          .speaker = CAPTION_PELL}});
    // The calls share this view and the thing's number, which is also the action id of text 13 and
    // the number under which addThings puts the telephone into the room.
    constexpr CallPlace CALLS = {.view = VIEW_CALL, .saves = 9, .thing = THING_TELEPHONE};
    room.captionFiles = {{.captions = telephoneCalls(CallsOf::SHELTER, CALLS)},
                         {.captions = _otherTexts(), .lettersAt = {768, 0}}};
}

// --- Places

void _addPlaces(RoomPlan& room) {
    // Appends an action and returns a reference into room.actions. Set what is still missing at
    // once: the next action that is added may move the list and leave the reference dangling.
    const auto act = [&room](u8 action, PlanPoint at, float width, float depth, s32 facing) -> PlanAction& {
        return room.actions.emplace_back(PlanAction{.middle = at,
                                                    .width = width,
                                                    .depth = depth,
                                                    .control = DIRECTION_ACTION_ROOM,
                                                    .parameter0 = action,
                                                    .facing = facing});
    };
    act(1, SOLDIER, 1600, 1600, FACING_THE_MIDDLE);
    // The spot reaches from the wall 1300 into the hall, over the gate's whole width. It is there
    // while the gate is shut, in states 1 to 6.
    PlanAction& gate = act(10, {WEST + 650, 0}, 1300, 2 * RAMP_HALF, FACING_WEST);
    gate.parameter1 = 1;
    gate.states = GATE_SHUT;
    // It shares its rectangle with the look below, which holds in state 1 alone. CALLED has all
    // the other states, so one of the two answers in each state and they never compete. Keep the
    // two sets apart when a state is added.
    act(11, {IN_LIFT.x, NORTH - 450}, 2000, 900, FACING_NORTH).states = CALLED;
    // It ends at z = -55, just before the curb, because the bay itself can't be entered.
    act(12, {CAR.x, -480}, 1700, 850, FACING_NORTH).states = inStates(6, 7, 8);
    addLook(room, {IN_LIFT.x, NORTH - 450}, 2000, 900, 7, FACING_NORTH, TO_ROOM).states = FIRST;
    addLook(room, {EAST - 500, PANEL.z}, 1000, 1000, 1, FACING_EAST, TO_ROOM);
    addLook(room, {POST.x, POST.z - 600}, 1000, 850, 4, FACING_NORTH, TO_ROOM);
    addLook(room, {-250, SOUTH + 900}, 1100, 900, 2, FACING_THE_MIDDLE, TO_ROOM);
    addLook(room, {WEST + 700, WEST_SOUTH + 480}, 900, 850, 22, FACING_SOUTH, TO_ROOM);
    // The first place that she touches counts: a press says why, a card is used.
    act(KEY_ITEM_SPOT, {POST.x, POST.z - 600}, 1000, 850, FACING_ANYWHERE).states = ASLEEP;
}

RoomPlan _parking() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB1UndergroundParking};
    // The corners go clockwise, seen with north at the top, and the last joins the first. Ramp,
    // shaft and way in belong to the same outline; what keeps her out of the first two are the
    // blocks of Garage. The Wall numbers count these corners.
    room.outline = {
        {RAMP_END, -RAMP_HALF}, {RAMP_END, RAMP_HALF},   {WEST, RAMP_HALF},       {WEST, NORTH},
        {LIFT_WEST, NORTH},     {LIFT_WEST, LIFT_NORTH}, {LIFT_EAST, LIFT_NORTH}, {LIFT_EAST, NORTH},
        {EAST, NORTH},          {EAST, SOUTH},           {WAY_EAST, SOUTH},       {WAY_EAST, WAY_SOUTH},
        {WAY_WEST, WAY_SOUTH},  {WAY_WEST, SOUTH},       {MIDDLE_WEST, SOUTH},    {MIDDLE_WEST, WEST_SOUTH},
        {WEST, WEST_SOUTH},     {WEST, -RAMP_HALF}};
    room.height = CEILING;
    room.floor = ASPHALT;
    room.walls = CONCRETE;
    room.ceiling = CEILING_GREY;
    room.wainscot = 900;
    room.wainscotFinish = {.color = color(66, 86, 92), .gloss = 0.15f};
    room.steps = STEPS_ON_STONE;
    room.ambient = {0.12f, 0.125f, 0.13f};
    // "at" is measured along the wall from its first corner: 3100 - 2000 = 1100 from {WAY_EAST,
    // WAY_SOUTH}, which puts the door at x = 2000, in the middle of the 2200 wide way.
    room.doors = {{.wall = WALL_OF_TUNNEL,
                   .at = WAY_EAST - 2000,
                   .entry = 1,
                   .toArea = area::ShelterB1AccessTunnel,
                   .toEntry = 2,
                   .view = VIEW_WAY_IN,
                   .leaf = basement::STRIPED_DOOR,
                   .frame = DARK_STEEL}};
    // By car, from the first floor: she stands beside it.
    room.entries = {{.number = 2, .at = {-2200, -550}, .yaw = 1024, .view = VIEW_POST_SIDE}};
    // From here on the order matters in places: _addPlaces sets the order of the action spots, and
    // the wall numbers below count on the outline above.
    Garage(room).build();
    _addLights(room);
    _addViews(room);
    _addTexts(room);
    _addPlaces(room);
    putUpTelephone(room, {.at = TELEPHONE, .yaw = 3072}, 13);
    // 1100 along wall 15 from x = -900 is x = -2000, the same place as MIDDLE_WEST - 1100 in the
    // look below. Move both together.
    putUp(room, Furniture::COUNTER, PlaceAtWall{WALL_WEST_SOUTH, 1100});
    addLook(room, {MIDDLE_WEST - 1100, WEST_SOUTH + 1050}, 1500, 800, 3, 2048, TO_ROOM);
    // Wall 8 starts at z = 2800, so 2800 + 2450 along it is z = -2450, where the look below has
    // its middle.
    putUp(room, Furniture::LOCKERS, PlaceAtWall{WALL_EAST, NORTH + 2450});
    addLook(room, {EAST - 1000, -2450}, 800, 1100, 48, 1024, TO_ROOM);
    // The telephone's entry stands at the same point as the one put up above, so the thing and its
    // model stay together.
    addThings(room, {{.number = THING_TELEPHONE, .kind = KIND_TELEPHONE, .at = TELEPHONE},
                     {.number = THING_MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = {1350, -6300},
                      .text = "First aid for drivers.",
                      .reach = 500},
                     {.number = THING_ROUNDS,
                      .kind = INVENTORY_ITEM_GRENADE_ROUND,
                      .at = {3900, 2350},
                      .text = "Grenades, in a box for spare parts.",
                      .reach = 460}});
    // One entry for each of the sixteen patterns of four keys, with the state that the room gets.
    // Ten of them keep 3, an empty bay. The parentheses matter: with braces it would be a list of
    // two numbers, 16 and 3.
    std::vector<u8> bays(16, 3);
    // 8 + 2 + 1 = 11, so entry 11 gets state 5, the car with wheels. Pattern 6, which is 4 + 2,
    // brings the one without.
    bays[parking_plan::RIGHT_PATTERN] = 5;
    bays[6] = 4;
    // These four bring the wreck, state 2. They must not include 11 or 6, whose entries have been
    // set before and would be overwritten.
    for (const size_t wreck : {1, 4, 13, 14}) {
        bays[wreck] = 2;
    }
    room.tables["room/shelter_b1_underground_parking/_gShelterB1UndergroundParkingPanelRoomsByPattern"] =
        bays;
    return room;
}
const RoomContent _gParking(_parking);

// --- Saved games: with the note and a card; while it rings; with the soldier

std::vector<SavedGame> _makeGames() {
    const SavedFlags last = flagsAfter(flagsAfterTower(), {{GAME_FLAG_STORY_CHAPTER, CHAPTER_ISLAND},
                                                           {GAME_FLAG_STORY_DIALOGUE_INDEX, 8},
                                                           {GAME_FLAG_B6_NURSERY_PROGRESS, 2},
                                                           GAME_FLAG_UNDERGROUND_PARKING_PATTERN_KNOWN});
    // It starts from "last", so the known pattern stays set, and gives the chapter and the
    // dialogue index new values.
    const SavedFlags wayOut = flagsAfter(last, {{GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT},
                                                {GAME_FLAG_STORY_DIALOGUE_INDEX, 10},
                                                {GAME_FLAG_UNDERGROUND_PARKING_STATE, 2}});
    // Entry 1 is the door at the end of the way in, entry 2 the place beside the post, and the
    // first view follows from that. A further entry would start with the post's view unless it
    // gets a case here.
    const auto saved = [](const char* name, u8 state, u8 warp, u8 variant, SavedFlags flags) {
        return SavedGame{.card = "basement1",
                         .name = name,
                         .location = placeIn(STAGE_SHELTER, area::ShelterB1UndergroundParking,
                                             {.view = warp == 1 ? VIEW_WAY_IN : VIEW_POST_SIDE,
                                              .roomState = state,
                                              .warp = warp,
                                              .variant = variant}),
                         .weapon = INVENTORY_ITEM_M4A1_RIFLE,
                         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_COLLECTION_ID_HASKELS_CARD},
                         .flags = std::move(flags)};
    };
    // The room's state and the flag UNDERGROUND_PARKING_STATE are two different counts: here room
    // state 7 goes with flag 2, and 8 with 3. The ringing game starts at the post, as if she had
    // come by car, and the last one at the door.
    return {saved("the underground parking", 1, 1, 1, last), saved("the parking: it rings", 7, 2, 1, wayOut),
            saved("the parking: a soldier sells", 8, 1, 21,
                  flagsAfter(wayOut, {{GAME_FLAG_UNDERGROUND_PARKING_STATE, 3},
                                      GAME_FLAG_UNDERGROUND_PARKING_TELEPHONE_RANG,
                                      {GAME_FLAG_STERILIZATION_SOLDIER_SCENE, 1}}))};
}
const SavedGameContent _gGames(_makeGames);

/// The car is charged; its keys and the lift, which wakes up first; it is driven to the post, and up; the
/// gate; the telephone, which is taken up, rings, is answered and hangs up; its long ringing, and once more.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    const Sound ring = at(80, repeated(14, 55, chime(1400, 80)));
    // A copy, so that the single ring, number 12, stays without loop and pause.
    Sound ringing = ring;
    ringing.loops = true;
    ringing.layers.push_back({.of = {Timbre::TONE, 100, 100, 1500}, .level = 0}); // its pause
    // The numbers follow the order told above and have a gap at 10. Numbers 8 and 16 borrow from 7
    // and 12, so a change to those is heard in them too.
    return roomSounds(STAGE_SHELTER, area::ShelterB1UndergroundParking,
                      {{3, repeated(2, 130, chime(1400, 110)) + later(320, hum(110, 3))},
                       {4, click(1100)},
                       {5, growl(70, 800) + later(750, thud(55, 300))},
                       {6, clang(120, 420) + later(330, growl(60, 750))},
                       {7, whoosh(500, 1400, 1150)},
                       {8, like(7, 3)},
                       {9, growl(110, 1000) + later(950, clang(210, 260))},
                       {11, click(1300)},
                       {12, ring},
                       {13, click(840) + later(120, clack(700))},
                       {14, clack(650)},
                       {15, ringing},
                       {16, like(12)}});
});

} // namespace
