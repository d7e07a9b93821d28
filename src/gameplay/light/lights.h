// The lights of a room, and how they fall on a model.
#pragma once

#include "main/models/coord.h"
#include "main/models/tmd.h"

struct Enemy;
struct Task;

/// A directional light, whose direction is its frame's composed translation; also the head of the others.
struct WorldCoordLight {
    GfxCoord transform; // param.light
    struct {
        s16 r, g, b; // 4096 is 1.0
        s16 reserved;
    } color;
};

struct WorldCoordPointLight {
    WorldCoordLight head;
    s32 inner, outer; // full strength within the one, none beyond the other
};

struct WorldCoordSpotLight {
    WorldCoordLight head;
    SVECTOR axis;
    s32 inner, outer;
    s32 angle; // of the whole cone
};

struct WorldCoordTransientPointLight {
    s32 framesLeft; // 0 is free
    WorldCoordPointLight light;
};

struct WorldCoordRoomLights {
    s32 directionalLightCount;
    WorldCoordLight* directionalLights;
    s32 pointLightCount;
    WorldCoordPointLight* pointLights;
    s32 coneLightCount;
    WorldCoordSpotLight* coneLights;
};

/// The first entry of a table holds the number of views, the others a colour for each.
union WorldCoordRoomAmbientEntry {
    s16 viewCount;
    struct {
        s16 r, g, b, luma;
    } color;
};
static_assert(sizeof(WorldCoordRoomAmbientEntry) == 8);

struct WorldCoordRoomLighting {
    WorldCoordRoomLights* lights;
    WorldCoordRoomAmbientEntry* ambientTable;
};

void worldCoordUpdateRoomLightsTask(Task* task);
void worldCoordPlayerLightingTask(Task* task);
/// Fills the model's light and colour matrices; three lights at most.
void worldCoordSetModelLighting(const TmdObject* model, const VECTOR* worldPosition, s32 firstLightIndex,
                                s32 lightCount);
/// Lights the model by the three lights that are nearest to this frame of it.
void lightModelAt(const TmdObject* model, GfxCoord& frame);
void worldCoordUpdateActorColor(Enemy* enemy, const VECTOR* worldPosition, s32 unused0, s32 unused1);
/// How a creature's light changes. Each mode takes over step by step.
enum ActorColorMode : u8 {
    ACTOR_COLOR_PLAIN = 0,
    ACTOR_COLOR_DYING = 1, // brownish
    ACTOR_COLOR_BLACK = 2, // charred, or in the dark of deep water
    ACTOR_COLOR_REDDISH = 3,
};
void worldCoordSetActorColorMode(Enemy* enemy, s32 colorMode);
void worldCoordSetModelAmbientColor(const TmdObject* model, s16 r, s16 g, s16 b);
void worldCoordSetAmbientColorOverride(const SVECTOR* color);
void worldCoordSetLightColorScaleOverride(const SVECTOR* scale);

void taskRunExitCallbackTask(Task* task);

/// Each belongs to certain effects, which set `framesLeft` and the light.
extern WorldCoordTransientPointLight gWorldCoordTransientPointLights[8];
/// By stage - 1, area - 1 and room state - 1; any level may be null.
extern WorldCoordRoomLighting** gWorldCoordRoomLightingTables[5];
extern MATRIX gWorldCoordPlayerLightMatrix, gWorldCoordPlayerColorMatrix;
extern MATRIX gWorldCoordCompanionLightMatrix, gWorldCoordCompanionColorMatrix;
extern u8 gAttachmentPlayerLightPulsePending;
