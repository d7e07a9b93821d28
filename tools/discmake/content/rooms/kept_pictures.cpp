#include "discmake/content/rooms/kept_pictures.h"

#include "discmake/content/tables/array_content.h"
#include "discmake/picture_encode.h"
#include "picture_code.h"

#include <cstring>
#include <filesystem>
#include <fstream>
#include <numeric>
#include <sstream>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

/// Changes with the code that paints, and with what the encoder makes of a picture.
const std::string& _code() {
    static const std::string code = [] {
        constexpr s32 SIDE = 64;
        std::vector<u16> pixels(SIDE * SIDE);
        for (size_t i = 0; i != pixels.size(); i++) {
            pixels[i] = static_cast<u16>(i * i * 2654435761u >> 13 & 0x7FFF);
        }
        const std::vector<u8> encoded = pictureEncode(SIDE, SIDE, pixels, 4096);
        const u64 sum = std::accumulate(encoded.begin(), encoded.end(), u64{encoded.size()},
                                        [](u64 hash, u8 byte) { return hash * 31 + byte; });
        return PICTURE_CODE + (' ' + std::to_string(sum));
    }();
    return code;
}

bool _read(const fs::path& file, const std::string& key, PictureBytes& pictures) {
    std::ifstream in(file, std::ios::binary);
    std::string line;
    size_t count = 0;
    if (!std::getline(in, line) || line != key || !(in >> count)) {
        return false;
    }
    pictures.resize(count);
    std::vector<size_t> sizes(count);
    for (size_t& size : sizes) {
        in >> size;
    }
    in.get(); // the end of the line
    for (size_t i = 0; in && i != count; i++) {
        pictures[i].resize(sizes[i]);
        in.read(reinterpret_cast<char*>(pictures[i].data()), static_cast<std::streamsize>(sizes[i]));
    }
    return !in.fail();
}

void _write(const fs::path& file, const std::string& key, const PictureBytes& pictures) {
    std::ofstream out(file, std::ios::binary);
    out << key << '\n' << pictures.size();
    for (const std::vector<u8>& picture : pictures) {
        out << ' ' << picture.size();
    }
    out << '\n';
    for (const std::vector<u8>& picture : pictures) {
        out.write(reinterpret_cast<const char*>(picture.data()),
                  static_cast<std::streamsize>(picture.size()));
    }
}

} // namespace

PictureBytes keptPictures(const std::string& name, const std::string& key,
                          const std::function<PictureBytes()>& take) {
    const fs::path file = fs::path(PICTURE_ALBUMS) / name;
    const std::string whole = _code() + ' ' + key;
    PictureBytes pictures;
    if (_read(file, whole, pictures)) {
        return pictures;
    }
    pictures = take();
    fs::create_directories(PICTURE_ALBUMS);
    const fs::path begun = file.string() + '.' + std::to_string(getpid()); // others may write it, too
    _write(begun, whole, pictures);
    fs::rename(begun, file);
    return pictures;
}

std::vector<u16> keptPixels(const PictureBytes& pictures, s32 number) {
    const std::vector<u8>& bytes = pictures[static_cast<size_t>(number)];
    std::vector<u16> pixels(bytes.size() / sizeof(u16));
    std::memcpy(pixels.data(), bytes.data(), bytes.size());
    return pixels;
}

std::vector<u16> keptPhotograph(const std::string& name, const Scene& scene, const SceneCamera& camera) {
    std::ostringstream key;
    key << scene.fingerprint() << ' ' << camera.screenDistance;
    for (const auto& row : camera.transform.m) {
        key << ' ' << row[0] << ' ' << row[1] << ' ' << row[2];
    }
    for (const s32 place : camera.transform.t) {
        key << ' ' << place;
    }
    return keptPixels(
        keptPictures(name, key.str(), [&] { return PictureBytes{bytesOf(scene.photograph(camera))}; }), 0);
}
