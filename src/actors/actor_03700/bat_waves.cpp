// Bats that wait unseen: for the wave that they belong to, or for the scene that they swoop into. One of them
// conducts the waves: each comes when enough of the last one are dead.
#include "actors/actor_03700/actor_03700.h"

#include "gameplay/areas/area.h"
#include "main/memory/random.h"
#include "vantic/libgte.h"

#include <cstdlib>

namespace actor_03700 {

namespace {

constexpr s32 MODE_WAVES = 10; // the first of them conducts
constexpr s32 MODE_HIGH = 19, MODE_SCENES = 30;
constexpr u8 LAST_WAVE = 5;

// Switches both of its bodies together. In the grid body only the one bit changes; its other flags
// stay as they were.
void _touch(BatWork& bat, bool isOn) {
    setBodyOn(bat.hit.body, isOn);
    bat.grid.body.flags = static_cast<u16>(isOn ? bat.grid.body.flags | WORLD_COLLISION_BODY_GRID_ENABLED
                                                : bat.grid.body.flags & ~WORLD_COLLISION_BODY_GRID_ENABLED);
}

void _hide(Enemy* enemy, Task* task, BatWork& bat) {
    _touch(bat, false);
    // While it hides, _hide runs again in each frame, so contacts can't pile up and count as hits
    // when it appears.
    worldCollisionClearContacts(bat.hit.contacts);
    task->extra.tmd->flags = TMD_HIDDEN | TMD_NO_BUFFER;
    setLockable(enemy, false);
}

void _appear(Task* task, BatWork& bat) {
    _touch(bat, true);
    // The buffer comes first: clearing the flags also drops TMD_NO_BUFFER, and from then on the
    // model counts as shown and as having one.
    tmdAllocPrimitiveBuffer(task->extra.tmd);
    task->extra.tmd->flags = 0;
}

/// Straight to its target. True when it is as high.
bool _flyIn(GfxCoord& root, const BatWork& bat, s32 speed) {
    s32* const place = root.coord.t;
    const VECTOR way = {bat.target.vx - place[0], bat.target.vy - place[1], bat.target.vz - place[2], 0};
    SVECTOR unit;
    VectorNormalS(&way, &unit);
    // The unit vector has 4096 for one, hence the shift by 12: straight up at speed 150, -4096 *
    // 150 >> 12 moves it by -150.
    place[0] += unit.vx * speed >> 12;
    place[1] += unit.vy * speed >> 12;
    place[2] += unit.vz * speed >> 12;
    root.composeStamp = 0;
    // Only the height is compared, to within one step. At speed 150 it has arrived when 149 or
    // less are missing; how far off it is sideways isn't looked at.
    return std::abs(bat.target.vy - place[1]) < speed;
}

} // namespace

void batBeginOutside(Task* task, BatWork& bat, s32 mode) {
    task->extra.tmd->flags = TMD_HIDDEN | TMD_NO_BUFFER;
    // Modes below 30 wait for their wave, the rest swoop in. Only mode 10 itself conducts, not the
    // other modes of the waves.
    bat.become(mode < MODE_SCENES ? BAT_WAITS_FOR_WAVE : BAT_SWOOPS_IN);
    bat.conducts = mode == MODE_WAVES;
}

void batConduct(BatWork& bat, bool isDead) {
    if (!bat.conducts) {
        return;
    }
    // Looked up with wave - 1. In wave 2, 17 bats left change nothing, while 16 bring wave 3. The
    // first entry lets wave 1 pass at any count.
    constexpr u16 FEWEST[] = {UINT16_MAX, 16, 13, 9}; // bats in the battle, by wave from 1 on
    u8& wave = gSceneCombatState.actor03700Wave;
    const u16 left = gSceneCombatState.battleRefs;
    // At most one wave further in a call. Wave 0 stays as it is, so the conductor doesn't start
    // the waves by itself. Whether it is dead doesn't matter until the last wave.
    if (wave >= 1 && wave < LAST_WAVE) {
        wave += left <= FEWEST[wave - 1];
    } else if (wave == LAST_WAVE && isDead && left == 0) {
        // Its duty ends only when it is dead, the last wave has come and nobody is left in the
        // battle.
        bat.conducts = false;
    }
}

void waitForWave(Enemy* enemy, Task* task, BatWork& bat) {
    enum Step : s16 { WAITS, COMES };
    constexpr s32 HEIGHT = 850, HIGH = 1000;
    const s32 mode = enemy->place->mode;
    _hide(enemy, task, bat);
    if (bat.step == WAITS) {
        // Mode 10 comes from wave 1 on, mode 11 from wave 2. Read as signed, a counter of 255 is
        // -1 and brings none of them.
        if (static_cast<s8>(gSceneCombatState.actor03700Wave) >= mode - (MODE_WAVES - 1)) {
            bat.step = COMES;
            bat.timer = 5;
        }
    } else if (--bat.timer <= 0) {
        _appear(task, bat);
        bat.become(BAT_ENTERS);
        const VECTOR3 place = placeOf(rootOf(task).coord);
        const s32 x = randomNext() & 255;
        // Heights grow downwards, so this is subtracted below: 850 to 1361 above its place, or
        // 1850 to 2361 for the high ones.
        const s32 above = HEIGHT + (mode >= MODE_HIGH ? HIGH : 0) + (randomNext() & 511);
        bat.target = {place.vx + x, place.vy - above, place.vz + (randomNext() & 255)};
        // The wait before it flies, 0 to 31 frames, so that the bats of a wave don't all set off
        // at once.
        bat.timer = randomNext() & 31;
    }
}

void enterWithWave(Enemy* enemy, Task* task, BatWork& bat) {
    enum Step : s16 { WAITS, FLIES, HOVERS };
    constexpr s32 SPEED = 150;
    GfxCoord& root = rootOf(task);
    if (bat.step == FLIES) {
        if (_flyIn(root, bat, SPEED)) {
            bat.step = HOVERS;
            bat.timer = 30;
        }
    } else if (--bat.timer <= 0) {
        // WAITS and HOVERS share this countdown. The flight ignores the timer and sets it to 30 on
        // arrival.
        if (bat.step == WAITS) {
            bat.step = FLIES;
        } else {
            bat.become(BAT_CHASES);
            // It joins the battle only now that it chases, not while it flies in or hovers.
            sceneEngageBattle();
        }
    }
    batBeatWings(enemy, root, bat);
}

void swoopIn(Enemy* enemy, Task* task, BatWork& bat) {
    enum Step : s16 { HIDES, WAITS, FLIES, HOVERS };
    constexpr s32 SPEED = 40;
    constexpr u8 WAVE_IS_HERE = 2;
    GfxCoord& root = rootOf(task);
    switch (bat.step) {
    case HIDES:
        _hide(enemy, task, bat);
        // The reverse of the waves: these come while the counter is still 0. Once it has moved on,
        // one that is still hidden stays so.
        if (gSceneCombatState.actor03700Wave == 0) {
            _appear(task, bat);
            // The target lies 500 to 1011 to one side, 3500 to 4011 further down and 2000 to 2511
            // along z.
            const s32 x = -(randomNext() & 511) - 500;
            const s32 below = (randomNext() & 511) + 3500;
            bat.target = {root.coord.t[0] + x, root.coord.t[1] + below,
                          root.coord.t[2] + (randomNext() & 511) + 2000};
            bat.timer = randomNext() & 31;
            bat.step = WAITS;
        }
        // Leaves before the wings beat, even in the frame in which it appears.
        return;
    case WAITS:
        if (--bat.timer <= 0) {
            bat.step = FLIES;
        }
        break;
    case FLIES:
        batSway(root, bat, 80);
        if (_flyIn(root, bat, SPEED)) {
            bat.step = HOVERS;
            bat.timer = 30;
            sceneEngageBattle();
        }
        break;
    case HOVERS:
        batAimAtHer(bat, 1023);
        batSway(root, bat, 80);
        // True in the first frame of hovering only, since the timer drops right after. The 2 is
        // enough for modes 10 and 11 at once.
        if (bat.timer == 30) {
            gSceneCombatState.actor03700Wave = WAVE_IS_HERE;
        }
        if (--bat.timer <= 0) {
            bat.become(BAT_CHASES);
        }
        break;
    }
    batBeatWings(enemy, root, bat);
}

} // namespace actor_03700
