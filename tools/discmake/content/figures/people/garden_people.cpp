// Kesra and Yrel as they come up into the garden: its light blinds both of them, and something calls Yrel,
// who stands a step before Kesra, on her right.
#include "discmake/content/figures/people/yrel_hands.h"

namespace {

// Poses two people who look about in bright light, and turns the poses into five clips. Shared arm
// poses are combined with different heads, trunks and feet, so that a blend moves just what
// differs. Two of the clips loop between a pair of poses; the others play from a first key to a
// last one and hold it.
constexpr ArmPose HANGS = {.out = 8, .bend = 18},
                  OVER_EYES = {.out = 30, .reach = 1, .wrist = {-165, -1600, 120}, .barrel = {8, 66, 0}};
// Both hands are the same in every look, so blending between looks moves head and chest alone.
constexpr PersonPose _yrelLooks(Angles head, Angles chest = {}) {
    return {.chest = chest, .head = head, .right = YREL_RIGHT_HAND, .left = YREL_LEFT_HAND};
}
// The shading hand is set by the place of its wrist, the same in SHADES_EYES and PEERS, so it
// stays put while the head turns beneath it.
constexpr PersonPose SHADES_EYES = {.head = {-6, 10, 0}, .right = HANGS, .left = OVER_EYES},
                     PEERS = {.head = {2, -8, 0}, .right = HANGS, .left = OVER_EYES},
                     STANDS = {.head = {-8, 18, 0}, .right = HANGS, .left = HANGS},
                     REACHES_FOR_HER = {.waist = {-10, 0, 0},
                                        .chest = {-4, -14, 0},
                                        .head = {-6, 20, 0},
                                        .right = {.forward = 66, .out = 12, .bend = 16},
                                        .left = HANGS,
                                        .rightFoot = {{100, 0, 170}, 0, 8},
                                        .leftFoot = {{-100, 0, -120}, -16, 12}};
constexpr PersonPose LOOKS_UP = _yrelLooks({22, 6, 0}), LOOKS_BACK = _yrelLooks({6, -54, 0}, {0, -24, 0}),
                     LISTENS = _yrelLooks({10, 30, 14}, {0, 8, 0});
/// Something speaks in her head, and she holds it with both hands.
constexpr PersonPose _suffers(float turn) {
    constexpr ArmPose AT_HEAD = {.forward = 84, .out = 22, .bend = 142};
    return {.hips = {0, 50, -40},
            .waist = {-16, 0, 0},
            .chest = {-14, turn / 4, 0},
            .head = {-18, turn, 0},
            .right = AT_HEAD,
            .left = AT_HEAD};
}

const ClipContent _gClips[] = {
    {"actor_151000/_gGardenPlayerShadeEyesClip",
     [] {
         return personClip({{40, SHADES_EYES}, {40, PEERS}}, CLIP_LOOPS);
     }},
    {"actor_151000/_gGardenPlayerStepTowardYrelClip",
     [] {
         return personClip({{0, STANDS}, {14, REACHES_FOR_HER}}, CLIP_HOLDS);
     }},
    {"actor_151000/_gGardenYrelSwingArmsClip",
     [] {
         return personClip({{40, LOOKS_UP}, {40, LISTENS}}, CLIP_LOOPS);
     }},
    {"actor_151000/_gGardenYrelTalkClip",
     [] {
         // The repeated key lets her listen for 20 frames. She ends on LOOKS_BACK, which is where
         // the clip after this one starts.
         return personClip({{0, LOOKS_UP}, {20, LISTENS}, {20, LISTENS}, {14, LOOKS_BACK}}, CLIP_HOLDS);
     }},
    {"actor_151000/_gGardenYrelClutchHeadAndRunClip",
     [] {
         // The sign changes from key to key, so she shakes her head from side to side, with 9
         // frames for each swing.
         return personClip(
             {{0, LOOKS_BACK}, {8, _suffers(0)}, {9, _suffers(18)}, {9, _suffers(-18)}, {9, _suffers(14)}},
             CLIP_HOLDS);
     }},
};

} // namespace
