/*
 * Runs the console file calls against real files in a temporary folder. The fixture makes that
 * folder the current directory, because card paths map to folders relative to it, and afterwards
 * goes back and deletes it. The tests cover path mapping and joining with their cut-offs, a file's
 * life from creation to erasure, and the order and end of a listing. As the current directory
 * belongs to the whole process, these tests can't share one process in parallel.
 */
#include "vantic/files.h"

#include <cstring>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <string>

namespace fs = std::filesystem;

namespace {

/// Memory cards are folders of the current directory: each test has one of its own.
class FilesTest : public testing::Test {
protected:
    FilesTest() {
        // mkdtemp() replaces the X's in place, so it needs a writable string.
        std::string folder = (fs::temp_directory_path() / "vantic_files_XXXXXX").string();
        folder_ = mkdtemp(folder.data());
        fs::current_path(folder_);
    }
    ~FilesTest() override {
        // Leaves the folder before deleting it, so the process isn't left in a directory that no
        // longer exists.
        fs::current_path(before_);
        fs::remove_all(folder_);
    }

    // The path doubles as the content, so a file's size is its path's length.
    static void create(const char* path) { std::ofstream(path) << path; }

private:
    // Initialized before the constructor's body runs, so this is still the directory from before
    // the change.
    fs::path before_ = fs::current_path();
    fs::path folder_;
};

TEST_F(FilesTest, ConsolePathsBecomeHostPaths) {
    struct Case {
        const char* console;
        s32 size;
        const char* host;
    };
    for (const Case& row : {
             Case{"bu00:ABCDEFGHIJKLMNOPQRSTUVWXYZ", 64, "bu00\\ABCDEFGHIJKLMNOPQRST"},
             Case{"bu10:*", 64, "bu10\\"},
             Case{"bu10:", 64, "bu10\\"},
             Case{"bu10:NAME", 8, "bu10\\NA"},
             Case{"bu10:NAME", 5, "bu10"},
             Case{"saves/NAME", 64, "saves/NAME"},
         }) {
        char path[64];
        Vantic_AdjustPath(path, row.console, row.size);
        EXPECT_STREQ(path, row.host) << row.console;
    }
    // No test code made this folder; mapping the first row's path did.
    EXPECT_TRUE(fs::is_directory("bu00"));
}

TEST_F(FilesTest, JoinedPathsHaveOneBackslash) {
    for (const char* folder : {"bu00", "bu00\\"}) {
        for (const char* name : {"NAME", "\\NAME"}) {
            char path[32];
            std::strcpy(path, folder);
            EXPECT_STREQ(Vantic_JoinPath(path, name, sizeof path), "bu00\\NAME");
        }
    }
    char path[8] = "bu00";
    // Seven characters and the terminator fill the 8 bytes, so the second join has no room and
    // must leave the path as it is.
    EXPECT_STREQ(Vantic_JoinPath(path, "NAME", sizeof path), "bu00\\NA");
    EXPECT_EQ(Vantic_JoinPath(path, "NAME", sizeof path), nullptr);
    EXPECT_STREQ(path, "bu00\\NA");
}

TEST_F(FilesTest, AFileIsCreatedWrittenReadAndErased) {
    EXPECT_EQ(vantic_open("bu00:SAVE", VANTIC_FILE_READ), -1);
    s32 file = vantic_open("bu00:SAVE", VANTIC_FILE_CREATE);
    ASSERT_GE(file, 0);
    EXPECT_EQ(vantic_write(file, "kesra", 5), 5);
    EXPECT_EQ(vantic_close(file), 0);

    file = vantic_open("bu00:SAVE", VANTIC_FILE_READ);
    char text[8] = {};
    // Three bytes before the end of five is offset 2, where "sra" begins.
    EXPECT_EQ(vantic_lseek(file, -3, 2), 2);
    EXPECT_EQ(vantic_read(file, text, sizeof text), 3);
    EXPECT_STREQ(text, "sra");
    // The file was opened for reading alone, so the write must fail.
    EXPECT_EQ(vantic_write(file, "x", 1), -1);
    vantic_close(file);

    EXPECT_EQ(erase("bu00:SAVE"), 1);
    EXPECT_EQ(erase("bu00:SAVE"), 0);
}

TEST_F(FilesTest, AListingHoldsTheCardsFilesInByteOrder) {
    DIRENTRY entry;
    // The card is empty, but mapping its path creates bu10, which create_directory() needs as it
    // makes just one level.
    EXPECT_EQ(firstfile("bu10:*", &entry), nullptr);
    fs::create_directory("bu10/FOLDER");
    for (const char* path : {"bu10/b", "bu10/.hidden", "bu10/ABCDEFGHIJKLMNOPQRSTUVWX", "bu10/Z"}) {
        create(path);
    }
    ASSERT_EQ(firstfile("bu10:*", &entry), &entry);
    // The 24 letters are cut to 20 and fill the field without a terminator, hence the explicit
    // length.
    EXPECT_EQ(std::string(entry.name, sizeof entry.name), "ABCDEFGHIJKLMNOPQRST");
    ASSERT_EQ(nextfile(&entry), &entry);
    EXPECT_STREQ(entry.name, "Z");
    // The content is "bu10/Z", 6 bytes.
    EXPECT_EQ(entry.size, 6);
    ASSERT_EQ(nextfile(&entry), &entry);
    EXPECT_STREQ(entry.name, "b");
    EXPECT_EQ(nextfile(&entry), nullptr);
    // Asking again past the end must stay null rather than start over.
    EXPECT_EQ(nextfile(&entry), nullptr);
}

} // namespace
