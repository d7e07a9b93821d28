// The zebra stalker: its data, how it is spawned and hit, and how it fades.
#include "actors/actor_400600/actor_400600.h"

#include "actors/beasts.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/light/lights.h"
#include "main/tasks/is_here.h"
#include "main/tasks/session.h"
#include "shared/creatures/stalker/stalker_clips.h"
#include "shared/grips/hold_release.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/limb_shadows.h"
#include "shared/kit/own_sounds.h"
#include "shared/moves/give_way.h"
#include "stages/saltreach/saltreach_areas.h"

namespace actor_400600 {

namespace {

// Describes the creature to the shared hunter code: models, clips, attacks and callbacks are
// gathered in _gKind, which _spawn passes to hunterBegin. The task starts in _spawn, which leaves
// it hidden and picks the next state from the spawn argument. hide and show only start a fade by
// setting fields in Work; changeCloak then carries it on a frame at a time. _draw takes the shade
// that results for the shadows under the limbs.
CY_MODEL("actor_400600", _gStalkerZebraBody, PARTS);
CY_MODEL("actor_400600", _gStalkerZebraBurstHead, 1);
CY_MODEL("actor_400600", _gStalkerBurstTorso, 1);
CY_MODEL("actor_400600", _gStalkerBurstChunk, 1);
CY_MODEL("actor_400600", _gStalkerBurstHandLeft, 1);
CY_MODEL("actor_400600", _gStalkerZebraBurstHandRight, 1);
CY_MODEL("actor_400600", _gStalkerZebraBurstFootLeft, 1);
CY_MODEL("actor_400600", _gStalkerBurstFootRight, 1);
CY_MODEL("actor_400600", _gStalkerZebraBurstArmRight, 1);
CY_MODEL("actor_400600", _gStalkerZebraBurstArmLeft, 1);

STALKER_CLIP("actor_400600", _gStalkerZebraBiteClip);
STALKER_CLIP("actor_400600", _gStalkerZebraBiteReleaseClip);
STALKER_CLIP("actor_400600", _gStalkerZebraBodyAnim33Clip);
STALKER_CLIP("actor_400600", _gStalkerZebraLedgeDropClip);
STALKER_CLIPS(_gClips, "actor_400600", Zebra, ZebraBody, &_gStalkerZebraBiteClip,
              &_gStalkerZebraBiteReleaseClip, nullptr, nullptr, &_gStalkerZebraBodyAnim33Clip,
              &_gStalkerZebraLedgeDropClip);

// These values are indexes into _gHeldClips, whose entry 0 stays null, so the enum and the array
// must change together.
enum HeldClip : s16 { HELD_IS_BITTEN = 1, HELD_IS_RELEASED };
CY_CLIP("actor_400600", _gStalkerZebraPlayerBittenClip, KESRA_PARTS);
CY_CLIP("actor_400600", _gStalkerZebraPlayerBiteReleaseClip, KESRA_PARTS);
AnimationSet* _gHeldClips[KESRA_BANK_SETS] = {nullptr, &_gStalkerZebraPlayerBittenClip,
                                              &_gStalkerZebraPlayerBiteReleaseClip};

// Indexes into _gAttacks: the bite in _gKind names ATTACK_BITE and so gets the second entry, with
// power 10.
enum Attack : s16 { ATTACK_BLADE, ATTACK_BITE };
constexpr DamageAttack _gAttacks[] = {{.power = 26, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS},
                                      {.power = 10, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS}};
constexpr EnemyParams _gParams = {.attacks = _gAttacks,
                                  .hpMax = 180,
                                  .exp = 106,
                                  .bp = 36,
                                  .mp = 5,
                                  .critChance = 100,
                                  .buildupSteps = 10,
                                  .damageOverTimeChance = 100,
                                  .damageOverTimeTicks = 10};

TaskDesc _gBlades[SIDES] = {bladeRow(&_gStalkerZebraBurstArmRight), bladeRow(&_gStalkerZebraBurstArmLeft)};
// A blast throws one chunk for each entry, and the test for its death counts 4 of them.
constexpr BodyPiece _gPieces[] = {{.model = &_gStalkerZebraBurstHead, .joint = NECK},
                                  {.model = &_gStalkerBurstChunk, .joint = SPINE},
                                  {.model = &_gStalkerBurstHandLeft, .joint = LEFT_SHIN},
                                  {.model = &_gStalkerBurstFootRight, .joint = LEFT_ARM}};

constexpr s16 SHADOW_WIDTH = 128;
/// On a floor: a bone for each arm and leg.
constexpr LimbShadow _gFloorShadows[] = {{CHEST, LEFT_SHOULDER, SHADOW_WIDTH},
                                         {LEFT_SHOULDER, LEFT_HAND, SHADOW_WIDTH},
                                         {CHEST, RIGHT_SHOULDER, SHADOW_WIDTH},
                                         {RIGHT_SHOULDER, RIGHT_HAND, SHADOW_WIDTH},
                                         {HIPS, HEAD, SHADOW_WIDTH},
                                         {HIPS, RIGHT_THIGH, SHADOW_WIDTH},
                                         {RIGHT_THIGH, RIGHT_FOOT, SHADOW_WIDTH},
                                         {HIPS, LEFT_THIGH, SHADOW_WIDTH},
                                         {LEFT_THIGH, LEFT_FOOT, SHADOW_WIDTH}};

constexpr u8 CHARRED = 2; // colour modes: what is see-through is dark, too
constexpr u8 PLAIN = 0;

// --- It is hit, and gives way

HitAnswer _answerTo(Enemy*, Hunter&, const CreatureHit& hit) {
    constexpr s32 HEAVY = 100;
    return answerToHit(hit, HEAVY);
}

/// The planted hand moves along.
void _giveWay(Enemy*, Task* task, Hunter& zebra) {
    const VECTOR3 step = giveWay(rootOf(task), zebra.hit, zebra.hit, {.wasAt = zebra.wasAt});
    // Only x and z follow the push; the anchor keeps its height.
    zebra.anchor.vx += step.vx;
    zebra.anchor.vz += step.vz;
}

// --- It is seen, or not

void _draw(Enemy*, Task* task, Hunter& hunter) {
    const Work& zebra = static_cast<Work&>(hunter);
    const u8 shade = static_cast<u8>(zebra.shade);
    // Whatever is attached to the body takes over its flags, so it hides and fades together with
    // it.
    attachedPartsSetFlags(task, task->extra.tmd->flags);
    if (zebra.isOnWall) {
        drawLimbShadowsOnWall(task, LIMB_SHADOWS<SHADOW_WIDTH>, zebra.shadowY, {shade, shade, shade});
    } else {
        drawLimbShadows(task, zebra.kind->shadows, zebra.shadowY, shade);
    }
}

void _showCorpse(Enemy* enemy, Task*, Hunter& zebra, CorpseStep step) {
    // Each step of the corpse changes only what differs from the one before. One that died cloaked
    // is first made plain and visible, then turns see-through again to fade, and its shadows fade
    // out while it sinks.
    switch (step) {
    case CORPSE_LIES:
        // look is 0 after the first time, so the colour mode isn't set again in each frame it lies
        // there.
        if (zebra.look) {
            worldCoordSetActorColorMode(enemy, PLAIN);
            zebra.look = 0;
        }
        return;
    case CORPSE_FADES:
        worldCoordSetActorColorMode(enemy, CHARRED);
        zebra.look = TMD_SEMI_TRANSPARENT;
        return;
    case CORPSE_SINKS:
        zebra.shade = eased(zebra.shade, 0, 2);
        return;
    case CORPSE_IS_HIDDEN:
        // wake reads this, so one death brings those still waiting into the fight, however far
        // away she is.
        gSceneCombatState.zebraStalkerDeathAlert = 1;
        return;
    }
}

// behaviors is matched by position, from waitUnseen to hideFromHer, so a new behaviour must be
// added at its own place. workBytes has to be the size of Work, since the callbacks cast the
// Hunter they get back to Work.
constexpr HunterKind _gKind = {
    .stalker = {.params = &_gParams,
                .clips = _gClips,
                .blades = _gBlades,
                .blade = {.hinge = 512, .spheres = {{512, 400}}},
                .pieces = _gPieces,
                .shadows = _gFloorShadows,
                .sounds = 0x40060000,
                .waterSounds = 0x404A0000,
                .corpse = {.burns = 8, .fireSize = 4, .sinks = 17, .stays = 151}},
    .behaviors = {waitUnseen, wake, walk, flinch, recoil, stayStunned, strikeLeft, strikeRight, seize,
                  leapBack, crawlOnBack, rightItself, leapUp, drop, fallDown, lieFelled, leaveCeiling,
                  hideFromHer},
    .bite = {.clips = _gHeldClips,
             .held = HELD_IS_BITTEN,
             .released = HELD_IS_RELEASED,
             .bites = CLIP_BITES,
             .letsGo = CLIP_ENDS_BITE,
             .presses = 8,
             .rounds = 3,
             .attack = ATTACK_BITE,
             .frames = {13, 26},
             .above = 900,
             .windUp = 16,
             .onlyAhead = true},
    .findTarget = findTarget,
    .show = show,
    .changeCloak = changeCloak,
    .answerTo = _answerTo,
    .giveWay = _giveWay,
    .draw = _draw,
    .showCorpse = _showCorpse,
    .workBytes = sizeof(Work),
    .burns = true,
    .bladeOnAt = 21,
    .strikePause = 45,
    .flinchesStriking = true,
    .leapsBack = 3000,
    .climbPause = 210,
    .climbPauseMore = 31,
    .rightsItselfOnFoot = true,
    .diesFallen = CLIP_KNOCKDOWN_ON_BACK,
};

// --- It is spawned

void _loadSounds() {
    constexpr u8 FILES = 40, BANK = 6;
    // Both the room and its variant must match; the water hole in another variant loads with 1
    // like everywhere else.
    const bool isWet =
        isHere(STAGE_SALTREACH_NIGHT, area::SaltreachWaterHole) && gGameSession->location.variant == 1;
    loadOwnSounds(FILES, isWet ? 2 : 1, BANK);
}

// Chosen once, at the spawn, as the radius of the body around its chest: 608 in the two motel
// rooms, 512 elsewhere.
u16 _radius() {
    const bool isWide = isHere(STAGE_SALTREACH_NIGHT, area::SaltreachMotelBalcony) ||
                        isHere(STAGE_SALTREACH_NIGHT, area::SaltreachMotelLoft);
    return isWide ? 608 : 512;
}

void _spawn(Enemy* enemy, Task* task) {
    constexpr TaskState ENTRANCES[] = {TASK_COMES_OVER_WALL, TASK_DROPS_IN, TASK_DROPS_OVER_LEDGE,
                                       TASK_DROPS_THROUGH_ROOF, TASK_FOLLOWS};
    Work* const zebra = enemyAllocWork<Work>(enemy, task);
    // Without its work nothing below can be set up, so the task is left as it was.
    if (!zebra) {
        return;
    }
    task->release = holdRelease<Work, PLAYER_ACTOR_END_SCRIPTED_DEFAULT>;
    _loadSounds();
    hunterBegin(enemy, task, *zebra, _gKind,
                {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                 .frame = CHEST,
                 .pos = {0, 150, 272, 0},
                 .radius = _radius(),
                 .key = WORLD_COLLISION_KIND_ENEMY << 16 | 6,
                 .flags = WORLD_COLLISION_BODY_PAIR_ENABLED | WORLD_COLLISION_BODY_GRID_ENABLED});
    zebra->hits.effect = {.coord = &partOf(task, CHEST), .spawnArgLo = 768, .spawnArgHi = 2};
    // It starts as if a fade to hidden had already ended: cloaked, with isFading left alone. The
    // model's flags are set along with look, so they already say hidden when the spawn ends.
    worldCoordSetActorColorMode(enemy, CHARRED);
    zebra->isCloaked = true;
    task->extra.tmd->flags = zebra->look = TMD_HIDDEN;

    // The entrance is in bits 4 to 7 of the mode. 0x50 gives 5, which is ENTRANCES[4],
    // TASK_FOLLOWS. 0 and anything above 5 mean that it is simply there.
    const u32 entrance = task->spawnArg1.value >> 4 & 15;
    zebra->isInWater = entrance == 1;
    const bool isThere = entrance == 0 || entrance > std::size(ENTRANCES);
    task->state = isThere ? s32{TASK_LIVES} : s32{ENTRANCES[entrance - 1]};
}

// Indexed by the task's state, so the order must be that of TaskState. The last five are the
// entrances, in the same order as in ENTRANCES.
constexpr EnemyTaskFunc _gStates[TASK_STATES] = {_spawn,         hunterLive,      hunterDie,
                                                 hunterStayGone, comeOverWall,    dropIn,
                                                 dropOverLedge,  dropThroughRoof, follow};

} // namespace

// --- Its cloak

void hide(Enemy* enemy, Task*, Work& zebra) {
    // A second call changes nothing, so the fade isn't begun again. It can still be locked on to
    // until changeCloak has finished.
    if (!zebra.isCloaked) {
        zebra.isCloaked = zebra.isFading = true;
        zebra.fadeFrames = 0;
        zebra.look = TMD_SEMI_TRANSPARENT;
        worldCoordSetActorColorMode(enemy, CHARRED);
    }
}

void show(Enemy* enemy, Task*, Hunter& hunter) {
    Work& zebra = static_cast<Work&>(hunter);
    // Called during a fade to hidden, this turns it round: the frames start again from 0, but the
    // shade goes on from where it is.
    if (zebra.isCloaked) {
        zebra.isCloaked = false;
        zebra.isFading = true;
        zebra.fadeFrames = 0;
        zebra.look = TMD_SEMI_TRANSPARENT;
        worldCoordSetActorColorMode(enemy, PLAIN);
        // It can be locked on to from the first frame of its return, not only once it is fully
        // visible.
        enemy->node.state.parts.flags = WORLD_TARGET_KEEP_SCANNED;
    }
}

void changeCloak(Enemy* enemy, Task*, Hunter& hunter) {
    constexpr s16 HIDES = 18, SHOWS = 32;
    Work& zebra = static_cast<Work&>(hunter);
    if (!zebra.isFading) {
        return;
    }
    // isCloaked gives the direction, towards 0 or towards SHADOW, each at its own rate.
    zebra.shade = zebra.isCloaked ? eased(zebra.shade, 0, 3) : eased(zebra.shade, SHADOW, 5);
    // The count goes up before the test, so the 18th call ends a hiding and the 32nd a showing.
    if (++zebra.fadeFrames < (zebra.isCloaked ? HIDES : SHOWS)) {
        return;
    }
    zebra.isFading = false;
    if (zebra.isCloaked) {
        // Set outright, as the easing may not have arrived at 0 in 18 frames.
        zebra.shade = 0;
        zebra.look = TMD_HIDDEN;
        // While it burns it stays a target even when hidden.
        enemy->node.state.parts.flags =
            zebra.burning ? WORLD_TARGET_KEEP_SCANNED : WORLD_TARGET_NOT_LOCKABLE | WORLD_TARGET_KEEP_SCANNED;
    } else {
        zebra.look = 0;
    }
}

} // namespace actor_400600

TaskDesc gActor400600ZebraStalkerTaskDesc =
    creatureRow<actor_400600::_gStates>(&actor_400600::_gStalkerZebraBody);
