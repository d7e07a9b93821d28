// People: a figure from a few colours, and what it does, told as one would tell an actor.
#pragma once

#include "discmake/content/figures/kit/figure_kit.h"
#include "shared/figures/person_parts.h"

enum HairCut {
    HAIR_NONE,
    HAIR_SHORT,
    HAIR_CHIN,
    HAIR_LONG,
    HAIR_CROWN, // round a bald head
    HAIR_TIED,  // behind
};

/// Shares of the usual size. Without any, a face has some by lot: people of another skin or hair have another
/// face, too.
struct FaceShape {
    float jaw = 0, nose = 0, brows = 0, length = 0;
};

struct Person {
    u32 skin = color(225, 175, 145);
    u32 hair = color(70, 50, 35);
    u32 coat = color(90, 90, 100);
    u32 shirt = color(200, 200, 195); // where the coat is open; the coat's colour closes it
    u32 trousers = color(50, 55, 75);
    u32 shoes = color(40, 35, 30);
    HairCut cut = HAIR_SHORT;
    bool isWoman = false;
    bool hasHands = true;
    float width = 1; // of the body, not of its bones
    FaceShape face = {};
    // Colours, where there is such a thing
    u32 beard = 0, moustache = 0, cap = 0, glasses = 0, tie = 0, belt = 0;
    bool hasBareArms = false; // from the elbows on
    float tails = 0; // how far the coat hangs down over the legs; 200 is half of the way to the knees
    float belly = 0;
};

Figure person(const Person& look);
/// A hand by itself, as it hangs from the forearm: open, or closed round a grip.
Solid personHand(u32 skin, bool isLeft, bool isGripping);
/// The glasses by themselves, for a head that has none.
Solid personGlasses(u32 frame);

/// Degrees, but for places.
struct ArmPose {
    float forward = 0, out = 6, bend = 14; // the upper arm's swing, away from the body, the elbow
    float reach = 0; // 1 brings the wrist to a place, whatever the angles say; `out` then lifts the elbow
    Point wrist;     // from the middle of the floor under her
    Angles barrel;   // how the hand points then; 0 is straight ahead
};

struct FootPose {
    Point at;       // of the ankle over a flat foot; 0 high is on the floor
    float toes = 0; // up, over the heel, or down, over the ball
    float outwards = 0;
};

/// At rest she stands upright with her arms at her sides.
struct PersonPose {
    Point hips; // moved from where they are when she stands
    Angles hipsTurn, waist, chest, head;
    ArmPose right, left;
    FootPose rightFoot = {{90, 0, 0}, 0, 6}, leftFoot = {{-90, 0, 0}, 0, 6};
};

struct PersonKey {
    float frames = 0; // that lead to it
    PersonPose pose;
    u8 cue = 0;
};

Posture personPosture(const PersonPose& pose);
RecordArrays personClip(const std::vector<PersonKey>& keys, ClipEnd end);
/// What personClip() is made of, for those who add to the postures.
std::vector<Posture> personPostures(const std::vector<PersonKey>& keys, ClipEnd end);

/// Walking on the spot, as the floor moves by under her.
struct Gait {
    float speed;         // units a frame; below 0 she goes backwards
    u32 frames;          // for two steps
    float stance = 0.6f; // the share of the time that a foot stands on the floor; below a half she runs
    float lift = 45;     // of the swinging foot
    float heel = 35;     // how far it rises behind her, in degrees
    float lean = 3, sway = 4, bounce = 0;
    float armSwing = 22;
    PersonPose upper = {}; // what the arms and the head do besides
};
RecordArrays gaitClip(const Gait& gait);
/// The first frame, in which the right foot comes down, is there again as the last one.
std::vector<Posture> gaitPostures(const Gait& gait);

/// Companions and most people of scenes have a part more than the heroine, before their legs: it hangs on the
/// back and never moves.
constexpr u32 PERSON_STILL_PART = PERSON_RIGHT_LEG;
Figure withStillPart(Figure figure, const Solid& solid = {});
RecordArrays withStillPart(RecordArrays clip);
