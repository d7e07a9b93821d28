// Cloaked golems: how they are spawned, their frame, and the corpse.
#include "shared/creatures/cloaked_golem/cloaked_golem.h"

#include "gameplay/combat/damage.h"
#include "main/models/gfx.h"
#include "main/sound/sound.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "shared/grips/hold_release.h"

#include <iterator>

namespace cloaked_golem {

using namespace golem;

namespace {

/// How long each clip takes to take over.
constexpr u8 _gBlendFrames[] = {
    0, 0, 0, 0, // it has her
    0, 0, 8, 0, // it attacks
    1, 1, 1, 8, // it is hit, and recovers
    0,          // it lets her go
    4, 0, 0, 0, // on its back
    4, 0, 0, 0, // on its face
    0,
};
// Catches a missing entry, not a wrong order: the entries must follow Clip.
static_assert(std::size(_gBlendFrames) == CLIPS);

constexpr BodySpec _gStrike = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .radius = 300};

// In the order of Behavior, as _live() picks from it by golem.behavior; the assertion below checks
// the count alone.
constexpr BehaviorFunc* _gBehaviors[] = {wait, seize, strike, charge, recover, stagger, recoil, lie, lookOut};
static_assert(std::size(_gBehaviors) == BEHAVIORS);

// --- It begins

/// A hit in the same frame counts: it may have killed the golem.
s32 _getsFree(Task* task) {
    HoldBreak& hold = workOf<Work>(task).holdBreak;
    // The first reason stands: a break by a hit isn't overwritten. This leaves a mark and lets
    // nobody go itself.
    if (gPlayerStatus.hp > 0 && hold == BREAK_NONE) {
        hold = BREAK_BY_HER;
    }
    return 0;
}
constexpr TaskMessageEntry _gMessages[] = {
    {ACTOR_MESSAGE_RELEASE_HOLD, onMessage<_getsFree>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _release(Task* task) {
    cloakRelease();
    holdRelease<Work, PLAYER_ACTOR_END_SCRIPTED_DEFAULT>(task);
}

void _spawn(Enemy* enemy, Task* task, const Kind& kind) {
    Work* const golem = enemyAllocWork<Work>(enemy, task);
    if (!golem) {
        return;
    }
    // Set before the early returns, so that a corpse and one that stays away also clear the glass
    // when they go.
    task->release = _release;
    golem->kind = &kind;
    golem->traits = &kind.traits;
    golem->hits.effect = {.coord = &partOf(task, GOLEM_CHEST), .spawnArgLo = 1280, .spawnArgHi = 2};
    cloakBegin(task, golem->cloak, enemy->spawnState);
    if (enemy->spawnState) {
        golemBeginAsCorpse(enemy, task, *golem, kind.clips);
        task->state = TASK_LIES_DEAD;
        return;
    }
    golem->rig.start(kind.clips, task, CLIP_RECOVER);
    golem->room = kind.findHaunts();
    golemBodyBegin(task, *golem);
    if (!golem->room) {
        // Nobody may aim at it, and no battle wait for its end.
        unlinkBodiesIn(golem, sizeof *golem);
        // cloakBegin() has set full glass for all models, and this golem will take no cloak steps
        // that could change it.
        cloakRelease();
        task->state = TASK_STAYS_AWAY;
        return;
    }
    enemyBegin(
        enemy, task, *kind.params,
        {.frame = GOLEM_CHEST, .contacts = golem->hurt.contacts, .lockState = WORLD_TARGET_NOT_LOCKABLE});
    linkBody(task, golem->strike, _gStrike);
    linkProbes(task, *golem);
    linkBeam(task, *golem);
    task->msgTable = _gMessages;
    task->extra.tmd->flags = TMD_HIDDEN;
    golem->enter(LOOKS_OUT);
    task->state = TASK_LIVES;
}

// --- Its frame

void _changeCloak(const Task* task, const Enemy* enemy, Work& golem) {
    // The state is taken on both sides of the step, so that the end of a closing is noticed once,
    // in the frame where it happens.
    const CloakState before = golem.cloak.state;
    cloakStep(task, golem.cloak, golem.rig.frame);
    const CloakState now = golem.cloak.state;
    // Comes after the behavior, so it overrules a showBody() from the same frame.
    if (now == CLOAK_HIDES || now == CLOAK_DROPS_DECOY) {
        setBodyOn(golem.hurt.body, false);
    }
    // A finished change ends its sound. cutOff() sets the id to 0, so the calls of later frames do
    // nothing.
    if (!golem.cloak.isMoving()) {
        cutOff(golem.appearSound);
        cutOff(golem.vanishSound);
    }
    // A dropped decoy also ends in CLOAK_HIDES, but comes from another state, so it goes without
    // this sound.
    if (before == CLOAK_CLOSES && now == CLOAK_HIDES) {
        sound(enemy, task, golem, SOUND_IS_GONE);
    }
}

void _live(Enemy* enemy, Task* task) {
    Work& golem = workOf<Work>(task);
    const CreatureGate gate = modelGate(task);
    if (gate == CREATURE_HIDDEN) {
        setLockable(enemy, false);
        return;
    }
    // A paused golem still gets light, tint and shadow, but its behavior, clip and cloak stand
    // still.
    if (gate == CREATURE_PAUSED) {
        cloakRelight(enemy, task, golem.cloak);
        return;
    }
    // Read before the behavior runs, so a body that it switches on in this frame can be aimed at
    // from the next.
    setLockable(enemy, golem.hurt.body.flags & WORLD_COLLISION_BODY_PAIR_ENABLED);
    if (golem.cloak.state == CLOAK_HIDES) {
        task->extra.tmd->flags = TMD_HIDDEN;
    }
    takeContacts(enemy, task, golem);
    _gBehaviors[golem.behavior](enemy, task, golem);
    finishRelease(enemy, task, golem);
    golemWalk(task, golem);
    golem.rig.step(_gBlendFrames);
    golemStepSounds(enemy, task, golem);
    // The light uses tint and shade as they are before the cloak's step: a tint set by a behavior
    // shows now, one from _dim() a frame later. The cloak steps last, once the golem has walked
    // and its clip has moved.
    cloakRelight(enemy, task, golem.cloak);
    _changeCloak(task, enemy, golem);
}

void _lieDead(Enemy* enemy, Task* task) {
    Work& golem = workOf<Work>(task);
    const CreatureGate gate = modelGate(task);
    if (gate == CREATURE_HIDDEN) {
        return;
    }
    if (gate == CREATURE_RUNS) {
        golemLieDead(enemy, task, golem);
        finishRelease(enemy, task, golem);
        golem.rig.step(_gBlendFrames);
    }
    cloakRelight(enemy, task, golem.cloak);
    // An open or shut cloak takes no more steps here, so a corpse doesn't go on asking for the
    // picture behind it.
    if (golem.cloak.isMoving()) { // it has died before all of it was seen
        _changeCloak(task, enemy, golem);
    }
}

} // namespace

void bodyTask(Task* task, const Kind& kind) {
    Enemy* const enemy = enemyOf(task);
    switch (task->state) {
    case TASK_SPAWNS:
        return _spawn(enemy, task, kind);
    case TASK_LIVES:
        return _live(enemy, task);
    case TASK_LIES_DEAD:
        return _lieDead(enemy, task);
    case TASK_STAYS_AWAY:
        break;
    }
}

// --- What its files call of each other

void sound(const Enemy* enemy, const Task* task, const Work& golem, Sound number) {
    golemSound(enemy, golem, number, rootOf(task));
}

namespace {

/// The id under which it is heard.
s32 _begin(const Enemy* enemy, const Task* task, const Work& golem, Sound number) {
    sound(enemy, task, golem, number);
    // The low 12 bits of placeKey are dropped and the rest moved up to bit 8: 0x3000 gives 0x300,
    // so a sound id of 0x07 becomes 0x307. cutOff() later needs this whole id.
    return golemSoundId(*golem.traits, number) | enemy->placeKey >> 12 << 8;
}

} // namespace

void appear(const Enemy* enemy, const Task* task, Work& golem, s16 forGlass, s16 forOutline) {
    golem.cloak.change(CLOAK_OPENS, forGlass, forOutline);
    golem.appearSound = _begin(enemy, task, golem, SOUND_APPEARS);
}

void vanish(const Enemy* enemy, const Task* task, Work& golem, s16 forGlass, s16 forOutline) {
    golem.cloak.change(CLOAK_CLOSES, forGlass, forOutline);
    golem.vanishSound = _begin(enemy, task, golem, SOUND_VANISHES);
}

void cutOff(s32& soundId) {
    if (soundId) { // 0 would stop all sounds
        sndEvtRequestScriptStop(soundId, 1);
        soundId = 0;
    }
}

void showBody(Work& golem, bool isDecoy) {
    // While the cooldown of the last hit runs, the call does nothing and isn't made up for later;
    // whoever still wants the body on must call again.
    if (golem.hits.cooldown == 0) {
        golem.hurt.body.key = isDecoy ? 0 : WORLD_COLLISION_KIND_ENEMY << 16 | golem.traits->bodyId();
        setBodyOn(golem.hurt.body, true);
    }
}

void standAt(const Task* task, const VECTOR3& place, s16 yaw) {
    GfxCoord& root = rootOf(task);
    gfxRotMatrixY(&root.coord, yaw, 1);
    placeAt(root, place);
}

void arm(const Task* task, Work& golem, Attack attack, s32 frame, const SVECTOR& at, u16 radius) {
    WorldCollisionBody& body = golem.strike.body;
    body.coord = frame ? &partOf(task, frame) : &rootOf(task);
    body.pos = at;
    body.radius = radius;
    body.key = damagePackAttackKey(golem.kind->params->attacks, attack);
    // Switched on last, when place, radius and key are those of this attack and no longer those of
    // the one before.
    setBodyOn(body, true);
}

} // namespace cloaked_golem
