// Runs of CD sectors: mode 2 with its two forms.
#include "discmake/sector_run.h"

#include <algorithm>
#include <cassert>
#include <iterator>
#include <utility>

namespace {

// Bits of a sub-header's mode.
constexpr u8 MODE_AUDIO = 0x04;
constexpr u8 MODE_DATA = 0x08;
constexpr u8 MODE_FORM2 = 0x20;
constexpr u8 MODE_REAL_TIME = 0x40;

constexpr u8 CODING_STEREO = 0x01;

// After 12 bytes of sync pattern and 3 of position.
constexpr size_t RAW_SECTOR_MODE = 15;
constexpr size_t RAW_SUB_HEADER = 16;

} // namespace

SectorRun SectorRun::ofRaw(std::vector<u8> bytes) {
    SectorRun run;
    // Counts whole sectors only.
    run.mSize = bytes.size() / SECTOR_RAW_BYTES;
    run.mPieces.push_back({0, std::make_shared<std::vector<u8>>(std::move(bytes))});
    return run;
}

/// Its bytes, which no other run has then.
std::vector<u8>& SectorRun::_own(Piece& piece) {
    // Runs share their pieces until one of them changes a byte. Then it gets its own copy, and the
    // others keep the old one.
    if (piece.raw.use_count() != 1) {
        piece.raw = std::make_shared<std::vector<u8>>(*piece.raw);
    }
    return *piece.raw;
}

void SectorRun::_addSector(const SubHeader& subHeader, std::span<const u8> bytes, size_t capacity) {
    assert(bytes.size() <= capacity);
    // Appending to a shared piece would also lengthen it in the other run, whose size wouldn't
    // count the new sector.
    if (mPieces.empty() || mPieces.back().raw.use_count() != 1) {
        mPieces.push_back({mSize, std::make_shared<std::vector<u8>>()});
    }
    std::vector<u8>& piece = *mPieces.back().raw;
    const size_t start = piece.size();
    // The new bytes are zero, so a short sector needs no padding, and the position stays zero
    // until the image is written. Growing may move the piece, so `raw` is taken afterwards.
    piece.resize(start + SECTOR_RAW_BYTES);
    u8* const raw = &piece[start];
    // The pattern's first and last byte, 0 and 11, stay zero.
    std::fill(raw + 1, raw + 11, u8{0xFF}); // the sync pattern
    raw[RAW_SECTOR_MODE] = 2;
    // The sub-header stands in the sector twice, at bytes 16 and 20.
    for (u8* copy : {raw + RAW_SUB_HEADER, raw + RAW_SUB_HEADER + 4}) {
        copy[0] = subHeader.file;
        copy[1] = subHeader.channel;
        copy[2] = subHeader.mode;
        copy[3] = subHeader.coding;
    }
    std::ranges::copy(bytes, raw + SECTOR_RAW_DATA);
    mSize++;
}

void SectorRun::addData(std::span<const u8> bytes) {
    if (mPieces.empty()) {
        mPieces.push_back({0, std::make_shared<std::vector<u8>>()});
        // The extra sector makes room for a last one that is only partly filled.
        mPieces[0].raw->reserve((bytes.size() / SECTOR_DATA_BYTES + 1) * SECTOR_RAW_BYTES);
    }
    for (size_t at = 0; at < bytes.size(); at += SECTOR_DATA_BYTES) {
        const size_t count = std::min(SECTOR_DATA_BYTES, bytes.size() - at);
        _addSector({0, 0, MODE_DATA, 0}, bytes.subspan(at, count), SECTOR_DATA_BYTES);
    }
}

void SectorRun::addEmpty(size_t sectors) {
    for (size_t i = 0; i != sectors; ++i) {
        _addSector({0, 0, MODE_DATA, 0}, {}, SECTOR_DATA_BYTES);
    }
}

void SectorRun::addMovieData(std::span<const u8> bytes) {
    _addSector({1, 1, MODE_DATA | MODE_REAL_TIME, 0}, bytes, SECTOR_DATA_BYTES);
}

void SectorRun::addAudio(std::span<const u8> soundGroups) {
    // Form 2 gives up error correction for more room, hence the other capacity.
    _addSector({1, 1, MODE_AUDIO | MODE_FORM2 | MODE_REAL_TIME, CODING_STEREO}, soundGroups,
               SECTOR_AUDIO_BYTES);
}

void SectorRun::add(const SectorRun& run) {
    for (const Piece& piece : run.mPieces) {
        // Shares the bytes instead of copying them. Only the start moves: a piece at 20, added to
        // a run of 100 sectors, starts at 120.
        mPieces.push_back({mSize + piece.first, piece.raw});
    }
    mSize += run.mSize;
}

std::span<u8> SectorRun::data(size_t sector) {
    // The piece before the first one that starts later. With starts at 0, 20 and 50, sector 20
    // finds 50 and steps back to 20. The sector must lie within the run.
    Piece& piece = *std::prev(std::ranges::upper_bound(mPieces, sector, {}, &Piece::first));
    // The span holds until sectors are added, which may move the bytes.
    return std::span(_own(piece))
        .subspan((sector - piece.first) * SECTOR_RAW_BYTES + SECTOR_RAW_DATA, SECTOR_DATA_BYTES);
}

std::vector<std::span<const u8>> SectorRun::pieces() const {
    std::vector<std::span<const u8>> all;
    for (const Piece& piece : mPieces) {
        // These are views, so the run must outlive them unchanged.
        all.push_back(*piece.raw);
    }
    return all;
}

std::vector<u8> SectorRun::raw() const {
    std::vector<u8> all;
    for (const Piece& piece : mPieces) {
        all.insert(all.end(), piece.raw->begin(), piece.raw->end());
    }
    return all;
}
