/*
 * Reduces a picture to 256 colours by median cut. The distinct colours are split again and again
 * at the median of their widest channel, and each group is averaged into an entry of the palette.
 * Then each pixel gets the number of its nearest entry, packed two to a word. Up to 256 distinct
 * colours get entries of their own.
 */
#include "discmake/content/pictures/paletted_picture.h"

#include <algorithm>

namespace {

s32 _channel(u16 color, s32 number) {
    return color >> 5 * number & 31;
}

/// The colours that stand for all of `first` to `last`: halves them where they differ most.
void _choose(u16* first, u16* last, std::span<u16> chosen) {
    const std::span<u16> colors(first, last);
    // A lone colour fills all entries left to it, so spare ones are duplicates. Without colours,
    // count becomes 1 and the mean 0.
    if (chosen.size() == 1 || colors.size() < 2) {
        s32 sums[3] = {};
        for (const u16 color : colors) {
            for (s32 i = 0; i != 3; i++) {
                sums[i] += _channel(color, i);
            }
        }
        const s32 count = std::max<s32>(static_cast<s32>(colors.size()), 1);
        const auto mean = [&](s32 i) { return (sums[i] + count / 2) / count << 5 * i; };
        std::ranges::fill(chosen, static_cast<u16>(mean(0) | mean(1) | mean(2)));
        return;
    }
    s32 widest = 0, width = -1;
    for (s32 i = 0; i != 3; i++) {
        const auto [low, high] =
            std::ranges::minmax(colors, {}, [i](u16 color) { return _channel(color, i); });
        if (_channel(high, i) - _channel(low, i) > width) {
            width = _channel(high, i) - _channel(low, i);
            widest = i;
        }
    }
    // From two colours up, neither half is empty. The halves needn't be sorted, so nth_element is
    // enough.
    u16* const middle = first + colors.size() / 2;
    std::nth_element(first, middle, last,
                     [widest](u16 a, u16 b) { return _channel(a, widest) < _channel(b, widest); });
    _choose(first, middle, chosen.first(chosen.size() / 2));
    _choose(middle, last, chosen.subspan(chosen.size() / 2));
}

u8 _nearest(std::span<const u16> colors, u16 color) {
    const auto distance = [color](u16 other) {
        s32 sum = 0;
        for (s32 i = 0; i != 3; i++) {
            const s32 way = _channel(color, i) - _channel(other, i);
            sum += way * way;
        }
        return sum;
    };
    return static_cast<u8>(std::ranges::min_element(colors, {}, distance) - colors.begin());
}

} // namespace

PalettedPicture inFewColors(std::span<const u16> pixels) {
    constexpr size_t PER_WORD = 2;
    std::vector<u16> each(pixels.begin(), pixels.end());
    std::ranges::sort(each);
    each.erase(std::ranges::unique(each).begin(), each.end());
    PalettedPicture picture = {.colors = {}, .words = std::vector<u16>(pixels.size() / PER_WORD)};
    _choose(each.data(), each.data() + each.size(), picture.colors);
    // Remembers the entry for each 16-bit value, so that _nearest runs once per distinct colour.
    std::array<s32, 0x10000> known;
    known.fill(-1);
    for (size_t i = 0; i != pixels.size(); i++) {
        s32& number = known[pixels[i]];
        number = number < 0 ? _nearest(picture.colors, pixels[i]) : number;
        // The first pixel takes the low byte: 7 and then 5 give 0x0507. The number of pixels has
        // to be even.
        picture.words[i / PER_WORD] |= static_cast<u16>(number << i % PER_WORD * 8);
    }
    // Waits until all pixels are matched, so that black is still compared as 0.
    for (u16& color : picture.colors) {
        color = std::max<u16>(color, 1);
    }
    return picture;
}
