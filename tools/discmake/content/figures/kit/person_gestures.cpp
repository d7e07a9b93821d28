// What people of scenes do: some two dozen gestures for hundreds of clips.
#include "discmake/content/figures/kit/person_gestures.h"

#include <algorithm>
#include <initializer_list>
#include <span>
#include <utility>

namespace {

// Arms a little looser than the 6 and 14 of a plain ArmPose. All that isn't named, such as hips
// and feet, keeps its default.
constexpr PersonPose STANDING = {.right = {.out = 8, .bend = 18}, .left = {.out = 8, .bend = 18}};

// Replaces only arms, head and chest, with the right arm first. Hips, waist and feet are thus the
// same in all poses made here, and a clip can go from one to another without a foot sliding.
constexpr PersonPose _posed(ArmPose right, ArmPose left, Angles head = {}, Angles chest = {}) {
    PersonPose pose = STANDING;
    pose.right = right;
    pose.left = left;
    pose.head = head;
    pose.chest = chest;
    return pose;
}

constexpr PersonPose BREATHING =
    _posed({.out = 10, .bend = 22}, {.out = 10, .bend = 22}, {-2, 3, 0}, {3, 0, 0});
// From here to OFFERING the left arm acts and the right one hangs as in STANDING. _withRight()
// turns that round.
constexpr PersonPose TELLING =
    _posed(STANDING.right, {.forward = 26, .out = 14, .bend = 78}, {3, -6, 0}, {-2, -8, 0});
constexpr PersonPose STRESSING =
    _posed(STANDING.right, {.forward = 40, .out = 24, .bend = 62}, {-5, 4, 0}, {-5, -4, 0});
constexpr PersonPose SHOWING = _posed(STANDING.right, {.forward = 30, .out = 34, .bend = 66});
constexpr PersonPose POINTING =
    _posed(STANDING.right, {.forward = 84, .out = 10, .bend = 6}, {0, 12, 0}, {0, 14, 0});
constexpr PersonPose HALTING =
    _posed(STANDING.right, {.forward = 74, .out = 8, .bend = 36}, {-3, 0, 0}, {-4, 0, 0});
constexpr PersonPose OFFERING =
    _posed(STANDING.right, {.forward = 24, .out = 2, .bend = 78}, {-4, 0, 0}, {-4, 6, 0});
constexpr PersonPose HANDS_UP =
    _posed({.forward = 60, .out = 46, .bend = 104}, {.forward = 60, .out = 46, .bend = 104});
constexpr PersonPose LISTENING =
    _posed(STANDING.right, {.forward = 4, .out = 8, .bend = 26}, {4, 34, 0}, {0, 12, 0});
constexpr PersonPose NODDING = _posed(STANDING.right, STANDING.left, {-16, 0, 0});
// The right arm comes up, bent by 118 and drawn inwards by an `out` of -6. GASPING loosens it to
// 96 and lifts the head, and cough() goes back and forth between the two.
constexpr PersonPose COUGHING = _posed({.forward = 46, .out = -6, .bend = 118},
                                       {.forward = 26, .out = 4, .bend = 64}, {-18, 4, 0}, {-24, 6, 0}),
                     GASPING = _posed({.forward = 34, .out = 2, .bend = 96},
                                      {.forward = 16, .out = 8, .bend = 52}, {4, -4, 0}, {-10, 4, 0});
constexpr PersonPose LOOKING_LEFT = _posed(STANDING.right, STANDING.left, {0, 30, 0}, {0, 10, 0});
constexpr PersonPose LOOKING_RIGHT = _posed(STANDING.right, STANDING.left, {0, -30, 0}, {0, -10, 0});
// The hips sink from 900 to 570 over the floor. One foot is 130 ahead, the other 120 behind and up
// on its ball.
constexpr PersonPose CROUCHING = {.hips = {0, 330, -60},
                                  .waist = {-16, 0, 0},
                                  .chest = {-14, 0, 0},
                                  .right = {.forward = 60, .bend = 30},
                                  .left = {.forward = 24, .bend = 50},
                                  .rightFoot = {{100, 0, 130}, 0, 8},
                                  .leftFoot = {{-100, 0, -120}, -30, 8}};
constexpr PersonPose SITTING = {.hips = {0, 390, -60},
                                .right = {.forward = 30, .out = 10, .bend = 56},
                                .left = {.forward = 30, .out = 10, .bend = 56},
                                .rightFoot = {{110, 0, 330}, 0, 8},
                                .leftFoot = {{-110, 0, 330}, 0, 8}};
// Keeps hips and feet of SITTING, so that she doesn't slide about on her seat. She leans from the
// waist, where _posed() moves the chest.
constexpr PersonPose _seated(ArmPose right, ArmPose left, Angles head, Angles waist = {}) {
    PersonPose pose = SITTING;
    pose.right = right;
    pose.left = left;
    pose.head = head;
    pose.waist = waist;
    return pose;
}
constexpr ArmPose ON_DESK = {.forward = 46, .out = 16, .bend = 52};
// Seated, the right arm speaks and the left one rests, the other way round than in the standing
// poses.
constexpr PersonPose SEATED_TELLING =
                         _seated({.forward = 52, .out = 20, .bend = 78}, ON_DESK, {2, 6, 0}, {-3, 4, 0}),
                     SEATED_STRESSING =
                         _seated({.forward = 62, .out = 30, .bend = 46}, ON_DESK, {-6, -4, 0}, {-8, 0, 0}),
                     SEATED_READING = _seated(ON_DESK, ON_DESK, {-30, 0, 0}, {-10, 0, 0}),
                     SEATED_LISTENING = _seated(ON_DESK, ON_DESK, {0, 0, 0}, {-6, 0, 0}),
                     SEATED_NODDING = _seated(ON_DESK, ON_DESK, {-16, 0, 0}, {-6, 0, 0});

/// On the ground, with something in his back.
constexpr PersonPose HURT = {.hips = {0, 720, -40},
                             .waist = {12, 0, 4},
                             .head = {-14, 12, 0},
                             .right = {.forward = 34, .out = 6, .bend = 96},
                             .left = {.forward = 14, .out = 30, .bend = 34},
                             .rightFoot = {{120, 0, 560}, 60, 14},
                             .leftFoot = {{-150, 0, 690}, 60, 24}};
// Hips, feet and the right arm stay those of HURT, so that he doesn't slide over the ground
// between poses.
constexpr PersonPose _hurt(Angles head, Angles waist, ArmPose left = HURT.left) {
    PersonPose pose = HURT;
    pose.head = head;
    pose.waist = waist;
    pose.left = left;
    return pose;
}
constexpr PersonPose LOOKING_UP = _hurt({10, -8, 0}, {4, 0, 2}),
                     WARNING = _hurt({12, -10, 0}, {-4, 6, 0}, {.forward = 74, .out = 16, .bend = 24}),
                     SLUMPED = [] {
                         // _hurt() takes no right arm, so this pose is put together in a lambda,
                         // which still makes it a constant.
                         PersonPose pose = _hurt({-38, 20, 12}, {18, 0, 16});
                         pose.right = {.forward = -6, .out = 22, .bend = 30}; // his hand sinks, too
                         return pose;
                     }();

// --- With one arm, and with the other

using Keys = std::vector<PersonKey>;

// Made for a loop: the first key has 16 frames of its own, for the way back from STANDING at the
// end. Keys for clips that hold start with 0 frames instead. One round takes 16 + 18 + 14 + 20 =
// 68 frames.
Keys _talk() {
    return {{16, TELLING}, {18, STRESSING}, {14, TELLING}, {20, STANDING}};
}
Keys _explain() {
    return {{0, STANDING}, {14, SHOWING}, {22, TELLING}, {16, SHOWING}, {20, STANDING}};
}
// The same pose twice keeps the arm still: up in 14 frames, held for 30, down in 18. _offer() does
// likewise.
Keys _point() {
    return {{0, STANDING}, {14, POINTING}, {30, POINTING}, {18, STANDING}};
}
Keys _offer() {
    return {{0, STANDING}, {14, OFFERING}, {40, OFFERING}, {18, STANDING}};
}

// Mirrors a gesture: the arms change places, and chest and head turn and tilt the other way, while
// a nod, in x, stays. POINTING's head and chest go from 12 and 14 to -12 and -14. Hips, waist,
// feet and the wrists of `reach` aren't mirrored, so keys that use them to one side don't belong
// here.
Keys _withRight(Keys keys) {
    for (PersonKey& key : keys) {
        std::swap(key.pose.right, key.pose.left);
        for (Angles* const turn : {&key.pose.chest, &key.pose.head}) {
            *turn = {turn->x, -turn->y, -turn->z};
        }
    }
    return keys;
}

} // namespace

// `reach` ties the wrists to places over the floor, and both places come from the same `up` and
// `ahead`, so the hands stay together. A kick of 0 puts the right wrist at -1345 and 400, a kick
// of 1 at -1385 and 355: 40 higher and 45 nearer. The left one stays 22 lower, 6 nearer and 60 to
// the side.
PersonPose gestures::aims(float kick) {
    const float up = -1345 - 40 * kick, ahead = 400 - 45 * kick;
    return _posed(
        {.out = 16, .reach = 1, .wrist = {26, up, ahead}, .barrel = {16 * kick, 0, 0}},
        {.out = 14, .reach = 1, .wrist = {-34, up + 22, ahead - 6}, .barrel = {8 + 14 * kick, 24, -18}});
}

RecordArrays gestures::stand() {
    return personClip({{34, STANDING}, {34, BREATHING}}, CLIP_LOOPS);
}
RecordArrays gestures::talk() {
    return personClip(_talk(), CLIP_LOOPS);
}
RecordArrays gestures::explain() {
    return personClip(_explain(), CLIP_HOLDS);
}
RecordArrays gestures::point() {
    return personClip(_point(), CLIP_HOLDS);
}
RecordArrays gestures::offer() {
    return personClip(_offer(), CLIP_HOLDS);
}
RecordArrays gestures::talkWithRight() {
    return personClip(_withRight(_talk()), CLIP_LOOPS);
}
RecordArrays gestures::explainWithRight() {
    return personClip(_withRight(_explain()), CLIP_HOLDS);
}
RecordArrays gestures::pointWithRight() {
    return personClip(_withRight(_point()), CLIP_HOLDS);
}
RecordArrays gestures::offerWithRight() {
    return personClip(_withRight(_offer()), CLIP_HOLDS);
}
RecordArrays gestures::halt() {
    return personClip({{0, STANDING}, {9, HALTING}, {36, HALTING}}, CLIP_HOLDS);
}
// Ends in the pose in which lowerHands() starts, so that one can follow the other without a jump.
RecordArrays gestures::raiseHands() {
    return personClip({{0, STANDING}, {12, HANDS_UP}}, CLIP_HOLDS);
}
RecordArrays gestures::lowerHands() {
    return personClip({{0, HANDS_UP}, {20, STANDING}}, CLIP_HOLDS);
}
RecordArrays gestures::nod() {
    return personClip({{0, STANDING}, {8, NODDING}, {9, STANDING}, {8, NODDING}, {12, STANDING}}, CLIP_HOLDS);
}
RecordArrays gestures::aim() {
    return personClip({{0, STANDING}, {12, aims()}, {18, aims()}}, CLIP_HOLDS);
}
RecordArrays gestures::restAndLook() {
    return personClip({{40, STANDING},
                       {30, BREATHING},
                       {22, LOOKING_LEFT},
                       {30, LOOKING_LEFT},
                       {30, STANDING},
                       {26, LOOKING_RIGHT}},
                      CLIP_LOOPS);
}
RecordArrays gestures::listen() {
    return personClip({{30, LISTENING}, {34, LOOKING_LEFT}}, CLIP_LOOPS);
}
// Three coughs with a gasp after each. The last one takes 26 frames, and she stays in it, not
// upright again.
RecordArrays gestures::cough() {
    return personClip({{0, STANDING},
                       {7, COUGHING},
                       {6, GASPING},
                       {6, COUGHING},
                       {8, GASPING},
                       {7, COUGHING},
                       {26, GASPING}},
                      CLIP_HOLDS);
}
RecordArrays gestures::shakeHead() {
    return personClip(
        {{0, STANDING}, {8, LOOKING_LEFT}, {9, LOOKING_RIGHT}, {9, LOOKING_LEFT}, {12, STANDING}},
        CLIP_HOLDS);
}
// The poses of shakeHead() at a slower pace: 26 frames from left to right, where that one takes 9.
RecordArrays gestures::lookRound() {
    return personClip({{0, STANDING}, {14, LOOKING_LEFT}, {26, LOOKING_RIGHT}, {16, STANDING}}, CLIP_HOLDS);
}
RecordArrays gestures::crouch() {
    return personClip({{0, STANDING}, {22, CROUCHING}, {30, CROUCHING}}, CLIP_HOLDS);
}
RecordArrays gestures::sit() {
    return personClip({{0, SITTING}, {20, SITTING}}, CLIP_HOLDS);
}
RecordArrays gestures::sitAndTalk() {
    return personClip(
        {{16, SEATED_TELLING}, {18, SEATED_STRESSING}, {14, SEATED_TELLING}, {24, SEATED_LISTENING}},
        CLIP_LOOPS);
}
RecordArrays gestures::sitAndRead() {
    return personClip({{40, SEATED_READING}, {36, SEATED_LISTENING}, {50, SEATED_LISTENING}}, CLIP_LOOPS);
}
RecordArrays gestures::sitAndNod() {
    return personClip({{0, SEATED_LISTENING}, {10, SEATED_NODDING}, {14, SEATED_LISTENING}}, CLIP_HOLDS);
}
RecordArrays gestures::standUp() {
    return personClip({{0, SITTING}, {26, STANDING}}, CLIP_HOLDS);
}
// Small steps on the spot, 4 * 20 = 80 units of floor for the two of them. The turn itself isn't
// told here.
RecordArrays gestures::turn() {
    return gaitClip({.speed = 4, .frames = 20, .lift = 40, .armSwing = 3});
}

RecordArrays gestures::lieHurt() {
    return personClip({{40, HURT}, {40, LOOKING_UP}}, CLIP_LOOPS);
}
RecordArrays gestures::talkHurt() {
    return personClip({{0, HURT}, {18, WARNING}, {30, LOOKING_UP}, {16, WARNING}, {24, LOOKING_UP}},
                      CLIP_HOLDS);
}
// Starts in LOOKING_UP, in which talkHurt() ends, so that it can follow without a jump.
RecordArrays gestures::slump() {
    return personClip({{0, LOOKING_UP}, {26, SLUMPED}}, CLIP_HOLDS);
}

// --- By names

namespace {

// `words` only points to an array, which lives as long as the row if the row is written out in
// braces, as in the tables below. A row put together elsewhere and copied in would point to an
// array that is gone. `make` is called just for the row that is chosen.
struct GestureWords {
    std::initializer_list<std::string_view> words;
    RecordArrays (*make)();
};
/// And up again
RecordArrays _bendDown() {
    return personClip({{0, STANDING}, {12, CROUCHING}, {8, CROUCHING}, {12, STANDING}}, CLIP_HOLDS);
}
/// The first one that fits.
const GestureWords _gWords[] = {
    {{"GolemFreezerPlayerKneel"}, _bendDown},
    {{"Whoa"}, gestures::halt},
    {{"AgentVolten", "DontWorry", "GetMoving"}, gestures::talk},
    {{"TakeALook"}, gestures::point},
    {{"Stagger", "Distress", "GrowthRoomPlayerReact"}, gestures::cough},
    {{"HandsUp", "RaiseHands", "DontShoot"}, gestures::raiseHands},
    {{"HandsDown", "LowerHands"}, gestures::lowerHands},
    {{"ShakeHead", "Refuse"}, gestures::shakeHead},
    {{"Nod", "Agree", "TalkEnd", "LineEnd", "Thank"}, gestures::nod},
    {{"Listen", "Hear"}, gestures::listen},
    {{"TalkStart", "Explain", "Introduce", "Offer", "Mention", "Propose", "Insist", "Plead", "Tell", "Call",
      "Fill"},
     gestures::explain},
    {{"Talk", "Line", "Say", "Ask", "Answer", "Conversation", "Reply", "Question"}, gestures::talk},
    {{"Point", "ShowMap", "Order"}, gestures::point},
    {{"Give", "Show", "Hand"}, gestures::offer},
    {{"Aim", "Fire", "Shoot", "Reload"}, gestures::aim},
    {{"Halt", "Stop", "Challenge", "Guarded"}, gestures::halt},
    {{"StandUp", "GetUp"}, gestures::standUp},
    {{"Sit", "Seat"}, gestures::sit},
    {{"Crouch", "Kneel", "Greet"}, gestures::crouch},
    // Nobody takes a step here.
    {{"TurnHead", "WatchKesraEnter"}, gestures::lookRound},
    {{"TurnedIdle", "PhoneShoutEnd"}, gestures::stand},
    {{"HeliportPellWalk", "HeliportPellSecondWalk"}, gestures::talk},
    {{"HeliportPellTurn"}, gestures::stand},
    {{"Run"}, gestures::walk<64, 20>},
    {{"Back"}, gestures::walk<-15, 34>},
    {{"Walk", "Arrive", "Depart", "Enter", "Approach"}, gestures::walk<32, 28>},
    {{"Turn"}, gestures::turn},
    {{"Look", "React", "See", "Startle", "PhoneRing"}, gestures::lookRound},
    {{"LetsGo", "GoRightIn", "ThisWay", "Escape", "HurryUp", "OrskDismissed"}, gestures::point},
    {{"ShrugShakeHead", "TooLoud"}, gestures::shakeHead},
    {{"YesSir"}, gestures::nod},
    // What somebody says, after whose first words the clip is named
    {{"Opening",       "Briefing",         "Convers",        "Reminder",     "CutTheCrap",
      "Followup",      "TourStart",        "PowerPlantNews", "ReportAgent",  "ClearedForEntry",
      "DamnRookies",   "HelicopterDown",   "HunterFromBrin", "OuttaControl", "SomethingBig",
      "WatchYourself", "BeritWasMySister", "BasicEmotions",  "CuteGirl",     "HowCouldThey",
      "MeridaneHello", "NotDangerous",     "PhoneShout",     "SoYoung",      "TheyFailed",
      "WaitIBet",      "CutOff",           "Shrug"},
     gestures::talk},
};
/// Of one who lies on the ground all the time.
const GestureWords _gHurtWords[] = {
    {{"Slump", "PassOut", "Unconscious"}, gestures::slump},
    {{"Rest", "Wait", "Stir", "Listen", "End", "Shiver", "ComeTo"}, gestures::lieHurt},
    {{""}, gestures::talkHurt},
};
// Either of these in a clip's name chooses the table for the hurt. gestureByName() looks for a
// person's name first, so an entry without one from `_gOnlyPeople` might not be reached.
constexpr std::string_view _gOnlyHurt[] = {"TobrinWaterTank", "TobrinFreezer"};

/// No creature has such clips.
constexpr std::string_view _gOnlyPeople[] = {"Player",    "Kesra",   "Darro", "Dunmo",  "Tobrin",
                                             "Orsk",      "Pell",    "Yrel",  "Woman",  "Soldier",
                                             "President", "Officer", "Aldo",  "Police", "Companion"};

} // namespace

// The result is empty if the number of tracks isn't a person's or no name from `_gOnlyPeople`
// occurs in `clip`, so callers have to be ready for that. Words are found anywhere in the name, in
// exact case. "PellTalkEnd" passes with "Pell" and meets the row with "TalkEnd" before the one
// with "Talk", so it becomes a nod.
RecordArrays gestureByName(std::string_view clip, u32 tracks) {
    const auto says = [clip](std::string_view word) { return clip.find(word) != clip.npos; };
    const bool isOfPerson = tracks == PERSON_PARTS || tracks == PERSON_PARTS + 1;
    if (!isOfPerson || std::ranges::none_of(_gOnlyPeople, says)) {
        return {};
    }
    const bool isHurt = std::ranges::any_of(_gOnlyHurt, says);
    // The tables differ in length, so they are made spans before the choice; as bare arrays they
    // would turn into pointers and lose their size.
    const auto words =
        isHurt ? std::span<const GestureWords>(_gHurtWords) : std::span<const GestureWords>(_gWords);
    // The first row with a fitting word wins, so a longer word must stand above a shorter one that
    // it contains. With "Turn" above "TurnHead", people would step on the spot instead of looking
    // round.
    const auto found = std::ranges::find_if(
        words, [&](const GestureWords& row) { return std::ranges::any_of(row.words, says); });
    // Somebody whose clip fits no row just stands and breathes.
    const RecordArrays gesture = found != words.end() ? found->make() : gestures::stand();
    // A figure with the still part has a track more, and the clip must get it too, or the legs
    // would be moved by the wrong tracks.
    return tracks == PERSON_PARTS ? gesture : withStillPart(gesture);
}
