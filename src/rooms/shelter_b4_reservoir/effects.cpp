// What the reservoir shows by itself: its lamps, splashes round her feet in the drained basin, water that
// bursts out of a wall, and spray where it runs into the sewer.
#include "gameplay/effects/effect.h"
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "main/memory/gameflags.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "main/tasks/task.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/water/water.h"
#include "rooms/shelter_b4_reservoir/bursts.h"
#include "rooms/shelter_b4_reservoir/reservoir.h"
#include "vantic/libgte.h"

using namespace reservoir;

namespace {

// --- Bursts. Replays count the random numbers: each is drawn only where it stands.

constexpr s32 BURSTS = 10;

SVECTOR _gBurstPlaces[BURSTS];
bool _gIsBursting;
// At 0 no burst is drawn, even after setBurstChance has set _gIsBursting.
s32 _gBurstChance; // percent

/// In one of eight parts of a disc on the wall.
void _scatter(s32 number, s32 bits) {
    constexpr s32 RADII = 0x1C0, WIDTH = 0x1FF, PART = 512;
    // A full turn is 4096, so numbers 8 and 9 fall into parts 0 and 1 again. The radius is a
    // multiple of 64 up to 448. With radius 320 and angle 1024, a quarter turn, rsin gives 4096
    // and the place is y -680, z -5000.
    const s32 radius = bits & RADII, angle = (randomNext() & WIDTH) + PART * number;
    _gBurstPlaces[number] = {1048, static_cast<s16>((radius * rsin(angle) >> 12) - 1000),
                             static_cast<s16>((radius * rcos(angle) >> 12) - 5000), 0};
}

void _burst() {
    constexpr s32 OFTEN = 31, SIZES = 0x10FF, SMALLEST = 320, SPEED_AND_PACE = 0x502000;
    for (s32 number = 0; number != BURSTS; number++) {
        // One draw serves twice: its low five bits move the place one time in 32, and bits 6 to 8
        // then give the radius. They don't overlap, so the test doesn't narrow the radius.
        if (const s32 bits = randomNext(); (bits & OFTEN) == 0) {
            _scatter(number, bits);
        }
        if (randomNext() % 100 < _gBurstChance) {
            // The low byte gives a size from 320 to 575, which can't carry into bit 12. That bit,
            // when drawn, turns the pace from 2 frames a picture into 3. A draw of 0x1020 makes
            // 0x503160: size 352, 3 frames, speed 80.
            const s32 size = (randomNext() & SIZES) + SMALLEST;
            effectSpawn(EffectRow::shelterB4ReservoirBurstSpriteTask, nullptr, size | SPEED_AND_PACE,
                        &_gBurstPlaces[number]);
        }
    }
}

// --- Where the water runs into the sewer

void _splashInSewer() {
    constexpr SVECTOR MOUTH = {0, -3210, -5000, 0};
    const SVECTOR surface = {0, gSewerWaterY, -5000, 0};
    // True once in mask + 1 draws: every second time for the sprays, every fourth for the ripple.
    // The other draws happen only behind it, so moving one changes the random numbers that follow.
    const auto isDrawn = [](s32 mask) { return (randomNext() & mask) == 0; };
    if (isDrawn(1)) {
        effectSpawn(gRoomEffectWaterSprayId, nullptr,
                    waterSpray(0x600, 3, 0xA0, WATER_LAUNCH_FALL) + (randomNext() & 0x1000), &MOUTH);
    }
    if (isDrawn(1)) {
        effectSpawn(gRoomEffectWaterSprayId, nullptr,
                    waterSpray(0x300, 2, 0x60, WATER_LAUNCH_SPRAY | WATER_IS_UPRIGHT) |
                        (randomNext() & 0x10FF),
                    &surface);
    }
    if (isDrawn(3)) {
        effectSpawn(gRoomEffectWaterRippleId, nullptr, (randomNext() | 0x80) & 0xFF, &surface);
    }
}

// --- Lamps, two points a tube, and the one at the controls

constexpr u8 POINT_CONTROLS = 12;
constexpr SVECTOR _gGlowPoints[] = {
    {-1580, -4460, 5900, 0},  {-420, -4460, 5900, 0},  //
    {-1580, -4460, -5900, 0}, {-420, -4460, -5900, 0}, //
    {2900, -2520, -4440, 0},  {2900, -2520, -5600, 0}, //
    {2900, -2520, 590, 0},    {2900, -2520, -580, 0},  //
    {2900, -2520, 4600, 0},   {2900, -2520, 3420, 0},  //
    {3920, -2390, -3000, 0},  {5080, -2390, -3000, 0}, //
    {-2640, -2980, 4900, 0},
};

// Tube 0 has two rows because it is dimmer in view 4 than in view 5. The lamp at the controls has
// none, since its colour changes with the water.
constexpr GlowRow _gLamps[] = {
    litTube(viewSet(2), 5, 512, 0x444), litTube(viewSet(3, 9), 2, 512, 0x444),
    litTube(viewSet(4), 0, 512, 0x222), litTube(viewSet(4), 3, 512, 0x444),
    litTube(viewSet(4), 4, 512, 0x333), litTube(viewSet(5), 0, 512, 0x444),
    litTube(viewSet(7), 1, 512, 0x444),
};

/// Orange while there is water, then blue.
void _drawControlLamp() {
    if (isViewIn(viewSet(4, VIEW_OF_CONTROLS, VIEW_AT_CONTROLS))) {
        const u16 color = gameFlagGetNibble(GAME_FLAG_B4_RESERVOIR_EVENT_DONE) ? 0x04C : 0xC40;
        glowDraw({.shape = GLOW_TINTED_DISC, .point = POINT_CONTROLS, .scale = 256, .color = color},
                 _gGlowPoints);
    }
}

// --- The task of its effects

s32 _gFramesWaded;

void _begin(Task*) {
    _gFramesWaded = 0;
    for (s32 number = 0; number != BURSTS; number++) {
        // Each place needs a start here, as _burst moves one only now and then and may use it
        // before that.
        _scatter(number, randomNext());
    }
    _gIsBursting = false;
    _gBurstChance = 0;
    waterWatchFeet();
}

void _update(Task*) {
    if (gRoomEffectState->effectControl == ROOM_EFFECT_CONTROL_RUNNING) {
        // The count is tested before it rises, so the first running frame after the water is gone
        // is left out and wading starts with the second.
        if (gameFlagGetNibble(GAME_FLAG_B4_RESERVOIR_EVENT_DONE) && _gFramesWaded++) {
            waterWade();
        }
        if (_gIsBursting && _gBurstChance) {
            _burst();
        }
    }
    // Outside the check above, so the sewer's spray and the control lamp go on while the other
    // effects are held.
    if (isViewIn(viewSet(VIEW_OF_SEWER))) {
        _splashInSewer();
    }
    _drawControlLamp();
}

constexpr RoomEffects _gEffects = {.has = FIREBALL_EFFECTS | WATER_EFFECTS,
                                   .glows = _gLamps,
                                   .points = _gGlowPoints,
                                   .start = _begin,
                                   .update = _update};

} // namespace

void reservoir::setBurstChance(s32 percent) {
    _gIsBursting = true;
    _gBurstChance = percent;
}

ROOM_EFFECTS(shelterB4ReservoirAmbientEffectsTask, _gEffects);

// --- A burst of water, straight out of the wall. The argument: bits 0-11 the size, 12-14 the frames for each
// picture, 16-23 the speed

namespace {

enum BurstState : s32 { BURST_BEGINS, BURST_FLIES };

void _drawBurst(const Task* task) {
    EffectPoint centre;
    // A centre that can't be projected draws nothing, so its depth isn't divided by.
    if (effectProject(effectCoordOf(task), &centre)) {
        const EffectWork& work = *effectWorkOf(task);
        const EffectCell cell =
            effectCell(BURST_CELLS, work.index % BURST_CELLS.count, BURST_PALETTE, BLEND_ADD);
        effectAddUprightSprite(centre, work.scale * cell.span / centre.depth, cell, nullptr);
    }
}

void _beginBurst(Task* task) {
    constexpr s16 USUAL_SPEED = 64;
    // 0x503160 gives size 352, 3 frames a picture and speed 80. Where pace or speed is left at
    // zero, 1 frame and 64 are used.
    const s32 told = task->spawnArg1.value, speed = told >> 16 & 0xFF;
    EffectWork& work = *effectWorkOf(task);
    work.scale = static_cast<s16>(told & 0xFFF);
    work.period = told & 0xF000 ? static_cast<s16>(told >> 12 & 7) : s16{1};
    work.step = speed ? static_cast<s16>(speed) : USUAL_SPEED;
    work.move = {static_cast<s16>(-work.step), 0, 0, 0};
    work.age = 0;
    task->state = BURST_FLIES;
}

} // namespace

void shelterB4ReservoirBurstSpriteTask(Task* task) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn == EFFECT_TURN_ENDED) {
        return;
    }
    // On a turn without movement the burst is only drawn: age, place and picture stand still.
    if (turn != EFFECT_TURN_MOVES) {
        _drawBurst(task);
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    effectRecompose(effectCoordOf(task));
    work.age++;
    // The first moving turn only sets the burst up and draws nothing. Its age goes back to 0, so
    // flight begins at age 1.
    if (task->state == BURST_BEGINS) {
        _beginBurst(task);
        return;
    }
    _drawBurst(task);
    effectMoveBy(effectCoordOf(task), work.move);
    // With a period of 2 the picture changes at ages 2, 4, 6 and so on. The change that would pass
    // the last picture ends the task instead. The period is tested first, because the remainder by
    // zero isn't defined.
    if (work.period && work.age % work.period == 0 && ++work.index == BURST_CELLS.count) {
        effectKillTask(&work, task);
    }
}
