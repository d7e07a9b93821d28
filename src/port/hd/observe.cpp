// Collects the pictures that a run shows, from which packs are made.
#include "port/hd/hd_internal.h"
#include "port/hd/report_file.h"
#include "port/start/host_state.h"

#include <cinttypes>
#include <filesystem>
#include <utility>

namespace host {
namespace {

// Writes the pictures of a run to the folder that an environment variable names: a log line for a
// new picture or place, and the raw pixels once for each key. observePicture compares the key with
// the last one kept here and takes the location from gHd.
u64 _gObservedKey;

void _logLocation(const std::string& folder, u64 key) {
    // Appending keeps the lines of earlier runs. If the file can't be opened, the line is dropped
    // silently.
    std::FILE* const log = std::fopen((folder + "/observations.jsonl").c_str(), "a");
    if (!log) {
        return;
    }
    const HdLocation& at = gHd.location;
    std::fprintf(log,
                 "{\"key\":\"%016" PRIx64 "\",\"stage\":%d,\"area\":%d,\"view\":%d,\"room_state\":%d,"
                 "\"warp\":%d,\"variant\":%d}\n",
                 key, at.stage, at.area, at.view, at.roomState, at.warp, at.variant);
    std::fclose(log);
}

void _keepPicture(const std::string& folder, u64 key) {
    char name[32];
    std::snprintf(name, sizeof name, "/%016" PRIx64 ".rgb555", key);
    // The key stands for the content, so an existing file needs no rewrite. ReportFile deletes a
    // file that was not wholly written, so a broken one doesn't block a later try.
    if (std::filesystem::exists(folder + name)) {
        return;
    }
    ReportFile file(folder + name);
    file.write(gHd.nativeRows.data(), sizeof gHd.nativeRows);
    if (file.close()) {
        std::fprintf(stderr, "[background] captured %016" PRIx64 "\n", key);
    }
}

} // namespace

void observePicture(u64 key) {
    const char* const folder = envText("CY2_DUMP_BACKGROUNDS");
    const bool isNewPicture = std::exchange(_gObservedKey, key) != key;
    // A false flag counts as a new place, and is set here. Both exchanges come before the folder
    // is tested, so they take effect without a folder too.
    const bool isNewPlace = !std::exchange(gHd.locationDirty, true);
    std::error_code error;
    // create_directories also returns false for a folder that exists, so the comma drops its
    // result and tests the error alone. A null folder doesn't get that far.
    if (!folder || !(isNewPicture || isNewPlace) ||
        (std::filesystem::create_directories(folder, error), error)) {
        return;
    }
    _logLocation(folder, key);
    if (isNewPicture) {
        _keepPicture(folder, key);
    }
}

} // namespace host
