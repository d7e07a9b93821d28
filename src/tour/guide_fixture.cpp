/*
 * Leads the player through rooms by their plans: to doors, to places that react, to things and
 * through the fights between. A call such as goThroughDoor or take looks its target up in the plan
 * of the current room, and walkInto plans a way there, walks it and plans anew around whatever
 * blocks it. Before each attempt beFree ends scenes and fights, so an interruption costs a
 * repetition and not the test. Shared state is small: the corner she is heading for, from which a
 * collision's place is worked out, and whether summoned enemies count.
 */
#include "tour/guide_fixture.h"

#include "actors/beasts.h"
#include "discmake/content/rooms/kit/ground/room_walk.h"
#include "discmake/content/rooms/kit/room_plan.h"
#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/room.h"
#include "gameplay/areas/stage_records.h"
#include "gameplay/combat/combat.h"
#include "gameplay/hud/hud_state.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scenes/enemy.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script.h"
#include "main/models/angles.h"
#include "main/models/model_object.h"
#include "main/pads/pad.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "stages/shelter/shelter_areas.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <span>
#include <utility>
#include <vector>

// Returns at once if she may walk already. Otherwise each round waits until she is free or
// fighting, then fights or lowers the weapon, for twenty rounds at most. A wait that fails outside
// a battle gives up.
bool Guide::beFree() {
    constexpr s32 TIMES = 20;
    for (s32 times = 0; times != TIMES && !mayWalk(); times++) {
        if (!goOnUntil(isFreeOrFighting)) {
            if (!isInBattle()) {
                return false;
            }
            fillWeapon();
            beatUnhurt(); // somebody creeps on without hit points, until the next hit
        }
        if (isFighting()) {
            const size_t before = enemies().size();
            fight();
            // The first round may fail to reduce their number; from the second on, that means
            // shooting doesn't help, and beatUnhurt takes over.
            if (enemies().size() == before && times != 0) {
                beatUnhurt();
            }
        } else if (!mayWalk()) {
            press(PAD_CIRCLE); // she lowers her weapon
        }
    }
    return mayWalk();
}

// Differs from beFree in also waiting for the end of the battle and for the victory message to go.
// That wait is bounded and its result is ignored, as beFree decides in the end.
bool Guide::beAlone() {
    constexpr s32 TIMES = 20, SOON = 300;
    for (s32 times = 0; times != TIMES && isFighting(); times++) {
        fight();
        hold(0, 60);
    }
    holdUntil(
        0, [] { return !sceneIsBattleActive() && !hudHasVictoryToTell(); }, SOON);
    return beFree();
}

// Success means only that she has stood at the door and pressed, not that it has opened;
// goThroughDoor and isShut judge that by the area afterwards.
testing::AssertionResult Guide::tryDoor(u8 area) {
    constexpr float BEFORE = 750, AT_DOOR = 380, REACH = 400;
    const auto& doors = room().doors;
    const auto door = std::ranges::find(doors, area, &PlanDoor::toArea);
    if (door == doors.end()) { // stairs lead there by themselves
        const Outcome isUsed = useSpot(DIRECTION_ACTION_WARP, area);
        // She may have been taken to the other area while the spot was being used, which counts as
        // success whatever useSpot returned.
        return gGameSession->location.area == area ? testing::AssertionSuccess() : isUsed;
    }
    const PlanWall wall = planWall(room(), door->wall);
    const PlanPoint there = wall.at(door->at, AT_DOOR);
    // First into a field 750 in front of the wall, by a planned way, then straight on to 380, so
    // that she comes to the door from the front.
    if (!walkInto({.middle = wall.at(door->at, BEFORE), .width = REACH, .depth = REACH})) {
        return isLost() << "to the door to area " << s32{area};
    }
    goTo(static_cast<s32>(there.x), static_cast<s32>(there.z), 0, 100);
    // A turn has 4096 units, so flipping the bit 0x800 turns the wall's direction by half: 1024
    // becomes 3072, which faces the wall.
    face(wall.yaw() ^ 0x800);
    act();
    return testing::AssertionSuccess();
}

// Repeats the press when a fight has come between, because that may have swallowed it. The loop
// ends when she has left, when nobody holds her up or when beFree fails, and a last wait then
// decides whether the door is shut.
testing::AssertionResult Guide::goThroughDoor(u8 area) {
    const auto hasLeft = [area] { return gGameSession->location.area == area; };
    const auto isThere = [hasLeft] { return hasLeft() && isFreeOrFighting(); };
    const auto isHeldUp = [hasLeft] { return !hasLeft() && isFighting(); };
    do {
        if (const Outcome isTried = tryDoor(area); !isTried) {
            return isTried;
        }
        goOnUntil([=] { return isThere() || isHeldUp(); });
    } while (isHeldUp() && beFree() && !hasLeft());
    if (!isThere() && !goOnUntil(isThere)) {
        return testing::AssertionFailure() << "the door to area " << s32{area} << " stays shut";
    }
    hold(0, 20);
    return testing::AssertionSuccess();
}

testing::AssertionResult Guide::goBy(std::initializer_list<u8> areas) {
    for (const u8 area : areas) {
        if (const Outcome isThere = goThroughDoor(area); !isThere) {
            return isThere;
        }
    }
    return testing::AssertionSuccess();
}

testing::AssertionResult Guide::comesTo(u8 area) {
    const auto isThere = [area] { return gGameSession->location.area == area && isFreeOrFighting(); };
    if (goOnUntil(isThere) && beFree()) {
        return testing::AssertionSuccess();
    }
    const GameLocationKey& here = gGameSession->location;
    return testing::AssertionFailure() << "she is in area " << s32{here.area} << " of stage "
                                       << s32{here.stage} << ", view " << s32{here.view};
}

// Tries the door for real and passes if she is still in the same area and free. A fight spoils the
// attempt, so it is won first and the door tried again.
testing::AssertionResult Guide::isShut(u8 area) {
    const u8 here = gGameSession->location.area;
    do {
        if (const Outcome isTried = tryDoor(area); !isTried) {
            return isTried;
        }
        hold(0, 60);
    } while (isFighting() && beAlone() && gGameSession->location.area == here);
    return beFree() && gGameSession->location.area == here
               ? testing::AssertionSuccess()
               : testing::AssertionFailure() << "the door to area " << s32{area} << " is open";
}

testing::AssertionResult Guide::useCaption(s32 number) {
    return useSpot(DIRECTION_ACTION_CAPTION, number);
}

testing::AssertionResult Guide::useAction(s32 number, s32 argument) {
    return useSpot(DIRECTION_ACTION_ROOM, number, argument);
}

testing::AssertionResult Guide::useThing(const AreaObjectPlace& thing) {
    // Places that aren't captions get an infinite distance, so any caption, however far, is
    // preferred. The mask is needed because control carries flags besides the kind of action.
    const auto distance = [&thing](const PlanAction& spot) {
        return (spot.control & 0xFF) == DIRECTION_ACTION_CAPTION
                   ? std::hypot(spot.middle.x - thing.x, spot.middle.z - thing.z)
                   : INFINITY;
    };
    return use(*std::ranges::min_element(room().actions, {}, distance));
}

testing::AssertionResult Guide::take(s32 item) {
    const auto& things = thingsHere();
    const auto thing = std::ranges::find(things, item, &AreaObjectPlace::kind);
    if (thing == things.end()) {
        return testing::AssertionFailure() << room().module << " has no thing " << item;
    }
    do { // who notices her may spoil it
        if (const Outcome isAsked = useThing(*thing); !isAsked) {
            return isAsked;
        }
    } while (isFighting() && beAlone());
    // Having pressed proves nothing; only the collected bit shows that she has the thing.
    return beFree() && inventoryHasCollectedBit(item)
               ? testing::AssertionSuccess()
               : testing::AssertionFailure() << "she doesn't get thing " << item;
}

// Each try plans a way around the known bumps and walks it. It gives up after forty tries, when
// she can't be freed, when she is in another area, or when no way exists even without bumps and
// from a step aside.
bool Guide::walkInto(const PlanAction& goal) {
    constexpr s32 TRIES = 40;
    const u8 area = gGameSession->location.area;
    std::vector<PlanPoint> bumps; // into something that no plan tells, or somebody
    for (s32 tries = 0; tries != TRIES && beFree() && gGameSession->location.area == area; tries++) {
        const std::vector<PlanPoint> way = wayTo(goal, bumps);
        if (way.empty()) {
            // With bumps in the list it is they that may close the way, so they are dropped first
            // and stepOff isn't called; only an empty list makes it try a step aside.
            if (bumps.empty() && !stepOff(goal)) {
                return false;
            }
            bumps.clear(); // whoever it was may have gone
        } else if (goAlong(way)) {
            // If she was stopped but may still walk, something stood in her way and is noted. If
            // she may not walk, it was a scene or a fight, which beFree handles in the next try.
            return true;
        } else if (mayWalk()) {
            bumps.push_back(obstacle());
        }
    }
    return false;
}

// Raises countsSummoned for this one fight when a battle is on but enemies() finds nobody, and
// puts the old value back, so a caller's own choice is kept.
void Guide::fight() {
    const bool countedBefore = countsSummoned;
    // Whom others have called fights on without them.
    countsSummoned |= isInBattle() && enemies().empty();
    fightThem();
    countsSummoned = countedBefore;
}

void Guide::fightThem() {
    easeFight();
    constexpr s32 TRIES = 15;
    const u8 area = gGameSession->location.area; // she may leave it meanwhile
    // Also ends here when she has left the room, since the enemies there are no longer hers to
    // deal with.
    if (shootAll(TRIES) || !isAt(area)) {
        return;
    }
    for (Enemy* const enemy : enemies()) {
        const bool isHidden = enemy->node.state.parts.flags & WORLD_TARGET_NOT_LOCKABLE;
        if (isHidden && isOfKind(enemy, gActor00400Tasks[0])) {
            enemy->hp = 0; // a diver where she can't hit it dies by itself
        }
    }
}

void Guide::fillWeapon() {
    constexpr s16 ROUNDS = 200;
    equipmentGetWeaponLoad(heldWeapon())->primaryQty = ROUNDS;
}

void Guide::easeFight() {
    constexpr s16 PLENTY = 9999, WEAK = 5;
    gPlayerStatus.hp = PLENTY;
    fillWeapon();
    for (Enemy* const enemy : enemies()) {
        // Only lowers: 120 becomes 5, while 3 stays 3 and somebody at 0 isn't revived. WEAK is s16
        // because std::min needs both of the same type.
        enemy->hp = std::min(enemy->hp, WEAK);
    }
}

bool Guide::goUpTo(s32 x, s32 z) {
    constexpr s32 NEAR = 500, TURNS = 200;
    const PlanPoint there = {static_cast<float>(x), static_cast<float>(z)};
    // An empty way skips the loop, and she then goes straight for the point. The corners are taken
    // within 200, the point itself within 500.
    for (const PlanPoint corner : wayTo({.middle = there, .width = NEAR, .depth = NEAR})) {
        if (!goTo(static_cast<s32>(corner.x), static_cast<s32>(corner.z), PAD_CIRCLE, TURNS)) {
            return false; // somebody is in the way
        }
    }
    return goTo(x, z, PAD_CIRCLE, NEAR);
}

bool Guide::isOfKind(const Enemy* enemy, const TaskDesc& kind) {
    // Tasks of one kind run the same callback, so that identifies the enemy without any number for
    // its kind.
    return enemy->task->callback == kind.callback;
}

// For enemies that ordinary shooting doesn't bring down. She aims anew before each burst, and the
// release between the buttons makes the next press a fresh one.
void Guide::beatUnhurt() {
    constexpr s32 TRIES = 40, AIM_FRAMES = 8, BURST_FRAMES = 12, MOVES_EVERY = 8;
    for (Enemy* const enemy : enemies()) {
        // Others would die of it without the battle's knowledge, or never.
        enemy->hp = isOfKind(enemy, gActor02400Tasks[0]) ? s16{0} : enemy->hp;
    }
    for (s32 tries = 0; tries != TRIES && isInBattle(); tries++) {
        hold(PAD_SQUARE, AIM_FRAMES); // at the next one
        hold(0);
        hold(PAD_R1, BURST_FRAMES);
        hold(0);
        // With 8 this is true for tries 7, 15, 23 and so on, so she shoots eight times from a
        // place before she changes it.
        if (tries % MOVES_EVERY == MOVES_EVERY - 1) { // a friend may stand between them
            press(PAD_CIRCLE);
            findRoom();
        }
    }
}

// Looked up at each call from the current location, so after a door the same call gives another
// room's plan.
const RoomPlan& Guide::room() {
    return roomPlanOf(gGameSession->location.stage, gGameSession->location.area);
}

PlanPoint Guide::at() {
    return {static_cast<float>(place()[0]), static_cast<float>(place()[2])};
}

// Stricter than a battle being active: during a script, an event or a caption she can't fight, and
// without an enemy in reach of nearestEnemy there is nobody to shoot at.
bool Guide::isFighting() {
    return sceneIsBattleActive() && !evsIsScriptRunning() && !gGameSession->eventState && !capIsBusy() &&
           nearestEnemy();
}

bool Guide::isFreeOrFighting() {
    return mayWalk() || isFighting();
}

// Ends in the middle of a sentence, as callers add the goal to it.
testing::AssertionResult Guide::isLost() const {
    return testing::AssertionFailure()
           << "from " << at().x << ", " << at().z << " in " << room().module << " she doesn't get ";
}

// Needs a way with at least one corner, because back() is read after the loop. She runs to within
// 200 of each, then walks to within 100 of the last.
bool Guide::goAlong(const std::vector<PlanPoint>& way) {
    constexpr s32 TURNS = 200, STOPS = 100; // running she would miss her goal, and circle round it
    const auto goTo = [this](PlanPoint corner, u16 buttons, s32 near) {
        // Noted before she sets out, so that obstacle() knows which way she was heading when she
        // was stopped.
        mCorner = corner;
        return Reader::goTo(static_cast<s32>(corner.x), static_cast<s32>(corner.z), buttons, near);
    };
    for (const PlanPoint corner : way) {
        if (!goTo(corner, PAD_CIRCLE, TURNS)) {
            return false;
        }
    }
    return goTo(way.back(), 0, STOPS);
}

// Assumes that what stopped her lies 300 ahead on the line to the corner. The factor 2048 / pi
// turns radians into the game's units.
PlanPoint Guide::obstacle() const {
    constexpr double REACH = 300;
    const double toCorner = std::atan2(mCorner.x - at().x, mCorner.z - at().z);
    return ahead(static_cast<s32>(toCorner * 2048 / std::numbers::pi), REACH);
}

// Yaw 0 points along z and 1024 along x: with 1024 and a way of 300 the result is 300 further in x
// and unchanged in z.
PlanPoint Guide::ahead(s32 yaw, double way) {
    const double angle = yaw * std::numbers::pi / 2048;
    return {at().x + static_cast<float>(way * std::sin(angle)),
            at().z + static_cast<float>(way * std::cos(angle))};
}

std::vector<PlanPoint> Guide::wayTo(const PlanAction& goal, std::span<const PlanPoint> bumps) {
    return wayFrom(at(), goal, bumps);
}

std::vector<PlanPoint> Guide::wayFrom(PlanPoint from, const PlanAction& goal,
                                      std::span<const PlanPoint> bumps) {
    // The height changes its sign here, since the plan counts it the other way round from the
    // model's coordinates.
    return wayInto(goal, room(), gGameSession->location.roomState, {from, static_cast<float>(-place()[1])},
                   bumps);
}

// For when she stands where no way begins. It tests points 400 away in eight directions and goes
// to the first that has a way to the goal; walkInto then plans again from there.
bool Guide::stepOff(const PlanAction& goal) {
    for (s32 yaw = 0; yaw != FULL_TURN; yaw += EIGHTH_TURN) {
        const PlanPoint there = ahead(yaw, 400);
        if (!wayFrom(there, goal).empty()) {
            goTo(static_cast<s32>(there.x), static_cast<s32>(there.z));
            return true;
        }
    }
    return false;
}

// Looks for the point, among eight at 2500 around her, whose nearest enemy is farthest away, and
// goes there. With enemies at 900 and 1800 from a point, it counts as 900.
void Guide::findRoom() {
    constexpr double STEPS = 2500;
    if (!gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        return; // she is leaving
    }
    double most = 0;
    std::vector<PlanPoint> best;
    for (s32 yaw = 0; yaw != FULL_TURN; yaw += EIGHTH_TURN) {
        const PlanPoint there = ahead(yaw, STEPS);
        // Starting at 2500 caps the value, so the first reachable direction with nobody nearer
        // than that can't be beaten by a later one.
        double nearest = STEPS;
        for (const Enemy* const enemy : enemies()) {
            const s32* const foe = modelObjectFrameOf(enemy->task)->coord.t;
            nearest = std::min(nearest, std::hypot<double, double>(foe[0] - there.x, foe[2] - there.z));
        }
        if (nearest > most) {
            // The way is planned only for a point that would be an improvement, and an unreachable
            // one doesn't raise the mark for the others.
            if (std::vector<PlanPoint> way = wayTo({.middle = there, .width = 800, .depth = 800});
                !way.empty()) {
                best = std::move(way);
                most = nearest;
            }
        }
    }
    if (!best.empty()) {
        goAlong(best);
    }
}

void Guide::face(s32 yaw) {
    turnTo(yaw);
    hold(0, 20); // as the view changes, a press doesn't count
}

void Guide::act() {
    press(PAD_CROSS);
    hold(0, 20);
}

testing::AssertionResult Guide::useSpot(u16 control, s32 parameter, s32 argument) {
    const u8 state = gGameSession->location.roomState;
    const auto& spots = room().actions;
    // The first place that fits wins. It has to be active in the room's present state, so the same
    // number can stand for different places as the story goes on; ANY_ARGUMENT leaves the second
    // parameter out of the comparison.
    const auto spot = std::ranges::find_if(spots, [=](const PlanAction& candidate) {
        return (candidate.control & 0xFF) == control && candidate.parameter0 == parameter &&
               (argument == ANY_ARGUMENT || candidate.parameter1 == argument) &&
               isInState(candidate.states, state);
    });
    if (spot == spots.end()) {
        return testing::AssertionFailure()
               << room().module << " has no such place: " << control << ", " << parameter;
    }
    return use(*spot);
}

testing::AssertionResult Guide::use(const PlanAction& spot) {
    constexpr float MARGIN = 200;
    // A copy with smaller sides is the goal of the walk, so that she stops well within the place
    // and not on its edge.
    PlanAction within = spot;
    within.width -= MARGIN;
    within.depth -= MARGIN;
    // Some places act by themselves once she is in them; for those, walking in is all, without
    // turning or pressing.
    const bool needsButton = !(spot.control & DIRECTION_CONTROL_WITHOUT_BUTTON);
    do { // a press doesn't count in a fight
        if (!walkInto(within)) {
            return isLost() << "to " << spot.middle.x << ", " << spot.middle.z;
        }
        if (needsButton) {
            const double toMiddle = std::atan2(spot.middle.x - at().x, spot.middle.z - at().z);
            // Three cases: a direction of 0 or more is taken as it is, FACING_THE_MIDDLE is worked
            // out from where she stands now, and otherwise she keeps the direction she has.
            face(spot.facing >= 0                   ? spot.facing
                 : spot.facing == FACING_THE_MIDDLE ? static_cast<s32>(toMiddle * 2048 / std::numbers::pi)
                                                    : actor().rotation.vy);
        }
    } while (isFighting() && beAlone());
    if (needsButton) {
        act();
    }
    return testing::AssertionSuccess();
}
