/*
 * Checks what the gallery answers when she tries its doors or examines the pool and the glass. The
 * first fixture runs the room's task alone and sets the shared diver flag, the variant and the
 * battle phase by hand, then compares the caption that appears. The second plays the whole program
 * with the pad, to see that the question at the lift really keeps her or lets her go.
 */
#include "rooms/verdance_submarine_gallery/submarine_gallery.h"

#include "gameplay/combat/combat.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/verdance/verdance_areas.h"
#include "stages/verdance/verdance_rooms.h"
#include "tour/guide_fixture.h"
#include "tour/player_fixture.h"
#include "tour/reader_fixture.h"

namespace {

class SubmarineGallery : public RoomRulesTest {
protected:
    SubmarineGallery() : RoomRulesTest(verdanceSubmarineGalleryMessageTask) {
        gGameSession->location = {
            .view = 4, .area = area::VerdanceSubmarineGallery, .stage = STAGE_VERDANCE, .variant = 1};
    }
    // The flag is a global that outlives the fixture, so it is put back for whichever test runs
    // next.
    ~SubmarineGallery() override { gVerdanceSubmarineGallerySeaDiverAwaitingArrival = 0; }
};

/// Whoever changes her mind stays.
TEST_F(SubmarineGallery, TheLiftAsksFirst) {
    EXPECT_EQ(tryDoor(area::VerdancePavilion), Passage());
    EXPECT_FALSE(capIsBusy());
    EXPECT_EQ(tryDoor(area::VerdanceIsland, 2), (Passage{ROOM_VARIANT_TRANSITION_REFUSED}));
    EXPECT_EQ(read(), "Caption 9");
    EXPECT_EQ(leave().area, 0) << "this text has no answer 10";
    EXPECT_FALSE(gSceneCombatState.actorControl);
}

/// What she says tells how far the fight is.
TEST_F(SubmarineGallery, SheSaysWhatTheDiverDoes) {
    constexpr s32 POOL = 2, GLASS = 3;
    // The rows with the glass show that the variant and the battle decide its caption: the flag
    // stays 1 from the third row to the fourth, yet the caption changes from 6 to 3.
    const struct {
        s32 command;
        s16 isAwaited;
        u8 variant;
        bool isBattle;
        const char* caption;
    } ROWS[] = {
        {POOL, 1, 1, true, "Caption 2"},   {POOL, 0, 1, true, "Caption 4"},
        {GLASS, 1, 1, false, "Caption 6"}, {GLASS, 1, 1, true, "Caption 3"},
        {GLASS, 0, 4, false, "Caption 5"},
    };
    for (const auto& row : ROWS) {
        SCOPED_TRACE(row.caption);
        gVerdanceSubmarineGallerySeaDiverAwaitingArrival = row.isAwaited;
        gGameSession->location.variant = row.variant;
        gSceneCombatState.signals.parts.battlePhase =
            row.isBattle ? SCENE_COMBAT_BATTLE_ENGAGED : SCENE_COMBAT_BATTLE_IDLE;
        tell(ROOM_MESSAGE_COMMAND, row.command);
        EXPECT_EQ(read(), row.caption);
        press(PAD_CROSS);
        step(4);
    }
}

class SubmarineGalleryPlayed : public Guide {};

TEST_F(SubmarineGalleryPlayed, TheLiftLeadsUp) {
    startProgramWithBothDiscs();
    newGame(placeIn(STAGE_VERDANCE, area::VerdanceSubmarineGallery, {.view = 4, .variant = 4}));
    ASSERT_TRUE(tryDoor(area::VerdanceIsland));
    // Moves to the other answer, so that the following cross declines and she can walk again in
    // the same room.
    press(PAD_DOWN);
    ASSERT_TRUE(pressUntil(PAD_CROSS, mayWalk)) << "she stays";
    EXPECT_EQ(gGameSession->location.area, area::VerdanceSubmarineGallery);
    // Asked anew, and this time the cross confirms the answer that is chosen at the outset.
    ASSERT_TRUE(tryDoor(area::VerdanceIsland));
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return isIn(area::VerdanceIsland); }));
}

} // namespace
