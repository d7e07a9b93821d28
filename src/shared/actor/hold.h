// A creature that seizes the heroine: she does what it wants until it lets go, or until she has pressed
// buttons often enough. ACTOR_MESSAGE_RELEASE_HOLD tells all creatures that something else has freed her.
#pragma once

#include "gameplay/heroine/game_actor.h"
#include "gameplay/scripts/script.h"
#include "kesra/clips.h"

struct Enemy;

/// Lies in the creature's work, whose release function calls end().
struct PlayerHold {
    AnimationPlayRequest clip; // what she plays
    GameActorMoveBy push;      // what move() does to her
    s16 frames;                // since her clip began
    bool isOn;

    /// False when she slips away: it was too soon after the last time. Else she stands still until end().
    bool seize(s32 pressesToGetFree);
    /// On the spot.
    void turnHer(s32 yaw) const;
    /// Clips of a table as long as her own banks: it has to outlive the hold. Without frames to blend she is
    /// in the new clip at once.
    void play(AnimationSet** clips, s32 number, s32 blendFrames = 0);
    /// A row of the creature's attacks. True when it kills her.
    bool hurt(const Enemy* enemy, s32 attackRow) const;
    /// An attack that isn't among them, as damagePackAttackKey() tells it.
    bool hurt(s32 attackKey) const;
    /// True when a wall stops her.
    bool move() const;
    /// False at the end of her clip.
    bool isPlaying() const;
    /// She has the control again. The dead stay as they are.
    void end();
};

/// Her clips with the weapon that she holds, by PlayerAnimation.
AnimationSet** playerWeaponClips();
