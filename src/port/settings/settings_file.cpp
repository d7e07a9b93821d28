// The settings file: one "key=value" a line, read at start and rewritten whole.
#include "port/start/startup.h"

#include "port/hd/background.h"
#include "port/start/host_state.h"
#include "port/start/replace_file.h"
#include "vantic/audio.h"
#include "vantic/pads.h"
#include "vantic/video.h"

#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <string_view>

namespace host {
namespace {

constexpr s32 LAST_SCANCODE = 511;

// These two wait for the file's end: the widescreen picture has a say in the resolution.
s32 _gScaleRead;
// Stays 0 when the file has no such line, which turns widescreen off. In _gScaleRead, 0 means that
// no valid scale was read, as the smallest is 1.
s32 _gWidescreenRead;

// `path` points at a buffer inside gState, which reading writes to and saving reads from. It must
// hold CY_PATH_BYTES.
struct PathSetting {
    std::string_view key;
    char* path;
};
constexpr PathSetting _gDisc1 = {"disc1", gState.discPaths[0]};
constexpr PathSetting _gDisc2 = {"disc2", gState.discPaths[1]};
constexpr PathSetting _gPackPath = {"hd_background_path", gState.hdPackPath};

// The range is checked on reading, before `set` is called; saving writes what `get` returns
// unchecked.
struct NumberSetting {
    std::string_view key;
    s32 min, max;
    void (*set)(s32 value);
    s32 (*get)();
};

// clang-format off
constexpr NumberSetting _gVideoAndSound[] = {
    {"scale", 1, 8, [](s32 value) { _gScaleRead = value; }, [] { return static_cast<s32>(gState.scaleToSave); }},
    {"aspect", 0, 1, [](s32 value) { Vantic_VideoSetAspectMode(value); }, Vantic_VideoGetAspectMode},
    {"widescreen", 0, 1, [](s32 value) { _gWidescreenRead = value; }, cyBackgroundGetWidescreen},
    {"dither", 0, 1, [](s32 value) { Vantic_VideoSetDitheringMode(value); }, Vantic_VideoGetDitheringMode},
    {"geometry", 0, 1, [](s32 value) { Vantic_VideoSetGeometryCorrection(value); }, Vantic_VideoGetGeometryCorrection},
    {"aa", 0, 1, [](s32 value) { Vantic_VideoSetAntialiasing(value); }, Vantic_VideoGetAntialiasing},
    {"filter", 0, 1, [](s32 value) { Vantic_VideoSetModelFiltering(value); }, Vantic_VideoGetModelFiltering},
    {"light", 0, 1, [](s32 value) { Vantic_VideoSetDynamicLighting(value); }, Vantic_VideoGetDynamicLighting},
    {"volume", 0, 100, [](s32 value) { Vantic_AudioSetOutputVolume(value); }, Vantic_AudioGetOutputVolume},
};
// Kept out of the table above because saveOptions() writes it next to the pack's path.
constexpr NumberSetting _gPackOn = {
    "hd_backgrounds", 0, 1, [](s32 value) { gState.hdEnabled = value; }, [] { return gState.hdEnabled.load(); }};
constexpr NumberSetting _gMovement = {
    "screen_relative_movement", 0, 1, [](s32 value) { setScreenRelative(value != 0); }, cyScreenRelativeMovement};
// clang-format on

bool _readPath(std::string_view key, const char* value) {
    for (const PathSetting& setting : {_gDisc1, _gDisc2, _gPackPath}) {
        if (key == setting.key) {
            // The text is taken as it stands, blanks included. An empty value clears the path.
            copyPath(setting.path, CY_PATH_BYTES, value);
            return true;
        }
    }
    return false;
}

// Keys must match exactly, including case. Null for a key that is not a number setting.
const NumberSetting* _findNumber(std::string_view key) {
    for (const NumberSetting& setting : _gVideoAndSound) {
        if (key == setting.key) {
            return &setting;
        }
    }
    return key == _gPackOn.key ? &_gPackOn : key == _gMovement.key ? &_gMovement : nullptr;
}

/// The button index behind "key"; negative when the text is no such key.
s32 _buttonOf(std::string_view key) {
    s32 button = -1;
    if (key.starts_with("key")) {
        const char* end = key.data() + key.size();
        const auto [rest, error] = std::from_chars(key.data() + 3, end, button);
        // The whole rest must be a number: "key03" is button 3, while "key", "keyboard" and
        // "key3x" are no buttons.
        if (error != std::errc() || rest != end) {
            return -1;
        }
    }
    return button;
}

void _readLine(std::string& line) {
    // std::getline() leaves the '\r' of a Windows line ending. Without a line break npos is larger
    // than the size, and the line keeps its length.
    line.resize(std::min(line.find_first_of("\r\n"), line.size()));
    // The first sign splits the line, so a path may contain others: "disc1=/discs/a=b.cue".
    const size_t equals = line.find('=');
    if (equals == std::string::npos) {
        return;
    }
    const std::string_view key = std::string_view(line).substr(0, equals);
    const char* text = line.c_str() + equals + 1;
    // Paths come before the number test, which would drop them.
    if (_readPath(key, text)) {
        return;
    }

    char* end;
    const long value = std::strtol(text, &end, 10);
    // strtol() skips leading blanks and takes a sign, so " +70" is 70. No digits, or anything
    // after them, drops the line without a message: "", "5 " and "0x2", which stops at the 'x'.
    if (end == text || *end) {
        return;
    }
    if (const NumberSetting* setting = _findNumber(key)) {
        // Compared as long, before the cast: 4294967301 would become 5 as an s32 and pass for a
        // volume.
        if (value >= setting->min && value <= setting->max) {
            setting->set(static_cast<s32>(value));
        }
    } else if (const s32 button = _buttonOf(key); button >= 0) {
        // A button or scancode out of range is dropped silently; the message below is for unknown
        // keys.
        if (button < PAD_BUTTONS && value >= 0 && value <= LAST_SCANCODE) {
            Vantic_SetKeyboardBinding_SDL3(button, static_cast<s32>(value));
        }
    } else {
        // The key is a view into the line and has no terminator of its own, hence the explicit
        // length.
        std::fprintf(stderr, "[settings] ignored unknown key: %.*s\n", static_cast<int>(key.size()),
                     key.data());
    }
}

std::string _line(const PathSetting& setting) {
    return std::string(setting.key) + '=' + setting.path + '\n';
}

std::string _line(const NumberSetting& setting) {
    return std::string(setting.key) + '=' + std::to_string(setting.get()) + '\n';
}

} // namespace

void readSettings() {
    std::ifstream file(gState.configPath);
    std::string line;
    // A missing or empty file changes nothing, not even widescreen, which a file without that line
    // turns off.
    if (!std::getline(file, line)) {
        return;
    }
    _gScaleRead = 0;
    _gWidescreenRead = 0;
    do {
        _readLine(line);
    } while (std::getline(file, line));

    // A result of 0 means that the resolution was accepted; only then does it become the one to
    // save.
    if (_gScaleRead && Vantic_VideoSetInternalResolution(_gScaleRead) == 0) {
        gState.scaleToSave = static_cast<u32>(_gScaleRead);
    }
    // Comes last, so the order of lines in the file doesn't matter: with widescreen=1, scale=1 and
    // aspect=1 it raises the scale to 2 and resets the aspect mode to 0.
    setWidescreen(_gWidescreenRead != 0);
}

bool saveOptions(u32 scale) {
    // Must precede the writing: the "scale" line is taken from here, not from the running
    // resolution.
    gState.scaleToSave = scale;
    CyReplaceFile file(gState.configPath);
    file.write(_line(_gDisc1) + _line(_gDisc2));
    for (const NumberSetting& setting : _gVideoAndSound) {
        file.write(_line(setting));
    }
    file.write(_line(_gPackOn) + _line(_gPackPath) + _line(_gMovement));
    for (u32 button = 0; button < PAD_BUTTONS; button++) {
        file.write("key" + std::to_string(button) + '=' +
                   std::to_string(Vantic_GetKeyboardBinding_SDL3(button)) + '\n');
    }
    // The new text takes the old file's place here, so every line has to be written before. On
    // failure the player gets a short sentence and stderr the cause.
    if (!file.commit()) {
        setStatus("Could not save preferences.");
        std::fprintf(stderr, "[settings] %s\n", file.problem().c_str());
        return false;
    }
    return true;
}

void setWidescreen(bool on) {
    if (on) {
        Vantic_VideoSetAspectMode(0);
        // Raises the resolution but never lowers it again: switching widescreen off leaves it at
        // 2.
        if (Vantic_VideoGetInternalResolution() <= 1) {
            Vantic_VideoSetInternalResolution(2);
        }
    }
    cyBackgroundSetWidescreen(on);
    // Asks for the state instead of trusting `on`, so the saved scale rises only if widescreen
    // really is on.
    if (cyBackgroundGetWidescreen() && gState.scaleToSave < 2) {
        gState.scaleToSave = 2;
    }
}

// `enabledAnalogPad` records that this function made the pad analog. Switching off restores the
// digital pad only in that case; a pad that was analog beforehand stays so.
void setScreenRelative(bool on) {
    const s32 kind = Vantic_PadsSetKind(0, 0, 0); // kind 0 only asks
    if (on && kind == PAD_KIND_DIGITAL) {
        Vantic_PadsSetKind(0, 0, PAD_KIND_ANALOG);
        gState.enabledAnalogPad = true;
    } else if (!on && gState.enabledAnalogPad) {
        // The pad may have changed kind in the meantime; then it is left alone, and just the
        // record is cleared.
        if (kind == PAD_KIND_ANALOG) {
            Vantic_PadsSetKind(0, 0, PAD_KIND_DIGITAL);
        }
        gState.enabledAnalogPad = false;
    }
    gState.screenRelative = on;
}

} // namespace host
