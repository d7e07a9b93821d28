// Writes the contact sheet: `contact_sheet FOLDER [PAGE [SHOTS]]`. `contact_sheet FOLDER rooms mine_gorge`
// shows the views of one room.
#include "contact_sheet/room_shot.h"
#include "tour/player_fixture.h"

#include <cstdio>
#include <exception>
#include <filesystem>

namespace {

/// Gives the program's exit code.
int _writePages(const std::string& folder, const ContactChoice& choice) {
    const s32 played = contactWritePages(folder, choice, ContactSource::PROGRAM);
    if (played < 0 || (played > 0 && !choice.page.empty())) {
        return played < 0;
    }
    contactLoadDisc();
    return contactWritePages(folder, choice, ContactSource::ROOM) > 0 ? 0 : 1;
}

} // namespace

int main(int argc, char** argv) {
    if (argc < 2 || argc > 4) {
        std::fprintf(stderr, "usage: contact_sheet FOLDER [PAGE [SHOTS]]\n");
        return 2;
    }
    setenv("VANTIC_HEADLESS", "1", 1);
    gIsEveryPlayerWatched = true;
    const std::string folder = argv[1];
    const ContactChoice choice = {argc > 2 ? argv[2] : "", argc > 3 ? argv[3] : ""};
    std::error_code failure; // told by whoever writes there
    std::filesystem::create_directories(folder, failure);
    try {
        return _writePages(folder, choice);
    } catch (const std::exception& fault) { // two things want the same place or number
        std::fprintf(stderr, "[contact_sheet] %s\n", fault.what());
        return 1;
    }
}
