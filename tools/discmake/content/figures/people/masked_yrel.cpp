// What the masked Yrel does with her machines, and how those sound.
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/sounds/sound_banks.h"

namespace {

// The idle loop passes through this pose, and the other three clips begin and end with it, so they
// join there without a jump.
constexpr PersonPose STANDS = {.head = {-4, 0, 0},
                               .right = {.forward = 4, .out = 12, .bend = 16},
                               .left = {.forward = 4, .out = 12, .bend = 16}};
// No joint moves by more than 4 degrees against STANDS, and the loop takes 72 frames for the way
// there and back.
constexpr PersonPose BREATHES = {.chest = {-3, 0, 0},
                                 .head = {-7, 0, 0},
                                 .right = {.forward = 6, .out = 15, .bend = 20},
                                 .left = {.forward = 6, .out = 15, .bend = 20}};
/// Both arms towards whom she heals.
constexpr PersonPose GATHERS = {.waist = {-6, 0, 0},
                                .chest = {-8, 0, 0},
                                .head = {-16, 0, 0},
                                .right = {.forward = 40, .out = 30, .bend = 110},
                                .left = {.forward = 40, .out = 30, .bend = 110}};
// Against GATHERS the body rises from its bow, the waist from -6 to 6 and the chest from -8 to 8,
// while the arms stretch from a bend of 110 to one of 6. All of it happens in 10 frames, which
// makes it a push.
constexpr PersonPose GIVES = {.waist = {6, 0, 0},
                              .chest = {8, 0, 0},
                              .head = {8, 0, 0},
                              .right = {.forward = 104, .out = 16, .bend = 6},
                              .left = {.forward = 104, .out = 16, .bend = 6}};
/// She doubles up, with her hands at her head.
constexpr PersonPose FLINCHES = {.hips = {0, 60, 0},
                                 .waist = {-26, 0, 10},
                                 .chest = {-18, 0, 8},
                                 .head = {-24, 14, 0},
                                 .right = {.forward = 110, .out = 26, .bend = 128},
                                 .left = {.forward = 96, .out = 30, .bend = 132}};
// The left arm and the nod of the head are those of STANDS, so only the right arm and the slant of
// the head move.
constexpr PersonPose TILTS_HEAD = {.head = {-4, 26, 14},
                                   .right = {.forward = 20, .out = 10, .bend = 50},
                                   .left = {.forward = 4, .out = 12, .bend = 16}};

const ClipContent _gClips[] = {
    {"_gYrelHelmetIdleClip",
     [] {
         return personClip({{36, STANDS}, {36, BREATHES}}, CLIP_LOOPS);
     }},
    // The stinger is healed in frame 60 of 84.
    {"_gYrelHelmetHealClip",
     [] {
         // The counts add up to 30, 50 and then 60, where GIVES has to be reached because the
         // healing falls in that frame. If one of these three steps grows, another must shrink by
         // as much.
         return personClip(
             {{0, STANDS}, {30, GATHERS}, {20, GATHERS}, {10, GIVES}, {10, GIVES}, {16, STANDS}}, CLIP_HOLDS);
     }},
    {"_gYrelHelmetHitReactionClip",
     [] {
         // She doubles up in 5 frames, stays so for 16, and takes 14 to rise: a sudden blow and a
         // slow recovery.
         return personClip({{0, STANDS}, {5, FLINCHES}, {16, FLINCHES}, {14, STANDS}}, CLIP_HOLDS);
     }},
    {"_gYrelHelmetFidgetClip",
     [] {
         return personClip({{0, STANDS}, {14, TILTS_HEAD}, {34, TILTS_HEAD}, {16, STANDS}}, CLIP_HOLDS);
     }},
};

/// A hum as long as one stands, a pulse, a hit, its end, and sparks afterwards.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    return creatureSounds(0x34, {205200},
                          {{1, hum(92, 2)},
                           {2, whoosh(120, 420, 700)},
                           {3, clang(520, 160)},
                           {4, blast(0.9f)},
                           {5, zap(900, 300, 140)}});
});

} // namespace
