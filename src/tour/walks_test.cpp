// The heroine walks and runs through each room of our disc, now here, now there, and into whatever stands in
// her way. Nothing else moves meanwhile, and nothing is drawn: a minute of play takes some milliseconds.
#include "discmake/content/rooms/kit/ground/room_fences.h"
#include "discmake/content/rooms/kit/ground/room_mesh.h"
#include "discmake/content/rooms/kit/room_module.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/player_fixture.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <numbers>
#include <random>
#include <set>
#include <vector>

namespace {

constexpr s32 FRAMES = 90000;
constexpr s32 CAUGHT_FRAMES = 3000;
constexpr double CAUGHT_WITHIN = 300;
constexpr float SINKS = 200; // less than a floor's thickness, more than she sinks to feel for it

class Walks : public PlayerTest, public testing::WithParamInterface<size_t> {
protected:
    /// False in a room that the game leaves by itself.
    bool enterRoom(u8 warp) {
        if (!isWalkedIn(room.stage, room.area) || !arrive({.view = room.views.front().number,
                                                           .roomState = 1,
                                                           .area = room.area,
                                                           .stage = room.stage,
                                                           .warp = warp,
                                                           .variant = variant()})) {
            return false;
        }
        hold(0, 30); // after a ride the walls hold her again
        takeWallsAway();
        leaveChestOut();
        lookBack();
        for (auto* trigger = gWorldCollisionActionTriggerListHead; trigger; trigger = trigger->next) {
            if (trigger->radius > 0 && trigger->flags & WORLD_COLLISION_TRIGGER_ENABLED) {
                places.insert(trigger);
            }
        }
        return true;
    }

    /// In the incinerator and the dumping hole a glutton would drive her on, in the cavern the beast seizes
    /// her at once.
    u8 variant() const {
        const auto isIn = [this](u8 area) { return room.stage == STAGE_SHELTER && room.area == area; };
        return isIn(area::ShelterB3GarbageIncinerator) || isIn(area::ShelterB3DumpingHole) ? 3
               : isIn(area::MineCavern)                                                    ? 4
                                                                                           : 1;
    }

    /// Those that go along with a film, which doesn't run meanwhile.
    void takeWallsAway() {
        SVECTOR* corner = gWorldCollisionActiveGrid->vertices + room.patch.vertices;
        for (const PlanFace& face : room.movedFaces) {
            corner = std::ranges::transform(face.corners, corner, roomVector).out;
        }
    }

    /// It follows her only as she is drawn: who stands where she came in would push her for good.
    void leaveChestOut() {
        actor().collisionBodies[GAME_ACTOR_BODY_PART4].flags &=
            static_cast<u16>(~WORLD_COLLISION_BODY_PAIR_ENABLED);
    }

    /// Somebody may bar the way to a door for good but to whoever comes in by it.
    void lookBack() {
        const double yaw = actor().rotation.vy * std::numbers::pi / 2048;
        goal = {static_cast<float>(place()[0] - 1000 * std::sin(yaw)),
                static_cast<float>(place()[2] - 1000 * std::cos(yaw))};
        frames = 60;
        buttons = 0;
    }

    /// By which she comes in: parts of a room may have no way to one another.
    std::vector<u8> waysIn() const {
        std::vector<u8> all;
        std::ranges::transform(room.doors, std::back_inserter(all), &PlanDoor::entry);
        std::ranges::transform(room.entries, std::back_inserter(all), &PlanEntry::number);
        std::erase(all, 0);
        if (room.stage == STAGE_MERIDANE && room.area == area::BrinShootingGallery) {
            constexpr u8 NEW_GAME = 7; // she is asked to train there, and would do so at once
            std::erase(all, NEW_GAME);
        }
        return all;
    }

    bool isOneOf(u32 count) { return random() % count == 0; }
    const auto& pick(const auto& things) {
        return *std::next(things.begin(), static_cast<std::ptrdiff_t>(random() % things.size()));
    }

    /// To a thing, to a place where something happens, or along the walls; some ways she goes backwards.
    void chooseWay() {
        frames = 20 + static_cast<s32>(random() % 200);
        buttons = static_cast<u16>((isOneOf(5) ? PAD_DOWN : PAD_UP) | (isOneOf(3) ? 0 : PAD_CROSS));
        if (isOneOf(3) && !room.props.empty()) {
            const Point& at = pick(room.props).solid.middle;
            goal = {at.x, at.z};
        } else if (isOneOf(2) && !places.empty()) {
            const SVECTOR& at = pick(places)->origin;
            goal = {static_cast<float>(at.vx), static_cast<float>(at.vz)};
        } else {
            const PlanPoint a = pick(room.outline), b = pick(room.outline);
            goal = {(a.x + b.x) / 2, (a.z + b.z) / 2};
        }
    }

    void step() {
        if (frames-- == 0) {
            chooseWay();
        }
        const double yaw =
            std::atan2(goal.x - static_cast<float>(place()[0]), goal.z - static_cast<float>(place()[2]));
        const s32 aside =
            ((static_cast<s32>(yaw * 2048 / std::numbers::pi) - actor().rotation.vy + 2048) & 4095) - 2048;
        const u16 turn = std::abs(aside) < 60 ? 0 : aside > 0 ? PAD_RIGHT : PAD_LEFT;
        gGameSession->padHeld = buttons | turn;
        worldCollisionUpdateTask(nullptr);
        Task* const heroine = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
        heroine->callback(heroine);
    }

    /// Below her feet, on her storey.
    float ground() const {
        return planGround(room, {static_cast<float>(place()[0]), static_cast<float>(place()[2])},
                          static_cast<float>(-place()[1]) + SINKS);
    }

    void walk(s32 count) {
        s32 since = 0, from[2] = {place()[0], place()[2]};
        for (s32 frame = 0; frame != count; frame++) {
            const s32 x = place()[0], z = place()[2];
            const float before = ground();
            step();
            const PlanPoint now = {static_cast<float>(place()[0]), static_cast<float>(place()[2])};
            const float height = static_cast<float>(-place()[1]);
            ASSERT_TRUE(isOnFloor(room, now) && height > ground() - SINKS && before < ground() + SINKS)
                << "she falls at " << x << ", " << z << " from " << before << " to " << height << " at "
                << now.x << ", " << now.z << ", where the ground is at " << ground();
            if (std::hypot(place()[0] - from[0], place()[2] - from[1]) > CAUGHT_WITHIN) {
                since = frame;
                from[0] = place()[0];
                from[1] = place()[2];
            }
            ASSERT_LT(frame - since, CAUGHT_FRAMES) << "she is caught at " << x << ", " << z;
        }
        std::ranges::copy_if(places, std::inserter(reached, reached.end()),
                             [](const WorldCollisionTrigger* trigger) { return trigger->hit != 0; });
    }

    /// Where only a ladder or a scene brings her.
    bool isOnOtherStorey(const WorldCollisionTrigger& trigger) const {
        constexpr s32 STOREY = 1500;
        return std::abs(trigger.origin.vy - place()[1]) > STOREY;
    }
    void climbTo(const SVECTOR& at) {
        const ActorTransform there = {{at.vx, at.vy, at.vz, 0}, {}};
        Task* const heroine = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
        mayBeUnseen = true; // the view is still that from before
        playerActorSetScriptedControl(false);
        hold(0, 10);
        taskMessageDispatch(heroine, GAME_ACTOR_MESSAGE_PLACE, taskMessageWord(&there), 0);
        hold(0, 10);
        taskMessageDispatch(heroine, GAME_ACTOR_MESSAGE_END_SCRIPTED, 0, 0);
        hold(0, 30);
        gWorldCollisionActionHitClearingEnabled = 0; // she may have stood at such a place
    }

    /// Through the doors within the room: from there other parts of it may have no way to the first one.
    void goThroughInnerDoor(const PlanDoor& door) {
        constexpr float BEFORE_DOOR = 750;
        const PlanPoint there = planWall(room, door.wall).at(door.at, BEFORE_DOOR);
        gMcSaveData[0].state.location.view = door.view;
        climbTo(shortVector(there.x, place()[1], there.z));
    }

    static bool hasLeft(const GameLocationKey& from) {
        const GameLocationKey& here = gGameSession->location;
        return here.area != from.area || here.warp != from.warp;
    }

    /// Back through the door by which she has come in. False when it stays shut, or a scene begins there.
    bool turnBack() {
        const GameLocationKey from = gGameSession->location;
        gPlayerStatus.hp = gPlayerStatus.hpMax;
        turnTo(actor().rotation.vy ^ 0x800);
        press(PAD_CROSS);
        return holdUntil(
                   0, [&from] { return hasLeft(from); }, 150) &&
               holdUntil(0, mayWalk);
    }

    const RoomModule& module = roomModules()[GetParam()];
    const RoomPlan& room = roomPlanOf(module.stage, module.area);
    std::set<const WorldCollisionTrigger*> places, reached;
    std::mt19937 random; // the same everywhere
    PlanPoint goal = {};
    s32 frames = 0;
    u16 buttons = 0;
};

} // namespace

TEST_P(Walks, StayOnTheFloorAndReachAllPlaces) {
    startProgramWithBothDiscs();
    newGame();
    gameFlagSetNibble(GAME_FLAG_MINE_FORKED_TUNNEL_SWITCH_USED, 1); // else a machine bars the way
    const std::vector<u8> ways = waysIn();
    for (const u8 warp : ways) {
        SCOPED_TRACE("from way in " + std::to_string(warp));
        if (!enterRoom(warp)) {
            return;
        }
        ASSERT_NO_FATAL_FAILURE(walk(FRAMES / static_cast<s32>(ways.size())));
    }
    for (const PlanDoor& door : room.doors) {
        if (!door.entry && door.wall >= room.outline.size()) {
            SCOPED_TRACE("behind the door at wall " + std::to_string(door.wall));
            goThroughInnerDoor(door);
            ASSERT_NO_FATAL_FAILURE(walk(FRAMES / 10));
        }
    }
    for (const WorldCollisionTrigger* const trigger : places) {
        if (!reached.contains(trigger) && isOnOtherStorey(*trigger)) {
            climbTo(trigger->origin);
            ASSERT_NO_FATAL_FAILURE(walk(FRAMES / 10));
        }
        EXPECT_TRUE(reached.contains(trigger))
            << "she doesn't come to " << trigger->origin.vx << ", " << trigger->origin.vz;
    }
}

/// Whoever has told where it leads: a plan, the list of neighbours, or the room's own code, which may choose
/// another place there.
TEST_P(Walks, LeadThroughOpenDoorsAndBack) {
    startProgramWithBothDiscs();
    newGame();
    for (const PlanDoor& door : room.doors) {
        const GameLocationKey before = {.view = door.view,
                                        .roomState = 1,
                                        .area = room.area,
                                        .stage = room.stage,
                                        .warp = door.entry,
                                        .variant = variant()};
        const bool leadsToItself = door.toArea == room.area && door.toEntry == door.entry;
        if (!door.entry || !door.toArea || leadsToItself || !arrive(before)) {
            continue;
        }
        SCOPED_TRACE("door " + std::to_string(door.entry));
        // A scene that plays once may have led her away from the door.
        if (!turnBack() && !(arrive(before) && turnBack())) {
            const bool hasReason = capIsBusy() || sceneIsBattleActive() || hasLeft(before);
            EXPECT_TRUE(hasReason || !roomModule(room.stage, door.toArea)) << "it neither opens nor says why";
            continue;
        }
        EXPECT_EQ(gGameSession->location.area, door.toArea);
        if (turnBack()) {
            EXPECT_EQ(gGameSession->location.area, room.area);
        }
    }
}

// Their plans would cost all other tests a tenth of a second.
INSTANTIATE_TEST_SUITE_P(Rooms, Walks, testing::Range(size_t{0}, roomModules().size()),
                         [](const auto& room) { return roomModules()[room.param].name; });
