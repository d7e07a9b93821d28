// How the heroine takes a hit that explodes along her body or strikes sparks from it.
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_actor_states.h"
#include "gameplay/heroine/player_hits.h"

#include <algorithm>

// Plays out the hits that show as bursts on her body; _playerActorTickDamageReaction picks the
// course by damageReaction. Blasts and sparks share one scheme: the start phase gives the first
// burst at once, and the emit phase counts stateTimer down to the next. After that the phase waits
// until the clip's animation state raises it, and the last phase hands over to
// playerActorResumeAfterHit. actionValue counts blasts up but spark bursts down.
EffectSpawnArg gEffectPlayerHitSpawnArg;

namespace {

enum EffectHitPhase : u16 {
    PLAYER_ACTOR_EFFECT_HIT_PHASE_START = 0,
    PLAYER_ACTOR_EFFECT_HIT_PHASE_EMIT = 1,
    PLAYER_ACTOR_EFFECT_HIT_PHASE_WAIT_CLIP = 2, // the animation state ends it
    PLAYER_ACTOR_EFFECT_HIT_PHASE_RESUME = 3,
};
constexpr s32 PLAYER_ACTOR_EFFECT_HIT_DELAY_TICKS = 6;
constexpr s32 PLAYER_ACTOR_EFFECT_HIT_DAMAGE_STEP = 12;

constexpr s32 BLASTS = 3;
constexpr s32 SPARK_SIZE = 1024, PUFF_LOOK = 0x112300;

/// 0 to 2.
s32 _gradeOf(const GameActor& actor) {
    // Damage of 0 to 11 is grade 0, 12 to 23 is grade 1, and 24 or more is grade 2: 40 / 12 gives
    // 3, which is cut to 2.
    return std::min(actor.pendingDamage / PLAYER_ACTOR_EFFECT_HIT_DAMAGE_STEP, 2);
}

/// Whether the next burst is due in this frame.
bool _isBurstDue(GameActor& actor) {
    // The timer runs only in the emit phase. Set to 6, it reaches 0 at the sixth call, and that is
    // when the next burst comes.
    return actor.statePhase == PLAYER_ACTOR_EFFECT_HIT_PHASE_EMIT && --actor.stateTimer <= 0;
}

void _emitBlast(GameActor& actor, Task* task) {
    const s32 grade = _gradeOf(actor), size = 192 + 96 * grade;
    // Counted before use: the three blasts see 1, 2 and 3, so they sit on coords 2, 3 and 4 of her
    // model.
    actor.actionValue++;
    gEffectPlayerHitSpawnArg = {&task->extra.tmd->coords[1 + actor.actionValue], static_cast<s16>(size),
                                static_cast<s16>(grade + 1)};
    // For grade 1 the lower half of the argument is the size, 288, and the upper half is 2.
    effectSpawn(EFFECT_HIT_BLAST, gEffectPlayerHitSpawnArg.coord, size | (grade + 1) << 16, nullptr);
    actor.stateTimer = PLAYER_ACTOR_EFFECT_HIT_DELAY_TICKS;
    if (actor.actionValue == BLASTS) {
        actor.statePhase = PLAYER_ACTOR_EFFECT_HIT_PHASE_WAIT_CLIP;
    }
}

void _emitSpark(GameActor& actor) {
    const s32 grade = _gradeOf(actor);
    const bool isRoot = actor.hitBodyIndex == GAME_ACTOR_BODY_ROOT;
    const SVECTOR offset = {0, static_cast<s16>(isRoot ? -400 : 0), 0, 0};
    GfxCoord* const coord = actor.collisionBodies[actor.hitBodyIndex].coord;
    gEffectPlayerHitSpawnArg = {coord, static_cast<s16>(288 + 32 * grade), static_cast<s16>(grade + 1)};
    effectSpawn(EFFECT_IMPACT_SPARK, coord, SPARK_SIZE, &offset);
    for (s32 i = 0; i <= grade; i++) {
        effectSpawn(EFFECT_HIT_PUFF, coord, PUFF_LOOK, &offset);
    }
    actor.stateTimer = PLAYER_ACTOR_EFFECT_HIT_DELAY_TICKS;
    // The bursts of the lowest grade end with the hit's clip.
    if (actor.actionValue-- == 1) {
        actor.statePhase = PLAYER_ACTOR_EFFECT_HIT_PHASE_WAIT_CLIP;
    }
}

void _tickBodyBlast(Task* task) {
    GameActor& actor = *gameActorOf(task);
    if (actor.statePhase == PLAYER_ACTOR_EFFECT_HIT_PHASE_START) {
        actor.statePhase = PLAYER_ACTOR_EFFECT_HIT_PHASE_EMIT;
        actor.actionValue = 0;
        _emitBlast(actor, task);
    } else if (_isBurstDue(actor)) {
        _emitBlast(actor, task);
    } else if (actor.statePhase == PLAYER_ACTOR_EFFECT_HIT_PHASE_RESUME) {
        playerActorResumeAfterHit(task);
    }
}

void _tickSparkAndPuffs(Task* task) {
    GameActor& actor = *gameActorOf(task);
    if (actor.statePhase == PLAYER_ACTOR_EFFECT_HIT_PHASE_START) {
        actor.statePhase = PLAYER_ACTOR_EFFECT_HIT_PHASE_EMIT;
        // Grade 2 gives two bursts and grade 1 gives one. Grade 0 starts below the 1 at which
        // _emitSpark stops.
        actor.actionValue = static_cast<s16>(_gradeOf(actor));
        _emitSpark(actor);
    } else if (_isBurstDue(actor)) {
        _emitSpark(actor);
    } else if (actor.statePhase == PLAYER_ACTOR_EFFECT_HIT_PHASE_RESUME) {
        playerActorResumeAfterHit(task);
    }
}

} // namespace

void _playerActorTickDamageReaction(Task* task) {
    switch (const u8 reaction = gameActorOf(task)->damageReaction) {
    case GAME_ACTOR_REACTION_POISON:
        playerActorTickPoisonHit(task);
        break;
    case GAME_ACTOR_REACTION_HIT_FLASHES:
        playerActorTickHitFlashes(task);
        break;
    case GAME_ACTOR_REACTION_BODY_BLAST:
        _tickBodyBlast(task);
        break;
    case GAME_ACTOR_REACTION_SPARK_AND_PUFFS:
        _tickSparkAndPuffs(task);
        break;
    default:
        // The tint and values above the berserker reaction are left alone; others without a case
        // here are finished at once.
        if (reaction != GAME_ACTOR_REACTION_TINT && reaction <= GAME_ACTOR_REACTION_BERSERKER) {
            playerActorFinishDamageReaction(task);
        }
    }
}
