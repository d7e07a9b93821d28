// The panels that fill the screen, over the pictures of their views.
#include "actors/shelter_scenes.h"
#include "contact_sheet/played_show.h"
#include "discmake/content/pictures/painted_panels.h"
#include "gameplay/scripts/cap_player.h"
#include "main/disc/fs.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/panels/panel_fixture.h"
#include "vantic/libgpu.h"

#include <algorithm>

namespace {

// Plays three full-screen panels one after another and takes pictures on the way. Each part loads
// or sets up what its panel needs, spawns the panel's task and works it with pointer and buttons,
// while flags stand in for progress made elsewhere. mPicture carries the background from the part
// that paints it to look(), which lays it under the panel again before each picture.
class PanelShow : public PlayedShow<PanelTest> {
public:
    PanelShow() {
        // Entries 0 to 12 share one plain text; 2 and 5 are then replaced by choices.
        std::vector<CaptionCommand> texts(13, {.texts = {{.text = "Buttons, worn by somebody's fingers."}}});
        texts[2] = {.texts = {{.text = "[99:Log out]    [10:Questions]    [5:Read]"}}};
        texts[5] = {.texts = {{.text = "[11:Throw the switch]    [21:Leave it]"}}};
        read({texts, texts});
    }

    // The order is bound to the titles of the page: seven looks at the keypad, five at the
    // circuit, one at the terminal. Another look in between would shift every title after it.
    void play() {
        playKeypad();
        playCircuit();
        playTerminal();
    }

private:
    void look(s32 frames = 0) {
        if (!mPicture.empty()) {
            std::ranges::copy(mPicture, reinterpret_cast<u16*>(gFsImageWorkspacePtr));
            gDisplayImageLayout = DISPLAY_IMAGE_ROWS;
        }
        // Two frames are added to the number asked for, so look(40) waits 42.
        hold(0, frames + 2);
        // The class name is needed: a bare look() would call this function again without end.
        PlayedShow::look();
    }

    void playKeypad() {
        load({.fileIndex = 0, .fileIdHundreds = 30, .fileGroup = 14},
             {.fileIdHundreds = 30, .imageYOffset = 2}); // as the laboratory does
        mPicture = keypadScreen();
        open(gActor143000KeypadTaskDesc);
        point(-40, 56);
        look();
        choose(-40, 56);
        look(40);
        readOn();
        for (s32 key = 0; key != 6; key++) {
            // Six different keys in two slanting runs: x goes from -120 to 40 in steps of 32, y
            // through 40, 56 and 72 twice.
            point(-120 + key * 32, 40 + key % 3 * 16);
            press(PAD_CROSS);
        }
        look();
        point(108, 72);
        look();
        choose(108, 72);
        look(75);
        look(60);
        look(180);
        leave();
    }

    void playCircuit() {
        load({.fileIndex = 0, .fileIdHundreds = 81, .fileGroup = 54});
        mPicture = circuitScreen();
        // Set before the panel opens, so that its task starts from the first stage.
        gameFlagSetNibble(GAME_FLAG_MINE_POWER_PANEL_STAGE, 0);
        open(gActor548100PanelTaskDesc[0]);
        look();
        gameFlagSetNibble(GAME_FLAG_MINE_POWER_PANEL_SOCKET_1 + 1, 1);
        choose(-112, 40);
        look(60);
        readOn();
        look(30);
        look(150);
        readOn();
        point(20, 0);
        // Jumps to the second wiring by writing stage and sockets directly while the panel is
        // open.
        gameFlagSetNibble(GAME_FLAG_MINE_POWER_PANEL_STAGE, 2);
        gameFlagSetNibble(GAME_FLAG_MINE_POWER_PANEL_SOCKET_1, 2);
        gameFlagSetNibble(GAME_FLAG_MINE_POWER_PANEL_SOCKET_1 + 1, 0);
        look(10);
        leave();
    }

    void playTerminal() {
        const RECT letters = {384, 0, 64, 256};
        MoveImage(&letters, 832, 0);
        ScreenFade fade = {};
        // Empty tells look() to copy nothing, otherwise the circuit's picture would be laid under
        // the terminal.
        mPicture.clear();
        taskSpawnFromTableOnDefaultList(gActor143000TerminalTasks, 1, 0, &fade);
        holdUntil(0, [] { return capIsBusy() != 0; });
        look(60);
    }

    std::vector<u16> mPicture;
};

const ContactPage _gPanels("panels",
                           playedShots({"the laboratory's keypad", "she examines it", "a code",
                                        "the enter key", "it searches", "it refuses", "and waits again",
                                        "the mine's circuit", "its switch", "the current runs",
                                        "door and passage have power", "its second wiring", "the terminal"},
                                       &PanelShow::play));

} // namespace
