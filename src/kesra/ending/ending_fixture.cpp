/*
 * Mounts the disc, loads the panel files and empties the saves for each test, then moves the game
 * on by spawned tasks and frames. A test calls startGame before win, because win only writes into
 * a running game's session.
 */
#include "kesra/ending/ending_fixture.h"

#include "discmake/shared_disc_fixture.h"
#include "main/flow/gameflow.h"
#include "main/flow/view_pictures.h"
#include "main/frame/display.h"
#include "main/pads/pad.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"

EndingTest::EndingTest() {
    mountShared(ownDisc());
    EXPECT_TRUE(load({.fileIndex = 1})) << "panels and fonts";
    gPadConfirmButtonMask = PAD_CROSS;
    gPadCancelButtonMask = PAD_CIRCLE;
    mcResetSaveData();
    stageMusicForgetRequests();
}

EndingTest::~EndingTest() {
    // The stop is a request, so some frames follow it before the session is wiped.
    sndEvtRequestMidiStop(0, 1);
    run(3);
    *gGameSession = {};
    gCdCmdViewSeekPending = 0;
    mcResetSaveData();
}

void EndingTest::startGame() {
    spawn(gameFlowLaunchSessionTask);
    EXPECT_TRUE(runUntil([] { return gGameSession->viewReady != 0; }));
    run(3);
}

void EndingTest::win() {
    gGameSession->restartMode = GAME_SESSION_RESTART_ENDING;
    // One frame of fade is enough here; a height of 480 then tells the credits from the game.
    gGameSession->deathFadeFrames = 1;
    EXPECT_TRUE(runUntil([] { return gDisplayState.height == 480; }));
}

void EndingTest::press(u16 buttons) {
    // Tasks of this priority run before panels.
    spawn(
        [](Task* task) {
            // The lambda captures nothing; the mask reaches it as the spawn argument.
            gPadStates[0].pressedButtons = static_cast<u16>(task->spawnArg1.value);
            taskKill(task);
        },
        buttons);
    run();
}
