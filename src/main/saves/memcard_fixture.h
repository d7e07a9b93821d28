// Gives a test memory cards in a folder of its own.
#pragma once

#include "main/saves/memcard.h"
#include "main/saves/savedata.h"
#include "vantic/os.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

// The service reads the folder's name only in MemCardInit(), so the constructor sets the variable
// before it calls start(). The service is global: a test has one of these at a time.
class CardFolder {
public:
    CardFolder() {
        // mkdtemp() writes the final name over the six X, so it needs a string that can be
        // changed.
        std::string pattern = std::filesystem::temp_directory_path() / "cards-XXXXXX";
        mFolder = mkdtemp(pattern.data());
        envSet("CY2_MEMORY_CARD_DIR", mFolder.c_str());
        start();
    }
    ~CardFolder() {
        std::filesystem::remove_all(mFolder);
        envSet("CY2_MEMORY_CARD_DIR", ""); // no cards
        start();
    }
    // A copy would remove the same folder a second time.
    CardFolder(const CardFolder&) = delete;
    CardFolder& operator=(const CardFolder&) = delete;

    static void start() {
        MemCardInit(0);
        MemCardStart();
    }
    std::string path(const std::string& name) const { return mFolder + "/card0/" + name; }
    void write(const std::string& name, const std::string& bytes) const {
        // The card's folder is made by the first card call, and a test may write before that.
        std::filesystem::create_directories(path(""));
        std::ofstream(path(name), std::ios::binary) << bytes;
    }
    std::string read(const std::string& name) const {
        std::ifstream file(path(name), std::ios::binary);
        return std::string(std::istreambuf_iterator<char>(file), {});
    }

private:
    std::string mFolder;
};

/// The result of the request that runs.
inline s32 cardResult() {
    // Stays -1 when no request was running, so a refused call shows up as a wrong result.
    s32 result = -1;
    cyMemoryCardAdvanceIo();
    return MemCardSync(1, nullptr, &result) == 1 ? result : -1;
}
