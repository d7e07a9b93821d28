// Those who swim beneath Meridane's bridge, as they are met.
#include "contact_sheet/played_show.h"
#include "gameplay/combat/combat.h"
#include "gameplay/combat/hits_fixture.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/models/model_object.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/rooms/bridge/bridge.h"

namespace {

// Plays one continuous visit to the bridge and takes a picture at each look(), eight in all, in
// the order of the names given to the page. The first five belong to room state 1, with the
// creatures below; the other three follow a second entry in state 2, with the bridge raised. Waits
// end on what happens in the room where they can, and on a fixed number of frames elsewhere, so a
// changed step shifts what later pictures catch.
class SwimmerShow : public PlayedShow<> {
public:
    void play() {
        startProgram();
        newGame();
        gPlayerStatus.hp = gPlayerStatus.hpMax = 900;
        come(1);
        goTo(-3000, 1150);
        goTo(-7300, 1150);
        look();
        goTo(-8500, 0);
        // y grows downwards, so a value below 900 means that actor 0 or actor 2 has risen; the
        // first of them ends the wait.
        holdUntil(0, [] { return heightOf(0) < 900 || heightOf(2) < 900; });
        look();
        // Read before the wait and captured by value, so any loss from here on ends it.
        const s16 hp = gPlayerStatus.hp;
        holdUntil(0, [hp] { return gPlayerStatus.hp < hp; });
        look();
        for (s32 number = 0; number != 2; number++) {
            attachmentAddTargetContact(enemyOf(sceneFindPlacedActor(number)), hits::GRAZE);
        }
        hold(0, 10);
        look();
        hold(0, 400);
        look();

        // Set before the room is entered again, so that the room starts with the bridge raised.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, bridge::BRIDGE_IS_RAISED);
        come(2);
        goTo(-4500, -2000);
        goTo(-7900, -2100);
        look();
        goTo(-9300, -1600);
        hold(0, 6);
        look();
        hold(0, 26);
        look();
    }

private:
    static s32 heightOf(s32 number) { return modelObjectFrameOf(sceneFindPlacedActor(number))->coord.t[1]; }
    void come(u8 roomState) {
        enter({.view = 7,
               .roomState = roomState,
               .area = area::MeridaneBridge,
               .stage = STAGE_MERIDANE,
               .warp = 1,
               .variant = 1});
        // The walks in play() need her under control, so entering ends only when she may walk.
        holdUntil(0, mayWalk);
    }
};

const ContactPage _gSwimmers("swimmers",
                             playedShots({"in the deep", "they come up", "one bites", "two are hit",
                                          "they drift", "on the deck", "she steps on one", "it burns"},
                                         &SwimmerShow::play));

} // namespace
