// Oskvar's fight in his chamber, from his first scene to her card, and all of him from behind.
#include "actors/actor_503500/torso.h"
#include "contact_sheet/played_show.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/task.h"
#include "tour/key_item_player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

using namespace actor_503500;

// Drives one unbroken run of the boss fight from a continued game and takes pictures at chosen
// moments. The scenes run by frame counts, while the fight is steered by writing into the torso's
// state, its parts and their tasks. Waits on that state join the two, so that the next forced
// change finds him idle. The run ends with the walk to the key item and its use. Its 27 pictures
// pair with the 27 titles in order, so a picture added or dropped shifts the titles after it.
class OskvarShow : public PlayedShow<KeyItemUser<Reader>> {
public:
    void play() {
        mayBeUnseen = countsSummoned = true;
        if (!continueGame("the boss chamber")) {
            return;
        }
        // Each wait starts at the picture before: 60 frames, then 200 more, which is 260 in.
        for (const s32 frames : {60, 200, 160, 120, 120, 160}) {
            lookAfter(frames);
        }
        goOnUntil([] { return !gGameSession->eventState; });
        press(PAD_CIRCLE); // she has her weapon up
        lookAfter(30);
        for (const Slot slot : {SLOT_ARM_RIGHT, SLOT_LARGE_ORB_EMITTER_RIGHT, SLOT_SMALL_ORB_EMITTER,
                                SLOT_PINK_FLASH_EMITTER}) {
            orderAttack(slot);
        }
        taskKill(torso()->parts[SLOT_CHAIN_BASE_LEFT]->task); // he has lost enough
        // The torso makes this change itself once the chain base's task is gone; nothing here
        // enters the state.
        holdUntil(0, [] { return torso()->state == CHANGES_PHASE; });
        lookAfter(60);
        lookAfter(120);
        // Testing the state too ends the wait even if the change is over before a step above 2 is
        // seen.
        goOnUntil([] { return torso()->state != CHANGES_PHASE || torso()->step > 2; });
        lookAfter(60);
        lookAfter(50);
        holdUntil(0, [] { return torso()->state == IDLES; });
        torso()->parts[SLOT_BODY]->hp = 0;
        torso()->isBeaten = true;
        torso()->enter(IS_BEATEN);
        holdUntil(0, [] { return torso()->state == COLLAPSES; });
        for (const s32 frames : {40, 120, 120, 130, 80}) {
            lookAfter(frames);
        }
        goOnUntil([] { return mayWalk(); });
        lookAfter(60);
        goTo(2000, 1000);
        lookAfter(5);
        goTo(5600, 700);
        goTo(8210, 150);
        lookAfter(5);
        useKeyItem();
        for (const s32 frames : {60, 120, 170, 80}) {
            lookAfter(frames);
        }
    }

private:
    void lookAfter(s32 frames) {
        // Refilled before the wait, so harm does not add up from picture to picture.
        gPlayerStatus.hp = gPlayerStatus.hpMax;
        hold(0, frames);
        look();
    }
    /// Held he orders nothing by himself.
    void orderAttack(Slot slot) {
        holdUntil(0, [] { return torso()->state == IDLES; });
        torso()->enter(IS_HELD, true);
        // The order travels in the killCountdown field of the part's own task.
        torso()->parts[slot]->task->killCountdown = ORDER_ATTACK;
        setBusy(slot, true);
        lookAfter(slot == SLOT_SMALL_ORB_EMITTER ? 72 : slot == SLOT_PINK_FLASH_EMITTER ? 45 : 131);
        // The flag raised above is what to wait for: once it drops, he goes back to idling, which
        // the next order waits for.
        holdUntil(0, [slot] { return !torso()->isBusy[slot]; });
        torso()->enter(IDLES, true);
    }
};

const ContactPage
    _gOskvar("oskvar",
             playedShots({"she comes in",   "the water stirs", "she steps back",   "he rises",
                          "he speaks",      "he roars",        "the fight begins", "his arm",
                          "large orbs",     "small orbs",      "pink flash",       "his chest bursts open",
                          "\"get away\"",   "it charges",      "it strikes",       "he falls",
                          "he sinks",       "what is left",    "the tentacle",     "it dies",
                          "an empty well",  "from the corner", "the reader",       "her card",
                          "the lift comes", "from both sides", "and meets"},
                         &OskvarShow::play));

} // namespace
