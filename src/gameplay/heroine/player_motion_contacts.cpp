// What the heroine's feet and shoulders meet: the way out of walls and floors, and the sound of her steps.
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/sounds/placed_sound.h"

#include <iterator>

namespace {

// Added to the sound of a step when the walker has companion work, so the two kinds of walker use
// separate sounds for the same ground.
constexpr s32 COMPANION_STEP_SOUNDS = 100;
constexpr s32 DUST_LOOK = static_cast<s32>(0x80002300);

/// 16.16 to whole units, never less than the push.
s32 _wholeWay(s32 push) {
    // A fraction adds a whole unit away from 0 before the shift, which rounds down: 1.5 becomes 2
    // and -1.5 becomes -3. Whole numbers stay as they are. Too short a way would leave her inside
    // the wall.
    const s32 rest = push & 0xFFFF ? 0x10000 : 0;
    return (push + (push < 0 ? -rest : rest)) >> 16;
}

s32 _stepSound(const GameActor& actor, const WorldCollisionFootstepSounds& sounds) {
    // The stairs come first, whatever movement mode was left over.
    if (actor.mode == GAME_ACTOR_MODE_SCRIPTED && actor.state == PLAYER_ACTOR_SCRIPTED_STAIR_CLIMB_STATE) {
        return sounds.scriptedJump;
    }
    if (actor.movementMode == GAME_ACTOR_MOVEMENT_RUN) {
        // Only a running step raises the signal, and only on ground that has a set of step sounds,
        // since this isn't asked otherwise.
        sceneLatchActionSignal(SCENE_COMBAT_ACTION_SIGNAL_FOOTSTEP);
        return sounds.run;
    }
    return sounds.walk;
}

void _raiseDust(const GameActor& actor, const Task* task, bool isFirstFoot) {
    if (gRoomEffectState->roomEffectMode == ROOM_EFFECT_VIEW_ENABLED) {
        // The soldier has one part more than the heroine, the dog and the girl.
        const s32 foot =
            (isFirstFoot ? 15 : 18) + (actor.animationSlotCount > GAME_ACTOR_NORMAL_ANIMATION_SLOTS ? 1 : 0);
        effectSpawn(EFFECT_DUST_PUFF, &task->extra.tmd->coords[foot], DUST_LOOK, nullptr);
    }
}

} // namespace

s32 worldCollisionApplyResponsePushback(GfxCoord* coord, const WorldCollisionContact* contacts,
                                        s32 contactCount, s32* surfaceClassOut) {
    WorldCollisionDelta push;
    s32 surfaceMask = 0;
    const s32 result = worldCollisionResolveResponsePushback(contacts, &push, contactCount, &surfaceMask);
    // Returns before anything is written: the frame stays put, and so does the caller's surface
    // class.
    if (result == WORLD_COLLISION_PUSHBACK_NO_GRID_HIT) {
        return WORLD_COLLISION_PUSHBACK_NO_GRID_HIT;
    }
    moveBy(coord->coord, _wholeWay(push.vector.vx), _wholeWay(push.vector.vy), _wholeWay(push.vector.vz));
    coord->composeStamp = 0;
    if (surfaceClassOut) {
        *surfaceClassOut = worldCollisionSurfaceClassFromMask(&surfaceMask);
    }
    // A push straight up or down has moved the frame and given its class, but counts as no hit. To
    // the caller only a push to the side is a wall.
    return push.vector.vx || push.vector.vz ? result : WORLD_COLLISION_PUSHBACK_NO_GRID_HIT;
}

s32 playerActorHasWallContact(Task* task) {
    // The floor constant contains the face bit as well. Without removing it, a wall's face would
    // pass for a floor.
    constexpr s32 FLOOR_BIT = WORLD_COLLISION_CONTACT_FLOOR & ~WORLD_COLLISION_CONTACT_FACE;
    for (const WorldCollisionContact& contact : gameActorOf(task)->collisionContacts) {
        if (contact.flags & WORLD_COLLISION_CONTACT_USED && contact.parts.kind == WORLD_COLLISION_KIND_GRID &&
            !(contact.key & FLOOR_BIT)) {
            return 1;
        }
    }
    return 0;
}

bool playerActorTakeFootstep(Task* task, s32* soundOut) {
    GameActor& actor = *gameActorOf(task);
    *soundOut = 0;
    const u8 cue = playerActorTakeCue(actor);
    // Other cues of a clip aren't steps; the sound has already been set to 0 for them.
    if (cue != ANIMATION_RECORD_CUE_1 && cue != ANIMATION_RECORD_CUE_2) {
        return false;
    }
    const WorldCollisionSurfaceProperties* const surface =
        worldCollisionSurfaceProperties(actor.surfaceClass);
    // Ground without sounds still counts as a step, but raises no dust.
    if (!surface || !surface->footstepSounds) {
        return true;
    }
    const bool isFirstFoot = cue == ANIMATION_RECORD_CUE_1;
    // A sound of 0 is silence, and the dust rises all the same. Otherwise the first foot takes the
    // number after the second's, so a base of 20 gives 21 and 20, or 121 and 120 for a companion.
    if (const s32 sound = _stepSound(actor, *surface->footstepSounds)) {
        *soundOut = sound + (isFirstFoot ? 1 : 0) + (actor.companionWork ? COMPANION_STEP_SOUNDS : 0);
        worldCoordPlaySound(&task->extra.tmd->coords[1], *soundOut);
    }
    _raiseDust(actor, task, isFirstFoot);
    return true;
}

s32 playerActorPlayFootstepCue(Task* task) {
    s32 sound;
    // The sound is written even when no foot comes down, so it needs no value beforehand.
    playerActorTakeFootstep(task, &sound);
    return sound;
}
