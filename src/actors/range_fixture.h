// The range: how often a creature's attacks hit the heroine when she stands still. A creature costs a row in
// one of the range_*_test.cpp beside this file:
//
//     {"Rat", &gActor00700RatTaskDesc, {.rowIndex = 7}},
//
// It fights her in a wide, empty room, from the distances and sides in turn where she is put. Nobody tells
// the range what an attack is: it looks for blows that are switched on, and names them by the clip that the
// creature played then, so that misses count, too. An attack fails below 8 of 10, unless the row has an
// excuse for it; one that begins with "not yet" is a fault which waits for its mend, and goes with it.
//
//     ./test -R Range                 # all of them; the table is then in build/range/*.txt
//     sort -n build/range/*.txt       # the worst first
//     cd build && ./kesra_tests --gtest_filter='Range*Rat'   # prints the creature's part of it
//     CY_STRIKES=1 before that        # tells clips, blows and hits as they come
//
// Those that know their room, or are fought in one alone, are measured there: range_visit_fixture.h.
#pragma once

#include "gameplay/animation/animation_types.h"
#include "gameplay/areas/area.h"
#include "gameplay/collision/collision.h"

#include <map>
#include <ostream>
#include <set>
#include <string>
#include <vector>

/// Why one of its attacks may miss her who stands still.
struct RangeExcuse {
    const char* attack; // as the table calls it
    const char* why;
};

struct RangeRow {
    const char* name;
    TaskDesc* task;
    AreaPlacement place = {};
    std::vector<RangeExcuse> excuses = {};
    /// Clips in which it reaches for her without a blow, to seize her.
    std::vector<const char*> grabs = {};
    /// So long before its clip begins it has chosen where to strike.
    s32 aimFrames = 20;
    /// It doesn't turn: she always stands before it.
    bool looksAhead = false;
    /// Before each frame: for what its rooms tell it, and the test room doesn't.
    void (*tell)(Task* creature) = nullptr;
    /// How far away she is put.
    std::vector<s32> distances = {700, 1000, 1500, 2000, 2500, 3000, 4000};
    s32 frames = 12000;
};

inline void PrintTo(const RangeRow& row, std::ostream* out) {
    *out << row.name;
}

/// Looks on from outside, a frame at a time.
class RangeWatch {
public:
    explicit RangeWatch(std::vector<const char*> grabs = {}, s32 aimFrames = 0)
        : mGrabs(std::move(grabs)), mAimFrames(aimFrames) {}

    /// Before each frame: she can't die, and nothing that has struck her lasts.
    static void heal();
    /// After each frame in which they fight: `model` plays the creature's clips. Null when it is gone, and
    /// only what it has left may hit her.
    void look(const Task* model);
    /// She has been put somewhere else: what it had begun already doesn't count.
    void sheWasMoved();
    /// Whether she may be put somewhere else: it has struck, and nothing is under way that could still hit
    /// her; or she has waited long for that.
    bool isOver() const;

    /// Prints the table and writes it to range/NAME.txt; fails for what misses too often.
    void judge(const char* name, const std::vector<RangeExcuse>& excuses) const;

private:
    struct Strike {
        std::string attack;
        s32 distance, side; // where she stood as the clip began; the side in degrees
        s32 lastOn, gap;    // the last frame in which its blow was on, and how near it came then
        bool hasHit, isSpoiled;
        bool hasSeized = false; // without a blow
    };
    struct Blow {
        size_t strike;
        s32 lastOn;
    };
    void lookAtClip(const Task* model);
    void lookAtBlows(const Task* model);
    void lookAtBlow(const WorldCollisionBody* body, bool isItsOwn);
    void lookAtHer();
    size_t strike();
    void goOn(Strike& its, s32 gap);

    std::vector<const char*> mGrabs;
    s32 mAimFrames;
    std::vector<Strike> mStrikes;
    std::set<std::string> mAttacks;                   // clips in which it has struck
    std::map<const WorldCollisionBody*, Blow> mBlows; // that are on
    std::map<const AnimationSet*, std::string> mNames;
    std::string mClip, mClipBefore;
    s32 mFrame = 0, mClipBegan = 0, mDistance = 0, mSide = 0, mMoved = 0, mLastStrike = 0;
    s32 mStrikeOfClip = -1;
    s32 mHp = 0;
    bool mWasBlending = false, mWasFree = false;
};
