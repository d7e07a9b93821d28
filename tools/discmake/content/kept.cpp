/*
 * Looks up lists of byte parts by name and key in a folder on disk, and calls the maker only when
 * no stored file answers. A hit is read through a memory map, checked against its key and marked
 * as just used. A miss is made, written under a name of its own and renamed into place, so that
 * builds running at once don't write into each other's files. Then the folder is trimmed to its
 * newest versions, which is why a hit renews the write time.
 */
#include "discmake/content/kept.h"

#include <algorithm>
#include <atomic>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <span>
#include <sstream>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

/// Of each name, so that whoever changes to another branch and back finds its parts again.
constexpr size_t VERSIONS_KEPT = 4;

/// A file's bytes where the system has them already: movies are large.
class MappedFile {
public:
    explicit MappedFile(const fs::path& path) {
        const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
        struct stat status;
        // mmap refuses a length of 0, so an empty file leaves the span empty, just as a missing
        // one does.
        if (file >= 0 && fstat(file, &status) == 0 && status.st_size > 0) {
            const size_t size = static_cast<size_t>(status.st_size);
            void* const at = mmap(nullptr, size, PROT_READ, MAP_PRIVATE | MAP_POPULATE, file, 0);
            mBytes = at == MAP_FAILED ? std::span<u8>() : std::span(static_cast<u8*>(at), size);
        }
        // The mapping outlives its descriptor, so that one can go at once.
        close(file);
    }
    ~MappedFile() {
        if (!mBytes.empty()) {
            munmap(mBytes.data(), mBytes.size());
        }
    }
    // A copy would unmap the same bytes a second time.
    MappedFile(const MappedFile&) = delete;
    MappedFile& operator=(const MappedFile&) = delete;

    std::span<const u8> bytes() const { return mBytes; }

private:
    std::span<u8> mBytes;
};

/// Up to the end of the line, which it takes away.
std::string _takeLine(std::span<const u8>& bytes) {
    const auto end = std::ranges::find(bytes, u8{'\n'});
    const std::string line(bytes.begin(), end);
    // Without a line break the line is all that is left, and the minimum keeps the cut within the
    // bytes.
    bytes = bytes.subspan(std::min(line.size() + 1, bytes.size()));
    return line;
}

bool _read(const fs::path& file, const std::string& key, KeptParts& parts) {
    const MappedFile mapped(file);
    std::span<const u8> rest = mapped.bytes();
    // The file's name is only a hash, so the whole key decides. It must be a single line, as no
    // more than that is compared.
    if (_takeLine(rest) != key) {
        return false;
    }
    std::istringstream sizes(_takeLine(rest));
    size_t count = 0, size = 0;
    if (!(sizes >> count)) {
        return false;
    }
    for (size_t i = 0; i != count; i++) {
        // On a file that is too short some parts are filled in already, so the caller must drop
        // them on false.
        if (!(sizes >> size) || size > rest.size()) {
            return false;
        }
        parts.emplace_back(rest.begin(), rest.begin() + static_cast<std::ptrdiff_t>(size));
        rest = rest.subspan(size);
    }
    return true;
}

void _write(const fs::path& file, const std::string& key, const KeptParts& parts) {
    std::ofstream out(file, std::ios::binary);
    // Two parts of 0 and 2 bytes give the line "2 0 2"; their bytes follow without separators.
    out << key << '\n' << parts.size();
    for (const std::vector<u8>& part : parts) {
        out << ' ' << part.size();
    }
    out << '\n';
    for (const std::vector<u8>& part : parts) {
        out.write(reinterpret_cast<const char*>(part.data()), static_cast<std::streamsize>(part.size()));
    }
}

void _removeOldVersions(const fs::path& album) {
    std::error_code ignored; // others may remove them, too
    std::vector<std::pair<fs::file_time_type, fs::path>> versions;
    for (const fs::directory_entry& version : fs::directory_iterator(album)) {
        versions.emplace_back(version.last_write_time(ignored), version.path());
    }
    std::ranges::sort(versions, std::greater());
    for (size_t i = VERSIONS_KEPT; i < versions.size(); i++) {
        fs::remove(versions[i].second, ignored);
    }
}

} // namespace

std::string keptFolder(const std::string& name) {
    return KEPT_FOLDER "/" + name + ".album";
}

KeptParts kept(const std::string& name, const std::string& key, const std::function<KeptParts()>& make) {
    const fs::path album = keptFolder(name);
    const fs::path file = album / std::to_string(std::hash<std::string>()(key));
    if (KeptParts parts; _read(file, key, parts)) {
        std::error_code ignored;
        fs::last_write_time(file, fs::file_time_type::clock::now(), ignored); // the last used ones are kept
        return parts;
    }
    const KeptParts parts = make();
    fs::create_directories(album);
    static std::atomic<s32> written = 0;
    const std::string mine = '.' + std::to_string(getpid()) + '.' + std::to_string(written++);
    const fs::path begun = file.string() + mine; // others may write it, too
    _write(begun, key, parts);
    // Within one folder, the rename replaces what another build may have put there meanwhile.
    fs::rename(begun, file);
    _removeOldVersions(album);
    return parts;
}
