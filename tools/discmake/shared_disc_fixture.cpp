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
    explicit Lock(const fs::path& file) : mFile(open(file.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0644)) {
        EXPECT_EQ(flock(mFile, LOCK_EX), 0);
    }
    ~Lock() { close(mFile); }
    Lock(const Lock&) = delete;
    Lock& operator=(const Lock&) = delete;

private:
    int mFile;
};

} // namespace

std::string sharedDisc(const std::string& name, void (*add)(DiscBuilder& discs)) {
    const fs::path program = fs::read_symlink("/proc/self/exe");
    const std::string build = std::to_string(fs::last_write_time(program).time_since_epoch().count());
    const fs::path folder = program.string() + ".discs/" + name;
    const fs::path madeBy = folder / "made_by";
    fs::create_directories(folder);

    // Tests are processes that run side by side: the first one makes the disc while the others wait.
    const Lock lock(folder / "lock");
    std::string last;
    std::ifstream{madeBy} >> last;
    if (last != build) {
        fs::remove(madeBy);
        DiscBuilder discs;
        add(discs);
        std::string error;
        EXPECT_TRUE(discs.write(folder, error)) << error;
        if (error.empty()) {
            std::ofstream(madeBy) << build;
        }
    }
    return folder;
}

std::string ownDisc() {
    return sharedDisc("own", contentAddAll);
}
