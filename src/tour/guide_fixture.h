// A player who knows the plans: she finds her way through a room, round whatever stands there, and through
// the doors. Who bars it is shot, and what is told on it is read.
#pragma once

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

/// `Player` is a Reader.
template <typename Player> class Guide : public Player {
protected:
    using Outcome = testing::AssertionResult;

    /// Past whatever has her: scenes, texts, fights.
    bool beFree() {
        constexpr s32 TIMES = 20;
        for (s32 times = 0; times != TIMES && !Player::mayWalk(); times++) {
            if (!Player::goOnUntil(isFreeOrFighting)) {
                if (!Player::isInBattle()) {
                    return false;
                }
                fillWeapon();
                beatUnhurt(); // somebody creeps on without hit points, until the next hit
            }
            if (isFighting()) {
                const size_t before = Player::enemies().size();
                fight();
                if (Player::enemies().size() == before && times != 0) {
                    beatUnhurt();
                }
            } else if (!Player::mayWalk()) {
                Player::press(PAD_CIRCLE); // she lowers her weapon
            }
        }
        return Player::mayWalk();
    }

    /// Until nobody is left who fights, and that is told: before that she can't use what she has.
    bool beAlone() {
        constexpr s32 TIMES = 20, SOON = 300;
        for (s32 times = 0; times != TIMES && isFighting(); times++) {
            fight();
            Player::hold(0, 60);
        }
        Player::holdUntil(
            0, [] { return !sceneIsBattleActive() && !hudHasVictoryToTell(); }, SOON);
        return beFree();
    }

    /// To the door that leads there, and a press. What comes of it is another matter.
    Outcome tryDoor(u8 area) {
        constexpr float BEFORE = 750, AT_DOOR = 380, REACH = 400;
        const auto& doors = room().doors;
        const auto door = std::ranges::find(doors, area, &PlanDoor::toArea);
        if (door == doors.end()) { // stairs lead there by themselves
            const Outcome isUsed = useSpot(DIRECTION_ACTION_WARP, area);
            return gGameSession->location.area == area ? testing::AssertionSuccess() : isUsed;
        }
        const PlanWall wall = planWall(room(), door->wall);
        const PlanPoint there = wall.at(door->at, AT_DOOR);
        if (!walkInto({.middle = wall.at(door->at, BEFORE), .width = REACH, .depth = REACH})) {
            return isLost() << "to the door to area " << s32{area};
        }
        Player::goTo(static_cast<s32>(there.x), static_cast<s32>(there.z), 0, 100);
        face(wall.yaw() ^ 0x800);
        act();
        return testing::AssertionSuccess();
    }
    Outcome goThroughDoor(u8 area) {
        const auto hasLeft = [area] { return gGameSession->location.area == area; };
        const auto isThere = [hasLeft] { return hasLeft() && isFreeOrFighting(); };
        const auto isHeldUp = [hasLeft] { return !hasLeft() && isFighting(); };
        do {
            if (const Outcome isTried = tryDoor(area); !isTried) {
                return isTried;
            }
            Player::goOnUntil([=] { return isThere() || isHeldUp(); });
        } while (isHeldUp() && beFree() && !hasLeft());
        if (!isThere() && !Player::goOnUntil(isThere)) {
            return testing::AssertionFailure() << "the door to area " << s32{area} << " stays shut";
        }
        Player::hold(0, 20);
        return testing::AssertionSuccess();
    }
    /// Through several rooms.
    Outcome goBy(std::initializer_list<u8> areas) {
        for (const u8 area : areas) {
            if (const Outcome isThere = goThroughDoor(area); !isThere) {
                return isThere;
            }
        }
        return testing::AssertionSuccess();
    }
    /// Something else than a door brings her there: a lift, a platform, a scene.
    Outcome comesTo(u8 area) {
        const auto isThere = [area] { return gGameSession->location.area == area && isFreeOrFighting(); };
        if (Player::goOnUntil(isThere) && beFree()) {
            return testing::AssertionSuccess();
        }
        const GameLocationKey& here = gGameSession->location;
        return testing::AssertionFailure() << "she is in area " << s32{here.area} << " of stage "
                                           << s32{here.stage} << ", view " << s32{here.view};
    }
    /// She stays where she is, and is told why.
    Outcome isShut(u8 area) {
        const u8 here = gGameSession->location.area;
        do {
            if (const Outcome isTried = tryDoor(area); !isTried) {
                return isTried;
            }
            Player::hold(0, 60);
        } while (isFighting() && beAlone() && gGameSession->location.area == here);
        return beFree() && gGameSession->location.area == here
                   ? testing::AssertionSuccess()
                   : testing::AssertionFailure() << "the door to area " << s32{area} << " is open";
    }

    /// To the place on the floor that has this caption, and a press where it needs one. What begins there is
    /// over after beFree().
    Outcome useCaption(s32 number) { return useSpot(DIRECTION_ACTION_CAPTION, number); }
    /// The same for an action of the room's; several places may share it, each with an argument of its own.
    Outcome useAction(s32 number, s32 argument = ANY_ARGUMENT) {
        return useSpot(DIRECTION_ACTION_ROOM, number, argument);
    }

    /// What lies or hangs here, and a press.
    Outcome useThing(const AreaObjectPlace& thing) {
        const auto distance = [&thing](const PlanAction& spot) {
            return (spot.control & 0xFF) == DIRECTION_ACTION_CAPTION
                       ? std::hypot(spot.middle.x - thing.x, spot.middle.z - thing.z)
                       : INFINITY;
        };
        return use(*std::ranges::min_element(room().actions, {}, distance));
    }
    /// A key item, unless something else has to happen first.
    Outcome take(s32 item) {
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
        return beFree() && inventoryHasCollectedBit(item)
                   ? testing::AssertionSuccess()
                   : testing::AssertionFailure() << "she doesn't get thing " << item;
    }
    static auto thingsHere() {
        return discList(gAreaObjectStages[room().stage].rooms[room().area].places.list);
    }

    /// False where no way leads, or when she is brought to another room.
    bool walkInto(const PlanAction& goal) {
        constexpr s32 TRIES = 40;
        const u8 area = gGameSession->location.area;
        std::vector<PlanPoint> bumps; // into something that no plan tells, or somebody
        for (s32 tries = 0; tries != TRIES && beFree() && gGameSession->location.area == area; tries++) {
            const std::vector<PlanPoint> way = wayTo(goal, bumps);
            if (way.empty()) {
                if (bumps.empty() && !stepOff(goal)) {
                    return false;
                }
                bumps.clear(); // whoever it was may have gone
            } else if (goAlong(way)) {
                return true;
            } else if (Player::mayWalk()) {
                bumps.push_back(obstacle());
            }
        }
        return false;
    }

    /// Whoever is here, even if nobody has noticed her.
    void fight() {
        const bool countedBefore = Player::countsSummoned;
        // Whom others have called fights on without them.
        Player::countsSummoned |= Player::isInBattle() && Player::enemies().empty();
        fightThem();
        Player::countsSummoned = countedBefore;
    }
    void fightThem() {
        easeFight();
        constexpr s32 TRIES = 15;
        const u8 area = gGameSession->location.area; // she may leave it meanwhile
        if (Player::shootAll(TRIES) || !Player::isAt(area)) {
            return;
        }
        for (Enemy* const enemy : Player::enemies()) {
            const bool isHidden = enemy->node.state.parts.flags & WORLD_TARGET_NOT_LOCKABLE;
            if (isHidden && isOfKind(enemy, gActor00400Tasks[0])) {
                enemy->hp = 0; // a diver where she can't hit it dies by itself
            }
        }
    }
    static void fillWeapon() {
        constexpr s16 ROUNDS = 200;
        equipmentGetWeaponLoad(heldWeapon())->primaryQty = ROUNDS;
    }
    /// She can't fall, has enough rounds, and each hit tells: stories are about something else.
    static void easeFight() {
        constexpr s16 PLENTY = 9999, WEAK = 5;
        gPlayerStatus.hp = PLENTY;
        fillWeapon();
        for (Enemy* const enemy : Player::enemies()) {
            enemy->hp = std::min(enemy->hp, WEAK);
        }
    }

    /// Running, round whatever stands between.
    bool goUpTo(s32 x, s32 z) override {
        constexpr s32 NEAR = 500, TURNS = 200;
        const PlanPoint there = {static_cast<float>(x), static_cast<float>(z)};
        for (const PlanPoint corner : wayTo({.middle = there, .width = NEAR, .depth = NEAR})) {
            if (!Player::goTo(static_cast<s32>(corner.x), static_cast<s32>(corner.z), PAD_CIRCLE, TURNS)) {
                return false; // somebody is in the way
            }
        }
        return Player::goTo(x, z, PAD_CIRCLE, NEAR);
    }

private:
    static bool isOfKind(const Enemy* enemy, const TaskDesc& kind) {
        return enemy->task->callback == kind.callback;
    }

    /// Ordinary rounds cost an amoeba nothing, but without hit points the next one ends it.
    void beatUnhurt() {
        constexpr s32 TRIES = 40, AIM_FRAMES = 8, BURST_FRAMES = 12, MOVES_EVERY = 8;
        for (Enemy* const enemy : Player::enemies()) {
            // Others would die of it without the battle's knowledge, or never.
            enemy->hp = isOfKind(enemy, gActor02400Tasks[0]) ? s16{0} : enemy->hp;
        }
        for (s32 tries = 0; tries != TRIES && Player::isInBattle(); tries++) {
            Player::hold(PAD_SQUARE, AIM_FRAMES); // at the next one
            Player::hold(0);
            Player::hold(PAD_R1, BURST_FRAMES);
            Player::hold(0);
            if (tries % MOVES_EVERY == MOVES_EVERY - 1) { // a friend may stand between them
                Player::press(PAD_CIRCLE);
                findRoom();
            }
        }
    }

    static const RoomPlan& room() {
        return roomPlanOf(gGameSession->location.stage, gGameSession->location.area);
    }
    static PlanPoint at() {
        return {static_cast<float>(Player::place()[0]), static_cast<float>(Player::place()[2])};
    }
    static bool isFighting() {
        return sceneIsBattleActive() && !evsIsScriptRunning() && !gGameSession->eventState && !capIsBusy() &&
               Player::nearestEnemy();
    }
    static bool isFreeOrFighting() { return Player::mayWalk() || isFighting(); }

    Outcome isLost() const {
        return testing::AssertionFailure()
               << "from " << at().x << ", " << at().z << " in " << room().module << " she doesn't get ";
    }

    bool goAlong(const std::vector<PlanPoint>& way) {
        constexpr s32 TURNS = 200, STOPS = 100; // running she would miss her goal, and circle round it
        const auto goTo = [this](PlanPoint corner, u16 buttons, s32 near) {
            mCorner = corner;
            return Player::goTo(static_cast<s32>(corner.x), static_cast<s32>(corner.z), buttons, near);
        };
        for (const PlanPoint corner : way) {
            if (!goTo(corner, PAD_CIRCLE, TURNS)) {
                return false;
            }
        }
        return goTo(way.back(), 0, STOPS);
    }
    /// What has stopped her on the way to the last corner.
    PlanPoint obstacle() const {
        constexpr double REACH = 300;
        const double toCorner = std::atan2(mCorner.x - at().x, mCorner.z - at().z);
        return ahead(static_cast<s32>(toCorner * 2048 / std::numbers::pi), REACH);
    }
    static PlanPoint ahead(s32 yaw, double way) {
        const double angle = yaw * std::numbers::pi / 2048;
        return {at().x + static_cast<float>(way * std::sin(angle)),
                at().z + static_cast<float>(way * std::cos(angle))};
    }
    static std::vector<PlanPoint> wayTo(const PlanAction& goal, std::span<const PlanPoint> bumps = {}) {
        return wayFrom(at(), goal, bumps);
    }
    static std::vector<PlanPoint> wayFrom(PlanPoint from, const PlanAction& goal,
                                          std::span<const PlanPoint> bumps = {}) {
        return wayInto(goal, room(), gGameSession->location.roomState,
                       {from, static_cast<float>(-Player::place()[1])}, bumps);
    }
    /// A fight may have left her nearer to a wall than any way leads: to where one begins.
    bool stepOff(const PlanAction& goal) {
        for (s32 yaw = 0; yaw != FULL_TURN; yaw += EIGHTH_TURN) {
            const PlanPoint there = ahead(yaw, 400);
            if (!wayFrom(there, goal).empty()) {
                Player::goTo(static_cast<s32>(there.x), static_cast<s32>(there.z));
                return true;
            }
        }
        return false;
    }

    /// A few steps to where nobody is near.
    void findRoom() override {
        constexpr double STEPS = 2500;
        if (!gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
            return; // she is leaving
        }
        double most = 0;
        std::vector<PlanPoint> best;
        for (s32 yaw = 0; yaw != FULL_TURN; yaw += EIGHTH_TURN) {
            const PlanPoint there = ahead(yaw, STEPS);
            double nearest = STEPS;
            for (const Enemy* const enemy : Player::enemies()) {
                const s32* const foe = modelObjectFrameOf(enemy->task)->coord.t;
                nearest = std::min(nearest, std::hypot<double, double>(foe[0] - there.x, foe[2] - there.z));
            }
            if (nearest > most) {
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

    void face(s32 yaw) {
        Player::turnTo(yaw);
        Player::hold(0, 20); // as the view changes, a press doesn't count
    }
    void act() {
        Player::press(PAD_CROSS);
        Player::hold(0, 20);
    }

    static constexpr s32 ANY_ARGUMENT = -1;
    Outcome useSpot(u16 control, s32 parameter, s32 argument = ANY_ARGUMENT) {
        const u8 state = gGameSession->location.roomState;
        const auto& spots = room().actions;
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
    Outcome use(const PlanAction& spot) {
        constexpr float MARGIN = 200;
        PlanAction within = spot;
        within.width -= MARGIN;
        within.depth -= MARGIN;
        const bool needsButton = !(spot.control & DIRECTION_CONTROL_WITHOUT_BUTTON);
        do { // a press doesn't count in a fight
            if (!walkInto(within)) {
                return isLost() << "to " << spot.middle.x << ", " << spot.middle.z;
            }
            if (needsButton) {
                const double toMiddle = std::atan2(spot.middle.x - at().x, spot.middle.z - at().z);
                face(spot.facing >= 0                   ? spot.facing
                     : spot.facing == FACING_THE_MIDDLE ? static_cast<s32>(toMiddle * 2048 / std::numbers::pi)
                                                        : Player::actor().rotation.vy);
            }
        } while (isFighting() && beAlone());
        if (needsButton) {
            act();
        }
        return testing::AssertionSuccess();
    }

    PlanPoint mCorner = {}; // where she goes
};
