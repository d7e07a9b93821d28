// What Kesra, Yrel and Darro do in the nursery as they talk, wait there and flee. Scenes place them with
// their eyes on a wall, a window or a door: so they turn to each other here.
#include "discmake/content/figures/kit/person_gestures.h"
#include "discmake/content/figures/kit/side_talk.h"
#include "discmake/content/figures/people/yrel_hands.h"

namespace {

/// He stands with his face to the west wall, and she comes from the south.
constexpr float TO_KESRA = -90;

/// He aims at the door, and looks back at the others for a moment.
PersonPose _guards(Angles head) {
    PersonPose pose = gestures::aims();
    pose.waist = {-4, 0, 0};
    pose.chest = {-4, 10, 0};
    pose.head = head;
    pose.rightFoot = {{110, 0, -130}, 0, 20};
    pose.leftFoot = {{-110, 0, 150}, 0, 6};
    return pose;
}
const PersonPose AT_DOOR = _guards({-2, -8, 0}), OVER_SHOULDER = _guards({2, 52, 0});

/// The door bursts, and her hands are empty: she holds her arms before her face.
constexpr PersonPose STANDS = {.right = {.bend = 18}, .left = {.bend = 18}},
                     SHELTERS = {.hips = {0, 90, -40},
                                 .waist = {-12, 0, 0},
                                 .chest = {-8, 14, 0},
                                 .head = {-14, 22, 0},
                                 .right = {.forward = 62, .out = -8, .bend = 104},
                                 .left = {.forward = 74, .out = -12, .bend = 96},
                                 .rightFoot = {{110, 0, -150}, 0, 14},
                                 .leftFoot = {{-100, 0, 130}, 0, 4}},
                     LOOKS_UP = {.hips = {0, 60, -30},
                                 .waist = {-6, 0, 0},
                                 .head = {2, 6, 0},
                                 .right = {.forward = 40, .out = 4, .bend = 84},
                                 .left = {.forward = 52, .out = 2, .bend = 84},
                                 .rightFoot = SHELTERS.rightFoot,
                                 .leftFoot = SHELTERS.leftFoot};

// --- Kesra and Yrel, who stand face to face

/// Degrees to the right of where each of them looks.
constexpr s32 KESRA_TO_DARRO = -78, KESRA_TO_PHONE = 98;

/// Her palm down, as one calms a child.
constexpr PersonPose FACES_HER = {.head = {-10, 10, 0}, .right = {.bend = 18}, .left = {.bend = 18}},
                     CALMS_HER = {.waist = {-5, 0, 0},
                                  .head = {-14, 12, 0},
                                  .right = {.bend = 18},
                                  .left = {.forward = 44, .out = 2, .bend = 42}},
                     HOLDS_HER_HAND = {.waist = {-4, 0, 0},
                                       .head = {-14, 12, 0},
                                       .right = {.out = 10, .reach = 1, .wrist = {110, -880, 330}},
                                       .left = {.bend = 18}};
RecordArrays _calm() {
    return personClip({{0, FACES_HER}, {12, CALMS_HER}, {40, CALMS_HER}, {18, FACES_HER}}, CLIP_HOLDS);
}
/// She goes on holding it as she looks at Darro, and speaks with the other one.
constexpr PersonPose _holdingHand(Angles head, ArmPose left = {.bend = 18}) {
    PersonPose pose = HOLDS_HER_HAND;
    pose.chest = {0, -12, 0};
    pose.head = head;
    pose.left = left;
    return pose;
}
constexpr PersonPose SCOLDS = _holdingHand({-4, -44, 0}),
                     ASKS_HIM = _holdingHand({4, -44, 0}, {.forward = 26, .out = 30, .bend = 70});
RecordArrays _holdHand() {
    return personClip({{0, FACES_HER}, {14, HOLDS_HER_HAND}}, CLIP_HOLDS);
}
template <SideGesture GESTURE, s32 ASIDE> RecordArrays _side() {
    return sideTalk(GESTURE, ASIDE);
}

constexpr PersonPose _yrel(Angles head, Angles chest = {-4, 0, 0}, float down = 0) {
    return {.hips = {0, down, -down / 2},
            .chest = chest,
            .head = head,
            .right = YREL_RIGHT_HAND,
            .left = YREL_LEFT_HAND};
}
constexpr PersonPose WAITS = _yrel({6, 0, 0}), LOOKS_DOWN = _yrel({-24, 6, 0}),
                     AT_DARRO = _yrel({4, 40, 0}, {-4, 14, 0}), AT_PHONE = _yrel({-8, -42, 0}, {-4, -14, 0}),
                     SHRINKS = _yrel({-12, -38, 0}, {-16, -10, 0}, 50),
                     ASKS = _yrel({14, -8, 0}, {-2, -4, 0}), TREMBLES = _yrel({-18, 8, 0}, {-14, 0, 4}, 40);
constexpr PersonPose HAND_HELD = {.chest = {-4, 0, 0},
                                  .head = {10, -6, 0},
                                  .right = {.bend = 22},
                                  .left = {.out = 10, .reach = 1, .wrist = {-70, -880, 330}}};
/// What she hears in the walls. Her hands are on her ears.
constexpr PersonPose _hears(float shakes) {
    constexpr ArmPose AT_EAR = {.forward = 84, .out = 22, .bend = 142};
    return {.hips = {0, 60, -40},
            .waist = {-14, 0, 0},
            .chest = {-12, 3 * shakes, 0},
            .head = {-16, 12 * shakes, 0},
            .right = AT_EAR,
            .left = AT_EAR};
}
constexpr PersonPose HEARS = _hears(-1), HEARS_MORE = _hears(1);

const ClipContent _gTwo[] = {
    {"_gShelterB6NurseryPlayerShushClip", _calm},
    {"_gShelterB6NurseryPlayerHerNameIsYrelClip", _side<SideGesture::EXPLAINS, KESRA_TO_DARRO>},
    {"_gShelterB6NurseryPlayerPureInnocentClip", _side<SideGesture::TALKS, KESRA_TO_DARRO>},
    {"_gShelterB6NurseryPlayerRaisedHerClip", _side<SideGesture::TALKS, KESRA_TO_DARRO>},
    {"_gShelterB6NurseryPlayerFearClip", _holdHand},
    {"_gShelterB6NurseryPlayerSilenceClip",
     [] {
         return personClip({{0, HOLDS_HER_HAND}, {12, SCOLDS}}, CLIP_HOLDS);
     }},
    {"_gShelterB6NurseryPlayerHowDidYouKnowClip",
     [] {
         return personClip({{0, SCOLDS}, {12, ASKS_HIM}, {24, ASKS_HIM}, {16, SCOLDS}}, CLIP_HOLDS);
     }},
    {"_gShelterB6NurseryPlayerPhoneRing1Clip", _side<SideGesture::STANDS, KESRA_TO_PHONE>},
    {"_gShelterB6NurseryPlayerPhoneRing2Clip", _side<SideGesture::STANDS, KESRA_TO_PHONE>},
    {"_gShelterB6NurseryCompanionShushClip",
     [] {
         return personClip({{0, WAITS}, {14, AT_DARRO}, {30, AT_DARRO}, {16, WAITS}, {20, WAITS}},
                           CLIP_HOLDS);
     }},
    {"_gShelterB6NurseryCompanionFear1Clip",
     [] {
         return personClip({{0, LOOKS_DOWN}, {12, ASKS}, {30, ASKS}}, CLIP_HOLDS);
     }},
    {"_gShelterB6NurseryCompanionFear2Clip",
     [] {
         return personClip({{0, ASKS}, {14, TREMBLES}, {24, TREMBLES}, {16, HAND_HELD}}, CLIP_HOLDS);
     }},
    {"_gShelterB6NurseryCompanionPhoneRing1Clip",
     [] {
         return personClip({{0, WAITS}, {6, SHRINKS}, {24, AT_PHONE}}, CLIP_HOLDS);
     }},
    {"_gShelterB6NurseryCompanionPhoneRing2Clip",
     [] {
         return personClip({{0, AT_PHONE}, {16, SHRINKS}}, CLIP_HOLDS);
     }},
    {"_gShelterB6NurseryCompanionPhoneRing3Clip",
     [] {
         return personClip({{0, SHRINKS}, {24, AT_PHONE}}, CLIP_HOLDS);
     }},
    {"_gShelterB6NurseryCompanionNurseryIdleClip",
     [] {
         return personClip({{60, WAITS}, {26, AT_PHONE}, {50, AT_PHONE}, {26, LOOKS_DOWN}, {50, LOOKS_DOWN}},
                           CLIP_LOOPS);
     }},
    {"_gShelterB6NurseryCompanionScreamClip",
     [] {
         return personClip({{0, WAITS}, {9, HEARS}, {10, HEARS_MORE}, {10, HEARS}, {12, HEARS_MORE}},
                           CLIP_HOLDS);
     }},
};

// --- As they flee

/// Yrel is behind her, and something behind the door.
constexpr PersonPose SHIELDS = {.hips = {0, 60, 0},
                                .waist = {-6, 0, 0},
                                .chest = {-2, 10, 0},
                                .head = {-2, 24, 0},
                                .right = {.forward = 10, .out = 30, .bend = 40},
                                .left = {.forward = -16, .out = 52, .bend = 24},
                                .rightFoot = {{120, 0, 90}, 0, 14},
                                .leftFoot = {{-120, 0, -90}, 0, 14}};
/// The view is close: a hand held out would fill it.
RecordArrays _speak() {
    constexpr PersonPose
        TILTS = {.chest = {-3, 0, 0}, .head = {5, 0, 7}, .right = {.bend = 18}, .left = {.bend = 30}},
        LEANS = {.waist = {-5, 0, 0}, .head = {-7, 4, -3}, .right = {.bend = 18}, .left = {.bend = 36}};
    return personClip({{0, STANDS}, {9, TILTS}, {14, LEANS}, {16, TILTS}, {18, STANDS}}, CLIP_HOLDS);
}
/// One shot after the other, each as the clip begins anew.
RecordArrays _fire() {
    return withStillPart(
        personClip({{0, gestures::aims()}, {2, gestures::aims(1)}, {9, gestures::aims()}}, CLIP_HOLDS));
}

const ClipContent _gClips[] = {
    {"actor_450800/_gKesraConverseClip", _speak},
    {"_gShelterB6NurseryPlayerCutOffClip", _speak},
    {"_gShelterB6NurseryDarroIdleClip", [] { return withStillPart(gestures::restAndLook()); }},
    {"actor_450800/_gKesraSeeBraskClip",
     [] {
         return personClip({{0, STANDS}, {9, SHIELDS}, {30, SHIELDS}}, CLIP_HOLDS);
     }},
    {"_gShelterB6NurseryDarroFireClip", _fire},
    {"actor_450800/_gKesraShooting1Clip",
     [] {
         return personClip({{0, STANDS}, {6, SHELTERS}, {40, SHELTERS}}, CLIP_HOLDS);
     }},
    {"actor_450800/_gKesraShooting2Clip",
     [] {
         return personClip({{0, SHELTERS}, {14, LOOKS_UP}, {30, LOOKS_UP}}, CLIP_HOLDS);
     }},
    {"actor_450800/_gSoldierBStrideWalkAnimAnim09Clip",
     [] { return withStillPart(nearTalk(SideGesture::TALKS, TO_KESRA)); }},
    {"actor_450800/_gSoldierBStrideWalkAnimAnim10Clip",
     [] { return withStillPart(sideTalk(SideGesture::STANDS, TO_KESRA)); }},
    {"actor_450800/_gTobrinStory17Clip",
     [] { return withStillPart(nearTalk(SideGesture::EXPLAINS, TO_KESRA)); }},
    {"_gShelterB6NurseryDarroSecondBody1Clip",
     [] {
         return withStillPart(
             personClip({{0, AT_DOOR}, {12, OVER_SHOULDER}, {80, OVER_SHOULDER}}, CLIP_HOLDS));
     }},
    {"_gShelterB6NurseryDarroSecondBody2Clip",
     [] {
         return withStillPart(personClip({{0, OVER_SHOULDER}, {14, AT_DOOR}}, CLIP_HOLDS));
     }},
    // She is at the window, and he isn't.
    {"actor_450800/_gKesraHurryUpClip", [] { return sideTalk(SideGesture::EXPLAINS, 150); }},
};

} // namespace
