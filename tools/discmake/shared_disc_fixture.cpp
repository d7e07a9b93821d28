#include "discmake/shared_disc_fixture.h"

#include "discmake/content/content.h"

#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sys/file.h>
#include <unistd.h>

namespace fs = std::filesystem;

std::string sharedDisc(const std::string& name, void (*add)(DiscBuilder& discs)) {
    const fs::path program = fs::read_symlink("/proc/self/exe");
    const std::string build = std::to_string(fs::last_write_time(program).time_since_epoch().count());
    const fs::path folder = program.string() + ".discs/" + name;
    const fs::path madeBy = folder / "made_by";
    fs::create_directories(folder);

    // Tests are processes that run side by side: the first one makes the disc while the others wait.
    const int lock = open((folder / "lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0644);
    EXPECT_EQ(flock(lock, LOCK_EX), 0);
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
    close(lock);
    return folder;
}

std::string ownDisc() {
    return sharedDisc("own", contentAddAll);
}
