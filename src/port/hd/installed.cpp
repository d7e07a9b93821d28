// Reads and writes the state file of the installed background pack.
#include "port/hd/installed.h"

#include "port/hd/download.h"
#include "port/hd/json.h"
#include "port/start/host_state.h"
#include "port/start/replace_file.h"

#include <filesystem>

namespace host {
namespace {

constexpr size_t STATE_BYTES_MAX = 16384;

std::string _statePath() {
    return host_hd.packFolder + "/active.json";
}

/// The pack folder, made where it is missing; empty when that fails.
std::string _makePackFolder() {
    const std::string folder = std::string(gState.configDir) + "/mods/upscale";
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    return error || folder.size() >= CY_PATH_BYTES ? "" : folder;
}

/// Packs in the pack folder were downloaded; the player chose all others.
bool _isDownloaded(const char* path) {
    const std::string root = host_hd.packFolder + '/';
    return absolutePath(path).value_or(path).starts_with(absolutePath(root).value_or(root));
}

} // namespace

void readHdPackState() {
    host_hd.installed = {};
    host_hd.packFolder = _makePackFolder();
    if (host_hd.packFolder.empty()) {
        return;
    }
    const Json state = HdLoad(_statePath(), STATE_BYTES_MAX);
    const char* folder = HdString(state.get(), "directory");
    const char* version = HdString(state.get(), "version");
    const char* digest = HdString(state.get(), "sha256");
    if (!folder || !version || !digest || !HdHex(digest) ||
        !std::string_view(folder).starts_with(host_hd.packFolder + '/')) {
        return;
    }
    host_hd.installed = {folder, version, digest};
    // A download may have ended when nobody looked any more.
    if (!gState.hdPackPath[0] || _isDownloaded(gState.hdPackPath)) {
        copyPath(gState.hdPackPath, sizeof gState.hdPackPath, folder);
    }
}

bool HdSavePointer(const HdPack& pack) {
    const Json state(cJSON_CreateObject());
    cJSON_AddStringToObject(state.get(), "directory", pack.folder.c_str());
    cJSON_AddStringToObject(state.get(), "version", pack.version.c_str());
    cJSON_AddStringToObject(state.get(), "sha256", pack.digest.c_str());
    const std::unique_ptr<char, decltype(&cJSON_free)> text(cJSON_PrintUnformatted(state.get()), cJSON_free);
    if (!text) {
        return false;
    }
    CyReplaceFile file(_statePath());
    file.write(text.get());
    return file.commit();
}

} // namespace host
