// Those whom Kesra meets in the tower, at the headquarters and on the island: Orsk with his Mongoose, Pell
// with her laptop, Corvey with his papers, a woman with glasses; and what they do that no word in a clip's
// name tells.
#include "discmake/content/figures/kit/person_gestures.h"

using namespace gestures;

namespace {

// --- Who they are

Figure _orsk() {
    // The clips listed for him below go through withStillPart as well, so that body and clip count
    // the same parts.
    return withStillPart(person({.skin = flesh(188, 138, 108),
                                 .hair = hair(92, 88, 84),
                                 .coat = cloth(58, 66, 60),
                                 .shirt = cloth(132, 126, 108),
                                 .trousers = cloth(48, 50, 54),
                                 .shoes = hide(38, 32, 28),
                                 .width = 1.14f,
                                 .beard = hair(92, 88, 84),
                                 .belt = hide(70, 48, 32),
                                 .tails = 70}));
}
Figure _mongoose() {
    return figureNamed("gMongooseWeaponModel");
}

Figure _pell() {
    // No still part here, unlike Orsk and Corvey: a clip for her must not have one either.
    return person({.skin = flesh(158, 108, 80),
                   .hair = hair(36, 26, 24),
                   .coat = cloth(172, 112, 44),
                   .shirt = cloth(208, 204, 190),
                   .trousers = cloth(62, 66, 76),
                   .shoes = hide(54, 40, 32),
                   .cut = HAIR_TIED,
                   .isWoman = true,
                   .width = 0.95f});
}

// A constant of its own, because the separate hand takes it as a template argument and has to
// match the face.
constexpr u32 CORVEYS_SKIN = flesh(214, 172, 148);
Figure _corvey() {
    return person({.skin = CORVEYS_SKIN,
                   .hair = hair(176, 174, 170),
                   .coat = cloth(52, 54, 66),
                   .shirt = cloth(222, 222, 218),
                   .trousers = cloth(52, 54, 66),
                   .shoes = hide(26, 22, 22),
                   .cut = HAIR_CROWN,
                   .width = 1.06f,
                   .tie = cloth(58, 84, 128),
                   .tails = 110,
                   .belly = 30});
}
/// One arm is a model of its own, and its hand another one.
Figure _corveysBody() {
    // The arm's parts are emptied, not erased: the parts after them keep their numbers, and so do
    // the parents that point at them. This comes before withStillPart, since that moves the parts
    // from PERSON_STILL_PART on up by one and PERSON_LEFT_ARM would then no longer fit.
    Figure body = _corvey();
    for (u32 part = PERSON_LEFT_ARM; part <= PERSON_LEFT_HAND; part++) {
        body[part].solid = {};
    }
    return withStillPart(body);
}
Figure _corveysSleeve() {
    // Takes from the shoulder to the forearm just what _corveysBody empties, without the hand. The
    // pieces go in with parent 0 and no offset, so the places they have on the body are lost here,
    // and something else has to set them.
    const Figure body = _corvey();
    Figure sleeve;
    for (u32 part = PERSON_LEFT_ARM; part != PERSON_LEFT_HAND; part++) {
        sleeve.push_back({0, {}, body[part].solid});
    }
    return sleeve;
}

Figure _woman() {
    return person({.skin = flesh(226, 188, 166),
                   .hair = hair(148, 96, 52),
                   .coat = cloth(86, 108, 122),
                   .shirt = cloth(228, 222, 210),
                   .trousers = cloth(70, 66, 74),
                   .shoes = hide(50, 36, 34),
                   .cut = HAIR_CHIN,
                   .isWoman = true,
                   .width = 0.94f});
}

// --- What they hold

Figure _laptop() {
    // Boxes are given by their middle and half their size. The two halves meet at x = -26: -18 - 8
    // and -96 + 70. The screen reaches y = 43 + 3 = 46, past the shell's face at 34 + 7 = 41, so
    // it isn't swallowed by it.
    constexpr u32 SHELL = metal(72, 76, 84), SCREEN = color(96, 168, 196);
    return {{0,
             {},
             joined({box({-18, 130, 0}, {8, 96, 128}, SHELL), box({-96, 34, 0}, {70, 7, 128}, SHELL),
                     box({-96, 43, 0}, {58, 3, 112}, SCREEN)})}};
}
Figure _file() {
    // The paper is smaller than the cover all round and reaches x = -22, where the cover ends at
    // -19, so it shows on that side.
    return {{0,
             {},
             joined({box({-14, 140, 0}, {5, 132, 96}, hide(176, 140, 84)),
                     box({-20, 140, 0}, {2, 120, 86}, color(232, 228, 214))})}};
}
Figure _radio() {
    constexpr u32 BLACK = metal(46, 48, 52);
    // The aerial starts at y = 60, inside the case, which begins at 120 - 74 = 46; so no gap shows
    // at its foot.
    return {{0,
             {},
             joined({box({0, 120, 20}, {26, 74, 40}, BLACK), limb({0, 60, 44}, {0, -90, 44}, 5, 4, BLACK, 5),
                     box({28, 100, 20}, {3, 20, 24}, color(150, 196, 120))})}};
}

constexpr u32 DARROS_SKIN = color(176, 124, 92);
template <u32 SKIN, bool IS_LEFT> Figure _hand() {
    // Skin and side are template arguments, so that each pair gives a function without arguments,
    // as the table needs.
    return {{0, {}, personHand(SKIN, IS_LEFT, false)}};
}

// The names of the hands don't tell the side of the model: _gAldoCorveyHandRight gets a left hand,
// which belongs to the left arm taken off his body, and Darro's two are likewise the other way
// round. Go by the second template argument.
const FigureContent _gPeople[] = {
    {"_gOrskBody", _orsk},
    {"_gOrskHurtBody", _orsk},
    {"_gOrskMongoose", _mongoose},
    {"_gOrskHurtMongoose", _mongoose},
    {"_gPellBody", _pell},
    {"_gPellBody2", _pell},
    {"_gBrinR18Laptop", _laptop},
    {"_gBrinR18BriefingFile", _file},
    {"_gAldoCorveyBody", _corveysBody},
    {"_gAldoCorveySleeve", _corveysSleeve},
    {"_gAldoCorveyHandRight", _hand<CORVEYS_SKIN, true>},
    {"_gZelkWoman2Body", _woman},
    {"_gZelkWoman2Glasses",
     [] {
         return Figure{{0, {}, personGlasses(color(74, 36, 34))}};
     }},
    {"_gGolemOstraneBodySaltreach", [] { return figureNamed("_gGolemPawnBody"); }},
    {"_gGolemOstraneRadio", _radio},
    {"_gDarroHandLeft3", _hand<DARROS_SKIN, false>},
    {"_gDarroHandRight2", _hand<DARROS_SKIN, true>},
};

// --- What they do

constexpr PersonPose _aiming(float up, float lean) {
    // Waist and chest turn by -10 and -14, and the head turns back by 20, so that he still looks
    // nearly straight ahead. `up` lifts both arms by the same amount, which keeps the hands
    // together on the gun. A negative `lean` tips the chest back.
    return {.waist = {0, -10, 0},
            .chest = {-lean, -14, 0},
            .head = {0, 20, 0},
            .right = {.forward = 84 + up, .out = 2, .bend = 8},
            .left = {.forward = 72 + up, .out = -16, .bend = 36},
            .rightFoot = {{110, 0, -130}, 0, 24},
            .leftFoot = {{-110, 0, 110}, 0, 4}};
}
/// The heavy gun throws him back at each of his shots.
RecordArrays _shoot() {
    // SHOTS and LASTS count from the start of the clip, but a key holds the frames since the key
    // before it.
    constexpr float SHOTS[] = {77, 98, 120, 140, 162}, LASTS = 260;
    constexpr PersonPose AIMS = _aiming(0, 0), RECOILS = _aiming(26, -7);
    std::vector<PersonKey> keys = {{0, {}}, {40, AIMS}};
    float frame = 40;
    // `frame` is the time of the last key so far. The first shot gives 77 - 40 = 37 frames of
    // aiming, 3 of recoil and 11 to come down, which ends at 91; the second then waits 98 - 91 =
    // 7. Shots must therefore lie at least 14 frames apart and the first one not before 40, or a
    // key gets a negative time.
    for (const float shot : SHOTS) {
        keys.insert(keys.end(), {{shot - frame, AIMS}, {3, RECOILS}, {11, AIMS}});
        frame = shot + 14;
    }
    keys.push_back({LASTS - frame, AIMS});
    return withStillPart(personClip(keys, CLIP_HOLDS));
}
/// He fires over her head.
RecordArrays _duck() {
    constexpr ArmPose OVER_HEAD = {.forward = 96, .out = 30, .bend = 124};
    constexpr PersonPose DUCKS = {.hips = {0, 400, -60},
                                  .waist = {-34, 0, 0},
                                  .chest = {-24, 0, 0},
                                  .head = {-16, 0, 0},
                                  .right = OVER_HEAD,
                                  .left = OVER_HEAD,
                                  .rightFoot = {{100, 0, 150}, 0, 8},
                                  .leftFoot = {{-100, 0, -150}, -30, 8}};
    // Down within 7 frames, there for 96 and up again in 40, 143 in all.
    return personClip({{0, {}}, {7, DUCKS}, {96, DUCKS}, {40, {}}}, CLIP_HOLDS);
}
RecordArrays _lower() {
    // Begins in the pose in which _shoot ends, so the gun doesn't jump if this clip follows it.
    return withStillPart(personClip({{0, _aiming(0, 0)}, {24, {}}}, CLIP_HOLDS));
}

/// The Mongoose, with its muzzle up and past her.
RecordArrays _offerMongoose() {
    constexpr Point BEFORE_HIM = {60, -1150, 390}; // where the wrist is then
    // The wrist's place is set here already, though without `reach` the arm still hangs by its
    // angles. Both poses thus name the same place, and between them just the pull towards it
    // changes.
    constexpr PersonPose STANDS = {.right = {.out = 8, .bend = 18, .wrist = BEFORE_HIM},
                                   .left = {.out = 8, .bend = 18}};
    PersonPose offers = STANDS;
    offers.chest = {-4, -6, 0};
    offers.right.reach = 1;
    offers.right.barrel = {46, -34, 0};
    return withStillPart(personClip({{0, STANDS}, {16, offers}, {90, offers}, {20, STANDS}}, CLIP_HOLDS));
}

/// What Kesra has in her right hand, turned so that she can read it.
constexpr PersonPose _holdsPaper(Angles head) {
    // The arms are the same for any head, so the paper stays where it is while her eyes move, and
    // clips made from this pose join without a jump of the hand.
    return {.head = head,
            .right = {.out = 2, .reach = 1, .wrist = {150, -1090, 250}, .barrel = {34, -38, 76}},
            .left = {.forward = 18, .out = 0, .bend = 70}};
}
RecordArrays _read() {
    // Two slightly different heads in turn, so that she doesn't freeze over the page.
    constexpr PersonPose READS = _holdsPaper({-24, 0, 0}), READS_ON = _holdsPaper({-28, 6, 0});
    return personClip({{34, READS}, {40, READS_ON}}, CLIP_LOOPS);
}
RecordArrays _lookUpFromPaper() {
    // Starts with the head of READS. It is up after 14 frames and drifts on by 2 for another 30.
    return personClip(
        {{0, _holdsPaper({-24, 0, 0})}, {14, _holdsPaper({0, 0, 0})}, {30, _holdsPaper({2, 0, 0})}},
        CLIP_HOLDS);
}

constexpr PersonPose _sitting(Angles head) {
    // The hips sink by 390 and the feet stand 330 ahead of them. A change to the one needs a look
    // at the other, as the legs have to span the way between.
    return {.hips = {0, 390, -60},
            .waist = {-6, 0, 0},
            .head = head,
            .right = {.forward = 34, .out = 8, .bend = 52},
            .left = {.forward = 34, .out = 8, .bend = 52},
            .rightFoot = {{110, 0, 330}, 0, 8},
            .leftFoot = {{-110, 0, 330}, 0, 8}};
}
template <s32 PITCH, s32 YAW> RecordArrays _sitAndMoveHead() {
    // 14 frames there, 14 back and 20 at rest, so it ends as it began: <-20, 0> is a nod, <0, 40>
    // a look to the right.
    constexpr PersonPose SITS = _sitting({}), MOVED = _sitting({PITCH, YAW, 0});
    return withStillPart(personClip({{0, SITS}, {14, MOVED}, {14, SITS}, {20, SITS}}, CLIP_HOLDS));
}

template <RecordArrays (*MAKE)()> RecordArrays _still() {
    // For gestures that come without the still part, when they are played by somebody whose body
    // has one.
    return withStillPart(MAKE());
}
// Makers that stand here bare, such as halt or _read, are for a body without the still part; those
// for Orsk, Corvey and Darro add it, in _still or in the maker itself.
const ClipContent _gClips[] = {
    {"_gMeridaneCafeteriaOrskShootClip", _shoot},
    {"_gMeridaneCafeteriaOrskArriveClip", _still<aim>},
    {"_gMeridaneCafeteriaFollowUpPlayerClip", _duck},
    {"_gMeridaneCafeteriaOrskDepartClip", _lower},
    {"_gShelter1fHeliportOrskShowMongooseClip", _offerMongoose},
    // What Corvey shows is in his right hand.
    {"_gBrinR18AldoTalkStartClip", _still<explainWithRight>},
    {"_gBrinR18AldoTalkClip", _still<talkWithRight>},
    {"_gBrinR18AldoShowFileClip", _still<offerWithRight>},
    {"_gBrinR18AldoExplainClip", _still<explainWithRight>},
    {"_gBrinR18AldoGiveFileClip", _still<offerWithRight>},
    {"_gBrinR18AldoAskClip", _still<talkWithRight>},
    {"_gBrinR18AldoSayMapClip", _still<explainWithRight>},
    {"_gBrinR18PlayerBriefingAnim03Clip", _read},
    {"_gBrinR18PlayerBriefingAnim04Clip", _read},
    {"_gBrinR18PlayerBriefingAnim05Clip", _lookUpFromPaper},
    {"_gBrinR18PlayerBriefingAnim06Clip", _lookUpFromPaper},
    {"_gBrinR18PlayerBriefingAnim07Clip", _read},
    {"_gBrinR18PlayerBriefingAnim08Clip", _lookUpFromPaper},
    {"_gBrinR18PlayerBriefingAnim09Clip", _lookUpFromPaper},
    {"_gMeridaneSanctuaryOrskAmbushedClip", _still<slump>},
    {"_gMeridaneSanctuaryOrskArrival3Clip", _still<lieHurt>},
    {"_gMeridaneSanctuaryOrskHurtIdleClip", _still<lieHurt>},
    {"_gMeridaneSanctuaryOrskArrival11Clip", _still<talkHurt>},
    {"_gMeridaneSanctuaryOrskTalkClip", _still<talkHurt>},
    {"_gMeridaneSanctuaryOrskTalkEndClip", _still<lieHurt>},
    {"_gVerdanceR31DarroSitNodClip", _sitAndMoveHead<-20, 0>},
    {"_gVerdanceR31DarroSitTurnHeadClip", _sitAndMoveHead<0, 40>},
    {"_gObservatoryDarroSitTalkClip", _sitAndMoveHead<8, -24>},
    {"_gGardenPlayerShadeEyesClip", halt},
    {"_gGardenPlayerReachAfterYrelClip", point},
    {"_gGardenYrelClutchHeadAndRunClip", raiseHands},
};

} // namespace
