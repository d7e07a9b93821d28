// What this build of the desert chaser does besides fighting: it hides, watches, leaps in and back, gets up,
// and dies in three ways.
#include "actors/actor_00100/actor_00100.h"

#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_shapes.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/messages.h"
#include "main/tasks/task.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <cstdlib>

namespace actor_00100 {

namespace {

constexpr s32 SOUND_ITS_FALL = 0x54010005;

/// Its clip has begun, and goes on in this frame.
void _play(Enemy* enemy, Task* task, ChaserWork& chaser, ChaserClip clip) {
    // In a state's first frame this takes up the clip and animates once. A caller that then
    // animates too, such as _lookAtHer, does so twice in that frame and once in later ones.
    if (chaser.isNew) {
        chaserTakeUp(enemy, task, chaser, clip);
        chaserAnimate(enemy, task, chaser);
    }
}

// --- Death

/// Nobody can touch it any more.
void _takeOut(Enemy* enemy, ChaserWork& chaser) {
    unlinkBodiesIn(&chaser, sizeof chaser);
    enemy->recs = nullptr;
}

// Raising the task's state moves it from chaserUpdate to chaserLeave in _gTaskStates, so no death
// function runs after this. On the mesa the room's task is told first, with the place key less its
// low 12 bits: 0x3005 would give 3.
void _end(const Enemy* enemy, Task* task) {
    if (isOnMesa()) {
        taskMessageDispatch(gameGetTaskSlot(GAME_TASK_SLOT_ROOM), ROOM_MESSAGE_ACTOR_EVENT,
                            enemy->placeKey >> 12, 0);
    }
    task->state++;
}

} // namespace

void doNothing(Enemy*, Task*, ChaserWork&) {}

// --- It waits

namespace {

/// Winds up with its eyes on her. Gives the turn towards her.
s32 _lookAtHer(Enemy* enemy, Task* task, ChaserWork& chaser) {
    _play(enemy, task, chaser, CHASER_WINDUP);
    chaserStand(task, chaser);
    chaserAnimate(enemy, task, chaser);
    const s32 turn = turnToHer(rootOf(task));
    chaser.clips.lookTarget = static_cast<s16>(turn);
    return turn;
}

void _attack(ChaserWork& chaser) {
    sceneEngageBattle();
    chaser.become(CHASER_PURSUES);
}

} // namespace

void waitInView(Enemy* enemy, Task* task, ChaserWork& chaser) {
    const s32 turn = _lookAtHer(enemy, task, chaser);
    GfxCoord& root = rootOf(task);
    actorRenderComposeCoord(&root);
    EffectPoint place;
    const bool isSeen = effectProject(&root, &place) && std::abs(place.x) < 120 && std::abs(place.y) < 100;
    // A full turn is 4096, so 512 is 45 degrees: being on the screen isn't enough, she must also
    // stand within 45 degrees of its front.
    if (isSeen && std::abs(turn) < 512) {
        _attack(chaser);
    }
}

void watch(Enemy* enemy, Task* task, ChaserWork& chaser) {
    _lookAtHer(enemy, task, chaser);
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    const VECTOR3 heroine = playerActorPlace();
    const MATRIX& root = rootOf(task).coord;
    // The bearing from her to the chaser, with x as the first argument so that 0 points along +z.
    // With the chaser 1000 further along x and level in z this is 1024, a quarter turn.
    const s32 toIt = ratan2(root.t[0] - heroine.vx, root.t[2] - heroine.vz);
    if (player && std::abs(toIt - headingOf(modelObjectFrameOf(player)->coord)) > 1536) {
        _attack(chaser);
    }
}

void resumePursuit(Enemy* enemy, Task* task, ChaserWork& chaser) {
    if (chaser.isNew) {
        sceneEngageBattle();
    }
    _play(enemy, task, chaser, CHASER_RESUME_PURSUIT);
    chaserStand(task, chaser);
    chaserAnimate(enemy, task, chaser);
    if (chaser.clips.hasEnded()) {
        chaser.become(CHASER_PURSUES);
    }
}

// --- It leaps

/// Onto the mesa, out of the dark.
void leapIn(Enemy* enemy, Task* task, ChaserWork& chaser) {
    constexpr s16 FADE_FRAMES = 30;
    GfxCoord& root = rootOf(task);
    // It comes in two parts, told apart by the running clip. The lunge carries it 200 a frame for
    // 30 frames, 6000 in all, while it fades in; then comes the leap, and it roams once that clip
    // ends.
    if (chaser.isNew) {
        chaserTakeUp(enemy, task, chaser, CHASER_LUNGE);
        setGridOn(chaser.feet.body, false);
        chaser.clips.look = chaser.clips.lookTarget = chaser.clips.waist = 0;
        chaser.timer = 0;
        raiseMesaWalls();
    }
    chaser.timer++;
    chaserAnimate(enemy, task, chaser);
    if (chaser.clips.main.clip == CHASER_LUNGE) {
        if (chaser.timer < FADE_FRAMES) {
            // Full light is 4096: this gives 136 in the first frame, 2048 in the fifteenth. The
            // matrix is scaled in place, so it must hold full light again at the start of the next
            // frame, or the fade would compound.
            const s32 light = chaser.timer * 4096 / FADE_FRAMES;
            MATRIX& colors = chaser.light.colors;
            const VECTOR scale = {light, light, light, 0};
            ScaleMatrix(&colors, &scale);
            // ScaleMatrix scales the nine matrix elements only, so the ambient colour kept in t is
            // scaled by hand.
            for (s32& ambient : colors.t) {
                ambient = ambient * light >> 12;
            }
        } else {
            chaser.clips.blendTo(CHASER_LEAP);
            chaser.timer = 0;
            enemySound(enemy, CHASER_SOUND_LEAP, root);
        }
        stepForward(root, 200);
        return;
    }
    const s32 pace = chaser.pace;
    // Steps and frame counts both follow the pace. At a pace of 16 it moves 117 a frame for 17
    // frames, then 83 a frame for 8, and then stays where it is until the clip ends.
    if (chaser.timer <= pace * 17 / 16) {
        stepForward(root, pace * 2000 / 272);
    } else if (chaser.timer <= pace * 25 / 16) {
        stepForward(root, pace * 1000 / 192);
    }
    if (chaser.clips.hasEnded()) {
        chaser.become(CHASER_ROAMS);
    }
}

void endLunge(Enemy* enemy, Task* task, ChaserWork& chaser) {
    _play(enemy, task, chaser, CHASER_LUNGE_END);
    // _play has already animated it in this frame, so the next step and the test for the end wait
    // until the following one.
    if (chaser.isNew) {
        return;
    }
    chaserAnimate(enemy, task, chaser);
    if (chaser.clips.hasEnded()) {
        chaser.become(isSheWithin(rootOf(task), 1000) ? CHASER_LEAPS_BACK : CHASER_ROAMS);
    }
}

void leapBack(Enemy* enemy, Task* task, ChaserWork& chaser) {
    constexpr s16 PROBE_BEHIND = -720, PUSHES_MAX = 4;
    GfxCoord& root = rootOf(task);
    _play(enemy, task, chaser, CHASER_LEAP_BACK);
    if (chaser.isNew) {
        chaser.counter = 0;
        chaserProbe(chaser, PROBE_BEHIND);
    }
    chaserAnimate(enemy, task, chaser);
    if (chaser.clips.hasEnded()) {
        chaser.become(CHASER_ROAMS);
    }
    const s32 pose = clipPose(chaser.clips.main.context);
    // Pushes off walls are counted in these poses alone. The fifth brings the counter to 5, which
    // ends the backward movement although the clip plays on.
    const bool isInAir = pose >= 6 && pose <= 13 && chaser.counter <= PUSHES_MAX;
    const bool isPushed = pushOffWalls(root, chaser.feet);
    if (isInAir) {
        chaser.counter += isPushed;
        // Negative steps go backwards: 120 a frame, 85 while the probe behind it touches
        // something, and 60 and 30 in the last two poses, whatever the probe says.
        stepForward(root, pose == 13 ? -30 : pose == 12 ? -60 : chaserProbeTouches(chaser) ? -85 : -120);
    }
    root.composeStamp = 0;
}

// --- It lies

void hitDown(Enemy* enemy, Task* task, ChaserWork& chaser) {
    if (chaser.isNew) {
        chaserTakeUp(enemy, task, chaser, CHASER_DOWNED_HIT);
        chaser.clips.restart(CHASER_DOWNED_HIT);
        chaser.clips.rate = ANIMATION_RATE_ONE;
        chaser.clips.lookTarget = 0;
        if (enemy->hp <= 0) {
            sceneSetEnemyAlert(1);
        }
    }
    chaserAnimate(enemy, task, chaser);
    if (chaser.clips.hasEnded()) {
        chaser.become(chaserAfterFall(enemy, CHASER_RISES));
    }
}

void lie(Enemy* enemy, Task* task, ChaserWork& chaser) {
    if (chaserLieOn(enemy, task, chaser)) {
        chaser.become(enemy->hp <= 0 ? CHASER_DIES : CHASER_RISES);
    }
}

void rise(Enemy* enemy, Task* task, ChaserWork& chaser) {
    _play(enemy, task, chaser, CHASER_RISE);
    chaser.timer++;
    chaserAnimate(enemy, task, chaser);
    if (chaser.clips.hasEnded()) {
        chaser.become(CHASER_ROAMS);
    }
}

// --- It dies

void burst(Enemy* enemy, Task* task, ChaserWork& chaser) {
    constexpr s16 GONE_FRAME = 30;
    TmdObject* const model = task->extra.tmd;
    if (chaser.isNew) {
        chaserDropOut(enemy, task, chaser);
        model->flags = TMD_HIDDEN;
        return;
    }
    chaser.timer++;
    chaserThrowPieces(task, {2, 2, 4, 5}, chaser.timer);
    if (chaser.timer == 2) {
        model->flags |= TMD_NO_BUFFER;
        tmdFreePrimitiveBuffer(model);
    } else if (chaser.timer == GONE_FRAME) {
        enemy->hp = 0;
        _takeOut(enemy, chaser);
    } else if (chaser.timer > GONE_FRAME && chaserMayLeave(chaser)) {
        _end(enemy, task);
    }
}

/// It falls over the edge of the mesa.
void fallOff(Enemy* enemy, Task* task, ChaserWork& chaser) {
    constexpr s32 ABYSS = 12000;
    GfxCoord& root = rootOf(task);
    u16& flags = task->extra.tmd->flags;
    if (chaser.isNew) {
        chaserTakeUp(enemy, task, chaser, CHASER_LUNGE);
        chaserDropOut(enemy, task, chaser);
    } else {
        chaser.timer++;
    }
    chaserAnimate(enemy, task, chaser);
    // As in leapIn, the clip tells the parts apart. The lunge takes it outwards until the timer
    // passes 12; then the timer starts over for the fall.
    if (chaser.clips.main.clip == CHASER_LUNGE) {
        stepForward(root, chaser.pace * 1000 / 192);
        if (chaser.timer > 12) {
            chaser.clips.blendTo(CHASER_FALL);
            chaser.timer = 0;
        }
        return;
    }
    stepForward(root, chaser.pace * 1300 / 192);
    if (chaser.timer == 15) {
        chaserSoundBelow(enemy, SOUND_ITS_FALL, root);
    }
    // Down is +y, and the step grows by 33 a frame: 33 at timer 4, 66 at 5. From a height of 0 it
    // reaches 11583 at timer 29 and 12474 at timer 30, past the abyss, where it stays.
    if (chaser.timer >= 4 && root.coord.t[1] < ABYSS) {
        root.coord.t[1] += (chaser.timer - 3) * 33;
    }
    if (chaser.timer == 100) {
        _takeOut(enemy, chaser);
        // It can go over the edge with life left, so hp is cleared here.
        enemy->hp = 0;
        flags = TMD_HIDDEN;
    } else if (chaser.timer == 101) {
        flags |= TMD_NO_BUFFER;
    } else if (chaser.timer > 120 && chaserMayLeave(chaser)) {
        // Set before _end, which hands the task on to chaserLeave. The other two deaths in this
        // file don't set it.
        chaser.owesReward = true;
        _end(enemy, task);
    }
}

namespace {

void _burn(const GfxCoord& joint, s32 floorY) {
    constexpr s32 SIZE = 2;
    const VECTOR3 place = jointPlace(joint);
    const SVECTOR at = shortVector(place.vx, floorY, place.vz);
    effectSpawn(EFFECT_CORPSE_BURN, &gGfxViewCoord, SIZE, &at);
}

} // namespace

void burnAway(Enemy* enemy, Task* task, ChaserWork& chaser) {
    constexpr s16 TRANSLUCENT_FRAME = 10, FIRE_FRAME = 15, LAST_FRAME = 60;
    GfxCoord& root = rootOf(task);
    u16& flags = task->extra.tmd->flags;
    if (chaser.isNew) {
        chaserBurnOut(enemy, task, chaser);
        return;
    }
    // Tested before the timer is raised: the model is hidden in the frame that brings the timer to
    // 60, and its bodies are unlinked one frame later. From then on it waits for chaserMayLeave.
    if (chaser.timer == LAST_FRAME) {
        _takeOut(enemy, chaser);
    } else if (chaser.timer > LAST_FRAME && chaserMayLeave(chaser)) {
        _end(enemy, task);
        return;
    }
    chaser.timer++;
    if (chaser.timer == TRANSLUCENT_FRAME) {
        flags = TMD_SEMI_TRANSPARENT; // a scene may have hidden it meanwhile
    } else if (chaser.timer == FIRE_FRAME) {
        _burn(partOf(task, CHASER_CHEST), root.coord.t[1]);
        _burn(partOf(task, CHASER_LEFT_HAND), root.coord.t[1]);
    } else if (chaser.timer == LAST_FRAME) {
        flags = TMD_HIDDEN;
    }
    if (chaser.timer > TRANSLUCENT_FRAME) {
        chaserSink(root, chaser.timer);
    }
}

} // namespace actor_00100
