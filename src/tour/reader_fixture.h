// A player who reads whatever is told, or skips it with Start: for stories that are to go on alike.
#pragma once

#include "gameplay/scripts/script.h"
#include "main/disc/cdqueue.h"
#include "main/pads/pad.h"
#include "main/tasks/session.h"
#include "tour/player_fixture.h"

class Reader : public PlayerTest {
protected:
    bool skips = false;

    /// Not every scene can be skipped, and where there is none Start opens a menu.
    template <typename Condition> bool goOnUntil(Condition isMet) {
        constexpr s32 TIMES_MAX = 150, PAUSE = 15, PATIENCE = 20;
        s32 inMenu = 0;
        for (s32 times = 0; !isMet() && times != TIMES_MAX; times++) {
            const bool isScene =
                evsIsScriptRunning() ? !gGameSession->evtSkipped : gCdCmdQueue.movieStep != 0;
            // She may find more than she can carry, and has to leave it.
            inMenu = gGameSession->uiOpen ? inMenu + 1 : 0;
            const auto goesOn = inMenu > PATIENCE ? PAD_CIRCLE : PAD_CROSS;
            press(static_cast<u16>(skips && isScene && times % 2 == 0 ? PAD_START : goesOn));
            hold(0, PAUSE);
        }
        return isMet();
    }
};
