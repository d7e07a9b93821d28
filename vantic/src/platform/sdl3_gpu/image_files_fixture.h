// Picture files for a test, in a folder of its own. Pixels have four bytes: red, green, blue and alpha.
#pragma once

#include "vantic/types.h"

#include <SDL3/SDL_surface.h>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <iterator>
#include <png.h>
#include <string>
#include <vector>
#include <webp/encode.h>

// Turns pixel vectors into PNG, WebP and BMP files and gives access to their raw bytes, so that a
// test can damage or shorten them. An ImageFolder owns a temporary folder from construction to
// destruction, and its methods take names relative to that folder. PNG writing is also available
// as a free function for a full path. A test class gets the folder and the writers by deriving
// from ImageFiles.
inline void writePngFile(const std::string& path, const std::vector<u8>& pixels, u32 width, u32 height) {
    png_image image = {};
    image.version = PNG_IMAGE_VERSION;
    image.width = width;
    image.height = height;
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST;
    EXPECT_TRUE(
        png_image_write_to_file(&image, path.c_str(), 0, pixels.data(), static_cast<s32>(width) * 4, nullptr))
        << image.message;
}

class ImageFolder {
public:
    ImageFolder() {
        std::string pattern = std::filesystem::temp_directory_path() / "images-XXXXXX";
        // mkdtemp writes the unique name over the X characters, so the pattern must be a string
        // that can be changed.
        mFolder = mkdtemp(pattern.data());
    }
    ~ImageFolder() { std::filesystem::remove_all(mFolder); }
    // A copy would delete the same folder a second time, or while the other object still uses it.
    ImageFolder(const ImageFolder&) = delete;
    ImageFolder& operator=(const ImageFolder&) = delete;

    std::string path(const std::string& name) const { return mFolder + '/' + name; }
    std::string read(const std::string& name) const {
        std::ifstream file(path(name), std::ios::binary);
        return std::string(std::istreambuf_iterator<char>(file), {});
    }
    void write(const std::string& name, const std::string& bytes) const {
        std::ofstream(path(name), std::ios::binary) << bytes;
    }

    void writePng(const std::string& name, const std::vector<u8>& pixels, u32 width, u32 height) const {
        writePngFile(path(name), pixels, width, height);
    }
    void writeWebp(const std::string& name, const std::vector<u8>& pixels, u32 width, u32 height) const {
        u8* bytes = nullptr;
        // Lossless, so that a test can compare decoded bytes exactly. The encoder allocates the
        // output, which WebPFree has to release.
        const size_t size =
            WebPEncodeLosslessRGBA(pixels.data(), static_cast<s32>(width), static_cast<s32>(height),
                                   static_cast<s32>(width) * 4, &bytes);
        EXPECT_GT(size, 0u);
        write(name, {reinterpret_cast<const char*>(bytes), size});
        WebPFree(bytes);
    }
    void writeBmp(const std::string& name, const std::vector<u8>& pixels, u32 width, u32 height) const {
        SDL_Surface* const surface =
            SDL_CreateSurfaceFrom(static_cast<s32>(width), static_cast<s32>(height), SDL_PIXELFORMAT_RGBA32,
                                  const_cast<u8*>(pixels.data()), static_cast<s32>(width) * 4);
        EXPECT_TRUE(SDL_SaveBMP(surface, path(name).c_str()));
        SDL_DestroySurface(surface);
    }

private:
    std::string mFolder;
};

// GoogleTest constructs a new fixture object for each test, so no files carry over from one to the
// next.
class ImageFiles : public testing::Test, protected ImageFolder {};
