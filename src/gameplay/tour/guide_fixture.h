// A player who knows the plans: she finds her way through a room, round whatever stands there, and through
// the doors. Who bars it is shot, and what is told on it is read.
#pragma once

#include "discmake/content/rooms/room_plan.h"
#include "discmake/content/rooms/room_walk.h"
#include "gameplay/areas/disc_list.h"
#include "gameplay/areas/room.h"
#include "gameplay/areas/stage_tables.h"
#include "gameplay/combat/combat.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scenes/enemy.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script.h"
#include "main/pads/pad.h"
#include "main/tasks/session.h"

#include <algorithm>
#include <cmath>
#include <numbers>

/// `Player` is a Reader.
template <typename Player> class Guide : public Player {
protected:
    using Outcome = testing::AssertionResult;

    static bool isIn(u8 area) { return gGameSession->location.area == area && Player::mayWalk(); }

    /// Past whatever has her: scenes, texts, fights.
    bool beFree() {
        constexpr s32 TIMES = 20;
        for (s32 times = 0; times != TIMES && !Player::mayWalk(); times++) {
            if (!Player::goOnUntil(isFreeOrFighting)) {
                return false;
            }
            if (isFighting()) {
                fight();
            } else if (!Player::mayWalk()) {
                Player::press(PAD_CIRCLE); // she lowers her weapon
            }
        }
        return Player::mayWalk();
    }

    /// Until nobody is left who fights: before that she can't use what she has.
    bool beAlone() {
        constexpr s32 TIMES = 20;
        for (s32 times = 0; times != TIMES && isFighting(); times++) {
            fight();
            Player::hold(0, 60);
        }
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
        act(wall.yaw() ^ 0x800);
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
    /// She stays where she is, and is told why.
    Outcome isShut(u8 area) {
        const u8 here = gGameSession->location.area;
        if (const Outcome isTried = tryDoor(area); !isTried) {
            return isTried;
        }
        Player::hold(0, 60);
        return beFree() && gGameSession->location.area == here
                   ? testing::AssertionSuccess()
                   : testing::AssertionFailure() << "the door to area " << s32{area} << " is open";
    }

    /// To the place on the floor that has this caption, and a press where it needs one. What begins there is
    /// over after beFree().
    Outcome useCaption(s32 number) { return useSpot(DIRECTION_ACTION_CAPTION, number); }
    /// The same for an action of the room's.
    Outcome useAction(s32 number) { return useSpot(DIRECTION_ACTION_ROOM, number); }

    /// A key item that lies here, unless something else has to happen first.
    Outcome take(s32 item) {
        const auto& things = discList(gAreaObjectStages[room().stage].rooms[room().area].places.list);
        const auto thing = std::ranges::find(things, item, &AreaObjectPlace::kind);
        if (thing == things.end()) {
            return testing::AssertionFailure() << room().module << " has no thing " << item;
        }
        const auto distance = [&thing](const PlanAction& spot) {
            return (spot.control & 0xFF) == DIRECTION_ACTION_CAPTION
                       ? std::hypot(spot.middle.x - thing->x, spot.middle.z - thing->z)
                       : INFINITY;
        };
        if (const Outcome isAsked = use(*std::ranges::min_element(room().actions, {}, distance)); !isAsked) {
            return isAsked;
        }
        return beFree() && inventoryHasCollectedBit(item)
                   ? testing::AssertionSuccess()
                   : testing::AssertionFailure() << "she doesn't get thing " << item;
    }

    /// False where no way leads, or when she is brought to another room.
    bool walkInto(const PlanAction& goal) {
        constexpr s32 TRIES = 40;
        const u8 area = gGameSession->location.area;
        std::vector<PlanPoint> bumps; // into something that no plan tells, or somebody
        for (s32 tries = 0; tries != TRIES && beFree() && gGameSession->location.area == area; tries++) {
            const PlanPoint here = at();
            const std::vector<PlanPoint> way =
                wayInto(goal, room(), gGameSession->location.roomState,
                        {here, static_cast<float>(-Player::place()[1])}, bumps);
            if (way.empty() || goAlong(way)) {
                return !way.empty();
            }
            if (Player::mayWalk()) {
                bumps.push_back(ahead());
            }
        }
        return false;
    }

private:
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
        const auto goTo = [this](PlanPoint at, u16 buttons, s32 near) {
            return Player::goTo(static_cast<s32>(at.x), static_cast<s32>(at.z), buttons, near);
        };
        for (const PlanPoint corner : way) {
            if (!goTo(corner, PAD_CIRCLE, TURNS)) {
                return false;
            }
        }
        return goTo(way.back(), 0, STOPS);
    }
    static PlanPoint ahead() {
        constexpr double WAY = 300;
        const double yaw = Player::actor().rotation.vy * std::numbers::pi / 2048;
        return {at().x + static_cast<float>(WAY * std::sin(yaw)),
                at().z + static_cast<float>(WAY * std::cos(yaw))};
    }

    void act(s32 yaw) {
        Player::turnTo(yaw);
        Player::hold(0, 20); // as the view changes, a press doesn't count
        Player::press(PAD_CROSS);
        Player::hold(0, 20);
    }

    Outcome useSpot(u16 control, s32 parameter) {
        const u8 state = gGameSession->location.roomState;
        const auto& spots = room().actions;
        const auto spot = std::ranges::find_if(spots, [=](const PlanAction& candidate) {
            return (candidate.control & 0xFF) == control && candidate.parameter0 == parameter &&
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
        if (!walkInto(within)) {
            return isLost() << "to " << spot.middle.x << ", " << spot.middle.z;
        }
        if (spot.control & DIRECTION_CONTROL_WITHOUT_BUTTON) {
            return testing::AssertionSuccess();
        }
        const double toMiddle = std::atan2(spot.middle.x - at().x, spot.middle.z - at().z);
        act(spot.facing >= 0                   ? spot.facing
            : spot.facing == FACING_THE_MIDDLE ? static_cast<s32>(toMiddle * 2048 / std::numbers::pi)
                                               : Player::actor().rotation.vy);
        return testing::AssertionSuccess();
    }

    /// She can't fall, has enough rounds, and each hit tells: stories are about something else.
    void fight() {
        constexpr s16 PLENTY = 9999, ROUNDS = 150, WEAK = 5;
        gPlayerStatus.hp = PLENTY;
        if (inventoryGetItemQuantity(inventoryCarriedRange(), INVENTORY_ITEM_9MM_PB) < ROUNDS) {
            inventoryGiveItem(inventoryCarriedRange(), INVENTORY_ITEM_9MM_PB, ROUNDS);
        }
        for (Enemy* const enemy : Player::enemies()) {
            enemy->hp = std::min(enemy->hp, WEAK);
        }
        Player::crossing[0] = Player::place()[0];
        Player::crossing[1] = Player::place()[2];
        Player::shootAll();
    }
};
