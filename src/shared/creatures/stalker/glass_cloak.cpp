// How gray and ivory stalkers hide and show themselves.
#include "shared/creatures/stalker/glass_cloak.h"

#include "gameplay/views/frame_capture.h"
#include "main/models/model_lighting.h"

namespace stalker {

namespace {

// Fades a stalker in and out with two eased values, how much glass covers it and how much of its
// body is there, and its shadow goes along with the body. cloakStep() takes the change set in the
// cloak through three phases, a frame at a time, and ends it with CLOAK_RESTS. The end of a
// showing also sets the pace of the next hiding. The corpse functions write the same values
// directly, without phases.
constexpr s16 CLEAR = 0, GLASS = 255;
constexpr s16 GONE = 0, SOLID = 4096;
constexpr s16 NO_SHADOW = 0, SHADOW = 255;

// The shift rounds down, so a falling value reaches its goal, while a rising one stalls just
// short: from 252 towards 255, 3 >> 2 is 0. Rising values therefore need a threshold and a last
// jump.
void _ease(s16& value, s16 goal, s32 shift = 2) {
    value = static_cast<s16>(value + ((goal - value) >> shift));
}
void _showBody(const Task* task, const GlassCloak& cloak) {
    task->extra.tmd->shading.word = static_cast<u32>(cloak.solid);
}

// begin() resets only the phase, so the count of a new phase starts here.
void _next(GlassCloak& cloak) {
    cloak.phase++;
    cloak.frames = 0;
}

/// How long it takes until it is hidden again, by its hit points.
void _setPace(const Enemy* enemy, GlassCloak& cloak) {
    struct Pace {
        s16 hold, rest, restInLight;
    };
    constexpr Pace PACES[] = {{16, 0, 32}, {32, 64, 64}, {48, 128, 128}, {64, 192, 192}, {80, 256, 256}};
    constexpr s16 HOLD_IN_LIGHT = 8192;
    const s32 hp = enemy->hp, most = enemy->hpMax;
    const s32 least[] = {(most >> 2) + (most >> 1), most >> 2, most >> 3, most >> 4};
    s32 row = 0;
    // `least` has no entry for row 4, so the loop must stop there. With hpMax 1600 the limits are
    // 1200, 400, 200 and 100: 300 hit points pass two of them and give row 2, a hold of 48 frames.
    while (row != 4 && hp <= least[row]) {
        row++;
    }
    cloak.holdFrames = cloak.isLit ? HOLD_IN_LIGHT : PACES[row].hold;
    cloak.restFrames = cloak.isLit ? PACES[row].restInLight : PACES[row].rest;
    // A countdown that still runs isn't started anew.
    cloak.rests = cloak.rests ? cloak.rests : cloak.restFrames;
}

void _hide(Enemy* enemy, const Task* task, Body& body, GlassCloak& cloak) {
    constexpr s16 NEARLY_GLASS = 248;
    switch (cloak.phase) {
    case 0:
        _ease(cloak.glass, GLASS);
        if (cloak.glass >= NEARLY_GLASS) {
            cloak.glass = GLASS;
            _next(cloak);
        }
        return modelLightingSetLayerMaterials(cloak.glass);
    case 1:
        if (++cloak.frames > cloak.holdFrames) {
            _next(cloak);
        }
        return;
    default:
        _ease(cloak.solid, GONE);
        _ease(body.shade, NO_SHADOW);
        _showBody(task, cloak);
        if (cloak.solid == GONE) {
            // It stays lockable until its body is gone. This replaces the whole flag value, not
            // one bit.
            enemy->node.state.parts.flags = cloak.isInScene
                                                ? WORLD_TARGET_NOT_LOCKABLE
                                                : WORLD_TARGET_NOT_LOCKABLE | WORLD_TARGET_KEEP_SCANNED;
            body.shade = NO_SHADOW;
            cloak.change = CLOAK_RESTS;
        }
    }
}

void _show(Enemy* enemy, const Task* task, Body& body, GlassCloak& cloak) {
    constexpr s16 NEARLY_SOLID = 4080, STANDS = 17, NEARLY_CLEAR = 8;
    switch (cloak.phase) {
    case 0:
        // It can be locked on again from the first frame of its return.
        enemy->node.state.parts.flags = cloak.isInScene ? 0 : WORLD_TARGET_KEEP_SCANNED;
        _ease(cloak.solid, SOLID);
        _ease(body.shade, SHADOW);
        if (cloak.solid >= NEARLY_SOLID) {
            cloak.solid = SOLID;
            body.shade = SHADOW;
            _next(cloak);
        }
        return _showBody(task, cloak);
    case 1:
        if (++cloak.frames == STANDS) {
            _next(cloak);
        }
        return;
    default:
        _ease(cloak.glass, CLEAR);
        if (cloak.glass <= NEARLY_CLEAR) {
            cloak.glass = CLEAR;
            cloak.change = CLOAK_RESTS;
            _setPace(enemy, cloak);
        }
        modelLightingSetLayerMaterials(cloak.glass);
    }
}

} // namespace

void cloakBegin(const Task* task, Body& body, GlassCloak& cloak, bool isOpen) {
    constexpr s16 HOLD_HIDDEN = 16, HOLD_OPEN = 8192;
    cloak.glass = isOpen ? CLEAR : GLASS;
    cloak.solid = isOpen ? SOLID : GONE;
    body.shade = isOpen ? SHADOW : NO_SHADOW;
    // _setPace() runs only when a showing ends, so the first hold is set here.
    cloak.holdFrames = isOpen ? HOLD_OPEN : HOLD_HIDDEN;
    _showBody(task, cloak);
    modelLightingSetLayerMaterials(cloak.glass);
}

void cloakStep(Enemy* enemy, const Task* task, Body& body, GlassCloak& cloak) {
    if (cloak.change == CLOAK_HIDES) {
        _hide(enemy, task, body, cloak);
    } else if (cloak.change == CLOAK_SHOWS) {
        _show(enemy, task, body, cloak);
    }
}

void cloakCapture(const Task* task) {
    frameCaptureBehind(partOf(task, SPINE), 30);
}

void cloakOpenCorpse(const Task* task, Body& body, GlassCloak& cloak) {
    cloak.glass = CLEAR;
    cloak.solid = SOLID;
    body.shade = SHADOW;
    _showBody(task, cloak);
    modelLightingSetLayerMaterials(cloak.glass);
}

void cloakFadeCorpse(const Task* task, Body& body, GlassCloak& cloak, s32 shadeShift) {
    constexpr s32 SLOWLY = 4;
    // With this shift a rising glass settles at 240, since 15 >> 4 is 0, while the body does get
    // to 0.
    _ease(cloak.glass, GLASS, SLOWLY);
    _ease(cloak.solid, GONE, SLOWLY);
    _ease(body.shade, NO_SHADOW, shadeShift);
    _showBody(task, cloak);
    modelLightingSetLayerMaterials(cloak.glass);
}

void cloakRelease() {
    modelLightingSetLayerMaterials(CLEAR);
}

} // namespace stalker
