/*
 * Builds the plan of a twelve-sided office at one of several hours, and supplies the cameras for
 * it. presidentsOffice lays the outline first, because windows and wall pieces ask planWall how
 * long their wall is; then come furniture, lights and views. The hour changes only what the
 * windows show and how the room is lit. Places are shared constants, but lights and cameras repeat
 * many of them as plain numbers, so moving the desk or the model means going through those too.
 */
#include "discmake/content/rooms/kit/looks/presidents_office.h"

#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/looks/shining.h"
#include "discmake/content/rooms/kit/usual_rows.h"

#include <cmath>
#include <iterator>
#include <numbers>
#include <type_traits>

namespace {

// MIDDLE equals HALF_DEPTH, which keeps the room at positive z. The corners don't lie on the axes,
// so the walls reach only about 3284 to each side and z from about 147 to 8453.
constexpr float HALF_WIDTH = 3400, HALF_DEPTH = 4300, MIDDLE = 4300, HIGH = 3300;
constexpr u32 WALLS = 12; // the first one to the north, and on clockwise
// The middle of wall n lies n times 30 degrees clockwise from north: 1 at 30, 6 at 180, 11 at 330.
constexpr u32 WALL_NORTH = 0, WALL_NORTH_EAST = 1, WALL_NORTH_WEST = 11;
constexpr u32 WALL_SOUTH = 6, WALL_SOUTH_EAST = 5, WALL_SOUTH_WEST = 7;

// The chair is 960 north of the desk, so whoever sits there has the windows behind and the room in
// front.
constexpr PlanPoint DESK = {0, 5900}, CHAIR = {0, 6860}, ISLAND = {2350, 5050};
// Both are upper faces: the desk top and the seat are built downwards from them, and what lies on
// the desk starts at DESK_HIGH.
constexpr float DESK_HIGH = 760, SEAT = 400;

constexpr Finish CARPET = {
    .pattern = Pattern::CARPET, .color = color(150, 138, 108), .other = color(122, 108, 80)};
constexpr Finish WALL = {.color = color(206, 196, 168)}, WHITE = {.color = color(222, 220, 210)};
constexpr Finish WAINSCOT = {
    .pattern = Pattern::PANELS, .color = color(218, 214, 202), .other = color(196, 188, 168), .size = 700};
constexpr Finish BLUE = {.color = color(40, 52, 92)}, GOLD = {.color = color(188, 150, 74)};
constexpr Finish RED = {.color = color(138, 38, 40)}, LEATHER = {.color = color(62, 34, 28), .gloss = 0.1f};
constexpr Finish SOFA = {.color = color(168, 150, 112)}, CURTAIN = {.color = color(176, 140, 66)};
constexpr Finish SHADE = {.pattern = Pattern::GLOW, .color = color(120, 176, 112)};

// --- What he sees: a lawn, a hedge, and the sky from the horizon up

struct Outside {
    Finish sky[5], hedge, lawn;
};
// The hour's number is the index, so the entries must keep the order of OfficeHour, and a further
// hour needs one here.
constexpr Outside _gOutside[] = {
    {{shining(color(250, 226, 186)), shining(color(240, 222, 200)), shining(color(222, 220, 216)),
      shining(color(200, 212, 224)), shining(color(180, 202, 226))},
     shining(color(96, 122, 92)),
     shining(color(146, 168, 104))},
    {{shining(color(255, 190, 112)), shining(color(252, 198, 142)), shining(color(234, 196, 168)),
      shining(color(190, 186, 194)), shining(color(148, 166, 200))},
     shining(color(70, 70, 62)),
     shining(color(126, 116, 80))},
    {{shining(color(30, 36, 62)), shining(color(25, 31, 56)), shining(color(20, 26, 50)),
      shining(color(16, 21, 43)), shining(color(12, 16, 36))},
     shining(color(8, 12, 18)),
     shining(color(15, 22, 24))},
};

void _addWindow(RoomPlan& room, u32 wall, OfficeHour hour) {
    constexpr float ABOVE = 520, WIDTH = 1240, HEIGHT = 2280, CURTAIN_WIDTH = 230;
    const auto& [sky, hedge, lawn] = _gOutside[static_cast<size_t>(hour)];
    const float middle = planWall(room, wall).length / 2;
    const auto add = [&](float aside, float from, float width, float height, const Finish& finish,
                         float depth) {
        // `aside` is counted from the middle of the wall and `from` from the sill at 520. The
        // greater depth stands in front.
        room.panels.push_back({.wall = wall,
                               .at = middle + aside,
                               .above = ABOVE + from,
                               .width = width,
                               .height = height,
                               .finish = finish,
                               .frame = 0,
                               .depth = depth});
    };
    constexpr float BANDS = std::extent_v<decltype(Outside::sky)>, BEHIND = 12;
    // Counts down from 4 to 0; the test comes before the decrement, so the unsigned number is
    // never used after wrapping round.
    for (size_t band = std::size(sky); band-- > 0;) { // the lower ones cover the rest
        const float higher = static_cast<float>(band);
        // Each band starts at the sill and ends at its own height, 2280, 1824, 1368, 912 and 456,
        // with depths from 8 to 12. Every lower band thus stands 1 in front of the next higher
        // one, and no gap can open between them.
        add(0, 0, WIDTH, HEIGHT * (higher + 1) / BANDS, sky[band], BEHIND - higher);
    }
    // The lawn covers 250 of the hedge's 420, and the lowest band of sky, 456 high, shows just 36
    // above the hedge.
    add(0, 0, WIDTH, 420, hedge, BEHIND + 4);
    add(0, 0, WIDTH, 250, lawn, BEHIND + 8);
    for (const float pane : {-0.5f, 0.0f, 0.5f}) {
        // Uprights are 2 deeper than the bars, so that their faces don't share a plane where they
        // cross.
        add(pane * WIDTH, 0, 46, HEIGHT, WHITE, 50);
    }
    for (const float bar : {0.0f, 0.25f, 0.5f, 0.75f, 1.0f}) {
        add(0, bar * HEIGHT - 20, WIDTH, 40, WHITE, 48);
    }
    for (const float side : {-1.0f, 1.0f}) {
        // The curtains hang beside the opening, 620 to 850 from its middle. Taking ABOVE off again
        // brings them down to 20 over the floor, and they end at 2820, 20 above the window.
        add(side * (WIDTH + CURTAIN_WIDTH) / 2, -ABOVE + 20, CURTAIN_WIDTH, ABOVE + HEIGHT, CURTAIN, 130);
    }
    // Hides the upper ends of the curtains, as it starts at 2800 and is 20 deeper. At 1700 it
    // nearly fills the north wall, which is about 1760 long; a wider window would run past the
    // corners.
    add(0, HEIGHT, WIDTH + 2 * CURTAIN_WIDTH, 240, CURTAIN, 150);
}

// --- What stands there

void _add(RoomPlan& room, PlanPoint at, float width, float depth, float above, float height,
          const Finish& finish) {
    // Leaves `blocks` at its default, unlike the rug and what stands on the model's table.
    room.props.push_back(block(at.x, at.z, width, depth, height, finish, {.above = above}));
}

void _addDesk(RoomPlan& room) {
    const auto on = [&room](float x, float z, float width, float depth, float height, const Finish& finish) {
        _add(room, {DESK.x + x, DESK.z + z}, width, depth, DESK_HIGH, height, finish);
    };
    // The top spans 700 to 760, and the front and both pedestals end at 700, right under it.
    _add(room, DESK, 2240, 860, DESK_HIGH - 60, 60, DARK_WOOD);
    // Closes the side towards the visitors; the chair's side stays open between the pedestals.
    _add(room, {DESK.x, DESK.z - 330}, 2080, 80, 0, DESK_HIGH - 60, WALNUT);
    for (const float side : {-1.0f, 1.0f}) {
        _add(room, {DESK.x + side * 800, DESK.z + 20}, 480, 760, 0, DESK_HIGH - 60, WALNUT);
    }
    on(-240, 120, 420, 300, 12, WHITE);
    on(300, 160, 300, 220, 36, BLUE);
    on(720, 120, 190, 240, 90, RED); // the telephone
    room.props.push_back(pillar(DESK.x - 800, DESK.z + 60, 26, 340, BRASS, {.above = DESK_HIGH}));
    // The shade starts at 1060 and the stem ends at 1100, so the stem's end is hidden in it.
    room.props.push_back(pillar(DESK.x - 800, DESK.z + 60, 150, 130, SHADE, {.above = DESK_HIGH + 300}));

    _add(room, CHAIR, 620, 560, SEAT - 90, 90, LEATHER);
    // The back is on the north side, which makes the chair face the desk.
    _add(room, {CHAIR.x, CHAIR.z + 300}, 640, 110, SEAT - 60, 740, LEATHER);
    for (const float side : {-1.0f, 1.0f}) {
        _add(room, {CHAIR.x + side * 330, CHAIR.z + 40}, 70, 440, SEAT, 210, LEATHER);
    }
    room.props.push_back(pillar(CHAIR.x, CHAIR.z, 60, SEAT - 90, BRASS));
}

void _addFlag(RoomPlan& room, PlanPoint at, const Finish& cloth, const Finish& stripe) {
    room.props.push_back(pillar(at.x, at.z, 22, 2460, BRASS));
    room.props.push_back(globe(at.x, at.z, 52, GOLD, {.above = 2490}));
    room.props.push_back(pillar(at.x, at.z, 130, 1350, cloth, {.above = 1000}));
    // Set off by 60 both ways, the stripe reaches about 51 out of the cloth towards the
    // south-east; without that it would vanish inside the wider pillar.
    room.props.push_back(pillar(at.x + 60, at.z - 60, 96, 1290, stripe, {.above = 980}));
}

/// Verdance: a lake, a pyramid, an observatory, woods, and brass where there would be glass.
void _addModel(RoomPlan& room) {
    constexpr float TABLE = 780, HALF = 600, GLASS = 470;
    constexpr Finish LAKE = {.color = color(52, 112, 132), .gloss = 0.5f},
                     GRASS = {.color = color(96, 130, 64)}, STONE = {.color = color(206, 194, 160)},
                     WOODS = {.color = color(48, 86, 44)};
    const auto put = [&room](float x, float z, float width, float depth, float above, float height,
                             const Finish& finish, s32 yaw = 0) {
        // Counted from the middle of the island and from the table's upper face, so the whole
        // model moves with ISLAND and TABLE.
        room.props.push_back(block(ISLAND.x + x, ISLAND.z + z, width, depth, height, finish,
                                   {.above = TABLE + above, .yaw = yaw, .blocks = false}));
    };
    const auto hill = [&room](float x, float z, float radius, float above, float height,
                              const Finish& finish) {
        room.props.push_back(pillar(ISLAND.x + x, ISLAND.z + z, radius, height, finish,
                                    {.above = TABLE + above, .blocks = false}));
    };
    // The leg and the table top are the only parts of the model that don't turn `blocks` off.
    room.props.push_back(pillar(ISLAND.x, ISLAND.z, 230, TABLE - 90, WALNUT));
    room.props.push_back(
        block(ISLAND.x, ISLAND.z, 2 * HALF + 60, 2 * HALF + 60, 90, DARK_WOOD, {.above = TABLE - 90}));
    put(0, 0, 2 * HALF, 2 * HALF, 0, 14, LAKE);
    hill(-100, 100, 430, 0, 40, GRASS);
    hill(330, -290, 210, 0, 36, GRASS);
    put(120, -90, 80, 440, 0, 44, STONE, 600);
    for (s32 step = 0; step != 5; step++) {
        const float wide = 310 - 56 * static_cast<float>(step), above = 40 + 40 * static_cast<float>(step);
        // Five steps, 310, 254, 198, 142 and 86 wide, each 40 high. The first stands on the hill,
        // whose top is at 40, and the last ends at 240.
        put(-140, 210, wide, wide, above, 40, STONE, 200);
    }
    hill(330, -290, 92, 36, 80, STONE);
    // The dome's middle is level with the top of its drum, at 36 + 80 = 116, so the upper half
    // shows.
    room.props.push_back(
        globe(ISLAND.x + 330, ISLAND.z - 290, 94, WHITE, {.above = TABLE + 116, .blocks = false}));
    for (s32 tree = 0; tree != 20; tree++) {
        // Turning 2.4 radians, about 137.5 degrees, for each tree while moving 10 outwards
        // scatters them without visible rows, and the same way every time. The spiral has the
        // large hill's middle.
        const float turn = static_cast<float>(tree) * 2.4f, out = 210 + 10 * static_cast<float>(tree);
        const float x = out * std::cos(turn) - 100, z = out * std::sin(turn) + 100;
        // Leaves out trees on the pyramid: its lowest step reaches about 219 from the middle to a
        // corner. Tree 1 would be some 128 away and is dropped, while tree 0 at about 273 stays.
        if (std::hypot(x + 140, z - 210) > 220) {
            room.props.push_back(globe(ISLAND.x + x, ISLAND.z + z, 28 + static_cast<float>(tree % 3) * 8,
                                       WOODS, {.above = TABLE + 64, .blocks = false}));
        }
    }
    for (const float side : {-HALF, HALF}) {
        // Only the edges of the case exist: bars 470 above the table, and a post at each of the
        // four corners.
        put(side, 0, 22, 2 * HALF, GLASS, 22, BRASS);
        put(0, side, 2 * HALF, 22, GLASS, 22, BRASS);
        for (const float other : {-HALF, HALF}) {
            put(side, other, 22, 22, 0, GLASS, BRASS);
        }
    }
}

void _furnish(RoomPlan& room, OfficeHour hour) {
    for (const u32 wall : {WALL_NORTH, WALL_NORTH_EAST, WALL_NORTH_WEST}) {
        _addWindow(room, wall, hour);
    }
    _addDesk(room);
    _addModel(room);
    _addFlag(room, {-1180, 7820}, BLUE, GOLD);
    _addFlag(room, {1180, 7820}, RED, WHITE);
    // A round rug, and in its middle what he stands for
    constexpr struct {
        float radius;
        Finish finish;
    } RINGS[] = {{1560, GOLD}, {1480, BLUE}, {620, GOLD}, {560, WHITE}, {330, BLUE}};
    // Each ring is a disc from the floor, 4 higher than the one before: 4, 8, 12, 16, 20. They
    // must go from wide to narrow, or a wide one would bury those before it.
    float above = 4;
    for (const auto& [radius, finish] : RINGS) {
        room.props.push_back(pillar(0, 3050, radius, above, finish, {.blocks = false}));
        above += 4;
    }
    for (const float side : {-1.0f, 1.0f}) {
        _add(room, {side * 1750, 2900}, 760, 1900, 0, 400, SOFA);
        // The back rests on the seat at 400 and stands 20 out behind it, away from the table.
        _add(room, {side * 2060, 2900}, 180, 1900, 400, 420, SOFA);
    }
    _add(room, {0, 2900}, 700, 1000, 330, 50, DARK_WOOD);
    _add(room, {0, 2900}, 560, 820, 0, 330, WALNUT);

    // At the southern end a fireplace between two doors
    const auto hang = [&room](u32 wall, float from, float width, float height, const Finish& finish,
                              float depth, float frame = 0) {
        // Everything hung this way is centred on its wall; the gold finish matters only where a
        // frame width is given.
        room.panels.push_back({.wall = wall,
                               .at = planWall(room, wall).length / 2,
                               .above = from,
                               .width = width,
                               .height = height,
                               .finish = finish,
                               .frame = frame,
                               .frameFinish = GOLD,
                               .depth = depth});
    };
    hang(WALL_SOUTH, 0, 1400, 1150, WHITE_MARBLE, 220);
    // The dark opening is 10 deeper than the marble around it, which keeps it in front.
    hang(WALL_SOUTH, 0, 800, 760, {.color = color(24, 20, 18)}, 230);
    hang(WALL_SOUTH, 1450, 1000, 1250,
         {.pattern = Pattern::PAINTING, .color = color(96, 84, 52), .other = color(146, 156, 150)}, 60, 70);
    for (const u32 wall : {WALL_SOUTH_EAST, WALL_SOUTH_WEST}) {
        // These doors are wall panels only. Nothing is added to the room's doors here, so whoever
        // needs a way out must add it to the plan.
        hang(wall, 0, 1050, 2250, WAINSCOT, 70, 90);
    }
}

// --- By the windows, by the lamp on the desk, or both

void _addLights(RoomPlan& room, OfficeHour hour) {
    if (hour == OfficeHour::NIGHT) {
        room.ambient = {0.03f, 0.034f, 0.05f};
        // Belongs to the desk lamp and sits at the height of its shade, 1060 to 1190; it has to
        // move along with the lamp.
        addLight(room, {DESK.x - 800, DESK.z - 60}, 1150, color(255, 212, 148), 1.0f, 600, 4600);
        addLight(room, {0, 7800}, 2300, color(120, 146, 206), 0.3f, 900, 5200);
        addLight(room, ISLAND, 2300, color(255, 226, 180), 0.5f, 500, 2500);
        // Night has its own three lights, and those of the day below must not be added to them.
        return;
    }
    // Every hour other than night and sunrise gets the paler colour.
    const u32 day = hour == OfficeHour::SUNRISE ? color(255, 214, 160) : color(255, 236, 204);
    constexpr u32 EVENLY = color(255, 240, 216);
    room.ambient = {0.16f, 0.155f, 0.15f};
    // Three lights stand near the windows, the strongest in the middle; the two after them, weaker
    // and without the colour of the hour, fill the room towards the south.
    addLight(room, {0, 7800}, 2300, day, 1.0f, 900, 5200);
    addLight(room, {-2100, 6700}, 2200, day, 0.7f, 700, 4200);
    addLight(room, {2100, 6700}, 2200, day, 0.7f, 700, 4200);
    addLight(room, {0, 4300}, 3000, EVENLY, 0.6f, 1500, 5600);
    addLight(room, {0, 1900}, 2700, EVENLY, 0.5f, 1200, 4600);
}

} // namespace

PlanView officeView(OfficeView view) {
    // Heights are negative upwards here, unlike `above` elsewhere: OFFICE_ISLAND looks at -860,
    // which is 80 over the model's table at 780.
    constexpr PlanView VIEWS[] = {
        {.number = OFFICE_ALL, .from = {-1500, -1850, 1000}, .at = {150, -900, 6300}, .zoom = 240},
        {.number = OFFICE_VISITOR, .from = {420, -1480, 6450}, .at = {800, -1130, 4650}, .zoom = 230},
        {.number = OFFICE_PRESIDENT, .from = {640, -1400, 4950}, .at = {40, -1010, 6800}, .zoom = 290},
        {.number = OFFICE_WINDOW, .from = {330, -1530, 8330}, .at = {140, -1130, 5500}, .zoom = 230},
        {.number = OFFICE_BOTH, .from = {-2900, -1450, 5300}, .at = {350, -950, 5700}, .zoom = 250},
        {.number = OFFICE_ISLAND, .from = {1150, -1850, 3950}, .at = {2350, -860, 5080}, .zoom = 270},
        {.number = OFFICE_OUTSIDE, .from = {350, -1600, 4450}, .at = {-20, -1480, 8200}, .zoom = 250},
        {.number = OFFICE_LAMP, .from = {-250, -1500, 4150}, .at = {-1330, -1150, 6300}, .zoom = 270},
    };
    // The entries must follow the order of OfficeView without gaps, starting at OFFICE_ALL.
    // Nothing checks the range, so any other value reads outside the table.
    return VIEWS[view - OFFICE_ALL];
}

RoomPlan presidentsOffice(u8 stage, u8 area, OfficeHour hour) {
    RoomPlan room = {.stage = stage, .area = area};
    for (u32 corner = 0; corner != WALLS; corner++) {
        // Half a step back puts the middle of a wall in the north instead of a corner: corners 0
        // and 1 are at -15 and 15 degrees, about x -880 and 880, with the north wall between them.
        const float angle = (static_cast<float>(corner) - 0.5f) * 2 * std::numbers::pi_v<float> / WALLS;
        room.outline.push_back({HALF_WIDTH * std::sin(angle), MIDDLE + HALF_DEPTH * std::cos(angle)});
    }
    room.height = HIGH;
    room.floor = CARPET;
    room.walls = WALL;
    room.ceiling = WHITE;
    room.wainscot = 820;
    room.wainscotFinish = WAINSCOT;
    // Needs the finished outline, since the panels are centred by the length of their walls.
    _furnish(room, hour);
    _addLights(room, hour);
    // Only these five become views of the room; OFFICE_ISLAND, OFFICE_OUTSIDE and OFFICE_LAMP are
    // to be had from officeView alone.
    for (const OfficeView view : {OFFICE_ALL, OFFICE_VISITOR, OFFICE_PRESIDENT, OFFICE_WINDOW, OFFICE_BOTH}) {
        room.views.push_back(officeView(view));
    }
    return room;
}
