// The flying boss's shots. They gather at its hand, fly on, turn after her for a while, and leave a trail.
#include "actors/actor_403600/flying_boss.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/frame/display.h"
#include "main/models/coord_math.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"
#include "vantic/os.h"

#include <algorithm>

namespace actor_403600 {

namespace {

// Drives one shot from its launch to its fading, as a task that is called again and again. The
// first call sets up its work and collision capsule; later ones shift the trail, move the shot,
// mark its new place, test for a hit or the end of its life, and then move on to the next part of
// the flight. `frames` times the current part and `life` the whole. Drawing reads the same trail,
// so moving has to be finished first. A shot lasts no longer than its parent, or than the boss is
// undefeated.
enum Flight : u8 { GATHERS_AT_HAND, FLIES_ON, TURNS_AFTER_HER, FADES };

// _draw takes its first mark from FADES_FOR minus the frames left, so trail and fading need the
// same length for the last mark to go as the time ends.
constexpr s32 TRAIL = 32, GATHERS_FOR = 32, FADES_FOR = 32;
constexpr SVECTOR AT_HAND = {-100, 700, -280, 0};

struct Shot {
    // The angle is kept in `pad`.
    SVECTOR trail[TRAIL]; // the newest first, each with an angle of its own
    SVECTOR direction;    // of length 4096
    CreatureCapsule<1> strike;
    // _launch doesn't write this, so the work has to start out zeroed, which is GATHERS_AT_HAND.
    Flight flight;
    s16 frames; // of this part of its flight
    s16 life;
    bool flickers;
};

struct ShotKind {
    DamageAttack attack;
    u8 rgb[3];
};
constexpr ShotKind _gKinds[] = {
    {{32, GAME_ACTOR_REACTION_SILENCE}, {0, 128, 128}},
    {{32, GAME_ACTOR_REACTION_PARALYSIS}, {128, 128, 128}},
    {{32, GAME_ACTOR_REACTION_BERSERKER}, {128, 0, 0}},
    {{32, GAME_ACTOR_REACTION_CONFUSION}, {128, 128, 0}},
};
/// The first of three has another bit set.
const ShotKind& _kindOf(const Task* task) {
    // The mask drops any higher bit: 2 and 6 both give the third kind.
    return _gKinds[task->spawnArg1.value & 3];
}

SVECTOR _normal(s32 x, s32 y, s32 z) {
    const VECTOR way = {x, y, z, 0};
    SVECTOR unit;
    VectorNormalS(&way, &unit);
    return unit;
}

s16 _some() {
    // From 16 to 31 frames, so shots launched together don't turn in step.
    return static_cast<s16>(16 + (Vantic_Rand() & 15));
}

// --- It flies

GfxCoord& _frameOf(const Task* task) {
    return *modelObjectFrameOf(task);
}
void _leaveMark(Shot& shot, const GfxCoord& frame) {
    const s32(&place)[3] = frame.coord.t;
    shot.trail[0] = {static_cast<s16>(place[0]), static_cast<s16>(place[1]), static_cast<s16>(place[2]),
                     static_cast<s16>(Vantic_Rand() & YAW_MASK)};
}
void _stayAtHand(const Task* task, Shot& shot) {
    GfxCoord& frame = _frameOf(task);
    const VECTOR3 hand = jointPlace(partOf(task->parent, HAND), AT_HAND);
    placeAt(frame, hand);
    _leaveMark(shot, frame);
    // The whole trail is put at the hand, so no streak is left behind from places the hand has
    // passed.
    std::fill(shot.trail + 1, std::end(shot.trail), shot.trail[0]);
}

void _launch(Task* task) {
    constexpr s32 SPREAD = 511;
    constexpr s16 LIFE = 300, RADIUS = 200;
    Shot* const shot = enemyAllocWork<Shot>(nullptr, task);
    // The state remains 0 if there is no memory, so the next call tries again.
    if (!shot) {
        return;
    }
    GfxCoord& frame = _frameOf(task);
    // It hangs from the view, not from the boss, so it doesn't move along with the boss once it is
    // let go.
    frame.parent = &gGfxViewCoord;
    // Gives -256 to 255. Against 4096 ahead that is at most a sixteenth to the side, or about 3.6
    // degrees.
    const s16 aside = static_cast<s16>((Vantic_Rand() & SPREAD) - SPREAD / 2 - 1);
    const s16 down = static_cast<s16>((Vantic_Rand() & SPREAD) - SPREAD / 2 - 1);
    const SVECTOR ahead = {aside, down, 4096, 0};
    VECTOR way;
    // The spread was chosen in the boss's own axes and is turned here to where the boss faces.
    ApplyMatrix(&bossOf(task).frame.coord, &ahead, &way);
    shot->direction = _normal(way.vx, way.vy, way.vz);
    _stayAtHand(task, *shot);
    effectSpawn(EFFECT_YREL_ENERGY_RING, &frame, GATHERS_FOR, nullptr);
    linkCapsule(task, shot->strike,
                {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
                 .radii = {RADIUS, RADIUS},
                 .key = damagePackAttackKey(&_kindOf(task).attack, 0),
                 .flags = WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_PAIR_ENABLED});
    shot->frames = GATHERS_FOR;
    shot->life = LIFE;
    task->state = 1;
}

void _steer(Shot& shot, const GfxCoord& frame) {
    const VECTOR3 her = playerActorPlace();
    const s32(&place)[3] = frame.coord.t;
    const SVECTOR wanted = _normal(her.vx - place[0], her.vy - place[1], her.vz - place[2]);
    // The old direction weighs 28 times as much as the wanted one. With her at a right angle, 64
    // stands against 1792, so a step turns it by about 2 degrees. The mix is shorter than 4096,
    // which is why it is normalized again.
    const auto mixed = [](s16 goal, s16 now) { return (goal / 4 + 7 * now) / 16; };
    shot.direction = _normal(mixed(wanted.vx, shot.direction.vx), mixed(wanted.vy, shot.direction.vy),
                             mixed(wanted.vz, shot.direction.vz));
}

/// Each part of its flight ends in time.
void _nextFlight(Task* task, Shot& shot) {
    constexpr s16 AS_LONG_AS_IT_LIVES = 0x7FFF;
    if (--shot.frames > 0) {
        return;
    }
    switch (shot.flight) {
    case GATHERS_AT_HAND:
        worldCoordPlaySound(&_frameOf(task), SOUND_SHOT_FLIES);
        // FLIES_ON comes twice: here for a short stretch before the turning, and after it for
        // good.
        shot.flight = FLIES_ON;
        shot.frames = _some();
        return;
    case FLIES_ON:
        shot.flight = TURNS_AFTER_HER;
        shot.frames = _some();
        return;
    case TURNS_AFTER_HER:
        shot.flight = FLIES_ON;
        // Far more than the 300 of its life, so _end always comes before this count runs out and
        // it doesn't turn after her a second time.
        shot.frames = AS_LONG_AS_IT_LIVES;
        return;
    case FADES:
        taskKill(task);
        return;
    }
}

void _fly(Task* task, Shot& shot) {
    constexpr s32 STEPS = 2, SPEED = 100;
    constexpr s16 LETS_GO = 6;
    GfxCoord& frame = _frameOf(task);
    if (shot.flight == GATHERS_AT_HAND) {
        // In the last six frames of gathering it no longer follows the hand but waits where it was
        // let go.
        if (shot.frames > LETS_GO) {
            _stayAtHand(task, shot);
        }
        return;
    }
    // Two steps of 100 make 200 units a call. Steering is done before each step, so the curve is
    // finer and it turns twice a call.
    for (s32 step = 0; step != STEPS && shot.flight != FADES; step++) {
        if (shot.flight == TURNS_AFTER_HER) {
            _steer(shot, frame);
        }
        moveBy(frame.coord, shot.direction.vx * SPEED >> 12, shot.direction.vy * SPEED >> 12,
               shot.direction.vz * SPEED >> 12);
    }
    frame.composeStamp = 0;
}

void _end(Task* task, Shot& shot) {
    // Without this the frames would be set to 32 again on each call and the fading would never
    // finish.
    if (shot.flight == FADES) {
        return;
    }
    if (touchesAnything(shot.strike)) {
        worldCoordPlaySound(&_frameOf(task), SOUND_SHOT_HITS);
        // The decrement below makes this -1, so it ends in the same call. Without a hit, a life of
        // 300 ends on the 301st call, and the time at the hand counts too.
        shot.life = 0;
    }
    if (--shot.life < 0) {
        worldCollisionClearContacts(shot.strike.contacts);
        // The fading trail must not strike any more, so the capsule is switched off although the
        // task lives on.
        setGridOn(shot.strike.body, false);
        setBodyOn(shot.strike.body, false);
        shot.flight = FADES;
        shot.frames = FADES_FOR;
    }
}

// --- It is seen

constexpr u32 _gTrailColors[TRAIL] = {0xFFFFFF, 0xE0E0FF, 0xC0C0FF, 0xA0A0FF, 0x8080FF, 0x6060FF, 0x6060FF,
                                      0x6060FF, 0x6060FF, 0x6060FF, 0x6060FF, 0x6060FF, 0x6080FF, 0x60A0FF,
                                      0x60C0FF, 0x60E0FF, 0x60FFFF, 0x80E0E0, 0xA0D0C0, 0xC0C080, 0xA0B060,
                                      0x80A060, 0x809060, 0x808060, 0x807060, 0x706050, 0x605040, 0x504030,
                                      0x403020, 0x302010, 0x201000, 0x100000};

void _drawHead(const Task* task, const Shot& shot, const EffectPoint& at) {
    constexpr s32 SIZE = 150;
    const EffectCell glow =
        effectCell(EFFECT_CELLS_FLARE, shot.flickers,
                   shot.flickers ? EFFECT_PALETTE_FLARE_HOT : EFFECT_PALETTE_FLARE, BLEND_ADD);
    effectAddUprightSprite(at, gDisplayState.screenDistance * SIZE / (4 * at.depth), glow, _kindOf(task).rgb);
}

/// Its tail swells where it has begun to go.
void _drawPuff(const Shot& shot, s32 number, bool isFirst, const EffectPoint& at) {
    constexpr s32 SIZE = 120;
    constexpr u16 PALETTE = 0x42CC;
    const s16 angle = shot.trail[number].pad;
    // Mark 10 has a size of 140, but 320 when it is the first one left in the fading.
    const s32 size = (shot.flight == FADES && isFirst ? 20 : 2) * number + SIZE;
    const u32 color = _gTrailColors[number];
    const u8 rgb[3] = {static_cast<u8>(color), static_cast<u8>(color >> 8), static_cast<u8>(color >> 16)};
    // The cell, 3 or 4, comes from a bit of the mark's own angle, so a puff keeps its look while
    // it moves down the trail.
    effectAddSprite(at, gDisplayState.screenDistance * size / (4 * at.depth), angle,
                    effectCell(EFFECT_CELLS_PUFF, 3 + (angle >> 5 & 1), PALETTE, BLEND_ADD), rgb);
}

void _draw(const Task* task, const Shot& shot) {
    // While it fades, the marks nearest the head go first, one more each frame.
    const s32 first = shot.flight == FADES ? FADES_FOR - shot.frames : 0;
    // At the hand the marks all lie in one place, so eight of the 32 are enough.
    const s32 step = shot.flight == GATHERS_AT_HAND ? 4 : 1;
    for (s32 number = first; number < TRAIL; number += step) {
        SVECTOR place = shot.trail[number];
        // Cleared in a copy, because the trail still needs the angle for _drawPuff.
        place.pad = 0;
        EffectPoint at;
        if (!effectProject(gGfxViewCoord.workm, &place, &at)) {
            continue;
        }
        if (number == 0 && shot.flight != FADES) {
            _drawHead(task, shot, at);
        } else {
            _drawPuff(shot, number, number == first, at);
        }
    }
}

} // namespace

void shotTask(Task* task) {
    // Tested before all else, because the launch and the gathering reach the boss through the
    // parent.
    if (!task->parent || bossOf(task).isDefeated) {
        taskKill(task);
        return;
    }
    if (task->state == 0) {
        _launch(task);
        return;
    }
    Shot& shot = workOf<Shot>(task);
    if (gSceneCombatState.actorControl == SCENE_COMBAT_ACTORS_RUNNING) {
        // Makes room at the front. The old first mark is still there until _leaveMark overwrites
        // it, so that has to follow in the same call, after the move.
        std::shift_right(std::begin(shot.trail), std::end(shot.trail), 1);
        shot.flickers = !shot.flickers;
        _fly(task, shot);
        _leaveMark(shot, _frameOf(task));
        _end(task, shot);
        const Flight before = shot.flight;
        _nextFlight(task, shot);
        if (before == FADES && shot.frames <= 0) {
            return;
        }
    }
    // Shots that are held still are drawn all the same; only hidden ones are not.
    if (gSceneCombatState.actorControl != SCENE_COMBAT_ACTORS_HIDDEN) {
        _draw(task, shot);
    }
}

} // namespace actor_403600
