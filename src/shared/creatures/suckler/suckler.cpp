// The frame around a suckler's states: its clips, bodies and hits, and what scripts tell it.
#include "shared/creatures/suckler/suckler.h"

#include "gameplay/combat/damage.h"
#include "gameplay/effects/effect_draw.h"
#include "main/models/gfx.h"
#include "shared/kit/creature_messages.h"
#include "shared/kit/joints.h"
#include "shared/moves/contact.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace suckler {

namespace {

constexpr s32 BODY_KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 12;
// Stands at its feet. sucklerWalk() uses the contacts of this body to push it off walls.
constexpr BodySpec _gGrid = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .pos = {0, -52, 0, 0},
    .radius = 180,
    .key = BODY_KEY,
    .flags = WORLD_COLLISION_BODY_GRID_ENABLED,
};
// Sits on its head. Its contacts serve both _takeHit() and sucklerGiveWay().
constexpr BodySpec _gHit = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .frame = SUCKLER_HEAD,
    .pos = {0, -360, 0, 0},
    .radius = 360,
    .key = BODY_KEY,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
constexpr BodySpec _gBlow = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS, .radius = 1280};
constexpr BodySpec _gWave = {.list = WORLD_COLLISION_LIST_BLASTS, .radius = 128};

constexpr HitAnchor FRONT = {{80, -180, 330, 0}, SUCKLER_HEAD},
                    OTHER_FRONT = {{-60, -150, 300, 0}, SUCKLER_HEAD};
// Where the hit effect appears, by the side from which the hit came. The front has four places and
// fills them with two anchors in turn.
constexpr HitAnchors _gHitAnchors = {
    .front = {FRONT, OTHER_FRONT, FRONT, OTHER_FRONT},
    .left = {{{-100, 0, 0, 0}, SUCKLER_LEFT}, {{-120, 0, 100, 0}, SUCKLER_LEFT}},
    .right = {{{100, 0, 0, 0}, SUCKLER_RIGHT}, {{120, 0, 100, 0}, SUCKLER_RIGHT}},
    .rear = {{{2, -50, -50, 0}, SUCKLER_HEAD}, {{0, 0, -180, 0}, SUCKLER_TRUNK}},
};

constexpr s32 PATROL_REACH = 1000; // ahead and back
constexpr s16 PAUSED_SHADOW = 384;

/// Those of the room: on its root they would swell with it.
template <s32 CONTACTS>
void _linkInRoom(const Task* task, CreatureBody<CONTACTS>& body, const BodySpec& shape) {
    linkBody(task, body, shape);
    // Set after linkBody(), so that it stands whatever coord the link has chosen.
    body.body.coord = &gGfxViewCoord;
}

// Lays two points on the line it faces, at the height of its home. Sines are in 4096ths: at yaw 0,
// x is 0 and z is 1000, so the points lie 1000 ahead of home and 1000 behind, 2000 apart.
void _choosePatrol(SucklerWork& suckler, const MATRIX& root) {
    const s32 yaw = headingOf(root);
    const s32 x = rsin(yaw) * PATROL_REACH >> 12, z = rcos(yaw) * PATROL_REACH >> 12;
    suckler.home = placeOf(root);
    const VECTOR3& home = suckler.home;
    suckler.patrol[0] = {home.vx + x, home.vy, home.vz + z};
    suckler.patrol[1] = {home.vx - x, home.vy, home.vz - z};
}

/// False when it does nothing in this frame.
bool _isRunning(const Task* task, const SucklerWork& suckler) {
    u16& flags = task->extra.tmd->flags;
    const u8 control = gSceneCombatState.actorControl;
    if (control == SCENE_COMBAT_ACTORS_HIDDEN) {
        flags |= TMD_HIDDEN;
        return false;
    }
    const bool isPaused = control == SCENE_COMBAT_ACTORS_PAUSED;
    // These states are shown anew in each frame, even during a pause, when the shadow takes a
    // fixed size. A state that shows itself keeps its flags as they are while paused.
    if (!suckler.kind->states[suckler.state].showsItself) {
        flags = 0;
        const VECTOR3 place = placeOf(rootOf(task).workm);
        effectDrawGroundShadow(&place, isPaused ? PAUSED_SHADOW : suckler.kind->shadow,
                               gRoomEffectState->groundShadowShade);
    } else if (!isPaused) {
        flags &= static_cast<u16>(~TMD_HIDDEN); // unless its state hides it again
    }
    return !isPaused;
}

/// One a frame.
void _takeHit(Enemy* enemy, Task* task, SucklerWork& suckler) {
    const SucklerKind& kind = *suckler.kind;
    const WorldCollisionContact* const contact = findAttack(suckler.hit.contacts, kind.contacts);
    if (!contact) {
        return;
    }
    const CreatureHit hit = readHit(*contact, 0);
    GfxCoord& root = rootOf(task);
    // The state has run before this and may have moved the root. It is composed again so that the
    // side of the hit is reckoned from where it stands now.
    root.composeStamp = 0;
    actorRenderComposeCoord(&root);
    const HitAnchor& anchor = hitAnchorFor(_gHitAnchors, contactTurn(root, *contact));
    // Kept in its work and not on the stack, so the address handed to the effect outlasts this
    // call.
    suckler.hitEffect = {.coord = &partOf(task, SUCKLER_TRUNK), .spawnArgLo = 128, .spawnArgHi = 2};
    effectSpawnHit(damageGetPlayerAttackEffectId(hit.key), &partOf(task, anchor.joint), &anchor.at,
                   &suckler.hitEffect);
    if (kind.hurtSound) {
        enemySound(enemy, kind.hurtSound, root);
    }
    if (kind.givesLife) {
        // Reckoned before hurtEnemy(), while hp is still what it was before the hit.
        damageAccumulateLifeDrainHp(enemy, hit.key, hit.damage, 0);
    }
    hurtEnemy(enemy, hit.damage);
    if (enemy->hp <= 0) {
        enemy->spawnState = 0;
        // The state of this frame has already run, so dying begins in the next one. With hp used
        // up, sucklerUpdate() takes no more hits, and this happens once.
        suckler.become(SUCKLER_DIES);
    }
}

void _sound(const Enemy* enemy, const Task* task, SucklerWork& suckler) {
    const SucklerKind& kind = *suckler.kind;
    const s16 clip = suckler.clips.playing;
    playCues(enemy, task, kind.steps, clip, suckler.clips.context, suckler.steps);
    constexpr s32 SOUND_SLEEP = 0x400C0005;
    // One that snores is heard at each loop of its sleeping clip, the others when the settling
    // clip has ended.
    if (kind.snores ? clip == SUCKLER_SLEEP && suckler.hasLooped()
                    : clip == SUCKLER_SETTLE && suckler.hasEnded()) {
        enemySound(enemy, SOUND_SLEEP, rootOf(task));
    }
}

} // namespace

// The order counts: the kind must be in place before its clips and contacts are used, and the
// clips must be bound before sucklerPlay() starts one. The patrol is laid out from the root as
// enemyBegin() has left it.
void sucklerBegin(Enemy* enemy, Task* task, SucklerWork& suckler, const SucklerKind& kind) {
    enemyBegin(
        enemy, task, *kind.params,
        {.frame = SUCKLER_HEAD, .contacts = suckler.hit.contacts, .lockState = WORLD_TARGET_NOT_LOCKABLE});
    task->msgTable = kind.messages;
    suckler.kind = &kind;
    GfxCoord& root = rootOf(task);
    root.parent = &gGfxViewCoord;
    creatureLinkBody(task, suckler.grid.body, suckler.grid.contacts, kind.contacts, _gGrid);
    creatureLinkBody(task, suckler.hit.body, suckler.hit.contacts, kind.contacts, _gHit);
    _linkInRoom(task, suckler.blow, _gBlow);
    _linkInRoom(task, suckler.wave, _gWave);

    // Several never walk in step.
    const s32 number = enemy->placeKey >> 12;
    // The number of its place sets its pace: 5 gives +5, 6 gives -3, and 0 the plain rate.
    // sucklerAnimate() adds the bias of the state to it.
    suckler.rate = static_cast<s16>(ANIMATION_RATE_ONE + (number & 1 ? number : -number / 2));
    clipRigBind(suckler.clips, kind.clips, task, suckler.slots, suckler.poses);
    sucklerPlay(suckler, SUCKLER_HANG);
    relight(enemy, task);
    _choosePatrol(suckler, root.coord);
    // A high half of 1 lets it begin asleep. Any other value sends it on patrol.
    suckler.state = task->spawnArg1.halves.high == 1 ? SUCKLER_SLEEPS : SUCKLER_PATROLS;
    // No state has this number, so the first update that runs finds the state new.
    suckler.previousState = -1;
}

void sucklerUpdate(Enemy* enemy, Task* task) {
    SucklerWork& suckler = workOf<SucklerWork>(task);
    rootOf(task).composeStamp = 0;
    relight(enemy, task);
    if (_isRunning(task, suckler)) {
        // Reckoned once, before the state runs. A become() later in the frame is therefore seen as
        // new in the next one, and a pause doesn't use up the first frame.
        suckler.isNew = suckler.state != suckler.previousState;
        suckler.previousState = suckler.state;
        suckler.kind->states[suckler.state].run(enemy, task);
        if (suckler.kind->afterState) {
            suckler.kind->afterState(enemy, task);
        }
        if (enemy->hp > 0) {
            _takeHit(enemy, task, suckler);
        }
        _sound(enemy, task, suckler);
    }
    // Done even when it is hidden or paused, so that old touches don't count once it runs again.
    worldCollisionClearContacts(suckler.grid.contacts);
    worldCollisionClearContacts(suckler.hit.contacts);
    worldCollisionClearContacts(suckler.blow.contacts);
    // Cleared a second time, since _takeHit() may have composed the root in between.
    rootOf(task).composeStamp = 0;
}

void sucklerPlay(SucklerWork& suckler, s16 clip, s16 rateBias) {
    suckler.rateBias = rateBias;
    suckler.clips.restart(clip);
    // Begins the clip at once, so its loops and step cues start afresh in this same frame.
    sucklerAnimate(suckler);
}

void sucklerAnimate(SucklerWork& suckler) {
    // When a clip has just been restarted, this frame only sets it up and clears what was counted
    // for the last one. Ticking starts with the next call.
    if (clipRigBegin(suckler.clips)) {
        suckler.loops = 0;
        suckler.steps = {};
        return;
    }
    // The sum is cut to eight bits, so pace and bias together must stay between -128 and 127.
    clipRigTick(suckler.clips, static_cast<s8>(suckler.rate + suckler.rateBias));
    suckler.loops += suckler.hasLooped();
}

void sucklerTakeUp(Enemy* enemy, Task* task, s16 clip, s16 rateBias) {
    SucklerWork& suckler = workOf<SucklerWork>(task);
    setLockable(enemy, true);
    task->extra.tmd->flags = 0;
    suckler.hit.body.coord = &partOf(task, _gHit.frame); // a scene may have put it elsewhere
    suckler.hit.body.pos = _gHit.pos;
    // Comes after the body is back on the head, so it is never switched on in the place where a
    // scene had put it.
    sucklerSetBodies(suckler, true);
    sucklerPlay(suckler, clip, rateBias);
}

void sucklerSetBodies(SucklerWork& suckler, bool areOn) {
    setGridOn(suckler.grid.body, areOn);
    setBodyOn(suckler.hit.body, areOn);
    // Whoever bursts must switch on its blow and wave after this call, as it puts them out in both
    // cases.
    setBodyOn(suckler.blow.body, false);
    setBodyOn(suckler.wave.body, false);
}

bool sucklerWalk(Task* task, const VECTOR3& place, s32 most, s32 step) {
    const SucklerWork& suckler = workOf<SucklerWork>(task);
    GfxCoord& root = rootOf(task);
    // Turns first and then steps along the new heading, even if it doesn't face the place yet.
    // With 300 to turn and a `most` of 64, it turns by 64 and walks a curve.
    faceYaw(root, headingOf(root.coord) + std::clamp(turnTo(root, place), -most, most));
    stepForward(root, step);
    // Comes after the step, so that a step into a wall is undone in the same frame.
    return pushOffWalls(root, suckler.grid.contacts, suckler.kind->contacts, nullptr);
}

void sucklerGiveWay(Task* task) {
    SucklerWork& suckler = workOf<SucklerWork>(task);
    const SucklerKind& kind = *suckler.kind;
    // stepAside() stands first because it does the moving: kinds that don't dread a touch must
    // give way too.
    if (stepAside(rootOf(task), suckler.hit.contacts, kind.contacts) && kind.dreadsTouch) {
        suckler.become(SUCKLER_DIES);
    }
}

s32 sucklerSetVisibility(Task* task, u32 mode) {
    const bool isSpent = workOf<SucklerWork>(task).isSpent;
    // Only the order to show is turned down, with 0 as the answer. Other modes still go through
    // for one that is spent.
    return isSpent && mode == ACTOR_DRAW_SHOW
               ? 0
               : actorMsgSetVisibility<SucklerWork, SUCKLER_PATROLS>(task, mode);
}

} // namespace suckler
