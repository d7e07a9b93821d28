// Writes the contact sheet: `contact_sheet FOLDER [PAGE]`.
#include "contact_sheet/room_shot.h"

#include <cstdio>
#include <filesystem>

int main(int argc, char** argv) {
    if (argc != 2 && argc != 3) {
        std::fprintf(stderr, "usage: contact_sheet FOLDER [PAGE]\n");
        return 2;
    }
    setenv("VANTIC_HEADLESS", "1", 1);
    const std::string folder = argv[1], only = argc == 3 ? argv[2] : "";
    std::error_code failure; // told by whoever writes there
    std::filesystem::create_directories(folder, failure);
    const s32 played = contactWritePages(folder, only, ContactSource::PROGRAM);
    if (played < 0 || (played > 0 && !only.empty())) {
        return played < 0;
    }
    contactLoadDisc();
    return contactWritePages(folder, only, ContactSource::ROOM) > 0 ? 0 : 1;
}
