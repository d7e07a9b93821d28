// Checks, unpacks and verifies background packs.
#include "port/hd/archive.h"

#include "port/hd/job.h"
#include "port/hd/sha256.h"
#include "port/hd/zip_reader.h"

#include <fstream>
#include <set>
#include <vector>

namespace host {
namespace {

// Unpacks a background pack only as far as its own manifest vouches for it. HdUnpack() reads the
// manifest inside the archive first, and HdFiles() turns it into a map of names and digests, with
// HdAllow() and HdName() judging each row. An entry is written only when it is the manifest or
// stands in that map. HdVerify() then reads the manifest and the files back from the folder and
// compares digests, so that it also works alone on a folder unpacked earlier.
constexpr const char* MANIFEST = "manifest.json";
constexpr size_t MANIFEST_BYTES_MAX = 8 << 20;
constexpr s32 ATLASES_MAX = 8192;
// An atlas row lists two files, so 8192 rows with different names fill this limit and leave no
// room for extras.
constexpr size_t FILES_MAX = 16384;
constexpr size_t NAME_CHARS_MAX = 100;
constexpr u64 FILE_BYTES_MAX = 64 << 20;
// The u64 comes before the shift because 2 << 30 doesn't fit a 32-bit int.
constexpr u64 PACK_BYTES_MAX = u64(2) << 30;

bool _save(const std::string& path, const std::string& bytes) {
    std::ofstream file(path, std::ios::binary);
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    file.close();
    // Closing writes out what the stream still buffers, so the state is tested after it; a full
    // disk may show only then.
    return file.good();
}

/// The digest of a file; empty when it can't be read to its end, or when the job is cancelled.
std::string _hashFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    std::vector<char> buffer(64 << 10);
    HdSha sha;
    while (file && !hdCancelled()) {
        file.read(buffer.data(), static_cast<std::streamsize>(buffer.size()));
        HdShaAdd(sha, buffer.data(), static_cast<size_t>(file.gcount()));
    }
    // The read that meets the end sets the end flag. A file that didn't open, or a loop left
    // early, lacks it and gives no digest.
    return file.eof() ? HdShaEnd(sha) : "";
}

/// The files that the archive must hold beside its manifest.
std::optional<HdFileMap> _archiveFiles(const ZipReader& archive, const std::string& version) {
    const std::optional<u64> index = archive.find(MANIFEST);
    const std::optional<std::string> text = index ? archive.read(*index, MANIFEST_BYTES_MAX) : std::nullopt;
    const Json manifest = text ? HdParse(*text) : nullptr;
    const char* packVersion = HdString(manifest.get(), "version");
    return packVersion && packVersion == version ? HdFiles(manifest.get()) : std::nullopt;
}

} // namespace

bool HdName(std::string_view name) {
    if (name == MANIFEST) {
        return true;
    }
    // The first other character must be at index 16: exactly sixteen lowercase hexadecimal digits,
    // then something more. A seventeenth digit moves it to 17, and a name of digits alone gives
    // npos.
    if (name.size() > NAME_CHARS_MAX || name.find_first_not_of("0123456789abcdef") != 16) {
        return false;
    }
    name.remove_prefix(16);
    while (name.starts_with('-')) {
        // A group is one or two hyphens and then digits, so "-12--3" is two groups. In "---1" a
        // hyphen stands where a digit must be, and digits is 0; npos means that no extension
        // follows.
        name.remove_prefix(name.starts_with("--") ? 2 : 1);
        const size_t digits = name.find_first_not_of("0123456789");
        if (digits == 0 || digits == name.npos) {
            return false;
        }
        name.remove_prefix(digits);
    }
    for (const std::string_view kind : {".movie", ".fg"}) {
        if (name.starts_with(kind)) {
            name.remove_prefix(kind.size());
            // One kind at most: without this, ".movie.fg.webp" would lose both and pass.
            break;
        }
    }
    return name == ".webp" || name == ".ref.png" || name == ".cy2fg" || name == ".cy2bg";
}

bool HdAllow(HdFileMap& files, const char* name, const char* digest) {
    if (!name || !digest || !HdName(name) || name == std::string_view(MANIFEST) || !HdHex(digest)) {
        return false;
    }
    // emplace() keeps an entry that is already there, so a repeated row passes with the same
    // digest and fails with another. The size is tested after the insertion; a refused map may be
    // one too large and has to be dropped, as HdFiles() does.
    return files.emplace(name, digest).first->second == digest && files.size() <= FILES_MAX;
}

std::optional<HdFileMap> HdFiles(const cJSON* manifest) {
    const cJSON* atlases = cJSON_GetObjectItemCaseSensitive(manifest, "atlases");
    const cJSON* extras = cJSON_GetObjectItemCaseSensitive(manifest, "extras");
    const s32 atlasCount = cJSON_GetArraySize(atlases);
    if (!cJSON_IsArray(atlases) || atlasCount < 1 || atlasCount > ATLASES_MAX ||
        (extras && !cJSON_IsArray(extras))) {
        return std::nullopt;
    }
    HdFileMap files;
    const cJSON* row;
    cJSON_ArrayForEach(row, atlases) {
        if (!HdAllow(files, HdString(row, "file"), HdString(row, "atlas_sha256")) ||
            !HdAllow(files, HdString(row, "reference_file"), HdString(row, "reference_sha256"))) {
            return std::nullopt;
        }
    }
    cJSON_ArrayForEach(row, extras) {
        if (!HdAllow(files, HdString(row, "file"), HdString(row, "sha256"))) {
            return std::nullopt;
        }
    }
    return files;
}

bool HdUnpack(const std::string& archivePath, const std::string& folder, const std::string& version) {
    const ZipReader archive(archivePath);
    const u64 entries = archive.count();
    if (entries < 2 || entries > FILES_MAX + 1) {
        return false;
    }
    const std::optional<HdFileMap> files = _archiveFiles(archive, version);
    // Equal counts, together with the loop's demand for distinct and listed names, prove that the
    // archive lacks no listed file.
    if (!files || entries != files->size() + 1) {
        return false;
    }

    std::set<std::string> seen;
    u64 packBytes = 0;
    for (u64 index = 0; index < entries; index++) {
        const std::optional<ZipEntry> entry = archive.entry(index);
        // The name has to pass here before it becomes part of a path below: those in the map went
        // through HdName().
        if (hdCancelled() || !entry || !entry->plainFile || !seen.insert(entry->name).second ||
            (entry->name != MANIFEST && !files->contains(entry->name))) {
            return false;
        }
        const std::optional<std::string> bytes = archive.read(index, FILE_BYTES_MAX);
        packBytes += entry->size;
        if (!bytes || packBytes > PACK_BYTES_MAX || !_save(folder + '/' + entry->name, *bytes)) {
            return false;
        }
        // Whole-number division: with 10 entries, indices 0 to 4 give 96 and 5 to 9 give 97, where
        // HdVerify() takes over and ends at 99.
        host_hd.progress = static_cast<s32>(96 + 2 * index / entries);
    }
    return HdVerify(folder);
}

bool HdVerify(const std::string& folder) {
    const Json manifest = HdLoad(folder + '/' + MANIFEST, MANIFEST_BYTES_MAX);
    const std::optional<HdFileMap> files = HdFiles(manifest.get());
    if (!files) {
        return false;
    }
    size_t index = 0;
    for (const auto& [name, digest] : *files) {
        if (_hashFile(folder + '/' + name) != digest) {
            return false;
        }
        index++;
        host_hd.progress = static_cast<s32>(97 + 2 * index / files->size());
    }
    return true;
}

} // namespace host
