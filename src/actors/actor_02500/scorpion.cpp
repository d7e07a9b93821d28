// The scorpion: roams about its home, runs at whoever touches its sensor, and stings with its tail. Some lie
// buried until the heroine comes near; then they come out of the ground, one after the other.
#include "actors/actor_02500/actor_02500.h"
#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/light/lights.h"
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/clip_table.h"
#include "shared/kit/creature_states.h"
#include "shared/moves/standing_bodies.h"
#include "vantic/libgte.h"

using namespace actor_02500;

namespace {

constexpr s32 PARTS = 5, TRUNK = 1, TAIL = 4;
CY_MODEL("actor_102500", _gScorpionBody, PARTS);
CY_MODEL("actor_102500", _gScorpionBurstHead, 1);
CY_MODEL("actor_102500", _gScorpionBurstPincer2, 1);
CY_MODEL("actor_102500", _gScorpionBurstPincer1, 1);

CREATURE_CLIPS("actor_102500", PARTS,             //
               (STAND, _gScorpionIdleClip, 8),    //
               (WALK, _gScorpionWalkClip, 8),     //
               (RUN, _gScorpionRunClip, 8),       //
               (STING, _gScorpionStingClip, 8),   //
               (FLINCH, _gScorpionFlinchClip, 0), //
               (DIE, _gScorpionDeathClip, 8),     //
               (EMERGE, _gScorpionEmergeClip, 0), //
               (STUNNED, _gScorpionBuildupClip, 4));

// --- Its numbers. Angles have 4096 to the turn, times are in frames, speeds in units a frame.

enum Sound : s32 {
    SOUND_FIRST_STEP = 0x40190001,
    SOUND_SECOND_STEP,
    SOUND_EMERGES,
    SOUND_STINGS = 0x40190005,
    SOUND_HAS_STUNG,
    SOUND_IDLE = 0x40190008,
    SOUND_HIT,
    SOUND_DEATH,
};

constexpr EnemyParams _gParams = {
    .attacks = ATTACKS,
    .hpMax = 68,
    .exp = 20,
    .bp = 8,
    .mp = 1,
    .buildupSteps = 20,
};

constexpr s32 KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 25;
// Carries no attack: _contacts only reads who touches it. The radius equals the offset along z, so
// on the ground it reaches from the scorpion's middle to 1200 on that one side.
constexpr BodySpec _gSensor = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .pos = {0, -400, 600, 0},
    .radius = 600,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
constexpr BodySpec _gHit = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .pos = {0, -300, 0, 0},
    .radius = 300,
    .key = KEY, // it is on once the scorpion is out of the ground
};
// Deals with the grid and the floor, while the hit body above is the one that takes hits and is
// pushed apart from others.
constexpr BodySpec _gGrid = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .pos = {0, GROUND_FALL - 300, 0, 0},
    .radius = 300,
    .key = KEY,
    .flags = WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_FLOOR_QUERY,
};
constexpr BodySpec _gSting = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .frame = TAIL,
    .pos = {0, -950, 460, 0},
    .radius = 300,
    .attack = &ATTACKS[ATTACK_STING], // it is on only while the tail comes down
};

/// By the row of its placement.
struct Pace {
    s16 speed, turnRate;
};
// Both tables are indexed directly by placementRow(enemy), so they need an entry for each row it
// can give. The last four repeat the fourth.
constexpr Pace _gWanderPaces[] = {{24, 16}, {26, 18}, {28, 20}, {30, 22},
                                  {30, 22}, {30, 22}, {30, 22}, {30, 22}};
constexpr Pace _gChasePaces[] = {{30, 18}, {34, 22}, {34, 26}, {38, 30},
                                 {38, 30}, {38, 30}, {38, 30}, {38, 30}};

// Used three ways: how far it wanders before turning back, how far from its home she must be for a
// chase to be given up, and how near she must come to wake a buried leader.
constexpr s32 HOME_RANGE = 2000;
constexpr s16 CHASE_FRAMES = 240, STAGGER_FRAMES = 60;
// It stings from closer than 1000 and once it faces her to within 47 of 4096, about 4 degrees.
constexpr s32 STING_DISTANCE = 1000, STING_AIM = 47;

constexpr s32 DIRECTIONS = 8;
constexpr s16 DUST_FRAMES = 20, DUST_PERIOD = 4;
constexpr s32 DUST_LOOK = static_cast<s32>(0x80002400);

constexpr BodyPiece _gPieces[] = {{.model = &_gScorpionBurstHead, .joint = TRUNK},
                                  {.model = &_gScorpionBurstPincer2, .joint = TRUNK},
                                  {.model = &_gScorpionBurstPincer1, .joint = TRUNK}};

// --- What it remembers

enum PlaceMode : s32 { PLACE_ROAMS, PLACE_LEADER, PLACE_FOLLOWER };

// These values index _gActions, so the two must keep the same order, with ACTIONS last as the
// count.
enum Action : s16 { WANDERS, CHASES, FLINCHES, STAGGERS, IS_STUNNED, IS_BURIED, DIES, ACTIONS };
// The steps of each action; all begin at 0.
enum WanderStep : s16 { WANDER_STAND, WANDER_TURN, WANDER_WALK, WANDER_HEAD_HOME };
enum ChaseStep : s16 { CHASE_BEGIN, CHASE_RUN, CHASE_STING };
// The order matters: _buried keeps the scorpion hidden and not lockable in the steps before
// BURIED_STIRS. A leader begins at BURIED_WATCHES and a follower at BURIED_FOLLOWS, and both go on
// from BURIED_WAITS.
enum BuriedStep : s16 { BURIED_WATCHES, BURIED_FOLLOWS, BURIED_WAITS, BURIED_STIRS, BURIED_EMERGES };
enum ReactionStep : s16 { REACTION_BEGIN, REACTION_HOLD };

struct Work : WalkingCreature<PARTS, 3, 5> {
    CreatureBody<1> sensor, sting;
    VECTOR3 home;
    s16 dustTimer, idleSoundTimer, stepFrames;
    bool isHeadingHome;
    // These outlast the action itself: a hit can throw a stunned or staggered scorpion into
    // FLINCHES, and _flinch reads them to know where to return.
    bool isStunned, isStaggered;
    bool isGuarded; // the next hit doesn't make it flinch
};

// Replays count the random numbers: each is drawn only where it stands.
s16 _shortWait() {
    // Gives 30 to 93 frames.
    return static_cast<s16>(30 + (randomNext() & 63));
}
s16 _longWait() {
    // Gives 30 to 157 frames.
    return static_cast<s16>(30 + (randomNext() & 127));
}

/// How far a place is from its home.
s32 _strayed(const Work& scorpion, const VECTOR3& place) {
    return groundDistanceBetween(place, scorpion.home);
}

// Steps sound on the 9th and 18th frame of an 18-frame cycle. Standing still resets the count, so
// the first step is heard nine frames after it sets off.
void _soundSteps(const Enemy* enemy, const GfxCoord& root, Work& scorpion) {
    if (--scorpion.idleSoundTimer <= 0) {
        scorpion.idleSoundTimer = _longWait();
        enemySound(enemy, SOUND_IDLE, root);
    }
    if (scorpion.gait.speed == 0) {
        scorpion.stepFrames = 0;
    } else if (++scorpion.stepFrames == 9) {
        enemySound(enemy, SOUND_FIRST_STEP, root);
    } else if (scorpion.stepFrames == 18) {
        enemySound(enemy, SOUND_SECOND_STEP, root);
        scorpion.stepFrames = 0;
    }
}

// --- It wanders about its home

void _walk(const GfxCoord& root, Work& scorpion, s16 speed) {
    scorpion.gait.speed = speed;
    // Without isHeadingHome, a scorpion still 2100 from home would be sent to WANDER_HEAD_HOME
    // again on each frame of its way back and never get anywhere. The flag is cleared when it next
    // leaves WANDER_STAND.
    if (!scorpion.isHeadingHome && _strayed(scorpion, placeOf(root.coord)) >= HOME_RANGE) {
        scorpion.step = WANDER_HEAD_HOME;
    } else if (scorpion.ground.isPushed || --scorpion.timer <= 0) {
        scorpion.step = WANDER_STAND;
        scorpion.timer = _shortWait();
    }
}

// Goes round from standing to turning to walking and back to standing. WANDER_HEAD_HOME lasts one
// frame: it swaps the random heading for the one towards home and goes through the turn again.
void _wander(Enemy* enemy, Task* task, Work& scorpion) {
    const GfxCoord& root = rootOf(task);
    const Pace& pace = _gWanderPaces[placementRow(enemy)];
    CreatureGait& gait = scorpion.gait;
    switch (scorpion.step) {
    case WANDER_STAND:
        scorpion.rig.clip = CLIP_STAND;
        gait.speed = 0;
        if (--scorpion.timer <= 0) {
            scorpion.isHeadingHome = false;
            scorpion.rig.clip = CLIP_WALK;
            scorpion.step = WANDER_TURN;
            gait.targetYaw = randomNext() & YAW_MASK;
        }
        break;
    case WANDER_TURN:
        gait.speed = 0;
        // Nothing here turns the body. The step waits for the gait to bring yaw exactly onto
        // targetYaw, which is why the random heading is masked to a single turn.
        if (gait.yaw == gait.targetYaw) {
            scorpion.step = WANDER_WALK;
            scorpion.timer = _longWait();
        }
        break;
    case WANDER_WALK:
        _walk(root, scorpion, pace.speed);
        break;
    case WANDER_HEAD_HOME:
        gait.targetYaw = yawTo(root, scorpion.home);
        scorpion.isHeadingHome = true;
        scorpion.step = WANDER_TURN;
        break;
    }
    gait.turnRate = pace.turnRate;
    _soundSteps(enemy, root, scorpion);
}

// --- It attacks

void _run(const GfxCoord& root, Work& scorpion, s16 speed) {
    const VECTOR3 her = playerActorPlace();
    scorpion.gait.speed = speed;
    scorpion.gait.targetYaw = yawTo(root, her);
    if (groundDistanceTo(root, her) >= STING_DISTANCE) {
        // The timer runs only while she is out of stinging distance. Once it is used up, the chase
        // still goes on as long as she stays within 2000 of the scorpion's home; it is her
        // distance that counts, not its own.
        if (--scorpion.timer <= 0 && _strayed(scorpion, her) > HOME_RANGE) {
            scorpion.enter(WANDERS, WANDER_HEAD_HOME);
            scorpion.rig.clip = CLIP_WALK;
        }
        return;
    }
    scorpion.gait.speed = 0;
    // Near enough, it stands and keeps turning towards her until the aim is good, and only then
    // starts the clip.
    if (scorpion.gait.turnLeft() <= STING_AIM) {
        scorpion.step = CHASE_STING;
        scorpion.rig.clip = CLIP_STING;
    }
}

// Driven by the frame of the clip: the tail can hit from frame 41 until frame 44 turns it off, and
// from frame 76 the run resumes. The chase timer is not refilled by a sting.
void _sting(const Enemy* enemy, const GfxCoord& root, Work& scorpion) {
    scorpion.gait.speed = 0;
    // Only at frame 44 can a hit make it flinch. The guard is still set when the sting ends, so it
    // also covers the first hit after that, and _suffer then uses it up.
    scorpion.isGuarded = scorpion.rig.frame != 44;
    switch (scorpion.rig.frame) {
    case 41:
        return setBodyOn(scorpion.sting.body, true);
    case 42:
        return enemySound(enemy, SOUND_STINGS, root);
    case 44:
        return setBodyOn(scorpion.sting.body, false);
    }
    if (scorpion.rig.frame >= 76) {
        scorpion.step = CHASE_RUN;
        scorpion.rig.clip = CLIP_RUN;
    }
}

void _chase(Enemy* enemy, Task* task, Work& scorpion) {
    const GfxCoord& root = rootOf(task);
    const Pace& pace = _gChasePaces[placementRow(enemy)];
    if (scorpion.step == CHASE_BEGIN) {
        scorpion.rig.clip = CLIP_RUN;
        scorpion.timer = CHASE_FRAMES;
        scorpion.step = CHASE_RUN;
        scorpion.gait.speed = 0;
    } else if (scorpion.step == CHASE_RUN) {
        _run(root, scorpion, pace.speed);
    } else {
        _sting(enemy, root, scorpion);
    }
    scorpion.gait.turnRate = pace.turnRate;
    _soundSteps(enemy, root, scorpion);
}

// --- What hits do to it

void _beginReaction(Work& scorpion, CreatureClip clip) {
    scorpion.gait.stand();
    scorpion.rig.clip = clip;
    scorpion.step = REACTION_HOLD;
}

// Holds until frame 32 of the clip, then goes back to what the hit interrupted. A stun comes
// before a stagger, and with neither it chases, even if it was only wandering before.
void _flinch(Enemy*, Task*, Work& scorpion) {
    if (scorpion.step == REACTION_BEGIN) {
        _beginReaction(scorpion, CLIP_FLINCH);
    } else if (scorpion.rig.frame < 32) {
        return;
    } else if (scorpion.isStunned) {
        scorpion.enter(IS_STUNNED);
    } else if (scorpion.isStaggered) {
        // Enters at REACTION_HOLD so that the flinch clip isn't started a second time. That skips
        // the step which sets the timer, so it is set here, to the full 60 frames.
        scorpion.enter(STAGGERS, REACTION_HOLD);
        scorpion.timer = STAGGER_FRAMES;
    } else {
        scorpion.enter(CHASES);
    }
}

void _stagger(Enemy*, Task*, Work& scorpion) {
    if (scorpion.step == REACTION_BEGIN) {
        _beginReaction(scorpion, CLIP_FLINCH);
        scorpion.isStaggered = true;
        scorpion.timer = STAGGER_FRAMES;
    } else if (--scorpion.timer <= 0) {
        scorpion.isStaggered = false;
        scorpion.enter(CHASES);
    }
}

void _stunned(Enemy* enemy, Task*, Work& scorpion) {
    if (scorpion.step == REACTION_BEGIN) {
        _beginReaction(scorpion, CLIP_STUNNED);
        scorpion.isStunned = true;
        // The stun replaces a stagger, which would otherwise be resumed by a flinch after the stun
        // is over.
        scorpion.isStaggered = false;
    } else if (damageTickEnemyBuildup(enemy)) {
        scorpion.isStunned = false;
        scorpion.enter(CHASES);
    }
}

/// The task's death state takes over with the next frame.
void _die(Enemy*, Task* task, Work&) {
    task->state = TASK_DEATH;
}

// --- It lies buried

/// Those of a group come out in the order of their placements.
void _hearCall(const Enemy* enemy, Work& scorpion) {
    scorpion.step = BURIED_WAITS;
    // The upper bits of the key space the scorpions ten frames apart: a key of 0x3000 gives 3 * 10
    // = 30 frames, while one below 0x1000 gives 0 and stirs on the next call.
    scorpion.timer = static_cast<s16>((enemy->placeKey >> 12) * 10);
}

bool _isCalled() {
    // An experience reward that isn't zero calls them too, even when no leader has seen her.
    return gSceneCombatState.actor02500EntranceReady || gSceneCombatState.expReward;
}

void _emerge(Enemy* enemy, Task* task, Work& scorpion) {
    worldCoordSetActorColorMode(enemy, ACTOR_COLOR_PLAIN);
    task->extra.tmd->flags = TMD_SEMI_TRANSPARENT;
    setBodyOn(scorpion.hit.body, true);
    // While buried it had neither an active hit body nor contacts to read hits from; _takePlace
    // gives both at once to those that roam.
    enemy->recs = scorpion.hit.contacts;
    scorpion.rig.clip = CLIP_EMERGE;
    scorpion.timer = 0;
    scorpion.step = BURIED_EMERGES;
}

// After the call come the wait, 10 frames of stirring and 30 of coming out. It is half transparent
// for the first 15 of those and solid after that, and on the 31st it begins to chase.
void _stepBuried(Enemy* enemy, Task* task, Work& scorpion) {
    switch (scorpion.step) {
    case BURIED_WATCHES:
        if (_isCalled() || _strayed(scorpion, playerActorPlace()) < HOME_RANGE) {
            // One leader seeing her is enough: this flag is what _isCalled reads for all the
            // others.
            gSceneCombatState.actor02500EntranceReady = 1;
            _hearCall(enemy, scorpion);
        }
        return;
    case BURIED_FOLLOWS:
        if (_isCalled()) {
            _hearCall(enemy, scorpion);
        }
        return;
    case BURIED_WAITS:
        if (--scorpion.timer <= 0) {
            scorpion.step = BURIED_STIRS;
            scorpion.timer = 10;
            // The dust lasts 20 frames against 10 of stirring, so it still rises while the
            // scorpion is coming out.
            scorpion.dustTimer = DUST_FRAMES;
            enemySound(enemy, SOUND_EMERGES, rootOf(task));
        }
        return;
    case BURIED_STIRS:
        // _buried no longer hides it from this step on, so it is done here until _emerge.
        task->extra.tmd->flags = TMD_HIDDEN;
        if (--scorpion.timer <= 0) {
            _emerge(enemy, task, scorpion);
        }
        return;
    case BURIED_EMERGES:
        task->extra.tmd->flags = ++scorpion.timer <= 15 ? TMD_SEMI_TRANSPARENT : 0;
        if (scorpion.timer > 30) {
            scorpion.enter(CHASES);
            sceneEngageBattle();
        }
        return;
    }
}

/// Rings of four puffs, diagonal and straight in turn.
void _raiseDust(GfxCoord& root, Work& scorpion) {
    // Counting down from 20, this lets a ring through at 16, 12, 8, 4 and 0, five in all; at 0 it
    // then stays quiet.
    if (scorpion.dustTimer == 0 || --scorpion.dustTimer % DUST_PERIOD) {
        return;
    }
    const s32 radius = 300 + (randomNext() & 63);
    // At 16, 8 and 0 the bit is clear and i runs over 1, 3, 5, 7, the diagonals. At 12 and 4 it is
    // set and i runs over 0, 2, 4, 6.
    for (s32 i = scorpion.dustTimer & DUST_PERIOD ? 0 : 1; i < DIRECTIONS; i += 2) {
        const SVECTOR place = {static_cast<s16>(rsin(i * EIGHTH_TURN) * radius >> 12), 0,
                               static_cast<s16>(rcos(i * EIGHTH_TURN) * radius >> 12), 0};
        effectSpawn(EFFECT_DUST_PUFF, &root, DUST_LOOK, &place);
    }
}

void _buried(Enemy* enemy, Task* task, Work& scorpion) {
    if (scorpion.step < BURIED_STIRS) {
        task->extra.tmd->flags = TMD_HIDDEN;
        setLockable(enemy, false);
    }
    _stepBuried(enemy, task, scorpion);
    _raiseDust(rootOf(task), scorpion);
}

constexpr CreatureFunc<Work> _gActions[ACTIONS] = {_wander,  _chase,  _flinch, _stagger,
                                                   _stunned, _buried, _die};

// --- What touches it

/// What earlier hits have left it with. Poison does nothing to it.
void _reactions(Enemy* enemy, Task*, Work& scorpion) {
    if (takeReaction(enemy, ENEMY_REACTION_BUILDUP)) {
        scorpion.enter(IS_STUNNED);
    }
    // The stun may have been entered just above, and it wins. The reaction is asked for first, so
    // it is taken even when the stun overrules it.
    if (takeReaction(enemy, ENEMY_REACTION_STAGGERED) && scorpion.mode != IS_STUNNED) {
        scorpion.enter(STAGGERS);
    }
    takeReaction(enemy, ENEMY_REACTION_DAMAGE_OVER_TIME);
}

void _suffer(const Enemy* enemy, const GfxCoord& root, Work& scorpion) {
    if (enemy->hp <= 0) {
        scorpion.enter(DIES);
        // Only frame 44 of the sting turns the tail off, and a dying scorpion may not get that
        // far. Staggers and stuns in _react do the same for that reason.
        setBodyOn(scorpion.sting.body, false);
        return enemySound(enemy, SOUND_DEATH, root);
    }
    if (!scorpion.isGuarded) {
        // This also interrupts a stun or a stagger, which _flinch takes up again from their flags.
        scorpion.enter(FLINCHES);
    }
    scorpion.isGuarded = false;
    enemySound(enemy, SOUND_HIT, root);
}

// Starts a stagger or a stun without changing the action; _reactions does that when it takes the
// reaction up.
void _react(Enemy* enemy, Work& scorpion, const CreatureHit& hit) {
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_STAGGER:
        if (!scorpion.isStunned) {
            damageStartEnemyStagger(enemy);
        }
        setBodyOn(scorpion.sting.body, false);
        break;
    case DAMAGE_PLAYER_REACTION_BUILDUP:
        damageStartEnemyBuildup(enemy, hit.key, 0);
        setBodyOn(scorpion.sting.body, false);
        break;
    case DAMAGE_PLAYER_REACTION_BURST:
    case DAMAGE_PLAYER_REACTION_EXPLOSION:
        // Set anew by each such hit, so only a burst or explosion that leaves it without health
        // makes it fly to pieces.
        scorpion.death.bursts = enemy->hp <= 0;
        break;
    }
}

// The order counts: doubling and the critical roll change the hit before applyHit takes it off,
// and _suffer and _react then judge by the health that is left.
void _takeHit(Enemy* enemy, Task* task, Work& scorpion, const WorldCollisionContact& contact) {
    GfxCoord& root = rootOf(task);
    CreatureHit hit = readHit(enemy, contact);
    const bool isWeak = hit.reaction == DAMAGE_PLAYER_REACTION_PIERCING;
    if (isWeak) {
        multiplyHit(hit, 2, HIT_FLASH_WEAKNESS, &root);
    }
    // A piercing hit has already been given the weakness flash, so a critical one adds no second
    // flash.
    rollCriticalHit(enemy, hit, &root, {.flash = isWeak ? HIT_FLASH_NONE : HIT_FLASH_CRITICAL});
    applyHit(enemy, hit);
    _suffer(enemy, root, scorpion);
    _react(enemy, scorpion, hit);
    showHit(scorpion.hits, hit, &root);
}

void _contacts(Enemy* enemy, Task* task, Work& scorpion) {
    takeHits<_takeHit>(enemy, task, scorpion);
    pushApart(rootOf(task), scorpion.hit);
    // Taking hits and pushing apart both use these contacts, so they are cleared only after the
    // two.
    worldCollisionClearContacts(scorpion.hit.contacts);

    if (landsOnce(scorpion.sting)) {
        enemySound(enemy, SOUND_HAS_STUNG, rootOf(task));
    }
    if (scorpion.sensor.contacts[0].parts.kind == WORLD_COLLISION_KIND_PLAYER && scorpion.mode == WANDERS) {
        scorpion.enter(CHASES);
        sceneEngageBattle();
    }
    // Cleared in every action, so that a touch during a chase or a flinch can't start a new chase
    // once it wanders again.
    worldCollisionClearContacts(scorpion.sensor.contacts);
}

// --- The states of its task

void _takePlace(Enemy* enemy, Work& scorpion) {
    const s32 mode = enemy->place ? enemy->place->mode : s32{PLACE_ROAMS};
    // Any other mode, or no placement at all, makes it roam. Those begin in WANDER_STAND with a
    // short wait, which is a random number that buried ones don't draw.
    if (mode == PLACE_LEADER || mode == PLACE_FOLLOWER) {
        scorpion.enter(IS_BURIED, mode == PLACE_LEADER ? BURIED_WATCHES : BURIED_FOLLOWS);
        worldCoordSetActorColorMode(enemy, ACTOR_COLOR_BLACK);
        return;
    }
    enemy->recs = scorpion.hit.contacts;
    setBodyOn(scorpion.hit.body, true);
    scorpion.timer = _shortWait();
}

void _begin(Enemy* enemy, Task* task, Work& scorpion) {
    GfxCoord& root = rootOf(task);
    enemyBegin(enemy, task, _gParams, {.middle = {0, -150, 0}});
    scorpion.hits.effect = {.coord = &root, .spawnArgLo = 512, .spawnArgHi = 1};
    scorpion.rig.start(_gClips, task, CLIP_STAND);
    linkBody(task, scorpion.sensor, _gSensor);
    linkBody(task, scorpion.hit, _gHit);
    linkBody(task, scorpion.grid, _gGrid);
    linkBody(task, scorpion.sting, _gSting);
    // Comes after the bodies are linked, as it may turn the hit body on, and before the idle wait
    // below, so that the random numbers keep their order.
    _takePlace(enemy, scorpion);
    scorpion.idleSoundTimer = _longWait();
    scorpion.home = placeOf(root.coord);
    scorpion.gait.begin(root.coord);
}

void _show(Enemy* enemy, Task* task, Work& scorpion) {
    // No shadow until it is fully out, as it would show on the ground above a buried one.
    if (scorpion.mode == IS_BURIED) {
        relight(enemy, task);
    } else {
        relightAndShadow(enemy, task, 512, 128);
    }
}

constexpr WalkingLife<Work> _gLife = {
    .react = _reactions,
    .touch = _contacts,
    .modes = _gActions,
    .blendFrames = _gBlendFrames,
    .show = _show,
    .death = {.fireArgument = 2, .burst = burstInto<_gPieces>},
    .lastClip = CLIP_DIE,
};

void _death(Enemy* enemy, Task* task) {
    constexpr s16 PUDDLE_FRAME = 15; // the flames, too
    const CreatureDeath& death = workOf<Work>(task).death;
    // Read before creatureDeath moves the count on, and compared again after it. The puddle thus
    // comes once, on the step from 14 to 15, and a scorpion that burst leaves none.
    const bool mayLeak = !death.bursts && death.squash.frames == PUDDLE_FRAME - 1;
    creatureDeath<Work, _gLife>(enemy, task);
    if (mayLeak && death.squash.frames == PUDDLE_FRAME) {
        // The scorpion is handed over as the parent because the puddle takes its place from it,
        // then detaches itself.
        enemySpawnFromTable(gActor02500Tasks, ROW_PUDDLE, 0, enemy);
    }
}

// The task's state picks the entry: spawning, living, and the death that _die asks for through
// TASK_DEATH.
constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<Work, _begin>, creatureWalk<Work, _gLife>, _death};
constexpr TaskDesc SCORPION = creatureRow<_gStates>(&_gScorpionBody);
constexpr TaskDesc PUDDLE = taskRowWithCoord(TASK_PRIORITY_CREATURE, puddleTask);

} // namespace

// One name for each disc overlay.
TaskDesc gActor02500Tasks[] = {SCORPION, PUDDLE};
// Rows must stand in the order of ScorpionRow, as ROW_PUDDLE is used as an index when a scorpion
// dies.
TaskDesc gActor102500Tasks[] = {SCORPION, PUDDLE};
