// Pictures, kept from one build to the next.
#pragma once

#include "discmake/content/kept.h"
#include "discmake/content/pictures/painted_scene.h"
#include "gameplay/views/view.h"

#include <memory>

using PictureBytes = KeptParts;

/// `key` tells all that they come from, but for the code that paints and encodes.
PictureBytes keptPictures(const std::string& name, const std::string& key,
                          const std::function<PictureBytes()>& take);
/// One of them, as 15-bit pixels again.
std::vector<u16> keptPixels(const PictureBytes& pictures, s32 number);
/// One picture of a film. The scene may be another one each time.
struct FilmShot {
    std::shared_ptr<const Scene> scene;
    ViewCamera camera;
};
/// A film's photographs, as pixels. What stands still for a while is taken once.
PictureBytes keptFilm(const std::string& name, size_t pictures,
                      const std::function<FilmShot(size_t picture)>& shotOf);
/// A single photograph, as pixels. Each has a name of its own.
std::vector<u16> keptPhotograph(const std::string& name, const Scene& scene, const SceneCamera& camera);
/// Tells all that a photograph comes from.
std::string photographKey(const Scene& scene, const SceneCamera& camera);
