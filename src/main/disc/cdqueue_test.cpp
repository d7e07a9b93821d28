/*
 * Runs the disc queue frame by frame on a disc that each test mounts, and checks how long slots
 * stay taken, how the ring wraps and what the control calls answer. The constructor resets the one
 * global queue, so no request carries over between tests.
 */
#include "main/disc/cdqueue.h"

#include "main/disc/disc_fixture.h"
#include "main/frame/display.h"

namespace {

class DiscQueue : public DiscTest {
protected:
    DiscQueue() { cdCmdResetState(); }
    // Only the file number is set. Stage 0 keeps file 0 from taking the steps that open a folder.
    static s32 post(s32 command, u8 fileIndex) {
        const FsFileLoadKey key = {.fileIndex = fileIndex};
        return cdCmdEnqueue(command, &key, nullptr);
    }
};

} // namespace

TEST_F(DiscQueue, RequestsKeepTheirSlotsUntilTheyAreDone) {
    DiscBuilder discs;
    mount(discs);
    const s32 first = post(CD_CMD_LOAD_FILE, 0), second = post(CD_CMD_LOAD_FILE, 1);
    EXPECT_FALSE(cdCmdIsIdle());
    // The limit of 100 frames makes a stuck request fail the test instead of hanging it.
    for (s32 frame = 0; !cdCmdIsSlotEmpty(first); frame++) {
        ASSERT_LT(frame, 100);
        EXPECT_FALSE(cdCmdIsSlotEmpty(second));
        cdCmdService();
        EXPECT_EQ(gDisplayState.cdBusy, cdCmdIsSlotEmpty(first) ? 0 : 255);
    }
    EXPECT_GE(finishRequests(), 1);
    EXPECT_TRUE(cdCmdIsSlotEmpty(second));
}

TEST_F(DiscQueue, ANinthRequestTakesTheHeadsPlace) {
    DiscBuilder discs;
    mount(discs);
    const s32 head = post(CD_CMD_LOAD_FILE, 0);
    for (s32 i = 1; i != CD_CMD_SLOTS; i++) {
        post(CD_CMD_LOAD_FILE, 0);
    }
    // Eight posts bring the write index back to the head's slot, so the ninth overwrites file 0
    // there with file 1.
    EXPECT_EQ(post(CD_CMD_LOAD_FILE, 1), head);
    EXPECT_EQ(gCdCmdQueue.entries[head].fileIndex, 1);
    EXPECT_GE(finishRequests(), CD_CMD_SLOTS);

    for (const u8 file : {0, 1, 0}) {
        post(CD_CMD_LOAD_FILE, file);
    }
    // Dropping the tail spares the head, which the iterator then gives once before null.
    EXPECT_EQ(cdCmdDropQueuedTail(), 0);
    cdCmdResetEntryIterator();
    EXPECT_NE(cdCmdNextQueuedEntry(), nullptr);
    EXPECT_EQ(cdCmdNextQueuedEntry(), nullptr);
    finishRequests();
    EXPECT_EQ(cdCmdDropQueuedTail(), 1);
}

TEST_F(DiscQueue, OnlyAMovieCanBeCancelledOrSuspended) {
    EXPECT_EQ(cdCmdRequestCancel(), 0);
    EXPECT_EQ(cdCmdRequestSuspend(), 0);
    EXPECT_EQ(cdCmdCommitReplacement(), 0xFFFF);
    EXPECT_TRUE(cdCmdIsIdle());

    post(CD_CMD_SCENE_PLAY, 0);
    EXPECT_EQ(cdCmdRequestSuspend(), 0);
    EXPECT_TRUE(cdCmdIsIdleOrSceneAudioPending());
    cdCmdEnqueueUnlessSceneAudioPending(CD_CMD_LOAD_FILE, nullptr, nullptr);
    EXPECT_EQ(gCdCmdQueue.writeIdx, 1);

    DiscBuilder discs;
    mount(discs);
    for (const s32 command : {CD_CMD_LOAD_FILE, CD_CMD_MOUNT_STAGE}) {
        for (const auto request : {cdCmdRequestCancel, cdCmdRequestSuspend}) {
            const FsFileLoadKey key = {.fileIndex = 1,
                                       .stage = static_cast<u8>(command == CD_CMD_MOUNT_STAGE)};
            cdCmdEnqueue(command, &key, nullptr);
            EXPECT_EQ(request(), 1);
            // For files and mounts a request to cancel or suspend is accepted, yet the work still
            // runs through.
            EXPECT_GE(finishRequests(), 0) << "it is carried out to its end";
            EXPECT_EQ(cdCmdResumeSuspendedMovie(), 1);
        }
    }
}
