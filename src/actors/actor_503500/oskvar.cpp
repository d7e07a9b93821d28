// Oskvar's parts: what each bears and pays, where it hangs, and what torso and parts tell each other.
#include "actors/actor_503500/oskvar.h"

#include "actors/actor_503500/arm.h"
#include "actors/actor_503500/chain.h"
#include "actors/actor_503500/emitter.h"
#include "actors/actor_503500/flash.h"
#include "actors/actor_503500/shot.h"
#include "actors/actor_503500/torso.h"
#include "actors/bosses.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/kit/attach.h"
#include "shared/kit/joints.h"

#include <algorithm>
#include <numeric>

namespace actor_503500 {
namespace {

constexpr s32 ARM_PARTS = 4, CHAIN_PARTS = 9;
CY_MODEL("actor_503500", _gOskvarTorso, TORSO_PARTS);
CY_MODEL("actor_503500", _gOskvarPinkFlashEmitter, 1);
CY_MODEL("actor_503500", _gOskvarArmRight, ARM_PARTS);
CY_MODEL("actor_503500", _gOskvarArmLeft, ARM_PARTS);
CY_MODEL("actor_503500", _gOskvarLargeChainRight, CHAIN_PARTS);
CY_MODEL("actor_503500", _gOskvarLargeChainLeft, CHAIN_PARTS);
CY_MODEL("actor_503500", _gOskvarLungingChainRight1, CHAIN_PARTS);
CY_MODEL("actor_503500", _gOskvarLungingChainRight2, CHAIN_PARTS);
CY_MODEL("actor_503500", _gOskvarLungingChainLeft1, CHAIN_PARTS);
CY_MODEL("actor_503500", _gOskvarLungingChainLeft2, CHAIN_PARTS);

// For parts that draw nothing themselves: their flesh belongs to the torso's mesh, and they bring
// only a frame.
constexpr TaskDesc _part(TaskFunc task) {
    return taskRowWithCoord(TASK_PRIORITY_CREATURE, task);
}
/// It sees to its buffer itself.
constexpr TaskDesc _part(TaskFunc task, TmdSource* model) {
    return {
        .header = {.fields = {TASK_BODY_MODEL | TASK_DESC_SKIP_AUTO_MODEL_BUFFER, TASK_PRIORITY_CREATURE}},
        .callback = task,
        .data = {.model = model}};
}

// --- Where they hang

constexpr SVECTOR CHAIN_ROOT_RIGHT = {1300, -1468, -2700, 0}, CHAIN_ROOT_LEFT = {-1300, -1468, -2700, 0};

// Indexed by Slot like PARAMS and gActor503500EnemyTaskDescs, so a new slot needs an entry in the
// same place of each. Entry and .row have to name the same slot, since spawnPart looks up by slot.
// The torso's entry is empty, as it hangs from nothing here.
constexpr AttachedPart _gJoints[SLOTS] = {
    {},
    {.row = SLOT_PINK_FLASH_EMITTER, .joint = HEAD, .depth = 19, .offset = {0, -80, 596, 0}},
    {.row = SLOT_LARGE_CHAIN_RIGHT, .joint = TRUNK, .depth = 18, .offset = CHAIN_ROOT_RIGHT},
    {.row = SLOT_LARGE_CHAIN_LEFT, .joint = TRUNK, .depth = 18, .offset = CHAIN_ROOT_LEFT},
    {.row = SLOT_LARGE_ORB_EMITTER_RIGHT, .joint = RIGHT_SHOULDER},
    {.row = SLOT_LARGE_ORB_EMITTER_LEFT, .joint = LEFT_SHOULDER},
    {.row = SLOT_REAR_PART, .joint = REAR},
    {.row = SLOT_CHAIN_BASE_RIGHT, .joint = TRUNK},
    {.row = SLOT_CHAIN_BASE_LEFT, .joint = TRUNK},
    {.row = SLOT_SMALL_ORB_EMITTER, .joint = TRUNK},
    {.row = SLOT_ARM_RIGHT, .joint = RIGHT_SHOULDER, .depth = 19},
    {.row = SLOT_ARM_LEFT, .joint = LEFT_SHOULDER, .depth = 19},
    {.row = SLOT_YELLOW_FLASH_EMITTER, .joint = HEAD},
    {.row = SLOT_LUNGING_CHAIN_RIGHT_1, .joint = TRUNK, .depth = 18, .offset = CHAIN_ROOT_RIGHT},
    {.row = SLOT_LUNGING_CHAIN_RIGHT_2, .joint = TRUNK, .depth = 18, .offset = CHAIN_ROOT_RIGHT},
    {.row = SLOT_LUNGING_CHAIN_LEFT_1, .joint = TRUNK, .depth = 18, .offset = CHAIN_ROOT_LEFT},
    {.row = SLOT_LUNGING_CHAIN_LEFT_2, .joint = TRUNK, .depth = 18, .offset = CHAIN_ROOT_LEFT},
};

// --- What they bear and pay

constexpr EnemyParams _emitter(u16 hpMax, u16 exp, u16 bp) {
    return {.hpMax = hpMax, .exp = exp, .bp = bp, .critChance = 100};
}
// No exp or bp: breaking a chain pays nothing. Large chains leave attacks null.
constexpr EnemyParams _chain(u16 hpMax, const DamageAttack* attacks = nullptr) {
    return {.attacks = attacks,
            .hpMax = hpMax,
            .critChance = 100,
            .buildupSteps = 10,
            .damageOverTimeChance = 100,
            .damageOverTimeTicks = 10};
}
constexpr EnemyParams _gArm = {
    .attacks = ARM_ATTACKS, .hpMax = 1000, .exp = 1000, .bp = 5000, .critChance = 100};

} // namespace

constinit const EnemyParams PARAMS[SLOTS] = {
    {.hpMax = 3500, .exp = 300, .bp = 500, .mp = 200, .critChance = 250, .buildupSteps = 3},
    _emitter(1500, 100, 500), // pink flash
    _chain(500),
    _chain(500),
    _emitter(700, 0, 0), // large orbs
    _emitter(700, 0, 0),
    _emitter(1500, 700, 2000), // rear part
    _emitter(700, 800, 3000),  // chain bases
    _emitter(700, 800, 3000),
    _emitter(1500, 200, 500), // small orbs
    _gArm,
    _gArm,
    _emitter(700, 100, 500), // yellow flash
    _chain(100, LUNGING_CHAIN_ATTACKS),
    _chain(100, LUNGING_CHAIN_ATTACKS),
    _chain(100, LUNGING_CHAIN_ATTACKS),
    _chain(100, LUNGING_CHAIN_ATTACKS),
};

// --- What torso and parts tell each other

void setBusy(Slot slot, bool isBusy) {
    // Without a torso this does nothing, like the other setters below, so a part may call it after
    // the torso has gone.
    if (Torso* const body = torso()) {
        body->isBusy[slot] = isBusy;
    }
}

void emptySlot(Slot slot) {
    if (Torso* const body = torso()) {
        body->parts[slot] = nullptr;
    }
}

void forgetPart(Slot slot, const Task* part) {
    const Torso* const body = torso();
    // A slot may have been emptied and filled again while the old part's task was still dying.
    // Comparing the task keeps the old one from wiping out its successor.
    if (body && body->parts[slot] && body->parts[slot]->task == part) {
        emptySlot(slot);
    }
}

bool isSlotEmpty(Slot slot) {
    const Torso* const body = torso();
    // No torso counts as an empty slot.
    return !body || !body->parts[slot];
}

Enemy* spawnPart(Slot slot) {
    Torso* const body = torso();
    if (!body) {
        return nullptr;
    }
    // Set before the part is attached, so it stays true even if that fails. The slot keeps its
    // earlier content then.
    body->hasCome[slot] = true;
    Enemy* const part = attachEnemy(enemyOf(torsoTask()), gActor503500EnemyTaskDescs, _gJoints[slot]);
    if (part) {
        body->parts[slot] = part;
    }
    return part;
}

void tellPartLost() {
    if (Torso* const body = torso()) {
        body->enter(LOST_A_PART);
    }
}

bool isInterrupted() {
    const Torso* const body = torso();
    // Without a torso nothing counts as interrupted, so flashes on their way run to their end.
    return body && (body->state == LOST_A_PART || body->state == IS_STUNNED || body->state == IS_BEATEN);
}

bool isDefeated() {
    const Torso* const body = torso();
    // This is the torso's isBeaten flag, which is separate from the state IS_BEATEN that
    // isInterrupted looks at.
    return body && body->isBeaten;
}

s16 playerBearing() {
    const Torso* const body = torso();
    // The value the torso has stored, or 0 without one. measurePlayerBearing works it out anew
    // from where a task stands now.
    return body ? body->bearing : s16{0};
}

s16 measurePlayerBearing(const Task* task) {
    const MATRIX root = inRoom(rootOf(task));
    return bearingFrom(headingOf(root), placeOf(root));
}

void playTorso(TorsoClip clip, s8 rate) {
    if (Torso* const body = torso()) {
        torsoPlays(torsoTask(), *body, clip, rate);
    }
}

bool isTorsoClipOver(TorsoClip clip) {
    const Torso* const body = torso();
    // True without a torso, so attacks that wait for a clip come to their end instead of hanging.
    return !body || isClipOver(*body, clip);
}

void scaleTorsoJoint(s32 joint, const SVECTOR& scale) {
    Torso* const body = torso();
    if (!body) {
        return;
    }
    const VECTOR size = {scale.vx, scale.vy, scale.vz, 0};
    if (joint == REAR) {
        body->rearScale = size;
        body->isRearScaled = true;
    } else if (joint == LEFT_SHOULDER || joint == RIGHT_SHOULDER) {
        // Index 0 is the left shoulder, 1 the right. Joints other than these and the rear are
        // ignored.
        ScaledJoint& shoulder = body->shoulders[joint == RIGHT_SHOULDER];
        shoulder.scale = size;
        shoulder.isOn = true;
    }
}

// --- Effects

namespace {

constexpr s32 MOST_EFFECTS = 8;
// One past the last slot, which is why the array has SLOTS + 1 entries.
constexpr s32 SHOTS = SLOTS; // what all of them show together
u16 _gActor503500EffectBudgetCosts[SLOTS + 1];

} // namespace

void resetEffects() {
    std::ranges::fill(_gActor503500EffectBudgetCosts, u16{0});
}

bool reserveEffects(Slot slot, s32 count) {
    const s32 all = std::reduce(std::begin(_gActor503500EffectBudgetCosts),
                                std::end(_gActor503500EffectBudgetCosts), s32{0});
    // The slot's old booking is taken out first, as the new one replaces it. With 8 booked, 3 of
    // them by this slot, asking for 3 again gives 8 - 3 + 3 = 8 and fits. A slot without a booking
    // that asks for 3 with 6 in use gets 9 and is refused. A refusal leaves the old booking as it
    // was.
    const bool fits = all - _gActor503500EffectBudgetCosts[slot] + count <= MOST_EFFECTS;
    if (fits) {
        _gActor503500EffectBudgetCosts[slot] = static_cast<u16>(count);
    }
    return fits;
}

void releaseEffects(Slot slot) {
    _gActor503500EffectBudgetCosts[slot] = 0;
}

void takeShotEffects(s32 count) {
    // Shots aren't held to MOST_EFFECTS. They may push the sum past it, and then reservations fail
    // until enough is given back.
    _gActor503500EffectBudgetCosts[SHOTS] = static_cast<u16>(_gActor503500EffectBudgetCosts[SHOTS] + count);
}

void giveBackShotEffects(s32 count) {
    // Give back just what was taken: the entry is a u16, so 2 - 3 would turn into 65535 and no
    // slot's reservation would fit any more.
    _gActor503500EffectBudgetCosts[SHOTS] = static_cast<u16>(_gActor503500EffectBudgetCosts[SHOTS] - count);
}

s32 shownEffects() {
    return std::reduce(std::begin(_gActor503500EffectBudgetCosts), std::end(_gActor503500EffectBudgetCosts),
                       s32{0});
}

// --- Attacks

namespace {

constexpr TaskDesc _attack(TaskFunc task) {
    return taskRowWithCoord(TASK_PRIORITY_PROP, task);
}
// Indexed by Attack, so the rows have to keep the order of that enum.
TaskDesc gActor503500AttackTaskDescs[ATTACKS] = {_attack(ballisticShotTask), _attack(lingeringShotTask),
                                                 _attack(pinkFlashTask), _attack(yellowFlashTask),
                                                 _attack(orangeFlashTask)};

} // namespace

Task* spawnAttack(Attack attack, TaskSpawnArg kind, TaskSpawnArg speed) {
    // kind arrives as spawnArg1, and what it means is up to the attack: which half for the pink
    // flash, how many frames the ring grows for the orange one.
    return taskSpawnFromTable(gActor503500AttackTaskDescs, attack, kind, speed);
}

void soundFrom(s32 sound, const GfxCoord& frame) {
    // Pan and depth are worked out from where the frame is at the moment of the call.
    sndEvtRequestScriptStart(sound, worldCoordGetOriginAudioPan(&frame),
                             worldCoordGetOriginAudioDepth(&frame) / 2);
}

} // namespace actor_503500

using namespace actor_503500;

// One row for each Slot, picked by .row of _gJoints. Arms and chains have a model of their own for
// each side, while both sides share a task function.
TaskDesc gActor503500EnemyTaskDescs[SLOTS] = {
    taskRowWithModel(TASK_PRIORITY_CREATURE, torsoRun, &_gOskvarTorso),
    taskRowWithModel(TASK_PRIORITY_CREATURE, pinkFlashEmitterTask, &_gOskvarPinkFlashEmitter),
    _part(largeChainTask, &_gOskvarLargeChainRight),
    _part(largeChainTask, &_gOskvarLargeChainLeft),
    _part(largeOrbEmitterTask),
    _part(largeOrbEmitterTask),
    _part(rearPartTask),
    _part(chainBaseTask),
    _part(chainBaseTask),
    _part(smallOrbEmitterTask),
    _part(armTask, &_gOskvarArmRight),
    _part(armTask, &_gOskvarArmLeft),
    _part(yellowFlashEmitterTask),
    _part(lungingChainTask, &_gOskvarLungingChainRight1),
    _part(lungingChainTask, &_gOskvarLungingChainRight2),
    _part(lungingChainTask, &_gOskvarLungingChainLeft1),
    _part(lungingChainTask, &_gOskvarLungingChainLeft2),
};
