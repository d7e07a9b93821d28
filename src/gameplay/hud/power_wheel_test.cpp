/*
 * Drives the wheel with simulated pad input in a test room and checks the mode, the price and her
 * energy or health at each stage of a cast. The fixture spawns a task that runs the whole display,
 * so a step of the room also runs the wheel; the tests never call the wheel directly. The cast's
 * state is global and outlives a test, so the destructor puts the pad, the cast and the combat
 * state back. Most tests follow one order: open, perhaps turn, confirm or give up, then wait for a
 * mode.
 */
#include "gameplay/hud/power_wheel.h"

#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/attachment_tables.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/hud/hud_draw.h"
#include "main/flow/room_hooks.h"
#include "main/pads/pad.h"

#include <algorithm>

namespace {

/// A battle in the test room, with the display over it. She knows three powers.
class PowerWheel : public RoomTest {
protected:
    PowerWheel() {
        u8* const levels = gMcSaveData[0].state.attachLevels;
        levels[ATTACHMENT_INDEX_PYROKINESIS] = 1;
        levels[ATTACHMENT_INDEX_PLASMA] = 3;
        levels[ATTACHMENT_INDEX_HEALING] = 2;
        gAttachmentState = {};
        gHudInputDelayUpdates = 0;
        startRoom();
        spawn([](Task* task) { hudUpdateAndDraw(static_cast<HudState*>(task->spawnArg2.pointer)); }, 0, &hud);
        step(2);
        sceneEngageBattle();
        gSceneCombatState.battleRefs = 1;
        // The display task holds the address of this member, so assigning to it here is what puts
        // the running display into the battle.
        hud = {.inBattle = 1, .battleStep = HUD_BATTLE_STEP_FIGHT};
        step();
    }
    ~PowerWheel() override {
        gPadStates[0] = {};
        gAttachmentState = {};
        gHudInputDelayUpdates = 0;
        sceneResetCombatState();
    }

    /// As the pad has it, and as the layout gives it to her.
    void press(u16 button, u16 meaning) {
        // Down for exactly one frame and then released, so that the next call counts as a new
        // press. The raw button and its meaning are given apart because the two can differ, as in
        // giveUp().
        gPadStates[0].buttons = gPadStates[0].pressedButtons = button;
        gGameSession->padHeld = gGameSession->padPressed = meaning;
        step();
        gPadStates[0].buttons = gPadStates[0].pressedButtons = 0;
        gGameSession->padHeld = gGameSession->padPressed = 0;
    }
    void openWheel() { press(PAD_TRIANGLE, PAD_TRIANGLE); }
    void turnWheel(u16 button) {
        press(button, button);
        step(4);
    }
    void confirm() { press(gPadConfirmButtonMask, PAD_CIRCLE); }
    void giveUp() { press(PAD_CIRCLE, PAD_CROSS); }

    /// Frames until the cast is in this mode, or -1.
    s32 awaitMode(s32 mode) {
        // The mode is looked at before the first step, so a result of 0 means it was there
        // already, and a result above 0 proves that frames went by first. The limit of 100 keeps a
        // cast that is stuck from hanging the test.
        for (s32 frame = 0; frame < 100; frame++) {
            if (gAttachmentState.mode == mode) {
                return frame;
            }
            step();
        }
        return -1;
    }

    AttachmentState& state = gAttachmentState;
    HudState hud = {};
};

} // namespace

TEST_F(PowerWheel, AChosenPowerChargesAndIsPaidFor) {
    gPlayerStatus.mp = 30;
    openWheel();
    EXPECT_EQ(state.mode, ATTACHMENT_MODE_WHEEL_OPEN);
    // Everybody stands still while the wheel is open; the choice below sets them going again,
    // before the charge has begun.
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_PAUSED);
    turnWheel(PAD_RIGHT);
    EXPECT_EQ(state.wheelIndex, ATTACHMENT_INDEX_PLASMA) << "over those that she doesn't know";
    EXPECT_EQ(hud.previewCastCost, 4);
    EXPECT_EQ(hud.radarRange, 3800);

    confirm();
    EXPECT_EQ(state.mode, ATTACHMENT_MODE_ARMED);
    EXPECT_EQ(state.attachId, 223);
    EXPECT_EQ(gSceneCombatState.actorControl, SCENE_COMBAT_ACTORS_RUNNING);
    EXPECT_GT(awaitMode(ATTACHMENT_MODE_CHARGING), 0) << "she takes her pose first";
    // Charging costs nothing yet. The price is taken at the release: 30 less the 4 that the wheel
    // showed leaves 26.
    EXPECT_EQ(gPlayerStatus.mp, 30);
    EXPECT_EQ(awaitMode(ATTACHMENT_MODE_IDLE), 17) << "18 frames, with the first one";
    EXPECT_EQ(state.effectPhase, ATTACHMENT_PHASE_RELEASED);
    EXPECT_EQ(gPlayerStatus.mp, 26);
    EXPECT_EQ(gMcSaveData[0].state.attachUseCounts[ATTACHMENT_INDEX_PLASMA], 1);
}

TEST_F(PowerWheel, ACastIsBrokenOff) {
    const s16 mp = gPlayerStatus.mp;
    // A failed ASSERT in here leaves only the lambda, not the test, so the expectations after the
    // call still run.
    const auto charge = [&] {
        openWheel();
        confirm();
        ASSERT_GT(awaitMode(ATTACHMENT_MODE_CHARGING), 0);
        step(3);
    };
    charge();
    giveUp();
    EXPECT_EQ(state.mode, ATTACHMENT_MODE_IDLE);
    EXPECT_EQ(state.effectPhase, ATTACHMENT_PHASE_CANCELLED);
    // Lets the broken cast run out before the wheel is opened a second time.
    step(60);
    charge();
    // Set by hand in place of a blow. The very next frame has to act on the flag and also take it
    // back.
    state.flags |= ATTACHMENT_FLAG_INTERRUPT; // she is struck
    step();
    EXPECT_EQ(state.effectPhase, ATTACHMENT_PHASE_CANCELLED);
    EXPECT_EQ(state.flags & ATTACHMENT_FLAG_INTERRUPT, 0);
    // Checked once for both casts: neither the one given up nor the one interrupted may cost
    // energy.
    EXPECT_EQ(gPlayerStatus.mp, mp);
}

TEST_F(PowerWheel, ClosesWithoutACast) {
    openWheel();
    giveUp();
    EXPECT_EQ(state.mode, ATTACHMENT_MODE_IDLE);
    EXPECT_EQ(gPlayerActorStateTickHeld, 0);
    // NONE and not CANCELLED, since no cast had begun when the wheel closed.
    EXPECT_EQ(state.effectPhase, ATTACHMENT_PHASE_NONE);
    EXPECT_EQ(hud.previewCastCost, 0);
}

TEST_F(PowerWheel, TheButtonThatChoosesTouchesNothingElse) {
    openWheel();
    for (s32 frame = 0; frame != 5; frame++) { // it is held for a while
        gPadStates[0].buttons = gPadConfirmButtonMask;
        gGameSession->padHeld = PAD_CIRCLE;
        step();
        EXPECT_EQ(gPlayerStatus.interactionPressed, 0) << frame;
    }
    // Shows that the button did choose. Without this, input that reached nobody would pass the
    // loop as well.
    EXPECT_NE(state.mode, ATTACHMENT_MODE_WHEEL_OPEN);
}

TEST_F(PowerWheel, BerserkShePaysWithHerHealth) {
    gPlayerStatus.hp = 20;
    gPlayerStatus.mp = 0;
    playerStateSetStatusEffects(0, PLAYER_STATUS_BERSERKER);
    openWheel();
    EXPECT_EQ(hud.previewCastCost, 7) << "a level better";
    confirm();
    awaitMode(ATTACHMENT_MODE_CHARGING);
    // Lowered only during the charge, so that it falls short when she pays: 9 less 14 would be -5,
    // and she is left with 1.
    gPlayerStatus.hp = 9;
    awaitMode(ATTACHMENT_MODE_IDLE);
    EXPECT_EQ(gPlayerStatus.hp, 1) << "14 points, but she doesn't die of it";

    gPlayerStatus.hp = 20;
    openWheel();
    confirm();
    awaitMode(ATTACHMENT_MODE_CHARGING);
    // A plain lower limit of 1 would lift her from -3 to 1; health that is already below zero has
    // to stay as it is.
    gPlayerStatus.hp = -3;
    awaitMode(ATTACHMENT_MODE_IDLE);
    EXPECT_EQ(gPlayerStatus.hp, -3) << "felled as she casts it, she would lie there and live on";
}

TEST_F(PowerWheel, WithoutPowersItDoesntTurn) {
    std::fill_n(gMcSaveData[0].state.attachLevels, ATTACHMENT_POWERS, u8{0});
    openWheel();
    press(PAD_RIGHT, PAD_RIGHT);
    // With every level at 0 the search for the next known power must end without a find and leave
    // the wheel where it is.
    EXPECT_EQ(state.wheelIndex, 0);
    EXPECT_EQ(hud.wheelTurn, 0);
}

TEST_F(PowerWheel, OutsideABattleItHeals) {
    sceneResetCombatState();
    hud = {};
    gPlayerStatus.hp = 50;
    openWheel();
    // No turn is needed: outside a battle the wheel opens on healing, though she knows two other
    // powers.
    EXPECT_EQ(state.wheelIndex, ATTACHMENT_INDEX_HEALING);
    confirm();
    EXPECT_EQ(state.attachId, 322);
    EXPECT_GT(awaitMode(ATTACHMENT_MODE_IDLE), 30);
    EXPECT_EQ(gPlayerStatus.mp, 28);
    // The health arrives some frames after the cast is over: 50 and 40 more make 90.
    step(3);
    EXPECT_EQ(gPlayerStatus.hp, 90);
}

TEST_F(PowerWheel, AnItemOfTheMenuIsCastAtOnce) {
    // No energy at all, to show that an item is cast without it. The queued index takes the place
    // of the wheel and the button.
    gPlayerStatus.mp = 0;
    state.queuedIndex = ATTACHMENT_INDEX_PEPPER_SPRAY;
    step();
    EXPECT_EQ(state.attachId, 621);
    EXPECT_EQ(hud.radarRangeIcon, HUD_RADAR_RANGE_NONE);
    EXPECT_GT(awaitMode(ATTACHMENT_MODE_CHARGING), 0);
    EXPECT_EQ(awaitMode(ATTACHMENT_MODE_IDLE), 11);
}

TEST_F(PowerWheel, AnItemWaitsUntilSheIsFree) {
    playerActorEnterReload(player(), 0, PLAYER_ACTOR_RELOAD_AUTOMATIC);
    state.queuedIndex = ATTACHMENT_INDEX_PEPPER_SPRAY;
    step(2);
    EXPECT_EQ(state.mode, ATTACHMENT_MODE_IDLE);
    // The index isn't queued again: it has to outlast the reload and start the cast by itself.
    EXPECT_GT(awaitMode(ATTACHMENT_MODE_CHARGING), 0);
}
