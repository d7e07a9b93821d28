/*
 * Sends an actor the messages that place it, show it, ask for it and free the player, by calling
 * the handlers directly on a creature in a test room. The creature does nothing but allocate its
 * work, so what a test finds in its model and its work is what the handler or the test itself has
 * put there. Each test goes through a table of cases and sets up the fields that matter before
 * each call, since the cases share one creature.
 */
#include "gameplay/areas/room_fixture.h"
#include "main/models/gfx.h"
#include "main/models/model_fixture.h"
#include "main/models/model_object.h"
#include "main/tasks/task_rows.h"
#include "shared/kit/creature_messages.h"

namespace {

constexpr s16 SHOWN = 24;

// The handlers are templates that find `state` and `placedYaw` by name in the work. The `light`
// makes enemyAllocWork() ask for a model.
struct ListenerWork {
    s16 state, placedYaw;
    ModelLight light;
};

void _listen(Enemy* enemy, Task* task) {
    // The task stays in state 0, its only one, so this runs again in later frames. The work that
    // is there already tells them from the first.
    if (!task->work) {
        enemyAllocWork<ListenerWork>(enemy, task);
    }
}
constexpr EnemyTaskFunc _gListenerStates[] = {_listen};

class Listener : public RoomTest {
protected:
    Listener() {
        placeCreature(&mRow);
        startRoom();
        // The work is made by the task's first run. Before that, work() would have nothing to
        // refer to.
        step(2);
    }
    ListenerWork& work() { return workOf<ListenerWork>(creature()); }
    TmdObject& model() { return *creature()->extra.tmd; }

    // Stands before the row, which is made from it: members are initialized in the order of their
    // declaration.
    MadeModel mBody = madeFigure(5, 0x606060);
    TaskDesc mRow = taskRowWithModel(TASK_PRIORITY_CREATURE, enemyTask<_gListenerStates>, mBody.finish());
};

} // namespace

TEST_F(Listener, IsPlacedWithItsTurnsInOrder) {
    const ActorTransform place = {{310, -20, 450, 0}, {300, 700, -150, 0}};
    // The same three angles, multiplied in three orders: x y z, y x z and z y x. The last argument
    // is 1 for the first turn, which starts the matrix, and 0 for those that add to it.
    MATRIX rotation[3] = {};
    gfxRotMatrixX(&rotation[0], 300, 1);
    gfxRotMatrixY(&rotation[0], 700, 0);
    gfxRotMatrixZ(&rotation[0], -150, 0);
    gfxRotMatrixY(&rotation[1], 700, 1);
    gfxRotMatrixX(&rotation[1], 300, 0);
    gfxRotMatrixZ(&rotation[1], -150, 0);
    gfxRotMatrixZ(&rotation[2], -150, 1);
    gfxRotMatrixY(&rotation[2], 700, 0);
    gfxRotMatrixX(&rotation[2], 300, 0);
    const struct {
        s32 (*handler)(Task*, const ActorTransform&);
        s32 order, answer;
    } cases[] = {{actorMsgPlaceEuler, 0, 0},
                 {actorMsgPlaceEulerZyx, 2, 0},
                 {actorMsgPlaceRotMatrix, 0, 0},
                 {actorMsgPlaceYawPitchRoll, 1, 0},
                 {actorMsgPlaceInView, 1, 0},
                 {actorMsgPlaceRecordYaw<ListenerWork>, 0, 1},
                 {actorMsgPlaceYawFirst<ListenerWork>, 1, 1}};
    for (const auto& way : cases) {
        MATRIX& root = rootOf(creature()).coord;
        // Wipes out what the case before has left, so that a handler that writes no rotation can't
        // pass.
        root = {};
        const auto number = &way - cases;
        EXPECT_EQ(way.handler(creature(), place), way.answer) << number;
        EXPECT_EQ(root.t[2], 450);
        for (s32 i = 0; i < 9; i++) {
            // Matrix entries have 4096 for one, so 4 is about a thousandth, enough for rounding.
            EXPECT_NEAR(root.m[i / 3][i % 3], rotation[way.order].m[i / 3][i % 3], 4) << number;
        }
    }
    // Both recording handlers write it, and the last case stays. The facing comes from the matrix,
    // where pitch and roll shift it a little from the 700 that was asked for.
    EXPECT_NEAR(work().placedYaw, 700, 40);
}

TEST_F(Listener, IsShownInFourWays) {
    const struct {
        u32 mode;
        u16 flags;
        s16 state;
        // Mode 4 doesn't exist: flags and state stay as the loop has set them, and no buffer is
        // made.
        bool hasBuffer;
    } cases[] = {{0, TMD_HIDDEN, 0, true},
                 {1, 0, SHOWN, true},
                 {2, TMD_SEMI_TRANSPARENT | TMD_NO_BUFFER, 0, false},
                 {3, TMD_NO_BUFFER, 0, false},
                 {4, TMD_SEMI_TRANSPARENT, 7, false}};
    for (const auto& way : cases) {
        // Starts half transparent, with state 7 and no buffer, so that a value that was kept
        // differs from one that was written.
        model().flags = TMD_SEMI_TRANSPARENT;
        work().state = 7;
        tmdFreePrimitiveBuffer(&model());
        EXPECT_EQ((actorMsgSetVisibility<ListenerWork, SHOWN>(creature(), way.mode)), 0);
        EXPECT_EQ(model().flags, way.flags) << way.mode;
        EXPECT_EQ(work().state, way.state) << way.mode;
        EXPECT_EQ(model().buffer != nullptr, way.hasBuffer) << way.mode;
    }
}

TEST_F(Listener, IsPresentUntilItsBodyHasGone) {
    const struct {
        s16 hp;
        u16 flags;
        s32 answer;
    } cases[] = {{3, TMD_HIDDEN, 1}, {0, 0, 1}, {0, TMD_HIDDEN, 0}, {-5, TMD_SEMI_TRANSPARENT, 0}};
    for (const auto& way : cases) {
        enemy()->hp = way.hp;
        model().flags = way.flags;
        EXPECT_EQ(actorMsgIsPresent(creature()), way.answer) << way.hp;
    }
}

TEST_F(Listener, LetsHerGoWhenSomethingElseFreesHer) {
    // Only state 13 is the hold: it becomes 14 while she lives and 22 when she is dead. State 12
    // is left alone, even at 0 hit points.
    const struct { s16 state, hp, next; } cases[] = {{13, 40, 14}, {13, 0, 22}, {12, 0, 12}};
    for (const auto& way : cases) {
        work().state = way.state;
        gPlayerStatus.hp = way.hp;
        EXPECT_EQ(actorMsgReleaseHold<ListenerWork>(creature()), 1);
        EXPECT_EQ(work().state, way.next);
    }
}
