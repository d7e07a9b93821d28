// The observatory and the bridge as they are played.
#include "stages/meridane/rooms/bridge/bridge.h"

#include "contact_sheet/played_show.h"
#include "gameplay/combat/combat.h"
#include "gameplay/scripts/cap_player.h"
#include "main/disc/cdqueue.h"
#include "main/memory/gameflags.h"
#include "main/memory/stages.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/panels/cursor.h"

namespace {

// Plays three stretches of the game with a scripted pad and takes a picture at each look(). The
// names given to playedShots pair with those calls by order, so a look() added or removed needs
// the same change in its list. A stretch calls begin() for a new game, sets the story progress if
// the room depends on it, and only then enters with come(). Waits hang on the state of the game
// where they can, such as a movie frame, a view or her freedom to walk, and fixed counts of frames
// only let things settle.
class RiverShow : public PlayedShow<> {
public:
    void playObservatory() {
        begin();
        come(10, 1, 1, 4, 2);
        holdUntil(0, [] { return gCdCmdQueue.movieReady && gCdCmdQueue.movieFrame > 15; });
        look();
        holdUntil(0, [] { return gCdCmdQueue.movieFrame > 50; });
        look();
        holdUntil(0, mayWalk);
        hold(0, 30);
        look();
        come(10, 5, 1, 3, 2);
        // This waits for another movie than the first two pictures did, so movieReady is asked
        // again: a frame count alone must not satisfy the wait.
        holdUntil(0, [] { return gCdCmdQueue.movieReady && gCdCmdQueue.movieFrame > 30; });
        look();
        come(10, 2, 2, 2, 3);
        holdUntil(0, mayWalk);
        hold(0, 30);
        look();
        goTo(-1200, -5000);
        goTo(-1200, -7700);
        hold(0, 60);
        look();
        holdUntil(0, sceneIsBattleActive);
        hold(0, 60);
        look();
    }

    void playBridge() {
        begin();
        // Written after begin() has started the new game and before come() enters, so the room
        // finds it on the way in.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, 2);
        come(14, 7, 1, 1, 1);
        holdUntil(0, mayWalk);
        hold(0, 60);
        look();
        goTo(-3000, 1150);
        goTo(-7300, 1150);
        hold(0, 30);
        look();
        goTo(-8500, -500);
        hold(PAD_UP, 30);
        look();
        goTo(-10200, 1150);
        goTo(-14150, 1150);
        hold(0, 40);
        look();
        turnTo(0);
        pressUntil(PAD_CROSS, [] { return gGameSession->location.view == bridge::VIEW_KEYPAD; });
        hold(0, 40);
        look();
        press(PAD_CROSS);
        // The cursor is steered by where it is, not by time: right until x passes 24, then up,
        // where y shrinks, until it is below -30. How fast it moves does not matter.
        holdUntil(PAD_RIGHT, [] { return gActionPromptSlots[0].screen.x > 24; });
        holdUntil(PAD_UP, [] { return gActionPromptSlots[0].screen.y < -30; });
        hold(0, 20);
        press(PAD_CROSS);
        hold(0, 30);
        look();
    }

    void playRaisedBridge() {
        begin();
        gameFlagSetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, bridge::BRIDGE_IS_RAISED);
        come(14, 7, 2, 1, 1);
        holdUntil(0, mayWalk);
        hold(0, 60);
        look();
        goTo(-9000, -2000);
        hold(0, 60);
        look();
        goTo(-15400, -2015);
        hold(0, 40);
        look();
        turnTo(3072);
        press(PAD_CROSS);
        holdUntil(0, [] { return gGameSession->location.view == bridge::VIEW_ARRIVAL; });
        hold(0, 40);
        look();
        press(PAD_CROSS);
        press(PAD_CROSS);
        // Nine frames pass before each picture, so the four show the door at about 9, 18, 27 and
        // 36 frames after the last press. A longer step would skip stages of the burst.
        for (s32 i = 0; i != 4; i++) {
            hold(0, 9);
            look();
        }
        pressUntil(PAD_CROSS, mayWalk);
        hold(0, 40);
        look();
    }

private:
    void begin() {
        startProgram();
        newGame();
    }
    // The arguments are not in the order of the fields they fill: the area comes first. So
    // come(10, 5, 1, 3, 2) is area 10, view 5, room state 1, warp 3 and variant 2.
    void come(u8 area, u8 view, u8 roomState, u8 warp, u8 variant) {
        enter({.view = view,
               .roomState = roomState,
               .area = area,
               .stage = STAGE_MERIDANE,
               .warp = warp,
               .variant = variant});
    }
};

const ContactPage _gObservatory("observatory",
                                playedShots({"the ride begins", "and ends", "she is there", "the ride back",
                                             "in the dark", "she looks up", "bats"},
                                            &RiverShow::playObservatory));
const ContactPage _gBridge("bridge", playedShots({"the quay", "the steps", "she wades", "the ledge",
                                                  "the keypad", "to be examined"},
                                                 &RiverShow::playBridge));
const ContactPage _gRaisedBridge("bridge, raised",
                                 playedShots({"the quay", "the deck", "the last door", "it ticks", "it bends",
                                              "it bursts", "dust", "more dust", "it is open"},
                                             &RiverShow::playRaisedBridge));

} // namespace
