/*
 * Builds small discs with DiscBuilder, damages copies with DiscEditor and reads them back through
 * the disc functions. writeDiscs() puts disc1 and disc2 into the fixture's folder, while variants
 * are saved there as image.bin beside an image.cue. open() keeps a single handle in `disc`, which
 * package() and the destructor use, so each open() ends the life of the handle before it.
 */
#include "port/disc/disc.h"

#include "discmake/chunks.h"
#include "discmake/disc_builder.h"
#include "discmake/disc_damage.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>

namespace {

using Bytes = std::vector<u8>;

// More than 16 bits can count: a size cut to 16 bits would come out as 70000 - 65536 = 4464.
const Bytes _gPackage(70000, 0x5A);
// Three ways to address a package: by file alone, by folder and file, and by folder alone.
constexpr DiscPlace _gPlaces[] = {
    {.archive = 0, .file = 60001}, {.archive = 1, .folder = 2001, .file = 150}, {.archive = 3, .folder = 7}};

class DiscTest : public testing::Test {
protected:
    // The process number keeps test runs that go on at the same time out of each other's folder.
    DiscTest() : folder(testing::TempDir() + "disc_" + std::to_string(getpid())) {
        std::filesystem::create_directories(folder);
    }
    ~DiscTest() override {
        cyDiscClose(disc);
        std::filesystem::remove_all(folder);
    }

    void writeDiscs() {
        const Bytes data(100000, 3);
        DiscBuilder discs;
        // One byte more than a sector's 2048, so the last sector gives a single byte.
        discs.addRootFile("EXACT.DAT", Bytes(2049, 9));
        // This file and the next hold a raw chunk and no package, so a package read of them has to
        // find nothing.
        discs.addFile({.archive = 0, .file = 1}, chunkFile({rawChunk(0x80100000, data)}));
        discs.addFile({.archive = 1, .folder = 2001, .file = 1}, chunkFile({rawChunk(0x80100000, data)}));
        for (const DiscPlace& place : _gPlaces) {
            discs.addPackage(place, _gPackage);
        }
        // Puts the package in 65th place, behind 64 raw chunks. Without the first of those it is
        // the 64th, the last place where the reader still finds it.
        std::vector<Chunk> chain(64, rawChunk(0, Bytes(1)));
        chain.push_back(packageChunk(0, Bytes{1, 2, 3}));
        discs.addFile({.archive = 1, .folder = 2001, .file = 2}, chunkFile(chain));
        chain.erase(chain.begin());
        discs.addFile({.archive = 1, .folder = 2001, .file = 3}, chunkFile(chain));
        std::string error;
        ASSERT_TRUE(discs.write(folder, error)) << error;
    }
    void writeImage(const Bytes& image) {
        std::ofstream(folder + "/image.bin", std::ios::binary)
            .write(reinterpret_cast<const char*>(image.data()), static_cast<std::streamsize>(image.size()));
        // A lower-case keyword and a name without quotes have to be understood as well. The name
        // is relative to the sheet's folder.
        std::ofstream(folder + "/image.cue")
            << "file image.bin BINARY\n  TRACK 01 MODE2/2352\n    INDEX 01 00:00:00\n";
    }
    CyDisc* open(const std::string& name) {
        cyDiscClose(disc);
        return disc = cyDiscOpen((folder + "/" + name).c_str());
    }
    /// The package's bytes, nothing when it can't be read.
    Bytes package(const DiscPlace& place) {
        // Starts at 1 so that a failed read must set it to 0: otherwise the copy below would read
        // a byte from null.
        size_t size = 1;
        u8* const bytes = cyDiscReadPackage(disc, place.archive, place.folder, place.file, &size);
        const Bytes copy(bytes, bytes + size);
        std::free(bytes);
        return copy;
    }

    std::string folder;
    CyDisc* disc = nullptr;
};

bool _errorHas(const char* text) {
    return std::string(cyDiscError()).find(text) != std::string::npos;
}

} // namespace

TEST_F(DiscTest, TellsTheDiscsApart) {
    writeDiscs();
    EXPECT_EQ(cyDiscNumber(open("disc2.cue")), 2);
    EXPECT_EQ(cyDiscNumber(open("disc1.cue")), 1);
    // The text when nothing has gone wrong since the disc was opened.
    EXPECT_STREQ(cyDiscError(), "unknown error");

    const struct {
        const char* missing;
        const char* error;
    } cases[] = {
        {"SLUS_073.86", "other regions are not supported"},
        {"CY_DISK.01", "but not Cindral Yrel II"},
        {"SYSTEM.CNF", nullptr}, // nobody asks for it on a disc that is known
    };
    for (const auto& test : cases) {
        // Starts from the intact disc1.bin each time, so only one file is missing per case.
        DiscEditor editor(folder + "/disc1.bin");
        editor.removeRootFile(test.missing);
        ASSERT_TRUE(editor.save(folder + "/image.bin"));
        // A sheet without TRACK and INDEX lines is enough.
        std::ofstream(folder + "/image.cue") << "FILE \"image.bin\" BINARY\n";
        EXPECT_EQ(cyDiscNumber(open("image.cue")), test.error == nullptr ? 1 : 0);
        EXPECT_TRUE(test.error == nullptr || _errorHas(test.error)) << cyDiscError();
    }
}

TEST_F(DiscTest, ExplainsImagesOfOtherKinds) {
    const auto withVolumeAt = [](size_t offset) {
        Bytes image(20 * 2352);
        std::copy_n("CD001", 5, &image[offset]);
        return image;
    };
    // The offsets are where "CD001" lies in sector 16, behind the type byte: 16 * 2048 + 1 = 32769
    // in an ISO, and 16 * 2352 + 16 + 1 = 37649 in MODE1, whose data follows a header of 16 bytes.
    // The smallest size that is looked into is 17 * 2352 = 39984, which just takes in sector 16.
    const struct {
        Bytes image;
        const char* error;
    } cases[] = {
        {Bytes(39983), "is too small to be a disc image (39983 bytes)"},
        {withVolumeAt(32769), "is an ISO with 2048-byte sectors"},
        {withVolumeAt(37649), "has MODE1 sectors"},
        {Bytes(39984), "has no ISO 9660 volume"},
    };
    for (const auto& test : cases) {
        writeImage(test.image);
        // A readable image gives a handle even when it is no disc, and reads from that handle give
        // nothing.
        EXPECT_NE(open("image.cue"), nullptr) << test.error;
        EXPECT_EQ(cyDiscNumber(disc), 0);
        EXPECT_TRUE(_errorHas(test.error)) << cyDiscError();
        EXPECT_TRUE(package(_gPlaces[0]).empty());
    }
    EXPECT_EQ(cyDiscOpen(""), nullptr);
    EXPECT_STREQ(cyDiscError(), "no disc image was given");
    std::filesystem::remove(folder + "/image.bin");
    // Here the sheet can be read but its image can't, so there is no handle at all.
    EXPECT_EQ(open("image.cue"), nullptr);
    EXPECT_TRUE(_errorHas("(keep the BIN next to its CUE)")) << cyDiscError();
}

TEST_F(DiscTest, AHalfDownloadedImageIsNoDisc) {
    // Byte 80 of the volume descriptor holds the volume's sector count, and 150 sectors are two
    // seconds of disc.
    constexpr u32 VOLUME = 16, SECTORS = 80, GAP = 150;
    writeDiscs();
    std::ofstream(folder + "/image.cue") << "FILE \"image.bin\" BINARY\n";
    for (const u32 missing : {GAP, GAP + 1}) {
        DiscEditor editor(folder + "/disc1.bin");
        // Raises the count instead of cutting the image: 150 missing sectors still pass as disc 1,
        // 151 don't.
        editor.setWord(VOLUME, SECTORS, editor.word(VOLUME, SECTORS) + missing);
        ASSERT_TRUE(editor.save(folder + "/image.bin"));
        EXPECT_EQ(cyDiscNumber(open("image.cue")), missing == GAP) << "the gap at a disc's end is no loss";
    }
    EXPECT_TRUE(_errorHas("the image is incomplete (")) << cyDiscError();
}

TEST_F(DiscTest, ReadsFilesAndPackages) {
    writeDiscs();
    ASSERT_NE(open("disc1.cue"), nullptr);
    size_t size = 0;
    u8* const file = cyDiscReadFile(disc, "EXACT.DAT", &size);
    ASSERT_NE(file, nullptr);
    EXPECT_EQ(Bytes(file, file + size), Bytes(2049, 9));
    std::free(file);
    // Names are matched by case. The size was 2049 from the read before, so the 0 shows that a
    // failure resets it.
    EXPECT_EQ(cyDiscReadFile(disc, "exact.dat", &size), nullptr);
    EXPECT_EQ(size, 0u);

    for (const DiscPlace& place : _gPlaces) {
        EXPECT_EQ(package(place), _gPackage) << place.archive;
    }
    EXPECT_EQ(package({.archive = 1, .folder = 2001, .file = 2}), Bytes()) << "behind 64 other entries";
    EXPECT_EQ(package({.archive = 1, .folder = 2001, .file = 3}), (Bytes{1, 2, 3}));
    EXPECT_EQ(package({.archive = 1, .folder = 2001, .file = 1}), Bytes()) << "nothing for the host";
    EXPECT_EQ(package({.archive = 1, .folder = 2002, .file = 1}), Bytes());
    EXPECT_EQ(package({.archive = 4, .folder = 1, .file = 1}), Bytes()) << "on the other disc";
    EXPECT_EQ(package({.archive = 6}), Bytes());
}

// Meant for builds with the address sanitizer: nothing may hang or be read out of bounds.
TEST_F(DiscTest, SurvivesDamagedImages) {
    writeDiscs();
    std::ofstream(folder + "/image.cue") << "FILE \"image.bin\" BINARY\n";
    // Read errors also go to stderr, where those of all the faults are gathered for the check at
    // the end.
    testing::internal::CaptureStderr();
    for (const DiscFault& fault : discFaults()) {
        SCOPED_TRACE(fault.name);
        DiscEditor editor(folder + "/disc1.bin");
        fault.apply(editor);
        ASSERT_TRUE(editor.save(folder + "/image.bin"));
        size_t size = 0;
        // Only a damaged STAGE0.HED may keep the image from opening, and then there is no handle
        // to read from.
        if (open("image.cue") == nullptr) {
            EXPECT_TRUE(_errorHas("ends inside STAGE0.HED")) << cyDiscError();
            continue;
        }
        // The result doesn't matter, as a fault may or may not spoil the disc's identity. The call
        // only has to return.
        cyDiscNumber(disc);
        std::free(cyDiscReadFile(disc, "SLUS_073.86", &size));
        for (const DiscPlace& place : _gPlaces) {
            package(place);
        }
    }
    const std::string messages = testing::internal::GetCapturedStderr();
    // The second name is the package at `_gPlaces[1]`. Each file must have failed under at least
    // one fault, which shows that the damage reached the readers.
    for (const char* file : {"SLUS_073.86", "file 150 of folder 2001 in STAGE1.CDF"}) {
        EXPECT_NE(messages.find(std::string("[disc] ") + file + " can't be read"), std::string::npos)
            << messages;
    }
}
