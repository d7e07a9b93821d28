// They follow the masked Yrel: a door slides open, and behind it is a child's room. Her mask lies before it.
#include "discmake/content/pictures/movie_content.h"
#include "discmake/content/pictures/painted_scenery.h"
#include "discmake/content/rooms/kit/views/room_film.h"
#include "discmake/content/rooms/shelter_b6_nursery/nursery_plan.h"
#include "discmake/content/sounds/scene_sounds.h"
#include "stages/verdance/verdance_areas.h"

#include <algorithm>
#include <cmath>

namespace {

// Turns still pictures of a room into a short film with its own sound. Of the 112 frames, 24 show
// the door shut, 14 pictures of 3 frames each slide it open, and 46 hold the end. _paint turns a
// frame into a picture's number, _slide moves the door for that picture, and _listen takes its
// times from the same constants, so that the noise stops with the door.
constexpr s32 PICTURES = 14, EACH = 3, SHUT = 24, OPEN = 46, FRAMES = SHUT + PICTURES * EACH + OPEN;

void _slide(RoomPlan& room, s32 picture) {
    constexpr float WIDTH = 1050;
    const float share = static_cast<float>(picture) / (PICTURES - 1);
    for (PlanProp& prop : room.props) {
        // The leaf is known by its colour alone, so another prop in that colour would slide, too.
        // The shift is added to where the leaf is: each picture needs a plan in which it hasn't
        // been moved yet.
        if (prop.solid.finish.color == nursery_plan::LEAF.color) {
            prop.solid.middle.z += WIDTH * share * share * (3 - 2 * share);
        }
    }
}
std::vector<u16> _paint(s32 frame) {
    static const RoomFilm film("shelter_b6_nursery_door",
                               {.stage = STAGE_VERDANCE,
                                .area = area::ShelterB6Nursery,
                                .view = nursery_plan::VIEW_ARRIVAL,
                                .pictures = PICTURES},
                               _slide);
    // Frame 0 gives -8 and is held at picture 0; frame 66 would give 14 and is held at 13.
    return film.picture(std::clamp((frame - SHUT) / EACH, 0, PICTURES - 1));
}

/// Steps that come to a halt, steel on rails, and a lamp that hums inside.
double _listen(double seconds, bool isRight) {
    constexpr double STEP = 0.38, HALTS = 1.5, SLIDES = SHUT / double{MOVIE_FRAMES_PER_SECOND},
                     STOPS = SLIDES + PICTURES * EACH / double{MOVIE_FRAMES_PER_SECOND};
    const double time = seconds + (isRight ? 0.17 : 0.0);
    double level = 0.03 * std::sin(6.2832 * 100 * seconds) * std::clamp(seconds - SLIDES, 0.0, 1.0);
    if (seconds < HALTS) {
        level += 0.4 * noiseAt(time, 300) * loudnessSince(std::fmod(seconds, STEP), 0, 0.04);
    }
    if (seconds > SLIDES && seconds < STOPS) {
        level += 0.16 * noiseAt(time, 420) + 0.05 * std::sin(6.2832 * 71 * time);
    }
    return level + 0.5 * noiseAt(time, 160) * loudnessSince(seconds, STOPS, 0.09);
}

const RoomMovieContent
    _gMovie({STAGE_VERDANCE, area::ShelterB6TrainingRoom * 100 + 1, 100, [] {
                 return MovieSource{SCENERY_WIDTH, SCENERY_HEIGHT, FRAMES, _paint, _listen};
             }});

} // namespace
