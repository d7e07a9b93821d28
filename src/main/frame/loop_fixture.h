// Runs the real frame loop without a window, on a clock that a test moves: each picture is a vertical blank.
#pragma once

#include "main/frame/gamemain.h"
#include "main/tasks/task.h"

#include <gtest/gtest.h>
#include <vector>

/// Lets that many display lines go by.
void passLines(s32 lines);

class LoopTest : public testing::Test {
protected:
    LoopTest();
    ~LoopTest() override;

    void run(s32 frames = 1);
    Task* spawn(TaskFunc task, TaskSpawnArg arg1 = 0);
    /// The pixels on the screen.
    static std::vector<u16> shown();
};
