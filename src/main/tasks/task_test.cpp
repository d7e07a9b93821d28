/*
 * Drives tasks through whole frames and compares what they did as a string of letters. Each task
 * carries its letter in spawnArg1, its callback adds that to a shared trace, and step() runs a
 * frame. Tests that need something to happen in the middle of a walk put it into a shared action,
 * which one of the tasks then calls. Most of them kill, detach or abandon tasks at awkward
 * moments, with the memory freed either at once or later by the walk, and check that the others
 * still run.
 */
#include "main/frame/display.h"
#include "main/frame/frame_fixture.h"
#include "main/memory/mem.h"
#include "main/models/coord.h"
#include "main/models/model_object.h"
#include "main/tasks/task_banks.h"

#include <functional>
#include <string>

namespace {

/// What the running tasks did, one letter each.
std::string _gTrace;
// Task callbacks are plain functions and can't capture a test's variables; _act calls this
// instead, which can.
std::function<void(Task*)> _gAction;

void _mark(Task* task) {
    _gTrace += static_cast<char>(task->spawnArg1.value);
}
void _act(Task* task) {
    // Marks first, since the action may free the task.
    _mark(task);
    _gAction(task);
}
void _markExit(Task* task) {
    _mark(task);
    taskKill(task);
}

class TaskTest : public FrameTest {
protected:
    TaskTest() { _gTrace.clear(); }

    Task* add(char name, u8 priority, TaskFunc callback = _mark, TaskNode* list = &gTaskDefaultList) {
        // The descriptor may be a local, because the spawn copies what it needs from it.
        TaskDesc desc = taskRow(priority, callback);
        return _taskSpawnFromDesc(&desc, name, 0, list);
    }
    std::string traceOfStep() {
        _gTrace.clear();
        step();
        return _gTrace;
    }
};

// Lower priorities run first, and equal ones in the order they were spawned: a and b at 47, then c
// and d at 48.
TEST_F(TaskTest, RunInOrderOfPriorityAndOfSpawning) {
    add('c', 48);
    add('a', 47);
    add('d', 48);
    add('b', 47);
    EXPECT_EQ(traceOfStep(), "abcd");
}

TEST_F(TaskTest, NewcomersBehindTheRunningTaskStillRunInThisFrame) {
    add('m', 50, _act);
    _gAction = [this](Task* task) {
        // Goes in front of the running task and so waits for the next frame. The equal priority of
        // n puts it behind m, where the walk still comes to it.
        add('a', 49);
        add('n', 50);
        add('z', 51);
        // Otherwise m would spawn three more in the second frame.
        task->callback = _mark;
    };
    EXPECT_EQ(traceOfStep(), "mnz");
    EXPECT_EQ(traceOfStep(), "amnz");
}

// Whatever a task frees while it runs, the walk goes on with the next one that is left.
TEST_F(TaskTest, ImmediateKillsDuringAWalk) {
    // Names the tasks that b kills during its turn, in that order, and the letters expected from
    // this frame and the next.
    struct Case {
        const char* killed;
        const char* firstStep;
        const char* secondStep;
    };
    for (const Case& c : {Case{"b", "bcd", "acd"}, Case{"c", "bd", "abd"}, Case{"cd", "b", "ab"},
                          Case{"bc", "bd", "ad"}, Case{"cb", "bd", "ad"}, Case{"abcd", "b", ""}}) {
        SCOPED_TRACE(c.killed);
        taskResetDefaultList();
        Task* tasks[] = {add('a', 1), add('b', 2, _act), add('c', 3), add('d', 4)};
        // Silent in the first frame, as a runs before b. From the second on its letter shows
        // whether it survived.
        tasks[0]->callback = taskNoopCallback;
        _gAction = [&](Task* task) {
            // Set before the kills, after which b may be gone. With "bc", b's end makes c the next
            // to run and c's end passes that on to d, hence "bd" and then "ad".
            task->callback = _mark;
            tasks[0]->callback = _mark;
            gDisplayState.immediateTaskFree = 1;
            for (const char* name = c.killed; *name; name++) {
                taskKill(tasks[*name - 'a']);
            }
            gDisplayState.immediateTaskFree = 0;
        };
        EXPECT_EQ(traceOfStep(), c.firstStep);
        EXPECT_EQ(traceOfStep(), c.secondStep);
    }
}

TEST_F(TaskTest, KillsInsideANestedWalkMendTheOuterOne) {
    static TaskNode inner;
    // Also makes the inner list the active one, so the default list has to be set again before
    // spawn().
    taskInitList(&inner);
    Task* next = nullptr;
    add('i', 1, _act, &inner);
    taskSetActiveList(&gTaskDefaultList);
    spawn([](Task*) { taskExecListForPriority(&inner, 1); });
    next = add('n', 200);
    add('o', 201);
    _gAction = [&](Task*) {
        gDisplayState.immediateTaskFree = 1;
        // The outer walk has already noted n as its next task. Freeing it from the inner walk must
        // correct the outer walk's note as well, which then goes on with o.
        taskKill(next);
        _gAction = [](Task*) {};
    };
    EXPECT_EQ(traceOfStep(), "io");
    // taskExecListForPriority() puts back the list that was active before it.
    EXPECT_EQ(taskGetActiveList(), &gTaskDefaultList);
    EXPECT_EQ(traceOfStep(), "io");
}

TEST_F(TaskTest, AKillEndsTheChildrenFirstAndInOrder) {
    Task* parent = add('p', 1);
    for (char name : {'x', 'y', 'z'}) {
        Task* child = add(name, 1, taskNoopCallback);
        child->exitCallback = _markExit;
        taskReparent(parent, child);
    }
    taskKill(parent);
    // The parent's own letter is missing because taskKill() doesn't go through the exit callback.
    EXPECT_EQ(_gTrace, "xyz");
    // Still readable: without immediateTaskFree the record stays until the walk in step() discards
    // it.
    EXPECT_EQ(parent->firstChild, nullptr);
    step();
    EXPECT_EQ(gTaskDefaultList.next, nullptr);
    EXPECT_EQ(gTaskDefaultList.prev, &gTaskDefaultList);
}

// The spawner's function runs once, whichever way the task ends.
TEST_F(TaskTest, WhatTheSpawnerTiedToATaskIsReleasedOnce) {
    const std::pair<const char*, void (*)(Task*)> ends[] = {
        {"killed", [](Task* task) { taskKill(task); }},
        {"killed at once",
         [](Task* task) {
             gDisplayState.immediateTaskFree = 1;
             taskKill(task);
             gDisplayState.immediateTaskFree = 0;
         }},
        {"left to the walk", [](Task* task) { task->bodyKind = TASK_BODY_RELEASED; }},
        {"abandoned with its list", [](Task*) { taskResetDefaultList(); }},
    };
    for (const auto& [name, end] : ends) {
        SCOPED_TRACE(name);
        Task* task = add('r', 1, taskNoopCallback);
        task->release = [](Task* ending) {
            _mark(ending);
            EXPECT_FALSE(ending->release);
        };
        // Would add a second letter if one of these ends also called the exit.
        task->exitCallback = _markExit;
        _gTrace.clear();
        end(task);
        // Gives the walk, and then the emptied list, the chance to release a second time.
        step(2);
        taskResetDefaultList();
        EXPECT_EQ(_gTrace, "r");
    }
}

TEST_F(TaskTest, WhoeverEndsItselfFinishesItsTurnOnItsOwnRecords) {
    struct Work {
        s32 values[30];
    };
    // Static, because the callback below can't capture.
    static s32 seenWork, seenFrame;
    for (const s8 immediate : {0, 1}) {
        SCOPED_TRACE(immediate);
        gDisplayState.immediateTaskFree = immediate;
        spawn(
            [](Task* task) {
                Work* work = static_cast<Work*>(memCalloc(sizeof(Work), false));
                task->work = work;
                GfxCoord& frame = task->extra.coordBody->ownedCoord;
                work->values[20] = 37;
                frame.coord.t[1] = 41;
                // Frees the work and the coordinate body in both rounds; immediateTaskFree decides
                // only whether the task's record goes too.
                taskKill(task);
                // Others take memory meanwhile.
                for (const size_t bytes : {sizeof(Work), sizeof(ModelObjectCoordBody), sizeof(Task)}) {
                    // Asks for blocks of just the freed sizes. Had the kill given the memory back
                    // before the turn ended, these could take it and wipe the 37 and 41 that are
                    // read next.
                    memCalloc(bytes, false);
                }
                seenWork = work->values[20];
                seenFrame = frame.coord.t[1];
            },
            0, 0, TASK_BODY_COORD);
        step();
        EXPECT_EQ(seenWork, 37);
        EXPECT_EQ(seenFrame, 41);
    }
}

TEST_F(TaskTest, ABareFrameMovesWithTheView) {
    gfxResetView();
    const Task* task = spawn(_mark, 'f', 0, TASK_BODY_COORD);
    task->extra.coordBody->ownedCoord.coord.t[0] = 30;
    gGfxViewCoord.coord.t[0] = 500;
    spawn(modelObjectDrawTemporaryListsTask);
    step();
    // 30 of its own and 500 of the view.
    EXPECT_EQ(task->extra.coordBody->ownedCoord.workm.t[0], 530);
}

TEST_F(TaskTest, DetachingKeepsTheOtherChildren) {
    for (s32 leaver = 0; leaver < 3; leaver++) {
        Task* parent = add('p', 1);
        Task* children[3];
        for (Task*& child : children) {
            child = add('c', 1);
            taskReparent(parent, child);
        }
        taskDetachFromParent(children[leaver]);
        EXPECT_EQ(children[leaver]->nextSibling, children[leaver]);
        // The two that remain, in order: 1 and 2 when the first leaves, 0 and 2 when the second
        // does, 0 and 1 when the third does.
        Task* const first = children[leaver == 0];
        Task* const second = children[leaver == 2 ? 1 : 2];
        EXPECT_EQ(parent->firstChild, first);
        EXPECT_EQ(first->nextSibling, second);
        EXPECT_EQ(second->nextSibling, first);
    }
}

TEST_F(TaskTest, AParentReferenceNeitherKillsNorDangles) {
    Task* parent = add('p', 1);
    Task* follower = add('f', 2);
    Task* second = add('g', 2);
    // A real child beside the followers, so that detaching a follower also searches a ring that it
    // isn't in.
    taskReparent(parent, add('c', 2));
    taskSetParentReference(follower, parent);
    taskSetParentReference(second, parent);
    taskDetachFromParent(second);
    EXPECT_EQ(second->parent, nullptr);

    taskKill(parent);
    EXPECT_EQ(follower->parent, nullptr);
    // The child c ended with its parent; the two that only referred to it run on.
    EXPECT_EQ(traceOfStep(), "fg");
    taskKill(follower);
    taskKill(second);
    EXPECT_EQ(traceOfStep(), "");
}

TEST_F(TaskTest, AKilledModelStaysHiddenForTwoMoreFrames) {
    Task* task = add('m', 1);
    TmdObject* model = static_cast<TmdObject*>(memCalloc(sizeof(TmdObject), false));
    // A list around the one model, so that unlinking it finds a neighbour to write to.
    TmdListNode models = {&model->link, &model->link};
    model->link.prev = &models;
    task->bodyKind = TASK_BODY_MODEL;
    task->extra.tmd = model;

    taskKill(task);
    EXPECT_TRUE(model->flags & TMD_HIDDEN);
    // The first of two ticks: the countdown goes from 2 to 1 and the task stays listed.
    EXPECT_EQ(traceOfStep(), "");
    EXPECT_EQ(gTaskDefaultList.next, task);
    // If this set the countdown back to 2, the next step would leave 1 and the task would still be
    // there.
    taskKill(task); // must not begin anew
    step();
    EXPECT_EQ(gTaskDefaultList.next, nullptr);
}

TEST_F(TaskTest, AnotherListKeepsItsOwnTail) {
    TaskNode other;
    taskInitList(&other);
    Task* first = add('a', 1, _mark, &other);
    Task* last = add('b', 1, _mark, &other);
    Task* onDefault = add('d', 1);
    // Unlinks b within the kill, with no walk needed. As the last task, b has its own list's tail
    // to move back, not that of the default list.
    gDisplayState.immediateTaskFree = 1;
    taskKill(last);
    EXPECT_EQ(other.prev, &first->node);
    EXPECT_EQ(gTaskDefaultList.prev, &onDefault->node);
}

// A new game empties list and heaps while one of their tasks runs, and that task then ends itself.
TEST_F(TaskTest, ARunningTaskMayEmptyItsList) {
    for (s8 immediate : {0, 1}) {
        add('a', 1, _act);
        _gAction = [&](Task* task) {
            gDisplayState.immediateTaskFree = immediate;
            // Ends the walk as soon as this callback returns, so n and o wait for the next frame.
            gDisplayState.stopTaskWalk = TASK_WALK_STOP_REQUESTED;
            taskResetDefaultList();
            memInitHeaps();
            add('n', 3);
            // The task is no longer in the list. Its end falls between two newcomers to show that
            // it takes neither of them out.
            taskKill(task);
            add('o', 3);
        };
        EXPECT_EQ(traceOfStep(), "a");
        EXPECT_EQ(traceOfStep(), "no");
        taskResetDefaultList();
    }
}

TEST_F(TaskTest, AStopRequestWaitsForTheOwner) {
    Task* dialog = add('d', 1);
    taskReparent(dialog, add('c', 1));
    s32 result = 5;
    EXPECT_FALSE(taskPollKill(dialog, &result));
    EXPECT_EQ(result, 5);

    taskRequestKill(dialog, -3);
    // The child is gone and the dialog idles, yet it stays listed until its owner has fetched the
    // result.
    EXPECT_EQ(traceOfStep(), "");
    EXPECT_EQ(gTaskDefaultList.next, dialog);
    EXPECT_TRUE(taskPollKill(dialog, &result));
    EXPECT_EQ(result, -3);
    step();
    EXPECT_EQ(gTaskDefaultList.next, nullptr);
}

TEST_F(TaskTest, SpawnsFromBanksAndReportsWhatIsMissing) {
    const TaskDesc saved = gTaskBank2Descs[3];
    gTaskBank2Descs[3] = taskRow(9, _mark);
    // Bank 11 leads to the same rows as gTaskBank2Descs, and the top bit of the selector is
    // ignored. The table is shared, so its row is put back below.
    Task* task = taskSpawn(11, 0x80000003u, 'b', 0);
    ASSERT_NE(task, nullptr);
    EXPECT_EQ(task->priority, 9);
    EXPECT_EQ(traceOfStep(), "b");
    gTaskBank2Descs[3] = saved;

    testing::internal::CaptureStderr();
    // The banks go from 0 to 14.
    EXPECT_EQ(taskSpawn(15, 4, 0, 0), nullptr);
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "task bank 15 does not exist (selector 4)\n");

    testing::internal::CaptureStderr();
    EXPECT_EQ(taskSpawnFromTable(gTaskBank2Descs, 3, 0, 0), nullptr);
    // The same empty row is refused through the table but spawned through the bank, and the walk
    // then retires that task.
    EXPECT_NE(taskSpawn(2, 3, 0, 0), nullptr);
    step(2);
    const std::string report = testing::internal::GetCapturedStderr();
    // The addresses in the messages vary, so only the text around them is compared.
    for (const char* line :
         {"task table 0x", " index 3 has no handler\n", "task spawn with no handler: bank=2 selector=3",
          " has no handler (flags=0x0)\n", " has no callback; retiring it\n"}) {
        EXPECT_NE(report.find(line), std::string::npos) << line;
    }
    EXPECT_EQ(gTaskDefaultList.next, task);
}

} // namespace
