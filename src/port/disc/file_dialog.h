// Waits for one of the system's file dialogs.
#pragma once

#include "port/start/host_state.h"

#include <SDL3/SDL.h>
#include <atomic>
#include <string>
#include <vector>

namespace host {

/// Show an SDL dialog with discChosen and this object as its callback, then wait().
class FileDialog {
public:
    /// May run on another thread.
    static void SDLCALL discChosen(void* dialog, const char* const* files, int filter);

    /// Handles window events until the dialog is closed.
    DialogOutcome wait();
    const std::vector<std::string>& files() const { return mFiles; }
    const std::string& error() const { return mError; }

private:
    std::vector<std::string> mFiles; // one or two
    std::string mError;
    std::atomic<bool> mDone{false};
};

} // namespace host
