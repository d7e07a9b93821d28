// The console's drive and its change of discs while the game runs.
#include "port/disc/disc_choice.h"

#include "port/assets/assets.h"
#include "port/settings/settings_window.h"
#include "port/start/host_state.h"
#include "vantic/libcd.h"
#include "vantic/os.h"
#include "vantic/video.h"

#include <cstdio>
#include <string>

namespace host {
namespace {

std::string _gMountedPath;

/// Puts the disc into the drive, whose lid then stays open: the game closes it when it has seen that. On
/// failure `statusText` says why.
bool _insertDisc(s32 disc) {
    const char* path = gState.discPaths[disc - 1];
    if (!*path) {
        setStatus("Please select USA Disc %d.", disc);
        return false;
    }
    const OpenDisc image(cyDiscOpen(path));
    const s32 number = cyDiscNumber(image.get());
    if (number != disc) {
        setStatus("Disc %d (%s) cannot be used: %s", disc, path,
                  number ? "it is a different disc" : cyDiscError());
        return false;
    }
    Vantic_CdShellOpen(1);
    if (!mountDisc(path)) {
        Vantic_CdShellOpen(0);
        setStatus("Cannot mount Disc %d (%s).", disc, path);
        return false;
    }
    std::fprintf(stderr, "[disc] mounted Disc %d: %s\n", disc, path);
    cyAssetsLoad(image.get());
    return true;
}

/// Opens the settings at the disc. False when the player quits, or can't be asked.
bool _askForDisc(s32 disc) {
    std::fprintf(stderr, "[disc] %s\n", gState.statusText);
    gState.requiredDisc = disc;
    selectDiscSetting(disc);
    const bool goesOn = settings();
    gState.requiredDisc = 0;
    return goesOn && !Vantic_QuitRequested();
}

/// Without the disc the game can only end, and what wasn't saved is lost: so the player is asked until it is
/// in.
bool _swapDisc(s32 disc) {
    while (!_insertDisc(disc)) {
        if (envGet("VANTIC_HEADLESS")) {
            cyHostReportError("%s", gState.statusText);
            return false;
        }
        if (!_askForDisc(disc)) {
            std::fprintf(stderr, "[disc] no Disc %d image chosen\n", disc);
            return false;
        }
    }
    return true;
}

} // namespace

bool mountDisc(const char* path) {
    if (Vantic_CdSetDiskPath(path) != 0) {
        if (!_gMountedPath.empty()) {
            Vantic_CdSetDiskPath(_gMountedPath.c_str());
        }
        return false;
    }
    _gMountedPath = path;
    return true;
}

} // namespace host

void cyHostReportDamagedDisc(const char* file) {
    cyHostReportError(
        "The disc image is damaged: %s can't be read.\n\nCopy the image from your disc again, or "
        "choose another one with --host-menu. It is this one: %.800s",
        file, host::_gMountedPath.c_str());
}

s32 cyHostSwapDisc(s32 disc) {
    const bool known = disc == 1 || disc == 2;
    if (envGet("CY2_TRACE")) {
        const char* path = known ? host::gState.discPaths[disc - 1] : "";
        std::fprintf(stderr, "[disc] swap to disc %d requested (path: %s)\n", disc, *path ? path : "none");
    }
    return known && host::_swapDisc(disc);
}
