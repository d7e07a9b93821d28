// The sanctuary and the roof garden as they are played, and the mosaic as it bursts.
#include "contact_sheet/played_show.h"
#include "gameplay/scripts/script.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/saves/mcsave.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/scenes/script_scene.h"
#include "stages/meridane/meridane_areas.h"

namespace {

// Plays two areas and one effect by pad input and takes pictures on the way. Each public method is
// a script for one page below: it starts the program, opens a new game, brings about the moment it
// needs and then alternates between waiting or pressing and looking. The pictures meet their
// captions by order alone, so a look added or removed in a script needs the same change in its
// page's list.
class SanctuaryShow : public PlayedShow<> {
public:
    void playScene() {
        startProgram();
        newGame(placeIn(STAGE_MERIDANE, area::MeridaneHallway));
        enter(placeIn(STAGE_MERIDANE, area::MeridaneSanctuary, {.view = 2, .warp = 3}));
        lookAtTexts(2);
        // Five pictures, 22 frames apart. With the texts before and after and the three single
        // looks below they make 2 + 5 + 9 + 3 = 19, the number of captions.
        for (s32 i = 0; i != 5; i++) {
            hold(0, 22);
            look();
        }
        lookAtTexts(9);
        // Walking has to wait until the scene gives her back, so Cross is pressed until mayWalk
        // agrees.
        pressUntil(PAD_CROSS, [] { return mayWalk(); });
        look();
        // Two legs along the same z, then the turn: she must stand and face the right way before
        // Cross can act on what is in front of her.
        goTo(-7300, -5000);
        goTo(-8500, -5000);
        turnTo(2048);
        look();
        hold(0, 20);
        press(PAD_CROSS);
        hold(0, 30);
        look();
    }

    void playRoof() {
        startProgram();
        newGame(placeIn(STAGE_MERIDANE, area::MeridaneHallway));
        // Set after the new game has begun and before the area is entered, so that the area starts
        // with this progress.
        gameFlagSetNibble(GAME_FLAG_MERIDANE_BRIDGE_PROGRESS, 2);
        enter(placeIn(STAGE_MERIDANE, area::MeridaneSanctuary, {.view = 3, .warp = 2, .variant = 2}));
        goTo(-6400, -6600);
        lookAtTexts(3);
        // Both halves are needed: the area alone may already have changed while its script has not
        // yet begun, and a script may also run in the sanctuary before she leaves it.
        holdUntil(0, [] {
            return gGameSession->location.area == area::MeridaneRoofGarden && evsIsScriptRunning();
        });
        hold(0, 60);
        look();
        hold(0, 60);
        lookAtTexts(7);
        pressUntil(PAD_CROSS, [] { return mayWalk(); });
        look();
        goTo(-5500, -4300);
        turnTo(700);
        press(PAD_CROSS);
        hold(0, 40);
        look();
        pressUntil(PAD_CROSS, [] { return mayWalk(); });
        goTo(-5900, -5200);
        goTo(-5900, -6500);
        // Looks first and waits afterwards, so the first of the four pictures shows her just as
        // she arrives.
        for (s32 i = 0; i != 4; i++) {
            look();
            hold(0, 22);
        }
    }

    /// From the wall on.
    void burstMosaic() {
        startProgram();
        // The new game opens in the sanctuary itself, and the save's view is then set to 16 once
        // more before anything is drawn for a picture.
        newGame(placeIn(STAGE_MERIDANE, area::MeridaneSanctuary, {.view = 16, .variant = 2}));
        gMcSaveData[0].state.location.view = 16;
        hold(0, 40);
        look();
        // The burst is started by a message to the task in the room effect slot, so that task has
        // to be there already; the 40 frames above give the room time to start.
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM_EFFECT), MOSAIC_MESSAGE_START, 0, 0);
        hold(0, 2);
        sceneHideSprite(16, 1, true); // as the scene does
        // The waits add up, so with the 2 frames above the pictures fall 4, 12, 24, 39, 59, 79 and
        // 99 frames after the message: close together while it bursts, wider apart while the
        // pieces settle.
        for (const s32 frames : {2, 8, 12, 15, 20, 20, 20}) {
            hold(0, frames);
            look();
        }
    }
};

const ContactPage _gSanctuary("sanctuary",
                              playedShots({"get back", "one more", "the mosaic", "it bursts", "it flies",
                                           "the wall", "from aside", "afterwards", "through the wall",
                                           "don\'t pull", "what was that", "armour", "where to", "up",
                                           "can you walk", "he stays", "alone", "the shrine", "a red key"},
                                          &SanctuaryShow::playScene));
const ContactPage _gRoof("roof garden",
                         playedShots({"a radio", "where are you", "the roof", "a soldier", "you called",
                                      "they are gone", "what is it", "a bomb", "nobody answers", "get out",
                                      "the trees", "alone", "it hums", "under the pergola", "they drop",
                                      "and land", "a fight"},
                                     &SanctuaryShow::playRoof));
const ContactPage _gMosaic("mosaic", playedShots({"whole", "it cracks", "it bursts", "pieces fly",
                                                  "they fall", "they break", "shards", "dust"},
                                                 &SanctuaryShow::burstMosaic));

} // namespace
