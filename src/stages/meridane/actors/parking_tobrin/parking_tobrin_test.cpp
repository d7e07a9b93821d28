/*
 * Checks the car park's figure from outside: what is seen of him and his sign, how his clips go
 * on, where his head turns and where he walks. Each test lets come() set up the room in one
 * variant, then changes a story flag or sends a message and steps some frames before it looks. The
 * story flags and the variant are global, so they must be set before the frames in which the
 * figure reads them. Command and clip numbers are written out here, as they are private to the
 * figure's own code.
 */
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "shared/figures/figure.h"
#include "shared/figures/figure_fixture.h"
#include "shared/figures/person_parts.h"
#include "stages/meridane/actors/tower_figures.h"
#include "vantic/libgte.h"

#include <cstdlib>

namespace {

constexpr s32 UPPER_ARM = 6;

class ParkingTobrin : public FigureTest {
protected:
    // The flags outlast the creature, so they go back to 0 for the next test.
    ~ParkingTobrin() override {
        gameFlagSetNibble(GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT, 0);
        gameFlagSetNibble(GAME_FLAG_BRIN_PARKING_SALTREACH_DEPARTURE_STATE, 0);
    }
    // The departure state must be set before the first step, in which the figure decides whether
    // the sign is shown. The variant is written again after startRoom so that it holds whatever
    // that leaves there.
    void come(u8 variant, s32 departure = 0) {
        placeCreature(gParkingTobrinTaskDescs);
        gameFlagSetNibble(GAME_FLAG_BRIN_PARKING_SALTREACH_DEPARTURE_STATE, departure);
        gGameSession->location.variant = variant;
        startRoom();
        gGameSession->location.variant = variant;
        step(2);
    }
};

} // namespace

TEST_F(ParkingTobrin, ComesOnceSheHasBeenInTheOtherHalf) {
    come(1);
    EXPECT_FALSE(isSeen(creature()));
    gameFlagSetNibble(GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT, 1);
    step(2);
    EXPECT_TRUE(isSeen(creature()));
    EXPECT_TRUE(isPartSeen(PERSON_HEAD)) << "with his glasses";
    EXPECT_EQ(attachedPartOn(creature(), PERSON_RIGHT_HAND), nullptr) << "the sign is for later";
    // The flag is still 1 here. That he stays hidden proves that he is shown on its change alone.
    show(ACTOR_DRAW_HIDE);
    step(3);
    EXPECT_FALSE(isSeen(creature())) << "a scene has hidden him";
}

TEST_F(ParkingTobrin, HoldsASignUntilTheyHaveTalked) {
    constexpr u16 SHOW_SIGN = 0, HIDE_SIGN = 1;
    come(2);
    EXPECT_TRUE(isPartSeen(PERSON_RIGHT_HAND));
    command(HIDE_SIGN);
    EXPECT_FALSE(isPartSeen(PERSON_RIGHT_HAND));
    command(SHOW_SIGN);
    EXPECT_TRUE(isPartSeen(PERSON_RIGHT_HAND));
}

TEST_F(ParkingTobrin, HasPutItAwayWhenSheComesAgain) {
    come(2, 1);
    EXPECT_FALSE(isPartSeen(PERSON_RIGHT_HAND));
}

TEST_F(ParkingTobrin, GoesOnWithHisClip) {
    constexpr s32 TALKS = 8;
    come(1);
    play(TALKS);
    step(9);
    const AnimationSlot& arm = workOf<Figure<20>>(creature()).slots[UPPER_ARM];
    // No frame passes between the two readings, so equal times mean that the second request for
    // the same clip didn't start it again.
    const s16 left = arm.timeLeft;
    play(TALKS);
    EXPECT_EQ(arm.timeLeft, left);
}

TEST_F(ParkingTobrin, LooksAtHerByHisClipUnlessAScriptSaysOtherwise) {
    // No order has the number 99, so in those rows the clip alone decides.
    constexpr u16 NO_ORDER = 99, LOOK_AT_HER = 2, LOOK_AWAY = 3;
    constexpr s32 TALKS = 8, LOWERS_SIGN = 18;
    struct Case {
        s32 clip;
        u16 order;
        bool looks;
    };
    // He must be visible for this test, as his head isn't turned while he is hidden.
    gameFlagSetNibble(GAME_FLAG_BRIN_TOBRIN_IN_PARKING_LOT, 1);
    come(1);
    placePlayer(ROOM_MIDDLE_X + 500, ROOM_MIDDLE_Z + 700);
    const auto headYaw = [] { return partOf(creature(), PERSON_HEAD).coord.m[0][2]; };
    for (const Case& row : {Case{LOWERS_SIGN, NO_ORDER, false},
                            {LOWERS_SIGN, LOOK_AT_HER, true},
                            {TALKS, NO_ORDER, true},
                            {TALKS, LOOK_AWAY, false}}) {
        play(row.clip);
        command(row.order); // in the same frame, as scripts do
        // Twenty frames are more than the 16 that the head needs from one end to the other, so no
        // row is spoilt by the one before it.
        step(20);
        // The element is the sine of the head's yaw with 4096 for 1, so 1000 is about 14 degrees.
        EXPECT_EQ(std::abs(headYaw()) > 1000, row.looks)
            << "clip " << row.clip << ", order " << row.order << ": " << headYaw();
    }
}

/// He turns on the spot, goes, and stands as he was told.
TEST_F(ParkingTobrin, WalksWhereAScriptSendsHim) {
    come(1);
    const ActorTransform target = {{900, 0, -700, 0}, {0, 1024, 0, 0}};
    place({{0, 0, 0, 0}, {0, 0, 0, 0}});
    tell(ACTOR_MESSAGE_WALK_TO, taskMessageWord(&target));
    step(5);
    const GfxCoord& root = rootOf(creature());
    EXPECT_EQ(root.coord.t[0], 0) << "he still turns";
    step(120);
    EXPECT_NEAR(root.coord.t[0], 900, 64);
    EXPECT_NEAR(root.coord.t[2], -700, 64);
    // A full turn is 4096, so he should end a quarter turn round, as the target's rotation says.
    EXPECT_NEAR(ratan2(root.coord.m[0][2], root.coord.m[2][2]), 1024, 8);
}
