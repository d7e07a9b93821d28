// A creature that seizes the heroine or her companion: who is held does what it wants until it lets go, or
// until the player has pressed buttons often enough. ACTOR_MESSAGE_RELEASE_HOLD tells all creatures that
// something else has freed her.
#pragma once

#include "gameplay/heroine/game_actor.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/scripts/script.h"

struct Enemy;

/// How the game goes dark when a hold kills her, in frames. Fields of 0 stay as usual.
struct HeldDeath {
    s16 fadeFrames, restartDelay;
    s16 cryFrames; // until her last cry is heard
};

/// Lies in the creature's work, whose release function calls end(). All zero it is ready for the heroine.
struct PlayerHold {
    AnimationPlayRequest clip; // what she plays
    GameActorMoveBy push;      // what move() does to her
    s16 frames;                // since her clip began
    bool isOn;
    bool isOnCompanion; // before seize(): it holds him instead of her
    bool passesWalls;   // before a clip: no wall or floor stops her in it

    /// Whoever is held. Null when nobody is there.
    Task* whom() const;
    /// Takes hold of her: she stands still until end(). False when she slips away: it was too soon after the
    /// last time, or she is dead.
    bool seize(s32 pressesToGetFree);
    void place(const VECTOR3& at, s32 yaw) const;
    /// Turns her on the spot.
    void turnHer(s32 yaw) const;
    /// Has her play a clip of a table as long as her own banks, which has to outlive the hold. Without frames
    /// to blend she is in the new clip at once.
    void play(AnimationSet** clips, s32 number, s32 blendFrames = 0);
    /// As play(), but from now on presses don't count: for the clip in which she gets free, and for who
    /// seizes her without a struggle. False, and nothing happens, when she is dead.
    bool playWithoutPresses(AnimationSet** clips, s32 number, s32 blendFrames = 0);
    /// Hurts her with a row of the creature's attacks. True when it kills her.
    bool hurt(const Enemy* enemy, s32 attackRow) const;
    /// Hurts her with an attack that isn't among them, as damagePackAttackKey() tells it.
    bool hurt(s32 attackKey) const;
    /// As hurt(), for who goes on with her when that kills her: else the dead fall on the spot.
    bool hurtInGrip(const Enemy* enemy, s32 attackRow, const HeldDeath& death = {}) const;
    /// Moves her by `push`. True when a wall stops her.
    bool move() const;
    /// Whether her clip goes on.
    bool isPlaying() const;
    /// Gives her the control again. The dead stay as they are. A clip that has carried her away from where
    /// she was seized needs PLAYER_ACTOR_END_SCRIPTED_DEFAULT: else she jumps back.
    void end(PlayerActorEndScripted how = PLAYER_ACTOR_END_SCRIPTED_KEEP_ROOT_OFFSET);
};

/// Her clips with the weapon that she holds, by PlayerAnimation.
AnimationSet** playerWeaponClips();
