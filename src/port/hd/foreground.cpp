// Knows which packets of an ordering table are pieces of the room's picture, and draws them from their atlas.
#include "port/hd/staging.h"

#include "port/hd/gpu_commands.h"
#include "stages/shelter/shelter_areas.h"
#include "vantic/libgpu/library.h"
#include "vantic/libgpu/queue.h"
#include "vantic/video.h"

#include <algorithm>
#include <span>

namespace host {
namespace {

// --- Registries: an ordering table's pieces

constexpr u32 ENTRIES_MAX = 512;
constexpr u32 IDENTIFIERS = 4096;

// One registered piece. The packet's address is the key by which the walk over the table finds it
// again, so the packet must not move between registering and submitting.
struct Entry {
    const void* packet;
    u32 identifier;
    bool isStrip; // comes without a draw mode of its own
};

// The pieces of one ordering table, which is known by the half-open address range from start to
// end.
struct Registry {
    u_long start, end; // of the table; 0 while free
    // The value of _gEpoch when the table was begun; the lowest one gives way when no registry is
    // free.
    u32 stamp;
    u32 count;
    bool isTracking; // off once a piece could not be taken
    bool isSorted;
    Entry entries[ENTRIES_MAX];

    // A free registry has end 0, so from < end fails and it overlaps nothing.
    bool overlaps(u_long from, u_long to) const { return start < to && from < end; }
    bool holds(const void* address) const {
        const u_long at = reinterpret_cast<u_long>(address);
        return at >= start && at < end;
    }
};
Registry _gRegistries[4];
u32 _gEpoch;

Registry* _findRegistry(const void* address) {
    const auto found = std::ranges::find_if(
        _gRegistries, [address](const Registry& registry) { return registry.holds(address); });
    return found == std::end(_gRegistries) ? nullptr : found;
}

// Takes a registry whose range the new table overlaps, else a free one, else the one begun longest
// ago. With stamps 5, 6, 7 and 8 in use, 5 is given up together with its pieces.
Registry& _chooseRegistry(u_long start, u_long end) {
    Registry* chosen = nullptr;
    for (Registry& registry : _gRegistries) {
        // The loop goes on after a match because a new table may lie across several old ones. An
        // old range left standing could make _findRegistry answer with the wrong registry.
        if (registry.overlaps(start, end)) {
            registry.start = registry.end = 0;
            chosen = &registry;
        }
    }
    if (!chosen) {
        const auto free = std::ranges::find(_gRegistries, u_long{0}, &Registry::end);
        chosen = free != std::end(_gRegistries)
                     ? free
                     : std::ranges::min_element(_gRegistries, {}, &Registry::stamp);
    }
    return *chosen;
}

void _register(const void* owner, const Entry& entry) {
    Registry* const registry = _findRegistry(owner);
    if (!registry || !registry->isTracking) {
        return;
    }
    // One piece that cannot be taken gives up the whole table until it is begun again, along with
    // the pieces taken earlier. Identifier 4095 and the 512th piece still pass; 4096 and the 513th
    // do not.
    if (!entry.packet || entry.identifier >= IDENTIFIERS || registry->count == ENTRIES_MAX) {
        registry->isTracking = false;
        return;
    }
    registry->entries[registry->count++] = entry;
    registry->isSorted = false;
}

/// False when a packet was registered twice.
bool _sort(Registry& registry) {
    const std::span entries(registry.entries, registry.count);
    if (!registry.isSorted) {
        // std::less orders pointers to unrelated objects, for which a plain < promises nothing.
        // The order also serves the binary search in Submission::find, and it puts equal addresses
        // side by side for the check below.
        std::ranges::sort(entries, std::less(), &Entry::packet);
        registry.isSorted = true;
    }
    return std::ranges::adjacent_find(entries, {}, &Entry::packet) == entries.end();
}

// --- One table on its way to the GPU

/// An entry's packet as it was met, and what takes its place.
struct Piece {
    const ForegroundSource* source; // null without one in the pack
    // Counts of the commands met in the packet. A strip must show no draw mode and one sprite,
    // another piece one of both.
    u32 drawModes, sprites;
    bool isFailed;
    ForegroundSprite sprite;
    GpuState state;
    s32 stagedCell; // -1 unless staged
    bool isReplaced;
    // Its packets are linked into the table itself, so _gPieces must not be resized between
    // replace() and the end of drawReplaced().
    ForegroundLayout layout;
};

struct LinkChange {
    libgpu::Record* record;
    u_long tag; // as it was
};

// They keep their memory from frame to frame.
std::vector<Piece> _gPieces; // by entry
std::vector<LinkChange> _gChanges;
ForegroundStage _gStage;

// Handles a single submission. begin() pairs the entries with the pack's sources, the walk through
// observe() records what the packets hold, replace() builds layouts for those that match, and
// drawReplaced() sends the table with them. The entries and _gPieces share their indices, so the
// registry must be sorted beforehand and stay unchanged meanwhile.
class Submission {
public:
    Submission(Registry& registry, const ForegroundPack& pack, s32 lines)
        : mEntries(registry.entries, registry.count), mPack(pack), mLines(lines) {}

    // Sends the table by one DrawOTag on whichever path it takes, and returns the number of pieces
    // replaced; 0 means that it went out as it was.
    u32 draw(void* ot, const GpuState& start, bool allowStaging);

private:
    void begin();
    bool needsStaging() const;
    Piece* find(const void* packet);
    static GpuWalkCallback observe;
    void observeSprite(Piece& piece, bool isStrip, const u32* words, const GpuState& state);
    bool matches(const Piece& piece, bool isStrip) const;
    bool fitsWidescreen(const Piece& piece, bool isStrip) const;
    bool replace(Piece& piece, bool isStrip);
    void drawReplaced(void* ot);

    std::span<const Entry> mEntries;
    const ForegroundPack& mPack;
    s32 mLines;
    bool mIsWide = Vantic_VideoGetWidescreen() != 0;
    bool mIsUsualDisplay = false;
    StageObservation mObservation = {};
};

// Bits 0 to 4 are the page, 7 and 8 the colour depth. Draw modes 0x15 and 0x35 differ in a blend
// bit alone and so count as the same page.
constexpr u32 TEXTURE_PAGE = 0x19F; // of a draw mode: without the blending

void Submission::begin() {
    if (_gPieces.size() < mEntries.size()) {
        _gPieces.resize(mEntries.size());
    }
    for (size_t i = 0; i < mEntries.size(); i++) {
        const ForegroundSource* const end = mPack.sources + mPack.sourceCount;
        // The binary search relies on the rising identifiers that cyForegroundParsePack insists
        // on.
        const ForegroundSource* const source = std::lower_bound(
            mPack.sources, end, mEntries[i].identifier,
            [](const ForegroundSource& each, u32 identifier) { return each.identifier < identifier; });
        Piece& piece = _gPieces[i];
        piece.source = source != end && source->identifier == mEntries[i].identifier ? source : nullptr;
        piece.drawModes = piece.sprites = 0;
        piece.isFailed = piece.isReplaced = false;
        piece.stagedCell = -1;
    }
    DISPENV display;
    GetDispEnv(&display);
    // Any other display rules out staging, and in widescreen it rules out replacements altogether.
    mIsUsualDisplay = displayIsPlain(display) && display.disp.x == 0 &&
                      std::ranges::count(BUFFER_ROWS, display.disp.y) != 0;
}

bool Submission::needsStaging() const {
    return mIsUsualDisplay && Vantic_VideoGetInternalResolution() > 1 &&
           std::any_of(mPack.sources, mPack.sources + mPack.sourceCount, [](const ForegroundSource& source) {
               return !source.isClamped && (source.width % TILE_SIZE || source.height % TILE_SIZE);
           });
}

/// Null for a packet that is no piece of the picture.
Piece* Submission::find(const void* packet) {
    const auto entry = std::ranges::lower_bound(mEntries, packet, std::less(), &Entry::packet);
    // lower_bound yields the first address not below the packet, so equality still has to be
    // checked.
    return entry != mEntries.end() && entry->packet == packet ? &_gPieces[entry - mEntries.begin()] : nullptr;
}

void Submission::observe(const void* packet, u32 index, const u32* words, u32 count, const GpuState& state,
                         void* context) {
    Submission& submission = *static_cast<Submission*>(context);
    Piece* const piece = submission.find(packet);
    const u32 word = words[0];
    if (piece && word != 0 && word != GPU_MERGE_MARKER) {
        if (word >> 24 == 0xE1) {
            // A second draw mode, or one that comes after the sprite, makes the packet unfit for
            // replacement.
            piece->isFailed |= piece->drawModes++ != 0 || piece->sprites != 0;
        } else {
            submission.observeSprite(*piece, submission.mEntries[piece - _gPieces.data()].isStrip, words,
                                     state);
        }
    }
    // Packets that are no pieces are reported too, because the stage may borrow only pages that
    // the frame leaves alone.
    cyForegroundStageObserve(packet, index, words, count, state, &submission.mObservation);
}

void Submission::observeSprite(Piece& piece, bool isStrip, const u32* words, const GpuState& state) {
    // The test stops at its first true part, so sprites counts just those met after the right
    // number of draw modes. Another kind of command or a second sprite fails the piece.
    if (!isSizedSprite(words[0]) || piece.drawModes != (isStrip ? 0 : 1) || piece.sprites++ != 0) {
        piece.isFailed = true;
        return;
    }
    piece.sprite = foregroundSprite(words);
    piece.state = state;
    if (_gStage.isReady() && matches(piece, isStrip) && !piece.source->isClamped &&
        !piece.sprite.isWholeTiles()) {
        ForegroundSource source = *piece.source;
        // matches() ignored the blend bits, so the page bits come from the state in force and not
        // from the pack.
        source.texturePage = state.drawMode & TEXTURE_PAGE_BITS;
        piece.stagedCell = _gStage.add(source);
    }
}

/// Whether the sprite is the very one that the pack has.
bool Submission::matches(const Piece& piece, bool isStrip) const {
    const ForegroundSprite& sprite = piece.sprite;
    const ForegroundSource* const source = piece.source;
    // Asked during the walk and again by replace(), because a later command of the packet may have
    // set isFailed since. The counts are tested before the sprite and the state, which hold old
    // values until a sprite has been met.
    return source && !piece.isFailed && piece.drawModes == (isStrip ? 0 : 1) && piece.sprites == 1 &&
           piece.state.textureWindow == 0 && sprite.width == source->width &&
           sprite.height == source->height && sprite.u == source->u && sprite.v == source->v &&
           sprite.clut == source->clut && ((piece.state.drawMode ^ source->texturePage) & TEXTURE_PAGE) == 0;
}

/// Whether its tiles can be drawn: in a squeezed picture they must begin and end on whole pixels and within
/// the clip.
bool Submission::fitsWidescreen(const Piece& piece, bool isStrip) const {
    if (!mIsWide) {
        return true;
    }
    const GpuState& state = piece.state;
    const s32 clipWidth = state.clipX1 - state.clipX0 + 1;
    const bool isWithinDisplay =
        state.clipX0 >= 0 && state.clipX1 < PICTURE_WIDTH && state.clipY0 >= 0 && state.clipY1 < 2 * mLines;
    // An unusual display refuses the piece. On the usual one, a clip that reaches outside the
    // display's area passes without the tests below.
    if (!mIsUsualDisplay || !isWithinDisplay) {
        return mIsUsualDisplay;
    }
    const s32 left = piece.sprite.x + state.offsetX, right = left + piece.sprite.width;
    // Widths of whole tiles are exempt. A piece 40 wide that starts at 100 ends at 140, a multiple
    // of 4, and passes; starting at 102 it ends at 142 and fails.
    const bool endsBetween = piece.sprite.width % TILE_SIZE != 0 && right % 4 != 0;
    // One view's backdrop is wider than the screen.
    const HdLocation& at = gHd.location;
    const bool maySpill = at.stage == STAGE_SHELTER && at.area == area::ShelterR47 && at.view == 20 &&
                          piece.source->identifier >= 4000 && piece.source->identifier <= 4002;
    // The right edge is exclusive but clipX1 inclusive, hence the + 1: with a clip of 0 to 319 an
    // edge at 320 is not cut, one at 321 is.
    const bool isCut = !isStrip && !maySpill && clipWidth == PICTURE_WIDTH &&
                       (left < state.clipX0 || right > state.clipX1 + 1);
    return !endsBetween && !isCut;
}

bool Submission::replace(Piece& piece, bool isStrip) {
    if (!matches(piece, isStrip) || !fitsWidescreen(piece, isStrip)) {
        return false;
    }
    const ForegroundSource& source = *piece.source;
    const s32 page = _gStage.pageOf(piece.stagedCell);
    u32 drawMode = piece.state.drawMode;
    ForegroundTiles type = ForegroundTiles::WHOLE;
    if (source.isClamped) {
        type = ForegroundTiles::CLAMPED;
    } else if (page >= 0) {
        constexpr u32 DIRECT_COLORS = 0x100;
        type = ForegroundTiles::STAGED;
        // Keeps the blend bits and swaps page and colour depth: 0xE1000015 with borrowed page 11
        // becomes 0xE100010B.
        drawMode = (drawMode & ~TEXTURE_PAGE) | DIRECT_COLORS | static_cast<u32>(page);
    } else if (!piece.sprite.isWholeTiles()) {
        return false;
    }
    const GpuState& state = piece.state;
    const RECT clip = {static_cast<s16>(state.clipX0), static_cast<s16>(state.clipY0),
                       static_cast<s16>(state.clipX1 - state.clipX0 + 1),
                       static_cast<s16>(state.clipY1 - state.clipY0 + 1)};
    if (!cyForegroundBuildLayout(&piece.layout, piece.sprite, drawMode, clip, state.offsetX, state.offsetY,
                                 mPack.atlasKey, source.firstCell, type)) {
        return false;
    }
    if (type == ForegroundTiles::STAGED) {
        s32 cell = piece.stagedCell;
        // Tiles lie four to a row and 16 rows deep in a borrowed page, so cell 70 sits in column 2
        // of row 1 and gets u 32, v 16.
        for (ForegroundLayout::Cell& tile : piece.layout.cells) {
            tile.sprite.u0 = static_cast<u8>(cell % 4 * TILE_SIZE);
            tile.sprite.v0 = static_cast<u8>(cell / 4 % 16 * TILE_SIZE);
            cell++;
        }
    }
    if (mIsWide) {
        // Must follow the loop above, which would otherwise give the added cells coordinates in
        // the borrowed page as well.
        addSideExtension(piece.layout, mPack, source);
    }
    return true;
}

/// Links the layouts into the table for as long as it takes to copy it into the GPU's queue.
void Submission::drawReplaced(void* ot) {
    constexpr u32 PACKETS_MAX = 65536;
    _gChanges.clear();
    auto* record = static_cast<libgpu::Record*>(ot);
    // The step limit ends the walk even if the links run in a circle.
    for (u32 i = 0; i < PACKETS_MAX && record->tag > libgpu::HIGHEST_BAD_LINK && record->tag != OT_END; i++) {
        auto* const next = reinterpret_cast<libgpu::Record*>(record->tag);
        // Looks one packet ahead, because replacing a packet means changing the tag that points to
        // it.
        Piece* const piece = find(next);
        if (piece && piece->isReplaced) {
            _gChanges.push_back({record, record->tag});
            // The layout takes over the link to whatever followed the piece, and the walk resumes
            // at restoreClip. If the next packet is a piece too, its layout is hung on there.
            record->tag = piece->layout.link(next->tag);
            record = reinterpret_cast<libgpu::Record*>(&piece->layout.restoreClip);
        } else {
            record = next;
        }
    }
    DrawOTag(ot);
    // Undoing the links lets the same table be submitted again and leaves no pointer into _gPieces
    // behind.
    for (const LinkChange& change : _gChanges) {
        change.record->tag = change.tag;
    }
}

u32 Submission::draw(void* ot, const GpuState& start, bool allowStaging) {
    begin();
    GpuState state = start;
    _gStage.end();
    // This walk has no observer: it shows whether the table can be walked at all before the stage
    // is begun.
    if (allowStaging && needsStaging() && (!cyGpuWalkOt(state, ot, nullptr, nullptr) || !_gStage.begin())) {
        DrawOTag(ot);
        return 0;
    }
    cyForegroundStageBegin(mObservation, _gStage.known());
    // The walk above may have advanced the state, so the observing one starts afresh.
    state = start;
    if (!cyGpuWalkOt(state, ot, observe, this)) {
        DrawOTag(ot);
        return 0;
    }
    if (_gStage.isReady()) {
        // Has to wait for the end of the walk, since even the table's last packet may use a page.
        _gStage.choosePages(mObservation);
    }
    u32 replaced = 0;
    for (size_t i = 0; i < mEntries.size(); i++) {
        _gPieces[i].isReplaced = replace(_gPieces[i], mEntries[i].isStrip);
        replaced += _gPieces[i].isReplaced;
    }
    if (replaced == 0) {
        DrawOTag(ot);
        return 0;
    }
    if (_gStage.isReady()) {
        // The borrowed pages must hold their texels before the table is drawn, and they are put
        // back after it. With nothing replaced, neither step is reached.
        _gStage.upload();
    }
    drawReplaced(ot);
    if (_gStage.isReady()) {
        _gStage.restore();
    }
    return replaced;
}

} // namespace

u32 cyForegroundSubmitOt(void* ot, const GpuState* startState, const ForegroundPack* pack, s32 lines,
                         bool allowStaging) {
    Registry* const registry = _findRegistry(ot);
    // The order matters: _sort runs last, on a table that passed the other tests. The address may
    // be that of any entry, as the registry is found by range.
    if (!registry || !registry->isTracking || !startState || !pack || registry->count == 0 ||
        pack->atlasKey == 0 || pack->sourceCount < 1 || pack->sourceCount > FOREGROUND_SOURCES_MAX ||
        (lines != 240 && lines != 256) || !_sort(*registry)) {
        DrawOTag(ot);
        return 0;
    }
    return Submission(*registry, *pack, lines).draw(ot, *startState, allowStaging);
}

} // namespace host

using namespace host;

// Starts tracking a table. The same address in a later frame overlaps its old registry, which is
// then taken again and emptied. Refused arguments change nothing and return the current epoch.
u32 cyForegroundBeginOt(void* ot, s32 entries) {
    constexpr s32 TABLE_ENTRIES_MAX = 65536;
    const u_long start = reinterpret_cast<u_long>(ot);
    const u_long end = start + static_cast<u_long>(entries) * sizeof(OT_TYPE);
    // end < start catches a range that wraps round the address space.
    if (!ot || entries <= 0 || entries > TABLE_ENTRIES_MAX || end < start) {
        return _gEpoch;
    }
    Registry& registry = _chooseRegistry(start, end);
    registry.start = start;
    registry.end = end;
    registry.stamp = ++_gEpoch;
    registry.count = 0;
    registry.isTracking = true;
    registry.isSorted = false;
    return registry.stamp;
}

void cyForegroundRegister(const void* owner, const void* packet, u32 identifier) {
    _register(owner, {packet, identifier, false});
}

// For a packet that holds its sprite alone; with a draw mode inside, it would fail in the walk and
// stay native.
void cyForegroundRegisterStrip(const void* owner, const void* packet, u32 identifier) {
    _register(owner, {packet, identifier, true});
}
