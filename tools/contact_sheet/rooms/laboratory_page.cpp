// The second basement's laboratory, played: what has hatched next door, what the terminal tells, and the
// console that shuts her in.
#include "actors/shelter_scenes.h"
#include "contact_sheet/played_show.h"
#include "gameplay/scripts/script.h"
#include "main/disc/cdqueue.h"
#include "main/memory/gameflags.h"
#include "main/memory/place_in.h"
#include "main/memory/story_flags.h"
#include "main/saves/savedata.h"
#include "main/tasks/session.h"
#include "stages/shelter/shelter_areas.h"
#include "tour/guide_fixture.h"
#include "tour/reader_fixture.h"

namespace {

// Takes ten pictures in one run through two rooms: the breeding room from a saved game, then the
// laboratory, to which she is sent straight. The terminal is not used; its state is made by hand
// with a progress flag, a view and the image file, and its script is started directly. Waits for a
// caption and for a view tie the pictures to what the game is doing, with fixed pauses between
// them.
class LaboratoryShow : public PlayedShow<Guide> {
public:
    void play() {
        continueGame("the breeding room");
        useCaption(22);
        holdUntil(0, [] { return capIsBusy() != 0; });
        hold(0, 60);
        look();
        press(PAD_CROSS);
        press(PAD_CROSS);
        hold(0, 60);
        look();

        beFree();
        arrive(placeIn(STAGE_SHELTER, area::ShelterB2Laboratory, {.view = 15}));
        gameFlagSetNibble(GAME_FLAG_SHELTER_B2_LABORATORY_PROGRESS, 2);
        gMcSaveData[0].state.location.view = 10; // as at the terminal
        // The file is only queued here; the thirty frames after it give the disc time before the
        // script needs the images.
        cdCmdEnqueueAreaFile(0, FS_LOAD_IMAGES); // the letters
        hold(0, 30);
        evsStartScriptWithSkip(gActor143000CompletionScript, EVENT_SCRIPT_HUD_HIDE_RESTORE,
                               gActor143000CompletionSkipScript);
        hold(0, 110);
        look();
        // The view changes to 14 while the script runs, and the pauses of the next four pictures
        // count from there.
        pressUntil(PAD_CROSS, [] { return gMcSaveData[0].state.location.view == 14; });
        for (const s32 frames : {30, 40, 60, 60}) {
            hold(0, frames);
            look();
        }
        hold(0, 120);
        look();
        beFree();
        look();
        useCaption(4);
        hold(0, 90);
        look();
    }
};

const ContactPage _gLaboratory("laboratory",
                               playedShots({"glasses", "one has burst", "she asks", "the first half",
                                            "and the second", "all of it", "she reads", "a number",
                                            "she is shut in", "the console"},
                                           &LaboratoryShow::play));

} // namespace
