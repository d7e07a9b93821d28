// Puts pictures and sound into one run of sectors.
#include "discmake/movie.h"

#include "discmake/audio_encode.h"
#include "discmake/bytes.h"
#include "discmake/content/all_cores.h"
#include "discmake/picture_encode.h"

#include <algorithm>
#include <cassert>

namespace {

// Interleaves compressed pictures with sound in the order in which the drive reads them.
// movieSectors works in two passes: the frames are painted and compressed on several threads, then
// one loop puts their parts and the sound into the run. Both passes use the same rule for which
// sectors are sound, so they agree only while each frame takes exactly ten sectors. Sound must be
// made in order, because its clock and encoder carry on from sector to sector.
constexpr size_t SECTORS_PER_FRAME = 10;
constexpr size_t SOUND_INTERVAL = 8; // one sector plays as long as eight take to read
constexpr size_t STREAM_HEADER_BYTES = 32;
constexpr size_t SECTOR_PICTURE_BYTES = SECTOR_DATA_BYTES - STREAM_HEADER_BYTES;
constexpr u32 STREAM_MARKER = 0x0160;
constexpr u32 STREAM_VIDEO = 0x8001;

class Sound {
public:
    explicit Sound(double (*listen)(double seconds, bool isRight)) : mListen(listen) {}

    void addTo(SectorRun& run) {
        std::vector<s16> samples;
        for (size_t i = 0; i != XA_SECTOR_FRAMES; i++) {
            // Worked out from the running count, so rounding errors don't add up over a long
            // sound.
            const double seconds = static_cast<double>(mFrames++) / XA_FRAMES_PER_SECOND;
            for (const bool isRight : {false, true}) {
                // Left comes first, then right. Clamping before the scaling keeps the value within
                // 16 bits.
                samples.push_back(static_cast<s16>(std::clamp(mListen(seconds, isRight), -1.0, 1.0) * 32000));
            }
        }
        run.addAudio(mEncoder.sector(samples));
    }

private:
    double (*mListen)(double seconds, bool isRight);
    XaEncoder mEncoder;
    size_t mFrames = 0;
};

} // namespace

SectorRun movieSectors(const MovieSource& movie) {
    const auto isSound = [&movie](size_t sector) {
        return movie.listen && sector % SOUND_INTERVAL == SOUND_INTERVAL - 1;
    };
    std::vector<std::vector<u8>> pictures(static_cast<size_t>(movie.frames));
    onAllCores(pictures.size(), [&](size_t frame) {
        size_t count = 0;
        for (size_t i = 0; i != SECTORS_PER_FRAME; i++) {
            // Frames 0 to 2 have one sound sector each and 9 for the picture; frame 3 covers
            // sectors 30 to 39, has sound in 31 and 39 and keeps 8.
            count += !isSound(frame * SECTORS_PER_FRAME + i);
        }
        pictures[frame] = pictureEncode(movie.width, movie.height, movie.paint(static_cast<s32>(frame)),
                                        count * SECTOR_PICTURE_BYTES);
        assert(!pictures[frame].empty());
        // Padded to full sectors, from which the second pass gets the count back by division.
        pictures[frame].resize(count * SECTOR_PICTURE_BYTES);
    });
    // `listen` may be null here: a silent movie has no sound sectors, so addTo is never called.
    Sound sound(movie.listen);
    SectorRun run;
    for (size_t frame = 0; frame != pictures.size(); frame++) {
        const std::vector<u8>& picture = pictures[frame];
        const size_t count = picture.size() / SECTOR_PICTURE_BYTES;
        for (size_t index = 0; index != count;) {
            if (isSound(run.size())) {
                sound.addTo(run);
                continue;
            }
            std::vector<u8> sector(STREAM_HEADER_BYTES);
            putLe16(sector, 0, STREAM_MARKER);
            putLe16(sector, 2, STREAM_VIDEO);
            putLe16(sector, 4, static_cast<u32>(index));
            putLe16(sector, 6, static_cast<u32>(count));
            // Frames count from 1, the parts of a frame from 0.
            putLe32(sector, 8, static_cast<u32>(frame + 1));
            const auto part = picture.begin() + static_cast<s64>(index * SECTOR_PICTURE_BYTES);
            sector.insert(sector.end(), part, part + SECTOR_PICTURE_BYTES);
            run.addMovieData(sector);
            index++;
        }
        // The loop stops at the last picture part. Frame 3 stops at 39 sectors, and the sound in
        // sector 39 brings the run to 40.
        if (run.size() % SECTORS_PER_FRAME != 0) { // a frame may end with its sound
            sound.addTo(run);
        }
    }
    return run;
}

SectorRun soundSectors(double seconds, double (*listen)(double seconds, bool isRight)) {
    Sound sound(listen);
    SectorRun run;
    // Each pass adds eight sectors but sound for one, hence the factor on the right. The end is
    // rounded up to a whole sound sector, and zero seconds give an empty run.
    while (static_cast<double>(run.size()) * XA_SECTOR_FRAMES <
           seconds * XA_FRAMES_PER_SECOND * SOUND_INTERVAL) {
        sound.addTo(run);
        run.addEmpty(SOUND_INTERVAL - 1);
    }
    return run;
}
