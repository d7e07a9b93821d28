// The pack job: asks the server for its latest pack, downloads, checks and installs it, or verifies a pack.
#include "port/hd/download.h"

#include "port/hd/archive.h"
#include "port/hd/background.h"
#include "port/hd/catalogue.h"
#include "port/hd/installed.h"
#include "port/hd/request.h"
#include "port/hd/sha256.h"
#include "port/start/host_state.h"
#include "vantic/os.h"
#include "vantic/video.h"

#include <SDL3/SDL.h>
#include <filesystem>
#include <fstream>
#include <random>
#include <utility>

namespace host {

// Shared by the worker and the thread that starts and checks the job. startHdDownload fills in the
// request before the worker exists; the worker's results are taken over only after `done` is set.
HdJob host_hd;

namespace {

constexpr size_t CATALOGUE_BYTES_MAX = 16384;

/// Also names the job's files, so no other run of the program may come to the same one.
std::string _makeJobId() {
    // "cy-", 16 digits, a dash and 8 digits make 28 characters, so 40 bytes leave room.
    char text[40];
    std::snprintf(text, sizeof text, "cy-%016llx-%08x",
                  static_cast<unsigned long long>(SDL_GetPerformanceCounter()), std::random_device()() >> 1);
    return text;
}

/// What a download leaves on the disk while it runs; gone at its end, however that comes.
struct WorkFiles {
    // Both lie in the pack folder itself, so that putting the pack in place is a mere rename
    // within one folder.
    explicit WorkFiles(const std::string& jobId)
        : archive(host_hd.packFolder + "/download-" + jobId + ".partial.zip"),
          folder(host_hd.packFolder + "/install-" + jobId + ".partial") {}
    // After an install the folder has already been renamed away, and there is nothing left of it
    // to remove. Errors are dropped, as a destructor has nobody to tell.
    ~WorkFiles() {
        std::error_code error;
        std::filesystem::remove(archive, error);
        std::filesystem::remove_all(folder, error);
    }
    // A copy's end would delete the files while the job still uses them.
    WorkFiles(const WorkFiles&) = delete;
    WorkFiles& operator=(const WorkFiles&) = delete;

    const std::string archive;
    const std::string folder;
};

/// Null, or why the archive isn't there.
const char* _fetchArchive(const HdCatalogue& catalogue, const std::string& jobId, const std::string& path) {
    std::ofstream file(path, std::ios::binary);
    u64 received = 0;
    HdSha sha;
    const bool complete = HdRequest(catalogue.url, jobId, [&](std::string_view bytes) {
        // Counted before anything is written, so no more than the announced size reaches the disk,
        // even if the server goes on sending.
        received += bytes.size();
        if (received > catalogue.size) {
            return false;
        }
        // Hashed as it arrives, which spares reading the whole file again.
        HdShaAdd(sha, bytes.data(), bytes.size());
        // The download has the first 95 percent, the rest being for unpacking: 50 of 200 bytes
        // give 50 * 95 / 200 = 23. The size is at least 1, as hdReadCatalogue has checked.
        host_hd.progress = static_cast<s32>(received * 95 / catalogue.size);
        return file.write(bytes.data(), static_cast<std::streamsize>(bytes.size())).good();
    });
    // Closing writes out what is still buffered, so a full disk may only show now; hence the file
    // is tested afterwards.
    file.close();
    if (!complete || !file || received != catalogue.size) {
        return "Download interrupted. Previous pack kept.";
    }
    return HdShaEnd(sha) == catalogue.digest ? nullptr : "Download checksum mismatch. Previous pack kept.";
}

/// Puts the unpacked pack in its place, unless the job was cancelled before.
bool _install(const std::string& unpacked, const HdPack& pack) {
    HdCancel none = HD_CANCEL_NONE;
    // Cancelling and installing compete for the same value, and only one can change it from
    // HD_CANCEL_NONE. If a request came first, nothing is installed; if this comes first, later
    // requests have no effect.
    if (!host_hd.cancel.compare_exchange_strong(none, HD_CANCEL_TOO_LATE)) {
        return false;
    }
    std::error_code error;
    std::filesystem::rename(unpacked, pack.folder, error);
    if (error) {
        return false;
    }
    // The pointer is written only once the folder stands in its place, so it doesn't name a pack
    // that isn't there yet. If it can't be written, the folder goes again.
    if (!HdSavePointer(pack)) {
        std::filesystem::remove_all(pack.folder, error);
        return false;
    }
    // Kept apart from `installed`, which _adoptNewPack changes after the worker has ended.
    host_hd.newPack = pack;
    host_hd.changed = true;
    return true;
}

/// Gives the sentence that ends the job, and sets `ok` when it succeeded.
const char* _download() {
    if (host_hd.packFolder.empty()) {
        return "The folder for background packs can't be written.";
    }
    const std::optional<std::string> server = hdServer();
    if (!server) {
        return "Invalid mod server override.";
    }

    const std::string jobId = _makeJobId();
    std::string answer;
    if (!HdRequest(*server + "/cy2/api/mods/upscale/latest", jobId, [&](std::string_view bytes) {
            answer += bytes;
            // An answer of exactly 16384 bytes still passes; one more gives up the request.
            return answer.size() <= CATALOGUE_BYTES_MAX;
        })) {
        return HD_NO_CATALOGUE;
    }
    HdCatalogue catalogue;
    if (const char* problem = hdReadCatalogue(answer, *server, catalogue)) {
        return problem;
    }
    const HdPack& installed = host_hd.installed;
    // The same version and digest aren't enough: the files are verified as well, so a damaged pack
    // is downloaded again.
    if (installed.version == catalogue.version && installed.digest == catalogue.digest &&
        HdVerify(installed.folder)) {
        host_hd.ok = true;
        return "Background pack is up to date and verified.";
    }

    const WorkFiles work(jobId);
    // The job's id at the end gives even the same version a fresh folder, so a repair doesn't
    // write over the pack in use.
    const HdPack pack = {host_hd.packFolder + "/v" + catalogue.version + '-' +
                             catalogue.digest.substr(0, 16) + '-' + jobId,
                         catalogue.version, catalogue.digest};
    std::error_code error;
    // The path must later fit in gState.hdPackPath with its closing zero. It is checked here,
    // before anything is downloaded.
    if (pack.folder.size() >= CY_PATH_BYTES || !std::filesystem::create_directory(work.folder, error)) {
        return HD_FAILED;
    }
    if (const char* problem = _fetchArchive(catalogue, jobId, work.archive)) {
        return problem;
    }
    host_hd.progress = 96;
    if (!HdUnpack(work.archive, work.folder, catalogue.version)) {
        return "Pack validation failed. Previous pack kept.";
    }
    // Also false when the job was cancelled; _work then puts its own sentence in place of this
    // one.
    if (!_install(work.folder, pack)) {
        return HD_FAILED;
    }
    host_hd.ok = true;
    return "Installed. Choose 2x or higher in Graphics.";
}

const char* _verify() {
    if (host_hd.verifyPath.empty()) {
        return "No background pack is selected.";
    }
    host_hd.ok = HdVerify(host_hd.verifyPath);
    return host_hd.ok ? "Installed pack verified." : "Verification failed. Download a fresh copy.";
}

int _work(void*) {
    Vantic_OsThreadBegin();
    host_hd.message = host_hd.verifyOnly ? _verify() : _download();
    // A request may come at any step, even when a verification has just succeeded, so the outcome
    // is settled here, once the work is over.
    if (hdCancelled()) {
        host_hd.ok = false;
        host_hd.message = "Cancelled. Your previous pack is unchanged.";
    }
    if (host_hd.ok) {
        host_hd.progress = 100;
    }
    // Must stay last: as soon as it is set, checkHdDownload takes over the results and the
    // message.
    host_hd.done = true;
    return 0;
}

/// A request that comes after the new pack was put in place changes nothing.
void _requestCancel() {
    HdCancel none = HD_CANCEL_NONE;
    host_hd.cancel.compare_exchange_strong(none, HD_CANCEL_REQUESTED);
}

void _endWorker() {
    // Joins the thread. With `worker` null again, the next job may start.
    SDL_WaitThread(std::exchange(host_hd.worker, nullptr), nullptr);
}

// Runs on the thread that calls checkHdDownload, after the worker has ended, since it changes the
// game's state and video settings. A resolution above 2 is kept.
void _adoptNewPack() {
    host_hd.installed = host_hd.newPack;
    copyPath(gState.hdPackPath, sizeof gState.hdPackPath, host_hd.newPack.folder.c_str());
    gState.hdEnabled = 1;
    cyBackgroundConfigurePack(gState.hdPackPath, 1);
    if (Vantic_VideoGetInternalResolution() < 2) {
        Vantic_VideoSetInternalResolution(2);
    }
}

} // namespace

void startHdDownload(bool verifyOnly) {
    if (host_hd.worker) {
        if (!verifyOnly) {
            _requestCancel();
        }
        return;
    }
    host_hd.verifyOnly = verifyOnly;
    // A copy, so the worker doesn't read gState while the game may change it.
    host_hd.verifyPath = gState.hdPackPath;
    host_hd.ok = false;
    host_hd.changed = false;
    host_hd.done = false;
    // All of the last job's traces must be gone before the thread starts; an old cancel value
    // would stop the new job or make it deaf to requests.
    host_hd.cancel = HD_CANCEL_NONE;
    host_hd.progress = 0;
    host_hd.worker = SDL_CreateThread(_work, "HD backgrounds", nullptr);
    if (!host_hd.worker) {
        setStatus("Could not start background installer.");
    }
}

void checkHdDownload() {
    // While the game asks for a disc, the status sentence says which one.
    if (!host_hd.worker || gState.requiredDisc) {
        return;
    }
    if (!host_hd.done) {
        setStatus("%s %d%%", host_hd.verifyOnly ? "Verifying" : "Downloading", host_hd.progress.load());
        return;
    }
    _endWorker();
    if (host_hd.ok && host_hd.changed) {
        _adoptNewPack();
    }
    setStatus("%s", host_hd.message);
}

void stopHdDownload() {
    // Joins without adopting. A pack that was put in place just before is named by the saved
    // pointer, but not yet by gState.
    if (host_hd.worker) {
        _requestCancel();
        _endWorker();
    }
}

// Stays true after the worker has finished, until checkHdDownload or stopHdDownload has collected
// it.
bool hdJobRunning() {
    return host_hd.worker;
}

bool hdJobSucceeded() {
    return host_hd.ok;
}

} // namespace host
