// What the files of the high-definition layers share: records, the layers' state, and the calls between them.
#pragma once

#include "port/hd/background.h"
#include "vantic/libgpu.h"

#include <array>
#include <string>

namespace host {

constexpr s32 PICTURE_WIDTH = 320, PICTURE_HEIGHT = 240;
/// Pictures are replaced in squares of this many native pixels.
constexpr s32 TILE_SIZE = 16;
constexpr s32 TILE_ROWS = PICTURE_HEIGHT / TILE_SIZE;
/// The widest picture has columns -96 to 416.
constexpr u32 TILES_MAX = 32 * TILE_ROWS;
/// The display buffers' first lines in video memory.
constexpr s32 BUFFER_ROWS[2] = {0, 272};

constexpr u32 FOREGROUND_SOURCES_MAX = 512;
constexpr u32 FOREGROUND_CELLS_MAX = 960;

// --- Records

struct HdLocation {
    s32 stage, area, view, roomState, warp, variant;

    bool operator==(const HdLocation&) const = default;
    /// The first four values are all that a pack's files go by.
    bool isSameView(const HdLocation& other) const {
        return stage == other.stage && area == other.area && view == other.view &&
               roomState == other.roomState;
    }
};

/// Native columns, the end not included; 0 to 320 is the console's own picture.
struct HdSpan {
    s32 start = 0, end = PICTURE_WIDTH;

    bool operator==(const HdSpan&) const = default;
};

/// What a background's metadata file says. Its tiles are numbered row by row.
struct BackgroundPack {
    u64 key; // of the native picture, and of the atlas
    HdSpan span;
    u32 tileCount;

    s32 columns() const { return (span.end - span.start) / TILE_SIZE; }
};

/// One piece of the picture that stands in front of the figures.
struct ForegroundSource {
    u32 identifier;
    u16 texturePage, clut;
    u16 width, height; // in texels
    u8 u, v;
    u16 firstCell;
    /// The last column and row of cells end at the piece's edge, over the ones before them.
    bool isClamped;

    u32 columns() const { return (width + TILE_SIZE - 1u) / TILE_SIZE; }
    u32 rows() const { return (height + TILE_SIZE - 1u) / TILE_SIZE; }
    u32 cells() const { return columns() * rows(); }
};

struct ForegroundPack {
    u64 backgroundKey, atlasKey;
    HdLocation location; // without warp and variant
    u32 sourceCount, cellCount;
    ForegroundSource sources[FOREGROUND_SOURCES_MAX];
};

/// The high-definition picture of a movie's rectangle.
struct MovieMaterial {
    s32 x, y, width, height;
    u64 atlasKey;
    s32 state; // 0 nothing tried, -1 tried and failed, 1 loaded
};

/// What one display buffer shows.
struct FrameSlot {
    s32 row = -1; // -1 while free
    u64 key;      // 0 without a picture
    HdLocation location;
};

/// What the GPU's earlier commands leave in force for the next one.
struct GpuState {
    s32 clipX0, clipY0, clipX1, clipY1; // the last column and line belong to it
    s32 offsetX, offsetY;
    u32 drawMode; // the last E1h word
    u32 textureWindow;
    u32 mask;

    bool operator==(const GpuState&) const = default;
};

/// Takes one command and the state before it. `packet` is the record it came in, `index` its first word
/// there.
using GpuWalkCallback = void(const void* packet, u32 index, const u32* words, u32 count,
                             const GpuState& state, void* context);

/// Which of the 32 pages of 64 by 256 pixels a frame uses.
struct StageObservation {
    u32 pages; // a set bit: used
    u8* known; // a byte a pixel of video memory, cleared where something was drawn; may be null
};

struct GpuAuditSprite {
    u32 words[4];
    GpuState state;
};
static_assert(sizeof(GpuAuditSprite) == 13 * 4);

/// What a frame draws, recorded for inspection.
struct GpuAudit {
    s32 enabled = -1; // -1 undecided
    u32* commands;    // each command's length, then its words
    u32 commandWords;
    GpuAuditSprite* sprites;
    u32 count;
    bool isComplete, isStarted;
    GpuState state; // behind the tables walked so far
    StageObservation stage;
    s32 row;
};

// --- Packets

/// Names the atlas cell that stands for the texels of the next primitive.
struct AtlasSelect {
    u_long tag, len;
    u_long code[3];
};

// Flags of its first word; a foreground cell has none.
constexpr u32 ATLAS_BACKGROUND = 0x800000;
constexpr u32 ATLAS_MOVIE = 0xC00000;
constexpr u32 ATLAS_REFLECTION = 0x200000;
constexpr u32 ATLAS_WATER = 0xA00000;

inline void setAtlasSelect(AtlasSelect* packet, u32 flags, u32 cell, u64 atlasKey) {
    packet->len = 3;
    packet->code[0] = 0xF8000000 | flags | cell;
    packet->code[1] = atlasKey & 0xFFFFFFFF;
    packet->code[2] = atlasKey >> 32;
}

/// A background tile, in the order in which its packets are drawn.
struct TilePacket {
    DR_TPAGE drawMode;
    AtlasSelect select;
    SPRT_16 sprite;
};

// --- State

/// One record for all; each file names its part. Used on the game's thread only.
struct HdLayers {
    CyBackgroundEngine engine; // callable from the start

    // Pack files (pack.cpp, foreground_pack.cpp)
    std::string packRoot;
    u32 packEnabled;
    bool packDirty;            // another folder was given: its files are still to be read
    bool packConfigurationSet; // the host has given a folder
    bool configured;
    std::array<u16, PICTURE_WIDTH * PICTURE_HEIGHT> nativeRows; // the last native picture
    BackgroundPack currentPack;
    bool packAvailable; // the current picture's atlas is loaded
    u64 previousKey;    // loading was last tried for this picture
    HdLocation packLocation;
    ForegroundPack foregroundPack;
    bool foregroundAvailable;

    // Frame flow (frame.cpp, coverage.cpp, draw.cpp)
    HdLocation location;
    bool locationDirty; // the location is in the observation log, as the current key's
    FrameSlot frameInfo[2];
    HdSpan coverage[2]; // by display buffer
    bool requestedWidescreen;
    bool heldDoorFrame;
    u32 nativeFrames; // a bit a display buffer
    bool nativeFrameRequired;
    u32 drawFrameIndex;
    bool materialPresented;  // this frame shows the high-definition picture
    u32 wideBackgroundTiles; // drawn in this frame; 0 unless it is wide

    // Foreground (foreground.cpp)
    u32 foregroundDrawn; // replacements in this frame

    // Effects (reflection.cpp, water.cpp, movie.cpp)
    u32 reflectionUsed[2]; // pieces queued in this frame, by display buffer
    MovieMaterial movie;

    // Audit (audit.cpp)
    GpuAudit audit;
};
extern HdLayers gHd;

/// A pack folder is given and switched on.
inline bool packIsWanted() {
    return gHd.packEnabled && !gHd.packRoot.empty();
}

// --- Calls between the files

// key.cpp
/// Copies a native picture in row order and gives its key.
u64 cyBackgroundCopyNative(u16* out, const u16* pixels, s32 stripOrder);
/// Takes the frame's picture into `nativeRows` and gives its key; cheap while the picture stays the same.
u64 takeNativePicture(const u16* pixels, s32 stripOrder);

// pack.cpp
/// The first call settles the folder where the host gave none; a new folder's first call drops the old
/// atlases.
void readyPacks();
/// Loads what the folder has for this picture, unless that was the last that was tried.
void loadPacks(u64 key, const HdLocation& location);
/// Makes an atlas of the native picture between black sides, for widescreen without a pack.
void prepareNativePack(u64 key);
/// Whether the picture's margins are black.
bool isNativePack();
bool cyBackgroundParsePack(BackgroundPack* out, const u8* bytes, size_t size, u64 key);

// material.cpp
/// Whether this begins a PNG of an atlas with as many cells.
bool cyBackgroundCheckPngHeader(const u8* bytes, size_t size, u32 cells);
/// Loads the form that packs are downloaded in, or completes a picture that came without references.
/// `pngPath` is the plain form's name. Null stands for a material of the current picture: a background or a
/// movie.
bool loadReleaseMaterial(const std::string& pngPath, u64 atlasKey, const ForegroundPack* foreground);

// foreground_pack.cpp
bool cyForegroundParsePack(ForegroundPack* out, const u8* bytes, size_t size, u64 key,
                           const HdLocation& location);
/// The source whose tiles continue the foreground beside the native picture; null in most packs.
const ForegroundSource* cyBridgeSideExtension(const ForegroundPack& pack);

// frame.cpp
/// The row's slot; one that it takes over is cleared.
FrameSlot& chooseFrameSlot(s32 row);
/// The row's slot while it has a picture, else null.
const FrameSlot* findFrameSlot(s32 row);

// coverage.cpp
/// Whether the display shows 320 by 240 pixels in the game's usual place.
bool displayIsPlain(const DISPENV& display);
/// Lets a drawing reach the wide picture's lines. Gives the lines, for endWideRender().
s32 beginWideRender(bool wide, const DISPENV& display);
void endWideRender(s32 lines, const DISPENV& display);

// observe.cpp
/// Logs where each picture is seen, and keeps the picture, when the environment names a folder for them.
void observePicture(u64 key);

// draw.cpp
/// Loads and draws the high-definition picture over the native one that was uploaded at `row`, if there is
/// one, `shift` lines further down.
void drawPicture(s32 row, u64 key, s32 shift);
/// Draws the frame's tiles once more, each from the same cell of another atlas.
void drawTilesFrom(u64 atlasKey, u32 flags);

// walk.cpp
/// False when a command can't be sized or runs past the end.
bool cyGpuWalkWords(GpuState& state, const u32* words, u32 count, const void* packet,
                    GpuWalkCallback* callback, void* context);
bool cyGpuWalkOt(GpuState& state, const void* ot, GpuWalkCallback* callback, void* context);
bool cyGpuStateFromEnv(GpuState& state, const DRAWENV& environment);

// audit.cpp
void beginGpuAudit(s32 row);
GpuWalkCallback observeGpuSprite; // its context is the audit's StageObservation
[[nodiscard]] bool writeGpuAudit(s32 row, const FrameSlot& slot, const std::string& folder);

// foreground.cpp
/// Draws the table with its registered packets replaced; gives their number.
u32 cyForegroundSubmitOt(void* ot, const GpuState* startState, const ForegroundPack* pack, s32 lines,
                         bool allowStaging);

// staging.cpp
void cyForegroundStageBegin(StageObservation& observation, u8* known);
GpuWalkCallback cyForegroundStageObserve; // its context is a StageObservation

// movie.cpp
/// The material of a movie's rectangle over the current picture; `gHd.movie` holds it then.
bool loadMovieMaterial(s32 x, s32 y, s32 width, s32 height);

} // namespace host
