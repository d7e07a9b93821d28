// What her attacks do to the burner. It feels them with the next frame.
#include "actors/actor_403100/actor_403100.h"

#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/light/lights.h"

#include <algorithm>

namespace actor_403100 {

namespace {

// Turns the contacts on the burner's head into damage and at most one reaction, which the attacks
// then ask for with isInterrupted. takeHits clears isHit, reads the hits, lets staggers, buildup
// and damage over time overrule them, and only then clears the contacts. The order of the
// reactions counts: from STAGGERS on they break off what the burner does, below that they don't.
enum HitReaction : u8 { REACTS_NOT, FLINCHES, STAGGERS, IS_STUNNED };

HitReaction _reactionTo(const CreatureHit& hit) {
    return hit.reaction == DAMAGE_PLAYER_REACTION_REPEL   ? REACTS_NOT
           : hit.reaction == DAMAGE_PLAYER_REACTION_FLASH ? STAGGERS
                                                          : FLINCHES;
}

void _turnRed(Enemy* enemy, Work& burner, s16 frames) {
    burner.redFrames = frames;
    worldCoordSetActorColorMode(enemy, ACTOR_COLOR_DYING);
}

/// The first hit that it feels is the last one of a frame.
void _readHits(Enemy* enemy, Task* task, Work& burner) {
    constexpr s16 RED_FRAMES = 16;
    GfxCoord& jaw = partOf(task, JAW);
    burner.hits.motes = &jaw;
    takeHits(burner.hits, burner.head, [&](const WorldCollisionContact& contact) {
        CreatureHit hit = readHit(contact, burner.hitDistance / 2);
        rollCriticalHit(enemy, hit, &jaw, {.flash = burner.isOpen ? HIT_FLASH_NONE : HIT_FLASH_CRITICAL});
        // Comes after the critical roll, so it doubles whatever the roll has made of the hit.
        if (burner.isOpen) {
            multiplyHit(hit, 2, HIT_FLASH_OPEN, &jaw);
        }
        applyHit(enemy, hit);
        showHit(burner.hits, hit, &jaw);
        startReaction(enemy, hit);
        burner.reaction = _reactionTo(hit);
        // A repelled hit is still applied and shown, but doesn't turn the burner red, and the next
        // contact is read after it.
        burner.isHit = burner.reaction != REACTS_NOT;
        if (burner.isHit) {
            _turnRed(enemy, burner, RED_FRAMES);
        }
        return burner.isHit;
    });
}

void _readReactions(Enemy* enemy, Work& burner) {
    constexpr s16 STUN_RED_FRAMES = 90;
    if (takeReaction(enemy, ENEMY_REACTION_STAGGERED)) {
        burner.reaction = STAGGERS;
    }
    // Each check here overwrites the one before: buildup makes a stun of a stagger, and damage
    // over time has the last word with a stagger.
    if (takeReaction(enemy, ENEMY_REACTION_BUILDUP)) {
        burner.reaction = IS_STUNNED;
        burner.redFrames = STUN_RED_FRAMES;
    }
    constexpr s32 BEARS = 4; // a quarter of it
    if (takeDamageOverTime(enemy, BEARS)) {
        burner.isHit = true;
        burner.reaction = STAGGERS;
    }
}

} // namespace

void takeHits(Enemy* enemy, Task* task, Work& burner) {
    burner.isHit = false;
    _readHits(enemy, task, burner);
    _readReactions(enemy, burner);
    worldCollisionClearContacts(burner.head.contacts);
    enemy->hp = std::max<s16>(enemy->hp, 0);
    // Counts in the same call that set it, so 16 is down to 15 at once. The colour goes back only
    // in the call that reaches 0.
    if (burner.redFrames && --burner.redFrames == 0) {
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_PLAIN);
    }
}

// Uses up the reaction, so a second call in the same frame neither kicks nor breaks off again. A
// flinch kicks and returns false; from a stagger on the state has already changed on return, and
// the caller has to stop there.
bool isInterrupted(Work& burner) {
    constexpr s32 FADE_FRAMES = 10;
    if (!burner.isHit) {
        return false;
    }
    const u8 reaction = burner.reaction;
    burner.reaction = REACTS_NOT;
    if (reaction != REACTS_NOT) {
        kick(burner, VOICE_HIT);
    }
    if (reaction < STAGGERS) {
        return false;
    }
    stopBreath(FADE_FRAMES);
    become(burner, reaction == STAGGERS ? FIGHT_STAGGERS : FIGHT_IS_STUNNED);
    return true;
}

} // namespace actor_403100
