// Asks the disc's queue for a list of files, one after the other.
#include "main/disc/file_feed.h"

#include <cstdio>

namespace {

/// One request more would take the place of the head.
bool _queueIsFull() {
    return static_cast<u16>(gCdCmdQueue.writeIdx - gCdCmdQueue.readIdx) >= CD_CMD_SLOTS;
}

} // namespace

bool fileFeedAdd(FileFeed& feed, const FsFileLoadKey& key, const CdCmdFileLoadArgs& args) {
    if (feed.count == FILE_FEED_FILES) {
        std::fprintf(stderr, "[fs] more than %d files at once: file %u of group %u in stage %u is left out\n",
                     FILE_FEED_FILES, key.fileIdHundreds * 100u + key.fileIndex, key.fileGroup, key.stage);
        return false;
    }
    FileFeed::File& file = feed.files[feed.count++];
    file = {key, args};
    file.args.fileIdHundreds = key.fileIdHundreds;
    return true;
}

s32 fileFeedStep(FileFeed& feed) {
    if (feed.isLoading) {
        if (!cdCmdIsSlotEmpty(feed.slot)) {
            return 0;
        }
        // The queue begins its next request only after this frame's tasks: this is still the file's outcome.
        feed.missing = static_cast<s16>(feed.missing + gFsReadFailed);
        feed.isLoading = false;
    }
    if (feed.next == feed.count) {
        return 1;
    }
    if (!_queueIsFull()) {
        const FileFeed::File& file = feed.files[feed.next++];
        feed.slot = static_cast<s16>(cdCmdEnqueue(CD_CMD_LOAD_FILE, &file.key, &file.args));
        feed.isLoading = true;
    }
    return 0;
}
