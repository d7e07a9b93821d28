// A player who reads whatever is told, or skips it with Start: for stories that are to go on alike.
#pragma once

#include "gameplay/heroine/game_actor.h"
#include "gameplay/scripts/script.h"
#include "main/disc/cdqueue.h"
#include "main/pads/pad.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"

/// `Player` is a PlayerTest.
template <typename Player> class Reader : public Player {
protected:
    bool skips = false;

    /// Not every scene can be skipped, and where there is none Start opens a menu.
    template <typename Condition> bool goOnUntil(Condition isMet) {
        constexpr s32 TIMES_MAX = 150, PAUSE = 15;
        for (s32 times = 0; !isMet() && times != TIMES_MAX; times++) {
            const bool isScene = evsIsScriptRunning() ? !gGameSession->evtSkipped : isShownMovie();
            Player::press(static_cast<u16>(skips && isScene && times % 2 == 0 ? PAD_START : PAD_CROSS));
            Player::hold(0, PAUSE);
        }
        return isMet();
    }

private:
    /// A movie may also be a part of the room in which she walks: a fountain's water.
    static bool isShownMovie() {
        const bool isFree =
            gameGetTaskSlot(GAME_TASK_SLOT_PLAYER) && Player::actor().mode != GAME_ACTOR_MODE_SCRIPTED;
        return gCdCmdQueue.movieStep != 0 && !isFree;
    }
};
