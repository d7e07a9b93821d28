// The creeping stranger: lies still until the heroine comes near, creeps up to her in surges, bites, and
// lashes at her when she touches its side. Nothing but its head can be hurt. Without one it does no harm any
// more, and dies of the next hit.
#include "actors/strangers.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "main/memory/random.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/clip_table.h"
#include "shared/hits/death.h"
#include "shared/hits/pieces.h"
#include "shared/kit/creature.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/joints.h"
#include "shared/moves/standing_bodies.h"

#include <algorithm>
#include <cstdlib>

namespace {

constexpr s32 PARTS = 7;
CY_MODEL("actor_207200", _gSkullStalkerAndCreepingStrangerCreepingStrangerBody, PARTS);
CY_MODEL("actor_207200", _gSkullStalkerAndCreepingStrangerCreepingStrangerBurstLeg, 1);
CY_MODEL("actor_207200", _gSkullStalkerAndCreepingStrangerCreepingStrangerBurstArm, 1);
CY_MODEL("actor_207200", _gSkullStalkerAndCreepingStrangerCreepingStrangerBurstHead, 1);

CREATURE_CLIPS("actor_207200", PARTS,                                                                  //
               (REST, _gSkullStalkerAndCreepingStrangerCreepingStrangerIdleClip, 8),                   //
               (CRAWL, _gSkullStalkerAndCreepingStrangerCreepingStrangerCrawlClip, 8),                 //
               (TURN_RIGHT, _gSkullStalkerAndCreepingStrangerCreepingStrangerTurnYawUpClip, 8),        //
               (TURN_LEFT, _gSkullStalkerAndCreepingStrangerCreepingStrangerTurnYawDownClip, 8),       //
               (RECOIL, _gSkullStalkerAndCreepingStrangerCreepingStrangerRecoilClip, 8),               //
               (LASH_RIGHT, _gSkullStalkerAndCreepingStrangerCreepingStrangerSideAttackYawUpClip, 8),  //
               (LASH_LEFT, _gSkullStalkerAndCreepingStrangerCreepingStrangerSideAttackYawDownClip, 8), //
               (BITE, _gSkullStalkerAndCreepingStrangerCreepingStrangerFrontAttackClip, 8),            //
               (FIDGET, _gSkullStalkerAndCreepingStrangerCreepingStrangerFidgetClip, 8),               //
               (CRY, _gSkullStalkerAndCreepingStrangerCreepingStrangerCryClip, 8),                     //
               (DEATH, _gSkullStalkerAndCreepingStrangerCreepingStrangerDeathClip, 8));

// --- Its numbers. Angles have 4096 to the turn, times are in frames.

enum Sound : s32 {
    // The others count up from this one, so their order is part of their values.
    SOUND_HEAD_HURT = 0x40480001,
    SOUND_SNAPS,
    SOUND_HEAD_LOST,
    SOUND_FIDGETS,
    SOUND_BITES,
    SOUND_CRIES,
};

constexpr DamageAttack _gBite = {.power = 25, .reaction = GAME_ACTOR_REACTION_BERSERKER},
                       _gLash = {.power = 10};
constexpr EnemyParams _gParams = {
    .attacks = &_gBite,
    .hpMax = 250,
    .exp = 15,
    .bp = 48,
    .mp = 1,
    .critChance = 50,
    .buildupSteps = 10,
};

constexpr s32 TRUNK = 1, NECK = 2, HEAD = 3, ARM = 5, HAND = 6;
constexpr s32 KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 43;
// Reaches 2000 all round and only notices her. _wake reads its first contact and switches it off
// for good once the stranger is roused.
constexpr BodySpec _gSensorBody = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .radius = 2000,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
// Two bodies share this shape: one for what touches the trunk, one for walls and floor. `lower`
// moves the second down from a height of -300, as y grows downwards.
constexpr BodySpec _trunkBody(u16 flags, s16 lower = 0) {
    return {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
            .pos = {0, static_cast<s16>(lower - 300), -180, 0},
            .radius = 300,
            .key = KEY,
            .flags = flags};
}
constexpr BodySpec _gTrunkBody = _trunkBody(WORLD_COLLISION_BODY_PAIR_ENABLED),
                   _gGridBody = _trunkBody(
                       WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_FLOOR_QUERY, GROUND_FALL);
constexpr BodySpec _gHeadBody = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .frame = HEAD,
    .radius = 150,
    .key = KEY,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED | WORLD_COLLISION_BODY_GRID_ENABLED,
};
// Bite and lash name no flags here. The attacks switch them on for a few frames, and _stopAttacks
// switches both off.
constexpr BodySpec _gBiteBody = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .frame = HEAD,
    .pos = {0, 80, 140, 0},
    .radius = 300,
    .attack = &_gBite,
};
constexpr BodySpec _gLashBody = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .frame = HAND,
    .pos = {250, 0, 0, 0},
    .radius = 300,
    .attack = &_gLash,
};

// An eighth and a quarter of a turn, so 45 and 90 degrees to each side.
constexpr s32 AHEAD = 512, IN_FRONT = 1024; // to either side
constexpr s32 BITES_WITHIN = 900, LASHES_WITHIN = 2000;
constexpr s16 TURN_RATE = 25;
constexpr s16 RECOIL_FRAMES = 105;
constexpr s16 GRACE_FRAMES = 20;

// --- What it remembers

enum Mode : s16 { RESTS, STIRS, CRAWLS, TURNS, BITES, LASHES, CRIES, RECOILS, IS_STUNNED, MODES };

// All that one stranger keeps from frame to frame. `mode` chooses the function that _live runs,
// while `rig.clip` may lag behind it: several functions change one without the other and rely on
// that.
struct Work {
    ClipPlayer<PARTS> rig;
    ModelLight light;
    CreatureBody<1> sensor, bite, lash;
    CreatureBody<6> trunk, grid, head;
    HitMemory hits;
    CreatureDeath death;
    CreatureGait gait;
    s16 mode;
    s16 stirFrames; // until it sets out
    s16 grace;      // without a head: until a hit kills
    bool isRoused;  // it has sensed her, heard others, or was hit
    // Gathered from walls and floor in _live, acted on at the end of a pull in _crawl, and cleared
    // only when a turn is done.
    bool isStuck;
    // Cleared when the jaws snap, set by _contacts when the bite lands, and read when they have
    // closed.
    bool hasBitten;
    bool isHeadless;
};

/// The clip goes on if it is played already, but its frames count anew.
void _enter(Work& stranger, Mode mode, CreatureClip clip) {
    stranger.mode = mode;
    stranger.rig.clip = clip;
    stranger.rig.frame = 0;
}

/// What it does next when it has done something. Without a head it lies still from then on.
void _goOn(Work& stranger) {
    if (stranger.isHeadless) {
        _enter(stranger, RESTS, CLIP_REST);
    } else {
        _enter(stranger, CRAWLS, CLIP_CRAWL);
    }
}

// --- It rests. Replays count the random numbers: each is drawn only where it stands.

void _wake(Work& stranger) {
    // Being roused lasts, so a hit that set it through _beginRecoil counts here as well, even if
    // she is out of reach.
    stranger.isRoused |= stranger.sensor.contacts[0].parts.kind == WORLD_COLLISION_KIND_PLAYER ||
                         gSceneCombatState.signals.parts.enemyAlert;
    if (stranger.isRoused) {
        // Not through _enter, so the frame count isn't set back. If it has rested for 60 frames
        // and 40 is drawn, it sets out at the next _stir.
        stranger.mode = STIRS;
        stranger.stirFrames = static_cast<s16>(randomNext() % 90);
        setBodyOn(stranger.sensor.body, false);
        sceneEngageBattle();
    }
    // Cleared in each frame that it rests, so that an old contact can't rouse it later.
    worldCollisionClearContacts(stranger.sensor.contacts);
}

void _rest(Enemy* enemy, Task* task, Work& stranger) {
    if (!stranger.isHeadless) {
        _wake(stranger);
    }
    const s16 frame = stranger.rig.play(stranger.rig.clip);
    switch (stranger.rig.clip) {
    case CLIP_REST:
        if (frame > 90) {
            stranger.rig.restart(CLIP_REST);
            // Without a head no number is drawn at all, because the test for it comes first.
            // Swapping the two would shift the random numbers that follow.
            if (!stranger.isHeadless && randomNext() % 100 < 30) {
                stranger.rig.clip = CLIP_FIDGET;
            }
        }
        break;
    case CLIP_FIDGET:
        if (frame == 5) {
            enemySound(enemy, SOUND_FIDGETS, rootOf(task));
        } else if (frame >= 45) {
            stranger.rig.clip = CLIP_REST;
        }
        break;
    default: // it has just lost its head
        if (frame >= RECOIL_FRAMES) {
            stranger.rig.clip = CLIP_REST;
        }
    }
}

// --- It comes

void _stir(Enemy*, Task*, Work& stranger) {
    if (stranger.rig.play(CLIP_REST) > stranger.stirFrames) {
        _enter(stranger, CRAWLS, CLIP_CRAWL);
    }
}

void _beginTurn(Work& stranger, s32 turn) {
    _enter(stranger, TURNS, turn < 0 ? CLIP_TURN_LEFT : CLIP_TURN_RIGHT);
}

/// A pull of its arm each time. Without a head it crawls on, wherever that leads.
void _crawl(Enemy*, Task* task, Work& stranger) {
    // The speed rises and falls around frame 29: 3 at frame 21, 27 at frame 29, 3 again at frame
    // 37, and nothing outside of that.
    constexpr s16 FASTEST_AT = 29, SURGE = 9, FASTER_BY = 3, PULL_FRAMES = 75;
    const s32 turn = turnToHer(rootOf(task));
    // Asked before the clip is played, so a bite can break off a pull at any frame, whereas a turn
    // has to wait for the pull to end.
    if (!stranger.isHeadless && std::abs(turn) < AHEAD && groundDistanceToHer(rootOf(task)) <= BITES_WITHIN) {
        stranger.mode = BITES;
        setGridOn(stranger.head.body, false); // it reaches out
        return;
    }
    // A bite took the head off the grid. Whatever comes after the bite, it is put back here as
    // soon as the stranger crawls again.
    setGridOn(stranger.head.body, true);
    const s16 frame = stranger.rig.play(CLIP_CRAWL);
    stranger.gait.speed = static_cast<s16>(FASTER_BY * std::max(SURGE - std::abs(frame - FASTEST_AT), 0));
    if (frame < PULL_FRAMES) {
        return;
    }
    stranger.rig.frame = 0;
    // When it is stuck it turns even if she is straight ahead, to get away from what holds it.
    if (!stranger.isHeadless && (std::abs(turn) > AHEAD || stranger.isStuck)) {
        _beginTurn(stranger, turn);
    }
}

// The 21 frames from 30 to 50 at a rate of 25 make at most 525, a little over 45 degrees. If she
// was 900 aside, 375 are left and it crawls on; at 1100, 575 are left and it turns once more.
void _turn(Enemy*, Task* task, Work& stranger) {
    const s16 frame = stranger.rig.play(stranger.rig.clip);
    if (frame >= 30 && frame <= 50) {
        stranger.gait.turnRate = TURN_RATE;
        stranger.gait.turnBy(stranger.rig.clip == CLIP_TURN_LEFT ? -TURN_RATE : TURN_RATE);
    }
    if (frame < 60) {
        return;
    }
    const s32 turn = turnToHer(rootOf(task));
    // A stuck one goes on after a single turn, wherever she is. Turning on until it faces her
    // would bring it back to the same obstacle.
    if (stranger.isHeadless || std::abs(turn) < AHEAD || stranger.isStuck) {
        stranger.isStuck = false;
        _goOn(stranger);
    } else {
        _beginTurn(stranger, turn);
    }
}

// --- It attacks

void _bite(Enemy* enemy, Task* task, Work& stranger) {
    // The bite can land only from frame 42 to 45. `hasBitten` is cleared well before that, so the
    // sound at the end belongs to this bite and not to the last.
    constexpr s16 SNAPS = 30, CLOSES = 42, CLOSED = 45;
    const s16 frame = stranger.rig.play(CLIP_BITE);
    if (frame == SNAPS) {
        stranger.hasBitten = false;
        enemySound(enemy, SOUND_SNAPS, rootOf(task));
    } else if (frame == CLOSES) {
        setBodyOn(stranger.bite.body, true);
    } else if (frame == CLOSED) {
        setBodyOn(stranger.bite.body, false);
        if (stranger.hasBitten) {
            enemySound(enemy, SOUND_BITES, rootOf(task));
        }
    } else if (frame >= 60) {
        // Four times in ten it cries first. As in _rest, nothing is drawn without a head.
        if (!stranger.isHeadless && randomNext() % 100 < 40) {
            _enter(stranger, CRIES, CLIP_CRY);
        } else {
            _goOn(stranger);
        }
    }
}

void _lash(Enemy*, Task*, Work& stranger) {
    const s16 frame = stranger.rig.play(stranger.rig.clip);
    if (frame == 30 || frame == 60) {
        // One line for both: frame 30 switches the lash on, frame 60 switches it off.
        setBodyOn(stranger.lash.body, frame == 30);
    } else if (frame >= 90) {
        _goOn(stranger);
    }
}

void _cry(Enemy* enemy, Task* task, Work& stranger) {
    const s16 frame = stranger.rig.play(CLIP_CRY);
    if (frame == 10) {
        enemySound(enemy, SOUND_CRIES, rootOf(task));
    } else if (frame >= 90) {
        _goOn(stranger);
    }
}

// --- What hits do to it

void _beginRecoil(const Enemy* enemy, const Task* task, Work& stranger) {
    enemySound(enemy, SOUND_CRIES, rootOf(task));
    _enter(stranger, RECOILS, CLIP_RECOIL);
    // The recoil ends in RESTS, and being roused makes _wake send it on from there in the next
    // frame, if it still has its head.
    stranger.isRoused = true;
}

void _recoil(Enemy*, Task*, Work& stranger) {
    if (stranger.rig.play(CLIP_RECOIL) >= RECOIL_FRAMES) {
        _enter(stranger, RESTS, CLIP_REST);
    }
}

void _lieStunned(Enemy* enemy, Task*, Work& stranger) {
    if (stranger.rig.play(CLIP_FIDGET) >= 60) {
        stranger.rig.restart(CLIP_FIDGET);
    }
    if (isStunOver(enemy)) {
        // The clip isn't changed, so _rest finds the fidget still playing and brings it to rest
        // from frame 45 on.
        stranger.mode = RESTS;
    }
}

// Indexed by Mode, so the order here must be that of the enum.
constexpr void (*_gModes[MODES])(Enemy*, Task*, Work&) = {_rest, _stir, _crawl,  _turn,      _bite,
                                                          _lash, _cry,  _recoil, _lieStunned};

void _stopAttacks(Work& stranger) {
    setBodyOn(stranger.bite.body, false);
    setBodyOn(stranger.lash.body, false);
}

/// What earlier hits have left it with. Nothing else lasts.
void _reactions(Enemy* enemy, Work& stranger) {
    if (takeReaction(enemy, ENEMY_REACTION_BUILDUP)) {
        // The stun may cut a bite or a lash short before the frame that would switch its body off,
        // and the body would then go on hurting her.
        _stopAttacks(stranger);
        stranger.mode = IS_STUNNED;
        stranger.rig.restart(CLIP_FIDGET);
    }
    enemy->reactionFlags = 0;
}

// --- Its head

constexpr BodyPiece _gPieces[] = {
    {.model = &_gSkullStalkerAndCreepingStrangerCreepingStrangerBurstHead, .joint = HEAD},
    {.model = &_gSkullStalkerAndCreepingStrangerCreepingStrangerBurstHead, .joint = HEAD},
    {.model = &_gSkullStalkerAndCreepingStrangerCreepingStrangerBurstArm, .joint = ARM},
    {.model = &_gSkullStalkerAndCreepingStrangerCreepingStrangerBurstLeg, .joint = NECK}};

// `piece` is 0 to 3. The head stands in the list twice, so a random piece is the head half of the
// time, and _burst's mask needs exactly these four entries.
void _throwPiece(const Task* task, s32 piece) {
    throwPieces(task, {&_gPieces[piece], 1}, EFFECT_BURST_BODY_PART_BANK8, 0);
}

// Losing the head isn't death. The stranger is left with one hit point and its trunk as the only
// thing to hit, so the enemy's contacts have to move from the head's body, which is unlinked here,
// to the trunk's.
void _loseHead(Enemy* enemy, Task* task, Work& stranger) {
    GfxCoord& head = partOf(task, HEAD);
    EffectSpawnArg blood = {.coord = &head, .spawnArgLo = 1024, .spawnArgHi = 3};
    effectSpawnHit(EFFECT_HIT_KIND_SPLATTER, &head, nullptr, &blood);
    effectSpawnHit(EFFECT_HIT_KIND_SPLATTER, &head, nullptr, &blood);
    _stopAttacks(stranger);
    worldCollisionUnlinkBody(&stranger.head.body);
    enemy->recs = stranger.trunk.contacts;
    enemy->hp = 1;
    // _live takes one off in this same frame already, so hits on the trunk begin to count twenty
    // frames from now. The rest of a burst of shots can't kill it at once.
    stranger.grace = GRACE_FRAMES;
    stranger.isHeadless = true;
}

/// The next tick of a clip undoes it, so it is done after each.
void _hideHead(const Task* task, const Work& stranger) {
    // With all nine numbers at zero the part shrinks to a point and can't be seen, while the model
    // keeps its joints.
    if (stranger.isHeadless) {
        for (const s32 part : {NECK, HEAD}) {
            GfxCoord& frame = partOf(task, part);
            for (s16(&row)[3] : frame.coord.m) {
                std::ranges::fill(row, s16{0});
            }
            frame.composeStamp = 0;
        }
    }
}

// --- What touches it

void _show(const Task* task, Work& stranger, const CreatureHit& hit, s32 part, const SVECTOR* at = nullptr) {
    stranger.hits.effect.coord = &partOf(task, part);
    showHit(stranger.hits, hit, &partOf(task, part), at);
}

/// Nothing hurts its trunk before its head is gone.
void _hitTrunk(Enemy* enemy, Task* task, Work& stranger, const WorldCollisionContact& contact) {
    constexpr SVECTOR ABOVE = {0, -100, -150, 0};
    const CreatureHit hit = readHit(enemy, contact);
    _show(task, stranger, hit, TRUNK, &ABOVE);
    // Until then the hit is shown but takes nothing. After that the stranger has one hit point, so
    // whatever does damage kills it.
    const bool isMortal = stranger.isHeadless && stranger.grace == 0;
    hurtEnemy(enemy, isMortal ? hit.damage : 0);
    if (enemy->hp <= 0) {
        task->state = TASK_DEATH;
    } else if (stranger.mode == RESTS) {
        _beginRecoil(enemy, task, stranger);
    }
}

/// Some part of it, and the rest is gone at once.
void _burst(Enemy* enemy, Task* task, Work& stranger) {
    effectSpawn(EFFECT_CRITICAL_HIT, &rootOf(task), HIT_FLASH_WEAKNESS, nullptr);
    // 500 to 599, at least twice its full hit points, so it can't survive. The amount is drawn
    // before the piece, and replays depend on that order.
    hurtEnemy(enemy, randomNext() % 100 + 2 * _gParams.hpMax);
    _throwPiece(task, randomNext() & 3);
    effectSpawn(EFFECT_030, &partOf(task, HEAD), 768, nullptr);
    effectSpawn(EFFECT_030, &partOf(task, NECK), 768, nullptr);
    stranger.death.bursts = true;
    // _hits looks at this before each contact, so the others of this frame are passed over.
    task->state = TASK_DEATH;
}

// Three ways out: some reactions burst the whole body, a critical hit or one on a stunned stranger
// takes the head off at once, and the rest wears down its hit points. The first two return early,
// since they show effects of their own.
void _hitHead(Enemy* enemy, Task* task, Work& stranger, const WorldCollisionContact& contact) {
    CreatureHit hit = readHit(enemy, contact);
    if (hit.reaction == DAMAGE_PLAYER_REACTION_REPEL || hit.reaction == DAMAGE_PLAYER_REACTION_FLASH) {
        damageStartEnemyBuildup(enemy, hit.key, 0);
    } else if (hit.reaction == DAMAGE_PLAYER_REACTION_STAGGER ||
               (hit.reaction >= DAMAGE_PLAYER_REACTION_BURST &&
                hit.reaction <= DAMAGE_PLAYER_REACTION_EXPLOSION)) {
        _burst(enemy, task, stranger);
        return;
    }
    // A hit without damage can't take the head. The roll comes before the look at the stun, so it
    // is made for a stunned one too.
    if (hit.damage && (damageRollCriticalHit(enemy, hit.key, 0) || stranger.mode == IS_STUNNED)) {
        damageAccumulateLifeDrainHp(enemy, hit.key, hit.damage, 0);
        multiplyHit(hit, 1, HIT_FLASH_CRITICAL, &rootOf(task));
        // One less than it has: from 250 it takes 249 and leaves 1, so the head goes but the
        // stranger lives.
        hurtEnemy(enemy, enemy->hp - 1);
        _throwPiece(task, 0);
        // The mode stays as it was. If it was resting, _rest finds this clip and lets it run for
        // its 105 frames.
        stranger.rig.clip = CLIP_RECOIL;
        _loseHead(enemy, task, stranger);
        return;
    }
    applyHit(enemy, hit);
    // Using up the hit points costs it the head and not its life: with 10 left and a hit of 30,
    // _loseHead sets them back to 1.
    if (enemy->hp <= 0) {
        enemySound(enemy, SOUND_HEAD_LOST, rootOf(task));
        _loseHead(enemy, task, stranger);
    } else if (stranger.rig.clip == CLIP_REST) {
        _beginRecoil(enemy, task, stranger);
    } else {
        enemySound(enemy, SOUND_HEAD_HURT, rootOf(task));
    }
    _show(task, stranger, hit, HEAD);
}

// The trunk comes first. The tests stand inside the functions because one contact can kill it or
// take its head, and the next in the same frame must then be ignored.
void _hits(Enemy* enemy, Task* task, Work& stranger) {
    takeHits(stranger.hits, stranger.trunk, [&](const WorldCollisionContact& contact) {
        if (task->state != TASK_DEATH) {
            _hitTrunk(enemy, task, stranger, contact);
        }
    });
    takeMoreHits(stranger.hits, stranger.head, [&](const WorldCollisionContact& contact) {
        if (task->state != TASK_DEATH && !stranger.isHeadless) {
            _hitHead(enemy, task, stranger, contact);
        }
    });
}

void _contacts(Enemy* enemy, Task* task, Work& stranger) {
    _hits(enemy, task, stranger);
    const bool isCreeping = stranger.mode == CRAWLS || stranger.mode == TURNS;
    // It lashes only when she touches the trunk from more than 45 degrees aside. Straight ahead is
    // left to the bite.
    if (isCreeping && !stranger.isHeadless &&
        worldCollisionCountContactsByKind(stranger.trunk.contacts, WORLD_COLLISION_KIND_PLAYER << 16)) {
        const s32 turn = turnToHer(rootOf(task));
        if (std::abs(turn) > AHEAD && groundDistanceToHer(rootOf(task)) < LASHES_WITHIN) {
            _enter(stranger, LASHES, turn < 0 ? CLIP_LASH_LEFT : CLIP_LASH_RIGHT);
        }
    }
    if (stranger.rig.clip == CLIP_CRAWL) {
        pushOffCreatures(rootOf(task), rootOf(task), stranger.trunk);
    }
    // Only now, as the hits, the lash and the pushing apart have all read them.
    worldCollisionClearContacts(stranger.trunk.contacts);
    worldCollisionClearContacts(stranger.head.contacts);
    stranger.hasBitten |= landsOnce(stranger.bite);
    landsOnce(stranger.lash);
}

// --- The states of its task

void _begin(Enemy* enemy, Task* task, Work& stranger) {
    // The contacts are the head's at first, because only there can it be hurt. _loseHead exchanges
    // them.
    enemyBegin(enemy, task, _gParams, {.frame = TRUNK, .contacts = stranger.head.contacts});
    stranger.hits.effect = {.spawnArgLo = 256, .spawnArgHi = 1};
    stranger.rig.start(_gClips, task, CLIP_REST);
    // Position and heading are taken from where it was placed, so the first frame doesn't measure
    // its step from the origin or turn it to heading 0.
    stranger.gait.previousPosition = placeOf(rootOf(task).coord);
    stranger.gait.yaw = static_cast<s16>(headingOf(rootOf(task).coord));
    linkBody(task, stranger.sensor, _gSensorBody);
    linkBody(task, stranger.trunk, _gTrunkBody);
    linkBody(task, stranger.grid, _gGridBody);
    linkBody(task, stranger.head, _gHeadBody);
    linkBody(task, stranger.bite, _gBiteBody);
    linkBody(task, stranger.lash, _gLashBody);
}

/// She aims at its head when she stands before it.
void _offerTarget(Enemy* enemy, const Task* task, const Work& stranger) {
    const bool showsHead = !stranger.isHeadless && std::abs(turnToHer(rootOf(task))) < IN_FRONT;
    enemy->coord = &partOf(task, showsHead ? HEAD : TRUNK);
}

// The order counts. The place is settled on the grid before distances to her are measured, and
// contacts come before the mode's function, so a lash starts in the frame of the touch. The gait
// is set to stand each time, so a mode that asks for no speed stays where it is.
void _live(Enemy* enemy, Task* task, Work& stranger) {
    GfxCoord& root = rootOf(task);
    _reactions(enemy, stranger);
    _offerTarget(enemy, task, stranger);
    stranger.isStuck |= settleOnGrid(root, stranger.grid, stranger.gait.previousPosition).isStuck;
    if (!stranger.isHeadless) {
        stranger.isStuck |= keepOffWalls(root, stranger.head, stranger.gait.previousPosition);
    }
    _contacts(enemy, task, stranger);
    stranger.grace = std::max<s16>(stranger.grace - 1, 0);
    stranger.gait.stand();
    _gModes[stranger.mode](enemy, task, stranger);
    if (stranger.isHeadless) {
        // _bite and _lash still play to their end without a head, and may switch a body on in this
        // very frame. Switching both off after them keeps it harmless.
        _stopAttacks(stranger); // it may have begun one before
    }
    walk(root, stranger.gait);
    // The pose is written here, after the walk, and the head has to be hidden once that is done.
    stranger.rig.step(_gBlendFrames);
    _hideHead(task, stranger);
}

void _show(Enemy* enemy, Task* task, Work&) {
    relightAndShadow(enemy, task, 448, 128);
}

void _death(Enemy* enemy, Task* task) {
    constexpr DeathSpec DEATH = {
        .fireArgument = 2,
        .burst = [](const Task*) {}, // the hit has thrown its piece
        .fall = {.keepsColor = true},
    };
    // The same holds as in _live: the death clip poses the neck and head again, so a headless one
    // has to have them hidden after it.
    creatureDeathState<Work>(enemy, task, DEATH, CLIP_DEATH, _gBlendFrames);
    if (task->work) { // it hasn't ended
        _hideHead(task, workOf<Work>(task));
    }
}

constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<Work, _begin>, creatureLive<Work, _live, _show>, _death};

} // namespace

TaskDesc gActor207200CreepingStrangerTaskDesc =
    creatureRow<_gStates>(&_gSkullStalkerAndCreepingStrangerCreepingStrangerBody);
