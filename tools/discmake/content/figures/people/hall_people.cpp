// The soldiers of the elevator hall and of the roof garden, and the stranger that watches the square.
#include "discmake/content/figures/creatures/stranger_moves.h"
#include "discmake/content/figures/kit/person_gestures.h"
#include "discmake/content/tables/array_content.h"
#include "gameplay/animation/animation_types.h"

#include <cstring>

namespace {

Figure _radio() {
    // y grows downwards: the case reaches 74 to either side of 60, so its top is at -14, where the
    // aerial begins and rises to -190.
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

// The maker is a template argument, so each instance is a plain function without arguments and can
// stand in the table below.
template <RecordArrays (*MAKE)()> RecordArrays _still() {
    return withStillPart(MAKE());
}

/// Code hears the soldier's radio and steps by the numbers of these poses: from `first` to `last` the part
/// keeps still.
RecordArrays _heardAt(RecordArrays clip, size_t part, u16 first, u16 last) {
    constexpr u8 FRAMES = 9, END = 0xFF;
    // It fills the slots nobody steps to, and also closes the run of still records.
    constexpr AnimationRecord NOTHING = {0, 0, END};
    // The arrays are raw bytes, so they are copied into typed vectors; the second argument only
    // tells the element type.
    const auto read = [&clip]<typename Element>(CyClipArray array, Element) {
        std::vector<Element> elements(clip[array].size() / sizeof(Element));
        std::memcpy(elements.data(), clip[array].data(), clip[array].size());
        return elements;
    };
    std::vector<AnimationRecord> records = read(CY_CLIP_RECORDS, AnimationRecord());
    std::vector<u16> starts = read(CY_CLIP_TRACK_STARTS, u16());
    // Copied before anything is resized or redirected: the pose the part has at the start of its
    // own track is the one it keeps.
    AnimationRecord still = records[starts[part]];
    still.durationFrames = FRAMES;
    // There must be at most `first` records so far, or this cuts some off. Where two parts are
    // treated in turn, the lower range goes first: 199 to 217 leaves 219 records, which are then
    // padded up to 274.
    records.resize(first, NOTHING);
    // Slots `first` to `last` get the same pose: 197 to 206 makes ten records of 9 frames each.
    records.resize(last + size_t{1}, still);
    records.push_back(NOTHING);
    // Only this part's track is led to the new records; the old ones stay where they are, so the
    // other parts' starts remain valid.
    starts[part] = first;
    clip[CY_CLIP_RECORDS] = bytesOf(records);
    clip[CY_CLIP_TRACK_STARTS] = bytesOf(starts);
    return clip;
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
    {"_gMeridaneRoofGardenSwatRadioCall2Clip", _still<explain>},
    {"_gMeridaneRoofGardenSwatRadioCall3Clip", _still<listen>},
    {"_gMeridaneRoofGardenSwatRadioCall4Clip", [] { return _heardAt(_still<talk>(), 19, 197, 206); }},
    {"_gMeridaneRoofGardenSwatRadioCall5Clip",
     [] { return _heardAt(_heardAt(_still<talk>(), 16, 199, 217), 19, 274, 288); }},

    {"square_grinning_stranger/_gStrangerReactClip",
     [] {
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
         return strangers::clip(frames, recordsEach(1, frames), CLIP_LOOPS);
     }},
    {"square_grinning_stranger/_gStrangerLeapCrouchClip",
     [] {
         // Both keys share the crouch and differ in chest and head alone, so the loop of 52 frames
         // sways without moving the feet.
         PersonPose bent = strangers::crouches(0), sways = bent;
         sways.chest.x -= 6;
         sways.head.y += 14;
         return strangers::clip({{26, bent}, {26, sways}}, 6, CLIP_LOOPS);
     }},
};

} // namespace
