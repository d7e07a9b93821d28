// Ostrane's golem in the sanctuary: it strikes Orsk down, turns to Kesra, aims at her and flees.
#include "discmake/content/figures/kit/moved_people.h"

namespace {

const FigureContent _gBody("_gGolemOstraneBodyMeridane", [] { return figureNamed("_gGolemPawnBody"); });

/// Out of the mosaic, towards the camera on the gallery and past it: there it is no longer seen. The places
/// are those from where it struck Orsk.
RecordArrays _flees() {
    constexpr Point WALL = {-3500, -3850, 500}, BEHIND_CAMERA = {-8400, -3850, 500};
    constexpr float FRAMES = 37, TO_WEST = -90;
    const std::vector<Posture> steps =
        gaitPostures({.speed = 132, .frames = 14, .stance = 0.4f, .lift = 120, .lean = 18, .armSwing = 30});
    std::vector<Posture> frames;
    for (u32 frame = 0; frame <= FRAMES; frame++) {
        frames.push_back(movedTo(
            steps[frame % 14], {between(WALL, BEHIND_CAMERA, static_cast<float>(frame) / FRAMES), TO_WEST}));
    }
    return bakedClip(person({}), frames, CLIP_HOLDS);
}

const ClipContent _gClips[] = {
    {"_gMeridaneSanctuaryOstraneAttackOrskClip",
     [] { return clipContent("gGolemPawnBeamSwordChargeSlashClip"); }},
    {"_gMeridaneSanctuaryOstraneArrival3Clip", [] { return clipContent("_gGolemTurnClip"); }},
    {"_gMeridaneSanctuaryOstraneArrival4Clip", [] { return clipContent("_gGolemFireClip"); }},
    {"_gMeridaneSanctuaryOstraneFleeClip", _flees},
    {"_gMeridaneSanctuaryOstraneGolemAnim05Clip", [] { return clipContent("gGolemWalkClip"); }},
};

} // namespace
