// Steps game code frame by frame on made-up data: no window, no disc, no sound.
#pragma once

#include "main/disc/cdqueue.h"
#include "main/frame/display.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"

#include <gtest/gtest.h>
#include <vector>

struct DrawnPrim {
    s32 entry; // as otEntry() counts
    const P_TAG* prim;
};

/// What game code asked for since the last step began, in order. Sound, music and disc are idle again in the
/// next one.
struct FrameRequests {
    std::vector<DrawnPrim> drawn; // the farthest first, as the screen gets them
    std::vector<s32> soundsStarted;
    std::vector<s32> soundsStopped;
    std::vector<s32> musicStarted;
    std::vector<CdCmdEntry> discWork;
};

/// Both heaps, the task lists, the session and the display state are new for each test.
class FrameTest : public testing::Test, protected FrameRequests {
protected:
    FrameTest();
    ~FrameTest() override;

    /// Runs every task once, then collects what they asked for.
    void step(s32 frames = 1);
    /// Puts a task on the default list; with a body of its own if `body` names one.
    Task* spawn(TaskFunc task, TaskSpawnArg arg1 = 0, TaskSpawnArg arg2 = 0,
                TaskBodyKind body = TASK_BODY_NONE);
};
