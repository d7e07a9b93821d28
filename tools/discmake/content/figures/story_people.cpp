// People of scenes: Darro at the water tank, the president and his officer, a soldier on guard. A few
// gestures do for all that they say.
#include "discmake/content/figures/person.h"

#include <initializer_list>

namespace {

// Makes the bodies, hands and folders of several scenes' people, and the clips that move them.
// Figures are entered by name in one table, gestures in another. A clip is a list of whole poses
// with the time it takes to reach each, and many poses are variations of a standing or a lying
// one. The number of parts ties the two halves together: a body that was given a still part needs
// clips that went through `_still`, while the guard's body and clips do without. Several clips
// begin in the pose with which another ends, so a changed pose can touch more than one clip.
constexpr u32 DARROS_SKIN = color(176, 124, 92);

// His hands are models of their own, so the body is made without them. Both take `DARROS_SKIN`;
// with two colours the hands would stand out from the arms.
Figure _darro() {
    return withStillPart(person({.skin = DARROS_SKIN,
                                 .hair = color(34, 28, 26),
                                 .coat = color(150, 118, 74),
                                 .shirt = color(222, 214, 196),
                                 .trousers = color(78, 82, 62),
                                 .shoes = color(58, 40, 28),
                                 .hasHands = false,
                                 .width = 1.1f}));
}
/// His hands are named by the side on which one sees them.
template <bool IS_LEFT> Figure _darrosHand() {
    // `IS_LEFT` means his own side. Seen from the front, his left hand is on the right, so
    // `_darrosHand<true>` belongs to `_gDarroHandRight`. Swapping the two to suit the names would
    // give him the wrong hands.
    return {{0, {}, personHand(DARROS_SKIN, IS_LEFT, false)}};
}

// Coat and trousers share one colour and so read as a suit. Designated initializers have to keep
// the order in which the fields are declared, so a new one can't go just anywhere in the list.
Figure _president() {
    return withStillPart(person({.skin = color(222, 178, 152),
                                 .hair = color(168, 166, 162),
                                 .coat = color(38, 42, 58),
                                 .shirt = color(232, 232, 228),
                                 .trousers = color(38, 42, 58),
                                 .shoes = color(24, 22, 22),
                                 .width = 1.08f}));
}
Figure _staffOfficer() {
    return withStillPart(person({.skin = color(206, 158, 126),
                                 .hair = color(60, 42, 30),
                                 .coat = color(64, 84, 70),
                                 .shirt = color(196, 186, 150),
                                 .trousers = color(58, 76, 64),
                                 .shoes = color(30, 26, 24)}));
}
Figure _soldierA() {
    // `HAIR_NONE` leaves nothing that could stick out through the helmet, so no `.hair` is given.
    Figure figure = person({.skin = color(196, 148, 118),
                            .coat = color(84, 90, 74),
                            .shirt = color(84, 90, 74),
                            .trousers = color(74, 80, 66),
                            .shoes = color(28, 28, 26),
                            .cut = HAIR_NONE,
                            .width = 1.12f});
    const Solid helmet = ball({0, -214, -8}, {100, 84, 122}, color(62, 68, 54));
    // The helmet is joined to the head's solid and doesn't become a part: it turns with the head,
    // and the number of parts that the clips have to match stays the same.
    figure[PERSON_HEAD].solid = joined({helmet, figure[PERSON_HEAD].solid});
    return withStillPart(figure);
}
/// Of the tower's guards: black, with a vest.
Figure _guard() {
    Figure figure = person({.skin = color(190, 140, 112),
                            .coat = color(38, 42, 50),
                            .shirt = color(38, 42, 50),
                            .trousers = color(34, 38, 46),
                            .shoes = color(22, 22, 24),
                            .cut = HAIR_NONE,
                            .width = 1.14f});
    const Solid helmet = ball({0, -214, -8}, {102, 86, 124}, color(30, 32, 38));
    figure[PERSON_HEAD].solid = joined({helmet, figure[PERSON_HEAD].solid});
    // No still part here, unlike the other bodies above. His clips, `_lieWounded`, `_warn` and
    // `_slump`, are entered without `_still`; change one side alone and body and clips no longer
    // match.
    return figure;
}
constexpr u32 LEATHER = color(112, 62, 40);

const FigureContent _gPeople[] = {
    {"_gDarroBody", _darro},
    {"_gDarroHandLeft2", _darrosHand<false>},
    {"_gDarroHandRight", _darrosHand<true>},
    {"_gPresidentBody", _president},
    {"_gStaffOfficerBody", _staffOfficer},
    {"_gStaffOfficerFolderAtHip",
     [] {
         // A box takes its centre and half its sizes, so the folder is 24 thick, 260 high and 360
         // long. At the hip it lies out to the side, from x 138 to 162.
         return Figure{{0, {}, box({150, -10, 0}, {12, 130, 180}, LEATHER)}};
     }},
    {"_gStaffOfficerFolderInHand",
     [] {
         // The same sizes as at the hip, but 150 below the origin. Resize both together, or the
         // folder changes as it passes into the hand.
         return Figure{{0, {}, box({0, 150, 20}, {12, 130, 180}, LEATHER)}};
     }},
    {"_gSoldierABody", _soldierA},
    {"_gSwatMember1Body", _guard},
};

// --- What they do

constexpr PersonPose STANDING = {.right = {.out = 8, .bend = 18}, .left = {.out = 8, .bend = 18}};

// Hips, waist and feet stay those of `STANDING`, so these poses share one footing and the feet
// keep still between them. Arms, head and chest are replaced outright; a head or chest left out
// falls back to `{}`.
constexpr PersonPose _posed(ArmPose right, ArmPose left, Angles head = {}, Angles chest = {}) {
    PersonPose pose = STANDING;
    pose.right = right;
    pose.left = left;
    pose.head = head;
    pose.chest = chest;
    return pose;
}

// Barely differs from `STANDING`: arms 2 further out, elbows bent by 4 more, chest tipped by 3.
// `_stand` sways between the two, and bigger steps would look like a gesture.
constexpr PersonPose BREATHING =
    _posed({.out = 10, .bend = 22}, {.out = 10, .bend = 22}, {-2, 3, 0}, {3, 0, 0});
constexpr PersonPose TELLING =
    _posed({.forward = 26, .out = 14, .bend = 78}, STANDING.left, {3, 6, 0}, {-2, 8, 0});
constexpr PersonPose STRESSING =
    _posed({.forward = 40, .out = 24, .bend = 62}, STANDING.left, {-5, -4, 0}, {-5, 4, 0});
// Both arms get the same numbers and still mirror each other, as `out` counts away from the body
// on either side.
constexpr PersonPose SHOWING =
    _posed({.forward = 30, .out = 34, .bend = 66}, {.forward = 30, .out = 34, .bend = 66});
constexpr PersonPose POINTING =
    _posed({.forward = 84, .out = 10, .bend = 6}, STANDING.left, {0, -12, 0}, {0, -14, 0});
constexpr PersonPose HALTING =
    _posed({.forward = 74, .out = 8, .bend = 36}, STANDING.left, {-3, 0, 0}, {-4, 0, 0});
constexpr PersonPose HANDS_UP =
    _posed({.forward = 60, .out = 46, .bend = 104}, {.forward = 60, .out = 46, .bend = 104});
// The left arm's `out` is below zero: it reaches across the body towards the right hand.
constexpr PersonPose AIMING = _posed({.forward = 86, .out = 4, .bend = 10},
                                     {.forward = 74, .out = -14, .bend = 34}, {0, 6, 0}, {0, 8, 0});
constexpr PersonPose LISTENING =
    _posed({.forward = 18, .out = 10, .bend = 58}, STANDING.left, {4, 34, 0}, {0, 12, 0});
// A first angle below zero bows the head; one above zero raises it, as in `LOOKING_UP`.
constexpr PersonPose NODDING = _posed(STANDING.right, STANDING.left, {-16, 0, 0});
// The second angle is positive to the left. The chest follows with a third of the head's turn, 10
// for 30, so the neck doesn't do it alone.
constexpr PersonPose LOOKING_LEFT = _posed(STANDING.right, STANDING.left, {0, 30, 0}, {0, 10, 0});
constexpr PersonPose LOOKING_RIGHT = _posed(STANDING.right, STANDING.left, {0, -30, 0}, {0, -10, 0});
// Written out in full, since hips and feet leave their standing places. y counts downwards, so the
// larger number lies lower: 330 here, 390 when sitting, 720 on the ground. The feet are 250 apart
// in z, one 130 ahead and one 120 behind.
constexpr PersonPose CROUCHING = {.hips = {0, 330, -60},
                                  .waist = {-16, 0, 0},
                                  .chest = {-14, 0, 0},
                                  .right = {.forward = 60, .bend = 30},
                                  .left = {.forward = 24, .bend = 50},
                                  .rightFoot = {{100, 0, 130}, 0, 8},
                                  .leftFoot = {{-100, 0, -120}, -30, 8}};
// The feet are 390 ahead of the hips, from z -60 to 330, which leaves room for the thighs on a
// seat.
constexpr PersonPose SITTING = {.hips = {0, 390, -60},
                                .right = {.forward = 30, .out = 10, .bend = 56},
                                .left = {.forward = 30, .out = 10, .bend = 56},
                                .rightFoot = {{110, 0, 330}, 0, 8},
                                .leftFoot = {{-110, 0, 330}, 0, 8}};

/// On the ground, with something in his back.
constexpr PersonPose WOUNDED = {.hips = {0, 720, -40},
                                .waist = {12, 0, 4},
                                .head = {-14, 12, 0},
                                .right = {.forward = 34, .out = 6, .bend = 96},
                                .left = {.forward = 14, .out = 30, .bend = 34},
                                .rightFoot = {{120, 0, 560}, 60, 14},
                                .leftFoot = {{-150, 0, 690}, 60, 24}};
// Keeps the hips, feet and right arm of `WOUNDED`, so he stays in his place while the rest moves.
// The angles replace the old ones and aren't added to them: `LOOKING_UP` takes the head from -14
// to 10, a lift of 24.
constexpr PersonPose _wounded(Angles head, Angles waist, ArmPose left = WOUNDED.left) {
    PersonPose pose = WOUNDED;
    pose.head = head;
    pose.waist = waist;
    pose.left = left;
    return pose;
}
// `WARNING` alone brings its own left arm, 74 forward where `WOUNDED` has 14; the other two leave
// that arm as it lies.
constexpr PersonPose LOOKING_UP = _wounded({10, -8, 0}, {4, 0, 2}),
                     WARNING = _wounded({12, -10, 0}, {-4, 6, 0}, {.forward = 74, .out = 16, .bend = 24}),
                     SLUMPED = _wounded({-38, 20, 12}, {18, 0, 16});

RecordArrays _stand() {
    // A number is the time taken to reach its pose, not a moment counted from the start. In a loop
    // the first one is therefore the way back from the last pose: 34 there and 34 back, 68 in all.
    return personClip({{34, STANDING}, {34, BREATHING}}, CLIP_LOOPS);
}
RecordArrays _talk() {
    return personClip({{16, TELLING}, {18, STRESSING}, {14, TELLING}, {20, STANDING}}, CLIP_LOOPS);
}
// A clip that holds starts with 0, already in its first pose, and stays in its last. This one
// leaves from `STANDING` and returns to it after 14 + 22 + 16 + 20 = 72, so it joins other
// standing clips without a jump.
RecordArrays _explain() {
    return personClip({{0, STANDING}, {14, SHOWING}, {22, TELLING}, {16, SHOWING}, {20, STANDING}},
                      CLIP_HOLDS);
}
// Naming a pose twice in a row keeps it: the arm rises in 14, stays for 30 and sinks in 18.
RecordArrays _point() {
    return personClip({{0, STANDING}, {14, POINTING}, {30, POINTING}, {18, STANDING}}, CLIP_HOLDS);
}
// Ends with the arm still raised; nothing in this clip lowers it.
RecordArrays _halt() {
    return personClip({{0, STANDING}, {9, HALTING}, {36, HALTING}}, CLIP_HOLDS);
}
RecordArrays _raiseHands() {
    return personClip({{0, STANDING}, {12, HANDS_UP}}, CLIP_HOLDS);
}
// Sets out from `HANDS_UP`, where `_raiseHands` stops, so the two join.
RecordArrays _lowerHands() {
    return personClip({{0, HANDS_UP}, {20, STANDING}}, CLIP_HOLDS);
}
// `STANDING` in the middle makes two nods of what would otherwise be one long bow.
RecordArrays _nod() {
    return personClip({{0, STANDING}, {8, NODDING}, {9, STANDING}, {8, NODDING}, {12, STANDING}}, CLIP_HOLDS);
}
RecordArrays _aim() {
    return personClip({{0, STANDING}, {12, AIMING}, {18, AIMING}}, CLIP_HOLDS);
}
// The look to the left is kept for 30, the one to the right isn't: from there the loop's first 40
// lead straight back to `STANDING`. One round takes 178.
RecordArrays _restAndLook() {
    return personClip({{40, STANDING},
                       {30, BREATHING},
                       {22, LOOKING_LEFT},
                       {30, LOOKING_LEFT},
                       {30, STANDING},
                       {26, LOOKING_RIGHT}},
                      CLIP_LOOPS);
}
RecordArrays _listen() {
    return personClip({{30, LISTENING}, {34, LOOKING_LEFT}}, CLIP_LOOPS);
}
// The head swings by 60, from 30 to -30, in 9. `_lookRound` takes 26 for the same way, and that
// slowness makes it a look and not a no.
RecordArrays _shakeHead() {
    return personClip(
        {{0, STANDING}, {8, LOOKING_LEFT}, {9, LOOKING_RIGHT}, {9, LOOKING_LEFT}, {12, STANDING}},
        CLIP_HOLDS);
}
RecordArrays _lookRound() {
    return personClip({{0, STANDING}, {14, LOOKING_LEFT}, {26, LOOKING_RIGHT}, {16, STANDING}}, CLIP_HOLDS);
}
RecordArrays _crouch() {
    return personClip({{0, STANDING}, {22, CROUCHING}, {30, CROUCHING}}, CLIP_HOLDS);
}
// One pose at 0 would leave the clip without length; the second gives it 20.
RecordArrays _sit() {
    return personClip({{0, SITTING}, {20, SITTING}}, CLIP_HOLDS);
}
// Begins in `SITTING`, the pose that `_sit` holds.
RecordArrays _standUp() {
    return personClip({{0, SITTING}, {26, STANDING}}, CLIP_HOLDS);
}
RecordArrays _lieWounded() {
    return personClip({{40, WOUNDED}, {40, LOOKING_UP}}, CLIP_LOOPS);
}
// Starts from `WOUNDED`, one of the two poses of `_lieWounded`, and ends in `LOOKING_UP`, from
// which `_slump` goes on. Keep these ends alike, or he jerks between the clips.
RecordArrays _warn() {
    return personClip({{0, WOUNDED}, {18, WARNING}, {30, LOOKING_UP}, {16, WARNING}, {24, LOOKING_UP}},
                      CLIP_HOLDS);
}
RecordArrays _slump() {
    return personClip({{0, LOOKING_UP}, {26, SLUMPED}}, CLIP_HOLDS);
}
// Steps almost on the spot: 4 units a frame over 20 frames make 80, against 1320 for the walk of
// 60 over 22.
RecordArrays _turn() {
    return gaitClip({.speed = 4, .frames = 20, .lift = 40, .armSwing = 3});
}
/// `SPEED` units a frame, as the module moves him.
template <s32 SPEED, u32 FRAMES> RecordArrays _walk() {
    // A speed below zero walks backwards: `_walk<-15, 34>` covers 510 units that way. If the speed
    // differs from the one at which he is really moved, his feet slide over the floor.
    return gaitClip({.speed = SPEED, .frames = FRAMES});
}

// The maker is a template argument, so the result is again a plain function without parameters, as
// `Gesture` takes it. A lambda that captures `make` wouldn't convert to such a pointer.
template <RecordArrays (*MAKE)()> RecordArrays _still() {
    return withStillPart(MAKE());
}
/// One gesture for several clips.
struct Gesture {
    // `ClipContent` is a temporary here, gone at the end of its statement, so its constructor has
    // to do the whole work. The names are literals and outlive the list that brings them.
    Gesture(RecordArrays (*make)(), std::initializer_list<std::string_view> clips) {
        for (const std::string_view clip : clips) {
            ClipContent(clip, make);
        }
    }
};

// Whether a row uses `_still` depends on the model that plays the clip, not on the gesture: `_nod`
// stands here both wrapped and bare. A change to one gesture's function reaches all clips in its
// rows, whoever plays them.
const Gesture _gGestures[] = {
    {_still<_stand>,
     {"_gTobrinRestClip", "_gDarroDarroIdleClip", "_gDarroListenClip", "_gPresidentStandClip",
      "_gStaffOfficerAnim01Clip", "_gStaffOfficerStandClip", "_gStaffOfficerPoseClip", "_gSoldierAIdleClip",
      "_gSoldierARestClip", "_gSterilizationCompanionStandClip"}},
    {_still<_talk>,
     {"_gDarroTalkClip", "_gDarroExplainVirusClip", "_gDarroLeaveDrivingToMeClip", "_gTobrinAnim12Clip",
      "_gSaltreachWaterTankDarroAskAboutVornsClip", "_gSaltreachWaterTankDarroCalderAnim27Clip",
      "_gSaltreachWaterTankDarroYouNeverKnowClip", "_gPresidentAnim04Clip", "_gPresidentAnim10Clip",
      "_gPresidentAnim17Clip", "_gStaffOfficerAnim03Clip", "_gStaffOfficerAnim08Clip",
      "_gSoldierAQuestionClip", "_gSoldierAReassureClip"}},
    {_still<_explain>,
     {"_gDarroTalkStartClip", "_gDarroExplainVirusStartClip", "_gDarroMentionMonstersClip",
      "_gSaltreachWaterTankDarroExplainClip", "_gSaltreachWaterTankDarroIntroduceHimselfClip",
      "_gSaltreachWaterTankDarroSayHesAPiClip", "_gSaltreachWaterTankDarroProposePartnershipClip",
      "_gSaltreachWaterTankDarroWellWellClip", "_gPresidentAnim05Clip", "_gPresidentAnim11Clip",
      "_gPresidentAnim18Clip", "_gStaffOfficerAnim04Clip", "_gStaffOfficerAnim09Clip",
      "_gSoldierASterilizeClip", "_gSoldierASterilizeAgainClip"}},
    {_still<_point>,
     {"_gSaltreachWaterTankDarroMentionShelterClip", "_gDarroCalderAnim04Clip",
      "_gSaltreachWaterTankDarroAskIfBrinHunterClip", "_gPresidentAnim06Clip", "_gStaffOfficerAnim06Clip",
      "_gSoldierAPointTheWayClip", "_gSoldierAOrderToLeaveClip", "_gSterilizationCompanionWaveClip"}},
    {_still<_halt>,
     {"_gSaltreachWaterTankDarroAfraidToHitYouClip", "_gPresidentAnim07Clip", "_gSoldierAChallengeClip"}},
    {_still<_nod>,
     {"_gDarroTalkEndClip", "_gSaltreachWaterTankDarroMyApologiesClip", "_gPresidentAnim08Clip",
      "_gPresidentAnim12Clip", "_gStaffOfficerAnim07Clip", "_gStaffOfficerAnim10Clip",
      "_gSoldierAReassureEndClip", "_gSoldierASterilizeEndClip", "_gSoldierAAnim15Clip",
      "_gSterilizationCompanionAgreeClip"}},
    {_still<_lookRound>,
     {"_gSaltreachWaterTankDarroReactToQuestionClip", "_gSaltreachWaterTankDarroCalderAnim02Clip",
      "_gTobrinAnim04Clip", "_gPresidentAnim19Clip", "_gSoldierAAnim13Clip", "_gSoldierAAnim14Clip"}},
    {_still<_crouch>, {"_gSoldierAGreetDogClip"}},
    {_still<_sit>, {"_gPresidentSitClip"}},
    {_still<_standUp>, {"_gPresidentStandUpClip"}},
    {_still<_turn>, {"_gPresidentTurnClip"}},
    {_still<_walk<32, 28>>, {"_gTobrinWalkClip"}},
    {_still<_walk<60, 22>>, {"_gPresidentWalkClip", "_gPresidentTurnAndWalkClip"}},
    {_still<_walk<-15, 34>>, {"_gPresidentWalkBackClip"}},
    {_still<_walk<25, 30>>, {"_gPresidentWalkSlowlyClip"}},

    // On the mesa
    {_still<_aim>, {"mine_mesa_animation_0494C"}},
    {_still<_halt>, {"mine_mesa_animation_04B54"}},
    {_still<_point>, {"mine_mesa_animation_04ED8"}},
    {_still<_shakeHead>, {"mine_mesa_animation_0645C"}},
    {_still<_nod>, {"mine_mesa_animation_0515C"}},
    {_still<_walk<60, 22>>, {"mine_mesa_animation_06160"}},
    {_still<_restAndLook>, {"mine_mesa_animation_068E4"}},
    {_still<_talk>, {"mine_mesa_animation_06B9C"}},
    {_still<_listen>, {"mine_mesa_animation_065FC"}},

    // The patio's soldier
    {_lieWounded, {"_gMeridanePatioSwatDormantClip", "_gMeridanePatioSwatRestClip"}},
    {_warn, {"_gMeridanePatioSwatWarnClip"}},
    {_slump, {"_gMeridanePatioSwatSlumpClip"}},

    // Kesra, whose model has no part more
    {_explain, {"_gShelterB1SterilizationRoomPlayerTalkStartClip"}},
    {_nod, {"_gShelterB1SterilizationRoomPlayerTalkEndClip"}},
    {_aim, {"_gKesraExtendedAimAimEnterClip"}},
    {_restAndLook, {"mine_mesa_animation_046D0"}},
    {_walk<24, 30>, {"_gSterilizationPlayerWalkClip"}},
    {_stand,
     {"_gSterilizationPlayerStopClip", "_gSterilizationPlayerListenClip", "_gKesraStandClip",
      "_gShelterB1SterilizationRoomPlayerConversationArrivalClip",
      "_gShelterB1SterilizationRoomPlayerSterilization17Clip"}},
    {_raiseHands, {"_gSterilizationPlayerHandsUpClip"}},
    {_lowerHands, {"_gSterilizationPlayerHandsDownClip"}},
    {_talk,
     {"_gSterilizationPlayerExplainClip", "_gSterilizationPlayerAskClip",
      "_gShelterB1SterilizationRoomPlayerTalkClip"}},
    {_halt, {"_gSterilizationPlayerShowBadgeClip"}},
    {_point, {"_gSterilizationPlayerPointBackClip"}},
    {_nod,
     {"_gSterilizationPlayerNodClip", "_gSterilizationPlayerAgreeClip", "_gSterilizationPlayerThankClip"}},
    {_lookRound,
     {"_gSterilizationPlayerLookRoundClip", "_gSterilizationPlayerShakeHeadClip",
      "_gSterilizationPlayerTurnToCompanionClip", "_gMeridanePatioFollowUpPlayerClip",
      "_gShelterR47PlayerLookAtMapClip", "_gMeridanePatioAmbushPlayerClip"}},
};

} // namespace
