#include "gameplay/collision/collision.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/game_actor.h"
#include "main/frame/display.h"
#include "main/memory/gameflags.h"
#include "main/memory/story_flags.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/meridane/meridane_areas.h"
#include "stages/meridane/meridane_rooms.h"
#include "vantic/libgte.h"

namespace {

class Fountain : public RoomRulesTest {
protected:
    Fountain() : RoomRulesTest(meridaneFountainRoomTask) {}
    // The triggers are linked into a global list, which has to be empty again before the next test
    // links its own.
    ~Fountain() override { worldCollisionClearTriggerList(WORLD_COLLISION_TRIGGERS_ACTION); }
};

TEST_F(Fountain, ItsDoorsFollowTheStory) {
    EXPECT_EQ(tryDoor(area::MeridaneForkedRoad), (Passage{ROOM_VARIANT_TRANSITION_DIRECT, 1}));
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_FOUNTAIN_ROAD_PASSED), 1);
    // The value 3 includes the left lock, bit 1, and that is what turns the forked road's room
    // state from 1 to 2.
    gameFlagSetNibble(GAME_FLAG_MERIDANE_SECURITY_ROOM_PANEL_KEYS, 3);
    EXPECT_EQ(tryDoor(area::MeridaneForkedRoad), (Passage{ROOM_VARIANT_TRANSITION_DIRECT, 2}));

    gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 5);
    EXPECT_EQ(tryDoor(area::MeridanePatio), (Passage{ROOM_VARIANT_TRANSITION_DIRECT, 3}));
}

/// She reads why she leaves, and only then is there.
TEST_F(Fountain, SomethingCallsHerToThePatio) {
    gameFlagSetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS, 4);
    // Progress 4 is below the 5 at which the patio opens, so the door refuses and a task takes
    // over, carrying the way in, 2, to the departure.
    EXPECT_EQ(tryDoor(area::MeridanePatio, 2), (Passage{ROOM_VARIANT_TRANSITION_REFUSED}));
    step(2);
    EXPECT_EQ(read(), "Caption 1");
    step(30);
    // The progress must not move while the caption is still up; the task raises it to 5 as she
    // leaves.
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS), 4);
    const GameLocationKey there = leave();
    EXPECT_EQ(there.area, area::MeridanePatio);
    EXPECT_EQ(there.roomState, 3);
    EXPECT_EQ(there.warp, 2);
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_CAFETERIA_ROUTE_PROGRESS), 5);
}

/// The place that she looks at becomes the one that she climbs; looking again changes nothing.
TEST_F(Fountain, ALookAtTheRimOpensTheClimb) {
    WorldCollisionTrigger* const triggers = gMeridaneFountainRoomCollisionResources[0].actionTriggers;
    // Trigger 5 is the rim, which the climb replaces. Trigger 4 is a bystander that must still be
    // linked afterwards.
    worldCollisionLinkRoomTrigger(WORLD_COLLISION_TRIGGERS_ACTION, &triggers[4]);
    worldCollisionLinkRoomTrigger(WORLD_COLLISION_TRIGGERS_ACTION, &triggers[5]);
    for (s32 i = 0; i < 2; i++) {
        tell(ROOM_MESSAGE_COMMAND, 4);
        EXPECT_EQ(read(), "Caption 4");
        capAbortPlayback();
        step(20);
        const WorldCollisionTrigger* const first = gWorldCollisionActionTriggerListHead;
        ASSERT_TRUE(first && first->next);
        // The climb's own trigger cannot be named from here, so it is shown by elimination: two
        // are linked, one of them is 4, and 5 is not.
        EXPECT_EQ(first->next->next, nullptr);
        EXPECT_TRUE(first == &triggers[4] || first->next == &triggers[4]);
        EXPECT_FALSE(triggers[5].flags & WORLD_COLLISION_TRIGGER_LINKED);
    }
    EXPECT_EQ(gameFlagGetNibble(GAME_FLAG_MERIDANE_FOUNTAIN_CLIMB_OPEN), 1);
}

std::vector<s32> _gAsked;
s32 _gPending;

/// Whoever turns, climbs and walks takes two frames for each.
s32 _move(Task*, s32 messageId, TaskMessageWord, TaskMessageWord) {
    _gAsked.push_back(messageId);
    _gPending = 2;
    return 0;
}
// The last answer counts down: after a request sets 2 it says yes twice and then no, until the
// next request sets it again.
constexpr TaskMessageEntry HEROINE[] = {
    {GAME_ACTOR_MESSAGE_TURN_TO_YAW, _move},
    {GAME_ACTOR_MESSAGE_CLIMB_STAIRS, _move},
    {GAME_ACTOR_MESSAGE_MOVE_TO, _move},
    {GAME_ACTOR_MESSAGE_END_SCRIPTED, _move},
    {GAME_ACTOR_MESSAGE_IS_SCRIPTED_MOTION_PENDING,
     [](Task*, s32, TaskMessageWord, TaskMessageWord) -> s32 { return _gPending-- > 0; }},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

TEST_F(Fountain, SheClimbsOneMotionAfterTheOther) {
    answerIn(GAME_TASK_SLOT_PLAYER, HEROINE);
    _gAsked.clear();
    meridaneFountainStartClimb(0, 0);
    // A motion takes four runs of the task: one to send it, two that find it pending and one that
    // finds it over. Four steps thus show the turn alone, and sixteen suffice for three motions
    // and the end.
    step(4);
    EXPECT_EQ(_gAsked, (std::vector<s32>{GAME_ACTOR_MESSAGE_TURN_TO_YAW})) << "she still turns";
    step(12);
    EXPECT_EQ(_gAsked, (std::vector<s32>{GAME_ACTOR_MESSAGE_TURN_TO_YAW, GAME_ACTOR_MESSAGE_CLIMB_STAIRS,
                                         GAME_ACTOR_MESSAGE_MOVE_TO, GAME_ACTOR_MESSAGE_END_SCRIPTED}));
}

/// Of the water drawn in the last step; -1 for none.
s32 _brightness(const std::vector<DrawnPrim>& drawn) {
    for (const DrawnPrim& entry : drawn) {
        const auto& quad = *reinterpret_cast<const POLY_FT4*>(entry.prim);
        // Code 0x2E is a semi-transparent textured quad shaded by its colour, so r0 tells how
        // bright the water is.
        if (quad.code == 0x2E && quad.clut == 0x4382) {
            return quad.r0;
        }
    }
    return -1;
}

TEST_F(Fountain, TheSprayFlickersWhereItIsSeen) {
    *gRoomEffectState = {};
    gfxResetView();
    SetGeomScreen(320);
    gGfxViewCoord.coord.t[2] = 2000; // the water lies before the camera
    gGfxViewCoord.composeStamp = 0;
    ASSERT_TRUE(effectSpawn(EffectRow::meridaneFountainViewEffectsTask, nullptr, 0, nullptr));
    gGameSession->location = {
        .view = 8, .roomState = 1, .area = area::MeridaneFountain, .stage = STAGE_MERIDANE};
    step();
    const s32 first = _brightness(drawn);
    step();
    const s32 second = _brightness(drawn);
    // Two steps in a row must give the two levels, in either order, so the test does not depend on
    // where the flicker starts.
    EXPECT_EQ(std::min(first, second), 0x40);
    EXPECT_EQ(std::max(first, second), 0x50);
    gGameSession->location.view = 9;
    step();
    EXPECT_EQ(_brightness(drawn), -1);
}

} // namespace
