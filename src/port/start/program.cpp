// The program's course: configures the host, binds the disc's data and hands the thread to the game.
#include "port/start/startup.h"

#include "main/frame/gamemain.h"
#include "main/pads/padtrace.h"
#include "platform/sdl3_common/hooks.h"
#include "port/assets/asset_layout.h"
#include "port/assets/assets.h"
#include "port/assets/locations.h"
#include "port/crash/crash.h"
#include "port/crash/watches.h"
#include "port/disc/disc_choice.h"
#include "port/start/host.h"
#include "vantic/debug_server.h"
#include "vantic/os.h"
#include "vantic/video.h"

#include <cstdio>
#include <cstdlib>

namespace {

// Takes the program from its command line to the game's main loop. host::run() installs the quit
// handler and the crash reporter, lets cyHostStartup() settle on a disc image, mounts it, fills
// the game's arrays from it and starts the graphics before it calls gameMainRun(). A stage that
// fails ends the run with an exit code, so the later ones can rely on those before them.
constexpr s32 EXIT_OK = 0;
constexpr s32 EXIT_PROBLEMS = 1; // the location audit found some
constexpr s32 EXIT_ERROR = 2;

void _tellClocks(s32 clocksSet) {
    if (clocksSet) {
        // Bit 0 stands for the audio clock and bit 1 for the raster clock, so 3 names both with a
        // comma between them.
        std::fprintf(stderr,
                     "[pad] input trace: deterministic clocks (%s%s%s); set "
                     "VANTIC_AUDIO_CLOCK/VANTIC_RASTER_CLOCK=host to opt out\n",
                     clocksSet & 1 ? "VANTIC_AUDIO_CLOCK=video" : "", clocksSet == 3 ? ", " : "",
                     clocksSet & 2 ? "VANTIC_RASTER_CLOCK=virtual" : "");
    }
}

/// Where the data lies on a disc is known from the program's own tables, or from the disc itself.
bool _layoutIsKnown(CyDisc* disc) {
    size_t size;
    // A nonzero part count settles the question at once; the disc is read only when the program
    // has no tables of its own.
    return gCyAssetPartCount || CyBuffer(cyDiscReadFile(disc, CY_LAYOUT_NAME, &size));
}

/// Fills the game's arrays; false after a reported error.
bool _loadData(const char* discPath) {
    const host::OpenDisc disc(cyDiscOpen(discPath));
    if (!disc) {
        cyHostReportError("Cannot read the game files from \"%s\": %s.", discPath, cyDiscError());
        return false;
    }
    if (!_layoutIsKnown(disc.get())) {
        cyHostReportError("This build doesn't know yet where the game's data lies on the release disc, so it "
                          "can't play \"%s\".",
                          discPath);
        return false;
    }
    const s32 loaded = cyAssetsLoad(disc.get());
    // Zero arrays are refused like a negative result, so a disc that yields nothing never reaches
    // the game.
    if (loaded <= 0) {
        cyHostReportError("Cannot load the game tables from \"%s\"; the image may be damaged.", discPath);
        return false;
    }
    std::fprintf(stderr, "[assets] %d arrays loaded from the disc\n", loaded);

    if (const char* path = envGet("CY2_DISC2_ASSETS")) {
        // Disc 2 is optional here: neither an image that cannot be opened nor the number of arrays
        // it yields changes the result.
        if (const host::OpenDisc disc2{cyDiscOpen(path)}) {
            std::fprintf(stderr, "[assets] %d arrays loaded from disc 2\n", cyAssetsLoad(disc2.get()));
        }
    }
    if (const char* path = envGet("CY2_DUMP_ASSETS")) {
        cyAssetsDump(path);
    }
    return true;
}

void _startDebugServer() {
    const char* text = envGet("CY2_DEBUG_PORT");
    if (!text) {
        return;
    }
    char* end;
    const long port = std::strtol(text, &end, 10);
    // strtol() leaves end at text when it finds no digits, and *end is nonzero when something
    // follows them. So "abc", "80x" and "65536" are all refused, and the game then starts without
    // the server.
    if (end == text || *end || port < 1 || port > 65535) {
        std::fprintf(stderr, "[debug] ignoring invalid CY2_DEBUG_PORT: %s\n", text);
    } else {
        std::fprintf(stderr, "[debug] server on port %d\n", Vantic_DebugServer(static_cast<s32>(port)));
    }
}

} // namespace

s32 host::run(s32 argc, char** argv) {
    // A quit ends the process through cyHostShutdown(), since gameMainRun() doesn't return to give
    // an exit code.
    Vantic_SetQuitHandler([] { cyHostShutdown(EXIT_OK); });
    // The result is kept until cyHostStartup() has returned. By then openLog() may have sent the
    // standard error stream into a file, and the message lands there too.
    const s32 clocksSet = cyPadTraceDefaultClocks();
    cyCrashInstall(CY_VERSION);
    cyWatchGame();

    const char* discPath = nullptr;
    const s32 started = cyHostStartup(argc, argv, &discPath);
    if (started <= 0) {
        // START_FAILED is -1 and gives exit code 2, START_END is 0 and gives 0; only START_GAME
        // goes on.
        return started ? EXIT_ERROR : EXIT_OK;
    }
    _tellClocks(clocksSet);
    if (!host::mountDisc(discPath)) {
        cyHostReportError(
            "Cannot mount the disc image \"%s\". Check that the file exists and that it is a CUE "
            "sheet or BIN image of the North American Cindral Yrel II (disc 1). Choose another "
            "image with --host-menu.",
            discPath);
        return EXIT_ERROR;
    }
    Vantic_SetTitle(CY_TITLE);
    if (!_loadData(discPath)) {
        return EXIT_ERROR;
    }
    // The audit runs with the arrays loaded but before startGraphics(), and its result alone
    // decides the exit code.
    if (envGet("CY2_LOCATION_AUDIT")) {
        return cyLocationAuditTriggers() ? EXIT_PROBLEMS : EXIT_OK;
    }
    _startDebugServer();

    // startGraphics() has reported its own error by the time it gives false.
    if (!host::startGraphics()) {
        return EXIT_ERROR;
    }
    gameMainRun();
}
