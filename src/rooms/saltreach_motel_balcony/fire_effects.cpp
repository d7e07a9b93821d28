// What flies off the balcony while the burner tears it down and sets it on fire: debris, sparks, smoke,
// flames.
//
// An effect's argument: bits 0 to 11 its size, 16 and 17 its look, the highest ones how it starts.
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/room_effect_ids.h"
#include "main/memory/random.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/particles/drift.h"
#include "rooms/saltreach_motel_balcony/balcony_effects.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <iterator>

namespace {

// Moves and draws what flies about, one task to a piece, and runs two bursts that throw such
// pieces. Each frame a piece passes through _runs, which starts it once from its argument; then it
// moves, is drawn, ages and in the end kills its own task. What it knows lies in its EffectWork,
// where pos serves as speed, last bounce or lifetime once the piece has started. Debris and sparks
// can come to rest before they end, while puffs and flames move to the last. The bursts draw
// nothing themselves and go round _runs.
enum FireState : s32 { FIRE_STARTS, FIRE_FLIES, FIRE_RESTS };

struct Argument {
    s16 size;
    u8 look;
    bool isUpward, isLoose, isSlow; // bits 31, 30, 29
};
// 0x80010080 gives size 128, look 1 and upward; 0x20010400 gives size 1024, look 1 and slow. Two
// bits let the look be 3, for which there is no picture, so whoever draws by it has to hold it to
// 2.
Argument _argumentOf(const Task* task) {
    const u32 word = task->spawnArg1.unsignedValue;
    return {static_cast<s16>(word & 0xFFF), static_cast<u8>(word >> 16 & 3), (word >> 31 & 1) != 0,
            (word >> 30 & 1) != 0, (word >> 29 & 1) != 0};
}

// The offset of a new effect isn't needed any more.
s16& _speedOf(EffectWork& work) {
    return work.pos.vx;
}
s16& _lastBounceOf(EffectWork& work) {
    return work.pos.vy;
}

// Replays count the random numbers: braces take them from left to right.
bool _hasWay(const EffectWork& work) {
    // A way that is there at the start is kept by the pieces that ask; all three at 0 means that
    // one has to be picked.
    return work.move.vx || work.move.vy || work.move.vz;
}
/// As what it came from is turned; of length 4096.
void _takeWay(const Task* task, const SVECTOR& way) {
    EffectWork& work = *effectWorkOf(task);
    work.move = effectTurned(effectCoordOf(task), way);
    VectorNormalSS(&work.move, &work.move);
}

/// In the middle of the picture, which is `scale` large. Null for its own colours.
void _drawSpinning(const Task* task, const EffectCell& cell, s32 fade) {
    const EffectWork& work = *effectWorkOf(task);
    const u8 grey = static_cast<u8>(fade), rgb[3] = {grey, grey, grey};
    EffectPoint at;
    if (effectProject(effectCoordOf(task), &at)) {
        effectAddSprite(at, work.scale * cell.span / at.depth, work.angle, cell, fade ? rgb : nullptr);
    }
}

/// What all of them do first. False when there is nothing more to do in this frame.
bool _runs(Task* task, void (*start)(const Task*), void (*draw)(const Task*)) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return false;
    }
    EffectWork& work = *effectWorkOf(task);
    effectRecompose(effectCoordOf(task));
    // A held piece is still drawn, but its caller gets false and returns, so it neither moves nor
    // ages.
    if (turn == EFFECT_TURN_HELD) {
        draw(task);
        return false;
    }
    if (task->state == FIRE_STARTS) {
        work.scale = _argumentOf(task).size;
        // This has to come before the start, which writes the speed of debris or the lifetime of a
        // flame here. The last bounce relies on beginning at 0.
        work.pos = {};
        start(task);
        task->state = FIRE_FLIES;
    }
    return true;
}

// --- Debris bounces, and lies for a while

constexpr s16 DEBRIS_FADES = 60, DEBRIS_GONE = 90;

void _drawDebris(const Task* task) {
    using namespace saltreach_motel_balcony;
    const EffectWork& work = *effectWorkOf(task);
    const s32 look = std::min<s32>(_argumentOf(task).look, std::ssize(DEBRIS_CELLS) - 1);
    // Up to frame 59 the 0 keeps the picture's own colours. At 60 the sum is -136, which the mask
    // makes 120; it then falls by 4 a frame to 4 at frame 89, the last one drawn. So it never
    // meets 0 on the way, which would bring the full colours back.
    const s32 fade = work.age < DEBRIS_FADES ? 0 : (104 - 4 * work.age) & 255;
    _drawSpinning(
        task,
        effectCell(DEBRIS_CELLS[look], work.index & 7, static_cast<u16>(DEBRIS_PALETTE + look), BLEND_ADD),
        fade);
}

void _startDebris(const Task* task) {
    EffectWork& work = *effectWorkOf(task);
    _speedOf(work) = 160;
    // Frames to a picture, 0 to 7. With 0 the picture stays the same, and _flyDebris tests for it
    // before it divides.
    work.period = static_cast<s16>(randomNext() & 7);
    work.index = static_cast<s16>(randomNext() & 7);
    work.angle = static_cast<s16>(randomNext() & 0xFFF);
    work.step = effectUpTo(512, 1023);
    if (!_hasWay(work)) {
        _takeWay(task, _argumentOf(task).isUpward
                           ? SVECTOR{effectUpTo(64, 127), static_cast<s16>(32 + (randomNext() & 255)),
                                     effectUpTo(64, 127), 0}
                           : driftAnyWay());
    }
}

/// Half as fast, and between where it went and where the surface faces.
void _bounce(Task* task, const SVECTOR& normal) {
    constexpr s16 SOON = 7, SLOW = 32;
    EffectWork& work = *effectWorkOf(task);
    work.move = shortVector((work.move.vx + normal.vx) / 2, (work.move.vy + normal.vy) / 2,
                            (work.move.vz + normal.vz) / 2);
    // Falling lengthens the way and the mean changes it again, so it is brought back to 4096
    // before the speed is applied.
    VectorNormalSS(&work.move, &work.move);
    _speedOf(work) /= 2;
    work.step /= 2;
    effectMoveBy(effectCoordOf(task), effectScaled(work.move, _speedOf(work)));
    // The speed goes 160, 80, 40, 20, so the first two bounces never end the flight. From the
    // third on it comes to rest if the last bounce was at most 7 frames ago; after a longer hop it
    // flies on.
    if (work.age - _lastBounceOf(work) > SOON || _speedOf(work) >= SLOW) {
        _lastBounceOf(work) = work.age;
    } else {
        task->state = FIRE_RESTS;
    }
}

void _flyDebris(Task* task) {
    constexpr s32 GRAVITY = 40960;
    EffectWork& work = *effectWorkOf(task);
    work.angle += work.step;
    work.index += work.period && work.age % work.period == 0;
    const SVECTOR step = effectScaled(work.move, _speedOf(work));
    SVECTOR normal;
    if (effectIsBlocked(effectCoordOf(task), step, &normal)) {
        // The bounce takes a step of its own, so neither the blocked step nor the pull is applied
        // in this frame.
        _bounce(task, normal);
        return;
    }
    effectMoveBy(effectCoordOf(task), step);
    // The step is way times speed, so the pull is divided by the speed to make all debris fall
    // alike: 256 at 160, 512 at 80. Halving can bring the speed to 0, which mustn't divide. At 1
    // the pull would be 40960, more than 16 bits hold, hence the limit.
    if (_speedOf(work) > 0) {
        work.move.vy = static_cast<s16>(std::min(work.move.vy + GRAVITY / _speedOf(work), INT16_MAX));
    }
}

// --- Sparks fall, and puff on the ground

constexpr s16 SPARK_FADES = 20, SPARK_GONE = 30;

void _startSpark(const Task* task) {
    EffectWork& work = *effectWorkOf(task);
    work.index = static_cast<s16>(randomNext() & 7);
    // A spark only ever falls straight down, so this is all of its way that counts.
    work.move.vy = static_cast<s16>(randomNext() & 255);
}

void _drawSpark(const Task* task) {
    using namespace saltreach_motel_balcony;
    const EffectWork& work = *effectWorkOf(task);
    const EffectCell cell = effectCell(SPARK_CELLS, work.index % SPARK_CELLS.count, SPARK_PALETTE, BLEND_ADD);
    // From frame 20 to 29 the grey goes from 120 to 12. At first the product is too large for a
    // byte, as 360 wraps to 104, but the sprite isn't given it before frame 20.
    const u8 grey = static_cast<u8>(12 * (SPARK_GONE - work.age)), rgb[3] = {grey, grey, grey};
    EffectPoint at;
    if (effectProject(effectCoordOf(task), &at)) {
        effectAddUprightSprite(at, work.scale * cell.span / at.depth, cell,
                               work.age < SPARK_FADES ? nullptr : rgb);
    }
}

// --- Smoke drifts

constexpr s16 PUFF_FRAMES = 12;

void _drawPuff(const Task* task) {
    using namespace saltreach_motel_balcony;
    const EffectWork& work = *effectWorkOf(task);
    const u16 palette = puffPalette(std::min<s32>(_argumentOf(task).look, 2), work.index);
    const EffectCell cell = effectCell(PUFF_CELLS, work.index, palette, BLEND_ADD);
    EffectPoint at;
    if (effectProject(effectCoordOf(task), &at)) {
        const s32 size = work.scale * cell.span / at.depth;
        // The size is worked out first, so this changes the depth the sprite is sorted by and not
        // how large it is.
        at.depth++;
        effectAddSprite(at, size, work.angle, cell, nullptr);
    }
}

void _startPuff(const Task* task) {
    constexpr s16 SPEED = 128, SLOWER = 64;
    EffectWork& work = *effectWorkOf(task);
    const Argument argument = _argumentOf(task);
    s16 speed = SPEED;
    // Frames to a picture, 1 to 4 and never 0, as the task divides by it. With twelve pictures a
    // puff lives for 12 to 48 frames.
    work.period = static_cast<s16>(1 + (randomNext() & 3));
    work.angle = static_cast<s16>(randomNext() & 0xFFF);
    work.index = 0;
    if (!_hasWay(work)) {
        // Loose goes before upward, and loose or slow halves the speed: 0xA0000400 goes upward at
        // 64, 0x20010400 sideways at 64, 0x10400 sideways at 128. A puff that came with a way goes
        // at 128 whatever its bits say.
        speed = argument.isLoose || argument.isSlow ? SLOWER : SPEED;
        _takeWay(task, argument.isLoose ? driftAnyWay()
                       : argument.isUpward
                           ? SVECTOR{effectUpTo(16, 31), effectUpTo(0, 255), effectUpTo(16, 31), 0}
                           : SVECTOR{effectUpTo(128, 255), static_cast<s16>(randomNext() & 15),
                                     effectUpTo(128, 255), 0});
    }
    // From here on it is the step of one frame and no longer a way of length 4096.
    work.move = effectScaled(work.move, speed);
}

// --- Flames lick

s16 _flameFramesOf(EffectWork& work) {
    return work.pos.vz;
}

void _drawFlame(const Task* task) {
    using namespace saltreach_motel_balcony;
    constexpr s16 FADES = 10;
    EffectWork& work = *effectWorkOf(task);
    const s32 look = work.index % FLAME_CELLS.count, left = _flameFramesOf(work) - work.age;
    const EffectCell cell = effectCell(FLAME_CELLS, look, static_cast<u16>(FLAME_PALETTE + look), BLEND_ADD);
    // A flame of 14 frames keeps its own colours for four of them, then fades from 120 to 12. One
    // of 5 frames is dim from the start, at 60.
    const u8 grey = static_cast<u8>(12 * left), rgb[3] = {grey, grey, grey};
    EffectPoint at;
    if (effectProject(effectCoordOf(task), &at)) {
        const s32 size = work.scale * cell.span / at.depth;
        at.y = static_cast<s16>(at.y - size / 2); // it stands on its point
        effectAddUprightSprite(at, size, cell, left > FADES ? nullptr : rgb);
    }
}

void _startFlame(const Task* task) {
    EffectWork& work = *effectWorkOf(task);
    const Argument argument = _argumentOf(task);
    work.index = static_cast<s16>(randomNext() % 10);
    // The lifetime, 5 to 14 frames; _runs has cleared pos just before.
    work.pos.vz = static_cast<s16>(5 + randomNext() % 10);
    if (!_hasWay(work)) {
        _takeWay(task, driftAnyWay());
    }
    // Upward is asked first, so a flame with both bits goes at 8 and not at 128.
    work.move = effectScaled(work.move, argument.isUpward ? 8 : argument.isLoose ? 128 : 32);
}

// --- Bursts, which throw others

struct Piece {
    s32 effect;
    u32 argument;
    // It is used as a mask, so it has to be one less than a power of two. 255 on 0x10100 gives
    // 0x101FF at most, which stays within the bits of the size.
    u16 more; // up to so much is added to it
};
constexpr s32 DEBRIS = EffectRow::saltreachNightMotelBalconyDebrisTask,
              PUFF = EFFECT_SALTREACH_NIGHT_MOTEL_DRIFT_PUFF,
              SPARK = EffectRow::saltreachNightMotelBalconyFallingParticleTask;

// What the table leaves out is 0: no times means that the burst is over, and no effect means that
// the second piece is unused.
struct Wave {
    u8 times;
    Piece pieces[2];
};
/// By the argument; each takes a frame.
constexpr Wave _gWaves[][3] = {
    {{8, {{DEBRIS, 0x100, 255}}}, {4, {{DEBRIS, 0x10100, 255}, {PUFF, 0x400}}}},
    {{6, {{DEBRIS, 0x80, 127}}}, {3, {{DEBRIS, 0x10080, 127}, {PUFF, 0x400}}}},
    {{4, {{PUFF, 0x40000300}}}, {4, {{DEBRIS, 0x80000080, 127}}}, {2, {{DEBRIS, 0x80010080, 127}}}},
    {{8, {{PUFF, 0x10400}}}, {8, {{DEBRIS, 0x100, 255}}}},
    {{8, {{PUFF, 0x10400}}}},
};

void _throw(GfxCoord* from, const Piece& piece, const SVECTOR* at = nullptr) {
    // A piece without a spread takes no random number, which matters to the count that replays
    // keep.
    const u32 more = piece.more ? randomNext() & piece.more : 0;
    effectSpawn(piece.effect, from, static_cast<s32>(piece.argument + more), at);
}
void _throw(GfxCoord* from, const Wave& wave) {
    for (s32 i = 0; i < wave.times; i++) {
        for (const Piece& piece : wave.pieces) {
            if (piece.effect) {
                _throw(from, piece);
            }
        }
    }
}

} // namespace

void saltreachNightMotelBalconyDebrisTask(Task* task) {
    if (!_runs(task, _startDebris, _drawDebris)) {
        return;
    }
    // At rest it is still drawn and still ages, so it lies there until its 90 frames are over.
    if (task->state == FIRE_FLIES) {
        _flyDebris(task);
    }
    _drawDebris(task);
    if (++effectWorkOf(task)->age >= DEBRIS_GONE) {
        effectKillTask(effectWorkOf(task), task);
    }
}

void saltreachNightMotelBalconyFallingParticleTask(Task* task) {
    constexpr s16 GRAVITY = 6;
    constexpr u32 SLOW_PUFF = 0x20010400;
    if (!_runs(task, _startSpark, _drawSpark)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == FIRE_FLIES) {
        work.index++;
        effectMoveBy(frame, {0, work.move.vy, 0, 0});
        work.move.vy += GRAVITY;
        // y grows downwards, so above 0 means that it has come through the ground.
        if (frame->coord.t[1] > 0) {
            if (work.age < SPARK_GONE) {
                // The spark's size is added to 1024: the lamp's sparks of 256 to 767 make puffs of
                // 1280 to 1791, still below the 4096 where other bits begin.
                effectSpawn(PUFF, frame, static_cast<s32>(SLOW_PUFF + static_cast<u32>(work.scale)), nullptr);
            }
            // This ends the fall and keeps a second puff from being thrown in the next frame.
            task->state = FIRE_RESTS;
        }
    }
    _drawSpark(task);
    if (++work.age >= SPARK_GONE) {
        effectKillTask(&work, task);
    }
}

void saltreachNightMotelBalconyDriftPuffTask(Task* task) {
    if (!_runs(task, _startPuff, _drawPuff)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    effectMoveBy(effectCoordOf(task), work.move);
    work.move.vy--;
    _drawPuff(task);
    // The second count moves only when the first part holds, once in each period. The puff ends as
    // it gets to 12, so no cell or palette past the last is drawn.
    if (++work.age % work.period == 0 && ++work.index >= PUFF_FRAMES) {
        effectKillTask(&work, task);
    }
}

void saltreachNightMotelBalconyFlameTask(Task* task) {
    if (!_runs(task, _startFlame, _drawFlame)) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    work.index++;
    // Less y is higher, so the flame is pulled up a little harder each frame.
    work.move.vy--;
    effectMoveBy(effectCoordOf(task), work.move);
    _drawFlame(task);
    if (++work.age >= _flameFramesOf(work)) {
        effectKillTask(&work, task);
    }
}

void saltreachNightMotelBalconyBreakBurstTask(Task* task) {
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    const s32 kind = std::clamp<s32>(task->spawnArg1.value, 0, std::ssize(_gWaves) - 1);
    // The state counts the waves. The end of the row is tested first, so that nothing behind it is
    // read; shorter rows stop at a wave without times. Argument 0 throws 8 pieces of debris, then
    // 4 more with 4 puffs, and ends in the third frame.
    if (task->state == std::ssize(_gWaves[kind]) || !_gWaves[kind][task->state].times) {
        effectKillTask(effectWorkOf(task), task);
        return;
    }
    _throw(effectCoordOf(task), _gWaves[kind][task->state++]);
}

/// It showers as long as one looks at it from close by, else it dies away.
void saltreachNightMotelBalconyLampBurstTask(Task* task) {
    constexpr u8 CLOSE_VIEW = 39;
    constexpr s32 FRAMES = 150, SMOKES = 120;
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const lamp = effectCoordOf(task);
    const auto around = [](s32 half) { return effectUpTo(half, 2 * half - 1); };
    // The age stands still in this view, so the shower has no end here. Coming back brings it on
    // again, until 150 frames in all have been spent in other views.
    if (gGameSession->location.view == CLOSE_VIEW) {
        if (!(randomNext() & 3)) {
            const SVECTOR at = {around(256), around(256), around(256), 0};
            const u32 size = randomNext() & 511;
            const s32 draw = randomNext();
            // This can come out as 3, which _drawDebris shows as look 2.
            const u32 look = static_cast<u32>(draw + draw / 3) & 3;
            _throw(lamp, {DEBRIS, (0x80000100 | look << 16) + size}, &at);
        }
        if (randomNext() % 3 == 0) {
            const SVECTOR at = {around(256), around(256), around(256), 0};
            _throw(lamp, {SPARK, 256, 511}, &at);
        }
        if (randomNext() % 7 == 0) {
            const SVECTOR at = {around(128), 0, around(128), 0};
            _throw(lamp, {PUFF, 0xA0000400, 511}, &at);
        }
        return;
    }
    // The chance sinks with age: almost one in four at first, about one in eight at 75, and none
    // at 149, as the remainder is never larger than that.
    if (work.age < randomNext() % FRAMES && !(randomNext() & 3)) {
        const SVECTOR at = {around(128), static_cast<s16>(randomNext() & 0x7FF), around(128), 0};
        _throw(lamp, {PUFF, 0x80000400, 511}, &at);
    }
    // This one thins out sooner, and nothing more comes from frame 119 on.
    if (work.age < randomNext() % SMOKES && !(randomNext() & 3)) {
        const SVECTOR at = {around(256), 3072, around(256), 0};
        _throw(lamp, {PUFF, 0x20010400, 511}, &at);
    }
    if (++work.age >= FRAMES) {
        effectKillTask(&work, task);
    }
}
