// The blizzard chaser of the mine's cavern: what its files share. It hunts through a ring of corridors, waits
// at corners, and falls on the heroine from above.
#pragma once

#include "shared/clips/cues.h"
#include "shared/clips/mixer.h"
#include "shared/grips/hold.h"
#include "shared/kit/creature.h"
#include "shared/kit/joints.h"
#include "shared/moves/contact.h"

namespace actor_403000 {

constexpr s32 PARTS = 24;
enum Joint : u8 { TORSO = 1, CHEST = 2, NECK = 4, HEAD = 5, HIND = 15, TAIL = 18 };

/// As scripts name them.
enum Clip : s16 {
    CLIP_INITIAL = 0,
    CLIP_PROWL = 1,
    CLIP_WALK = 2,
    CLIP_STAND = 4,
    CLIP_LUNGE = 7,
    CLIP_DROP = 8,
    CLIP_TURN = 9,
    CLIP_GRAB_RUSH = 11,
    CLIP_12 = 12,
    CLIP_HIT_FLINCH = 13,
    CLIP_KNOCKDOWN = 14,
    CLIP_DOWN = 15,
    CLIP_GET_UP = 16,
    CLIP_LUNGE_CATCH = 17,
    CLIP_SCENE_24 = 24,
    CLIP_SCENE_25 = 25,
    CLIP_SCENE_26 = 26,
    CLIP_SCENE_27 = 27,
    CLIP_SCRIPTED_BURN = 28,
    CLIP_SCENE_29 = 29,
};

enum Sound : s32 {
    SOUND_HURT = 0x401E0005,
    SOUND_SHE_LANDS = 0x401E000A,
    SOUND_IS_ABOVE = 0x401E0010,
    SOUND_DIES = 0x401E0011,
    SOUND_DIES_BURNT = 0x401E0012,
};

enum State : s16 {
    IS_HIDDEN,
    PLAYS, // a clip of a scene
    PATROLS,
    WATCHES,
    TURNS,
    CHASES,
    HOLDS_GRABBED,
    GRABS,
    LUNGES,
    HOLDS_LUNGED,
    RETREATS,
    APPROACHES,
    DROPS,
    HOLDS_DROPPED,
    PROWLS,
    LIES_IN_AMBUSH,
    IS_STUNNED,
    IS_KNOCKED_DOWN,
    LIES,
    RISES,
    DISSOLVES,
    BURNS, // and these two in scenes
    DISSOLVES_IN_SCENE,
    SMOULDERS,
    IS_HIT_DOWN,
    STATES
};
using StateSet = u32;
constexpr StateSet statesOf(auto... states) {
    return (StateSet{0} | ... | (StateSet{1} << states));
}

/// Rows of its attacks.
enum Attack : s32 { ATTACK_LUNGE = 0, ATTACK_GRAB = 1, ATTACK_DROP = 3 };

constexpr s32 TRAIL_POINTS = 18;

/// 1 goes round the ring from cell 0 to cell 9, -1 the other way.
using RingWay = s8;

struct Work {
    s16 state, previousState;
    bool isNew; // the state's first frame
    s16 frame;  // of the state; some count it down
    s16 placedYaw;
    ModelLight light;

    ClipMixer<PARTS> clips;
    CueLatch cues;
    bool isStiff; // since its first turn: head and waist no longer follow
    s16 lastLook, sway, swayTarget;

    CreatureBody<5> torso, hind, neck, feet;
    CreatureCapsule<5> probe, head;
    s16 hitCooldown;
    EffectSpawnArg hitEffect;

    PlayerHold hold;
    VECTOR3 target; // where she was when it began to drop
    s16 step;       // of its attack, a frame
    u8 dropDelay;

    RingWay seekWay, patrolWay, watchWay, turnWay;
    s8 goal; // the cell to which it patrols
    SVECTOR turnDrift;
    s16 turnStep;
    bool wantsAmbush;

    bool keepsLock; // its target is left as it is
    bool isInSight, isInReach;
    s32 targetsDestroyed; // as it knows
    u8 smokeFrames;       // after a blast
    bool owesEvent;       // the room has to hear of its death
    u16 command;          // of the last script

    bool hasTrail;
    SVECTOR trail[TRAIL_POINTS]; // of the light at its head, the newest first

    /// The state's frames begin anew with it.
    void become(s16 next) { state = next; }
    /// Even when it is in this state already.
    void restart(s16 next) {
        state = next;
        previousState = -1;
    }
    bool isIn(StateSet states) const { return states >> state & 1; }
};
using StateFunc = void(Enemy* enemy, Task* task, Work& chaser);

// --- The frame

/// Its clips, the turns of head and waist, and what its steps set off. Most states call it once a frame.
void animate(Enemy* enemy, Task* task, Work& chaser);
/// It can be seen, and stands on the ground.
void appear(Task* task, Work& chaser);
/// As appear(), with a clip that takes over from the one before.
void takeUp(Task* task, Work& chaser, Clip clip);
/// Turns it by `turn`, but by no more than `most`.
void turnBy(GfxCoord& root, s32 turn, s32 most);
/// Whether she stands below it.
bool isAboveHer(const Task* task);
/// Takes hits, whatever it does.
void takeHits(Enemy* enemy, Task* task, Work& chaser);
/// Leads her through its hold: once a frame.
void driveHold(const Enemy* enemy, const Task* task, Work& chaser);
/// Draws the light at its head, with its trail.
void drawGlow(const Task* task, Work& chaser);

// --- The ring of corridors

constexpr s8 CELLS = 10;
s8 cellOf(const VECTOR3& place);
s8 heroineCell();
s8 neighbourOf(s8 cell, RingWay way);
VECTOR3 ringPoint(s8 cell);
/// The way round the ring that leads away from her.
RingWay wayFromHer(const Task* task);
RingWay wayAhead(const GfxCoord& root);
/// Whether she is in its corridor, and before it.
bool seesHer(const Task* task);

// --- By State

StateFunc hide, playScene, patrol, watch, turn, chase, holdGrabbed, grab, lunge, holdLunged, retreat,
    approach, drop, holdDropped, prowl, lieInAmbush, lieStunned, fall, lie, rise, dissolve, burn,
    dissolveInScene, smoulder, takeHitDown;

/// It looks as after its first death.
constexpr s8 BURNT_PAGE = 2;
void lookBurnt(const Task* task);
/// Puts it above the middle of the ring.
void hangAboveHer(GfxCoord& root);

} // namespace actor_403000
