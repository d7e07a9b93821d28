// The command line's options. An image may also stand alone, without --disc.
#include "port/start/startup.h"

#include "port/start/host.h"

#include <cstdio>
#include <cstring>
#include <string_view>

namespace host {
namespace {

// Gives false, so that a reader can report and refuse in one statement.
bool _fail(const char* text) {
    std::fprintf(stderr, "%s\n", text);
    return false;
}

// `value` is null when the option is the last argument; it then counts as empty text, which is
// refused like any other than "0" and "1".
bool _readWidescreen(const char* value, CommandLine& line) {
    const std::string_view text = value ? value : "";
    if (line.widescreen || (text != "0" && text != "1")) {
        return _fail("Missing, invalid or duplicate --widescreen (use 0 or 1).");
    }
    line.widescreen = text == "1";
    return true;
}

// A path that begins with '-' is taken for the next option, thus for a missing path. The length
// may be 4095 at most, which leaves room for the closing zero in CY_PATH_BYTES. The line keeps the
// pointer, so the arguments have to outlive it.
bool _readPackPath(const char* value, CommandLine& line) {
    if (line.hdBackgrounds || !value || !*value || *value == '-' || std::strlen(value) >= CY_PATH_BYTES ||
        std::strpbrk(value, "\r\n")) {
        return _fail("Missing, invalid or duplicate --hd-backgrounds path.");
    }
    line.hdBackgrounds = true;
    line.hdPackPath = value;
    return true;
}

} // namespace

// Fields without an option keep what the caller put there. After a refusal, the options before the
// bad one have already been stored.
bool readCommandLine(s32 argc, char** argv, CommandLine& line) {
    for (s32 i = 1; i < argc; i++) {
        const std::string_view option = argv[i];
        const char* value = i + 1 < argc ? argv[i + 1] : nullptr;
        if (option == "--host-menu") {
            line.hostMenu = true;
        } else if (option == "--validate-discs") {
            line.validateDiscs = true;
        } else if (option == "--disc" && value) {
            // Replaces an image named earlier: "a.cue --disc b.cue" gives b.cue. The other way
            // round is refused, since a lone image is accepted only while discs[0] is null.
            line.discs[0] = value;
            i++;
        } else if (option == "--disc2" && value) {
            line.discs[1] = value;
            i++;
        } else if (option == "--widescreen") {
            if (!_readWidescreen(value, line)) {
                return false;
            }
            i++;
        } else if (option == "--hd-backgrounds") {
            if (!_readPackPath(value, line)) {
                return false;
            }
            i++;
        } else if (option == "--no-hd-backgrounds") {
            if (line.hdBackgrounds) {
                return _fail("Duplicate or conflicting HD background options.");
            }
            line.hdBackgrounds = false;
        } else if (!option.starts_with('-') && !line.discs[0]) {
            line.discs[0] = argv[i];
        } else {
            std::fprintf(stderr,
                         "usage: %s [disc.cue|disc.bin] [--disc2 image] [--host-menu] [--widescreen 0|1] "
                         "[--hd-backgrounds folder|--no-hd-backgrounds]\n",
                         argv[0]);
            return false;
        }
    }
    return true;
}

} // namespace host
