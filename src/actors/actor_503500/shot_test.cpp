/*
 * Spawns attacks straight into an otherwise empty room and steps the game frame by frame, reading
 * the results from the shared state: the task list, the effects shown, the list of enemy attack
 * bodies and the heroine's hp. Each test builds on attack(), which gives the task a frame of its
 * own, and on the frame counters. The tests that change the effect count or the scene flag put it
 * back themselves. Heights grow downwards, so a negative y is above the floor.
 */
#include "actors/actor_503500/shot.h"

#include "actors/actor_503500/flash.h"
#include "actors/actor_503500/parts_fixture.h"
#include "gameplay/effects/effect_fixture.h"
#include "gameplay/effects/room_effect_ids.h"
#include "main/tasks/session.h"
#include "main/tasks/task_rows.h"

namespace {

using namespace actor_503500;

/// No torso is there: shots and flashes fly by themselves.
class OskvarsShots : public RoomTest {
protected:
    // Two steps let the room begin before she is put into its south-west corner, 300 from both
    // walls. Her hp start at 999, so a smaller number later means that something struck her.
    OskvarsShots() {
        startRoom();
        step(2);
        placePlayer(ROOM_WEST + 300, ROOM_SOUTH + 300);
        gPlayerStatus.hp = gPlayerStatus.hpMax = 999;
        resetEffects();
    }
    /// In the room, facing north.
    static Task* attack(Attack what, const VECTOR3& from, s32 kind = 0, s32 speed = 0) {
        // The spawn must give a task even where the attack then ends at once, since its frame is
        // written here without a check. In the matrix 4096 is one, so the attack is unturned and
        // its place counts from the room's origin.
        Task* const task = spawnAttack(what, kind, speed);
        GfxCoord& frame = rootOf(task);
        frame.coord = {.m = {{4096, 0, 0}, {0, 4096, 0}, {0, 0, 4096}}, .t = {from.vx, from.vy, from.vz}};
        frame.parent = &gGfxViewCoord;
        frame.composeStamp = 0;
        return task;
    }
    static bool isThere(TaskFunc function) { return tasksRunning(function) != 0; }
    s32 framesOf(TaskFunc function) {
        return framesUntil(400, [=] { return !isThere(function); });
    }
    // An attack has to take its body out of the list as it ends, not only its effects.
    void expectNothingLeft() {
        EXPECT_EQ(shownEffects(), 0);
        EXPECT_EQ(gWorldCollisionEnemyAttackListHead, nullptr);
    }
};

/// After she has found the floor, and before the attacks see her.
s32 _gHerHeight;
void _liftHer(Task*) {
    modelObjectFrameOf(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER))->coord.t[1] = _gHerHeight;
}
TaskDesc _gLift = taskRow(TASK_PRIORITY_PROP - 1, _liftHer);

constexpr VECTOR3 IN_AIR = {ROOM_MIDDLE_X, -900, ROOM_MIDDLE_Z};

/// On the floor it bursts, and reaches further then.
TEST_F(OskvarsShots, AFallingOneBurstsOnTheFloorOrAtWhomItHits) {
    // It starts 900 above the floor. The radius of 600 marks the burst, which may not come before
    // five frames and must lie between 100 and 500 above the floor; ten frames later the task has
    // to be gone.
    const Task* const shot = attack(ATTACK_BALLISTIC_SHOT, IN_AIR);
    step();
    EXPECT_EQ(shownEffects(), 1);
    EXPECT_EQ(effectsLiving(EFFECT_OSKVAR_SMALL_ORB), 1);
    EXPECT_GE(framesUntil(40, [] { return gWorldCollisionEnemyAttackListHead->radius == 600; }), 5);
    EXPECT_NEAR(rootOf(shot).coord.t[1], -300, 200);
    EXPECT_LE(framesOf(ballisticShotTask), 10);
    expectNothingLeft();

    placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z);
    attack(ATTACK_BALLISTIC_SHOT, {ROOM_MIDDLE_X, -2600, ROOM_MIDDLE_Z}, BALLISTIC_SHOT_SMALL_ORB);
    EXPECT_LE(framesOf(ballisticShotTask), 20);
    EXPECT_LT(gPlayerStatus.hp, 999);
    expectNothingLeft();
}

/// A scene ends all effects, but not the shots that they show.
TEST_F(OskvarsShots, FliesOnWithoutItsEffect) {
    // The speed has 16 fractional bits: 192 << 16 is 192 units a frame. Starting 2500 up keeps the
    // falling shot in the air over the six frames that pass before its remaining life is measured.
    attack(ATTACK_BALLISTIC_SHOT, {ROOM_MIDDLE_X, -2500, ROOM_MIDDLE_Z});
    attack(ATTACK_LINGERING_SHOT, IN_AIR, LINGERING_SHOT_OF_CHAIN_BASE, 192 << 16);
    step(3);
    roomEffectRequestCancelAll();
    step(3);
    EXPECT_EQ(effectsLiving(EFFECT_OSKVAR_SMALL_ORB) + effectsLiving(EFFECT_OSKVAR_PROJECTILE), 0);
    EXPECT_TRUE(isThere(ballisticShotTask) && isThere(lingeringShotTask));
    EXPECT_GE(framesOf(ballisticShotTask), 3);
    EXPECT_GE(framesOf(lingeringShotTask), 100);
    expectNothingLeft();
}

/// With more effects than may live, an attack ends before it begins.
TEST_F(OskvarsShots, NoneIsThereThatCantBeSeen) {
    // The real count is put back after the one step in which the tasks give up, so that the checks
    // and what follows don't run with the false one.
    const s16 before = gRoomEffectState->effectCount;
    gRoomEffectState->effectCount = 500;
    for (const Attack what : {ATTACK_BALLISTIC_SHOT, ATTACK_LINGERING_SHOT, ATTACK_PINK_FLASH,
                              ATTACK_YELLOW_FLASH, ATTACK_ORANGE_FLASH}) {
        attack(what, IN_AIR);
    }
    step();
    gRoomEffectState->effectCount = before;
    for (const TaskFunc task :
         {ballisticShotTask, lingeringShotTask, pinkFlashTask, yellowFlashTask, orangeFlashTask}) {
        EXPECT_FALSE(isThere(task));
    }
    expectNothingLeft();
}

/// It slows down, stays within the chamber, and fades.
TEST_F(OskvarsShots, ALargeOrbGlidesAndLingers) {
    // At an even speed 160 would carry the orb 30 × 160 = 4800 in 30 frames; the expected 3040
    // shows how much it slows down. The life is counted from the spawn, hence the 30 added below.
    constexpr struct {
        s32 kind, speed, glides, lasts;
    } ROWS[] = {{LINGERING_SHOT_LARGE_ORB, 160, 3040, 200}, {LINGERING_SHOT_OF_CHAIN_BASE, 192, 4416, 174}};
    for (const auto& row : ROWS) {
        const Task* const shot = attack(ATTACK_LINGERING_SHOT, {5000, -900, 5000}, row.kind, row.speed << 16);
        step(30);
        EXPECT_NEAR(rootOf(shot).coord.t[2], 5000 + row.glides, 2);
        EXPECT_EQ(shownEffects(), 3);
        EXPECT_NEAR(framesOf(lingeringShotTask) + 30, row.lasts, 4);
    }
    // Unhindered, this one would come to 12500 + 3040 = 15540. It has to stop at exactly 13000.
    const Task* const shot = attack(ATTACK_LINGERING_SHOT, {5000, -900, 12500}, 0, 160 << 16);
    step(30);
    EXPECT_EQ(rootOf(shot).coord.t[2], 13000);
}

/// Where it strikes her, and from when on, without a torso around it.
TEST_F(OskvarsShots, EachFlashHurtsWhereItShould) {
    constexpr struct {
        Attack what;
        VECTOR3 her; // from the flash
        s16 hurtsAt; // frames; 0 for not at all
    } ROWS[] = {
        {ATTACK_YELLOW_FLASH, {300, -1200, 300}, 95}, {ATTACK_YELLOW_FLASH, {300, 0, 300}, 0},
        {ATTACK_ORANGE_FLASH, {0, 0, 1500}, 91},      {ATTACK_ORANGE_FLASH, {0, 0, -3400}, 0},
        {ATTACK_PINK_FLASH, {0, 0, 1500}, 31},        {ATTACK_PINK_FLASH, {0, 0, -2500}, 0},
    };
    for (const auto& row : ROWS) {
        SCOPED_TRACE(testing::Message() << row.what << " with her at " << row.her.vz);
        gPlayerStatus.hp = 999;
        gPlayerStatus.statusFlags = 0;
        // With her behind the flash it stands at the north wall, otherwise near the south one, so
        // that there is room for the distance in the row.
        const VECTOR3 from = {ROOM_MIDDLE_X, 0, row.her.vz < 0 ? ROOM_NORTH : ROOM_SOUTH + 400};
        const auto put = [&] {
            placePlayer(from.vx + row.her.vx, std::max(from.vz + row.her.vz, ROOM_SOUTH + 300));
        };
        put();
        _gHerHeight = row.her.vy;
        Task* const lift = taskSpawnFromTable(&_gLift, 0, 0, 0);
        attack(row.what, from, row.what == ATTACK_ORANGE_FLASH ? 90 : 0);
        s32 hurtAt = 0;
        // Two frames run in any case, as no effect need be shown yet right after the spawn. She is
        // put back before each step, so that she stands at the row's place whatever the last frame
        // did to her.
        for (s32 frame = 1; shownEffects() || frame < 3; frame++) {
            put();
            step();
            // Keeps the first frame in which hp are missing: once set, or while they are still
            // 999, the value stays.
            hurtAt = hurtAt || gPlayerStatus.hp == 999 ? hurtAt : frame;
        }
        taskKill(lift);
        EXPECT_NEAR(hurtAt, row.hurtsAt, 6);
        expectNothingLeft();
        step(90);
    }
}

/// The first one only shows how it will be.
TEST_F(OskvarsShots, NoFlashHurtsInAScene) {
    gGameSession->eventState = 1;
    placePlayer(ROOM_MIDDLE_X, ROOM_MIDDLE_Z);
    attack(ATTACK_ORANGE_FLASH, {ROOM_MIDDLE_X, 0, ROOM_SOUTH + 400}, 100);
    EXPECT_NEAR(framesOf(orangeFlashTask), 183, 3);
    gGameSession->eventState = 0;
    EXPECT_EQ(gPlayerStatus.hp, 999);
    expectNothingLeft();
}

} // namespace
