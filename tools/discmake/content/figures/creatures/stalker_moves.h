// Stalkers: a lean body on four long limbs, which it spreads like a spider. All kinds move alike, so a kind
// is a build, its colours and a line:
//
//     constexpr StalkerBuild BUILD = {.skin = hide(150, 150, 150), .arm = 620};
//     const ClipContent _gClips[] = {STALKER_CLIPS_OF(, , BUILD)};
//
// The game carries the body by the hand that stands on the floor: in walks the hands go back against the
// root, and the clip doesn't leave its place.
#pragma once

#include "discmake/content/figures/kit/figure_kit.h"

struct StalkerBuild {
    u32 skin, stripe, claw;         // sharp stripes need colours of a material that doesn't grow
    float trunk = 1;                // times as large as the zebra one's
    float arm = 480, forearm = 640; // units
    float blade = 420;
    bool foldsBlades = true; // back along the forearm; else they point beyond the hand
    bool lunges = false;     // with each blow, and swings it round from its side: short arms need that
};

/// 18 parts: 3 is the chest, 5 the head, 6 to 8 the right arm, 9 to 11 the left, 12 to 17 the legs. The right
/// side lies where x is below 0, as the game's code has it, and arms lie along x.
Figure stalkerFigure(const StalkerBuild& build);
/// From its hinge: it swings forwards, whichever way it lies.
Figure stalkerBlade(const StalkerBuild& build, bool isRight);
/// What flies off when it bursts.
Figure stalkerHeadPiece(const StalkerBuild& build);
Figure stalkerLimbPiece(const StalkerBuild& build);
Figure stalkerTrunkPiece(const StalkerBuild& build);

/// Where its limbs are and how its trunk lies, all moved from how it stands.
struct StalkerPose {
    float frames = 0; // that lead to it
    Point hips;
    Angles trunk, chest, head;
    Point hands[2], feet[2]; // right and left. On the floor while their y is 0
    float inAir = 0;         // 1: hands and feet go with the trunk instead
};

class StalkerMoves {
public:
    explicit StalkerMoves(const StalkerBuild& build);

    RecordArrays clip(const std::vector<StalkerPose>& keys, ClipEnd end) const;

    // Loops
    RecordArrays rest() const;
    RecordArrays walk() const;
    RecordArrays crawlOnBack() const;
    // The others end.
    RecordArrays strike(s32 side) const; // 1 with its right blade: it hurts from frame 11 to 21
    RecordArrays flinch(bool isOnBack) const;
    RecordArrays recoil(bool isOnBack) const;
    RecordArrays stun(bool isOnBack) const;
    RecordArrays recover(bool isOnBack) const;
    RecordArrays collapse(bool isOnBack) const;
    RecordArrays landOnBack(bool isDead) const;
    RecordArrays restOnBack() const;
    RecordArrays rightItself() const;
    RecordArrays leap() const;
    RecordArrays land() const;
    RecordArrays drop() const;

private:
    Posture posture(const StalkerPose& pose) const;

    StalkerBuild mBuild;
    Figure mFigure;
};

#define STALKER_CLIP_OF(name, build, make)                                                                   \
    {                                                                                                        \
        "_gStalker" name "Clip", [] { return StalkerMoves(build).make; }                                     \
    }
/// What all have, by the names that a module gives it: `of` and `spare` as in the game's STALKER_CLIPS.
#define STALKER_CLIPS_OF(of, spare, build)                                                                   \
    STALKER_CLIP_OF(#of "Idle", build, rest()), STALKER_CLIP_OF(#of "Walk", build, walk()),                  \
        STALKER_CLIP_OF(#spare "Anim03", build, land()),                                                     \
        STALKER_CLIP_OF(#of "CrawlOnBack", build, crawlOnBack()),                                            \
        STALKER_CLIP_OF(#of "StrikeLeft", build, strike(-1)),                                                \
        STALKER_CLIP_OF(#of "StrikeRight", build, strike(1)),                                                \
        STALKER_CLIP_OF(#of "RecoilLight", build, flinch(false)),                                            \
        STALKER_CLIP_OF(#of "RecoilHeavy", build, recoil(false)),                                            \
        STALKER_CLIP_OF(#of "RecoilLightOnBack", build, flinch(true)),                                       \
        STALKER_CLIP_OF(#of "RecoilHeavyOnBack", build, recoil(true)),                                       \
        STALKER_CLIP_OF(#spare "Anim13", build, flinch(false)),                                              \
        STALKER_CLIP_OF(#spare "Anim14", build, flinch(true)),                                               \
        STALKER_CLIP_OF(#of "Stun", build, stun(false)),                                                     \
        STALKER_CLIP_OF(#of "Recover", build, recover(false)),                                               \
        STALKER_CLIP_OF(#of "StunOnBack", build, stun(true)),                                                \
        STALKER_CLIP_OF(#of "RecoverOnBack", build, recover(true)),                                          \
        STALKER_CLIP_OF(#of "FallLanding", build, landOnBack(false)),                                        \
        STALKER_CLIP_OF(#of "RestOnBack", build, restOnBack()), STALKER_CLIP_OF(#of "Leap", build, leap()),  \
        STALKER_CLIP_OF(#of "RightItself", build, rightItself()),                                            \
        STALKER_CLIP_OF(#of "Landing", build, land()),                                                       \
        STALKER_CLIP_OF(#of "Knockdown", build, collapse(false)),                                            \
        STALKER_CLIP_OF(#of "KnockdownOnBack", build, collapse(true)),                                       \
        STALKER_CLIP_OF(#spare "Anim28", build, rest()), STALKER_CLIP_OF(#spare "Anim29", build, rest()),    \
        STALKER_CLIP_OF(#of "FallLandingDeath", build, landOnBack(true)),                                    \
        STALKER_CLIP_OF(#spare "Anim31", build, rest()), STALKER_CLIP_OF(#of "Drop", build, drop())
