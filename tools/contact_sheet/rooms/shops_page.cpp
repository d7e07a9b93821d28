// The desert town's shops, played: what leaps at Kesra in the store, a wrench in the dark, and the car park
// by night.
#include "contact_sheet/played_show.h"
#include "gameplay/combat/combat.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/models/angles.h"
#include "tour/key_item_player_fixture.h"

namespace {

// Plays three places of the town, each from a new game of its own, and photographs them. A script
// walks her to a spot, turns her, presses Cross and takes a picture, then follows what comes of it
// in a row of pictures at even intervals. Between such events it presses until mayWalk holds,
// since goTo needs her free to move. The numbered captions belong to those rows, so a loop's count
// and its page's list have to change together.
class ShopsShow : public PlayedShow<KeyItemUser<PlayerTest>> {
public:
    void climbUp() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH, area::SaltreachGeneralStore, {.view = 2, .warp = 2}));
        look();
        goTo(7000, 4450);
        turnTo(FACING_EAST);
        press(PAD_CROSS);
        hold(0, 40);
        look();
        press(PAD_RIGHT);
        // Right is pressed once before this, because from here on Cross alone is given until she
        // may walk.
        pressUntil(PAD_CROSS, mayWalk);
        goTo(5900, 4700);
        goTo(4600, 4800);
        goTo(2900, 4900);
        // Five pictures 14 frames apart, so the row covers 56 frames from first to last. The fight
        // is left unanswered until it is over.
        for (s32 i = 0; i != 5; i++) {
            look();
            hold(0, 14);
        }
        // What leapt at her is shot before the walk goes on; the presses after it carry her
        // through whatever still holds her.
        shootAll();
        pressUntil(PAD_CROSS, mayWalk);
        goTo(2000, 4300);
        goTo(2000, 2900);
        look();
        goTo(900, 1900);
        goTo(900, 600);
        turnTo(FACING_SOUTH);
        press(PAD_CROSS);
        hold(0, 50);
        look();
    }
    void repair() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH, area::SaltreachWarehouse, {.view = 2}));
        goTo(3900, 750);
        goTo(4600, 500);
        turnTo(FACING_EAST);
        press(PAD_CROSS);
        hold(0, 40);
        look();
        pressUntil(PAD_CROSS, mayWalk);
        // She gets the wrench only now, so the first look at the nut is that of someone without
        // it.
        inventorySetCollectedBit(INVENTORY_COLLECTION_ID_MONKEY_WRENCH);
        useKeyItem();
        hold(0, 130);
        for (s32 i = 0; i != 11; i++) {
            look();
            hold(0, 45);
            // The first three pictures are taken before any press. From the third round on, two
            // presses follow each picture, which moves the texts on while the row continues.
            if (i > 1) {
                press(PAD_CROSS);
                press(PAD_CROSS);
            }
        }
    }
    void meetScavengers() {
        startProgramWithBothDiscs();
        // The night is a stage of its own, with the same kind of area in it, so the stage and not
        // a flag makes it dark.
        newGame(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachParkingLot, {.view = 2, .variant = 3}));
        look();
        goTo(1500, 800);
        for (s32 i = 0; i != 7; i++) {
            look();
            hold(0, 22);
        }
    }
};

const ContactPage _gStore("general store", playedShots({"up the hatch", "the switch", "1", "2", "3", "4", "5",
                                                        "past the shelves", "the shutters"},
                                                       &ShopsShow::climbUp));
const ContactPage
    _gWarehouse("warehouse", playedShots({"the nut", "1", "2", "3", "4", "5", "6", "7", "8", "9", "10", "11"},
                                         &ShopsShow::repair));
const ContactPage _gParkingLot("parking lot", playedShots({"by night", "1", "2", "3", "4", "5", "6", "7"},
                                                          &ShopsShow::meetScavengers));

} // namespace
