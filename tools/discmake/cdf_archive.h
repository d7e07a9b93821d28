// The stage archives: STAGE0.CDF with its table STAGE0.HED, and STAGE1.CDF to STAGE5.CDF with their folders.
#pragma once

#include "discmake/sector_run.h"
#include "vantic/types.h"

#include <array>
#include <map>
#include <string>
#include <vector>

/// A movie's or scene's entry in a stream table: StreamSlot without its start sector, which the archive's
/// builder knows.
struct DiscStream {
    s16 kind = 1; ///< 1 movie
    u16 control = 0;
    s32 source = 0;
    u16 group = 0; ///< group and id together must not be 0 in a folder
    u16 id = 0;    ///< movie: its view
    u16 subId = 0;
    /// Movie: width, height, vramX, vramY, frameLimit, loopMode, viewStream, 0, displayMode,
    /// volumeTableIndex, uploadMode. Scene: subId2, resumeSectorOffset, soundBankMask, vlcTableMode,
    /// vlcBufferKind, timingBytes, timingBufferBytes, 0 ...
    std::array<u16, 11> data = {};
};

/// Archive 0, or one folder of another.
struct CdfFolder {
    struct Stream {
        DiscStream slot;
        SectorRun sectors;
    };
    std::map<s32, SectorRun> files;
    std::vector<Stream> streams;
};

/// Both fail when a table that the engine reads would be too small.
[[nodiscard]] bool cdfBuildCommon(const CdfFolder& content, SectorRun& archive, SectorRun& header,
                                  std::string& error);
[[nodiscard]] bool cdfBuildStage(const std::map<s32, CdfFolder>& folders, SectorRun& archive,
                                 std::string& error);
