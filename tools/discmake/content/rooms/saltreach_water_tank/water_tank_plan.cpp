/*
 * Builds what the plans of the tank's deck share, and the places where its ladder and mechanism
 * are used. tankPlan has the deck and the town put into a new room, then sets the door in the
 * machine house and adds the cameras, with the lines where one hands over to the next.
 * addTankActions is a separate call that appends to a plan and takes the ladder's two action
 * numbers from its caller. Cameras give heights as negative y, places as a positive height above
 * the deck.
 */
#include "discmake/content/rooms/saltreach_water_tank/water_tank_plan.h"

#include "discmake/content/rooms/kit/usual_rows.h"
#include "discmake/content/rooms/saltreach_water_tower/tower_court.h"
#include "gameplay/areas/room.h"
#include "main/models/angles.h"
#include "stages/saltreach/saltreach_areas.h"

namespace {

void _addViews(RoomPlan& room) {
    room.views = {
        {.number = VIEW_NORTH, .from = {4300, -2900, 5200}, .at = {-800, -500, 2100}, .zoom = 230},
        {.number = VIEW_SOUTH, .from = {-4200, -2900, -5200}, .at = {1000, -500, -2100}, .zoom = 230},
        {.number = VIEW_ROOF, .from = {-900, -4900, -2500}, .at = {-2500, -2900, 700}, .zoom = 230},
        {.number = VIEW_WEST, .from = {-300, -2900, -3300}, .at = {-2600, -500, -900}, .zoom = 200},
        {.number = VIEW_EAST, .from = {4900, -2800, 3700}, .at = {2350, -500, -300}, .zoom = 210},
        {.number = VIEW_DARRO, .from = {1500, -1600, -4750}, .at = {1310, -1000, -2750}, .zoom = 275},
        {.number = VIEW_MECHANISM,
         .from = {MECHANISM.x + 350, -HOUSE_HEIGHT - 1500, MECHANISM.z - 1350},
         .at = {MECHANISM.x, -HOUSE_HEIGHT - 800, MECHANISM.z},
         .zoom = 250},
        viewOfCourtsBlock(VIEW_COURT, TOWN_BELOW),
        {.number = VIEW_RAILING, .from = {-2300, -2050, -4950}, .at = {-3050, -900, -1900}, .zoom = 230},
        {.number = VIEW_TOWN, .from = {3000, -1800, -3700}, .at = {14500, 10500, -7000}, .zoom = 180},
    };
    // The corners of a square that fits into the round hatch: 990 along both axes is 1400 from its
    // middle, which is HATCH_RADIUS. So each line starts at the hatch's rim and leaves no way
    // round its inner end.
    const auto beside = [](float x, float z) { return PlanPoint{HATCH.x + x * 990, HATCH.z + z * 990}; };
    room.boundaries = {
        {.from = beside(1, 1), .to = {2900, 2700}, .left = VIEW_NORTH, .right = VIEW_EAST},
        {.from = beside(1, -1), .to = {2900, -2700}, .left = VIEW_EAST, .right = VIEW_SOUTH},
        {.from = beside(-1, -1), .to = {-2700, -2700}, .left = VIEW_SOUTH, .right = VIEW_WEST},
    };
}

} // namespace

RoomPlan tankPlan(u8 stage) {
    RoomPlan room = {.stage = stage, .area = area::SaltreachWaterTank};
    addDeck(room);
    addTown(room);
    // Wall numbers run on past the outline, so its size is the number of the first inner wall. It
    // has to be read after addDeck, which makes the outline.
    const u32 houseFront = static_cast<u32>(room.outline.size());
    room.doors = {{.wall = houseFront,
                   .at = HOUSE_EAST + 2300,
                   .entry = 1,
                   .toArea = area::SaltreachWaterTower,
                   .toEntry = 3,
                   .view = VIEW_NORTH}};
    _addViews(room);
    return room;
}

void addTankActions(RoomPlan& room, const LadderActions& actions) {
    const auto ladder = [&room](PlanPoint middle, float above, u8 action, s32 facing) {
        room.actions.push_back({.middle = middle,
                                .width = 900,
                                .depth = 600,
                                .control = DIRECTION_ACTION_ROOM | DIRECTION_CONTROL_OUTSIDE_BATTLE,
                                .parameter0 = action,
                                .facing = facing,
                                .above = above});
    };
    // She stands before the house's south wall at the foot, and on its roof, behind the same edge,
    // at the top; hence the opposite facings.
    ladder({LADDER.x, LADDER.z - 400}, 0, actions.foot, FACING_NORTH);
    ladder({LADDER.x, LADDER.z + 350}, HOUSE_HEIGHT, actions.top, FACING_SOUTH);
    PlanAction& place = addLook(room, {MECHANISM.x, MECHANISM.z - 450}, 900, 600, TANK_CAPTION_MECHANISM,
                                FACING_NORTH, TO_ROOM);
    // Added to the bits that addLook has set, which an assignment would lose.
    place.control |= DIRECTION_CONTROL_OUTSIDE_BATTLE;
    place.above = HOUSE_HEIGHT;
}
