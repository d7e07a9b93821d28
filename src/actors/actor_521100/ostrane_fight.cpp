// How the Ostrane golem fights: it comes slowly, swings its gunblade, and guards its front. In one view it
// goes a way of its own.
#include "actors/actor_521100/actor_521100.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/combat/damage.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/scripts/pad_script.h"
#include "main/memory/random.h"
#include "main/tasks/session.h"

#include <algorithm>
#include <cstdlib>

namespace actor_521100 {

namespace {

constexpr s16 WALK_SPEED = 20, WALK_TURN = 120;
constexpr s32 FACES_HER = 511, SWINGS_WITHIN = 3499; // turn and distance
constexpr s16 WALK_FRAMES = 15;

// By sixteen numbers that may be drawn.
constexpr s16 _gWaitFrames[16] = {0, 0, 0, 0, 0, 0, 0, 0, 15, 15, 15, 15, 30, 30, 30, 30};

bool _isOnItsWay() {
    constexpr u8 VIEW = 2;
    return gGameSession->location.view == VIEW;
}

void _look(const Task* task, Work& golem) {
    const VECTOR3 her = playerActorPlace();
    // The field has 16 bits; without the cap a far distance could turn negative and pass for near.
    golem.distance = static_cast<s16>(std::min<s32>(groundDistanceTo(rootOf(task), her), INT16_MAX));
    golem.gait.targetYaw = yawTo(rootOf(task), her);
}

/// Gives whether it has begun.
bool _tryAttack(Work& golem) {
    if (golem.gait.turnLeft() > FACES_HER || golem.distance > SWINGS_WITHIN) {
        return false;
    }
    golem.gait.stand();
    golem.become(ATTACKS);
    return true;
}

// --- It comes

void _wait(Work& golem) {
    golem.gait.stand();
    // A timer of 15 gives 15 frames of waiting and the walk in the 16th call; 0 starts the walk at
    // once. As long as it waits, seizing her comes before an attack.
    if (--golem.timer < 0) {
        golem.step = APPROACH_WALKS;
        golem.rig.clip = CLIP_WALK;
        // The number isn't used, but the draw moves the sequence on, and without it the later ones
        // would come out differently.
        randomNext();
        golem.timer = WALK_FRAMES;
    } else if (!trySeize(golem)) {
        _tryAttack(golem);
    }
}

void _walk(Work& golem) {
    constexpr s32 NEAR_HER = 1999, WALKS_AT_HER = 255;
    // With a wall before it and her close ahead there is no use in walking on, so the choice below
    // comes in this frame.
    if (golem.meetsWall && golem.distance <= NEAR_HER && golem.gait.turnLeft() <= WALKS_AT_HER) {
        golem.timer = 0;
    }
    golem.gait.turnRate = WALK_TURN;
    // Of 15 frames it walks 14, while the timer goes from 15 to 2; the last one decides what comes
    // next.
    if (golem.timer-- >= 2) {
        golem.gait.speed = WALK_SPEED;
        trySeize(golem);
        return;
    }
    golem.gait.speed = 0;
    // 8 to 15 is a rest of 15 or 30 frames. 0 to 7 is an attack or, if she is too far off or to
    // the side, another 15 frames of walking.
    const s32 chance = randomNext() & 15;
    golem.timer = _gWaitFrames[chance];
    if (chance >= 8) {
        golem.step = APPROACH_WAITS;
        golem.rig.clip = CLIP_REST;
    } else if (!_tryAttack(golem)) {
        randomNext();
        golem.timer = WALK_FRAMES;
    }
}

void _approach(Enemy*, Task* task, Work& golem) {
    _look(task, golem);
    if (_isOnItsWay()) {
        golem.become(WALKS_ITS_WAY, WAY_FIRST);
    } else if (golem.step == APPROACH_WAITS) {
        _wait(golem);
    } else {
        _walk(golem);
    }
    golem.isSwinging = false;
}

// --- Its attacks. Times are frames of its clip, which begins once it has taken over.

constexpr s32 FAR_AWAY = 2300;

// Draws by distance: near her it is 10 slashes to 6 stances in 16, from 2300 on 4 slashes, 8 long
// slashes and 4 stances.
Attack _chooseAttack(const Work& golem) {
    constexpr Attack NEAR[16] = {ATTACK_SLASH,  ATTACK_SLASH,  ATTACK_SLASH,  ATTACK_SLASH,
                                 ATTACK_SLASH,  ATTACK_SLASH,  ATTACK_SLASH,  ATTACK_SLASH,
                                 ATTACK_SLASH,  ATTACK_SLASH,  ATTACK_STANCE, ATTACK_STANCE,
                                 ATTACK_STANCE, ATTACK_STANCE, ATTACK_STANCE, ATTACK_STANCE};
    constexpr Attack FAR[16] = {ATTACK_SLASH,      ATTACK_SLASH,      ATTACK_SLASH,      ATTACK_SLASH,
                                ATTACK_LONG_SLASH, ATTACK_LONG_SLASH, ATTACK_LONG_SLASH, ATTACK_LONG_SLASH,
                                ATTACK_LONG_SLASH, ATTACK_LONG_SLASH, ATTACK_LONG_SLASH, ATTACK_LONG_SLASH,
                                ATTACK_STANCE,     ATTACK_STANCE,     ATTACK_STANCE,     ATTACK_STANCE};
    // After the same one twice, by that.
    constexpr Attack OTHER_NEAR[3][2] = {
        {ATTACK_STANCE, ATTACK_STANCE}, {ATTACK_SLASH, ATTACK_STANCE}, {ATTACK_SLASH, ATTACK_SLASH}};
    // The row is the attack it has repeated, and that one isn't in it. After two stances at
    // distance 2500, a draw of 7 gives 7 & 1 = 1, the long slash.
    constexpr Attack OTHER_FAR[3][2] = {
        {ATTACK_LONG_SLASH, ATTACK_STANCE}, {ATTACK_SLASH, ATTACK_STANCE}, {ATTACK_SLASH, ATTACK_LONG_SLASH}};
    // Against a power that she has chosen, or is charging.
    if (gAttachmentState.mode == ATTACHMENT_MODE_ARMED || gAttachmentState.mode == ATTACHMENT_MODE_CHARGING ||
        _isOnItsWay()) {
        // Returns before the draw, so no random number is used up here, and a stance may follow
        // two others.
        return ATTACK_STANCE;
    }
    const bool isFar = golem.distance >= FAR_AWAY;
    const s32 chance = randomNext() & 15;
    // ATTACK_NONE is -1 and would index before the table.
    if (golem.attack != ATTACK_NONE && golem.attack == golem.previousAttack) {
        return (isFar ? OTHER_FAR : OTHER_NEAR)[golem.attack][chance & 1];
    }
    return (isFar ? FAR : NEAR)[chance];
}

void _arm(const Enemy* enemy, Work& golem) {
    golem.blade.body.key = golem.forearm.body.key = damagePackEnemyAttackKey(enemy, golem.attack);
}

void _begin(const Enemy* enemy, Work& golem) {
    // Chosen before the history moves on, because _chooseAttack compares the last two attacks.
    const Attack next = _chooseAttack(golem);
    golem.previousAttack = golem.attack;
    golem.attack = next;
    golem.step = next == ATTACK_SLASH        ? ATTACK_SLASHES
                 : next == ATTACK_LONG_SLASH ? ATTACK_SLASHES_FAR
                                             : ATTACK_TAKES_STANCE;
    golem.rig.clip = next == ATTACK_SLASH        ? CLIP_SLASH
                     : next == ATTACK_LONG_SLASH ? CLIP_LONG_SLASH
                                                 : CLIP_STANCE_ENTER;
    _arm(enemy, golem);
}

/// The blade draws a streak for so many frames.
void _drawStreak(const Task* task, s32 frames) {
    effectSpawn(EFFECT_OSTRANE_GOLEM_SWING_TRAIL, &partOf(task, GUNBLADE_HAND), frames, nullptr);
    padScriptSpawnVariableMotorRamp(10, 64, 255);
}

/// A step ahead with a blow.
struct Lunge {
    s16 steps, stands, speed;
    s16 reach; // of the blow, from where the step ends
};
/// It chooses its attacks for whoever is up to SWINGS_WITHIN away, and no blade is as long as that. Where the
/// step is too short, it leaps instead: she sees it come, and as it can't turn in the air, whoever runs aside
/// gets away.
void _lunge(Work& golem, const Lunge& lunge) {
    // For the slash, stands is 39 and steps 36, so the step covers 3 * 100. At distance 1700 the
    // way is 200 and it steps. At 3000 the way is 1500, and it leaps at 1500 / 21 = 71 a frame
    // from frame 18 to 38.
    constexpr s16 LEAP_FRAMES = 21;
    const s16 frame = golem.rig.frame, leapsFrom = static_cast<s16>(lunge.stands - LEAP_FRAMES);
    // The choice follows her up to the frame where a leap would start, and stays fixed from there.
    if (frame <= leapsFrom) {
        const s32 way = golem.distance - lunge.reach;
        const bool isTooFar = way > (lunge.stands - lunge.steps) * lunge.speed;
        golem.leapSpeed = static_cast<s16>(isTooFar ? way / LEAP_FRAMES : 0);
    }
    if (golem.leapSpeed && frame >= leapsFrom) {
        // Callers set their turn rate before they call _lunge, else they would overwrite this.
        golem.gait.turnRate = 0;
    }
    const s16 from = golem.leapSpeed ? leapsFrom : lunge.steps;
    const s16 speed = golem.leapSpeed ? golem.leapSpeed : lunge.speed;
    golem.gait.speed = frame >= from && frame < lunge.stands ? speed : s16{0};
}

struct Slash {
    s16 streak, flash;
    s16 strikes, hasStruck;
    Lunge lunge;
    s16 turnsUntil, turnRate; // 0: as before
    s16 ends;
};
constexpr s16 _behind(Clip clip, s16 frame) {
    return static_cast<s16>(BLEND_FRAMES[clip] + frame);
}
// With 8 frames of blending, the weapons are on from frame 36 to 47, and it is over at 130.
// turnsUntil is left at 0, so _slash doesn't touch the turn rate.
constexpr Slash _gSlash = {.streak = _behind(CLIP_SLASH, 26),
                           .flash = _behind(CLIP_SLASH, 30),
                           .strikes = _behind(CLIP_SLASH, 28),
                           .hasStruck = _behind(CLIP_SLASH, 40),
                           .lunge = {.steps = _behind(CLIP_SLASH, 28),
                                     .stands = _behind(CLIP_SLASH, 31),
                                     .speed = 100,
                                     .reach = 1500},
                           .ends = _behind(CLIP_SLASH, 122)};
// The weapons are on from frame 43 to 52. Unless it leaps, it turns up to frame 47, so it still
// follows her when the blow begins.
constexpr Slash _gLongSlash = {.streak = _behind(CLIP_LONG_SLASH, 35),
                               .flash = _behind(CLIP_LONG_SLASH, 39),
                               .strikes = _behind(CLIP_LONG_SLASH, 35),
                               .hasStruck = _behind(CLIP_LONG_SLASH, 45),
                               .lunge = {.steps = _behind(CLIP_LONG_SLASH, 33),
                                         .stands = _behind(CLIP_LONG_SLASH, 43),
                                         .speed = 136,
                                         .reach = 1300},
                               .turnsUntil = _behind(CLIP_LONG_SLASH, 40),
                               .turnRate = 80,
                               .ends = _behind(CLIP_LONG_SLASH, 144)};

void _slash(const Enemy* enemy, const Task* task, Work& golem, const Slash& slash) {
    constexpr s32 STREAK_FRAMES = 12;
    const s16 frame = golem.rig.frame;
    if (slash.turnsUntil) {
        golem.gait.turnRate = frame < slash.turnsUntil ? slash.turnRate : s16{0};
    }
    if (frame == slash.streak) {
        _drawStreak(task, STREAK_FRAMES);
    } else if (frame == slash.flash) {
        effectSpawn(EFFECT_CRITICAL_HIT, &partOf(task, GUNBLADE_HAND), HIT_FLASH_CRITICAL, &GUNBLADE_TIP);
    }
    // Not joined to the tests above: in the long slash the streak and the strike fall on the same
    // frame, 43.
    if (frame == slash.strikes) {
        // Stays set until the clip has ended, well after the weapons are off: in that time too, a
        // hit it would have guarded from ahead staggers it.
        golem.isSwinging = true;
        setArmed(golem, true);
        enemySound(enemy, SOUND_SLASH, rootOf(task));
    } else if (frame == slash.hasStruck) {
        setArmed(golem, false);
    }
    _lunge(golem, slash.lunge);
    if (frame >= slash.ends) {
        golem.isSwinging = false;
        approach(golem);
    }
}

void _holdStance(const Enemy* enemy, Work& golem) {
    constexpr s32 REACH = 3500;
    // The timer comes in as 0, so this decides in its first frame: it swings if she is still in
    // reach, else it gives up the attack.
    if (golem.timer-- > 1) {
        return;
    }
    if (golem.distance < REACH) {
        golem.step = ATTACK_SWINGS;
        golem.rig.clip = CLIP_STANCE_SWING;
        _arm(enemy, golem);
    } else {
        approach(golem);
    }
}

void _swing(const Enemy* enemy, const Task* task, Work& golem) {
    constexpr s16 STRIKES = 32, HAS_STRUCK = 39, TURN = 60;
    constexpr Lunge LUNGE = {.steps = 34, .stands = HAS_STRUCK, .speed = 100, .reach = 1300};
    constexpr s32 STREAK_FRAMES = 8;
    const s16 frame = golem.rig.frame;
    golem.gait.turnRate = frame < STRIKES ? TURN : s16{0};
    _lunge(golem, LUNGE);
    if (frame == STRIKES) {
        golem.isSwinging = true;
        // The blade alone strikes here, from frame 32 to 38; the forearm stays off.
        setBodyOn(golem.blade.body, true);
        enemySound(enemy, SOUND_SWING, rootOf(task));
        _drawStreak(task, STREAK_FRAMES);
    } else if (frame >= HAS_STRUCK) {
        golem.step = ATTACK_RECOVERS;
        golem.rig.clip = CLIP_STANCE_RECOVER;
        setArmed(golem, false);
    }
}

constexpr s32 BEHIND_THE_FURNITURE = -4000; // x, to the west of it

// Where it goes on depends on the view and on its x. At -4500 it takes the second leg in view 2
// and the way back in others; at -3000 it starts the way in view 2 and otherwise approaches.
void _recover(const Task* task, Work& golem) {
    constexpr s16 LAST = 94;
    if (golem.rig.frame < LAST) {
        return;
    }
    golem.isSwinging = false;
    const bool isBehind = rootOf(task).coord.t[0] < BEHIND_THE_FURNITURE;
    if (_isOnItsWay()) {
        golem.become(WALKS_ITS_WAY, isBehind ? WAY_SECOND : WAY_FIRST);
    } else if (isBehind) {
        golem.become(WALKS_ITS_WAY, WAY_BACK);
    } else {
        approach(golem);
    }
}

void _attack(Enemy* enemy, Task* task, Work& golem) {
    constexpr s16 STANCE_IS_TAKEN = 64;
    _look(task, golem);
    switch (golem.step) {
    case ATTACK_IS_CHOSEN:
        return _begin(enemy, golem);
    case ATTACK_SLASHES:
        return _slash(enemy, task, golem, _gSlash);
    case ATTACK_SLASHES_FAR:
        return _slash(enemy, task, golem, _gLongSlash);
    case ATTACK_TAKES_STANCE:
        if (golem.rig.frame >= STANCE_IS_TAKEN) {
            golem.step = ATTACK_HOLDS_STANCE;
            golem.rig.clip = CLIP_STANCE_HOLD;
            randomNext();
            golem.timer = 0;
            enemySound(enemy, SOUND_STANCE, rootOf(task));
        }
        return;
    case ATTACK_HOLDS_STANCE:
        return _holdStance(enemy, golem);
    case ATTACK_SWINGS:
        return _swing(enemy, task, golem);
    case ATTACK_RECOVERS:
        return _recover(task, golem);
    }
}

// --- Hits. A reaction begins with step 0; each further step is a clip and how long that lasts.

struct Reaction {
    Clip clip;
    s16 frames;
};
constexpr Reaction _gStaggers[] = {{CLIP_STAGGER, 55}}, _gGuards[] = {{CLIP_GUARD, 5}, {CLIP_GUARD_END, 38}},
                   _gFlinches[] = {{CLIP_FLINCH, 72}};

/// Goes back to where it was when it was hit.
void _goOn(Work& golem) {
    golem.rig.clip = CLIP_REST;
    if (golem.returnsToWay) {
        golem.become(WALKS_ITS_WAY, golem.wayStep);
    } else {
        golem.become(APPROACHES);
    }
}

/// Gives whether it is over.
template <size_t CLIPS_OF_IT> bool _react(Work& golem, const Reaction (&reaction)[CLIPS_OF_IT]) {
    // Step n means that clip n - 1 is playing. A guard goes from step 0 to its first clip, at
    // frame 5 to the second, and at frame 38, with step 2 equal to the number of clips, it is
    // over.
    if (golem.step == 0) {
        golem.gait.stand();
        // A hit can come in the middle of a blow, and then the frame that would disarm it isn't
        // reached.
        setArmed(golem, false);
    } else if (golem.rig.frame < reaction[golem.step - 1].frames) {
        return false;
    } else if (golem.step == CLIPS_OF_IT) {
        _goOn(golem);
        return true;
    }
    golem.rig.clip = reaction[golem.step++].clip;
    return false;
}

// REACTION is the array itself, so its length gets through to _react. With the timer at 0 it
// doesn't wait but walks as soon as it approaches again.
template <const auto& REACTION> void _withstand(Enemy*, Task*, Work& golem) {
    if (_react(golem, REACTION)) {
        randomNext();
        golem.timer = 0;
    }
}
void _flinch(Enemy*, Task*, Work& golem) {
    if (_react(golem, _gFlinches)) {
        golem.timer = _gWaitFrames[randomNext() & 15];
    }
}

bool _isGuarded(u32 key) {
    constexpr u32 ATTACK_NUMBER = 0x3F, FIRST = 10, LAST = 12;
    // The low six bits are the number. An attachment's attack counts whatever its number, others
    // with 10 to 12; the rest go to _flinchFrom even from ahead.
    const u32 number = key & ATTACK_NUMBER;
    return key & DAMAGE_PLAYER_ATTACK_ATTACHMENT || (number >= FIRST && number <= LAST);
}

/// From ahead it takes the hit on its blade, unless it swings that: then it is thrown back, and powers hurt
/// it twice as much.
void _guardOrStagger(const Enemy* enemy, const Task* task, Work& golem, CreatureHit& hit) {
    // 768 of 4096 is 67.5 degrees to either side.
    constexpr s32 GUARDED_TURN = 768;
    const bool isPower = hit.key & DAMAGE_PLAYER_ATTACK_ATTACHMENT;
    const s32 turn = std::abs(yawDifference(golem.gait.yaw, yawTo(rootOf(task), playerActorPlace(hit.key))));
    if (turn <= GUARDED_TURN && !golem.isSwinging) {
        golem.become(GUARDS);
        enemySound(enemy, SOUND_GUARD, rootOf(task));
        // Of 100, a power leaves 25 and another hit 12.
        hit.damage >>= isPower ? 2 : 3;
        return;
    }
    golem.become(STAGGERS);
    golem.isSwinging = false;
    enemySound(enemy, randomNext() & 1 ? SOUND_STAGGER : SOUND_STAGGER_DEEP, rootOf(task));
    // Of 100, a power makes 200 and another hit 50.
    hit.damage = isPower ? hit.damage * 2 : hit.damage >> 1;
}

void _flinchFrom(const Enemy* enemy, const Task* task, Work& golem, CreatureHit& hit) {
    constexpr s32 LEAST_PAUSE = 150;
    golem.twist.start();
    if (hit.reaction == DAMAGE_PLAYER_REACTION_PIERCING) {
        effectSpawn(EFFECT_CRITICAL_HIT, &partOf(task, golem::GOLEM_CHEST), HIT_FLASH_WEAKNESS, nullptr);
        // Rounds down to an even number, 25 to 24, where other hits are halved, 25 to 12.
        hit.damage &= ~1;
    } else {
        hit.damage >>= 1;
    }
    // An attack goes on through such a hit, which then costs hit points alone. After a flinch the
    // pause is 150 to 405, and there is no further flinch until it is back at 0.
    if (golem.behavior == APPROACHES && golem.flinchPause == 0) {
        golem.become(FLINCHES);
        golem.flinchPause = static_cast<s16>((randomNext() & 0xFF) + LEAST_PAUSE);
        enemySound(enemy, SOUND_FLINCH, rootOf(task));
    }
}

// --- Its way in view 2: to A, on to B, and back

constexpr VECTOR3 PLACE_A = {-4000, 0, -2000}, PLACE_B = {-5250, 0, -1200};

bool _goTo(const Task* task, Work& golem, const VECTOR3& place) {
    constexpr s32 IS_THERE = 59;
    // The target is set even when it has arrived; a caller that turns to something else has to set
    // its own after that.
    golem.gait.targetYaw = yawTo(rootOf(task), place);
    return groundDistanceTo(rootOf(task), place) <= IS_THERE;
}

void _turnOnHer(const Task* task, Work& golem) {
    golem.gait.targetYaw = yawTo(rootOf(task), playerActorPlace());
    golem.gait.speed = 0;
    golem.gait.turnRate = WALK_TURN;
    golem.become(ATTACKS);
}

/// After a hit it comes back to where it was on its way. False once she is in another view.
bool _keepWay(Work& golem, WayStep step) {
    golem.returnsToWay = _isOnItsWay();
    golem.wayStep = golem.returnsToWay ? step : WAY_FIRST;
    return golem.returnsToWay;
}

void _walkItsWay(Enemy*, Task* task, Work& golem) {
    constexpr s32 NEAR_HER = 1999, SOUTH = -1500;
    const VECTOR3 her = playerActorPlace();
    const bool isNear = groundDistanceTo(rootOf(task), her) <= NEAR_HER;
    golem.rig.clip = CLIP_WALK;
    golem.gait.speed = WALK_SPEED;
    golem.gait.turnRate = WALK_TURN;
    switch (golem.step) {
    case WAY_FIRST:
        if (isNear && her.vz < SOUTH) {
            _turnOnHer(task, golem);
        } else if (_goTo(task, golem, PLACE_A)) {
            golem.step = WAY_SECOND;
        } else if (!_keepWay(golem, WAY_FIRST)) {
            golem.become(APPROACHES);
        }
        break;
    case WAY_SECOND:
        // If she is near, _goTo isn't called and B isn't aimed at; _turnOnHer sets the target in
        // both cases.
        if (isNear || _goTo(task, golem, PLACE_B)) {
            _turnOnHer(task, golem);
        } else if (!_keepWay(golem, WAY_SECOND)) {
            // It may already be past the furniture, so it first goes back by A instead of straight
            // at her.
            golem.step = WAY_BACK;
        }
        break;
    case WAY_BACK: {
        // A lies on the line x = -4000 itself, so it can be within 59 of A with its x still below
        // that; then arriving ends the way.
        const bool isThere = _goTo(task, golem, PLACE_A);
        golem.returnsToWay = false;
        golem.wayStep = WAY_FIRST;
        if (rootOf(task).coord.t[0] >= BEHIND_THE_FURNITURE) {
            golem.become(_isOnItsWay() ? WALKS_ITS_WAY : APPROACHES);
        } else if (isThere) {
            golem.become(APPROACHES);
        } else if (_isOnItsWay()) {
            golem.step = WAY_FIRST;
        }
        break;
    }
    }
}

// Indexed by Behavior, so the order must be that of the enum.
constexpr BehaviorFunc* _gBehaviors[] = {
    _approach, _attack, runGrab, _withstand<_gStaggers>, _withstand<_gGuards>, _flinch, _walkItsWay};

} // namespace

void approach(Work& golem) {
    golem.become(APPROACHES);
    golem.rig.clip = CLIP_REST;
    // Half the draws give no wait, a quarter 15 frames and a quarter 30.
    golem.timer = _gWaitFrames[randomNext() & 15];
}

void setArmed(Work& golem, bool isArmed) {
    setBodyOn(golem.blade.body, isArmed);
    setBodyOn(golem.forearm.body, isArmed);
}

void takeHit(Enemy* enemy, Task* task, Work& golem, const WorldCollisionContact& contact) {
    const s32 distance = groundDistanceTo(rootOf(task), playerActorPlace(contact.key));
    CreatureHit hit = readHit(contact, distance);
    // While it has her, a hit goes to _flinchFrom, which changes the behavior only from
    // APPROACHES, so the hold isn't broken by it.
    if (_isGuarded(static_cast<u32>(hit.key)) && golem.behavior != HAS_HER) {
        _guardOrStagger(enemy, task, golem, hit);
    } else {
        _flinchFrom(enemy, task, golem, hit);
    }
    // The handlers above have already scaled hit.damage, so this has to come after them.
    applyHit(enemy, hit);
    showHit(golem.hits, hit, &partOf(task, golem::GOLEM_CHEST));
}

void runBehavior(Enemy* enemy, Task* task, Work& golem) {
    _gBehaviors[golem.behavior](enemy, task, golem);
}

} // namespace actor_521100
