// Rubble: pieces of the breezeway's walls fall, bounce off whatever they meet, and lie there for a moment.
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "gameplay/views/view.h"
#include "main/memory/gameflags.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "rooms/saltreach_breezeway/breezeway.h"
#include "shared/kit/creature.h"
#include "vantic/libgte.h"

#include <algorithm>

// --- One piece

namespace {

enum PieceState : s32 { PIECE_BEGINS, PIECE_FALLS, PIECE_LIES };

// Ages count the turns in which the piece moves; SLOW is the speed below which it may come to
// rest.
constexpr s16 AGE_FADES = 30, AGE_ENDS = 60, SLOW = 32;

/// What an effect's record holds of a piece.
struct Piece {
    SVECTOR& way; // of length 4096, and longer as it falls
    s16 &speed, &size, &age, &angle, &turn, &picture;
};
// The members are references into the effect's record, so writing to a Piece changes the record,
// even through a const Piece.
Piece _pieceOf(Task* task) {
    EffectWork& work = *effectWorkOf(task);
    return {work.move, work.step, work.scale, work.age, work.angle, work.period, work.index};
}

// Replays count the random numbers: each is drawn where it stands.
void _begin(Task* task) {
    constexpr u32 SIZE = 0xFFF;
    constexpr s16 SPEED = 80;
    const auto below = [](s32 mask) { return static_cast<s16>(randomNext() & mask); };
    const Piece piece = _pieceOf(task);
    // Only the low twelve bits of the spawn argument are the size.
    piece.size = static_cast<s16>(task->spawnArg1.unsignedValue & SIZE);
    piece.speed = SPEED;
    piece.picture = below(7);
    task->killCountdown = below(7); // frames since it last hit something
    piece.angle = below(4095);
    piece.turn = static_cast<s16>(512 - below(1023));
    // A piece that was given a direction keeps it and draws four random numbers instead of seven.
    if (piece.way.vx || piece.way.vy || piece.way.vz) {
        return;
    }
    // Setting bit 64 makes y 64 to 127, so a piece always starts downwards, while x and z lie
    // between -63 and 64. As separate declarators they draw their numbers in the order x, y, z.
    const s16 x = static_cast<s16>(64 - below(127)), y = static_cast<s16>(below(63) | 64),
              z = static_cast<s16>(64 - below(127));
    piece.way = {x, y, z, 0};
    // The direction was chosen in the parent's frame and is turned by its rotation before its
    // length is set to 4096.
    if (const GfxCoord* const parent = effectWorkOf(task)->parent) {
        ApplyMatrixSV(&parent->coord, &piece.way, &piece.way);
    }
    VectorNormalSS(&piece.way, &piece.way);
}

/// Half-way from where it came to where the surface looks.
void _bounce(Task* task, const SVECTOR& normal) {
    constexpr s16 AT_ONCE = 7;
    constexpr s32 DUST = 0x2100;
    const Piece piece = _pieceOf(task);
    // How far the piece heads into the surface, negative when it meets it from the front. For a
    // way of (2896, 2896, 0) onto a floor whose normal is (0, -4096, 0) this is -2896, and the new
    // way is (1448, -3496, 0).
    const s32 into = (piece.way.vx * normal.vx + piece.way.vy * normal.vy + piece.way.vz * normal.vz) / 4096;
    const auto turned = [into](s16 way, s16 out) {
        return static_cast<s16>((way - 2 * into * out / 4096 + out) / 2);
    };
    piece.way = {turned(piece.way.vx, normal.vx), turned(piece.way.vy, normal.vy),
                 turned(piece.way.vz, normal.vz), 0};
    piece.speed /= 2;
    piece.turn /= 2;
    effectSpawn(EFFECT_DUST_PUFF, effectCoordOf(task), piece.size + DUST, nullptr);
    // The speed has been halved by now: 80 becomes 40 and then 20, so the second hit is the first
    // that can end the fall, and only if it comes within seven frames of the one before. The count
    // may be cleared only after this test.
    if (piece.speed < SLOW && task->killCountdown < AT_ONCE) {
        task->state = PIECE_LIES;
    }
    task->killCountdown = 0;
}

void _fall(Task* task) {
    constexpr s32 GAINS = 20480;
    const Piece piece = _pieceOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    const SVECTOR step = effectScaled(piece.way, piece.speed);
    SVECTOR normal = {};
    task->killCountdown++;
    piece.angle += piece.turn;
    // A blocked piece does not move this frame; it only changes its way.
    if (effectIsBlocked(frame, step, &normal)) {
        _bounce(task, normal);
    } else {
        effectMoveBy(frame, step);
        // Dividing by the speed makes the fall gain the same at any speed: 256 * 80 and 512 * 40
        // are both five units a frame. The lower bound matters once bounces have halved the speed
        // to zero, and the upper one keeps the sum within sixteen bits.
        piece.way.vy =
            static_cast<s16>(std::min<s32>(piece.way.vy + GAINS / std::max<s16>(piece.speed, 1), 32767));
    }
}

void _draw(Task* task) {
    constexpr u8 SAND[3] = {150, 118, 88};
    constexpr s32 BRIGHTEST = 120, STEP = 4;
    const Piece piece = _pieceOf(task);
    EffectPoint at;
    if (!effectProject(effectCoordOf(task), &at)) {
        return;
    }
    const bool fades = piece.age >= AGE_FADES;
    // From 120 at age 30 the grey sinks by 4 a frame and is 0 at age 60. Added to the picture,
    // black shows nothing, so the piece is gone from sight when it ends.
    const u8 grey = static_cast<u8>(std::max(BRIGHTEST - STEP * (piece.age - AGE_FADES), 0));
    const u8 shine[3] = {grey, grey, grey};
    const s32 picture = (piece.picture + piece.age / 2) % EFFECT_CELLS_CHIP.count;
    const EffectCell cell = effectCell(EFFECT_CELLS_CHIP, picture, EFFECT_PALETTE_GREY, BLEND_ADD);
    POLY_FT4* const quad =
        effectAddSprite(at, piece.size * cell.span / at.depth, piece.angle, cell, fades ? shine : SAND);
    // The cell is made for additive blending; a piece that does not fade yet has to be solid.
    if (quad && !fades) {
        SetSemiTrans(quad, 0);
    }
}

} // namespace

void saltreachBreezewayBouncingParticleTask(Task* task) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    // A turn that does not move still reaches this and the drawing below, so a halted piece stays
    // in sight without ageing.
    effectRecompose(effectCoordOf(task));
    if (turn == EFFECT_TURN_MOVES) {
        if (task->state == PIECE_BEGINS) {
            _begin(task);
            task->state = PIECE_FALLS;
        } else if (task->state == PIECE_FALLS) {
            _fall(task);
        }
        // Compares the age before raising it, and returns at once, because the record must not be
        // drawn after its task is killed.
        if (_pieceOf(task).age++ == AGE_ENDS) {
            effectKillTask(effectWorkOf(task), task);
            return;
        }
    }
    _draw(task);
}

// --- Where they fall

namespace {

constexpr s32 SOUND_WALLS_CREAK = 0x5216000A, SOUND_WALL_BREAKS = 0x5216000B;
constexpr u8 VIEW_MIDDLE = 2, VIEW_BEFORE_GATE = 3;
constexpr s16 ROOF = -3000;

/// Since she came in.
struct Walls {
    bool creak, haveBroken;
    // Refilled in each frame of crumbling over her and used up after the ambush has begun.
    s16 crumbleFor; // frames, once the ambush has begun
};
Walls _gWalls;

/// `size` is what it has beyond the smallest one.
EffectWork* _dropPiece(Task* effects, const SVECTOR& from, s32 size) {
    constexpr s32 SMALLEST = 64;
    return effectSpawn(EFFECT_SALTREACH_BREEZEWAY_BOUNCING_PARTICLE, effectCoordOf(effects), size + SMALLEST,
                       &from);
}

void _crumbleFartherOn(Task* effects, s32 herX) {
    constexpr s32 BEGINS_AT = 5856;
    // The farther she has come, the likelier a piece: at x = 8416 it is 2560 >> 7 = 20 in a
    // hundred.
    const s32 chance = (herX - BEGINS_AT) >> 7; // in a hundred
    // A chance of 0 always returns here, so the remainder below never divides by zero. The chance
    // also bounds the size: at 20 a piece gets 0 to 19 beyond the smallest.
    if (randomNext() % 100 >= chance) {
        return;
    }
    _dropPiece(effects, {12000, ROOF, 3000, 0}, randomNext() % chance);
    if (!_gWalls.creak) {
        _gWalls.creak = true;
        sndEvtRequestStageScriptStart(SOUND_WALLS_CREAK, 0, 0);
    }
}

void _crumbleOverHer(Task* effects, s32 herX) {
    constexpr s32 AHEAD = 256;
    constexpr s16 AFTERWARDS = 16;
    _gWalls.crumbleFor = AFTERWARDS;
    EffectWork* const piece =
        _dropPiece(effects, {static_cast<s16>(herX + AHEAD), ROOF, 3000, 0}, randomNext() & 127);
    // Once the walls have broken, the number for this one-in-four chance is no longer drawn.
    if (!_gWalls.haveBroken && !(randomNext() & 3)) {
        _gWalls.haveBroken = true;
        // If no piece was spawned, the sound comes from the room's own frame.
        const GfxCoord* const from = effectCoordOf(piece ? piece->task : effects);
        sndEvtRequestStageScriptStart(SOUND_WALL_BREAKS, worldCoordGetOriginAudioPan(from),
                                      worldCoordGetOriginAudioDepth(from));
    }
}

void _crumbleBehindChaser(Task* effects) {
    // Clearing the mark makes the stop go out once and not every frame.
    if (_gWalls.creak) {
        _gWalls.creak = false;
        sndEvtRequestStageScriptStop(SOUND_WALLS_CREAK, 0);
    }
    // At most 16 frames with two pieces each. If she comes back after the ambush the count is
    // zero, and nothing falls.
    if (_gWalls.crumbleFor > 0) {
        _gWalls.crumbleFor--;
        _dropPiece(effects, {16000, ROOF, 2750, 0}, randomNext() & 255);
        _dropPiece(effects, {17000, ROOF, 4000, 0}, randomNext() & 255);
    }
}

} // namespace

void breezeway::forgetRubble(Task*) {
    _gWalls = {};
}

void breezeway::dropRubble(Task* effects) {
    const Task* const heroine = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    if (gRoomEffectState->effectControl != ROOM_EFFECT_CONTROL_RUNNING || !heroine) {
        return;
    }
    const s32 herX = rootOf(heroine).coord.t[0];
    const u8 view = viewGetMappedIndex();
    // The ambush in day.cpp sets this flag to 1, which ends the crumbling ahead of her and starts
    // the short one behind.
    switch (gameFlagGetNibble(GAME_FLAG_BREEZEWAY_EVENT_SEEN)) {
    case 0:
        if (view == VIEW_BEFORE_GATE) {
            _crumbleOverHer(effects, herX);
        } else if (view == VIEW_MIDDLE) {
            _crumbleFartherOn(effects, herX);
        }
        break;
    case 1:
        _crumbleBehindChaser(effects);
        break;
    }
}
