// Which image files are the game's discs: tests a chosen file and keeps it as disc 1 or disc 2.
#include "port/disc/disc_choice.h"

#include "port/start/host_state.h"

#include <SDL3/SDL.h>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>

namespace host {
namespace {

// Paths may be thousands of characters long: a message shows 800 of them, so that its reason still fits.

s32 _refuseName(const char* path) {
    setStatus("Cannot use %.800s: the path is too long or contains a quote or line break. Rename or move the "
              "file.",
              path);
    return 0;
}

bool _isBareImage(const std::string& path) {
    const size_t dot = path.rfind('.');
    return dot != std::string::npos && SDL_strcasecmp(path.c_str() + dot, ".bin") == 0;
}

/// On failure errno tells why.
bool _writeSheet(const std::string& sheet, const std::string& image) {
    std::FILE* file = std::fopen(sheet.c_str(), "w");
    if (!file) {
        return false;
    }
    const s32 written = std::fprintf(
        file, "FILE \"%s\" BINARY\n  TRACK 01 MODE2/2352\n    INDEX 01 00:00:00\n", image.c_str());
    return std::fclose(file) == 0 && written > 0;
}

s32 _refuseImage(const char* path, s32 number, s32 wanted) {
    std::FILE* file = std::fopen(path, "rb");
    if (!file) {
        setStatus("Cannot open %.800s: %s.", path, std::strerror(errno));
        return 0;
    }
    std::fclose(file);
    if (number) {
        setStatus("This is USA Disc %d, but Disc %d is needed here.", number, wanted);
    } else {
        setStatus("Not a supported image: %s.", cyDiscError());
    }
    return 0;
}

} // namespace

s32 identifyDisc(const char* path) {
    return cyDiscNumber(OpenDisc(cyDiscOpen(path)).get());
}

s32 acceptPath(const char* path, s32 wanted) {
    // The current directory may hold a quote as well, and ends up in the sheet or the settings.
    const std::string whole = absolutePath(path).value_or(path);
    if (std::strlen(path) >= CY_PATH_BYTES || whole.find_first_of("\r\n\"") != std::string::npos) {
        return _refuseName(path);
    }
    if (whole.size() >= CY_PATH_BYTES) {
        setStatus("Cannot use %.800s: the full path is too long.", path);
        return 0;
    }

    // A bare image gets a sheet of our own, under a passing name until it proves to be one of the discs.
    const bool bare = _isBareImage(whole);
    const std::string folder = std::string(gState.configDir) + '/';
    std::string sheet = bare ? folder + "selected-image.cue" : whole;
    if (bare && !_writeSheet(sheet, whole)) {
        setStatus("Cannot write %.800s: %s.", sheet.c_str(), std::strerror(errno));
        return 0;
    }

    const s32 number = identifyDisc(sheet.c_str());
    if (!number || (wanted && wanted != number)) {
        return _refuseImage(path, number, wanted);
    }

    if (bare) {
        const std::string kept = folder + "disc" + std::to_string(number) + ".cue";
        std::error_code error;
        std::filesystem::rename(sheet, kept, error);
        if (error) {
            setStatus("Cannot save %.800s: %s.", kept.c_str(), error.message().c_str());
            std::fprintf(stderr, "[disc] %s\n", gState.statusText);
            return 0;
        }
        sheet = kept;
    }
    std::fprintf(stderr, "[disc] USA Disc %d: %s\n", number, path);
    copyPath(gState.discPaths[number - 1], CY_PATH_BYTES, sheet.c_str());
    setStatus("USA Disc %d configured.", number);
    return number;
}

} // namespace host
