// Zip archives, read through libzip.
#include "port/hd/zip_reader.h"

#include <memory>
#include <zip.h>

namespace host {
namespace {

// External attributes: a Unix file's type lies in their upper half, DOS's attribute bits in the lowest byte.
constexpr u32 DOS_FOLDER = 0x10;
constexpr u32 UNIX_TYPE = 0xF000;
constexpr u32 UNIX_LINK = 0xA000;

// `entry` must have its method fields filled, which entry() checks first. A link's upper half is,
// for example, 0xA1FF, and 0xA1FF & 0xF000 is 0xA000; an archive that stores no Unix type gives 0
// here and passes.
bool _isPlainFile(zip* archive, u64 index, const zip_stat_t& entry) {
    u32 attributes = 0;
    return zip_file_get_external_attributes(archive, index, 0, nullptr, &attributes) == 0 &&
           !(attributes & DOS_FOLDER) && (attributes >> 16 & UNIX_TYPE) != UNIX_LINK &&
           entry.encryption_method == ZIP_EM_NONE &&
           (entry.comp_method == ZIP_CM_STORE || entry.comp_method == ZIP_CM_DEFLATE);
}

} // namespace

ZipReader::ZipReader(const std::string& path) : mArchive(zip_open(path.c_str(), ZIP_RDONLY, nullptr)) {}

ZipReader::~ZipReader() {
    if (mArchive) {
        // Closes without writing anything back.
        zip_discard(mArchive);
    }
}

u64 ZipReader::count() const {
    return mArchive ? static_cast<u64>(zip_get_num_entries(mArchive, 0)) : 0;
}

std::optional<u64> ZipReader::find(const char* name) const {
    const s64 index = mArchive ? zip_name_locate(mArchive, name, 0) : -1;
    return index < 0 ? std::nullopt : std::optional<u64>(index);
}

std::optional<ZipEntry> ZipReader::entry(u64 index) const {
    constexpr zip_uint64_t NEEDED =
        ZIP_STAT_NAME | ZIP_STAT_SIZE | ZIP_STAT_COMP_METHOD | ZIP_STAT_ENCRYPTION_METHOD;
    zip_stat_t stat;
    // libzip marks in `valid` which fields it has filled; the others mustn't be read.
    if (zip_stat_index(mArchive, index, 0, &stat) != 0 || (stat.valid & NEEDED) != NEEDED) {
        return std::nullopt;
    }
    return ZipEntry{stat.name, stat.size, _isPlainFile(mArchive, index, stat)};
}

std::optional<std::string> ZipReader::read(u64 index, u64 most) const {
    const std::optional<ZipEntry> described = entry(index);
    // Tested before the buffer is made, so the size that an archive states can't claim more than
    // `most` bytes for it.
    if (!described || described->size > most) {
        return std::nullopt;
    }
    const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(mArchive, index, 0),
                                                                  zip_fclose);
    if (!file) {
        return std::nullopt;
    }
    std::string bytes(described->size, '\0');
    size_t filled = 0;
    while (filled < bytes.size()) {
        const s64 count = zip_fread(file.get(), bytes.data() + filled, bytes.size() - filled);
        // A read may give fewer bytes than asked for. An end before the stated size, or an error,
        // gives up the whole entry.
        if (count <= 0) {
            return std::nullopt;
        }
        filled += static_cast<size_t>(count);
    }
    // The checksum is tested where the entry ends.
    char beyond;
    // 0 means the end with a matching checksum; an error or one more byte means that the entry
    // doesn't match its description. An empty entry skips the loop and is tested only here.
    return zip_fread(file.get(), &beyond, 1) == 0 ? std::optional(std::move(bytes)) : std::nullopt;
}

} // namespace host
