/*
 * Writes the lines of an atlas to disk with libpng and libwebp. A PNG can have all lines or a
 * range of them; saveHalves() encodes the upper half in memory as lossless WebP, writes that out
 * and then has save() write the lower half. Both tell failure by returning false, and a file begun
 * before it may remain.
 */
#include "packmake/atlas_picture.h"

#include <cstdio>
#include <png.h>
#include <webp/encode.h>

bool AtlasPicture::save(const std::string& path, s32 firstLine, s32 lines) const {
    png_image image = {};
    image.version = PNG_IMAGE_VERSION;
    image.width = WIDTH;
    image.height = static_cast<u32>(lines);
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST;
    return png_image_write_to_file(&image, path.c_str(), 0, &mPixels[static_cast<size_t>(firstLine * WIDTH)],
                                   0, nullptr) != 0;
}

bool AtlasPicture::saveHalves(const std::string& stem) const {
    WebPConfig config;
    WebPPicture picture;
    if (!WebPConfigInit(&config) || !WebPPictureInit(&picture)) {
        return false;
    }
    constexpr s32 FASTEST = 0;
    config.lossless = config.exact = 1; // exact: also where nothing shows
    config.method = FASTEST;
    // Set before the import, which would otherwise convert the colours to YUV and lose some.
    picture.use_argb = 1;
    picture.width = WIDTH;
    picture.height = mHalf;
    WebPMemoryWriter bytes;
    WebPMemoryWriterInit(&bytes);
    picture.writer = WebPMemoryWrite;
    picture.custom_ptr = &bytes;
    const bool isEncoded = WebPPictureImportRGBA(&picture, reinterpret_cast<const u8*>(mPixels.data()),
                                                 WIDTH * static_cast<s32>(sizeof(u32))) &&
                           WebPEncode(&config, &picture);
    std::FILE* const file = isEncoded ? std::fopen((stem + ".webp").c_str(), "wb") : nullptr;
    const bool isWritten = file && std::fwrite(bytes.mem, 1, bytes.size, file) == bytes.size;
    // Closing writes out what is still buffered, so it can fail too.
    const bool isClosed = file && std::fclose(file) == 0;
    // Reached whether encoding succeeded or not.
    WebPPictureFree(&picture);
    WebPMemoryWriterClear(&bytes);
    return isWritten && isClosed && save(stem + ".ref.png", mHalf, mHalf);
}
