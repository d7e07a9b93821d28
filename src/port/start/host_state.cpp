// The host's state, and the small helpers that all of its modules use.
#include "port/start/host_state.h"

#include "vantic/os.h"

#include <SDL3/SDL.h>
#include <cstdarg>
#include <cstdio>
#include <cstring>
#include <ctime>
#include <iomanip>
#include <sstream>

namespace host {

// Owns the one State that the host's modules read and write directly, with the path, text and
// environment helpers they share. Nothing here locks it; only its two atomic switches are fit for
// use from several threads at once. The helpers that fill fixed buffers cut what doesn't fit and
// always end the text with a null.
State gState;

void copyPath(char* destination, size_t size, const char* source) {
    const size_t length = std::strlen(source);
    if (length >= size) {
        std::fprintf(stderr, "[paths] truncated: %s\n", source);
    }
    // With size 8 and a source of 10 characters, 7 are kept and the null takes the last byte. The
    // size must be at least 1, or size - 1 would wrap round.
    const size_t kept = length < size ? length : size - 1;
    std::memmove(destination, source, kept);
    destination[kept] = '\0';
}

void setStatus(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    std::vsnprintf(gState.statusText, sizeof gState.statusText, format, arguments);
    va_end(arguments);
}

std::optional<std::string> absolutePath(const std::string& path) {
    // An empty path stays empty, and a drive letter counts as absolute, so "C:packs" comes back as
    // it is.
    if (path.empty() || path[0] == '/' || path[0] == '\\' || (path.size() > 1 && path[1] == ':')) {
        return path;
    }
    char* folder = SDL_GetCurrentDirectory();
    if (!folder) {
        return std::nullopt;
    }
    // SDL ends the current directory with a separator, so none is added here.
    std::string whole = folder + path;
    SDL_free(folder);
    return whole;
}

const char* envText(const char* name) {
    const char* value = envGet(name);
    return value && *value ? value : nullptr;
}

std::string localTime(const char* format) {
    const std::time_t now = std::time(nullptr);
    std::tm parts{};
    localtime_r(&now, &parts);
    std::ostringstream text;
    text << std::put_time(&parts, format);
    return text.str();
}

} // namespace host

s32 cyScreenRelativeMovement() {
    return host::gState.screenRelative;
}
