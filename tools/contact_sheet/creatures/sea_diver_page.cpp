// The sea diver: behind the glass, on its way in, and in its fight.
#include "actors/actor_206100/sea_diver.h"
#include "contact_sheet/played_show.h"
#include "main/memory/place_in.h"
#include "stages/verdance/verdance_areas.h"
#include "tour/reader_fixture.h"

namespace {

using namespace actor_206100;

// Plays one visit to the gallery from the first sight of the diver to its death, then enters the
// room once more. Most pictures are timed from a change in the boss's own step, timer or phase, so
// they hold even if the way there takes longer. The boss is found anew in the enemy list at each
// use, and its work is read from its task. The 14 pictures follow the order of the titles.
class SeaDiverShow : public PlayedShow<Reader> {
public:
    void play() {
        mayBeUnseen = countsSummoned = true;
        if (!continueGame("the submarine gallery")) {
            return;
        }
        gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
        lookAfter(70);
        lookAfter(60);
        holdUntil(0, [] { return enemies().size() == 3; });
        lookAfter(150);
        // The condition acts as well as tests: each check kills off the small ones, until the boss
        // fights.
        holdUntil(
            0, [] { return killsBogDivers(); }, 3000);
        holdUntil(0, [] { return diver().step == 3; });
        lookAfter(6);
        lookAfter(14);
        holdUntil(0, [] { return diver().step == 4 && diver().timer >= 20; });
        lookAfter(1);
        lookAfter(40);
        holdUntil(0, [] { return diver().phase == ATTACKS; });
        lookAfter(60);
        lookAfter(30);
        lookAfter(20);
        holdUntil(0, [] { return diver().phase == DIVES; });
        lookAfter(50);
        // Its health is emptied 50 frames into the dive, and its death is pictured 50 frames
        // later.
        boss()->hp = 0;
        lookAfter(50);
        goOnUntil([] { return mayWalk() && !sceneIsBattleActive(); });
        lookAfter(120);
        enter(placeIn(STAGE_VERDANCE, area::VerdanceSubmarineGallery, {.view = 4, .variant = 4}));
        lookAfter(10);
    }

private:
    void lookAfter(s32 frames) {
        gPlayerStatus.hp = 999;
        hold(0, frames);
        look();
    }
    // The boss is told from the others by its hpMax of 2000. With none in the list the result is
    // null, which diver and killsBogDivers do not test, so they may be called only while it is
    // there.
    static Enemy* boss() {
        for (Enemy* const enemy : enemies()) {
            if (enemy->hpMax == 2000) {
                return enemy;
            }
        }
        return nullptr;
    }
    static const Work& diver() { return workOf<Work>(boss()->task); }
    static bool killsBogDivers() {
        for (Enemy* const enemy : enemies()) {
            // Those already set to 0 are passed over on later checks.
            if (enemy != boss() && enemy->hp > 1) {
                enemy->hp = 0;
            }
        }
        return boss()->task->state == FIGHTS;
    }
};

const ContactPage _gSeaDiver("sea diver",
                             playedShots({"it passes", "it goes on", "the small ones", "behind the glass",
                                          "the picture ripples", "it bursts out", "it is up", "it rears up",
                                          "it spits", "its shots", "it dives", "it dies", "its blood",
                                          "at her next visit"},
                                         &SeaDiverShow::play));

} // namespace
