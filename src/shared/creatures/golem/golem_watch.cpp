// What a golem does until it fights: it stands guard or walks up and down, hears the heroine, comes near and
// chooses its attack.
#include "gameplay/areas/area.h"
#include "gameplay/heroine/player_status.h"
#include "main/memory/random.h"
#include "shared/creatures/golem/golem.h"
#include "shared/kit/joints.h"
#include "shared/moves/senses.h"

namespace golem {

namespace {

// Moves a golem from idling to its attack. Guarding and patrolling both listen for her and end
// with _beginPursuit, which starts the battle once she is noticed or another's death has raised
// the alert. In pursuit it approaches until it faces and sees her, then chooses an attack by
// distance, kind and chance. Listening and turning about are side steps for when she is lost or
// behind. golem.step belongs to the current behavior, so the same number means different things in
// each.
constexpr s16 WALK_SPEED = 20;
// 59 times 35 is 2065, just over the 2048 of a half turn, so the turn is complete when its frames
// are over.
constexpr s16 TURN_RATE = 59, TURN_FRAMES = 35; // half a turn
constexpr s16 LISTEN_FRAMES = 96;

/// It starts to walk when the clip has taken over.
s16 _walkingSpeed(const GolemWork& golem) {
    return golem.rig.frame < GOLEM_BLEND_FRAMES[golem.rig.clip] ? s16{0} : WALK_SPEED;
}

void _stopAndListen(GolemWork& golem) {
    golem.rig.clip = GOLEM_CLIP_LISTEN;
    golem.gait.stand();
    golem.timer = 0;
    // Guard and patrol both take step 1 as listening, so PATROL_LISTEN has to stay 1.
    golem.step = 1;
}

/// From close by it knows where she is; from farther off it stops to listen.
void _hear(const Task* task, GolemWork& golem) {
    constexpr s32 CLOSE = 1500, FAR = 3000;
    constexpr u8 LOUD = SCENE_COMBAT_ACTION_NOISE | SCENE_COMBAT_ACTION_CY_CAST_OTHER;
    constexpr u8 SOFT = SCENE_COMBAT_ACTION_CY_ACTIVE | SCENE_COMBAT_ACTION_FOOTSTEP;
    const s32 distance = groundDistanceToHer(rootOf(task));
    if (distance < CLOSE) {
        // Combined with what is there, so that silence doesn't wipe out a sighting from this
        // frame.
        golem.seesHer |= hears(LOUD | SOFT);
    } else if (hears(LOUD) || (distance < FAR && hears(SOFT))) {
        _stopAndListen(golem);
    }
}

/// It has noticed her, or another golem of the room has died.
void _beginPursuit(GolemWork& golem) {
    // The alert is enough by itself, even if this golem hasn't noticed her.
    if (golem.seesHer || gSceneCombatState.golemPawnRookDeathAlert) {
        golem.pursue();
        golem.timer = 0;
        sceneEngageBattle();
    }
}

} // namespace

void golemGuard(Enemy*, Task* task, GolemWork& golem) {
    constexpr s16 REST_FRAMES = 91, LISTENS_FOR = 94;
    if (golem.step == 0) {
        if (++golem.timer == REST_FRAMES) {
            _stopAndListen(golem);
        }
        // It hears only while it rests; during the listening clip only sight or the alert can
        // rouse it.
        _hear(task, golem);
    } else if (golem.rig.frame >= LISTENS_FOR) {
        golem.rig.clip = GOLEM_CLIP_REST;
        golem.step = 0;
    }
    _beginPursuit(golem);
}

enum PatrolStep : s16 { PATROL_WALK, PATROL_LISTEN, PATROL_TURN };

void golemPatrol(Enemy* enemy, Task* task, GolemWork& golem) {
    switch (golem.step) {
    case PATROL_WALK:
        golem.gait.speed = _walkingSpeed(golem);
        golem.gait.turnRate = 0;
        // Counts distance, not frames: nothing is used up while the clip blends, then 20 a frame,
        // so 1000 lasts 50 frames.
        golem.patrolLeft -= golem.gait.speed;
        if (golem.patrolLeft <= 0) {
            _stopAndListen(golem);
        }
        _hear(task, golem);
        break;
    case PATROL_LISTEN:
        golem.gait.stand();
        if (golem.rig.frame < LISTEN_FRAMES) {
            break;
        }
        if (golem.patrolLeft > 0) { // it was a noise
            golem.rig.clip = GOLEM_CLIP_WALK;
            golem.step = PATROL_WALK;
        } else {
            golem.rig.clip = GOLEM_CLIP_TURN;
            golem.step = PATROL_TURN;
            // The next leg is 1000 for each unit of the variant: 3 gives 3000. More than 32 would
            // not fit in 16 bits.
            golem.patrolLeft = static_cast<s16>(enemy->place->variant * 1000);
            // The half turn is added to the heading it really has, so small errors don't add up
            // from leg to leg.
            golem.gait.yaw = static_cast<s16>(headingOf(rootOf(task).coord) & YAW_MASK);
            golem.gait.turnBy(HALF_TURN);
        }
        break;
    case PATROL_TURN:
        golem.gait.speed = 0;
        golem.gait.turnRate = TURN_RATE;
        if (golem.rig.frame >= TURN_FRAMES) {
            golem.rig.clip = GOLEM_CLIP_WALK;
            golem.step = PATROL_WALK;
        }
        break;
    }
    // Comes last, so that a pursuit overrides the step and clip chosen above.
    _beginPursuit(golem);
}

// --- It comes for her

namespace {

// In units of 4096 to a turn: behind starts at about 124 degrees, ahead ends at about 11.
constexpr s32 IS_BEHIND = 1409, IS_AHEAD = 127;

void _turnAbout(GolemWork& golem) {
    golem.enter(GOLEM_PURSUES, GOLEM_CLIP_TURN, GOLEM_TURNS_ABOUT);
}

/// It can tell only when it faces her.
void _approach(const Task* task, GolemWork& golem) {
    golem.gait.speed = _walkingSpeed(golem);
    golem.gait.turnRate = golem.kind->hasLauncher ? 30 : 60;
    const s32 turn = golemFaceHer(task, golem);
    if (turn >= IS_BEHIND) {
        // If she is behind again right after a turn, it listens instead of turning round and
        // round. Between the two limits it just walks on and keeps turning.
        if (golem.hasTurned) {
            golem.hasTurned = false;
            golem.listen();
        } else {
            _turnAbout(golem);
        }
    } else if (turn <= IS_AHEAD) {
        // The answer arrives through seesHer, which golemTakeContacts sets from the contacts of
        // its sight.
        golemLook(golem, !golem.seesHer);
        if (golem.seesHer) {
            golem.step = GOLEM_CHOOSES;
            golem.hasTurned = false;
        }
    }
}

/// It does so more seldom each time. Takes one random number.
bool _wantsToScream(const GolemWork& golem) {
    // With no screams so far the mask is 1, a chance of one in two; after one it is 3, one in
    // four; after two it is 7, one in eight.
    const s32 chance = (1 << (golem.screams + 1)) - 1;
    // The random number is drawn before the other tests, so it is used up even if they fail.
    return (randomNext() & chance) == 0 && !(gPlayerStatus.statusFlags & PLAYER_STATUS_SILENCE) &&
           golem.screamsLeft;
}

void _chooseAttack(const Task* task, GolemWork& golem) {
    constexpr s32 SWORD_REACH = 2249, LAUNCHER_REACH = 1999;
    const s32 distance = groundDistanceToHer(rootOf(task));
    golem.gait.stand();
    // The steps of the attacks count from 0, and the scream starts its flash only at 0.
    golem.timer = 0;
    // The chance comes last, so a random number is taken only by a golem with a shield row and
    // with her out of sword reach.
    if (golem.kind->shieldRow && distance > SWORD_REACH && _wantsToScream(golem)) {
        golem.enter(GOLEM_SCREAMS, GOLEM_CLIP_GATHER_SCREAM);
        golem.attackDamage = 0;
        golem.screams++;
    } else if (golem.kind->hasLauncher) {
        if (distance > LAUNCHER_REACH) {
            golem.enter(GOLEM_FIRES, GOLEM_CLIP_TAKE_AIM);
        } else {
            golem.enter(GOLEM_STRIKES, GOLEM_CLIP_STRIKE);
        }
    } else if (distance > SWORD_REACH) {
        golem.enter(GOLEM_CHARGES, GOLEM_CLIP_WIND_UP);
    } else {
        golem.enter(GOLEM_SWINGS, GOLEM_CLIP_SWING);
    }
}

} // namespace

void golemPursue(Enemy*, Task* task, GolemWork& golem) {
    switch (golem.step) {
    case GOLEM_APPROACHES:
        return _approach(task, golem);
    case GOLEM_CHOOSES:
        return _chooseAttack(task, golem);
    case GOLEM_LISTENS:
        golem.gait.stand();
        golemLook(golem, !golem.seesHer);
        if (golem.seesHer) {
            golem.pursue();
        } else if (golem.rig.frame >= LISTEN_FRAMES) {
            // Not having seen her, it goes on if she is roughly in front and turns about if she is
            // behind.
            if (golemFaceHer(task, golem) < IS_BEHIND) {
                golem.pursue();
            } else {
                _turnAbout(golem);
            }
        }
        return;
    case GOLEM_TURNS_ABOUT:
        golem.gait.speed = 0;
        golem.gait.turnRate = TURN_RATE;
        if (golem.rig.frame >= TURN_FRAMES) {
            golem.pursue();
            // Tells _approach that one turn has been made, so the next time she is behind it
            // listens.
            golem.hasTurned = true;
        }
        return;
    }
}

} // namespace golem
