// Dunmo's garage and the driveway before it as they are played, by day and by night.
#include "contact_sheet/played_show.h"
#include "gameplay/combat/combat.h"
#include "gameplay/items/item_inventory.h"
#include "main/disc/cdqueue.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/models/angles.h"
#include "main/tasks/session.h"
#include "rooms/saltreach_driveway/driveway.h"
#include "rooms/saltreach_garage/fuel.h"
#include "stages/saltreach/saltreach_areas.h"
#include "tour/key_item_player_fixture.h"

namespace {

// Plays a garage and a driveway through several states of the story and photographs them. The
// shared base reads texts, waits for movies and enters places; the two shows below use it for
// their scenes. Neither show plays the story in between: flags and items are set by hand and the
// place is entered again in the state wanted. Captions go by the order of the looks, and the
// helpers that look add theirs to the count.
class TownShow : public PlayedShow<KeyItemUser<PlayerTest>> {
protected:
    /// The text is there, and every second press is needed for it.
    void lookAfterTexts(s32 texts) {
        // Five texts take ten presses and 200 frames of holding. The picture comes after the last
        // of them, so the texts passed on the way are not seen.
        for (s32 i = 0; i != texts; i++) {
            press(PAD_CROSS);
            press(PAD_CROSS);
            hold(0, 40);
        }
        look();
    }
    void read() { pressUntil(PAD_CROSS, mayWalk, 120); }
    void lookAtMovie() {
        // The movie starts at some press that is not known beforehand, so the wait is for
        // movieStep; the picture is then taken 100 frames into it.
        pressUntil(PAD_CROSS, [] { return gCdCmdQueue.movieStep != 0; });
        hold(0, 100);
        look();
    }
    void visit(const GameLocationKey& place) {
        enter(place);
        hold(0, 30);
    }
};

class GarageShow : public TownShow {
public:
    void play() {
        startProgramWithBothDiscs();
        beginGame(placeIn(STAGE_SALTREACH, area::SaltreachGarage));
        hold(0, 60);
        look();
        // Five pictures over 14 texts: after the first, the third, the sixth, the ninth and the
        // fourteenth.
        for (const s32 texts : {1, 2, 3, 3, 5}) {
            lookAfterTexts(texts);
        }
        read();
        look();
        goTo(3350, 4150);
        turnTo(FACING_EAST);
        press(PAD_CROSS);
        hold(0, 60);
        look();
        read();

        visit(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachGarage, {.variant = 2}));
        goTo(3200, 2600);
        goTo(6800, 3300);
        goTo(6800, 4500);
        goTo(4700, 5000, PAD_CIRCLE, 400);
        turnTo(FACING_NORTH);
        look();
        // Both items are in her inventory before the talk begins, so the talk can already take
        // them into account.
        inventorySetCollectedBit(INVENTORY_COLLECTION_ID_BRONCO_MASTERKEY);
        inventorySetCollectedBit(INVENTORY_COLLECTION_ID_GASOLINE);
        garage::talkToDunmo();
        hold(0, 40);
        look();
        press(PAD_CROSS);
        press(PAD_CROSS);
        hold(0, 150);
        look();
        pressUntil(PAD_CROSS, mayWalk);
        hold(0, 40);
        look();

        // Written before the visit, so the garage is set up with Darro in it.
        gameFlagSetNibble(GAME_FLAG_COMPANION_1_SCHEDULE, DARRO_GARAGE);
        visit(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachGarage, {.variant = 3}));
        for (const s32 texts : {1, 2, 3, 3}) {
            lookAfterTexts(texts);
        }
        lookAtMovie();
        // Start is pressed after the movie's picture is taken; the scene behind it gets 120 frames
        // before the next one.
        press(PAD_START);
        hold(0, 120);
        look();
        read();
        hold(0, 40);
        look();
        turnTo(FACING_WEST);
        press(PAD_CROSS);
        lookAtMovie();
    }
};

// Tries the shaft without a rope, meets a battle, comes back with the rope and returns once more
// by night.
class DrivewayShow : public TownShow {
public:
    void play() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH, area::SaltreachDriveway, {.view = 2}));
        tryShaft();
        look();
        // A battle may count as active while its opening scene still runs, so both are tested: the
        // picture waits until the event is over as well.
        pressUntil(PAD_CROSS, [] { return sceneIsBattleActive() && !gGameSession->eventState; });
        hold(0, 20);
        look();

        visit(placeIn(STAGE_SALTREACH, area::SaltreachDriveway, {.view = 4, .warp = 2, .variant = 2}));
        // The rope and what she knows of it are set after the place is entered but before the key
        // item is used, and both stand when she faces the shaft.
        inventorySetCollectedBit(INVENTORY_COLLECTION_ID_WIRE_ROPE);
        gameFlagSetNibble(GAME_FLAG_DRIVEWAY_PROGRESS, driveway::KNOWS_OF_ROPE);
        goTo(SHAFT_X, EDGE_Z);
        turnTo(FACING_NORTH);
        useKeyItem();
        hold(0, 150);
        look();
        read();

        gameFlagSetNibble(GAME_FLAG_COMPANION_2_SCHEDULE, BRASK_DESERT_BY_NIGHT);
        visit(placeIn(STAGE_SALTREACH_NIGHT, area::SaltreachDriveway,
                      {.view = 4, .roomState = 2, .warp = 4, .variant = 10}));
        // Three passes of one text give a picture after every text, where one call with 3 would
        // give just the last.
        for (const s32 texts : {1, 1, 1}) {
            lookAfterTexts(texts);
        }
        read();
        look();
        goTo(-5200, -1000);
        look();
        goTo(-8500, -1400);
        look();
    }

private:
    // The same spot serves the try without a rope and the use of it, so both happen before the
    // same shaft.
    static constexpr s32 SHAFT_X = 200, EDGE_Z = 1500;

    void tryShaft() {
        goTo(SHAFT_X, EDGE_Z);
        turnTo(FACING_NORTH);
        press(PAD_CROSS);
        hold(0, 40);
    }
};

// Twenty captions: eight by day, four on the first visit by night and eight on the second, where
// lookAtMovie() supplies "what he has seen" and "they leave".
const ContactPage _gGarage("garage", playedShots({"nobody answers", "somebody comes",    "he takes aim",
                                                  "her badge",      "he lowers it",      "room 6",
                                                  "he stays",       "the key",           "under his car",
                                                  "fuel",           "he fills the tank", "he sells now",
                                                  "Darro",          "he tells",          "his post",
                                                  "she listens",    "what he has seen",  "she is angry",
                                                  "he waits",       "they leave"},
                                                 &GarageShow::play));
// Nine captions: two before the rope, one with it, and six by night, of which three come from the
// loop over the texts.
const ContactPage _gDriveway("driveway", playedShots({"too steep", "bats", "a rope", "somebody runs", "Brask",
                                                      "he has found her", "he wants to go on", "the bend",
                                                      "the street burns"},
                                                     &DrivewayShow::play));

} // namespace
