// What her attacks do to odd strangers: lightly hit they twitch, else they fall.
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "shared/creatures/stranger/odd.h"
#include "shared/moves/senses.h"

#include <cstdlib>

namespace stranger {

namespace {

// Turns hits, poison and death into a fall, a stun or a twitch. oddTakeHit() asks _isFelled(),
// which sorts a hit by its reaction and leaves the plain ones to _isFelledLightly(); a true answer
// ends in strangerFell(). State changes made on the way, such as waking up, stand even without a
// fall. One that lies counts as falling here, while a stun and a second fall are asked about
// apart.
bool _isFalling(const StrangerWork& stranger) {
    return stranger.isIn(STRANGER_LIES, STRANGER_FALLS, STRANGER_FALLS_ON_FACE);
}
// Kept out of _isFalling() because oddDie() tells them apart: during a second fall a deadly hit
// fells it anew, deadly poison doesn't.
bool _fallsAgain(const StrangerWork& stranger) {
    return stranger.isIn(STRANGER_FALLS_AGAIN, STRANGER_FALLS_AGAIN_ON_FACE);
}
bool _isOnFloor(const StrangerWork& stranger) {
    return _isFalling(stranger) ||
           stranger.isIn(STRANGER_IS_STUNNED, STRANGER_RISES, STRANGER_RISES_FROM_FACE);
}
bool _staysStunned(const StrangerWork& stranger) {
    return stranger.state == STRANGER_IS_STUNNED && stranger.kind->odd->staysStunned;
}

/// It flinches on top of the clip that runs.
void _twitch(StrangerWork& stranger) {
    // The clip tells back from face, since a stunned or lying state alone doesn't.
    const bool isOnBack = stranger.isInClip(STRANGER_RISE, STRANGER_FALL, STRANGER_DOWN, STRANGER_TWITCH);
    stranger.clips.mix(!_isOnFloor(stranger) ? STRANGER_FLINCH
                       : isOnBack            ? STRANGER_DOWN
                                             : STRANGER_AGAIN_ON_FACE);
}

void _wakeUp(StrangerWork& stranger) {
    if (stranger.isIn(STRANGER_LURKS, STRANGER_SLEEPS, STRANGER_PATROLS)) {
        stranger.become(STRANGER_NOTICES);
    }
}

/// Whether it knocks it off its feet.
bool _isFelledLightly(StrangerWork& stranger, const StrangerHit& hit) {
    const StrangerKind& kind = *stranger.kind;
    if (kind.odd->wokenByGrazes) {
        _wakeUp(stranger);
    }
    // With risesFor[0] at 20, a hit at timer 19 still comes early enough, one at 20 doesn't.
    const bool hasJustRisen =
        (stranger.state == STRANGER_RISES && stranger.timer < kind.risesFor[0]) ||
        (stranger.state == STRANGER_RISES_FROM_FACE && stranger.timer < kind.risesFor[1]);
    const bool isHeavy = stranger.recentDamage > kind.odd->felledAbove || hit.isCritical;
    // On the floor weight doesn't count, just an early hit while it rises. On its feet, with
    // felledAbove at 30, a recentDamage of 30 makes it twitch and 31 fells it, unless the hit is
    // critical.
    if (_isOnFloor(stranger) ? hasJustRisen && kind.odd->fallsAgain : isHeavy) {
        return true;
    }
    _twitch(stranger);
    return false;
}

bool _isFelled(Enemy* enemy, StrangerWork& stranger, const StrangerHit& hit) {
    constexpr s32 IN_FRONT = 1280;
    const bool isFalling = _isFalling(stranger) || _fallsAgain(stranger);
    const bool isDown = isFalling || stranger.state == STRANGER_IS_STUNNED;
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_NONE:
    case DAMAGE_PLAYER_REACTION_PIERCING:
    case DAMAGE_PLAYER_REACTION_EXPLOSION:
    case DAMAGE_PLAYER_REACTION_INCENDIARY:
        return _isFelledLightly(stranger, hit);
    case DAMAGE_PLAYER_REACTION_STAGGER:
        takeReaction(enemy, ENEMY_REACTION_STAGGERED);
        return !isDown;
    case DAMAGE_PLAYER_REACTION_BUILDUP:
        damageStartEnemyBuildup(enemy, hit.key, 0);
        if (stranger.state == STRANGER_LIES) {
            // Set before the return reads the state, so one that lay is stunned where it is and
            // not felled.
            stranger.become(STRANGER_IS_STUNNED);
        }
        return stranger.state != STRANGER_IS_STUNNED;
    case DAMAGE_PLAYER_REACTION_POISON:
        _wakeUp(stranger);
        damageTryStartEnemyDamageOverTime(enemy, hit.key, 0);
        return false;
    case DAMAGE_PLAYER_REACTION_BURST:
        return !isFalling && !_staysStunned(stranger);
    case DAMAGE_PLAYER_REACTION_REPEL:
        return !isDown && std::abs(hit.turn) <= IN_FRONT;
    case DAMAGE_PLAYER_REACTION_FLASH:
        return !isDown;
    default:
        return false;
    }
}

} // namespace

void oddTakeHit(Enemy* enemy, StrangerWork& stranger, const StrangerHit& hit) {
    if (_isFelled(enemy, stranger, hit)) {
        strangerFell(stranger, hit.turn);
    }
}

void oddSuffer(StrangerWork& stranger) {
    if (stranger.isIn(STRANGER_CHASES, STRANGER_ATTACKS, STRANGER_STARES, STRANGER_STALKS)) {
        stranger.become(STRANGER_FLINCHES);
    } else if (_staysStunned(stranger)) {
        // become() with the same state wouldn't count as new in _runState(); restart() does.
        stranger.restart(STRANGER_IS_STUNNED);
    } else {
        _twitch(stranger);
    }
}

void oddDie(StrangerWork& stranger, const StrangerHit* hit) {
    constexpr s32 ON_ITS_FACE = 2048;
    if (!_isFalling(stranger) && !_staysStunned(stranger) && (hit || !_fallsAgain(stranger))) {
        // Poison has no direction, so half a turn stands for it, as if the hit came from right
        // behind.
        strangerFell(stranger, hit ? hit->turn : ON_ITS_FACE);
    }
}

bool oddMayGrab(const Task* task, const StrangerWork& stranger) {
    return stranger.grabPause == 0 && !isSightBlocked(rootOf(task));
}

} // namespace stranger
