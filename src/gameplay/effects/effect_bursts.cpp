// Impacts and explosions, made of many single effects.
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_draw.h"
#include "gameplay/effects/effect_motion.h"
#include "main/memory/random.h"

#include <algorithm>
#include <iterator>

namespace {

// One row of a burst's recipe: count copies of one effect. The size is ORed into the argument, so
// a row with a size must leave the argument's low 12 bits clear.
struct BurstPart {
    s32 effect;
    s32 count;
    u32 argument;
    s32 size; // 4096 is the burst's own; 0 leaves the argument's
};

// Spawns the whole table at one point, in table order. A spawn that gives null is passed over, so
// the rest of the burst still comes.
void _burst(GfxCoord* at, const BurstPart* parts, size_t partCount, s32 size) {
    for (const BurstPart* part = parts; part != parts + partCount; part++) {
        // Size 3600 with a part of 2600 gives 3600 * 2600 / 4096 = 2285. The cap of 0xFFF keeps a
        // large size from running into the argument's higher bits.
        const s32 own = std::min(size * part->size / 4096, 0xFFF);
        for (s32 i = 0; i < part->count; i++) {
            effectSpawn(part->effect, at, part->argument | static_cast<u32>(own), nullptr);
        }
    }
}

constexpr u32 SMOKE_THIN = 0xC0000000, SMOKE_DARK = 0x80000000;

// At the default size of 512 the puff gets 512 * 3000 / 4096 = 375 in its low bits, and the flash
// the full 512.
constexpr BurstPart _gImpactSpark[] = {
    {EFFECT_IMPACT_FLASH, 1, 0, 4096},
    {EffectRow::effectLineTask92, 7, 0, 0},
    {EFFECT_PIXEL_SPARK, 4, 1, 0},
    {EFFECT_SMOKE_PUFF, 1, SMOKE_THIN | 0x12000, 3000},
};
// Twenty effects a burst, of which the flash alone follows the size; the other rows have size 0
// and keep their arguments as they are.
constexpr BurstPart _gSparkBurst[] = {
    {EFFECT_IMPACT_FLASH, 1, 0, 4096},
    {EffectRow::effectLineTask92, 10, 0, 0},
    {EFFECT_BOUNCING_SPARK, 3, 0x100, 0},
    {EFFECT_PIXEL_SPARK, 6, 1, 0},
};
constexpr s32 DEFAULT_SIZE = 512;

// Grenades, by their round - 10
constexpr BurstPart _gGrenadeExplosion[] = {
    {EFFECT_IMPACT_FLASH, 1, 0, 4096},
    {EFFECT_EXPLOSION, 1, 0x02003000, 4096},
    {EFFECT_EXPLOSION, 5, 0x01042000, 2600},
    {EFFECT_SMOKE_PUFF, 5, 0x01044000, 3200},
    {EFFECT_SMOKE_PUFF, 3, SMOKE_DARK | 0x24000, 3200},
    {EFFECT_BOUNCING_SPARK, 8, 0x120, 0},
    {EffectRow::effectLineTask92, 10, 0, 0},
};
// At GRENADE_SIZE the six side explosions get 3600 * 2200 / 4096 = 1933, the middle one 3600.
constexpr BurstPart _gAirburstExplosion[] = {
    {EFFECT_IMPACT_FLASH, 1, 0, 4096},       {EFFECT_EXPLOSION, 1, 0x02002000, 4096},
    {EFFECT_EXPLOSION, 6, 0x010A2000, 2200}, {EFFECT_SMOKE_PUFF, 4, 0x01083000, 2600},
    {EffectRow::effectLineTask92, 24, 1, 0}, {EFFECT_BOUNCING_SPARK, 6, 0x100, 0},
};
/// It drives away by its smoke.
constexpr BurstPart _gRiotExplosion[] = {
    {EFFECT_IMPACT_FLASH, 1, 0, 3000},
    {EFFECT_SMOKE_PUFF, 10, 0x01069000, 4096},
    {EFFECT_SMOKE_PUFF, 8, SMOKE_THIN | 0x01089000, 4096},
    {EFFECT_PIXEL_SPARK, 8, 1, 0},
};
// Round 11 picks the airburst and 12 the riot table; 10 and whatever else arrives fall to the
// default, the plain grenade.
constexpr s32 GRENADE_FIRST_ROUND = 10;
constexpr s32 GRENADE_SIZE = 3600;
constexpr EffectLight GRENADE_LIGHT = {4096, 2900, 1500, 2400, 9000};
constexpr s32 GRENADE_LIGHT_SLOT = 1, GRENADE_LIGHT_FRAMES = 8;

/// For those that come once: what they spawn outlives them.
template <typename Spawn> void _once(Task* task, Spawn spawn) {
    // On a turn that does not move nothing is spawned and the task is not killed here. The kill
    // comes last because spawn still needs the task's frame and argument.
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_MOVES) {
        spawn(effectCoordOf(task));
        effectKillTask(effectWorkOf(task), task);
    }
}

s32 _sizeOf(const Task* task) {
    // Just the low 12 bits count: 0x1000 leaves 0 and so gives the default size.
    const s32 size = task->spawnArg1.value & 0xFFF;
    return size ? size : DEFAULT_SIZE;
}

// --- The critical hit: rings and rays in a colour that tells its kind

constexpr s16 CRITICAL_HIT_FRAMES = 14;
constexpr u8 _gCriticalHitColors[][3] = {
    {255, 200, 96},                   // critical
    {230, 60, 40},                    // the creature bursts
    {255, 120, 40},                   // what hurts it most
    {120, 190, 255},                  // while it was open
    {190, 110, 255}, {110, 255, 150}, // she survives by a hair
};

} // namespace

void effectControlTask3B(Task* task) {
    _once(task, [task](GfxCoord* at) { _burst(at, _gImpactSpark, std::size(_gImpactSpark), _sizeOf(task)); });
}

void effectSpriteTask8D(Task* task) {
    _once(task, [task](GfxCoord* at) { _burst(at, _gSparkBurst, std::size(_gSparkBurst), _sizeOf(task)); });
}

/// The argument's low half is the size, its high half how many bursts there are.
void effectHitSparkBurstTask(Task* task) {
    _once(task, [task](GfxCoord* at) {
        const TaskArgHalves argument = task->spawnArg1.halves;
        // A high half of 0 still makes one burst, and more than 4 are cut to 4, which is 80
        // effects at most.
        for (s32 i = 0; i < std::clamp<s32>(argument.high, 1, 4); i++) {
            // The low half is doubled: 300 makes a flash of 600. _burst() caps what goes beyond 12
            // bits.
            _burst(at, _gSparkBurst, std::size(_gSparkBurst), argument.low ? 2 * argument.low : DEFAULT_SIZE);
        }
    });
}

void effectControlTask71(Task* task) {
    _once(task, [task](GfxCoord* at) {
        // The light has one fixed slot, whichever round it is, and is requested before the pieces
        // are spawned.
        effectLightRoom(GRENADE_LIGHT_SLOT, at, GRENADE_LIGHT_FRAMES, GRENADE_LIGHT);
        switch (task->spawnArg1.value - GRENADE_FIRST_ROUND) {
        case 1:
            return _burst(at, _gAirburstExplosion, std::size(_gAirburstExplosion), GRENADE_SIZE);
        case 2:
            return _burst(at, _gRiotExplosion, std::size(_gRiotExplosion), GRENADE_SIZE);
        default:
            return _burst(at, _gGrenadeExplosion, std::size(_gGrenadeExplosion), GRENADE_SIZE);
        }
    });
}

/// Fire that breaks out of a body: for three frames a count, somewhere within the size.
void effectControlTask7F(Task* task) {
    const EffectTurn turn = effectTakeTurn(task);
    // A turn that does not move leaves the age alone, so a pause does not use up the fire's
    // frames.
    if (turn != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    const TaskArgHalves argument = task->spawnArg1.halves;
    // At least 1, since the width is a divisor in the remainder below.
    const s32 width = std::max<s32>(argument.low, 1);
    // With a high half of 2 the ages 0 to 5 spawn fire, and the next moving turn ends the task.
    if (work.age >= 3 * std::max<s32>(argument.high, 1)) {
        effectKillTask(&work, task);
        return;
    }
    // Centres the remainder on the frame: for width 100, remainders 0 to 99 become -50 to 49.
    const auto aside = [&] { return static_cast<s16>(randomNext() % width - width / 2); };
    const SVECTOR offset = {aside(), aside(), aside(), 0};
    // Width 100 gives 840. From width 1728 on the cap holds, so the size stays clear of the flags
    // it is ORed with.
    const s32 size = std::min(640 + 2 * width, 0xFFF);
    // Fire and smoke share one offset, so each flame has its smoke in the same place.
    effectSpawn(EFFECT_EXPLOSION, effectCoordOf(task), 0x01022000 | size, &offset);
    effectSpawn(EFFECT_SMOKE_PUFF, effectCoordOf(task), 0x23000 | size, &offset);
    if (work.age++ == 0) {
        effectSpawn(EFFECT_IMPACT_FLASH, effectCoordOf(task), size, nullptr);
    }
}

// Every frame redraws the hit from its age alone: the ring widens, the disc shrinks and all
// colours fade. Paused turns draw as well but do not age it, so the picture holds.
void effectPolyTask9C(Task* task) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED || turn == EFFECT_TURN_HIDDEN) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    if (work.age >= CRITICAL_HIT_FRAMES) {
        effectKillTask(&work, task);
        return;
    }
    effectRecompose(frame);
    // Kinds outside the table take its nearest end: 9 uses the last row, 5, and a negative one row
    // 0.
    const s32 kind = std::clamp<s32>(task->spawnArg1.value, 0, std::size(_gCriticalHitColors) - 1);
    const s32 left = CRITICAL_HIT_FRAMES - work.age;
    u8 rgb[3];
    // Fades in a straight line: at age 7 a level of 255 becomes 255 * 7 / 14 = 127. At the last
    // age, 13, a fourteenth is left.
    std::transform(_gCriticalHitColors[kind], std::end(_gCriticalHitColors[kind]), rgb,
                   [left](u8 level) { return static_cast<u8>(level * left / CRITICAL_HIT_FRAMES); });
    // The ring's inner edge runs from 192 at age 0 to 2064 at age 13, while the disc goes from
    // 1024 down to 192.
    const s32 radius = 192 + 144 * work.age;
    effectDrawOuterGlowBand(frame, radius, 160, rgb);
    effectDrawGouraudDisc(frame, 1024 - 64 * work.age, rgb);
    // Rays appear at ages 0 to 7 and lengthen from 640 to 1312; after that ring and disc go on
    // alone.
    if (work.age < 8) {
        effectDrawRadialTriangles(frame, 640 + 96 * work.age, 8, rgb);
    }
    work.age += turn == EFFECT_TURN_MOVES;
}
