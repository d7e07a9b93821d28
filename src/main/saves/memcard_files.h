// The folders and files behind the memory cards. Failures are named on the standard error stream.
#pragma once

#include "main/saves/memcard.h"

#include <filesystem>
#include <string>
#include <vector>

namespace memcard {

/// Host paths stay below this.
constexpr size_t PATH_BYTES = 260;
constexpr s32 FILE_BYTES_MAX = MEMCARD_BLOCKS * MEMCARD_BLOCK_BYTES;

/// A file as it is on the card, or as it will be.
struct Image {
    std::string path;
    std::vector<u8> bytes;
};

struct CardFile {
    std::string name;
    s32 bytes;
    std::filesystem::file_time_type time; // when it was last written
};

/// Finds or makes the folder that holds the cards. Without one no card is inserted.
void findRoot();
/// The card's folder, made when it is missing.
s32 cardDirectory(s32 channel, std::string& path);
s32 filePath(s32 channel, const char* name, std::string& path);
/// 0 when the name matches: "*" stands for any characters, "?" for one.
s32 fnmatch(const char* pattern, const char* name);
/// Sorted by name.
s32 listFiles(s32 channel, std::vector<CardFile>& files);
s32 blocksUsed(const std::vector<CardFile>& files);

/// Whether a file is there: 0, MEMCARD_NO_FILE or MEMCARD_ERROR.
s32 inspectFile(const std::string& path);
s32 loadFile(const std::string& path, Image& image);
s32 storeFile(const Image& image);

} // namespace memcard
