// How a cloaked golem strikes beside her, shows a decoy, and charges along its red beam.
#include "gameplay/collision/geometry.h"
#include "gameplay/combat/targets.h"
#include "main/memory/random.h"
#include "shared/creatures/cloaked_golem/cloaked_golem.h"
#include "shared/missiles/beam.h"

namespace cloaked_golem {

using namespace golem;

namespace {

constexpr s16 FAST = 20, FAST_OUTLINE = 10; // frames in which it comes or goes when it is in a hurry
constexpr u8 RIGHT_HAND = 8, LEFT_HAND = 12;

void _stopStrike(Work& golem) {
    setBodyOn(golem.strike.body, false);
}

// Starts the damage count at zero, so _breakChargeOff and the two waiting steps of strike() weigh
// only what it has taken since this attack began.
void _beginAttack(Work& golem) {
    golem.attackDamage = 0;
    golem.isAttacking = golem.isNew = true;
}

/// It breaks off, and flickers.
void _breakOff(Work& golem) {
    golem.enter(RECOVERS);
    golem.cloak.fail();
    golem.gait.stand();
}

// --- Beside her

enum StrikeStep : s16 {
    STRIKE_BEGINS,
    DECOY_APPEARS,
    DECOY_STANDS,
    STRIKE_APPEARS,
    STRIKE_WAITS,
    STRIKE_HITS,
    STRIKE_IS_OVER
};

void _beginStrike(const Enemy* enemy, const Task* task, Work& golem) {
    constexpr s32 OUTLINE_SHARE = 2 * 86; // of 256: two thirds of the time the glass takes
    golem.rig.clip = CLIP_STAND;
    // Of the sixteen values 0 to 15, those below honestStrikes give a real strike. With
    // honestStrikes at 4, values 0 to 3 strike and 4 to 15 show a decoy; 0 makes every one a
    // decoy, 16 none.
    golem.isDecoy = (randomNext() & 15) >= golem.kind->honestStrikes;
    // A full turn is 4096, so flipping the bit 2048 turns it by half of one: 2048 becomes 0, and
    // 512 becomes 2560. The hold uses the same place with comesFacing as it is.
    standAt(task, golem.comesTo, golem.comesFacing ^ 2048);
    // Once she has torn a decoy, the next strike is real whatever the random number said. The flag
    // is used up here, so it speeds up one strike only.
    if (golem.decoyIsTorn) {
        golem.isDecoy = golem.decoyIsTorn = false;
        // With zero here, STRIKE_WAITS counts to -1 on the next frame and starts the striking clip
        // at once, while it is still coming into sight.
        golem.timer = 0;
        golem.step = STRIKE_WAITS;
        appear(enemy, task, golem, FAST, FAST_OUTLINE);
        _beginAttack(golem);
        return;
    }
    golem.timer = static_cast<s16>((randomNext() & 15) + (golem.isDecoy ? 15 : 30));
    // A real strike takes 30 to 45 frames to appear, a decoy 15 to 30. For a timer of 30 the glass
    // gets 30 * 172 >> 8 = 20 frames and the outline the other 10; taking the rest by subtraction
    // makes the two add up to the timer exactly.
    const s16 forGlass = static_cast<s16>(golem.timer * OUTLINE_SHARE >> 8);
    const s16 forOutline = static_cast<s16>(golem.timer - forGlass);
    if (golem.isDecoy) {
        golem.step = DECOY_APPEARS;
        // A decoy doesn't go through _beginAttack, so isAttacking isn't set for it here. isNew
        // still has to be, or strike() wouldn't show the body on the next frame.
        golem.isNew = true;
        golem.cloak.change(CLOAK_SHOWS_DECOY, forGlass, forOutline);
    } else {
        golem.step = STRIKE_APPEARS;
        appear(enemy, task, golem, forGlass, forOutline);
        _beginAttack(golem);
    }
}

// Both timers are the sum of the two durations given to the cloak, 5 + 3 and 8 + 8, so
// STRIKE_IS_OVER lasts as long as the change. decoyIsTorn stays set, for the next _beginStrike to
// find.
void _dropDecoy(Enemy* enemy, const Task* task, Work& golem) {
    golem.step = STRIKE_IS_OVER;
    if (golem.decoyIsTorn) {
        golem.timer = 8;
        cloakDropDecoy(task, golem.cloak, true, 5, 3);
    } else {
        golem.timer = 16;
        cloakDropDecoy(task, golem.cloak, false, 8, 8);
    }
    worldTargetDisableNodeLockOn(&enemy->node);
}

/// Its right hand, then its left one.
void _hit(const Enemy* enemy, const Task* task, Work& golem) {
    constexpr u16 RADIUS = 300;
    // The frames are compared for equality, so each hand is armed once and the clip has to pass
    // through 20, 28 and 35 one by one. The right hand is armed from 20, the left one from 28, and
    // frame 35 disarms whatever is still on.
    switch (golem.rig.frame) {
    case 20:
    case 28:
        arm(task, golem, ATTACK_STRIKE, golem.rig.frame == 20 ? RIGHT_HAND : LEFT_HAND, {}, RADIUS);
        sound(enemy, task, golem, SOUND_STRIKES);
        break;
    case 35:
        _stopStrike(golem);
        golem.step = STRIKE_IS_OVER;
        // As long as FAST and FAST_OUTLINE together, so it starts waiting again when it has
        // vanished.
        golem.timer = 30;
        vanish(enemy, task, golem, FAST, FAST_OUTLINE);
        break;
    }
}

// --- Along its beam

enum ChargeStep : s16 { CHARGE_BEGINS, CHARGE_WAITS, CHARGE_WALKS, CHARGE_HITS, CHARGE_IS_OVER };

// In the golem's own frame. The first end is the far one, 10000 ahead; the second is empty here,
// as _aim puts it at the eye whenever it runs.
constexpr CapsuleSpec _gBeam = {.list = WORLD_COLLISION_LIST_ENEMY_ATTACKS,
                                .ends = {{0, -1300, 10000, 0}, {}},
                                .radii = {1, 1},
                                .flags = WORLD_COLLISION_BODY_CLIP_TO_GRID_CONTACT |
                                         WORLD_COLLISION_BODY_SINGLE_CONTACT};
constexpr BeamLook _gBeamLook = {.halfWidth = 2, .ribbon = {255, 0, 0}, .line = {255, 0, 0}};

// The body and its test against the room's grid go on and off together. The grid test is what lets
// the beam find a wall.
void _turnBeam(Work& golem, bool isOn) {
    setBodyOn(golem.beam.body, isOn);
    u16& flags = golem.beam.body.flags;
    flags = static_cast<u16>(isOn ? flags | WORLD_COLLISION_BODY_GRID_ENABLED
                                  : flags & ~WORLD_COLLISION_BODY_GRID_ENABLED);
}

/// The beam ends at the wall, or a little within whom it meets.
s16 _beamLength(Work& golem, const VECTOR& eye) {
    constexpr s32 INTO_HER = 300;
    // A copy, because the contacts are cleared below before the point and the kind are read.
    // Clearing them leaves room for what the beam meets next.
    const WorldCollisionContact contact = golem.beam.contacts[0];
    if (!contact.key) {
        return _gBeam.ends[0].vz;
    }
    worldCollisionClearContacts(golem.beam.contacts);
    const SVECTOR& met = contact.point;
    const s32 length = distanceBetween({eye.vx, eye.vy, eye.vz}, {met.vx, met.vy, met.vz});
    // A wall met at 4000 gives 4000. If it is she who is met there, the beam is drawn to 4300, so
    // that it ends inside her and not on the surface of her body.
    return static_cast<s16>(length + (contact.parts.kind == WORLD_COLLISION_KIND_PLAYER ? INTO_HER : 0));
}

/// The first time nothing is seen yet: the beam doesn't know how far it goes.
void _aim(const Task* task, Work& golem) {
    constexpr VECTOR EYE = {-40, -120, 220, 0};
    if (golem.aimFrames == 0) {
        return;
    }
    golem.aimFrames--;
    GfxCoord& root = rootOf(task);
    GfxCoord& head = partOf(task, GOLEM_HEAD);
    // Both stamps are reset before the head is composed, since the matrices of head and root are
    // both read right after.
    root.composeStamp = head.composeStamp = 0;
    actorRenderComposeCoord(&head);
    // The eye goes from the head's frame to the view and from there into the root's, because the
    // capsule and the drawn beam are both given relative to the root. The view position is kept
    // too, for _beamLength to measure from.
    const VECTOR eye = collision::toView(head.workm, EYE);
    const SVECTOR from = collision::narrow(collision::toFrame(root.workm, eye));
    // When the count reaches 0 the body goes off in this same call. Later calls return at the top,
    // so nothing else has to end the beam when the aiming time runs out.
    _turnBeam(golem, golem.aimFrames > 0);
    golem.beam.shape.ends[1] = from;
    // With aimFrames at 60, the first call counts down to 59 and draws nothing, the second to 58
    // and draws. By then the contacts can come from a beam that was on.
    if (golem.aimFrames < golem.kind->aimFrames - 1) {
        drawBeam(root.workm, from, {0, _gBeam.ends[0].vy, _beamLength(golem, eye), 0}, _gBeamLook);
    }
}

void _beginCharge(const Enemy* enemy, const Task* task, Work& golem) {
    constexpr s32 WALKS_FROM = 3499;
    const Haunt& haunt = *golem.haunt;
    // The haunt gives the place on the ground and the heading; the height is hers.
    standAt(task, {haunt.x, playerActorPlace().vy, haunt.z}, haunt.yaw);
    // From 3500 on it walks at once. Nearer than that it stands for 30 frames first, aiming, so
    // that she has a moment before it moves.
    if (groundDistanceToHer(rootOf(task)) > WALKS_FROM) {
        golem.rig.clip = CLIP_ADVANCE;
        golem.step = CHARGE_WALKS;
    } else {
        golem.rig.clip = CLIP_STAND;
        golem.step = CHARGE_WAITS;
        golem.timer = 30;
    }
    appear(enemy, task, golem, FAST, FAST_OUTLINE);
    _beginAttack(golem);
    golem.aimFrames = golem.kind->aimFrames;
    showBody(golem);
    sceneEngageBattle();
}

void _endCharge(const Enemy* enemy, const Task* task, Work& golem) {
    // The 30 frames are those vanish() takes, 20 and 10. Until they are over charge() holds it
    // still.
    golem.step = CHARGE_IS_OVER;
    golem.timer = 30;
    vanish(enemy, task, golem, FAST, FAST_OUTLINE);
}

void _walkAtHer(const Enemy* enemy, const Task* task, Work& golem) {
    constexpr s16 SPEED = 120, STARTS = 8;
    // ASIDE is in 4096ths of a turn, so 384 is just under 34 degrees to either side of the haunt's
    // heading.
    constexpr s32 HITS_FROM = 2699, ASIDE = 384;
    constexpr s16 LONGEST_WAY = 100; // else something stands there
    golem.gait.speed = golem.rig.frame < STARTS ? s16{0} : SPEED;
    _aim(task, golem);
    // Distance comes first: once she is within 2699 it rams, even if she stands far enough aside
    // to have ended the walk.
    if (groundDistanceToHer(rootOf(task)) <= HITS_FROM) {
        golem.rig.clip = CLIP_CHARGE;
        golem.step = CHARGE_HITS;
        _turnBeam(golem, false);
    } else if (golem.rig.frame > LONGEST_WAY ||
               std::abs(yawDifference(golem.haunt->yaw, yawTo(rootOf(task), playerActorPlace()))) > ASIDE) {
        golem.rig.clip = CLIP_STAND;
        golem.isAttacking = false;
        _turnBeam(golem, false);
        _endCharge(enemy, task, golem);
    }
}

// Called after the step has done its work, so enough damage overrides whatever that step has just
// chosen, be it the ramming or the end of the charge.
void _breakChargeOff(Work& golem) {
    if (golem.attackDamage >= golem.kind->breaksCharge) {
        _breakOff(golem);
        _turnBeam(golem, false);
    }
}

// Each row holds up to and including its last frame, and the first that fits is taken, so they
// have to stay in rising order. Frame 4 is past 3 and within 5, which gives 350; frame 110 is past
// them all and gives 0. Negative speeds move it back.
s16 _chargeSpeed(s16 frame) {
    constexpr struct {
        s16 last, speed;
    } SPANS[] = {{3, -10}, {5, 350}, {6, 210},  {9, 117},  {11, 130}, {15, 85},
                 {17, 90}, {21, 35}, {22, -50}, {23, -80}, {31, 0},   {37, 2},
                 {43, 5},  {62, 8},  {64, -5},  {69, -6},  {84, -17}, {109, -6}};
    for (const auto& [last, speed] : SPANS) {
        if (frame <= last) {
            return speed;
        }
    }
    return 0;
}

void _ram(const Enemy* enemy, const Task* task, Work& golem) {
    golem.gait.speed = _chargeSpeed(golem.rig.frame);
    switch (golem.rig.frame) {
    case 18:
        sound(enemy, task, golem, SOUND_STRIKES);
        break;
    case 20:
        arm(task, golem, ATTACK_CHARGE, 0, {0, -1200, 500, 0}, 1000);
        break;
    case 32:
        // From here on react() no longer shrugs hits off, so it can be staggered while it comes to
        // rest.
        golem.isAttacking = false;
        _stopStrike(golem);
        break;
    case 90:
        _endCharge(enemy, task, golem);
        break;
    }
}

} // namespace

// A real strike goes from appearing to waiting, hitting and over; a decoy from appearing to
// standing and over; the strike after a torn decoy starts at waiting. All end in WAITS. The body
// is shown one frame after _beginStrike has placed it, which is why isNew isn't looked at in the
// first step.
void strike(Enemy* enemy, Task* task, Work& golem) {
    if (golem.isNew && golem.step != STRIKE_BEGINS) {
        golem.isNew = false;
        showBody(golem, golem.isDecoy);
    }
    switch (golem.step) {
    case STRIKE_BEGINS:
        return _beginStrike(enemy, task, golem);
    case DECOY_APPEARS:
        // A decoy torn while it still appears skips the rest of that time. The flag stays set, so
        // DECOY_STANDS drops it on the next frame, whatever the new timer of 60 to 75 says.
        if (--golem.timer <= 0 || golem.decoyIsTorn) {
            golem.step = DECOY_STANDS;
            golem.timer = static_cast<s16>((randomNext() & 15) + 60);
        }
        return;
    case DECOY_STANDS:
        if (--golem.timer <= 0 || golem.decoyIsTorn) {
            _dropDecoy(enemy, task, golem);
        }
        return;
    case STRIKE_APPEARS:
        if (--golem.timer <= 0) {
            golem.step = STRIKE_WAITS;
            golem.timer = static_cast<s16>(randomNext() & 15);
        } else if (golem.attackDamage > 0) {
            cutOff(golem.appearSound);
            _breakOff(golem);
        }
        return;
    case STRIKE_WAITS:
        if (--golem.timer <= 0) {
            golem.rig.clip = CLIP_STRIKE;
            // The last chance to stop it by damage has passed: _hit doesn't look at attackDamage.
            golem.step = STRIKE_HITS;
        } else if (golem.attackDamage > 0) {
            _breakOff(golem);
        }
        return;
    case STRIKE_HITS:
        return _hit(enemy, task, golem);
    case STRIKE_IS_OVER:
        if (--golem.timer <= 0) {
            golem.isAttacking = false;
            golem.enter(WAITS);
        }
        return;
    }
}

// It can be broken off by damage while it waits or walks, but not once it rams. The beam is aimed
// in those same two steps.
void charge(Enemy* enemy, Task* task, Work& golem) {
    switch (golem.step) {
    case CHARGE_BEGINS:
        return _beginCharge(enemy, task, golem);
    case CHARGE_WAITS:
        if (--golem.timer <= 0) {
            golem.rig.clip = CLIP_ADVANCE;
            golem.step = CHARGE_WALKS;
        }
        _aim(task, golem);
        return _breakChargeOff(golem);
    case CHARGE_WALKS:
        _walkAtHer(enemy, task, golem);
        return _breakChargeOff(golem);
    case CHARGE_HITS:
        return _ram(enemy, task, golem);
    case CHARGE_IS_OVER:
        // _ram leaves the gait with the speed of its last frame, which would carry it on while it
        // vanishes.
        golem.gait.stand();
        if (--golem.timer <= 0) {
            golem.enter(WAITS);
        }
        return;
    }
}

void linkBeam(const Task* task, Work& golem) {
    linkCapsule(task, golem.beam, _gBeam);
}

} // namespace cloaked_golem
