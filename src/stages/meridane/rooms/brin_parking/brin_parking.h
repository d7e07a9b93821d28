// What the car park's files share: who stands there, what is said before she goes to the tower and after it,
// and how Tobrin drives off with her.
#pragma once

#include "gameplay/scripts/script.h"
#include "rooms/kit/scenes/talking_heads.h"

/// Nobody walks through Tobrin: a barrier is in the floor until he comes.
void brinParkingSetTobrinCollisionPatchLowered(s32 isLowered);

namespace car_park {

// --- Before the tower: Pell sells and names the prizes that wait, Tobrin drives to the tower

void talkToPell();
void talkToTobrin();

// --- After it: Pell gives the prizes, Tobrin drives to the desert

void playArrival();
/// She has been here since, and the long talk is still ahead.
void playReturn();
void talkToPellAgain();
void talkToTobrinAgain();

// --- What both have in common, for their scripts

/// Files of texts: 0 is the room's own.
enum Texts : s32 { TEXTS_ROOM, TEXTS_BEFORE_TOWER, TEXTS_PRIZES };
void selectTexts(s32 file);
/// True when no scene runs and nobody reads.
bool isTold();
void play(EvsCommand* script);
void say(s32 caption);

constexpr s32 SHOOTING_PRIZES = 5; // one a course
constexpr s32 FIRST_PRIZE_THING = 32;
enum PrizeState : s32 { PRIZE_WAITS = 2, PRIZE_CLOSED = 3 };
s32 prizeState(s32 prize);
void setPrizeState(s32 prize, PrizeState state);
bool hasPrizeWaiting();

/// What Pell says. Whoever wants to hear of the prizes is told in the same words.
struct PellTalk {
    EvsCommand* pose; // while she greets her and speaks of prizes
    s32 texts;        // of these two:
    s32 greeting, question;
    s32 prizesWait;               // of the prizes' texts
    s32 (*settlePrizes)(s32 key); // for any other answer. Gives her last caption on them, 0 for none
    s32 (*takeAnswer)(s32 key);   // plays what follows the question. Gives her reply, 0 for none
    s32 asksAgainAfter;           // an answer; 0 for none
    s16 pauseFrames;              // before the question
};
/// She is held until the last reply is read. The record has to outlive it.
void beginPellTalk(const PellTalk& talk);

/// Her head turns to Tobrin. `clips`: by the numbers of those that a scene adds to hers, 1 where she looks at
/// him by herself.
constexpr HeadAim headAimToTobrin(std::span<const u8> clips) {
    return {.who = GAME_TASK_SLOT_PLAYER,
            .whom = GAME_TASK_SLOT_SCENE,
            .placement = 0,
            .yawLimit = 512,
            .pitchLimit = 256,
            .ownClips = clips};
}
/// `mode` is a HeadAimMode.
void setHeadAim(s32 mode);

/// Where Tobrin may drive: nowhere, or to one of two places. She is held until she is there.
struct DepartureMenu {
    s32 texts;
    s32 firstAnswer; // of three that follow one another
    EvsCommand* question;
    EvsCommand* replies[3]; // the first one stays
};
void askWhereTo(const DepartureMenu& menu);

/// The picture stands still for so many frames, and one.
void standStill(s32 frames);
/// Plays 0, the drive to the tower, or 1, that to the desert.
void playDepartureMovie(s32 which);
/// Leads her to another room of the city, where she wears what she has on.
void leaveForArea(s32 area);
void leaveForTower();
void leaveForDesert();

} // namespace car_park
