// discmake FOLDER: writes both discs of our own there, with saved games to begin from. With --damaged it adds
// the first disc once for each fault that a disc image can have, to see how the program takes them.
#include "discmake/content/content.h"
#include "discmake/disc_damage.h"
#include "discmake/games/saved_games.h"

#include <cstdio>
#include <cstring>
#include <exception>
#include <filesystem>

namespace fs = std::filesystem;

namespace {

// Builds the discs in memory, writes them with the saved games into the folder from the command
// line and prints the sizes of the disc files. The damaged copies come last, since they start from
// the finished disc1.bin and disc1.cue in that folder. The BIN is loaded once, and each fault is
// applied to a fresh copy of it, so faults don't add up. Each result goes into a numbered folder
// of its own beside an unchanged sheet. Errors go to stderr and end the program with status 1.
bool _writeDamaged(const fs::path& folder) {
    const DiscEditor whole((folder / "disc1.bin").string());
    s32 number = 0;
    for (const DiscFault& fault : discFaults()) {
        const fs::path copy = folder / ("damaged" + std::to_string(++number));
        std::error_code failure;
        fs::create_directories(copy, failure);
        // This call overwrites `failure`, but a folder that couldn't be made still shows, because
        // copying into it fails.
        fs::copy_file(folder / "disc1.cue", copy / "disc1.cue", fs::copy_options::overwrite_existing,
                      failure);
        DiscEditor disc = whole;
        fault.apply(disc);
        if (failure || !disc.save((copy / "disc1.bin").string())) {
            std::fprintf(stderr, "[discmake] can't write %s\n", copy.c_str());
            return false;
        }
        std::printf("%s: %s\n", copy.c_str(), fault.name);
    }
    return true;
}

} // namespace

int main(int argc, char** argv) {
    const bool isDamagedToo = argc == 3 && std::strcmp(argv[2], "--damaged") == 0;
    // A third argument other than --damaged is refused, not ignored.
    if (argc != 2 && !isDamagedToo) {
        std::fprintf(stderr, "usage: discmake FOLDER [--damaged]\n");
        return 1;
    }
    const fs::path folder = argv[1];
    std::error_code failure;
    fs::create_directories(folder, failure);

    DiscBuilder discs;
    try {
        contentAddAll(discs);
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "[discmake] %s\n", fault.what());
        return 1;
    }
    std::string error;
    // The saved games are written only once the discs have succeeded.
    if (!discs.write(folder.string(), error) || !savedGamesWrite(folder.string(), folder.string(), error)) {
        std::fprintf(stderr, "[discmake] %s\n", error.c_str());
        return 1;
    }
    for (const char* name : {"disc1.cue", "disc1.bin", "disc2.cue", "disc2.bin"}) {
        const fs::path file = folder / name;
        std::printf("%s: %ju bytes\n", file.c_str(), static_cast<uintmax_t>(fs::file_size(file, failure)));
    }
    // Without --damaged the right side isn't run and the status is 0.
    return isDamagedToo && !_writeDamaged(folder) ? 1 : 0;
}
