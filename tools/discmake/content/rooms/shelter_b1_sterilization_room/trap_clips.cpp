// What Kesra does in the sterilization room's trap: she stops, shields herself, burns, and drops through the
// hatch.
#include "discmake/content/figures/kit/person_gestures.h"
#include "discmake/content/figures/people/heroine_falls.h"

namespace {

// Her hips stay above her place: when the scene lets her go, she stands there.

constexpr PersonPose STANDING = {.right = {.forward = 6, .out = 9, .bend = 22},
                                 .left = {.forward = 2, .out = 9, .bend = 18}};
// Heights grow downwards, as FALLS below shows, so a hip value of 40 lowers her by 40. The feet
// stand apart, one 70 to the front and one 130 to the back.
constexpr PersonPose STARTLED = {.hips = {0, 40, 0},
                                 .waist = {6, 0, 0},
                                 .chest = {5, 10, 0},
                                 .head = {-4, -20, 0},
                                 .right = {.forward = 34, .out = 22, .bend = 46},
                                 .left = {.forward = 40, .out = 24, .bend = 54},
                                 .rightFoot = {{110, 0, 70}, 0, 10},
                                 .leftFoot = {{-110, 0, -130}, 0, 12}};
// Nearly the same stance as STARTLED, with the feet drawn closer and the head tipped the other
// way, so _lookUp moves mostly her head and arms.
constexpr PersonPose LOOKING_UP = {.hips = {0, 30, 0},
                                   .chest = {8, 0, 0},
                                   .head = {26, 14, 0},
                                   .right = {.forward = 20, .out = 16, .bend = 36},
                                   .left = {.forward = 24, .out = 16, .bend = 40},
                                   .rightFoot = {{100, 0, 40}, 0, 8},
                                   .leftFoot = {{-100, 0, -60}, 0, 8}};
// The arms come up, bent by more than 110 degrees, and the hips sink by 130. It is the upper end
// of the swing that _shield, _cry and _burn share.
constexpr PersonPose SHIELDED = {.hips = {0, 130, 0},
                                 .waist = {-16, 0, 0},
                                 .chest = {-20, -10, 0},
                                 .head = {-26, -16, 0},
                                 .right = {.forward = 126, .out = 24, .bend = 112},
                                 .left = {.forward = 112, .out = 20, .bend = 124},
                                 .rightFoot = {{120, 0, 90}, 0, 10},
                                 .leftFoot = {{-120, 0, -110}, 0, 12}};
// The lower end of that swing, with the hips 100 deeper than in SHIELDED. The feet hardly move
// between the two, so she cowers on the spot.
constexpr PersonPose CROUCHED = {.hips = {0, 230, 0},
                                 .waist = {-24, 0, 0},
                                 .chest = {-26, 6, 0},
                                 .head = {-24, 10, 0},
                                 .right = {.forward = 100, .out = 20, .bend = 130},
                                 .left = {.forward = 96, .out = 18, .bend = 134},
                                 .rightFoot = {{130, 0, 120}, 0, 10},
                                 .leftFoot = {{-120, 0, -100}, -18, 12}};

// Each number counts the frames since the key before it. She starts within 7 frames; the same pose
// again 40 frames later only keeps her still.
RecordArrays _stop() {
    return personClip({{0, STANDING}, {7, STARTLED}, {40, STARTLED}}, CLIP_HOLDS);
}
// It begins with the pose in which _stop ends, so the two clips join without a jump. Changing
// STARTLED changes both sides of that join.
RecordArrays _lookUp() {
    return personClip({{0, STARTLED}, {12, LOOKING_UP}, {30, LOOKING_UP}}, CLIP_HOLDS);
}
/// It never lets up.
RecordArrays _shield() {
    // The first key has 9 frames instead of 0: in a loop that is the time from CROUCHED back up to
    // SHIELDED. With the 11 down again, one round takes 20 frames.
    return personClip({{9, SHIELDED}, {11, CROUCHED}}, CLIP_LOOPS);
}
// She goes down twice, then stays down for the last 40 frames. It starts from SHIELDED, a pose
// that _shield passes through.
RecordArrays _cry() {
    return personClip({{0, SHIELDED}, {8, CROUCHED}, {10, SHIELDED}, {10, CROUCHED}, {40, CROUCHED}},
                      CLIP_HOLDS);
}
/// She has herself again after 73 frames.
RecordArrays _burn() {
    // The first and the last pose are both STANDING, so she can leave the clip where she entered
    // it. The closing pair of equal poses is a rest without movement.
    return personClip({{0, STANDING},
                       {5, SHIELDED},
                       {12, CROUCHED},
                       {14, SHIELDED},
                       {12, CROUCHED},
                       {26, STANDING},
                       {20, STANDING}},
                      CLIP_HOLDS);
}
// It ends in heroineKneels(), which is also the first pose of _drop, so she falls from exactly the
// place where she knelt.
RecordArrays _kneel() {
    return personClip({{0, SHIELDED}, {16, heroineKneels()}, {80, heroineKneels()}}, CLIP_HOLDS);
}
/// Through the floor, away from the camera: the hole's edges can't cover her, so she stays within them.
RecordArrays _drop() {
    // The way for each unit of depth: mostly straight down, with a slight slant. At 3000 down she
    // has also moved by -960 in x and 159 in z.
    constexpr Point FALLS = {-0.32f, 1, 0.053f};
    const auto after = [&](float way) {
        PersonPose pose = heroineKneels();
        // Only the hips and feet are given as places; the rest are angles and go along with the
        // hips. With the hips moved alone, the feet would stay behind on the floor.
        for (Point* const part : {&pose.hips, &pose.rightFoot.at, &pose.leftFoot.at}) {
            *part = *part + FALLS * way;
        }
        return pose;
    };
    // She kneels for 14 frames, then falls faster and faster: 700 in 8 frames, 2300 in the next 8,
    // 11000 in the last 16, which is about 88, 288 and 688 a frame. The last key keeps her at the
    // bottom for 60 frames more.
    return personClip({{0, after(0)},
                       {14, after(0)},
                       {8, after(700)},
                       {8, after(3000)},
                       {16, after(14000)},
                       {60, after(14000)}},
                      CLIP_HOLDS);
}

// Each row ties a clip's name to the function that makes it. The functions are used nowhere else,
// so a new clip needs its row here.
const ClipContent _gClips[] = {
    {"_gShelterB1SterilizationRoomTrapStopClip", _stop},
    {"_gShelterB1SterilizationRoomTrapLookUpClip", _lookUp},
    {"_gShelterB1SterilizationRoomTrapShieldClip", _shield},
    {"_gShelterB1SterilizationRoomTrapCryClip", _cry},
    {"_gShelterB1SterilizationRoomTrapBurnClip", _burn},
    {"_gShelterB1SterilizationRoomTrapKneelClip", _kneel},
    {"_gShelterB1SterilizationRoomTrapDropClip", _drop},
};

} // namespace
