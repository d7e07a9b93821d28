/*
 * Plays a short game with the pad, from the title through a few rooms to a saved game, a death and
 * a continue. Tour::play() sets the order, and its steps rely on it: they walk to fixed
 * coordinates from where the step before left her. Between inputs they wait on the game's own
 * globals, such as the session's location and the player's status. look() is called at the moments
 * worth a picture.
 */
#include "tour/tour_fixture.h"

#include "gameplay/combat/combat.h"
#include "gameplay/items/equipment.h"
#include "gameplay/items/item_inventory.h"
#include "gameplay/scripts/cap_player.h"
#include "main/frame/display.h"
#include "main/models/angles.h"
#include "main/saves/savedata.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "stages/meridane/meridane_areas.h"
#include "tour/patio_fixture.h"

namespace {

constexpr s32 SONG = 1, BATTLE_SONG = 2;
constexpr s32 BLUE_KEY = 260;

// Follows the session pointer at each call, so a condition that is polled while waiting sees the
// present place.
const GameLocationKey& _here() {
    return gGameSession->location;
}
bool _isFighting() {
    return gSceneCombatState.signals.parts.battlePhase == SCENE_COMBAT_BATTLE_ENGAGED;
}
// Either sign is enough: the collected bit, or the key among the carried items of the first save
// record.
bool _hasKey() {
    return inventoryHasCollectedBit(BLUE_KEY) ||
           inventoryGetItemQuantity(&gMcSaveData[0].state.carriedItems, BLUE_KEY) > 0;
}

} // namespace

void Tour::play() {
    crossing[0] = 3500;
    startProgram();
    newGame();
    // The first game is there to be lost. It ends with the game no longer running, so newGame()
    // has to follow again.
    dieOfBites();
    newGame();
    look("a new game");
    // dieOfBites() wrote hp down to 8 and let her lose the rest; the second game must not inherit
    // that.
    EXPECT_EQ(gPlayerStatus.hp, gPlayerStatus.hpMax);
    fightRats();
    walk();
    tryLockedDoor();
    takeKey();
    climbFountain();
    save();
    dieAndContinue();
}

void Tour::goThroughDoor(s32 x, s32 z, u8 behind) {
    EXPECT_TRUE(goTo(x, z));
    press(PAD_CROSS);
    // The new area alone isn't enough, since the caller's next goTo() needs her free to walk.
    EXPECT_TRUE(holdUntil(0, [behind] { return _here().area == behind && mayWalk(); }));
    hold(0, 10);
}

/// A wall stops her, and at a slant she slides along it.
void Tour::walk() {
    EXPECT_TRUE(goTo(2600, 0));
    EXPECT_TRUE(goTo(-3400, 0));
    EXPECT_TRUE(holdUntil(0, [] { return _here().view == 1; }));
    EXPECT_TRUE(turnTo(600));
    const s32 before = place()[0];
    hold(PAD_UP, 45);
    // Progress in x with z held below 1000 shows that she slid and didn't stick. From x = -3400,
    // for example, she would have to get past -2900.
    EXPECT_GT(place()[0], before + 500);
    EXPECT_LT(place()[2], 1000);
    look("along the wall");

    EXPECT_TRUE(goTo(-1700, 0));
    EXPECT_TRUE(holdUntil(0, [] { return _here().view == 2; }));
    look("the next view");
}

void Tour::dieOfBites() {
    // Few bites are left to wait for, and the first one shows as hp below 8.
    gPlayerStatus.hp = 8;
    EXPECT_TRUE(approachUntil([] { return gPlayerStatus.hp < 8; }));
    look("bitten");
    const auto isDead = [] { return gPlayerStatus.hp <= 0; };
    // She may die where she stands; only if that wait fails does she walk up to them again.
    EXPECT_TRUE(holdUntil(0, isDead) || approachUntil(isDead));
    hold(0, 40);
    look("she falls");
    EXPECT_TRUE(holdUntil(0, [] { return !gameGetTaskSlot(GAME_TASK_SLOT_PLAYER); }));
    hold(0, 150);
    look("game over");
    press(PAD_START);
    EXPECT_TRUE(holdUntil(0, [] { return !gDisplayState.gameRunning; }));
    hold(0, 60);
}

void Tour::fightRats() {
    EXPECT_EQ(enemies().size(), 3u);
    EXPECT_TRUE(midiIsSequenceBusy(SONG));
    gPlayerStatus.hp = PLAYER_STATUS_STAT_MAX; // whom they bite, and how often, is left to chance
    EXPECT_TRUE(goTo(300, 0));
    EXPECT_TRUE(holdUntil(PAD_SQUARE, _isFighting)) << "now they notice her";
    EXPECT_TRUE(holdUntil(PAD_SQUARE, [] { return midiIsSequenceBusy(BATTLE_SONG); }));
    hold(PAD_SQUARE, 30);
    hold(PAD_SQUARE | PAD_R1, 4);
    look("a shot");
    // Read before the rest are shot, so that the pay shows as growth, whatever its amount.
    const s32 exp = gPlayerStatus.exp;
    EXPECT_TRUE(shootAll());
    look("the last rat");
    EXPECT_TRUE(holdUntil(0, [exp] { return gPlayerStatus.exp > exp; }));
    hold(0, 150);
    look("what it pays");
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
}

void Tour::tryLockedDoor() {
    EXPECT_TRUE(goTo(500, 300, 0));
    EXPECT_TRUE(goTo(500, 750, 0));
    EXPECT_TRUE(turnTo(FACING_NORTH));
    press(PAD_CROSS);
    EXPECT_TRUE(holdUntil(0, [] { return capIsBusy() != 0; }));
    hold(0, 30);
    look("a locked door");
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    // Being able to walk again doesn't tell a locked door from an open one; the unchanged area
    // does.
    EXPECT_EQ(_here().area, area::MeridaneHallway);
}

void Tour::takeKey() {
    EXPECT_TRUE(goTo(2800, 0));
    EXPECT_TRUE(goTo(3950, 400));
    EXPECT_FALSE(_hasKey());
    press(PAD_CROSS);
    EXPECT_TRUE(pressUntil(PAD_CROSS, _hasKey));
    hold(0, 30);
    look("the blue key");
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
}

void Tour::climbFountain() {
    EXPECT_TRUE(goTo(2600, 0));
    goThroughDoor(-4550, 0, area::MeridaneFountain);
    look("the fountain's court");
    EXPECT_TRUE(goTo(5000, -2600));
    EXPECT_TRUE(goTo(5900, -2600, 0));
    goThroughDoor(5900, -2600, area::MeridaneHallway);
    // She left by the hallway's one door and came back by another, and the rats she shot must not
    // have returned.
    EXPECT_TRUE(enemies().empty());
    EXPECT_TRUE(goTo(-4000, 0));
    goThroughDoor(-4550, 0, area::MeridaneFountain);

    EXPECT_TRUE(goTo(2599, -5000));
    EXPECT_TRUE(goTo(2599, -5400, 0));
    EXPECT_TRUE(turnTo(FACING_SOUTH));
    // Up is negative: passing -100 proves that the climb has begun, and the rim is near -200.
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return place()[1] < -100; }));
    look("the climb");
    EXPECT_TRUE(holdUntil(0, mayWalk));
    EXPECT_NEAR(place()[1], -200, 20);
    look("on the rim");
    EXPECT_TRUE(goTo(2599, -5000, 0));
    EXPECT_GT(place()[1], -10);

    EXPECT_TRUE(goTo(600, -2000));
    openPatio();
    goThroughDoor(600, -1000, area::MeridanePatio);
    look("the patio");
    EXPECT_TRUE(goTo(-7300, 0));
    EXPECT_TRUE(goTo(-600, -300));
    goThroughDoor(150, -600, area::MeridaneSquare);
}

void Tour::save() {
    EXPECT_TRUE(goTo(1700, 3300));
    EXPECT_TRUE(goTo(4700, 2270));
    EXPECT_TRUE(goTo(5800, 2270, 0));
    const u16 saves = gMcSaveData[0].state.saveCount;
    EXPECT_TRUE(pressUntil(PAD_CROSS, [] { return gGameSession->uiOpen != 0; }));
    hold(0, 30);
    look("the telephone");
    // Compares for a difference and not for growth, so a u16 count going from 65535 to 0 would
    // pass too.
    EXPECT_TRUE(pressUntil(PAD_CROSS, [saves] { return gMcSaveData[0].state.saveCount != saves; }));
    hold(0, 60);
    look("saved");
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
}

void Tour::dieAndContinue() {
    const s32 exp = gPlayerStatus.exp;
    gPlayerStatus.hp = 0;
    EXPECT_TRUE(holdUntil(0, [] { return !gameGetTaskSlot(GAME_TASK_SLOT_PLAYER); }));
    EXPECT_TRUE(pressUntil(PAD_START, [] { return !gDisplayState.gameRunning; }));
    // Wiped so that the experience checked below can only come from the saved game, not from what
    // the death left in memory.
    gPlayerStatus = {};
    hold(0, 60); // the title marks "Continue" by itself after a saved game
    EXPECT_TRUE(pressUntil(PAD_CROSS, mayWalk));
    EXPECT_EQ(_here().area, area::MeridaneSquare);
    EXPECT_EQ(gPlayerStatus.exp, exp);
    EXPECT_TRUE(_hasKey());
    hold(0, 60);
    look("continued");

    EXPECT_TRUE(goTo(1700, 3300));
    goThroughDoor(1700, 4900, area::MeridanePatio);
    EXPECT_TRUE(goTo(-600, -300));
    EXPECT_TRUE(goTo(-7300, 0));
    goThroughDoor(-8600, -2200, area::MeridaneFountain);
    EXPECT_TRUE(goTo(5000, -2600));
    goThroughDoor(5900, -2600, area::MeridaneHallway);
    // The rats must stay away after loading as well.
    EXPECT_TRUE(enemies().empty());
}
