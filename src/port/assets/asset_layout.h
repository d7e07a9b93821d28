// Where each named array lies on the disc. The tables come with the program (empty as long as the release's
// layout is unknown) or from the disc's own CY_PARTS.TAB.
#pragma once

#include "vantic/types.h"

#include <span>
#include <vector>

enum CyPartKind : s32 { CY_PART_COPY = 0, CY_PART_GRID = 1, CY_PART_CONVERTED = 2 };

struct CyAssetPart {
    const char* key;
    s32 package;
    u32 offset;
    u32 bytes;
    s32 kind;
    u32 base;  // copy and grid: the package's console address; converted: the size of one source record
    u32 cells; // grid: where in the package its cells lie
};

struct CyAssetPackage {
    const char* name;
    s32 archive; // CY_ARCHIVE_EXECUTABLE, or 0 to 5: STAGEn.CDF
    s32 folder;
    s32 file;
    s32 pad;
};

constexpr s32 CY_ARCHIVE_EXECUTABLE = -1;
constexpr const char* CY_EXECUTABLE_NAME = "SLUS_073.86";
constexpr const char* CY_LAYOUT_NAME = "CY_PARTS.TAB";

extern const CyAssetPart gCyAssetParts[];
extern const u32 gCyAssetPartCount;
extern const CyAssetPart gCyAsmParts[]; // hand-written modules; searched after the first table
extern const u32 gCyAsmPartCount;
extern const CyAssetPackage gCyAssetPackages[];
extern const u32 gCyAssetPackageCount;

/// The layout as a disc carries it.
class CyAssetLayout {
public:
    CyAssetLayout() = default;
    CyAssetLayout(const CyAssetLayout&) = delete; // the rows point into the names
    CyAssetLayout& operator=(const CyAssetLayout&) = delete;

    /// False when the bytes are no such table; the layout is then empty.
    [[nodiscard]] bool read(std::span<const u8> file);
    /// Sorts the parts by key in byte order.
    static std::vector<u8> write(std::vector<CyAssetPart> parts, std::span<const CyAssetPackage> packages);

    std::span<const CyAssetPart> parts() const { return mParts; }
    std::span<const CyAssetPackage> packages() const { return mPackages; }

private:
    bool readRows(std::span<const u8> file);

    std::vector<char> mNames;
    std::vector<CyAssetPart> mParts;
    std::vector<CyAssetPackage> mPackages;
};
