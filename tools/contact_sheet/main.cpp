// Writes the contact sheet: `contact_sheet FOLDER [PAGE]`.
#include "contact_sheet/room_shot.h"

#include <cstdio>
#include <cstdlib>

int main(int argc, char** argv) {
    if (argc != 2 && argc != 3) {
        std::fprintf(stderr, "usage: contact_sheet FOLDER [PAGE]\n");
        return 2;
    }
    setenv("VANTIC_HEADLESS", "1", 1);
    contactLoadDisc();
    return contactWritePages(argv[1], argc == 3 ? argv[2] : "") ? 0 : 1;
}
