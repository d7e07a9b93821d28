/*
 * Builds a two-pose animation set in which one part is moved away from the root while the others
 * keep still, and works out where that leaves the body.
 */
#include "gameplay/heroine/carrying_clip_fixture.h"

#include "gameplay/heroine/player_actor.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

constexpr u8 MOVES = 1, TURNS = 4, END = 0xC0, FRAMES = 20;

} // namespace

CarryingClip::CarryingClip() : mRecords{{0, FRAMES, MOVES}, {0, 0, END}, {0, FRAMES, TURNS}, {0, 0, END}} {
    // Tracks start at record 2, the still pose, except for part 1, which starts at record 0 and is
    // moved.
    std::ranges::fill(mTracks, 2);
    mTracks[1] = 0;
    mSet = {.records = mRecords, .trackStartIndices = mTracks};
    mSet.poseBanks[MOVES] = mMoved;
    mSet.poseBanks[TURNS] = &mStill;
    mSets[NUMBER] = &mSet;
}

CarryingClip::Place CarryingClip::bodyOf(const Task* task) {
    const MATRIX& root = playerActorRoot(task).coord;
    const s32* const t = task->extra.tmd->coords[1].coord.t;
    const VECTOR offset = {t[0], t[1], t[2], 0};
    VECTOR turned;
    ApplyMatrixLV(&root, &offset, &turned);
    return {root.t[0] + turned.vx, root.t[2] + turned.vz};
}
