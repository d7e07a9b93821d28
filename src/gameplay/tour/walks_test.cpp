// The heroine walks and runs through each room of our disc, now here, now there, and into whatever stands in
// her way. Nothing else moves meanwhile, and nothing is drawn: a minute of play takes some milliseconds.
#include "discmake/content/rooms/room_fences.h"
#include "gameplay/collision/collision.h"
#include "gameplay/models/model_object.h"
#include "gameplay/tour/player_fixture.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>
#include <vector>

namespace {

constexpr s32 FRAMES = 60000;
// She counts as caught when this many frames pass without her getting farther than CAUGHT_WITHIN
// from where the count began.
constexpr s32 CAUGHT_FRAMES = 3000;
constexpr double CAUGHT_WITHIN = 300;
constexpr s32 SINKS = 200; // less than a floor's thickness, more than she sinks to feel for it

class Walks : public PlayerTest, public testing::WithParamInterface<size_t> {
protected:
    void enterRoom() {
        startProgramWithBothDiscs();
        newGame();
        enter({.view = room.views.front().number,
               .roomState = 1,
               .area = room.area,
               .stage = room.stage,
               .warp = 1,
               .variant = 1});
        ASSERT_TRUE(holdUntil(0, mayWalk));
        // Triggers without a radius are left out, both as goals and in the check at the end.
        for (auto* trigger = gWorldCollisionActionTriggerListHead; trigger; trigger = trigger->next) {
            if (trigger->radius > 0) {
                places.push_back(trigger);
            }
        }
    }

    bool isOneOf(u32 count) { return random() % count == 0; }
    // The list mustn't be empty, as a remainder by 0 is undefined.
    template <typename Thing> const Thing& pick(const std::vector<Thing>& things) {
        return things[random() % things.size()];
    }

    /// To a thing, to a place where something happens, or along the walls; some ways she goes backwards.
    void chooseWay() {
        frames = 20 + static_cast<s32>(random() % 200);
        buttons = static_cast<u16>((isOneOf(5) ? PAD_DOWN : PAD_UP) | (isOneOf(3) ? 0 : PAD_CROSS));
        // With props and places at hand, each kind of goal gets a third of the ways: 1/3 here,
        // then half of the remaining 2/3.
        if (isOneOf(3) && !room.props.empty()) {
            const Point& at = pick(room.props).solid.middle;
            goal = {at.x, at.z};
        } else if (isOneOf(2) && !places.empty()) {
            const SVECTOR& at = pick(places)->origin;
            goal = {static_cast<float>(at.vx), static_cast<float>(at.vz)};
        } else {
            // Neighbouring corners give the middle of a wall, others a point between them, and the
            // same corner twice the corner itself.
            const PlanPoint a = pick(room.outline), b = pick(room.outline);
            goal = {(a.x + b.x) / 2, (a.z + b.z) / 2};
        }
    }

    void step() {
        // The first step finds 0 and chooses at once. A way of 20 lasts 21 steps, the choosing one
        // included.
        if (frames-- == 0) {
            chooseWay();
        }
        const double yaw =
            std::atan2(goal.x - static_cast<float>(place()[0]), goal.z - static_cast<float>(place()[2]));
        // A turn is 4096, and the shorter way round comes out, from -2048 to 2047: with the goal
        // at 100 and her heading at 4000, -3900 becomes 196, to the right.
        const s32 aside =
            ((static_cast<s32>(yaw * 2048 / std::numbers::pi) - actor().rotation.vy + 2048) & 4095) - 2048;
        // Within about five degrees she goes straight on, or she might swing left and right about
        // the goal's direction.
        const u16 turn = std::abs(aside) < 60 ? 0 : aside > 0 ? PAD_RIGHT : PAD_LEFT;
        gGameSession->padHeld = buttons | turn;
        worldCollisionUpdateTask(nullptr);
        Task* const heroine = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
        heroine->callback(heroine);
    }

    const RoomPlan& room = roomPlan(GetParam());
    std::vector<const WorldCollisionTrigger*> places;
    // Plain remainders are taken of its numbers, as the standard library's distributions may
    // differ between compilers.
    std::mt19937 random; // the same everywhere
    PlanPoint goal = {};
    s32 frames = 0;
    u16 buttons = 0;
};

} // namespace

TEST_P(Walks, StayOnTheFloorAndReachAllPlaces) {
    enterRoom();
    s32 since = 0, from[2] = {place()[0], place()[2]};
    for (s32 frame = 0; frame != FRAMES; frame++) {
        const s32 x = place()[0], z = place()[2];
        step();
        const PlanPoint now = {static_cast<float>(place()[0]), static_cast<float>(place()[2])};
        // y grows downwards, the ground's height upwards: over ground at 500, her y must be less
        // than -300.
        ASSERT_TRUE(isOnFloor(room, now) && place()[1] < SINKS - planGround(room, now))
            << "she falls out of the room at " << x << ", " << z;
        // Pacing to and fro within 300 of the last mark doesn't count as getting on.
        if (std::hypot(place()[0] - from[0], place()[2] - from[1]) > CAUGHT_WITHIN) {
            since = frame;
            from[0] = place()[0];
            from[1] = place()[2];
        }
        ASSERT_LT(frame - since, CAUGHT_FRAMES) << "she is caught at " << x << ", " << z;
    }
    // These are looked at after the whole walk, so hit has to outlast her visit.
    for (const WorldCollisionTrigger* const trigger : places) {
        EXPECT_TRUE(trigger->hit) << "she doesn't come to " << trigger->origin.vx << ", "
                                  << trigger->origin.vz;
    }
}

INSTANTIATE_TEST_SUITE_P(Rooms, Walks, testing::Range(size_t{0}, roomNames().size()),
                         [](const auto& room) { return roomNames()[room.param]; });
