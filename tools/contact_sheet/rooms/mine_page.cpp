// The mine, played: scavengers come out of its walls, a loader rolls out of her way, and the refuge's panel
// glows.
#include "contact_sheet/played_show.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/guide_fixture.h"
#include "tour/key_item_player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// Plays three places of the mine in one run, with eighteen shots in the order of the page's
// titles. The tunnel's scavengers come first, then the loader in the forked tunnel, the board over
// the gorge, and the refuge's panel. Between the places, flags and the inventory are set by hand
// instead of being earned by play, and arrive then moves her on.
class MineShow : public PlayedShow<KeyItemUser<Guide>> {
public:
    void play() {
        continueGame("the mine's tunnel");
        goTo(12900, 2000);
        for (s32 times = 0; times != 4; times++) {
            hold(0, 25);
            look();
        }
        gameFlagSetNibble(GAME_FLAG_MINE_GORGE_LOOKED_ACROSS, 1);
        arrive(placeIn(STAGE_SHELTER, area::MineForkedTunnel, {.view = 3}));
        rollLoader();
        bridgeGorge();
        lightPanel();
    }

private:
    void rollLoader() {
        useAction(1);
        hold(0, 60);
        look();
        // Both halves are needed: the event must have begun, and no caption may still be busy, or
        // the six shots that follow would start too early and miss the end of the roll.
        pressUntil(PAD_CROSS, [] { return gGameSession->eventState != 0 && !capIsBusy(); });
        for (s32 times = 0; times != 6; times++) {
            hold(0, 34);
            look();
        }
        // She must have control again before she can walk to the board, which is the last shot
        // here.
        beFree();
        walkInto({.middle = {1400, 2100}, .width = 300, .depth = 300});
        hold(0, 20);
        look();
    }
    void bridgeGorge() {
        // The board was only looked at in the tunnel, so it is put into the inventory here;
        // useKeyItem below needs it. The bit and the flag are both set before the gorge is
        // entered.
        inventorySetCollectedBit(INVENTORY_COLLECTION_ID_OAK_BOARD);
        gameFlagSetNibble(GAME_FLAG_MINE_GORGE_CUTSCENE_SEEN, 1);
        arrive(placeIn(STAGE_SHELTER, area::MineGorge, {.view = 2, .variant = 5}));
        walkInto({.middle = {12000, 1550}, .width = 600, .depth = 600});
        hold(0, 20);
        look();
        useKeyItem(INVENTORY_COLLECTION_ID_OAK_BOARD);
        for (s32 times = 0; times != 3; times++) {
            hold(0, 60);
            look();
        }
        beFree();
    }
    void lightPanel() {
        gameFlagSetNibble(GAME_FLAG_MINE_POWER_PANEL_SWITCHED_ON, 1);
        arrive(placeIn(STAGE_SHELTER, area::MineRefuge, {.view = 2}));
        walkInto({.middle = {1750, 3700}, .width = 300, .depth = 300});
        // The two shots are a single frame apart, after 21 and 22 held frames, to show how the
        // glow differs from one frame to the next.
        hold(0, 21);
        look();
        hold(0, 1);
        look();
    }
};

const ContactPage _gMine("mine",
                         playedShots({"something moves", "in the walls", "they come", "all around her",
                                      "the lever", "the arm", "it is free", "it rolls", "down the shaft",
                                      "out of her way", "she may go", "the board", "the gap", "she lays it",
                                      "it bends", "it holds", "the panel's glow", "and in the next frame"},
                                     &MineShow::play));

} // namespace
