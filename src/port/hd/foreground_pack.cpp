// A pack's foreground file: the pieces of a background that stand in front of the figures.
#include "port/hd/gpu_commands.h"
#include "port/hd/material.h"

#include <cinttypes>
#include <cstring>

namespace host {
namespace {

// The file's bytes are copied straight into it, so its layout is the file format; the assertion
// below catches padding.
struct FileHeader {
    char magic[8];
    u64 backgroundKey, atlasKey;
    u32 stage, area, view, roomState;
    u32 sourceCount, cellCount;
};
static_assert(sizeof(FileHeader) == 48);

struct FileSource {
    // 0x1FFF is identifier 4095 with CLAMPED set, 0x0FFF the same one without it.
    u32 identifier; // with CLAMPED
    u16 texturePage, clut;
    u16 width, height;
    u8 u, v;
    u16 firstCell;
};
static_assert(sizeof(FileSource) == 16);

constexpr size_t LARGEST_FILE = sizeof(FileHeader) + FOREGROUND_SOURCES_MAX * sizeof(FileSource);

constexpr u32 IDENTIFIERS = 0x1000;
constexpr u32 CLAMPED = 0x1000;
constexpr u32 COLOR_MODE = 0x180;

constexpr bool _isWithin(u32 value, u32 least, u32 most) {
    return value >= least && value <= most;
}

bool _headerIsValid(const FileHeader& header, u64 key, const HdLocation& location) {
    const HdLocation named = {static_cast<s32>(header.stage), static_cast<s32>(header.area),
                              static_cast<s32>(header.view), static_cast<s32>(header.roomState)};
    // The ranges are inclusive. The limit on sourceCount also bounds the loop in
    // cyForegroundParsePack.
    return key != 0 && header.backgroundKey == key && header.atlasKey != 0 && header.atlasKey != key &&
           named.isSameView(location) && _isWithin(header.stage, 1, 5) && _isWithin(header.area, 1, 255) &&
           _isWithin(header.view, 1, 50) && _isWithin(header.roomState, 1, 255) &&
           _isWithin(header.sourceCount, 1, FOREGROUND_SOURCES_MAX) &&
           _isWithin(header.cellCount, 1, FOREGROUND_CELLS_MAX);
}

bool _sourceIsValid(const FileSource& source, u32 flags) {
    // The last clamped tile is moved back to end at the sprite's edge, which a side shorter than a
    // tile does not allow.
    const u32 smallest = source.identifier & CLAMPED ? TILE_SIZE : 1;
    // Bits above the identifier must be among the flags that the file's form permits, so CLAMPED
    // makes a file of the first form invalid.
    return (source.identifier & ~(IDENTIFIERS - 1) & ~flags) == 0 &&
           source.texturePage <= TEXTURE_PAGE_BITS && (source.texturePage & COLOR_MODE) != COLOR_MODE &&
           source.clut < 0x8000 && _isWithin(source.width, smallest, PICTURE_WIDTH) &&
           _isWithin(source.height, smallest, PICTURE_HEIGHT);
}

} // namespace

// Writes into out while it checks, so after false its contents are not to be used.
bool cyForegroundParsePack(ForegroundPack* out, const u8* bytes, size_t size, u64 key,
                           const HdLocation& location) {
    FileHeader header;
    if (size < sizeof header) {
        return false;
    }
    std::memcpy(&header, bytes, sizeof header);
    // The literal's own terminator is the eighth byte compared.
    const bool isSecondForm = std::memcmp(header.magic, "CY2FG2\0", sizeof header.magic) == 0;
    // The size must fit exactly: two sources make 48 + 2 * 16 = 80 bytes.
    if ((!isSecondForm && std::memcmp(header.magic, "CY2FG1\0", sizeof header.magic) != 0) ||
        !_headerIsValid(header, key, location) ||
        size != sizeof header + header.sourceCount * sizeof(FileSource)) {
        return false;
    }
    ForegroundPack& pack = *out;
    pack.backgroundKey = header.backgroundKey;
    pack.atlasKey = header.atlasKey;
    pack.location = {location.stage, location.area, location.view, location.roomState};
    pack.sourceCount = header.sourceCount;
    pack.cellCount = header.cellCount;

    u32 cells = 0;
    for (u32 i = 0; i < header.sourceCount; i++) {
        FileSource from;
        std::memcpy(&from, bytes + sizeof header + i * sizeof from, sizeof from);
        ForegroundSource& source = pack.sources[i];
        source = {.identifier = from.identifier & (IDENTIFIERS - 1),
                  .texturePage = from.texturePage,
                  .clut = from.clut,
                  .width = from.width,
                  .height = from.height,
                  .u = from.u,
                  .v = from.v,
                  .firstCell = from.firstCell,
                  .isClamped = (from.identifier & CLAMPED) != 0};
        // Cells must follow one another without gaps: after a first source of 32 by 48, which
        // takes 6, the next starts at 6. Identifiers must rise strictly, because Submission::begin
        // finds them by binary search and cyBridgeSideExtension expects the highest at the end.
        if (!_sourceIsValid(from, isSecondForm ? CLAMPED : 0) || source.firstCell != cells ||
            (i > 0 && source.identifier <= pack.sources[i - 1].identifier)) {
            return false;
        }
        cells += source.cells();
    }
    return cells == header.cellCount;
}

// --- Side extensions

namespace {

struct Size {
    u16 width, height;
    bool operator==(const Size&) const = default;
};
struct ExtensionRule {
    u64 backgroundKey;
    Size last; // of the pack's last source
    /// The size of the source before it, which then is the extension. Without one, the last source is.
    Size before;
};
// The first rule that fits wins. Where a background has the same last size both with and without a
// size before it, the stricter rule has to stand first, or the looser one would return the last
// source in its place.
constexpr ExtensionRule _gExtensionRules[] = {
    {0xa43450f64d772510, {64, 144}, {64, 176}}, {0x7b8a7db3b9adb980, {64, 48}, {64, 48}},
    {0x7b8a7db3b9adb980, {64, 208}, {64, 208}}, {0x627f5a434f854acc, {64, 48}, {64, 48}},
    {0x627f5a434f854acc, {64, 208}, {64, 208}}, {0x064d6265a622547f, {64, 48}, {64, 48}},
    {0x1c6929d514001ea6, {64, 112}, {64, 64}},  {0xb4abcf5a0da9d3e3, {64, 64}, {}},
    {0xb4abcf5a0da9d3e3, {32, 160}, {64, 64}},  {0xb4abcf5a0da9d3e3, {32, 160}, {}},
    {0x152c38c815e721cd, {64, 128}, {}},        {0x31daffe3cde8b021, {32, 80}, {}},
    {0x7f09934f6f240f92, {64, 48}, {}},         {0x963487c0188714a3, {16, 32}, {}},
};
constexpr u32 LAST_IDENTIFIER = 4095;

} // namespace

// Returns null if no rule fits. The result points into the pack and is valid no longer than the
// pack's sources are.
const ForegroundSource* cyBridgeSideExtension(const ForegroundPack& pack) {
    const ForegroundSource* const last = pack.sources + pack.sourceCount - 1;
    if (pack.sourceCount == 0 || last->identifier != LAST_IDENTIFIER) {
        return nullptr;
    }
    // The source before counts only under identifier 4094. With 4000 in front of 4095, just the
    // rules without a second size can match.
    const bool hasBefore = pack.sourceCount > 1 && last[-1].identifier == LAST_IDENTIFIER - 1;
    for (const ExtensionRule& rule : _gExtensionRules) {
        if (rule.backgroundKey != pack.backgroundKey || rule.last != Size{last->width, last->height}) {
            continue;
        }
        if (rule.before == Size{}) {
            return last;
        }
        if (hasBefore && rule.before == Size{last[-1].width, last[-1].height}) {
            return last - 1;
        }
    }
    return nullptr;
}

// NONE means that no file could be read, INVALID that one was read but refused. Parsing writes
// straight into gHd.foregroundPack, so that pack is usable only after READ.
ForegroundFile readForegroundFile(const HdLocation& location) {
    const u64 key = gHd.currentPack.key;
    char name[96];
    // Key 5 at stage 1, area 8, view 7 and room state 1 gives /0000000000000005-1-8-7-1.cy2fg.
    std::snprintf(name, sizeof name, "/%016" PRIx64 "-%d-%d-%d-%d.cy2fg", key, location.stage, location.area,
                  location.view, location.roomState);
    // One byte more tells a longer file.
    const std::optional<std::string> bytes = readFileStart(gHd.packRoot + name, LARGEST_FILE + 1);
    if (!bytes) {
        return ForegroundFile::NONE;
    }
    return cyForegroundParsePack(&gHd.foregroundPack, reinterpret_cast<const u8*>(bytes->data()),
                                 bytes->size(), key, location)
               ? ForegroundFile::READ
               : ForegroundFile::INVALID;
}

} // namespace host
