// Shots of the menus, opened in a room of our own disc while the heroine carries what the shot needs.
#pragma once

#include "contact_sheet/contact_sheet.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/menus/menu_root.h"
#include "tour/player_fixture.h"

class ContactMenu : public PlayerTest {
public:
    ContactMenu();

    using PlayerTest::hold, PlayerTest::shown;

    /// She carries these things alone, and knows all of them by name.
    void carry(std::initializer_list<InventoryItemRow> rows);
    void open(MenuRootMode mode = MENU_ROOT_ITEMS);
    /// One after another, with time for panels and pictures.
    void press(const std::vector<u16>& buttons);

private:
    void TestBody() override {}
};

/// After `play` the screen is taken as it is.
ContactShot menuShot(const char* name, std::function<void(ContactMenu& game)> play);
