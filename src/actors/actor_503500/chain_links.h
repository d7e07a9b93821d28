// What the large chains and those that lunge do alike: a tip that glides to its goal, links that follow it
// along a curve, hits and poison, and their end. A ChainKind tells the one from the other.
#pragma once

#include "actors/actor_503500/part.h"

#include <span>

namespace actor_503500 {

/// Parts of a chain's model: its root, which hangs from the torso, and eight links. The last one is the tip.
constexpr s32 LINKS = 9, TIP = LINKS - 1;

constexpr s32 CHAIN_SPEED = 1 << 16; // a tip's speed has a fraction of 16 bits

/// It moves in the frame of the joint from which the chain hangs.
struct ChainTip {
    VECTOR3 at, goal;
    s32 speed, topSpeed;
    s16 slowFrames; // at a quarter of its speed
    bool hasArrived;

    void begin(const VECTOR3& place, s32 fastest) {
        at = goal = place;
        topSpeed = fastest;
    }
    /// Once a frame, as far as its goal or until that is near.
    void glide(bool endsThere);
};

enum ChainState : s8 {
    CHAIN_IDLES,
    CHAIN_ATTACKS,
    CHAIN_IS_POISONED,
    CHAIN_DIES,
    // From here on each kind has its own. Nothing hurts it there.
    CHAIN_CHANGES,
    CHAIN_REGROWS,
};

/// A chain's memory begins with it.
struct Chain {
    ModelLight light;
    CreatureBody<8> sphere;
    HitMemory hits;
    ChainTip tip;
    MATRIX from[LINKS]; // the pose out of which it grows, each link as the one before sees it
    s16 grown;          // 4096 is its own pose alone
    s16 frames;         // in its step
    ChainState state;
    s8 step;
    bool isLoose; // its links follow the tip no longer
    MATRIX standing;
    s16 height; // of 4096, as it is squashed

    void go(s8 next) {
        step = next;
        frames = 0;
    }
};

/// False when the chain is gone.
using ChainStateFunc = bool(Enemy* enemy, Task* task, Chain& chain);

struct ChainKind {
    PartTraits part;
    s16 showsHitsAt;               // from its tip's middle
    bool isThin;                   // its tip ends at its goal, and each hit breaks off its attack
    ChainStateFunc* const* states; // null for one in which it does nothing
    /// Lays its links along the way to the tip.
    void (*bend)(const Task*, Chain&);

    // Its end
    s16 droopsTo; // its tip, before it comes off
    s32 droopingSpeed;
    std::span<const SVECTOR, 3> smoke;
    bool (*sinks)(s32 rootY); // from this height on
};

void chainBegin(Enemy* enemy, Task* task, Chain& chain, const ChainKind& kind);
/// Begins a state: drops the order, and tells the torso whether the chain is busy.
void chainBecome(Task* task, Chain& chain, ChainState state);
void chainUpdate(Enemy* enemy, Task* task, const ChainKind& kind);

/// A place in the room, as the joint sees it from which the chain hangs.
VECTOR3 chainSees(const Task* task, const VECTOR3& place);
/// The place in the room of what the joint sees there.
VECTOR3 chainPlace(const Task* task, const VECTOR3& seen);
/// Each link stands as far from the one before as its point from that one's, and looks away from there. A
/// length of 4096 is its own.
void chainLay(const Task* task, const VECTOR3 (&points)[LINKS], s32 length = 4096);

/// A cubic Bézier curve.
struct ChainCurve {
    VECTOR3 ends[4];

    /// A share of 65536 is the whole.
    VECTOR3 at(s32 share) const;
};

constexpr VECTOR3 moved(const VECTOR3& from, s32 x, s32 y, s32 z) {
    return {from.vx + x, from.vy + y, from.vz + z};
}

} // namespace actor_503500
