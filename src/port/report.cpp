// Tells the player about an error.
#include "port/host_state.h"
#include "port/settings_window.h"
#include "vantic/os.h"

#include <SDL3/SDL.h>
#include <cstdarg>
#include <cstdio>
#include <string>

using host::gState;

void cyHostReportError(const char* format, ...) {
    char message[2048];
    va_list arguments;
    va_start(arguments, format);
    // Text beyond 2047 characters is cut off.
    std::vsnprintf(message, sizeof message, format, arguments);
    va_end(arguments);
    std::fprintf(stderr, "error: %s\n", message);
    std::fflush(stderr);
    // The message box waits for the player, so it is left out when stderr is a terminal or
    // VANTIC_HEADLESS is set.
    if (gState.stderrIsTerminal || envGet("VANTIC_HEADLESS")) {
        return;
    }

    std::string text = message;
    if (gState.logToFile) {
        text = text + "\n\nThe log is in:\n" + gState.logPath;
    }
    // An empty path means that there is no report to name.
    if (gState.previousCrashReport[0]) {
        text = text + "\n\nThe previous run crashed. Its crash report is:\n" + gState.previousCrashReport;
    }
    // A failure here goes only to stderr, where the message itself already is.
    if (!SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, CY_TITLE, text.c_str(), host::uiWindow)) {
        std::fprintf(stderr, "(could not show the error window: %s)\n", SDL_GetError());
    }
}
