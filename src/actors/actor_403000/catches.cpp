// The three ways in which the blizzard chaser catches the heroine: it runs up and grabs her, leaps at her and
// carries her along, or falls on her from above. In each she is thrown, gets up and is free.
#include "actors/actor_403000/actor_403000.h"
#include "gameplay/combat/damage.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/scripts/pad_script.h"
#include "main/models/angles.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <algorithm>
#include <cstdlib>

namespace actor_403000 {

namespace {

CY_CLIP("actor_403000", _gMineCavernPlayerLungeCatchClip, KESRA_PARTS);
CY_CLIP("actor_403000", _gMineCavernPlayerLungeReleaseClip, KESRA_PARTS);
CY_CLIP("actor_403000", _gMineCavernPlayerDropCatchClip, KESRA_PARTS);
CY_CLIP("actor_403000", _gStingerPuppetPlayerKnockbackFrontClip, KESRA_PARTS);
CY_CLIP("actor_403000", _gStingerPuppetPlayerKnockbackBackClip, KESRA_PARTS);
CY_CLIP("actor_403000", _gStingerPuppetPlayerKnockbackRecoverFrontClip, KESRA_PARTS);
CY_CLIP("actor_403000", _gStingerPuppetPlayerKnockbackRecoverBackClip, KESRA_PARTS);

/// After each catch comes the way up, which has the next number.
enum HeldClip : s32 { HELD_LUNGED = 1, HELD_GRABBED = 3, HELD_DROPPED = 5 };
// Indexed by HeldClip, with nothing at 0. A catch has an odd number and its way up the even one
// after it, and driveHold() relies on that to find the next clip: 3 is followed by 4.
AnimationSet* _gHeldClips[KESRA_BANK_SETS] = {nullptr,
                                              &_gMineCavernPlayerLungeCatchClip,
                                              &_gMineCavernPlayerLungeReleaseClip,
                                              &_gStingerPuppetPlayerKnockbackFrontClip,
                                              &_gStingerPuppetPlayerKnockbackRecoverFrontClip,
                                              &_gMineCavernPlayerDropCatchClip,
                                              &_gStingerPuppetPlayerKnockbackRecoverBackClip};
// Differs from _gHeldClips at 3 and 4 alone, the grab and its way up. The lunge and the drop
// always play from the other table.
AnimationSet* _gHeldFromBehindClips[KESRA_BANK_SETS] = {nullptr,
                                                        &_gMineCavernPlayerLungeCatchClip,
                                                        &_gMineCavernPlayerLungeReleaseClip,
                                                        &_gStingerPuppetPlayerKnockbackBackClip,
                                                        &_gStingerPuppetPlayerKnockbackRecoverBackClip,
                                                        &_gMineCavernPlayerDropCatchClip,
                                                        &_gStingerPuppetPlayerKnockbackRecoverBackClip};
// Lies outside the numbers 1 to 6 of the held clips, so the number alone tells driveHold() that
// she is in the last clip of a hold.
constexpr s32 WEAPON_CLIP_AIM_ENTER = 7;

GfxCoord& _heroine() {
    return rootOf(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER));
}

// The contacts are filled from the front, and the first one without a key ends the list, so what
// stands behind it isn't looked at.
template <s32 CONTACTS> bool _touchesHeroine(const CreatureBody<CONTACTS>& body) {
    for (const WorldCollisionContact& contact : body.contacts) {
        if (!contact.key) {
            return false;
        }
        if (contact.parts.kind == WORLD_COLLISION_KIND_PLAYER) {
            return true;
        }
    }
    return false;
}

// hold.seize() comes last because it is the step that takes hold of her; the tests before it must
// all pass first. A dead creature, a missing heroine or one in a scripted mode leaves everything
// as it was.
bool _seize(const Enemy* enemy, Work& chaser) {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    return enemy->hp > 0 && player && gameActorOf(player)->mode != GAME_ACTOR_MODE_SCRIPTED &&
           chaser.hold.seize(0);
}

/// She may die of it, and then the picture fades in time with the blow.
void _hurt(const Enemy* enemy, const Work& chaser, Attack attack, s16 fadeFrames, s16 restartDelay) {
    chaser.hold.hurtInGrip(enemy, attack, {.fadeFrames = fadeFrames, .restartDelay = restartDelay});
}

// A column of the rotation matrix is one of its own axes seen in the world: 0 points aside, 2
// ahead. The result has length 4096, so callers multiply by a distance and shift right by 12.
SVECTOR _axis(const GfxCoord& root, s32 column) {
    const auto& m = root.coord.m;
    SVECTOR axis = {m[0][column], m[1][column], m[2][column], 0};
    VectorNormalSS(&axis, &axis);
    return axis;
}

/// Pushes her on the level, along its own axes.
void _setPush(Work& chaser, const GfxCoord& root, s32 aside, s32 ahead) {
    // Reads the axes as they are now, so it has to be turned before this is called. Facing along
    // x, its axis ahead is (4096, 0, 0), and 150 ahead becomes a displacement of (150, 0, 0) per
    // move.
    const SVECTOR x = _axis(root, 0), z = _axis(root, 2);
    chaser.hold.push = {.displacement = {(x.vx * aside >> 12) + (z.vx * ahead >> 12), 0,
                                         (x.vz * aside >> 12) + (z.vz * ahead >> 12), 0},
                        .collisionRequests = PLAYER_ACTOR_WORLD_COLLISION_ENABLE,
                        .keepControl = 1};
}

/// Pushes her on until a wall stops her.
void _push(PlayerHold& hold) {
    // At a wall the displacement is cleared and not just skipped, so later calls no longer move
    // her until _setPush() or _carry() sets a new one.
    if (hold.isOn && hold.move()) {
        hold.push.displacement = {};
    }
}

/// Puts it so far behind her, along the way it faces.
void _standBehindHer(GfxCoord& root, s32 distance) {
    // It is the creature that moves, not the heroine, and its heading stays. She ends up straight
    // in front of it, whichever way she looks herself.
    const SVECTOR ahead = _axis(root, 2);
    const s32* const heroine = _heroine().coord.t;
    placeAt(root, heroine[0] - (ahead.vx * distance >> 12), heroine[1] - (ahead.vy * distance >> 12),
            heroine[2] - (ahead.vz * distance >> 12));
}

// Sets all three ways alike, whereas _turnFromHer() leaves patrolWay as it was and takes the way
// from where she stands on the ring.
void _turnAway(Work& chaser, RingWay way) {
    chaser.turnWay = chaser.patrolWay = chaser.watchWay = way;
    chaser.become(TURNS);
}
/// Turns it round the ring, and it will look the same way.
void _turnFromHer(const Task* task, Work& chaser) {
    chaser.watchWay = chaser.turnWay = wayFromHer(task);
    chaser.become(TURNS);
}

void _soundBlow(const Enemy* enemy, const Task* task) {
    constexpr s32 SOUND_SHE_IS_STRUCK = 7;
    enemySound(enemy, SOUND_SHE_IS_STRUCK, rootOf(task));
}

} // namespace

// Takes her through a hold, one frame per call: the catch, the way up with the next number, the
// weapon clip, and then the end of the hold. A grab goes 3, 4, 7, end. It runs on her clips alone
// and doesn't look at the creature's state, which may already have moved on.
void driveHold(const Enemy* enemy, const Task* task, Work& chaser) {
    // For each catch, the frame on which the pad starts to shake, the frame on which she is heard
    // landing, and the strengths between which the motor ramps. In a grab that is frame 4 and
    // frame 15, rising from 0x58 to 0xFF.
    constexpr struct {
        HeldClip clip;
        s16 shakes, lands;
        u8 begins, ends;
    } BLOWS[] = {{HELD_DROPPED, 1, 10, 0x58, 0xFF},
                 {HELD_GRABBED, 4, 15, 0x58, 0xFF},
                 {HELD_LUNGED, 42, 52, 0xFF, 0x80}};
    PlayerHold& hold = chaser.hold;
    if (!hold.isOn || !hold.whom()) {
        return;
    }
    const s32 clip = hold.clip.animationId;
    const bool isUp = clip == WEAPON_CLIP_AIM_ENTER;
    hold.frames++;
    for (const auto& blow : BLOWS) {
        if (clip == blow.clip && hold.frames == blow.shakes) {
            padScriptSpawnVariableMotorRamp(12, blow.begins, blow.ends);
        }
        if (clip == blow.clip && hold.frames == blow.lands) {
            enemySound(enemy, SOUND_SHE_LANDS, rootOf(task));
        }
    }
    if (gPlayerStatus.hp <= 0 || hold.isPlaying()) {
        return; // the dead stay where they are
    }
    // Has to be asked before the odd test: 7 is odd too, and would otherwise go on to a clip 8
    // instead of ending the hold.
    if (isUp) {
        hold.end();
    } else if (clip & 1) {
        // Stays with the table the catch was played from, so that a grab from behind also gets the
        // way up that belongs to it.
        hold.play(hold.clip.source.sets, clip + 1);
    } else {
        hold.play(playerWeaponClips(), WEAPON_CLIP_AIM_ENTER);
    }
}

// --- It runs up and grabs her

namespace {

// Needs her within a quarter turn of its front and in contact with its neck. _seize() is asked
// last, since it already takes hold of her when it succeeds.
bool _tryGrab(const Enemy* enemy, const Task* task, Work& chaser) {
    constexpr s32 DISTANCE = 1350, FADE_FRAMES = 40;
    GfxCoord& root = rootOf(task);
    if (std::abs(turnToHer(rootOf(task))) >= QUARTER_TURN || !_touchesHeroine(chaser.neck) ||
        !_seize(enemy, chaser)) {
        return false;
    }
    // Worked out before either of them is moved or turned, as both would change the answer.
    const bool isFromFront = std::abs(playerTurnTo(root)) < QUARTER_TURN;
    chaser.hold.play(isFromFront ? _gHeldClips : _gHeldFromBehindClips, HELD_GRABBED);
    _standBehindHer(root, DISTANCE);
    chaser.hold.turnHer(headingOf(root.coord) + (isFromFront ? -1280 : QUARTER_TURN));
    _hurt(enemy, chaser, ATTACK_GRAB, FADE_FRAMES, FADE_FRAMES);
    chaser.become(HOLDS_GRABBED);
    return true;
}

} // namespace

// It walks until she is within 3500, then rushes with a step that covers the distance in 15
// frames. The frame starts at -1 and steps are taken up to 13, which makes exactly 15: from 3000
// away it goes 200 at a time. The catch is tried once, on frame 10.
void grab(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s32 RUSHES_WITHIN = 3500, RUSH_FRAMES = 15, STEP = 300;
    constexpr s16 CATCH_FRAME = 10, LAST_STEP = 13, STUCK_FRAMES = 15;
    GfxCoord& root = rootOf(task);
    ClipMixerState& clips = chaser.clips;
    if (chaser.isNew) {
        clips.blendTo(CLIP_WALK);
        chaser.frame = 0;
    }
    const s32 distance = groundDistanceToHer(root);
    if (clips.main.clip == CLIP_WALK && distance < RUSHES_WITHIN) {
        clips.restart(CLIP_GRAB_RUSH);
        chaser.frame = -1;
        chaser.step = static_cast<s16>(distance / RUSH_FRAMES);
    }
    const bool isRushing = clips.main.clip == CLIP_GRAB_RUSH;
    const bool isCaught = isRushing && chaser.frame == CATCH_FRAME && _tryGrab(enemy, task, chaser);
    if (!isRushing || chaser.frame <= LAST_STEP) {
        stepForward(root, isRushing ? chaser.step : STEP);
    }
    // pushOffWalls() stands first so that it runs on every frame, even in the rush. The tests
    // behind it decide only whether it gives up, which it does when a wall stops its walk after
    // more than 15 frames.
    if (pushOffWalls(root, chaser.feet) && !isRushing && chaser.frame > STUCK_FRAMES) {
        chaser.turnWay = static_cast<RingWay>(-chaser.watchWay);
        chaser.become(TURNS);
    }
    animate(enemy, task, chaser);
    // After a catch the state is already HOLDS_GRABBED, and turning away here would overwrite it.
    if (isRushing && !isCaught && clips.hasEnded()) {
        _turnFromHer(task, chaser);
    }
    chaser.frame++;
}

void holdGrabbed(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s32 SPEED = 85;
    constexpr s16 PUSH_FRAMES = 40;
    if (chaser.isNew) {
        chaser.frame = 0;
        // The direction is taken once, from its heading on the first frame. Over 40 frames of 85
        // she slides up to 3400 aside, less if a wall stops her.
        _setPush(chaser, rootOf(task), SPEED, 0);
        _soundBlow(enemy, task);
    }
    if (chaser.frame < PUSH_FRAMES) {
        _push(chaser.hold);
    }
    if (chaser.clips.hasEnded()) {
        _turnAway(chaser, static_cast<RingWay>(-chaser.watchWay));
    }
    animate(enemy, task, chaser);
    chaser.frame++;
}

// --- It leaps at her and carries her along

namespace {

// Here it is the head that must touch her, and unlike in _tryGrab() her direction isn't asked.
bool _tryLunge(const Enemy* enemy, const Task* task, Work& chaser) {
    constexpr s16 FADE_FRAMES = 28, RESTART_DELAY = 30;
    if (!_touchesHeroine(chaser.head) || !_seize(enemy, chaser)) {
        return false;
    }
    chaser.hold.turnHer(headingOf(rootOf(task).coord) - QUARTER_TURN);
    _hurt(enemy, chaser, ATTACK_LUNGE, FADE_FRAMES, RESTART_DELAY);
    chaser.hold.play(_gHeldClips, HELD_LUNGED);
    chaser.become(HOLDS_LUNGED);
    return true;
}

} // namespace

// The step is fixed at the start and taken on frames 5 to 24, which are 20, so from 2300 away it
// moves 70 each time and stops 900 short of where she was. Nearer than 900 the step is negative.
// It corrects its aim up to frame 14 and tries the catch once, on frame 23.
void lunge(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s32 SHORT_OF_HER = 900, FRAMES = 20, TURN_MOST = 64;
    constexpr s16 TAKES_OFF = 5, AIMS_UNTIL = 14, CATCH_FRAME = 23, LANDS = 24;
    GfxCoord& root = rootOf(task);
    bool isCaught = false;
    if (chaser.isNew) {
        chaser.clips.blendTo(CLIP_LUNGE);
        chaser.frame = 0;
        setGridOn(chaser.feet.body, true);
        setGridOn(chaser.neck.body, true);
        chaser.step = static_cast<s16>((groundDistanceToHer(root) - SHORT_OF_HER) / FRAMES);
    } else if (chaser.frame >= TAKES_OFF && chaser.frame <= LANDS) {
        stepForward(root, chaser.step);
        if (chaser.frame <= AIMS_UNTIL) {
            turnBy(root, turnToHer(rootOf(task)), TURN_MOST);
        }
        isCaught = chaser.frame == CATCH_FRAME && _tryLunge(enemy, task, chaser);
    }
    // Only the end of the lunge's own clip counts as a miss; the clip it blends from may end
    // without consequence.
    if (!isCaught && chaser.clips.main.playing == CLIP_LUNGE && chaser.clips.hasEnded()) {
        // patrolWay has to take the old value before watchWay changes its sign: from 1 they become
        // 1 and -1.
        chaser.patrolWay = chaser.watchWay;
        chaser.watchWay = static_cast<RingWay>(-chaser.watchWay);
        chaser.become(PATROLS);
    }
    animate(enemy, task, chaser);
    if (!pushOffWalls(root, chaser.feet)) {
        pushOffWalls(root, chaser.neck);
    }
    root.composeStamp = 0;
    chaser.frame++;
}

namespace {

// The order matters: it is placed, then turned to her, and only then is the push taken from its
// axes. The hit effect is passed by address and so is kept in the work, which outlives this call.
void _beginCarrying(Task* task, Work& chaser) {
    constexpr s32 DISTANCE = 1050, SPEED = 150, HIT = 0x100F;
    constexpr s32 HER_CHEST = 3;
    GfxCoord& root = rootOf(task);
    setGridOn(chaser.feet.body, true);
    chaser.clips.restart(CLIP_LUNGE_CATCH);
    chaser.frame = 0;
    _standBehindHer(root, DISTANCE);
    faceYaw(root, yawTo(root, playerActorPlace()));
    _setPush(chaser, root, 0, SPEED);
    padScriptSpawnVariableMotorRamp(5, 255, 128);
    GfxCoord& chest = partOf(gameGetTaskSlot(GAME_TASK_SLOT_PLAYER), HER_CHEST);
    chaser.hitEffect = {.coord = &chest, .spawnArgLo = 0x500, .spawnArgHi = 3};
    effectSpawnHit(damageGetPlayerAttackEffectId(HIT), &chest, nullptr, &chaser.hitEffect);
}

/// She stays before its head.
void _carry(Task* task, Work& chaser) {
    // She is pushed 150 towards a point 1350 ahead of it, while it advances 120 itself, so she can
    // make up for lagging behind. The step comes first, for the point is measured from its new
    // place.
    constexpr s32 STEP = 120, AHEAD = 1350, SPEED = 150;
    constexpr s16 FACES_HER_UNTIL = 5;
    GfxCoord& root = rootOf(task);
    stepForward(root, STEP);
    const SVECTOR way = _axis(root, 2);
    const VECTOR3 heroine = playerActorPlace();
    const s32 yaw = ratan2(root.coord.t[0] + (way.vx * AHEAD >> 12) - heroine.vx,
                           root.coord.t[2] + (way.vz * AHEAD >> 12) - heroine.vz);
    chaser.hold.push.displacement = {rsin(yaw) * SPEED >> 12, 0, rcos(yaw) * SPEED >> 12, 0};
    if (chaser.hold.isOn) {
        chaser.hold.move();
    }
    if (chaser.frame <= FACES_HER_UNTIL) {
        faceYaw(root, yawTo(root, playerActorPlace()));
    }
}

} // namespace

// By frame: 0 to 9 it carries her, 41 sets the throw, 44 to 53 move her by it (ten times 125 aside
// and 33 ahead, so 1250 and 330 without a wall), and 57 starts her way up.
void holdLunged(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s16 CARRIES_UNTIL = 9, SWINGS = 41, THROWS_FROM = 44, THROWS_UNTIL = 53, LETS_GO = 57;
    GfxCoord& root = rootOf(task);
    if (!gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        _turnFromHer(task, chaser);
        return;
    }
    if (chaser.isNew) {
        _beginCarrying(task, chaser);
    }
    if (chaser.frame <= CARRIES_UNTIL) {
        _carry(task, chaser);
    } else if (chaser.frame == SWINGS) {
        _setPush(chaser, root, 125, 33);
    } else if (chaser.frame >= THROWS_FROM && chaser.frame <= THROWS_UNTIL) {
        // driveHold() may have started the way up already, and the test of the clip's number keeps
        // it from starting over. If she is dead, she stays in the catch.
        _push(chaser.hold);
    } else if (chaser.frame == LETS_GO && chaser.hold.isOn && chaser.hold.clip.animationId == HELD_LUNGED &&
               gPlayerStatus.hp > 0) {
        chaser.hold.play(_gHeldClips, HELD_LUNGED + 1);
    }
    if (!chaser.isNew && chaser.clips.hasEnded()) {
        _turnFromHer(task, chaser);
    }
    animate(enemy, task, chaser);
    if (++chaser.frame <= CARRIES_UNTIL) {
        pushOffWalls(root, chaser.feet);
        pushOffWalls(root, chaser.neck);
    }
    root.composeStamp = 0;
}

// --- It falls on her

namespace {

/// Falls to her height, ever closer to where she was.
void _fallTowards(GfxCoord& root, const VECTOR3& target, bool isAiming) {
    // y grows downwards. Once it is at her height nothing moves any more, sideways either. Until
    // then each aiming frame covers a quarter of what is left: 400 away becomes 300, then 225.
    constexpr s32 FALL = 300;
    s32* const place = root.coord.t;
    if (place[1] >= playerActorPlace().vy) {
        return;
    }
    place[1] = std::min(place[1] + FALL, playerActorPlace().vy); // below the floor no wall would stop it
    if (isAiming) {
        place[0] += (target.vx - place[0]) >> 2;
        place[2] += (target.vz - place[2]) >> 2;
    }
    root.composeStamp = 0;
}

// Measured from where she was when the drop began, not from the creature. Having moved 700 on both
// axes she is still caught (980000 against 1000000); 1000 along one axis is enough to escape.
void _tryPin(const Enemy* enemy, Work& chaser) {
    constexpr s32 REACH = 1000;
    constexpr s16 FADE_FRAMES = 40;
    const VECTOR3 heroine = playerActorPlace();
    const s32 x = heroine.vx - chaser.target.vx, z = heroine.vz - chaser.target.vz;
    if (x * x + z * z < REACH * REACH && _seize(enemy, chaser)) {
        _hurt(enemy, chaser, ATTACK_DROP, FADE_FRAMES, FADE_FRAMES);
        chaser.hold.play(_gHeldClips, HELD_DROPPED);
        chaser.become(HOLDS_DROPPED);
    }
}

} // namespace

// The target is fixed on the first frame, which gives her time to get away. While dropDelay runs,
// neither the frame nor the clip advances. Then it falls straight down, from frame 4 on also
// towards the target, and tries the catch once, on frame 10.
void drop(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s16 HEADINGS[CELLS] = {2048, 1024, 1024, 1024, 1024, 0, -1024, -1024, -1024, -1024};
    constexpr s16 HANGS_UNTIL = 2, AIMS_FROM = 4, CATCH_FRAME = 10;
    constexpr s32 IN_FRONT = 768;
    GfxCoord& root = rootOf(task);
    if (chaser.isNew) {
        chaser.target = playerActorPlace();
        hangAboveHer(root);
        chaser.clips.restart(CLIP_DROP);
        chaser.clips.rate = 0;
        chaser.frame = 0;
        chaser.keepsLock = false;
        faceYaw(root, HEADINGS[heroineCell()]);
    }
    if (chaser.dropDelay) {
        chaser.dropDelay--;
        return;
    }
    if (chaser.frame <= HANGS_UNTIL) {
        chaser.clips.isMixing = false; // a flinch would turn its clip back, and end it in the air
    }
    if (chaser.frame == CATCH_FRAME) {
        _tryPin(enemy, chaser);
    }
    _fallTowards(root, chaser.target, chaser.frame >= AIMS_FROM);
    root.composeStamp = 0;
    animate(enemy, task, chaser);
    // _tryPin() may have changed the state in this very call, and a hold must not be replaced by
    // the end of a miss.
    if (chaser.state == DROPS && chaser.clips.hasEnded()) {
        const RingWay ahead = wayAhead(root);
        if (std::abs(turnToHer(rootOf(task))) <= IN_FRONT) {
            chaser.watchWay = static_cast<RingWay>(-ahead);
            chaser.patrolWay = chaser.turnWay = ahead;
            chaser.become(PATROLS);
        } else {
            _turnAway(chaser, static_cast<RingWay>(-ahead));
        }
    }
    // Set after animate(), so the clip stands still through frame 2 and first moves on frame 3,
    // although the fall has already begun.
    if (chaser.frame >= HANGS_UNTIL) {
        chaser.clips.rate = ANIMATION_RATE_ONE;
    }
    chaser.frame++;
}

void holdDropped(Enemy* enemy, Task* task, Work& chaser) {
    constexpr s16 AT_LEAST = 10;
    GfxCoord& root = rootOf(task);
    if (chaser.isNew) {
        chaser.keepsLock = false;
        chaser.frame = 0;
        _soundBlow(enemy, task);
    }
    // The catch may come while it is still in the air, so the fall goes on here until it reaches
    // her height.
    _fallTowards(root, chaser.target, true);
    // Both are needed: however early the clip ends, it stays with her until frame 11.
    if (chaser.frame > AT_LEAST && chaser.clips.hasEnded()) {
        _turnAway(chaser, static_cast<RingWay>(-wayAhead(root)));
    }
    animate(enemy, task, chaser);
    chaser.frame++;
}

} // namespace actor_403000
