// The garbage incinerator: the gut of a burning machine, as long as a street. Walls of sooty brick, chutes
// high up in them, embers below the grates of the floor, and a pit from wall to wall.
#include "discmake/content/content.h"
#include "discmake/content/figures/kit/materials.h"
#include "discmake/content/pictures/effect_art.h"
#include "discmake/content/rooms/kit/room_rewards.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/drift_pictures.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "gameplay/effects/effect_cells.h"
#include "main/memory/place_in.h"
#include "main/models/angles.h"
#include "shared/creatures/waves/encounter_spots.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {

// Two corridors, which meet in the north-east
constexpr float WEST = 0, INNER_WEST = 11200, EAST = 16800;
// z falls towards the south. The first corridor fills z from -5300 to 300, the second runs on from
// there to -26000; each is 5600 wide.
constexpr float NORTH = 300, INNER_SOUTH = -5300, SOUTH = -26000;
constexpr float HEIGHT = 5600;
// Middle lines of the corridors: ACROSS is the z of the one from west to east, -2500, and ALONG
// the x of the one from north to south, 14000.
constexpr float ACROSS = (NORTH + INNER_SOUTH) / 2, ALONG = (INNER_WEST + EAST) / 2;

// The pit takes z from -21000 to -15000 over the full width of the second corridor. SUNK_LIFT is
// how deep the lift lies when the pit is drawn shallow.
constexpr float PIT_NORTH = -15000, PIT_SOUTH = -21000, PIT_DEPTH = 4500, SUNK_LIFT = 2000;
// The room's states are 1 to 7, and the fire burns from 4 on. Each state is in exactly one of the
// pit's three sets: deep, shallow or shut. A new state has to join one of them, and one of BURNS
// and IS_QUIET.
constexpr PlanStates BURNS = inStates(4, 5, 6, 7), IS_QUIET = inStates(1, 2, 3), PIT_IS_SHUT = inStates(7);
/// As long as the lift may still lie deep, and later, when it is only seen at the top or with the glutton.
constexpr PlanStates PIT_IS_DEEP = inStates(1, 2, 4, 5), PIT_IS_SHALLOW = inStates(3, 6);

/// Each has a switch: the lift's, and that of the pit's doors.
struct Niche {
    float south, north;
};
// z ranges of 1550 each in the east wall. The outline, the fittings and the boundaries of the
// views all rest on them, and the touch areas in `_incinerator` have to lie within them.
constexpr Niche LIFT_NICHE = {-14750, -13200}, EXIT_NICHE = {-22800, -21250};
// A niche goes 900 into the east wall. Its ceiling is at 2120, far below the room's 5600.
constexpr float NICHE_EAST = 17700, NICHE_HEIGHT = 2120;

/// Something that only the glutton passes.
constexpr float GATE_SOUTH = -5150, GATE_NORTH = -1350, GATE_HEIGHT = 3500;

constexpr Finish PLATES = {.pattern = Pattern::TILES,
                           .color = color(58, 52, 50),
                           .other = color(26, 22, 22),
                           .size = 1100,
                           .gloss = 0.12f};
constexpr Finish FIRE_BRICK = {
    .pattern = Pattern::BRICKS, .color = color(104, 72, 58), .other = color(40, 30, 28), .size = 520};
constexpr Finish SOOT = {.color = color(30, 27, 27)};
constexpr Finish IRON = {.color = color(64, 56, 54), .gloss = 0.15f};
constexpr Finish RUST = {.color = color(112, 62, 40), .gloss = 0.1f};
constexpr Finish GATE = {.pattern = Pattern::PANELS,
                         .color = color(112, 110, 112),
                         .other = color(206, 140, 60),
                         .size = 1050,
                         .gloss = 0.2f};
constexpr Finish ASH = {
    .pattern = Pattern::SAND, .color = color(92, 86, 82), .other = color(48, 42, 40), .size = 700};
constexpr Finish BLACK = {.color = color(6, 5, 5)};
constexpr Finish FIRE = {.pattern = Pattern::GLOW, .color = color(255, 126, 34)};
constexpr Finish EMBERS = {.pattern = Pattern::GLOW, .color = color(196, 58, 20)};
constexpr Finish HAZARD = {
    .pattern = Pattern::CHEQUER, .color = color(170, 130, 30), .other = color(24, 22, 22), .size = 420};
constexpr Finish PIT_DOORS = {.pattern = Pattern::CHEQUER,
                              .color = color(104, 100, 98),
                              .other = color(96, 66, 50),
                              .size = 1000,
                              .gloss = 0.15f};
constexpr Finish BUTTON = {.pattern = Pattern::GLOW, .color = color(60, 210, 120)};

// Puts what is built into the furnace into a plan: props, lights and the pit's shafts. Most parts
// come through small lambdas that turn local measures into the room's. Where a part belongs to
// certain states, these are set on `props.back()`, so that must come right after the box it is
// meant for.
class Furnace {
public:
    // Keeps a reference, so the plan has to outlive this object. `_incinerator` uses it as a
    // temporary for one statement.
    explicit Furnace(RoomPlan& room) : mRoom(room) {}

    // Runs once per plan, as each call pushes everything anew. The outline isn't read here:
    // positions come from the same constants.
    void build() {
        // The mouths are drawn where the game's own table of spots lets creatures out, so the
        // picture and the attacks agree without a second list.
        for (const EncounterSpot& spot : gShelterB3GarbageIncineratorEncounterSpots) {
            addChute(spot);
        }
        for (const float x : {1500.0f, 4500.0f, 7500.0f, 10500.0f}) {
            addGrate(x, ACROSS, true);
        }
        // Spacing is uneven to keep off the pit. A grate is 2000 long: the one at -13000 ends at
        // -14000, before the pit's edge at -15000, and the next starts at -22200, behind the other
        // edge.
        for (const float z : {-2500.0f, -6200.0f, -9600.0f, -13000.0f, -23200.0f}) {
            addGrate(ALONG, z, false);
        }
        addPipes();
        addChains();
        addPit();
        addNiche(LIFT_NICHE);
        addNiche(EXIT_NICHE);
        addGate();
        // What the fire has left
        addAsh(300, INNER_SOUTH + 300, 620);
        addAsh(EAST - 350, NORTH - 350, 760);
        addAsh(EAST - 300, SOUTH + 300, 700);
        // Over the doors
        addSignal({WEST + 60, -714}, FACING_EAST);
        addSignal({14037, SOUTH + 60}, FACING_NORTH);
    }

private:
    /// On a wall that faces the way of `yaw`. Cameras behind the wall don't see it.
    void addOnWall(PlanPoint at, s32 yaw, float aside, float width, float depth, float above, float height,
                   const Finish& finish) {
        // `aside` moves along the wall, not away from it: at yaw 0 it adds to x, after a quarter
        // turn it is taken from z. So a part keeps its place in a group whichever way the wall
        // faces.
        const float turn = yawRadians(yaw);
        // The box is centred on `at`. Given a point on the wall, half its depth is inside it: a
        // pipe 440 deep stands out by 220. None of these boxes blocks the way.
        PlanProp prop = block(at.x + aside * std::cos(turn), at.z - aside * std::sin(turn), width, depth,
                              height, finish, {.above = above, .yaw = yaw, .blocks = false});
        prop.solid.cutaway = SceneCutaway::FROM_BEHIND;
        // Pushed last and alone, which lets callers reach the new prop as `props.back()`.
        mRoom.props.push_back(prop);
    }

    /// A black mouth with a lip, out of which creatures leap, and soot below it.
    void addChute(const EncounterSpot& spot) {
        constexpr float WIDE = 1500, TALL = 1050, LIP = 520, FRAME = 120;
        // The game's y grows downwards, heights in a plan grow upwards: a spot at y = -2000 is
        // 2000 above the floor.
        const float above = static_cast<float>(-spot.y);
        const auto put = [&](float aside, float width, float depth, float from, float height,
                             const Finish& finish) {
            addOnWall({static_cast<float>(spot.x), static_cast<float>(spot.z)}, spot.yaw, aside, width, depth,
                      from, height, finish);
        };
        // The lip's top is level with the lower edge of the mouth, so it starts one FRAME lower.
        put(0, WIDE, LIP, above - FRAME, FRAME, IRON);
        put(0, WIDE, 60, above, TALL, BLACK);
        // Black while it is quiet, and fire in the same place once it burns. The two sets of
        // states share none, so the two boxes don't fight for one surface.
        mRoom.props.back().states = IS_QUIET;
        put(0, WIDE, 60, above, TALL, FIRE);
        mRoom.props.back().states = BURNS;
        put(0, WIDE + 2 * FRAME, 150, above + TALL, FRAME, RUST);
        // The soot ends at the underside of the lip: for a mouth at 2000 it goes from 500 up by
        // 1380, to 1880 = 2000 - FRAME. This needs spots higher than 620, or the height isn't
        // positive.
        put(0, 700, 24, 500, above - 620, SOOT);
        // The posts stand outside the opening: their middles are at 810 to each side and they are
        // 120 wide, so their inner edges are at 750, half of WIDE.
        for (const float side : {-1.0f, 1.0f}) {
            put(side * (WIDE + FRAME) / 2, FRAME, 150, above - FRAME, TALL + FRAME, RUST);
        }
    }

    /// Fire below bars, and its light from there.
    void addGrate(float x, float z, bool isAlongX) {
        constexpr float LONG = 2000, WIDE = 900, STEP = 200;
        // `at` and `length` go along the grate, `width` across it. `isAlongX` decides which of
        // them becomes x, so the same numbers serve both corridors.
        const auto put = [&](float at, float length, float width, float above, float height,
                             const Finish& finish) {
            addBox(mRoom, {isAlongX ? x + at : x, isAlongX ? z : z + at}, isAlongX ? length : width,
                   isAlongX ? width : length, above, height, finish);
        };
        // Layers without a shared surface: embers from 0 to 4, fire from 4 to 6, bars from 6 to
        // 20. Equal heights would make them flicker through each other.
        put(0, LONG, WIDE, 0, 4, EMBERS);
        put(0, LONG, WIDE / 3, 4, 2, FIRE);
        // Eleven bars, from -1000 to 1000. Whole steps are exact in a float, so the last one isn't
        // missed. Each bar reaches 60 past the embers on both sides.
        for (float at = -LONG / 2; at <= LONG / 2; at += STEP) {
            put(at, 90, WIDE + 120, 6, 14, IRON);
        }
        // Two lamps at each height, one for the quiet states and one for the burning ones. So a
        // grate adds four lights, of which two shine in any state: a deep one near the bars and a
        // paler one below the ceiling.
        for (const float above : {300.0f, 2500.0f}) {
            const bool isLow = above < 1000;
            addLamp({x, z}, above, isLow ? color(255, 118, 44) : color(255, 166, 104), isLow ? 0.9f : 0.75f,
                    5200, IS_QUIET);
            addLamp({x, z}, above, isLow ? color(255, 104, 30) : color(255, 140, 60), isLow ? 1.3f : 1.0f,
                    6000, BURNS);
        }
    }

    // `addLight` gives back the light it has added, and the states are set on that. 0 ties it to
    // no state. The inner range is a fifth of the outer: 5200 gives 1040.
    void addLamp(PlanPoint at, float above, u32 tint, float power, float outer, PlanStates states = 0) {
        addLight(mRoom, at, above, tint, power, outer / 5, outer).states = states;
    }

    // A globe sunk into the floor, so that just a mound shows.
    void addAsh(float x, float z, float radius) {
        mRoom.props.push_back(globe(x, z, radius, ASH, {.above = -0.45f * radius}));
        // What one bumps into is this unseen box. For a radius of 620 it is 930 wide, less than
        // the globe's 1240, so one can step onto the heap's thin edge.
        mRoom.props.push_back(block(x, z, 1.5f * radius, 1.5f * radius, 300, ASH, {.isSeen = false}));
    }

    // A glowing strip from 2330 to 2460 with its lamp a little below it. It has no states and thus
    // glows in all of them.
    void addSignal(PlanPoint at, s32 yaw) {
        addOnWall(at, yaw, 0, 130, 180, 2330, 130, EMBERS);
        addLamp(at, 2250, color(255, 70, 40), 0.7f, 2400);
    }

    /// From wall to wall. Its lift is a model; where one only sees it lie there, it is in the picture.
    void addPit() {
        constexpr float WIDE = EAST - INNER_WEST, LONG = PIT_NORTH - PIT_SOUTH,
                        MIDDLE = (PIT_NORTH + PIT_SOUTH) / 2, RIM = 220;
        // West and east get the same height, so the bottom is level. There is one shaft for the
        // deep states and one for the shallow ones; state 7 has none, and the floor stays closed
        // there.
        const auto dig = [this](float depth, const Finish& finish, PlanStates states) {
            mRoom.shafts.push_back({.from = {INNER_WEST, PIT_SOUTH},
                                    .to = {EAST, PIT_NORTH},
                                    .west = -depth,
                                    .east = -depth,
                                    .finish = finish,
                                    .surface = 0,
                                    .states = states});
        };
        dig(PIT_DEPTH, SOOT, PIT_IS_DEEP);
        dig(SUNK_LIFT, SOOT, PIT_IS_SHALLOW);
        // Sets the states on the box just added. 0 is for what is there in every state, such as
        // the rim.
        const auto put = [this](float x, float z, float width, float depth, float above, float height,
                                const Finish& finish, PlanStates states) {
            addBox(mRoom, {x, z}, width, depth, above, height, finish);
            mRoom.props.back().states = states;
        };
        // Fire at its bottom
        put(ALONG, MIDDLE, WIDE - 500, LONG - 500, -PIT_DEPTH, 40, EMBERS, PIT_IS_DEEP);
        // Lies on the embers, whose top is 40 above the bottom, and covers their middle.
        put(ALONG, MIDDLE, WIDE / 2, LONG / 2, -PIT_DEPTH + 40, 20, FIRE, PIT_IS_DEEP);
        addLamp({ALONG, MIDDLE}, -PIT_DEPTH + 1500, color(255, 110, 40), 1.4f, 6500, PIT_IS_DEEP);
        // The lift seen from above, 80 short of the pit's walls on each side. It is drawn just in
        // the states whose shaft ends at the same depth, 2000.
        put(ALONG, MIDDLE, WIDE - 160, LONG - 160, -SUNK_LIFT, 20, PLATES, PIT_IS_SHALLOW);
        addLamp({ALONG, MIDDLE}, 1200, color(255, 130, 60), 0.9f, 5200, PIT_IS_SHALLOW);
        // The strips lie outside the pit: the northern one from -15000 to -14780, the southern one
        // from -21220 to -21000.
        for (const float z : {PIT_NORTH + RIM / 2, PIT_SOUTH - RIM / 2}) {
            put(ALONG, z, WIDE, RIM, 0, 8, HAZARD, 0);
        }
        // Its doors, and the way over them
        put(ALONG, MIDDLE, WIDE, LONG, 0, 10, PIT_DOORS, PIT_IS_SHUT);
        // The seam where the two doors meet, laid on top of them: they end at 10, it goes from 10
        // to 16.
        put(ALONG, MIDDLE, 60, LONG, 10, 6, SOOT, PIT_IS_SHUT);
        addLamp({ALONG, MIDDLE}, 2200, color(255, 120, 50), 1.0f, 5200, PIT_IS_SHUT);
        // Railings at x = 13000 and 15000 leave a way 2000 wide over the doors.
        for (const float x : {ALONG - 1000, ALONG + 1000}) {
            put(x, MIDDLE, 60, LONG, 420, 60, HAZARD, PIT_IS_SHUT);
            // Seven posts to a railing, from -20700 to -15300, so 300 from either end of the pit.
            // They reach 420, the rail's underside.
            for (float z = PIT_SOUTH + 300; z < PIT_NORTH; z += 900) {
                put(x, z, 60, 60, 0, 420, IRON, PIT_IS_SHUT);
            }
        }
        // Its southern rim hides the feet of what stands on the sunk lift. It counts as far away as the rim
        // itself, so nobody on this side is covered.
        constexpr float REACH = 2600;
        // Both cameras stand south of the pit and look north over its rim. Each cover is centred
        // on the rim and reaches 2600 to either side, from -20 to 30 in height: enough for feet,
        // not for bodies.
        for (const u8 view : {u8{8}, u8{15}}) {
            for (const float x : {ALONG - WIDE / 4, ALONG + WIDE / 4}) {
                hide(x, PIT_SOUTH, WIDE / 2, 2 * REACH, -20, 50, view);
            }
        }
    }

    /// What is seen within covers figures in the view.
    void hide(float x, float z, float width, float depth, float above, float height, u8 view) {
        // Nobody sees it or bumps into it, so its finish is left at the default. It works in the
        // one view it is given; for more views, call this once for each.
        mRoom.props.push_back(block(x, z, width, depth, height, {},
                                    {.above = above, .blocks = false, .isSeen = false, .coverIn = view}));
    }

    void addNiche(const Niche& niche) {
        const float middle = (niche.south + niche.north) / 2, depth = NICHE_EAST - EAST;
        // The outline opens a niche up to the room's ceiling. This box fills it from 2120 to 5600
        // and so gives it a ceiling of its own.
        addBox(mRoom, {EAST + depth / 2, middle}, depth, niche.north - niche.south, NICHE_HEIGHT,
               HEIGHT - NICHE_HEIGHT, FIRE_BRICK);
        // Stands 10 out of the wall, from x = 16790 to 16850, so that the stripe shows over the
        // opening and isn't hidden in the bricks.
        addBox(mRoom, {EAST + 20, middle}, 60, niche.north - niche.south, NICHE_HEIGHT, 140, HAZARD);
        addBox(mRoom, {NICHE_EAST - 60, middle}, 120, 620, 820, 800, GATE);
        // The button overlaps the plate's face at 17580 by 10 and stands out by 30, so no gap
        // shows between them.
        addBox(mRoom, {NICHE_EAST - 130, middle}, 40, 170, 1180, 170, BUTTON);
        // The niches' green light marks the switches in the quiet states; once it burns, it is
        // out.
        addLamp({EAST + 300, middle}, 1800, color(120, 230, 190), 0.7f, 2600, IS_QUIET);
        // The lift's lamp
        addBox(mRoom, {EAST - 60, niche.north == LIFT_NICHE.north ? -13430.0f : -22500.0f}, 120, 260, 2130,
               60, IRON);
    }

    /// A tunnel behind doors, in the west wall.
    void addGate() {
        constexpr float WIDE = GATE_NORTH - GATE_SOUTH, FRAME = 180;
        const PlanPoint middle = {WEST, (GATE_NORTH + GATE_SOUTH) / 2};
        const auto put = [&](float aside, float width, float depth, float above, float height,
                             const Finish& finish) {
            addOnWall(middle, FACING_EAST, aside, width, depth, above, height, finish);
        };
        put(0, WIDE, 30, 0, GATE_HEIGHT, BLACK);
        // Rests on the opening's upper edge, from 3500 to 3680.
        put(0, WIDE, 160, GATE_HEIGHT, FRAME, HAZARD);
        for (const float side : {-1.0f, 1.0f}) {
            // Unlike a chute's, these posts stand within the opening: middles at 1810, outer edges
            // at 1900, half of WIDE.
            put(side * (WIDE - FRAME) / 2, FRAME, 160, 0, GATE_HEIGHT, RUST);
        }
        // The views of the scene at the gate. Three covers, above the opening and to both sides of
        // it, hide what is still in the tunnel, so the creature shows through the opening and not
        // through the wall.
        for (const u8 view : {u8{10}, u8{17}, u8{18}}) {
            hide(WEST + 100, middle.z, 700, WIDE, GATE_HEIGHT, HEIGHT - GATE_HEIGHT, view);
            hide(WEST + 100, (NORTH + GATE_NORTH) / 2, 700, NORTH - GATE_NORTH, 0, HEIGHT, view);
            // The strip south of the gate is just 150 wide, so this cover goes a little past the
            // corridor's wall. It also reaches farther into the room than the other two, to x =
            // 1050.
            hide(WEST + 400, (GATE_SOUTH + INNER_SOUTH) / 2 - 20, 1300, GATE_SOUTH - INNER_SOUTH + 20, 0,
                 HEIGHT, view);
        }
    }

    /// They once held what was to burn.
    void addChains() {
        constexpr float ASIDE = 1500, LOW = 3050;
        const auto hang = [this](float x, float z) {
            // Four of the second corridor's twelve chains would hang over the pit, at -16000,
            // -17500, -19000 and -20500. They are left out.
            if (z < PIT_NORTH && z > PIT_SOUTH) {
                return; // the lift's way
            }
            addBox(mRoom, {x, z}, 46, 46, LOW, HEIGHT - LOW, IRON);
            addBox(mRoom, {x, z}, 230, 60, LOW - 40, 60, RUST);
        };
        // Two rows, 1500 to each side of the middle and shifted by half a step, so that chains
        // alternate. The last one of the southern row is at x = 12500, where both corridors meet.
        for (float x = 2000; x < INNER_WEST; x += 3000) {
            hang(x, ACROSS + ASIDE);
            hang(x + 1500, ACROSS - ASIDE);
        }
        for (float z = -8500; z > SOUTH; z -= 3000) {
            hang(ALONG + ASIDE, z);
            hang(ALONG - ASIDE, z - 1500);
        }
    }

    void addPipes() {
        constexpr float STEP = 3000, RIB = 260, BEAM = HEIGHT - 400, IN_NICHE = -22000;
        // Two pipes above each other along the whole north and east walls. At 4300 and more they
        // pass high over the niches.
        for (const float above : {4300.0f, 4700.0f}) {
            addOnWall({(WEST + EAST) / 2, NORTH}, FACING_SOUTH, 0, EAST - WEST, 440, above, 220, RUST);
            addOnWall({EAST, (NORTH + SOUTH) / 2}, FACING_WEST, 0, NORTH - SOUTH, 440, above, 220, RUST);
        }
        // A rib goes from floor to ceiling and stands out of its wall by 120, half its depth.
        const auto addRib = [this](PlanPoint at, s32 yaw) {
            addOnWall(at, yaw, 0, RIB, 240, 0, HEIGHT, IRON);
        };
        // She keeps a little way from this wall.
        mRoom.props.push_back(block(INNER_WEST / 2, INNER_SOUTH + 95, INNER_WEST, 190, 190, RUST));
        for (float x = 500; x < EAST; x += STEP) {
            addRib({x, NORTH}, FACING_SOUTH);
            // The first corridor has a south wall as far as INNER_WEST. Of the ribs' places, 500
            // to 15500, the last two lie beyond it, where the other corridor opens, so they get no
            // southern rib and no beam.
            if (x < INNER_WEST) {
                addRib({x, INNER_SOUTH}, FACING_NORTH);
                addBox(mRoom, {x, ACROSS}, RIB, NORTH - INNER_SOUTH, BEAM, RIB, IRON);
            }
        }
        for (float z = -7000; z > SOUTH; z -= STEP) {
            addRib({INNER_WEST, z}, FACING_EAST);
            // The step to z = -22000 falls into the exit's niche, where the east wall is open. The
            // comparison holds because these floats are whole numbers; with another start or STEP,
            // IN_NICHE must be chosen anew. The rib at -13000 just misses the lift's niche: it
            // ends at -13130, the niche starts at -13200.
            if (z != IN_NICHE) {
                addRib({EAST, z}, FACING_WEST);
            }
            addBox(mRoom, {ALONG, z}, EAST - INNER_WEST, RIB, BEAM, RIB, IRON);
        }
    }

    // The plan that is being filled; it belongs to the caller.
    RoomPlan& mRoom;
};

// --- What one sees

/// Before it burns, cameras look back at what drives her. Then they look ahead, to where creatures leap from
/// the walls.
void _addViews(RoomPlan& room) {
    // `state` is the state of the room in the view's picture, and thus decides which fires, lamps
    // and form of the pit are in it. View 8, for one, is taken in 3, with the lift sunk, and its
    // burning counterpart 28 in 6.
    const auto add = [&room](u8 number, u8 state, Point from, Point at, s32 zoom) {
        room.views.push_back({.number = number, .from = from, .at = at, .zoom = zoom, .state = state});
    };
    // The same camera under another number and in another state. `as` has to be added before,
    // since the search's result is used as it is. The view is copied first, because pushing to the
    // list may move its elements.
    const auto again = [&room](u8 number, u8 state, u8 as) {
        PlanView view = *std::ranges::find(room.views, as, &PlanView::number);
        view.number = number;
        view.state = state;
        room.views.push_back(view);
    };
    add(2, 1, {8600, -2800, -2500}, {1500, -1100, -2600}, 260);
    add(3, 1, {13000, -2800, -2500}, {6000, -1100, -2500}, 270);
    add(4, 1, {16600, -2900, -2500}, {9000, -1100, -2500}, 250);
    add(5, 1, {20500, -3500, -3600}, {11500, -900, -2030}, 268);
    add(6, 1, {ALONG, -2800, -14000}, {ALONG, -1000, -7000}, 275);
    add(7, 1, {ALONG, -2800, -17800}, {ALONG, -1000, -10500}, 265);
    add(8, 3, {ALONG, -4200, -29500}, {ALONG, -900, -18600}, 450);
    add(9, 1, {ALONG, -2800, -18200}, {ALONG, -1100, -25500}, 260);
    add(14, 1, {12600, -4700, -20500}, {14900, -700, -14200}, 320);
    add(15, 3, {12200, -4000, -29600}, {14800, -800, -22600}, 260);
    again(16, 1, 6);
    // Scenes: the gate from afar and from below, the pit from above, and she beyond it
    add(17, 1, {9000, -2300, -2700}, {0, -1700, -2700}, 300);
    add(18, 1, {5200, -700, -4300}, {-1500, -2300, -2600}, 200);
    // Wider than its gate, it comes through a little to the north: from the south-east one sees it whole.
    add(10, 1, {4900, -2000, -4950}, {0, -1500, -2450}, 200);
    add(21, 1, {12800, -1500, -18800}, {14200, -900, -24500}, 240);
    add(33, 1, {ALONG, -5000, -15300}, {ALONG, 0, -18600}, 170);
    add(40, 1, {12300, -4900, -15600}, {ALONG, 1500, -18800}, 200);

    // Views 22 to 28 are the burning counterparts of 2 to 8: number plus 20, on which `_mapViews`
    // relies.
    add(22, 4, {-4100, -2600, ACROSS}, {4100, -1150, ACROSS}, 270);
    add(23, 4, {400, -2600, ACROSS}, {8600, -1150, ACROSS}, 270);
    add(24, 4, {4700, -2600, ACROSS}, {12900, -1150, ACROSS}, 270);
    add(25, 4, {ALONG, -3000, 5200}, {ALONG, -1000, -2600}, 330);
    add(26, 4, {ALONG, -2600, -1200}, {ALONG, -1150, -9400}, 270);
    add(27, 4, {ALONG, -2600, -5400}, {ALONG, -1150, -13600}, 270);
    add(28, 6, {ALONG, -3800, -8200}, {ALONG, -900, -17800}, 430);
    again(29, 4, 9);
    again(30, 4, 14);
    again(31, 6, 15);
    again(32, 4, 26);
    // For the shut pit, 35 to 39 repeat burning cameras in state 7. 38 uses the camera of 27, not
    // that of 30, which belongs to the open pit's edge.
    again(35, 7, 26);
    again(36, 7, 27);
    again(37, 7, 28);
    again(38, 7, 27);
    again(39, 7, 31);
}

/// By state: which picture each view shows.
void _mapViews(RoomPlan& room) {
    // The highest view number. Numbers start at 1, so view n is at index n - 1, and there is no
    // view 0.
    constexpr size_t VIEWS = 40;
    std::vector<u8> quiet(VIEWS);
    std::iota(quiet.begin(), quiet.end(), u8{1});
    // Takes the map by value: the one passed in stays as it was, so several states can start from
    // the same one.
    const auto change = [](std::vector<u8> map, const std::vector<std::pair<u8, u8>>& pictures) {
        for (const auto& [view, picture] : pictures) {
            map[view - 1u] = picture;
        }
        return map;
    };
    // Pictures change places in pairs: view 14 shows 30, and 30 shows 14. Each map thus still
    // holds every number from 1 to 40 once.
    std::vector<u8> burning = change(quiet, {{14, 30}, {30, 14}, {15, 31}, {31, 15}});
    // Does the same for 2 to 9 and 22 to 29.
    for (u8 view = 2; view <= 9; view++) {
        burning = change(burning, {{view, static_cast<u8>(view + 20)}, {static_cast<u8>(view + 20), view}});
    }
    // Entry i belongs to state i + 1: the fourth is the first of the burning ones, the seventh
    // that of the shut pit. There view 6 shows 35, and 35 takes over 26, which 6 showed before, so
    // that again no picture comes twice.
    room.viewMaps = {{},
                     change(quiet, {{6, 16}, {16, 6}}),
                     {},
                     burning,
                     change(burning, {{6, 32}, {32, 26}}),
                     burning,
                     change(burning, {{6, 35},
                                      {7, 36},
                                      {8, 37},
                                      {14, 38},
                                      {15, 39},
                                      {35, 26},
                                      {36, 27},
                                      {37, 28},
                                      {38, 30},
                                      {39, 31}})};
}

void _addBoundaries(RoomPlan& room) {
    // All states but 7. Once the pit is shut, other boundaries take over where one can walk
    // across.
    constexpr PlanStates PIT_IS_OPEN = inStates(1, 2, 3, 4, 5, 6);
    // Left and right are as seen on the way from `from` to `to`: going north, left is the west.
    const auto change = [&room](PlanPoint from, PlanPoint to, u8 left, u8 right, PlanStates states = 0) {
        room.boundaries.push_back({.from = from, .to = to, .left = left, .right = right, .states = states});
    };
    constexpr float CORNER = 12600;
    change({4500, INNER_SOUTH}, {4500, NORTH}, 2, 3);
    change({9000, INNER_SOUTH}, {9000, NORTH}, 3, 4);
    // While the pit is open, the corner is split in three: view 4 up to x = 12600, view 5 east of
    // it and 6 to the south. Hence two lines at INNER_SOUTH, one for each neighbour of 6.
    change({CORNER, INNER_SOUTH}, {CORNER, NORTH}, 4, 5, PIT_IS_OPEN);
    change({INNER_WEST, INNER_SOUTH}, {CORNER, INNER_SOUTH}, 4, 6, PIT_IS_OPEN);
    change({CORNER, INNER_SOUTH}, {EAST, INNER_SOUTH}, 5, 6, PIT_IS_OPEN);
    // With the pit shut, the line between 4 and 5 starts right at the inner corner and slants to
    // the north-east. View 4 then doesn't touch 6, and one line to the south is enough.
    change({INNER_WEST, INNER_SOUTH}, {13000, NORTH}, 4, 5, PIT_IS_SHUT);
    change({INNER_WEST, INNER_SOUTH}, {EAST, INNER_SOUTH}, 5, 6, PIT_IS_SHUT);
    change({INNER_WEST, -9500}, {EAST, -9500}, 6, 7);
    change({INNER_WEST, -13000}, {NICHE_EAST, -13000}, 7, 14, PIT_IS_OPEN);
    // View 14 covers the strip before the open pit, from -13000 to its edge. With the pit shut
    // that view is left out, and 7 goes straight over to 8.
    change({INNER_WEST, PIT_NORTH}, {EAST, PIT_NORTH}, 14, 8, PIT_IS_OPEN);
    change({INNER_WEST, PIT_NORTH}, {EAST, PIT_NORTH}, 7, 8, PIT_IS_SHUT);
    // Slanted so that the exit's niche is wholly in view 15: at the east wall the line is at
    // -21150, 100 north of the niche.
    change({INNER_WEST, -22400}, {EAST, -21150}, 8, 15);
    change({INNER_WEST, -23900}, {EAST, -23900}, 15, 9);
}

// --- What is said

void _sayTexts(RoomPlan& room) {
    // The numbers 20 and 21 are missing because the two things lying in the room take them; see
    // FIRST_THING. A third thing would run into LIFT_IS_UP.
    constexpr u8 FAR_DOOR = 3, DIED_ON_WAY = 4, LIFT_COMES = 5, ENTRANCE = 6, EXIT = 7, DIED_ON_LIFT = 8,
                 MINUTES = 16, SECONDS = 17, LEAVE = 18, LIFT_IS_UP = 22, PIT_SHUTS = 23;
    // Shared by the three scenes after which the fire starts.
    const std::string_view burns = "The whole furnace wakes up. To the far door,\nbefore I'm ash!";
    say(room, FAR_DOOR,
        {kesraSays("Shut. And if it weren't, that thing would only\nfollow me over the lift."),
         kesraSays("It must go down with the lift. But it steps on\nthat only when it's badly hurt.",
                   {.key = 1}),
         kesraSays("The switch on this side shuts the pit, once that\nthing is down there.", {.key = 2})});
    // Counts how often the door is tried, from 0 to 2, and then starts over. `maximum` has to
    // match the highest key above: the line without a key comes first, then 1, then 2.
    room.captions[FAR_DOOR].head = {
        .kind = CAP_COMMAND_COUNTED, .flags = CAP_COMMAND_STARTS_OVER, .maximum = 2};
    // What is said beside the game keeps clear of the panels on the screen's lower corners.
    say(room, LIFT_COMES, "The lift comes.");
    say(room, LIFT_IS_UP,
        {kesraSays("It must go down with the lift.\nIt comes when hurt."),
         kesraSays("It's dead. Now out!", {.key = 1})});
    say(room, PIT_SHUTS, "The pit shuts.");
    // The answer's number is in front of its word: 1 goes on, 0 stays.
    say(room, LEAVE, {{.text = "There is no way back from here. Go on?\n[1:Yes][0:No]"}});

    // The key is the number of minutes left, so the order of the lines doesn't matter. The seconds
    // work the same way, and their last line, without a key, is for none left.
    say(room, MINUTES,
        {{.text = "Five minutes left.", .key = 5},
         {.text = "Four minutes left.", .key = 4},
         {.text = "Three minutes left.", .key = 3},
         {.text = "Two minutes left.", .key = 2},
         {.text = "One minute left.", .key = 1}});
    say(room, SECONDS,
        {{.text = "Thirty seconds.", .key = 30},
         {.text = "Five.", .key = 5},
         {.text = "Four.", .key = 4},
         {.text = "Three.", .key = 3},
         {.text = "Two.", .key = 2},
         {.text = "One.", .key = 1},
         {.text = "Burning out."}});

    say(room, ENTRANCE,
        {goesOn(4, 17), goesOn(50), goesOn(30),             // she walks in, and the doors slide open
         goesOn(66), goesOn(45), goesOn(4, 18), goesOn(84), // it comes along the tunnel
         goesOn(4, 10), kesraSays("It breathes in. Run!", {.cue = 1, .minFrames = 75}), goesOn(10, 2),
         goesOn(10), goesOn(4), goesOn(1)});
    // The second number of `goesOn` is a view; without one the picture stays. This scene changes
    // between the pit from above, 33 and 40, and her beyond it, 21.
    say(room, EXIT,
        {goesOn(60, 33), goesOn(4), goesOn(100, 21), goesOn(50, 40), goesOn(60, 33), goesOn(50, 21),
         goesOn(40), goesOn(40, 33), goesOn(20), goesOn(4, 21), goesOn(80), goesOn(60, 4), goesOn(40, 21),
         kesraSays(burns), goesOn(1)});
    // The lift may still lie below, and who runs on ends at an open pit.
    say(room, DIED_ON_WAY,
        {goesOn(50, 4), goesOn(50, 6), goesOn(40), kesraSays(burns),
         kesraSays("The lamp by the pit calls the lift, if it's\nstill below."), goesOn(1)});
    say(room, DIED_ON_LIFT,
        {goesOn(60, 40), goesOn(60), goesOn(20), goesOn(60), goesOn(60, 4), goesOn(40), kesraSays(burns),
         goesOn(1)});
}

// --- The room

RoomPlan _incinerator() {
    // Fills the plan in an order that matters in places: the outline is put together corner by
    // corner, and captions are resized before things and texts are added.
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB3GarbageIncinerator};
    room.outline = {{WEST, INNER_SOUTH}, {WEST, NORTH}, {EAST, NORTH}};
    // The outline runs clockwise and so comes down the east wall from the north. The lift's niche
    // lies farther north and must be first; in the other order the walls would cross.
    for (const Niche& niche : {LIFT_NICHE, EXIT_NICHE}) {
        room.outline.insert(
            room.outline.end(),
            {{EAST, niche.north}, {NICHE_EAST, niche.north}, {NICHE_EAST, niche.south}, {EAST, niche.south}});
    }
    room.outline.insert(room.outline.end(), {{EAST, SOUTH}, {INNER_WEST, SOUTH}, {INNER_WEST, INNER_SOUTH}});
    room.height = HEIGHT;
    room.floor = PLATES;
    room.walls = FIRE_BRICK;
    room.ceiling = SOOT;
    room.ambient = {0.07f, 0.04f, 0.03f};
    room.steps = STEPS_ON_METAL;
    // Its lift, its pit's doors and its glutton have walls that nobody sees.
    room.patch = {.normals = 8, .vertices = 32, .faces = 8};
    room.doors = {{.entry = 2, .leaf = GATE, .frame = IRON},
                  {.entry = 3, .leaf = GATE, .frame = IRON, .isShutInBattle = true}};
    // The two walls that meet at the inner corner. What lies around it is hidden by them at full
    // height.
    room.occluders = {{.from = {WEST, INNER_SOUTH}, .to = {INNER_WEST, INNER_SOUTH}, .height = HEIGHT},
                      {.from = {INNER_WEST, INNER_SOUTH}, .to = {INNER_WEST, SOUTH}, .height = HEIGHT}};
    Furnace(room).build();
    _addViews(room);
    _mapViews(room);
    _addBoundaries(room);

    constexpr u16 TOUCHED = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON;
    // Each area fills its niche's 900 of depth and needs no button: stepping in is enough. It
    // spans 800 in z, for the lift from -14700 to -13900, inside the niche. Numbers are action +
    // 1, so 2 and 3.
    for (const auto& [z, action] : {std::pair{-14300.0f, u8{1}}, {-22300.0f, u8{2}}}) {
        room.actions.push_back({.middle = {17250, z},
                                .width = 900,
                                .depth = 800,
                                .control = TOUCHED,
                                .parameter0 = action,
                                .number = action + 1});
    }
    constexpr size_t FIRST_THING = 20; // its caption
    constexpr u8 MEDICINE = 50, ROUNDS = 51;
    // Leaves 0 to 19 to the texts, so that the things' captions start at 20. `_sayTexts` has to
    // run later: done first, its captions 22 and 23 would be cut off here.
    room.captions.resize(FIRST_THING);
    addThings(room, {{.number = MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_3,
                      .at = {INNER_WEST + 500, -12400},
                      .text = "Medicine. Somebody has tried to hold out here."},
                     {.number = ROUNDS,
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = {INNER_WEST + 500, -24900},
                      .text = "Rounds. They should be far from any fire."}});
    // What the medicine belongs to: a box from x = 11310 to 11730, which takes in the medicine's x
    // of 11700. The next line does the same for the rounds.
    room.props.push_back(block(INNER_WEST + 320, -12400, 420, 620, 460, GATE));
    room.props.push_back(block(INNER_WEST + 320, -24900, 420, 700, 380, RUST));
    _sayTexts(room);
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_556_RIFLE_ROUND},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_2},
                    richReward(2)};
    return room;
}
const RoomContent _gIncinerator(_incinerator);

// --- Its pages of effects: what flies and drips off a glutton, and its dust

void _paintSpray(TexelPage& first, TexelPage& second) {
    // Called back by `addDriftPictures` with the two pages: the spray goes onto the first, the
    // splash onto the second.
    paintCells(first, EffectStrip{704, 0, 0, 56, 56, 8, 4}, artSpray);
    paintCells(second, EffectStrip{768, 0, 224, 32, 32, 8, 8}, artSplash);
}
void _addPages(DiscBuilder& discs) {
    constexpr DiscPlace FILE = {.archive = 4, .folder = 4001, .file = 0};
    constexpr u16 SPRAY = 0x4393, CHIPS = 0x43D3;
    addDriftPictures(discs, FILE,
                     {.fresh = {8, 6, 3}, .old = {4, 3, 3}, .otherFresh = {7, 5, 4}, .otherOld = {3, 2, 2}},
                     _paintSpray);
    // Both sets of colours go into the same file as the pages, after them.
    discs.addChunk(FILE, clutChunk(SPRAY, tintedShades({8, 5, 3})));
    discs.addChunk(FILE, clutChunk(CHIPS, tintedShades({7, 6, 5})));
    // Its gluttons and its mad chasers look for their colours two rows below those of others.
    for (const s32 file : {342400, 444000}) {
        discs.addChunk({.archive = 0, .file = file}, figurePalette());
    }
    // Scenes load these, of which ours need nothing.
    for (const s32 file : {342000, 342200}) {
        discs.needCommonFile(file);
    }
}
const DiscContent _gPages(_addPages);

// Nine of the sixteen sounds are made from 1, 3, 4 and 9 by `like`, so a change to one of these
// four is also heard in those taken from it.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // The gluttons' bank is large: what a machine does is told by few sounds.
    return roomSounds(STAGE_SHELTER, area::ShelterB3GarbageIncinerator,
                      {{1, steelDoorOpens()},
                       {2, like(1, -2)},
                       {3, at(70, hum(70, 3))},
                       {4, thud(50, 400) + clang(150, 400)},
                       {5, repeated(3, 420, beeps(620, 1, 240))},
                       {6, like(1, -5)},
                       {7, like(3, 4)},
                       {8, flames(700) + thud(60, 300)},
                       {9, growl(60, 500)},
                       {10, like(4, -3)},
                       {11, like(3, -3)},
                       {12, like(4, -6, 110)},
                       {13, clack(500) + later(90, click(900))},
                       {14, like(3, -5)},
                       {15, like(4, -2)},
                       {16, like(9, 2)}});
});

std::vector<SavedGame> _makeGames() {
    // All three games start at view 2 and warp 3 with the same rifle; they differ in variant and
    // state.
    const auto make = [](const char* card, const char* name, u8 variant, u8 state) {
        return savedFight(card, name,
                          placeIn(STAGE_SHELTER, area::ShelterB3GarbageIncinerator,
                                  {.view = 2, .roomState = state, .warp = 3, .variant = variant}),
                          INVENTORY_ITEM_M4A1_RIFLE);
    };
    // The waves start in state 4, in which the furnace burns already, so view 2 shows picture 22.
    // Both games with the glutton start in 1, while it is quiet.
    return {make("creatures", "the incinerator's waves", 2, 4), make("gluttons", "the incinerator", 1, 1),
            make("gluttons", "the incinerator's glutton", 10, 1)};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
