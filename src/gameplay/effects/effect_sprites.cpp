// Effects of one picture: smoke, dust, blood, flashes and fire that play their cells and end.
//
// Their argument: bits 0-11 the size, 12-15 the frames for each cell, 16-23 the speed, 24-27 where they
// drift, 28-29 how many more there are, 30-31 how smoke mixes with what is behind it. 0 asks for the usual.
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/weapon_flash.h"
#include "main/memory/random.h"

#include <algorithm>

namespace {

constexpr s16 EFFECT_SPRITE_DEFAULT_SIZE = 512;
constexpr s32 SIZE_PER_SPEED = 256;

// What the spawn argument asks for, with its zeros filled in. 0x32FF1400 is a size of 1024, 1
// frame a cell, speed 255, drift 2, three more and blend 0; a plain 0 is size 512, 1 frame a cell
// and speed 2.
struct SpriteArgument {
    s32 size, ticks, speed, drift, more, blend;

    explicit constexpr SpriteArgument(u32 word)
        : size(word & 0xFFF), ticks(word >> 12 & 15), speed(word >> 16 & 255), drift(word >> 24 & 15),
          more(word >> 28 & 3), blend(static_cast<s32>(word >> 30)) {
        size = size ? size : EFFECT_SPRITE_DEFAULT_SIZE;
        // At least 1, because _play divides the age by it.
        ticks = std::max(ticks, 1);
        // This needs the size after its default is filled in. A size below 256 comes out with
        // speed 0, and such an effect gets no sideways drift.
        speed = speed ? speed : size / SIZE_PER_SPEED;
    }
};
// Cleared in the word that the others are spawned with, so that they bring none themselves.
constexpr u32 EFFECT_SPRITE_MORE_BITS = 3u << 28;

enum SpriteDrift : s32 {
    SPRITE_DRIFT_UP = 0,
    SPRITE_DRIFT_AROUND = 1,
    SPRITE_DRIFT_NONE = 2,
};

struct Color {
    u8 red, green, blue; // 128 leaves the picture's own
};

/// What isn't light first takes some of what is behind it away.
struct SpriteLook {
    u16 palette; // of what it gives
    Color takes, gives;
};

struct SpriteKind {
    EffectStrip cells;
    SpriteLook look;
    s16 spread;        // units a frame for each step of speed
    s16 lift, gravity; // units a frame, and more of them in each frame
};

constexpr Color NOTHING = {0, 0, 0};

// Spread, lift and gravity are left at 0, so it stays where it was spawned unless the spawner gave
// it a velocity.
constexpr SpriteKind MUZZLE_SPARK = {.cells = EFFECT_CELLS_SPARK,
                                     .look = {EFFECT_PALETTE_FIRE, NOTHING, {160, 160, 160}}};
constexpr SpriteKind DUST = {
    .cells = EFFECT_CELLS_WISP, .look = {EFFECT_PALETTE_GREY, {34, 36, 38}, {62, 56, 46}}, .spread = 3};
// The look is empty here and in SMOKE because their tasks choose one from a table and pass it to
// _play beside the kind.
constexpr SpriteKind HIT_PUFF = {
    .cells = EFFECT_CELLS_SPLASH, .look = {}, .spread = 2, .lift = 24, .gravity = 6};
constexpr SpriteKind EXPLOSION = {
    .cells = EFFECT_CELLS_EXPLOSION, .look = {EFFECT_PALETTE_FIRE, NOTHING, {74, 74, 74}}, .spread = 6};
constexpr SpriteKind SMOKE = {.cells = EFFECT_CELLS_WISP, .look = {}, .spread = 8};
constexpr SpriteKind ADDITIVE_PUFF = {
    .cells = EFFECT_CELLS_PUFF, .look = {EFFECT_PALETTE_FIRE, NOTHING, {128, 128, 128}}, .spread = 4};
constexpr SpriteKind FIRE_BURST = {.cells = EFFECT_CELLS_EXPLOSION,
                                   .look = {EFFECT_PALETTE_FLARE_HOT, NOTHING, {128, 128, 128}},
                                   .spread = 2};

/// By the argument's blend: thick, a glow, dark, thin.
constexpr SpriteLook _gSmokeLooks[] = {
    {EFFECT_PALETTE_GREY, {30, 30, 30}, {60, 60, 60}},
    {EFFECT_PALETTE_GREY, NOTHING, {72, 72, 72}},
    {EFFECT_PALETTE_GREY, {14, 14, 14}, NOTHING},
    {EFFECT_PALETTE_GREY, NOTHING, {30, 30, 30}},
};
/// Blood, and that of creatures that have another one.
constexpr SpriteLook _gHitPuffLooks[] = {
    {EFFECT_PALETTE_GREY, {40, 128, 128}, {84, 4, 2}},
    {EFFECT_PALETTE_GREY, {70, 40, 120}, {60, 84, 20}},
};

void _addLayer(const EffectPoint& at, s32 halfDiagonal, s32 angle, const SpriteKind& kind, u16 palette,
               s32 cell, BlendMode blend, const Color& color) {
    // Adding or subtracting black changes nothing, so no primitive is spent on it.
    if (color.red | color.green | color.blue) {
        const u8 rgb[3] = {color.red, color.green, color.blue};
        effectAddSprite(at, halfDiagonal, angle, effectCell(kind.cells, cell, palette, blend), rgb);
    }
}

/// Blood or dust before the very eye would be a few huge texels.
constexpr s32 LARGEST_HALF_DIAGONAL = 130;
bool _isLight(const SpriteLook& look) {
    return !(look.takes.red | look.takes.green | look.takes.blue);
}

void _draw(const Task* task, const SpriteKind& kind, const SpriteLook& look, s32 cell) {
    const EffectWork& work = *effectWorkOf(task);
    EffectPoint at;
    if (effectProject(effectCoordOf(task), &at)) {
        // Grows with the cell and shrinks with the distance: twice the depth gives half the size
        // on screen.
        const s32 halfDiagonal = work.scale * (kind.cells.width - 1) / at.depth;
        // Only looks that take something away are dropped when they come this near. Pure light is
        // drawn at any size.
        if (halfDiagonal > LARGEST_HALF_DIAGONAL && !_isLight(look)) {
            return;
        }
        // What is linked later is drawn first.
        _addLayer(at, halfDiagonal, work.angle, kind, look.palette, cell, BLEND_ADD, look.gives);
        // Always in the grey palette, whatever palette the light has. If this call came before the
        // other, the light would be drawn first and then darkened.
        _addLayer(at, halfDiagonal, work.angle, kind, EFFECT_PALETTE_GREY, cell, BLEND_SUBTRACT, look.takes);
    }
}

SVECTOR _velocity(const SpriteKind& kind, const SpriteArgument& argument) {
    // Dust of size 768 with no speed given has speed 3, and with a spread of 3 a reach of 9.
    const s32 reach = argument.speed * kind.spread;
    SVECTOR velocity = {0, static_cast<s16>(-kind.lift), 0, 0};
    // The test for 0 also guards the remainder below, which would otherwise divide by 0.
    if (reach != 0 && argument.drift != SPRITE_DRIFT_NONE) {
        velocity.vx = effectAnyWay(reach);
        velocity.vz = effectAnyWay(reach);
        // Drifting up always adds at least the reach: with 9 it is -9 to -26. Drifting around may
        // go up or down, on top of the kind's own lift.
        velocity.vy += argument.drift == SPRITE_DRIFT_AROUND
                           ? effectAnyWay(reach)
                           : static_cast<s16>(-reach - randomNext() % (2 * reach));
    }
    return velocity;
}

bool _isZero(const SVECTOR& vector) {
    return !(vector.vx | vector.vy | vector.vz);
}

/// The spawner may have given the effect a velocity of its own.
void _begin(Task* task, const SpriteKind& kind, const SpriteArgument& argument) {
    EffectWork& work = *effectWorkOf(task);
    work.scale = static_cast<s16>(argument.size);
    // Chosen once and kept in the work, so the picture doesn't turn while its cells play.
    work.angle = randomAngle();
    if (_isZero(work.move)) {
        work.move = _velocity(kind, argument);
    }
    task->state = 1;
}

void _play(Task* task, const SpriteKind& kind, const SpriteLook& look) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    // Decoded again in every turn; only the size is copied into the work.
    const SpriteArgument argument(task->spawnArg1.unsignedValue);
    if (task->state == 0) {
        _begin(task, kind, argument);
    }
    // The age counts moving turns. With 2 frames a cell, ages 0 and 1 show cell 0, ages 2 and 3
    // show cell 1.
    const s32 cell = work.age / argument.ticks;
    // Tested before anything is drawn, so no cell past the end of the strip is asked for.
    if (cell >= kind.cells.count) {
        effectKillTask(&work, task);
        return;
    }
    effectRecompose(frame);
    _draw(task, kind, look, cell);
    // Drawing comes before the step, so the first picture is at the spawn place. In a turn that
    // doesn't move, the same cell is drawn again in the same place.
    if (turn == EFFECT_TURN_MOVES) {
        work.age++;
        effectMoveBy(frame, work.move);
        // Added after the step, so the first step has the bare lift. A hit puff without drift
        // rises 24, then 18, then 12 units.
        work.move.vy += kind.gravity;
    }
}

/// Those that come in numbers: the first one brings the others.
void _playWithMore(Task* task, s32 effectId, const SpriteKind& kind, const SpriteLook& look) {
    const u32 word = task->spawnArg1.unsignedValue;
    // _play moves the state on from 0, so the others have to be spawned before it is called.
    // Nothing new is spawned while the effects are being cancelled.
    if (task->state == 0 && gRoomEffectState->effectControl == ROOM_EFFECT_CONTROL_RUNNING) {
        for (s32 i = 0; i < SpriteArgument(word).more; i++) {
            // Each of them starts at this effect's frame and rolls its own angle and drift.
            // 0x10002600 brings one more, with 0x2600.
            effectSpawn(effectId, effectCoordOf(task), word & ~EFFECT_SPRITE_MORE_BITS, nullptr);
        }
    }
    _play(task, kind, look);
}

// --- Flashes, which shrink or flicker in one place

struct FlashKind {
    EffectStrip cells;
    const u16* palettes; // by the argument's high half
    u8 paletteCount;
    // `jitter` is a divisor: 256 adds 0 to 255 to the size, 1 adds nothing, and 0 is not allowed.
    s32 frames, jitter;
    bool fades, shrinks;
};

constexpr u16 _gElectricPalettes[] = {EFFECT_PALETTE_SHARD, EFFECT_PALETTE_CLOUD_SPARK};
constexpr u16 _gFlarePalettes[] = {EFFECT_PALETTE_FLARE_HOT};
constexpr FlashKind FLASH_BURST = {EFFECT_CELLS_CLOUD, _gElectricPalettes, 2, 6, 256, false, false};
constexpr FlashKind SPARK_FADE = {EFFECT_CELLS_CLOUD, _gElectricPalettes, 2, 12, 64, true, false};
constexpr FlashKind IMPACT_FLASH = {EFFECT_CELLS_FLARE, _gFlarePalettes, 1, 5, 1, false, true};

void _flash(Task* task, const FlashKind& kind) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    if (work.age >= kind.frames) {
        effectKillTask(&work, task);
        return;
    }
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    const TaskArgHalves argument = task->spawnArg1.halves;
    const s32 left = kind.frames - work.age;
    // Only the size is used of what SpriteArgument decodes, so a low half of 0 still means 512.
    s32 size = SpriteArgument(argument.low).size + randomNext() % kind.jitter;
    if (kind.shrinks) {
        // An impact flash of 1536 is drawn at 1536, 1228, 921, 614 and 307 in its five frames.
        size = size * left / kind.frames;
    }
    // A new angle in every turn, even one that doesn't move, so a flash goes on flickering while
    // the actors stand still.
    const s32 angle = randomAngle();
    EffectPoint at;
    if (effectProject(frame, &at)) {
        // A fading flash starts at 160, brighter than its picture, and reaches 13 in the last of
        // 12 frames.
        const u8 light = static_cast<u8>(kind.fades ? 160 * left / kind.frames : 128);
        const u8 rgb[3] = {light, light, light};
        // A high half outside the table takes the nearest palette instead of reading past its end.
        const u16 palette = kind.palettes[std::clamp<s32>(argument.high, 0, kind.paletteCount - 1)];
        effectAddSprite(at, size * (kind.cells.width - 1) / at.depth, angle,
                        effectCell(kind.cells, work.age % kind.cells.count, palette, BLEND_ADD), rgb);
    }
    // Adds 1 in a moving turn and 0 in any other, so the flash doesn't run out while the actors
    // are paused.
    work.age += turn == EFFECT_TURN_MOVES;
}

constexpr s16 MUZZLE_FLARE_FRAMES = 2;

void _muzzleFlare(Task* task, s32 layers) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    if (work.age >= MUZZLE_FLARE_FRAMES) {
        effectKillTask(&work, task);
        return;
    }
    GfxCoord* const frame = effectCoordOf(task);
    effectRecompose(frame);
    // Half as large in its second frame, and each further layer is half of the one before. 768
    // with two layers draws 768 and 384, then 384 and 192.
    const s32 size = SpriteArgument(task->spawnArg1.unsignedValue).size >> work.age;
    for (s32 layer = 0; layer < layers; layer++) {
        _effectDrawMuzzleFlash(frame, size >> layer, randomAngle());
    }
    work.age += turn == EFFECT_TURN_MOVES;
}

} // namespace

void effectSpriteTask34(Task* task) {
    _muzzleFlare(task, 1);
}
void effectSpriteTask72(Task* task) {
    _muzzleFlare(task, 2);
}
void effectSpriteTask35(Task* task) {
    _play(task, MUZZLE_SPARK, MUZZLE_SPARK.look);
}
void effectSpriteTask54(Task* task) {
    _playWithMore(task, EFFECT_DUST_PUFF, DUST, DUST.look);
}
// The two bits that count more effects elsewhere choose the blood here: 0 takes the first look, 1
// to 3 the second. That is why it calls _play, which spawns no others.
void effectSpriteTask55(Task* task) {
    _play(task, HIT_PUFF, _gHitPuffLooks[SpriteArgument(task->spawnArg1.unsignedValue).more != 0]);
}
void effectSpriteTask5C(Task* task) {
    _playWithMore(task, EFFECT_EXPLOSION, EXPLOSION, EXPLOSION.look);
}
void effectSpriteTask70(Task* task) {
    // The blend has two bits, so it can't point past the four looks.
    _playWithMore(task, EFFECT_SMOKE_PUFF, SMOKE,
                  _gSmokeLooks[SpriteArgument(task->spawnArg1.unsignedValue).blend]);
}
void effectSpriteTask80(Task* task) {
    _playWithMore(task, EFFECT_ADDITIVE_PUFF, ADDITIVE_PUFF, ADDITIVE_PUFF.look);
}
void effectSpriteTaskE2(Task* task) {
    _play(task, FIRE_BURST, FIRE_BURST.look);
}
void effectSpriteTask76(Task* task) {
    _flash(task, IMPACT_FLASH);
}
void effectSpriteTaskE0(Task* task) {
    _flash(task, FLASH_BURST);
}
void effectSpriteTaskE1(Task* task) {
    _flash(task, SPARK_FADE);
}
