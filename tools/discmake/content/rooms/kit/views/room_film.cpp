/*
 * Finds the plan by stage and area, fixes the camera to one of its views and gives keptFilm a shot
 * for each picture number. Each shot begins with a new copy of the plan in the view's state, so
 * `change` must work from the picture's number, not from what it did before.
 */
#include "discmake/content/rooms/kit/views/room_film.h"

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
    mPictures = keptFilm(name, static_cast<size_t>(place.pictures), [&](size_t picture) {
        RoomPlan shown = planInState(room, view->state);
        change(shown, static_cast<s32>(picture));
        return FilmShot{std::make_shared<Scene>(roomScene(shown)), camera};
    });
}

std::vector<u16> RoomFilm::picture(s32 number) const {
    // Of 90 pictures, number 95 gives the one at index 5.
    const std::vector<u8>& bytes = mPictures[static_cast<size_t>(number) % mPictures.size()];
    std::vector<u16> pixels(bytes.size() / sizeof(u16));
    std::memcpy(pixels.data(), bytes.data(), bytes.size());
    return pixels;
}
