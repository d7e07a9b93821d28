// Golems that fight in the open: how they are spawned, their frame, their weapons, and the corpse.
#include "shared/creatures/golem/golem.h"

#include "gameplay/areas/area.h"
#include "gameplay/combat/damage.h"
#include "main/memory/random.h"
#include "shared/kit/attach.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/joints.h"

namespace golem {

namespace {

// Spawns a golem, runs its life and leaves its corpse, all from golemBodyTask, which picks the
// phase by the task's state. A living golem first takes stuns and contacts, then runs the one
// behavior that is set, and after that walks, animates and makes its sounds, so a behavior's
// wishes show in the same tick. Behaviors begin at step 0, keep their progress in step and the
// clip's frame, and pass on through enter() or pursue().
constexpr CapsuleSpec _gSight = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .frame = GOLEM_HEAD,
    .ends = {{0, 0, 8000, 0}, {}},
    .radii = {1000, 1500},
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED | WORLD_COLLISION_BODY_GRID_ENABLED |
             WORLD_COLLISION_BODY_SINGLE_CONTACT | WORLD_COLLISION_BODY_CLIP_TO_GRID_CONTACT,
};
// The frame is left open here; _linkStrike fills it in.
constexpr BodySpec _gStrike = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .pos = {0, 500, 0, 0}, .radius = 500};

constexpr s16 SHIELD_HP = 250;
constexpr s16 TRAIL_DELAY = 10;

/// Without memory for a weapon it strikes with its hand.
void _linkStrike(const Task* task, GolemWork& golem) {
    // Needs _attachWeapons to have run. With a weapon the sphere hangs from the first frame of the
    // weapon's own task, otherwise from the hand of the body, so task and frame have to change
    // together.
    const Task* const weapon = attachedPartOn(task, GOLEM_WEAPON_HAND);
    BodySpec strike = _gStrike;
    strike.frame = weapon ? 0 : GOLEM_WEAPON_HAND;
    linkBody(weapon ? weapon : task, golem.strike, strike);
}

void _attachWeapons(Task* task, GolemWork& golem) {
    const GolemKind& kind = *golem.kind;
    attachPart(task, kind.tasks, {.row = GOLEM_ROW_WEAPON, .joint = GOLEM_WEAPON_HAND, .depth = 0});
    // Row 0 means a kind without a shield. The shield gets its 250 points only if it could be
    // attached.
    if (kind.shieldRow &&
        attachPart(task, kind.tasks, {.row = kind.shieldRow, .joint = GOLEM_SHIELD_ARM, .depth = 0})) {
        golem.shieldHp = SHIELD_HP;
    }
    golem.trailDelay = TRAIL_DELAY;
}

/// `mode` 1 walks up and down a line of so many thousand units.
void _chooseGuard(const Enemy* enemy, GolemWork& golem) {
    // Without a place it stands guard. A variant of 3 gives 3000 units; as the distance is an s16,
    // 32 is the highest variant that fits.
    if (enemy->place && enemy->place->mode & 1) {
        golem.enter(GOLEM_PATROLS, GOLEM_CLIP_WALK);
        golem.patrolLeft = static_cast<s16>(enemy->place->variant * 1000);
    } else {
        golem.enter(GOLEM_GUARDS, GOLEM_CLIP_REST);
    }
}

// --- What hits have left, and hits

void _stagger(Enemy*, Task*, GolemWork& golem) {
    constexpr s16 FRAMES = 54;
    if (golem.step == 0) {
        golem.rig.clip = GOLEM_CLIP_STAGGER;
        golem.gait.stand();
        golem.step = 1;
    } else if (golem.rig.frame > FRAMES) {
        // A stunned golem that is hit sinks back into its stun. Pursuing would wake it early.
        if (golem.isStunned) {
            golem.enter(GOLEM_IS_STUNNED, GOLEM_CLIP_STUNNED);
        } else {
            golem.pursue();
        }
    }
}

void _recoil(Enemy*, Task*, GolemWork& golem) {
    constexpr s16 FRAMES_FRONT = 80, FRAMES_BEHIND = 59;
    if (golem.step == 0) {
        golem.rig.clip = golem.hitFromAhead ? GOLEM_CLIP_RECOIL_FRONT : GOLEM_CLIP_RECOIL_BEHIND;
        golem.gait.stand();
        golem.step = 1;
    } else if (golem.rig.frame >=
               (golem.rig.clip == GOLEM_CLIP_RECOIL_FRONT ? FRAMES_FRONT : FRAMES_BEHIND)) {
        golem.pursue();
    }
}

// Step 0 waits without a limit until the stun is over. Then the recoil from behind serves as
// getting up, and the golem pursues after frame 58. isStunned is cleared before that, so a stagger
// while it rises leads to pursuit.
void _slump(Enemy* enemy, Task*, GolemWork& golem) {
    constexpr s16 RECOVERS = 58;
    if (golem.step == 0) {
        if (isStunOver(enemy)) {
            golem.rig.clip = GOLEM_CLIP_RECOIL_BEHIND;
            golem.isStunned = false;
            golem.step = 1;
        }
    } else if (golem.rig.frame > RECOVERS) {
        golem.pursue();
    }
}

void _lie(Enemy* enemy, Task* task, GolemWork& golem) {
    golem.isStunned = false;
    // Once golemLie reports false, the next tick goes to _lieDead instead of _live.
    if (!golemLie(enemy, task, golem)) {
        task->state = GOLEM_TASK_CORPSE;
    }
}

// golem.behavior is the index, so the order must be that of the enum. The assertion below checks
// the number of rows, not their order.
constexpr GolemBehaviorFunc* _gBehaviors[] = {
    golemGuard,  golemPatrol, golemPursue, golemCharge, golemSwing, golemFire,
    golemStrike, golemScream, _stagger,    _recoil,     _slump,     _lie,
};
static_assert(std::size(_gBehaviors) == GOLEM_BEHAVIORS);

void _takeStun(Enemy* enemy, GolemWork& golem) {
    // The pose is asked first: in any other, the reaction isn't touched here.
    if (golem.pose == GOLEM_STANDS && takeReaction(enemy, ENEMY_REACTION_BUILDUP)) {
        golem.enter(GOLEM_IS_STUNNED, GOLEM_CLIP_STUNNED);
        golem.isStunned = true;
    }
}

/// A rook that can't scream any more is damaged for good.
void _spark(const Task* task, GolemWork& golem) {
    constexpr s16 PAUSE = 2;
    constexpr s32 SIZE = 256;
    // Sparks on every third tick: the counter goes 1, 2, 3, and starts again at 0.
    if (golem.screamsLeft == 0 && ++golem.sparkFrames > PAUSE) {
        golem.sparkFrames = 0;
        golemSpark(task, SIZE);
    }
}

void _spawn(Enemy* enemy, Task* task, const GolemKind& kind) {
    GolemWork* const golem = enemyAllocWork<GolemWork>(enemy, task);
    if (!golem) {
        return;
    }
    golem->kind = &kind;
    golem->traits = &kind.traits;
    golem->hits.effect = {.coord = &partOf(task, GOLEM_CHEST), .spawnArgLo = 0x500, .spawnArgHi = 2};
    _attachWeapons(task, *golem);
    // A golem that spawns as a corpse has its weapons, but gets no sight, strike or launcher.
    if (enemy->spawnState) {
        golemBeginAsCorpse(enemy, task, *golem, kind.clips);
        task->state = GOLEM_TASK_CORPSE;
        return;
    }
    enemyBegin(enemy, task, *kind.params, {.frame = GOLEM_CHEST, .contacts = golem->hurt.contacts});
    // Has to come before the rig starts, for it chooses the clip that the rig starts with.
    _chooseGuard(enemy, *golem);
    golem->rig.start(kind.clips, task, golem->rig.clip);
    // One scream or two, by chance.
    golem->screamsLeft = static_cast<s16>(1 + (randomNext() & 1));
    linkCapsule(task, golem->sight, _gSight);
    golemBodyBegin(task, *golem);
    _linkStrike(task, *golem);
    if (kind.hasLauncher) {
        golemLauncherBegin(task, *golem);
    }
    // Set at the end, so that _live never meets a golem that is half built.
    task->state = GOLEM_TASK_UPDATE;
}

void _live(Enemy* enemy, Task* task, GolemWork& golem) {
    // Comes before the behavior is looked up, so a stun takes effect in this tick.
    _takeStun(enemy, golem);
    golemTakeContacts(enemy, task, golem);
    _gBehaviors[golem.behavior](enemy, task, golem);
    golemWalk(task, golem);
    golemAnimate(golem);
    golem.twist.step(task, {GOLEM_CHEST});
    golemStepSounds(enemy, task, golem);
    _spark(task, golem);
}

void _lieDead(Enemy* enemy, Task* task, GolemWork& golem) {
    if (golemLieDead(enemy, task, golem)) {
        gSceneCombatState.golemPawnRookDeathAlert = 1; // the others of the room come now
    }
    golem.rig.step(GOLEM_BLEND_FRAMES);
}

void _show(Enemy* enemy, Task* task, GolemWork&) {
    golemRelight(enemy, task);
}

} // namespace

void golemBodyTask(Task* task, const GolemKind& kind) {
    Enemy* const enemy = enemyOf(task);
    switch (task->state) {
    case GOLEM_TASK_SPAWN:
        return _spawn(enemy, task, kind);
    case GOLEM_TASK_UPDATE:
        return creatureLive<GolemWork, _live, _show>(enemy, task);
    // GOLEM_TASK_CORPSE ends up here, as does any state but the two above.
    default:
        return creatureLive<GolemWork, _lieDead, _show>(enemy, task);
    }
}

// --- What its files call of each other

void golemStopAttack(GolemWork& golem) {
    setBodyOn(golem.strike.body, false);
    golemEndScream(golem);
}

// Switches pairs and grid together and leaves the capsule's other flags as they are.
void golemLook(GolemWork& golem, bool isLooking) {
    constexpr u32 LOOKS = WORLD_COLLISION_BODY_PAIR_ENABLED | WORLD_COLLISION_BODY_GRID_ENABLED;
    u16& flags = golem.sight.body.flags;
    flags = static_cast<u16>(isLooking ? flags | LOOKS : flags & ~LOOKS);
}

// Sets where the gait shall turn and returns how far off the golem is now, before any turning,
// without the side.
s32 golemFaceHer(const Task* task, GolemWork& golem) {
    const GfxCoord& root = rootOf(task);
    golem.gait.targetYaw = yawTo(root, playerActorPlace());
    return std::abs(yawDifference(headingOf(root.coord), golem.gait.targetYaw));
}

void golemArm(GolemWork& golem, GolemAttack attack) {
    // The key goes in before the body is switched on, so that it can't strike with the attack
    // before.
    golem.strike.body.key = damagePackAttackKey(golem.kind->params->attacks, attack);
    setBodyOn(golem.strike.body, true);
}

} // namespace golem
