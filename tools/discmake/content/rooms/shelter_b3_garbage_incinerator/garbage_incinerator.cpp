// The garbage incinerator: the gut of a burning machine. Walls of sooty brick, chutes high up in them, and
// fire below the grates of the floor.
#include "discmake/content/content.h"
#include "discmake/content/figures/materials.h"
#include "discmake/content/rooms/room_plan.h"
#include "discmake/games/saved_games.h"
#include "main/memory/place_in.h"
#include "main/memory/places.h"
#include "shared/actor/encounter_spots.h"

#include <cmath>

namespace {

// Two corridors, which meet in the north-east
constexpr float WEST = 0, INNER_WEST = 11200, EAST = 16800;
constexpr float NORTH = 300, INNER_SOUTH = -5300, SOUTH = -26000;
constexpr float HEIGHT = 5600;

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
                         .color = color(142, 118, 104),
                         .other = color(206, 140, 60),
                         .size = 1050,
                         .gloss = 0.2f};
constexpr Finish ASH = {
    .pattern = Pattern::SAND, .color = color(92, 86, 82), .other = color(48, 42, 40), .size = 700};
constexpr Finish BLACK = {.color = color(6, 5, 5)};
constexpr Finish FIRE = {.pattern = Pattern::GLOW, .color = color(255, 126, 34)};
constexpr Finish EMBERS = {.pattern = Pattern::GLOW, .color = color(196, 58, 20)};

enum Facing : s32 { FACING_NORTH = 0, FACING_EAST = 1024, FACING_SOUTH = 2048, FACING_WEST = 3072 };

class Furnace {
public:
    explicit Furnace(RoomPlan& room) : mRoom(room) {}

    void build() {
        for (const EncounterSpot& spot : gShelterB3GarbageIncineratorEncounterSpots) {
            addChute(spot);
        }
        constexpr float MIDDLE_Z = (NORTH + INNER_SOUTH) / 2, MIDDLE_X = (INNER_WEST + EAST) / 2;
        for (const float x : {1500.0f, 4500.0f, 7500.0f, 10500.0f}) {
            addGrate(x, MIDDLE_Z, true);
        }
        for (const float z : {-2500.0f, -6200.0f, -9600.0f, -13000.0f, -16400.0f, -19800.0f, -23200.0f}) {
            addGrate(MIDDLE_X, z, false);
        }
        addPipes();
        addChains();
        // What the fire has left
        addAsh(300, INNER_SOUTH + 300, 620);
        addAsh(EAST - 350, NORTH - 350, 760);
        addAsh(EAST - 200, -14700, 560);
        addAsh(INNER_WEST + 250, -19300, 640);
        addAsh(EAST - 300, SOUTH + 300, 700);
        // Over the gates
        addSignal({WEST + 60, -714}, FACING_EAST);
        addSignal({14037, SOUTH + 60}, FACING_NORTH);
    }

private:
    void add(float x, float z, float width, float depth, float above, float height, const Finish& finish) {
        mRoom.props.push_back(block(x, z, width, depth, height, finish, {.above = above, .blocks = false}));
    }

    /// On a wall that faces the way of `yaw`. Cameras behind the wall don't see it.
    void addOnWall(PlanPoint at, s32 yaw, float aside, float width, float depth, float above, float height,
                   const Finish& finish) {
        const float turn = yawRadians(yaw);
        PlanProp prop = block(at.x + aside * std::cos(turn), at.z - aside * std::sin(turn), width, depth,
                              height, finish, {.above = above, .yaw = yaw, .blocks = false});
        prop.solid.cutaway = SceneCutaway::FROM_BEHIND;
        mRoom.props.push_back(prop);
    }

    /// A black mouth with a lip, out of which creatures leap, and soot below it.
    void addChute(const EncounterSpot& spot) {
        constexpr float WIDE = 1500, TALL = 1050, LIP = 520, FRAME = 120;
        const float above = static_cast<float>(-spot.y);
        const auto put = [&](float aside, float width, float depth, float from, float height,
                             const Finish& finish) {
            addOnWall({static_cast<float>(spot.x), static_cast<float>(spot.z)}, spot.yaw, aside, width, depth,
                      from, height, finish);
        };
        put(0, WIDE, LIP, above - FRAME, FRAME, IRON);
        put(0, WIDE, 60, above, TALL, BLACK);
        put(0, WIDE + 2 * FRAME, 150, above + TALL, FRAME, RUST);
        put(0, 700, 24, 500, above - 620, SOOT);
        for (const float side : {-1.0f, 1.0f}) {
            put(side * (WIDE + FRAME) / 2, FRAME, 150, above - FRAME, TALL + FRAME, RUST);
        }
    }

    /// Fire below bars, and its light from there.
    void addGrate(float x, float z, bool isAlongX) {
        constexpr float LONG = 2000, WIDE = 900, STEP = 200;
        const auto put = [&](float at, float length, float width, float above, float height,
                             const Finish& finish) {
            add(isAlongX ? x + at : x, isAlongX ? z : z + at, isAlongX ? length : width,
                isAlongX ? width : length, above, height, finish);
        };
        put(0, LONG, WIDE, 0, 4, EMBERS);
        put(0, LONG, WIDE / 3, 4, 2, FIRE);
        for (float at = -LONG / 2; at <= LONG / 2; at += STEP) {
            put(at, 90, WIDE + 120, 6, 14, IRON);
        }
        for (const float above : {300.0f, 2500.0f}) {
            mRoom.lamps.push_back({.x = x,
                                   .z = z,
                                   .above = above,
                                   .color = above < 1000 ? color(255, 118, 44) : color(255, 166, 104),
                                   .power = above < 1000 ? 0.75f : 0.6f,
                                   .inner = 1100,
                                   .outer = 5200,
                                   .radius = 0});
        }
    }

    void addAsh(float x, float z, float radius) {
        mRoom.props.push_back(globe(x, z, radius, ASH, {.above = -0.45f * radius}));
        mRoom.props.push_back(block(x, z, 1.5f * radius, 1.5f * radius, 300, ASH, {.isSeen = false}));
    }

    void addSignal(PlanPoint at, s32 yaw) {
        addOnWall(at, yaw, 0, 130, 180, 2330, 130, EMBERS);
        mRoom.lamps.push_back({.x = at.x,
                               .z = at.z,
                               .above = 2250,
                               .color = color(255, 70, 40),
                               .power = 0.7f,
                               .inner = 500,
                               .outer = 2400,
                               .radius = 0});
    }

    /// They once held what was to burn.
    void addChains() {
        constexpr float ASIDE = 1500, LOW = 3050;
        const auto hang = [this](float x, float z) {
            add(x, z, 46, 46, LOW, HEIGHT - LOW, IRON);
            add(x, z, 230, 60, LOW - 40, 60, RUST);
        };
        for (float x = 2000; x < INNER_WEST; x += 3000) {
            hang(x, (NORTH + INNER_SOUTH) / 2 + ASIDE);
            hang(x + 1500, (NORTH + INNER_SOUTH) / 2 - ASIDE);
        }
        for (float z = -8500; z > SOUTH; z -= 3000) {
            hang((INNER_WEST + EAST) / 2 + ASIDE, z);
            hang((INNER_WEST + EAST) / 2 - ASIDE, z - 1500);
        }
    }

    void addPipes() {
        constexpr float STEP = 3000, RIB = 260, BEAM = HEIGHT - 400;
        for (const float above : {4300.0f, 4700.0f}) {
            addOnWall({(WEST + EAST) / 2, NORTH}, FACING_SOUTH, 0, EAST - WEST, 440, above, 220, RUST);
            addOnWall({EAST, (NORTH + SOUTH) / 2}, FACING_WEST, 0, NORTH - SOUTH, 440, above, 220, RUST);
        }
        const auto addRib = [this](PlanPoint at, s32 yaw) {
            addOnWall(at, yaw, 0, RIB, 240, 0, HEIGHT, IRON);
        };
        for (float x = 500; x < EAST; x += STEP) {
            addRib({x, NORTH}, FACING_SOUTH);
            if (x < INNER_WEST) {
                addRib({x, INNER_SOUTH}, FACING_NORTH);
                add(x, (NORTH + INNER_SOUTH) / 2, RIB, NORTH - INNER_SOUTH, BEAM, RIB, IRON);
            }
        }
        for (float z = -7000; z > SOUTH; z -= STEP) {
            addRib({INNER_WEST, z}, FACING_EAST);
            addRib({EAST, z}, FACING_WEST);
            add((INNER_WEST + EAST) / 2, z, EAST - INNER_WEST, RIB, BEAM, RIB, IRON);
        }
    }

    RoomPlan& mRoom;
};

/// Where the part of a corridor begins that a view shows. Cameras look the way that she has to go, to where
/// creatures leap from the walls.
struct Stretch {
    u8 view;
    float from;
};
constexpr Stretch EASTWARD[] = {{2, WEST}, {3, 3750}, {4, 7500}};
constexpr Stretch SOUTHWARD[] = {{5, NORTH},   {6, -2500},   {7, INNER_SOUTH}, {10, -9440},
                                 {11, -13580}, {12, -17720}, {9, -21860}};

void _addViews(RoomPlan& room) {
    constexpr float ACROSS = (NORTH + INNER_SOUTH) / 2, ALONG = (INNER_WEST + EAST) / 2;
    constexpr float BEHIND = 4100, BEHIND_CORNER = 4650, AHEAD = 4100; // there is no wall to the west
    const auto add = [&room](u8 number, Point from, Point at) {
        room.views.push_back({.number = number, .from = from, .at = at, .zoom = 260});
    };
    const auto change = [&room](PlanPoint from, PlanPoint to, u8 left, u8 right) {
        room.boundaries.push_back({.from = from, .to = to, .left = left, .right = right});
    };
    for (const Stretch& stretch : EASTWARD) {
        add(stretch.view, {stretch.from - BEHIND, -2600, ACROSS}, {stretch.from + AHEAD, -1150, ACROSS});
        if (&stretch != EASTWARD) {
            change({stretch.from, INNER_SOUTH}, {stretch.from, NORTH}, (&stretch)[-1].view, stretch.view);
        }
    }
    for (const Stretch& stretch : SOUTHWARD) {
        const float behind = stretch.from > INNER_SOUTH ? BEHIND_CORNER : BEHIND;
        add(stretch.view, {ALONG, -2600, stretch.from + behind}, {ALONG, -1150, stretch.from - AHEAD});
        if (&stretch != SOUTHWARD) {
            change({INNER_WEST, stretch.from}, {EAST, stretch.from}, (&stretch)[-1].view, stretch.view);
        }
    }
    const float middle = SOUTHWARD[1].from;
    change({INNER_WEST, middle}, {INNER_WEST, NORTH}, 4, 5);
    change({INNER_WEST, INNER_SOUTH}, {INNER_WEST, middle}, 4, 6);
    // She arrives from the pit.
    add(8, room.views[0].from, room.views[0].at);
}

RoomPlan _incinerator() {
    RoomPlan room = {.stage = STAGE_SHELTER, .area = area::ShelterB3GarbageIncinerator};
    room.outline = {{WEST, INNER_SOUTH}, {WEST, NORTH},       {EAST, NORTH},
                    {EAST, SOUTH},       {INNER_WEST, SOUTH}, {INNER_WEST, INNER_SOUTH}};
    room.height = HEIGHT;
    room.floor = PLATES;
    room.walls = FIRE_BRICK;
    room.ceiling = SOOT;
    room.ambient = {0.07f, 0.04f, 0.03f};
    room.steps = STEPS_ON_METAL;
    room.doors = {{.entry = 2, .leaf = GATE, .frame = IRON}, {.entry = 3, .leaf = GATE, .frame = IRON}};
    Furnace(room).build();

    _addViews(room);
    room.rewards = {{.variant = 2,
                     .items = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_556_RIFLE_ROUND},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_2,
                     .isForHardGames = true}};
    return room;
}
const RoomContent _gIncinerator(_incinerator);

/// The mad chasers look for their colours two rows below those of others.
const DiscContent _gChaserColors([](DiscBuilder& discs) {
    discs.addChunk({.archive = 0, .file = 342400}, figurePalette());
});

std::vector<SavedGame> _makeGames() {
    return {savedFight(
        "creatures", "the incinerator's waves",
        placeIn(STAGE_SHELTER, area::ShelterB3GarbageIncinerator, {.view = 2, .warp = 3, .variant = 2}),
        INVENTORY_ITEM_M4A1_RIFLE)};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
