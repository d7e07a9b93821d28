// Ostrane on the landing pad. He doesn't walk freely: he goes once round the pad along a line, fights whoever
// is on his side of it, and kills at its end. What hangs and lies around the pad is his, too: three
// transformers and a source behind them, which hurt him when they burst.
#pragma once

#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect.h"
#include "shared/creatures/golem/golem_grip.h"
#include "shared/hits/twist.h"
#include "shared/kit/creature.h"
#include "stages/meridane/actors/ostrane_models.h"
#include "stages/meridane/rooms/helicopter_landing_pad/helicopter_landing_pad.h"

namespace landing_pad_ostrane {

/// Of his table.
enum Row : s32 {
    ROW_BODY,
    ROW_PROP,
    ROW_SWORD,
    ROW_CHEST_PIECE,
    ROW_GRENADE,
    ROW_TRANSFORMER,
    ROW_SOURCE,
    ROWS
};

enum Clip : s16 {
    CLIP_NONE,
    CLIP_STANDS,
    CLIP_WALK_BEGINS,
    CLIP_WALK,
    CLIP_WALK_AND_SHOOT,
    CLIP_BACKSTEP,
    CLIP_RUN,
    CLIP_LAST_BLOW,
    CLIP_SLASH,
    CLIP_BACKHAND,
    CLIP_RAISES_SWORD,
    CLIP_DASH_BEGINS,
    CLIP_DASH,
    CLIP_DASH_ENDS,
    CLIP_LIGHTS_SWORD,
    CLIP_LUNGE,
    CLIP_RECOIL,
    CLIP_FLINCH,
    CLIP_SHOCK,
    CLIP_STUNNED,
    CLIP_STUN_ENDS,
    CLIP_GUARD_BEGINS,
    CLIP_GUARDED_WALK,
    CLIP_GUARD_ENDS,
    CLIP_DEATH,
    CLIP_SLASH_ENDS,
    CLIP_FIGHT_BEGINS,
    CLIP_THROW,
    CLIP_FIRST_OF_SCENES,
    CLIP_SHOWS_DETONATOR = 30,
    CLIP_TOSSES_DETONATOR,
    CLIP_LIGHTS_SWORD_IN_SCENE,
    CLIPS = 34
};

enum Sound : s32 {
    SOUND_STEP_2 = 0x40780001,
    SOUND_STEP_1,
    SOUND_GUARD,
    SOUND_CRY,
    SOUND_RECOIL,
    SOUND_WINDS_UP,
    SOUND_HEAVY, // a lunge, and his fall
    SOUND_BACKSTEP,
    SOUND_SHOCK_LOOP,
    SOUND_SLASH_ENDS,
    SOUND_SLASH,
    SOUND_STRIKE,
    SOUND_FLAME_LOOP,
    SOUND_FIRE,
    SOUND_DASH,
    SOUND_BURNING_STRIKE,
    SOUND_SCENE_FLAME_LOOP,
    SOUND_THROW,

    SOUND_SOURCE_BURSTS = 0x51100002,
    SOUND_TRANSFORMER_BURSTS = 0x51100004,
    SOUND_GRENADE_BURSTS = 0x51100009,
    SOUND_SHE_IS_STUNNED,
};

enum Attack : s32 {
    ATTACK_DASH,
    ATTACK_LUNGE,
    ATTACK_SLASH,
    ATTACK_LAST_BLOW,
    ATTACK_GRENADE,
    ATTACK_FLAME, // as the sword is lit
};
constexpr DamageAttack ATTACKS[] = {
    {.power = 14, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
    {.power = 24, .reaction = GAME_ACTOR_REACTION_BODY_BLAST},
    {.power = 20, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
    {.power = 999, .reaction = GAME_ACTOR_REACTION_BODY_BLAST},
    {.power = 0, .reaction = GAME_ACTOR_REACTION_PARALYSIS},
    {.power = 1, .reaction = GAME_ACTOR_REACTION_BODY_BLAST},
};

/// What bursts around the pad, as the low half of its blast's key.
enum Blast : u16 { BLAST_SHOCKS = 2, BLAST_THROWS_BACK = 3, BLAST_STUNS = 4 };

/// The argument of EFFECT_HELICOPTER_LANDING_PAD_OSTRANE_FLAME_JET, which follows his sword.
enum Flame : s16 { FLAME_OFF, FLAME_BURNS, FLAME_BLASTS, FLAME_DIES, FLAME_IS_RELEASED };

enum State : s16 {
    OPENS,
    PATROLS,
    SLASHES,
    LUNGES,
    THROWS,
    DASHES,
    KILLS,
    IS_STUNNED,
    FLINCHES,
    RECOILS,
    IS_SHOCKED,
    IS_SHOCKED_LONG,
    DIES,
    STATES
};
enum StunStep : s16 { STUN_LASTS, STUN_ENDS };

/// Hits don't throw him back while he winds up for it. From the blow on he can't die, until he winds up
/// again.
enum LastBlow : s16 { LAST_BLOW_NONE, LAST_BLOW_WINDS_UP, LAST_BLOW_STRIKES };

enum TransformerState : s16 { TRANSFORMER_HANGS, TRANSFORMER_SPARKS, TRANSFORMER_IS_DONE };
/// As flags of the story remember it.
enum TransformerStatus : s16 { STATUS_WHOLE, STATUS_BROKEN, STATUS_SPENT, STATUS_STOPPED, STATUSES };

struct Work {
    ModelLight light;
    ClipPlayer<OSTRANE_PARTS> rig;
    CreatureBody<3> hurt;
    CreatureBody<1> blade;
    WorldCollisionBody forearm; // strikes, too: the blade's contact tells whom
    HitMemory hits;
    HitTwist twist;
    u8 stepMarks;

    State state;
    s16 step;
    s16 timer; // whatever the step counts
    s16 shotTimer;
    s16 speed; // along his lap; below 0 he goes backwards
    LastBlow lastBlow;
    golem::GolemGripStep cry; // hers
    bool hasHitHer;

    // His lap: four sides, as the pad has. `lap` counts from the first one's beginning.
    s32 lap;
    s32 side, herSide;
    s32 sideLeft, sidePassed;
    s32 distance; // to her

    Flame flame, shownFlame;
    s16 flameFrames;
    KeptEffect jet;
    s32 shockLoop, flameLoop, sceneFlameLoop; // sounds; 0 while they are silent

    bool isAwake, isBeaten;
    MATRIX tossed; // the hand that throws the detonator up

    // Between him and what is around him
    bool isSheFree; // of the stun, by her own strength
    s16 slashed;    // the transformer that he strikes, from 1 on; -1 once it has burst
    bool hasSlashed;
    TransformerState thirdState;
    TransformerStatus thirdStatus;

    bool isStunned() const { return state == IS_STUNNED && step == STUN_LASTS; }
};

// --- What his files call of each other

/// A frame of the fight.
void fight(Enemy* enemy, Task* task, Work& ostrane);
using StateFunc = void(Enemy* enemy, Task* task, Work& ostrane);
extern StateFunc* const STATE_FUNCS[STATES];

/// What he did ends here, however it went. CLIP_NONE leaves the clip to the new state.
void become(Work& ostrane, State next, Clip clip, s16 step = 0);
/// Both of his weapons strike with this.
void arm(const Enemy* enemy, Work& ostrane, Attack attack);
void disarm(Work& ostrane);
/// The sword burns for so many frames, and whoever it touches.
void lightSword(const Enemy* enemy, const Task* task, Work& ostrane, s16 frames);
/// Tells the sword's flame, once a frame.
void showFlame(Work& ostrane);

void startLoop(const Enemy* enemy, const Task* task, s32& loop, Sound sound);
void stopLoop(s32& loop);
void stopLoops(Work& ostrane);
/// Her death waits for his last blow only while that falls.
void forgetLastBlow(const Work& ostrane);

/// The three walls that go with him.
void moveWalls(const MATRIX& root);

void grenadeTask(Task* task);
/// The argument is its number, from 0 on.
void transformerTask(Task* task);
void sourceTask(Task* task);

} // namespace landing_pad_ostrane
