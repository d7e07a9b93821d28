// The heroine is thrown by the flying boss: she slides back or ahead, or flies across the whole place and
// strikes its wall.
#include "actors/actor_303600/actor_303600.h"
#include "actors/actor_403600/flying_boss.h"
#include "gameplay/collision/collision.h"
#include "gameplay/combat/attachment_state.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/scripts/pad_script.h"
#include "gameplay/views/wanted_view.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace actor_403600 {

namespace {

CY_CLIP_FLAT("actor_403600_animation_2C0C4", _gActor403600Animation2C0C4, KESRA_PARTS);
CY_CLIP_FLAT("actor_403600_animation_2BF8C", _gActor403600Animation2BF8C, KESRA_PARTS);
CY_CLIP_FLAT("actor_403600_animation_2C90C", _gActor403600Animation2C90C, KESRA_PARTS);
CY_CLIP_FLAT("actor_403600_animation_2D0A8", _gActor403600Animation2D0A8, KESRA_PARTS);
CY_CLIP_FLAT("actor_403600_animation_2D8B4", _gActor403600Animation2D8B4, KESRA_PARTS);
CY_CLIP_FLAT("actor_403600_animation_2E0C8", _gActor403600Animation2E0C8, KESRA_PARTS);

// Both the falls of a Victim and the clips of HerClip index this one table, so their numbers must
// not overlap. Entries not filled here are null.
struct HerClips {
    AnimationSet* byNumber[KESRA_BANK_SETS];

    constexpr HerClips() : byNumber() {
        byNumber[Victim::FLIES_FAR] = &_gActor403600Animation2C0C4;
        byNumber[Victim::HITS_WALL] = &_gActor403600Animation2BF8C;
        byNumber[Victim::THROWN_BACK] = &_gActor403600Animation2C90C;
        byNumber[Victim::THROWN_AHEAD] = &_gActor403600Animation2D0A8;
        byNumber[Victim::GETS_UP_BACK] = &_gActor403600Animation2D8B4;
        byNumber[Victim::GETS_UP_AHEAD] = &_gActor403600Animation2E0C8;
        byNumber[HER_CLIP_POSES] = &gActor303600Animation077F0;
        byNumber[HER_CLIP_FIGHTS] = &gActor303600Animation07C30;
        byNumber[HER_CLIP_FLOATS] = &gActor303600Animation07E5C;
    }
};
HerClips _gActor403600PlayerAnimationSets;

// --- The ends of the way across: each has ground on both heights, and a view of its own

struct End {
    s32 x, z;
    u8 view;
};
constexpr End _gEnds[] = {{2029, 13103, 3}, {14029, 954, 7}};

VECTOR3 _placeOf(const End& end, s32 height) {
    return {end.x, height, end.z};
}
// Compares the ways at her own height, so only x and z decide. If the second end is at least as
// far as the first, the comparison is true: asking for the farther gives index 1, for the nearer
// index 0. At equal distance the first end counts as the nearer.
const End& _end(bool isFarther) {
    const VECTOR3 her = playerActorPlace();
    const auto wayTo = [&her](const End& end) { return distanceBetween(her, _placeOf(end, her.vy)); };
    return _gEnds[(wayTo(_gEnds[1]) >= wayTo(_gEnds[0])) == isFarther];
}

// x goes first, so yaw 0 looks along +z. The mask brings negative angles into the range of a turn.
s32 _yawFrom(const VECTOR3& from, const End& to) {
    return ratan2(to.x - from.vx, to.z - from.vz) & YAW_MASK;
}

// --- How she falls

void _fall(Victim& victim, Victim::Fall fall) {
    victim.frame = 0;
    victim.fall =
        victim.hold.playWithoutPresses(_gActor403600PlayerAnimationSets.byNumber, fall) ? fall : Victim::NONE;
}

// The blow is kept, because _lieAtWall() strikes her again with the same reaction.
void _strike(const Enemy* enemy, Victim& victim, const DamageAttack& blow) {
    soundOfHer(enemy, SOUND_SHE_IS_STRUCK);
    victim.blow = blow;
    victim.hold.hurt(damagePackAttackKey(&blow, 0));
}

/// Moves her ahead, or backwards below 0.
void _slide(Victim& victim) {
    // The third column of her matrix is the way she faces, with 4096 as one. At speed -40 and
    // facing +z she moves by -40 in z. Height is left out of it. She must still be held here,
    // which runVictim() checks first.
    const MATRIX& her = rootOf(victim.hold.whom()).coord;
    victim.hold.push = {
        .displacement = {victim.speed * her.m[0][2] >> 12, 0, victim.speed * her.m[2][2] >> 12, 0},
        .collisionRequests = PLAYER_ACTOR_WORLD_COLLISION_ENABLE,
        .keepControl = 1};
    victim.hold.move();
}

/// She strikes the wall as high as she was: whoever flies over an edge falls meanwhile.
void _strikeWall(Victim& victim) {
    constexpr s32 OVER_GROUND = 500;
    // _end() returns a reference into _gEnds, so comparing addresses is enough to find the
    // opposite end.
    const End &here = _end(false), &across = &here == &_gEnds[0] ? _gEnds[1] : _gEnds[0];
    // The search for ground starts 500 above the height she had when thrown. If it finds none, she
    // is put at that height itself.
    VECTOR3 place = _placeOf(here, victim.height - OVER_GROUND);
    if (!worldCollisionProjectGroundPoint(&place, &place)) {
        place.vy = victim.height;
    }
    victim.hold.place(place, _yawFrom(place, across));
    wantedView() = here.view;
    gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
    _fall(victim, Victim::HITS_WALL);
}

void _lieAtWall(const Enemy* enemy, Victim& victim) {
    constexpr s16 STRIKES = 12, IS_UP = 102;
    // The frame rises by one a call, so this equality holds once and she is struck a single time.
    if (victim.frame == STRIKES) {
        padScriptSpawnVariableMotorRamp(10, 255, 255);
        _strike(enemy, victim, {.power = 20, .reaction = victim.blow.reaction});
        soundOfHer(enemy, SOUND_SHE_HITS_WALL);
    } else if (victim.frame >= IS_UP) {
        letHerGo(victim);
    }
}

void _slideOn(const Enemy* enemy, Victim& victim, bool isHeard, Victim::Fall next) {
    constexpr s16 SLOWER = 2, LANDS = 12, LIES = 36;
    // Brings the speed to 0 from either side without passing it. From -40 she stops after 20
    // frames, having slid about 380, and lies still until frame 36.
    victim.speed = static_cast<s16>(victim.speed < 0 ? std::min(victim.speed + SLOWER, 0)
                                                     : std::max(victim.speed - SLOWER, 0));
    _slide(victim);
    if (victim.frame == LANDS && isHeard) {
        soundOfHer(enemy, SOUND_SHE_FALLS);
    } else if (victim.frame >= LIES) {
        gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
        _fall(victim, next);
    }
}

} // namespace

void soundOfHer(const Enemy* enemy, s32 id) {
    if (const Task* const her = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER)) {
        enemySound(enemy, id, rootOf(her), {.divisor = 2});
    }
}

// The height is noted before she moves, since _strikeWall() needs it later. She is only struck if
// the throw took hold, so a refused clip costs her no health.
void throwHer(const Enemy* enemy, Boss& boss, const DamageAttack& blow, const Throw& how) {
    Victim& victim = boss.victim;
    victim.height = playerActorPlace().vy;
    victim.speed = how.speed;
    _fall(victim, how.fall);
    if (!isFree(victim)) {
        _strike(enemy, victim, blow);
    }
}

void throwAcross(const Enemy* enemy, Boss& boss, const DamageAttack& blow, const Throw& how) {
    if (const Task* const her = boss.victim.hold.whom()) {
        // Thrown backwards she is turned to face the farther end, thrown ahead the nearer one.
        // Either way she moves away from the farther end.
        boss.victim.hold.turnHer(_yawFrom(placeOf(rootOf(her).coord), _end(how.speed < 0)));
        throwHer(enemy, boss, blow, how);
    }
}

void throwAway(const Enemy* enemy, Boss& boss, Attack attack) {
    // More than a quarter turn away means that the boss is behind her. She then falls on ahead,
    // otherwise back, so the throw leads away from it.
    const bool isBehindHer = std::abs(playerTurnTo(boss.frame)) > QUARTER_TURN;
    throwHer(enemy, boss, attacks[attack],
             isBehindHer ? Throw{.fall = Victim::THROWN_AHEAD, .speed = 40}
                         : Throw{.fall = Victim::THROWN_BACK, .speed = -40});
}

// Counts her fall on by a frame and moves it to its next stage. A plain throw takes 36 frames of
// sliding and 40 of getting up, since _fall() starts the count again between them.
void runVictim(const Enemy* enemy, Boss& boss) {
    constexpr s16 FLIES_FOR = 11, GETS_UP_IN = 40;
    Victim& victim = boss.victim;
    if (isFree(victim)) {
        return;
    }
    if (!victim.hold.whom() || gPlayerStatus.hp <= 0) {
        victim.fall = Victim::NONE; // the dead stay as they are
        return;
    }
    const bool isHeard = boss.action != RUSHES && boss.action != DRAINS;
    victim.frame++;
    switch (victim.fall) {
    case Victim::NONE:
        return;
    case Victim::FLIES_FAR:
        _slide(victim);
        // The speed doesn't fall during the flight. It ends on frame 12, or sooner if the view is
        // ready.
        if (victim.frame > FLIES_FOR || gGameSession->viewReady) {
            _strikeWall(victim);
        }
        return;
    case Victim::HITS_WALL:
        return _lieAtWall(enemy, victim);
    case Victim::THROWN_BACK:
        return _slideOn(enemy, victim, isHeard, Victim::GETS_UP_BACK);
    case Victim::THROWN_AHEAD:
        return _slideOn(enemy, victim, isHeard, Victim::GETS_UP_AHEAD);
    case Victim::GETS_UP_BACK:
    case Victim::GETS_UP_AHEAD:
        if (victim.frame >= GETS_UP_IN) {
            letHerGo(victim);
        }
        return;
    }
}

void letHerGo(Victim& victim) {
    victim.hold.end(PLAYER_ACTOR_END_SCRIPTED_DEFAULT);
    victim.fall = Victim::NONE;
}

// Leaves the fall and its frame count alone, so runVictim() doesn't time this clip.
void herClipPlays(Victim& victim, HerClip clip) {
    victim.hold.playWithoutPresses(_gActor403600PlayerAnimationSets.byNumber, clip);
}

} // namespace actor_403600
