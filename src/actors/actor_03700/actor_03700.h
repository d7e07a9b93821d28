// The latching bat: how it flies (bat_flight.cpp), bites (bat_bites.cpp) and comes in waves (bat_waves.cpp).
#pragma once

#include "gameplay/effects/effect.h"
#include "shared/grips/hold.h"
#include "shared/kit/creature.h"

namespace actor_03700 {

constexpr s32 PARTS = 6;

enum BatClip : s16 {
    BAT_CLIP_FLY = 1,
    BAT_CLIP_HANG,
    BAT_CLIP_CLING,
    BAT_CLIP_DROP_OFF,
    BAT_CLIP_PUSH_OFF,
};

enum BatSound : s32 {
    BAT_SOUND_SHE_IS_FREE = 0x00000006,
    BAT_SOUND_NOTICES = 0x40250001,
    BAT_SOUND_DIVES,
    BAT_SOUND_SQUEAKS, // driven off, or dying
    BAT_SOUND_BITES,
    BAT_SOUND_WINGS,
};

enum BatAction : s16 {
    BAT_WANDERS,
    BAT_HANGS,  // under a ceiling
    BAT_CLINGS, // to a wall
    BAT_CHASES,
    BAT_BITES,
    BAT_LEAVES_HER, // fed
    BAT_RETREATS,
    BAT_DIES,
    // From here on nothing touches it
    BAT_WAITS_FOR_WAVE,
    BAT_ENTERS,
    BAT_SWOOPS_IN, // from far away
    BAT_IS_DRIVEN_FROM_HER,
    BAT_ACTIONS
};
enum BatRetreatStep : s16 { RETREAT_BEGIN, RETREAT_BACK, RETREAT_CIRCLE, RETREAT_DRIVEN_OFF, RETREAT_HOVER };

/// gSceneCombatState.actor03700Flags
constexpr u8 BATS_ARE_ALERT = 1;
constexpr u8 BATS_KEEP_OFF = 2; // one of them is leaving her

struct BatWork {
    ClipPlayer<PARTS> rig;
    ModelLight light;
    CreatureBody<4> hit;
    CreatureBody<4> grid;
    EffectSpawnArg blood;
    PlayerHold hold;
    CreatureGait gait;
    VECTOR3 home, target;
    s16 action, step, timer; // BatAction
    s16 backTimer;
    s16 sway, swayPhase, bobPhase, wingTimer;
    s16 bites;
    u8 remains;      // BatRemains
    bool touchesHer; // in this frame
    bool hasDived;   // and hangs in the air for a moment
    bool conducts;   // the waves

    void become(BatAction next, s16 nextStep = 0) {
        action = next;
        step = nextStep;
    }
};

using BatActionFunc = void(Enemy* enemy, Task* task, BatWork& bat);
BatActionFunc wander, hang, cling, chase, retreat; // bat_flight.cpp
BatActionFunc bite, leaveHer;                      // bat_bites.cpp
BatActionFunc waitForWave, enterWithWave, swoopIn; // bat_waves.cpp

// --- How it flies

void batPerch(GfxCoord& root, BatWork& bat, BatAction where);
void batBeatWings(const Enemy* enemy, const GfxCoord& root, BatWork& bat);
/// Moves it up and down, by the frame.
void batBob(GfxCoord& root, BatWork& bat, s32 strength, s32 period);
/// Moves it to either side.
void batSway(GfxCoord& root, BatWork& bat, s32 least);
/// Chooses a place somewhere over her head.
void batAimAtHer(BatWork& bat, s32 heights);
void batSetTurnRate(const Enemy* enemy, BatWork& bat);
s16 batDiveSpeed();
/// Turns and flies as its action has chosen.
void batFly(GfxCoord& root, BatWork& bat);

// --- How it bites

/// She has touched it: it holds on to her if it can.
void batLatch(Task* task, BatWork& bat);
/// Lets her go, whatever it does to her.
void batEndHold(BatWork& bat);
/// Whether her last clip with it is over.
bool batHasLeftHer(BatWork& bat);
void batBeginLeaving(const Enemy* enemy, const GfxCoord& root, BatWork& bat);

// --- Waves

void batBeginOutside(Task* task, BatWork& bat, s32 mode);
void batConduct(BatWork& bat, bool isDead);

} // namespace actor_03700
