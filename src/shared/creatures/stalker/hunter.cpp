// Hunting stalkers: their frame, whom they are after, what touches them, and how they die.
#include "shared/creatures/stalker/hunter.h"

#include "gameplay/collision/geometry.h"
#include "gameplay/combat/damage.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/game_actor.h"
#include "gameplay/scripts/script.h"
#include "main/memory/random.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/tasks/message_ids.h"
#include "main/tasks/on_message.h"
#include "shared/hits/death.h"
#include "shared/kit/relight_at.h"

#include <algorithm>

namespace stalker {

namespace {

// Drives a hunting stalker through its task: hunterBegin() readies it, hunterLive() runs it until
// its hit points are gone, hunterDie() plays its end, and hunterStayGone() follows. In each
// running frame the current behaviour comes from the table in `rules`, and hits are taken after
// it. A hit leaves an answer in the Hunter, which a behaviour takes in a later frame and turns
// into the next behaviour. The helpers at the end find the target, take that answer and ask the
// room about walls through a probe.
constexpr s32 PROBE_KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 6;
constexpr SVECTOR PROBE_MIDDLE = {0, -400, 0, 0};

constexpr s16 BURNS = 600;

// Stored one higher, so that 0 can mean no command: command 2 becomes 3. Commands from 4 on are
// ignored.
s32 _obeyRoom(Task* task, const ActorCommand& request) {
    constexpr u16 COMMANDS = 4;
    if (request.command < COMMANDS) {
        workOf<Hunter>(task).roomCommand = static_cast<u8>(request.command + 1);
    }
    return 0;
}
// Only leaves a note. The grip looks at it in its next frame and lets go there, and it is cleared
// before each new try to seize her.
s32 _setFree(Task* task) {
    workOf<Hunter>(task).isFree = true;
    return 0;
}

// --- Its frame

void _swingBlades(const Task* task, Hunter& hunter) {
    constexpr s16 OUT = 896, FOLDED = 8;
    const bool strikes = hunter.behavior == STRIKES_LEFT || hunter.behavior == STRIKES_RIGHT;
    for (const Side side : {RIGHT, LEFT}) {
        s16& swing = hunter.swings[side];
        const bool isOut = hunter.isOut[side];
        // Out by a quarter of the gap, back by an eighth of the swing: from 0 it goes to 224 at
        // once, from 896 back to 784. Rounding down lets it fold to exactly 0, but stops it at 893
        // on the way out.
        swing = static_cast<s16>(swing + (isOut ? (OUT - swing) >> 2 : -swing >> 3));
        // Checked in each frame, so a strike that was broken off can't leave a blade that still
        // hurts.
        if (!isOut || !strikes) {
            setBladeOn(hunter, side, false);
        }
        turnBlade(task, side, swing);
        if (hunter.rules->hidesBlades) {
            showBlade(task, side, isOut || swing > FOLDED);
        }
    }
}

/// Fire leaves no other mark.
void _catchFire(Hunter& hunter, const WorldCollisionContact& contact) {
    constexpr u32 FIRE = 14;
    if (hunter.rules->burns && (contact.key & DAMAGE_PLAYER_ATTACK_ROW_MASK) == FIRE) {
        hunter.hits.shownKey = contact.key;
        // A hit with the attachment bit neither starts the burning nor prolongs it; another one
        // sets it back to 600 frames.
        hunter.burning = contact.key & DAMAGE_PLAYER_ATTACK_ATTACHMENT ? hunter.burning : BURNS;
    }
}

// The order decides which answer stays: a stagger replaces that of the hit, a buildup replaces
// both, and damage over time replaces them all. Stagger and buildup don't set `isHit` themselves,
// so takeHitAnswer() may pass over them while takeAnswer() finds them.
void _takeHits(Enemy* enemy, const Task* task, Hunter& hunter) {
    hunter.isHit = false;
    takeHits(hunter.hits, hunter.hit, [&](const WorldCollisionContact& contact) {
        _catchFire(hunter, contact);
        hunter.isHit = true;
        const CreatureHit hit = takeHit(enemy, task, hunter, contact, hunter.distance, NECK);
        hunter.answer = hunter.rules->answerTo(enemy, hunter, hit);
    });
    if (takeReaction(enemy, ENEMY_REACTION_STAGGERED)) {
        hunter.answer = ANSWER_FALL;
    }
    if (takeReaction(enemy, ENEMY_REACTION_BUILDUP)) {
        hunter.answer = ANSWER_STUN;
        hunter.stun = STUN_AS_STATUS;
    }
    if (takeDamageOverTime(enemy)) {
        hunter.isHit = true;
        hunter.answer = ANSWER_RECOIL;
    }
    // Damage may take it below zero; from here on, dead is exactly 0.
    enemy->hp = std::max<s16>(enemy->hp, 0);
}

void _burn(const Task* task, Hunter& hunter) {
    constexpr s32 PUFF = 0x10200;
    // Counts down first, then puffs at each eighth frame: from 600 the first puff comes at 593 and
    // the last at 1.
    if (hunter.burning && --hunter.burning % 8 == 1) {
        effectSpawn(EFFECT_ADDITIVE_PUFF, &partOf(task, CHEST), PUFF, nullptr);
    }
}

// The order matters. track() comes first, as behaviours decide by its distance and turns. Hits
// come after the behaviour, which therefore sees them a frame later. giveWay() still needs the
// contacts that hunterLive() clears afterwards.
void _act(Enemy* enemy, Task* task, Hunter& hunter) {
    track(task, hunter);
    hunter.rules->behaviors[hunter.behavior](enemy, task, hunter);
    hunter.pause = std::max<s16>(hunter.pause - 1, 0);
    hunter.climbPause = std::max<s16>(hunter.climbPause - 1, 0);
    _swingBlades(task, hunter);
    hunter.rules->changeCloak(enemy, task, hunter);
    animate(hunter);
    applyAngles(task, hunter);
    _takeHits(enemy, task, hunter);
    hunter.rules->giveWay(enemy, task, hunter);
    _burn(task, hunter);
    // While `mayNotDie` is set it goes on with 0 hit points. The check is repeated in each frame,
    // so it dies in the very frame in which a behaviour clears that flag.
    if (enemy->hp <= 0 && !hunter.mayNotDie) {
        task->state = TASK_DIES;
        hunter.step = 0;
    }
}

// --- It dies

enum DeathStep : s16 {
    // Must stay 0, the step with which _act() hands over.
    DEATH_BEGINS,
    DEATH_FALLS, // from the ceiling
    DEATH_LANDS,
    DEATH_PLAYS_LAST_CLIP,
    DEATH_LIES,
    DEATH_BURSTS,
};

// Both deaths that leave a corpse come through here once, whether it died on the floor or fell.
// One that bursts doesn't, and its creatureFall() is called without `isUnpaid`.
void _playLastClip(Task* task, Hunter& hunter, s16 clip) {
    sceneReleaseBattleRefWithRewards(task, 0);
    hunter.restart(clip);
    hunter.step = DEATH_PLAYS_LAST_CLIP;
}

void _leave(Enemy* enemy, Task* task, Hunter& hunter) {
    hunter.rules->showCorpse(enemy, task, hunter, CORPSE_IS_HIDDEN);
    task->state = TASK_IS_GONE;
    hunter.frames = 0;
}

void _beginDeath(Enemy* enemy, Task* task, Hunter& hunter) {
    for (const Side side : {RIGHT, LEFT}) {
        setBladeOn(hunter, side, false);
    }
    worldTargetUnlinkNode(&enemy->node);
    hunter.frames = 0;
    // The answer of the killing hit is still there, since death is checked right after hits are
    // taken and before a behaviour could take it. Such a stalker never lies as a corpse.
    if (hunter.answer == ANSWER_BLAST) {
        hunter.step = DEATH_BURSTS;
        return;
    }
    hunter.rules->showCorpse(enemy, task, hunter, CORPSE_LIES);
    if (!hunter.isOnCeiling) {
        return _playLastClip(task, hunter, lastClip(hunter));
    }
    hunter.blendTo(CLIP_FLINCH, 2);
    // The fall starts from rest, whatever leap or drop came before.
    hunter.faster = hunter.speed = 0;
    hunter.shadowY = hunter.floorY;
    hunter.step = DEATH_FALLS;
}

void _stepDeath(Enemy* enemy, Task* task, Hunter& hunter) {
    switch (hunter.step) {
    case DEATH_BEGINS:
        return _beginDeath(enemy, task, hunter);
    case DEATH_FALLS:
        fall(task, hunter);
        // Heights grow downwards, so greater means below the floor.
        if (rootOf(task).coord.t[1] > hunter.floorY) {
            landOnBack(task, hunter, hunter.floorY);
            hunter.step = DEATH_LANDS;
        }
        return;
    case DEATH_LANDS:
        // _beginDeath() set the count to 0 and the fall leaves it alone, so this sounds once, in
        // the first frame after it has landed.
        if (hunter.frames++ == 0) {
            sound(enemy, task, hunter, SOUND_LANDS_ON_BACK);
        }
        if (hunter.hasEnded()) {
            _playLastClip(task, hunter, hunter.rules->diesFallen);
        }
        return;
    case DEATH_PLAYS_LAST_CLIP:
        if (hunter.hasEnded()) {
            creatureFall(enemy, task, &hunter, hunter.rules->workBytes,
                         {.keepsColor = true, .isUnpaid = true});
            corpseBegin(enemy, task, hunter);
            hunter.step = DEATH_LIES;
        }
        return;
    case DEATH_LIES: {
        const CorpseStep corpse = corpseStep(task, hunter);
        // _leave() shows the hidden corpse itself, so showCorpse() is called once in either case.
        if (corpse == CORPSE_IS_HIDDEN) {
            _leave(enemy, task, hunter);
        } else {
            hunter.rules->showCorpse(enemy, task, hunter, corpse);
        }
        return;
    }
    case DEATH_BURSTS:
        if (burst(task, hunter)) {
            hunter.shade = 0;
            creatureFall(enemy, task, &hunter, hunter.rules->workBytes, {.keepsColor = true});
            _leave(enemy, task, hunter);
        }
        return;
    }
}

} // namespace

// The extern declaration in hunter.h lets other modules link to it; a constexpr array would
// otherwise be local to its file. The last entry marks the end and must stay last.
constexpr TaskMessageEntry HUNTER_MESSAGES[] = {
    {ACTOR_COMMAND_MESSAGE_APPLY, onMessage<_obeyRoom>},
    {ACTOR_MESSAGE_RELEASE_HOLD, onMessage<_setFree>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

// --- The states of its task

void hunterBegin(Enemy* enemy, Task* task, Hunter& hunter, const HunterKind& kind, const BodySpec& hit) {
    // Needed before any state runs: they all call through it without a check.
    hunter.rules = &kind;
    task->msgTable = HUNTER_MESSAGES;
    enemyBegin(enemy, task, *kind.stalker.params,
               {.frame = CHEST,
                .contacts = hunter.hit.contacts,
                .lockState = WORLD_TARGET_NOT_LOCKABLE | WORLD_TARGET_KEEP_SCANNED});
    hunter.hits.motes = &partOf(task, HIPS);
    const GfxCoord& root = rootOf(task);
    hunter.angles.vy = static_cast<s16>(headingOf(root.coord) & YAW_MASK);
    hunter.wasAt = placeOf(root.coord);
    // Its placement decides the floor for good: falls and leaps end at this height, not at
    // whatever lies below it then.
    hunter.floorY = hunter.shadowY = static_cast<s16>(root.coord.t[1]);
    linkBody(task, hunter.hit, hit);
    // A module with a body of its own for walls must change this after hunterBegin(). The grip
    // switches walls off and on through this pointer.
    hunter.walls = &hunter.hit.body;
    linkCapsule(task, hunter.probe, {.list = WORLD_COLLISION_LIST_ENEMY_BODIES, .key = PROBE_KEY});
    hunter.probe.body.pos = PROBE_MIDDLE;
    bodyBegin(enemy, task, hunter, kind.stalker, CLIP_IDLE);
    hunter.enter(WAITS);
}

void hunterLive(Enemy* enemy, Task* task) {
    Hunter& hunter = workOf<Hunter>(task);
    const CreatureGate gate = modelGate(task, hunter.look);
    if (gate == CREATURE_HIDDEN) {
        attachedPartsSetFlags(task, TMD_HIDDEN);
        return;
    }
    if (gate == CREATURE_RUNS) {
        _act(enemy, task, hunter);
        task->extra.tmd->flags = hunter.look;
    }
    // Also in a paused frame, so contacts from a pause aren't taken as hits later. Clearing comes
    // after _act(), which reads both lists.
    worldCollisionClearContacts(hunter.hit.contacts);
    worldCollisionClearContacts(hunter.probe.contacts);
    relightAt(enemy, partOf(task, HIPS));
    hunter.rules->draw(enemy, task, hunter);
}

void hunterDie(Enemy* enemy, Task* task) {
    Hunter& hunter = workOf<Hunter>(task);
    const CreatureGate gate = modelGate(task, hunter.look);
    if (gate == CREATURE_HIDDEN) {
        attachedPartsSetFlags(task, TMD_HIDDEN);
        return;
    }
    if (gate == CREATURE_RUNS) {
        _stepDeath(enemy, task, hunter);
        // After the step, so a clip that the step has begun already moves in this frame.
        animate(hunter);
    }
    relightAt(enemy, partOf(task, HIPS));
    hunter.rules->draw(enemy, task, hunter);
}

void hunterStayGone(Enemy* enemy, Task* task) {
    stayGone(enemy, task, workOf<Hunter>(task));
}

// --- What behaviours call

void track(const Task* task, Hunter& hunter) {
    const GfxCoord& root = rootOf(task);
    // Before any behaviour moves it, so this is where the last frame left it. Without a heroine
    // the function ends after this, and target, distance and turns keep their old values.
    hunter.wasAt = placeOf(root.coord);
    const Task* const heroine = gPlayerActorTasks[0];
    if (!heroine) {
        return;
    }
    hunter.target = hunter.rules->findTarget(task, hunter);
    hunter.distance = groundDistanceTo(root, hunter.target);
    const s32 yaw = yawTo(root, hunter.target);
    hunter.turn = yawDifference(hunter.angles.vy, yaw);
    // The yaw plus half a turn points from the target back to the stalker, so 0 means that she
    // looks straight at it when she is the target.
    hunter.herTurn = yawDifference(gameActorOf(heroine)->rotation.vy, yaw + HALF_TURN);
}

bool takeAnswer(Hunter& hunter) {
    // Both tables are indexed by the answer and must follow the order of HitAnswer; a new answer
    // needs an entry in each.
    constexpr Behavior ON_FLOOR[] = {WALKS, FLINCHES, RECOILS, IS_STUNNED, RECOILS, IS_FELLED};
    constexpr Behavior ON_CEILING[] = {WALKS, FLINCHES, RECOILS, FALLS, RECOILS, FALLS};
    const HitAnswer answer = hunter.answer;
    if (answer == ANSWER_NONE) {
        return false;
    }
    hunter.enter((hunter.isOnCeiling ? ON_CEILING : ON_FLOOR)[answer]);
    // It is stunned where it lands.
    hunter.answer = hunter.isOnCeiling && answer == ANSWER_STUN ? answer : ANSWER_NONE;
    hunter.asksForCeiling = false;
    // Whatever the broken-off behaviour had asked for is dropped with it, so the probe doesn't go
    // on testing walls.
    stopAsking(hunter);
    return true;
}

void ask(const Task* task, Hunter& hunter, Probe what) {
    constexpr SVECTOR FROM = {0, 100, 0, 0};
    constexpr s16 BEHIND = 400, HEIGHT = 3000;
    constexpr s32 HER_HEIGHT = 900, HER_HEIGHT_FROM_CEILING = 1600;
    constexpr s16 THIN = 10, THICK = 80;
    WorldCollisionCapsule& shape = hunter.probe.shape;
    shape.ends[1] = FROM;
    shape.end0Radius = shape.end1Radius = what == PROBE_BEHIND ? THICK : THIN;
    if (what == PROBE_BEHIND) {
        shape.ends[0] = {0, BEHIND, static_cast<s16>(-hunter.rules->leapsBack), 0};
    } else if (what == PROBE_CEILING) {
        shape.ends[0] = {0, -HEIGHT, 0, 0};
    } else {
        const VECTOR3 root = placeOf(rootOf(task).coord);
        const s32 above = hunter.isOnCeiling ? HER_HEIGHT_FROM_CEILING : HER_HEIGHT;
        // Aims at a point above the target, and higher when it looks down from the ceiling. Up is
        // negative, hence the subtraction. The capsule lies in the stalker's own frame, so the way
        // is turned into that.
        const VECTOR way = {hunter.target.vx - root.vx, hunter.target.vy - root.vy - above,
                            hunter.target.vz - root.vz, 0};
        shape.ends[0] = collision::narrow(collision::turnToFrame(rootOf(task).coord, way));
    }
    // Old contacts would otherwise pass for the answer to this question.
    worldCollisionClearContacts(hunter.probe.contacts);
    setWallsOn(hunter.probe.body, true);
    hunter.asked = what;
}

s32 askedFor(const Task* task, Hunter& hunter) {
    stopAsking(hunter);
    for (const WorldCollisionContact& contact : hunter.probe.contacts) {
        // Only walls and the like, which are of the grid, count. The first such contact decides,
        // even if another is nearer.
        if (contact.parts.kind != WORLD_COLLISION_KIND_GRID) {
            continue;
        }
        const s32(&root)[3] = rootOf(task).workm.t;
        const VECTOR way = collision::turnToFrame(
            gGfxViewCoord.workm,
            {contact.point.vx - root[0], contact.point.vy - root[1], contact.point.vz - root[2], 0});
        const s32 distance = hunter.asked == PROBE_CEILING  ? distanceBetween({way.vx, way.vy, 0}, {})
                             : hunter.asked == PROBE_BEHIND ? distanceBetween({way.vx, 0, way.vz}, {})
                                                            : 1;
        // A wall at distance 0 must still differ from the 0 for nothing there.
        return std::max(distance, 1);
    }
    return 0;
}

void pauseAttacks(Hunter& hunter, s16 least) {
    // Two draws, from 0 to 63 and from 0 to 15: with `least` 60 it waits 60 to 138 frames.
    const s32 first = randomNext() & 63, second = randomNext() & 15;
    hunter.pause = static_cast<s16>(least + first + second);
}

} // namespace stalker
