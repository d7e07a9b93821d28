// What the files of the cafeteria's stranger share.
#pragma once

#include "shared/clips/cues.h"
#include "shared/clips/mixer.h"
#include "shared/kit/creature.h"
#include "shared/moves/route_walker.h"
#include "stages/meridane/actors/cafeteria_boss_stranger/cafeteria_boss_stranger.h"

namespace cafeteria_boss {

constexpr s32 PARTS = 19;
enum Part : u8 { HIPS = 1, CHEST = 2, NECK = 3, HEAD = 5, JAW = 6, LEFT_ARM = 9 };

enum Clip : s16 {
    CLIP_WALKS = 1,
    CLIP_STRIKES,
    CLIP_STRIKES_IN_RAGE,
    CLIP_NOTICES,
    CLIP_FLINCHES,
    CLIP_RAGES,
    // Of its scenes
    CLIP_TWITCHES,
    CLIP_LIES,
    CLIP_COLLAPSES,
    CLIP_SLUMPS,
    CLIP_RISES,
    CLIP_FALLS,
    CLIP_FALLS_SHOT,
    CLIPS
};

enum State : s16 {
    IS_HIDDEN,
    LIES_AS_SAVED,
    PATROLS,
    CHASES,
    NOTICES,
    ATTACKS,
    IDLES,
    BURNS,
    IS_STUNNED,
    PLAYS_SCENE,
    LURKS, // on the patio
    LEAPS_UP,
    WAITS_FOR_FIGHT,
    RAGES,
    STATES
};

enum Sound : s32 {
    SOUND_STEP_1 = 0x401D0001,
    SOUND_STEP_2,
    SOUND_NOTICES = 0x401D0006,
    SOUND_HURT,
    SOUND_STRIKES = 0x401D000C,
    SOUND_HITS_HER,
};

struct Work {
    s16 state, previousState;
    s16 frames; // in this state, where it counts them
    bool isNew; // the state's first frame
    ModelLight light;

    ClipMixer<PARTS> clips;
    CueLatch cues;
    s8 pace; // of its clips while it walks

    CreatureBody<5> body;
    CreatureBody<12> feet;
    CreatureBody<1> strike;
    bool hasStruck; // somebody, with this blow

    RouteWalker walker;
    RoutePoint patrol[2];
    s16 walkStep;
    s16 seesAhead, seesAround;
    s16 floorShakes; // frames since its foot came down; 0 for not at all

    EffectSpawnArg hitEffect;
    s16 hitCooldown;
    bool isEnraged;
    s16 redness;
    s16 burntHeight;
    ActorCommand lastCommand;

    /// Even when it is in this state already.
    void restart(State next) {
        state = next;
        previousState = -1;
    }
    bool isOutOfPlay() const { return isIn(IS_HIDDEN, LIES_AS_SAVED, BURNS); }
    template <typename... Options> bool isIn(Options... options) const { return ((state == options) || ...); }
};

/// Which clips its scenes show by number. Scripts exchange them, for as long as the game runs.
extern s16 gSceneClips[4];

/// Its clips, where it looks, and what they set off. Each state calls it once a frame. Gives the cue, if any.
const PoseCue* animate(const Enemy* enemy, const Task* task, Work& boss);
/// Walks as its RouteWalker says, on the room's floor and out of its walls.
void walk(Task* task, Work& boss);

extern void (*const gStates[STATES])(Enemy* enemy, Task* task, Work& boss);

/// Takes her attacks.
void takeHits(Enemy* enemy, Task* task, Work& boss);

} // namespace cafeteria_boss
