// The burner: a giant beside the motel's balcony, which breathes fire, strikes, and takes the heroine in its
// fist. What its files share.
#pragma once

#include "rooms/saltreach_motel_balcony/motel_balcony.h"
#include "shared/clips/clip_rig.h"
#include "shared/grips/blow.h"
#include "shared/grips/hold.h"
#include "shared/kit/creature.h"

namespace actor_403100 {

constexpr s32 PARTS = 15;
enum Joint : s32 { ROOT, TRUNK, CHEST, HEAD, JAW, UPPER_ARM, FOREARM, HAND, CLAW };

enum Clip : s16 {
    CLIP_WALK = 1,
    CLIP_ARM_SWING,
    CLIP_IMPACT,
    CLIP_ARM_ATTACK,
    CLIP_ARM_RECOVERY,
    CLIP_06,
    CLIP_FLAME_BREATH,
    CLIP_GRAB,
    CLIP_GRAB_REACH,
    CLIP_STAGGER,
    CLIP_HELD_LIFT,
    CLIP_SQUEEZE,
    CLIP_SQUEEZE_HIT,
    CLIP_THROW,
    CLIP_15,
    CLIP_WEAKENS,
    CLIP_DEFEAT,
    CLIP_18,
    CLIP_SCENE_TURN,
    CLIP_FLAME_RETREAT,
    CLIP_RETREAT_RECOVERY,
    CLIP_RETREAT_WALK,
    CLIP_23,
    CLIP_DEPARTURE,
};

enum Attack : s32 {
    ATTACK_ARM,
    ATTACK_FLAME,
    ATTACK_DRAG,
    ATTACK_SQUEEZE,
    ATTACK_HELD_FLAME,
    ATTACK_THROW,
    ATTACKS
};
extern const DamageAttack gActor403100Attacks[ATTACKS];
constexpr s16 LIVES_ON_WITH = 1000; // when it falls together with her

enum Sound : s32 {
    SOUND_STEP = 0x401F0001,
    SOUND_JAW,
    SOUND_ARM,
    SOUND_BREATH,
    SOUND_ATTACK,
    SOUND_SHE_LANDS,
    SOUND_SHE_GETS_UP,
    SOUND_SEIZES,
    SOUND_HIT,
    SOUND_WEAKENS = 0x401F000B,
    SOUND_SQUEEZES,
    SOUND_HELD_BREATH,
    SOUND_HELD_BREATH_ENDS,
    SOUND_THROWS,
    // Hers
    SOUND_SHE_GROANS = 6,
    SOUND_SHE_CRIES = 7,
    SOUND_SHE_DIES = 0x531D000B,
};

/// The states of its task.
enum Life : s32 { LIFE_BEGINS, LIFE_PLAYS, LIFE_FIGHTS, LIFE_IS_BEATEN, LIFE_GIVES_UP, LIFE_ENDS };

/// While it plays in a scene, by the scene's commands.
enum SceneState : u8 {
    SCENE_IDLE,
    SCENE_COMES_UP,
    SCENE_AIMS,
    SCENE_ADVANCES,
    SCENE_BREATHES,
    SCENE_HITS_BALCONY,
    SCENE_TURNS,
    SCENE_RETREATS,
    SCENE_DEPARTS,
    SCENE_AFTER_FIGHT,
    SCENE_STATES
};
enum FightState : u8 {
    FIGHT_BEGINS,
    FIGHT_APPROACHES,
    FIGHT_SWINGS,
    FIGHT_BREATHES,
    FIGHT_JUMPS,
    FIGHT_SQUEEZES,
    FIGHT_BREATHES_ASIDE,
    FIGHT_DRAGS,
    FIGHT_STAGGERS,
    FIGHT_WEAKENS,
    FIGHT_IS_STUNNED,
    FIGHT_STATES
};

/// How its head follows `aimTarget`, and its body the head.
enum Aim : u8 {
    AIM_TRACKS,
    AIM_TURNS, // the rest as its clip wants it
    AIM_AS_CLIP,
    AIM_TRACKS_FAST,
    AIM_TURNS_FAST,
    AIM_TRACKS_BY_STEP, // `aimStep`
    AIMS
};

enum Walk : u8 { WALK_GOES, WALK_ENDS_STRIDE, WALK_STOPS, WALK_STANDS };

/// Jaw and head are thrown back, and come to rest again.
enum KickPhase : u8 { KICK_RESTS, KICK_BEGINS, KICK_SWINGS, KICK_RETURNS };
struct Kick {
    s16 offset;
    KickPhase phase;
};
enum Voice : u8 { VOICE_NONE, VOICE_HIT, VOICE_ATTACK };

struct Flame {
    CreatureBody<4> body;
    GfxCoord frame;
    SVECTOR velocity;
    s16 age, look;
    bool isAlive, isHarmless;
};
constexpr s32 FLAMES = 28;

struct Work {
    ModelLight light;
    ClipRig rig;
    AnimationSlot slots[PARTS];
    u8 poses[PARTS][16];
    s8 rate;         // of its clip
    bool hasEnded;   // its clip, with the last tick
    bool hasSettled; // its second part has come to rest
    bool isFrozen;   // in a scene

    CreatureBody<8> head; // its contacts are the trunk's, too
    WorldCollisionBody trunk;
    HitMemory hits;
    bool isHit;    // just now
    u8 reaction;   // HitReaction, for the next frame with a hit
    s16 redFrames; // in the colour of a hit

    Flame flames[FLAMES];
    s16 flameFrames;   // how long they live, and so how many there are
    s16 burntCooldown; // she has caught fire: none burns her again before it is over

    // What it does
    u8 state; // a SceneState or a FightState
    u8 step;
    u16 frame;
    s16 yaw, scale;
    Walk walk;
    s16 walkSpeed, stride;
    s16 shakeFrames, engageDelay;
    s16 releaseIn;  // frames until the model's buffer goes; 0 for never
    s32 framesLeft; // of the fight, before it gives up

    // Its pose beside its clip
    Aim aim;
    s16 aimStep;
    VECTOR3 aimTarget;
    SVECTOR headAngles;
    SVECTOR forearmTurn;
    s16 armPitch, armYaw, armYawTarget;
    Kick jaw, neck;
    Voice voice; // of the next kick

    // She
    VECTOR3 her;
    s32 distance, hitDistance;
    u8 region; // of the balcony
    PlayerBlow blow;
    PlayerHold hold;
    bool isOpen;    // hits hurt it twice as much, and it can't die
    bool isInFist;  // she goes where its hand goes
    bool isDead;    // she died in its hold
    bool isAsked;   // her presses count
    bool isSetFree; // she has pressed enough
    bool isTouched, isForearmTouched;
    s16 deadFrames, squeezedFrames, pauseFrames;
    s16 hpAtSqueeze;
    u8 viewBefore;
    bool hidesHud;
    VECTOR3 seizedAt;
    s16 overlayX, overlayY;

    // Its attacks
    u8 lastAttacks[3], nextAttack;
    u8 swingsLeft;
    bool hasStruck;
    s16 jumpSpeed, jumpGain;
    bool isWeak, hasShownWeakness;
    bool isBroken[SALTREACH_BALCONY_SECTIONS]; // by it
    MATRIX rootBefore;
    s16 yawBefore;
};

using Step = void(Enemy* enemy, Task* task, Work& burner);
/// Each attack is a table of steps.
template <const auto& STEPS> void runSteps(Enemy* enemy, Task* task, Work& burner) {
    STEPS[burner.step](enemy, task, burner);
}
inline void become(Work& burner, u8 state) {
    burner.state = state;
    burner.step = 0;
}
inline void nextStep(Work& burner) {
    burner.step++;
    burner.frame = 0;
}

// --- burner.cpp: what scenes, fight and defeat share

void restart(Work& burner, Clip clip, s32 rate = ANIMATION_RATE_ONE);
/// Only the rate changes when it plays already.
void blendTo(Work& burner, Clip clip, s32 frames, s32 rate = ANIMATION_RATE_ONE);
/// Once a frame.
void animate(Work& burner);

void placeAt(Task* task, Work& burner, const VECTOR3& place, s32 yaw);
/// Turns and scales its root.
void poseRoot(Task* task, Work& burner, s32 scale);
/// Its parts are where they are drawn, in the room's light.
void composeParts(Enemy* enemy, Task* task);
/// A value that has come an eighth of the way nearer to its target.
inline s32 eased(s32 value, s32 target, s32 shift = 3) {
    return value + (static_cast<s16>(target - value) >> shift);
}
/// Adds angles to those of a joint.
void addTurn(GfxCoord& joint, const SVECTOR& turn);

void sound(const Enemy* enemy, const Task* task, Sound id, Joint from);
void stopBreath(s32 fadeFrames);
void herSound(Sound id);
/// The picture shakes, and the pad.
void quake(Work& burner, s32 padFrames, s32 frames);
/// A footfall that all feel.
void land(const Enemy* enemy, const Task* task, Work& burner);
/// It stamps: once a frame while CLIP_IMPACT plays in a fight. True when its foot comes down.
bool stamps(const Enemy* enemy, const Task* task, Work& burner);
void shakePicture(Work& burner);
void setView(u8 view);

/// She can't aim at it, and what her hits have done to it is over.
void becomeUnseen(Enemy* enemy);
/// Takes it out of the battle, before a scene.
void leaveFight(Enemy* enemy, Work& burner);

// --- The states of its task

void playScene(Enemy* enemy, Task* task);
void fight(Enemy* enemy, Task* task);
void sink(Enemy* enemy, Task* task);
void giveUp(Enemy* enemy, Task* task);

// --- Of a fight

Step swing, jump, breathe, breatheAside, squeeze, drag, weaken;

/// The balcony's regions: 1 and 5 along the house, 3 and 4 the walkway, 2 and 6 the way off it; 0 is none.
u8 regionOf(const VECTOR3& place);
/// True when a hit has taken it out of what it does.
bool isInterrupted(Work& burner);
/// Throws back jaw and head, unless they swing already.
void kick(Work& burner, Voice voice);
void takeHits(Enemy* enemy, Task* task, Work& burner);

// --- Its pose: pose.cpp

void aimHead(Task* task, Work& burner);
void turnUpperArm(Task* task, const Work& burner);

// --- Its arm: arms.cpp

/// Sets `isTouched` and `isForearmTouched` when hand or forearm get her with the next frame.
void reachForHer(Task* task, Work& burner);
/// The balcony breaks below its hand.
void breakBalcony(Task* task, Work& burner);
void breakSection(Work& burner, s32 section);

// --- flames.cpp

void emitFlame(Task* task, Work& burner, const SVECTOR& velocity, bool isHarmless = false);
/// Moves the flames, unless all stand still, and draws them.
void updateFlames(Work& burner);
/// No flames and no breath: what it does next begins anew.
void endBreath(Work& burner);
/// What each breath of a fight does in this frame of CLIP_FLAME_BREATH.
void blowFlames(const Enemy* enemy, Task* task, Work& burner, const SVECTOR& velocity);

// --- hold.cpp

enum HeldClip : s32 {
    HELD_IN_FIST = 1,
    HELD_IS_THROWN,
    HELD_IS_DRAGGED,
    HELD_IS_STRUCK = 5,
    HELD_DIES_IN_FIST,
    HELD_DIES_THROWN,
};
extern AnimationSet* gActor403100PlayerAnimationSets[];

/// Whoever had her before lets go. False when she is dead.
bool seizeHer(Work& burner, HeldClip clip);
void placeHer(const VECTOR3& place, s32 yaw);
/// Places her where its hand is, once that is posed.
void keepHerInFist(Task* task, const Work& burner);
/// She has died in its hold: nothing else of the game may notice yet.
void letHerDie(Work& burner, HeldClip clip);
/// She is free, and all is seen as before.
void letGo(Work& burner, u8 view, PlayerActorEndScripted how = PLAYER_ACTOR_END_SCRIPTED_DEFAULT);

} // namespace actor_403100
