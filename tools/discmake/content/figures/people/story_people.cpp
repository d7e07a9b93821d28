// People of scenes: Darro at the water tank, the president and his officer, a soldier on guard. A few
// gestures do for all that they say.
#include "discmake/content/figures/kit/head_cover.h"
#include "discmake/content/figures/kit/person_gestures.h"

#include <initializer_list>

using namespace gestures;

namespace {

// Shared by the body and the separate hands, which would otherwise show a seam of another colour
// at the wrists.
constexpr u32 DARROS_SKIN = color(176, 124, 92);

// Made without hands, because they are figures of their own. withStillPart gives the figure one
// part more than a plain person has, so his clips must come through _still, which does the same to
// them.
Figure _darro() {
    return withStillPart(person({.skin = DARROS_SKIN,
                                 .hair = color(34, 28, 26),
                                 .coat = color(70, 76, 58),
                                 .shirt = color(112, 116, 84),
                                 .trousers = color(92, 98, 66),
                                 .shoes = color(30, 28, 26),
                                 .hasHands = false,
                                 .width = 1.1f,
                                 .beard = color(40, 32, 28),
                                 .belt = color(48, 50, 40)}));
}
/// His hands are named by the side on which one sees them.
template <bool IS_LEFT> Figure _darrosHand() {
    // A figure of a single part. The side is a template argument, so that each hand is a function
    // without parameters, as FigureContent takes it. In the table below the names with Left get
    // <false> and those with Right get <true>, which looks swapped but follows from the naming
    // above.
    return {{0, {}, personHand(DARROS_SKIN, IS_LEFT, false)}};
}

// Has the additional part too, and accordingly each of his clips in the table below is wrapped in
// _still, from standing and sitting to walking backwards.
Figure _president() {
    return withStillPart(person({.skin = color(222, 178, 152),
                                 .hair = color(168, 166, 162),
                                 .coat = color(38, 42, 58),
                                 .shirt = color(232, 232, 228),
                                 .trousers = color(38, 42, 58),
                                 .shoes = color(24, 22, 22),
                                 .cut = HAIR_CROWN,
                                 .width = 1.08f,
                                 .glasses = color(60, 56, 52),
                                 .tie = color(150, 34, 38),
                                 .tails = 130,
                                 .belly = 46}));
}
// The folder is not part of the body but comes as two figures of its own, one for the hip and one
// for the hand. That is why his gestures for talking, explaining and pointing below are those that
// use only the right arm.
Figure _staffOfficer() {
    return withStillPart(person({.skin = color(206, 158, 126),
                                 .hair = color(60, 42, 30),
                                 .coat = color(64, 84, 70),
                                 .shirt = color(196, 186, 150),
                                 .trousers = color(58, 76, 64),
                                 .shoes = color(30, 26, 24),
                                 .cap = color(52, 70, 58),
                                 .tie = color(60, 52, 40),
                                 .belt = color(46, 34, 26),
                                 .tails = 100}));
}
// He gets no hair, since the helmet covers the head.
Figure _soldierA() {
    Figure figure = person({.skin = color(196, 148, 118),
                            .coat = color(84, 90, 74),
                            .shirt = color(84, 90, 74),
                            .trousers = color(74, 80, 66),
                            .shoes = color(28, 28, 26),
                            .cut = HAIR_NONE,
                            .width = 1.12f});
    // The helmet goes on first, so that withStillPart receives the finished person.
    return withStillPart(withHelmet(figure, color(62, 68, 54)));
}
/// Of the tower's guards: black, with a vest.
Figure _guard() {
    // Unlike the soldier above, he gets no additional part. The patio clips below are therefore
    // listed without _still, and wrapping them would give them a part that this body lacks.
    Figure figure = person({.skin = color(190, 140, 112),
                            .coat = color(38, 42, 50),
                            .shirt = color(38, 42, 50),
                            .trousers = color(34, 38, 46),
                            .shoes = color(22, 22, 24),
                            .cut = HAIR_NONE,
                            .width = 1.14f});
    return withHelmet(figure, color(30, 32, 38));
}
/// With eyes of glass, and nothing else on it.
Figure _maskedYrel() {
    // Takes a copy of the body that pod_bottom.cpp registers under this name, so the plain Yrel
    // stays without a mask. Renaming that figure there breaks this one.
    Figure figure = figureNamed("_gYrelBody");
    const u32 shell = metal(176, 178, 184), glass = color(30, 60, 74);
    // The shell is an ellipsoid around the whole head. At the place of an eye its surface lies at
    // about z 96, while the glass reaches to 92 + 16 = 108, so the eyes stand out by about 12.
    // Moving or growing the shell can swallow them.
    const Solid mask =
        joined({ball({31, -157, 92}, {18, 14, 16}, glass), ball({-31, -157, 92}, {18, 14, 16}, glass),
                ball({0, -140, 26}, {84, 108, 76}, shell)});
    // Joined into the head's own solid instead of added as a part: the mask follows each turn of
    // the head, and the number of parts stays that of the plain body, so the same clips fit both.
    figure[PERSON_HEAD].solid = joined({mask, figure[PERSON_HEAD].solid});
    return figure;
}
// No new model, only the existing pistol under the two further names that the table gives it.
Figure _pistol() {
    return figureNamed("gP229WeaponModel");
}
// For both folders, so that it looks like the same one when it goes from the hip to the hand.
constexpr u32 LEATHER = color(112, 62, 40);

// One row for each name that the game asks for. Several names may share a maker, as Darro's two
// bodies do, and a change to that maker shows in all of them.
const FigureContent _gPeople[] = {
    {"_gDarroBody", _darro},
    {"_gDarroAlternateBody", _darro},
    {"_gDarroHandLeft", _darrosHand<false>},
    {"_gDarroHandLeft2", _darrosHand<false>},
    {"_gDarroHandRight", _darrosHand<true>},
    {"_gYrelMaskedBody", _maskedYrel},
    {"_gDarroGun", _pistol},
    {"_gDarroP229", _pistol},
    {"_gPresidentBody", _president},
    {"_gStaffOfficerBody", _staffOfficer},
    {"_gStaffOfficerFolderAtHip",
     [] {
         // Lies on his left, where x is negative, and thus on the side of the arm that the
         // gestures leave alone.
         return Figure{{0, {}, box({-178, -10, 10}, {12, 130, 180}, LEATHER)}};
     }},
    {"_gStaffOfficerFolderInHand",
     [] {
         // The same size as at the hip. Only the place differs, so change the measures in both.
         return Figure{{0, {}, box({0, 150, 20}, {12, 130, 180}, LEATHER)}};
     }},
    {"_gSoldierABody", _soldierA},
    {"_gSwatMember1Body", _guard},
};

// --- What they do

template <RecordArrays (*MAKE)()> RecordArrays _still() {
    // Fits a gesture made for a plain person to the figures that went through withStillPart. The
    // gesture is a template argument because the result must itself be a plain function: a lambda
    // that captured it could not be passed on as a function pointer.
    return withStillPart(MAKE());
}

/// One gesture for several clips.
struct Gesture {
    // The struct has no fields. All its work is done while it is constructed, when it registers
    // the one maker under each of the names.
    Gesture(RecordArrays (*make)(), std::initializer_list<std::string_view> clips) {
        for (const std::string_view clip : clips) {
            // The temporary is gone at the end of the line, so what counts is what its constructor
            // does. The rows of single ClipContent objects in the other files work through the
            // same constructor.
            ClipContent(clip, make);
        }
    }
};

// Whether a row uses _still depends on the model that plays the clip: Darro, the president, his
// officer and the soldier on guard have the additional part, while the patio's soldier and Kesra
// do not. The beginning of a name doesn't tell which it is: most mesa clips are wrapped, but
// mine_mesa_animation_046D0 is Kesra's and is not. To add a clip, find out whose it is first, then
// put its name into the row of the fitting gesture. The array exists only so that its constructors
// run at the program's start.
const Gesture _gGestures[] = {
    {_still<stand>,
     {"_gTobrinRestClip", "_gDarroDarroIdleClip", "_gDarroListenClip", "_gPresidentStandClip",
      "_gStaffOfficerAnim01Clip", "_gStaffOfficerStandClip", "_gStaffOfficerPoseClip", "_gSoldierAIdleClip",
      "_gSoldierARestClip"}},
    {_still<talk>,
     {"_gDarroTalkClip", "_gDarroExplainVirusClip", "_gDarroLeaveDrivingToMeClip", "_gTobrinAnim12Clip",
      "_gSaltreachWaterTankDarroAskAboutVornsClip", "_gSaltreachWaterTankDarroCalderAnim27Clip",
      "_gSaltreachWaterTankDarroYouNeverKnowClip", "_gPresidentAnim04Clip", "_gPresidentAnim17Clip",
      "_gSoldierAQuestionClip", "_gSoldierAReassureClip"}},
    {_still<explain>,
     {"_gDarroTalkStartClip", "_gDarroExplainVirusStartClip", "_gDarroMentionMonstersClip",
      "_gSaltreachWaterTankDarroExplainClip", "_gSaltreachWaterTankDarroIntroduceHimselfClip",
      "_gSaltreachWaterTankDarroSayHesAPiClip", "_gSaltreachWaterTankDarroProposePartnershipClip",
      "_gSaltreachWaterTankDarroWellWellClip", "_gPresidentAnim05Clip", "_gPresidentAnim18Clip",
      "_gSoldierASterilizeClip", "_gSoldierASterilizeAgainClip"}},
    {_still<point>,
     {"_gSaltreachWaterTankDarroMentionShelterClip", "_gDarroCalderAnim04Clip",
      "_gSaltreachWaterTankDarroAskIfBrinHunterClip", "_gPresidentAnim06Clip", "_gSoldierAPointTheWayClip",
      "_gSoldierAOrderToLeaveClip"}},
    {_still<halt>,
     {"_gSaltreachWaterTankDarroAfraidToHitYouClip", "_gPresidentAnim07Clip", "_gSoldierAChallengeClip"}},
    {_still<nod>,
     {"_gDarroTalkEndClip", "_gSaltreachWaterTankDarroMyApologiesClip", "_gPresidentAnim08Clip",
      "_gStaffOfficerAnim07Clip", "_gStaffOfficerAnim10Clip", "_gSoldierAReassureEndClip",
      "_gSoldierASterilizeEndClip", "_gSoldierAAnim15Clip"}},
    {_still<lookRound>,
     {"_gSaltreachWaterTankDarroReactToQuestionClip", "_gSaltreachWaterTankDarroCalderAnim02Clip",
      "_gTobrinAnim04Clip", "_gPresidentAnim19Clip", "_gSoldierAAnim13Clip", "_gSoldierAAnim14Clip"}},
    // He has a folder in his left hand.
    {_still<talkWithRight>, {"_gStaffOfficerAnim03Clip", "_gStaffOfficerAnim08Clip"}},
    {_still<explainWithRight>, {"_gStaffOfficerAnim04Clip", "_gStaffOfficerAnim09Clip"}},
    {_still<pointWithRight>, {"_gStaffOfficerAnim06Clip"}},
    {_still<listen>, {"actor_450800/_gSoldierBStrideWalkAnimAnim08Clip"}}, // he waits in the nursery
    {_still<crouch>, {"_gSoldierAGreetDogClip"}},
    {_still<sit>, {"_gPresidentSitClip"}},
    {_still<sitAndTalk>, {"_gPresidentAnim10Clip"}},
    {_still<sitAndRead>, {"_gPresidentAnim11Clip"}},
    {_still<sitAndNod>, {"_gPresidentAnim12Clip"}},
    {_still<standUp>, {"_gPresidentStandUpClip"}},
    {_still<turn>, {"_gPresidentTurnClip"}},
    {_still<walk<32, 28>>, {"_gTobrinWalkClip"}},
    {_still<walk<60, 22>>, {"_gPresidentWalkClip", "_gPresidentTurnAndWalkClip"}},
    {_still<walk<-15, 34>>, {"_gPresidentWalkBackClip"}},
    {_still<walk<25, 30>>, {"_gPresidentWalkSlowlyClip"}},

    // On the mesa
    {_still<aim>, {"mine_mesa_animation_0494C"}},
    {_still<halt>, {"mine_mesa_animation_04B54"}},
    {_still<point>, {"mine_mesa_animation_04ED8"}},
    {_still<shakeHead>, {"mine_mesa_animation_0645C"}},
    {_still<nod>, {"mine_mesa_animation_0515C"}},
    {_still<walk<60, 22>>, {"mine_mesa_animation_06160"}},
    {_still<restAndLook>, {"mine_mesa_animation_068E4"}},
    {_still<talk>, {"mine_mesa_animation_06B9C"}},
    {_still<listen>, {"mine_mesa_animation_065FC"}},

    // The patio's soldier
    {lieHurt, {"_gMeridanePatioSwatDormantClip", "_gMeridanePatioSwatRestClip"}},
    {talkHurt, {"_gMeridanePatioSwatWarnClip"}},
    {slump, {"_gMeridanePatioSwatSlumpClip"}},

    // Kesra, whose model has no part more
    {explain, {"_gShelterB1SterilizationRoomPlayerTalkStartClip"}},
    {nod, {"_gShelterB1SterilizationRoomPlayerTalkEndClip"}},
    {aim, {"_gKesraExtendedAimAimEnterClip"}},
    {restAndLook, {"mine_mesa_animation_046D0"}},
    {stand, {"saltreach_gas_station_animation_04A70"}},
    {lookRound, {"saltreach_gas_station_animation_055A4"}},
    {restAndLook, {"saltreach_gas_station_animation_05848"}},
    {walk<24, 30>, {"saltreach_gas_station_animation_05210"}},
    {stand,
     {"_gKesraStandClip", "_gShelterB1SterilizationRoomPlayerConversationArrivalClip",
      "_gShelterB1SterilizationRoomPlayerSterilization17Clip"}},
    {talk, {"_gShelterB1SterilizationRoomPlayerTalkClip"}},
    {lookRound,
     {"_gMeridanePatioFollowUpPlayerClip", "_gShelterR47PlayerLookAtMapClip",
      "_gMeridanePatioAmbushPlayerClip"}},
};

} // namespace
