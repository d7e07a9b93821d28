// The log: the standard error stream, sent into a file.
#include "port/start/startup.h"

#include "port/start/host_state.h"

#include <cstdio>
#include <unistd.h>

namespace host {
namespace {

/// The stream keeps its old target unless the file could be opened.
bool _redirectErrors(const char* path) {
    std::FILE* file = std::fopen(path, "w");
    if (!file) {
        return false;
    }
    std::fflush(stdout);
    std::fflush(stderr);
    const bool redirected = dup2(fileno(file), fileno(stderr)) >= 0;
    std::fclose(file);
    return redirected;
}

} // namespace

void openLog(s32 argc, char** argv) {
    gState.stderrIsTerminal = isatty(fileno(stderr));
    const char* path = envText("CY2_LOG");
    if (!path) {
        return;
    }
    copyPath(gState.logPath, sizeof gState.logPath, path);
    if (!_redirectErrors(gState.logPath)) {
        gState.logPath[0] = '\0';
        return;
    }
    std::setvbuf(stderr, nullptr, _IONBF, 0);
    gState.logToFile = true;
    gState.stderrIsTerminal = 0;

    std::fprintf(stderr, "%s PC port %s, started %s\nPreferences: %s\nCommand line:", CY_TITLE, CY_VERSION,
                 localTime("%Y-%m-%d %H:%M:%S").c_str(), gState.configDir);
    for (s32 i = 0; i < argc; i++) {
        std::fprintf(stderr, " %s", argv[i]);
    }
    std::fputc('\n', stderr);
}

} // namespace host
