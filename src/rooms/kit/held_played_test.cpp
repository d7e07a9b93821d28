// How rooms hold her: while she telephones or looks at something from near by, nobody else is seen, and
// nobody moves.
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scripts/caption_files.h"
#include "gameplay/scripts/script_rows.h"
#include "main/memory/place_in.h"
#include "main/models/tmd.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"
#include "rooms/kit/panels/close_up.h"
#include "rooms/kit/question.h"
#include "rooms/kit/room_logic.h"
#include "rooms/kit/services/call.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/player_fixture.h"

#include <algorithm>

namespace {

constexpr s32 CAPTION_WINDOW = 3; // of the hallway
constexpr u8 VIEW = 3;

bool _gIsAnswered;
void _answer() {
    _gIsAnswered = true;
}
/// A text without answers counts as a yes here, and as a no there.
constexpr RoomQuestion _gAccepted = {.caption = CAPTION_WINDOW, .no = 11},
                       _gRefused = {.caption = CAPTION_WINDOW, .yes = 10, .refused = _answer};

// Asks again in each frame until the answer is yes. A no gets to `_answer` by the question's own
// `refused` instead, so the tests can wait for the same flag in both cases.
void _askTask(Task* task) {
    if (roomAsk(task, *static_cast<const RoomQuestion*>(task->spawnArg1.pointer))) {
        _answer();
        taskKill(task);
    }
}
TaskDesc _gAskTaskDesc = taskRow(TASK_PRIORITY_CONTROLLER, _askTask);

class HeldPlayed : public PlayerTest {
protected:
    // The tests need a companion and at least one creature here. With nobody about, no one could
    // be seen or move, and the counts of 0 would prove nothing.
    HeldPlayed() {
        startProgram();
        newGame();
        TestCompanion::join(COMPANION_DOG);
        enter(placeIn(STAGE_MERIDANE, area::MeridaneHallway));
        EXPECT_TRUE(holdUntil(0, mayWalk));
        EXPECT_TRUE(TestCompanion::task());
        EXPECT_FALSE(enemies().empty());
        hold(0, 60);
    }

    /// Her companion's first, then those of the creatures.
    static std::vector<s32> places() {
        // Three numbers for each body, its root's translation. If a creature is added or removed,
        // the lengths differ, and that counts as a movement as well.
        std::vector<const Task*> tasks = {TestCompanion::task()};
        for (const Enemy* const enemy : enemies()) {
            tasks.push_back(enemy->task);
        }
        std::vector<s32> all;
        for (const Task* const task : tasks) {
            const s32* const place = task->extra.tmd->coords[0].coord.t;
            all.insert(all.end(), place, place + 3);
        }
        return all;
    }
    static bool isCreatureSeen() {
        // Asks about creatures only; the companion may be visible without failing a test.
        return std::ranges::any_of(
            enemies(), [](const Enemy* enemy) { return !(enemy->task->extra.tmd->flags & TMD_HIDDEN); });
    }

    /// Reads on until then; gives in how many frames a creature was seen, or anybody moved.
    template <typename Condition> s32 watchUntil(Condition isOver) {
        // Cross goes down in frames 0, 20, 40 and so on and is let go between them, so each is a
        // new press that can turn a page. LONG stops a text that never ends.
        constexpr s32 LONG = 1200, PRESS_AGAIN = 20;
        hold(0, 3); // they hear of it
        // Taken once, after the three frames of grace. Whoever moves away and stays there is
        // therefore counted in every later frame, not just in the one where it moved.
        const std::vector<s32> before = places();
        s32 frames = 0, wrong = 0;
        for (; !isOver() && frames != LONG; frames++) {
            wrong += isCreatureSeen() || places() != before;
            hold(frames % PRESS_AGAIN ? 0 : PAD_CROSS);
        }
        // Running out of frames fails here, but the count is still returned, so the caller's own
        // check is reported too.
        EXPECT_NE(frames, LONG) << "it has no end";
        return wrong;
    }
};

TEST_F(HeldPlayed, NobodyComesIntoThePictureOfACall) {
    static constexpr RoomCutsceneRec CALL = {.view = VIEW, .capSlot = CAPTION_WINDOW};
    roomCall(CALL, CAPTION_WINDOW);
    hold(0);
    EXPECT_EQ(watchUntil([] { return !gGameSession->eventState; }), 0);
    EXPECT_TRUE(holdUntil(0, mayWalk));
    hold(0, 3);
    // Without this, a creature that stayed hidden for any other reason would pass the test above.
    EXPECT_TRUE(isCreatureSeen());
}

TEST_F(HeldPlayed, NobodyComesIntoACloseUpThatAsks) {
    closeUpBegin(VIEW);
    hold(0, 20); // the view comes
    // Both questions are asked within the same close-up, which shows that neither a yes nor a no
    // brings the creatures back.
    for (const RoomQuestion* const question : {&_gAccepted, &_gRefused}) {
        _gIsAnswered = false;
        taskSpawnFromTableOnDefaultList(&_gAskTaskDesc, 0, question, 0);
        EXPECT_EQ(watchUntil([] { return _gIsAnswered; }), 0);
        hold(0, 3);
        // The end of a text is not the end of the close-up: they stay hidden until `closeUpEnd`.
        EXPECT_FALSE(isCreatureSeen()) << "she still looks at it";
    }
    closeUpEnd();
    EXPECT_TRUE(holdUntil(0, mayWalk));
    hold(0, 3);
    EXPECT_TRUE(isCreatureSeen());
}

constexpr s32 CALLS = 1, FIRST_CALL = 16; // of the gas station
// Ignores the command's number, so the test may send any. `_answer` is called when the text is
// over.
s32 _sayFromCalls(s32) {
    captionSayFrom(scriptFileAndLetters(CALLS, 960, 0), FIRST_CALL, CAP_PLAYBACK_IN_PLACE, _answer);
    return 0;
}
// Stands in for the gas station's own messages, so that a room command from a caption event
// arrives at `_sayFromCalls`.
constexpr TaskMessageEntry _gCallsMessages[] = {{ROOM_MESSAGE_COMMAND, onMessage<_sayFromCalls>},
                                                {TASK_MESSAGE_TABLE_END, nullptr}};

/// Also when a caption's event asks the room for it, which lets her go at its own end.
TEST_F(HeldPlayed, SheReadsATextOfAnotherFile) {
    constexpr s32 COMMAND_OF_ROOM = 99;
    enter(placeIn(STAGE_SALTREACH, area::SaltreachGasStation, {.warp = 2}));
    ASSERT_TRUE(holdUntil(0, mayWalk));
    gameGetTaskSlot(GAME_TASK_SLOT_ROOM)->msgTable = _gCallsMessages;
    // The first pass starts the text directly. The second goes through a caption event that pauses
    // the actors, so two things hold her at once, and both have to let go.
    for (const bool isEvent : {false, true}) {
        SCOPED_TRACE(isEvent);
        _gIsAnswered = false;
        if (isEvent) {
            capSpawnEventIfIdle(COMMAND_OF_ROOM, CAP_EVENT_PAUSE_ACTORS);
        } else {
            _sayFromCalls(COMMAND_OF_ROOM);
        }
        // By now the text has to be running from the other file, with her under the script's
        // control.
        hold(0, 10);
        EXPECT_TRUE(capIsBusy());
        EXPECT_EQ(gCapFile, capLoadedFile(CALLS));
        EXPECT_EQ(actor().mode, GAME_ACTOR_MODE_SCRIPTED);
        EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return _gIsAnswered; }));
        // The stage's first caption file has to be current again as soon as the text reports its
        // end, or later captions would be read from the wrong one.
        EXPECT_EQ(gCapFile, capLoadedFile(0));
        EXPECT_TRUE(holdUntil(0, mayWalk));
    }
}

} // namespace
