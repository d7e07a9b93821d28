// Pell's talk: she greets her, tells of prizes that wait, asks what she wants, and sells. What she says
// before the tower and after it are two records.
#include "gameplay/items/placed_objects.h"
#include "gameplay/scripts/cap_player.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "shared/scene/room_child.h"
#include "stages/meridane/rooms/brin_parking/brin_parking.h"

namespace {

using namespace car_park;

// Runs a conversation as a task, one step per call: _talkOn takes the present step and returns the
// next, which _pellTask keeps in task->state. The PellTalk given to beginPellTalk supplies
// captions, poses, pauses and the callbacks that act on an answer, while _gTalk carries what must
// last between calls. The prize steps are entered only when hasPrizeWaiting finds one, and they
// lead on to the selling question.
enum PellStep : s32 {
    PELL_GREETS,
    PELL_HAS_GREETED,
    PELL_ASKS_ABOUT_PRIZES,
    PELL_WAITS_ABOUT_PRIZES,
    PELL_NAMES_PRIZES,
    PELL_ENDS_PRIZES,
    PELL_ASKS,
    PELL_WAITS,
    PELL_ANSWERS,
    PELL_ENDS,
};

struct Talk {
    s16 framesForPrize; // that are left
    s16 prize;          // which she names
    s32 closingCaption; // of the prizes
    s32 answer, reply;
};
// Shared by the steps of one talk and cleared in PELL_GREETS, so two talks must not run at once.
Talk _gTalk;

// --- Prizes: what she has won in the shooting gallery waits with Pell

constexpr s16 FRAMES_FOR_PRIZE = 10;

PellStep _takeAnswerAboutPrizes(const PellTalk& talk) {
    constexpr s32 WANTS_TO_HEAR = 1, CAPTION_HEAR = 7, CAPTION_HEARD = 2;
    const s32 answer = capGetVariantKey();
    if (answer == WANTS_TO_HEAR) {
        say(CAPTION_HEAR);
        _gTalk.framesForPrize = FRAMES_FOR_PRIZE;
        _gTalk.closingCaption = CAPTION_HEARD;
        return PELL_NAMES_PRIZES;
    }
    // settlePrizes acts on the answer and returns the caption to close with; 0 means nothing to
    // say, so she goes straight on to selling.
    _gTalk.closingCaption = talk.settlePrizes(answer);
    return _gTalk.closingCaption ? PELL_ENDS_PRIZES : PELL_ASKS;
}

/// He names the prizes that wait, one after the other.
PellStep _namePrizes() {
    constexpr s16 NAMED_AT = 5;
    constexpr s32 CAPTION_PRIZE = 5;
    // A running caption holds the countdown. For a waiting prize it goes from 10 to 5 in five
    // calls, stops while she names it, then takes five more to reach 0.
    if (capIsBusy()) {
        return PELL_NAMES_PRIZES;
    }
    _gTalk.framesForPrize--;
    if (_gTalk.framesForPrize == NAMED_AT && prizeState(_gTalk.prize) == PRIZE_WAITS) {
        capStartSequenceSlot(CAPTION_PRIZE, CAP_PLAYBACK_IN_PLACE, _gTalk.prize);
    } else if (_gTalk.framesForPrize == 0) {
        // A prize whose thing is no longer there is closed, so it isn't offered in a later talk.
        if (areaGetCurrentObjectState(FIRST_PRIZE_THING + _gTalk.prize) != AREA_OBJECT_PRESENT) {
            setPrizeState(_gTalk.prize, PRIZE_CLOSED);
        }
        _gTalk.framesForPrize = FRAMES_FOR_PRIZE;
        _gTalk.prize++;
    }
    return _gTalk.prize == SHOOTING_PRIZES ? PELL_ENDS_PRIZES : PELL_NAMES_PRIZES;
}

// --- What she sells. killCountdown: the frames until she speaks on.

PellStep _ask(Task* task, const PellTalk& talk) {
    // Counts up in spite of the field's name, and tests for equality: it must start from 0, and
    // pauseFrames must be at least 1.
    if (++task->killCountdown != talk.pauseFrames) {
        return PELL_ASKS;
    }
    task->killCountdown = 0;
    // The prize steps may have left TEXTS_PRIZES selected, so her own texts are chosen again
    // before the question.
    selectTexts(talk.texts);
    say(talk.question);
    return PELL_WAITS;
}

PellStep _answer(Task* task, const PellTalk& talk) {
    constexpr s16 REPLY_AT = 10;
    // The reply comes on the tenth call of this step, so it is heard only if isTold() stays false
    // through the first nine.
    if (++task->killCountdown == REPLY_AT && _gTalk.reply) {
        say(_gTalk.reply);
    }
    if (!isTold()) {
        return PELL_ANSWERS;
    }
    task->killCountdown = 0;
    // A talk with asksAgainAfter 0 asks once; the test for nonzero keeps an answer of 0 from
    // matching it.
    return talk.asksAgainAfter && _gTalk.answer == talk.asksAgainAfter ? PELL_ASKS : PELL_ENDS;
}

// --- The talk

void _speak(const PellTalk& talk, s32 caption) {
    play(talk.pose);
    say(caption);
}

PellStep _talkOn(Task* task, const PellTalk& talk) {
    const PellStep step = static_cast<PellStep>(task->state);
    switch (step) {
    case PELL_GREETS:
        _gTalk = {};
        selectTexts(talk.texts);
        _speak(talk, talk.greeting);
        return PELL_HAS_GREETED;
    case PELL_HAS_GREETED:
        return !isTold() ? step : hasPrizeWaiting() ? PELL_ASKS_ABOUT_PRIZES : PELL_ASKS;
    case PELL_ASKS_ABOUT_PRIZES:
        selectTexts(TEXTS_PRIZES);
        _speak(talk, talk.prizesWait);
        return PELL_WAITS_ABOUT_PRIZES;
    case PELL_WAITS_ABOUT_PRIZES:
        return isTold() ? _takeAnswerAboutPrizes(talk) : step;
    case PELL_NAMES_PRIZES:
        return _namePrizes();
    case PELL_ENDS_PRIZES:
        if (!isTold()) {
            return step;
        }
        _speak(talk, _gTalk.closingCaption);
        return PELL_ASKS;
    case PELL_ASKS:
        return isTold() ? _ask(task, talk) : step;
    case PELL_WAITS:
        if (capIsBusy()) {
            return step;
        }
        _gTalk.answer = capGetVariantKey();
        _gTalk.reply = talk.takeAnswer(_gTalk.answer);
        return PELL_ANSWERS;
    case PELL_ANSWERS:
        return _answer(task, talk);
    default:
        return PELL_ENDS;
    }
}

void _pellTask(Task* task) {
    if (task->state != PELL_ENDS) {
        task->state = _talkOn(task, *static_cast<const PellTalk*>(task->spawnArg2.pointer));
        return;
    }
    playerActorSetScriptedControl(true);
    capReset(); // else she still reads
    taskKill(task);
}
TaskDesc _gPellTaskDesc = taskRow(TASK_PRIORITY_PROP, _pellTask);

} // namespace

s32 car_park::prizeState(s32 prize) {
    return gameFlagGetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_PRIZE_FIRST + prize);
}
void car_park::setPrizeState(s32 prize, PrizeState state) {
    gameFlagSetNibble(GAME_FLAG_BRIN_SHOOTING_GALLERY_PRIZE_FIRST + prize, state);
}

bool car_park::hasPrizeWaiting() {
    s32 prize = 0;
    while (prize != SHOOTING_PRIZES && prizeState(prize) != PRIZE_WAITS) {
        prize++;
    }
    return prize != SHOOTING_PRIZES;
}

// Only the address of the talk is passed on, and the task reads it at each step, so the record
// must outlive the conversation.
void car_park::beginPellTalk(const PellTalk& talk) {
    playerActorSetScriptedControl(false);
    roomChildSpawn(_gPellTaskDesc, 0, &talk);
}
