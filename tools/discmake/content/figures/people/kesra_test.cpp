// Plays her clips as the game does: feet that walk keep to the floor and to her pace, and every clip ends or
// goes round as the code that plays it expects.
#include "discmake/content/figures/kit/person.h"
#include "gameplay/animation/animation.h"
#include "kesra/kesra_clips.h"
#include "main/models/angles.h"
#include "main/models/tmd_types.h"

#include <algorithm>
#include <array>
#include <gtest/gtest.h>

namespace {

/// Kesra's bones, moved by one clip.
class Dancer {
public:
    // The animation set points straight into the arrays that mClip owns, so these have to stay in
    // place as long as the Dancer lives. Only pose banks 1 and 4 are filled; the others keep what
    // the empty initialiser of mSet gives them.
    explicit Dancer(std::string_view clip) : mBones(figureContent("gKesraBody1")), mClip(clipContent(clip)) {
        mSet.records = reinterpret_cast<const AnimationRecord*>(mClip[CY_CLIP_RECORDS].data());
        mSet.trackStartIndices = reinterpret_cast<const u16*>(mClip[CY_CLIP_TRACK_STARTS].data());
        mSet.poseBanks[1] = mClip[CY_CLIP_BANK1].data();
        mSet.poseBanks[4] = mClip[CY_CLIP_BANK4].data();
        const auto* const skeleton = reinterpret_cast<const TmdBone*>(mBones[CY_MODEL_SKELETON].data());
        for (u32 part = 0; part < PERSON_PARTS; part++) {
            mCoords[part].coord = skeleton[part].local;
            // The root's entry is never looked up, because place() stops at PERSON_ROOT.
            mParents[part] = static_cast<u32>(skeleton[part].parentIndex);
        }
        // Part 0 is neither reset here nor ticked in step(): both loops begin at 1 and have to
        // cover the same parts.
        for (s32 part = 1; part < s32{PERSON_PARTS}; part++) {
            animationResetSlot(&mContext, part, 0);
        }
    }
    void step() {
        for (s32 part = 1; part < s32{PERSON_PARTS}; part++) {
            animationTickSlot(&mContext, part);
        }
    }
    // The cue bits of the record the hips are in, or 0 if there is none. It stays the same for as
    // long as that record plays, so a caller who counts cues must look for changes.
    u8 cue() const {
        const AnimationRecord* const record = animationGetCurrentRecord(&mContext, &mSlots[PERSON_HIPS]);
        return record ? record->flags & 0x30 : 0;
    }
    // Turns and shifts the point by the part's own matrix, then hands the result to the parent, up
    // to and including the root. Matrix entries are fixed point with ONE as 1, hence the division;
    // the shift is in whole units. Each chain of parents has to reach PERSON_ROOT, or the
    // recursion would not end.
    Point place(u32 part, Point inside) const {
        const MATRIX& m = mCoords[part].coord;
        const float in[] = {inside.x, inside.y, inside.z};
        float out[3];
        for (s32 row = 0; row < 3; row++) {
            out[row] = static_cast<float>(m.t[row]);
            for (s32 column = 0; column < 3; column++) {
                out[row] += static_cast<float>(m.m[row][column]) * in[column] / ONE;
            }
        }
        const Point at = {out[0], out[1], out[2]};
        return part == PERSON_ROOT ? at : place(mParents[part], at);
    }

private:
    RecordArrays mBones, mClip;
    AnimationSet mSet = {};
    AnimationSet* mSets[1] = {&mSet};
    std::array<GfxCoord, PERSON_PARTS> mCoords = {};
    std::array<u32, PERSON_PARTS> mParents = {};
    std::array<AnimationSlot, PERSON_PARTS> mSlots = {};
    u8 mPoses[PERSON_PARTS][16] = {};
    // Holds the addresses of the members above, so a copied Dancer would still move the bones of
    // the first one.
    AnimationContext mContext = {mSets, mCoords.data(), mPoses, mSlots.data(), PERSON_PARTS};
};

// Y points down and the floor is at 0: with the heel at 5 and the ball at -20 the height is -5, so
// the foot has sunk by 5.
struct Sole {
    Point heel, ball;
    float height() const { return -std::max(heel.y, ball.y); }
    bool isFlat() const { return std::abs(heel.y) < 8 && std::abs(ball.y) < 8; }
};
// Relies on the foot being two parts after its leg. Both points lie 75 below the foot's origin,
// the heel 62 behind it and the ball 110 ahead.
Sole _soleOf(const Dancer& dancer, u32 leg) {
    return {dancer.place(leg + 2, {0, 75, -62}), dancer.place(leg + 2, {0, 75, 110})};
}

TEST(KesraClips, FeetKeepToTheFloorAndToHerPace) {
    const struct {
        const char* clip;
        float speed;
        bool isRunning;
    } gaits[] = {{"_gM93rWalkClip", 36.6f, false},
                 {"_gM93rWalkBackClip", -24.1f, false},
                 {"_gM93rRunClip", 81.9f, true}};
    for (const auto& gait : gaits) {
        SCOPED_TRACE(gait.clip);
        Dancer dancer(gait.clip);
        s32 flatFrames = 0, rightSteps = 0, leftSteps = 0;
        // One step before measuring, so that the first comparison is between two frames of the
        // clip.
        dancer.step();
        Sole before[2] = {_soleOf(dancer, PERSON_RIGHT_LEG), _soleOf(dancer, PERSON_LEFT_LEG)};
        u8 cueBefore = 0;
        for (s32 frame = 0; frame < 60; frame++) {
            dancer.step();
            const Sole now[2] = {_soleOf(dancer, PERSON_RIGHT_LEG), _soleOf(dancer, PERSON_LEFT_LEG)};
            const float lowest = std::min(now[0].height(), now[1].height());
            EXPECT_GT(lowest, -12) << "sinks in frame " << frame;
            // In a run both feet may be off the floor at once, so the lower one may rise much
            // further.
            EXPECT_LT(lowest, gait.isRunning ? 130 : 12) << "floats in frame " << frame;
            for (s32 foot = 0; foot < 2; foot++) {
                if (now[foot].isFlat() && before[foot].isFlat()) {
                    // It rolls over the one that is lower. Stored angles have steps of 0.7 degrees.
                    const bool isOnHeel = now[foot].heel.y > now[foot].ball.y;
                    // The clip plays on the spot, so a planted foot slides back by her pace in
                    // each frame. At 36.6 a shift from 24.6 to 48.6 passes; walking backwards the
                    // sign turns round.
                    const float moved = isOnHeel ? before[foot].heel.z - now[foot].heel.z
                                                 : before[foot].ball.z - now[foot].ball.z;
                    EXPECT_NEAR(moved, gait.speed, 12) << "slips in frame " << frame;
                    flatFrames++;
                }
                before[foot] = now[foot];
            }
            const u8 cue = dancer.cue();
            rightSteps += cue != cueBefore && cue == CUE_RIGHT_STEP;
            leftSteps += cue != cueBefore && cue == CUE_LEFT_STEP;
            cueBefore = cue;
        }
        // Without this a clip whose feet never lie flat would pass with no slip ever measured.
        EXPECT_GT(flatFrames, 6);
        EXPECT_GE(rightSteps, 2);
        EXPECT_GE(leftSteps, 2);
    }
}

/// The records of the first track that moves.
std::vector<AnimationRecord> _hipsOf(AnimationSet** bank, s32 number) {
    const auto rows = cyRecordBindings();
    // Bindings are matched by address. A clip that has none gives an empty track, which the
    // callers have to check before they use back().
    const auto row = std::find_if(rows.begin(), rows.end(), [bank, number](const CyRecordBinding& record) {
        return record.record == bank[number];
    });
    const RecordArrays arrays = row != rows.end() ? recordContent(*row) : RecordArrays();
    std::vector<AnimationRecord> track;
    if (!arrays.empty()) {
        const auto* at = reinterpret_cast<const AnimationRecord*>(arrays[CY_CLIP_RECORDS].data()) +
                         reinterpret_cast<const u16*>(arrays[CY_CLIP_TRACK_STARTS].data())[PERSON_HIPS];
        // The closing record, with flags of 0x80 or more, is pushed too, as callers read the
        // ending from it. A track without one would be read past its end.
        do {
            track.push_back(*at);
        } while (at++->flags < 0x80);
    }
    return track;
}

// A failed ASSERT leaves only this function, so the other bank is still tested.
void _expectEnds(AnimationSet** bank, s32 reloadCues) {
    for (const s32 number : {1, 2, 3, 4, 5, 6, 9, 12, 13, 19, 23, 24, 25, 27, 30, 43}) {
        const auto track = _hipsOf(bank, number);
        ASSERT_FALSE(track.empty()) << number;
        EXPECT_EQ(track.back().flags, 0x80) << number;
    }
    for (const s32 number :
         {7, 8, 10, 14, 15, 16, 17, 18, 20, 26, 28, 29, 31, 32, 33, 36, 37, 38, 39, 40, 42, 44}) {
        const auto track = _hipsOf(bank, number);
        ASSERT_FALSE(track.empty()) << number;
        EXPECT_EQ(track.back().flags, 0xFF) << number;
    }
    // After the first or the second one the weapon is loaded; the others are heard.
    for (const s32 number : {14, 15, 20}) {
        const auto track = _hipsOf(bank, number);
        EXPECT_EQ(std::count_if(track.begin(), track.end(),
                                [](const AnimationRecord& record) {
                                    // The closing record must be left out first: 0xFF & 0x30 is
                                    // 0x30, which would look like cue bits.
                                    return record.flags < 0x80 && (record.flags & 0x30) == CUE_ACTION;
                                }),
                  reloadCues)
            << number;
    }
}

TEST(KesraClips, EndOrGoRoundAsTheirPlayersExpect) {
    // Two cues are what _reloadFrom sets, three what _reloadRifle does; a change there has to be
    // repeated here.
    _expectEnds(gM93rPlayerAnimationBank, 2);
    _expectEnds(gM4a1PlayerAnimationBank, 3);
}

} // namespace
