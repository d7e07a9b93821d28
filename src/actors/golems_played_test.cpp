// Golems as they are fought in the rooms that place them: they come, are shot until none is left, and lie
// there when the heroine comes again.
#include "actors/golems.h"
#include "gameplay/areas/area.h"
#include "gameplay/doors/leave_room.h"
#include "gameplay/items/equipment.h"
#include "main/tasks/session.h"
#include "shared/creatures/cloaked_golem/cloaked_golem.h"
#include "shared/creatures/golem/golem.h"
#include "tour/player_fixture.h"

#include <algorithm>
#include <string>

namespace {

using namespace golem;

// Fights golems in the rooms that place them, then leaves and returns to see that they still lie
// there. Golems are counted by walking the task list and comparing callback and state, so the
// living and the dead are told apart without the enemy list. Most rooms are shot empty by the
// fixture after the golems are weakened to 1 health; a golem that comes unseen keeps its own
// health and is fought by shootAmbusher.
struct Place {
    const char* name;
    GameLocationKey start;
    s32 crossing[2];
    s32 golems;
    bool isUnseen = false;
};

// golems() compares the state of both kinds of golem with the same two numbers, so these must
// agree.
static_assert(GOLEM_TASK_UPDATE == s32{cloaked_golem::TASK_LIVES} &&
              GOLEM_TASK_CORPSE == s32{cloaked_golem::TASK_LIES_DEAD});

class GolemsPlayed : public PlayerTest, public testing::WithParamInterface<Place> {
protected:
    // Known by the callback of its first task. A golem with another callback isn't counted until
    // it is added to this list.
    static bool isGolem(const Task* task) {
        const TaskFunc bodies[] = {gActor02000PawnGolemTasks[0].callback,
                                   gActor02300RookGolemTasks[0].callback,
                                   gActor05700RookGolemTasks[0].callback, gActor402200GolemTaskDesc.callback,
                                   gActor403900GolemTaskDesc.callback};
        return std::ranges::find(bodies, task->callback) != std::end(bodies);
    }
    static s32 golems(GolemTaskState state) {
        s32 count = 0;
        // Begins behind the head, which is no task of its own.
        for (const Task* task = gTaskDefaultList.next; task; task = task->node.next) {
            count += isGolem(task) && task->state == state;
        }
        return count;
    }

    /// It comes to her, out of thin air: she fires at what she sees, and struggles when she is seized.
    bool shootAmbusher() {
        constexpr s32 MOST_FRAMES = 15000, BURST_FRAMES = 12, ROUNDS = 20, ENDS[] = {1000, 5000}, STAYS = 600;
        goTo(crossing[0], crossing[1]);
        // nearestEnemy is asked again in each round, as the golem may be gone after any frame.
        s32 walks = 0, walksAt = 0;
        for (const s32 last = framesPlayed + MOST_FRAMES; nearestEnemy() && framesPlayed < last;) {
            const Enemy& golem = *nearestEnemy();
            const bool isSeen = !(golem.node.state.parts.flags & WORLD_TARGET_NOT_LOCKABLE);
            // After a walk she stays for 600 frames before the next, or she would run to and fro
            // while it lies. The ends alternate: 1000, 5000, 1000.
            if (workOf<GolemBody>(golem.task).pose != GOLEM_STANDS && framesPlayed > walksAt) {
                press(PAD_CIRCLE); // it lies, and at her feet she can't hit it
                goTo(crossing[0], ENDS[walks++ & 1]);
                walksAt = framesPlayed + STAYS;
            } else if (actor().mode == GAME_ACTOR_MODE_SCRIPTED) {
                hold(PAD_CROSS);
            } else if (isSeen && actor().targetNode == &golem.node) {
                // Filled up before each burst, so that she doesn't run dry in a long fight.
                equipmentGetWeaponLoad(heldWeapon())->primaryQty = ROUNDS;
                hold(PAD_R1, BURST_FRAMES);
            } else if (isSeen) {
                // It is seen but not yet her target; the next round looks whether it has become
                // so.
                hold(PAD_SQUARE, 3);
            }
            // Lets go of the buttons. It also makes time pass while the golem is unseen, when no
            // branch above does.
            hold(0);
        }
        return enemies().empty();
    }
};

TEST_P(GolemsPlayed, FightAndLieThereForGood) {
    const auto& [name, start, middle, count, isUnseen] = GetParam();
    startProgramWithBothDiscs();
    newGame(start);
    const GameLocationKey here = gGameSession->location;
    areaSetPlacementVariant(&here, here.variant, 0);
    std::copy_n(middle, 2, crossing);
    ASSERT_EQ(golems(GOLEM_TASK_UPDATE), count);
    gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
    // One hit is enough for those in plain sight. The ambusher has to be fought in full.
    for (Enemy* const weakened : enemies()) {
        weakened->hp = isUnseen ? weakened->hp : s16{1};
    }
    EXPECT_TRUE(isUnseen ? shootAmbusher() : shootAll());
    EXPECT_TRUE(holdUntil(0, [count] { return golems(GOLEM_TASK_CORPSE) == count; }));
    // A button before that may take her through a door.
    EXPECT_TRUE(holdUntil(0, [&here] { return areaIsSavedPoseRestoreEnabled(&here); })) << "victory";
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "it is told";
    roomLeave(here);
    // Waits for her to lose control first; otherwise the next wait would end at once, before she
    // has left.
    EXPECT_TRUE(holdUntil(0, [] { return !mayWalk(); }));
    EXPECT_TRUE(holdUntil(0, mayWalk)) << "she comes again";
    // The corpses must be back in the same number, and not as enemies.
    EXPECT_EQ(golems(GOLEM_TASK_CORPSE), count);
    EXPECT_TRUE(enemies().empty());
}

// Knight and Bishop share a room, a view and a crossing; the variant, 7 or 21, decides who waits
// there.
INSTANTIATE_TEST_SUITE_P(
    Rooms, GolemsPlayed,
    testing::Values(
        Place{"NorthWalkway",
              placeIn(STAGE_SHELTER, area::ShelterB2NorthMaintenanceWalkway,
                      {.view = 5, .warp = 2, .variant = 21}),
              {2050, 4000},
              2},
        Place{"SouthWalkway",
              placeIn(STAGE_SHELTER, area::ShelterB2SouthMaintenanceWalkway, {.view = 2, .variant = 21}),
              {2050, -4000},
              1},
        Place{"Cafeteria",
              placeIn(STAGE_MERIDANE, area::MeridaneCafeteria, {.view = 2, .roomState = 4, .variant = 7}),
              {0, 400},
              1},
        Place{"Mesa", placeIn(STAGE_SHELTER, area::MineMesa, {.view = 2, .variant = 7}), {6000, 5000}, 2},
        Place{"Knight",
              placeIn(STAGE_SHELTER, area::ShelterB2BreedingRoom, {.view = 2, .variant = 7}),
              {2500, 4500},
              1,
              true},
        Place{"Bishop",
              placeIn(STAGE_SHELTER, area::ShelterB2BreedingRoom, {.view = 2, .variant = 21}),
              {2500, 4500},
              1,
              true}),
    [](const auto& place) { return std::string(place.param.name); });

} // namespace
