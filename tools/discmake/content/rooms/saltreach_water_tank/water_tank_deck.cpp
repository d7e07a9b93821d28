/*
 * Builds the solid parts of the water tank's deck, by day and by night, and sets the daylight.
 * addDeck gives the room its outline, floor and inner wall, then lets DeckMaker add railings,
 * hatch, machine house, drum and camp. DeckMaker reads the outline and the stage from the room, so
 * both have to be set before it runs. Heights count from the deck's floor, which is 0; the town
 * lies TOWN_BELOW under it. addSun is separate, since the night brings lights of its own.
 */
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/saltreach_water_tank/water_tank_scenery.h"
#include "main/memory/stages.h"

#include <cmath>

namespace {

constexpr Finish PLATES = {.pattern = Pattern::GRATING,
                           .color = color(138, 124, 106),
                           .other = color(92, 78, 64),
                           .size = 420,
                           .gloss = 0.06f};
constexpr Finish TANK = {
    .pattern = Pattern::PANELS, .color = color(156, 120, 92), .other = color(96, 66, 48), .size = 1100};
constexpr Finish TIN = {
    .pattern = Pattern::PLANKS, .color = color(150, 142, 126), .other = color(104, 92, 78), .size = 340};
constexpr Finish RUST = {.color = color(116, 66, 40), .gloss = 0.1f};
constexpr Finish STEEL = {.color = color(112, 108, 100), .gloss = 0.25f};
constexpr Finish BOX = {.pattern = Pattern::PANELS,
                        .color = color(176, 140, 52),
                        .other = color(60, 54, 44),
                        .size = 420,
                        .gloss = 0.2f};
// The crate Tobrin leans on by night repeats these values in by_night.cpp.
constexpr Finish CRATE = {
    .pattern = Pattern::PLANKS, .color = color(128, 98, 64), .other = color(74, 56, 38), .size = 200};
constexpr Finish BLANKET = {.color = color(104, 112, 84)};
constexpr Finish PILLOW = {.color = color(190, 178, 150)};
constexpr Finish RED = {.color = color(180, 40, 30)};
constexpr Finish BRASS = {.color = color(210, 170, 70), .gloss = 0.5f};
// Also the dark pane behind the mechanism's lamp, not only the water in the trough.
constexpr Finish WATER = {.color = color(44, 70, 74), .gloss = 0.6f};

// Works on the room it is given and keeps only a reference, so the room has to outlive it. Some
// parts go straight into props, others through addBox, where a last argument of true makes the box
// block her.
class DeckMaker {
public:
    explicit DeckMaker(RoomPlan& room) : mRoom(room) {}

    void make() {
        constexpr float RIM = 4130, THICK = 260;
        // The disc hangs down from the floor: it starts at -260 and is 260 thick, so its top is at
        // 0.
        mRoom.props.push_back(see(pillar(HATCH.x, HATCH.z, RIM, THICK, PLATES, {.above = -THICK})));
        // The body of the tank, 700 narrower all round, reaches from -1060 up to the underside of
        // the plates.
        mRoom.props.push_back(see(pillar(HATCH.x, HATCH.z, RIM - 700, 800, RUST, {.above = -THICK - 800})));
        for (u32 edge = 0; edge != mRoom.outline.size(); edge++) {
            // Edges that end at the house's north side get no railing. In the outline below those
            // are the first two, at the shut corner. The exact comparison works because both run
            // along an axis.
            if (const PlanWall wall = planWall(mRoom, edge); wall.at(wall.length).z != HOUSE_NORTH) {
                // A negative distance leads outwards, so this railing stands 70 outside the line
                // where she has to stop.
                addRailing(wall, -70, 0);
            }
        }
        addHatch();
        addHouse();
        addDrum();
        addCamp();
    }

private:
    // For what is only to be seen. The prop is a copy, so it can be changed and handed on.
    static PlanProp see(PlanProp prop) {
        prop.blocks = false;
        return prop;
    }

    void addRailing(const PlanWall& wall, float into, float above) {
        constexpr float THICK = 55;
        const s32 yaw = wall.yaw();
        const PlanPoint middle = wall.at(wall.length / 2, into);
        // The upper bar starts its own thickness below RAILING, so it ends level with the posts.
        for (const float high : {480.0f, RAILING - THICK}) {
            // 60 longer than the edge, 30 at either end, so that the bars of two edges meet at the
            // corner.
            mRoom.props.push_back(block(middle.x, middle.z, wall.length + 60, THICK, THICK, STEEL,
                                        {.above = above + high, .yaw = yaw, .blocks = false}));
        }
        // About one post for every 1500: the east edge, 3000 long, gets two, at 0 and 1500. A very
        // short edge still gets one, which also keeps the division below from being by zero.
        const s32 posts = std::max(1, static_cast<s32>(std::lround(wall.length / 1500)));
        for (s32 post = 0; post != posts; post++) {
            // The far end gets no post, because the next edge begins with one there.
            const PlanPoint at =
                wall.at(wall.length * static_cast<float>(post) / static_cast<float>(posts), into);
            mRoom.props.push_back(pillar(at.x, at.z, 36, RAILING, STEEL, {.above = above, .blocks = false}));
        }
    }

    void addHatch() {
        const auto ring = [this](float radius, float above, float height, const Finish& finish) {
            mRoom.props.push_back(see(pillar(HATCH.x, HATCH.z, radius, height, finish, {.above = above})));
        };
        // The only round part of the hatch that blocks. The rings above it are just for the eye.
        mRoom.props.push_back(pillar(HATCH.x, HATCH.z, HATCH_RADIUS, 520, TANK));
        // From here each ring starts where the one below ends: 500 + 70 = 570, then 720, then 980.
        // This first one begins 20 below the top of the cylinder and hides its edge. Changing one
        // height means moving all that follow.
        ring(HATCH_RADIUS + 40, 500, 70, RUST);
        ring(HATCH_RADIUS - 350, 570, 150, TANK);
        ring(330, 720, 260, RUST);
        ring(420, 980, 50, STEEL);
        mRoom.props.push_back(block(-1010, 1010, 520, 400, 760, RUST)); // nobody gets stuck behind it
        addBox(mRoom, {-1010, 1010}, 380, 280, 760, 90, STEEL);
        // The pipe into the house
        addBox(mRoom, {-900, -60}, 1000, 200, 600, 200, RUST);
    }

    void addHouse() {
        // A storey of its own, and what carries it
        constexpr float ROOF = 160;
        // The roof is a piece of ground to walk on. West and east have the same height, so it is
        // level.
        mRoom.banks.push_back({.from = {HOUSE_WEST, HOUSE_SOUTH},
                               .to = {HOUSE_EAST, HOUSE_NORTH},
                               .west = HOUSE_HEIGHT,
                               .east = HOUSE_HEIGHT,
                               .finish = TIN,
                               .surface = mRoom.floorSurface,
                               .thick = ROOF});
        const float middle = (HOUSE_WEST + HOUSE_EAST) / 2, halfway = (HOUSE_SOUTH + HOUSE_NORTH) / 2;
        // The walls end under the roof's slab, at HOUSE_HEIGHT - 160, and block her.
        addBox(mRoom, {middle, halfway}, HOUSE_EAST - HOUSE_WEST, HOUSE_NORTH - HOUSE_SOUTH, 0,
               HOUSE_HEIGHT - ROOF, TIN, true);
        for (const float side : {HOUSE_SOUTH, HOUSE_NORTH}) {
            // The border ends 10 below the roof, so nothing sticks out where she walks.
            addBox(mRoom, {middle, side}, HOUSE_EAST - HOUSE_WEST + 80, 80, HOUSE_HEIGHT - 140, 130, RUST);
        }
        for (const float side : {HOUSE_WEST, HOUSE_EAST}) {
            addBox(mRoom, {side, halfway}, 80, HOUSE_NORTH - HOUSE_SOUTH, HOUSE_HEIGHT - 140, 130, RUST);
        }
        // Its ladder goes on above the roof; between the two, nothing holds her back.
        for (const float side : {-230.0f, 230.0f}) {
            addBox(mRoom, {LADDER.x + side, LADDER.z - 90}, 50, 50, 0, HOUSE_HEIGHT + 800, STEEL);
        }
        // Rungs lie at 260, 560, 860 and so on and stop below the roof, while the two uprights go
        // 800 beyond it.
        for (float rung = 260; rung < HOUSE_HEIGHT; rung += 300) {
            addBox(mRoom, {LADDER.x, LADDER.z - 90}, 440, 40, rung, 40, STEEL);
        }
        // A wall made by hand: where it starts, which way it runs, which way is inwards, and its
        // length. 50 moves the railing in from the edge of the roof. Only the north and east sides
        // get one.
        addRailing({{HOUSE_WEST, HOUSE_NORTH}, {1, 0}, {0, -1}, HOUSE_EAST - HOUSE_WEST}, 50, HOUSE_HEIGHT);
        addRailing({{HOUSE_EAST, HOUSE_NORTH}, {0, -1}, {-1, 0}, HOUSE_NORTH - HOUSE_SOUTH}, 50,
                   HOUSE_HEIGHT);
        // The mechanism: a box, a lever, and a place for its lamp
        constexpr PlanPoint AT = MECHANISM;
        addBox(mRoom, AT, 900, 260, HOUSE_HEIGHT, 1250, BOX, true);
        addBox(mRoom, {AT.x + 180, AT.z - 200}, 70, 240, HOUSE_HEIGHT + 620, 380, RUST);
        addBox(mRoom, {AT.x + 180, AT.z - 140}, 170, 40, HOUSE_HEIGHT + 560, 520, STEEL);
        // _addLamps in water_tank.cpp places the green lamp on this pane with the same offsets
        // from MECHANISM.
        addBox(mRoom, {AT.x - 210, AT.z - 135}, 250, 40, HOUSE_HEIGHT + 920, 170, WATER);
        // Beside the door below
        if (isByDay()) {
            // The box reaches from 1050 to 1470, and both bars of the cross have their middle at
            // 1260, as it does. They are set at z + 82 and stand out 12 from its front at z + 80.
            addBox(mRoom, MEDICINE, 420, 160, 1050, 420, PILLOW);
            addBox(mRoom, {MEDICINE.x, MEDICINE.z + 82}, 240, 20, 1225, 70, RED);
            addBox(mRoom, {MEDICINE.x, MEDICINE.z + 82}, 70, 20, 1140, 240, RED);
        }
    }

    /// Where the game hangs it, with a trough below
    void addDrum() {
        // The drum itself isn't built here, only what it hangs on. The place for looking at it in
        // water_tank.cpp is written out by hand and has to follow.
        constexpr PlanPoint AT = {3000, -1240};
        constexpr float BEAM = 2420;
        mRoom.props.push_back(pillar(AT.x + 650, AT.z, 65, BEAM + 120, STEEL));
        addBox(mRoom, {AT.x + 300, AT.z}, 820, 90, BEAM, 110, STEEL);
        // The rod fills the gap from 1700 up to the underside of the beam.
        mRoom.props.push_back(see(pillar(AT.x, AT.z, 14, BEAM - 1700, STEEL, {.above = 1700})));
        mRoom.props.push_back(pillar(AT.x, AT.z, 460, 430, RUST));
        // Its top is at 436, just above the trough's at 430, so the two don't lie in one plane.
        // The smaller radius leaves a rim of 60.
        mRoom.props.push_back(see(pillar(AT.x, AT.z, 400, 8, WATER, {.above = 428})));
    }

    /// Somebody has lived here for a while. By night only the blanket is left, and in nobody's way.
    void addCamp() {
        // By day the bedroll is 110 high and blocks her, by night it is 24 high and she walks over
        // it.
        addBox(mRoom, BED, 1500, 640, 0, isByDay() ? 110 : 24, BLANKET, isByDay());
        if (!isByDay()) {
            return;
        }
        // From here on everything belongs to the day. The pillow starts at 110, the top of the
        // bedroll, as the things on the crate start at 430.
        addBox(mRoom, {BED.x - 560, BED.z}, 330, 500, 110, 90, PILLOW);
        addBox(mRoom, KEY_AT, 420, 420, 0, 430, CRATE, true);
        mRoom.props.push_back(see(pillar(KEY_AT.x - 100, KEY_AT.z + 40, 70, 190, STEEL, {.above = 430})));
        addBox(mRoom, {KEY_AT.x + 90, KEY_AT.z - 130}, 130, 45, 430, 18, BRASS);
        // Five cartridges in a row, 40 apart and 26 thick, so 14 stays free between them.
        for (const float x : {-60.0f, -20.0f, 20.0f, 60.0f, 100.0f}) {
            mRoom.props.push_back(
                see(pillar(KEY_AT.x + 40 + x, KEY_AT.z + 140, 13, 70, BRASS, {.above = 430})));
        }
    }

    /// When there is something to take
    bool isByDay() const { return mRoom.stage == STAGE_SALTREACH; }

    RoomPlan& mRoom;
};

} // namespace

// The room's stage has to be set before this, since the camp and the medicine box depend on it.
void addDeck(RoomPlan& room) {
    room.isWild = true;
    room.height = 0;
    room.level = TOWN_BELOW;
    // Nobody gets into the corner beside the machine house.
    constexpr float CORNER = -3150;
    // The corners go round the deck in order, and the railings follow them edge by edge. CORNER +
    // 5200 is 2050, which makes the next edge run 1650 in x and 1650 in z, a clean diagonal.
    room.outline = {{-3700, -1500}, {-3700, HOUSE_NORTH}, {CORNER, HOUSE_NORTH}, {CORNER, CORNER + 5200},
                    {-1500, 3700},  {1700, 3700},         {3900, 1500},          {3900, -1500},
                    {1700, -3700},  {-1500, -3700}};
    room.innerWalls = {{{HOUSE_EAST, HOUSE_NORTH}, {HOUSE_WEST, HOUSE_NORTH}}};
    room.floor = room.walls = room.ceiling = PLATES;
    room.steps = STEPS_ON_METAL;
    // Comes last, because make() reads the outline.
    DeckMaker(room).make();
}

void addSun(RoomPlan& room) {
    room.sky = Sky::DESERT_DAY;
    room.ambient = {0.40f, 0.39f, 0.40f};
    // Replaces the whole list. The first lamp is the sun; the second stands on the opposite side,
    // bluish and with 0.22 in place of 0.95, so that the shaded sides don't go flat.
    room.lamps = {{.x = -7000,
                   .z = -9000,
                   .above = 12500,
                   .color = color(255, 240, 214),
                   .power = 0.95f,
                   .inner = 40000,
                   .outer = 90000,
                   .radius = 0},
                  {.x = 8000,
                   .z = 9000,
                   .above = 9000,
                   .color = color(190, 206, 232),
                   .power = 0.22f,
                   .inner = 16000,
                   .outer = 40000,
                   .radius = 0},
                  // What the sand throws back into the court, where the tank keeps the sun out
                  {.x = 4600,
                   .z = 1200,
                   .above = 4200 - TOWN_BELOW,
                   .color = color(255, 226, 184),
                   .power = 0.7f,
                   .inner = 2600,
                   .outer = 8000,
                   .radius = 0}};
}
