// A run of CD sectors without their place on the disc: plain data, movie data and compressed audio side by
// side.
#pragma once

#include "vantic/types.h"

#include <cstddef>
#include <memory>
#include <span>
#include <vector>

constexpr size_t SECTOR_DATA_BYTES = 2048;  ///< form 1: data
constexpr size_t SECTOR_AUDIO_BYTES = 2324; ///< form 2: audio
constexpr size_t SECTOR_RAW_BYTES = 2352;   ///< as the image file holds it
constexpr size_t SECTOR_RAW_DATA = 24;      ///< where a raw sector's data begins

/// Copies are cheap: they share the sectors until one of them changes its own.
class SectorRun {
public:
    SectorRun() = default;
    /// Plain data, in as many sectors as it takes; what is left of the last one is zero.
    explicit SectorRun(std::span<const u8> bytes) { addData(bytes); }
    /// What raw() has given.
    static SectorRun ofRaw(std::vector<u8> bytes);

    void addData(std::span<const u8> bytes);
    void addEmpty(size_t sectors);
    /// One sector of a movie: its 32-byte stream header, then up to 2016 bytes of the frame.
    void addMovieData(std::span<const u8> bytes);
    /// One sector of XA audio, 37,800 stereo frames a second of 4 bits a sample: 18 sound groups of 128
    /// bytes.
    void addAudio(std::span<const u8> soundGroups);
    void add(const SectorRun& run);

    size_t size() const { return mSize; } ///< in sectors
    /// The 2048 bytes of a data sector.
    std::span<u8> data(size_t sector);
    /// All sectors as the image file holds them, but for their positions: piece by piece, or at once.
    std::vector<std::span<const u8>> pieces() const;
    std::vector<u8> raw() const;

private:
    struct SubHeader {
        u8 file;
        u8 channel;
        u8 mode;
        u8 coding;
    };
    struct Piece {
        size_t first; // of its sectors
        std::shared_ptr<std::vector<u8>> raw;
    };
    void _addSector(const SubHeader& subHeader, std::span<const u8> bytes, size_t capacity);
    static std::vector<u8>& _own(Piece& piece);

    std::vector<Piece> mPieces;
    size_t mSize = 0;
};
