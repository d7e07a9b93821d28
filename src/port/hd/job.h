// The pack job's record: what its thread and the thread that polls it know of each other.
#pragma once

#include "vantic/types.h"

#include <atomic>
#include <string>

struct SDL_Thread;

namespace host {

/// An installed background pack.
struct HdPack {
    std::string folder;
    std::string version;
    std::string digest; // of its archive
};

enum HdCancel : s32 {
    HD_CANCEL_NONE = 0,
    HD_CANCEL_REQUESTED = 1,
    HD_CANCEL_TOO_LATE = 2, // the new pack is being put in place
};

// Sentences that end a job in more than one place.
constexpr const char* HD_FAILED = "Download failed. Your previous pack is unchanged.";
constexpr const char* HD_NO_CATALOGUE = "Could not fetch the mod catalog. Previous pack kept.";

struct HdJob {
    SDL_Thread* worker;
    std::atomic<bool> done;    // the thread's last act
    std::atomic<s32> progress; // percent
    std::atomic<HdCancel> cancel;

    // Only the polling thread writes these, and only while no job runs.
    std::string packFolder; // empty when it can't be made
    HdPack installed;
    bool verifyOnly;
    std::string verifyPath;

    // The thread's result, to be read once it has ended.
    HdPack newPack;
    const char* message;
    bool ok;
    bool changed; // `newPack` was installed
};
extern HdJob host_hd;

inline bool hdCancelled() {
    return host_hd.cancel == HD_CANCEL_REQUESTED;
}

} // namespace host
