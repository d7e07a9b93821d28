// What a room shows by itself, and the effects that it has for the creatures which fight in it. The engine
// starts the task of a room's effects with the room:
//
//     constexpr RoomEffectIds _gHallIds = {GOLEM_EFFECTS(shelterB1ElevatorHall)};
//     constexpr RoomEffects _gHall = {
//         .ids = &_gHallIds, .dustViews = ALL_VIEWS, .glows = _gHallLamps, .points = _gHallGlowPoints};
//
//     ROOM_EFFECTS(shelterB1ElevatorHallDrawGlowsTask, _gHall); // outside of any namespace
//
// A room that decides more writes the task itself and calls roomEffectsRun().
//
// Where the disc tells of each lamp where it hangs and in which views it is seen, a room's glows name
// neither:
//
//     SVECTOR _gMeridanePatioLightAnchors[14];
//     u16 _gMeridanePatioLightViewMasks[14];
//     constexpr GlowRow _gLamps[] = {{.shape = GLOW_FLARE, .point = 0, .texture = 2, .scale = 768}, ...};
//     constexpr RoomEffects _gPatio = {.glows = _gLamps,
//                                      .points = _gMeridanePatioLightAnchors,
//                                      .pointViews = _gMeridanePatioLightViewMasks};
#pragma once

#include "gameplay/effects/effect.h"
#include "port/assets/asset_rows.h"
#include "rooms/kit/constant_rows.h"
#include "rooms/kit/glows.h"

/// For whoever wants them in this room; 0 for none.
struct RoomEffectIds {
    // Golems: a scream, a sword's swing, a grenade's impact
    s32 flash, twinTrail, sparkBurst;
    // Those who throw fireballs: the charge, what it draws out of the heroine, the impact
    s32 glowDisc, flyingSpark, flyingBurst;
    s32 mote, halo, orangeBurst, sparkEmitter;
    s32 waterRipple, waterSpray;
};

// The room's own rows, by the name that begins those of its tasks. In this order.
#define GOLEM_EFFECTS(room)                                                                                  \
    .flash = EffectRow::room##RoomVisualEffectsFlashTask,                                                    \
    .twinTrail = EffectRow::room##RoomVisualEffectsTwinTrailTask,                                            \
    .sparkBurst = EffectRow::room##RoomVisualEffectsSparkBurstTask
#define FIREBALL_EFFECTS(room)                                                                               \
    .glowDisc = EffectRow::room##RoomVisualEffectsGlowDiscTask,                                              \
    .flyingSpark = EffectRow::room##RoomVisualEffectsFlyingSparkTask,                                        \
    .flyingBurst = EffectRow::room##RoomVisualEffectsFlyingOrangeBurstTask
#define HALO_EFFECTS(room)                                                                                   \
    .mote = EffectRow::room##RoomVisualEffectsMoteTask, .halo = EffectRow::room##RoomVisualEffectsHaloTask,  \
    .orangeBurst = EffectRow::room##RoomVisualEffectsHaloOrangeBurstTask,                                    \
    .sparkEmitter = EffectRow::room##RoomVisualEffectsSparkEmitterTask

/// The state of a glow disc's task, which its creature writes. The argument is the shade: 0 cyan, 1 violet.
enum RoomVisualEffectsGlowDisc : s32 {
    ROOM_VISUAL_EFFECTS_GLOW_DISC_ATTACH, // the first one; the disc goes on to the next by itself
    ROOM_VISUAL_EFFECTS_GLOW_DISC_GROW,   // sparks fly to it from the heroine
    ROOM_VISUAL_EFFECTS_GLOW_DISC_FLICKER,
    ROOM_VISUAL_EFFECTS_GLOW_DISC_RELEASE, // fades and ends
    ROOM_VISUAL_EFFECTS_GLOW_DISC_CANCEL,
};

using GlowRows = ConstantRows<GlowRow>;
using GlowPoints = ConstantRows<SVECTOR>;

enum GlowViews : u8 {
    GLOWS_BY_PICTURE,     // rows name a view by the picture that it shows
    GLOWS_BY_VIEW_NUMBER, // by its own number: rooms by night
};

struct RoomEffects {
    const RoomEffectIds* ids; // null for none
    ViewSet dustViews;        // where feet raise dust
    GlowRows glows;
    GlowPoints points;     // of the glows
    const u16* pointViews; // by point: a bit a view, for glows that name none
    GlowViews glowViews;
    void (*start)(Task*);  // null for none
    void (*update)(Task*); // in every frame, the first included; null for none
};

void roomEffectsRun(Task* task, const RoomEffects& room);

/// Which effects a task shows, for whoever wants to know without running it.
struct RoomEffectsRow {
    TaskFunc task;
    const RoomEffects* effects;
};
#define ROOM_EFFECTS(name, effects)                                                                          \
    void name(Task* task) {                                                                                  \
        roomEffectsRun(task, effects);                                                                       \
    }                                                                                                        \
    CY_ROW("cy_room_effects", RoomEffectsRow) = {name, &(effects)}

/// Null for a task without a row.
const RoomEffects* roomEffectsOf(TaskFunc task);
