// What the car park's files share: who stands there, what is said before she goes to the tower and after it,
// and how Tobrin drives off with her.
#pragma once

#include "gameplay/scripts/script.h"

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

constexpr s32 SHOOTING_PRIZES = 5; // one a course
enum PrizeState : s32 { PRIZE_WAITS = 2, PRIZE_CLOSED = 3 };
s32 prizeState(s32 prize);
void setPrizeState(s32 prize, PrizeState state);
bool hasPrizeWaiting();

/// Of one round in which all that wait are named.
struct PrizeRound {
    s16 framesLeft, prize;
};
void beginPrizeRound(PrizeRound& round);
/// In each frame. True when it is over.
bool namePrizes(PrizeRound& round);

/// Files of texts: 0 is the room's own.
void selectTexts(s32 file);
/// No scene runs, and nobody reads.
bool isTold();
void play(EvsCommand* script);
void say(s32 caption);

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
/// 0 the drive to the tower, 1 that to the desert.
void playDepartureMovie(s32 which);
/// To another room of the city, in which she wears what she has on.
void leaveForArea(s32 area);
void leaveForTower();
void leaveForDesert();

} // namespace car_park
