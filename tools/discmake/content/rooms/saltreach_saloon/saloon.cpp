// The saloon, by day and by night: a long bar before bottles and a mirror, a pool table below two lamps, a
// jukebox, and in the north a hall that leads to the kitchen.
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/kit/views/view_changes.h"
#include "discmake/content/sounds/sound_banks.h"
#include "discmake/content/texts/told_texts.h"
#include "discmake/games/saved_games.h"
#include "gameplay/areas/area.h"
#include "gameplay/areas/room.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "stages/saltreach/saltreach_areas.h"

#include <algorithm>
#include <cmath>

namespace {

// West and south are the low ends of x and z. The hall starts 200 north of the room, and the
// passage from x = 0 to 1000 joins the two.
constexpr float WEST = -3960, EAST = 5020, SOUTH = -4650, NORTH = 4850;
constexpr float HALL_WEST = -1700, HALL_EAST = 1700, HALL_SOUTH = 5050, HALL_NORTH = 6700;
constexpr float PASSAGE_WEST = 0, PASSAGE_EAST = 1000;
// The places of the walls in the outline that _room sets: wall n starts at corner n, and the last
// one, 11, runs back to corner 0. A corner more or less there shifts the numbers behind it, and
// doors and posters would sit on the wrong wall. The numbers left out are sides of the passage and
// the hall.
enum Wall : u32 {
    WALL_WEST,
    WALL_NORTH,
    WALL_HALL_WEST = 4,
    WALL_OF_KITCHEN,
    WALL_NORTH_EAST = 9,
    WALL_EAST,
    WALL_OF_CAR_PARK,
};
// BAR_HIGH is the height of the body alone. The top adds 70, so whatever lies on the bar starts at
// 1120.
constexpr float BAR_WEST = 3180, BAR_EAST = 3720, BAR_SOUTH = -250, BAR_HIGH = 1050;
constexpr float KITCHEN_DOOR_X = 700, CAR_PARK_DOOR_X = -1700;
constexpr PlanPoint TABLE = {-25, 1680}, JUKEBOX = {WEST + 260, 620}, MAGNET = {BAR_WEST + 240, 700};
// Both lie inside the blocking cupboard below the bottles, 100 behind its front at x = 4600, so
// their reach in _addThings has to bridge the way from where she can stand.
constexpr PlanPoint ROUNDS = {4700, 2600}, MEDICINE = {4700, 3500};
constexpr u8 THING_MAGNET = 18, THING_ROUNDS = 61, THING_MEDICINE = 62;

/// Most are called by what lies in the middle of it.
enum View : u8 {
    VIEW_HALL = 1,
    VIEW_SOUTH_EAST,
    VIEW_SOUTH_WEST,
    VIEW_POOL_NORTH,
    VIEW_NORTH_WEST,
    VIEW_CAPS,
    VIEW_BAR_NORTH,
    // 8 is left out for VIEW_DARRO, which the night adds.
    VIEW_POOL = 9,
    VIEW_WEST,
    VIEW_BAR,
    VIEW_JUKEBOX,
};
enum Caption : u8 {
    CAPTION_DOOR_OPENS = 2,
    CAPTION_JUKEBOX = 4,
    CAPTION_TABLE = 5,
    CAPTION_MIRROR,
    CAPTION_CARDS,
};

// --- What stands there

constexpr Finish FLOOR = {.pattern = Pattern::PLANKS,
                          .color = color(112, 76, 48),
                          .other = color(60, 40, 28),
                          .size = 260,
                          .gloss = 0.04f};
constexpr Finish WALLS = {
    .pattern = Pattern::DAMASK, .color = color(118, 50, 42), .other = color(92, 36, 32), .size = 560};
constexpr Finish DADO = {
    .pattern = Pattern::PANELS, .color = color(92, 56, 34), .other = color(60, 36, 24), .size = 760};
constexpr Finish CEILING = {
    .pattern = Pattern::PLANKS, .color = color(104, 78, 54), .other = color(62, 44, 30), .size = 480};
constexpr Finish OAK = {.color = color(98, 58, 32), .gloss = 0.2f};
constexpr Finish OAK_PANELS = {.pattern = Pattern::PANELS,
                               .color = color(110, 66, 38),
                               .other = color(70, 42, 26),
                               .size = 620,
                               .gloss = 0.1f};
constexpr Finish BRASS = {.color = color(196, 156, 80), .gloss = 0.45f};
constexpr Finish FELT = {.color = color(34, 96, 66)};
constexpr Finish LEATHER = {.color = color(124, 44, 34), .gloss = 0.15f};
constexpr Finish IRON = {.color = color(48, 44, 42), .gloss = 0.15f};
constexpr Finish MIRROR = {.pattern = Pattern::MIRROR, .color = color(70, 66, 60), .gloss = 0.7f};
constexpr Finish CHROME = {.color = color(156, 160, 164), .gloss = 0.5f};
constexpr Finish LAMP = {.pattern = Pattern::GLOW, .color = color(255, 212, 140)};
constexpr Finish SIGN = {.pattern = Pattern::GLOW, .color = color(226, 232, 236)};
constexpr Finish DARK_GLASS = {.color = color(60, 66, 72), .gloss = 0.5f};
constexpr Finish POSTER = {
    .pattern = Pattern::PAINTING, .color = color(140, 92, 52), .other = color(206, 160, 104), .size = 500};
constexpr Finish BOTTLES[] = {{.color = color(52, 104, 58), .gloss = 0.5f},
                              {.color = color(148, 82, 30), .gloss = 0.5f},
                              {.color = color(188, 196, 190), .gloss = 0.5f},
                              {.color = color(120, 32, 28), .gloss = 0.5f}};

// Puts the furniture into a plan. It keeps a reference to that plan and no copy, so the plan has
// to outlive it; _room makes one for a single call of build. Day and night get the same furniture,
// except for the finish of the jukebox's lights.
class Saloon {
public:
    Saloon(RoomPlan& room, bool isNight) : mRoom(room), mIsNight(isNight) {}

    void build() {
        addBar();
        addBottles();
        addTable();
        addJukebox();
        addSeats();
        addLamps();
        addHall();
    }

private:
    void addRound(float x, float z, float radius, float above, float height, const Finish& finish,
                  bool blocks = false) {
        mRoom.props.push_back(pillar(x, z, radius, height, finish, {.above = above, .blocks = blocks}));
    }

    // The top is 140 wider than the body and lies 20 farther west, so it sticks out by 90 on the
    // guests' side and by 50 on the other. The brass rail, from x = 3025 to 3075, runs clear in
    // front of both.
    void addBar() {
        const float middle = (BAR_WEST + BAR_EAST) / 2, z = (BAR_SOUTH + NORTH) / 2, deep = NORTH - BAR_SOUTH;
        addBox(mRoom, {middle, z}, BAR_EAST - BAR_WEST, deep, 0, BAR_HIGH, OAK_PANELS, true);
        addBox(mRoom, {middle - 20, z}, BAR_EAST - BAR_WEST + 140, deep + 80, BAR_HIGH, 70, OAK);
        addBox(mRoom, {BAR_WEST - 130, z}, 50, deep, 220, 50, BRASS);
        // The stool at 1520 is in line with the two places to talk to Darro and with his cover in
        // _addDarro. Move one, and the others have to follow.
        for (const float at : {100.0f, 810.0f, 1520.0f, 2300.0f, 3100.0f, 3900.0f}) {
            addRound(BAR_WEST - 480, at, 190, 720, 90, LEATHER, true);
            addRound(BAR_WEST - 480, at, 45, 0, 720, CHROME);
        }
        // Bottle caps, as many as a long evening
        u32 lot = 5;
        // The numbers come from a fixed start, so the same caps are strewn each time; lot is
        // unsigned and may wrap around. Bits 16 to 23 give x from -128 to 127, the top eight give
        // 0 to 765 along the bar. The first lot is 1222621274: 223 - 128 = 95 and 72 * 3 = 216, so
        // that cap lies at 3545, 516.
        for (s32 i = 0; i != 26; i++) {
            lot = lot * 1103515245 + 12345;
            const float x = static_cast<float>(lot >> 16 & 255) - 128,
                        along = static_cast<float>(lot >> 24) * 3;
            addRound(middle + x, 300 + along, 22, BAR_HIGH + 70, 12, i % 3 ? BRASS : CHROME);
        }
        // A heap of them hides the magnet, and stays when she has taken it.
        for (s32 i = 0; i != 30; i++) {
            // Turns of 2.4 radians and a distance that grows with the root of i spread the caps
            // evenly, without rows. The heap is 60 high in the middle and falls by 0.8 per unit:
            // cap 16 lies 64 out and 8.8 up. From cap 22 on, beyond 75, the result would be
            // negative, and max keeps them on the bar instead of inside it.
            const float turn = static_cast<float>(i) * 2.4f, away = 16 * std::sqrt(static_cast<float>(i));
            addRound(MAGNET.x + away * std::cos(turn), MAGNET.z + away * std::sin(turn), 22,
                     BAR_HIGH + 70 + std::max(60 - 0.8f * away, 0.0f), 12, i % 3 ? BRASS : CHROME);
        }
    }

    /// Before a mirror, so that there are twice as many
    void addBottles() {
        constexpr float FROM = 150, TO = 3800;
        addBox(mRoom, {EAST - 30, (FROM + TO) / 2}, 40, TO - FROM, 1100, 1250, MIRROR);
        // Each shelf is 40 thick, so the bottles stand at 1100 and 1520, the heights of the loop
        // below. The third shelf bears none and closes the second row from above.
        for (const float above : {1060.0f, 1480.0f, 1900.0f}) {
            addBox(mRoom, {EAST - 150, (FROM + TO) / 2}, 260, TO - FROM + 160, above, 40, OAK);
        }
        for (const float z : {FROM - 60, (FROM + TO) / 2, TO + 60}) {
            addBox(mRoom, {EAST - 130, z}, 300, 120, 0, 2500, OAK);
        }
        addBox(mRoom, {EAST - 220, (FROM + TO) / 2}, 400, TO - FROM, 0, 900, OAK_PANELS, true);
        u32 lot = 9;
        for (const float above : {1100.0f, 1520.0f}) {
            for (float z = FROM + 100; z < TO - 60; z += 150) {
                lot = lot * 1103515245 + 12345;
                // Bits 18 to 23 add 0 to 63. The tallest bottle with its neck is 293 + 80 = 373
                // and ends at 1473 on the lower shelf, 7 below the next one at 1480; a larger
                // range would push necks through the wood.
                const float high = 230 + static_cast<float>(lot >> 18 & 63);
                if ((lot >> 26 & 7) == 0) {
                    continue; // somebody has taken it along
                }
                // The glass is picked by the upper two of the six bits that gave the height, so
                // each has its own span: BOTTLES[0] is 230 to 245 high, BOTTLES[3] 278 to 293. The
                // first lot gives 62, hence 292 and BOTTLES[3]. The neck has to use the same bits,
                // or it would differ from its bottle.
                addRound(EAST - 150, z, 42, above, high, BOTTLES[lot >> 22 & 3]);
                addRound(EAST - 150, z, 16, above + high, 80, BOTTLES[lot >> 22 & 3]);
            }
        }
    }

    void addTable() {
        constexpr float LONG = 2300, WIDE = 1240;
        addBox(mRoom, {TABLE.x, TABLE.z}, LONG, WIDE, 570, 230, OAK, true);
        addBox(mRoom, {TABLE.x, TABLE.z}, LONG - 230, WIDE - 230, 800, 8, FELT);
        for (const float x : {-LONG / 2 + 190, LONG / 2 - 190}) {
            for (const float z : {-WIDE / 2 + 190, WIDE / 2 - 190}) {
                addBox(mRoom, {TABLE.x + x, TABLE.z + z}, 170, 170, 0, 570, OAK);
            }
        }
        const struct {
            float x, z;
            u32 paint;
        } balls[] = {{-500, 120, color(190, 40, 32)},
                     {-340, -210, color(220, 190, 60)},
                     {260, 60, color(232, 228, 214)},
                     {420, 260, color(36, 60, 140)},
                     {640, -160, color(30, 28, 30)}};
        for (const auto& [x, z, paint] : balls) {
            mRoom.props.push_back(globe(TABLE.x + x, TABLE.z + z, 42, {.color = paint, .gloss = 0.5f},
                                        {.above = 846, .blocks = false}));
        }
        // The cue, turned by 60 of the 4096 parts of a full turn, about 5 degrees, so that it does
        // not lie in line with the table.
        addBox(mRoom, {TABLE.x - 100, TABLE.z + 330}, 1350, 26, 815, 26, OAK, false, 60);
        // One long shade for both lamps
        addBox(mRoom, {TABLE.x, TABLE.z}, 1650, 380, 1690, 60, FELT);
        addBox(mRoom, {TABLE.x, TABLE.z}, 1500, 240, 1655, 30, LAMP);
        for (const float x : {-600.0f, 600.0f}) {
            addBox(mRoom, {TABLE.x + x, TABLE.z}, 20, 20, 1750, 1150, IRON);
        }
    }

    void addJukebox() {
        // By day the same plates and strips stay in place as dark glass, which fits what
        // CAPTION_JUKEBOX says then.
        const Finish& light = mIsNight ? LAMP : DARK_GLASS;
        addBox(mRoom, {JUKEBOX.x, JUKEBOX.z}, 520, 900, 0, 1350, LEATHER, true);
        addBox(mRoom, {JUKEBOX.x, JUKEBOX.z}, 500, 640, 1350, 180, LEATHER);
        addBox(mRoom, {JUKEBOX.x + 265, JUKEBOX.z}, 20, 620, 900, 330, light);
        addBox(mRoom, {JUKEBOX.x + 265, JUKEBOX.z}, 20, 560, 330, 420, CHROME);
        for (const float z : {-400.0f, 400.0f}) {
            addBox(mRoom, {JUKEBOX.x + 262, JUKEBOX.z + z}, 24, 70, 50, 1250, light);
        }
    }

    void addSeats() {
        // The order counts: the hand of cards lies on the first table and the bottle stands on the
        // second. CAPTION_CARDS belongs to the first one too, but by coordinates written out in
        // _room.
        const PlanPoint tables[] = {{-2700, -2300}, {900, -2900}, {2750, -2900}, {-2750, 2950}};
        for (const PlanPoint at : tables) {
            addRound(at.x, at.z, 520, 740, 60, OAK, true);
            addRound(at.x, at.z, 70, 0, 740, IRON);
            // The second chair is the first one turned half around the table's middle, and the 130
            // to the side sets both askew. A seat is about 830 from the middle, and 520 + 220 =
            // 740, so 90 stay free between it and the table top.
            for (const float side : {-1.0f, 1.0f}) {
                addRound(at.x + side * 130, at.z + side * 820, 220, 0, 470, OAK, true);
                addBox(mRoom, {at.x + side * 160, at.z + side * 1000}, 400, 60, 470, 520, OAK);
            }
        }
        addRound(tables[1].x + 140, tables[1].z, 40, 800, 190, BOTTLES[1]);
        // The cards lie 60 apart and each is turned by 90 more than the last, from 0 to 360 of
        // 4096, so that they fan out. They start at 800, where the table top ends.
        for (s32 i = 0; i != 5; i++) { // a hand of cards
            addBox(mRoom, {tables[0].x + 60 * static_cast<float>(i) - 120, tables[0].z + 60}, 70, 100, 800, 6,
                   SIGN, false, i * 90);
        }
        for (const float x : {-2300.0f, 2200.0f}) {
            mRoom.panels.push_back({.wall = WALL_OF_CAR_PARK,
                                    .at = EAST - x,
                                    .above = 1150,
                                    .width = 1100,
                                    .height = 820,
                                    .finish = POSTER});
        }
    }

    /// Where the game lets them shine
    void addLamps() {
        // A lamp and its bracket. toWallX and toWallZ lead from the lamp to the wall, with their
        // sign, and one of them is 0. The bracket lies around the middle of that way and is 40
        // longer: for 105 it reaches from x = 4895 to 5040, past the lamp's middle and 20 into the
        // wall, so no gap shows.
        const auto onWall = [&](float x, float z, float above, float toWallX, float toWallZ) {
            mRoom.props.push_back(globe(x, z, 85, LAMP, {.above = above, .blocks = false}));
            addBox(mRoom, {x + toWallX / 2, z + toWallZ / 2}, std::abs(toWallX) + 40, std::abs(toWallZ) + 40,
                   above - 110, 40, BRASS);
        };
        for (const float z : {-727.0f, -2339.0f, -4188.0f}) {
            onWall(4915, z, 1870, EAST - 4915, 0);
        }
        onWall(-3905, -4460, 1870, WEST + 3905, 0);
        onWall(-100, 4785, 1870, 0, NORTH - 4785);
        onWall(1100, 4785, 1870, 0, NORTH - 4785);
        const PlanPoint overBar[] = {{3500, 3000}, {3500, 2000}, {3500, 1000}, {3500, 0}, {4200, -500}};
        for (const PlanPoint at : overBar) {
            mRoom.props.push_back(globe(at.x, at.z, 95, LAMP, {.above = 2097, .blocks = false}));
            addBox(mRoom, {at.x, at.z}, 16, 16, 2180, 800, IRON);
        }
        addBox(mRoom, {4990, 4240}, 40, 480, 2175, 70, SIGN);
        addBox(mRoom, {5005, 4240}, 20, 620, 2080, 260, IRON);
    }

    void addHall() {
        addRound(HALL_WEST + 350, HALL_NORTH - 350, 290, 0, 900, IRON, true);
        addBox(mRoom, {HALL_EAST - 330, HALL_NORTH - 500}, 560, 620, 0, 620, OAK_PANELS, true);
        addBox(mRoom, {HALL_EAST - 320, HALL_NORTH - 480}, 430, 480, 620, 420, OAK_PANELS);
        mRoom.props.push_back(globe(500, 5900, 100, LAMP, {.above = 2560, .blocks = false}));
    }

    RoomPlan& mRoom;
    bool mIsNight;
};

// The floor is divided into three columns, west of -1400, from there to 1900, and east of it, each
// cut at a z of its own. Here changeViewAtX names the western view first, but changeViewAtZ the
// northern one; swapped, they would show the wrong side of the line.
void _addViews(RoomPlan& room) {
    room.views = {
        {.number = VIEW_HALL, .from = {4900, -3300, 5850}, .at = {0, -700, 5880}, .zoom = 340},
        {.number = VIEW_SOUTH_EAST, .from = {-1652, -2600, -3994}, .at = {2165, 100, -2054}, .zoom = 262},
        {.number = VIEW_SOUTH_WEST, .from = {-1544, -2500, 2662}, .at = {-1574, -60, -1783}, .zoom = 262},
        {.number = VIEW_POOL_NORTH, .from = {3400, -2700, 1500}, .at = {450, -600, 3300}, .zoom = 195},
        {.number = VIEW_NORTH_WEST, .from = {-3414, -2768, 175}, .at = {-1792, -552, 3775}, .zoom = 188},
        {.number = VIEW_CAPS, .from = {2500, -2000, 900}, .at = {3450, -1080, 700}, .zoom = 220},
        {.number = VIEW_BAR_NORTH, .from = {2500, -2600, -900}, .at = {3500, -500, 2900}, .zoom = 210},
        {.number = VIEW_POOL, .from = {-3300, -2450, -1900}, .at = {600, -600, 900}, .zoom = 200},
        {.number = VIEW_WEST, .from = {2000, -2500, -800}, .at = {-2600, -700, 600}, .zoom = 240},
        {.number = VIEW_BAR, .from = {1500, -2600, -3200}, .at = {3300, -600, 300}, .zoom = 200},
        {.number = VIEW_JUKEBOX, .from = {-2450, -1450, 950}, .at = {-3600, -950, 620}, .zoom = 210},
    };
    constexpr float MIDDLE = -900, OF_CAR_PARK = 400, OF_WEST = -1400, OF_BAR = 1900;
    constexpr float WEST_ENDS = 2000, POOL_ENDS = 1680, BAR_ENDS = 1600;
    changeViewAtX(room, OF_CAR_PARK, SOUTH, MIDDLE, VIEW_SOUTH_WEST, VIEW_SOUTH_EAST);
    changeViewAtZ(room, MIDDLE, WEST, OF_WEST, VIEW_WEST, VIEW_SOUTH_WEST);
    changeViewAtZ(room, MIDDLE, OF_WEST, OF_CAR_PARK, VIEW_POOL, VIEW_SOUTH_WEST);
    changeViewAtZ(room, MIDDLE, OF_CAR_PARK, OF_BAR, VIEW_POOL, VIEW_SOUTH_EAST);
    changeViewAtZ(room, MIDDLE, OF_BAR, EAST, VIEW_BAR, VIEW_SOUTH_EAST);
    changeViewAtX(room, OF_WEST, MIDDLE, POOL_ENDS, VIEW_WEST, VIEW_POOL);
    changeViewAtX(room, OF_WEST, POOL_ENDS, WEST_ENDS, VIEW_WEST, VIEW_POOL_NORTH);
    changeViewAtX(room, OF_WEST, WEST_ENDS, NORTH, VIEW_NORTH_WEST, VIEW_POOL_NORTH);
    changeViewAtZ(room, WEST_ENDS, WEST, OF_WEST, VIEW_NORTH_WEST, VIEW_WEST);
    changeViewAtZ(room, POOL_ENDS, OF_WEST, OF_BAR, VIEW_POOL_NORTH, VIEW_POOL);
    changeViewAtX(room, OF_BAR, MIDDLE, BAR_ENDS, VIEW_POOL, VIEW_BAR);
    // A line between two columns is cut wherever either neighbour changes. At x = 1900 and from z
    // = 1600 to 1680 the bar is already VIEW_BAR_NORTH while the middle is still VIEW_POOL, so
    // these 80 units need a pair of their own. Left out, she could cross there without the view
    // changing.
    changeViewAtX(room, OF_BAR, BAR_ENDS, POOL_ENDS, VIEW_POOL, VIEW_BAR_NORTH);
    changeViewAtX(room, OF_BAR, POOL_ENDS, NORTH, VIEW_POOL_NORTH, VIEW_BAR_NORTH);
    changeViewAtZ(room, BAR_ENDS, OF_BAR, EAST, VIEW_BAR_NORTH, VIEW_BAR);
    // Halfway through the passage, which runs from 4850 to 5050.
    changeViewAtZ(room, NORTH + 50, PASSAGE_WEST, PASSAGE_EAST, VIEW_HALL, VIEW_POOL_NORTH);
}

// --- What is said, and where something happens

RoomPlan _room(u8 stage) {
    // What day and night share. Both callers still have to add the ambient light, the lights, the
    // jukebox's answer and the things to take.
    RoomPlan room = {.stage = stage, .area = area::SaltreachSaloonGR};
    const bool isNight = stage == STAGE_SALTREACH_NIGHT;
    room.outline = {{WEST, SOUTH},
                    {WEST, NORTH},
                    {PASSAGE_WEST, NORTH},
                    {PASSAGE_WEST, HALL_SOUTH},
                    {HALL_WEST, HALL_SOUTH},
                    {HALL_WEST, HALL_NORTH},
                    {HALL_EAST, HALL_NORTH},
                    {HALL_EAST, HALL_SOUTH},
                    {PASSAGE_EAST, HALL_SOUTH},
                    {PASSAGE_EAST, NORTH},
                    {EAST, NORTH},
                    {EAST, SOUTH}};
    room.height = 2950;
    room.floor = FLOOR;
    room.walls = WALLS;
    room.wainscot = 950;
    room.wainscotFinish = DADO;
    room.ceiling = CEILING;
    room.surfaces = {{.name = "SilentSurface"}, {.name = "FloorSurface"}};
    room.footsteps = {{"FootstepSounds", STEPS_ON_BOARDS}};
    // A door's place is measured from the corner where its wall starts. The car park's wall starts
    // in the east, so x = -1700 becomes 5020 + 1700 = 6720; the kitchen's starts in the west, so
    // 700 becomes 700 + 1700 = 2400.
    room.doors = {{.wall = WALL_OF_CAR_PARK,
                   .at = EAST - CAR_PARK_DOOR_X,
                   .entry = 1,
                   .toArea = area::SaltreachParkingLot,
                   .toEntry = 4,
                   .view = VIEW_SOUTH_WEST,
                   .width = 1200},
                  {.wall = WALL_OF_KITCHEN,
                   .at = KITCHEN_DOOR_X - HALL_WEST,
                   .entry = 2,
                   .toArea = area::SaltreachGRKitchen,
                   .toEntry = 1,
                   .view = VIEW_HALL}};
    Saloon(room, isNight).build();
    _addViews(room);
    // The last number is the way she has to face: 0 is north, 1024 east, 2048 south, 3072 west.
    // The jukebox goes to the room with TO_ROOM, and its text differs between day and night, so it
    // is not said here.
    addLook(room, {JUKEBOX.x + 800, JUKEBOX.z}, 1000, 1000, CAPTION_JUKEBOX, 3072, TO_ROOM);
    addLook(room, {TABLE.x, TABLE.z - 1000}, 1900, 700, CAPTION_TABLE, 0);
    addLook(room, {4250, 1500}, 500, 1800, CAPTION_MIRROR, 1024);
    addLook(room, {-2600, -900}, 1500, 700, CAPTION_CARDS, 2048);
    say(room, CAPTION_DOOR_OPENS, "The bolt is on this side.");
    say(room, CAPTION_TABLE, "They stopped in the middle of a game. Red\nwas winning.");
    say(room, CAPTION_MIRROR, "Behind the bottles somebody looks at me.\nShe needs a bath.");
    say(room, CAPTION_CARDS, "Five cards, face down. A bad hand, and he\nhad raised.");
    return room;
}

void _addThings(RoomPlan& room) {
    addThings(room, {{.number = THING_ROUNDS,
                      .kind = INVENTORY_ITEM_9MM_HYDRA,
                      .at = ROUNDS,
                      .text = "Rounds, below the counter. More than I can\ncarry.",
                      .state = AREA_OBJECT_SUPPLY,
                      .reach = 500},
                     {.number = THING_MEDICINE,
                      .kind = INVENTORY_ITEM_RECOVERY_2,
                      .at = MEDICINE,
                      .text = "Medicine, behind the good whiskey.",
                      .reach = 420}});
}

// --- By day

/// Twelve lights are all that the room has.
void _addLights(RoomPlan& room, float share) {
    constexpr u32 WARM = color(255, 208, 140);
    const auto shine = [&](PlanPoint at, float above, float power, float outer) {
        addLight(room, at, above, WARM, power * share, 700, outer);
    };
    // Eight of the twelve are set here. The day adds two and the night four, so the night is full,
    // and another light there would have to take the place of one. Lights and the globes of
    // addLamps are placed apart: moving one does not move the other.
    shine({4700, -727}, 1870, 0.7f, 4200);
    // One light for the two wall lamps at -2339 and -4188.
    shine({4700, -3000}, 1870, 0.8f, 4600);
    shine({-3600, -4200}, 1870, 0.8f, 5200);
    shine({500, 4500}, 1870, 0.7f, 4200);
    shine({3500, 2500}, 2097, 0.7f, 4200);
    shine({3500, 500}, 2097, 0.7f, 4200);
    shine(TABLE, 1640, 0.9f, 4400);
    shine({500, 5900}, 2500, 0.9f, 3600);
}

RoomPlan _byDay() {
    RoomPlan room = _room(STAGE_SALTREACH);
    room.ambient = {0.24f, 0.21f, 0.18f};
    _addLights(room, 1);
    // These two belong to the day alone, and no globe is drawn for them.
    addLight(room, {-3500, 1500}, 1800, color(255, 226, 176), 0.6f, 700, 5200);
    addLight(room, {-200, -3500}, 2400, color(255, 226, 176), 0.5f, 700, 5200);
    say(room, CAPTION_JUKEBOX, "A jukebox, and no light in it. By day it\nsleeps.");
    addLook(room, {BAR_WEST - 600, MAGNET.z}, 1000, 900, 8, 1024);
    // _room says nothing above number 7, so this makes the place for 8. It would cut off captions
    // with higher numbers, so those have to be added after it.
    room.captions.resize(9);
    // One heap with two answers: the texts with key 1 are for the heap with the magnet in it, the
    // one with key 0 for the caps alone. THING_MAGNET has to be the same in the head, in actionId
    // and in the thing added below, or finding it and taking it would no longer belong together.
    room.captions[8] = {
        .head = {.kind = CAP_COMMAND_BY_OBJECTS, .firstObject = THING_MAGNET, .objectCount = 1},
        .texts = {{.text = "Bottle caps. They all hang on something.",
                   .key = 1,
                   .speaker = CAPTION_KESRA,
                   .view = VIEW_CAPS},
                  {.text = "A magnet, for whoever drops them behind\nthe bar.",
                   .key = 1,
                   .speaker = CAPTION_KESRA,
                   .actionId = THING_MAGNET},
                  {.text = "Bottle caps. It was a long evening.", .key = 0, .speaker = CAPTION_KESRA}}};
    addThings(room,
              {{.number = THING_MAGNET, .kind = INVENTORY_COLLECTION_ID_BOTTLECAP_MAGNET, .at = MAGNET}});
    _addThings(room);
    return room;
}
const RoomContent _gByDay(_byDay);

// --- By night

/// From wall to wall. The room's code counts on the number of one of them.
void _addStrip(RoomPlan& room, PlanPoint middle, float width, u8 action, s32 number = -1) {
    // It works as soon as she walks in, without a button. Half of the 400 lies on each side of the
    // middle.
    room.actions.push_back({.middle = middle,
                            .width = width,
                            .depth = 400,
                            .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_WITHOUT_BUTTON,
                            .parameter0 = action,
                            .number = number});
}

constexpr u8 VIEW_DARRO = 8;

// Commands and texts are numbered apart. The two looks send 8 and 10 to the room with TO_ROOM, and
// no text is said here under these numbers; the talk itself has 14 to 17. One look is on the
// guests' side and faces east, the other behind the bar and faces west.
void _addDarro(RoomPlan& room) {
    constexpr CaptionSpeaker KESRA = CAPTION_KESRA, HE = CAPTION_DARRO;
    enum {
        COMMAND_TALK = 8,
        COMMAND_FOLLOW_UP = 10,
        ENTRY = 14,
        FIRST,
        REPEAT,
        FOLLOW_UP,
        JUKEBOX_ASKS = 19
    };
    // His knees reach below the bar's top, almost through it. His hands lie farther back.
    room.props.push_back(block(BAR_EAST - 40, 1520, 240, 1500, BAR_HIGH + 80, {},
                               {.blocks = false, .isSeen = false, .coverIn = VIEW_DARRO}));
    addLook(room, {2000, 1520}, 700, 900, COMMAND_TALK, 1024, TO_ROOM);
    addLook(room, {4000, 1520}, 520, 900, COMMAND_FOLLOW_UP, 3072, TO_ROOM);
    say(room, ENTRY,
        told({spoken(KESRA, "Somebody smokes."), spoken(HE, "The bar is open. Nobody keeps it.", VIEW_DARRO),
              spoken(HE, "Dunmo has his fuel?", VIEW_DARRO),
              spoken(KESRA, "He wants the night for his car.", VIEW_DARRO),
              spoken(HE, "Then drink something. It may be a long one.", VIEW_DARRO),
              spoken(HE, "Ten of us sat here, on our last free\nevening.", VIEW_DARRO),
              spoken(KESRA, "Soldiers? And where are the others?", VIEW_DARRO),
              spoken(HE, "They got their orders, and I got mine.", VIEW_DARRO),
              spoken(HE, "Sleep, Kesra. Room 6 has a bed. I'll stay\nawake anyway.", VIEW_DARRO),
              spoken(KESRA, "Wake me when the sky falls down.", VIEW_DARRO)}));
    say(room, FIRST,
        told({spoken(KESRA, "What were your orders?", VIEW_DARRO),
              spoken(HE, "To stand still, and to count.", VIEW_DARRO),
              spoken(KESRA, "That is no answer.", VIEW_DARRO),
              spoken(HE, "It was none to us, either.", VIEW_DARRO)}));
    say(room, REPEAT,
        told({spoken(HE, "Still awake?", VIEW_DARRO),
              spoken(HE, "Room 6. I hear everything that comes up the\nstairs.", VIEW_DARRO)}));
    say(room, FOLLOW_UP,
        told({spoken(KESRA, "What will it be, sir?"), spoken(HE, "Whatever stands behind you, and no ice."),
              spoken(HE, "Keep the magnet away from my lighter.")}));
    say(room, JUKEBOX_ASKS, {{.text = "It takes no coins any more.", .speaker = KESRA}});
}

RoomPlan _byNight() {
    RoomPlan room = _room(STAGE_SALTREACH_NIGHT);
    room.ambient = {0.13f, 0.115f, 0.105f};
    _addLights(room, 1);
    constexpr u32 WARM = color(255, 190, 120);
    // One light for the three lamps on the west wall, as the night can add no more than four.
    addLight(room, {-3600, -400}, 1840, WARM, 0.8f, 700, 4600);
    addLight(room, {-2600, 1900}, 2570, WARM, 0.7f, 700, 4200);
    addLight(room, {-1700, -2700}, 2570, WARM, 0.9f, 700, 5600);
    addLight(room, {2000, 1900}, 2570, WARM, 0.5f, 700, 4000);
    const PlanPoint onWall[] = {{-3900, -2430}, {-3900, -420}, {-3900, 1630}};
    for (const PlanPoint at : onWall) {
        room.props.push_back(globe(at.x, at.z, 80, LAMP, {.above = 1840, .blocks = false}));
    }
    const PlanPoint underCeiling[] = {{-2600, -2500}, {-2600, 1900}, {-300, -300}, {2000, 1900}};
    for (const PlanPoint at : underCeiling) {
        room.props.push_back(globe(at.x, at.z, 110, LAMP, {.above = 2570, .blocks = false}));
        room.props.push_back(pillar(at.x, at.z, 12, 300, IRON, {.above = 2650, .blocks = false}));
    }
    // This has to come after _room, where _addViews assigns the whole list of views.
    room.views.push_back(
        {.number = VIEW_DARRO, .from = {4350, -1700, 2600}, .at = {2470, -1150, 1916}, .zoom = 240});
    _addDarro(room);
    enum { ACTION_NOISE = 1, ACTION_AMBUSH, ACTION_ENTRY = 7 };
    constexpr s32 NUMBER_OF_NOISE = 13;
    const float middle = (WEST + EAST) / 2, wide = EAST - WEST, passage = (PASSAGE_WEST + PASSAGE_EAST) / 2;
    // Whoever comes from the car park meets this strip at z = -3100 and the one for the noise only
    // at -1700. From the hall the entry starts at 5100 and the ambush at 4800. So on both ways in
    // the entry comes first.
    _addStrip(room, {middle, -2900}, wide, ACTION_ENTRY);
    _addStrip(room, {passage, NORTH + 50}, PASSAGE_EAST - PASSAGE_WEST, ACTION_ENTRY);
    _addStrip(room, {middle, -1500}, wide, ACTION_NOISE, NUMBER_OF_NOISE);
    // It lies in the room before the passage, so the 600 take it 300 past the opening on both
    // sides, and nobody gets around it close to the wall.
    _addStrip(room, {passage, NORTH - 250}, PASSAGE_EAST - PASSAGE_WEST + 600, ACTION_AMBUSH);
    _addThings(room);
    room.rewards = {
        {.variant = 2,
         .items = {INVENTORY_ITEM_RECOVERY_2, INVENTORY_ITEM_BUCKSHOT},
         .forMedicineWheel = INVENTORY_ITEM_COLA},
        {.variant = 3, .items = {INVENTORY_ITEM_9MM_HYDRA}, .forMedicineWheel = INVENTORY_ITEM_COLA}};
    return room;
}
const RoomContent _gByNight(_byNight);

// --- What Darro does on his stool

constexpr PersonPose _onStool(ArmPose right, ArmPose left, Angles head = {}, Angles chest = {}) {
    // Hips, waist and feet are the same for each pose, so he stays put on the stool when one clip
    // follows another. Poses differ in arms, head and chest.
    return {.hips = {0, 95, -40},
            .waist = {-4, 0, 0},
            .chest = chest,
            .head = head,
            .right = right,
            .left = left,
            .rightFoot = {{120, -300, 300}, -8, 10},
            .leftFoot = {{-120, -330, 270}, -8, 10}};
}
constexpr ArmPose ON_BAR = {.forward = 34, .out = 12, .bend = 62},
                  SMOKES = {.forward = 40, .out = 16, .bend = 122},
                  TELLS = {.forward = 40, .out = 26, .bend = 70},
                  POINTS = {.forward = 78, .out = 12, .bend = 14};
// RESTS and DRAWS look straight ahead. In the others head and chest share the turn to one side, in
// LOOKS by -38 and -16. The gestures stay on that side: the head shakes between -56 and -10, and
// the nod keeps -30 while it tilts.
constexpr PersonPose RESTS = _onStool(ON_BAR, ON_BAR), DRAWS = _onStool(SMOKES, ON_BAR, {4, 0, 0}),
                     LOOKS = _onStool(ON_BAR, ON_BAR, {2, -38, 0}, {0, -16, 0}),
                     SPEAKS = _onStool(TELLS, ON_BAR, {3, -32, 0}, {0, -14, 0}),
                     STRESSES = _onStool(TELLS, TELLS, {-4, -36, 0}, {0, -18, 0}),
                     NODS = _onStool(ON_BAR, ON_BAR, {-16, -30, 0}, {0, -14, 0}),
                     SHAKES_LEFT = _onStool(ON_BAR, ON_BAR, {0, -56, 0}, {0, -14, 0}),
                     SHAKES_RIGHT = _onStool(ON_BAR, ON_BAR, {0, -10, 0}, {0, -14, 0}),
                     SHOWS = _onStool(POINTS, ON_BAR, {0, -20, 0}, {0, -10, 0});

RecordArrays _clip(const std::vector<PersonKey>& keys, ClipEnd end = CLIP_HOLDS) {
    return withStillPart(personClip(keys, end));
}
// The clips join by their first and last poses. LookUp leads from RESTS to LOOKS, where Listen,
// Explain, ShakeHead, Nod, Point and Answer start and end, so these can follow each other without
// a jump. TalkStart leads on to SPEAKS, and TalkEnd from there back to RESTS. A changed first or
// last key would break a join.
const ClipContent _gDarrosClips[] = {
    {"_gSaltreachNightSaloonDarroSitSmokingClip",
     [] {
         // The same pose twice in a row is a hold, here DRAWS for 34. In a loop the first key has
         // a length too, for the way back from the last one; the clips that play once start with
         // 0.
         return _clip({{60, RESTS}, {24, DRAWS}, {34, DRAWS}, {26, RESTS}}, CLIP_LOOPS);
     }},
    {"_gSaltreachNightSaloonDarroLookUpClip",
     [] {
         return _clip({{0, RESTS}, {18, LOOKS}, {30, LOOKS}});
     }},
    {"_gSaltreachNightSaloonDarroTalkStartClip",
     [] {
         return _clip({{0, LOOKS}, {14, SPEAKS}, {20, SPEAKS}});
     }},
    {"_gSaltreachNightSaloonDarroTalkClip",
     [] {
         return _clip({{18, SPEAKS}, {18, STRESSES}, {16, SPEAKS}, {24, LOOKS}}, CLIP_LOOPS);
     }},
    {"_gSaltreachNightSaloonDarroTalkEndClip",
     [] {
         return _clip({{0, SPEAKS}, {20, RESTS}});
     }},
    {"_gSaltreachNightSaloonDarroListenClip",
     [] {
         return _clip({{40, LOOKS}, {40, LOOKS}}, CLIP_LOOPS);
     }},
    {"_gSaltreachNightSaloonDarroExplainClip",
     [] {
         return _clip({{0, LOOKS}, {14, STRESSES}, {24, SPEAKS}, {16, STRESSES}, {22, LOOKS}});
     }},
    {"_gSaltreachNightSaloonDarroShakeHeadClip",
     [] {
         return _clip({{0, LOOKS}, {9, SHAKES_LEFT}, {10, SHAKES_RIGHT}, {10, SHAKES_LEFT}, {12, LOOKS}});
     }},
    {"_gSaltreachNightSaloonDarroNodClip",
     [] {
         return _clip({{0, LOOKS}, {8, NODS}, {9, LOOKS}, {8, NODS}, {12, LOOKS}});
     }},
    {"_gSaltreachNightSaloonDarroPointClip",
     [] {
         return _clip({{0, LOOKS}, {14, SHOWS}, {30, SHOWS}, {16, LOOKS}});
     }},
    {"_gSaltreachNightSaloonDarroAnswerClip",
     [] {
         return _clip({{0, LOOKS}, {14, SPEAKS}, {26, LOOKS}});
     }},
};
/// A bolt slides, a door swings open; a lighter, a glass, a stool; something falls over in the hall.
SoundRows _makeSounds() {
    using namespace sounds;
    // Each later adds a sound that starts after a delay, so one row can be a whole event: 12 has a
    // second part at 160 and a third at 380.
    return {{3, growl(210, 420) + later(260, clack(380))},
            {5, clack(600) + later(140, clang(420, 160))},
            {6, click(1500) + later(90, breath(700, 260))},
            {7, clang(1500, 90) + later(60, thud(240, 60))},
            {8, growl(150, 260)},
            {12, clang(300, 420) + later(160, clang(240, 300)) + later(380, squelch(240, 260))}};
}
const SoundBankContent _gSoundsByDay([] {
    return roomSounds(STAGE_SALTREACH, area::SaltreachSaloonGR, _makeSounds());
});
/// The jukebox is on.
const SoundBankContent _gSoundsByNight([] {
    // These rows are made anew for the night, so the hum does not get into the day's bank.
    SoundRows rows = _makeSounds();
    rows.push_back({13, sounds::at(32, sounds::hum(58, 2.5f))});
    return roomSounds(STAGE_SALTREACH_NIGHT, area::SaltreachSaloonGR, rows);
});

/// Darro sits at the bar.
std::vector<SavedGame> _makeGames() {
    // These go on top of the flags from flagsAfterTower. The ambush counts as seen already, and
    // both doors as unlocked.
    const SavedFlags night = {{GAME_FLAG_STORY_CHAPTER, CHAPTER_NIGHT},
                              GAME_FLAG_KITCHEN_WATER_TOWER_DOOR_UNLOCKED,
                              GAME_FLAG_SALOON_PARKING_LOT_DOOR_UNLOCKED,
                              GAME_FLAG_NIGHT_SALOON_AMBUSH_SEEN};
    return {{.card = "night",
             .name = "the saloon by night",
             .location =
                 placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachSaloonGR, {.view = VIEW_HALL, .variant = 1}),
             .flags = flagsAfter(flagsAfterTower(), night)}};
}
const SavedGameContent _gGames(_makeGames);

} // namespace
