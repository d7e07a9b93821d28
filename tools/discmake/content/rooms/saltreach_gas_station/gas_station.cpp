/*
 * Builds what the gas station has at any hour: ground, store front, pumps, telephone, ways out and
 * views. yard() sets the outline and the doors, lets Yard add boxes and panels to the same plan,
 * and then adds the views with the boundaries between them. The caller hands in its own view
 * numbers and the places where two of the views end, so one layout serves several rooms. things()
 * is a separate call, but reads the same points as Yard, so a thing and the box that shows it move
 * together.
 */
#include "discmake/content/rooms/saltreach_gas_station/gas_station_plan.h"

#include "discmake/content/rooms/kit/looks/street_things.h"
#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "gameplay/areas/area.h"
#include "gameplay/items/item_ids.h"
#include "stages/saltreach/saltreach_areas.h"

using namespace gas_station_plan;

namespace {

// The telephone's lamp and the other lamps' places are the game's.

constexpr float STREET_Z = -4250, STORE_DOOR_X = 3000;
constexpr PlanPoint BOX = {-1500, -350}, CRATE = {6050, 1850}, VEST = {6950, 1850}, PURSE = {10100, -4900};
// The order is that of the outline's edges in yard(): the first runs from the first corner to the
// second, and so on round. A corner added there shifts the walls after it, and with them the
// doors, windows and unseen walls.
enum Wall : u32 { WALL_OF_TOWN, WALL_OF_STORE, WALL_SIDE, WALL_NORTH, WALL_EAST, WALL_SOUTH };

constexpr Finish GLASS = {.color = color(34, 40, 46), .gloss = 0.6f};
constexpr Finish RUBBER = {.color = color(34, 32, 32)};
constexpr Finish STEEL = {.color = color(120, 118, 112), .gloss = 0.25f};
constexpr Finish CREAM_PAINT = {
    .pattern = Pattern::PANELS, .color = color(206, 190, 156), .other = color(150, 92, 58), .size = 900};
constexpr Finish ENAMEL = {.color = color(212, 204, 184), .gloss = 0.3f};
constexpr Finish RED_PAINT = {.color = color(160, 40, 30), .gloss = 0.2f};
constexpr Finish BOARDS = {
    .pattern = Pattern::PLANKS, .color = color(132, 100, 68), .other = color(76, 56, 38), .size = 240};
constexpr Finish LEATHER = {.color = color(136, 42, 46), .gloss = 0.2f};
constexpr Finish BRASS = {.color = color(196, 156, 80), .gloss = 0.4f};
constexpr Finish LAMP = {.pattern = Pattern::GLOW, .color = color(40, 92, 92)};

class Yard {
public:
    explicit Yard(RoomPlan& room) : mRoom(room) {}

    void build() {
        constexpr float LAMP_ABOVE = 1383;
        addPumps();
        putUpTelephone(mRoom, {.at = {TELEPHONE.x, FRONT}, .yaw = 2048}, COMMAND_TELEPHONE);
        mRoom.props.push_back(
            globe(TELEPHONE.x, TELEPHONE.z - 65, 50, LAMP, {.above = LAMP_ABOVE, .blocks = false}));
        addStore();
    }

private:
    void addPumps() {
        constexpr float ROOF = 3350;
        addBox(mRoom, PUMPS, 4400, 2500, ROOF, 320, CREAM_PAINT);
        // 20 wider and deeper than the roof, so the red band stands out by 10 all round instead of
        // sharing its faces.
        addBox(mRoom, PUMPS, 4420, 2520, ROOF + 110, 90, RED_PAINT);
        for (const float x : {-1800.0f, 1800.0f}) {
            addBox(mRoom, {PUMPS.x + x, PUMPS.z}, 220, 220, 0, ROOF, STEEL, true);
        }
        for (const float x : {-750.0f, 750.0f}) {
            const PlanPoint at = {PUMPS.x + x, PUMPS.z};
            addBox(mRoom, at, 620, 420, 0, 1350, RED_PAINT, true);
            addBox(mRoom, at, 640, 440, 760, 60, ENAMEL);
            addBox(mRoom, at, 560, 380, 1350, 420, ENAMEL);
            // Deeper than the enamel head, 400 against 380, but narrower, so the glass shows by 10
            // in front and behind and not at the sides.
            addBox(mRoom, at, 440, 400, 1460, 200, GLASS); // where it counts
            addBox(mRoom, {at.x + 340, at.z}, 60, 70, 560, 620, RUBBER);
        }
    }

    void addStore() {
        const float middle = (STORE_DOOR_X + 900) / 2;
        addBox(mRoom, {middle, FRONT - 500}, 8600, 1000, 2700, 120, BOARDS);
        addBox(mRoom, {middle, FRONT - 60}, 5200, 80, 2950, 620, RED_PAINT);
        // The board behind ends at FRONT - 100 and this stripe reaches FRONT - 125, so it stands
        // 25 proud of it.
        addBox(mRoom, {middle, FRONT - 110}, 4600, 30, 3210, 90, CREAM_PAINT);
        for (const float x : {-2100.0f, 6000.0f}) {
            addBox(mRoom, {x < 0 ? x : SIDE - 300, FRONT - 920}, 110, 110, 0, 2700, BOARDS, true);
        }
        for (const float x : {-3900.0f, 900.0f}) {
            // A panel's place counts along the wall from its first corner, hence the subtraction:
            // x 900 becomes 6900. The doors in yard() are reckoned the same way.
            mRoom.panels.push_back({.wall = WALL_OF_STORE,
                                    .at = x - WEST,
                                    .above = 800,
                                    .width = 1700,
                                    .height = 1200,
                                    .finish = GLASS,
                                    .frameFinish = BOARDS});
        }
        addBox(mRoom, BOX, 900, 520, 0, 560, STEEL, true);
        addBox(mRoom, CRATE, 800, 600, 0, 520, BOARDS, true);
        addBox(mRoom, VEST, 700, 500, 0, 700, BOARDS, true);
        addBox(mRoom, PURSE, 330, 130, 0, 230, LEATHER);
        addBox(mRoom, PURSE, 340, 140, 150, 60, BRASS);
        // The handle: two uprights from 230 to 380 and a bar across from 370, which overlaps them
        // by 10. The bar's 244 is the distance of 220 between them plus one thickness of 24.
        for (const float side : {-110.0f, 110.0f}) {
            addBox(mRoom, {PURSE.x + side, PURSE.z}, 24, 24, 230, 150, LEATHER);
        }
        addBox(mRoom, PURSE, 244, 24, 370, 24, LEATHER);
    }

    RoomPlan& mRoom;
};

void _addViews(RoomPlan& room, const gas_station_plan::Views& views) {
    room.views = {
        {.number = views.car, .from = {15278, -3225, -9809}, .at = {14689, -1372, -4838}, .zoom = 252},
        {.number = views.store, .from = {8040, -2300, -7470}, .at = {4240, -300, -1800}, .zoom = 200},
        {.number = views.town, .from = {3690, -2300, -5700}, .at = {-1220, -360, -2050}, .zoom = 212},
        {.number = views.pumps, .from = {5593, -2478, -23}, .at = {14393, 1412, 900}, .zoom = 270},
        {.number = views.yard, .from = {11850, -2450, -6780}, .at = {10000, -300, -3470}, .zoom = 204},
    };
    constexpr float TOWN = 1900, PUMPS_BEGIN = 8300, ROOF = -900;
    const float store = views.storeEnds, yard = views.yardEnds;
    // Left and right are as seen looking from `from` to `to`. Going north the left is the west, so
    // the town lies left of the first line; going east the left is the north, so the pumps lie
    // left of the yard.
    room.boundaries = {
        {.from = {TOWN, SOUTH}, .to = {TOWN, FRONT}, .left = views.town, .right = views.store},
        {.from = {store, SOUTH}, .to = {store, ROOF}, .left = views.store, .right = views.yard},
        {.from = {PUMPS_BEGIN, ROOF}, .to = {PUMPS_BEGIN, NORTH}, .left = views.store, .right = views.pumps},
        {.from = {yard, SOUTH}, .to = {yard, ROOF}, .left = views.yard, .right = views.car},
        {.from = {PUMPS_BEGIN, ROOF}, .to = {yard, ROOF}, .left = views.pumps, .right = views.yard},
        {.from = {yard, ROOF}, .to = {EAST, ROOF}, .left = views.pumps, .right = views.car},
    };
    // When the store's view ends before 8300, a stretch remains along the line at -900 with the
    // store's view to the north and the yard's to the south. With 7000 it runs from 7000 to 8300.
    // From 8300 on there is no such stretch.
    if (store < PUMPS_BEGIN) {
        room.boundaries.push_back(
            {.from = {store, ROOF}, .to = {PUMPS_BEGIN, ROOF}, .left = views.store, .right = views.yard});
    }
}

} // namespace

// What lies in the crate and the words for it come from the caller; the rest is the same for all.
// The telephone gets no words here, so a room that wants some gives them in a caption of its own,
// under THING_TELEPHONE.
std::vector<PlanThing> gas_station_plan::things(u16 rounds, const char* ofThem) {
    constexpr u16 KIND_TELEPHONE = 0x804, KIND_BOX = 0x703;
    return {{THING_TELEPHONE, KIND_TELEPHONE, TELEPHONE},
            {1, KIND_BOX, BOX, "A strongbox. My key fits."},
            {2, rounds, CRATE, ofThem, AREA_OBJECT_SUPPLY},
            {38, INVENTORY_ITEM_TACTICAL_VEST, VEST, "Somebody has left a vest in here."},
            {39, INVENTORY_ITEM_LIPSTICK, PURSE, "A handbag. What did she run from?"}};
}

RoomPlan gas_station_plan::yard(u8 stage, const Views& views) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachGasStation};
    room.outline = {{WEST, SOUTH}, {WEST, FRONT}, {SIDE, FRONT}, {SIDE, NORTH}, {EAST, NORTH}, {EAST, SOUTH}};
    room.height = 0;
    room.unseenWalls = {WALL_NORTH, WALL_EAST, WALL_SOUTH};
    room.footsteps = {{"ConcreteFootstepSounds", STEPS_ON_STONE}};
    room.doors = {{.wall = WALL_OF_TOWN,
                   .at = STREET_Z - SOUTH,
                   .entry = 2,
                   .toArea = area::SaltreachMainStreet,
                   .toEntry = 1,
                   .view = views.town},
                  {.wall = WALL_OF_STORE,
                   .at = STORE_DOOR_X - WEST,
                   .entry = 3,
                   .toArea = area::SaltreachGeneralStore,
                   .toEntry = 1,
                   .view = views.store}};
    Yard(room).build();
    _addViews(room, views);
    return room;
}
