// Disc images of our own for the CD library's tests.
#pragma once

#include "cd_state.h"

#include "vantic/os.h"

#include <gtest/gtest.h>

#include <cstring>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

using Sectors = std::vector<libcd::RawSector>;

/// A sector with its own position in the header and data that differs from sector to sector.
inline libcd::RawSector dataSector(s32 number) {
    libcd::RawSector sector = {};
    CdlLOC position;
    CdIntToPos(number, &position);
    sector.minute = position.minute;
    sector.second = position.second;
    sector.sector = position.sector;
    sector.mode = 2;
    sector.submode = 0x08;
    for (size_t i = 0; i < sizeof sector.data; i++) {
        sector.data[i] = static_cast<u8>(number * 31 + static_cast<s32>(i));
    }
    return sector;
}

inline Sectors dataSectors(s32 first, s32 count) {
    Sectors sectors;
    for (s32 i = 0; i < count; i++) {
        sectors.push_back(dataSector(first + i));
    }
    return sectors;
}

/// One sector of a movie frame.
inline libcd::RawSector movieSector(s32 number, u16 index, u16 count, u32 frame) {
    libcd::RawSector sector = dataSector(number);
    const u16 marker = 0x0160;
    std::memcpy(sector.data, &marker, sizeof marker);
    std::memcpy(sector.data + 4, &index, sizeof index);
    std::memcpy(sector.data + 6, &count, sizeof count);
    std::memcpy(sector.data + 8, &frame, sizeof frame);
    return sector;
}

enum XaCoding : u8 { XA_MONO = 0, XA_STEREO = 1 };

/// CD-XA audio through filter 0, where a sample is its nibble << (12 - range): one level for each channel.
/// Mono takes the left one.
inline libcd::RawSector xaSector(s32 number, XaCoding coding, s32 left, s32 right, u8 range = 0,
                                 u8 channel = 0) {
    libcd::RawSector sector = dataSector(number);
    sector.file = 1;
    sector.channel = channel;
    sector.submode = 0x64;
    sector.coding = coding;
    std::memset(sector.data, 0, sizeof sector.data);
    const u8 pair = static_cast<u8>((left & 15) | ((coding == XA_STEREO ? right : left) & 15) << 4);
    for (s32 group = 0; group < 18; group++) {
        std::memset(sector.data + group * 128, range, 16);
        std::memset(sector.data + group * 128 + 16, pair, 112);
    }
    return sector;
}

/// A folder for one test's image, with the drive at rest before and after.
class CdTest : public testing::Test {
protected:
    void SetUp() override {
        envSet("VANTIC_AUDIO_CLOCK", "video"); // no sound device
        const std::string pattern = (std::filesystem::temp_directory_path() / "kesra-cd-XXXXXX").string();
        folder = pattern;
        ASSERT_NE(mkdtemp(folder.data()), nullptr);
        folder += '/';
        rest();
    }

    void TearDown() override {
        rest();
        std::filesystem::remove_all(folder);
    }

    void write(const std::string& name, const void* bytes, size_t count) const {
        std::ofstream(folder + name, std::ios::binary)
            .write(static_cast<const char*>(bytes), static_cast<std::streamsize>(count));
    }
    void write(const std::string& name, const std::string& text) const {
        write(name, text.data(), text.size());
    }
    void write(const std::string& name, const Sectors& sectors) const {
        write(name, sectors.data(), sectors.size() * sizeof sectors[0]);
    }

    [[nodiscard]] s32 mountSheet(const std::string& sheet) const {
        write("disc.cue", sheet);
        return Vantic_CdSetDiskPath((folder + "disc.cue").c_str());
    }
    /// A disc of one data track.
    void mount(const Sectors& sectors) const {
        write("disc.bin", sectors);
        ASSERT_EQ(mountSheet("FILE \"disc.bin\" BINARY\n  TRACK 01 MODE2/2352\n    INDEX 01 00:00:00\n"), 0);
    }

    static void setMode(u8 mode) { ASSERT_EQ(CdControl(CdlSetmode, &mode, nullptr), 1); }
    /// Issues a command that begins at a disc sector.
    static s32 at(u8 command, s32 sector) {
        CdlLOC position = {};
        CdIntToPos(sector, &position);
        return CdControl(command, &position.minute, nullptr);
    }

    std::string folder;

private:
    static void rest() {
        Vantic_CdSetReadCB(nullptr);
        Vantic_CdShellOpen(0);
        CdReset(1);
        CdControl(CdlStop, nullptr, nullptr);
        Vantic_CdPump();
        Vantic_CdSetDiskPath(nullptr);
    }
};
