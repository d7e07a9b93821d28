// The tables and tasks of the rooms of the park island, by which the stage finds them.
#pragma once

#include "gameplay/scenes/room_visuals.h"
#include "stages/room_data.h"

#define ROOM(area, name, task, things) ROOM_DATA(name, task);
#include "stages/verdance/rooms.def"
#undef ROOM

// What scenes ask of the rooms in which they play
void shelter1fHeliportUpdateCompanionObstacle(s32 unused);
/// How bright the beams of light are, up to 160.
void verdanceObservatorySetLightBeamIntensity(s32 intensity);
void verdanceObservatoryUpdateCompanionObstacle(s32 unused);
void shelterB6NurserySetEffectCues(u16 fastGlintPulse, u16 sparkShowerScale);
void shelterB6NurseryStartAmbience();
/// Below 0 the picture isn't shifted any more.
extern s32 gVerdanceR31FramebufferShiftPixels;
