// What glows on the landing pad: twelve red lights around it, embers, the sparks of a broken cable, and the
// flare of what it has fed. Replays count the random numbers: each is drawn only where it stands.
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/light/lights.h"
#include "gameplay/sounds/placed_sound.h"
#include "main/frame/display.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/random.h"
#include "main/sound/sound.h"
#include "main/tasks/task.h"
#include "rooms/kit/lights/room_effects.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/rooms/helicopter_landing_pad/helicopter_landing_pad.h"

#include <iterator>

namespace {

/// The room's lights that flashes use, by number.
enum Light : s32 { LIGHT_GLOW = 4, LIGHT_FLASH = 5, LIGHT_SIGNALS = 6 };

// Uses up one random number per call, so its place in a condition matters: a false term before it
// spares the draw, a term after it does not. `count` divides and must not be 0.
bool _isOneIn(s32 count) {
    return randomNext() % count == 0;
}

/// An electric spark's colour, from a random number.
struct SparkColor {
    u8 rgb[3];

    // One number gives both red and green: red takes bits 1 to 7, green bits 0 to 7, so red is
    // half of green. A low byte of 200 gives 100, 200, 255. The range runs from pure blue to pale
    // cyan.
    explicit SparkColor(s32 lot) : rgb{static_cast<u8>(lot >> 1 & 0x7F), static_cast<u8>(lot & 0xFF), 255} {}
};

// --- The lights around the pad

SVECTOR _gMeridaneHelicopterLandingPadPerimeterLightPositions[12];
// Runs parallel to the positions: entry i holds the views in which light i is drawn, so both
// tables must keep the same order.
u32 _gMeridaneHelicopterLandingPadPerimeterLightViewMasks[12];
ROOM_TABLE("meridane_helicopter_landing_pad", _gMeridaneHelicopterLandingPadPerimeterLightPositions);
ROOM_TABLE("meridane_helicopter_landing_pad", _gMeridaneHelicopterLandingPadPerimeterLightViewMasks);

/// They breathe: from 0 to 254 and back, in 64 frames.
s32 _breath() {
    // The phase goes up by 4 a frame and wraps at 256. Frame 31 gives 124 and thus 248, frame 32
    // gives 128 and the peak of 254, frame 63 gives 252 and thus 6, and frame 64 starts again at
    // 0.
    const s32 phase = gDisplayState.animFrame * 4 & 0xFF;
    return 2 * (phase < 128 ? phase : 255 - phase);
}

/// Neither it nor its light is there when it is behind the camera.
void _drawSignal(s32 number) {
    constexpr s32 FRAMES = 2, INNER = 1600, OUTER = 12800, BRIGHTER = 16;
    constexpr GlowRow SIGNAL = {.shape = GLOW_SIGNAL_DISC, .scale = 768, .angle = -1024, .pulse = 4};
    const SVECTOR& at = _gMeridaneHelicopterLandingPadPerimeterLightPositions[number];
    EffectPoint seen;
    // The positions are given in the world's own coordinates, so the view's matrix alone projects
    // them. It has to be composed before `workm` is read.
    actorRenderComposeCoord(&gGfxViewCoord);
    if (!effectProject(gGfxViewCoord.workm, &at, &seen)) {
        return;
    }
    glowDraw(SIGNAL, &at);
    // Only the translation is filled in. The rotation is all zeros, so this frame can stand for a
    // point but not for a direction.
    const GfxCoord frame = {.coord = {.m = {}, .t = {at.vx, at.vy, at.vz}}, .parent = &gGfxViewCoord};
    // Twelve discs share two of the room's lights: even numbers use light 6, odd ones light 7. Red
    // reaches at most 254 * 16 = 4064, which fits an s16.
    effectLightRoom(LIGHT_SIGNALS + (number & 1), &frame, FRAMES,
                    {static_cast<s16>(_breath() * BRIGHTER), 0, 0, INNER, OUTER});
}

void _updateSignals(Task*) {
    constexpr u8 VIEW_OF_DEPARTURE = 18;
    // Chosen anew at each update, so the shadow comes back as soon as the view changes from 18.
    gRoomEffectState->groundShadowShade = isViewIn(viewSet(VIEW_OF_DEPARTURE))
                                              ? ROOM_EFFECT_GROUND_SHADOW_DISABLED
                                              : ROOM_EFFECT_GROUND_SHADOW_UNMODULATED;
    // Puts out both shared lights at once, where they would otherwise last for the frames that
    // _drawSignal gave them.
    if (gRoomEffectState->effectControl >= ROOM_EFFECT_CONTROL_CANCEL_MIN) {
        gWorldCoordTransientPointLights[LIGHT_SIGNALS].framesLeft = 0;
        gWorldCoordTransientPointLights[LIGHT_SIGNALS + 1].framesLeft = 0;
    }
    // effectsMove() is part of the loop's condition: while it is false, no disc is drawn and
    // neither light is renewed.
    for (s32 i = 0; effectsMove() && i != std::ssize(_gMeridaneHelicopterLandingPadPerimeterLightPositions);
         i++) {
        if (isViewIn(_gMeridaneHelicopterLandingPadPerimeterLightViewMasks[i])) {
            _drawSignal(i);
        }
    }
}

constexpr RoomEffects _gLandingPad = {.update = _updateSignals};

// --- Embers and flares, which play their cells and end

struct GlowingKind {
    EffectStrip cells;
    u16 palette;
};
constexpr GlowingKind EMBER = {{704, 32, 40, 32, 32, 6, 6}, 0x4383},
                      FLARE = {{704, 0, 72, 40, 40, 6, 6}, 0x4384};

/// `step` is how long each cell is shown.
s32 _framesLeft(const EffectWork& glowing, const GlowingKind& kind) {
    // A strip of six cells with a step of 3 lasts 18 frames, so at age 17 one frame is left. The
    // step has to be set first, as a step of 0 would end the effect at once.
    return glowing.step * kind.cells.count - glowing.age;
}

/// A null `rgb` leaves the picture's own colours.
void _draw(const EffectWork& glowing, const EffectPoint& at, const GlowingKind& kind, const u8* rgb) {
    // The step divides here, and both begin functions set it to at least 1. _advance ends the
    // effect when no frames are left, so the index stays below the number of cells.
    const EffectCell cell = effectCell(kind.cells, glowing.age / glowing.step, kind.palette, BLEND_ADD);
    // Dividing by the depth makes the picture shrink with distance. `at` has to come from a
    // projection that succeeded, which both tasks check before they draw.
    effectAddSprite(at, glowing.scale * cell.span / at.depth, glowing.angle, cell, rgb);
}

/// `period` is how much it grows in a frame.
void _advance(Task* task, const GlowingKind& kind) {
    EffectWork& glowing = *effectWorkOf(task);
    effectMoveBy(effectCoordOf(task), glowing.move);
    glowing.age++;
    glowing.scale += glowing.period;
    // This is the last step here, and the last in both tasks, because the work must not be touched
    // once its task has been killed.
    if (_framesLeft(glowing, kind) <= 0) {
        effectKillTask(&glowing, task);
    }
}

/// One that crackles shines blue now and then, and flashes.
void _drawCrackling(GfxCoord* frame, const EffectWork& glowing, const EffectPoint& at,
                    const GlowingKind& kind) {
    constexpr s32 FLASH = 256, LAST_FRAMES = 2;
    // Three draws in four keep the picture's own colours. The fourth takes a second random number
    // for the blue, so the count of numbers used varies from frame to frame.
    if (randomNext() & 3) {
        _draw(glowing, at, kind, nullptr);
    } else {
        _draw(glowing, at, kind, SparkColor(randomNext()).rgb);
    }
    // The order of the terms decides what is drawn from the generator: none in the last two
    // frames, but one otherwise, even while effectsMove() is false and no flash can come. A flare
    // gets here only with more than 7 frames left, so the first term matters only to embers.
    if (_framesLeft(glowing, kind) > LAST_FRAMES && _isOneIn(16) && effectsMove()) {
        effectSpawn(EFFECT_FLASH_BURST, frame, FLASH, nullptr);
    }
}

s16 _aside() {
    // From -4 to 3, so it leans slightly to the negative side.
    return static_cast<s16>((randomNext() & 7) - 4);
}

// The size, angle and growth are drawn before the kind is looked at, and each kind then masks the
// same growth number in its own way. A drifting ember uses seven random numbers in all, the others
// four. Moving a draw shifts the numbers that later effects get.
void _beginEmber(EffectWork& ember, s32 kind) {
    const s32 size = randomNext() & 0xFF;
    ember.angle = static_cast<s16>(randomNext() & 0xFFF);
    const s32 growth = randomNext();
    if (kind == EMBER_DRIFTS) {
        // A drifting ember starts small, at 256 to 511, and grows by 1 to 4 a frame. The others
        // start at 768 to 1023 and grow by 0 to 63.
        ember.scale = static_cast<s16>(256 + size);
        ember.period = static_cast<s16>((growth & 3) + 1);
        ember.step = static_cast<s16>((randomNext() & 3) + 1);
        ember.move.vx = _aside();
        // Negative y is up, so it rises by 1 to 16 a frame, while _aside() lets it stray a little
        // along x and z.
        ember.move.vy = static_cast<s16>(-1 - (randomNext() & 15));
        ember.move.vz = _aside();
    } else {
        ember.scale = static_cast<s16>(768 + size);
        ember.period = static_cast<s16>(growth & 63);
        ember.step = static_cast<s16>((randomNext() & 3) + 2);
        ember.move = {0, -24, 0, 0};
    }
}

// Six random numbers, in the order in which they stand. The flare shoots along negative x at 64 to
// 95 a frame and strays by -8 to 7 along y and z. Its step of 1 to 4 sets how long it lives.
void _beginFlare(EffectWork& flare) {
    flare.scale = static_cast<s16>(512 + (randomNext() & 0x1FF));
    flare.angle = static_cast<s16>(randomNext() & 0xFFF);
    flare.step = static_cast<s16>((randomNext() & 3) + 1);
    flare.move.vx = static_cast<s16>(-64 - (randomNext() & 31));
    flare.move.vy = static_cast<s16>((randomNext() & 15) - 8);
    flare.move.vz = static_cast<s16>((randomNext() & 15) - 8);
}

/// What a flare is, by its argument.
enum FlareKind : s32 { FLARE_BURNS = 0, FLARE_CRACKLES = 1 };

void _drawFlare(Task* task, const EffectPoint& at) {
    constexpr s32 FADES_FOR = 7;
    const EffectWork& flare = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    const s32 kind = task->spawnArg1.value, left = _framesLeft(flare, FLARE);
    // In its last frames a flare only fades: the shade falls from 7 * 16 + 16 = 128 to 32 with one
    // frame left. The early return means that it neither crackles nor sheds embers then, and uses
    // no random numbers. A flare that lives 7 frames or fewer fades from its first.
    if (left <= FADES_FOR) {
        const u8 shade = static_cast<u8>(left * 16 + 16), rgb[3] = {shade, shade, shade};
        _draw(flare, at, FLARE, rgb);
        return;
    }
    if (kind == FLARE_CRACKLES) {
        _drawCrackling(frame, flare, at, FLARE);
    } else {
        _draw(flare, at, FLARE, nullptr);
    }
    // The number is drawn before effectsMove() is asked, so a flare that is held uses it up as
    // well. The ember takes after its flare: a crackling one leaves embers that flicker.
    if (_isOneIn(16) && effectsMove()) {
        effectSpawn(EFFECT_MERIDANE_HELIPAD_EMBER, frame,
                    s32{kind == FLARE_CRACKLES ? EMBER_FLICKERS : EMBER_RISES}, nullptr);
    }
}

// --- Sparks of a cable

/// Blue, and never quite still.
void _lightUp(const GfxCoord* frame, s32 inner, s32 outer) {
    constexpr s32 FRAMES = 4;
    constexpr s16 HALF = 2048;
    // Red and green stay at 2048, while blue jumps in steps of 256 between 2304 and 2304 + 1792 =
    // 4096. The callers renew the light on each frame that they work, so it flickers without going
    // out.
    effectLightRoom(LIGHT_GLOW, frame, FRAMES,
                    {HALF, HALF, static_cast<s16>(2304 + (randomNext() & 0x700)), inner, outer});
}

void _drawSpark(const GfxCoord& frame, const SVECTOR (&ends)[2]) {
    EffectPoint from, to;
    effectProject(frame.workm, &ends[0], &from);
    // Drawn before the second end is tested, so a spark that is not shown uses as many numbers as
    // one that is.
    const SparkColor color(randomNext());
    if (!effectProject(frame.workm, &ends[1], &to)) {
        return;
    }
    // Taken only after the last early return, so that no primitive is allocated without being
    // linked.
    LINE_F2* const line = allocPrim<LINE_F2>();
    SetLineF2(line);
    line->r0 = color.rgb[0], line->g0 = color.rgb[1], line->b0 = color.rgb[2];
    line->x0 = from.x, line->y0 = from.y;
    line->x1 = to.x, line->y1 = to.y;
    // The whole line is sorted by the depth of its second end.
    addPrim(otEntryAtDepth(to.depth), line);
}

/// A random number from -`reach` / 2 on, less than `reach` / 2.
s16 _around(s32 reach) {
    return static_cast<s16>(randomNext() % reach - reach / 2);
}

void _drawUpperSpark(const GfxCoord& frame) {
    // A braced list is evaluated from left to right, so the numbers go to x, y and z in that
    // order, which the arguments of a call would not promise. This end lies above the joint, at y
    // from -192 to -65; the other may be anywhere from -128 to 126. With its colour, a spark uses
    // seven numbers.
    const SVECTOR from = {_around(64), static_cast<s16>((randomNext() & 127) - 192), _around(64), 0};
    const SVECTOR to = {_around(128), static_cast<s16>(randomNext() % 255 - 128), _around(128), 0};
    _drawSpark(frame, {from, to});
}

// Plays the sound, throws one impact spark and six specks, and lights the room for 4 frames. The
// sparks are hung under the cable's task, whereas the flares and embers above are spawned without
// an owner being named.
void _flash(Task* task) {
    constexpr s32 SOUND = 0x51100001, IMPACT = 512, SPECKS = 6, FRAMES = 4;
    GfxCoord* const frame = effectCoordOf(task);
    worldCoordPlaySound(frame, SOUND);
    landingPadSpawnEffect(task, EFFECT_IMPACT_SPARK, frame, IMPACT);
    for (s32 i = 0; i != SPECKS; i++) {
        landingPadSpawnEffect(task, EFFECT_PIXEL_SPARK, frame, 1);
    }
    effectLightRoom(LIGHT_FLASH, frame, FRAMES, {3072, 3072, 1536, 4000, 4800});
}

} // namespace

ROOM_EFFECTS(meridaneHelicopterLandingPadPerimeterLightsTask, _gLandingPad);

// Spawns an effect and puts its task under `owner`. The result is null when nothing could be
// spawned, and then there is nothing to reparent; a caller that uses the result has to check it.
EffectWork* landingPadSpawnEffect(Task* owner, s32 effectId, GfxCoord* at, TaskSpawnArg argument,
                                  const SVECTOR* offset) {
    EffectWork* const effect = effectSpawn(effectId, at, argument, offset);
    if (effect) {
        taskReparent(owner, effect->task);
    }
    return effect;
}

// On a held turn the ember is drawn but neither moves nor ages; on any turn other than held or
// moving it does nothing.
void meridaneHelicopterLandingPadEmberTask(Task* task) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn != EFFECT_TURN_HELD && turn != EFFECT_TURN_MOVES) {
        return;
    }
    EffectWork& ember = *effectWorkOf(task);
    const s32 kind = task->spawnArg1.value;
    // This happens on a held turn, too, so the step is set before the first drawing divides by it.
    if (task->state == 0) {
        _beginEmber(ember, kind);
        task->state = 1;
    }
    GfxCoord* const frame = effectCoordOf(task);
    actorRenderComposeCoord(frame);
    EffectPoint at;
    // Only the drawing depends on the projection. An ember behind the camera still moves and ages,
    // and so still ends.
    if (effectProject(frame, &at)) {
        if (kind == EMBER_FLICKERS) {
            _drawCrackling(frame, ember, at, EMBER);
        } else {
            _draw(ember, at, EMBER, nullptr);
        }
    }
    if (turn == EFFECT_TURN_MOVES) {
        _advance(task, EMBER);
    }
}

// Takes the same course as the ember's task. As _drawFlare also sheds the embers, a flare that
// cannot be projected sheds none, though it goes on ageing.
void meridaneHelicopterLandingPadLensFlareTask(Task* task) {
    const EffectTurn turn = effectTakeTurn(task);
    if (turn != EFFECT_TURN_HELD && turn != EFFECT_TURN_MOVES) {
        return;
    }
    if (task->state == 0) {
        _beginFlare(*effectWorkOf(task));
        task->state = 1;
    }
    actorRenderComposeCoord(effectCoordOf(task));
    EffectPoint at;
    if (effectProject(effectCoordOf(task), &at)) {
        _drawFlare(task, at);
    }
    if (turn == EFFECT_TURN_MOVES) {
        _advance(task, FLARE);
    }
}

// The state is set from outside and only read here: it ends the source, leaves it with stray
// embers, or has it throw two flares a frame, which crackle if it flickers. The release is tested
// first, so it works even while effects stand still.
void meridaneHelicopterLandingPadFlareEmitterTask(Task* task) {
    constexpr s32 INNER = 6400, OUTER = 7200, FLARES = 2, EMBERS_IN = 0x40; // every other second
    if (task->state == SOURCE_FLARE_RELEASE) {
        effectKillTask(effectWorkOf(task), task);
        return;
    }
    if (!effectsMove()) {
        return;
    }
    GfxCoord* const frame = effectCoordOf(task);
    actorRenderComposeCoord(frame);
    if (task->state == SOURCE_FLARE_EMBERS) {
        // The bit is set in frames 64 to 127 of each 128. In the other half no random number is
        // drawn; in this one, about 64 / 16 = 4 embers come.
        if (gDisplayState.animFrame & EMBERS_IN && _isOneIn(16)) {
            effectSpawn(EFFECT_MERIDANE_HELIPAD_EMBER, frame, s32{EMBER_RISES}, nullptr);
        }
        return;
    }
    const bool isFlickering = task->state == SOURCE_FLARE_FLICKERING;
    for (s32 i = 0; i != FLARES; i++) {
        effectSpawn(EFFECT_MERIDANE_HELIPAD_LENS_FLARE, frame,
                    s32{isFlickering ? FLARE_CRACKLES : FLARE_BURNS}, nullptr);
    }
    if (isFlickering) {
        _lightUp(frame, INNER, OUTER);
    }
}

// The release is tested before effectsMove(), so the cable can be ended while effects stand still.
// In any other state it flashes now and then, but only CABLE_SPARKS adds the lines and the steady
// light.
void meridaneHelicopterLandingPadDamagedLightSparksTask(Task* task) {
    constexpr s32 INNER = 5600, OUTER = 6400, FLASH_FRAMES = 7;
    if (task->state == CABLE_SPARKS_RELEASE) {
        effectKillTask(effectWorkOf(task), task);
        return;
    }
    if (!effectsMove()) {
        return;
    }
    EffectWork& work = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    // `age` counts the frames in which the task really worked. If effects stand still at the
    // start, the first flash waits for them instead of being lost.
    const bool isFirst = work.age++ == 0;
    if (isFirst) {
        effectStayWithParent(task, true);
    }
    actorRenderComposeCoord(frame);
    if (task->state == CABLE_SPARKS) {
        // From 0 to 3 sparks a frame, with the number drawn once, before the loop.
        for (s32 left = randomNext() & 3; left > 0; left--) {
            _drawUpperSpark(*frame);
        }
        if (_isOneIn(4)) {
            meridaneHelicopterLandingPadDrawLowerSparkLine(frame);
        }
        _lightUp(frame, INNER, OUTER);
    }
    // Tried on every eighth frame and true one time in four, so about once in 32 frames. It is
    // worked out before `isFirst` is looked at, so the first frame draws its number by the same
    // rule as the others.
    const bool mayFlash = !(gDisplayState.animFrame & FLASH_FRAMES) && _isOneIn(4);
    if (isFirst || mayFlash) {
        _flash(task);
    }
}

// Composes the joint itself, so a caller need not have done so. Both ends have a y of 0 or more,
// up to 127 and 255, so the spark hangs from the joint downwards.
void meridaneHelicopterLandingPadDrawLowerSparkLine(GfxCoord* joint) {
    actorRenderComposeCoord(joint);
    const SVECTOR from = {_around(64), static_cast<s16>(randomNext() & 127), _around(64), 0};
    const SVECTOR to = {_around(64), static_cast<s16>(randomNext() & 255), _around(64), 0};
    _drawSpark(*joint, {from, to});
}
