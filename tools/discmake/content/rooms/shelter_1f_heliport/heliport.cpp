// The heliport before the shelter's gate, on a clear morning: a painted H in the sand, the army's tent and
// its truck, and a helicopter that has just come down.
#include "discmake/content/rooms/shelter_1f_heliport/heliport.h"
#include "discmake/content/rooms/kit/ground/barriers.h"
#include "discmake/content/rooms/kit/looks/first_floor.h"
#include "discmake/content/rooms/kit/looks/sunlight.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/room.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

using namespace first_floor;
using namespace heliport;

// On the plan x grows from the tent toward the gate, and z from SOUTH to NORTH. Heights of boxes
// count upward from the tarmac at 0, but the middle number of a view's points is negative for what
// is above the ground. Outline, doors, boundaries and most edges follow these constants; many
// views, actions and props carry plain numbers and have to be moved by hand.
constexpr float WEST = -300, EAST = 10720, SOUTH = 2100, NORTH = 7900;  // the pad, up to the shelter's gate
constexpr float PAD_EAST = 6000, GATE_SOUTH = 1800, GATE_NORTH = 5800;  // the way to the gate
constexpr float YARD_WEST = 5600, YARD_EAST = 8300, YARD_SOUTH = -2000; // where the truck stands
// The middles of the two doorways. The tent's canvas is cut and the gate's posts are set around
// them, and the doors' places on their walls are worked out from them.
constexpr float TENT_DOOR_Z = 4340, GATE_Z = 3450;
// The middle of the H as well: ring, bars, VIEW_DOG_SITS and the action spots around him all move
// with this point.
constexpr PlanPoint DOG = {4224, 5209};
// A wall has the number of the outline corner where it starts, counted from 0. Wall 0 runs from
// {WEST, SOUTH} to {WEST, NORTH}, and wall 4 from {EAST, GATE_NORTH} to {EAST, GATE_SOUTH}. A
// corner put in ahead of the fifth one shifts the gate's number.
enum Wall : u32 { WALL_OF_TENT, WALL_OF_GATE = 4 };

constexpr Finish SAND = {
    .pattern = Pattern::SAND, .color = color(214, 180, 128), .other = color(160, 124, 86)};
constexpr Finish ROCK = {
    .pattern = Pattern::ROCK, .color = color(198, 142, 98), .other = color(120, 76, 56), .size = 900};
constexpr Finish TARMAC = {
    .pattern = Pattern::TILES, .color = color(120, 114, 104), .other = color(92, 88, 82), .size = 2200};
constexpr Finish ARMY_GREEN = {.color = color(96, 104, 70), .gloss = 0.12f};
constexpr Finish PANE = {.color = color(56, 76, 84), .gloss = 0.6f};

// Fills the plan with the shapes that the pictures show. It holds a bare reference, so it must not
// outlive the plan; _heliport uses it as a temporary. SOLID is kept for the gate's posts, the
// table and the crates; the other shapes lie outside the outline, are flat, hang high or rest on
// something solid.
class Land {
public:
    explicit Land(RoomPlan& room) : mRoom(room) {}

    void build() {
        addGround();
        addHill();
        addEdges();
        addTent();
        addTruck();
        addHelicopter();
        addOrsksCorner();
    }

private:
    void addGround() {
        constexpr float THICK = 300;
        // The sand's top comes to -300 - 4 + 300 = -4, just below the tarmac's at 0. At the same
        // height the two surfaces would fight for the same pixels.
        addBox(mRoom, {-16000, -18000}, {26000, 26000}, -THICK - 4, THICK, SAND);
        // This box is larger than the ground she can walk on: it also fills the corner north of
        // the way to the gate, where the helicopter stands.
        addBox(mRoom, {WEST, GATE_SOUTH}, {EAST, NORTH}, -THICK, THICK, TARMAC);
        addBox(mRoom, {YARD_WEST, YARD_SOUTH - 2200}, {YARD_EAST, GATE_SOUTH}, -THICK, THICK, TARMAC);
        // The H in its ring
        mRoom.props.push_back(pillar(DOG.x, DOG.z, 1750, 3, WHITE_PAINT, {.blocks = false}));
        // A smaller disc laid over the white one leaves a ring of 1750 - 1600 = 150. The heights
        // 3, 5 and 8 of white disc, tarmac disc and yellow bars keep each layer above the one
        // before.
        mRoom.props.push_back(pillar(DOG.x, DOG.z, 1600, 5, TARMAC, {.blocks = false}));
        for (const float side : {-1.0f, 1.0f}) {
            addBox(mRoom, {DOG.x + side * 560 - 150, DOG.z - 900}, {DOG.x + side * 560 + 150, DOG.z + 900}, 0,
                   8, YELLOW_PAINT);
        }
        // The uprights cover 410 to 710 from the middle, so a crossbar that reaches 500 runs 90
        // into each of them and leaves no gap.
        addBox(mRoom, {DOG.x - 500, DOG.z - 150}, {DOG.x + 500, DOG.z + 150}, 0, 8, YELLOW_PAINT);
        addTracks(mRoom, PAD_EAST + 300, EAST, GATE_Z);
    }

    /// The shelter lies under it; its gate is a wall of concrete in the rock.
    void addHill() {
        addBox(mRoom, {EAST, GATE_SOUTH - 600}, {EAST + 900, GATE_NORTH + 900}, -50, 4300, CONCRETE);
        // The posts are centred at 1400 and 5500, with inner faces at 1570 and 5330. The door,
        // 3200 wide around GATE_Z, takes 1850 to 5050, which leaves 280 free on either side.
        for (const float z : {GATE_Z - 2050, GATE_Z + 2050}) {
            addBox(mRoom, {EAST - 240, z - 170}, {EAST, z + 170}, 0, 4000, WARNING, SOLID);
        }
        // It starts at 3350, above the 3200 of the door's height.
        addBox(mRoom, {EAST - 60, GATE_Z - 900}, {EAST, GATE_Z + 900}, 3350, 420, DARK_STEEL);
        constexpr struct {
            float x, z, wide, deep, high;
            s32 yaw;
        } ROCKS[] = {{12900, -1500, 3600, 3900, 3300, 120}, {13800, 2300, 4200, 4600, 6100, 3900},
                     {13400, 7700, 4000, 4300, 4700, 240},  {11900, 8900, 2600, 2300, 2500, 3700},
                     {12300, -4700, 2900, 3000, 2000, 330}, {17000, 4000, 6000, 9000, 7600, 100},
                     {15000, 12500, 6000, 5000, 3800, 500}, {11400, 200, 1500, 1900, 2300, 3600}};
        for (const auto& rock : ROCKS) {
            // Each rock is sunk by 60, so that no edge hovers over the sand. A full turn of yaw is
            // 4096, which makes 3900 a small turn of 196 the other way.
            mRoom.props.push_back(block(rock.x, rock.z, rock.wide, rock.deep, rock.high, ROCK,
                                        {.above = -60, .yaw = rock.yaw, .blocks = false}));
        }
    }

    /// Sandbags and concrete, where she can't go on.
    void addEdges() {
        const auto alongX = [this](float from, float to, float z) {
            // Blocks of 1160 start every 1250, which leaves gaps of 90, and the last one is cut
            // off at the end. From -300 to 5300 they start at -300, 950, 2200, 3450 and 4700, the
            // last only 600 long. The 100 in the condition keeps out a final stump shorter than
            // that.
            for (float x = from; x < to - 100; x += 1250) {
                addBox(mRoom, {x, z - 150}, {std::min(x + 1160, to), z + 150}, 0, 780, CONCRETE);
                // The stripe is 5 deeper than the concrete on both sides, so it shows in front of
                // it instead of sharing its face.
                addBox(mRoom, {x, z - 155}, {std::min(x + 1160, to), z + 155}, 560, 120, WARNING);
            }
        };
        const auto alongZ = [this](float from, float to, float x) {
            for (float z = from; z < to - 100; z += 1250) {
                addBox(mRoom, {x - 150, z}, {x + 150, std::min(z + 1160, to)}, 0, 420, CANVAS);
                // The upper row is set in by 60 at its start. Since the loop runs only with more
                // than 100 left, even a piece that is cut short keeps more than 40 here; a smaller
                // margin in the condition could turn this box inside out.
                addBox(mRoom, {x - 120, z + 60}, {x + 120, std::min(z + 1100, to)}, 420, 260, CANVAS);
            }
        };
        // In all these rows the 170 puts the middle line outside the outline. With a half depth of
        // 150, or 155 at the stripe, the near face stays 15 to 20 beyond the line where she stops.
        alongX(WEST, YARD_WEST - 300, SOUTH - 170);
        alongX(WEST, PAD_EAST, NORTH + 170);
        alongX(PAD_EAST + 300, EAST - 400, GATE_NORTH + 170);
        alongX(YARD_EAST + 300, EAST - 400, GATE_SOUTH - 170);
        alongZ(GATE_NORTH + 300, NORTH, PAD_EAST + 170);
        alongZ(YARD_SOUTH, GATE_SOUTH - 300, YARD_EAST + 170);
        alongZ(YARD_SOUTH, SOUTH - 300, YARD_WEST - 170);
    }

    void addTent() {
        constexpr float FRONT_SOUTH = 2700, FRONT_NORTH = 6300, HALF_DOOR = 620;
        addBox(mRoom, {WEST - 5200, FRONT_SOUTH}, {WEST - 60, FRONT_NORTH}, 0, 2500, CANVAS);
        constexpr s32 THIN = 26; // so many that one sees a slope
        for (s32 step = 0; step != THIN; step++) {
            constexpr float HALF = (FRONT_NORTH - FRONT_SOUTH) / 2, RISE = 1050.0f / THIN;
            // Each slab is set in by a further 1800 / 26, about 69, on both sides and lies about
            // 40 higher. The first has the tent's full width of 3600, the last about 138, and the
            // ridge ends at 2500 + 1050 = 3550.
            const float in = HALF * static_cast<float>(step) / THIN;
            addBox(mRoom, {WEST - 5200, FRONT_SOUTH + in}, {WEST - 60, FRONT_NORTH - in},
                   2500 + RISE * static_cast<float>(step), RISE, CANVAS);
        }
        // The body behind is one closed block that ends 60 short of WEST. Two panels and a lintel
        // fill those 60 and leave the doorway open from 3720 to 4960 and up to 2150, where the
        // room's door stands.
        addBox(mRoom, {WEST - 60, FRONT_SOUTH}, {WEST, TENT_DOOR_Z - HALF_DOOR}, 0, 2500, CANVAS);
        addBox(mRoom, {WEST - 60, TENT_DOOR_Z + HALF_DOOR}, {WEST, FRONT_NORTH}, 0, 2500, CANVAS);
        addBox(mRoom, {WEST - 60, TENT_DOOR_Z - HALF_DOOR}, {WEST, TENT_DOOR_Z + HALF_DOOR}, 2150, 350,
               CANVAS);
        addBox(mRoom, {WEST - 10, 5250}, {WEST + 30, 5850}, 1300, 600, WHITE_PAINT);
        // The bars come 6 further out than the white board. Both are 500 by 100 and cross at z
        // 5550 and height 1600, the middle of the board.
        addBox(mRoom, {WEST + 20, 5500}, {WEST + 36, 5600}, 1350, 500, RED_PAINT);
        addBox(mRoom, {WEST + 20, 5300}, {WEST + 36, 5800}, 1550, 100, RED_PAINT);
        for (const float z : {FRONT_SOUTH - 350, FRONT_NORTH + 350}) {
            mRoom.props.push_back(pillar(WEST - 250, z, 45, 3000, STEEL, {.blocks = false}));
        }
        // The soldier's table with the map
        addBox(mRoom, {1400, SOUTH}, {2300, 2550}, 0, 760, CRATE, SOLID);
        addBox(mRoom, {1480, SOUTH + 40}, {2220, 2500}, 760, 12, WHITE_PAINT);
    }

    /// Its back is open, and full of what the soldier sells.
    void addTruck() {
        // BACK lies 60 beyond the yard's southern edge, so the whole truck stands outside the
        // outline and needs nothing SOLID.
        constexpr float X = 6950, BACK = YARD_SOUTH - 60, HALF = 1050, LONG = 3900;
        addBox(mRoom, {X - HALF, BACK - LONG}, {X + HALF, BACK}, 700, 180, ARMY_GREEN);
        // The canvas stops 500 before the back edge. That leaves the end of the bed uncovered, and
        // the crates below stand there, from 480 to 60 before the edge.
        addBox(mRoom, {X - HALF, BACK - LONG}, {X + HALF, BACK - 500}, 880, 1650, CANVAS);
        addBox(mRoom, {X - HALF, BACK - LONG - 1500}, {X + HALF, BACK - LONG - 60}, 600, 1500, ARMY_GREEN);
        for (const float z : {BACK - 700, BACK - 1700, BACK - LONG - 800}) {
            for (const float side : {-1.0f, 1.0f}) {
                mRoom.props.push_back(
                    globe(X + side * (HALF - 120), z, 470, RUBBER, {.above = 430, .blocks = false}));
            }
        }
        for (const float x : {-800.0f, -250.0f, 330.0f}) {
            // The distance from the middle also varies the height: 580, 442.5 and 462.5 for the
            // three.
            addBox(mRoom, {X + x, BACK - 480}, {X + x + 440, BACK - 60}, 880, 380 + std::abs(x) / 4, CRATE);
        }
        addBox(mRoom, {YARD_WEST, YARD_SOUTH}, {YARD_WEST + 900, YARD_SOUTH + 700}, 0, 640, CRATE, SOLID);
        addBox(mRoom, {YARD_WEST + 100, YARD_SOUTH}, {YARD_WEST + 700, YARD_SOUTH + 560}, 640, 460, OLIVE);
    }

    /// Behind the barrier, its rotor still
    void addHelicopter() {
        // Everything below is an offset from this point. It is north of the way to the gate and
        // east of the pad, out of her reach, so nothing here has to block.
        constexpr float X = 8300, Z = 7900;
        const auto ball = [this](float x, float z, float above, float radius, const Finish& finish) {
            mRoom.props.push_back(globe(X + x, Z + z, radius, finish, {.above = above, .blocks = false}));
        };
        addBox(mRoom, {X - 1500, Z - 620}, {X + 900, Z + 620}, 520, 1150, ARMY_GREEN);
        addBox(mRoom, {X - 1300, Z - 480}, {X + 700, Z + 480}, 1670, 330, ARMY_GREEN);
        ball(-1500, 0, 1050, 600, PANE);
        addBox(mRoom, {X + 900, Z - 190}, {X + 4000, Z + 190}, 1250, 380, ARMY_GREEN);
        addBox(mRoom, {X + 3700, Z - 60}, {X + 4050, Z + 60}, 1250, 1350, ARMY_GREEN);
        addBox(mRoom, {X + 3850, Z - 900}, {X + 3910, Z + 900}, 2350, 60, DARK_STEEL);
        // The panel straddles the hull's southern side, which is the one that faces the pad, and
        // stands out from it by 10.
        addBox(mRoom, {X - 700, Z - 630}, {X + 300, Z - 610}, 700, 850, DARK_STEEL); // its door is open
        mRoom.props.push_back(pillar(X - 200, Z, 110, 420, STEEL, {.above = 2000, .blocks = false}));
        // The yaws are 1024 apart, a quarter of a turn, so two long blocks through the mast make
        // four blades. They lie at 2390 to 2416, just under the mast's top at 2420.
        for (const s32 yaw : {350, 1374}) {
            mRoom.props.push_back(
                block(X - 200, Z, 8200, 190, 26, DARK_STEEL, {.above = 2390, .yaw = yaw, .blocks = false}));
        }
        for (const float z : {-800.0f, 800.0f}) {
            addBox(mRoom, {X - 1500, Z + z - 50}, {X + 700, Z + z + 50}, 60, 70, STEEL);
            for (const float x : {-1000.0f, 300.0f}) {
                addBox(mRoom, {X + x - 30, Z + z - 30}, {X + x + 30, Z + z + 30}, 100, 500, STEEL);
            }
        }
    }

    /// Boxes to sit on, and a field radio on one of them
    void addOrsksCorner() {
        addBox(mRoom, {WEST, 7150}, {250, NORTH}, 0, 560, CRATE, SOLID);
        addBox(mRoom, {1600, NORTH - 500}, {2400, NORTH}, 0, 620, CRATE, SOLID);
        // The radio stands on the crate's top at 620. Its dial is on the side toward the lower z,
        // from which the look at CAPTION_RADIO faces it.
        addBox(mRoom, {1760, NORTH - 400}, {2230, NORTH - 160}, 620, 300, OLIVE);
        addBox(mRoom, {1800, NORTH - 410}, {1960, NORTH - 400}, 700, 120, AMBER_TUBE);
        mRoom.props.push_back(
            pillar(2190, NORTH - 200, 9, 1500, DARK_STEEL, {.above = 900, .blocks = false}));
    }

    // Member functions may use this although it is declared after them, because their bodies are
    // compiled once the class is complete.
    static constexpr Finish RED_PAINT = {.color = color(190, 50, 44)};
    RoomPlan& mRoom;
};

// Adds the cameras, then the lines on the ground at which one gives way to the next. The lines
// deal only with the five views of ordinary walking: tent, Orsk, pad, gate and truck.
void _addViews(RoomPlan& room) {
    const auto add = [&room](View number, Point from, Point at, s32 zoom) {
        room.views.push_back({.number = number, .from = from, .at = at, .zoom = zoom});
    };
    add(VIEW_ALL, {10300, -3300, 1700}, {2500, -400, 5600}, 200);
    add(VIEW_TRUCK, {7050, -2700, 3900}, {6950, -500, -900}, 205);
    add(VIEW_TENT, {5000, -2500, 3500}, {300, -700, 3700}, 205);
    add(VIEW_ORSK, {5000, -2500, 6000}, {300, -700, 6600}, 205);
    add(VIEW_PAD, {-253, -1850, 2416}, {6218, -1291, 5814}, 244);
    add(VIEW_OF_FRIEND, {480, -1500, 4900}, {860, -1180, 6730}, 270);
    add(VIEW_OF_HER, {650, -1560, 7350}, {1150, -1180, 5700}, 270);
    add(VIEW_OF_BOTH, {3350, -1500, 6500}, {920, -880, 6360}, 260);
    add(VIEW_DOG_COMES, {3300, -1350, 3300}, {1050, -600, 4750}, 250);
    add(VIEW_DOG_SITS, {2300, -1200, 3900}, {DOG.x, -350, DOG.z}, 250);
    add(VIEW_GATE, {3537, -1888, 3739}, {12779, -1846, 3784}, 245);
    add(VIEW_SKY, {1500, -700, 3000}, {8000, -2900, 7600}, 200);
    constexpr float WEST_PART = 2900, MIDDLE = 5000, EAST_PART = 6700;
    // Left and right are meant for somebody who walks from .from to .to, with x to the right and z
    // up on the plan. Along +x the left side is the greater z, so the first line has Orsk's corner
    // on its left and the tent on its right. Swapping the two ends of a line swaps its views.
    room.boundaries = {
        {.from = {WEST, MIDDLE}, .to = {WEST_PART, MIDDLE}, .left = VIEW_ORSK, .right = VIEW_TENT},
        {.from = {WEST_PART, SOUTH}, .to = {WEST_PART, MIDDLE}, .left = VIEW_TENT, .right = VIEW_PAD},
        {.from = {WEST_PART, MIDDLE}, .to = {WEST_PART, NORTH}, .left = VIEW_ORSK, .right = VIEW_PAD},
        {.from = {EAST_PART, GATE_SOUTH},
         .to = {EAST_PART, GATE_NORTH},
         .left = VIEW_PAD,
         .right = VIEW_GATE},
        {.from = {YARD_WEST, GATE_SOUTH},
         .to = {EAST_PART, GATE_SOUTH},
         .left = VIEW_PAD,
         .right = VIEW_TRUCK},
        {.from = {EAST_PART, GATE_SOUTH},
         .to = {YARD_EAST, GATE_SOUTH},
         .left = VIEW_GATE,
         .right = VIEW_TRUCK},
    };
}

void _addActions(RoomPlan& room) {
    // These numbers go into parameter0 unchanged, so they are an agreement with whatever handles
    // DIRECTION_ACTION_ROOM. A new action belongs at the end, or the later ones change their
    // meaning.
    enum Action : u8 { TALK = 1, SOLDIER_AT_TENT, SOLDIER_AT_GATE, SHOP, DOG_REMINDS };
    constexpr u8 GIVES = 255; // where he takes the bear
    const auto add = [&room](PlanPoint middle, float width, float depth, u8 action, s32 facing) {
        room.actions.push_back({.middle = middle,
                                .width = width,
                                .depth = depth,
                                .control = DIRECTION_ACTION_ROOM,
                                .parameter0 = action,
                                .facing = facing});
    };
    add({860, 6050}, 1100, 760, TALK, 0);
    add({700, 3200}, 900, 700, SOLDIER_AT_TENT, FACING_THE_MIDDLE);
    add({9900, 5000}, 900, 1000, SOLDIER_AT_GATE, 1024);
    add({6960, -800}, 1300, 700, SHOP, 2048);
    constexpr float AWAY = 800, REACH = 640;
    // Four spots, one on each side of the dog. With their middle 800 away and 640 across they
    // begin 480 from him, clear of the barrier at 330.
    for (const PlanPoint side : {PlanPoint{-AWAY, 0}, {AWAY, 0}, {0, -AWAY}, {0, AWAY}}) {
        const PlanPoint at = {DOG.x + side.x, DOG.z + side.z};
        // She has to look toward him: 0 is toward greater z, 1024 toward greater x, 2048 and 3072
        // the opposite ways. At the western spot side.x is -800 and side.z is 0, which gives 1024.
        add(at, REACH, REACH, DOG_REMINDS, side.z < 0 ? 0 : side.z > 0 ? 2048 : side.x < 0 ? 1024 : 3072);
        // The same spot a second time, for giving, where it doesn't matter which way she looks.
        add(at, REACH, REACH, GIVES, FACING_ANYWHERE);
    }
    // Radio and map are marked TO_ROOM, unlike the four plain looks after them. The map has a
    // second text, CAPTION_MAP_GUARDED, which no look here names.
    addLook(room, {2000, NORTH - 850}, 1100, 640, CAPTION_RADIO, 0, TO_ROOM);
    addLook(room, {1850, 2850}, 1100, 560, CAPTION_MAP, 2048, TO_ROOM);
    addLook(room, {5450, 6900}, 900, 1100, CAPTION_PAD);
    addLook(room, {4500, 2550}, 1500, 800, CAPTION_FENCE, 2048);
    addLook(room, {7900, -1400}, 700, 900, CAPTION_TRUCK, 2048);
    addLook(room, {10350, 2250}, 900, 700, CAPTION_GATE, 1024);
}

RoomPlan _heliport() {
    RoomPlan room = {.stage = STAGE_VERDANCE, .area = area::Shelter1fHeliport};
    // The order of the corners matters: the doors name their walls by it and measure .at from the
    // corner where the wall begins.
    room.outline = {{WEST, SOUTH},           {WEST, NORTH},           {PAD_EAST, NORTH},
                    {PAD_EAST, GATE_NORTH},  {EAST, GATE_NORTH},      {EAST, GATE_SOUTH},
                    {YARD_EAST, GATE_SOUTH}, {YARD_EAST, YARD_SOUTH}, {YARD_WEST, YARD_SOUTH},
                    {YARD_WEST, SOUTH}};
    room.isWild = true;
    room.height = 0;
    room.sky = Sky::DESERT_DAY;
    room.ambient = {0.42f, 0.41f, 0.4f};
    room.floor = TARMAC;
    room.walls = room.ceiling = CONCRETE;
    room.floorSurface = 1;
    room.footsteps = {{"FootstepSounds", STEPS_ON_SAND}};
    // .at is the doorway's middle along its wall. Wall 4 runs from north to south, so the gate is
    // at 5800 - 3450 = 2350; wall 0 runs from south to north, so the tent's door is at 4340 - 2100
    // = 2240.
    room.doors = {{.wall = WALL_OF_GATE,
                   .at = GATE_NORTH - GATE_Z,
                   .entry = 1,
                   .toArea = area::Shelter1fBulwark,
                   .toEntry = 2,
                   .view = VIEW_GATE,
                   .width = 3200,
                   .height = 3200,
                   .leaf = GATE,
                   .frame = DARK_STEEL},
                  {.wall = WALL_OF_TENT,
                   .at = TENT_DOOR_Z - SOUTH,
                   .entry = 2,
                   .toArea = area::Shelter1fTent,
                   .toEntry = 1,
                   .view = VIEW_TENT,
                   .leaf = OLIVE,
                   .frame = CANVAS}};
    Land(room).build();
    addSunInPictures(room, {-9000, -20000}, 19000);
    _addViews(room);
    addTexts(room);
    _addActions(room);
    // Both lie at the one spot that VIEW_OF_FRIEND looks at. Their numbers return as .actionId in
    // the texts with which Orsk hands them over.
    addThings(room, {{.number = THING_MONGOOSE, .kind = INVENTORY_ITEM_MONGOOSE, .at = {860, 6730}},
                     {.number = THING_MAGNUM_ROUNDS, .kind = INVENTORY_ITEM_44_MAGNUM, .at = {860, 6730}}});
    // Round the dog
    constexpr float HALF = 330;
    // The corners are written around zero and not around DOG. The first one is repeated at the
    // end, since a line of four points would leave the western side open.
    addBarrier(room, "shelter_1f_heliport_collision_03CEC",
               {.line = {{-HALF, -HALF}, {HALF, -HALF}, {HALF, HALF}, {-HALF, HALF}, {-HALF, -HALF}},
                .height = 3000,
                .above = -1200});
    return room;
}
const RoomContent _gHeliport(_heliport);

/// Orsk is here and Brask comes; or Pell is.
std::vector<SavedGame> _makeGames() {
    // What both games share; only name, variant and a few flags differ. VIEW_TENT and 2 are the
    // view and the entry number of the tent's door above. The teddy bear is among the items
    // because the dog takes it at the GIVES spots.
    const auto make = [](const char* name, u8 variant, SavedFlags more) {
        return SavedGame{.card = "surface",
                         .name = name,
                         .location = placeIn(STAGE_VERDANCE, area::Shelter1fHeliport,
                                             {.view = VIEW_TENT, .warp = 2, .variant = variant}),
                         .weapon = INVENTORY_ITEM_M4A1_RIFLE,
                         .items = {INVENTORY_COLLECTION_ID_TEDDY_BEAR, INVENTORY_ITEM_RECOVERY_3},
                         .flags = flagsAfter({{GAME_FLAG_STORY_CHAPTER, CHAPTER_WAY_OUT},
                                              {GAME_FLAG_UNDERGROUND_PARKING_STATE, 2},
                                              GAME_FLAG_BULWARK_HELIPORT_UNBLOCKED,
                                              GAME_FLAG_SHELTER_1F_BULWARK_UNLOCKED,
                                              GAME_FLAG_SHELTER_1F_TENT_ARRIVED},
                                             more),
                         .bp = 9000};
    };
    return {make("the heliport", 2,
                 {GAME_FLAG_BURNER_DEFEATED, {GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_HELIPORT}}),
            make("the heliport: Pell", 1, {GAME_FLAG_MEMO_CALL_MADE})};
}
const SavedGameContent _gGames(_makeGames);

/// The gate; the dog pants and barks; the wind, and a rotor that turns slowly.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    const Sound wind = at(46, roar(320, 1.6f));
    // The numbers are how a sound is called, so they are written out and needn't be without gaps:
    // 5 is not used here. A sound is put together with +, and later() holds back its second part.
    return roomSounds(STAGE_VERDANCE, area::Shelter1fHeliport,
                      {{1, clang(98, 700) + later(250, growl(46, 1300))},
                       {2, growl(46, 900) + later(850, thud(43, 600))},
                       {3, repeated(5, 260, breath(620, 160))},
                       {4, growl(330, 130) + later(260, growl(310, 150))},
                       {6, wind},
                       {7, at(40, hum(58, 3))}});
});

} // namespace
