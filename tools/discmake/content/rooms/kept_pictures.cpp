/*
 * Keeps painted pictures on disk between builds, one file for each key, in an album directory for
 * each name. A request joins its key to a mark of the painting and encoding code, looks for the
 * file named by the hash of both, and paints only when that file is not there or doesn't match.
 * New files are written aside and renamed, then the oldest of the album are removed. Single
 * photographs go the same way, with the scene and the camera as their key.
 */
#include "discmake/content/rooms/kept_pictures.h"

#include "discmake/content/tables/array_content.h"
#include "discmake/picture_encode.h"
#include "picture_code.h"

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <functional>
#include <numeric>
#include <sstream>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

/// Of each name, so that whoever changes to another branch and back finds its pictures again.
constexpr size_t VERSIONS_KEPT = 4;

/// Changes with the code that paints, and with what the encoder makes of a picture.
const std::string& _code() {
    static const std::string code = [] {
        constexpr s32 SIDE = 64;
        std::vector<u16> pixels(SIDE * SIDE);
        // A made-up picture of scattered 15-bit pixels is encoded as a probe: when the encoder's
        // result for it changes, so does the sum, and all kept pictures count as outdated.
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

// A file holds the key on its first line, then the count and the sizes, then the bare bytes. The
// whole key is compared, so two keys with the same hash only cost a new painting. A key must not
// contain a line break. A file that ends too early counts as not found.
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

void _removeOldVersions(const fs::path& album) {
    std::error_code ignored; // others may remove them, too
    std::vector<std::pair<fs::file_time_type, fs::path>> versions;
    for (const fs::directory_entry& version : fs::directory_iterator(album)) {
        versions.emplace_back(version.last_write_time(ignored), version.path());
    }
    // Newest first, so whatever comes from index 4 on was used longest ago. With five files, one
    // goes.
    std::ranges::sort(versions, std::greater());
    for (size_t i = VERSIONS_KEPT; i < versions.size(); i++) {
        fs::remove(versions[i].second, ignored);
    }
}

} // namespace

PictureBytes keptPictures(const std::string& name, const std::string& key,
                          const std::function<PictureBytes()>& take) {
    const std::string whole = _code() + ' ' + key;
    const fs::path album = fs::path(PICTURE_ALBUMS) / (name + ".album");
    const fs::path file = album / std::to_string(std::hash<std::string>()(whole));
    PictureBytes pictures;
    if (_read(file, whole, pictures)) {
        std::error_code ignored;
        fs::last_write_time(file, fs::file_time_type::clock::now(), ignored); // the last used ones are kept
        return pictures;
    }
    pictures = take();
    fs::create_directories(album);
    // The process number keeps builds that run side by side from writing into one file, and the
    // rename shows readers only finished ones.
    const fs::path begun = file.string() + '.' + std::to_string(getpid()); // others may write it, too
    _write(begun, whole, pictures);
    fs::rename(begun, file);
    _removeOldVersions(album);
    return pictures;
}

// `number` must be one of the pictures, and its bytes must make whole pixels, two for each.
std::vector<u16> keptPixels(const PictureBytes& pictures, s32 number) {
    const std::vector<u8>& bytes = pictures[static_cast<size_t>(number)];
    std::vector<u16> pixels(bytes.size() / sizeof(u16));
    std::memcpy(pixels.data(), bytes.data(), bytes.size());
    return pixels;
}

std::vector<u16> keptPhotograph(const std::string& name, const Scene& scene, const SceneCamera& camera) {
    // Whatever changes the photograph has to be in here: the scene, the screen distance, the
    // camera's turn and its place. Otherwise an old picture would come back.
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
