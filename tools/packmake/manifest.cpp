/*
 * Lists a pack's files in manifest.json with their SHA-256 sums. packWriteManifest() sorts the
 * folder's paths, then gives each .webp a row together with its .ref.png, and each .cy2bg or
 * .cy2fg a row of its own. The sums are taken from the files as they lie on disk, so the pack must
 * be finished before the call.
 */
#include "packmake/manifest.h"

#include "port/hd/json.h"
#include "port/hd/sha256.h"

#include <filesystem>
#include <fstream>
#include <iterator>
#include <set>

namespace {

std::string _digest(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    const std::string bytes(std::istreambuf_iterator<char>(file), {});
    host::HdSha sha;
    host::HdShaAdd(sha, bytes.data(), bytes.size());
    return host::HdShaEnd(sha);
}

void _addFile(cJSON* row, const std::filesystem::path& path, const char* name, const char* digest) {
    cJSON_AddStringToObject(row, name, path.filename().c_str());
    cJSON_AddStringToObject(row, digest, _digest(path).c_str());
}

} // namespace

bool packWriteManifest(const std::string& folder) {
    constexpr const char* VERSION = "1"; // of the only edition that a folder ever has
    std::error_code failure;
    // A directory's order is unspecified; the set makes the list the same each time.
    std::set<std::filesystem::path> files;
    // A folder that can't be opened gives no entries, and `failure` turns the result to false at
    // the end.
    for (const auto& entry : std::filesystem::directory_iterator(folder, failure)) {
        files.insert(entry.path());
    }
    const host::Json manifest(cJSON_CreateObject());
    cJSON_AddStringToObject(manifest.get(), "version", VERSION);
    cJSON* const atlases = cJSON_AddArrayToObject(manifest.get(), "atlases");
    cJSON* const extras = cJSON_AddArrayToObject(manifest.get(), "extras");
    for (const std::filesystem::path& path : files) {
        const std::string kind = path.extension();
        const bool isAtlas = kind == ".webp";
        if (isAtlas || kind == ".cy2bg" || kind == ".cy2fg") {
            cJSON* const row = cJSON_CreateObject();
            // From here on the row belongs to the array, and goes with the manifest.
            cJSON_AddItemToArray(isAtlas ? atlases : extras, row);
            _addFile(row, path, "file", isAtlas ? "atlas_sha256" : "sha256");
            if (isAtlas) {
                // A copy, since replace_extension() changes the path itself: a.webp becomes
                // a.ref.png.
                std::filesystem::path reference = path;
                _addFile(row, reference.replace_extension(".ref.png"), "reference_file", "reference_sha256");
            }
        }
    }
    const std::unique_ptr<char, decltype(&cJSON_free)> text(cJSON_Print(manifest.get()), cJSON_free);
    std::ofstream file(folder + "/manifest.json");
    file << text.get() << '\n';
    // Closed first, so that fail() also covers the last bytes written.
    file.close();
    return !failure && !file.fail();
}
