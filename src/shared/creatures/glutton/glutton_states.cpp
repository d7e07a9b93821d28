// What both gluttons do when they leave the heroine to others: they sling wreckage, call mad chasers, and
// digest those that they have eaten.
#include "shared/creatures/glutton/glutton_states.h"

#include "gameplay/effects/effect.h"
#include "gameplay/scripts/script.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "shared/creatures/glutton/glutton_missiles.h"
#include "shared/kit/joints.h"

namespace glutton {

// Holds the states in which a glutton doesn't go for her itself. Each is called once a tick: isNew
// marks the first call and sets up clip and neck, and later calls compare the state's frame with
// fixed marks for sounds, missiles and chasers. Where a state depends on the end of its clip, it
// asks hasEnded after animate(), which sets it, and passes on with become(). stand() and hide()
// have no end of their own.
void stand(Enemy*, Task* task, Work& glutton) {
    if (glutton.isNew) {
        moveNeck(glutton, false, false, glutton.neckPitchGoal);
    } else {
        animate(task, glutton);
    }
}

// The flags are assigned, not added to, so whatever else was set there is gone.
void hide(Enemy*, Task* task, Work& glutton) {
    if (glutton.isNew) {
        task->extra.tmd->flags = TMD_HIDDEN;
    }
}

// --- Wreckage

namespace {

/// Sprays wreckage ahead of its right leg. The spray hangs from the frame that it comes from.
void _spray(Work& glutton, const Slinging& kind) {
    constexpr s32 TURN = 128, AHEAD = 800;
    // Takes the next frame of the ring, so that earlier sprays keep theirs until the ring comes
    // round.
    glutton.spray = static_cast<u8>((glutton.spray + 1) % std::size(glutton.sprays));
    GfxCoord& from = glutton.sprays[glutton.spray];
    actorRenderPlaceCoordOffset(&partOf(glutton.legs[RIGHT]->task, HIP), &from, nullptr);
    // Both turns come before the step, which follows the new heading.
    gfxRotMatrixY(&from.coord, TURN, 0);
    gfxRotMatrixX(&from.coord, -TURN, 0);
    stepAlong(from, headingOf(from.coord), AHEAD);
    from.composeStamp = 0;
    effectSpawn(kind.puff, &from, kind.puffLook, nullptr);
}

} // namespace

void sling(Enemy* enemy, Task* task, Work& glutton) {
    constexpr s16 DIGS = 59, BEGINS = 60;
    const Slinging& kind = glutton.kind->slinging;
    const GfxCoord& leg = partOf(glutton.legs[RIGHT]->task, HIP);
    if (glutton.isNew) {
        restart(glutton, CLIP_SLINGS);
        moveNeck(glutton, true, true, glutton.neckPitchGoal);
        glutton.isOpen = false;
        sound(enemy, SOUND_GROWLS, rootOf(task));
    }
    if (glutton.frame == DIGS) {
        sound(enemy, SOUND_DIGS, leg);
    } else if (glutton.frame == BEGINS) {
        sound(enemy, SOUND_SLINGS, leg);
    } else if (glutton.frame > BEGINS) {
        // The rests are taken of the state's frame, so both intervals must not be 0. With
        // pieceEach 10 and pieceAt 3, pieces fly at 63, 73 and so on; a pieceAt of 10 would never
        // match.
        if (glutton.frame % kind.puffEach == 0) {
            _spray(glutton, kind);
        }
        if (glutton.frame % kind.pieceEach == kind.pieceAt) {
            throwMissile(enemy, MISSILE_WRECKAGE);
        }
    }
    animate(task, glutton);
    if (glutton.hasEnded) {
        become(glutton, CHOOSES);
        stopSound(enemy, SOUND_SLINGS);
    }
}

// --- Others

namespace {

constexpr u8 CALLED_IN_ALL = 8;

// A slot is filled if its last chaser is dead, fewer than 8 have come so far and the phase is
// still below tameFrom. The count is read anew for each slot: with 7 called and both slots empty,
// just the first is filled.
void _bringChasers(Work& glutton) {
    constexpr s32 HIDDEN_ROW = 3, SPAWN_ARG = 2;
    for (u16 slot = 0; slot != 2; slot++) {
        const bool hasRoom = !creatureIfAlive(glutton.called[slot]) && glutton.calledSoFar < CALLED_IN_ALL &&
                             glutton.phase < glutton.kind->tameFrom;
        Enemy* const chaser =
            hasRoom ? enemySpawnFromTable(glutton.kind->chasers, HIDDEN_ROW, SPAWN_ARG, nullptr) : nullptr;
        if (chaser) {
            takeChaserColors(chaser->task);
            chaser->workType = ENEMY_WORK_PLACED;
            // Marks the slot in the key: the second chaser gets 0x1000 added.
            chaser->placeKey |= static_cast<u16>(slot << 12);
            glutton.called[slot] = creatureKeep(chaser);
            // Counted only when the spawn has worked, so a failed one uses up nothing.
            glutton.calledSoFar++;
        }
    }
}

void _callOut(const Work& glutton, s32 slot) {
    constexpr u16 TO_MAD_CHASERS = 0x2C00;
    // Asked again, since the chaser may have died or the phase risen after _bringChasers.
    if (const Enemy* const chaser = creatureIfAlive(glutton.called[slot]);
        chaser && glutton.phase < glutton.kind->tameFrom) {
        // Lives on the stack for this call. A receiver that needs it later has to copy it.
        const ActorCommand order = {.context = {.key = TO_MAD_CHASERS},
                                    .command = glutton.kind->chooseSpot(glutton, slot)};
        taskMessageDispatch(chaser->task, ACTOR_COMMAND_MESSAGE_APPLY, taskMessageWord(&order), 0);
    }
}

} // namespace

void call(Enemy* enemy, Task* task, Work& glutton) {
    constexpr s16 CRIES = 6, STAMPS = 59, FIRST_COMES = 70, SECOND_COMES = 120, LONGEST = 330;
    constexpr s16 OPENS = 4, SHUTS = 12; // poses
    if (glutton.isOver) {
        return;
    }
    if (glutton.isNew) {
        moveNeck(glutton, false, true, glutton.neckPitchGoal);
        // play() would leave a running call where it is, and the marks below would no longer fit
        // the clip.
        if (plays(glutton, CLIP_CALLS)) {
            restart(glutton, CLIP_CALLS);
        } else {
            play(glutton, CLIP_CALLS);
        }
        _bringChasers(glutton);
        stopSound(enemy, SOUND_SLINGS);
    }
    drawLimbIn(glutton);
    animate(task, glutton);
    // The mouth is open while the clip's first cue is between 4 and 12.
    glutton.isOpen = plays(glutton, CLIP_CALLS) && glutton.cues[1] >= OPENS && glutton.cues[1] <= SHUTS;
    watchHer(task, glutton);
    if (glutton.hasEnded && plays(glutton, CLIP_CALLS)) {
        play(glutton, CLIP_STANDS);
    }
    // Without living chasers it leaves as soon as the call is over; otherwise it waits, until
    // frame 331 at the latest.
    if (glutton.frame > LONGEST || (plays(glutton, CLIP_STANDS) && !countCalled(glutton))) {
        become(glutton, BREATHES);
    }
    if (glutton.frame == CRIES) {
        sound(enemy, SOUND_CRIES, rootOf(task));
    } else if (glutton.frame == STAMPS) {
        sound(enemy, SOUND_STAMPS, rootOf(task), 2);
        stamp(glutton);
    } else if (glutton.frame == FIRST_COMES || glutton.frame == SECOND_COMES) {
        // The comparison is the slot: 0 at frame 70, 1 at frame 120.
        _callOut(glutton, glutton.frame == SECOND_COMES);
    }
}

// Digests up to two in one visit. With toHeal 2 it retches at 100 and 260 and spits at 175 and
// 325. With 1, frame 260 finds nothing left and ends the state; with 0, frame 100 does.
void heal(Enemy* enemy, Task* task, Work& glutton) {
    constexpr s16 RETCHES[] = {100, 260}, GROWLS = 116, LIFTS[] = {155, 275}, SPITS_OUT[] = {175, 325},
                  ENDS = 420, PITCH = 128;
    const s16 frame = glutton.frame;
    if (glutton.isNew) {
        play(glutton, CLIP_CHEWS);
        moveNeck(glutton, false, true);
        glutton.isOpen = false;
    }
    if ((frame == RETCHES[0] || frame == RETCHES[1]) && glutton.toHeal > 0) {
        play(glutton, CLIP_RETCHES);
        glutton.nodsNeck = true;
        glutton.toHeal--;
    } else if (frame == RETCHES[0] || frame == RETCHES[1] || frame == ENDS) {
        glutton.neckPitchGoal = 0;
        // At frame 420 the rest is dropped; an earlier end has nothing left anyway.
        glutton.toHeal = frame == ENDS ? u8{0} : glutton.toHeal;
        become(glutton, CHOOSES);
    } else if (frame == GROWLS) {
        sound(enemy, SOUND_GROWLS, rootOf(task));
    } else if (frame == LIFTS[0] || frame == LIFTS[1]) {
        glutton.neckPitchGoal = PITCH;
    } else if (frame == SPITS_OUT[0] || frame == SPITS_OUT[1]) {
        throwMissile(enemy, MISSILE_REMAINS);
        glutton.neckPitchGoal = 0;
    }
    watchHer(task, glutton);
    animate(task, glutton);
    // Back to chewing between two retches. The clip is asked for as well, because chewing can
    // reach its end, too.
    if (glutton.hasEnded && plays(glutton, CLIP_RETCHES)) {
        play(glutton, CLIP_CHEWS);
    }
}

} // namespace glutton
