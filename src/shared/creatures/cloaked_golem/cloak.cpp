// How cloaked golems come out of thin air, and go again.
#include "shared/creatures/cloaked_golem/cloak.h"

#include "gameplay/light/lights.h"
#include "gameplay/views/frame_capture.h"
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "main/models/model_lighting.h"
#include "shared/creatures/golem/golem_body.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace cloaked_golem {

using namespace golem;

namespace {

constexpr s32 CLEAR = 0, GLASS = 255, HALF_GLASS = 128;
constexpr s32 NO_OUTLINE = 0, OUTLINE = 4096, DECOY_OUTLINE = 2816, DIM_OUTLINE = 2048;
constexpr s16 NO_SHADOW = -1, SHADOW = 128;
constexpr s16 HALF = 2048;

// The outline is kept in the model's shading word, not in the Cloak, so whatever else writes that
// word changes the outline too.
u32& _outline(const Task* task) {
    return task->extra.tmd->shading.word;
}
/// Whether all of it is there.
bool _drawOutline(const Task* task, s32 step, s32 most) {
    const s32 outline = std::min(static_cast<s32>(_outline(task)) + step, most);
    _outline(task) = static_cast<u32>(outline);
    return outline == most;
}
bool _wipeOutline(const Task* task, s32 step, s32 least) {
    // Signed before the subtraction: 100 less 512 is -412 here and stops at the lower limit, where
    // unsigned it would wrap to a huge number. An outline already below the limit is lifted to it
    // at once.
    const s32 outline = std::max(static_cast<s32>(_outline(task)) - step, least);
    _outline(task) = static_cast<u32>(outline);
    return outline == least;
}

bool _clear(Cloak& cloak) {
    // The division drops its remainder: for 10 frames the step is 25, and full glass takes an 11th
    // frame to lose the last 5. glassFrames must be 1 to 255, as a greater one gives a step of 0
    // that never ends.
    cloak.glass = static_cast<s16>(std::max(cloak.glass - GLASS / cloak.glassFrames, CLEAR));
    return cloak.glass == CLEAR;
}
bool _cloud(Cloak& cloak, s32 most) {
    cloak.glass = static_cast<s16>(std::min(cloak.glass + GLASS / cloak.glassFrames, most));
    return cloak.glass == most;
}
void _deepenShadow(Cloak& cloak) {
    cloak.shade = static_cast<s16>(std::min(cloak.shade + SHADOW / cloak.glassFrames, s32{SHADOW}));
}
void _fadeShadow(Cloak& cloak) {
    cloak.shade = static_cast<s16>(std::max(cloak.shade - SHADOW / cloak.glassFrames, s32{NO_SHADOW}));
}

/// First the glass, then its outline. True when nothing is left.
bool _close(const Task* task, Cloak& cloak) {
    // The outline waits for full glass, as && skips it before that. From an open cloak with 10 and
    // 8 frames, the glass is full in the 11th; the outline starts in that same frame and is gone
    // in the 18th.
    return _cloud(cloak, GLASS) && _wipeOutline(task, OUTLINE / cloak.outlineFrames, NO_OUTLINE);
}

// --- A decoy sinks to half its height, then gets narrow as it rises again.

void _squeeze(const Task* task, Cloak& cloak) {
    const s16 step = cloak.isTorn ? 512 : 256;
    // With a step of 256 the height falls from 4096 to 2048 in 4 frames; then in 8 more the width
    // falls to 2048 while the height grows to 6144, half as much again as at first. A torn one
    // takes 2 and 4 frames.
    if (!cloak.isFlat) {
        cloak.high = static_cast<s16>(cloak.high - 2 * step);
        cloak.isFlat = cloak.high <= HALF;
    } else if (cloak.wide > HALF) {
        cloak.wide = static_cast<s16>(cloak.wide - step);
        cloak.high = static_cast<s16>(cloak.high + 2 * step);
    }
    GfxCoord& root = rootOf(task);
    // Each frame scales the saved matrix anew; scaling the last result would multiply the shares
    // up. Columns 0 and 1 are the figure's own width and height, whichever way it is turned.
    root.coord = cloak.standing;
    for (s16(&row)[3] : root.coord.m) {
        row[0] = static_cast<s16>(row[0] * cloak.wide >> 12);
        row[1] = static_cast<s16>(row[1] * cloak.high >> 12);
    }
    root.composeStamp = 0;
}

void _dropDecoy(const Task* task, Cloak& cloak) {
    _squeeze(task, cloak);
    if (_close(task, cloak)) {
        // The squeezed matrix must not stay behind in the root, so zero angles replace it with an
        // unscaled, unturned one.
        constexpr SVECTOR UPRIGHT = {};
        RotMatrix(&UPRIGHT, &rootOf(task).coord);
        cloak.state = CLOAK_HIDES;
    }
    cloak.shade = NO_SHADOW;
}

// --- It fails: the golem flickers until something else happens to the cloak.

void _flickerTo(Cloak& cloak, CloakState next) {
    // The phase lasts 2 to 17 frames, but the fade is planned for up to 15 more, so it is often
    // cut short. With 5 and 12 the glass moves by 21 a frame and has come 105 far when it turns
    // back.
    const s32 time = (randomNext() & 15) + 2;
    const s32 share = time + (randomNext() & 15);
    cloak.change(next, static_cast<s16>(share), static_cast<s16>(share));
    cloak.flickerFrames = static_cast<s16>(time);
}

void _crackle(const Task* task, s16 frame) {
    constexpr s32 SIZE = 256;
    if (frame & 1) {
        const s32 above = randomNext() & 255, ahead = randomNext() & 255;
        const SVECTOR at = {0, static_cast<s16>(-above), static_cast<s16>(ahead), 0};
        effectSpawn(EFFECT_FLASH_BURST, &partOf(task, GOLEM_CHEST), SIZE, &at);
    }
}

void _dim(const Task* task, Cloak& cloak) {
    if (_cloud(cloak, HALF_GLASS)) {
        _wipeOutline(task, OUTLINE / cloak.outlineFrames, DIM_OUTLINE);
    }
    _fadeShadow(cloak);
    if (--cloak.flickerFrames <= 0) {
        _flickerTo(cloak, CLOAK_BRIGHTENS);
    }
    // A living golem is relit before this step, so the tint shows in its next frame. A flash that
    // is already set stays.
    if (cloak.tint == TINT_NONE) {
        cloak.tint = TINT_DIM;
    }
}

void _brighten(const Task* task, Cloak& cloak) {
    if (_drawOutline(task, OUTLINE / cloak.outlineFrames, OUTLINE)) {
        _clear(cloak);
    }
    _deepenShadow(cloak);
    if (--cloak.flickerFrames <= 0) {
        _flickerTo(cloak, CLOAK_DIMS);
    }
}

void _change(const Task* task, Cloak& cloak, s16 frame) {
    switch (cloak.state) {
    case CLOAK_HIDES:
        cloak.shade = NO_SHADOW;
        break;
    case CLOAK_OPENS:
        if (_drawOutline(task, OUTLINE / cloak.outlineFrames, OUTLINE) && _clear(cloak)) {
            cloak.state = CLOAK_IS_OPEN;
        }
        _deepenShadow(cloak);
        break;
    case CLOAK_IS_OPEN:
        cloak.shade = SHADOW;
        break;
    case CLOAK_CLOSES:
        if (_close(task, cloak)) {
            cloak.state = CLOAK_HIDES;
        }
        _fadeShadow(cloak);
        break;
    case CLOAK_SHOWS_DECOY:
        if (_drawOutline(task, DECOY_OUTLINE / cloak.outlineFrames, DECOY_OUTLINE) && _clear(cloak)) {
            cloak.state = CLOAK_HAS_DECOY;
        }
        cloak.shade = NO_SHADOW;
        break;
    case CLOAK_HAS_DECOY:
        cloak.shade = NO_SHADOW;
        break;
    case CLOAK_DROPS_DECOY:
        _dropDecoy(task, cloak);
        break;
    case CLOAK_FAILS:
        _flickerTo(cloak, CLOAK_DIMS);
        break;
    case CLOAK_DIMS:
        _dim(task, cloak);
        _crackle(task, frame);
        break;
    case CLOAK_BRIGHTENS:
        _brighten(task, cloak);
        _crackle(task, frame);
        break;
    }
}

} // namespace

// The frame counts are left alone, so change() must set them before a state that divides by them
// runs.
void cloakBegin(const Task* task, Cloak& cloak, bool isOpen) {
    cloak.state = isOpen ? CLOAK_IS_OPEN : CLOAK_HIDES;
    cloak.glass = isOpen ? CLEAR : GLASS;
    cloak.shade = isOpen ? SHADOW : NO_SHADOW;
    _outline(task) = isOpen ? OUTLINE : NO_OUTLINE;
    modelLightingSetLayerMaterials(cloak.glass);
}

void cloakDropDecoy(const Task* task, Cloak& cloak, bool isTorn, s16 forGlass, s16 forOutline) {
    cloak.change(CLOAK_DROPS_DECOY, forGlass, forOutline);
    cloak.isTorn = isTorn;
    cloak.isFlat = false;
    // Every step of the drop scales from this, so it must be taken while the root is whole; a
    // second call in mid-drop would take the squeezed figure for the full one.
    cloak.standing = rootOf(task).coord;
    cloak.wide = cloak.high = ONE;
}

void cloakStep(const Task* task, Cloak& cloak, s16 frame) {
    frameCaptureBehind(partOf(task, GOLEM_CHEST), 12);
    _change(task, cloak, frame);
    if (cloak.state == CLOAK_HIDES) {
        task->extra.tmd->flags = TMD_HIDDEN;
    }
    modelLightingSetLayerMaterials(cloak.glass);
}

void cloakRelight(Enemy* enemy, Task* task, Cloak& cloak) {
    relight(enemy, task);
    if (cloak.tint == TINT_FLASH) {
        worldCoordSetModelAmbientColor(task->extra.tmd, 4095, 4095, 4095);
    } else if (cloak.tint == TINT_DIM) {
        worldCoordSetModelAmbientColor(task->extra.tmd, 0, 0, 1024);
    }
    cloak.tint = TINT_NONE;
    // A fading shade can land on 0 on its way to -1, as 128 does in steps of 8. That counts as no
    // shadow too.
    golemCastShadow(task, cloak.shade ? cloak.shade : NO_SHADOW);
}

void cloakRelease() {
    modelLightingSetLayerMaterials(CLEAR);
}

} // namespace cloaked_golem
