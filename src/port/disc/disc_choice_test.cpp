/*
 * Checks how images are accepted, mounted and swapped, and how the file dialog tells its outcome.
 * The tests share `gState`: acceptPath() fills `discPaths` and `statusText`, and the swaps then
 * read those paths, so a test accepts its discs first. _driveReadsTheDisc() asks the drive itself,
 * since a return value alone wouldn't show that a disc is still readable. The last fixture leaves
 * the headless mode and queues SDL events in the player's place.
 */
#include "port/disc/disc_choice.h"
#include "port/disc/file_dialog.h"
#include "port/start/host_fixture.h"

#include "port/settings/overlay_state.h"
#include "vantic/libcd.h"

#include <thread>

namespace {

using host::gState;

class DiscChoiceTest : public HostTest {};

TEST_F(DiscChoiceTest, ABareImageGetsASheetOfItsOwn) {
    makeDiscs();
    const std::string image = path("discs/disc1.bin");
    // Wanted disc 0 takes either one, so the 1 comes from the image itself.
    EXPECT_EQ(host::acceptPath(image.c_str(), 0), 1);
    EXPECT_EQ(gState.discPaths[0], path("disc1.cue"));
    EXPECT_EQ(read("disc1.cue"),
              "FILE \"" + image + "\" BINARY\n  TRACK 01 MODE2/2352\n    INDEX 01 00:00:00\n");
    EXPECT_FALSE(std::filesystem::exists(path("selected-image.cue")));
}

TEST_F(DiscChoiceTest, ARefusedImageKeepsTheOldChoice) {
    makeDiscs();
    ASSERT_EQ(host::acceptPath(path("discs/disc1.cue").c_str(), 1), 1);
    write("text.cue", "no sheet");
    // One row for each kind of refusal: wrong disc, unreadable file, no image, a quote in the
    // path, a path too long. Reasons are compared by their beginnings, as a tail may come from
    // cyDiscError().
    const struct {
        std::string file;
        s32 wanted;
        std::string reason;
    } rows[] = {
        {"discs/disc2.bin", 1, "This is USA Disc 2, but Disc 1 is needed here."},
        {"missing.cue", 0, "Cannot open " + path("missing.cue") + ": No such file or directory."},
        {"text.cue", 0, "Not a supported image: "},
        {"a\"b.bin", 0, "Cannot use " + path("a\"b.bin") + ": the path is too long or contains a quote"},
        {std::string(CY_PATH_BYTES, 'x'), 0, "Cannot use "},
    };
    for (const auto& row : rows) {
        EXPECT_EQ(host::acceptPath(path(row.file).c_str(), row.wanted), 0);
        EXPECT_TRUE(std::string(gState.statusText).starts_with(row.reason)) << gState.statusText;
        EXPECT_EQ(gState.discPaths[0], path("discs/disc1.cue"));
    }
    // This is the last row's message. Its path is cut to 800 characters, which leaves room for the
    // advice at the end.
    EXPECT_TRUE(std::string(gState.statusText).ends_with("Rename or move the file."));
}

TEST(FileDialogTest, TellsWhatThePlayerDid) {
    const char* const files[] = {"a.cue", "b.cue", "c.cue", nullptr};
    const char* const noName[] = {"", nullptr};
    // SDL gives a null list on an error and an empty one on a cancel. Three names are too many for
    // two discs, so that fails although two are kept.
    const struct {
        const char* const* list;
        host::DialogOutcome outcome;
        size_t count;
    } rows[] = {
        {nullptr, host::DIALOG_FAILED, 0},      {files, host::DIALOG_FAILED, 2},
        {files + 1, host::DIALOG_CHOSEN, 2},    {files + 2, host::DIALOG_CHOSEN, 1},
        {files + 3, host::DIALOG_CANCELLED, 0}, {noName, host::DIALOG_CANCELLED, 0},
    };
    for (const auto& row : rows) {
        host::FileDialog dialog;
        host::FileDialog::discChosen(&dialog, row.list, -1);
        EXPECT_EQ(dialog.wait(), row.outcome);
        EXPECT_EQ(dialog.files().size(), row.count);
        EXPECT_EQ(dialog.error().empty(), row.outcome != host::DIALOG_FAILED);
    }
}

/// The lid must have been open for a new disc to be seen.
bool _driveReadsTheDisc() {
    Vantic_CdShellOpen(0);
    u8 sector[2048] = {};
    u8 result[8];
    CdInit();
    CdlLOC place;
    // Sector 16 holds the ISO 9660 volume descriptor: one byte for its type, then "CD001".
    CdIntToPos(16, &place);
    CdControlB(CdlSetloc, &place.minute, result);
    // CdRead() only starts the transfer. CdReadSync(0, ...) waits for its end, so the sector may
    // be compared only afterwards.
    return CdRead(1, sector, 0x80) && CdReadSync(0, result) == 0 &&
           std::string_view(reinterpret_cast<char*>(sector) + 1, 5) == "CD001";
}

TEST_F(DiscChoiceTest, AFailedSwapLeavesTheOldDiscInTheDrive) {
    makeDiscs();
    ASSERT_EQ(host::acceptPath(path("discs/disc1.cue").c_str(), 1), 1);
    ASSERT_EQ(host::acceptPath(path("discs/disc2.cue").c_str(), 2), 2);
    ASSERT_TRUE(host::mountDisc(gState.discPaths[0]));
    EXPECT_FALSE(host::mountDisc(path("missing.cue").c_str()));
    EXPECT_TRUE(_driveReadsTheDisc());

    EXPECT_EQ(cyHostSwapDisc(3), 0);
    EXPECT_EQ(cyHostSwapDisc(2), 1);
    EXPECT_TRUE(_driveReadsTheDisc());
    // A disc that has gone missing since it was chosen
    std::filesystem::remove(path("discs/disc1.bin"));
    // The sheet still exists but its image doesn't. _insertDisc() finds that out before it opens
    // the lid, so disc 2 stays in.
    EXPECT_EQ(cyHostSwapDisc(1), 0);
    EXPECT_TRUE(_driveReadsTheDisc());
}

/// Has a window for the settings, which nobody sees; a player who waits for the question answers it.
class DiscRequestTest : public DiscChoiceTest {
protected:
    DiscRequestTest() {
        makeDiscs();
        host::acceptPath(path("discs/disc1.cue").c_str(), 1);
        host::acceptPath(path("discs/disc2.cue").c_str(), 2);
        // While this is set, _swapDisc() reports the error and gives up instead of asking.
        unsetenv("VANTIC_HEADLESS");
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "dummy");
        EXPECT_TRUE(SDL_InitSubSystem(SDL_INIT_VIDEO)) << SDL_GetError();
        // The settings would take leftover events for the player's input.
        SDL_FlushEvents(SDL_EVENT_FIRST, SDL_EVENT_LAST);
        host::s_overlayState = {};
    }
    ~DiscRequestTest() override {
        SDL_FlushEvents(SDL_EVENT_FIRST, SDL_EVENT_LAST);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        SDL_ResetHint(SDL_HINT_VIDEO_DRIVER);
        setenv("VANTIC_HEADLESS", "1", 1);
    }

    static void push(SDL_EventType type) {
        SDL_Event event = {};
        event.type = type;
        event.key.scancode = SDL_SCANCODE_ESCAPE;
        EXPECT_TRUE(SDL_PushEvent(&event));
    }
};

TEST_F(DiscRequestTest, AMissingImageIsAskedForUntilItIsThere) {
    std::filesystem::rename(path("discs/disc2.bin"), path("discs/away.bin"));
    // The swap blocks this thread, so another one plays the player. The image must be back before
    // the key ends the settings: the next attempt would otherwise fail and ask again, with nobody
    // left to answer.
    std::thread player([this] {
        SDL_Delay(50);
        std::filesystem::rename(path("discs/away.bin"), path("discs/disc2.bin"));
        push(SDL_EVENT_KEY_DOWN);
    });
    EXPECT_EQ(cyHostSwapDisc(2), 1);
    player.join();
    EXPECT_EQ(host::s_overlayState.page, host::PAGE_DISCS);
    EXPECT_EQ(host::s_overlayState.row, 1);
    // The successful second attempt writes no status, so the first one's reason is still there.
    EXPECT_TRUE(std::string(gState.statusText)
                    .starts_with("Disc 2 (" + path("discs/disc2.cue") + ") cannot be used: "))
        << gState.statusText;
    EXPECT_TRUE(_driveReadsTheDisc());

    // The other way round nobody need be asked, and the settings don't speak of discs.
    host::showOverlayPage(host::PAGE_AUDIO);
    gState.statusText[0] = '\0';
    EXPECT_EQ(cyHostSwapDisc(1), 1);
    EXPECT_EQ(host::s_overlayState.page, host::PAGE_AUDIO);
    EXPECT_STREQ(gState.statusText, "");
    EXPECT_TRUE(_driveReadsTheDisc());
}

TEST_F(DiscRequestTest, OnlyAQuitEndsTheQuestion) {
    gState.discPaths[1][0] = '\0';
    // Each key only leaves the settings. _insertDisc() then fails again on the empty path, and the
    // question returns until the quit.
    push(SDL_EVENT_KEY_DOWN);
    push(SDL_EVENT_KEY_DOWN);
    push(SDL_EVENT_QUIT);
    EXPECT_EQ(cyHostSwapDisc(2), 0);
    EXPECT_FALSE(SDL_HasEvent(SDL_EVENT_KEY_DOWN));
    EXPECT_STREQ(gState.statusText, "Please select USA Disc 2.");
    // _askForDisc() clears this on a quit too.
    EXPECT_EQ(gState.requiredDisc, 0);
}

} // namespace
