// The back street, by day and by night: an alley behind the shops that turns north, where its west side is
// open to the desert. By the time she gets here the sun is low.
#include "rooms/saltreach_back_street/back_street.h"
#include "discmake/content/rooms/kit/looks/furniture.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/games/saved_games.h"
#include "gameplay/items/item_ids.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

#include <iterator>

namespace {

// --- The place

constexpr float WIDE = 3400, CORNER = 7300, EAST = CORNER + WIDE, OPEN_FROM = 8600, NORTH = 13500;
// Numbers of the outline's walls, in its order: wall n runs from point n to point n + 1, the last
// one back to point 0. A point put into the outline shifts all later numbers. A door's `at` counts
// from its wall's first point, so on WALL_OF_SHOP it runs southward from NORTH and on
// WALL_OF_WAREHOUSE westward from EAST.
enum Wall : u32 {
    WALL_OF_CELLAR,
    WALL_NORTH,
    WALL_WEST,
    WALL_OPEN,
    WALL_OF_HOUSE,
    WALL_OF_SHOP,
    WALL_OF_WAREHOUSE
};
// Indexes into the plan's captions. 0, 1 and 5 to 8 get no text from _addLooks(), but keep their
// slots so that the numbers after them hold. CAPTIONS comes to 10, the size of the list there.
enum Caption : u8 {
    CAPTION_HOUSE_BY_DAY = 2,
    CAPTION_DESERT,
    CAPTION_WASHING,
    CAPTION_HOUSE_BY_NIGHT = 9,
    CAPTIONS,
};

constexpr Finish SAND = {
    .pattern = Pattern::SAND, .color = color(170, 130, 92), .other = color(126, 94, 64), .size = 900};
constexpr Finish BRICKS = {
    .pattern = Pattern::BRICKS, .color = color(154, 106, 80), .other = color(104, 88, 78), .size = 420};
constexpr Finish BOARDS = {
    .pattern = Pattern::PLANKS, .color = color(132, 100, 70), .other = color(74, 54, 38), .size = 240};
constexpr Finish TIN = {.pattern = Pattern::PLANKS,
                        .color = color(128, 122, 114),
                        .other = color(92, 80, 70),
                        .size = 130,
                        .gloss = 0.15f};
constexpr Finish RUST = {.color = color(120, 70, 46), .gloss = 0.1f};
constexpr Finish STEEL = {.color = color(104, 104, 102), .gloss = 0.2f};
constexpr Finish DARK = {.color = color(28, 26, 28)};
constexpr Finish GREEN_DOOR = {
    .pattern = Pattern::PLANKS, .color = color(78, 104, 90), .other = color(44, 60, 52), .size = 175};
constexpr Finish GLASS = {.color = color(206, 200, 178), .gloss = 0.3f};
// Takes the place of GLASS in the lamps by night.
constexpr Finish SHINING = {.pattern = Pattern::GLOW, .color = color(255, 222, 166)};
constexpr Finish WIRE = {.color = color(44, 38, 36)};

// Fills the plan with what stands in and around the alley. Shapes are the same by day and by
// night; only the lamps' finish and their light differ.
class Alley {
public:
    Alley(RoomPlan& room, bool isNight) : mRoom(room), mIsNight(isNight) {}

    // Call it once for a plan, since the parts are appended, and after the outline is set, since
    // furniture is placed by wall numbers.
    void build() {
        addRoofs();
        addLamps();
        addBacks();
        addWires();
        addWashing();
        putUp(mRoom, Furniture::BARRELS, {.wall = WALL_NORTH, .at = 2300});
        putUp(mRoom, Furniture::CRATES, {.wall = WALL_OF_WAREHOUSE, .at = 3100},
              "Empty bottles. All of the same brand.");
        putUp(mRoom, Furniture::CRATES, {.wall = WALL_OF_SHOP, .at = 3300});
        putUp(mRoom, Furniture::BARRELS, {.wall = WALL_OF_HOUSE, .at = 2850});
        putUp(mRoom, Furniture::BENCH, {.wall = WALL_OF_SHOP, .at = 12600},
              "From here they looked at the stars,\nI suppose.");
    }

private:
    /// What stands higher than the walls.
    void addRoofs() {
        // The height at which the blocks begin. They stand outside the outline, 50 behind the
        // wall's line: the one at EAST + 900, 1700 wide, starts at EAST + 50. The first is deeper,
        // 1900 about WIDE + 900, and so reaches 50 over the north wall instead.
        constexpr float WALL = 3600;
        addBox(mRoom, {3600, WIDE + 900}, 7000, 1900, WALL, 1100, TIN);
        addBox(mRoom, {CORNER - 900, 6200}, 1700, 4400, WALL, 700, BOARDS);
        addBox(mRoom, {EAST + 900, 5600}, 1700, 5200, WALL, 900, BRICKS);
        addBox(mRoom, {EAST + 900, 11600}, 1700, 4200, WALL, 400, TIN);
        addBox(mRoom, {5600, -900}, 6400, 1700, WALL, 800, BOARDS);
        addBox(mRoom, {(CORNER + EAST) / 2, NORTH + 900}, WIDE + 1400, 1700, WALL, 1500, BOARDS);
    }

    /// They shine by night.
    void addLamps() {
        // The first four entries of LAMPS are the ends of two tubes, in pairs; what follows are
        // single globes. A change to that list must keep this order.
        constexpr s32 TUBES = 4; // ends of them
        const Finish& glass = mIsNight ? SHINING : GLASS;
        for (s32 i = 0; i < TUBES; i += 2) {
            // A tube runs along x: its length is the difference of both x, so the end with the
            // smaller x comes first, and z is taken from that end alone.
            const SVECTOR &from = back_street::LAMPS[i], &to = back_street::LAMPS[i + 1];
            const PlanPoint at = {static_cast<float>(from.vx + to.vx) / 2, static_cast<float>(from.vz)};
            // Centred on the lamp's height, with the holder right on top: for vy = -2800 the tube
            // fills 2765 to 2835 and the holder 2835 to 2875. Heights are negated because vy
            // counts downwards.
            addBox(mRoom, at, static_cast<float>(to.vx - from.vx), 80, static_cast<float>(-from.vy) - 35, 70,
                   glass);
            addBox(mRoom, {at.x, at.z + 40}, static_cast<float>(to.vx - from.vx) + 80, 120,
                   static_cast<float>(-from.vy) + 35, 40, STEEL);
            // 200 to the south, clear of the tube and of its holder, which reach 40 and 20 that
            // way.
            shine({at.x, at.z - 200}, static_cast<float>(-from.vy));
        }
        for (s32 i = TUBES; i != std::ssize(back_street::LAMPS); i++) {
            const SVECTOR& lamp = back_street::LAMPS[i];
            const PlanPoint at = {static_cast<float>(lamp.vx), static_cast<float>(lamp.vz)};
            mRoom.props.push_back(
                globe(at.x, at.z, 85, glass, {.above = static_cast<float>(-lamp.vy), .blocks = false}));
            addBox(mRoom, at, 230, 230, static_cast<float>(-lamp.vy) + 80, 30, STEEL);
            shine(at, static_cast<float>(-lamp.vy) - 100);
        }
    }
    // Does nothing by day, when the lamps are mere shapes.
    void shine(PlanPoint at, float above) {
        if (mIsNight) {
            addLight(mRoom, at, above, color(255, 204, 136), 0.8f, 900, 5200);
        }
    }

    /// Pipes, boxes that cool rooms in which nobody is, a stair to nowhere.
    void addBacks() {
        for (const float x : {1100.0f, 4100.0f}) {
            addBox(mRoom, {x, WIDE - 70}, 120, 120, 0, 3500, RUST);
        }
        // Each box has its back on a wall: 520 deep and 260 from it. The last one hangs on the
        // west wall, so its sides are swapped.
        for (const auto& [x, z, isAlongX] : {std::tuple{3200.0f, WIDE - 260.0f, true},
                                             {3700.0f, 260.0f, true},
                                             {CORNER + 260.0f, 6500.0f, false}}) {
            addBox(mRoom, {x, z}, isAlongX ? 820 : 520, isAlongX ? 520 : 820, 2350, 620, STEEL);
            // 536 against the 520 of the steel box, so the dark panel stands out by 8 in front;
            // flush faces would lie in the same plane.
            addBox(mRoom, {x, z}, isAlongX ? 640 : 536, isAlongX ? 536 : 640, 2430, 460, DARK);
        }
        // Nine boards, 260 apart and 270 deep, so that they overlap by 10. Their undersides rise
        // by 230 each, from 180 to 2020.
        for (s32 step = 0; step != 9; step++) {
            const float z = 9100 + 260 * static_cast<float>(step);
            addBox(mRoom, {EAST - 420, z}, 800, 270, 230 * static_cast<float>(step) + 180, 60, BOARDS);
        }
        // One flat box under the whole stair: it reaches from z = 8940 to 11340, the boards from
        // 8965 to 11315.
        addBox(mRoom, {EAST - 420, 10140}, 840, 2400, 0, 60, BOARDS, true);
    }

    /// Behind the parapet: something may come running along it.
    void addWires() {
        // 250 west of the open wall's line, so the poles stand outside the outline.
        constexpr float BEHIND = CORNER - 250;
        for (const PlanPoint at : {PlanPoint{BEHIND, 8800}, {BEHIND, 13050}}) {
            mRoom.props.push_back(pillar(at.x, at.z, 90, 5600, BOARDS, {.blocks = false}));
            addBox(mRoom, at, 1700, 90, 5000, 90, BOARDS);
        }
        for (const float x : {-650.0f, 0.0f, 650.0f}) {
            // From pole to pole: 10925 is the middle between 8800 and 13050, and 4250 the way
            // between them. At 5100 the wires lie just over the crossbeams, which end at 5090.
            // Moving a pole means changing both numbers.
            addBox(mRoom, {BEHIND + x, 10925}, 14, 4250, 5100, 14, WIRE);
        }
    }

    /// Across the alley, over her head.
    void addWashing() {
        constexpr float X = 1300, ABOVE = 2900;
        addBox(mRoom, {X, WIDE / 2}, 14, WIDE, ABOVE, 14, WIRE);
        const struct {
            float z, width, height;
            u32 tint;
        } pieces[] = {{700, 620, 800, color(206, 198, 180)},
                      {1500, 460, 560, color(150, 60, 46)},
                      {2400, 900, 850, color(196, 190, 176)}};
        // The pieces hang down from the line: one 800 high begins at 2100 and ends at 2900. Their
        // width runs along z, across the alley, and the spans leave gaps: 390 to 1010, 1270 to
        // 1730, 1950 to 2850.
        for (const auto& piece : pieces) {
            addBox(mRoom, {X, piece.z}, 24, piece.width, ABOVE - piece.height, piece.height,
                   {.color = piece.tint});
        }
    }

    RoomPlan& mRoom;
    bool mIsNight;
};

void _addViews(RoomPlan& room) {
    // Doors and boundaries name these views by their numbers, not by their place in the list.
    room.views = {
        {.number = 2, .from = {7700, -2950, 600}, .at = {2200, -300, 1900}, .zoom = 240},
        {.number = 3, .from = {1800, -2950, 1700}, .at = {7300, -900, 1700}, .zoom = 272},
        {.number = 4, .from = {9900, -2950, 600}, .at = {8900, -300, 6200}, .zoom = 250},
        {.number = 5, .from = {EAST - 200, -2950, 6000}, .at = {8700, -300, 11300}, .zoom = 245},
    };
    // Left and right are those of someone who looks from `from` to `to`: the first line points
    // north, so west of it is view 2 and east of it view 3. Each line spans the alley's full
    // width, as passing beyond its end would not change the view. Along the way from the cellar
    // the views follow as 2, 3, 4, 5.
    room.boundaries = {
        {.from = {4800, 0}, .to = {4800, WIDE}, .left = 2, .right = 3},
        {.from = {CORNER, WIDE}, .to = {EAST, WIDE}, .left = 4, .right = 3},
        {.from = {CORNER, 8400}, .to = {EAST, 8400}, .left = 5, .right = 4},
    };
}

void _addLooks(RoomPlan& room) {
    // Makes the slots for the numbered captions before texts go into them. It runs before Alley
    // adds its furniture, so a caption appended later gets a number from 10 on and leaves these
    // alone.
    room.captions.resize(CAPTIONS);
    say(room, CAPTION_HOUSE_BY_DAY, "Bolted from inside. There must be another\nway into that house.");
    say(room, CAPTION_HOUSE_BY_NIGHT, "The bolt is on the other side.");
    say(room, CAPTION_DESERT, "Sand, as far as one sees. If they had gone\nthat way, there would be traces.");
    say(room, CAPTION_WASHING, "Stiff as boards. It has hung here for\ndays.");
    addLook(room, {CORNER + 500, 10700}, 800, 3000, CAPTION_DESERT, 3072);
    addLook(room, {1300, WIDE / 2}, 700, 1800, CAPTION_WASHING, FACING_ANYWHERE);
}

// What day and night have in common; the callers add sky and light, and by day the rewards. The
// stage also decides whether the lamps shine.
RoomPlan _room(u8 stage) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachBackStreet};
    // Clockwise from the south-west corner, in the order of Wall. The point at OPEN_FROM lies on a
    // straight line: it is there to part the closed west wall from the open one.
    room.outline = {{0, 0},          {0, WIDE},     {CORNER, WIDE}, {CORNER, OPEN_FROM},
                    {CORNER, NORTH}, {EAST, NORTH}, {EAST, 0}};
    room.height = 0;
    room.openWalls = {WALL_OPEN};
    room.floor = SAND;
    room.walls = BRICKS;
    room.wainscotFinish = BOARDS;
    room.steps = STEPS_ON_SAND;
    const auto door = [&room](u8 entry, Wall wall, float at, area::Area to, u8 toEntry, u8 view, u16 mark) {
        room.doors.push_back({.wall = wall,
                              .at = at,
                              .entry = entry,
                              .toArea = to,
                              .toEntry = toEntry,
                              .view = view,
                              .mapFlagId = mark});
        // Points into the list of doors, so it holds only until the next door is added. Finish
        // with one door before making another.
        return &room.doors.back();
    };
    door(1, WALL_OF_CELLAR, WIDE / 2, area::SaltreachCellar, 2, 2, GAME_FLAG_MAP_MARK_BACK_STREET_CELLAR)
        ->leaf = TIN;
    // Measured from the east end: 10700 - 6100 is 4600 along the wall, which puts the door at x =
    // 6100, east of the boundary at 4800 and so in view 3.
    PlanDoor* const warehouse = door(2, WALL_OF_WAREHOUSE, EAST - 6100, area::SaltreachWarehouse, 1, 3,
                                     GAME_FLAG_MAP_MARK_BACK_STREET_WAREHOUSE);
    warehouse->width = 1700;
    warehouse->height = 2400;
    warehouse->leaf = RUST;
    door(3, WALL_OF_HOUSE, WIDE / 2, area::SaltreachDilapidatedHouse, 3, 5,
         GAME_FLAG_MAP_MARK_BACK_STREET_HOUSE)
        ->leaf = BOARDS;
    // 7600 along from the north end, which is z = 5900, between the boundaries at 3400 and 8400
    // and so in view 4.
    door(4, WALL_OF_SHOP, NORTH - 5900, area::SaltreachSouvenirShop, 1, 4,
         GAME_FLAG_MAP_MARK_BACK_STREET_SOUVENIR_SHOP)
        ->leaf = GREEN_DOOR;
    _addViews(room);
    _addLooks(room);
    Alley(room, stage == STAGE_SALTREACH_NIGHT).build();
    return room;
}

// --- By day

RoomPlan _byDay() {
    RoomPlan room = _room(STAGE_SALTREACH);
    room.sky = Sky::DESERT_DUSK;
    room.ambient = {0.36f, 0.31f, 0.33f};
    // The sun, over the roofs, and what the walls throw back
    addLight(room, {-21000, -9000}, 13000, color(255, 166, 96), 0.85f, 60000, 90000);
    // Five weak lights down the middle of both legs, at 4200 and thus over the walls' 3600: x =
    // 9000 is halfway between CORNER and EAST, z = 1700 half of WIDE.
    for (const PlanPoint at :
         {PlanPoint{1800, 1700}, {5600, 1700}, {9000, 1700}, {9000, 6300}, {9000, 11000}}) {
        addLight(room, at, 4200, color(255, 216, 186), 0.35f, 2600, 7000);
    }
    // Set for the day's plan alone; _byNight() gives no rewards.
    room.rewards = {{.variant = 1,
                     .items = {INVENTORY_ITEM_RECOVERY_1, INVENTORY_ITEM_9MM_PB},
                     .forMedicineWheel = INVENTORY_ITEM_COLA},
                    {.variant = 7,
                     .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT},
                     .forMedicineWheel = INVENTORY_ITEM_MP_BOOST_1,
                     .isForHardGames = true}};
    return room;
}
// Hands over the function that makes the plan, not a finished plan.
const RoomContent _gByDay(_byDay);

// The same alley with far less ambient light, about a seventh of the day's red, so the lamps that
// Alley lights for this stage count for more.
RoomPlan _byNight() {
    RoomPlan room = _room(STAGE_SALTREACH_NIGHT);
    room.sky = Sky::DESERT_NIGHT;
    room.ambient = {0.05f, 0.058f, 0.09f};
    // The moon, over the parapet
    addLight(room, {1500, 11000}, 7000, color(150, 178, 232), 0.45f, 9000, 16000);
    return room;
}
const RoomContent _gByNight(_byNight);

/// The wind, until she goes.
const SoundBankContent _gSoundsByDay([] {
    using namespace sounds;
    // Bound to the day's stage; the night's gets no sounds from this bank.
    return roomSounds(STAGE_SALTREACH, area::SaltreachBackStreet, {{6, roar(420, 1.6f)}});
});

} // namespace
