// What the balcony by night shows by itself: its lamps, one of which can be shot, and what breaks and burns
// in the burner's scenes. And the fire that comes out of the burner's mouth.
#include "gameplay/effects/effect_cells.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/room_effect_ids.h"
#include "gameplay/scenes/scene.h"
#include "main/memory/gameflags.h"
#include "main/memory/random.h"
#include "main/memory/story_flags.h"
#include "main/tasks/session.h"
#include "rooms/kit/lights/lamps.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/saltreach_motel_balcony/motel_balcony.h"
#include "shared/kit/creature.h"

#include <algorithm>

namespace {

constexpr s32 DEBRIS = EffectRow::saltreachNightMotelBalconyDebrisTask,
              BREAK_BURST = EFFECT_SALTREACH_NIGHT_MOTEL_BALC_BREAK,
              PUFF = EFFECT_SALTREACH_NIGHT_MOTEL_DRIFT_PUFF,
              FLAME = EffectRow::saltreachNightMotelBalconyFlameTask,
              LAMP_BURST = EffectRow::saltreachNightMotelBalconyLampBurstTask;

// --- Lamps

constexpr SVECTOR _gGlowPoints[] = {
    {-930, -2870, 10010, 0},  {-2130, -2870, 10010, 0}, {-6010, -2870, 3050, 0},  {-6010, -2870, 1850, 0},
    {-6010, -2870, -2940, 0}, {-6010, -2870, -4150, 0}, {-160, -3100, 8360, 0},   {-160, -2800, 8790, 0},
    {-300, -3190, -4610, 0},  {-300, -3250, -4100, 0},  {-4140, -1700, 10930, 0}, {-6910, -1700, 10650, 0},
    {-6910, -1700, 6660, 0},  {-6910, -1700, -3150, 0}, {-3150, -4850, 10920, 0}, {-6930, -4850, 5150, 0},
    {-6930, -4850, 3870, 0},  {-6930, -4850, -3150, 0}, {-12590, -5670, 490, 0},  {-12090, -5320, 490, 0},
};
// It stands apart from _gLamps because it is drawn only while its flag says that it is lit. Its
// point, 2, is also where the burst appears.
constexpr GlowRow _gShotLamp = softTube(viewSet(19, 39), 2);
constexpr GlowRow _gLamps[] = {
    softTube(viewSet(19), 0),
    softTube(viewSet(18, 29, 32, 39), 4),
    softTube(viewSet(4, 5, 6, 9, 10, 11, 12, 13, 19, 25, 26, 27, 35, 36), 6),
    softTube(viewSet(13, 14, 16, 18, 29, 39), 8),
    houseLantern(viewSet(12, 19, 30), 10),
    houseLantern(viewSet(19, 30), 11),
    houseLantern(viewSet(19, 30, 32, 39), 12),
    houseLantern(viewSet(39), 13),
    houseLantern(viewSet(4, 5, 6, 9, 10, 11, 12, 15, 20, 22, 23, 25, 26, 27, 30, 31, 32, 35, 36), 14),
    houseLantern(viewSet(3, 5, 6, 9, 10, 14, 22, 23, 26, 27, 30, 32, 35, 37, 38), 15),
    houseLantern(viewSet(3, 5, 6, 9, 10, 14, 22, 23, 26, 27, 30, 32, 34, 35, 37, 38), 16),
    houseLantern(viewSet(6, 9, 10, 14, 17, 24, 27, 35, 38), 17),
    softTube(viewSet(2, 7, 33), 18),
};

/// A scene breaks it.
void _runShotLamp(GfxCoord* room) {
    // A scene sets BREAKS. The burst is spawned and the flag moved on to IS_BROKEN in the same
    // call, so it bursts only once and stays dark afterwards.
    enum : s32 { IS_LIT, BREAKS, IS_BROKEN };
    const s32 lamp = gameFlagGetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_LAMP_STATE);
    if (lamp == IS_LIT) {
        if (hasView(_gShotLamp.views, gGameSession->location.view)) {
            glowDraw(_gShotLamp, _gGlowPoints);
        }
    } else if (lamp == BREAKS) {
        effectSpawn(LAMP_BURST, room, 0, &_gGlowPoints[_gShotLamp.point]);
        gameFlagSetNibble(GAME_FLAG_NIGHT_MOTEL_BALCONY_LAMP_STATE, IS_BROKEN);
    }
}

// --- What breaks in the scenes, by view and by how long it is seen

struct ViewClock {
    u8 view;
    s16 frames;
};
// How long the present view has been on without a cut, with its first frame counted as 1.
ViewClock _gClock;

// A burst that goes off when its view has been on for exactly that many frames. A cut away and
// back restarts the count, so the burst can come again.
struct Break {
    u8 view;
    s16 frame;
    s16 kind; // of the burst
    SVECTOR at;
};
constexpr Break _gBreaks[] = {{18, 63, 3, {-2560, 0, -6144, 0}},
                              {19, 43, 4, {-4608, 0, -2940, 0}},
                              {20, 12, 2, {-6400, -4608, 10920, 0}},
                              {23, 12, 2, {-6930, -4096, -1230, 0}}};

// The last bits vary by a mask, so more should be a power of two less one: 0x80010100 with 255
// gives 0x80010100 to 0x800101FF. The sum is unsigned because the top bit doesn't fit a positive
// s32.
void _throwDebris(GfxCoord* room, u32 argument, s32 more, const SVECTOR& at) {
    effectSpawn(DEBRIS, room, static_cast<s32>(argument + static_cast<u32>(randomNext() & more)), &at);
}

void _climbRailing(GfxCoord* room) {
    constexpr SVECTOR RAILING = {-6930, -3826, -3150, 0};
    for (s32 i = 0; i < 2; i++) {
        effectSpawn(PUFF, room, 0x40000300, &RAILING);
    }
    for (s32 i = 0; i < 3; i++) {
        _throwDebris(room, 0x80010100, 255, RAILING);
        _throwDebris(room, 0x80000080, 127, RAILING);
    }
}

/// More and more of them around Dunmo.
void _burnStreet(GfxCoord* room, s32 frame) {
    constexpr s32 BEGINS = 70, EACH = 6;
    // The first flame comes at frame 72, the first multiple of 6 after 70. Leaving early also
    // keeps reach above zero, and it is a divisor below.
    if (frame <= BEGINS || frame % EACH) {
        return;
    }
    // The reach is 20 at frame 72 and 500 at frame 120. The fire spreads from one corner, towards
    // lower x and higher y and z.
    const s32 reach = 10 * (frame - BEGINS);
    const SVECTOR at = {static_cast<s16>(-3840 - randomNext() % reach),
                        static_cast<s16>(randomNext() % reach - 1024),
                        static_cast<s16>(randomNext() % reach + 1536), 0};
    // The argument grows with time as well: 1616 above the base at frame 72, and 240 more for each
    // flame after it.
    effectSpawn(FLAME, room, 0x40000000 + 40 * frame - 1264, &at);
}

void _runScenes(GfxCoord* room) {
    constexpr SVECTOR EAVES = {-5110, -3250, -4100, 0};
    const u8 view = gGameSession->location.view;
    // The clock moves before anything is compared with it. It stops at 9999 to stay within an s16,
    // and as 9999 is no multiple of 6, a stopped clock raises no more flames.
    _gClock = {view, static_cast<s16>(view == _gClock.view ? std::min(_gClock.frames + 1, 9999) : 1)};
    const s32 frame = _gClock.frames;
    for (const Break& row : _gBreaks) {
        if (row.view == view && row.frame == frame) {
            effectSpawn(BREAK_BURST, room, row.kind, &row.at);
        }
    }
    // These moments throw several pieces at once, so they stand outside the table, which has one
    // burst to a row.
    if (view == 17 && frame == 92) {
        _climbRailing(room);
    } else if (view == 21) {
        _burnStreet(room, frame);
    } else if (view == 29 && frame == 65) {
        for (s32 i = 0; i < 3; i++) {
            _throwDebris(room, 0x80000080, 127, EAVES);
        }
    }
}

void _begin(Task*) {
    _gClock = {};
}
void _update(Task* task) {
    gRoomEffectState->groundShadowShade = ROOM_EFFECT_GROUND_SHADOW_MAX_SHADE;
    _runShotLamp(effectCoordOf(task));
    _runScenes(effectCoordOf(task));
}

constexpr RoomEffects _gEffects = {.glows = _gLamps,
                                   .points = _gGlowPoints,
                                   .glowViews = GLOWS_BY_VIEW_NUMBER,
                                   .start = _begin,
                                   .update = _update};

// --- Out of the burner's mouth

GfxCoord* _head() {
    // Gives null when the burner isn't placed or has no model yet, so callers have to check. What
    // is spawned on this frame has its position measured from the head, not from the room.
    constexpr s32 BURNER = 0, HEAD = 3;
    const Task* const burner = sceneFindPlacedActor(BURNER);
    return burner && burner->bodyKind == TASK_BODY_MODEL ? &partOf(burner, HEAD) : nullptr;
}

} // namespace

ROOM_EFFECTS(saltreachNightMotelBalconyAmbientEffectsTask, _gEffects);

void saltreachNightMotelBalconyDrawBreathFlame(const EffectPoint& at, s32 scale, s32 animationStep) {
    constexpr s32 FIRST = 2, LOOKS = 10, SIZE = 31;
    // The pictures run from 2 to 11 and start again: step 0 and step 10 both give 2. The palette
    // moves along with the picture.
    const s32 look = FIRST + animationStep % LOOKS;
    // 4096 stands for full size, so a scale of 4096 gives 31, and the sprite is then raised by 15.
    const s32 half = scale * SIZE >> 12;
    // Most of it is above its point.
    effectAddUprightSprite({at.x, static_cast<s16>(at.y - half / 2), at.depth}, half,
                           effectCell(EFFECT_CELLS_FLAME_BALL, look,
                                      static_cast<u16>(EFFECT_PALETTE_FLAME_BALL + look), BLEND_ADD),
                           nullptr);
}

void saltreachNightMotelBalconySpawnFlameBurst() {
    constexpr s32 FLAMES = 8, PUFFS = 6;
    GfxCoord* const head = _head();
    if (!head) {
        return;
    }
    // One loop serves both kinds: the first 8 turns make flames and the last 6 make smoke, all
    // scattered in the same way.
    for (s32 i = 0; i < FLAMES + PUFFS; i++) {
        // Gives a value from 255 below the number up to the number itself, so x lies between -127
        // and 128.
        const auto around = [](s32 middle) { return static_cast<s16>(middle - (randomNext() & 255)); };
        const SVECTOR at = {around(128), around(-384), around(1664), 0};
        if (i < FLAMES) {
            effectSpawn(FLAME, head, 768 + (randomNext() & 511), &at);
        } else {
            effectSpawn(EFFECT_SMOKE_PUFF, head, static_cast<s32>(0xC0033800), &at);
        }
    }
}

void saltreachNightMotelBalconyTrySpawnFlame() {
    constexpr SVECTOR LIPS = {0, -576, 1600, 0};
    // About one call in three makes a flame, so the stream depends on how often this is called.
    if (randomNext() % 3 == 0) {
        if (GfxCoord* const head = _head()) {
            effectSpawn(FLAME, head, static_cast<s32>(0x80000100 + static_cast<u32>(randomNext() & 511)),
                        &LIPS);
        }
    }
}
