// The diver: it swims (diver_swims.cpp) or crawls ashore (diver_crawls.cpp), lies or floats wounded and dies
// (diver_dies.cpp), comes in scenes (diver_scenes.cpp), and spits balls of energy (diver_shot.cpp).
#pragma once

#include "actors/actor_00400/diver_room.h"
#include "shared/clips/clip_rig.h"
#include "shared/kit/creature_states.h"

namespace actor_00400 {

constexpr s32 PARTS = 15;
enum Part : u8 {
    TRUNK = 1,
    LOWER_NECK,
    UPPER_NECK,
    HEAD,
    JAW,
    TAIL = 6,
    FIN = 8,
    RIGHT_HAND = 11,
    LEFT_HAND = 14,
};

/// In the order of the module's table.
enum DiverClip : s16 {
    CLIP_AFLOAT = 1,
    CLIP_LIES,
    CLIP_SWIM,
    CLIP_CRAWL,
    CLIP_LOOK_ABOUT,
    CLIP_SPIT = 7,
    CLIP_DISCHARGE = 9,
    CLIP_FLINCH_AFLOAT,
    CLIP_RECOIL_AFLOAT,
    CLIP_FLINCH,
    CLIP_RECOIL,
    CLIP_STUNNED_AFLOAT,
    CLIP_STUNNED,
    CLIP_DRIFT,
    CLIP_TWITCH,
    CLIP_JOLT_AFLOAT,
    CLIP_JOLT,
};

enum DiverSound : s32 {
    SOUND_STROKE = 0x40040001,
    SOUND_LEFT_STRIDE,
    SOUND_RIGHT_STRIDE,
    SOUND_SPLASHES,
    SOUND_HURT = 0x40040006,
    SOUND_ROARS,
    SOUND_DIVES,
    SOUND_SPITS = 0x4004000A,
    SOUND_CRACKLES,
};

enum DiverAttack : s32 { ATTACK_DISCHARGE, ATTACK_SHOT };
constexpr DamageAttack ATTACKS[] = {{.power = 18, .reaction = GAME_ACTOR_REACTION_HIT_FLASHES},
                                    {.power = 24, .reaction = GAME_ACTOR_REACTION_HIT_FLASHES}};
constexpr s32 ROW_SHOT = 1, ROW_STAIN = 2; // of the module's tasks

/// Of its task
enum Life : s32 {
    SPAWNS,
    IS_STRANDED,
    DIES_ASHORE,
    SWIMS,
    DIES_IN_WATER,
    IS_GONE,
    LIES_WOUNDED,
    FLOATS_WOUNDED,
};

/// What it does. In water and ashore most mean something else.
enum State : s16 {
    BEGINS,
    WATCHES, // for somebody; a swimmer makes its rounds meanwhile
    DECIDES,
    COMES_UP,
    APPROACHES, // crawling, or under water to another place
    DISCHARGES,
    FLINCHES,
    RECOILS,
    IS_STUNNED,
    SPITS,
    PASSES_TUNNEL,
    ENTERS_TUNNEL,
    ENTERS_ROOM,
    AWAITS_FIGHT,
    STATES
};

/// What the last hit does to it.
enum Reaction : u8 { NO_REACTION, LIGHT_HIT, HEAVY_HIT, STUN, BLAST, GRAZE };

/// A room's last word to it. They may come early.
enum Command : u8 {
    COMMAND_SWIM_TUNNEL = 1,
    COMMAND_PASS_TUNNEL,
    COMMAND_SWIM_IN,
    COMMAND_SURFACE,
    COMMAND_FIGHT,
    COMMAND_STRAND,
};

struct Work {
    ClipRig rig;
    AnimationSlot slots[PARTS];
    u8 poses[PARTS][16];
    s16 clipFrames; // since the clip began
    s8 clipRate;
    ModelLight light;

    WorldCollisionBody trunk, head;
    WorldCollisionContact contacts[6]; // of both
    CreatureBody<6> walls;
    CreatureBody<3> discharge;
    HitMemory hits;
    bool isHit; // in the last frame
    Reaction reaction;
    s16 critChance; // times the usual

    State state;
    s16 step; // 0: the state is new
    s16 timer;
    State decisions[3]; // the last ones
    u8 nextDecision;
    Command command;
    bool isHidden; // by a script
    bool fights;   // holds the battle open; nothing hurts it before
    u16 look;      // TmdObject::flags while it can be seen

    // Whom it is after
    VECTOR3 target;
    s32 targetDistance; // on the level
    s32 targetBearing;  // from where it faces, to the right: 0 to 4095

    s16 yaw;
    VECTOR3 before; // where it was in the last frame
    VECTOR3 hands;  // ashore: where they hold on
    s16 bob, frames;
    s16 shakeFrames, dischargeFrames;
    u8 strides;
    u8 aim; // the part at which one aims

    // In water. Heights grow downwards.
    s16 waterY, goalY;
    s16 floatDepth; // of one that floats wounded, below the surface
    const SVECTOR* waypoints;
    const SVECTOR* spots;
    s16 spot; // where it comes up: no other diver does; 0 for none yet
    s16 surfaceDelay;
    u8 waypoint;
    bool isDark; // nothing lights it

    bool isNeckDrawnIn, looksAhead;
    s16 neck; // how straight it is, up to 4096
    s16 gaze; // of its head, from where its body faces

    // Dead
    MATRIX standing;
    s16 height; // 4096 is its own
    s16 shadow;

    void become(State next) {
        state = next;
        step = 0;
        timer = 0;
    }
    void play(DiverClip clip, s32 blendFrames, s8 rate = ANIMATION_RATE_ONE) {
        rig.blendTo(clip, blendFrames);
        clipRate = rate;
    }
    void restart(DiverClip clip, s8 rate = ANIMATION_RATE_ONE) {
        rig.restart(clip);
        clipRate = rate;
    }
    /// At its end, or round again.
    bool isClipOver() const {
        return slots[TRUNK].status.fields.flags &
               (ANIMATION_SLOT_REACHED_BOUNDARY | ANIMATION_SLOT_FOLLOWED_JUMP | ANIMATION_SLOT_SETTLED);
    }
};

using StateFunc = void(Enemy* enemy, Task* task, Work& diver);

// --- diver_body.cpp
void stepClips(Work& diver);
void sound(const Enemy* enemy, const Task* task, s32 id);
void findTarget(const Task* task, Work& diver);
/// Whether it notices its target: not one that is behind it, or far.
bool noticesTarget(const Work& diver);
void callAll();
/// Joins the battle: once in its life, whoever asks.
void joinBattle(Work& diver);
void turnTowards(const Task* task, Work& diver, const VECTOR3& place, s16 rate, s32 deadBand);
void advance(const Task* task, const Work& diver, s32 distance);
/// Remembers what it decides. The third time in a row it does something else.
State decide(Work& diver, State wanted, State instead);
void stepDischarge(const Enemy* enemy, const Task* task, Work& diver);
void drawNeckIn(const Task* task, Work& diver);
void lookAtTarget(const Task* task, Work& diver);
void drawShadows(const Task* task, s16 shade);
/// Takes its hits, and keeps out of walls.
void suffer(Enemy* enemy, Task* task, Work& diver);
/// Does what a hit asks for in most states. True when that is another state.
bool reacts(Work& diver);

// --- diver_swims.cpp
/// Takes the free place that is nearest to its target.
void claimSpot(const Task* task, Work& diver);
/// Splashes where it breaks through the surface.
void splash(const Task* task, const Work& diver);
StateFunc beginSwimming, patrol, decideInWater, comeUp, dive, flinchInWater, recoilInWater, floatStunned,
    spit;

// --- diver_crawls.cpp
StateFunc beginStranded, watch, decideAshore, crawl, dischargeAshore, flinchAshore, recoilAshore, lieStunned;

// --- diver_scenes.cpp
StateFunc passTunnel, enterTunnel, enterRoom, awaitFight;

// --- diver_dies.cpp
StateFunc lieWounded, floatWounded, dieAshore, dieInWater;

// --- diver_shot.cpp
void shoot(const Enemy* enemy, const Task* task);
void shotTask(Task* shot);
/// A stain on the ground. Its parent is who lies on it.
void stainTask(Task* stain);

// --- diver.cpp
/// Whether another one that lives in this room comes up at the same place.
bool isSpotTaken(const Task* task, s32 spot);
bool isAnyHidden();

} // namespace actor_00400
