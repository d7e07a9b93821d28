// What the bridge shows by itself: stars over patches of light, lamps, rain and dust that run down the
// camera, and rings round her legs when she wades. And the dust that falls when the last door bursts.
#include "gameplay/combat/combat.h"
#include "gameplay/effects/effect_motion.h"
#include "gameplay/effects/room_effect_ids.h"
#include "main/frame/ordering_tables.h"
#include "main/memory/random.h"
#include "main/tasks/on_message.h"
#include "main/tasks/session.h"
#include "main/tasks/task.h"
#include "rooms/kit/lights/room_effects.h"
#include "rooms/kit/particles/streaks.h"
#include "rooms/kit/water/water.h"
#include "stages/meridane/meridane_rooms.h"
#include "stages/meridane/riverside.h"
#include "stages/meridane/rooms/bridge/bridge.h"

#include <algorithm>
#include <iterator>

namespace {

using namespace bridge;

constexpr s16 WATER_Y = 300; // its surface: she makes rings on the steps into it, too

// --- What the disc fills. A mask's lowest bit is view 1.

constexpr s32 STARS = 7;
SVECTOR _gMeridaneBridgeStarGlowOffsets[STARS], _gMeridaneBridgeGroundGlowOffsets[STARS];
u16 _gMeridaneBridgeStarGlowViewMasks[8];
SVECTOR _gMeridaneBridgeLampGlowOffsets[12];
u16 _gMeridaneBridgeLampGlowViewMasks[12];
SVECTOR _gMeridaneBridgeWarmDiscWorldPosition, _gMeridaneBridgeCoolDiscWorldPosition;
ROOM_TABLE("meridane_bridge", _gMeridaneBridgeStarGlowOffsets);
ROOM_TABLE("meridane_bridge", _gMeridaneBridgeGroundGlowOffsets);
ROOM_TABLE("meridane_bridge", _gMeridaneBridgeStarGlowViewMasks);
ROOM_TABLE("meridane_bridge", _gMeridaneBridgeLampGlowOffsets);
ROOM_TABLE("meridane_bridge", _gMeridaneBridgeLampGlowViewMasks);
ROOM_TABLE("meridane_bridge", _gMeridaneBridgeWarmDiscWorldPosition);
ROOM_TABLE("meridane_bridge", _gMeridaneBridgeCoolDiscWorldPosition);

// --- Its lights

constexpr GlowRow _gLamps[] = {riverLamp(0, RIVER_LAMP_DIM),   riverLamp(1, RIVER_LAMP_DIM),
                               riverLamp(2, RIVER_LAMP_DIM),   riverLamp(3, RIVER_LAMP_BRIGHT),
                               riverLamp(5, RIVER_LAMP_FAINT), riverLamp(4, RIVER_LAMP_BRIGHT),
                               riverLamp(6, RIVER_LAMP_FAINT), riverLamp(11, RIVER_LAMP_BRIGHT)};

// One disc at most is drawn: the cool one in views 3, 4 and 9, the warm one in 6 and 7, none
// elsewhere.
void _drawDiscs() {
    constexpr GlowRow COOL = {.shape = GLOW_TINTED_DISC, .scale = 256, .color = 0x0C2};
    constexpr GlowRow WARM = {.shape = GLOW_TINTED_DISC, .scale = 256, .color = 0xC20};
    if (isViewIn(viewSet(3, 4, VIEW_MOVIE))) {
        glowDraw(COOL, &_gMeridaneBridgeCoolDiscWorldPosition);
    } else if (isViewIn(viewSet(VIEW_OVERVIEW, 7))) {
        glowDraw(WARM, &_gMeridaneBridgeWarmDiscWorldPosition);
    }
}

/// The movie shows them higher, and nothing of the ground.
void _spawnStars(GfxCoord* frame, s32 age) {
    constexpr s16 HIGHER = 576;
    const bool isMovie = isViewIn(viewSet(VIEW_MOVIE));
    for (s32 i = 0; i != STARS; i++) {
        if (!isViewIn(_gMeridaneBridgeStarGlowViewMasks[i])) {
            continue;
        }
        // This has to be a copy: lifting the table's own entry would raise the star by another 576
        // with every frame of the movie. Y grows downwards, so subtracting lifts.
        SVECTOR star = _gMeridaneBridgeStarGlowOffsets[i];
        star.vy = static_cast<s16>(isMovie ? star.vy - HIGHER : star.vy);
        // The age is the star's time, and adding i sets neighbours one picture apart: at age 12
        // star 0 shows picture 0 of the six, star 1 picture 1.
        effectSpawn(EFFECT_MERIDANE_BRIDGE_STAR_GLOW | EFFECT_WITHOUT_LIMIT, frame, age + i, &star);
        if (!isMovie) {
            effectSpawn(EFFECT_MERIDANE_BRIDGE_GROUND_GLOW, frame, age + i,
                        &_gMeridaneBridgeGroundGlowOffsets[i]);
        }
    }
}

// --- Rain and dust, by view from 1 on

constexpr s32 _gStreaks[] = {0,
                             EFFECT_MERIDANE_BRIDGE_LOW_DUST_STREAK,
                             0,
                             EFFECT_MERIDANE_BRIDGE_TALL_DUST_STREAK,
                             EFFECT_MERIDANE_BRIDGE_PARTICLE_STREAK,
                             EFFECT_MERIDANE_BRIDGE_FALLING_STREAK,
                             EFFECT_MERIDANE_BRIDGE_MID_DUST_STREAK};

/// Rain swells and thins out; a fight has the least of it all.
s32 _streaksOfFrame(s32 effect, s32 age) {
    // Bit 9 of the age changes every 512 frames. While it is clear, rain gets one streak in about
    // every second frame; while it is set, two in each, as dust always does outside a fight. In a
    // fight it is one in about three frames.
    constexpr s32 STEADY = 2, HEAVY_RAIN = 1 << 9;
    if (sceneIsBattleActive()) {
        return randomNext() % 3 == 0;
    }
    if (effect != EFFECT_MERIDANE_BRIDGE_FALLING_STREAK || age & HEAVY_RAIN) {
        return STEADY;
    }
    return !(randomNext() & 1);
}

void _spawnStreaks(GfxCoord* frame, EffectWork& work) {
    constexpr s32 BURST = 30;
    const u8 view = viewGetMappedIndex();
    // The effect's scale field serves as memory for the view of the frame before.
    s16& lastView = work.scale;
    // Views count from 1 and the table from 0. View 0, those beyond the table's seven and those
    // with a 0 in it have no streaks.
    const s32 effect = view >= 1 && view <= std::size(_gStreaks) ? _gStreaks[view - 1] : 0;
    if (effect) {
        // When the camera cuts to another view, thirty streaks at once fill the picture, which
        // would otherwise start out empty. After that only the frame's few are added.
        for (s32 left = view != lastView ? BURST : _streaksOfFrame(effect, work.age); left > 0; left--) {
            effectSpawn(effect, frame, s32{view}, nullptr);
        }
    }
    // This is kept up in views without streaks, too, so that coming back from one of them brings a
    // burst again.
    lastView = view;
}

// --- The task

/// Dust falls round the last door, and a little of it within.
s32 _spawnDust(Task* task) {
    // The dust lies in one plane of constant x. Y grows downwards, so TOP is the upper edge, and
    // the motes start between there and -465.
    constexpr s16 X = -15960, TOP = -2000, SOUTH = -2500, NORTH = -1530;
    constexpr s32 HEIGHT = 1536, WIDTH = NORTH - SOUTH, EDGE = 16;
    const auto spawn = [task](s32 y, s32 z) {
        const SVECTOR place = {X, static_cast<s16>(y), static_cast<s16>(z), 0};
        effectSpawn(EFFECT_MERIDANE_BRIDGE_DUST_MOTE, effectCoordOf(task), 0, &place);
    };
    const auto upTo = [](s32 limit) { return randomNext() % limit; };
    // Each round puts one mote on the south edge, one on the north edge and one along the top,
    // within strips 16 wide. That makes 96 round the door; the eight of the second loop fall
    // anywhere within it.
    for (s32 i = 0; i != 32; i++) {
        // Y is drawn in a statement of its own because C++ leaves the order of a call's arguments
        // open. With both draws inside the call, the same random numbers could give other places.
        s32 y = TOP + upTo(HEIGHT);
        spawn(y, SOUTH + upTo(EDGE));
        y = TOP + upTo(HEIGHT);
        spawn(y, NORTH - upTo(EDGE));
        y = TOP + upTo(EDGE);
        spawn(y, SOUTH + upTo(WIDTH));
    }
    for (s32 i = 0; i != 8; i++) {
        const s32 y = TOP + upTo(HEIGHT);
        spawn(y, SOUTH + upTo(WIDTH));
    }
    return 0;
}
constexpr TaskMessageEntry _gMessages[] = {
    {MESSAGE_DUST, onMessage<_spawnDust>},
    {TASK_MESSAGE_TABLE_END, nullptr},
};

void _start(Task* task) {
    task->msgTable = _gMessages;
    gameSetTaskSlot(task, GAME_TASK_SLOT_ROOM_EFFECT);
    gGameSession->waterY = WATER_Y;
    waterWatchFeet();
}

void _update(Task* task) {
    EffectWork& work = *effectWorkOf(task);
    // While the effects are cancelled the age stands still as well, so the rain and the stars go
    // on later from where they stopped.
    if (gRoomEffectState->effectControl >= ROOM_EFFECT_CONTROL_CANCEL_MIN) {
        return;
    }
    work.age++;
    GfxCoord* const frame = effectCoordOf(task);
    _drawDiscs();
    _spawnStars(frame, work.age);
    if (isViewIn(viewSet(2, VIEW_OVERVIEW, 7))) {
        waterWade();
    }
    _spawnStreaks(frame, work);
}

// A lamp's point number picks both its place and its mask of views from these two tables, so they
// have to stay in step. riverLamp(11) takes the last of the twelve.
constexpr RoomEffects _gBridge = {.has = WATER_EFFECTS,
                                  .glows = _gLamps,
                                  .points = _gMeridaneBridgeLampGlowOffsets,
                                  .pointViews = _gMeridaneBridgeLampGlowViewMasks,
                                  .start = _start,
                                  .update = _update};

} // namespace

ROOM_EFFECTS(meridaneBridgeAmbientEffectsTask, _gBridge);

// The number is divided by the depth to give the flare's half diagonal: at depth 1000 that is 15,
// against a half side of 5 for the twinkle.
void meridaneBridgeGlowStarTask(Task* task) {
    riverStarRun(task, 15008);
}
void meridaneBridgeGroundGlowTask(Task* task) {
    riverGroundGlowRun(task);
}

// --- How the streaks of each view lie in its picture: where it shows the water, and no figure before it.
// Replays count the random numbers: the line first, then the place on it.

namespace {

/// A line of the picture lies nearer, the farther down it is.
s32 _entryOnWater(s32 line) {
    // A smaller entry is nearer. The rain's first line, 96, gives 132, and its last, 239, gives
    // 60.
    return (2880 - 8 * line) / 16;
}
s32 _entryOnDust(s32 line, s32 farthest) {
    return ((240 - line) * (240 - line) / 15 + farthest) / 16;
}

// `span` has to be above zero, since it divides the random number; the place itself stays below
// left + span.
StreakPlace _place(s32 left, s32 span, s32 line) {
    return {static_cast<s16>(left + randomNext() % span), static_cast<s16>(line)};
}

constexpr StreakKind _gRain = {[] {
                                   const s32 below = randomNext() % 144;
                                   const s32 span = below >= 64 ? 176 : 144 + below / 2;
                                   return _place(64 - below / 3, span + below / 3, 96 + below);
                               },
                               _entryOnWater};

constexpr StreakKind _gMidDust = {
    [] {
        const s32 below = randomNext() % 168, wider = std::min(below, 88);
        return _place(88 - wider, (below < 48 ? 72 + 5 * below / 3 : 152) + wider, 72 + below);
    },
    [](s32 line) { return _entryOnDust(line, 704); }};

constexpr StreakKind _gLowDust = {[] {
                                      const s32 below = randomNext() % 136, wider = 2 * std::min(below, 16);
                                      return _place(32 - wider, (below < 16 ? 64 + 9 * below : 208) + wider,
                                                    104 + below);
                                  },
                                  [](s32 line) { return (2368 - 8 * line) / 16; }};

constexpr StreakKind _gTallDust = {[] {
                                       const s32 below = randomNext() % 168;
                                       return _place(88 - below / 3, below / 2 + below / 3 + 72, 72 + below);
                                   },
                                   [](s32 line) { return _entryOnDust(line, 1024); }};

constexpr StreakKind _gParticles = {[] {
                                        const s32 below = randomNext() & 127;
                                        return _place(0, below < 24 ? 96 + 6 * below : 240, 104 + below);
                                    },
                                    _entryOnWater};

} // namespace

void meridaneBridgeFallingStreakTask(Task* task) {
    streakRun(task, _gRain);
}
void meridaneBridgeMidDustStreakTask(Task* task) {
    streakRun(task, _gMidDust);
}
void meridaneBridgeLowDustStreakTask(Task* task) {
    streakRun(task, _gLowDust);
}
void meridaneBridgeTallDustStreakTask(Task* task) {
    streakRun(task, _gTallDust);
}
void meridaneBridgeParticleStreakTask(Task* task) {
    streakRun(task, _gParticles);
}

// --- Dust

void meridaneBridgeDustMoteTask(Task* task) {
    constexpr s32 NEAREST = 17, LIFETIME = 31, GRAVITY = 6, GROUND = -29;
    EffectWork& mote = *effectWorkOf(task);
    GfxCoord* const frame = effectCoordOf(task);
    // A speck is a single pixel and has no size, so the scale field carries its shade from frame
    // to frame.
    s16& shade = mote.scale;
    // The first run draws what the mote keeps: a sideways push of 0 to 15, a start between -1,
    // slightly upwards, and 2, and a shade from 48 to 111.
    if (mote.age == 0) {
        mote.move.vx = static_cast<s16>(randomNext() & 15);
        mote.move.vy = static_cast<s16>((randomNext() & 3) - 1);
        shade = static_cast<s16>(48 + (randomNext() & 63));
    }
    effectMoveBy(frame, mote.move);
    EffectPoint point;
    effectProject(frame, &point);
    // Only the drawing depends on the depth. A mote too near the camera or behind it still falls
    // and ages, so it ends in time.
    if (point.depth >= NEAREST) {
        TILE_1* const speck = allocPrim<TILE_1>();
        SetTile1(speck);
        speck->r0 = static_cast<u8>(shade / 2);
        speck->g0 = speck->b0 = static_cast<u8>(shade);
        speck->x0 = point.x;
        speck->y0 = point.y;
        addPrim(otEntryAtDepth(point.depth), speck);
        gpuSetPrimitiveBlendMode(speck, BLEND_AVERAGE, point.depth);
    }
    mote.move.vy += GRAVITY;
    // Y grows downwards, so reaching -29 or more means it has landed. The age is raised first and
    // counts even then; the kill comes last, since the mote's work belongs to the task.
    if (++mote.age == LIFETIME || frame->coord.t[1] >= GROUND) {
        effectKillTask(&mote, task);
    }
}
