// What the gray stalker does between its ways: it waits unseen, comes down and leaps up again, lies felled or
// stunned, and plays its scene.
#include "actors/actor_400500/actor_400500.h"
#include "main/memory/random.h"
#include "main/models/angles.h"

#include <algorithm>

namespace actor_400500 {

namespace {

/// It lands with its long limbs first. True when it does.
bool _fallsOntoBack(const Task* task, Work& stalker) {
    constexpr s32 LIMBS = 1199;
    fall(task, stalker);
    // Y grows downwards. With the floor at -1000 it has landed once its root reaches -2199, well
    // before the root itself is at the floor.
    if (rootOf(task).coord.t[1] < stalker.ground->floorY - LIMBS) {
        return false;
    }
    landOnBack(task, stalker, stalker.ground->floorY);
    return true;
}

// Called on each frame after a landing, but it sounds just on the one where frames is still 0.
// Whoever uses it must have frames at 0 by the landing, as drop does in its first step.
void _soundLanding(const Enemy* enemy, const Task* task, Work& stalker, s32 number) {
    if (stalker.frames++ == 0) {
        sound(enemy, task, stalker, number);
    }
}

} // namespace

void fallDead(Enemy* enemy, Task* task, Work& stalker) {
    enum { BEGINS, FALLS, LANDS };
    switch (stalker.deathStep) {
    case BEGINS:
        // On the floor, or killed by a blast, mayNotDie becomes false and _act ends its life in
        // this same frame. Otherwise it has to fall first, and mayNotDie holds death back until
        // the landing clip is over.
        stalker.mayNotDie = stalker.isOnCeiling && stalker.lastReaction != REACTION_BLAST;
        if (stalker.mayNotDie) {
            if (stalker.state == CRAWLS) {
                stalker.restart(CLIP_IDLE);
            }
            // Speed left over from an earlier move would otherwise carry into the fall.
            stalker.faster = stalker.speed = 0;
            stalker.deathStep = FALLS;
        }
        return;
    case FALLS:
        stalker.deathStep = _fallsOntoBack(task, stalker) ? LANDS : FALLS;
        return;
    default:
        _soundLanding(enemy, task, stalker, SOUND_LANDS_ON_BACK);
        if (stalker.hasEnded()) {
            stalker.mayNotDie = false;
        }
    }
}

// --- It hangs there until she comes near

void wait(Enemy*, Task* task, Work& stalker) {
    constexpr s32 NEAR = 2500;
    if (stalker.step == 0) {
        stalker.cloak.hide();
        stalker.restart(CLIP_IDLE);
        stalker.step++;
    } else if (stalker.distance < NEAR || stalker.isHit) {
        // Nearness wins over a hit: at 2499 it strikes from the ceiling, hit or not, while a hit
        // from 2500 or farther makes it crawl, without engaging the battle here.
        stalker.enter(stalker.distance < NEAR ? STRIKES_FROM_CEILING : CRAWLS);
        if (stalker.state == STRIKES_FROM_CEILING) {
            sceneEngageBattle();
        }
        sound(enemyOf(task), task, stalker, SOUND_CRIES);
        stalker.cloak.show();
    }
    animate(stalker);
    stalker.forgetHit();
    isFelled(stalker);
}

// --- Between ceiling and floor

void drop(Enemy* enemy, Task* task, Work& stalker) {
    constexpr s16 PULL = 128;
    switch (stalker.step) {
    case 0:
        sound(enemy, task, stalker, SOUND_CRIES);
        stalker.restart(CLIP_DROP);
        stalker.faster = PULL;
        stalker.speed = stalker.frames = 0;
        // dropOntoFeet gets this starting place on each frame of the drop, so it is kept before
        // anything moves.
        stalker.dropsFrom = placeOf(rootOf(task).coord);
        // Killed in the air, it still comes down; the last step clears this and lets _act end it
        // on the floor.
        stalker.mayNotDie = true;
        stalker.step++;
        break;
    case 1:
        animate(stalker);
        if (dropOntoFeet(task, stalker, stalker.dropsFrom, stalker.ground->floorY)) {
            stalker.restart(CLIP_LAND);
            // Animated a second time so that the landing clip's first pose shows in the frame it
            // touches down.
            animate(stalker);
            stalker.step++;
        }
        break;
    default:
        animate(stalker);
        stalker.mayNotDie = false;
        _soundLanding(enemy, task, stalker, SOUND_LANDS);
        // The order matters: a dead one is not asked whether it is felled, and a felled one does
        // not go on to CRAWLS.
        if (enemy->hp > 0 && !isFelled(stalker) && stalker.hasEnded()) {
            stalker.enter(CRAWLS);
        }
    }
    stalker.forgetHit();
}

void leapUp(Enemy* enemy, Task* task, Work& stalker) {
    // Eight frames of crouching, then up at 300 a frame, negative because Y grows downwards.
    // Turning by 152 a frame, it would be at 1976 after 13 frames and is capped at the half turn
    // of 2048 on the 14th.
    constexpr s16 CROUCHES = 8, RISES = -300, TURNS = 152;
    s32& y = rootOf(task).coord.t[1];
    switch (stalker.step) {
    case 0:
        sound(enemy, task, stalker, SOUND_CRIES);
        stalker.restart(CLIP_LEAP);
        stalker.frames = stalker.faster = stalker.angles.vx = 0;
        stalker.speed = RISES;
        stalker.isOnBack = false;
        stalker.step++;
        break;
    case 1:
        // While it crouches it can still be felled or die. From the jump on mayNotDie is set and
        // isFelled is not asked, so the leap is carried through.
        if (++stalker.frames <= CROUCHES) {
            stalker.mayNotDie = false;
            if (enemy->hp > 0) {
                isFelled(stalker);
            }
            break;
        }
        stalker.mayNotDie = true;
        fall(task, stalker);
        stalker.angles.vx = std::min<s16>(stalker.angles.vx + TURNS, HALF_TURN);
        // It has to pass the ceiling to arrive; y is a reference into its root, so the next line
        // puts it exactly there before flip turns it over.
        if (y < stalker.ground->ceilingY) {
            y = stalker.ground->ceilingY;
            flip(task, stalker, true);
            stalker.restart(CLIP_LAND);
            sound(enemy, task, stalker, SOUND_FIRST_HAND);
            sound(enemy, task, stalker, SOUND_OTHER_HAND);
            stalker.step++;
        }
        break;
    default:
        if (stalker.hasEnded()) {
            stalker.mayNotDie = enemy->hp <= 0; // then it falls
            stalker.enter(CRAWLS);
        }
    }
    animate(stalker);
    stalker.forgetHit();
}

// --- On its back

void rightItself(Enemy* enemy, Task* task, Work& stalker) {
    if (stalker.step == 0) {
        stalker.restart(CLIP_RIGHT_ITSELF);
        // Masking with HALF_TURN - 1 ignores which of two opposite ways it faces: yaws 1024 and
        // 3072 both leave 1024, while 0 and 2048 leave 0 and fail.
        stalker.isOnFoot =
            stalker.zone == ZONE_ALONG_X && (stalker.angles.vy & (HALF_TURN - 1)) == QUARTER_TURN;
        plant(task, stalker, RIGHT_FOOT);
        stalker.step++;
    } else {
        if (stalker.isOnFoot) {
            stayPlanted(task, stalker, RIGHT_FOOT);
        }
        // The exclusive or turns the yaw by half a turn and stays in range: 1024 becomes 3072, and
        // 3072 becomes 1024.
        if (stalker.hasEnded()) {
            // The clip ends with its head where its feet were.
            stalker.angles.vy = static_cast<s16>(stalker.angles.vy ^ HALF_TURN);
            applyAngles(task, stalker);
            stalker.isOnBack = false;
            stalker.enter(CRAWLS);
            // Leaves before a new clip starts; with mayNotDie cleared, _act can end it in this
            // frame.
            if (enemy->hp <= 0) {
                stalker.mayNotDie = false;
                return;
            }
            stalker.restart(CLIP_IDLE);
            if (!isFelled(stalker) && (randomNext() & 1)) {
                stalker.enter(LEAPS_UP);
            }
        }
    }
    animate(stalker);
    stalker.forgetHit();
}

/// Felled by a blow, or stunned for as long as that lasts. From the ceiling it falls onto its back.
void lie(Enemy* enemy, Task* task, Work& stalker) {
    // Two ways through these steps. On the floor: RECOILS, RECOVERS, then CRAWLS. From the
    // ceiling: LOSES_HOLD, FALLS, LANDS, RESTS, then CRAWLS_ON_BACK.
    enum { BEGINS, RECOILS, RECOVERS, LOSES_HOLD, FALLS, LANDS, RESTS };
    constexpr s32 ROLLS_OVER = 6;
    const bool isDead = enemy->hp <= 0;
    switch (stalker.step) {
    case BEGINS:
        stalker.cloak.show();
        stalker.foldBlades();
        if (stalker.isOnBack) {
            stalker.blendTo(CLIP_STUN, ROLLS_OVER);
        } else {
            stalker.restart(CLIP_STUN);
        }
        stalker.isOnBack = false;
        // Or-ed in, so that a killing blow which already set it is not undone on the floor;
        // RECOILS clears it there.
        stalker.mayNotDie |= stalker.isOnCeiling;
        stalker.step = stalker.isOnCeiling ? LOSES_HOLD : RECOILS;
        break;
    case RECOILS:
        if (isDead) {
            stalker.mayNotDie = false;
        } else if (stalker.state == IS_STUNNED ? isStunOver(enemy) : stalker.hasEnded()) {
            stalker.restart(CLIP_RECOVER);
            stalker.step = RECOVERS;
        }
        break;
    case RECOVERS:
        if (isDead) {
            stalker.mayNotDie = false;
        } else if (stalker.hasEnded()) {
            stalker.isKnockedDown = false;
            stalker.enter(CRAWLS);
        }
        break;
    case LOSES_HOLD:
        // A dead one lets go at once, a living one when the clip is over.
        if (isDead || stalker.hasEnded()) {
            stalker.faster = stalker.speed = 0;
            stalker.step = FALLS;
        }
        break;
    case FALLS:
        stalker.step = _fallsOntoBack(task, stalker) ? LANDS : FALLS;
        break;
    case LANDS:
        _soundLanding(enemy, task, stalker, SOUND_LANDS_ON_BACK);
        if (stalker.hasEnded()) {
            stalker.isKnockedDown = false;
            if (isDead) {
                stalker.mayNotDie = false;
            } else {
                stalker.restart(CLIP_REST_ON_BACK);
                stalker.step = RESTS;
            }
        }
        break;
    default:
        if (stalker.hasEnded()) {
            stalker.enter(CRAWLS_ON_BACK);
        }
    }
    animate(stalker);
}

// --- Its scene. Captions may run ahead of it: it takes a command or a later one.

void playScene(Enemy* enemy, Task* task, Work& stalker) {
    enum { BEGINS, WAITS_TO_CRAWL, COMES, WAITS_TO_SHOW, SHOWS };
    // These match the numbers _obeyRoom stores. Steps test with >=, so a command that was
    // overtaken by a later one still counts as given.
    enum : u8 { COMMAND_CRAWL = 2, COMMAND_SHOW, COMMAND_FIGHT };
    constexpr s8 SLOWLY = 4;
    constexpr s16 HALF_SEEN = 600, HIDES_SOON = 16, CRIES = 30;
    GfxCoord& root = rootOf(task);
    switch (stalker.step) {
    case BEGINS: {
        const VECTOR3& at = stalker.ground->lurks;
        placeAt(root.coord, at);
        // The half turn about Z hangs it upside down, in keeping with isOnCeiling.
        stalker.angles = {0, 0, HALF_TURN, 0};
        stalker.isOnCeiling = true;
        stalker.restart(CLIP_IDLE, SLOWLY);
        stalker.step = WAITS_TO_CRAWL;
        break;
    }
    case WAITS_TO_CRAWL:
        if (stalker.command >= COMMAND_CRAWL) {
            // It begins to show itself, and stays as it is then.
            stalker.cloak.holdFrames = HALF_SEEN;
            stalker.cloak.show();
            stalker.frames = 0;
            stalker.step = COMES;
        }
        break;
    case COMES:
        // Frames was zeroed on the way in, so the cloak turns back and the walk starts on the
        // first frame alone.
        if (stalker.frames++ == 0) {
            stalker.cloak.hide();
            stalker.restart(CLIP_WALK, SLOWLY);
            animate(stalker);
        }
        stalker::crawl(enemy, task, stalker, CRAWL, SLOWLY);
        // In the underpass it crawls from Z -10000 to -8799, or stops short when the fight is
        // called.
        if (root.coord.t[2] >= stalker.ground->lurksUntilZ || stalker.command == COMMAND_FIGHT) {
            stalker.blendTo(CLIP_IDLE, 10);
            stalker.step = WAITS_TO_SHOW;
        }
        break;
    case WAITS_TO_SHOW:
        // COMMAND_FIGHT passes as well: it shows itself for a frame before the last step sends it
        // to CRAWLS.
        if (stalker.command >= COMMAND_SHOW) {
            stalker.cloak.holdFrames = HIDES_SOON;
            stalker.cloak.show();
            stalker.frames = 0;
            stalker.step = SHOWS;
        }
        break;
    default:
        // The cry comes once, 30 frames into showing itself, and is left out if the fight begins
        // sooner.
        if (++stalker.frames == CRIES) {
            sound(enemy, task, stalker, SOUND_CRIES);
        }
        if (stalker.command == COMMAND_FIGHT) {
            stalker.enter(CRAWLS);
        }
    }
    animate(stalker);
}

} // namespace actor_400500
