/*
 * Loads a made file of captions, runs frames and reads back the text that is shown, first for
 * notices and then for the clock. The texts sit at the numbers and keys that the tests and the
 * clock's own table ask for. The last test pauses the actors, so the fixture sets them running
 * again at its end.
 */
#include "rooms/kit/scenes/timed_caption.h"

#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"
#include "gameplay/scripts/caption_text.h"
#include "gameplay/scripts/captions_fixture.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"

namespace {

class TimedCaptions : public CaptionTest {
protected:
    TimedCaptions() {
        // Eighteen entries, so that 17 is the last number; those not filled below have no texts.
        std::vector<CaptionCommand> texts(18);
        texts[1] = {.texts = {{.text = "A notice."}, {.text = "Another one.", .key = 7}}};
        texts[2] = {.texts = {{.text = "Somebody speaks."}}};
        texts[16] = {.texts = {{.text = "Four minutes.", .key = 4}, {.text = "One minute.", .key = 1}}};
        texts[17] = {.texts = {{.text = "Thirty.", .key = 30}, {.text = "One.", .key = 1}, {.text = "Now."}}};
        load(texts);
        answerIn(GAME_TASK_SLOT_ROOM, nullptr);
    }
    ~TimedCaptions() override { gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_RUNNING; }

    std::string shownAfter(s32 frames) {
        step(frames);
        return shownText();
    }
};

TEST_F(TimedCaptions, ANoticeGoesByItselfAndHoldsNobody) {
    timedCaptionShow(1, 0, 60);
    EXPECT_EQ(shownAfter(1), "A notice.");
    EXPECT_FALSE(capIsBusy());
    // The first notice's task is used again with a new count of 60: after 59 frames one is left,
    // and three more go past the end.
    timedCaptionShow(1, 7, 60);
    EXPECT_EQ(shownAfter(59), "Another one.") << "the last one counts";
    EXPECT_EQ(shownAfter(3), "");
}

TEST_F(TimedCaptions, GiveWayToWhoeverSpeaks) {
    timedCaptionShow(1, 0, 200);
    step();
    capStartSequenceSlot(2, CAP_PLAYBACK_IN_PLACE, 0);
    EXPECT_EQ(read(), "Somebody speaks.");
    // The notice's frames ran on behind the speech, but enough of its 200 are left for it to come
    // back.
    press(PAD_CROSS);
    EXPECT_EQ(shownAfter(3), "A notice.");
}

TEST_F(TimedCaptions, TellHowMuchTimeIsLeft) {
    static TaskDesc clock = taskRow(TASK_PRIORITY_CONTROLLER, timedCaptionClockTask);
    taskSpawnFromTable(&clock, 0, CAP_CAPTION_DEFAULT_BOTTOM_BASELINE_Y, 0);
    // The clock's first frame does no more than change its state.
    step(2);
    // The ends of the ranges at 30 frames a second: 240 seconds are 7200 and still belong, 235 are
    // 7050 and no longer do.
    const struct {
        s32 clock;
        const char* text;
    } times[] = {{7202, ""},
                 {7200, "Four minutes."},
                 {7052, "Four minutes."},
                 {7050, ""},
                 {1800, "One minute."},
                 {900, "Thirty."},
                 {30, "One."},
                 {0, "Now."},
                 {-90, ""}};
    for (const auto& time : times) {
        gGameSession->sceneClock = time.clock;
        EXPECT_EQ(shownAfter(1), time.text) << time.clock;
        // The text is chosen before the count goes down, so it fits the value set above.
        EXPECT_EQ(gGameSession->sceneClock, time.clock - 1);
    }
    gSceneCombatState.actorControl = SCENE_COMBAT_ACTORS_PAUSED;
    gGameSession->sceneClock = 5000;
    step(10);
    EXPECT_EQ(gGameSession->sceneClock, 5000) << "it stands still while everybody does";
}

} // namespace
