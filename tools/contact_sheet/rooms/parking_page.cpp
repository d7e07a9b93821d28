// The underground parking's panel, what it calls, and the car that wakes. The armory's reader before and
// after its card.
#include "contact_sheet/played_show.h"
#include "gameplay/items/item_ids.h"
#include "rooms/kit/panels/panel_pad_fixture.h"
#include "tour/guide_fixture.h"
#include "tour/key_item_player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// Plays the parking in one run of ten shots, paired by order with the page's titles. She reads the
// rules, enters three keys on the panel and confirms them, meets what was called, and then shows
// the card at the post. After each scene the play waits until she is free, since the next caption
// or action needs her in control.
class ParkingShow : public PlayedShow<PanelPad<KeyItemUser<Guide>>> {
public:
    void play() {
        // RULES, PANEL and POST are numbers for useCaption, LIFT and CAR for useAction; the two
        // kinds are not interchangeable. KEYS_Y is the height of the panel's row of keys.
        constexpr s32 PANEL = 1, POST = 4, LIFT = 11, CAR = 12, RULES = 22, KEYS_Y = 85;
        continueGame("the underground parking");
        useCaption(RULES);
        hold(0, 60);
        look();
        readOn(3);
        holdUntil(0, mayWalk);
        useCaption(PANEL);
        hold(0, 60);
        look();
        readOn();
        for (const s32 key : {-70, -13, 11}) {
            choose(key, KEYS_Y);
        }
        // Shows the three keys entered, before the fourth choice sets the lift going.
        look();
        choose(54, KEYS_Y);
        hold(0, 24);
        look();
        holdUntil(0, mayWalk);
        hold(0, 20);
        look();
        useAction(LIFT);
        hold(0, 60);
        look();
        beFree();
        hold(0, 30);
        look();
        useCaption(POST);
        hold(0, 60);
        look();
        beFree();
        useKeyItem(INVENTORY_COLLECTION_ID_HASKELS_CARD);
        beFree();
        hold(0, 30);
        look();
        useAction(CAR);
        hold(0, 60);
        look();
    }
};

const ContactPage _gParking("parking", playedShots({"its rules", "the panel", "red, blue, yellow",
                                                    "the lift goes", "something has come", "the right car",
                                                    "at its post", "it wants a card", "it is awake", "up?"},
                                                   &ParkingShow::play));

} // namespace
