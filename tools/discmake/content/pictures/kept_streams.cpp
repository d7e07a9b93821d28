/*
 * Turns what a movie or a sound is made of into a hash, which kept() gets as the key of the
 * encoded sectors. keptMovie() and keptSound() sample their source into a Hash; _kept() then mixes
 * in the encoders' own sum and passes the encoding on as a callback. So painting and listening
 * happen on each call, whatever is kept. A new property that shapes the stream has to be added to
 * the hash too, or a change of it goes unnoticed.
 */
#include "discmake/content/pictures/kept_streams.h"

#include "discmake/content/all_cores.h"
#include "discmake/content/kept.h"

#include <bit>
#include <cstring>

namespace {

struct Hash {
    u64 sum = 0xCBF29CE484222325;

    // The rotation makes the order count: the same values in another order give another sum.
    void add(u64 value) { sum = (std::rotl(sum, 5) ^ value) * 0x9E3779B97F4A7C15; }
};

u64 _hashOf(const std::vector<u16>& pixels) {
    constexpr size_t AT_ONCE = sizeof(u64) / sizeof(u16); // a movie's width and height are multiples of it
    Hash hash;
    for (size_t i = 0; i + AT_ONCE <= pixels.size(); i += AT_ONCE) {
        u64 some;
        std::memcpy(&some, &pixels[i], sizeof some);
        hash.add(some);
    }
    return hash.sum;
}

/// A few hundred times a second, left and right in turn: no sound is so short that it would be missed.
void _hear(Hash& hash, double seconds, double (*listen)(double seconds, bool isRight)) {
    constexpr double PER_SECOND = 499;
    bool isRight = false;
    // Time 0 is heard on the left, 1/499 s on the right, and so on. Without `listen` nothing is
    // added.
    for (double time = 0; listen && time < seconds; time += 1 / PER_SECOND) {
        hash.add(std::bit_cast<u64>(listen(time, isRight)));
        isRight = !isRight;
    }
}

/// What the encoders make of next to nothing: it changes with them.
u64 _encoders() {
    static const u64 sum = [] {
        const SectorRun run = movieSectors(
            {.width = 16,
             .height = 16,
             .frames = 8,
             .paint = [](s32 frame) { return std::vector<u16>(256, static_cast<u16>(frame * 2377)); },
             .listen = [](double seconds, bool isRight) { return seconds * (isRight ? 3 : -4); }});
        Hash hash;
        for (const u8 byte : run.raw()) {
            hash.add(byte);
        }
        return hash.sum;
    }();
    return sum;
}

template <typename Make> SectorRun _kept(const std::string& name, Hash hash, Make make) {
    hash.add(_encoders());
    return SectorRun::ofRaw(
        std::move(kept(name, std::to_string(hash.sum), [&] { return KeptParts{make().raw()}; })[0]));
}

} // namespace

SectorRun keptMovie(const std::string& name, const MovieSource& movie) {
    Hash hash;
    hash.add(static_cast<u64>(movie.width));
    hash.add(static_cast<u64>(movie.frames));
    std::vector<u64> frames(static_cast<size_t>(movie.frames));
    // Each core writes to its frame's own slot, and the loop below adds the slots in order, so the
    // sum does not depend on which core is done first.
    onAllCores(frames.size(), [&](size_t i) { frames[i] = _hashOf(movie.paint(static_cast<s32>(i))); });
    for (const u64 frame : frames) {
        hash.add(frame);
    }
    _hear(hash, static_cast<double>(movie.frames) / MOVIE_FRAMES_PER_SECOND, movie.listen);
    return _kept(name, hash, [&movie] { return movieSectors(movie); });
}

SectorRun keptSound(const std::string& name, double seconds, double (*listen)(double seconds, bool isRight)) {
    Hash hash;
    // Two lengths that end within the same step of _hear() give the same samples, so the length
    // counts by itself.
    hash.add(std::bit_cast<u64>(seconds));
    _hear(hash, seconds, listen);
    return _kept(name, hash, [=] { return soundSectors(seconds, listen); });
}
