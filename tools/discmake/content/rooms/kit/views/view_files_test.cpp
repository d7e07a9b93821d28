/*
 * Makes the files of a small invented hall again and again, changing its plan in between, and
 * checks which pictures were taken anew by counting what lies in the folders of kept ones. The
 * results are also compared with those of a copy under another name, for which nothing has been
 * kept. Each test begins and ends without kept pictures of its own.
 */
#include "discmake/content/rooms/kit/views/view_files.h"

#include "discmake/content/kept.h"

#include <algorithm>
#include <filesystem>
#include <gtest/gtest.h>
#include <iterator>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

constexpr u8 FIRST = 1, SECOND = 2;

/// A hall in a real room's place, with a name of its own.
class ViewFilesTest : public testing::Test {
protected:
    ViewFilesTest() {
        // Stage and area stay those of the real room, since viewFiles looks up its cameras and
        // painted views by them.
        hall = *std::ranges::find(roomPlans(), "meridane_promenade", &RoomPlan::module);
        hall.module = nameOf("hall");
        hall.outline = {{0, 0}, {0, 6000}, {9000, 6000}, {9000, 0}};
        hall.doors.clear();
        hall.openWalls.clear();
        hall.unseenWalls.clear();
        hall.lamps.resize(1);
        hall.props = {block(4000, 3000, 600, 600, 1200, {})};
        // The cameras face each other from beyond the two ends, x 0 and 9000, with the block
        // between them.
        hall.views = {{.number = FIRST, .from = {-900, -2400, 3000}, .at = {6000, -600, 3000}},
                      {.number = SECOND, .from = {9900, -2400, 3000}, .at = {3000, -600, 3000}}};
    }
    ~ViewFilesTest() override {
        for (const char* const name : {"hall", "copy"}) {
            for (const u8 view : {FIRST, SECOND}) {
                fs::remove_all(keptFolder(albumOf(name, view)));
                fs::remove_all(keptFolder(albumOf(name, view) + "_covers"));
            }
        }
    }

    static std::string nameOf(const char* name) {
        // The process number keeps two runs at the same time out of each other's folders.
        return "view_files_test_" + std::string(name) + std::to_string(getpid());
    }
    static std::string albumOf(const char* name, u8 view) {
        return nameOf(name) + "_view_" + std::to_string(view);
    }
    /// Makes the hall's files, and tells how many pictures of each view have been taken by now.
    std::vector<std::ptrdiff_t> taken() {
        files = viewFiles({hall})[0];
        std::vector<std::ptrdiff_t> counts;
        for (const u8 view : {FIRST, SECOND}) {
            // Older pictures stay in the folder, so the count grows by one for each new one and
            // stays when a kept one is used again.
            counts.push_back(std::distance(fs::directory_iterator(keptFolder(albumOf("hall", view))), {}));
        }
        return counts;
    }
    /// What a build without any kept pictures makes of it.
    bool isAsNew() const {
        // Compares with `files`, so taken() has to come first. A second call in one test could
        // find the copy's pictures kept from the first.
        RoomPlan copy = hall;
        copy.module = nameOf("copy");
        const ViewFiles made = viewFiles({copy})[0];
        return std::ranges::equal(made, files, [](const auto& a, const auto& b) {
            return std::ranges::equal(a, b, {}, &Chunk::data, &Chunk::data);
        });
    }

    using Counts = std::vector<std::ptrdiff_t>;
    RoomPlan hall;
    ViewFiles files;
};

TEST_F(ViewFilesTest, OnlyWhatShowsSomethingElseIsTakenAnew) {
    EXPECT_EQ(taken(), (Counts{1, 1}));
    hall.captions.clear();
    hall.views[0].from.x -= 100;
    EXPECT_EQ(taken(), (Counts{2, 1})) << "the other camera stands where it stood";
    hall.props[0].solid.middle.x += 500;
    EXPECT_EQ(taken(), (Counts{3, 2})) << "both see the block";
    EXPECT_TRUE(isAsNew());
    // The block is back where the second step had it, so both views find their earlier pictures
    // and the counts stay.
    hall.props[0].solid.middle.x -= 500;
    EXPECT_EQ(taken(), (Counts{3, 2})) << "as before";
}

/// Where people can stand is nowhere to be seen, but it tells what has to cover them.
TEST_F(ViewFilesTest, CoversFollowWhoeverTheyCover) {
    EXPECT_EQ(taken(), (Counts{1, 1}));
    const ViewFiles before = files;
    // The unseen block leaves both pictures as they were but changes where people can stand.
    hall.props.push_back(block(5500, 3000, 2000, 5000, 1500, {}, {.isSeen = false}));
    EXPECT_EQ(taken(), (Counts{1, 1}));
    // fileOf adds the covers last, so back() is their chunk.
    EXPECT_NE(before[FIRST].back().data, files[FIRST].back().data);
    EXPECT_TRUE(isAsNew());
}

} // namespace
