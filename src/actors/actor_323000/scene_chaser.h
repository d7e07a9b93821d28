// The desert chaser as a figure of scenes: it doesn't fight. A room shows it, plays its clips and tells it to
// make one of two moves. Each room's build is a SceneChaserBuild.
#pragma once

#include "main/tasks/on_message.h"
#include "shared/creatures/desert_chaser/desert_chaser.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/creature_states.h"

struct AnimationPlayRequest;
struct ActorCommand;

namespace actor_323000 {

using namespace desert_chaser;

enum SceneChaserState : s16 {
    SCENE_CHASER_HIDES = 0,
    SCENE_CHASER_PLAYS = 1, // what a script asks for
    SCENE_CHASER_FIRST_MOVE = 2,
    SCENE_CHASER_SECOND_MOVE = 3,
    SCENE_CHASER_STAYS = -1, // for commands that mean nothing
};

/// What a move sets off by the frame.
struct MoveCue {
    s16 frame;
    CueDust dust[5];
    CueDust blast; // dust that rises on any ground
    s32 sound;
};
struct SceneMove {
    s16 clip;
    bool blends; // out of the clip before; else it begins at once
    std::span<const MoveCue> cues;
};

/// Steps and leaps, with the offsets of its hands' dust.
struct SceneCues {
    PoseCue rows[11];
};
constexpr SceneCues sceneCues(SVECTOR rightHand, SVECTOR leftHand) {
    constexpr SVECTOR FOOT = {0, 600, 0, 0};
    const auto right = [&](u32 look) { return CueDust{CHASER_RIGHT_HAND, rightHand, look}; };
    const auto left = [&](u32 look) { return CueDust{CHASER_LEFT_HAND, leftHand, look}; };
    const auto rightFoot = [&](u32 look) { return CueDust{CHASER_RIGHT_FOOT, FOOT, look}; };
    const auto leftFoot = [&](u32 look) { return CueDust{CHASER_LEFT_FOOT, FOOT, look}; };
    return {{
        // One limb after the other is asked, in this order.
        {CHASER_WALK, CHASER_LEFT_HAND, 88, {left(0x80002220)}, CHASER_SOUND_STEP_2},
        {CHASER_WALK, CHASER_RIGHT_HAND, 62, {right(0x80002220)}, CHASER_SOUND_STEP_1},
        {CHASER_WALK, CHASER_RIGHT_FOOT, 132, {rightFoot(0x80002220)}, CHASER_SOUND_STEP_2},
        {CHASER_WALK, CHASER_LEFT_FOOT, 169, {leftFoot(0x80002220)}, CHASER_SOUND_STEP_1},
        {CHASER_LUNGE, 1, 8, {}, CHASER_SOUND_CUE_3},
        {CHASER_LUNGE, 1, 4, {}, CHASER_SOUND_CUE_4},
        {CHASER_LEAP_BACK, 1, 6, {left(0x80003200), right(0x80003200)}, 0},
        {CHASER_LEAP_BACK, 1, 11, {rightFoot(0x80004480), leftFoot(0x80004480)}, 0},
        {CHASER_LEAP_BACK,
         1,
         12,
         {left(0x80002200), right(0x80002240), rightFoot(0x80003300), leftFoot(0x80003340)},
         0},
        {CHASER_LEAP_BACK, 1, 13, {rightFoot(0x80002200), leftFoot(0x80002300)}, 0},
        {CHASER_KNOCK_DOWN, 1, 9, {{0, {}, 0x80004A00}}, CHASER_SOUND_CUE_5},
    }};
}

struct SceneChaserBuild {
    MixerSpec clips;
    std::span<const PoseCue> cues;
    CueGround ground;
    SceneMove moves[2];
    u16 commandKey;
    s16 stateByCommand[4];         // SceneChaserState
    const VECTOR3* entrance;       // where the second command puts it; null leaves it where it is
    std::span<const PoseCue> held; // dust in every frame of a pose, while a script's clip plays
};

struct SceneChaserWork {
    const SceneChaserBuild* build;
    s16 state, previousState;
    s16 timer, placedYaw;
    ModelLight light;
    ClipMixer<CHASER_PARTS> clips;
    CueLatch cues;
};

void sceneChaserBegin(Enemy* enemy, Task* task, const SceneChaserBuild& build);
void sceneChaserUpdate(Enemy* enemy, Task* task);

template <const SceneChaserBuild& BUILD> void sceneChaserSpawn(Enemy* enemy, Task* task) {
    sceneChaserBegin(enemy, task, BUILD);
}
template <const SceneChaserBuild& BUILD>
constexpr EnemyTaskFunc SCENE_CHASER_STATES[] = {sceneChaserSpawn<BUILD>, sceneChaserUpdate, enemyDestroy};

template <const SceneChaserBuild& BUILD> constexpr TaskDesc sceneChaserRow(TmdSource* body) {
    return unseenAtFirst(creatureRow<SCENE_CHASER_STATES<BUILD>>(body));
}

} // namespace actor_323000
