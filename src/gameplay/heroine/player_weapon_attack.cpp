// How an attack of the heroine begins and ends, and what a shot does in the room. What happens between is the
// weapon's own.
#include "gameplay/collision/geometry.h"
#include "gameplay/combat/combat.h"
#include "gameplay/combat/damage_tables.h"
#include "gameplay/effects/effect.h"
#include "gameplay/heroine/pad_input.h"
#include "gameplay/heroine/player_actor.h"
#include "gameplay/heroine/player_script.h"
#include "gameplay/heroine/player_state.h"
#include "gameplay/heroine/player_status.h"
#include "gameplay/heroine/player_target.h"
#include "gameplay/heroine/player_weapon.h"
#include "gameplay/heroine/player_weapon_tables.h"
#include "gameplay/items/equipment.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/pads/pad.h"
#include "main/sound/sound.h"
#include "vantic/os.h"

#include <cstdlib>

namespace {

/// Whatever she does next: these buttons end an attack's recovery early.
constexpr u16 ATTACK_PAD_MASK =
    PAD_UP | PAD_RIGHT | PAD_DOWN | PAD_LEFT | PAD_START | PAD_SQUARE | PAD_TRIANGLE | PAD_R1 | PAD_R2;
// A scripted attack clicks again for as long as the button is held, so it waits longer between
// clicks than the one in the aim stance, which needs a new press.
constexpr s16 CLICK_COOLDOWN = 10, SCRIPTED_CLICK_COOLDOWN = 20;
constexpr s16 BERSERKER_ATTACK_COST = 2;

// Divides the attack rows from WEAPON_ATTACK_GRENADE_ROUND on into groups of three, so that the
// remainder tells the kind within a group.
constexpr s32 AMMUNITION_KINDS = 3; // of grenades, and of shells

// --- Whether there is something to fire

/// Both loads count, the second in the upper half.
s32 _countLoads(s8 attackButton) {
    // Where the table says the button does not choose the load, both buttons draw on the first
    // one. Otherwise the button's number serves directly as the load mask.
    const bool isChosen = _gPlayerActorWeaponLoadsByButton[gPlayerStatus.weapon];
    return playerActorQueryWeaponLoads(isChosen ? s32{attackButton} : PLAYER_ACTOR_ATTACK_BUTTON_PRIMARY);
}

bool _needsNoLoad(s8 attackButton) {
    // The columns start at the primary button, so a request of 0 must be turned away before this
    // is asked.
    return _gPlayerActorWeaponLoadFreeAttacks[gPlayerStatus.weapon][attackButton - 1];
}

/// Gives the button, or 0 while she is still busy with something else.
s8 _readRequest(GameActor& actor, Task* task) {
    // The button is read even while she is busy, because reading also stores it in attackButton.
    const s8 button = playerActorReadAttackButton(task);
    // A request counts only when an animation record is current and the cooldown has run out;
    // otherwise it is dropped, not kept for later.
    return playerActorCurrentRecord(actor) && actor.attackControl.cooldownTicks == 0 ? button : s8{};
}

void _click(const Task* task) {
    worldCoordPlaySound(&playerActorRoot(task), playerActorLoadedWeaponSound(WEAPON_SOUND_EMPTY_CLICK));
}

void _startAttack(GameActor& actor, Task* task, u8 request) {
    // The request stays in aimControl during the attack, where playerActorFinishWeaponAttack looks
    // for the scripted bit to choose the state to return to.
    actor.aimControl = request;
    actor.statePhase = 0;
    actor.actionPadMask = ATTACK_PAD_MASK;
    actor.movementSign = 0;
    // The weapon's own routine runs at once, in the same tick as the button, and so must find the
    // phase already at 0.
    _gPlayerActorWeaponAttacks[gPlayerStatus.weapon](task);
}

void _enterScriptedAttack(Task* task) {
    playerActorEnterScripted(task);
    GameActor& actor = *gameActorOf(task);
    // Set after playerActorEnterScripted so that this state has the last word. The collision
    // request below is assigned, not added, and drops whatever else was pending.
    actor.state = PLAYER_ACTOR_SCRIPTED_ATTACK_STATE;
    actor.pendingCollisionUpdates = PLAYER_ACTOR_WORLD_COLLISION_DISABLE;
}

// --- What a shot leaves on a wall

bool _isHitMarked(const WorldCollisionContact& contact) {
    // Entries of the contact array may be unused, so the flag is checked before anything else in
    // them is believed. Only room geometry of the grid kind can carry a mark, and only if its
    // surface class has properties that allow it.
    if (!(contact.flags & WORLD_COLLISION_CONTACT_USED) ||
        !(contact.parts.kind & WORLD_COLLISION_KIND_GRID)) {
        return false;
    }
    const WorldCollisionSurfaceProperties* const surface =
        worldCollisionSurfaceProperties(worldCollisionSurfaceClassFromKey(contact.key));
    return surface && surface->weaponImpactEnabled;
}

s32 _distance(const WorldCollisionContact& contact, const MATRIX& from) {
    // The sum of the three axis distances, not the straight line: offsets of 10, -20 and 5 give
    // 35. It serves only to compare contacts with each other.
    return std::abs(contact.point.vx - from.t[0]) + std::abs(contact.point.vy - from.t[1]) +
           std::abs(contact.point.vz - from.t[2]);
}

/// A place in the room.
GfxCoord _frameAt(const VECTOR& place) {
    GfxCoord frame = {};
    frame.coord = unturnedAt(place.vx, place.vy, place.vz);
    // The place is relative to the view frame, so it has to be given in that frame's coordinates;
    // composing then fills in the finished matrix.
    frame.parent = &gGfxViewCoord;
    actorRenderComposeCoord(&frame);
    return frame;
}

void _spawnImpact(GfxCoord* impact) {
    // Firefly rounds burst into fire, a puff and smoke; everything else leaves a spark.
    if (gPlayerStatus.weaponSlotItem == WEAPON_ATTACK_FIREFLY) {
        effectSpawn(EFFECT_FIRE_BURST, impact, 768, nullptr);
        effectSpawn(EFFECT_ADDITIVE_PUFF, impact, 768, nullptr);
        effectSpawn(EFFECT_SMOKE_PUFF, impact, static_cast<s32>(0xC0013300), nullptr);
    } else {
        effectSpawn(EFFECT_IMPACT_SPARK, impact, 0, nullptr);
    }
}

/// What is loaded changes the sound of some weapons.
void _playerActorWriteWeaponSoundVariant(s32* variantBitsOut) {
    s32 variant = 0;
    if (gPlayerStatus.weapon == PLAYER_ACTOR_WEAPON_GRENADE) {
        // For this weapon the grenade in the second load decides, not the ammunition in
        // weaponSlotItem. A load below the first grenade row counts as kind 0, which also keeps
        // the remainder from going negative.
        const s32 grenade = attackOfConsumable(equipmentGetWeaponLoad(heldWeapon())->secondaryItemId);
        variant = grenade >= WEAPON_ATTACK_GRENADE_ROUND
                      ? (grenade - WEAPON_ATTACK_GRENADE_ROUND) % AMMUNITION_KINDS
                      : 0;
    } else if (const s32 loaded = gPlayerStatus.weaponSlotItem;
               loaded >= WEAPON_ATTACK_GRENADE_ROUND && loaded <= WEAPON_ATTACK_SLUG) {
        // Grenades and shells lie in consecutive rows up to the slug, in threes: the fifth row,
        // offset 4, gives kind 1, which becomes 0x01000000 after the shift.
        variant = (loaded - WEAPON_ATTACK_GRENADE_ROUND) % AMMUNITION_KINDS;
    }
    *variantBitsOut = variant << WEAPON_SOUND_VARIANT_SHIFT;
}

} // namespace

// --- Buttons and loads

s8 playerActorReadAttackButton(Task* task) {
    GameActor& actor = *gameActorOf(task);
    u16 held = actor.padHeld, first = PAD_R1, second = PAD_R2;
    // In scripted mode with layout C the buttons come straight from the first pad, and square and
    // triangle take the place of R1 and R2.
    if (actor.mode == GAME_ACTOR_MODE_SCRIPTED &&
        gMcSaveData[0].state.buttonLayout == MEMORY_CARD_OPTION_BUTTON_LAYOUT_C) {
        held = gPadStates[0].buttons;
        first = PAD_SQUARE;
        second = PAD_TRIANGLE;
    }
    // The primary button wins when both are held.
    actor.attackButton = held & first    ? PLAYER_ACTOR_ATTACK_BUTTON_PRIMARY
                         : held & second ? PLAYER_ACTOR_ATTACK_BUTTON_SECONDARY
                                         : PLAYER_ACTOR_ATTACK_BUTTON_NONE;
    return actor.attackButton;
}

s32 playerActorQueryWeaponLoads(s32 loadMask) {
    const s32 weapon = heldWeapon();
    const s32 first =
        loadMask & 1 ? equipmentConsumeWeaponLoad(weapon, EQUIPMENT_WEAPON_LOAD_QUERY_PRIMARY) : 0;
    const s32 second =
        loadMask & 2 ? equipmentConsumeWeaponLoad(weapon, EQUIPMENT_WEAPON_LOAD_QUERY_SECONDARY) : 0;
    // The shift binds before the or: 30 rounds and 2 grenades give 0x0002001E. A negative first
    // count makes the whole result negative, so callers tell apart below 0, 0 and above 0.
    return first | second << 16;
}

// --- Attacks

void playerActorTryStartAttack(Task* task) {
    GameActor& actor = *gameActorOf(task);
    const s8 button = _readRequest(actor, task);
    if (button == PLAYER_ACTOR_ATTACK_BUTTON_NONE) {
        return;
    }
    const s32 loads = _countLoads(button);
    if (loads <= 0 && !_needsNoLoad(button)) {
        const u16 pad = button == PLAYER_ACTOR_ATTACK_BUTTON_PRIMARY ? PAD_R1 : PAD_R2;
        // Only a new press of the button clicks or reloads, so holding it on an empty weapon stays
        // quiet. A negative count does neither.
        if (loads == 0 && actor.padPressed & pad) {
            actor.attackControl.cooldownTicks = CLICK_COOLDOWN;
            // The automatic reload is tried first, and the click is heard only when there is
            // nothing to reload with.
            if (!_playerActorTryStartAutomaticReload(task, button)) {
                _click(task);
            }
        }
        return;
    }
    if (playerIsBerserk()) {
        playerStateApplyHpDamage(BERSERKER_ATTACK_COST);
    }
    // The berserk cost has been paid by now and may have killed her, in which case no attack
    // begins.
    if (gPlayerStatus.hp > 0) {
        _startAttack(actor, task, GAME_ACTOR_AIM_REQUEST_ENTER);
    }
}

void _playerActorNormalState4(Task* task) {
    GameActor& actor = *gameActorOf(task);
    actor.actionPadMask = ATTACK_PAD_MASK;
    actor.movementSign = 0;
    // Called on every tick of the attack; the weapon's routine advances its own phases and may
    // already have left this state when it returns.
    _gPlayerActorWeaponAttacks[gPlayerStatus.weapon](task);
    // Nothing here clears the flag, so one rumble is sent until it is reset elsewhere.
    if (!actor.rumblePosted) {
        actor.rumblePosted = 1;
        padPostVibrationRequest(0, 1, 255, 2);
    }
    _playerActorUpdateLockTargetFromPad(task);
}

void playerActorFinishWeaponAttack(Task* task) {
    // An attack begun in scripted mode returns to the scripted state, any other to the aim stance.
    if (gameActorOf(task)->aimControl & GAME_ACTOR_AIM_REQUEST_SCRIPTED) {
        _enterScriptedAttack(task);
    } else {
        _playerActorEnterAimLocomotion(task, 3);
    }
}

s32 _playerActorEnterScriptedAttack(Task* task, s32, TaskMessageWord, TaskMessageWord) {
    _enterScriptedAttack(task);
    return 0;
}

void _playerActorTickScriptedAttack(Task* task) {
    GameActor& actor = *gameActorOf(task);
    if (gPlayerStatus.hp < 1) {
        // What killed her goes on with her.
    } else if (gSceneCombatState.signals.parts.battlePhase != SCENE_COMBAT_BATTLE_ENGAGED) {
        // The end of the battle takes precedence over a held button, so no new attack starts once
        // it is no longer engaged.
        playerActorExitAim(task);
    } else if (const s8 button = _readRequest(actor, task)) {
        const s32 loads = _countLoads(button);
        if (loads > 0 || _needsNoLoad(button)) {
            // Unlike playerActorTryStartAttack, this neither charges the berserk cost nor tries a
            // reload: an empty weapon just clicks.
            _startAttack(actor, task, GAME_ACTOR_AIM_REQUEST_SCRIPTED);
        } else if (loads == 0) {
            actor.attackControl.cooldownTicks = SCRIPTED_CLICK_COOLDOWN;
            _click(task);
        }
    }
    // Runs in every case, also after her death, so that the things she holds keep moving with her.
    playerActorTickChildSlots(task);
}

// --- Services of the weapons

bool weaponFindImpact(const WorldCollisionContact* contacts, const GfxCoord& weapon, GfxCoord* impactOut) {
    // One enemy among the contacts rules out a wall mark, even if a wall was touched as well.
    if (worldCollisionCountContactsByKind(contacts, WORLD_COLLISION_KIND_ENEMY << 16)) {
        return false;
    }
    const WorldCollisionContact* nearest = nullptr;
    // The array has no count, so an entry must carry the LAST flag or the search runs past its
    // end. That entry is examined too before the loop stops. Of two equally near contacts the
    // earlier one stays.
    for (const WorldCollisionContact* contact = contacts;; contact++) {
        if (_isHitMarked(*contact) &&
            (!nearest || _distance(*contact, weapon.workm) < _distance(*nearest, weapon.workm))) {
            nearest = contact;
        }
        if (contact->flags & WORLD_COLLISION_CONTACT_LAST) {
            break;
        }
    }
    if (!nearest) {
        return false;
    }
    using collision::operator+;
    // Each axis is shifted by 0 to 7 units, so repeated shots at one spot do not pile their marks
    // on the same point.
    const auto aside = [] { return Vantic_Rand() & 7; };
    const VECTOR scatter = {aside(), aside(), aside(), 0};
    *impactOut = _frameAt(collision::toFrame(gGfxViewCoord.workm, collision::wide(nearest->point)) + scatter);
    return true;
}

s32 playerActorSpawnWeaponImpact(const WorldCollisionContact* contacts, const GfxCoord* weaponCoord,
                                 GfxCoord* impactCoordOut) {
    GfxCoord impact;
    // The frame is filled only on success and must not be read otherwise.
    if (!weaponFindImpact(contacts, *weaponCoord, &impact)) {
        return 0;
    }
    // The javelin leaves no spark, but its caller still gets the place and a result of 1.
    if (gPlayerStatus.weapon != PLAYER_ACTOR_WEAPON_JAVELIN) {
        _spawnImpact(&impact);
    }
    if (impactCoordOut) {
        *impactCoordOut = impact;
    }
    return 1;
}

s32 playerActorWeaponSound(s32 index) {
    // Weapon 16 with index 4 gives 0x20100004.
    return WEAPON_SOUND_BANKS | gPlayerStatus.weapon << WEAPON_SOUND_SHIFT | index;
}

s32 playerActorLoadedWeaponSound(s32 index) {
    s32 variant;
    _playerActorWriteWeaponSoundVariant(&variant);
    // The kind lies above the weapon's bits, so weapon 12 with index 3 and kind 2 becomes
    // 0x220C0003. Kind 0 leaves the plain sound.
    return playerActorWeaponSound(index) | variant;
}

void playerActorPlayWeaponSound(const Task* task, s32 index) {
    worldCoordPlaySound(&playerActorRoot(task), playerActorWeaponSound(index));
}

void weaponRecordUse(s32 weaponId) {
    constexpr s32 USES_MAX = 99999;
    // Counts start at weapon 1, so weapon 0 must not be passed.
    s32& uses = gMcSaveData[0].state.weaponUseCounts[weaponId - 1];
    // The comparison adds 1 or 0, which stops the count at 99999.
    uses += uses < USES_MAX;
}
