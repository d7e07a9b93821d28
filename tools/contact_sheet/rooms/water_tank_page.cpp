// The water tank by day, played: Kesra is shot at, Darro shows her the town, and she opens the court.
#include "contact_sheet/played_show.h"
#include "gameplay/items/item_ids.h"
#include "gameplay/items/item_inventory.h"
#include "main/tasks/session.h"
#include "tour/fighter_fixture.h"

namespace {

// Texts of the conversation. With 3 looks before it and 10 after, it makes the 27 names on the
// page.
constexpr s32 TEXTS = 14;

class TankShow : public PlayedShow<> {
public:
    // Plays the whole visit in one run, so each picture depends on all the steps before it. A look
    // added or removed shifts the names of those that follow.
    void play() {
        startProgramWithBothDiscs();
        newGame(placeIn(STAGE_SALTREACH, area::SaltreachWaterTank));
        look();
        // Waypoints without pictures, walked in order to lead her round the hatch in the middle.
        for (const auto& [x, z] : {std::pair{-2000, 2400}, {0, 2800}, {2200, 2200}, {2900, 900}}) {
            goTo(x, z);
        }
        hold(0, 20);
        look();
        // Presses through the scene until she has control again, since the walk to Darro needs it.
        pressUntil(PAD_CROSS, mayWalk, 90);
        look();
        goTo(2000, -1900);
        lookAtTexts(TEXTS);
        // Clears whatever is left of the talk after the last pictured text; without control the
        // next walk could not start.
        pressUntil(PAD_CROSS, mayWalk);
        // The same kind of route, but with a look at each stop: his bed, the south, the west and
        // the ladder.
        for (const auto& [x, z] : {std::pair{450, -2750}, {-1500, -2800}, {-2300, -1500}, {-2300, -750}}) {
            goTo(x, z);
            look();
        }
        turnTo(0);
        press(PAD_CROSS);
        // The climb takes time, and the picture is meant for its end, on the roof.
        hold(0, 70);
        look();
        goTo(-2700, 800);
        turnTo(0);
        press(PAD_CROSS);
        hold(0, 30);
        look();
        // The first press answers the text just pictured and the second goes on from it; 70 frames
        // later the block is on its way.
        press(PAD_CROSS);
        press(PAD_CROSS);
        hold(0, 70);
        look();
        hold(0, 60);
        look();
        // Waits with no button held, as a press here could set off the mechanism again.
        holdUntil(0, mayWalk);
        goTo(-2300, 200);
        // Half a turn, at 4096 to the full one, so she faces away from the direction in which she
        // climbed up.
        turnTo(2048);
        press(PAD_CROSS);
        hold(0, 70);
        look();
        // The stops of the way out, roughly in reverse, and without pictures.
        for (const auto& [x, z] : {std::pair{-2200, -1700}, {-900, -2850}, {450, -2700}}) {
            goTo(x, z);
        }
        turnTo(0);
        press(PAD_CROSS);
        hold(0, 40);
        look();
    }
};

const ContactPage _gTank("water tank",
                         playedShots({"she arrives", "somebody was here", "after the shot",     "Darro",
                                      "a bottle",    "he explains",       "he begs her pardon", "Brin?",
                                      "and he?",     "a client",          "the main street",    "the garage",
                                      "back again",  "the breezeway",     "the switch",         "he leaves",
                                      "he is gone",  "his bed",           "in the south",       "in the west",
                                      "the ladder",  "on the roof",       "the mechanism",      "the block",
                                      "it is out",   "down again",        "the saloon's key"},
                                     &TankShow::play));

// --- By night

class NightShow : public PlayedShow<Fighter> {
public:
    void play() {
        // Static, so the posts outlive the call even if the fighter only refers to them and does
        // not copy them.
        static constexpr Post ROUND_HATCH[] = {{1000, 2500}, {2600, 900}, {2500, -1600}};
        posts = ROUND_HATCH;
        // The posts, this distance and the medicines are all set before the saved game starts, so
        // the fight finds them from its first frame.
        keepsAway = 1200;
        medicines = {INVENTORY_ITEM_RECOVERY_3, INVENTORY_ITEM_RECOVERY_2};
        continueGame("the water tank by night");
        winsFight();
        look();
        // Circle is pressed until an event has begun, so the first of the six texts below is one
        // of the scene's.
        pressUntil(PAD_CIRCLE, [] { return gGameSession->eventState != 0; });
        lookAtTexts(6);
        pressUntil(PAD_CROSS, mayWalk);
        // Three rounds of seven texts give 21 pictures. With the one after the fight, the six of
        // the scene and the last look, that makes the page's 29.
        for (s32 bag = 0; bag != 3; bag++) {
            // The bag is granted anew in each round, which spares her the way to fetch it.
            inventorySetCollectedBit(INVENTORY_COLLECTION_ID_ICE_BAG);
            goTo(950, -2800);
            turnTo(0);
            press(PAD_CROSS);
            lookAtTexts(7);
            // She must be free again before the next round walks her back to him.
            pressUntil(PAD_CROSS, mayWalk);
        }
        look();
    }
};

const ContactPage _gTankByNight("water tank by night", playedShots({"they are dead",
                                                                    "Tobrin",
                                                                    "one bite",
                                                                    "no",
                                                                    "ice",
                                                                    "beside him",
                                                                    "she may go",
                                                                    "the first bag",
                                                                    "first bag, text 2",
                                                                    "first bag, text 3",
                                                                    "first bag, text 4",
                                                                    "first bag, text 5",
                                                                    "first bag, text 6",
                                                                    "first bag, text 7",
                                                                    "the second bag",
                                                                    "second bag, text 2",
                                                                    "second bag, text 3",
                                                                    "second bag, text 4",
                                                                    "second bag, text 5",
                                                                    "second bag, text 6",
                                                                    "second bag, text 7",
                                                                    "the last bag",
                                                                    "last bag, text 2",
                                                                    "last bag, text 3",
                                                                    "last bag, text 4",
                                                                    "last bag, text 5",
                                                                    "last bag, text 6",
                                                                    "last bag, text 7",
                                                                    "he rests"},
                                                                   &NightShow::play));

} // namespace
