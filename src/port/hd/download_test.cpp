/*
 * Runs the whole pack job against a server on this machine and looks at what it leaves on the
 * disk, in the settings and in the status sentence. Each test builds a zip archive, offers it with
 * a catalogue that fits it, and then starts the job and polls it to its end, as the game would.
 * The failing cases spoil one thing at a time, in the archive, the catalogue or the transfer. Most
 * of them compare the folder's contents with a snapshot taken before, so a left-over work file
 * fails a test just as a lost pack does.
 */
#include "port/hd/download.h"

#include "port/hd/catalogue.h"
#include "port/hd/job.h"
#include "port/hd/server_fixture.h"
#include "port/hd/sha256.h"
#include "port/start/host_fixture.h"
#include "vantic/video.h"

#include <SDL3/SDL.h>
#include <functional>
#include <set>
#include <zip.h>

namespace {

using namespace host;

constexpr const char* CATALOGUE = "/cy2/api/mods/upscale/latest";
constexpr const char* ATLAS = "0123456789abcdef.webp";
constexpr const char* REFERENCE = "0123456789abcdef.ref.png";
// As long as ATLAS, 21 characters, so one name can take the other's place in a finished archive
// without moving what follows.
constexpr const char* EXTRA = "fedcba9876543210.webp";

std::string _sha(const std::string& bytes) {
    HdSha sha;
    HdShaAdd(sha, bytes.data(), bytes.size());
    return HdShaEnd(sha);
}

void _replace(std::string& text, const std::string& old, const std::string& with) {
    // The search goes on behind the inserted text. Otherwise replacing "1.2" with "../1.2" would
    // find its own result again and never end.
    for (size_t at = 0; (at = text.find(old, at)) != text.npos; at += with.size()) {
        text.replace(at, old.size(), with);
    }
}

void _add(zip_t* archive, const char* name, const std::string& bytes) {
    // libzip reads the buffer only when the archive is closed, by which time `bytes` may be gone.
    // The last argument below hands the copy over to be freed, hence malloc.
    void* copy = std::malloc(bytes.size()); // the archive's, until it is closed
    bytes.copy(static_cast<char*>(copy), bytes.size());
    zip_source_t* source = zip_source_buffer(archive, copy, bytes.size(), 1);
    // Overwriting lets a test put other contents under a name that is already there.
    ASSERT_GE(zip_file_add(archive, name, source, ZIP_FL_OVERWRITE), 0);
}

class PackJob : public HostTest {
protected:
    // The server is a member, so it already has its address here. The resolution starts at 1 to
    // make the rise to 2 visible after an install.
    PackJob() {
        setenv("CY2_HD_SERVER", server.address().c_str(), 1);
        setenv("no_proxy", "127.0.0.1", 1);
        Vantic_VideoSetInternalResolution(1);
        readHdPackState();
    }
    ~PackJob() override {
        // The worker must end before the members do, since it may still be talking to the server.
        stopHdDownload();
        unsetenv("CY2_HD_SERVER");
    }

    /// An archive as the server has it; `change` may spoil it before it is closed.
    std::string makePack(const std::string& version, const std::function<void(zip_t*)>& change = {}) const {
        // The version is part of the atlas, so two versions differ in their contents too. The
        // large extra file gives a download a middle at which it can be stopped.
        const std::string atlas = "atlas " + version, reference = "reference", extra(100000, 'x');
        const std::string manifest = R"({"version":")" + version + R"(","atlases":[{"file":")" + ATLAS +
                                     R"(","atlas_sha256":")" + _sha(atlas) + R"(","reference_file":")" +
                                     REFERENCE + R"(","reference_sha256":")" + _sha(reference) +
                                     R"("}],"extras":[{"file":")" + EXTRA + R"(","sha256":")" + _sha(extra) +
                                     R"("}]})";
        // Starts afresh, since every call writes to the same file.
        zip_t* archive = zip_open(path("pack.zip").c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
        // The order fixes the index that the spoiling functions use: 0 is the manifest, 1 the
        // atlas, 2 the reference, 3 the extra file.
        _add(archive, "manifest.json", manifest);
        _add(archive, ATLAS, atlas);
        _add(archive, REFERENCE, reference);
        _add(archive, EXTRA, extra);
        // Stored as it is: 100000 equal bytes would otherwise shrink to almost nothing, and the
        // download with them.
        zip_set_file_compression(archive, 3, ZIP_CM_STORE, 0);
        if (change) {
            change(archive);
        }
        EXPECT_EQ(zip_close(archive), 0);
        return read("pack.zip");
    }
    // Size and digest are taken from the very bytes given, so even a spoiled archive passes the
    // download's checks and is judged by its contents.
    void offer(const std::string& version, const std::string& archive) {
        const std::string file = "/cy2/upscale-v" + version + ".zip";
        server.documents[file] = archive;
        server.documents[CATALOGUE] = R"({"format":"webp-reference-png","version":")" + version +
                                      R"(","sha256":")" + _sha(archive) + R"(","url":")" + server.address() +
                                      file + R"(","size":)" + std::to_string(archive.size()) + '}';
    }

    std::string finish() const {
        // checkHdDownload ends the loop by collecting the worker; the last status sentence is then
        // the job's result.
        while (hdJobRunning()) {
            checkHdDownload();
            SDL_Delay(1);
        }
        return gState.statusText;
    }
    std::string run(bool verifyOnly = false) const {
        startHdDownload(verifyOnly);
        return finish();
    }
    std::string install(const std::string& version) {
        offer(version, makePack(version));
        return run();
    }
    /// All that lies in the pack folder, and what the program takes for its pack.
    std::set<std::string> installed() const {
        // A set, so the path in the settings and the same folder found on the disk count once.
        std::set<std::string> all = {gState.hdPackPath, read("mods/upscale/active.json")};
        for (const auto& file : std::filesystem::recursive_directory_iterator(path("mods/upscale"))) {
            all.insert(file.path());
        }
        return all;
    }
    /// Comes back in the middle of the download.
    void startSlowly() {
        startHdDownload(false);
        // The test for `done` keeps a job that failed early from hanging the loop. The assertion
        // below then reports it.
        while (host_hd.progress < 40 && !host_hd.done) {
            SDL_Delay(1);
        }
        checkHdDownload();
        // Progress was at least 40 on leaving the loop, so this holds while it is still below 50.
        ASSERT_TRUE(std::string_view(gState.statusText).starts_with("Downloading 4")) << gState.statusText;
    }

    PackServer server;
};

TEST_F(PackJob, InstallsThePackAndKeepsItVerified) {
    // Turned off beforehand, so that the 1 below can only come from the install.
    gState.hdEnabled = 0;
    ASSERT_EQ(install("1.2"), "Installed. Choose 2x or higher in Graphics.");
    EXPECT_TRUE(hdJobSucceeded());
    EXPECT_EQ(gState.hdEnabled, 1);
    EXPECT_EQ(Vantic_VideoGetInternalResolution(), 2u);
    // A copy, as the runs below change the setting.
    const std::string pack = gState.hdPackPath;
    const std::string digest = _sha(read("pack.zip"));
    EXPECT_TRUE(pack.starts_with(path("mods/upscale/v1.2-" + digest.substr(0, 16) + "-cy-"))) << pack;
    EXPECT_EQ(read("mods/upscale/active.json"),
              R"({"directory":")" + pack + R"(","version":"1.2","sha256":")" + digest + "\"}");
    EXPECT_EQ(installed().size(), 7u); // the state file and its text, the folder and its four files
    // The first request is for the catalogue, the second for the archive.
    EXPECT_TRUE(server.requests[0].starts_with("GET /cy2/api/mods/upscale/latest HTTP/1.1\r\n"));
    EXPECT_NE(server.requests[1].find("\r\nUser-Agent: CindralYrelII/0.4.0 (37823a931f) (linux; WebP; build "
                                      "hd.1401.3)\r\n"),
              std::string::npos)
        << server.requests[1];

    // The next run of the program finds it, and has nothing to download. The settings may still name the pack
    // before, when the player went on playing until the end.
    const std::pair<std::string, std::string> saved[] = {
        {"", pack}, {path("mods/upscale/v1.1-old"), pack}, {"/packs/own", "/packs/own"}, {pack, pack}};
    // An empty setting and an earlier download in the pack folder give way to the installed pack.
    // A folder that lies elsewhere is the player's own choice and stays.
    for (const auto& [before, after] : saved) {
        copyPath(gState.hdPackPath, sizeof gState.hdPackPath, before.c_str());
        readHdPackState();
        EXPECT_EQ(gState.hdPackPath, after);
    }
    server.requests.clear();
    EXPECT_EQ(run(), "Background pack is up to date and verified.");
    // Only the catalogue was asked for, not the archive.
    EXPECT_EQ(server.requests.size(), 1u);
    EXPECT_EQ(run(true), "Installed pack verified.");

    // One byte more in the installed atlas breaks its checksum. The server still offers the same
    // version and digest, yet the next download replaces the pack, in a folder of another name.
    std::ofstream(pack + '/' + ATLAS, std::ios::app) << '!';
    EXPECT_EQ(run(true), "Verification failed. Download a fresh copy.");
    EXPECT_FALSE(hdJobSucceeded());
    EXPECT_EQ(run(), "Installed. Choose 2x or higher in Graphics.");
    EXPECT_NE(gState.hdPackPath, pack);
}

TEST_F(PackJob, ASpoiledPackChangesNothing) {
    install("1.2");
    const std::set<std::string> before = installed();
    // Zip keeps the Unix mode in the upper 16 bits of the attributes: 0120000 marks a symbolic
    // link, 0777 its permissions.
    constexpr u32 UNIX_LINK = 0120777u << 16;
    const std::pair<const char*, std::function<void(zip_t*)>> spoiled[] = {
        {"link", [](zip_t* z) { zip_file_set_external_attributes(z, 1, 0, ZIP_OPSYS_UNIX, UNIX_LINK); }},
        {"encrypted", [](zip_t* z) { zip_file_set_encryption(z, 1, ZIP_EM_AES_256, "key"); }},
        {"method", [](zip_t* z) { zip_set_file_compression(z, 3, ZIP_CM_BZIP2, 0); }},
        {"unlisted file", [](zip_t* z) { _add(z, "0123456789abcdef.cy2bg", "unlisted"); }},
        {"folder", [](zip_t* z) { zip_dir_add(z, "folder", 0); }},
        {"missing file", [](zip_t* z) { zip_delete(z, 3); }},
        {"changed file", [](zip_t* z) { _add(z, ATLAS, "another"); }},
        {"no manifest", [](zip_t* z) { zip_file_rename(z, 0, "Manifest.json", 0); }},
    };
    for (const auto& [what, change] : spoiled) {
        offer("1.3", makePack("1.3", change));
        EXPECT_EQ(run(), "Pack validation failed. Previous pack kept.") << what;
        // The old pack, its pointer and the setting are untouched, and no work file is left.
        EXPECT_EQ(installed(), before) << what;
    }

    // Names are spoiled in the finished archive: the writer wouldn't let them pass.
    const std::string whole = makePack("1.3");
    // The first name gives the archive two entries called alike; the second climbs out of the
    // folder it is unpacked to.
    for (const char* name : {ATLAS, "../../../outside.webp"}) {
        std::string archive = whole;
        _replace(archive, EXTRA, name);
        // Makes sure that the name was found and replaced, or the case would try nothing.
        ASSERT_NE(archive, whole);
        offer("1.3", archive);
        EXPECT_EQ(run(), "Pack validation failed. Previous pack kept.") << name;
    }
    // Three steps up from mods/upscale/install-... lead to the test's own folder, so this is where
    // the file would have landed.
    EXPECT_FALSE(std::filesystem::exists(path("outside.webp")));
    // The catalogue says 1.3, the manifest inside says 1.4.
    offer("1.3", makePack("1.4"));
    EXPECT_EQ(run(), "Pack validation failed. Previous pack kept.");
    // A zip's directory stands at its end, so half an archive has none. Size and digest are those
    // of the half, and the download itself succeeds.
    offer("1.3", whole.substr(0, whole.size() / 2));
    EXPECT_EQ(run(), "Pack validation failed. Previous pack kept.");

    // What comes is not what the catalogue announced.
    std::string& sent = server.documents["/cy2/upscale-v1.3.zip"];
    offer("1.3", whole);
    // One byte too many, then one too few: both miss the announced size. With the last byte
    // exchanged the size is right again, and only the checksum can tell.
    sent = whole + '!';
    EXPECT_EQ(run(), "Download interrupted. Previous pack kept.");
    sent.resize(whole.size() - 1);
    EXPECT_EQ(run(), "Download interrupted. Previous pack kept.");
    sent += '!';
    EXPECT_EQ(run(), "Download checksum mismatch. Previous pack kept.");
    server.documents.erase("/cy2/upscale-v1.3.zip");
    EXPECT_EQ(run(), "Download interrupted. Previous pack kept.");
    EXPECT_FALSE(hdJobSucceeded());
    EXPECT_EQ(installed(), before);
}

TEST_F(PackJob, AStoppedDownloadLeavesNothing) {
    install("1.2");
    const std::set<std::string> before = installed();
    offer("1.3", makePack("1.3"));
    server.slowPath = "/cy2/upscale-v1.3.zip";

    startSlowly();
    // Were it not ignored, the run would end with a sentence about verifying.
    startHdDownload(true); // ignored while a job runs
    startHdDownload(false);
    EXPECT_EQ(finish(), "Cancelled. Your previous pack is unchanged.");
    EXPECT_EQ(installed(), before);

    startSlowly();
    // Returns only after the worker has ended, so the folder can be compared at once, without
    // finish.
    stopHdDownload();
    EXPECT_FALSE(hdJobRunning());
    EXPECT_EQ(installed(), before);
}

TEST_F(PackJob, ARequestForADiscStaysInSight) {
    offer("1.2", makePack("1.2"));
    gState.requiredDisc = 2;
    setStatus("Please select USA Disc 2.");
    startHdDownload(false);
    // Waits for the worker alone. finish would hang here, as the job isn't collected while a disc
    // is asked for.
    while (!host_hd.done) {
        checkHdDownload();
        SDL_Delay(1);
    }
    // The result is there by now, and still must not replace the request for a disc.
    checkHdDownload();
    EXPECT_STREQ(gState.statusText, "Please select USA Disc 2.");
    gState.requiredDisc = 0;
    // With the disc given, the same job is collected and its result adopted.
    EXPECT_EQ(finish(), "Installed. Choose 2x or higher in Graphics.");
}

TEST_F(PackJob, SaysWhyTheCatalogueDoesNotServe) {
    offer("1.2", makePack("1.2"));
    const std::string good = server.documents[CATALOGUE];
    // Each row alters the good catalogue in one way. "../1.2" changes version and address alike,
    // so they still agree and only the version's own check refuses. 9999999 put before the size's
    // digits makes it far larger than the limit. The last row asks for a feature that is known,
    // and installs.
    const struct {
        const char *old, *with, *message;
    } rows[] = {
        {"{", "[", "Could not fetch the mod catalog. Previous pack kept."},
        {"}", ",\"more\":\"", "Could not fetch the mod catalog. Previous pack kept."},
        {"webp-reference-png", "webp", "This pack needs a newer game build."},
        {"}", ",\"required_features\":{}}", "Invalid background pack requirements. Previous pack kept."},
        {"}", ",\"required_features\":[\"cy2-atlas-v1\",\"other\"]}",
         "This pack needs a newer game build. Previous pack kept."},
        {"127.0.0.1", "127.0.0.2", "Download failed. Your previous pack is unchanged."},
        {"1.2", "../1.2", "Download failed. Your previous pack is unchanged."},
        {"\"size\":", "\"size\":9999999", "Download failed. Your previous pack is unchanged."},
        {"}", ",\"required_features\":[\"cy2-atlas-v1\"]}", "Installed. Choose 2x or higher in Graphics."},
    };
    for (const auto& row : rows) {
        std::string& catalogue = server.documents[CATALOGUE];
        // Begins with the good text each time, so the changes don't add up.
        catalogue = good;
        _replace(catalogue, row.old, row.with);
        EXPECT_EQ(run(), row.message) << catalogue;
    }
    // Spaces at the end leave the JSON valid; the answer is refused for its length alone.
    server.documents[CATALOGUE] = good + std::string(16384, ' ');
    EXPECT_EQ(run(), "Could not fetch the mod catalog. Previous pack kept.");
}

TEST_F(PackJob, TakesNoOtherServerThanThisMachine) {
    // In turn: text after the port, another scheme, port 0, a port that doesn't fit in 16 bits,
    // and a name in place of the number.
    for (const std::string& address :
         {server.address() + '/', std::string("https://127.0.0.1:8080"), std::string("http://127.0.0.1:0"),
          std::string("http://127.0.0.1:65536"), std::string("http://localhost:8080")}) {
        setenv("CY2_HD_SERVER", address.c_str(), 1);
        EXPECT_EQ(run(), "Invalid mod server override.") << address;
    }
    unsetenv("CY2_HD_SERVER");
    if (hdServer() == "") { // the build's own address is none of the tests' business
        EXPECT_EQ(run(), "Could not fetch the mod catalog. Previous pack kept.");
    }
}

TEST_F(PackJob, NeedsAFolderOfItsOwn) {
    // A plain file as the settings' folder means that no pack folder can be made in it.
    write("file", "");
    copyPath(gState.configDir, sizeof gState.configDir, path("file").c_str());
    readHdPackState();
    EXPECT_EQ(run(), "The folder for background packs can't be written.");
    EXPECT_EQ(run(true), "No background pack is selected.");
    // The missing folder is noticed before the server is asked for anything.
    EXPECT_TRUE(server.requests.empty());
}

} // namespace
