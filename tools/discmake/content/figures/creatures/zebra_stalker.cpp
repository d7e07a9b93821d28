// The zebra stalker, striped from head to foot, and how it bites.
#include "discmake/content/figures/creatures/stalker_moves.h"
#include "discmake/content/figures/kit/person.h"
#include "discmake/content/sounds/sound_banks.h"

namespace {

// The body and the clips are made from this one build, so a change here reaches both.
constexpr StalkerBuild ZEBRA = {
    .skin = color(214, 208, 192), .stripe = color(34, 30, 36), .claw = chitin(166, 146, 112), .lunges = true};

/// What flies off has no stripes: the ivory stalker bursts into the same pieces.
constexpr StalkerBuild FLESH = {
    .skin = flesh(150, 56, 46), .stripe = flesh(104, 30, 28), .claw = chitin(166, 146, 112)};

// Each entry files its name and maker before main(), and the figure is built only when asked for.
// The lambdas must capture nothing, as the registry keeps plain function pointers. The four names
// without Zebra get FLESH.
const FigureContent _gFigures[] = {
    {"_gStalkerZebraBody", [] { return stalkerFigure(ZEBRA); }},
    {"_gStalkerZebraBurstArmRight", [] { return stalkerBlade(ZEBRA, true); }},
    {"_gStalkerZebraBurstArmLeft", [] { return stalkerBlade(ZEBRA, false); }},
    {"_gStalkerZebraBurstHead", [] { return stalkerHeadPiece(ZEBRA); }},
    {"_gStalkerBurstTorso", [] { return stalkerTrunkPiece(FLESH); }},
    {"_gStalkerBurstChunk", [] { return stalkerTrunkPiece(FLESH); }},
    {"_gStalkerBurstHandLeft", [] { return stalkerLimbPiece(FLESH); }},
    {"_gStalkerZebraBurstHandRight", [] { return stalkerLimbPiece(ZEBRA); }},
    {"_gStalkerZebraBurstFootLeft", [] { return stalkerLimbPiece(ZEBRA); }},
    {"_gStalkerBurstFootRight", [] { return stalkerLimbPiece(FLESH); }},
};

// --- It hangs on her: its root is in her chest then.

StalkerPose _clings(float frames, float near, float head) {
    // Only chest and head follow the arguments. A larger near or head lowers the first angle: 18
    // and 26 give a chest of -8 and a head of -66, while -14 and -30 give 24 and -10.
    StalkerPose pose = {.frames = frames,
                        .hips = {0, 820, 90},
                        .trunk = {62, 0, 0},
                        .chest = {10 - near, 0, 0},
                        .head = {-40 - head, 0, 0}};
    pose.hands[0] = {330, -190, -250};
    pose.hands[1] = {-330, -190, -250};
    pose.feet[0] = {270, 620, 760};
    pose.feet[1] = {-270, 620, 760};
    return pose;
}
// It bites 9 and 22 frames after its round has begun: 4 more lead to that.
RecordArrays _bites() {
    // The frames of a pose count up to it. From the first pose, 6 + 3 puts a bite at 9, and 7 + 6
    // more put the next at 22; these are the two poses with near 18. Changing one of those four
    // counts moves a bite.
    return StalkerMoves(ZEBRA).clip({_clings(10, 0, 0), _clings(6, -14, -30), _clings(3, 18, 26),
                                     _clings(7, -10, -26), _clings(6, 18, 28), _clings(8, 6, 8)},
                                    CLIP_LOOPS);
}
RecordArrays _letsGo() {
    // Starts from the same hold as the first pose of the bite, so the two clips join without a
    // jump.
    StalkerPose pushes = _clings(6, -30, -30);
    // Moves the hips of this copy from z 90 to -70, away from her; the hold itself stays as it is.
    pushes.hips.z -= 160;
    StalkerPose falls = {.frames = 10, .hips = {0, 40, 0}, .trunk = {14, 0, 0}, .inAir = 1};
    return StalkerMoves(ZEBRA).clip({_clings(0, 0, 0), pushes, falls, {.frames = 14, .inAir = 1}},
                                    CLIP_HOLDS);
}
/// It jumps off a ledge in frame 5.
RecordArrays _leavesLedge() {
    // The crouch is reached after 3 frames and the flight 5 later, so the jump in frame 5 falls
    // between the two. Heights grow downwards: hips at 240 are low, at -40 raised.
    StalkerPose crouches = {.frames = 3, .hips = {0, 240, 60}, .trunk = {-10, 0, 0}};
    StalkerPose flies = {.frames = 5, .hips = {0, -40, 60}, .trunk = {-14, 0, 0}, .inAir = 1};
    return StalkerMoves(ZEBRA).clip({{}, crouches, flies, {.frames = 24, .trunk = {6, 0, 0}, .inAir = 1}},
                                    CLIP_HOLDS);
}

/// Her hands are at its jaws.
PersonPose _isBitten(float side) {
    // The twist goes from -1 to 1 and moves the wrists against each other: at 1 the right one is
    // at -1300 and the left at -1360, at 0 both are at -1330.
    PersonPose pose;
    pose.hips = {16 * side, 90, -40};
    pose.waist = {10, 10 * side, 5 * side};
    pose.chest = {8, 0, 0};
    pose.head = {22, -14 * side, 14 * side};
    pose.right = {.out = 50, .reach = 1, .wrist = {150, -1330 + 30 * side, 250}};
    pose.left = {.out = 50, .reach = 1, .wrist = {-150, -1330 - 30 * side, 250}};
    return pose;
}
RecordArrays _struggles() {
    return personClip({{6, _isBitten(1)}, {7, _isBitten(-1)}, {6, _isBitten(0.4f)}, {8, _isBitten(-1)}},
                      CLIP_LOOPS);
}
RecordArrays _getsFree() {
    // Giving both arms new values also drops their reach and wrist places, so they follow the
    // angles and let go of the jaws. The push comes at frame 6, as in _letsGo, and is held for 8
    // more.
    PersonPose pushes = _isBitten(0);
    pushes.waist = {-10, 0, 0};
    pushes.right = {.forward = 90, .out = 14, .bend = 4};
    pushes.left = {.forward = 90, .out = 14, .bend = 4};
    PersonPose staggers = {.hips = {0, 60, -60}, .waist = {8, 0, 0}};
    return personClip({{0, _isBitten(0.4f)}, {6, pushes}, {8, pushes}, {10, staggers}, {12, {}}}, CLIP_HOLDS);
}

const ClipContent _gClips[] = {
    STALKER_CLIPS_OF(Zebra, ZebraBody, ZEBRA),
    {"_gStalkerZebraBiteClip", _bites},
    {"_gStalkerZebraBiteReleaseClip", _letsGo},
    {"_gStalkerZebraBodyAnim33Clip", [] { return StalkerMoves(ZEBRA).rest(); }},
    {"_gStalkerZebraLedgeDropClip", _leavesLedge},
    {"_gStalkerZebraPlayerBittenClip", _struggles},
    {"_gStalkerZebraPlayerBiteReleaseClip", _getsFree},
};

// --- Its hands, how it lands, cries, strikes, lands on its back, and bites

const SoundBankContent _gSounds([] {
    using namespace sounds;
    // Numbers 4, 5 and 9 have the same recipe in the wet bank, so a change to one of these belongs
    // in both places.
    return creatureSounds(6, {400600, 400601},
                          {{1, clack(1500) + thud(150, 70)},
                           {2, clack(1180) + thud(130, 70)},
                           {3, thud(72, 260) + clack(900)},
                           {4, at(75, scream(1500, 460, 420) + later(300, growl(150, 500)))},
                           {5, slash() + whoosh(500, 2100, 200)},
                           {6, thud(58, 380) + squelch(260, 200)},
                           {9, bite(640) + squelch(420, 200)}});
});
/// In the water, and on the wall above it.
const SoundBankContent _gWetSounds([] {
    using namespace sounds;
    // Number 10 repeats the dry bank's number 1, and 11 is made from 10 as 2 is from 1. An entry
    // made with like depends on the number it names, so renumbering has to change both.
    return creatureSounds(74, {400602},
                          {{1, splash(160)},
                           {2, like(1, -2)},
                           {3, splash(900) + thud(60, 300)},
                           {4, at(75, scream(1500, 460, 420) + later(300, growl(150, 500)))},
                           {5, slash() + whoosh(500, 2100, 200)},
                           {6, splash(700) + thud(56, 300)},
                           {9, bite(640) + squelch(420, 200)},
                           {10, clack(1500) + thud(150, 70)},
                           {11, like(10, -2)}});
});

} // namespace
