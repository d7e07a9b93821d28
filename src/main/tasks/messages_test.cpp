/*
 * Checks that a task's message table answers with the first row whose id matches, and that two
 * four-bit game flags can share one byte without disturbing each other.
 */
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/messages.h"

#include <gtest/gtest.h>

namespace {

s32 _answerSum(Task*, s32 messageId, TaskMessageWord first, TaskMessageWord second) {
    return messageId + static_cast<s32>(first + second);
}
s32 _answerMinusOne(Task*, s32, TaskMessageWord, TaskMessageWord) {
    return -1;
}

TEST(Messages, TheFirstRowOfAnIdAnswers) {
    // The second row for 2000 would answer -1, so 2000 + 1 + 2 = 2003 proves that the first match
    // wins. The end row has a handler only to show that it is not called: 2002 gives 0, not -1.
    const TaskMessageEntry rows[] = {{2000, _answerSum},
                                     {2000, _answerMinusOne},
                                     {2001, _answerMinusOne},
                                     {TASK_MESSAGE_TABLE_END, _answerMinusOne}};
    Task receiver = {};
    EXPECT_EQ(taskMessageDispatch(&receiver, 2000, 1, 2), 0);
    receiver.msgTable = rows;
    EXPECT_EQ(taskMessageDispatch(&receiver, 2000, 1, 2), 2003);
    EXPECT_EQ(taskMessageDispatch(&receiver, 2001, 1, 2), -1);
    EXPECT_EQ(taskMessageDispatch(&receiver, 2002, 1, 2), 0);
    EXPECT_EQ(taskMessageDispatch(nullptr, 2000, 1, 2), 0);
}

TEST(GameFlags, TwoShareAByte) {
    gGameFlagNibbleBanks[0] = {};
    gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE, 9);
    // 0x1F is cut to its low four bits, 15, and lands in the high half of the byte: 0xF9.
    gameFlagSetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ORSK_LEFT, 0x1F);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_ORSK_LEFT), 15);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_SANCTUARY_BOMB_SCENE_STATE), 9);
    EXPECT_EQ(gGameFlagNibbleBanks[0].packedFlags[3], 0xF9);
    gGameFlagNibbleBanks[0] = {};
}

} // namespace
