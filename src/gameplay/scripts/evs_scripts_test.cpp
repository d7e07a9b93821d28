#include "gameplay/combat/combat.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/captions_fixture.h"
#include "gameplay/scripts/script.h"
#include "gameplay/views/wanted_view.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/task_banks.h"
#include "port/assets/asset_rows.h"

#include <algorithm>
#include <cstdlib>

namespace {

// Keeps the message and its first word only; the second is dropped. The defaulted comparison lets
// a whole vector be checked at once, and with it the order and number of messages.
struct Heard {
    s32 id;
    s64 first;
    bool operator==(const Heard&) const = default;
};
std::vector<Heard> _gHeard;
s32 _gIsBusy;
std::string _gCalled; // a digit for each call

s32 _hear(Task*, s32 id, TaskMessageWord first, TaskMessageWord) {
    _gHeard.push_back({id, first});
    return 0;
}
s32 _answerBusy(Task*, s32, TaskMessageWord, TaskMessageWord) {
    // Says yes _gIsBusy times and then no for good: from 3 the answers are 1, 1, 1, 0, 0. At 0 the
    // right side isn't evaluated, so the count never falls below zero.
    return _gIsBusy > 0 && _gIsBusy--;
}
constexpr TaskMessageEntry HEROINE[] = {{GAME_ACTOR_MESSAGE_MOVE_TO, _hear},
                                        {GAME_ACTOR_MESSAGE_END_SCRIPTED, _hear},
                                        {GAME_ACTOR_MESSAGE_IS_SCRIPTED_MOTION_PENDING, _answerBusy},
                                        {TASK_MESSAGE_TABLE_END, nullptr}};

void _call(s32 number) {
    // Works for 0 to 9 only, since a larger number would give a character that is no digit. The
    // string then shows order and repetition: "12" means that 1 came first and both came once.
    _gCalled += static_cast<char>('0' + number);
}

// Static storage leaves both opcodes at 0, which is EVENT_SCRIPT_OPCODE_NONE, and no row holds an
// END.
EvsCommand _gScriptWithoutData[2];
CY_ARRAY("test_cellar/_gScriptWithoutData", _gScriptWithoutData);

/// The record of the fade that was started last, as its task would find it.
ScreenFade* _gFade;
void _fadeStandIn(Task* task) {
    _gFade = static_cast<ScreenFade*>(task->spawnArg2.pointer);
    if (_gFade->phase == 1) {
        _gFade->phase = 2;
        taskKill(task);
    }
}

class EventScripts : public CaptionTest {
protected:
    EventScripts() {
        _gHeard.clear();
        _gCalled.clear();
        _gIsBusy = 0;
        _gFade = nullptr;
        mFade = gTaskBank1Descs.rows[OBJECT_TASK_SCREEN_FADE].callback;
        gTaskBank1Descs.rows[OBJECT_TASK_SCREEN_FADE].callback = _fadeStandIn;
        gMcSaveData[0] = {};
        // The view that RESTORE_VIEW has to bring back. It differs from the 8 that the scripts
        // set, so a cut and its return can be told apart.
        wantedView() = 3;
        answerIn(GAME_TASK_SLOT_PLAYER, HEROINE);
    }
    ~EventScripts() override { gTaskBank1Descs.rows[OBJECT_TASK_SCREEN_FADE].callback = mFade; }

    TaskFunc mFade;
};

TEST_F(EventScripts, MoveAnActorCutAndFade) {
    load({});
    s32 place = 0;
    EvsCommand script[] = {
        {EVENT_SCRIPT_OPCODE_SEND_MESSAGE, GAME_TASK_SLOT_PLAYER, 0, GAME_ACTOR_MESSAGE_MOVE_TO, &place},
        {EVENT_SCRIPT_OPCODE_WAIT_ACTOR_ACTION, GAME_TASK_SLOT_PLAYER},
        {EVENT_SCRIPT_OPCODE_SET_VIEW, 8},
        {EVENT_SCRIPT_OPCODE_START_PRIMARY_FADE, 0, 0},
        {EVENT_SCRIPT_OPCODE_START_PRIMARY_FADE, 1, 20},
        {EVENT_SCRIPT_OPCODE_WAIT_FRAMES, 2},
        {EVENT_SCRIPT_OPCODE_RETURN_PRIMARY_FADE},
        {EVENT_SCRIPT_OPCODE_WAIT_FRAMES, 1},
        {EVENT_SCRIPT_OPCODE_RESTORE_VIEW},
        {EVENT_SCRIPT_OPCODE_CANCEL_PRIMARY_FADE},
        {EVENT_SCRIPT_OPCODE_END},
    };
    // Three yes answers hold the script at WAIT_ACTOR_ACTION: the view is still 3 after four steps
    // and becomes 8 with the fifth.
    _gIsBusy = 3;
    evsStartScript(script, 0);
    step(2);
    EXPECT_EQ(gGameSession->eventState, 1);
    EXPECT_EQ(gGameSession->hideHud, 1);
    EXPECT_LT(gDisplayState.holdState, 0) << "no menus";
    EXPECT_EQ(_gHeard, (std::vector<Heard>{{GAME_ACTOR_MESSAGE_MOVE_TO, taskMessageWord(&place)}}));
    step(2);
    EXPECT_EQ(wantedView(), 3);
    step();
    EXPECT_EQ(wantedView(), 8);
    ASSERT_TRUE(_gFade);
    EXPECT_EQ(_gFade->blend, 0) << "one at a time";
    // The first fade asks for 0 frames and gets 7. The second, with blend 1 and 20 frames, must
    // not replace it while it runs, or both values here would differ.
    EXPECT_EQ(_gFade->rampFrames, 7);
    step(2);
    EXPECT_EQ(_gFade->phase, 0);
    step();
    EXPECT_EQ(_gFade->phase, 2);
    EXPECT_EQ(wantedView(), 8);
    step(2);
    EXPECT_EQ(wantedView(), 3);
    EXPECT_EQ(gGameSession->eventState, 0);
    EXPECT_EQ(gGameSession->hideHud, 0);
    EXPECT_EQ(gDisplayState.holdState, 0);
    // The session is already released here, but the script counts as running until one more frame
    // has passed.
    step();
    EXPECT_FALSE(evsIsScriptRunning());
}

TEST_F(EventScripts, StartLeavesTheRestOnceAndNotAtOnce) {
    EvsCommand skip[] = {{EVENT_SCRIPT_OPCODE_CALLBACK, _call, 2},
                         {EVENT_SCRIPT_OPCODE_WAIT_FRAMES, 9},
                         {EVENT_SCRIPT_OPCODE_END}};
    EvsCommand script[] = {{EVENT_SCRIPT_OPCODE_CALLBACK, _call, 1},
                           {EVENT_SCRIPT_OPCODE_WAIT_FRAMES, 100},
                           {EVENT_SCRIPT_OPCODE_CALLBACK, _call, 9},
                           {EVENT_SCRIPT_OPCODE_END}};
    evsStartScriptWithSkip(script, 1, skip);
    step();
    // Five presses right after the beginning are ignored, and the sixth takes effect. The frame is
    // printed on failure to show which press came through too early.
    for (s32 frame = 1; frame <= 5; frame++) {
        press(PAD_START);
        EXPECT_EQ(gGameSession->evtSkipped, 0) << frame;
    }
    press(PAD_START);
    EXPECT_EQ(gGameSession->evtSkipped, 1);
    // Exactly one stop is expected. The cast is needed because braces don't allow the unsigned
    // constant to be narrowed to s32.
    EXPECT_EQ(soundsStopped, std::vector<s32>{static_cast<s32>(0x80000000)});
    EXPECT_EQ(gCapSuppressViewChanges, 1);
    press(PAD_START);
    press(PAD_START);
    // The two further presses must not start the skip script again, which would add another 2. The
    // 9 is missing because the rest of the first script was left.
    EXPECT_EQ(_gCalled, "12");
    step(9);
    EXPECT_EQ(gGameSession->eventState, 0);
    // The suppression of view changes outlasts the skipped script; it is the start of the next one
    // that lifts it.
    evsStartScript(script, 1);
    EXPECT_EQ(gCapSuppressViewChanges, 0);
}

/// Whoever enters a room with such a scene must not see by light how everybody is put in their places.
TEST_F(EventScripts, AreDarkFromTheirFirstFrameOnWhenTheyBeginSo) {
    gTaskBank1Descs.rows[OBJECT_TASK_SCREEN_FADE].callback = mFade;
    // Plays a script for four frames and gives one character for each: x when a black tile was
    // drawn, - when not. All primitives are read as TILE, and the code tells which of them really
    // are; a full 255 that is subtracted leaves no red.
    const auto blackFrames = [this](EvsCommand* script) {
        evsStartScript(script, 1);
        std::string frames;
        for (s32 frame = 0; frame != 4; frame++) {
            step();
            const bool isBlack = std::ranges::any_of(drawn, [](const DrawnPrim& each) {
                const TILE& tile = *reinterpret_cast<const TILE*>(each.prim);
                return tile.code == 0x62 && tile.r0 == 255; // translucent
            });
            frames += isBlack ? 'x' : '-';
        }
        return frames;
    };
    EvsCommand dark[] = {{EVENT_SCRIPT_OPCODE_SET_VIEW, 8},
                         {EVENT_SCRIPT_OPCODE_START_SECONDARY_FADE, SCREEN_FADE_SUBTRACT, 1},
                         {EVENT_SCRIPT_OPCODE_WAIT_FRAMES, 1},
                         {EVENT_SCRIPT_OPCODE_CANCEL_SECONDARY_FADE},
                         {EVENT_SCRIPT_OPCODE_END}};
    // The fade stands among the commands before the first wait, so even frame one is dark. After
    // the cancel the fourth frame is clear.
    EXPECT_EQ(blackFrames(dark), "xxx-");
    EvsCommand later[] = {{EVENT_SCRIPT_OPCODE_WAIT_FRAMES, 0},
                          {EVENT_SCRIPT_OPCODE_START_SECONDARY_FADE, SCREEN_FADE_SUBTRACT, 1},
                          {EVENT_SCRIPT_OPCODE_WAIT_FRAMES, 9},
                          {EVENT_SCRIPT_OPCODE_END}};
    // Even a wait of 0 ends the run of opening commands, so the fade comes too late for the first
    // two frames.
    EXPECT_EQ(blackFrames(later), "--xx");
}

TEST_F(EventScripts, CallsReturnAndEndWhenTheyNestTooDeeply) {
    EvsCommand inner[] = {{EVENT_SCRIPT_OPCODE_CALLBACK, _call, 2}, {EVENT_SCRIPT_OPCODE_RETURN}};
    EvsCommand endless[] = {{EVENT_SCRIPT_OPCODE_CALLBACK, _call, 3}, {EVENT_SCRIPT_OPCODE_CALL_SCRIPT}};
    endless[1].operand0 = endless;
    EvsCommand script[] = {{EVENT_SCRIPT_OPCODE_CALL_SCRIPT, inner},
                           {EVENT_SCRIPT_OPCODE_CALLBACK, _call, 1},
                           {EVENT_SCRIPT_OPCODE_JUMP, endless}};
    evsStartScript(script, 1);
    step(2);
    // The 2 comes before the 1 because the call returns to the row after it. The jump to `endless`
    // gives the first 3 and eight nested calls give eight more; the ninth call finds no room and
    // ends the script.
    EXPECT_EQ(_gCalled, "21" + std::string(9, '3'));
    EXPECT_EQ(gGameSession->eventState, 0);

    // A jump to itself without a wait must neither hang the frame, in which case step() would not
    // return, nor end the script.
    EvsCommand circle[] = {{EVENT_SCRIPT_OPCODE_JUMP}};
    circle[0].operand0 = circle;
    evsStartScript(circle, 1);
    step(3);
    EXPECT_TRUE(evsIsScriptRunning());
}

/// Zeros would do nothing, one after the other, and what lies behind them is no script.
TEST_F(EventScripts, WithoutDataOneEndsAtOnce) {
    evsStartScript(_gScriptWithoutData, 0);
    step(2);
    EXPECT_EQ(gGameSession->eventState, 0);
    EXPECT_EQ(gGameSession->hideHud, 0);
    // As with an ordinary END, the task needs one more frame after the session is released.
    step();
    EXPECT_FALSE(evsIsScriptRunning());

    EvsCommand script[] = {{EVENT_SCRIPT_OPCODE_CALLBACK, _call, 1},
                           {EVENT_SCRIPT_OPCODE_JUMP, _gScriptWithoutData}};
    // Reaching such a script by a jump ends the scene too, but only after the commands before it
    // have run.
    evsStartScript(script, 1);
    step(2);
    EXPECT_EQ(_gCalled, "1");
    EXPECT_EQ(gGameSession->eventState, 0);
}

TEST_F(EventScripts, LeaveOutCommandsWithoutTheirRecords) {
    // Both lanes ask for segment 3, while the vibration row that uses this passes no segments at
    // all.
    PadScriptCmd shakes[] = {{{PAD_SCRIPT_PLAY, 3}, {PAD_SCRIPT_PLAY, 3}}, {}};
    ActorTransform place = {};
    GameActorMoveAnim clipsOfNobody = {1, 4000};
    EvsCommand script[] = {
        {EVENT_SCRIPT_OPCODE_SEND_MESSAGE, GAME_TASK_SLOT_PLAYER, 0, GAME_ACTOR_MESSAGE_MOVE_TO},
        {EVENT_SCRIPT_OPCODE_SEND_MESSAGE, GAME_TASK_SLOT_PLAYER, 0, GAME_ACTOR_MESSAGE_MOVE_TO, &place,
         &clipsOfNobody},
        {EVENT_SCRIPT_OPCODE_PLAY_WEAPON_ANIMATION, GAME_TASK_SLOT_PLAYER, 0, ANIMATION_MESSAGE_PLAY},
        {EVENT_SCRIPT_OPCODE_START_VIBRATION},
        {EVENT_SCRIPT_OPCODE_START_VIBRATION, shakes},
        {EVENT_SCRIPT_OPCODE_CALLBACK},
        {EVENT_SCRIPT_OPCODE_CALLBACK, 7}, // as damaged discs have it
        {EVENT_SCRIPT_OPCODE_CALLBACK, 0x5010007},
        {EVENT_SCRIPT_OPCODE_SELECT_SCENE},
        {EVENT_SCRIPT_OPCODE_JUMP, 43},
        {EVENT_SCRIPT_OPCODE_SEND_MESSAGE, GAME_TASK_SLOT_PLAYER, 0, GAME_ACTOR_MESSAGE_END_SCRIPTED},
        {EVENT_SCRIPT_OPCODE_END},
    };
    evsStartScript(script, 1);
    step(3);
    // Neither MOVE_TO may arrive, with its place missing or with clips that can't be used. That
    // END_SCRIPTED is heard proves that the script got past all rows before it, even the jump to a
    // plain number, which is passed over. Its first word is 0 because the operand was left out.
    EXPECT_EQ(_gHeard, (std::vector<Heard>{{GAME_ACTOR_MESSAGE_END_SCRIPTED, 0}}));
    EXPECT_EQ(gGameSession->eventState, 0);
}

TEST_F(EventScripts, GoOnWhenTheMenuThatBeganThemIsGone) {
    EvsCommand script[] = {{EVENT_SCRIPT_OPCODE_CALLBACK, _call, 1}, {EVENT_SCRIPT_OPCODE_END}};
    // The script is started while the menu's list is active, and that list is then emptied. A
    // script that lived in it would be lost, and the 1 would never be written.
    taskSetActiveList(&gDisplayTaskList);
    evsStartScript(script, 1);
    taskResetList(&gDisplayTaskList);
    taskSetActiveList(&gTaskDefaultList);
    step(2);
    EXPECT_EQ(_gCalled, "1");
    EXPECT_EQ(gGameSession->eventState, 0);
}

TEST_F(EventScripts, WaitForTheCuesOfTheirCaption) {
    // Caption 0 is empty; the script starts caption 1, whose second and third texts carry the
    // cues.
    load({{}, {.texts = {{.text = "One."}, {.text = "Two.", .cue = 1}, {.text = "Three.", .cue = 2}}}});
    EvsCommand script[] = {
        {EVENT_SCRIPT_OPCODE_SEND_MESSAGE, GAME_TASK_SLOT_CAP_CONTROL, 0, CAP_CONTROL_MESSAGE_START, 1},
        {EVENT_SCRIPT_OPCODE_WAIT_CAP_CUE},
        {EVENT_SCRIPT_OPCODE_CALLBACK, _call, 1},
        {EVENT_SCRIPT_OPCODE_WAIT_FRAMES, 30},
        {EVENT_SCRIPT_OPCODE_WAIT_CAP_CUE},
        {EVENT_SCRIPT_OPCODE_CALLBACK, _call, 2},
        {EVENT_SCRIPT_OPCODE_WAIT_CAP_CUE},
        {EVENT_SCRIPT_OPCODE_CALLBACK, _call, 3},
        {EVENT_SCRIPT_OPCODE_END},
    };
    evsStartScript(script, 1);
    step(2);
    EXPECT_EQ(read(), "One.");
    EXPECT_EQ(_gCalled, "");
    press(PAD_CROSS);
    step(8);
    EXPECT_EQ(shownText(), "Two.");
    EXPECT_EQ(_gCalled, "1");
    press(PAD_CROSS);
    step(10);
    // The text with cue 2 is held back until the script has finished its 30 frames and waits for a
    // cue again, so neither side can run ahead of the other.
    EXPECT_EQ(_gCalled, "1") << "the script isn't ready for the next cue";
    step(30);
    EXPECT_EQ(_gCalled, "12");
    EXPECT_EQ(read(), "Three.");
    press(PAD_CROSS);
    step(290);
    EXPECT_EQ(_gCalled, "12");
    // The third wait has no cue to come. It still holds after 290 steps and has given up by 310,
    // so a script can't hang on a caption that is over.
    step(20);
    EXPECT_EQ(_gCalled, "123") << "no caption is left to give the last cue";
    EXPECT_EQ(gGameSession->eventState, 0);
}

TEST_F(EventScripts, ShakeTheScreen) {
    EvsCommand script[] = {{EVENT_SCRIPT_OPCODE_SHAKE_SCREEN, 40, 6},
                           {EVENT_SCRIPT_OPCODE_SHAKE_SCREEN, 40, 0},
                           {EVENT_SCRIPT_OPCODE_END}};
    evsStartScript(script, 1);
    step(2);
    s32 widest = 0;
    for (s32 frame = 0; frame != 13; frame++) {
        step();
        // The picture may swing to either side of zero, hence the absolute value. It has to pass 5
        // at some point but may never exceed the 40 of the command.
        widest = std::max(widest, std::abs(gDisplayState.shakeY));
    }
    EXPECT_GT(widest, 5);
    EXPECT_LE(widest, 40);
    step(2);
    EXPECT_EQ(gDisplayState.shakeY, 0);
}

} // namespace
