// The masked Yrel's machines: their pulses, how they break, and what is left when the room stops them.
#include "actors/bosses.h"
#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/combat/targets.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/scenes/enemy.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task_fixture.h"
#include "shared/kit/creature.h"

#include <algorithm>
#include <vector>

namespace {

// Drives the machines in a simulated room, frame by frame, and checks what they take from the
// heroine and what they pay. Each test opens with begin, which sets up the room and her energy,
// and then looks the machines up afresh in the global list of targets, where a broken one no
// longer appears. Hits are written straight into a machine's contact records and take effect once
// step lets frames pass. The results are read from shared globals: gPlayerStatus,
// gSceneCombatState and the game flags.
constexpr u16 IN_CORRIDOR = 2, IN_TRAINING_ROOM = 3;

class YrelMachines : public RoomTest {
protected:
    void begin(u16 site) {
        placeCreature(gActor205200ControllerPartTasks, {.mode = site});
        leaveDrawingOut();
        startRoom();
        step(8);
        // Set after the first frames, and high enough that losses of one point at a time don't run
        // it down to nothing while a test counts them.
        gPlayerStatus.mp = gPlayerStatus.mpMax = 500;
    }
    /// From the west to the east, those that can be aimed at.
    static std::vector<Enemy*> machines() {
        std::vector<Enemy*> all;
        for (WorldTargetNode* node = gWorldTargetListHead; node; node = node->next) {
            all.push_back(enemyOfTargetNode(node));
        }
        std::ranges::sort(all, {}, [](const Enemy* machine) { return rootOf(machine->task).coord.t[0]; });
        return all;
    }
    static void hit(Enemy* machine, s32 key = hits::SHOT, s32 contact = 0) {
        // The index picks the record, so two hits with different indices can land in the same
        // frame.
        machine->recs[contact].flags |= WORLD_COLLISION_CONTACT_USED;
        machine->recs[contact].key = key;
    }
    void breakNext() {
        // The westernmost goes first, so repeated calls break the machines in the order of their
        // flags. At least one must still stand, and with 1 hp left a single shot is enough.
        Enemy* const machine = machines().front();
        machine->hp = 1;
        hit(machine);
        step(2);
    }
    /// Frames from one loss of energy to the next.
    s32 pulse() {
        const auto next = [this] {
            const s16 mp = gPlayerStatus.mp;
            return framesUntil(200, [=] { return gPlayerStatus.mp == mp - 1; });
        };
        // The first wait only lines up with a loss, as the call may come midway between two. The
        // second then measures a whole interval, or gives -1 when 200 frames pass without a loss
        // of exactly one point.
        next();
        return next();
    }
    void stop() {
        static constexpr ActorCommand STOP = {.command = 1};
        taskMessageDispatch(creature(), ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&STOP), 0);
        step(3);
    }
};

TEST_F(YrelMachines, TheFewerStandTheSlowerTheyPulse) {
    // Set beforehand to show that a new start clears it.
    gameFlagSetNibble(GAME_FLAG_B6_CORRIDOR_YREL_PART_0_DOWN, 1);
    begin(IN_CORRIDOR);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_B6_CORRIDOR_YREL_PART_0_DOWN), 0);
    ASSERT_EQ(machines().size(), 3u);
    EXPECT_EQ(gSceneCombatState.battleRefs, 3);
    gSceneCombatState.expReward = 0;
    for (const s32 frames : {40, 60, 80}) {
        EXPECT_EQ(pulse(), frames);
        EXPECT_TRUE(sceneIsBattleActive());
        gSceneCombatState.pairedEnemySignals = 0;
        breakNext();
        EXPECT_EQ(gSceneCombatState.pairedEnemySignals, SCENE_COMBAT_PAIRED_CHARGE_REQUEST);
    }
    EXPECT_EQ(gSceneCombatState.expReward, 450);
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    for (s32 machine = 0; machine != 3; machine++) {
        EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_B6_CORRIDOR_YREL_PART_0_DOWN + machine), 1);
    }
    EXPECT_EQ(pulse(), -1);
    gameFlagSetNibble(GAME_FLAG_B6_CORRIDOR_YREL_PART_2_DOWN, 0);
}

/// Whatever touches it in the same frame counts, and it pays once. Powers do nothing.
TEST_F(YrelMachines, BreaksOnce) {
    begin(IN_TRAINING_ROOM);
    Enemy* const machine = machines().front();
    hit(machine, 0x28001);
    step();
    EXPECT_EQ(machine->hp, 200);
    machine->hp = 1;
    gSceneCombatState.expReward = 0;
    hit(machine, hits::SHOT, 0);
    hit(machine, hits::SHOT, 1);
    step(2);
    EXPECT_EQ(gSceneCombatState.expReward, 150);
    EXPECT_EQ(machines().size(), 1u);
}

TEST_F(YrelMachines, StopWithoutAReward) {
    begin(IN_TRAINING_ROOM);
    breakNext();
    gSceneCombatState.expReward = 0;
    stop();
    EXPECT_TRUE(machines().empty());
    EXPECT_EQ(gSceneCombatState.battleRefs, 0);
    EXPECT_EQ(gSceneCombatState.expReward, 0);
    // The broken machine is recorded as down and the stopped one isn't, though both are gone from
    // the room.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_TRAINING_ROOM_PART_0_DOWN), 1);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_TRAINING_ROOM_PART_1_DOWN), 0);
    EXPECT_EQ(gWorldCollisionEnemyBodyListHead, nullptr);
    EXPECT_EQ(pulse(), -1);
}

/// A scene begins in the middle of it, in whichever frame: the picture calms down, and waves come again.
TEST_F(YrelMachines, AWaveEndsWithEachScene) {
    begin(IN_TRAINING_ROOM);
    const s32 tasks = tasksRunning();
    for (s32 frame = 0; frame != 4; frame++) {
        SCOPED_TRACE(frame);
        ASSERT_GE(framesUntil(200, [=] { return tasksRunning() > tasks; }), 0) << "no wave";
        // Puts the scene's start 0 to 3 frames after the wave is noticed. The 30 frames that
        // follow give its extra task time to end.
        step(frame);
        gGameSession->eventState = 1;
        step(30);
        EXPECT_EQ(tasksRunning(), tasks);
        gGameSession->eventState = 0;
    }
}

} // namespace
