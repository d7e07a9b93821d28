// The gray stalker: it lives in one place, and goes round that by a way of its own, over the ceiling or the
// floor. One sees through it. What it shares with others stands in shared/creatures/stalker.
#pragma once

#include "shared/creatures/stalker/glass_cloak.h"
#include "shared/grips/hold.h"

namespace actor_400500 {

using namespace stalker;

/// Its own, beside Clip
enum GrayClip : s16 { CLIP_GRABS = 5, CLIP_MISSES, CLIP_TURNS_DOWN = 23, CLIP_TURNS_UP }; // by its yaw

// --- The place that it knows

/// Its way is an L: one arm lies along x, the other along z.
enum Zone : u8 {
    ZONE_NONE,
    ZONE_ALONG_X,
    ZONE_CORNER,
    ZONE_ALONG_Z,
    ZONE_WEST_END,
    ZONE_NICHE,
    ZONE_NORTH_END,
    ZONES
};

struct Ground {
    struct {
        s16 x, toX, z, toZ;
    } zones[ZONES];   // by Zone
    s16 lineX, lineZ; // of the arm along z, and of that along x
    s16 ceilingY, floorY;
    VECTOR3 begins;   // when it isn't on its way
    VECTOR3 paces[2]; // between these it goes while she is in the niche
    struct {
        VECTOR3 at;
        s16 yaw;
    } arrivals[3]; // by the way that she has come in: far from there
    VECTOR3 lurks; // in its scene
    s16 lurksUntilZ;
};
extern const Ground UNDERPASS;

// --- What it remembers

enum State : s16 {
    CRAWLS,
    GRABS, // from the ceiling
    STRIKES_FROM_CEILING,
    STRIKES,
    IS_FELLED,
    WAITS,
    DROPS,
    LEAPS_UP,
    RIGHTS_ITSELF,
    CRAWLS_ON_BACK,
    PLAYS_SCENE, // as the room tells it
    IS_STUNNED,
    STATES
};

enum Reaction : u8 { REACTION_NONE, REACTION_LIGHT, REACTION_HEAVY, REACTION_STATUS, REACTION_BLAST };

/// Its hold on her goes on beside its state.
enum HoldPhase : u8 { HOLDS_NOBODY, HOLDS_HER, LETS_HER_GO, SHE_GETS_UP, SHE_DIES };

struct Work : Body {
    const Ground* ground;
    GlassCloak cloak;
    CreatureBody<3> hit;

    VECTOR3 herPlace; // a frame ago
    VECTOR3 toTarget; // her, or where it paces
    s32 distance;     // on the level
    s32 turn;         // from where it faces: to either side
    s32 herStep;      // along the way it faces: below 0 she comes nearer
    Zone zone, herZone;
    u16 paceFrames;

    State state;
    s16 step;
    s16 pause;      // until its next attack
    bool isPausing; // it was, as this frame began

    s16 way;    // the yaw of its next steps
    s8 turning; // 1 while its yaw grows, -1 while it falls

    bool isHit; // and hasn't answered yet
    Reaction reaction, lastReaction;
    bool isKnockedDown; // as soon as it may be
    bool mayNotDie;     // before it has come down
    u8 deathStep;

    VECTOR3 dropsFrom; // the ceiling
    bool isOnFoot;     // while it rights itself

    bool isOut[SIDES]; // its blades
    s16 swing;         // of the one that is

    PlayerHold hold;
    HoldPhase holdPhase;
    bool hasCaughtHer, hasKilledHer;
    s16 aim; // of its shoulders, while it reaches for her

    u8 command; // the room's last one

    void enter(State next) {
        state = next;
        step = 0;
    }
    void forgetHit() {
        isHit = false;
        reaction = REACTION_NONE;
    }
    /// And they hurt nobody any more.
    void foldBlades() {
        for (const Side side : {RIGHT, LEFT}) {
            isOut[side] = false;
            setBladeOn(*this, side, false);
        }
    }
};

constexpr s16 ATTACK_PAUSE = 60;
enum Attack : s16 { ATTACK_BLADE, ATTACK_SQUEEZE };

// --- What its states do, once a frame

using StateFunc = void(Enemy* enemy, Task* task, Work& stalker);
StateFunc goItsWay;
StateFunc grab, strike;
StateFunc lie, wait, drop, leapUp, rightItself, playScene;

/// After the last hit point, in a state in which it may hang from the ceiling: it falls first.
StateFunc fallDead;
/// True while a hit keeps it from all else.
bool recoils(Work& stalker);
/// True when it lies from the next frame on.
inline bool isFelled(Work& stalker) {
    if (!stalker.isKnockedDown) {
        return false;
    }
    stalker.isKnockedDown = false;
    stalker.enter(IS_FELLED);
    return true;
}
/// Whatever else it does.
void followHold(Work& stalker);

// --- Its task

enum TaskStep : s32 { TASK_SPAWNS, TASK_LIVES, TASK_DIES, TASK_IS_GONE, TASK_STEPS };

void spawn(Enemy* enemy, Task* task, const Ground& ground);
void live(Enemy* enemy, Task* task);
void die(Enemy* enemy, Task* task);
void stayHidden(Enemy* enemy, Task* task);

template <const Ground& GROUND>
constexpr EnemyTaskFunc TASK_FUNCS[TASK_STEPS] = {
    [](Enemy* enemy, Task* task) { spawn(enemy, task, GROUND); }, live, die, stayHidden};

} // namespace actor_400500
