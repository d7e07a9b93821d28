// What both gluttons do to the heroine: they draw her into their mouth, throw wreckage at her, and pin her
// down with their limb.
#include "gameplay/combat/attachment_state.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/heroine_clips.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_motion.h"
#include "gameplay/scripts/pad_script.h"
#include "main/models/coord_math.h"
#include "main/models/gfx.h"
#include "main/tasks/task.h"
#include "port/assets/asset_rows.h"
#include "shared/creatures/glutton/glutton_hits.h"
#include "shared/creatures/glutton/glutton_missiles.h"
#include "shared/creatures/glutton/glutton_states.h"
#include "shared/kit/joints.h"
#include "vantic/libgte.h"

#include <algorithm>

namespace glutton {

namespace {

// --- What she does in its grip

CY_CLIP_FLAT("actor_403200_animation_25B98", _gActor403200Animation25B98, KESRA_PARTS);
CY_CLIP_FLAT("actor_403200_animation_24FFC", _gActor403200Animation24FFC, KESRA_PARTS);
CY_CLIP_FLAT("actor_403200_animation_2BE50", _gActor403200Animation2BE50, KESRA_PARTS);

// The values index the two clip tables below. Those name slots 1 and 2 only; slot 4 stays null
// until keepHerPinned fills it, so HELD_GETS_UP must not be played before that.
enum HeldClip : s32 { HELD_IS_SWALLOWED = 1, HELD_IS_PINNED, HELD_GETS_UP = 4 };
AnimationSet* _gFacingClips[KESRA_BANK_SETS] = {nullptr, &_gActor403200Animation25B98,
                                                &_gActor403200Animation2BE50};
// Differs from the facing table only in the swallowing clip. _placeBeforeMouth picks one of the
// two by the way she stands.
AnimationSet* _gAwayClips[KESRA_BANK_SETS] = {nullptr, &_gActor403200Animation24FFC,
                                              &_gActor403200Animation2BE50};

/// They free her neither from the limb nor from the mouth.
constexpr s32 PRESSES = 40;

void _rumble(s32 strength = 4) {
    padScriptSpawnVariableMotorRamp(strength, 255, 8);
}

// --- It breathes in

/// By pose of CLIP_BREATHES: so many times its pull, and how far the neck bends.
struct Breath {
    // The pull is force * times / parts, so {3, 2} is one and a half times the force and {0, 1}
    // none at all.
    s8 times, parts;
    s16 pitch; // below 0 it stays
};
// The table is indexed by pose - FIRST_BREATH, so it needs one row for each pose from 9 to 20. In
// the last two the mouth is still open but pulls no more.
constexpr s16 FIRST_BREATH = 9, LAST_BREATH = 20;
constexpr Breath _gBreaths[LAST_BREATH - FIRST_BREATH + 1] = {
    {1, 4, 384}, {1, 2, -1},  {1, 1, 690},  {3, 2, 1280}, {1, 1, 690}, {3, 2, 1280},
    {1, 1, 690}, {1, 3, 256}, {1, 3, 1024}, {1, 3, 1024}, {0, 1, 0},   {0, 1, 0},
};
// These are the poses whose pull is at least the whole force; only in them can she be swallowed.
bool _isStrong(s16 pose) {
    return pose >= 11 && pose <= 15;
}

/// Hers, on the level.
void _draw(const VECTOR& toMouth, s32 force) {
    // VectorNormal gives a length of 4096 for one, hence the division: a vx of 2048 with a force
    // of 40 moves her 20. Height is left out, so the breath never lifts her.
    const VECTOR3 step = {toMouth.vx * force / 4096, 0, toMouth.vz * force / 4096};
    // The division drops fractions, so a weak pull can come to nothing on both axes; then no
    // displacement is handed over.
    if (step.vx || step.vz) {
        playerActorSetPendingDisplacement(&step);
    }
}

void _rumbleBreath(const Work& glutton, s16 pose) {
    static constexpr PadScriptCmd COMMANDS[] = {{{0, 0}, {1, 0}}, {{0, 0}, {1, 1}}, {}};
    static constexpr PadScriptVibrationSegment SEGMENTS[] = {{22, 109, 20, 1}, {80, 31, 34, 1}};
    // A phase past the last column uses the last one. The value is a divisor below, so no kind may
    // have 0 here.
    const s32 each = glutton.kind->rumbleEach[std::min<s32>(glutton.phase, PHASES - 1)];
    if (pose >= 10 && pose <= 18 && glutton.frame % each == 0) {
        padScriptSpawn(COMMANDS, SEGMENTS);
    }
}

bool _isScripted() {
    const Task* const player = gameGetTaskSlot(GAME_TASK_SLOT_PLAYER);
    // Without a player task she counts as scripted too, and the breath does not pull.
    return !player || gameActorOf(player)->mode == GAME_ACTOR_MODE_SCRIPTED;
}

/// True when she is in its mouth.
bool _drawHer(Enemy* enemy, const Task* task, Work& glutton) {
    constexpr s32 FORCE = 25, SWALLOWS_WITHIN = 1200;
    const s16 pose = glutton.cues[1];
    _rumbleBreath(glutton, pose);
    glutton.isOpen = pose >= FIRST_BREATH && pose <= LAST_BREATH;
    if (!glutton.isOpen) {
        return false;
    }
    const Breath& breath = _gBreaths[pose - FIRST_BREATH];
    // A negative pitch keeps the goal of the pose before: pose 10 goes on with the 384 that pose 9
    // set.
    glutton.neckPitchGoal = breath.pitch < 0 ? glutton.neckPitchGoal : breath.pitch;
    const VECTOR3 her = playerActorPlace(), mouth = jointPlace(partOf(task, MOUTH));
    const VECTOR way = {mouth.vx - her.vx, mouth.vy - her.vy, mouth.vz - her.vz, 0};
    const s32 distance = groundDistanceTo(partOf(task, MOUTH), her);
    if (!_isScripted()) {
        VECTOR toMouth;
        VectorNormal(&way, &toMouth);
        const s32 force = FORCE + glutton.kind->pull[std::min<s32>(glutton.phase, PHASES - 1)];
        // Multiplied before it is divided, so that the fraction is not lost early. With a kind's
        // pull of 15 the force is 40: pose 9 draws her with 10, pose 12 with 60.
        _draw(toMouth, breath.times * force / breath.parts);
    }
    // seize() stands last because it takes hold of her: it may run only when pose, distance, life
    // and phase all allow it. If it refuses, the breath simply goes on.
    return _isStrong(pose) && distance < SWALLOWS_WITHIN && enemy->hp > 0 &&
           glutton.phase < glutton.kind->tameFrom && glutton.hold.seize(PRESSES);
}

// --- She is in its mouth

/// Puts her before its mouth, on the line from there to her; too near she would lie beside it.
void _placeBeforeMouth(const Task* task, Work& glutton) {
    constexpr s32 AHEAD = 900, UNDER_IT = 2900;
    const GfxCoord& player = rootOf(glutton.hold.whom());
    const VECTOR3 her = playerActorPlace(), mouth = jointPlace(partOf(task, MOUTH));
    // When she stands closer than 2900 to the root, the direction is taken from the root instead
    // of the mouth, which she may be beside or behind.
    const GfxCoord& from =
        groundDistanceTo(rootOf(task), her) < UNDER_IT ? rootOf(task) : partOf(task, MOUTH);
    const s32 away = yawTo(from, her);
    // `away` leads from the glutton to her, so half a turn more is the heading with which she
    // would look at it. Up to a quarter turn off that, to either side, counts as facing.
    const s32 turn = yawDifference(headingOf(player.coord), away + HALF_TURN);
    const bool isFacing = std::abs(turn) <= QUARTER_TURN;
    glutton.holdClips = isFacing ? _gFacingClips : _gAwayClips;
    // Measured from the mouth in x and z but at her own height, so she stays on her level.
    const VECTOR3 place = alongYaw({mouth.vx, her.vy, mouth.vz}, away, AHEAD);
    // She is turned exactly towards it or exactly away, whichever is nearer to how she stood, to
    // match the clip chosen above. The mask brings the sum back within one turn.
    glutton.hold.place(place, (isFacing ? away + HALF_TURN : away) & YAW_MASK);
    // The neck's yaw is relative to the root, so the root's heading is taken off and the head
    // points at her new place.
    glutton.neckYawGoal = static_cast<s16>(yawDifference(headingOf(rootOf(task).coord), away));
}

void _seizeInMouth(Enemy* enemy, Task* task, Work& glutton) {
    // Ends what breathe() began: the chasers it set to being pulled, and the sound of the breath,
    // which would otherwise wait for a frame that breathe() no longer sees.
    tellChasers(CHASERS_VANISH);
    stopSound(enemy, SOUND_BREATH);
    restart(glutton, CLIP_SWALLOWS);
    moveNeck(glutton, false, true);
    glutton.isOpen = false;
    _placeBeforeMouth(task, glutton);
    gAttachmentState.flags |= ATTACHMENT_FLAG_INTERRUPT;
    roomEffectRequestCancelAll();
    // Trunk, cover and both legs are enemies of their own, so each has to be taken out of her
    // lock-on.
    for (Enemy* const target : {enemy, glutton.cover, glutton.legs[RIGHT], glutton.legs[LEFT]}) {
        worldTargetDisableNodeLockOn(&target->node);
    }
}

// --- Its limb

void _turnSwipe(Work& glutton) {
    // Called as the swipe begins and again as it strikes, so the blow falls along the neck's yaw
    // of that very frame.
    faceYaw(glutton.swipeFrame, glutton.neckYaw);
}

void _strike(const Enemy* enemy, Work& glutton) {
    const GfxCoord& foot = partOf(glutton.legs[RIGHT]->task, HIP);
    _turnSwipe(glutton);
    quake(glutton, QUAKE_LONG);
    // Switched on only after the frame is turned. The next call of swipe() switches it off again.
    setBodyOn(glutton.swipe.body, true);
    _rumble(48);
    sound(enemy, SOUND_LIMB_STRIKES, foot, 2);
    sound(enemy, SOUND_LIMB_CRACKS, foot, 2);
}

/// What the limb does, frame by frame.
void _moveLimb(const Enemy* enemy, Work& glutton) {
    struct Turn {
        s16 frame;
        LimbPose pose;
    };
    // Each pose holds until the next entry. The frame is compared for equality, so an entry is
    // taken only on its own frame.
    constexpr Turn TURNS[] = {{20, LIMB_DROOPS}, {34, LIMB_REARS}, {43, LIMB_COMES_DOWN},
                              {45, LIMB_LASHES}, {56, LIMB_SINKS}, {68, LIMB_LIES}};
    constexpr s16 BEGINS = 20, SHOOTS = 43, GROWS_FROM = 41, GROWS_UNTIL = 46, COMES_BACK = 57;
    constexpr s16 HALF_OUT = 1600, GROWTH = 600, LONGEST = 6000, SLOW_BELOW = 3001;
    const s16 frame = glutton.frame;
    for (const Turn& turn : TURNS) {
        if (frame == turn.frame) {
            glutton.limbPose = turn.pose;
        }
    }
    s16& reach = glutton.reach;
    if (frame == BEGINS) {
        // From 1600 the six frames 41 to 46 add 600 each, which ends at 5200, below LONGEST.
        reach = HALF_OUT;
    } else if (frame >= GROWS_FROM && frame <= GROWS_UNTIL && reach < LONGEST) {
        reach += GROWTH;
    } else if (frame >= COMES_BACK) {
        // Quick while it is far out, slow near the end: 3200 becomes 3000 in one step, and 3000
        // then becomes 2970.
        reach = static_cast<s16>(reach - (reach < SLOW_BELOW ? 30 : 200));
    }
    if (frame == SHOOTS) {
        sound(enemy, SOUND_LIMB_SHOOTS, partOf(glutton.legs[RIGHT]->task, HIP), 2);
    }
}

bool _touchesHer(const Work& glutton) {
    return std::ranges::any_of(glutton.swipe.contacts, [](const WorldCollisionContact& contact) {
        return contact.parts.kind == WORLD_COLLISION_KIND_PLAYER;
    });
}

void _pin(const Enemy* enemy, Work& glutton) {
    // Contacts may last for several frames, so a hold that is already on ends it here and she is
    // hurt once per pin. seize() comes last, as it has an effect.
    if (glutton.hold.isOn || enemy->hp <= 0 || !glutton.hold.seize(PRESSES)) {
        return;
    }
    // Kept for keepHerPinned, which never lets her rise after a fatal blow.
    glutton.isSwipeFatal = glutton.hold.hurtInGrip(enemy, ATTACK_SWIPE);
    glutton.heldFrames = 0;
    glutton.hold.play(_gFacingClips, HELD_IS_PINNED);
}

} // namespace

// --- The states

void breathe(Enemy* enemy, Task* task, Work& glutton) {
    constexpr s16 ROARS = 60, ROARED = 232;
    if (glutton.isNew) {
        restart(glutton, CLIP_BREATHES);
        moveNeck(glutton, true, true);
        glutton.isOpen = false;
        // Taken once, as the breath begins, and set before the chasers are told to be pulled.
        glutton.drawsTo = jointPlace(partOf(task, NECK));
        tellChasers(CHASERS_ARE_PULLED);
    }
    animate(task, glutton);
    watchHer(task, glutton);
    if (glutton.frame == ROARS) {
        sound(enemy, SOUND_BREATH, rootOf(task));
    } else if (glutton.frame == ROARED) {
        stopSound(enemy, SOUND_BREATH);
    }
    // Being swallowed goes before the end of the clip. In that case _seizeInMouth dismisses the
    // chasers, on the first frame of the next state.
    if (_drawHer(enemy, task, glutton)) {
        become(glutton, HOLDS_HER);
    } else if (glutton.hasEnded) {
        tellChasers(CHASERS_VANISH);
        std::ranges::fill(glutton.called, KeptCreature{});
        become(glutton, CHOOSES);
    }
}

// Goes from swallowing to chewing and has no way out to another state.
void holdHer(Enemy* enemy, Task* task, Work& glutton) {
    constexpr HeldDeath DEATH = {.fadeFrames = 54, .restartDelay = 90, .cryFrames = 30};
    constexpr s16 CLOSES = 24; // its mouth, over her
    if (glutton.isNew) {
        _seizeInMouth(enemy, task, glutton);
    }
    animate(task, glutton);
    if (glutton.hasEnded && plays(glutton, CLIP_SWALLOWS)) {
        restart(glutton, CLIP_CHEWS);
    } else if (plays(glutton, CLIP_SWALLOWS)) {
        // Runs on each frame of the swallowing clip, so she is hurt again and again until her hp
        // is gone; the test keeps a dead heroine from being hurt anew.
        if (gPlayerStatus.hp > 0) {
            glutton.hold.hurtInGrip(enemy, ATTACK_SWALLOW, DEATH);
        }
        if (reaches(glutton, 3, 25)) {
            sound(enemy, SOUND_GULPS, rootOf(task));
        }
    } else if (reaches(glutton, 3, 29) || reaches(glutton, 3, 30)) {
        _rumble();
    } else if (reaches(glutton, 3, 35) || reaches(glutton, 3, 39)) {
        sound(enemy, SOUND_CHEWS, rootOf(task));
        _rumble();
    }
    if (glutton.frame < CLOSES) {
        glutton.hold.passesWalls = true;
        glutton.hold.play(glutton.holdClips, HELD_IS_SWALLOWED);
    }
}

void swipe(Enemy* enemy, Task* task, Work& glutton) {
    constexpr s16 STRIKES = 12, THUD = 28, FOLLOWS = 60, ENDS = 220;
    if (glutton.isNew) {
        restart(glutton, CLIP_SWIPES);
        glutton.nodsNeck = false;
        glutton.turnsNeck = glutton.isLimbPosed = glutton.isOpen = true;
        _turnSwipe(glutton);
        sound(enemy, SOUND_GROWLS, rootOf(task));
    }
    _moveLimb(enemy, glutton);
    if (glutton.frame == FOLLOWS) {
        play(glutton, CLIP_SWIPE_ENDS);
    } else if (glutton.frame == ENDS) {
        become(glutton, CHOOSES);
    }
    animate(task, glutton);
    // Composed after animate(), so that the limb's body starts from where the root is now.
    glutton.swipeFrame.composeStamp = 0; // it follows the root
    actorRenderComposeCoord(&glutton.swipeFrame);
    // Off by default on each frame; _strike below is the one place that turns it on.
    setBodyOn(glutton.swipe.body, false);
    if (plays(glutton, CLIP_SWIPES) && reaches(glutton, 1, STRIKES)) {
        _strike(enemy, glutton);
    } else if (plays(glutton, CLIP_SWIPE_ENDS) && reaches(glutton, 2, THUD)) {
        // A kind that shuts with the thud closes its mouth here; for the others the flag stays as
        // it was.
        glutton.isOpen &= !glutton.kind->shutsWithThud;
        quake(glutton, QUAKE_LONG);
        padScriptSpawnVariableMotorRamp(32, glutton.kind->thud, 8);
        sound(enemy, SOUND_LIMB_DROPS, partOf(glutton.legs[RIGHT]->task, HIP), 2);
    }
    if (_touchesHer(glutton)) {
        _pin(enemy, glutton);
    }
}

void drawBack(Enemy* enemy, Task* task, Work& glutton) {
    if (glutton.isNew) {
        moveNeck(glutton, false, false, glutton.neckPitchGoal);
        glutton.isOpen = true;
        glutton.limbPose = LIMB_LIES;
        // Another flinch can come while it already draws back; then the clip has to begin again
        // from its start.
        if (plays(glutton, CLIP_DRAWS_BACK)) {
            restart(glutton, CLIP_DRAWS_BACK);
        } else {
            play(glutton, CLIP_DRAWS_BACK);
        }
        sound(enemy, SOUND_CRIES, rootOf(task));
        stopSound(enemy, SOUND_SLINGS);
        // The first frame only sets things up, so hasEnded is not asked until the next call.
        return;
    }
    drawLimbIn(glutton);
    animate(task, glutton);
    if (glutton.hasEnded) {
        become(glutton, CHOOSES);
    }
}

// --- Whatever it does meanwhile

void keepHerPinned(Work& glutton) {
    constexpr s16 LIES = 40, BLEND = 3;
    // In the mouth holdHer plays her clips itself, and this would interfere.
    if (!glutton.hold.isOn || glutton.state == HOLDS_HER) {
        return;
    }
    const bool isPinned = glutton.hold.clip.animationId == HELD_IS_PINNED;
    glutton.heldFrames++;
    // heldFrames is raised first, so a blow she survives renews the clip on counts 1 to 39. After
    // a fatal one it is renewed for as long as the hold lasts.
    if (isPinned && (glutton.isSwipeFatal || glutton.heldFrames < LIES)) {
        glutton.hold.play(_gFacingClips, HELD_IS_PINNED);
    } else if (glutton.hold.isPlaying() || glutton.isSwipeFatal) {
        return;
    } else if (isPinned) {
        // Looked up at this moment because the clip comes from the set of the weapon she has now.
        // Once it has played out, the last branch ends the hold.
        _gFacingClips[HELD_GETS_UP] = playerWeaponClips()[PLAYER_ANIMATION_AIM_ENTER];
        glutton.hold.play(_gFacingClips, HELD_GETS_UP, BLEND);
    } else {
        glutton.hold.end();
    }
}

void letHerGo(Work& glutton) {
    glutton.hold.end();
}

} // namespace glutton
