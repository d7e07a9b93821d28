// What is seen in the nursery: the telephone's light, and in the scene of their flight the door that bursts,
// the window's splinters, and dust that stays in the air.
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/room_effect_ids.h"
#include "main/frame/display.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/models/tmd.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/particles/drift.h"
#include "rooms/kit/particles/splinter.h"
#include "rooms/shelter_b6_nursery/dust.h"
#include "rooms/shelter_b6_nursery/nursery.h"
#include "stages/verdance/verdance_rooms.h"
#include "vantic/libgte.h"

CY_MODEL("shelter_b6_nursery", gShelterB6NurseryModel07BAC, 1);

namespace {

// Numbers as viewGetMappedIndex gives them; _showView and the door's pieces compare with them.
constexpr u8 VIEW_OF_DOOR = 12, VIEW_OF_WINDOW = 13;

/// What a scene has ordered. Splinters fly once, as wide and large as their number says.
struct Cues {
    bool isFast;
    u16 splinters;
};
// Filled by shelterB6NurserySetEffectCues, read in _showView, and emptied at the start, when the
// call is answered and when the splinters have flown.
Cues _gEffectCues;

enum Shown : u8 { NOTHING_BROKEN, DOOR_BROKEN, WINDOW_BROKEN };
// Remembers how far the flight has come, so that the door bursts once and the dust stays after the
// window. It moves only forward until _start sets it back.
Shown _gShown;

enum Anchor : u8 { TELEPHONE, BEHIND_DOOR, UNDER_WINDOW, IN_THE_MIDDLE, IN_PASSAGE, FARTHER_IN_PASSAGE };
constexpr SVECTOR _gEffectAnchors[] = {{6170, -80, -860, 0}, {3000, -1000, 0, 0}, {5500, 0, 2500, 0},
                                       {6000, 0, 0, 0},      {4000, 0, -1000, 0}, {2000, 0, 0, 0}};

// --- Dust

void _raiseDust(Anchor anchor) {
    // The random bits vary the two lowest fields without spilling into those above: at most
    // 0x2303300 + 0x11FF = 0x23044FF.
    constexpr s32 SLOW = 0x2303300, SIZE_AND_WAY = 0x11FF;
    effectSpawn(EffectRow::shelterB6NurseryAnimatedParticleTask, nullptr,
                SLOW + (randomNext() & SIZE_AND_WAY), &_gEffectAnchors[anchor]);
}

enum DustKind : s32 { DUST_IS_NEW, DUST_PUFF, DUST_SPARK };

// --- The door's pieces

// In a piece's record `move` is the way, `pos` the turn of a frame, `scale` the speed.
void _throwPiece(Task* task, EffectWork& piece) {
    const auto draw = [](s32 mask) { return static_cast<s16>(randomNext() & mask); };
    TmdObject& model = *task->extra.tmd;
    model.lightMtx = &gWorldCoordPlayerLightMatrix;
    model.colorMtx = &gWorldCoordPlayerColorMatrix;
    model.flags &= static_cast<u16>(~TMD_HIDDEN);
    const s16 ahead = draw(63), aside = draw(63);
    // Before it is normalised x is 96 to 159 and z 32 to 95, so a piece flies mainly along x, with
    // a slant to one side.
    piece.move = {static_cast<s16>(96 + ahead), 0, static_cast<s16>(32 + aside), 0};
    VectorNormalSS(&piece.move, &piece.move);
    // The fixed bit guarantees a speed of at least 64; with the random ones it reaches 127.
    piece.scale = static_cast<s16>(64 | draw(63));
    const s16 pitch = draw(63), roll = draw(127);
    piece.pos = {static_cast<s16>(-pitch), 0, static_cast<s16>(64 - roll), 0};
    task->state = 1;
}

// Blends the surface's normal with the old way. Height counts in full and the sides by half, so a
// piece that hits the floor hops up steeply. Speed falls to two thirds, for example from 96 to 64,
// and the step at the end takes the piece off the surface.
void _bounce(GfxCoord* frame, EffectWork& piece, const SVECTOR& normal) {
    piece.move = shortVector(normal.vx / 2 + piece.move.vx / 2, normal.vy + piece.move.vy,
                             normal.vz / 2 + piece.move.vz / 2);
    VectorNormalSS(&piece.move, &piece.move);
    piece.scale = static_cast<s16>(piece.scale * 2 / 3);
    effectMoveBy(frame, effectScaled(piece.move, piece.scale));
}

void _spin(GfxCoord* frame, const SVECTOR& turn) {
    gfxRotMatrixXYZ(&frame->coord, &turn, 0);
    // Many small turns add up rounding errors that would skew the model, so the rotation is made
    // square again each time. The copy also carries the position, which is then still there when
    // it is written back.
    MATRIX even = frame->coord;
    MatrixNormal(&frame->coord, &even);
    frame->coord = even;
}

void _trailDust(GfxCoord* frame, const EffectWork& piece) {
    constexpr s16 FRESH = 64;
    constexpr s32 PUFF = 0x2183300, SPARK = static_cast<s32>(0x82101300);
    // For the first 64 frames a piece sheds sparks, then puffs. The top bit of SPARK is what
    // shelterB6NurseryAnimatedParticleTask tells them by.
    const bool isFresh = piece.age <= FRESH;
    effectSpawn(EffectRow::shelterB6NurseryAnimatedParticleTask, frame,
                isFresh ? SPARK + (randomNext() & 0x1000) : PUFF + (randomNext() & 0x10FF), nullptr);
}

// --- The window's splinters

void _breakWindow(s32 scale) {
    constexpr s32 COUNT = 16;
    for (s32 i = 0; i != COUNT; i++) {
        // The cue's number widens the burst and enlarges the splinters alike: with 2 they start up
        // to 510 from the middle, and their argument is 16 to 78.
        const s32 angle = randomNext() & 0xFFF, spread = scale * (randomNext() & 0xFF);
        const s32 aside = spread * rsin(angle) / 4096; // upwards as much as along the wall
        const SVECTOR from = {7200, static_cast<s16>(aside - 1750), static_cast<s16>(aside + 2000), 0};
        effectSpawn(EffectRow::shelterB6NurserySparkShowerShardTask, nullptr,
                    scale * (8 + (randomNext() & 31)), &from);
    }
}

void _throwSplinter(Task* task, EffectWork& splinter) {
    glassThrow(task, splinter, driftAnyWay());
    task->state = 1;
}

void _drawSplinter(const GfxCoord& frame, s32 radius, u8 shade) {
    // A third of a full turn of 4096, which sets the corners of an even triangle in the plane
    // across x.
    constexpr s32 THIRD = 1365;
    const auto corner = [radius](s32 number) {
        return SVECTOR{0, static_cast<s16>(radius * rsin(number * THIRD) / 4096),
                       static_cast<s16>(radius * rcos(number * THIRD) / 4096), 0};
    };
    glassDraw(frame, {corner(0), corner(1), corner(2)}, shade);
}

// --- By view

constexpr s16 PULSE = 96;
s16 _pulse() {
    constexpr s16 FAST = 384;
    return _gEffectCues.isFast ? FAST : PULSE;
}
void _drawTelephone(GlowShape shape, s16 scale, s16 pulse) {
    glowDraw({.shape = shape, .point = TELEPHONE, .scale = scale, .pulse = pulse}, _gEffectAnchors);
}

void _showView(u8 picture, bool isBeat) {
    constexpr s32 PIECES = 3;
    switch (picture) {
    case 3:
    case 8:
        _drawTelephone(GLOW_DIAMOND, 64, _pulse());
        break;
    case 6:
    case 10:
        _drawTelephone(GLOW_PULSING_DISC, 128, _pulse());
        break;
    case VIEW_OF_DOOR:
        // The state doesn't change inside the loop, so three pieces come in the first frame of
        // this view and none in those that follow.
        for (s32 i = 0; _gShown == NOTHING_BROKEN && i != PIECES; i++) {
            effectSpawn(EFFECT_SHELTER_B6_NURSERY_DEBRIS_CHUNK, nullptr, 0, &_gEffectAnchors[BEHIND_DOOR]);
        }
        // A window that is already broken stays so, or coming back to this view would stop the
        // dust.
        _gShown = _gShown == NOTHING_BROKEN ? DOOR_BROKEN : _gShown;
        break;
    case VIEW_OF_WINDOW:
        _gShown = WINDOW_BROKEN;
        // The cues are cleared right after the burst, because this view is shown for many frames
        // and would throw splinters in each. That ends the fast pulse as well.
        if (_gEffectCues.splinters) {
            _breakWindow(_gEffectCues.splinters);
            nurseryClearCues();
        }
        break;
    case 15:
        if (isBeat) {
            _raiseDust(FARTHER_IN_PASSAGE);
        }
        break;
    case 17:
        // Uses the plain pulse, whatever the cue says, and goes on to the dust that it shares with
        // view 18.
        _drawTelephone(GLOW_DIAMOND, 64, PULSE);
        [[fallthrough]];
    case 18:
        if (isBeat) {
            _raiseDust(IN_PASSAGE);
        }
        break;
    default:
        break;
    }
}

void _show(Task*) {
    const bool isBeat = gDisplayState.animFrame % 2 == 0;
    _showView(viewGetMappedIndex(), isBeat);
    // Once the window's view has been shown, dust rises at both places in whatever view follows,
    // on every second frame.
    if (_gShown == WINDOW_BROKEN && isBeat) {
        _raiseDust(UNDER_WINDOW);
        _raiseDust(IN_THE_MIDDLE);
    }
}

void _start(Task*) {
    nurseryClearCues();
    _gShown = NOTHING_BROKEN;
}

constexpr RoomEffects _gEffects = {.has = GOLEM_EFFECTS, .start = _start, .update = _show};

} // namespace

void nurseryClearCues() {
    _gEffectCues = {};
}

// Replaces both cues at once: a call that only changes the pulse and passes 0 for the second drops
// splinters that still wait.
void shelterB6NurserySetEffectCues(u16 fastGlintPulse, u16 sparkShowerScale) {
    _gEffectCues = {fastGlintPulse != 0, sparkShowerScale};
}

ROOM_EFFECTS(shelterB6NurseryViewEffectsTask, _gEffects);

void shelterB6NurseryAnimatedParticleTask(Task* task) {
    constexpr u32 PACE_BITS = 3, IS_SPARK = 1u << 31;
    constexpr s32 NEAREST = 64, SLOWS_EVERY = 10;
    EffectWork& dust = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    const u32 argument = task->spawnArg1.unsignedValue;
    // The first run only sets the particle up, and drawing begins with the next. The kind is kept
    // in the task's state, which later runs go by.
    if (task->state == DUST_IS_NEW) {
        driftBegin(task, PACE_BITS, true);
        task->state = argument & IS_SPARK ? DUST_SPARK : DUST_PUFF;
        return;
    }
    const bool isSpark = task->state == DUST_SPARK;
    const EffectStrip& cells = isSpark ? b6_dust::SPARKS : b6_dust::PUFFS;
    effectRecompose(frame);
    EffectPoint centre;
    if (effectProject(frame, &centre) && centre.depth > NEAREST) {
        const EffectCell cell = effectCell(
            cells, dust.index, isSpark ? b6_dust::PALETTE_SPARK : b6_dust::PALETTE_PUFF, BLEND_ADD);
        effectAddSprite(centre, dust.scale * cell.span / centre.depth, dust.angle, cell, nullptr);
    }
    // Dust without speed hangs where it began. The mask leaves out the spark bit, so 0x82 gives
    // kind 2. Sinking dust gains age / 10 downwards each frame and so falls faster and faster; the
    // rest is drawn upwards, puffs by 2 a frame and sparks by 1.
    if (dust.step) {
        const bool sinks = (argument >> 24 & 15) == DRIFT_SINKS;
        effectMoveBy(frame, dust.move);
        dust.move.vy = static_cast<s16>(dust.move.vy + (sinks ? dust.age / SLOWS_EVERY : isSpark ? -1 : -2));
    }
    if (++dust.age % dust.period == 0 && ++dust.index == cells.count) {
        effectKillTask(&dust, task);
    }
}

void shelterB6NurseryDebrisChunkTask(Task* task) {
    constexpr s16 PULL = 384;
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED) {
        return;
    }
    EffectWork& piece = *effectWorkOf(task);
    // The pieces belong to the door's view alone and end as soon as the picture changes, even in a
    // frame in which they wouldn't move.
    if (viewGetMappedIndex() != VIEW_OF_DOOR) {
        effectKillTask(&piece, task);
        return;
    }
    if (turn != EFFECT_TURN_MOVES) {
        return;
    }
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == 0) {
        _throwPiece(task, piece);
    }
    _spin(frame, piece.pos);
    effectRecompose(frame);
    const SVECTOR step = effectScaled(piece.move, piece.scale);
    SVECTOR normal;
    // The step is tested before it is taken, so a piece turns back ahead of the surface. Free
    // flight adds the pull to the way, which isn't normalised again until the next bounce, so the
    // fall gets faster.
    if (effectIsBlocked(frame, step, &normal)) {
        _bounce(frame, piece, normal);
    } else {
        effectMoveBy(frame, step);
        piece.move.vy += PULL;
    }
    if (piece.age % 2) {
        _trailDust(frame, piece);
    }
    piece.age++;
}

void shelterB6NurserySparkShowerShardTask(Task* task) {
    constexpr s16 PULL = 384;
    const EffectTurn turn = effectTakeTurn(task);
    // Unlike the door's pieces, which have a model, a splinter draws itself here, so a hidden one
    // has to leave before that. One that merely stands still is drawn in its place.
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    EffectWork& splinter = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == 0) {
        _throwSplinter(task, splinter);
    }
    if (turn == EFFECT_TURN_MOVES) {
        _spin(frame, splinter.pos);
        effectMoveBy(frame, effectScaled(splinter.move, splinter.step));
    }
    _drawSplinter(*frame, splinter.scale, static_cast<u8>(splinter.index));
    // Height grows downwards and the floor is at 0. The test follows the drawing, so a splinter is
    // seen once more as it goes through.
    if (frame->coord.t[1] > 0) { // below the floor
        effectKillTask(&splinter, task);
    } else if (turn == EFFECT_TURN_MOVES) {
        splinter.move.vy += PULL;
    }
}
