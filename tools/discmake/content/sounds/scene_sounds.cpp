#include "discmake/content/sounds/scene_sounds.h"

#include "discmake/content/all_cores.h"
#include "discmake/content/content.h"
#include "discmake/content/pictures/kept_streams.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <string>
#include <vector>

namespace {

std::vector<SceneSound>& _scenes() {
    static std::vector<SceneSound> scenes;
    return scenes;
}

void _addScenes(DiscBuilder& discs) {
    constexpr u32 SILENT_SECTORS = 64; // as far as the drive looks for more
    const std::vector<SceneSound>& scenes = _scenes();
    std::vector<SectorRun> sounds(scenes.size());
    const auto firstLike = [&scenes](size_t i) {
        const auto isAlike = [&](const SceneSound& scene) {
            return scene.seconds == scenes[i].seconds && scene.listen == scenes[i].listen;
        };
        return static_cast<size_t>(std::ranges::find_if(scenes, isAlike) - scenes.begin());
    };
    onAllCores(scenes.size(), [&](size_t i) {
        const SceneSound& scene = scenes[i];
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
        discs.addStream(scene.stage, scene.area * 100 + 1,
                        {.kind = 2, .group = scene.group, .id = scene.id, .subId = scene.subId},
                        sounds[firstLike(i)]);
    }
}
const DiscContent _gScenes(_addScenes, ContentKind::STREAMS);

} // namespace

SceneSoundContent::SceneSoundContent(const SceneSound& scene) {
    _scenes().push_back(scene);
}

double noiseAt(double seconds, double pitch) {
    constexpr double TURN = 2 * std::numbers::pi;
    return std::sin(TURN * pitch * seconds + 11 * std::sin(TURN * pitch * 0.37 * seconds) +
                    7 * std::sin(TURN * pitch * 0.113 * seconds));
}

double loudnessSince(double seconds, double start, double half) {
    return seconds < start ? 0 : std::exp2((start - seconds) / half);
}
