// The flame of Ostrane's sword: a jet that follows the blade, lights the pad, and sprays four kinds of
// sprites.
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/light/lights.h"
#include "main/memory/random.h"
#include "stages/meridane/actors/helicopter_landing_pad_ostrane/ostrane.h"

#include <algorithm>
#include <span>

namespace {

using namespace landing_pad_ostrane;

// A sprite's argument: its size, and whether it moves.
constexpr s32 SIZE = 0xFFF, MOVES = 0x10000;

// --- The jet. `age` counts the frames in which it dies, `scale` is how far it has grown.

/// Sprays of a frame. Those whose bits are 0 in a number that is drawn, and those without bits always.
struct Spray {
    // A mask over one random number: two bits make a chance of one in four, three bits one in
    // eight.
    s16 bits;
    s32 effect;
    s16 reach, y; // along the blade, and below it
    s32 size;
    bool grows = false; // with the flame
};
// As a mask it would ask for a number of 0, so _isDue tests for it first and divides instead.
constexpr s16 EVERY_THIRD = -1; // of the numbers
constexpr s16 SHORT = 640, LONG = 704;

// Their size is 0 here because the jet's own growth is added; _burn lets that grow to at least 16
// before it sprays.
constexpr Spray _gBurns[] = {{0, EFFECT_OSTRANE_GOLEM_FLAME, LONG, 64, 0, true},
                             {0, EFFECT_OSTRANE_GOLEM_FLAME, LONG, 64, 0, true}},
                _gBurnsByChance[] = {
                    {0x03, EFFECT_OSTRANE_GOLEM_FLAME, SHORT, 64, MOVES, true},
                    {0x06, EFFECT_OSTRANE_FLAME_TONGUE, SHORT, 0, MOVES, true},
                    {0x0C, EFFECT_OSTRANE_FLAME_SPRITE, SHORT, 0, 0, true},
                    {EVERY_THIRD, EFFECT_OSTRANE_FLAME_SPRITE, SHORT, 128, MOVES | 128},
                    {0x30, EFFECT_OSTRANE_GUNFIRE_PARTICLE, SHORT, -128, 384},
};
constexpr Spray _gBlasts[] = {{0, EFFECT_OSTRANE_GOLEM_FLAME, SHORT, 64, MOVES | 256},
                              {0, EFFECT_OSTRANE_GOLEM_FLAME, SHORT, 64, MOVES | 256},
                              {0, EFFECT_OSTRANE_GOLEM_FLAME, SHORT, 64, MOVES | 256}},
                _gBlastsByChance[] = {
                    {0x07, EFFECT_OSTRANE_FLAME_SPRITE, SHORT, 0, 256},
                    {0x06, EFFECT_OSTRANE_FLAME_SPRITE, SHORT, 128, MOVES | 128},
                    {0x1C, EFFECT_OSTRANE_GUNFIRE_PARTICLE, SHORT, -128, 384},
};
// The rows without bits come in every frame of the dying flame, the others by one shared number.
constexpr Spray _gDies[] = {
    {0x07, EFFECT_OSTRANE_GOLEM_FLAME, LONG, 64, 128},
    {0x06, EFFECT_OSTRANE_GOLEM_FLAME, SHORT, 64, MOVES | 128},
    {0, EFFECT_OSTRANE_FLAME_TONGUE, SHORT, 0, MOVES | 256},
    {0, EFFECT_OSTRANE_FLAME_TONGUE, SHORT, 0, MOVES | 256},
    {0x1C, EFFECT_OSTRANE_FLAME_SPRITE, SHORT, 0, 256},
    {0x38, EFFECT_OSTRANE_FLAME_SPRITE, SHORT, 128, MOVES | 128},
    {0, EFFECT_OSTRANE_GUNFIRE_PARTICLE, SHORT, -128, 384},
    {0, EFFECT_OSTRANE_GUNFIRE_PARTICLE, SHORT, -128, 384},
};
constexpr Spray _gSmokes[] = {{0, EFFECT_OSTRANE_GUNFIRE_PARTICLE, SHORT, 128, 256}};

// For the number 24, the mask 0x03 finds no bit and is due, 0x0C finds the 8 and is not, and
// EVERY_THIRD is due since 24 >> 3 is 3. Masks that share a bit, such as 0x03 and 0x06, are not
// independent of each other.
bool _isDue(const Spray& spray, s32 chance) {
    return spray.bits == EVERY_THIRD ? (chance >> 3) % 3 == 0 : !(chance & spray.bits);
}

// With the chance left at 0 each row is due, which suits the tables that hold no masks. A row that
// is not due draws no random numbers.
void _spray(Task* jet, std::span<const Spray> sprays, s32 chance = 0) {
    constexpr s32 HILT = 128, SIZES = 0xF0;
    for (const Spray& spray : sprays) {
        if (!_isDue(spray, chance)) {
            continue;
        }
        // The blade runs towards negative x: a SHORT reach gives -128 to -767, a LONG one -128 to
        // -831.
        const SVECTOR at = {static_cast<s16>(-(randomNext() % spray.reach) - HILT), spray.y, 0, 0};
        // Adds 0 to 240 in steps of 16. The sum must stay below 0x1000, or it would leave the bits
        // of SIZE; the largest here is 384 + 240 = 624, and MOVES passes through the addition
        // unharmed.
        const s32 size = spray.size + (spray.grows ? effectWorkOf(jet)->scale : 0) + (randomNext() & SIZES);
        landingPadSpawnEffect(jet, spray.effect, effectCoordOf(jet), size, &at);
    }
}

constexpr s32 LIGHT = 2;

void _light(const Task* jet, s32 frames, s32 inner, s32 outer) {
    effectLightRoom(LIGHT, effectCoordOf(jet), frames, {4096, 2048, 1024, inner, outer});
}
void _lightUp(const Task* jet) {
    // Renewed in each frame of burning, so the 16 frames run out only after the flame stops asking
    // for light.
    constexpr s32 FRAMES = 16, INNER = 8000, OUTER = 10000;
    _light(jet, FRAMES, INNER, OUTER);
}

/// It shrinks unless the flame renews it. When it is out, so is the flame.
void _dimLight(Task* jet) {
    constexpr s32 LEAST = 400;
    // A reference to the slot and no copy: the second test of framesLeft has to see what _light
    // has just set.
    const WorldCoordTransientPointLight& light = gWorldCoordTransientPointLights[LIGHT];
    // A light that is out already must not switch the flame off, or an order given to a dark jet
    // would be wiped before it is carried out.
    if (!light.framesLeft) {
        return;
    }
    const s32 inner = light.light.inner;
    // The inner radius loses 400 a frame until it is 400 or less; the outer one stays.
    _light(jet, light.framesLeft - 1, inner > LEAST ? inner - LEAST : inner, light.light.outer);
    if (!light.framesLeft) {
        EffectWork& flame = *effectWorkOf(jet);
        jet->spawnArg1 = FLAME_OFF;
        // The next flame grows from nothing, and the next death counts from its first frame.
        flame.age = flame.scale = 0;
    }
}

void _burn(Task* jet) {
    constexpr s16 GROWTH = 16, LARGEST = 256;
    EffectWork& flame = *effectWorkOf(jet);
    // Reaches its full 256 after 16 frames, and comes before the sprays, which add it to their
    // sizes.
    flame.scale = std::min<s16>(flame.scale + GROWTH, LARGEST);
    _spray(jet, _gBurns);
    _lightUp(jet);
    _spray(jet, _gBurnsByChance, randomNext());
}

// Unlike _burn it leaves the growth alone: the sizes in its tables are fixed.
void _blast(Task* jet) {
    _lightUp(jet);
    _spray(jet, _gBlasts);
    _spray(jet, _gBlastsByChance, randomNext());
}

// Frames 1 to 29 still throw flames under full light, and 30 to 59 give smoke under a small glow.
// From 60 on nothing renews the light, so it runs out and _dimLight sets FLAME_OFF.
void _die(Task* jet) {
    constexpr s16 FLAMES_FOR = 30, SMOKES_FOR = 60;
    constexpr s32 GLOWS = 4, GLOW = 400; // the room and the jet both count it down
    // Drawn in each frame of dying, also when only smoke is left; moving it into the branch would
    // shift the random numbers that follow.
    const s32 chance = randomNext();
    const s16 age = ++effectWorkOf(jet)->age;
    if (age < FLAMES_FOR) {
        _spray(jet, _gDies, chance);
        _lightUp(jet);
    } else if (age < SMOKES_FOR) {
        _light(jet, GLOWS, GLOW, GLOW);
        _spray(jet, _gSmokes);
    }
}

} // namespace

/// His owner tells it when to end: scenes that cancel effects only darken it.
void helicopterLandingPadOstraneFlameJetTask(Task* task) {
    // Three cases: while effects run, it works or, once released, ends; on a cancel it puts out
    // its light and ends only if released; in any other state it waits, even when released.
    const s16 control = gRoomEffectState->effectControl;
    const bool isReleased = task->spawnArg1.value == FLAME_IS_RELEASED;
    if (control >= ROOM_EFFECT_CONTROL_CANCEL_MIN) {
        // Set directly, without _dimLight, so the owner's order stays in spawnArg1 and the flame
        // takes it up again once effects run.
        gWorldCoordTransientPointLights[LIGHT].framesLeft = 0;
    }
    if (isReleased && (control == ROOM_EFFECT_CONTROL_RUNNING || control >= ROOM_EFFECT_CONTROL_CANCEL_MIN)) {
        effectKillTask(effectWorkOf(task), task);
        return;
    }
    if (control != ROOM_EFFECT_CONTROL_RUNNING) {
        return;
    }
    if (task->state == 0) {
        effectStayWithParent(task, false);
        task->state = 1;
    }
    effectRecompose(effectCoordOf(task));
    // Must come before the switch: the flame then renews what was taken off here, and a flame that
    // has just gone out is read as FLAME_OFF and sprays nothing.
    _dimLight(task);
    switch (task->spawnArg1.value) {
    case FLAME_BURNS:
        _burn(task);
        break;
    case FLAME_BLASTS:
        _blast(task);
        break;
    case FLAME_DIES:
        _die(task);
        break;
    }
}

// --- Its sprites. `scale` is the size, `angle` how long a flame lives, `period` how fast it rises.

namespace {

// What sets the four kinds apart. frames being 0 chooses several things at once in the code below:
// a life by chance, the fading, and the glow on the floor.
struct Sprite {
    EffectStrip cells;
    s16 cellFrames = 1;
    u16 palette;
    bool hasPaletteEach = false; // for each cell
    BlendMode blend = BLEND_ADD;
    u8 height;
    s16 frames;          // 0: up to 16, by chance, and it fades
    s16 usualSize = 512; // for a size of 0
    bool alwaysMoves = false;
    bool falls = false; // and is the narrower for it
};

constexpr Sprite _gFlame = {
    .cells = {704, 0, 0, 32, 40, 6, 6}, .palette = 0x4380, .height = 40, .frames = 0, .usualSize = 0};
constexpr Sprite _gTongue = {.cells = {704, 0, 112, 32, 48, 8, 8},
                             .palette = 0x43C0,
                             .hasPaletteEach = true,
                             .height = 48,
                             .frames = 8};
constexpr Sprite _gBurningPiece = {.cells = {704, 0, 160, 32, 48, 12, 8},
                                   .palette = 0x43C8,
                                   .hasPaletteEach = true,
                                   .height = 48,
                                   .frames = 12,
                                   .falls = true};
constexpr Sprite _gSmoke = {.cells = {704, 128, 208, 32, 32, 4, 4},
                            .cellFrames = 2,
                            .palette = 0x4382,
                            .blend = BLEND_SUBTRACT,
                            .height = 32,
                            .frames = 8,
                            .alwaysMoves = true};

/// The first time that it can be seen: until then it has no size, and a flame no life.
void _kindle(Task* task, const Sprite& kind) {
    constexpr s32 LONGEST = 15, SPEEDS = 48;
    EffectWork& sprite = *effectWorkOf(task);
    const s32 argument = task->spawnArg1.value;
    // Only the low 12 bits, so that the MOVES flag does not count as size.
    const s16 size = static_cast<s16>(argument & SIZE);
    sprite.scale = size ? size : kind.usualSize;
    if (!kind.frames) {
        // 0 to 15, which makes a life of 1 to 16 turns.
        sprite.angle = static_cast<s16>(randomNext() & LONGEST);
    }
    if (argument & MOVES || kind.alwaysMoves) {
        // 0 to 47 units a frame; a sprite that draws 0 stays in its place.
        sprite.period = static_cast<s16>(randomNext() % SPEEDS);
    }
    task->state = 1;
}

/// 128 leaves it as it is.
s32 _brightness(const EffectWork& sprite, const Sprite& kind) {
    constexpr s32 FADES_FOR = 8, FULL = 128;
    // The last eight frames fade in steps of 16: 7 left still gives 128, 3 left gives 64, and 0
    // left gives 16. A flame with a shorter life begins dimmed.
    const s32 left = sprite.angle - sprite.age;
    return kind.frames || left >= FADES_FOR ? FULL : 16 * left + 16;
}

void _draw(const EffectPoint& at, const EffectWork& sprite, const Sprite& kind) {
    const s32 frame = sprite.age / kind.cellFrames % kind.cells.count;
    const u8 shade = static_cast<u8>(_brightness(sprite, kind));
    const u8 rgb[3] = {shade, shade, shade};
    const u16 palette = static_cast<u16>(kind.palette + (kind.hasPaletteEach ? frame : 0));
    const EffectCell cell = effectCell(kind.cells, frame, palette, kind.blend);
    // Added with no size, for its cell, palette and blending; the corners are set below, since
    // these sprites need a height apart from their width.
    POLY_FT4* const quad = effectAddSprite(at, 0, 0, cell, shade < 128 ? rgb : nullptr);
    // The speed serves as a shift here: 3 leaves an eighth of the width. The mask keeps it below
    // 32, as a wider shift of an s32 is undefined, so 40 counts as 8.
    const s32 narrowing = kind.falls ? sprite.period & 31 : 0;
    const s32 width = cell.span * sprite.scale / at.depth >> narrowing;
    const s32 height = (kind.height - 1) * sprite.scale / at.depth;
    quad->x0 = quad->x2 = static_cast<s16>(at.x - width);
    quad->x1 = quad->x3 = static_cast<s16>(at.x + width);
    quad->y0 = quad->y1 = static_cast<s16>(at.y - height);
    quad->y2 = quad->y3 = static_cast<s16>(at.y + height);
    // The last row of the picture, not the one after it: 39 below the first for a height of 40.
    quad->v2 = quad->v3 = static_cast<u8>(cell.v + kind.height - 1);
}

void _glowOnFloor(const GfxCoord& flame, const EffectWork& sprite) {
    // A copy, so that putting it down on the floor does not move the flame itself. It is composed
    // anew because it still holds the flame's old place.
    GfxCoord below = flame;
    below.coord.t[1] = 0;
    effectRecompose(&below);
    effectDrawGroundGlow(&below, sprite.scale / 2, _brightness(sprite, _gFlame));
}

void _run(Task* task, const Sprite& kind) {
    const EffectTurn turn = effectTakeTurn(task);
    // Besides these two and EFFECT_TURN_MOVES a turn can be one that only draws: the sprite stays
    // on the screen but neither moves nor ages.
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    EffectWork& sprite = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    EffectPoint at;
    if (effectProject(frame, &at)) {
        // Inside the projection, so a sprite that is out of view stays unkindled. A flame then
        // still has angle 0 and ends with its first moving turn, while the other kinds live out
        // their frames.
        if (task->state == 0) {
            _kindle(task, kind);
        }
        _draw(at, sprite, kind);
        // Only flames above the floor glow, and only at odd ages, so the glow flickers.
        if (!kind.frames && frame->coord.t[1] < 0 && sprite.age & 1) {
            _glowOnFloor(*frame, sprite);
        }
    }
    if (turn != EFFECT_TURN_MOVES) {
        return;
    }
    constexpr s32 FALL = 56;
    // Up is negative. A piece that falls does so by 56 a frame whatever its speed, but one whose
    // speed is 0 hangs still; the others rise by their speed.
    frame->coord.t[1] += !kind.falls ? -sprite.period : sprite.period ? FALL : 0;
    // An angle of 0 still means one turn, hence the 1 that is added.
    if (++sprite.age >= (kind.frames ? kind.frames : sprite.angle + 1)) {
        effectKillTask(&sprite, task);
    }
}

} // namespace

void helicopterLandingPadOstraneGolemFlameTask(Task* task) {
    _run(task, _gFlame);
}
void helicopterLandingPadOstraneFlameTongueTask(Task* task) {
    _run(task, _gTongue);
}
void helicopterLandingPadOstraneFlameSpriteTask(Task* task) {
    _run(task, _gBurningPiece);
}
void helicopterLandingPadOstraneGunfireParticleTask(Task* task) {
    _run(task, _gSmoke);
}
