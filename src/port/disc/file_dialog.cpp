// The system's file dialogs, and the one that asks for the discs.
#include "port/disc/file_dialog.h"

#include "port/start/host_clock_pause.h"

#include <cstdio>

namespace host {
namespace {

// Must outlive the dialog.
constexpr SDL_DialogFileFilter _gDiscImages = {"Cindral Yrel II USA disc images", "cue;bin"};

} // namespace

// Opens the system's file chooser and holds the caller until the user has answered. discChosen
// fills mFiles and mError and sets mDone last; wait() touches them only after it has seen mDone,
// since the callback may come from another thread. chooseDiscs() then hands the paths to
// acceptPath() and returns how many it took.
s32 gLastDialogOutcome;

void SDLCALL FileDialog::discChosen(void* dialog, const char* const* files, int) {
    FileDialog& self = *static_cast<FileDialog*>(dialog);
    if (!files) {
        // Many desktops have no program that shows such dialogs.
        self.mError = std::string("Could not open the file chooser: ") + SDL_GetError() +
                      ". Name the image on the command line instead, with --disc or --disc2.";
    } else {
        for (; *files && self.mFiles.size() < 2; files++) {
            if (**files) { // some choosers give an empty name for "Cancel"
                self.mFiles.emplace_back(*files);
            }
        }
        // An entry left here came after two stored names. The error outweighs those two, because
        // wait() looks at mError first.
        if (*files) {
            self.mError = "Select at most two images (Disc 1 and Disc 2).";
        }
    }
    // Must stay the last step: once wait() sees it, the dialog on the caller's stack may be gone.
    self.mDone.store(true, std::memory_order_release);
}

DialogOutcome FileDialog::wait() {
    while (!mDone.load(std::memory_order_acquire)) {
        SDL_PumpEvents();
        SDL_Delay(10);
    }
    return !mError.empty() ? DIALOG_FAILED : mFiles.empty() ? DIALOG_CANCELLED : DIALOG_CHOSEN;
}

s32 chooseDiscs(SDL_Window* window, s32 wanted) {
    const HostClockPause pause;
    FileDialog dialog;
    // With `wanted` 0 the user may select several files, otherwise one.
    SDL_ShowOpenFileDialog(FileDialog::discChosen, &dialog, window, &_gDiscImages, 1, nullptr, wanted == 0);
    gLastDialogOutcome = dialog.wait();
    if (gLastDialogOutcome == DIALOG_FAILED) {
        setStatus("%s", dialog.error().c_str());
        std::fprintf(stderr, "[disc] %s\n", gState.statusText);
        return 0;
    }

    s32 accepted = 0;
    for (const std::string& file : dialog.files()) {
        if (acceptPath(file.c_str(), wanted)) {
            accepted++;
        } else {
            std::fprintf(stderr, "[disc] rejected %s: %s\n", file.c_str(), gState.statusText);
        }
    }
    return accepted;
}

} // namespace host
