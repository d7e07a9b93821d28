/*
 * Spares the build from taking photographs again that it already has. All ways lead to
 * keptPictures(), which hands a name, a key and a way to take the pictures to kept(). The key
 * joins the state of the painting code with fingerprints of the scenes and the numbers of the
 * cameras, so a change in one of them leads to new pictures.
 */
#include "discmake/content/rooms/kit/views/kept_views.h"

#include "discmake/content/all_cores.h"
#include "discmake/content/tables/array_content.h"
#include "discmake/picture_encode.h"
#include "picture_code.h"

#include <algorithm>
#include <cstring>
#include <iterator>
#include <numeric>
#include <sstream>

namespace {

/// Changes with the code that paints, and with what the encoder makes of a picture.
const std::string& _code() {
    // Made once per run. The encoder's code isn't compared but its result: a fixed noise picture
    // is encoded and the bytes are hashed, so another output changes all keys.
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

SceneCamera _eyeOf(const ViewCamera& camera) {
    return {camera.transform, static_cast<s32>(camera.screenDistance)};
}

// Spaces keep the numbers apart: without them 1 23 and 12 3 would give the same key.
std::string _keyOf(u64 scene, const SceneCamera& camera) {
    std::ostringstream key;
    key << scene << ' ' << camera.screenDistance;
    for (const auto& row : camera.transform.m) {
        key << ' ' << row[0] << ' ' << row[1] << ' ' << row[2];
    }
    for (const s32 place : camera.transform.t) {
        key << ' ' << place;
    }
    return key.str();
}

} // namespace

PictureBytes keptPictures(const std::string& name, const std::string& key,
                          const std::function<PictureBytes()>& take) {
    return kept(name, _code() + ' ' + key, take);
}

std::vector<u16> keptPixels(const PictureBytes& pictures, s32 number) {
    const std::vector<u8>& bytes = pictures[static_cast<size_t>(number)];
    std::vector<u16> pixels(bytes.size() / sizeof(u16));
    std::memcpy(pixels.data(), bytes.data(), bytes.size());
    return pixels;
}

PictureBytes keptFilm(const std::string& name, size_t pictures,
                      const std::function<FilmShot(size_t picture)>& shotOf) {
    // One hash per picture, for the film's key and for finding pictures that are alike.
    std::vector<u64> shots;
    std::shared_ptr<const Scene> last; // most films have one scene
    u64 scene = 0;
    for (size_t picture = 0; picture != pictures; picture++) {
        const FilmShot shot = shotOf(picture);
        // A fingerprint is made anew only where the scene's pointer changes. `last` also keeps
        // that scene alive, so that no new one can get its address and pass for it.
        if (shot.scene != last) {
            last = shot.scene;
            scene = last->fingerprint();
        }
        shots.push_back(std::hash<std::string>()(_keyOf(scene, _eyeOf(shot.camera))));
    }
    std::ostringstream key;
    std::ranges::copy(shots, std::ostream_iterator<u64>(key, " "));
    return keptPictures(name, key.str(), [&] {
        PictureBytes film(pictures);
        // The first picture with the same shot: shots A, B, A give 0, 1, 0.
        const auto firstLike = [&shots](size_t picture) {
            return static_cast<size_t>(std::ranges::find(shots, shots[picture]) - shots.begin());
        };
        // shotOf() is asked a second time here, from several threads, and has to answer as it did
        // for the key. Each thread writes to its own element, so no lock is needed.
        onAllCores(pictures, [&](size_t picture) {
            if (firstLike(picture) == picture) {
                const FilmShot shot = shotOf(picture);
                film[picture] = bytesOf(shot.scene->photograph(_eyeOf(shot.camera)));
            }
        });
        // Repeats are filled in after all first ones are taken; they were left empty above.
        for (size_t picture = 0; picture != pictures; picture++) {
            film[picture] = film[firstLike(picture)];
        }
        return film;
    });
}

std::string photographKey(const Scene& scene, const SceneCamera& camera) {
    return _keyOf(scene.fingerprint(), camera);
}

std::vector<u16> keptPhotograph(const std::string& name, const Scene& scene, const SceneCamera& camera) {
    return keptPixels(keptPictures(name, photographKey(scene, camera),
                                   [&] { return PictureBytes{bytesOf(scene.photograph(camera))}; }),
                      0);
}
