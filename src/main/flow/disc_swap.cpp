/*
 * Returns true at once when no other disc is needed; otherwise it waits for the swap, scans the
 * directory anew and reports true when the queue is idle. A swap that fails requests a restart and
 * leaves `step` at ASK.
 */
#include "main/flow/disc_swap.h"

#include "main/disc/cdqueue.h"
#include "main/disc/cdsync.h"
#include "main/frame/display.h"

bool loadUiPollDiskSwap(s32* step) {
    enum { ASK, READ_TABLES };
    if (*step == ASK) {
        if (!cdSyncHasDisc() || !fsGetRequiredStageDisc()) {
            return true;
        }
        if (cdSyncWaitForDiscSwap()) {
            gDisplayState.gameMode = DISPLAY_GAME_RESTART; // the player quits, or nobody could be asked
            return false;
        }
        fsScanIsoDirectory(0);
        cdCmdEnqueue(CD_CMD_WAIT_HEADER, nullptr, nullptr);
        *step = READ_TABLES;
    }
    return cdCmdIsIdle();
}
