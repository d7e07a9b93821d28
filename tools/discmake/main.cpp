// discmake FOLDER: writes both discs of our own there.
#include "discmake/content/content.h"

#include <cstdio>
#include <filesystem>

int main(int argc, char** argv) {
    if (argc != 2) {
        std::fprintf(stderr, "usage: discmake FOLDER\n");
        return 1;
    }
    const std::filesystem::path folder = argv[1];
    std::error_code failure;
    std::filesystem::create_directories(folder, failure);

    DiscBuilder discs;
    contentAddAll(discs);
    std::string error;
    if (!discs.write(folder.string(), error)) {
        std::fprintf(stderr, "[discmake] %s\n", error.c_str());
        return 1;
    }
    for (const char* name : {"disc1.cue", "disc1.bin", "disc2.cue", "disc2.bin"}) {
        const std::filesystem::path file = folder / name;
        std::printf("%s: %ju bytes\n", file.c_str(),
                    static_cast<uintmax_t>(std::filesystem::file_size(file, failure)));
    }
    return 0;
}
