/*
 * Gathers the sounds of streamed scenes while static objects are being built, and later renders
 * each distinct one once and puts it on the discs under every scene that uses it. The constructor
 * at the end only files a scene in the shared list, so _addScenes() must not run before all those
 * objects exist. The rest is arithmetic for the scenes' listen functions: noise and fading that
 * depend on their arguments alone, so they can be computed on many cores at once and come out the
 * same each time.
 */
#include "discmake/content/sounds/scene_sounds.h"

#include "discmake/content/all_cores.h"
#include "discmake/content/content.h"
#include "discmake/content/in_order.h"
#include "discmake/content/pictures/kept_streams.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <string>
#include <tuple>
#include <vector>

namespace {

std::vector<SceneSound>& _scenes() {
    // Scenes are registered by static objects of other files, whose order of construction isn't
    // fixed. A static inside the function exists as soon as the first of them asks for it.
    static std::vector<SceneSound> scenes;
    return scenes;
}

auto _keyOf(const SceneSound& scene) {
    return std::tuple(scene.stage, scene.area, scene.group, scene.id, scene.subId);
}

void _addScenes(DiscBuilder& discs) {
    constexpr u32 SILENT_SECTORS = 64; // as far as the drive looks for more
    const std::vector<SceneSound>& scenes = _scenes();
    std::vector<SectorRun> sounds(scenes.size());
    const auto firstLike = [&scenes](size_t i) {
        const auto isAlike = [&](const SceneSound& scene) {
            // Functions are compared by address: two scenes share a sound only if they name the
            // very same function and last equally long. The search ends at i itself at the latest.
            return scene.seconds == scenes[i].seconds && scene.listen == scenes[i].listen;
        };
        return static_cast<size_t>(std::ranges::find_if(scenes, isAlike) - scenes.begin());
    };
    onAllCores(scenes.size(), [&](size_t i) {
        const SceneSound& scene = scenes[i];
        // Only the first of several alike scenes is rendered; the others' runs stay empty and are
        // never read. Each call writes to its own element of a vector that doesn't grow, so no
        // lock is needed.
        if (firstLike(i) != i) {
            return;
        }
        std::string name = "scene_sound";
        for (const s32 part :
             {s32{scene.stage}, s32{scene.area}, s32{scene.group}, s32{scene.id}, s32{scene.subId}}) {
            name += '_' + std::to_string(part);
        }
        sounds[i] = keptSound(name, scene.seconds, scene.listen);
        sounds[i].addEmpty(SILENT_SECTORS);
    });
    for (size_t i = 0; i != scenes.size(); i++) {
        const SceneSound& scene = scenes[i];
        // Area 7 gives 701. A scene that shares its sound still gets a stream of its own, under
        // its own key.
        discs.addStream(scene.stage, scene.area * 100 + 1,
                        {.kind = 2, .group = scene.group, .id = scene.id, .subId = scene.subId},
                        sounds[firstLike(i)]);
    }
}
const DiscContent _gScenes(_addScenes, ContentKind::STREAMS);

/// From -1 to 1; another one for each point of each octave.
double _slopeAt(s64 point, s32 octave) {
    // The octave takes the low six bits, so point 2 of octave 8 becomes 136 and no two octaves
    // share a number. The steps below scatter neighbouring numbers; their overflow wraps, as
    // unsigned arithmetic does.
    u64 bits = static_cast<u64>(point) * 64 + static_cast<u64>(octave & 63);
    bits = (bits ^ bits >> 31) * 0x9E3779B97F4A7C15;
    bits = (bits ^ bits >> 29) * 0xBF58476D1CE4E5B9;
    return static_cast<double>(static_cast<s64>(bits ^ bits >> 32)) * 0x1p-63;
}

/// It goes through 0 at evenly spaced points, each time with another slope.
double _octaveOfNoise(double seconds, s32 octave) {
    const double at = seconds * std::ldexp(1.7, octave);
    const double before = std::floor(at), since = at - before;
    const s64 point = static_cast<s64>(before);
    const double rise = since * since * (3 - 2 * since);
    // At a point itself both terms are 0. Halfway between two, rise is 0.5 and the result is a
    // quarter of the difference of their slopes, so an octave stays within -0.5 and 0.5.
    return _slopeAt(point, octave) * since * (1 - rise) + _slopeAt(point + 1, octave) * (since - 1) * rise;
}

} // namespace

SceneSoundContent::SceneSoundContent(const SceneSound& scene) {
    insertInOrder(_scenes(), scene, _keyOf);
}

double noiseAt(double seconds, double pitch) {
    const double octave = std::log2(std::max(pitch, 1.0)), lowest = std::floor(octave);
    const double way = (octave - lowest) * std::numbers::pi / 4;
    // The four levels are cosines and sines whose squares add up to 2 wherever the pitch lies, so
    // a glide doesn't swell. Just below a whole octave they near 0, 0.71, 1, 0.71; at it, lowest
    // moves up by one and they are 0.71, 1, 0.71, 0, which gives each octave the same level as
    // before.
    const double falls = std::cos(way), rises = std::sin(way), both = std::numbers::sqrt2 / 2;
    // Four octaves of it. One leaves below as the next comes in above, so a pitch may glide.
    const double levels[] = {both * (falls - rises), falls, both * (falls + rises), rises};
    double sum = 0;
    for (s32 i = 0; i != std::ssize(levels); i++) {
        sum += levels[i] * _octaveOfNoise(seconds, static_cast<s32>(lowest) + i);
    }
    constexpr double DRIVE = 8; // as loud as a tone
    sum *= DRIVE;
    // Bends loud peaks instead of cutting them: 2 becomes 0.89, and no sum reaches 1.
    return sum / std::sqrt(1 + sum * sum);
}

double loudnessSince(double seconds, double start, double half) {
    // With a start of 2 and a half of 0.5, second 3 gives 0.25. Before the start the power would
    // exceed 1, hence the 0; half must be above 0.
    return seconds < start ? 0 : std::exp2((start - seconds) / half);
}
