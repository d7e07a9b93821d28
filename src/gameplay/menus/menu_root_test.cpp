/*
 * Runs the whole-screen menus and checks that the room comes back as it was, stands still
 * meanwhile, and feels what was chosen. The first fixture starts the program and a new game, asks
 * for a menu, and waits on gDisplayState.displayOwner and gGameSession->uiOpen to learn when it
 * takes buttons and when it has gone. The second runs the HUD's task over a test room, so a button
 * press ends as a number in pendingMode, which the tests compare. Both work on the game's globals,
 * so each has to put back what it sets.
 */
#include "gameplay/menus/menu_root.h"

#include "gameplay/areas/room_fixture.h"
#include "gameplay/combat/combat.h"
#include "gameplay/heroine/companion_fixture.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/hud/hud_draw.h"
#include "gameplay/items/pending_load.h"
#include "gameplay/menus/item_menu.h"
#include "main/flow/room_hooks.h"
#include "main/frame/display.h"
#include "main/frame/displaymode.h"
#include "main/memory/place_in.h"
#include "main/sound/sndscript.h"
#include "main/tasks/session.h"
#include "stages/meridane/meridane_areas.h"
#include "tour/player_fixture.h"

#include <algorithm>
#include <malloc.h>

namespace {

// open() branches on this value and never writes it to pendingMode, where 0 means that nothing is
// asked for.
constexpr s32 HOTSPOT = 0; // beside the numbers of MenuRootMode

/// In a quiet room of our own disc.
class Menus : public PlayerTest {
protected:
    Menus() {
        watch();
        startProgram();
        newGame(placeIn(STAGE_MERIDANE, area::MeridaneFountain));
        hold(0, 600); // until she stands as she does for good
    }

    static bool isClosed() { return !gDisplayState.displayOwner; }
    /// Until it takes buttons; a menu without its module closes by itself.
    bool open(s32 mode) {
        // A mode written while another is still pending would replace it, so the earlier request
        // has to be taken first.
        holdUntil(0, [] { return gDisplayState.holdState >= 0 && !gDisplayState.pendingMode; });
        if (mode == HOTSPOT) {
            // leave() takes this hold back.
            gGameSession->cutsceneHold = 1;
            itemMenuOpenHotspotCommands(20, -40, 0);
        } else {
            gDisplayState.pendingMode = static_cast<u8>(mode);
        }
        // Without these frames isClosed() could still be true from before the request, and the
        // wait below would end at once.
        hold(0, 2);
        return holdUntil(0, [] { return isClosed() || gGameSession->uiOpen; });
    }
    /// By the menu button. False when it stays open.
    bool leave() {
        // The button is let go after each press, so that the next one counts anew. The limit of
        // 100 keeps a menu that ignores the button from hanging the test; the wait below then
        // gives false.
        for (s32 presses = 0; gGameSession->uiOpen && presses != 100; presses++) {
            hold(PAD_START);
            hold(0);
        }
        gGameSession->cutsceneHold = 0;
        return holdUntil(0, isClosed);
    }
    // glibc counts large blocks that it maps by themselves in hblkhd and not in uordblks, so the
    // sum is needed to see both kinds.
    static s64 usedBytes() { return static_cast<s64>(mallinfo2().uordblks + mallinfo2().hblkhd); }
};

TEST_F(Menus, GiveTheRoomBackAsItWas) {
    // A leak of one smallest block at each opening adds 50 * 32 = 1600 bytes to both halves. The
    // smaller growth then reaches the limit and the check fails, while a single block taken in one
    // half leaves the other half small.
    constexpr s32 TIMES = 100, HALF = TIMES / 2;
    constexpr s64 SMALLEST_BLOCK = 32;
    const std::vector<u16> room = shown();
    const s8 volume = _gSndScriptMasterVolume;
    // The plus signs turn the enumerators into plain integers, so that the list has one type
    // together with HOTSPOT.
    for (const s32 mode :
         {+MENU_ROOT_ITEMS, +MENU_ROOT_QUICK_PANEL, +MENU_ROOT_MAP, +MENU_ROOT_OPTIONS, HOTSPOT}) {
        SCOPED_TRACE(mode);
        // The first entry is read after one full opening, so what a menu sets up once does not
        // count as growth.
        s64 used[TIMES + 1];
        for (s64& bytes : used) {
            ASSERT_TRUE(open(mode) && leave());
            bytes = usedBytes();
        }
        // The libraries may take a block for good at any time; only a leak grows in both halves.
        EXPECT_LT(std::min(used[HALF] - used[0], used[TIMES] - used[HALF]), HALF * SMALLEST_BLOCK);
        EXPECT_TRUE(holdUntil(0, [&room] { return shown() == room; })) << "she breathes; nothing else moves";
        EXPECT_EQ(gDisplayState.frameTicks, 2) << "the room's pace";
        EXPECT_EQ(_gSndScriptMasterVolume, volume);
    }
}

TEST_F(Menus, StandBeforeTheFrozenRoom) {
    hold(PAD_START, 2);
    ASSERT_TRUE(holdUntil(0, [] { return gGameSession->uiOpen != 0; }));
    // gameTick counts only while the room runs: equal after 60 frames means frozen, greater after
    // leave() means running again.
    const s32 tick = gDisplayState.gameTick;
    hold(0, 60);
    EXPECT_EQ(gDisplayState.gameTick, tick);
    displaySetTaskDrawMode(DISPLAY_DRAW_NOTHING);
    hold(0, 5);
    EXPECT_EQ(gDisplayState.control.flags.flipMode, DISPLAY_FLIP_HOLD) << "a screen may hold the picture";
    displaySetTaskDrawMode(DISPLAY_DRAW_OVER_ROOM);
    ASSERT_TRUE(leave());
    hold(0, 10);
    EXPECT_GT(gDisplayState.gameTick, tick);
}

TEST_F(Menus, PutTheChosenWeaponIntoHerHands) {
    // The same task before and after shows that closing without a choice does not build her weapon
    // again.
    const Task* const before = actor().equipmentTasks[1];
    ASSERT_TRUE(open(MENU_ROOT_ITEMS) && leave());
    EXPECT_EQ(actor().equipmentTasks[1], before);

    ASSERT_TRUE(open(MENU_ROOT_ITEMS));
    // Writes the choice straight into her status while the menu is open, so the test covers what
    // happens on closing and not the list itself.
    gPlayerStatus.weapon = PLAYER_ACTOR_WEAPON_M4A1;
    ASSERT_TRUE(leave());
    hold(0, 10);
    ASSERT_NE(actor().equipmentTasks[1], nullptr);
    // The shift binds before the mask, so this reads the second byte of the key: 0x0312 would give
    // weapon 3.
    EXPECT_EQ(actor().collisionBodies[GAME_ACTOR_BODY_WEAPON].key >> 8 & 0xFF, PLAYER_ACTOR_WEAPON_M4A1);

    TestCompanion::join();
    enter(placeIn(STAGE_MERIDANE, area::MeridaneFountain));
    ASSERT_TRUE(open(MENU_ROOT_ITEMS));
    gPlayerStatus.weapon = PLAYER_ACTOR_WEAPON_M93R;
    ASSERT_TRUE(leave());
    hold(0, 10);
    EXPECT_TRUE(TestCompanion::actor().equipmentTasks[1]) << "her companion keeps his own";
}

TEST_F(Menus, TellTheRoomWhatWasChosenAtItsPlace) {
    ASSERT_TRUE(open(HOTSPOT));
    hold(0, 20);
    press(PAD_CROSS);
    ASSERT_TRUE(holdUntil(0, isClosed));
    EXPECT_TRUE(itemMenuIsHotspotActionConfirmed());

    // The first answer was a confirmation, so this also shows that a cancelled menu does not leave
    // the old answer standing.
    ASSERT_TRUE(open(HOTSPOT));
    hold(0, 20);
    press(PAD_CIRCLE);
    ASSERT_TRUE(holdUntil(0, isClosed));
    EXPECT_FALSE(itemMenuIsHotspotActionConfirmed());

    EXPECT_FALSE(shopOpenSession(1));
    EXPECT_EQ(gDisplayState.pendingMode, 0) << "there is no shop here";
}

/// The test room with the display over it.
class MenuButtons : public RoomTest {
protected:
    MenuButtons() {
        startRoom();
        // The task gets a pointer to the fixture's own `hud`, so a test changes what the HUD sees
        // by assigning that member.
        spawn([](Task* task) { hudUpdateAndDraw(static_cast<HudState*>(task->spawnArg2.pointer)); }, 0, &hud);
        step(2);
    }
    ~MenuButtons() override {
        // These are globals and would otherwise reach the next test.
        gHudInputDelayUpdates = 0;
        gPlayerStatus = {};
        sceneResetCombatState();
    }

    /// Gives the menu that opens.
    s32 press(u16 button) {
        // Input delay and hold are cleared before every press, so that an earlier press cannot
        // make the HUD pass over this one.
        gHudInputDelayUpdates = 0;
        gDisplayState.holdState = 0;
        gGameSession->padPressed = button;
        step();
        gGameSession->padPressed = 0;
        step();
        // Takes the request away while reading it, so that the next press starts with none
        // pending.
        return std::exchange(gDisplayState.pendingMode, u8{0});
    }

    HudState hud = {};
};

TEST_F(MenuButtons, OpenTheMenuOfTheMoment) {
    EXPECT_EQ(press(PAD_START), MENU_ROOT_ITEMS);
    EXPECT_EQ(press(PAD_SELECT), MENU_ROOT_MAP);
    gGameSession->dirActionBusy = 1;
    EXPECT_EQ(press(PAD_START), 0);
    gGameSession->dirActionBusy = 0;

    sceneEngageBattle();
    // The fight has to be set on both sides, in the scene's combat state and in the HUD's own
    // step.
    gSceneCombatState.battleRefs = 1;
    hud = {.inBattle = 1, .battleStep = HUD_BATTLE_STEP_FIGHT};
    gPlayerStatus.armor = 0;
    EXPECT_EQ(press(PAD_START), 0) << "she wears nothing that has slots";
    gPlayerStatus.armor = 3;
    EXPECT_EQ(press(PAD_START), MENU_ROOT_QUICK_PANEL);
    EXPECT_EQ(press(PAD_SELECT), MENU_ROOT_OPTIONS);
}

TEST_F(MenuButtons, WhatWasChosenHappensInTheRoom) {
    const auto closeMenu = [this] {
        spawn(menuApplyPendingItemUseTask);
        step();
    };
    // All three requests are left at once, outside a battle: each must be cleared in one step, and
    // the flag below shows that the scent worked.
    gEquipmentPendingConsumableId = 160;
    gEquipmentMenuReloadPending = 1;
    gItemMenuAttemptedUseItemId = INVENTORY_ITEM_EAU_DE_TOILETTE;
    closeMenu();
    EXPECT_EQ(gEquipmentPendingConsumableId, 0) << "only a battle needs her hands for it";
    EXPECT_EQ(gEquipmentMenuReloadPending, 0);
    EXPECT_EQ(gItemMenuAttemptedUseItemId, 0);
    EXPECT_TRUE(gPlayerStatus.statusFlags & PLAYER_STATUS_BERSERKER);

    sceneEngageBattle();
    gSceneCombatState.battleRefs = 1;
    // In a battle the id must come through with its sign, while her actor goes into its reload
    // state.
    gEquipmentPendingConsumableId = -161;
    gEquipmentMenuReloadPending = 1;
    closeMenu();
    EXPECT_EQ(gEquipmentPendingConsumableId, -161);
    EXPECT_EQ(actor().state, PLAYER_ACTOR_NORMAL_RELOAD_STATE);
}

} // namespace
