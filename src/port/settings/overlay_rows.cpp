// The rows of the settings overlay. They change the running game's settings; the file is written on closing.
#include "port/settings/overlay_rows.h"

#include "platform/sdl3_common/hooks.h"
#include "port/disc/file_dialog.h"
#include "port/hd/background.h"
#include "port/hd/download.h"
#include "port/settings/overlay_state.h"
#include "port/start/host_state.h"
#include "vantic/audio.h"
#include "vantic/pads.h"
#include "vantic/video.h"

#include <algorithm>
#include <filesystem>

namespace host {
namespace {

// The settings file accepts a "scale" from 1 to 8, so a higher limit here would save a value that
// the next start ignores.
constexpr s32 DETAIL_MAX = 8;
constexpr s32 VOLUME_STEP = 5;     // per cent
// Counted in code points, not bytes; see _shorten().
constexpr s32 NAME_SHOWN_MAX = 40; // characters

std::string _onOff(bool on) {
    return on ? "On" : "Off";
}

// The getter is a template argument, so every instance is a plain function that fits
// OverlayRow::value. A capturing lambda would not convert to that pointer.
template <s32 (*GET)()> std::string _isOn(s32) {
    return _onOff(GET() != 0);
}

// The direction is ignored: with two states, left and right both flip. `!` turns any non-zero
// state into 0.
template <s32 (*GET)(), s32 (*SET)(s32)> void _toggle(s32) {
    SET(!GET());
}

std::string _detail(s32) {
    return std::to_string(Vantic_VideoGetInternalResolution()) + 'x';
}

// Stops at the ends instead of wrapping. The widescreen picture needs at least 2x, so there a step
// from 2 down to 1 is refused and nothing changes.
void _changeDetail(s32 direction) {
    const s32 detail = static_cast<s32>(Vantic_VideoGetInternalResolution()) + direction;
    if (detail >= (cyBackgroundGetWidescreen() ? 2 : 1) && detail <= DETAIL_MAX) {
        Vantic_VideoSetInternalResolution(detail);
    }
}

// The order is the one in which the row cycles, and it indexes NAMES in _aspectName().
enum Aspect : s32 { ASPECT_CLASSIC, ASPECT_SQUARE, ASPECT_WIDE, ASPECT_COUNT };

// The row merges two separate settings. Widescreen is asked first and hides the aspect mode.
Aspect _aspect() {
    return cyBackgroundGetWidescreen()   ? ASPECT_WIDE
           : Vantic_VideoGetAspectMode() ? ASPECT_SQUARE
                                         : ASPECT_CLASSIC;
}

std::string _aspectName(s32) {
    constexpr const char* NAMES[] = {"Classic 4:3", "Square pixels", "Widescreen (16:9)"};
    return NAMES[_aspect()];
}

void _changeAspect(s32 direction) {
    // Adding ASPECT_COUNT keeps the remainder from going negative: left from Classic is (0 - 1 +
    // 3) % 3 = 2, Widescreen.
    const s32 aspect = (_aspect() + direction + ASPECT_COUNT) % ASPECT_COUNT;
    // Must be read before setWidescreen(), so that it can be put back afterwards.
    const s32 isShownWide = Vantic_VideoGetWidescreen();
    setWidescreen(aspect == ASPECT_WIDE);
    Vantic_VideoSetWidescreen(isShownWide); // the picture behind the settings stays as it was drawn
    // Comes after setWidescreen(), which sets the aspect mode to 0 when it turns widescreen on. Of
    // the three choices, only square pixels ends with mode 1.
    Vantic_VideoSetAspectMode(aspect == ASPECT_SQUARE);
}

// Mode 0 is the original dithering and non-zero switches it off, the reverse of what _isOn() would
// print.
std::string _dithering(s32) {
    return Vantic_VideoGetDitheringMode() ? "Off" : "Original";
}

// Without a window this is false, so the row shows "Off".
bool _isFullscreen() {
    SDL_Window* window = Vantic_GetWindow_SDL3();
    return window && SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN;
}

std::string _movement(s32) {
    return gState.screenRelative ? "Screen-relative" : "Original tank";
}

void _changeMovement(s32) {
    setScreenRelative(!gState.screenRelative);
    // A row below may still be waiting for its key; changing this row ends the wait.
    s_overlayState.capture = 0;
}

// Row 0 is "Field movement", so a button's number is its row less one: row 3, "L1", shows the
// binding of button 2. This also leaves 0 free to mean that no row waits.
std::string _key(s32 row) {
    return s_overlayState.capture == row
               ? "Press a key..."
               : SDL_GetScancodeName(static_cast<SDL_Scancode>(Vantic_GetKeyboardBinding_SDL3(row - 1)));
}

// Binds nothing yet. It marks the row as waiting, and _key() shows the prompt as long as `capture`
// holds this row. Choosing another row moves the wait there.
void _captureKey(s32 row) {
    s_overlayState.capture = row;
}

std::string _volume(s32) {
    return std::to_string(Vantic_AudioGetOutputVolume()) + '%';
}

void _changeVolume(s32 direction) {
    // A volume from the file need not be a multiple of the step: 98 goes up to 100, not 103, and
    // from there down to 95.
    Vantic_AudioSetOutputVolume(std::clamp(Vantic_AudioGetOutputVolume() + VOLUME_STEP * direction, 0, 100));
}

/// As much of a file's name as the row has room for.
std::string _shorten(const std::string& name) {
    // SDL_StepUTF8() moves `end` on by a whole character and returns 0 at the terminator, so a
    // short name stays complete and a long one is not cut inside a character. Forty two-byte
    // letters keep 80 bytes.
    const char* end = name.c_str();
    for (s32 n = 0; n < NAME_SHOWN_MAX && SDL_StepUTF8(&end, nullptr); n++) {
    }
    return name.substr(0, static_cast<size_t>(end - name.c_str()));
}

std::string _disc(s32 row) {
    const std::string path = gState.discPaths[row];
    // Without a slash, rfind() gives npos, and npos + 1 wraps to 0, which keeps the whole text. An
    // empty path stays empty and brings up the prompt.
    const std::string name = path.substr(path.rfind('/') + 1);
    return name.empty() ? "Choose image..." : _shorten(name);
}

void _chooseDisc(s32 row) {
    // Rows count from 0, disc numbers from 1.
    const s32 disc = row + 1;
    // The chooser runs first; the settings then close only if the chosen disc is the one in
    // `requiredDisc`. Another disc, or a failed choice, leaves them open.
    if (chooseDiscs(Vantic_GetWindow_SDL3(), disc) && gState.requiredDisc == disc) {
        s_overlayState.open = false;
    }
}

// Shows the first thing that keeps the pack from being used, so the order of the tests matters. A
// pack that is switched on and has a folder still reads "Requires 2x detail" at detail 1.
std::string _packState(s32) {
    return !gState.hdEnabled                         ? "Off"
           : !gState.hdPackPath[0]                   ? "No pack selected"
           : Vantic_VideoGetInternalResolution() < 2 ? "Requires 2x detail"
                                                     : "On";
}

void _togglePack(s32) {
    gState.hdEnabled = !gState.hdEnabled;
    cyBackgroundConfigurePack(gState.hdPackPath, gState.hdEnabled != 0);
    // The switch stays on without a folder; the row then reads "No pack selected".
    if (gState.hdEnabled && !gState.hdPackPath[0]) {
        setStatus("Select a background pack folder below.");
    }
}

std::string _packFolder(s32) {
    std::string path = gState.hdPackPath;
    // Drops trailing separators, or the name after the last one would be empty: "/packs/new/"
    // becomes "/packs/new" and then "new". For an empty path or "/" the npos + 1 gives 0, and the
    // prompt appears.
    path.resize(path.find_last_not_of("/\\") + 1);
    const std::string name = path.substr(path.find_last_of("/\\") + 1);
    return name.empty() ? "Choose folder..." : _shorten(name);
}

void _choosePackFolder(s32) {
    const char* folder = gState.hdPackPath[0] ? gState.hdPackPath : nullptr;
    FileDialog dialog;
    // SDL may answer after this call has returned, through the pointer to `dialog`. The object
    // lives on this stack frame, so wait() has to follow before the function ends.
    SDL_ShowOpenFolderDialog(FileDialog::discChosen, &dialog, Vantic_GetWindow_SDL3(), folder, false);
    switch (dialog.wait()) {
    case DIALOG_FAILED:
        setStatus(
            "Could not open the folder chooser. Start the game with --hd-backgrounds FOLDER instead, or "
            "write hd_background_path=FOLDER into its settings.ini.");
        break;
    case DIALOG_CANCELLED:
        break;
    case DIALOG_CHOSEN: {
        const std::string& path = dialog.files().front();
        std::error_code error;
        // The settings file holds one setting a line; a line break inside the path would cut it
        // short when it is read back.
        const bool fitsSettings = path.find_first_of("\r\n") == path.npos;
        // The tests run from left to right, so the pack is configured only with an existing
        // folder. The overload with `error` returns false instead of throwing.
        if (fitsSettings && std::filesystem::is_directory(path, error) &&
            cyBackgroundConfigurePack(path.c_str(), 1)) {
            // Path and switch change only after the pack was accepted; a refused folder leaves
            // both in gState as they were.
            copyPath(gState.hdPackPath, sizeof gState.hdPackPath, path.c_str());
            gState.hdEnabled = 1;
            setStatus("Pack selected; missing artwork uses the original image.");
        } else {
            setStatus("Choose an available background pack folder.");
        }
    }
    }
}

// clang-format off
constexpr OverlayRow _gGraphics[] = {
    {"Picture detail", _detail, _changeDetail},
    {"Aspect ratio", _aspectName, _changeAspect},
    {"Dithering", _dithering, _toggle<Vantic_VideoGetDitheringMode, Vantic_VideoSetDitheringMode>},
    {"Geometry correction", _isOn<Vantic_VideoGetGeometryCorrection>,
     _toggle<Vantic_VideoGetGeometryCorrection, Vantic_VideoSetGeometryCorrection>},
    {"Fullscreen", [](s32) { return _onOff(_isFullscreen()); },
     [](s32) { Vantic_SetFullscreen_SDL3(!_isFullscreen()); }},
    {"Antialiasing", _isOn<Vantic_VideoGetAntialiasing>,
     _toggle<Vantic_VideoGetAntialiasing, Vantic_VideoSetAntialiasing>},
    {"Model filtering", _isOn<Vantic_VideoGetModelFiltering>,
     _toggle<Vantic_VideoGetModelFiltering, Vantic_VideoSetModelFiltering>},
    {"Smooth lighting", _isOn<Vantic_VideoGetDynamicLighting>,
     _toggle<Vantic_VideoGetDynamicLighting, Vantic_VideoSetDynamicLighting>},
};

// Below the first row, one for each of the console's buttons, by its number.
constexpr OverlayRow _gControls[] = {
    {"Field movement", _movement, _changeMovement},
    {"L2", _key, nullptr, _captureKey},
    {"R2", _key, nullptr, _captureKey},
    {"L1", _key, nullptr, _captureKey},
    {"R1", _key, nullptr, _captureKey},
    {"Triangle", _key, nullptr, _captureKey},
    {"Circle", _key, nullptr, _captureKey},
    {"Cross", _key, nullptr, _captureKey},
    {"Square", _key, nullptr, _captureKey},
    {"Select", _key, nullptr, _captureKey},
    {"L3", _key, nullptr, _captureKey},
    {"R3", _key, nullptr, _captureKey},
    {"Start", _key, nullptr, _captureKey},
    {"Up", _key, nullptr, _captureKey},
    {"Right", _key, nullptr, _captureKey},
    {"Down", _key, nullptr, _captureKey},
    {"Left", _key, nullptr, _captureKey},
};
// _key() and _captureKey() derive the button from the row, so there must be one row for each
// button after the first. This checks the number of rows, not their order.
static_assert(std::size(_gControls) == 1 + PAD_BUTTONS);

constexpr OverlayRow _gAudio[] = {
    {"Master volume", _volume, _changeVolume},
};

// No `change` here: left and right do nothing, and only choosing opens the dialog. The row is also
// the index into gState.discPaths.
constexpr OverlayRow _gDiscs[] = {
    {"Disc 1", _disc, nullptr, _chooseDisc},
    {"Disc 2", _disc, nullptr, _chooseDisc},
};

// The lambdas name std::string as their return type because a literal alone would make them return
// const char*, which doesn't fit OverlayRow::value. The download row makes the same call whether
// it reads "Cancel" or "Check latest".
constexpr OverlayRow _gMods[] = {
    {"HD backgrounds", _packState, _togglePack},
    {"Background pack", _packFolder, nullptr, _choosePackFolder},
    {"Download / update HD pack", [](s32) -> std::string { return hdJobRunning() ? "Cancel" : "Check latest"; },
     nullptr, [](s32) { startHdDownload(false); }},
    {"Verify installed files", [](s32) -> std::string { return "Verify"; },
     nullptr, [](s32) { startHdDownload(true); }},
};
// clang-format on

} // namespace

// Indexed by OverlayPageNumber, so both orders must agree.
const std::array<OverlayPage, 5> gOverlayPages = {{
    {"Graphics", _gGraphics},
    {"Controls", _gControls},
    {"Audio", _gAudio},
    {"Discs", _gDiscs},
    {"Mods", _gMods},
}};

// Choosing a row without a `choose` function falls through to `change`, so `direction` must be -1
// or 1 even then. A row without `change` ignores left and right. Page and row must already be
// valid indexes.
void changeRow(s32 direction, bool choose) {
    const s32 row = s_overlayState.row;
    const OverlayRow& selected = gOverlayPages[s_overlayState.page].rows[row];
    if (choose && selected.choose) {
        selected.choose(row);
    } else if (selected.change) {
        selected.change(direction);
    }
}

} // namespace host
