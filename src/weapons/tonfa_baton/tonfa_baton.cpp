// The tonfa baton: a blow that swings it forwards, and a second one for whoever asks for it in time.
#include "gameplay/combat/damage_tables.h"
#include "gameplay/effects/effect_ids.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/models/angles.h"
#include "main/models/gfx.h"
#include "main/pads/pad.h"
#include "port/assets/asset_rows.h"
#include "weapons/shared/firearm.h"
#include "weapons/shared/lunge.h"
#include "weapons/shared/moving_model.h"
#include "weapons/shared/swing_trail.h"
#include "weapons/shared/weapon_glow.h"

CY_MODEL("tonfa_baton", gTonfaBatonWeaponModel, 1);
CY_MODEL("tonfa_baton", gTonfaBatonShaftModel, 1); // alone, for an arm without the grip

namespace {

// The attack starts in BEGINS and goes on to STRIKES. From there it goes to RECOVERS, or, after a
// press in time, through STRIKES_ON to COMBO_ADVANCES and COMBO_HITS. The combo ends the attack
// directly, without RECOVERS.
enum TonfaBatonPhase : u16 {
    TONFA_BATON_BEGINS,
    TONFA_BATON_STRIKES,
    TONFA_BATON_STRIKES_ON, // a second blow follows
    TONFA_BATON_COMBO_ADVANCES,
    TONFA_BATON_COMBO_HITS,
    TONFA_BATON_RECOVERS,
};

enum TonfaBatonSound : s32 {
    TONFA_BATON_SOUND_FIRST_SWING = 1,
    TONFA_BATON_SOUND_COMBO_SWING = 2,
    TONFA_BATON_SOUND_FIRST_CONTACT = 3,
    TONFA_BATON_SOUND_COMBO_CONTACT = 4,
};

constexpr s32 TONFA_BATON_WINDUP_FRAMES = 8, TONFA_BATON_RECOVERY_ADVANCE_FRAMES = 10;
// The start of contact is what is left on the countdown, not the time passed: of 12 frames, nine
// have gone by when 3 is reached.
constexpr s32 TONFA_BATON_COMBO_ADVANCE_FRAMES = 12, TONFA_BATON_COMBO_CONTACT_START_TICKS = 3;
constexpr s32 TONFA_BATON_COMBO_CONTACT_FRAMES = 9;
constexpr s32 TONFA_BATON_ATTACK_ADVANCE_DIVISOR = 84;

constexpr s16 TONFA_BATON_TRAIL_LIFETIME_TICKS = 31;
// The two points lie 640 apart on the weapon's own y axis. Green and blue must stay within 0 to 3,
// or the trail's brightness overflows a byte.
constexpr SwingTrail _swing(u8 green, u8 blue) {
    return {{{0, 128, 0, 0}, {0, -512, 0, 0}}, {0, green, blue}, TONFA_BATON_TRAIL_LIFETIME_TICKS};
}
constexpr SwingTrail _gFirstTrail = _swing(0, 1), _gComboTrail = _swing(1, 3);
enum TonfaBatonTrail : s32 { TONFA_BATON_TRAIL_FIRST, TONFA_BATON_TRAIL_COMBO };

/// The model's first spawn argument.
enum TonfaBatonPose : s32 {
    TONFA_BATON_POSE_REST,   // along her forearm
    TONFA_BATON_POSE_STRIKE, // turned forwards
};

void _swing(const GameActor& actor, TonfaBatonTrail trail) {
    // A missing baton model is no error: spawnOnWeapon() then spawns nothing. The trail's number
    // is the effect's argument, by which tonfaBatonSwingTrailTask() picks the colors.
    spawnOnWeapon(actor.equipmentTasks[1], EffectRow::tonfaBatonSwingTrailTask, trail);
}

/// It strikes creatures, but no walls.
void _armBaton(GameActor& actor, Task* task, s32 alternate) {
    actor.collisionBodies[GAME_ACTOR_BODY_WEAPON].flags |= WORLD_COLLISION_BODY_PAIR_ENABLED;
    playerActorSetWeaponAttackFlags(task, 0, alternate);
}

/// Sounds once a blow: `actionValue` is the last one that has touched somebody.
void _soundContact(GameActor& actor, Task* task, s16 blow, TonfaBatonSound sound) {
    // Blows are numbered 1 and 2. After the first touch the number matches and later frames of the
    // same blow stay silent, while the second blow differs again and can sound once more.
    if (actor.actionValue != blow &&
        worldCollisionCountContactsByKind(actor.weaponContacts, WORLD_COLLISION_KIND_ENEMY << 16)) {
        actor.actionValue = blow;
        playerActorPlayWeaponSound(task, sound);
    }
}

bool _isClipOver(Task* task) {
    return !playerActorIsSlotAdvancingLinearly(task, 1, 0, 0);
}

void _begin(GameActor& actor, Task* task) {
    standToAttack(actor);
    actor.statePhase = TONFA_BATON_STRIKES;
    actor.stateTimer = TONFA_BATON_WINDUP_FRAMES;
    // Matches neither blow, so the first contact of a new attack sounds.
    actor.actionValue = 0;
    weaponRecordUse(PLAYER_ACTOR_WEAPON_TONFA_BATON);
    actor.collisionBodies[GAME_ACTOR_BODY_WEAPON].key =
        weaponAttackKey(PLAYER_ACTOR_WEAPON_TONFA_BATON, WEAPON_ATTACK_BATON);
    limitShot(actor, true);
    playerActorPlayChildSlotsWithBlend(task, PLAYER_ANIMATION_FIRE, 0, 3);
}

// Runs when the first clip is over and the baton is disarmed, so the new key can't apply to the
// first blow. It counts as a second use of the weapon. The body is armed again later, by
// _advanceCombo(), and `actionValue` keeps the number of the first blow.
void _followUp(GameActor& actor, Task* task) {
    actor.statePhase = TONFA_BATON_COMBO_ADVANCES;
    actor.stateTimer = TONFA_BATON_COMBO_ADVANCE_FRAMES;
    weaponRecordUse(PLAYER_ACTOR_WEAPON_TONFA_BATON);
    actor.collisionBodies[GAME_ACTOR_BODY_WEAPON].key =
        weaponAttackKey(PLAYER_ACTOR_WEAPON_TONFA_BATON, WEAPON_ATTACK_BATON_COMBO);
    _swing(actor, TONFA_BATON_TRAIL_COMBO);
    playerActorResetChildSlots(task, PLAYER_ANIMATION_SECOND_FIRE);
}

void _recover(GameActor& actor, Task* task) {
    actor.statePhase = TONFA_BATON_RECOVERS;
    actor.stateTimer = TONFA_BATON_RECOVERY_ADVANCE_FRAMES;
    askWeaponModel(actor, TONFA_BATON_POSE_REST);
    playerActorResetChildSlots(task, PLAYER_ANIMATION_RELOAD); // the way back, for a weapon without loads
}

// Serves both STRIKES and STRIKES_ON. First the wind-up counts down from 8; the call that reaches
// 0 turns the baton, arms it and starts sound and trail together. After that she moves forward
// until the clip ends.
void _strike(GameActor& actor, Task* task) {
    if (actor.stateTimer > 0) {
        if (--actor.stateTimer == 0) {
            askWeaponModel(actor, TONFA_BATON_POSE_STRIKE);
            _armBaton(actor, task, 0);
            playerActorPlayWeaponSound(task, TONFA_BATON_SOUND_FIRST_SWING);
            _swing(actor, TONFA_BATON_TRAIL_FIRST);
        }
    } else {
        lunge(task, 1, TONFA_BATON_ATTACK_ADVANCE_DIVISOR);
        // Read only once the wind-up is over, so an earlier press is lost. A press in time is
        // merely remembered in the phase, and the second blow waits for the end of the clip.
        if (actor.padPressed & (PAD_R1 | PAD_R2)) {
            actor.statePhase = TONFA_BATON_STRIKES_ON;
        }
    }
    _soundContact(actor, task, 1, TONFA_BATON_SOUND_FIRST_CONTACT);
    if (_isClipOver(task)) {
        playerActorDisarmWeaponBody(actor);
        if (actor.statePhase == TONFA_BATON_STRIKES_ON) {
            _followUp(actor, task);
        } else {
            _recover(actor, task);
        }
    }
}

void _advanceCombo(GameActor& actor, Task* task) {
    actor.stateTimer--;
    lunge(task, 1, TONFA_BATON_ATTACK_ADVANCE_DIVISOR);
    // Counting from 12, the ninth call arrives at 3 and arms the baton; the twelfth arrives at 0
    // and goes over to COMBO_HITS.
    if (actor.stateTimer == TONFA_BATON_COMBO_CONTACT_START_TICKS) {
        _armBaton(actor, task, 1);
        playerActorPlayWeaponSound(task, TONFA_BATON_SOUND_COMBO_SWING);
    } else if (actor.stateTimer == 0) {
        actor.statePhase = TONFA_BATON_COMBO_HITS;
        actor.stateTimer = TONFA_BATON_COMBO_CONTACT_FRAMES;
        askWeaponModel(actor, TONFA_BATON_POSE_REST);
    }
}

void _combo(GameActor& actor, Task* task) {
    if (actor.statePhase == TONFA_BATON_COMBO_ADVANCES) {
        _advanceCombo(actor, task);
    }
    // No else: in the frame in which _advanceCombo() changes the phase, the new count of 9 already
    // drops to 8. The baton is thus armed in call 9 and disarmed in call 20, unless the clip ends
    // before. Later the count is below 0 and doesn't match again.
    if (actor.statePhase == TONFA_BATON_COMBO_HITS && --actor.stateTimer == 0) {
        playerActorDisarmWeaponBody(actor);
    }
    _soundContact(actor, task, 2, TONFA_BATON_SOUND_COMBO_CONTACT);
    if (_isClipOver(task)) {
        playerActorFinishWeaponAttack(task);
    }
}

} // namespace

// Handles one phase a call. A phase set by a helper takes effect in the next call, except for the
// step from COMBO_ADVANCES to COMBO_HITS inside _combo().
void tonfaBatonAttackState(Task* task) {
    GameActor& actor = *gameActorOf(task);
    switch (actor.statePhase) {
    case TONFA_BATON_BEGINS:
        _begin(actor, task);
        break;
    case TONFA_BATON_STRIKES:
    case TONFA_BATON_STRIKES_ON:
        _strike(actor, task);
        break;
    case TONFA_BATON_COMBO_ADVANCES:
    case TONFA_BATON_COMBO_HITS:
        _combo(actor, task);
        break;
    case TONFA_BATON_RECOVERS:
        // She moves for the first ten frames of the way back, then stands until the clip is over.
        if (actor.stateTimer > 0) {
            actor.stateTimer--;
            lunge(task, 1, TONFA_BATON_ATTACK_ADVANCE_DIVISOR);
        }
        if (_isClipOver(task)) {
            playerActorFinishWeaponAttack(task);
        }
        break;
    }
}

void tonfaBatonModelTask(Task* task) {
    constexpr s16 TONFA_BATON_POSE_STRIKE_STEP = 448, TONFA_BATON_POSE_RETURN_STEP = 256;
    constexpr s32 TONFA_BATON_GRIP_OFFSET_Y = 96;
    if (!followHeroine(task)) {
        return;
    }
    // An attack can end without asking for the resting pose itself; this brings the baton back in
    // that case, too.
    if (!isHeroineAttacking()) {
        task->spawnArg1 = TONFA_BATON_POSE_REST;
    }
    GfxCoord& frame = playerActorRoot(task);
    s16& swing = frame.param.rot.vz;
    if (task->spawnArg1.value == TONFA_BATON_POSE_STRIKE) {
        // The steps don't land on their targets. Upwards from 0 it goes 448, 896, 1344, 1792, 2240
        // and stops past the half turn of 2048. Back from 2240, nine steps of 256 end at -64,
        // where the test for more than 0 stops it. The next strike starts from there and still
        // needs five steps, to 2176.
        swing += swing < HALF_TURN ? TONFA_BATON_POSE_STRIKE_STEP : 0;
    } else {
        swing -= swing > 0 ? TONFA_BATON_POSE_RETURN_STEP : 0;
    }
    gfxRotMatrixZ(&frame.coord, swing, 1);
    placeAt(frame.coord, 0, TONFA_BATON_GRIP_OFFSET_Y, 0);
}

void tonfaBatonSwingTrailTask(Task* task) {
    stepSwingTrail(task, task->spawnArg1.value == TONFA_BATON_TRAIL_FIRST ? _gFirstTrail : _gComboTrail);
}
