// Tells the player about an error.
#include "port/settings/settings_window.h"
#include "port/start/host_clock_pause.h"
#include "port/start/host_state.h"
#include "vantic/os.h"

#include <SDL3/SDL.h>
#include <cstdarg>
#include <cstdio>
#include <string>

using host::gState;

namespace {

/// Some message boxes show every line whole, even if the screen ends before it does.
std::string _wrap(std::string text) {
    constexpr size_t LINE_LENGTH = 90;
    // start is where the current line begins and space is the last blank seen. A blank at or
    // before start belongs to an earlier line and can't be used for a break.
    size_t start = 0, space = 0;
    for (size_t i = 0; i < text.size(); i++) {
        if (text[i] == '\n') {
            start = i + 1;
        } else if (text[i] == ' ') {
            space = i;
        }
        // With start at 0 and the last blank at 80, i = 90 turns that blank into a newline and the
        // next line starts at 81. A longer word stays whole. Just after a newline i - start wraps
        // round to a huge value, and only space > start prevents a break there.
        if (i - start >= LINE_LENGTH && space > start) {
            text[space] = '\n';
            start = space + 1;
        }
    }
    return text;
}

} // namespace

void cyHostReportError(const char* format, ...) {
    char message[2048];
    va_list arguments;
    va_start(arguments, format);
    std::vsnprintf(message, sizeof message, format, arguments);
    va_end(arguments);
    std::fprintf(stderr, "error: %s\n", message);
    std::fflush(stderr);
    // On a terminal the player has the line above already. openLog() clears stderrIsTerminal when
    // the log takes the stream, so the box appears then.
    if (gState.stderrIsTerminal || envGet("VANTIC_HEADLESS")) {
        return;
    }

    std::string text = message;
    if (gState.logToFile) {
        text = text + "\n\nThe log is in:\n" + gState.logPath;
    }
    if (gState.previousCrashReport[0]) {
        text = text + "\n\nThe previous run crashed. Its crash report is:\n" + gState.previousCrashReport;
    }
    const host::HostClockPause pause;
    if (!SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, CY_TITLE, _wrap(text).c_str(), host::uiWindow)) {
        std::fprintf(stderr, "(could not show the error window: %s)\n", SDL_GetError());
    }
}
