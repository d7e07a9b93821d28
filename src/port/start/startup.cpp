// The host's start-up: configuration first, then the discs.
#include "port/start/startup.h"

#include "port/crash/crash.h"
#include "port/hd/background.h"
#include "port/hd/download.h"
#include "port/start/host_state.h"
#include "vantic/video.h"

#include <SDL3/SDL.h>
#include <algorithm>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <string_view>

namespace host {
namespace {

/// Where the settings, the saves and the crash reports live.
void _settleConfigDir() {
    // envText() gives null for an empty variable as well, so that also leads to the preferences
    // folder.
    if (const char* folder = envText("CY2_CONFIG_DIR")) {
        copyPath(gState.configDir, sizeof gState.configDir, folder);
    } else {
        char* preferences = SDL_GetPrefPath("cindral-yrel", "cindral-yrel-ii");
        // SDL_GetPrefPath() gives null on failure; the current directory serves then, and
        // SDL_free() accepts the null.
        copyPath(gState.configDir, sizeof gState.configDir, preferences ? preferences : ".");
        SDL_free(preferences);
    }
    SDL_CreateDirectory(gState.configDir);
    copyPath(gState.configPath, sizeof gState.configPath,
             (std::string(gState.configDir) + "/settings.ini").c_str());
}

StartResult _runPackJob(bool verifyOnly) {
    startHdDownload(verifyOnly);
    // The game's loop isn't running yet, so this one has to call checkHdDownload() until the job
    // ends. The pause keeps it from spinning.
    while (hdJobRunning()) {
        checkHdDownload();
        SDL_Delay(20);
    }
    std::printf("%s\n", gState.statusText);
    if (!hdJobSucceeded()) {
        return START_FAILED;
    }
    // A new pack may have raised the resolution.
    saveOptions(std::max(gState.scaleToSave, Vantic_VideoGetInternalResolution()));
    return START_END;
}

void _readyCrashReports() {
    const std::string stamp = localTime("%Y%m%d-%H%M%S");
    // The report is taken before the old ones are pruned. Its path stays in gState, where
    // cyHostReportError() finds it for the error window.
    if (cyCrashTakePreviousReport(gState.configDir, gState.previousCrashReport,
                                  sizeof gState.previousCrashReport)) {
        std::fprintf(stderr, "[crash] the previous run crashed; its crash report is %s\n",
                     gState.previousCrashReport);
    }
    pruneCrashReports(gState.configDir, "cindral-yrel-ii-crash-*.log");
    pruneCrashReports(gState.configDir, "cindral-yrel-ii-crash-*.dmp");
    // The log's path is passed on only when openLog() really redirected the stream.
    cyCrashSetOutput(gState.configDir, gState.logToFile ? gState.logPath : nullptr, stamp.c_str());
    // Last, so that whatever it sets off finds the folder, the log and the stamp in place.
    cyCrashTestTrigger();
}

/// Who has asked for this pack is told why nothing would be seen of it. A wrong name in the command line can
/// be mended at once; the environment's may lie on a drive that isn't there today, and the game goes on
/// without it.
bool _mayBeginWithPack(bool isFromCommandLine) {
    std::error_code error;
    // This overload doesn't throw; a path that can't be examined counts as missing.
    if (!std::filesystem::exists(gState.hdPackPath, error)) {
        if (isFromCommandLine) {
            cyHostReportError("There is no background pack in \"%s\". Name the folder that holds its files.",
                              gState.hdPackPath);
            return false;
        }
        std::fprintf(
            stderr,
            "[hd] There is no background pack in \"%s\", which CY2_HD_BACKGROUNDS names. The game begins "
            "with its own pictures.\n",
            gState.hdPackPath);
        return true;
    }
    // The pack is accepted all the same: this is only a notice.
    if (Vantic_VideoGetInternalResolution() < 2) {
        std::fputs(
            "[hd] Background packs are shown from a picture detail of 2x on: press Escape in the game, "
            "and choose it under Graphics.\n",
            stderr);
    }
    return true;
}

/// The background pack: from the command line, else from the environment, else as the settings have it.
bool _settlePackPath(const CommandLine& line) {
    const char* wanted = line.hdPackPath;
    // hdBackgrounds is unset when the command line says nothing about packs, and only then is the
    // environment asked. With --no-hd-backgrounds, wanted stays null and CY2_HD_BACKGROUNDS has no
    // effect.
    if (!line.hdBackgrounds) {
        wanted = envText("CY2_HD_BACKGROUNDS");
        // A path of CY_PATH_BYTES characters leaves no room for the null, and copyPath() would cut
        // it to the name of another folder.
        if (wanted && (std::strlen(wanted) >= CY_PATH_BYTES || std::strpbrk(wanted, "\r\n"))) {
            std::fputs("Invalid CY2_HD_BACKGROUNDS path.\n", stderr);
            return false;
        }
    }
    if (wanted) {
        copyPath(gState.hdPackPath, sizeof gState.hdPackPath, wanted);
    }
    // The settings' choice stands unless this run names a pack or gives an option. A pack from the
    // environment switches packs on, since value_or() then falls back to true.
    if (wanted || line.hdBackgrounds) {
        gState.hdEnabled = line.hdBackgrounds.value_or(true);
    }

    // This covers a path from the settings too. A short relative path can outgrow the buffer once
    // the current directory is in front of it, hence the second check of the length.
    const std::optional<std::string> path = absolutePath(gState.hdPackPath);
    if (!path || path->size() >= CY_PATH_BYTES) {
        std::fputs("Could not resolve background pack path.\n", stderr);
        return false;
    }
    copyPath(gState.hdPackPath, sizeof gState.hdPackPath, path->c_str());
    // Only a pack asked for in this run is checked; a remembered one that has gone doesn't stop
    // the start.
    if (wanted && !_mayBeginWithPack(line.hdPackPath != nullptr)) {
        return false;
    }
    cyBackgroundConfigurePack(gState.hdPackPath, gState.hdEnabled != 0);
    return true;
}

StartResult _start(s32 argc, char** argv, const char** discPath) {
    gState.scaleToSave = Vantic_VideoGetInternalResolution();
    // The settings file lies in this folder, so it must be settled before readSettings().
    _settleConfigDir();
    readSettings();
    readHdPackState();
    // The pack commands count only when they stand alone. They end here, before openLog(), and
    // need no disc; with a further argument they go to readCommandLine() like the rest.
    if (argc == 2) {
        const std::string_view command = argv[1];
        if (command == "--download-hd" || command == "--verify-hd") {
            return _runPackJob(command == "--verify-hd");
        }
    }

    // The log opens before the crash reports are handled, so their notice and the later messages
    // go into it. Its heading prints configDir, which is known by now.
    openLog(argc, argv);
    _readyCrashReports();

    // The environment's discs go in first, for the options to replace. The members not named here
    // start out as false, null or unset.
    CommandLine line{.discs = {envText("CY2_DISC"), envText("CY2_DISC2")}};
    if (!readCommandLine(argc, argv, line)) {
        return START_FAILED;
    }
    // An unset option leaves the settings' widescreen choice alone, which a plain false could not
    // express.
    if (line.widescreen) {
        setWidescreen(*line.widescreen);
    }
    if (!_settlePackPath(line)) {
        return START_FAILED;
    }
    return settleDiscs(line, discPath);
}

} // namespace
} // namespace host

s32 cyHostStartup(s32 argc, char** argv, const char** discPath) {
    return host::_start(argc, argv, discPath);
}
