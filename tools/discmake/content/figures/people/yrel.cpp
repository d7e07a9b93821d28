// Yrel as she goes with Kesra: small steps, and arms close to the body.
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/figures/people/heroine_falls.h"
#include "discmake/content/figures/people/yrel_hands.h"

namespace {

// Gives the companion the figure of another entry, fetched by its name, and makes the clips she
// moves by. What she does on the spot goes through personClip, as a row of timed poses; her steps
// go through gaitClip, which gets speed, frames and arms. The poses are constants shared between
// clips, so several clips begin or end in STANDING and can follow one another without a jump.
// Changing such a pose changes every clip that uses it.
const FigureContent _gBody(
    "gYrelCompanionBody", [] { return figureNamed("_gYrelBody"); }, OF_COMPANION);

// For walking and turning, where the hands come apart. The run leaves it out, and so her arms
// swing there.
constexpr ArmPose SHY = {.forward = 16, .out = 4, .bend = 62};
constexpr PersonPose _standing(Angles chest, Angles head) {
    // Both arms reach for wrists that lie 34 to either side of the middle, so the hands meet
    // whatever the chest does.
    return {.chest = chest, .head = head, .right = YREL_RIGHT_HAND, .left = YREL_LEFT_HAND};
}
// The head tilts against the chest, 4 against -4 and 2 against -2, so her face stays level as she
// breathes.
constexpr PersonPose STANDING = _standing({-4, 0, 0}, {4, 0, 0}),
                     BREATHING = _standing({-2, 0, 0}, {2, 0, 0}),
                     LOOKING = _standing({-4, 8, 0}, {4, 30, 0});
/// Bent over, her hands at her head.
constexpr PersonPose SUFFERING = {.hips = {0, 60, -40},
                                  .waist = {-22, 0, 0},
                                  .chest = {-20, 0, 0},
                                  .head = {-16, 0, 0},
                                  .right = {.forward = 64, .out = 30, .bend = 128},
                                  .left = {.forward = 64, .out = 30, .bend = 128}};
// Close to SUFFERING, with one arm 6 further forward and the other 4 less; going from one to the
// other makes her tremble.
constexpr PersonPose SHAKING = {.hips = {0, 70, -40},
                                .waist = {-26, 6, 4},
                                .chest = {-20, 0, 0},
                                .head = {-20, 12, 0},
                                .right = {.forward = 70, .out = 26, .bend = 132},
                                .left = {.forward = 60, .out = 34, .bend = 124}};
/// On her knees.
constexpr PersonPose KNEELING = {.hips = {0, 430, 60},
                                 .waist = {-34, 0, 0},
                                 .chest = {-26, 0, 0},
                                 .head = {-20, 0, 0},
                                 .right = {.forward = 40, .out = 16, .bend = 60},
                                 .left = {.forward = 40, .out = 16, .bend = 60},
                                 .rightFoot = {{100, 0, -330}, -70, 6},
                                 .leftFoot = {{-100, 0, -330}, -70, 6}};

/// From her knees onto her face. The game lets her down so far, since others fall in this clip, too.
RecordArrays _fallDown() {
    // Up is negative, so taking this off raises her: the kneeling hips go from 430 to 238.
    constexpr float LET_DOWN = 192;
    PersonPose falling = KNEELING;
    falling.hips = {0, 560, 60};
    falling.hipsTurn = {-46, 0, 4};
    falling.right = falling.left = {.forward = 86, .out = 24, .bend = 50};
    std::vector<PersonKey> keys = {
        {0, STANDING}, {10, SUFFERING}, {12, KNEELING}, {9, falling}, {6, heroineLies(-1)}};
    // Hips and feet move together in every key, which leaves the fall itself as it was. It is done
    // on these copies, since other clips use STANDING and SUFFERING unraised.
    for (PersonKey& key : keys) {
        key.pose.hips.y -= LET_DOWN;
        key.pose.rightFoot.at.y -= LET_DOWN;
        key.pose.leftFoot.at.y -= LET_DOWN;
    }
    return personClip(keys, CLIP_HOLDS);
}

template <s32 SIDE> RecordArrays _turn() {
    // SIDE is -1 for left and 1 for right, and turns just the head, by 14. The clip itself holds
    // no turn of the body, only small steps on the way.
    return gaitClip({.speed = 8,
                     .frames = 26,
                     .lift = 30,
                     .upper = {.head = {0, 14.0f * SIDE, 0}, .right = SHY, .left = SHY}});
}

const ClipContent _gClips[] = {
    {"_gYrelCompanionIdleClip",
     [] {
         return personClip({{34, STANDING}, {34, BREATHING}}, CLIP_LOOPS);
     }},
    {"_gYrelCompanionIdleVariationClip",
     [] {
         return personClip({{0, STANDING}, {20, LOOKING}, {30, LOOKING}, {20, STANDING}}, CLIP_HOLDS);
     }},
    {"_gYrelCompanionWalkClip",
     [] {
         return gaitClip({.speed = 24, .frames = 36, .armSwing = 10, .upper = {.right = SHY, .left = SHY}});
     }},
    {"_gYrelCompanionAnim03Clip",
     [] {
         // The walk with its speed negated: she steps backwards.
         return gaitClip({.speed = -24, .frames = 36, .armSwing = 8, .upper = {.right = SHY, .left = SHY}});
     }},
    {"_gYrelCompanionRunClip",
     [] { return gaitClip({.speed = 82, .frames = 20, .stance = 0.38f, .lean = 9, .armSwing = 38}); }},
    {"_gYrelCompanionTurnLeftClip", _turn<-1>},
    {"_gYrelCompanionTurnRightClip", _turn<1>},
    {"_gShelterB6NurseryCompanionDistressClip",
     [] {
         return personClip({{0, STANDING}, {10, SUFFERING}, {6, SHAKING}, {6, SUFFERING}, {14, STANDING}},
                           CLIP_HOLDS);
     }},
    {"_gShelterB6NurseryCompanionConversationReactionClip",
     [] {
         // Starts in SUFFERING, not STANDING, so it has to follow a clip that leaves her bent
         // over.
         return personClip({{0, SUFFERING}, {12, SHAKING}, {16, STANDING}, {30, LOOKING}}, CLIP_HOLDS);
     }},
    {"_gKesraDeathClip", _fallDown},
};

} // namespace
