// The incinerator's glutton is dead: what hangs from its head falls off, and all of it melts.
#include "actors/actor_444000/incinerator_glutton.h"

#include "gameplay/effects/effect.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/light/lights.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/models/tmd.h"
#include "main/tasks/session.h"
#include "shared/kit/attach.h"
#include "shared/kit/joints.h"

using namespace glutton;
using namespace actor_444000;

namespace {

/// Stands a part upright, so high. It keeps its width.
void _flatten(Task* part, s32 height) {
    GfxCoord& root = rootOf(part);
    // Builds the matrix anew from the heading alone, which drops any tilt. The height must be set
    // after it, or it would be overwritten.
    gfxRotMatrixY(&root.coord, headingOf(root.coord), 1);
    root.coord.m[1][1] = static_cast<s16>(height);
    // Clearing the stamp makes the changed matrix count; otherwise the one composed earlier could
    // still be used for drawing.
    root.composeStamp = 0;
}

/// Melts a part for a frame; they count from 1.
void _meltAway(Task* part, s32 frame, s32 frames) {
    // Frames below 1 or past the end do nothing, so callers can start a part late by passing a
    // negative count. At frame 10 of 40 the height is three quarters of ONE; at 40 the part is
    // hidden.
    if (frame > 0 && frame < frames) {
        _flatten(part, ONE - frame * ONE / frames);
        part->extra.tmd->flags = TMD_SEMI_TRANSPARENT;
    } else if (frame == frames) {
        part->extra.tmd->flags = TMD_HIDDEN;
    }
}

void _comeOff(Task* part) {
    // Hung from the view instead of the body, it no longer follows the body's animation while it
    // falls.
    gfxReparentCoord(&gGfxViewCoord, &rootOf(part));
}

// --- From its head

void _splash(Task* part, const SVECTOR& at = {}) {
    constexpr s32 LOOK = 0x13401800;
    effectSpawn(EFFECT_196, &rootOf(part), LOOK, &at);
}

/// True when it has just reached the floor.
bool _drop(GfxCoord& root, s32 floor, s32 frame) {
    constexpr s32 FASTER_BY = 30;
    s32& y = root.coord.t[1];
    // A part that already lies on the floor reports nothing, so a landing isn't reported again in
    // later frames.
    if (y >= floor) {
        return false;
    }
    // The step grows by 30 a frame: 30, 60, 90. A part 1000 above the floor passes it in frame 8,
    // as 15 * 8 * 9 = 1080, and is set back onto it.
    y += FASTER_BY * frame;
    root.composeStamp = 0;
    if (y <= floor) {
        return false;
    }
    y = floor;
    return true;
}

/// `frame`: since it comes off.
void _fall(const Task* body, Task* part, s32 frame, bool splashes) {
    constexpr s32 FRAMES = 40, SPLASHES_EACH = 5;
    constexpr SVECTOR AROUND[] = {{}, {800, 0, -800, 0}, {-800, 0, 800, 0}};
    // The mouth or the limb may be missing. The count is negative until the part's turn comes and
    // passes 40 when it is gone.
    if (!part || frame < 0 || frame > FRAMES) {
        return;
    }
    if (frame == 0) {
        _comeOff(part);
        return;
    }
    // The body's own height is the floor, so this also works down on the lift.
    const bool hasLanded = _drop(rootOf(part), rootOf(body).coord.t[1], frame);
    _meltAway(part, frame, FRAMES);
    if (splashes && (hasLanded || frame == FRAMES)) {
        _splash(part);
    }
    if (frame < FRAMES && frame % SPLASHES_EACH == 0) {
        // The offsets take turns: frame 5 uses the second, 10 the third, 15 the first.
        _splash(part, AROUND[frame / SPLASHES_EACH % 3]);
    }
}

void _breakDown(Enemy* enemy, Task* task, Work& glutton) {
    // Frames of the breakdown clip at which the mouth, the limb and the hood come off. Each then
    // falls and melts for 40 frames.
    constexpr s16 DARKENS = 20, LIPS = 130, LIMB = 330, HOOD = 476;
    const s16 frame = glutton.frame;
    drawLimbIn(glutton);
    animate(task, glutton);
    soundBreakdown(enemy, task, glutton);
    if (frame == DARKENS) {
        setColors(enemy, glutton, 1);
    }
    // From frame 330 on the limb is no longer posed, or the pose would fight with its fall. The &=
    // can only clear the flag, never set it again.
    glutton.isLimbPosed &= frame < LIMB;
    _fall(task, attachedPartOn(task, MOUTH), frame - LIPS, true);
    _fall(task, glutton.limb, frame - LIMB, true);
    _fall(task, glutton.cover->task, frame - HOOD, false);
}

// --- The rest

void _steam(Task* task, s16 frame) {
    struct Puff {
        SVECTOR at;
        u32 look;
    };
    static constexpr Puff PUFFS[] = {{{}, 0x14101900},
                                     {{2400, 0, -2400, 0}, 0x13201800},
                                     {{-2500, 0, 2500, 0}, 0x131C1800},
                                     {{-1700, 0, 1600, 0}, 0x14101800},
                                     {{1700, 0, -1600, 0}, 0x14301800}};
    constexpr s16 EACH = 3;
    if (frame % EACH == 0) {
        // A puff comes every third frame, and the five take turns: frame 3 gives the second, 15
        // the first again.
        const Puff& puff = PUFFS[frame / EACH % std::size(PUFFS)];
        effectSpawn(EFFECT_196, &rootOf(task), puff.look, &puff.at);
    }
}

void _melt(Enemy* enemy, Task* task, Work& glutton) {
    constexpr s16 LEG_FRAMES = 40, LEFT_LEG = 20, BODY = 13, BODY_FRAMES = 120, DARKENS = 120,
                  IS_SILENT = 160, IS_GONE = 250;
    constexpr s32 HOOD = ONE / 2;
    const s16 frame = glutton.frame;
    // The legs must leave the body before it is flattened, or they would shrink along with it.
    if (frame == 0) {
        _comeOff(glutton.legs[RIGHT]->task);
        _comeOff(glutton.legs[LEFT]->task);
    }
    // The three overlap: the right leg is gone at frame 40, the left at 60, the body at 133.
    _meltAway(glutton.legs[RIGHT]->task, frame, LEG_FRAMES);
    _meltAway(glutton.legs[LEFT]->task, frame - LEFT_LEG, LEG_FRAMES);
    _meltAway(task, frame - BODY, BODY_FRAMES);
    // Keeps the glutton's own look the same as the flags that _meltAway has just set on the body.
    glutton.look = task->extra.tmd->flags;
    if (frame < BODY + BODY_FRAMES) {
        _steam(task, frame);
    }
    if (frame > IS_SILENT && frame < IS_GONE) { // what is left of its hood
        // Sinks from half height towards nothing over 90 frames: at frame 205 it is down to a
        // quarter of ONE.
        _flatten(glutton.cover->task, HOOD - (frame - IS_SILENT) * HOOD / (IS_GONE - IS_SILENT));
    }
    if (frame == DARKENS) {
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_BLACK);
    } else if (frame == IS_SILENT) {
        stopSound(enemy, SOUND_MELTS);
    } else if (frame == IS_GONE) {
        // _guard leaves the walls alone once it is dead, so they stand until this frame.
        lowerWalls(WALL);
    }
}

} // namespace

void actor_444000::fallApart(Enemy* enemy, Task* task, Work& glutton) {
    constexpr s8 AFTER_FIGHT = 3;
    if (glutton.isNew) {
        moveNeck(glutton, false, false);
        glutton.isOpen = false;
        play(glutton, CLIP_BREAKS_DOWN);
        animate(task, glutton);
        // Set as soon as it starts to fall apart, not when it has melted, so the room counts as
        // after the fight even if the melting is cut short.
        gGameSession->location.variant = AFTER_FIGHT;
        sound(enemy, SOUND_MELTS, rootOf(task), 2);
    } else if (glutton.hasEnded) {
        _melt(enemy, task, glutton);
    } else {
        _breakDown(enemy, task, glutton);
        // When the clip ends the count is set to -1, so that _melt begins at 0 and takes the legs
        // off there. hasEnded stays set, which keeps later frames in _melt.
        glutton.frame = glutton.hasEnded ? s16{-1} : glutton.frame; // it counts anew
    }
}

void actor_444000::lieMelted(Enemy*, Task* task, Work& glutton) {
    constexpr s32 HOOD = ONE / 4;
    if (glutton.isNew) {
        moveNeck(glutton, false, false);
        // Undoes what _melt may have left in it, as a skip can come at any point of the melting.
        glutton.look = 0;
    }
    animate(task, glutton);
    for (Task* const part : {attachedPartOn(task, MOUTH), task, glutton.limb, glutton.legs[RIGHT]->task,
                             glutton.legs[LEFT]->task, glutton.cover->task}) {
        if (part) {
            // Repeated each frame after animate, which poses the parts anew. The hood keeps a
            // quarter of its height and all else lies flat; clearing the flags shows again what
            // _meltAway has hidden.
            _flatten(part, part == glutton.cover->task ? HOOD : 0);
            part->extra.tmd->flags = 0;
        }
    }
}
