// What a room shows by itself, and the effects that it has for the creatures which fight in it. The engine
// starts the task of a room's effects with the room:
//
//     constexpr RoomEffects _gHall = {
//         .has = GOLEM_EFFECTS, .dustViews = ALL_VIEWS, .glows = _gHallLamps, .points = _gHallGlowPoints};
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
#include "rooms/kit/lights/glows.h"

/// What a room has for the creatures that fight in it.
enum SharedEffects : u8 {
    GOLEM_EFFECTS = 1,    // a scream, a sword's swing, a grenade's impact
    FIREBALL_EFFECTS = 2, // their charge, what it draws out of the heroine, their impact
    HALO_EFFECTS = 4,
    WATER_RIPPLES = 8,
    WATER_SPRAY = 16,
    WATER_EFFECTS = WATER_RIPPLES | WATER_SPRAY,
};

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
    s32 has;           // of SharedEffects
    ViewSet dustViews; // where feet raise dust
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
