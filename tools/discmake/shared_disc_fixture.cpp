/*
 * Makes data for tests on first use and keeps it in folders beside the running program, so that
 * later processes can read it instead of making it again. sharedDisc() and sharedArrays() both go
 * through _madeOnce(), which holds a file lock while it compares the folder's stamp with the
 * program's modification time and runs the maker if they differ. sharedArrays() then reads its
 * file back, even in the process that has just written it.
 */
#include "discmake/shared_disc_fixture.h"

#include "discmake/content/content.h"

#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sys/file.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

/// Let go even when a room's plan doesn't fit and stops the disc: the process would wait for itself.
class Lock {
public:
    // The lock belongs to the open file, so a program started from here would go on holding it if
    // it inherited the descriptor. O_CLOEXEC prevents that.
    explicit Lock(const fs::path& file) : mFile(open(file.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0644)) {
        EXPECT_EQ(flock(mFile, LOCK_EX), 0);
    }
    ~Lock() { close(mFile); }
    Lock(const Lock&) = delete;
    Lock& operator=(const Lock&) = delete;

private:
    int mFile;
};

/// Tests are processes that run side by side: the first one makes it while the others wait. `make` tells
/// whether it succeeded.
template <typename Make> fs::path _madeOnce(const std::string& name, Make make) {
    const fs::path program = fs::read_symlink("/proc/self/exe");
    const std::string build = std::to_string(fs::last_write_time(program).time_since_epoch().count());
    const fs::path folder = program.string() + ".discs/" + name;
    const fs::path madeBy = folder / "made_by";
    fs::create_directories(folder);

    const Lock lock(folder / "lock");
    // Stays empty when there is no stamp yet, which never equals a build.
    std::string last;
    std::ifstream{madeBy} >> last;
    if (last != build) {
        // The old stamp goes before the contents change: were making to stop halfway, a program
        // with that older time would take the folder for finished.
        fs::remove(madeBy);
        if (make(folder)) {
            std::ofstream(madeBy) << build;
        }
    }
    return folder;
}

} // namespace

std::string sharedDisc(const std::string& name, void (*add)(DiscBuilder& discs)) {
    return _madeOnce(name, [add](const fs::path& folder) {
        DiscBuilder discs;
        add(discs);
        std::string error;
        EXPECT_TRUE(discs.write(folder, error)) << error;
        return error.empty();
    });
}

SharedArrays sharedArrays(const std::string& name, SharedArrays (*make)()) {
    const fs::path folder = _madeOnce(name, [make](const fs::path& place) {
        std::ofstream file(place / "arrays", std::ios::binary);
        const SharedArrays arrays = make();
        // The sizes come first as text, then the bytes without gaps: arrays of 3 and 5 bytes give
        // "2 3 5", a line end and 8 bytes.
        file << arrays.size();
        for (const std::vector<u8>& array : arrays) {
            file << ' ' << array.size();
        }
        file << '\n';
        for (const std::vector<u8>& array : arrays) {
            file.write(reinterpret_cast<const char*>(array.data()),
                       static_cast<std::streamsize>(array.size()));
        }
        // Flushed here so that a full disk shows before the stamp is written.
        return !file.flush().fail();
    });
    std::ifstream file(folder / "arrays", std::ios::binary);
    size_t count = 0;
    file >> count;
    SharedArrays arrays(count);
    for (std::vector<u8>& array : arrays) {
        size_t size = 0;
        file >> size;
        array.resize(size);
    }
    file.get(); // the end of the line
    for (std::vector<u8>& array : arrays) {
        file.read(reinterpret_cast<char*>(array.data()), static_cast<std::streamsize>(array.size()));
    }
    EXPECT_TRUE(file) << folder << " has been cut short";
    return arrays;
}

std::string ownDisc() {
    return sharedDisc("own", contentAddAll);
}

std::string ownFiles() {
    return sharedDisc("files", contentAddFiles);
}
