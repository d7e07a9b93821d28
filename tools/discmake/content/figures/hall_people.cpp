// The soldiers of the elevator hall and of the roof garden, and the stranger that watches the square.
#include "discmake/content/figures/person_gestures.h"
#include "discmake/content/figures/stranger_moves.h"

namespace {

// A single part that is its own root. The aerial starts at y -14, which is 60 - 74, the top of the
// case, and goes up to -190.
Figure _radio() {
    constexpr u32 CASE = color(104, 110, 84), METAL = metal(150, 152, 156);
    return {
        {0,
         {},
         joined({box({0, 60, 0}, {26, 74, 34}, CASE), limb({0, -14, 18}, {0, -190, 18}, 7, 3, METAL, 4)})}};
}

const FigureContent _gFigures[] = {
    {"_gSwatMember2Body", [] { return withStillPart(figureNamed("_gSwatMember1Body")); }},
    {"_gSwatMember2SubmachineGun", [] { return figureNamed("gMp5a5WeaponModel"); }},
    {"_gRoofGardenSwatMemberRadioModel", _radio},
};

// The table takes plain functions without arguments, so the gesture is a template argument and
// `_still<aim>` is such a function. It gives the clip the still part that the soldier's body above
// has too; a clip and its figure must agree in their parts.
template <RecordArrays (*MAKE)()> RecordArrays _still() {
    return withStillPart(MAKE());
}

using namespace gestures;

const ClipContent _gClips[] = {
    {"_gMeridaneEastElevatorHallSwatFreezeClip", _still<aim>},
    {"_gMeridaneEastElevatorHallSwatOpeningTalkClip", _still<explain>},
    {"_gMeridaneEastElevatorHallSwatWatchYourBackClip", _still<point>},
    {"_gMeridaneEastElevatorHallSwatRestClip", _still<restAndLook>},
    {"_gMeridaneEastElevatorHallSwatUrgeHurryClip", _still<point>},
    {"_gMeridaneEastElevatorHallOpeningPlayerLeadInClip", raiseHands},
    {"_gMeridaneEastElevatorHallOpeningPlayerMainClip", talk},
    {"_gMeridaneEastElevatorHallOpeningPlayerExitClip", nod},

    {"_gMeridaneRoofGardenSwatRadioCall1Clip", _still<listen>},
    {"_gMeridaneRoofGardenSwatRadioCall2Clip", _still<listen>},
    {"_gMeridaneRoofGardenSwatRadioCall3Clip", _still<listen>},
    {"_gMeridaneRoofGardenSwatRadioCall4Clip", _still<talk>},
    {"_gMeridaneRoofGardenSwatRadioCall5Clip", _still<talk>},

    {"square_grinning_stranger/_gStrangerReactClip",
     [] {
         // Only hips and chest differ from the stance. It is up at frame 20 and then holds the
         // pose until frame 50.
         PersonPose rises = strangers::STANDS;
         rises.hips = {0, 20, -40};
         rises.chest = {10, 0, 0};
         return strangers::clip({{0, strangers::crouches(0)}, {20, rises}, {30, rises}}, 5);
     }},
    {"square_grinning_stranger/_gStrangerOddBRunClip",
     [] {
         PersonPose upper = strangers::STANDS;
         upper.hips = {0, 60, 0};
         upper.hipsTurn = {};
         const std::vector<Posture> frames =
             gaitPostures({.speed = 150, .frames = 16, .stance = 0.35f, .lean = 22, .upper = upper});
         // A record for each frame, so that the numbers of poses and frames are the same.
         return strangers::clip(frames, recordsEach(1, frames), CLIP_LOOPS);
     }},
    {"square_grinning_stranger/_gStrangerLeapCrouchClip",
     [] {
         // Both keys take 26 frames, so the sway and the way back make a loop of 52. Only chest
         // and head differ between them, and the crouch itself stays.
         PersonPose bent = strangers::crouches(0), sways = bent;
         sways.chest.x -= 6;
         sways.head.y += 14;
         return strangers::clip({{26, bent}, {26, sways}}, 6, CLIP_LOOPS);
     }},
};

} // namespace
