/*
 * Checks the settings file through its real effects: a test writes text, lets readSettings() apply
 * it, and then looks at the running settings or at what saveOptions() writes back. The settings
 * are global and outlive a test, so the fixture saves them beforehand and loads them again at the
 * end. The last two tests cover how the file is replaced, including leftovers of an interrupted
 * save and a save that fails.
 */
#include "port/start/host_fixture.h"
#include "port/start/replace_file.h"
#include "port/start/startup.h"

#include "port/hd/background.h"
#include "vantic/audio.h"
#include "vantic/pads.h"
#include "vantic/video.h"

namespace {

class SettingsFileTest : public HostTest {
protected:
    SettingsFileTest() {
        EXPECT_TRUE(host::saveOptions(Vantic_VideoGetInternalResolution()));
        mBefore = read("settings.ini");
        // The tests start without a settings file; AFailedSaveLeavesNothingBehind counts on an
        // otherwise empty folder.
        std::filesystem::remove(path("settings.ini"));
    }
    ~SettingsFileTest() override {
        // remove_all() also clears a directory of that name, which would keep load() from writing
        // the file.
        std::filesystem::remove_all(path("settings.ini"));
        load(mBefore);
    }
    /// What reading this file prints.
    std::string load(const std::string& text) {
        // Replaces the whole file, so a setting not named in `text` has no line at all.
        write("settings.ini", text);
        testing::internal::CaptureStderr();
        host::readSettings();
        return testing::internal::GetCapturedStderr();
    }

private:
    std::string mBefore; // the settings outlive the test
};

TEST_F(SettingsFileTest, LinesOutsideTheRulesChangeNothing) {
    Vantic_AudioSetOutputVolume(40);
    Vantic_VideoSetAspectMode(1);
    Vantic_SetKeyboardBinding_SDL3(3, 20);
    const char* const silent[] = {"volume=101", "volume=0x2", "volume=",    "volume=5 ",
                                  "aspect=2",   "aspect=",    "key3=600",   "key16=7",
                                  "no sign",    "colour=yes", "Volume=loud"};
    // Each line is a file of its own. Without a widescreen line every load also switches
    // widescreen off, which leaves the aspect mode alone, so the 1 set above must survive.
    for (const char* line : silent) {
        EXPECT_EQ(load(line), "") << line;
    }
    // The message needs a valid number: "colour=yes" above is silent, "colour=1" is not.
    EXPECT_EQ(load("colour=1"), "[settings] ignored unknown key: colour\n");
    EXPECT_EQ(load("keyboard=1"), "[settings] ignored unknown key: keyboard\n");
    EXPECT_EQ(Vantic_AudioGetOutputVolume(), 40);
    EXPECT_EQ(Vantic_VideoGetAspectMode(), 1);
    EXPECT_EQ(Vantic_GetKeyboardBinding_SDL3(3), 20);
}

TEST_F(SettingsFileTest, WhatIsSavedIsReadAgain) {
    // Covers what the reader tolerates: a second '=' in a path, a '\r', a blank and a plus sign
    // before a number, and a leading zero in a key.
    EXPECT_EQ(load("disc1=/discs/a=b.cue\r\nscale=3\nvolume= +70\nkey03=30\nscreen_relative_movement=1\n"
                   "hd_backgrounds=0\nhd_background_path=/packs/new\n"),
              "");
    // Kind 0 only asks. Screen-relative movement has turned the digital pad into an analog one.
    EXPECT_EQ(Vantic_PadsSetKind(0, 0, 0), PAD_KIND_ANALOG);
    ASSERT_TRUE(host::saveOptions(host::gState.scaleToSave));

    const std::string saved = read("settings.ini");
    EXPECT_TRUE(saved.starts_with("disc1=/discs/a=b.cue\ndisc2=\nscale=3\naspect=")) << saved;
    EXPECT_NE(saved.find("\nvolume=70\nhd_backgrounds=0\nhd_background_path=/packs/new\n"
                         "screen_relative_movement=1\nkey0="),
              std::string::npos)
        << saved;
    EXPECT_NE(saved.find("\nkey3=30\n"), std::string::npos) << saved;

    // Back to digital first, so that loading `saved` has to make the switch again.
    load("screen_relative_movement=0\n");
    EXPECT_EQ(Vantic_PadsSetKind(0, 0, 0), PAD_KIND_DIGITAL);
    load(saved);
    ASSERT_TRUE(host::saveOptions(host::gState.scaleToSave));
    // Saving, loading and saving again must give the same text.
    EXPECT_EQ(read("settings.ini"), saved);
    load("screen_relative_movement=0\n");
}

TEST_F(SettingsFileTest, WidescreenNeedsTwiceTheResolution) {
    // Widescreen stands first on purpose: applied at once, it would be undone by the two lines
    // after it.
    load("widescreen=1\nscale=1\naspect=1\n");
    EXPECT_EQ(Vantic_VideoGetInternalResolution(), 2u);
    EXPECT_EQ(Vantic_VideoGetAspectMode(), 0);
    EXPECT_EQ(host::gState.scaleToSave, 2u);
    // No widescreen line means off, so a scale of 1 is allowed again.
    load("scale=1\n");
    EXPECT_EQ(cyBackgroundGetWidescreen(), 0);
    EXPECT_EQ(host::gState.scaleToSave, 1u);
}

TEST_F(SettingsFileTest, ASaveRemovesWhatAKilledOneLeft) {
    write(".write-0123ab", "half of a fi");
    write(".write-notes", "the player's");
    // Its unfinished file must survive the save below, or commit() would fail. The save has to
    // tell it from the abandoned one.
    CyReplaceFile other(path("other")); // is still being written
    other.write("new");
    ASSERT_TRUE(host::saveOptions(1));
    EXPECT_FALSE(std::filesystem::exists(path(".write-0123ab")));
    EXPECT_EQ(read(".write-notes"), "the player's");
    EXPECT_TRUE(other.commit()) << other.problem();
    EXPECT_EQ(read("other"), "new");
}

TEST_F(SettingsFileTest, AFailedSaveLeavesNothingBehind) {
    // A directory that isn't empty cannot be replaced by a file, so the save fails at its last
    // step.
    std::filesystem::create_directories(path("settings.ini/in the way"));
    EXPECT_FALSE(host::saveOptions(1));
    EXPECT_STREQ(host::gState.statusText, "Could not save preferences.");
    std::filesystem::remove_all(path("settings.ini"));
    // With the obstacle gone, anything still in the folder would be the failed save's own
    // temporary file.
    EXPECT_TRUE(std::filesystem::is_empty(path("")));
}

} // namespace
