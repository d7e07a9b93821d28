/*
 * Plays caption files built in memory and checks what becomes of them. A test loads a list of
 * commands, starts one, then steps frames and presses buttons, and compares the glyphs on the
 * screen, the hold on the actors and the messages that reached a room made for the test. The lists
 * of heard messages are file-wide and begin empty with each test. Game flags, object states and
 * task tables outlive a test, so whoever changes them here puts them back.
 */
#include "gameplay/scripts/cap_player.h"

#include "gameplay/combat/combat.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/items/placed_objects.h"
#include "gameplay/scripts/cap_playback.h"
#include "gameplay/scripts/captions_fixture.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/gameflags.h"
#include "main/memory/stages.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/task_banks.h"

namespace {

/// What the room heard: cues, and commands that have no text.
std::vector<s64> _gCues, _gCommands;

s32 _hearCue(Task*, s32, TaskMessageWord cue, TaskMessageWord) {
    _gCues.push_back(cue);
    return 0;
}
/// As many rooms do: the text of a command is that of the same number.
s32 _answerByTheSameCommand(Task*, s32, TaskMessageWord command, TaskMessageWord mode) {
    _gCommands.push_back(command);
    // The 40 marks a result that came by way of the room: 40 means that the inner call gave 0.
    return 40 + capRunCommand(static_cast<s32>(command), static_cast<s32>(mode));
}
constexpr TaskMessageEntry ROOM[] = {{ROOM_MESSAGE_SOUND, _hearCue},
                                     {ROOM_MESSAGE_COMMAND, _answerByTheSameCommand},
                                     {TASK_MESSAGE_TABLE_END, nullptr}};

class CapPlayer : public CaptionTest {
protected:
    CapPlayer() {
        _gCues.clear();
        _gCommands.clear();
        answerIn(GAME_TASK_SLOT_ROOM, ROOM);
    }
};

TEST_F(CapPlayer, AQuestionIsReadAndAnswered) {
    // The numbers in brackets are keys. Yes carries 11 and leads to the record with key 11, past
    // the one with key 10.
    load({{.texts = {{.text = "The lift is\nhere.", .speaker = CAPTION_DARRO},
                     {.text = "Ride?\n[10:No][11:Yes]"},
                     {.text = "Stay.", .key = 10},
                     {.text = "Up!", .key = 11, .cue = 7},
                     {.text = "Another visit.", .key = 1}}}});
    EXPECT_FALSE(capIsBusy());
    EXPECT_EQ(capRunCommandWithTransition(0), 1);
    EXPECT_TRUE(capIsBusy());
    EXPECT_EQ(capStartSequenceSlot(0, CAP_PLAYBACK_IN_PLACE, 1), 0) << "one at a time";
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_PAUSED);
    EXPECT_EQ(gPlayerActorStateTickHeld, 1);

    // A space is a glyph as well, so four frames give four characters.
    step(4);
    EXPECT_EQ(shownText(), "The ") << "a glyph a frame";
    press(PAD_CROSS);
    EXPECT_EQ(read(), "The lift is/here.") << "the button first brings the rest";
    press(PAD_CROSS);
    EXPECT_EQ(read(), "Ride?/NoYes");
    press(PAD_LEFT);
    press(PAD_CROSS | PAD_RIGHT);
    EXPECT_EQ(gCapVariantKey, 11);
    EXPECT_EQ(gCapConfirmedChoiceIndex, 1);
    // The cue belongs to the record that the answer leads to. It is not out yet in the frame of
    // the choice, but has been heard once that text is read.
    EXPECT_TRUE(_gCues.empty());
    EXPECT_EQ(read(), "Up!");
    EXPECT_EQ(_gCues, std::vector<s64>{7});

    // The record behind this one has another key, so the button ends the caption instead of
    // showing it. The chosen key can still be asked for afterwards.
    press(PAD_CROSS);
    step();
    EXPECT_FALSE(capIsBusy());
    EXPECT_EQ(capGetVariantKey(), 11);
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING);
    EXPECT_EQ(gPlayerActorStateTickHeld, 0);
}

// Moves past either end do not wrap. From the first of four answers the presses lead to index 3,
// which is key 4; with wrapping they would go 2, 0, 2, 3, 0 and choose key 1.
TEST_F(CapPlayer, UpAndDownMoveByTheRoomsStride) {
    load({{.texts = {{.text = "[1:A][2:B]\n[3:C][4:D]"}}}});
    capRunCommand(0, CAP_PLAYBACK_IN_PLACE);
    gCapChoiceRowStride = 2;
    gCapPreserveActorControl = 1;
    // A value other than running, so that an end which let the actors go would be noticed.
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_HIDDEN;
    step(2);
    for (const u16 button : {PAD_UP, PAD_DOWN, PAD_DOWN, PAD_RIGHT, PAD_RIGHT, PAD_CROSS}) {
        press(button);
    }
    EXPECT_EQ(gCapVariantKey, 4);
    step();
    EXPECT_FALSE(capIsBusy());
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_HIDDEN);
}

// The room's answer calls capRunCommand() again with the same number. That inner call must not ask
// the room once more, or the two would call each other without end; one heard command and a result
// of 40 show that it gives up with 0.
TEST_F(CapPlayer, ARoomMayAnswerACommandWithItself) {
    load({{}, {.head = {.kind = CAP_COMMAND_ROOM}, .texts = {{.text = "never"}}}});
    // Three ways to have nothing to say: an empty entry, an entry whose kind leaves it to the room
    // although it has a text, and a number behind the file's last command.
    for (const s32 command : {0, 1, 5}) {
        _gCommands.clear();
        EXPECT_EQ(capRunCommand(command, CAP_PLAYBACK_IN_PLACE), 40);
        EXPECT_EQ(_gCommands, std::vector<s64>{command});
        EXPECT_FALSE(capIsBusy());
    }
}

TEST_F(CapPlayer, ACommandChoosesItsText) {
    // Larger than a byte on purpose, so that both halves count: 300 is 1 in flagHigh and 44 in
    // flagLow.
    constexpr s32 FLAG = 300;
    const std::vector<CaptionText> texts = {
        {.text = "A", .key = 0}, {.text = "B", .key = 1}, {.text = "C", .key = 2}};
    // The maximum is the last key, not the number of texts: keys 0 to 2 make three. The next
    // command matters just to the variant that goes on.
    const auto counted = [](u8 flags) {
        return CapCommandHead{.kind = CAP_COMMAND_COUNTED,
                              .flags = flags,
                              .maximum = 2,
                              .flagLow = FLAG & 0xFF,
                              .flagHigh = FLAG >> 8,
                              .nextCommand = 4};
    };
    load({{counted(0), texts},
          {counted(CAP_COMMAND_STARTS_OVER), texts},
          {counted(CAP_COMMAND_GOES_ON | CAP_COMMAND_COUNTS_IN_FLAG), texts},
          {{.kind = CAP_COMMAND_BY_FLAG, .flagLow = FLAG & 0xFF, .flagHigh = FLAG >> 8}, texts},
          {{.kind = CAP_COMMAND_PLAIN}, {{.text = "That's all."}}},
          // Two that leave it to each other.
          {{.kind = CAP_COMMAND_BY_OBJECTS, .flags = CAP_COMMAND_GOES_ON, .nextCommand = 6}, texts},
          {{.kind = CAP_COMMAND_BY_OBJECTS, .flags = CAP_COMMAND_GOES_ON, .nextCommand = 5}, texts}});
    // One frame shows one glyph, which is enough to tell the texts apart. The caption is ended at
    // once, since the next command could not start beside it.
    const auto say = [this](s32 command) {
        capRunCommand(command, CAP_PLAYBACK_IN_PLACE);
        step();
        const std::string text = shownText();
        capAbortPlayback();
        return text;
    };
    gameFlagSetNibble(FLAG, 0);
    // Without a flag the counter stays at its maximum and the last text repeats.
    for (const char* const text : {"A", "B", "C", "C"}) {
        EXPECT_EQ(say(0), text);
    }
    for (const char* const text : {"A", "B", "C", "A"}) {
        EXPECT_EQ(say(1), text);
    }
    // After its three texts this one hands over to command 4, whose first glyph is the T. It
    // counts in the game flag, hence the 0 written above.
    for (const char* const text : {"A", "B", "C", "T"}) {
        EXPECT_EQ(say(2), text);
    }
    // Command 3 reads the flag that command 2 has just counted in, so it needs a known value: 1
    // picks the text with key 1.
    gameFlagSetNibble(FLAG, 1);
    EXPECT_EQ(say(3), "B");
    // Commands 5 and 6 have no objects to count and name each other as the next. The search has to
    // stop by itself, with nothing shown.
    EXPECT_EQ(say(5), "");
    gameFlagSetNibble(FLAG, 0);
}

TEST_F(CapPlayer, AThingIsAskedAbout) {
    // Static because the callback below must be a plain function pointer and so cannot capture. It
    // is cleared by hand, as a static keeps its value when the test runs again.
    static CapActionRequest* request;
    request = nullptr;
    const TaskFunc panel = gTaskBank1Descs.rows[OBJECT_TASK_PICKUP_PROMPT].callback;
    gTaskBank1Descs.rows[OBJECT_TASK_PICKUP_PROMPT].callback = [](Task* task) {
        request = static_cast<CapActionRequest*>(task->spawnArg2.pointer);
        taskKill(task);
    };
    load({{.texts = {{.text = "A key!", .actionId = 23}, {.text = "Taken."}}}});
    capRunCommand(0, CAP_PLAYBACK_ACTION_CAPTURE);
    step();
    read();
    press(PAD_CROSS);
    step(3);
    // Put back before the first ASSERT, which would leave the test early and keep the replaced
    // callback in the table.
    gTaskBank1Descs.rows[OBJECT_TASK_PICKUP_PROMPT].callback = panel;
    ASSERT_TRUE(request);
    EXPECT_EQ(request->actionId, 23);
    // While the request is open, neither the old text nor the next one is on the screen.
    EXPECT_EQ(shownText(), "");
    // The caption polls this field through the same memory, although the task that got the pointer
    // is long gone.
    request->done = 1;
    step();
    EXPECT_EQ(read(), "Taken.");
}

TEST_F(CapPlayer, WhatIsTakenIsPassedOver) {
    constexpr s32 PISTOL = 4;
    gGameSession->location.stage = gMcSaveData[0].state.location.stage = STAGE_SALTREACH;
    load({{.texts = {{.text = "You have left something."},
                     {.text = "His pistol.", .actionId = PISTOL},
                     {.text = "Thank you."}}}});
    // Gives the text that follows the first one. The caption is ended afterwards so that the same
    // sequence can be started a second time.
    const auto secondText = [this] {
        capStartScripted(0);
        step();
        read();
        press(PAD_CROSS);
        step(3);
        const std::string text = read();
        capAbortPlayback();
        return text;
    };
    areaSetCurrentObjectState(PISTOL, 1);
    EXPECT_EQ(secondText(), "His pistol.");
    // Same sequence, same presses: the record about the taken thing is skipped without a stop, and
    // the one behind it comes in its place.
    areaSetCurrentObjectState(PISTOL, AREA_OBJECT_TAKEN);
    EXPECT_EQ(secondText(), "Thank you.");
    areaSetCurrentObjectState(PISTOL, 0);
}

TEST_F(CapPlayer, EndsWithItsRoom) {
    load({{.texts = {{.text = "What was that?"}}}});
    capRunCommandWithTransition(0);
    step();
    // Removes the tasks in the middle of a caption, so nobody presses it to its end. The hold on
    // the heroine must be released all the same, or she would stay frozen in the next room.
    taskResetDefaultList();
    EXPECT_FALSE(capIsBusy());
    EXPECT_EQ(gPlayerActorStateTickHeld, 0);
    EXPECT_EQ(capAbortPlayback(), -1);
}

TEST_F(CapPlayer, AnEventHoldsTheHeroineAndTellsTheRoom) {
    static std::vector<std::pair<s32, s64>> heard;
    heard.clear();
    constexpr TaskMessageHandler hear = [](Task*, s32 id, TaskMessageWord first, TaskMessageWord) {
        // Just the draw message is kept with its argument, where 0 hides and 1 shows. The others
        // are noted with 0, as their arguments are not under test.
        heard.emplace_back(id, id == GAME_ACTOR_MESSAGE_SET_MODEL_DRAW ? first : 0);
        return 0;
    };
    constexpr TaskMessageEntry HEROINE[] = {{ANIMATION_MESSAGE_PLAY, hear},
                                            {GAME_ACTOR_MESSAGE_END_SCRIPTED, hear},
                                            {GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, hear},
                                            {TASK_MESSAGE_TABLE_END, nullptr}};
    answerIn(GAME_TASK_SLOT_PLAYER, HEROINE);
    load({{}, {}, {.texts = {{.text = "Hm."}}}});
    gCapRoomCompletionSoundsEnabled = 1;
    ASSERT_TRUE(capSpawnEventIfIdle(2, CAP_EVENT_PAUSE_ACTORS | CAP_EVENT_HIDE_PLAYER));
    // The event exists already but holds its caption back while a display mode is pending, and
    // starts it in the first frame after that.
    gDisplayState.pendingMode = 65;
    step();
    EXPECT_FALSE(capIsBusy()) << "a menu that opens comes first";
    gDisplayState.pendingMode = 0;
    step();
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_PAUSED);
    // Refused even without flags, because the first event is still at work.
    EXPECT_FALSE(capSpawnEventIfIdle(2, 0));
    EXPECT_EQ(read(), "Hm.");
    EXPECT_TRUE(_gCues.empty());
    press(PAD_CROSS);
    step(2);
    // For command 2 the room hears 102, and it hears it after the caption's end, not during it.
    EXPECT_EQ(_gCues, std::vector<s64>{102});
    gCapRoomCompletionSoundsEnabled = 0;
    // The order counts too: she is hidden after her animation has been set, and shown again after
    // the scripted state has ended.
    EXPECT_EQ(heard, (std::vector<std::pair<s32, s64>>{{ANIMATION_MESSAGE_PLAY, 0},
                                                       {GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, 0},
                                                       {GAME_ACTOR_MESSAGE_END_SCRIPTED, 0},
                                                       {GAME_ACTOR_MESSAGE_SET_MODEL_DRAW, 1}}));
}

/// Also for a caption that one of its functions has started. Without a cue it goes on by itself in the end.
TEST_F(CapPlayer, AScriptWaitsForItsCaptions) {
    // More frames than the script waits by itself, so a step of this length shows whether
    // something other than time holds it back.
    constexpr s32 TOO_LONG = 400;
    static s32 reached;
    // The first pause is met by the cue of the second text. No cue is left for the second pause,
    // which therefore has to run out.
    static EvsCommand script[] = {
        scriptRun([](s32) { capStartSequenceSlot(1, CAP_PLAYBACK_IN_PLACE, 0); }),
        scriptWait(20),
        scriptPause(),
        scriptRun([](s32 place) { reached = place; }, 1),
        scriptPause(),
        scriptRun([](s32 place) { reached = place; }, 2),
        scriptEnd(),
    };
    reached = 0;
    load({{}, {.texts = {{.text = "One."}, {.text = "Two.", .cue = 3}}}});
    evsStartScript(script, EVENT_SCRIPT_HUD_KEEP);
    step(3);
    EXPECT_EQ(read(), "One.");
    press(PAD_CROSS);
    // The text with the cue has begun, but the script is still within its wait of 20 frames. The
    // cue is held until the script pauses; the 25 frames below are more than the rest of the wait.
    step(2);
    EXPECT_TRUE(_gCues.empty()) << "the script isn't ready";
    step(25);
    EXPECT_EQ(_gCues, std::vector<s64>{3});
    EXPECT_EQ(reached, 1);
    step(TOO_LONG);
    EXPECT_EQ(reached, 1) << "she still reads";
    EXPECT_EQ(read(), "Two.");
    // With the last text gone nothing is left to wait for, and the script passes its second pause
    // without a cue.
    press(PAD_CROSS);
    step(TOO_LONG);
    EXPECT_EQ(reached, 2);
    EXPECT_FALSE(evsIsScriptRunning());
}

} // namespace
