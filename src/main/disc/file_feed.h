// A list of files for the disc's queue, which has room for only a few requests: a room's start asks for more.
//
//     fileFeedAdd(feed, {.fileIndex = 12, .fileIdHundreds = 3, .fileGroup = 20}, {.imageXPageOffset = 2});
//     ...
//     if (fileFeedStep(feed)) { // once a frame
//
// A feed is plain data and begins as zeros.
#pragma once

#include "main/disc/cdqueue.h"

constexpr s32 FILE_FEED_FILES = 48;

struct FileFeed {
    struct File {
        FsFileLoadKey key;
        CdCmdFileLoadArgs args;
    } files[FILE_FEED_FILES];
    s16 count;
    s16 next;    // the first that was not asked for yet
    s16 missing; // how many the disc doesn't have or can't read
    s16 slot;    // the queue's, of the file that is being loaded
    bool isLoading;
};

/// The hundreds digit of the file is the key's, whatever `args` say. False when the list is full.
bool fileFeedAdd(FileFeed& feed, const FsFileLoadKey& key, const CdCmdFileLoadArgs& args);
/// 1 when all files are loaded. The file system tells which one is missing; the others are loaded all the
/// same.
s32 fileFeedStep(FileFeed& feed);
