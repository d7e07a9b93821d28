// The sucklerceph: rocks on the spot until the heroine comes near or hurts it, crawls after her, and close to
// her it swells up and dies. Now it bursts, and hurts all around it, now it only slumps.
#include "shared/creatures/sucklerceph/sucklerceph.h"

#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/scripts/pad_script.h"
#include "main/memory/random.h"
#include "main/models/model_textures.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "shared/clips/clip_table.h"
#include "shared/creatures/waves/drop.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/kind_sounds.h"
#include "shared/moves/standing_bodies.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace {

constexpr s32 PARTS = 3;

CREATURE_CLIPS("actor_104600", PARTS,                              //
               (REST, _gMeridaneForkedRoadSucklercephIdleClip, 0), //
               (CRAWL, _gMeridaneForkedRoadSucklercephCrawlClip, 0));

} // namespace

CY_MODEL("actor_104600", _gMeridaneForkedRoadSucklercephBody, PARTS);

namespace {

// --- Its numbers. Angles have 4096 to the turn, times are in frames, speeds in units a frame.

/// The second kind has a bank of its own, in which they have these numbers and eight more.
enum Sound : s32 { SOUND_REST = 1, SOUND_HURT, SOUND_BURST, SOUND_SLUMP, SOUND_DEATH };
constexpr s32 BANK = 0x402E0000, OTHER_BANK = 0x40460008;
constexpr s32 SOUND_LANDS = 0x402C0008;

constexpr DamageAttack _gAttack = {.power = 30, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS};
constexpr EnemyParams _gParams = {
    .attacks = &_gAttack,
    .hpMax = 70,
    .exp = 6,
    .bp = 12,
    .mp = 3,
    .critChance = 100,
    .buildupSteps = 20,
    .damageOverTimeChance = 100,
};

// The part that is scaled when it swells, and on which hits show.
constexpr s32 BODY = 1;
constexpr s32 KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 46;
constexpr s32 HURTS_CREATURES = 0x22323; // as an attack of the heroine's
// Enabled from the start, as it is what wakes a sleeper; switched off once it crawls.
constexpr BodySpec _gSensor = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .radius = 3000,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
constexpr BodySpec _gHit = standingHit(200, KEY), _gGrid = standingGrid(200, KEY);
// Both are on while it bursts.
constexpr BodySpec _gBurst = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .radius = 1000, .attack = &_gAttack};
// Keyed as an attack of the heroine's, so that the burst can hurt other creatures, while _gBurst
// carries the creature's own attack.
constexpr BodySpec _gBlast = {.list = WORLD_COLLISION_LIST_BLASTS, .radius = 1000, .key = HURTS_CREATURES};

constexpr s16 SPEED = 20, TURN_RATE = 32;
constexpr s16 ROCK_FRAMES = 98, CRAWL_FRAMES = 28;
constexpr s32 NEAR_HER = 800;
// Five steps of 200 lead from 4096 exactly to 5096, so the largest size is reached in the frame it
// dies. Shrinking by 300 takes four: 4796, 4496, 4196, 4096.
constexpr s16 FULL_SIZE = 4096, LARGEST = 5096, SWELLS_BY = 200, SHRINKS_BY = 300;
constexpr s16 SWELL_FRAMES = 5, DEATH_FRAMES = 5, BURST_FRAMES = 2, TRANSLUCENT_FRAME = 10, LAST_FRAME = 60;
constexpr s16 PUFF_FRAMES = 16, PUFFS = 3;
constexpr s16 BOUNCE = 100;

constexpr PadScriptCmd _gBurstRumble[] = {
    {{PAD_SCRIPT_PLAY, 0}, {PAD_SCRIPT_PLAY, 1}}, {{PAD_SCRIPT_END, 0}, {PAD_SCRIPT_PLAY, 2}}, {}};
constexpr PadScriptVibrationSegment _gBurstSegments[] = {{0, 0, 9, 0}, {255, 255, 12, 1}, {100, 50, 6, 1}};

// --- What it remembers

enum Mode : s16 { SLEEPS, CRAWLS, SWELLS, IS_STUNNED, PUFFS_ON, PUFFS_AWAY, MODES };
enum Death : s16 { DEATH_BURST, DEATH_SLUMP, DEATH_PUFFED };

struct Work {
    ClipPlayer<PARTS> rig;
    ModelLight light;
    CreatureBody<1> sensor, burst, blast;
    CreatureBody<4> hit, grid;
    HitMemory hits;
    Drop drop;
    // Passed to stepGround by the modes and read by settleOnGrid later in the frame.
    VECTOR3 previousPosition;
    MATRIX pose, standing; // of its body before it swells; its root before it sinks
    s32 sounds;            // its bank
    s16 mode, death;
    s16 yaw, size, height; // 4096 is its own size
    // The timer counts the frames between puffs while it lives and the frames of its death
    // afterwards; _die sets it to 0 in between.
    s16 swellFrames, soundTimer, timer;
    u8 puffs;
    bool isAwoken;
};

// --- It dies

void _die(Enemy* enemy, Task* task, Death death) {
    Work& work = workOf<Work>(task);
    work.death = death;
    work.timer = 0;
    enemy->hp = 0;
    task->state = DROP_TASK_DIES;
}

void _burst(Enemy* enemy, Task* task) {
    constexpr SVECTOR ABOVE = {0, -10, 0, 0};
    Work& work = workOf<Work>(task);
    GfxCoord& root = rootOf(task);
    _die(enemy, task, DEATH_BURST);
    kindSound<Work>(enemy, SOUND_BURST);
    // Both bodies are on from here; _fall switches the blast off again in the first frame of the
    // death.
    setBodyOn(work.burst.body, true);
    setBodyOn(work.blast.body, true);
    effectSpawn(EFFECT_CRITICAL_HIT, &root, 1, nullptr);
    effectSpawn(EFFECT_030, &root, 768, &ABOVE);
    padScriptSpawn(_gBurstRumble, _gBurstSegments);
}

/// Now it bursts, now it slumps.
void _kill(Enemy* enemy, Task* task, bool mustBurst = false) {
    // The number is drawn even when it must burst. With the operands the other way round a
    // critical hit would draw none, and all later numbers would shift.
    if (randomNext() & 2 || mustBurst) {
        _burst(enemy, task);
    } else {
        _die(enemy, task, DEATH_SLUMP);
        workOf<Work>(task).rig.clip = CLIP_REST;
        kindSound<Work>(enemy, SOUND_SLUMP);
    }
}

// --- What it does. Replays count the random numbers: each is drawn only where it stands.

void _soundNowAndThen(const Enemy* enemy, Work& work) {
    if (--work.soundTimer <= 0) {
        // The next sound follows after 80 frames plus a remainder below 100, so after 179 at most.
        work.soundTimer = static_cast<s16>(randomNext() % 100 + 80);
        kindSound<Work>(enemy, SOUND_REST);
    }
}

/// Rocks forwards and back.
void _sleep(Enemy* enemy, Task* task, Work& work) {
    // Stays set once it is true, since _suffer sets it too: a hit from out of the sensor's reach
    // wakes it here in the next frame.
    work.isAwoken |= work.sensor.contacts[0].parts.kind == WORLD_COLLISION_KIND_PLAYER;
    worldCollisionClearContacts(work.sensor.contacts);
    if (work.isAwoken) {
        work.mode = CRAWLS;
        setBodyOn(work.sensor.body, false);
        sceneEngageBattle();
    }
    _soundNowAndThen(enemy, work);
    s16& frame = work.rig.frame;
    // Both spans are 41 frames long and the speeds are opposite, so it ends a round where it
    // began.
    const s32 speed = frame >= 1 && frame <= 41 ? SPEED : frame >= 51 && frame <= 91 ? -SPEED : 0;
    frame = frame > ROCK_FRAMES ? s16{0} : frame;
    stepGround(rootOf(task), speed, work.previousPosition);
}

void _crawl(Enemy* enemy, Task* task, Work& work) {
    GfxCoord& root = rootOf(task);
    _soundNowAndThen(enemy, work);
    work.rig.clip = CLIP_CRAWL;
    turnToward(root, work.yaw, yawTo(root, playerActorPlace()), TURN_RATE);
    stepGround(root, SPEED, work.previousPosition);
    if (work.rig.frame > CRAWL_FRAMES) {
        work.rig.frame = 0;
    }
    // The new mode is first run in the next frame, as _live looks the mode up once.
    if (groundDistanceToHer(root) < NEAR_HER) {
        work.mode = SWELLS;
    }
}

// Called by its mode and by a stagger, so both in one frame count as two steps.
void _swell(Enemy* enemy, Task* task, Work& work) {
    work.size = std::min<s16>(work.size + SWELLS_BY, LARGEST);
    // Tests for equality so that it dies once: if the mode brings the count to 5 and a stagger
    // then makes it 6 in the same frame, _kill is not called again.
    if (++work.swellFrames == SWELL_FRAMES) {
        _kill(enemy, task);
    }
}
void _standAndSwell(Enemy* enemy, Task* task, Work& work) {
    _swell(enemy, task, work);
    // A step of 0 still passes previousPosition to stepGround, for settleOnGrid later in the
    // frame.
    stepGround(rootOf(task), 0, work.previousPosition);
}

void _lieStunned(Enemy* enemy, Task* task, Work& work) {
    if (damageTickEnemyBuildup(enemy)) {
        // It crawls when it comes to, even if it was asleep or swelling before.
        work.mode = CRAWLS;
    }
    stepGround(rootOf(task), 0, work.previousPosition);
}

/// As its room has told it: on and on, or until it is gone.
void _goOnPuffing(Enemy* enemy, Task* task, Work& work) {
    // Undoes any swelling, as a command to puff can come in the middle of it.
    work.size = FULL_SIZE;
    stepGround(rootOf(task), 0, work.previousPosition);
    if (++work.timer < PUFF_FRAMES) {
        return;
    }
    work.timer = 0;
    dropPuff(task);
    // Puffs are counted only when it is to go away. With 16 frames to each, the third falls in
    // frame 48 and ends it.
    if (work.mode == PUFFS_AWAY && ++work.puffs == PUFFS) {
        _die(enemy, task, DEATH_PUFFED);
    }
}

// Indexed by Mode, so the order must match.
constexpr CreatureFunc<Work> _gModes[MODES] = {_sleep,      _crawl,       _standAndSwell,
                                               _lieStunned, _goOnPuffing, _goOnPuffing};

// --- What touches it

/// It lives on with no hit point left.
void _suffer(Enemy* enemy, Task* task, Work& work) {
    // _kill may already have run in this frame, by swelling or by an earlier reaction; a second
    // one would draw another number and could change the kind of death.
    if (task->state == DROP_TASK_DIES) {
        return;
    }
    // Below zero, not at zero, is what kills.
    if (enemy->hp < 0) {
        _kill(enemy, task);
    } else {
        kindSound<Work>(enemy, SOUND_HURT);
        work.isAwoken = true;
    }
}

/// What earlier hits have left it with.
void _reactions(Enemy* enemy, Task* task, Work& work) {
    // The flag is only read here, so it swells one step in each frame in which the flag is set,
    // whatever its mode.
    if (enemy->reactionFlags & ENEMY_REACTION_STAGGERED) {
        _swell(enemy, task, work);
    }
    // takeReaction stands first so that it is called while puffing too, when the stun itself is
    // refused.
    if (takeReaction(enemy, ENEMY_REACTION_BUILDUP) && work.mode < PUFFS_ON) {
        work.mode = IS_STUNNED;
    }
    if (takeDamageOverTime(enemy)) {
        _suffer(enemy, task, work);
    }
}

void _takeHit(Enemy* enemy, Task* task, Work& work, const WorldCollisionContact& contact) {
    CreatureHit hit = readHit(enemy, contact);
    // A critical hit ends it without applyHit and without the usual hit effect, and the death is
    // always a burst.
    if (rollCriticalHit(enemy, hit, nullptr, {.flash = HIT_FLASH_NONE})) {
        _kill(enemy, task, true);
        return;
    }
    applyHit(enemy, hit);
    _suffer(enemy, task, work);
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_STAGGER:
        // Only a crawling one starts to swell from this; asleep, stunned or puffing it keeps its
        // mode.
        if (work.mode == CRAWLS) {
            work.mode = SWELLS;
        }
        break;
    case DAMAGE_PLAYER_REACTION_BUILDUP:
    case DAMAGE_PLAYER_REACTION_FLASH:
        damageStartEnemyBuildup(enemy, hit.key, 0);
        break;
    case DAMAGE_PLAYER_REACTION_POISON:
        damageTryStartEnemyDamageOverTime(enemy, hit.key, 0);
        break;
    }
    // Tested again because _suffer may have killed it just now, and then the death has effects of
    // its own.
    if (task->state != DROP_TASK_DIES) {
        showHit(work.hits, hit, &partOf(task, BODY));
    }
}

void _contacts(Enemy* enemy, Task* task, Work& work) {
    pushOffCreatures(rootOf(task), rootOf(task), work.hit);
    takeHits(work.hits, work.hit, [&](const WorldCollisionContact& contact) {
        // One frame can bring several contacts. Once one of them has killed it, the others are
        // passed over.
        if (task->state != DROP_TASK_DIES) {
            _takeHit(enemy, task, work, contact);
        }
    });
    if (work.mode == CRAWLS &&
        worldCollisionCountContactsByKind(work.hit.contacts, WORLD_COLLISION_KIND_PLAYER << 16)) {
        work.mode = SWELLS;
    }
    // Cleared last, since the pushing, the hits and the touch above all read the same contacts.
    worldCollisionClearContacts(work.hit.contacts);
}

// --- The states of its task

/// While it swells, lies stunned or puffs it keeps its pose.
void _pose(const Task* task, Work& work) {
    GfxCoord& body = partOf(task, BODY);
    if (work.mode == SLEEPS || work.mode == CRAWLS) {
        // Only these modes step the clip, and the pose is saved right after it, before any
        // scaling.
        work.rig.step(_gBlendFrames);
        work.pose = body.coord;
    }
    const VECTOR size = {work.size, work.size, work.size, 0};
    // Scales a fresh copy of the saved pose in each frame; scaling the part as it stands would
    // compound. With 5096 it is about 1.24 times its own size.
    body.coord = work.pose;
    ScaleMatrix(&body.coord, &size);
    body.composeStamp = 0;
}

// Returns null if the placement is not to appear or there is no memory. In the first case the
// enemy is already destroyed, so callers must do nothing more with it.
Work* _begin(Enemy* enemy, Task* task, u8 lockState) {
    constexpr s16 NOT_HERE = 1; // the variant of such a placement
    if (task->spawnArg1.halves.high == NOT_HERE) {
        enemyDestroy(enemy, task);
        return nullptr;
    }
    Work* const work = enemyAllocWork<Work>(enemy, task);
    if (!work) {
        return nullptr;
    }
    // Needs the work to exist, as it is handed the contacts inside it.
    enemyBegin(enemy, task, _gParams,
               {.frame = BODY, .contacts = work->hit.contacts, .lockState = lockState});
    work->hits.effect = {.coord = &partOf(task, BODY), .spawnArgLo = 256, .spawnArgHi = 1};
    work->rig.start(_gClips, task, CLIP_REST);
    // One that puffs before its clip has been stepped would otherwise be drawn from a pose that
    // was never saved.
    work->pose = partOf(task, BODY).coord;
    work->size = FULL_SIZE;
    work->previousPosition = placeOf(rootOf(task).coord);
    linkBody(task, work->sensor, _gSensor);
    linkBody(task, work->hit, _gHit);
    linkBody(task, work->grid, _gGrid);
    linkBody(task, work->burst, _gBurst);
    linkBody(task, work->blast, _gBlast);
    work->sounds = task->spawnArg1.halves.low == 1 ? OTHER_BANK : BANK;
    return work;
}

void _spawn(Enemy* enemy, Task* task) {
    const Work* const work = _begin(enemy, task, 0);
    if (!work) {
        return;
    }
    if (work->sounds == OTHER_BANK) {
        TmdObject* const model = task->extra.tmd;
        // The second kind shares the model and takes its textures and colours one page and one row
        // further on.
        tmdSetTextureOffsets(model, model->texturePageOffset + 1, model->clutRowOffset + 1);
    }
    task->state = DROP_TASK_FIGHTS;
}

// The order matters: the mode moves it, the grid then corrects that move, and the pose comes last
// so that a size changed by mode or reaction shows in the same frame.
void _live(Enemy* enemy, Task* task, Work& work) {
    _gModes[work.mode](enemy, task, work);
    _reactions(enemy, task, work);
    settleOnGrid(rootOf(task), work.grid, work.previousPosition);
    _contacts(enemy, task, work);
    _pose(task, work);
}

void _show(Enemy* enemy, Task* task, Work&) {
    relightAndShadow(enemy, task, 448, 0);
}

/// For a moment its burst still hurts whoever is near.
void _fall(Enemy* enemy, Task* task, Work& work) {
    // Runs in each of the five frames, but only the first finds the blast on.
    setBodyOn(work.blast.body, false);
    landsOnce(work.burst);
    work.size = std::max<s16>(work.size - SHRINKS_BY, FULL_SIZE);
    _pose(task, work);
    // The lines below run once, in the fifth frame, which is the last that _death sends here.
    if (work.timer < DEATH_FRAMES) {
        return;
    }
    kindSound<Work>(enemy, SOUND_DEATH);
    creatureFall(enemy, task, work, {.keepsColor = true});
    if (work.death == DEATH_BURST) {
        effectSpawn(EFFECT_RED_GROUND_GLOW, &rootOf(task), 0, nullptr);
    }
    work.height = 4096;
    // Saved once, after the last change to the root, as the shape from which sinkFlat works.
    work.standing = rootOf(task).coord;
}

// The timer stands still while the gate holds it. At 1 the frame is -4, from 1 to 5 _fall runs,
// then it sinks, and at 66 the frame is 61 and it is destroyed. A burst one is hidden from timer 2
// on, any other turns translucent at timer 15.
void _death(Enemy* enemy, Task* task) {
    Work& work = workOf<Work>(task);
    if (creatureGate(enemy, task) != CREATURE_RUNS) {
        return;
    }
    const s32 frame = ++work.timer - DEATH_FRAMES;
    if (frame > LAST_FRAME) {
        enemyDestroy(enemy, task);
        return;
    }
    if (frame <= 0) {
        _fall(enemy, task, work);
    } else {
        sinkFlat(rootOf(task), work.standing, work.height);
    }
    // The gate shows the model anew in each frame.
    task->extra.tmd->flags = work.death == DEATH_BURST && work.timer >= BURST_FRAMES ? TMD_HIDDEN
                             : frame >= TRANSLUCENT_FRAME                            ? TMD_SEMI_TRANSPARENT
                                                                                     : 0;
    relight(enemy, task);
}

// Indexed by the task's state: it begins, lives and dies.
constexpr EnemyTaskFunc _gStates[] = {_spawn, creatureLive<Work, _live, _show>, _death};

// --- One that drops in

void _beginPuffing(Task* task, bool isLeaving) {
    Work& work = workOf<Work>(task);
    // This puff comes at once and is not counted, so one that goes away puffs four times in all.
    dropPuff(task);
    work.mode = isLeaving ? PUFFS_AWAY : PUFFS_ON;
    work.timer = 0;
    work.puffs = 0;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<dropMsgCommand<Work, _beginPuffing>>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _spawnHidden(Enemy* enemy, Task* task) {
    // Without work there is nothing to hide and no one to take messages, so both are left out.
    if (_begin(enemy, task, WORLD_TARGET_NOT_LOCKABLE)) {
        dropHide<Work>(enemy, task);
        task->msgTable = _gMessages;
    }
}

void _drop(Enemy* enemy, Task* task, Work& work) {
    if (dropStep<Work>(task, BOUNCE) == DROP_LANDS) {
        enemySound(enemy, SOUND_LANDS, rootOf(task));
        // It lands awake and crawls at once, unless its room has already set it puffing.
        work.mode = work.mode < PUFFS_ON ? s16{CRAWLS} : work.mode;
        // The sensor only serves to wake a sleeper, and _sleep, which would switch it off, is
        // passed over here.
        setBodyOn(work.sensor.body, false);
        task->state = DROP_TASK_FIGHTS;
    }
    _pose(task, work);
}

// The first three states stand as in _gStates, with the wait and the drop as a fourth.
constexpr EnemyTaskFunc _gDropStates[] = {_spawnHidden, creatureLive<Work, _live, _show>, _death,
                                          dropWait<Work, _drop>};

} // namespace

void sucklercephTask(Task* task) {
    enemyTask<_gStates>(task);
}
void sucklercephDropTask(Task* task) {
    enemyTask<_gDropStates>(task);
}
