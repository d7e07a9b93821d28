// A run of CD sectors without their place on the disc: plain data, movie data and compressed audio side by
// side.
#pragma once

#include "vantic/types.h"

#include <cstddef>
#include <span>
#include <utility>
#include <vector>

constexpr size_t SECTOR_DATA_BYTES = 2048;  ///< form 1: data
constexpr size_t SECTOR_AUDIO_BYTES = 2324; ///< form 2: audio
constexpr size_t SECTOR_RAW_BYTES = 2352;   ///< as the image file holds it
constexpr size_t SECTOR_RAW_DATA = 24;      ///< where a raw sector's data begins

class SectorRun {
public:
    SectorRun() = default;
    /// Plain data, in as many sectors as it takes; what is left of the last one is zero.
    explicit SectorRun(std::span<const u8> bytes) { addData(bytes); }
    /// What raw() has given.
    static SectorRun ofRaw(std::vector<u8> bytes) {
        SectorRun run;
        run.mRaw = std::move(bytes);
        return run;
    }

    void addData(std::span<const u8> bytes);
    void addEmpty(size_t sectors);
    /// One sector of a movie: its 32-byte stream header, then up to 2016 bytes of the frame.
    void addMovieData(std::span<const u8> bytes);
    /// One sector of XA audio, 37,800 stereo frames a second of 4 bits a sample: 18 sound groups of 128
    /// bytes.
    void addAudio(std::span<const u8> soundGroups);
    void add(const SectorRun& run);

    size_t size() const { return mRaw.size() / SECTOR_RAW_BYTES; } ///< in sectors
    /// The 2048 bytes of a data sector.
    std::span<u8> data(size_t sector);
    /// All sectors as the image file holds them, but for their positions.
    std::span<const u8> raw() const { return mRaw; }

private:
    struct SubHeader {
        u8 file;
        u8 channel;
        u8 mode;
        u8 coding;
    };
    void _addSector(const SubHeader& subHeader, std::span<const u8> bytes, size_t capacity);

    std::vector<u8> mRaw;
};
