// The training room's stinger: what its files share.
#pragma once

#include "gameplay/effects/effect.h"
#include "gameplay/heroine/player_hits.h"
#include "shared/grips/throw.h"
#include "shared/kit/creature_states.h"

namespace actor_105100 {

constexpr s32 PARTS = 19;
constexpr s32 CHEST = 3; // where it is aimed at, hit and burnt

enum Row : s32 { ROW_BODY, ROW_FIREBALL, ROW_BEAM, ROWS };

/// A beam's row is ATTACK_BEAM and its pattern.
enum Attack : s32 { ATTACK_FIREBALL, ATTACK_BURST, ATTACK_BEAM, ATTACK_STRIKE = 5 };
inline constexpr DamageAttack ATTACKS[] = {
    {.power = 32, .reaction = GAME_ACTOR_REACTION_BODY_BLAST},
    {.power = 32, .reaction = GAME_ACTOR_REACTION_BODY_BLAST},
    {.power = 25, .reaction = GAME_ACTOR_REACTION_CONFUSION},
    {.power = 25, .reaction = GAME_ACTOR_REACTION_DARKNESS},
    {.power = 25, .reaction = GAME_ACTOR_REACTION_PARALYSIS},
    {.power = 40, .reaction = GAME_ACTOR_REACTION_BODY_BLAST},
};

enum Sound : s32 {
    SOUND_STEP_1 = 0x40330001,
    SOUND_STEP_2,
    SOUND_COLLAPSES,
    SOUND_GATHERS, // as long as it does
    SOUND_FIREBALL_DIVES,
    SOUND_FIREBALL_BURSTS,
    SOUND_RING_OPENS,
    SOUND_BEAMS,   // as long as they sweep the floor
    SOUND_CHARGES, // as long as it does
    SOUND_IS_CHARGED,
    SOUND_STRIKES,
    SOUND_IS_HEALED,
    SOUND_SHIELD,
    SOUND_DIES,
    SOUND_SHE_FALLS = 0x55190003, // of the room
};

/// Each begins with step 0.
enum Action : s16 {
    RESTS,
    CALLS_FIREBALLS,
    CALLS_BEAMS,
    CHARGES,
    RAISES_SHIELD,
    IS_STUNNED,
    STAGGERS,
    IS_BEATEN,
    ACTIONS
};

/// What its fireballs and beams hear of it.
enum Call : s16 { NO_CALL, FIREBALLS_GATHER, FIREBALLS_LEAVE, BEAMS_SWEEP };

/// Two cross the floor, three spread over it, or one comes after her.
enum BeamPattern : s16 { BEAM_PAIR, BEAM_TRIPLE, BEAM_SEEKER };
struct BeamCount {
    s16 beams, frames;
};
inline constexpr BeamCount BEAM_COUNTS[] = {{2, 60}, {3, 60}, {1, 120}};

struct Work {
    ClipPlayer<PARTS> rig;
    ModelLight light;
    CreatureBody<3> hit;
    CreatureBody<1> touch;
    CreatureBody<1> strike; // reaches her wherever she is
    HitMemory hits;
    PlayerThrow thrown;

    Action action;
    s16 step, timer;
    s16 untilBattle; // frames

    bool isShielded;
    s16 shieldPause; // frames before it may raise its shield again
    s16 damage;      // towards a stagger
    s16 damageTimer; // frames before that is forgotten

    Call call;
    BeamPattern pattern;
    s16 called;       // fireballs of this call, or beams that are there
    s16 nextFireball; // frames
    s16 calls;        // since its last charge
    KeptEffect ring;  // of its call or its charge
    s32 loop;         // a sound that goes on until somebody stops it; 0 for none

    bool isCharging;
    bool isChargeBroken; // the next call doesn't count
    bool isMuted;
    bool owesEvent; // to the room: its death
    u8 stepMarks;

    u16 look;        // of its model, as creatureGate() takes it
    MATRIX standing; // before it sinks
    s16 height;

    void enter(Action next) {
        action = next;
        step = 0;
    }
};

// --- training_stinger_actions.cpp
void beginClips(const Task* task, Work& stinger);
void stepClips(const Enemy* enemy, const Task* task, Work& stinger);
/// One frame of what it does.
void act(Enemy* enemy, Task* task, Work& stinger);
/// A blow has ended its charge: it guards itself at once.
void breakCharge(Work& stinger);
void endRing(Work& stinger);
void stopLoop(Work& stinger);
/// One frame of its death. False when it is gone.
bool dieOn(Enemy* enemy, Task* task, Work& stinger);

void fireballTask(Task* task);
void beamTask(Task* task);

} // namespace actor_105100
