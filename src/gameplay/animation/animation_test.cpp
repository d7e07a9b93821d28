/*
 * Drives the slots of a small two-part model through short handmade tracks and reads the result
 * back as an angle or a position. The fixture points set 3 at the track under test and resets slot
 * 1; every tick then writes that slot's part unless a destination is given. Poses lie at round
 * angles, so the share of time passed can be read from the result. The cases cover running to an
 * end, loops, playing backwards, faulty data, blends, whole poses and direct slots.
 */
#include "gameplay/animation/animation.h"

#include "main/frame/frame_fixture.h"
#include "main/models/gfx.h"
#include "main/saves/savedata.h"
#include "vantic/libgte.h"

namespace {

// Only the ranges count: flags from 0x80 up to 0xBF are a jump, and 0xC0 or more is an end.
constexpr u8 END = 0xC5;
constexpr u8 JUMP = 0x83;
constexpr s32 SLOT = 1;

// Angles have to be multiples of 8 to survive the packing: 400 is kept as 50, and -1000 as -125 in
// ten bits.
constexpr u32 _packed(s32 x, s32 y, s32 z) {
    return (x / 8 & 0x7FFu) | (y / 8 & 0x3FFu) << 11 | (z / 8 & 0x7FFu) << 21;
}

/// One part that turns about its y axis; only slot 1 is used.
class Animation : public FrameTest {
protected:
    Animation() {
        // The bank number is the encoding: records with flags 4 read their poses here.
        turns.poseBanks[4] = rotations;
        sets[3] = &turns;
        context = {sets, coords, poses, slots, 2};
        coords[SLOT].coord = unturnedAt(11, 12, 13);
    }

    // A record holds the offset of its pose, the frames taken to reach it and its flags; for a
    // jump the offset is the record to go on with.
    void play(const AnimationRecord* track) {
        turns.records = track;
        animationResetSlot(&context, SLOT, 3);
    }
    /// Gives the status.
    s32 tick(s32 ticks = 1) {
        for (; ticks > 0; ticks--) {
            animationTickSlot(&context, SLOT);
        }
        return slots[SLOT].status.fields.flags;
    }
    s32 angle() const {
        SVECTOR angles;
        gfxMatrixToEuler(&coords[SLOT].coord, &angles);
        return angles.vy;
    }

    const u32 rotations[4] = {_packed(0, 0, 0), _packed(0, 400, 0), _packed(0, 800, 0), _packed(0, -1000, 0)};
    const u16 starts[2] = {};
    AnimationSet turns{.trackStartIndices = starts};
    AnimationSet* sets[8] = {};
    GfxCoord coords[2] = {};
    AnimationSlot slots[2] = {};
    u8 poses[2][16] = {};
    AnimationContext context = {};
};

} // namespace

TEST_F(Animation, ATrackRunsToItsEndAndHoldsIt) {
    const AnimationRecord track[] = {{0, 1, 4}, {1, 4, 4}, {2, 2, 4}, {0, 0, END}};
    play(track);
    coords[SLOT].composeStamp = 77;
    EXPECT_EQ(tick(), 0);
    EXPECT_EQ(coords[SLOT].composeStamp, 0u);
    // The second record takes 4 frames, 64 units. The first tick leaves 48 of them, so a quarter
    // of 400 is shown. The first record's own frame isn't played forwards.
    EXPECT_EQ(angle(), 100) << "one frame on the way to the second pose";
    tick(3);
    EXPECT_EQ(angle(), 400);
    EXPECT_EQ(tick(), 0);
    EXPECT_EQ(angle(), 600);
    EXPECT_EQ(tick(), ANIMATION_SLOT_REACHED_BOUNDARY | ANIMATION_SLOT_SETTLED);
    EXPECT_EQ(angle(), 800);
    coords[SLOT].coord.m[0][0] = 1; // a module turns the head after the tick
    // The boundary is reported only in the tick that reaches it, while settled is reported for as
    // long as the pose is held.
    EXPECT_EQ(tick(), ANIMATION_SLOT_SETTLED);
    EXPECT_EQ(angle(), 800);
    EXPECT_EQ(coords[SLOT].coord.t[1], 12) << "packed poses only turn";
}

TEST_F(Animation, JumpsAndRates) {
    const AnimationRecord loop[] = {{0, 2, 4}, {1, 2, 4}, {0, 0, JUMP}};
    play(loop);
    EXPECT_EQ(tick(), 0);
    EXPECT_EQ(tick(), ANIMATION_SLOT_FOLLOWED_JUMP);
    EXPECT_EQ(angle(), 400);

    // The jump leads back to the record it came from, which counts as an end and not as a loop.
    const AnimationRecord oneKey[] = {{2, 3, 4}, {0, 0, JUMP}};
    play(oneKey);
    EXPECT_EQ(tick(),
              ANIMATION_SLOT_FOLLOWED_JUMP | ANIMATION_SLOT_REACHED_BOUNDARY | ANIMATION_SLOT_SETTLED);
    EXPECT_EQ(angle(), 800);

    // A dying heroine's room runs at half speed.
    const AnimationRecord track[] = {{0, 4, 4}, {1, 4, 4}, {2, 4, 4}, {0, 0, END}};
    play(track);
    tick();
    gGameSession->deathVariant = 2;
    tick();
    // A whole tick and a half tick leave 40 of 64 units, so three eighths of 400 are shown.
    EXPECT_EQ(angle(), 150);
    gGameSession->deathVariant = 0;
    tick(5);
    // Five ticks take 80 from 40. The overshoot of 8 carries into the next span, which ends with
    // 24 of 64 left: 400 * 3/8 + 800 * 5/8.
    EXPECT_EQ(angle(), 650);
    slots[SLOT].rate = -ANIMATION_RATE_ONE;
    tick(3);
    // Backwards, time left grows by 16 to 72. The 8 beyond the span of 64 go into the span before,
    // where seven eighths of 400 are shown.
    EXPECT_EQ(angle(), 350);
    EXPECT_EQ(tick(4), ANIMATION_SLOT_REACHED_BOUNDARY | ANIMATION_SLOT_SETTLED);
    EXPECT_EQ(angle(), 0);
}

// Each of these once ran for ever or read through a null pointer.
TEST_F(Animation, FaultyClipsHoldAPose) {
    // In order: a lone record without time, a loop in which no record takes time, and two jumps
    // that lead to each other.
    const AnimationRecord noTime[] = {{1, 0, 4}, {0, 0, END}};
    const AnimationRecord noTimeLoop[] = {{1, 0, 4}, {1, 0, 4}, {0, 0, JUMP}};
    const AnimationRecord jumpOntoJump[] = {{1, 1, 4}, {2, 0, JUMP}, {1, 0, JUMP}};
    for (const AnimationRecord* track : {noTime, noTimeLoop, jumpOntoJump}) {
        play(track);
        EXPECT_TRUE(tick() & ANIMATION_SLOT_SETTLED);
        EXPECT_EQ(angle(), 400);
    }
    const AnimationRecord backwards[] = {{1, 0, 4}, {0, 0, 4}, {2, 8, 4}, {0, 0, END}};
    play(backwards);
    tick(3);
    // 80 units are left; two ticks of 40 pass the span of 128 and land on records without time,
    // where the slot has to hold the first pose.
    slots[SLOT].rate = -40;
    EXPECT_TRUE(tick(4) & ANIMATION_SLOT_SETTLED);
    EXPECT_EQ(angle(), 400);

    // Without a bank the tick has to leave the part as it is.
    turns.poseBanks[4] = nullptr;
    tick();
    turns.poseBanks[4] = rotations;
    const AnimationRecord badBank[] = {{2, 4, 12}, {0, 0, END}};
    play(badBank);
    tick();
    animationResetSlot(&context, SLOT, 5); // a set that is missing
    EXPECT_TRUE(tick(2) & ANIMATION_SLOT_SETTLED);
    AnimationPose shown;
    animationTickSlotPose(&context, SLOT, &shown, nullptr);
    // With no clip to read, the destination gets the rotation and place that the part still has.
    EXPECT_EQ(shown.rotation.vy, 400) << "for those who mix two clips";
    EXPECT_EQ(shown.translation.vz, 13);
    animationSeekSlotWithBlend(&context, SLOT, 6, 0, 4);
    tick(2);
    EXPECT_EQ(angle(), 400);
}

TEST_F(Animation, ABlendLeavesThePoseShown) {
    const AnimationRecord records[] = {{0, 1, 4}, {1, 4, 4}, {0, 0, END}, {3, 1, 4}, {3, 8, 4}, {0, 0, END}};
    play(records);
    tick(4);
    animationSeekSlotWithBlend(&context, SLOT, 3, 3, 4); // ticks once itself
    EXPECT_EQ(angle(), 400);
    tick(2); // a clip that had ended takes one to begin
    // One of the 4 frames has passed: 400 plus a quarter of -1400. The tolerance is for the way
    // through matrices.
    EXPECT_NEAR(angle(), 50, 4);
    EXPECT_EQ(animationGetCurrentRecord(&context, &slots[SLOT]), nullptr);
    // A blend out of a blend.
    animationSeekSlotWithBlend(&context, SLOT, 3, 1, 2);
    // The seek's own tick brings the first blend to its half, and that pose is where the second
    // one starts.
    EXPECT_NEAR(angle(), -300, 8);
    tick();
    EXPECT_NEAR(angle(), 50, 8);
    tick();
    EXPECT_EQ(angle(), 400);
    EXPECT_EQ(animationGetCurrentRecord(&context, &slots[SLOT]), &records[1]);

    // A blend of 0 frames shows the target in the next tick.
    animationSeekSlotWithBlend(&context, SLOT, 3, 3, 0);
    tick();
    EXPECT_EQ(angle(), -1000);
}

TEST_F(Animation, ABlendMayBringANewTable) {
    const AnimationRecord old[] = {{1, 1, 4}, {1, 4, 4}, {0, 0, END}};
    const AnimationRecord fresh[] = {{2, 1, 4}, {2, 4, 4}, {0, 0, END}};
    AnimationSet other = turns;
    other.records = fresh;
    AnimationSet* table[] = {&other, nullptr};
    play(old);
    tick();
    AnimationPose shown = {};
    animationPlaySlotWithBlend(&context, SLOT, &shown, 0, 0, 0, 2, table);
    EXPECT_EQ(shown.rotation.vy, 400) << "of the old clip";
    EXPECT_EQ(context.sets, table);
    tick(2);
    EXPECT_EQ(angle(), 800);
    // Set 1 of the new table is null, so the slot keeps its clip.
    animationPlaySlotWithBlend(&context, SLOT, nullptr, 1, 0, 0, 2, nullptr);
    tick(5);
    EXPECT_EQ(angle(), 800);
}

TEST_F(Animation, WholePosesMoveTheirPart) {
    // Six halfwords for each pose, place before rotation; the second begins at word offset 3.
    const s16 places[] = {100, -200, 300, 0, 0, 64, 200, -400, 500, 0, 0, 128};
    turns.poseBanks[1] = places;
    const AnimationRecord track[] = {{0, 1, 1}, {3, 2, 1}, {0, 0, END}};
    play(track);
    s16 encoded[8] = {};
    animationTickSlotPose(&context, SLOT, nullptr, encoded);
    EXPECT_EQ(coords[SLOT].coord.t[0], 150);
    EXPECT_EQ(coords[SLOT].coord.t[1], -300);
    EXPECT_EQ(coords[SLOT].coord.t[2], 400);
    const s16 expected[] = {150, -300, 400, 0, 0, 96};
    EXPECT_TRUE(std::equal(expected, expected + 6, encoded));

    AnimationPose pose;
    animationTickSlotPose(&context, SLOT, &pose, nullptr);
    EXPECT_EQ(pose.translation.vz, 500);
    EXPECT_EQ(pose.rotation.vz, 128);
    EXPECT_EQ(coords[SLOT].coord.t[2], 400) << "only the destination gets it";

    const AnimationPose second = {{600, 0, 0, 0}, {0, 0, 1128, 0}};
    animationApplyBlendedPose(&context, SLOT, &pose, &second, 3072, 1024);
    // Three quarters of 200 and a quarter of 600; the angle below is made the same way from 128
    // and 1128.
    EXPECT_EQ(coords[SLOT].coord.t[0], 300);
    MATRIX turned;
    const SVECTOR angles = {0, 0, 378, 0};
    EXPECT_EQ(coords[SLOT].coord.m[1][0], RotMatrix(&angles, &turned)->m[1][0]);
    animationApplyPoseWithBlendedRotation(&context, SLOT, &pose, &second, 2048, 2048);
    // This call mixes rotations only: the place comes whole from the first pose.
    EXPECT_EQ(coords[SLOT].coord.t[0], 200);
}

TEST_F(Animation, ADirectSlotBlendsOnlyInDemos) {
    const AnimationRecord track[] = {{1, 1, 4}, {1, 9, 4}, {0, 0, END}, {3, 1, 4}, {3, 9, 4}, {0, 0, END}};
    // Track 1, the one of the slot used, starts at record 0; track 0 starts at record 3.
    const u16 twoTracks[] = {3, 0};
    turns.records = track;
    turns.trackStartIndices = twoTracks;
    // The direct calls have to find the array from the slot alone.
    context.slots = nullptr;
    AnimationSlot* const slot = &slots[SLOT];
    animationStartDirectSlot(&context, slot, SLOT, -3, 3, 8);
    animationTickDirectSlot(&context, slot);
    // Offset 3 would have shown -1000; outside a demo it is ignored.
    EXPECT_EQ(angle(), 400);
    gMcSaveData[0].state.demoScene = 1;
    animationStartDirectSlot(&context, slot, SLOT, 3, 3, 8);
    gMcSaveData[0].state.demoScene = 0;
    EXPECT_EQ(context.slots, slots);
    for (s32 i = 0; i < 4; i++) {
        animationTickPlayerSlot(&context, slot);
    }
    // Half of the 8 frames have passed, so the part is midway between 400 and -1000.
    EXPECT_NEAR(angle(), -300, 8);
}
