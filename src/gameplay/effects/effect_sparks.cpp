// Effects that are thrown: sparks as lines, points and embers, which fall and bounce.
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/random.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

// The limits for a spark that obeys _fly: its first turn throws it, each moving turn after that
// ages, accelerates and moves it, and the task draws it only if _fly says it still lives. A hidden
// turn never reaches _fly, so a spark neither ages nor falls while it is hidden.
struct Flight {
    s16 speed, lift; // units a frame: at most to any side, and upwards
    s16 gravity;
    s16 frames;
    bool bounces;
};
constexpr Flight LINE_SPARK = {90, 50, 7, 14, false};
constexpr Flight PIXEL_SPARK = {40, 50, 6, 26, true};
constexpr Flight BOUNCING_SPARK = {30, 56, 6, 40, true};

/// The spawner may have given the spark a velocity of its own.
void _throw(EffectWork& work, const Flight& flight) {
    // The three are ORed together, so one component that is not 0 is enough to keep the spawner's
    // velocity whole.
    if (!(work.move.vx | work.move.vy | work.move.vz)) {
        // For a speed of 90 the remainder is 0 to 179, which gives 90 down to -89.
        const auto aside = [&] { return static_cast<s16>(flight.speed - randomNext() % (2 * flight.speed)); };
        work.move.vx = aside();
        work.move.vz = aside();
        // Negative is up. With a lift of 50 this runs from 25 down to -74, so some sparks start
        // out falling.
        work.move.vy = static_cast<s16>(flight.lift / 2 - randomNext() % (2 * flight.lift));
    }
}

/// False once the spark has gone out.
bool _fly(Task* task, const Flight& flight, EffectTurn turn) {
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    // The first turn throws without moving or ageing, whether or not it is a moving one, so the
    // spark is first seen where it was spawned.
    if (task->state == 0) {
        task->state = 1;
        _throw(work, flight);
    } else if (turn == EFFECT_TURN_MOVES) {
        // With 14 frames the spark is drawn at ages 0 to 13, and the 14th moving turn ends it.
        if (++work.age >= flight.frames) {
            // The false below keeps the callers from reading the work or the frame after this.
            effectKillTask(&work, task);
            return false;
        }
        // Gravity comes first, so the test for a hit and the step both use the new velocity.
        work.move.vy += flight.gravity;
        SVECTOR normal;
        // The normal is read only in this branch, after effectIsBlocked has said yes.
        if (flight.bounces && effectIsBlocked(frame, work.move, &normal)) {
            // Half of its speed is left, away from what it hit.
            const s32 into =
                (work.move.vx * normal.vx + work.move.vy * normal.vy + work.move.vz * normal.vz) >> 12;
            // Normals count 4096 as one, hence the shift by 12 above. Taking the part along the
            // normal away once would leave the spark sliding along the surface; twice turns it
            // round. A fall of 40 on flat ground becomes a rise of 20 after the halving.
            const SVECTOR back = effectScaled(normal, 2 * into);
            // In the turn of a hit only the velocity changes. The spark stays in front of the
            // surface and leaves it in the next moving turn.
            work.move = shortVector((work.move.vx - back.vx) / 2, (work.move.vy - back.vy) / 2,
                                    (work.move.vz - back.vz) / 2);
        } else {
            effectMoveBy(frame, work.move);
        }
    }
    effectRecompose(frame);
    return true;
}

struct Rgb {
    u8 red, green, blue;
};

/// Bright at the head.
void _drawLine(const EffectPoint& head, const EffectPoint& tail, const Rgb& color) {
    LINE_G2* const line = allocPrim<LINE_G2>();
    SetLineG2(line);
    line->r0 = color.red, line->g0 = color.green, line->b0 = color.blue;
    // Green and blue fall off faster than red, so the tail is redder: 255, 190, 90 ends as 63, 23,
    // 11.
    line->r1 = color.red / 4, line->g1 = color.green / 8, line->b1 = color.blue / 8;
    line->x0 = head.x, line->y0 = head.y;
    line->x1 = tail.x, line->y1 = tail.y;
    // The depth of the head sorts the whole line, however far back the tail lies.
    addPrim(otEntryAtDepth(head.depth), line);
    gpuSetPrimitiveBlendMode(line, BLEND_ADD, head.depth);
}

/// From where the frame is back along its way.
void _drawTrail(const GfxCoord* frame, const SVECTOR& way, const Rgb& color) {
    SVECTOR inView;
    // Only the rotation of the view applies here, since a way has a direction but no place. It can
    // then be taken from the translation of workm, which is already in view space.
    ApplyMatrixSV(&gGfxViewCoord.workm, &way, &inView);
    MATRIX behind = frame->workm;
    behind.t[0] -= inView.vx;
    behind.t[1] -= inView.vy;
    behind.t[2] -= inView.vz;
    EffectPoint head, tail;
    // Both ends must project; a trail with one end out of view is left out whole.
    if (effectProject(frame, &head) && effectProject(behind, nullptr, &tail)) {
        _drawLine(head, tail, color);
        // A line is one pixel thick: a second one beside it shows at any distance.
        head.x++;
        tail.x++;
        _drawLine(head, tail, color);
    }
}

// Falls in a straight line from the full colour at age 0: 255 at age 7 of 14 gives 127. The
// callers pass an age below `frames`, so it doesn't turn negative.
Rgb _faded(const Rgb& color, s32 age, s32 frames) {
    const auto fade = [&](u8 level) { return static_cast<u8>(level * (frames - age) / frames); };
    return {fade(color.red), fade(color.green), fade(color.blue)};
}

constexpr Rgb _gLineColors[] = {{255, 190, 90}, {190, 220, 255}};
constexpr Rgb PELLET = {255, 230, 180};
// At most 24 steps of 360 units, so a pellet reaches 8640 units before it ends.
constexpr s16 PELLET_FRAMES = 24, PELLET_SPEED = 360;

} // namespace

void effectLineTask92(Task* task) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn != EFFECT_TURN_ENDED && turn != EFFECT_TURN_HIDDEN && _fly(task, LINE_SPARK, turn)) {
        const EffectWork& work = *effectWorkOf(task);
        const Rgb& color = _gLineColors[task->spawnArg1.value != 0];
        _drawTrail(effectCoordOf(task), work.move, _faded(color, work.age, LINE_SPARK.frames));
    }
}

/// Straight along `move`, a direction, until it meets something.
void effectLineTaskA3(Task* task) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    // Worked out anew each turn, and `move` itself stays a direction. Storing the product back
    // would make the step grow from turn to turn.
    const SVECTOR step = effectScaled(work.move, PELLET_SPEED);
    if (turn == EFFECT_TURN_MOVES) {
        // The way ahead is tested before the step is taken, so the pellet ends in front of what it
        // meets and isn't drawn in that turn.
        if (++work.age > PELLET_FRAMES || effectIsBlocked(frame, step, nullptr)) {
            effectKillTask(&work, task);
            return;
        }
        effectMoveBy(frame, step);
    }
    effectRecompose(frame);
    _drawTrail(frame, step, PELLET);
}

void effectTileTaskA4(Task* task) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN || !_fly(task, PIXEL_SPARK, turn)) {
        return;
    }
    const s16 age = effectWorkOf(task)->age;
    EffectPoint at;
    if (effectProject(effectCoordOf(task), &at)) {
        const Rgb color = _faded({255, 220, 140}, age, PIXEL_SPARK.frames);
        TILE* const tile = allocPrim<TILE>();
        SetTile(tile);
        tile->x0 = at.x;
        tile->y0 = at.y;
        // Two pixels each way at any distance; only the colour shows its age.
        tile->w = tile->h = 2;
        tile->r0 = color.red, tile->g0 = color.green, tile->b0 = color.blue;
        addPrim(otEntryAtDepth(at.depth), tile);
        gpuSetPrimitiveBlendMode(tile, BLEND_ADD, at.depth);
    }
}

void effectSpriteTask7C(Task* task) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN || !_fly(task, BOUNCING_SPARK, turn)) {
        return;
    }
    const s16 age = effectWorkOf(task)->age;
    EffectPoint at;
    if (effectProject(effectCoordOf(task), &at)) {
        const s32 size = task->spawnArg1.value & 0xFFF;
        // The cells are spread over the whole life. The age is at most 39 of 40 here, so the
        // result stays below the count.
        const s32 cell = age * EFFECT_CELLS_EMBER.count / BOUNCING_SPARK.frames;
        effectAddUprightSprite(at, size * (EFFECT_CELLS_EMBER.width - 1) / at.depth,
                               effectCell(EFFECT_CELLS_EMBER, cell, EFFECT_PALETTE_FIRE, BLEND_ADD), nullptr);
    }
}
