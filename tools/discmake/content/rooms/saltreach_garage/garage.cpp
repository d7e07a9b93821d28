/*
 * Builds the plan of a garage hall that a caller can then complete for one stage. begin() sets the
 * shell first: outline, height, finishes, doors and gate. Hall then pushes bench, tools, stores,
 * car and stains onto that same plan, and _addViews gives it the cameras and the borders between
 * them. All of them work on one RoomPlan, so what is assigned must come before what is pushed.
 * place() and line() stand apart and only fill in an action or a caption.
 */
#include "discmake/content/rooms/saltreach_garage/garage_plan.h"

#include "discmake/content/rooms/kit/looks/street_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "gameplay/areas/room.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

using namespace garage_plan;

// A patterned finish names a second colour and a size; a plain one has its colour alone, and gloss
// where it should shine.
constexpr Finish CONCRETE = {
    .pattern = Pattern::TILES, .color = color(126, 118, 106), .other = color(86, 78, 68), .size = 1600};
constexpr Finish BOARDS = {
    .pattern = Pattern::PLANKS, .color = color(134, 104, 74), .other = color(74, 56, 40), .size = 300};
constexpr Finish DADO = {.color = color(84, 96, 92)};
constexpr Finish ROOF = {
    .pattern = Pattern::PLANKS, .color = color(92, 78, 62), .other = color(46, 38, 32), .size = 420};
constexpr Finish OAK = {
    .pattern = Pattern::PLANKS, .color = color(136, 98, 60), .other = color(72, 50, 32), .size = 180};
constexpr Finish STEEL = {.color = color(128, 130, 128), .gloss = 0.35f};
constexpr Finish DARK = {.color = color(40, 40, 42), .gloss = 0.15f};
constexpr Finish RUBBER = {.color = color(28, 27, 28)};
constexpr Finish RED = {.color = color(150, 40, 30), .gloss = 0.25f};
constexpr Finish BLUE = {.color = color(52, 78, 104), .gloss = 0.2f};
constexpr Finish PAPER = {.color = color(206, 194, 164)};
constexpr Finish BRASS = {.color = color(204, 164, 84), .gloss = 0.4f};
constexpr Finish OIL = {.color = color(46, 42, 38), .gloss = 0.3f};
constexpr Finish TOOL_BOARD = {.color = color(176, 160, 124)};
// Lighter than TOOL_BOARD, or the rims around the tools would not stand out from the board.
constexpr Finish OUTLINE = {.color = color(222, 214, 190)};
// Shared by the leaf of the factory door and the panel of the gate, so a change here shows on
// both.
constexpr Finish GATE = {.pattern = Pattern::PLANKS,
                         .color = color(112, 116, 112),
                         .other = color(66, 70, 70),
                         .size = 240,
                         .gloss = 0.15f};

// The borders in _addViews run through these two points. Bench and post keep the same z so that
// one straight border can join them; move either and check the borders too.
constexpr PlanPoint BENCH = {4400, 4150}, POST = {6200, BENCH.z};

class Hall {
public:
    explicit Hall(RoomPlan& room) : mRoom(room) {}

    void build() {
        addBench();
        mRoom.props.push_back(pillar(POST.x, POST.z, 50, mRoom.height, STEEL));
        addTools();
        addStores();
        // It leaves with her and Darro.
        putUpCar(mRoom,
                 {.at = {7450, 5900}, .yaw = 3072, .paint = color(92, 108, 96), .states = inStates(1)});
        // The first entry spells out std::pair because the type of the list is deduced from it;
        // the bare braces after it can't supply one.
        for (const auto& [at, radius] : {std::pair{PlanPoint{6600, 5800}, 520.0f},
                                         {{7150, 6000}, 360.0f},
                                         {{5900, 5600}, 210.0f},
                                         {{8300, 5850}, 300.0f},
                                         {{3000, 2600}, 330.0f},
                                         {{3350, 2480}, 190.0f}}) {
            const bool isBelowCar = at.x > 5700; // where sand lies later
            // A stain is only 2 high and doesn't block. The movie in which the car leaves counts
            // such flat things as floor and lets them lie. The four stains east of 5700 share the
            // car's state and go when it goes; the two near x 3000 don't depend on it.
            mRoom.props.push_back(
                pillar(at.x, at.z, radius, 2, OIL,
                       {.blocks = false, .states = isBelowCar ? inStates(1) : PlanStates{0}}));
        }
    }

private:
    /// With a vice, and the board of the keys at its western end.
    void addBench() {
        constexpr PlanPoint AT = BENCH;
        // The upper face of the bench. The slab is 80 thick and fills 780 to 860, the legs end at
        // 780, and whatever lies on the bench starts at TOP.
        constexpr float TOP = 860;
        addBox(mRoom, AT, 1400, 560, TOP - 80, 80, OAK, true);
        addBox(mRoom, {AT.x - 600, AT.z}, 120, 480, 0, TOP - 80, OAK, true);
        addBox(mRoom, {AT.x + 600, AT.z}, 120, 480, 0, TOP - 80, OAK, true);
        addBox(mRoom, {AT.x, AT.z}, 1100, 440, 260, 50, OAK);
        addBox(mRoom, {AT.x + 450, AT.z}, 220, 180, TOP, 190, BLUE);
        addBox(mRoom, {AT.x + 120, AT.z + 90}, 330, 200, TOP, 150, RED);
        addBox(mRoom, {AT.x - 140, AT.z - 100}, 260, 190, TOP, 20, PAPER);
        addBox(mRoom, {AT.x - 560, AT.z}, 60, 420, TOP, 480, TOOL_BOARD);
        // The board is 60 thick about x 3840, so its western face is at 3810. The keys are 20
        // thick about 3800 and just touch it; shift one without the other and they float or sink
        // in.
        for (const float z : {-130.0f, 0.0f, 130.0f}) {
            addBox(mRoom, {AT.x - 600, AT.z + z}, 20, 36, TOP + 220, 110, BRASS);
        }
    }

    /// Each has its outline on the wall.
    void addTools() {
        // Lower edge of the board. The heights in the table count from here, so board and tools
        // move up or down together.
        constexpr float ABOVE = 950;
        mRoom.panels.push_back({.wall = 1,
                                .at = 3500,
                                .above = ABOVE,
                                .width = 2300,
                                .height = 1250,
                                .finish = TOOL_BOARD,
                                .frameFinish = OAK});
        // Finishes are held by reference, which works because they are constants that outlive the
        // table. Don't put a temporary there.
        const struct {
            float x, above, width, height;
            const Finish& finish;
        } tools[] = {{2600, 300, 60, 620, STEEL},   {2780, 260, 90, 700, STEEL}, {3000, 520, 300, 330, DARK},
                     {3330, 240, 70, 760, STEEL},   {3520, 300, 70, 640, STEEL}, {3700, 360, 70, 520, STEEL},
                     {3960, 640, 260, 260, RUBBER}, {4450, 420, 90, 480, STEEL}, {3000, 190, 340, 90, STEEL},
                     {3960, 300, 300, 120, DARK}};
        for (const auto& tool : tools) {
            // The outline reaches 25 beyond the tool on each side and lies flatter on the wall.
            // The first tool is 60 wide and stands from 1250 to 1870; its outline is 110 wide,
            // from 1225 to 1895.
            addBox(mRoom, {tool.x, NORTH - 62}, tool.width + 50, 8, ABOVE + tool.above - 25, tool.height + 50,
                   OUTLINE);
            addBox(mRoom, {tool.x, NORTH - 80}, tool.width, 36, ABOVE + tool.above, tool.height, tool.finish);
        }
        // The big wrench is behind this door: the picture stays true when she has taken it.
        addBox(mRoom, {4245, NORTH - 120}, 240, 140, ABOVE + 200, 880, RED);
        // The handle. The door's face is at NORTH - 190 and the handle begins 2 behind that, so no
        // gap shows.
        addBox(mRoom, {4320, NORTH - 200}, 24, 24, ABOVE + 560, 150, STEEL);
        addBox(mRoom, {3500, NORTH - 240}, 2300, 420, 560, 70, OAK, true);
        for (const float x : {2450.0f, 3500.0f, 4550.0f}) {
            addBox(mRoom, {x, NORTH - 240}, 90, 380, 0, 560, OAK);
        }
        // Both chests stand below the counter, whose underside is at 560, and between its legs.
        addBox(mRoom, {2900, NORTH - 240}, 520, 320, 0, 330, RED);
        addBox(mRoom, {4000, NORTH - 240}, 420, 300, 0, 260, BLUE);
    }

    void addTyres(PlanPoint at, s32 count) {
        // Each tyre is 190 high and starts 210 above the last, which leaves a dark gap of 20. The
        // hub is 196 high and so shows 6 above the rubber. Only the lowest tyre blocks, as the
        // others stand on the same spot. Four tyres start at 0, 210, 420 and 630.
        for (s32 i = 0; i != count; i++) {
            const float above = 210 * static_cast<float>(i);
            mRoom.props.push_back(pillar(at.x, at.z, 340, 190, RUBBER, {.above = above, .blocks = i == 0}));
            mRoom.props.push_back(pillar(at.x, at.z, 170, 196, STEEL, {.above = above, .blocks = false}));
        }
    }

    /// Along the south wall, and in the corners.
    void addStores() {
        const float back = SOUTH + 230;
        // Each shelf is 50 thick, so goods start at 130, 750 and 1370. They must end below the
        // next shelf: the tallest on the middle one reaches 1110, under 1320.
        for (const float above : {80.0f, 700.0f, 1320.0f}) {
            addBox(mRoom, {3100, back}, 1900, 400, above, 50, STEEL, above == 80);
        }
        for (const float x : {2180.0f, 4020.0f}) {
            addBox(mRoom, {x, back}, 50, 400, 0, 1900, STEEL);
        }
        addBox(mRoom, {2600, back}, 560, 300, 130, 330, BLUE);
        addBox(mRoom, {3400, back}, 760, 300, 130, 400, PAPER);
        addBox(mRoom, {2700, back}, 620, 300, 750, 300, RED);
        addBox(mRoom, {3600, back}, 420, 300, 750, 360, DARK);
        addBox(mRoom, {3100, back}, 900, 300, 1370, 280, PAPER);
        addTyres({5000, SOUTH + 420}, 4);
        addTyres({5720, SOUTH + 420}, 2);
        // A compressor, and drums before the gate
        addBox(mRoom, {8900, 1300}, 900, 560, 0, 620, RED, true);
        mRoom.props.push_back(pillar(8900, 1300, 250, 460, DARK, {.above = 620, .blocks = false}));
        for (const float z : {3300.0f, 3950.0f}) {
            mRoom.props.push_back(pillar(9250, z, 280, 830, z < 3500 ? RED : BLUE));
            mRoom.props.push_back(pillar(9250, z, 290, 50, DARK, {.above = 400, .blocks = false}));
        }
    }

    // Belongs to the caller and must outlive the Hall, which keeps nothing else.
    RoomPlan& mRoom;
};

void _addViews(RoomPlan& room) {
    // Heights in a view are negative upwards, unlike the props' `above`: -2600 is 2600 over the
    // floor and must stay under the ceiling at 3500.
    room.views = {
        {.number = VIEW_FACTORY_DOOR, .from = {5000, -2600, 5600}, .at = {1300, -700, 1900}, .zoom = 225},
        {.number = VIEW_JUNK_YARD_DOOR, .from = {4700, -2600, 1800}, .at = {1300, -700, 5700}, .zoom = 225},
        {.number = VIEW_HALL, .from = {8000, -2700, 1500}, .at = {4700, -700, 5000}, .zoom = 225},
        {.number = VIEW_BENCH, .from = {2000, -2600, 5600}, .at = {4900, -700, 2200}, .zoom = 225},
        {.number = VIEW_DUNMO, .from = {1500, -1850, 4550}, .at = {4000, -1050, 5500}, .zoom = 250},
        {.number = VIEW_KESRA, .from = {4700, -1700, 4900}, .at = {2400, -1000, 5700}, .zoom = 250},
        {.number = VIEW_DARRO, .from = {1600, -1700, 5200}, .at = {3300, -1100, 6200}, .zoom = 250},
        {.number = VIEW_BOTH, .from = {3000, -1500, 2900}, .at = {3200, -950, 5700}, .zoom = 250},
        {.number = VIEW_SOUTH, .from = {3300, -2600, 4900}, .at = {7400, -700, 2700}, .zoom = 215},
        {.number = VIEW_KESRA_WITH_DARRO,
         .from = {4300, -1650, 5500},
         .at = {2600, -1050, 6250},
         .zoom = 250},
        {.number = VIEW_WITH_DARRO, .from = {3100, -1400, 3500}, .at = {2900, -1100, 6200}, .zoom = 250},
    };
    // They meet in the bench and in a post: nobody walks through between two of them.
    constexpr float WEST_AISLE = 3900, MIDDLE = BENCH.z, EAST_AISLE = POST.x;
    // Left and right are meant as one looks from `from` to `to`. The first border runs east, so
    // north of it, on the left, the junk yard door's view holds, and south of it the factory
    // door's. Turn a border round and its two views must be swapped. The figures' views are on no
    // border, so walking about doesn't choose them.
    room.boundaries = {
        {.from = {0, MIDDLE},
         .to = {WEST_AISLE, MIDDLE},
         .left = VIEW_JUNK_YARD_DOOR,
         .right = VIEW_FACTORY_DOOR},
        {.from = {WEST_AISLE, MIDDLE}, // it slants: who talks to Dunmo sees him
         .to = {WEST_AISLE - 1200, NORTH},
         .left = VIEW_JUNK_YARD_DOOR,
         .right = VIEW_HALL},
        {.from = {WEST_AISLE, SOUTH},
         .to = {WEST_AISLE, MIDDLE},
         .left = VIEW_FACTORY_DOOR,
         .right = VIEW_BENCH},
        {.from = {WEST_AISLE, MIDDLE}, .to = {EAST_AISLE, MIDDLE}, .left = VIEW_HALL, .right = VIEW_BENCH},
        {.from = {EAST_AISLE, SOUTH}, .to = {EAST_AISLE, MIDDLE}, .left = VIEW_BENCH, .right = VIEW_SOUTH},
        {.from = {EAST_AISLE, MIDDLE}, .to = {EAST_AISLE, 5100}, .left = VIEW_HALL, .right = VIEW_SOUTH},
    };
}

} // namespace

// The room's own action number travels as parameter0, under the control for room actions.
PlanAction garage_plan::place(PlanPoint middle, float width, float depth, u8 action, s32 facing, s32 number) {
    return {.middle = middle,
            .width = width,
            .depth = depth,
            .control = DIRECTION_ACTION_ROOM,
            .parameter0 = action,
            .facing = facing,
            .number = number};
}

// Each line made here carries CUE, so it also sends the script on.
CaptionText garage_plan::line(CaptionSpeaker who, std::string_view text, u8 view) {
    return {.text = text, .speaker = who, .cue = CUE, .view = view};
}

RoomPlan garage_plan::begin(u8 stage) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachGarage};
    // The order of the corners numbers the walls: 0 is west, 1 north, 2 east. It also sets where
    // `at` starts on each. Wall 0 starts at SOUTH, so the door at z 2320 has 2320 - 600 = 1720;
    // wall 2 starts at NORTH, so the gate at z 5900, level with the car, has 1100.
    room.outline = {{0, SOUTH}, {0, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = 3500;
    room.floor = CONCRETE;
    room.walls = BOARDS;
    room.wainscot = 620;
    room.wainscotFinish = DADO;
    room.ceiling = ROOF;
    room.doors = {{.wall = 0,
                   .at = 2320 - SOUTH,
                   .entry = 1,
                   .toArea = area::SaltreachFactory,
                   .toEntry = 3,
                   .view = VIEW_FACTORY_DOOR,
                   .leaf = GATE,
                   .frame = DARK},
                  {.wall = 1,
                   .at = 680, // by night Darro leans on the wall beside it
                   .entry = 2,
                   .toArea = area::SaltreachJunkYard,
                   .toEntry = 1,
                   .view = VIEW_JUNK_YARD_DOOR,
                   .leaf = OAK,
                   .frame = DARK}};
    // The gate, with a chain across it
    room.panels = {{.wall = 2,
                    .at = NORTH - 5900,
                    .above = 0,
                    .width = 2000,
                    .height = 2700,
                    .finish = GATE,
                    .frame = 110,
                    .frameFinish = DARK,
                    .states = inStates(1)}};
    // Comes after the height, which the post takes over, and after the panels are assigned, since
    // that would wipe out the tool board pushed here. It also keeps the gate as the first panel,
    // where the leaving movie looks for it.
    Hall(room).build();
    _addViews(room);
    return room;
}
