// What a creature does, told by its figure alone and a few frame numbers. Its legs, head, arms and tail are
// found by where they are:
//
//     const ClipContent _gClips[] = {
//         {"_gWolfIdleClip", [] { return CreatureMoves(_wolf()).rest(); }},
//         {"_gWolfWalkClip", [] { return CreatureMoves(_wolf()).walk(24, 18); }}, // units a frame, frames
//         {"_gWolfBiteClip", [] { return CreatureMoves(_wolf()).strike(14, 30); }}, // its jaws close in
//         frame 14
//         {"_gWolfKnockedOverClip", [] { return CreatureMoves(_wolf()).fall(10, 40); }},
//     };
//
// Each frame is a pose of its own, for code that waits for one by its number: frame n is pose n + 2 in a
// loop, and pose n + 3 in other clips. A clip for which nobody tells anything is made from its name.
#pragma once

#include "discmake/content/figures/kit/figure_kit.h"

class CreatureMoves {
public:
    explicit CreatureMoves(const Figure& figure);

    // Loops
    RecordArrays rest(u32 frames = 50) const;
    RecordArrays walk(float speed, u32 frames) const;
    /// On its back or its side, with now and then a kick.
    RecordArrays lie(u32 frames = 50) const;

    // The others end with what they name last.
    RecordArrays flinch(u32 frames) const;
    RecordArrays strike(u32 hits, u32 frames) const;
    /// Thrown over by a hit.
    RecordArrays fall(u32 lands, u32 frames) const;
    RecordArrays getUp(u32 stands, u32 frames) const;
    /// It sinks down and moves no more.
    RecordArrays die(u32 lies, u32 frames) const;
    /// It is in the air between these two frames.
    RecordArrays leap(u32 from, u32 to, float height, u32 frames) const;

    /// A walk of about its pace, a blow when it is struck: what the name says, for as long as such clips
    /// take.
    RecordArrays byName(std::string_view clip) const;

private:
    struct Limb {
        std::vector<u32> parts; // from the body outwards
        Point foot;             // at rest, from the floor
        float side, phase;
        bool reaches; // straight down to the floor; else it goes out sideways, as an insect's
        float joint;
    };
    /// How the trunk is turned and moved, and how much all that hangs from it swings.
    struct Pose {
        Angles trunk;
        Point moved;
        Angles head;
        float arms = 0;     // up
        float limp = 0;     // 1: nothing stands any more
        float kick = 0;     // degrees
        float offFloor = 0; // units
        bool isStanding = true;
    };

    void findLegs();
    void findOthers();
    Turn turnInRoom(const Posture& posture, u32 part) const;
    void reach(Posture& posture, const Limb& leg) const;
    Posture posture(const Pose& pose, float time) const;
    /// `poseAt` tells the pose of each frame.
    template <typename PoseAt> RecordArrays made(u32 frames, ClipEnd end, PoseAt poseAt) const;
    Pose lying(float share) const;

    Figure mFigure;
    std::vector<Point> mPlaces; // at rest
    float mHigh = 0, mWide = 0, mLong = 0;
    std::vector<Limb> mLegs;
    std::vector<u32> mArms, mTails; // what hangs in front and behind
    u32 mHead = 0;                  // 0 for none
    Angles mFallen;                 // its trunk on the floor
};

/// Makes a clip for a module's own figure. Empty when it has none with as many parts.
RecordArrays clipByItself(const CyRecordBinding& clip);
