/*
 * Plays the save and load dialogs frame by frame with a folder as the memory card. The fixture
 * presses buttons, waits for questions and closes the dialog; the cases build on its short ways to
 * save, overwrite and load. They then look at the files in the folder, the game's own data and the
 * dialog's work area, which stays readable after closing. Several cases replace the folder or
 * damage a file to see what remains of the game.
 */
#include "main/saves/mcdialog.h"

#include "main/frame/frame_fixture.h"
#include "main/pads/pad.h"
#include "main/saves/mcmenu.h"
#include "main/saves/mcsave.h"
#include "main/saves/memcard_fixture.h"
#include "stages/meridane/meridane_areas.h"

#include <chrono>
#include <cstddef>
#include <functional>

namespace {

class McDialogs : public FrameTest {
protected:
    McDialogs() {
        gPadConfirmButtonMask = PAD_CROSS;
        gPadCancelButtonMask = PAD_CIRCLE;
        mcResetSaveData();
        gMcSaveData[0].state.savePoint = 4;
        gMcSaveData[0].state.location.area = area::BrinR21; // the debug room needs no tables
    }
    // The pads and the save data are global, so they are put back for the tests that follow.
    ~McDialogs() override {
        gPadStates[0] = {.inputFormat = 0x41};
        mcResetSaveData();
    }

    void frame(u16 buttons = 0) {
        gPadStates[0] = {.inputFormat = 0x41, .buttons = buttons, .pressedButtons = buttons};
        step();
        // Comes after the step, so the dialog sees the progress of its requests in the next frame
        // at the earliest.
        cyMemoryCardAdvanceIo();
        if (everyFrame) {
            everyFrame();
        }
    }
    /// Waits until the dialog asks something or closes; then presses the buttons in turn.
    void answer(const std::vector<u16>& buttons) {
        const McWork& work = _gMcDialogWork;
        // Long enough to outlast the 180 frames after which the dialog gives up on a silent card.
        for (s32 frames = 0; frames < 300 && !dialog->result; frames++) {
            if (work.child && work.child->panel.state == UI_PANEL_OPEN) {
                for (const u16 button : buttons) {
                    frame(button);
                    // A frame without buttons between two presses, so that each counts as its own.
                    frame();
                }
                return;
            }
            frame();
        }
        ADD_FAILURE() << "nothing was asked, message " << work.promptId;
    }
    void open(McDialog kind) {
        dialog = uiSpawnObject(&gMcDialogDescriptors[kind], 1, 1, 0, nullptr);
        frame();
    }
    /// Gives the dialog's answer.
    s32 close() {
        for (s32 frames = 0; frames < 300 && !dialog->result; frames++) {
            frame();
        }
        EXPECT_EQ(dialog->result, UI_RESULT_CANCELLED);
        const s32 value = dialog->resultValue;
        uiStartTreeClosing(dialog, dialog->owner);
        // Gives the panels time to close before another dialog opens.
        for (s32 frames = 0; frames < 12; frames++) {
            frame();
        }
        return value;
    }
    // Expects no game on the card: otherwise the first row would be a saved one and the second
    // question that of overwriting.
    s32 saveNew() {
        open(MC_DIALOG_SAVE);
        answer({PAD_CROSS}); // the first row, "New Block" on an empty card
        answer({PAD_CROSS}); // create
        return close();
    }
    // Takes the row the dialog proposes, which is the file used last if it is still there.
    s32 overwrite() {
        open(MC_DIALOG_SAVE);
        answer({PAD_CROSS});
        answer({PAD_UP, PAD_CROSS}); // from "No" to "Yes"
        return close();
    }
    /// Gives the text of the player's experience in the state after loading.
    s32 load() {
        open(MC_DIALOG_LOAD);
        answer({PAD_CROSS});
        close();
        return gMcSaveData[0].state.playerExp;
    }
    // Gives the first entry of the folder, so the card must hold a file, and just one for the
    // answer to be definite.
    std::string onlyFile() const {
        const std::filesystem::directory_iterator file(cards.path(""));
        return file->path().filename();
    }

    CardFolder cards;
    UiObject* dialog = nullptr;
    // Runs at the end of each frame; null switches it off.
    std::function<void()> everyFrame;
};

TEST_F(McDialogs, ASavedGameComesBack) {
    gMcSaveData[0].state.playerExp = 100;
    gPlayerStatus.hp = 55;
    EXPECT_EQ(saveNew(), MC_GAME_SAVED);
    EXPECT_EQ(std::filesystem::file_size(cards.path(onlyFile())), 8192u);

    // Wipes the game in memory, so that the values below can only come from the card.
    mcResetSaveData();
    EXPECT_EQ(load(), 100);
    EXPECT_EQ(gPlayerStatus.hp, 55);
    EXPECT_EQ(gDisplayState.control.flags.pendingPlayerPos, 1);
}

TEST_F(McDialogs, TheLatestGameIsOfferedFirst) {
    std::string games[2];
    for (s32 exp = 0; exp != 2; exp++) {
        gMcSaveData[0].state.playerExp = exp;
        saveNew();
        games[exp] = cards.read(onlyFile());
        // Removed again so that the second game is a new file as well; both return below under
        // fixed names.
        std::filesystem::remove(cards.path(onlyFile()));
    }
    const std::string names[] = {"BASLUS-07386A0000000", "BASLUS-07386B0000000"};
    for (s32 exp = 0; exp != 2; exp++) {
        cards.write(names[exp], games[exp]);
    }
    const auto now = std::filesystem::file_time_type::clock::now();
    // Each game is the newest once, so neither the order of the names nor that of writing could
    // pass for the file's time.
    for (s32 latest = 0; latest != 2; latest++) {
        std::filesystem::last_write_time(cards.path(names[latest]), now);
        std::filesystem::last_write_time(cards.path(names[1 - latest]), now - std::chrono::hours(1));
        EXPECT_EQ(load(), latest);
    }
}

TEST_F(McDialogs, OnlyWhatChangedIsWrittenToTheSameFile) {
    saveNew();
    // Nine bits, one for each section: a new file gets them all.
    EXPECT_EQ(_gMcDialogWork.slotWriteMask, 0x1FF);
    overwrite();
    // Sections 0, 1 and 8 are written although the test changed nothing in between.
    EXPECT_EQ(_gMcDialogWork.slotWriteMask, 0x103);
    gGameFlagVerdanceBanks[0].areas[0].state.variant = 3;
    overwrite();
    // The changed flag adds 0x80, section 7, to the 0x103 from before.
    EXPECT_EQ(_gMcDialogWork.slotWriteMask, 0x183);

    // Somebody put another file in its place.
    std::string bytes = cards.read(onlyFile());
    // A single flipped bit is enough: the file is no longer what the last save left, so no section
    // may be skipped.
    bytes[5504 + 40] ^= 1;
    cards.write(onlyFile(), bytes);
    overwrite();
    EXPECT_EQ(_gMcDialogWork.slotWriteMask, 0x1FF);
    EXPECT_EQ(load(), 0);
    // One new save and three overwritten ones.
    EXPECT_EQ(gMcSaveData[0].state.saveNumber, 4);
}

TEST_F(McDialogs, AtEveryMomentTheCardHoldsAWholeGame) {
    gMcSaveData[0].state.playerExp = 1;
    saveNew();
    const std::string name = onlyFile(), old = cards.read(name);
    std::string last = old;
    s32 changes = 0;
    // Compares the file after each frame with the frame before. Sections written one at a time
    // would show up as several changes.
    everyFrame = [&] {
        const std::string now = cards.read(name);
        changes += now != last;
        last = now;
    };
    gMcSaveData[0].state.playerExp = 2;
    gPlayerStatus.hp = 7;
    gGameFlagSaltreachBanks[0].areas[3].state.variant = 1;
    EXPECT_EQ(overwrite(), MC_GAME_SAVED);
    EXPECT_EQ(changes, 1);
    everyFrame = nullptr;
    EXPECT_EQ(load(), 2);
}

TEST_F(McDialogs, AFailedSaveLeavesTheCardAndTheNextOneIsWhole) {
    saveNew();
    const std::string folder = std::filesystem::path(cards.path("")).parent_path();
    open(MC_DIALOG_SAVE);
    answer({PAD_CROSS});
    // While section 1 is being moved, a plain file takes the place of the card's folder, so that
    // storing the save must fail.
    everyFrame = [&] {
        if (_gMcDialogWork.section == 1) { // the card goes while it is written
            std::filesystem::remove_all(folder);
            std::ofstream(folder) << "in the way";
        }
    };
    answer({PAD_UP, PAD_CROSS});
    testing::internal::CaptureStderr();
    answer({PAD_CROSS}); // "Save Failed!"
    EXPECT_EQ(close(), MC_GAME_NOT_SAVED);
    EXPECT_NE(
        testing::internal::GetCapturedStderr().find("[memory card] cannot create a file in the folder of"),
        std::string::npos);
    everyFrame = nullptr;

    // Takes the obstacle away; the next save finds an empty card.
    std::filesystem::remove(folder);
    EXPECT_EQ(saveNew(), MC_GAME_SAVED);
    // The failure made the dialog forget the file, so nothing is skipped.
    EXPECT_EQ(_gMcDialogWork.slotWriteMask, 0x1FF);
}

TEST_F(McDialogs, AReadErrorChangesNothingAndADamagedGameBeginsAnew) {
    gMcSaveData[0].state.playerExp = 100;
    saveNew();
    const std::string name = onlyFile(), bytes = cards.read(name);
    gMcSaveData[0].state.playerExp = 7;

    // The file is 8192 bytes long when whole. Reading fails at a section beyond the cut, before
    // anything is unpacked, so the game in memory keeps its 7.
    cards.write(name, bytes.substr(0, 6000)); // ends within the flags
    open(MC_DIALOG_LOAD);
    answer({PAD_CROSS});
    answer({PAD_CROSS}); // "Load Failed!"
    close();
    EXPECT_EQ(gMcSaveData[0].state.playerExp, 7);
    EXPECT_EQ(gDisplayState.control.flags.pendingPlayerPos, 0);

    std::string damaged = bytes;
    // Here all sections can be read, and the flipped bit only shows when the game is unpacked. By
    // then the old game is gone, so a new one begins.
    damaged[7168 + 100] ^= 1;
    cards.write(name, damaged);
    open(MC_DIALOG_LOAD);
    answer({PAD_CROSS});
    answer({PAD_CROSS}); // "Save data corrupted."
    close();
    EXPECT_EQ(gMcSaveData[0].state.playerExp, 0);
    EXPECT_EQ(gMcSaveData[0].state.location.area, area::BrinShootingGallery);
    EXPECT_EQ(gDisplayState.control.flags.pendingPlayerPos, 0);
}

TEST_F(McDialogs, ADamagedGameCanBeOverwrittenButNotLoaded) {
    gMcSaveData[0].state.playerExp = 100;
    saveNew();
    const std::string name = onlyFile();
    std::string bytes = cards.read(name);
    // Damages the preview, which the list reads before the player chooses.
    bytes[MC_PREVIEW_OFFSET + offsetof(McSavePreview, playerBp)] ^= 1;
    cards.write(name, bytes);
    gMcSaveData[0].state.playerExp = 7;

    open(MC_DIALOG_LOAD);
    answer({PAD_CROSS});
    // The first press has no effect on the damaged row; the second leaves, which closes the load
    // dialog without a further question.
    answer({PAD_CROSS, PAD_CIRCLE}); // the list is still there, and the player leaves it
    close();
    EXPECT_EQ(gMcSaveData[0].state.playerExp, 7);
    EXPECT_EQ(gDisplayState.control.flags.pendingPlayerPos, 0);

    // Writes a sound preview again, so the same file can be loaded afterwards.
    EXPECT_EQ(overwrite(), MC_GAME_SAVED);
    mcResetSaveData();
    EXPECT_EQ(load(), 7);
}

TEST_F(McDialogs, RefusingLeadsBackToTheListAndFromThereOut) {
    saveNew();
    const std::string name = onlyFile(), old = cards.read(name);
    gMcSaveData[0].state.playerExp = 9;
    open(MC_DIALOG_SAVE);
    answer({PAD_CROSS}); // the saved game
    // Refusing leads through the card's probe and back to the list, where the next answer goes.
    answer({PAD_CROSS}); // "Overwrite data?" begins at "No"
    answer({PAD_DOWN});
    for (s32 frames = 0; frames < 24; frames++) {
        frame(); // the list scrolls
    }
    answer({PAD_CROSS});             // "New Block"
    answer({PAD_CIRCLE, PAD_CROSS}); // "Create save data?": to "No"
    // Leaving the list of a save dialog leads to the first question, not out.
    answer({PAD_CIRCLE});            // leaves the list
    answer({PAD_CIRCLE, PAD_CROSS}); // "Save game data?"
    EXPECT_EQ(close(), MC_GAME_NOT_SAVED);
    EXPECT_EQ(onlyFile(), name);
    EXPECT_EQ(cards.read(name), old);
    overwrite();
    // Both refusals gave the old name back; otherwise the mask would be 0x1FF.
    EXPECT_EQ(_gMcDialogWork.slotWriteMask, 0x103) << "the last file is still known";
}

TEST_F(McDialogs, ACardThatGoesTakesTheListAway) {
    saveNew();
    const std::string folder = std::filesystem::path(cards.path("")).parent_path();
    open(MC_DIALOG_LOAD);
    // Presses nothing: it only waits until the list is open.
    answer({0});
    const UiObject* const list = _gMcDialogWork.child;
    ASSERT_TRUE(list);
    std::filesystem::remove_all(folder);
    std::ofstream(folder) << "in the way";
    testing::internal::CaptureStderr();
    for (s32 frames = 0; frames < 20; frames++) {
        frame();
    }
    // The pointer is either null or already that of the next question.
    EXPECT_NE(_gMcDialogWork.child, list);
    answer({PAD_CROSS}); // "Load Failed!"
    close();
    testing::internal::GetCapturedStderr();
    std::filesystem::remove(folder);
}

TEST_F(McDialogs, AFullCardWaitsForItsRemoval) {
    for (s32 i = 0; i < 15; i++) {
        // One byte is enough, since even the smallest file takes a whole block.
        cards.write("OTHER" + std::to_string(i), "x");
    }
    open(MC_DIALOG_SAVE);
    answer({PAD_CROSS}); // Cancel
    EXPECT_EQ(close(), MC_GAME_NOT_SAVED);
    // All 15 blocks belong to others, so the only thing left to answer is the cancel prompt, and
    // no list is opened.
    EXPECT_EQ(_gMcDialogWork.foreignBlockCount, 15);
}

} // namespace
