// The ivory stalker: its data, how it hunts and hides, and where it waits.
#include "actors/actor_405800/actor_405800.h"
#include "actors/beasts.h"
#include "stages/shelter/shelter_areas.h"

#include "gameplay/heroine/heroine_clips.h"
#include "main/memory/random.h"
#include "main/sound/stagemusic.h"
#include "main/tasks/session.h"
#include "shared/creatures/stalker/stalker_clips.h"
#include "shared/moves/give_way.h"

#include <algorithm>
#include <cstdlib>

namespace actor_405800 {

namespace {

CY_MODEL("actor_405800", _gStalkerIvoryBody, PARTS);
CY_MODEL("actor_405800", _gStalkerIvoryBurstArmRight, 1);
CY_MODEL("actor_405800", _gStalkerIvoryBurstArmLeft, 1);
CY_MODEL("actor_405800", _gStalkerIvoryBurstHead, 1);
CY_MODEL("actor_400600", _gStalkerBurstTorso, 1);
CY_MODEL("actor_400600", _gStalkerBurstChunk, 1);
CY_MODEL("actor_400600", _gStalkerBurstHandLeft, 1);
CY_MODEL("actor_400600", _gStalkerBurstFootRight, 1);

STALKER_CLIP("actor_405800", _gStalkerIvoryBiteClip);
STALKER_CLIP("actor_405800", _gStalkerIvoryBiteReleaseClip);
// The last two entries must land at the numbers CLIP_BITES and CLIP_ENDS_BITE, 33 and 34, because
// _gKind refers to the bite by those numbers alone.
STALKER_CLIPS(_gClips, "actor_405800", , , nullptr, nullptr, nullptr, nullptr, &_gStalkerIvoryBiteClip,
              &_gStalkerIvoryBiteReleaseClip);

// Places in _gHeldClips: 4 is the bitten clip and 5 the release. Whoever reorders that table must
// change these as well.
enum HeldClip : s16 { HELD_IS_BITTEN = 4, HELD_IS_RELEASED };
CY_CLIP("actor_405800", _gStalkerPlayerGrabbedClip, KESRA_PARTS);
CY_CLIP("actor_405800", _gStalkerPlayerReleasedClip, KESRA_PARTS);
CY_CLIP("actor_405800", _gStalkerPlayerGrabDeathClip, KESRA_PARTS);
CY_CLIP("actor_405800", _gStalkerIvoryPlayerBittenClip, KESRA_PARTS);
CY_CLIP("actor_405800", _gStalkerIvoryPlayerBiteReleaseClip, KESRA_PARTS);
AnimationSet* _gHeldClips[KESRA_BANK_SETS] = {nullptr,
                                              &_gStalkerPlayerGrabbedClip,
                                              &_gStalkerPlayerReleasedClip,
                                              &_gStalkerPlayerGrabDeathClip,
                                              &_gStalkerIvoryPlayerBittenClip,
                                              &_gStalkerIvoryPlayerBiteReleaseClip};

// Rows of _gAttacks. The bite takes row 2, power 12 with paralysis, so a row put in before it
// would change what the bite does.
enum Attack : s16 { ATTACK_BLADE, ATTACK_BITE = 2 };
constexpr DamageAttack _gAttacks[] = {{.power = 30, .reaction = GAME_ACTOR_REACTION_POISON},
                                      {.power = 25, .reaction = GAME_ACTOR_REACTION_CONFUSION},
                                      {.power = 12, .reaction = GAME_ACTOR_REACTION_PARALYSIS}};
constexpr EnemyParams _gParams = {.attacks = _gAttacks,
                                  .hpMax = 1000,
                                  .exp = 600,
                                  .bp = 300,
                                  .mp = 15,
                                  .critChance = 100,
                                  .buildupSteps = 8};

TaskDesc _gBlades[SIDES] = {bladeRow(&_gStalkerIvoryBurstArmRight), bladeRow(&_gStalkerIvoryBurstArmLeft)};
constexpr BodyPiece _gPieces[] = {{.model = &_gStalkerIvoryBurstHead, .joint = HEAD},
                                  {.model = &_gStalkerBurstTorso, .joint = RIGHT_SHIN},
                                  {.model = &_gStalkerBurstChunk, .joint = LEFT_SHIN},
                                  {.model = &_gStalkerBurstHandLeft, .joint = LEFT_ARM}};

// Shared code hands over a plain Hunter. The unchecked cast down holds because spawn allocates a
// Work for whatever runs with _gKind, and workBytes states that size; the same goes for _groundOf.
GlassCloak& _cloakOf(Hunter& ivory) {
    return static_cast<Work&>(ivory).cloak;
}
const Ground& _groundOf(const Hunter& ivory) {
    return *static_cast<const Work&>(ivory).ground;
}

// --- Whom it is after

VECTOR3 _findTarget(const Task*, Hunter& ivory) {
    constexpr s16 NO_ATTACK = 2;
    const Ground& ground = _groundOf(ivory);
    const VECTOR3 her = playerActorPlace();
    // In the passage she is hunted at x 14999 and left alone at 15000, but only once a battle is
    // on: while it is idle her true place is returned wherever she stands, so that _wake can
    // measure her.
    if (her.vx < ground.farEnd || gSceneCombatState.signals.parts.battlePhase == SCENE_COMBAT_BATTLE_IDLE) {
        return her;
    }
    // Set anew on every call. _attacks wants a pause of 0, so nothing is begun against her for as
    // long as she stays beyond farEnd.
    ivory.pause = NO_ATTACK;
    return {ground.back.vx, her.vy, ground.back.vz};
}

// --- How it attacks

constexpr s32 STRIKES_WITHIN = 1600, SIDEWAYS = 1024;

// Returns true so that it can end a chain of &&: the behaviour is entered only when every
// condition before it holds, and the caller learns whether it was.
bool _begins(Hunter& ivory, Behavior next) {
    ivory.enter(next);
    return true;
}
bool _strikes(Hunter& ivory) {
    // Both limits are exclusive: a distance of 1600 is too far, and a turn of exactly 1024, a
    // quarter of 4096, is too far aside.
    if (ivory.distance >= STRIKES_WITHIN || ivory.turn <= -SIDEWAYS || ivory.turn >= SIDEWAYS) {
        return false;
    }
    // Hanging upside down swaps its sides. A turn of 300 gives the left blade on the floor and the
    // right one on the ceiling; a turn of 0 counts as positive.
    return _begins(ivory, (ivory.turn >= 0) == ivory.isOnCeiling ? STRIKES_RIGHT : STRIKES_LEFT);
}

// Of 16 equally likely low values, 0 and 8 leave the ceiling, 1 drops and the other 13 strike. A
// draw of 17 therefore drops, while 9 strikes. When climbPause forbids the descent, the draw is
// spent and no strike takes its place.
bool _attacksFromCeiling(Hunter& ivory, s32 chance) {
    const bool leaves = (chance & 7) == 0;
    if (leaves || (chance & 15) == 1) {
        return ivory.climbPause == 0 && _begins(ivory, leaves ? LEAVES_CEILING : DROPS);
    }
    return _strikes(ivory);
}

// With 4096 to the full turn, straight behind her is 2048. From 1537 on leaves 511 to either side,
// a little under 45 degrees.
bool _isBehindHer(const Hunter& ivory) {
    constexpr s32 BEHIND = 1537;
    return std::abs(ivory.herTurn) >= BEHIND;
}

// Of 16 low values, 0 leaps up, six (1 to 3 and 9 to 11) seize and the other nine strike. A draw
// whose conditions fail ends there; it doesn't fall through to a strike.
bool _attacksFromFloor(const Task* task, Hunter& ivory, s32 chance) {
    constexpr s32 SEIZES_WITHIN = 2000;
    if ((chance & 15) == 0) {
        // Beyond ceilingEnds there is nothing to hang from, so the root's x is checked as well as
        // the pause since the last climb.
        return ivory.climbPause == 0 && rootOf(task).coord.t[0] < _groundOf(ivory).ceilingEnds &&
               _begins(ivory, LEAPS_UP);
    }
    if ((chance & 7) >= 1 && (chance & 7) <= 3) {
        // A seizure reaches farther than a blade, 2000 against 1600, but needs her ahead of it and
        // her back towards it.
        return ivory.distance < SEIZES_WITHIN && isAhead(ivory.turn) && _isBehindHer(ivory) &&
               _begins(ivory, SEIZES);
    }
    return _strikes(ivory);
}

/// Takes one random number, whatever comes of it.
bool _attacks(const Task* task, Hunter& ivory) {
    // Drawn before the pause is looked at. Drawn only when needed, it would shift the sequence for
    // everything that takes a random number later, and replays depend on that sequence.
    const s32 chance = randomNext();
    return ivory.pause == 0 &&
           (ivory.isOnCeiling ? _attacksFromCeiling(ivory, chance) : _attacksFromFloor(task, ivory, chance));
}

// --- Behaviours of its own

void _wait(Enemy*, Task*, Hunter& ivory) {
    // Hidden before the watch begins, so that it is glass until _wake shows it.
    _cloakOf(ivory).hide();
    ivory.enter(WAKES);
}

// Watches each frame until she is nearer than 5200, then cries, takes shape, starts the battle and
// climbs. It enters LEAPS_UP without the checks of _attacksFromFloor; both arrivals in the
// passage, x 5300 and 1300, lie well short of ceilingEnds.
void _wake(Enemy* enemy, Task* task, Hunter& ivory) {
    constexpr s32 NEAR = 5200;
    if (ivory.distance < NEAR) {
        sound(enemy, task, ivory, SOUND_CRIES);
        _cloakOf(ivory).show();
        sceneEngageBattle();
        ivory.enter(LEAPS_UP);
    }
}

void _walk(Enemy* enemy, Task* task, Hunter& ivory) {
    ivory.foldBlades();
    // An answer to a hit goes before an attack, and in such a frame no random number is taken.
    // Either one ends the frame here, since another behaviour has been entered and walking on
    // would disturb it.
    if (takeHitAnswer(ivory) || _attacks(task, ivory)) {
        return;
    }
    // Only the first frame of a walk hides it and starts the clip. Every return to walking thus
    // turns it to glass again after an attack has shown it.
    if (ivory.step == 0) {
        _cloakOf(ivory).hide();
        startWalk(enemy, task, ivory);
        ivory.step++;
    } else {
        walkOn(enemy, task, ivory);
    }
    // Looked at after the step, which may have carried it past the end. At exactly ceilingEnds it
    // still hangs on, though from the floor it couldn't leap up there.
    if (ivory.isOnCeiling && rootOf(task).coord.t[0] > _groundOf(ivory).ceilingEnds) {
        ivory.enter(DROPS);
    }
}

// --- It is hit, and keeps off walls

HitAnswer _answerTo(Enemy*, Hunter& ivory, const CreatureHit& hit) {
    constexpr s32 LIGHT = 120, HEAVY = 180;
    const HitAnswer answer = answerToWeapon(hit.reaction);
    // A weapon's stun is cut short, but must not shorten one that came as a status: with
    // STUN_AS_STATUS set, the hit is judged by its damage below.
    if (answer == ANSWER_STUN && ivory.stun != STUN_AS_STATUS) {
        ivory.stun = STUN_IS_SHORT;
        return answer;
    }
    // These two stand whatever the damage, so even 1 point can throw it back.
    if (answer == ANSWER_BLAST || answer == ANSWER_RECOIL) {
        return answer;
    }
    // Other answers of the weapon are replaced by the damage: 119 does nothing, 120 to 179 makes
    // it flinch, and 180 makes it recoil.
    return hit.damage >= HEAVY ? ANSWER_RECOIL : hit.damage >= LIGHT ? ANSWER_FLINCH : ANSWER_NONE;
}

/// Nobody pushes it. The planted hand moves along.
void _giveWay(Enemy*, Task* task, Hunter& ivory) {
    CreatureBody<8>& bulk = static_cast<Work&>(ivory).bulk;
    // The null list with a count of 0 leaves out pushers; only the contacts of the larger body
    // move the root, and the step they caused is returned.
    const VECTOR3 step = creatureGiveWay(rootOf(task), nullptr, 0, bulk.contacts, 8, {.wasAt = ivory.wasAt});
    ivory.anchor.vx += step.vx;
    ivory.anchor.vz += step.vz;
    // Cleared once they are used, or this frame's contacts would push it again in the next.
    worldCollisionClearContacts(bulk.contacts);
}

// --- It is seen, or not

void _show(Enemy*, Task*, Hunter& ivory) {
    _cloakOf(ivory).show();
}

void _changeCloak(Enemy* enemy, Task* task, Hunter& ivory) {
    GlassCloak& cloak = _cloakOf(ivory);
    if (cloak.change == CLOAK_RESTS) {
        // The subtraction yields an int, hence the explicit s16. At 0 it stays 0 instead of going
        // negative.
        cloak.rests = std::max<s16>(cloak.rests - 1, 0);
    } else {
        cloakStep(enemy, task, ivory, cloak);
    }
}

void _draw(Enemy*, Task* task, Hunter& ivory) {
    drawLimbShadows(task, ivory.kind->shadows, ivory.shadowY, static_cast<u8>(ivory.shade));
    cloakCapture(task);
}

void _showCorpse(Enemy*, Task* task, Hunter& ivory, CorpseStep step) {
    constexpr s32 SHADOW_FADES = 2;
    // First the blades vanish and the corpse is opened to the glass, then it is faded while it
    // sinks. Other steps change nothing here.
    if (step == CORPSE_FADES) {
        attachedPartsSetFlags(task, TMD_HIDDEN); // no glass covers its blades
        cloakOpenCorpse(task, ivory, _cloakOf(ivory));
    } else if (step == CORPSE_SINKS) {
        cloakFadeCorpse(task, ivory, _cloakOf(ivory), SHADOW_FADES);
    }
}

// The behaviours are found by their place, so their order must be that of Behavior: waiting,
// waking and walking are its own, the rest is shared. climbPause holds back leaps up as well as
// descents.
constexpr HunterKind _gKind = {
    .stalker = {.params = &_gParams,
                .clips = _gClips,
                .blades = _gBlades,
                .blade = {.hinge = 1024, .spheres = {{512, 592}, {1120, 656}}},
                .pieces = _gPieces,
                .shadows = LIMB_SHADOWS<256>,
                .sounds = 0x40050000,
                .waterSounds = 0x404A0000,
                .corpse = {.burns = 8, .fireSize = 3, .sinks = 65, .stays = 300},
                .beginsAnew = true},
    .behaviors = {_wait, _wake, _walk, flinch, recoil, stayStunned, strikeLeft, strikeRight, seize, leapBack,
                  crawlOnBack, rightItself, leapUp, drop, fallDown, lieFelled, leaveCeiling},
    .bite = {.clips = _gHeldClips,
             .held = HELD_IS_BITTEN,
             .released = HELD_IS_RELEASED,
             .bites = CLIP_BITES,
             .letsGo = CLIP_ENDS_BITE,
             .presses = 24,
             .rounds = 4,
             .attack = ATTACK_BITE,
             .frames = {1, 16, 37},
             .hopsOff = true},
    .findTarget = _findTarget,
    .show = _show,
    .changeCloak = _changeCloak,
    .answerTo = _answerTo,
    .giveWay = _giveWay,
    .draw = _draw,
    .showCorpse = _showCorpse,
    .workBytes = sizeof(Work),
    .bladeOnAt = 22,
    .leapsBack = 6000,
    .landsSoftly = true,
    .climbPause = 300,
    .shadowFadesInAir = true,
    .hidesBlades = true,
    .diesFallen = CLIP_DIE_AFTER_FALL,
};

// --- It is spawned

/// Wherever it was placed.
void _arrive(const Task* task, Work& ivory) {
    // The comparison serves as index: warp 1 gives arrivals[0], any other value arrivals[1].
    const auto& arrival = ivory.ground->arrivals[gGameSession->location.warp != 1];
    s32(&at)[3] = rootOf(task).coord.t;
    at[0] = arrival.at.vx;
    // Floor and shadow start at the same height as the root, so that it stands on the ground of
    // its arrival.
    at[1] = ivory.floorY = ivory.shadowY = static_cast<s16>(arrival.at.vy);
    at[2] = arrival.at.vz;
    ivory.angles.vy = arrival.yaw;
    applyAngles(task, ivory);
    randomNext(); // of no use, but replays count it
}

} // namespace

// Turns itself away in any other place before it allocates anything. Otherwise the order matters:
// work first, then the shared beginning, then place and cloak, and TASK_LIVES last, when all that
// the live state reads is filled in.
void spawn(Enemy* enemy, Task* task, const Ground& ground) {
    constexpr u8 BATTLE_MUSIC = 2;
    constexpr s32 KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 58;
    const GameLocationKey& here = gGameSession->location;
    if (here.stage != ground.stage || here.area != ground.area) {
        enemyDestroy(enemy, task);
        return;
    }
    Work* const ivory = enemyAllocWork<Work>(enemy, task);
    if (!ivory) {
        return;
    }
    // Set as soon as the work exists, in place of a release that would know nothing of the cloak.
    task->release = cloakedRelease<Work>;
    ivory->ground = &ground;
    gStageCountdownMusicEntry = BATTLE_MUSIC;
    hunterBegin(enemy, task, *ivory, _gKind,
                {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
                 .frame = CHEST,
                 .pos = {0, 0, 272, 0},
                 .radius = 752,
                 .key = KEY,
                 .flags = WORLD_COLLISION_BODY_PAIR_ENABLED});
    // The chest body above, radius 752, meets other bodies; this one, radius 1120, meets the grid
    // of walls. They share a key, so both stand for the same enemy.
    linkBody(task, ivory->bulk,
             {.list = WORLD_COLLISION_LIST_ENEMY_BODIES,
              .pos = {0, -544, 0, 0},
              .radius = 1120,
              .key = KEY,
              .flags = WORLD_COLLISION_BODY_GRID_ENABLED});
    // Points into the work itself, so the work must stay where it was allocated.
    ivory->walls = &ivory->bulk.body;
    ivory->hits.effect = {.coord = &partOf(task, CHEST), .spawnArgLo = 256, .spawnArgHi = 2};
    ivory->ceilingY = ground.ceilingY;
    // Reads bits 4 to 7 alone: 0x12 means water, 0x21 doesn't.
    ivory->isInWater = (task->spawnArg1.value >> 4 & 15) == 1;
    // Comes after hunterBegin so that the arrival has the last word on place, floor and angles.
    _arrive(task, *ivory);
    cloakBegin(task, *ivory, ivory->cloak, false);
    task->state = TASK_LIVES;
}

// Up to x 10000 it may use the ceiling; from there to 15000 it hunts her on the floor only;
// farther on it goes back. The extern declaration in the header gives this constant external
// linkage.
constexpr Ground SECRET_PASSAGE = {.stage = STAGE_SHELTER,
                                   .area = area::MineSecretPassage,
                                   .ceilingY = -2500,
                                   .ceilingEnds = 10000,
                                   .farEnd = 15000,
                                   .back = {2100, 0, 3400},
                                   .arrivals = {{{5300, 0, 3450}, 1024}, {{1300, 0, 9500}, 0}}};

} // namespace actor_405800

TaskDesc gActor405800IvoryStalkerTaskDesc = taskRowWithModel(
    TASK_PRIORITY_CREATURE, enemyTask<actor_405800::TASK_FUNCS<actor_405800::SECRET_PASSAGE>>,
    &actor_405800::_gStalkerIvoryBody);
