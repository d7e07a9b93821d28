// Pictures of packs come whole or not at all.
#include "image_files_fixture.h"
#include "vantic/hd_image.h"

#include <SDL3/SDL.h>
#include <algorithm>

namespace {

/// Two cells side by side. No two neighbours are alike.
std::vector<u8> _picture(u32 width, u32 height, u32 seed) {
    std::vector<u8> pixels(width * height * 4);
    for (u32 i = 0; i < pixels.size(); i++) {
        // Setting the lowest bit keeps alpha above 0, because lossless WebP may discard the colour
        // of fully transparent pixels. The seed tells two pictures apart: byte 0 is 1 for seed 1
        // and 3 for seed 2.
        pixels[i] = static_cast<u8>((i * 37 + i / 211 + seed) | 1);
    }
    return pixels;
}

class HdImageTest : public ImageFiles {
protected:
    // LoadAtlasImage demands multiples of CELL_SIZE for both.
    static constexpr u32 WIDTH = 136, HEIGHT = 68;

    // An empty result stands for a null surface, so a refused picture and a missing file look the
    // same to the tests.
    std::vector<u8> load(const std::string& name, SDL_Surface* (*decode)(const char*) = LoadHdImage) const {
        const Surface surface(decode(path(name).c_str()));
        if (!surface) {
            return {};
        }
        EXPECT_EQ(surface->format, SDL_PIXELFORMAT_RGBA32);
        // The pixels are copied as one block, so padding at the end of a line would shift what
        // follows it.
        EXPECT_EQ(surface->pitch, surface->w * 4);
        const u8* const first = static_cast<const u8*>(surface->pixels);
        return {first, first + surface->pitch * surface->h};
    }
    /// The file with one byte changed.
    void damage(const std::string& name, size_t at, u8 bits) const {
        std::string bytes = read(name);
        bytes.at(at) ^= bits;
        write(name, bytes);
    }
};

TEST_F(HdImageTest, EachKindGivesItsPixels) {
    const std::vector<u8> pixels = _picture(WIDTH, HEIGHT, 1);
    // The upper-case ending checks that case is ignored, and the unknown ending of "a.picture"
    // leads to the BMP reader.
    writePng("a.PNG", pixels, WIDTH, HEIGHT);
    writeWebp("a.webp", pixels, WIDTH, HEIGHT);
    writeBmp("a.picture", pixels, WIDTH, HEIGHT);
    for (const char* name : {"a.PNG", "a.webp", "a.picture"}) {
        EXPECT_EQ(load(name), pixels) << name;
    }
    EXPECT_TRUE(load("none.png").empty());
    EXPECT_TRUE(load("none.webp").empty());
}

TEST_F(HdImageTest, AnyChangedBitOfAPngIsSeen) {
    const std::vector<u8> pixels = _picture(WIDTH, HEIGHT, 1);
    writePng("a.png", pixels, WIDTH, HEIGHT);
    const std::string whole = read("a.png");
    constexpr size_t DATA = 50, END_CHUNK = 12;
    // Takes about 40 samples and flips a different bit as the offset changes: byte 50 has 50 % 8 =
    // 2, so its bit of value 4 flips.
    for (size_t at = DATA; at < whole.size() - END_CHUNK; at += whole.size() / 40) {
        damage("a.png", at, static_cast<u8>(1 << at % 8));
        EXPECT_TRUE(load("a.png").empty()) << "byte " << at;
        // Restores the file, so that each round tests a single flipped bit.
        write("a.png", whole);
    }
    // Even the loss of the last byte must count, although it lies behind the pixel data.
    for (const size_t size : {whole.size() - 1, whole.size() / 2, size_t{20}, size_t{0}}) {
        write("a.png", whole.substr(0, size));
        EXPECT_TRUE(load("a.png").empty()) << size << " bytes";
    }
}

TEST_F(HdImageTest, ATooLargePictureIsRefusedByItsHeader) {
    // Black compresses to nothing: all of these files are small.
    const struct {
        u32 width, height;
        // The last size keeps to both side limits but not to the area: 4096 * 8193 is 33,558,528,
        // above the 33,554,432 pixels allowed.
        bool fits;
    } sizes[] = {{4096, 2, true}, {4097, 2, false}, {2, 16384, true}, {2, 16385, false}, {4096, 8193, false}};
    for (const auto& size : sizes) {
        const std::vector<u8> black(size_t{4} * size.width * size.height);
        writePng("a.png", black, size.width, size.height);
        writeBmp("a.bmp", black, size.width, size.height);
        EXPECT_EQ(!load("a.png").empty(), size.fits) << size.width << " by " << size.height;
        EXPECT_EQ(!load("a.bmp").empty(), size.fits) << size.width << " by " << size.height;
    }
}

TEST_F(HdImageTest, AWebpAtlasHasItsReferencesBelow) {
    const std::vector<u8> upper = _picture(WIDTH, HEIGHT, 1), lower = _picture(WIDTH, HEIGHT, 2);
    writeWebp("a.webp", upper, WIDTH, HEIGHT);
    EXPECT_TRUE(load("a.webp", LoadAtlasImage).empty()) << "without references";
    writePng("a.ref.png", lower, WIDTH, HEIGHT);
    // The atlas is one surface of double height, so its bytes are the WebP picture followed
    // directly by the references.
    std::vector<u8> both = upper;
    both.insert(both.end(), lower.begin(), lower.end());
    EXPECT_EQ(load("a.webp", LoadAtlasImage), both);

    // Width and height change places: the number of pixels still agrees, and only the comparison
    // with the half's sides can refuse it.
    writePng("a.ref.png", lower, HEIGHT, WIDTH);
    EXPECT_TRUE(load("a.webp", LoadAtlasImage).empty()) << "of another size";
    // Both files shrink alike, so their sizes agree and the refusal has to come from the cell
    // check.
    writePng("a.ref.png", lower, WIDTH - 1, HEIGHT);
    writeWebp("a.webp", upper, WIDTH - 1, HEIGHT);
    EXPECT_TRUE(load("a.webp", LoadAtlasImage).empty()) << "not made of cells";
}

} // namespace
