// The training room's stinger is the others' figure, two and a half times as large. What it does otherwise.
#include "discmake/content/figures/kit/figure_kit.h"
#include "discmake/content/sounds/sound_banks.h"

namespace {

// Adds clips and sounds for a stinger whose figure is made elsewhere and fetched by name. Each
// clip is a list of Pose values; _clip() spreads each over the parts below and holds the last one.
// The numbers must fit the parts of "_gStingerBody", and those skipped here are parts that these
// clips don't turn. Clips that follow each other share a pose at the seam, made by _gathers() or
// _hasStruck(). The sounds are a bank of their own and take nothing from the poses but the moment
// of a step, given as a cue.
enum StingerPart : u32 {
    HIPS = 1,
    HEAD,
    CHEST,
    RIGHT_ARM,
    RIGHT_FOREARM,
    LEFT_ARM = 8,
    LEFT_FOREARM,
    RIGHT_THIGH = 11,
    RIGHT_SHIN,
    LEFT_THIGH = 14,
    LEFT_SHIN,
    JAW = 18,
};

/// Degrees.
struct Pose {
    // Counted from the pose before. The defaults of this struct are the pose at rest, so {} is
    // rest, and a pose names only what differs. Named values must keep the order in which the
    // fields are declared.
    float frames = 0;
    float arms = 20, elbows = 50; // up, as at rest
    float out = 12;               // its arms, from its body
    float back = -8;              // below 0 it bends forwards
    float leans = 0;              // all of it
    float head = 6, jaw = 0;
    float rightKnee = 0, leftKnee = 0;
    u8 cue = 0;
};

RecordArrays _clip(const std::vector<Pose>& poses) {
    std::vector<KeyPose> keys;
    for (const Pose& pose : poses) {
        // Both arms get the same turns, and out with opposite signs. The shin turns back by 1.3
        // times the thigh's angle: a knee of 44 gives it -57.2.
        keys.push_back({pose.frames,
                        {{HIPS, {pose.leans, 0, 0}},
                         {CHEST, {pose.back, 0, 0}},
                         {HEAD, {pose.head, 0, 0}},
                         {JAW, {-pose.jaw, 0, 0}},
                         {RIGHT_ARM, {pose.arms, 0, -pose.out}},
                         {LEFT_ARM, {pose.arms, 0, pose.out}},
                         {RIGHT_FOREARM, {pose.elbows, 0, 0}},
                         {LEFT_FOREARM, {pose.elbows, 0, 0}},
                         {RIGHT_THIGH, {pose.rightKnee, 0, 0}},
                         {RIGHT_SHIN, {-1.3f * pose.rightKnee, 0, 0}},
                         {LEFT_THIGH, {pose.leftKnee, 0, 0}},
                         {LEFT_SHIN, {-1.3f * pose.leftKnee, 0, 0}}},
                        {},
                        pose.cue});
    }
    return keyClip(figureNamed("_gStingerBody"), keys, CLIP_HOLDS);
}

/// Its claws up beside its head, as in the clip before.
constexpr Pose _gathers(float frames) {
    // The release and the end of the charge both start here, with 0 frames. If the raised claws
    // change, the clip before has to change as well.
    return {.frames = frames, .arms = 130, .elbows = 60, .back = 10, .head = 16, .jaw = 20};
}
// The release ends in this pose and the recovery starts with it, so there is no jump between the
// two.
constexpr Pose _hasStruck(float frames) {
    return {.frames = frames, .arms = 66, .elbows = 4, .out = 4, .back = -34, .head = 24, .jaw = 36};
}

const ClipContent _gClips[] = {
    // It stamps with one foot and the other, then its claws guard its chest.
    {"actor_105100/_gStingerTurnClip",
     [] {
         // The poses fall on frames 0, 9, 14, 23, 28, 42 and 60. A knee is up in frames 9 and 23;
         // the cues come 5 frames later, when it is back at 0 and the foot is down.
         return _clip({{},
                       {.frames = 9, .arms = 50, .rightKnee = 44},
                       {.frames = 5, .arms = 40, .cue = CUE_RIGHT_STEP},
                       {.frames = 9, .arms = 60, .leftKnee = 44},
                       {.frames = 5, .arms = 50, .cue = CUE_LEFT_STEP},
                       {.frames = 14, .arms = 76, .elbows = 104, .out = -10, .back = -14},
                       {.frames = 18, .arms = 70, .elbows = 100, .out = -6, .back = -10}});
     }},
    // It strikes in frame 12.
    {"actor_105100/_gStingerReleaseClip",
     [] {
         // Nine frames to draw back, three to strike: the chest goes from 30 to -34 by frame 12.
         // It then stays bent until frame 27.
         return _clip(
             {_gathers(0),
              {.frames = 9, .arms = 168, .elbows = 76, .back = 30, .leans = 6, .head = -10, .jaw = 8},
              _hasStruck(3),
              _hasStruck(15)});
     }},
    {"actor_105100/_gStingerRecoverClip",
     [] {
         // Stays bent for 8 frames, then takes 20 to come to rest.
         return _clip({_hasStruck(0), _hasStruck(8), {.frames = 20}});
     }},
    {"_gStingerPuppetChargeEndClip",
     [] {
         return _clip({_gathers(0), {.frames = 26}});
     }},
    // It is on its knees in frame 11, on its face in frame 40.
    {"_gStingerPuppetDeathClip",
     [] {
         // Both kneeling poses need the same angle, or the knees would slide between frames 11 and
         // 26. The poses after them leave it out, so the legs straighten while the whole body tips
         // over by 88.
         constexpr float KNEELS = 78;
         return _clip({{},
                       {.frames = 11,
                        .arms = 10,
                        .elbows = 10,
                        .back = 16,
                        .head = -20,
                        .rightKnee = KNEELS,
                        .leftKnee = KNEELS},
                       {.frames = 15,
                        .arms = 0,
                        .elbows = 16,
                        .back = -14,
                        .head = 20,
                        .jaw = 30,
                        .rightKnee = KNEELS,
                        .leftKnee = KNEELS},
                       {.frames = 14, .arms = 4, .elbows = 10, .back = 0, .leans = -88, .head = -8},
                       {.frames = 16, .arms = 2, .elbows = 6, .back = 0, .leans = -88, .head = -4}});
     }},
};

/// While it charges a tone rises again and again; shortly before it strikes, a higher one does.
const SoundBankContent _gSounds([] {
    using namespace sounds;
    // A reed tone that glides between two pitches within ms milliseconds.
    const auto rising = [](float from, float to, float ms) {
        return Sound{
            .layers = {{.of = {Timbre::REED, from, to, ms}, .held = 1, .rough = 0.3f, .tremble = 9}}};
    };
    // A variable of its own, because only this one loops; sound 10 comes from the same lambda and
    // plays once. From 70 to 140 is one octave.
    Sound charge = rising(70, 140, 900);
    charge.loops = true;
    // like() names another sound of this bank by its number: 2 and 3 build on 1, 11 on 6, and 12
    // on 7. A new sound under 1, 6 or 7 therefore changes those too.
    return creatureSounds(0x33, {105100},
                          {{1, thud(46, 300)},
                           {2, like(1, -2)},
                           {3, like(1, -7, 120)},
                           {4, roar(150, 1.6f)},
                           {5, whoosh(900, 300, 400)},
                           {6, blast(0.4f)},
                           {7, chime(310, 600)},
                           {8, hum(240, 7)},
                           {9, charge},
                           {10, rising(140, 420, 1600)},
                           {11, like(6, -7, 112)},
                           {12, like(7, 9)},
                           {13, clang(700, 200)},
                           {14, scream(300, 90, 800)}});
});

} // namespace
