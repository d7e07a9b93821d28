// What stands on the plaza: police cars with their sirens on, a helicopter that has come down, barriers along
// the way, and the tower.
#include "discmake/content/rooms/kit/looks/meridane_finishes.h"
#include "discmake/content/rooms/kit/looks/shining.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/plaza/plaza_plan.h"

#include <cmath>

namespace {

constexpr Finish WET_STONE = {.pattern = Pattern::TILES,
                              .color = color(104, 102, 104),
                              .other = color(44, 46, 54),
                              .size = 1100,
                              .gloss = 0.35f};
constexpr Finish FACADE = {
    .pattern = Pattern::TILES, .color = color(150, 138, 118), .other = color(84, 76, 66), .size = 1500};
constexpr Finish BLACK_PAINT = {.color = color(26, 28, 34), .gloss = 0.5f},
                 WHITE_PAINT = {.color = color(212, 214, 216), .gloss = 0.4f},
                 GLASS = {.color = color(18, 24, 32), .gloss = 0.7f}, RUBBER = {.color = color(16, 16, 18)},
                 STEEL = {.color = color(96, 102, 108), .gloss = 0.3f}, BURNT = {.color = color(34, 30, 30)},
                 ORANGE = {.color = color(214, 104, 34)};

/// Adds blocks by their places in something that is turned.
struct Turned {
    // The yaw counts 4096 to a full turn. At 0, ahead is along z and right is along x; at 1024,
    // ahead is along x and right is against z.
    PlanPoint at;
    s32 yaw;
    // Only add needs a room; place works without one, as plazaSirens uses it.
    RoomPlan* room = nullptr;

    PlanPoint place(float right, float ahead) const {
        const float turn = yawRadians(yaw), sine = std::sin(turn), cosine = std::cos(turn);
        return {at.x + right * cosine + ahead * sine, at.z - right * sine + ahead * cosine};
    }
    // The width goes across, the length goes ahead, and above is the height of the underside.
    // Unless blocks is set, she can walk through what is added.
    void add(float right, float ahead, float width, float length, float above, float height,
             const Finish& finish, bool blocks = false) const {
        const PlanPoint middle = place(right, ahead);
        room->props.push_back(block(middle.x, middle.z, width, length, height, finish,
                                    {.above = above, .yaw = yaw, .blocks = blocks}));
    }
};

struct Car {
    PlanPoint at;
    s32 yaw;
    u32 siren;
};
// The red car must stay last, since plazaSirens promises its points in that order.
constexpr Car _gCars[] = {{{19300, 7300}, 2700, color(74, 118, 255)},
                          {{11400, 9700}, 1500, color(74, 118, 255)},
                          {{4300, 3300}, 400, color(255, 60, 44)}};
// Shared by the lamps that _addCar builds and the points that plazaSirens gives, so that both stay
// together.
constexpr float SIREN_ASIDE = 320, SIREN_BACK = -200, SIREN_ABOVE = 1350;

void _addCar(RoomPlan& room, const Car& what) {
    const Turned car = {what.at, what.yaw, &room};
    // One box for each axle, 20 wider than the body, so that it looks like a wheel on either side.
    for (const float ahead : {-1400.0f, 1400.0f}) {
        car.add(0, ahead, 1820, 640, 0, 640, RUBBER);
    }
    // The body is the only part that blocks her. The others are stacked by height: the body ends
    // at 250 + 560 = 810, where the glass begins; the roof lies on that at 1290, and the sirens on
    // the roof at 1350.
    car.add(0, 0, 1800, 4600, 250, 560, BLACK_PAINT, true);
    car.add(0, -100, 1830, 1900, 280, 540, WHITE_PAINT);
    car.add(0, -250, 1500, 2300, 810, 480, GLASS);
    car.add(0, -250, 1460, 1700, 1290, 60, WHITE_PAINT);
    for (const float side : {-SIREN_ASIDE, SIREN_ASIDE}) {
        car.add(side, SIREN_BACK, 560, 260, SIREN_ABOVE, 130, shining(what.siren));
    }
    // The body ends 2300 ahead of the middle. A lamp reaches from 2260 to 2320, so it stands out
    // by 20 and isn't hidden inside.
    car.add(-600, 2290, 340, 60, 500, 160, shining(color(255, 244, 214)));
    car.add(600, 2290, 340, 60, 500, 160, shining(color(255, 244, 214)));
}

void _addHelicopter(RoomPlan& room) {
    // The film of the wreck looks at this place through AT_WRECK, so the two must move together.
    // Nothing of the wreck blocks her.
    constexpr PlanPoint AT = {-3300, 12600};
    const Turned wreck = {AT, 700, &room};
    room.props.push_back(globe(AT.x, AT.z, 1250, BURNT, {.above = 700, .blocks = false}));
    wreck.add(0, 700, 1500, 1600, 300, 1300, BURNT);
    wreck.add(0, -3000, 420, 4600, 900, 460, BURNT);
    wreck.add(0, -5200, 120, 700, 900, 1700, STEEL);
    wreck.add(900, 400, 5200, 300, 1900, 60, STEEL);
    wreck.add(-300, -900, 260, 6400, 2000, 60, STEEL);
    // Flames: each is a row of balls that grow smaller and lighter upwards.
    for (const auto& [x, z, size] : {std::array{-2500.0f, 12050.0f, 260.0f},
                                     {-2850.0f, 11750.0f, 190.0f},
                                     {-3900.0f, 11600.0f, 230.0f},
                                     {-2250.0f, 12500.0f, 170.0f},
                                     {-3400.0f, 12500.0f, 330.0f},
                                     {-4700.0f, 12700.0f, 210.0f}}) {
        // The flame at x -3400 burns on top of the wreck and the others on the ground. It is known
        // by its x alone, so a change in the list above has to be made here too.
        const float ground = x == -3400 ? 1900 : 0;
        // With size 260 the balls shrink from 260 to about 83 and rise from 130 to 1014. The green
        // part of the colour ends at 120 + 28 * 4 = 232; a sixth ball would make it 260, more than
        // a byte holds.
        for (s32 i = 0; i != 5; i++) {
            const float part = static_cast<float>(i), lean = i % 2 ? 50.0f : -40.0f;
            room.props.push_back(
                globe(x + lean, z + lean / 2, size * (1 - part * 0.17f),
                      shining(color(255, static_cast<u8>(120 + 28 * i), static_cast<u8>(30 + 24 * i))),
                      {.above = ground + size * (0.5f + part * 0.85f), .blocks = false}));
        }
    }
    addLight(room, {-2300, 12100}, 1900, color(255, 138, 50), 2.6f, 1800, 8200);
}

void _addTower(RoomPlan& room) {
    constexpr float FRONT = 17000, DOOR = 990;
    const auto add = [&room](const PlanProp& prop) { room.props.push_back(prop); };
    const PropStyle seen = {.blocks = false};
    // The block is 6000 deep around FRONT + 3000, so its face lies exactly at FRONT. What
    // decorates it is set a little before that, or it would vanish inside.
    add(block(1000, FRONT + 3000, 26000, 6000, 17000, FACADE, seen));
    for (s32 number = -5; number <= 5; number++) {
        // Both halves are moved 500 outwards to leave room for the door and its two walls: the
        // nearest columns stand at -1810 and 3790, with the door at 990.
        const float x = DOOR + 2300 * static_cast<float>(number) +
                        (number < 0   ? -500.0f
                         : number > 0 ? 500.0f
                                      : 0);
        // Number 0 is the door's own place, so it gets windows but no column.
        if (number) {
            add(block(x, FRONT - 180, 620, 420, 16500, WHITE_MARBLE, seen));
        }
        for (s32 storey = 1; storey != 7; storey++) {
            // A fixed pattern that looks random but is the same each time. Each row of six storeys
            // has two lit windows: for number 0 they are storeys 1 and 4, where the sums are 45
            // and 60.
            const bool isLit = (number * 7 + storey * 5 + 40) % 3 == 0;
            const Finish pane = isLit ? shining(color(196, 162, 104)) : GLASS;
            // The lowest window begins at 3800, just over the brass above the door, which ends at
            // 3720.
            add(block(x + 1200, FRONT - 20, 900, 60, 1300, pane,
                      {.above = 1700 + 2100 * static_cast<float>(storey), .blocks = false}));
        }
    }
    // The door between two walls, with light behind it
    add(block(DOOR, FRONT - 60, 2500, 160, 2900, shining(color(255, 226, 170)), seen));
    for (const float side : {-1.0f, 1.0f}) {
        add(block(DOOR + side * 1420, FRONT - 420, 420, 900, 3300, GREEN_MARBLE, seen));
    }
    add(block(DOOR, FRONT - 420, 3300, 1100, 420, BRASS, {.above = 3300, .blocks = false}));
    for (const float side : {-420.0f, 420.0f}) {
        add(block(DOOR + side, FRONT - 150, 60, 60, 2900, BRASS, seen));
    }
    addLight(room, {DOOR, FRONT - 1500}, 3000, color(255, 220, 160), 1.6f, 1200, 6200);
}

// --- Barriers between her way and those who look on

Turned _barrier(size_t pair, bool isRight) {
    constexpr float ASIDE = 2750;
    static const std::vector<Point> way = plazaWay();
    // Pair 0 stands at frame 6 and pair 16 at frame 358. The direction is read 8 frames further
    // on, so that frame too must lie within the 400 of the way: there is room for 18 pairs at
    // most.
    const size_t frame = 6 + 22 * pair;
    const Point at = way[frame], along = way[frame + 8] - at;
    // Dividing by the length here makes the sideways step 2750 long however far apart the two
    // frames are. On the way west, right is towards greater z, as it is for the film's camera.
    const float aside = (isRight ? ASIDE : -ASIDE) / std::hypot(along.x, along.z);
    return {{at.x + aside * along.z, at.z - aside * along.x},
            static_cast<s32>(std::atan2(along.x, along.z) / radians(360) * 4096)};
}
constexpr float BARRIER_HEIGHT = 960;

void _addBarriers(RoomPlan& room) {
    for (size_t pair = 0; pair != PLAZA_BARRIERS; pair++) {
        for (const bool isRight : {false, true}) {
            Turned barrier = _barrier(pair, isRight);
            barrier.room = &room;
            // The board takes up the top 260 of the height, and the colours change from pair to
            // pair. No part blocks her.
            barrier.add(0, 0, 60, 1150, BARRIER_HEIGHT - 260, 260, pair % 2 ? ORANGE : WHITE_PAINT);
            barrier.add(0, -480, 70, 70, 0, BARRIER_HEIGHT, STEEL);
            barrier.add(0, 480, 70, 70, 0, BARRIER_HEIGHT, STEEL);
        }
    }
}

void _addLamps(RoomPlan& room) {
    for (const PlanPoint at : {PlanPoint{21800, 5400}, {16700, -600}, {11300, 9300}, {7900, 3700}}) {
        room.props.push_back(pillar(at.x, at.z, 90, 3600, GREEN_MARBLE, {.blocks = false}));
        // The lamp's middle is 200 over the pillar, less than its radius of 230, so the two touch.
        room.lamps.push_back({.x = at.x,
                              .z = at.z,
                              .above = 3800,
                              .color = color(214, 226, 255),
                              .power = 1.7f,
                              .inner = 1900,
                              .outer = 9000,
                              .radius = 230});
    }
}

} // namespace

// Sets the look and appends the props and lamps, so it should be called once for a room. The
// outline is left to the caller. The barriers take their places from plazaWay, which needs no
// room, so the films can build their scene through here.
void addPlazaGround(RoomPlan& room) {
    room.height = 0;
    room.sky = Sky::CITY;
    room.floor = WET_STONE;
    room.walls = FACADE;
    room.ambient = {0.09f, 0.1f, 0.16f};
    for (const Car& car : _gCars) {
        _addCar(room, car);
    }
    _addHelicopter(room);
    _addTower(room);
    _addBarriers(room);
    _addLamps(room);
}

std::vector<Point> plazaSirens() {
    std::vector<Point> sirens;
    for (const Car& car : _gCars) {
        for (const float side : {-SIREN_ASIDE, SIREN_ASIDE}) {
            // The point is the top of the lamp, 1350 + 130 over the ground; it is negative because
            // y points down. For each car the left one comes first.
            const PlanPoint at = Turned{car.at, car.yaw}.place(side, SIREN_BACK);
            sirens.push_back({at.x, -SIREN_ABOVE - 130, at.z});
        }
    }
    return sirens;
}

Point plazaBarrier(size_t pair, bool isRight) {
    const PlanPoint at = _barrier(pair, isRight).at;
    return {at.x, -BARRIER_HEIGHT, at.z};
}
