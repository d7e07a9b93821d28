// A frame of the fight with Ostrane: what hits him, how far he goes along his lap, and how that is seen.
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "gameplay/heroine/player_place.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/tasks/session.h"
#include "shared/clips/cues.h"
#include "shared/creatures/golem/golem_body.h"
#include "shared/kit/joints.h"
#include "stages/meridane/actors/helicopter_landing_pad_ostrane/ostrane.h"

#include <algorithm>

namespace landing_pad_ostrane {

namespace {

constexpr u8 _gBlendFrames[CLIPS] = {0, 8, 8, 4, 4, 0, 8, 0, 0, 0, 0, 0, 0, 0, 4, 4, 3,
                                     3, 3, 3, 0, 8, 4, 4, 8, 8, 8, 0, 0, 0, 0, 0, 0, 0};

// --- His lap. He never finishes its last side.

constexpr s32 SIDES = 4, SIDE = 13200;
// A full lap would be 4 * 13200 = 52800. Since _advance clamps to these ends, lap / SIDE stays
// between 0 and 3 (46700 / 13200 = 3) and can index _gSides without a check.
constexpr s32 LAP_BEGINS = 200, LAP_ENDS = 46700;

// From its first corner a side runs SIDE units along one axis: alongX and alongZ are 1, -1 or 0,
// and yaw is the heading for that direction, with 4096 to a full turn.
struct Side {
    s16 x, z; // its first corner
    s8 alongX, alongZ;
    s16 yaw;
    struct {
        s16 west, east, south, north;
    } strip; // where she is beside it; its edges don't count
};
// In the order of his lap: each side ends where the next begins, as the first goes from (-6600,
// -6600) to (6600, -6600). The strips don't overlap, so a corner square belongs to just one of
// them.
constexpr Side _gSides[SIDES] = {
    {-6600, -6600, 1, 0, 1024, {-7200, 7200, -7200, -6000}},
    {6600, -6600, 0, 1, 0, {6000, 7200, -6000, 7200}},
    {6600, 6600, -1, 0, 3072, {-7200, 6000, 6000, 7200}},
    {-6600, 6600, 0, -1, 2048, {-7200, -4608, -6000, 6000}},
};

bool _isBeside(const Side& side, const VECTOR3& place) {
    const auto& [west, east, south, north] = side.strip;
    return place.vx > west && place.vx < east && place.vz > south && place.vz < north;
}

void _look(const Task* task, Work& ostrane) {
    const VECTOR3 her = playerActorPlace();
    const Side* const side =
        std::find_if(_gSides, std::end(_gSides), [&her](const Side& one) { return _isBeside(one, her); });
    // When she is in none of the strips, in the middle of the pad or right on an edge, the side
    // she was last seen on is kept.
    if (side != std::end(_gSides)) {
        ostrane.herSide = static_cast<s32>(side - _gSides);
    }
    ostrane.sidePassed = std::abs(ostrane.lap - SIDE * ostrane.side);
    ostrane.sideLeft = std::abs(ostrane.lap - SIDE * (ostrane.side + 1));
    ostrane.distance = groundDistanceTo(rootOf(task), her);
}

/// He turns into the next side before its corner.
void _turn(GfxCoord& root, const Work& ostrane) {
    constexpr s32 TURNS_WITHIN = 1000, RATE = 30;
    // The comparison adds 0 or 1, and min keeps the last side from asking for a fifth. With 900
    // left on side 1 he already turns towards the yaw of side 2, 3072.
    const s32 side = std::min(ostrane.side + (ostrane.sideLeft < TURNS_WITHIN), SIDES - 1);
    gfxRotMatrixY(&root.coord, turnedYaw(headingOf(root.coord), _gSides[side].yaw, RATE), 1);
}

// His place follows from the lap: states only set the speed, and whatever else moved his root is
// overwritten here. At lap 20000 he is on side 1, 6800 along it, so at x 6600, z -6600 + 6800 =
// 200.
void _advance(GfxCoord& root, Work& ostrane) {
    if (ostrane.speed) {
        _turn(root, ostrane);
    }
    ostrane.lap = std::clamp(ostrane.lap + ostrane.speed, LAP_BEGINS, LAP_ENDS);
    ostrane.side = ostrane.lap / SIDE;
    const Side& side = _gSides[ostrane.side];
    const s32 along = ostrane.lap - SIDE * ostrane.side;
    placeAt(root, side.x + side.alongX * along, 0, side.z + side.alongZ * along);
}

// --- Hits

enum Answer : u8 { ANSWER_TWIST, ANSWER_FLINCH, ANSWER_RECOIL };

/// A deadly one doesn't count while his last blow falls.
void _takeDamage(Enemy* enemy, Work& ostrane, s32 damage) {
    hurtEnemy(enemy, damage);
    if (enemy->hp > 0) {
        return;
    }
    // With 1 hp left, the later checks for hp below 1 find him alive.
    if (ostrane.lastBlow == LAST_BLOW_STRIKES) {
        enemy->hp = 1;
    } else {
        ostrane.lastBlow = LAST_BLOW_NONE;
    }
}

// Other blasts return before any damage. A deadly one still lets him go through its reaction, and
// that state sends him to DIES at its end; his hurt body goes off at once, so that he takes no
// more hits meanwhile.
void _takeBlast(Enemy* enemy, Work& ostrane, const WorldCollisionContact& contact) {
    switch (contact.parts.id) {
    case BLAST_SHOCKS:
        become(ostrane, IS_SHOCKED, CLIP_NONE);
        break;
    case BLAST_THROWS_BACK:
        become(ostrane, RECOILS, CLIP_NONE);
        break;
    case BLAST_STUNS:
        become(ostrane, IS_SHOCKED_LONG, CLIP_NONE);
        break;
    default:
        return;
    }
    disarm(ostrane);
    stopLoop(ostrane.shockLoop);
    _takeDamage(enemy, ostrane, damageGetHazardDamage(contact.key, DAMAGE_HAZARD_VICTIM_ENEMY));
    if (enemy->hp < 1) {
        setBodyOn(ostrane.hurt.body, false);
    }
}

/// Powers hurt him half as much, and most of them throw him back.
Answer _takePower(const Enemy* enemy, CreatureHit& hit, Answer answer) {
    constexpr s32 NUMBER = 0xFF, FIRST = 1, LAST = 6;
    // The drain is reckoned from the halved damage: 75 counts as 37. A number outside 1 to 6
    // leaves the frame's answer as it was.
    hit.damage = static_cast<s16>(hit.damage) >> 1;
    damageAccumulateLifeDrainHp(enemy, hit.key, hit.damage, 0);
    const s32 number = hit.key & NUMBER;
    return number >= FIRST && number <= LAST ? ANSWER_RECOIL : answer;
}

Answer _takeWeapon(const Enemy* enemy, const Task* task, const Work& ostrane, CreatureHit& hit,
                   Answer answer) {
    GfxCoord& chest = partOf(task, OSTRANE_CHEST);
    const bool isPiercing = hit.reaction == DAMAGE_PLAYER_REACTION_PIERCING;
    if (isPiercing) {
        multiplyHit(hit, 2, HIT_FLASH_WEAKNESS, &chest);
    }
    // Piercing hits can be critical too, on damage already doubled; only the second flash is left
    // out. While he is stunned, a critical hit doesn't make him flinch.
    const bool isCritical =
        rollCriticalHit(enemy, hit, &chest, {.flash = isPiercing ? HIT_FLASH_NONE : HIT_FLASH_CRITICAL});
    return isCritical && !ostrane.isStunned() ? ANSWER_FLINCH : answer;
}

Answer _react(Enemy* enemy, const Work& ostrane, CreatureHit& hit, Answer answer) {
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_STAGGER:
        // & binds tighter than &&, so this is one chance in two, and no random number is taken
        // while he is stunned.
        return !ostrane.isStunned() && randomNext() & 1 ? ANSWER_FLINCH : answer;
    case DAMAGE_PLAYER_REACTION_BUILDUP:
        if (ostrane.lastBlow == LAST_BLOW_NONE) {
            damageStartEnemyBuildup(enemy, hit.key, 0);
        }
        return answer;
    case DAMAGE_PLAYER_REACTION_POISON:
        return ostrane.isStunned() ? answer : ANSWER_RECOIL;
    case DAMAGE_PLAYER_REACTION_BURST:
        hit.damage = hit.damage * 75 / 100;
        return answer;
    default:
        return answer;
    }
}

void _show(const Enemy* enemy, Work& ostrane, Answer answer) {
    // After a twist the state he is in goes on, and if the hit was deadly he dies at once. A
    // flinch or recoil breaks off what he does, so the sword is disarmed, and a deadly one leads
    // to DIES only when its clip is over.
    if (answer == ANSWER_TWIST) {
        ostrane.twist.start();
        if (enemy->hp < 1) {
            become(ostrane, DIES, CLIP_DEATH);
        }
    } else {
        become(ostrane, answer == ANSWER_RECOIL ? RECOILS : FLINCHES, CLIP_NONE);
        disarm(ostrane);
    }
    if (enemy->hp < 1) {
        setBodyOn(ostrane.hurt.body, false);
    }
}

/// `answer` is that of the frame's hits so far: one that throws him back isn't undone by a graze.
void _takeHit(Enemy* enemy, const Task* task, Work& ostrane, const WorldCollisionContact& contact,
              Answer& answer) {
    const bool isPower = contact.key & DAMAGE_PLAYER_ATTACK_ATTACHMENT;
    const s32 distance = isPower ? 0 : distanceTo(rootOf(task), playerActorPlace(contact.key));
    CreatureHit hit = readHit(contact, distance);
    answer = isPower ? _takePower(enemy, hit, answer) : _takeWeapon(enemy, task, ostrane, hit, answer);
    answer = _react(enemy, ostrane, hit, answer);
    _takeDamage(enemy, ostrane, hit.damage);
    if (answer != ANSWER_TWIST) {
        enemySound(enemy, randomNext() & 1 ? SOUND_RECOIL : SOUND_CRY, rootOf(task));
    }
    stopLoop(ostrane.shockLoop);
    // No hit short of a deadly one breaks his wind-up: he may have cried out, yet he only twists.
    // If it was deadly, _takeDamage has already set LAST_BLOW_NONE, and the flinch or recoil
    // stands.
    if (ostrane.lastBlow == LAST_BLOW_WINDS_UP) {
        answer = ANSWER_TWIST;
    }
    _show(enemy, ostrane, answer);
    showHit(ostrane.hits, hit, &partOf(task, OSTRANE_CHEST));
}

void _touch(Enemy* enemy, const Task* task, Work& ostrane) {
    Answer answer = ANSWER_TWIST;
    takeHits(
        ostrane.hits, ostrane.hurt,
        [&](const WorldCollisionContact& contact) { _takeHit(enemy, task, ostrane, contact, answer); },
        [&](const WorldCollisionContact& contact) { _takeBlast(enemy, ostrane, contact); });
    worldCollisionClearContacts(ostrane.hurt.contacts);
    // One touch is enough: blade and forearm go off, so that the same blow doesn't hurt her again
    // before the next call of arm. Contacts are cleared once read, or they would be read again in
    // the next frame.
    if (ostrane.blade.contacts[0].parts.kind == WORLD_COLLISION_KIND_PLAYER) {
        ostrane.hasHitHer = true;
        disarm(ostrane);
    }
    worldCollisionClearContacts(ostrane.blade.contacts);
}

/// What earlier hits have left. The dead aren't stunned.
void _takeReactions(Enemy* enemy, Work& ostrane) {
    if (takeReaction(enemy, ENEMY_REACTION_BUILDUP) && enemy->hp > 0) {
        become(ostrane, IS_STUNNED, CLIP_NONE);
    }
    enemy->reactionFlags = 0;
}

// --- The sword's flame

void _burnDown(Work& ostrane) {
    // Frames are counted only while it burns or blasts. The one that brings them to 0 ends the
    // flame, its two loops and the sword's attack together.
    if ((ostrane.flame == FLAME_BURNS || ostrane.flame == FLAME_BLASTS) && --ostrane.flameFrames < 1) {
        ostrane.flame = FLAME_DIES;
        stopLoop(ostrane.flameLoop);
        stopLoop(ostrane.sceneFlameLoop);
        disarm(ostrane);
    }
    showFlame(ostrane);
}

void _relight(Enemy* enemy, Task* task) {
    constexpr s16 SHADE = 128;
    relight(enemy, task);
    golem::golemCastShadow(task, SHADE, golem::GOLEM_HIPS);
}

} // namespace

void become(Work& ostrane, State next, Clip clip, s16 step) {
    // This must come before the state changes, for it asks whether he was in KILLS.
    forgetLastBlow(ostrane);
    ostrane.state = next;
    ostrane.step = step;
    // CLIP_NONE leaves the old clip in place until the new state's first step picks its own.
    if (clip) {
        ostrane.rig.clip = clip;
    }
}

void forgetLastBlow(const Work& ostrane) {
    // If he is torn out of KILLS while she still lives, both session countdowns are set to 0; if
    // she is dead, they are left as they stand.
    if (ostrane.state == KILLS && gPlayerStatus.hp > 0) {
        gGameSession->deathRestartDelay = 0;
        gGameSession->deathSoundCountdown = 0;
    }
}

void arm(const Enemy* enemy, Work& ostrane, Attack attack) {
    ostrane.blade.body.key = ostrane.forearm.key = damagePackEnemyAttackKey(enemy, attack);
    setBodyOn(ostrane.blade.body, true);
    setBodyOn(ostrane.forearm, true);
}

void disarm(Work& ostrane) {
    setBodyOn(ostrane.blade.body, false);
    setBodyOn(ostrane.forearm, false);
}

void lightSword(const Enemy* enemy, const Task* task, Work& ostrane, s16 frames) {
    ostrane.flame = FLAME_BURNS;
    ostrane.flameFrames = frames;
    enemySound(enemy, SOUND_FIRE, rootOf(task));
    startLoop(enemy, task, ostrane.flameLoop, SOUND_FLAME_LOOP);
    arm(enemy, ostrane, ATTACK_FLAME);
}

void showFlame(Work& ostrane) {
    if (ostrane.flame == ostrane.shownFlame) {
        return;
    }
    // The change is marked as shown even when the jet is gone, and a living jet is told of it
    // once.
    ostrane.shownFlame = ostrane.flame;
    if (const EffectWork* const jet = effectIfAlive(ostrane.jet)) {
        jet->task->spawnArg1 = ostrane.flame;
    }
}

// The order matters. Hits come first and may change the state, which then acts in the same frame.
// _look comes before the state function, which decides by her side and distance; _advance comes
// after it and uses the speed it set. Shadow and walls follow from where he now stands, and
// _burnDown passes on the state's changes to the flame.
void fight(Enemy* enemy, Task* task, Work& ostrane) {
    u8& target = enemy->node.state.parts.flags;
    const CreatureGate gate = modelGate(task);
    if (gate == CREATURE_HIDDEN) {
        target = WORLD_TARGET_NOT_LOCKABLE;
        return;
    }
    if (gate == CREATURE_PAUSED) {
        _relight(enemy, task);
        return;
    }
    // Set anew each frame before the state runs, so that die can put WORLD_TARGET_NOT_LOCKABLE
    // over it.
    target = WORLD_TARGET_HIDE_HP;
    _takeReactions(enemy, ostrane);
    _touch(enemy, task, ostrane);
    _look(task, ostrane);
    STATE_FUNCS[ostrane.state](enemy, task, ostrane);
    _advance(rootOf(task), ostrane);
    playFloorCues(enemy, task, {.cue1 = SOUND_STEP_1, .cue2 = SOUND_STEP_2}, ostrane.rig.context,
                  ostrane.stepMarks);
    ostrane.rig.step(_gBlendFrames);
    golem::golemLookAtHer(task);
    ostrane.twist.step(task, {OSTRANE_CHEST});
    _relight(enemy, task);
    moveWalls(rootOf(task).coord);
    _burnDown(ostrane);
}

} // namespace landing_pad_ostrane
