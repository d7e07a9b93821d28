// Makes background packs from what a run of the program has seen:
//
//     CY2_DUMP_BACKGROUNDS=seen ./play # through all rooms that the pack shall have
//     tools/build packmake
//     build/packmake seen pack --span -64 384 # a wide one; without the span it has the pictures' own width
//     CY2_HD_BACKGROUNDS=pack ./play
//
// Each picture is the native one, four times as large, with detail whose colours tell where a pixel belongs:
// a tile in the wrong place is seen at once.
#pragma once

#include "vantic/types.h"

#include <span>
#include <string>
#include <vector>

/// A room's picture and a place where it was seen.
struct SeenPicture {
    u64 key;
    s32 stage, area, view, roomState;
    std::vector<u16> pixels; // 320 by 240, row by row
};
/// What the program left in the folder of CY2_DUMP_BACKGROUNDS.
std::vector<SeenPicture> packReadSeen(const std::string& folder);

enum class PackForm : u8 {
    PLAIN,   // a PNG with both halves, and no list by which the pack could be verified
    RELEASE, // as packs are downloaded: a WebP without loss, its references, and a manifest
};
/// What may be wrong with a pack. The program then shows the native pictures.
enum class PackFault : u8 { NONE, CUT_SHORT, CHANGED_BIT, SIZE, KEY, REFERENCE };
struct PackFaultName {
    PackFault fault;
    const char* name; // for the command line
};
std::span<const PackFaultName> packFaultNames();

/// A movie that plays within each picture. In its middle it moves, and shows through.
struct PackMovie {
    s32 x, y, width, height;
};

struct PackPlan {
    PackForm form = PackForm::PLAIN;
    s32 spanStart = 0, spanEnd = 320; // native columns
    std::vector<PackMovie> movies = {};
    PackFault fault = PackFault::NONE; // of the backgrounds
};
[[nodiscard]] bool packMake(const std::vector<SeenPicture>& seen, const std::string& folder,
                            const PackPlan& plan);

/// The colour of a pack's pixel, four of which take a native pixel's width: red in the low byte, alpha in the
/// high one. Beside the native picture it goes on mirrored.
u32 packColor(std::span<const u16> picture, s32 x, s32 y);
