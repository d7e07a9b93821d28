// What a shot shows at the muzzle: light in the room, the flash, a spark, and the spent case that flies off.
//
// A weapon hangs from the hand: its barrel leads along y, its sights lie at z, and x is its right side. Only
// the gunblade's leads along z, as its blade does.
#include "gameplay/effects/weapon_flash.h"

#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/light/lights.h"
#include "main/memory/random.h"

#include <iterator>

namespace {

constexpr s32 FLASH_LIGHT = 0; // its transient light
constexpr s16 EFFECT_WEAPON_FLASH_LIGHT_INTENSITY = 3072;
constexpr s32 EFFECT_WEAPON_FLASH_LIGHT_INNER_RADIUS = 4000;
constexpr s32 EFFECT_WEAPON_FLASH_LIGHT_OUTER_RADIUS = 4800;
constexpr s32 EFFECT_WEAPON_FLASH_LIGHT_RADIUS_STEP = 400;
constexpr EffectLight _gFlashLight = {
    EFFECT_WEAPON_FLASH_LIGHT_INTENSITY, EFFECT_WEAPON_FLASH_LIGHT_INTENSITY,
    EFFECT_WEAPON_FLASH_LIGHT_INTENSITY, EFFECT_WEAPON_FLASH_LIGHT_INNER_RADIUS,
    EFFECT_WEAPON_FLASH_LIGHT_OUTER_RADIUS};

constexpr s16 EFFECT_WEAPON_FLASH_SMALL_SIZE = 512;
constexpr s16 EFFECT_WEAPON_FLASH_MEDIUM_SIZE = 768;
constexpr s16 EFFECT_WEAPON_FLASH_SIZE_JITTER_MASK = 511;
constexpr s16 EFFECT_SMG_FLASH_LAST_AGE = 2;

/// From the hand to the end of the barrel, by weapon.
constexpr s16 _gEffectWeaponMuzzleOffsets[] = {
    0,   320, 320, 448, 320, 448, 0,   0, 0,   256, 0,   448, 640, 560, 672, 752, 672,
    864, 0,   0,   672, 672, 0,   640, 0, 672, 672, 672, 672, 672, 496, 496, 496, 320,
};
constexpr s16 BARREL_HEIGHT = 58;
constexpr u8 WEAPON_GUNBLADE = 23;
constexpr s16 GUNBLADE_BARREL_HEIGHT = 112;

/// A point of the weapon or a way: so far along the barrel, and so far over the hand.
SVECTOR _alongBarrel(u8 weapon, s16 aside, s16 ahead, s16 up) {
    // The gunblade swaps the last two axes: ahead 640 and up 112 give {0, 112, 640} for it and {0,
    // 640, 112} for another weapon. Points and directions both go through here, so the callers
    // need no case of their own.
    return weapon == WEAPON_GUNBLADE ? SVECTOR{aside, up, ahead, 0} : SVECTOR{aside, ahead, up, 0};
}
s16 _barrelHeight(u8 weapon) {
    return weapon == WEAPON_GUNBLADE ? GUNBLADE_BARREL_HEIGHT : BARREL_HEIGHT;
}
s16 _muzzleOf(u8 weapon) {
    // A number past the end of the table gives 0, the same as a weapon without a muzzle of its
    // own, and _placeAtMuzzle() then leaves the frame where it is.
    return weapon < std::size(_gEffectWeaponMuzzleOffsets) ? _gEffectWeaponMuzzleOffsets[weapon] : s16{};
}

// --- Handguns and sub-machine guns

enum HandgunFlashState : s32 { FLASH_BEGINS, FLASH_SPARKS, FLASH_FADES };

// What one shot does, chosen by profile and used up in the first tick. Only two fields outlive
// that tick: lastAge goes into the effect's scale, and next into the task's state.
struct HandgunFlash {
    s16 flashSize; // 0 for none
    s32 casing;
    // The flash ends in the tick whose age exceeds lastAge: with 4, the tick that brings the age
    // to 5.
    s16 lightFrames, lastAge;
    HandgunFlashState next;
    bool quiet;
};

constexpr HandgunFlash _gPistolFlash = {
    EFFECT_WEAPON_FLASH_SMALL_SIZE, EFFECT_BULLET_CASING, 4, 4, FLASH_SPARKS, false};

// Starts from the pistol's values and overrules what differs, so a profile without a case here
// flashes like a pistol.
HandgunFlash _handgunFlash(u8 profile) {
    HandgunFlash flash = _gPistolFlash;
    switch (profile) {
    case EFFECT_WEAPON_FLASH_PROFILE_M93R:
    case EFFECT_WEAPON_FLASH_PROFILE_M950:
        flash.flashSize = EFFECT_WEAPON_FLASH_MEDIUM_SIZE;
        break;
    case EFFECT_WEAPON_FLASH_PROFILE_P229:
        flash.flashSize = 0;
        flash.casing = EFFECT_P229_CASING;
        flash.lightFrames = 0;
        break;
    case EFFECT_WEAPON_FLASH_PROFILE_MP5A5:
    case EFFECT_WEAPON_FLASH_PROFILE_MP5A5_UPGRADE_1:
    case EFFECT_WEAPON_FLASH_PROFILE_MP5A5_UPGRADE_2:
        // Shorter than a pistol's: it ends when the age reaches 3, and going straight to
        // FLASH_FADES leaves out the spark.
        flash = {EFFECT_WEAPON_FLASH_MEDIUM_SIZE, EFFECT_BULLET_CASING, 2,
                 EFFECT_SMG_FLASH_LAST_AGE,       FLASH_FADES,          false};
        break;
    case EFFECT_WEAPON_FLASH_PROFILE_NPC_PISTOL:
        flash = {EFFECT_WEAPON_FLASH_MEDIUM_SIZE, EFFECT_P229_CASING, 0, 4, FLASH_SPARKS, true};
        break;
    default:
        break;
    }
    return flash;
}

void _spawnFlare(const GfxCoord* muzzle, s32 size) {
    // The mask is a power of two less 1, so it adds 0 to 511: a small flare comes out at 512 to
    // 1023, a medium one at 768 to 1279.
    effectSpawn(EFFECT_MUZZLE_FLARE, const_cast<GfxCoord*>(muzzle),
                size + (randomNext() & EFFECT_WEAPON_FLASH_SIZE_JITTER_MASK), nullptr);
}

/// Out of the side of the weapon, not far from the hand.
void _throwCasing(const EffectWork& work, s32 casing, u8 weapon) {
    // A third of the way to the muzzle: with a muzzle at 320, the case starts 20 aside, 106 ahead
    // and 58 up.
    const SVECTOR offset =
        _alongBarrel(weapon, 20, static_cast<s16>(_muzzleOf(weapon) / 3), _barrelHeight(weapon));
    // Callers have already moved their own frame to the muzzle, while this offset counts from the
    // hand, so the case hangs from the parent. Without a parent no case flies.
    if (work.parent) {
        effectSpawn(casing, work.parent, weapon, &offset);
    }
}

void _placeAtMuzzle(GfxCoord* frame, u8 weapon) {
    if (const s16 muzzle = _muzzleOf(weapon)) {
        effectMoveBy(frame, effectTurned(frame, _alongBarrel(weapon, 0, muzzle, _barrelHeight(weapon))));
    }
}

void _dimLight() {
    s32& inner = gWorldCoordTransientPointLights[FLASH_LIGHT].light.inner;
    // Stops at one step and doesn't reach 0: from 4000, nine steps lead to 400, and there it
    // stays. The slot is shared, so two flashes alive at once both shrink the same light.
    if (inner > EFFECT_WEAPON_FLASH_LIGHT_RADIUS_STEP) {
        inner -= EFFECT_WEAPON_FLASH_LIGHT_RADIUS_STEP;
    }
}

void _beginHandgunFlash(Task* task, EffectWork& work, GfxCoord* frame) {
    // The high half has to be read before the whole argument is overwritten with the bare profile
    // below.
    work.index = task->spawnArg1.halves.high;
    const u8 profile = static_cast<u8>(task->spawnArg1.halves.low);
    task->spawnArg1 = profile;

    const HandgunFlash flash = _handgunFlash(profile);
    // The light and the flare take their place from this frame, so it moves first. The profile
    // serves as the weapon's number here.
    _placeAtMuzzle(frame, profile);
    effectLightRoom(FLASH_LIGHT, frame, flash.lightFrames, _gFlashLight);
    if (flash.flashSize) {
        _spawnFlare(frame, flash.flashSize);
    }
    _throwCasing(work, flash.casing, profile);
    // The scale holds the last age from here on; effectControlTask2B() compares the age with it.
    work.scale = flash.lastAge;
    task->state = flash.next;
    // Either the spawner's high half or a quiet profile makes this nonzero, and one of them is
    // enough to hold back the burst request.
    work.index |= flash.quiet;
    if (!work.index) {
        gRoomEffectState->burstRequest = 1;
    }
}

// --- Heavier weapons, whose controllers draw the flash themselves

constexpr s16 EFFECT_ACTOR_FLASH_SIZE = 1536;
constexpr s16 EFFECT_RIFLE_FLASH_SIZE = 896;
constexpr s16 EFFECT_GRENADE_FLASH_SIZE = 1024;
constexpr s16 EFFECT_SHOTGUN_FLASH_SIZE = 1280;
constexpr s16 EFFECT_M249_FLASH_LAST_AGE = 1;
constexpr s16 EFFECT_SHOTGUN_FLASH_BUCKSHOT_LAST_AGE = 24;
constexpr s32 EFFECT_SHOTGUN_FLASH_PELLET_COUNT = 12;

constexpr u8 WEAPON_M249 = 17;
constexpr s16 AMMUNITION_BUCKSHOT = 13;

// What tells one heavy weapon's flash from another's. _fireHeavy() reads it in each turn it gets,
// while the last age comes separately, since the weapon or its ammunition can change it.
struct HeavyFlash {
    s16 size;
    s32 casing; // 0 for none
    // The flash is drawn while the age is below flashFrames, at half the size each time the age
    // rises: 1280, 640 and 320 for the shotgun's three.
    s16 flashFrames, lastAge;
    bool smokes;
};
constexpr HeavyFlash ACTOR_FLASH = {EFFECT_ACTOR_FLASH_SIZE, 0, 3, 4, true};
constexpr HeavyFlash RIFLE_FLASH = {EFFECT_RIFLE_FLASH_SIZE, EFFECT_RIFLE_CASING, 2, 2, false};
constexpr HeavyFlash GRENADE_FLASH = {EFFECT_GRENADE_FLASH_SIZE, 0, 2, 4, true};
constexpr HeavyFlash SHOTGUN_FLASH = {EFFECT_SHOTGUN_FLASH_SIZE, EFFECT_SHOTGUN_SHELL_CASING, 3, 4, true};

void _scatterPellets(GfxCoord* frame, u8 weapon) {
    for (s32 pellet = 0; pellet < EFFECT_SHOTGUN_FLASH_PELLET_COUNT; pellet++) {
        const auto aside = [] { return static_cast<s16>(randomNext() % 1024 - 512); };
        // Two declarators fix the order of the draws, right before up. As arguments of one call
        // their order would be open, and the same seed could scatter differently.
        const s16 right = aside(), up = aside();
        if (EffectWork* const line = effectSpawn(EffectRow::effectLineTaskA3, frame, 0, nullptr)) {
            // Up to 512 aside for 4096 ahead keeps a pellet within about 7 degrees of the barrel
            // on either axis. A line that couldn't be spawned is left out, and the others still
            // go.
            line->move = effectTurned(frame, _alongBarrel(weapon, right, 4096, up));
        }
    }
}

// Sets up the shot in the first turn it gets, then draws the flash, and ages only in turns that
// move. A held effect thus stays in the picture without growing older.
void _fireHeavy(Task* task, const HeavyFlash& flash, s16 lastAge, bool isQuiet) {
    const EffectTurn turn = effectTakeTurn(task);
    // The state is untouched here, so a shot that starts hidden does its setup later, in the first
    // turn that shows it.
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (task->state == 0) {
        task->state = 1;
        const u8 weapon = static_cast<u8>(task->spawnArg1.halves.low);
        _placeAtMuzzle(frame, weapon);
        effectLightRoom(FLASH_LIGHT, frame, 4, _gFlashLight);
        if (flash.casing) {
            _throwCasing(work, flash.casing, weapon);
        }
        if (flash.smokes) {
            effectSpawn(EFFECT_SMOKE_PUFF, frame, static_cast<s32>(0xC0012300), nullptr);
        }
        if (!isQuiet) {
            gRoomEffectState->burstRequest = 1;
        }
    }
    // _effectDrawMuzzleFlash() needs a composed frame, and the setup above may just have moved
    // this one.
    effectRecompose(frame);
    if (work.age < flash.flashFrames) {
        _effectDrawMuzzleFlash(frame, flash.size >> work.age, randomAngle());
    }
    if (turn == EFFECT_TURN_MOVES) {
        _dimLight();
        // Compares before it counts: from age 0, a last age of 4 gives five moving turns, and the
        // M249's 1 gives two, just enough for both of its flash frames.
        if (work.age++ >= lastAge) {
            effectKillTask(&work, task);
        }
    }
}

} // namespace

void _effectDrawMuzzleFlash(const GfxCoord* coord, s32 size, s32 angle) {
    EffectPoint at;
    if (effectProject(coord, &at)) {
        // Twice the depth gives half the size. This comes before the depth is lowered, so the step
        // to the front doesn't change the size.
        const s32 halfDiagonal = size * (EFFECT_CELLS_FLARE.width - 1) / at.depth;
        at.depth--; // in front of what else is there
        effectAddSprite(at, halfDiagonal, angle,
                        effectCell(EFFECT_CELLS_FLARE, 0, EFFECT_PALETTE_FLARE, BLEND_ADD), nullptr);
    }
}

void effectControlTask2B(Task* task) {
    if (gRoomEffectState->effectControl > ROOM_EFFECT_CONTROL_PAUSED) {
        return; // a cancel doesn't end it: it is short, and its light must go out
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    work.age++;
    // One state a tick: the first tick lights and throws, the next one sparks if the profile wants
    // it, and the light shrinks in all of them, the first included.
    if (task->state == FLASH_BEGINS) {
        _beginHandgunFlash(task, work, frame);
    } else if (task->state == FLASH_SPARKS) {
        effectSpawn(EffectRow::effectSpriteTask35, frame,
                    (randomNext() & EFFECT_WEAPON_FLASH_SIZE_JITTER_MASK) | EFFECT_WEAPON_FLASH_SMALL_SIZE,
                    nullptr);
        task->state = FLASH_FADES;
    }
    _dimLight();
    if (work.age > work.scale) {
        effectKillTask(&work, task);
    }
}

void effectControlTask6A(Task* task) {
    const TaskArgHalves argument = task->spawnArg1.halves;
    const bool isOthers = argument.low == 0; // only the heroine names her weapon
    _fireHeavy(task, ACTOR_FLASH, ACTOR_FLASH.lastAge, isOthers || argument.high != 0);
}

void effectControlTask6B(Task* task) {
    const TaskArgHalves argument = task->spawnArg1.halves;
    _fireHeavy(task, RIFLE_FLASH,
               (argument.low & 0xFF) == WEAPON_M249 ? EFFECT_M249_FLASH_LAST_AGE : RIFLE_FLASH.lastAge,
               argument.high != 0);
}

void effectControlTask6C(Task* task) {
    _fireHeavy(task, GRENADE_FLASH, GRENADE_FLASH.lastAge, task->spawnArg1.halves.high != 0);
}

void effectControlTaskA1(Task* task) {
    const bool isBuckshot = task->spawnArg1.halves.high == AMMUNITION_BUCKSHOT;
    // Comes before _fireHeavy(), which sets the state to 1, so the pellets fly once, from the
    // frame as it stands before the move to the muzzle. Without the check for a running room, a
    // shot that _fireHeavy() turns away would keep state 0 and scatter again in the next tick.
    if (task->state == 0 && isBuckshot && gRoomEffectState->effectControl == ROOM_EFFECT_CONTROL_RUNNING) {
        _scatterPellets(effectCoordOf(task), static_cast<u8>(task->spawnArg1.halves.low));
    }
    // The high half names the ammunition here, where the other heavy weapons use it to ask for
    // quiet, so a shotgun's request for a burst isn't held back.
    _fireHeavy(task, SHOTGUN_FLASH,
               isBuckshot ? EFFECT_SHOTGUN_FLASH_BUCKSHOT_LAST_AGE : SHOTGUN_FLASH.lastAge, false);
}
