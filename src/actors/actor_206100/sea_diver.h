// The sea diver: it circles behind the glass of its hall and sends bog divers in, until it comes itself
// (sea_diver_circles.cpp). It spits, dives and comes up again (sea_diver_fights.cpp), and its neck lies
// folded until then (sea_diver_neck.cpp).
#pragma once

#include "shared/clips/clip_rig.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/others.h"
#include "shared/scene/screen_wave.h"

namespace actor_206100 {

constexpr s32 PARTS = 15;
enum Part : u8 { TRUNK = 1, LOWER_NECK, UPPER_NECK, HEAD, JAW };

/// In the order of the module's table.
enum Clip : s16 {
    CLIP_AFLOAT = 1,
    CLIP_SWIM = 3,
    CLIP_SPIT = 7,
    CLIP_FLINCH = 10,
    CLIP_STUNNED = 14,
    CLIP_JOLT = 16,
};

enum Sound : s32 {
    SOUND_HURT = 0x40040006,
    SOUND_CRACKLES = 0x4004000B,
    // Of the hall
    SOUND_SPITS = 0x551E0002, // as long as it does
    SOUND_BURSTS_OUT,
    SOUND_SWIMS_IN,
    SOUND_COMES_UP,
    SOUND_DIVES,
};

/// Of its task
enum Life : s32 { SPAWNS, CIRCLES, FIGHTS, DIES, IS_GONE };
/// What it does in a fight.
enum Phase : s16 { ENTERS, ATTACKS, DIVES, COMES_UP, RECOILS, IS_STUNNED, PHASES };
/// What the last hit does to it.
enum Reaction : u8 { NO_REACTION, LIGHT_HIT, HEAVY_HIT, STUN, BLAST };

/// One that it has sent. Each has a place to follow it.
struct Helper {
    KeptCreature diver; // none while the next one is on its way
    s16 pause;          // frames until that comes
};

/// A part that a hit throws back.
struct Swing {
    enum Step : u8 { RESTS, BEGINS, RISES, FALLS } step;
    s16 angle, peak;
};

struct Work {
    ClipRig rig;
    AnimationSlot slots[PARTS];
    u8 poses[PARTS][16];
    s8 clipRate;
    ModelLight light;

    WorldCollisionBody trunk, head;
    WorldCollisionContact contacts[6]; // of both
    HitMemory hits;
    bool isHit; // in the last frame
    Reaction reaction;
    u8 aim; // the part at which one aims

    Phase phase;
    s16 step, timer;
    SVECTOR angles; // of its root
    VECTOR3 before; // where it was in the last frame
    s16 waterY, goalY;
    VECTOR3 target; // the heroine, or her companion when he is nearer
    s32 targetDistance;
    s16 crackles; // frames
    bool shoots;

    // Behind the glass
    u8 waypoint, waypointsSinceRoll;
    bool rolls;
    Helper helpers[2];
    u8 sent, killed;
    ScreenWave wave;
    bool holdsHeroine;

    // Its neck and its head
    bool isNeckFolded;
    enum NeckStep : u8 { NECK_BENDS, NECK_STRAIGHTENS, NECK_SHRINKS } neckStep;
    s16 neck;                     // its length; 4096 is its own
    SVECTOR lowerNeck, upperNeck; // the angles that are left while it straightens
    s16 lookUp, lookAside;        // from where its body faces
    Swing headSwing, jawSwing;

    void become(Phase next) {
        phase = next;
        step = 0;
    }
    void play(Clip clip, s32 blendFrames, s8 rate = ANIMATION_RATE_ONE) {
        rig.blendTo(clip, blendFrames);
        clipRate = rate;
    }
    void restart(Clip clip) {
        rig.restart(clip);
        clipRate = ANIMATION_RATE_ONE;
    }
    /// At its end, or round again.
    bool isClipOver() const {
        return slots[TRUNK].status.fields.flags &
               (ANIMATION_SLOT_REACHED_BOUNDARY | ANIMATION_SLOT_FOLLOWED_JUMP | ANIMATION_SLOT_SETTLED);
    }
};

using PhaseFunc = void(Enemy* enemy, Task* task, Work& diver);

// --- sea_diver.cpp
void turnTowards(const Task* task, Work& diver, const VECTOR3& place, s16 rate, s32 deadBand);
void sound(const Enemy* enemy, const Task* task, s32 id);

// --- sea_diver_circles.cpp
void beginCircling(Enemy* enemy, const Task* task, Work& diver);
/// True when the last of those that it sends is dead.
bool circle(Enemy* enemy, const Task* task, Work& diver);
PhaseFunc enter;
/// Lets her move again, however its entrance ends.
void letHeroineGo(Work& diver);

// --- sea_diver_fights.cpp
PhaseFunc attack, dive, comeUp, recoil, holdStill;
void stepSwings(const Enemy* enemy, const Task* task, Work& diver);
void shoot(const Task* task);
void shotTask(Task* shot);

// --- sea_diver_neck.cpp
/// Folds or stretches its neck after the clips' tick.
void bendNeck(const Task* task, Work& diver);

} // namespace actor_206100
