// Caterpillars and maggots. They lie asleep, hang from the ceiling on a thread, or come in when their room
// calls them; then they crawl up to the heroine and pounce. One that burns sets fire to the next. Maggots
// also spray whoever is close. A module binds its clips and tells what differs in its CaterpillarKind.
#pragma once

#include "shared/clips/clip_list.h"
#include "shared/kit/creature_states.h"

extern TmdSource _gCrawlerBody;

namespace caterpillar {

constexpr s32 PARTS = 8;
constexpr s16 CATERPILLAR_FALL = 128; // units a frame, wherever it has no floor
enum CaterpillarPart : s32 { CATERPILLAR_TRUNK = 1, CATERPILLAR_HEAD = 4 };

/// In the order of CATERPILLAR_CLIPS.
enum CaterpillarClip : s16 {
    CATERPILLAR_CLIP_IDLE = 1,
    CATERPILLAR_CLIP_CRAWL,
    CATERPILLAR_CLIP_SPRAY,
    CATERPILLAR_CLIP_POUNCE,
    CATERPILLAR_CLIP_REBOUND,
    CATERPILLAR_CLIP_HANG,
    CATERPILLAR_CLIP_DROP,
    CATERPILLAR_CLIP_LAND,
    CATERPILLAR_CLIP_GET_UP,
    CATERPILLAR_CLIP_HURT,
    CATERPILLAR_CLIP_DORMANT,
    CATERPILLAR_CLIP_WAKE,
    CATERPILLAR_CLIP_STUN,
};

/// Binds the clips of a module as `_gClips`. Once in its unnamed namespace.
#define CATERPILLAR_CLIPS(module)                                                                            \
    CLIP_LIST(_gClips, module, caterpillar::PARTS, _gCrawlerIdleClip, _gCrawlerCrawlClip,                    \
              _gCrawlerSprayClip, _gCrawlerPounceClip, _gCrawlerReboundClip, _gCrawlerHangClip,              \
              _gCrawlerDropClip, _gCrawlerLandClip, _gCrawlerGetUpClip, _gCrawlerHurtClip,                   \
              _gCrawlerDormantClip, _gCrawlerWakeClip, _gCrawlerStunClip)

/// Rows of a kind's attacks.
enum CaterpillarAttack : s32 {
    CATERPILLAR_ATTACK_BITE_LATE, // at the end of its leap
    CATERPILLAR_ATTACK_BITE_EARLY,
    CATERPILLAR_ATTACK_PUFF,
    CATERPILLAR_ATTACK_BURNING_BITE_LATE,
    CATERPILLAR_ATTACK_BURNING_BITE_EARLY,
    CATERPILLAR_ATTACK_DROP,
    CATERPILLAR_ATTACKS
};

/// Rows of a kind's task table.
enum CaterpillarRow : u8 { CATERPILLAR_ROW_BODY, CATERPILLAR_ROW_PUFF };

struct CaterpillarKind {
    const EnemyParams* params; // with CATERPILLAR_ATTACKS attacks
    AnimationSet* const* clips;
    TaskDesc* tasks;
    u16 bodyId;
    bool sprays;
    // How near she comes before it wakes, pounces or drops
    s16 wakeRange, pounceRange, dropRange;
    // By the row of its placement
    u8 restFrames[8];
    u8 dropSpeeds[8];
    s16 crawlUnits[8];
};

enum CaterpillarBehavior : s16 {
    CATERPILLAR_SLEEPS,
    CATERPILLAR_AIMS,
    CATERPILLAR_HANGS, // and drops
    CATERPILLAR_ROAMS,
    CATERPILLAR_SPRAYS,
    CATERPILLAR_POUNCES,
    CATERPILLAR_REBOUNDS,
    CATERPILLAR_IS_HURT,
    CATERPILLAR_IS_STUNNED,
    CATERPILLAR_LEAPS_IN,
    CATERPILLAR_DIES,
    CATERPILLAR_BEHAVIORS
};

/// Who makes one drop that hangs.
enum CaterpillarCaller : u8 {
    CATERPILLAR_CALLED_BY_HER, // as she comes near
    CATERPILLAR_CALLED_BY_LEADER,
    CATERPILLAR_CALLED_BY_ROOM,
};

/// Its `mode` is a CaterpillarBehavior.
struct CaterpillarWork : WalkingCreature<PARTS, 2> {
    const CaterpillarKind* kind;
    CreatureBody<1> strike, flame;
    s16 fallSpeed;
    s16 threadTop; // in the room
    s16 threadFrames;
    s16 burnFrames;
    u8 caller, entrance; // CaterpillarCaller; the row of its spot
    bool isCommitted;    // nothing interrupts it, not even its death
    bool isInAir;        // and hurts more there
    bool isStunned, isBurning;
    // In this frame
    bool isStruck, isBlocked, touchesRoom;

    void become(CaterpillarBehavior next, CaterpillarClip clip, s16 nextStep = 0) {
        enter(next, nextStep);
        rig.clip = clip;
    }
};

void caterpillarTask(Task* task, const CaterpillarKind& kind);
template <const CaterpillarKind& KIND> void caterpillarTask(Task* task) {
    caterpillarTask(task, KIND);
}
/// A cloud of a maggot's spray; its parent is the maggot.
void caterpillarPuffTask(Task* puff);

constexpr TaskDesc CATERPILLAR_PUFF = taskRowWithCoord(TASK_PRIORITY_CREATURE, caterpillarPuffTask);
template <const CaterpillarKind& KIND>
constexpr TaskDesc CATERPILLAR_BODY = taskRowWithModel(TASK_PRIORITY_CREATURE, caterpillarTask<KIND>,
                                                       &_gCrawlerBody);

// --- What its files call of each other

/// Lets it rest, then crawl on.
void caterpillarRest(const Enemy* enemy, CaterpillarWork& worm);
/// Ends a leap or a fall: what has waited for that takes its course. False when it dies now.
bool caterpillarSettle(const Enemy* enemy, Task* task, CaterpillarWork& worm);
/// Lets it strike with one of its attacks.
void caterpillarArm(CaterpillarWork& worm, CaterpillarAttack attack);

/// Places it as it is spawned: where it hangs, or where it comes in.
void caterpillarBeginHanging(GfxCoord& root, CaterpillarWork& worm, CaterpillarCaller caller);
void caterpillarBeginEntrance(GfxCoord& root, CaterpillarWork& worm, s32 mode);
/// Draws the thread from which it hangs: last in each frame.
void caterpillarDrawThread(const GfxCoord& root, const CaterpillarWork& worm);
/// Takes it as far as its leap carries it in this frame. False after the last one.
bool caterpillarStride(CaterpillarWork& worm);

using CaterpillarBehaviorFunc = void(Enemy* enemy, Task* task, CaterpillarWork& worm);
CaterpillarBehaviorFunc caterpillarSleep, caterpillarAim, caterpillarHang, caterpillarRoam, caterpillarSpray,
    caterpillarPounce, caterpillarRebound, caterpillarLeapIn;

} // namespace caterpillar
