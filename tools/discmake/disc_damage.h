// Faults for the images that we make, as scratched discs and bad copies have them: tests load them all.
//
//     for (const DiscFault& fault : discFaults()) {
//         DiscEditor disc(folder + "/disc1.bin");
//         fault.apply(disc);
//         ASSERT_TRUE(disc.save(folder + "/disc1.bin"));
#pragma once

#include "vantic/types.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

/// An image that isoWrite() made, in memory. Sectors count from its start, offsets within a sector's data.
class DiscEditor {
public:
    explicit DiscEditor(const std::string& binPath);
    [[nodiscard]] bool save(const std::string& binPath) const;

    /// The first sector of a root file, 0 when there is none.
    u32 rootFile(std::string_view name);
    void removeRootFile(std::string_view name);
    void setRootFileBytes(std::string_view name, u32 bytes);
    /// The first sectors of all files in STAGE0.CDF and the stage archives that this disc has.
    std::vector<u32> archiveFiles();

    u32 word(u32 sector, u32 offset);
    void setWord(u32 sector, u32 offset, u32 value);
    u8& byte(u32 sector, u32 offset);
    /// The image then ends before `sector`.
    void cut(u32 sector);

private:
    u32 _rootRecord(std::string_view name);

    std::vector<u8> mImage;
};

struct DiscFault {
    const char* name;
    void (*apply)(DiscEditor& disc);
};

std::span<const DiscFault> discFaults();
