// Sucklers that only walk through a scene: nobody can aim at them, and they hurt nobody. Each waits hidden
// until its room calls it. A module has its clips, its walks and its orders; its work begins with
// SceneWalker.
#pragma once

#include "shared/creatures/suckler/suckler.h"

namespace suckler {

enum SceneWalkerState : s16 { WALKER_IS_HIDDEN, WALKER_WALKS, WALKER_OWN_STATES };

struct SceneWalker {
    ClipRig clips;
    AnimationSlot slots[PARTS];
    u8 poses[PARTS][16];
    CueLatch steps;
    ModelLight light;
    s16 state, previousState;
    s16 brightness; // of the room's light: WALKER_BRIGHT is all of it
    s8 rate;        // of its clips
    bool hasShadow;
};
constexpr s16 WALKER_BRIGHT = 4096;

/// What all of them pay and bear.
inline constexpr DamageAttack WALKER_ATTACKS[] = {
    {.power = 24, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS}};
inline constexpr EnemyParams WALKER_PARAMS = {.attacks = WALKER_ATTACKS,
                                              .hpMax = 1,
                                              .exp = 6,
                                              .bp = 20,
                                              .mp = 3,
                                              .critChance = 100,
                                              .damageOverTimeChance = 100};

/// `clips` begin with SUCKLER_HANG and SUCKLER_WALK.
void walkerBegin(Enemy* enemy, Task* task, SceneWalker& walker, AnimationSet* const* clips,
                 const TaskMessageEntry* messages);
/// Goes on for a frame. `walk` does what its state says, unless it is hidden; `isNew` in the state's first
/// frame.
void walkerUpdate(Enemy* enemy, Task* task, void (*walk)(Task*, bool isNew));
/// Lets it be seen, in this clip.
void walkerSetOut(Task* task, s16 clip);
/// Plays a frame of its clip, at a rate of its own.
void walkerTick(Task* task, s8 rate);
/// For ACTOR_MESSAGE_SET_MODEL_DRAW: whoever isn't released walks on.
s32 walkerSetVisibility(Task* task, u32 mode);

} // namespace suckler
