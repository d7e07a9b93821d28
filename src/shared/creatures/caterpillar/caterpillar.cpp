// A caterpillar's frame: its body, what touches and burns it, and how it dies.
#include "shared/creatures/caterpillar/caterpillar.h"

#include "gameplay/areas/area.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/light/lights.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "shared/kit/joints.h"
#include "shared/moves/standing_bodies.h"

#include <iterator>

CY_MODEL("actor_105500", _gCrawlerBody, caterpillar::PARTS);

namespace caterpillar {

namespace {

CY_MODEL("actor_105500", _gCrawlerHusk, 1);

/// How long each clip takes to take over.
constexpr u8 _gBlendFrames[] = {0, 10, 0, 8, 8, 0, 0, 0, 0, 0, 0, 0, 0, 4};
// One entry for each clip up to the stun: a clip added before it without its blend time stops the
// build here.
static_assert(sizeof _gBlendFrames == CATERPILLAR_CLIP_STUN + 1);

constexpr s32 SHADOW = 448;
constexpr s16 SHADOW_SHADE = 128;
constexpr SVECTOR BACK = {0, -200, 0, 0}; // where hits show

// Two bodies share the work: this one sits on the trunk and meets other bodies, while the grid
// body hangs at the root and meets the room.
constexpr BodySpec _gHit = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .frame = CATERPILLAR_TRUNK,
    .pos = {0, -100, 0, 0},
    .radius = 300,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
// With its middle 300 above GROUND_FALL and a radius of 300, the sphere reaches down to just
// GROUND_FALL below the root.
constexpr BodySpec _gGrid = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .pos = {0, GROUND_FALL - 300, 0, 0},
    .radius = 300,
    .flags = WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_FLOOR_QUERY,
};
// It has no key of its own: caterpillarArm() gives it the blow when an attack begins. It goes off
// when a bite lands, when the caterpillar is struck and when it settles.
constexpr BodySpec _gStrike = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .frame = CATERPILLAR_HEAD,
    .radius = 200,
};

// --- Fire. It hurts all creatures, as an attack of the heroine's would.

constexpr u16 FLAME_ID = 0x2424;
constexpr s16 FLAME_PAUSE = 8;
constexpr s32 COLOR_BURNING = 3;
// The kind stands in the key's upper half and the id in the lower, by which _takeHit() tells a
// flame from other attacks.
constexpr BodySpec _gFlame = {
    .list = WORLD_COLLISION_LIST_PLAYER_ATTACKS,
    .frame = CATERPILLAR_HEAD,
    .radius = 500,
    .key = WORLD_COLLISION_KIND_PLAYER_ATTACK << 16 | FLAME_ID,
};

void _catchFire(Enemy* enemy, CaterpillarWork& worm) {
    if (!worm.isBurning) {
        worm.isBurning = true;
        setBodyOn(worm.flame.body, true);
        worldCoordSetActorColorMode(enemy, COLOR_BURNING);
    }
}

// The mode changes at once, but the task's state only takes effect when caterpillarTask() next
// runs.
void _die(Task* task, CaterpillarWork& worm) {
    worm.mode = CATERPILLAR_DIES;
    task->state = TASK_DEATH;
}

// One hit point goes in every eight frames, so 5 points last for 40. During a committed move they
// may fall below 1 without its dying; caterpillarSettle() sees to that at the move's end.
void _burn(Enemy* enemy, Task* task, CaterpillarWork& worm) {
    if (!worm.isBurning || ++worm.burnFrames < FLAME_PAUSE) {
        return;
    }
    worm.burnFrames = 0;
    effectSpawn(EffectRow::effectDeathFlameTask, &rootOf(task), 1, nullptr);
    enemy->hp--; // without a number over it each time
    if (enemy->hp <= 0 && !worm.isCommitted) {
        _die(task, worm);
    }
}

// --- What hits do to it

void _hurt(Enemy* enemy, Task*, CaterpillarWork& worm) {
    worm.gait.stand();
    // At frame 0 the clip has only begun, so its end isn't asked for yet.
    if (worm.rig.frame == 0 || !worm.rig.hasEnded()) {
        return;
    }
    // The stun outlasts a flinch: hit while stunned, it returns to that and not to its rest.
    if (worm.isStunned) {
        worm.become(CATERPILLAR_IS_STUNNED, CATERPILLAR_CLIP_STUN);
    } else {
        caterpillarRest(enemy, worm);
    }
}

void _stunned(Enemy* enemy, Task*, CaterpillarWork& worm) {
    worm.gait.stand();
    if (isStunOver(enemy)) {
        worm.isStunned = false;
        caterpillarRest(enemy, worm);
    }
}

// The damage has been taken off before this is called. A committed caterpillar neither flinches
// nor dies here, and flames pass false for isFlinching, so that fire doesn't stop it in its
// tracks.
void _suffer(const Enemy* enemy, Task* task, CaterpillarWork& worm, bool isFlinching) {
    if (worm.isCommitted) {
        return;
    }
    if (enemy->hp <= 0) {
        _die(task, worm);
    } else if (isFlinching) {
        sceneEngageBattle();
        if (worm.mode == CATERPILLAR_REBOUNDS) { // it goes back the way it came
            // 2048 is half a turn: a heading of 300 becomes 2348.
            gfxRotMatrixY(&rootOf(task).coord, headingOf(rootOf(task).coord) + 2048, 1);
        }
        worm.become(CATERPILLAR_IS_HURT, CATERPILLAR_CLIP_HURT);
        // A hit may come while it still flinches; the clip then begins once more.
        worm.rig.restart(CATERPILLAR_CLIP_HURT);
    }
}

/// What earlier hits have left it with.
void _reactions(Enemy* enemy, Task* task, CaterpillarWork& worm) {
    // The order of the two tests matters: a committed caterpillar doesn't take the reaction, which
    // therefore waits until the move is over.
    if (!worm.isCommitted && takeReaction(enemy, ENEMY_REACTION_BUILDUP)) {
        worm.become(CATERPILLAR_IS_STUNNED, CATERPILLAR_CLIP_STUN);
        worm.isStunned = true;
    }
    if (takeDamageOverTime(enemy)) {
        _suffer(enemy, task, worm, true);
    }
}

void _react(Enemy* enemy, CaterpillarWork& worm, const CreatureHit& hit) {
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_BUILDUP:
        damageStartEnemyBuildup(enemy, hit.key, 0);
        break;
    case DAMAGE_PLAYER_REACTION_POISON:
        damageTryStartEnemyDamageOverTime(enemy, hit.key, 0);
        break;
    case DAMAGE_PLAYER_REACTION_BURST:
    case DAMAGE_PLAYER_REACTION_EXPLOSION:
        // This looks at the hit points after the hit, so _takeHit() has to apply the damage before
        // it calls here. It bursts only if this very hit leaves it without any.
        worm.death.bursts = enemy->hp <= 0 && !worm.isCommitted;
        break;
    case DAMAGE_PLAYER_REACTION_INCENDIARY:
        _catchFire(enemy, worm);
        break;
    }
}

void _takeHit(Enemy* enemy, Task* task, CaterpillarWork& worm, const WorldCollisionContact& contact) {
    GfxCoord& root = rootOf(task);
    const bool isFlame = contact.parts.id == FLAME_ID;
    // Once it burns, flames do nothing more to it, and _burn() alone takes its hit points.
    if (isFlame && worm.isBurning) {
        return;
    }
    CreatureHit hit = readHit(enemy, contact);
    if (isFlame) {
        hurtEnemy(enemy, hit.damage);
    } else {
        // In the air a hit counts double, before the roll for a critical one. As that already has
        // its flash, the critical hit then goes without.
        if (worm.isInAir) {
            multiplyHit(hit, 2, HIT_FLASH_OPEN, &root);
        }
        rollCriticalHit(enemy, hit, &root, {.flash = worm.isInAir ? HIT_FLASH_NONE : HIT_FLASH_CRITICAL});
        applyHit(enemy, hit);
        worm.isStruck = true;
        // A hit takes the bite out of its attack, even when a committed move goes on.
        setBodyOn(worm.strike.body, false);
    }
    _suffer(enemy, task, worm, !isFlame);
    _react(enemy, worm, hit);
    showHit(worm.hits, hit, &root, &BACK);
}

// The flags are set anew in each frame, and isStruck has to be cleared before takeHits(), which
// may set it through _takeHit(). Each list of contacts is cleared only after its last reader:
// pushing bodies apart still needs those of the hit body.
void _contacts(Enemy* enemy, Task* task, CaterpillarWork& worm) {
    worm.touchesRoom = worm.ground.floor || worm.ground.wall;
    worm.isBlocked = worm.ground.wall;
    worm.isStruck = false;
    takeHits<_takeHit>(enemy, task, worm);
    creaturePushApart(rootOf(task), partOf(task, CATERPILLAR_TRUNK), worm.hit.contacts,
                      std::size(worm.hit.contacts), true);
    worldCollisionClearContacts(worm.hit.contacts);

    if (worm.strike.contacts[0].parts.kind == WORLD_COLLISION_KIND_PLAYER) { // a bite lands once
        setBodyOn(worm.strike.body, false);
        // Having bitten her counts as being blocked, as a wall would.
        worm.isBlocked = true;
    }
    worldCollisionClearContacts(worm.strike.contacts);
    worldCollisionClearContacts(worm.flame.contacts);
}

// --- The states of its task

enum PlaceMode : s32 { PLACE_SLEEPS, PLACE_AIMS, PLACE_LEADER, PLACE_FOLLOWER, PLACE_ENTRANCES = 10 };

void _takePlace(const Enemy* enemy, GfxCoord& root, CaterpillarWork& worm) {
    const s32 mode = enemy->place ? enemy->place->mode : 0;
    worm.entrance = enemy->place ? enemy->place->variant & 3 : u8{0};
    worm.fallSpeed = CATERPILLAR_FALL;
    // From 10 on the last digit chooses the entrance: mode 12 begins number 2. An enemy without a
    // place has mode 0 and sleeps, as do modes 4 to 9.
    if (mode >= PLACE_ENTRANCES) {
        return caterpillarBeginEntrance(root, worm, mode % 10);
    }
    switch (mode) {
    case PLACE_AIMS:
        return worm.become(CATERPILLAR_AIMS, CATERPILLAR_CLIP_IDLE);
    case PLACE_LEADER:
        return caterpillarBeginHanging(root, worm, CATERPILLAR_CALLED_BY_HER);
    case PLACE_FOLLOWER:
        return caterpillarBeginHanging(root, worm, CATERPILLAR_CALLED_BY_LEADER);
    default:
        return worm.become(CATERPILLAR_SLEEPS, CATERPILLAR_CLIP_DORMANT);
    }
}

// The id depends on the kind, so it can't stand in the constants above. Grid and hit body get the
// same one.
BodySpec _withId(BodySpec body, u16 id) {
    body.key = WORLD_COLLISION_KIND_ENEMY << 16 | id;
    return body;
}

void _spawn(Enemy* enemy, Task* task, const CaterpillarKind& kind) {
    CaterpillarWork* const worm = enemyAllocWork<CaterpillarWork>(enemy, task);
    // Without its work nothing further is set up, and the state isn't moved on from here.
    if (!worm) {
        return;
    }
    GfxCoord& root = rootOf(task);
    worm->kind = &kind;
    enemyBegin(enemy, task, *kind.params, {.middle = {0, -100, 0}, .contacts = worm->hit.contacts});
    worm->hits.effect = {.coord = &root, .spawnArgLo = 256, .spawnArgHi = 1};
    linkBody(task, worm->grid, _withId(_gGrid, kind.bodyId));
    linkBody(task, worm->hit, _withId(_gHit, kind.bodyId));
    linkBody(task, worm->strike, _gStrike);
    linkBody(task, worm->flame, _gFlame);
    // The place comes before the gait and the rig: it may move the root from which the gait
    // begins, and it chooses the clip with which the rig starts.
    _takePlace(enemy, root, *worm);
    worm->gait.begin(root.coord);
    worm->rig.start(kind.clips, task, worm->rig.clip);
    task->state = TASK_UPDATE;
}

// The rows must stand in the order of the modes. The last does nothing, for a caterpillar that is
// dying while its frame still goes on.
constexpr CreatureFunc<CaterpillarWork> _gBehaviors[CATERPILLAR_BEHAVIORS] = {
    caterpillarSleep,
    caterpillarAim,
    caterpillarHang,
    caterpillarRoam,
    caterpillarSpray,
    caterpillarPounce,
    caterpillarRebound,
    _hurt,
    _stunned,
    caterpillarLeapIn,
    [](Enemy*, Task*, CaterpillarWork&) {}};

void _show(Enemy* enemy, Task* task, CaterpillarWork& worm) {
    if (task->extra.tmd->flags & TMD_HIDDEN) {
        return;
    }
    // While it hangs there is light on it but no shadow below.
    if (worm.mode == CATERPILLAR_HANGS) {
        relight(enemy, task);
    } else {
        relightAndShadowBelow(enemy, task, SHADOW, SHADOW_SHADE);
    }
    caterpillarDrawThread(rootOf(task), worm);
}

void _crawlOn(Enemy* enemy, Task* task, CaterpillarWork& worm) {
    _burn(enemy, task, worm);
    walk(rootOf(task), worm.gait, worm.fallSpeed);
}

constexpr BodyPiece _gPieces[] = {{.model = &_gCrawlerHusk, .joint = CATERPILLAR_TRUNK}};
constexpr WalkingLife<CaterpillarWork> _gLife = {
    .react = _reactions,
    .touch = _contacts,
    .modes = _gBehaviors,
    .move = _crawlOn,
    .blendFrames = _gBlendFrames,
    .show = _show,
    .death = {.fireArgument = 2, .burst = burstInto<_gPieces>},
    .lastClip = CATERPILLAR_CLIP_DORMANT,
};

} // namespace

// With restFrames at 30 it rests for 30 to 45 frames, so that several don't set out together.
void caterpillarRest(const Enemy* enemy, CaterpillarWork& worm) {
    worm.become(CATERPILLAR_ROAMS, CATERPILLAR_CLIP_IDLE);
    worm.timer = static_cast<s16>((randomNext() & 15) + worm.kind->restFrames[placementRow(enemy)]);
}

// Ends a committed move and makes up for the death that was held back during it. When this gives
// false, the caller must not choose another mode, which would replace CATERPILLAR_DIES.
bool caterpillarSettle(const Enemy* enemy, Task* task, CaterpillarWork& worm) {
    worm.isCommitted = worm.isInAir = false;
    setBodyOn(worm.strike.body, false);
    if (enemy->hp <= 0) {
        _die(task, worm);
        return false;
    }
    return true;
}

void caterpillarArm(CaterpillarWork& worm, CaterpillarAttack attack) {
    setBlowOn(worm.strike.body, worm.kind->params->attacks, attack);
}

// Whatever is neither the spawn nor the update state goes to the death.
void caterpillarTask(Task* task, const CaterpillarKind& kind) {
    Enemy* const enemy = enemyOf(task);
    if (task->state == TASK_SPAWN) {
        _spawn(enemy, task, kind);
    } else {
        (task->state == TASK_UPDATE ? creatureWalk<CaterpillarWork, _gLife>
                                    : creatureDeath<CaterpillarWork, _gLife>)(enemy, task);
    }
}

} // namespace caterpillar
