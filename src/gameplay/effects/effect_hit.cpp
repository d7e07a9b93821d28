// What is seen where something is hit: by the kind that the attack or the thing hit asks for.
#include "gameplay/combat/attachment_state.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"

namespace {

// A bit within the key of the weapon's collision body, so it is tested with a mask and not by
// comparing the whole key.
constexpr s32 PLAYER_ACTOR_WEAPON_ATTACK_ALTERNATE = 0x4000;

// Counts as false when there is no player task or no actor behind it, so the hit kinds that ask
// then take their ordinary branch.
bool _isAlternateAttack() {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    const GameActor* const actor = player ? gameActorOf(player) : nullptr;
    return actor && actor->collisionBodies[GAME_ACTOR_BODY_WEAPON].key & PLAYER_ACTOR_WEAPON_ATTACK_ALTERNATE;
}

struct HitPlace {
    GfxCoord* coord;
    const SVECTOR* offset;

    // A count of zero or less spawns nothing, which lets callers pass a count from the record
    // unchecked.
    void spawn(s32 effectId, s32 argument, s32 count = 1) const {
        for (s32 i = 0; i < count; i++) {
            effectSpawn(effectId, coord, argument, offset);
        }
    }
};

/// Inferno's own.
void _playBlastSound(const GfxCoord* coord) {
    // The last decimal digit of attachId picks the sound: one that ends in 2 looks up the bank for
    // 132 and plays entry 1 of it. Digits 0 and 4 to 9 stay silent.
    constexpr u32 INFERNO = 130, BANK = 0x10000, BLAST = 1;
    const u32 level = gAttachmentState.attachId % 10u;
    if (level >= 1 && level <= 3) {
        worldCoordPlaySound(coord, static_cast<s32>(attachmentSoundBank(INFERNO + level) * BANK + BLAST));
    }
}

} // namespace

void effectSpawnHit(s32 effectKind, GfxCoord* coord, const SVECTOR* localOffset,
                    EffectSpawnArg* spawnRecord) {
    EffectSpawnArg plain = {};
    if (!spawnRecord) {
        spawnRecord = &plain;
    }
    // This writes into the caller's record. If the same record is passed again, it still holds the
    // first frame, and the kinds that use `record` appear there.
    if (!spawnRecord->coord) {
        spawnRecord->coord = coord ? coord : &gGfxViewCoord;
    }
    // The two differ when both frames are given: `record` prefers the one in the spawn record,
    // `hit` the one passed as `coord`.
    const HitPlace record = {spawnRecord->coord, localOffset};
    const HitPlace hit = {coord ? coord : spawnRecord->coord, localOffset};
    const HitPlace centre = {hit.coord, nullptr};
    const s32 low = spawnRecord->spawnArgLo, count = spawnRecord->spawnArgHi;
    // The count goes into the upper half: low 0x200 with count 3 gives 0x30200.
    const s32 argument = low | count << 16;

    switch (effectKind) {
    case EFFECT_HIT_KIND_PUFF:
        if (_isAlternateAttack()) {
            hit.spawn(EFFECT_HIT_PUFF, 0x12300);
            // A count of 1 adds nothing here. Count 3 makes four puffs in this branch and six in
            // the other.
            hit.spawn(EFFECT_HIT_PUFF, 0x111280, count >= 2 ? count : 0);
        } else {
            hit.spawn(EFFECT_HIT_PUFF, 0x12380);
            hit.spawn(EFFECT_HIT_PUFF, 0x111300, 2);
            hit.spawn(EFFECT_HIT_PUFF, 0x111280, count);
        }
        break;
    case EFFECT_HIT_KIND_TINTED_PUFF:
        hit.spawn(EFFECT_HIT_PUFF, 0x10013380);
        hit.spawn(EFFECT_HIT_PUFF, 0x10111300, 2);
        hit.spawn(EFFECT_HIT_PUFF, 0x10112280, count);
        break;
    case EFFECT_HIT_KIND_BLAST:
        record.spawn(EFFECT_HIT_BLAST, argument);
        break;
    case EFFECT_HIT_KIND_PARTICLES:
        record.spawn(EFFECT_HIT_PARTICLE_EMITTER, argument);
        break;
    case EFFECT_HIT_KIND_SPLATTER:
    case EFFECT_HIT_KIND_SPLATTER_9:
        hit.spawn(EFFECT_HIT_SPLATTER_SPRAY, argument);
        break;
    case EFFECT_HIT_KIND_IMPACT:
        hit.spawn(EFFECT_IMPACT_SPARK, 0x400);
        hit.spawn(EFFECT_HIT_PUFF, 0x112300, count);
        break;
    case EFFECT_HIT_KIND_SPARK_BURST:
        record.spawn(EFFECT_HIT_SPARK_BURST, argument);
        break;
    case EFFECT_HIT_KIND_PUFF_CLOUD:
        record.spawn(EFFECT_HIT_PUFF, 0x1112300, 3 * count);
        break;
    case EFFECT_HIT_KIND_SMOKE:
        // The upper half is fixed at 1, so the record's count has no effect on smoke.
        hit.spawn(EffectRow::effectHitSmokeEmitterTask, low | 0x10000);
        break;
    case EFFECT_HIT_KIND_INFERNO:
        centre.spawn(EFFECT_HIT_BLAST, argument);
        _playBlastSound(centre.coord);
        break;
    case EFFECT_HIT_KIND_APOBIOSIS:
        centre.spawn(EFFECT_APOBIOSIS_SHARD, 1);
        break;
    case EFFECT_HIT_KIND_LIFE_DRAIN_MOTES:
        centre.spawn(EFFECT_LIFE_DRAIN_MOTE | EFFECT_WITHOUT_LIMIT, 1, count);
        break;
    case EFFECT_HIT_KIND_HAMMER:
        record.spawn(EFFECT_HIT_SPARK_BURST, argument);
        // The flash sits at the frame's origin, while the sparks above keep the offset.
        HitPlace{record.coord, nullptr}.spawn(EFFECT_M4A1_HAMMER_IMPACT_FLASH, 1);
        break;
    case EFFECT_HIT_KIND_SMALL_BLAST:
        record.spawn(EFFECT_HIT_BLAST, _isAlternateAttack() ? low | 0x10000 : argument);
        break;
    }
}
