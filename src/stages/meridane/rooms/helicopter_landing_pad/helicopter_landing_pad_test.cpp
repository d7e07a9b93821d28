/*
 * Plays the landing pad's rules and its effects apart from the story. One fixture sends doors and
 * actions to the room's task and reads back the passage, the caption and the phase; the other
 * spawns single effects in mid-air and counts those that still live. The phase is a global that
 * outlives the task, so the first fixture puts it back to WAITS before and after each test. A
 * phase, view or effect state is written first, and a message or a step then lets the task act on
 * it.
 */
#include "stages/meridane/rooms/helicopter_landing_pad/helicopter_landing_pad.h"

#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/effects/room_effect_ids.h"
#include "main/tasks/session.h"
#include "rooms/kit/room_rules_fixture.h"
#include "stages/meridane/meridane_rooms.h"

namespace {

using namespace landing_pad;

constexpr u16 FIRE_ESCAPE = 15, BRIDGE = 14;
constexpr Passage OPEN = {ROOM_VARIANT_TRANSITION_DIRECT}, SHUT = {ROOM_VARIANT_TRANSITION_REFUSED};

class LandingPad : public RoomRulesTest {
protected:
    LandingPad() : RoomRulesTest(meridaneHelicopterLandingPadRoomTask) { gPhase = WAITS; }
    ~LandingPad() override { gPhase = WAITS; }
};

// Of the five phases only WAITS lets her down the fire escape, and only FIGHT_IS_OVER explains the
// refusal with a caption. The bridge stays open throughout.
TEST_F(LandingPad, TheStairsAreShutFromTheFightOn) {
    struct Case {
        Phase phase;
        Passage passage;
        std::string caption;
    };
    for (const Case& stairs :
         {Case{WAITS, OPEN, ""}, Case{FIGHT_IS_ON, SHUT, ""}, Case{FIGHT_IS_OVER, SHUT, "Caption 9"},
          Case{LEAVES, SHUT, ""}, Case{IS_FETCHED, SHUT, ""}}) {
        SCOPED_TRACE("phase " + std::to_string(stairs.phase));
        gPhase = stairs.phase;
        // He isn't here: but for the open wheel the fight would be over at once.
        gAttachmentState.mode =
            static_cast<s8>(stairs.phase == FIGHT_IS_ON); // ATTACHMENT_MODE_WHEEL_OPEN or none
        EXPECT_EQ(tryDoor(FIRE_ESCAPE, 3), stairs.passage);
        // Read before the bridge is tried, so that the caption belongs to the stairs' answer.
        EXPECT_EQ(read(), stairs.caption);
        EXPECT_EQ(tryDoor(BRIDGE), OPEN);
    }
}

TEST_F(LandingPad, TheFightWaitsUntilSheHasSeenTheFarSide) {
    constexpr u8 ACTION_FIGHT = 0, VIEW_OF_FIGHT = 5;
    act(ACTION_FIGHT);
    EXPECT_EQ(gPhase, WAITS);
    // The task has to see this view during a step; the first action, sent without that, left the
    // phase at WAITS.
    gGameSession->location.view = VIEW_OF_FIGHT;
    step();
    gGameSession->location.view = 2;
    step();
    act(ACTION_FIGHT);
    EXPECT_EQ(gPhase, FIGHT_IS_ON);
    // Compares the whole field, so a further flag would fail as well.
    EXPECT_EQ(gGameSession->flowFlags, GAME_SESSION_FLOW_REEQUIP_WEAPON | GAME_SESSION_FLOW_KEEP_AREA_MUSIC);

    gPhase = FIGHT_IS_OVER;
    spawn(meridaneHelicopterLandingPadRoomTask); // she has been away
    step();
    EXPECT_EQ(gPhase, FIGHT_IS_OVER);
    // The task was spawned anew and hasn't seen view 5 since, so the action is turned down again.
    gPhase = WAITS;
    act(ACTION_FIGHT);
    EXPECT_EQ(gPhase, WAITS) << "she has to see it again";
}

// --- What glows there

class LandingPadEffects : public RoomTest {
protected:
    LandingPadEffects() { startRoom(); }
    static constexpr SVECTOR IN_AIR = {2200, -900, 2600, 0};

    static Task* spawn(s32 effect, s32 argument = 0) {
        const EffectWork* const work = effectSpawn(effect, nullptr, argument, &IN_AIR);
        return work ? work->task : nullptr;
    }
};

TEST_F(LandingPadEffects, EmbersRiseAndBurnOut) {
    const Task* const ember = spawn(EFFECT_MERIDANE_HELIPAD_EMBER, EMBER_RISES);
    ASSERT_TRUE(ember);
    step(10);
    // Up is negative: ten frames of 24 take the ember from -900 to -1140.
    EXPECT_EQ(effectCoordOf(ember)->coord.t[1], IN_AIR.vy - 10 * 24);
    gRoomEffectState->effectControl = ROOM_EFFECT_CONTROL_RUNNING;
    // With the ten before, 31 frames, one past the longest life.
    step(21);
    EXPECT_EQ(effectsLiving(EFFECT_MERIDANE_HELIPAD_EMBER), 0) << "after 30 frames at most";
}

TEST_F(LandingPadEffects, ACableSparksUntilItIsLetGo) {
    Task* const sparks = spawn(EFFECT_HELIPAD_TRANSFORMER_SPARKS);
    ASSERT_TRUE(sparks);
    step();
    EXPECT_GE(effectsLiving(EFFECT_PIXEL_SPARK), 6) << "it begins with a flash";
    // In this state it outlasts 300 frames; only the release below ends it, within one step.
    sparks->state = CABLE_SPARKS_BURSTS_ONLY;
    step(300);
    EXPECT_EQ(effectsLiving(EFFECT_HELIPAD_TRANSFORMER_SPARKS), 1);
    sparks->state = CABLE_SPARKS_RELEASE;
    step();
    EXPECT_EQ(effectsLiving(EFFECT_HELIPAD_TRANSFORMER_SPARKS), 0);
}

TEST_F(LandingPadEffects, ASourceFlaresThenGlows) {
    Task* const source = spawn(EFFECT_05F);
    ASSERT_TRUE(source);
    step(3);
    EXPECT_GE(effectsLiving(EFFECT_MERIDANE_HELIPAD_LENS_FLARE), 4);
    // The flares die away within 60 frames while their source lives on until its release.
    source->state = SOURCE_FLARE_EMBERS;
    step(60);
    EXPECT_EQ(effectsLiving(EFFECT_MERIDANE_HELIPAD_LENS_FLARE), 0);
    source->state = SOURCE_FLARE_RELEASE;
    step();
    EXPECT_EQ(effectsLiving(EFFECT_05F), 0);
}

} // namespace
