/*
 * Gives a test its own temporary folder with a disc in it and drives the file system frame by
 * frame, with VSync(0) between the steps. Mounting puts the files into the folder, points the
 * drive at disc1.cue and then reads the common table, in that order. Both waiting loops stop after
 * FRAMES_MAX frames, so a read without an end fails a test instead of hanging it.
 */
#include "main/disc/disc_fixture.h"

#include "vantic/audio.h"
#include "vantic/kernel.h"
#include "vantic/libcd.h"
#include "vantic/os.h"

#include <cstdlib>
#include <filesystem>

constexpr s32 FRAMES_MAX = 2000;

DiscTest::DiscTest() {
    // Movies follow their sound, which is to follow the test's pictures and no sound device.
    const char* const before = envGet("VANTIC_AUDIO_CLOCK");
    const std::string clock = before ? before : "";
    Vantic_AudioDestroy();
    envSet("VANTIC_AUDIO_CLOCK", "video");
    Vantic_AudioInit();
    envSet("VANTIC_AUDIO_CLOCK", clock.c_str()); // other tests start the whole program
    mFolder = std::filesystem::temp_directory_path() / "kesra-disc-XXXXXX";
    // mkdtemp() replaces the X's in place, so mFolder holds the real name from here on.
    EXPECT_NE(mkdtemp(mFolder.data()), nullptr);
}

DiscTest::~DiscTest() {
    // The callbacks go first, so that stopping the drive can't call back into a read.
    fsClearCallbacks();
    CdControl(CdlStop, nullptr, nullptr);
    Vantic_CdSetReadCB(nullptr);
    Vantic_CdSetDiskPath(nullptr);
    cdCmdResetState();
    gFsCdOperationStatus = FS_CD_COMPLETE;
    // Of a shared disc this removes the links, not the files behind them.
    std::filesystem::remove_all(mFolder);
}

void DiscTest::mount(DiscBuilder& discs) {
    std::string error;
    ASSERT_TRUE(discs.write(mFolder, error)) << error;
    mountAgain();
    ASSERT_TRUE(readHeader());
    // readHeader() is also true for a table that was given up, hence the second check.
    ASSERT_FALSE(gFsReadFailed);
}

void DiscTest::mountShared(const std::string& folder) {
    const std::filesystem::path own = mFolder;
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        std::filesystem::create_symlink(file.path(), own / file.path().filename());
    }
    mountAgain();
    ASSERT_TRUE(readHeader());
    ASSERT_FALSE(gFsReadFailed);
}

void DiscTest::mountAgain() {
    ASSERT_EQ(Vantic_CdSetDiskPath((mFolder + "/disc1.cue").c_str()), 0);
    cdCmdResetState();
}

bool DiscTest::readHeader() {
    // As the queue does, which ends the program when the table can't be read.
    fsScanIsoDirectory(0);
    for (s32 frame = 0; frame != FRAMES_MAX; frame++) {
        if (gFsCdOperationStatus == FS_CD_COMPLETE) {
            return true;
        }
        // When the retries are used up, this sets FS_CD_COMPLETE and the next turn returns true.
        if (gFsCdOperationStatus == FS_CD_FAILED && fsRetryFailedRead()) {
            fsStartStage0HeaderRead();
        }
        VSync(0);
    }
    return false;
}

s32 DiscTest::finishRequests() {
    for (s32 frame = 0; frame != FRAMES_MAX; frame++) {
        if (cdCmdIsIdle()) {
            return frame;
        }
        cdCmdService();
        VSync(0);
    }
    ADD_FAILURE() << "the queue doesn't come to rest";
    cdCmdResetState();
    return -1;
}

bool DiscTest::load(const FsFileLoadKey& key, const CdCmdFileLoadArgs& args) {
    CdCmdFileLoadArgs all = args;
    all.fileIdHundreds = key.fileIdHundreds;
    cdCmdEnqueue(CD_CMD_LOAD_FILE, &key, &all);
    return finishRequests() >= 0 && !gFsReadFailed;
}

bool DiscTest::mountStage(u8 stage) {
    const FsFileLoadKey key = {.stage = stage};
    cdCmdEnqueue(CD_CMD_MOUNT_STAGE, &key, nullptr);
    return finishRequests() >= 0 && !gFsReadFailed;
}
