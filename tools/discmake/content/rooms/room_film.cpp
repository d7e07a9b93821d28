/*
 * Photographs a room several times through one view's camera, with the plan changed for each
 * picture, and hands out the pixels by number. The constructor builds every changed scene once for
 * its fingerprint in the key; the photographs themselves are taken only if keptPictures calls the
 * function it is given.
 */
#include "discmake/content/rooms/room_film.h"

#include "discmake/content/all_cores.h"
#include "discmake/content/tables/array_content.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace {

const RoomPlan& _planOf(const RoomFilmPlace& place) {
    for (size_t i = 0; i != writtenPlans(); i++) {
        if (const RoomPlan& room = roomPlan(i); room.stage == place.stage && room.area == place.area) {
            return room;
        }
    }
    throw std::logic_error("a film of a room without a plan");
}

} // namespace

RoomFilm::RoomFilm(const std::string& name, const RoomFilmPlace& place,
                   void (*change)(RoomPlan& room, s32 picture)) {
    const RoomPlan& room = _planOf(place);
    const auto view = std::ranges::find(room.views, place.view, &PlanView::number);
    const ViewCamera camera = roomCamera(*view);
    // Each picture starts from a fresh copy of the plan, so changes don't add up. change is called
    // on several cores and more than once for a picture, so it must depend on nothing but its
    // arguments.
    const auto sceneOf = [&](size_t picture) {
        RoomPlan shown = planInState(room, view->state);
        change(shown, static_cast<s32>(picture));
        return roomScene(shown);
    };
    const size_t count = static_cast<size_t>(place.pictures);
    std::string key = std::to_string(camera.screenDistance);
    for (const s32 value : camera.transform.t) {
        key += ' ' + std::to_string(value);
    }
    for (size_t picture = 0; picture != count; picture++) {
        key += ' ' + std::to_string(sceneOf(picture).fingerprint());
    }
    mPictures = keptPictures(name, key, [&] {
        PictureBytes pictures(count);
        onAllCores(count, [&](size_t picture) {
            pictures[picture] = bytesOf(
                sceneOf(picture).photograph({camera.transform, static_cast<s32>(camera.screenDistance)}));
        });
        return pictures;
    });
}

// Numbers past the end start over: of 8 pictures, number 10 is picture 2. There has to be at least
// one.
std::vector<u16> RoomFilm::picture(s32 number) const {
    const std::vector<u8>& bytes = mPictures[static_cast<size_t>(number) % mPictures.size()];
    std::vector<u16> pixels(bytes.size() / sizeof(u16));
    std::memcpy(pixels.data(), bytes.data(), bytes.size());
    return pixels;
}
