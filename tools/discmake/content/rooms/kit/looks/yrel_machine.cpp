/*
 * Builds the machine from a foot, a top and a glowing column, with charred covers for the views
 * that show it broken, and adds its light, its text and the supplies nearby. Places are measured
 * from a point at the wall along `inward`. Directions must lie along one axis, since _box only
 * swaps its sides and doesn't turn.
 */
#include "discmake/content/rooms/kit/looks/yrel_machine.h"

#include "discmake/content/rooms/kit/room_things.h"
#include "discmake/content/rooms/kit/usual_rows.h"
#include "gameplay/areas/room.h"
#include "main/models/angles.h"

#include <cmath>

namespace {

constexpr Finish STEEL = {.color = color(138, 146, 148), .gloss = 0.3f};
constexpr Finish CORE = {.pattern = Pattern::GLOW, .color = color(250, 226, 96)};
constexpr Finish CHARRED = {
    .pattern = Pattern::ROCK, .color = color(34, 28, 26), .other = color(74, 48, 34), .size = 260};
constexpr Finish CASE = {.pattern = Pattern::PANELS,
                         .color = color(196, 200, 196),
                         .other = color(170, 46, 40),
                         .size = 380,
                         .gloss = 0.2f};

constexpr float DEEP = 620, WIDTH = 760, FOOT = 420, TOP = 2300;

PlanPoint _moved(PlanPoint from, PlanPoint way, float by) {
    return {from.x + way.x * by, from.z + way.z * by};
}

/// `deep` along the way, `wide` across it.
PlanProp _box(PlanPoint at, PlanPoint way, float deep, float wide, float height, const Finish& finish,
              const PropStyle& style = {}) {
    const bool isAlongX = way.x != 0;
    return block(at.x, at.z, isAlongX ? deep : wide, isAlongX ? wide : deep, height, finish, style);
}

} // namespace

void addYrelMachine(RoomPlan& room, PlanPoint atWall, PlanPoint inward,
                    const std::vector<BrokenMachine>& broken) {
    const PlanPoint middle = _moved(atWall, inward, DEEP / 2);
    const PlanPoint core = _moved(atWall, inward, 330);
    room.props.push_back(_box(middle, inward, DEEP, WIDTH, FOOT, STEEL));
    room.props.push_back(_box(middle, inward, DEEP, WIDTH, 260, STEEL, {.above = TOP, .blocks = false}));
    // Fills the gap between foot and top exactly: 420 + 1880 = 2300.
    room.props.push_back(pillar(core.x, core.z, 190, TOP - FOOT, CORE, {.above = FOOT, .blocks = false}));
    for (const BrokenMachine& look : broken) {
        // The product is also nonzero for a camera straight behind the machine; it is 0 only for
        // one at its side.
        const bool isFromAhead = look.towardsCamera.x * inward.x + look.towardsCamera.z * inward.z != 0;
        // Just clear of the frame. Ahead, the cover is 370 from the middle and 90 thick, so it
        // begins at 325, past the frame's 310. At the side it begins at 405, past 380.
        const PlanPoint at = _moved(middle, look.towardsCamera, isFromAhead ? DEEP / 2 + 60 : 450);
        room.props.push_back(
            _box(at, look.towardsCamera, 90, isFromAhead ? WIDTH + 60 : DEEP + 220, TOP - FOOT + 60, CHARRED,
                 {.above = FOOT - 30, .blocks = false, .coverIn = look.view, .batch = look.batch}));
    }
    const PlanPoint light = _moved(atWall, inward, 500);
    addLight(room, light, 1200, color(250, 214, 110), 0.5f, 500, 3200);
}

void addYrelMachineText(RoomPlan& room, u8 command, PlanPoint atWall, PlanPoint inward) {
    constexpr float DEPTH = 900, WIDE = 1500;
    // An `inward` of {1, 0} gives 1024, and {-1, 0} gives -1024.
    const s32 yaw = static_cast<s32>(std::lround(std::atan2(inward.x, inward.z) * FULL_TURN / radians(360)));
    // She faces the wall, against `inward`. The mask keeps the sum within one turn: 2048 + 2048
    // becomes 0. The longer side, 1500, runs along the wall.
    addLook(room, _moved(atWall, inward, 700), inward.x != 0 ? DEPTH : WIDE, inward.x != 0 ? WIDE : DEPTH,
            command, (yaw + HALF_TURN) & (FULL_TURN - 1), TO_ROOM);
}

void addSupplies(RoomPlan& room, const Supplies& supplies) {
    for (const PlanPoint& at : {supplies.medicineAt, supplies.roundsAt}) {
        room.props.push_back(block(at.x, at.z, 900, 760, 560, CASE));
    }
    // The rounds take the next number, so both must be free among the stage's things and `number`
    // must be below 255, where the cast would wrap to 0.
    addThings(room, {{.number = supplies.number,
                      .kind = supplies.medicine,
                      .at = supplies.medicineAt,
                      .text = supplies.medicineText},
                     {.number = static_cast<u8>(supplies.number + 1),
                      .kind = INVENTORY_ITEM_556_RIFLE_ROUND,
                      .at = supplies.roundsAt,
                      .text = "Rounds for a rifle."}});
}
