// How a saved game lies in its file on the memory card: a header with title and icon, then eight records with
// checksums, each stored twice.
#pragma once

#include "main/saves/savedata.h"

constexpr s32 MC_SECTOR_BYTES = 128;
constexpr s32 MC_SECTIONS = 9;
constexpr s32 MC_ALL_SECTIONS = (1 << MC_SECTIONS) - 1;
constexpr s32 MC_FILE_BYTES = 60 * MC_SECTOR_BYTES;
constexpr s32 MC_PREVIEW_OFFSET = 512;

struct McSaveSection {
    void* buffer; // copy 0 and, right behind it, copy 1
    s32 bytesPerCopy;
    s32 cardSectors;
};
extern const McSaveSection _gMcSaveSections[MC_SECTIONS];

struct McCardFileHeader {
    char magic[2];
    u8 iconDisplay;
    u8 blockCount;
    u8 title[64]; // Shift-JIS
    u8 reserved[28];
    u16 iconClut[16];
    u8 iconPixels[3][128]; // three frames
};
static_assert(sizeof(McCardFileHeader) == 512);
extern McCardFileHeader _gMcFileHeader;

/// What is written to the card, or has been read from it. A game that loads badly has touched nothing else.
extern u8 gMcFileImage[MC_FILE_BYTES];

/// Puts the running game into the image. The previews tell which numbers are taken.
void mcPackGame(const McSavePreview* previews, s32 count);
/// The packed sections that `file` needs to hold this game, a bit for each. It is the file that was saved or
/// loaded last, unless somebody has replaced it since.
s32 mcChangedSections(const u8* file);
/// The image's game becomes the last one saved.
void mcKeepPackedGame();
/// Starts the image's game, or a new one and false when the image is damaged.
[[nodiscard]] bool mcUnpackGame();

/// The name of each save point; the first one for every other number.
constexpr s32 MC_SAVE_POINTS = 17;
extern const char* const gMcSavePointPreviewLabels[MC_SAVE_POINTS];
