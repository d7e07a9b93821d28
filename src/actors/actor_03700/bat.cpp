// The latching bat: it wanders about its place, hangs from a ceiling or clings to a wall until it notices the
// heroine. Then it dives at her, holds on to her and bites. Any hit that hurts kills it.
#include "actors/actor_03700/actor_03700.h"
#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/damage.h"
#include "main/memory/random.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/clip_list.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/joints.h"

using namespace actor_03700;

namespace {

CY_MODEL("actor_103700", _gBatBody, PARTS);
CY_MODEL("actor_103700", _gBatBurstWingRight, 1);
CY_MODEL("actor_103700", _gBatBurstWingLeft, 1);

// By BatClip
CLIP_LIST(_gClips, "actor_103700", PARTS, _gBatFlyClip, _gBatPerchDropClip, _gBatPerchBackClip,
          _gBatTakeoffDropClip, _gBatTakeoffBackClip);
// By BatClip as well. The clips count from 1, so the first entry belongs to none of them.
constexpr u8 _gBlendFrames[] = {0, 4, 4, 4, 4, 4};

constexpr DamageAttack _gBite = {.power = 3, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS};
constexpr EnemyParams _gParams = {
    .attacks = &_gBite,
    .hpMax = 1,
    .exp = 5,
    .bp = 18,
    .mp = 1,
    .critChance = 100,
    .damageOverTimeChance = 100,
    .damageOverTimeTicks = 99,
};

// The kind stands in the upper half and 37 in the lower. Both bodies carry the same key and
// radius; they differ in their flags, one meeting other bodies and one meeting the grid.
constexpr s32 KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 37;
constexpr BodySpec _gHit = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .radius = 200,
    .key = KEY,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
constexpr BodySpec _gGrid = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .radius = 200,
    .key = KEY,
    .flags = WORLD_COLLISION_BODY_GRID_ENABLED,
};

// From 10 up to 39 the bat begins outside with the waves. Modes that are neither these nor a perch
// leave it flying about its place.
enum PlaceMode : s32 { PLACE_HANGS = 1, PLACE_CLINGS = 2, PLACE_OUTSIDE = 10, PLACE_UNKNOWN = 40 };

// --- What touches it

/// What is seen of its end.
enum BatRemains : u8 { REMAINS_WING, REMAINS_PUFF, REMAINS_BLOOD, REMAINS_NONE };

/// By the power that killed it.
BatRemains _remainsOfPower(u32 power) {
    // Power 5 or 46 leaves a puff, 11 leaves blood and 49 nothing. The rest, such as 0 or 13,
    // throw a wing.
    return (power >= 1 && power <= 9) || power == 46 ? REMAINS_PUFF
           : power >= 10 && power <= 12              ? REMAINS_BLOOD
           : power == 49                             ? REMAINS_NONE
                                                     : REMAINS_WING;
}

/// A hit that doesn't hurt it. On its perch it doesn't care.
void _driveOff(BatWork& bat) {
    // A bat that holds her can't simply retreat, or she would stay held. It takes the action that
    // runs leaveHer, which plays her last clip and ends the hold first.
    if (bat.hold.isOn) {
        bat.become(BAT_IS_DRIVEN_FROM_HER);
    } else if (bat.action != BAT_HANGS && bat.action != BAT_CLINGS) {
        bat.become(BAT_RETREATS, RETREAT_DRIVEN_OFF);
    }
}

void _takeHit(Enemy* enemy, Task* task, BatWork& bat, const WorldCollisionContact& contact) {
    constexpr u32 POWER_THAT_REPELS = 49;
    CreatureHit hit = readHit(enemy, contact);
    const u16 effect = damageGetPlayerAttackEffectId(hit.key);
    bool isRepelled = hit.reaction == DAMAGE_PLAYER_REACTION_REPEL;
    if (hit.key & DAMAGE_PLAYER_ATTACK_ATTACHMENT) {
        const u32 power = hit.key & DAMAGE_PLAYER_ATTACK_ROW_MASK;
        if (power == POWER_THAT_REPELS) {
            // Must come before applyHit: without damage the bat lives, and the branch below drives
            // it off instead.
            hit.damage = 0;
            isRepelled = true;
        } else if (effect == EFFECT_HIT_KIND_APOBIOSIS || effect == EFFECT_HIT_KIND_LIFE_DRAIN_MOTES) {
            effectSpawnHit(effect, &rootOf(task), nullptr, &bat.blood);
        }
        // Noted before it is known whether the hit kills. Only _showRemains reads it, and a later
        // hit writes it anew.
        bat.remains = _remainsOfPower(power);
    } else {
        bat.remains = effect == EFFECT_HIT_KIND_SPARK_BURST ? REMAINS_PUFF : REMAINS_WING;
    }
    applyHit(enemy, hit);
    // One hit with damage is enough, whatever health applyHit has left. The action stops _fly from
    // moving it in this frame, and the new task state hands it to _death, which starts at FALLS
    // because become() has set the step to 0.
    if (hit.damage > 0) {
        enemy->hp = 0;
        bat.become(BAT_DIES);
        task->state = TASK_DEATH;
    } else if (isRepelled) {
        _driveOff(bat);
    }
}

/// Out of the heroine alone: bats fly through each other.
void _giveWay(GfxCoord& root, BatWork& bat) {
    // As large as the contact list itself, so it can't overflow even if each contact is hers.
    WorldCollisionContact hers[std::size(decltype(bat.hit.contacts){})] = {};
    s32 count = 0;
    for (const WorldCollisionContact& contact : bat.hit.contacts) {
        if (contact.parts.kind == WORLD_COLLISION_KIND_PLAYER) {
            hers[count++] = contact;
        }
    }
    // Written before the action runs, so chase and bite see the touch of this very frame.
    bat.touchesHer = count != 0;
    creaturePushApart(root, root, hers, count, true);
}

void _contacts(Enemy* enemy, Task* task, BatWork& bat) {
    settleOnGrid(rootOf(task), bat.grid, bat.gait.previousPosition);
    for (const WorldCollisionContact& contact : bat.hit.contacts) {
        // The first deadly contact sets hp to 0, so further attacks in the same frame are passed
        // over and can't change its remains.
        if (contact.parts.kind == WORLD_COLLISION_KIND_PLAYER_ATTACK && enemy->hp > 0) {
            _takeHit(enemy, task, bat, contact);
        }
    }
    _giveWay(rootOf(task), bat);
    // Cleared once both loops have read them, so that no hit counts twice.
    worldCollisionClearContacts(bat.hit.contacts);
}

/// She has got free, or dies.
s32 _releaseHold(Task* task) {
    // A biting bat goes on to leave her with the last clip, and one already leaving carries on.
    // Any other takes its flying clip and retreats, even from a perch. Dying bats, those of the
    // waves and one being driven off ignore the message, since their actions stand at or after
    // BAT_DIES.
    BatWork& bat = workOf<BatWork>(task);
    if (task->state != TASK_UPDATE || bat.action >= BAT_DIES) {
        return 0;
    }
    if (bat.action == BAT_BITES) {
        bat.become(BAT_LEAVES_HER);
    } else if (bat.action != BAT_LEAVES_HER) {
        bat.rig.clip = BAT_CLIP_FLY;
        bat.become(BAT_RETREATS);
    }
    return 0;
}

constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_RELEASE_HOLD, onMessage<_releaseHold>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- The states of its task

/// However it ends, she is free.
void _release(Task* task) {
    // Before creatureRelease, because the hold is kept in the work that belongs to the creature.
    batEndHold(workOf<BatWork>(task));
    creatureRelease<BatWork>(task);
}

void _takePlace(const Enemy* enemy, Task* task, BatWork& bat) {
    // A bat without a placement counts as mode 0, which is neither a perch nor outside.
    const s32 mode = enemy->place ? enemy->place->mode : 0;
    bat.rig.clip = BAT_CLIP_FLY;
    if (mode >= PLACE_OUTSIDE && mode < PLACE_UNKNOWN) {
        // Leaves before the primitive buffer is allocated, so a bat that begins outside gets none
        // here.
        return batBeginOutside(task, bat, mode);
    }
    tmdAllocPrimitiveBuffer(task->extra.tmd);
    if (mode == PLACE_HANGS || mode == PLACE_CLINGS) {
        batPerch(rootOf(task), bat, mode == PLACE_HANGS ? BAT_HANGS : BAT_CLINGS);
    }
}

void _begin(Enemy* enemy, Task* task, BatWork& bat) {
    task->release = _release;
    task->msgTable = _gMessages;
    GfxCoord& root = rootOf(task);
    enemyBegin(enemy, task, _gParams, {.contacts = bat.hit.contacts});
    bat.blood = {.coord = &partOf(task, 1), .spawnArgLo = 256, .spawnArgHi = 1};
    bat.gait.yaw = static_cast<s16>(headingOf(root.coord) & YAW_MASK);
    // The yaw is masked and so can't be negative, which means it never equals -1. Otherwise chase,
    // which dives once both are equal, could dive before batFly has worked out a real heading.
    bat.gait.targetYaw = -1; // it faces nobody yet
    // Before the clip starts and before home is taken, because perching chooses the clip and
    // shifts the root.
    _takePlace(enemy, task, bat);
    bat.rig.start(_gClips, task, bat.rig.clip);
    // Zero to three steps faster than normal, so that bats which start together don't beat their
    // wings in unison.
    bat.rig.setRate(static_cast<s8>(ANIMATION_RATE_ONE + (randomNext() & 3)));
    bat.home = bat.target = bat.gait.previousPosition = placeOf(root.coord);
    linkBody(task, bat.hit, _gHit);
    linkBody(task, bat.grid, _gGrid);
}

// In the order of BatAction, as _fly uses the action as index. The dying entry does nothing
// because _death takes over. leaveHer stands twice: the second time for BAT_IS_DRIVEN_FROM_HER,
// during which _fly skips contacts and nothing can hit it.
constexpr BatActionFunc* _gActions[BAT_ACTIONS] = {
    wander,      hang,          cling,   chase,   bite, leaveHer, retreat, [](Enemy*, Task*, BatWork&) {},
    waitForWave, enterWithWave, swoopIn, leaveHer};

void _fly(Enemy* enemy, Task* task, BatWork& bat) {
    if (bat.action < BAT_DIES) {
        _contacts(enemy, task, bat);
    }
    // Taken before the action runs: a bat that stops waiting in this frame is first flown and
    // animated in the next.
    const bool isHidden = bat.action == BAT_WAITS_FOR_WAVE;
    _gActions[bat.action](enemy, task, bat);
    // Called whatever the action, even while this bat waits unseen.
    batConduct(bat, false);
    if (!isHidden && bat.action != BAT_DIES) {
        batFly(rootOf(task), bat);
        bat.rig.step(_gBlendFrames);
    }
}

// --- It dies

void _throwWing(const Task* task) {
    constexpr BodyPiece RIGHT[] = {{.model = &_gBatBurstWingRight, .joint = 4}};
    constexpr BodyPiece LEFT[] = {{.model = &_gBatBurstWingLeft, .joint = 4}};
    // Only one wing flies off: the right one on an odd random number, the left one on an even one.
    throwPieces(task, randomNext() & 1 ? RIGHT : LEFT, EFFECT_BURST_BODY_PART_BANK4, 0);
}

void _showRemains(Task* task, const BatWork& bat) {
    constexpr s32 BLOOD[] = {0x10013380, 0x10111300}, PUFF = 0x10280;
    GfxCoord& root = rootOf(task);
    if (bat.remains == REMAINS_WING) {
        tmdFreePrimitiveBuffer(task->extra.tmd);
        _throwWing(task);
    } else if (bat.remains == REMAINS_PUFF) {
        effectSpawn(EFFECT_ADDITIVE_PUFF, &root, PUFF, nullptr);
    } else if (bat.remains == REMAINS_BLOOD) {
        for (const s32 look : BLOOD) {
            effectSpawn(EFFECT_HIT_PUFF, &root, look, nullptr);
        }
    }
}

/// She gets her last clip from it, too. Whoever conducts the waves stays, unseen, until all are over.
void _death(Enemy* enemy, Task* task) {
    enum Step : s16 { FALLS, BURSTS, LETS_GO, WAITS };
    BatWork& bat = workOf<BatWork>(task);
    if (modelGate(task) != CREATURE_RUNS) {
        return;
    }
    // Written anew in each frame. The buffer flag belongs to the wing alone, as only that case
    // frees the buffer, and only once BURSTS is past.
    task->extra.tmd->flags =
        TMD_HIDDEN | (bat.step > BURSTS && bat.remains == REMAINS_WING ? TMD_NO_BUFFER : 0);
    batConduct(bat, true);
    switch (bat.step) {
    case FALLS:
        creatureFall(enemy, task, bat, {.keepsColor = true});
        enemySound(enemy, BAT_SOUND_SQUEAKS, rootOf(task));
        if (bat.hold.isOn) {
            // Her last clip starts now, while the bat falls and bursts; LETS_GO then waits until
            // it is over.
            batBeginLeaving(enemy, rootOf(task), bat);
        }
        // Spreads the bursts by placement without drawing a random number. A placeKey of 0x5000
        // gives 5 + 2 = 7 frames, and 0x6000 wraps round to 2.
        bat.timer = static_cast<s16>((enemy->placeKey >> 12) % 6 + 2);
        bat.step = BURSTS;
        return;
    case BURSTS:
        if (--bat.timer <= 0) {
            _showRemains(task, bat);
            bat.step = LETS_GO;
        }
        return;
    case LETS_GO:
        // True at once for a bat that holds nobody.
        if (batHasLeftHer(bat)) {
            bat.timer = 60;
            bat.step = WAITS;
        }
        return;
    case WAITS:
        if (--bat.timer < 0) {
            // After 61 frames the timer is held at 0, so this check comes round in each frame
            // until the bat no longer conducts, and then it is destroyed.
            bat.timer = 0;
            if (!bat.conducts) {
                enemyDestroy(enemy, task);
            }
        }
        return;
    }
}

// By the state of the task: _takeHit sets TASK_DEATH to get from _fly to _death.
constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<BatWork, _begin>, creatureLive<BatWork, _fly>, _death};
constexpr TaskDesc _gBat = unseenAtFirst(creatureRow<_gStates>(&_gBatBody));

} // namespace

// One name for each disc overlay.
TaskDesc gActor03700BatTaskDesc = _gBat;
TaskDesc gActor103700BatTaskDesc = _gBat;
