// Movies as the drive streams them: ten sectors a frame, at 15 frames a second. Every eighth sector is sound.
#pragma once

#include "discmake/sector_run.h"

constexpr s32 MOVIE_FRAMES_PER_SECOND = 15;

struct MovieSource {
    s32 width, height; ///< multiples of 16
    s32 frames;
    /// Pixels of 15 bits, row by row. Several threads paint at once.
    std::vector<u16> (*paint)(s32 frame);
    /// The sound's level from -1 to 1 after so many seconds; null for a silent movie.
    double (*listen)(double seconds, bool isRight);

    bool operator==(const MovieSource&) const = default;
};

SectorRun movieSectors(const MovieSource& movie);

/// Sound alone, for scenes.
SectorRun soundSectors(double seconds, double (*listen)(double seconds, bool isRight));
