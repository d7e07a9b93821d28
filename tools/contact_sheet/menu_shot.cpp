/*
 * Plays the menus in a program of their own and brings back the last screen. `menuShot` forks for
 * each shot; the child builds a `ContactMenu`, which starts a new game in a room, lets the shot's
 * function fill and open the menu, and copies the screen into memory shared with the parent. The
 * function has to call `carry` or set other state before `open`, and `press` after it.
 */
#include "contact_sheet/menu_shot.h"

#include "gameplay/items/item_catalog.h"
#include "main/frame/display.h"
#include "main/tasks/session.h"

#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

ContactMenu::ContactMenu() {
    startProgram();
    newGame(placeIn(STAGE_MERIDANE, area::MeridaneFountain));
    // In the program it goes by itself: with the player's button, or the caption that leads to a screen.
    gGameSession->hideHud = 1;
    hold(0, 2);
}

void ContactMenu::carry(std::initializer_list<InventoryItemRow> rows) {
    // Old rows go first, so the new ones fill the range from row 0.
    inventoryClearItems(inventoryCarriedRange());
    s32 i = 0;
    for (const InventoryItemRow& row : rows) {
        itemSetIdentified(row.itemId, 1);
        *inventoryGetRow(inventoryCarriedRange(), i++) = row;
    }
}

void ContactMenu::open(MenuRootMode mode) {
    constexpr s32 OPENING_FRAMES = 60;
    // The menu is asked for only when the display can take it; then the wait is for the screen
    // itself, and 60 more frames for its opening.
    holdUntil(0, [] { return gDisplayState.holdState >= 0; });
    gDisplayState.pendingMode = mode;
    holdUntil(0, [] { return gGameSession->uiOpen != 0; });
    hold(0, OPENING_FRAMES);
}

void ContactMenu::press(const std::vector<u16>& buttons) {
    constexpr s32 FRAMES = 40;
    for (const u16 button : buttons) {
        PlayerTest::press(button);
        hold(0, FRAMES);
    }
}

ContactShot menuShot(const char* name, std::function<void(ContactMenu& game)> play) {
    // The program can start once in a process.
    return {name, [play = std::move(play)] {
                constexpr size_t PIXELS = CONTACT_WIDTH * CONTACT_HEIGHT, BYTES = PIXELS * sizeof(u16);
                // Shared, so that the parent sees what the child writes. It starts out zeroed: if
                // the child ends early or its picture is short, the rest stays black.
                u16* const shared = static_cast<u16*>(
                    mmap(nullptr, BYTES, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
                if (const pid_t child = fork(); child == 0) {
                    {
                        ContactMenu game;
                        play(game);
                        const std::vector<u16> picture = game.shown();
                        std::copy_n(picture.begin(), std::min(picture.size(), PIXELS), shared);
                    } // its folders go
                    // Leaves without the exit handlers and static destructors inherited from the
                    // parent. The block above has already destroyed `game`, which this call would
                    // not do.
                    _exit(0);
                } else {
                    // The picture is complete only when the child has ended, so the parent waits
                    // before it copies.
                    waitpid(child, nullptr, 0);
                }
                const ContactPicture picture(shared, shared + PIXELS);
                munmap(shared, BYTES);
                return picture;
            }};
}
