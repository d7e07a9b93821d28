// Plays the ending on our own disc through the whole frame loop: from the moment at which the game is won.
#pragma once

#include "main/disc/disc_fixture.h"
#include "main/saves/memcard_fixture.h"

class EndingTest : public DiscTest {
protected:
    EndingTest();
    ~EndingTest() override;

    /// Into the first room of a new game, as far as its first picture.
    void startGame();
    /// As the last scene does; ends when the credits have the screen.
    void win();
    /// For one frame.
    void press(u16 buttons);
    /// False when it doesn't come to pass.
    template <typename Condition> bool runUntil(Condition isMet, s32 framesMax = 1200) {
        for (; !isMet() && framesMax > 0; framesMax--) {
            run();
        }
        return framesMax > 0;
    }

    CardFolder cards;
};
