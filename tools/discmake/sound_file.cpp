// Sounds as the engine loads them.
#include "discmake/sound_file.h"

#include "discmake/bytes.h"

#include <algorithm>
#include <cassert>
#include <cstring>

namespace {

constexpr size_t BLOCK_SAMPLES = 28;
constexpr size_t BLOCK_BYTES = 16;
enum BlockFlags : u8 { BLOCK_END = 1, BLOCK_REPEAT = 2, BLOCK_LOOP_START = 4 };

struct Prediction {
    s32 last, older;
};
// Weights in 64ths: {115, -52} predicts 115/64 of the last sample less 52/64 of the one before it.
// The index is the filter's number in a block's first byte.
constexpr Prediction FILTERS[] = {{0, 0}, {60, 0}, {115, -52}, {98, -55}, {122, -60}};

struct Block {
    u8 bytes[BLOCK_BYTES];
    Prediction end; // the last two samples as they will be heard
    s64 error;
};

/// `from` holds the two samples heard before. A block that gets worse than `errorMax` is left unfinished.
Block _encodeBlock(std::span<const s16> samples, u32 filter, s32 shift, Prediction from, s64 errorMax) {
    Block block = {};
    // The filter is in the upper four bits and the shift in the lower four: filter 2 with shift 5
    // gives 0x25. encodeSamples() takes them apart again to try the same pair on the next block.
    block.bytes[0] = static_cast<u8>(filter << 4 | static_cast<u32>(shift));
    // A block that stops early has an error of at least `errorMax`, so the caller's comparison
    // turns it down and its missing samples don't matter.
    for (size_t i = 0; i != BLOCK_SAMPLES && block.error < errorMax; ++i) {
        // Past the end of the samples the block is filled up with silence.
        const s32 wanted = i < samples.size() ? samples[i] : 0;
        // Both products are rounded down on their own: after 500 and then 1000, filter 2 gives
        // -407 + 1796 = 1389.
        const s32 predicted =
            (from.older * FILTERS[filter].older >> 6) + (from.last * FILTERS[filter].last >> 6);
        // One step of a nibble: 4096 at shift 0, 1 at shift 12. Small shifts reach far, large ones
        // are fine.
        const s32 unit = 0x1000 >> shift;
        const s32 distance = wanted - predicted;
        // Half a unit away from zero makes the division round to the nearest step: with a unit of
        // 4, a distance of 5 gives 1 and -6 gives -2. Four signed bits hold -8 to 7.
        const s32 nibble = std::clamp((distance + (distance < 0 ? -unit : unit) / 2) / unit, -8, 7);
        const s32 heard = std::clamp(predicted + nibble * unit, -32768, 32767);
        // Samples start at byte 2, behind the header and the flags; the even one of a pair takes
        // the lower four bits.
        block.bytes[2 + i / 2] |= static_cast<u8>((nibble & 15) << (i % 2 * 4));
        block.error += s64{heard - wanted} * (heard - wanted);
        // Prediction goes on from what is heard, not from what was wanted, so that rounding errors
        // don't add up unnoticed.
        from = {heard, from.last};
    }
    block.end = from;
    return block;
}

u32 _tag(const char (&letters)[5]) {
    // Read with the low byte first, as ImageWriter::put32() writes it, so the letters stand in the
    // file in reading order.
    return getLe32(std::span(reinterpret_cast<const u8*>(letters), 4), 0);
}

class ImageWriter {
public:
    size_t size() const { return mBytes.size(); }
    void put8(u32 value) { mBytes.push_back(static_cast<u8>(value)); }
    void put16(u32 value) {
        put8(value);
        put8(value >> 8);
    }
    void put32(u32 value) {
        put16(value);
        put16(value >> 16);
    }
    void set16(size_t at, u32 value) { putLe16(mBytes, at, value); }
    std::vector<u8> take() { return std::move(mBytes); }

private:
    std::vector<u8> mBytes;
};

void _putControls(ImageWriter& image) {
    constexpr u32 FULL_VOLUME = 127, PAN_CENTRE = 64, INSTANCES = 2, PRIORITY = 0x40;
    image.put32(_tag("oneC"));
    image.put8(0);
    image.put8(FULL_VOLUME);
    image.put8(PAN_CENTRE);
    image.put8(INSTANCES);
    image.put16(0); // may be played again at once
    image.put16(0);
    image.put16(PRIORITY);
    image.put16(0);
}

// Writes 24 bytes; the order and width of the calls are the layout.
void _putNote(ImageWriter& image, const EffectNote& note) {
    constexpr u32 OF_THE_LAYER = 0x80, NONE = 0xFFFF, PRIORITY = 0x40;
    image.put32(_tag("oneV"));
    image.put16(0); // of this bank
    image.put8(note.group);
    image.put8(0);
    image.put16(note.delay);
    image.put16(note.gate);
    image.put8(OF_THE_LAYER);
    image.put8(note.volume);
    image.put16(0); // some reverb
    image.put16(PRIORITY);
    image.put16(NONE);
    // The key in 128ths: key 60 becomes 7680.
    image.put16(note.key * 128u);
    image.put16(NONE);
}

// Copies the records just as they lie in memory, so their layout is the file's layout and they may
// not hold pointers or containers.
template <class Record> void _append(std::vector<u8>& bytes, const std::vector<Record>& records) {
    const u8* const first = reinterpret_cast<const u8*>(records.data());
    bytes.insert(bytes.end(), first, first + records.size() * sizeof(Record));
}

} // namespace

std::vector<u8> encodeSamples(std::span<const s16> samples, bool loops) {
    std::vector<u8> blocks;
    Prediction heard = {};
    for (size_t start = 0; start < samples.size(); start += BLOCK_SAMPLES) {
        const std::span<const s16> part =
            samples.subspan(start, std::min(BLOCK_SAMPLES, samples.size() - start));
        // Another block than last time lies before the start of a loop, so nothing may be predicted there.
        const u32 filters = start == 0 ? 1 : std::size(FILTERS);
        // The last block's way is a good one: most others are soon worse, and needn't be followed to their
        // end.
        Block best = {.error = INT64_MAX};
        // From the second block on, the filter and shift of the block before set the first limit.
        if (start != 0) {
            const u8 last = blocks[blocks.size() - BLOCK_BYTES];
            best = _encodeBlock(part, last >> 4, last & 15, heard, INT64_MAX);
            // The loop below meets the same pair again, and its true error is then below this
            // limit by one. So a tie goes to the lowest filter and shift, whatever the block
            // before used.
            best.error++; // the first of several equal ones is taken
        }
        for (u32 filter = 0; filter != filters; ++filter) {
            for (s32 shift = 0; shift <= 12; ++shift) {
                const Block block = _encodeBlock(part, filter, shift, heard, best.error);
                if (block.error < best.error) {
                    best = block;
                }
            }
        }
        // The next block is predicted from the decoded samples of the chosen block, which makes
        // the order of the blocks matter.
        heard = best.end;
        blocks.insert(blocks.end(), best.bytes, best.bytes + BLOCK_BYTES);
    }
    if (!blocks.empty()) {
        // The flags are in a block's second byte. A sound of a single block gets both sets: 4 | 1
        // | 2 = 7 when it loops.
        blocks[1] |= loops ? BLOCK_LOOP_START : 0;
        blocks[blocks.size() - BLOCK_BYTES + 1] |= loops ? BLOCK_END | BLOCK_REPEAT : BLOCK_END;
    }
    return blocks;
}

std::vector<u8> effectImage(u16 bankId, const std::map<u8, std::vector<EffectNote>>& effects) {
    // The table reaches up to the highest number, not just over the effects there are. An empty
    // map has no last element to ask.
    const u32 count = effects.empty() ? 0 : effects.rbegin()->first + 1u;
    ImageWriter image;
    image.put32(0);
    image.put16(bankId);
    image.put16(count);
    const size_t offsets = image.size();
    // An even number of entries keeps the effects at multiples of four. Effects 0 and 2 make a
    // count of 3 but 4 entries, so the first effect begins at 8 + 8 = 16. Entry 1 stays 0.
    for (u32 i = 0; i != (count + 1) / 2 * 2; ++i) {
        image.put16(0);
    }
    for (const auto& [number, notes] : effects) {
        // Set before the effect is written, while the size is still its start. With one note,
        // effect 0 takes 16 + 24 + 4 bytes, and effect 2 follows at 60.
        image.set16(offsets + number * 2u, static_cast<u32>(image.size()));
        _putControls(image);
        for (const EffectNote& note : notes) {
            _putNote(image, note);
        }
        image.put32(_tag("endC"));
    }
    return image.take();
}

void SongWriter::event(std::span<const u8> bytes) {
    // Seven bits to a byte, highest first, with the top bit set on all but the last: a pause of
    // 200 becomes 0x81 0x48. Leading zero groups are left out. Four bytes hold pauses below 2^28.
    for (s32 shift = 21; shift > 0; shift -= 7) {
        if (mPause >> shift) {
            mTrack.push_back(static_cast<u8>(mPause >> shift | 0x80));
        }
    }
    mTrack.push_back(mPause & 0x7F);
    mPause = 0;
    mTrack.insert(mTrack.end(), bytes.begin(), bytes.end());
}

void SongWriter::tempo(u32 quartersPerMinute) {
    // Microseconds to a quarter, in three bytes: 120 gives 500,000, or 07 A1 20. It takes at least
    // 4 quarters a minute to fit, and 0 would divide by zero.
    const u32 quarter = 60'000'000 / quartersPerMinute;
    event({0xFF, 0x51, 3, static_cast<u8>(quarter >> 16), static_cast<u8>(quarter >> 8),
           static_cast<u8>(quarter)});
}

void SongWriter::startLoop(u8 times) {
    // A pause before the loop goes with this event; the count follows at once, since event() has
    // reset the pause.
    event({0xB0, 99, 20});
    event({0xB0, 6, times});
}

void SongWriter::endLoop() {
    event({0xB0, 99, 30});
}

std::vector<u8> SongWriter::finish() {
    // Takes up a pause still waiting, and must come before the track is measured.
    event({0xFF, 0x2F});
    // One track; the rate and the track's length follow.
    constexpr u8 HEADER[22] = {'M', 'T', 'h', 'd', 0, 0, 0, 6, 0, 0, 0, 1, 0, 0, 'M', 'T', 'r', 'k'};
    std::vector<u8> file(sizeof HEADER + mTrack.size());
    std::ranges::copy(HEADER, file.begin());
    std::ranges::copy(mTrack, file.begin() + sizeof HEADER);
    // MIDI files have the high byte first, unlike the rest here. The rate is at 12, and the
    // track's length at 18 counts what follows the 22 bytes.
    file[12] = static_cast<u8>(mTicksPerQuarter >> 8);
    file[13] = static_cast<u8>(mTicksPerQuarter);
    putBe32(file, 18, static_cast<u32>(mTrack.size()));
    return file;
}

std::vector<u8> soundFile(const SoundBank& bank) {
    SndBankPayload header = {.tag = _tag("Bank"),
                             .bankId = bank.id,
                             .groupCount = static_cast<u8>(bank.groups.size()),
                             .layerCount = static_cast<u8>(bank.layers.size()),
                             .imageBytes = static_cast<u16>(bank.image.size()),
                             .waveBytes = static_cast<s32>(bank.waves.size())};
    // Only room for the header so far: it is copied in once the place of the waves is known.
    std::vector<u8> file(sizeof header);
    _append(file, bank.groups);
    _append(file, bank.layers);
    _append(file, bank.image);
    // Rounded up to a multiple of four: 61 bytes become 64.
    file.resize((file.size() + 3) & ~size_t{3});
    // The header has 16 bits for the waves' offset, so all that lies before them must fit.
    assert(file.size() <= 0xFFFF);
    header.waveBlockOffset = static_cast<u16>(file.size());
    std::memcpy(file.data(), &header, sizeof header);
    _append(file, bank.waves);
    return file;
}
