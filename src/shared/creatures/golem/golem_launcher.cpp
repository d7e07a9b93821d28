// A golem with a grenade launcher: it backs off with a red beam on the heroine, fires six grenades and
// reloads. Whoever comes close gets a blow.
#include "gameplay/collision/geometry.h"
#include "shared/creatures/golem/golem.h"
#include "shared/creatures/golem/golem_beam.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

namespace golem {

namespace {

// Runs the ranged attack as steps in golem.step: take aim, back off with the laser on her, decide,
// fire, reload, or lower the weapon if she isn't ahead. golemFire runs one step per call, and the
// step itself sets the next one and its clip. The shared fire frame ties shooting to animation,
// since _fire times its grenades by it and golemAnimate uses it as the blend length.
// golemLauncherBegin has to link the laser before the first aim. golemStrike is the blow for close
// range, which _decide can also turn to.
constexpr s16 GRENADES = 6;
constexpr s32 CLOSE = 2000;
constexpr s16 BREAKS_BURST = 41; // of its hit points

// --- The frame of its clip in which the next grenade leaves; also how long the clip takes to take over. All
// pawns share one, and all rooks: who is interrupted leaves it to the next one.

u8 _gPawnsFireFrame, _gRooksFireFrame;
constexpr u8 NEXT_GRENADE = 3;

u8& _fireFrame(const GolemWork& golem) {
    // Returns a reference, so what one golem writes here holds at once for the others of its
    // group.
    return golem.kind->shieldRow ? _gRooksFireFrame : _gPawnsFireFrame;
}

void _launch(Enemy* enemy, GolemWork& golem) {
    // Counts the first grenade too, which _decide launches, so five are left for _fire.
    golem.shots++;
    golemLaunchGrenade(enemy);
}

// --- Its laser

constexpr s32 REACH = 10000, INTO_HER = 1000;
constexpr CapsuleSpec _gLaser = {
    .list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
    .radii = {1, 1},
    .flags = WORLD_COLLISION_BODY_SINGLE_CONTACT | WORLD_COLLISION_BODY_CLIP_TO_GRID_CONTACT,
};

void _setLaserOn(GolemWork& golem, bool isOn) {
    constexpr u32 MEETS = WORLD_COLLISION_BODY_PAIR_ENABLED | WORLD_COLLISION_BODY_GRID_ENABLED;
    u16& flags = golem.laser.body.flags;
    // Both bits change together and the other flags of the body stay as they are.
    flags = static_cast<u16>(isOn ? flags | MEETS : flags & ~MEETS);
}

/// Aims the laser from the launcher to far ahead, at the height of her chest.
void _aimLaser(const Task* task, GolemWork& golem) {
    constexpr SVECTOR MUZZLE = {0, 100, -100, 0}, TILT = {-5, -5, 0, 0}, AHEAD = {0, -1300, REACH, 0};
    const VECTOR3 muzzle = jointPlace(partOf(task, GOLEM_WEAPON_HAND), MUZZLE);
    MATRIX tilt;
    VECTOR end;
    RotMatrix(&TILT, &tilt);
    ApplyMatrix(&tilt, &AHEAD, &end);
    // The far end is ends[0] and the muzzle ends[1], both in the golem's own frame. _drawLaser
    // relies on this order.
    golem.laser.shape.ends[0] = collision::narrow(end);
    golem.laser.shape.ends[1] =
        collision::narrow(collision::toFrame(rootOf(task).coord, {muzzle.vx, muzzle.vy, muzzle.vz, 0}));
    _setLaserOn(golem, true);
}

/// Draws the laser as far as it reached in the frame before.
void _drawLaser(const Task* task, GolemWork& golem) {
    using collision::operator+, collision::operator-;
    const MATRIX& root = rootOf(task).workm;
    const VECTOR from = collision::wide(golem.laser.shape.ends[1]);
    const VECTOR way = collision::wide(golem.laser.shape.ends[0]) - from;
    s32 length = REACH;
    // Without a contact the beam keeps its full 10000. With one at 2400 it is 2400 long, or 3400
    // if it met the heroine, so that it runs into her body.
    if (const WorldCollisionContact& contact = golem.laser.contacts[0]; contact.key) {
        const VECTOR muzzle = collision::toView(root, from);
        length = distanceBetween({muzzle.vx, muzzle.vy, muzzle.vz},
                                 {contact.point.vx, contact.point.vy, contact.point.vz}) +
                 (contact.parts.kind == WORLD_COLLISION_KIND_PLAYER ? INTO_HER : 0);
    }
    // Cleared after use, or an old contact would shorten the next beam.
    worldCollisionClearContacts(golem.laser.contacts);
    golemDrawBeam(root, from, from + collision::along(collision::unit(way), length));
}

// --- It fires

enum BurstStep : s16 { BURST_TAKE_AIM, BURST_AIM, BURST_DECIDE, BURST_FIRE, BURST_RELOAD, BURST_LOWER };

void _aim(const Task* task, GolemWork& golem) {
    constexpr s16 FRAMES = 30;
    golem.gait.speed = -22;
    golem.gait.turnRate = 30;
    golemFaceHer(task, golem);
    _aimLaser(task, golem);
    // In the first frame the laser has only just been aimed and has no contact from this aim yet,
    // so drawing starts with the second.
    if (golem.timer) {
        _drawLaser(task, golem);
    }
    if (++golem.timer == FRAMES) {
        golem.timer = 0;
        golem.step = BURST_DECIDE;
        // Has to come after _aimLaser, which switches the laser on in each frame of aiming.
        _setLaserOn(golem, false);
    }
}

void _decide(Enemy* enemy, const Task* task, GolemWork& golem) {
    constexpr s32 IS_AHEAD = 256;
    // Distance comes first: within 2000 she gets the blow, whatever direction she is in.
    if (groundDistanceToHer(rootOf(task)) < CLOSE) {
        golem.isShieldUp = false;
        golem.enter(GOLEM_STRIKES, GOLEM_CLIP_STRIKE);
    } else if (std::abs(yawDifference(golem.gait.yaw, yawTo(rootOf(task), playerActorPlace()))) <= IS_AHEAD) {
        golem.step = BURST_FIRE;
        golem.rig.clip = GOLEM_CLIP_FIRE;
        // Only damage taken from here on counts toward breaking the burst.
        golem.attackDamage = 0;
        _launch(enemy, golem);
    } else {
        golem.isShieldUp = false;
        golem.step = BURST_LOWER;
        golem.rig.clip = GOLEM_CLIP_LOWER;
    }
}

void _fire(Enemy* enemy, const Task* task, GolemWork& golem) {
    constexpr s16 SETTLES = 2, REPEATS = 3, LAST = 22;
    u8& fireFrame = _fireFrame(golem);
    const s16 frame = golem.rig.frame;
    golem.gait.stand();
    if (frame > SETTLES) {
        golemFaceHer(task, golem);
        golem.gait.turnRate = 7;
    }
    // With a fire frame of 3 the grenade leaves at clip frame 2. With 0 this never matches, as the
    // first grenade has already left in _decide.
    if (frame + 1 == fireFrame) {
        _launch(enemy, golem);
    }
    // Tested before the count of shots, so enough damage stops the burst even after the last
    // grenade. The shared fire frame is left as it is.
    if (golem.attackDamage >= BREAKS_BURST) {
        golem.enter(GOLEM_STAGGERS, golem.rig.clip);
        golem.gait.stand();
        golem.isShieldUp = false;
        setBodyOn(golem.strike.body, false);
    } else if (golem.shots < GRENADES) {
        // The first clip, with fire frame 0, restarts at frame 3; later ones, with 3, restart at
        // frame 6. After the sixth grenade the clip runs on to frame 25 instead, and then it
        // reloads.
        if (frame >= fireFrame + REPEATS) {
            fireFrame = NEXT_GRENADE;
            golem.rig.restart(GOLEM_CLIP_FIRE);
        }
    } else if (frame >= fireFrame + LAST) {
        // Back to 0, since the next burst again gets its first grenade from _decide.
        fireFrame = 0;
        golem.shots = 0;
        golem.step = BURST_RELOAD;
        golem.rig.clip = GOLEM_CLIP_RELOAD;
    }
}

void _reload(const Task* task, GolemWork& golem) {
    constexpr s16 OPENS = 26, IS_LOADED = 135;
    constexpr s32 SHELLS = 0x6000C;
    golem.isShieldUp = false;
    // The equality lets the shells out once and not in each later frame.
    if (golem.rig.frame == OPENS) {
        effectSpawn(EFFECT_RELOAD_EMITTER, &partOf(task, GOLEM_WEAPON_HAND), SHELLS, nullptr);
    } else if (golem.rig.frame > IS_LOADED) {
        golem.listen();
    }
}

} // namespace

void golemLauncherBegin(const Task* task, GolemWork& golem) {
    linkCapsule(task, golem.laser, _gLaser);
    // This resets the frame for the whole group, not just for this golem.
    _fireFrame(golem) = 0;
}

void golemAnimate(GolemWork& golem) {
    if (golem.rig.clip == GOLEM_CLIP_FIRE) {
        u8 blendFrames[GOLEM_CLIPS] = {};
        // The fixed table won't do here, because the blend changes within a burst: 0 for the first
        // grenade, 3 for the repeats.
        blendFrames[GOLEM_CLIP_FIRE] = _fireFrame(golem);
        golem.rig.step(blendFrames);
    } else {
        golem.rig.step(GOLEM_BLEND_FRAMES);
    }
}

void golemFire(Enemy* enemy, Task* task, GolemWork& golem) {
    constexpr s16 HAS_AIMED = 20, HAS_LOWERED = 25;
    if (golem.step == BURST_AIM || golem.step == BURST_DECIDE || golem.step == BURST_FIRE) {
        // Raised anew in each frame of these steps and before they run, so a step that lowers the
        // shield has the last word.
        golem.isShieldUp = golem.shieldHp > 0;
    }
    switch (golem.step) {
    case BURST_TAKE_AIM:
        if (golem.rig.frame >= HAS_AIMED) {
            golem.step = BURST_AIM;
            golem.rig.clip = GOLEM_CLIP_BACK_OFF;
            golem.timer = 0;
        }
        return;
    case BURST_AIM:
        return _aim(task, golem);
    case BURST_DECIDE:
        return _decide(enemy, task, golem);
    case BURST_FIRE:
        return _fire(enemy, task, golem);
    case BURST_RELOAD:
        return _reload(task, golem);
    case BURST_LOWER:
        if (golem.rig.frame >= HAS_LOWERED) {
            golem.pursue();
        }
        return;
    }
}

void golemStrike(Enemy*, Task* task, GolemWork& golem) {
    constexpr s16 BLEND = GOLEM_BLEND_FRAMES[GOLEM_CLIP_STRIKE];
    // Clip frames include the blend, so its length is added to each time.
    constexpr s16 STRIKES = BLEND + 28, HAS_STEPPED = BLEND + 30, HAS_STRUCK = BLEND + 40, LAST = BLEND + 122;
    constexpr s32 TOO_CLOSE = 1000;
    const s16 frame = golem.rig.frame;
    golem.gait.stand();
    if (frame == STRIKES) {
        golemArm(golem, GOLEM_ATTACK_STRIKE);
    } else if (frame == HAS_STRUCK) {
        setBodyOn(golem.strike.body, false);
    }
    // It lunges for at most three frames, 28 to 30 after the blend, and stops short if she is
    // within 1000.
    if (frame >= STRIKES && frame <= HAS_STEPPED && groundDistanceToHer(rootOf(task)) >= TOO_CLOSE) {
        golem.gait.speed = 100;
    } else if (frame >= LAST) {
        golem.listen();
    }
}

} // namespace golem
