// Effects as the game meets them: how many may live, where they appear, how all of them end at once.
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/room_effect.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/light/lights.h"
#include "main/frame/display.h"
#include "main/frame/frame_fixture.h"
#include "main/memory/mem.h"
#include "main/models/model_object.h"

namespace {

/// Obeys the control word and does nothing else.
void _plainEffect(Task* task) {
    if (gRoomEffectState->effectControl >= ROOM_EFFECT_CONTROL_CANCEL_MIN) {
        effectKillTask(effectWorkOf(task), task);
    }
}

// Tests of spawning and counting, with the real work of one effect taken out. The fixture swaps
// the callback in that effect's row of the task table for _plainEffect, so what the tests spawn
// lives until it is cancelled or killed.
class EffectTest : public FrameTest {
protected:
    EffectTest() {
        gfxResetView();
        gSceneCombatState = {};
        gAttachmentState = {};
        gPlayerStatus = {};
        *gRoomEffectState = {};
        // An effect that no other test needs.
        mRow = taskGetDesc(TASK_BANK_EFFECT, EFFECT_HIT_PUFF & 0xFFFF);
        // Copied before the callback is replaced. The table outlives the test, so the destructor
        // has to put the whole row back.
        mSaved = *mRow;
        mRow->callback = _plainEffect;
    }
    ~EffectTest() override { *mRow = mSaved; }

    // Only tests that need the controller call this: without it nothing puts the control word back
    // after a cancel or plays the tints.
    void startRoom(u8 stage = 0, u8 area = 0) {
        gGameSession->location.stage = stage;
        gGameSession->location.area = area;
        // An effect's id has its bank in the high half. taskSpawn gets the bank by itself, so only
        // the low half is passed on.
        taskSpawn(TASK_BANK_EFFECT, EffectRow::_roomEffectControllerTask & 0xFFFF, 0, 0);
        step();
    }

    TaskDesc* mRow;

private:
    TaskDesc mSaved;
};

TEST_F(EffectTest, AppearsWhereItsParentWasAndStaysThere) {
    GfxCoord frames[2] = {};
    frames[0].parent = &gGfxViewCoord;
    frames[1].parent = &frames[0];
    for (GfxCoord& frame : frames) {
        frame.coord = {{{0, 0, 4096}, {0, 4096, 0}, {-4096, 0, 0}}, {100, 20, 3}}; // a quarter turn
    }
    const SVECTOR offset = {7, 50, 400, 0};
    // A point (x, y, z) in one of these frames becomes (z + 100, y + 20, 3 - x) in its parent. The
    // offset 7, 50, 400 therefore lies at 500, 70, -4 under the first frame, and going through the
    // second as well takes that to 96, 90, -497.
    struct {
        GfxCoord* parent;
        s32 place[3];
    } const cases[] = {
        {nullptr, {7, 50, 400}},
        {&gGfxViewCoord, {7, 50, 400}},
        {&frames[0], {500, 70, -4}},
        {&frames[1], {96, 90, -497}},
    };
    for (const auto& [parent, place] : cases) {
        EffectWork* const work = effectSpawn(EFFECT_HIT_PUFF, parent, 5, &offset);
        ASSERT_TRUE(work);
        EXPECT_EQ(work->parent, parent ? parent : &gGfxViewCoord);
        EXPECT_EQ(work->task->spawnArg1.value, 5);
        // The parent moves after the spawn. An effect that still hung from it would be 1000 units
        // off.
        frames[0].coord.t[0] += 1000;
        // Clearing the stamps makes both frames compose again; otherwise the old result might be
        // used and hide the move.
        frames[0].composeStamp = frames[1].composeStamp = 0;
        step();
        const GfxCoord* const frame = effectCoordOf(work->task);
        // The effect's own frame hangs from the view, while its work still names the parent it was
        // spawned with.
        EXPECT_EQ(frame->parent, &gGfxViewCoord);
        for (s32 axis = 0; axis < 3; axis++) {
            EXPECT_EQ(frame->coord.t[axis], place[axis]);
        }
        // Each case measures from the same two frames, so the move is taken back before the next
        // spawn.
        frames[0].coord.t[0] -= 1000;
        frames[0].composeStamp = frames[1].composeStamp = 0;
    }
}

TEST_F(EffectTest, LimitsHowManyLiveAndCountsEachEndOnce) {
    // 129 is the last that fits: the next plain spawn is refused, and one without limit still gets
    // in and is counted as the 130th.
    for (s32 i = 0; i < 129; i++) {
        ASSERT_TRUE(effectSpawn(EFFECT_HIT_PUFF, nullptr, 0, nullptr)) << i;
    }
    EXPECT_FALSE(effectSpawn(EFFECT_HIT_PUFF, nullptr, 0, nullptr));
    Task* const last = effectSpawn(EFFECT_HIT_PUFF | EFFECT_WITHOUT_LIMIT, nullptr, 0, nullptr)->task;
    EXPECT_EQ(gRoomEffectState->effectCount, 130);

    // As the child of a task that dies.
    Task* const owner = spawn(taskNoopCallback);
    // Makes the effect a child of the owner, so that it dies without any call to effectKillTask.
    taskReparent(owner, last);
    taskKill(owner);
    EXPECT_EQ(gRoomEffectState->effectCount, 129);
    step();
    // Looked at again a step later, since an end that was counted twice would show only now.
    EXPECT_EQ(gRoomEffectState->effectCount, 129);
}

TEST_F(EffectTest, WhoKeepsOneLearnsOfItsEnd) {
    startRoom();
    // A keeper that was never filled and one made from a failed spawn both answer with null, so
    // callers need no test of their own.
    EXPECT_EQ(effectIfAlive({}), nullptr);
    EXPECT_EQ(effectIfAlive(effectKeep(nullptr)), nullptr);
    EffectWork* const first = effectSpawn(EFFECT_HIT_PUFF, nullptr, 0, nullptr);
    const KeptEffect kept = effectKeep(first);
    step();
    EXPECT_EQ(effectIfAlive(kept), first);
    roomEffectRequestCancelAll(); // as every scene does
    // The first step ends the effect and the second lets the controller put the control word back
    // to running.
    step(2);
    EXPECT_EQ(effectIfAlive(kept), nullptr);

#ifndef __SANITIZE_ADDRESS__ // it keeps memory back that is free
    // Sooner or later another one has its memory.
    EffectWork* next = nullptr;
    // Spawns until the allocator hands out the address of the first effect again, at most 100
    // times.
    for (s32 i = 0; i < 100 && next != first; i++) {
        next = effectSpawn(EFFECT_HIT_PUFF, nullptr, 0, nullptr);
    }
    ASSERT_EQ(next, first);
    // The address is the same now, so comparing pointers would take the new effect for the old
    // one. The kept handle must tell them apart.
    EXPECT_EQ(effectIfAlive(kept), nullptr);
    EXPECT_EQ(effectIfAlive(effectKeep(next)), next);
#endif
}

/// Creatures keep frames of their own in their records.
TEST_F(EffectTest, WhatHangsFromAFrameStaysWhenTheFrameGoes) {
    auto* const record = static_cast<GfxCoord*>(memCalloc(3 * sizeof(GfxCoord), false));
    // The middle one of three, so that the release has to find what points inside the block and
    // not just at its start.
    GfxCoord& hook = record[1];
    hook = {.coord = unturnedAt(300, 20, 5), .parent = &gGfxViewCoord};
    Task* const lamp = spawn(taskNoopCallback, 0, 0, TASK_BODY_COORD);
    GfxCoord& frame = *modelObjectFrameOf(lamp);
    frame.parent = &hook;
    frame.coord.t[0] = 41;
    // The puff hangs from the view already and only remembers the hook as its parent, so for it
    // the release has to clear a pointer and not move a frame.
    EffectWork* const puff = effectSpawn(EFFECT_HIT_PUFF, &hook, 0, nullptr);
    // Must come before memFree, because the place of the lamp is worked out from the hook while
    // that is still there.
    modelObjectReleaseFramesIn(record, 3 * sizeof(GfxCoord));
    memFree(record);
    step();
    EXPECT_EQ(frame.parent, &gGfxViewCoord);
    // 300 of the hook and 41 of its own: the lamp keeps its place although its parent is now the
    // view.
    EXPECT_EQ(frame.coord.t[0], 341);
    EXPECT_EQ(puff->parent, nullptr);
}

TEST_F(EffectTest, RefusesWhatCannotBeAnEffect) {
    EXPECT_FALSE(effectSpawn(TASK_BANK_EFFECT << 16, nullptr, 0, nullptr));               // no row
    EXPECT_FALSE(effectSpawn(TASK_BANK_EFFECT << 16 | 1, nullptr, 0, nullptr));           // an empty place
    EXPECT_FALSE(effectSpawn(EffectRow::_roomEffectControllerTask, nullptr, 0, nullptr)); // without a frame
    EXPECT_FALSE(effectSpawn(0x7F0001, nullptr, 0, nullptr));                             // no such bank
    // The row is there but has nothing to run. The destructor puts the callback back.
    mRow->callback = nullptr;
    EXPECT_FALSE(effectSpawn(EFFECT_HIT_PUFF, nullptr, 0, nullptr));
    // A refused spawn must not use up a place under the limit.
    EXPECT_EQ(gRoomEffectState->effectCount, 0);
}

TEST_F(EffectTest, CancelReachesEveryEffectInTheNextFrame) {
    startRoom();
    // The room may have effects of its own, so the counts below are compared with this one and not
    // with 0.
    const s16 ownEffects = gRoomEffectState->effectCount;
    effectSpawn(EFFECT_HIT_PUFF, nullptr, 0, nullptr);
    gAttachmentState.antibodyTicks = 30;
    // One state that cancelling the powers must end and one that it must leave alone.
    gPlayerStatus.statusFlags = PLAYER_STATUS_BERSERKER | PLAYER_STATUS_POISON;

    roomEffectRequestCancelCy();
    step();
    EXPECT_EQ(gRoomEffectState->effectControl, ROOM_EFFECT_CONTROL_RUNNING);
    EXPECT_EQ(gRoomEffectState->effectCount, ownEffects + 1);
    EXPECT_EQ(gAttachmentState.antibodyTicks, 0);
    EXPECT_EQ(gPlayerStatus.statusFlags, PLAYER_STATUS_POISON);

    roomEffectRequestCancelAll();
    // The request only sets the control word. The effects end when their tasks next run, which is
    // why the count falls only after the step.
    EXPECT_EQ(gRoomEffectState->effectCount, ownEffects + 1);
    step();
    EXPECT_EQ(gRoomEffectState->effectCount, ownEffects);
    step();
    EXPECT_EQ(gRoomEffectState->effectControl, ROOM_EFFECT_CONTROL_RUNNING);
}

TEST_F(EffectTest, TransientLightsWaitWhileActorsStandStill) {
    startRoom();
    gWorldCoordTransientPointLights[3].framesLeft = 2;
    // The slot starts at 2. A pause holds it, running and hidden actors both let it count down,
    // and at 0 it stays instead of going on to -1.
    for (const auto& [control, left] : {std::pair{SCENE_COMBAT_ACTORS_PAUSED, 2},
                                        {SCENE_COMBAT_ACTORS_RUNNING, 1},
                                        {SCENE_COMBAT_ACTORS_HIDDEN, 0},
                                        {SCENE_COMBAT_ACTORS_RUNNING, 0}}) {
        gSceneCombatState.actorControl = control;
        step();
        EXPECT_EQ(gWorldCoordTransientPointLights[3].framesLeft, left);
    }
}

TEST_F(EffectTest, EachAreaHasItsOwnEffect) {
    // 0 means that an area has no effect of its own. Neighbours of areas with one are in the list
    // too, such as 1, 21 beside 1, 20, and so is a stage 0 and a stage 6.
    struct {
        u8 stage, area;
        s32 effect;
    } const cases[] = {
        {1, 1, 0x6002D},  {1, 18, 0},       {1, 20, 0x6019F}, {1, 21, 0},       {1, 0, 0},  {0, 1, 0},
        {2, 38, 0x600BF}, {3, 32, 0x6011C}, {4, 49, 0x60162}, {5, 33, 0x60038}, {5, 34, 0}, {6, 1, 0},
    };
    for (const auto& [stage, area, effect] : cases) {
        // The plus signs turn the bytes into numbers, which would otherwise be printed as
        // characters.
        EXPECT_EQ(roomEffectOfArea({.area = area, .stage = stage}), effect) << +stage << ' ' << +area;
    }
}

/// The colour of each frame's tint; -1 for none.
std::vector<s32> _tints(const std::vector<DrawnPrim>& drawn) {
    std::vector<s32> colours;
    for (const auto& [entry, prim] : drawn) {
        // Only primitives with this code count as tints; everything else in the frame is passed
        // over.
        if (prim->code == 0x2A) {
            colours.push_back(prim->r0 << 16 | prim->g0 << 8 | prim->b0);
        }
    }
    return colours;
}

TEST_F(EffectTest, TheNewestTintPlaysForFiveFrames) {
    startRoom();
    roomEffectStartStatusTint(PLAYER_STATUS_DARKNESS);
    roomEffectStartStatusTint(PLAYER_STATUS_POISON); // 3, 12, 3
    // The two tints just started are taken off, so the loop below runs until both are gone and not
    // just the one that shows.
    const s16 others = gRoomEffectState->effectCount - 2;
    s32 frames = 0;
    for (; gRoomEffectState->effectCount > others; frames++) {
        step();
        const std::vector<s32> tints = _tints(drawn);
        // Two tints live but one is drawn: the older must stay dark while the newer plays.
        ASSERT_EQ(tints.size(), 1u);
        // Green stays four times blue, as in 3, 12, 3, and this tells the poison's tint from the
        // other. The 4 of tolerance leaves room for rounding while it fades.
        EXPECT_NEAR(tints[0] >> 8 & 0xFF, 4 * (tints[0] & 0xFF), 4);
    }
    EXPECT_EQ(frames, 5);
}

TEST_F(EffectTest, TheDarkDeepensFlickersAndLifts) {
    startRoom();
    gPlayerStatus.statusFlags = PLAYER_STATUS_DARKNESS;
    roomEffectStartDarknessDim();
    std::vector<s32> levels;
    // Empties `levels` first, so after each call they hold just the frames of that call, with one
    // entry for each tint drawn.
    const auto play = [&](s32 frames) {
        levels.clear();
        for (s32 i = 0; i < frames; i++) {
            step();
            for (const s32 colour : _tints(drawn)) {
                levels.push_back(colour & 0xFF);
            }
        }
        return levels;
    };
    // Deepens by 8 a frame to 16 and rests there before it begins to flicker between 16 and 48.
    EXPECT_EQ(play(4), (std::vector<s32>{8, 16, 16, 16}));
    play(60);
    EXPECT_EQ(*std::min_element(levels.begin(), levels.end()), 16);
    EXPECT_EQ(*std::max_element(levels.begin(), levels.end()), 48);
    roomEffectStartDarknessDim(); // one is enough
    // One frame with one tint: the second start added no second dimmer.
    EXPECT_EQ(play(1).size(), 1u);
    gPlayerStatus.statusFlags = 0;
    play(10);
    // The last tint drawn before it went out. It passes through 8 again on its way, so the dark
    // lifts in steps and isn't cut off.
    EXPECT_EQ(levels.back(), 8);
    EXPECT_FALSE(gRoomEffectState->screenFxFlags & ROOM_EFFECT_SCREEN_FADE_QUAD);
}

TEST_F(EffectTest, ShadowsFadeWithHeight) {
    struct {
        s16 height;
        s32 shade;
    } const cases[] = {{0, 0}, {300, 255}, {512, 255}, {1024, 128}, {32767, 4}};
    for (const auto& [height, shade] : cases) {
        EXPECT_EQ(effectGetGroundShadowShade(512, 128, height), shade) << height;
    }
    EXPECT_EQ(effectGetGroundShadowShade(16, 100, 3201), ROOM_EFFECT_GROUND_SHADOW_DISABLED);
}

} // namespace
