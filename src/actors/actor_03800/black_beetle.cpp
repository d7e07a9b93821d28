// The black beetle: crawls about until it hears the heroine or runs into her, then charges; the faster it is,
// the harder it butts. A heavy hit throws it on its back, where it lies helpless for a while. Some wait on a
// wall or under the ceiling, and drop; others wait unseen at the shrine until the scene calls them.
#include "actors/beasts.h"
#include "gameplay/areas/area.h"
#include "gameplay/combat/damage.h"
#include "gameplay/combat/object_fields.h"
#include "main/memory/random.h"
#include "main/models/gfx.h"
#include "main/tasks/task_rows.h"
#include "port/assets/asset_rows.h"
#include "shared/clips/clip_table.h"
#include "shared/kit/creature_states.h"
#include "shared/kit/joints.h"
#include "shared/moves/senses.h"
#include "shared/moves/standing_bodies.h"
#include "vantic/libgte.h"

#include <cstdlib>
#include <utility>

namespace {

constexpr s32 PARTS = 6;
CY_MODEL("actor_103800", _gBlackBeetleBody, PARTS);
CY_MODEL("actor_103800", _gBlackBeetleBurstFragment1, 1);
CY_MODEL("actor_103800", _gBlackBeetleBurstFragment2, 1);
CY_MODEL("actor_103800", _gBlackBeetleBurstFragment3, 1);
CY_MODEL("actor_103800", _gBlackBeetleBurstFragment4, 1);
CY_MODEL("actor_103800", _gBlackBeetleBurstFragment5, 1);

CREATURE_CLIPS("actor_103800", PARTS,                                     //
               (STAND, _gBlackBeetleIdleClip, 8),                         //
               (WALK, _gBlackBeetleWalkClip, 3),                          //
               (KNOCKED_OVER, _gBlackBeetleKnockedOverClip, 0),           //
               (GET_UP, _gBlackBeetleGetUpClip, 0),                       //
               (DEATH_OVERTURNED, _gBlackBeetleDeathOverturnedClip, 0),   //
               (FLINCH_OVERTURNED, _gBlackBeetleFlinchOverturnedClip, 0), //
               (FLINCH_PERCHED, _gBlackBeetleFlinchPerchedClip, 0),       //
               (LAND, _gBlackBeetleLandClip, 0),                          //
               (CHARGE, _gBlackBeetleChargeClip, 0),                      //
               (LEAP, _gBlackBeetleLeapClip, 3),                          //
               (FLINCH, _gBlackBeetleFlinchClip, 0));

// --- Its numbers. Angles have 4096 to the turn, times are in frames, speeds in units a frame.

enum Sound : s32 {
    // The three below count on from this number, so their order is part of their values.
    SOUND_STEP = 0x40260001,
    SOUND_LAND,
    SOUND_HURT,
    SOUND_DEATH,
};

constexpr DamageAttack _gAttack = {.power = 6, .reaction = GAME_ACTOR_REACTION_SPARK_AND_PUFFS}; // at rest
constexpr EnemyParams _gParams = {
    .attacks = &_gAttack,
    .hpMax = 280,
    .exp = 15,
    .bp = 53,
    .mp = 1,
    .buildupSteps = 10,
    .damageOverTimeChance = 100,
};

constexpr s32 KEY = WORLD_COLLISION_KIND_ENEMY << 16 | 38;
constexpr s32 TRUNK = 3; // what is aimed at and hit
constexpr s16 HIT_RADIUS = 250, HIT_RADIUS_OVERTURNED = 350;
// The centre lies one radius above the root, so the sphere just touches the ground. _shapeBodies
// sets radius and height anew in each frame and has to keep them in step.
constexpr BodySpec _gHit = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .pos = {0, -HIT_RADIUS, 0, 0},
    .radius = HIT_RADIUS,
    .key = KEY,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};
// Centre and radius together put the lowest point GROUND_FALL below the root, as far as it falls
// in a frame on the floor.
constexpr BodySpec _gGrid = {
    .list = WORLD_COLLISION_LIST_ENEMY_BODIES,
    .pos = {0, GROUND_FALL - 300, 0, 0},
    .radius = 300,
    .key = KEY,
    .flags = WORLD_COLLISION_BODY_GRID_ENABLED | WORLD_COLLISION_BODY_FLOOR_QUERY,
};
constexpr BodySpec _gButt = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .pos = {0, -250, 250, 0},
    .radius = 200,
    .attack = &_gAttack,
    .flags = WORLD_COLLISION_BODY_PAIR_ENABLED,
};

// From rest it takes 25 frames to reach top speed. The leap is faster than that, but sets its
// speed directly.
constexpr s16 TOP_SPEED = 50, ACCELERATION = 2, LEAP_SPEED = 125;
constexpr s16 TURN_RATE = 30, AIM_RATE = 40;
constexpr s16 LEAPS_OFF_WALLS = 30; // from this speed on
constexpr s32 POWER_PER_SPEED = 4;  // percent
constexpr s32 SLIDE = 136;
constexpr s16 FALL = GROUND_FALL, DROP = 256;
constexpr s32 OVERTURNED_FACTOR = 3;
constexpr s16 STEP_FRAMES = 12;
constexpr s32 SHADOW = 500, SHADOW_BELOW = 512;
constexpr s16 SHADOW_SHADE = 128;

/// The tens of its placement's mode.
enum Place : s32 { ON_FLOOR, ON_WALL, ON_CEILING, AT_SHRINE };
// Read from the scene's combat state. A beetle may find any of the three when it first looks, not
// just the first.
enum ShrinePhase : u8 { SHRINE_HIDES, SHRINE_SHOWS, SHRINE_FIGHTS };

constexpr BodyPiece _piece(TmdSource* model) {
    return {.model = model, .joint = TRUNK};
}
constexpr BodyPiece _gPieces[] = {_piece(&_gBlackBeetleBurstFragment1), _piece(&_gBlackBeetleBurstFragment2),
                                  _piece(&_gBlackBeetleBurstFragment3), _piece(&_gBlackBeetleBurstFragment4),
                                  _piece(&_gBlackBeetleBurstFragment5)};

// --- What it remembers

enum Action : s16 {
    // The order matters twice: the values index _gActions, and for beetles on the floor the
    // placement's mode is cast straight to an action.
    IDLES,
    WANDERS,
    CHARGES,
    IS_OVERTURNED,
    GETS_UP,
    FLINCHES,
    IS_STUNNED,
    DIES,
    WAITS_ON_WALL,
    WAITS_ON_CEILING,
    DROPS,
    WAITS_AT_SHRINE,
    LEAPS_AWAY,
    ACTIONS
};
// The steps of each action; all begin at 0.
enum IdleStep : s16 { IDLE_STAND, IDLE_TURN };
enum WanderStep : s16 { WANDER_BEGIN, WANDER_WALK };
enum ChargeStep : s16 { CHARGE_BEGIN, CHARGE_AIM, CHARGE_RUN };
enum OverturnedStep : s16 { OVERTURNED_BEGIN, OVERTURNED_SLIDE, OVERTURNED_LIE };
enum FlinchStep : s16 { FLINCH_BEGIN, FLINCH_RECOVER };
enum DropStep : s16 { DROP_WAIT, DROP_FALL };
enum LeapStep : s16 { LEAP_BEGIN, LEAP_FLY };

struct Work : WalkingCreature<PARTS> {
    // Does harm and also feels: its one contact is how the beetle knows that it has run into her.
    CreatureBody<1> butt;
    MATRIX perch; // how it clings to wall or ceiling, before it turns there
    // _move adds the acceleration to the speed in each frame below top speed, so whoever stops the
    // beetle must clear both.
    s16 acceleration, fallSpeed;
    // Kept apart from the common timer, which flinching overwrites: a beetle hurt on its back goes
    // on with the lying time that it had left.
    s16 wanderTimer, lyingTimer, stepSoundTimer;
    // On its perch it is both perched and overturned, so it takes the same extra damage there as
    // on its back.
    bool isPerched, isOverturned, isStunned;
    bool isAlerted;  // it doesn't rest any more
    bool touchesHer; // in this frame
    bool hasHitWall; // until it does something about it
    bool hasComeOut; // at the shrine
};

void _stand(Work& beetle) {
    beetle.gait.stand();
    beetle.acceleration = 0;
}

void _rest(Work& beetle, s32 frames) {
    // The ceiling gets the wall's action too. Both run _waitPerched, so it makes no difference.
    beetle.enter(beetle.isPerched ? WAITS_ON_WALL : IDLES);
    beetle.rig.clip = CLIP_STAND;
    beetle.timer = static_cast<s16>(frames);
}

bool _hearsHer() {
    return hears(SCENE_COMBAT_ACTION_NOISE | SCENE_COMBAT_ACTION_CY_CAST_OTHER);
}

// --- It rests and wanders. Replays count the random numbers: each is drawn only where it stands.

/// Stands for a while, then turns on the spot.
void _lookAbout(Work& beetle) {
    if (beetle.step == IDLE_STAND) {
        // Repeated while it waits, so no speed or acceleration from an earlier action is left to
        // carry it along.
        _stand(beetle);
        if (--beetle.timer <= 0) {
            beetle.step = IDLE_TURN;
            beetle.rig.clip = CLIP_WALK;
            beetle.gait.turnRate = TURN_RATE;
            beetle.gait.turnBy(randomSwing(1023));
        }
    } else if (beetle.gait.yaw == beetle.gait.targetYaw) {
        // The turn itself happens in _move or _turnOnPerch; here it only waits for the two angles
        // to meet. One that isn't alerted rests again, for 90 to 345 frames.
        if (beetle.isAlerted) {
            beetle.enter(WANDERS);
        } else {
            _rest(beetle, (randomNext() & 255) + 90);
        }
    }
}

void _idle(Enemy*, Task*, Work& beetle) {
    _lookAbout(beetle);
    // Asked after it has looked about, so that a noise overrides a rest or a walk chosen in this
    // same frame.
    if (_hearsHer()) {
        beetle.isAlerted = true;
        beetle.enter(CHARGES);
    }
}

void _walk(Work& beetle) {
    beetle.gait.turnRate = TURN_RATE;
    if (--beetle.timer <= 0) {
        // A new course after 25 to 40 frames.
        beetle.timer = (randomNext() & 15) + 25;
        beetle.gait.turnBy(randomSwing(511));
    }
    // Speed 30 takes 15 frames of acceleration, so only a beetle that has got going leaps.
    // hasHitWall stays set here, because _leap wants to know of it.
    if (beetle.hasHitWall && beetle.gait.speed >= LEAPS_OFF_WALLS) {
        beetle.enter(LEAPS_AWAY);
    } else if (beetle.hasHitWall || --beetle.wanderTimer <= 0) {
        // After a slow bump hasHitWall outlasts the rest, and the next walk begins by turning
        // round.
        _rest(beetle, (randomNext() & 31) + 30);
    }
}

void _wander(Enemy*, Task*, Work& beetle) {
    beetle.acceleration = ACCELERATION;
    if (beetle.step == WANDER_BEGIN) {
        beetle.step = WANDER_WALK;
        beetle.rig.clip = CLIP_WALK;
        beetle.gait.turnRate = 0;
        // Reads the flag and clears it in one go. With a wall hit, half a turn (2048) is added to
        // the random swing, which sends it back where it came from.
        beetle.gait.turnBy(randomSwing(511) + (std::exchange(beetle.hasHitWall, false) ? 2048 : 0));
        beetle.timer = (randomNext() & 15) + 25;
        // 30 to 61 frames. Taking 7 off only shifts which number gives which time: a 0 becomes 25
        // and so 55 frames.
        beetle.wanderTimer = ((randomNext() - 7) & 31) + 30;
    } else {
        _walk(beetle);
    }
    if (_hearsHer()) {
        beetle.enter(CHARGES);
    }
}

// --- It attacks

/// Straight to where she was when it took aim.
void _charge(Enemy*, Task* task, Work& beetle) {
    switch (beetle.step) {
    case CHARGE_BEGIN:
        _stand(beetle);
        // Being knocked over or a leap may have switched it off, and a charge can follow from
        // getting up or from a flinch.
        setBodyOn(beetle.butt.body, true);
        beetle.rig.clip = CLIP_CHARGE;
        // Read once. If she moves on while it turns or runs, it doesn't follow her.
        beetle.gait.targetYaw = yawTo(rootOf(task), playerActorPlace());
        beetle.gait.turnRate = AIM_RATE;
        beetle.step = CHARGE_AIM;
        return;
    case CHARGE_AIM:
        // It stands until it has turned all the way, and only then gets its acceleration.
        if (beetle.gait.yaw == beetle.gait.targetYaw) {
            beetle.acceleration = ACCELERATION;
            beetle.timer = (randomNext() & 31) + 120;
            beetle.step = CHARGE_RUN;
        }
        return;
    case CHARGE_RUN:
        // After 120 to 151 frames it gives up. A wall doesn't end the run, but is remembered for
        // the walk that follows; touching her ends it through _contacts.
        if (--beetle.timer <= 0) {
            beetle.enter(WANDERS);
        }
        return;
    }
}

/// Backwards, unless she is behind it.
void _leap(Enemy*, Task* task, Work& beetle) {
    if (beetle.step == LEAP_BEGIN) {
        _stand(beetle);
        // Off while it flies, so that the same touch doesn't hurt her again or start another leap.
        setBodyOn(beetle.butt.body, false);
        beetle.rig.clip = CLIP_LEAP;
        const bool isBehind = std::abs(turnToHer(rootOf(task))) > 1024;
        // The exchange stands first so that it runs in any case: behind isBehind it would be
        // skipped at times, and an old wall would spoil a later leap. After a wall it goes
        // backwards wherever she is.
        const bool leapsAhead = !std::exchange(beetle.hasHitWall, false) && isBehind;
        // Stays constant in flight: 125 is above top speed, where _move adds nothing, and at -125
        // it adds an acceleration that _stand has just cleared.
        beetle.gait.speed = leapsAhead ? LEAP_SPEED : s16{-LEAP_SPEED};
        beetle.step = LEAP_FLY;
    } else if (beetle.rig.frame > 19) {
        _stand(beetle);
        setBodyOn(beetle.butt.body, true);
        beetle.enter(WANDERS);
    }
}

// --- It lies on its back

/// The longer, the more it has been hurt.
void _lie(const Enemy* enemy, Work& beetle) {
    // Whole percents. Unhurt it lies for 240 frames; at 140 of 280 hit points it has lost 50,
    // which makes 740.
    const s32 lost = (_gParams.hpMax - enemy->hp) * 100 / _gParams.hpMax;
    beetle.lyingTimer = static_cast<s16>(240 + 10 * lost);
    beetle.enter(IS_OVERTURNED, OVERTURNED_LIE);
}

void _slide(const Enemy* enemy, GfxCoord& root, Work& beetle) {
    const s16 frame = beetle.rig.frame;
    // Only the middle of the clip pushes it away from her; the landing sounds just before that
    // ends.
    if (frame >= 2 && frame <= 13) {
        slideAwayFrom(root, playerActorPlace(), SLIDE);
    }
    if (frame == 12) {
        enemySound(enemy, SOUND_LAND, root);
    } else if (frame > 28) {
        // Works out the time once more, so damage taken during the slide makes it lie longer.
        _lie(enemy, beetle);
    }
}

void _overturned(Enemy* enemy, Task* task, Work& beetle) {
    switch (beetle.step) {
    case OVERTURNED_BEGIN:
        // A flinch goes straight to OVERTURNED_LIE and needs a lying time by then. The step that
        // this call sets is replaced by OVERTURNED_SLIDE below.
        _lie(enemy, beetle); // should something end its slide
        _stand(beetle);
        setBodyOn(beetle.butt.body, false);
        beetle.isOverturned = true;
        beetle.rig.clip = CLIP_KNOCKED_OVER;
        beetle.step = OVERTURNED_SLIDE;
        enemySound(enemy, SOUND_HURT, rootOf(task));
        return;
    case OVERTURNED_SLIDE:
        return _slide(enemy, rootOf(task), beetle);
    case OVERTURNED_LIE:
        if (--beetle.lyingTimer <= 0) {
            beetle.enter(GETS_UP);
            beetle.rig.clip = CLIP_GET_UP;
        }
        return;
    }
}

void _getUp(Enemy*, Task*, Work& beetle) {
    // Up to frame 29 it still counts as lying, with the larger body and the extra damage. From
    // frame 30 on it can be knocked over again, though it charges only at 58.
    beetle.isOverturned = beetle.rig.frame < 30;
    if (beetle.rig.frame >= 58) {
        beetle.enter(CHARGES);
    }
}

// --- What hits do to it

void _struggle(Work& beetle) {
    // Restarted rather than just chosen, so that a second twitch plays from the start while the
    // first still runs.
    beetle.rig.restart(beetle.isOverturned ? CLIP_FLINCH_OVERTURNED : CLIP_FLINCH);
}

void _flinch(Enemy* enemy, Task* task, Work& beetle) {
    if (beetle.step == FLINCH_BEGIN) {
        _stand(beetle);
        enemySound(enemy, SOUND_HURT, rootOf(task));
        if (beetle.isPerched) {
            beetle.rig.restart(CLIP_FLINCH_PERCHED);
            // Skips DROP_WAIT: a hit takes it off its perch at once, while a noise leaves it
            // hanging for a moment.
            return beetle.enter(DROPS, DROP_FALL);
        }
        _struggle(beetle);
        beetle.timer = beetle.isOverturned ? 19 : 12;
        beetle.step = FLINCH_RECOVER;
    } else if (--beetle.timer <= 0) {
        if (beetle.isOverturned) {
            // Doesn't go through _lie, so hitting it on its back neither lengthens nor shortens
            // the time that it lies.
            beetle.enter(IS_OVERTURNED, OVERTURNED_LIE);
        } else {
            // A flinch only interrupts the stun. isStunned brings it back until the build-up has
            // worn off.
            beetle.enter(beetle.isStunned ? IS_STUNNED : CHARGES);
        }
    }
}

/// It twitches until the build-up wears off.
void _stunned(Enemy* enemy, Task*, Work& beetle) {
    _stand(beetle);
    if (--beetle.timer <= 0) {
        // The next twitch comes after 3 to 10 frames.
        beetle.timer = (randomNext() & 7) + 3;
        _struggle(beetle);
    }
    if (!damageTickEnemyBuildup(enemy)) {
        return;
    }
    beetle.isStunned = false;
    if (beetle.isOverturned) {
        // Here it does get a full new lying time, reckoned from the hit points it has now.
        _lie(enemy, beetle);
    } else {
        beetle.enter(CHARGES);
    }
}

// --- On a wall, under the ceiling, at the shrine

void _perch(GfxCoord& root, Work& beetle, s32 angle) {
    // A quarter turn (1024) for the wall, half a turn (2048) for the ceiling.
    gfxRotMatrixX(&root.coord, angle, 0);
    // Kept without any turn on the perch, because _turnOnPerch starts from it again in each frame.
    beetle.perch = root.coord;
    beetle.gait.yaw = beetle.gait.targetYaw = 0; // there
    beetle.isPerched = beetle.isOverturned = true;
    // Off while it clings. _letGo switches it on again, so that the fall can find a floor.
    setGridOn(beetle.grid.body, false);
    // With no frames to wait it turns in its first frame; the longer rests come after that.
    _rest(beetle, 0);
}

void _letGo(Work& beetle, s16 fallSpeed) {
    // Called again in each frame of a fall, which changes nothing after the first.
    beetle.fallSpeed = fallSpeed;
    setGridOn(beetle.grid.body, true);
}

/// On its back, as it fell.
void _land(GfxCoord& root, Work& beetle, CreatureClip clip) {
    beetle.isPerched = false;
    beetle.fallSpeed = FALL;
    beetle.rig.clip = clip;
    // The heading comes from where the perch's x axis points. On its back a turn counts the other
    // way, so it is taken off. With that axis along +x, ratan2 gives 1024, the sum is 2048, and a
    // turn of 300 on the perch leaves 1748.
    beetle.gait.yaw = beetle.gait.targetYaw = static_cast<s16>(
        (ratan2(beetle.perch.m[0][0], beetle.perch.m[2][0]) + 1024 - beetle.gait.yaw) & YAW_MASK);
    gfxRotMatrixY(&root.coord, beetle.gait.yaw, 1);
}

void _waitPerched(Enemy*, Task*, Work& beetle) {
    _lookAbout(beetle);
    // After _lookAbout, so that dropping wins over whatever that chose. It hangs on for another 15
    // to 30 frames.
    if (_hearsHer() || beetle.touchesHer) {
        _stand(beetle);
        beetle.enter(DROPS);
        beetle.isAlerted = true;
        beetle.timer = (randomNext() & 15) + 15;
    }
}

void _drop(Enemy* enemy, Task* task, Work& beetle) {
    if (beetle.step == DROP_WAIT) {
        beetle.step = --beetle.timer <= 0 ? DROP_FALL : DROP_WAIT;
        return;
    }
    _letGo(beetle, DROP);
    // Until there is a floor it stays perched and just falls on, frame by frame.
    if (beetle.ground.floor) {
        enemySound(enemy, SOUND_LAND, rootOf(task));
        _land(rootOf(task), beetle, CLIP_LAND);
        // After _land, which makes it an ordinary beetle on its back. From here it waits and gets
        // up like one that was knocked over.
        _lie(enemy, beetle);
    }
}

void _comeOut(Work& beetle) {
    // Undoes what _takePlace switched off for the shrine; _letGo does the same for the grid.
    setBodyOn(beetle.hit.body, true);
    setBodyOn(beetle.butt.body, true);
    _letGo(beetle, FALL);
    sceneEngageBattle();
    beetle.timer = 90;
    beetle.hasComeOut = true;
}

void _waitAtShrine(Enemy* enemy, Task* task, Work& beetle) {
    switch (gSceneCombatState.shrineEnemyPhase) {
    case SHRINE_HIDES:
        task->extra.tmd->flags = TMD_HIDDEN;
        enemy->node.state.parts.flags = WORLD_TARGET_NOT_LOCKABLE;
        return;
    case SHRINE_SHOWS:
        // Repeated for as long as the phase lasts, which holds the timer at 90. The countdown to
        // its first walk therefore begins with SHRINE_FIGHTS.
        return _comeOut(beetle);
    case SHRINE_FIGHTS:
        if (!beetle.hasComeOut) {
            _comeOut(beetle); // the scene may have been over before it was there
        } else if (--beetle.timer <= 0) {
            beetle.enter(WANDERS);
        }
        return;
    }
}

// --- It dies

/// From a wall or the ceiling it falls first. On the floor the task's death state takes over.
void _die(Enemy*, Task* task, Work& beetle) {
    if (beetle.isPerched) {
        _stand(beetle);
        // Also repeated until it lands. Only then does _land clear isPerched, and the next frames
        // take the other branch.
        _letGo(beetle, FALL);
        if (beetle.ground.floor) {
            _land(rootOf(task), beetle, CLIP_DEATH_OVERTURNED);
            // It lies dead for a moment before the task's death state. On the floor _suffer has
            // left the timer at 0, so that comes at once.
            beetle.timer = 15;
        }
    } else if (--beetle.timer <= 0) {
        task->state = TASK_DEATH;
    }
}

/// One piece, two or three: the fewer still fight, the more.
void _throwPieces(const Task* task) {
    const u16 others = gSceneCombatState.battleRefs;
    s32 left[] = {0, 1, 2, 3, 4};
    // With nobody left in the battle it runs for 5, 4 and 3, which makes three pieces; with one
    // left two, with more a single one.
    for (s32 count = 5; count > (others == 0 ? 2 : others == 1 ? 3 : 4); count--) {
        s32& chosen = left[randomNext() % count];
        throwPieces(task, {&_gPieces[chosen], 1}, EFFECT_BURST_BODY_PART_BANK4, 0);
        // The last piece still in the pot takes the place of the one thrown, so none flies twice.
        // If index 1 is drawn first, left becomes 0, 4, 2, 3 and the next draw is among those
        // four.
        chosen = left[count - 1];
    }
}

constexpr DeathSpec _gDeath = {.sound = SOUND_DEATH, .fireArgument = 2, .burst = _throwPieces};

// In the order of Action, with _waitPerched twice for wall and ceiling. A new action needs its
// entry at the same place.
constexpr CreatureFunc<Work> _gActions[ACTIONS] = {
    _idle, _wander,      _charge,      _overturned, _getUp,        _flinch, _stunned,
    _die,  _waitPerched, _waitPerched, _drop,       _waitAtShrine, _leap};

// --- What touches it

void _suffer(const Enemy* enemy, Work& beetle, bool isFlinching) {
    // Death goes before flinching and even interrupts a fall, which _die then carries on.
    if (enemy->hp <= 0) {
        beetle.enter(DIES);
        beetle.timer = 0;
    } else if (isFlinching && beetle.mode != DROPS) {
        beetle.enter(FLINCHES);
    }
}

/// What earlier hits have left it with.
void _reactions(Enemy* enemy, Task*, Work& beetle) {
    // DIES must not be replaced by a stun, or it would not get to its death state.
    if (enemy->hp <= 0) {
        return; // it may still fall
    }
    if (!beetle.isPerched) {
        // Takes the reaction, so one build-up stuns it once.
        if (takeReaction(enemy, ENEMY_REACTION_BUILDUP)) {
            beetle.enter(IS_STUNNED);
            beetle.isStunned = true;
            beetle.timer = 0;
        }
    } else if (enemy->reactionFlags & ENEMY_REACTION_BUILDUP && beetle.mode != DROPS) {
        beetle.enter(DROPS, DROP_FALL);
    }
    if (takeDamageOverTime(enemy)) {
        _suffer(enemy, beetle, true);
    }
}

/// Whether it falls on its back.
bool _isFelled(Enemy* enemy, Work& beetle, const CreatureHit& hit) {
    // It doesn't only answer: poison and build-up are started here too. It needs the hit points
    // after the damage, so applyHit has to come first.
    switch (hit.reaction) {
    case DAMAGE_PLAYER_REACTION_NONE: // a plain shot isn't enough
    case DAMAGE_PLAYER_REACTION_INCENDIARY:
        return false;
    case DAMAGE_PLAYER_REACTION_POISON:
        damageTryStartEnemyDamageOverTime(enemy, hit.key, 0);
        return false;
    case DAMAGE_PLAYER_REACTION_REPEL:
        // On its back, and so on its perch too, a repelling hit builds nothing up.
        if (!beetle.isOverturned) {
            damageStartEnemyBuildup(enemy, hit.key, 0);
        }
        return false;
    case DAMAGE_PLAYER_REACTION_BURST:
    case DAMAGE_PLAYER_REACTION_EXPLOSION:
        // Only a blast that kills it makes it burst.
        beetle.death.bursts = enemy->hp <= 0;
        break;
    }
    return !beetle.isOverturned;
}

void _takeHit(Enemy* enemy, Task* task, Work& beetle, const WorldCollisionContact& contact) {
    GfxCoord& root = rootOf(task);
    CreatureHit hit = readHit(enemy, contact);
    // Either the triple damage or the chance of a critical hit, not both. Hits with the attachment
    // bit set, and hits without damage, don't get the triple.
    if (beetle.isOverturned && hit.damage && !(hit.key & DAMAGE_PLAYER_ATTACK_ATTACHMENT)) {
        multiplyHit(hit, OVERTURNED_FACTOR, HIT_FLASH_BEHIND, &root);
    } else {
        rollCriticalHit(enemy, hit, &root);
    }
    applyHit(enemy, hit);
    const bool isFelled = _isFelled(enemy, beetle, hit);
    // A hit that knocks it over mustn't make it flinch as well, but if it kills, the beetle dies
    // either way.
    _suffer(enemy, beetle, hit.damage && !isFelled);
    if (isFelled && enemy->hp > 0) {
        beetle.enter(IS_OVERTURNED);
    }
    showHit(beetle.hits, hit, &partOf(task, TRUNK));
}

void _contacts(Enemy* enemy, Task* task, Work& beetle) {
    // Collected until an action uses it up, since not all of them look at walls. Sliding into one
    // on its back doesn't count.
    beetle.hasHitWall |= beetle.ground.wall && !beetle.isOverturned;
    // Reads the contacts that are cleared below, so it has to stay in front of that.
    takeHits<_takeHit>(enemy, task, beetle);
    if (!beetle.isPerched) {
        // Not on its perch, where being pushed would shift it along the wall or ceiling.
        pushApart(rootOf(task), beetle.hit);
    }
    worldCollisionClearContacts(beetle.hit.contacts);

    // Noted before the contacts are cleared, because _waitPerched asks for it too.
    beetle.touchesHer = beetle.butt.contacts[0].parts.kind == WORLD_COLLISION_KIND_PLAYER;
    worldCollisionClearContacts(beetle.butt.contacts);
    if (beetle.touchesHer) {
        sceneEngageBattle();
        beetle.isAlerted = true;
        if (!beetle.isOverturned && enemy->hp > 0) {
            // Comes after the hits, so touching her replaces a flinch from the same frame. One
            // that lies, hangs or is dead only raises the alarm.
            beetle.enter(LEAPS_AWAY);
        }
    }
}

// --- How it moves

/// Its bodies follow what it does.
void _shapeBodies(Work& beetle) {
    const s16 radius = beetle.isOverturned ? HIT_RADIUS_OVERTURNED : HIT_RADIUS;
    beetle.hit.body.radius = static_cast<u16>(radius);
    beetle.hit.body.pos.vy = static_cast<s16>(-radius);

    DamageAttack butt = _gAttack;
    // At rest and leaping backwards the butt keeps its plain 6.
    if (beetle.gait.speed > 0) {
        // At top speed 6 + 6 * 50 * 4 / 100 makes 18; at 30 it is 6 + 7, the fraction being
        // dropped.
        butt.power = static_cast<u16>(butt.power + butt.power * beetle.gait.speed * POWER_PER_SPEED / 100);
    }
    beetle.butt.body.key = damagePackAttackKey(&butt, 0);
}

void _turnOnPerch(GfxCoord& root, Work& beetle) {
    CreatureGait& gait = beetle.gait;
    gait.yaw = static_cast<s16>(turnedYaw(gait.yaw, gait.targetYaw, gait.turnRate));
    for (s32 i = 0; i < 3; i++) {
        // Only the position is taken over, since a fall moves the root. The orientation is built
        // afresh from the perch, so small errors of turning don't add up.
        beetle.perch.t[i] = root.coord.t[i];
    }
    root.coord = beetle.perch;
    gfxRotMatrixY(&root.coord, gait.yaw, 0);
}

void _soundSteps(const Enemy* enemy, const GfxCoord& root, Work& beetle) {
    const bool isWalking = beetle.rig.clip == CLIP_WALK || beetle.rig.clip == CLIP_CHARGE;
    // The timer counts only while it walks or charges, and is kept over a pause.
    if (isWalking && --beetle.stepSoundTimer <= 0) {
        beetle.stepSoundTimer = STEP_FRAMES;
        enemySound(enemy, SOUND_STEP, root);
    }
}

void _move(Enemy* enemy, Task* task, Work& beetle) {
    GfxCoord& root = rootOf(task);
    _shapeBodies(beetle);
    // In steps of 2 from rest it meets 50 exactly and stays there.
    if (beetle.gait.speed < TOP_SPEED) {
        beetle.gait.speed += beetle.acceleration;
    }
    if (beetle.isPerched) {
        _turnOnPerch(root, beetle);
        // A speed of 0 along the surface: on its perch it turns but doesn't crawl, and only the
        // fall speed moves it.
        stepGround(root, 0, beetle.gait.previousPosition, beetle.fallSpeed);
    } else {
        walk(root, beetle.gait, beetle.fallSpeed);
    }
    _soundSteps(enemy, root, beetle);
}

/// Perched, it throws its shadow on the floor below.
void _show(Enemy* enemy, Task* task, Work& beetle) {
    if (task->extra.tmd->flags & TMD_HIDDEN) {
        return;
    }
    if (beetle.isPerched) {
        relightAndShadowBelow(enemy, task, SHADOW_BELOW, SHADOW_SHADE);
    } else {
        relightAndShadow(enemy, task, SHADOW, SHADOW_SHADE);
    }
}

// --- The states of its task

void _takePlace(const Enemy* enemy, GfxCoord& root, Work& beetle) {
    // Without a placement it is taken as mode 0, an idle beetle on the floor.
    const s32 mode = enemy->place ? enemy->place->mode : 0;
    // Before _perch tilts the root, so the gait starts from the rotation as placed.
    beetle.gait.begin(root.coord);
    // Mode 12 gives 1, a wall, and 30 gives 3, the shrine. Only on the floor do the units count as
    // well: 0 idles, 1 wanders.
    switch (mode / 10) {
    case ON_FLOOR:
        beetle.fallSpeed = FALL;
        beetle.enter(static_cast<Action>(mode));
        if (beetle.mode == IDLES) {
            beetle.timer = (randomNext() & 255) + 90;
        } else {
            // One that starts with something other than idling goes back to wandering after its
            // rests.
            beetle.isAlerted = true;
        }
        return;
    case ON_WALL:
        return _perch(root, beetle, 1024);
    case ON_CEILING:
        return _perch(root, beetle, 2048);
    case AT_SHRINE:
        beetle.enter(WAITS_AT_SHRINE);
        setBodyOn(beetle.hit.body, false);
        setBodyOn(beetle.butt.body, false);
        setGridOn(beetle.grid.body, false);
        return;
    }
}

void _begin(Enemy* enemy, Task* task, Work& beetle) {
    enemyBegin(enemy, task, _gParams, {.frame = TRUNK, .contacts = beetle.hit.contacts});
    beetle.hits.effect = {.coord = &partOf(task, TRUNK), .spawnArgLo = 512, .spawnArgHi = 1};
    beetle.rig.start(_gClips, task, CLIP_STAND);
    linkBody(task, beetle.hit, _gHit);
    linkBody(task, beetle.grid, _gGrid);
    linkBody(task, beetle.butt, _gButt);
    // Last, because on a perch or at the shrine it switches off bodies that must be linked by
    // then.
    _takePlace(enemy, rootOf(task), beetle);
}

constexpr WalkingLife<Work> _gLife = {
    .react = _reactions,
    .touch = _contacts,
    .modes = _gActions,
    .move = _move,
    .blendFrames = _gBlendFrames,
    .show = _show,
};

void _death(Enemy* enemy, Task* task) {
    // Still set in one that fell dead from its perch, so it keeps lying on its back. One killed on
    // its feet gets the standing clip.
    const bool isOverturned = workOf<Work>(task).isOverturned;
    creatureDeathState<Work>(enemy, task, _gDeath, isOverturned ? CLIP_DEATH_OVERTURNED : CLIP_STAND,
                             _gBlendFrames);
}

// _die leads from the second to the third by setting TASK_DEATH.
constexpr EnemyTaskFunc _gStates[] = {creatureSpawn<Work, _begin>, creatureWalk<Work, _gLife>, _death};
constexpr TaskDesc _gBeetle = creatureRow<_gStates>(&_gBlackBeetleBody);

} // namespace

// One name for each disc overlay.
TaskDesc gActor03800BlackBeetleTaskDesc = _gBeetle;
TaskDesc gActor103800BlackBeetleTaskDesc = _gBeetle;
TaskDesc gActor203800BlackBeetleTaskDesc = _gBeetle;
