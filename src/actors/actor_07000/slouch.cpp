// The slouch: sits where it was put and watches. Near it the heroine is lashed by an arm that stretches out
// to her, from farther away it spits poison. Some drop in from above.
#include "actors/beasts.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/memory/random.h"
#include "main/sound/sound.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/clip_table.h"
#include "shared/creatures/sucklerceph/sucklerceph.h"
#include "shared/creatures/waves/drop.h"
#include "shared/hits/pieces.h"
#include "shared/hits/twist.h"
#include "shared/kit/arm_stretch.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/joints.h"
#include "shared/missiles/spit.h"
#include "shared/moves/standing_bodies.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

constexpr s32 PARTS = 7;
CY_MODEL("actor_107000", _gSucklercephAndSlouchSlouchBody, PARTS);
CY_MODEL("actor_107000", _gSucklercephAndSlouchSlouchBurstLeg, 1);
CY_MODEL("actor_107000", _gSucklercephAndSlouchSlouchBurstArm, 1);
CY_MODEL("actor_107000", _gSucklercephAndSlouchSlouchPoison, 1);

// Where they come in waves, their textures lie elsewhere. That build has models of its own.
constexpr s32 SUCKLERCEPH_PARTS = 3;
CY_MODEL_KEYED("model/actor_207000/_gSucklercephAndSlouchSlouchBody", _gWaveSlouchBody, PARTS);
CY_MODEL_KEYED("model/actor_207000/_gSucklercephAndSlouchSlouchBurstLeg", _gWaveSlouchBurstLeg, 1);
CY_MODEL_KEYED("model/actor_207000/_gSucklercephAndSlouchSlouchBurstArm", _gWaveSlouchBurstArm, 1);
CY_MODEL_KEYED("model/actor_207000/_gSucklercephAndSlouchSlouchPoison", _gWaveSlouchPoison, 1);
CY_MODEL_KEYED("model/actor_207000/_gMeridaneForkedRoadSucklercephBody", _gWaveSucklercephBody,
               SUCKLERCEPH_PARTS);

CREATURE_CLIPS("actor_107000", PARTS,                                     //
               (REST, _gSucklercephAndSlouchSlouchIdleClip, 8),           //
               (FIDGET, _gSucklercephAndSlouchSlouchFidgetClip, 8),       //
               (SPIT, _gSucklercephAndSlouchSlouchSpitClip, 8),           //
               (STRIKE, _gSucklercephAndSlouchSlouchStrikeClip, 8),       //
               (TWITCH, _gSucklercephAndSlouchSlouchStatusFlinchClip, 8), //
               (FLINCH, _gSucklercephAndSlouchSlouchFlinchClip, 8),       //
               (RECOIL, _gSucklercephAndSlouchSlouchRecoilClip, 8),       //
               (WATCH, _gSucklercephAndSlouchSlouchWatchClip, 8),         //
               (DEATH, _gSucklercephAndSlouchSlouchDeathClip, 8));

// --- Its numbers. Angles have 4096 to the turn, times are in frames.

enum Sound : s32 {
    // The rest count up from here, to 0x40460007 for SOUND_SPIT_BURSTS, so an entry put in between
    // would shift all that follow.
    SOUND_LASH = 0x40460001,
    SOUND_SPIT_LEAVES,
    SOUND_MUTTER,
    SOUND_HURT,
    SOUND_DEATH,
    SOUND_MUTTER_ENDS,
    SOUND_SPIT_BURSTS,
};
constexpr s32 SOUND_LANDS = 0x402C0009;

// Taken by place: _begin gives the first to the arm's strike body, _gSpit takes the second.
constexpr DamageAttack _gAttacks[] = {
    {.power = 20, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS}, // its arm
    {.power = 12, .reaction = GAME_ACTOR_REACTION_POISON},          // what it spits
};
constexpr EnemyParams _gParams = {
    .attacks = _gAttacks,
    .hpMax = 120,
    .exp = 12,
    .bp = 36,
    .mp = 1,
    .critChance = 250,
    .buildupSteps = 20,
    .damageOverTimeChance = 100,
};

constexpr s32 BODY = 1, LEG = 4, ARM = 5, ARM_TIP = 6;
constexpr s32 KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 42;
// Its eyes: a capsule that widens from 2000 at the body to 4000 at a point 3000 along z. Its
// contacts tell whether she is in view; the modes add distances of their own.
constexpr CapsuleSpec _gSensor = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .ends = {{0, 0, 3000, 0}, {}},
    .radii = {4000, 2000},
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
// One that drops in has a wider body but a smaller striking sphere at the tip of its arm.
constexpr u16 RADIUS = 350, RADIUS_DROPPED = 600, STRIKE_RADIUS = 500, STRIKE_RADIUS_DROPPED = 300;

// Under 5000 a watching one starts to fight, and under 3000 it goes on fighting. At 2700 it may
// spit or fidget, but _choose lets it lash only under 2500.
constexpr s32 SEES_WITHIN = 5000, FIGHTS_WITHIN = 3000, LASHES_WITHIN = 2500;
constexpr s32 RECOILS_FROM = 51, FLINCHES_FROM = 21; // hit points at once
constexpr s16 ARM_SHRINKS_BY = 592, ARM_GROWS_FRAMES = 10;
constexpr s16 LOOKS_UP = 18; // frames of its watching
constexpr s16 TWITCH_FRAMES = 11, PUFF_FRAMES = 16, PUFFS_OF_DEATH = 5;
constexpr s16 SINK_FRAMES = 61;
constexpr s16 BOUNCE = 80, TUMBLE = 1024;

// --- What it remembers

enum Mode : s16 { RESTS, WATCHES, LASHES, SPITS, FIDGETS, RECOILS, IS_STUNNED, PUFFS_ON, PUFFS_AWAY, MODES };

// Allocated by _begin and kept through death. The hit body collects blows against it, the strike
// body deals them, and the grid body keeps it out of walls.
struct Work {
    ClipPlayer<PARTS> rig;
    ModelLight light;
    CreatureCapsule<1> sensor;
    CreatureBody<4> hit, grid;
    CreatureBody<1> strike;
    HitMemory hits;
    HitTwist twist;
    ArmStretch arm;
    Drop drop;
    VECTOR3 previousPosition;
    // The timer means something else in each mode: frames of sitting or watching, the beat of its
    // twitching, and in death the age of the corpse.
    s16 mode, timer;
    s16 restFrames, watchFrames, puffTimer, puffs;
    s16 flatness;    // of a frame, once it is dead
    bool looksAbout; // it would see her now
    // isReaching holds for one frame, as _live clears it before each mode runs. hasBurst stays,
    // and hides the body in death.
    bool isReaching, hasBurst;
};

// Leaves the clip alone. Where a clip must begin anew, the caller resets the rig as well.
void _enter(Work& slouch, Mode mode) {
    slouch.mode = mode;
    slouch.timer = 0;
}

template <typename Body> bool _touchesHer(const Body& body) {
    // Contacts stay until somebody clears them, so whoever asks must also clear them, or an old
    // touch counts again.
    return worldCollisionCountContactsByKind(body.contacts, WORLD_COLLISION_KIND_PLAYER << 16) != 0;
}

// --- It rests. Replays count the random numbers: each is drawn only where it stands.

s16 _someRest() {
    // From 80 to 99 frames.
    return static_cast<s16>(randomNext() % 20 + 80);
}
s16 _someWatching() {
    // From 50 to 99 frames.
    return static_cast<s16>(randomNext() % 50 + 50);
}

// The next rest is drawn before the choice of clip, and that order must stay. In 31 of 100 cases
// it fidgets, else it looks about; _rest plays the chosen clip from the next frame on.
void _sitStill(Work& slouch) {
    slouch.rig.play(CLIP_REST);
    if (++slouch.timer > slouch.restFrames) {
        slouch.timer = 0;
        slouch.restFrames = _someRest();
        slouch.rig.clip = randomNext() % 100 < 31 ? CLIP_FIDGET : CLIP_WATCH;
    }
}

// It would see her from frame 18 until the end of its look. With watchFrames at 50 that end comes
// at frame 68, and the next length is drawn at once.
void _lookAbout(Work& slouch, s16 frame) {
    slouch.looksAbout |= frame >= LOOKS_UP;
    if (frame >= slouch.watchFrames + LOOKS_UP) {
        slouch.looksAbout = false;
        slouch.rig.clip = CLIP_REST;
        slouch.watchFrames = _someWatching();
    }
}

void _mutter(const Enemy* enemy, const Task* task, s16 frame) {
    if (frame == 10) {
        enemySound(enemy, SOUND_MUTTER, rootOf(task));
    } else if (frame == 105) {
        enemySound(enemy, SOUND_MUTTER_ENDS, rootOf(task));
    }
}

// Within this mode the clip is the state: the one chosen in the last frame is played now and
// decides what follows.
void _rest(Enemy* enemy, Task* task, Work& slouch) {
    const CreatureClip clip = static_cast<CreatureClip>(slouch.rig.clip);
    const s16 frame = slouch.rig.play(clip);
    switch (clip) {
    case CLIP_FIDGET:
        _mutter(enemy, task, frame);
        slouch.rig.clip = frame > 109 ? CLIP_REST : clip;
        break;
    case CLIP_TWITCH:
        // Leaves before the sensor is asked, so it cannot notice her while it twitches.
        if (frame < 22) {
            return;
        }
        slouch.rig.clip = CLIP_FIDGET;
        break;
    case CLIP_FLINCH:
        if (frame >= 57) {
            _enter(slouch, WATCHES);
        }
        break;
    case CLIP_WATCH:
        _lookAbout(slouch, frame);
        break;
    default:
        _sitStill(slouch);
    }
    // She is noticed only while it looks about, but the contacts are cleared in each case, so that
    // a touch from before does not count later.
    if (slouch.looksAbout && _touchesHer(slouch.sensor)) {
        _enter(slouch, WATCHES);
    }
    worldCollisionClearContacts(slouch.sensor.contacts);
}

// --- It fights

void _choose(const Task* task, Work& slouch) {
    const s32 distance = groundDistanceToHer(rootOf(task));
    // Where a fight takes its next turn. Out of reach or out of view sends it back to watching.
    // Otherwise 0 to 10 of 100 means a fidget, which is 11 in 100. Close by, the second draw gives
    // a spit with the same odds, so about 79 in 100 are lashes.
    if (distance >= FIGHTS_WITHIN || !_touchesHer(slouch.sensor)) {
        _enter(slouch, WATCHES);
    } else {
        // The second chance is drawn only close to her.
        slouch.mode = randomNext() % 100 <= 10                                ? FIDGETS
                      : distance >= LASHES_WITHIN || randomNext() % 100 <= 10 ? SPITS
                                                                              : LASHES;
        // A lash may follow a lash. Without this the clip would go on from its end and the mode
        // would be over at once.
        slouch.rig.playing = 0; // from its start
    }
    worldCollisionClearContacts(slouch.sensor.contacts);
}

// The battle begins as soon as its head is up, whether or not she is in view. Its first attack is
// a lash even at 4900. If it waits longer than restFrames without seeing her, it goes back to
// rest.
void _watch(Enemy*, Task* task, Work& slouch) {
    if (slouch.rig.play(CLIP_WATCH) >= LOOKS_UP) {
        sceneSetEnemyAlert(1);
        sceneEngageBattle();
    }
    if (_touchesHer(slouch.sensor) && groundDistanceToHer(rootOf(task)) < SEES_WITHIN) {
        slouch.mode = LASHES;
    } else if (++slouch.timer > slouch.restFrames) {
        _enter(slouch, RESTS);
        slouch.rig.clip = CLIP_FIDGET;
        slouch.restFrames = _someRest();
    }
    worldCollisionClearContacts(slouch.sensor.contacts);
}

struct Reach {
    s32 begins, sounds; // frames
};
/// At other times its arm draws back, and harms nobody.
void _reachOut(const Enemy* enemy, const Task* task, Work& slouch, s32 frame, const Reach& reach) {
    // Aimed anew in each frame, so the length of the arm follows her.
    slouch.arm.aimAt(groundDistanceToHer(rootOf(task)));
    if (frame == reach.sounds) {
        enemySound(enemy, SOUND_LASH, rootOf(task));
    }
    // A lash begins at 32: the arm grows in frames 32 to 41 and can strike from 32 to 42, one
    // frame longer than it grows.
    const s32 reached = frame - reach.begins;
    slouch.isReaching = reached >= 0 && reached < ARM_GROWS_FRAMES;
    setBodyOn(slouch.strike.body, reached >= 0 && reached <= ARM_GROWS_FRAMES);
}

// Row 1 of the list must be SPIT. The bearing is taken as it leaves, so the spit flies to where
// she stands then.
void _spit(Task* task) {
    const s32 bearing = turnToHer(rootOf(task));
    spitLaunch(task, gActor07000SlouchTaskDescs, 1, BODY, {}, bearing);
}

void _lash(Enemy* enemy, Task* task, Work& slouch) {
    sceneEngageBattle();
    const s16 frame = slouch.rig.play(CLIP_STRIKE);
    _reachOut(enemy, task, slouch, frame, {.begins = 32, .sounds = 40});
    if (frame >= 64) {
        _choose(task, slouch);
    }
}

// Answers a heavy blow twice: it spits at frame 2 and then strikes with the arm from frame 25,
// sooner than in a lash.
void _recoil(Enemy* enemy, Task* task, Work& slouch) {
    const s16 frame = slouch.rig.play(CLIP_RECOIL);
    _reachOut(enemy, task, slouch, frame, {.begins = 25, .sounds = 30});
    if (frame == 2) {
        _spit(task);
    } else if (frame >= 47) {
        _choose(task, slouch);
    }
}

void _spitAtHer(Enemy*, Task* task, Work& slouch) {
    sceneEngageBattle();
    const s16 frame = slouch.rig.play(CLIP_SPIT);
    if (frame == 48) {
        _spit(task);
    } else if (frame >= 83) {
        _choose(task, slouch);
    }
}

void _fidget(Enemy* enemy, Task* task, Work& slouch) {
    const s16 frame = slouch.rig.play(CLIP_FIDGET);
    if (frame == 105) {
        enemySound(enemy, SOUND_MUTTER_ENDS, rootOf(task));
    } else if (frame >= 110) {
        _choose(task, slouch);
    }
}

// --- Stunned, or sent away

void _twitch(Work& slouch) {
    // Starts the clip again every 11 frames. The timer is 0 only in the frame of a restart, which
    // _puffAway uses as its beat.
    if (++slouch.timer >= TWITCH_FRAMES) {
        slouch.timer = 0;
        slouch.rig.restart(CLIP_TWITCH);
    }
}

// When the buildup has run out it rests, but the twitch is still playing, so _rest lets that
// finish before it notices anything.
void _lieStunned(Enemy* enemy, Task*, Work& slouch) {
    _twitch(slouch);
    if (damageTickEnemyBuildup(enemy)) {
        slouch.mode = RESTS;
    }
}

// A puff every 16 frames. Blows do not shake it out of this mode; they only wear it down until it
// dies.
void _puffOn(Enemy*, Task* task, Work& slouch) {
    _twitch(slouch);
    if (++slouch.puffTimer >= PUFF_FRAMES) {
        slouch.puffTimer = 0;
        dropPuff(task);
    }
}

// Also called by _puffAway with hit points left, hence the cap at 0. A negative value is kept,
// since _react bursts the body by it. The strike body is switched off here because _live, which
// does so otherwise, no longer runs.
void _die(Enemy* enemy, Task* task, Work& slouch) {
    sndEvtRequestScriptStop(SOUND_MUTTER, 0);
    enemySound(enemy, SOUND_DEATH, rootOf(task));
    setBodyOn(slouch.strike.body, false);
    enemy->hp = std::min<s16>(enemy->hp, 0);
    slouch.timer = 0;
    task->state = DROP_TASK_DIES;
}

// Counts twitches, not puffs: five of 11 frames each, so it dies in the 55th frame.
void _puffAway(Enemy* enemy, Task* task, Work& slouch) {
    _puffOn(enemy, task, slouch);
    if (slouch.timer == 0 && ++slouch.puffs == PUFFS_OF_DEATH) {
        _die(enemy, task, slouch);
    }
}

// In the order of Mode. That order carries meaning: from IS_STUNNED on, blows no longer change
// what it does, and from PUFFS_ON on it cannot be stunned either.
constexpr CreatureFunc<Work> _gModes[MODES] = {_rest,   _watch,      _lash,   _spitAtHer, _fidget,
                                               _recoil, _lieStunned, _puffOn, _puffAway};

// --- What touches it

/// The more it loses at once, the fiercer it answers.
void _suffer(Enemy* enemy, Task* task, Work& slouch, s32 damage) {
    // Death comes before all else, so a stunned or puffing one can die too.
    if (enemy->hp <= 0) {
        _die(enemy, task, slouch);
        return;
    }
    sndEvtRequestScriptStop(SOUND_MUTTER, 0);
    enemySound(enemy, SOUND_HURT, rootOf(task));
    if (slouch.mode >= IS_STUNNED) {
        return;
    }
    // A loss of 60 makes it recoil, 30 makes it flinch. After 12 it strikes back if it was resting
    // or watching, with the arm under 2500 and with spit beyond; an attack under way simply goes
    // on.
    if (damage >= RECOILS_FROM) {
        _enter(slouch, RECOILS);
        slouch.rig.playing = 0;
    } else if (damage >= FLINCHES_FROM) {
        _enter(slouch, RESTS);
        slouch.rig.restart(CLIP_FLINCH);
    } else if (slouch.mode == RESTS || slouch.mode == WATCHES) {
        _enter(slouch, groundDistanceToHer(rootOf(task)) < LASHES_WITHIN ? LASHES : SPITS);
    }
}

/// What earlier hits have left it with.
void _reactions(Enemy* enemy, Task* task, Work& slouch) {
    takeReaction(enemy, ENEMY_REACTION_STAGGERED);
    // The reaction is taken even from one that puffs, and then has no effect.
    if (takeReaction(enemy, ENEMY_REACTION_BUILDUP) && slouch.mode < PUFFS_ON) {
        _enter(slouch, IS_STUNNED);
    }
    // takeDamageOverTime tells only that something was lost; the difference tells how much.
    const s16 before = enemy->hp;
    if (takeDamageOverTime(enemy)) {
        _suffer(enemy, task, slouch, before - enemy->hp);
        // Replaces the answer _suffer has just chosen: lasting damage makes it twitch and never
        // attack. A stunned or puffing one keeps its mode.
        if (slouch.mode < IS_STUNNED) {
            slouch.mode = RESTS;
            slouch.rig.clip = CLIP_TWITCH;
        }
    }
}

// The poison stands here twice on purpose of the draw in _burst: two chances in four, against one
// each for arm and leg. The mask there needs exactly four entries.
constexpr BodyPiece _gPieces[] = {{.model = &_gSucklercephAndSlouchSlouchPoison, .joint = BODY},
                                  {.model = &_gSucklercephAndSlouchSlouchPoison, .joint = BODY},
                                  {.model = &_gSucklercephAndSlouchSlouchBurstArm, .joint = ARM},
                                  {.model = &_gSucklercephAndSlouchSlouchBurstLeg, .joint = LEG}};
constexpr BodyPiece _gWavePieces[] = {{.model = &_gWaveSlouchPoison, .joint = BODY},
                                      {.model = &_gWaveSlouchPoison, .joint = BODY},
                                      {.model = &_gWaveSlouchBurstArm, .joint = ARM},
                                      {.model = &_gWaveSlouchBurstLeg, .joint = LEG}};

void _burst(const Task* task, Work& slouch) {
    // The body's model tells which build this is, and the piece must come from the same one to
    // find its textures.
    const BodyPiece* const pieces = task->extra.tmd->source == &_gWaveSlouchBody ? _gWavePieces : _gPieces;
    throwPieces(task, {&pieces[randomNext() & 3], 1}, EFFECT_BURST_BODY_PART_BANK8, 0);
    effectSpawn(EFFECT_030, &partOf(task, BODY), 768, nullptr);
    effectSpawn(EFFECT_030, &partOf(task, LEG), 768, nullptr);
    slouch.hasBurst = true;
}

// Runs after _suffer and may overrule it: a staggering or burning hit makes it recoil however
// little it did.
void _react(Enemy* enemy, Task* task, Work& slouch, const CreatureHit& hit) {
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_STAGGER:
    case DAMAGE_PLAYER_REACTION_INCENDIARY:
        if (slouch.mode < IS_STUNNED) {
            _enter(slouch, RECOILS);
            slouch.rig.playing = 0;
        }
        break;
    case DAMAGE_PLAYER_REACTION_POISON:
        damageTryStartEnemyDamageOverTime(enemy, hit.key, 0);
        break;
    case DAMAGE_PLAYER_REACTION_BURST:
    case DAMAGE_PLAYER_REACTION_EXPLOSION:
        // It takes more than the last point to burst it. A blast that leaves exactly 0 kills it
        // whole.
        if (enemy->hp < 0) {
            _burst(task, slouch);
        }
        break;
    case DAMAGE_PLAYER_REACTION_BUILDUP:
    case DAMAGE_PLAYER_REACTION_REPEL:
    case DAMAGE_PLAYER_REACTION_FLASH:
        damageStartEnemyBuildup(enemy, hit.key, 0);
        break;
    }
}

// The order counts: the hit points fall first, _suffer judges what is left, then _react adds what
// this kind of hit does.
void _takeHit(Enemy* enemy, Task* task, Work& slouch, const WorldCollisionContact& contact) {
    constexpr SVECTOR ABOVE = {0, 0, -120, 0}; // in the body's frame
    const CreatureHit hit = sufferHit(enemy, contact, &rootOf(task));
    _suffer(enemy, task, slouch, hit.damage);
    _react(enemy, task, slouch, hit);
    // Once hit it looks for her, even if it was sitting still with its head down.
    slouch.looksAbout = true;
    showHit(slouch.hits, hit, &partOf(task, BODY), &ABOVE);
    slouch.twist.startNod();
}

void _contacts(Enemy* enemy, Task* task, Work& slouch) {
    takeHits(slouch.hits, slouch.hit, [&](const WorldCollisionContact& contact) {
        // Several hits may arrive in one frame. Those after the deadly one are passed over, or it
        // would die twice.
        if (task->state != DROP_TASK_DIES) {
            _takeHit(enemy, task, slouch, contact);
        }
    });
    // She need not attack to wake it; bumping into it is enough, and it answers with a spit.
    if (slouch.mode == RESTS && _touchesHer(slouch.hit)) {
        _enter(slouch, SPITS);
    }
    worldCollisionClearContacts(slouch.hit.contacts);
    worldCollisionClearContacts(slouch.strike.contacts);
}

// --- The states of its task

void _pose(const Task* task, Work& slouch) {
    // The clip sets the joints first; the stretched arm and the twist are then laid over that pose
    // and would be lost the other way round.
    slouch.rig.step(_gBlendFrames);
    slouch.arm.show(partOf(task, ARM));
    slouch.twist.step(task, {3, ARM});
}

// Common to both ways of coming in. Without work it returns null before anything is linked, and
// the callers then leave the state as it was.
Work* _begin(Enemy* enemy, Task* task, u16 radius, u16 strikeRadius, const EnemyTarget& target) {
    Work* const slouch = enemyAllocWork<Work>(enemy, task);
    if (!slouch) {
        return nullptr;
    }
    EnemyTarget own = target;
    // The target has to point at the contacts of this slouch's own body, which exist only now, so
    // the caller's target is copied first.
    own.contacts = slouch->hit.contacts;
    enemyBegin(enemy, task, _gParams, own);
    slouch->rig.start(_gClips, task, CLIP_REST);
    slouch->previousPosition = placeOf(rootOf(task).coord);
    linkCapsule(task, slouch->sensor, _gSensor);
    linkBody(task, slouch->hit, standingHit(radius, KEY));
    linkBody(task, slouch->grid, standingGrid(radius, KEY));
    linkBody(task, slouch->strike,
             {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
              .frame = ARM_TIP,
              .pos = {-340, 0, 0, 0},
              .radius = strikeRadius,
              .attack = &_gAttacks[0]});
    // Rest before watching: these two draws must keep their order.
    slouch->restFrames = _someRest();
    slouch->watchFrames = _someWatching();
    return slouch;
}

void _spawn(Enemy* enemy, Task* task) {
    if (Work* const slouch = _begin(enemy, task, RADIUS, STRIKE_RADIUS, {.middle = {0, -100, 0}})) {
        slouch->hits.effect = {.coord = &partOf(task, BODY), .spawnArgLo = 640, .spawnArgHi = 2};
        task->state = DROP_TASK_FIGHTS;
    }
}

// Arm and strike body are off at the start of each frame and only a mode that reaches turns them
// on, so any change of mode draws the arm back. Hits are taken after the mode has run, so their
// answer begins in the next frame. The pose comes last and shows the place it has settled on.
void _live(Enemy* enemy, Task* task, Work& slouch) {
    setBodyOn(slouch.strike.body, false);
    slouch.isReaching = false;
    _gModes[slouch.mode](enemy, task, slouch);
    if (slouch.isReaching) {
        slouch.arm.grow();
    } else {
        slouch.arm.shrink(ARM_SHRINKS_BY);
    }
    stepGround(rootOf(task), 0, slouch.previousPosition);
    _reactions(enemy, task, slouch);
    settleOnGrid(rootOf(task), slouch.grid, slouch.previousPosition);
    _contacts(enemy, task, slouch);
    _pose(task, slouch);
}

/// Slowly, then faster.
void _sink(GfxCoord& root, Work& slouch) {
    // Shrinks the y column of the matrix by a share that grows by 2 of 4096 each frame. The losses
    // multiply: after 61 frames about two fifths of the height is left.
    slouch.flatness += 2;
    for (s16(&row)[3] : root.coord.m) {
        row[1] = static_cast<s16>(row[1] * (4096 - slouch.flatness) >> 12);
    }
    // The matrix was changed by hand, so what was composed from it is out of date.
    root.composeStamp = 0;
}

// Timer 0 is the fall, 1 to 61 the sinking, and at 62 it is destroyed. Frames in which the gate
// holds creatures back do not count.
void _death(Enemy* enemy, Task* task) {
    Work& slouch = workOf<Work>(task);
    if (creatureGate(enemy, task) != CREATURE_RUNS) {
        return;
    }
    GfxCoord& root = rootOf(task);
    if (slouch.timer == 0) {
        creatureFall(enemy, task, slouch);
        // One that burst or puffed itself away leaves no corpse to burn.
        if (!slouch.hasBurst && slouch.mode != PUFFS_AWAY) {
            effectSpawn(EFFECT_CORPSE_BURN, &root, 2, nullptr);
        }
    } else if (slouch.timer > SINK_FRAMES) {
        enemyDestroy(enemy, task);
        return;
    } else {
        _sink(root, slouch);
    }
    slouch.timer++;
    // The gate shows the model anew in each frame.
    task->extra.tmd->flags = slouch.hasBurst ? TMD_HIDDEN : TMD_SEMI_TRANSPARENT;
    slouch.rig.clip = CLIP_DEATH;
    slouch.rig.step(_gBlendFrames);
    relight(enemy, task);
}

// Indexed by the task's state, so the order must agree with DROP_TASK_FIGHTS and DROP_TASK_DIES.
constexpr EnemyTaskFunc _gStates[] = {_spawn, creatureLive<Work, _live>, _death};

// --- One that drops in

void _beginPuffing(Task* task, bool isLeaving) {
    // The first puff comes at once. All counters start at 0, so one sent away has its full five
    // twitches before it dies.
    Work& slouch = workOf<Work>(task);
    dropPuff(task);
    _enter(slouch, isLeaving ? PUFFS_AWAY : PUFFS_ON);
    slouch.puffTimer = slouch.puffs = 0;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<dropMsgCommand<Work, _beginPuffing>>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// Waits unseen and cannot be locked on to. Only this way in sets the message table, so a slouch
// that was simply placed takes no such commands.
void _spawnHidden(Enemy* enemy, Task* task) {
    constexpr s16 NOT_HERE = 1; // the variant of such a placement
    if (task->spawnArg1.halves.high == NOT_HERE) {
        enemyDestroy(enemy, task);
        return;
    }
    Work* const slouch =
        _begin(enemy, task, RADIUS_DROPPED, STRIKE_RADIUS_DROPPED, {.lockState = WORLD_TARGET_NOT_LOCKABLE});
    if (slouch) {
        slouch->hits.effect = {.coord = &partOf(task, BODY), .spawnArgLo = 256, .spawnArgHi = 1};
        dropHide<Work>(enemy, task);
        task->msgTable = _gMessages;
    }
}

/// It tumbles where it bounces, and where it lands.
void _fall(Enemy* enemy, Task* task, Work& slouch) {
    const DropEvent event = dropStep<Work>(task, BOUNCE);
    if (event == DROP_LANDS) {
        enemySound(enemy, SOUND_LANDS, rootOf(task));
        task->state = DROP_TASK_FIGHTS;
    }
    if (event != DROP_GOES_ON) {
        // A quarter of a turn, at each bounce and at the landing; in between the twist is left to
        // itself.
        slouch.twist.angles.vx = TUMBLE;
    }
    _pose(task, slouch);
}

// The first three states are those of a placed slouch, with the wait and the fall added behind
// them. A landing leads back to the second.
constexpr EnemyTaskFunc _gDropStates[] = {_spawnHidden, creatureLive<Work, _live>, _death,
                                          dropWait<Work, _fall>};

// --- What it spits

/// Its body's frame lies on its back: ahead is up there, and up is behind.
SVECTOR _aimSpit(s32 bearing) {
    // At bearing 0 it flies 4096 ahead and 8192 to 16383 up, two to four times as steep as far.
    // The random part varies the arc, so she cannot count on where it comes down.
    return shortVector(rsin(bearing), -rcos(bearing), -(8192 + (randomNext() & 0x1FFF)));
}

void _soundSpit(const Task* spit, SpitSound sound) {
    worldCoordPlaySound(&rootOf(spit), sound == SPIT_LEAVES ? SOUND_SPIT_LEAVES : SOUND_SPIT_BURSTS);
}

constexpr SpitKind _gSpit = {.aim = _aimSpit, .sound = _soundSpit, .slowest = 30, .attack = &_gAttacks[1]};

constexpr TaskDesc _slouchAbove(TmdSource* body) {
    return unseenAtFirst(creatureRow<_gDropStates>(body));
}
constexpr TaskDesc _sucklercephAbove(TmdSource* body) {
    return unseenAtFirst(taskRowWithModel(TASK_PRIORITY_CREATURE, sucklercephDropTask, body));
}
constexpr TaskDesc SLOUCH = creatureRow<_gStates>(&_gSucklercephAndSlouchSlouchBody),
                   SLOUCH_ABOVE = _slouchAbove(&_gSucklercephAndSlouchSlouchBody);
// Must stay the second row, as _spit launches row 1.
constexpr TaskDesc SPIT = taskRowWithCoord(TASK_PRIORITY_CREATURE, spitTask<_gSpit>);
constexpr TaskDesc SUCKLERCEPH_ABOVE = _sucklercephAbove(&_gMeridaneForkedRoadSucklercephBody);

} // namespace

// One name for each disc overlay.
TaskDesc gActor07000SlouchTaskDescs[] = {SLOUCH, SPIT, SLOUCH_ABOVE};
TaskDesc gActor107000SlouchTaskDescs[] = {SLOUCH, SPIT, SLOUCH_ABOVE};
// The same rows with the models of the waves. _burst tells them apart by this body, so both rows
// have to use it.
TaskDesc gActor207000SlouchTaskDescs[] = {creatureRow<_gStates>(&_gWaveSlouchBody), SPIT,
                                          _slouchAbove(&_gWaveSlouchBody)};

TaskDesc gActor07000SucklercephTaskDescs[] = {SUCKLERCEPH, SUCKLERCEPH_ABOVE};
TaskDesc gActor107000SucklercephTaskDescs[] = {SUCKLERCEPH, SUCKLERCEPH_ABOVE};
// Only the body's model differs; the tasks are the ones the other two lists use.
TaskDesc gActor207000SucklercephTaskDescs[] = {
    taskRowWithModel(TASK_PRIORITY_CREATURE, sucklercephTask, &_gWaveSucklercephBody),
    _sucklercephAbove(&_gWaveSucklercephBody)};
