// The gunblade's trail, and the burst of a shell that was set off in the blow.
#include "weapons/gunblade/gunblade.h"

#include "gameplay/combat/damage_tables.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/heroine/player_weapon.h"
#include "main/memory/random.h"
#include "main/tasks/task.h"
#include "weapons/shared/swing_trail.h"
#include "weapons/shared/weapon_glow.h"

#include <iterator>

namespace {

// Draws the trail of a blow and, if a shell was set off, spawns the burst from it.
// gunbladeRequestChargeFlash() only leaves a note on the running trail: the shell in `spawnArg1`
// and a step of `index`. The trail task acts on it once it is in its late part, so a shell set off
// early waits for the colour to change. The burst is a task of its own that sends out sparks in
// its first turn, then draws a disc, a band and a tint until they have faded.
constexpr s16 GUNBLADE_TRAIL_CHARGE_START_TICKS = 9, GUNBLADE_TRAIL_LIFETIME_TICKS = 13;
constexpr SVECTOR BLADE_FOOT = {0, 96, 128, 0}, BLADE_TIP = {0, 96, 896, 0};
// The three numbers weigh red, green and blue: the test finds an edge of 64, 64, 128 here and 192,
// 192, 64 for the late trail.
constexpr SwingTrail _gTrail = {{BLADE_FOOT, BLADE_TIP}, {1, 1, 2}, GUNBLADE_TRAIL_LIFETIME_TICKS};
constexpr SwingTrail _gLateTrail = {{BLADE_FOOT, BLADE_TIP}, {3, 3, 1}, GUNBLADE_TRAIL_LIFETIME_TICKS};

/// Null while there is none.
Task* _gGunbladeTrailTask;

// Clears the pointer only if it is still this trail's, as a newer trail may have taken it over.
// Without this a later request would write to a task that has been released.
void _releaseTrail(Task* task) {
    if (_gGunbladeTrailTask == task) {
        _gGunbladeTrailTask = nullptr;
    }
    effectRelease(task);
}

// --- The burst

constexpr s16 GUNBLADE_FLASH_INITIAL_BRIGHTNESS = 224;
constexpr s32 GUNBLADE_FLASH_IMPACT_RADIUS = 1536;
constexpr s16 GUNBLADE_FLASH_DISC_RADIUS = 128, GUNBLADE_FLASH_DISC_RADIUS_STEP = 16;
constexpr s16 GUNBLADE_FLASH_DISC_BRIGHTNESS_STEP = 32, GUNBLADE_FLASH_DISC_BRIGHTNESS_MIN = 32;
constexpr s16 GUNBLADE_FLASH_BAND_RADIUS = 128, GUNBLADE_FLASH_BAND_RADIUS_STEP = 64;
constexpr s16 GUNBLADE_FLASH_BAND_BRIGHTNESS_STEP = 16, GUNBLADE_FLASH_BAND_BRIGHTNESS_MIN = 17;
constexpr s32 GUNBLADE_FLASH_BAND_WIDTH = 96;
constexpr s32 _gBandAngles[] = {0, 682, 1365};

// The rows follow the order of the shells' attack numbers, and gunbladeChargeFlashTask() subtracts
// the first to get the index.
struct ShellBurst {
    u8 dim[3]; // halvings of red, green and blue
    s32 spark;
    s32 sparks;
    s32 sparkArgument;
    // A mask for a random number. With 63 and an argument of 0x100, the firefly's sparks get 0x100
    // to 0x13F; with 0 no random number is drawn.
    s32 sparkChance; // random bits in the argument
};
/// By shell, from buckshot on.
constexpr ShellBurst _gShellBursts[] = {
    {{0, 0, 2}, EffectRow::effectLineTask92, 8, 0, 0},
    {{0, 1, 2}, EFFECT_BOUNCING_SPARK, 4, 0x100, 63},
    {{2, 1, 0}, EffectRow::effectLineTask92, 8, 1, 0},
};

void _spawnBurst(GfxCoord* frame, s32 shell) {
    effectSpawn(EFFECT_IMPACT_FLASH, frame, GUNBLADE_FLASH_IMPACT_RADIUS, nullptr);
    for (const s32 angle : _gBandAngles) {
        // Two values in one argument: the shell, counted from 1, above bit 16 and the angle below
        // it. A slug at 682 gives 0x302AA.
        effectSpawn(EffectRow::effectPolyTaskC1, frame, (shell + 1) << 16 | angle, nullptr);
    }
    const ShellBurst& burst = _gShellBursts[shell];
    for (s32 i = 0; i < burst.sparks; i++) {
        const s32 chance = burst.sparkChance ? randomNext() & burst.sparkChance : 0;
        effectSpawn(burst.spark, frame, burst.sparkArgument | chance, nullptr);
    }
}

struct BurstColor {
    u8 rgb[3];
    // Each halving is a shift: at 224 the slug's 2, 1, 0 gives 56, 112, 224. The brightness must
    // fit in a byte, or the cast cuts it.
    BurstColor(const ShellBurst& burst, s32 brightness) {
        for (s32 i = 0; i < 3; i++) {
            rgb[i] = static_cast<u8>(brightness >> burst.dim[i]);
        }
    }
};

} // namespace

void gunbladeSpawnTrail(Task* weapon) {
    if (const EffectWork* const trail =
            spawnOnWeapon(weapon, EffectRow::gunbladeTrailTask, PLAYER_ACTOR_WEAPON_GUNBLADE)) {
        _gGunbladeTrailTask = trail->task;
        // The hook is set on the task itself, so the pointer is cleared however the trail comes to
        // its end.
        trail->task->release = _releaseTrail;
    }
}

// Does nothing without a trail. The burst needs `index` to be exactly 1, so it should be called
// once for a trail, which _setOffShell() keeps to by changing the phase.
void gunbladeRequestChargeFlash(s32 shell) {
    if (_gGunbladeTrailTask) {
        _gGunbladeTrailTask->spawnArg1 = shell;
        effectWorkOf(_gGunbladeTrailTask)->index++;
    }
}

void gunbladeTrailTask(Task* task) {
    EffectWork& work = *effectWorkOf(task);
    const bool isLate = work.age + 1 >= GUNBLADE_TRAIL_CHARGE_START_TICKS;
    // stepSwingTrail() stands first because it must run in every turn, whether or not there is a
    // burst. When it returns false, the rest is skipped.
    if (!stepSwingTrail(task, isLate ? _gLateTrail : _gTrail) || !isLate || work.index != 1) {
        return;
    }
    // Set before the spawn, so the trail asks for one burst even if none can be made.
    work.index = 2;
    if (const EffectWork* const flash = effectSpawn(EffectRow::gunbladeChargeFlashTask, work.parent,
                                                    task->spawnArg1.value, &BLADE_FOOT)) {
        taskReparent(task, flash->task);
    }
}

// EffectWork: `scale` is the disc's brightness and `angle` half its radius, `period` and `step` are those of
// the band around it.
void gunbladeChargeFlashTask(Task* task) {
    if (effectTakeTurn(task) != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    // Unsigned, so an attack number below buckshot's wraps round to a huge one and the single
    // comparison below catches it along with those that are too high.
    const u32 shell = static_cast<u32>(task->spawnArg1.value - WEAPON_ATTACK_BUCKSHOT);
    if (shell >= std::size(_gShellBursts)) {
        effectKillTask(&work, task);
        return;
    }
    effectRecompose(frame);
    work.age++;
    // The setup runs in the first turn and goes on into the drawing, so the burst is seen at once,
    // with a disc of radius 2 * (128 + 16) = 288.
    if (task->state == 0) {
        task->state = 1;
        _spawnBurst(frame, static_cast<s32>(shell));
        work.scale = work.period = GUNBLADE_FLASH_INITIAL_BRIGHTNESS;
        work.angle = GUNBLADE_FLASH_DISC_RADIUS;
        work.step = GUNBLADE_FLASH_BAND_RADIUS;
    }
    work.angle += GUNBLADE_FLASH_DISC_RADIUS_STEP;
    const ShellBurst& burst = _gShellBursts[shell];
    effectDrawGouraudDisc(frame, 2 * work.angle, BurstColor(burst, work.scale).rgb);
    // The band goes from 224 down by 16 and is drawn 13 times, last at 32; 16 is below the
    // minimum. The return below holds the disc at full brightness until then.
    if (work.period >= GUNBLADE_FLASH_BAND_BRIGHTNESS_MIN) {
        const BurstColor color(burst, work.period);
        const s32 radius = work.step * 3 / 2;
        effectDrawOuterGlowBand(frame, radius, GUNBLADE_FLASH_BAND_WIDTH, color.rgb);
        // In odd turns a second band is drawn with width and radius exchanged.
        if (work.age & 1) {
            effectDrawOuterGlowBand(frame, GUNBLADE_FLASH_BAND_WIDTH, radius, color.rgb);
        }
        effectDrawScreenTint(color.rgb, 1);
        work.period -= GUNBLADE_FLASH_BAND_BRIGHTNESS_STEP;
        work.step += GUNBLADE_FLASH_BAND_RADIUS_STEP;
        return;
    }
    // Reached only when the band is gone. The disc is drawn seven more times, from 224 down to 32,
    // and the task ends when the next value would be 0.
    work.scale -= GUNBLADE_FLASH_DISC_BRIGHTNESS_STEP;
    if (work.scale < GUNBLADE_FLASH_DISC_BRIGHTNESS_MIN) {
        effectKillTask(&work, task);
    }
}
