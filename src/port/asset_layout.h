// Where each named array lies on the disc. The tables come with the program (empty as long as the release's layout is
// unknown) or from the disc's own CY_PARTS.TAB.
#pragma once

#include "vantic/types.h"

#include <span>
#include <string>
#include <vector>

enum CyPartKind : s32 { CY_PART_COPY = 0, CY_PART_GRID = 1, CY_PART_CONVERTED = 2 };

struct CyAssetPart {
    const char* key;
    s32 package;
    u32 offset;
    u32 bytes;
    s32 kind;
    u32 base; // copy and grid: the package's console address; converted: the size of one source record
    u32 cells;
};

struct CyAssetPackage {
    const char* name;
    s32 archive; // -1: the boot executable; 0 to 5: STAGEn.CDF
    s32 folder;
    s32 file;
    s32 pad;
};

extern const CyAssetPart gCyAssetParts[];
extern const u32 gCyAssetPartCount;
extern const CyAssetPart gCyAsmParts[];
extern const u32 gCyAsmPartCount;
extern const CyAssetPackage gCyAssetPackages[];
extern const u32 gCyAssetPackageCount;

/// The layout as a disc carries it.
class CyAssetLayout {
public:
    /// False when the bytes are no such table; the layout is then empty.
    [[nodiscard]] bool read(std::span<const u8> file);
    static std::vector<u8> write(std::span<const CyAssetPart> parts, std::span<const CyAssetPackage> packages);

    std::span<const CyAssetPart> parts() const { return mParts; } // sorted by key in byte order
    std::span<const CyAssetPackage> packages() const { return mPackages; }

private:
    std::string mNames;
    std::vector<CyAssetPart> mParts;
    std::vector<CyAssetPackage> mPackages;
};
