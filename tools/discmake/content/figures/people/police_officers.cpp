// The plaza's two officers: a young one with a cap, and his sergeant, who has seen more.
#include "discmake/content/figures/kit/person_gestures.h"

namespace {

constexpr u32 UNIFORM = cloth(36, 44, 78), SHIRT = cloth(92, 112, 158);

Figure _rookie() {
    return person({.skin = flesh(222, 180, 150),
                   .hair = hair(122, 84, 46),
                   .coat = SHIRT,
                   .shirt = SHIRT,
                   .trousers = UNIFORM,
                   .shoes = hide(22, 22, 26),
                   .width = 1.02f,
                   .cap = UNIFORM,
                   .tie = UNIFORM,
                   .belt = hide(20, 20, 22)});
}
Figure _sergeant() {
    return person({.skin = flesh(176, 126, 98),
                   .hair = hair(112, 108, 104),
                   .coat = UNIFORM,
                   .shirt = SHIRT,
                   .trousers = UNIFORM,
                   .shoes = hide(22, 22, 26),
                   .width = 1.14f,
                   .beard = hair(112, 108, 104),
                   .cap = UNIFORM,
                   .tie = cloth(24, 26, 34),
                   .belt = hide(20, 20, 22),
                   .tails = 90,
                   .belly = 34});
}

const FigureContent _gOfficers[] = {
    {"_gPoliceRookieBody", _rookie},
    {"_gPoliceRookieCulledBody", _rookie},
    {"_gPoliceSergeantBody", _sergeant},
    {"_gPoliceSergeantCulledBody", _sergeant},
};

// What their names promise, the film's camera doesn't wait for: they stand there until it has left them.
const ClipContent _gClips[] = {
    {"_gPoliceRookieTurnAwayClip", gestures::nod},
    {"_gPoliceSergeantTurnAwayClip", gestures::restAndLook},
};

} // namespace
