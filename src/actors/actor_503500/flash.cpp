// Rings of light that hurt at their end: a pink one whose two beams sweep to the sides, a yellow one that
// reaches whoever stands high, and the torso's own, which sweeps all before it away.
#include "actors/actor_503500/flash.h"

#include "actors/actor_503500/attack.h"
#include "gameplay/combat/combat.h"
#include "gameplay/combat/damage.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/scripts/pad_script.h"
#include "main/frame/display.h"
#include "main/models/gfx.h"
#include "main/sound/sound.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace actor_503500 {

namespace {

/// The spawner has placed the frame, which hangs from the torso.
void _faceAhead(const Task* task) {
    GfxCoord& frame = rootOf(task);
    faceYaw(frame, 0);
}

/// It hits her once.
template <typename Body> void _feel(Body& body) {
    if (touchesPlayer(body)) {
        // A touch switches the body off, so later frames can't hurt her with it again. Contacts
        // are cleared after they are read, whether or not they were hers.
        setBodyOn(body.body, false);
    }
    worldCollisionClearContacts(body.contacts);
}

// --- Pink: two halves, of which each sweeps to its own side

enum Sweep : u8 { PINK_CHARGES, PINK_HOLDS, PINK_SWEEPS, PINK_SLOWS, PINK_FADES, PINK_ENDS };

// Two of these run side by side, and spawnArg1 tells them apart: 0 turns to negative yaw, the
// other to positive.
struct PinkFlash : AttackWork {
    CreatureCapsule<4> beam;
    s32 yaw, speed; // 16.16
    s16 width;      // 4096 at first
    Sweep sweep;
    s16 frames; // until it sweeps
};

constexpr SVECTOR PINK_END = {0, 2000, 6000, 0};

void _spawnPink(Task* task) {
    PinkFlash* const flash = allocAttack<PinkFlash>(task);
    if (!flash) {
        return;
    }
    _faceAhead(task);
    const bool isSecond = task->spawnArg1.value != 0; // the first one shows both
    if (!attackBegins(task, *flash,
                      {.effect = isSecond ? 0 : EFFECT_SHELTER_R48_RING_FLASH_PINK,
                       .cost = 6,
                       .sound = SOUND_PINK_CHARGES,
                       .more = {SOUND_PINK_SWEEPS}})) {
        return;
    }
    linkCapsule(task, flash->beam,
                {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
                 .ends = {PINK_END, {}},
                 .radii = {2000, 1000},
                 .key = damagePackAttackKey(PINK_FLASH_ATTACKS, 0)});
    flash->width = 4096;
    // _run calls the spawner while the state is 0, so this comes last, when the work and the
    // capsule are ready for _updatePink.
    task->state = 1;
}

void _narrow(PinkFlash& flash) {
    constexpr s16 BY = 80, LEAST = 512;
    flash.width = std::max<s16>(flash.width - BY, LEAST);
    // At 4096 these give 3000 and 1000, at the least width of 512 they give 375 and 125.
    flash.beam.shape.end0Radius = static_cast<s16>(flash.width * 375 >> 9);
    flash.beam.shape.end1Radius = static_cast<s16>(flash.width * 125 >> 9);
    MATRIX turn;
    gfxRotMatrixY(&turn, static_cast<s16>(flash.yaw >> 16), 1);
    // Turns the constant end by the whole yaw each time. Turning the last result further would
    // pile up rounding errors.
    ApplyMatrixSV(&turn, &PINK_END, &flash.beam.shape.ends[0]);
}

/// Faster and faster, then slower again.
void _sweep(PinkFlash& flash, s32 side) {
    // Speed changes by 2 a frame, so after n frames yaw is n * (n + 1): 240 after 15, 272 after
    // 16, which is past 256. Slowing from 32 then adds 30 + 28 + ... + 2 = 240, so each half stops
    // 512 from the middle, an eighth of a turn.
    constexpr s32 FASTER = 2 << 16, TURNS_AT = 256;
    if (flash.sweep == PINK_SWEEPS) {
        flash.speed += side * FASTER;
        flash.yaw += flash.speed;
        if (std::abs(flash.yaw >> 16) > TURNS_AT) {
            flash.sweep = PINK_SLOWS;
        }
    } else if (std::abs(flash.speed) < FASTER) {
        flash.speed = 0;
        flash.sweep = PINK_FADES;
    } else {
        flash.speed -= side * FASTER;
        flash.yaw += flash.speed;
    }
}

void _updatePink(Task* task) {
    constexpr s16 CHARGES_FOR = 31, HOLDS_FOR = 21, NARROW = 1024;
    PinkFlash& flash = workOf<PinkFlash>(task);
    const bool isSecond = task->spawnArg1.value != 0;
    rootOf(task).composeStamp = 0;
    _feel(flash.beam);
    switch (flash.sweep) {
    case PINK_CHARGES:
        if (++flash.frames == CHARGES_FOR) {
            // Until the sweep both beams lie in the same place. Only the first one is on, or a
            // single touch could hurt her through both.
            setBodyOn(flash.beam.body, !isSecond);
            soundFrom(SOUND_PINK_SWEEPS, rootOf(task));
            flash.frames = 0;
            flash.sweep = PINK_HOLDS;
        }
        return;
    case PINK_HOLDS:
        if (++flash.frames != HOLDS_FOR) {
            return;
        }
        if (isSecond) {
            setBodyOn(flash.beam.body, true);
        }
        // Leaving by break leads to _narrow, so the beam begins to shrink in this frame. The
        // charging and holding frames return before it.
        flash.sweep = PINK_SWEEPS;
        break;
    case PINK_SWEEPS:
    case PINK_SLOWS:
        _sweep(flash, isSecond ? 1 : -1);
        break;
    case PINK_FADES:
        // 34 frames of 80 since the hold have brought the width from 4096 to 1376 by now, so five
        // more are needed to reach 976, below 1024.
        if (flash.width <= NARROW) {
            setBodyOn(flash.beam.body, false);
            flash.sweep = PINK_ENDS;
        }
        break;
    case PINK_ENDS:
        taskKill(task);
        return;
    }
    _narrow(flash);
}

// --- Yellow: wherever she is, it strikes her, unless she is low enough

enum Strike : u8 { YELLOW_CHARGES, YELLOW_STRIKES, YELLOW_ENDS };

struct YellowFlash : AttackWork {
    CreatureBody<1> body; // where she is
    Strike strike;
    s16 frames; // of it
};

void _spawnYellow(Task* task) {
    constexpr u16 RADIUS = 300;
    YellowFlash* const flash = allocAttack<YellowFlash>(task);
    if (!flash) {
        return;
    }
    _faceAhead(task);
    if (!attackBegins(
            task, *flash,
            {.effect = EFFECT_SHELTER_R48_RING_FLASH_YELLOW, .cost = 6, .sound = SOUND_YELLOW_CHARGES})) {
        return;
    }
    linkBody(task, flash->body,
             {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .radius = RADIUS, .attack = YELLOW_FLASH_ATTACKS});
    if (const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        // The body hangs from her own frame, so it goes where she goes and distance from the ring
        // doesn't matter.
        flash->body.body.coord = modelObjectFrameOf(player);
    }
    task->state = 1;
}

void _updateYellow(Task* task) {
    constexpr s32 SOUND_GROWS = 0x40230014, SOUND_STRIKES = 0x4023000D;
    constexpr s16 GROWS = 62, IS_HEARD = 90, STRIKES = 95, STRIKES_FOR = 4;
    constexpr s32 REACHES_ABOVE = -1000;
    YellowFlash& flash = workOf<YellowFlash>(task);
    rootOf(task).composeStamp = 0;
    worldCollisionClearContacts(flash.body.contacts);
    // Losing a part or being stunned or beaten breaks the flash off at any stage. YELLOW_ENDS is
    // left to the frame after the body was switched off.
    if (isInterrupted() || flash.strike == YELLOW_ENDS) {
        taskKill(task);
        return;
    }
    flash.frames++;
    if (flash.strike == YELLOW_STRIKES) {
        if (flash.frames == STRIKES_FOR) {
            setBodyOn(flash.body.body, false);
            flash.strike = YELLOW_ENDS;
        }
    } else if (flash.frames == GROWS) {
        soundFrom(SOUND_GROWS, rootOf(task));
    } else if (flash.frames == IS_HEARD) {
        soundFrom(SOUND_STRIKES, rootOf(task));
    } else if (flash.frames == STRIKES) {
        // Her height is looked at once, in this frame, and y grows downward: -1200 is struck, -800
        // is spared. Changing height in the four frames after has no effect on whether the body is
        // on.
        setBodyOn(flash.body.body, playerActorPlace().vy < REACHES_ABOVE);
        flash.frames = 0;
        flash.strike = YELLOW_STRIKES;
    }
}

// --- Orange: in a scene it only shows

enum Blast : u8 { ORANGE_CHARGES, ORANGE_STRIKES, ORANGE_LINGERS };

struct OrangeFlash : AttackWork {
    CreatureCapsule<4> beam;
    Blast blast;
    s16 frames; // of it
};

/// The argument tells how many frames its ring grows.
void _spawnOrange(Task* task) {
    OrangeFlash* const flash = allocAttack<OrangeFlash>(task);
    if (!flash) {
        return;
    }
    _faceAhead(task);
    const bool isScene = gGameSession->eventState != 0;
    if (!attackBegins(task, *flash,
                      {.effect = EFFECT_SHELTER_R48_RING_FLASH,
                       .argument = task->spawnArg1.value,
                       .cost = 8,
                       .sound = isScene ? SOUND_ORANGE_CHARGES_IN_SCENE : SOUND_ORANGE_CHARGES,
                       .more = {SOUND_ORANGE_STRIKES}})) {
        return;
    }
    linkCapsule(task, flash->beam,
                {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
                 .ends = {{0, 500, 6000, 0}, {}},
                 .radii = {3000, 2000},
                 .key = damagePackAttackKey(ORANGE_FLASH_ATTACKS, 0)});
    task->state = 1;
}

void _updateOrange(Task* task) {
    // One entry for each Blast, in its order: charging, striking, lingering.
    constexpr s16 LASTS[] = {91, 56, 36};
    constexpr s32 FAINT = 150, STRONG = 255, BY_ITSELF = 1;
    OrangeFlash& flash = workOf<OrangeFlash>(task);
    const bool isScene = gGameSession->eventState != 0;
    rootOf(task).composeStamp = 0;
    _feel(flash.beam);
    // The faint shaking comes in odd frames and also within a scene; the strong one is kept out of
    // scenes.
    if (flash.blast == ORANGE_CHARGES && gDisplayState.animFrame & 1) {
        padScriptSpawnVariableMotorRamp(1, FAINT, FAINT);
    } else if (flash.blast == ORANGE_STRIKES && !isScene) {
        padScriptSpawnVariableMotorRamp(1, STRONG, STRONG);
    }
    const bool isOver = ++flash.frames == LASTS[flash.blast];
    if (isInterrupted() || (isOver && flash.blast == ORANGE_LINGERS)) {
        taskKill(task);
        return;
    }
    if (!isOver) {
        return;
    }
    if (flash.blast == ORANGE_CHARGES) {
        flash.blast = ORANGE_STRIKES;
        // In a scene the body stays off, so the ring can't hurt anybody there.
        if (!isScene) {
            setBodyOn(flash.beam.body, true);
            soundFrom(SOUND_ORANGE_STRIKES, rootOf(task));
        }
    } else {
        flash.blast = ORANGE_LINGERS;
        setBodyOn(flash.beam.body, false);
        sndEvtRequestScriptStop(SOUND_ORANGE_STRIKES, BY_ITSELF);
    }
    // Without this the count would already be past the next, shorter length, and the == above
    // would miss it.
    flash.frames = 0;
}

using Step = void (*)(Task*);
void _run(Task* task, Step spawn, Step update) {
    // Spawning isn't held back when the scene stops its actors. The updates are, so the counting
    // pauses and goes on later where it was.
    if (task->state == 0) {
        spawn(task);
    } else if (sceneActorsRun()) {
        update(task);
    }
}

} // namespace

void pinkFlashTask(Task* task) {
    _run(task, _spawnPink, _updatePink);
}
void yellowFlashTask(Task* task) {
    _run(task, _spawnYellow, _updateYellow);
}
void orangeFlashTask(Task* task) {
    _run(task, _spawnOrange, _updateOrange);
}

} // namespace actor_503500
