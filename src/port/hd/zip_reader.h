// Reads a zip archive, entry by entry.
#pragma once

#include "vantic/types.h"

#include <optional>
#include <string>

struct zip;

namespace host {

struct ZipEntry {
    std::string name;
    u64 size; // unpacked
    /// Neither a folder nor a link, not encrypted, and packed by a method that every reader knows.
    bool plainFile;
};

class ZipReader {
public:
    /// An archive that can't be read has no entries.
    explicit ZipReader(const std::string& path);
    ~ZipReader();
    ZipReader(const ZipReader&) = delete;
    ZipReader& operator=(const ZipReader&) = delete;

    u64 count() const;
    /// The first entry of exactly this name.
    std::optional<u64> find(const char* name) const;
    std::optional<ZipEntry> entry(u64 index) const;
    /// The entry unpacked; nothing when it is damaged, or larger than `most` bytes.
    std::optional<std::string> read(u64 index, u64 most) const;

private:
    zip* mArchive;
};

} // namespace host
