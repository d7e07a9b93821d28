// The last step of the start-up: settles on the disc images, asking the player where it must.
#include "port/start/startup.h"

#include "port/disc/disc_choice.h"
#include "port/hd/download.h"
#include "port/settings/settings_window.h"
#include "port/start/host_state.h"
#include "vantic/libgpu.h"
#include "vantic/os.h"
#include "vantic/video.h"

#include <cstdio>
#include <string_view>

namespace host {
namespace {

// Takes the discs named on the command line. A null entry leaves the remembered path in
// `discPaths` as it is.
bool _acceptGivenDiscs(const CommandLine& line) {
    for (s32 disc = 1; disc <= 2; disc++) {
        const char* path = line.discs[disc - 1];
        // With a wanted disc, acceptPath() returns that number or 0, and on 0 `statusText` holds
        // the reason.
        if (path && acceptPath(path, disc) != disc) {
            cyHostReportError("Disc %d: %s", disc, gState.statusText);
            return false;
        }
    }
    gState.statusText[0] = '\0'; // who names the discs needn't read about them in the settings
    return true;
}

// Checks both paths in `discPaths`, whether just given or remembered, and ends without starting
// the game.
StartResult _validateDiscs() {
    for (s32 disc = 1; disc <= 2; disc++) {
        const char* path = gState.discPaths[disc - 1];
        const s32 number = *path ? identifyDisc(path) : 0;
        if (number != disc) {
            // The order matters: cyDiscError() explains only a number of 0, not an empty path or a
            // readable image of the other disc.
            cyHostReportError("Disc %d validation failed: %s", disc,
                              !*path   ? "no image is configured"
                              : number ? "it is a different disc"
                                       : cyDiscError());
            return START_FAILED;
        }
        std::printf("USA Disc %d validated: %s\n", disc, path);
    }
    // Reached only when both discs have passed, so a failed check saves nothing.
    saveOptions(gState.scaleToSave);
    return START_END;
}

StartResult _runSettingsAlone() {
    if (!startVideo()) {
        return START_FAILED;
    }
    Vantic_SetTitle("Cindral Yrel II - Settings");
    if (!startGraphics()) {
        return START_FAILED;
    }
    // No game has set up a display here, so the settings need one of 320 by 240, switched on.
    DISPENV display;
    PutDispEnv(SetDefDispEnv(&display, 0, 0, 320, 240));
    SetDispMask(1);
    Vantic_VideoVSync(0);
    settings();
    return START_END;
}

/// Why the remembered image can't be disc 1; null when it is.
const char* _faultOfDisc1() {
    switch (identifyDisc(gState.discPaths[0])) {
    case 1:
        return nullptr;
    case 2:
        return "it is not Disc 1";
    default:
        return cyDiscError();
    }
}

const char* _whyStillNoDisc1() {
    // Matches the start of acceptPath()'s "USA Disc %d configured.", so the two texts must change
    // together.
    if (gState.discPaths[1][0] && std::string_view(gState.statusText).starts_with("USA Disc 2")) {
        return "That image is Disc 2. Choose the Disc 1 image (you can select both discs at once).";
    }
    return gState.statusText[0] ? gState.statusText : "The chosen file cannot be used as Disc 1.";
}

// Loops until disc 1 is found or the search ends. A newly chosen path goes through the same check
// as a remembered one. On START_GAME `discPath` points into `gState.discPaths`, not to a copy.
StartResult _findDisc1(bool given, const char** discPath) {
    const bool headless = envGet("VANTIC_HEADLESS") != nullptr;
    char* const path = gState.discPaths[0];
    for (;;) {
        if (*path) {
            const char* fault = _faultOfDisc1();
            if (!fault) {
                saveOptions(gState.scaleToSave);
                *discPath = path;
                return START_GAME;
            }
            // A path from the command line isn't replaced by a question, and headless there is
            // nobody to ask.
            if (given || headless) {
                cyHostReportError("Disc 1 (%s) cannot be used: %s", path, fault);
                return START_FAILED;
            }
            cyHostReportError("The Disc 1 image chosen before (%s) cannot be used: %s\n\n"
                              "Choose the Disc 1 image again.",
                              path, fault);
            *path = '\0';
        }
        if (headless) {
            cyHostReportError("Provide Disc 1 with --disc or CY2_DISC.");
            return START_FAILED;
        }
        if (!startVideo()) {
            return START_FAILED;
        }

        // An old message would pass for the outcome of this choice in _whyStillNoDisc1().
        gState.statusText[0] = '\0';
        chooseDiscs(nullptr, 0);
        if (gLastDialogOutcome == DIALOG_CANCELLED) {
            std::fputs("No disc image chosen; exiting.\n", stderr);
            return START_END;
        }
        if (gLastDialogOutcome == DIALOG_FAILED) {
            cyHostReportError("%s", gState.statusText);
            return START_FAILED;
        }
        // Choosing only disc 2 gets here too: its path is kept, and the next round asks for disc 1
        // again.
        if (!*path) {
            cyHostReportError("%s", _whyStillNoDisc1());
        }
    }
}

} // namespace

StartResult settleDiscs(const CommandLine& line, const char** discPath) {
    // Comes first, since validation and search both read the paths it sets.
    if (!_acceptGivenDiscs(line)) {
        return START_FAILED;
    }
    if (line.validateDiscs) {
        return _validateDiscs();
    }
    installSettings();
    if (line.hostMenu) {
        return _runSettingsAlone();
    }
    return _findDisc1(line.discs[0] != nullptr, discPath);
}

} // namespace host
